/*
 * Compares the Wiener filter with means and variances computed in doubles straight from their
 * definitions. The template check() runs each layout with noise that is given and with noise that
 * the filter must estimate and report back. The tests after it cover bright images with little
 * contrast, images without noise, pixels that are infinite or not numbers, constant alpha, and the
 * order of the argument checks.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

#include "ozri.h"
#include "tests/rig/surrounded.h"
#include "tests/rig/trapping.h"

namespace {

// Noise is given as a fraction of this square, so it converts between noise and variance. Bytes
// and words use the full range of their type. Floats use the range found in the image itself,
// without its surroundings and without channels that aren't written.
template <class T> double squaredRange(const Surrounded<T>& src, int written) {
  if (sizeof(T) < 4) return sizeof(T) == 1 ? 255. * 255 : 65535. * 65535;
  double least = 1e9, greatest = -1e9;
  for (int y = 0; y < src.image.height; ++y)
    for (int x = 0; x < src.image.width; ++x)
      for (int c = 0; c < written; ++c) {
        least = std::min<double>(least, src.image.get(x, y, c));
        greatest = std::max<double>(greatest, src.image.get(x, y, c));
      }
  return (greatest - least) * (greatest - least);
}

// Given noise, and noise that the filter estimates. `level` is the least value.
template <class T> void check(int channels, int written, auto filter, int level = 90) {
  struct Case {
    RoiSize mask;
    Point anchor;
  };
  const double least = sizeof(T) == 2 ? 600 : 100;  // among words, less counts as none
  for (const Case& c : {Case{{3, 3}, {1, 1}}, {{5, 2}, {4, 0}}, {{4, 7}, {0, 3}}, {{40, 3}, {7, 1}}})
    for (int width : {1, 2, 15, 64, 101})
      for (bool estimated : {false, true}) {
        const RoiSize size{width, 4};
        // The anchor counts from the right and bottom end of the window. Mask {5, 2} with anchor
        // {4, 0} reaches 0 pixels left, 4 right, 1 up and 0 down.
        const int left = c.mask.width - 1 - c.anchor.x, above = c.mask.height - 1 - c.anchor.y;
        Surrounded<T> src(size, channels, {left, above, c.anchor.x, c.anchor.y}, BorderInMemory, nullptr, width % 3);
        src.fill([level, values = Values<uint8_t>(width)]() mutable {
          // Words get four times the contrast of the other types, which means 16 times the
          // variance.
          return static_cast<T>(values() / 4 * (sizeof(T) == 2 ? 4 : 1) + level);
        });

        std::vector<double> mean, variance, total(channels);
        for (int y = 0; y < size.height; ++y)
          for (int x = 0; x < width; ++x)
            for (int channel = 0; channel < channels; ++channel) {
              double sum = 0, squares = 0;
              for (int j = -above; j <= c.anchor.y; ++j)
                for (int i = -left; i <= c.anchor.x; ++i) {
                  const double value = src.at(x + i, y + j, channel);
                  sum += value, squares += value * value;
                }
              // The variance is the mean of the squares less the square of the mean. Averaged over
              // the image, it becomes the noise that the filter should estimate for that channel.
              const double pixels = c.mask.width * c.mask.height;
              mean.push_back(sum / pixels), variance.push_back(squares / pixels - mean.back() * mean.back());
              total[channel] += variance.back() / (width * size.height);
            }

        const double range = squaredRange(src, written);
        float noise[4];
        // Each channel gets its own noise, so mixed-up channels show. For bytes the first is 100 /
        // 65025, about 0.0015.
        for (int i = 0; i < 4; ++i) noise[i] = static_cast<float>(least * (i + 1) / range);
        // One zero among the written channels is enough to have the noise of all of them
        // estimated, as the expected values below require.
        if (estimated) noise[written / 2] = 0;
        int32_t bytes;
        ASSERT_EQ(ozriFilterWienerGetBufferSize(size, c.mask, channels, &bytes), StatusOk);
        const GuardedBlock buffer(bytes);
        GuardedImage<T> dst(width, size.height, channels, 1);
        const float given[] = {noise[0], noise[1], noise[2], noise[3]};
        ASSERT_EQ(trapping([&] {
                    // The filter writes its estimates into noise, so each run of this lambda has
                    // to start from the given values again.
                    std::copy_n(given, 4, noise);
                    return filter(src.data(), src.step, IMAGE(dst), size, c.mask, c.anchor, noise, buffer.data());
                  }),
                  StatusOk);
        // Follows the order in which the means were pushed. It must also advance over channels
        // that aren't written, which is why the loop header increments it.
        size_t i = 0;
        for (int y = 0; y < size.height; ++y)
          for (int x = 0; x < width; ++x)
            for (int channel = 0; channel < channels; ++channel, ++i) {
              // Stands for a destination value that nothing has written: channels beyond the
              // written ones must still hold these bytes.
              T untouched;
              std::memset(&untouched, 0xA5, sizeof untouched);
              if (channel >= written) {
                ASSERT_EQ(dst.get(x, y, channel), untouched);
                continue;
              }
              const double expected = estimated ? total[channel] : least * (channel + 1);
              // Where the variance doesn't exceed the noise, nothing is kept and the mean remains.
              // With noise 100 and variance 400, 0.75 is kept: a pixel of 120 with a mean of 100
              // becomes 115.
              const double kept = 1 - expected / std::max(expected, variance[i]);
              // Integer results may be off by half a unit from rounding, plus a small margin.
              ASSERT_NEAR(dst.get(x, y, channel), mean[i] + kept * (src.at(x, y, channel) - mean[i]),
                          sizeof(T) == 4 ? 0.05 : 0.55)
                  << x << ' ' << y << ' ' << channel << " of " << width << ", mask " << c.mask.width;
              if (estimated) {
                ASSERT_NEAR(noise[channel] * range, expected, 1e-3 * expected);
              }
            }
      }
}

TEST(FilterWiener, PullsTowardsTheMean) {
  check<uint8_t>(1, 1, ozriFilterWiener_8u_C1R);
  check<uint8_t>(3, 3, ozriFilterWiener_8u_C3R);
  check<uint8_t>(4, 4, ozriFilterWiener_8u_C4R);
  check<uint8_t>(4, 3, ozriFilterWiener_8u_AC4R);
  check<int16_t>(1, 1, ozriFilterWiener_16s_C1R);
  check<int16_t>(3, 3, ozriFilterWiener_16s_C3R);
  check<int16_t>(4, 4, ozriFilterWiener_16s_C4R);
  check<int16_t>(4, 3, ozriFilterWiener_16s_AC4R);
  check<float>(1, 1, ozriFilterWiener_32f_C1R);
  check<float>(3, 3, ozriFilterWiener_32f_C3R);
  check<float>(4, 4, ozriFilterWiener_32f_C4R);
  check<float>(4, 3, ozriFilterWiener_32f_AC4R);
}

// As cameras and scanners give them.
TEST(FilterWiener, SeesLittleContrastInBrightImages) {
  check<int16_t>(1, 1, ozriFilterWiener_16s_C1R, 30000);
  check<int16_t>(3, 3, ozriFilterWiener_16s_C3R, -32768);
  // 60000 squared is 3.6e9, where neighbouring floats lie 256 apart. Squares summed in single
  // precision would lose a variance of a few hundred.
  check<float>(1, 1, ozriFilterWiener_32f_C1R, 60000);
  check<float>(4, 3, ozriFilterWiener_32f_AC4R, 60000);
}

TEST(FilterWiener, CopiesWhatHasNoNoise) {
  std::vector<float> src(16, 7.5f), dst(4), buffer(1000);
  float noise = 0;
  // The image is 4 by 4 floats. Starting at its second row and column keeps the 3 by 3 windows of
  // all four pixels inside it.
  EXPECT_EQ(ozriFilterWiener_32f_C1R(src.data() + 5, 16, dst.data(), 8, {2, 2}, {3, 3}, {1, 1}, &noise, buffer.data()),
            StatusOk);
  EXPECT_EQ(dst, std::vector<float>(4, 7.5f));
  EXPECT_EQ(noise, 0);  // though the range is 0 too
}

// Neither the range nor the noise comes from pixels that aren't numbers. Beside the lowest of all numbers, the others
// are noise: their means remain.
TEST(FilterWiener, OneStrangePixelSpoilsOnlyItsWindows) {
  constexpr int width = 40, height = 9, at = 4 * width + 17;
  constexpr float infinity = std::numeric_limits<float>::infinity();
  std::vector<uint8_t> buffer(2000);
  const auto filtered = [&](float strange, float noise) {
    std::vector<float> src(width * height), dst(width * height);
    std::generate(src.begin(), src.end(), Values<uint8_t>(1));
    src[at] = strange;
    EXPECT_EQ(ozriFilterWiener_32f_C1R(src.data() + width + 1, 4 * width, dst.data() + width + 1, 4 * width,
                                       {width - 2, height - 2}, {3, 3}, {1, 1}, &noise, buffer.data()),
              StatusOk);
    // Blanks the nine results whose 3 by 3 windows contain the strange pixel. Source and
    // destination share one layout, so the same index serves both.
    for (int row : {-width, 0, width}) std::fill_n(&dst[at + row - 1], 3, 0.f);
    return dst;
  };
  // An ordinary 100 in the same place is the reference. The remaining results must match exactly,
  // so the strange pixel can't have changed the range.
  for (float strange : {infinity, -infinity, std::nanf("")}) EXPECT_EQ(filtered(strange, .01f), filtered(100, .01f));
  for (float noise : {0.f, .01f})
    for (float strange : {infinity, -std::numeric_limits<float>::max()})
      for (float result : filtered(strange, noise)) ASSERT_TRUE(std::isfinite(result)) << strange << ' ' << noise;
}

TEST(FilterWiener, FlatAlphaTrapsNothing) {
  const std::vector<float> src{9, 8, 7, 255, 6, 5, 4, 255, 3, 2, 1, 255, 9, 7, 5, 255};
  std::vector<float> dst(4), buffer(100);
  // Three values are enough, as alpha takes no noise.
  float noise[] = {.1f, .1f, .1f};
  EXPECT_EQ(trapping([&] {
              // With anchor {0, 0} a 2 by 2 window reaches one pixel left and up, so the last of
              // the four pixels is the one to filter.
              return ozriFilterWiener_32f_AC4R(src.data() + 12, 32, dst.data(), 16, {1, 1}, {2, 2}, {0, 0}, noise,
                                               buffer.data());
            }),
            StatusOk);
}

TEST(FilterWiener, ReportsItsBufferAndChecksInItsOrder) {
  int32_t bytes;
  EXPECT_EQ(ozriFilterWienerGetBufferSize({100, 1}, {5, 5}, 1, &bytes), StatusOk);
  EXPECT_EQ(bytes, 1743);
  EXPECT_EQ(ozriFilterWienerGetBufferSize({100, 1}, {5, 5}, 3, &bytes), StatusOk);
  EXPECT_EQ(bytes, 4879);
  EXPECT_EQ(ozriFilterWienerGetBufferSize({100, 1}, {1, 5}, 2, &bytes), StatusChannelCountError);
  EXPECT_EQ(ozriFilterWienerGetBufferSize({INT32_MAX, 1}, {5, 5}, 4, &bytes), StatusSizeOverflow);

  uint8_t image[25] = {}, result, buffer[500];
  float noise = 1;
  auto filter = [&](RoiSize size, RoiSize mask, Point anchor, int step) {
    // Starts at the centre of a 5 by 5 image, which the largest window covers exactly.
    return ozriFilterWiener_8u_C1R(image + 12, step, &result, 1, size, mask, anchor, &noise, buffer);
  };
  // From here each call mends the argument that the one before was refused for, so the next check
  // in line answers.
  EXPECT_EQ(filter({0, 1}, {1, 5}, {5, 0}, 0), StatusSizeError);
  EXPECT_EQ(filter({1, 1}, {1, 5}, {5, 0}, 0), StatusMaskSizeError);
  EXPECT_EQ(filter({1, 1}, {5, 5}, {5, 0}, 0), StatusAnchorError);
  EXPECT_EQ(filter({1, 1}, {5, 5}, {2, 2}, 0), StatusStepError);
  EXPECT_EQ(filter({1, 1}, {5, 5}, {2, 2}, 5), StatusNoiseError);
  // A noise of 1 was refused above, while a value just below it passes.
  noise = 0.999f;
  EXPECT_EQ(filter({1, 1}, {5, 5}, {2, 2}, 5), StatusOk);
}

}  // namespace
