// Images in YUV420: a plane of luma, and one of U and V side by side with half as many pixels either way. Both sides of
// every image are even, so one set of tables serves both planes: that of chroma uses their first halves.
#include "core/sizes.h"
#include "ozri/resizeyuv420.h"
#include "resize/call.h"
#include "resize/floatrows.h"
#include "resize/supersample.h"
#include "resize/weights.h"

namespace ozri {
namespace {

// Clears the lowest bit and so rounds down: 7 gives 6, and 1 gives 0, which is why sizes are
// checked to be at least 2 before they are cut.
constexpr int32_t even(int32_t n) { return n & ~1; }
constexpr RoiSize even(RoiSize size) { return {even(size.width), even(size.height)}; }
// The OR is odd as soon as one coordinate is: (4, 3) gives 7. An odd offset would fall inside a
// chroma pixel.
Status evenOffset(Point p) { return require((p.x | p.y) % 2 == 0, StatusEvenSizeError); }

// The block may start at any address, so the header is looked up at the boundary. This reads
// nothing itself, but callers use the result at once and must have tested the block for null.
const ResizeSpec& specOf(const void* block) { return *atBoundary64<ResizeSpec>(block); }
Status isYuv420(const ResizeSpec& spec) { return require(spec.identifier == ResizeSpec::Yuv420, StatusSpecMismatch); }

Status checkSides(RoiSize size) {
  // Zero comes first, so that an empty size gives the warning and not a size error. A side of 1
  // has to fail, as even() would leave nothing of it.
  if (size.width == 0 || size.height == 0) return StatusWarnNoOperation;
  return atLeast(2, size);
}
Status checkSides(RoiSize src, RoiSize dst) {
  if (src.width == 0 || src.height == 0 || dst.width == 0 || dst.height == 0) return StatusWarnNoOperation;
  return firstError({atLeast(2, src), atLeast(2, dst)});
}

// What is left out of odd sizes, and of those beyond the destination, is worth a warning.
Status cut(RoiSize size) { return (size.width | size.height) % 2 ? StatusWarnSizeAdjusted : StatusOk; }
// Callers return this last, after their outputs or pixels are written, so the warning comes with a
// complete result.
Status cut(const ResizeSpec& spec, RoiSize size) { return firstError({cut(size), sizeAdjusted(spec, size)}); }

// ---- Initialisation

ResizeSpec header(Interpolation method, RoiSize src, RoiSize dst, int lobes) {
  // Periods and tables follow from the even sides stored here. Both axes get the same lobe count,
  // and later code relies on that where it reads halfLength of axisX alone.
  return {ResizeSpec::Yuv420,
          DataType32f,
          method,
          0,
          {even(src.width), even(dst.width), lobes},
          {even(src.height), even(dst.height), lobes}};
}

Status superInit(RoiSize src, RoiSize dst, void* block) {
  // The sides are compared as given. Rounding down keeps their order, so the even ones pass too: 7
  // to 6 becomes 6 to 6.
  if (Status s = firstError({pointers(block), checkSides(src, dst),
                             require(src.width >= dst.width && src.height >= dst.height, StatusSizeError)}))
    return s;
  writeSuperSpec(block, header(InterpolationSuper, src, dst, 0));
  return firstError({cut(src), cut(dst)});
}

Status lanczosInit(RoiSize src, RoiSize dst, uint32_t lobeCount, void* block, const void* buffer) {
  const int n = static_cast<int>(lobeCount);
  // The minimum is there for chroma, which has half the side: 8 leaves 4 pixels for the 4 taps of
  // two lobes, 12 leaves 6 for the 6 taps of three.
  if (Status s = firstError({pointers(block, buffer), checkSides(src, dst), lobes(n), atLeast(n == 2 ? 8 : 12, src)}))
    return s;
  ResizeSpecWriter writer(block, header(InterpolationLanczos, src, dst, n));
  for (ResizeAxis* axis : {&writer.spec->axisY, &writer.spec->axisX})
    writer.taps<float>(*axis, 2 * n, LanczosWeights(n));
  return firstError({cut(src), cut(dst)});
}

// ---- Queries

Status getSize(RoiSize src, RoiSize dst, Interpolation method, uint32_t antialiasing, int32_t* specSize,
               int32_t* initSize) {
  if (Status s = firstError({pointers(specSize, initSize), checkSides(src, dst)})) return s;
  const bool lanczos = method == InterpolationLanczos, super = method == InterpolationSuper;
  const bool known = lanczos || super || method == 0 || method == InterpolationNearest ||
                     method == InterpolationLinear || method == InterpolationCubicBC;
  // An unknown method fails both tests and gets the status of the first. Nearest, linear, cubic
  // and 0 are known, and fail only the second.
  if (Status s = firstError({require(known, StatusInterpolationError), require(lanczos || super, StatusNotSupported)}))
    return s;
  const RoiSize to = even(dst);
  BlockSize spec, init;
  spec.add(4 * (roundUp32(to.width) + roundUp32(to.height)) + 64);
  init.add(64);
  if (lanczos) {
    // The lobe count is not known yet, so the lower minimum applies: a source 10 wide passes here,
    // but lanczosInit refuses it for three lobes.
    if (Status s = firstError({require(!antialiasing, StatusNotSupported), atLeast(8, src)})) return s;
    for (int64_t side : {to.width, to.height}) {
      // Six entries a position, enough for three lobes, whatever the count will be. Rounding down
      // after adding 193 still leaves at least 162 to spare: side 10 gives 253, cut to 224. The
      // 64-bit side keeps the product from overflowing.
      spec.add((6 * side + 193) & ~int64_t(31), 4);
      init.add(roundUp32(side), 4);
    }
  } else {
    if (src.width < dst.width || src.height < dst.height) return StatusSizeError;
    const RoiSize from = even(src);
    for (const ResizeAxis& axis : {ResizeAxis(from.width, to.width, 0), ResizeAxis(from.height, to.height, 0)}) {
      // The same count as in writeSuperSpec, which fills one table of indices and one of weights
      // with it. The two places must change together.
      const int64_t entries = int64_t(axis.dstFactor) * axis.superSpan();
      spec.add(entries + roundUp32(entries), 4);
    }
  }
  int32_t specBytes, initBytes;
  // Both sums go to locals first, so that a failure leaves the caller's two values untouched.
  if (Status s = firstError({spec.report(&specBytes), init.report(&initBytes)})) return s;
  *specSize = specBytes;
  *initSize = initBytes;
  if (Status s = firstError({cut(src), cut(dst)})) return s;
  return super && antialiasing ? StatusWarnAntialiasIgnored : StatusOk;
}

Status getBufferSize(const void* block, RoiSize tile, uint32_t* bufferSize) {
  if (Status s = pointers(block, bufferSize)) return s;
  if (tile.width == 0 || tile.height == 0) return StatusWarnNoOperation;
  const ResizeSpec& spec = specOf(block);
  if (Status s = firstError({isYuv420(spec), atLeast(2, tile)})) return s;
  const ResizeAxis &x = spec.axisX, &y = spec.axisY;
  const int64_t w = std::min(even(tile.width), x.dstSize), h = std::min(even(tile.height), y.dstSize);
  BlockSize size;
  size.add(roundUp32(w) + roundUp32(h), 4).add(64);
  if (spec.method == InterpolationSuper) {
    // Positions beyond whole periods may lie across the end of one, so two or more count as two
    // periods and a single one as one. With w = 10 and dstFactor = 4 that is 2 + 2 = 4.
    const int64_t periods = w / x.dstFactor + std::min<int64_t>(w % x.dstFactor, 2);
    const int64_t columns = std::min<int64_t>(periods * x.srcFactor, x.srcSize);
    // The product is capped before the factor of 8 is applied, which could otherwise overflow even
    // 64 bits.
    size.add(y.dstFactor, 4).add(std::min<int64_t>(roundUp32(columns) * y.dstFactor, INT32_MAX), 8);
  } else {
    const int taps = 2 * x.halfLength;
    // Room for one run of w entries per tap, each rounded up to a multiple of 32: 4 taps and w =
    // 100 give 527, cut to 512, which is 4 times 128.
    size.add((taps * w + 32 * taps - 1) & ~int64_t(31), 4);
  }
  int32_t bytes;
  if (Status s = size.report(&bytes)) return s;
  *bufferSize = bytes;
  return cut(spec, tile);
}

// getSrcOffset tells callers where a tile's source begins, and tileOf steps back by the same
// amount. Both must use this function, or the picture would shift. Even results can be halved for
// chroma without loss.
Point srcOffset(const ResizeSpec& spec, Point at) {
  return {even(spec.origin(spec.axisX, at.x)), even(spec.origin(spec.axisY, at.y))};
}

Status getSrcOffset(const void* block, Point dstOffset, Point* offset) {
  if (Status s = pointers(block, offset)) return s;
  const ResizeSpec& spec = specOf(block);
  if (Status s = firstError({isYuv420(spec), offsetInside(spec, dstOffset), evenOffset(dstOffset)})) return s;
  *offset = srcOffset(spec, dstOffset);
  return StatusOk;
}

Status getSrcRoi(const void* block, Point dstOffset, RoiSize dstSize, Point* offset, RoiSize* size) {
  if (Status s = pointers(block, offset, size)) return s;
  const ResizeSpec& spec = specOf(block);
  if (Status s =
          firstError({isYuv420(spec), offsetInside(spec, dstOffset), atLeast(2, dstSize), evenOffset(dstOffset)}))
    return s;
  const Point from = srcOffset(spec, dstOffset);
  const auto length = [&](const ResizeAxis& axis, int32_t at, int32_t length, int32_t from) {
    // Clipping the length against what is left, instead of clipping the sum, keeps at + length
    // from overflowing.
    const int32_t end = at + std::min(length, axis.dstSize - at);
    // Adding 2 and rounding down gives the end after the last centre, rounded up to even: centres
    // 6 and 7 both give 8. The region is never shorter than one chroma pixel, which is 2.
    return std::max(even(spec.lastCentre(axis, end - 1) + 2) - from, 2);
  };
  *offset = from;
  *size = {length(spec.axisX, dstOffset.x, dstSize.width, from.x),
           length(spec.axisY, dstOffset.y, dstSize.height, from.y)};
  return cut(spec, dstSize);
}

Status getBorderSize(const void* block, BorderSize* borderSize) {
  if (Status s = pointers(block, borderSize)) return s;
  const ResizeSpec& spec = specOf(block);
  if (Status s = isYuv420(spec)) return s;
  const int32_t side = spec.axisX.halfLength;
  *borderSize = {side, side, side, side};
  return StatusOk;
}

// ---- Tiles

struct Plane {
  // Both pointers are at the first pixel of the tile, not of the image.
  const uint8_t* src;
  int32_t srcStep;
  uint8_t* dst;
  int32_t dstStep;
};

// The exported functions fill this and Plane by position, so swapping two members of the same type
// would still compile and mix up the arguments.
struct Call {
  Plane luma, chroma;
  // Offset and size count luma pixels; tileOf halves them for chroma.
  Point dstOffset;
  RoiSize dstSize;
  const void* block;
  void* buffer;
};

Status check(const Call& call, Interpolation method) {
  // The elements of a list are all evaluated before firstError sees them, so the null tests need a
  // statement of their own, ahead of the first read of the block.
  if (Status s = firstError({checkSides(call.dstSize), pointers(call.luma.src, call.chroma.src, call.luma.dst,
                                                                call.chroma.dst, call.block, call.buffer)}))
    return s;
  const ResizeSpec& spec = specOf(call.block);
  // A block made for the other method has the right identifier but not the tables this one needs,
  // hence the test of the method.
  return firstError({isYuv420(spec), require(spec.method == method, StatusSpecMismatch),
                     offsetInside(spec, call.dstOffset), evenOffset(call.dstOffset)});
}

// A plane's tile; chroma has two channels, and half of every coordinate.
Tile<uint8_t> tileOf(const Call& call, const ResizeSpec& spec, const Plane& plane, int channels) {
  const Point at = call.dstOffset, from = srcOffset(spec, at);
  // Moves a pointer from the tile back to the image's origin, since ranges count from there. The
  // channel count doubles as the divisor: for p = (10, 6), luma goes back 10 bytes and 6 rows,
  // chroma 5 pairs, also 10 bytes, and 3 rows.
  const auto whole = [=](auto* first, int32_t step, Point p) {
    Image image(first - static_cast<ptrdiff_t>(p.x / channels) * channels, step);
    image.first = image.row(-static_cast<ptrdiff_t>(p.y / channels));
    return image;
  };
  const auto range = [=](int32_t at, int32_t length, int32_t side) {
    // For at = 10, length 7 and side 16, 6 are left: luma gets 10 to 16, chroma 5 to 8.
    return Range{at / channels, (at + even(std::min(length, side - at))) / channels};
  };
  return {whole(plane.src, plane.srcStep, from),
          whole(plane.dst, plane.dstStep, at),
          range(at.x, call.dstSize.width, spec.axisX.dstSize),
          range(at.y, call.dstSize.height, spec.axisY.dstSize),
          channels,
          call.buffer};
}

Status super(const Call& call) {
  if (Status s = check(call, InterpolationSuper)) return s;
  const ResizeSpec& spec = specOf(call.block);
  // One pair of axes serves both planes, because halving both sides keeps the ratio: 1920 to 1280
  // and 960 to 640 are both 3 to 2.
  const SuperAxis columns = superAxis(spec, spec.axisX), rows = superAxis(spec, spec.axisY);
  superSample(tileOf(call, spec, call.luma, 1), columns, rows);
  // Both tiles work in the same buffer, so the planes have to be done one after the other.
  superSample(tileOf(call, spec, call.chroma, 2), columns, rows);
  return cut(spec, call.dstSize);
}

Status lanczos(const Call& call, BorderType edges) {
  if (Status s = firstError(
          {check(call, InterpolationLanczos), require(edges <= 0xFF, StatusBorderError),
           require((edges & 0xFF) == BorderReplicate || (edges & 0xFF) == BorderInMemory, StatusBorderError)}))
    return s;
  const ResizeSpec& spec = specOf(call.block);
  const int count = 2 * spec.axisX.halfLength;
  // The number of channels also selects the plane and divides its coordinates.
  for (int channels : {1, 2}) {
    const auto axisTaps = [&](const ResizeAxis& axis) {
      const bool open = (edges & 0xFF) == BorderInMemory;
      Taps<float> result = taps<float>(spec, axis, count, open, open);
      // Replicated edges stop at the plane's own last pixel: a source side of 100 gives 99 for
      // luma and 49 for chroma. With BorderInMemory the limit stays as taps() sets it.
      if (!open) result.highest = axis.srcSize / channels - 1;
      return result;
    };
    resizeTile(tileOf(call, spec, channels == 1 ? call.luma : call.chroma, channels), axisTaps(spec.axisX),
               axisTaps(spec.axisY), floatRows<uint8_t>(channels, count, count),
               floatEdgeRows<uint8_t>(channels, count));
  }
  return cut(spec, call.dstSize);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// The order of calls is this one, an Init on a block of the size reported, GetBufferSize on that
// block, then the resize itself, once for each tile.
extern "C" Status ozriResizeYUV420GetSize(RoiSize srcSize, RoiSize dstSize, Interpolation interpolation,
                                          uint32_t antialiasing, int32_t* specSize, int32_t* initBufSize) {
  return getSize(srcSize, dstSize, interpolation, antialiasing, specSize, initBufSize);
}
extern "C" Status ozriResizeYUV420GetBufferSize(const void* spec, RoiSize dstSize, uint32_t* bufSize) {
  return getBufferSize(spec, dstSize, bufSize);
}
extern "C" Status ozriResizeYUV420GetBorderSize(const void* spec, BorderSize* borderSize) {
  return getBorderSize(spec, borderSize);
}
// The caller moves both source pointers by this offset. For (10, 6), srcY goes 6 rows and 10 bytes
// on, srcUV 3 rows and 10 bytes.
extern "C" Status ozriResizeYUV420GetSrcOffset(const void* spec, Point dstOffset, Point* srcOffset) {
  return getSrcOffset(spec, dstOffset, srcOffset);
}
extern "C" Status ozriResizeYUV420GetSrcRoi(const void* spec, Point dstRoiOffset, RoiSize dstRoiSize,
                                            Point* srcRoiOffset, RoiSize* srcRoiSize) {
  return getSrcRoi(spec, dstRoiOffset, dstRoiSize, srcRoiOffset, srcRoiSize);
}
extern "C" Status ozriResizeYUV420LanczosInit(RoiSize srcSize, RoiSize dstSize, uint32_t numLobes, void* spec,
                                              void* initBuf) {
  return lanczosInit(srcSize, dstSize, numLobes, spec, initBuf);
}
extern "C" Status ozriResizeYUV420SuperInit(RoiSize srcSize, RoiSize dstSize, void* spec) {
  return superInit(srcSize, dstSize, spec);
}
// The unnamed pointer is not read. Every other pointer must be non-null, the buffer included.
extern "C" Status ozriResizeYUV420Lanczos_8u_P2R(const uint8_t* srcY, int32_t srcYStep, const uint8_t* srcUV,
                                                 int32_t srcUVStep, uint8_t* dstY, int32_t dstYStep, uint8_t* dstUV,
                                                 int32_t dstUVStep, Point dstOffset, RoiSize dstSize, BorderType border,
                                                 const uint8_t*, const void* spec, void* buffer) {
  return lanczos(
      {{srcY, srcYStep, dstY, dstYStep}, {srcUV, srcUVStep, dstUV, dstUVStep}, dstOffset, dstSize, spec, buffer},
      border);
}
extern "C" Status ozriResizeYUV420Super_8u_P2R(const uint8_t* srcY, int32_t srcYStep, const uint8_t* srcUV,
                                               int32_t srcUVStep, uint8_t* dstY, int32_t dstYStep, uint8_t* dstUV,
                                               int32_t dstUVStep, Point dstOffset, RoiSize dstSize, const void* spec,
                                               void* buffer) {
  return super(
      {{srcY, srcYStep, dstY, dstYStep}, {srcUV, srcUVStep, dstUV, dstUVStep}, dstOffset, dstSize, spec, buffer});
}
