/*
 * Median filters run over growing masks and several sample types, sharing one scratch buffer of 4
 * MiB whose size is fixed here and not asked of the library. A larger mask, type or image size
 * therefore has to be checked against it.
 */
#include <vector>

#include "bench/ratio.h"

using bench::ratio;

int main() {
  bench::Image<uint8_t> a(1, 0, 255), b, a3(3, 0, 255), b3(3);
  bench::Image<uint16_t> c(1, 0, 4095), d;
  bench::Image<float> e, f;
  std::vector<char> buffer(1 << 22);
// `type` is pasted into the function's name, so 8u_C1 calls ozriFilterMedianBorder_8u_C1R.
#define MEDIAN(label, bytes, type, src, dst, side)                                                         \
  ratio(label, bytes, [&](RoiSize size) {                                                                  \
    ozriFilterMedianBorder_##type##R(AT(src, size), AT(dst, size), size, {side, side}, BorderReplicate, 0, \
                                     buffer.data());                                                       \
  });
  MEDIAN("Median 8u C1, 3x3", 1, 8u_C1, a, b, 3)
  MEDIAN("Median 8u C1, 5x5", 1, 8u_C1, a, b, 5)
  MEDIAN("Median 8u C1, 7x7", 1, 8u_C1, a, b, 7)
  MEDIAN("Median 8u C3, 3x3", 3, 8u_C3, a3, b3, 3)
  MEDIAN("Median 16u C1, 3x3", 2, 16u_C1, c, d, 3)
  MEDIAN("Median 32f C1, 3x3", 4, 32f_C1, e, f, 3)
  ratio("MedianColor 8u C3, 3x3", 3, [&](RoiSize size) {
    const int step = a3.step(size);
    // No border mode is passed, so the region starts one row down and one pixel of 3 bytes in, and
    // loses 2 each way: 64x64 becomes 62x62.
    ozriFilterMedianColor_8u_C3R(a3.data() + step + 3, step, AT(b3, size), {size.width - 2, size.height - 2}, Mask3x3);
  });
  // At 64x64 a mask of 101 is wider than the image, so every window takes in replicated border.
  MEDIAN("Median 8u C1, 15x15", 1, 8u_C1, a, b, 15)
  MEDIAN("Median 8u C1, 101x101", 1, 8u_C1, a, b, 101)
  MEDIAN("Median 8u C3, 31x31", 3, 8u_C3, a3, b3, 31)
  MEDIAN("Median 16u C1, 7x7", 2, 16u_C1, c, d, 7)
  MEDIAN("Median 32f C1, 7x7", 4, 32f_C1, e, f, 7)
  MEDIAN("Median 8u C1, 9x9", 1, 8u_C1, a, b, 9)
  MEDIAN("Median 16u C1, 15x15", 2, 16u_C1, c, d, 15)
  MEDIAN("Median 32f C1, 15x15", 4, 32f_C1, e, f, 15)
}
