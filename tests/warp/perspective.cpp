// Perspective warps against the plain rule: every type, layout and border, across the horizon, and of a region.
#include "ozri.h"
#include "tests/rig/elements.h"
#include "tests/warp/reference.h"

using namespace warps;

namespace {

const Map maps[] = {
    {{1.1, 0.1, -2, -0.1, 0.9, 1, 0.003, 0.004, 1}},
    {{-0.9, 0.2, 18, 0.05, -0.8, 13, -0.004, 0.01, 0.9}},
    {{0.5, 0x1p-4, 1, 0x1p-5, 0.625, 0.5, 0, 0, 1}},
    // The horizon runs through the destination, and through the source.
    {{2, 0.3, -9, 0.4, 1.5, -3, 0.03, 0.05, -0.7}},
    {{1, 0.2, -4, 0.1, 1, -2, 0.08, 0.02, 0.3}},
};

// These must equal Case::colour, 20 + 30 * channel, which is what the comparison expects of a
// constant border.
constexpr double colours[] = {20, 50, 80, 110};

// Whether the horizon, where the divisor is 0, runs through an image.
bool horizonIn(const Map& map, RoiSize size) {
  // The divisor is linear, so its extremes over the image lie at corners. For the fourth map and
  // 31 by 22 pixels they are 0 and 1.95 before c[8] = -0.7 is added, thus -0.7 and 1.25: the
  // horizon runs through.
  const double across = map.c[6] * (size.width - 1), down = map.c[7] * (size.height - 1);
  const auto [lowest, highest] = std::minmax({0.0, across, down, across + down});
  // Strict on both sides: a horizon that only touches a corner does not count.
  return lowest + map.c[8] < 0 && highest + map.c[8] > 0;
}

// Goes the way a caller does: ask for the sizes, initialise a specification, then let Case warp
// tile by tile and compare every pixel with the plain rule. An empty region stands for the whole
// source.
template <class T>
void check(const Method& method, int channels, typename Case<T>::Warp warp, RoiSize tile, const Map& map,
           BorderType border, Rect region = {}, RoiSize src = {19, 15}, RoiSize dst = {31, 22}) {
  const Rect roi = region.width ? region : ozriWarpGetRectInfinite();
  int32_t specSize, bufSize;
  // The query and the initialisation each draw a rounding mode, so the size must hold even if the
  // two round differently.
  const Status sized = inMode(someMode(), [&] {
    return ozriWarpPerspectiveGetSize(src, roi, dst, typeOf<T>, map.c, method.interpolation, WarpDirectionBackward,
                                      border, &specSize, &bufSize);
  });
  // There some pixels would have nothing to repeat.
  if ((border & 15) == BorderReplicate && !region.width && horizonIn(map, dst)) {
    // The refusal is the whole expectation here; no sizes are used after it.
    ASSERT_EQ(sized, StatusBadCoefficients);
    return;
  }
  // Warnings are positive and pass. The blocks are exactly as large as the query said, so that a
  // size too small runs into guarded memory.
  ASSERT_GE(sized, 0);
  const GuardedBlock spec(specSize), buffer(bufSize);
  const Status status = inMode(someMode(), [&] {
    // Cubic takes two filter parameters and a work buffer, so it cannot share the function pointer
    // that serves the other two.
    if (method.interpolation == InterpolationCubicBC)
      return ozriWarpPerspectiveCubicInit(src, roi, dst, typeOf<T>, map.c, WarpDirectionBackward, channels, 0, 0.5,
                                          border, colours, 0, spec.data(), buffer.data());
    const auto init =
        method.interpolation == InterpolationNearest ? ozriWarpPerspectiveNearestInit : ozriWarpPerspectiveLinearInit;
    return init(src, roi, dst, typeOf<T>, map.c, WarpDirectionBackward, channels, border, colours, 0, spec.data());
  });
  // The initialisation for nearest neighbours warns of regions only.
  const bool warns = method.interpolation != InterpolationNearest || region.width;
  // Apart from nearest neighbours without a region, the initialisation must repeat the query's
  // status, warnings included.
  ASSERT_EQ(status, warns ? sized : StatusOk);
  Case<T> c(src, dst, channels, map, {border, method.interpolation == InterpolationCubicBC}, region);
  // Pixels are compared only after a plain StatusOk; a warning ends the case with its status.
  if (status == StatusOk) c.check(method, warp, spec.data(), tile, 1e-3);
}

template <class T> void checkAll(const Method& method, int channels, typename Case<T>::Warp warp) {
  modes.seed(channels * sizeof(T));
  // Once as a single tile, and once in tiles of 9 by 4, which leave remainders of 4 columns and 2
  // rows at the far edges.
  for (const Map& map : maps)
    for (RoiSize tile : {RoiSize{31, 22}, RoiSize{9, 4}}) {
      for (BorderType border : {BorderReplicate, BorderConstant, BorderTransparent, BorderInMemory})
        check<T>(method, channels, warp, tile, map, border);
      check<T>(method, channels, warp, tile, map, BorderTransparent, {3, 2, 12, 9});
      // Stops at the first failing combination, as later ones would bury its message.
      if (testing::Test::HasFailure()) return;
    }
  // Rows of several blocks, out of a source whose steps may leave 16 bits.
  const Map flat{{5.0625, 0.5, -9, 0x1p-6, 0.75, 0.01, 0x1p-13, 0x1p-8, 1}};
  // The last of 500 columns comes from about (5.0625 * 499 - 9) / (1 + 499 / 8192) = 2373, hence a
  // source 2500 wide.
  for (BorderType border : {BorderReplicate, BorderTransparent})
    check<T>(method, channels, warp, {500, 4}, flat, border, {}, {2500, 9}, {500, 4});
  // Only rounding decides whether this map shows a column of the source, or nothing.
  for (BorderType border : {BorderReplicate, BorderConstant, BorderTransparent, BorderInMemory})
    check<T>(method, channels, warp, {4, 60}, affine(1. / 3, 0, -1, 0, 0x1p-4, 0), border, {}, {2, 5}, {4, 60});
}

}  // namespace

// The trace names the function in a failure, since all forms share the checking code; the braces
// end it before the next form.
#define FORM(T, method, channels, function)  \
  {                                          \
    SCOPED_TRACE(#function);                 \
    checkAll<T>(method, channels, function); \
  }
// T has to agree with the suffix: checkAll takes a function pointer typed by T, so a wrong pair
// does not compile.
#define ALL_FORMS(name, method)             \
  FORM(uint8_t, method, 1, name##_8u_C1R)   \
  FORM(uint8_t, method, 3, name##_8u_C3R)   \
  FORM(uint8_t, method, 4, name##_8u_C4R)   \
  FORM(uint16_t, method, 1, name##_16u_C1R) \
  FORM(uint16_t, method, 3, name##_16u_C3R) \
  FORM(uint16_t, method, 4, name##_16u_C4R) \
  FORM(int16_t, method, 1, name##_16s_C1R)  \
  FORM(int16_t, method, 3, name##_16s_C3R)  \
  FORM(int16_t, method, 4, name##_16s_C4R)  \
  FORM(float, method, 1, name##_32f_C1R)    \
  FORM(float, method, 3, name##_32f_C3R)    \
  FORM(float, method, 4, name##_32f_C4R)

TEST(WarpPerspective, Nearest) { ALL_FORMS(ozriWarpPerspectiveNearest, nearest); }
TEST(WarpPerspective, Linear) { ALL_FORMS(ozriWarpPerspectiveLinear, linear); }
TEST(WarpPerspective, Cubic) { ALL_FORMS(ozriWarpPerspectiveCubic, cubic); }

// Cubic warps read one pixel beyond the source on any side that is in memory.
TEST(WarpPerspective, SidesInMemory) {
  modes.seed(1);
  // One bit for each side, so this runs through every mixture from one side to three. All four,
  // 0xF0, is left out.
  for (int sides = 0x10; sides < 0xF0; sides += 0x10)
    for (BorderType base : {BorderReplicate, BorderConstant, BorderTransparent})
      for (const Map& map : maps) {
        const BorderType border = base | static_cast<BorderType>(sides);
        // With a replicating base, the fourth map ends at the expected refusal, as its horizon
        // crosses the destination; the other maps are compared pixel by pixel.
        check<uint8_t>(cubic, 1, ozriWarpPerspectiveCubic_8u_C1R, {31, 22}, map, border);
        check<float>(cubic, 3, ozriWarpPerspectiveCubic_32f_C3R, {31, 22}, map, border);
        if (HasFailure()) return;
      }
}

TEST(WarpPerspective, ShowsWhatEndsOnTheHorizon) {
  // The divisor 1 - 0.1x reaches 0 at x = 10, the last column of the source, so the horizon
  // touches the image without crossing it.
  const double coeffs[] = {1, 0, 0, 0, 1, 0, -0.1, 0, 1};
  int32_t specSize, bufSize;
  EXPECT_EQ(
      ozriWarpPerspectiveGetSize({11, 11}, ozriWarpGetRectInfinite(), {20, 20}, DataType8u, coeffs, InterpolationLinear,
                                 WarpDirectionForward, BorderTransparent, &specSize, &bufSize),
      StatusOk);
}

// Where the source crosses the horizon, the destination's sides go to the source and back before rows are counted.
TEST(WarpPerspective, RoundingLosesNoSideOfTheDestination) {
  // Over the destination the divisor stays between 0.517 and 1.33, so the horizon does not run
  // through that image.
  const Map map{{0.01, -0.17, 8.1, 0.31, -0.01, -2.6, 0.011, -0.023, 1}};
  check<uint8_t>(nearest, 1, ozriWarpPerspectiveNearest_8u_C1R, {31, 22}, map, BorderTransparent);
}

TEST(WarpPerspective, RefusesHorizonsThroughBothImages) {
  // As x grows, (15 - 0.5x) / (1 - 0.1x) nears 5, which makes column 5 of the source the horizon
  // on that side.
  const double coeffs[] = {-0.5, 0, 15, 0, 1, 0, -0.1, 0, 1};  // at 10 in the destination, at 5 in the source
  for (BorderType border : {BorderReplicate, BorderConstant, BorderTransparent, BorderInMemory}) {
    int32_t specSize, bufSize;
    EXPECT_EQ(ozriWarpPerspectiveGetSize({19, 15}, ozriWarpGetRectInfinite(), {31, 22}, DataType32f, coeffs,
                                         InterpolationLinear, WarpDirectionBackward, border, &specSize, &bufSize),
              StatusBadCoefficients);
  }
}

TEST(WarpPerspective, RefusesMapsOntoALine) {
  // In both maps one row follows from the other two: the third is half of second less first, and
  // first less second. The decimals of the second map are not exact in binary, so its determinant
  // need not come out as exactly 0 and must be refused all the same.
  for (const Map& map : {Map{{-1, -1, 3, -1, -3, -3, 0, -1, -3}}, Map{{1.1, 3, 2.2, 0, 2.2, -2.2, 1.1, 0.8, 4.4}}}) {
    int32_t specSize, bufSize;
    EXPECT_EQ(
        ozriWarpPerspectiveGetSize({19, 15}, ozriWarpGetRectInfinite(), {31, 22}, DataType32f, map.c,
                                   InterpolationLinear, WarpDirectionBackward, BorderConstant, &specSize, &bufSize),
        StatusBadCoefficients);
  }
}
