/*
 * Checks division with a scale factor against three rules: the exact quotient in integers, one cut
 * to 16 fractional bits, and one by a rounded float reciprocal. Which of them holds depends on the
 * type, the layout and, for constants, on whether the channels share one divisor, so the tests
 * pair each form with its rule. The divisor is the first operand throughout, and the dividend is
 * the one that in-place forms overwrite. Other tests cover rounding modes, float special cases,
 * the warning for zero divisors and the order of argument checks.
 */
#include <xmmintrin.h>

#include "tests/pointwise/reference.h"
#include "tests/rig/elements.h"

namespace {

// The exact quotient, in integers.
template <class T> T quotient(T divisor, T dividend, int factor, RoundMode mode = RoundNearestEven) {
  // The order of these two lines decides 0 / 0: it is 0, not the end of the range.
  if (dividend == 0) return 0;
  if (divisor == 0) return dividend > 0 ? std::numeric_limits<T>::max() : std::numeric_limits<T>::min();
  // Beyond 40 the outcome no longer changes: 65535 / 2^40 is 0 in every mode, and 2^40 / 65535 is
  // above any 16-bit range. The limit also keeps the shifts within 64 bits and makes INT32_MIN
  // safe to negate.
  factor = std::clamp(factor, -40, 40);
  // Works on magnitudes and puts the sign back at the end, so rounding is the same on both sides
  // of 0.
  const int64_t n = std::abs(int64_t(dividend)) << std::max(0, -factor);
  const int64_t d = std::abs(int64_t(divisor)) << std::max(0, factor);
  int64_t whole = n / d;
  // Comparing twice the remainder with the divisor finds halves without fractions. For 91 / 14 the
  // whole part is 6 and twice the remainder 14: a tie, which stays 6 when rounding to even and
  // becomes 7 when rounding away from zero.
  const int64_t twice = 2 * (n % d);
  if (mode == RoundHalfAwayFromZero ? twice >= d : mode == RoundNearestEven && (twice > d || (twice == d && whole % 2)))
    ++whole;
  // Brought into range after rounding, as rounding up can pass the maximum.
  return clamped<T>((divisor < 0) == (dividend < 0) ? whole : -whole);
}

// What is left of the quotient in fixed point.
uint16_t inFixedPoint(uint16_t divisor, uint16_t dividend, int factor) {
  // Zeros and factors outside the range where the 16 fractional bits are used follow the exact
  // rule.
  if (divisor == 0 || dividend == 0 || factor < -31 || factor > 16) return quotient(divisor, dividend, factor);
  // The quotient times 65536, with the rest dropped. At a factor of -31 the shift is 47, which a
  // 16-bit dividend still survives in 64 bits.
  const uint64_t q = (uint64_t(dividend) << (16 - std::min(factor, 0))) / (uint64_t(divisor) << std::max(factor, 0));
  // Adds 0x7FFF if the whole part is even and 0x8001 if it is odd. For 49153 / 32769, q is 98303,
  // or 1 and 0x7FFF, so it becomes 2 though the exact quotient is below 1.5. For 16385 / 32769, q
  // is 0x8000 and the result is 0 though the exact quotient is above a half.
  return std::min<uint64_t>((q + 0x7FFF + 2 * (q >> 16 & 1)) >> 16, 0xFFFF);
}

template <class T> T byReciprocal(T divisor, T dividend, int factor) {
  // The divisor must not be 0. Volatile makes the reciprocal and the product each be rounded to a
  // float, which the results depend on: 1/14 rounds up, so 91 / 14 comes out above 6.5 and ends at
  // 7.
  const volatile float reciprocal = std::ldexp(1.0f, -std::clamp(factor, -60, 60)) / divisor;
  const volatile float product = dividend * reciprocal;
  return clamped<T>(std::nearbyint(product));
}

TEST(Divide, AgreesWithThePlainRule) {
// The first operand of the rule is the divisor, and the factor is captured because the rules need
// it as well as the function.
#define TWO_IMAGES(type, layout, rule)                                                                                \
  checkTwoImages(                                                                                                     \
      "Div_" #type "_" #layout, layout_##layout, ozriDiv_##type##_##layout##RSfs, ozriDiv_##type##_##layout##IRSfs_L, \
      [=](auto a, auto b, int) { return rule(a, b, factor); }, factor);
// The constants arrive through the variadic part, since the commas within their braces would
// otherwise split them into several arguments.
#define CONSTANT(type, layout, rule, ...)                                                                        \
  checkConstant(                                                                                                 \
      "DivC_" #type "_" #layout, layout_##layout, ozriDivC_##type##_##layout##RSfs,                              \
      ozriDivC_##type##_##layout##IRSfs_L, __VA_ARGS__, [=](auto a, auto b, int) { return rule(a, b, factor); }, \
      factor);
#define BOTH(type, layout, rule) TWO_IMAGES(type, layout, rule) CONSTANT(type, layout, rule, {14, 7, -3, 2})
  // Includes both ends of int, and 17 and -31 for the 16-bit rules: the first is past the
  // fixed-point range, the second its last member. For 16u with three or four channels, equal
  // constants follow the reciprocal and unequal ones fixed point, while AC4 uses fixed point even
  // when they are equal.
  for (int factor : {0, 2, 17, INT32_MAX, -3, -8, -31, INT32_MIN}) {
    FOR_LAYOUTS(BOTH, 8u, quotient)
    TWO_IMAGES(16s, C1, quotient)
    CONSTANT(16s, C1, byReciprocal, {-14})
    BOTH(16s, C3, quotient)
    BOTH(16s, C4, quotient)
    BOTH(16s, AC4, quotient)
    TWO_IMAGES(16u, C1, quotient)
    TWO_IMAGES(16u, C3, quotient)
    TWO_IMAGES(16u, C4, quotient)
    TWO_IMAGES(16u, AC4, inFixedPoint)
    CONSTANT(16u, C1, byReciprocal, {14})
    CONSTANT(16u, C3, byReciprocal, {14, 14, 14})
    CONSTANT(16u, C4, byReciprocal, {1, 1, 1, 1})
    CONSTANT(16u, C3, inFixedPoint, {14, 14, 32769})
    CONSTANT(16u, C4, inFixedPoint, {1, 2, 3, -1})
    CONSTANT(16u, AC4, inFixedPoint, {14, 14, 14})
  }
}

TEST(Divide, RoundsAsTheModeTells) {
  for (int factor : {0, 1, 16, -3, -8, INT32_MIN}) {
    // Odd factors run with the processor rounding up, so a function that relied on its mode
    // instead of the argument would differ from the integer rule.
    _MM_SET_ROUNDING_MODE(factor % 2 ? _MM_ROUND_UP : _MM_ROUND_NEAREST);  // which decides nothing
    for (RoundMode mode : {RoundTowardZero, RoundNearestEven, RoundHalfAwayFromZero}) {
#define ROUNDED(type, layout, end)                                                                                     \
  checkTwoImages(                                                                                                      \
      "Div_Round_" #type "_" #layout, layout_##layout, ozriDiv_Round_##type##_##layout##RSfs,                          \
      ozriDiv_Round_##type##_##layout##IRSfs, [=](auto a, auto b, int) { return quotient(a, b, factor, mode); }, mode, \
      factor);
      FOR_LAYOUTS(ROUNDED, 8u, )
      FOR_LAYOUTS(ROUNDED, 16u, )
      FOR_LAYOUTS(ROUNDED, 16s, )
    }
  }
  // Put back because the reciprocal rule rounds by the processor's mode and would give other
  // results in a test that runs later.
  _MM_SET_ROUNDING_MODE(_MM_ROUND_NEAREST);
}

TEST(Divide, IsExactForEveryPairOfBytes) {
  GuardedImage<uint8_t> a(256, 256), b(256, 256), dst(256, 256);
  int i = 0, j = 0;
  // Divisors are constant along a row and dividends run from 0 to 255 in it, so row y and column x
  // hold x / y.
  a.fill([&] { return uint8_t(j++ >> 8); });
  b.fill([&] { return uint8_t(i++); });
  // The range reaches both ends: at -17 even 1 / 255 scales to 514 and saturates, and at 10 even
  // 255 / 1 falls below a half.
  for (int factor = -17; factor < 11; ++factor) {
    // Row 0 has divisors of 0, hence the warning. The comparison starts at row 1, as a constant of
    // 0 would be refused.
    ASSERT_EQ(ozriDiv_8u_C1RSfs(IMAGE(a), IMAGE(b), IMAGE(dst), {256, 256}, factor), StatusWarnDivByZero);
    for (int y = 1; y < 256; ++y) {
      uint8_t row[256];
      ASSERT_EQ(ozriDivC_8u_C1RSfs(b.data(), 256, uint8_t(y), row, 256, {256, 1}, factor), StatusOk);
      for (int x = 0; x < 256; ++x) {
        const int expected = quotient<uint8_t>(y, x, factor);
        ASSERT_EQ(dst.get(x, y), expected) << x << " / " << y << " factor " << factor;
        ASSERT_EQ(row[x], expected) << x << " / " << y << " factor " << factor;
      }
    }
  }
}

// Quotients at halves and whole numbers and as close to them as they get.
template <class T, class Function> void checkCloseQuotients(Function function) {
  std::mt19937 random(1);
  std::vector<T> divisors, dividends;
  const int64_t most = std::numeric_limits<T>::max();
  for (int k = 0; k < 2000; ++k) {
    // Shifting the maximum gives divisors of all sizes; for a signed type a shift by 15 would
    // leave 0, hence the lower bound of 1. The second number counts half divisors, up to twice the
    // largest quotient.
    const int64_t divisor = std::max<int64_t>(1, most >> random() % 16), halves = random() % (2 * most / divisor + 1);
    for (int off : {-1, 0, 1}) {
      divisors.push_back(static_cast<T>(std::is_signed_v<T> && k % 2 ? -divisor : divisor));
      // For a divisor of 32767 and three halves this gives 49149, 49150 and 49151; the last two
      // lie just below and just above 1.5. The clamp catches steps past either end.
      dividends.push_back(static_cast<T>(std::clamp<int64_t>(halves * divisor / 2 + off, 0, most)));
    }
  }
  // Steps are in bytes, and both types tested have two of them.
  const int n = static_cast<int>(divisors.size()), step = 2 * n;
  std::vector<T> result(n);
  for (int factor = -33; factor < 19; ++factor)
    for (RoundMode mode : {RoundTowardZero, RoundNearestEven, RoundHalfAwayFromZero}) {
      ASSERT_EQ(function(divisors.data(), step, dividends.data(), step, result.data(), step, {n, 1}, mode, factor),
                StatusOk);
      for (int k = 0; k < n; ++k)
        ASSERT_EQ(result[k], quotient(divisors[k], dividends[k], factor, mode))
            << dividends[k] << " / " << divisors[k] << " factor " << factor << " mode " << mode;
    }
}

TEST(Divide, TellsHalvesFromWhatIsNextToThem) {
  checkCloseQuotients<uint16_t>(ozriDiv_Round_16u_C1RSfs);
  checkCloseQuotients<int16_t>(ozriDiv_Round_16s_C1RSfs);
}

// Quotients next to a half, whose rounding depends on the form.
TEST(Divide, RoundsSomeFormsInTheirOwnWay) {
  // The first three quotients are 1.49998, 0.50002 and 6.5. The exact rule gives 1, 1 and 6, fixed
  // point 2, 0 and 6. Divided by 14 throughout, 91 gives 7 by the reciprocal and 6 in fixed point.
  const uint16_t divisors[4] = {32769, 32769, 14, 1}, alike[3] = {14, 14, 14}, all[4] = {49153, 16385, 91, 9};
  struct {
    const char* form;
    std::function<Status(uint16_t*)> call;
    // The fourth sample isn't compared, since not all of the forms write it.
    int expected[3];
  } const cases[] = {
      {"Div C4",
       [&](uint16_t* image) {
         return ozriDiv_16u_C4IRSfs(divisors, 8, image, 8, {1, 1}, 0);
       },
       {1, 1, 6}},
      {"Div AC4",
       [&](uint16_t* image) {
         return ozriDiv_16u_AC4IRSfs(divisors, 8, image, 8, {1, 1}, 0);
       },
       {2, 0, 6}},
      {"DivC C4",
       [&](uint16_t* image) {
         return ozriDivC_16u_C4IRSfs(divisors, image, 8, {1, 1}, 0);
       },
       {2, 0, 6}},
      {"DivC C1",
       [&](uint16_t* image) {
         return ozriDivC_16u_C1IRSfs(14, image, 8, {3, 1}, 0);
       },
       {3511, 1170, 7}},
      {"DivC C3",
       [&](uint16_t* image) {
         return ozriDivC_16u_C3IRSfs(alike, image, 8, {1, 1}, 0);
       },
       {3511, 1170, 7}},
      {"DivC AC4",
       [&](uint16_t* image) {
         return ozriDivC_16u_AC4IRSfs(alike, image, 8, {1, 1}, 0);
       },
       {3511, 1170, 6}},
  };
  for (const auto& [form, call, expected] : cases) {
    // A fresh copy for each case, as the calls work in place.
    uint16_t image[4];
    std::copy_n(all, 4, image);
    ASSERT_EQ(call(image), StatusOk);
    for (int c = 0; c < 3; ++c) EXPECT_EQ(image[c], expected[c]) << form;
  }
}

float asFloat(uint32_t bits) {
  float value;
  std::memcpy(&value, &bits, sizeof value);
  return value;
}

TEST(Divide, DividesFloats) {
// Two images are divided directly, a constant by multiplying with its rounded reciprocal. The two
// can differ in the last bit, so each has its own rule.
#define FLOATS(type, layout, end)                                                                            \
  checkTwoImages("Div_32f_" #layout, layout_##layout, ozriDiv_32f_##layout##R, ozriDiv_32f_##layout##IR_L,   \
                 [](float a, float b, int) { return b / a; });                                               \
  checkConstant("DivC_32f_" #layout, layout_##layout, ozriDivC_32f_##layout##R, ozriDivC_32f_##layout##IR_L, \
                {3, 7, -1, 10}, [](float a, float b, int) {                                                  \
                  const volatile float reciprocal = 1 / a;                                                   \
                  return b * reciprocal;                                                                     \
                });
  FOR_LAYOUTS(FLOATS, 32f, )

  // As bits: signalling NaNs don't survive as floats everywhere.
  const uint32_t infinity = 0x7F800000, minus = 0x80000000, one = 0x3F800000, nan = 0x7FC00000, undefined = 0x7FBFFFFF;
  // Divisor, dividend and result. A dividend of 0 or NaN over 0 gives one fixed NaN pattern, while
  // infinity over 0 stays infinite. In the last row both operands are subnormal, yet the quotient
  // is exactly 2.
  const uint32_t cases[][3] = {{0, one, infinity},
                               {0, minus | one, minus | infinity},
                               {minus, one, infinity},
                               {0, 0, undefined},
                               {minus, 0, undefined},
                               {0, nan, undefined},
                               {0, infinity, infinity},
                               {infinity, one, 0},
                               {0x7F000000, 0x7F000000, one},
                               {1, 2, 0x40000000}};
  const unsigned flags = 5;  // an invalid operation, a division by zero
  // The division must leave both flags as it found them, whether clear or already set.
  for (const auto& [divisor, dividend, expected] : cases)
    for (unsigned before : {0u, flags}) {
      float a[7], b[7];
      std::fill_n(a, 7, 1.0f);
      std::fill_n(b, 7, 3.0f);
      // Position 5 lies behind the first four elements, and the neighbours divide 3 by 1.
      std::memcpy(a + 5, &divisor, 4);
      std::memcpy(b + 5, &dividend, 4);
      // Clears the six sticky exception flags first, so that those checked afterwards come from
      // this call or from before.
      _mm_setcsr((_mm_getcsr() & ~0x3Fu) | before);
      const Status status = ozriDiv_32f_C1IR(a, 28, b, 28, {7, 1});
      EXPECT_EQ(_mm_getcsr() & flags, before);
      // Masking the sign makes -0 count as a zero divisor as well.
      EXPECT_EQ(status, (divisor & ~minus) == 0 ? StatusWarnDivByZero : StatusOk);
      uint32_t result;
      std::memcpy(&result, b + 5, 4);
      EXPECT_EQ(result, expected) << std::hex << dividend << " / " << divisor;
      EXPECT_EQ(b[4], 3.0f);
    }
}

// Alpha divides nothing, and neither does what lies behind a short row.
TEST(Divide, WarnsOfZeroDivisors) {
  for (int width : {1, 5, 40}) {
    GuardedImage<uint8_t> a(width, 2, 4), b(width, 2, 4);
    const RoiSize size{width, 2};
    a.fill([] { return uint8_t(1); });
    b.fill([] { return uint8_t(9); });
    // The one zero divisor is the alpha of the very last pixel: AC4 must ignore it and C4 must
    // find it.
    a.set(width - 1, 1, 3, 0);
    // At 30 and -30 the scale alone settles the results for nonzero operands, but the divisors
    // still have to be examined for the warning.
    for (int factor : {0, 30, -30}) {
      EXPECT_EQ(ozriDiv_8u_AC4IRSfs(IMAGE(a), IMAGE(b), size, factor), StatusOk);
      EXPECT_EQ(ozriDiv_8u_C4IRSfs(IMAGE(a), IMAGE(b), size, factor), StatusWarnDivByZero);
      EXPECT_EQ(ozriDiv_Round_8u_C4IRSfs(IMAGE(a), IMAGE(b), size, RoundTowardZero, factor), StatusWarnDivByZero);
    }
  }
  uint16_t a[4] = {0, 0, 1, 1}, b[4] = {5, 0, 5, 7};
  EXPECT_EQ(ozriDiv_16u_AC4IRSfs(a, 8, b, 8, {1, 1}, 17), StatusWarnDivByZero);
  // 5 / 0 gives the maximum and 0 / 0 gives 0 whatever the factor, 5 / 2^17 rounds to 0, and the
  // alpha keeps its 7.
  EXPECT_TRUE(b[0] == 65535 && b[1] == 0 && b[2] == 0 && b[3] == 7);
}

// Two wrong arguments at a time tell which check comes first.
TEST(Divide, ChecksInTheOrderOfTheForm) {
  uint8_t b[16] = {};
  int16_t i[16] = {};
  uint16_t s[16] = {};
  float f[16] = {};
  const float minusZero = -0.0f, nan = asFloat(0x7FC00000);
  const RoiSize noWidth{0, 1}, noHeight{1, 0}, one{1, 1};
  // A value outside the three modes, to place the mode among the checks.
  const RoundMode noMode = RoundMode(3);
  // Whether pointers or size come first differs from form to form: this one reports the pointer,
  // while the 16u C3 form below reports the size.
  EXPECT_EQ(ozriDiv_8u_C1RSfs(b, 1, nullptr, 1, b, 1, noWidth, 0), StatusNullPointer);
  EXPECT_EQ(ozriDiv_16s_AC4IRSfs(i, 0, i, 8, noHeight, 0), StatusSizeError);
  EXPECT_EQ(ozriDiv_32f_C3R(f, 12, f, 12, f, -12, one), StatusStepError);
  EXPECT_EQ(ozriDiv_16u_C3RSfs(s, 6, nullptr, 6, s, 6, noHeight, 0), StatusSizeError);
  EXPECT_EQ(ozriDiv_16u_C1IRSfs(nullptr, 2, s, 2, noWidth, 0), StatusNullPointer);
  // The plain 16u form accepts steps of 0 and below; the divisor read is 0, hence the warning.
  EXPECT_EQ(ozriDiv_16u_C1IRSfs(s, 0, s, -2, one, 0), StatusWarnDivByZero);
  // With a rounding mode the order is pointers, size, steps, then the mode, one line for each
  // stage.
  EXPECT_EQ(ozriDiv_Round_8u_C3RSfs(b, 3, b, 3, nullptr, 3, one, noMode, 0), StatusNullPointer);
  EXPECT_EQ(ozriDiv_Round_8u_C3RSfs(b, 0, b, 3, b, 3, noWidth, noMode, 0), StatusSizeError);
  EXPECT_EQ(ozriDiv_Round_8u_C3RSfs(b, 0, b, 3, b, 3, one, noMode, 0), StatusStepError);
  EXPECT_EQ(ozriDiv_Round_8u_C3RSfs(b, 3, b, 3, b, 3, one, noMode, 0), StatusRoundModeError);
  EXPECT_EQ(ozriDivC_8u_C3RSfs(b, 3, nullptr, b, 3, noWidth, 0), StatusNullPointer);
  EXPECT_EQ(ozriDivC_16s_C1IRSfs(0, i, 0, noWidth, 0), StatusSizeError);
  EXPECT_EQ(ozriDivC_16s_C1IRSfs(0, i, 0, one, 0), StatusStepError);
  // A constant of 0 is an error, not a warning, and is found after pointers, size and steps.
  EXPECT_EQ(ozriDivC_16s_C1IRSfs(0, i, 2, one, 0), StatusDivByZeroConst);
  EXPECT_EQ(ozriDivC_16u_C1RSfs(s, 2, 0, s, 2, noWidth, 17), StatusSizeError);
  EXPECT_EQ(ozriDivC_16u_C1RSfs(s, 0, 0, s, 2, one, 17), StatusDivByZeroConst);
  // A constant of -0 is refused like 0, while NaN is a divisor like any other.
  EXPECT_EQ(ozriDivC_32f_C1IR(minusZero, f, 4, one), StatusDivByZeroConst);
  EXPECT_EQ(ozriDivC_32f_C1IR(nan, f, 4, one), StatusOk);
  const uint16_t colours[4] = {1, 2, 3, 0};
  // The fourth constant is 0, which matters to C4 but not to AC4.
  EXPECT_EQ(ozriDivC_16u_AC4IRSfs(colours, s, 8, one, 0), StatusOk);
  EXPECT_EQ(ozriDivC_16u_C4IRSfs(colours, s, 8, one, 0), StatusDivByZeroConst);
}

TEST(DivC, DividesByTheSmallestNumbers) {
  // The reciprocal of 1e-39 exceeds the largest float. Multiplying by infinity would turn 0 into
  // NaN and 1e-39 into infinity, so the wanted 0 and 1 show that such divisors aren't handled by a
  // float reciprocal.
  const float tiny[] = {1e-39f, 2, 1e-39f};
  float pixels[] = {0, 5, 1e-39f, 1e-39f, 5, -2e-39f};
  ASSERT_EQ(ozriDivC_32f_C3IR(tiny, pixels, 24, {2, 1}), StatusOk);
  EXPECT_EQ(std::vector<float>(pixels, pixels + 6), (std::vector<float>{0, 2.5f, 1, 1, 2.5f, -2e-39f / 1e-39f}));
}

}  // namespace
