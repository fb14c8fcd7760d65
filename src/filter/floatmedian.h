// Medians of floats. Networks compare them as numbers; where a window holds NaN or -0, which they would lose, another
// kernel finds its median afterwards.
#pragma once

#include <limits>

#include "border/neighbourhoods.h"
#include "core/simd.h"
#include "filter/manymedian.h"

namespace ozri::wide {

// Rows from y on, each from element x on.
template <class T> struct RowsFrom {
  const WindowRows<T>& window;
  int y;
  size_t x;
  const T* operator[](int i) const { return window[y + i] + x; }
};

// Whether windows on so many rows hold NaN or -0. A row has n elements.
template <class T> bool holdsRareOnes(RowsFrom<T> rows, int height, size_t n) {
  using Bits = hwy::MakeSigned<T>;
  auto rare = zero<T>() != zero<T>();
  for (int i = 0; i < height; ++i)
    alongRow<lanes<T>>(
        n, [row = rows[i]](size_t x) { return load(row + x); },
        [&rare](Vec<T> v, size_t) {
          const auto minusZero = bits<Bits>(v) == splat(std::numeric_limits<Bits>::min());
          rare = hn::Or(rare, hn::Or(hn::IsNaN(v), hn::RebindMask(Tag<T>(), minusZero)));
        });
  return !hn::AllFalse(Tag<T>(), rare);
}

// exact(rows, to, n) makes a few results; rows[i] is the i-th row under them.
template <class T, class Exact> struct RareMedians {
  RoiSize mask;
  int distance;
  Exact exact;

  // Makes some of so many rows of n results again.
  [[gnu::noinline]] void mend(const WindowRows<T>& window, Image<T> to, int rows, size_t n) const {
    const size_t more = (mask.width - 1) * distance, step = 2 * lanes<T>;
    if (!holdsRareOnes<T>({window, 0, 0}, mask.height + rows - 1, n + more)) return;
    for (int y = 0; y < rows; ++y)
      for (size_t next = 0; next < n; next += step) {
        const RowsFrom<T> from{window, y, std::min(next, n - step)};
        if (holdsRareOnes(from, mask.height, step + more)) exact(from, to.row(y) + from.x, step);
      }
  }
  // All of them, as a kernel for eachWindow().
  void operator()(const WindowRows<T>& window, T* to, size_t n) const { exact(RowsFrom<T>{window, 0, 0}, to, n); }
};

// A kernel for eachWindow() that is right for usual floats, with what mends its results.
template <class T, class Usual, class Exact> struct FloatMedian {
  static constexpr int rows = neighbourhoods::rowsAtOnce<Usual>;
  Usual usual;
  RareMedians<T, Exact> rare;

  auto oneRow() const requires(rows > 1) {
    const auto one = usual.oneRow();
    return FloatMedian<T, std::decay_t<decltype(one)>, Exact>{one, rare};
  }
  void operator()(const WindowRows<T>& window, Image<T> to, size_t n) const {
    usual(window, to, n);
    rare.mend(window, to, rows, n);
  }
  void operator()(const WindowRows<T>& window, T* to, size_t n) const {
    usual(window, to, n);
    rare.mend(window, Image<T>(to, 0), 1, n);
  }
};

// Medians of floats under any mask that has no network: filter(kernel, room).
template <class T, class Exact, class Filter>
void floatMedians(const RareMedians<T, Exact>& rare, const Room& room, Filter filter) {
  if (!withLists<T>(rare.mask, rare.distance, room, [&](const auto& kernel, const Room& rest) {
        filter(FloatMedian<T, std::decay_t<decltype(kernel)>, Exact>{kernel, rare}, rest);
      }))
    filter(rare, room);
}

}  // namespace ozri::wide
