// e^x for 0 and below, by which weights fall off.
#pragma once

#include <array>

#include "core/simd.h"

namespace ozri::wide {

// As far as weights matter: beyond -80, or -708 for doubles, it may be anything. Right to about the last place,
// whatever way the thread rounds, and the same in every build.
template <class V> inline V expOfNegative(V x) {
  using Number = hn::TFromV<V>;
  constexpr bool isFloat = sizeof(Number) == 4;
  constexpr int degree = isFloat ? 7 : 13;
  static constexpr auto factors = [] {  // 1 / k!
    std::array<Number, degree + 1> all{1};
    for (int k = 1; k <= degree; ++k) all[k] = all[k - 1] / k;
    return all;
  }();
  // x = n * ln 2 + r, where the first part of ln 2 has few enough digits for its product to be exact.
  constexpr Number ln2 = isFloat ? 0.693145752f : 0.693147180369123816490;
  constexpr Number rest = isFloat ? 1.42860677e-6f : 1.90821492927058770002e-10;
  const V octaves = x * splat(Number(1.44269504088896340736)) - splat(Number(0.5));
  V n, scale;
  if constexpr (isFloat) {
    const auto whole = truncate(octaves);
    n = toFloat(whole), scale = bits<float>(hn::ShiftLeft<23>(whole + splat(127)));
  } else {
    const auto whole = truncate(Pair<double>{octaves, octaves});
    const auto exponents = hn::PromoteTo(Tag<uint64_t>(), hn::LowerHalf(bits<uint32_t>(whole + splat(1023))));
    n = toDouble(whole).low, scale = bits<double>(hn::ShiftLeft<52>(exponents));
  }
  const V r = (x - n * splat(ln2)) - n * splat(rest);
  V power = splat(factors[degree]);
  for (int k = degree; k-- > 0;) power = power * r + splat(factors[k]);
  return power * scale;
}

}  // namespace ozri::wide
