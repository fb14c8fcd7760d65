// Bilinear warps against remaps, with maps drawn by a plain rule: where a map has to be turned round, Newton does it.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <vector>

#include "ozri.h"
#include "tests/rig/guarded.h"
#include "tests/rig/trapping.h"
#include "tests/warp/reference.h"

namespace {

using warps::Vertex;
using Place = std::function<Vertex(Vertex)>;

// Four corners as x, y pairs, going round from the upper left: upper left, upper right, lower
// right, lower left of the source region. A quad that lists them the other way round shows the
// image turned over.
struct Corners {
  double at[8];
};
// The first four numbers give x and the last four y, each as xy, x, y and constant terms. Since it
// can be called, a map from the destination to the source can be passed as a Place directly.
struct Coefficients {
  double c[8];
  Vertex operator()(Vertex v) const {
    return {c[0] * v.x * v.y + c[1] * v.x + c[2] * v.y + c[3], c[4] * v.x * v.y + c[5] * v.x + c[6] * v.y + c[7]};
  }
};
// The quad's corners belong to the centres of the region's outermost pixels, not to its outer
// edges. For `region` below, the pixels (2, 1), (19, 1), (19, 16) and (2, 16) go to the four
// corners.
Coefficients onto(Rect region, const Corners& quad) {
  Coefficients map;
  EXPECT_EQ(ozriGetBilinearTransform(region, quad.at, map.c), StatusOk);
  return map;
}
constexpr Rect square{0, 0, 2, 2};  // from (0, 0) to (1, 1)

// The point that a map takes to v. Steps of a whole pixel give the exact slopes of a bilinear map.
Vertex before(const Coefficients& map, Vertex v, Vertex guess) {
  // The number of steps is fixed and nothing tests for convergence. A bilinear map can take two
  // points to the same v, so the guess decides which one is found; callers start in the middle of
  // the shape they want. For an affine map the first step already lands there, up to rounding.
  for (int i = 0; i < 12; ++i) {
    // With y held, x is linear: map(x + 1, y) - map(x, y) is c[0] * y + c[1] for the first
    // coordinate, which is the derivative itself and no approximation.
    const Vertex at = map(guess), x = map({guess.x + 1, guess.y}), y = map({guess.x, guess.y + 1});
    // a, b, c and d are the Jacobian matrix by rows and r is one over its determinant. Where that
    // is 0 the guess stops being finite, and a NaN fails the comparisons in check(), so such a
    // pixel counts as outside.
    const double a = x.x - at.x, b = y.x - at.x, c = x.y - at.y, d = y.y - at.y, r = 1 / (a * d - b * c);
    // Adds the inverse matrix times what is still missing between map(guess) and v.
    guess = {guess.x + (d * (v.x - at.x) - b * (v.y - at.y)) * r, guess.y + (a * (v.y - at.y) - c * (v.x - at.x)) * r};
  }
  return guess;
}

// Two pixels of the source lie left of `region` and one above it, while its last row, 1 + 16 - 1 =
// 16, is also the source's last.
constexpr RoiSize srcSize{23, 17};
// In the 95 x 40 destination, `target` covers columns 3 to 92 and rows 2 to 37, so a margin on
// each side shows writes that stray from it.
constexpr Rect whole{0, 0, 23, 17}, region{2, 1, 18, 16}, target{3, 2, 90, 36};
// Inside `region`, as the first guess for before().
const Vertex centre{10, 8};

template <class T>
using Remap = OzriStatus (*)(const T*, RoiSize, int32_t, Rect, const float*, int32_t, const float*, int32_t, T*,
                             int32_t, RoiSize, Interpolation);

// Calls warp(src, srcStep, dst, dstStep) and looks whether each pixel shows the point that `place` tells, if that lies
// in the region.
template <class T, class Warp>
void check(int channels, Remap<T> remap, Interpolation method, Rect shown, const Place& place, Warp warp) {
  GuardedImage<T> src(srcSize.width, srcSize.height, channels, 2 * sizeof(T)), dst(95, 40, channels, sizeof(T)),
      wanted(95, 40, channels, sizeof(T));
  src.fill(Summable<T>(1));
  dst.fill(Values<T>(2));
  // Both images start with the same bytes. A pixel that the remap passes over keeps its old value
  // in `wanted`, so the warp has to leave it alone as well.
  wanted.restore(dst.bytes());
  GuardedImage<float> x(95, 40, 1, 0), y(95, 40, 1, 0);
  int count = 0;
  for (int j = 0; j < 40; ++j)
    for (int i = 0; i < 95; ++i) {
      const Vertex p = place({1.0 * i, 1.0 * j});
      // The point has to lie between the centres of the outermost pixels: in `region`, x = 19 is
      // in and x = 19.3 is out. A place of NaN fails these comparisons too.
      const bool in = i >= target.x && i < target.x + target.width && j >= target.y && j < target.y + target.height &&
                      p.x >= shown.x && p.y >= shown.y && p.x < shown.x + shown.width && p.y < shown.y + shown.height &&
                      p.x <= shown.x + shown.width - 1 && p.y <= shown.y + shown.height - 1;
      // NaN in x alone is enough to mark a pixel as having no source point, so y can keep its
      // value and show up in the failure message.
      x.set(i, j, 0, in ? static_cast<float>(p.x) : NAN);
      y.set(i, j, 0, static_cast<float>(p.y));
      count += in;
    }
  // Without this, a map that misses the region would leave both images untouched and the
  // comparison would pass with nothing tested.
  ASSERT_GT(count, 20);
  // The remap gets the whole source, and the region only decides which pixels are shown. So a
  // cubic warp near the region's edge has to use the real neighbours beyond it: at x = 2.3 that
  // includes column 1.
  ASSERT_EQ(remap(src.data(), srcSize, src.step, whole, IMAGE(x), IMAGE(y), IMAGE(wanted), {95, 40}, method), StatusOk);
  warp(src.data(), src.step, dst.data(), dst.step);

  // Maps round positions in their own ways, and results too.
  const double noise = method == InterpolationNearest ? 0 : std::is_same_v<T, float> ? 0.01 : sizeof(T) == 1 ? 2 : 1;
  // The margin around the target is compared too, not just the target. Nearest allows no
  // difference, as it copies source pixels; the other methods may differ by 0.01 for float, 2 for
  // 8 bits and 1 for 16 bits.
  for (int j = 0; j < 40; ++j)
    for (int i = 0; i < 95; ++i)
      for (int c = 0; c < channels; ++c)
        ASSERT_NEAR(dst.get(i, j, c), wanted.get(i, j, c), noise)
            << "method " << method << ": pixel " << i << ", " << j << ", " << c << " from " << x.get(i, j) << ", "
            << y.get(i, j);
}

// Runs of each form, with buffers of the reported sizes.
template <class T> struct Form {
  using Warp = OzriStatus (*)(const T*, RoiSize, int32_t, Rect, T*, int32_t, Rect, const double*, Interpolation, void*);
  using Quad = OzriStatus (*)(const T*, RoiSize, int32_t, Rect, const double*, T*, int32_t, Rect, const double*,
                              Interpolation, void*);
  int channels;
  Remap<T> remap;
  // Both have the same signature, so run() can choose between them by the direction.
  Warp forward, back;
  Quad quad;

  // `place` must lead from the destination to the source whichever way `map` goes: for a forward
  // warp it is the inverse of `map`, for a backward one `map` itself.
  void run(Interpolation method, WarpDirection direction, const Coefficients& map, const Place& place) const {
    check<T>(channels, remap, method, region, place, [&](const T* src, int srcStep, T* dst, int dstStep) {
      int32_t size;
      ASSERT_EQ(ozriWarpBilinearGetBufferSize(srcSize, region, target, direction, map.c, method, &size), StatusOk);
      // Exactly as large as reported, so that a warp needing more than the query says runs out of
      // its block.
      const GuardedBlock buffer(size);
      const Warp warp = direction == WarpDirectionForward ? forward : back;
      const Status status = trapping(
          [&] { return warp(src, srcSize, srcStep, region, dst, dstStep, target, map.c, method, buffer.data()); });
      // A failed ASSERT leaves only this lambda. check() still goes on to compare the images
      // afterwards.
      ASSERT_EQ(status, StatusOk);
    });
  }
  // The size query needs both quads, as the warp does, and `place` goes from a target pixel to the
  // source by way of both.
  void run(Interpolation method, const Corners& from, const Corners& to, const Place& place) const {
    check<T>(channels, remap, method, region, place, [&](const T* src, int srcStep, T* dst, int dstStep) {
      int32_t size;
      ASSERT_EQ(ozriWarpBilinearQuadGetBufferSize(srcSize, region, from.at, target, to.at, method, &size), StatusOk);
      const GuardedBlock buffer(size);
      const Status status = trapping([&] {
        return quad(src, srcSize, srcStep, region, from.at, dst, dstStep, target, to.at, method, buffer.data());
      });
      ASSERT_EQ(status, StatusOk);
    });
  }
};

// Calls `check` once for each pixel type and channel count. Form<T> is a different type for each
// T, so `check` has to be a generic lambda. The trace names the form, since the assertions
// themselves sit in shared code.
template <class Check> void forAll(Check check) {
#define FORM(T, name, channels)                                                                     \
  {                                                                                                 \
    SCOPED_TRACE("forms of " #name);                                                                \
    check(Form<T>{channels, ozriRemap_##name, ozriWarpBilinear_##name, ozriWarpBilinearBack_##name, \
                  ozriWarpBilinearQuad_##name});                                                    \
  }
  FORM(uint8_t, 8u_C1R, 1)
  FORM(uint8_t, 8u_C3R, 3)
  FORM(uint8_t, 8u_C4R, 4)
  FORM(uint16_t, 16u_C1R, 1)
  FORM(uint16_t, 16u_C3R, 3)
  FORM(uint16_t, 16u_C4R, 4)
  FORM(float, 32f_C1R, 1)
  FORM(float, 32f_C3R, 3)
  FORM(float, 32f_C4R, 4)
#undef FORM
}

// InterpolationCubicBC is not among them: the tests pass it by itself, and only to forward warps
// of affine maps.
constexpr Interpolation methods[] = {InterpolationNearest, InterpolationLinear, InterpolationCubic};

// One that has no parallel sides, one with two each way, one turned over, one that leaves the target, and a rectangle
// turned round whose corners have rounding errors.
constexpr Corners quads[] = {{{5.3, 4.1, 80.2, 9.7, 70.9, 33.3, 11.4, 28.8}},
                             {{5.3, 4.1, 80.2, 4.1, 70.9, 33.3, 11.4, 33.3}},
                             {{5.3, 4.1, 80.2, 9.7, 80.2, 33.3, 5.3, 28.8}},
                             {{80.2, 9.7, 5.3, 4.1, 11.4, 28.8, 70.9, 33.3}},
                             {{-20.2, -9.1, 130.7, 3.3, 99.9, 50.2, 7.7, 39}},
                             {{60.3 + 1e-14, 30.1, 9.3, 30.1 - 1e-14, 9.3 - 1e-14, 5.1, 60.3, 5.1}}};

}  // namespace

// The warp gets the map from source to target, and the expected source point of a pixel comes from
// turning that map round with before().
TEST(BilinearWarp, Forward) {
  forAll([](const auto& form) {
    for (const Corners& quad : quads) {
      const Coefficients map = onto(region, quad);
      for (Interpolation method : methods)
        form.run(method, WarpDirectionForward, map, [&](Vertex v) { return before(map, v, centre); });
    }
  });
}

TEST(BilinearWarp, Back) {
  // These maps go from the target to the source. The quad of `all` lies inside `region`, so each
  // target pixel is shown; that of `some` reaches out of it, so part of the target must stay
  // untouched.
  const Coefficients all = onto(target, {{2.213, 1.327, 18.719, 3.133, 17.239, 13.441, 3.349, 12.257}});
  const Coefficients some = onto(target, {{-5.261, 1.371, 18.773, -3.179, 27.283, 13.489, 3.397, 22.211}});
  forAll([&](const auto& form) {
    for (const Coefficients& map : {all, some})
      for (Interpolation method : methods) form.run(method, WarpDirectionBackward, map, map);
  });
}

TEST(BilinearWarp, AffineMaps) {
  // Affine, as the xy terms c[0] and c[4] are 0. `back`, for instance, takes pixel (40, 20) to
  // about (11.40, 8.09), inside the region, but (3, 2) to about (2.04, -1.17), above it.
  const Coefficients forward{{0, 3.1217, 0.7219, 1.3291, 0, -0.4243, 2.2259, 6.1297}},
      back{{0, 0.30317, -0.10331, 1.3373, 0, 0.05387, 0.40397, -2.1409}};
  forAll([&](const auto& form) {
    for (Interpolation method : {InterpolationNearest, InterpolationLinear, InterpolationCubic, InterpolationCubicBC})
      form.run(method, WarpDirectionForward, forward, [&](Vertex v) { return before(forward, v, centre); });
    for (Interpolation method : methods) form.run(method, WarpDirectionBackward, back, back);
  });
}

TEST(BilinearWarp, Quadrilaterals) {
  // `within` and `rectangle` lie inside the region. `beyond` sticks out of it, so a pixel can be
  // in the target quad and still have nothing to show.
  const Corners upright{{7.7, 5.2, 85.1, 5.2, 85.1, 30.4, 7.7, 30.4}},
      within{{3.3, 2.1, 17.4, 3.3, 18.8, 13.1, 4.4, 12}}, beyond{{-3.3, 2.1, 17.4, -3.3, 28.8, 13.1, 4.4, 22}},
      rectangle{{4.2, 3.3, 16.1, 3.3, 16.1, 11.9, 4.2, 11.9}};
  forAll([&](const auto& form) {
    for (const Corners& from : {within, beyond, rectangle})
      for (const Corners& to : {upright, quads[0], quads[3]}) {
        // Both quads are described from the same unit square, so going back from the target to the
        // square and on to the source joins them.
        const Coefficients toSource = onto(square, from), toTarget = onto(square, to);
        const Place place = [&](Vertex v) -> Vertex {
          const Vertex p = before(toTarget, v, {0.5, 0.5});
          // Outside the unit square means outside the target quad. The maps go on beyond it and
          // could still give a point of the region, so NaN has to rule the pixel out.
          if (p.x < 0 || p.y < 0 || p.x > 1 || p.y > 1) return {NAN, NAN};
          return toSource(p);
        };
        for (Interpolation method : methods) form.run(method, from, to, place);
      }
  });
}

// Along the top side of a quadrangle that goes on straight at its last corner, and of a triangle, whose last corner is
// its first: the rows of the source that they show. A side next to level leaves the row, and has a slope without end.
TEST(BilinearWarp, CornersWithoutAngle) {
  std::vector<float> rows;
  // The division is between integers: each pixel holds the number of its row, so a result tells
  // directly which source row it came from.
  for (int i = 0; i < 81; ++i) rows.push_back(i / 9);
  // The second corner is below the first, not beside it: the corners run down the left side, along
  // the bottom and up the right side. In the first case the source's top row goes to x = 0 to 4
  // and its right column, rows 0 to 8, to x = 4 to 8. So x = 5 shows row 2 and x = 8 row 8.
  const double from[8] = {0, 0, 0, 8, 8, 8, 8, 0};
  const struct {
    double to[8];
    std::vector<float> shown;
  } cases[] = {{{0, 0, 0, 8, 8, 0, 4, 0}, {0, 0, 0, 0, 0, 2, 4, 6, 8}},
               {{0, 0, 0, 8, 8, 0, 0, 0}, {0, 1, 2, 3, 4, 5, 6, 7, 8}},
               {{8, 0, 8, 8, 0, 8, 0, 1e-310}, {9, 9, 9, 9, 9, 9, 9, 9, 0}}};
  for (const auto& c : cases) {
    // No source row holds 9, so it marks untouched pixels. In the last case the upper side rises
    // from y = 1e-310 at x = 0 to y = 0 at x = 8, which leaves the other pixels of row 0 above it.
    // Its 8 / 1e-310 is beyond the largest double.
    std::vector<float> dst(81, 9);
    std::vector<uint8_t> buffer(1000);
    ASSERT_EQ(ozriWarpBilinearQuad_32f_C1R(rows.data(), {9, 9}, 36, {0, 0, 9, 9}, from, dst.data(), 36, {0, 0, 9, 9},
                                           c.to, InterpolationLinear, buffer.data()),
              StatusOk);
    EXPECT_EQ(std::vector<float>(dst.begin(), dst.begin() + 9), c.shown);
  }
}

// Where a map enlarges an image beyond all digits, its sides cross the region anywhere, but not outside.
TEST(BilinearWarp, StaysInTheRegionWhateverTheZoom) {
  const std::vector<uint8_t> white(10 * 10, 255);
  for (double zoom : {1e3, 1e17, 1e300}) {
    // x goes to zoom * (x + y) + 20.3 and y to zoom * (y - x) + 20.7, so the source's first pixel
    // becomes the left corner of a wedge that opens to the right. At 1e17 the 20.3 is lost when
    // added to the far corners, and at 1e300 the determinant, 2 * zoom * zoom, overflows.
    const double map[] = {0, zoom, zoom, 20.3, 0, -zoom, zoom, 20.7};
    std::vector<uint8_t> dst(80 * 80), buffer(1000);
    ASSERT_EQ(ozriWarpBilinear_8u_C1R(white.data(), {10, 10}, 10, {0, 0, 10, 10}, dst.data(), 80, {20, 20, 40, 40}, map,
                                      InterpolationLinear, buffer.data()),
              StatusOk);
    // This is pixel (50, 40), 29.7 right of the wedge's corner and 19.3 below it. It lies well
    // inside the wedge, so the test can't pass with an empty image.
    EXPECT_EQ(dst[40 * 80 + 50], 255);
    // Blanks the 40 x 40 target, so that whatever is still not 0 was written outside it.
    for (int y = 20; y < 60; ++y) std::fill_n(&dst[y * 80 + 20], 40, 0);
    EXPECT_EQ(dst, std::vector<uint8_t>(80 * 80)) << zoom;
  }
}

// Each row of a white region on black adds up to its width, though its slanted sides pass between pixels.
TEST(BilinearWarp, SmoothEdges) {
  const std::vector<uint8_t> white(10 * 10, 255);
  for (bool turnedOver : {false, true}) {
    // Both list the same four points, so the same sides are expected; only the sense in which the
    // corners go round differs.
    const Corners quad = turnedOver ? Corners{{31.3, 3.1, 5.2, 2.2, 9.9, 28.8, 25.7, 30.3}}
                                    : Corners{{5.2, 2.2, 31.3, 3.1, 25.7, 30.3, 9.9, 28.8}};
    std::vector<uint8_t> buffer(10000);
    const auto isSmooth = [&](const std::vector<uint8_t>& dst) {
      // The upper corners are at y = 2.2 and 3.1 and the lower ones at 28.8 and 30.3. Between them
      // each row crosses just the left and the right side.
      for (int y = 5; y < 27; ++y) {
        const double left = 5.2 + (y - 2.2) * 4.7 / 26.6, right = 31.3 - (y - 3.1) * 5.6 / 27.2;
        double sum = 0;
        for (int x = 0; x < 40; ++x) sum += dst[y * 40 + x];
        // The 1 is what a linear fade over one pixel beyond both sides adds. In row 15 the sides
        // are at 7.46 and 28.85: columns 8 to 28 give 21, column 7 about 0.54 and column 29 about
        // 0.85, together 22.39, which is 28.85 - 7.46 + 1.
        EXPECT_NEAR(sum / 255, right - left + 1, 0.01) << y;
      }
    };
    const Interpolation method = InterpolationLinear | InterpolationSmoothEdge;
    // Forty rows are enough although the target region of the first warp names far more, since the
    // quad ends near row 30.
    std::vector<uint8_t> dst(40 * 40);
    // The region may reach as far down as a number does.
    ASSERT_EQ(ozriWarpBilinear_8u_C1R(white.data(), {10, 10}, 10, {0, 0, 10, 10}, dst.data(), 40, {0, 2, 40, INT32_MAX},
                                      onto({0, 0, 10, 10}, quad).c, method, buffer.data()),
              StatusOk);
    isSmooth(dst);
    // The quad warp must start from black again, or what the first warp left would count in the
    // sums.
    dst.assign(40 * 40, 0);
    // A slanted quad within a white source: it changes which source points are shown, but not the
    // outline in the destination, so the same sums hold.
    const Corners from{{1, 1, 8, 2, 8, 8, 0, 8}};
    ASSERT_EQ(ozriWarpBilinearQuad_8u_C1R(white.data(), {10, 10}, 10, {0, 0, 10, 10}, from.at, dst.data(), 40,
                                          {0, 0, 40, 40}, quad.at, method, buffer.data()),
              StatusOk);
    isSmooth(dst);
  }
}

// Where the halves go depends on the kind of map. A bend too small to show makes an affine map general.
TEST(BilinearWarp, Rounding) {
  const std::vector<uint8_t> row{0, 1, 2, 3, 4, 5, 6, 7, 100, 101};
  std::vector<uint8_t> src;
  for (int i = 0; i < 10; ++i) src.insert(src.end(), row.begin(), row.end());
  // Returns the first destination pixel, whose source point is (x, 5). The bend multiplies 0 * 0
  // there, so it doesn't move the point and only changes the kind of map. As the rows are alike,
  // the value tells the column.
  const auto shown = [&](double x, bool bends, Interpolation method, Rect roi = {0, 0, 10, 10}) {
    uint8_t dst[2] = {77, 77}, buffer[1000];
    const double map[] = {bends ? 1e-300 : 0, 2, 0, x, 0, 0, 1, 5};
    EXPECT_EQ(ozriWarpBilinearBack_8u_C1R(src.data(), {10, 10}, 10, roi, dst, 2, {0, 0, 2, 1}, map, method, buffer),
              StatusOk);
    return dst[0];
  };
  // Exactly half way, the affine map takes the right neighbour and the general one the left; a
  // trace more to the right takes the general one over as well.
  EXPECT_EQ(shown(2.5, false, InterpolationNearest), 3);
  EXPECT_EQ(shown(2.5, true, InterpolationNearest), 2);
  EXPECT_EQ(shown(2.50000001, true, InterpolationNearest), 3);
  EXPECT_EQ(shown(2.50000001, true, InterpolationNearest, {0, 0, 4, 10}), 2);
  // Half way between the values 100 and 101 the result is 100.5, which becomes 101 for the affine
  // map and 100 for the general one.
  EXPECT_EQ(shown(8.5, false, InterpolationLinear), 101);
  EXPECT_EQ(shown(8.5, true, InterpolationLinear), 100);

  // Catmull-Rom looks a trace further right, at the last of two columns too: halves between 3 and 4 become 4.
  const uint8_t columns[4][2] = {{0, 3}, {0, 4}, {0, 3}, {0, 4}};
  // Moves the image down by half a row, so destination row 2 shows source row 1.5. In the second
  // column the cubic weights give (-3 + 9 * 4 + 9 * 3 - 4) / 16 = 3.5, an exact half.
  const double halfDown[] = {0, 1, 0, 0, 0, 0, 1, 0.5};
  uint8_t dst[4][2] = {}, buffer[1000];
  EXPECT_EQ(ozriWarpBilinear_8u_C1R(columns[0], {2, 4}, 2, {0, 0, 2, 4}, dst[0], 2, {0, 0, 2, 4}, halfDown,
                                    InterpolationCubicBC, buffer),
            StatusOk);
  EXPECT_EQ(dst[2][1], 4);
}

// Only rounding decides whether the upper side of this quadrangle is level, and whether its rows need a table.
TEST(BilinearWarp, SizesHoldInEveryRoundingMode) {
  // The ends of the upper side differ by about 8e-10 in y.
  const double from[] = {0, 0, 1, 0, 1, 4, 0, 4}, to[] = {1, 7.9936146590853232, 2, 7.9936146582859617, 2, 199, 1, 199};
  const float src[10] = {};
  const GuardedImage<float> dst(4, 200);
  // The size is asked for in one rounding mode and the warp run in another, in all 16 pairs, since
  // a caller may change the mode in between. The shift by 13 puts the number where x86 keeps the
  // rounding control in MXCSR.
  for (uint32_t query = 0; query < 4; ++query)
    for (uint32_t mode = 0; mode < 4; ++mode) {
      int32_t size;
      const Rect all{0, 0, 2, 5}, target{0, 0, 4, 200};
      ASSERT_EQ(StatusOk, inMode(query << 13, [&] {
                  return ozriWarpBilinearQuadGetBufferSize({2, 5}, all, from, target, to, InterpolationLinear, &size);
                }));
      // Has just the reported size, so a warp that decides in its own mode that it needs more has
      // nowhere to put it.
      const GuardedBlock buffer(size);
      EXPECT_EQ(StatusOk, inMode(mode << 13, [&] {
                  return ozriWarpBilinearQuad_32f_C1R(src, {2, 5}, 8, all, from, IMAGE(dst), target, to,
                                                      InterpolationLinear, buffer.data());
                }));
    }
}

// The destination's right side shows the source's last column, which rounding errors may take out of the source.
TEST(BilinearWarp, ShowsTheLastPixelsInEveryRoundingMode) {
  const std::vector<uint8_t> white(23 * 17, 255);
  uint8_t buffer[1000];
  // Different widths give coefficients with different rounding errors, so that more ways of just
  // missing the last column are tried.
  for (int width = 40; width < 50; ++width)
    for (uint32_t mode = 0; mode < 4; ++mode) {
      const Rect target{0, 0, width, 31};
      // The right side lies at x = 22, the last of 23 columns, where the smallest error upwards
      // leaves the source. The map is made in the usual mode; only the warp runs in the others.
      const Coefficients map = onto(target, {{1.3, 0.7, 22, 0.5, 22, 15.9, 0.4, 15.2}});
      std::vector<uint8_t> dst(width * 31);
      EXPECT_EQ(StatusOk, inMode(mode << 13, [&] {
                  return ozriWarpBilinearBack_8u_C1R(white.data(), srcSize, 23, whole, dst.data(), width, target, map.c,
                                                     InterpolationLinear, buffer);
                }));
      // The destination starts as 0 and the source is all 255, so a 0 is a pixel that was left
      // out.
      EXPECT_EQ(std::count(dst.begin(), dst.end(), 0), 0) << width << " wide, mode " << mode;
    }
}

TEST(BilinearWarp, Queries) {
  const double plain[] = {0, 1, 0, 0, 0, 0, 1, 0}, folded[] = {1, -2, 0, 0, 0, 0, 1, 0}, flat[8] = {};
  double quad[8], bound[4], map[8];
  EXPECT_EQ(ozriGetBilinearQuad({2, 3, 5, 4}, quad, plain), StatusOk);
  // The identity gives back the centres of the region's outermost pixels: 2 + 5 - 1 = 6 and 3 + 4
  // - 1 = 6.
  EXPECT_EQ(std::vector<double>(quad, quad + 8), (std::vector<double>{2, 3, 6, 3, 6, 6, 2, 6}));
  // x goes to xy - 2x, whose slope y - 2 changes sign within the region, so the map folds. The
  // bound is filled in despite the error: (3, 0) goes to x = -6 and (3, 4) to 12 - 6 = 6.
  EXPECT_EQ(ozriGetBilinearBound({0, 0, 4, 5}, bound, folded), StatusBadCoefficients);
  EXPECT_EQ(std::vector<double>(bound, bound + 4), (std::vector<double>{-6, 0, 6, 4}));
  // The quad query accepts a region one pixel wide and even a map that is all 0, whereas the
  // transform below refuses such a width, as two corners would share a pixel.
  EXPECT_EQ(ozriGetBilinearQuad({2, 3, 1, 4}, quad, plain), StatusOk);
  EXPECT_EQ(ozriGetBilinearQuad({2, 3, 5, 4}, quad, flat), StatusOk);
  EXPECT_EQ(ozriGetBilinearQuad({-1, 3, 5, 4}, quad, plain), StatusSizeError);
  EXPECT_EQ(ozriGetBilinearTransform({0, 0, 1, 4}, quads[0].at, map), StatusRectTooSmall);
  // The sides of this quad cross each other.
  EXPECT_EQ(ozriGetBilinearTransform({0, 0, 4, 4}, Corners{{0, 0, 3, 2, 3, 0, 0, 2}}.at, map), StatusBadQuad);
  // There and back: the quad made from the new map has to be the one that the map was made from.
  EXPECT_EQ(ozriGetBilinearTransform({3, 5, 40, 30}, quads[0].at, map), StatusOk);
  EXPECT_EQ(ozriGetBilinearQuad({3, 5, 40, 30}, quad, map), StatusOk);
  for (int i = 0; i < 8; ++i) EXPECT_NEAR(quad[i], quads[0].at[i], 1e-11);
}

TEST(BilinearWarp, ReportedSizes) {
  // `bent` counts as general, though even at (99, 19) its bend moves x by less than 0.000002.
  // `shifted` is affine.
  const double bent[] = {1e-9, 1, 0, 0, 0, 0, 1, 10}, shifted[] = {0, 1, 0, 0, 0, 0, 1, 10};
  int32_t size;
  const auto reported = [&](WarpDirection direction, const double* map, Interpolation method, Rect dst) {
    EXPECT_EQ(ozriWarpBilinearGetBufferSize({64, 3}, {0, 0, 64, 3}, dst, direction, map, method, &size), StatusOk);
    return size;
  };
  // The sizes are fixed to the byte, so a change in what a warp keeps in its buffer shows here and
  // the numbers have to change with it.
  EXPECT_EQ(reported(WarpDirectionBackward, bent, InterpolationLinear, {0, 0, 100, 20}), 928);
  EXPECT_EQ(reported(WarpDirectionForward, bent, InterpolationLinear, {0, 0, 64, 20}), 704);
  EXPECT_EQ(reported(WarpDirectionForward, shifted, InterpolationCubicBC, {0, 0, 64, 20}), 704);
  const double up[] = {0, 1, 0, 0, 0, 0, 1, -10};
  EXPECT_EQ(reported(WarpDirectionBackward, up, InterpolationLinear, {0, 0, 64, 20}), 104);
  EXPECT_EQ(reported(WarpDirectionBackward, up, InterpolationCubic, {0, 0, 64, 20}), 104 + 576);
  // Sizes are reported as int32_t, so for a row of 2^28 pixels the query has to answer with an
  // error and not with a size that wrapped round.
  EXPECT_EQ(ozriWarpBilinearGetBufferSize({64, 3}, {0, 0, 64, 3}, {0, 0, 1 << 28, 20}, WarpDirectionBackward, bent,
                                          InterpolationLinear, &size),
            StatusSizeOverflow);

  const Corners from{{1, 1, 8, 2, 8, 8, 0, 8}};
  const auto ofQuad = [&](const Corners& to) {
    EXPECT_EQ(ozriWarpBilinearQuadGetBufferSize({10, 10}, {0, 0, 10, 10}, from.at, {0, 0, 100, 100}, to.at,
                                                InterpolationLinear, &size),
              StatusOk);
    return size;
  };
  EXPECT_EQ(ofQuad({{10, 20, 50, 20, 50, 60, 10, 60}}), 576);
  // The same square with its corners listed the other way round: the source's upper side now runs
  // down the left, and the buffer is larger.
  EXPECT_EQ(ofQuad({{10, 20, 10, 60, 50, 60, 50, 20}}), 1416);
}

TEST(BilinearWarp, FirstWrongArgumentDecides) {
  uint8_t src[16] = {}, dst[16], buffer[1000];
  // `bent` is general and `plain` the identity. `flat` gives x + y for both coordinates, so its
  // determinant is 1 * 1 - 1 * 1 = 0.
  const double bent[] = {1e-9, 1, 0, 0, 0, 0, 1, 0}, plain[] = {0, 1, 0, 0, 0, 0, 1, 0},
               flat[] = {0, 1, 1, 0, 0, 1, 1, 0};
  // `line` gives xy for both coordinates, which puts all points on one line. The two far maps
  // shift by 90, off images that are 4 wide.
  const double line[] = {1, 0, 0, 0, 1, 0, 0, 0}, far[] = {0, 1, 0, 90, 0, 0, 1, 0},
               bentFar[] = {1e-9, 1, 0, 90, 0, 0, 1, 0};
  struct Case {
    const double* map;
    bool hasSource;
    int step;
    Rect srcRoi;
    int method;
    Status forward, back;
  };
  // `away` begins right of the last column, 3, so nothing of it is in the source. `narrow` keeps
  // just column 3.
  const Rect all{0, 0, 4, 4}, away{4, 0, 4, 4}, narrow{3, 0, 4, 4};
  // Most rows are wrong in several ways at once, and the expected status shows which check comes
  // first. Forward and back differ in places: with an affine map and no source, forward reports
  // the step and back the pointer; a single column is too small for forward only; method 6 passes
  // only forward with an affine map.
  const Case cases[] = {{nullptr, false, 0, {0, 0, 0, 0}, 3, StatusNullPointer, StatusNullPointer},
                        {plain, false, 0, all, 1, StatusStepError, StatusNullPointer},
                        {bent, false, 0, all, 1, StatusNullPointer, StatusNullPointer},
                        {bent, true, 0, {0, 0, 4, 0}, 3, StatusSizeError, StatusSizeError},
                        {bent, true, 0, all, 3, StatusStepError, StatusStepError},
                        {bent, true, 4, away, 6, StatusInterpolationError, StatusInterpolationError},
                        {plain, true, 4, all, 6, StatusOk, StatusInterpolationError},
                        {flat, true, 4, away, 1, StatusBadCoefficients, StatusBadCoefficients},
                        {bent, true, 4, away, 1, StatusWarnNoIntersection, StatusWarnNoIntersection},
                        {bent, true, 4, narrow, 1, StatusRectTooSmall, StatusOk},
                        {plain, true, 4, narrow, 1, StatusRectTooSmall, StatusOk},
                        {line, true, 4, all, 1, StatusBadCoefficients, StatusBadCoefficients},
                        {far, true, 4, all, 1, StatusWarnTileOutsideSource, StatusWarnTileOutsideSource},
                        {bentFar, true, 4, all, 1, StatusWarnTileOutsideSource, StatusWarnTileOutsideSource}};
  for (const Case& c : cases) {
    const uint8_t* from = c.hasSource ? src : nullptr;
    const auto method = static_cast<Interpolation>(c.method);
    // The row's index in the table, for the failure message.
    const auto number = &c - cases;
    EXPECT_EQ(ozriWarpBilinear_8u_C1R(from, {4, 4}, c.step, c.srcRoi, dst, 4, all, c.map, method, buffer), c.forward)
        << number;
    EXPECT_EQ(ozriWarpBilinearBack_8u_C1R(from, {4, 4}, c.step, c.srcRoi, dst, 4, all, c.map, method, buffer), c.back)
        << number;
  }

  // Column 2147483647 goes to 2147483647 - 2147483647 = 0, which is in the source. Still the
  // target's only column is the one after which x + width no longer fits an int32_t, and the
  // warning is expected.
  const double fromTheEnd[] = {1e-9, 1, 0, -INT32_MAX, 0, 0, 1, 0};  // where no image has a pixel
  EXPECT_EQ(ozriWarpBilinearBack_8u_C1R(src, {4, 4}, 4, all, dst, 4, {INT32_MAX, 0, 1, 1}, fromTheEnd,
                                        InterpolationLinear, buffer),
            StatusWarnTileOutsideSource);

  const Corners good{{0, 0, 3, 0, 3, 3, 0, 3}}, crossed{{0, 0, 3, 3, 3, 0, 0, 3}}, point{};
  const auto quad = [&](const Corners& to, Rect srcRoi, int method) {
    return ozriWarpBilinearQuad_8u_C1R(src, {4, 4}, 4, srcRoi, good.at, dst, 4, all, to.at,
                                       static_cast<Interpolation>(method), buffer);
  };
  // Taken together, these show the order: first the method, then the target quad, then whether the
  // region meets the source.
  EXPECT_EQ(quad(crossed, away, 6), StatusInterpolationError);
  EXPECT_EQ(quad(crossed, away, 1), StatusBadQuad);
  EXPECT_EQ(quad(point, away, 1), StatusBadQuad);
  EXPECT_EQ(quad(good, away, 1), StatusWarnNoIntersection);
  // From x = 0.2 to 0.7 the quad passes between columns 0 and 1, so it holds no pixel centre.
  EXPECT_EQ(quad({{0.2, 0, 0.7, 0, 0.7, 3, 0.2, 3}}, all, 1), StatusWarnTileOutsideSource);
  EXPECT_EQ(quad({{5, 0, 9, 1, 9, 3, 5, 3}}, all, 1), StatusWarnTileOutsideSource);
}

// Whatever the numbers are: nothing outside the images and the buffer is touched.
TEST(BilinearWarp, WildMaps) {
  std::mt19937 random(7);
  // Both generators start from fixed seeds, so a failing run can be repeated.
  warps::modes.seed(7);
  const auto number = [&]() -> double {
    constexpr double odd[] = {0, 0, 1, -1, 3, 1e-13, 1e-160, 1e9, 1e20, 1e200, -1e300, INFINITY, NAN};
    // One number in eight is an odd one, the others lie between -10 and 29.99. Of eight numbers,
    // about a third of the time none is odd, so ordinary maps get their share as well.
    return random() % 8 == 0 ? odd[random() % 13] : static_cast<double>(random() % 4000) / 100 - 10;
  };
  GuardedImage<uint8_t> dst(30, 20, 3, 0);
  int count = 0;
  for (auto guard : {GuardedBlock::Behind, GuardedBlock::Before}) {
    // 12 pixels of 3 bytes make up the 36 of a row, with no padding, so the block ends right after
    // the last pixel.
    const GuardedBlock src(12 * 9 * 3, guard);
    for (int i = 0; i < 20000; ++i) {
      double map[8], from[8], to[8];
      for (int k = 0; k < 8; ++k) {
        map[k] = number();
        from[k] = number();
        to[k] = number();
      }
      const Interpolation method = i % 5 ? methods[i % 3] : methods[i % 3] | InterpolationSmoothEdge;
      // The region moves but stays in the source: at most 3 + 9 = 12 columns and 2 + 7 = 9 rows.
      const Rect srcRoi{i % 4, i % 3, 9, 7}, dstRoi{0, 0, 30, 20};
      const auto run = [&](Status status, int32_t size, auto warp) {
        // Where the query refuses the numbers there is no size to go by, so the warp isn't run.
        if (status != StatusOk) return;
        const GuardedBlock buffer(size);
        // The warp's status is dropped on purpose: it may refuse or accept, as long as it keeps to
        // its memory. The mode is drawn anew, so it can differ from that of the query.
        inMode(warps::someMode(), [&] { return warp(buffer.data()); });
        ++count;
      };
      int32_t size = 0;
      for (auto direction : {WarpDirectionForward, WarpDirectionBackward}) {
        const Status status = inMode(warps::someMode(), [&] {
          return ozriWarpBilinearGetBufferSize({12, 9}, srcRoi, dstRoi, direction, map, method, &size);
        });
        run(status, size, [&](void* buffer) {
          return (direction == WarpDirectionForward ? ozriWarpBilinear_8u_C3R : ozriWarpBilinearBack_8u_C3R)(
              src.data(), {12, 9}, 36, srcRoi, IMAGE(dst), dstRoi, map, method, buffer);
        });
      }
      const Status status = inMode(warps::someMode(), [&] {
        return ozriWarpBilinearQuadGetBufferSize({12, 9}, srcRoi, from, dstRoi, to, method, &size);
      });
      run(status, size, [&](void* buffer) {
        return ozriWarpBilinearQuad_8u_C3R(src.data(), {12, 9}, 36, srcRoi, from, IMAGE(dst), dstRoi, to, method,
                                           buffer);
      });
    }
  }
  // Makes sure that enough of the random numbers got past the size queries for the warps to have
  // really run.
  EXPECT_GT(count, 1000);
}
