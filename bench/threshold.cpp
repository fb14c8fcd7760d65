/*
 * Times thresholds on images of 8 and 16 bits and of floats, writing from one image to another so
 * that the source stays the same from call to call.
 */
#include "bench/ratio.h"

using bench::ratio;

int main() {
  bench::Image<uint8_t> a, b, a3(3), b3(3);
  bench::Image<uint16_t> s, t;
  bench::Image<float> f, g;
  const uint8_t values[] = {20, 30, 40};
  ratio("Threshold GT 8u C1", 1, [&](RoiSize size) { ozriThreshold_GT_8u_C1R(AT(a, size), AT(b, size), size, 50); });
  ratio("Threshold GTVal 8u C1", 1,
        [&](RoiSize size) { ozriThreshold_GTVal_8u_C1R(AT(a, size), AT(b, size), size, 50, 90); });
  // One array gives both the limits and their replacements: a first channel below 20 or above 20
  // becomes 20.
  ratio("Threshold LTValGTVal 8u C3", 3, [&](RoiSize size) {
    ozriThreshold_LTValGTVal_8u_C3R(AT(a3, size), AT(b3, size), size, values, values, values, values);
  });
  ratio("Threshold GT 16u C1", 2, [&](RoiSize size) { ozriThreshold_GT_16u_C1R(AT(s, size), AT(t, size), size, 50); });
  ratio("Threshold GT 32f C1", 4, [&](RoiSize size) { ozriThreshold_GT_32f_C1R(AT(f, size), AT(g, size), size, 50); });
  ratio("Otsu's level and its threshold", 1, [&](RoiSize size) {
    uint8_t level = 0;
    // The level has to be found before the threshold can use it, so the ratio covers two passes
    // over a.
    ozriComputeThreshold_Otsu_8u_C1R(AT(a, size), size, &level);
    ozriThreshold_GTVal_8u_C1R(AT(a, size), AT(b, size), size, level, 255);
  });
}
