// The loop over arrays, and the vocabulary in which the functions' formulas are written.
//
// A function is a small type that says which elements are usual and what to do with them, in two halves, and what to do
// with one of the others:
//   static Vec<T> usual(Vec<T> x);          all bits set in the lanes for which the formula holds
//   struct Parts;                           whatever the second half needs of the first
//   static Parts begin(Vec<T> x);
//   static Vec<T> end(Parts parts, Vec<T> x);
//   static Status single(T x, T& result);   an unusual element, and what there is to report of it
// or, where there may be many of them, static Vec<T> others(Vec<T> x) for a whole vector, which reports nothing. With
//   static Pair<double> nearly(Vec<float> x);
// single() is left with the few elements whose floats twelve digits don't decide, and with those that give NaN.
// Unusual elements whose results are known need neither. A function may name them in several sorts:
//   static std::array<Known<T>, 2> known(Vec<T> x);
// NaN is unusual, and stays NaN without their help.
// Functions of two arguments have a y in front of the x. Every operation rounds on its own, in the order given.
#pragma once

#include <algorithm>
#include <array>
#include <bit>
#include <cstring>
#include <tuple>

#include "core/checks.h"
#include "core/fpstate.h"
#include "core/simd.h"
#include "vmath/vmath.h"

namespace ozri::wide {

// (top * x + next) * x + ... for coefficients from the highest down.
template <class T, class... Coefficient> inline Vec<T> polynomial(Vec<T> x, T top, Coefficient... next) {
  Vec<T> sum = splat(top);
  ((sum = sum * x + splat<T>(next)), ...);
  return sum;
}

// a - n * period, which comes in parts: as long as those have few digits, nothing is lost.
template <class V, class... Part> inline V reduced(V a, V n, Part... period) {
  ((a = a - n * splat(period)), ...);
  return a;
}

}  // namespace ozri::wide

namespace ozri::wide::vmath {

// Rounds to nearest, with subnormal numbers in full and without traps, whatever the caller has set.
struct MathScope : ControlScope {
  MathScope() : ControlScope(0xFFC0, 0x1F80) {}
  // The exceptions on the way to a result are not the caller's, but that some result was rounded.
  ~MathScope() {
    __asm__ volatile("" ::: "memory");
    if (const uint32_t state = _mm_getcsr(); state & 0x1F) _mm_setcsr(state & ~0x1Fu);
  }
};

template <class V> inline bool allSet(V mask) { return signBits(hn::Not(mask)) == 0; }

// Whether all of some vectors are usual. A function that can tell so in fewer steps has an AllUsual of its own.
template <class Function, class T> struct AllUsual {
  Vec<T> all = hn::Not(zero<T>());

  template <class... V> void add(V... x) { all = all & Function::usual(x...); }
  explicit operator bool() const { return allSet(all); }
};

template <class V> inline auto lanesOf(V v) {
  std::array<hn::TFromV<V>, lanes<hn::TFromV<V>>> all;
  store(v, all.data());
  return all;
}

// The end of an array, filled up to a vector with a value that is usual for every function.
template <class T> inline Vec<T> filledUp(const T* src, size_t n) {
  T all[lanes<T>];
  store(splat<T>(0.75), all);
  std::memcpy(all, src, n * sizeof(T));
  return load(all);
}

// One result for the elements at which `where` has all bits set, and what to report of those that `reported` marks.
template <class T> struct Known {
  Vec<T> where;
  T result;
  Vec<T> reported;
  Status status;
};

// The results of a vector in which some elements are unusual, and what the last of those reports.
template <class Function, class T, class... Source> [[gnu::noinline]] Status careful(Vec<T>& result, Vec<Source>... x) {
  const Vec<T> usual = Function::usual(x...);
  Vec<T> unusual = hn::Not(usual);
  // The formula has to do without them: where it comes to subnormal numbers, processors take a hundred steps more.
  if (signBits(usual) != 0)
    [&](auto... x) {
      result = Function::end(Function::begin(x...), x...);
    }(hn::IfVecThenElse(usual, x, splat<Source>(0.75))...);
  int lastLane = -1;
  Status last = StatusOk;
  const auto report = [&](int lane, Status status) {
    if (lane > lastLane && status != StatusOk) lastLane = lane, last = status;
  };
  // NaN stays, the first argument's before the second one's.
  const auto keepNaN = [&](Vec<T> from) {
    const Vec<T> nan = hn::VecFromMask(hn::IsNaN(from)) & unusual;
    result = hn::IfVecThenElse(nan, from + from, result);
    unusual = hn::AndNot(nan, unusual);
  };
  (keepNaN(x), ...);
  if constexpr (requires { Function::known(x...); }) {
    for (const Known<T>& known : Function::known(x...)) {
      result = hn::IfVecThenElse(known.where, splat(known.result), result);
      unusual = hn::AndNot(known.where, unusual);
      report(std::bit_width(signBits(known.reported)) - 1, known.status);
    }
  }
  uint32_t others = signBits(unusual);
  if (others == 0) return last;
  if constexpr (requires { Function::others(x...); }) {
    result = hn::IfVecThenElse(unusual, Function::others(x...), result);
  } else {
    if constexpr (requires { Function::nearly(x...); }) {
      const Pair<double> value = Function::nearly(x...);
      const auto times = [value](double factor) { return toFloat(value * Pair<double>{splat(factor), splat(factor)}); };
      const Vec<float> from = times(1 - 0x1p-40), to = times(1 + 0x1p-40);
      const Vec<float> decided = hn::VecFromMask(from == to) & unusual;
      result = hn::IfVecThenElse(decided, from, result);
      others = signBits(hn::AndNot(decided, unusual));
      if (others == 0) return last;
    }
    T results[lanes<T>];
    store(result, results);
    const std::tuple sources(lanesOf(x)...);
    for (; others; others &= others - 1) {
      const int lane = std::countr_zero(others);
      std::apply([&](const auto&... from) { report(lane, Function::single(from[lane]..., results[lane])); }, sources);
    }
    result = load(results);
  }
  return last;
}

template <class Function, class T, class... Source> Status compute(T* dst, ptrdiff_t len, const Source*... src) {
  if (Status s = firstError({require(len > 0, StatusSizeError), pointers(src..., dst)})) return s;
  const MathScope scope;
  constexpr int step = lanes<T>, most = 16;
  Status last = StatusOk;
  const auto finished = [&](const typename Function::Parts& parts, auto... x) {
    if (allSet(Function::usual(x...))) return Function::end(parts, x...);
    Vec<T> result = zero<T>();
    if (Status s = careful<Function, T, Source...>(result, x...)) last = s;
    return result;
  };
  while (len >= step) {
    // A result is one long chain of operations, and the processor looks only so far ahead for others to work on:
    // two loops over half of the chain each are faster than one.
    const int vectors = static_cast<int>(std::min<ptrdiff_t>(len / step, most));
    typename Function::Parts parts[most];
    AllUsual<Function, T> usual;
    for (int i = 0; i < vectors; ++i) {
      usual.add(load(src + i * step)...);
      parts[i] = Function::begin(load(src + i * step)...);
    }
    if (usual) [[likely]] {
      for (int i = 0; i < vectors; ++i) store(Function::end(parts[i], load(src + i * step)...), dst + i * step);
    } else {
      for (int i = 0; i < vectors; ++i) store(finished(parts[i], load(src + i * step)...), dst + i * step);
    }
    ((src += vectors * step), ...);
    dst += vectors * step;
    len -= vectors * step;
  }
  if (len > 0) {
    const Vec<T> results = [&](auto... x) { return finished(Function::begin(x...), x...); }(filledUp(src, len)...);
    std::memcpy(dst, &results, len * sizeof(T));
  }
  return last;
}

}  // namespace ozri::wide::vmath
