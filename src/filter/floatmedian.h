// Medians of floats. Networks compare them as numbers; where a window holds NaN or -0, which they would lose, another
// kernel finds its median afterwards.
#pragma once

#include <limits>

#include "border/neighbourhoods.h"
#include "core/simd.h"

namespace ozri::wide {

// `usual` is a kernel for eachWindow(). exact(rows, to, n) makes a few results; rows[i] is the i-th row under them.
template <class T, class Usual, class Exact> struct FloatMedian {
  static constexpr int rows = neighbourhoods::rowsAtOnce<Usual>;
  RoiSize mask;
  int distance;
  Usual usual;
  Exact exact;

  auto oneRow() const requires(rows > 1) {
    const auto one = usual.oneRow();
    return FloatMedian<T, std::decay_t<decltype(one)>, Exact>{mask, distance, one, exact};
  }
  void operator()(const WindowRows<T>& window, Image<T> to, size_t n) const {
    usual(window, to, n);
    mend(window, to, n);
  }
  void operator()(const WindowRows<T>& window, T* to, size_t n) const {
    usual(window, to, n);
    mend(window, Image<T>(to, 0), n);
  }

 private:
  struct RowsFrom {
    const WindowRows<T>& window;
    int y;
    size_t x;
    const T* operator[](int i) const { return window[y + i] + x; }
  };

  [[gnu::noinline]] void mend(const WindowRows<T>& window, Image<T> to, size_t n) const {
    if (!isRare({window, 0, 0}, mask.height + rows - 1, n)) return;
    constexpr size_t step = 2 * lanes<T>;
    for (int y = 0; y < rows; ++y)
      for (size_t next = 0; next < n; next += step) {
        const RowsFrom from{window, y, std::min(next, n - step)};
        if (isRare(from, mask.height, step)) exact(from, to.row(y) + from.x, step);
      }
  }

  // Whether windows on so many rows hold NaN or -0.
  bool isRare(RowsFrom from, int height, size_t n) const {
    using Bits = hwy::MakeSigned<T>;
    auto rare = zero<T>() != zero<T>();
    for (int i = 0; i < height; ++i)
      alongRow<lanes<T>>(
          n + (mask.width - 1) * distance, [row = from[i]](size_t x) { return load(row + x); },
          [&rare](Vec<T> v, size_t) {
            const auto minusZero = bits<Bits>(v) == splat(std::numeric_limits<Bits>::min());
            rare = hn::Or(rare, hn::Or(hn::IsNaN(v), hn::RebindMask(Tag<T>(), minusZero)));
          });
    return !hn::AllFalse(Tag<T>(), rare);
  }
};

template <class T, class Usual, class Exact>
FloatMedian<T, Usual, Exact> withExact(RoiSize mask, int distance, const Usual& usual, const Exact& exact) {
  return {mask, distance, usual, exact};
}

}  // namespace ozri::wide
