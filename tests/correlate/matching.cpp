// Templates matched against plain sums, with buffers of exactly the reported size, and where digits are scarce.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "ozri.h"
#include "tests/rig/guarded.h"
#include "tests/rig/rounding.h"
#include "tests/rig/stack.h"
#include "tests/rig/trapping.h"

namespace {

// The common signature that compare() calls. Functions with a scale factor have one parameter more
// and reach it through scaled().
template <class T, class To>
using Function = Status (*)(const T*, int32_t, RoiSize, const T*, int32_t, RoiSize, To*, int32_t, int32_t, void*);
using SizeOf = Status (*)(RoiSize, RoiSize, int32_t, int32_t*);

// What the template and the window beneath it add up to at one position. count has no initial
// value and must be set before a rule reads it.
struct Sums {
  double product = 0, image = 0, images = 0, tpl = 0, tpls = 0, count;
};

// Any norm other than the first two is taken as the coefficient.
double crossCorrelation(const Sums& s, int norm) {
  if (norm == AlgNormNone) return s.product;
  if (norm == AlgNormStandard) return s.images == 0 ? 0 : s.product / std::sqrt(s.images * s.tpls);
  // Sums of squared deviations from the mean: 1, 2, 3, 5 give 39 - 11 * 11 / 4 = 8.75. compare()
  // uses whole numbers, so a window that isn't flat yields at least 1 / count, or 1/660 for its
  // largest template, far above the limit of 1e-9 that stands for flat.
  const double image = s.images - s.image * s.image / s.count, tpl = s.tpls - s.tpl * s.tpl / s.count;
  return image < 1e-9 || tpl < 1e-9 ? 0 : (s.product - s.image * s.tpl / s.count) / std::sqrt(image * tpl);
}
// The three sums together are the sum of (i - t)^2. Over a black window the norm would divide by
// 0, and the distance is multiplied by 2^23 instead.
double squaredDistance(const Sums& s, int norm) {
  const double distance = s.images - 2 * s.product + s.tpls;
  if (norm == AlgNormNone) return distance;
  return s.images == 0 ? distance * 0x1p23 : distance / std::sqrt(s.images * s.tpls);
}

// Sizes for one tile and for several; templates as large as the image, and small ones at which spectra aren't worth it.
constexpr struct Sizes {
  // The order matters, as loops unpack these as [size, tplSize]. A template may not exceed its
  // image, or the valid shape, image - template + 1, would have no pixels; 9x7 in 9x7 leaves one.
  RoiSize image, tpl;
} sizes[] = {{{20, 20}, {5, 5}},   {{100, 37}, {10, 9}}, {{150, 8}, {3, 8}}, {{9, 7}, {9, 7}},   {{40, 30}, {1, 1}},
             {{70, 70}, {33, 20}}, {{1, 1}, {1, 1}},     {{5, 80}, {4, 2}},  {{400, 6}, {70, 3}}};

// Runs one function over all sizes, shapes and norms and recomputes each result from its window by
// the rule. scale is used for 8-bit results alone and must be 2 to the power of minus the scale
// factor. The loop over norms counts on their constants being multiples of 0x100, starting at 0.
template <class T, class To>
void compare(Function<T, To> match, SizeOf sizeOf, double (*rule)(const Sums&, int), int32_t highestNorm,
             double scale) {
  for (const auto& [size, tplSize] : sizes)
    for (int32_t shape : {AlgShapeFull, AlgShapeValid, AlgShapeSame})
      for (int32_t norm = 0; norm <= highestNorm; norm += 0x100)
        for (int32_t road : {AlgAuto, AlgFft}) {
          if (road == AlgFft && norm != AlgNormCoefficient) continue;  // there is no other road
          const int32_t algType = shape | norm | road;
          GuardedImage<T> src(size.width, size.height, 1, 1), tpl(tplSize.width, tplSize.height, 1, 1);
          // Seeded by the width, so a failure repeats. The lambda holds the generator by
          // reference, so the template continues the sequence instead of repeating the first
          // pixels of the image. Values stay below 200 and fit each pixel type.
          std::mt19937 random(size.width);
          auto values = [&] { return static_cast<T>(random() % 200); };
          src.fill(values), tpl.fill(values);
          // For 100 columns and a template of 10, the full shape has 109 columns, the same shape
          // 100 and the valid one 91.
          const int width = shape == AlgShapeFull   ? size.width + tplSize.width - 1
                            : shape == AlgShapeSame ? size.width
                                                    : size.width - tplSize.width + 1;
          const int height = shape == AlgShapeFull   ? size.height + tplSize.height - 1
                             : shape == AlgShapeSame ? size.height
                                                     : size.height - tplSize.height + 1;
          // The template column that lies on image column x for result x. In the full shape it is
          // the last, so result 0 has just that column on the image.
          const int ax = shape == AlgShapeFull ? tplSize.width - 1 : shape == AlgShapeSame ? tplSize.width / 2 : 0;
          const int ay = shape == AlgShapeFull ? tplSize.height - 1 : shape == AlgShapeSame ? tplSize.height / 2 : 0;
          GuardedImage<To> dst(width, height, 1, 1);
          int32_t bytes = 0;
          // Asked anew for each algType, as shape, norm and road may change the need.
          ASSERT_EQ(sizeOf(size, tplSize, algType, &bytes), StatusOk);
          GuardedBlock buffer(bytes);
          const Status status = roundingAnyhow(
              [&] { return match(IMAGE(src), size, IMAGE(tpl), tplSize, IMAGE(dst), algType, buffer.data()); });
          ASSERT_EQ(status, StatusOk);

          // Products come by way of spectra, whose errors go by the largest of them.
          const double largest = 40000. * tplSize.width * tplSize.height;
          for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) {
              Sums s;
              s.count = tplSize.width * tplSize.height;
              for (int v = 0; v < tplSize.height; ++v)
                for (int u = 0; u < tplSize.width; ++u) {
                  const int column = x + u - ax, row = y + v - ay;
                  // Pixels outside the image count as 0, but the template's pixels there still
                  // enter its sums, and count stays the full area. Normalization thus never
                  // shrinks to the overlap.
                  const bool inside = column >= 0 && column < size.width && row >= 0 && row < size.height;
                  const double t = tpl.get(u, v), i = inside ? src.get(column, row) : 0;
                  s.product += t * i, s.image += i, s.images += i * i, s.tpl += t, s.tpls += t * t;
                }
              const double want = rule(s, norm), got = dst.get(x, y);
              // Plain sums of a 10x9 template get 40000 * 90 * 1e-6 = 3.6. Normalized results get
              // 1e-3, but dark windows divide by little and get more, with a relative part for the
              // huge distances over black ones.
              const double error = (norm == AlgNormNone ? largest * 1e-6 : s.images < 1000 ? want * 1e-3 + 0.05 : 1e-3);
              // Bytes hold the scaled result cut off to 0 to 255, so a negative coefficient
              // becomes 0. The extra 1 allows for rounding either way.
              if (sizeof(To) == 1)
                ASSERT_NEAR(got, std::clamp(want * scale, 0., 255.), 1 + error * scale)
                    << x << ' ' << y << ' ' << std::hex << algType << ' ' << std::dec << size.width << ' '
                    << tplSize.width;
              else
                ASSERT_NEAR(got, want, error) << x << ' ' << y << ' ' << std::hex << algType << ' ' << std::dec
                                              << size.width << ' ' << tplSize.width;
            }
        }
}

// Fixes the scale factor at compile time, which leaves a plain function that fits the pointer
// type; a lambda with captures would not convert to it.
template <auto function, int scaleFactor>
Status scaled(const uint8_t* src, int32_t srcStep, RoiSize size, const uint8_t* tpl, int32_t tplStep, RoiSize tplSize,
              uint8_t* dst, int32_t dstStep, int32_t algType, void* buffer) {
  return function(src, srcStep, size, tpl, tplStep, tplSize, dst, dstStep, scaleFactor, algType, buffer);
}

TEST(Matching, CrossCorrelation) {
  const SizeOf sizeOf = ozriCrossCorrNormGetBufferSize;
  constexpr auto all = AlgNormCoefficient;
  compare<float, float>(ozriCrossCorrNorm_32f_C1R, sizeOf, crossCorrelation, all, 1);
  compare<uint16_t, float>(ozriCrossCorrNorm_16u32f_C1R, sizeOf, crossCorrelation, all, 1);
  compare<uint8_t, float>(ozriCrossCorrNorm_8u32f_C1R, sizeOf, crossCorrelation, all, 1);
  // A factor of -7 multiplies by 2^7 = 128, which spreads coefficients from 0 to 1 over enough
  // bytes to compare. The two numbers must change together.
  compare<uint8_t, uint8_t>(scaled<ozriCrossCorrNorm_8u_C1RSfs, -7>, sizeOf, crossCorrelation, all, 128);
}

TEST(Matching, SquaredDistance) {
  const SizeOf sizeOf = ozriSqrDistanceNormGetBufferSize;
  // The coefficient is no norm for distances; ArgumentChecks expects it to be refused.
  constexpr auto all = AlgNormStandard;
  compare<float, float>(ozriSqrDistanceNorm_32f_C1R, sizeOf, squaredDistance, all, 1);
  compare<uint16_t, float>(ozriSqrDistanceNorm_16u32f_C1R, sizeOf, squaredDistance, all, 1);
  compare<uint8_t, float>(ozriSqrDistanceNorm_8u32f_C1R, sizeOf, squaredDistance, all, 1);
  compare<uint8_t, uint8_t>(scaled<ozriSqrDistanceNorm_8u_C1RSfs, -5>, sizeOf, squaredDistance, all, 32);
}

TEST(Matching, WorkedValues) {
  // Nine windows can't fit here: 4x3 and 2x2 leave 3x2 results, the six of dst. The pattern lies
  // in the upper right corner of the image, hence at dst[2].
  constexpr RoiSize size = {4, 3}, tplSize = {2, 2};
  const uint8_t image[] = {9, 9, 1, 2, 9, 9, 3, 5, 9, 9, 9, 9}, pattern[] = {1, 2, 3, 5}, flat[] = {7, 7, 7, 7};
  int32_t bytes;
  // One buffer, sized without naming a road, serves both roads and the smaller match at the end of
  // the loop.
  ozriCrossCorrNormGetBufferSize(size, tplSize, AlgShapeValid | AlgNormCoefficient, &bytes);
  GuardedBlock buffer(bytes);
  uint8_t dst[6];
  for (int32_t road : {AlgDirect, AlgFft}) {
    auto match = [&](const uint8_t* tpl, int scaleFactor, int32_t norm) {
      ozriCrossCorrNorm_8u_C1RSfs(image, 4, size, tpl, 2, tplSize, dst, 3, scaleFactor, AlgShapeValid | norm | road,
                                  buffer.data());
    };
    // The window of nines has 324 - 36 * 36 / 4 = 0 deviation, so its coefficient must come out as
    // 0 without a division by 0.
    trapping([&] {
      match(pattern, -7, AlgNormCoefficient);
      return 0;
    });
    EXPECT_EQ(dst[0], 0) << "a flat place";
    EXPECT_EQ(dst[2], 128) << "the place where it comes from";
    // Four sevens have no deviation either: 196 - 28 * 28 / 4 = 0. This time it is the template,
    // so all six results are 0.
    match(flat, -7, AlgNormCoefficient);
    for (int v : dst) EXPECT_EQ(v, 0) << "a flat template";
    match(pattern, 0, AlgNormNone);
    // 9 * (1 + 2 + 3 + 5) = 99, with room for the error of the spectra.
    EXPECT_NEAR(dst[0], 99, 1);
    const uint8_t pixel = 99, one = 1;
    ozriCrossCorrNorm_8u_C1RSfs(&pixel, 1, {1, 1}, &one, 1, {1, 1}, dst, 1, 1, AlgShapeValid | road, buffer.data());
    EXPECT_EQ(dst[0], 50) << "99 / 2, to the even neighbour";
  }
}

// Where little is left of the digits of brightness, and where sums or products leave the range of floats.
TEST(Matching, HardToTell) {
  // Rows are packed without gaps, and want sets the number of results. The tolerance is 0.005 plus
  // half a percent, so 0.165 for a wanted 32.
  auto check = [](auto match, SizeOf sizeOf, RoiSize size, auto image, RoiSize tplSize, auto tpl, int32_t algType,
                  std::vector<double> want) {
    int32_t bytes;
    ASSERT_EQ(sizeOf(size, tplSize, algType, &bytes), StatusOk);
    GuardedBlock buffer(bytes);
    std::vector<float> dst(want.size());
    const int element = sizeof image[0], width = size.width - tplSize.width + 1;
    ASSERT_EQ(match(image.data(), size.width * element, size, tpl.data(), tplSize.width * element, tplSize, dst.data(),
                    4 * width, algType, buffer.data()),
              StatusOk);
    for (size_t i = 0; i < want.size(); ++i)
      EXPECT_NEAR(dst[i], want[i], 5e-3 + 5e-3 * std::abs(want[i])) << size.width << "x" << size.height << " " << i;
  };
  const SizeOf correlation = ozriCrossCorrNormGetBufferSize, distance = ozriSqrDistanceNormGetBufferSize;
  constexpr int32_t coefficient = AlgShapeValid | AlgNormCoefficient, standard = AlgShapeValid | AlgNormStandard;
  using Words = std::vector<uint16_t>;
  using Bytes = std::vector<uint8_t>;
  using Floats = std::vector<float>;

  // Less 60000 these are 0, 1, 4, 1, 0. The template's squared deviations add up to 8.67, while
  // its sum of squares is about 1.08e10, where neighbouring floats are 1024 apart. The second
  // window, 1, 4, 1, gives -2 / sqrt(8.67 * 6) = -0.2774.
  const Words bright = {60000, 60001, 60004, 60001, 60000};
  check(ozriCrossCorrNorm_16u32f_C1R, correlation, {5, 1}, bright, {3, 1}, Words(bright.begin(), bright.begin() + 3),
        coefficient, {1, -0.2774, -0.8462});
  // Differences of the windows from 0, 1, 4: first none, then 1 + 9 + 9 = 19, then 16 + 0 + 16 =
  // 32.
  check(ozriSqrDistanceNorm_16u32f_C1R, distance, {5, 1}, bright, {3, 1}, Words(bright.begin(), bright.begin() + 3),
        AlgShapeValid, {0, 19, 32});
  // The zeros around the image are no contrast of its own.
  const Floats faint = {60000, 60000.015625f, 60000.0625f, 60000.015625f, 60000};
  // At the ends one pixel of the window is a 0 from outside, so the window looks like 0, 1, 1 or
  // 1, 1, 0 and gives 0.6934 or -0.9707. The three between have the same values as the whole
  // numbers above, since the contrast is merely 64 times smaller.
  check(ozriCrossCorrNorm_32f_C1R, correlation, {5, 1}, faint, {3, 1}, Floats(faint.begin(), faint.begin() + 3),
        AlgShapeSame | AlgNormCoefficient, {0.6934, 1, -0.2774, -0.8462, -0.9707});

  // A template with contrast on an image without any: the small errors of the spectra must not be
  // blown up by dividing by almost nothing.
  Bytes spot(49, 10);
  spot[24] = 20;
  for (int32_t road : {AlgDirect, AlgFft})
    check(ozriCrossCorrNorm_8u32f_C1R, correlation, {7, 7}, Bytes(49, 250), {7, 7}, spot, coefficient | road, {0});

  // The first square is about 4.3e9, the second 0.01, so a running single-precision sum that adds
  // and later subtracts the first loses the second. Yet the window 0.1, 0 must still give 0.1 /
  // sqrt(0.01 * 2) = 0.7071, and the black ones exactly 0 up to the tolerance.
  const Floats belowBright = {65535.996f, 0.1f, 0, 0, 0, 0};
  check(ozriCrossCorrNorm_32f_C1R, correlation, {1, 6}, belowBright, {1, 2}, Floats{1, 1}, standard,
        {0.7071, 0.7071, 0, 0, 0});
  // With a template of zeros the distance is the window's own sum of squares, r * r. The wanted r
  // * 2^23 is that divided by r * 2^-23.
  check(ozriSqrDistanceNorm_32f_C1R, distance, {1, 6}, belowBright, {1, 2}, Floats{0, 0}, standard,
        {0x1p23 * 65535.996, 0x1p23 * 0.1, 0, 0, 0});

  // For 1e10 the sums of squares, 1.4e21, fit a float, but the product of two of them, about 2e42,
  // does not. The image is its own template, so the coefficient is 1.
  for (float unit : {1e10f, 1e18f})
    for (int32_t road : {AlgDirect, AlgFft})
      check(ozriCrossCorrNorm_32f_C1R, correlation, {3, 1}, Floats{unit, 3 * unit, 2 * unit}, {3, 1},
            Floats{unit, 3 * unit, 2 * unit}, coefficient | road, {1});

  const uint8_t pattern[] = {1, 2, 3, 5};
  int32_t bytes;
  ozriCrossCorrNormGetBufferSize({2, 2}, {2, 2}, coefficient, &bytes);
  GuardedBlock buffer(bytes);
  // A coefficient of 1 times 2^7 is 128; times 2^80 or 2^200 it must stop at 255, though 2^200 is
  // itself beyond the range of floats. The initial 1 shows up a result that was never written.
  for (int scaleFactor : {-7, -80, -200}) {
    uint8_t result = 1;
    ozriCrossCorrNorm_8u_C1RSfs(pattern, 2, {2, 2}, pattern, 2, {2, 2}, &result, 1, scaleFactor, coefficient | AlgFft,
                                buffer.data());
    EXPECT_EQ(result, scaleFactor == -7 ? 128 : 255);
  }
}

// Where there is but one result, the tables of such a tile leave no room for sums beside them.
TEST(Matching, VeryWideTemplate) {
  constexpr RoiSize tplSize = {524288, 1};
  // Twenty places to spare give 21 results, none gives a single one.
  for (int place : {20, 0}) {
    const RoiSize size = {tplSize.width + place, 1};
    GuardedImage<uint8_t> src(size.width, 1);
    Values<uint8_t> values(3);
    src.fill(values);
    GuardedImage<float> dst(place + 1, 1);
    constexpr int32_t algType = AlgShapeValid | AlgNormCoefficient | AlgFft;
    int32_t bytes;
    ASSERT_EQ(ozriCrossCorrNormGetBufferSize(size, tplSize, algType, &bytes), StatusOk);
    GuardedBlock buffer(bytes);
    // The template is the image itself from pixel place on, so the coefficient is 1 there.
    // Elsewhere unrelated pixels would give about 1 / sqrt(524288) = 0.0014, well within 0.02.
    EXPECT_EQ(ozriCrossCorrNorm_8u32f_C1R(IMAGE(src), size, src.data() + place, src.step, tplSize, IMAGE(dst), algType,
                                          buffer.data()),
              StatusOk);
    for (int x = 0; x < dst.width; ++x) EXPECT_NEAR(dst.get(x, 0), x == place, 0.02);
  }
}

#ifndef __SANITIZE_ADDRESS__
// Left out under the address sanitizer, which enlarges stack frames and would spoil the
// measurement.
TEST(Matching, TakesLittleStack) {
  for (const auto& [size, tplSize] : {Sizes{{853, 13}, {11, 1}}, {{119, 252}, {7, 1}}, {{1583, 172}, {652, 125}}}) {
    GuardedImage<uint16_t> src(size.width, size.height), tpl(tplSize.width, tplSize.height);
    GuardedImage<float> dst(size.width, size.height);
    src.fill(Values<uint16_t>(1)), tpl.fill(Values<uint16_t>(2));
    constexpr int32_t algType = AlgShapeSame | AlgNormStandard;
    int32_t bytes;
    ASSERT_EQ(ozriCrossCorrNormGetBufferSize(size, tplSize, algType, &bytes), StatusOk);
    const GuardedBlock buffer(bytes);
    // Structured bindings can't be captured by reference before C++20, hence the copies by name.
    // The limit is 100 KiB for images of very different shapes.
    EXPECT_LT(stackOf([&, size = size, tplSize = tplSize] {
                return ozriCrossCorrNorm_16u32f_C1R(IMAGE(src), size, IMAGE(tpl), tplSize, IMAGE(dst), algType,
                                                    buffer.data());
              }),
              100u << 10)
        << size.width;
  }
}
#endif

TEST(Matching, ReportedSizes) {
  const struct {
    RoiSize size, tpl;
    int32_t algType;
    // A tile has 2^orderX by 2^orderY cells and yields stepX by stepY results. The steps are
    // 2^order - template + 1, as 64 - 10 + 1 = 55, except in the third case, where they are the 24
    // of the whole result, 20 + 5 - 1.
    int orderX, orderY, stepX, stepY;
  } cases[] = {
      {{100, 100}, {10, 10}, AlgShapeValid, 6, 6, 55, 55}, {{200, 100}, {40, 10}, AlgShapeValid, 7, 6, 89, 55},
      {{20, 20}, {5, 5}, AlgShapeFull, 5, 5, 24, 24},      {{100, 100}, {5, 5}, AlgShapeSame, 5, 5, 28, 28},
      {{1, 5}, {1, 1}, AlgShapeValid, 1, 2, 2, 4},         {{5, 3}, {5, 3}, AlgShapeValid, 4, 3, 12, 6},
  };
  for (const auto& c : cases) {
    int32_t spec, init, work, size = 0;
    ozriFFTGetSize_R_32f(c.orderX, c.orderY, FftNormInvByN, HintNone, &spec, &init, &work);
    // Both parts are rounded up to multiples of 64 bytes: 55 * 55 floats take 12100 bytes and so
    // 12160. The tiles are two planes of 2^(orderX + orderY) floats.
    const int norms = (4 * c.stepX * c.stepY + 63) & -64, tiles = 2 * (((4 << (c.orderX + c.orderY)) + 63) & -64);
    EXPECT_EQ(ozriCrossCorrNormGetBufferSize(c.size, c.tpl, c.algType | AlgNormStandard, &size), StatusOk);
    // The transform's work memory and the 8 bytes per column of a step share one place, so the
    // larger counts.
    EXPECT_EQ(size, spec + init + std::max(work, 8 * c.stepX) + norms + tiles + 64) << c.size.width;
  }
  int32_t size = -1;
  EXPECT_EQ(ozriSqrDistanceNormGetBufferSize({60000, 60000}, {20000, 20000}, AlgShapeValid, &size), StatusSizeOverflow);
  // On overflow the size is set to 0, not left at -1; the size functions for deconvolution leave
  // theirs alone.
  EXPECT_EQ(size, 0);
}

TEST(Matching, ArgumentChecks) {
  const float image[4] = {};
  float dst[4];
  uint8_t buffer[1];
  constexpr RoiSize size = {2, 2}, larger = {3, 1}, none = {0, 1};
  // The coefficient is unknown to distances, so the first calls are wrong in several ways. Mending
  // one argument at a time shows the order of the checks: image pointer, sizes, steps, buffer and
  // last the algType.
  auto status = [&](const float* src, int srcStep, RoiSize tplSize, int32_t algType, void* buffer) {
    return ozriSqrDistanceNorm_32f_C1R(src, srcStep, size, image, 8, tplSize, dst, 8, algType, buffer);
  };
  constexpr int32_t coefficient = AlgNormCoefficient;
  EXPECT_EQ(status(nullptr, 0, none, coefficient, nullptr), StatusNullPointer);
  EXPECT_EQ(status(image, 0, none, coefficient, nullptr), StatusSizeError);
  // A template of 3x1 has fewer pixels than the 2x2 image but is wider, and that alone is refused.
  EXPECT_EQ(status(image, 0, larger, coefficient, nullptr), StatusSizeError);
  EXPECT_EQ(status(image, 0, size, coefficient, nullptr), StatusStepError);
  EXPECT_EQ(status(image, 8, size, coefficient, nullptr), StatusNullPointer);
  // One byte of buffer will do, as these calls are expected to fail on their algType.
  for (int32_t unknown : {coefficient, 3, 0x30000})
    EXPECT_EQ(status(image, 8, size, unknown, buffer), StatusAlgTypeError);
}

}  // namespace
