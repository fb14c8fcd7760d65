// Numbers rounded to integers: all the ways that functions of the library have.
//
// The vectors are floats, or pairs of doubles that give one vector of integers. What has no place in 32 bits, and NaN,
// becomes the lowest integer.
#pragma once

#include <type_traits>

#include "core/fpstate.h"
#include "core/simd.h"
#include "ozri/types.h"

namespace ozri {

// Halfway cases go to the even neighbour, or away from zero.
enum Rounding { Truncated, ToEven, HalfAway };

// What takes halves to the next integer before the fraction is cut off. For floats it is the number below a half, since
// a half would also take that number up. Doubles come from numbers with fewer digits.
template <class Number> constexpr Number nearlyHalf = 0.5;
template <> constexpr float nearlyHalf<float> = 0x1.FFFFFEp-2f;

inline Vec<float> awayFromZero(Vec<float> x, float by) { return x + hn::CopySignToAbs(splat(by), x); }
inline Pair<double> awayFromZero(Pair<double> x, double by) {
  return {x.low + hn::CopySignToAbs(splat(by), x.low), x.high + hn::CopySignToAbs(splat(by), x.high)};
}

// By the thread's mode, which is to be the nearest (withRounding sees to that).
struct ToNearest {
  template <class V> Vec<int32_t> operator()(V x) const { return roundByMode(x); }
};

// One piece of code for two ways: kernels that are long exist once less.
struct TowardZero {
  bool halvesAway;
  Vec<int32_t> operator()(Vec<float> x) const { return truncate(awayFromZero(x, halvesAway ? nearlyHalf<float> : 0)); }
  Vec<int32_t> operator()(Pair<double> x) const {
    return truncate(awayFromZero(x, halvesAway ? nearlyHalf<double> : 0));
  }
};

template <Rounding rounding, class V> inline Vec<int32_t> whole(V x) {
  if constexpr (rounding == Truncated) return truncate(x);
  if constexpr (rounding == ToEven) return roundByMode(x);
  return TowardZero{true}(x);
}

// To the nearest, whatever mode the thread is in: a float less its whole part is exact.
struct NearestInAnyThread {
  Vec<int32_t> toEven;  // 1 where halves go to even numbers, 0 where they go away from 0

  Vec<int32_t> operator()(Vec<float> number) const {
    const Vec<float> x = hn::Max(number, splat(-65536.f));  // lower ones would wrap, and are clamped anyway
    const Vec<int32_t> whole = truncate(x), fraction = bits<int32_t>(hn::Abs(x - toFloat(whole)));
    // The bits of floats from 0 on compare like integers: those of the number below a half, and of a half.
    const Vec<int32_t> stays = splat(0x3EFFFFFF) + hn::AndNot(whole, toEven);
    const Vec<int32_t> away = hn::Or(hn::ShiftRight<31>(bits<int32_t>(x)), splat(1));
    return whole + hn::IfThenElseZero(fraction > stays, away);
  }
};

// Calls work(std::integral_constant<Rounding, ...>) for a rounding mode, with the control register as whole() expects
// it. Doubles add their half in the mode of the caller. The work has to happen in a function of its own: the compiler
// may move arithmetic out of a scope, but not calls.
template <class Number, class Work> void withRounding(RoundMode mode, Work work) {
  if (mode == RoundTowardZero) return work(std::integral_constant<Rounding, Truncated>());
  if (mode == RoundHalfAwayFromZero && std::is_same_v<Number, double>)
    return work(std::integral_constant<Rounding, HalfAway>());
  const RoundingScope scope(RoundFieldNearest);
  if (mode == RoundNearestEven) return work(std::integral_constant<Rounding, ToEven>());
  work(std::integral_constant<Rounding, HalfAway>());
}

}  // namespace ozri
