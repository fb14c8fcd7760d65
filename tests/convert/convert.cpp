/*
 * Compares conversions between pixel types with plain rules for single values. One helper runs
 * whole images of several widths next to unmapped memory; another puts a single value among
 * ordinary ones, which pins down rounding, NaN, infinity and scale factors. The rest looks at what
 * surrounds a call: the thread's floating-point control register, results written over their
 * source, and the order of the argument checks.
 */
#include <gtest/gtest.h>
#include <xmmintrin.h>

#include <cmath>
#include <limits>
#include <vector>

#include "ozri.h"
#include "tests/rig/elements.h"
#include "tests/rig/guarded.h"

namespace {

const float nan = std::numeric_limits<float>::quiet_NaN(), inf = std::numeric_limits<float>::infinity();

// Every element against the plain rule, alpha kept, next to unmapped memory.
template <class Src, class Dst, class Rule, class... More>
void check(const char* what, int channels, int written,
           Status (*function)(const Src*, int32_t, Dst*, int32_t, RoiSize, More...), Rule rule,
           std::type_identity_t<More>... more) {
  for (int width : {1, 3, 5, 15, 16, 17, 33, 50})
    for (auto guard : {GuardedBlock::Behind, GuardedBlock::Before}) {
      const int height = width == 5 ? 70 : 3;  // many narrow rows go together
      GuardedImage<Src> src(width, height, channels, width % 2 * 3, guard);
      // Made just like the wanted image, in which only the written channels are set, so a fourth
      // channel that has to stay is compared too.
      GuardedImage<Dst> dst(width, height, channels, width % 3 * 5, guard),
          wanted(width, height, channels, width % 3 * 5, guard);
      src.fill(Values<Src>(width));
      for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
          for (int c = 0; c < written; ++c) wanted.set(x, y, c, rule(src.get(x, y, c)));
      ASSERT_EQ(function(IMAGE(src), IMAGE(dst), {width, height}, more...), StatusOk) << what;
      ASSERT_EQ(dst.bytes(), wanted.bytes()) << what << " width " << width;
    }
}

// Result is the alias of the block that uses the macro, so a block may only hold conversions to
// its own type.
#define PLAIN(name, channels, written) \
  check(#name, channels, written, ozriConvert_##name, [](auto v) { return clamped<Result>(v); })
#define LAYOUTS(pair) \
  PLAIN(pair##_C1R, 1, 1), PLAIN(pair##_C3R, 3, 3), PLAIN(pair##_C4R, 4, 4), PLAIN(pair##_AC4R, 4, 3)

TEST(Convert, ClampsIntegers) {
  {
    using Result = uint8_t;
    LAYOUTS(16s8u), LAYOUTS(16u8u), LAYOUTS(32s8u), PLAIN(8s8u_C1Rs, 1, 1);
  }
  {
    using Result = int8_t;
    LAYOUTS(32s8s);
  }
  {
    using Result = int16_t;
    LAYOUTS(8u16s), PLAIN(8s16s_C1R, 1, 1);
  }
  {
    using Result = uint16_t;
    LAYOUTS(8u16u), PLAIN(8s16u_C1Rs, 1, 1), PLAIN(16s16u_C1Rs, 1, 1);
  }
  {
    using Result = int32_t;
    LAYOUTS(8u32s), LAYOUTS(8s32s), LAYOUTS(16u32s), LAYOUTS(16s32s);
  }
  {
    using Result = uint32_t;
    PLAIN(16u32u_C1R, 1, 1), PLAIN(8s32u_C1Rs, 1, 1), PLAIN(16s32u_C1Rs, 1, 1), PLAIN(32s32u_C1Rs, 1, 1);
  }
  {
    using Result = float;
    LAYOUTS(8u32f), LAYOUTS(8s32f), LAYOUTS(16u32f), LAYOUTS(16s32f), PLAIN(32s32f_C1R, 1, 1), PLAIN(32u32f_C1R, 1, 1);
  }
  {
    using Result = double;
    PLAIN(8s64f_C1R, 1, 1);
  }
}

// Adding the half in double matters for floats: 0.49999997f stays below 1 and is cut to 0, where a
// float sum would round up to 1. Any mode but 0 and 1 rounds halves away from zero, so 2.5 gives
// 2, 2 and 3 for modes 0, 1 and 2.
double rounded(double x, int mode) {
  return mode == 0 ? std::trunc(x) : mode == 1 ? std::nearbyint(x) : std::trunc(x + std::copysign(0.5, x));
}

TEST(Convert, RoundsFloatsByTheMode) {
  for (int mode : {0, 1, 2, 7, -1}) {
    auto rule = [mode](auto type) { return [mode](float v) { return clamped<decltype(type)>(rounded(v, mode)); }; };
#define ROUNDED(pair, T)                                                           \
  check(#pair "_C1R", 1, 1, ozriConvert_##pair##_C1R, rule(T()), RoundMode(mode)); \
  check(#pair "_C3R", 3, 3, ozriConvert_##pair##_C3R, rule(T()), RoundMode(mode)); \
  check(#pair "_C4R", 4, 4, ozriConvert_##pair##_C4R, rule(T()), RoundMode(mode)); \
  check(#pair "_AC4R", 4, 3, ozriConvert_##pair##_AC4R, rule(T()), RoundMode(mode));
    ROUNDED(32f8u, uint8_t)
    ROUNDED(32f8s, int8_t)
    ROUNDED(32f16u, uint16_t)
    ROUNDED(32f16s, int16_t)
  }
}

// One element, among ordinary ones, through a function that takes a mode, and perhaps a factor.
template <class Src, class Dst, class... More>
Dst one(Status (*function)(const Src*, int32_t, Dst*, int32_t, RoiSize, More...), std::type_identity_t<Src> value,
        std::type_identity_t<More>... more) {
  std::vector<Src> row(20, Src(1));
  std::vector<Dst> results(20);
  row[9] = value;
  EXPECT_EQ(function(row.data(), 1000, results.data(), 1000, {20, 1}, more...), StatusOk);
  // The neighbours are all 1, so the results just before the value and at the row's end have to
  // agree; a difference would mean that the value spilled over or that the row's end follows
  // another rule.
  EXPECT_EQ(results[8], results[19]);
  return results[9];
}

TEST(Convert, HasARuleForHalvesInfinityAndNaN) {
  const RoundMode cut = RoundTowardZero, even = RoundNearestEven, away = RoundHalfAwayFromZero;
  EXPECT_EQ(one(ozriConvert_32f8u_C1R, 0.49999997f, away), 0);
  EXPECT_EQ(one(ozriConvert_32f8u_C1R, 254.5f, away), 255);
  EXPECT_EQ(one(ozriConvert_32f8u_C1R, -0.6f, away), 0);
  EXPECT_EQ(one(ozriConvert_32f16s_C1R, 1e10f, even), 32767);
  for (RoundMode mode : {cut, even, away}) {
    EXPECT_EQ(one(ozriConvert_32f16s_C1R, -inf, mode), -32768);
    EXPECT_EQ(one(ozriConvert_32f8u_C1R, -1e10f, mode), 0);
    EXPECT_EQ(one(ozriConvert_32f16u_C1R, -1e10f, mode), 0);
    EXPECT_EQ(one(ozriConvert_32f16s_C1R, nan, mode), 32767);
    // NaN has no single answer for this type: rounding halves away from zero gives 0, the other
    // modes the maximum.
    EXPECT_EQ(one(ozriConvert_32f16u_C1R, nan, mode), mode == away ? 0 : 65535);
  }
  // With a scale factor.
  EXPECT_EQ(one(ozriConvert_32f8u_C1RSfs, nan, even, 0), 0);
  EXPECT_EQ(one(ozriConvert_32f8u_C1RSfs, nan, away, 0), 255);
  EXPECT_EQ(one(ozriConvert_32f16s_C1RSfs, std::copysign(nan, -1.f), cut, 3), -32768);
  EXPECT_EQ(one(ozriConvert_32f16u_C1RSfs, nan, away, 0), 0);
  EXPECT_EQ(one(ozriConvert_32f32s_C1RSfs, std::copysign(nan, -1.f), away, 0), INT32_MIN);
  EXPECT_EQ(one(ozriConvert_32f32u_C1RSfs, nan, cut, 2), 0u);
  EXPECT_EQ(one(ozriConvert_32f32u_C1RSfs, nan, even, 2), 4294967295u);
  EXPECT_EQ(one(ozriConvert_32f32u_C1RSfs, 4294967040.f, even, 0), 4294967040u);
  EXPECT_EQ(one(ozriConvert_64f16s_C1RSfs, nan, cut, 0), 32767);
  EXPECT_EQ(one(ozriConvert_64f8u_C1RSfs, nan, even, 0), 0);
  EXPECT_EQ(one(ozriConvert_64f8u_C1RSfs, nan, away, 2), 255);
  // The half is added in double here too, but to a double just below a half, and that sum rounds
  // to 1.
  EXPECT_EQ(one(ozriConvert_64f8u_C1RSfs, 0.49999999999999994, away, 0), 1);
  // Divided by 2 to the 5000th, 1e308 would be 0; the 2 is what a factor of 1022 gives, about 2.2
  // cut off.
  EXPECT_EQ(one(ozriConvert_64f8u_C1RSfs, 1e308, cut, 5000), 2);
}

TEST(Convert, ScalesByPowersOfTwo) {
  // The value is divided by 2 to the factor, then rounded, then clamped: -5 at factor 1 is -2.5,
  // which gives -2, -2 and -3, and 1 at factor -7 is 128, clamped to 127. Factors far beyond the
  // width of an int still have to give 0 or the limit, although a plain shift by that much is
  // undefined.
  struct Case {
    int value, factor, results[3];  // cut off, to even, away from zero
  };
  for (const Case& c : {Case{-3, 1, {-1, -2, -2}},
                        {-5, 1, {-2, -2, -3}},
                        {5, 1, {2, 2, 3}},
                        {-300, 1, {-128, -128, -128}},
                        {7, 0, {7, 7, 7}},
                        {1, -7, {127, 127, 127}},
                        {-1, -7, {-128, -128, -128}},
                        {0, -40, {0, 0, 0}},
                        {32767, 40, {0, 0, 0}},
                        {-3, INT32_MAX, {0, 0, 0}},
                        {-3, INT32_MIN, {-128, -128, -128}}})
    for (int mode = 0; mode < 3; ++mode) {
      EXPECT_EQ(one(ozriConvert_16s8s_C1RSfs, int16_t(c.value), RoundMode(mode), c.factor), c.results[mode])
          << c.value << " " << c.factor;
      // Floats follow the same rule, zero at every factor included.
      EXPECT_EQ(one(ozriConvert_32f8s_C1RSfs, float(c.value), RoundMode(mode), c.factor), c.results[mode])
          << c.value << " " << c.factor;
    }
  EXPECT_EQ(one(ozriConvert_32s16s_C1RSfs, 0x7FFFFFFF, RoundTowardZero, 32), 0);
  EXPECT_EQ(one(ozriConvert_32s16s_C1RSfs, INT32_MIN, RoundNearestEven, 16), -32768);
  EXPECT_EQ(one(ozriConvert_32u8u_C1RSfs, 0x00FF0000u, RoundTowardZero, 16), 255);
  // Half of 4294967295 rounds up to 2147483648, one more than fits.
  EXPECT_EQ(one(ozriConvert_32u32s_C1RSfs, 0xFFFFFFFFu, RoundHalfAwayFromZero, 1), INT32_MAX);
  EXPECT_EQ(one(ozriConvert_32f8u_C1RSfs, 5.f, RoundNearestEven, 1), 2);
  // As a real number the product is about 3e-6, but 2 to the 128th is infinity as a float, and 255
  // is wanted.
  EXPECT_EQ(one(ozriConvert_32f8u_C1RSfs, 1e-44f, RoundNearestEven, -128), 255);
  // About 1.8 as a real number, yet 0 is wanted: 2 to the -127th lies below the normal floats.
  // Infinity still has to give the maximum at this factor.
  EXPECT_EQ(one(ozriConvert_32f8u_C1RSfs, 3e38f, RoundNearestEven, 127), 0);
  EXPECT_EQ(one(ozriConvert_32f8u_C1RSfs, inf, RoundNearestEven, 127), 255);
}

TEST(Convert, LeavesTheRoundingModeOfTheThread) {
  const unsigned before = _mm_getcsr();
  // 0x6000 masks the rounding bits of MXCSR and 0x4000 rounds up, so 2.1 would become 3 if the
  // conversion used the thread's mode. The register is put back before the two checks below.
  _mm_setcsr((before & ~0x6000u) | 0x4000);
  const uint8_t result = one(ozriConvert_32f8u_C1R, 2.1f, RoundNearestEven);
  const unsigned after = _mm_getcsr() & 0x6000;
  _mm_setcsr(before);
  EXPECT_EQ(result, 2);
  EXPECT_EQ(after, 0x4000u);
}

TEST(Convert, TrapsNothing) {
  const uint32_t saved = _mm_getcsr();
  const float large = 1e10f;
  uint8_t results[3];
  // With this exception unmasked, converting 1e10 or NaN to an integer the plain way would trap
  // and end the test. The result for NaN isn't compared; it only has to be made without a trap.
  _mm_setcsr(saved & ~uint32_t(_MM_MASK_INVALID));
  ozriConvert_32f8u_C1R(&large, 4, results, 1, {1, 1}, RoundNearestEven);
  ozriConvert_32f8u_C1R(&nan, 4, results + 1, 1, {1, 1}, RoundTowardZero);
  ozriScaleC_32f8u_C1R(&large, 4, -2, 0, results + 2, 1, {1, 1}, HintFast);
  _mm_setcsr(saved);
  EXPECT_EQ(results[0], 255);
  EXPECT_EQ(results[2], 0);
}

// A row of floats becomes one of words or bytes at its own start.
TEST(Convert, WorksInPlace) {
  auto convert = [](auto function, auto result, auto... more) {
    using Dst = decltype(result);
    for (RoiSize size : {RoiSize{50, 1}, {5, 10}}) {
      GuardedImage<float> image(size.width, size.height, 1, 4);
      // Element i holds i + 1.25 and rounds to i + 1; the one at index 20 is infinity and gives
      // the type's maximum.
      image.fill([x = 0]() mutable { return x++ == 20 ? inf : float(x) + 0.25f; });
      Dst* results = reinterpret_cast<Dst*>(image.data());
      ASSERT_EQ(function(image.data(), image.step, results, image.step, size, RoundNearestEven, more...), StatusOk);
      for (int i = 0; i < 50; ++i) {
        // Results lie packed from the start of each row, while the rows stay as far apart as those
        // of the floats. Copying the bytes avoids reading float storage through another type.
        std::memcpy(&result, reinterpret_cast<Dst*>(image.pixel(0, i / size.width)) + i % size.width, sizeof result);
        ASSERT_EQ(result, i == 20 ? std::numeric_limits<Dst>::max() : Dst(i + 1));
      }
    }
  };
  convert(ozriConvert_32f8u_C1R, uint8_t());
  convert(ozriConvert_32f16s_C1RSfs, int16_t(), 0);
  convert([](float* srcDst, int step, uint32_t*, int, RoiSize size,
             auto... more) { return ozriConvert_32f32u_C1IRSfs(srcDst, step, size, more...); },
          uint32_t(), 0);
}

TEST(Convert, ChecksInTheOrderOfTheForm) {
  int16_t image[16] = {1, 2, 3, 4};
  uint8_t bytes[16];
  int32_t words[16];
  const RoiSize none{0, 1}, one{1, 1};
  EXPECT_EQ(ozriConvert_16s8u_C1R(nullptr, 2, bytes, 1, none), StatusNullPointer);
  // Three channels report the size before the null pointer, one channel the other way round.
  EXPECT_EQ(ozriConvert_16s8u_C3R(nullptr, 2, bytes, 1, none), StatusSizeError);
  EXPECT_EQ(ozriConvert_16s8u_C3R(image, 2, bytes, 1, {0x60000000, 1}), StatusSizeError);  // three times that wraps
  EXPECT_EQ(ozriConvert_16s8u_C1R(image, 0, bytes, 1, none), StatusSizeError);
  EXPECT_EQ(ozriConvert_16s8u_C1R(image, 0, bytes, 1, one), StatusStepError);
  // The source starts at its second row and steps back 4 bytes, two int16_t, so 3 and 4 come
  // first.
  EXPECT_EQ(ozriConvert_16s32s_C1R(image + 2, -4, words, 8, {2, 2}), StatusOk);  // upwards
  EXPECT_TRUE(words[0] == 3 && words[1] == 4 && words[2] == 1 && words[3] == 2);
}

}  // namespace
