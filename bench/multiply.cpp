/*
 * Products and quotients of two images, or of an image and a constant, are timed for several
 * sample types and roundings. Two macros build the lambdas and derive the copied bytes from the
 * destination's type, so a row names its images and whatever arguments follow the size.
 */
#include "bench/ratio.h"

using bench::ratio;

int main() {
  // Sources span nearly the full range of their type. `b`, `t` and `j` are drawn from 1 upwards
  // and so hold no zero; the integer divisions of two images pass them first.
  bench::Image<uint8_t> a(1, 0, 255), b(1, 1, 255), c, a3(3), c3(3);
  bench::Image<uint16_t> s(1, 0, 65535), t(1, 1, 65535), u, s3(3), u3(3);
  bench::Image<int16_t> i(1, -32768, 32767), j(1, 1, 32767), k, i3(3), k3(3);
  bench::Image<float> f(1, 1), g(1, 1), h;
  const uint8_t bytes[] = {3, 5, 7};
  const uint16_t words[] = {3, 5, 7};
  const int16_t shorts[] = {3, 5, 7};
  const double fraction = 0.3;
// `sizeof` reads just the type of a sample. `__VA_OPT__` adds the comma after `size` where further
// arguments follow, so the float rows, which have none, still compile.
#define TWO_IMAGES(name, function, a, b, c, ...) \
  ratio(name, sizeof *c.data(),                  \
        [&](RoiSize size) { function(AT(a, size), AT(b, size), AT(c, size), size __VA_OPT__(, ) __VA_ARGS__); });
// `channels` scales the copy alone and must agree with the function: 3 with a 16-bit destination
// gives 6 bytes. `value` is passed as written, be it a number, an array or a pointer.
#define CONSTANT(name, channels, function, a, value, c, ...) \
  ratio(name, channels * sizeof *c.data(),                   \
        [&](RoiSize size) { function(AT(a, size), value, AT(c, size), size __VA_OPT__(, ) __VA_ARGS__); });
  TWO_IMAGES("Mul 8u", ozriMul_8u_C1RSfs, a, b, c, 0)
  TWO_IMAGES("Mul 8u, factor 8", ozriMul_8u_C1RSfs, a, b, c, 8)
  TWO_IMAGES("Mul 16u, factor 16", ozriMul_16u_C1RSfs, s, t, u, 16)
  TWO_IMAGES("Mul 16s, factor 15", ozriMul_16s_C1RSfs, i, j, k, 15)
  TWO_IMAGES("Mul 32f", ozriMul_32f_C1R, f, g, h)
  TWO_IMAGES("MulScale 8u", ozriMulScale_8u_C1R, a, b, c)
  TWO_IMAGES("MulScale 16u", ozriMulScale_16u_C1R, s, t, u)
  CONSTANT("MulC 8u C3, factor 8", 3, ozriMulC_8u_C3RSfs, a3, bytes, c3, 8)
  CONSTANT("MulC 32f", 1, ozriMulC_32f_C1R, f, 0.3f, h)
  CONSTANT("MulC64f 8u", 1, ozriMulC64f_8u_C1R, a, &fraction, c, HintNone, RoundNearestEven)
  CONSTANT("MulC64f 16u, halves away", 1, ozriMulC64f_16u_C1R, s, &fraction, u, HintNone, RoundHalfAwayFromZero)
  TWO_IMAGES("Div 8u", ozriDiv_8u_C1RSfs, b, a, c, 0)
  TWO_IMAGES("Div 8u, factor -7", ozriDiv_8u_C1RSfs, b, a, c, -7)
  TWO_IMAGES("Div 16u", ozriDiv_16u_C1RSfs, t, s, u, 0)
  TWO_IMAGES("Div 16s, factor -15", ozriDiv_16s_C1RSfs, j, i, k, -15)
  TWO_IMAGES("Div 32f", ozriDiv_32f_C1R, f, g, h)
  TWO_IMAGES("Div 8u, halves away", ozriDiv_Round_8u_C1RSfs, b, a, c, RoundHalfAwayFromZero, 0)
  CONSTANT("DivC 8u", 1, ozriDivC_8u_C1RSfs, a, 3, c, 0)
  CONSTANT("DivC 8u C3", 3, ozriDivC_8u_C3RSfs, a3, bytes, c3, 0)
  CONSTANT("DivC 16u", 1, ozriDivC_16u_C1RSfs, s, 3, u, 0)
  CONSTANT("DivC 16u C3", 3, ozriDivC_16u_C3RSfs, s3, words, u3, 0)
  CONSTANT("DivC 16s C3", 3, ozriDivC_16s_C3RSfs, i3, shorts, k3, 0)
  CONSTANT("DivC 32f", 1, ozriDivC_32f_C1R, f, 0.3f, h)
}
