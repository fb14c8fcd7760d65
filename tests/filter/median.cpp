/*
 * Compares median filters with medians found by plain sorting or selection, and pins down their
 * buffer sizes, their treatment of NaN and the order of their argument checks. The helpers
 * checkBorder and checkUnbordered fill a source from a seed or width, run the filter, and compare
 * the whole destination with a list that everywhere builds from a rule. Both lists run by row,
 * pixel and channel, so they can be compared directly. Tests for one kind of window, such as
 * checkCross and checkAnchored, only supply the rule and adapt the arguments. Expected values are
 * taken before any run that overwrites its source.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

#include "ozri.h"
#include "tests/rig/elements.h"
#include "tests/rig/surrounded.h"
#include "tests/rig/traced.h"
#include "tests/rig/trapping.h"

namespace {

// Takes a copy because nth_element reorders it. The list must not be empty, and for an even count
// the upper of the two middle values comes out: {1, 2, 3, 4} gives 3. NaN would break the ordering
// that nth_element needs, so the tests with NaN select by their own rules.
template <class T> T middle(std::vector<T> values) {
  std::nth_element(values.begin(), values.begin() + values.size() / 2, values.end());
  return values[values.size() / 2];
}

// rule(x, y, channel) for every element of the region, in its order. Channels from `written` on keep what fills new
// images.
template <class T, class Rule> std::vector<T> everywhere(RoiSize size, int channels, int written, Rule rule) {
  std::vector<T> all;
  for (int y = 0; y < size.height; ++y)
    for (int x = 0; x < size.width; ++x)
      for (int c = 0; c < channels; ++c) {
        T old;
        // These bytes form an ordinary number in float and double as well, not NaN, so an
        // untouched channel compares equal to itself.
        std::memset(&old, 0xA5, sizeof old);
        all.push_back(c < written ? rule(x, y, c) : old);
      }
  return all;
}
template <class T> std::vector<T> contents(const GuardedImage<T>& image) {
  return everywhere<T>({image.width, image.height}, image.channels, image.channels,
                       [&](int x, int y, int c) { return image.get(x, y, c); });
}

// ---- With borders ----

template <class T> void checkBorder(int channels, int written, auto median, bool inPlace = false) {
  // All four entries are needed even for one channel or for borders that ignore them, since
  // ONE_CHANNEL dereferences the pointer in any case.
  const T value[4] = {T(7), T(200), T(100), T(0)};
  // Masks, of which some have more elements or rows than certain counters hold, and one is wider than any spare room.
  // Wide images are taken apart.
  struct Case {
    RoiSize mask;
    std::vector<int> widths;
  };
  const std::vector<int> many{1, 2, 5, 15, 16, 17, 33, 70}, few{3, 67};
  // All sides are odd, so a window reaches equally far both ways. 257 x 257 is 66049 elements,
  // more than 16 bits count, and 257 rows are more than 8 bits count. Such masks get few and
  // narrow images because the expected value gathers every window anew.
  std::vector<Case> cases{{{15, 9}, few},    {{19, 17}, few},    {{65, 3}, few},  {{3, 257}, {20}},  {{135, 131}, {3}},
                          {{257, 257}, {3}}, {{986927, 1}, {2}}, {{9, 9}, {300}}, {{141, 1}, {300}}, {{5, 3}, {385}},
                          {{17, 17}, {300}}, {{5, 201}, {3}},    {{31, 141}, {2}}};
  for (RoiSize mask : {RoiSize{1, 1}, {3, 1}, {5, 1}, {1, 3}, {1, 5}, {3, 3}, {5, 5}, {7, 1}, {1, 7}, {3, 5}, {7, 7}})
    cases.push_back({mask, many});
  unsigned seed = 0;
  const int borders[] = {1, 6, 0xF0, 0x51, 0xA6};
  for (const Case& c : cases)
    for (int width : c.widths)
      for (int border : {borders[seed % 5], borders[(seed + 2) % 5]}) {
        ++seed;
        // A wide mask gets a single row to keep the sorting affordable; others get 1 to 19 rows.
        const RoiSize size{width, c.mask.width > 100 ? 1 : 1 + static_cast<int>(seed % 19)};
        // With one channel the padding is a multiple of the element's size, as the one-channel
        // float filter refuses a step that is not: ChecksInItsOrder gets StatusStepAlignError for
        // 6.
        const int padding = channels == 1 ? seed % 3 * sizeof(T) : seed % 4;
        Surrounded<T> src(size, channels, Reaches::of(c.mask), BorderType(border), value, padding,
                          seed % 2 ? GuardedBlock::Behind : GuardedBlock::Before);
        // Every third seed keeps only the two lowest bits, so that windows are full of equal
        // elements from 0 to 3. The lambda is mutable because the generator moves on with each
        // element.
        src.fill([values = Values<T>(seed), ties = seed % 3 == 0]() mutable {
          return ties ? static_cast<T>(static_cast<int>(values()) & 3) : values();
        });
        // This has to happen before the filter runs, since a run in place overwrites the elements
        // that src.at reads here.
        const auto expected = everywhere<T>(size, channels, written, [&](int x, int y, int channel) {
          std::vector<T> window;
          for (int j = -(c.mask.height / 2); j <= c.mask.height / 2; ++j)
            for (int i = -(c.mask.width / 2); i <= c.mask.width / 2; ++i)
              window.push_back(src.at(x + i, y + j, channel));
          return middle(window);
        });
        int32_t bytes = 0;
        ASSERT_EQ(ozriFilterMedianBorderGetBufferSize(size, c.mask, typeOf<T>, channels, &bytes), StatusOk);
        const GuardedBlock buffer(bytes);
        GuardedImage<T> dst(width, size.height, channels, padding);
        if (inPlace) {
          const auto before =
              everywhere<T>(size, channels, channels, [&](int x, int y, int c) { return src.at(x, y, c); });
          ASSERT_EQ(median(src.data(), src.step, src.data(), src.step, size, c.mask, src.border, value, buffer.data()),
                    StatusOk);
          // The results are carried over to dst, which is still as new, so that one comparison
          // serves both ways of running. The index follows the order of everywhere: with 4
          // channels and a width of 3, element 17 is channel 1 of the pixel at x = 1, y = 1, and
          // before[17] is its old value.
          for (int i = 0; i < width * size.height * channels; ++i) {
            const int x = i / channels % width, y = i / channels / width, channel = i % channels;
            const T result = src.at(x, y, channel);
            // An unwritten channel is copied only if the filter changed it. It then replaces the
            // filling that the expected list has there, and the comparison fails.
            if (channel < written || result != before[i]) dst.set(x, y, channel, result);
          }
        } else {
          ASSERT_EQ(median(src.data(), src.step, IMAGE(dst), size, c.mask, src.border, value, buffer.data()), StatusOk);
        }
        ASSERT_EQ(contents(dst), expected) << width << 'x' << size.height << ", mask " << c.mask.width << 'x'
                                           << c.mask.height << ", border " << border;
      }
}

// The one-channel functions take the border value itself and the others a pointer to one value for
// each channel. This wrapper gives both the same form, so checkBorder can call either.
#define ONE_CHANNEL(function)                                                                                          \
  [](auto* src, int srcStep, auto* dst, int dstStep, RoiSize size, RoiSize mask, BorderType border, const auto* value, \
     void* buffer) { return function(src, srcStep, dst, dstStep, size, mask, border, *value, buffer); }

TEST(FilterMedianBorder, AgreesWithSortedWindows) {
  TRACED(checkBorder<uint8_t>(1, 1, ONE_CHANNEL(ozriFilterMedianBorder_8u_C1R)));
  TRACED(checkBorder<uint8_t>(3, 3, ozriFilterMedianBorder_8u_C3R));
  TRACED(checkBorder<uint8_t>(4, 4, ozriFilterMedianBorder_8u_C4R));
  // With 4 channels of which 3 are written, the fourth must keep its old contents.
  TRACED(checkBorder<uint8_t>(4, 3, ozriFilterMedianBorder_8u_AC4R));
  TRACED(checkBorder<uint16_t>(1, 1, ONE_CHANNEL(ozriFilterMedianBorder_16u_C1R)));
  TRACED(checkBorder<uint16_t>(3, 3, ozriFilterMedianBorder_16u_C3R));
  TRACED(checkBorder<uint16_t>(4, 4, ozriFilterMedianBorder_16u_C4R));
  TRACED(checkBorder<uint16_t>(4, 3, ozriFilterMedianBorder_16u_AC4R));
  TRACED(checkBorder<int16_t>(1, 1, ONE_CHANNEL(ozriFilterMedianBorder_16s_C1R)));
  TRACED(checkBorder<int16_t>(3, 3, ozriFilterMedianBorder_16s_C3R));
  TRACED(checkBorder<int16_t>(4, 4, ozriFilterMedianBorder_16s_C4R));
  TRACED(checkBorder<int16_t>(4, 3, ozriFilterMedianBorder_16s_AC4R));
  TRACED(checkBorder<float>(1, 1, ONE_CHANNEL(ozriFilterMedianBorder_32f_C1R)));
}

TEST(FilterMedianBorder, WorksInPlace) {
  TRACED(checkBorder<uint8_t>(1, 1, ONE_CHANNEL(ozriFilterMedianBorder_8u_C1R), true));
  TRACED(checkBorder<uint8_t>(4, 3, ozriFilterMedianBorder_8u_AC4R, true));
  TRACED(checkBorder<uint16_t>(1, 1, ONE_CHANNEL(ozriFilterMedianBorder_16u_C1R), true));
  TRACED(checkBorder<uint16_t>(4, 3, ozriFilterMedianBorder_16u_AC4R, true));
  TRACED(checkBorder<int16_t>(1, 1, ONE_CHANNEL(ozriFilterMedianBorder_16s_C1R), true));
  TRACED(checkBorder<float>(1, 1, ONE_CHANNEL(ozriFilterMedianBorder_32f_C1R), true));
}

// The buffer has no room for a row of results besides those under the windows.
TEST(FilterMedianBorder, WorksInPlaceOnVeryWideImages) {
  const RoiSize size{60000, 4};
  std::vector<uint16_t> image(size_t(4) * size.width * size.height);
  for (size_t i = 0; i < image.size(); ++i) image[i] = static_cast<uint16_t>(i * i % 9973);
  // The fourth channel is not written, so the result starts as a copy of the image. Otherwise the
  // final comparison would differ there.
  std::vector<uint16_t> result = image;
  const uint16_t none[3] = {};
  const int32_t step = 8 * size.width;
  int32_t bytes = 0;
  ozriFilterMedianBorderGetBufferSize(size, {3, 3}, DataType16u, 4, &bytes);
  std::vector<char> buffer(bytes);
  const auto filter = [&](std::vector<uint16_t>& dst) {
    return ozriFilterMedianBorder_16u_AC4R(image.data(), step, dst.data(), step, size, {3, 3}, BorderReplicate, none,
                                           buffer.data());
  };
  // The separate result comes first because the second call destroys the source that both need.
  ASSERT_EQ(filter(result), StatusOk);
  ASSERT_EQ(filter(image), StatusOk);
  EXPECT_TRUE(image == result);
}

// The buffer holds the rows under the windows, or lists of the elements under one, but not both.
TEST(FilterMedianBorder, WorksInPlaceUnderVeryHighMasks) {
  const RoiSize size{170, 8}, mask{3, 1999};
  // The border is read from memory, so the array has one more column on each side and 999 more
  // rows above and below: 172 elements by 2006 rows, with a step of 688 bytes.
  const int width = size.width + 2, step = 4 * width;
  std::vector<float> image(width * (size.height + 1998)), result(size.width * size.height);
  for (size_t i = 0; i < image.size(); ++i) image[i] = static_cast<float>(i * i % 9973);
  int32_t bytes = 0;
  ozriFilterMedianBorderGetBufferSize(size, mask, DataType32f, 1, &bytes);
  std::vector<char> buffer(bytes);
  // The region starts below the 999 extra rows and right of the extra column, at element 999 * 172
  // + 1 = 171829.
  float* const first = &image[999 * width + 1];
  const auto filter = [&](float* dst, int dstStep) {
    return ozriFilterMedianBorder_32f_C1R(first, step, dst, dstStep, size, mask, BorderInMemory, 0, buffer.data());
  };
  ASSERT_EQ(filter(result.data(), 4 * size.width), StatusOk);
  ASSERT_EQ(filter(first, step), StatusOk);
  // Rows are compared one at a time because result is packed at 170 elements a row while the image
  // has 172.
  for (int y = 0; y < size.height; ++y)
    EXPECT_EQ(std::memcmp(first + y * width, &result[y * size.width], 4 * size.width), 0) << y;
}

// The buffer holds the rows under the windows, or histograms of all columns, but not both.
TEST(FilterMedianBorder, ServesMasksThatLeaveLittleRoom) {
  const RoiSize size{2, 278}, mask{293, 283};
  // With a replicated border every window holds nothing but 7, so the expected result is the image
  // itself. The result starts as zeros, and a pixel that is skipped stands out.
  const std::vector<uint8_t> image(4 * 2 * 278, 7);
  std::vector<uint8_t> result(image.size());
  int32_t bytes = 0;
  ozriFilterMedianBorderGetBufferSize(size, mask, DataType8u, 4, &bytes);
  std::vector<char> buffer(bytes);
  ASSERT_EQ(ozriFilterMedianBorder_8u_C4R(image.data(), 8, result.data(), 8, size, mask, BorderReplicate, nullptr,
                                          buffer.data()),
            StatusOk);
  EXPECT_EQ(result, image);
}

// Elsewhere it counts as low, but is no result.
TEST(FilterMedianBorder, LeavesNaNWhereItIs) {
  using Limits = std::numeric_limits<float>;
  // Negative infinity and the lowest finite number are in the image to show that NaN ranks below
  // even those.
  const float nan = Limits::quiet_NaN(), lowest[] = {-Limits::infinity(), Limits::lowest()};
  const RoiSize size{80, 20};
  for (RoiSize mask : {RoiSize{9, 1}, {7, 7}, {9, 9}, {51, 51}})
    for (int every : {2, 3, 100}) {
      Surrounded<float> src(size, 1, Reaches::of(mask), BorderReplicate, nullptr, 0);
      src.fill([=, i = 0]() mutable {
        const int value = ++i * 7 % 31;
        // The divisor sets how much NaN there is: 2 makes nearly half of the elements NaN, while
        // 100 leaves only those whose square is 1 modulo 101, two in 101.
        return i * i % 101 % every == 1 ? nan : value < 2 ? lowest[value] : static_cast<float>(value);
      });
      int32_t bytes = 0;
      ozriFilterMedianBorderGetBufferSize(size, mask, DataType32f, 1, &bytes);
      const GuardedBlock buffer(bytes);
      GuardedImage<float> dst(size.width, size.height, 1);
      ozriFilterMedianBorder_32f_C1R(src.data(), src.step, IMAGE(dst), size, mask, BorderReplicate, 0, buffer.data());
      for (int y = 0; y < size.height; ++y)
        for (int x = 0; x < size.width; ++x) {
          std::vector<float> numbers;
          for (int j = -(mask.height / 2); j <= mask.height / 2; ++j)
            for (int i = -(mask.width / 2); i <= mask.width / 2; ++i)
              if (const float v = src.at(x + i, y + j, 0); !std::isnan(v)) numbers.push_back(v);
          std::sort(numbers.begin(), numbers.end());
          // NaNs fill the lowest ranks, so the median's rank among the numbers drops by their
          // count. Of 9 elements the rank is 4: with 3 NaNs the result is numbers[1], and with 6
          // it would be -2, so the smallest number is taken instead. The list has at least the
          // centre whenever it is used.
          const int lower = mask.width * mask.height / 2, nans = mask.width * mask.height - int(numbers.size());
          if (std::isnan(src.at(x, y, 0)))
            ASSERT_TRUE(std::isnan(dst.get(x, y, 0)));
          else
            ASSERT_EQ(dst.get(x, y, 0), numbers[std::max(0, lower - nans)]) << mask.width << ", " << x << ", " << y;
        }
    }
}

TEST(FilterMedianBorder, ReportsItsBuffer) {
  // Returns the size or, on failure, the status as a number, so that one expectation can cover
  // either.
  auto query = [](RoiSize size, RoiSize mask, DataType type, int channels) {
    int32_t bytes = -1;
    const Status status = ozriFilterMedianBorderGetBufferSize(size, mask, type, channels, &bytes);
    return status == StatusOk ? bytes : static_cast<int32_t>(status);
  };
  // These sizes are exact, so a change to how the buffer is laid out has to change them too.
  EXPECT_EQ(query({64, 48}, {3, 3}, DataType8u, 1), 928);
  EXPECT_EQ(query({64, 48}, {3, 3}, DataType16s, 3), 1216);
  EXPECT_EQ(query({64, 48}, {7, 7}, DataType16s, 3), 3808 + 8 * 49);
  EXPECT_EQ(query({3, 48}, {3, 3}, DataType8u, 1), 5 * 50 + 6);
  // The mask and the channel count are both wrong here, and the mask is reported. In the next line
  // the count is reported before the type. Float with 3 channels then fails for its type, though 3
  // channels are accepted for others.
  EXPECT_EQ(query({64, 48}, {3, 4}, DataType8u, 2), StatusMaskSizeError);
  EXPECT_EQ(query({64, 48}, {3, 3}, DataType64f, 2), StatusChannelCountError);
  EXPECT_EQ(query({64, 48}, {3, 3}, DataType32f, 3), StatusDataTypeError);
  EXPECT_EQ(query({100000, 100000}, {100001, 3}, DataType8u, 3), StatusSizeOverflow);
  // The -1 shows that an overflow also stores 0 in the result rather than leaving it alone.
  int32_t bytes = -1;
  EXPECT_EQ(ozriFilterMedianBorderGetBufferSize({100000, 100000}, {100001, 3}, DataType8u, 1, &bytes),
            StatusSizeOverflow);
  EXPECT_EQ(bytes, 0);
  // Width and height plus their masks exceed 32 bits before anything is multiplied, so the sums
  // must not wrap around to a small size that passes. The mask's height is odd and gets past the
  // check of its sides.
  EXPECT_EQ(query({INT32_MAX, INT32_MAX}, {5, 0x70000001}, DataType16s, 1), StatusSizeOverflow);
}

// Two wrong arguments at a time tell which check comes first.
TEST(FilterMedianBorder, ChecksInItsOrder) {
  uint8_t image[64] = {}, buffer[64];
  float floats[4] = {};
  auto bytes = [&](const uint8_t* src, RoiSize size, RoiSize mask, int border, const uint8_t* value) {
    return ozriFilterMedianBorder_8u_C3R(src, 6, image + 32, 6, size, mask, BorderType(border), value, buffer);
  };
  const RoiSize one{1, 1}, none{0, 1}, even{3, 2};
  // Read downwards, the lines give the order: source pointer, size, mask, border, and last the
  // border value.
  EXPECT_EQ(bytes(nullptr, none, one, 1, nullptr), StatusNullPointer);
  EXPECT_EQ(bytes(image, none, even, 1, nullptr), StatusSizeError);
  EXPECT_EQ(bytes(image, one, even, 3, nullptr), StatusMaskSizeError);
  for (int border : {3, 0x30, 0x101, -1, 0}) EXPECT_EQ(bytes(image, one, one, border, nullptr), StatusBorderError);
  // The same null value is refused for 0xF6 but accepted for 0xF0, so the check depends on the
  // border and comes after it.
  EXPECT_EQ(bytes(image, one, one, 0xF6, nullptr), StatusNullPointer);
  EXPECT_EQ(bytes(image, one, one, 0xF0, nullptr), StatusOk);
  // The step of 6 bytes is no multiple of a float. It is reported after the size but before the
  // even mask.
  EXPECT_EQ(ozriFilterMedianBorder_32f_C1R(floats, 4, floats, 6, none, even, BorderReplicate, 0, buffer),
            StatusSizeError);
  EXPECT_EQ(ozriFilterMedianBorder_32f_C1R(floats, 4, floats, 6, one, even, BorderReplicate, 0, buffer),
            StatusStepAlignError);
}

// Vectors reach beyond images narrower than they are.
TEST(Medians, TrapNothingWhateverTheStackHeld) {
  // 75 floats are 5 x 5 pixels of 3 channels. Element 36 is the centre, two rows of 15 and two
  // pixels of 3 further on, so a 5 x 5 window around it exactly fills the array.
  float image[75] = {}, result[3];
  std::vector<char> buffer(1000);
  const RoiSize one{1, 1};
  for (int side : {3, 7})
    EXPECT_EQ(trapping([&] {
                return ozriFilterMedianBorder_32f_C1R(image, 12, result, 12, one, {side, side}, BorderReplicate, 0,
                                                      buffer.data());
              }),
              StatusOk);
  for (MaskSize mask : {Mask3x3, Mask5x5})
    EXPECT_EQ(trapping([&] { return ozriFilterMedianColor_32f_C3R(image + 36, 60, result, 12, one, mask); }), StatusOk);
  EXPECT_EQ(trapping([&] {
              return ozriFilterMedian_32f_C3R(image + 36, 60, result, 12, one, {5, 5}, {2, 2}, buffer.data());
            }),
            StatusOk);
}

// ---- Of what lies in memory around the region ----

// filter(src, srcStep, dst, dstStep, size) against rule(src, x, y, channel), for windows that reach so far.
template <class T> void checkUnbordered(int channels, int written, Reaches reach, auto filter, auto rule) {
  // The widths lie on both sides of 8 and 16 and go down to a single pixel, so whole groups of
  // elements and leftovers both occur. Odd widths get many equal elements, even ones the values as
  // generated.
  for (int width : {1, 2, 3, 7, 15, 16, 17, 33, 70}) {
    const RoiSize size{width, 3};
    Surrounded<T> src(size, channels, reach, BorderInMemory, nullptr, width % 4);
    src.fill([values = Summable<T>(width), ties = width % 2]() mutable {
      return ties ? static_cast<T>(static_cast<int>(values()) & 3) : values();
    });
    GuardedImage<T> dst(width, 3, channels, 1);
    ASSERT_EQ(filter(src.data(), src.step, IMAGE(dst), size), StatusOk);
    // All channels are compared, so those from written on must still hold the filling of a new
    // image.
    ASSERT_EQ(contents(dst),
              everywhere<T>(size, channels, written, [&](int x, int y, int c) { return rule(src, x, y, c); }))
        << width;
  }
}

template <class T> void checkCross(int channels, int written, auto median) {
  // The pack carries source, step, destination, step and size, and the mask follows. Radius 1
  // gives a cross of 5 elements and radius 2 one of 9.
  for (int r : {1, 2})
    checkUnbordered<T>(
        channels, written, {r, r, r, r}, [&](auto... image) { return median(image..., r == 1 ? Mask3x3 : Mask5x5); },
        [&](const Surrounded<T>& src, int x, int y, int c) {
          std::vector<T> cross{src.at(x, y, c)};
          // The centre is in the list already. Without the test for zero both arms would add it
          // again, and it would count three times.
          for (int i = -r; i <= r; ++i)
            if (i) cross.push_back(src.at(x + i, y, c)), cross.push_back(src.at(x, y + i, c));
          return middle(cross);
        });
}

TEST(FilterMedianCross, AgreesWithSortedCrosses) {
  TRACED(checkCross<uint8_t>(1, 1, ozriFilterMedianCross_8u_C1R));
  TRACED(checkCross<uint8_t>(3, 3, ozriFilterMedianCross_8u_C3R));
  TRACED(checkCross<uint8_t>(4, 3, ozriFilterMedianCross_8u_AC4R));
  TRACED(checkCross<uint16_t>(1, 1, ozriFilterMedianCross_16u_C1R));
  TRACED(checkCross<uint16_t>(3, 3, ozriFilterMedianCross_16u_C3R));
  TRACED(checkCross<uint16_t>(4, 3, ozriFilterMedianCross_16u_AC4R));
  TRACED(checkCross<int16_t>(1, 1, ozriFilterMedianCross_16s_C1R));
  TRACED(checkCross<int16_t>(3, 3, ozriFilterMedianCross_16s_C3R));
  TRACED(checkCross<int16_t>(4, 3, ozriFilterMedianCross_16s_AC4R));
}

// The first colour in the order of rows whose distances to all others add up to the least.
template <class T> void checkColor(int channels, auto median) {
  for (int r : {1, 2})
    checkUnbordered<T>(
        channels, 3, {r, r, r, r}, [&](auto... image) { return median(image..., r == 1 ? Mask3x3 : Mask5x5); },
        [&](const Surrounded<T>& src, int x, int y, int c) {
          double least = 1e300;
          T winner = 0;
          for (int j = -r; j <= r; ++j)
            for (int i = -r; i <= r; ++i) {
              double cost = 0;
              for (int l = -r; l <= r; ++l)
                for (int k = -r; k <= r; ++k)
                  for (int channel = 0; channel < 3; ++channel)
                    cost += std::abs(double(src.at(x + i, y + j, channel)) - src.at(x + k, y + l, channel));
              // The strict comparison keeps the earlier pixel when costs are equal. With <= the
              // last one would win.
              if (cost < least) least = cost, winner = src.at(x + i, y + j, c);
            }
          return winner;
        });
}

TEST(FilterMedianColor, PicksTheColourClosestToAll) {
  TRACED(checkColor<uint8_t>(3, ozriFilterMedianColor_8u_C3R));
  TRACED(checkColor<uint8_t>(4, ozriFilterMedianColor_8u_AC4R));
  TRACED(checkColor<int16_t>(3, ozriFilterMedianColor_16s_C3R));
  TRACED(checkColor<int16_t>(4, ozriFilterMedianColor_16s_AC4R));
  TRACED(checkColor<float>(3, ozriFilterMedianColor_32f_C3R));
  TRACED(checkColor<float>(4, ozriFilterMedianColor_32f_AC4R));
}

// A very bright pixel leaves no trace in windows that it isn't in.
TEST(FilterMedianColor, ForgetsWhatLeavesTheWindow) {
  GuardedImage<float> src(12, 3, 3), dst(10, 1, 3);
  src.fill([i = 0]() mutable { return static_cast<float>(i++ * 7 % 5); });
  auto filter = [&] {
    // The source pointer is the pixel at x = 1, y = 1: 36 floats for a row of 12 pixels without
    // padding, and 3 for one pixel. The ten windows thus stay inside the 12 x 3 image.
    EXPECT_EQ(ozriFilterMedianColor_32f_C3R(src.data() + 3 + 36, src.step, IMAGE(dst), {10, 1}, Mask3x3), StatusOk);
    return contents(dst);
  };
  const auto before = filter();
  // In a running sum of floats, adding 1e30 and taking it away again would leave 0 of the small
  // values from 0 to 4. Only the first window contains this pixel, so the comparison skips the
  // first 3 elements and expects the others to be unchanged.
  src.set(0, 0, 0, 1e30f);
  const auto after = filter();
  EXPECT_TRUE(std::equal(before.begin() + 3, before.end(), after.begin() + 3));
}

TEST(FilterMedianWeightedCenter3x3, CountsTheCentreSoManyTimes) {
  for (int weight : {1, 3, 4, 5, 7, 9, 12})
    checkUnbordered<uint8_t>(
        1, 1, {1, 1, 1, 1},
        [&](auto... image) {
          const Status status = ozriFilterMedianWeightedCenter3x3_8u_C1R(image..., weight);
          // An even weight must give the warning, which is turned into success for
          // checkUnbordered. Even a plain StatusOk counts as a failure then.
          return weight % 2 ? status : status == StatusWarnEvenMedianWeight ? StatusOk : StatusBadArgument;
        },
        [&](const Surrounded<uint8_t>& src, int x, int y, int) {
          // The loop below adds the centre once more, so it counts weight times, or one time less
          // if the weight is even. Weights 3 and 4 both count it 3 times among 11 elements, and
          // the total stays odd. From weight 9 on the centre is the majority, 9 of 17, and is
          // itself the result.
          std::vector<uint8_t> window(weight - (weight % 2 ? 1 : 2), src.at(x, y));
          for (int i = 0; i < 9; ++i) window.push_back(src.at(x + i % 3 - 1, y + i / 3 - 1));
          return middle(window);
        });
  uint8_t image[9] = {};
  EXPECT_EQ(ozriFilterMedianWeightedCenter3x3_8u_C1R(image + 4, 3, image, 3, {1, 1}, 0), StatusWeightError);
}

template <class T> void checkAnchored(int channels, auto query, auto median) {
  struct Case {
    RoiSize mask;
    Point anchor;
  };
  for (const Case& c : {Case{{1, 1}, {0, 0}},
                        {{3, 1}, {2, 0}},
                        {{5, 1}, {0, 0}},
                        {{1, 3}, {0, 1}},
                        {{1, 5}, {0, 4}},
                        {{3, 3}, {0, 2}},
                        {{5, 5}, {4, 0}},
                        {{7, 3}, {3, 1}},
                        {{7, 7}, {6, 0}},
                        {{1, 12001}, {0, 5}}}) {
    int32_t bytes = 0;
    // The size is asked for a region of one pixel, yet the buffer serves all the widths of
    // checkUnbordered. The size must therefore not depend on the region, and what an earlier run
    // left in the buffer must not matter.
    ASSERT_EQ(query(RoiSize{1, 1}, c.mask, channels, &bytes), StatusOk);
    const GuardedBlock buffer(bytes);
    // The anchor is the window's element that lies on the current pixel. For a 3 x 3 mask with
    // anchor {0, 2} the window reaches 0 to the left, 2 up, 2 to the right and 0 down.
    const Reaches reach{c.anchor.x, c.anchor.y, c.mask.width - 1 - c.anchor.x, c.mask.height - 1 - c.anchor.y};
    checkUnbordered<T>(
        channels, channels, reach, [&](auto... image) { return median(image..., c.mask, c.anchor, buffer.data()); },
        [&](const Surrounded<T>& src, int x, int y, int channel) {
          std::vector<T> window;
          for (int j = -reach.top; j <= reach.bottom; ++j)
            for (int i = -reach.left; i <= reach.right; ++i) window.push_back(src.at(x + i, y + j, channel));
          return middle(window);
        });
  }
}

TEST(FilterMedian, AgreesWithSortedWindowsAroundAnyAnchor) {
  TRACED(checkAnchored<float>(3, ozriFilterMedianGetBufferSize_32f, ozriFilterMedian_32f_C3R));
  TRACED(checkAnchored<float>(4, ozriFilterMedianGetBufferSize_32f, ozriFilterMedian_32f_C4R));
  TRACED(checkAnchored<double>(1, ozriFilterMedianGetBufferSize_64f, ozriFilterMedian_64f_C1R));
}

TEST(FilterMedian, LeavesNaNInItsPlace) {
  const float nan = std::numeric_limits<float>::quiet_NaN();
  // Sorts negative zero before positive zero, which an ordinary comparison treats as equal.
  const auto order = [](float a, float b) { return a < b || (a == b && std::signbit(a) > std::signbit(b)); };
  const RoiSize size{7, 9};
  for (RoiSize mask : {RoiSize{7, 1}, {7, 7}, {11, 9}, {57, 55}, {139, 101}})
    for (int every : {2, 5, 100}) {
      Surrounded<float> src(size, 3, Reaches::of(mask), BorderInMemory, nullptr, 0);
      // The quotient is 0 to 3 and the factor 0.5 or -0.5, so the values are few, often equal, and
      // include zeros of both signs: i = 9 gives 0 and i = 18 gives -0 where neither is NaN. The
      // counter is unsigned because i * i would overflow an int from 46341 on.
      src.fill([=, i = 0u]() mutable { return ++i, i * i % 101 % every == 1 ? nan : i * 7 % 31 / 8 * (i % 2 - 0.5f); });
      int32_t bytes = 0;
      ozriFilterMedianGetBufferSize_32f(size, mask, 3, &bytes);
      const GuardedBlock buffer(bytes);
      GuardedImage<float> dst(size.width, size.height, 3);
      const Point anchor{mask.width / 2, mask.height / 2};
      ozriFilterMedian_32f_C3R(src.data(), src.step, IMAGE(dst), size, mask, anchor, buffer.data());
      for (int i = 0; i < size.width * size.height * 3; ++i) {
        const int x = i / 3 % size.width, y = i / 3 / size.width, c = i % 3;
        std::vector<float> window, numbers;
        for (int j = -anchor.y; j <= anchor.y; ++j)
          for (int k = -anchor.x; k <= anchor.x; ++k) window.push_back(src.at(x + k, y + j, c));
        const float result = dst.get(x, y, c), centre = window[window.size() / 2];
        // The sides are odd and the anchor is in the middle, so the middle of the unsorted window
        // is the current pixel. Where that is NaN, so is the result.
        if (std::isnan(centre)) {
          ASSERT_TRUE(std::isnan(result));
          continue;
        }
        const auto isNumber = [](float v) { return !std::isnan(v); };
        std::copy_if(window.begin(), window.end(), std::back_inserter(numbers), isNumber);
        // The rank is the count of numbers before the centre in row order, so a NaN lowers it only
        // if it comes before the centre. For {4, NaN, 3, 2, 1, NaN, 0} it is 2, which picks 2 out
        // of 0 to 4. As the centre is a number itself, the rank stays below the length of the
        // list.
        const auto median =
            numbers.begin() + std::count_if(window.begin(), window.begin() + window.size() / 2, isNumber);
        std::nth_element(numbers.begin(), median, numbers.end(), order);
        ASSERT_EQ(result, *median) << mask.width << ", " << every << ", " << x << ", " << y;
        // The comparison above takes 0 and -0 as equal, so the sign is checked separately.
        ASSERT_EQ(std::signbit(result), std::signbit(*median));
      }
    }
}

TEST(FilterMedian, SortsNaNAmongDoubles) {
  const double nan = std::numeric_limits<double>::quiet_NaN();
  auto doubles = [&](std::vector<double> row) {
    double result;
    // This is 1088 bytes for 7 elements. The same formula gives 136 * 9 + 136 = 1360 for the 3 x 3
    // mask in ChecksInTheOrderOfTheType.
    std::vector<char> buffer(136 * 7 + 136);
    EXPECT_EQ(ozriFilterMedian_64f_C1R(row.data(), 56, &result, 8, {1, 1}, {7, 1}, {0, 0}, buffer.data()), StatusOk);
    return result;
  };
  // Three negative zeros sort before four positive ones, so the fourth of the seven is positive.
  // The next row has four negative zeros, and the fourth is negative.
  EXPECT_FALSE(std::signbit(doubles({0., -0., 0., -0., 0., -0., 0.})));
  EXPECT_TRUE(std::signbit(doubles({-0., -0., 0., -0., 0., -0., 0.})));
  // Unlike in the float filter, NaN is sorted by its sign: a positive one above all numbers,
  // leaving 4 in fourth place, and a negative one below them, leaving 1 there.
  EXPECT_EQ(doubles({nan, nan, nan, 4, 3, 2, 1}), 4);
  EXPECT_EQ(doubles({-nan, -nan, -nan, 4, 3, 2, 1}), 1);
}

TEST(FilterMedian, ChecksInTheOrderOfTheType) {
  int32_t bytes = 0;
  EXPECT_EQ(ozriFilterMedianGetBufferSize_32f({1, 1}, {3, 3}, 1, &bytes), StatusOk);
  EXPECT_EQ(bytes, 36);
  EXPECT_EQ(ozriFilterMedianGetBufferSize_64f({1, 1}, {3, 3}, 1, &bytes), StatusOk);
  EXPECT_EQ(bytes, 1360);
  EXPECT_EQ(ozriFilterMedianGetBufferSize_64f({1, 1}, {3, 2}, 2, &bytes), StatusMaskSizeError);
  EXPECT_EQ(ozriFilterMedianGetBufferSize_64f({1, 1}, {3, 3}, 2, &bytes), StatusChannelCountError);
  // The mask has 1073807361 elements, which still fits 32 bits, but their size in bytes does not.
  EXPECT_EQ(ozriFilterMedianGetBufferSize_64f({1, 1}, {32769, 32769}, 1, &bytes), StatusSizeOverflow);

  float image[64] = {}, result[3] = {};
  auto floats = [&](int step, RoiSize mask, Point anchor) {
    return ozriFilterMedian_32f_C3R(image, step, result, 12, {1, 1}, mask, anchor, nullptr);
  };
  // The step is checked twice: first it must not be 0, and only after mask and anchor must it hold
  // a row of the window. A step of 1 thus gets as far as the even mask, and 35 as far as the
  // anchor.
  EXPECT_EQ(floats(0, {2, 1}, {0, 0}), StatusStepError);
  EXPECT_EQ(floats(1, {2, 1}, {3, 0}), StatusMaskSizeError);
  EXPECT_EQ(floats(35, {3, 1}, {3, 0}), StatusAnchorError);
  // Three pixels of 12 bytes need 36, so 35 is one too few and the next line's 36 is enough.
  EXPECT_EQ(floats(35, {3, 1}, {2, 0}), StatusStepError);
  EXPECT_EQ(floats(36, {3, 1}, {0, 0}), StatusOk);
  // The null buffer is accepted for the 3 x 1 mask above but not for 7 x 1. The double filter
  // below refuses it even for a single element.
  EXPECT_EQ(floats(84, {7, 1}, {0, 0}), StatusNullPointer);
  double one = 0;
  EXPECT_EQ(ozriFilterMedian_64f_C1R(&one, 8, &one, 8, {1, 1}, {1, 1}, {0, 0}, nullptr), StatusNullPointer);
}

TEST(Median, TakesTheMiddleOfThreePlanes) {
  for (int width : {1, 15, 16, 17, 40}) {
    // All three planes have the same width and padding because the function takes one step for all
    // of them.
    GuardedImage<uint8_t> a(width, 3, 1, 1), b(width, 3, 1, 1), c(width, 3, 1, 1);
    a.fill(Values<uint8_t>(1)), b.fill(Values<uint8_t>(2)), c.fill(Values<uint8_t>(3));
    // The second plane is also the destination, so the expected values must be taken before the
    // call.
    const auto expected = everywhere<uint8_t>({width, 3}, 1, 1, [&](int x, int y, int) {
      return middle<uint8_t>({a.get(x, y), b.get(x, y), c.get(x, y)});
    });
    const uint8_t* planes[] = {a.data(), b.data(), c.data()};
    ASSERT_EQ(ozriMedian_8u_P3C1R(planes, a.step, IMAGE(b), {width, 3}), StatusOk);
    EXPECT_EQ(contents(b), expected);
  }
  uint8_t one = 0;
  // Only the middle pointer is null. With an empty region the size is reported first, so the
  // planes are looked at later.
  const uint8_t* planes[] = {&one, nullptr, &one};
  EXPECT_EQ(ozriMedian_8u_P3C1R(planes, 1, &one, 1, {0, 1}), StatusSizeError);
  EXPECT_EQ(ozriMedian_8u_P3C1R(planes, 1, &one, 1, {1, 1}), StatusNullPointer);
}

TEST(UnborderedMedians, CheckInTheirOrder) {
  uint8_t image[75] = {}, result[3];
  const MaskSize odd = MaskSize(35);
  // Each line puts right the argument that the line before was refused for, which shows the order:
  // pointer, size, step, mask. A step of 15 holds the 5 pixels of a row, and the mask value is
  // wrong throughout.
  for (auto median : {ozriFilterMedianCross_8u_C3R, ozriFilterMedianColor_8u_C3R}) {
    EXPECT_EQ(median(nullptr, 0, result, 3, {0, 1}, odd), StatusNullPointer);
    EXPECT_EQ(median(image + 36, 0, result, 3, {0, 1}, odd), StatusSizeError);
    EXPECT_EQ(median(image + 36, 0, result, 3, {1, 1}, odd), StatusStepError);
    EXPECT_EQ(median(image + 36, 15, result, 3, {1, 1}, odd), StatusMaskSizeError);
  }
}

}  // namespace
