/*
 * Checks the pointwise square, root, exponential, logarithm and absolute value functions against
 * short reference rules. For integers, All feeds a function each value of the type as one long
 * row, and check compares the results with a rule such as sqrtOf, where a factor f divides by 2^f.
 * Channel layouts and in-place forms go through shared helpers with one fixed factor. Floats,
 * warnings, the thread's rounding state and the order of argument checks have separate tests.
 */
#include <xmmintrin.h>

#include "tests/pointwise/reference.h"
#include "tests/rig/elements.h"
#include "tests/rig/rounding.h"

namespace {

const float infinity = std::numeric_limits<float>::infinity(), nan = std::numeric_limits<float>::quiet_NaN();

template <class T> T sqrOf(T x, int factor) { return scaledResult<T>(int64_t(x) * x, factor); }
// Negative numbers count as 0. Scaling comes before the only rounding: 2 at factor -4 gives
// 1.41421 * 16 = 22.63, so 23. nearbyint obeys the thread's rounding mode, so this rule needs
// round to nearest.
template <class T> T sqrtOf(T x, int factor) {
  return clamped<T>(std::nearbyint(std::ldexp(std::sqrt(std::max<double>(x, 0)), -factor)));
}
// Halves go up here, unlike in sqrtOf: 0 at factor 1 gives 0.5, and floor(0.5 + 0.5) is 1, where
// nearbyint would give 0.
template <class T> T expOf(T x, int factor) {
  return clamped<T>(std::floor(std::ldexp(std::exp(double(x)), -factor) + 0.5));
}
// Numbers without a logarithm give the lowest of the type: 0 if unsigned, -32768 for int16_t.
template <class T> T lnOf(T x, int factor) {
  return x > 0 ? clamped<T>(std::nearbyint(std::ldexp(std::log(double(x)), -factor))) : std::numeric_limits<T>::min();
}

// A function of one image on a single element.
template <class Function> float one(Function function, float x) {
  float result;
  // Warnings compare greater than StatusOk and pass, so the root of a negative number can be
  // looked at too.
  EXPECT_GE(function(&x, 4, &result, 4, RoiSize{1, 1}), StatusOk);
  return result;
}

// Every element that a type has, through a function of one image.
template <class T> struct All {
  // 256 or 65536 elements in rising order, so a value v sits at index v - lowest: for int16_t, 1
  // is at 32769.
  static constexpr int lowest = std::numeric_limits<T>::min(), count = 1 << 8 * sizeof(T);
  std::vector<T> x, result;
  All() : x(count), result(count) {
    for (int i = 0; i < count; ++i) x[i] = static_cast<T>(lowest + i);
  }
  T of(int element) const { return result[element - lowest]; }
  template <class Function> Status apply(Function function, int factor) {
    return function(x.data(), sizeof(T) * count, result.data(), sizeof(T) * count, RoiSize{count, 1}, factor);
  }
  // A failed ASSERT leaves only this method; the calling test goes on with the next function or
  // factor.
  template <class Function, class Rule> void check(const char* what, Function function, int factor, Rule rule) {
    ASSERT_GE(apply(function, factor), StatusOk);
    for (int i = 0; i < count; ++i)
      ASSERT_EQ(result[i], rule(x[i], factor)) << what << " of " << int(x[i]) << ", factor " << factor;
  }
};

TEST(Elementary, AgreesWithTheExactRuleForEveryInteger) {
  All<uint8_t> bytes;
  All<uint16_t> words;
  All<int16_t> shorts;
#define CHECK_ALL(Name, rule)                                                 \
  bytes.check(#Name "_8u", ozri##Name##_8u_C1RSfs, factor, rule<uint8_t>);    \
  words.check(#Name "_16u", ozri##Name##_16u_C1RSfs, factor, rule<uint16_t>); \
  shorts.check(#Name "_16s", ozri##Name##_16s_C1RSfs, factor, rule<int16_t>);
  // The factors reach past the point where everything vanishes: 65535 squared over 2^32 is 0.99997
  // and rounds to 1, over 2^33 it rounds to 0.
  for (int factor : {0, 1, 2, 3, 5, 8, 15, 16, 17, 18, 29, 30, 31, 32, 33, 60, -1, -6, -7, -8, -14, -15, -16, -40}) {
    CHECK_ALL(Sqr, sqrOf)
  }
  for (int factor : {0, 1, 2, 3, 4, 5, 8, 9, 10, 31, -1, -3, -4, -7, -8, -9, -12, -14, -15, -16, -40}) {
    CHECK_ALL(Sqrt, sqrtOf)
  }
  for (int factor : {0, 1, 2, 8, 9, 16, 17, 31, 200, 900, -1, -6, -7, -8, -15, -16, -17, -200, -900}) {
    CHECK_ALL(Exp, expOf)
  }
  for (int factor : {0, 1, 2, 3, 4, 5, -1, -15, -16, -17, -40}) {
    CHECK_ALL(Ln, lnOf)
  }
}

// Compares with plain numbers, because the rules negate the factor and -INT32_MIN overflows an
// int.
TEST(Elementary, TakesAnyScaleFactor) {
  All<int16_t> shorts;
  for (auto function : {ozriSqr_16s_C1RSfs, ozriSqrt_16s_C1RSfs, ozriExp_16s_C1RSfs, ozriLn_16s_C1RSfs}) {
    shorts.apply(function, INT32_MAX);
    EXPECT_TRUE(shorts.of(1) == 0 && shorts.of(32767) == 0);
    // The check below starts at 2, not 1: ln 1 is 0 and stays 0 at any scale.
    shorts.apply(function, INT32_MIN);
    EXPECT_TRUE(shorts.of(2) == 32767 && shorts.of(32767) == 32767);
  }
  All<uint16_t> words;
  words.apply(ozriExp_16u_C1RSfs, INT32_MAX);
  EXPECT_EQ(words.of(65535), 0);
  // Neither e^x nor the power of two fits a double here.
  shorts.apply(ozriExp_16s_C1RSfs, 46160);
  // e^32003 is about 2^46170.57, so dividing by 2^46160 leaves 2^10.57, or 1520. e^31994 leaves
  // only 0.19, which rounds to 0.
  EXPECT_TRUE(shorts.of(31994) == 0 && shorts.of(32003) == 1520 && shorts.of(32767) == 32767);
  shorts.apply(ozriExp_16s_C1RSfs, -46160);
  EXPECT_TRUE(shorts.of(-32768) == 0 && shorts.of(-31990) == 291 && shorts.of(0) == 32767);
}

TEST(Elementary, RoundsIntegersToNearestInAnyThread) {
  const auto check = [](auto all, auto function) {
    for (int factor : {1, -4}) {
      EXPECT_GE(all.apply(function, factor), StatusOk);
      // A copy is needed, since each apply overwrites all.result.
      const auto wanted = all.result;
      for (unsigned thread : {_MM_ROUND_UP, _MM_ROUND_DOWN}) {
        EXPECT_GE(inMode(thread, [&] { return all.apply(function, factor); }), StatusOk);
        EXPECT_EQ(all.result, wanted) << "factor " << factor;
      }
    }
  };
  for (auto function : {ozriSqrt_8u_C1RSfs, ozriExp_8u_C1RSfs, ozriLn_8u_C1RSfs}) check(All<uint8_t>(), function);
  for (auto function : {ozriSqrt_16s_C1RSfs, ozriExp_16s_C1RSfs, ozriLn_16s_C1RSfs}) check(All<int16_t>(), function);
}

// Results of many digits come from single precision, whose order of operations shows in a few of them.
TEST(Elementary, RoundsLogarithmsInSinglePrecision) {
  All<uint16_t> words;
  // Each row holds a factor, an input and the expected result. 16 * ln 938 is 109.4999992, which
  // double precision rounds to 109, while single precision arrives at 110.
  const int different[][3] = {
      {-4, 938, 110}, {-6, 33325, 666}, {-7, 10364, 1184}, {-11, 310, 11748}, {-12, 575, 26028}};
  for (const auto& [factor, x, result] : different) {
    ASSERT_EQ(words.apply(ozriLn_16u_C1RSfs, factor), StatusWarnLogOfZero);
    EXPECT_EQ(words.of(x), result);
    EXPECT_NE(lnOf<uint16_t>(x, factor), result);
    // Starts past 0, which has no logarithm. The difference is taken in int, so it cannot wrap.
    for (int i = 1; i < words.count; ++i) ASSERT_LE(std::abs(words.of(i) - lnOf<uint16_t>(i, factor)), 1) << i;
  }
}

TEST(Elementary, WorksOnEveryLayout) {
// The factor stands twice, inside the rule and as the last argument, and both must agree. At -2
// results are four times as large: the root of 2 gives 5.66, so 6.
#define CHECK_INTEGER(Name, rule, type, T, layout)                                        \
  checkOneImage<T>(                                                                       \
      #Name "_" #type "_" #layout, layout_##layout, ozri##Name##_##type##_##layout##RSfs, \
      ozri##Name##_##type##_##layout##IRSfs, [](T x, int) { return rule<T>(x, -2); }, -2)
#define CHECK_INTEGERS(Name, rule, layout)          \
  CHECK_INTEGER(Name, rule, 8u, uint8_t, layout);   \
  CHECK_INTEGER(Name, rule, 16u, uint16_t, layout); \
  CHECK_INTEGER(Name, rule, 16s, int16_t, layout)
  CHECK_INTEGERS(Sqr, sqrOf, C1);
  CHECK_INTEGERS(Sqr, sqrOf, C3);
  CHECK_INTEGERS(Sqr, sqrOf, C4);
  CHECK_INTEGERS(Sqr, sqrOf, AC4);
  CHECK_INTEGERS(Sqrt, sqrtOf, C1);
  CHECK_INTEGERS(Sqrt, sqrtOf, C3);
  CHECK_INTEGERS(Sqrt, sqrtOf, AC4);
  CHECK_INTEGERS(Exp, expOf, C1);
  CHECK_INTEGERS(Exp, expOf, C3);
  CHECK_INTEGERS(Ln, lnOf, C1);
  CHECK_INTEGERS(Ln, lnOf, C3);

#define CHECK_PLAIN(Name, type, layout, rule)                                                    \
  checkOneImage(#Name "_" #type "_" #layout, layout_##layout, ozri##Name##_##type##_##layout##R, \
                ozri##Name##_##type##_##layout##IR, [](auto x, int) { return rule; })
// In 16 bits -32768 has no positive counterpart; it is raised to -32767 first and gives 32767.
#define CHECK_ABS(type, layout, end) \
  CHECK_PLAIN(Abs, type, layout, x < 0 ? decltype(x)(-std::max<decltype(x)>(x, -32767)) : x);
  FOR_LAYOUTS(CHECK_ABS, 16s, )
  FOR_LAYOUTS(CHECK_ABS, 32f, )

  // What floats become is the same wherever they stand.
#define CHECK_FLOATS(Name, layout) CHECK_PLAIN(Name, 32f, layout, one(ozri##Name##_32f_C1R, x))
  CHECK_FLOATS(Sqr, C1);
  CHECK_FLOATS(Sqr, C3);
  CHECK_FLOATS(Sqr, C4);
  CHECK_FLOATS(Sqr, AC4);
  CHECK_FLOATS(Sqrt, C1);
  CHECK_FLOATS(Sqrt, C3);
  CHECK_FLOATS(Sqrt, AC4);
  CHECK_FLOATS(Exp, C1);
  CHECK_FLOATS(Exp, C3);
  CHECK_FLOATS(Ln, C1);
  CHECK_FLOATS(Ln, C3);
  // Only the in-place form is compared here. The second image is both source and result, so the
  // rule ignores the first value.
  compareWithReference<float>(
      "Sqrt_32f_C4", layout_C4, true,
      [](auto&, auto& image, auto&, RoiSize size) { return ozriSqrt_32f_C4IR(IMAGE(image), size); },
      [](float, float x, int) { return one(ozriSqrt_32f_C1R, x); });
}

TEST(Elementary, ComputesFloats) {
  // Squares and roots must match exactly. The tolerances for the other two are about one float
  // step: 1.9e-6 near 20, 1.2e-7 near 1.1.
  EXPECT_EQ(one(ozriSqr_32f_C1R, -3.f), 9);
  EXPECT_EQ(one(ozriSqrt_32f_C1R, 2.f), std::sqrt(2.f));
  EXPECT_NEAR(one(ozriExp_32f_C1R, 3.f), 20.085537f, 2e-6f);
  EXPECT_NEAR(one(ozriLn_32f_C1R, 3.f), 1.0986123f, 2e-7f);
  EXPECT_TRUE(std::signbit(one(ozriSqrt_32f_C1R, -0.f)) && !std::signbit(one(ozriAbs_32f_C1R, -0.f)));
  EXPECT_TRUE(std::isnan(one(ozriSqrt_32f_C1R, -1.f)) && std::isnan(one(ozriLn_32f_C1R, -infinity)));
  EXPECT_EQ(one(ozriLn_32f_C1R, -0.f), -infinity);
  EXPECT_EQ(one(ozriExp_32f_C1R, 89.f), infinity);
}

// Images of three rows of two elements.
template <class T, class Function, class... Extra>
Status statusOf(Function function, const T (&image)[6], Extra... extra) {
  T result[6];
  return function(image, 2 * sizeof(T), result, 2 * sizeof(T), RoiSize{2, 3}, extra...);
}

TEST(Elementary, WarnsOfElementsWithoutAResult) {
  EXPECT_EQ(statusOf<int16_t>(ozriSqrt_16s_C1RSfs, {1, -1, 0, 1, 1, 1}, 20), StatusWarnSqrtOfNegative);
  EXPECT_EQ(statusOf<int16_t>(ozriSqrt_16s_C1RSfs, {1, 0, 0, 1, 1, 1}, 0), StatusOk);
  EXPECT_EQ(statusOf<float>(ozriSqrt_32f_C1R, {1, 0, -1, 1, 1, 1}), StatusWarnSqrtOfNegative);
  EXPECT_EQ(statusOf<float>(ozriSqrt_32f_C1R, {-0.f, nan, -nan, 1, 1, -nan}), StatusOk);
  // The fourth channel of AC4 must not count: -4 there brings no warning, while -3 in the third
  // does.
  const float alpha[] = {1, 2, 3, -4}, colour[] = {1, 2, -3, 4};
  float result[4];
  EXPECT_EQ(ozriSqrt_32f_AC4R(alpha, 16, result, 16, {1, 1}), StatusOk);
  EXPECT_EQ(ozriSqrt_32f_AC4R(colour, 16, result, 16, {1, 1}), StatusWarnSqrtOfNegative);

  // The later row decides: 89 overflows in row 0, but -90 in row 1 makes it an underflow.
  EXPECT_EQ(statusOf<float>(ozriExp_32f_C1R, {89, 1, -90, 1, 1, 1}), StatusWarnUnderflow);
  EXPECT_EQ(statusOf<float>(ozriExp_32f_C1R, {-90, 1, 89, 1, 1, infinity}), StatusWarnOverflow);

  EXPECT_EQ(statusOf<uint8_t>(ozriLn_8u_C1RSfs, {1, 1, 1, 1, 1, 0}, 9), StatusWarnLogOfZero);
  // For integers the first bad element decides: 0 comes before -3 here, and after it in the next
  // call.
  EXPECT_EQ(statusOf<int16_t>(ozriLn_16s_C1RSfs, {1, 1, 0, -3, 1, 1}, 0), StatusWarnLogOfZero);
  EXPECT_EQ(statusOf<int16_t>(ozriLn_16s_C1RSfs, {1, -3, 0, 1, 1, 1}, 0), StatusWarnLogOfNegative);
  // For floats the last bad element of the first bad row decides. Row 1 is {0, -1} here and warns
  // of the negative number, despite the zeros in row 2; in the next call it is {-1, -0} and warns
  // of zero.
  EXPECT_EQ(statusOf<float>(ozriLn_32f_C1R, {1, 1, 0, -1, -0.f, 0}), StatusWarnLogOfNegative);
  EXPECT_EQ(statusOf<float>(ozriLn_32f_C1R, {1, 1, -1, -0.f, 1, -1}), StatusWarnLogOfZero);
  EXPECT_EQ(statusOf<float>(ozriLn_32f_C1R, {nan, -nan, infinity, 1, 1, 1}), StatusOk);
}

TEST(Elementary, LeavesNoTrapOrFlagBehind) {
  // Clearing 0x0080 unmasks the exception, so taking the root of -4 directly would trap. Clearing
  // 0x003F empties the sticky flags, so any flag left by the call shows in the comparison at the
  // end.
  const uint32_t before = _mm_getcsr(), trapping = before & ~0x0080u & ~0x003Fu;  // of invalid operations
  _mm_setcsr(trapping);
  const float result = one(ozriSqrt_32f_C1R, -4.f);
  const uint32_t after = _mm_getcsr();
  // The old state returns before the checks, so that they do not run with the trap armed.
  _mm_setcsr(before);
  EXPECT_TRUE(std::isnan(result));
  EXPECT_EQ(after, trapping);
}

// Two wrong arguments at a time tell which check comes first.
TEST(Elementary, ChecksPointersThenSizesThenSteps) {
  uint8_t image[4] = {};
  float floats[4] = {};
  // A null pointer outranks an empty size, and an empty size outranks a zero step. Zero and
  // negative steps are both refused.
  EXPECT_EQ(ozriSqrt_8u_C1RSfs(image, 1, nullptr, 1, {0, 1}, 0), StatusNullPointer);
  EXPECT_EQ(ozriSqrt_8u_C1RSfs(image, 0, image, 1, {0, 1}, 0), StatusSizeError);
  EXPECT_EQ(ozriExp_8u_C3IRSfs(image, 0, {1, 1}, 0), StatusStepError);
  EXPECT_EQ(ozriLn_32f_C1IR(floats, 0, {1, 0}), StatusSizeError);
  EXPECT_EQ(ozriAbs_32f_C4R(floats, 16, floats, -16, {1, 1}), StatusStepError);
}

}  // namespace
