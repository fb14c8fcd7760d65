// Sums of absolute differences against plain ones.
#include <gtest/gtest.h>

#include <cmath>
#include <vector>

#include "ozri.h"
#include "tests/rig/guarded.h"

namespace {

// Compares match with the plain sum at each place where the template fits. The source is larger
// than the results by the template less one, so AlgShapeValid fills dst exactly: a 5x4 template
// and 4x2 results need a source of 8x5. near is a share of the sum, not a distance, so 0 demands
// equality.
template <class T, class Result, class Match> void check(Match match, double near) {
  Values<T> values(1);
  for (RoiSize tpl : {RoiSize{1, 1}, {3, 2}, {5, 4}, {16, 3}, {259, 2}})
    for (RoiSize size : {RoiSize{1, 1}, {3, 1}, {4, 2}, {15, 1}, {16, 2}, {37, 3}}) {
      SCOPED_TRACE(testing::Message() << tpl.width << "x" << tpl.height << " " << size.width << "x" << size.height);
      GuardedImage<T> src(size.width + tpl.width - 1, size.height + tpl.height - 1, 1, 4), of(tpl.width, tpl.height);
      GuardedImage<Result> dst(size.width, size.height, 1, 4);
      src.fill(values), of.fill(values);
      ASSERT_EQ(match(IMAGE(src), RoiSize{src.width, src.height}, IMAGE(of), tpl, IMAGE(dst), AlgShapeValid), StatusOk);
      for (int y = 0; y < size.height; ++y)
        for (int x = 0; x < size.width; ++x) {
          double sum = 0;
          for (int j = 0; j < tpl.height; ++j)
            for (int i = 0; i < tpl.width; ++i) sum += std::abs(double(src.get(x + i, y + j)) - of.get(i, j));
          ASSERT_NEAR(dst.get(x, y), sum, sum * near) << x << " " << y;
        }
    }
}
// Appends a scale factor of 0, which leaves sums as they are, and a null work buffer. The
// arguments are deduced, so a braced list can't pass through, and check has to write RoiSize{...}
// out.
template <auto sad> constexpr auto unscaled = [](auto... arguments) { return sad(arguments..., 0, nullptr); };

TEST(SAD, PlainSums) {
  check<uint8_t, int32_t>(unscaled<ozriSAD_8u32s_C1RSfs>, 0);
  check<uint16_t, int32_t>(unscaled<ozriSAD_16u32s_C1RSfs>, 0);
  check<int16_t, int32_t>(unscaled<ozriSAD_16s32s_C1RSfs>, 0);
  check<float, float>([](auto... arguments) { return ozriSAD_32f_C1R(arguments..., nullptr); }, 1e-5);
}

TEST(SAD, ScaledAndClamped) {
  const uint8_t five = 5, seven = 7, zero = 0;
  auto match = [&](const uint8_t& pixel, int scaleFactor) {
    int32_t result = -1;
    EXPECT_EQ(
        ozriSAD_8u32s_C1RSfs(&pixel, 1, {1, 1}, &zero, 1, {1, 1}, &result, 4, AlgShapeValid, scaleFactor, nullptr),
        StatusOk);
    return result;
  };
  // Halves go to the even neighbour: 5 / 2 = 2.5 becomes 2 and 7 / 2 = 3.5 becomes 4.
  EXPECT_EQ(match(five, 1), 2);
  EXPECT_EQ(match(seven, 1), 4);
  // C++ leaves a 32-bit shift by 32 or more undefined, yet the quotient is well defined: far below
  // one half, so 0.
  EXPECT_EQ(match(seven, 32), 0);
  EXPECT_EQ(match(seven, 100), 0);

  // 2^33 and more: beyond 32 bits, at sixteen places and at one, from parts of the template that differ.
  for (RoiSize tpl : {RoiSize{1024, 256}, {131072, 2}})
    for (int width : {1, 16}) {
      // Either template has 2^18 pixels, half 0xC000 and half 0x4000, over a source of 0: 2^17 *
      // 49152 + 2^17 * 16384 = 2^33. Factor 0 clamps that to INT32_MAX, factor 4 divides it by 16
      // to 2^29. The source is as high as the template, so the results form a single row.
      GuardedImage<uint16_t> src(tpl.width + width - 1, tpl.height), of(tpl.width, tpl.height);
      int count = 0;
      src.fill([] { return 0; }), of.fill([&] { return count++ / 65536 % 2 ? 0xC000 : 0x4000; });
      std::vector<int32_t> results(width);
      for (auto [scaleFactor, expected] : {std::pair{0, INT32_MAX}, {4, 1 << 29}}) {
        EXPECT_EQ(ozriSAD_16u32s_C1RSfs(IMAGE(src), {src.width, src.height}, IMAGE(of), tpl, results.data(), 4 * width,
                                        AlgShapeValid, scaleFactor, nullptr),
                  StatusOk);
        EXPECT_EQ(results[0], expected);
        EXPECT_EQ(results[width - 1], expected);
      }
    }
}

TEST(SAD, BadArguments) {
  int16_t image[64] = {};
  int32_t results[64], bytes = 7;
  auto match = [&](int srcStep, RoiSize size, int algType, int32_t* dst, int scaleFactor) {
    return ozriSAD_16s32s_C1RSfs(image, srcStep, size, image, 4, {2, 2}, dst, 8, algType, scaleFactor, nullptr);
  };
  // Each call mends what the one before was refused for and leaves later arguments wrong, which
  // fixes the order of checks: pointer, step, size, shape, template against source, scale factor.
  // 1x2 is a valid size by itself but narrower than the 2x2 template.
  EXPECT_EQ(match(0, {0, 2}, 0, nullptr, -1), StatusNullPointer);
  EXPECT_EQ(match(7, {0, 2}, 0, results, -1), StatusStepError);
  EXPECT_EQ(match(8, {0, 2}, 0, results, -1), StatusSizeError);
  EXPECT_EQ(match(8, {1, 2}, 0, results, -1), StatusNotSupported);
  EXPECT_EQ(match(8, {1, 2}, AlgShapeValid, results, -1), StatusSizeError);
  EXPECT_EQ(match(8, {3, 2}, AlgShapeValid, results, -1), StatusBadArgument);
  EXPECT_EQ(match(8, {3, 2}, AlgShapeValid, results, 0), StatusOk);
  EXPECT_EQ(ozriSADGetBufferSize({1, 1}, {2, 2}, DataType8u, 3, 0, &bytes), StatusNotSupported);
  EXPECT_EQ(ozriSADGetBufferSize({1, 1}, {2, 2}, DataType64f, 3, 0, &bytes), StatusDataTypeError);
  EXPECT_EQ(bytes, 7);
  EXPECT_EQ(ozriSADGetBufferSize({1, 1}, {2, 2}, DataType16u, 1, AlgShapeValid, &bytes), StatusOk);
  EXPECT_EQ(bytes, 0);
}

// Results that lie on a source are refused, whichever is the larger; images side by side in one block aren't.
TEST(SAD, Overlap) {
  float block[16 * 16] = {};
  auto match = [&](int src, RoiSize size, int dst) {
    const float tpl = 0;
    return ozriSAD_32f_C1R(block + src, 64, size, &tpl, 4, {1, 1}, block + dst, 64, AlgShapeValid, nullptr);
  };
  // Rows are 16 floats apart, so columns 0 to 7 and 8 to 15 just touch, while results from 7 on
  // share column 7. With 16 + 7 the source begins after the results and shares that column from
  // the other side. 128 is row 8, directly below.
  EXPECT_EQ(match(0, {8, 8}, 8), StatusOk);
  EXPECT_EQ(match(0, {8, 8}, 7), StatusNotSupported);
  EXPECT_EQ(match(16 + 7, {8, 8}, 0), StatusNotSupported);
  EXPECT_EQ(match(0, {8, 8}, 128), StatusOk);

  const float tpl[4] = {};  // a source that encloses its results, which begin before it
  EXPECT_EQ(ozriSAD_32f_C1R(block + 17, 64, {2, 2}, tpl, 8, {1, 1}, block + 17, 64, AlgShapeValid, nullptr),
            StatusNotSupported);

  // A high source and wide results cross like a plus sign: no corner lies in the other.
  auto* const bytes = reinterpret_cast<uint8_t*>(block);
  const uint8_t column[4] = {};
  // In rows of 64 bytes the source takes columns 16 to 19 of rows 0 to 7, and the 4x5 results of 4
  // bytes each take columns 8 to 23 of rows 2 to 6.
  EXPECT_EQ(ozriSAD_8u32s_C1RSfs(bytes + 16, 64, {4, 8}, column, 1, {1, 4}, reinterpret_cast<int32_t*>(bytes + 136), 64,
                                 AlgShapeValid, 0, nullptr),
            StatusNotSupported);
}

}  // namespace
