/*
 * Compares each threshold function with a one-line rule, for four element types and several
 * layouts, and then pins what the random images cannot show. CHECK turns one expression into a
 * rule and passes it to compareWithReference twice, once with a separate destination and once in
 * place. CHECK_LAYOUT and CHECK_VALUES list the variants, and CHECK_TYPE makes one test of them
 * per element type. The two tests at the end call the functions directly, for NaN and signed zero
 * and for the order in which wrong arguments are reported.
 */
#include <limits>

#include "tests/pointwise/reference.h"

namespace {

// Both placements of one function, for elements `x` and constants `low`, `high`, `a` and `b` of channel `c`.
// Arguments are written as arrays; one-channel functions get the first of their numbers.
#define CHECK(variant, T, name, layout, result, ...)                                                                \
  {                                                                                                                 \
    const T lows[] = {20, 1, 30, 2}, highs[] = {90, 120, 30, 50}, as[] = {1, 2, 3, 4}, bs[] = {101, 102, 103, 104}; \
    auto given = [](const T* values) {                                                                              \
      if constexpr (layout_##layout.channels == 1)                                                                  \
        return values[0];                                                                                           \
      else                                                                                                          \
        return values;                                                                                              \
    };                                                                                                              \
    auto rule = [&](T, T x, int c) -> T {                                                                           \
      const T low = lows[c], high = highs[c], a = as[c], b = bs[c];                                                 \
      (void)low, (void)high, (void)a, (void)b;                                                                      \
      return result;                                                                                                \
    };                                                                                                              \
    compareWithReference<T>(                                                                                        \
        #variant " " #name, layout_##layout, false,                                                                 \
        [&](auto&, auto& src, auto& dst, RoiSize size) {                                                            \
          return ozriThreshold##variant##_##name##R(IMAGE(src), IMAGE(dst), size, __VA_ARGS__);                     \
        },                                                                                                          \
        rule);                                                                                                      \
    compareWithReference<T>(                                                                                        \
        #variant " " #name, layout_##layout, true,                                                                  \
        [&](auto&, auto& image, auto&, RoiSize size) {                                                              \
          return ozriThreshold##variant##_##name##IR(IMAGE(image), size, __VA_ARGS__);                              \
        },                                                                                                          \
        rule);                                                                                                      \
  }

// The fifth argument is pasted as text into the rule, so it may use only x, low, high, a and b,
// and it must name the same constants as the given(...) arguments behind it. For channel 0 of
// _LTValGTVal, 10 becomes 1, 100 becomes 101, and 20 to 90 stay. In channel 2 both limits are 30,
// so equal limits must be accepted.
#define CHECK_LAYOUT(T, type, layout)                                                                               \
  CHECK(, T, type##_##layout, layout, x > low ? low : x, given(lows), CmpGreater)                                   \
  CHECK(, T, type##_##layout, layout, x < low ? low : x, given(lows), CmpLess)                                      \
  CHECK(_GT, T, type##_##layout, layout, x > low ? low : x, given(lows))                                            \
  CHECK(_LT, T, type##_##layout, layout, x < high ? high : x, given(highs))                                         \
  CHECK(_Val, T, type##_##layout, layout, x > high ? a : x, given(highs), given(as), CmpGreater)                    \
  CHECK(_Val, T, type##_##layout, layout, x < low ? b : x, given(lows), given(bs), CmpLess)                         \
  CHECK(_LTValGTVal, T, type##_##layout, layout, x<low ? a : x> high ? b : x, given(lows), given(as), given(highs), \
        given(bs))                                                                                                  \
  CHECK_VALUES(T, type, layout)
// Kept apart from CHECK_LAYOUT because C4 is tested with these two variants alone. There the
// fourth constants count as well: in channel 3, 51 is above 50 and becomes 4, while 1 is below 2
// and becomes 104.
#define CHECK_VALUES(T, type, layout)                                                  \
  CHECK(_GTVal, T, type##_##layout, layout, x > high ? a : x, given(highs), given(as)) \
  CHECK(_LTVal, T, type##_##layout, layout, x < low ? b : x, given(lows), given(bs))

#define CHECK_TYPE(T, type)                                                                                  \
  TEST(Threshold, AgreesWithThePlainRule_##type) {                                                           \
    CHECK_LAYOUT(T, type, C1) CHECK_LAYOUT(T, type, C3) CHECK_LAYOUT(T, type, AC4) CHECK_VALUES(T, type, C4) \
  }
// The constants in CHECK lie between 1 and 120, so they fit all four element types; a new one must
// fit uint8_t and int16_t too.
CHECK_TYPE(uint8_t, 8u)
CHECK_TYPE(uint16_t, 16u)
CHECK_TYPE(int16_t, 16s)
CHECK_TYPE(float, 32f)

TEST(Threshold, HasARuleForEachNaN) {
  // Comparisons with NaN are false, so the outcome depends on which way round a function compares.
  // The plain rules above don't settle that, hence the fixed expectations here.
  const float nan = std::numeric_limits<float>::quiet_NaN();
  // Runs a function on a single float, with steps of 4 bytes for one element. The result starts at
  // -1, which no expectation below accepts, so a function that writes nothing is noticed.
  auto one = [](auto function, float x, auto... constants) {
    float result = -1;
    EXPECT_EQ(function(&x, 4, &result, 4, RoiSize{1, 1}, constants...), StatusOk);
    return result;
  };
  // In the forms without a separate value, the threshold is the result as soon as either operand
  // is NaN: a NaN pixel becomes 5, and a NaN threshold replaces even the pixel 1.
  EXPECT_EQ(one(ozriThreshold_GT_32f_C1R, nan, 5.f), 5);
  EXPECT_EQ(one(ozriThreshold_LT_32f_C1R, nan, 5.f), 5);
  EXPECT_TRUE(std::isnan(one(ozriThreshold_LT_32f_C1R, 1.f, nan)));
  // _GTVal replaces only where x > 5 holds, so a NaN pixel stays. _LTVal keeps only what is known
  // to be at least the threshold, so NaN on either side gives 7.
  EXPECT_TRUE(std::isnan(one(ozriThreshold_GTVal_32f_C1R, nan, 5.f, 7.f)));
  EXPECT_EQ(one(ozriThreshold_LTVal_32f_C1R, nan, 5.f, 7.f), 7);
  EXPECT_EQ(one(ozriThreshold_LTVal_32f_C1R, 1.f, nan, 7.f), 7);
  EXPECT_EQ(one(ozriThreshold_LTValGTVal_32f_C1R, nan, 5.f, 7.f, 8.f, 9.f), 7);
  // The lower comparison fails on its NaN limit, which alone would give 7, but 10 is above 8 and
  // the upper value 9 wins. The NaN limit also has to pass the check that the limits are in order.
  EXPECT_EQ(one(ozriThreshold_LTValGTVal_32f_C1R, 10.f, nan, 7.f, 8.f, 9.f), 9);
  // Where pixel and threshold are equal the threshold is stored, so -0 turns into +0.
  EXPECT_FALSE(std::signbit(one(ozriThreshold_GT_32f_C1R, -0.f, 0.f)));
}

// Two wrong arguments at a time tell which check comes first.
TEST(Threshold, ChecksInTheOrderOfTheForm) {
  // Only the third channel has its limits the wrong way round, 9 above 5, so a check of the first
  // channel alone would miss it.
  uint8_t image[16] = {}, low[3] = {1, 1, 9}, high[3] = {5, 5, 5};
  const RoiSize one{1, 1}, none{0, 1};
  const CmpOp equal = CmpEq;
  // In the plain form pointers, steps and the threshold array are all checked before the
  // comparison, which is reported only once nothing else is wrong.
  EXPECT_EQ(ozriThreshold_8u_C1R(nullptr, 1, image, 1, one, 1, equal), StatusNullPointer);
  EXPECT_EQ(ozriThreshold_8u_C1R(image, 1, image, 0, one, 1, equal), StatusStepError);
  EXPECT_EQ(ozriThreshold_8u_C3IR(image, 3, one, nullptr, equal), StatusNullPointer);
  EXPECT_EQ(ozriThreshold_8u_C3IR(image, 3, one, low, equal), StatusNotSupported);
  // The _Val form goes the other way: an unsupported comparison is reported even before a null
  // image.
  EXPECT_EQ(ozriThreshold_Val_8u_C1R(nullptr, 1, image, 1, one, 1, 2, equal), StatusNotSupported);
  // The size comes before the step, and the step before the null array of values.
  EXPECT_EQ(ozriThreshold_GTVal_8u_C4R(image, 0, image, 4, none, low, nullptr), StatusSizeError);
  EXPECT_EQ(ozriThreshold_GTVal_8u_C4R(image, 0, image, 4, one, low, nullptr), StatusStepError);
  // A null array is reported before limits in the wrong order, which are an error of their own
  // once all pointers are set.
  EXPECT_EQ(ozriThreshold_LTValGTVal_8u_C3IR(image, 3, one, low, nullptr, high, high), StatusNullPointer);
  EXPECT_EQ(ozriThreshold_LTValGTVal_8u_C3IR(image, 3, one, low, high, high, high), StatusThresholdOrderError);
  EXPECT_EQ(image[0], 0);
}

}  // namespace
