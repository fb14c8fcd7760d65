/*
 * Works out the weights that the taps around a centre get, from the distance of each tap to it.
 * Cubic weights come from polynomials, chosen by the two parameters and by whether the result will
 * be turned into integers. Lanczos weights are interpolated from a table made at compile time and
 * then scaled to add up to 1.
 */
#include "resize/weights.h"

#include <array>
#include <cmath>

#include "core/sine.h"

namespace ozri {

namespace {

// Fixed: three well-known pairs, with their coefficients rounded once: the last bits differ from those of cubic().
double catmullRom(double d) {  // 0, 0.5
  if (d < 1) return (1.5 * d - 2.5) * d * d + 1;
  return d < 2 ? ((-0.5 * d + 2.5) * d - 4) * d + 2 : 0;
}
double bSpline(double d) {  // 1, 0
  if (d < 1) return (0.5 * d * d - d) * d + 2.0 / 3;
  return d < 2 ? (-1.0 / 6 * d * d + d) * d + (4.0 / 3 - d - d) : 0;
}
double soft(double d) {  // 0.5, 0.3
  if (d < 1) return (0.95 * d - 1.7) * d * d + 5.0 / 6;
  return d < 2 ? ((-23.0 / 60 * d + 2) * d - 3.4) * d + 28.0 / 15 : 0;
}

// The Lanczos filter, sampled from its centre to its end.
template <int lobes, int steps> constexpr auto lanczosSamples() {
  std::array<float, lobes * steps + 1> samples{};
  constexpr double pi = 3.14159265358979323846;
  // The centre is set apart because the formula below would divide 0 by 0.
  samples[0] = 1;
  for (int i = 1; i <= lobes * steps; ++i) {
    const double x = pi * i / steps;
    samples[i] = static_cast<float>(sine(x) / x * sine(x / lobes) / (x / lobes));
  }
  return samples;
}

template <int lobes, int steps> float lanczos(float x) {
  static constexpr auto samples = lanczosSamples<lobes, steps>();
  x = std::fabs(x);
  // This also keeps i + 1 inside the table: with 3 lobes and 100 steps, 2.999 gives i = 299 and
  // reads sample 300, the last.
  if (x >= lobes) return 0;
  x *= steps;
  const int i = static_cast<int>(x);
  return samples[i] + (samples[i + 1] - samples[i]) * (x - static_cast<float>(i));
}

}  // namespace

void CubicWeights::operator()(double fraction, float* weights, bool forIntegers) const {
  // The centre lies beyond the second tap, so a fraction of 0.25 gives the distances 1.25, 0.25,
  // 0.75 and 1.75.
  const float first = -1 - static_cast<float>(fraction);
  for (int k = 0; k < 4; ++k) {
    const double distance =
        forIntegers ? std::fabs(static_cast<double>(first) + k) : std::fabs(first + static_cast<float>(k));
    // The special pairs serve floats only; integers take the general formula, with distances added
    // up in double.
    const double weight = forIntegers              ? cubic(b, c, distance)
                          : b == 0 && c == 0.5f    ? catmullRom(distance)
                          : b == 1 && c == 0       ? bSpline(distance)
                          : b == 0.5f && c == 0.3f ? soft(distance)
                                                   : cubic(b, c, distance);
    weights[k] = static_cast<float>(weight);
  }
}

void LagrangeWeights::operator()(double fraction, float* weights) const {
  const float first = -1 - static_cast<float>(fraction);
  for (int k = 0; k < 4; ++k) weights[k] = static_cast<float>(lagrange(std::fabs(first + static_cast<float>(k))));
}

void LanczosWeights::operator()(double fraction, float* weights, bool) const {
  const float first = static_cast<float>(1 - lobes) - static_cast<float>(fraction);
  float sum = 0;
  for (int k = 0; k < taps(); ++k) {
    const float distance = first + static_cast<float>(k);
    weights[k] = lobes == 2 ? lanczos<2, 200>(distance) : lanczos<3, 100>(distance);
    sum += weights[k];
  }
  // The samples don't add up to exactly 1, and without this flat areas would change their
  // brightness.
  for (int k = 0; k < taps(); ++k) weights[k] /= sum;
}

}  // namespace ozri
