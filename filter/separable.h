// Kernels with fixed weights that are the product of a column and a row, as most derivatives are. What lies below each
// other is weighed first, then its neighbours along the row; integers are wide enough for every sum.
//
//   eachWindow<uint8_t>(image, Image(dst, dstStep), room, Separable<Taps<1, 2, 1>, Taps<1, 0, -1>>());
#pragma once

#include <cstdint>
#include <type_traits>

#include "core/image.h"
#include "core/simd.h"

namespace ozri {

// A whole number times v.
template <int factor, class V> inline V times(V v) {
  using T = hn::TFromV<V>;
  if constexpr (factor == 1)
    return v;
  else if constexpr (factor == 2)
    return v + v;
  else if constexpr (std::is_same_v<T, int32_t>)  // products of which take longer than these additions
    return factor % 2 ? times<factor - 1>(v) + v : times<2>(times<factor / 2>(v));
  else
    return v * splat<T>(factor);
}

// An odd number of weights that mirror each other, with the same sign or with opposite ones. Two elements of one weight
// are added or subtracted first and multiplied once.
template <int... weights> struct Taps {
  static constexpr int count = sizeof...(weights), middle = count / 2;
  static constexpr int weight[] = {weights...};

  // The sum of weight[i] times get(i).
  template <class Get> static auto sum(Get get) {
    static_assert(weight[0] > 0 || weight[0] == -weight[count - 1]);
    return addFrom<1>(get, both<0>(get));
  }

 private:
  template <int i, class Get> static auto both(Get get) {
    constexpr int first = weight[i], last = weight[count - 1 - i];
    if constexpr (i == middle)
      return times<(first < 0 ? -first : first)>(get(i));
    else if constexpr (first == last)
      return times<(first < 0 ? -first : first)>(get(i) + get(count - 1 - i));
    else if constexpr (first > 0)
      return times<first>(get(i) - get(count - 1 - i));
    else
      return times<last>(get(count - 1 - i) - get(i));
  }
  template <int i, class Get, class V> static V addFrom(Get get, V sum) {
    if constexpr (i > middle)
      return sum;
    else if constexpr (weight[i] == 0)
      return addFrom<i + 1>(get, sum);
    else if constexpr (weight[i] < 0 && weight[i] == weight[count - 1 - i])
      return addFrom<i + 1>(get, sum - both<i>(get));
    else
      return addFrom<i + 1>(get, sum + both<i>(get));
  }
};

// The type in which sums of weighted elements are exact, or as exact as floats are.
template <class T> struct SumType { using Type = float; };
template <> struct SumType<uint8_t> { using Type = int16_t; };
template <> struct SumType<int16_t> { using Type = int32_t; };
template <class T> using SumOf = typename SumType<T>::Type;

// A vector of elements as another type that holds them.
template <class To, class T> inline Vec<To> loadAs(const T* p) {
  if constexpr (std::is_same_v<To, T>)
    return load(p);
  else
    return hn::PromoteTo(Tag<To>(), hn::LoadU(hn::Rebind<T, Tag<To>>(), p));
}

// A vector of To, clamped, from value(0) and the sums behind them.
template <class To, class Value> inline Vec<To> storedAs(Value value) {
  using V = decltype(value(0));
  using Sum = hn::TFromV<V>;
  if constexpr (sizeof(Sum) == sizeof(To))
    return value(0);
  else
    return narrow<To>(Pair<Sum>{value(0), value(lanes<Sum>)});
}

// Work on a row in blocks, so that what it keeps in between fits on the stack: each(x, length), of at least 16.
template <size_t most, class Each> inline void inBlocks(size_t n, Each each) {
  const size_t blocks = (n - 1) / most + 1, length = (n - 1) / blocks + 1;
  for (size_t x = 0; x + length < n; x += length) each(x, length);
  each(n - length, length);
}

template <class Down, class Along, int channels = 1> struct Separable {
  template <class To> void operator()(const auto& window, To* to, size_t n) const {
    using T = std::remove_cvref_t<decltype(*window[0])>;
    using Sum = SumOf<T>;
    constexpr size_t most = 512, sides = (Along::count - 1) * channels;
    Sum column[most + sides];
    inBlocks<most>(n, [&](size_t x, size_t length) {
      struct {
        const T* at[Down::count];
      } rows;
      for (int i = 0; i < Down::count; ++i) rows.at[i] = window[i] + x;
      alongRow<lanes<Sum>>(
          length + sides, [=](size_t i) { return Down::sum([=](int row) { return loadAs<Sum>(rows.at[row] + i); }); },
          [&column](Vec<Sum> sum, size_t i) { store(sum, column + i); });
      alongRow<lanes<To>>(
          length,
          [&column](size_t i) {
            return storedAs<To>([&](size_t behind) {
              return Along::sum([&](int tap) { return load(column + i + behind + tap * channels); });
            });
          },
          [at = to + x](Vec<To> result, size_t i) { store(result, at + i); });
    });
  }
};

}  // namespace ozri
