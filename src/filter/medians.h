// Medians of few elements: networks of minima and maxima, exact for any values, ties included. All work on vectors, so
// that each lane finds the median of a window of its own.
//
//   SquareMedian<uint8_t, 5>{3}(window, to, n);   eight rows of n medians of 5x5 elements whose neighbours in a row lie
//                                                 3 elements apart
//
// window[i] is the i-th row under the windows, whose leftmost element for result x is number x.
#pragma once

#include <algorithm>
#include <cstring>
#include <limits>

#include "core/image.h"
#include "core/registers.h"
#include "core/simd.h"
#include "filter/squares.h"

namespace ozri::wide {

namespace network {

template <class V> inline void order(V& a, V& b) {
  const V low = smaller(a, b);
  b = larger(a, b), a = low;
}

template <class V> inline V median(V a, V b, V c) { return larger(smaller(a, b), smaller(larger(a, b), c)); }

// Of four elements neither the least nor the greatest can be the median of five.
template <class V> inline V median(V a, V b, V c, V d, V e) {
  order(a, b), order(c, d);
  return median(larger(a, c), smaller(b, d), e);
}

template <class V> inline void sort(V (&v)[3]) { order(v[0], v[1]), order(v[1], v[2]), order(v[0], v[1]); }

template <class V> inline void sort(V (&v)[8]) {
  for (int i : {0, 1, 4, 5}) order(v[i], v[i + 2]);
  for (int i : {0, 1, 2, 3}) order(v[i], v[i + 4]);
  for (int i : {0, 2, 4, 6}) order(v[i], v[i + 1]);
  order(v[2], v[4]), order(v[3], v[5]), order(v[1], v[4]), order(v[3], v[6]);
  for (int i : {1, 3, 5}) order(v[i], v[i + 1]);
}

template <class V> inline void sort(V (&v)[5]) {
  order(v[0], v[1]), order(v[3], v[4]), order(v[2], v[4]), order(v[2], v[3]), order(v[1], v[4]);
  order(v[0], v[3]), order(v[0], v[2]), order(v[1], v[3]), order(v[1], v[2]);
}

// The median of sorted columns: row(k, i) is the k-th smallest element of column i.
template <class Row> inline auto medianOfColumns(std::integral_constant<int, 3>, Row row) {
  return median(larger(larger(row(0, number<0>), row(0, number<1>)), row(0, number<2>)),
                median(row(1, number<0>), row(1, number<1>), row(1, number<2>)),
                smaller(smaller(row(2, number<0>), row(2, number<1>)), row(2, number<2>)));
}

// The median needs no more than some ranks of each row. Made in this way, the others cost nothing: what nobody uses,
// the compiler leaves out.
template <class V> struct Five { V largest[5]; };
template <class V> inline Five<V> ranked(V a, V b, V c, V d, V e) {
  order(a, b), order(c, d);
  const V upper = smaller(b, d), lower = larger(a, c);
  const V four[] = {larger(b, d), larger(upper, lower), smaller(upper, lower), smaller(a, c)};
  // The fifth falls until it meets a smaller one, and takes its place.
  return {{larger(four[0], e), larger(four[1], smaller(e, four[0])), larger(four[2], smaller(e, four[1])),
           larger(four[3], smaller(e, four[2])), smaller(e, four[3])}};
}

template <class Row> inline auto medianOfColumns(std::integral_constant<int, 5>, Row row) {
  auto of = [&row](int k) {
    return ranked(row(k, number<0>), row(k, number<1>), row(k, number<2>), row(k, number<3>), row(k, number<4>));
  };
  // With its rows sorted like its columns, a square has its median on the diagonal or right beside it.
  const auto r0 = of(0), r1 = of(1), r2 = of(2), r3 = of(3), r4 = of(4);
  return median(larger(larger(r0.largest[1], r1.largest[2]), larger(r2.largest[3], r3.largest[4])),
                median(r0.largest[0], r1.largest[1], r2.largest[2], r3.largest[3], r4.largest[4]),
                smaller(smaller(r1.largest[0], r2.largest[1]), smaller(r3.largest[2], r4.largest[3])));
}

// The median of three or five elements at(i).
template <int count, class At> inline auto medianOf(At at) {
  if constexpr (count == 3)
    return median(at(0), at(1), at(2));
  else
    return median(at(0), at(1), at(2), at(3), at(4));
}

}  // namespace network

// What is sorted in place of elements: before SSE4 it takes three instructions to compare words without a sign, and one
// to flip their top bit on the way in and out.
#if HWY_TARGET >= HWY_SSSE3  // newer targets have smaller numbers
template <class T> using Key = std::conditional_t<std::is_same_v<T, uint16_t>, int16_t, T>;
#else
template <class T> using Key = T;
#endif
template <class T> inline Vec<Key<T>> toKeys(Vec<T> v) {
  if constexpr (std::is_same_v<Key<T>, T>)
    return v;
  else
    return hn::Xor(bits<Key<T>>(v), splat(std::numeric_limits<Key<T>>::min()));
}
template <class T> inline Vec<T> fromKeys(Vec<Key<T>> v) {
  if constexpr (std::is_same_v<Key<T>, T>)
    return v;
  else
    return bits<T>(hn::Xor(v, splat(std::numeric_limits<Key<T>>::min())));
}
template <class T> inline Vec<Key<T>> loadKeys(const T* p) { return toKeys<T>(load(p)); }

// n results, a vector of them at a time.
template <class T, class Compute> inline void eachVector(T* to, size_t n, Compute compute) {
  alongRow<lanes<T>>(n, compute, [to](Vec<Key<T>> v, size_t x) { store(fromKeys<T>(v), to + x); });
}

// Three or five elements in a row or a column.
template <int length> struct RowMedian {
  int distance;
  template <class T> void operator()(const auto& window, T* to, size_t n) const {
    eachVector(to, n, [row = window[0], distance = distance](size_t x) {
      return network::medianOf<length>([=](int i) { return loadKeys(row + x + i * distance); });
    });
  }
};
template <int length> struct ColumnMedian {
  template <class T> void operator()(const auto& window, T* to, size_t n) const {
    eachVector(to, n, [rows = HeldRows<T, length>(window)](size_t x) {
      return network::medianOf<length>([&rows, x](int i) { return loadKeys(rows.first[i] + x); });
    });
  }
};

// A single element.
struct Copied {
  template <class T> void operator()(const auto& window, T* to, size_t n) const {
    std::memcpy(to, window[0], n * sizeof(T));
  }
};

// The elements of a square's middle row and column.
template <int side> struct CrossMedian {
  int distance;
  template <class T> void operator()(const auto& window, T* to, size_t n) const {
    constexpr int reach = side / 2;
    eachVector(to, n, [rows = HeldRows<T, side>(window), distance = distance](size_t x) {
      auto along = [=, &rows](int i) { return loadKeys(rows.first[reach] + x + (reach + i) * distance); };
      auto down = [=, &rows](int i) { return loadKeys(rows.first[reach + i] + x + reach * distance); };
      if constexpr (reach == 1) {
        return network::median(down(-1), down(1), along(-1), along(1), along(0));
      } else {
        Vec<Key<T>> three[3][3] = {
            {down(-2), down(-1), along(-2)}, {along(-1), along(0), along(1)}, {along(2), down(1), down(2)}};
        for (auto& sorted : three) {
          if constexpr (sizeof(void*) == 8)
            for (auto& element : sorted) inRegister(element);
          network::sort(sorted);
        }
        return network::medianOfColumns(std::integral_constant<int, 3>(),
                                        [&three](int rank, int column) { return three[column][rank]; });
      }
    });
  }
};

// 3x3 bytes, of which the centre counts `weight` times. Of its neighbours only two can be the median instead.
template <int weight> struct WeightedCentreMedian {
  void operator()(const auto& window, uint8_t* to, size_t n) const {
    const uint8_t *above = window[0], *row = window[1], *below = window[2];
    eachVector(to, n, [=](size_t x) {
      Vec<uint8_t> around[8] = {loadKeys(above + x),     loadKeys(above + x + 1), loadKeys(above + x + 2),
                                loadKeys(row + x),       loadKeys(row + x + 2),   loadKeys(below + x),
                                loadKeys(below + x + 1), loadKeys(below + x + 2)};
      network::sort(around);
      constexpr int rank = (7 - weight) / 2;
      return network::median(around[rank], loadKeys(row + x + 1), around[7 - rank]);
    });
  }
};

// The median of side x side elements: columns are sorted, and medianOfColumns() does the rest.
template <class T, int side> struct MedianOfSquare {
  auto down(auto row) const {
    Combined<Vec<Key<T>>, side> sorted;
    for (int i = 0; i < side; ++i) sorted.part[i] = toKeys<T>(row(i));
    network::sort(sorted.part);
    return sorted;
  }
  Vec<T> along(const auto& at) const { return fromKeys<T>(network::medianOfColumns(number<side>, at)); }
};

// The more rows at once, the more they share. But where steps are powers of two, the nearest cache holds few rows side
// by side, and 3x3 medians are so fast that they would wait.
template <class T, int side, class Distance = int>
using SquareMedian = RowsOfSquares<MedianOfSquare<T, side>, side, side == 5 ? 8 : 4, Distance>;

// How much stack larger medians may take beside some kilobytes, as include/ozri/median.h says.
constexpr size_t stackForMedians(RoiSize mask) {
  return (mask.width > 31 || int64_t{mask.width} * mask.height > 1000 ? 150 : 76) << 10;
}

// Whether there is a network for a mask of odd sides.
inline bool hasNetwork(RoiSize mask) {
  const auto [shorter, longer] = std::minmax(mask.width, mask.height);
  return longer <= 5 && (shorter == 1 || shorter == longer);
}

// What work(kernel) gives with it.
template <class T, int distance, class Work> Status withNetwork(RoiSize mask, Work work) {
  const auto is = [mask](int width, int height) { return mask.width == width && mask.height == height; };
  if (is(1, 1)) return work(Copied());
  if (is(3, 1)) return work(RowMedian<3>{distance});
  if (is(5, 1)) return work(RowMedian<5>{distance});
  if (is(1, 3)) return work(ColumnMedian<3>());
  if (is(1, 5)) return work(ColumnMedian<5>());
  // Floats keep to one order: it decides between NaNs, and between 0 and -0.
  if constexpr (std::is_floating_point_v<T>) {
    if (is(3, 3)) return work(Square<MedianOfSquare<T, 3>, 3, distance>());
    return work(Square<MedianOfSquare<T, 5>, 5, distance>());
  } else {
    if (is(3, 3)) return work(SquareMedian<T, 3>{distance});
    return work(SquareMedian<T, 5, std::integral_constant<int, distance>>());
  }
}

}  // namespace ozri::wide
