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

template <int i> using Index = std::integral_constant<int, i>;

// An odd number of weights that mirror each other, with the same sign or with opposite ones. Two elements of one weight
// are added or subtracted first and multiplied once.
template <int... weights> struct Taps {
  static constexpr int count = sizeof...(weights), middle = count / 2;
  static constexpr int weight[] = {weights...};

  // The sum of weight[i] times get(i), where i is known when compiled.
  template <class Get> static auto sum(Get get) {
    static_assert(weight[0] > 0 || weight[0] == -weight[count - 1]);
    return addFrom<1>(get, both<0>(get));
  }

 private:
  template <int i, class Get> static auto both(Get get) {
    constexpr int first = weight[i], last = weight[count - 1 - i];
    if constexpr (i == middle)
      return times<(first < 0 ? -first : first)>(get(Index<i>()));
    else if constexpr (first == last)
      return times<(first < 0 ? -first : first)>(get(Index<i>()) + get(Index<count - 1 - i>()));
    else if constexpr (first > 0)
      return times<first>(get(Index<i>()) - get(Index<count - 1 - i>()));
    else
      return times<last>(get(Index<count - 1 - i>()) - get(Index<i>()));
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
template <> struct SumType<uint16_t> { using Type = int32_t; };
template <class T> using SumOf = typename SumType<T>::Type;

// Two vectors of elements in the type of their sums.
template <class T> inline Pair<SumOf<T>> loadPair(const T* p) {
  if constexpr (std::is_same_v<T, float>)
    return {load(p), load(p + lanes<float>)};
  else
    return widen(load(p));
}

// Elements of two rows times their weights, added: one instruction multiplies and adds neighbours.
template <int first, int second> inline Pair<int16_t> weighTwo(Vec<uint8_t> a, Vec<uint8_t> b) {
  const auto weights = _mm_set1_epi16(static_cast<int16_t>(second * 256 + (first & 255)));
  return {Vec<int16_t>{_mm_maddubs_epi16(_mm_unpacklo_epi8(a.raw, b.raw), weights)},
          Vec<int16_t>{_mm_maddubs_epi16(_mm_unpackhi_epi8(a.raw, b.raw), weights)}};
}
template <int first, int second> inline Pair<int32_t> weighTwo(Vec<int16_t> a, Vec<int16_t> b) {
  const auto weights = _mm_set1_epi32(second * 65536 + (first & 65535));
  return {Vec<int32_t>{_mm_madd_epi16(_mm_unpacklo_epi16(a.raw, b.raw), weights)},
          Vec<int32_t>{_mm_madd_epi16(_mm_unpackhi_epi16(a.raw, b.raw), weights)}};
}
// Without sign there is no such instruction, so these are lowered by half their range. What sums lack by that is the
// same everywhere: derivatives, whose weights add up to nothing, don't notice.
template <int first, int second> inline Pair<int32_t> weighTwo(Vec<uint16_t> a, Vec<uint16_t> b) {
  const auto lowered = [](Vec<uint16_t> v) { return bits<int16_t>(hn::Xor(v, splat<uint16_t>(0x8000))); };
  return weighTwo<first, second>(lowered(a), lowered(b));
}

// The elements from p on times a whole number.
template <int factor, class T> inline Pair<SumOf<T>> loadTimes(const T* p) {
  if constexpr (factor == 1)
    return loadPair(p);
  else if constexpr (std::is_same_v<T, float>)
    return {times<factor>(load(p)), times<factor>(load(p + lanes<float>))};
  else
    return weighTwo<factor, 0>(load(p), zero<T>());
}

// What lies below each other in some rows, weighed: the sums from element x on.
template <class Down, class T> class Column {
 public:
  explicit Column(const auto& window, size_t first = 0) {
    for (int i = 0; i < Down::count; ++i) rows[i] = window[i] + first;
  }

  [[gnu::always_inline]] Pair<SumOf<T>> operator()(size_t x) const {
    if constexpr (std::is_same_v<T, float>)
      return {Down::sum([=, this](int i) { return load(rows[i] + x); }),
              Down::sum([=, this](int i) { return load(rows[i] + x + lanes<float>); })};
    else
      return from<next(0)>(x);
  }

 private:
  const T* rows[Down::count];

  // The first row from i on that counts.
  static constexpr int next(int i) {
    while (i < Down::count && Down::weight[i] == 0) ++i;
    return i;
  }
  template <int i> [[gnu::always_inline]] Pair<SumOf<T>> from(size_t x) const {
    constexpr int j = next(i + 1), others = next(j + 1);
    Pair<SumOf<T>> sum;
    if constexpr (j < Down::count)
      sum = weighTwo<Down::weight[i], Down::weight[j]>(load(rows[i] + x), load(rows[j] + x));
    else
      sum = loadTimes<Down::weight[i]>(rows[i] + x);
    if constexpr (others < Down::count) {
      const auto more = from<others>(x);
      sum = {sum.low + more.low, sum.high + more.high};
    }
    return sum;
  }
};

// The elements from number `first` on of some vectors that follow each other.
template <int first, class V> inline V elementsFrom(const V* all) {
  using T = hn::TFromV<V>;
  constexpr int n = lanes<T>, i = first / n;
  if constexpr (first % n == 0)
    return all[i];
  else
    return hn::CombineShiftRightBytes<first % n * sizeof(T)>(hn::DFromV<V>(), all[i + 1], all[i]);
}

// Sums in pairs of vectors as the results that they become, clamped.
template <class To, class Sum> inline void storeResults(Pair<Sum> sums, To* to) {
  if constexpr (sizeof(Sum) == sizeof(To)) {
    store(sums.low, to);
    store(sums.high, to + lanes<To>);
  } else {
    store(narrow<To>(sums), to);
  }
}

// Results for n elements from columns that are weighed along the row. column(x) gives those from x on; each is needed
// for several neighbours and made once. finish(sums, x) makes results of the sums for the elements from x on.
template <class Along, int channels, class To, class Column, class Finish>
inline void weighRow(To* to, size_t n, Column column, Finish finish) {
  using V = decltype(column(0).low);
  constexpr size_t lane = lanes<hn::TFromV<V>>, step = 2 * lane, reach = (Along::count - 1) * channels;
  constexpr size_t ahead = (reach + lane - 1) / lane;

  const auto apart = [=](size_t x) {
    struct {
      decltype(column(0)) at[Along::count];
    } all;
    for (int i = 0; i < Along::count; ++i) all.at[i] = column(x + i * channels);
    return finish({Along::sum([&](int i) { return all.at[i].low; }), Along::sum([&](int i) { return all.at[i].high; })},
                  x);
  };
  const auto last = apart(n - step);
  size_t x = 0;
  if (n + reach >= (ahead + 2) * lane) {
    V all[ahead + 2];
    for (size_t i = 0; i < ahead; ++i) all[i] = column(i * lane).low;
    const size_t end = n + reach - (ahead + 2) * lane;
    for (; x <= end; x += step) {
      const auto next = column(x + ahead * lane);
      all[ahead] = next.low, all[ahead + 1] = next.high;
      const auto result = finish({Along::sum([&](auto i) { return elementsFrom<i * channels>(all); }),
                                  Along::sum([&](auto i) { return elementsFrom<i * channels + lane>(all); })},
                                 x);
      for (size_t i = 0; i < ahead; ++i) all[i] = all[i + 2];
      storeResults(result, to + x);
    }
  }
  // Where the row ends too early for whole vectors ahead.
  for (; x + step < n; x += step) storeResults(apart(x), to + x);
  storeResults(last, to + n - step);
}

template <class Down, class Along, int channels = 1> struct Separable {
  template <class To> void operator()(const auto& window, To* to, size_t n) const {
    using T = std::remove_cvref_t<decltype(*window[0])>;
    weighRow<Along, channels>(to, n, Column<Down, T>(window), [](Pair<SumOf<T>> sums, size_t) { return sums; });
  }
};

}  // namespace ozri
