/*
 * Draws ramps and ring patterns into guarded images of every layout and compares each pixel with
 * the formula. One helper makes the call, hands the first channel to a check, and then compares
 * the whole memory with a second image built from those values. Macros put the function names
 * together from type and layout, so one template serves all the functions of a kind. The remaining
 * tests cover unusual arguments and the order in which errors are reported.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

#include "ozri.h"
#include "tests/rig/elements.h"
#include "tests/rig/guarded.h"

namespace {

// Calls check(x, y, value) for each pixel, whose channels must be alike, and looks after alpha and what lies outside.
template <class T, class Draw, class Check> void each(Layout layout, RoiSize size, Draw draw, Check check) {
  for (auto guard : {GuardedBlock::Behind, GuardedBlock::Before}) {
    GuardedImage<T> image(size.width, size.height, layout.channels, 4, guard);
    GuardedImage<T> wanted(size.width, size.height, layout.channels, 4, guard);
    ASSERT_EQ(draw(IMAGE(image), size), StatusOk);
    for (int y = 0; y < size.height; ++y)
      for (int x = 0; x < size.width; ++x) {
        check(x, y, image.get(x, y));
        // Copies the first channel into all written ones and leaves the rest of this image as it
        // was created. The comparison below then fails if channels differ or if alpha or a gap was
        // touched.
        for (int c = 0; c < layout.written; ++c) wanted.set(x, y, c, image.get(x, y));
      }
    ASSERT_EQ(image.bytes(), wanted.bytes());
  }
}

// Calls M once for each layout of a type; together with the next macro that makes sixteen calls.
#define FOR_LAYOUTS(M, T, type) M(T, type, C1) M(T, type, C3) M(T, type, C4) M(T, type, AC4)
#define FOR_TYPES(M) \
  FOR_LAYOUTS(M, uint8_t, 8u) FOR_LAYOUTS(M, uint16_t, 16u) FOR_LAYOUTS(M, int16_t, 16s) FOR_LAYOUTS(M, float, 32f)

// Exact in floats, and halfway between integers at every other pixel.
template <class T, class Function> void checkRamp(Layout layout, Function function) {
  // The ramps cross the limits of the types on their way: 250.5 with slope 1 passes 255 at the
  // sixth pixel, and -32760 with slope -1 falls below -32768 after the ninth.
  const struct {
    float offset, slope;
  } ramps[] = {{-3.5f, 0.5f}, {250.5f, 1}, {65530, 2.5f}, {-32760, -1}, {2.5f, 0}, {-2.5f, 0}};
  for (auto r : ramps)
    for (int axis : {0, 1, 2}) {
      const auto draw = [&](T* dst, int step, RoiSize size) {
        return function(dst, step, size, r.offset, r.slope, RampAxis(axis));
      };
      const RoiSize size = axis == 0 ? RoiSize{300, 7} : axis == 1 ? RoiSize{7, 300} : RoiSize{19, 7};
      // A failed assertion in here leaves only the lambda, so the loop over the pixels goes on and
      // one fault may be reported many times.
      each<T>(layout, size, draw, [&](int x, int y, T value) {
        double v = r.offset + r.slope * (axis == 0 ? x : axis == 1 ? y : x * y);
        // Along a row with a slope, halves go to the even neighbour; elsewhere they go away from
        // zero. So -2.5 is -2 in the horizontal ramp, but -3 in the vertical one and in a constant
        // row.
        if (std::is_integral_v<T>) v = axis == 0 && r.slope != 0 ? std::nearbyint(v) : std::round(v);
        ASSERT_EQ(value, limited<T>(v)) << r.offset << ' ' << r.slope << " axis " << axis << " at " << x << ' ' << y;
      });
    }
}
#define CHECK_RAMP(T, type, layout) checkRamp<T>(layout_##layout, ozriImageRamp_##type##_##layout##R);
TEST(ImageRamp, GrowsAlongItsAxis){FOR_TYPES(CHECK_RAMP)}

// An unknown axis counts as success and draws nothing, NaN becomes 0, and an infinite offset stops
// at the limit of the type.
TEST(ImageRamp, TakesWhatComes) {
  const float nan = std::numeric_limits<float>::quiet_NaN(), infinity = std::numeric_limits<float>::infinity();
  int16_t row[4] = {7, 7, 7, 7};
  const RoiSize size{3, 1};
  EXPECT_EQ(ozriImageRamp_16s_C1R(row, 6, size, 1, 1, RampAxis(3)), StatusOk);
  EXPECT_EQ(row[0], 7);
  EXPECT_EQ(ozriImageRamp_16s_C1R(row, 6, size, nan, 0, RampVertical), StatusOk);
  EXPECT_EQ(row[2], 0);
  EXPECT_EQ(ozriImageRamp_16s_C1R(row, 6, size, -infinity, 1, RampHorizontal), StatusOk);
  EXPECT_EQ(row[2], -32768);
  GuardedImage<int16_t> odd(1, 2, 1, 5);
  EXPECT_EQ(ozriImageRamp_16s_C1R(IMAGE(odd), {1, 2}, 5, 1, RampVertical), StatusOk);
  EXPECT_EQ(odd.get(0, 1), 6);
}

template <class T, class Function> void checkRings(Layout layout, Function function, double scale, double middle) {
  for (RoiSize size : {RoiSize{1, 1}, RoiSize{5, 3}, RoiSize{8, 6}, RoiSize{17, 40}, RoiSize{600, 3}}) {
    GuardedImage<T> plain(size.width, size.height, layout.channels);
    // A second drawing without gaps, in which the mirrored pixels are looked up.
    ASSERT_EQ(function(IMAGE(plain), size), StatusOk);
    each<T>(layout, size, function, [&](int x, int y, T value) {
      // The centre lies between pixels where a side is even, at 3.5 for a width of 8.
      const double dx = x - (size.width - 1) / 2., dy = y - (size.height - 1) / 2.;
      // In the corner of 5 x 3 the squared distance is 4 + 1, the angle 5 * pi / 6 and its sine
      // 0.5, so a byte is 0.5 * 128 + 128 = 192. At the ends of 600 x 3 the angle is near 47000,
      // and bytes may be off by about 2.3.
      const double angle = (dx * dx + dy * dy) * std::numbers::pi / (2 * size.height);
      // Angles have the digits of a float.
      const double tolerance = scale * (angle + 1) * 3e-7 + (std::is_integral_v<T> ? 0.5001 : 0);
      ASSERT_NEAR(value, limited<T>(std::sin(angle) * scale + middle), tolerance) << x << ' ' << y;
      // Mirrored pixels have to be equal exactly, without the tolerance granted to the formula.
      ASSERT_EQ(value, plain.get(size.width - 1 - x, y));
      ASSERT_EQ(value, plain.get(x, size.height - 1 - y));
    });
  }
}
// Scale and middle belong to the type. Bytes would reach 256 at the crest and are limited to 255,
// while 16s uses only half its range, up to 16384 either way.
#define CHECK_RINGS(type, T, scale, middle)                              \
  checkRings<T>(layout_C1, ozriImageJaehne_##type##_C1R, scale, middle); \
  checkRings<T>(layout_C3, ozriImageJaehne_##type##_C3R, scale, middle); \
  checkRings<T>(layout_C4, ozriImageJaehne_##type##_C4R, scale, middle); \
  checkRings<T>(layout_AC4, ozriImageJaehne_##type##_AC4R, scale, middle);
TEST(ImageJaehne,
     DrawsRingsThatLieCloserFurtherOut){CHECK_RINGS(8u, uint8_t, 128, 128) CHECK_RINGS(16u, uint16_t, 32768, 32768)
                                            CHECK_RINGS(16s, int16_t, 16384, 0) CHECK_RINGS(32f, float, 0.5, 0.5)}

// Here the step is checked before the size, and the size before anything about the axis: axis 9
// with a height of 0 is a size error.
TEST(TestImages, CheckInOrder) {
  uint8_t pixel = 7;
  EXPECT_EQ(ozriImageJaehne_8u_C1R(nullptr, 0, {0, 1}), StatusNullPointer);
  EXPECT_EQ(ozriImageJaehne_8u_C1R(&pixel, 0, {0, 1}), StatusStepError);
  EXPECT_EQ(ozriImageJaehne_8u_C1R(&pixel, 1, {0, 1}), StatusSizeError);
  EXPECT_EQ(ozriImageRamp_8u_C1R(nullptr, 0, {1, 0}, 1, 1, RampBoth), StatusNullPointer);
  EXPECT_EQ(ozriImageRamp_8u_C1R(&pixel, 0, {1, 0}, 1, 1, RampBoth), StatusStepError);
  EXPECT_EQ(ozriImageRamp_8u_C1R(&pixel, 1, {1, 0}, 1, 1, RampAxis(9)), StatusSizeError);
  EXPECT_EQ(pixel, 7);
}

}  // namespace
