// What perspective warps prepare. A map may send part of the source beyond the horizon, where what it shows is no
// quadrilateral any more: its pixels are then found from the destination's side.
#include "ozri/warp.h"
#include "ozri/warpperspective.h"
#include "warp/request.h"

namespace ozri {
namespace {

struct PerspectiveWarp : WarpRequest {
  Rect srcRoi;  // as the caller gives it, and then what of it lies in the source
  Matrix forward = {}, back = {};
  bool wholeImage = false, wasCut = false;

  bool open() const { return baseOf(border) != BorderConstant && baseOf(border) != BorderReplicate; }
};

// ---- Arguments

// Fixed: only this very rectangle means that there is no region.
bool isInfinite(Rect r) {
  const Rect all = ozriWarpGetRectInfinite();
  return r.x == all.x && r.y == all.y && r.width == all.width && r.height == all.height;
}
Status regionInside(Rect r, RoiSize src) {
  const bool inside = r.x >= 0 && r.y >= 0 && r.x < src.width && r.y < src.height && r.width > 0 && r.height > 0;
  return require(isInfinite(r) || inside, StatusRectTooSmall);
}
Status notDoubles(DataType type) { return require(type != DataType64f, StatusDataTypeError); }

Status readMap(const double* coefficients, WarpDirection direction, PerspectiveWarp& warp) {
  const Matrix m = Matrix::perspective(coefficients);
  const double rest = (m.c01 * m.c12 - m.c11 * m.c02) * m.c20 - (m.c00 * m.c12 - m.c02 * m.c10) * m.c21;
  if (!isFinite(&m.c00, 9) || (flattens(m) && std::abs(rest) < 1e-10) || std::abs(m.c22) <= 1e-200 || isSingular(m))
    return StatusBadCoefficients;
  const bool forward = direction == WarpDirectionForward;
  (forward ? warp.forward : warp.back) = m;
  (forward ? warp.back : warp.forward) = adjugate(m);
  return StatusOk;
}

// A region ends where the source goes on, so that only what it covers is written.
void limitRegion(PerspectiveWarp& warp) {
  Rect& r = warp.srcRoi;
  warp.wholeImage = isInfinite(r);
  if (warp.wholeImage) {
    r = {0, 0, warp.src.width, warp.src.height};
    return;
  }
  const Rect inside{r.x, r.y, std::min(r.width, warp.src.width - r.x), std::min(r.height, warp.src.height - r.y)};
  warp.wasCut = inside.width < r.width || inside.height < r.height;
  r = inside;
  if (!warp.cubic() || baseOf(warp.border) == BorderReplicate)
    warp.border = static_cast<BorderType>((warp.border & 0xF0) | BorderTransparent);
}

// ---- Regions

Regions regions(const PerspectiveWarp& warp) {
  const Box region = boxOf(warp.srcRoi);
  const int base = baseOf(warp.border), width = warp.src.width, height = warp.src.height;
  const bool constant = base == BorderConstant, widens = constant && warp.wholeImage;
  const double reach = warp.cubic() ? 2 : warp.method == InterpolationLinear ? 1 : 0.5;
  const Box outer = widens ? widened(region, reach) : region;
  const bool hasOuter = widens || (warp.cubic() && (constant || base == BorderTransparent));
  const bool within = outer.x0 >= 1 && outer.y0 >= 1 && outer.x1 <= width - 2 && outer.y1 <= height - 2;
  if (!warp.cubic() || within || allInMemory(warp.border)) return {region, hasOuter, outer};

  // Fixed: on the left and at the top only transparent borders go on in memory.
  const int sides =
      base == BorderTransparent ? warp.border : warp.border & (BorderInMemoryRight | BorderInMemoryBottom);
  return {{region.x0 + (region.x0 <= 1 && !(sides & BorderInMemoryLeft)),
           region.y0 + (region.y0 <= 1 && !(sides & BorderInMemoryTop)),
           region.x1 - (region.x1 >= width - 1 && !(sides & BorderInMemoryRight)),
           region.y1 - (region.y1 >= height - 1 && !(sides & BorderInMemoryBottom))},
          hasOuter,
          outer};
}

// Whether a corner of a box lies on the horizon, as far as the digits of its divisor tell.
bool touchesHorizon(const Matrix& m, Box box) {
  for (double x : {box.x0, box.x1})
    for (double y : {box.y0, box.y1}) {
      const double across = m.c20 * x, down = m.c21 * y;
      if (std::abs(across + down + m.c22) <= 1e-9 * (std::abs(across) + std::abs(down) + std::abs(m.c22))) return true;
    }
  return false;
}

// Whether the destination stays on one side of the horizon, and in shape.
bool isMappable(RoiSize dst, const Matrix& m) {
  const Box box{-1e-10, -1e-10, dst.width - 2 + 1e-10, dst.height - 2 + 1e-10};
  const auto divisor = [&](double x, double y) { return m.c20 * x + m.c21 * y + m.c22; };
  const double first = divisor(box.x0, box.y0);
  for (double d : {first, divisor(box.x0, box.y1), divisor(box.x1, box.y1), divisor(box.x1, box.y0)})
    if (d == 0 || (d > 0) != (first > 0)) return false;
  return shapeOf(mapPerspective(m, box)) == Shape::Convex;
}

// Corners on a side of the destination may have come back a little before it, and would take its pixels with them.
template <double Vertex::*axis> void reachSides(Polygon& polygon, double last) {
  constexpr double near = 1e-6;
  const Bounds all = boundsOf(polygon.at, polygon.count);
  for (int i = 0; i < polygon.count; ++i) {
    double& v = polygon.at[i].*axis;
    if (v > 0 && v < near && all.highest.*axis > near) v = 0;
    if (v < last && v > last - near && all.lowest.*axis < last - near) v = last;
  }
}

// The pixels that show a box across the horizon: the destination is taken to the source, cut there, and taken back.
RowTable coverFromBehind(const PerspectiveWarp& warp, Box box, WarpTables& tables) {
  if (!isMappable(warp.dst, warp.back)) return tables.none();
  const Quad seen = mapPerspective(warp.back, widened(wholeBox(warp.dst), 1e-10));
  if (shapeOf(seen) != Shape::Convex) return tables.none();
  Polygon polygon(seen);
  clip(polygon, box);
  for (int i = 0; i < polygon.count; ++i) polygon.at[i] = mapPerspectivePixel(warp.forward, polygon.at[i]);
  if (polygon.count) {
    const Box dst = wholeBox(warp.dst);
    reachSides<&Vertex::x>(polygon, dst.x1);
    reachSides<&Vertex::y>(polygon, dst.y1);
    clip(polygon, dst);
  }
  return tables.cover(polygon, true);
}

// A part of the source as the destination sees it. What ends on the horizon has corners too far away to follow its
// sides from there, and counts as not convex.
struct Seen {
  Box box;
  Quad quad;
  Shape shape;
};
Seen see(const PerspectiveWarp& warp, Box box) {
  const Quad quad = mapPerspective(warp.forward, box);
  const Shape shape = shapeOf(quad);
  return {box, quad, shape == Shape::Convex && touchesHorizon(warp.forward, box) ? Shape::NotConvex : shape};
}

Status cover(const PerspectiveWarp& warp, const Seen& part, WarpTables& tables, RowTable& table) {
  const bool acrossHorizon = part.shape == Shape::NotConvex;
  table = acrossHorizon ? coverFromBehind(warp, part.box, tables) : tables.cover(part.quad, warp.dst);
  return require(!acrossHorizon || !table.rows.empty(), StatusBadCoefficients);
}

// Fixed: for a box without an area, queries refuse what initialisations of cubic warps take as no rows.
Status coverRows(const PerspectiveWarp& warp, bool isQuery, WarpTables& tables, RowTable& inner, RowTable& outer) {
  const Regions region = regions(warp);
  const Seen in = see(warp, region.inner);
  const bool narrow = (isQuery || warp.cubic()) && (in.box.x0 >= in.box.x1 || in.box.y0 >= in.box.y1);
  if (narrow || in.shape == Shape::Flat) {
    const bool refused = !warp.cubic() || (isQuery && warp.open() && allInMemory(warp.border));
    if (refused && !warp.wholeImage) return StatusBadCoefficients;
    inner = tables.none();
  } else if (Status s = cover(warp, in, tables, inner)) {
    return s;
  }
  if (!region.hasOuter) return StatusOk;

  const Seen around = see(warp, region.outer);
  const bool mayBeFlat = warp.wholeImage && baseOf(warp.border) == BorderConstant;
  if (around.shape == Shape::Flat && !mayBeFlat) return StatusBadCoefficients;
  return cover(warp, around, tables, outer);
}

// Whether the source shows up in the destination. Where there is an outer table, it decides.
Status shown(const PerspectiveWarp& warp, bool warnsWithoutInner, const RowTable& inner, const RowTable& outer) {
  const bool missing = outer.offset ? outer.rows.empty() && baseOf(warp.border) != BorderConstant
                                    : inner.rows.empty() && warnsWithoutInner;
  return missing ? StatusWarnTileOutsideSource : StatusOk;
}

Status staysInSight(const PerspectiveWarp& warp) {
  return require(baseOf(warp.border) != BorderReplicate || isMappable(warp.dst, warp.back), StatusBadCoefficients);
}

// ---- The record

Status initialise(PerspectiveWarp warp, const double* coefficients, WarpDirection direction, const WarpOptions& options,
                  void* block) {
  if (Status s = firstError({warpBorder(warp.border), pointers(block, coefficients), sides(warp.src), sides(warp.dst),
                             regionInside(warp.srcRoi, warp.src), knownType(warp.type), notDoubles(warp.type),
                             knownDirection(direction), options.check(warp.border), sidesFrom2(warp.src)}))
    return s;
  const QuietScope scope;  // corners may lie on the horizon
  if (Status s = readMap(coefficients, direction, warp)) return s;
  limitRegion(warp);
  WarpSpec spec = specOf(warp, options);
  std::memset(block, 0, sizeof spec);  // what fails from here on leaves a record that no warp takes
  WarpTables tables(block);
  if (Status s = staysInSight(warp)) return s;
  if (Status s = coverRows(warp, false, tables, spec.inner, spec.outer)) return s;

  spec.kind = WarpKind::Perspective;
  spec.srcRoi = warp.srcRoi;
  spec.back = warp.back;
  spec.keepsOutside = !warp.wholeImage;
  spec.edge = mapPerspectivePixels(warp.forward, boxOf(warp.srcRoi));
  // Fixed: nearest warps of whole images never warn here.
  const bool warns = warp.method == InterpolationNearest ? !warp.wholeImage : warp.open();
  spec.initStatus = shown(warp, warns, spec.inner, spec.outer);
  storeOne<WarpSpec>(spec, block);
  return spec.initStatus || !warp.wasCut || spec.outer.offset ? spec.initStatus : StatusWarnSizeAdjusted;
}

Status sizes(PerspectiveWarp warp, const double* coefficients, WarpDirection direction, int32_t* specSize,
             int32_t* initBufSize) {
  if (Status s =
          firstError({warpBorder(warp.border), pointers(specSize, initBufSize, coefficients), sides(warp.src),
                      sides(warp.dst), regionInside(warp.srcRoi, warp.src), knownType(warp.type), notDoubles(warp.type),
                      knownMethod(warp.method), knownDirection(direction), sidesFrom2(warp.src)}))
    return s;
  const QuietScope scope;
  if (Status s = readMap(coefficients, direction, warp)) return s;
  limitRegion(warp);
  if (Status s = staysInSight(warp)) return s;
  WarpTables tables;
  RowTable inner, outer;
  if (Status s = coverRows(warp, true, tables, inner, outer)) return s;
  if (tables.reported() >= 0x7FFFFFFF) return StatusSizeError;
  *specSize = static_cast<int32_t>(tables.reported());
  *initBufSize = 64;
  return shown(warp, warp.open(), inner, outer);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

#define OZRI_PERSPECTIVE_INIT(name, method)                                                                      \
  extern "C" Status name(RoiSize srcSize, Rect srcRoi, RoiSize dstSize, DataType dataType, const double* coeffs, \
                         WarpDirection direction, int32_t numChannels, BorderType borderType,                    \
                         const double* borderValue, int32_t smoothEdge, void* spec) {                            \
    return roundingToNearest([&] {                                                                               \
      return initialise({{srcSize, dstSize, dataType, method, borderType}, srcRoi}, coeffs, direction,           \
                        {numChannels, borderValue, smoothEdge}, spec);                                           \
    });                                                                                                          \
  }
OZRI_PERSPECTIVE_INIT(ozriWarpPerspectiveNearestInit, InterpolationNearest)
OZRI_PERSPECTIVE_INIT(ozriWarpPerspectiveLinearInit, InterpolationLinear)

extern "C" Status ozriWarpPerspectiveCubicInit(RoiSize srcSize, Rect srcRoi, RoiSize dstSize, DataType dataType,
                                               const double* coeffs, WarpDirection direction, int32_t numChannels,
                                               double valueB, double valueC, BorderType borderType,
                                               const double* borderValue, int32_t smoothEdge, void* spec,
                                               void* initBuf) {
  return roundingToNearest([&] {
    return initialise({{srcSize, dstSize, dataType, InterpolationCubicBC, borderType}, srcRoi}, coeffs, direction,
                      {numChannels, borderValue, smoothEdge, valueB, valueC, initBuf}, spec);
  });
}

extern "C" Status ozriWarpPerspectiveGetSize(RoiSize srcSize, Rect srcRoi, RoiSize dstSize, DataType dataType,
                                             const double* coeffs, Interpolation interpolation, WarpDirection direction,
                                             BorderType borderType, int32_t* specSize, int32_t* initBufSize) {
  return roundingToNearest([&] {
    return sizes({{srcSize, dstSize, dataType, interpolation, borderType}, srcRoi}, coeffs, direction, specSize,
                 initBufSize);
  });
}
