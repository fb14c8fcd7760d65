/*
 * Checks the bitwise operations and shifts, between two images or with one constant for each
 * channel, against the language's own operators. Macros build the function names from operation,
 * type and layout, and shared helpers run both the out-of-place and in-place forms. The shift
 * rules handle counts that the operators themselves do not allow.
 */
#include "tests/pointwise/reference.h"

namespace {

// The return type narrows the int that a and b are promoted to. The constants differ by channel,
// so a mix-up of channels shows, and also by width: the first is 0x01 in 8 bits and 0x7F01 in 16.
#define CHECK_OPERATION(Name, sign, type, layout)                                                                  \
  checkTwoImages(#Name "_" #type "_" #layout, layout_##layout, ozri##Name##_##type##_##layout##R,                  \
                 ozri##Name##_##type##_##layout##IR, [](auto a, auto b, int) -> decltype(a) { return a sign b; }); \
  checkConstant(#Name "C_" #type "_" #layout, layout_##layout, ozri##Name##C_##type##_##layout##R,                 \
                ozri##Name##C_##type##_##layout##IR, {0x5C3A7F01, 0x0F, -2, 0x70707070},                           \
                [](auto a, auto b, int) -> decltype(a) { return a sign b; });
#define CHECK(type, layout, end)        \
  CHECK_OPERATION(And, &, type, layout) \
  CHECK_OPERATION(Or, |, type, layout)  \
  CHECK_OPERATION(Xor, ^, type, layout)

TEST(Logic, AgreesWithThePlainOperators) {
  FOR_LAYOUTS(CHECK, 8u, )
  FOR_LAYOUTS(CHECK, 16u, )
  FOR_LAYOUTS(CHECK, 32s, )
#define CHECK_NOT(type, layout, end)                                                              \
  checkOneImage<uint8_t>("Not_" #type "_" #layout, layout_##layout, ozriNot_##type##_##layout##R, \
                         ozriNot_##type##_##layout##IR, [](uint8_t x, int) -> uint8_t { return ~x; });
  FOR_LAYOUTS(CHECK_NOT, 8u, )
}

// Shifting 32 bits by 32 or more is undefined, so such counts give 0 without a shift. Going
// through uint32_t also keeps negative numbers from a signed overflow.
template <class T> T shiftedLeft(uint32_t count, T x, int) {
  return count < 8 * sizeof(T) ? static_cast<T>(static_cast<uint32_t>(x) << count) : 0;
}
// Shifts by at most the width less one, then by one more if the count reaches the width. For a
// byte, 255 with count 8 becomes 1, then 0; a negative number ends at -1, filled with its sign.
template <class T> T shiftedRight(uint32_t count, T x, int) {
  return static_cast<T>(x >> std::min<uint32_t>(count, 8 * sizeof(T) - 1) >> (count >= 8 * sizeof(T)));
}

TEST(Shift, AgreesWithThePlainOperators) {
#define CHECK_SHIFT(Name, rule, type, layout)                                                    \
  checkConstant(#Name "_" #type "_" #layout, layout_##layout, ozri##Name##_##type##_##layout##R, \
                ozri##Name##_##type##_##layout##IR, counts,                                      \
                [](auto count, auto x, int c) { return rule(count, x, c); });
#define CHECK_LEFT(type, layout, end) CHECK_SHIFT(LShiftC, shiftedLeft, type, layout)
#define CHECK_RIGHT(type, layout, end) CHECK_SHIFT(RShiftC, shiftedRight, type, layout)
  // Any 32-bit count is legal; negative numbers here are large ones.
  const int cases[][4] = {{0, 0, 0, 0},    {3, 3, 3, 3},     {7, 1, 0, 15},    {8, 9, 16, 8}, {15, 0, 40, 2},
                          {16, -1, 1, 31}, {31, 32, 30, -5}, {32, 33, 64, -1}, {-1, 5, 5, 5}, {0x40000001, 1, 1, 1}};
  // Each row gives one count for each channel. 31 and 32 lie on either side of the limit for 32
  // bits, and 0x40000001 would act as 1 if only its low bits were used.
  for (const auto& counts : cases) {
    FOR_LAYOUTS(CHECK_LEFT, 8u, )
    FOR_LAYOUTS(CHECK_LEFT, 16u, )
    FOR_LAYOUTS(CHECK_LEFT, 32s, )
    FOR_LAYOUTS(CHECK_RIGHT, 8u, )
    FOR_LAYOUTS(CHECK_RIGHT, 16u, )
    FOR_LAYOUTS(CHECK_RIGHT, 16s, )
    FOR_LAYOUTS(CHECK_RIGHT, 32s, )
  }
}

// Two wrong arguments at a time tell which check comes first.
TEST(Logic, ChecksPointersThenStepsThenSizes) {
  uint8_t image[4] = {};
  // The width of 0 makes the size wrong in each call, so a pointer or step error shows that its
  // check comes earlier.
  const RoiSize none{0, 1};
  const uint32_t counts[3] = {};
  EXPECT_EQ(ozriAnd_8u_C3R(nullptr, 0, image, 3, image, 3, none), StatusNullPointer);
  EXPECT_EQ(ozriAnd_8u_C3R(image, 3, image, 0, image, 3, none), StatusStepError);
  EXPECT_EQ(ozriXorC_8u_AC4IR(nullptr, image, 0, none), StatusNullPointer);
  EXPECT_EQ(ozriNot_8u_C1IR(image, 1, none), StatusSizeError);
  EXPECT_EQ(ozriLShiftC_8u_C3R(image, 0, nullptr, image, 3, none), StatusNullPointer);
  EXPECT_EQ(ozriRShiftC_8u_C3IR(counts, image, -3, none), StatusStepError);
}

}  // namespace
