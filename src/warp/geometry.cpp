// Questions to ask before a warp: what a map does to a rectangle, which map does what one wants, and what a tile needs
// of the source.
#include <algorithm>
#include <cmath>

#include "core/checks.h"
#include "core/exports.h"
#include "ozri/warpgeometry.h"
#include "vmath/vmath.h"
#include "warp/request.h"

namespace ozri {
namespace {

// Takes rectangles through affine, perspective or bilinear coefficients, finds coefficients that
// put a rectangle onto a quadrangle or turn an image, and works out which part of a source an
// affine tile reads. Apart from the two for rotations, the exported functions do little more than
// choose a kind of map and call quadOf, boundOf, transformOnto or srcRoiOf. These check their
// arguments before they read through a pointer. No state is kept between calls, and some results
// are written along with an error or a warning.
Status wellPlaced(Rect r) { return require(r.x >= 0 && r.y >= 0 && r.width > 0 && r.height > 0, StatusSizeError); }

// ---- What becomes of a rectangle ----

template <class Result> void put(const Result& result, double* to) { std::memcpy(to, &result, sizeof result); }

enum class Map { Affine, Perspective, Bilinear };

// Reads the coefficients without a look at the pointer, so callers must have checked it.
Quad mapped(Rect r, const double* coeffs, Map kind) {
  if (kind == Map::Bilinear) return mapBilinear(BilinearMatrix::read(coeffs), boxOf(r));
  return kind == Map::Perspective ? mapPerspectivePixels(Matrix::perspective(coeffs), boxOf(r))
                                  : mapAffine(Matrix::affine(coeffs), boxOf(r));
}
// A bilinear map may also yield a flat quadrangle; the other two kinds need one that is strictly
// convex.
bool isProper(const Quad& quad, Map kind) {
  return kind == Map::Bilinear ? isConvexOrFlat(quad) : shapeOf(quad) == Shape::Convex;
}

// The quadrangle is written even if it isn't proper: StatusBadCoefficients then comes with a
// result, while the earlier errors leave `quad` as it was.
Status quadOf(Rect srcRoi, double* quad, const double* coeffs, Map kind) {
  if (Status s = firstError({pointers(quad, coeffs), wellPlaced(srcRoi)})) return s;
  const Quad result = mapped(srcRoi, coeffs, kind);
  put(result, quad);
  return require(isProper(result, kind), StatusBadCoefficients);
}

// quadOf is called for its checks and its status; its corners go to a local array and are dropped.
Status boundOf(Rect srcRoi, double* bound, const double* coeffs, Map kind) {
  if (Status s = pointers(bound, coeffs)) return s;
  double quad[8];
  const Status status = quadOf(srcRoi, quad, coeffs, kind);
  // A quadrangle that isn't proper still has bounds, so they are written here too, and the caller
  // gets the error besides.
  if (status == StatusOk || status == StatusBadCoefficients) put(boundsOf(mapped(srcRoi, coeffs, kind).at, 4), bound);
  return status;
}

// ---- Maps of a rectangle onto a quadrangle ----

bool isParallelogram(const Vertex* q) {
  // Two sides are parallel if their cross product is 0, here compared as two products so that
  // nothing is divided. For corners (0,0), (4,0), (3,2), (1,2) the second pair gives -1 * -2 = 2
  // against -1 * 2 = -2: no parallelogram.
  const auto parallel = [=](int a, int b, int c, int d) {
    return alike((q[b].x - q[a].x) * (q[d].y - q[c].y), (q[d].x - q[c].x) * (q[b].y - q[a].y));
  };
  return parallel(2, 3, 0, 1) && parallel(1, 2, 3, 0);
}

Status transformOnto(Rect srcRoi, const double* corners, double* coeffs, Map kind) {
  if (Status s = firstError({pointers(corners, coeffs), wellPlaced(srcRoi)})) return s;
  Quad quad;
  std::memcpy(&quad, corners, sizeof quad);
  // The corners had to be copied first, and that only after the pointers had passed: all checks in
  // one list are evaluated before firstError sees them, so one that reads the corners can't stand
  // beside the check of their pointer.
  if (Status s = firstError({require(isProper(quad, kind), StatusBadQuad),
                             require(srcRoi.width > 1 && srcRoi.height > 1, StatusRectTooSmall)}))
    return s;
  if (kind == Map::Bilinear) {
    put(bilinearOnto(boxOf(srcRoi), quad), coeffs);
    return StatusOk;
  }
  const bool affine = kind == Map::Affine;
  const Matrix map = affine ? affineOnto(boxOf(srcRoi), quad) : perspectiveOnto(boxOf(srcRoi), quad);
  // An affine result fills six doubles of the caller's array, a perspective one nine.
  std::memcpy(coeffs, &map, (affine ? 6 : 9) * sizeof(double));
  // Affine maps keep parallel sides parallel, so they can't meet all four corners of another
  // quadrangle. The coefficients are written all the same, and the warning tells of it.
  return affine && !isParallelogram(quad.at) ? StatusWarnNotParallelogram : StatusOk;
}

// ---- Rotations ----

struct Turn {
  double cosine, sine;
};
// Fixed: quarters of a turn are exact.
Turn turnBy(double degrees) {
  // fmod is exact and keeps the sign: 450 becomes 90, and -90 becomes 270 after the next line, so
  // the comparisons below also find quarters beyond one turn. The angle must be finite, which both
  // callers check.
  double a = std::fmod(degrees, 360);
  if (a < 0) a += 360;
  if (a == 0) return {1, 0};
  if (a == 90) return {0, 1};
  if (a == 180) return {-1, 0};
  if (a == 270) return {0, -1};
  const double angle = a / 180 * 3.141592653589793;
  return {cosineOf(angle), sineOf(angle)};
}

// ---- The part of the source that a tile needs ----

struct Extent {
  int64_t begin, length;
};

// Along one axis: a tile's pixels come from between two places, and those of 2 x 2 pixels from others. What is needed
// is never smaller than the latter, and is moved into the source where it lies outside.
Extent extentOf(double lowest, double highest, double lowestOfFour, double highestOfFour, int32_t srcSide) {
  // The margin keeps rounding errors from cutting off a pixel. The limit `far` keeps the
  // conversions to int64_t defined and the differences below from overflowing; fmin and fmax also
  // turn a NaN into a number.
  constexpr double margin = 1e-7, far = 0x1p40;
  const auto before = [=](double x) {
    return static_cast<int64_t>(std::fmax(std::fmin(std::floor(x - margin), far), -far));
  };
  const auto behind = [=](double x) {
    return static_cast<int64_t>(std::fmax(std::fmin(std::ceil(x + margin), far), -far));
  };
  // For the identity the four pixels span 0 to 1, which gives 2 - (-1) + 1 = 4. A shift by 0.5
  // makes it 0.5 to 1.5, and so 2 - 0 + 1 = 3.
  const int64_t least = behind(highestOfFour) - before(lowestOfFour) + 1, side = srcSide;
  int64_t begin = lowest - margin > 0 ? before(lowest) : 0;
  // With a NaN as its upper end, the extent takes all that is left of the source.
  int64_t length = std::isnan(highest) ? side - begin : std::min(behind(highest) - begin + 1, side - begin);
  // Not positive where the tile lies wholly before or behind the source. With the identity, a side
  // of 100 and a tile over 200 to 219, `length` becomes 4, the next line moves `begin` to 96, and
  // the result is {96, 4}.
  if (length <= 0) length = least;
  if (begin + length > side) begin = std::max<int64_t>(side - length, 0);
  if (length <= least) {
    // Grows towards the start and keeps the end: a tile of the one pixel 50 has begin 49 and
    // length 3, and becomes {48, 4}. Near the source's end the last `least` pixels are taken
    // instead.
    if (begin > 0) begin = std::max<int64_t>(begin < side - least ? begin + length - least : side - least, 0);
    length = std::min(least, side);
  }
  return {begin, length};
}

Status srcRoiOf(RoiSize srcSize, const double* coeffs, WarpDirection direction, Point dstOffset, RoiSize dstSize,
                Rect* srcRoi) {
  if (Status s =
          firstError({pointers(srcRoi, coeffs), require(dstOffset.x >= 0 && dstOffset.y >= 0, StatusOffsetOutOfRange),
                      sides(dstSize), sides(srcSize), knownDirection(direction)}))
    return s;
  const Matrix given = Matrix::affine(coeffs);
  Matrix inverse;
  // Coefficients without an inverse are refused for both directions, though only the forward one
  // uses the inverse.
  if (!invertAffine(given, inverse)) return StatusBadCoefficients;
  const Matrix& back = direction == WarpDirectionForward ? inverse : given;
  // An affine map takes a box to a parallelogram, so the bounds of its four corners hold all
  // points between them.
  const auto bounds = [&](Box box) { return boundsOf(mapAffine(back, box).at, 4); };
  const Bounds tile = bounds(boxOf({dstOffset.x, dstOffset.y, dstSize.width, dstSize.height})),
               four = bounds({0, 0, 1, 1});
  // The axes can be treated apart since only the bounds count. Both extents end up inside the
  // source, whose sides are int32_t, so the narrowing below loses nothing.
  const Extent x = extentOf(tile.lowest.x, tile.highest.x, four.lowest.x, four.highest.x, srcSize.width);
  const Extent y = extentOf(tile.lowest.y, tile.highest.y, four.lowest.y, four.highest.y, srcSize.height);
  *srcRoi = {int32_t(x.begin), int32_t(y.begin), int32_t(x.length), int32_t(y.length)};
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

extern "C" Status ozriGetAffineQuad(Rect srcRoi, double* quad, const double* coeffs) {
  return quadOf(srcRoi, quad, coeffs, Map::Affine);
}
extern "C" Status ozriGetPerspectiveQuad(Rect srcRoi, double* quad, const double* coeffs) {
  return quadOf(srcRoi, quad, coeffs, Map::Perspective);
}
extern "C" Status ozriGetBilinearQuad(Rect srcRoi, double* quad, const double* coeffs) {
  return quadOf(srcRoi, quad, coeffs, Map::Bilinear);
}
extern "C" Status ozriGetAffineBound(Rect srcRoi, double* bound, const double* coeffs) {
  return boundOf(srcRoi, bound, coeffs, Map::Affine);
}
extern "C" Status ozriGetPerspectiveBound(Rect srcRoi, double* bound, const double* coeffs) {
  return boundOf(srcRoi, bound, coeffs, Map::Perspective);
}
extern "C" Status ozriGetBilinearBound(Rect srcRoi, double* bound, const double* coeffs) {
  return boundOf(srcRoi, bound, coeffs, Map::Bilinear);
}
extern "C" Status ozriGetAffineTransform(Rect srcRoi, const double* quad, double* coeffs) {
  return transformOnto(srcRoi, quad, coeffs, Map::Affine);
}
extern "C" Status ozriGetPerspectiveTransform(Rect srcRoi, const double* quad, double* coeffs) {
  return transformOnto(srcRoi, quad, coeffs, Map::Perspective);
}
extern "C" Status ozriGetBilinearTransform(Rect srcRoi, const double* quad, double* coeffs) {
  return transformOnto(srcRoi, quad, coeffs, Map::Bilinear);
}

extern "C" Status ozriGetRotateTransform(double angle, double xShift, double yShift, double* coeffs) {
  if (Status s = firstError({require(std::isfinite(angle), StatusOffsetOutOfRange), pointers(coeffs)})) return s;
  const auto [cosine, sine] = turnBy(angle);
  // `0 - sine` gives 0 where `-sine` would give -0 for a sine of 0.
  const double rows[] = {cosine, sine, xShift, 0 - sine, cosine, yShift};
  std::memcpy(coeffs, rows, sizeof rows);
  return StatusOk;
}
// Finds the shift that keeps the centre in place when it is used with the same angle in
// ozriGetRotateTransform.
extern "C" Status ozriGetRotateShift(double xCenter, double yCenter, double angle, double* xShift, double* yShift) {
  if (Status s = firstError({pointers(xShift, yShift), require(std::isfinite(angle), StatusOffsetOutOfRange)}))
    return s;
  // For the centre (2, 1) and 90 degrees the shifts are 2 - 0 - 1 = 1 and 1 - 0 + 2 = 3. The turn
  // then takes the centre to (1 + 1, -2 + 3) = (2, 1), where it was.
  const auto [cosine, sine] = turnBy(angle);
  *xShift = (xCenter - xCenter * cosine) - yCenter * sine;
  *yShift = (yCenter - yCenter * cosine) + xCenter * sine;
  return StatusOk;
}

// Fixed: of the two names one looks for the result first.
extern "C" Status ozriGetAffineSrcRoi(RoiSize srcSize, const double* coeffs, WarpDirection direction, Point dstOffset,
                                      RoiSize dstSize, Rect* srcRoi) {
  if (Status s = firstError({pointers(srcRoi), notTooLarge(dstSize)})) return s;
  return srcRoiOf(srcSize, coeffs, direction, dstOffset, dstSize, srcRoi);
}
extern "C" Status ozriGetAffineSrcRoi_L(RoiSize srcSize, const double* coeffs, WarpDirection direction, Point dstOffset,
                                        RoiSize dstSize, Rect* srcRoi) {
  // A destination that is too large is reported here before a null `srcRoi`, which srcRoiOf finds
  // afterwards.
  if (Status s = notTooLarge(dstSize)) return s;
  return srcRoiOf(srcSize, coeffs, direction, dstOffset, dstSize, srcRoi);
}

OZRI_LARGE_NAME(ozriGetAffineQuad)
OZRI_LARGE_NAME(ozriGetAffineBound)
OZRI_LARGE_NAME(ozriGetAffineTransform)
OZRI_LARGE_NAME(ozriGetRotateTransform)
OZRI_LARGE_NAME(ozriGetRotateShift)
