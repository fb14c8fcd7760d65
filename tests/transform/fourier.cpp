// The two families of Fourier transforms, for images whose sides are powers of two and for those of any size, against
// sums in double precision.
#include <gtest/gtest.h>

#include <cmath>
#include <complex>
#include <numbers>
#include <vector>

#include "tests/transform/reference.h"

namespace {

using Number = std::complex<double>;

// A picture of numbers: line by line in one direction and in the other.
struct Picture {
  // at holds width * height numbers, line by line without gaps; whoever builds a picture has to
  // fill it before indexing.
  int width, height;
  std::vector<Number> at;
  Number& operator()(int x, int y) { return at[size_t(y) * width + x]; }
};

// A transform by its definition, except that factors are taken apart, which changes nothing.
std::vector<Number> transformed(const std::vector<Number>& x, int sign) {
  const int length = int(x.size());
  int factor = 1;
  // The search stops at the smallest factor above 1, which is prime: 2 for 12. It leaves 1 for a
  // prime length and for length 1.
  for (int f = 2; f * f <= length && factor == 1; ++f)
    if (length % f == 0) factor = f;
  std::vector<Number> circle(length), result(length);
  for (int k = 0; k < length; ++k) circle[k] = std::polar(1.0, sign * 2 * std::numbers::pi * k / length);
  // A prime length is split into single numbers, which makes the last loop the plain sum of the
  // definition.
  if (factor == 1) factor = length;
  const int inner = length / factor;
  std::vector<std::vector<Number>> parts;
  for (int n = 0; n < factor; ++n) {
    std::vector<Number> part(inner);
    // Part n takes the samples n, n + factor, n + 2 * factor and so on.
    for (int k = 0; k < inner; ++k) part[k] = x[size_t(k) * factor + n];
    parts.push_back(inner == 1 ? part : transformed(part, sign));
  }
  for (int k = 0; k < length; ++k)
    for (int n = 0; n < factor; ++n) result[k] += parts[n][k % inner] * circle[int64_t(k) * n % length];
  return result;
}

// Lines are transformed first and columns second, in place and without scaling. Each line or
// column is copied out, because transformed() needs its numbers side by side.
void transform(Picture& p, int sign) {
  for (int y = 0; y < p.height; ++y) {
    std::vector<Number> row(p.at.begin() + size_t(y) * p.width, p.at.begin() + size_t(y + 1) * p.width);
    row = transformed(row, sign);
    std::copy(row.begin(), row.end(), p.at.begin() + size_t(y) * p.width);
  }
  for (int x = 0; x < p.width; ++x) {
    std::vector<Number> column;
    for (int y = 0; y < p.height; ++y) column.push_back(p(x, y));
    column = transformed(column, sign);
    for (int y = 0; y < p.height; ++y) p(x, y) = column[y];
  }
}

int largestPrimeFactor(int n) {
  int largest = 1;
  // Factors are divided out in rising order, so only primes still divide n and the last one found
  // is the largest: 302 gives 2, then 151. For 1 the result is 1.
  for (int f = 2; f <= n; ++f)
    for (; n % f == 0; n /= f) largest = f;
  return largest;
}
// One side with a prime factor above 149 is enough for the wider limit: 302 = 2 * 151 has it, 298
// = 2 * 149 does not.
double tolerance(RoiSize s) {
  return std::max(largestPrimeFactor(s.width), largestPrimeFactor(s.height)) > 149 ? 4e-7 : 2.5e-7;
}

using Complex = Status (*)(const Complex32f*, int32_t, Complex32f*, int32_t, const void*, void*);
using ComplexInPlace = Status (*)(Complex32f*, int32_t, const void*, void*);
using Real = Status (*)(const float*, int32_t, float*, int32_t, const void*, void*);
using RealInPlace = Status (*)(float*, int32_t, const void*, void*);

// Checks one direction against the reference, and the form in place against the other form. The
// sign has to match the direction of the two functions passed in, since it only steers the
// reference.
void checkComplex(const Family& family, RoiSize size, int sign, Complex transformImage, ComplexInPlace inPlace) {
  SCOPED_TRACE(testing::Message() << family.name << " " << size.width << "x" << size.height << " sign " << sign);
  const Prepared prepared(family, size);
  // A complex image is held as two float channels, the real part first, and the cast below reads
  // each pair as one number.
  GuardedImage<float> src(size.width, size.height, 2, 3), dst(size.width, size.height, 2, 5);
  src.fill([&, values = Values<float>(size.width)]() mutable { return values(); });
  Picture expected{size.width, size.height, {}};
  for (int y = 0; y < size.height; ++y)
    for (int x = 0; x < size.width; ++x) expected.at.emplace_back(src.get(x, y, 0), src.get(x, y, 1));
  // The reference is taken from src before the call in place overwrites it.
  transform(expected, sign);
  auto pixels = [](const GuardedImage<float>& image) { return reinterpret_cast<Complex32f*>(image.data()); };
  ASSERT_EQ(transformImage(pixels(src), src.step, pixels(dst), dst.step, prepared.spec.data(), prepared.buffer.data()),
            StatusOk);
  ASSERT_EQ(inPlace(pixels(src), src.step, prepared.spec.data(), prepared.buffer.data()), StatusOk);
  Error error;
  for (int y = 0; y < size.height; ++y)
    for (int x = 0; x < size.width; ++x) {
      // Real and imaginary parts count as separate numbers of one common error.
      error.add(dst.get(x, y, 0), expected(x, y).real()), error.add(dst.get(x, y, 1), expected(x, y).imag());
      // src now holds the result made in place, which has to equal dst exactly.
      ASSERT_TRUE(src.get(x, y, 0) == dst.get(x, y, 0) && src.get(x, y, 1) == dst.get(x, y, 1)) << x << ", " << y;
    }
  EXPECT_LE(error.relative(), tolerance(size));
}

struct RealForms {
  int channels, transformed;
  Real forward, inverse;
  RealInPlace forwardInPlace, inverseInPlace;
};

// Runs a real image forward and back, out of place first and then in place, where the second pair
// must repeat the results of the first. The spectrum is compared with the complex reference, one
// channel at a time.
void checkReal(const Family& family, RoiSize size, const RealForms& forms) {
  SCOPED_TRACE(testing::Message() << family.name << " " << size.width << "x" << size.height << " C" << forms.channels);
  // Only the inverse is scaled, by the number of pixels, so that the way back returns the original
  // values.
  const Prepared prepared(family, size), inverse(family, size, FftNormInvByN);
  const int channels = forms.channels;
  GuardedImage<float> src(size.width, size.height, channels, 3), dst(size.width, size.height, channels, 5),
      back(size.width, size.height, channels, 1);
  src.fill([&, values = Values<float>(size.width)]() mutable { return values(); });
  // A NaN that was read would spread into the sums of the other channels, and a write would
  // replace the -7.
  if (forms.transformed < channels)  // alpha is neither read nor written
    for (int y = 0; y < size.height; ++y)
      for (int x = 0; x < size.width; ++x) src.set(x, y, 3, NAN), dst.set(x, y, 3, -7), back.set(x, y, 3, -7);
  ASSERT_EQ(forms.forward(IMAGE(src), IMAGE(dst), prepared.spec.data(), prepared.buffer.data()), StatusOk);
  ASSERT_EQ(forms.inverse(IMAGE(dst), IMAGE(back), inverse.spec.data(), inverse.buffer.data()), StatusOk);
  for (int c = 0; c < forms.transformed; ++c) {
    Picture expected{size.width, size.height, {}};
    for (int y = 0; y < size.height; ++y)
      for (int x = 0; x < size.width; ++x) expected.at.emplace_back(src.get(x, y, c));
    transform(expected, -1);
    Error error, returned;
    for (int y = 0; y < size.height; ++y)
      for (int x = 0; x < size.width; ++x) {
        // The spectrum of real numbers is symmetric up to conjugation, so half of it fits into as
        // many floats as the image has. packedFrom tells which coefficient, and which part of it,
        // is stored at a place.
        const Source from = packedFrom(size.width, x, y);
        const Number number = expected(from.x, from.y);
        error.add(dst.get(x, y, c), from.imaginary ? number.imag() : number.real());
        returned.add(back.get(x, y, c), src.get(x, y, c));
      }
    EXPECT_LE(error.relative(), tolerance(size)) << "channel " << c;
    // Two transforms have rounded by now, hence twice the limit.
    EXPECT_LE(returned.relative(), 2 * tolerance(size)) << "back, channel " << c;
  }
  // This comes after the channel loop, which still needs the original pixels in src. From here on
  // src holds the spectrum.
  ASSERT_EQ(forms.forwardInPlace(src.data(), src.step, prepared.spec.data(), prepared.buffer.data()), StatusOk);
  // Only the fourth channel of the second image is looked at: that of src is still NaN and would
  // equal nothing.
  auto same = [&](const GuardedImage<float>& a, const GuardedImage<float>& b) {
    for (int y = 0; y < size.height; ++y)
      for (int x = 0; x < size.width; ++x) {
        for (int c = 0; c < forms.transformed; ++c)
          ASSERT_EQ(a.get(x, y, c), b.get(x, y, c)) << x << ", " << y << ", channel " << c;
        if (forms.transformed < channels) {
          ASSERT_EQ(b.get(x, y, 3), -7);
        }
      }
  };
  same(src, dst);
  // This takes the spectrum that the forward transform just left in src as its input.
  ASSERT_EQ(forms.inverseInPlace(src.data(), src.step, inverse.spec.data(), inverse.buffer.data()), StatusOk);
  same(src, back);
}

// Pastes the four function names of a layout together: FFT with C1 gives
// ozriFFTFwd_RToPack_32f_C1R and its inverse, then the same two ending in IR. The order has to
// follow the members of RealForms.
#define REAL_FORMS(family, layout, channels, transformed)                                                        \
  {                                                                                                              \
    channels, transformed, ozri##family##Fwd_RToPack_32f_##layout##R, ozri##family##Inv_PackToR_32f_##layout##R, \
        ozri##family##Fwd_RToPack_32f_##layout##IR, ozri##family##Inv_PackToR_32f_##layout##IR                   \
  }
// Expands to a braced list, so it can only stand where an initializer is allowed, such as behind
// the vector type in the tests below.
#define ALL_FORMS(family)                                                                     \
  {                                                                                           \
    REAL_FORMS(family, C1, 1, 1), REAL_FORMS(family, C3, 3, 3), REAL_FORMS(family, C4, 4, 4), \
        REAL_FORMS(family, AC4, 4, 3)                                                         \
  }

const std::vector<RoiSize> powers = {{1, 1},   {32, 32}, {2, 1},    {1, 2},    {2, 2},   {4, 4},
                                     {8, 2},   {1, 64},  {64, 1},   {8, 8},    {16, 4},  {32, 16},
                                     {64, 64}, {256, 2}, {512, 32}, {32, 512}, {1024, 1}};

TEST(Fourier, ComplexPowersOfTwo) {
  for (RoiSize size : powers) {
    checkComplex(powersComplex, size, -1, ozriFFTFwd_CToC_32fc_C1R, ozriFFTFwd_CToC_32fc_C1IR);
    checkComplex(powersComplex, size, 1, ozriFFTInv_CToC_32fc_C1R, ozriFFTInv_CToC_32fc_C1IR);
  }
}

TEST(Fourier, RealPowersOfTwo) {
  // The temporary vector lives until its loop ends, so the references to its elements stay valid.
  for (RoiSize size : powers)
    for (const RealForms& forms : std::vector<RealForms> ALL_FORMS(FFT)) checkReal(powersReal, size, forms);
}

// Every kind of factor, as rows and as columns, and shapes for which the buffers are tight.
const std::vector<RoiSize> any = {{1, 1},   {3, 1},   {1, 5},   {3, 5},    {7, 6},    {9, 11},  {17, 20},  {12, 34},
                                  {53, 2},  {2, 106}, {149, 4}, {4, 151},  {30, 302}, {157, 3}, {640, 6},  {6, 640},
                                  {63, 9},  {601, 1}, {1, 601}, {120, 77}, {298, 16}, {596, 2}, {1208, 2}, {2, 1021},
                                  {200, 8}, {343, 5}, {135, 4}, {2053, 2}, {8633, 1}};

TEST(Fourier, ComplexOfAnySize) {
  for (RoiSize size : any) {
    checkComplex(anyComplex, size, -1, ozriDFTFwd_CToC_32fc_C1R, ozriDFTFwd_CToC_32fc_C1IR);
    checkComplex(anyComplex, size, 1, ozriDFTInv_CToC_32fc_C1R, ozriDFTInv_CToC_32fc_C1IR);
  }
}

TEST(Fourier, RealOfAnySize) {
  for (RoiSize size : any)
    for (const RealForms& forms : std::vector<RealForms> ALL_FORMS(DFT)) checkReal(anyReal, size, forms);
}

// Rows too long for the work area are transformed where they are: one wave gives one number.
TEST(Fourier, LongRows) {
  for (int order : {18, 19}) {
    const int length = 1 << order, wave = 12345;
    const Prepared prepared(powersComplex, {length, 1});
    std::vector<Complex32f> src(length), dst(length);
    for (int n = 0; n < length; ++n) {
      // The product needs 64 bits: 12345 * 262143 is about 3.2 billion. Its remainder keeps the
      // angle within one turn, where the double is most exact.
      const Number z = std::polar(1.0, 2 * std::numbers::pi * (int64_t(wave) * n % length) / length);
      src[n] = {float(z.real()), float(z.imag())};
    }
    // A wave of height 1 adds up to length at its own frequency and to 0 elsewhere. The limit
    // grows with the length: for 2^18 numbers it is about 0.05.
    auto check = [&](const std::vector<Complex32f>& found, int expected) {
      for (int k = 0; k < length; ++k)
        ASSERT_TRUE(std::abs(found[k].re - (k == expected ? length : 0)) < length * 2e-7 &&
                    std::abs(found[k].im) < length * 2e-7)
            << order << ", " << k;
    };
    // With a single line no second one is reached, so a step of one number, 8 bytes, is enough.
    ASSERT_EQ(ozriFFTFwd_CToC_32fc_C1R(src.data(), 8, dst.data(), 8, prepared.spec.data(), prepared.buffer.data()),
              StatusOk);
    check(dst, wave);
    ASSERT_EQ(ozriFFTInv_CToC_32fc_C1IR(src.data(), 8, prepared.spec.data(), prepared.buffer.data()), StatusOk);
    // The inverse has the other sign, so the same wave meets its peak where k + wave is a multiple
    // of length: at 249799 for order 18.
    check(src, length - wave);
  }
}

TEST(Fourier, ImpulsesAndConstantsAreExact) {
  const RoiSize size{16, 32};
  const Prepared plain(anyReal, size), scaled(anyReal, size, FftNormFwdByN);
  GuardedImage<float> image(16, 32), spectrum(16, 32);
  // A single number at the origin meets only factors of 1, so each real part is that number and
  // each imaginary part 0, without rounding.
  image.fill([] { return 0.0f; }).set(0, 0, 0, 0.3f);
  ozriDFTFwd_RToPack_32f_C1R(IMAGE(image), IMAGE(spectrum), plain.spec.data(), plain.buffer.data());
  for (int y = 0; y < 32; ++y)
    for (int x = 0; x < 16; ++x) ASSERT_EQ(spectrum.get(x, y), packedFrom(16, x, y).imaginary ? 0 : 0.3f);
  // A constant image has its sum in the first coefficient only. Divided by its 512 pixels, a power
  // of two, it has to give exactly 0.3 again.
  image.fill([] { return 0.3f; });
  ozriDFTFwd_RToPack_32f_C1R(IMAGE(image), IMAGE(spectrum), scaled.spec.data(), scaled.buffer.data());
  for (int y = 0; y < 32; ++y)
    for (int x = 0; x < 16; ++x) ASSERT_EQ(spectrum.get(x, y), x || y ? 0 : 0.3f);
}

// However many numbers a butterfly adds up, their sum has its digits.
TEST(Fourier, FlatImagesAndWavesWithLargePrimeFactors) {
  // Three primes and twice a prime. Wave 0 is a flat line and wave 5 a turning one; the peak of
  // both is height * length.
  for (int length : {29, 97, 149, 298})
    for (int wave : {0, 5}) {
      const Prepared prepared(anyComplex, {length, 1});
      std::vector<Complex32f> line(length);
      double worst = 0;
      // Many heights are tried because rounding depends on the digits of the numbers; only the
      // worst relative deviation is judged.
      for (float height = 0.1f; height < 100; height += 0.7f) {
        for (int n = 0; n < length; ++n) {
          const Number z = std::polar(double(height), 2 * std::numbers::pi * (wave * n % length) / length);
          line[n] = {float(z.real()), float(z.imag())};
        }
        ozriDFTFwd_CToC_32fc_C1IR(line.data(), 8 * length, prepared.spec.data(), prepared.buffer.data());
        worst = std::max(worst, std::abs(line[wave].re / (double(height) * length) - 1));
      }
      EXPECT_LE(worst, 3e-7) << length << ", wave " << wave;
    }
}

TEST(Fourier, Sizes) {
  struct Case {
    const Family& family;
    RoiSize size;
    int32_t spec, init, buffer;
  };
  // The sizes are compared exactly, so a change to the layout of a spec or a buffer shows up here.
  for (const Case& c : std::vector<Case>{{powersComplex, {1, 1}, 320, 0, 128},
                                         {powersComplex, {2048, 2048}, 18880, 2240, 147584},
                                         {powersReal, {128, 8}, 1920, 0, 2688},
                                         {anyComplex, {1, 1}, 768, 0, 128},
                                         {anyReal, {1, 1}, 1408, 0, 128},
                                         {anyComplex, {4620, 4620}, 42624, 37120, 332928}}) {
    const ReportedSizes found(c.family, c.size);
    EXPECT_TRUE(found.spec == c.spec && found.init == c.init && found.buffer == c.buffer)
        << c.family.name << " " << c.size.width << ": " << found.spec << ", " << found.init << ", " << found.buffer;
  }
}

TEST(Fourier, Checks) {
  int32_t a, b, c;
  const auto wrong = FftNorm(3);
  // As the calls are wrong in several ways, each status also tells which check comes first; here
  // the null pointer precedes the order.
  EXPECT_EQ(ozriFFTGetSize_C_32fc(31, 0, FftNormNone, HintNone, &a, nullptr, &c), StatusNullPointer);
  EXPECT_EQ(ozriFFTGetSize_C_32fc(31, 0, wrong, HintNone, &a, &b, &c), StatusFftOrderError);
  // Order 31 is refused before the flag is looked at, but 29 only after it: with a valid flag, the
  // next call reports the order again.
  EXPECT_EQ(ozriFFTGetSize_C_32fc(29, 0, wrong, HintNone, &a, &b, &c), StatusFftFlagError);
  EXPECT_EQ(ozriFFTGetSize_C_32fc(29, 0, FftNormNone, HintNone, &a, &b, &c), StatusFftOrderError);
  EXPECT_EQ(ozriFFTGetSize_R_32f(0, 29, FftNormNone, HintNone, &a, &b, &c), StatusFftOrderError);
  EXPECT_EQ(ozriFFTGetSize_C_32fc(0, 26, FftNormNone, HintNone, &a, &b, &c), StatusSizeOverflow);
  EXPECT_EQ(ozriDFTGetSize_C_32fc({0, 1}, FftNormNone, HintNone, &a, &b, nullptr), StatusNullPointer);
  EXPECT_EQ(ozriDFTGetSize_C_32fc({0, 1}, wrong, HintNone, &a, &b, &c), StatusSizeError);
  EXPECT_EQ(ozriDFTGetSize_R_32f({3, 1}, wrong, HintNone, &a, &b, &c), StatusFftFlagError);
  // This is 2^27 + 1.
  EXPECT_EQ(ozriDFTGetSize_C_32fc({0x8000001, 1}, FftNormNone, HintNone, &a, &b, &c), StatusSizeError);

  char block[4096];
  // For the Init functions the order is checked before the pointers, and the pointers before the
  // flag, as the next call shows.
  EXPECT_EQ(ozriFFTInit_C_32fc(31, 0, wrong, HintNone, nullptr, nullptr), StatusFftOrderError);
  EXPECT_EQ(ozriFFTInit_C_32fc(0, 0, wrong, HintNone, nullptr, nullptr), StatusNullPointer);
  // The first pointer is valid here, so the status comes from the missing second one.
  EXPECT_EQ(ozriFFTInit_C_32fc(11, 10, FftNormNone, HintNone, block, nullptr), StatusNullPointer);
  EXPECT_EQ(ozriDFTInit_C_32fc({17, 1}, FftNormNone, HintNone, block, nullptr), StatusNullPointer);
  EXPECT_EQ(ozriDFTInit_R_32f({0, 1}, FftNormNone, HintNone, block, nullptr), StatusSizeError);

  const Prepared complex(powersComplex, {4, 4}), real(powersReal, {4, 4});
  float image[32];
  auto forward = [&](const float* src, int32_t srcStep, float* dst, int32_t dstStep, const void* spec, void* buffer) {
    return ozriFFTFwd_RToPack_32f_C1R(src, srcStep, dst, dstStep, spec, buffer);
  };
  EXPECT_EQ(forward(nullptr, 0, image, 16, nullptr, nullptr), StatusNullPointer);
  // With a spec present, its kind is checked before the null source; a right spec then lets the
  // null pointer be seen.
  EXPECT_EQ(forward(nullptr, 0, image, 16, complex.spec.data(), nullptr), StatusSpecMismatch);
  EXPECT_EQ(forward(nullptr, 0, image, 16, real.spec.data(), nullptr), StatusNullPointer);
  // The step is checked before the buffer, whose absence shows only once the step is the 16 bytes
  // of four floats.
  EXPECT_EQ(forward(image, 0, image, 16, real.spec.data(), nullptr), StatusStepError);
  EXPECT_EQ(forward(image, 16, image, 16, real.spec.data(), nullptr), StatusNullPointer);
  // Size and kind of numbers agree, but a spec of one family is not accepted by the other.
  EXPECT_EQ(ozriDFTFwd_RToPack_32f_C1R(image, 16, image, 16, real.spec.data(), block), StatusSpecMismatch);
}

}  // namespace
