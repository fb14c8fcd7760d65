/*
 * Times "less than" between two images and between an image and constants. The result is a mask of
 * one byte per pixel whatever the source type or channel count, which is why each case passes 1.
 */
#include "bench/ratio.h"

using bench::ratio;

int main() {
  bench::Image<uint8_t> a, b, mask, a3(3), b3(3), a4(4), b4(4);
  bench::Image<int16_t> s, t, s3(3), t3(3);
  bench::Image<float> f, g, f3(3), g3(3), f4(4), g4(4);
  const uint8_t values[] = {10, 20, 30, 40};
// The type is pasted into the function name: 8u_C1 gives ozriCompare_8u_C1R. The parameters a and
// b hide the images of those names, while mask is taken from main.
#define COMPARE(name, type, a, b) \
  ratio(name, 1, [&](RoiSize size) { ozriCompare_##type##R(AT(a, size), AT(b, size), AT(mask, size), size, CmpLess); })
  COMPARE("Compare 8u C1", 8u_C1, a, b);
  COMPARE("Compare 8u C3", 8u_C3, a3, b3);
  COMPARE("Compare 8u AC4", 8u_AC4, a4, b4);
  COMPARE("Compare 16s C1", 16s_C1, s, t);
  COMPARE("Compare 16s C3", 16s_C3, s3, t3);
  COMPARE("Compare 32f C1", 32f_C1, f, g);
  COMPARE("Compare 32f C3", 32f_C3, f3, g3);
  COMPARE("Compare 32f C4", 32f_C4, f4, g4);
  ratio("CompareC 8u C1", 1,
        [&](RoiSize size) { ozriCompareC_8u_C1R(AT(a, size), 50, AT(mask, size), size, CmpLess); });
  ratio("CompareC 8u C3", 1,
        [&](RoiSize size) { ozriCompareC_8u_C3R(AT(a3, size), values, AT(mask, size), size, CmpLess); });
}
