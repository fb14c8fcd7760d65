// Functions of packed spectra and of complex images, against whole spectra put together number by number.
#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <vector>

#include "tests/rig/trapping.h"
#include "tests/transform/reference.h"

namespace {

// Widths and heights of both parities are needed because the packed order depends on them: an even
// width gives its last column to numbers of their own, and an even height ends the outer columns
// with a lone real part. Widths of 1 and 2 have no columns between the outer ones.
const RoiSize sizes[] = {{1, 1}, {2, 1}, {1, 2}, {1, 5},  {5, 1},  {2, 2},  {3, 5},  {4, 4},
                         {7, 6}, {8, 3}, {9, 4}, {12, 3}, {14, 5}, {35, 4}, {522, 3}};

// One channel of a packed spectrum as the numbers it stands for.
struct Spectrum {
  RoiSize size;
  std::vector<Complex32f> numbers;

  // Numbers lie row by row, and nothing checks the range, so u and v must be inside size. The
  // constructor also writes through this reference.
  Complex32f& at(int u, int v) { return numbers[size_t(v) * size.width + u]; }
  // The number of which sample (x, y) is a part, and whether it's the imaginary one.
  Complex32f& of(int x, int y, bool& imaginary) {
    // With a width of 4, sample (2, 1) is the imaginary part of number (1, 1), while sample (3,
    // 1), in the last column, is the real part of number (2, 1).
    const Source source = packedFrom(size.width, x, y);
    imaginary = source.imaginary;
    return at(source.x, source.y);
  }

  // Works in two passes: the samples are first put where packedFrom says they belong, then the
  // numbers that got none are derived from the symmetry of a real image's spectrum. The member
  // size has to stay declared before numbers, whose length is computed from it.
  Spectrum(const GuardedImage<float>& packed, int channel)
      : size{packed.width, packed.height}, numbers(size_t(size.width) * size.height) {
    std::vector<bool> known(numbers.size());
    for (int y = 0; y < size.height; ++y)
      for (int x = 0; x < size.width; ++x) {
        bool imaginary;
        Complex32f& number = of(x, y, imaginary);
        (imaginary ? number.im : number.re) = packed.get(x, y, channel);
        // The distance between the addresses is the index of the number. One part is enough to
        // make it known: a number that is its own mirror image, such as (0, 0), has only a real
        // part in the packed form, and its imaginary part stays the zero that the vector began
        // with.
        known[&number - numbers.data()] = true;
      }
    for (int v = 0; v < size.height; ++v)
      for (int u = 0; u < size.width; ++u)
        if (!known[size_t(v) * size.width + u]) {
          // The number at (-u, -v), wrapped round the size, is the conjugate of this one: in a 4x4
          // spectrum (3, 1) comes from (1, 3), and (0, 3) from (0, 1). The mirrored number was
          // known after the first pass, so the order of this loop doesn't matter. The remainder
          // keeps column 0 and row 0 in place.
          const Complex32f mirrored = at((size.width - u) % size.width, (size.height - v) % size.height);
          at(u, v) = {mirrored.re, -mirrored.im};
        }
  }
};

using Product = Status (*)(const float*, int32_t, const float*, int32_t, float*, int32_t, RoiSize);
using ProductInPlace = Status (*)(const float*, int32_t, float*, int32_t, RoiSize);

// Compares each product with one of whole complex numbers, then repeats it with the destination on
// top of one source or both. Results must be equal to the last bit, so the expected values depend
// on the very order of operations written here.
TEST(Packed, Products) {
  struct Form {
    Product product;
    ProductInPlace inPlace;
    // The two differ for the AC4 forms, which take four channels but may change only the first
    // three.
    int channels, written;
    bool conjugate;
  };
  const Form forms[] = {{ozriMulPack_32f_C1R, ozriMulPack_32f_C1IR, 1, 1, false},
                        {ozriMulPack_32f_C3R, ozriMulPack_32f_C3IR, 3, 3, false},
                        {ozriMulPack_32f_C4R, ozriMulPack_32f_C4IR, 4, 4, false},
                        {ozriMulPack_32f_AC4R, ozriMulPack_32f_AC4IR, 4, 3, false},
                        {ozriMulPackConj_32f_C1R, ozriMulPackConj_32f_C1IR, 1, 1, true},
                        {ozriMulPackConj_32f_C3R, ozriMulPackConj_32f_C3IR, 3, 3, true},
                        {ozriMulPackConj_32f_C4R, ozriMulPackConj_32f_C4IR, 4, 4, true},
                        {ozriMulPackConj_32f_AC4R, ozriMulPackConj_32f_AC4IR, 4, 3, true}};
  Values<float> values(1);
  for (const Form& form : forms)
    for (RoiSize size : sizes) {
      SCOPED_TRACE(testing::Message() << form.channels << form.conjugate << " " << size.width << "x" << size.height);
      GuardedImage<float> a(size.width, size.height, form.channels, 3), b(size.width, size.height, form.channels);
      GuardedImage<float> dst(size.width, size.height, form.channels, 5);
      a.fill(values), b.fill(values);
      // Both copies are needed later: that of dst to show what must stay untouched, that of b
      // because the calls in place overwrite it.
      const auto before = dst.bytes(), oldB = b.bytes();
      ASSERT_EQ(form.product(IMAGE(a), IMAGE(b), IMAGE(dst), size), StatusOk);
      GuardedImage<float> expected(size.width, size.height, form.channels, 5);
      // Starting from what dst held before the call makes the comparison of all bytes also catch a
      // write to the fourth channel of an AC4 form.
      expected.restore(before);
      for (int c = 0; c < form.written; ++c) {
        Spectrum first(a, c), second(b, c);
        for (int y = 0; y < size.height; ++y)
          for (int x = 0; x < size.width; ++x) {
            bool imaginary;
            const Complex32f p = first.of(x, y, imaginary);
            Complex32f q = second.of(x, y, imaginary);
            // It's the second source whose conjugate is taken, so the real part becomes p.re *
            // q.re + p.im * q.im. For numbers with only a real part, both forms come down to the
            // product of the real parts.
            if (form.conjugate) q.im = -q.im;
            expected.set(x, y, c, imaginary ? p.im * q.re + p.re * q.im : p.re * q.re - p.im * q.im);
          }
      }
      ASSERT_EQ(dst.bytes(), expected.bytes());

      // Onto either source, too.
      auto same = [&](const GuardedImage<float>& result) {
        // Only the written channels are compared, as the fourth one of a source in place holds its
        // own old values and not those of expected. A failed ASSERT leaves just this lambda, not
        // the test.
        for (int y = 0; y < size.height; ++y)
          for (int x = 0; x < size.width; ++x)
            for (int c = 0; c < form.written; ++c) ASSERT_EQ(result.get(x, y, c), expected.get(x, y, c));
      };
      // The destination in place is the second source, the one that is conjugated, so the result
      // must be that of the call with three images.
      ASSERT_EQ(form.inPlace(IMAGE(a), IMAGE(b), size), StatusOk);
      same(b);
      // The call before left the product in b, and the next one needs the original factor again.
      b.restore(oldB);
      ASSERT_EQ(form.product(IMAGE(a), IMAGE(b), IMAGE(a), size), StatusOk);
      same(a);
      b.restore(oldB);
      // By now a holds a product, so the last case squares b instead. Its expected values come
      // from the library's own call with a separate destination, and same sees them because it
      // refers to expected rather than to a copy.
      ASSERT_EQ(form.product(IMAGE(b), IMAGE(b), IMAGE(expected), size), StatusOk);
      ASSERT_EQ(form.inPlace(IMAGE(b), IMAGE(b), size), StatusOk);
      same(b);
    }
}

// Unpacks a random packed image, compares it with Spectrum, and packs it again, which must give
// back the first image exactly.
TEST(Packed, WholeSpectra) {
  for (RoiSize size : sizes) {
    SCOPED_TRACE(testing::Message() << size.width << "x" << size.height);
    GuardedImage<float> packed(size.width, size.height, 1, 3), again(size.width, size.height, 1, 1);
    GuardedImage<Complex32f> whole(size.width, size.height, 1, 5);
    packed.fill(Values<float>(2));
    // The size stands between the pointer and the step of the source here, so IMAGE, which gives
    // both together, can't be used for it.
    ASSERT_EQ(ozriPackToCplxExtend_32f32fc_C1R(packed.data(), size, packed.step, IMAGE(whole)), StatusOk);
    Spectrum spectrum(packed, 0);
    for (int v = 0; v < size.height; ++v)
      for (int u = 0; u < size.width; ++u) {
        const Complex32f number = whole.get(u, v), expected = spectrum.at(u, v);
        // Comparing the 8 bytes rather than the values tells -0 from 0, which would otherwise
        // count as equal.
        ASSERT_EQ(std::memcmp(&number, &expected, 8), 0) << u << " " << v;
      }
    ASSERT_EQ(ozriCplxExtendToPack_32fc32f_C1R(IMAGE(whole), size, IMAGE(again)), StatusOk);
    for (int y = 0; y < size.height; ++y)
      for (int x = 0; x < size.width; ++x) ASSERT_EQ(again.get(x, y), packed.get(x, y));

    GuardedImage<Complex32f> colours(size.width, size.height, 3);
    GuardedImage<float> packedColours(size.width, size.height, 3, 3);
    // Subtracting c from every imaginary part breaks the symmetry on purpose: for c = 1, an
    // imaginary part of 5 becomes 4 and its mirrored -5 becomes -6. Packing from the wrong half
    // would therefore show up. Numbers that are their own mirror images get an imaginary part of
    // -c, which has no place in the packed form.
    for (int v = 0; v < size.height; ++v)
      for (int u = 0; u < size.width; ++u)
        for (int c = 0; c < 3; ++c) colours.set(u, v, c, {whole.get(u, v).re + c, whole.get(u, v).im - c});
    ASSERT_EQ(ozriCplxExtendToPack_32fc32f_C3R(IMAGE(colours), size, IMAGE(packedColours)), StatusOk);
    for (int y = 0; y < size.height; ++y)
      for (int x = 0; x < size.width; ++x)
        for (int c = 0; c < 3; ++c) {
          bool imaginary;
          // Called only for the flag, which tells whether c was added to the sample or taken from
          // it.
          spectrum.of(x, y, imaginary);
          ASSERT_EQ(packedColours.get(x, y, c), packed.get(x, y) + (imaginary ? -c : c));
        }
  }
}

TEST(Polar, MagnitudeAndPhase) {
  // The parameter at hides where a number comes from, so that plain and packed sources share one
  // check. Magnitudes must be exactly the root of the sum of squares in float, while phases may be
  // off by 1e-6.
  const auto check = [](const GuardedImage<float>& dst, bool phase, auto at) {
    for (int y = 0; y < dst.height; ++y)
      for (int x = 0; x < dst.width; ++x)
        for (int c = 0; c < dst.channels; ++c) {
          const Complex32f number = at(x, y, c);
          if (phase)
            ASSERT_NEAR(dst.get(x, y, c), std::atan2(number.im, number.re), 1e-6) << x << " " << y;
          else
            ASSERT_EQ(dst.get(x, y, c), std::sqrt(number.re * number.re + number.im * number.im)) << x << " " << y;
        }
  };
  for (int channels : {1, 3})
    for (RoiSize size : sizes) {
      SCOPED_TRACE(testing::Message() << size.width << "x" << size.height);
      GuardedImage<Complex32f> numbers(size.width, size.height, channels, 3);
      GuardedImage<float> packed(size.width, size.height, channels, 3), dst(size.width, size.height, channels, 1);
      Values<float> values(3);
      packed.fill(values);
      // The braces guarantee that the real part is drawn before the imaginary one.
      numbers.fill([&] { return Complex32f{values(), values()}; });
      int32_t bytes;
      // The size reported for phases also serves the magnitudes of packed spectra below, so the
      // two have to need equally much.
      ASSERT_EQ(ozriPhasePackGetBufferSize_32f(channels, size, &bytes), StatusOk);
      std::vector<Spectrum> spectra;
      for (int c = 0; c < channels; ++c) spectra.emplace_back(packed, c);
      GuardedBlock buffer(bytes);
      for (bool phase : {false, true}) {
        const auto ofNumbers = channels == 1 ? phase ? ozriPhase_32fc32f_C1R : ozriMagnitude_32fc32f_C1R
                               : phase       ? ozriPhase_32fc32f_C3R
                                             : ozriMagnitude_32fc32f_C3R;
        const auto ofPacked = channels == 1 ? phase ? ozriPhasePack_32f_C1R : ozriMagnitudePack_32f_C1R
                              : phase       ? ozriPhasePack_32f_C3R
                                            : ozriMagnitudePack_32f_C3R;
        ASSERT_EQ(ofNumbers(IMAGE(numbers), IMAGE(dst), size), StatusOk);
        check(dst, phase, [&](int x, int y, int c) { return numbers.get(x, y, c); });
        ASSERT_EQ(ofPacked(IMAGE(packed), IMAGE(dst), size, buffer.data()), StatusOk);
        // The destination is not in packed order: it has one value for each number of the whole
        // spectrum, the mirrored half included.
        check(dst, phase, [&](int x, int y, int c) { return spectra[c].at(x, y); });
      }
    }
}

// Pins down signed zeros, underflow, overflow and infinity. The square of 1e-30 underflows, so
// that magnitude is 0. The squares of 1e38 overflow to infinity although the true magnitude, about
// 1.4e38, would fit in a float. A function that scales its input first would fail here.
TEST(Polar, UnusualNumbers) {
  const float huge = 1e38f, tiny = 1e-30f, pi = 3.1415927f, infinity = INFINITY;
  const struct {
    Complex32f number;
    float magnitude, phase;
  } cases[] = {{{0, 0}, 0, 0},
               {{-0.f, 0}, 0, pi},
               {{-0.f, -0.f}, 0, -pi},
               {{0, -0.f}, 0, -0.f},
               {{-1, 0}, 1, pi},
               {{-1, -0.f}, 1, -pi},
               {{0, 1}, 1, pi / 2},
               {{0, -1}, 1, -pi / 2},
               {{tiny, 0}, 0, 0},
               {{3, 4}, 5, 0.9272952f},
               {{huge, huge}, infinity, pi / 4},
               {{infinity, 1}, infinity, 0}};
  for (const auto& one : cases) {
    float magnitude, phase;
    ASSERT_EQ(ozriMagnitude_32fc32f_C1R(&one.number, 8, &magnitude, 4, {1, 1}), StatusOk);
    ASSERT_EQ(ozriPhase_32fc32f_C1R(&one.number, 8, &phase, 4, {1, 1}), StatusOk);
    EXPECT_EQ(magnitude, one.magnitude) << one.number.re << " " << one.number.im;
    EXPECT_FLOAT_EQ(phase, one.phase) << one.number.re << " " << one.number.im;
    // EXPECT_FLOAT_EQ takes 0 and -0 as equal, so the sign needs a check of its own.
    EXPECT_EQ(std::signbit(phase), std::signbit(one.phase)) << one.number.re << " " << one.number.im;
  }
}

TEST(Polar, BackToNumbers) {
  for (int channels : {1, 3})
    for (int width : {1, 3, 4, 7, 520}) {
      const RoiSize size = {width, 2};
      // Both images are made with the same padding because the function takes a single step for
      // the two of them.
      GuardedImage<float> magnitudes(width, 2, channels, 3), phases(width, 2, channels, 3);
      GuardedImage<Complex32f> dst(width, 2, channels, 1);
      Values<float> values(5);
      magnitudes.fill(values);
      phases.fill(Summable<float>(6));  // not every platform's std::cos knows huge ones
      const auto convert = [&] {
        return (channels == 1 ? ozriPolarToCart_32fc_C1R : ozriPolarToCart_32fc_C3R)(magnitudes.data(), phases.data(),
                                                                                     phases.step, size, IMAGE(dst));
      };
      ASSERT_EQ(trapping(convert), StatusOk);
      // These values go in only after the call through trapping. A phase of 0 has to return the
      // magnitude exactly, and an infinite one has no cosine or sine, so both parts must be NaN.
      phases.set(0, 0, 0, 0.f);
      phases.set(0, 1, 0, INFINITY);
      ASSERT_EQ(convert(), StatusOk);
      EXPECT_EQ(dst.get(0, 0).re, magnitudes.get(0, 0));
      EXPECT_TRUE(std::isnan(dst.get(0, 1).re) && std::isnan(dst.get(0, 1).im));
      for (int y = 0; y < 2; ++y)
        for (int x = 0; x < width; ++x)
          for (int c = 0; c < channels; ++c) {
            // Skips the one sample with the infinite phase; x + c is 0 only if both are.
            if (x + c == 0 && y == 1) continue;
            const double m = magnitudes.get(x, y, c), phase = phases.get(x, y, c);
            // The tolerance grows with the magnitude, about two and a half times the float
            // epsilon, and takes its absolute value so that a negative magnitude doesn't make it
            // negative.
            ASSERT_NEAR(dst.get(x, y, c).re, m * std::cos(phase), std::abs(m) * 3e-7);
            ASSERT_NEAR(dst.get(x, y, c).im, m * std::sin(phase), std::abs(m) * 3e-7);
          }
    }
}

// Several calls have two faults at once and so fix which one is reported. Null pointers come
// before steps. The products check steps before sizes, whereas the conversions and magnitudes
// check sizes first.
TEST(Packed, BadArguments) {
  float image[16] = {};
  Complex32f numbers[16] = {};
  int32_t bytes = 7;
  EXPECT_EQ(ozriMulPack_32f_C1R(nullptr, 0, image, 4, image, 4, {1, 1}), StatusNullPointer);
  EXPECT_EQ(ozriMulPackConj_32f_C4IR(image, 16, image, 0, {0, 1}), StatusStepError);
  EXPECT_EQ(ozriMulPack_32f_AC4R(image, 16, image, 16, image, 16, {1, 0}), StatusSizeError);
  EXPECT_EQ(ozriCplxExtendToPack_32fc32f_C1R(numbers, 0, {1, 0}, image, 4), StatusSizeError);
  EXPECT_EQ(ozriPackToCplxExtend_32f32fc_C1R(image, {1, 1}, 4, numbers, -8), StatusStepError);
  EXPECT_EQ(ozriMagnitude_32fc32f_C1R(numbers, 8, image, 0, {0, 1}), StatusSizeError);
  EXPECT_EQ(ozriPhasePack_32f_C1R(image, 0, image, 4, {1, 1}, nullptr), StatusNullPointer);
  EXPECT_EQ(ozriPolarToCart_32fc_C1R(image, image, 0, {1, 1}, numbers, 8), StatusStepError);
  // The empty width is reported before the unsupported channel count, which the next call shows
  // alone.
  EXPECT_EQ(ozriMagnitudePackGetBufferSize_32f(4, {0, 1}, &bytes), StatusSizeError);
  EXPECT_EQ(ozriMagnitudePackGetBufferSize_32f(4, {5, 1}, &bytes), StatusChannelCountError);
  EXPECT_EQ(ozriMagnitudePackGetBufferSize_32f(3, {0x7FFFFFFF, 1}, &bytes), StatusSizeOverflow);
  // The failed calls must have left the output as it was set above.
  EXPECT_EQ(bytes, 7);
  // A height of 0 is accepted here, unlike a width of 0.
  EXPECT_EQ(ozriMagnitudePackGetBufferSize_32f(3, {5, 0}, &bytes), StatusOk);
  EXPECT_EQ(bytes, 184);
}

}  // namespace
