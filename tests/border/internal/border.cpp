// What no exported function shows: coordinates as far out as they can be, and steps that lead upwards.
#include "border/border.h"

#include <gtest/gtest.h>

#include <cstring>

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
               {BorderConstant, {{9, 9, 9, 9, 9, 9}, {9, 4, 5, 6, 9, 9}, {9, 1, 2, 3, 9, 9}, {9, 9, 9, 9, 9, 9}}}};
  const uint8_t value = 9;
  for (const auto& c : cases) {
    // Both images upside down: the source's last row comes first, and the frame's lies highest in memory.
    uint8_t result[4][6];
    copyWithBorder(c.type, &value, Image(image + 3, -3), Image(result[3], -6), frame);
    for (int y = 0; y < 4; ++y) EXPECT_EQ(std::memcmp(result[3 - y], c.wanted[y], 6), 0) << c.type << ' ' << y;
  }
}

}  // namespace
