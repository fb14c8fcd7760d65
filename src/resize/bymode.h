// Sums as integers in the caller's rounding mode. They are added up while numbers round to the nearest: in other modes
// long ones drift.
#pragma once

#include <xmmintrin.h>

#include <cstdint>

#include "core/simd.h"

namespace ozri {

// How far rounding alone may take a sum for elements of T from where it belongs. Weights add up to 1 but for that, and
// flat images stay flat. `share` is that of the sum: short ones need less, and tell finer fractions from none.
template <class T, class V> V doubtOf(V sum, float share) {
  constexpr float range = static_cast<float>(uint64_t(1) << (8 * sizeof(T)));
  return hn::Abs(sum) * inAllLanes<V>(share) + inAllLanes<V>(range * 0x1p-22f);
}

// To the nearest, this rounds as the sum does in the caller's mode: it has nearly a half more or less.
template <class T, class V> [[gnu::always_inline]] inline V forMode(int mode, V sum, float share) {
  if (mode == _MM_ROUND_NEAREST) return sum;
  const V nearlyHalf = inAllLanes<V>(0.5f) - doubtOf<T>(sum, share);
  if (mode == _MM_ROUND_TOWARD_ZERO) return sum - hn::CopySignToAbs(nearlyHalf, sum);
  return mode == _MM_ROUND_UP ? sum + nearlyHalf : sum - nearlyHalf;
}

}  // namespace ozri
