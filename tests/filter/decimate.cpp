#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

#include "ozri.h"
#include "tests/rig/surrounded.h"

namespace {

// As long as the taps themselves: where each set begins, and what it holds.
struct Taps {
  int first;
  std::vector<int> tap;
};
struct Fraction {
  int from, behind;
  std::vector<Taps> sets;
};  // `behind` is what the last group reads beyond itself
const Fraction fractions[] = {
    {2, 4, {{-4, {2, -6, -15, 33, 114, 114, 33, -15, -6, 2}}}},
    {5,
     3,
     {{-4, {1, -2, -18, 49, 151, 92, -10, -9, 2}},
      {-2, {2, -9, -10, 92, 151, 49, -18, -2, 1}},
      {0, {1, -16, 13, 130, 130, 13, -16, 1}}}},
    {3, 3, {{-3, {2, -18, 27, 163, 102, -16, -5, 1}}, {-2, {1, -5, -16, 102, 163, 27, -18, 2}}}},
    {10,
     3,
     {{-3, {3, -17, 25, 171, 94, -20, -1, 1}},
      {-2, {1, -5, -15, 119, 160, 7, -13, 2}},
      {0, {2, -21, 46, 180, 70, -22, 1}},
      {1, {2, -9, -6, 141, 141, -6, -9, 2}},
      {3, {1, -22, 70, 180, 46, -21, 2}},
      {4, {2, -13, 7, 160, 119, -15, -5, 1}},
      {5, {1, -1, -20, 94, 171, 25, -17, 3}}}},
    {4,
     3,
     {{-3, {2, -15, 22, 187, 81, -23, 2}},
      {-2, {1, -4, -14, 145, 145, -14, -4, 1}},
      {0, {2, -23, 81, 187, 22, -15, 2}}}}};

TEST(DecimateFilter, WeighsTheTapsOfEachFraction) {
  for (int f = 0; f < 5; ++f)
    for (int length : {1, 3, 11, 40, 357})
      for (int other : {1, 7, 16, 35}) {
        const Fraction& fraction = fractions[f];
        const int groups = length / fraction.from, results = groups * int(fraction.sets.size());
        const int before = -fraction.sets[0].first,
                  behind = std::max(0, groups * fraction.from + fraction.behind - length);
        for (bool alongRow : {false, true}) {
          const RoiSize size = alongRow ? RoiSize{length, other} : RoiSize{other, length};
          const Reaches reach = alongRow ? Reaches{before, 0, behind, 0} : Reaches{0, before, 0, behind};
          Surrounded<uint8_t> src(size, 1, reach, BorderInMemory, nullptr, 1);
          src.fill(Values<uint8_t>(length + f));
          GuardedImage<uint8_t> dst(std::max(1, alongRow ? results : other), std::max(1, alongRow ? other : results));
          const auto decimate = alongRow ? ozriDecimateFilterRow_8u_C1R : ozriDecimateFilterColumn_8u_C1R;
          ASSERT_EQ(decimate(src.data(), src.step, size, IMAGE(dst), DecimateFraction(f)), StatusOk);
          for (int i = 0; i < results; ++i)
            for (int k = 0; k < other; ++k) {
              const int group = i / int(fraction.sets.size());
              const Taps& taps = fraction.sets[i % fraction.sets.size()];
              int sum = 128;
              for (size_t t = 0; t < taps.tap.size(); ++t) {
                const int at = group * fraction.from + taps.first + int(t);
                sum += taps.tap[t] * (alongRow ? src.at(at, k) : src.at(k, at));
              }
              ASSERT_EQ(alongRow ? dst.get(i, k) : dst.get(k, i), std::clamp(sum >> 8, 0, 255))
                  << f << ' ' << i << ' ' << k;
            }
        }
      }
}

TEST(DecimateFilter, ChecksInItsOrder) {
  uint8_t image[20] = {};
  const DecimateFraction none = DecimateFraction(5);
  for (auto decimate : {ozriDecimateFilterRow_8u_C1R, ozriDecimateFilterColumn_8u_C1R}) {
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
            auto at = [&](int row) {
              while (row < 0) row += 2;
              while (row >= height) row -= 2;
              return int(src.get(x, row));
            };
            int expected = at(y);
            if (y % 2) {
              const int detail = 8 * at(y) - 4 * at(y - 2) - 4 * at(y + 2), above = at(y - 1), below = at(y + 1);
              expected = (at(y - 3) + 7 * above + 7 * below + at(y + 3) + detail + 8) >> 4;
              if (std::abs(detail) < threshold)
                expected = std::clamp(expected, std::min(above, below), std::max(above, below));
              expected = std::clamp(expected, 0, 255);
            }
            ASSERT_EQ(dst.get(x, y), expected) << x << ' ' << y << ' ' << threshold;
          }
      }
  uint8_t image[72];
  EXPECT_EQ(ozriDeinterlaceFilterCAVT_8u_C1R(image, 1, nullptr, 1, 0, {0, 8}), StatusNullPointer);
  for (RoiSize size : {RoiSize{0, 8}, {1, 9}, {1, 6}})
    EXPECT_EQ(ozriDeinterlaceFilterCAVT_8u_C1R(image, 1, image, 1, 0, size), StatusSizeError);
}

}  // namespace
