// Floats rounded to integers as a RoundMode tells.
#pragma once

#include <limits>

#include "core/simd.h"

namespace ozri {

// Both work on vectors of floats and on pairs of doubles, and expect a thread that rounds to nearest.
struct ToNearest {
  template <class V> Vec<int32_t> operator()(V x) const { return roundByMode(x); }
};

struct TowardZero {
  bool halvesAway;

  Vec<int32_t> operator()(Vec<float> x) const { return truncate(moved(x)); }
  Vec<int32_t> operator()(Pair<double> x) const { return truncate(Pair<double>{moved(x.low), moved(x.high)}); }

 private:
  // The number below a half takes a half to the next integer as well, but not the number below a half.
  template <class V> V moved(V x) const {
    using Float = hn::TFromV<V>;
    constexpr Float almostHalf = Float(0.5) - std::numeric_limits<Float>::epsilon() / 4;
    return x + hn::CopySign(splat(halvesAway ? almostHalf : Float(0)), x);
  }
};

}  // namespace ozri
