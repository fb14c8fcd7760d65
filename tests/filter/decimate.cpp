/*
 * Tests shrinking images by fixed fractions, along rows or down columns, and rebuilding the odd
 * rows of interlaced images. The table of fractions drives two tests: one holds the filters to
 * stored results, the other to themselves, comparing a long image with its groups filtered one at
 * a time. A further test passes several wrong arguments at once to fix which check comes first.
 * The deinterlacing test works out its expected pixels with a plain formula, for several
 * thresholds.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

#include "ozri.h"
#include "tests/rig/surrounded.h"

namespace {

// A group of pixels gives fewer, and sees some before it and behind it. Of two rows of twenty pixels, the results.
const struct Fraction {
  // The position in the table is also the number cast to DecimateFraction, so the entries must
  // stay in this order. Twenty pixels hold 20 / from whole groups: 2 to 1 gives 10 results, while
  // 3 to 2 has 6 groups, 12 results and 2 pixels left over.
  int from, to, before, behind;
  std::vector<int> grey, blackAndWhite;
} fractions[] = {
    {2, 1, 4, 4, {216, 175, 210, 234, 147, 134, 79, 132, 166, 91}, {29, 0, 27, 140, 128, 121, 195, 147, 255, 233}},
    {5,
     3,
     4,
     3,
     {212, 191, 181, 224, 233, 143, 133, 112, 61, 188, 141, 85},
     {48, 0, 0, 83, 138, 128, 115, 190, 141, 205, 255, 255}},
    {3,
     2,
     3,
     3,
     {213, 198, 169, 214, 254, 166, 138, 133, 92, 68, 198, 150},
     {29, 0, 0, 29, 147, 128, 127, 106, 242, 98, 228, 255}},
    {10,
     7,
     3,
     3,
     {210, 208, 158, 217, 244, 196, 144, 126, 126, 58, 120, 223, 80, 107},
     {28, 0, 1, 0, 158, 121, 121, 132, 154, 206, 113, 255, 255, 247}},
    {4,
     3,
     3,
     3,
     {208, 219, 145, 222, 215, 250, 140, 137, 137, 94, 61, 154, 215, 66, 111},
     {24, 0, 2, 0, 140, 105, 148, 128, 90, 254, 115, 174, 255, 255, 248}}};

TEST(DecimateFilter, KnownRows) {
  // With the four pixels before them, and five behind them.
  const std::vector<uint8_t> grey{223, 135, 159, 171, 200, 229, 198, 120, 254, 179, 253, 253, 108, 188, 87,
                                  165, 94,  66,  77,  164, 241, 105, 55,  124, 182, 103, 173, 167, 143};
  const std::vector<uint8_t> blackAndWhite{255, 255, 0,   255, 0,   0,   0,   0,   0,   0, 255, 0,   255, 0, 255,
                                           0,   255, 255, 0,   255, 255, 255, 255, 255, 0, 0,   255, 0,   0};
  for (int f = 0; f < 5; ++f)
    for (const auto& [row, expected] :
         {std::pair(&grey, &fractions[f].grey), {&blackAndWhite, &fractions[f].blackAndWhite}}) {
      // The number of stored results sets the length of both outputs; down copies across while
      // that is still zeros.
      std::vector<uint8_t> across(expected->size()), down(across);
      ASSERT_EQ(ozriDecimateFilterRow_8u_C1R(row->data() + 4, 29, {20, 1}, across.data(), 20, DecimateFraction(f)),
                StatusOk);
      // The same bytes serve as a column: with a step of 1 the pixel below is the next byte.
      ASSERT_EQ(ozriDecimateFilterColumn_8u_C1R(row->data() + 4, 1, {1, 20}, down.data(), 1, DecimateFraction(f)),
                StatusOk);
      EXPECT_EQ(std::vector<int>(across.begin(), across.end()), *expected) << f;
      EXPECT_EQ(down, across) << f;
    }
}

// Wherever it lies, a group gives what it gives by itself, and is all that is read.
TEST(DecimateFilter, AnySize) {
  for (int f = 0; f < 5; ++f)
    for (int length : {1, 3, 11, 40, 357})
      for (int other : {1, 7, 16, 35})
        for (bool alongRow : {false, true}) {
          const auto& [from, to, before, behind, grey, blackAndWhite] = fractions[f];
          // Pixels left after the last whole group stand in for some of those behind it. For 2 to
          // 1 and a length of 11, 5 groups leave 1 pixel, so 3 of the 4 behind lie outside the
          // region.
          const int groups = length / from, left = length - groups * from, beyond = std::max(0, behind - left);
          const RoiSize size = alongRow ? RoiSize{length, other} : RoiSize{other, length};
          const Reaches reach = alongRow ? Reaches{before, 0, beyond, 0} : Reaches{0, before, 0, beyond};
          Surrounded<uint8_t> src(size, 1, reach, BorderInMemory, nullptr, 1);
          src.fill(Values<uint8_t>(length + f));
          // With a length of 1 there is no whole group, and the call must still succeed; the image
          // for the results then keeps a size of 1.
          const int results = std::max(1, groups * to);
          GuardedImage<uint8_t> dst(alongRow ? results : other, alongRow ? other : results);
          const auto decimate = alongRow ? ozriDecimateFilterRow_8u_C1R : ozriDecimateFilterColumn_8u_C1R;
          ASSERT_EQ(decimate(src.data(), src.step, size, IMAGE(dst), DecimateFraction(f)), StatusOk);
          for (int group = 0; group < groups; ++group)
            for (int k = 0; k < other; ++k) {
              const RoiSize one = alongRow ? RoiSize{from, 1} : RoiSize{1, from};
              const uint8_t* const first =
                  src.data() + (alongRow ? group * from + k * src.step : group * from * src.step + k);
              // The largest number of results a group gives in the table is 7.
              uint8_t expected[7];
              // The single group is filtered where it lies, so its neighbours are the same pixels
              // that the long call saw.
              ASSERT_EQ(decimate(first, src.step, one, expected, alongRow ? 7 : 1, DecimateFraction(f)), StatusOk);
              for (int i = 0; i < to; ++i)
                ASSERT_EQ(alongRow ? dst.get(group * to + i, k) : dst.get(k, group * to + i), expected[i])
                    << f << ' ' << length << ' ' << other << ' ' << group << ' ' << k;
            }
          if (!alongRow) continue;
          // This call writes over src, so it has to come after the comparisons above, which still
          // need the original pixels. dst then serves as the reference.
          ASSERT_EQ(decimate(src.data(), src.step, size, src.data(), src.step, DecimateFraction(f)), StatusOk);
          for (int y = 0; y < other; ++y)
            for (int x = 0; x < groups * to; ++x)
              ASSERT_EQ(src.at(x, y), dst.get(x, y)) << "in place " << f << ' ' << length << ' ' << other;
        }
}

TEST(DecimateFilter, ChecksInItsOrder) {
  uint8_t image[20] = {};
  // One past the five fractions of the table.
  const DecimateFraction none = DecimateFraction(5);
  for (auto decimate : {ozriDecimateFilterRow_8u_C1R, ozriDecimateFilterColumn_8u_C1R}) {
    // From call to call one more argument is mended: pointer, step, width. What is still wrong
    // shows which check comes next, the fraction being last.
    EXPECT_EQ(decimate(nullptr, 0, {0, 1}, image, 1, none), StatusNullPointer);
    EXPECT_EQ(decimate(image, 0, {0, 1}, image, 1, none), StatusStepError);
    EXPECT_EQ(decimate(image, 1, {0, 1}, image, 1, none), StatusSizeError);
    EXPECT_EQ(decimate(image, 1, {1, 1}, image, 1, none), StatusDecimateFractionError);
  }
}

// Odd rows from those around them, with rows outside led back to the nearest of their field.
TEST(DeinterlaceFilterCAVT, RebuildsOddRows) {
  for (int width : {1, 15, 16, 37})
    for (int height : {8, 10, 16})
      for (int threshold : {0, 300, 65535}) {
        GuardedImage<uint8_t> src(width, height, 1, 1), dst(width, height, 1, 2);
        src.fill(Values<uint8_t>(width + threshold));
        ASSERT_EQ(ozriDeinterlaceFilterCAVT_8u_C1R(IMAGE(src), IMAGE(dst), uint16_t(threshold), {width, height}),
                  StatusOk);
        for (int y = 0; y < height; ++y)
          for (int x = 0; x < width; ++x) {
            // Moves in steps of 2, so a row outside keeps its parity: with 8 rows, row 10 becomes
            // 6 and row -1 becomes 1.
            auto at = [&](int row) {
              while (row < 0) row += 2;
              while (row >= height) row -= 2;
              return int(src.get(x, row));
            };
            int expected = at(y);
            if (y % 2) {
              // detail weighs the row against the nearest ones of its own field, with weights that
              // add up to 0. Its size is at most 8 * 255 = 2040, so a threshold of 65535 holds the
              // result between above and below in all cases, and 0 in none.
              const int detail = 8 * at(y) - 4 * at(y - 2) - 4 * at(y + 2), above = at(y - 1), below = at(y + 1);
              // The weights 1, 7, 7 and 1 add up to 16, and the 8 rounds before the shift. With
              // 255 at y and 0 around it, detail is 2040 and the result 2048 >> 4 = 128, or 0
              // where the threshold applies.
              expected = (at(y - 3) + 7 * above + 7 * below + at(y + 3) + detail + 8) >> 4;
              if (std::abs(detail) < threshold)
                expected = std::clamp(expected, std::min(above, below), std::max(above, below));
              // Where the threshold did not apply, detail can push the result below 0 or above
              // 255.
              expected = std::clamp(expected, 0, 255);
            }
            ASSERT_EQ(dst.get(x, y), expected) << x << ' ' << y << ' ' << threshold;
          }
      }
  uint8_t image[72];
  // The empty width would be an error too, so this shows the pointer to be checked before the
  // size.
  EXPECT_EQ(ozriDeinterlaceFilterCAVT_8u_C1R(image, 1, nullptr, 1, 0, {0, 8}), StatusNullPointer);
  // An empty width, an odd height and a height of 6 are refused; the loop above shows that 8 and
  // 10 are accepted.
  for (RoiSize size : {RoiSize{0, 8}, {1, 9}, {1, 6}})
    EXPECT_EQ(ozriDeinterlaceFilterCAVT_8u_C1R(image, 1, image, 1, 0, size), StatusSizeError);
}

}  // namespace
