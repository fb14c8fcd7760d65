// How much the patterns around two points differ: the number of bits that do, over 5 x 5 codes.
#include "core/checks.h"
#include "core/simd.h"
#include "features/neighbours.h"
#include "ozri/features.h"

namespace ozri::wide {
namespace {

constexpr int reach = 2, rows = 2 * reach + 1;
template <class T> using Window = RowsAround<T, reach>;

// The bits that differ in each of n columns, from `begin` on in the first image and `shift` further right in the
// second.
template <class T>
void sumColumns(const Window<T>& a, const Window<T>& b, int64_t begin, int n, int64_t shift, Readable columns,
                T* sums) {
  const auto one = [&](int64_t column) {
    const ptrdiff_t inA = columns.nearest(column), inB = columns.nearest(column + shift);
    int bits = 0;
    for (int k = 0; k < rows; ++k) bits += __builtin_popcount(loadOne<T>(a.row[k] + inA) ^ loadOne<T>(b.row[k] + inB));
    return static_cast<T>(bits);
  };
  int64_t x = begin;
  // Columns that need no look at the edges of either image.
  const int64_t end = begin + n, firstInside = std::max(columns.first, columns.first - shift),
                lastInside = std::min({columns.last, columns.last - shift, end - 1});
  for (; x < end && x < firstInside; ++x) sums[x - begin] = one(x);
  constexpr int step = lanes<T>;
  const auto some = [&](int64_t x) {
    Vec<T> bits = zero<T>();
    for (int k = 0; k < rows; ++k)
      bits = bits + hn::PopulationCount(hn::Xor(load(a.row[k] + x), load(b.row[k] + x + shift)));
    store(bits, sums + (x - begin));
  };
  if (lastInside - x + 1 >= step) {
    for (; x + step <= lastInside; x += step) some(x);
    some(lastInside + 1 - step);
    x = lastInside + 1;
  }
  for (; x < end; ++x) sums[x - begin] = one(x);
}

template <class T>
Status correlate(const T* src1, int src1Step, const T* src2, int src2Step, T* dst, int dstStep, RoiSize size,
                 int32_t shift, BorderType border) {
  if (Status s = firstError({pointers(src1, src2, dst), sides(size)})) return s;
  shift = std::clamp(shift, -size.width, size.width);
  const ReadableArea around(size, border);
  constexpr int part = 256;  // columns at a time
  for (int y = 0; y < size.height; ++y) {
    const Window<T> a(Image(src1, src1Step), y, around.rows), b(Image(src2, src2Step), y, around.rows);
    T* to = Image(dst, dstStep).row(y);
    for (int64_t x = 0; x < size.width; x += part) {
      const int n = static_cast<int>(std::min<int64_t>(size.width - x, part));
      T sums[part + 2 * reach + lanes<T>], costs[part];
      sumColumns(a, b, x - reach, n + 2 * reach, shift, around.columns, sums);
      for (int i = 0; i < n; i += lanes<T>) {
        Vec<T> cost = load(sums + i);
        for (int k = 1; k < rows; ++k) cost = cost + load(sums + i + k);
        store(cost, costs + i);
      }
      std::memcpy(to + x, costs, n * sizeof(T));
    }
  }
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

#define CORRELATE(name, T)                                                                                          \
  extern "C" Status name(const T* src1, int32_t src1Step, const T* src2, int32_t src2Step, T* dst, int32_t dstStep, \
                         RoiSize roiSize, int32_t shift, BorderType borderType, int32_t) {                          \
    return correlate(src1, src1Step, src2, src2Step, dst, dstStep, roiSize, shift, borderType);                     \
  }
CORRELATE(ozriLBPImageHorizCorr_8u_C1R, uint8_t)
CORRELATE(ozriLBPImageHorizCorr_16u_C1R, uint16_t)
