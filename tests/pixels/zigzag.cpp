/*
 * Checks that the zigzag order of an 8x8 block follows its diagonals, and that the inverse
 * restores it.
 */
#include <gtest/gtest.h>

#include <cstring>

#include "ozri.h"

namespace {

TEST(Zigzag, WalksAlongTheDiagonals) {
  int16_t natural[64], ordered[64], restored[64];
  for (int i = 0; i < 64; ++i) natural[i] = static_cast<int16_t>(i);
  ASSERT_EQ(ozriZigzagFwd8x8_16s_C1(natural, ordered), StatusOk);
  int i = 0;
  for (int diagonal = 0; diagonal < 15; ++diagonal)
    for (int k = 0; k <= diagonal; ++k) {
      // Odd diagonals run downwards, even ones upwards: diagonal 1 gives 1, 8 and diagonal 2 gives
      // 16, 9, 2.
      const int row = diagonal % 2 ? k : diagonal - k, column = diagonal - row;
      if (row > 7 || column > 7) continue;
      EXPECT_EQ(ordered[i++], 8 * row + column);
    }
  ASSERT_EQ(ozriZigzagInv8x8_16s_C1(ordered, restored), StatusOk);
  EXPECT_EQ(std::memcmp(restored, natural, sizeof natural), 0);
  EXPECT_EQ(ozriZigzagFwd8x8_16s_C1(nullptr, ordered), StatusNullPointer);
  EXPECT_EQ(ozriZigzagInv8x8_16s_C1(ordered, nullptr), StatusNullPointer);
}

}  // namespace
