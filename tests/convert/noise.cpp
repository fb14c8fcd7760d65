/*
 * Adds uniform and normal noise to small images and compares the samples, and the seed that each
 * call leaves behind, with fixed values. Most tests go through one helper, which prepares an image
 * of zeros, makes the call, checks that alpha and the gaps stayed, and hands back the written
 * samples in order. The seed passes by reference and moves on with a call, so a test sets it anew
 * before samples that it compares with fixed ones.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "ozri.h"
#include "tests/rig/guarded.h"

namespace {

// What a call adds to an image of zeros: its colours in order, while alpha and the bytes between rows stay.
template <class T, class Function, class Value>
std::vector<T> noise(Function function, RoiSize size, int channels, int written, Value first, Value second,
                     uint32_t& seed) {
  GuardedImage<T> image(size.width, size.height, channels, 3);
  // Taken before the pixels are set, since its first byte is what the gaps are compared with
  // later.
  const auto between = image.bytes();
  // Alpha in floats starts as negative zero. Adding even a positive zero would clear its sign, so
  // the check below notices an addition that changes no value.
  for (int y = 0; y < size.height; ++y)
    for (int x = 0; x < size.width; ++x)
      for (int c = 0; c < channels; ++c) image.set(x, y, c, c < written ? T(0) : T(-0.f));
  EXPECT_EQ(function(IMAGE(image), size, first, second, &seed), StatusOk);
  std::vector<T> result;
  for (int y = 0; y < size.height; ++y) {
    for (int x = 0; x < size.width; ++x)
      for (int c = 0; c < channels; ++c)
        if (c < written)
          result.push_back(image.get(x, y, c));
        else
          EXPECT_TRUE(image.get(x, y, c) == 0 && std::signbit(float(image.get(x, y, c))) == std::signbit(T(-0.f)));
    // Looks at the last three bytes before each following row; the last row has no gap behind it.
    for (int i = 0; i < 3 && y + 1 < size.height; ++i)
      EXPECT_EQ(image.bytes()[(y + 1) * image.step - 1 - i], between[0]);
  }
  return result;
}

// Each shape has six written samples, so the same six draws and the same final seed show that
// alpha uses up no draw.
TEST(Noise, IsTheSameInEveryLayout) {
  const std::vector<uint8_t> wanted = {0, 33, 54, 103, 90, 189};
  const auto check = [&](auto function, RoiSize size, int channels, int written) {
    uint32_t seed = 0;
    EXPECT_EQ(noise<uint8_t>(function, size, channels, written, uint8_t(0), uint8_t(255), seed), wanted);
    EXPECT_EQ(seed, 3101859976u);
  };
  check(ozriAddRandUniform_8u_C1IR, {6, 1}, 1, 1);
  check(ozriAddRandUniform_8u_C1IR, {3, 2}, 1, 1);
  check(ozriAddRandUniform_8u_C3IR, {1, 2}, 3, 3);
  check(ozriAddRandUniform_8u_AC4IR, {2, 1}, 4, 3);
  check(ozriAddRandUniform_8u_AC4IR, {1, 2}, 4, 3);
}

// Both int16_t calls draw the same numbers. A row rounds to the nearest, a single column cuts
// towards zero: the third sample lies between 31.5 and 32 and gives 32 or 31, the last gives -97
// or -96.
TEST(Noise, RoundsExceptInASingleColumn) {
  uint32_t seed = 3;
  EXPECT_EQ(noise<int16_t>(ozriAddRandUniform_16s_C1IR, {5, 1}, 1, 1, -100, 50, seed),
            (std::vector<int16_t>{0, -80, 32, 10, -97}));
  EXPECT_EQ(seed, 3972209028u);
  seed = 3;
  EXPECT_EQ(noise<int16_t>(ozriAddRandUniform_16s_C1IR, {1, 5}, 1, 1, -100, 50, seed),
            (std::vector<int16_t>{0, -80, 31, 10, -96}));
  seed = 7;
  EXPECT_EQ(noise<float>(ozriAddRandUniform_32f_AC4IR, {1, 2}, 4, 3, 0.f, 1.f, seed),
            (std::vector<float>{0.22599508892744735f, 0.13004677044227664f, 0.4367451178841292f, 0.1780245932750399f,
                                0.5780981555581094f, 0.2907103160396215f}));
}

TEST(Noise, IsNormalInPairs) {
  uint32_t seed = 1;
  EXPECT_EQ(noise<uint8_t>(ozriAddRandGauss_8u_C1IR, {7, 1}, 1, 1, 100, 30, seed),
            (std::vector<uint8_t>{71, 100, 158, 139, 91, 81, 58}));
  EXPECT_EQ(seed, 670154061u);
  seed = 5;
  EXPECT_EQ(noise<int16_t>(ozriAddRandGauss_16s_AC4IR, {1, 3}, 4, 3, 0, 30, seed),
            (std::vector<int16_t>{-4, -32, 3, 10, 11, 13, 9, 16, 14}));
  EXPECT_EQ(seed, 3087286657u);
}

// Points are drawn many at a time, but no more than a call needs: two samples take one, which leaves its seed.
TEST(Noise, BeginsAlikeForEveryLength) {
  const auto draw = [](int length, uint32_t& seed) {
    seed = 11;
    return noise<float>(ozriAddRandGauss_32f_C1IR, {length, 1}, 1, 1, 0.f, 1.f, seed);
  };
  uint32_t seed, seedOfMore;
  const std::vector<float> longest = draw(300, seed);
  // Odd lengths end in the middle of a pair, so one sample more has to leave the same seed.
  for (int length : {1, 127, 129, 255, 257}) {
    const std::vector<float> some = draw(length, seed), more = draw(length + 1, seedOfMore);
    EXPECT_TRUE(std::equal(some.begin(), some.end(), longest.begin())) << length;
    EXPECT_TRUE(std::equal(more.begin(), more.end(), longest.begin())) << length;
    EXPECT_EQ(seed, seedOfMore) << length;
  }
}

// Equal bounds, or a spread of zero, make the noise a constant: 250 + 10 stops at 255, and -32760
// - 100 at -32768.
TEST(Noise, StaysInTheRangeOfTheType) {
  uint32_t seed = 9;
  uint8_t bytes[] = {250, 0};
  EXPECT_EQ(ozriAddRandUniform_8u_C1IR(bytes, 2, {2, 1}, 10, 10, &seed), StatusOk);
  EXPECT_EQ(bytes[0], 255);
  EXPECT_EQ(bytes[1], 10);
  int16_t words[] = {-32760, 32760};
  EXPECT_EQ(ozriAddRandGauss_16s_C1IR(words, 4, {2, 1}, -100, 0, &seed), StatusOk);
  EXPECT_EQ(words[0], -32768);
  EXPECT_EQ(words[1], 32660);
}

// The order depends on the layout: C1 and C4 report a null pointer before a bad size, C3 the size
// first. A width of 0x40000001 with four channels wraps to 4 bytes in 32 bits, which would match
// the step.
TEST(Noise, ChecksInOrder) {
  uint8_t pixel[4] = {};
  uint32_t seed = 1;
  EXPECT_EQ(ozriAddRandUniform_8u_C1IR(pixel, 0, {0, 1}, 1, 1, nullptr), StatusNullPointer);
  EXPECT_EQ(ozriAddRandUniform_8u_C3IR(nullptr, 0, {0, 1}, 1, 1, nullptr), StatusSizeError);
  EXPECT_EQ(ozriAddRandGauss_8u_C4IR(pixel, 4, {0x40000001, 1}, 1, 1, &seed), StatusSizeError);
  EXPECT_EQ(ozriAddRandGauss_8u_C4IR(nullptr, 0, {1, 0}, 1, 1, &seed), StatusNullPointer);
  EXPECT_EQ(ozriAddRandGauss_8u_AC4IR(pixel, 0, {1, 0}, 1, 1, &seed), StatusSizeError);
  EXPECT_EQ(ozriAddRandGauss_8u_AC4IR(pixel, 0, {1, 1}, 1, 1, &seed), StatusStepError);
  EXPECT_EQ(pixel[0], 0);
  EXPECT_EQ(seed, 1u);
}

}  // namespace
