/*
 * Checks box means against sums worked out plainly, for four pixel types and four channel layouts.
 * meanOf() turns a plain sum into the mean, with the rounding expected of the filter, and check()
 * hands it to the shared checker. Other tests cover masks whose sums outgrow 32 bits, the reported
 * buffer sizes, and which of two wrong arguments is noticed first.
 */
#include <gtest/gtest.h>

#include "ozri.h"
#include "tests/filter/masks.h"

namespace {

template <class T> T meanOf(double sum, RoiSize mask, int channels) {
  const float share = 1.f / (mask.width * mask.height);
  // Signed words in four channels are shifted up to be positive before rounding, so halves go up;
  // elsewhere halves go away from zero. A sum of -3 over 2 pixels gives 65533 * 0.5 + 0.5 = 32767
  // here, less 32768 = -1, while the last line gives -2.
  if (std::is_same_v<T, int16_t> && channels == 4)
    return T(int(float(sum + 32768. * mask.width * mask.height) * share + 0.5f) - 32768);
  const float mean = float(sum) * share;
  if (std::is_same_v<T, float>) return mean;
  return T(mean + (std::is_signed_v<T> && mean < 0 ? -0.5f : 0.5f));
}

template <class T> void check(const MaskFilter<T, T>& box) {
  box.check(true, [&box](const Surrounded<T>& image, RoiSize mask, int x, int y, int c) {
    return meanOf<T>(sumAround(image, mask, x, y, c), mask, box.channels);
  });
}

// AC4 has four channels of which three are written. Since channels is 4 there too, its signed
// words take the shifted rounding.
#define CHECK(type, T, layout, channels, written)                                   \
  check<T>({#type " " #layout, channels, written, ozriFilterBoxBorderGetBufferSize, \
            ozriFilterBoxBorder_##type##_##layout##R});
#define LAYOUTS(type, T) \
  CHECK(type, T, C1, 1, 1) CHECK(type, T, C3, 3, 3) CHECK(type, T, C4, 4, 4) CHECK(type, T, AC4, 4, 3)

TEST(FilterBox, MeansOfFloats){LAYOUTS(32f, float)} TEST(FilterBox, MeansOfBytes){
    LAYOUTS(8u, uint8_t)} TEST(FilterBox, MeansOfUnsignedWords){
    LAYOUTS(16u, uint16_t)} TEST(FilterBox, MeansOfSignedWords){LAYOUTS(16s, int16_t)}

// Sums beyond what 32 bits hold, and floats that round them up: white stays white.
TEST(FilterBox, TakesLargeMasks) {
  // 509 * 65535 = 33357315 lies above 2^24, where floats skip odd numbers, and becomes 33357316.
  // 300 * 221 * 65535 and 70000 * 65535 exceed 2^32.
  for (RoiSize mask : {RoiSize{1, 509}, {300, 221}, {1, 70000}, {70000, 1}}) {
    const RoiSize size{3, 2};
    int32_t bytes = 0;
    ASSERT_EQ(ozriFilterBoxBorderGetBufferSize(size, mask, DataType16u, 1, &bytes), StatusOk);
    GuardedBlock buffer(bytes);
    const uint16_t white[] = {65535, 65535, 65535, 65535, 65535, 65535}, mixed[] = {65535, 3, 65000, 7, 60000, 5};
    uint16_t dst[6];
    float sums[6];
    ASSERT_EQ(ozriFilterBoxBorder_16u_C1R(white, 6, dst, 6, size, mask, BorderReplicate, nullptr, buffer.data()),
              StatusOk);
    for (uint16_t mean : dst) EXPECT_EQ(mean, 65535) << mask.width << 'x' << mask.height;
    // The buffer sized for the mean serves the plain sums as well. Steps are in bytes, hence 12
    // for three floats.
    ASSERT_EQ(ozriSumWindow_16u32f_C1R(mixed, 6, sums, 12, size, mask, BorderReplicate, nullptr, buffer.data()),
              StatusOk);
    Surrounded<uint16_t> image(size, 1, Reaches::of(mask), BorderReplicate, nullptr);
    int i = 0;
    image.fill([&] { return mixed[i++]; });
    for (i = 0; i < 6; ++i) EXPECT_EQ(sums[i], float(sumAround(image, mask, i % 3, i / 3, 0)));
  }
}

TEST(FilterBox, ReportsSizes) {
  auto size = [](RoiSize roi, RoiSize mask, DataType type, int channels) {
    int32_t size = -1;
    // An error takes the place of the size, so one comparison serves both kinds of case.
    const Status s = ozriSumWindowGetBufferSize(roi, mask, type, channels, &size);
    return s == StatusOk ? size : s;
  };
  EXPECT_EQ(size({10, 10}, {3, 3}, DataType8u, 1), 732);
  EXPECT_EQ(size({10, 10}, {3, 3}, DataType32f, 1), 848);
  EXPECT_EQ(size({3, 8}, {3, 5}, DataType8u, 1), 649);
  EXPECT_EQ(size({4, 4}, {2, 2}, DataType16u, 3), 836);
  EXPECT_EQ(size({1, 1}, {1, 1}, DataType8u, 1), 89);
  EXPECT_EQ(size({100, 100}, {5, 5}, DataType32f, 4), 46540);
  EXPECT_EQ(size({16000, 16000}, {16000, 16000}, DataType8u, 1), StatusSizeOverflow);
  // 46000 * 46000 = 2116000000 is still below 2^31.
  EXPECT_GT(size({46000, 46000}, {1, 1}, DataType8u, 1), 0);
  // The first three of these four calls have two faults: size comes before mask, mask before type,
  // type before channels.
  EXPECT_EQ(size({0, 1}, {0, 1}, DataType8u, 1), StatusSizeError);
  EXPECT_EQ(size({1, 1}, {0, 1}, DataType64f, 1), StatusMaskSizeError);
  EXPECT_EQ(size({1, 1}, {1, 1}, DataType64f, 2), StatusDataTypeError);
  EXPECT_EQ(size({1, 1}, {1, 1}, DataType8u, 2), StatusChannelCountError);
}

// Two wrong arguments at a time tell which check comes first.
TEST(FilterBox, ChecksInTheOrderOfTheForm) {
  const uint8_t a[8] = {};
  uint8_t b[8], buffer[512];
  auto call = [&](auto filter, const uint8_t* src, int step, RoiSize roi, RoiSize mask, int border) {
    return filter(src, step, b, 8, roi, mask, BorderType(border), nullptr, buffer);
  };
  // The same arguments get different answers: the one-channel filter looks at the border after
  // pointer, step, size and mask, the three-channel one before the pointer.
  const auto late = ozriFilterBoxBorder_8u_C1R, first = ozriFilterBoxBorder_8u_C3R;
  EXPECT_EQ(call(late, nullptr, 0, {1, 1}, {1, 1}, 7), StatusNullPointer);
  EXPECT_EQ(call(first, nullptr, 0, {1, 1}, {1, 1}, 7), StatusBorderError);
  EXPECT_EQ(call(late, a, 0, {0, 1}, {1, 1}, 1), StatusStepError);
  EXPECT_EQ(call(late, a, 8, {0, 1}, {0, 1}, 1), StatusSizeError);
  EXPECT_EQ(call(late, a, 8, {1, 1}, {0, 1}, 7), StatusMaskSizeError);
  for (auto filter : {late, first}) {
    for (int border : {0, 7, 0x12, 0xE0, 0x100, -1})
      EXPECT_EQ(call(filter, a, 8, {1, 1}, {1, 1}, border), StatusBorderError);
    // The pointer to the border value is null here: 0xF6 needs it, while the borders of the next
    // line do without.
    EXPECT_EQ(call(filter, a, 8, {1, 1}, {1, 1}, 0xF6), StatusNullPointer);
    for (int border : {1, 3, 0xF0}) EXPECT_EQ(call(filter, a, 8, {1, 1}, {1, 1}, border), StatusOk);
  }
}

}  // namespace
