/*
 * Times sums of absolute differences for a 16 x 16 template at every offset, for pixels of 8 and
 * 16 bits, through one generic lambda.
 */
#include "bench/ratio.h"

int main() {
  const RoiSize tpl = {16, 16};
  auto time = [=](const char* name, auto one, auto match) {
    const bench::Image<decltype(one)> src(2), pixels;
    const bench::Image<int32_t> dst;
    bench::ratio(name, 4, [&](RoiSize size) {
      // A template of 16 fits into 100 + 15 columns at exactly 100 offsets, so the results fill
      // size.
      const RoiSize all = {size.width + 15, size.height + 15};
      match(src.data(), pixels.step(all), all, pixels.data(), pixels.step(tpl), tpl, AT(dst, size));
    });
  };
  time("SAD_8u32s 16x16", uint8_t(), [](auto... a) { ozriSAD_8u32s_C1RSfs(a..., AlgShapeValid, 0, nullptr); });
  time("SAD_16s32s 16x16", int16_t(), [](auto... a) { ozriSAD_16s32s_C1RSfs(a..., AlgShapeValid, 0, nullptr); });
}
