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

constexpr double colours[] = {20, 50, 80, 110};

template <class T>
void check(const Method& method, int channels, typename Case<T>::Warp warp, RoiSize tile, const Map& map,
           BorderType border, Rect region = {}) {
  const RoiSize src{19, 15}, dst{31, 22};
  const Rect roi = region.width ? region : ozriWarpGetRectInfinite();
  int32_t specSize, bufSize;
  const Status sized = ozriWarpPerspectiveGetSize(src, roi, dst, typeOf<T>, map.c, method.interpolation,
                                                  WarpDirectionBackward, border, &specSize, &bufSize);
  if (sized == StatusBadCoefficients) return;  // beyond the horizon
  ASSERT_GE(sized, 0);
  const GuardedBlock spec(specSize), buffer(bufSize);
  Status status;
  if (method.interpolation == InterpolationCubicBC)
    status = ozriWarpPerspectiveCubicInit(src, roi, dst, typeOf<T>, map.c, WarpDirectionBackward, channels, 0, 0.5,
                                          border, colours, 0, spec.data(), buffer.data());
  else
    status =
        (method.interpolation == InterpolationNearest ? ozriWarpPerspectiveNearestInit : ozriWarpPerspectiveLinearInit)(
            src, roi, dst, typeOf<T>, map.c, WarpDirectionBackward, channels, border, colours, 0, spec.data());
  ASSERT_EQ(status, sized);
  Case<T> c(src, dst, channels, map, {border}, region);
  if (status == StatusOk) c.check(method, warp, spec.data(), tile, 1e-3);
}

template <class T> void checkAll(const Method& method, int channels, typename Case<T>::Warp warp) {
  for (const Map& map : maps)
    for (RoiSize tile : {RoiSize{31, 22}, RoiSize{9, 4}}) {
      for (BorderType border : {BorderReplicate, BorderConstant, BorderTransparent, BorderInMemory})
        check<T>(method, channels, warp, tile, map, border);
      check<T>(method, channels, warp, tile, map, BorderTransparent, {3, 2, 12, 9});
      if (testing::Test::HasFailure()) return;
    }
}

}  // namespace

#define FORM(T, method, channels, function)  \
  {                                          \
    SCOPED_TRACE(#function);                 \
    checkAll<T>(method, channels, function); \
  }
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

TEST(WarpPerspective, ShowsWhatEndsOnTheHorizon) {
  const double coeffs[] = {1, 0, 0, 0, 1, 0, -0.1, 0, 1};
  int32_t specSize, bufSize;
  EXPECT_EQ(
      ozriWarpPerspectiveGetSize({11, 11}, ozriWarpGetRectInfinite(), {20, 20}, DataType8u, coeffs, InterpolationLinear,
                                 WarpDirectionForward, BorderTransparent, &specSize, &bufSize),
      StatusOk);
}

// Where the source crosses the horizon, the destination's sides go to the source and back before rows are counted.
TEST(WarpPerspective, RoundingLosesNoSideOfTheDestination) {
  const Map map{{0.01, -0.17, 8.1, 0.31, -0.01, -2.6, 0.011, -0.023, 1}};
  check<uint8_t>(nearest, 1, ozriWarpPerspectiveNearest_8u_C1R, {31, 22}, map, BorderTransparent);
}

TEST(WarpPerspective, RefusesMapsOntoALine) {
  for (const Map& map : {Map{{-1, -1, 3, -1, -3, -3, 0, -1, -3}}, Map{{1.1, 3, 2.2, 0, 2.2, -2.2, 1.1, 0.8, 4.4}}}) {
    int32_t specSize, bufSize;
    EXPECT_EQ(
        ozriWarpPerspectiveGetSize({19, 15}, ozriWarpGetRectInfinite(), {31, 22}, DataType32f, map.c,
                                   InterpolationLinear, WarpDirectionBackward, BorderConstant, &specSize, &bufSize),
        StatusBadCoefficients);
  }
}
