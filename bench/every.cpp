/*
 * Times the pixelwise minimum and maximum of two images. The in-place case writes into its second
 * image, b4, which therefore changes in the first run and stays the same in repeats, as a maximum
 * taken twice adds nothing.
 */
#include "bench/ratio.h"

using bench::ratio;

int main() {
  bench::Image<uint8_t> a, b, c, a4(4), b4(4);
  bench::Image<uint16_t> s, t, u;
  bench::Image<float> f, g, h;
  ratio("MinEvery 8u C1", 1, [&](RoiSize size) { ozriMinEvery_8u_C1R(AT(a, size), AT(b, size), AT(c, size), size); });
  ratio("MaxEvery 8u AC4, in place", 4, [&](RoiSize size) { ozriMaxEvery_8u_AC4IR(AT(a4, size), AT(b4, size), size); });
  ratio("MaxEvery 16u C1", 2, [&](RoiSize size) { ozriMaxEvery_16u_C1R(AT(s, size), AT(t, size), AT(u, size), size); });
  ratio("MinEvery 32f C1", 4, [&](RoiSize size) { ozriMinEvery_32f_C1R(AT(f, size), AT(g, size), AT(h, size), size); });
}
