// Bilinear warps, forward and back. Maps that don't bend are affine, and have arithmetic of their own.
#include "core/record.h"
#include "ozri/warpbilinear.h"
#include "warp/direct.h"
#include "warp/lanczos.h"
#include "warp/request.h"

namespace ozri {
namespace {

// ---- What a map covers. Size queries run through the same steps as warps, without a table.

struct Placed {
  Quad quad;  // the source's region in the destination
  Covered covered;
};

// A null table gives only the rows, as in size queries; a warp passes its buffer. The quad and the
// rows are stored before the last test, but callers stop at any status other than StatusOk, so
// they don't go on with an empty set of rows.
Status place(const DirectWarp& warp, const Quad& quad, void* table, Placed& placed) {
  if (!isConvexOrFlat(quad)) return StatusBadCoefficients;
  placed.quad = quad;
  placed.covered.table = table;
  placed.covered.rows = rowsWithin(quad, warp.target(), table);
  return require(!placed.covered.rows.empty(), StatusWarnTileOutsideSource);
}

// The map runs from the source to the destination, so the corners of the source's region are
// mapped to find what it covers. Catmull-Rom is taken only with affine maps; with maps that bend
// it has to pass plainMethod() and is judged there.
Status placeForward(const DirectWarp& warp, const BilinearMatrix& map, void* table, Placed& placed) {
  const bool affine = map.isAffine(), catmullRom = affine && warp.method() == InterpolationCubicBC;
  const Box shown = warp.shown();
  // The whole list is worked out before one status is picked, so map.affine() is asked for only
  // behind the test for affine maps. A region needs two columns and two rows at least: with fewer,
  // its quadrilateral would be a line.
  if (Status s = firstError({catmullRom ? StatusOk : warp.plainMethod(),
                             require(!affine || !flattens(map.affine()), StatusBadCoefficients), warp.regionBegins(),
                             require(shown.x1 > shown.x0 && shown.y1 > shown.y0, StatusRectTooSmall)}))
    return s;
  const Quad quad = affine ? mapAffine(map.affine(), shown) : mapBilinear(map, shown);
  // QuadMap and affineFrom() both work back from this quadrilateral, so one without an area is
  // refused before its rows are looked for.
  return hasArea(quad) ? place(warp, quad, table, placed) : StatusBadCoefficients;
}

// Here a region may be a single column or row, and then covers a line.
Status placeBackAffine(const DirectWarp& warp, const Matrix& back, void* table, Placed& placed) {
  // The inverse by the determinant; callers turn away maps that flatten before they come here.
  // With c00 = 2, c11 = 4, c02 = 6, c12 = 8 and no shear, r is 0.125, and the way forward is 0.5 x
  // - 3 and 0.25 y - 2, which undoes 2 x + 6 and 4 y + 8.
  const double r = 1 / (back.c00 * back.c11 - back.c01 * back.c10);
  const Matrix forward{back.c11 * r,  -back.c01 * r, (back.c01 * back.c12 - back.c11 * back.c02) * r,
                       -back.c10 * r, back.c00 * r,  (back.c10 * back.c02 - back.c00 * back.c12) * r};
  return place(warp, mapAffine(forward, warp.shown()), table, placed);
}

// ---- Affine maps

// Begins each row a little farther on.
struct MovedMap {
  AffineMap<false> map;
  // Added to x and y alike, in source pixels: 0.5 for nearest pixels, pixelNudge for Catmull-Rom.
  double by;
  using Row = AffineMap<false>::Row;
  using Rows = AffineMap<false>::Rows;
  Row from(int column) const {
    Row row = map.from(column);
    // Only the start moves, not the step from column to column, so the whole row shifts evenly.
    // The running sums in map stay as they were, and nextRow() has nothing to add.
    for (Steady& number : row.at) number.at += by;
    return row;
  }
  void nextRow() { map.nextRow(); }
};

// Fixed: each type and layout blends in its own way.
template <class T, int channels> class AffineLinear final : public Sampler<PositionRun> {
 public:
  // A square needs a neighbour to the right and one below, so the last one begins a pixel before
  // the end: in a row of 5 pixels last.x is 4, and the last square takes pixels 3 and 4.
  AffineLinear(SourceImage<T, channels> src, Point last)
      : src(src), cells(src.step, {0, 0}, {last.x - 1, last.y - 1}) {}

  // First the positions become places, each a square of pixels with its weights, then the squares
  // are blended. warpAffineCase() sends 8-bit pixels with several channels here, and wider types
  // with one channel.
  void operator()(const PositionRun& positions, int n, void* dst) const override {
    auto* to = static_cast<Pixel<T, channels>*>(dst);
    Places<std::conditional_t<sizeof(T) == 1, double, float>> place;
    cells(positions, n, place);
    if constexpr (sizeof(T) == 1)
      blendBytes<channels, 1 << 19>(src, place, n, to);
    else
      weighSquares<sizeof(T) == 2>(src, place, n, to);
  }

 private:
  SourceImage<T, channels> src;
  wide::InnerCells<sizeof(Pixel<T, channels>)> cells;
};

// 8-bit images with one channel: halves go up.
struct AffineLinearBytes final : PointSampler<uint8_t, 1> {
  using PointSampler::PointSampler;

  void operator()(const Points<float>& points, int n, void* dst) const override {
    const auto [src, last] = source();
    Places<float> place;
    pointPlaces(points, n, {0, 0}, {last.x - 1, last.y - 1}, src, place);
    // Holds one block, so n must not exceed warpBlock.
    alignas(32) float values[warpBlock];
    wide::blendByteSquares<RowFirst>(n, values, place, {n, place.from(src.first), place.from(src.row(1))});
    // Adding a half before cutting off the fraction rounds: 2.5 becomes 3.0 and gives 3, while 2.4
    // becomes 2.9 and gives 2.
    writeRow<truncate>(n, static_cast<uint8_t*>(dst), [&](size_t i) { return load(values + i) + splat(0.5f); });
  }
};

// Rows in pairs of neighbours. Fixed: but for images with one channel.
struct NeighboursFirst {
  template <class V> static V across(const V* values, const V* weights) { return InPairs::across(values, weights); }
  // Goes through across() as well, so that rows are summed in the same pairs as columns. The order
  // of float additions shows in the last bits of the result.
  template <class V> static V down(const V* rows, const V* weights) { return InPairs::across(rows, weights); }
};

// Points around which all sixteen pixels are there go to one sampler, the others to one for the edge.
class WithEdge final : public Sampler<Points<float>> {
 public:
  // Sixteen pixels reach from one before the point's own pixel to two behind it. In a row of 6,
  // last.x is 5 and the limit lies just below 4: a point at 3.9 takes pixels 2 to 5, but one at 4
  // would need pixel 6. In images less than four pixels wide or high no point qualifies, and all
  // go to the edge's sampler.
  WithEdge(const Sampler<Points<float>>& inner, const Sampler<Points<float>>& edge, Point last, int pixel)
      : inner(inner),
        edge(edge),
        pixel(pixel),
        whole{1, 1, std::nextafter(static_cast<float>(last.x - 1), 0.f),
              std::nextafter(static_cast<float>(last.y - 1), 0.f)} {}

  // Cuts the block into runs that lie wholly inside or wholly outside. With 3 points inside and
  // then 5 outside, inner writes 3 pixels, and edge writes 5 from 3 * pixel bytes on.
  void operator()(const Points<float>& points, int n, void* dst) const override {
    for (int i = 0; i < n;) {
      const float *x = points.x + i, *y = points.y + i;
      int run = whole.run(x, y, n - i);
      // Has to be chosen before run is measured again, since a run of 0 is what marks the first
      // point as outside. The second count then includes that point, so the loop moves on.
      const auto& fill = run ? inner : edge;
      if (!run) run = whole.run<false>(x, y, n - i);
      fill(Points<float>(x, y, run, n - i), run, static_cast<char*>(dst) + i * pixel);
      i += run;
    }
  }

 private:
  // Only references: both samplers have to outlive this one.
  const Sampler<Points<float>>&inner, &edge;
  int pixel;
  Area<float> whole;
};

// The matrix leads from the destination back to the source. The map's sums begin at the first
// covered row, so rows have to be walked in order from there.
void warpAffineCase(const DirectWarp& warp, const DirectImages& images, const Covered& covered, const Matrix& back) {
  const AffineMap<false> map(back, covered.rows.first);
  const WarpWalkThrough walk(covered, map, images);
  const Point last{warp.srcSize.width - 1, warp.srcSize.height - 1};
  // The nudge widens the limits by as much as the map was moved; Catmull-Rom passes pixelNudge to
  // both, and linear sampling leaves both alone.
  const auto throughPoints = [&](const WarpWalk& walk, const Sampler<Points<float>>& sampler, double nudge = 0) {
    // Pixel 1 is the last one beyond which a float still shows the nudge.
    const auto highest = [&](int v) { return v == 1 ? static_cast<float>(1 + nudge) : notAbove<float>(v); };
    walk(ByPoints({{0, 0, highest(last.x), highest(last.y)}, true}, sampler, images.kind.size()));
  };

  const Interpolation method = warp.usedMethod();
  if (method == InterpolationCubic) return warpPoints(warp, images, true, walk);
  images.withPixel([&]<class T, int channels>(Pixel<T, channels>) {
    const SourceImage<T, channels> src = images.source<T, channels>();
    if (method == InterpolationNearest) {
      wide::NearestBlocks blocks(asBytes<T, channels>(src), warp.srcSize, 0);
      // Nearest pixels are copied, not computed, so only their size in bytes matters: four 8-bit
      // channels and a single float share the code for 4 bytes.
      warpCovered(covered, MovedMap{map, 0.5}, NearestPixels<channels * sizeof(T)>(), images.tile(), blocks);
    } else if (method == InterpolationCubicBC) {
      using Sum = std::conditional_t<channels == 1, InPairs, NeighboursFirst>;
      const MapSixteen<T, channels, CatmullRomFilter, Sum> inner(src, last);
      const EdgePixels<T, channels, 4> edge(src, last, catmullRomAtEdge<float>);
      throughPoints(WarpWalkThrough(covered, MovedMap{map, pixelNudge}, images),
                    WithEdge(inner, edge, last, images.kind.size()), pixelNudge);
    } else if constexpr (sizeof(T) == 1 && channels == 1) {
      throughPoints(walk, AffineLinearBytes(src, last));
    } else if constexpr (sizeof(T) > 1 && channels > 1) {
      walk(Bilinear<T, channels, RowFirst>(src, {0, 0, last.x, last.y}));
    } else {
      walk(AffineLinear<T, channels>(src, last));
    }
  });
}

// ---- Calls

Status warpForward(const DirectWarp& warp, const DirectImages& images, const double* coeffs, void* buffer) {
  if (Status s = pointers(coeffs)) return s;
  const QuietScope scope;
  const BilinearMatrix map = BilinearMatrix::read(coeffs);
  const bool affine = map.isAffine();
  // Worked out once but listed twice below: an affine map reports a bad step before a null image,
  // and a map that bends reports it last.
  const Status step = steps(images.srcStep, images.dstStep);
  // Fixed: affine maps have their steps looked at first.
  if (Status s = firstError({affine ? step : StatusOk, pointers(images.src, images.dst, buffer), warp.regions(), step}))
    return s;
  Placed placed;
  // Rounds to nearest whatever the caller's mode is, as the size query does, so that both find the
  // same rows and the table fits the buffer.
  if (Status s = roundingToNearest([&] { return placeForward(warp, map, buffer, placed); })) return s;
  const Box shown = warp.shown();
  if (affine) {
    const UnderflowScope scope;
    // The way back is derived from the mapped corners, not by inverting the coefficients.
    warpAffineCase(warp, images, placed.covered, affineFrom(placed.quad, shown));
  } else {
    // A bending map has no matrix for its inverse, so QuadMap solves for each point. It needs a
    // convex quadrilateral with an area, which placeForward() has made sure of.
    const QuadMap map(placed.quad, cornersOf(shown), placed.covered.rows.first);
    warpPoints(warp, images, true, WarpWalkThrough(placed.covered, map, images));
  }
  // Comes last, when the pixels along the quadrilateral's sides have been written.
  if (warp.smooth()) smoothEdges(warp, images, placed.quad);
  return StatusOk;
}

// The coefficients already lead from the destination to the source, so nothing is inverted for
// sampling.
Status warpBackward(const DirectWarp& warp, const DirectImages& images, const double* coeffs, void* buffer) {
  if (Status s = pointers(coeffs, images.src, images.dst, buffer)) return s;
  const QuietScope scope;
  const BilinearMatrix map = BilinearMatrix::read(coeffs);
  // Fixed: affine maps take any steps.
  if (Status s = firstError({warp.regions(), map.isAffine() ? StatusOk : steps(images.srcStep, images.dstStep),
                             warp.plainMethod(), require(!flattens(map.affine()), StatusBadCoefficients),
                             warp.regionBegins()}))
    return s;
  if (map.isAffine()) {
    Placed placed;
    // The inverse serves only to find the covered rows; the warp itself takes the coefficients as
    // given.
    if (Status s = roundingToNearest([&] { return placeBackAffine(warp, map.affine(), buffer, placed); })) return s;
    warpAffineCase(warp, images, placed.covered, map.affine());
    return StatusOk;
  }

  // Where the target's corners land in the source. A point between them is a weighted mean of the
  // four, so if the corners lie in the source's region, the whole target does too; holds() below
  // rests on that.
  const Quad seen = mapBilinear(map, warp.target());
  const Covered covered{warp.rows(), warp.columns()};
  const bool shows = !covered.rows.empty() && !covered.columns.empty() && !misses(warp.shown(), seen);
  if (Status s = firstError(
          {require(isConvexOrFlat(seen), StatusBadCoefficients), require(shows, StatusWarnTileOutsideSource)}))
    return s;
  warpBack(warp, images, covered, map, holds(warp.shown(), seen));
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

extern "C" Status ozriWarpBilinearGetBufferSize(RoiSize srcSize, Rect srcRoi, Rect dstRoi, WarpDirection direction,
                                                const double* coeffs, Interpolation interpolation,
                                                int32_t* bufferSize) {
  const DirectWarp warp{srcSize, srcRoi, dstRoi, interpolation};
  if (Status s = firstError({pointers(bufferSize, coeffs), warp.regions(), knownDirection(direction)})) return s;
  const BilinearMatrix map = BilinearMatrix::read(coeffs);
  const int64_t width = dstRoi.width;
  BlockSize size;
  Placed placed;
  if (direction == WarpDirectionForward) {
    // Any status but StatusOk ends the query before bufferSize is written, also the warning that
    // no row is covered.
    if (Status s = roundingToNearest([&] { return placeForward(warp, map, nullptr, placed); })) return s;
    // Eight bytes a row and some to spare, in whole blocks of 32: 10 rows give 72 + 55 = 127, cut
    // to 96, and 11 rows give 135, cut to 128.
    const int64_t table = 8 * (placed.covered.rows.count() - 1) + 55;
    size.add(width, 8).add(128).add(table / 32 * 32);
  } else {
    if (Status s = firstError({warp.plainMethod(), warp.regionBegins()})) return s;
    if (!map.isAffine()) {
      // Such a warp goes through the whole target without a table of rows, so the size depends on
      // the width alone.
      size.add(width, 8).add(128);
    } else {
      // Has to come before placeBackAffine(), which divides by the determinant.
      if (flattens(map.affine())) return StatusBadCoefficients;
      if (Status s = roundingToNearest([&] { return placeBackAffine(warp, map.affine(), nullptr, placed); })) return s;
      size.add(placed.covered.rows.count() - 1, 8).add(88);
      if (warp.method() == InterpolationCubic) size.add(width, 8).add(64);
    }
  }
  return size.report(bufferSize);
}

// The element type and the channels live on only in pixelKind, so all entry points share two
// functions, which choose the typed code at run time.
#define OZRI_BILINEAR_WARP(name, T, function, channels)                                                        \
  extern "C" Status name(const T* src, RoiSize srcSize, int32_t srcStep, Rect srcRoi, T* dst, int32_t dstStep, \
                         Rect dstRoi, const double* coeffs, Interpolation interpolation, void* buffer) {       \
    return function({srcSize, srcRoi, dstRoi, interpolation},                                                  \
                    DirectImages{src, srcStep, dst, dstStep, pixelKind<T, channels>}, coeffs, buffer);         \
  }

OZRI_BILINEAR_WARP(ozriWarpBilinear_8u_C1R, uint8_t, warpForward, 1)
OZRI_BILINEAR_WARP(ozriWarpBilinear_8u_C3R, uint8_t, warpForward, 3)
OZRI_BILINEAR_WARP(ozriWarpBilinear_8u_C4R, uint8_t, warpForward, 4)
OZRI_BILINEAR_WARP(ozriWarpBilinear_16u_C1R, uint16_t, warpForward, 1)
OZRI_BILINEAR_WARP(ozriWarpBilinear_16u_C3R, uint16_t, warpForward, 3)
OZRI_BILINEAR_WARP(ozriWarpBilinear_16u_C4R, uint16_t, warpForward, 4)
OZRI_BILINEAR_WARP(ozriWarpBilinear_32f_C1R, float, warpForward, 1)
OZRI_BILINEAR_WARP(ozriWarpBilinear_32f_C3R, float, warpForward, 3)
OZRI_BILINEAR_WARP(ozriWarpBilinear_32f_C4R, float, warpForward, 4)
OZRI_BILINEAR_WARP(ozriWarpBilinearBack_8u_C1R, uint8_t, warpBackward, 1)
OZRI_BILINEAR_WARP(ozriWarpBilinearBack_8u_C3R, uint8_t, warpBackward, 3)
OZRI_BILINEAR_WARP(ozriWarpBilinearBack_8u_C4R, uint8_t, warpBackward, 4)
OZRI_BILINEAR_WARP(ozriWarpBilinearBack_16u_C1R, uint16_t, warpBackward, 1)
OZRI_BILINEAR_WARP(ozriWarpBilinearBack_16u_C3R, uint16_t, warpBackward, 3)
OZRI_BILINEAR_WARP(ozriWarpBilinearBack_16u_C4R, uint16_t, warpBackward, 4)
OZRI_BILINEAR_WARP(ozriWarpBilinearBack_32f_C1R, float, warpBackward, 1)
OZRI_BILINEAR_WARP(ozriWarpBilinearBack_32f_C3R, float, warpBackward, 3)
OZRI_BILINEAR_WARP(ozriWarpBilinearBack_32f_C4R, float, warpBackward, 4)
