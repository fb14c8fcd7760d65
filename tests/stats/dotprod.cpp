/*
 * Compares sums of products with sums that plain loops or a few known numbers give: those of two
 * images, one for each channel, and those of several rows with a weight for each row. check() and
 * checkRows() serve the various element types and fill guarded images from fixed seeds, so a
 * failure comes back in the next run. Sums are compared exactly, which makes the order of the
 * additions part of what is expected.
 */
#include <numeric>

#include "tests/pointwise/reference.h"

namespace {

// Products of random images against exact sums, for every layout, width and address.
template <class T, class Call> void check(const char* what, Layout layout, Call call) {
  unsigned seed = 1;
  for (int width : widths)
    for (int padding : {0, 5}) {
      // With 5 bytes of padding, rows of larger elements begin at odd addresses too.
      GuardedImage<T> a(width, 3, layout.channels, padding), b(width, 3, layout.channels, padding);
      // Floats are multiples of 1/16 up to 250 here, so their products add up in a double without
      // rounding, in whatever order.
      a.fill(Summable<T>(++seed));
      b.fill(Summable<T>(++seed));
      // The 7 shows which sums were left alone: AC4 must write three and keep the fourth.
      double wanted[4] = {}, sums[4] = {7, 7, 7, 7};
      for (int y = 0; y < 3; ++y)
        for (int x = 0; x < width; ++x)
          for (int c = 0; c < layout.written; ++c) wanted[c] += double(a.get(x, y, c)) * double(b.get(x, y, c));
      ASSERT_EQ(call(a, b, RoiSize{width, 3}, sums), StatusOk) << what;
      for (int c = 0; c < 4; ++c) ASSERT_EQ(sums[c], c < layout.written ? wanted[c] : 7) << what << " width " << width;
    }
}

TEST(DotProd, AddsUpEveryChannel) {
// The names are pasted together: 8u and AC4 call ozriDotProd_8u64f_AC4R. __VA_OPT__ adds the comma
// only where a hint follows.
#define CHECK(type, T, layout, ...)                                                                        \
  check<T>(#type " " #layout, layout_##layout, [](auto& a, auto& b, RoiSize size, double* sums) {          \
    return ozriDotProd_##type##64f_##layout##R(IMAGE(a), IMAGE(b), size, sums __VA_OPT__(, ) __VA_ARGS__); \
  });
#define CHECK_LAYOUTS(type, T, ...) \
  CHECK(type, T, C1, __VA_ARGS__)   \
  CHECK(type, T, C3, __VA_ARGS__) CHECK(type, T, C4, __VA_ARGS__) CHECK(type, T, AC4, __VA_ARGS__)
  CHECK_LAYOUTS(8u, uint8_t)
  CHECK_LAYOUTS(16u, uint16_t)
  CHECK_LAYOUTS(16s, int16_t)
  CHECK_LAYOUTS(32u, uint32_t)
  CHECK_LAYOUTS(32s, int32_t)
  CHECK_LAYOUTS(32f, float, HintNone)
}

// Large sums are rounded after every addition, in the order of the pixels, even where they are whole numbers.
TEST(DotProd, AddsInTheOrderOfThePixels) {
  // One running sum would lose the first 1 beside 1e16 and end at 1. Two sums give 1e16 - 1e16 = 0
  // and 1 + 1 = 2.
  const float a[] = {1e16f, 1, -1e16f, 1}, ones[] = {1, 1, 1, 1};
  double sum;
  ASSERT_EQ(ozriDotProd_32f64f_C1R(a, 16, ones, 16, {4, 1}, &sum, HintFast), StatusOk);
  EXPECT_EQ(sum, 2);  // every second element has a sum of its own

  // Rows that begin one element after the other, of large numbers first: from 2^53 on, ones get lost.
  const int width = 2048, height = 1300;
  std::vector<uint16_t> row(width + height, 1);
  // A full row adds about 2^43, so the sum passes 2^53 near row 1024, when ones have already come
  // in from the right.
  std::fill_n(row.begin(), width + 1000, 65535);
  double wanted = 0;
  int64_t exact = 0;
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      exact += int64_t(row[y + x]) * row[y + x];
      wanted += double(row[y + x]) * row[y + x];
    }
  // Without a rounding error in the data, any order of adding would pass.
  ASSERT_NE(wanted, exact);
  ASSERT_EQ(ozriDotProd_16u64f_C1R(row.data(), 2, row.data(), 2, {width, height}, &sum), StatusOk);
  EXPECT_EQ(sum, wanted);
}

TEST(DotProd, HoldsWideRowsOfBytes) {
  const std::vector<uint8_t> white(70000, 255);
  double sum;
  ASSERT_EQ(ozriDotProd_8u64f_C1R(white.data(), 1, white.data(), 1, {70000, 1}, &sum), StatusOk);
  // That is 4551750000, more than 32 bits hold.
  EXPECT_EQ(sum, 65025.0 * 70000);
}

TEST(DotProd, RefusesStepsOfZeroOnly) {
  const uint8_t image[] = {1, 2, 3, 4};
  double sum = 7;
  EXPECT_EQ(ozriDotProd_8u64f_C1R(image, 1, image, 1, {0, 1}, nullptr), StatusNullPointer);
  EXPECT_EQ(ozriDotProd_8u64f_C1R(image, 0, image, 1, {1, 1}, &sum), StatusSizeError);
  EXPECT_EQ(sum, 7);
  // The first image is read upwards: 3, 4 and then 1, 2.
  EXPECT_EQ(ozriDotProd_8u64f_C1R(image + 2, -2, image, 2, {2, 2}, &sum), StatusOk);
  EXPECT_EQ(sum, 3 * 1 + 4 * 2 + 1 * 3 + 2 * 4);
}

// What a row of the sum adds, in the order of the rows: (a + b) + c, then three more at a time, then one by one.
template <class T, class Function> void checkRows(Function function) {
  for (int width : widths)
    for (int len = 1; len <= 7; ++len) {
      std::vector<GuardedImage<T>> images;
      std::vector<const T*> rows;
      std::vector<T> weights;
      for (int i = 0; i < len; ++i) {
        images.emplace_back(width, 1).fill(Values<T>(i + 1));
        // The pointer stays valid when the vector grows, since a moved block hands on its pages
        // and the pixels stay in place.
        rows.push_back(images[i].data());
        // Thirds, fifths and the like are inexact, so another order of adding shows in the last
        // bits.
        weights.push_back(T(1) / T(3 + i));
      }
      GuardedImage<T> sum(width, 1);
      ASSERT_EQ(function(rows.data(), weights.data(), len, sum.data(), width), StatusOk);
      for (int x = 0; x < width; ++x) {
        auto part = [&](int i) { return images[i].get(x, 0) * weights[i]; };
        T wanted = len < 3 ? part(0) : part(0) + part(1) + part(2);
        int i = len < 3 ? 1 : 3;
        // Seven rows add up as (0 + 1 + 2) + (3 + 4 + 5) + 6, five as (0 + 1 + 2) + 3 + 4.
        for (; i + 3 <= len; i += 3) wanted += part(i) + part(i + 1) + part(i + 2);
        for (; i < len; ++i) wanted += part(i);
        ASSERT_EQ(sum.get(x, 0), wanted) << "row " << len << ", column " << x;
      }
    }
}

TEST(DotProdCol, AddsUpRowsInOrder) {
  checkRows<float>(ozriDotProdCol_32f_L2);
  checkRows<double>(ozriDotProdCol_64f_L2);
}

TEST(DotProdCol, CopiesAndClearsForTheWeightsOneAndZero) {
  // NaN times 0 is NaN, so a sum of 0 proves that the row wasn't multiplied. The null row matters
  // to the call with three rows.
  const float nan = std::numeric_limits<float>::quiet_NaN(), row[] = {nan, 2}, *rows[] = {row, row, nullptr};
  float weights[] = {0, 1, 1}, sum[2] = {7, 7};
  EXPECT_EQ(ozriDotProdCol_32f_L2(rows, weights, 1, sum, 2), StatusOk);
  EXPECT_TRUE(sum[0] == 0 && sum[1] == 0);
  EXPECT_EQ(ozriDotProdCol_32f_L2(rows, weights + 1, 1, sum, 2), StatusOk);
  EXPECT_TRUE(std::isnan(sum[0]) && sum[1] == 2);
  EXPECT_EQ(ozriDotProdCol_32f_L2(rows, weights, 3, sum, 2), StatusNullPointer);
  EXPECT_EQ(ozriDotProdCol_32f_L2(rows, weights, 0, sum, 2), StatusSizeError);
  EXPECT_EQ(sum[1], 2);
}

}  // namespace
