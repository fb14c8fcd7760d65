/*
 * Times dot products of two images, with one double per channel written to sums, and a weighted
 * sum of rows.
 */
#include "bench/ratio.h"

using bench::ratio;

// Next to a copy of one source.
int main() {
  bench::Image<uint8_t> a, b, a3(3), b3(3), a4(4), b4(4);
  bench::Image<int16_t> s, t;
  bench::Image<uint32_t> u3(3), v3(3);
  bench::Image<float> f, g, f3(3), g3(3);
  double sums[4];
// No comma stands before __VA_ARGS__, so an extra argument must bring its own: the empty argument
// before HintNone expands to ", HintNone".
#define DOT_PROD(name, bytes, type, a, b, ...) \
  ratio(name, bytes, [&](RoiSize size) { ozriDotProd_##type##R(AT(a, size), AT(b, size), size, sums __VA_ARGS__); })
  DOT_PROD("DotProd 8u C1", 1, 8u64f_C1, a, b);
  DOT_PROD("DotProd 8u C3", 3, 8u64f_C3, a3, b3);
  DOT_PROD("DotProd 8u AC4", 4, 8u64f_AC4, a4, b4);
  DOT_PROD("DotProd 16s C1", 2, 16s64f_C1, s, t);
  DOT_PROD("DotProd 32u C3", 12, 32u64f_C3, u3, v3);
  DOT_PROD("DotProd 32f C1", 4, 32f64f_C1, f, g, , HintNone);
  DOT_PROD("DotProd 32f C3", 12, 32f64f_C3, f3, g3, , HintNone);
  ratio("DotProdCol 32f, all rows", 4, [&](RoiSize size) {
    // One pointer per row, so heights up to 1080 fit. The values of f weight the rows, and f3
    // receives one sum per column.
    const float *rows[1080], *values = f.data();
    for (int y = 0; y < size.height; ++y) rows[y] = g.data() + y * size.width;
    ozriDotProdCol_32f_L2(rows, values, size.height, f3.data(), size.width);
  });
}
