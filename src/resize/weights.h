// The weights of the taps around a centre that lies by a fraction of a pixel beyond the last tap of the first half.
// Those that end up as integers are worked out more exactly.
#pragma once

#include <cstdint>
#include <type_traits>

#include "ozri/types.h"

namespace ozri {

// A weight in 1/16384. The little that is added keeps those whose binary fraction falls just short.
inline int16_t inIntegers(double weight) { return static_cast<int16_t>(weight * 16384 + 0.0000001); }

// Of two taps the second one's weight; the first has the rest.
struct LinearWeight {
  int taps() const { return 2; }
  template <class Weight> void operator()(double fraction, Weight* weight) const {
    *weight = std::is_integral_v<Weight> ? inIntegers(fraction) : static_cast<Weight>(fraction);
  }
};

// The piecewise cubic filter with two parameters, at a distance d from its centre.
constexpr double cubic(double b, double c, double d) {
  constexpr double third = 1.0 / 3, sixth = 1.0 / 6, fourThirds = 4.0 / 3;
  if (d < 1) return ((2 - 1.5 * b - c) * d + (2 * b + c - 3)) * d * d + (1 - b * third);
  if (d < 2) return (((-b * sixth - c) * d + (b + 5 * c)) * d - (2 * b + 8 * c)) * d + (b * fourThirds + 4 * c);
  return 0;
}

// The cubic through four pixels, likewise.
constexpr double lagrange(double d) {
  if (d < 1) return (0.5 * d * d - d - 0.5) * d + 1;
  return d < 2 ? (-1.0 / 6 * d * d + d - 11.0 / 6) * d + 1 : 0;
}

// The two as the weights of four taps.
class CubicWeights {
 public:
  static constexpr Interpolation method = InterpolationCubicBC;
  CubicWeights(float b, float c) : b(b), c(c) {}
  int taps() const { return 4; }
  void operator()(double fraction, float* weights, bool forIntegers = false) const;

 private:
  float b, c;
};

struct LagrangeWeights {
  int taps() const { return 4; }
  void operator()(double fraction, float* weights) const;
};

// A sinc under the middle lobe of a wider one, with 2 or 3 lobes: twice as many taps.
class LanczosWeights {
 public:
  static constexpr Interpolation method = InterpolationLanczos;
  explicit LanczosWeights(int lobes) : lobes(lobes) {}
  int taps() const { return 2 * lobes; }
  void operator()(double fraction, float* weights, bool /*forIntegers*/ = false) const;

 private:
  int lobes;
};

}  // namespace ozri
