// Medians of few elements: networks of minima and maxima, exact for any values, ties included. All work on vectors, so
// that each lane finds the median of a window of its own.
//
//   SquareMedian<5, 3>()(window, to, n);          n medians of 5x5 elements whose neighbours in a row lie 3 elements
//   apart
//
// window[i] is the i-th row under the windows, whose leftmost element for result x is number x.
#pragma once

#include <algorithm>
#include <limits>

#include "core/image.h"
#include "core/simd.h"
#include "pointwise/rows.h"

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
template <int i> constexpr std::integral_constant<int, i> column;
template <class Row> inline auto medianOfColumns(std::integral_constant<int, 3>, Row row) {
  return median(larger(larger(row(0, column<0>), row(0, column<1>)), row(0, column<2>)),
                median(row(1, column<0>), row(1, column<1>), row(1, column<2>)),
                smaller(smaller(row(2, column<0>), row(2, column<1>)), row(2, column<2>)));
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
    return ranked(row(k, column<0>), row(k, column<1>), row(k, column<2>), row(k, column<3>), row(k, column<4>));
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
template <class T> inline Vec<Key<T>> loadKeys(const T* p) {
  if constexpr (std::is_same_v<Key<T>, T>)
    return load(p);
  else
    return hn::Xor(bits<Key<T>>(load(p)), splat(std::numeric_limits<Key<T>>::min()));
}
template <class T> inline void storeKeys(Vec<Key<T>> v, T* p) {
  if constexpr (!std::is_same_v<Key<T>, T>) v = hn::Xor(v, splat(std::numeric_limits<Key<T>>::min()));
  store(bits<T>(v), p);
}

// n results, a vector of them at a time.
template <class T, class Compute> inline void eachVector(T* to, size_t n, Compute compute) {
  alongRow<lanes<T>>(n, compute, [to](Vec<Key<T>> v, size_t x) { storeKeys(v, to + x); });
}

// The rows under the windows, held by value.
template <class T, int count> struct Rows {
  const T* first[count];
  explicit Rows(const auto& window) {
    for (int i = 0; i < count; ++i) first[i] = window[i];
  }
};

// Three or five elements in a row or a column.
template <int length, int distance> struct RowMedian {
  template <class T> void operator()(const auto& window, T* to, size_t n) const {
    eachVector(to, n, [row = window[0]](size_t x) {
      return network::medianOf<length>([row, x](int i) { return loadKeys(row + x + i * distance); });
    });
  }
};
template <int length> struct ColumnMedian {
  template <class T> void operator()(const auto& window, T* to, size_t n) const {
    eachVector(to, n, [rows = Rows<T, length>(window)](size_t x) {
      return network::medianOf<length>([&rows, x](int i) { return loadKeys(rows.first[i] + x); });
    });
  }
};

// The elements of a square's middle row and column.
template <int side, int distance> struct CrossMedian {
  template <class T> void operator()(const auto& window, T* to, size_t n) const {
    constexpr int reach = side / 2;
    eachVector(to, n, [rows = Rows<T, side>(window)](size_t x) {
      auto along = [&rows, x](int i) { return loadKeys(rows.first[reach] + x + (reach + i) * distance); };
      auto down = [&rows, x](int i) { return loadKeys(rows.first[reach + i] + x + reach * distance); };
      if constexpr (reach == 1) {
        return network::median(down(-1), down(1), along(-1), along(1), along(0));
      } else {
        Vec<Key<T>> three[3][3] = {
            {down(-2), down(-1), along(-2)}, {along(-1), along(0), along(1)}, {along(2), down(1), down(2)}};
        for (auto& sorted : three) network::sort(sorted);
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

// A vector from byte `first` on, and as much of the next one in the row.
template <size_t first, class V> inline V shifted(V v, V next) {
  const hn::DFromV<V> tag;
  if constexpr (vectorSize == 16) {
    return hn::CombineShiftRightBytes<first>(tag, next, v);
  } else {
    const V middle = hn::ConcatLowerUpper(tag, next, v);
    if constexpr (first == 16) return middle;
    if constexpr (first < 16) return hn::CombineShiftRightBytes<first>(tag, middle, v);
    if constexpr (first > 16) return hn::CombineShiftRightBytes<first - 16>(tag, next, middle);
  }
}

// The median of side x side elements whose neighbours in a row lie `distance` elements apart. Each column is sorted
// once, for all the windows that it belongs to.
template <int side, int distance> struct SquareMedian {
  template <class T> OZRI_FLATTEN void operator()(const auto& window, T* to, size_t n) const {
    constexpr size_t step = lanes<T>, reach = (side - 1) * distance, more = (reach + step - 1) / step;
    const Rows<T, side> rows(window);

    size_t x = 0;
    if (n + reach >= (more + 1) * step) {
      Columns<T, more> columns;
      for (size_t i = 0; i < more; ++i) columns.part[i] = sorted(rows, i * step);
      for (; x + (more + 1) * step <= n + reach; x += step) {
        columns.part[more] = sorted(rows, x + more * step);
        storeKeys(columns.median(), to + x);
        for (size_t i = 0; i < more; ++i) columns.part[i] = columns.part[i + 1];
      }
    }
    // The last ones have fewer columns to their right than fill a vector.
    for (; x < n; x += step) {
      const size_t at = std::min(x, n - step);
      Columns<T, more> columns;
      for (size_t i = 0; i < more; ++i) columns.part[i] = sorted(rows, at + i * step);
      columns.part[more] = sorted(rows, at + reach);
      for (auto& rank : columns.part[more].rank)
        rank = shifted<(more * step - reach) * sizeof(T)>(rank, zero<Key<T>>());
      storeKeys(columns.median(), to + at);
    }
  }

 private:
  template <class V> struct Sorted { V rank[side]; };

  template <class T> static Sorted<Vec<Key<T>>> sorted(const Rows<T, side>& rows, size_t x) {
    Sorted<Vec<Key<T>>> columns;
    for (int i = 0; i < side; ++i) columns.rank[i] = loadKeys(rows.first[i] + x);
    network::sort(columns.rank);
    return columns;
  }

  // The columns under the windows of one vector of results.
  template <class T, size_t more> struct Columns {
    Sorted<Vec<Key<T>>> part[more + 1];

    template <int column> Vec<Key<T>> get(int rank) const {
      constexpr size_t byte = column * distance * sizeof(T), first = byte / vectorSize;
      if constexpr (byte % vectorSize == 0)
        return part[first].rank[rank];
      else
        return shifted<byte % vectorSize>(part[first].rank[rank], part[first + 1].rank[rank]);
    }
    Vec<Key<T>> median() const {
      return network::medianOfColumns(
          std::integral_constant<int, side>(),
          [this]<int column>(int rank, std::integral_constant<int, column>) { return get<column>(rank); });
    }
  };
};

}  // namespace ozri::wide
