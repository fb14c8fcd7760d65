// Dot products of two images, and the weighted sum of several rows. Fixed: the order of additions.
#include "ozri/dotprod.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "core/checks.h"
#include "core/firstbytes.h"
#include "core/vectors.h"
#include "pointwise/rows.h"
#include "stats/sums.h"

namespace ozri::wide {
namespace {

// Exact sums over integers of 16 bits: of the upper and of the lower halves of all products.
template <int channels, class T>
std::array<int64_t, channels> exactSums(RoiSize size, Image<const T> a, Image<const T> b) {
  // Has the sign of the product if T is signed.
  struct Upper : Elements<T, channels> {
    auto operator()(int vector, Vec<T> x, Vec<T> y) const {
      return Elements<T, channels>::operator()(vector, hn::MulHigh(x, y));
    }
  };
  // Unsigned even where T is signed, as the sign is in the upper half. For -3 * 5 the halves are
  // -1 and 65521, and -1 * 65536 + 65521 = -15.
  struct Lower : Elements<uint16_t, channels> {
    auto operator()(int vector, Vec<T> x, Vec<T> y) const {
      return Elements<uint16_t, channels>::operator()(vector, bits<uint16_t>(x * y));
    }
  };
  auto sums = sumOfTerms<channels>(size, Lower(), a, b);
  const auto upper = sumOfTerms<channels>(size, Upper(), a, b);
  for (int c = 0; c < channels; ++c) sums[c] += upper[c] * 0x10000;
  return sums;
}
// Chosen for bytes as the more special overload. Their products need no halves: 255 * 255 = 65025
// fits in 16 bits.
template <int channels>
std::array<int64_t, channels> exactSums(RoiSize size, Image<const uint8_t> a, Image<const uint8_t> b) {
  return sumOfTerms<channels>(size, Products<uint8_t, channels>(), a, b);
}

// Products of the first `written` channels, each added to its channel's sum, row by row from left to right. A
// function of its own, as exact sums hardly ever need it.
template <int written, class T, int channels>
[[gnu::noinline]] void addProducts(RoiSize size, Image<const Pixel<T, channels>> a, Image<const Pixel<T, channels>> b,
                                   double* sums) {
  // Starts from the sums so far rather than from 0, so several calls in turn round just as one
  // long run of additions would.
  double own[written];
  std::copy_n(sums, written, own);
  for (int y = 0; y < size.height; ++y)
    for (int x = 0; x < size.width; ++x)
      for (int c = 0; c < written; ++c)
        own[c] += static_cast<double>(a.row(y)[x][c]) * static_cast<double>(b.row(y)[x][c]);
  std::copy_n(own, written, sums);
}

// Two channels at a time: left to itself, 32-bit code converts them one by one.
template <int written, int channels>
void addProducts(RoiSize size, Image<const Pixel<float, channels>> a, Image<const Pixel<float, channels>> b,
                 double* sums) {
  // Three written channels take two vectors, the second of them half used.
  constexpr int vectors = (written + 1) / 2;
  const auto doubles = [](const Pixel<float, channels>& pixel, int vector) {
    const unsigned char* const at = pixel.bytes + 8 * vector;
    // A lone last channel loads 4 bytes; with 8 the third channel of a three-channel pixel would
    // read beyond its 12 bytes.
    const __m128i some = 2 * vector + 1 < written ? firstBytes<8>(at) : firstBytes<4>(at);
    return ozri::Vec<double>{native::lowDoubles(_mm_castsi128_ps(some))};
  };
  // A spare lane begins at 0 and is dropped at the end, where `written` values are copied back.
  double all[2 * vectors] = {};
  std::copy_n(sums, written, all);
  ozri::Vec<double> own[vectors];
  for (int v = 0; v < vectors; ++v) own[v] = ozri::load(all + 2 * v);
  for (int y = 0; y < size.height; ++y)
    for (int x = 0; x < size.width; ++x)
      for (int v = 0; v < vectors; ++v) own[v] = own[v] + doubles(a.row(y)[x], v) * doubles(b.row(y)[x], v);
  for (int v = 0; v < vectors; ++v) ozri::store(own[v], all + 2 * v);
  std::copy_n(all, written, sums);
}

// Steps may be negative or shorter than a row; only 0 is refused.
template <class T> Status check(const T* src1, int src1Step, const T* src2, int src2Step, RoiSize size, double* dp) {
  return firstError({pointers(src1, src2, dp), sides(size), require(src1Step != 0 && src2Step != 0, StatusSizeError)});
}

// Adds up blocks of rows. Integers of up to 16 bits go through the exact sums as long as no total
// can pass 2^53; a row for which that is not certain, and all wider types, are added in double
// precision in the fixed order.
template <class Layout, class T>
Status dotProd(const T* src1, int src1Step, const T* src2, int src2Step, RoiSize size, double* dp) {
  if (Status s = check(src1, src1Step, src2, src2Step, size, dp)) return s;
  double sums[Layout::written] = {};
  // For wider types `rows` stays at the full height, so the loop runs once. For narrow ones it is
  // set anew in each turn, and the step takes its last value.
  for (int y = 0, rows = size.height; y < size.height; y += rows) {
    const Image<const T> a(Image(src1, src1Step).row(y), src1Step), b(Image(src2, src2Step).row(y), src2Step);
    if constexpr (sizeof(T) <= 2) {
      // Whole numbers up to 2^53 add up to the same in any order.
      const auto exact = [&] {
        // A bound on what the block can add: 2^16 for a product of bytes, 2^32 for one of 16 bits.
        // For 16 bits, 1000 columns and 66 rows it is about 2.8e14, well below 2^53, which is
        // about 9e15.
        const double most = static_cast<double>(uint64_t(1) << 16 * sizeof(T)) * size.width * rows;
        return std::all_of(sums, std::end(sums), [=](double sum) { return std::fabs(sum) + most <= 0x1p53; });
      };
      // Blocks of roughly 65536 elements: 66 rows at a width of 1000, a single row at 100000. The
      // division relies on check for a width above 0.
      rows = std::min(size.height - y, 1 + 0x10000 / size.width);
      // `exact` sees the new value of `rows`, so the test below asks again for one row. If that
      // fails too, just this row is added the slow way, and the next turn tries a block again.
      if (!exact()) rows = 1;
      if (exact()) {
        const auto some = exactSums<Layout::channels>({size.width, rows}, a, b);
        for (int c = 0; c < Layout::written; ++c) sums[c] += static_cast<double>(some[c]);
        continue;
      }
    }
    addProducts<Layout::written>({size.width, rows}, pixels<Layout::channels>(a.first, a.step),
                                 pixels<Layout::channels>(b.first, b.step), sums);
  }
  // Written once everything is added, and for the written channels only; copying bytes asks no
  // alignment of dp.
  std::memcpy(dp, sums, sizeof sums);
  return StatusOk;
}

// One-channel floats have two sums, one for every second element.
Status dotProdInPairs(const float* src1, int src1Step, const float* src2, int src2Step, RoiSize size, double* dp) {
  if (Status s = check(src1, src1Step, src2, src2Step, size, dp)) return s;
  double sums[2] = {};
  for (int y = 0; y < size.height; ++y) {
    const float *a = Image(src1, src1Step).row(y), *b = Image(src2, src2Step).row(y);
    // Of 7 elements, 6 are taken as three pixels of two channels; the seventh joins the first sum,
    // which holds elements 0, 2, 4 and so on. The steps are 0 because a single row is passed.
    const int even = size.width & ~1;
    addProducts<2>({even / 2, 1}, pixels<2>(a, 0), pixels<2>(b, 0), sums);
    if (even < size.width) addProducts<1>({1, 1}, pixels<1>(a + even, 0), pixels<1>(b + even, 0), sums);
  }
  // The two sums meet only here, after the last row. Joining them earlier would change the
  // rounding.
  storeOne<double>(sums[0] + sums[1], dp);
  return StatusOk;
}

// Rows added up, each of them times its weight.
template <class T> struct Weigh {
  Vec<T> weight;
  Vec<T> operator()(Vec<T> x) const { return x * weight; }
};
template <class T> struct AddOne {
  Vec<T> weight;
  Vec<T> operator()(Vec<T> sum, Vec<T> x) const { return x * weight + sum; }
};
template <class T> struct AddThree {
  Vec<T> weights[3];
  // The three products are added to each other before they meet the sum. Adding them to it one by
  // one could change the last bits.
  Vec<T> three(Vec<T> x, Vec<T> y, Vec<T> z) const { return x * weights[0] + y * weights[1] + z * weights[2]; }
  Vec<T> operator()(Vec<T> x, Vec<T> y, Vec<T> z) const { return three(x, y, z); }
  Vec<T> operator()(Vec<T> sum, Vec<T> x, Vec<T> y, Vec<T> z) const { return sum + three(x, y, z); }
};

template <class T> Status sumRows(const T* const* rows, const T* values, int len, T* dst, int width) {
  if (Status s = firstError({pointers(rows, values, dst), side(width), side(len)})) return s;
  // Looks at all pointers before the first write, so a missing row leaves dst as it was.
  if (std::any_of(rows, rows + len, [](const T* row) { return row == nullptr; })) return StatusNullPointer;

  auto weight = [=](int i) { return splat(loadOne<T>(values + i)); };
  int i = 3;
  if (len >= 3) {
    // The first three rows set dst and later ones add to it, so it needs no clearing. With 8 rows,
    // 0 to 2 and 3 to 5 go in threes, then 6 and 7 singly.
    forRow(width, dst, AddThree<T>{weight(0), weight(1), weight(2)}, rows[0], rows[1], rows[2]);
    for (; i + 3 <= len; i += 3)
      forRow(width, dst, AddThree<T>{weight(i), weight(i + 1), weight(i + 2)}, dst, rows[i], rows[i + 1], rows[i + 2]);
  } else {
    // A weight of 1 or 0 leaves no trace of the multiplication, not even where the row holds NaN.
    const T first = loadOne<T>(values);
    // This shortcut is for the first of one or two rows. Elsewhere a weight of 0 is multiplied,
    // and NaN in its row reaches dst.
    if (first == 1)
      copyVector(rows[0], dst, width);
    else if (first == 0)
      zeroVector(dst, width);
    else
      forRow(width, dst, Weigh<T>{weight(0)}, rows[0]);
    i = 1;
  }
  for (; i < len; ++i) forRow(width, dst, AddOne<T>{weight(i)}, dst, rows[i]);
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

// `function` names its layout at most; the element type follows from the pointers.
#define DOT_PROD(name, T, function)                                                                         \
  extern "C" Status name(const T* src1, int32_t src1Step, const T* src2, int32_t src2Step, RoiSize roiSize, \
                         double* dp) {                                                                      \
    return function(src1, src1Step, src2, src2Step, roiSize, dp);                                           \
  }
// Floats are always added up in double precision, whatever the hint.
#define DOT_PROD_HINT(name, function)                                                                               \
  extern "C" Status name(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step, RoiSize roiSize, \
                         double* dp, AlgorithmHint) {                                                               \
    return function(src1, src1Step, src2, src2Step, roiSize, dp);                                                   \
  }

DOT_PROD(ozriDotProd_8u64f_C1R, uint8_t, dotProd<C1>)
DOT_PROD(ozriDotProd_8u64f_C3R, uint8_t, dotProd<C3>)
DOT_PROD(ozriDotProd_8u64f_C4R, uint8_t, dotProd<C4>)
DOT_PROD(ozriDotProd_8u64f_AC4R, uint8_t, dotProd<AC4>)
DOT_PROD(ozriDotProd_16u64f_C1R, uint16_t, dotProd<C1>)
DOT_PROD(ozriDotProd_16u64f_C3R, uint16_t, dotProd<C3>)
DOT_PROD(ozriDotProd_16u64f_C4R, uint16_t, dotProd<C4>)
DOT_PROD(ozriDotProd_16u64f_AC4R, uint16_t, dotProd<AC4>)
DOT_PROD(ozriDotProd_16s64f_C1R, int16_t, dotProd<C1>)
DOT_PROD(ozriDotProd_16s64f_C3R, int16_t, dotProd<C3>)
DOT_PROD(ozriDotProd_16s64f_C4R, int16_t, dotProd<C4>)
DOT_PROD(ozriDotProd_16s64f_AC4R, int16_t, dotProd<AC4>)
DOT_PROD(ozriDotProd_32u64f_C1R, uint32_t, dotProd<C1>)
DOT_PROD(ozriDotProd_32u64f_C3R, uint32_t, dotProd<C3>)
DOT_PROD(ozriDotProd_32u64f_C4R, uint32_t, dotProd<C4>)
DOT_PROD(ozriDotProd_32u64f_AC4R, uint32_t, dotProd<AC4>)
DOT_PROD(ozriDotProd_32s64f_C1R, int32_t, dotProd<C1>)
DOT_PROD(ozriDotProd_32s64f_C3R, int32_t, dotProd<C3>)
DOT_PROD(ozriDotProd_32s64f_C4R, int32_t, dotProd<C4>)
DOT_PROD(ozriDotProd_32s64f_AC4R, int32_t, dotProd<AC4>)
DOT_PROD_HINT(ozriDotProd_32f64f_C1R, dotProdInPairs)
DOT_PROD_HINT(ozriDotProd_32f64f_C3R, dotProd<C3>)
DOT_PROD_HINT(ozriDotProd_32f64f_C4R, dotProd<C4>)
DOT_PROD_HINT(ozriDotProd_32f64f_AC4R, dotProd<AC4>)

extern "C" Status ozriDotProdCol_32f_L2(const float* const rows[], const float* values, int32_t len, float* dst,
                                        int32_t width) {
  // Unlike the dot products, this multiplies and adds in the type of the rows, here single
  // precision.
  return sumRows(rows, values, len, dst, width);
}
extern "C" Status ozriDotProdCol_64f_L2(const double* const rows[], const double* values, int32_t len, double* dst,
                                        int32_t width) {
  return sumRows(rows, values, len, dst, width);
}
