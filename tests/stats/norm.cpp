/*
 * Tests the largest-magnitude, L1 and L2 norms of one image, of the difference of two, and of that
 * difference relative to the second image. Integer results are compared with a plain Reference and
 * must be exact, but for wide rows of bytes in L2. Float results depend on the order of addition,
 * so inTurn repeats that order with the same partial sums and must match to the last bit. Further
 * tests cover sums that outgrow narrow types, division by zero, and which error is reported first.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <limits>
#include <vector>

#include "ozri.h"
#include "tests/rig/guarded.h"
#include "tests/rig/trapping.h"

namespace {

const double infinity = std::numeric_limits<double>::infinity();
// 40000 is the one width above 32768, where the L2 norm of bytes is put together from strips and
// may be rounded.
const int widths[] = {1, 2, 3, 5, 15, 16, 17, 33, 49, 700, 40000};

enum Kind { Inf, L1, L2 };

// These signatures have no hint. The L1 and L2 functions for floats take one as a last argument,
// so they don't fit the check below and have tests of their own.
template <class T> using Of = Status (*)(const T*, int32_t, RoiSize, double*);
template <class T> using OfTwo = Status (*)(const T*, int32_t, const T*, int32_t, RoiSize, double*);

// Gathers all three norms in one pass. The root is taken only on reading, so the squares of
// integers add up without rounding as long as they stay below 2^53.
struct Reference {
  double largest = 0, sum = 0, squares = 0;
  void add(double v) { largest = std::max(largest, std::fabs(v)), sum += std::fabs(v), squares += v * v; }
  double operator[](Kind kind) const { return kind == Inf ? largest : kind == L1 ? sum : std::sqrt(squares); }
};

// Sums of integers are exact, whatever the width and the address. Only the squares of bytes in rows as wide as the last
// are rounded on their way.
template <class T> void check(Kind kind, int channels, Of<T> norm, OfTwo<T> difference, OfTwo<T> relative) {
  for (int width : widths)
    for (auto guard : {GuardedBlock::Behind, GuardedBlock::Before}) {
      const RoiSize size{width, width < 1000 ? 5 : 2};
      // A tolerance of 0 makes ASSERT_NEAR demand equality, so one comparison serves exact and
      // rounded cases alike.
      const double rounded = width > 32768 && kind == L2 && sizeof(T) == 1 ? 1e-15 : 0;
      GuardedImage<T> a(width, size.height, channels, width % 3, guard), b(width, size.height, channels, 1, guard);
      a.fill(Values<T>(width)), b.fill(Values<T>(width + 1));
      double norms[5] = {0, 0, 0, 0, -1}, differences[4], relatives[4];
      ASSERT_EQ(norm(IMAGE(b), size, norms), StatusOk);
      ASSERT_EQ(difference(IMAGE(a), IMAGE(b), size, differences), StatusOk);
      // The status can't be asserted yet: whether a warning is right depends on the norms of the
      // second image, which the loop below works out.
      const Status status = relative(IMAGE(a), IMAGE(b), size, relatives);
      bool zeros = false;
      for (int c = 0; c < channels; ++c) {
        Reference own, between;
        for (int y = 0; y < size.height; ++y)
          for (int x = 0; x < width; ++x) own.add(b.get(x, y, c)), between.add(double(a.get(x, y, c)) - b.get(x, y, c));
        // A failed ASSERT inside a lambda leaves only the lambda, so the loop goes on to the next
        // comparison.
        const auto same = [&](double norm, double wanted) {
          ASSERT_NEAR(norm, wanted, wanted * rounded)
              << "norm " << kind << ", " << channels << " channels, width " << width;
        };
        same(norms[c], own[kind]), same(differences[c], between[kind]);
        // Where the second image's norm is zero there is no quotient to compare. RelativeToZeros
        // looks at those values.
        if (own[kind] > 0) {
          ASSERT_DOUBLE_EQ(relatives[c], between[kind] / own[kind]);
        }
        // A single channel with a zero norm is enough to turn the status for the whole call into
        // the warning.
        zeros |= own[kind] == 0;
      }
      ASSERT_EQ(status, zeros ? StatusWarnDivByZero : StatusOk);
    }
}

// The norm's name serves twice, as the enumerator and as part of the function names. CHECK(L1, 8u,
// uint8_t, 3) runs check<uint8_t>(L1, 3, ...) with ozriNorm_L1_8u_C3R, ozriNormDiff_L1_8u_C3R and
// ozriNormRel_L1_8u_C3R.
#define CHECK(norm, type, T, channels)                                                                               \
  check<T>(norm, channels, ozriNorm_##norm##_##type##_C##channels##R, ozriNormDiff_##norm##_##type##_C##channels##R, \
           ozriNormRel_##norm##_##type##_C##channels##R)
#define CHECK_LAYOUTS(norm, type, T) \
  CHECK(norm, type, T, 1);           \
  CHECK(norm, type, T, 3);           \
  CHECK(norm, type, T, 4)
// Three norms in three layouts make nine checks for a type.
#define CHECK_ALL(type, T)     \
  CHECK_LAYOUTS(Inf, type, T); \
  CHECK_LAYOUTS(L1, type, T);  \
  CHECK_LAYOUTS(L2, type, T)

TEST(Norm, IsExactForIntegers) {
  CHECK_ALL(8u, uint8_t);
  CHECK_ALL(16u, uint16_t);
  CHECK_ALL(16s, int16_t);
}

TEST(Norm, HoldsTheWidestMagnitudes) {
  const std::vector<int16_t> low(3 * 70000, -32768), high(3 * 70000, 32767);
  const std::vector<uint8_t> white(4 * 70000, 255), black(4 * 70000, 0);
  // With a single row the step is never used to reach another one, so a step of 1 passes here
  // although it is far shorter than the row.
  const RoiSize size{70000, 1};
  double value[4];
  ASSERT_EQ(ozriNorm_Inf_16s_C3R(low.data(), 1, size, value), StatusOk);
  // The magnitude of -32768 is 32768, one more than int16_t holds. An absolute value taken in 16
  // signed bits would stay negative.
  EXPECT_EQ(value[2], 32768);
  ASSERT_EQ(ozriNormDiff_Inf_16s_C3R(high.data(), 1, low.data(), 1, size, value), StatusOk);
  // 32767 - (-32768) = 65535 needs all 16 bits without a sign.
  EXPECT_EQ(value[0], 65535);
  ASSERT_EQ(ozriNormDiff_L1_16s_C3R(high.data(), 1, low.data(), 1, size, value), StatusOk);
  // 65535 * 70000 = 4587450000 is more than 32 bits hold, even without a sign.
  EXPECT_EQ(value[1], 65535.0 * 70000);
  ASSERT_EQ(ozriNormDiff_L2_16s_C3R(high.data(), 1, low.data(), 1, size, value), StatusOk);
  EXPECT_EQ(value[1], std::sqrt(65535.0 * 65535 * 70000));
  // White photos. Their rows overlap.
  ASSERT_EQ(ozriNorm_L2_8u_C1R(white.data(), 1, {4000, 3000}, value), StatusOk);
  // 65025 is 255 squared, and 4000 * 3000 pixels make 12e6. A step of 1 starts each row one byte
  // after the last, so the buffer of 280000 bytes is enough.
  EXPECT_EQ(value[0], std::sqrt(65025 * 12e6));
  ASSERT_EQ(ozriNorm_L2_8u_C3R(white.data(), 1, {4000, 3000}, value), StatusOk);
  EXPECT_EQ(value[1], std::sqrt(65025 * 12e6));
  ASSERT_EQ(ozriNormDiff_L2_16s_C4R(high.data(), 2, low.data(), 2, {4000, 3000}, value), StatusOk);
  EXPECT_EQ(value[3], std::sqrt(65535. * 65535 * 12e6));
  // More squares than 63 bits hold.
  ASSERT_EQ(ozriNormDiff_L2_16s_C1R(high.data(), 2, low.data(), 2, {70000, 30700}, value), StatusOk);
  // 70000 * 30700 squares of 65535 add up to about 9.2296e18, just above 2^63, about 9.2234e18.
  EXPECT_DOUBLE_EQ(value[0], 65535 * std::sqrt(70000. * 30700));
  // Wide rows of bytes are put together from the norms of their strips.
  double strips = 0;
  // The strips add up to 32768 + 32768 + 4464 = 70000 pixels. The root of each is squared again
  // before adding, to repeat the rounding on the way. A full white strip has the sum 65025 * 32768
  // = 2130739200, which is still below 2^31.
  for (double width : {32768, 32768, 4464}) strips += std::pow(std::sqrt(65025 * width), 2);
  ASSERT_EQ(ozriNorm_L2_8u_C4R(white.data(), 1, size, value), StatusOk);
  EXPECT_EQ(value[3], std::sqrt(strips));
  ASSERT_EQ(ozriNormDiff_L2_8u_C1R(black.data(), 1, white.data(), 1, size, value), StatusOk);
  EXPECT_EQ(value[0], std::sqrt(strips));
}

// Each order of addition as plain loops: partial sums for the columns in turn, put together in pairs.
template <class Sum> double inTurn(const std::vector<Sum>& terms, int width, int channels, int columns) {
  // Sum is float for the fast hint and double for the accurate one. The pairs at the end are added
  // in that type too, and only the result is widened.
  Sum p[4] = {};
  for (size_t i = 0; i < terms.size(); ++i) {
    // Terms come row after row, and the partial sums carry on from one row to the next.
    const int x = int(i) % width;
    // With four partial sums and three pixels left over, the last pixel goes to the first sum
    // instead of the third. At width 7 the columns go to sums 0, 1, 2, 3, 0, 1, 0.
    const bool last = columns == 4 && width % 4 == 3 && x == width - 1;
    p[last ? 0 : x % columns] += terms[i];
  }
  // Floats don't add associatively, so the pairing is part of the expected result, and it differs
  // between one channel and several.
  return channels == 1 ? (p[0] + p[1]) + (p[2] + p[3]) : (p[1] + p[3]) + (p[0] + p[2]);
}

TEST(Norm, AddsFloatsInTheStatedOrder) {
  struct Case {
    int channels;
    Status (*l1)(const float*, int32_t, RoiSize, double*, AlgorithmHint);
    Status (*l2)(const float*, int32_t, RoiSize, double*, AlgorithmHint);
    Status (*l1Of2)(const float*, int32_t, const float*, int32_t, RoiSize, double*, AlgorithmHint);
    Status (*l2Of2)(const float*, int32_t, const float*, int32_t, RoiSize, double*, AlgorithmHint);
  };
  for (const Case& t :
       {Case{1, ozriNorm_L1_32f_C1R, ozriNorm_L2_32f_C1R, ozriNormDiff_L1_32f_C1R, ozriNormDiff_L2_32f_C1R},
        Case{3, ozriNorm_L1_32f_C3R, ozriNorm_L2_32f_C3R, ozriNormDiff_L1_32f_C3R, ozriNormDiff_L2_32f_C3R},
        Case{4, ozriNorm_L1_32f_C4R, ozriNorm_L2_32f_C4R, ozriNormDiff_L1_32f_C4R, ozriNormDiff_L2_32f_C4R}})
    for (int width : {1, 2, 3, 4, 5, 6, 7, 8, 9, 23})
      for (int shift : {0, 1}) {  // whole vectors, and addresses between them
        // A row is rounded up to whole groups of four floats with room for the shift, so all rows
        // of an image have the same alignment. At width 23 with 4 channels it takes 96 floats, and
        // three such rows fit into the 301 of the arrays.
        const int height = 3, row = (width * t.channels + 1 + 3) / 4 * 4, step = row * 4;
        alignas(16) float a[3 * 100 + 1], b[3 * 100 + 1];
        Values<uint16_t> values(width);
        // Most sevenths and thirds have no exact float, so a different order of addition can show
        // in the last bits. Subtracting 3000 gives the first image both signs.
        for (float& v : a) v = float(values()) / 7 - 3000;
        for (float& v : b) v = float(values()) / 3;
        const RoiSize size{width, height};
        double l1[4], l2[4], accurate1[4], accurate2[4], one1[4], one2[4], accurateOne2[4];
        const float *p = a + shift, *q = b + shift;
        ASSERT_EQ(t.l1(p, step, size, one1, HintFast), StatusOk);
        ASSERT_EQ(t.l2(p, step, size, one2, HintFast), StatusOk);
        ASSERT_EQ(t.l2(p, step, size, accurateOne2, HintAccurate), StatusOk);
        ASSERT_EQ(t.l1Of2(p, step, q, step, size, l1, HintFast), StatusOk);
        ASSERT_EQ(t.l2Of2(p, step, q, step, size, l2, HintFast), StatusOk);
        ASSERT_EQ(t.l1Of2(p, step, q, step, size, accurate1, HintAccurate), StatusOk);
        ASSERT_EQ(t.l2Of2(p, step, q, step, size, accurate2, HintAccurate), StatusOk);
        for (int c = 0; c < t.channels; ++c) {
          // The terms for the fast hint are rounded to float before they are added, those for the
          // accurate hint are added as doubles.
          std::vector<float> m1, m2, d1, d2;
          std::vector<double> wide1, wide2, wideOne2;
          for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) {
              const int i = y * row + x * t.channels + c;
              const float d = p[i] - q[i];
              m1.push_back(std::fabs(p[i])), m2.push_back(p[i] * p[i]);
              d1.push_back(std::fabs(d)), d2.push_back(d * d);
              // The two accurate norms differ in where they widen: L1 takes the difference as a
              // float and widens it afterwards, L2 subtracts in double.
              wide1.push_back(std::fabs(d)), wide2.push_back((double(p[i]) - q[i]) * (double(p[i]) - q[i]));
              wideOne2.push_back(double(p[i]) * p[i]);
            }
          // Four channels have one running sum each, while one and three channels spread their
          // columns over four sums.
          const int columns = t.channels == 4 ? 1 : 4;
          EXPECT_EQ(one1[c], inTurn(m1, width, t.channels, columns)) << t.channels << " channels, width " << width;
          EXPECT_EQ(one2[c], std::sqrt(inTurn(m2, width, t.channels, columns)));
          EXPECT_EQ(l1[c], inTurn(d1, width, t.channels, columns)) << t.channels << " channels, width " << width;
          EXPECT_EQ(l2[c], std::sqrt(inTurn(d2, width, t.channels, columns)));
          // With at most two partial sums p[2] and p[3] stay zero, so the 3 passed for the
          // channels has no effect on the result.
          EXPECT_EQ(accurate1[c], inTurn(wide1, width, 3, t.channels == 1 ? 2 : 1));
          // The accurate L2 norm of a difference has a single running sum even for one channel,
          // where that of one image has two.
          EXPECT_EQ(accurate2[c], std::sqrt(inTurn(wide2, width, 3, 1)));
          EXPECT_EQ(accurateOne2[c], std::sqrt(inTurn(wideOne2, width, 3, t.channels == 1 ? 2 : 1)));
        }
      }
}

// Odd numbers, whose sums over a million pixels no float holds. The first one is larger, and counts once.
TEST(Norm, AddsManyFloats) {
  using One = Status (*)(const float*, int32_t, RoiSize, double*, AlgorithmHint);
  using Two = Status (*)(const float*, int32_t, const float*, int32_t, RoiSize, double*, AlgorithmHint);
  // Four million elements are a million pixels of four channels, the largest layout tested.
  const std::vector<float> twos(4000000, 2);
  const auto check = [&](float number, Kind kind, One norm, Two difference, Two relative) {
    std::vector<float> image(twos.size(), number);
    // Only channel 0 sees this element, and value[0] is the one compared. The L1 sum becomes 129 *
    // 999999 + 645 = 129000516, which falls between two floats, as they are 8 apart there.
    image[0] = 5 * number;
    Reference own, between, two;
    // Channel 0 meets element 0 once and otherwise equal numbers, so the first million elements
    // stand for it in all layouts.
    for (int i = 0; i < 1000000; ++i) own.add(image[i]), between.add(image[i] - 2), two.add(2);
    // One long row, a million short ones and a square. The step of one float makes rows overlap,
    // but only the pixel at (0, 0) has element 0 in its channel 0.
    for (RoiSize size : {RoiSize{1000000, 1}, RoiSize{1, 1000000}, RoiSize{1000, 1000}}) {
      double value[4];
      norm(image.data(), 4, size, value, HintFast);
      EXPECT_EQ(value[0], own[kind]);
      difference(image.data(), 4, twos.data(), 4, size, value, HintFast);
      EXPECT_EQ(value[0], between[kind]);
      relative(image.data(), 4, twos.data(), 4, size, value, HintFast);
      EXPECT_DOUBLE_EQ(value[0], between[kind] / two[kind]);
    }
  };
  check(129, L1, ozriNorm_L1_32f_C1R, ozriNormDiff_L1_32f_C1R, ozriNormRel_L1_32f_C1R);
  check(129, L1, ozriNorm_L1_32f_C3R, ozriNormDiff_L1_32f_C3R, ozriNormRel_L1_32f_C3R);
  check(129, L1, ozriNorm_L1_32f_C4R, ozriNormDiff_L1_32f_C4R, ozriNormRel_L1_32f_C4R);
  check(11, L2, ozriNorm_L2_32f_C1R, ozriNormDiff_L2_32f_C1R, ozriNormRel_L2_32f_C1R);
  check(11, L2, ozriNorm_L2_32f_C3R, ozriNormDiff_L2_32f_C3R, ozriNormRel_L2_32f_C3R);
  check(11, L2, ozriNorm_L2_32f_C4R, ozriNormDiff_L2_32f_C4R, ozriNormRel_L2_32f_C4R);
}

// Relative norms add up in the order of the norms they are made of.
TEST(Norm, RelatesFloatsInTheSameOrder) {
// Calls the three functions with the same hint and compares the relative norm with the quotient of
// the other two. An order of addition of its own in the relative norm would show as a different
// quotient.
#define CHECK_RELATIVE(norm, channels)                                                                              \
  for (int width : {1, 3, 7, 24})                                                                                   \
    for (AlgorithmHint hint : {HintFast, HintAccurate}) {                                                           \
      GuardedImage<float> a(width, 3, channels), b(width, 3, channels, 1);                                          \
      a.fill([v = Values<uint16_t>(width)]() mutable { return float(v()) / 7 - 3000; });                            \
      b.fill([v = Values<uint16_t>(width + 1)]() mutable { return float(v()) / 3; });                               \
      double own[4], between[4], relative[4];                                                                       \
      ASSERT_EQ(ozriNorm_##norm##_32f_C##channels##R(IMAGE(b), {width, 3}, own, hint), StatusOk);                   \
      ASSERT_EQ(ozriNormDiff_##norm##_32f_C##channels##R(IMAGE(a), IMAGE(b), {width, 3}, between, hint), StatusOk); \
      ASSERT_EQ(ozriNormRel_##norm##_32f_C##channels##R(IMAGE(a), IMAGE(b), {width, 3}, relative, hint), StatusOk); \
      for (int c = 0; c < channels; ++c) EXPECT_DOUBLE_EQ(relative[c], between[c] / own[c]) << "width " << width;   \
    }
  CHECK_RELATIVE(L1, 1)
  CHECK_RELATIVE(L1, 3)
  CHECK_RELATIVE(L1, 4)
  CHECK_RELATIVE(L2, 1)
  CHECK_RELATIVE(L2, 3)
  CHECK_RELATIVE(L2, 4)
}

TEST(Norm, RelativeToZeros) {
  // Channel 0 has differences of 2 against values of 2, so all three norms give 1. Channel 1 is 0
  // / 0 and channel 2 is 3 / 0.
  const uint8_t first[] = {4, 0, 3, 4, 0, 3}, second[] = {2, 0, 0, 2, 0, 0};
  double value[4];
  // The NaN is compared by its bits, since it equals nothing, not even itself, and its sign counts
  // here.
  const uint64_t nan = 0xFFF8000000000000;
  for (auto relative : {ozriNormRel_Inf_8u_C3R, ozriNormRel_L1_8u_C3R, ozriNormRel_L2_8u_C3R}) {
    ASSERT_EQ(relative(first, 6, second, 6, {2, 1}, value), StatusWarnDivByZero);
    EXPECT_EQ(value[0], 1);
    EXPECT_EQ(std::memcmp(&value[1], &nan, 8), 0);
    EXPECT_EQ(value[2], infinity);
  }
  const uint8_t black[4] = {};
  for (auto relative : {ozriNormRel_Inf_8u_C4R, ozriNormRel_L1_8u_C4R, ozriNormRel_L2_8u_C4R})
    EXPECT_EQ(trapping([&] { return relative(first, 4, black, 4, {1, 1}, value); }), StatusWarnDivByZero);
  // A NaN in the second image counts as zero, except for the largest magnitude of one channel.
  const float one = 1, none = std::nanf("");
  // With the NaN taken as zero the quotient is 1 / 0, hence infinity and not NaN.
  ASSERT_EQ(ozriNormRel_L1_32f_C1R(&one, 4, &none, 4, {1, 1}, value, HintAccurate), StatusWarnDivByZero);
  EXPECT_EQ(value[0], infinity);
  ASSERT_EQ(ozriNormRel_L2_32f_C1R(&one, 4, &none, 4, {1, 1}, value, HintFast), StatusWarnDivByZero);
  EXPECT_EQ(value[0], infinity);
}

TEST(Norm, RefusesInItsOrder) {
  const uint16_t word = 1;
  const uint8_t byte = 1;
  double value = -1;
  // The order depends on the function. L1 of 16 bits reports the step even before a null pointer,
  // while L2 of 16 bits looks at the pointer, then the step, then the size.
  EXPECT_EQ(ozriNorm_L1_16u_C1R(nullptr, 0, {0, 1}, &value), StatusStepError);
  EXPECT_EQ(ozriNorm_L2_16u_C1R(nullptr, 0, {0, 1}, &value), StatusNullPointer);
  EXPECT_EQ(ozriNorm_L2_16u_C1R(&word, 0, {0, 1}, &value), StatusStepError);
  // Functions for bytes report an empty size before a step of 0, those for 16 bits the other way
  // round.
  EXPECT_EQ(ozriNorm_L2_8u_C1R(&byte, 0, {0, 1}, &value), StatusSizeError);
  EXPECT_EQ(ozriNormDiff_Inf_16u_C1R(&word, 2, &word, 0, {0, 1}, &value), StatusStepError);
  EXPECT_EQ(ozriNormDiff_Inf_8u_C1R(&byte, 1, &byte, 0, {0, 1}, &value), StatusSizeError);
  EXPECT_EQ(ozriNormRel_L1_8u_C1R(&byte, 1, &byte, 0, {1, 1}, &value), StatusStepError);
  // None of the refused calls has written a result.
  EXPECT_EQ(value, -1);
}

}  // namespace
