// Images in YUV422 by a specification, tile by tile.
#include "core/sizes.h"
#include "ozri/resizeyuv422.h"
#include "resize/call.h"
#include "resize/pairs.h"

namespace ozri {
namespace {

// Clearing the lowest bit rounds down for negative numbers too: 7 gives 6, and -3 gives -4.
constexpr int32_t even(int32_t n) { return n & ~1; }

const ResizeSpec& specOf(const void* block) { return *atBoundary64<ResizeSpec>(block); }
// Tells a block that another kind of resize filled in from one of ours. The fields mean something
// only once this has passed.
Status isYuv422(const ResizeSpec& spec) { return require(spec.identifier == ResizeSpec::Yuv422, StatusSpecMismatch); }

// Only a side of exactly 0 counts as nothing to do. A negative one gets past here, and checkSides
// makes an error of it.
bool hasNoSide(RoiSize size) { return size.width == 0 || size.height == 0; }
// Two pixels share their chroma, so one pair is the narrowest image there is. Rows share nothing,
// and a single one will do.
Status checkSides(RoiSize size) { return require(size.width >= 2 && size.height >= 1, StatusSizeError); }
// An empty image on either side is settled before the other is judged: a source 0 wide with a
// destination 1 wide gives the warning, not the size error. The warning isn't StatusOk, so callers
// that return on any status stop there as well.
Status checkSides(RoiSize src, RoiSize dst) {
  if (hasNoSide(src) || hasNoSide(dst)) return StatusWarnNoOperation;
  return firstError({checkSides(src), checkSides(dst)});
}
// A tile has to begin with the first pixel of a pair, so x = 3 is refused even inside the
// destination. y may be odd.
Status checkOffset(const ResizeSpec& spec, Point at) {
  return firstError({offsetInside(spec, at), require(at.x % 2 == 0, StatusEvenSizeError)});
}

// An odd width has a pixel that is left out.
Status cut(int32_t width) { return width % 2 ? StatusWarnSizeAdjusted : StatusOk; }
// These are warnings that callers return last, after their results are written. With an odd width,
// that is the one reported.
Status cut(const ResizeSpec& spec, RoiSize tile) { return firstError({cut(tile.width), sizeAdjusted(spec, tile)}); }

// ---- Initialisation

ResizeSpecWriter begin(Interpolation method, RoiSize src, RoiSize dst, void* block) {
  // 1 for linear, 0 for nearest, and the same for both axes. getBorderSize reads it back from the
  // spec as halfLength.
  const int half = method == InterpolationLinear;
  return {block,
          {ResizeSpec::Yuv422, DataType32f, method, 0, {src.width, dst.width, half}, {src.height, dst.height, half}}};
}

// Fills one table of source positions for each axis. An odd width is reported only once both
// tables are complete, so the spec can be used in spite of that warning. After an error or an
// empty size the block is untouched.
Status nearestInit(RoiSize src, RoiSize dst, void* block) {
  if (Status s = firstError({pointers(block), checkSides(src, dst)})) return s;
  ResizeSpecWriter writer = begin(InterpolationNearest, src, dst, block);
  for (ResizeAxis* axis : {&writer.spec->axisY, &writer.spec->axisX}) {
    // One source index for each destination position, from the position's centre. With a ratio of
    // 2, position 0 gives 1 - 1e-10, cut to 0, and position 1 gives 3 - 1e-10, cut to 2.
    int32_t* index = writer.table<int32_t>(axis->indexTable, axis->dstSize);
    // Fixed: halfway between two pixels it is the lower one.
    for (int32_t i = 0; i < axis->dstSize; ++i) index[i] = static_cast<int32_t>((i + 0.5) * axis->ratio() - 1e-10);
  }
  return firstError({cut(src.width), cut(dst.width)});
}

// Linear needs a source of at least 4 by 2, two pairs and two rows to weigh against each other.
// The destination may still be 2 by 1. getSize refuses the same sources.
Status linearInit(RoiSize src, RoiSize dst, void* block) {
  if (Status s = firstError(
          {pointers(block), checkSides(src, dst), require(src.width >= 4 && src.height >= 2, StatusSizeError)}))
    return s;
  ResizeSpecWriter writer = begin(InterpolationLinear, src, dst, block);
  // Each weight kept is the fraction itself, narrowed to float. Both axes have the same kind of
  // table.
  for (ResizeAxis* axis : {&writer.spec->axisY, &writer.spec->axisX})
    writer.taps<float>(*axis, 1, [](double fraction, float* weight) { *weight = static_cast<float>(fraction); });
  return firstError({cut(src.width), cut(dst.width)});
}

// ---- Queries

Status getSize(RoiSize src, RoiSize dst, Interpolation method, uint32_t antialiasing, int32_t* specSize,
               int32_t* initSize) {
  // Neither output is written until every error has been ruled out. Sizes are judged before the
  // method, and an empty one ends the query with the warning.
  if (Status s = firstError({pointers(specSize, initSize), checkSides(src, dst)})) return s;
  const bool linear = method == InterpolationLinear, nearest = method == InterpolationNearest;
  // Methods in this list other than linear and nearest give StatusNotSupported. A number outside
  // it gives StatusInterpolationError.
  const bool known = linear || nearest || method == 0 || method == InterpolationCubicBC ||
                     method == InterpolationSuper || method == InterpolationLanczos;
  if (Status s = firstError({require(known, StatusInterpolationError), require(linear || nearest, StatusNotSupported)}))
    return s;
  // Linear refuses antialiasing, while nearest goes on and mentions it in a warning at the end.
  if (linear)
    if (Status s = firstError(
            {require(!antialiasing, StatusNotSupported), require(src.width >= 4 && src.height >= 2, StatusSizeError)}))
      return s;
  // For a destination of 100 by 50 this is 128 + 64 + 64 = 256 positions. Nearest takes 4 bytes
  // for each, an int32_t index, and linear 8, as it has a float weight too.
  const int64_t positions = roundUp32(dst.width) + roundUp32(dst.height) + roundUp32(dst.width) / 2;
  int32_t bytes;
  if (Status s = BlockSize().add(positions, linear ? 8 : 4).add(168 + 64).report(&bytes)) return s;
  *specSize = bytes;
  *initSize = 64;
  // Both sizes are already written and valid here. The warning about an odd width hides the one
  // about antialiasing.
  if (Status s = firstError({cut(src.width), cut(dst.width)})) return s;
  return antialiasing ? StatusWarnAntialiasIgnored : StatusOk;
}

// An empty tile returns before the spec is looked at, so it gives the warning even with a block of
// another kind, and *bufferSize stays as it was.
Status getBufferSize(const void* block, RoiSize tile, uint32_t* bufferSize) {
  if (Status s = pointers(block, bufferSize)) return s;
  if (hasNoSide(tile)) return StatusWarnNoOperation;
  const ResizeSpec& spec = specOf(block);
  if (Status s = firstError({isYuv422(spec), checkSides(tile)})) return s;
  // Counted in 64 bits, so that 2 * width can't overflow. A tile of 64 by 16 needs (64 + 32 + 32)
  // * 4 + 64 = 576 bytes, and linear adds 160 * 4 + 96 * 8 for 1984 in all.
  const int64_t width = tile.width, pairs = width / 2;
  BlockSize size;
  size.add(roundUp32(width) + roundUp32(tile.height) + roundUp32(pairs), 4).add(64);
  if (spec.method == InterpolationLinear) size.add(roundUp32(2 * width + 32), 4).add(roundUp32(2 * pairs + 32), 8);
  int32_t bytes;
  if (Status s = size.report(&bytes)) return s;
  *bufferSize = bytes;
  return cut(spec, tile);
}

// Where the source of a tile begins. x goes down to the first pixel of its pair, so 5 becomes 4.
// tileOf takes back the same offset that getSrcOffset gives out, so both must get it from here.
Point srcOffset(const ResizeSpec& spec, Point at) {
  return {even(spec.origin(spec.axisX, at.x)), spec.origin(spec.axisY, at.y)};
}

Status getBorderSize(const void* block, BorderSize* size) {
  if (Status s = pointers(block, size)) return s;
  const ResizeSpec& spec = specOf(block);
  if (Status s = isYuv422(spec)) return s;
  // The neighbour with the same kind of chroma is a whole pair away, hence two pixels to the side
  // for one row up or down: linear gives 2, 1, 2, 1 and nearest zeros.
  const int32_t row = spec.axisY.halfLength;
  *size = {2 * row, row, 2 * row, row};
  return StatusOk;
}

Status getSrcOffset(const void* block, Point dstOffset, Point* offset) {
  if (Status s = pointers(block, offset)) return s;
  const ResizeSpec& spec = specOf(block);
  if (Status s = firstError({isYuv422(spec), checkOffset(spec, dstOffset)})) return s;
  *offset = srcOffset(spec, dstOffset);
  return StatusOk;
}

Status getSrcRoi(const void* block, Point dstOffset, RoiSize dstSize, Point* offset, RoiSize* size) {
  if (Status s = pointers(block, offset, size)) return s;
  const ResizeSpec& spec = specOf(block);
  // The offset is tested for being inside before the size, and for being even after it. An empty
  // size is an error here, not the warning that other calls give.
  if (Status s = firstError(
          {isYuv422(spec), offsetInside(spec, dstOffset), checkSides(dstSize), checkOffset(spec, dstOffset)}))
    return s;
  const Point from = srcOffset(spec, dstOffset);
  // One past the last source pixel, for a tile cut off at the destination's edge: at 8 of 10, a
  // length of 6 counts as 2. Below, the width's end is rounded up to a whole pair, 7 to 8, and the
  // result is at least one pair by one row.
  const auto end = [&](const ResizeAxis& axis, int32_t at, int32_t length) {
    return spec.lastCentre(axis, at + std::min(length, axis.dstSize - at) - 1) + 1;
  };
  *offset = from;
  *size = {std::max(even(end(spec.axisX, dstOffset.x, dstSize.width) + 1) - from.x, 2),
           std::max(end(spec.axisY, dstOffset.y, dstSize.height) - from.y, 1)};
  return cut(spec, dstSize);
}

// ---- Tiles

struct Call {
  // The tile's first source pixel, where getSrcOffset says, not the image's.
  const uint8_t* src;
  int32_t srcStep;
  // The tile's first pixel as well. tileOf steps back from it to the image's.
  uint8_t* dst;
  int32_t dstStep;
  Point dstOffset;
  // May reach beyond the destination, as tileOf cuts it.
  RoiSize dstSize;
  const void* block;
  // Must not be null for nearest either.
  void* buffer;
};

// An empty tile is let off first, even with null pointers. Those need a return of their own before
// specOf: all entries of a firstError list are evaluated, whatever the first one says.
Status check(const Call& call, Interpolation method) {
  if (hasNoSide(call.dstSize)) return StatusWarnNoOperation;
  if (Status s = firstError({checkSides(call.dstSize), pointers(call.src, call.dst, call.block, call.buffer)}))
    return s;
  const ResizeSpec& spec = specOf(call.block);
  return firstError(
      {isYuv422(spec), require(spec.method == method, StatusSpecMismatch), checkOffset(spec, call.dstOffset)});
}

// The pairs of the call's tile that lie in the destination.
Tile<uint8_t> tileOf(const Call& call, const ResizeSpec& spec) {
  const Point at = call.dstOffset, from = srcOffset(spec, at);
  // Moves a pointer from the tile back to the image's first pixel, 2 bytes for each pixel and a
  // step for each row, so that rows and pairs can be counted from the image's corner. For (4, 3)
  // and a step of 100 that is 308 bytes.
  const auto whole = [](auto* first, int32_t step, Point p) {
    Image image(first - 2 * static_cast<ptrdiff_t>(p.x), step);
    image.first = image.row(-static_cast<ptrdiff_t>(p.y));
    return image;
  };
  // x counts pairs and y rows. At x = 4 in a destination 9 wide, a width of 7 is cut to 5, and
  // pairs 2 to 4 exclusive remain: the ninth pixel is left out.
  return {whole(call.src, call.srcStep, from),
          whole(call.dst, call.dstStep, at),
          {at.x / 2, (at.x + std::min(call.dstSize.width, spec.axisX.dstSize - at.x)) / 2},
          {at.y, at.y + std::min(call.dstSize.height, spec.axisY.dstSize - at.y)},
          4,
          call.buffer};
}

// Goes row by row through the tables of nearestInit, which is why check insists on a spec of that
// method.
Status nearest(const Call& call) {
  if (Status s = check(call, InterpolationNearest)) return s;
  const ResizeSpec& spec = specOf(call.block);
  const Tile<uint8_t> tile = tileOf(call, spec);
  // The one table of columns serves as both table arguments of nearestPairs.
  const auto *columns = spec.table<int32_t>(spec.axisX.indexTable), *rows = spec.table<int32_t>(spec.axisY.indexTable);
  for (int y = tile.y.begin; y < tile.y.end; ++y)
    nearestPairs(tile.src.row(rows[y]), spec.axisX.srcSize, columns, columns, tile.x, tile.dst.row(y));
  return cut(spec, call.dstSize);
}

Status linear(const Call& call, BorderType border) {
  // Past the check below, border has no bits above this byte and is one of two kinds. An error of
  // check, or an empty tile, is reported before a wrong border.
  const int edges = border & 0xFF;
  if (Status s = firstError(
          {check(call, InterpolationLinear),
           require(border <= 0xFF && (edges == BorderReplicate || edges == BorderInMemory), StatusBorderError)}))
    return s;
  const ResizeSpec& spec = specOf(call.block);
  const Tile<uint8_t> tile = tileOf(call, spec);
  // With the border in memory, all four sides of the source count as open. Otherwise the edge
  // pixels are repeated on all four.
  const bool open = edges == BorderInMemory;
  const Taps<float> columns = taps<float>(spec, spec.axisX, 1, open, open),
                    rows = taps<float>(spec, spec.axisY, 1, open, open);
  // tile.x is in pairs, so the columns' inner range has to be turned into pairs too, while rows
  // can be compared as they are.
  resizeAround(tile, pairsInside(columns, tile.x), rows.inside(tile.y), columns, rows, pairRows(2),
               pairEdgeRows(2, false));
  return cut(spec, call.dstSize);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// The exported functions only pass on their arguments. All checks are made in the functions above.
extern "C" Status ozriResizeYUV422GetSize(RoiSize srcSize, RoiSize dstSize, Interpolation interpolation,
                                          uint32_t antialiasing, int32_t* specSize, int32_t* initBufSize) {
  return getSize(srcSize, dstSize, interpolation, antialiasing, specSize, initBufSize);
}
extern "C" Status ozriResizeYUV422GetBufSize(const void* spec, RoiSize dstSize, uint32_t* bufSize) {
  return getBufferSize(spec, dstSize, bufSize);
}
extern "C" Status ozriResizeYUV422GetBorderSize(const void* spec, BorderSize* borderSize) {
  return getBorderSize(spec, borderSize);
}
extern "C" Status ozriResizeYUV422GetSrcOffset(const void* spec, Point dstOffset, Point* srcOffset) {
  return getSrcOffset(spec, dstOffset, srcOffset);
}
extern "C" Status ozriResizeYUV422GetSrcRoi(const void* spec, Point dstRoiOffset, RoiSize dstRoiSize,
                                            Point* srcRoiOffset, RoiSize* srcRoiSize) {
  return getSrcRoi(spec, dstRoiOffset, dstRoiSize, srcRoiOffset, srcRoiSize);
}
extern "C" Status ozriResizeYUV422NearestInit(RoiSize srcSize, RoiSize dstSize, void* spec) {
  return nearestInit(srcSize, dstSize, spec);
}
extern "C" Status ozriResizeYUV422LinearInit(RoiSize srcSize, RoiSize dstSize, void* spec) {
  return linearInit(srcSize, dstSize, spec);
}
// The braces fill Call in the order of its fields. The two steps have the same type, so swapping
// them would still compile.
extern "C" Status ozriResizeYUV422Nearest_8u_C2R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
                                                 Point dstOffset, RoiSize dstSize, const void* spec, void* buffer) {
  return nearest({src, srcStep, dst, dstStep, dstOffset, dstSize, spec, buffer});
}
// The unnamed pointer is ignored: neither of the two borders accepted needs a value.
extern "C" Status ozriResizeYUV422Linear_8u_C2R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
                                                Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t*,
                                                const void* spec, void* buffer) {
  return linear({src, srcStep, dst, dstStep, dstOffset, dstSize, spec, buffer}, border);
}
