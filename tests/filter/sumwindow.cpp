/*
 * Checks sums over two-dimensional windows against sumAround, for integer and float pixels and
 * with alpha left alone in the AC4 forms. The macros turn a type and a layout into a MaskFilter
 * and a rule for the wanted value. A second test feeds one replicated pixel through huge masks,
 * where the sums can be worked out by hand.
 */
#include <gtest/gtest.h>

#include "ozri.h"
#include "tests/filter/masks.h"
#include "tests/rig/surrounded.h"
#include "tests/rig/trapping.h"

namespace {

#define CHECK(type, to, T, Dst, layout, channels, written)                              \
  MaskFilter<T, Dst>{#type " " #layout, channels, written, ozriSumWindowGetBufferSize,  \
                     ozriSumWindow_##type##to##_##layout##R}                            \
      .check(false, [](const Surrounded<T>& image, RoiSize mask, int x, int y, int c) { \
        return Dst(sumAround(image, mask, x, y, c));                                    \
      });
#define LAYOUTS(type, to, T, Dst)   \
  CHECK(type, to, T, Dst, C1, 1, 1) \
  CHECK(type, to, T, Dst, C3, 3, 3) CHECK(type, to, T, Dst, C4, 4, 4) CHECK(type, to, T, Dst, AC4, 4, 3)

TEST(SumWindow, OfIntegers){LAYOUTS(8u, 32s, uint8_t, int32_t) LAYOUTS(16u, 32f, uint16_t, float)
                                LAYOUTS(16s, 32f, int16_t, float)}

TEST(SumWindow, OfFloats){LAYOUTS(32f, , float, float)}

// Sums that need doubles, of an image narrower than vectors are.
TEST(SumWindow, TrapsNothing) {
  const auto sum = [](auto filter, auto pixel, DataType type, RoiSize mask, auto found) {
    int32_t bytes = 0;
    EXPECT_EQ(ozriSumWindowGetBufferSize({1, 1}, mask, type, 1, &bytes), StatusOk);
    // Words of 8 bytes align the buffer, and the added one covers the remainder of the division.
    std::vector<uint64_t> buffer(bytes / 8 + 1);
    EXPECT_EQ(trapping([&] {
                return filter(&pixel, sizeof pixel, &found, sizeof found, {1, 1}, mask, BorderReplicate, nullptr,
                              buffer.data());
              }),
              StatusOk);
    return found;
  };
  EXPECT_EQ(sum(ozriSumWindow_8u32s_C1R, uint8_t(200), DataType8u, {2100, 2000}, 0), 840000000);
  // 200 * 4000 * 3000 is 2,400,000,000, above INT32_MAX, so the sum saturates instead of wrapping.
  // The mask before it gives 840,000,000, which fits.
  EXPECT_EQ(sum(ozriSumWindow_8u32s_C1R, uint8_t(200), DataType8u, {4000, 3000}, 0), INT32_MAX);
  EXPECT_EQ(sum(ozriSumWindow_16u32f_C1R, uint16_t(40000), DataType16u, {1, 20000}, 0.f), 8e8f);
  // The same sum of 8e8, divided by the 20000 pixels, gives the pixel back.
  EXPECT_EQ(sum(ozriFilterBoxBorder_16u_C1R, uint16_t(40000), DataType16u, {1, 20000}, uint16_t(0)), 40000);
}

}  // namespace
