// Medians of floats. Sorted lists compare them as numbers, which loses NaN and -0. Where windows hold any, the lists
// get numbers in place of NaN, and an exact kernel makes the few results again that this leaves in doubt.
#pragma once

#include <algorithm>
#include <iterator>
#include <limits>

#include "border/neighbourhoods.h"
#include "core/simd.h"
#include "filter/manymedian.h"

namespace ozri::wide {

// The rows under some windows further down or to the right.
template <class T> struct MovedRows {
  const WindowRows<T>& window;
  int y;
  size_t x;

  MovedRows(const WindowRows<T>& window, int y = 0, size_t x = 0) : window(window), y(y), x(x) {}
  const T* operator[](int i) const { return window[y + i] + x; }
};

template <class T> inline auto isMinusZero(Vec<T> v) {
  using Bits = hwy::MakeSigned<T>;
  return hn::RebindMask(Tag<T>(), bits<Bits>(v) == splat(std::numeric_limits<Bits>::min()));
}
template <class T> inline auto isRare(Vec<T> v) { return hn::Or(hn::IsNaN(v), isMinusZero<T>(v)); }

// Whether there is such an element among the first n of so many rows.
template <class T, class Is> inline bool holds(const MovedRows<T>& rows, int height, size_t n, Is is) {
  auto found = zero<T>() != zero<T>();
  for (int i = 0; i < height; ++i)
    alongRow<lanes<T>>(
        n, [row = rows[i]](size_t x) { return load(row + x); },
        [&found, is](Vec<T> v, size_t) { found = hn::Or(found, is(v)); });
  return !hn::AllFalse(Tag<T>(), found);
}

// A kernel for eachWindow(), made of one for usual floats and an exact one. The exact one has
//
//   RoiSize mask;
//   int distance;
//   void operator()(const MovedRows<T>& rows, T* to, size_t n) const;
//   static Vec<T> withoutNaN(Vec<T> v, bool below);         with numbers that the usual one takes in place of NaN;
//                                                           in rows below the centres of all windows, or others
//   static constexpr size_t atOnce;
//   bool settled(const MovedRows<T>& rows, T* to) const;    false where so many results of the usual one are in doubt
template <class T, class Usual, class Exact> struct FloatMedian {
  static constexpr int rows = neighbourhoods::rowsAtOnce<Usual>;
  Usual usual;
  Exact exact;
  T* numbers;  // room for so many, which take the place of what is rare
  size_t count;

  auto oneRow() const requires(rows > 1) {
    const auto one = usual.oneRow();
    return FloatMedian<T, std::decay_t<decltype(one)>, Exact>{one, exact, numbers, count};
  }
  void operator()(const WindowRows<T>& window, auto to, size_t n) const {
    if (!holds<T>(window, height(), n + reach(), isRare<T>))
      usual(window, to, n);
    else if constexpr (rows > 1)
      withRareOnes(window, to, n);
    else
      withRareOnes(window, Image<T>(to, 0), n);
  }

 private:
  size_t reach() const { return (exact.mask.width - 1) * exact.distance; }
  int height() const { return exact.mask.height + rows - 1; }

  [[gnu::noinline]] void withRareOnes(const WindowRows<T>& window, Image<T> to, size_t n) const {
    const bool made = makeOfNumbers(window, to, n);
    for (int y = 0; y < rows; ++y)
      for (size_t next = 0; next < n; next += Exact::atOnce) {
        const MovedRows<T> from(window, y, std::min(next, n - Exact::atOnce));
        T* const results = to.row(y) + from.x;
        if (!made || !exact.settled(from, results)) exact(from, results, Exact::atOnce);
      }
  }

  // False where there is room for too little of the rows.
  bool makeOfNumbers(const WindowRows<T>& window, Image<T> to, size_t n) const {
    const size_t most = count / height();
    if (most < reach() + Exact::atOnce) return false;
    const size_t parts = (n - 1) / (most - reach()) + 1, step = std::max((n - 1) / parts + 1, Exact::atOnce),
                 columns = step + reach();
    Surroundings<T, C1> image({numbers, static_cast<ptrdiff_t>(columns * sizeof(T))}, {static_cast<int>(step), rows},
                              {0, 0, static_cast<int>(reach()), exact.mask.height - 1}, BorderInMemory, nullptr);
    image.least = Exact::atOnce;
    for (size_t next = 0; next < n; next += step) {
      const size_t x = std::min(next, n - step);
      for (int i = 0; i < height(); ++i)
        alongRow<lanes<T>>(
            columns,
            [=, row = window[i] + x, below = i >= height() - exact.mask.height / 2](size_t k) {
              return Exact::withoutNaN(load(row + k), below);
            },
            [row = numbers + i * columns](Vec<T> v, size_t k) { store(v, row + k); });
      if (eachWindow<T>(image, Image<T>(to.first + x, to.step), Workspace(), usual) != StatusOk) return false;
    }
    return true;
  }
};

// Medians of so many rows of floats under any mask that has no network: what filter(kernel, room) gives.
template <class T, class Exact, class Filter>
Status floatMedians(const Exact& exact, int rows, const Room& room, Filter filter) {
  const RoiSize mask = exact.mask;
  // Long lists pay off where eight windows below each other share them, and for doubles always.
  if (sizeof(T) == 4 && rows < 8 && int64_t{mask.width} * mask.height > 1000 && filter(exact, room) == StatusOk)
    return StatusOk;
  const auto withNumbers = [&](char* block, uint64_t bytes, const Room& room) {
    return withLists<T>(mask, exact.distance, room, [&](const auto& kernel, const Room& rest) {
      using Median = FloatMedian<T, std::decay_t<decltype(kernel)>, Exact>;
      return filter(Median{kernel, exact, reinterpret_cast<T*>(block), static_cast<size_t>(bytes / sizeof(T))}, rest);
    });
  };
  // Enough for eight windows below each other; where they are small, for long parts of a row.
  const uint64_t columns = uint64_t(mask.width - 1) * exact.distance + leastPixels,
                 bytes = std::max<uint64_t>(20 << 10, (uint64_t(mask.height) + 7) * columns * sizeof(T));
  Status s = withBlock(bytes, room, [&](char* block, const Room& rest) { return withNumbers(block, bytes, rest); });
  if (s == StatusNoMemory) s = withNumbers(nullptr, 0, room);
  return s == StatusNoMemory ? filter(exact, room) : s;
}

}  // namespace ozri::wide
