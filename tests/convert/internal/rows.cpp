#include "convert/rows.h"

#include <gtest/gtest.h>

using namespace ozri;

namespace {

// As where a part of a row turns out to be empty.
TEST(ConvertVector, LeavesAllWhereThereIsNothing) {
  const uint16_t row = 1;
  float result = 7;
  convertVector(&row, &result, 0);
  EXPECT_EQ(result, 7);
}

}  // namespace
