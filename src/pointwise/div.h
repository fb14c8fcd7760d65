// Quotients of integers, and the zeros among divisors.
#pragma once

#include <algorithm>
#include <cmath>

#include "convert/round.h"
#include "core/fpstate.h"
#include "pointwise/rows.h"

namespace ozri::wide {

// Notes where a divisor was 0.
template <class T> struct ZeroDivisors {
  Vec<T> zeros = zero<T>();
  void note(hn::Mask<Tag<T>> isZero) { zeros = hn::Or(zeros, hn::VecFromMask(Tag<T>(), isZero)); }

  template <class Layout> Status status() const {
    constexpr bool hasAlpha = Layout::written < Layout::channels;
    const auto found = bits<uint8_t>(hasAlpha ? hn::AndNot(everyFourth<T>(), zeros) : zeros);
    return hn::AllTrue(Tag<uint8_t>(), found == zero<uint8_t>()) ? StatusOk : StatusWarnDivByZero;
  }
};

// Elements i, i + n, i + 2n and i + 3n, where n of them fill 32 bits. All are larger by a power of two that depends on
// i alone, which a quotient doesn't show: that is cheaper than putting them into place.
template <int i> inline Vec<float> strided(Vec<uint8_t> v) {
  const auto x = bits<uint32_t>(v);
  return toFloat(bits<int32_t>(i == 3 ? hn::ShiftRight<24>(x) : x & splat<uint32_t>(0xFFu << 8 * i)));
}
template <int i> inline Vec<float> strided(Vec<uint16_t> v) {
  const auto x = bits<uint32_t>(v);
  return toFloat(bits<int32_t>(i == 1 ? hn::ShiftRight<16>(x) : x & splat<uint32_t>(0xFFFF)));
}
template <int i> inline Vec<float> strided(Vec<int16_t> v) {
  const auto x = bits<int32_t>(v);
  return toFloat(i == 1 ? x & splat(~0xFFFF) : hn::ShiftLeft<16>(x));
}

// Takes results of strided<0>, strided<1>, ... back to where their elements came from.
template <class T> inline Vec<T> inOrder(Vec<T> results) {
  return bits<T>(hn::TableLookupBytes(bits<uint8_t>(results), byteVector<[](int byte) {
                                        constexpr int size = sizeof(T), n = 4 / size;
                                        const int element = byte / size;
                                        return (element % n * 4 + element / n) * size + byte % size;
                                      }>()));
}

// Ways to divide, by a scale factor's power of two as well.
struct Unscaled {
  using Float = float;
  Vec<float> operator()(Vec<float> dividend, Vec<float> divisor) const { return dividend / divisor; }
};

template <class F> struct Scaled {
  using Float = F;
  Vec<Float> unit;
  // Beyond these limits all results are 0 or clamped, as they are there.
  explicit Scaled(int factor, int least = -33) : unit(splat(std::ldexp(Float(1), std::clamp(factor, least, 17)))) {}
  Vec<Float> operator()(Vec<Float> dividend, Vec<Float> divisor) const { return dividend / (divisor * unit); }
};

// Worth it for constants, whose reciprocal is computed once. It is rounded, and so is its product with the dividend.
struct ByReciprocal : Scaled<float> {
  using Scaled::Scaled;
  Vec<float> operator()(Vec<float> dividend, Vec<float> divisor) const {
    return dividend * (splat(1.0f) / (divisor * unit));
  }
};

// For bytes all results are clamped from here on, and quotients still fit into 32 bits.
constexpr int leastForBytes = -16;

// The second operand divided by the first. Division by zero gives an infinity, which is clamped, or NaN, which is
// converted to the lowest integer. Quotients of bytes are clamped as integers, and those by zero mended at the end.
template <class T, class Way, class Round> struct Quotient : ZeroDivisors<T> {
  using Float = typename Way::Float;
  Way way;
  Round round;
  Quotient(Way way, Round round) : way(way), round(round) {}

  Vec<Float> clamped(Vec<Float> dividend, Vec<Float> divisor) const {
    if constexpr (sizeof(T) == 1) return way(dividend, divisor);
    return hn::Min(splat<Float>(hwy::HighestValue<T>()), way(dividend, divisor));
  }
  template <int i> Vec<int32_t> part(Vec<T> divisor, Vec<T> dividend) const {
    const auto n = strided<i>(dividend), d = strided<i>(divisor);
    if constexpr (std::is_same_v<Float, float>) {
      return round(clamped(n, d));
    } else {
      const Pair<double> x = widen(n), y = widen(d);
      return round(Pair<double>{clamped(x.low, y.low), clamped(x.high, y.high)});
    }
  }

  Vec<T> operator()(Vec<T> divisor, Vec<T> dividend) {
    this->note(divisor == zero<T>());
    const Pair<int32_t> some{part<0>(divisor, dividend), part<1>(divisor, dividend)};
    if constexpr (sizeof(T) == 1) {
      const Pair<int32_t> others{part<2>(divisor, dividend), part<3>(divisor, dividend)};
      const auto result = inOrder<T>(narrow<T>({narrow<int16_t>(some), narrow<int16_t>(others)}));
      return result | hn::AndNot(hn::VecFromMask(dividend == zero<T>()), hn::VecFromMask(divisor == zero<T>()));
    } else {
      const auto result = inOrder<T>(narrow<T>(some));
      return std::is_signed_v<T> ? hn::AndNot(hn::VecFromMask(dividend == zero<T>()), result) : result;
    }
  }
};

template <class Layout, class T, class Operation, class Divisor>
Status divide(RoiSize size, Image<T> dst, const Operation& operation, Divisor divisor, Image<const T> dividend) {
  const QuietScope quiet;
  const NearestScope nearest;
  return forEach<Layout>(size, dst, operation, divisor, dividend).template status<Layout>();
}
template <class Layout, class T, class Way, class Round, class Divisor>
Status divide(RoiSize size, Image<T> dst, Way way, Round round, Divisor divisor, Image<const T> dividend) {
  return divide<Layout>(size, dst, Quotient<T, Way, Round>(way, round), divisor, dividend);
}

// Exact quotients, rounded.
template <class Layout, class T, class Round, class Divisor>
Status divide(RoiSize size, Image<T> dst, int factor, Round round, Divisor divisor, Image<const T> dividend) {
  if (factor == 0) return divide<Layout>(size, dst, Unscaled(), round, divisor, dividend);
  // Floats tell a half from every other quotient while the dividend, scaled up, stays below 2^23.
  if constexpr (sizeof(T) > 1)
    if (factor < -7) return divide<Layout>(size, dst, Scaled<double>(factor), round, divisor, dividend);
  return divide<Layout>(size, dst, Scaled<float>(factor, sizeof(T) == 1 ? leastForBytes : -33), round, divisor,
                        dividend);
}

// Fixed: 16u images divided by constants that differ, and those with alpha by anything, are rounded twice: quotients to
// 15 bits behind the point, halves up, and these to integers. That many bits are left next to `fifteen`.
struct RoundedTwice {
  Vec<int32_t> operator()(Pair<double> x) const {
    const auto up = splat(1 + 0x1p-51), fifteen = splat(0x3p36);
    const auto some = [=](Vec<double> x) { return (x * up + fifteen) - fifteen; };
    return roundByMode(Pair<double>{some(x.low), some(x.high)});
  }
};

// Without a factor, floats do: the first rounding shows only with divisors above 2^15, next to 1/2 and 3/2.
struct UnscaledRoundedTwice : Quotient<uint16_t, Unscaled, ToNearest> {
  UnscaledRoundedTwice() : Quotient({}, {}) {}
  Vec<uint16_t> operator()(Vec<uint16_t> divisor, Vec<uint16_t> dividend) {
    const auto once = Quotient::operator()(divisor, dividend), half = hn::ShiftRight<1>(divisor);
    const auto large = hn::MaskFromVec(bits<uint16_t>(hn::ShiftRight<15>(bits<int16_t>(divisor))));
    const auto toZero = dividend == divisor - half, toTwo = hn::SaturatedSub(dividend, divisor) == half;
    return hn::IfThenElse(hn::And(large, toTwo), splat<uint16_t>(2), hn::IfThenZeroElse(hn::And(large, toZero), once));
  }
};

template <class Layout, class Divisor>
Status divideRoundingTwice(RoiSize size, Image<uint16_t> dst, int factor, Divisor divisor,
                           Image<const uint16_t> dividend) {
  if (factor == 0) return divide<Layout>(size, dst, UnscaledRoundedTwice(), divisor, dividend);
  return divide<Layout>(size, dst, Scaled<double>(factor), RoundedTwice(), divisor, dividend);
}

}  // namespace ozri::wide
