/*
 * Times squares, roots, exponentials, logarithms and absolute values of single images. Integer
 * functions take a scale factor, float ones do not, hence the two macros.
 */
#include "bench/ratio.h"

using bench::ratio;

int main() {
  bench::Image<uint8_t> a, b;
  // Starting at 1 keeps zeros out of the logarithm; f likewise starts at 0.5, and its bound of 50
  // keeps exp within float range.
  bench::Image<uint16_t> s(1, 1, 65535), t;
  bench::Image<float> f(1, 0.5, 50), g;
#define INTEGERS(name, bytes, function, src, dst, factor) \
  ratio(name, bytes, [&](RoiSize size) { function(AT(src, size), AT(dst, size), size, factor); })
#define FLOATS(name, function) ratio(name, 4, [&](RoiSize size) { function(AT(f, size), AT(g, size), size); })
  INTEGERS("Sqr 8u", 1, ozriSqr_8u_C1RSfs, a, b, 0);
  // Factor 8 divides by 256, so 255 squared, 65025, becomes 254 and fits a byte.
  INTEGERS("Sqr 8u, factor 8", 1, ozriSqr_8u_C1RSfs, a, b, 8);
  INTEGERS("Sqr 16u, factor 16", 2, ozriSqr_16u_C1RSfs, s, t, 16);
  INTEGERS("Sqrt 8u", 1, ozriSqrt_8u_C1RSfs, a, b, 0);
  INTEGERS("Sqrt 16u", 2, ozriSqrt_16u_C1RSfs, s, t, 0);
  INTEGERS("Sqrt 16u, factor -8", 2, ozriSqrt_16u_C1RSfs, s, t, -8);
  INTEGERS("Exp 8u", 1, ozriExp_8u_C1RSfs, a, b, 0);
  INTEGERS("Exp 16u", 2, ozriExp_16u_C1RSfs, s, t, 0);
  // A negative factor multiplies: ln 255 = 5.54 times 8 gives 44.
  INTEGERS("Ln 8u", 1, ozriLn_8u_C1RSfs, a, b, -3);
  INTEGERS("Ln 16u", 2, ozriLn_16u_C1RSfs, s, t, -3);
  FLOATS("Abs 32f", ozriAbs_32f_C1R);
  FLOATS("Sqr 32f", ozriSqr_32f_C1R);
  FLOATS("Sqrt 32f", ozriSqrt_32f_C1R);
  FLOATS("Exp 32f", ozriExp_32f_C1R);
  FLOATS("Ln 32f", ozriLn_32f_C1R);
}
