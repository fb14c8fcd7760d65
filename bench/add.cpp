/*
 * Times pixelwise addition of 8-bit, 16-bit and float images, and of one constant per channel.
 * Each ratio call gets a label, the bytes of one destination pixel and a lambda that adds over a
 * region of the given size.
 */
#include "bench/ratio.h"

using bench::ratio;

int main() {
  bench::Image<uint8_t> a, b, c, a3(3), c3(3), a4(4), b4(4), c4(4);
  bench::Image<int16_t> s, t, u;
  bench::Image<float> f, g, h;
  const uint8_t values[] = {1, 2, 3, 4};
  ratio("Add 8u C1", 1, [&](RoiSize size) { ozriAdd_8u_C1RSfs(AT(a, size), AT(b, size), AT(c, size), size, 0); });
  // The last argument is the scale factor: 1 halves the sum and 2 quarters it. 200 + 100 = 300
  // overflows a byte with factor 0, but gives 150 or 75 here.
  ratio("Add 8u C1, factor 1", 1,
        [&](RoiSize size) { ozriAdd_8u_C1RSfs(AT(a, size), AT(b, size), AT(c, size), size, 1); });
  ratio("Add 8u C1, factor 2", 1,
        [&](RoiSize size) { ozriAdd_8u_C1RSfs(AT(a, size), AT(b, size), AT(c, size), size, 2); });
  ratio("Add 8u AC4", 4, [&](RoiSize size) { ozriAdd_8u_AC4RSfs(AT(a4, size), AT(b4, size), AT(c4, size), size, 0); });
  ratio("AddC 8u C3", 3, [&](RoiSize size) { ozriAddC_8u_C3RSfs(AT(a3, size), values, AT(c3, size), size, 0); });
  ratio("Add 16s C1", 2, [&](RoiSize size) { ozriAdd_16s_C1RSfs(AT(s, size), AT(t, size), AT(u, size), size, 0); });
  ratio("Add 16s C1, factor 1", 2,
        [&](RoiSize size) { ozriAdd_16s_C1RSfs(AT(s, size), AT(t, size), AT(u, size), size, 1); });
  ratio("Add 32f C1", 4, [&](RoiSize size) { ozriAdd_32f_C1R(AT(f, size), AT(g, size), AT(h, size), size); });
}
