// What filters use and no exported function shows: any step, and pixels of 24 bytes.
#include "border/border.h"

#include <gtest/gtest.h>

#include "tests/rig/guarded.h"

namespace {

using namespace ozri;

static_assert(Mirror::inside(-2147483647, 2147483647) == 2147483645 && Wrap::inside(-1, 3) == 2);

TEST(CopyWithBorder, TakesAnyStep) {
  const uint8_t image[] = {1, 2, 3, 4, 5, 6};
  const Frame frame{{3, 2}, {6, 4}, 1, 1};
  struct {
    BorderType type;
    uint8_t wanted[4][6];
  } cases[] = {{BorderReplicate, {{4, 4, 5, 6, 6, 6}, {4, 4, 5, 6, 6, 6}, {1, 1, 2, 3, 3, 3}, {1, 1, 2, 3, 3, 3}}},
               {BorderMirror, {{2, 1, 2, 3, 2, 1}, {5, 4, 5, 6, 5, 4}, {2, 1, 2, 3, 2, 1}, {5, 4, 5, 6, 5, 4}}},
               {BorderConstant, {{9, 9, 9, 9, 9, 9}, {9, 4, 5, 6, 9, 9}, {9, 1, 2, 3, 9, 9}, {9, 9, 9, 9, 9, 9}}}};
  const uint8_t value = 9;
  for (const auto& c : cases) {
    // Both images upside down: the source's last row comes first, and the frame's lies highest in memory.
    uint8_t result[4][6];
    copyWithBorder(c.type | BorderInMemoryTop, &value, Image(image + 3, -3), Image(result[3], -6), frame);
    for (int y = 0; y < 4; ++y) EXPECT_EQ(std::memcmp(result[3 - y], c.wanted[y], 6), 0) << c.type << ' ' << y;
  }
}

TEST(CopyWithBorder, MovesThreeDoubles) {
  const double value[] = {1, 2, 3};
  for (BorderType type : {BorderReplicate, BorderMirror, BorderConstant}) {
    GuardedImage<double> src(20, 1, 3), dst(60, 1, 3);
    src.fill(Values<double>(1));
    copyWithBorder(type, value, pixels<3>(src.data(), src.step), pixels<3>(dst.data(), dst.step),
                   {{20, 1}, {60, 1}, 0, 25});
    for (int x = 0; x < 60; ++x) {
      const int k = x - 25, stands = type == BorderMirror ? Mirror::inside(k, 20) : Replicate::inside(k, 20);
      for (int c = 0; c < 3; ++c)
        EXPECT_EQ(dst.get(x, 0, c), type == BorderConstant && stands != k ? value[c] : src.get(stands, 0, c))
            << type << ' ' << x;
    }
  }
}

}  // namespace
