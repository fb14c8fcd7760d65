/*
 * Checks thresholds that follow the mean around each pixel, plain or Gaussian. The tests hand
 * check() one lambda that calls the function and one that states the rule, and check() compares
 * the two in place and out of place. Further tests look at floating-point precision, large sums,
 * traps, reported sizes and the order of the argument checks.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <cstring>

#include "ozri.h"
#include "tests/filter/masks.h"
#include "tests/rig/rounding.h"
#include "tests/rig/trapping.h"

namespace {

using Bytes = GuardedImage<uint8_t>;

// In place and not, against a rule for the threshold: compare(image, x, y) tells whether a pixel lies above it, or that
// it is too close to tell.
enum Side { Below, Above, Unsure };
template <class Filter, class Compare>
void check(int side, BorderType border, unsigned seed, RoiSize size, Filter filter, Compare compare) {
  const uint8_t outside = 90;
  for (bool inPlace : {false, true}) {
    Surrounded<uint8_t> src(size, 1, Reaches::of({side, side}), border, &outside, seed % 3);
    std::mt19937 random(seed);
    // Three pixels in four lie between 100 and 102, so many are close to their mean and small
    // deltas decide. The rest take arbitrary byte values.
    src.fill([&] { return uint8_t(random() % 4 ? 100 + random() % 3 : random()); });
    Bytes dst(size.width, size.height, 1, seed % 5);
    // The wanted sides must be found before the filter runs, because in place it overwrites the
    // pixels that compare() reads.
    std::vector<Side> wanted;
    for (int y = 0; y < size.height; ++y)
      for (int x = 0; x < size.width; ++x) wanted.push_back(compare(src, x, y));
    if (inPlace)
      filter(src.data(), src.step, src.data(), src.step, outside);
    else
      filter(src.data(), src.step, dst.data(), dst.step, outside);
    for (int y = 0; y < size.height; ++y)
      for (int x = 0; x < size.width; ++x)
        if (const Side s = wanted[y * size.width + x]; s != Unsure) {
          // The lambdas of the callers must pass these same 200 and 7 as the values for above and
          // below.
          ASSERT_EQ(inPlace ? src.at(x, y) : dst.get(x, y), s == Above ? 200 : 7)
              << x << ',' << y << ' ' << describe(size, {side, side}, border) << (inPlace ? " in place" : "");
        }
  }
}

// The combined values read some edges from memory and treat the others by replication or with the
// constant.
constexpr BorderType borders[] = {BorderReplicate,
                                  BorderConstant,
                                  BorderInMemory,
                                  BorderReplicate | BorderInMemoryTop | BorderInMemoryRight,
                                  BorderConstant | BorderInMemoryLeft,
                                  BorderConstant | BorderInMemoryBottom};
// Each size has a side shorter than the largest mask of 17, so a window can cross two opposite
// edges at once.
constexpr RoiSize sizes[] = {{1, 1}, {3, 3}, {20, 5}, {7, 21}, {130, 9}};

TEST(ThresholdAdaptive, ComparesWithTheMean) {
  unsigned seed = 0;
  // The extreme deltas settle all pixels: no pixel exceeds its mean + 255, and each exceeds its
  // mean - 255.5.
  for (int side : {1, 3, 5, 9, 15, 17})
    for (RoiSize size : sizes)
      for (BorderType border : borders)
        for (float delta : {0.f, 0.01f, -0.5f, 3.25f, 254.9f, -254.9f, 255.5f, -255.f}) {
          int32_t bytes = 0;
          ASSERT_EQ(ozriThresholdAdaptiveBoxGetBufferSize(size, {side, side}, DataType8u, 1, &bytes), StatusOk);
          GuardedBlock buffer(bytes);
          // Sums of bytes are whole numbers, so rounding the offset up changes no comparison. For
          // side 3 and delta 3.25 the offset is 29.25, rounded to 30: a sum that exceeds 9 times
          // the pixel by 29 passes both ways, and one that exceeds it by 30 fails both ways. Hence
          // this rule needs no Unsure.
          const double area = side * side, offset = std::ceil(float(area) * delta);
          check(
              side, border, ++seed, size,
              [&](uint8_t* src, int srcStep, uint8_t* dst, int dstStep, uint8_t outside) {
                if (src == dst)
                  ASSERT_EQ(ozriThresholdAdaptiveBox_8u_C1IR(dst, dstStep, size, {side, side}, delta, 200, 7, border,
                                                             outside, buffer.data()),
                            StatusOk);
                else
                  ASSERT_EQ(ozriThresholdAdaptiveBox_8u_C1R(src, srcStep, dst, dstStep, size, {side, side}, delta, 200,
                                                            7, border, outside, buffer.data()),
                            StatusOk);
              },
              [&](const Surrounded<uint8_t>& image, int x, int y) {
                return area * image.at(x, y) > sumAround(image, {side, side}, x, y, 0) - offset ? Above : Below;
              });
        }
}

TEST(ThresholdAdaptive, ComparesWithAWeightedMean) {
  unsigned seed = 0;
  // A sigma of 1e-23 has a square of 1e-46, too small for a float but not for a double. The outer
  // taps then become 0 and the centre 1, so the mean is the pixel itself.
  for (int side : {1, 3, 5, 11})
    for (float sigma : {0.f, 1e-23f, 0.7f, 30.f}) {
      std::vector<double> taps;
      // Without a sigma the width follows from the side: 0.5 for side 1, 0.8 for 3, 1.1 for 5 and
      // 2 for 11.
      const double width = sigma > 0 ? sigma : ((side - 1) * 0.5 - 1) * 0.3 + 0.8;
      double sum = 0;
      // The division truncates towards zero, so side 5 runs from -2 to 2 and gives five taps.
      for (int k = -side / 2; k <= side / 2; ++k) taps.push_back(std::exp(-k * k / (2 * width * width)));
      for (double tap : taps) sum += tap;
      for (RoiSize size : sizes)
        for (BorderType border : borders) {
          // Runs through the whole numbers from -3 to 3 as the seed grows. The remainder turns
          // into a float before the subtraction, so it can't wrap below zero.
          const float delta = seed % 7 - 3.f;
          int32_t specBytes = 0, bytes = 0;
          ASSERT_EQ(ozriThresholdAdaptiveGaussGetBufferSize(size, {side, side}, DataType8u, 1, &specBytes, &bytes),
                    StatusOk);
          GuardedBlock block(specBytes), buffer(bytes);
          auto* const spec = reinterpret_cast<ThresholdGaussSpec*>(block.data());
          // The filter calls below take neither mask nor sigma. They depend on what this call puts
          // into the spec, so it has to come first.
          ASSERT_EQ(ozriThresholdAdaptiveGaussInit(size, {side, side}, DataType8u, 1, sigma, spec), StatusOk);
          check(
              side, border, ++seed, size,
              [&](uint8_t* src, int srcStep, uint8_t* dst, int dstStep, uint8_t outside) {
                if (src == dst)
                  ASSERT_EQ(ozriThresholdAdaptiveGauss_8u_C1IR(dst, dstStep, size, delta, 200, 7, border, outside, spec,
                                                               buffer.data()),
                            StatusOk);
                else
                  ASSERT_EQ(ozriThresholdAdaptiveGauss_8u_C1R(src, srcStep, dst, dstStep, size, delta, 200, 7, border,
                                                              outside, spec, buffer.data()),
                            StatusOk);
              },
              [&](const Surrounded<uint8_t>& image, int x, int y) {
                // Dividing by the sum of the taps twice, once for each direction, makes the
                // weights of the square add up to 1.
                double mean = 0;
                for (int v = 0; v < side; ++v)
                  for (int u = 0; u < side; ++u)
                    mean += taps[u] * taps[v] / sum / sum * image.at(x + u - side / 2, y + v - side / 2);
                const double over = image.at(x, y) - (mean - delta);
                // Rounding may tip a pixel this close to its threshold either way. With side 1 and
                // delta 0 the pixel equals its mean, and nothing is asserted about it.
                return std::abs(over) < 1e-3 ? Unsure : over > 0 ? Above : Below;
              });
        }
    }
}

TEST(ThresholdAdaptive, PreparesTheSameInAnyPrecision) {
  // Both blocks start out as zeros because memcmp looks at all 80 bytes, including those that the
  // preparation may leave alone.
  alignas(8) char specs[2][80] = {};
  const auto prepare = [](char* spec) {
    return ozriThresholdAdaptiveGaussInit({1, 1}, {11, 11}, DataType8u, 1, 3,
                                          reinterpret_cast<ThresholdGaussSpec*>(spec));
  };
  ASSERT_EQ(prepare(specs[0]), StatusOk);
  ASSERT_EQ(inSinglePrecision([&] { return prepare(specs[1]); }), StatusOk);
  EXPECT_EQ(std::memcmp(specs[0], specs[1], sizeof specs[0]), 0);
}

// Sums that exceed 32 bits.
TEST(ThresholdAdaptive, TakesLargeMasks) {
  // The mask has 8,415,801 pixels. Times 255 that is 2,146,029,255, just below INT32_MAX, but
  // adding an offset of 2.5 per pixel gives about 2,167,068,758, which is above it.
  const int side = 2901;
  int32_t bytes = 0;
  ASSERT_EQ(ozriThresholdAdaptiveBoxGetBufferSize({2, 1}, {side, side}, DataType8u, 1, &bytes), StatusOk);
  GuardedBlock buffer(bytes);
  const uint8_t src[] = {250, 255};
  uint8_t dst[2];
  // The mean around the left pixel is 252.4991.
  for (float delta : {2.499f, 2.5f}) {
    ASSERT_EQ(ozriThresholdAdaptiveBox_8u_C1R(src, 2, dst, 2, {2, 1}, {side, side}, delta, 1, 0, BorderReplicate, 0,
                                              buffer.data()),
              StatusOk);
    // The left pixel is 250. Delta 2.5 puts the threshold at 249.9991, below it, and 2.499 at
    // 250.0001, above it.
    EXPECT_EQ(dst[0], delta == 2.5f);
    EXPECT_EQ(dst[1], 1);
  }
}

TEST(ThresholdAdaptive, TrapsNothing) {
  const uint8_t src = 5;
  uint8_t dst;
  // Six words give 48 aligned bytes, enough for the 44 that the next test expects for this mask.
  std::vector<uint64_t> spec(6), buffer(1000);
  auto* const gauss = reinterpret_cast<ThresholdGaussSpec*>(spec.data());
  ASSERT_EQ(ozriThresholdAdaptiveGaussInit({1, 1}, {3, 3}, DataType8u, 1, 0, gauss), StatusOk);
  EXPECT_EQ(trapping([&] {
              return ozriThresholdAdaptiveGauss_8u_C1R(&src, 1, &dst, 1, {1, 1}, 1, 1, 0, BorderReplicate, 0, gauss,
                                                       buffer.data());
            }),
            StatusOk);
  // The mean of the replicated pixel is 5, and 5 lies above 5 - 1.
  EXPECT_EQ(dst, 1);
}

TEST(ThresholdAdaptive, ReportsSizes) {
  int32_t spec = 0, buffer = 0;
  EXPECT_EQ(ozriThresholdAdaptiveGaussGetBufferSize({1, 1}, {3, 3}, DataType8u, 1, &spec, &buffer), StatusOk);
  EXPECT_EQ(spec, 44);
  EXPECT_EQ(buffer, 288);
  EXPECT_EQ(ozriThresholdAdaptiveBoxGetBufferSize({1 << 30, 1 << 30}, {1, 1}, DataType8u, 1, &buffer),
            StatusSizeOverflow);
  // A call that fails with an overflow leaves the earlier result in place.
  EXPECT_EQ(buffer, 288);
}

// Two wrong arguments at a time tell which check comes first.
TEST(ThresholdAdaptive, ChecksInOrder) {
  uint8_t a[64] = {}, b[64] = {};
  alignas(8) uint8_t block[64] = {};
  int32_t size;
  auto* const spec = reinterpret_cast<ThresholdGaussSpec*>(block);
  EXPECT_EQ(ozriThresholdAdaptiveBoxGetBufferSize({0, 1}, {3, 5}, DataType8u, 1, &size), StatusSizeError);
  EXPECT_EQ(ozriThresholdAdaptiveBoxGetBufferSize({1, 1}, {4, 4}, DataType16u, 1, &size), StatusMaskSizeError);
  EXPECT_EQ(ozriThresholdAdaptiveGaussInit({1, 1}, {3, 3}, DataType16u, 3, 0, spec), StatusDataTypeError);
  EXPECT_EQ(ozriThresholdAdaptiveGaussInit({1, 1}, {3, 3}, DataType8u, 3, 0, spec), StatusChannelCountError);

  auto box = [&](RoiSize roi, RoiSize mask, int border, void* buffer) {
    return ozriThresholdAdaptiveBox_8u_C1R(a, 8, b, 8, roi, mask, 0, 1, 0, BorderType(border), 0, buffer);
  };
  EXPECT_EQ(box({0, 1}, {3, 3}, 1, nullptr), StatusNullPointer);
  EXPECT_EQ(box({1, 0}, {3, 5}, 1, a), StatusSizeError);
  EXPECT_EQ(box({1, 1}, {2, 2}, 3, a), StatusMaskSizeError);
  for (int border : {0, 3, 7, 0x10, 0x101, -1}) EXPECT_EQ(box({1, 1}, {3, 3}, border, a), StatusBorderError);

  auto gauss = [&](RoiSize roi, BorderType border) {
    return ozriThresholdAdaptiveGauss_8u_C1R(a, 8, b, 8, roi, 0, 1, 0, border, 0, spec, a);
  };
  EXPECT_EQ(gauss({0, 1}, BorderMirror), StatusSizeError);
  EXPECT_EQ(gauss({1, 1}, BorderMirror), StatusBorderError);
  // No Init succeeded on this block, which still has to end in a status. Size and border are
  // checked before the spec.
  EXPECT_EQ(gauss({1, 1}, BorderReplicate), StatusSpecMismatch);
}

}  // namespace
