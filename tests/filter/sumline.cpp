/*
 * Compares sums over one-dimensional windows, along rows or down columns, with sums added up pixel
 * by pixel in doubles. The macros build a Line for each function and call its check(), which runs
 * sizes, masks and anchors through the three-argument check(). The last test passes several wrong
 * arguments at once, so that the status tells which check comes first.
 */
#include <gtest/gtest.h>

#include "ozri.h"
#include "tests/filter/masks.h"

namespace {

template <class T> struct Line {
  const char* name;
  int channels;
  bool down;
  Status (*sum)(const T*, int32_t, float*, int32_t, RoiSize, int32_t, int32_t);

  void check(RoiSize size, int mask, int anchor) const {
    // The window spans -anchor to mask - 1 - anchor. With a mask of 5, anchor 0 reaches 4 pixels
    // ahead and none back, and anchor 4 the reverse.
    const Reaches reach = down ? Reaches{0, anchor, 0, mask - 1 - anchor} : Reaches{anchor, 0, mask - 1 - anchor, 0};
    for (const auto guard : {GuardedBlock::Behind, GuardedBlock::Before}) {
      Surrounded<T> src(size, channels, reach, BorderInMemory, nullptr, mask % 4, guard);
      src.fill(Values<T>(mask));
      GuardedImage<float> dst(size.width, size.height, channels, mask % 3),
          wanted(size.width, size.height, channels, mask % 3);
      for (int y = 0; y < size.height; ++y)
        for (int x = 0; x < size.width; ++x)
          for (int c = 0; c < channels; ++c) {
            // A 16-bit sum can reach 40000 * 65535 = 2,621,400,000, above INT32_MAX but exact in a
            // double. The one rounding is the conversion to float, and the results are compared
            // without tolerance.
            double total = 0;
            for (int k = -anchor; k < mask - anchor; ++k) total += src.at(x + (down ? 0 : k), y + (down ? k : 0), c);
            wanted.set(x, y, c, float(total));
          }
      ASSERT_EQ(sum(IMAGE(src), IMAGE(dst), size, mask, anchor), StatusOk);
      ASSERT_TRUE(dst.bytes() == wanted.bytes())
          << name << ' ' << size.width << 'x' << size.height << ", mask " << mask << ", anchor " << anchor;
    }
  }
  void check() const {
    for (RoiSize size : {RoiSize{1, 1}, {3, 2}, {5, 7}, {16, 1}, {23, 3}, {700, 2}})
      for (int mask : {1, 2, 3, 5, 8, 40})
        for (int anchor : {0, mask / 2, mask - 1}) check(size, mask, anchor);
    check({3, 2}, 40000, 5);  // sums beyond 32 bits
  }
};

#define CHECK(type, T, layout, channels)                                                                \
  Line<T>{"row " #type " " #layout, channels, false, ozriSumWindowRow_##type##32f_##layout##R}.check(); \
  Line<T>{"column " #type " " #layout, channels, true, ozriSumWindowColumn_##type##32f_##layout##R}.check();
#define LAYOUTS(type, T) CHECK(type, T, C1, 1) CHECK(type, T, C3, 3) CHECK(type, T, C4, 4)

TEST(SumLine, AddsUpRowsAndColumns){LAYOUTS(8u, uint8_t) LAYOUTS(16u, uint16_t) LAYOUTS(16s, int16_t)}

TEST(SumLine, ChecksInTheOrderOfTheForm) {
  const uint8_t a[4] = {};
  const int16_t s[4] = {};
  const uint16_t u[4] = {};
  float dst[4] = {9};
  EXPECT_EQ(ozriSumWindowRow_8u32f_C1R(nullptr, 1, dst, 4, {0, 1}, 0, 0), StatusNullPointer);
  EXPECT_EQ(ozriSumWindowRow_8u32f_C1R(a, 1, dst, 4, {1, 1}, 0, 1), StatusMaskSizeError);
  EXPECT_EQ(ozriSumWindowRow_8u32f_C1R(a, 1, dst, 4, {1, 1}, 1, 1), StatusAnchorError);
  // A height of 0 passes here, while the 16u form below reports a size error for it.
  EXPECT_EQ(ozriSumWindowRow_8u32f_C1R(a, 1, dst, 4, {1, 0}, 1, 0), StatusOk);
  EXPECT_EQ(ozriSumWindowRow_16u32f_C1R(nullptr, 1, dst, 4, {0, 1}, 0, 0), StatusNullPointer);
  EXPECT_EQ(ozriSumWindowRow_16u32f_C1R(u, 1, dst, 4, {1, 0}, 0, 0), StatusSizeError);
  EXPECT_EQ(ozriSumWindowColumn_16s32f_C1R(nullptr, 1, dst, 4, {0, 1}, 0, 0), StatusNullPointer);
  EXPECT_EQ(ozriSumWindowColumn_16s32f_C3R(nullptr, 1, dst, 4, {0, 1}, 0, 0), StatusSizeError);
  // A width of 0 passes and writes nothing, so dst[0] keeps its 9.
  EXPECT_EQ(ozriSumWindowColumn_16s32f_C4R(s, 1, dst, 4, {0, 1}, 1, 0), StatusOk);
  EXPECT_EQ(dst[0], 9);
}

}  // namespace
