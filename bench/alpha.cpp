/*
 * Times alpha composition with constant alphas and with alpha in the fourth channel, then
 * premultiplication and colour keying. The 8-bit constant cases differ just in the operator, so
 * composeC builds their lambdas.
 */
#include "bench/ratio.h"

using bench::ratio;

int main() {
  bench::Image<uint8_t> a, b, c, a4(4), b4(4), c4(4);
  bench::Image<uint16_t> s, t, u;
  auto composeC = [&](AlphaOp op) {
    // op must be captured by value: the parameter is gone once composeC returns, while this lambda
    // runs later. The images can go by reference because they live in main.
    return [&, op](RoiSize size) { ozriAlphaCompC_8u_C1R(AT(a, size), 128, AT(b, size), 64, AT(c, size), size, op); };
  };
  ratio("AlphaCompC over 8u C1", 1, composeC(AlphaOver));
  ratio("AlphaCompC in 8u C1", 1, composeC(AlphaIn));
  ratio("AlphaCompC over premul 8u C1", 1, composeC(AlphaOverPremul));
  ratio("AlphaCompC over 16u C1", 2, [&](RoiSize size) {
    ozriAlphaCompC_16u_C1R(AT(s, size), 30000, AT(t, size), 20000, AT(u, size), size, AlphaOver);
  });
  ratio("AlphaComp over 8u AC4", 4,
        [&](RoiSize size) { ozriAlphaComp_8u_AC4R(AT(a4, size), AT(b4, size), AT(c4, size), size, AlphaOver); });
  ratio("AlphaPremul 8u AC4", 4, [&](RoiSize size) { ozriAlphaPremul_8u_AC4R(AT(a4, size), AT(c4, size), size); });
  bench::Image<uint8_t> a3(3), b3(3), c3(3);
  const uint8_t key[] = {1, 2, 3};
  ratio("CompColorKey 8u C3", 3,
        [&](RoiSize size) { ozriCompColorKey_8u_C3R(AT(a3, size), AT(b3, size), AT(c3, size), size, key); });
}
