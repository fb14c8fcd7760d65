/*
 * Tests the quality index of two images, 4 * xy * m1 * m2 / ((xx + yy) * (m1^2 + m2^2)), made of
 * their means and of the sums of products of deviations from them. The reference repeats the
 * additions in their exact order, and results must match it bit by bit, including the NaN of a
 * channel without an index. The means come from the library's own mean functions. A caller first
 * asks for the buffer's size and then passes a buffer of that size to the index function, so that
 * size, small and large images and the error order are tested as well.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <limits>
#include <vector>

#include "ozri.h"
#include "tests/rig/guarded.h"

namespace {

using Row = std::vector<float>;

// Comparing bits lets a NaN match a NaN and tells its sign, which == on floats can't do.
uint32_t bitsOf(float value) {
  uint32_t word;
  std::memcpy(&word, &value, sizeof word);
  return word;
}
const uint32_t undefined = 0xFFC00000;

// The order of additions, as plain loops over one channel of a row.
float dotProduct(const Row& a, const Row& b) {
  // Sixteen partial sums, one for each place in a run of 16.
  float p[16] = {};
  size_t i = 0;
  auto add = [&](size_t run) {
    for (size_t k = 0; k < run; ++k, ++i) p[k] += a[i] * b[i];
  };
  while (i + 16 <= a.size()) add(16);
  // What is left is split into runs of 8, 4, 2 and 1, each starting again at p[0]. With 23
  // elements, the runs are 16, 4, 2 and 1, and p[0] takes elements 0, 16, 20 and 22.
  for (size_t run : {8, 4, 2, 1})
    if (a.size() & run) add(run);
  auto t = [&](int k) { return (p[k] + p[k + 4]) + (p[k + 8] + p[k + 12]); };
  return (t(1) + t(3)) + (t(0) + t(2));
}
// Unlike in dotProduct, elements behind the last whole eight are added one at a time to the
// finished sum. The root is taken and squared again, which can change the last bit, so this step
// can't be simplified away.
float squaredNorm(const Row& a) {
  float p[8] = {};
  const size_t whole = a.size() / 8 * 8;
  for (size_t i = 0; i < whole; ++i) p[i % 8] += a[i] * a[i];
  auto t = [&](int k) { return p[k] + p[k + 4]; };
  float sum = (t(0) + t(2)) + (t(1) + t(3));
  for (size_t i = whole; i < a.size(); ++i) sum += a[i] * a[i];
  const float norm = std::sqrt(sum);
  return norm * norm;
}

// Works on one channel, row by row: each row gets its own partial sums, and only their totals are
// added across rows, as floats.
template <class T>
float reference(const GuardedImage<T>& a, const GuardedImage<T>& b, int channel, double m1, double m2) {
  float xy = 0, xx = 0, yy = 0;
  for (int y = 0; y < a.height; ++y) {
    Row first, second;
    for (int x = 0; x < a.width; ++x) {
      // The mean is rounded to float before the subtraction, while the formula at the end uses it
      // as a double.
      first.push_back(float(a.get(x, y, channel)) - float(m1));
      second.push_back(float(b.get(x, y, channel)) - float(m2));
    }
    xy += dotProduct(first, second), xx += squaredNorm(first), yy += squaredNorm(second);
  }
  const double divisor = double(xx + yy) * (m1 * m1 + m2 * m2);
  // The negated comparison also catches a NaN divisor, which a plain "less than" would let
  // through. Flat images and means of zero end here with a divisor of 0.
  if (!(divisor >= 0x1p-23)) return -std::numeric_limits<float>::quiet_NaN();
  // The factors are multiplied in a different order for one channel than for several, which can
  // round differently.
  return float((a.channels == 1 ? (m1 * m2) * (4.0 * xy) : ((4.0 * xy) * m1) * m2) / divisor);
}

template <class T> using Index = Status (*)(const T*, int32_t, const T*, int32_t, RoiSize, float*, void*);

// Every width around the lengths of the runs, rows at odd addresses, and no byte more than the buffer's size.
template <class T, class Mean> void check(DataType type, ChannelLayout layout, Index<T> index, Mean mean) {
  // For C1 and C3 the layout's value is the number of channels. AC4 has four in memory but only
  // three results.
  const int channels = layout == LayoutAC4 ? 4 : layout, results = std::min(channels, 3);
  for (int width : {1, 2, 3, 4, 7, 8, 9, 15, 16, 17, 23, 31, 32, 45, 64, 333})
    for (auto guard : {GuardedBlock::Behind, GuardedBlock::Before}) {
      const RoiSize size{width, 4};
      GuardedImage<T> a(width, 4, channels, width % 3, guard), b(width, 4, channels, 1, guard);
      a.fill(Summable<T>(width)), b.fill(Summable<T>(width + 1));
      if (layout == LayoutAC4 && std::is_same_v<T, float>)  // alpha takes no part
        a.set(width / 2, 1, 3, std::numeric_limits<T>::quiet_NaN());
      int32_t bytes = 0;
      ASSERT_EQ(ozriQualityIndexGetBufferSize(type, layout, size, &bytes), StatusOk);
      // The buffer has exactly the size asked for, and the guard lies behind or before it in turn.
      const GuardedBlock buffer(bytes, guard);
      // No layout has a fourth result, so the -7 must still be there after the call.
      float found[4] = {0, 0, 0, -7};
      const Status status = index(IMAGE(a), IMAGE(b), size, found, buffer.data());
      double m1[4], m2[4];
      mean(IMAGE(a), size, m1), mean(IMAGE(b), size, m2);
      bool all = true;
      for (int c = 0; c < results; ++c) {
        const float expected = reference(a, b, c, m1[c], m2[c]);
        // One channel without an index is enough for the error status, though the others still get
        // their values.
        all &= !std::isnan(expected);
        ASSERT_EQ(bitsOf(found[c]), bitsOf(expected))
            << found[c] << " for " << expected << ", type " << type << ", layout " << layout << ", width " << width;
      }
      ASSERT_EQ(status, all ? StatusOk : StatusQualityIndexError);
      ASSERT_EQ(found[3], -7);
    }
}

TEST(QualityIndex, AddsInTheStatedOrder) {
  check(DataType8u, LayoutC1, ozriQualityIndex_8u32f_C1R, ozriMean_8u_C1R);
  check(DataType8u, LayoutC3, ozriQualityIndex_8u32f_C3R, ozriMean_8u_C3R);
  check(DataType8u, LayoutAC4, ozriQualityIndex_8u32f_AC4R, ozriMean_8u_C4R);
  check(DataType16u, LayoutC1, ozriQualityIndex_16u32f_C1R, ozriMean_16u_C1R);
  check(DataType16u, LayoutC3, ozriQualityIndex_16u32f_C3R, ozriMean_16u_C3R);
  check(DataType16u, LayoutAC4, ozriQualityIndex_16u32f_AC4R, ozriMean_16u_C4R);
  // The float means take a hint as a last argument. The wrapper adds it, so check can call them
  // like the means of integers.
  auto fast = [](auto mean) { return [mean](auto... arguments) { return mean(arguments..., HintFast); }; };
  check(DataType32f, LayoutC1, ozriQualityIndex_32f_C1R, fast(ozriMean_32f_C1R));
  check(DataType32f, LayoutC3, ozriQualityIndex_32f_C3R, fast(ozriMean_32f_C3R));
  check(DataType32f, LayoutAC4, ozriQualityIndex_32f_AC4R, fast(ozriMean_32f_C4R));
}

TEST(QualityIndex, OfSmallImages) {
  struct Case {
    float a[4], b[4];
    int width;
    float expected;
  };
  const float none = -std::numeric_limits<float>::quiet_NaN();
  char buffer[192];
  // In the second case the deviations are -1 and 1 against 1 and -1, so xy is -2 and the dividend
  // 4 * -2 * 2 * 2 = -32. The divisor is a little less than 32, which puts the index just below
  // -1. In the last case the squares of 5e19 overflow a float, and infinity over infinity gives
  // NaN.
  for (const Case& t : {Case{{1, 2, 3, 4}, {1, 2, 3, 4}, 4, 1},
                        Case{{1, 3}, {3, 1}, 2, -1.0000001192092896f},  // the root of 2, squared, is less than 2
                        Case{{5, 5, 5, 5}, {1, 2, 3, 4}, 4, 0}, Case{{5, 5, 5, 5}, {7, 7, 7, 7}, 4, none},
                        Case{{-1, 1}, {-1, 1}, 2, none}, Case{{0.001f, 0.0011f}, {0.001f, 0.0011f}, 2, none},
                        Case{{1e20f, 2e20f}, {1e20f, 3e20f}, 2, none}}) {
    float found = 0;
    const Status status = ozriQualityIndex_32f_C1R(t.a, 16, t.b, 16, {t.width, 1}, &found, buffer);
    EXPECT_EQ(bitsOf(found), bitsOf(t.expected)) << found << " for " << t.expected;
    EXPECT_EQ(status, std::isnan(t.expected) ? StatusQualityIndexError : StatusOk);
  }
}

// Many rows, and a long one, have the index of the few pixels that repeat in them.
TEST(QualityIndex, OfLargeImages) {
  const int count = 3000000;
  std::vector<float> a, b;
  // The two patterns repeat after 3 and after 2 pixels, so together after 6, which is the width of
  // the small image.
  for (int i = 0; i < count; ++i) a.push_back(float(i % 3 * 11)), b.push_back(float(i % 2 * 7 + i % 3 * 5));
  std::vector<char> buffer(8 * count + 64);
  float few, many;
  ASSERT_EQ(ozriQualityIndex_32f_C1R(a.data(), 24, b.data(), 24, {6, 1}, &few, buffer.data()), StatusOk);
  // With a step of one float the tall image reads the same pixels as the long one, one in each
  // row.
  for (RoiSize size : {RoiSize{count, 1}, RoiSize{1, count}}) {
    ASSERT_EQ(ozriQualityIndex_32f_C1R(a.data(), 4, b.data(), 4, size, &many, buffer.data()), StatusOk);
    EXPECT_NEAR(many, few, 1e-5);
  }
}

TEST(QualityIndex, OneChannelWithoutIndexLeavesTheOthers) {
  // The image is compared with itself. Its middle channel is 9 in both pixels, so it has no
  // deviations and no index, while the others have an index of about 1.
  const uint8_t a[] = {1, 9, 4, 3, 9, 8};
  float found[3];
  char buffer[500];
  EXPECT_EQ(ozriQualityIndex_8u32f_C3R(a, 6, a, 6, {2, 1}, found, buffer), StatusQualityIndexError);
  EXPECT_FLOAT_EQ(found[0], 1);
  EXPECT_EQ(bitsOf(found[1]), undefined);
  EXPECT_FLOAT_EQ(found[2], 1);
}

TEST(QualityIndex, SizeOfTheBuffer) {
  // Returns the size, or the status if there is one. The size must still be -1 after an error and
  // must have been replaced after a success.
  auto sizeOf = [](DataType type, ChannelLayout layout, int width) {
    int32_t bytes = -1;
    const Status status = ozriQualityIndexGetBufferSize(type, layout, {width, 1}, &bytes);
    EXPECT_EQ(bytes == -1, status != StatusOk);
    return status ? status : bytes;
  };
  EXPECT_EQ(sizeOf(DataType8u, LayoutC1, 17), 320);
  EXPECT_EQ(sizeOf(DataType8u, LayoutC3, 17), 928);
  EXPECT_EQ(sizeOf(DataType16u, LayoutC1, 16), 192);
  EXPECT_EQ(sizeOf(DataType16u, LayoutAC4, 16), 544);
  EXPECT_EQ(sizeOf(DataType32f, LayoutC3, 1), 448);
  // This is 783 bytes short of the largest int32_t, 2147483647. Another 32 pixels in the next line
  // go past it.
  EXPECT_EQ(sizeOf(DataType8u, LayoutC3, 79536400), 2147482864);
  EXPECT_EQ(sizeOf(DataType8u, LayoutC3, 79536432), StatusSizeOverflow);
  EXPECT_EQ(sizeOf(DataType32f, LayoutC1, 0x7FFFFFFF), StatusSizeOverflow);

  EXPECT_EQ(ozriQualityIndexGetBufferSize(DataType8u, LayoutC1, {0, 1}, nullptr), StatusNullPointer);
  // The size is checked before the type, and the type before the layout. C4 is refused even for a
  // type that is supported.
  EXPECT_EQ(sizeOf(DataType16s, LayoutC1, 0), StatusSizeError);
  EXPECT_EQ(sizeOf(DataType16s, LayoutC4, 1), StatusDataTypeError);
  EXPECT_EQ(sizeOf(DataType32f, LayoutC4, 1), StatusChannelError);
}

TEST(QualityIndex, RefusesInItsOrder) {
  const uint8_t a[4] = {};
  float found = -7;
  char buffer[192];
  EXPECT_EQ(ozriQualityIndex_8u32f_C1R(nullptr, 1, a, 1, {0, 1}, &found, buffer), StatusNullPointer);
  EXPECT_EQ(ozriQualityIndex_8u32f_C1R(a, 1, nullptr, 1, {0, 1}, &found, buffer), StatusNullPointer);
  EXPECT_EQ(ozriQualityIndex_8u32f_C1R(a, 1, a, 1, {1, 0}, nullptr, buffer), StatusNullPointer);
  // All pointers, the buffer included, are checked before the size, and the size before the steps.
  EXPECT_EQ(ozriQualityIndex_8u32f_C1R(a, 0, a, 1, {1, 1}, &found, nullptr), StatusNullPointer);
  EXPECT_EQ(ozriQualityIndex_8u32f_C1R(a, 0, a, 1, {1, 0}, &found, buffer), StatusSizeError);
  EXPECT_EQ(ozriQualityIndex_8u32f_C1R(a, 1, a, 0, {0, 1}, &found, buffer), StatusSizeError);
  EXPECT_EQ(ozriQualityIndex_8u32f_C1R(a, 0, a, 1, {1, 1}, &found, buffer), StatusStepError);
  EXPECT_EQ(ozriQualityIndex_8u32f_C1R(a, 1, a, -1, {1, 1}, &found, buffer), StatusStepError);
  EXPECT_EQ(found, -7);
}

}  // namespace
