// Super-sampling against its rule, written down pixel by pixel: the order in which products are added, too.
#include <cmath>
#include <limits>
#include <numeric>

#include "tests/resize/tiles.h"
#include "tests/rig/elements.h"

namespace {

// One direction of the resize as a reduced ratio: p source pixels become q destination pixels.
// Positions are counted in q-ths of a source pixel, so destination pixel i covers i * p up to (i +
// 1) * p, and its overlaps with source pixels are whole numbers.
struct Axis {
  Axis(int src, int dst) : p(src / std::gcd(src, dst)), q(dst / std::gcd(src, dst)) {}

  // A position covers pixels from `first` on, each by so many parts of q. There are as many entries as any position
  // needs; some cover nothing.
  int first(int i) const { return int(int64_t(i) * p / q); }
  std::vector<int> parts(int i) const {
    // For 5 to 3 there are 1 + 2 = 3 entries. Position 0 covers 0 to 5 and gets {3, 2, 0};
    // position 1 covers 5 to 10, from pixel 1 on, and gets {1, 3, 1}.
    std::vector<int> all(p / q + std::min(p % q, 2));
    const int64_t begin = int64_t(i) * p, end = begin + p;
    for (size_t k = 0; k < all.size(); ++k) {
      const int64_t pixel = (first(i) + int64_t(k)) * q;
      // An entry behind the covered range would have a negative overlap. It becomes 0 but stays in
      // the list, because addAcross goes by the number of entries.
      all[k] = int(std::max<int64_t>(std::min(end, pixel + q) - std::max(begin, pixel), 0));
    }
    return all;
  }
  bool resized() const { return p != q; }

  int p, q;
};

// Ratios whose whole periods have weights of their own. With four channels, some parts of a pixel are what remains of
// it without the others.
struct Common {
  int p, q;
  // Parts, out of q, whose product is worked out as the pixel minus the product of the other
  // parts. This counts with four channels only.
  std::vector<int> remain;
  bool threeChannels;
};
const Common commons[] = {{4, 3, {}, true},     {5, 3, {2}, true},       {7, 3, {2}, true},
                          {8, 3, {1}, false},   {5, 4, {3}, true},       {9, 4, {3}, false},
                          {6, 5, {3, 4}, true}, {9, 8, {5, 6, 7}, true}, {10, 7, {1, 4, 5}, false}};

// One weighted pixel, in the very float operations that results are held to. With four channels at
// 6 to 5, three parts are pixel - pixel * 0.4f, which may differ from pixel * 0.6f in the last
// bit.
float product(float pixel, int parts, const Axis& axis, const Common* common, int channels) {
  const auto share = [&](int parts) {
    // Both literals give the float just below the one nearest to 1/3 or 2/3, so a division here
    // could change the last bit of a product.
    if (common && axis.q == 3 && parts < 3) return parts == 1 ? 0.3333333f : 0.6666666f;
    return float(double(parts) / axis.q);
  };
  if (common && channels == 4)
    for (int remains : common->remain)
      if (parts == remains) return pixel - pixel * share(axis.q - parts);
  return pixel * share(parts);
}

// Float addition isn't associative, so the order is part of the rule. Several channels, or up to 4
// entries when both directions are resized, are added from first to last.
float addAcross(const std::vector<float>& p, int channels, bool bothResized) {
  const int n = int(p.size());
  float sum = 0;
  if (channels > 1 || (bothResized && n <= 4)) {
    for (float x : p) sum += x;
    return sum;
  }
  float three[3] = {};
  const int whole = n / 8 * 8;
  // With 11 products, entry 0 stays alone, 1, 3, 5 and 7 go together, and so do 2, 4 and 6; then
  // 10, 9 and 8 follow in this order. Fewer than 8 are just added from last to first.
  for (int k = 0; k < whole; ++k) three[k % 8 == 0 ? 0 : k % 2 == 1 ? 1 : 2] += p[k];
  sum = (three[0] + three[1]) + three[2];
  for (int k = n - 1; k >= whole; --k) sum += p[k];
  return sum;
}

// One channel of a pixel, in a tile whose columns begin and end somewhere.
template <class T>
T mean(const Source<T>& src, const Axis& x, const Axis& y, int i, int j, int channel, int channels, int begin,
       int end) {
  const auto down = [&](int column) {
    float sum = 0;
    const std::vector<int> parts = y.parts(j);
    for (size_t k = 0; k < parts.size(); ++k)
      if (parts[k]) sum += float(src.get(column, y.first(j) + int(k), channel)) * float(double(parts[k]) / y.q);
    return sum;
  };
  // The weights of a direction add up to p / q, so sums are scaled back by q / p: at 4 to 3 the
  // weights 1 and 1/3 make 4/3, times 3/4 is 1.
  const float scaleDown = float(y.q) / float(y.p), scaleAcross = float(x.q) / float(x.p);
  if (!x.resized()) return rounded<T>(down(i) * scaleDown);

  const Common* common = nullptr;
  // The special weights need a whole period of q columns inside the tile. With q = 3 and a tile of
  // columns 0 to 6, columns 0 to 5 can have them but column 6 can't, as its period ends at 9. So a
  // pixel's last bits may depend on the tile.
  const int period = i / x.q * x.q;
  if (period >= begin && period + x.q <= end && y.resized())
    for (const Common& c : commons)
      if (c.p == x.p && c.q == x.q && (channels != 3 || c.threeChannels)) common = &c;
  std::vector<float> products;
  for (int parts : x.parts(i)) {
    const int column = x.first(i) + int(products.size());
    // A zero takes the place of an entry without weight, to keep both the column, which is counted
    // by products.size(), and the number of entries that addAcross looks at.
    products.push_back(parts ? product(down(column), parts, x, common, channels) : 0);
  }
  // At 3 to 1 a division by 3 replaces the product with a rounded third, which can give another
  // last bit.
  const float scale = x.p == 3 && x.q == 1 && channels != 3 ? scaleDown / 3 : scaleAcross * scaleDown;
  return rounded<T>(addAcross(products, channels, y.resized()) * scale);
}

// Returns a specification in a block of the queried size, which comes from the 8u query even if
// `init` is for another type. ASSERT can't be used in a function that returns a value.
const auto prepare = [](auto init, RoiSize src, RoiSize dst) {
  int32_t specSize, initSize;
  EXPECT_EQ(roundingAnyhow([&] { return ozriResizeGetSize_8u(src, dst, InterpolationSuper, 0, &specSize, &initSize); }),
            StatusOk);
  GuardedBlock spec(specSize);
  EXPECT_EQ(roundingAnyhow([&] { return init(src, dst, spec.data()); }), StatusOk);
  return spec;
};

template <class T, class Resize>
void check(const ResizeQueries& query, const GuardedBlock& spec, RoiSize srcSize, RoiSize dstSize, int channels,
           Resize resize) {
  // Drops the border and its value, which resizeTile passes but the super functions don't take.
  const auto within = [=](const T* src, int32_t srcStep, T* dst, int32_t dstStep, Point at, RoiSize size, BorderType,
                          const T*, const void* spec,
                          void* buffer) { return resize(src, srcStep, dst, dstStep, at, size, spec, buffer); };
  const Axis x(srcSize.width, dstSize.width), y(srcSize.height, dstSize.height);
  for (RoiSize tile : {dstSize, RoiSize{7, 5}, RoiSize{13, 1}, RoiSize{1, 3}}) {
    const GuardedBlock::Side guard = tile.height == 5 ? GuardedBlock::Before : GuardedBlock::Behind;
    const Source<T> src(srcSize, channels, BorderReplicate, {}, guard);
    const GuardedImage<T> dst(dstSize.width, dstSize.height, channels, 2 * sizeof(T), guard);
    GuardedImage<T> wanted(dstSize.width, dstSize.height, channels, 2 * sizeof(T));
    forTiles(dstSize, tile, [&](Rect t) {
      resizeTile(within, query, spec.data(), src, BorderReplicate, dst, t);
      // The expected pixels are worked out tile by tile, since `mean` chooses weights by the
      // tile's columns. The images are then compared byte by byte, with no tolerance for floats.
      for (int j = t.y; j < t.y + t.height; ++j)
        for (int i = t.x; i < t.x + t.width; ++i)
          for (int c = 0; c < channels; ++c)
            wanted.set(i, j, c, mean(src, x, y, i, j, c, channels, t.x, t.x + t.width));
    });
    ASSERT_EQ(dst.bytes(), wanted.bytes())
        << srcSize.width << "x" << srcSize.height << " to " << dstSize.width << "x" << dstSize.height << ", "
        << sizeof(T) << " bytes, " << channels << " channels, tiles " << tile.width << "x" << tile.height;
  }
}

TEST(ResizeSuper, AgreesWithItsRule) {
  // The nine ratios of `commons` are all here. 8 to 1, 11 to 1, 43 to 2 and 131 to 9 have at least
  // 8 entries and so reach the grouped sums of addAcross.
  const std::pair<int, int> ratios[] = {{2, 1}, {3, 2}, {4, 3}, {5, 4},  {6, 5},  {9, 8},   {3, 1},   {5, 2},
                                        {5, 3}, {7, 3}, {9, 4}, {10, 7}, {4, 1},  {7, 2},   {8, 3},   {8, 1},
                                        {1, 1}, {7, 4}, {7, 6}, {11, 1}, {43, 2}, {97, 80}, {131, 9}, {101, 100}};
  for (auto [srcWidth, dstWidth] : ratios)
    for (auto [srcHeight, dstHeight] : {std::pair{2, 1}, {1, 1}, {7, 5}, {23, 4}, {35, 2}}) {
      // Repeats the ratio up to about 40 destination columns, so that tiles 7 and 13 wide cut
      // through periods; a ratio with more columns than that is taken once.
      const int times = std::max(1, 40 / dstWidth);
      const RoiSize src{srcWidth * times, srcHeight * 2}, dst{dstWidth * times, dstHeight * 2};
      // One specification made for 8u serves all the types below, whereas the linear functions
      // refuse weights of another type.
      const GuardedBlock spec = prepare(ozriResizeSuperInit_8u, src, dst);
      check<uint8_t>(plain, spec, src, dst, 1, ozriResizeSuper_8u_C1R);
      check<uint8_t>(plain, spec, src, dst, 3, ozriResizeSuper_8u_C3R);
      check<uint8_t>(plain, spec, src, dst, 4, ozriResizeSuper_8u_C4R);
      check<uint16_t>(plain, spec, src, dst, 1, ozriResizeSuper_16u_C1R);
      check<uint16_t>(plain, spec, src, dst, 3, ozriResizeSuper_16u_C3R);
      check<int16_t>(plain, spec, src, dst, 1, ozriResizeSuper_16s_C1R);
      check<int16_t>(plain, spec, src, dst, 4, ozriResizeSuper_16s_C4R);
      check<float>(plain, spec, src, dst, 1, ozriResizeSuper_32f_C1R);
      check<float>(plain, spec, src, dst, 3, ozriResizeSuper_32f_C3R);
      check<float>(plain, spec, src, dst, 4, ozriResizeSuper_32f_C4R);
    }
}

// Wide tiles are worked on in several parts.
TEST(ResizeSuper, WideImages) {
  const RoiSize src{8 * 420, 600}, dst{5 * 420, 2};
  const GuardedBlock spec = prepare(
      [](RoiSize src, RoiSize dst, void* spec) { return ozriResizeSuperInit_L(src, dst, DataType8u, spec); }, src, dst);
  check<uint8_t>(wide, spec, src, dst, 1, ozriResizeSuper_8u_C1R_L);
  check<uint16_t>(wide, spec, src, dst, 1, ozriResizeSuper_16u_C1R_L);
  check<float>(wide, spec, src, dst, 3, ozriResizeSuper_32f_C3R_L);
}

// However many pixels become one, and however the caller has results rounded.
template <class T, class Resize> void checkFlat(int channels, T value, Resize resize) {
  for (auto [srcSize, dstSize] : {std::pair<RoiSize, RoiSize>{{3, 1}, {2, 1}},
                                  {{46, 8}, {18, 5}},
                                  {{160, 31}, {97, 30}},
                                  {{2, 509}, {1, 1}},
                                  {{2, 200000}, {1, 1}},
                                  {{70714, 4}, {5, 1}}}) {
    const GuardedBlock spec = prepare(ozriResizeSuperInit_8u, srcSize, dstSize);
    GuardedImage<T> src(srcSize.width, srcSize.height, channels), dst(dstSize.width, dstSize.height, channels);
    src.fill([=] { return value; });
    int32_t bytes;
    ASSERT_EQ(ozriResizeGetBufferSize_8u(spec.data(), dstSize, channels, &bytes), StatusOk);
    const GuardedBlock buffer(bytes);
    const std::vector<T> wanted(dst.bytes().size() / sizeof(T), value);
    // The mode is set for the resize alone, after the initialisation. A mean just below 255 would
    // become 254 when rounded down, and one just above 53836 would become 53837 when rounded up.
    for (unsigned rounding : {_MM_ROUND_NEAREST, _MM_ROUND_DOWN, _MM_ROUND_UP, _MM_ROUND_TOWARD_ZERO}) {
      const Status status = inMode(rounding, [&] {
        return resize(IMAGE(src), IMAGE(dst), Point{0, 0}, dstSize, spec.data(), buffer.data());
      });
      ASSERT_EQ(status, StatusOk);
      ASSERT_EQ(std::memcmp(dst.data(), wanted.data(), dst.bytes().size()), 0)
          << channels << " channels of " << sizeof(T) << " bytes, " << srcSize.width << "x" << srcSize.height
          << ", rounding mode " << std::hex << rounding;
    }
  }
}
TEST(ResizeSuper, FlatImagesStayFlat) {
  checkFlat<uint8_t>(1, 255, ozriResizeSuper_8u_C1R);
  checkFlat<uint8_t>(3, 255, ozriResizeSuper_8u_C3R);
  checkFlat<uint8_t>(4, 255, ozriResizeSuper_8u_C4R);
  checkFlat<uint16_t>(1, 65535, ozriResizeSuper_16u_C1R);
  checkFlat<uint16_t>(3, 53836, ozriResizeSuper_16u_C3R);
  checkFlat<uint16_t>(4, 65535, ozriResizeSuper_16u_C4R);
  checkFlat<int16_t>(4, 32767, ozriResizeSuper_16s_C4R);
  checkFlat<int16_t>(1, -32768, ozriResizeSuper_16s_C1R);
  checkFlat<int16_t>(3, -32768, ozriResizeSuper_16s_C3R);
}

// Rounded up, even a sixteenth more than an integer makes the next one.
TEST(ResizeSuper, RoundsAsTheCallerDoes) {
  const RoiSize srcSize{4, 4}, dstSize{3, 3};
  const GuardedBlock spec = prepare(ozriResizeSuperInit_16u, srcSize, dstSize), buffer(4096);
  std::vector<uint16_t> src(16, 60000), dst(9);
  // This pixel at (1, 1) has the weight 1/3 * 1/3 = 1/9 in destination pixel (0, 0), whose weights
  // add up to 16/9, so the mean is 60000 + 1/16. The last destination row and column begin at
  // source pixel 2 and don't touch it.
  src[5] = 60001;
  const auto resize = [&] {
    return ozriResizeSuper_16u_C1R(src.data(), 8, dst.data(), 6, {0, 0}, dstSize, spec.data(), buffer.data());
  };
  ASSERT_EQ(inMode(_MM_ROUND_UP, resize), StatusOk);
  EXPECT_EQ(dst, (std::vector<uint16_t>{60001, 60001, 60000, 60001, 60001, 60000, 60000, 60000, 60000}));
  ASSERT_EQ(inMode(_MM_ROUND_DOWN, resize), StatusOk);
  EXPECT_EQ(dst, std::vector<uint16_t>(9, 60000));
}

// A pixel that covers an infinite one is infinite, or no number where the tables have entries without weight to fill
// them up.
TEST(ResizeSuper, InfinitePixels) {
  const float inf = std::numeric_limits<float>::infinity();
  for (auto [p, q, common] : {std::tuple{5, 3, true}, {7, 4, false}}) {
    const RoiSize srcSize{p, 2}, dstSize{q, 1};
    const GuardedBlock spec = prepare(ozriResizeSuperInit_32f, srcSize, dstSize);
    const GuardedBlock buffer(4096);
    std::vector<float> src(2 * p), dst(q);
    src[1] = inf;
    ASSERT_EQ(
        ozriResizeSuper_32f_C1R(src.data(), 4 * p, dst.data(), 4 * q, {0, 0}, dstSize, spec.data(), buffer.data()),
        StatusOk);
    // By Axis, position 0 has an entry without weight in both ratios, {3, 2, 0} and {4, 3, 0}.
    // Infinity times 0 is NaN and stays NaN in a sum. Position 1 has no such entry, and position 2
    // begins behind the infinite pixel.
    EXPECT_TRUE(common ? dst[0] == inf : std::isnan(dst[0]));
    EXPECT_EQ(dst[1], inf);
    EXPECT_EQ(dst[2], 0);
  }
}

TEST(ResizeSuper, ChecksArguments) {
  GuardedBlock spec(4096), other(4096), buffer(4096);
  void* s = spec.data();
  const RoiSize four{4, 4}, two{2, 2}, huge{1 << 25, 4}, none{0, -1};
  EXPECT_EQ(ozriResizeSuperInit_8u(none, four, nullptr), StatusNullPointer);
  EXPECT_EQ(ozriResizeSuperInit_8u(two, none, s), StatusWarnNoOperation);
  EXPECT_EQ(ozriResizeSuperInit_8u(four, {4, 5}, s), StatusSizeError);
  // Overflow goes before the data type here, the other way round than in ozriResizeNearestInit_L.
  EXPECT_EQ(ozriResizeSuperInit_L(huge, two, DataType64f, s), StatusSizeOverflow);
  EXPECT_EQ(ozriResizeSuperInit_L(four, two, DataType64f, s), StatusDataTypeError);

  const uint8_t src[16] = {0, 0, 1, 1, 1, 1, 1, 1, 2, 2, 3, 3, 3, 3, 4, 4};
  uint8_t dst[4] = {};
  const auto resize = [&](Point at, RoiSize size, const GuardedBlock& spec) {
    return ozriResizeSuper_8u_C1R_L(src, 4, dst, 2, at, size, spec.data(), buffer.data());
  };
  ASSERT_EQ(ozriResizeSuperInit_L(four, two, DataType16s, s), StatusOk);
  EXPECT_EQ(resize({0, 0}, {3, 2}, spec), StatusWarnSizeAdjusted);
  // The means are 0.5, 1, 2.5 and 3.5, and halves go to the even number. The width of 3 was cut to
  // 2 and the tile still resized.
  EXPECT_EQ(std::vector<int>(dst, dst + 4), (std::vector<int>{0, 1, 2, 4}));
  EXPECT_EQ(resize({2, 0}, two, spec), StatusOffsetOutOfRange);
  ASSERT_EQ(ozriResizeSuperInit_8u(four, two, other.data()), StatusOk);
  // A specification from the 8u initialisation is refused before the size is looked at. One of
  // another method is refused only after the offset, and one for antialiasing gets a status of its
  // own.
  EXPECT_EQ(resize({0, 0}, {-1, 1}, other), StatusSpecMismatch);
  ASSERT_EQ(ozriResizeLinearInit_L(four, two, DataType8u, other.data()), StatusOk);
  EXPECT_EQ(resize({2, 0}, two, other), StatusOffsetOutOfRange);
  EXPECT_EQ(resize({0, 0}, two, other), StatusSpecMismatch);
  ASSERT_EQ(ozriResizeAntialiasingLinearInit_L(four, two, DataType8u, other.data(), buffer.data()), StatusOk);
  EXPECT_EQ(resize({0, 0}, two, other), StatusNotSupported);
}

}  // namespace
