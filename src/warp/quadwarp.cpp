// Bilinear warps from one quadrilateral to another.
#include "core/record.h"
#include "core/sizes.h"
#include "ozri/warpbilinear.h"
#include "warp/direct.h"

namespace ozri {
namespace {

// Checks a warp between two quadrilaterals, finds the destination pixels it covers and fills them.
// The size query and the warps both go through place(), which applies the checks and yields a
// Covered. Upright destinations get spans of rows and columns and a plain bilinear walk back,
// while other shapes get a table of rows in the caller's buffer and are walked with a QuadMap.
struct DirectQuadWarp : DirectWarp {
  Quad from, to;

  // Reads a whole Quad through each pointer, so both must have passed pointers() before this runs.
  DirectQuadWarp(const DirectWarp& warp, const double* srcQuad, const double* dstQuad) : DirectWarp(warp) {
    std::memcpy(&from, srcQuad, sizeof from);
    std::memcpy(&to, dstQuad, sizeof to);
  }
};

// Sides along the axes, with corners 0 and 1 in a row, or in a column.
bool isLevel(const Vertex* q) {
  return alike(q[0].x, q[3].x) && alike(q[1].x, q[2].x) && alike(q[0].y, q[1].y) && alike(q[2].y, q[3].y);
}
// For example (0,0), (0,2), (4,2), (4,0) is steep, while (0,0), (4,0), (4,2), (0,2) is level.
bool isSteep(const Vertex* q) {
  return alike(q[0].y, q[3].y) && alike(q[1].y, q[2].y) && alike(q[0].x, q[1].x) && alike(q[2].x, q[3].x);
}
// Rectangles as images are: positions in them need no equation solved.
bool isUpright(const Vertex* q) { return isLevel(q) && q[1].x > q[0].x && q[3].y > q[0].y; }

// What the quadrilateral covers. Size queries run through the same steps as warps, without a table.
Status place(const DirectQuadWarp& warp, void* table, Covered& covered) {
  // The order sets which status wins when several checks fail: the method, the shapes, the area,
  // the region, and last the warning that nothing meets. The list evaluates all of them, even
  // after a failure. Only the destination needs an area; the source may be flat.
  if (Status s = firstError(
          {warp.plainMethod(), require(isConvexOrFlat(warp.from) && isConvexOrFlat(warp.to), StatusBadQuad),
           require(hasArea(warp.to), StatusBadQuad), warp.regionBegins(),
           require(!misses(warp.shown(), warp.from) && !misses(warp.target(), warp.to), StatusWarnTileOutsideSource)}))
    return s;
  const Vertex* to = warp.to.at;
  if (isUpright(to)) {
    const Box target = warp.target();
    // Whole positions from a to b: 2.3 to 5.7 gives 3..5, while 2.3 to 2.7 gives 3..2, which is
    // empty.
    const auto span = [](double a, double b) {
      return Span{static_cast<int32_t>(std::ceil(a)), static_cast<int32_t>(std::floor(b))};
    };
    // Corners 0 and 2 are the least and the greatest here, as isUpright() holds, so clipping them
    // to the target is enough.
    covered = {span(std::fmax(to[0].y, target.y0), std::fmin(to[2].y, target.y1)),
               span(std::fmax(to[0].x, target.x0), std::fmin(to[2].x, target.x1))};
    return require(!covered.rows.empty() && !covered.columns.empty(), StatusWarnTileOutsideSource);
  }
  // The columns stay empty, as they differ from row to row. The table is the caller's buffer,
  // which must outlast the walk.
  covered = {rowsWithin(warp.to, warp.target(), table), {}, table};
  return require(!covered.rows.empty(), StatusWarnTileOutsideSource);
}

Status warpQuad(const DirectWarp& regions, const double* srcQuad, const double* dstQuad, const DirectImages& images,
                void* buffer) {
  // Comes before the constructor below, which reads both quadrilaterals.
  if (Status s = firstError({pointers(srcQuad, dstQuad, images.src, images.dst, buffer), regions.regions(),
                             steps(images.srcStep, images.dstStep)}))
    return s;
  const QuietScope scope;
  const DirectQuadWarp warp(regions, srcQuad, dstQuad);
  Covered covered;
  // The size query wraps place() the same way, so both find the same rows for the same arguments.
  if (Status s = roundingToNearest([&] { return place(warp, buffer, covered); })) return s;
  const Vertex* to = warp.to.at;
  const bool allShown = holds(warp.shown(), warp.from);
  if (covered.isRectangle()) {
    warpBack(warp, images, covered, bilinearOnto({to[0].x, to[0].y, to[2].x, to[2].y}, warp.from), allShown);
  } else {
    warpPoints(warp, images, allShown,
               WarpWalkThrough(covered, QuadMap(warp.to, warp.from, covered.rows.first), images));
  }
  // Level and steep shapes are left out, mirrored and turned rectangles included, and so are warps
  // whose source quadrilateral reaches beyond the shown part.
  if (warp.smooth() && allShown && !isLevel(to) && !isSteep(to)) smoothEdges(warp, images, warp.to);
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

extern "C" Status ozriWarpBilinearQuadGetBufferSize(RoiSize srcSize, Rect srcRoi, const double* srcQuad, Rect dstRoi,
                                                    const double* dstQuad, Interpolation interpolation,
                                                    int32_t* bufferSize) {
  const DirectWarp regions{srcSize, srcRoi, dstRoi, interpolation};
  if (Status s = firstError({pointers(bufferSize, srcQuad, dstQuad), regions.regions()})) return s;
  const DirectQuadWarp warp(regions, srcQuad, dstQuad);
  Covered covered;
  if (Status s = roundingToNearest([&] { return place(warp, nullptr, covered); })) return s;
  BlockSize size;
  // A rectangle needs room by its covered columns only. Other shapes have no columns in `covered`,
  // so the full width of the region counts instead, plus one entry for each covered row after the
  // first.
  if (covered.isRectangle())
    size.add(roundUp32(covered.columns.count()), 8).add(64);
  else
    size.add(roundUp32(dstRoi.width) + covered.rows.count() - 1, 8).add(72);
  // Failed checks return earlier and leave bufferSize as it was.
  return size.report(bufferSize);
}

// The type and the channels become a PixelKind value here, so one warpQuad() serves all names.
#define OZRI_QUAD_WARP(name, T, channels)                                                                            \
  extern "C" Status name(const T* src, RoiSize srcSize, int32_t srcStep, Rect srcRoi, const double* srcQuad, T* dst, \
                         int32_t dstStep, Rect dstRoi, const double* dstQuad, Interpolation interpolation,           \
                         void* buffer) {                                                                             \
    return warpQuad({srcSize, srcRoi, dstRoi, interpolation}, srcQuad, dstQuad,                                      \
                    DirectImages{src, srcStep, dst, dstStep, pixelKind<T, channels>}, buffer);                       \
  }

OZRI_QUAD_WARP(ozriWarpBilinearQuad_8u_C1R, uint8_t, 1)
OZRI_QUAD_WARP(ozriWarpBilinearQuad_8u_C3R, uint8_t, 3)
OZRI_QUAD_WARP(ozriWarpBilinearQuad_8u_C4R, uint8_t, 4)
OZRI_QUAD_WARP(ozriWarpBilinearQuad_16u_C1R, uint16_t, 1)
OZRI_QUAD_WARP(ozriWarpBilinearQuad_16u_C3R, uint16_t, 3)
OZRI_QUAD_WARP(ozriWarpBilinearQuad_16u_C4R, uint16_t, 4)
OZRI_QUAD_WARP(ozriWarpBilinearQuad_32f_C1R, float, 1)
OZRI_QUAD_WARP(ozriWarpBilinearQuad_32f_C3R, float, 3)
OZRI_QUAD_WARP(ozriWarpBilinearQuad_32f_C4R, float, 4)
