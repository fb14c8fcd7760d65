// Specifications that take one quadrangle onto another, run by the affine and perspective warps.
#include <gtest/gtest.h>

#include <cmath>
#include <vector>

#include "ozri.h"
#include "tests/rig/guarded.h"
#include "tests/warp/reference.h"

namespace {

using warps::Vertex;

// Pairs of x and y, going round the quadrangle, in the layout that the library's calls take.
struct Corners {
  double at[8];
};

// From the source to the destination.
struct Map {
  // Row by row, with the divisor's coefficients last. This is the opposite direction to
  // warps::Map, so the two must not be exchanged.
  double c[9];
  Vertex operator()(double x, double y) const {
    const double d = c[6] * x + c[7] * y + c[8];
    return {(c[0] * x + c[1] * y + c[2]) / d, (c[3] * x + c[4] * y + c[5]) / d};
  }
  // Corners are enough, since these maps keep straight lines straight.
  Corners operator()(const Corners& q) const {
    Corners result;
    for (int i = 0; i < 8; i += 2) {
      const Vertex v = (*this)(q.at[i], q.at[i + 1]);
      result.at[i] = v.x;
      result.at[i + 1] = v.y;
    }
    return result;
  }
  Vertex back(double x, double y) const {
    // Multiplying out the divisor leaves two linear equations in the source position, (c0 - x c6)
    // u + (c1 - x c7) v = x c8 - c2 and the same for y, solved by Cramer's rule. They need a * e -
    // b * d other than 0.
    const double a = c[0] - x * c[6], b = c[1] - x * c[7], d = c[3] - y * c[6], e = c[4] - y * c[7];
    const double p = x * c[8] - c[2], q = y * c[8] - c[5], r = 1 / (a * e - b * d);
    return {(p * e - b * q) * r, (a * q - p * d) * r};
  }
};
constexpr Map affine{{2.517, 0.413, 3.119, -0.331, 2.123, 7.207, 0, 0, 1}};
constexpr Map perspective{{2.517, 0.413, 3.119, -0.331, 2.123, 7.207, 0.0113, 0.0071, 1}};
// Runs from x = 70.119 down to about 22 over the source's first row, so it stays within the 80
// columns but turns the quadrangle's corners the other way round.
constexpr Map mirrored{{-2.517, 0.413, 70.119, -0.331, 2.123, 7.207, 0, 0, 1}};

// How far a point lies inside a convex quadrangle, times the lengths of its sides.
double depth(const Corners& q, Vertex v) {
  // The sum is twice the signed area, and its sign makes the result positive inside whichever way
  // the corners run.
  double least = INFINITY, sum = 0;
  for (int i = 0; i < 8; i += 2) sum += q.at[i] * q.at[(i + 3) % 8] - q.at[(i + 2) % 8] * q.at[i + 1];
  for (int i = 0; i < 8; i += 2) {
    const double x = q.at[i], y = q.at[i + 1], dx = q.at[(i + 2) % 8] - x, dy = q.at[(i + 3) % 8] - y;
    // The cross product is the distance from an edge times that edge's length; the least over the
    // four edges decides. For corners (0, 0) to (19, 14) and the point (10, 3) they are 57, 126,
    // 209 and 140, so 57. Outside, at least one is negative.
    least = std::min(least, (dx * (v.y - y) - dy * (v.x - x)) * (sum > 0 ? 1 : -1));
  }
  return least;
}

constexpr RoiSize srcSize{20, 15}, dstSize{80, 50};
using Warp = OzriStatus (*)(const uint8_t*, int32_t, uint8_t*, int32_t, Point, RoiSize, const void*, void*);

// The library sees only the two quadrangles and has to find the map between them, while the
// expected pixels come from the map itself. The steps are query, initialisation, buffer size, warp
// and comparison; each needs the results of the ones before.
void check(const warps::Method& method, BorderType border, const Corners& from, const Map& map, Warp warp) {
  const auto transform = map.c[6] == 0 ? QuadTransformAffine : QuadTransformPerspective;
  // Taking the corners through the map puts the fourth one where the first three demand, so even
  // an uneven quadrangle gives StatusOk and no warning about parallelograms.
  const Corners to = map(from);
  int32_t size, bufferSize;
  const Status sized = inMode(warps::someMode(), [&] {
    return ozriWarpQuadGetSize(srcSize, from.at, dstSize, to.at, transform, DataType8u, method.interpolation, border,
                               &size, &bufferSize);
  });
  ASSERT_EQ(sized, StatusOk);
  const GuardedBlock spec(size);
  const double* none = nullptr;
  const Status status = inMode(warps::someMode(), [&] {
    // The temporary buffer lives until the end of the whole expression, so past the call. Only the
    // cubic initialisation needs one.
    return method.interpolation == InterpolationCubicBC
               ? ozriWarpQuadCubicInit(srcSize, from.at, dstSize, to.at, transform, DataType8u, 1, 0, 0.5, border, none,
                                       0, spec.data(), GuardedBlock(bufferSize).data())
               : (method.interpolation == InterpolationLinear ? ozriWarpQuadLinearInit : ozriWarpQuadNearestInit)(
                     srcSize, from.at, dstSize, to.at, transform, DataType8u, 1, border, none, 0, spec.data());
  });
  ASSERT_EQ(status, StatusOk);
  // Reads the finished specification, and replaces the size that the initialisation needed by the
  // one for this warp.
  ASSERT_EQ(ozriWarpGetBufferSize(spec.data(), dstSize, &bufferSize), StatusOk);

  // The source goes on in memory by two pixels, where the border says so.
  GuardedImage<uint8_t> src(srcSize.width + 4, srcSize.height + 4, 1, 0), dst(dstSize.width, dstSize.height, 1, 0);
  src.fill(Values<uint8_t>(1));
  // Marks pixels that the warp leaves alone: those outside must still be 99 afterwards.
  dst.fill([] { return 99; });
  // Points at pixel (2, 2) of the larger image, which is the source's first; one channel of bytes
  // makes the sum a plain byte offset. Unlike the query and the initialisation, the warp runs in
  // the usual rounding mode.
  ASSERT_EQ(warp(src.data() + 2 * src.step + 2, src.step, IMAGE(dst), {0, 0}, dstSize, spec.data(),
                 GuardedBlock(bufferSize).data()),
            StatusOk);
  // Under a transparent border the source's edge pixels are repeated; otherwise the filter sees
  // the two extra pixels on each side. Positions -2 to 21 become columns 0 to 23 of the stored
  // image.
  const warps::Tap tap = [&](int x, int y) -> double {
    if (border == BorderTransparent) {
      x = std::clamp(x, 0, srcSize.width - 1);
      y = std::clamp(y, 0, srcSize.height - 1);
    }
    return src.get(std::clamp(x, -2, 21) + 2, std::clamp(y, -2, 16) + 2);
  };
  int count = 0;
  for (int y = 0; y < dstSize.height; ++y)
    for (int x = 0; x < dstSize.width; ++x) {
      const Vertex p = map.back(x, y);
      // A pixel shows only if it lies in the quadrangle and in the source. The terms have
      // different units, but only the sign counts, and whether the least is close to 0.
      const double inside = std::min({depth(from, p), p.x, p.y, srcSize.width - 1 - p.x, srcSize.height - 1 - p.y});
      // Right on an edge rounding decides, and either outcome will do.
      if (std::abs(inside) < 1e-9) continue;
      // Cubic weights can be negative and overshoot, so the wanted value is limited to what a byte
      // holds.
      const double wanted = inside > 0 ? std::clamp(method.sample(p.x, p.y, tap), 0.0, 255.0) : 99;
      // Half a step for rounding to whole numbers, and a little for the arithmetic before it.
      ASSERT_NEAR(dst.get(x, y), wanted, 0.51)
          << "method " << method.interpolation << ", border " << border << ", transform " << transform << ": pixel "
          << x << ", " << y << " from " << p.x << ", " << p.y;
      count += inside > 0;
    }
  // Keeps the comparison from passing on untouched pixels alone.
  EXPECT_GT(count, 100);
}

}  // namespace

TEST(QuadSpecification, ShowsWhatLiesInBothQuadrangles) {
  warps::modes.seed(1);
  // The first quadrangle lies wholly in the source, so its own edges bound what shows. The second
  // sticks out on all four sides, so the source's edges cut it as well.
  const Corners within{{2.13, 3.17, 15.19, 1.91, 17.31, 12.07, 4.43, 10.87}},
      beyond{{-3.11, 4.09, 12.17, -2.21, 25.23, 9.07, 6.31, 18.13}}, all{{0, 0, 19, 0, 19, 14, 0, 14}};
  for (const Corners& from : {within, beyond, all})
    for (BorderType border : {BorderTransparent, BorderInMemory}) {
      for (const Map& map : {affine, mirrored}) {
        check(warps::nearest, border, from, map, ozriWarpAffineNearest_8u_C1R);
        check(warps::linear, border, from, map, ozriWarpAffineLinear_8u_C1R);
        check(warps::cubic, border, from, map, ozriWarpAffineCubic_8u_C1R);
      }
      // The divisor stays between 0.99 and 1.35 over all three quadrangles, so no horizon comes
      // near them.
      check(warps::nearest, border, from, perspective, ozriWarpPerspectiveNearest_8u_C1R);
      check(warps::linear, border, from, perspective, ozriWarpPerspectiveLinear_8u_C1R);
      check(warps::cubic, border, from, perspective, ozriWarpPerspectiveCubic_8u_C1R);
    }
}

// Only rounding decides whether the source's first column shows at the destination's last, or not at all.
TEST(QuadSpecification, CoversTheSameInEveryRoundingMode) {
  // The map stretches by 7 / 3 and takes column 0 of the source to 3, the last of four columns.
  // Column 2 would come from -3 / 7, outside the source, so everything hangs on that one column,
  // and neither 7 / 3 nor the corners are exact.
  const double from[] = {-1, 0, 1, 0, 1, 4, -1, 4}, left = 3 - 7. / 3, right = 3 + 7. / 3,
               to[] = {left, 0, right, 0, right, 59, left, 59};
  // The shift moves the number of a mode to the rounding bits of the SSE control register. All
  // sixteen pairs are tried.
  for (uint32_t query = 0; query < 4; ++query)
    for (uint32_t init = 0; init < 4; ++init) {
      int32_t size, bufferSize;
      const Status sized = inMode(query << 13, [&] {
        return ozriWarpQuadGetSize({2, 5}, from, {4, 60}, to, QuadTransformAffine, DataType8u, InterpolationNearest,
                                   BorderTransparent, &size, &bufferSize);
      });
      ASSERT_EQ(sized, StatusOk);
      const GuardedBlock spec(size);
      // The block has the size found in the query's mode, so an initialisation that counted
      // otherwise in its own mode would not fit it or would return another status.
      EXPECT_EQ(sized, inMode(init << 13, [&] {
                  return ozriWarpQuadNearestInit({2, 5}, from, {4, 60}, to, QuadTransformAffine, DataType8u, 1,
                                                 BorderTransparent, nullptr, 0, spec.data());
                }));
    }
}

// A cubic filter finds no place there where all its pixels are in the source.
TEST(QuadSpecification, NarrowSources) {
  const GuardedBlock buffer(128), spec(5000);
  // Cubic takes four pixels each way, and one side has three.
  for (RoiSize size : {RoiSize{3, 12}, RoiSize{12, 3}}) {
    const double x = size.width - 1, y = size.height - 1, all[] = {0, 0, x, 0, x, y, 0, y};
    GuardedImage<uint8_t> src(size.width, size.height), dst(size.width, size.height);
    src.fill(Values<uint8_t>(1));
    ASSERT_EQ(ozriWarpQuadCubicInit(size, all, size, all, QuadTransformAffine, DataType8u, 1, 0, 0.5, BorderTransparent,
                                    nullptr, 0, spec.data(), buffer.data()),
              StatusOk);
    EXPECT_EQ(ozriWarpAffineCubic_8u_C1R(IMAGE(src), IMAGE(dst), {0, 0}, size, spec.data(), buffer.data()), StatusOk);
    // At whole positions the filter with B = 0 and C = 0.5 gives weight 1 to the pixel itself and
    // 0 to the others, so the identity must copy the source.
    EXPECT_EQ(dst.bytes(), src.bytes());
  }
}

TEST(QuadSpecification, SmoothEdges) {
  // The last corner of the second quadrangle lies one pixel outside the source, so that its left
  // edge is not the source's.
  const Corners all{{0, 0, 19, 0, 19, 14, 0, 14}}, part{{0, 0, 19, 0, 19, 14, -1, 14}};
  const std::vector<uint8_t> white(20 * 15, 255);
  // Both ask for smooth edges, but only the quadrangle that covers the source exactly is expected
  // to get them.
  for (const auto& [from, isSmooth] : {std::pair(all, true), std::pair(part, false)}) {
    const Corners to = affine(from);
    std::vector<uint8_t> spec(5000), dst(80 * 50), buffer(1000);
    ASSERT_EQ(ozriWarpQuadLinearInit(srcSize, from.at, dstSize, to.at, QuadTransformAffine, DataType8u, 1,
                                     BorderTransparent, nullptr, 1, spec.data()),
              StatusOk);
    ASSERT_EQ(
        ozriWarpAffineLinear_8u_C1R(white.data(), 20, dst.data(), 80, {0, 0}, dstSize, spec.data(), buffer.data()),
        StatusOk);
    // White on a black destination: any value besides 0 and 255 was blended at an edge.
    const int greys = static_cast<int>(std::count_if(dst.begin(), dst.end(), [](int v) { return v % 255 != 0; }));
    EXPECT_EQ(greys > 0, isSmooth);
  }
}

TEST(QuadSpecification, FourthCorner) {
  const Corners unit{{0, 0, 9, 0, 9, 9, 0, 9}};
  char spec[1000];
  // Every call overwrites the same specification, so a warp uses the one from the latest call.
  const auto init = [&](const Corners& to, RoiSize dst = {10, 10}) {
    return ozriWarpQuadLinearInit({10, 10}, unit.at, dst, to.at, QuadTransformAffine, DataType8u, 1, BorderInMemory,
                                  nullptr, 0, spec);
  };
  // The corner is off by a billionth of the side's length, which warns; a hundred times less, in
  // the next line, counts as rounding.
  EXPECT_EQ(init({{0, 0, 9, 0, 9, 9, 0, 9 + 9e-9}}), StatusWarnNotParallelogram);
  EXPECT_EQ(init({{0, 0, 9, 0, 9, 9, 0, 9 + 9e-11}}), StatusOk);
  // The quadrangle begins at column 20 of a destination with 10. The warp below runs on this
  // specification, so no other call may come between them.
  EXPECT_EQ(init({{20, 0, 29, 0, 29, 9, 20, 9}}), StatusWarnTileOutsideSource);
  // What it warns of comes from every warp.
  uint8_t src[100], dst[100], buffer[1000];
  EXPECT_EQ(ozriWarpAffineLinear_8u_C1R(src, 10, dst, 10, {0, 0}, {10, 10}, spec, buffer), StatusWarnTileOutsideSource);

  // Only the pixels along the source's edge show: no warning, but from the size query.
  const Corners edge{{0, 0, 9, 0, 9, 0.5, 0, 0.5}};
  int32_t size, bufferSize;
  EXPECT_EQ(ozriWarpQuadCubicInit({10, 10}, edge.at, {10, 10}, edge.at, QuadTransformAffine, DataType8u, 1, 0, 0.5,
                                  BorderTransparent, nullptr, 0, spec, buffer),
            StatusOk);
  EXPECT_EQ(ozriWarpQuadGetSize({10, 10}, edge.at, {10, 10}, edge.at, QuadTransformAffine, DataType8u,
                                InterpolationCubicBC, BorderTransparent, &size, &bufferSize),
            StatusWarnTileOutsideSource);
}

// The last corner of this quadrangle has no angle. It is shown turned over.
TEST(QuadSpecification, Triangles) {
  // The last corner of the source quadrangle lies on the line from the third to the first. The
  // other three give x to 9 - x with y unchanged, which takes (4.5, 4.5) to itself and not to (4,
  // 4), hence the warning.
  const Corners from{{0, 0, 0, 9, 9, 9, 4.5, 4.5}}, to{{9, 0, 9, 9, 0, 9, 4, 4}};
  std::vector<uint8_t> white(100, 255), dst(100), spec(1000), buffer(1000);
  ASSERT_EQ(ozriWarpQuadNearestInit({10, 10}, from.at, {10, 10}, to.at, QuadTransformAffine, DataType8u, 1,
                                    BorderTransparent, nullptr, 0, spec.data()),
            StatusWarnNotParallelogram);
  ASSERT_EQ(
      ozriWarpAffineNearest_8u_C1R(white.data(), 10, dst.data(), 10, {0, 0}, {10, 10}, spec.data(), buffer.data()),
      StatusOk);
  // Row y shows y + 1 pixels, the diagonal included: 1 + 2 + ... + 10 = 55.
  EXPECT_EQ(std::count(dst.begin(), dst.end(), 255), 55);
}

TEST(QuadSpecification, FirstWrongArgumentDecides) {
  // In turn: edges that cross, two pairs of equal corners, and four points on one line of slope
  // 3.5. The decimals of the line are not exact in binary, so its area need not come out as
  // exactly 0.
  const Corners good{{0, 0, 9, 0, 9, 9, 0, 9}}, crossed{{0, 0, 9, 9, 9, 0, 0, 9}}, flat{{0, 0, 9, 9, 9, 9, 0, 0}},
      line{{1.2, 1.7, 1.4, 2.4, 1.6, 3.1, 1.3, 2.05}};
  // Plain integers, cast at the calls, let the table hold values that the functions must refuse.
  struct Case {
    int border;
    const double* to;
    RoiSize src;
    int type, channels, smooth, transform;
    // Two statuses, as the query takes neither a channel count nor a smoothing flag. With 2
    // channels and a source 1 wide, the initialisation reports the channels while the query goes
    // on to the size.
    Status init, query;
  };
  const RoiSize size{10, 10}, large{1 << 25, 10};
  // Rows mostly hold several wrong arguments and mend one at a time, so each status shows which
  // check comes first. With border 3 the null quadrangle goes unnoticed; with border 6 it is
  // reported, and once it is given the empty source is.
  const Case cases[] = {{0x106, nullptr, {0, 10}, 2, 2, 1, 2, StatusBorderError, StatusBorderError},
                        {3, nullptr, {0, 10}, 2, 2, 1, 2, StatusBorderError, StatusBorderError},
                        {6, nullptr, {0, 10}, 2, 2, 1, 2, StatusNullPointer, StatusNullPointer},
                        {6, good.at, {0, 10}, 2, 2, 1, 2, StatusSizeError, StatusSizeError},
                        {6, good.at, large, 2, 2, 1, 2, StatusSizeOverflow, StatusSizeOverflow},
                        {6, good.at, size, 2, 2, 1, 2, StatusDataTypeError, StatusDataTypeError},
                        {6, good.at, size, DataType64f, 2, 1, 1, StatusDataTypeError, StatusDataTypeError},
                        {6, good.at, size, DataType64f, 2, 1, 2, StatusBorderError, StatusQuadSelectorError},
                        {6, good.at, size, DataType64f, 2, 1, 0, StatusBorderError, StatusBorderError},
                        {0xF6, crossed.at, {1, 10}, 1, 2, 1, 0, StatusChannelCountError, StatusSizeError},
                        {0xF6, crossed.at, {1, 10}, 1, 3, 1, 2, StatusNotSupported, StatusQuadSelectorError},
                        {0xF6, crossed.at, {1, 10}, 1, 3, 0, 2, StatusQuadSelectorError, StatusQuadSelectorError},
                        {0xF6, crossed.at, size, 1, 3, 0, 1, StatusBadQuad, StatusBadQuad},
                        {0xF6, flat.at, size, 1, 3, 0, 0, StatusBadQuad, StatusBadQuad},
                        {0xF6, line.at, size, 1, 3, 0, 0, StatusBadQuad, StatusBadQuad},
                        {0xF6, line.at, size, 1, 3, 0, 1, StatusBadQuad, StatusBadQuad},
                        {0xF1, good.at, size, 1, 3, 0, 1, StatusOk, StatusBorderError},
                        {0xF0, good.at, size, 1, 3, 1, 1, StatusOk, StatusOk}};
  for (const Case& c : cases) {
    char spec[1000];
    int32_t specSize, bufferSize;
    const auto transform = static_cast<QuadTransform>(c.transform);
    const auto type = static_cast<DataType>(c.type);
    const auto border = static_cast<BorderType>(c.border);
    // The loop variable refers into the array, so the difference of addresses is the row's index,
    // printed on failure.
    const auto number = &c - cases;
    EXPECT_EQ(ozriWarpQuadLinearInit(c.src, good.at, size, c.to, transform, type, c.channels, border, nullptr, c.smooth,
                                     spec),
              c.init)
        << number;
    EXPECT_EQ(ozriWarpQuadGetSize(c.src, good.at, size, c.to, transform, type, InterpolationLinear, border, &specSize,
                                  &bufferSize),
              c.query)
        << number;
  }
  char spec[1000];
  // The linear initialisation accepts this border in the table above; the one for nearest
  // neighbours has to refuse it.
  EXPECT_EQ(ozriWarpQuadNearestInit(size, good.at, size, good.at, QuadTransformAffine, DataType8u, 1,
                                    static_cast<BorderType>(0xF1), nullptr, 0, spec),
            StatusBorderError);
  // All else is in order, so the status can only come from the missing work buffer.
  EXPECT_EQ(ozriWarpQuadCubicInit(size, good.at, size, good.at, QuadTransformAffine, DataType8u, 1, 0, 0.5,
                                  BorderInMemory, nullptr, 0, spec, nullptr),
            StatusNullPointer);
}
