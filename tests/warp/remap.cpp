// Remaps against a plain rule, in double: every method, type and layout, with points inside, at the ends, around and
// nowhere.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <random>
#include <vector>

#include "ozri.h"
#include "tests/rig/elements.h"
#include "tests/rig/filters.h"
#include "tests/rig/guarded.h"
#include "tests/rig/trapping.h"

namespace {

using Weigh = double (*)(double distance);

double linear(double d) { return std::max(0.0, 1 - std::abs(d)); }

// Along one axis of an image: which pixels count, and how much.
struct Taps {
  // Index of the pixel that weights[0] belongs to. It may lie outside the image, so a reader has
  // to clamp first + i, which repeats the border pixels.
  int first;
  std::vector<double> weights;

  Taps(Interpolation method, double at, int size) {
    const int whole = static_cast<int>(std::floor(at));
    if (method == InterpolationNearest) {
      // The half is added in double. On the eighths that check() uses, a sum in float would give
      // the same pixel.
      first = static_cast<int>(std::floor(at + 0.5));
      weights = {1};
    } else if (method == InterpolationCubic) {
      // The four pixels are moved inward at the ends instead of being repeated, so size must be at
      // least 4. At 0.5 they are pixels 0 to 3, not -1 to 2.
      first = std::clamp(whole - 1, 0, size - 4);
      for (int i = 0; i < 4; ++i) {
        // Lagrange's formula gives the cubic through four pixels. Its weights add up to 1 by
        // themselves, and on a whole position that pixel gets 1 and the others 0.
        double w = 1;
        for (int j = 0; j < 4; ++j)
          if (j != i) w *= (at - first - j) / (i - j);
        weights.push_back(w);
      }
    } else {
      const int reach = method == InterpolationLinear ? 1 : method == InterpolationLanczos ? 3 : 2;
      const Weigh weigh = reach == 1 ? linear : reach == 2 ? catmullRom : lanczos<3>;
      // At 4.25 a reach of 1 takes pixels 4 and 5 with weights 0.75 and 0.25, and a reach of 3
      // takes pixels 2 to 7.
      first = whole - reach + 1;
      double sum = 0;
      for (int i = 0; i < 2 * reach; ++i) weights.push_back(weigh(at - first - i));
      for (double w : weights) sum += w;
      // Lanczos weights do not quite add up to 1, so without this division an even area would
      // change its level.
      for (double& w : weights) w /= sum;
    }
  }
};

// Coordinates are floats for every pixel type but double.
template <class T> using MapType = std::conditional_t<std::is_same_v<T, double>, double, float>;

template <class T>
using Remap = OzriStatus (*)(const T*, RoiSize, int32_t, Rect, const MapType<T>*, int32_t, const MapType<T>*, int32_t,
                             T*, int32_t, RoiSize, Interpolation);

// Remaps one image and compares each channel with the plain rule. Only the first `written` of the
// channels may change. A failed assertion leaves this function alone, not its callers.
template <class T> void check(Remap<T> remap, int channels, int written, Interpolation method, bool smooth, int width) {
  using N = MapType<T>;
  constexpr int height = 11, columns = 150, rows = 5;
  const Rect roi{1, 1, width - 2, height};  // ends before the image on one side, and goes beyond it on another
  // The last column and row that count as inside: the region cut to the image. At a width of 14
  // they are 12 and 10.
  const int x1 = width - 2, y1 = height - 1;
  GuardedImage<T> src(width, height, channels, 3), dst(columns, rows, channels, 5), old(columns, rows, channels, 5);
  src.fill(Summable<T>(3));
  old.fill(Values<T>(4));
  dst.restore(old.bytes());
  GuardedImage<N> mapX(columns, rows, 1, 2), mapY(columns, rows, 1, 6);
  std::mt19937 random(5);
  // Long runs inside, on a grid of eighths, and then all kinds.
  const auto point = [&](int last, int i) {
    // With last = 12 this gives 8 to 96 eighths, so 1 to 12, both ends included.
    if (i < 100) return static_cast<N>((random() % (8 * last - 7) + 8) / 8.0);
    // Both maps get the column as i, so x and y are NaN at the same pixels: columns 102, 119 and
    // 136.
    if (i % 17 == 0) return std::numeric_limits<N>::quiet_NaN();
    // From 2 before the image to almost 3 past last, which covers the inside, the smooth edge and
    // points too far out for it.
    return static_cast<N>((random() % (8 * (last + 5))) / 8.0 - 2);
  };
  for (int y = 0; y < rows; ++y)
    for (int x = 0; x < columns; ++x) {
      mapX.set(x, y, 0, point(x1, x));
      mapY.set(x, y, 0, point(y1, x));
    }
  const Interpolation how = smooth ? method | InterpolationSmoothEdge : method;
  const Status status = trapping([&] {
    // However often this body runs, it starts from the old pixels, which the smooth edge blends
    // with.
    dst.restore(old.bytes());
    return remap(src.data(), {width, height}, src.step, roi, IMAGE(mapX), IMAGE(mapY), IMAGE(dst), {columns, rows},
                 how);
  });
  ASSERT_EQ(status, StatusOk);

  const double range = std::is_floating_point_v<T> ? 500.0 : static_cast<double>(std::numeric_limits<T>::max());
  const double noise = range * (method == InterpolationLanczos && sizeof(T) < 8 ? 3e-4 : sizeof(T) == 8 ? 1e-12 : 2e-6);
  for (int y = 0; y < rows; ++y)
    for (int x = 0; x < columns; ++x)
      for (int c = 0; c < channels; ++c) {
        const double px = mapX.get(x, y), py = mapY.get(x, y), was = old.get(x, y, c);
        // The old value stays wanted for NaN, for a channel that isn't written and for points
        // outside that no smooth edge reaches.
        double wanted = was;
        const double beyondX = std::max({roi.x - px, px - x1, 0.0}), beyondY = std::max({roi.y - py, py - y1, 0.0});
        if (c < written && !std::isnan(px) && !std::isnan(py)) {
          if (beyondX == 0 && beyondY == 0) {
            // Taps get the size of the image, not of the region: pixels outside the region still
            // count for points inside it.
            const Taps across(method, px, width), down(method, py, height);
            wanted = 0;
            for (size_t j = 0; j < down.weights.size(); ++j)
              for (size_t i = 0; i < across.weights.size(); ++i)
                wanted += across.weights[i] * down.weights[j] *
                          src.get(std::clamp(across.first + static_cast<int>(i), 0, width - 1),
                                  std::clamp(down.first + static_cast<int>(j), 0, height - 1), c);
          } else if (smooth && beyondX <= 1 && beyondY <= 1) {
            const double edge = src.get(std::clamp(static_cast<int>(px), roi.x, x1),
                                        std::clamp(static_cast<int>(std::max(py, 0.0)), roi.y, y1), c);
            // The edge pixel fades out over one pixel in each direction. At 0.25 beyond in x and
            // 0.5 in y it counts 0.75 * 0.5 = 0.375, and the old value 0.625.
            wanted = edge + (was - edge) * (1 - (1 - beyondX) * (1 - beyondY));
          }
        }
        const double got = dst.get(x, y, c);
        double low = wanted - noise, high = wanted + noise;
        if constexpr (std::is_integral_v<T>) {
          const bool down = sizeof(T) == 1 && method == InterpolationLinear && !smooth;  // these round down
          const double coarse = sizeof(T) == 1 && method == InterpolationCubic && !smooth ? 0.3 : 0;
          // For bytes and plain linear, a wanted 127.5 accepts only 127, while a wanted 100
          // accepts 99 too. Elsewhere the result may be half a unit off, or 0.8 for cubic bytes.
          low = limited<T>(low) - (down ? 1.02 : 0.5 + coarse);
          high = limited<T>(high) + (down ? 0 : 0.5 + coarse);
        }
        // A NaN result fails here, as both comparisons are then false.
        ASSERT_TRUE(got >= low && got <= high)
            << "method " << method << (smooth ? " smooth" : "") << ": pixel " << x << ", " << y << ", " << c << " from "
            << px << ", " << py << " is " << got << " in place of " << wanted;
      }
}

// Stops at the first failure in the current test, so later layouts of that test are skipped as
// well.
template <class T> void checkMethods(Remap<T> remap, int channels, int written, int width = 14) {
  for (Interpolation method :
       {InterpolationNearest, InterpolationLinear, InterpolationCubic, InterpolationCubicBC, InterpolationLanczos})
    for (bool smooth : {false, true})
      if (!testing::Test::HasFailure()) check<T>(remap, channels, written, method, smooth, width);
}

}  // namespace

#define FORM(T, function, channels, written)      \
  {                                               \
    SCOPED_TRACE(#function);                      \
    checkMethods<T>(function, channels, written); \
  }
// AC4 has four channels in memory, but the fourth must keep its old value.
#define ALL_LAYOUTS(T, name) \
  FORM(T, name##_C1R, 1, 1)  \
  FORM(T, name##_C3R, 3, 3)  \
  FORM(T, name##_C4R, 4, 4)  \
  FORM(T, name##_AC4R, 4, 3)

TEST(Remap, Bytes) { ALL_LAYOUTS(uint8_t, ozriRemap_8u); }
TEST(Remap, Words) {
  ALL_LAYOUTS(uint16_t, ozriRemap_16u);
  ALL_LAYOUTS(int16_t, ozriRemap_16s);
}
TEST(Remap, Floats) {
  ALL_LAYOUTS(float, ozriRemap_32f);
  ALL_LAYOUTS(double, ozriRemap_64f);
  // A row takes at least 2500 * 16 = 40000 bytes, more than a signed 16-bit number holds.
  checkMethods<float>(ozriRemap_32f_C4R, 4, 4, 2500);  // steps and coordinates that leave 16 bits
}

// One point of an image whose rows are all the same.
static int shown(std::vector<uint8_t> row, float x, float y, Interpolation method, int height = 9) {
  std::vector<uint8_t> image;
  for (int i = 0; i < height; ++i) image.insert(image.end(), row.begin(), row.end());
  const int width = static_cast<int>(row.size());
  // A point that isn't written shows up as 77.
  uint8_t result = 77;
  EXPECT_EQ(ozriRemap_8u_C1R(image.data(), {width, height}, width, {0, 0, width, height}, &x, 4, &y, 4, &result, 1,
                             {1, 1}, method),
            StatusOk);
  return result;
}

// Each method has its own way to round, and some have two.
TEST(Remap, Rounding) {
  EXPECT_EQ(shown({0, 1, 0}, 0.5f, 1, InterpolationLinear), 0);
  EXPECT_EQ(shown({0, 255, 0}, 0.5f, 1.5f, InterpolationLinear), 127);
  EXPECT_EQ(shown({0, 255, 0}, 0.5f, 1.5f, InterpolationLinear | InterpolationSmoothEdge), 128);
  // Rounding down must not take a unit from an even area, whatever the fractions.
  EXPECT_EQ(shown({255, 255, 255}, 0.3f, 1.7f, InterpolationLinear), 255);
  // The weights are -1/16, 9/16, 9/16 and -1/16: 56.25 + 112.5 - 15.94 = 152.81.
  EXPECT_EQ(shown({0, 100, 200, 255}, 1.5f, 1, InterpolationCubic), 153);
  // The exact value is 2.5 in both rows. It becomes 2 in row 4, and 3 in row 0, where the pixels
  // needed begin above the image.
  EXPECT_EQ(shown({9, 9, 2, 2, 3, 3, 9, 9}, 3.5f, 4, InterpolationCubicBC), 2);
  EXPECT_EQ(shown({9, 9, 2, 2, 3, 3, 9, 9}, 3.5f, 0, InterpolationCubicBC), 3);
  EXPECT_EQ(shown({9, 5, 7, 9}, 0.49999997f, 0, InterpolationNearest), 5);  // the sum rounds up
  for (Interpolation method : {InterpolationCubic, InterpolationCubicBC, InterpolationLanczos})
    EXPECT_EQ(shown({9, 9, 13, 2, 3, 3, 9, 9}, 2, 4, method), 13);
}

TEST(Remap, SimplerMethodsForSmallImages) {
  const std::vector<uint8_t> five{0, 0, 255, 0, 0};
  // Five columns are too few for the six of Lanczos, so cubic takes over.
  EXPECT_EQ(shown(five, 1.25f, 4, InterpolationLanczos), shown(five, 1.25f, 4, InterpolationCubic));
  const std::vector<uint8_t> three{0, 200, 0};
  // Three columns leave linear: 0.25 * 200 = 50. With a single row even that gives way to the
  // nearest pixel, hence 200 below where linear would give 150.
  EXPECT_EQ(shown(three, 0.25f, 4, InterpolationLanczos), 50);
  EXPECT_EQ(shown(three, 0.25f, 4, InterpolationCubicBC), 50);
  EXPECT_EQ(shown(three, 0.75f, 0, InterpolationCubic, 1), 200);
}

// Floats have no place for every pixel of such an image.
TEST(Remap, WiderThanFloatsCount) {
  constexpr int width = (1 << 24) + 5;
  // 2^24 + 4 is even and so exact in a float, unlike its odd neighbours.
  const float x = width - 1, y = 0;
  {
    // The last pixel is 2^24 + 3, which a float would round up to x. The point is really one whole
    // pixel outside, where the smooth edge has faded to nothing, so 77 stays.
    const GuardedImage<uint8_t> src(width - 1, 1);
    uint8_t result = 77;
    EXPECT_EQ(ozriRemap_8u_C1R(src.data(), {width - 1, 1}, width, {0, 0, width, 1}, &x, 4, &y, 4, &result, 1, {1, 1},
                               InterpolationNearest | InterpolationSmoothEdge),
              StatusOk);
    EXPECT_EQ(result, 77);
  }
  constexpr int height = 6, step = 2;  // each row begins a pixel later in the same memory
  // A step of 2 bytes is one pixel, so the last of the six rows starts at element 5 and width +
  // height elements hold them all.
  std::vector<uint16_t> src(width + height, 100);
  src[width - 1] = 40000;
  for (Interpolation method : {InterpolationLinear, InterpolationCubic, InterpolationCubicBC, InterpolationLanczos}) {
    uint16_t result = 0;
    EXPECT_EQ(ozriRemap_16u_C1R(src.data(), {width, height}, step, {0, 0, width, height}, &x, 4, &y, 4, &result, 2,
                                {1, 1}, method),
              StatusOk);
    EXPECT_EQ(result, 40000) << method;
  }
}

// Each call has several wrong arguments, and the status shows which check comes first: pointers,
// sizes, method, steps, then the region's overlap with the image.
TEST(Remap, FirstWrongArgumentDecides) {
  uint8_t image[16] = {}, result = 9;
  const float x = 1, y = 1;
  const auto remap = [&](const uint8_t* src, RoiSize size, int step, Rect roi, int mapStep, RoiSize dst, int method) {
    return ozriRemap_8u_C1R(src, size, step, roi, &x, mapStep, &y, 4, &result, 1, dst,
                            static_cast<Interpolation>(method));
  };
  EXPECT_EQ(remap(nullptr, {0, 4}, 0, {0, 0, 4, 4}, 4, {1, 1}, 5), StatusNullPointer);
  // A region that starts at a negative row counts as a wrong size.
  EXPECT_EQ(remap(image, {4, 4}, 0, {0, -1, 4, 4}, 4, {1, 1}, 5), StatusSizeError);
  EXPECT_EQ(remap(image, {4, 4}, 0, {0, 0, 4, 4}, 4, {1, 0}, 5), StatusSizeError);
  for (int method : {0, 3, 5, 7, 8, INT32_MIN})
    EXPECT_EQ(remap(image, {4, 4}, 0, {0, 0, 4, 4}, 4, {1, 1}, method), StatusInterpolationError);
  EXPECT_EQ(remap(image, {4, 4}, 4, {4, 0, 4, 4}, 0, {1, 1}, 1), StatusStepError);
  EXPECT_EQ(remap(image, {4, 4}, 4, {4, 0, 4, 4}, 4, {1, 1}, 1), StatusWarnNoIntersection);
  // None of the calls so far may have written a pixel, not even the one that only warns.
  EXPECT_EQ(result, 9);
  EXPECT_EQ(remap(image, {4, 4}, 4, {1, 1, 40, 40}, 4, {1, 1}, 1), StatusOk);
  EXPECT_EQ(result, 0);
}
