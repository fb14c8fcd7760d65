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
template <> inline constexpr float nearlyHalf<float> = 0x1.FFFFFEp-2f;

// Calls work(std::integral_constant<Rounding, ...>) for a rounding mode, with the control register as whole() expects
// it. Doubles add their half in the mode of the caller. The work has to happen in a function of its own: the compiler
// may move arithmetic out of a scope, but not calls.
template <class Number, class Work> void withRounding(RoundMode mode, Work work) {
  if (mode == RoundTowardZero) return work(std::integral_constant<Rounding, Truncated>());
  if (mode == RoundHalfAwayFromZero && std::is_same_v<Number, double>)
    return work(std::integral_constant<Rounding, HalfAway>());
  const NearestScope scope;
  if (mode == RoundNearestEven) return work(std::integral_constant<Rounding, ToEven>());
  work(std::integral_constant<Rounding, HalfAway>());
}

}  // namespace ozri

#define OZRI_WORDS "convert/round.inc"
#include "core/eachwidth.inc"
