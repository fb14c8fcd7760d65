// How much the patterns around two points differ: the number of bits that do, over 5 x 5 codes.
#include "core/checks.h"
#include "core/registers.h"
#include "core/simd.h"
#include "features/neighbours.h"
#include "ozri/features.h"

namespace ozri::wide {
namespace {

constexpr int reach = 2, rows = 2 * reach + 1;
template <class T> using Around = RowsAround<T, reach>;

// The bits that differ in each of n columns, from `begin` on in the first image and `shift` further right in the
// second.
template <class T>
void sumColumns(const Around<T>& a, const Around<T>& b, int64_t begin, int n, int64_t shift, Readable columns,
                T* sums) {
  const auto one = [&](int64_t column) {
    const ptrdiff_t inA = columns.nearest(column), inB = columns.nearest(column + shift);
    int bits = 0;
    for (int k = 0; k < rows; ++k) bits += __builtin_popcount(loadOne<T>(a.row[k] + inA) ^ loadOne<T>(b.row[k] + inB));
    return static_cast<T>(bits);
  };
  // Where the first image has columns, and where the second has them too. Beyond its edges it has one code in each row.
  const int64_t first = std::clamp(columns.first, begin, begin + n);
  const int64_t end = std::clamp(columns.last + 1, first, begin + n);
  const int64_t firstInBoth = std::clamp(columns.first - shift, first, end);
  const int64_t endInBoth = std::clamp(columns.last + 1 - shift, firstInBoth, end);

  const auto oneByOne = [&](int64_t from, int64_t to) {
    for (int64_t x = from; x < to; ++x) sums[x - begin] = one(x);
  };
  constexpr int step = lanes<T>;
  const auto vectors = [&](int64_t from, int64_t to, int64_t limit, auto second) {
    for (; from < to; from += step) {
      const int64_t x = std::min(from, limit - step);
      Vec<T> bits = zero<T>();
      for (int k = 0; k < rows; ++k) {
        bits = bits + hn::PopulationCount(hn::Xor(load(a.row[k] + x), second(b.row[k], x + shift)));
        inFewRegisters(bits);
      }
      store(bits, sums + (x - begin));
    }
  };
  const auto edge = [](int64_t column) {
    return [=](const T* row, int64_t) { return splat(loadOne<T>(row + column)); };
  };
  oneByOne(begin, first);
  oneByOne(end, begin + n);
  if (end - first < step) return oneByOne(first, end);
  // What reaches too far is overwritten.
  vectors(first, firstInBoth, end, edge(columns.first));
  vectors(endInBoth, end, end, edge(columns.last));
  if (endInBoth - firstInBoth < step) return oneByOne(firstInBoth, endInBoth);
  vectors(firstInBoth, endInBoth, endInBoth, [](const T* row, int64_t x) { return load(row + x); });
}

template <class T>
Status correlate(const T* src1, int src1Step, const T* src2, int src2Step, T* dst, int dstStep, RoiSize size,
                 int32_t shift, BorderType border) {
  if (Status s = firstError({pointers(src1, src2, dst), sides(size)})) return s;
  // Fixed: a shift beyond the width is one of exactly the width, also where the images go on in memory.
  shift = std::clamp(shift, -size.width, size.width);
  const ReadableArea readable(size, border);
  constexpr int part = 256;  // columns at a time
  for (int y = 0; y < size.height; ++y) {
    const Around<T> a(Image(src1, src1Step), y, readable.rows), b(Image(src2, src2Step), y, readable.rows);
    T* to = Image(dst, dstStep).row(y);
    for (int64_t x = 0; x < size.width; x += part) {
      const int n = static_cast<int>(std::min<int64_t>(size.width - x, part));
      T sums[part + 2 * reach + lanes<T>], costs[part];
      sumColumns(a, b, x - reach, n + 2 * reach, shift, readable.columns, sums);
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
