// Sines and cosines that the compiler works out too, for constant tables: it needn't know the standard ones.
#pragma once

#include <cmath>
#include <type_traits>

namespace ozri {

// The sine of so many quarters of the circle and an angle.
constexpr double sineBySeries(int quarters, double angle) {
  // What lies between the angle and the nearest quarter, whose length takes two numbers.
  const int nearest = static_cast<int>(angle / 1.5707963267948966 + (angle < 0 ? -0.5 : 0.5));
  const long double rest =
      angle - nearest * static_cast<long double>(1.5707963267948966) - nearest * 6.123233995736766035868820147292e-17L;
  const int quarter = (quarters + nearest) & 3;
  long double term = quarter % 2 ? 1 : rest, sum = term;
  for (int n = quarter % 2 ? 2 : 3; n < 28; n += 2) sum += term *= -rest * rest / (n * (n - 1));
  return static_cast<double>(quarter < 2 ? sum : -sum);
}

constexpr double sine(double angle) { return std::is_constant_evaluated() ? sineBySeries(0, angle) : std::sin(angle); }
constexpr double cosine(double angle) {
  return std::is_constant_evaluated() ? sineBySeries(1, angle) : std::cos(angle);
}

}  // namespace ozri
