/*
 * Holds the alpha composition, premultiplication and colour key functions to results worked out
 * apart from them. Constant alphas are compared with tables of finished values, random pixels with
 * formulas on real numbers, premultiplied samples with an integer rule. An operation is a number
 * from 0 to 11: the first six weight colours by their own alpha, the last six take them as
 * premultiplied, so tables are indexed by it and formulas by its remainder modulo 6. In the two
 * composition helpers the in-place call comes last, because it overwrites the second image that
 * the other calls still read.
 */
#include <array>
#include <functional>
#include <numeric>
#include <vector>

#include "tests/pointwise/reference.h"
#include "tests/rig/rounding.h"
#include "tests/rig/trapping.h"

namespace {

// Both images and their alphas, and the colour that each of the twelve operations gives.
template <class T> struct Worked {
  // Alphas use the type's own scale: its largest value is opaque, or 1 for float.
  T A, alphaA, B, alphaB;
  // Indexed by the operation's number, so the order matters: six results for plain colours, then
  // the same six for premultiplied ones.
  std::array<T, 12> colours;
};

// The first colour, traced: 200 * 128/255 is 100.4, and 100 * 64/255 is 25.1, of which the share 1
// - 128/255 leaves 12.5; the sum 112.9 rounds to 113. The last one adds the colours unweighted,
// and 300 ends at 255.
const Worked<uint8_t> worked8u{200, 128, 100, 64, {113, 25, 75, 38, 88, 125, 250, 50, 150, 100, 200, 255}};
const Worked<uint16_t> worked16u{
    50000, 40000, 20000, 30000, {34085, 13970, 16548, 17538, 20115, 39673, 57793, 22889, 27111, 30681, 34904, 65535}};
// A negative colour is weighted like a positive one: the last result is 20000 - 10000, and the
// first takes about 1784 away from 12207.
const Worked<int16_t> worked16s{
    20000, 20000, -10000, 15000, {10424, 5588, 6619, 3805, 4835, 7630, 16104, 9156, 10844, 5259, 6948, 10000}};
const Worked<int32_t> worked32s{1000000000,
                                1073741824,
                                -600000000,
                                536870912,
                                {425000000, 125000000, 375000000, 50000000, 300000000, 350000000, 700000000, 250000000,
                                 750000000, -50000000, 450000000, 400000000}};
// The alphas are about a half and a quarter. The sum of 4000000000 at the end lies above the
// signed range but still fits, so nothing is cut off here.
const Worked<uint32_t> worked32u{3000000000,
                                 2147483648,
                                 1000000000,
                                 1073741824,
                                 {1625000000, 375000000, 1125000000, 500000000, 1250000000, 1750000000, 3500000000,
                                  750000000, 2250000000, 1250000000, 2750000000, 4000000000}};
// These values are sums of powers of two, so the results can be compared for equality. The last
// one stays at 1.25, as floats have no upper end at 1.
const Worked<float> worked32f{
    0.75, 0.5, 0.5, 0.25, {0.4375, 0.09375, 0.28125, 0.15625, 0.34375, 0.5, 1, 0.1875, 0.5625, 0.4375, 0.8125, 1.25}};

// Rows of 7 pixels hold a whole vector and a rest, in every layout and type.
template <class T, class Out, class In>
void checkConstants(const Worked<T>& w, int channels, int written, Out out, In in) {
  // Images are made anew for each operation, since the in-place call destroys b. The three
  // paddings differ, so a step used for the wrong image would show.
  for (int op = 0; op < 12; ++op) {
    GuardedImage<T> a(7, 2, channels), b(7, 2, channels, 3), dst(7, 2, channels, 5);
    a.fill([&] { return w.A; });
    b.fill([&] { return w.B; });
    // The 9 marks samples that weren't written: with four channels of which three are written, the
    // fourth must still hold it.
    dst.fill([&] { return T(9); });
    ASSERT_EQ(out(IMAGE(a), w.alphaA, IMAGE(b), w.alphaB, IMAGE(dst), {7, 2}, AlphaOp(op)), StatusOk);
    // Here b is both the second source and the destination, so this has to follow the call that
    // reads b into dst.
    ASSERT_EQ(in(IMAGE(a), w.alphaA, IMAGE(b), w.alphaB, {7, 2}, AlphaOp(op)), StatusOk);
    for (int y = 0; y < 2; ++y)
      for (int x = 0; x < 7; ++x)
        for (int c = 0; c < channels; ++c) {
          // A channel that isn't written keeps what its destination held before: 9 in dst, the
          // second colour in b.
          ASSERT_EQ(dst.get(x, y, c), c < written ? w.colours[op] : T(9)) << op;
          ASSERT_EQ(b.get(x, y, c), c < written ? w.colours[op] : w.B) << op;
        }
  }
}

// The two numbers are the channels a pixel has and those that are written. They differ for AC4,
// where the alphas come as arguments and the fourth channel of the destination stays.
TEST(AlphaCompC, GivesTheWorkedValues) {
  checkConstants(worked8u, 1, 1, ozriAlphaCompC_8u_C1R, ozriAlphaCompC_8u_C1IR);
  checkConstants(worked8u, 3, 3, ozriAlphaCompC_8u_C3R, ozriAlphaCompC_8u_C3IR);
  checkConstants(worked8u, 4, 4, ozriAlphaCompC_8u_C4R, ozriAlphaCompC_8u_C4IR);
  checkConstants(worked8u, 4, 3, ozriAlphaCompC_8u_AC4R, ozriAlphaCompC_8u_AC4IR);
  checkConstants(worked16u, 1, 1, ozriAlphaCompC_16u_C1R, ozriAlphaCompC_16u_C1IR);
  checkConstants(worked16u, 4, 3, ozriAlphaCompC_16u_AC4R, ozriAlphaCompC_16u_AC4IR);
  checkConstants(worked16s, 1, 1, ozriAlphaCompC_16s_C1R, ozriAlphaCompC_16s_C1IR);
  checkConstants(worked32s, 1, 1, ozriAlphaCompC_32s_C1R, ozriAlphaCompC_32s_C1IR);
  checkConstants(worked32u, 1, 1, ozriAlphaCompC_32u_C1R, ozriAlphaCompC_32u_C1IR);
  checkConstants(worked32f, 1, 1, ozriAlphaCompC_32f_C1R, ozriAlphaCompC_32f_C1IR);
}

// The operations on real numbers from 0 to 1; integers end at 1, floats don't.
double exactAlpha(int op, double a, double b) {
  // Premultiplied operations give the same alpha as their plain partners, hence the remainder.
  // With alphas of 0.5 and 0.25 the first entry is 0.5 + 0.25 * 0.5 = 0.625.
  const double results[] = {a + b * (1 - a), a * b, a * (1 - b), b, a * (1 - b) + b * (1 - a), a + b};
  return results[op % 6];
}
double exactColour(int op, double A, double a, double B, double b) {
  // After this step both groups are premultiplied and can share one table. Without it, plain
  // colours would go in at full weight.
  if (op < 6) A *= a, B *= b;
  const double results[] = {A + B * (1 - a), A * b, A * (1 - b), A * b + B * (1 - a), A * (1 - b) + B * (1 - a), A + B};
  return results[op % 6];
}

// Every operation on random pixels, within a unit of the exact result.
template <class T, class Out, class In, class Alone> void checkPixels(Out out, In in, Alone alone) {
  // The sample value that stands for 1. Samples are divided by it before the formulas and results
  // multiplied by it afterwards.
  const double opaque = std::is_same_v<T, float> ? 1 : double(std::numeric_limits<T>::max());
  // Integer results are cut off at opaque. For floats the limit is never reached, since no result
  // from these inputs exceeds 2.
  const double most = std::is_same_v<T, float> ? 9 : 1;
  // In units of the sample type: a little over one for 8 and 16 bits, two for 32 bits, and an
  // absolute 1e-6 for floats.
  const double tolerance = std::is_same_v<T, float> ? 1e-6 : sizeof(T) == 4 ? 2 : 1.01;
  // The seed is fixed, so a failure comes back with the same pixels.
  std::mt19937 random(3);
  std::uniform_real_distribution<double> part(0, 1);
  for (int op = 0; op < 12; ++op) {
    // The alpha-only function takes one-channel images, so 9 pixels of 4 samples are handed to it
    // as 36 single ones, and the result needs the same shape.
    GuardedImage<T> a(9, 20, 4), b(9, 20, 4), dst(9, 20, 4), alphas(36, 20);
    // Premultiplied colours that stay below an alpha of a half don't overflow.
    auto value = [&] { return static_cast<T>(opaque * (op < 6 ? part(random) : part(random) / 2)); };
    a.fill(value), b.fill(value);
    ASSERT_EQ(out(IMAGE(a), IMAGE(b), IMAGE(dst), {9, 20}, AlphaOp(op)), StatusOk);
    ASSERT_EQ(alone(IMAGE(a), IMAGE(b), IMAGE(alphas), {36, 20}, AlphaOp(op)), StatusOk);
    for (int y = 0; y < 20; ++y)
      for (int x = 0; x < 9; ++x) {
        // The fourth sample of each pixel is its alpha, random like the colours and independent of
        // them.
        const double alphaA = a.get(x, y, 3) / opaque, alphaB = b.get(x, y, 3) / opaque;
        for (int c = 0; c < 3; ++c)
          ASSERT_NEAR(dst.get(x, y, c),
                      opaque * std::min(most, exactColour(op, a.get(x, y, c) / opaque, alphaA, b.get(x, y, c) / opaque,
                                                          alphaB)),
                      tolerance)
              << op;
        ASSERT_NEAR(dst.get(x, y, 3), opaque * std::min(most, exactAlpha(op, alphaA, alphaB)), tolerance) << op;
        // Colours were composed as if they were alphas too; the comparison picks the samples at 4
        // * x + 3, which really are alphas.
        ASSERT_NEAR(alphas.get(4 * x + 3, y), opaque * std::min(most, exactAlpha(op, alphaA, alphaB)), tolerance) << op;
      }
    // Last, because it replaces b, which the comparisons above read.
    ASSERT_EQ(in(IMAGE(a), IMAGE(b), {9, 20}, AlphaOp(op)), StatusOk);
    // Bit for bit, not within the tolerance: the in-place form has to round exactly as the other
    // does.
    ASSERT_EQ(b.bytes(), dst.bytes()) << op;
  }
}

// Each line passes the three forms of one type: to a third image, in place, and alphas alone.
TEST(AlphaComp, IsNearTheExactResult) {
  checkPixels<uint8_t>(ozriAlphaComp_8u_AC4R, ozriAlphaComp_8u_AC4IR, ozriAlphaComp_8u_AC1R);
  checkPixels<uint16_t>(ozriAlphaComp_16u_AC4R, ozriAlphaComp_16u_AC4IR, ozriAlphaComp_16u_AC1R);
  checkPixels<int16_t>(ozriAlphaComp_16s_AC4R, ozriAlphaComp_16s_AC4IR, ozriAlphaComp_16s_AC1R);
  checkPixels<int32_t>(ozriAlphaComp_32s_AC4R, ozriAlphaComp_32s_AC4IR, ozriAlphaComp_32s_AC1R);
  checkPixels<uint32_t>(ozriAlphaComp_32u_AC4R, ozriAlphaComp_32u_AC4IR, ozriAlphaComp_32u_AC1R);
  checkPixels<float>(ozriAlphaComp_32f_AC4R, ozriAlphaComp_32f_AC4IR, ozriAlphaComp_32f_AC1R);
}

// Values that tell one order of products from another, and the three ways to a signed alpha apart.
TEST(AlphaComp, RoundsInItsOwnOrder) {
  // The exact colour is 112 + 37.49998 = 149.49998. Interleaved pixels come out at 150 and
  // separate planes at 149, so a change in the order of the products shows here although both are
  // within a unit.
  uint8_t a[] = {170, 170, 170, 168}, b[] = {196, 196, 196, 143}, dst[4];
  ASSERT_EQ(ozriAlphaComp_8u_AC4R(a, 4, b, 4, dst, 4, {1, 1}, AlphaOver), StatusOk);
  EXPECT_EQ(dst[0], 150);
  uint8_t planes[4];
  const uint8_t *planesA[] = {a, a + 1, a + 2, a + 3}, *planesB[] = {b, b + 1, b + 2, b + 3};
  uint8_t* const planesDst[] = {planes, planes + 1, planes + 2, planes + 3};
  ASSERT_EQ(ozriAlphaComp_8u_AP4R(planesA, 4, planesB, 4, planesDst, 4, {1, 1}, AlphaOver), StatusOk);
  EXPECT_EQ(planes[0], 149);
  EXPECT_EQ(planes[3], dst[3]);
  uint8_t over;
  // Again just below a half: 37.784 + 152.716 is 190.49998, and the form with constant alphas
  // gives 191.
  const uint8_t top = 205, below = 219;
  ASSERT_EQ(ozriAlphaCompC_8u_C1R(&top, 1, 47, &below, 1, 218, &over, 1, {1, 1}, AlphaOver), StatusOk);
  EXPECT_EQ(over, 191);

  // Composes one pixel whose colours are 0 and returns the alpha. With four channels the whole
  // pixel is passed; with one, the pointers start at the last sample, so the alpha is all the
  // function sees.
  auto alpha = [](auto function, auto alphaA, auto alphaB, int channels, AlphaOp op) {
    const decltype(alphaA) a[] = {0, 0, 0, alphaA}, b[] = {0, 0, 0, alphaB};
    decltype(alphaA) result[4] = {};
    const int first = 4 - channels, step = sizeof a;
    EXPECT_EQ(function(a + first, step, b + first, step, result, step, RoiSize{1, 1}, op), StatusOk);
    return result[channels - 1];
  };
  // The product 4366 * 22714 / 32767 is 3026.49995, so the plain operation rounds up where the
  // premultiplied one and the alpha-only form round down.
  EXPECT_EQ(alpha(ozriAlphaComp_16s_AC4R, int16_t(4366), int16_t(22714), 4, AlphaIn), 3027);
  EXPECT_EQ(alpha(ozriAlphaComp_16s_AC4R, int16_t(4366), int16_t(22714), 4, AlphaInPremul), 3026);
  EXPECT_EQ(alpha(ozriAlphaComp_16s_AC1R, int16_t(4366), int16_t(22714), 1, AlphaIn), 3026);
  // The exact value is 25170 - 44.5014 = 25125.4986, and again the two forms end on different
  // sides.
  EXPECT_EQ(alpha(ozriAlphaComp_16s_AC4R, int16_t(29), int16_t(25141), 4, AlphaXor), 25126);
  EXPECT_EQ(alpha(ozriAlphaComp_16s_AC1R, int16_t(29), int16_t(25141), 1, AlphaXor), 25125);
  // Just over 715827883.5: here the four-channel form is the one that ends below.
  EXPECT_EQ(alpha(ozriAlphaComp_32s_AC4R, 1073741825, 1431655765, 4, AlphaIn), 715827883);
  EXPECT_EQ(alpha(ozriAlphaComp_32s_AC1R, 1073741825, 1431655765, 1, AlphaIn), 715827884);
  EXPECT_EQ(alpha(ozriAlphaComp_32s_AC4R, 1, 1073741763, 4, AlphaOver), 1073741763);
  EXPECT_EQ(alpha(ozriAlphaComp_32s_AC4R, 1, 1073741763, 4, AlphaOverPremul), 1073741764);
  EXPECT_EQ(alpha(ozriAlphaComp_32s_AC4R, 536870915, 660764199, 4, AlphaXor), 867253012);
  EXPECT_EQ(alpha(ozriAlphaComp_32s_AC1R, 536870915, 660764199, 1, AlphaXor), 867253013);
}

// Signed alphas below 0 are taken as they are, and results end at the type's range or keep their low bits.
TEST(AlphaComp, AcceptsNegativeAlphas) {
  // An alpha of -32768 is a little under -1, so 1 minus it is about 2 and the second image counts
  // double.
  const int16_t a[] = {100, 100, 100, -32768}, b[] = {32767, 0, -32768, 0}, black = -32768, none = 0;
  int16_t dst[4];
  ASSERT_EQ(ozriAlphaComp_16s_AC4R(a, 8, b, 8, dst, 8, {1, 1}, AlphaOverPremul), StatusOk);
  // The first sum is 100 + 65535 = 65635, whose low 16 bits are 99. The third is 100 - 65537 =
  // -65437, which also leaves 99.
  EXPECT_TRUE(dst[0] == 99 && dst[1] == 100 && dst[2] == 99);
  ASSERT_EQ(ozriAlphaCompC_16s_C1R(a, 8, -32768, b, 8, 0, dst, 8, {1, 1}, AlphaOverPremul), StatusOk);
  // The same 65635 as above, but the constant-alpha form ends at the type's maximum instead of
  // keeping the low bits.
  EXPECT_EQ(dst[0], 32767);
  const int16_t white = 32767, lowest = -32768;
  ASSERT_EQ(ozriAlphaCompC_16s_C1R(&white, 2, -32768, &lowest, 2, 0, dst, 2, {1, 1}, AlphaOverPremul), StatusOk);
  // 32767 - 65537 = -32770 lies just below the range and ends at its minimum.
  EXPECT_EQ(dst[0], -32768);
  ASSERT_EQ(ozriAlphaCompC_16s_C1R(&black, 2, -32768, &none, 2, 0, dst, 2, {1, 1}, AlphaOver), StatusOk);
  // With the plain operation the same form keeps the low bits: -32768 * -32768 / 32767 is 32769,
  // which becomes -32767.
  EXPECT_EQ(dst[0], -32767);
  // The exact result is near -131074, far outside 16 bits. The status is all that is checked, not
  // the sample.
  for (AlphaOp op : {AlphaXor, AlphaXorPremul})
    ASSERT_EQ(trapping([&] { return ozriAlphaComp_16s_AC1R(&black, 2, &black, 2, dst, 2, {1, 1}, op); }), StatusOk);
  const int32_t least = INT32_MIN, zero = 0;
  int32_t result;
  ASSERT_EQ(ozriAlphaCompC_32s_C1R(&zero, 4, least, &least, 4, 0, &result, 4, {1, 1}, AlphaOverPremul), StatusOk);
  // The exact value is about -4294967297. Its low 32 bits would be -1, so this tells ending at the
  // minimum from wrapping.
  EXPECT_EQ(result, least);
}

TEST(AlphaCompC, RoundsByTheModeOfTheCaller) {
  // Composes 3 at half alpha with an opaque second image, which gives just under 1.5. Rounding
  // down yields 1 and rounding up 2, so the digits joined are "12" if the function follows the
  // mode set around the call.
  auto half = [](auto function, auto opaque) {
    decltype(opaque) three = 3, result;
    std::string results;
    for (unsigned direction : {_MM_ROUND_DOWN, _MM_ROUND_UP}) {
      EXPECT_EQ(StatusOk, inMode(direction, [&] {
                  return function(&three, 8, opaque / 2, &three, 8, opaque, &result, 8, RoiSize{1, 1}, AlphaIn);
                }));
      results += std::to_string(result);
    }
    return results;
  };
  EXPECT_EQ(half(ozriAlphaCompC_8u_C1R, uint8_t(255)), "12");
  EXPECT_EQ(half(ozriAlphaCompC_32s_C1R, INT32_MAX), "12");
  EXPECT_EQ(half(ozriAlphaCompC_32u_C1R, UINT32_MAX), "12");
}

// A destination that begins within a source sees its own results, from left to right and from row to row: sample by
// sample, and with a key colour pixel by pixel.
TEST(AlphaCompC, GoesFromLeftToRightWhereImagesOverlap) {
  const std::vector<uint8_t> ones(80, 1);
  const uint8_t key[4] = {};
  struct Case {
    // The second number is how many samples are read before any of them is stored.
    int channels, together;
    std::function<Status(const uint8_t* src, uint8_t* dst)> add;
  };
// Both alphas are opaque, so the operation adds 1 to each source sample. Rows are 40 samples long
// with a step of 40, which makes the two rows one run of 80.
#define ADDED(function, channels, ...)                                                                           \
  [&](const uint8_t* src, uint8_t* dst) {                                                                        \
    return function(ones.data(), 40, 255, src, 40, 255, dst, 40, {40 / channels, 2} __VA_OPT__(, ) __VA_ARGS__); \
  }
  for (const Case& c :
       {Case{1, 1, ADDED(ozriAlphaCompC_8u_C1R, 1, AlphaPlus)}, Case{4, 1, ADDED(ozriAlphaCompC_8u_AC4R, 4, AlphaPlus)},
        Case{4, 4, ADDED(ozriAlphaCompColorKey_8u_AC4R, 4, key, AlphaPlus)}}) {
    // One sample more than the 80 written, as the destination starts one to the right of the
    // source.
    std::vector<uint8_t> image(81, 1), wanted = image;
    for (int i = 0; i < 80; i += c.together) {
      // The copy models reading a whole group before storing it. Single samples give 1, 2, 3 and
      // so on up to 81; four channels one at a time repeat 1, 2, 3, 4; whole pixels repeat 1, 2,
      // 2, 2.
      const std::vector<uint8_t> before = wanted;
      for (int j = i; j < i + c.together; ++j)
        if (c.channels == 1 || j % 4 < 3) wanted[j + 1] = before[j] + 1;
    }
    ASSERT_EQ(c.add(image.data(), image.data() + 1), StatusOk);
    EXPECT_EQ(image, wanted) << c.channels << " " << c.together;
  }
}

TEST(AlphaPremul, RoundsToTheNearest) {
  std::vector<uint8_t> pixels(256 * 256 * 4), samples(256), dst(256);
  for (int alpha = 0; alpha < 256; ++alpha)
    for (int x = 0; x < 256; ++x) {
      // The row number is the alpha and the column the colour, so the image holds every pair of
      // bytes.
      uint8_t* pixel = &pixels[(alpha * 256 + x) * 4];
      pixel[0] = pixel[1] = pixel[2] = uint8_t(x);
      pixel[3] = uint8_t(alpha);
      samples[x] = uint8_t(x);
    }
  ASSERT_EQ(ozriAlphaPremul_8u_AC4IR(pixels.data(), 1024, {256, 256}), StatusOk);
  for (int alpha = 0; alpha < 256; ++alpha) {
    ASSERT_EQ(ozriAlphaPremulC_8u_C1R(samples.data(), 256, uint8_t(alpha), dst.data(), 256, {256, 1}), StatusOk);
    for (int x = 0; x < 256; ++x) {
      const uint8_t* pixel = &pixels[(alpha * 256 + x) * 4];
      // This is x * alpha / 255 plus a half, rounded down: for 200 and 128 it is 51455 / 510 =
      // 100. Ties can't occur because 255 is odd.
      const int wanted = (x * alpha * 2 + 255) / 510;
      ASSERT_TRUE(pixel[0] == wanted && pixel[2] == wanted && pixel[3] == alpha && dst[x] == wanted);
    }
  }
  // All 16-bit values, laid out as 128 by 128 pixels of four samples.
  std::vector<uint16_t> all(65536), result(65536);
  std::iota(all.begin(), all.end(), uint16_t(0));
  // The 64-bit type keeps x * alpha * 2 from overflowing in the check below. This form writes the
  // constant alpha into the fourth channel.
  for (uint64_t alpha : {0, 1, 255, 32767, 32768, 50000, 65534, 65535}) {
    ASSERT_EQ(ozriAlphaPremulC_16u_AC4R(all.data(), 1024, uint16_t(alpha), result.data(), 1024, {128, 128}), StatusOk);
    for (size_t x = 0; x < 65536; ++x)
      ASSERT_EQ(result[x], x % 4 == 3 ? alpha : (x * alpha * 2 + 65535) / 131070) << x << " " << alpha;
  }
}

TEST(CompColorKey, ReplacesWholePixelsOnly) {
  auto check = [](auto function, auto channels, auto key) {
    using T = std::remove_cvref_t<decltype(key[0])>;
    GuardedImage<T> a(37, 2, channels, 1), b(37, 2, channels, 3), dst(37, 2, channels, 5);
    a.fill(Values<T>(1)), b.fill(Values<T>(2));
    // The first third of row 1 matches the key in full and must be replaced. The next two groups
    // miss it in one channel, unless a random value happens to match; with one channel those loops
    // set nothing.
    for (int x = 0; x < 37; x += 3)
      for (int c = 0; c < channels; ++c) a.set(x, 1, c, key[c]);
    for (int x = 1; x < 37; x += 3)  // all but the last channel
      for (int c = 0; c < channels - 1; ++c) a.set(x, 1, c, key[c]);
    for (int x = 2; x < 37; x += 3)  // all but the first
      for (int c = 1; c < channels; ++c) a.set(x, 1, c, key[c]);
    // One-channel functions take the key by value and the others by pointer, so the call is chosen
    // at compile time.
    auto replace = [&](GuardedImage<T>& result) {
      if constexpr (std::is_invocable_v<decltype(function), T*, int, T*, int, T*, int, RoiSize, T>)
        ASSERT_EQ(function(IMAGE(a), IMAGE(b), IMAGE(result), {37, 2}, key[0]), StatusOk);
      else
        ASSERT_EQ(function(IMAGE(a), IMAGE(b), IMAGE(result), {37, 2}, key), StatusOk);
    };
    replace(dst);
    for (int y = 0; y < 2; ++y)
      for (int x = 0; x < 37; ++x) {
        bool shown = true;
        for (int c = 0; c < channels; ++c) shown = shown && a.get(x, y, c) == key[c];
        for (int c = 0; c < channels; ++c) ASSERT_EQ(dst.get(x, y, c), shown ? b.get(x, y, c) : a.get(x, y, c));
      }
    // The first in-place run overwrites b, and the second, which writes to a, needs its original
    // content again.
    const auto second = b.bytes();
    for (auto* source : {&b, &a}) {
      replace(*source);
      for (int y = 0; y < 2; ++y)
        for (int x = 0; x < 37; ++x)
          for (int c = 0; c < channels; ++c) ASSERT_EQ(source->get(x, y, c), dst.get(x, y, c));
      b.restore(second);
    }
  };
  const uint8_t key8u[] = {10, 20, 30, 40};
  const int16_t key16s[] = {-1, 20, -30, 4000};
  check(ozriCompColorKey_8u_C1R, 1, key8u);
  check(ozriCompColorKey_8u_C3R, 3, key8u);
  check(ozriCompColorKey_8u_C4R, 4, key8u);
  check(ozriCompColorKey_16s_C1R, 1, key16s);
  check(ozriCompColorKey_16s_C3R, 3, key16s);
  check(ozriCompColorKey_16s_C4R, 4, key16s);
}

TEST(AlphaCompColorKey, ComposesWhatIsNotTheKey) {
  const uint8_t key[] = {10, 20, 30, 255};
  // Pixel 0 equals the key, so the second image shows through at 100. Pixel 1 gives 113 as in the
  // worked 8-bit table. Pixel 2 differs from the key in its fourth sample alone and is composed
  // over black: 10 * 128/255 is 5.
  const uint8_t a[] = {10, 20, 30, 255, 200, 200, 200, 255, 10, 20, 30, 254},
                b[] = {100, 100, 100, 1, 100, 100, 100, 1, 0, 0, 0, 1};
  uint8_t dst[12] = {};
  ASSERT_EQ(ozriAlphaCompColorKey_8u_AC4R(a, 12, 128, b, 12, 64, dst, 12, {3, 1}, key, AlphaOver), StatusOk);
  const uint8_t wanted[] = {100, 100, 100, 0, 113, 113, 113, 0, 5, 10, 15, 0};
  EXPECT_EQ(std::memcmp(dst, wanted, 12), 0);
  // With a colour key a premultiplied operation is refused, although the other functions accept
  // it.
  EXPECT_EQ(ozriAlphaCompColorKey_8u_AC4R(a, 12, 128, b, 12, 64, dst, 12, {3, 1}, key, AlphaOverPremul),
            StatusAlphaOpError);
  EXPECT_EQ(ozriAlphaCompColorKey_8u_AC4R(a, 12, 128, b, 12, 64, dst, 12, {0, 1}, nullptr, AlphaOver),
            StatusNullPointer);
}

TEST(AlphaComp, ChecksPointersThenSizeThenOperation) {
  uint8_t image[8] = {};
  // One past the last operation. It is passed along with other wrong arguments to show that the
  // operation is checked last.
  const AlphaOp none = AlphaOp(12);
  EXPECT_EQ(ozriAlphaComp_8u_AC4R(image, 4, image, 4, nullptr, 4, {0, 1}, none), StatusNullPointer);
  EXPECT_EQ(ozriAlphaComp_8u_AC4R(image, 4, image, 4, image, 4, {0, 1}, none), StatusSizeError);
  EXPECT_EQ(ozriAlphaComp_8u_AC1R(image, 4, image, 4, image, 4, {1, 1}, AlphaOp(-1)), StatusAlphaOpError);
  EXPECT_EQ(ozriAlphaCompC_8u_C1R(image, 4, 1, nullptr, 4, 1, image, 4, {1, 1}, AlphaIn), StatusNullPointer);
  // The alpha planes are checked though they stay.
  const uint8_t* sources[] = {image, image, image, nullptr};
  uint8_t* const targets[] = {image, image, image, image};
  EXPECT_EQ(ozriAlphaCompC_8u_AP4R(sources, 4, 1, sources, 4, 1, targets, 4, {0, 1}, none), StatusNullPointer);
  EXPECT_EQ(ozriAlphaPremulC_8u_AP4R(sources, 4, 1, targets, 4, {0, 1}), StatusNullPointer);
}

}  // namespace
