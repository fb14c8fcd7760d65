// Images in YUV420: a plane of luma, and one of U and V side by side with half as many pixels either way. Both sides of
// every image are even, so one set of tables serves both planes: that of chroma uses their first halves.
#include "core/sizes.h"
#include "ozri/resizeyuv420.h"
#include "resize/floatrows.h"
#include "resize/supersample.h"
#include "resize/weights.h"
#include "resize/yuv.h"

namespace ozri {
namespace {

// Resizes images whose luma and chroma lie in separate planes, by supersampling or with Lanczos
// weights. A caller asks for the sizes, has an init function write the specification, asks for the
// size of the work buffer, and then resizes tile by tile. The tile functions gather their
// arguments in a Call, check it against the identifier and method in the specification, and
// resample twice: luma with one channel, then chroma with two. Sizes are made even before tables
// are measured or written; an odd size still gets its result, along with a warning.
constexpr YuvLayout yuv{ResizeSpec::Yuv420, {2, 2}};

// Clears the lowest bit, so 7 becomes 6 and 6 stays. A size of 1 would become 0, which is why
// holdsCell has to pass first.
constexpr int32_t even(int32_t n) { return n & ~1; }
constexpr RoiSize even(RoiSize size) { return {even(size.width), even(size.height)}; }

struct Plane {
  const uint8_t* src;
  int32_t srcStep;
  uint8_t* dst;
  int32_t dstStep;
};

// The entry points fill this by position in braces, so the order of the fields has to match
// theirs.
struct Call {
  Plane luma, chroma;
  Point dstOffset;
  RoiSize dstSize;
  const void* block;
  void* buffer;
};

// An empty tile, or one smaller than 2 x 2, is reported before a null pointer, and the
// specification is read after both.
Status check(const Call& call, Interpolation method) {
  return yuv.check(pointers(call.luma.src, call.chroma.src, call.luma.dst, call.chroma.dst, call.block, call.buffer),
                   call.block, method, call.dstOffset, call.dstSize);
}

// A plane's tile; chroma has two channels, and half of every coordinate.
Tile<uint8_t> tileOf(const Call& call, const ResizeSpec& spec, int channels) {
  // The number of channels is also the divisor of coordinates: a luma offset of {4, 6} is {2, 3}
  // in chroma. That division is exact, as check lets through even offsets only.
  const Plane& plane = channels == 1 ? call.luma : call.chroma;
  const Point at = call.dstOffset, from = yuv.source(spec, at);
  const auto whole = [=](auto* first, int32_t step, Point p) {
    return wholeImage(first, step, {p.x / channels, p.y / channels}, channels);
  };
  // Positions from 4 up to 9 become 4 to 8 in luma and 2 to 4 in chroma: the odd last one is
  // dropped from both planes, so they stay in step.
  const auto range = [=](const ResizeAxis& axis, int32_t at, int32_t length) {
    const Range all = axis.positions(at, length);
    return Range{all.begin / channels, even(all.end) / channels};
  };
  return {whole(plane.src, plane.srcStep, from),
          whole(plane.dst, plane.dstStep, at),
          range(spec.axisX, at.x, call.dstSize.width),
          range(spec.axisY, at.y, call.dstSize.height),
          channels,
          call.buffer};
}

Status super(const Call& call) {
  if (Status s = check(call, InterpolationSuper)) return s;
  const ResizeSpec& spec = ResizeSpec::in(call.block);
  // Both passes work in the same buffer, so they have to run one after the other.
  for (int channels : {1, 2})
    superSample(tileOf(call, spec, channels), superAxis(spec, spec.axisX), superAxis(spec, spec.axisY));
  // The warning is worked out after the pixels are written: a tile with an odd side is resized as
  // far as it has whole cells.
  return yuv.cut(spec, call.dstSize);
}

Status lanczos(const Call& call, BorderType border) {
  if (Status s = firstError({check(call, InterpolationLanczos), yuv.border(border)})) return s;
  const bool open = yuv.inMemory(border);
  const ResizeSpec& spec = ResizeSpec::in(call.block);
  // Has to be the number of taps that LanczosInit wrote for a position, 2 * n: 6 for three lobes.
  const int count = 2 * spec.axisX.halfLength;
  for (int channels : {1, 2}) {
    const auto axisTaps = [&](const ResizeAxis& axis) {
      Taps<float> result = taps<float>(spec, axis, count, open, open);
      // Where edges repeat, chroma must stop at the last pixel of its own plane: with a source 16
      // wide, luma goes up to 15 and chroma up to 7.
      if (!open) result.highest = axis.srcSize / channels - 1;
      return result;
    };
    resizeTile(tileOf(call, spec, channels), axisTaps(spec.axisX), axisTaps(spec.axisY),
               channels == 1 ? steadyRows(count) : floatRows<uint8_t>(channels, count, count),
               floatEdgeRows<uint8_t>(channels, count));
  }
  return yuv.cut(spec, call.dstSize);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

extern "C" Status ozriResizeYUV420GetSize(RoiSize srcSize, RoiSize dstSize, Interpolation interpolation,
                                          uint32_t antialiasing, int32_t* specSize, int32_t* initBufferSize) {
  const bool lanczos = interpolation == InterpolationLanczos, super = interpolation == InterpolationSuper;
  if (Status s = firstError({pointers(specSize, initBufferSize), yuv.bothSizes(srcSize, dstSize),
                             resizeMethod(interpolation), require(lanczos || super, StatusNotSupported)}))
    return s;
  const RoiSize to = even(dstSize);
  BlockSize spec, init;
  // The tables are measured for the even destination, the same one that the init functions store.
  spec.add(4 * (roundUp32(to.width) + roundUp32(to.height)) + 64);
  init.add(64);
  if (lanczos) {
    // The number of lobes is not known yet, so a source side of 8 passes here; LanczosInit asks
    // for 12 unless there are two lobes.
    if (Status s = firstError({require(!antialiasing, StatusNotSupported), atLeast(8, srcSize)})) return s;
    for (int64_t side : {to.width, to.height}) {
      // Six entries for a position are enough for three lobes, and so for two. A side of 100 gives
      // 793, cut to 768. The side has 64 bits because six times a large one would overflow 32.
      spec.add((6 * side + 193) & ~int64_t(31), 4);
      init.add(roundUp32(side), 4);
    }
  } else {
    // Tested on the sizes as given. Rounding down to even keeps their order, so the even sizes do
    // not grow either.
    if (Status s = noneGrows(srcSize, dstSize)) return s;
    const RoiSize from = even(srcSize);
    for (const ResizeAxis& axis : {ResizeAxis(from.width, to.width, 0), ResizeAxis(from.height, to.height, 0)}) {
      const int64_t entries = int64_t(axis.dstFactor) * axis.superSpan();
      spec.add(entries + roundUp32(entries), 4);
    }
  }
  // Both totals go to locals first, so neither output changes if one of them cannot be reported.
  int32_t specBytes, initBytes;
  if (Status s = firstError({spec.report(&specBytes), init.report(&initBytes)})) return s;
  *specSize = specBytes;
  *initBufferSize = initBytes;
  // Lanczos has already refused antialiasing above; supersampling merely warns that it is ignored,
  // with both outputs set.
  return firstError({yuv.cut(srcSize, dstSize), require(lanczos || !antialiasing, StatusWarnAntialiasIgnored)});
}

extern "C" Status ozriResizeYUV420SuperInit(RoiSize srcSize, RoiSize dstSize, void* spec) {
  if (Status s = firstError({pointers(spec), yuv.bothSizes(srcSize, dstSize), noneGrows(srcSize, dstSize)})) return s;
  // A source 7 wide is stored as 6; the status below still looks at the 7, and so warns.
  writeSuperSpec(spec, ResizeSpec::Yuv420, even(srcSize), even(dstSize));
  return yuv.cut(srcSize, dstSize);
}

extern "C" Status ozriResizeYUV420LanczosInit(RoiSize srcSize, RoiSize dstSize, uint32_t numLobes, void* spec,
                                              void* initBuffer) {
  const int n = static_cast<int>(numLobes);
  // The lobes are checked before they go into the specification or decide how many taps are
  // written.
  if (Status s = firstError(
          {pointers(spec, initBuffer), yuv.bothSizes(srcSize, dstSize), lobes(n), atLeast(n == 2 ? 8 : 12, srcSize)}))
    return s;
  ResizeSpecWriter writer(
      spec, ResizeSpec::of(ResizeSpec::Yuv420, DataType32f, InterpolationLanczos, even(srcSize), even(dstSize), n));
  for (ResizeAxis* axis : writer.axes()) writer.taps<float>(*axis, 2 * n, LanczosWeights(n));
  return yuv.cut(srcSize, dstSize);
}

extern "C" Status ozriResizeYUV420GetBufferSize(const void* block, RoiSize dstSize, uint32_t* bufferSize) {
  if (Status s = firstError({pointers(block, bufferSize), notEmpty(dstSize)})) return s;
  const ResizeSpec& spec = ResizeSpec::in(block);
  if (Status s = firstError({yuv.wrote(spec), yuv.holdsCell(dstSize)})) return s;
  const ResizeAxis &x = spec.axisX, &y = spec.axisY;
  // The part of a tile beyond the destination needs no room: a tile of 101 x 50 in a destination
  // of 80 x 80 counts as 80 x 50. With 64 bits the products below do not overflow.
  const int64_t w = std::min(even(dstSize.width), x.dstSize), h = std::min(even(dstSize.height), y.dstSize);
  BlockSize size;
  size.add(roundUp32(w) + roundUp32(h), 4).add(64);
  if (spec.method == InterpolationSuper) {
    // A remainder of 1 adds one period, a longer one two. For w = 11 and a dstFactor of 4 that is
    // 2 + 2 = 4 periods, or 24 columns if srcFactor is 6, but no more than the source has.
    const int64_t periods = w / x.dstFactor + std::min<int64_t>(w % x.dstFactor, 2);
    const int64_t columns = std::min<int64_t>(periods * x.srcFactor, x.srcSize);
    // The product can come near 2^62, and eight times that would overflow 64 bits. Held at
    // INT32_MAX, it is still too large for a 32-bit total once multiplied.
    size.add(y.dstFactor, 4).add(std::min<int64_t>(roundUp32(columns) * y.dstFactor, INT32_MAX), 8);
  } else {
    const int taps = 2 * x.halfLength;
    // With 6 taps and w = 100 this is 791, cut to 768.
    size.add((taps * w + 32 * taps - 1) & ~int64_t(31), 4);
  }
  int32_t bytes;
  if (Status s = size.report(&bytes)) return s;
  *bufferSize = bytes;
  return yuv.cut(spec, dstSize);
}

extern "C" Status ozriResizeYUV420GetBorderSize(const void* block, BorderSize* borderSize) {
  if (Status s = pointers(block, borderSize)) return s;
  const ResizeSpec& spec = ResizeSpec::in(block);
  if (Status s = yuv.wrote(spec)) return s;
  // One axis answers for both, as LanczosInit gives them the same number of taps.
  const int32_t side = spec.axisX.halfLength;
  *borderSize = {side, side, side, side};
  return StatusOk;
}
// The offset has to be even both ways. The answer counts luma: {10, 6} there means {5, 3} in the
// UV plane.
extern "C" Status ozriResizeYUV420GetSrcOffset(const void* spec, Point dstOffset, Point* srcOffset) {
  return yuv.getSrcOffset(spec, dstOffset, srcOffset);
}
extern "C" Status ozriResizeYUV420GetSrcRoi(const void* spec, Point dstRoiOffset, RoiSize dstRoiSize,
                                            Point* srcRoiOffset, RoiSize* srcRoiSize) {
  return yuv.getSrcRoi(spec, dstRoiOffset, dstRoiSize, srcRoiOffset, srcRoiSize);
}

// The unnamed pointer is not read: the border types let through either repeat the edge or read the
// memory around it, and neither needs a value.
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
