/*
 * Times box filters, window sums and adaptive thresholds for three mask sizes, then one box filter
 * on an image with a NaN. All cases share the images and one scratch buffer, so the NaN has to
 * come last.
 */
#include <cmath>

#include "bench/ratio.h"

using bench::ratio;

int main() {
  bench::Image<uint8_t> a, b, a3(3), b3(3);
  bench::Image<uint16_t> s, t;
  bench::Image<int32_t> sums;
  bench::Image<float> f, g, f3(3), g3(3);
  // 8 MiB must cover the largest mask, image and pixel type below; the size is fixed here, not
  // queried.
  uint8_t* const buffer = static_cast<uint8_t*>(ozrMalloc(1 << 23));
  for (int side : {3, 5, 15}) {
    const RoiSize mask{side, side};
    // The labels are the same for each mask, so this heading tells the groups apart.
    std::printf("%dx%d\n", side, side);
    ratio("FilterBox 8u C1", 1, [&](RoiSize size) {
      ozriFilterBoxBorder_8u_C1R(AT(a, size), AT(b, size), size, mask, BorderReplicate, nullptr, buffer);
    });
    ratio("FilterBox 8u C3", 3, [&](RoiSize size) {
      ozriFilterBoxBorder_8u_C3R(AT(a3, size), AT(b3, size), size, mask, BorderReplicate, nullptr, buffer);
    });
    ratio("FilterBox 16u C1", 2, [&](RoiSize size) {
      ozriFilterBoxBorder_16u_C1R(AT(s, size), AT(t, size), size, mask, BorderReplicate, nullptr, buffer);
    });
    ratio("FilterBox 32f C1", 4, [&](RoiSize size) {
      ozriFilterBoxBorder_32f_C1R(AT(f, size), AT(g, size), size, mask, BorderReplicate, nullptr, buffer);
    });
    ratio("FilterBox 32f C3", 12, [&](RoiSize size) {
      ozriFilterBoxBorder_32f_C3R(AT(f3, size), AT(g3, size), size, mask, BorderReplicate, nullptr, buffer);
    });
    ratio("SumWindow 8u32s C1", 4, [&](RoiSize size) {
      ozriSumWindow_8u32s_C1R(AT(a, size), AT(sums, size), size, mask, BorderReplicate, nullptr, buffer);
    });
    ratio("ThresholdAdaptiveBox 8u C1", 1, [&](RoiSize size) {
      ozriThresholdAdaptiveBox_8u_C1R(AT(a, size), AT(b, size), size, mask, 5, 255, 0, BorderReplicate, 0, buffer);
    });
  }
  // A NaN never leaves a running sum, since NaN minus NaN is still NaN. A filter that adds
  // entering pixels and subtracts leaving ones needs another way to confine it to the windows that
  // contain it.
  f.data()[0] = NAN;
  ratio("FilterBox 32f C1 31x31, a NaN", 4, [&](RoiSize size) {
    ozriFilterBoxBorder_32f_C1R(AT(f, size), AT(g, size), size, {31, 31}, BorderReplicate, nullptr, buffer);
  });
}
