/*
 * Times the generators of test pictures and of noise, for the sizes that ratio hands to each
 * lambda.
 */
#include "bench/ratio.h"

using bench::ratio;

int main() {
  bench::Image<uint8_t> a, a4(4);
  bench::Image<float> f;
  // Passed by address to both noise functions, which therefore share its state.
  uint32_t seed = 1;
  ratio("ImageJaehne 8u C1", 1, [&](RoiSize size) { ozriImageJaehne_8u_C1R(AT(a, size), size); });
  ratio("ImageJaehne 8u AC4", 4, [&](RoiSize size) { ozriImageJaehne_8u_AC4R(AT(a4, size), size); });
  ratio("ImageRamp 8u C1, horizontal", 1,
        [&](RoiSize size) { ozriImageRamp_8u_C1R(AT(a, size), size, 3, 0.1f, RampHorizontal); });
  ratio("ImageRamp 8u C1, vertical", 1,
        [&](RoiSize size) { ozriImageRamp_8u_C1R(AT(a, size), size, 3, 0.1f, RampVertical); });
  ratio("ImageRamp 8u C1, both", 1, [&](RoiSize size) { ozriImageRamp_8u_C1R(AT(a, size), size, 3, 0.1f, RampBoth); });
  // Works in place, so the noise is added to what the previous call left in a.
  ratio("AddRandUniform 8u C1", 1, [&](RoiSize size) { ozriAddRandUniform_8u_C1IR(AT(a, size), size, 0, 20, &seed); });
  ratio("AddRandGauss 32f C1", 4, [&](RoiSize size) { ozriAddRandGauss_32f_C1IR(AT(f, size), size, 0, 20, &seed); });
}
