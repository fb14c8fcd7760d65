/*
 * Checks the gradient-vector filters and the stand-alone Sobel filter. A table pairs each filter
 * family and mask size with two weight matrices; compare() runs one entry on a generated source,
 * with a work buffer of the size the library reports, and recomputes gx, gy, length and angle for
 * each pixel from plain weighted sums. The other tests use small fixed inputs for what that sweep
 * does not pin down: which channel wins, how large the reported buffers are, and which status
 * comes back when several arguments are bad.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <vector>

#include "ozri.h"
#include "tests/filter/masks.h"

namespace {

template <class T, class To, class Value>
using Function = Status (*)(const T*, int32_t, To*, int32_t, To*, int32_t, To*, int32_t, float*, int32_t, RoiSize,
                            MaskSize, NormType, BorderType, Value, uint8_t*);
// The members differ in how they take the border value: a single T for one channel, a pointer to
// one T per channel for three.
template <class T, class To> struct Functions {
  Function<T, To, T> one;
  Function<T, To, const T*> three;
};
#define FUNCTIONS(stem, types) \
  { stem##_##types##_C1R, stem##_##types##_C3C1R }

struct Case {
  const char* name;
  Functions<uint8_t, int16_t> bytes;
  Functions<int16_t, float> words;
  Functions<uint16_t, float> unsignedWords;
  Functions<float, float> floats;
  MaskSize mask;
  Weights across, down;
};
// Expands to the first five initialisers of a Case, so its order must follow the fields: name,
// bytes, words, unsignedWords, floats.
#define FAMILY(stem) \
#stem, FUNCTIONS(stem, 8u16s), FUNCTIONS(stem, 16s32f), FUNCTIONS(stem, 16u32f), FUNCTIONS(stem, 32f)

// The sign of gx depends on the family: the Prewitt and Sobel weights take left minus right, the
// Scharr weights right minus left. All of them take gy as bottom minus top. A brighter right side
// therefore gives a negative gx with Sobel and a positive one with Scharr.
const Case cases[] = {
    {FAMILY(ozriGradientVectorPrewitt), Mask3x3, product({1, 1, 1}, {1, 0, -1}), product({-1, 0, 1}, {1, 1, 1})},
    {FAMILY(ozriGradientVectorScharr), Mask3x3, product({3, 10, 3}, {-1, 0, 1}), product({-1, 0, 1}, {3, 10, 3})},
    {FAMILY(ozriGradientVectorSobel), Mask3x3, product({1, 2, 1}, {1, 0, -1}), product({-1, 0, 1}, {1, 2, 1})},
    {FAMILY(ozriGradientVectorSobel), Mask5x5, product({1, 4, 6, 4, 1}, {1, 2, 0, -2, -1}),
     product({-1, -2, 0, 2, 1}, {1, 4, 6, 4, 1})}};

template <class T, class To>
void compare(const Case& c, const Functions<T, To>& functions, int channels, BorderType border, RoiSize size,
             NormType norm) {
  SCOPED_TRACE(testing::Message() << c.name << ' ' << c.mask << " type " << typeOf<T> << " channels " << channels
                                  << " border " << border << " size " << size.width << 'x' << size.height << " norm "
                                  << norm);
  const int side = c.mask == Mask5x5 ? 5 : 3;
  const T value[3] = {T(3), T(200), T(99)};
  Surrounded<T> src(size, channels, Reaches::of({side, side}), border, value);
  src.fill(Summable<T>(size.width));
  const GuardedImage<To> gx(size.width, size.height), gy(size.width, size.height, 1, 4),
      length(size.width, size.height);
  const GuardedImage<float> angle(size.width, size.height);

  int32_t bufferSize;
  ASSERT_EQ(ozriGradientVectorGetBufferSize(size, c.mask, typeOf<T>, channels, &bufferSize), StatusOk);
  const GuardedBlock buffer(bufferSize);
  // Generic because the last but one argument is a T for the one-channel function and a const T*
  // for the three-channel one. Both calls return Status, which lets the conditional below choose
  // between them.
  auto call = [&](auto function, auto value) {
    return function(src.data(), src.step, IMAGE(gx), IMAGE(gy), IMAGE(length), IMAGE(angle), size, c.mask, norm, border,
                    value, buffer.data());
  };
  ASSERT_EQ(channels == 1 ? call(functions.one, value[0]) : call(functions.three, value), StatusOk);

  for (int y = 0; y < size.height; ++y)
    for (int x = 0; x < size.width; ++x) {
      double bestX = 0, bestY = 0;
      // Starts below any square, so that the first channel is taken even where its gradient is
      // zero.
      float most = -1;
      for (int channel = 0; channel < channels; ++channel) {
        const double sumX = weightedSum(src, {side, side}, c.across, x, y, channel),
                     sumY = weightedSum(src, {side, side}, c.down, x, y, channel);
        // The squares are compared as floats, since rounding can decide a tie: 4097 squared is
        // 16785409, which a float holds as 16785408. Channels whose squares become equal this way
        // count as equal, and the strict > leaves the earlier one in place.
        const float squareX = float(sumX) * float(sumX), squareY = float(sumY) * float(sumY);
        if (const float square = squareX + squareY; square > most) most = square, bestX = sumX, bestY = sumY;
      }
      SCOPED_TRACE(testing::Message() << x << ' ' << y);
      // Exact equality is possible for bytes because the sums fit the 16-bit result: the 5x5 Sobel
      // weights of one sign add up to 16 * 3 = 48, so a sum is at most 48 * 255 = 12240 either
      // way.
      ASSERT_EQ(gx.get(x, y), bestX);
      ASSERT_EQ(gy.get(x, y), bestY);
      const double exact = norm == NormL1 ? std::abs(bestX) + std::abs(bestY) : std::hypot(bestX, bestY);
      // Integer lengths are rounded to the nearest: sums of 2 and 2 give 2.83 and so 3. Halves do
      // not occur, as the root of a whole number never ends in .5 and the L1 length is whole.
      if (std::is_same_v<To, int16_t>)
        ASSERT_EQ(length.get(x, y), std::floor(exact + 0.5));
      else
        ASSERT_FLOAT_EQ(length.get(x, y), static_cast<float>(exact));
      // A zero gradient must have angle 0. It is spelled out because atan2 looks at the sign of
      // zero and returns pi for (0, -0.0).
      ASSERT_NEAR(angle.get(x, y), bestX == 0 && bestY == 0 ? 0 : std::atan2(bestY, bestX), 1e-6);
    }
}

TEST(Gradient, DerivativesLengthAndAngle) {
  for (const Case& c : cases)
    for (int channels : {1, 3})
      for (BorderType border :
           {BorderReplicate, BorderMirror, BorderConstant, BorderInMemory, BorderConstant | BorderInMemoryLeft})
        for (RoiSize size : {RoiSize{1, 1}, {3, 4}, {17, 2}, {1060, 3}}) {
          // Only the 3x4 size runs with the L1 norm; the other three use L2.
          const NormType norm = size.width == 3 ? NormL1 : NormL2;
          compare(c, c.bytes, channels, border, size, norm);
          compare(c, c.words, channels, border, size, norm);
          compare(c, c.unsignedWords, channels, border, size, norm);
          compare(c, c.floats, channels, border, size, norm);
          // A failed ASSERT leaves compare() only, so the sweep has to stop itself here.
          if (HasFatalFailure()) return;
        }
}

// Equal lengths go to the first channel that has them; NaN counts in the first one only.
TEST(Gradient, WhichChannelCounts) {
  // Builds a 3x3 image of three channels that is zero except for its right column, and filters the
  // middle pixel alone: &src[12] is row 1, column 1, and a row takes 9 floats or 36 bytes. Prewitt
  // adds left minus right over three rows, so gx is -3 times the step of the winning channel, and
  // -gx / 3 gives that step back.
  auto gradient = [](std::vector<float> steps) {  // from left to right, for each channel
    std::vector<float> src(27);
    for (int y = 0; y < 3; ++y)
      for (int c = 0; c < 3; ++c) src[y * 9 + 6 + c] = steps[c];
    float gx = 0;
    uint8_t buffer[4096];
    EXPECT_EQ(ozriGradientVectorPrewitt_32f_C3C1R(&src[12], 36, &gx, 4, nullptr, 0, nullptr, 0, nullptr, 0, {1, 1},
                                                  Mask3x3, NormL2, BorderInMemory, &src[0], buffer),
              StatusOk);
    return -gx / 3;
  };
  // The sums are -15, 15 and -12, their squares 225, 225 and 144, so the first two channels tie.
  EXPECT_EQ(gradient({5, -5, 4}), 5);
  EXPECT_EQ(gradient({1, -5, 5}), -5);
  EXPECT_EQ(gradient({1, 2, -3}), -3);
  EXPECT_TRUE(std::isnan(gradient({NAN, 2, 3})));
  EXPECT_EQ(gradient({1, NAN, 3}), 3);
}

// The null gx and angle outputs have steps of -1 and 0 and the call must still succeed: the step
// of an output that is left out does not matter.
TEST(Gradient, SobelAloneIsTheMagnitude) {
  const RoiSize size = {37, 11};
  GuardedImage<uint8_t> src(37, 11);
  src.fill(Values<uint8_t>(3));
  const GuardedImage<int16_t> expected(37, 11), dst(37, 11);
  uint8_t buffer[4096];
  ASSERT_EQ(ozriGradientVectorSobel_8u16s_C1R(IMAGE(src), nullptr, -1, nullptr, 0, IMAGE(expected), nullptr, 0, size,
                                              Mask5x5, NormL2, BorderConstant, 9, buffer),
            StatusOk);
  ASSERT_EQ(ozriFilterSobel_8u16s_C1R(IMAGE(src), IMAGE(dst), size, Mask5x5, NormL2, BorderConstant, 9, buffer),
            StatusOk);
  EXPECT_EQ(dst.bytes(), expected.bytes());
}

// In these rows the first product is bytes per pixel times columns times the height plus mask side
// minus 1. Up to width 7 the columns are the width widened likewise, 7 + 4 = 11, but at width 8
// there are just 6. The second term is 4 bytes per column of the image for 3x3 masks and 8 for
// 5x5.
TEST(Gradient, ReportedSizes) {
  const struct {
    RoiSize size;
    MaskSize mask;
    DataType type;
    int channels, bytes;
  } known[] = {{{1, 1}, Mask3x3, DataType8u, 1, 13},
               {{3, 9}, Mask3x3, DataType8u, 3, 3 * 5 * 11 + 12},
               {{7, 100}, Mask5x5, DataType16u, 1, 2 * 11 * 104 + 56},
               {{8, 100}, Mask5x5, DataType32f, 3, 12 * 6 * 104 + 64}};
  for (const auto& k : known) {
    int32_t bytes = 0;
    EXPECT_EQ(ozriGradientVectorGetBufferSize(k.size, k.mask, k.type, k.channels, &bytes), StatusOk);
    EXPECT_EQ(bytes, k.bytes);
  }
  // The queries below fail, and the 7 must survive them.
  int32_t bytes = 7;
  const RoiSize some = {9, 9};
  EXPECT_EQ(ozriGradientVectorGetBufferSize({1 << 30, 9}, Mask3x3, DataType32f, 3, &bytes), StatusSizeOverflow);
  // Mask, type and channel count are all wrong here; each of the next two queries mends the one
  // just reported, which shows the order of the checks.
  EXPECT_EQ(ozriGradientVectorGetBufferSize(some, MaskSize(4), DataType64f, 2, &bytes), StatusMaskSizeError);
  EXPECT_EQ(ozriGradientVectorGetBufferSize(some, Mask3x3, DataType64f, 2, &bytes), StatusDataTypeError);
  EXPECT_EQ(ozriGradientVectorGetBufferSize(some, Mask3x3, DataType8u, 2, &bytes), StatusChannelCountError);
  auto sobel = ozriFilterSobelGetBufferSize;
  EXPECT_EQ(sobel(some, MaskSize(4), NormType(3), DataType8u, DataType16s, 1, nullptr), StatusMaskSizeError);
  EXPECT_EQ(sobel(some, Mask3x3, NormType(3), DataType8u, DataType32f, 1, nullptr), StatusBadArgument);
  EXPECT_EQ(sobel(some, Mask3x3, NormL1, DataType8u, DataType32f, 3, nullptr), StatusDataTypeError);
  EXPECT_EQ(sobel(some, Mask3x3, NormL1, DataType8u, DataType16s, 3, nullptr), StatusChannelCountError);
  EXPECT_EQ(sobel(some, Mask3x3, NormL1, DataType8u, DataType16s, 1, nullptr), StatusNullPointer);
  EXPECT_EQ(bytes, 7);
}

// Two faults at a time: the earlier check decides.
TEST(Gradient, ArgumentChecks) {
  int16_t src[27] = {};
  float dst[9], buffer[999];
  struct Arguments {
    const int16_t* src;
    int srcStep, gxStep, magnitudeStep, norm, border, mask;
    RoiSize size;
    const int16_t* value;
    Status expected;
  };
  const int16_t value[3] = {};
  // The rows walk through the order of checks: border, source pointer, steps of source, gx and
  // magnitude, norm, size, border value, mask. Within one step the sign comes before the
  // alignment: -3 is odd as well but gives StatusStepError, while 10 gives StatusStepAlignError
  // because floats need a multiple of 4.
  for (const Arguments& a : {Arguments{nullptr, 18, 12, 12, 4, 0x1F3, 33, {3, 3}, value, StatusBorderError},
                             {nullptr, 0, 12, 12, 4, 1, 33, {3, 3}, value, StatusNullPointer},
                             {src, -3, 11, 12, 4, 1, 33, {3, 3}, value, StatusStepError},
                             {src, 19, -1, 12, 4, 1, 33, {3, 3}, value, StatusStepAlignError},
                             {src, 18, 10, -1, 4, 1, 33, {3, 3}, value, StatusStepAlignError},
                             {src, 18, 12, 0, 3, 1, 33, {3, 3}, value, StatusStepError},
                             {src, 18, 12, 12, 3, 1, 33, {0, 3}, value, StatusBadArgument},
                             {src, 18, 12, 12, 2, 1, 33, {3, 0}, nullptr, StatusSizeError},
                             {src, 18, 12, 12, 2, 1, 55, {3, 3}, nullptr, StatusNullPointer},
                             {src, 18, 12, 12, 2, 1, 55, {3, 3}, value, StatusMaskSizeError}})
    EXPECT_EQ(ozriGradientVectorScharr_16s32f_C3C1R(a.src, a.srcStep, dst, a.gxStep, nullptr, -1, dst, a.magnitudeStep,
                                                    nullptr, -1, a.size, MaskSize(a.mask), NormType(a.norm),
                                                    BorderType(a.border), a.value, reinterpret_cast<uint8_t*>(buffer)),
              a.expected);

  // The stand-alone filter checks in another order: size, step alignment, mask, norm, border, and
  // the sign of the step last. That is why -3 fails early as misaligned, while -2, a multiple of
  // the 2-byte element, gets through to the end.
  auto sobel = [&](int srcStep, RoiSize size, int mask, int norm, int border) {
    return ozriFilterSobel_16s32f_C1R(src, srcStep, dst, 12, size, MaskSize(mask), NormType(norm), BorderType(border),
                                      0, reinterpret_cast<uint8_t*>(buffer));
  };
  EXPECT_EQ(sobel(-3, {0, 3}, 33, 4, 1), StatusSizeError);
  EXPECT_EQ(sobel(-3, {3, 3}, 4, 4, 1), StatusStepAlignError);
  EXPECT_EQ(sobel(-2, {3, 3}, 4, 3, 1), StatusMaskSizeError);
  EXPECT_EQ(sobel(-2, {3, 3}, 33, 3, 3), StatusBadArgument);
  EXPECT_EQ(sobel(-2, {3, 3}, 33, 4, 3), StatusBorderError);
  EXPECT_EQ(sobel(-2, {3, 3}, 33, 4, 1), StatusStepError);
}

}  // namespace
