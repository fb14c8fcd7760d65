// Windows against their formulas, and against the values that are known.
#include <gtest/gtest.h>

#include <cmath>
#include <numbers>
#include <vector>

#include "ozri.h"
#include "tests/rig/guarded.h"

namespace {

// One window function in both its forms. The flags choose the formula in weight() that its results
// are held against, so they have to fit the two functions beside them.
template <class T> struct Forms {
  using Out = Status (*)(const T*, int32_t, T*, int32_t, RoiSize, void*);
  using In = Status (*)(T*, int32_t, RoiSize, void*);
  bool hamming, separable;
  Out out;
  In inPlace;
};

// Corners lie up to 1.41 from the middle, where 1 - distance is negative; max keeps them at 0.
double bartlett(double distance) { return std::max(0.0, 1 - distance); }
double hamming(double distance) { return 0.54 + 0.46 * std::cos(std::numbers::pi * std::min(distance, 1.0)); }

// How far a pixel is from the middle, where the edge is at 1.
double along(int i, int n) { return std::abs(2.0 * i / (n - 1) - 1); }
// Counts from the nearer edge, so both halves mirror each other. 4 pixels get 1, 0.5, 0.5, 1, but
// 5 get 1, 0.6, 0.2, 0.6, 1: the middle of an odd side isn't at 0, which is why weight() treats
// middle lines apart.
double fromEllipse(int i, int n) { return std::abs(i < n / 2 ? 1 - 2.0 * i / n : 1 - 2.0 * (n - 1 - i) / n); }

double weight(bool isHamming, bool separable, int x, int y, RoiSize size) {
  const auto window = isHamming ? hamming : bartlett;
  if (separable) return window(along(x, size.width)) * window(along(y, size.height));
  // The middle row or column of an odd side follows the one-dimensional ramp of along(). Where
  // both cross, the distance is 0 and the weight 1.
  if (size.height % 2 && y == size.height / 2) return window(along(x, size.width));
  if (size.width % 2 && x == size.width / 2) return window(along(y, size.height));
  return window(std::hypot(fromEllipse(x, size.width), fromEllipse(y, size.height)));
}

template <class T> void check(std::vector<Forms<T>> forms, DataType type) {
  for (const Forms<T>& form : forms)
    for (RoiSize size : {RoiSize{3, 3}, {4, 4}, {5, 3}, {6, 4}, {7, 5}, {16, 9}, {21, 8}, {1281, 3}, {1290, 4}}) {
      SCOPED_TRACE(testing::Message() << form.hamming << form.separable << " " << size.width << "x" << size.height);
      GuardedImage<T> src(size.width, size.height, 1, 3), dst(size.width, size.height, 1, 1);
      src.fill(Values<T>(1));
      int32_t bytes;
      // The size reported for the Hamming window has to do for all four forms, as each gets a
      // buffer of just these bytes.
      ASSERT_EQ(ozriWinHammingGetBufferSize(type, size, &bytes), StatusOk);
      GuardedBlock buffer(bytes);
      ASSERT_EQ(form.out(IMAGE(src), IMAGE(dst), size, buffer.data()), StatusOk);
      ASSERT_EQ(form.inPlace(IMAGE(src), size, buffer.data()), StatusOk);
      // The call in place has overwritten src by now, so the same values are made once more to
      // compute from.
      GuardedImage<T> original(size.width, size.height);
      original.fill(Values<T>(1));
      for (int y = 0; y < size.height; ++y)
        for (int x = 0; x < size.width; ++x) {
          const double expected = original.get(x, y) * weight(form.hamming, form.separable, x, y, size);
          // Long ramps add up in single precision.
          const double most = std::abs(original.get(x, y)) * 2e-6 + (std::is_integral_v<T> ? 0.5 : 1e-6);
          ASSERT_NEAR(dst.get(x, y), expected, most) << x << " " << y;
          // Between the two forms there is no tolerance: both have to round alike.
          ASSERT_EQ(src.get(x, y), dst.get(x, y));
        }
    }
}

TEST(Window, Formulas) {
#define FORMS(type)                                                                    \
  {                                                                                    \
    {false, true, ozriWinBartlettSep_##type##_C1R, ozriWinBartlettSep_##type##_C1IR},  \
        {true, true, ozriWinHammingSep_##type##_C1R, ozriWinHammingSep_##type##_C1IR}, \
        {false, false, ozriWinBartlett_##type##_C1R, ozriWinBartlett_##type##_C1IR}, { \
      true, false, ozriWinHamming_##type##_C1R, ozriWinHamming_##type##_C1IR           \
    }                                                                                  \
  }
  check<uint8_t>(FORMS(8u), DataType8u);
  check<uint16_t>(FORMS(16u), DataType16u);
  check<float>(FORMS(32f), DataType32f);
}

// Where the last bits are known, and halves that are rounded to even numbers.
TEST(Window, KnownValues) {
  std::vector<char> buffer(4096);
  float ones[16];
  // Refills the pixels each time, as the call before has changed them in place. The step is in
  // bytes: 4 for each float.
  const auto window = [&](auto apply, int side) {
    std::fill(ones, ones + 16, 1.f);
    ASSERT_EQ(apply(ones, side * 4, RoiSize{side, side}, buffer.data()), StatusOk);
  };
  window(ozriWinHamming_32f_C1IR, 3);
  EXPECT_EQ(ones[0], 0.0800000429f);
  EXPECT_EQ(ones[1], 0.08f);
  EXPECT_EQ(ones[4], 1);
  window(ozriWinBartlett_32f_C1IR, 4);
  EXPECT_EQ(ones[0], 0);
  // Pixel (1, 1) of 4 x 4 is 0.5 off the middle both ways: 1 - hypot(0.5, 0.5) = 0.2929.
  EXPECT_EQ(ones[5], 0.292893231f);

  uint8_t pixels[25];
  std::fill(pixels, pixels + 25, 5);
  pixels[13] = 7;
  // In the middle row the weights are 0, 0.5, 1, 0.5, 0. So 5 becomes 2.5 and rounds to 2, while 7
  // becomes 3.5 and rounds to 4.
  ASSERT_EQ(ozriWinBartlettSep_8u_C1IR(pixels, 5, {5, 5}, buffer.data()), StatusOk);
  EXPECT_EQ(pixels[11], 2);
  EXPECT_EQ(pixels[12], 5);
  EXPECT_EQ(pixels[13], 4);
}

TEST(Window, BadArguments) {
  uint8_t pixels[16] = {};
  int32_t bytes = 7;
  // Several arguments are wrong at once here and below, which fixes the order of the checks:
  // pointers, then size, then step.
  EXPECT_EQ(ozriWinHamming_8u_C1R(pixels, 0, nullptr, 4, {2, 4}, pixels), StatusNullPointer);
  EXPECT_EQ(ozriWinHammingSep_8u_C1IR(pixels, 0, {4, 2}, pixels), StatusSizeError);
  EXPECT_EQ(ozriWinBartlett_8u_C1IR(pixels, 0, {4, 4}, pixels), StatusStepError);
  EXPECT_EQ(ozriWinBartlettSepGetBufferSize(DataType16s, {2, 3}, &bytes), StatusSizeError);
  EXPECT_EQ(ozriWinBartlettSepGetBufferSize(DataType16s, {3, 3}, &bytes), StatusDataTypeError);
  EXPECT_EQ(ozriWinHammingSepGetBufferSize(DataType8u, {0x7FFFFFFF, 3}, &bytes), StatusSizeOverflow);
  // None of the failed calls may have written a size.
  EXPECT_EQ(bytes, 7);
  EXPECT_EQ(ozriWinBartlettGetBufferSize(DataType32f, {640, 480}, &bytes), StatusOk);
  EXPECT_EQ(bytes, 4544);
}

}  // namespace
