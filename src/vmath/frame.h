// The loop over arrays, and the vocabulary in which the functions' formulas are written.
//
// A function is a small type that says which elements are usual and what to do with them, in two halves:
//   static Vec<float> usual(Vec<float> x);   all bits set in the lanes for which the formula holds
//   struct Parts;                            whatever the second half needs of the first
//   static Parts begin(Vec<float> x);
//   static Vec<float> end(Parts parts, Vec<float> x);
// Of the unusual elements NaN stays NaN. Others may have results that are known, in several sorts, and there is a
// formula for the rest:
//   static std::array<Known, 2> known(Vec<float> x);
//   static Vec<float> others(Vec<float> x);
// Functions of two arguments have a y in front of the x. Every operation rounds on its own, in the order given.
#pragma once

#include <algorithm>
#include <array>
#include <bit>
#include <cstring>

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

// An element that is usual for every function.
constexpr float harmless = 0.75;

// The end of an array, filled up to a vector.
inline Vec<float> filledUp(const float* src, size_t n) {
  float all[lanes<float>];
  store(splat(harmless), all);
  std::memcpy(all, src, n * sizeof(float));
  return load(all);
}

// One result for the elements at which `where` has all bits set, and what to report of those that `reported` marks.
struct Known {
  Vec<float> where;
  float result;
  Vec<float> reported;
  Status status;
};

// The results of a vector in which some elements are unusual, and what the last of those reports.
template <class Function, class... V> [[gnu::noinline]] Status careful(Vec<float>& result, V... x) {
  const Vec<float> usual = Function::usual(x...);
  Vec<float> unusual = hn::Not(usual);
  // The formula has to do without them: where it comes to subnormal numbers, processors take a hundred steps more.
  if (signBits(usual) != 0)
    [&](auto... x) {
      result = Function::end(Function::begin(x...), x...);
    }(hn::IfVecThenElse(usual, x, splat(harmless))...);
  // NaN stays, the first argument's before the second one's.
  const auto keepNaN = [&](Vec<float> from) {
    const Vec<float> nan = hn::VecFromMask(hn::IsNaN(from)) & unusual;
    result = hn::IfVecThenElse(nan, from + from, result);
    unusual = hn::AndNot(nan, unusual);
  };
  (keepNaN(x), ...);
  int lastLane = -1;
  Status last = StatusOk;
  if constexpr (requires { Function::known(x...); })
    for (const Known& known : Function::known(x...)) {
      result = hn::IfVecThenElse(known.where, splat(known.result), result);
      unusual = hn::AndNot(known.where, unusual);
      const int lane = std::bit_width(signBits(known.reported)) - 1;
      if (lane > lastLane) lastLane = lane, last = known.status;
    }
  if (signBits(unusual) != 0) result = hn::IfVecThenElse(unusual, Function::others(x...), result);
  return last;
}

template <class Function, class... Source> Status compute(float* dst, ptrdiff_t len, const Source*... src) {
  if (Status s = firstError({require(len > 0, StatusSizeError), pointers(src..., dst)})) return s;
  const MathScope scope;
  constexpr int step = lanes<float>, most = 16;
  Status last = StatusOk;
  const auto finished = [&](const typename Function::Parts& parts, auto... x) {
    if (allSet(Function::usual(x...))) return Function::end(parts, x...);
    Vec<float> result = zero<float>();
    if (Status s = careful<Function>(result, x...)) last = s;
    return result;
  };
  while (len >= step) {
    // A result is one long chain of operations, and the processor looks only so far ahead for others to work on:
    // two loops over half of the chain each are faster than one.
    const int vectors = static_cast<int>(std::min<ptrdiff_t>(len / step, most));
    typename Function::Parts parts[most];
    Vec<float> usual = hn::Not(zero<float>());
    for (int i = 0; i < vectors; ++i) {
      usual = usual & Function::usual(load(src + i * step)...);
      parts[i] = Function::begin(load(src + i * step)...);
    }
    if (allSet(usual)) [[likely]] {
      for (int i = 0; i < vectors; ++i) store(Function::end(parts[i], load(src + i * step)...), dst + i * step);
    } else {
      for (int i = 0; i < vectors; ++i) store(finished(parts[i], load(src + i * step)...), dst + i * step);
    }
    ((src += vectors * step), ...);
    dst += vectors * step;
    len -= vectors * step;
  }
  if (len > 0) {
    const Vec<float> results = [&](auto... x) { return finished(Function::begin(x...), x...); }(filledUp(src, len)...);
    std::memcpy(dst, &results, len * sizeof(float));
  }
  return last;
}

}  // namespace ozri::wide::vmath
