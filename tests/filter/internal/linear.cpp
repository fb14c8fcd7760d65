/*
 * Checks that the accumulator Sums, moved along a row by inSteps, gives the same weighted sums of
 * neighbours as a plain loop, and that it keeps the sign of zero.
 */
#include "filter/linear.h"

#include <gtest/gtest.h>

#include <cmath>

#include "tests/rig/guarded.h"

using namespace ozri::wide;

namespace {

template <class T> void sumRow(const T* row, int apart, const T* taps, int count, T* to, size_t n) {
  inSteps<Sums<T>::results>(n, [=](size_t x) {
    Sums<T> sums;
    for (int i = 0; i < count; ++i) sums.add(taps[i], row + x + i * apart);
    sums.store(to + x);
  });
}

template <class T> void compareWithPlainSums() {
  const T taps[] = {3, -1, T(0.5), 2};
  for (int apart : {1, 3})
    for (int n : {32, 33, 63, 90}) {
      // The last result reads element n - 1 + 3 * apart, hence the longer source row.
      GuardedImage<T> row(n + 3 * apart, 1), to(n, 1);
      row.fill(Values<T>(n));
      sumRow<T>(row.data(), apart, taps, 4, to.data(), n);
      for (int x = 0; x < n; ++x) {
        T sum = 0;
        for (int i = 0; i < 4; ++i) sum += taps[i] * row.get(x + i * apart, 0);
        ASSERT_EQ(to.get(x, 0), sum) << apart << ' ' << n << ' ' << x;
      }
    }
}

TEST(WeightedSums, NeighboursTimesTaps) {
  compareWithPlainSums<float>();
  compareWithPlainSums<double>();
}

// -1 times 0 is -0, but +0 plus -0 is +0, so a sum begun at +0 would lose the sign.
TEST(WeightedSums, NegativeZeroStays) {
  const float row[32] = {}, tap = -1;
  float to[32];
  sumRow<float>(row, 1, &tap, 1, to, 32);
  for (float v : to) EXPECT_TRUE(std::signbit(v));
}

}  // namespace
