// What warps from one quadrilateral onto another prepare, for the affine and the perspective warps.
#include <algorithm>

#include "core/record.h"
#include "ozri/warpquad.h"
#include "warp/request.h"

namespace ozri {
namespace {

struct QuadWarp : WarpRequest {
  QuadTransform transform;
  Quad from = {}, to = {};

  bool perspective() const { return transform == QuadTransformPerspective; }
  // Only here a cubic filter has to stay inside the source, and is cut off around it.
  bool hasOuter() const { return cubic() && border == BorderTransparent; }
};

// ---- Arguments

Status knownBorder(BorderType border, bool replicates) {
  return firstError({warpBorder(border), require(replicates || baseOf(border) != BorderReplicate, StatusBorderError)});
}
Status closedBorder(BorderType border) {
  return require(border == BorderTransparent || allInMemory(border), StatusBorderError);
}
Status typeOfTransform(const QuadWarp& warp) {
  return require(warp.type != DataType64f || !warp.perspective(), StatusDataTypeError);
}
Status knownTransform(QuadTransform transform) {
  return require(transform == QuadTransformAffine || transform == QuadTransformPerspective, StatusQuadSelectorError);
}

// ---- The transform

// The affine map that takes three corners of one quadrilateral to those of another.
Matrix affineBetween(const Quad& from, const Quad& to) {
  const Vertex *p = to.at, *q = from.at;
  const double dx1 = q[1].x - q[0].x, dy1 = q[1].y - q[0].y, dx2 = q[2].x - q[1].x, dy2 = q[2].y - q[1].y;
  const double r = 1 / (dx1 * dy2 - dx2 * dy1);
  const auto fit = [&](double p0, double p1, double p2, double& x, double& y, double& shift) {
    const double e1 = p1 - p0, e2 = p2 - p1;
    x = (dy2 * e1 - dy1 * e2) * r;
    y = (dx1 * e2 - dx2 * e1) * r;
    shift = p2 - x * q[2].x - y * q[2].y;
  };
  Matrix m;
  fit(p[0].x, p[1].x, p[2].x, m.c00, m.c01, m.c02);
  fit(p[0].y, p[1].y, p[2].y, m.c10, m.c11, m.c12);
  return m;
}

// By way of the unit square.
Matrix perspectiveBetween(const Quad& from, const Quad& to) {
  const Box square{0, 0, 1, 1};
  const Matrix a = perspectiveOnto(square, to), b = adjugate(perspectiveOnto(square, from));
  return {a.c00 * b.c00 + a.c01 * b.c10 + a.c02 * b.c20, a.c00 * b.c01 + a.c01 * b.c11 + a.c02 * b.c21,
          a.c00 * b.c02 + a.c01 * b.c12 + a.c02 * b.c22, a.c10 * b.c00 + a.c11 * b.c10 + a.c12 * b.c20,
          a.c10 * b.c01 + a.c11 * b.c11 + a.c12 * b.c21, a.c10 * b.c02 + a.c11 * b.c12 + a.c12 * b.c22,
          a.c20 * b.c00 + a.c21 * b.c10 + a.c22 * b.c20, a.c20 * b.c01 + a.c21 * b.c11 + a.c22 * b.c21,
          a.c20 * b.c02 + a.c21 * b.c12 + a.c22 * b.c22};
}

struct Fitted {
  Matrix forward, back;
  Quad onto;  // what the source's quadrilateral becomes
  Status status = StatusOk;

  Vertex operator()(Vertex v) const { return mapPerspective(forward, {v.x, v.y, v.x, v.y}).at[0]; }
};

bool sameCoordinate(double a, double b) {
  const double less = std::fmin(std::abs(a), std::abs(b)), more = std::fmax(std::abs(a), std::abs(b));
  return less > 1e-200 ? std::abs((a - b) / a) <= 1e-10 : more <= 1e-10;
}

Status fit(const QuadWarp& warp, Fitted& fitted) {
  if (!isConvexOrFlat(warp.from) || !isConvexOrFlat(warp.to)) return StatusBadQuad;
  fitted.onto = warp.to;
  if (warp.perspective()) {
    if (shapeOf(warp.from) == Shape::Flat || shapeOf(warp.to) == Shape::Flat) return StatusBadQuad;
    fitted.forward = perspectiveBetween(warp.from, warp.to);
    fitted.back = perspectiveBetween(warp.to, warp.from);
  } else {
    fitted.forward = affineBetween(warp.from, warp.to);
    fitted.forward.c22 = 1;
    const Vertex last = fitted(warp.from.at[3]), wanted = warp.to.at[3];
    if (!sameCoordinate(last.x, wanted.x) || !sameCoordinate(last.y, wanted.y)) {
      fitted.onto.at[3] = last;
      fitted.status = StatusWarnNotParallelogram;
    }
    fitted.back = affineBetween(fitted.onto, warp.from);
    // Its last corner tells which way it runs, and may have no angle. The second has one, or there were no map.
    std::rotate(fitted.onto.at, fitted.onto.at + 2, fitted.onto.at + 4);
  }
  // Corners that only rounding took off a line have no map between them.
  const auto fits = [](const Matrix& m) { return isFinite(&m.c00, 9) && !isSingular(m); };
  return require(fits(fitted.forward) && fits(fitted.back), StatusBadQuad);
}

// ---- Rows

// The pixels that show what lies both in the quadrilateral and in a part of the source.
RowTable coverCut(const QuadWarp& warp, const Fitted& fitted, Box part, WarpTables& tables) {
  if (part.x0 > part.x1 || part.y0 > part.y1) return tables.none();
  Polygon polygon(warp.from);
  clip(polygon, part);
  for (int i = 0; i < polygon.count; ++i) polygon.at[i] = fitted(polygon.at[i]);
  if (polygon.count) clip(polygon, wholeBox(warp.dst));
  return tables.cover(polygon, runsClockwise(fitted.onto));
}

struct RowTables {
  RowTable inner, outer;
  bool wasCut;
};

RowTables coverRows(const QuadWarp& warp, const Fitted& fitted, WarpTables& tables) {
  const Box whole = wholeBox(warp.src), part = warp.hasOuter() ? widened(whole, -1) : whole;
  RowTables rows;
  rows.wasCut = !holds(part, warp.from);
  rows.inner = rows.wasCut ? coverCut(warp, fitted, part, tables) : tables.cover(fitted.onto, warp.dst);
  if (warp.hasOuter()) rows.outer = coverCut(warp, fitted, whole, tables);
  return rows;
}

// ---- The record

Status initialise(QuadWarp warp, const double* srcQuad, const double* dstQuad, WarpOptions options, void* block) {
  if (Status s = firstError({knownBorder(warp.border, warp.method != InterpolationNearest),
                             pointers(srcQuad, dstQuad, block), sides(warp.src), sides(warp.dst), notTooLarge(warp.src),
                             notTooLarge(warp.dst), knownType(warp.type), typeOfTransform(warp),
                             closedBorder(warp.border), options.channelsAndEdge(warp.border),
                             knownTransform(warp.transform), pointers(options.buffer), sidesFrom2(warp.src)}))
    return s;
  std::memcpy(&warp.from, srcQuad, sizeof warp.from);
  std::memcpy(&warp.to, dstQuad, sizeof warp.to);
  // Fixed: border values are never read. Where a warp fills its tile first, that is with 0.
  constexpr double black[4] = {};
  options.borderValue = black;
  WarpSpec spec = specOf(warp, options);
  std::memset(block, 0, sizeof spec);  // what fails from here on leaves a record that no warp takes
  Fitted fitted;
  const QuietScope scope;  // quadrilaterals without an area divide by 0
  if (Status s = fit(warp, fitted)) return s;

  WarpTables tables(block);
  const RowTables rows = coverRows(warp, fitted, tables);
  spec.inner = rows.inner;
  spec.outer = rows.outer;
  // A line of three pixels has no room for four taps: there all pixels are at the edge.
  if (warp.hasOuter() && std::min(warp.src.width, warp.src.height) == 3) spec.inner = {};
  Status status = rows.inner.rows.empty() ? StatusWarnTileOutsideSource : fitted.status;
  // Fixed: with pixels at the source's edge alone there is no warning, whatever the transform.
  if (warp.hasOuter() && rows.outer.rows.empty())
    status = StatusWarnTileOutsideSource;
  else if (warp.hasOuter() && rows.inner.rows.empty())
    status = StatusOk;
  spec.initStatus = status == StatusWarnTileOutsideSource ? status : StatusOk;
  spec.identifier = warp.perspective() ? WarpSpec::PerspectiveQuad : WarpSpec::Plain;
  spec.kind = warp.perspective() ? WarpKind::Perspective : WarpKind::Affine;
  spec.back = fitted.back;
  spec.smoothEdge = rows.wasCut ? 0 : options.smoothEdge;
  const Box whole = wholeBox(warp.src);
  spec.edge = warp.perspective() ? mapPerspectivePixels(fitted.forward, whole) : mapAffine(fitted.forward, whole);
  storeOne<WarpSpec>(spec, block);
  return status;
}

Status sizes(QuadWarp warp, const double* srcQuad, const double* dstQuad, int32_t* specSize, int32_t* initBufSize) {
  if (Status s =
          firstError({pointers(specSize, initBufSize), knownBorder(warp.border, false), pointers(srcQuad, dstQuad),
                      sides(warp.src), sides(warp.dst), notTooLarge(warp.src), notTooLarge(warp.dst),
                      knownType(warp.type), knownTransform(warp.transform), typeOfTransform(warp),
                      knownMethod(warp.method), closedBorder(warp.border), sidesFrom2(warp.src)}))
    return s;
  std::memcpy(&warp.from, srcQuad, sizeof warp.from);
  std::memcpy(&warp.to, dstQuad, sizeof warp.to);
  Fitted fitted;
  const QuietScope scope;  // quadrilaterals without an area divide by 0
  if (Status s = fit(warp, fitted)) return s;
  WarpTables tables;
  const RowTables rows = coverRows(warp, fitted, tables);
  if (Status s = BlockSize().add(tables.reported()).report(specSize)) return s;
  *initBufSize = 64;
  // Fixed: unlike the initialisation, this warns where only pixels at the source's edge show.
  const bool misses = rows.inner.rows.empty() || (warp.hasOuter() && rows.outer.rows.empty());
  return misses ? StatusWarnTileOutsideSource : fitted.status;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

#define OZRI_QUAD_INIT(name, method)                                                                             \
  extern "C" Status name(RoiSize srcSize, const double* srcQuad, RoiSize dstSize, const double* dstQuad,         \
                         QuadTransform transform, DataType dataType, int32_t numChannels, BorderType borderType, \
                         const double* borderValue, int32_t smoothEdge, void* spec) {                            \
    return roundingToNearest([&] {                                                                               \
      return initialise({{srcSize, dstSize, dataType, method, borderType}, transform}, srcQuad, dstQuad,         \
                        {numChannels, borderValue, smoothEdge}, spec);                                           \
    });                                                                                                          \
  }
OZRI_QUAD_INIT(ozriWarpQuadNearestInit, InterpolationNearest)
OZRI_QUAD_INIT(ozriWarpQuadLinearInit, InterpolationLinear)

extern "C" Status ozriWarpQuadCubicInit(RoiSize srcSize, const double* srcQuad, RoiSize dstSize, const double* dstQuad,
                                        QuadTransform transform, DataType dataType, int32_t numChannels, double valueB,
                                        double valueC, BorderType borderType, const double* borderValue,
                                        int32_t smoothEdge, void* spec, void* initBuf) {
  return roundingToNearest([&] {
    return initialise({{srcSize, dstSize, dataType, InterpolationCubicBC, borderType}, transform}, srcQuad, dstQuad,
                      {numChannels, borderValue, smoothEdge, valueB, valueC, initBuf}, spec);
  });
}

extern "C" Status ozriWarpQuadGetSize(RoiSize srcSize, const double* srcQuad, RoiSize dstSize, const double* dstQuad,
                                      QuadTransform transform, DataType dataType, Interpolation interpolation,
                                      BorderType borderType, int32_t* specSize, int32_t* initBufSize) {
  return roundingToNearest([&] {
    return sizes({{srcSize, dstSize, dataType, interpolation, borderType}, transform}, srcQuad, dstQuad, specSize,
                 initBufSize);
  });
}
