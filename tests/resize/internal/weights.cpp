/*
 * Checks the filter weights for single fractions: cubic ones against a table of known values,
 * Lanczos ones against the windowed sinc formula computed in doubles. Both are tried with and
 * without the flag for integers, which may not move a weight beyond the tolerance.
 */
#include "resize/weights.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace ozri;

namespace {

TEST(ResizeWeights, Cubic) {
  const struct {
    float b, c;
    double fraction;
    float weights[4];
  } cases[] = {
      {0, 0.5f, 0, {0, 1, 0, 0}},
      {0, 0.5f, 0.5, {-0.0625f, 0.5625f, 0.5625f, -0.0625f}},
      {1, 0, 0, {1 / 6.0f, 2 / 3.0f, 1 / 6.0f, 0}},
      {1, 0, 0.5, {1 / 48.0f, 23 / 48.0f, 23 / 48.0f, 1 / 48.0f}},
      {0.5f, 0.3f, 0, {0.5f / 6, 5 / 6.0f, 0.5f / 6, 0}},
      {0.6f, 0, 0, {0.1f, 0.8f, 0.1f, 0}},
  };
  for (const auto& c : cases)
    for (bool forIntegers : {false, true}) {
      float weights[4];
      const CubicWeights weigh(c.b, c.c);
      weigh(c.fraction, weights, forIntegers);
      for (int k = 0; k < 4; ++k) EXPECT_NEAR(weights[k], c.weights[k], 1e-7) << c.b << " " << c.fraction << " " << k;
    }
}

TEST(ResizeWeights, Lanczos) {
  const double pi = std::acos(-1.0);
  const auto sinc = [=](double x) { return x == 0 ? 1 : std::sin(pi * x) / (pi * x); };
  for (int lobes : {2, 3})
    for (double fraction : {0.0, 0.25, 0.5, 0.9})
      for (bool forIntegers : {false, true}) {
        float weights[6];
        const LanczosWeights weigh(lobes);
        weigh(fraction, weights, forIntegers);
        double values[6], sum = 0;
        for (int k = 0; k < 2 * lobes; ++k) {
          // The distance from the centre to tap k: two lobes and a fraction of 0.25 give -1.25,
          // -0.25, 0.75 and 1.75.
          const double x = k - (lobes - 1) - fraction;
          sum += values[k] = std::fabs(x) < lobes ? sinc(x) * sinc(x / lobes) : 0;
        }
        // Raw sinc products don't add up to exactly one, so the expected weights are divided by
        // their sum.
        for (int k = 0; k < 2 * lobes; ++k) EXPECT_NEAR(weights[k], values[k] / sum, 1e-4);
      }
}

}  // namespace
