/*
 * Checks that the comparison functions write 0xFF where a relation holds in all channels that
 * count, and 0 elsewhere. One helper builds the images, works out the wanted mask with a plain
 * rule and compares; macros feed it the function and the rule for each type and layout, with a
 * second image or a constant. Both sides get the same operation or tolerance, so they must be
 * captured from the same scope. Special floats and the order of argument checks are tested
 * directly on single pixels.
 */
#include "tests/pointwise/reference.h"

namespace {

const float nan = std::numeric_limits<float>::quiet_NaN();

// A mask over images of every layout and width, from a function of two images or of one and a constant:
// call(a, b, mask, size), and holds(element of a, element of b) for each channel that counts.
template <class T, class Call, class Rule>
void checkMask(const std::string& what, Layout layout, const T* constant, Call call, Rule holds) {
  // Raised before each use, so every width and padding gets its own values.
  unsigned seed = 1;
  for (int width : widths)
    for (int padding : {0, 5}) {
      const int height = 3;
      GuardedImage<T> a(width, height, layout.channels, padding), b(width, height, layout.channels, padding);
      GuardedImage<uint8_t> mask(width, height, 1, padding), wanted(width, height, 1, padding);
      // Mostly pixels in which one channel at most decides.
      Values<T> values(++seed);
      b.fill(values);
      for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
          for (int c = 0; c < layout.channels; ++c) {
            // The constant is spread over b, so the rule below can treat both kinds of call alike;
            // the function itself gets the constant.
            if (constant) b.set(x, y, c, constant[c]);
            // Four pixels in five start as copies of b. Fully random pixels would seldom agree in
            // several channels, and a mask of equality would be almost all 0.
            a.set(x, y, c, x % 5 ? b.get(x, y, c) : values());
          }
          // Then one channel, moving along with x and y, gets a fresh value. In AC4 it is
          // sometimes the alpha, which must not change the mask.
          a.set(x, y, (x + y) % layout.channels, values());
          bool all = true;
          // Runs over the written channels, not all of them: in AC4 the fourth may differ freely.
          for (int c = 0; c < layout.written; ++c) all &= holds(a.get(x, y, c), b.get(x, y, c));
          wanted.set(x, y, 0, all ? 0xFF : 0);
        }
      // Kept to show that the comparison leaves its source alone.
      const auto before = a.bytes();
      ASSERT_EQ(call(a, b, mask, RoiSize{width, height}), StatusOk) << what;
      ASSERT_EQ(mask.bytes(), wanted.bytes()) << what << " width " << width << " padding " << padding;
      ASSERT_EQ(a.bytes(), before) << what;
    }
}

// The constant as a function takes it: one-channel forms by value.
template <class T> auto given(std::true_type, const T* values) { return values[0]; }
// The two overloads return different types, a value and a pointer, so the choice has to be made by
// the type of the first argument and not by a condition at run time.
template <class T> auto given(std::false_type, const T* values) { return values; }
#define GIVEN(layout, values) given(std::bool_constant<layout_##layout.channels == 1>(), values)

// The plain rule for the operation that is also handed to the function. Whatever isn't one of the
// four named cases counts as greater. Comparisons with NaN are false here too, as the language has
// it.
struct Relation {
  CmpOp op;
  template <class T> bool operator()(T a, T b) const {
    return op == CmpLess        ? a < b
           : op == CmpLessEq    ? a <= b
           : op == CmpEq        ? a == b
           : op == CmpGreaterEq ? a >= b
                                : a > b;
  }
};

// Needs op and constant in the scope where it is expanded. A null constant makes the helper
// compare two images.
#define CHECK(T, type, layout)                                                                              \
  checkMask<T>(                                                                                             \
      "Compare " #type "_" #layout, layout_##layout, nullptr,                                               \
      [&](auto& a, auto& b, auto& mask, RoiSize size) {                                                     \
        return ozriCompare_##type##_##layout##R(IMAGE(a), IMAGE(b), IMAGE(mask), size, op);                 \
      },                                                                                                    \
      Relation{op});                                                                                        \
  checkMask<T>(                                                                                             \
      "CompareC " #type "_" #layout, layout_##layout, constant,                                             \
      [&](auto& a, auto&, auto& mask, RoiSize size) {                                                       \
        return ozriCompareC_##type##_##layout##R(IMAGE(a), GIVEN(layout, constant), IMAGE(mask), size, op); \
      },                                                                                                    \
      Relation{op});
// One test for each type, going through the five relations and four layouts. Three-channel and AC4
// forms use the first three constants, one-channel forms just the first.
#define CHECK_TYPE(T, type, ...)                                                   \
  TEST(Compare, AgreesWithThePlainRule_##type) {                                   \
    const T constant[] = {__VA_ARGS__};                                            \
    for (CmpOp op : {CmpLess, CmpLessEq, CmpEq, CmpGreaterEq, CmpGreater}) {       \
      CHECK(T, type, C1) CHECK(T, type, C3) CHECK(T, type, C4) CHECK(T, type, AC4) \
    }                                                                              \
  }
// The constants sit where signed and unsigned order part: 128 in a byte would be -128 if it were
// taken as signed, and would then come before 127.
CHECK_TYPE(uint8_t, 8u, 127, 128, 255, 0)
CHECK_TYPE(uint16_t, 16u, 0x7FFF, 0x8000, 0xFFFF, 0)
CHECK_TYPE(int16_t, 16s, 0, -0x8000, 0x7FFF, -1)
CHECK_TYPE(float, 32f, 0, -100, 0.5, 100)

TEST(Compare, FindsFloatsEqualWithinATolerance) {
  const float constant[] = {0, -100, 0.5, 100}, eps = 60;
  // The bound belongs to the range: a difference of exactly 60 still counts as equal.
  auto within = [&](float a, float b) { return std::fabs(a - b) <= eps; };
// Built like the macro for relations, with the tolerance in place of the operation.
#define CHECK_EPS(layout)                                                                                       \
  checkMask<float>(                                                                                             \
      "CompareEqualEps " #layout, layout_##layout, nullptr,                                                     \
      [&](auto& a, auto& b, auto& mask, RoiSize size) {                                                         \
        return ozriCompareEqualEps_32f_##layout##R(IMAGE(a), IMAGE(b), IMAGE(mask), size, eps);                 \
      },                                                                                                        \
      within);                                                                                                  \
  checkMask<float>(                                                                                             \
      "CompareEqualEpsC " #layout, layout_##layout, constant,                                                   \
      [&](auto& a, auto&, auto& mask, RoiSize size) {                                                           \
        return ozriCompareEqualEpsC_32f_##layout##R(IMAGE(a), GIVEN(layout, constant), IMAGE(mask), size, eps); \
      },                                                                                                        \
      within);
  CHECK_EPS(C1) CHECK_EPS(C3) CHECK_EPS(C4) CHECK_EPS(AC4)
}

TEST(Compare, TreatsSpecialFloatsAsTheProcessorDoes) {
  const float infinity = std::numeric_limits<float>::infinity();
  // Compares a single pair and tells whether the mask was set.
  auto related = [](float a, float b, CmpOp op) {
    uint8_t mask = 1;
    EXPECT_EQ(ozriCompare_32f_C1R(&a, 4, &b, 4, &mask, 1, {1, 1}, op), StatusOk);
    return mask == 0xFF;
  };
  for (CmpOp op : {CmpLess, CmpLessEq, CmpEq, CmpGreaterEq, CmpGreater}) {
    // NaN stands in no relation to anything, itself included, so even less-or-equal and
    // greater-or-equal are false.
    EXPECT_FALSE(related(nan, 1, op) || related(1, nan, op) || related(nan, nan, op));
    // Zeros of either sign are equal, so the three relations that include equality hold and the
    // strict two don't.
    EXPECT_EQ(related(-0.f, 0, op), op != CmpLess && op != CmpGreater);
  }
  auto within = [](float a, float b, float eps) {
    uint8_t mask = 1;
    EXPECT_EQ(ozriCompareEqualEpsC_32f_C1R(&a, 4, b, &mask, 1, {1, 1}, eps), StatusOk);
    return mask == 0xFF;
  };
  // A difference equal to the tolerance counts, and -0 is accepted as a tolerance. The last
  // difference overflows to infinity, which is still no more than infinity.
  EXPECT_TRUE(within(3, 2, 1) && within(1, 1, -0.f) && within(3e38f, -3e38f, infinity));
  // Infinity minus infinity is NaN and within nothing, though the operands are equal. A NaN
  // tolerance is no error but makes everything unequal.
  EXPECT_FALSE(within(infinity, infinity, 1) || within(1, 1, nan) || within(3e38f, -3e38f, 3e38f));
  // The difference counts as rounded to a float.
  EXPECT_TRUE(within(16777216, -1, 16777216));
}

// Two wrong arguments at a time tell which check comes first.
TEST(Compare, ChecksItsArgumentsInOrder) {
  // The 7 is neither of the mask's two values, so the last line can tell that none of the failing
  // calls wrote to it.
  uint8_t image[8] = {}, mask[1] = {7};
  const float f[4] = {};
  const RoiSize one{1, 1}, noWidth{0, 1}, noHeight{1, 0};
  // Pointers come before steps and size.
  EXPECT_EQ(ozriCompareC_8u_C3R(image, 0, nullptr, mask, 1, noWidth, CmpEq), StatusNullPointer);
  // Steps come before the size, and 0 is refused as a step just as a negative one is.
  EXPECT_EQ(ozriCompare_8u_C1R(image, 1, image, 0, mask, 1, noWidth, CmpEq), StatusStepError);
  EXPECT_EQ(ozriCompare_8u_C4R(image, 1, image, 1, mask, -1, one, CmpEq), StatusStepError);
  // The size comes before the operation; 5 and -1 lie on either side of the valid ones.
  EXPECT_EQ(ozriCompare_8u_C1R(image, 1, image, 1, mask, 1, noHeight, static_cast<CmpOp>(5)), StatusSizeError);
  EXPECT_EQ(ozriCompare_8u_C1R(image, 1, image, 1, mask, 1, one, static_cast<CmpOp>(5)), StatusBadArgument);
  EXPECT_EQ(ozriCompareC_8u_C1R(image, 1, 0, mask, 1, one, static_cast<CmpOp>(-1)), StatusBadArgument);
  // A negative tolerance is looked at after the size and has a status of its own.
  EXPECT_EQ(ozriCompareEqualEps_32f_C3R(f, 4, f, 4, mask, 1, noWidth, -1), StatusSizeError);
  EXPECT_EQ(ozriCompareEqualEps_32f_C3R(f, 4, f, 4, mask, 1, one, -1), StatusEpsilonError);
  EXPECT_EQ(mask[0], 7);
}

}  // namespace
