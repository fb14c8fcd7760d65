// Images in YUV422 by a specification, tile by tile.
#include "core/sizes.h"
#include "ozri/resizeyuv422.h"
#include "resize/pairs.h"
#include "resize/weights.h"
#include "resize/yuv.h"

namespace ozri {
namespace {

// Resizes images that keep luma and chroma together in one plane, two pixels sharing one U and one
// V, by nearest neighbour or linearly. A size query and an init function come first, then the
// buffer query, then the calls for tiles, which refuse a specification made for another layout or
// method. Columns are handled in pairs of pixels and rows singly, so a tile has to begin at an
// even x but may begin at any row. Unlike the sizes of YUV420, an odd width is stored as it is;
// its last pixel is left out and reported by a warning.
constexpr YuvLayout yuv{ResizeSpec::Yuv422, {2, 1}};

// Four pixels across are two pairs, so chroma too has two neighbours to interpolate between; two
// rows give the same downwards.
Status enoughForLinear(RoiSize src) { return require(src.width >= 4 && src.height >= 2, StatusSizeError); }

Status check(const ResizeCall<uint8_t>& call, Interpolation method) {
  return yuv.check(pointers(call.src, call.dst, call.block, call.buffer), call.block, method, call.dstOffset,
                   call.dstSize);
}

// The pairs of the call's tile that lie in the destination.
Tile<uint8_t> tileOf(const ResizeCall<uint8_t>& call, const ResizeSpec& spec) {
  const Point at = call.dstOffset;
  // Positions from 4 up to 9 are the pairs 2 and 3; pixel 8 has no partner and is not written.
  const Range x = spec.axisX.positions(at.x, call.dstSize.width);
  // A pixel has two bytes, its luma and one of U or V, so offsets are scaled by 2, while a pair is
  // one unit of 4 channels.
  return {wholeImage(call.src, call.srcStep, yuv.source(spec, at), 2),
          wholeImage(call.dst, call.dstStep, at, 2),
          {x.begin / 2, x.end / 2},
          spec.axisY.positions(at.y, call.dstSize.height),
          4,
          call.buffer};
}

Status nearest(const ResizeCall<uint8_t>& call) {
  if (Status s = check(call, InterpolationNearest)) return s;
  const ResizeSpec& spec = call.spec();
  const Tile<uint8_t> tile = tileOf(call, spec);
  // The tables lie inside the specification and are indexed by position in the whole destination,
  // not in the tile.
  const auto *columns = inRecord<int32_t>(&spec, spec.axisX.indexTable),
             *rows = inRecord<int32_t>(&spec, spec.axisY.indexTable);
  // A tile that begins at row 10 starts with rows[10], so neighbouring tiles choose the same
  // source rows as one large call would.
  for (int y = tile.y.begin; y < tile.y.end; ++y)
    nearestPairs(tile.src.row(rows[y]), spec.axisX.srcSize, columns, columns, tile.x, tile.dst.row(y));
  return yuv.cut(spec, call.dstSize);
}

Status linear(const ResizeCall<uint8_t>& call, BorderType border) {
  if (Status s = firstError({check(call, InterpolationLinear), yuv.border(border)})) return s;
  const bool open = yuv.inMemory(border);
  const ResizeSpec& spec = call.spec();
  const Tile<uint8_t> tile = tileOf(call, spec);
  // The count of 1 has to match what LinearInit wrote for each position.
  const Taps<float> columns = taps<float>(spec, spec.axisX, 1, open, open),
                    rows = taps<float>(spec, spec.axisY, 1, open, open);
  // Pairs and rows whose neighbours all lie in the source go through pairRows; the rest need the
  // border and go through pairEdgeRows.
  resizeAround(tile, pairsInside(columns, tile.x), rows.inside(tile.y), columns, rows, pairRows(2),
               pairEdgeRows(2, false));
  return yuv.cut(spec, call.dstSize);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

extern "C" Status ozriResizeYUV422GetSize(RoiSize srcSize, RoiSize dstSize, Interpolation interpolation,
                                          uint32_t antialiasing, int32_t* specSize, int32_t* initBufferSize) {
  const bool linear = interpolation == InterpolationLinear, nearest = interpolation == InterpolationNearest;
  if (Status s = firstError({pointers(specSize, initBufferSize), yuv.bothSizes(srcSize, dstSize),
                             resizeMethod(interpolation), require(linear || nearest, StatusNotSupported)}))
    return s;
  // Linear refuses antialiasing, while nearest ignores it and warns at the end.
  if (linear)
    if (Status s = firstError({require(!antialiasing, StatusNotSupported), enoughForLinear(srcSize)})) return s;
  // Columns of luma, rows, and columns of chroma, of which there are half as many. A destination
  // of 100 x 50 gives 128 + 64 + 64 = 256 positions.
  const int64_t positions = roundUp32(dstSize.width) + roundUp32(dstSize.height) + roundUp32(dstSize.width) / 2;
  int32_t bytes;
  if (Status s = BlockSize().add(positions, linear ? 8 : 4).add(168 + 64).report(&bytes)) return s;
  *specSize = bytes;
  *initBufferSize = 64;
  return firstError({yuv.cut(srcSize, dstSize), require(!antialiasing, StatusWarnAntialiasIgnored)});
}

extern "C" Status ozriResizeYUV422NearestInit(RoiSize srcSize, RoiSize dstSize, void* spec) {
  if (Status s = firstError({pointers(spec), yuv.bothSizes(srcSize, dstSize)})) return s;
  // The last argument, 0, is the half length: a nearest pixel needs no neighbours, and so no
  // border.
  ResizeSpecWriter(spec, ResizeSpec::of(ResizeSpec::Yuv422, DataType32f, InterpolationNearest, srcSize, dstSize, 0))
      .nearest();
  return yuv.cut(srcSize, dstSize);
}

extern "C" Status ozriResizeYUV422LinearInit(RoiSize srcSize, RoiSize dstSize, void* spec) {
  if (Status s = firstError({pointers(spec), yuv.bothSizes(srcSize, dstSize), enoughForLinear(srcSize)})) return s;
  ResizeSpecWriter writer(spec,
                          ResizeSpec::of(ResizeSpec::Yuv422, DataType32f, InterpolationLinear, srcSize, dstSize, 1));
  for (ResizeAxis* axis : writer.axes()) writer.taps<float>(*axis, 1, LinearWeight());
  // Made for whole pairs: a width of 101 has 50 of them.
  writer.shuffles(dstSize.width / 2, 8, writePairShuffles);
  return yuv.cut(srcSize, dstSize);
}

extern "C" Status ozriResizeYUV422GetBufSize(const void* block, RoiSize dstSize, uint32_t* bufferSize) {
  if (Status s = firstError({pointers(block, bufferSize), notEmpty(dstSize)})) return s;
  const ResizeSpec& spec = ResizeSpec::in(block);
  if (Status s = firstError({yuv.wrote(spec), yuv.holdsCell(dstSize)})) return s;
  // The tile is measured as given, without cutting it to the destination. 64 bits keep the doubled
  // widths below from overflowing.
  const int64_t width = dstSize.width, pairs = width / 2;
  BlockSize size;
  size.add(roundUp32(width) + roundUp32(dstSize.height) + roundUp32(pairs), 4).add(64);
  // Linear also keeps interpolated rows, two values for each pixel of luma and two for each pair,
  // the latter twice as large as they hold both U and V. A width of 100 gives 256 and 160 entries.
  if (spec.method == InterpolationLinear) size.add(roundUp32(2 * width + 32), 4).add(roundUp32(2 * pairs + 32), 8);
  int32_t bytes;
  if (Status s = size.report(&bytes)) return s;
  *bufferSize = bytes;
  return yuv.cut(spec, dstSize);
}

extern "C" Status ozriResizeYUV422GetBorderSize(const void* block, BorderSize* borderSize) {
  if (Status s = pointers(block, borderSize)) return s;
  const ResizeSpec& spec = ResizeSpec::in(block);
  if (Status s = yuv.wrote(spec)) return s;
  // The next U or V is a whole pair away, so the sides need twice as many pixels as top and
  // bottom: 2 and 1 for linear.
  const int32_t row = spec.axisY.halfLength;
  *borderSize = {2 * row, row, 2 * row, row};
  return StatusOk;
}
extern "C" Status ozriResizeYUV422GetSrcOffset(const void* spec, Point dstOffset, Point* srcOffset) {
  return yuv.getSrcOffset(spec, dstOffset, srcOffset);
}
// Only x has to be even here. The source region is widened to whole pairs, so it can hold a pixel
// more than the weights reach.
extern "C" Status ozriResizeYUV422GetSrcRoi(const void* spec, Point dstRoiOffset, RoiSize dstRoiSize,
                                            Point* srcRoiOffset, RoiSize* srcRoiSize) {
  return yuv.getSrcRoi(spec, dstRoiOffset, dstRoiSize, srcRoiOffset, srcRoiSize);
}

OZRI_RESIZE_WITHIN_AS(ozriResizeYUV422Nearest_8u_C2R, ResizeSpec::Yuv422, uint8_t, nearest)
OZRI_RESIZE_AS(ozriResizeYUV422Linear_8u_C2R, ResizeSpec::Yuv422, uint8_t, linear)
