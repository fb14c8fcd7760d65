/*
 * Converts rows of single bits to gray values and back and compares both results pixel by pixel.
 * Rows start at each bit of a byte, and the way back must leave the bits around a row as they
 * were. The rest covers NaN and the order of the argument checks.
 */
#include <gtest/gtest.h>

#include "ozri.h"
#include "tests/rig/guarded.h"

namespace {

bool bitAt(const GuardedImage<uint8_t>& image, int offset, int x, int y) {
  return image.get((offset + x) / 8, y) >> (offset + x) % 8 & 1;
}

// There and back, for rows that begin and end at every bit: bytes that hold no pixel lie next to unmapped memory.
template <class T, class ToGray, class ToBits> void check(ToGray toGray, ToBits toBits, T value0, T value1) {
  unsigned seed = 0;
  for (int width : {1, 2, 5, 8, 13, 16, 17, 24, 31, 32, 50})
    for (int offset = 0; offset < 8; ++offset)
      for (auto guard : {GuardedBlock::Behind, GuardedBlock::Before}) {
        const int height = 2, bytes = (offset + width + 7) / 8;
        GuardedImage<uint8_t> bits(bytes, height, 1, 0, guard), back(bytes, height, 1, 0, guard);
        GuardedImage<T> gray(width, height, 1, 1, guard);
        bits.fill(Values<uint8_t>(++seed));
        const RoiSize size{width, height};
        // The extra 8 must make no difference: the wanted bits are looked up at the plain offset,
        // so only its remainder by 8 may count.
        ASSERT_EQ(toGray(bits.data(), bits.step, offset + 8, gray.data(), gray.step, size, value0, value1), StatusOk);
        for (int y = 0; y < height; ++y)
          for (int x = 0; x < width; ++x)
            ASSERT_EQ(gray.get(x, y), bitAt(bits, offset, x, y) ? value1 : value0) << x << " of " << width;

        const auto before = back.bytes();
        // value0 is the threshold here: a pixel equal to it becomes 0, the larger value1 becomes
        // 1.
        ASSERT_EQ(toBits(gray.data(), gray.step, back.data(), back.step, offset + 8, size, value0), StatusOk);
        for (int y = 0; y < height; ++y)
          for (int x = -offset; x < bytes * 8 - offset; ++x) {
            const bool inside = x >= 0 && x < width, old = before[y * bytes + (offset + x) / 8] >> (offset + x) % 8 & 1;
            ASSERT_EQ(bitAt(back, offset, x, y), inside ? bitAt(bits, offset, x, y) : old) << x << " of " << width;
          }
      }
}

TEST(Bits, AreOneOfTwoValuesAndBack) {
  // The integer pairs sit on both sides of where the top bit changes, so 127 and 128 compared as
  // signed bytes would come out reversed.
  check<uint8_t>(ozriBinToGray_1u8u_C1R, ozriGrayToBin_8u1u_C1R, 127, 128);
  check<int16_t>(ozriBinToGray_1u16s_C1R, ozriGrayToBin_16s1u_C1R, -1, 0);
  check<uint16_t>(ozriBinToGray_1u16u_C1R, ozriGrayToBin_16u1u_C1R, 0x7FFF, 0x8000);
  check<float>(ozriBinToGray_1u32f_C1R, ozriGrayToBin_32f1u_C1R, -0.5f, 0.25f);
}

TEST(Bits, OfNaNAre0) {
  const float pixels[] = {std::numeric_limits<float>::quiet_NaN(), 1};
  uint8_t bits = 0xFF;
  EXPECT_EQ(ozriGrayToBin_32f1u_C1R(pixels, 8, &bits, 1, 0, {2, 1}, 0), StatusOk);
  // NaN clears bit 0, the 1 sets bit 1, and the six bits behind the row stay set.
  EXPECT_EQ(bits, 0xFE);
}

TEST(Bits, ChecksInOrder) {
  uint8_t a[2] = {}, b[2] = {};
  EXPECT_EQ(ozriBinToGray_1u8u_C1R(a, 0, 0, nullptr, 1, {0, 1}, 1, 2), StatusNullPointer);
  EXPECT_EQ(ozriBinToGray_1u8u_C1R(a, 0, -1, b, 1, {0, 1}, 1, 2), StatusSizeError);
  // This way reports the step before a negative offset; the other way, above, reports the size
  // before the step.
  EXPECT_EQ(ozriGrayToBin_8u1u_C1R(a, 1, b, 0, -1, {1, 1}, 0), StatusStepError);
  EXPECT_EQ(ozriGrayToBin_8u1u_C1R(a, 1, b, 1, -1, {1, 1}, 0), StatusSizeError);
  EXPECT_EQ(b[0], 0);
}

}  // namespace
