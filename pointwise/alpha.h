// The arithmetic of alpha composition. One table serves 8u, 16u and 16s, which compute in floats, and 32s and 32u,
// which compute in doubles; 32f has its own. Products and sums are rounded one by one in the order written here, and
// the last unit of a result depends on it.
#pragma once

#include <array>
#include <cmath>
#include <limits>

#include "core/simd.h"
#include "ozri/types.h"

namespace ozri::alpha {

// Where the alphas come from. Three operations group their products by it.
enum Source {
  EachPixel,    // the fourth channel
  Plane,        // a plane of their own
  AlphasAlone,  // the images are nothing but alphas
  Constants     // one for each image
};

// Four numbers as one, for types that SSSE3 has no vector arithmetic for.
template <class T> struct Four {
  std::array<T, 4> lane;
  Four() = default;
  Four(T value) : lane{value, value, value, value} {}

  template <class Function> static Four each(Function function) {
    Four all;
    for (int i = 0; i < 4; ++i) all.lane[i] = function(i);
    return all;
  }
  friend Four operator+(Four a, Four b) {
    return each([&](int i) { return a.lane[i] + b.lane[i]; });
  }
  friend Four operator-(Four a, Four b) {
    return each([&](int i) { return a.lane[i] - b.lane[i]; });
  }
  // Integers multiply as unsigned ones: products of unsigned samples need all bits.
  friend Four operator*(Four a, Four b) {
    using Factor =
        typename std::conditional_t<std::is_integral_v<T>, std::make_unsigned<T>, std::type_identity<T>>::type;
    return each([&](int i) { return static_cast<T>(Factor(a.lane[i]) * Factor(b.lane[i])); });
  }
};

// Numbers<T>: Whole holds four samples as integers, Real as floating-point numbers. mulDivMax is the product of two
// samples divided by the opaque alpha, to the nearest integer.
template <class T> struct Numbers {
  using Whole = Vec<int32_t>;
  using Real = Vec<float>;
  static constexpr int bits = std::is_signed_v<T> ? 15 : 8 * sizeof(T);
  static constexpr double opaque = std::numeric_limits<T>::max();

  static Real real(double value) { return splat(static_cast<float>(value)); }
  static Real real(Whole value) { return toFloat(value); }
  static Whole whole(int32_t value) { return splat(value); }
  static Whole nearest(Real value) { return roundByMode(value); }
  static Whole mulDivMax(Whole x, Whole y) { return divideByMax(x * y); }
  static Whole divideByMax(Whole product) {
    // Products of unsigned 16-bit samples need all 32 bits.
    using Lane = std::conditional_t<std::is_signed_v<T>, int32_t, uint32_t>;
    const auto p = ozri::bits<Lane>(product), half = splat<Lane>(Lane(1) << (bits - 1));
    return ozri::bits<int32_t>(hn::ShiftRight<bits>(p + hn::ShiftRight<bits>(p + half) + half));
  }
  // Results that need no clamping while alphas lie between transparent and opaque. Signed alphas may lie below, and
  // the low bits are what is kept then.
  static Whole lowBits(Whole value) {
    if constexpr (std::is_signed_v<T>)
      return hn::ShiftRight<16>(hn::ShiftLeft<16>(value));
    else
      return value;
  }
};

template <class T> struct WideNumbers {
  using Whole = Four<int64_t>;
  using Real = Four<double>;
  static constexpr int bits = std::is_signed_v<T> ? 31 : 32;
  static constexpr double opaque = std::numeric_limits<T>::max();

  static Real real(double value) { return value; }
  static Real real(Whole value) {
    return Real::each([&](int i) { return static_cast<double>(value.lane[i]); });
  }
  static Whole whole(int64_t value) { return value; }
  // By the mode of the SSE unit in every build: a sum beyond 2^52 has no fraction left, so that the addition rounds.
  static Whole nearest(Real value) {
    return Whole::each([&](int i) {
      const double large = std::copysign(0x1p52, value.lane[i]);
      return static_cast<int64_t>((value.lane[i] + large) - large);
    });
  }
  // Products of alphas, which are whole numbers. One fits into 64 bits; a sum may not, where alphas lie below 0.
  static Whole exactly(Real value) {
    const double most = 0x7FFFFFFF80000000;
    return Whole::each([&](int i) { return static_cast<int64_t>(std::min(std::max(value.lane[i], -most), most)); });
  }
  static Whole mulDivMax(Whole x, Whole y) { return divideByMax(x * y); }
  static Whole divideByMax(Whole product) {
    return Whole::each([&](int i) -> int64_t {
      const int64_t p = product.lane[i];
      if constexpr (std::is_signed_v<T>) {
        const uint64_t size = p < 0 ? -p : p, half = uint64_t(1) << 30;
        const int64_t quotient = static_cast<int64_t>((size + ((size + half) >> 31) + half) >> 31);
        return p < 0 ? -quotient : quotient;
      } else {
        const uint64_t size = static_cast<uint64_t>(p), half = uint64_t(1) << 31;
        return static_cast<int64_t>((size + ((size + half) >> 32) + half + 1) >> 32);
      }
    });
  }
  static Whole lowBits(Whole value) { return value; }
};
template <> struct Numbers<int32_t> : WideNumbers<int32_t> {};
template <> struct Numbers<uint32_t> : WideNumbers<uint32_t> {};

// A composed colour: cA and cB with their alphas, first image first. What is constant in a row the compiler computes
// before it.
template <class T, Source source, AlphaOp op, class N = Numbers<T>>
typename N::Whole colour(typename N::Whole cA, typename N::Whole alphaA, typename N::Whole cB,
                         typename N::Whole alphaB) {
  using Real = typename N::Real;
  const Real k1 = N::real(1 / N::opaque), k2 = N::real(1 / N::opaque / N::opaque);
  const auto restA = N::whole(N::opaque) - alphaA, restB = N::whole(N::opaque) - alphaB;
  const Real A = N::real(cA), B = N::real(cB), a = N::real(alphaA), b = N::real(alphaB);
  const Real noA = N::real(restA), noB = N::real(restB);
  constexpr bool constants = source == Constants;
  switch (op) {
    case AlphaOver: {
      const Real below = constants         ? B * ((noA * k1) * b)
                         : source == Plane ? ((noA * k1) * B) * b
                                           : ((B * k1) * noA) * b;
      return N::lowBits(N::nearest((A * a + below) * k1));
    }
    case AlphaIn:
      return N::lowBits(N::nearest(constants ? A * ((a * k2) * b) : ((A * k2) * a) * b));
    case AlphaOut:
      return N::lowBits(N::nearest(constants ? A * ((a * k2) * noB) : ((A * k2) * a) * noB));
    case AlphaAtop:
      return N::lowBits(N::nearest((constants ? A * (a * b) + B * (noA * b) : (A * a + B * noA) * b) * k2));
    case AlphaXor:
      return N::lowBits(N::nearest((A * (noB * a) + B * (noA * b)) * k2));
    case AlphaPlus:
      return N::nearest((A * a + B * b) * k1);
    case AlphaOverPremul: {
      // The lowest sample under the lowest alpha leaves 32 bits; its neighbour is clamped to the same result.
      if constexpr (constants && std::is_same_v<T, int16_t>)
        cB = hn::Max(cB, hn::IfThenElse(alphaA == splat(-32768), splat(-32767), splat(-32768)));
      const auto below = N::mulDivMax(cB, restA);  // beyond the samples' range only where an alpha lies below 0
      return cA + (constants ? below : N::lowBits(below));
    }
    case AlphaInPremul:
      return N::lowBits(N::mulDivMax(cA, alphaB));
    case AlphaOutPremul:
      return N::lowBits(N::mulDivMax(cA, restB));
    case AlphaAtopPremul:
      return N::nearest((A * b + B * noA) * k1);
    case AlphaXorPremul:
      return N::nearest((A * noB + B * noA) * k1);
    default:
      return cA + cB;
  }
}

// The alpha that goes with it. Signed types have three ways to the same number, which differ by a unit: the first six
// operations on pixels with alpha round the product before they divide it; images of alphas alone have an Xor of
// their own.
template <class T, Source source, AlphaOp op, class N = Numbers<T>>
typename N::Whole resultAlpha(typename N::Whole alphaA, typename N::Whole alphaB) {
  using Real = typename N::Real;
  using Whole = typename N::Whole;
  const Whole restA = N::whole(N::opaque) - alphaA, restB = N::whole(N::opaque) - alphaB;
  const Real a = N::real(alphaA), b = N::real(alphaB), noA = N::real(restA), noB = N::real(restB);
  auto product = [](Whole x, Whole y) {
    if constexpr (std::is_signed_v<T> && source == EachPixel && op < AlphaOverPremul) {
      const Real rounded = N::real(x) * N::real(y);
      if constexpr (sizeof(T) == 4) {
        return N::divideByMax(N::exactly(rounded));
      } else {
        const Whole e = N::nearest(rounded + N::real(1 << 14));
        return hn::ShiftRight<15>(e + hn::ShiftRight<15>(e));
      }
    } else {
      return N::mulDivMax(x, y);
    }
  };
  switch (op % AlphaOverPremul) {
    case AlphaOver:
      return N::lowBits(alphaA + product(restA, alphaB));
    case AlphaIn:
      return N::lowBits(product(alphaA, alphaB));
    case AlphaOut:
      return N::lowBits(product(alphaA, restB));
    case AlphaAtop:
      return alphaB;
    case AlphaXor:
      if constexpr (std::is_signed_v<T> && source == AlphasAlone) {
        const double half = 1 << (N::bits - 1);
        if constexpr (sizeof(T) == 4) {
          return N::divideByMax(N::exactly((N::real(half) + noB * a) + noA * b) - N::whole(1 << 30));
        } else {
          const Whole e = N::nearest((noB * a + N::real(half)) + noA * b);
          return N::lowBits(hn::ShiftRight<15>(e + hn::ShiftRight<15>(e)));
        }
      }
      return N::lowBits(N::nearest((noB * a + noA * b) * N::real(1 / N::opaque)));
    default:
      return alphaA + alphaB;
  }
}

// 32f: opaque is 1 and nothing is clamped. Products of two samples are single, what is multiplied by the rest of an
// alpha is double.
inline Four<double> wide(Vec<float> v) {
  float lane[4];
  store(v, lane);
  return Four<double>::each([&](int i) { return double(lane[i]); });
}
inline Vec<float> single(Four<double> v) {
  const float lane[] = {float(v.lane[0]), float(v.lane[1]), float(v.lane[2]), float(v.lane[3])};
  return load(lane);
}

template <AlphaOp op> Vec<float> colourOfFloats(Vec<float> A, Vec<float> a, Vec<float> B, Vec<float> b) {
  const Four<double> noA = Four<double>(1) - wide(a), noB = Four<double>(1) - wide(b);
  switch (op) {
    case AlphaOver:
      return single(wide(A * a) + wide(B * b) * noA);
    case AlphaIn:
      return A * (a * b);
    case AlphaOut:
      return single(wide(A * a) * noB);
    case AlphaAtop:
      return single(wide(A * (a * b)) + wide(B * b) * noA);
    case AlphaXor:
      return single(wide(A * a) * noB + wide(B * b) * noA);
    case AlphaPlus:
      return A * a + B * b;
    case AlphaOverPremul:
      return single(wide(A) + wide(B) * noA);
    case AlphaInPremul:
      return A * b;
    case AlphaOutPremul:
      return single(wide(A) * noB);
    case AlphaAtopPremul:
      return single(wide(A * b) + wide(B) * noA);
    case AlphaXorPremul:
      return single(wide(A) * noB + wide(B) * noA);
    default:
      return A + B;
  }
}
template <AlphaOp op> Vec<float> alphaOfFloats(Vec<float> a, Vec<float> b) {
  const Four<double> noA = Four<double>(1) - wide(a), noB = Four<double>(1) - wide(b);
  switch (op % AlphaOverPremul) {
    case AlphaOver:
      return single(wide(a) + noA * wide(b));
    case AlphaIn:
      return a * b;
    case AlphaOut:
      return single(wide(a) * noB);
    case AlphaAtop:
      return b;
    case AlphaXor:
      return single(wide(a) * noB + noA * wide(b));
    default:
      return a + b;
  }
}

}  // namespace ozri::alpha
