/*
 * Holds the vectorized exponent, logarithm, sine, cosine and arc tangent, and their counterparts
 * for single numbers, against fixed results. Tables of inputs pin the results down to the bit,
 * along with the status each input is to report. Further tests build on those: results may not
 * depend on length, neighbours or working in place, nor on the rounding mode the caller has set. A
 * call for many elements returns one status, that of the last element with something to report.
 */
#include "vmath/vmath.h"

#include <gtest/gtest.h>

#include <bit>
#include <cmath>
#include <limits>

#include "core/fpstate.h"
#include "tests/rig/guarded.h"

using namespace ozri;

namespace {

using Function = Status (*)(const float*, float*, ptrdiff_t);
constexpr float infinity = std::numeric_limits<float>::infinity();

// For numbers that are clearer as bits: subnormal ones, such as pattern(1), the smallest above
// zero, and NaN with a certain payload.
float pattern(uint32_t bits) { return std::bit_cast<float>(bits); }

// Results are compared by their bits: the sign of a zero and the digits of a NaN count.
struct Case {
  float x;
  uint32_t result;
  Status status = StatusOk;
};
// Each number is passed as an array of one element.
void check(const char* name, Function function, std::initializer_list<Case> cases) {
  for (const Case& c : cases) {
    float result;
    EXPECT_EQ(function(&c.x, &result, 1), c.status) << name << ' ' << c.x;
    EXPECT_EQ(std::bit_cast<uint32_t>(result), c.result) << name << ' ' << c.x;
  }
}

// The first values of each function come out differently where a product and a sum round only once.
TEST(VectorMath, GivesTheSameBitsEverywhere) {
  // The limits are tested with neighbouring floats. Between the two at 88.7228 the result goes
  // from finite to infinite, and between the two at -87.3365 from normal to subnormal, and there
  // the warnings start. Infinite arguments are exact and give none. A NaN keeps its sign and
  // payload and becomes quiet: 0xFF800001 turns into 0xFFC00001.
  check("exp", computeExp_32f,
        {{0.16f, 0x3F96359B},
         {21.1099987f, 0x4EAF7EDC},
         {-0.f, 0x3F800000},
         {1, 0x402DF854},
         {87.3365478515625f, 0x7E80001A},
         {88.72283172607422f, 0x7F7FFF84},
         {88.72283935546875f, 0x7F800000, StatusWarnOverflow},
         {-87.33654022216797f, 0x00800026},
         {-87.3365478515625f, 0x007FFFE6, StatusWarnUnderflow},
         {-103.27893829345703f, 0, StatusWarnUnderflow},
         {infinity, 0x7F800000},
         {-infinity, 0},
         {pattern(0xFF800001), 0xFFC00001}});
  // Zero of either sign is a pole and gives minus infinity; anything below is out of the domain
  // and gives a NaN. Subnormal numbers have a proper logarithm and no warning.
  check("ln", computeLn_32f,
        {{48.75f, 0x4078BFC8},
         {1, 0},
         {2, 0x3F317218},
         {2.7182817f, 0x3F7FFFFF},
         {pattern(1), 0xC2CE8ED0},
         {pattern(0x007FFFFF), 0xC2AEAC50},
         {std::numeric_limits<float>::max(), 0x42B17218},
         {0.f, 0xFF800000, StatusWarnPole},
         {-0.f, 0xFF800000, StatusWarnPole},
         {-1, 0xFFC00000, StatusWarnOutOfDomain},
         {-infinity, 0xFFC00000, StatusWarnOutOfDomain},
         {infinity, 0x7F800000},
         {pattern(0x7F800001), 0x7FC00001}});
  check("sin", computeSin_32f,
        {{4, 0xBF41BDCE},
         {-4, 0x3F41BDCE},
         {10984, 0x3F565095},
         {-0.f, 0x80000000},
         {pattern(1), 1},
         {10000, 0xBE9C797D},
         {-10000.001f, 0x3E9CF359},
         {3.4e38f, 0xBE79F163},
         {infinity, 0xFFC00000, StatusWarnOutOfDomain},
         {pattern(0x7F800001), 0x7FC00001}});
  // These are the bits the function gives, not always the nearest float: the cosine of 2^-24 is
  // expected one step below 1.
  check("cos", computeCos_32f,
        {{0.f, 0x3F800000},
         {0x1p-24f, 0x3F7FFFFF},
         {1, 0x3F0A5140},
         {-7.25f, 0x3F11637A},
         {10000, 0xBF73C074},
         {-1e5f, 0xBF7FD61C},
         {1e10f, 0x3F5F84C5},
         {-infinity, 0xFFC00000, StatusWarnOutOfDomain}});
}

// The sign of a zero chooses the side: 0 over -0 is pi, 0 over 0 is 0. Of two NaN, that of y is
// returned. Angles of equal slope may differ in the last bit, as 1 over 1 and 1e38 over 1e38 do.
TEST(VectorMath, TakesTheAngleFromTheQuadrant) {
  const struct {
    float y, x;
    uint32_t angle;
  } cases[] = {{2, 3, 0x3F168758},
               {3, 2, 0x3F7B985E},
               {1, 1, 0x3F490FDA},
               {1, -1, 0x4016CBE4},
               {-1, -1, 0xC016CBE4},
               {1e38f, 1e38f, 0x3F490FDB},
               {-infinity, -infinity, 0xC016CBE4},
               {0.001f, -5, 0x40490C94},
               {0.f, 0.f, 0},
               {-0.f, 0.f, 0x80000000},
               {0.f, -0.f, 0x40490FDB},
               {-0.f, -5, 0xC0490FDB},
               {-3, 0.f, 0xBFC90FDB},
               {-3, -0.f, 0xBFC90FDB},
               {pattern(5), 1, 5},
               {-0.f, pattern(5), 0x80000000},
               {pattern(3), -pattern(4), 0x401FE0BB},
               {0.f, pattern(0x7F800003), 0x7FC00003},
               {pattern(0xFF800002), pattern(0x7F800003), 0xFFC00002}};
  for (const auto& c : cases)
    for (int n : {1, 20}) {  // alone and among others
      float y[20], x[20], angles[20];
      std::fill_n(y, n, 1.f), std::fill_n(x, n, 1.f);
      // The middle is element 0 of 1 or element 10 of 20, with ones all around.
      y[n / 2] = c.y, x[n / 2] = c.x;
      EXPECT_EQ(computeAtan2_32f(y, x, angles, n), StatusOk);
      EXPECT_EQ(std::bit_cast<uint32_t>(angles[n / 2]), c.angle) << c.y << ' ' << c.x << ' ' << n;
    }
}

TEST(VectorMath, HasCosinesInDoublePrecision) {
  const double angles[] = {0.25, 1, 3.141592653589793, 90112};
  double cosines[4];
  computeCos_64f(angles, cosines, 4);
  // The last digits are those of this function; cosineOf below gives -1 for the same pi, and
  // 0.5403023058681398 for 1.
  const double wanted[] = {0.96891242171064484, 0.5403023058681397, -0.9999999999999999, 0.12677866175130229};
  for (int i = 0; i < 4; ++i) EXPECT_EQ(cosines[i], wanted[i]) << angles[i];
}

TEST(VectorMath, HasExponentsSinesAndCosinesOfSingleNumbers) {
  EXPECT_EQ(expOf(0), 1);
  EXPECT_EQ(expOf(-0.5), 0.6065306597126334);
  // Here and for 3 a few units in the last place are allowed; the other results have to be exact.
  EXPECT_DOUBLE_EQ(expOf(-700), 9.8596765437597708e-305);
  EXPECT_EQ(expOf(-std::numeric_limits<double>::infinity()), 0);
  EXPECT_DOUBLE_EQ(expOf(3), 20.085536923187668);
  EXPECT_EQ(cosineOf(-1), 0.5403023058681398);
  EXPECT_EQ(cosineOf(3.141592653589793), -1);
  EXPECT_EQ(sineOf(1), 0.8414709848078965);
  EXPECT_EQ(sineOf(3.141592653589793), 1.2246467991473532e-16);
  EXPECT_EQ(sineOf(-1e-9), -1e-9);
  // A comparison can't tell -0.0 from 0.0, so the sign is looked at by itself.
  EXPECT_TRUE(std::signbit(sineOf(-0.0)));
  EXPECT_TRUE(std::isnan(sineOf(std::numeric_limits<double>::infinity())));
}

// Whatever lies around an element, and wherever it lies, its result is that of the element alone.
TEST(VectorMath, WorksAtEveryLengthAndInPlace) {
  const Function functions[] = {computeExp_32f, computeLn_32f, computeSin_32f, computeCos_32f,
                                [](const float* x, float* dst, ptrdiff_t n) { return computeAtan2_32f(x, x, dst, n); }};
  for (Function function : functions)
    for (int n : {1, 2, 3, 4, 5, 7, 8, 9, 63, 64, 65, 131})
      for (auto guard : {GuardedBlock::Behind, GuardedBlock::Before})
        for (int unusual : {-1, 0, 5, n - 1}) {
          GuardedImage<float> x(n, 1, 1, 0, guard), dst(n, 1, 1, 0, guard), wanted(n, 1, 1, 0, guard);
          // The ramp ends near 80 for 131 elements, below where the exponent overflows, so a
          // status comes from the unusual element alone.
          x.fill([i = 0.f]() mutable { return i += 0.61f; });
          if (unusual >= 0 && unusual < n) x.set(unusual, 0, 0, -20000);
          Status last = StatusOk;
          // The reference is made one element at a time, and keeps the last status that isn't
          // StatusOk.
          for (int i = 0; i < n; ++i)
            if (Status s = function(x.data() + i, wanted.data() + i, 1)) last = s;
          EXPECT_EQ(function(x.data(), dst.data(), n), last);
          EXPECT_EQ(dst.bytes(), wanted.bytes()) << n;
          // Has to come last, as it overwrites the arguments.
          EXPECT_EQ(function(x.data(), x.data(), n), last);
          EXPECT_EQ(x.bytes(), wanted.bytes()) << n;
        }
}

TEST(VectorMath, ReportsTheLastElementThatHasSomethingToReport) {
  float x[20], result[20];
  std::fill(x, x + 20, 1.f);
  // 100 overflows and -100 underflows. Swapping them changes the status, so position decides and
  // not the kind of warning.
  x[3] = 100, x[10] = -100;
  EXPECT_EQ(computeExp_32f(x, result, 20), StatusWarnUnderflow);
  std::swap(x[3], x[10]);
  EXPECT_EQ(computeExp_32f(x, result, 20), StatusWarnOverflow);
  // With no elements the size is reported, even though both pointers are null.
  EXPECT_EQ(computeExp_32f(nullptr, nullptr, 0), StatusSizeError);
  EXPECT_EQ(computeAtan2_32f(x, nullptr, result, 5), StatusNullPointer);
}

TEST(VectorMath, IgnoresAndKeepsTheStateOfTheCaller) {
  const float x[] = {pattern(1), 4, -100};
  float sine, other, power;
  uint32_t before, after;
  {
    // These are bits of MXCSR: 6 and 15 take subnormal operands and results as 0, 13 and 14 round
    // toward zero, 7 to 12 mask exceptions, and 4 is the flag of a division by zero.
    const ControlScope scope(0xFFFF, 0xFFC0 | 4);  // toward zero, subnormal numbers as 0, and one exception pending
    before = _mm_getcsr();
    computeSin_32f(x, &sine, 1);
    computeSin_32f(x + 1, &other, 1);
    computeExp_32f(x + 2, &power, 1);
    // Read before the scope ends, so that it is the functions that have to restore the state.
    after = _mm_getcsr();
  }
  EXPECT_EQ(after, before);
  EXPECT_EQ(std::bit_cast<uint32_t>(sine), 1u);
  EXPECT_EQ(std::bit_cast<uint32_t>(other), 0xBF41BDCE);
  // exp(-100) is about 26.5 times the smallest subnormal number. It would be 26 if rounded toward
  // zero, and 0 if flushed.
  EXPECT_EQ(std::bit_cast<uint32_t>(power), 27u);
}

}  // namespace
