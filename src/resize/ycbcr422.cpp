// Images in YCbCr422 in one call: a region of the source becomes the whole destination. What a specification would hold
// is made in the work buffer each time.
#include <algorithm>
#include <cmath>

#include "core/checks.h"
#include "core/record.h"
#include "ozri/resizeyuv422.h"
#include "resize/pairs.h"
#include "resize/taptables.h"
#include "resize/weights.h"

namespace ozri {
namespace {

// resize() relies on this check: its last branch takes anything that isn't named before it for
// Lanczos.
bool isKnown(Interpolation method) {
  return method == InterpolationNearest || method == InterpolationLinear || method == InterpolationCubic ||
         method == InterpolationCubicBC || method == InterpolationLanczos;
}
Status largeEnough(int32_t width, int32_t height) { return require(width >= 2 && height >= 1, StatusSizeError); }

// Reports how much work buffer a call needs. It has to cover what nearest() and filtered() place
// there, so a table added to either must be counted here too.
Status getBufferSize(Rect srcRoi, RoiSize dst, Interpolation method, int32_t* bufferSize) {
  if (Status s = firstError({largeEnough(srcRoi.width, srcRoi.height), largeEnough(dst.width, dst.height),
                             require(isKnown(method), StatusInterpolationError), pointers(bufferSize)}))
    return s;
  const auto up = [](int64_t n, int64_t to) { return (n + to - 1) / to * to; };
  // An odd last column is left out, as only whole pairs are written.
  const int64_t width = dst.width & ~1, height = dst.height;
  // Entries of 4 bytes for columns, pairs and rows, each rounded up to 16. A destination of 20 by
  // 10 has 32 + 16 + 16 entries, or 256 bytes; the filters count that twice.
  const int64_t tables = 4 * (up(width, 16) + up(width / 2, 16) + up(height, 16)), rows = up(8 * width + 125, 128);
  BlockSize size;
  size.add(tables, method == InterpolationNearest ? 1 : 2).add(64);
  if (method == InterpolationLinear)
    size.add(rows).add(up(width, 32), 8);
  else if (method == InterpolationLanczos)
    size.add(2 * up(6 * width + 160, 32) + 3 * up(3 * width + 64, 32) + up(6 * height + 160, 32), 4);
  else if (method != InterpolationNearest)
    size.add(2 * up(16 * width + 381, 128) + 3 * rows + up(16 * height + 381, 128));
  if (Status s = size.report(bufferSize)) return s;
  // The lowest bit of the combined value is set if any of the three is odd. The size has been
  // stored by then, so the warning doesn't make it unusable.
  return (srcRoi.x | srcRoi.width | dst.width) % 2 ? StatusWarnOddSize : StatusOk;
}

struct Call {
  Image<const uint8_t> src;
  RoiSize srcSize;
  Rect roi;  // clipped on the right and at the bottom
  Image<uint8_t> dst;
  RoiSize dstSize;
  Interpolation method;
  void* buffer;
};

// Fixed: pixels are counted from the region's first, but pairs from the one that holds it.
void nearest(const Call& call) {
  const int pairs = call.dstSize.width / 2;
  RecordTables tables(atBoundary16(call.buffer), 0, 4);
  int32_t *pixel = tables.add<int32_t>(2 * pairs), *pair = tables.add<int32_t>(pairs);
  // Maps the centre of position i into the source. The small subtraction sends ties to the lower
  // pixel: from 4 to 2, position 0 gives just under 1 and takes pixel 0, position 1 just under 3
  // and takes pixel 2. The limits are those of the image, not of the region, and the sum is made
  // in 64 bits before it is clamped.
  const auto place = [](int i, int32_t from, int32_t to, int32_t begin, int32_t end) {
    const double at = (i + 0.5) * (static_cast<double>(from) / to) - 1e-10;
    return static_cast<int32_t>(std::clamp<int64_t>(begin + static_cast<int64_t>(std::floor(at)), 0, end));
  };
  const auto column = [&](int i, int32_t begin, int32_t end) {
    return place(i, call.roi.width, call.dstSize.width, begin, end);
  };
  for (int i = 0; i < 2 * pairs; ++i) pixel[i] = column(i, call.roi.x, call.srcSize.width - 1);
  // Pairs use the same ratio as pixels, since both counts are halved. The shift rounds down for a
  // region that begins left of the image as well: -3 gives -2.
  for (int i = 0; i < pairs; ++i) pair[i] = column(i, call.roi.x >> 1, call.srcSize.width / 2 - 1);
  for (int y = 0; y < call.dstSize.height; ++y) {
    // Rows need no table, as each is looked up once.
    const int row = place(y, call.roi.height, call.dstSize.height, call.roi.y, call.srcSize.height - 1);
    nearestPairs(call.src.row(row), call.srcSize.width, pixel, pair, {0, pairs}, call.dst.row(y));
  }
}

// The taps of n positions that take `length` pixels from `begin` on, counted from there. Pixels from 0 to `last` exist.
template <class Weigh>
Taps<float> tapsAlong(RecordTables& tables, int n, int32_t begin, int32_t length, int32_t last, int taps, Weigh weigh) {
  // Pixel centres are aligned: from 8 to 4 with begin 0, position 0 lies at -0.5 + 0.5 * 2 = 0.5,
  // midway between pixels 0 and 1. Taps are limited by the image, so they may reach beyond the
  // region.
  const double scale = static_cast<double>(length) / n;
  return makeTaps<float>(
      tables, n, begin, last, taps, [=](int i) { return (begin - 0.5) + (i + 0.5) * scale; }, weigh);
}

// Fixed: luma beside the inner pairs, blended in one go. What rows that were filtered before give differs in the last
// bit, and so in halves.
void blendOuterLuma(const Tile<uint8_t>& tile, Range inner, Range middle, const Taps<float>& columns,
                    const Taps<float>& rows) {
  // Blends one luma byte from four neighbours. Pixels take two bytes with luma in the first, hence
  // the doubled offsets; chroma isn't touched.
  const auto blend = [&](int i, int y) {
    const auto row = [&](int r) { return tile.src.row(rows.clamp(r)); };
    const uint8_t *upper = row(rows.first(y)), *lower = row(rows.last(y));
    const ptrdiff_t left = 2 * ptrdiff_t(columns.clamp(columns.first(i))),
                    right = 2 * ptrdiff_t(columns.clamp(columns.last(i)));
    const float a = upper[left], b = upper[right], c = lower[left], d = lower[right];
    const float across = columns.weightsOf(i)[1], down = rows.weightsOf(y)[1], above = a + (b - a) * across;
    // Halves go up: 10 above and 20 below with a weight of 0.25 make 12.5, which is stored as 13.
    const float value = above + ((c - above) + (d - c) * across) * down;
    tile.dst.row(y)[2 * ptrdiff_t(i)] = static_cast<uint8_t>(std::clamp(value + 0.5000001, 0., 255.));
  };
  // Ranges count pairs while i counts pixels, so their limits are doubled.
  for (int y = middle.begin; y < middle.end; ++y) {
    for (int i = 2 * tile.x.begin; i < 2 * inner.begin; ++i) blend(i, y);
    for (int i = 2 * inner.end; i < 2 * tile.x.end; ++i) blend(i, y);
  }
}

// Runs any filter that weighs taps. It builds both tables in the work buffer, gives the rest of
// the buffer to the tile and has the rows resized in pairs.
template <class Weigh> void filtered(const Call& call, Weigh weigh) {
  const int taps = weigh.taps(), width = call.dstSize.width & ~1;
  // Clearing the lowest bit moves the start to the first pixel of its pair, also for negative
  // values: -3 becomes -4.
  const int32_t x = call.roi.x & ~1, y = call.roi.y;
  // Fixed: of an odd width only Lanczos reads the last pixel.
  const int32_t lastColumn = (taps == 6 ? call.srcSize.width : call.srcSize.width & ~1) - 1;
  char* const buffer = atBoundary16(call.buffer);
  RecordTables tables(buffer, 0, 4);
  Taps<float> columns = tapsAlong(tables, width, x, call.roi.width & ~1, lastColumn, taps, weigh);
  const Taps<float> rows =
      tapsAlong(tables, call.dstSize.height, y, call.roi.height, call.srcSize.height - 1, taps, weigh);
  if (taps == 2) {
    // Must be added before the tile is made, whose own buffer begins where the tables end. The
    // shuffles are used only if writePairShuffles accepts the indices.
    uint8_t* shuffles = tables.add<uint8_t>(4 * int64_t(width));
    if (writePairShuffles(columns.index, width / 2, shuffles)) columns.shuffles = shuffles;
  }
  // Indices count from the region's first pixel, so the source pointer is moved there. With a
  // negative x or y it points outside the image, and the limits in the taps bring the reads back
  // inside.
  const Image<const uint8_t> region(call.src.row(y) + 2 * static_cast<ptrdiff_t>(x), call.src.step);
  // x counts pairs, each treated as one pixel of four bytes.
  const Tile<uint8_t> tile{region, call.dst, {0, width / 2}, {0, call.dstSize.height}, 4, buffer + tables.bytes()};
  const Range inner = pairsInside(columns, tile.x), middle = rows.inside(tile.y);
  resizeAround(tile, inner, middle, columns, rows, pairRows(taps), pairEdgeRows(taps, true));
  // Has to come last, as it replaces luma that resizeAround has already written.
  if (taps == 2) blendOuterLuma(tile, inner, middle, columns, rows);
}

// Takes the call by value because it clips the region in its own copy.
Status resize(Call call) {
  const RoiSize src = call.srcSize, dst = call.dstSize;
  Rect& roi = call.roi;
  if (Status s = firstError({pointers(call.src.first, call.dst.first, call.buffer),
                             require(src.width >= 2 && roi.width >= 2 && dst.width >= 2, StatusSizeError),
                             require(src.height >= 1 && roi.height >= 1 && dst.height >= 1, StatusSizeError),
                             require(isKnown(call.method), StatusInterpolationError)}))
    return s;
  // The sums are made in 64 bits, as a position plus a size may exceed 32.
  if (roi.x >= src.width || roi.y >= src.height || int64_t(roi.x) + roi.width <= 0 || int64_t(roi.y) + roi.height <= 0)
    return StatusWarnNoIntersection;
  // Clipping changes the scale, as the remaining region fills the whole destination: in a source
  // 100 wide, a region at 90 with a width of 20 shrinks to 10. Parts to the left or above stay in,
  // and repeat the edge pixels.
  roi.width = static_cast<int32_t>(std::min<int64_t>(roi.width, int64_t(src.width) - roi.x));
  roi.height = static_cast<int32_t>(std::min<int64_t>(roi.height, int64_t(src.height) - roi.y));
  if (call.method == InterpolationNearest)
    nearest(call);
  else if (call.method == InterpolationLinear)
    filtered(call, LinearWeight());
  else if (call.method == InterpolationCubic)
    filtered(call, LagrangeWeights());
  else if (call.method == InterpolationCubicBC)
    filtered(call, CubicWeights(0, 0.5f));
  else
    filtered(call, LanczosWeights(3));
  // Tested after clipping, so a region that was even at first can still give the warning.
  return (roi.x | src.width | roi.width | dst.width) % 2 ? StatusWarnOddSize : StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

extern "C" Status ozriResizeYCbCr422GetBufSize(Rect srcRoi, RoiSize dstRoiSize, Interpolation interpolation,
                                               int32_t* bufferSize) {
  return getBufferSize(srcRoi, dstRoiSize, interpolation, bufferSize);
}
extern "C" Status ozriResizeYCbCr422_8u_C2R(const uint8_t* src, RoiSize srcSize, int32_t srcStep, Rect srcRoi,
                                            uint8_t* dst, int32_t dstStep, RoiSize dstRoiSize,
                                            Interpolation interpolation, void* buffer) {
  // The braces fill Call in the order of its fields, which must therefore change together with
  // this line.
  return resize({{src, srcStep}, srcSize, srcRoi, {dst, dstStep}, dstRoiSize, interpolation, buffer});
}
