#include "tests/pointwise/reference.h"

namespace {

// The second operand is the left one of a difference, and so is an image next to a constant.
template <class T> T sum(T a, T b, int factor) {
  if constexpr (std::is_floating_point_v<T>)
    return b + a;
  else
    return scaledResult<T>(int64_t(b) + a, factor);
}
template <class T> T difference(T a, T b, int factor) {
  if constexpr (std::is_floating_point_v<T>)
    return b - a;
  else
    return scaledResult<T>(int64_t(b) - a, factor);
}

#define RULE(function) [=](auto a, auto b, int) { return function(a, b, factor); }
#define CHECK(type, layout, end, ...)                                                              \
  checkTwoImages("Add_" #type "_" #layout, layout_##layout, ozriAdd_##type##_##layout##R##end,     \
                 ozriAdd_##type##_##layout##IR##end, RULE(sum) __VA_ARGS__);                       \
  checkTwoImages("Sub_" #type "_" #layout, layout_##layout, ozriSub_##type##_##layout##R##end##_L, \
                 ozriSub_##type##_##layout##IR##end##_L, RULE(difference) __VA_ARGS__);            \
  checkConstant("AddC_" #type "_" #layout, layout_##layout, ozriAddC_##type##_##layout##R##end,    \
                ozriAddC_##type##_##layout##IR##end, {3, 200, -1, 0}, RULE(sum) __VA_ARGS__);      \
  checkConstant("SubC_" #type "_" #layout, layout_##layout, ozriSubC_##type##_##layout##R##end,    \
                ozriSubC_##type##_##layout##IR##end, {3, 200, -1, 0}, RULE(difference) __VA_ARGS__);

TEST(Add, AgreesWithThePlainRule) {
#define SCALED(type, layout, end) CHECK(type, layout, end, , factor)
  for (int factor : {0, 1, 2, 5, 9, 17, 40, INT32_MAX, -1, -7, -8, -15, -16, INT32_MIN}) {
    FOR_LAYOUTS(SCALED, 8u, Sfs)
    FOR_LAYOUTS(SCALED, 16u, Sfs)
    FOR_LAYOUTS(SCALED, 16s, Sfs)
  }
  const int factor = 0;
  FOR_LAYOUTS(CHECK, 32f, )
}

// An alpha of -0, or one that isn't a number, keeps its bits.
TEST(Add, KeepsFloatAlphaInPlace) {
  const uint32_t alphas[2] = {0x80000000, 0x7FA00001};
  float other[8] = {1, 1, 1, 9, 1, 1, 1, 9}, image[8] = {1, 2, 3, 0, 4, 5, 6, 0};
  for (int i = 0; i < 2; ++i) std::memcpy(image + 4 * i + 3, alphas + i, 4);
  ASSERT_EQ(ozriAdd_32f_AC4IR(other, 32, image, 32, {2, 1}), StatusOk);
  ASSERT_EQ(ozriSub_32f_AC4IR(other, 32, image, 32, {2, 1}), StatusOk);
  ASSERT_EQ(ozriAddC_32f_AC4IR(other, image, 32, {2, 1}), StatusOk);
  ASSERT_EQ(ozriSubC_32f_AC4IR(other, image, 32, {2, 1}), StatusOk);
  for (int i = 0; i < 2; ++i) EXPECT_EQ(std::memcmp(image + 4 * i + 3, alphas + i, 4), 0);
  EXPECT_EQ(image[6], 6);
}

// Rows are computed from the top, also where several short ones are at a time: each sees those above it.
TEST(Add, GoesFromRowToRowWhereImagesOverlap) {
  uint8_t image[10][8] = {{5, 6, 7}};
  ASSERT_EQ(ozriAddC_8u_C1RSfs(image[0], 8, 1, image[1], 8, {3, 9}, 0), StatusOk);
  EXPECT_EQ(image[9][0], 14);
  EXPECT_EQ(image[9][2], 16);
}

// Where the scale factor leaves one result, the source isn't read.
TEST(Add, FillsWhereTheImageDoesntMatter) {
  const uint8_t* unmapped = GuardedBlock(0).data();
  uint8_t bytes[3] = {7, 7, 7};
  uint16_t words[3] = {7, 7, 7};
  ASSERT_EQ(ozriAddC_8u_C1RSfs(unmapped, 3, 1, bytes, 3, {3, 1}, -8), StatusOk);
  EXPECT_EQ(bytes[2], 255);
  ASSERT_EQ(ozriAddC_8u_C3RSfs(unmapped, 3, bytes, bytes, 3, {1, 1}, 10), StatusOk);
  EXPECT_EQ(bytes[2], 0);
  ASSERT_EQ(ozriAddC_16u_C1RSfs(reinterpret_cast<const uint16_t*>(unmapped), 6, 1, words, 6, {3, 1}, -16), StatusOk);
  EXPECT_EQ(words[2], 65535);
}

// A constant of 0 is added like any other.
TEST(Add, MakesNegativeZeroPositive) {
  float image[3] = {-0.0f, -0.0f, 1};
  const float zeros[3] = {};
  ASSERT_EQ(ozriAddC_32f_C1IR(0, image, 4, {1, 1}), StatusOk);
  EXPECT_FALSE(std::signbit(image[0]));
  ASSERT_EQ(ozriAddC_32f_C3IR(zeros, image, 12, {1, 1}), StatusOk);
  EXPECT_FALSE(std::signbit(image[1]));
}

// Two wrong arguments at a time tell which check comes first.
TEST(Add, ChecksInTheOrderOfTheForm) {
  uint8_t b[16] = {};
  uint16_t s[16] = {};
  const RoiSize noWidth{0, 1}, noHeight{1, 0}, one{1, 1};
  EXPECT_EQ(ozriAdd_8u_C1RSfs(nullptr, 1, b, 1, b, 1, noWidth, 0), StatusNullPointer);
  EXPECT_EQ(ozriAdd_8u_AC4RSfs(b, 1, nullptr, 1, b, 1, noWidth, 0), StatusNullPointer);
  EXPECT_EQ(ozriAdd_8u_C3RSfs(b, 1, b, 1, nullptr, 1, noWidth, 0), StatusSizeError);
  EXPECT_EQ(ozriAdd_8u_C3RSfs(b, 1, b, 1, nullptr, 1, noHeight, 0), StatusNullPointer);
  EXPECT_EQ(ozriSub_16u_C4IRSfs(nullptr, 1, s, 1, noHeight, 0), StatusSizeError);
  EXPECT_EQ(ozriSub_16u_C4IRSfs(nullptr, 1, s, 1, one, 0), StatusNullPointer);
  EXPECT_EQ(ozriAddC_8u_C3RSfs(b, 1, nullptr, b, 1, noWidth, 0), StatusNullPointer);
  EXPECT_EQ(ozriAddC_8u_C1IRSfs(1, b, 1, noHeight, 0), StatusSizeError);
}

// Nothing checks steps: a row may be added to every row, and images may stand on their heads.
TEST(Add, TakesAnyStep) {
  uint8_t row[3] = {1, 2, 3}, image[9] = {10, 20, 30, 40, 50, 60, 70, 80, 90}, result[9];
  ASSERT_EQ(ozriAdd_8u_C1RSfs(row, 0, image + 6, -3, result, 3, {3, 3}, 0), StatusOk);
  const uint8_t wanted[9] = {71, 82, 93, 41, 52, 63, 11, 22, 33};
  EXPECT_EQ(std::memcmp(result, wanted, 9), 0);
}

}  // namespace
