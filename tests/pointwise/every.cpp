/*
 * Checks the functions that take the smaller or larger of two images element by element. The
 * macros pair each function with the plain rule smaller or larger and leave the images and the
 * comparison to shared helpers. The second test fixes what the rules imply for NaN and signed
 * zeros, and the order of the argument checks.
 */
#include "tests/pointwise/reference.h"

namespace {

// The order of operands matters: if the comparison is false, as with NaN or equal numbers, b is
// the result. smaller(NaN, 5) is 5, but smaller(5, NaN) is NaN.
template <class T> T smaller(T a, T b) { return a < b ? a : b; }
template <class T> T larger(T a, T b) { return a > b ? a : b; }

// In place, b is both the second source and the destination; a is only read.
#define CHECK(type, layout, T)                                               \
  compareWithReference<T>(                                                   \
      "MinEvery " #type #layout, layout_##layout, true,                      \
      [](auto& a, auto& b, auto&, RoiSize size) {                            \
        return ozriMinEvery_##type##_##layout##IR(IMAGE(a), IMAGE(b), size); \
      },                                                                     \
      [](T a, T b, int) { return smaller(a, b); });                          \
  compareWithReference<T>(                                                   \
      "MaxEvery " #type #layout, layout_##layout, true,                      \
      [](auto& a, auto& b, auto&, RoiSize size) {                            \
        return ozriMaxEvery_##type##_##layout##IR(IMAGE(a), IMAGE(b), size); \
      },                                                                     \
      [](T a, T b, int) { return larger(a, b); });

// Hands over both forms of a function at once, for one channel. T types the rule's parameters and
// must fit the function's elements.
#define CHECK_OUT_OF_PLACE(type, T)                                                                   \
  checkTwoImages("MinEvery " #type, layout_C1, ozriMinEvery_##type##_C1R, ozriMinEvery_##type##_C1IR, \
                 [](T a, T b, int) { return smaller(a, b); });                                        \
  checkTwoImages("MaxEvery " #type, layout_C1, ozriMaxEvery_##type##_C1R, ozriMaxEvery_##type##_C1IR, \
                 [](T a, T b, int) { return larger(a, b); });

TEST(Every, AgreesWithThePlainRule) {
  FOR_LAYOUTS(CHECK, 8u, uint8_t);
  FOR_LAYOUTS(CHECK, 16u, uint16_t);
  FOR_LAYOUTS(CHECK, 16s, int16_t);
  FOR_LAYOUTS(CHECK, 32f, float);
  CHECK_OUT_OF_PLACE(8u, uint8_t);
  CHECK_OUT_OF_PLACE(16u, uint16_t);
  CHECK_OUT_OF_PLACE(32f, float);
}

TEST(Every, KeepsTheSecondOfFloatsThatDoNotCompare) {
  const float nan = std::numeric_limits<float>::quiet_NaN();
  const float a[] = {nan, 5, 0.f}, b[] = {5, nan, -0.f};
  float dst[3];
  // No a is greater than its b here, so dst is b itself: 5, NaN and -0. signbit is needed for the
  // last, because -0 == 0.
  ASSERT_EQ(ozriMaxEvery_32f_C1R(a, 12, b, 12, dst, 12, {3, 1}), StatusOk);
  EXPECT_EQ(dst[0], 5);
  EXPECT_TRUE(std::isnan(dst[1]));
  EXPECT_TRUE(std::signbit(dst[2]));
  // The null pointer wins over a zero step and a zero width; in the next call the width wins over
  // the step.
  EXPECT_EQ(ozriMinEvery_32f_C1R(a, 0, nullptr, 12, dst, 12, {0, 1}), StatusNullPointer);
  EXPECT_EQ(ozriMinEvery_32f_C1R(a, 0, b, 12, dst, 12, {0, 1}), StatusSizeError);
  EXPECT_EQ(ozriMinEvery_32f_C1IR(a, -12, dst, 12, {3, 1}), StatusStepError);
}

}  // namespace
