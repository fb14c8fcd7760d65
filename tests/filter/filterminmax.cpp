/*
 * Compares the Max and Min border filters, and the 3x3 dilation and erosion of doubles, with
 * extreme(), a slow scan of the window that also settles which of two equal or unordered elements
 * wins. The macros wrap a library function in a MaskFilter, and check() hands it the rule and the
 * pixel values. The other tests call the library directly: masks far wider than the image,
 * filtering in place, a buffer with leftovers, sizes and statuses. A filter with a border works in
 * a buffer whose size must be asked for first, with the same region, mask, type and channel count.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "ozri.h"
#include "tests/filter/masks.h"
#include "tests/rig/trapping.h"

namespace {

// The next element wins unless the one before is greater (less): a NaN hides what comes before it.
template <class T> T extreme(const Surrounded<T>& image, RoiSize mask, int x, int y, int channel, bool largest) {
  // Elements are compared along each row first, and the results of the rows from top to bottom.
  // The grouping matters with NaN: one at the end of a row turns the whole row into NaN, which the
  // next row then replaces.
  const Reaches reach = Reaches::of(mask);
  // Comparisons with NaN are false and give b, so 5, NaN, 2 yields NaN after two elements and 2
  // after three. Equal elements give b as well, so of -0 and 0 the later one stays.
  auto pick = [=](T a, T b) { return (largest ? a > b : a < b) ? a : b; };
  T result{};
  for (int v = -reach.top; v <= reach.bottom; ++v) {
    // The scan starts from a real element; a zero to start from would beat a row of negative
    // numbers when the largest is wanted.
    T row = image.at(x - reach.left, y + v, channel);
    for (int u = 1 - reach.left; u <= reach.right; ++u) row = pick(row, image.at(x + u, y + v, channel));
    // The first row is taken as it is, because the initial zero in result belongs to no pixel.
    result = v == -reach.top ? row : pick(result, row);
  }
  return result;
}

// The rule and the wrapped function must agree on largest, which CHECK_ONE derives from the name
// of the filter.
template <class T> void check(bool largest, const MaskFilter<T, T>& filter) {
  const auto rule = [=](const Surrounded<T>& image, RoiSize mask, int x, int y, int c) {
    return extreme(image, mask, x, y, c, largest);
  };
  filter.check(true, rule, [](unsigned seed) {
    // Only floats with a seed divisible by four get NaN, about one element in 60. For integers the
    // condition ends at the type, so T(NAN) is compiled but never evaluated. The generators
    // advance with each call, hence mutable.
    return [seed, random = Values<T>(seed), chance = std::mt19937(seed)]() mutable {
      return std::is_same_v<T, float> && seed % 4 == 0 && chance() % 60 == 0 ? T(NAN) : random();
    };
  });
}

// The second letter tells Max from Min. The text of given is pasted into the lambda, so value
// there means the lambda's own parameter. Max's function reports the buffer size for both kinds.
// For AC4 written is 3 of 4 channels.
#define CHECK_ONE(type, T, layout, channels, written, Kind, given)                                                    \
  check<T>(#Kind[1] == 'a', {#Kind " " #type " " #layout, channels, written, ozriFilterMaxBorderGetBufferSize,        \
                             [](const T* src, int srcStep, T* dst, int dstStep, RoiSize size, RoiSize mask,           \
                                BorderType border, const T* value, void* buffer) {                                    \
                               return ozriFilter##Kind##Border_##type##_##layout##R(src, srcStep, dst, dstStep, size, \
                                                                                    mask, border, given, buffer);     \
                             }});
// Passes the border value as a pointer. The functions for one channel take the number itself, so
// LAYOUTS spells C1 out with *value.
#define CHECK(...) CHECK_ONE(__VA_ARGS__, Max, value) CHECK_ONE(__VA_ARGS__, Min, value)
#define LAYOUTS(type, T)                    \
  CHECK_ONE(type, T, C1, 1, 1, Max, *value) \
  CHECK_ONE(type, T, C1, 1, 1, Min, *value) CHECK(type, T, C3, 3, 3) CHECK(type, T, C4, 4, 4) CHECK(type, T, AC4, 4, 3)

// Each expansion brings its own semicolon, so none stands between them.
TEST(FilterMinMax, FindsExtremes){LAYOUTS(8u, uint8_t) LAYOUTS(16u, uint16_t) LAYOUTS(16s, int16_t)}

TEST(FilterMinMax, LetsNaNHideWhatComesBeforeIt){LAYOUTS(32f, float)}

// Rows under them have no room.
TEST(FilterMinMax, ServesEnormousMasks) {
  // Every window covers both pixels and some of the constant border, so both results are alike: 8
  // and 3 with 3 outside, 9 and 7 with 9 outside.
  const float image[] = {7, 8};
  for (RoiSize mask : {RoiSize{100000, 2}, {1000000, 3}, {30001, 1}}) {
    int32_t bytes = 0;
    ASSERT_EQ(ozriFilterMaxBorderGetBufferSize({2, 1}, mask, DataType32f, 1, &bytes), StatusOk);
    const GuardedBlock buffer(bytes);
    for (float outside : {3, 9}) {
      // The first filter works in place and overwrites largest, so the pixels are set anew for
      // each border value.
      float largest[2] = {7, 8}, smallest[2] = {};
      ASSERT_EQ(
          ozriFilterMaxBorder_32f_C1R(largest, 8, largest, 8, {2, 1}, mask, BorderConstant, outside, buffer.data()),
          StatusOk);
      ASSERT_EQ(
          ozriFilterMinBorder_32f_C1R(image, 8, smallest, 8, {2, 1}, mask, BorderConstant, outside, buffer.data()),
          StatusOk);
      for (int x : {0, 1}) {
        EXPECT_EQ(largest[x], std::max(outside, 8.f)) << mask.width;
        EXPECT_EQ(smallest[x], std::min(outside, 7.f)) << mask.width;
      }
    }
  }
}

// Tall masks want much of the buffer, and in place the rows under the windows need theirs, as does a constant one.
TEST(FilterMinMax, WorksInPlace) {
  constexpr RoiSize size = {6000, 20};
  // Four floats per pixel and no padding: 6000 * 4 * 4 = 96000 bytes.
  constexpr int step = size.width * 4 * sizeof(float);
  const float value[4] = {3, 60000, 9, 40000};
  for (int height : {2, 6, 7, 14, 15, 31}) {
    const RoiSize mask = {20, height};
    // The copy is made before image gets its values, so elsewhere starts as zeros of the same
    // size.
    std::vector<float> image(size.width * 4 * size.height), elsewhere(image);
    std::generate(image.begin(), image.end(), Values<float>(height));
    int32_t bytes = 0;
    ASSERT_EQ(ozriFilterMaxBorderGetBufferSize(size, mask, DataType32f, 4, &bytes), StatusOk);
    GuardedBlock buffer(bytes);
    // The separate destination must come first, since the second pass overwrites the source that
    // both read.
    for (float* dst : {elsewhere.data(), image.data()})
      ASSERT_EQ(
          ozriFilterMaxBorder_32f_C4R(image.data(), step, dst, step, size, mask, BorderConstant, value, buffer.data()),
          StatusOk);
    EXPECT_TRUE(image == elsewhere) << height;
  }
}

// Rows are combined in another order as soon as one holds a NaN, which shows in the sign of a zero.
TEST(FilterMinMax, MindsNoNaNThatAnotherCallHasLeft) {
  for (int width : {2, 9, 20}) {
    GuardedImage<float> zeros(width, 3), wide(60, 3), dst(width, 3), before(width, 3), ignored(60, 3);
    // In row 1 the windows at x = 0 and x = 1 hold both the -0 at (1, 0) and the 0 at (0, 2), with
    // -1 around them. The two zeros are equal, so the order of comparisons alone decides which
    // sign comes out.
    zeros.fill([] { return -1.f; }).set(1, 0, 0, -0.f);
    zeros.set(0, 2, 0, 0.f);
    int32_t size;
    ASSERT_EQ(ozriFilterMaxBorderGetBufferSize({60, 3}, {3, 3}, DataType32f, 1, &size), StatusOk);
    GuardedBlock buffer(size);
    // All calls share one buffer, sized for the widest image, so each finds there what the call
    // before it left.
    const auto filter = [&](const GuardedImage<float>& src, const GuardedImage<float>& dst) {
      ozriFilterMaxBorder_32f_C1R(IMAGE(src), IMAGE(dst), {src.width, 3}, {3, 3}, BorderReplicate, 0, buffer.data());
    };
    // The two runs on the same small image differ only in what precedes them: a wide image of
    // zeros, then one of NaN.
    filter(wide.fill([] { return 0.f; }), ignored);
    filter(zeros, before);
    filter(wide.fill([] { return NAN; }), ignored);
    filter(zeros, dst);
    // Bytes tell -0 from 0, which a comparison of floats doesn't.
    EXPECT_TRUE(dst.bytes() == before.bytes()) << width;
  }
}

// What a row gives along itself is kept for all windows above it, until they are free of NaN again. Under the widest
// masks there is no room for groups of elements.
TEST(FilterMinMax, ServesTallImagesAndWideMasks) {
  for (const auto& [size, mask] : {std::pair(RoiSize{70, 60}, RoiSize{9, 9}),
                                   {{70, 60}, {4, 15}},
                                   {{70, 60}, {1, 8}},
                                   {{3, 60}, {2, 70}},
                                   {{4000, 5}, {3100, 1}}}) {
    Surrounded<float> src(size, 1, Reaches::of(mask), BorderMirror, nullptr, 0);
    src.fill(Values<float>(mask.width));
    // Between rows 30 and 45 lie fourteen rows: windows of nine rows fit in there and are free of
    // NaN, those of fifteen aren't. An image of five rows gets NaN in rows 3 and 4 only.
    for (int y : {3, 4, 30, 45})
      if (y < size.height) src.set(2 * y % size.width, y, 0, NAN);
    GuardedImage<float> dst(size.width, size.height);
    int32_t bytes = 0;
    ASSERT_EQ(ozriFilterMaxBorderGetBufferSize(size, mask, DataType32f, 1, &bytes), StatusOk);
    GuardedBlock buffer(bytes);
    ozriFilterMinBorder_32f_C1R(IMAGE(src), IMAGE(dst), size, mask, BorderMirror, 0, buffer.data());
    for (int y = 0; y < size.height; ++y)
      for (int x = 0; x < size.width; ++x) {
        // NaN differs even from itself, so found != found holds for NaN alone.
        const float wanted = extreme(src, mask, x, y, 0, false), found = dst.get(x, y);
        ASSERT_TRUE(found == wanted || (found != found && wanted != wanted)) << x << ' ' << y;
      }
  }
}

TEST(FilterMinMax, TrapsNothingOnNarrowImages) {
  // A mirrored border repeats the image, so windows hold nothing but zeros, even where masks 7 and
  // 9 wide reach 3 and 4 elements beyond a row of 3.
  const float image[9] = {};
  float dst[9];
  for (RoiSize mask : {RoiSize{3, 3}, {1, 7}, {7, 1}, {9, 3}}) {
    int32_t bytes = 0;
    ozriFilterMaxBorderGetBufferSize({3, 3}, mask, DataType32f, 1, &bytes);
    const GuardedBlock buffer(bytes);
    EXPECT_EQ(trapping([&] {
                return ozriFilterMaxBorder_32f_C1R(image, 12, dst, 12, {3, 3}, mask, BorderMirror, 0, buffer.data());
              }),
              StatusOk);
  }
}

TEST(FilterMinMax, DilatesAndErodesWithoutBorders) {
  for (RoiSize size : {RoiSize{1, 1}, {2, 3}, {15, 2}, {40, 4}, {1100, 2}})
    for (bool largest : {true, false}) {
      const int padding = size.height % 2 ? 0 : 5;
      // These functions take no border argument, so the ring of one pixel that a 3x3 window reads
      // must lie in memory around the region.
      Surrounded<double> src(size, 1, {1, 1, 1, 1}, BorderInMemory, nullptr, padding);
      src.fill(Values<double>(size.width));
      GuardedImage<double> dst(size.width, size.height, 1, padding), wanted(size.width, size.height, 1, padding);
      for (int y = 0; y < size.height; ++y)
        for (int x = 0; x < size.width; ++x) wanted.set(x, y, 0, extreme(src, {3, 3}, x, y, 0, largest));
      ASSERT_EQ((largest ? ozriDilate3x3_64f_C1R : ozriErode3x3_64f_C1R)(IMAGE(src), IMAGE(dst), size), StatusOk);
      ASSERT_TRUE(dst.bytes() == wanted.bytes()) << size.width << 'x' << size.height;
    }
  // a is a 4x4 square and a + 5 its element (1, 1), with a ring around a 2x2 region. Two pixels
  // and their ring make 32 bytes in a source row, two alone make 16 in the destination, so steps
  // of 31 and 15 are each a byte short.
  double a[16] = {}, b[4] = {};
  EXPECT_EQ(ozriDilate3x3_64f_C1R(nullptr, 0, b, 8, {1, 1}), StatusNullPointer);
  EXPECT_EQ(ozriDilate3x3_64f_C1R(a + 5, 0, b, 8, {0, 1}), StatusStepError);
  EXPECT_EQ(ozriDilate3x3_64f_C1R(a + 5, 8, b, 8, {0, 1}), StatusSizeError);
  EXPECT_EQ(ozriDilate3x3_64f_C1R(a + 5, 31, b, 16, {2, 1}), StatusStepTooSmall);
  EXPECT_EQ(ozriDilate3x3_64f_C1R(a + 5, 32, b, 15, {2, 1}), StatusStepTooSmall);
}

TEST(FilterMinMax, ReportsSizes) {
  auto size = [](RoiSize roi, RoiSize mask, DataType type, int channels) {
    int32_t size = -1;
    // A failed call gives its status in place of the size, so both kinds of case read alike below.
    const Status s = ozriFilterMinBorderGetBufferSize(roi, mask, type, channels, &size);
    return s == StatusOk ? size : s;
  };
  EXPECT_EQ(size({100, 100}, {3, 3}, DataType8u, 1), 768);
  EXPECT_EQ(size({100, 100}, {3, 3}, DataType32f, 3), 7488);
  EXPECT_EQ(size({4, 4}, {5, 5}, DataType8u, 1), 288);
  EXPECT_EQ(size({10, 10}, {1, 1}, DataType8u, 1), 96);
  EXPECT_EQ(size({1 << 20, 1 << 20}, {1 << 12, 1 << 12}, DataType8u, 1), StatusSizeOverflow);
  // Each of these lines corrects the first mistake of the line before and keeps the second: the
  // mask is checked before the channels, and the channels before the type.
  EXPECT_EQ(size({1, 1}, {0, 1}, DataType64f, 2), StatusMaskSizeError);
  EXPECT_EQ(size({1, 1}, {1, 1}, DataType64f, 2), StatusChannelCountError);
  EXPECT_EQ(size({1, 1}, {1, 1}, DataType64f, 3), StatusDataTypeError);
}

// Two wrong arguments at a time tell which check comes first.
TEST(FilterMinMax, ChecksInOrder) {
  const uint8_t a[8] = {};
  uint8_t b[8], buffer[512];
  auto call = [&](const uint8_t* src, RoiSize roi, RoiSize mask, int border, const uint8_t* value) {
    return ozriFilterMaxBorder_8u_C3R(src, 8, b, 8, roi, mask, BorderType(border), value, buffer);
  };
  EXPECT_EQ(call(nullptr, {0, 1}, {1, 1}, 1, a), StatusNullPointer);
  EXPECT_EQ(call(a, {0, 1}, {0, 1}, 1, a), StatusSizeError);
  EXPECT_EQ(call(a, {1, 1}, {1, 0}, 0x107, a), StatusMaskSizeError);
  // The null value would be a mistake too for a constant border, but an unknown border is reported
  // first.
  for (int border : {0x100, 7, 0x40, -1}) EXPECT_EQ(call(a, {1, 1}, {1, 1}, border, nullptr), StatusBorderError);
  // The low four bits are 6 in all three, and such a border wants a value whatever the bits above
  // say. The borders in the next line pass without one.
  for (int border : {6, 0x16, 0xF6}) EXPECT_EQ(call(a, {1, 1}, {1, 1}, border, nullptr), StatusNullPointer);
  for (int border : {1, 3, 0xF0}) EXPECT_EQ(call(a, {1, 1}, {1, 1}, border, nullptr), StatusOk);
}

}  // namespace
