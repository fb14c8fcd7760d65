// Kernels with fixed weights that are the product of a column and a row, as most derivatives are. What lies below each
// other is weighed first, then its neighbours along the row; integers are wide enough for every sum.
//
//   eachWindow<uint8_t>(image, Image(dst, dstStep), room, Separable<FixedWeights<1, 2, 1>, FixedWeights<1, 0, -1>>());
#pragma once

#include <algorithm>
#include <cstdint>
#include <type_traits>

#include "border/windowrows.h"
#include "core/registers.h"
#include "core/simd.h"

namespace ozri::wide {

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
template <int factor, class T> inline Pair<T> times(Pair<T> v) { return {times<factor>(v.low), times<factor>(v.high)}; }

// A part of a sum that is made before the next one begins.
template <class V> inline V part(V v) {
  if constexpr (requires { v.low; })
    inFewRegisters(v.low, v.high);
  else
    inFewRegisters(v);
  return v;
}

template <int i> using Index = std::integral_constant<int, i>;

// An odd number of weights that mirror each other, with the same sign or with opposite ones. Two elements of one weight
// are added or subtracted first and multiplied once.
template <int... weights> struct FixedWeights {
  static constexpr int count = sizeof...(weights), middle = count / 2;
  static constexpr int weight[count] = {weights...};
  static constexpr int size = (... + (weights < 0 ? -weights : weights));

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
      return addFrom<i + 1>(get, part(sum - both<i>(get)));
    else
      return addFrom<i + 1>(get, part(sum + both<i>(get)));
  }
};

// The type in which sums of weighted elements are exact, or as exact as floats are.
template <class T> struct SumType { using Type = float; };
template <> struct SumType<uint8_t> { using Type = int16_t; };
template <> struct SumType<int16_t> { using Type = int32_t; };
template <> struct SumType<uint16_t> { using Type = int32_t; };
template <class T> using SumOf = typename SumType<T>::Type;

// Elements of 16 bytes, which is as far as shuffles reach.
template <class T> constexpr size_t inHalf = 16 / sizeof(T);

// Two vectors of elements in the type of their sums. Floats are in the order of the row, integers as widen() leaves
// them.
template <class T> inline Pair<SumOf<T>> loadPair(const T* p) {
  if constexpr (std::is_same_v<T, float>)
    return {load(p), load(p + lanes<T>)};
  else
    return widen(load(p));
}

// Elements of two rows times their weights, added: one instruction multiplies and adds neighbours.
template <int first, int second> inline Pair<int16_t> weighTwo(Vec<uint8_t> a, Vec<uint8_t> b) {
  if constexpr (second != 0) inFewRegisters(a, b);  // or each half of the results takes them from memory
  const auto both = interleaved<uint8_t>(a, b);
  const auto weights = bits<int8_t>(splat(static_cast<int16_t>(second * 256 + (first & 255))));
  return {sumsOfProducts(both.low, weights), sumsOfProducts(both.high, weights)};
}
template <int first, int second> inline Pair<int32_t> weighTwo(Vec<int16_t> a, Vec<int16_t> b) {
  const auto both = interleaved<int16_t>(a, b);
  const auto weights = bits<int16_t>(splat(second * 65536 + (first & 65535)));
  return {sumsOfProducts(both.low, weights), sumsOfProducts(both.high, weights)};
}
// Without sign there is no such instruction, so these are lowered by half their range. What sums lack by that is the
// same everywhere: derivatives, whose weights add up to nothing, don't notice.
template <int first, int second> inline Pair<int32_t> weighTwo(Vec<uint16_t> a, Vec<uint16_t> b) {
  const auto lowered = [](Vec<uint16_t> v) { return bits<int16_t>(hn::Xor(v, splat<uint16_t>(0x8000))); };
  return weighTwo<first, second>(lowered(a), lowered(b));
}

// The elements from p on times a whole number.
template <int factor, class T> inline Pair<SumOf<T>> loadTimes(const T* p) {
  if constexpr (factor == 1 || std::is_same_v<T, float>)
    return times<factor>(loadPair(p));
  else
    return weighTwo<factor, 0>(load(p), zero<T>());
}

// What lies below each other in some rows, weighed: the sums from element x on.
template <class Down, class T> class Column {
 public:
  explicit Column(const T* const* from, size_t first = 0) {
#pragma GCC unroll 5  // or they pass through memory, as vectors
    for (int i = 0; i < Down::count; ++i) rows[i] = from[i] + first;
  }

  [[gnu::always_inline]] Pair<SumOf<T>> operator()(size_t x) const {
    if constexpr (std::is_same_v<T, float>)
      return Down::sum([=, this](int i) { return loadPair(rows[i] + x); });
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
    if constexpr (others < Down::count) sum = part(sum) + from<others>(x);
    return sum;
  }
};

// Pairs that follow each other in a row.
template <class T, size_t count> struct Pairs {
  Pair<T> pair[count];

  // The one that begins with element `first`.
  template <size_t first> Pair<T> from() const {
    constexpr size_t half = first / inHalf<T>, second = half + (inOrder ? inVector : 1);
    return {shifted<half, first % inHalf<T>>(), shifted<second, first % inHalf<T>>()};
  }

 private:
  // Each vector has one or two halves: those that follow each other, or in pairs of integers the next but one.
  static constexpr bool inOrder = std::is_same_v<T, float>;
  static constexpr size_t inVector = vectorSize / 16;

  template <size_t half, size_t elements> Vec<T> shifted() const {
    if constexpr (elements == 0)
      return from16<half>();
    else
      return hn::CombineShiftRightBytes<elements * sizeof(T)>(Tag<T>(), from16<half + 1>(), from16<half>());
  }
  // The vector that begins with half number i of the row.
  template <size_t i> Vec<T> from16() const {
    constexpr size_t group = inOrder ? 1 : 2, first = i / (inVector * group) * group + i % group;
    const auto vector = [&](size_t k) { return k % 2 ? pair[k / 2].high : pair[k / 2].low; };
    if constexpr (i % (inVector * group) < group)
      return vector(first);
    else
      return hn::ConcatLowerUpper(Tag<T>(), vector(first + group), vector(first));
  }
};

// Sums as the results that they become, clamped, in the order of the row.
template <class To, class Sum> inline void storeResults(Pair<Sum> sums, To* to) {
  if constexpr (std::is_same_v<Sum, float>) {
    store(sums.low, to);
    store(sums.high, to + lanes<float>);
  } else if constexpr (std::is_same_v<To, float>) {
    storeHalves(toFloat(sums.low), to, to + 2 * inHalf<To>);
    storeHalves(toFloat(sums.high), to + inHalf<To>, to + 3 * inHalf<To>);
  } else if constexpr (sizeof(Sum) == sizeof(To)) {
    storeHalves(sums.low, to, to + 2 * inHalf<To>);
    storeHalves(sums.high, to + inHalf<To>, to + 3 * inHalf<To>);
  } else {
    store(narrow<To>(sums), to);
  }
}

// Results for n elements from columns that are weighed along the row. column(x) gives those from x on; each is needed
// for several neighbours and made once. finish(sums, x) makes results of the sums for the elements from x on.
//
// Callers are flattened: small images would wait a third of their time for the rows' pointers to pass through memory.
template <class Along, int channels, class To, class Column, class Finish>
inline void weighRow(To* to, size_t n, Column column, Finish finish) {
  using Sum = hn::TFromV<decltype(column(0).low)>;
  constexpr size_t step = 2 * lanes<Sum>, reach = (Along::count - 1) * channels, ahead = (reach + step - 1) / step;

  Pairs<Sum, ahead + 1> columns;
  const auto put = [&](size_t x) {
    storeResults(finish(Along::sum([&](auto i) { return columns.template from<i * channels>(); }), x), to + x);
  };
  const auto begin = [&](size_t x) {
    for (size_t i = 0; i < ahead; ++i) columns.pair[i] = column(x + i * step);
  };

  // As long as whole pairs of columns enter.
  const size_t whole = std::max((n + reach) / step, ahead) - ahead;
  size_t x = 0;
  begin(x);
  const auto next = [&] {
    columns.pair[ahead] = column(x + ahead * step);
    put(x);
    for (size_t i = 0; i < ahead; ++i) columns.pair[i] = columns.pair[i + 1];
    x += step;
  };
  // In twos, columns needn't move from register to register. Of the wide ones only words gain by that.
  if constexpr (vectorSize == 16 || std::is_same_v<Sum, int32_t>)
    while (x + step < whole * step) next(), next();
  while (x < whole * step) next();
  // The last results have fewer columns to their right.
  for (; x < n; x += step) {
    if (x + step > n) begin(x = n - step);
    const Pair<Sum> last = column(x + reach);
    columns.pair[ahead] = Pairs<Sum, 2>{{last, last}}.template from<ahead * step - reach>();
    put(x);
  }
}

template <class Down, class Along, int channels = 1> struct Separable {
  template <class T, class To> OZRI_FLATTEN void operator()(const WindowRows<T>& window, To* to, size_t n) const {
    const T* rows[Down::count];
    window.find(Down::count, rows);
    weighRow<Along, channels>(to, n, Column<Down, T>(rows), [](auto sums, size_t) { return sums; });
  }
};

}  // namespace ozri::wide
