// Rows for functions that compute in a type of their own.
#include "convert/rows.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numeric>
#include <vector>

using namespace ozri;

namespace {

TEST(ConvertVector, FloatsBecomeIntegersWhereTheyStand) {
  std::vector<float> row(100);
  std::iota(row.begin(), row.end(), 0.5f);
  row[40] = NAN;
  row[41] = -NAN;
  row[42] = 1e30f;
  int16_t* results = reinterpret_cast<int16_t*>(row.data());
  convertVector(row.data(), results, row.size(), 0);
  for (int i = 0; i < 100; ++i) {
    const int even = (i + 1) / 2 * 2;
    ASSERT_EQ(loadOne<int16_t>(results + i), i == 40 ? 0 : i == 41 ? -32768 : i == 42 ? 32767 : even) << i;
  }
}

TEST(ConvertVector, IntegersBecomeFloats) {
  const std::vector<uint16_t> row{0, 1, 32768, 65535};
  std::vector<float> results(4);
  convertVector(row.data(), results.data(), row.size());
  convertVector(row.data() + 1, results.data(), 0);  // as where a part of a row turns out to be empty
  EXPECT_EQ(results, (std::vector<float>{0, 1, 32768, 65535}));
}

}  // namespace
