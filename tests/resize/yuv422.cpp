// Luma counts in pixels and chroma in pairs, each by the rule for a plain image of that width.
#include <cmath>
#include <functional>

#include "tests/resize/tiles.h"
#include "tests/rig/filters.h"

namespace {

using Weight = std::function<double(double distance)>;

// The triangle of linear interpolation: 0.75 for a sample a quarter away, nothing from a distance
// of 1 on. It isn't widened for shrinking, so the expected values are not smoothed then.
double line(double d) { return std::max(0.0, 1 - std::fabs(d)); }

// The weighted mean of the samples around a position.
double filtered(double position, const Weight& weight, const std::function<double(int)>& sample) {
  double sum = 0, weights = 0;
  // At least three samples on either side are visited, enough for the three lobes of Lanczos:
  // around 1.25 they are -2 to 5.
  for (int i = static_cast<int>(std::floor(position)) - 3; i < position + 4; ++i) {
    const double w = weight(i - position);
    weights += w;
    // Samples without weight are not asked for: with BorderInMemory they might lie beyond what
    // surrounds the source.
    if (w != 0) sum += w * sample(i);
  }
  // The weights of Lanczos don't add up to exactly 1, so without the division even a plain grey
  // would change.
  return sum / weights;
}

// Where the centre of element i lies when `from` elements become `to`.
double centre(int i, int from, int to) { return (i + 0.5) * from / to - 0.5; }

// Channel 0 is luma, 1 and 2 are those of the pairs.
uint8_t& at(const GuardedImage<uint8_t>& image, int x, int y, int channel) {
  // Two pixels share four bytes: luma, channel 1, luma, channel 2. So x counts pairs for chroma:
  // channel 2 of pair 3 is byte 4 * 3 + 3 = 15 of its row.
  return image.data()[y * image.step + (channel ? 4 * x + 2 * channel - 1 : 2 * x)];
}

// wanted() gives values before rounding, clamped here because cubics and Lanczos overshoot. A
// rounded byte is at most 0.5 away from them; the other 0.01 is for small errors of computation.
// The last pixel of an odd width is left out: 13 columns are compared as 12 lumas and 6 pairs.
void expectImage(const GuardedImage<uint8_t>& dst, const std::function<double(int x, int y, int channel)>& wanted) {
  for (int channel = 0; channel < 3; ++channel)
    for (int y = 0; y < dst.height; ++y)
      for (int x = 0; x < (channel ? dst.width / 2 : dst.width & ~1); ++x)
        ASSERT_NEAR(at(dst, x, y, channel), std::clamp(wanted(x, y, channel), 0.0, 255.0), 0.51)
            << x << ", " << y << ", channel " << channel << " of " << dst.width << " x " << dst.height;
}

// Follows the order that the calls need: sizes, init of the spec, then for a tile its offset, its
// buffer and the resize. All tiles go into one destination, which is compared as a whole at the
// end, so that seams show too. An ASSERT inside a lambda leaves just that lambda.
void checkTiles(Interpolation method, RoiSize srcSize, RoiSize dstSize, RoiSize tile, BorderType border) {
  const bool linear = method == InterpolationLinear;
  const Status odd = srcSize.width % 2 || dstSize.width % 2 ? StatusWarnSizeAdjusted : StatusOk;
  int32_t specSize, initSize;
  // The rounding mode changes from call to call, since a caller's mode must not alter the outcome.
  ASSERT_EQ(roundingAnyhow([&] { return ozriResizeYUV422GetSize(srcSize, dstSize, method, 0, &specSize, &initSize); }),
            odd);
  const GuardedBlock spec(specSize);
  const auto init = linear ? ozriResizeYUV422LinearInit : ozriResizeYUV422NearestInit;
  ASSERT_EQ(roundingAnyhow([&] { return init(srcSize, dstSize, spec.data()); }), odd);
  BorderSize reach;
  ASSERT_EQ(ozriResizeYUV422GetBorderSize(spec.data(), &reach), StatusOk);
  // The pair to the left begins two pixels before its neighbour, so linear needs 2 columns where
  // luma alone would need 1.
  ASSERT_EQ(reach.borderLeft, linear ? 2 : 0);
  // The unmapped page can be on one side at a time. The tile widths below give both: Before for 6,
  // Behind for 200 and 22.
  const GuardedBlock::Side guard = tile.width % 3 ? GuardedBlock::Behind : GuardedBlock::Before;
  const Source<uint8_t> src(srcSize, 2, border, reach, guard);
  const GuardedImage<uint8_t> dst(dstSize.width, dstSize.height, 2, 0, guard);
  // The part of the source that a tile is said to need; an odd width has a column less.
  const auto part = [&](Rect t) {
    Point at;
    RoiSize size;
    EXPECT_GE(ozriResizeYUV422GetSrcRoi(spec.data(), {t.x, t.y}, {t.width, t.height}, &at, &size), StatusOk);
    // The part gets an image of its own, so that a read past its guarded end hits the unmapped
    // page and not other pixels of the source.
    GuardedImage<uint8_t> part(std::min(size.width, srcSize.width - at.x), size.height, 2, 0, guard);
    for (int y = 0; y < part.height; ++y) std::memcpy(part.pixel(0, y), src.pixel({at.x, at.y + y}), 2 * part.width);
    return part;
  };
  forTiles(dstSize, tile, [&](Rect t) {
    // A tile one pixel wide, as 13 columns can leave at their end, holds no pair. expectImage
    // leaves that column out as well.
    if (t.width < 2) return;
    Point from;
    uint32_t bytes;
    ASSERT_EQ(roundingAnyhow([&] { return ozriResizeYUV422GetSrcOffset(spec.data(), {t.x, t.y}, &from); }), StatusOk);
    const Status cut = t.width % 2 ? StatusWarnSizeAdjusted : StatusOk;
    ASSERT_EQ(ozriResizeYUV422GetBufSize(spec.data(), {t.width, t.height}, &bytes), cut);
    const GuardedBlock buffer(bytes);
    // Serves both functions: linear passes its border and a null pointer as `borders`, while for
    // nearest the pack is empty.
    const auto call = [&](auto resize, const uint8_t* first, int step, auto... borders) {
      const auto fill = [&] {
        return resize(first, step, dst.data() + t.y * dst.step + 2 * t.x, dst.step, {t.x, t.y}, {t.width, t.height},
                      borders..., spec.data(), buffer.data());
      };
      ASSERT_EQ(inAnotherModeToo(fill, dst), cut);
    };
    // Linear also reads around the tile, so it gets the source itself; nearest has to make do with
    // the copied part.
    if (linear) return call(ozriResizeYUV422Linear_8u_C2R, src.pixel(from), src.step(), border, nullptr);
    const GuardedImage<uint8_t> needed = part(t);
    call(ozriResizeYUV422Nearest_8u_C2R, IMAGE(needed));
  });
  const auto sample = [&](int x, int y, int channel) -> double {
    if (!channel) return src.get(x, y, 0);
    // 7 columns hold 3 whole pairs, so replication stops at pair 2, although one more luma
    // follows.
    const int pair = border == BorderReplicate ? std::clamp(x, 0, srcSize.width / 2 - 1) : x;
    return src.get(2 * pair + channel - 1, y, 1);
  };
  expectImage(dst, [&](int x, int y, int channel) {
    // The scale comes from the full widths for chroma too, even if they are odd: from 7 columns to
    // 13 both step by 7/13, not chroma by 3/6.
    const double column = centre(x, srcSize.width, dstSize.width), row = centre(y, srcSize.height, dstSize.height);
    // From 26 columns to 13, column 0 has its centre at 0.5, and ceil(0.5 - 1e-9 - 0.5) is 0. The
    // 1e-9 keeps a half that came out slightly too large from going up.
    if (!linear)  // halfway between two it is the lower one
      return sample(static_cast<int>(std::ceil(column - 1e-9 - 0.5)), static_cast<int>(std::ceil(row - 1e-9 - 0.5)),
                    channel);
    return filtered(row, line,
                    [&](int j) { return filtered(column, line, [&](int i) { return sample(i, j, channel); }); });
  });
}

TEST(ResizeYUV422, TreatsPixelsAndPairsAsImages) {
  // The first size takes any destination here in one tile; the others cut the larger ones up, the
  // last into single rows.
  for (RoiSize tile : {RoiSize{200, 200}, {6, 3}, {22, 1}})
    for (RoiSize dst : {RoiSize{26, 24}, {60, 31}, {8, 5}, {2, 1}, {13, 40}}) {
      checkTiles(InterpolationNearest, {26, 24}, dst, tile, BorderReplicate);
      for (BorderType border : {BorderReplicate, BorderInMemory})
        checkTiles(InterpolationLinear, {26, 24}, dst, tile, border);
      checkTiles(InterpolationNearest, {7, 3}, dst, tile, BorderReplicate);
      checkTiles(InterpolationLinear, {7, 3}, dst, tile, BorderReplicate);
    }
}

// Many calls are wrong in several ways at once, and the status tells which check came first.
// Swapping two checks fails here even if both are still made.
TEST(ResizeYUV422, ChecksInItsOrder) {
  const GuardedBlock nearest(1 << 12), linear(1 << 12);
  int32_t a, b;
  uint32_t bytes;
  const RoiSize ten{10, 10};
  const auto size = [&](RoiSize src, int method, int antialiasing) {
    return ozriResizeYUV422GetSize(src, ten, Interpolation(method), antialiasing, &a, &b);
  };
  EXPECT_EQ(size({0, -1}, 99, 0), StatusWarnNoOperation);
  EXPECT_EQ(size({1, 4}, 99, 0), StatusSizeError);
  EXPECT_EQ(size(ten, InterpolationCubic, 0), StatusInterpolationError);
  EXPECT_EQ(size(ten, InterpolationLanczos, 0), StatusNotSupported);
  // One pair is too narrow for linear, but the antialiasing is reported before that.
  EXPECT_EQ(size({2, 8}, InterpolationLinear, 1), StatusNotSupported);
  EXPECT_EQ(size({2, 8}, InterpolationLinear, 0), StatusSizeError);
  EXPECT_EQ(size({11, 8}, InterpolationNearest, 1), StatusWarnSizeAdjusted);
  EXPECT_EQ(size(ten, InterpolationNearest, 1), StatusWarnAntialiasIgnored);
  EXPECT_EQ(ozriResizeYUV422LinearInit({8, 1}, ten, linear.data()), StatusSizeError);
  EXPECT_EQ(ozriResizeYUV422LinearInit(ten, ten, linear.data()), StatusOk);
  EXPECT_EQ(ozriResizeYUV422NearestInit(ten, ten, nearest.data()), StatusOk);
  // 12 columns are more than the destination's 10, which gives a warning and still a size, 1216
  // bytes. The last call of this test uses a buffer of that size.
  EXPECT_EQ(ozriResizeYUV422GetBufSize(linear.data(), {12, 4}, &bytes), StatusWarnSizeAdjusted);
  EXPECT_EQ(bytes, 4u * (32 + 32 + 32) + 4 * 64 + 8 * 64 + 64);

  uint8_t image[400] = {};
  // One array can be source, destination and buffer, because every call made through here is
  // expected to be refused or to have nothing to do.
  const auto resize = [&](Point at, RoiSize size, int border, const GuardedBlock& spec) {
    return ozriResizeYUV422Linear_8u_C2R(image, 20, image, 20, at, size, BorderType(border), nullptr, spec.data(),
                                         image);
  };
  // One fault after another goes away: an empty tile outranks the rest, then come a width of 1,
  // the other method's spec, a row past the last, an odd column and finally the border.
  EXPECT_EQ(resize({-1, 0}, {1, 0}, 3, linear), StatusWarnNoOperation);
  EXPECT_EQ(resize({-1, 0}, {1, 3}, 3, linear), StatusSizeError);
  EXPECT_EQ(resize({1, 0}, ten, 3, nearest), StatusSpecMismatch);
  EXPECT_EQ(resize({1, 10}, ten, 3, linear), StatusOffsetOutOfRange);
  EXPECT_EQ(resize({1, 1}, ten, 3, linear), StatusEvenSizeError);
  for (int border : {3, 6, 0x11, 0x101}) EXPECT_EQ(resize({2, 1}, ten, border, linear), StatusBorderError);

  const GuardedBlock buffer(bytes);
  // Subtracting 0x100 keeps the low byte of the border and changes bits above it, which is
  // accepted. Ten rows of 20 bytes fill 200, so source and destination don't overlap.
  EXPECT_EQ(ozriResizeYUV422Linear_8u_C2R(image, 20, image + 200, 20, {0, 0}, ten, BorderType(BorderReplicate - 0x100),
                                          nullptr, linear.data(), buffer.data()),
            StatusOk);
}

struct Filter {
  Interpolation method;
  Weight weight;
};
// No parameters are passed for InterpolationCubicBC, which is expected to weigh like catmullRom,
// with 0 and 0.5.
const Filter filters[] = {{InterpolationLinear, line},
                          {InterpolationCubic, lagrange},
                          {InterpolationCubicBC, catmullRom},
                          {InterpolationLanczos, lanczos<3>}};

// A region of an image becomes the whole destination. Samples come from the image around the region too.
void checkRegion(const Filter& filter, RoiSize srcSize, Rect roi, RoiSize dstSize) {
  const GuardedBlock::Side guard = dstSize.width % 3 ? GuardedBlock::Behind : GuardedBlock::Before;
  GuardedImage<uint8_t> src(srcSize.width, srcSize.height, 2, 0, guard),
      dst(dstSize.width, dstSize.height, 2, 0, guard);
  src.fill(Values<uint8_t>(roi.width));
  int32_t bytes;
  ASSERT_GE(ozriResizeYCbCr422GetBufSize(roi, dstSize, filter.method, &bytes), StatusOk);
  const GuardedBlock buffer(bytes);
  // A region is cut at the right and bottom before the scale is taken: 40 x 40 from (24, 15) on
  // leaves 6 x 5 of 30 x 20. At the left and top it isn't, and the clamping below fills in.
  const int width = std::min(roi.width, srcSize.width - roi.x), height = std::min(roi.height, srcSize.height - roi.y);
  ASSERT_EQ(ozriResizeYCbCr422_8u_C2R(src.data(), srcSize, src.step, roi, dst.data(), dst.step, dstSize, filter.method,
                                      buffer.data()),
            (roi.x | width | dstSize.width | srcSize.width) % 2 ? StatusWarnOddSize : StatusOk);
  expectImage(dst, [&](int x, int y, int channel) {
    // An odd start goes down to its pair: from 9 on, luma begins at 8 and chroma at pair 4.
    const double left = channel ? roi.x >> 1 : roi.x & ~1;
    // Of an odd width only Lanczos reads the last pixel.
    const int pixels = filter.method == InterpolationLanczos ? srcSize.width : srcSize.width & ~1;
    const int last = (channel ? pixels / 2 : pixels) - 1;
    return filtered(roi.y + centre(y, height, dstSize.height), filter.weight, [&](int j) {
      // Unlike in checkTiles, odd widths are made even before they give the scale: 13 columns to
      // 61 count as 12 to 60.
      return filtered(left + centre(x, width & ~1, dstSize.width & ~1), filter.weight, [&](int i) -> double {
        return at(src, std::clamp(i, 0, last), std::clamp(j, 0, srcSize.height - 1), channel);
      });
    });
  });
}

TEST(ResizeYCbCr422, FiltersARegion) {
  for (const Filter& filter : filters)
    for (RoiSize dst : {RoiSize{30, 20}, {61, 7}, {4, 33}, {2, 1}, {14, 10}}) {
      // The whole image, a part inside, one that begins outside, one that runs past the end, and
      // one from an odd column on.
      for (Rect roi : {Rect{0, 0, 30, 20}, {8, 6, 14, 10}, {-6, -3, 20, 12}, {24, 15, 40, 40}, {5, 0, 8, 20}})
        checkRegion(filter, {30, 20}, roi, dst);
      for (Rect roi : {Rect{0, 0, 2, 1}, {1, 0, 5, 1}}) checkRegion(filter, {roi.width, 1}, roi, dst);
      for (Rect roi : {Rect{0, 0, 31, 20}, {9, 2, 22, 10}, {4, 0, 13, 20}}) checkRegion(filter, {31, 20}, roi, dst);
    }
}

// Just below a half, as the pixels in between are.
TEST(ResizeYCbCr422, RoundsOuterLumaOnce) {
  const uint8_t src[] = {45, 0, 203, 0, 220, 0, 12, 0};
  uint8_t dst[20], buffer[2048];
  ASSERT_EQ(ozriResizeYCbCr422_8u_C2R(src, {2, 2}, 4, {0, 0, 2, 2}, dst, 20, {10, 1}, InterpolationLinear, buffer),
            StatusOk);
  // The row lies halfway, which gives 132.5 and 107.5; pixel 3 has its centre at 0.2, so 0.8 *
  // 132.5 + 0.2 * 107.5 = 127.5. Rounding that half to even would give 128.
  EXPECT_EQ(dst[2 * 3], 127);
}

TEST(ResizeYCbCr422, CopiesNearestPixelsAndPairs) {
  GuardedImage<uint8_t> src(5, 2, 2), dst(8, 2, 2), odd(5, 2, 2);
  src.fill(Values<uint8_t>(1));
  int32_t bytes;
  ASSERT_EQ(ozriResizeYCbCr422GetBufSize({0, 0, 4, 2}, {8, 2}, InterpolationNearest, &bytes), StatusOk);
  const GuardedBlock buffer(bytes);
  ASSERT_EQ(ozriResizeYCbCr422_8u_C2R(src.data(), {4, 2}, src.step, {0, 0, 4, 2}, dst.data(), dst.step, {8, 2},
                                      InterpolationNearest, buffer.data()),
            StatusOk);
  // Twice the width doubles pixels and pairs alike, so x / 2 serves both.
  expectImage(dst, [&](int x, int y, int channel) { return at(src, x / 2, y, channel); });
  // From an odd pixel on, up to the row's end: pairs stay whole, and the lone pixel has none.
  ASSERT_EQ(ozriResizeYCbCr422_8u_C2R(src.data(), {5, 2}, src.step, {1, 0, 4, 2}, odd.data(), odd.step, {4, 2},
                                      InterpolationNearest, buffer.data()),
            StatusWarnOddSize);
  // Luma starts at the odd pixel itself here, whereas the filters go down to the even one.
  for (int x = 0; x < 4; ++x) EXPECT_EQ(at(odd, x, 1, 0), at(src, x + 1, 1, 0));
  for (int channel : {1, 2})
    for (int pair : {0, 1}) EXPECT_EQ(at(odd, pair, 1, channel), at(src, pair, 1, channel));
}

TEST(ResizeYCbCr422, ReportsSizesAndErrors) {
  int32_t bytes;
  const std::pair<Interpolation, int32_t> sizes[] = {{InterpolationNearest, 256},
                                                     {InterpolationLinear, 960},
                                                     {InterpolationCubic, 2752},
                                                     {InterpolationCubicBC, 2752},
                                                     {InterpolationLanczos, 4160}};
  for (const auto& [method, size] : sizes) {
    EXPECT_EQ(ozriResizeYCbCr422GetBufSize({0, 5, 2, 9}, {8, 4}, method, &bytes), StatusOk);
    EXPECT_EQ(bytes, size);
    // Neither the region's height and place nor a ninth column changes the size.
    EXPECT_EQ(ozriResizeYCbCr422GetBufSize({0, 0, 2, 1}, {9, 4}, method, &bytes), StatusWarnOddSize);
    EXPECT_EQ(bytes, size);
  }
  // Size and method are checked before the null pointer, in this order.
  EXPECT_EQ(ozriResizeYCbCr422GetBufSize({0, 0, 2, 0}, {8, 4}, Interpolation(3), nullptr), StatusSizeError);
  EXPECT_EQ(ozriResizeYCbCr422GetBufSize({0, 0, 2, 1}, {8, 4}, Interpolation(3), nullptr), StatusInterpolationError);
  uint8_t image[64] = {};
  const auto resize = [&](Rect roi, int method) {
    return ozriResizeYCbCr422_8u_C2R(image, {4, 4}, 8, roi, image, 8, {4, 4}, Interpolation(method), image);
  };
  EXPECT_EQ(resize({4, 0, 2, 0}, 3), StatusSizeError);
  EXPECT_EQ(resize({4, 0, 2, 2}, 3), StatusInterpolationError);
  // These regions touch the image at its four sides without sharing a pixel with it.
  for (Rect roi : {Rect{4, 0, 2, 2}, {0, 4, 2, 2}, {-2, 0, 2, 2}, {0, -2, 2, 2}})
    EXPECT_EQ(resize(roi, 1), StatusWarnNoIntersection);
}

}  // namespace
