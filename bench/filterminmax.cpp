/*
 * Times maximum filters with three mask sizes on bytes, 16-bit integers and floats, then once more
 * on floats strewn with NaN. The cases share one scratch buffer of fixed size and the source
 * images, so the NaN are written after the regular cases.
 */
#include <cmath>

#include "bench/ratio.h"

using bench::ratio;

int main() {
  bench::Image<uint8_t> a, b, a3(3), b3(3);
  bench::Image<uint16_t> s, t;
  bench::Image<float> f, g;
  uint8_t* const buffer = static_cast<uint8_t*>(ozrMalloc(1 << 23));
  for (int side : {3, 5, 31}) {
    const RoiSize mask{side, side};
    std::printf("%dx%d\n", side, side);
    ratio("FilterMaxBorder 8u C1", 1, [&](RoiSize size) {
      ozriFilterMaxBorder_8u_C1R(AT(a, size), AT(b, size), size, mask, BorderReplicate, 0, buffer);
    });
    ratio("FilterMaxBorder 8u C3", 3, [&](RoiSize size) {
      ozriFilterMaxBorder_8u_C3R(AT(a3, size), AT(b3, size), size, mask, BorderReplicate, nullptr, buffer);
    });
    ratio("FilterMaxBorder 16u C1", 2, [&](RoiSize size) {
      ozriFilterMaxBorder_16u_C1R(AT(s, size), AT(t, size), size, mask, BorderReplicate, 0, buffer);
    });
    ratio("FilterMaxBorder 32f C1", 4, [&](RoiSize size) {
      ozriFilterMaxBorder_32f_C1R(AT(f, size), AT(g, size), size, mask, BorderReplicate, 0, buffer);
    });
  }

  // 97 does not divide 1920, so the NaN shift from row to row: columns 0, 97 and on in the first,
  // 20, 117 and on in the second. A 31x31 window of 961 pixels holds about ten.
  for (int i = 0; i < 1920 * 1080; i += 97) f.data()[i] = NAN;
  ratio("FilterMaxBorder 32f C1, with NaN", 4, [&](RoiSize size) {
    ozriFilterMaxBorder_32f_C1R(AT(f, size), AT(g, size), size, {31, 31}, BorderReplicate, 0, buffer);
  });
}
