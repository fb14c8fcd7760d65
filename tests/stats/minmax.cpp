/*
 * Tests minima, maxima, their places, block maps and range counts against plain loops over
 * generated images. One template runs five calls for a pixel type and layout on the same image and
 * compares them with the first smallest and first largest pixel in row order. Hand-made rows cover
 * early stops, NaN and signed zeros, and the last test pins the order of the argument checks.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <limits>
#include <vector>

#include "ozri.h"
#include "tests/rig/guarded.h"

namespace {

template <class T> struct Function {
  Status (*min)(const T*, int32_t, RoiSize, T*);
  Status (*max)(const T*, int32_t, RoiSize, T*);
  Status (*both)(const T*, int32_t, RoiSize, T*, T*);
  Status (*minPlace)(const T*, int32_t, RoiSize, T*, int32_t*, int32_t*);
  Status (*maxPlace)(const T*, int32_t, RoiSize, T*, int32_t*, int32_t*);
};
// The order has to match the members of Function. Min and max have the same signature, so swapping
// them would compile and go wrong only when run.
#define FUNCTIONS(type, layout)                                                                  \
  {                                                                                              \
    ozriMin_##type##_##layout##R, ozriMax_##type##_##layout##R, ozriMinMax_##type##_##layout##R, \
        ozriMinIndx_##type##_##layout##R, ozriMaxIndx_##type##_##layout##R                       \
  }

// written is the number of results: AC4 has four channels but writes three.
template <class T> void check(int channels, int written, Function<T> f) {
  for (int width : {1, 2, 3, 7, 16, 17, 50})
    for (auto guard : {GuardedBlock::Behind, GuardedBlock::Before})
      for (int seed = 1; seed < 4; ++seed) {
        const RoiSize size{width, 5};
        GuardedImage<T> image(width, 5, channels, seed % 2 * 3, guard);
        image.fill(Values<T>(seed * 100 + width));
        T low[4] = {9, 9, 9, 9}, high[4] = {9, 9, 9, 9}, low2[4], high2[4], lowAt[4], highAt[4];
        int32_t x[2][4], y[2][4];
        ASSERT_EQ(f.min(IMAGE(image), size, low), StatusOk);
        ASSERT_EQ(f.max(IMAGE(image), size, high), StatusOk);
        ASSERT_EQ(f.both(IMAGE(image), size, low2, high2), StatusOk);
        ASSERT_EQ(f.minPlace(IMAGE(image), size, lowAt, x[0], y[0]), StatusOk);
        ASSERT_EQ(f.maxPlace(IMAGE(image), size, highAt, x[1], y[1]), StatusOk);
        for (int c = 0; c < written; ++c) {
          int at[4] = {};  // columns and rows of the two
          for (int row = 0; row < 5; ++row)
            for (int column = 0; column < width; ++column) {
              const T value = image.get(column, row, c);
              // The strict comparison in row order keeps the first of equal pixels, which is the
              // place that the calls must report.
              if (value < image.get(at[0], at[1], c)) at[0] = column, at[1] = row;
              if (value > image.get(at[2], at[3], c)) at[2] = column, at[3] = row;
            }
          const T smallest = image.get(at[0], at[1], c), largest = image.get(at[2], at[3], c);
          ASSERT_TRUE(low[c] == smallest && low2[c] == smallest && lowAt[c] == smallest) << channels << " " << width;
          ASSERT_TRUE(high[c] == largest && high2[c] == largest && highAt[c] == largest) << channels << " " << width;
          ASSERT_TRUE(x[0][c] == at[0] && y[0][c] == at[1] && x[1][c] == at[2] && y[1][c] == at[3]);
        }
        // With four results, low[4] would lie outside the array. For AC4 this shows that alpha
        // gets no minimum.
        if (written < 4) {
          ASSERT_EQ(low[written], T(9));  // nothing behind the results
        }
      }
}

TEST(MinMax, FindsExtremesAndWhereTheyComeFirst) {
  check<uint8_t>(1, 1, FUNCTIONS(8u, C1));
  check<uint8_t>(3, 3, FUNCTIONS(8u, C3));
  check<uint8_t>(4, 4, FUNCTIONS(8u, C4));
  check<uint8_t>(4, 3, FUNCTIONS(8u, AC4));
  check<uint16_t>(1, 1, FUNCTIONS(16u, C1));
  check<uint16_t>(3, 3, FUNCTIONS(16u, C3));
  check<int16_t>(1, 1, FUNCTIONS(16s, C1));
  check<int16_t>(4, 3, FUNCTIONS(16s, AC4));
  check<float>(1, 1, FUNCTIONS(32f, C1));
  check<float>(3, 3, FUNCTIONS(32f, C3));
  check<float>(4, 4, FUNCTIONS(32f, C4));
}

// There is no second row to read.
TEST(MinMax, StopsWhereNothingMoreCanChange) {
  // The region claims 1000 rows but the image has one, so the calls must stop once they have found
  // 255, the largest byte there is.
  GuardedImage<uint8_t> image(40, 1);
  image.fill([] { return uint8_t(255); });
  uint8_t value;
  int32_t x, y;
  ASSERT_EQ(ozriMax_8u_C1R(IMAGE(image), {40, 1000}, &value), StatusOk);
  // With 9 in front, the first 255 is at x = 1.
  image.set(0, 0, 0, 9);
  ASSERT_EQ(ozriMaxIndx_8u_C1R(IMAGE(image), {40, 1000}, &value, &x, &y), StatusOk);
  EXPECT_TRUE(value == 255 && x == 1 && y == 0);
}

// Which NaN or zero survives depends on the lane that it falls into, and on nothing else.
TEST(MinMax, HasARuleForNaNAndZeros) {
  const float nan = std::numeric_limits<float>::quiet_NaN(), inf = std::numeric_limits<float>::infinity();
  const float most = std::numeric_limits<float>::max();
  auto max = [](std::vector<float> row) {
    float result;
    EXPECT_EQ(ozriMax_32f_C1R(row.data(), 400, {int(row.size()), 1}, &result), StatusOk);
    return result;
  };
  // The result behaves as if the search began at the lowest finite float, which a lone -infinity
  // or NaN does not replace.
  EXPECT_EQ(max({-inf}), -most);
  EXPECT_EQ(max({nan}), -most);
  // The NaN at index 8 costs the row its 5 at index 0 and is then lost itself, which leaves 1. In
  // the next two rows a NaN at index 6 survives and one at index 7 does not.
  EXPECT_EQ(max({5, 1, 1, 1, 1, 1, 1, 1, nan}), 1);
  EXPECT_TRUE(std::isnan(max({1, 1, 1, 1, 1, 1, nan, 1})));
  EXPECT_EQ(max({1, 1, 1, 1, 1, 1, 1, nan}), 1);
  // Of two zeros, which compare equal, the first is kept here, whatever its sign.
  EXPECT_FALSE(std::signbit(max({0.f, -0.f})));
  EXPECT_TRUE(std::signbit(max({-0.f, 0.f})));
  const float pixel[] = {nan, nan, nan};
  float result[3], value;
  ASSERT_EQ(ozriMax_32f_C3R(pixel, 12, {1, 1}, result), StatusOk);
  EXPECT_TRUE(std::isnan(result[0]) && result[1] == -most && result[2] == -most);
  int32_t x = -1, y = -1;
  // No NaN is smaller than another, but the place reported must still lie within the three pixels.
  ASSERT_EQ(ozriMinIndx_32f_C1R(pixel, 12, {3, 1}, &value, &x, &y), StatusOk);
  EXPECT_TRUE(x >= 0 && x < 3 && y == 0);
}

TEST(BlockMinMax, MapsEveryBlock) {
  auto check = [](auto function, auto type) {
    using T = decltype(type);
    // Some blocks fit the image, some are cut by its border and one is larger than it. The blocks
    // 1500 wide get an image 2500 wide, which they split into 1500 and 1000.
    for (RoiSize block : {RoiSize{1, 1}, {2, 2}, {5, 3}, {16, 16}, {21, 4}, {100, 100}, {1500, 2}}) {
      const RoiSize size = block.width < 1000 ? RoiSize{37, 21} : RoiSize{2500, 3};
      // Rounding up counts the cut blocks: 37 pixels in blocks of 5 make (37 + 4) / 5 = 8 columns,
      // the last of them 2 wide.
      const int columns = (size.width + block.width - 1) / block.width,
                rows = (size.height + block.height - 1) / block.height;
      GuardedImage<T> image(size.width, size.height, 1, 3), low(columns, rows), high(columns, rows, 1, 5);
      image.fill(Values<T>(block.width));
      T globalLow = 9, globalHigh = 9, alone = 9;
      ASSERT_EQ(function(IMAGE(image), size, IMAGE(low), IMAGE(high), block, &globalLow, &globalHigh), StatusOk);
      T smallest = image.get(0, 0), largest = smallest;
      for (int j = 0; j < rows; ++j)
        for (int i = 0; i < columns; ++i) {
          T a = image.get(i * block.width, j * block.height), b = a;
          for (int y = j * block.height; y < std::min(size.height, (j + 1) * block.height); ++y)
            for (int x = i * block.width; x < std::min(size.width, (i + 1) * block.width); ++x)
              a = std::min(a, image.get(x, y)), b = std::max(b, image.get(x, y));
          ASSERT_EQ(low.get(i, j), a) << block.width;
          ASSERT_EQ(high.get(i, j), b) << block.width;
          smallest = std::min(smallest, a), largest = std::max(largest, b);
        }
      EXPECT_TRUE(globalLow == smallest && globalHigh == largest);
      // A global extreme without its map is that of the image all the same.
      ASSERT_EQ(function(IMAGE(image), size, IMAGE(low), nullptr, 0, block, nullptr, &alone), StatusOk);
      EXPECT_EQ(alone, largest);
    }
  };
  check(ozriBlockMinMax_8u_C1R, uint8_t());
  check(ozriBlockMinMax_16u_C1R, uint16_t());
  check(ozriBlockMinMax_16s_C1R, int16_t());
  check(ozriBlockMinMax_32f_C1R, float());
}

TEST(CountInRange, CountsBothBounds) {
  for (int width : {1, 5, 16, 33, 700}) {
    GuardedImage<uint8_t> image(width, 9, 4, 3);
    image.fill(Values<uint8_t>(width));
    // The first range takes in every byte and the last 255 alone, so a bound that was left out
    // would show.
    const uint8_t low[] = {0, 7, 255}, high[] = {255, 90, 255};
    int32_t counts[3], wanted[3] = {};
    for (int y = 0; y < 9; ++y)
      for (int x = 0; x < width; ++x)
        for (int c = 0; c < 3; ++c) wanted[c] += image.get(x, y, c) >= low[c] && image.get(x, y, c) <= high[c];
    ASSERT_EQ(ozriCountInRange_8u_AC4R(IMAGE(image), {width, 9}, counts, low, high), StatusOk);
    for (int c = 0; c < 3; ++c) ASSERT_EQ(counts[c], wanted[c]) << width;
  }
  const float nan = std::numeric_limits<float>::quiet_NaN(), row[] = {-1, 0, 0.5f, 1, nan};
  auto count = [&](float low, float high) {
    int32_t result = -1;
    EXPECT_EQ(ozriCountInRange_32f_C1R(row, 20, {5, 1}, &result, low, high), StatusOk);
    return result;
  };
  EXPECT_EQ(count(0, 1), 3);
  // A NaN as lower bound shuts nothing out, so -1, 0 and 0.5 count, while a NaN as upper bound
  // lets nothing in. The NaN pixel is not counted in any of the three calls.
  EXPECT_EQ(count(nan, 0.5f), 3);
  EXPECT_EQ(count(0, nan), 0);
}

// Two wrong arguments at a time tell which check comes first.
TEST(MinMax, ChecksInTheOrderOfTheForm) {
  const uint8_t image[4] = {};
  uint8_t result, map[4];
  int32_t count;
  const RoiSize none{0, 1}, two{2, 2};
  EXPECT_EQ(ozriMinMax_8u_C1R(image, 1, none, &result, nullptr), StatusNullPointer);
  // The step of 0, the empty region and the range from 5 to 1 are wrong together. Putting them
  // right one at a time shows the order: step, size, range.
  EXPECT_EQ(ozriCountInRange_8u_C1R(image, 0, none, &count, 5, 1), StatusStepError);
  EXPECT_EQ(ozriCountInRange_8u_C1R(image, 1, none, &count, 5, 1), StatusSizeError);
  EXPECT_EQ(ozriCountInRange_8u_C1R(image, 1, {1, 1}, &count, 5, 1), StatusRangeError);
  // Without either map the call is refused even though both global results are asked for. One map
  // is enough, as the next call gets as far as the size.
  EXPECT_EQ(ozriBlockMinMax_8u_C1R(image, 1, two, nullptr, 0, nullptr, 0, none, &result, &result), StatusNullPointer);
  EXPECT_EQ(ozriBlockMinMax_8u_C1R(image, 1, two, map, 2, nullptr, 0, none, nullptr, nullptr), StatusSizeError);
  // Blocks of 1 by 1 give a map 2 wide, so its step of 1 is too short.
  EXPECT_EQ(ozriBlockMinMax_8u_C1R(image, 2, two, map, 1, nullptr, 0, {1, 1}, nullptr, nullptr), StatusStepError);
}

}  // namespace
