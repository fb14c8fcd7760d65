/*
 * Recomputes gradient histograms in doubles, straight from the pixels, and holds the library's
 * descriptors against them for four pixel types with one or three channels. check runs through
 * configurations, borders and window positions: Spec sizes and initialises a specification, the
 * function writes its descriptors, and blockAt works out each block they should contain. The other
 * tests fix what that comparison can't show: exact sizes, refusals, the order of checks and images
 * without usable gradients. A specification has to be initialised before the queries and calls
 * that take it.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <cstring>

#include "ozri.h"
#include "tests/rig/rounding.h"
#include "tests/rig/surrounded.h"

namespace {

const HogConfig usual{1, 8, 16, 8, 9, 4, 0.2f, {64, 128}};

// Owns the memory of a specification; get points into block and is valid only as long as the Spec.
// size is static because the constructor needs it before block exists. Failures use EXPECT, since
// ASSERT returns without a value, which constructors and these methods can't do.
struct Spec {
  GuardedBlock block;
  HogSpec* get() const { return reinterpret_cast<HogSpec*>(block.data()); }
  static int32_t size(const HogConfig& config) {
    int32_t bytes = 0;
    EXPECT_EQ(ozriHOGGetSize(&config, &bytes), StatusOk);
    return bytes;
  }
  explicit Spec(const HogConfig& config) : block(size(config)) { EXPECT_EQ(ozriHOGInit(&config, get()), StatusOk); }
  int32_t bufferSize(RoiSize size) const {
    int32_t bytes = 0;
    EXPECT_EQ(ozriHOGGetBufferSize(get(), size, &bytes), StatusOk);
    return bytes;
  }
  int32_t floats() const {
    int32_t bytes = 0;
    EXPECT_EQ(ozriHOGGetDescriptorSize(get(), &bytes), StatusOk);
    return bytes / 4;
  }
};

// One block in real numbers, from the definition.
template <class T> std::vector<double> blockAt(const Surrounded<T>& src, const HogConfig& c, int left, int top) {
  const int B = c.blockSize, bins = c.binCount;
  const double pi = 3.14159265358979;
  const auto weight = [&](int row, int column) {
    // Linear share of the first cell, whose centre lies half a cell in. With cells of 8, k = 3
    // gives 0.9375 and k = 11 gives 0.0625; from k = 12 on the line would fall below 0, so it is
    // cut there.
    const auto near = [&](int k) { return k >= B - c.cellSize / 2 ? 0 : 1 - std::fabs((k + 0.5) / c.cellSize - 0.5); };
    const double dr = row - B / 2 + 0.5, dc = column - B / 2 + 0.5;
    return near(row) * near(column) * std::exp(-(dr * dr + dc * dc) / (2 * c.sigma * c.sigma));
  };
  std::vector<double> block(4 * bins);
  for (int k = 0; k < B; ++k)
    for (int l = 0; l < B; ++l) {
      double gx = 0, gy = 0;
      for (int i = 0; i < src.image.channels; ++i) {
        const int x = left + l, y = top + k;
        const double dx = double(src.at(x + 1, y, i)) - src.at(x - 1, y, i);
        const double dy = double(src.at(x, y + 1, i)) - src.at(x, y - 1, i);
        // Only the channel with the steepest gradient votes, and the strict comparison leaves a
        // tie to the lower channel.
        if (dx * dx + dy * dy > gx * gx + gy * gy) gx = dx, gy = dy;
      }
      const double xx = gx * gx, yy = gy * gy;
      // This arctangent is approximate, and the functions are held to the same one: gx = gy gives
      // 1 / 1.28 = 0.78125, not 0.7854, so std::atan2 here would miss the tolerance. 2^-52
      // prevents 0 / 0 where there is no gradient.
      const double q = gx * gy / (xx >= yy ? xx + 0x1p-52 + 0.28 * yy : 0.28 * xx + 0x1p-52 + yy);
      const double angle = xx >= yy ? q + (gx < 0 ? pi : gy < 0 ? 2 * pi : 0) : (gy < 0 ? 1.5 : 0.5) * pi - q;
      const double place = angle * bins / pi - 0.5, length = std::sqrt(xx + yy);
      // Opposite directions share a bin, and bins wrap around. With 9 bins a gradient along x has
      // place -0.5, so first is (-1 + 9) % 9 = 8 and the vote is halved between bins 8 and 0; its
      // opposite has place 8.5 and votes the same. Adding bins keeps the remainder from being
      // negative.
      const int first = int(std::floor(place) + bins) % bins;
      const double part = place - std::floor(place);
      // Mirroring the pixel gives the shares of the other cells, as the Gaussian is symmetric
      // about the block's centre. Cells go down first: top left, bottom left, top right, bottom
      // right.
      const double weights[] = {weight(k, l), weight(B - 1 - k, l), weight(k, B - 1 - l), weight(B - 1 - k, B - 1 - l)};
      for (int cell = 0; cell < 4; ++cell) {
        block[cell * bins + first] += weights[cell] * (1 - part) * length;
        block[cell * bins + (first + 1) % bins] += weights[cell] * part * length;
      }
    }
  // Normalises and clips, then normalises once more without clipping, so final values may exceed
  // the threshold. 2^-23 under the root keeps a block without votes at 0.
  for (bool clip : {true, false}) {
    double sum = 0;
    for (double v : block) sum += v * v;
    for (double& v : block) {
      v /= std::sqrt(sum + 0x1p-23);
      if (clip) v = std::min<double>(v, c.clipThreshold);
    }
  }
  return block;
}

template <class T, class Function> void check(int channels, Function function) {
  const HogConfig configs[] = {
      {0, 4, 8, 4, 9, 3, 0.3f, {16, 20}}, {5, 3, 6, 6, 16, 2, 0.1f, {12, 18}}, {1, 2, 4, 2, 2, 1, 9, {4, 8}}};
  for (const HogConfig& config : configs) {
    const Spec spec(config);
    const RoiSize size{config.binCount == 9 ? 700 : 46, 32};
    const GuardedBlock buffer(spec.bufferSize(size));  // one for all images, of which nothing may stay
    for (int word : {1, 3, 6, 0xF0, 0x51, 0xA6}) {
      const T value[3] = {T(9), T(200), T(50)};
      Surrounded<T> src(size, channels, {1, 1, 1, 1}, BorderType(word), value);
      src.fill([random = std::mt19937(7)]() mutable { return T(random() % 250) / 2; });
      // Beyond the last whole stride the region ends, and the image is not looked at.
      const int stride = config.blockStride, block = config.blockSize;
      // Here only the second configuration loses pixels: blocks of 6 in strides of 6 cut 46x32
      // down to 42x30.
      const RoiSize cut{(size.width - block) / stride * stride + block,
                        (size.height - block) / stride * stride + block};
      Surrounded<T> region(cut, channels, {1, 1, 1, 1}, BorderType(word), value);
      for (int y = -region.top; y < region.image.height - region.top; ++y)
        for (int x = -region.left; x < region.image.width - region.left; ++x)
          for (int c = 0; c < channels; ++c) region.set(x, y, c, src.at(x, y, c));

      // Windows share blocks, change their offset, and lie outside.
      const int right = cut.width - config.windowSize.width, bottom = cut.height - config.windowSize.height;
      // The last one lies across the column up to which wide images are looked at first.
      const Point at[] = {{0, 0},          {stride, 0},    {-1, 0},         {stride + 1, 0},
                          {right, bottom}, {right + 1, 0}, {stride + 1, 1}, {std::min(right, 505), 0}};
      // The windows at -1 and right + 1 are left out. They take no room in dst, so the six
      // descriptors follow each other without gaps.
      const Point inside[] = {at[0], at[1], at[3], at[4], at[6], at[7]};
      const int floats = spec.floats(), down = (config.windowSize.height - block) / stride + 1;
      const int across = (config.windowSize.width - block) / stride + 1, length = 4 * config.binCount;
      GuardedImage<float> dst(floats, 6);
      ASSERT_EQ(
          function(src.data(), src.step, size, at, 8, dst.data(), spec.get(), BorderType(word), value, buffer.data()),
          StatusOk);
      for (int w = 0; w < 6; ++w)
        for (int row = 0; row < down; ++row)
          for (int column = 0; column < across; ++column) {
            const auto wanted = blockAt(region, config, inside[w].x + column * stride, inside[w].y + row * stride);
            const int number = config.columnMajorBlocks ? column * down + row : row * across + column;
            for (int i = 0; i < length; ++i)
              ASSERT_NEAR(dst.get(number * length + i, w), wanted[i], 2e-6)
                  << w << ": " << row << ", " << column << ", " << i << ", border " << word;
          }
    }
  }
}

// The C1R functions take the border value itself, the C3R ones a pointer; the lambda converts, so
// check can pass a pointer to both.
#define ONE_CHANNEL(type, T)                                                                                 \
  check<T>(1, [](auto* src, int step, RoiSize size, const Point* at, int n, float* dst, const HogSpec* spec, \
                 BorderType border, const T* value, void* buffer) {                                          \
    return ozriHOG_##type##_C1R(src, step, size, at, n, dst, spec, border, *value, buffer);                  \
  });

TEST(HOG, AddsUpVotes) {
  ONE_CHANNEL(8u32f, uint8_t)
  ONE_CHANNEL(16u32f, uint16_t)
  ONE_CHANNEL(16s32f, int16_t)
  ONE_CHANNEL(32f, float)
  check<uint8_t>(3, ozriHOG_8u32f_C3R);
  check<uint16_t>(3, ozriHOG_16u32f_C3R);
  check<int16_t>(3, ozriHOG_16s32f_C3R);
  check<float>(3, ozriHOG_32f_C3R);
}

TEST(HOG, ReportsTheSizesThatCallersKnow) {
  const Spec spec(usual);
  EXPECT_EQ(Spec::size(usual), 1096);
  // 7 blocks across and 15 down, each with 4 cells of 9 bins: 105 * 36 = 3780.
  EXPECT_EQ(spec.floats(), 3780);
  EXPECT_EQ(spec.bufferSize({64, 128}), 98304);
  int32_t bytes = 7;
  EXPECT_EQ(ozriHOGGetBufferSize(spec.get(), {1 << 30, 1 << 30}, &bytes), StatusSizeOverflow);
  EXPECT_EQ(ozriHOGGetBufferSize(spec.get(), {63, 128}, &bytes), StatusSizeError);
  EXPECT_EQ(bytes, 7);
}

TEST(HOG, PreparesTheSameInAnyPrecision) {
  const Spec spec(usual), other(usual);
  ASSERT_EQ(inSinglePrecision([&] { return ozriHOGInit(&usual, other.get()); }), StatusOk);
  EXPECT_EQ(std::memcmp(spec.get(), other.get(), 1096), 0);
}

TEST(HOG, RefusesWhatItDoesNotSupport) {
  struct Case {
    int32_t HogConfig::*field;
    int32_t value;
    Status status;
  };
  int32_t bytes = 7;
  // Each case spoils one field of usual: 24 is three cells rather than two, 12 is no whole number
  // of cells, and 17 is one bin more than the largest count in check. A stride of 32 is a multiple
  // of the cell, so it is refused as a size instead.
  for (const Case& c : {Case{&HogConfig::cellSize, 1, StatusNotSupported},
                        {&HogConfig::blockSize, 24, StatusNotSupported},
                        {&HogConfig::blockStride, 12, StatusNotSupported},
                        {&HogConfig::blockStride, 0, StatusNotSupported},
                        {&HogConfig::blockStride, -8, StatusNotSupported},
                        {&HogConfig::binCount, 17, StatusNotSupported},
                        {&HogConfig::blockStride, 32, StatusSizeError}}) {
    HogConfig config = usual;
    config.*c.field = c.value;
    EXPECT_EQ(ozriHOGGetSize(&config, &bytes), c.status) << c.value;
  }
  HogConfig config = usual;
  // NaN compares false, so a condition such as sigma <= 0 would let it through. It has to be
  // refused, and before the narrow window is.
  config.sigma = NAN, config.windowSize.width = 3;
  EXPECT_EQ(ozriHOGGetSize(&config, &bytes), StatusNotSupported);
  EXPECT_EQ(bytes, 7);
}

// No gradient, and one too steep for floats: neither has a vote.
TEST(HOG, TakesAnyImage) {
  const Spec spec({0, 2, 4, 4, 3, 1, 0.2f, {4, 4}});
  float image[16] = {}, block[12];
  char buffer[192];
  const auto hog = [&] {
    return ozriHOG_32f_C1R(image, 16, {4, 4}, nullptr, 1, block, spec.get(), BorderReplicate, 0, buffer);
  };
  ASSERT_EQ(hog(), StatusOk);
  for (float v : block) EXPECT_EQ(v, 0);
  // 3e38 is finite, but its square overflows a float. The pixels beside it must lose their votes,
  // and the rest are flat, so the whole block is 0 rather than NaN.
  for (float extreme : {3e38f, HUGE_VALF, NAN}) {
    image[5] = extreme;
    ASSERT_EQ(hog(), StatusOk);
    for (float v : block) EXPECT_EQ(v, 0);
  }
}

TEST(HOG, ChecksInItsOrder) {
  const Spec spec(usual);
  GuardedBlock other(1096);
  std::vector<int16_t> image(64 * 128);
  std::vector<float> dst(2 * 3780);
  std::vector<char> buffer(98304);
  const Point at[] = {{0, 0}, {0, 0}};
  const auto hog = [&](const void* spec, int step, RoiSize size, const Point* at, int n, int border) {
    return ozriHOG_16s32f_C1R(image.data(), step, size, at, n, dst.data(), static_cast<const HogSpec*>(spec),
                              BorderType(border), 0, buffer.data());
  };
  const RoiSize size{64, 128}, small{63, 128};
  // Each call mends one argument and leaves later ones wrong. other has the right size but was not
  // initialised, and a step of 129 covers the 128 bytes of a row but would split an int16_t. A
  // null list of points is refused for two windows, though TakesAnyImage passes one for a single
  // window.
  EXPECT_EQ(hog(nullptr, 0, small, nullptr, 0, 0), StatusNullPointer);
  EXPECT_EQ(hog(other.data(), 0, small, nullptr, 0, 0), StatusSpecMismatch);
  EXPECT_EQ(hog(spec.get(), 0, small, nullptr, 0, 0), StatusStepError);
  EXPECT_EQ(hog(spec.get(), 129, small, nullptr, 0, 0), StatusStepAlignError);
  EXPECT_EQ(hog(spec.get(), 128, small, nullptr, 0, 0), StatusSizeError);
  EXPECT_EQ(hog(spec.get(), 128, size, nullptr, 0, 0), StatusBadArgument);
  EXPECT_EQ(hog(spec.get(), 128, size, nullptr, 2, 0), StatusNullPointer);
  for (int word : {0, 2, 7, 0x30, 0x101}) EXPECT_EQ(hog(spec.get(), 128, size, at, 2, word), StatusBorderError);
  for (int word : {0xF0, 1, 0x13, 0xF6})
    EXPECT_EQ(hog(spec.get(), 128, size, at, 2, word & 0xF ? word & 0xF : 1), StatusOk);
}

}  // namespace
