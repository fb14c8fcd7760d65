/*
 * Times conversions between pixel types, some with a scale factor, and scaling by constants. The
 * byte count is that of the destination type, so 8u32f passes 4 and 32f8u passes 1. Images are
 * shared between cases: f receives converted bytes in the first one and is the source of later
 * ones, so reordering can change the input.
 */
#include "bench/ratio.h"

using bench::ratio;

int main() {
  bench::Image<uint8_t> b, b2;
  bench::Image<uint16_t> u;
  bench::Image<int16_t> s, s2;
  bench::Image<int32_t> i;
  bench::Image<float> f;
  bench::Image<double> d;
  ratio("Convert 8u32f", 4, [&](RoiSize size) { ozriConvert_8u32f_C1R(AT(b, size), AT(f, size), size); });
  ratio("Convert 32f8u", 1,
        [&](RoiSize size) { ozriConvert_32f8u_C1R(AT(f, size), AT(b, size), size, RoundNearestEven); });
  ratio("Convert 8u16s", 2, [&](RoiSize size) { ozriConvert_8u16s_C1R(AT(b, size), AT(s, size), size); });
  ratio("Convert 16u8u", 1, [&](RoiSize size) { ozriConvert_16u8u_C1R(AT(u, size), AT(b, size), size); });
  // The modes differ on exact halves: 2.5 becomes 3 here, but 2 with RoundNearestEven.
  const RoundMode away = RoundHalfAwayFromZero;
  ratio("Convert 32f8u, halves away", 1,
        [&](RoiSize size) { ozriConvert_32f8u_C1R(AT(f, size), AT(b, size), size, away); });
  // Factor 1 halves the value before rounding: 5 becomes 2.5 and then 2, the even neighbour.
  ratio("Convert 32f8u / 2", 1,
        [&](RoiSize size) { ozriConvert_32f8u_C1RSfs(AT(f, size), AT(b, size), size, RoundNearestEven, 1); });
  ratio("Convert 32s16s / 2", 2,
        [&](RoiSize size) { ozriConvert_32s16s_C1RSfs(AT(i, size), AT(s, size), size, RoundNearestEven, 1); });
  ratio("Convert 64f8u", 1,
        [&](RoiSize size) { ozriConvert_64f8u_C1RSfs(AT(d, size), AT(b, size), size, RoundNearestEven, 0); });
  ratio("ScaleC 8u", 1, [&](RoiSize size) { ozriScaleC_8u_C1R(AT(b, size), 1.3, 4, AT(b2, size), size, HintFast); });
  ratio("ScaleC 16s", 2, [&](RoiSize size) { ozriScaleC_16s_C1R(AT(s, size), 1.3, 4, AT(s2, size), size, HintFast); });
  ratio("Scale 16u8u", 1, [&](RoiSize size) { ozriScale_16u8u_C1R(AT(u, size), AT(b, size), size, HintFast); });
}
