/*
 * Compares the library's image moments with pixel * x^p * y^q added up in plain loops, for orders
 * with p + q up to 3. A State holds an initialised moment state, a moments call fills it from an
 * image, and the getters then read spatial, central, normalized or Hu moments of one channel from
 * it. That order of init, moments and getter matters, and the last test shows which status comes
 * back when it or the arguments are wrong.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "ozri.h"
#include "tests/rig/guarded.h"

namespace {

// The constructor initialises the block, so a State can go straight into a moments call.
struct State {
  GuardedBlock block{400};
  MomentState* get() const { return reinterpret_cast<MomentState*>(block.data()); }
  State() { EXPECT_EQ(ozriMomentInit_64f(get(), HintNone), StatusOk); }
  double spatial(int p, int q, int channel = 0, Point offset = {0, 0}) const {
    double value = -1;
    EXPECT_EQ(ozriGetSpatialMoment_64f(get(), p, q, channel, offset, &value), StatusOk);
    return value;
  }
};

// Integer sums are exact, by whichever way. Widths on both sides of a block, and one of rows that bytes take in parts.
template <class T, class Function> void check(int channels, int summed, Function function) {
  for (int width : {1, 3, 15, 16, 17, 511, 640, 3500}) {
    // At width 640 the largest possible sum is that of x^3 over three rows of 65535, about
    // 8.22e15. That is below 2^53, about 9.01e15, so a double holds it exactly. At width 3500 even
    // bytes can pass that limit.
    const bool exact = !std::is_same_v<T, float> && width <= 640;
    GuardedImage<T> image(width, 3, channels, 5);
    image.fill(Values<T>(width));
    State state;
    ASSERT_EQ(function(IMAGE(image), {width, 3}, state.get()), StatusOk);
    for (int c = 0; c < summed; ++c)
      for (int p = 0; p < 4; ++p)
        for (int q = 0; p + q < 4; ++q) {
          double wanted = 0, size = 0;
          for (int y = 0; y < 3; ++y)
            for (int x = 0; x < width; ++x) {
              const double term = image.get(x, y, c) * std::pow(x, p) * std::pow(y, q);
              // Magnitudes are added separately, since negative floats can cancel in the sum and
              // would leave too small a tolerance.
              wanted += term, size += std::fabs(term);
            }
          ASSERT_NEAR(state.spatial(p, q, c), wanted, exact ? 0 : size * 1e-13) << width << " " << p << q;
        }
    // The channel just past the summed ones is refused. For AC4 that is channel 3, the alpha.
    double value;
    EXPECT_EQ(ozriGetSpatialMoment_64f(state.get(), 0, 0, summed, {0, 0}, &value), StatusChannelError);
  }
}

TEST(Moments, AddUpPowersOfTheCoordinates) {
  check<uint8_t>(1, 1, ozriMoments64f_8u_C1R);
  check<uint8_t>(3, 3, ozriMoments64f_8u_C3R);
  check<uint8_t>(4, 3, ozriMoments64f_8u_AC4R);
  check<uint16_t>(1, 1, ozriMoments64f_16u_C1R);
  check<uint16_t>(4, 3, ozriMoments64f_16u_AC4R);
  check<float>(1, 1, ozriMoments64f_32f_C1R);
  check<float>(3, 3, ozriMoments64f_32f_C3R);
}

TEST(Moments, FollowARegionToItsPlace) {
  const uint8_t seven = 7, ones[] = {1, 1, 1, 1}, none = 0;
  State state;
  ASSERT_EQ(ozriMoments64f_8u_C1R(&seven, 1, {1, 1}, state.get()), StatusOk);
  const Point offset{10, 20};
  // Entry [p][q] is 7 * 10^p * 20^q, for example 7 * 10 * 20^2 = 28000 at [1][2].
  const double wanted[4][4] = {{7, 140, 2800, 56000}, {70, 1400, 28000}, {700, 14000}, {7000}};
  for (int p = 0; p < 4; ++p)
    for (int q = 0; p + q < 4; ++q) EXPECT_EQ(state.spatial(p, q, 0, offset), wanted[p][q]);

  double value, hu[7];
  // A second call replaces the sums of the first. Four ones around the centre (0.5, 0.5) have the
  // central moment 4 * 0.25 = 1, and the first Hu moment is (1 + 1) / 4^2 = 0.125.
  ASSERT_EQ(ozriMoments64f_8u_C1R(ones, 2, {2, 2}, state.get()), StatusOk);
  ASSERT_EQ(ozriGetCentralMoment_64f(state.get(), 2, 0, 0, &value), StatusOk);
  EXPECT_EQ(value, 1);
  ASSERT_EQ(ozriGetHuMoments_64f(state.get(), 0, hu), StatusOk);
  EXPECT_EQ(hu[0], 0.125);
  EXPECT_EQ(hu[1], 0);

  // A black pixel leaves a total of zero, by which neither getter can divide.
  ASSERT_EQ(ozriMoments64f_8u_C1R(&none, 1, {1, 1}, state.get()), StatusOk);
  EXPECT_EQ(ozriGetCentralMoment_64f(state.get(), 2, 0, 0, &value), StatusMomentTooSmall);
  EXPECT_EQ(ozriGetNormalizedSpatialMoment_64f(state.get(), 0, 0, 0, offset, &value), StatusMomentTooSmall);
  EXPECT_EQ(value, 0);
}

TEST(Moments, HuInvariantsStayWhenTheImageTurns) {
  GuardedImage<uint8_t> image(13, 13), turned(13, 13);
  image.fill(Values<uint8_t>(5));
  // A quarter turn: the pixel at (0, 0) goes to (12, 0).
  for (int y = 0; y < 13; ++y)
    for (int x = 0; x < 13; ++x) turned.set(12 - y, x, 0, image.get(x, y));
  double hu[2][7];
  State state;
  ASSERT_EQ(ozriMoments64f_8u_C1R(IMAGE(image), {13, 13}, state.get()), StatusOk);
  ASSERT_EQ(ozriGetHuMoments_64f(state.get(), 0, hu[0]), StatusOk);
  ASSERT_EQ(ozriMoments64f_8u_C1R(IMAGE(turned), {13, 13}, state.get()), StatusOk);
  ASSERT_EQ(ozriGetHuMoments_64f(state.get(), 0, hu[1]), StatusOk);
  for (int i = 0; i < 7; ++i) EXPECT_NEAR(hu[0][i], hu[1][i], std::fabs(hu[0][i]) * 1e-6) << i;
}

TEST(Moments, ChecksInItsOrder) {
  State state;
  const uint8_t image[4] = {};
  double value;
  // A step of 0 is reported before the empty size, but a step that is merely too short for the row
  // only after it.
  EXPECT_EQ(ozriMoments64f_8u_C1R(image, 0, {0, 1}, state.get()), StatusStepError);
  EXPECT_EQ(ozriMoments64f_8u_C3R(image, 2, {0, 1}, state.get()), StatusSizeError);
  EXPECT_EQ(ozriMoments64f_8u_C3R(image, 2, {1, 1}, state.get()), StatusStepTooSmall);
  EXPECT_EQ(ozriGetCentralMoment_64f(state.get(), 2, 2, 0, &value), StatusSizeError);
  // These orders add up to 2, so the negative one is refused on its own account.
  EXPECT_EQ(ozriGetCentralMoment_64f(state.get(), 3, -1, 0, &value), StatusSizeError);
  // No moments call has succeeded on this state, so it doesn't have even a channel 0.
  EXPECT_EQ(ozriGetCentralMoment_64f(state.get(), 0, 0, 0, &value), StatusChannelError);
  // Clearing the block undoes the init, and this is reported ahead of the step of 0.
  std::memset(state.block.data(), 0, 400);
  EXPECT_EQ(ozriMoments64f_8u_C1R(image, 0, {0, 1}, state.get()), StatusSpecMismatch);
}

}  // namespace
