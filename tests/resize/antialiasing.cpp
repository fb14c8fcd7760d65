// Antialiasing against filters worked out in real numbers, pixel by pixel.
#include <cmath>
#include <functional>

#include "tests/resize/tiles.h"
#include "tests/rig/filters.h"

namespace {

using Filter = std::function<double(double)>;

// Takes a distance, so d must not be negative; Axis passes absolute values.
double triangle(double d) { return std::max(0.0, 1 - d); }

// The taps of one axis for each result pixel, with the weights of all pixels in one array, `taps`
// to a pixel. Halving 40 to 20 with the triangle gives pixel 0 the centre 0.5 and four taps from
// -1 on. Their distances 1.5, 0.5, 0.5, 1.5 are halved, the weights come to 0.25, 0.75, 0.75,
// 0.25, and divided by their sum 2 they are 1/8, 3/8, 3/8, 1/8.
struct Axis {
  Axis(int src, int dst, int reach, const Filter& filter) : src(src) {
    // The filter is stretched only when the image shrinks; enlarging leaves scale at 1 and the
    // filter at its own width.
    const double ratio = double(src) / dst, scale = std::min(1 / ratio, 1.0);
    // The reach is rounded up to whole samples on each side: from 40 to 12 a reach of 1 becomes
    // 3.33, then 4, so there are 8 taps.
    taps = 2 * (ratio > 1 ? int(std::ceil(reach * ratio)) : reach);
    for (int i = 0; i < dst; ++i) {
      const double centre = (i + 0.5) * ratio - 0.5;
      // May be negative, and the last tap may lie behind the image; such taps keep their weights,
      // and the border decides which samples they see.
      first.push_back(int(std::floor(centre)) - taps / 2 + 1);
      double sum = 0;
      for (int k = 0; k < taps; ++k) weights.push_back(filter(std::fabs(first[i] + k - centre) * scale));
      for (int k = 0; k < taps; ++k) sum += weights[i * taps + k];
      // Sampled at a few points the filter seldom sums to one; without this division flat images
      // would change their brightness.
      for (int k = 0; k < taps; ++k) weights[i * taps + k] /= sum;
    }
  }
  // Whether the taps of pixel i cross an end of the axis where the caller has no real samples in
  // memory. Taps that cross an end that is in memory don't count.
  bool leaves(int i, bool lowInMemory, bool highInMemory) const {
    return (first[i] < 0 && !lowInMemory) || (first[i] + taps > src && !highInMemory);
  }

  int src, taps;
  std::vector<int> first;  // the source position of the first tap
  std::vector<double> weights;
};

// Whether a result is what becomes of a sum that may be off by `error`. Integers at edges are truncated; sums so close
// below one that rounding may have put them there count as that, or not.
template <class T> bool agrees(double got, double value, double error, bool edge, int taps) {
  // Floats are neither rounded nor clamped, so they leave before the integer limits below come
  // into play.
  if (std::is_floating_point_v<T>) return std::fabs(got - value) <= error;
  // `taps` is the sum over both axes; longer sums gather more rounding error and get four times
  // the share.
  const double share = taps <= 16 ? 0x1p-20 : 0x1p-18;
  // For a value of 255 in 8 bits this is about 0.00024 + 0.00006. So 254.9999 at an edge may be
  // stored as 254 or as 255.
  const double below = edge ? std::fabs(value) * share + std::ldexp(1, 8 * int(sizeof(T)) - 22) : 0;
  const auto stored = [=](double v) {
    // Cubic and Lanczos weights are partly negative, so sums can leave the range of T and have to
    // be clamped.
    return std::clamp<double>(edge ? std::trunc(v) : std::nearbyint(v), std::numeric_limits<T>::min(),
                              std::numeric_limits<T>::max());
  };
  // `stored` never falls as its argument grows, so testing both ends of the interval is enough.
  // Truncation goes towards zero, which is why the extra slack is added only on the side away from
  // zero.
  return got >= stored(value - error - (value < 0 ? below : 0)) &&
         got <= stored(value + error + (value > 0 ? below : 0));
}

// Besides all sides replicated and all in memory, two mixtures cover each side both ways, so that
// a mix-up of left with right or top with bottom shows.
const BorderType borders[] = {BorderReplicate, BorderInMemory,
                              BorderReplicate | BorderInMemoryTop | BorderInMemoryRight,
                              BorderReplicate | BorderInMemoryBottom | BorderInMemoryLeft};

using Init = std::function<Status(RoiSize, RoiSize, void*, void*)>;

// One filter described twice: `reach` and `filter` feed the reference in Axis, `init` prepares the
// library. Both must mean the same filter, or every comparison fails.
struct Method {
  const char* name;
  Interpolation interpolation;
  int reach;
  Filter filter;
  Init init;
  double error;  // of a result in relation to the largest sample: none where all sums are exact
  std::vector<std::pair<RoiSize, RoiSize>> sizes;
};

// Prepares one specification for each pair of sizes, resizes with it under every border and
// tiling, and compares each element with the double sum over both axes. `query` has to belong to
// the same family of functions as `resize`.
template <class T, class Resize>
void check(const Method& method, const ResizeQueries& query, int channels, Resize resize) {
  for (const auto& [srcSize, dstSize] : method.sizes) {
    const Axis x(srcSize.width, dstSize.width, method.reach, method.filter);
    const Axis y(srcSize.height, dstSize.height, method.reach, method.filter);
    int32_t specSize, initSize;
    // The 8u query is used for every T, so the specification must not need more room for wider
    // elements.
    ASSERT_EQ(roundingAnyhow([&] {
                return ozriResizeGetSize_8u(srcSize, dstSize, method.interpolation, 1, &specSize, &initSize);
              }),
              StatusOk);
    const GuardedBlock spec(specSize);
    // The work buffer is a temporary that is gone when the call returns, so the specification may
    // not keep pointers into it.
    ASSERT_EQ(roundingAnyhow([&] { return method.init(srcSize, dstSize, spec.data(), GuardedBlock(initSize).data()); }),
              StatusOk);
    BorderSize reach;
    ASSERT_EQ(query.borderSize(spec.data(), &reach), StatusOk);
    // Half the taps is the furthest a first tap can lie outside: from 12 to 24, pixel 0 has its
    // centre at -0.25, which rounds down to -1, and its two taps start at -1.
    ASSERT_EQ(reach.borderLeft, x.taps / 2);
    ASSERT_EQ(reach.borderBottom, y.taps / 2);

    // The whole image, blocks of 7 by 5 and strips of a single row must all give the same pixels,
    // as each is held against the same reference. Sizes that don't divide the image leave narrower
    // tiles at the right and bottom.
    for (BorderType border : borders)
      for (RoiSize tile : {dstSize, RoiSize{7, 5}, RoiSize{13, 1}}) {
        // The blocks of 7 by 5 have the guard in front and the others behind, so that reads and
        // writes are watched at both ends.
        const GuardedBlock::Side guard = tile.height == 5 ? GuardedBlock::Before : GuardedBlock::Behind;
        const Source<T> src(srcSize, channels, border, reach, guard);
        const GuardedImage<T> dst(dstSize.width, dstSize.height, channels, 0, guard);
        forTiles(dstSize, tile, [&](Rect t) { resizeTile(resize, query, spec.data(), src, border, dst, t); });
        // Turns the relative error into an absolute one: 1e-6 allows about 0.00026 for 8 bits and
        // 0.066 for unsigned 16 bits.
        const double most = std::is_floating_point_v<T> ? 250 : double(std::numeric_limits<T>::max());
        for (int j = 0; j < dstSize.height; ++j)
          for (int i = 0; i < dstSize.width; ++i) {
            // One axis leaving the image is enough for the whole pixel to count as an edge, whose
            // integers are truncated rather than rounded.
            const bool edge = x.leaves(i, border & BorderInMemoryLeft, border & BorderInMemoryRight) ||
                              y.leaves(j, border & BorderInMemoryTop, border & BorderInMemoryBottom);
            for (int c = 0; c < channels; ++c) {
              // The coordinates run past the image on purpose; src.get has to answer them as the
              // border type demands.
              double value = 0;
              for (int b = 0; b < y.taps; ++b)
                for (int a = 0; a < x.taps; ++a)
                  value += double(src.get(x.first[i] + a, y.first[j] + b, c)) * x.weights[i * x.taps + a] *
                           y.weights[j * y.taps + b];
              const double got = dst.get(i, j, c);
              ASSERT_TRUE(agrees<T>(got, value, method.error * most, edge, x.taps + y.taps))
                  << got << " for " << value << " at " << i << ", " << j << ": " << method.name << ", " << srcSize.width
                  << "x" << srcSize.height << " to " << dstSize.width << "x" << dstSize.height << ", " << sizeof(T)
                  << " bytes, " << channels << " channels, border " << border;
            }
          }
      }
  }
}

TEST(ResizeAntialiasing, AgreesWithItsFilters) {
  // The axes shrink, grow or keep their size independently. From 4 to 1 with three lobes there are
  // 24 taps, from -10 to 13, so most of them lie outside the image.
  const std::vector<std::pair<RoiSize, RoiSize>> any = {
      {{40, 23}, {12, 31}}, {{9, 30}, {20, 10}}, {{70, 12}, {24, 12}}, {{4, 5}, {1, 3}}, {{4, 4}, {28, 20}}};
  const Method methods[] = {// All weights are eighths.
                            {"halves and doubles",
                             InterpolationLinear,
                             1,
                             triangle,
                             ozriResizeAntialiasingLinearInit,
                             0,
                             {{{40, 24}, {20, 12}}, {{12, 18}, {24, 9}}, {{18, 9}, {9, 18}}, {{7, 6}, {14, 12}}}},
                            {"linear", InterpolationLinear, 1, triangle, ozriResizeAntialiasingLinearInit, 1e-6, any},
                            {"cubic", InterpolationCubicBC, 2, catmullRom,
                             [](RoiSize src, RoiSize dst, void* spec, void* buffer) {
                               // The parameters 0 and 0.5 make the cubic family the Catmull-Rom
                               // filter, which the reference uses.
                               return ozriResizeAntialiasingCubicInit(src, dst, 0, 0.5f, spec, buffer);
                             },
                             1e-6, any},
                            {"Lanczos", InterpolationLanczos, 3, lanczos<3>,
                             [](RoiSize src, RoiSize dst, void* spec, void* buffer) {
                               // The 3 has to match both the reach and lanczos<3>.
                               return ozriResizeAntialiasingLanczosInit(src, dst, 3, spec, buffer);
                             },
                             1e-6, any}};
  for (const Method& method : methods) {
    check<uint8_t>(method, plain, 1, ozriResizeAntialiasing_8u_C1R);
    check<uint8_t>(method, plain, 3, ozriResizeAntialiasing_8u_C3R);
    check<uint8_t>(method, plain, 4, ozriResizeAntialiasing_8u_C4R);
    check<uint16_t>(method, plain, 1, ozriResizeAntialiasing_16u_C1R);
    check<uint16_t>(method, plain, 3, ozriResizeAntialiasing_16u_C3R);
    check<uint16_t>(method, plain, 4, ozriResizeAntialiasing_16u_C4R);
    check<int16_t>(method, plain, 1, ozriResizeAntialiasing_16s_C1R);
    check<int16_t>(method, plain, 3, ozriResizeAntialiasing_16s_C3R);
    check<int16_t>(method, plain, 4, ozriResizeAntialiasing_16s_C4R);
    check<float>(method, plain, 1, ozriResizeAntialiasing_32f_C1R);
    check<float>(method, plain, 3, ozriResizeAntialiasing_32f_C3R);
    check<float>(method, plain, 4, ozriResizeAntialiasing_32f_C4R);
  }
  // Two lobes go through the _L functions, with `wide` for the matching queries. The type given to
  // init is 8u, yet the float function below works with the same kind of specification.
  const Method twoLobes{"Lanczos, two lobes",
                        InterpolationLanczos,
                        2,
                        lanczos<2>,
                        [](RoiSize src, RoiSize dst, void* spec, void* buffer) {
                          return ozriResizeAntialiasingLanczosInit_L(src, dst, DataType8u, 2, spec, buffer);
                        },
                        1e-6,
                        any};
  check<uint8_t>(twoLobes, wide, 1, ozriResizeAntialiasing_8u_C1R_L);
  check<float>(twoLobes, wide, 4, ozriResizeAntialiasing_32f_C4R_L);
}

// However many pixels become one, and however the caller has results rounded.
TEST(ResizeAntialiasing, LeavesFlatImagesFlat) {
  // Extreme ratios: 20000 to 2 with two lobes takes 40000 taps by the rule of Axis, so each weight
  // is tiny and small errors in them could add up.
  for (auto [method, srcSize, dstSize] :
       {std::tuple<Interpolation, RoiSize, RoiSize>{InterpolationLanczos, {65, 47}, {23, 31}},
        {InterpolationLanczos, {20000, 4}, {2, 2}},
        {InterpolationLanczos, {4, 20000}, {2, 2}},
        {InterpolationLinear, {3454, 3454}, {4, 4}},
        {InterpolationLinear, {1846, 11}, {37, 11}}}) {
    int32_t specSize, initSize, bytes;
    ASSERT_EQ(ozriResizeGetSize_16u(srcSize, dstSize, method, 1, &specSize, &initSize), StatusOk);
    const GuardedBlock spec(specSize), init(initSize);
    ASSERT_EQ(method == InterpolationLinear
                  ? ozriResizeAntialiasingLinearInit(srcSize, dstSize, spec.data(), init.data())
                  : ozriResizeAntialiasingLanczosInit(srcSize, dstSize, 2, spec.data(), init.data()),
              StatusOk);
    ASSERT_EQ(ozriResizeGetBufferSize_16u(spec.data(), dstSize, 1, &bytes), StatusOk);
    const GuardedBlock buffer(bytes);
    GuardedImage<uint16_t> src(srcSize.width, srcSize.height), dst(dstSize.width, dstSize.height);
    // With the largest value, a sum of weights slightly below one shows as 65534 wherever results
    // are truncated, which is the case at replicated edges.
    src.fill([] { return uint16_t(65535); });
    // The counter isn't read; it repeats the same call, so that roundingAnyhow gets several turns
    // with one specification and buffer.
    for (int mode = 0; mode < 4; ++mode) {
      ASSERT_EQ(roundingAnyhow([&] {
                  return ozriResizeAntialiasing_16u_C1R(IMAGE(src), IMAGE(dst), {0, 0}, dstSize, BorderReplicate,
                                                        nullptr, spec.data(), buffer.data());
                }),
                StatusOk);
      for (int y = 0; y < dstSize.height; ++y)
        for (int x = 0; x < dstSize.width; ++x)
          ASSERT_EQ(dst.get(x, y), 65535) << srcSize.width << ": " << x << ", " << y;
    }
  }
}

// As above, each call but the last of a series has two things wrong. For init the order is null
// pointer, empty size, negative size, number of lobes, data type, and last a size that is too
// large.
TEST(ResizeAntialiasing, ChecksArguments) {
  GuardedBlock spec(8192), other(8192), buffer(8192);
  void *s = spec.data(), *b = buffer.data();
  const RoiSize one{1, 1}, four{4, 4}, huge{1 << 25, 4}, none{0, -1}, negative{-3, 4};
  EXPECT_EQ(ozriResizeAntialiasingLinearInit(none, four, s, nullptr), StatusNullPointer);
  // A side of 0 outweighs the -1 beside it: there is nothing to do, which is a warning and not a
  // size error.
  EXPECT_EQ(ozriResizeAntialiasingLinearInit(one, none, s, b), StatusWarnNoOperation);
  EXPECT_EQ(ozriResizeAntialiasingLanczosInit(negative, four, 4, s, b), StatusSizeError);
  EXPECT_EQ(ozriResizeAntialiasingLanczosInit_L(huge, four, DataType64f, 4, s, b), StatusNotSupported);
  EXPECT_EQ(ozriResizeAntialiasingLanczosInit_L(huge, four, DataType64f, 3, s, b), StatusDataTypeError);
  EXPECT_EQ(ozriResizeAntialiasingCubicInit_L(huge, four, DataType8u, 0, 0, s, b), StatusSizeOverflow);

  // Specifications of every filter, but none without antialiasing.
  float src[16] = {}, dst[16];
  // The parameter `spec` hides the block of that name, so each call says which specification it
  // uses; the images and the buffer are shared.
  const auto resize = [&](int step, Point at, const GuardedBlock& spec) {
    return ozriResizeAntialiasing_32f_C1R(src, step, dst, 16, at, four, BorderReplicate, nullptr, spec.data(), b);
  };
  ASSERT_EQ(ozriResizeAntialiasingLanczosInit(four, four, 3, s, b), StatusOk);
  ASSERT_EQ(ozriResizeCubicInit_32f(four, four, 0, 0, other.data(), b), StatusOk);
  EXPECT_EQ(resize(16, {0, 0}, spec), StatusOk);
  // A step of 6 bytes is no whole number of floats, and it is reported before the offset 4, which
  // lies outside a width of 4.
  EXPECT_EQ(resize(6, {4, 0}, spec), StatusStepError);
  // The offset is checked before the kind of specification; only with a valid offset does the
  // missing antialiasing come to light.
  EXPECT_EQ(resize(16, {4, 0}, other), StatusOffsetOutOfRange);
  EXPECT_EQ(resize(16, {0, 0}, other), StatusNotSupported);
  // Even one whose weights no function for floats takes.
  ASSERT_EQ(ozriResizeCubicInit_8u_L(four, four, 0, 0, HintFast, other.data(), b), StatusOk);
  EXPECT_EQ(ozriResizeAntialiasing_32f_C1R_L(src, 16, dst, 16, {0, 0}, four, BorderReplicate, nullptr, other.data(), b),
            StatusNotSupported);
}

}  // namespace
