// What filters weigh a sample with, at a distance from their centre.
#pragma once

#include <cmath>
#include <numbers>

// Cubics, a family with two parameters.
inline double cubicFilter(double b, double c, double distance) {
  const double d = std::fabs(distance);
  if (d >= 2) return 0;
  if (d >= 1) return ((-b - 6 * c) * d * d * d + (6 * b + 30 * c) * d * d - (12 * b + 48 * c) * d + 8 * b + 24 * c) / 6;
  return ((12 - 9 * b - 6 * c) * d * d * d + (-18 + 12 * b + 6 * c) * d * d + 6 - 2 * b) / 6;
}
inline double catmullRom(double distance) { return cubicFilter(0, 0.5, distance); }

// Through four samples.
inline double lagrange(double distance) {
  const double d = std::fabs(distance);
  return d < 1 ? (1 - d) * (1 + d) * (2 - d) / 2 : d < 2 ? (1 - d) * (2 - d) * (3 - d) / 6 : 0;
}

template <int lobes> double lanczos(double distance) {
  const double x = std::numbers::pi * std::fabs(distance);
  if (x == 0) return 1;
  return x < std::numbers::pi * lobes ? lobes * std::sin(x) * std::sin(x / lobes) / (x * x) : 0;
}
