// Wavelet transforms against the sums that define them, with exactly the border that they may read.
#include <gtest/gtest.h>

#include <cmath>
#include <vector>

#include "ozri.h"
#include "tests/rig/guarded.h"

namespace {

struct Filter {
  std::vector<float> taps;
  int anchor;
  int length() const { return int(taps.size()); }
  // How many samples before its own position the filter reaches, as the last tap is applied to
  // anchor - (length - 1). After that position it reaches anchor samples.
  int before() const { return length() - anchor - 1; }
};

// A region with pixels around it; nothing lies beyond those.
struct Region {
  // The four borders are given apart, so that each can be exactly as wide as the filters reach.
  // One may even be -1, which leaves out the last row or column of the region itself.
  Region(int width, int height, int channels, int left, int top, int right, int bottom, int padding)
      : left(left), top(top), image(left + width + right, top + height + bottom, channels, padding) {}
  // Points at the region's first pixel, not the image's, so the transforms reach the border
  // through negative offsets.
  float* data() const { return image.pixel(left, top); }
  float get(int x, int y, int c) const { return image.get(x + left, y + top, c); }
  int left, top;
  GuardedImage<float> image;
};

using GetSize = Status (*)(int32_t, int32_t, int32_t, int32_t, int32_t, int32_t*, int32_t*);
using Init = Status (*)(void*, const float*, int32_t, int32_t, const float*, int32_t, int32_t);
struct Prepared {
  // Sizes must stay the first member, since spec and buffer are allocated from what it has asked
  // the library for.
  Prepared(GetSize getSize, Init init, int channels, const Filter& low, const Filter& high)
      : sizes(getSize, channels, low, high), spec(sizes.spec), buffer(sizes.buffer) {
    EXPECT_EQ(
        init(spec.data(), low.taps.data(), low.length(), low.anchor, high.taps.data(), high.length(), high.anchor),
        StatusOk);
  }
  struct Sizes {
    Sizes(GetSize getSize, int channels, const Filter& low, const Filter& high) {
      EXPECT_EQ(getSize(channels, low.length(), low.anchor, high.length(), high.anchor, &spec, &buffer), StatusOk);
    }
    int32_t spec, buffer;
  } sizes;
  GuardedBlock spec, buffer;
};

// Each pair is a low and a high filter, with taps and anchor. Lengths differ within some pairs,
// and anchors lie at both ends as well as inside, so that a mix-up of the two filters or of the
// directions changes the result.
const Filter filters[][2] = {{{{0.5f, 0.25f}, 1}, {{1, -1}, 1}},
                             {{{0.5f, 0.25f}, 0}, {{1, -1}, 0}},
                             {{{1, 2, 3}, 1}, {{1, -2}, 0}},
                             {{{1, 2, 3, 4}, 1}, {{1, -2, 3}, 2}},
                             {{{1, -2, 3, 4, 5, 4, 3, 2, 1}, 4}, {{1, 2, -3, 4, -3, 2, 1}, 3}},
                             {{{1, 2, 3, 4, 5}, 0}, {{1, 2, -3, 4}, 3}}};
// These are sizes of a subband; the whole image is twice as wide and high.
const RoiSize sizes[] = {{1, 1}, {2, 3}, {7, 2}, {16, 1}, {21, 4}, {256, 1}, {257, 2}, {530, 1}};

TEST(Wavelet, Forward) {
  for (int channels : {1, 3})
    for (const auto& [low, high] : filters)
      for (RoiSize size : sizes) {
        SCOPED_TRACE(testing::Message() << channels << " " << low.length() << " " << size.width << "x" << size.height);
        // The last position filtered is 2 * width - 2, one short of the last column, hence the -
        // 1. With 4 taps anchored at 1 and 3 taps at 2, before is 2 and after is 1. If both
        // anchors are 0, after is -1: the last row and column are never read, and the image
        // doesn't have them.
        const int before = std::max(low.before(), high.before()), after = std::max(low.anchor, high.anchor) - 1;
        Region src(2 * size.width, 2 * size.height, channels, before, before, after, after, 3);
        src.image.fill(Summable<float>(1));
        GuardedImage<float> dst[2][2] = {
            {{size.width, size.height, channels, 1}, {size.width, size.height, channels, 2}},
            {{size.width, size.height, channels, 3}, {size.width, size.height, channels, 4}}};
        const Prepared p(ozriWTFwdGetSize_32f, channels == 1 ? ozriWTFwdInit_32f_C1R : ozriWTFwdInit_32f_C3R, channels,
                         low, high);
        // The first index of dst is the filter down the columns, the second the one along the
        // rows. The library wants the subband that is high only down the columns second, so the
        // indices don't run in order.
        ASSERT_EQ((channels == 1 ? ozriWTFwd_32f_C1R : ozriWTFwd_32f_C3R)(
                      src.data(), src.image.step, IMAGE(dst[0][0]), IMAGE(dst[1][0]), IMAGE(dst[0][1]),
                      IMAGE(dst[1][1]), size, p.spec.data(), p.buffer.data()),
                  StatusOk);
        for (int down : {0, 1})
          for (int along : {0, 1})
            for (int i = 0; i < size.width * size.height * channels; ++i) {
              // Splits one counter into channel, column and row: with 3 channels and a width of 7,
              // i = 25 is channel 1 of pixel (1, 1).
              const int c = i % channels, x = i / channels % size.width, y = i / channels / size.width;
              const Filter &column = down ? high : low, &row = along ? high : low;
              double sum = 0;
              // A convolution, so samples run backwards as the taps run forwards. Summing in
              // double keeps the rounding of the reference well below the tolerance.
              for (int m = 0; m < column.length(); ++m)
                for (int n = 0; n < row.length(); ++n)
                  sum += double(column.taps[m]) * row.taps[n] *
                         src.get(2 * x + row.anchor - n, 2 * y + column.anchor - m, c);
              ASSERT_NEAR(dst[down][along].get(x, y, c), sum, 0.02) << down << along << " " << x << " " << y;
            }
      }
}

TEST(Wavelet, Inverse) {
  for (int channels : {1, 3})
    for (const auto& [low, high] : filters)
      for (RoiSize size : sizes) {
        SCOPED_TRACE(testing::Message() << channels << " " << low.length() << " " << size.width << "x" << size.height);
        // Only every second position holds a sample, so the borders are half as wide as the
        // filter's reach, and each subband has its own. For 9 taps anchored at 4 it's 2 on either
        // side. The + 1 is there because the last output column is odd: an anchor of 1 already
        // reaches one sample beyond the subband.
        auto subband = [&](const Filter& column, const Filter& row, int padding) {
          Region region(size.width, size.height, channels, row.before() / 2, column.before() / 2, (row.anchor + 1) / 2,
                        (column.anchor + 1) / 2, padding);
          region.image.fill(Summable<float>(padding));
          return region;
        };
        const Region src[2][2] = {{subband(low, low, 1), subband(low, high, 2)},
                                  {subband(high, low, 3), subband(high, high, 4)}};
        GuardedImage<float> dst(2 * size.width, 2 * size.height, channels, 5);
        const Prepared p(ozriWTInvGetSize_32f, channels == 1 ? ozriWTInvInit_32f_C1R : ozriWTInvInit_32f_C3R, channels,
                         low, high);
        ASSERT_EQ((channels == 1 ? ozriWTInv_32f_C1R : ozriWTInv_32f_C3R)(
                      src[0][0].data(), src[0][0].image.step, src[1][0].data(), src[1][0].image.step, src[0][1].data(),
                      src[0][1].image.step, src[1][1].data(), src[1][1].image.step, size, IMAGE(dst), p.spec.data(),
                      p.buffer.data()),
                  StatusOk);
        for (int i = 0; i < 4 * size.width * size.height * channels; ++i) {
          const int c = i % channels, x = i / channels % (2 * size.width), y = i / channels / (2 * size.width);
          double sum = 0;
          for (int down : {0, 1})
            for (int along : {0, 1}) {
              const Filter &column = down ? high : low, &row = along ? high : low;
              for (int m = 0; m < column.length(); ++m)
                for (int n = 0; n < row.length(); ++n) {
                  const int u = x + row.anchor - n, v = y + column.anchor - m;
                  // Upsampling puts the samples at even positions and zeros between them, so odd
                  // positions add nothing. This holds to the left of the region too: u = -2 reads
                  // sample -1, and a negative odd u has a remainder of -1, not 0.
                  if (u % 2 == 0 && v % 2 == 0)
                    sum += double(column.taps[m]) * row.taps[n] * src[down][along].get(u / 2, v / 2, c);
                }
            }
          ASSERT_NEAR(dst.get(x, y, c), sum, 0.02) << x << " " << y;
        }
      }
}

// The byte counts are fixed numbers, so a change to the library's specifications or buffers has to
// be matched here.
TEST(Wavelet, Sizes) {
  const struct {
    GetSize getSize;
    int channels, spec, buffer;
  } cases[] = {{ozriWTFwdGetSize_32f, 1, 384, 4156},
               {ozriWTInvGetSize_32f, 1, 544, 2100},
               {ozriWTFwdGetSize_32f, 3, 384, 12404},
               {ozriWTInvGetSize_32f, 3, 512, 6204}};
  int32_t spec, buffer;
  for (const auto& one : cases) {
    EXPECT_EQ(one.getSize(one.channels, 4, 1, 3, 2, &spec, &buffer), StatusOk);
    EXPECT_EQ(spec, one.spec);
    EXPECT_EQ(buffer, one.buffer);
    EXPECT_EQ(one.getSize(2, 4, 1, 3, 2, &spec, &buffer), StatusChannelCountError);
    // The second length is too small and both anchors are out of range, so this shows that lengths
    // are checked first. With a length of 3 in the next call, the first anchor is what's left to
    // report.
    EXPECT_EQ(one.getSize(1, 4, 4, 1, 2, &spec, &buffer), StatusSizeError);
    EXPECT_EQ(one.getSize(1, 4, 4, 3, 2, &spec, &buffer), StatusAnchorError);
    EXPECT_EQ(one.getSize(1, 4, 1, 0x7FFFFFFF, 2, &spec, &buffer), StatusSizeOverflow);
    // None of the failed calls may have touched the output.
    EXPECT_EQ(buffer, one.buffer);
  }
}

TEST(Wavelet, BadArguments) {
  const auto& [low, high] = filters[0];
  const Prepared one(ozriWTFwdGetSize_32f, ozriWTFwdInit_32f_C1R, 1, low, high);
  float image[16] = {};
  // Only the step of the first destination varies; the other steps are valid for one pixel of one
  // channel.
  auto apply = [&](auto transform, const float* src, int step, RoiSize size) {
    return transform(src, 8, image, step, image, 4, image, 4, image, 4, size, one.spec.data(), one.buffer.data());
  };
  // Null pointers are reported before sizes, and sizes before steps; each of these calls takes
  // away one more fault.
  EXPECT_EQ(apply(ozriWTFwd_32f_C1R, nullptr, 0, {0, 1}), StatusNullPointer);
  EXPECT_EQ(apply(ozriWTFwd_32f_C1R, image, 0, {0, 1}), StatusSizeError);
  EXPECT_EQ(apply(ozriWTFwd_32f_C1R, image, 0, {1, 1}), StatusStepError);
  // The specification is for one channel and the forward direction. Using it for three channels,
  // or for the inverse below, is reported even before the null source.
  EXPECT_EQ(apply(ozriWTFwd_32f_C3R, nullptr, 0, {0, 1}), StatusSpecMismatch);
  EXPECT_EQ(
      ozriWTInv_32f_C1R(nullptr, 4, image, 4, image, 4, image, 4, {1, 1}, image, 8, one.spec.data(), one.buffer.data()),
      StatusSpecMismatch);
  // Both lengths and both anchors are wrong, and the lengths win, as they do when asking for the
  // sizes.
  EXPECT_EQ(ozriWTInvInit_32f_C1R(one.spec.data(), image, 1, 5, image, 2, 5), StatusSizeError);
}

}  // namespace
