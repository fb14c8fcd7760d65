/*
 * Checks scaling by a multiplier and an addend, and the mapping of one type's range onto
 * another's, against plain arithmetic. Small helpers take the function under test as a pointer,
 * from which the element types are deduced, and build source and destination anew for every call.
 * The rules for rounding and limits depend on the hint, so expected values are worked out
 * separately for the fast and the accurate way. Other tests compare the library with itself, a
 * whole image against its single rows, or look at overlap and at the order of argument checks.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <limits>
#include <vector>

#include "ozri.h"
#include "tests/rig/guarded.h"
#include "tests/rig/rounding.h"

namespace {

// The signature that these functions share. Matching a function against it yields Src and Dst, so
// callers need not name them.
template <class Src, class Dst>
using ScaleC = Status (*)(const Src*, int32_t, double, double, Dst*, int32_t, RoiSize, AlgorithmHint);

// Scales a single element. The value takes no part in deduction, so a plain literal such as 200
// converts to Src.
template <class Src, class Dst>
Dst one(ScaleC<Src, Dst> function, std::type_identity_t<Src> value, double multiplier, double addend,
        AlgorithmHint hint = HintFast) {
  // No caller expects 99, so a call that reports success without writing fails the comparison.
  Dst result = 99;
  EXPECT_EQ(function(&value, sizeof value, multiplier, addend, &result, sizeof result, {1, 1}, hint), StatusOk);
  return result;
}

// Long and short rows against the rule in the precision of the hint. Every pair of types goes through here.
template <class Src, class Dst> void check(ScaleC<Src, Dst> function) {
  for (AlgorithmHint hint : {HintFast, HintAccurate})
    for (int width : {1, 15, 16, 37}) {
      // Source and destination have different gaps, so mixing up their steps shows in the second
      // row.
      GuardedImage<Src> src(width, 2, 1, 5);
      GuardedImage<Dst> dst(width, 2, 1, 3);
      src.fill(Values<Src>(width));
      ASSERT_EQ(function(IMAGE(src), 1.3, 4.7, IMAGE(dst), {width, 2}, hint), StatusOk);
      for (int y = 0; y < 2; ++y)
        for (int x = 0; x < width; ++x) {
          const Src value = src.get(x, y);
          // The fast rule is in floats from the start: a 32-bit integer beyond 2^24 can lose its
          // low bits before it is multiplied.
          const float f = static_cast<float>(value) * 1.3f, product = f;
          const double inFloat = static_cast<float>(product + 4.7f), inDouble = value * 1.3 + 4.7;
          // From double to double the hint makes no difference, as floats would lose digits there.
          // From double to a smaller type the fast way does use floats.
          const bool accurate = hint == HintAccurate || (std::is_same_v<Src, double> && std::is_same_v<Dst, double>);
          double wanted = accurate ? inDouble : inFloat;
          // Limits come before rounding, as a cast of a value outside an integer type is
          // undefined. A byte of 200 gives 264.7, which becomes 127 in int8_t. Halves go to the
          // even neighbour.
          if constexpr (std::is_integral_v<Dst>)
            wanted = std::nearbyint(std::min<double>(std::max<double>(wanted, std::numeric_limits<Dst>::min()),
                                                     std::numeric_limits<Dst>::max()));
          ASSERT_EQ(dst.get(x, y), static_cast<Dst>(wanted)) << sizeof(Src) << " to " << sizeof(Dst);
        }
    }
}

TEST(ScaleC, MultipliesAndAdds) {
  check(ozriScaleC_8u_C1R), check(ozriScaleC_8u8s_C1R), check(ozriScaleC_8u16u_C1R), check(ozriScaleC_8u16s_C1R);
  check(ozriScaleC_8u32s_C1R), check(ozriScaleC_8u32f_C1R), check(ozriScaleC_8u64f_C1R);
  check(ozriScaleC_16s8u_C1R), check(ozriScaleC_16s_C1R), check(ozriScaleC_16u16s_C1R), check(ozriScaleC_16u32f_C1R);
  check(ozriScaleC_32s8u_C1R), check(ozriScaleC_32s_C1R), check(ozriScaleC_32f16u_C1R), check(ozriScaleC_32f_C1R);
  check(ozriScaleC_32f64f_C1R), check(ozriScaleC_64f8s_C1R), check(ozriScaleC_64f32f_C1R), check(ozriScaleC_64f_C1R);
}

// Results too large stop at the upper limit, and NaN gives the lowest value. 1e300 has no finite
// float, but in doubles 0 * 1e300 + 7 is 7. The last case, 2.5, goes to the even 2.
TEST(ScaleC, HasARuleForWhatDoesNotFit) {
  const double nan = std::numeric_limits<double>::quiet_NaN();
  EXPECT_EQ(one(ozriScaleC_8u32s_C1R, 1, 1e10, 0), INT32_MAX);
  EXPECT_EQ(one(ozriScaleC_8u32s_C1R, 1, 1e10, 0, HintAccurate), INT32_MAX);
  EXPECT_EQ(one(ozriScaleC_8u16s_C1R, 1, nan, 0), -32768);
  EXPECT_EQ(one(ozriScaleC_8u_C1R, 0, 1e300, 0), 0);
  EXPECT_EQ(one(ozriScaleC_8u_C1R, 0, 1e300, 7, HintAccurate), 7);
  EXPECT_EQ(one(ozriScaleC_8u_C1R, 5, 0.5, 0), 2);
}

// Large images of bytes take another way, row by row the same results.
TEST(ScaleC, TreatsLargeImagesAsSmallOnes) {
  GuardedImage<uint8_t> image(256, 40), whole(256, 40), rows(256, 40);
  // 37 is odd, so 256 steps of it meet every byte value once, and each row tests the whole range.
  image.fill([i = 0]() mutable { return uint8_t(i++ * 37); });
  // The lines include a falling one, a constant one and one that leaves the range at both ends:
  // with 40 and -2000, pixels up to 50 give 0 and those from 57 on give 255.
  for (auto [multiplier, addend] : {std::pair(1.3, 4.), {1.5, -64.}, {-0.75, 200.5}, {0., 7.}, {40., -2000.}})
    for (AlgorithmHint hint : {HintFast, HintAccurate}) {
      ASSERT_EQ(ozriScaleC_8u_C1R(IMAGE(image), multiplier, addend, IMAGE(whole), {256, 40}, hint), StatusOk);
      for (int y = 0; y < 40; ++y)
        ozriScaleC_8u_C1R(image.data() + 256 * y, 256, multiplier, addend, rows.data() + 256 * y, 256, {256, 1}, hint);
      ASSERT_EQ(whole.bytes(), rows.bytes()) << multiplier;
    }
}

// A line that changes nothing is a conversion, with the checks of that conversion.
TEST(ScaleC, ConvertsWhereNothingChanges) {
  uint8_t image[2] = {200, 1};
  double d[2];
  // The conversion from bytes to bytes accepts a source step of 0 for this single pixel, while the
  // one to doubles below refuses it.
  EXPECT_EQ(ozriScaleC_8u_C1R(image, 0, 1, 0, image + 1, 1, {1, 1}, HintNone), StatusOk);
  EXPECT_EQ(image[1], 200);
  EXPECT_EQ(ozriScaleC_8u64f_C1R(image, 0, 1, 0, d, 8, {1, 1}, HintNone), StatusStepError);
  // The next double after 1 counts as a real multiplication, although it would be 1 again as a
  // float, so the step of 0 is refused.
  EXPECT_EQ(ozriScaleC_8u_C1R(image, 0, 1 + 0x1p-52, 0, image, 1, {1, 1}, HintNone), StatusStepError);
  EXPECT_EQ(ozriScaleC_8u_C1R(image, 0, 2, 0, nullptr, 1, {0, 1}, HintNone), StatusNullPointer);
  EXPECT_EQ(one(ozriScaleC_8u8s_C1R, 200, 1, 0), 127);
}

// In place, and across one another: each element sees the results before it.
TEST(ScaleC, GoesFromLeftToRightWhereImagesOverlap) {
  std::vector<uint8_t> row(40, 1);
  // The destination begins one element further on, so each result is the source of the next: 1, 2,
  // 3 up to 40. Loading several elements before storing any would give 2 from the third element
  // on.
  ASSERT_EQ(ozriScaleC_8u_C1R(row.data(), 64, 1, 1, row.data() + 1, 64, {39, 1}, HintNone), StatusOk);
  for (int i = 0; i < 40; ++i) ASSERT_EQ(row[i], i + 1);
  ASSERT_EQ(ozriScaleC_8u_C1IR(row.data(), 64, 2, 0, {40, 1}, HintNone), StatusOk);
  for (int i = 0; i < 40; ++i) ASSERT_EQ(row[i], 2 * (i + 1));
}

// Scales a list of values as one row. More stands for whatever the function takes after the size:
// nothing, a hint, or the two ends of a float range.
template <class Src, class Dst, class... More>
std::vector<Dst> scaled(Status (*function)(const Src*, int32_t, Dst*, int32_t, RoiSize, More...),
                        std::vector<Src> values, std::type_identity_t<More>... more) {
  std::vector<Dst> result(values.size());
  // The steps are fixed at 1000 bytes, so a list must not be longer than that, which is 250
  // floats.
  EXPECT_EQ(function(values.data(), 1000, result.data(), 1000, {int(values.size()), 1}, more...), StatusOk);
  return result;
}

TEST(Scale, MapsRangesOntoRanges) {
  using Bytes = std::vector<uint8_t>;
  const std::vector<uint16_t> words{0, 128, 32767, 32768, 65535};
  // 128 / 257 is 0.498 and 32767 / 257 is 127.498. The fast way takes both up, to 1 and 128, the
  // accurate one down, to 0 and 127.
  EXPECT_EQ(scaled(ozriScale_16u8u_C1R, words, HintFast), (Bytes{0, 1, 128, 128, 255}));
  EXPECT_EQ(scaled(ozriScale_16u8u_C1R, words, HintAccurate), (Bytes{0, 0, 127, 128, 255}));
  for (AlgorithmHint hint : {HintFast, HintAccurate}) {
    EXPECT_EQ(scaled(ozriScale_16s8u_C1R, {-32768, 32767}, hint), (Bytes{0, 255}));
    EXPECT_EQ(scaled(ozriScale_32s8u_C1R, {INT32_MIN, -1, INT32_MAX}, hint),
              (Bytes{0, uint8_t(hint == HintFast ? 128 : 127), 255}));
  }
  // A byte v becomes v * 257 - 32768, so 128 gives 32896 - 32768 = 128.
  EXPECT_EQ(scaled(ozriScale_8u16s_C1R, {0, 128, 255}), (std::vector<int16_t>{-32768, 128, 32767}));
  EXPECT_EQ(scaled(ozriScale_8u16u_C1R, {0, 128, 255}), (std::vector<uint16_t>{0, 128 * 257, 65535}));
  // One step of a byte is 0x01010101, as 255 of them make up the full 32 bits.
  EXPECT_EQ(scaled(ozriScale_8u32s_C1R, {0, 1, 255}),
            (std::vector<int32_t>{INT32_MIN, INT32_MIN + 0x01010101, INT32_MAX}));
  const float inf = std::numeric_limits<float>::infinity(), nan = std::numeric_limits<float>::quiet_NaN();
  // NaN as a pixel gives 255, but as the upper end of the range it gives 0, as the next call
  // shows.
  EXPECT_EQ(scaled(ozriScale_32f8u_C1R, {0.5f, -1, 2, nan, inf, -inf}, 0, 1), (Bytes{128, 0, 255, 255, 255, 0}));
  EXPECT_EQ(scaled(ozriScale_32f8u_C1R, {0.5f}, 0, nan), (Bytes{0}));
  EXPECT_EQ(scaled(ozriScale_8u32f_C1R, {0, 255}, -1, 1), (std::vector<float>{-1, 1}));
}

// The accurate way is the nearest for every value. The fast one goes up from 128/257 on among the lower half of them.
// Wide rows and alpha go the same way, however the thread rounds.
template <class T, class Function> void checkAllWords(Function four, Function colours) {
  // With four channels, 16384 pixels hold each of the 65536 values just once.
  const RoiSize size{65536 / 4, 1};
  GuardedImage<T> image(size.width, 1, 4);
  // Counting starts at the lowest value of T, so the index v below is the distance from there, and
  // one rule serves signed and unsigned words.
  image.fill([value = int(std::numeric_limits<T>::min())]() mutable { return T(value++); });
  for (AlgorithmHint hint : {HintFast, HintAccurate}) {
    GuardedImage<uint8_t> all(size.width, 1, 4), some(size.width, 1, 4);
    // Only this call runs with rounding set to down. The other image is made in the usual mode and
    // must agree with it.
    ASSERT_EQ(inMode(_MM_ROUND_DOWN, [&] { return four(IMAGE(image), IMAGE(all), size, hint); }), StatusOk);
    ASSERT_EQ(colours(IMAGE(image), IMAGE(some), size, hint), StatusOk);
    for (int v = 0; v < 65536; ++v) {
      // A remainder of 128 is the last one below a half, as 257 is odd and no exact halves occur.
      // So 32767 = 127 * 257 + 128 goes up to 128, but 33024 lies in the upper half and stays at
      // 128.
      const bool up = hint == HintFast && v < 32768 && v % 257 == 128;
      ASSERT_EQ(all.data()[v], std::lround(v / 257.) + up) << v;
      ASSERT_EQ(some.data()[v], v % 4 == 3 ? 0xA5 : all.data()[v]) << v;
    }
  }
}

TEST(Scale, MapsEveryWord) {
  checkAllWords<uint16_t>(ozriScale_16u8u_C4R, ozriScale_16u8u_AC4R);
  checkAllWords<int16_t>(ozriScale_16s8u_C4R, ozriScale_16s8u_AC4R);
}

// An empty range outranks the null destination, and a null source outranks the width of zero.
TEST(Scale, ChecksTheRangeFirst) {
  float f = 0;
  EXPECT_EQ(ozriScale_32f8u_C1R(&f, 4, nullptr, 1, {1, 1}, 1, 1), StatusScaleRangeError);
  EXPECT_EQ(ozriScale_8u32f_C1R(nullptr, 4, &f, 4, {0, 1}, 0, 1), StatusNullPointer);
}

}  // namespace
