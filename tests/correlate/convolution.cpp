// Convolution against plain sums: every type, layout, shape and road, with buffers of exactly the reported size.
#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <vector>

#include "ozri.h"
#include "tests/rig/elements.h"
#include "tests/rig/guarded.h"
#include "tests/rig/rounding.h"
#include "tests/rig/stack.h"
#include "tests/rig/trapping.h"

namespace {

// The convolution functions of one element type behind a single signature, so that the tests can
// be written once for bytes, words and floats.
template <class T> struct Family {
  static constexpr bool isFloat = std::is_same_v<T, float>;
  using Conv = std::function<Status(const T*, int32_t, RoiSize, const T*, int32_t, RoiSize, T*, int32_t,
                                    int32_t divisor, int32_t algType, void*)>;
  // Indexed by the number of channels. Only 1, 3 and 4 are filled; calling one of the empty
  // entries would throw.
  Conv ofChannels[5];
  DataType type;

  // Runs a convolution as a caller would: it asks for the buffer size, allocates just that many
  // bytes and passes them on. The sizes come from the images themselves, so dst must already have
  // the size that the shape in algType calls for.
  Status operator()(const GuardedImage<T>& a, const GuardedImage<T>& b, GuardedImage<T>& dst, int32_t divisor,
                    int32_t algType) const {
    const RoiSize first = {a.width, a.height}, second = {b.width, b.height};
    int32_t bytes;
    // A refusal ends the call here, before the convolution runs. Tests that expect an error
    // through this operator therefore see the status of the size query.
    if (Status s = ozriConvGetBufferSize(first, second, type, a.channels, algType, &bytes)) return s;
    GuardedBlock buffer(bytes);
    // The buffer is filled beforehand, so that no result can count on it being zero.
    fillSignalling(buffer.data(), size_t(bytes));
    return roundingAnyhow([&] {
      return trapping([&] {
        return ofChannels[a.channels](IMAGE(a), first, IMAGE(b), second, IMAGE(dst), divisor, algType, buffer.data());
      });
    });
  }
};
// The empty braces keep the places of 0 and 2 channels, so that a count of channels is also the
// index.
#define FAMILY(type) \
  { {{}, ozriConv_##type##_C1R, {}, ozriConv_##type##_C3R, ozriConv_##type##_C4R}, DataType##type }
const Family<uint8_t> bytes = FAMILY(8u);
const Family<int16_t> words = FAMILY(16s);

// Gives a float function the signature with a divisor. The divisor is dropped, so callers of the
// float family have to expect an undivided sum.
template <auto conv>
Status withoutDivisor(const float* a, int32_t aStep, RoiSize aSize, const float* b, int32_t bStep, RoiSize bSize,
                      float* dst, int32_t dstStep, int32_t, int32_t algType, void* buffer) {
  return conv(a, aStep, aSize, b, bStep, bSize, dst, dstStep, algType, buffer);
}
const Family<float> floats = {
    {{}, withoutDivisor<ozriConv_32f_C1R>, {}, withoutDivisor<ozriConv_32f_C3R>, withoutDivisor<ozriConv_32f_C4R>},
    DataType32f};

// The result at a place, whatever lies outside being nothing.
template <class T> double convolved(const GuardedImage<T>& a, const GuardedImage<T>& b, int x, int y, int c) {
  // The bounds keep both the tap at i, j and the pixel at x - i, y - j inside their images. With
  // widths of 3 and 2, the last column x = 3 has the single term b[1] * a[2]. Doubles hold these
  // sums exactly for bytes and words.
  double sum = 0;
  for (int j = std::max(0, y - a.height + 1); j < b.height && j <= y; ++j)
    for (int i = std::max(0, x - a.width + 1); i < b.width && i <= x; ++i)
      sum += double(b.get(i, j, c)) * a.get(x - i, y - j, c);
  return sum;
}

struct Pair {
  RoiSize a, b;
};
// Either image may be the larger one. In {3, 5} with {2, 7} and in {9, 6} with {30, 3} neither
// contains the other, so the valid shape has to be refused there.
const Pair pairs[] = {{{1, 1}, {1, 1}},    {{3, 5}, {2, 7}},     {{24, 4}, {1, 2}},   {{40, 9}, {3, 3}},
                      {{9, 6}, {30, 3}},   {{7, 3}, {7, 20}},    {{30, 20}, {5, 4}},  {{70, 30}, {11, 12}},
                      {{515, 12}, {3, 5}}, {{60, 40}, {19, 19}}, {{300, 40}, {13, 9}}};

template <class T> void check(const Family<T>& family) {
  Values<T> values(1);
  for (const Pair& pair : pairs)
    for (int channels : {1, 3, 4})
      for (int shape : {AlgShapeFull, AlgShapeValid})
        for (int road : {AlgAuto, AlgDirect, AlgFft}) {
          SCOPED_TRACE(testing::Message() << pair.a.width << "x" << pair.a.height << " " << pair.b.width << "x"
                                          << pair.b.height << " C" << channels << " " << shape << " " << road);
          GuardedImage<T> a(pair.a.width, pair.a.height, channels, 3), b(pair.b.width, pair.b.height, channels, 1);
          a.fill(values), b.fill(values);
          const bool isWhole = shape == AlgShapeFull;
          // The valid shape leaves out the border where the images overlap only in part, which is
          // the smaller extent less one on each side. Widths of 30 and 5 give a whole result of 34
          // columns and a valid one of 34 - 2 * 4 = 26.
          const int left = isWhole ? 0 : std::min(a.width, b.width) - 1,
                    top = isWhole ? 0 : std::min(a.height, b.height) - 1;
          const int width = a.width + b.width - 1 - 2 * left, height = a.height + b.height - 1 - 2 * top;
          // The product is negative when one image is wider but lower than the other. Equal
          // extents give zero and fit.
          const bool fits = isWhole || (a.width - b.width) * (a.height - b.height) >= 0;
          GuardedImage<T> dst(std::max(1, width), std::max(1, height), channels, 5);
          const int taps = std::min(a.width * a.height, b.width * b.height);
          // Brings the sums back near the range of the type but still lets some pass it: nine taps
          // of bytes are divided by 900, and their largest sum, 585225, becomes 650.
          const int divisor = Family<T>::isFloat ? 1 : std::max(1, taps * (sizeof(T) == 1 ? 100 : 9000));
          ASSERT_EQ(family(a, b, dst, divisor, shape + road), fits ? StatusOk : StatusSizeError);
          if (!fits) continue;
          std::vector<double> exact;
          // The tolerance follows the largest result and not each single one, because a transform
          // spreads its rounding errors over the whole image, small values included.
          double most = 0;
          for (int i = 0; i < width * height * channels; ++i) {
            // Takes the index apart with channels running fastest, then columns, then rows. With 3
            // channels and a width of 4, 17 is channel 2 at x = 1, y = 1.
            const int c = i % channels, x = i / channels % width, y = i / channels / width;
            // The rule counts places in the whole result, so the valid shape starts at left, top.
            exact.push_back(convolved(a, b, x + left, y + top, c) / divisor);
            most = std::max(most, std::abs(exact.back()));
          }
          for (int i = 0; i < width * height * channels; ++i) {
            const int c = i % channels, x = i / channels % width, y = i / channels / width;
            // The extra 0.5 covers rounding to integers and lets halves go either way; how they go
            // is tested further down.
            ASSERT_NEAR(dst.get(x, y, c), limited<T>(exact[i]), 1e-6 * most + (Family<T>::isFloat ? 0 : 0.5))
                << x << " " << y;
          }
        }
}

TEST(Convolution, Bytes) { check(bytes); }
TEST(Convolution, Words) { check(words); }
TEST(Convolution, Floats) { check(floats); }

// Sums of thousands of terms keep their digits, at the edges too; so do those of large kernels, which take no copies.
TEST(Convolution, ManyTerms) {
  for (RoiSize size : {RoiSize{60, 30}, {100, 95}}) {
    GuardedImage<float> a(size.width, size.height), b(size.width, size.height);
    // Two images of the same size, so the number of terms climbs from one in the corner to all
    // pixels in the middle.
    GuardedImage<float> dst(2 * size.width - 1, 2 * size.height - 1);
    a.fill([] { return 0.7f; }), b.fill([] { return 0.9f; });
    ASSERT_EQ(floats(a, b, dst, 1, AlgDirect), StatusOk);
    for (int y = 0; y < dst.height; ++y)
      for (int x = 0; x < dst.width; ++x) {
        // Counts the overlapping columns and rows: for 60 x 30 the centre has 60 * 30 = 1800
        // terms, and the sum there is about 1134.
        const double terms = std::min(x + 1, dst.width - x) * double(std::min(y + 1, dst.height - y));
        ASSERT_NEAR(dst.get(x, y), terms * 0.7f * 0.9f, 2e-6 * size.width * size.height) << x << " " << y;
      }
  }
}

#ifndef __SANITIZE_ADDRESS__
// Working memory has to come from the buffer, not from the stack. The first image alone takes 300
// * 40 * 3 floats, 144000 bytes, so a copy of it would break the limit of 102400.
TEST(Convolution, TakesLittleStack) {
  const RoiSize aSize = {300, 40}, bSize = {20, 19};
  GuardedImage<float> a(300, 40, 3), b(20, 19, 3), dst(319, 58, 3);
  a.fill(Values<float>(1)), b.fill(Values<float>(2));
  for (int road : {AlgDirect, AlgFft}) {
    int32_t bytes;
    ASSERT_EQ(ozriConvGetBufferSize(aSize, bSize, DataType32f, 3, road, &bytes), StatusOk);
    const GuardedBlock buffer(bytes);
    auto convolve = [&] { return ozriConv_32f_C3R(IMAGE(a), aSize, IMAGE(b), bSize, IMAGE(dst), road, buffer.data()); };
    EXPECT_LT(stackOf(convolve), 100u << 10) << road;
  }
}
#endif

// One of a row of results that are all the same.
template <class T> T single(const Family<T>& family, T pixel, RoiSize size, T tap, int32_t divisor, int32_t algType) {
  // The first image is 15 columns wider than the second and of the same height, which leaves one
  // valid row of 16 results, each from a full set of terms.
  GuardedImage<T> a(size.width + 15, size.height), b(size.width, size.height), dst(16, 1);
  a.fill([=] { return pixel; }), b.fill([=] { return tap; });
  EXPECT_EQ(family(a, b, dst, divisor, algType | AlgShapeValid), StatusOk);
  return dst.get(0, 0);
}

TEST(Convolution, Rounding) {
  // Halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4. A negative divisor turns the
  // sign, which gives 0 in bytes and -4 in words.
  EXPECT_EQ(single<uint8_t>(bytes, 5, {1, 1}, 1, 2, AlgDirect), 2);
  EXPECT_EQ(single<uint8_t>(bytes, 7, {1, 1}, 1, 2, AlgDirect), 4);
  EXPECT_EQ(single<uint8_t>(bytes, 7, {1, 1}, 1, -2, AlgDirect), 0);
  EXPECT_EQ(single<int16_t>(words, 7, {1, 1}, 1, -2, AlgDirect), -4);
  // 345 times the reciprocal is less than 1.5, in every rounding mode.
  for (int call = 0; call < 4; ++call) EXPECT_EQ(single<uint8_t>(bytes, 115, {1, 1}, 3, 230, AlgDirect), 1);
  // Sums beyond 32 bits.
  EXPECT_EQ(single<uint8_t>(bytes, 255, {200, 200}, 255, 10400000, AlgAuto), 250);
  // The sum is 2654208000, which would turn negative in 32 signed bits and stop at the wrong
  // limit.
  EXPECT_EQ(single<int16_t>(words, -32768, {3, 3}, -9000, 1, AlgDirect), 32767);
  // The sum is exactly 2^32, which 32 bits would hold as 0; divided by 2^30 it is 4.
  EXPECT_EQ(single<int16_t>(words, -32768, {2, 2}, -32768, 1 << 30, AlgDirect), 4);

  // In the whole shape, halves go up where the wider image has less than four columns, be it the smaller one.
  for (int width : {3, 4}) {
    GuardedImage<uint8_t> a(width, 1), b(1, 5), dst(width, 5);
    a.fill([] { return 5; }), b.fill([] { return 1; });
    for (bool exchanged : {false, true}) {
      // Every place has the single term 5 * 1, so all that differs is how 2.5 is rounded.
      EXPECT_EQ(exchanged ? bytes(b, a, dst, 2, AlgDirect) : bytes(a, b, dst, 2, AlgDirect), StatusOk);
      EXPECT_EQ(dst.get(0, 0), width == 3 ? 3 : 2);
    }
  }
}

// Small kernels of small taps take roads of their own, whose sums have to be exact up to the brightest pixels.
template <class T> void checkSmallTaps(const Family<T>& family, std::initializer_list<int> largest) {
  Values<T> values(3);
  for (RoiSize size : {RoiSize{1, 2}, RoiSize{3, 3}, RoiSize{5, 4}, RoiSize{9, 9}})
    for (int most : largest)
      for (int width : {31, 64, 97, 130}) {
        SCOPED_TRACE(testing::Message() << size.width << "x" << size.height << " " << most << " " << width);
        // Large enough for a valid result of the given width and three rows.
        GuardedImage<T> a(width + size.width - 1, size.height + 2, 1, 3), b(size.width, size.height), dst(width, 3);
        // For 50, all the pixels of bytes become 255, so the sums grow as large as these taps
        // allow.
        a.fill([&] { return T(values() | (most == 50 ? 255 : 0)); });
        // Taps run from 0 to most; with negative values the remainder is negative too, so words
        // also get taps down to -most.
        b.fill([&] { return T(values() % (most + 1)); });
        // Makes sure that the largest tap really occurs, whatever the values gave.
        b.set(0, 0, 0, T(most));
        // About half of what the taps could add up to, as they run from 0 to most in bytes: 3 x 3
        // taps of up to 28 give 28 * 9 / 2 + 1 = 127.
        const int divisor = most * size.width * size.height / 2 + 1;
        ASSERT_EQ(family(a, b, dst, divisor, AlgShapeValid + AlgDirect), StatusOk);
        for (int y = 0; y < 3; ++y)
          for (int x = 0; x < width; ++x) {
            // The expected value follows the arithmetic step by step, a float sum times a float
            // reciprocal, so it can be compared for equality. Dividing the exact sum instead could
            // differ at halves.
            const float sum = float(convolved(a, b, x + size.width - 1, y + size.height - 1, 0));
            ASSERT_EQ(dst.get(x, y, 0), rounded<T>(sum * (1.f / float(divisor)))) << x << " " << y;
          }
      }
}

TEST(Convolution, SmallTaps) {
  checkSmallTaps(bytes, {1, 28, 50, 255});
  checkSmallTaps(words, {1, 3000});
}

// Terms without a pixel are left out: with zeros in their place, the first result would be NaN.
TEST(Convolution, InfiniteTap) {
  GuardedImage<float> a(30, 1), b(2, 1), dst(31, 1);
  a.fill([] { return 1.f; }), b.fill([] { return 2.f; });
  // The kernel is now 2 and infinity. The first result has only the tap of 2 and the last only the
  // infinite one.
  b.set(1, 0, 0, INFINITY);
  EXPECT_EQ(floats(a, b, dst, 1, AlgDirect), StatusOk);
  EXPECT_EQ(dst.get(0, 0), 2);
  EXPECT_EQ(dst.get(30, 0), INFINITY);
}

TEST(Convolution, BufferSizes) {
  // The last field is what the output holds afterwards. A 7 means it was left alone, a 0 that the
  // call cleared it although it failed, so callers can't tell a failure from the size.
  const struct {
    RoiSize a, b;
    DataType type;
    int channels, algType;
    Status status;
    int32_t bytes;
  } cases[] = {
      {{10, 10}, {3, 3}, DataType32f, 1, AlgShapeFull, StatusOk, 64},
      {{10, 10}, {3, 3}, DataType8u, 3, AlgShapeFull, StatusOk, 192 + 64},
      {{10, 10}, {3, 3}, DataType8u, 1, AlgShapeValid, StatusOk, 32 + 144 + 64},
      {{10, 10}, {3, 3}, DataType16s, 3, AlgShapeValid + AlgDirect, StatusOk, 128 + 64},
      {{10, 10}, {3, 3}, DataType8u, 2, AlgShapeSame, StatusChannelCountError, 7},
      {{10, 10}, {3, 3}, DataType8u, 1, AlgShapeSame, StatusAlgTypeError, 0},
      {{10, 10}, {3, 3}, DataType16u, 1, AlgShapeFull, StatusDataTypeError, 0},
      {{10, 5}, {5, 10}, DataType8u, 1, AlgShapeValid, StatusSizeError, 0},
      {{10, 0}, {5, 10}, DataType8u, 1, 3, StatusSizeError, 7},
      {{10, 10}, {5, 10}, DataType8u, 1, 3, StatusAlgTypeError, 7},
      {{1 << 30, 1}, {1 << 30, 1}, DataType8u, 4, AlgDirect, StatusSizeOverflow, 0},
      {{1 << 30, 1 << 30}, {1 << 30, 1 << 29}, DataType8u, 1, AlgShapeValid + AlgDirect, StatusSizeOverflow, 0}};
  for (const auto& one : cases) {
    int32_t bytes = 7;
    EXPECT_EQ(ozriConvGetBufferSize(one.a, one.b, one.type, one.channels, one.algType, &bytes), one.status);
    EXPECT_EQ(bytes, one.bytes);
  }
  // Two tiles of 2 x 2 floats, and what a transform of them needs.
  int32_t spec, init, work, bytes;
  // Orders of 1 mean a transform of 2 x 2, the size of one tile.
  EXPECT_EQ(ozriFFTGetSize_R_32f(1, 1, FftNormInvByN, HintNone, &spec, &init, &work), StatusOk);
  EXPECT_EQ(ozriConvGetBufferSize({2, 2}, {1, 1}, DataType8u, 1, AlgShapeValid + AlgFft, &bytes), StatusOk);
  // Rounds up to a multiple of 64: 1 gives 64, 64 stays and 65 gives 128.
  auto to64 = [](int32_t size) { return (size + 63) / 64 * 64; };
  EXPECT_EQ(bytes, to64(spec) + to64(init) + to64(work) + 64 + 64);

  // From these areas on, spectra are used.
  auto usesSpectra = [](RoiSize a, RoiSize b, int32_t algType) {
    int32_t bytes, bySpectra;
    EXPECT_EQ(ozriConvGetBufferSize(a, b, DataType32f, 3, algType, &bytes), StatusOk);
    EXPECT_EQ(ozriConvGetBufferSize(a, b, DataType32f, 3, algType + AlgFft, &bySpectra), StatusOk);
    return bytes == bySpectra;
  };
  EXPECT_TRUE(usesSpectra({11, 131}, {11, 11}, AlgShapeFull));
  EXPECT_FALSE(usesSpectra({11, 130}, {11, 11}, AlgShapeFull));
  // In the valid shape 26 x 26 = 676 pixels with 225 taps go by spectra, but 675 pixels don't, and
  // neither do 10000 pixels with only 210 taps.
  EXPECT_TRUE(usesSpectra({26, 26}, {15, 15}, AlgShapeValid));
  EXPECT_FALSE(usesSpectra({25, 27}, {15, 15}, AlgShapeValid));
  EXPECT_FALSE(usesSpectra({100, 100}, {15, 14}, AlgShapeValid));
}

TEST(Convolution, BadArguments) {
  uint8_t image[16] = {};
  // Each call below puts right one more argument and leaves the later ones wrong, so the statuses
  // show the order of the checks: images, sizes, steps, buffer, divisor, type of algorithm.
  auto conv = [&](const uint8_t* src, RoiSize size, int step, void* buffer, int divisor, int algType) {
    return ozriConv_8u_C1R(src, 4, size, image, step, {1, 1}, image, 4, divisor, algType, buffer);
  };
  EXPECT_EQ(conv(nullptr, {0, 1}, 0, nullptr, 0, 3), StatusNullPointer);
  EXPECT_EQ(conv(image, {0, 1}, 0, nullptr, 0, 3), StatusSizeError);
  EXPECT_EQ(conv(image, {1, 1}, 0, nullptr, 0, 3), StatusStepError);
  EXPECT_EQ(conv(image, {1, 1}, 4, nullptr, 0, 3), StatusNullPointer);
  EXPECT_EQ(conv(image, {1, 1}, 4, image, 0, 3), StatusDivisorZero);
  EXPECT_EQ(conv(image, {1, 1}, 4, image, 1, 3), StatusAlgTypeError);
  EXPECT_EQ(conv(image, {1, 1}, 4, image, 1, AlgShapeSame), StatusAlgTypeError);

  // Steps are compared with widths in the valid shape of words and floats with one channel.
  float floatImage[4] = {1, 2, 3, 4}, result[4];
  auto convFloats = [&](int step, int algType) {
    return ozriConv_32f_C1R(floatImage, 16, {4, 1}, floatImage, 4, {1, 1}, result, step, algType, image);
  };
  // Four floats take 16 bytes, so a step of 12 is too short for the row; the valid shape refuses
  // it and the full shape accepts it.
  EXPECT_EQ(convFloats(12, AlgShapeValid), StatusStepError);
  EXPECT_EQ(convFloats(12, AlgShapeFull), StatusOk);
  EXPECT_EQ(convFloats(16, AlgShapeValid), StatusOk);
}

}  // namespace
