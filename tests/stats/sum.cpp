#include <gtest/gtest.h>

#include <cmath>
#include <vector>

#include "ozri.h"
#include "tests/rig/guarded.h"

namespace {

const int widths[] = {1, 2, 3, 5, 15, 16, 17, 31, 49, 700};

// Integer sums are exact. Means of one channel are quotients, those of several are products with a reciprocal.
template <class T, class Sum, class Mean> void check(int channels, Sum sum, Mean mean) {
  for (int width : widths)
    for (auto guard : {GuardedBlock::Behind, GuardedBlock::Before}) {
      const RoiSize size{width, 7};
      GuardedImage<T> image(width, 7, channels, width % 3, guard);
      image.fill(Values<T>(width));
      double sums[4] = {}, means[4] = {};
      ASSERT_EQ(sum(IMAGE(image), size, sums), StatusOk);
      ASSERT_EQ(mean(IMAGE(image), size, means), StatusOk);
      for (int c = 0; c < channels; ++c) {
        double wanted = 0;
        for (int y = 0; y < 7; ++y)
          for (int x = 0; x < width; ++x) wanted += image.get(x, y, c);
        ASSERT_EQ(sums[c], wanted) << channels << " channels, width " << width;
        ASSERT_EQ(means[c], channels == 1 ? wanted / (width * 7) : wanted * (1.0 / (width * 7)));
      }
    }
}

TEST(Sum, IsExactForIntegers) {
  check<uint8_t>(1, ozriSum_8u_C1R, ozriMean_8u_C1R);
  check<uint8_t>(3, ozriSum_8u_C3R, ozriMean_8u_C3R);
  check<uint8_t>(4, ozriSum_8u_C4R, ozriMean_8u_C4R);
  check<uint16_t>(1, ozriSum_16u_C1R, ozriMean_16u_C1R);
  check<uint16_t>(3, ozriSum_16u_C3R, ozriMean_16u_C3R);
  check<uint16_t>(4, ozriSum_16u_C4R, ozriMean_16u_C4R);
  check<int16_t>(1, ozriSum_16s_C1R, ozriMean_16s_C1R);
  check<int16_t>(3, ozriSum_16s_C3R, ozriMean_16s_C3R);
  check<int16_t>(4, ozriSum_16s_C4R, ozriMean_16s_C4R);
}

// White photos, and black ones with a sign, fill every narrow lane many times over.
TEST(Sum, WidensInTime) {
  const auto check = [](auto element, int channels, auto sum) {
    const RoiSize size{4000, 3000};
    const std::vector<decltype(element)> image(size.width * channels + size.height, element);  // rows overlap
    double sums[4];
    ASSERT_EQ(sum(image.data(), sizeof element, size, sums), StatusOk);
    for (int c = 0; c < channels; ++c) EXPECT_EQ(sums[c], element * 12e6);
  };
  check(uint8_t(255), 1, ozriSum_8u_C1R), check(uint8_t(255), 3, ozriSum_8u_C3R);
  check(uint8_t(255), 4, ozriSum_8u_C4R), check(uint16_t(65535), 1, ozriSum_16u_C1R);
  check(uint16_t(65535), 3, ozriSum_16u_C3R), check(uint16_t(65535), 4, ozriSum_16u_C4R);
  check(int16_t(-32768), 1, ozriSum_16s_C1R), check(int16_t(-32768), 3, ozriSum_16s_C3R);
  check(int16_t(32767), 4, ozriSum_16s_C4R);
}

// Orders of addition tell themselves apart by a number so large that small ones beside it are lost.
TEST(Sum, AddsFloatsInTheStatedOrder) {
  const float big = 1 << 25;
  struct Case {
    std::vector<float> values;
    double fast, accurate;
  };
  for (const Case& c : {// Fast: lanes of 1, 5, 9 and 13 meet before lanes 0 and 2 do.
                        Case{{big, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1}, big + 12.0, big + 15.0},
                        // Three elements behind the last four: two to one vector and one to another.
                        Case{{1, 1, 1, 1, big, 1, 1}, big + 3.0, big + 6.0}}) {
    double sum;
    const RoiSize size{int(c.values.size()), 1};
    for (int offset = 0; offset < 4; ++offset) {  // whatever the address
      std::vector<float> moved(offset, 0);
      moved.insert(moved.end(), c.values.begin(), c.values.end());
      ASSERT_EQ(ozriSum_32f_C1R(moved.data() + offset, 64, size, &sum, HintFast), StatusOk);
      EXPECT_EQ(sum, c.fast);
      ASSERT_EQ(ozriSum_32f_C1R(moved.data() + offset, 64, size, &sum, HintAccurate), StatusOk);
      EXPECT_EQ(sum, c.accurate);
    }
  }
}

TEST(Sum, AddsFloatsOfEveryChannel) {
  auto check = [](int channels, auto sum) {
    for (AlgorithmHint hint : {HintNone, HintAccurate})
      for (int width : widths) {
        GuardedImage<float> image(width, 3, channels, 4);
        image.fill([value = 0]() mutable { return float(++value % 1000); });
        double sums[4];
        ASSERT_EQ(sum(IMAGE(image), {width, 3}, sums, hint), StatusOk);
        for (int c = 0; c < channels; ++c) {
          double wanted = 0;
          for (int y = 0; y < 3; ++y)
            for (int x = 0; x < width; ++x) wanted += image.get(x, y, c);
          ASSERT_EQ(sums[c], wanted) << channels << " channels, width " << width;
        }
      }
    // Odd numbers in a row so long that no float holds their sum.
    const std::vector<float> row(3000000, 129);
    const int width = int(row.size()) / channels;
    double sums[4];
    ASSERT_EQ(sum(row.data(), 1, {width, 1}, sums, HintNone), StatusOk);
    EXPECT_EQ(sums[channels - 1], 129. * width);
  };
  check(1, ozriSum_32f_C1R);
  check(3, ozriSum_32f_C3R);
  check(4, ozriSum_32f_C4R);
}

TEST(Sum, ChecksPointersThenSize) {
  const uint8_t image = 1;
  double result;
  EXPECT_EQ(ozriSum_8u_C1R(&image, 1, {0, 1}, nullptr), StatusNullPointer);
  EXPECT_EQ(ozriMean_8u_C1R(&image, 1, {1, 0}, &result), StatusSizeError);
}

}  // namespace
