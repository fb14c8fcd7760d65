// Small squares of neighbours, a vector of windows at a time. What lies below each other is combined once, for all the
// windows that it belongs to, and stays in registers until the last of them is done.
//
//   Square<Median<5>, 5, 3>()(window, to, n);     n results from 5x5 elements whose neighbours in a row lie 3 elements
//                                                 apart
//   Square<Total, 3, 1, 2>()(window, to, n);      two rows of n results at once, for rules that mind no order
//
// window[i] is the i-th row under the windows, whose leftmost element for result x is number x. A rule has two parts:
//
//   struct Total {
//     auto down(auto row) const { return Combined<Vec<uint8_t>, 1>{row(0) + row(1) + row(2)}; }
//     auto along(const auto& at) const { return at(0, number<0>) + at(0, number<1>) + at(0, number<2>); }
//   };
//
// down() combines the rows under a vector of columns into one or more vectors, and along() gets those from any element
// on: at(i, number<k>) is vector i, with what it has for the element k places to the right in front.
//
// RowsOfSquares makes several rows of results at once. It turns the squares: down() gets the neighbours in a row, and
// along() what it made of the rows. So there is nothing to shift, and rows are combined once for all windows on them.
#pragma once

#include <algorithm>

#include "core/image.h"
#include "core/registers.h"
#include "core/simd.h"

namespace ozri::wide {

template <int i> constexpr std::integral_constant<int, i> number;

template <class V, int count> struct Combined { V part[count]; };

// The rows under the windows, held by value.
template <class T, int count> struct HeldRows {
  const T* first[count];
  explicit HeldRows(const auto& window) { window.find(count, first); }
};

// A vector from byte `first` on, and as much of the next one in the row.
template <size_t first, class V> inline V shifted(V v, V next) {
  const hn::DFromV<V> tag;
  if constexpr (first == 0) {
    return v;
  } else if constexpr (vectorSize == 16) {
    return hn::CombineShiftRightBytes<first>(tag, next, v);
  } else {
    const V middle = hn::ConcatLowerUpper(tag, next, v);
    if constexpr (first == 16) return middle;
    if constexpr (first < 16) return hn::CombineShiftRightBytes<first>(tag, middle, v);
    if constexpr (first > 16) return hn::CombineShiftRightBytes<first - 16>(tag, next, middle);
  }
}

template <class Rule, int side, int distance, int rowsAtOnce = 1> struct Square {
  static constexpr int rows = rowsAtOnce;
  [[no_unique_address]] Rule rule;

  auto oneRow() const { return Square<Rule, side, distance>{rule}; }

  template <class T> OZRI_FLATTEN void operator()(const auto& window, Image<T> to, size_t n) const {
    constexpr size_t step = lanes<T>, reach = (side - 1) * distance, more = (reach + step - 1) / step;
    const HeldRows<T, side + rows - 1> from(window);
    const auto down = [&](size_t x) {
      // Two windows below each other share all rows but one, which comes last: what the others make is made once.
      const auto under = [&](int own) {
        return rule.down([&](int i) { return load(from.first[rows == 1 ? i : i < side - 1 ? i + 1 : own] + x); });
      };
      Made<decltype(under(0))> made{{under(0)}};
      if constexpr (rows == 2) made.row[1] = under(side);
      return made;
    };
    Columns<decltype(down(0)), sizeof(T), more + 1> columns;
    const auto put = [&](size_t x) {
      const auto result = [&](int row) { return rule.along([&](int i, auto k) { return columns.at(row, i, k); }); };
      const auto first = result(0);
      if constexpr (rows == 2) store(result(1), to.row(1) + x);
      store(first, to.row(0) + x);
    };

    // As long as whole vectors of columns enter.
    const size_t whole = std::max((n + reach) / step, more) - more;
    size_t x = 0;
    if (whole > 0) {
      for (size_t i = 0; i < more; ++i) columns.vector[i] = down(i * step);
#pragma GCC unroll 2
      for (; x < whole * step; x += step) {
        columns.vector[more] = down(x + more * step);
        put(x);
        for (size_t i = 0; i < more; ++i) columns.vector[i] = columns.vector[i + 1];
      }
    }
    // The last ones have fewer columns to their right than fill a vector.
    for (; x < n; x += step) {
      const size_t at = std::min(x, n - step);
      for (size_t i = 0; i < more; ++i) columns.vector[i] = down(at + i * step);
      columns.vector[more] = down(at + reach);
      for (auto& made : columns.vector[more].row)
        for (auto& part : made.part) part = shifted<(more * step - reach) * sizeof(T)>(part, part);
      put(at);
    }
  }
  template <class T> void operator()(const auto& window, T* to, size_t n) const { (*this)(window, Image<T>(to, 0), n); }

 private:
  // What down() made of a vector of columns, for each row of results, and of all columns under the windows of one.
  template <class Each> struct Made { Each row[rows]; };
  template <class Each, size_t size, size_t count> struct Columns {
    Each vector[count];

    template <int k> auto at(int row, int i, std::integral_constant<int, k>) const {
      constexpr size_t byte = k * distance * size, first = byte / vectorSize;
      if constexpr (byte % vectorSize == 0)
        return vector[first].row[row].part[i];
      else
        return shifted<byte % vectorSize>(vector[first].row[row].part[i], vector[first + 1].row[row].part[i]);
    }
  };
};

// The distance may be a number<> too. That makes large squares 8 % faster, and one more function.
template <class Rule, int side, int rowsAtOnce = 4, class Distance = int> struct RowsOfSquares {
  static constexpr int rows = rowsAtOnce;
  Distance distance;
  [[no_unique_address]] Rule rule = {};

  auto oneRow() const { return RowsOfSquares<Rule, side, 1>{distance, rule}; }

  template <class T> OZRI_FLATTEN void operator()(const auto& window, Image<T> to, size_t n) const {
    const HeldRows<T, rows + side - 1> from(window);
    const auto distance = this->distance;  // which no store of bytes can change
    for (size_t x = 0; x < n; x += lanes<T>) {
      const size_t first = std::min(x, n - lanes<T>);
      const auto combine = [&](int i) {
        return rule.down([&](int k) {
          auto v = load(from.first[i] + first + k * distance);
          inFewRegisters(v);  // else some go by way of the stack
          return v;
        });
      };
      decltype(combine(0)) combined[rows + side - 1];
      for (int i = 0; i < side - 1; ++i) combined[i] = combine(i);
#pragma GCC unroll 4
      for (int y = 0; y < rows; y += 2) {
        // Two windows below each other share all rows but one, which comes last: what the others make is made once.
        const auto result = [&](int own) {
          return rule.along([&]<int k>(int i, std::integral_constant<int, k>) {
            return combined[k < side - 1 ? y + 1 + k : own].part[i];
          });
        };
        combined[y + side - 1] = combine(y + side - 1);
        const auto upper = result(y);
        if constexpr (rows > 1) {
          combined[y + side] = combine(y + side);
          store(result(y + side), to.row(y + 1) + first);
        }
        store(upper, to.row(y) + first);
      }
    }
  }
  template <class T> void operator()(const auto& window, T* to, size_t n) const { (*this)(window, Image<T>(to, 0), n); }
};

}  // namespace ozri::wide
