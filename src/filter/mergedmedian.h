// Medians from sorted lists that are merged. Their lengths are known when this is compiled, so that they stay in
// registers.
//
//   MedianOfFew<uint8_t, 15>(mask, 3)(window, to, n);   n medians of up to 15 elements whose neighbours in a row lie 3
//                                                       elements apart
//   MergedSquare<uint8_t, 7>{3}(window, to, n);         four rows of n medians of 7x7 elements
#pragma once

#include <algorithm>
#include <limits>
#include <utility>

#include "core/image.h"
#include "core/registers.h"
#include "core/simd.h"
#include "filter/medians.h"

namespace ozri::wide {

// Batcher's way to merge sorted lists of any lengths, as steps that put two of their elements in order, and the places
// at which the elements lie in the end.
template <int a, int b> struct Merging {
  struct Places {
    int at[a + b] = {}, count = 0;
    constexpr void add(int place) { at[count++] = place; }
    constexpr Places everyOther(int first) const {
      Places some;
      for (int i = first; i < count; i += 2) some.add(at[i]);
      return some;
    }
  };
  struct Step {
    int low, high;
  };

  Step steps[a * b] = {};
  int count = 0;
  Places places;

  constexpr Merging() {
    Places first, second;
    for (int i = 0; i < a; ++i) first.add(i);
    for (int i = 0; i < b; ++i) second.add(a + i);
    places = merge(first, second);
  }

 private:
  constexpr Places merge(const Places& first, const Places& second) {
    if (first.count == 0 || second.count == 0) return first.count ? first : second;
    Places all;
    if (first.count == 1 && second.count == 1) {
      steps[count++] = {first.at[0], second.at[0]};
      all.add(first.at[0]), all.add(second.at[0]);
      return all;
    }
    const Places even = merge(first.everyOther(0), second.everyOther(0)),
                 odd = merge(first.everyOther(1), second.everyOther(1));
    all.add(even.at[0]);
    for (int i = 0; i < odd.count || i + 1 < even.count; ++i) {
      if (i < odd.count && i + 1 < even.count) steps[count++] = {odd.at[i], even.at[i + 1]};
      if (i < odd.count) all.add(odd.at[i]);
      if (i + 1 < even.count) all.add(even.at[i + 1]);
    }
    return all;
  }
};

// Elements from the smallest to the largest. What nobody looks at, the compiler leaves out.
template <class V, int count> struct Sorted { V at[count]; };

// Calls function(number<0>, number<1>, ...).
template <int count, class Function> inline auto withNumbers(Function function) {
  return [&]<int... i>(std::integer_sequence<int, i...>) { return function(number<i>...); }
  (std::make_integer_sequence<int, count>());
}

template <class V, int a, int b> inline Sorted<V, a + b> merged(const Sorted<V, a>& first, const Sorted<V, b>& second) {
  static constexpr Merging<a, b> merging;
  V all[a + b];
  withNumbers<a>([&](auto... i) { ((all[i] = first.at[i]), ...); });
  withNumbers<b>([&](auto... i) { ((all[a + i] = second.at[i]), ...); });
  withNumbers<merging.count>(
      [&](auto... i) { (network::order(all[merging.steps[i].low], all[merging.steps[i].high]), ...); });
  return withNumbers<a + b>([&](auto... i) { return Sorted<V, a + b>{{all[merging.places.at[i]]...}}; });
}

template <int count, class At> inline auto sorted(At at) {
  if constexpr (count == 1)
    return Sorted<decltype(at(0)), 1>{{at(0)}};
  else
    return merged(sorted<count / 2>(at), sorted<count - count / 2>([&](int i) { return at(count / 2 + i); }));
}

// The median of two lists: however many smaller elements come from the second, it is no larger than the next of both.
template <class V, int a, int b> inline V medianOf(const Sorted<V, a>& many, const Sorted<V, b>& few) {
  constexpr int middle = (a + b) / 2;
  static_assert(a > b && middle < a);
  V median = many.at[middle];
  withNumbers<b>([&](auto... i) { ((median = smaller(median, larger(many.at[middle - 1 - i], few.at[i]))), ...); });
  return median;
}

// Under a mask of any shape. Where it has fewer elements, half of the others are smaller than all, half larger.
template <class T, int count> class MedianOfFew {
 public:
  MedianOfFew(RoiSize mask, int distance) : mask(mask), distance(distance) {}

  void operator()(const auto& window, T* to, size_t n) const {
    using Limits = std::numeric_limits<T>;
    T outside[2][lanes<T>];
    std::fill_n(outside[0], lanes<T>, Limits::has_infinity ? -Limits::infinity() : Limits::min());
    std::fill_n(outside[1], lanes<T>, Limits::has_infinity ? Limits::infinity() : Limits::max());
    Elements from;
    int i = 0;
    for (int y = 0; y < mask.height; ++y)
      for (int x = 0; x < mask.width; ++x) from.first[i] = window[y] + x * distance, from.moves[i++] = SIZE_MAX;
    for (; i < count; ++i) from.first[i] = outside[i % 2], from.moves[i] = 0;
    make(from, to, n);
  }

 private:
  struct Elements {
    const T* first[count];
    size_t moves[count];  // all bits, or none where the same vector serves the whole row
  };
  [[gnu::noinline]] OZRI_FLATTEN static void make(const Elements& from, T* to, size_t n) {
    eachVector(to, n, [&from](size_t x) {
      const auto at = [&](int i) { return loadKeys(from.first[i] + (x & from.moves[i])); };
      constexpr int few = count / 3, many = count - few;
      return medianOf(sorted<many>(at), sorted<few>([&](int i) { return at(many + i); }));
    });
  }

  RoiSize mask;
  int distance;
};

// Four windows below each other share most of their rows: these are merged once, and each window adds the few that only
// it has.
template <class T, int side> struct MergedSquare {
  static constexpr int rows = 4;
  int distance;

  void operator()(const auto& window, Image<T> to, size_t n) const { make(under<side + 3>(window), to, n); }

  // Where the first rows follow the last ones again, all four windows hold the same.
  auto oneRow() const {
    return
        [kernel = *this](const auto& window, T* to, size_t n) { kernel.make(under<side>(window), Image<T>(to, 0), n); };
  }

 private:
  struct RowStarts {
    const T* first[side + 3];
  };
  template <int rows> static RowStarts under(const auto& window) {
    RowStarts all;
    window.find(rows, all.first);
    for (int i = rows; i < side + 3; ++i) all.first[i] = all.first[i - rows];
    return all;
  }

  [[gnu::noinline]] OZRI_FLATTEN void make(RowStarts from, Image<T> to, size_t n) const {
    for (size_t x = 0; x < n; x += lanes<T>) {
      const size_t first = std::min(x, n - lanes<T>);
      const auto row = [&](int i) {
        return sorted<side>([&](int k) { return loadKeys(from.first[i] + first + k * distance); });
      };
      const auto put = [&](int y, const auto& shared, const auto& own) {
        store(fromKeys<T>(medianOf(shared, own)), to.row(y) + first);
      };
      const auto two = [&](int i) { return merged(row(i), row(i + 1)); };
      const auto all = [&] {
        if constexpr (side == 7)
          return merged(two(3), two(5));
        else
          return merged(merged(two(3), two(5)), two(7));
      }();
      const decltype(row(0)) beside[] = {row(2), row(side)};
      // First the two upper windows, then the two lower ones: in a loop, since there is much code.
      for (int lower : {0, 1}) {
        const auto shared = merged(all, merged(beside[lower], row(lower ? side + 1 : 1)));
        put(lower ? 3 : 0, shared, row(lower ? side + 2 : 0));
        put(lower ? 2 : 1, shared, beside[!lower]);
      }
    }
  }
};

}  // namespace ozri::wide
