/*
 * Checks multiplication of images by images and by constants, in three kinds: scaled by a power of
 * two, scaled by the type's highest number, and by constants with a fraction. The rules product,
 * scaledProduct and fractional give the expected values, and shared helpers apply them across
 * types, layouts and in-place forms. Further tests go through all pairs of bytes and the ends of
 * the 16-bit ranges, where rounding is most delicate. The last test fixes the order of argument
 * checks, which differs between the kinds.
 */
#include <xmmintrin.h>

#include <numeric>

#include "tests/pointwise/reference.h"

namespace {

// Floats ignore the factor. Integers multiply in 64 bits, since 65535 * 65535 does not fit an int.
template <class T> T product(T a, T b, int factor) {
  if constexpr (std::is_floating_point_v<T>)
    return a * b;
  else
    return scaledResult<T>(int64_t(a) * b, factor);
}
// Meant for unsigned types: the division drops the fraction, so 200 * 3 / 255 = 2.35 gives 2.
template <class T> T scaledProduct(T a, T b) { return uint64_t(a) * b / std::numeric_limits<T>::max(); }

TEST(Multiply, AgreesWithThePlainRule) {
// Captures the factor in scope where the macro is used, so a variable of that name must exist
// there.
#define RULE(function) [=](auto a, auto b, int) { return function(a, b, factor); }
// The variable arguments carry their own leading comma. SCALED passes an empty one and then
// factor, which adds ", factor" to the call; for floats there are none and the call ends after the
// rule.
#define CHECK(type, layout, end, ...)                                                           \
  checkTwoImages("Mul_" #type "_" #layout, layout_##layout, ozriMul_##type##_##layout##R##end,  \
                 ozriMul_##type##_##layout##IR##end##_L, RULE(product) __VA_ARGS__);            \
  checkConstant("MulC_" #type "_" #layout, layout_##layout, ozriMulC_##type##_##layout##R##end, \
                ozriMulC_##type##_##layout##IR##end##_L, {3, 200, -1, 0}, RULE(product) __VA_ARGS__);
#define SCALED(type, layout, end) CHECK(type, layout, end, , factor)
  for (int factor : {0, 1, 8, 15, 16, 17, 31, 33, INT32_MAX, -1, -7, -15, INT32_MIN}) {
    FOR_LAYOUTS(SCALED, 8u, Sfs)
    FOR_LAYOUTS(SCALED, 16u, Sfs)
    FOR_LAYOUTS(SCALED, 16s, Sfs)
  }
  // RULE needs this name even for floats, though product does not use its value.
  const int factor = 0;
  FOR_LAYOUTS(CHECK, 32f, )
}

// Every product of two bytes, and 16-bit ones at the ends of their range, where sums for rounding overflow first.
TEST(Multiply, RoundsHalvesToEven) {
  GuardedImage<uint8_t> a(256, 256), b(256, 256), dst(256, 256);
  // The two counters give each pair of bytes once: position 515 is 2 * 256 + 3, so a holds 3 and b
  // holds 2.
  int i = 0, j = 0;
  a.fill([&] { return uint8_t(i++); });
  b.fill([&] { return uint8_t(j++ >> 8); });
  // The range covers both extremes: from -8 down every product but 0 saturates, as 1 * 256 exceeds
  // 255, and from 17 up even 65025 / 131072 = 0.496 rounds to 0.
  for (int factor = -9; factor < 19; ++factor) {
    ASSERT_EQ(ozriMul_8u_C1RSfs(IMAGE(a), IMAGE(b), IMAGE(dst), {256, 256}, factor), StatusOk);
    for (int y = 0; y < 256; ++y)
      for (int x = 0; x < 256; ++x)
        ASSERT_EQ(dst.get(x, y), scaledResult<uint8_t>(x * y, factor)) << x << " * " << y << " factor " << factor;
  }

  // The casts below wrap these into both types: 65535 is -1 as int16_t, and -32768 is 32768 as
  // uint16_t. For the largest product, 4294836225, adding half of 2^32 no longer fits 32 bits.
  const int ends[] = {-32768, -32767, -1, 1, 2, 3, 32767, 32768, 65534, 65535};
  for (int factor = -17; factor < 35; ++factor)
    for (int x : ends)
      for (int y : ends) {
        int16_t s = int16_t(x);
        uint16_t u = uint16_t(x);
        ozriMulC_16s_C1IRSfs(int16_t(y), &s, 2, {1, 1}, factor);
        ozriMulC_16u_C1IRSfs(uint16_t(y), &u, 2, {1, 1}, factor);
        // The call has overwritten s, so the expected value starts again from x.
        ASSERT_EQ(s, product(int16_t(x), int16_t(y), factor)) << x << " * " << y << " factor " << factor;
        ASSERT_EQ(u, product(uint16_t(x), uint16_t(y), factor)) << x << " * " << y << " factor " << factor;
      }
}

TEST(Multiply, ScalesByTheHighestNumberAndRoundsDown) {
// The constant -1 becomes the highest number of an unsigned type, which leaves the other factor
// unchanged: x * 255 / 255 = x.
#define CHECK_SCALE(type, layout, end)                                                                         \
  checkTwoImages("MulScale_" #type "_" #layout, layout_##layout, ozriMulScale_##type##_##layout##R,            \
                 ozriMulScale_##type##_##layout##IR, [](auto a, auto b, int) { return scaledProduct(a, b); }); \
  checkConstant("MulCScale_" #type "_" #layout, layout_##layout, ozriMulCScale_##type##_##layout##R,           \
                ozriMulCScale_##type##_##layout##IR, {3, 200, -1, 0},                                          \
                [](auto a, auto b, int) { return scaledProduct(a, b); });
  FOR_LAYOUTS(CHECK_SCALE, 8u, )
  FOR_LAYOUTS(CHECK_SCALE, 16u, )

  uint8_t all[256], row[256];
  std::iota(all, all + 256, 0);
  for (int y = 0; y < 256; ++y) {
    ASSERT_EQ(ozriMulCScale_8u_C1R(all, 256, uint8_t(y), row, 256, {256, 1}), StatusOk);
    for (int x = 0; x < 256; ++x) ASSERT_EQ(row[x], x * y / 255) << x << " * " << y;
  }
}

// The product counts as a float, whose halves round by the mode. The thread's own rounding shows in the float alone.
template <class T> T fractional(T x, double value, int mode) {
  // This conversion follows the thread's mode: 2.5 + 2^-30 becomes 2.5 to nearest, but 2.5000002
  // upward, which then rounds to 3 instead of 2.
  const float product = static_cast<float>(x * value);
  if constexpr (std::is_floating_point_v<T>) {
    return product;
  } else {
    if (std::isnan(product)) return 0;
    // Limits the value before the cast, because casting a float that is out of range is undefined.
    const double inRange = limited<T>(product);
    // remainder takes the nearest even quotient whatever the thread's mode is: 2.5 - 0.5 = 2 and
    // 3.5 + 0.5 = 4. round sends halves away from zero, and modes without a branch of their own
    // end there too.
    return static_cast<T>(mode == RoundTowardZero    ? std::trunc(inRange)
                          : mode == RoundNearestEven ? inRange - std::remainder(inRange, 1)
                                                     : std::round(inRange));
  }
}

TEST(Multiply, TakesConstantsWithAFraction) {
  const double nan = std::nan(""), infinity = std::numeric_limits<double>::infinity();
  // Each row gives one constant for each channel. 0.49999997 must still round to 0, though adding
  // 0.5 in single precision would make it 1; infinity times 0 is NaN and gives integers a 0.
  const double constants[][4] = {{0.5, 1, 2, -0.5},
                                 {-1, 2.5 + 0x1p-30, 1e300, 0.1},
                                 {nan, 1.5, -1e300, 0.49999997},
                                 {infinity, 0.25, 1e10, 1 / 3.0}};
#define CHECK_FRACTION(type, T, layout)                                                                         \
  for (bool inPlace : {false, true})                                                                            \
    compareWithReference<T>(                                                                                    \
        "MulC64f_" #type "_" #layout, layout_##layout, inPlace,                                                 \
        [&](auto&, auto& b, auto& dst, RoiSize size) {                                                          \
          return inPlace ? ozriMulC64f_##type##_##layout##IR(IMAGE(b), values, size, HintNone, RoundMode(mode)) \
                         : ozriMulC64f_##type##_##layout##R(IMAGE(b), values, IMAGE(dst), size, HintNone,       \
                                                            RoundMode(mode));                                   \
        },                                                                                                      \
        [&](T, T x, int channel) { return fractional(x, values[channel], mode); });
#define CHECK_FRACTIONS(type, T) CHECK_FRACTION(type, T, C1) CHECK_FRACTION(type, T, C3) CHECK_FRACTION(type, T, C4)
  for (unsigned thread : {_MM_ROUND_NEAREST, _MM_ROUND_UP}) {
    // Set around both the function and the rule, so that their floats round alike.
    _MM_SET_ROUNDING_MODE(thread);
    for (const auto& values : constants)
      for (int mode : {0, 1, 2, 7}) {
        CHECK_FRACTIONS(8u, uint8_t)
        CHECK_FRACTIONS(16u, uint16_t)
        CHECK_FRACTIONS(16s, int16_t)
        CHECK_FRACTIONS(32f, float)
      }
  }
  // The mode belongs to the thread and would otherwise carry over into later tests.
  _MM_SET_ROUNDING_MODE(_MM_ROUND_NEAREST);
}

// Large images of bytes are looked up.
TEST(Multiply, TakesFractionsOfLargeImages) {
  std::vector<uint8_t> image(2000), result(2000), wanted(2000);
  std::generate(image.begin(), image.end(), Values<uint8_t>(1));
  for (int mode : {RoundTowardZero, RoundNearestEven, RoundHalfAwayFromZero})
    for (double value : {0.5, 1.7, -1.0}) {
      ASSERT_EQ(ozriMulC64f_8u_C1R(image.data(), 50, &value, result.data(), 50, {50, 40}, HintNone, RoundMode(mode)),
                StatusOk);
      // The image is 40 rows of 50 bytes without padding, so the rule can run over it as one
      // sequence.
      std::transform(image.begin(), image.end(), wanted.begin(), [=](uint8_t x) { return fractional(x, value, mode); });
      EXPECT_EQ(result, wanted) << mode << ' ' << value;
    }
}

// Two wrong arguments at a time tell which check comes first.
TEST(Multiply, ChecksInTheOrderOfTheForm) {
  uint8_t b[16] = {};
  uint16_t s[16] = {};
  float f[16] = {};
  const double value[4] = {};
  const RoiSize noWidth{0, 1}, noHeight{1, 0}, one{1, 1};
  EXPECT_EQ(ozriMul_8u_C1RSfs(nullptr, 1, b, 1, b, 1, noWidth, 0), StatusNullPointer);
  EXPECT_EQ(ozriMul_16s_AC4IRSfs(nullptr, 1, nullptr, 1, noWidth, 0), StatusNullPointer);
  // In this form a zero width is found before a null pointer, but a zero height only after it, as
  // the next call shows.
  EXPECT_EQ(ozriMul_16u_C3RSfs(s, 1, s, 1, nullptr, 1, noWidth, 0), StatusSizeError);
  EXPECT_EQ(ozriMul_16u_C3RSfs(s, 1, s, 1, nullptr, 1, noHeight, 0), StatusNullPointer);
  EXPECT_EQ(ozriMul_32f_C4IR(nullptr, 1, f, 1, noWidth), StatusSizeError);
  EXPECT_EQ(ozriMulC_16u_C1RSfs(nullptr, 1, 0, s, 1, noWidth, 40), StatusNullPointer);
  EXPECT_EQ(ozriMulC_8u_C3RSfs(b, 1, nullptr, b, 1, noWidth, 0), StatusNullPointer);
  EXPECT_EQ(ozriMulC_8u_C1IRSfs(1, b, 1, noHeight, 0), StatusSizeError);
  // One channel checks pointers, then steps, then sizes. The four-channel form below reports the
  // size first, even with a null pointer and a zero step.
  EXPECT_EQ(ozriMulScale_8u_C1R(b, 0, nullptr, 1, b, 1, noWidth), StatusNullPointer);
  EXPECT_EQ(ozriMulScale_8u_C1R(b, 1, b, 1, b, 0, noWidth), StatusStepError);
  EXPECT_EQ(ozriMulScale_16u_C4R(s, 1, nullptr, 1, s, 0, noHeight), StatusSizeError);
  EXPECT_EQ(ozriMulCScale_8u_C3R(b, 0, nullptr, b, 1, noWidth), StatusNullPointer);
  EXPECT_EQ(ozriMulCScale_16u_C1IR(1, s, -2, noWidth), StatusStepError);
  EXPECT_EQ(ozriMulCScale_16u_C1IR(1, s, 2, noWidth), StatusSizeError);
  EXPECT_EQ(ozriMulC64f_8u_C1IR(b, 1, nullptr, noWidth, HintNone, RoundNearestEven), StatusNullPointer);
  EXPECT_EQ(ozriMulC64f_32f_C4R(f, 1, value, f, 1, noHeight, HintNone, RoundNearestEven), StatusSizeError);
  // Negative and zero steps are accepted here; with a single row no step is ever taken.
  EXPECT_EQ(ozriMulC64f_32f_C4R(f, -16, value, f, 0, one, HintNone, RoundNearestEven), StatusOk);
}

}  // namespace
