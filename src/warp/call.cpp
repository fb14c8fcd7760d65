#include "warp/call.h"

#include <cmath>
#include <limits>

#include "core/fpstate.h"
#include "warp/smooth.h"

namespace ozri {
namespace {

// ---- Rectangles of one colour, and shifts by whole pixels: both only move bytes

// n copies of a pixel of any size.
void repeat(const void* pixel, size_t bytes, void* dst, int64_t n) {
  if (n <= 0) return;
  char* to = static_cast<char*>(dst);
  std::memmove(to, pixel, bytes);
  const size_t all = bytes * static_cast<size_t>(n);
  for (size_t done = bytes; done < all; done += std::min(done, all - done))
    std::memcpy(to + done, to, std::min(done, all - done));
}

void fillTile(const WarpTile& tile, const void* colour) {
  repeat(colour, tile.pixel, tile.dst.first, tile.x.count());
  for (int y = 1; y < tile.y.count(); ++y)
    std::memcpy(tile.dst.row(y), tile.dst.first, static_cast<size_t>(tile.x.count()) * tile.pixel);
}

// False where the tile shows nothing of the source, and the border leaves it as it is. Fixed: with any side in memory,
// replicated and constant borders leave what the source doesn't cover.
bool shiftTile(const WarpTile& tile, const WarpSpec& spec, Image<const char> src, const void* colour) {
  const Point shift = spec.shift;
  const ptrdiff_t pixel = tile.pixel;
  const Span columns = common({shift.x, shift.x + spec.srcSize.width - 1}, tile.x);
  const Span rows = common({shift.y, shift.y + spec.srcSize.height - 1}, tile.y);
  const bool covers = !columns.empty() && !rows.empty(), repeats = spec.border == BorderReplicate;
  if (!repeats && spec.border != BorderConstant) {
    for (int y = rows.first; covers && y <= rows.last; ++y)
      std::memcpy(tile.at(columns.first, y), src.row(y - shift.y) + (columns.first - shift.x) * pixel,
                  static_cast<size_t>(columns.count()) * pixel);
    return covers;
  }

  for (int y = tile.y.first; y <= tile.y.last; ++y) {
    const char* row = src.row(std::clamp(y - shift.y, 0, spec.srcSize.height - 1));
    const bool shown = repeats || (y >= rows.first && y <= rows.last);
    // The columns before the source, those that show it, and those behind it.
    const int begin = std::clamp(shift.x, tile.x.first, tile.x.last + 1);
    const int end = std::clamp(shift.x + spec.srcSize.width, begin, tile.x.last + 1);
    const void* left = repeats ? row : colour;
    const void* right = repeats ? row + (spec.srcSize.width - 1) * pixel : colour;
    if (!shown) {
      repeat(colour, pixel, tile.at(tile.x.first, y), tile.x.count());
      continue;
    }
    repeat(left, pixel, tile.at(tile.x.first, y), begin - tile.x.first);
    std::memcpy(tile.at(begin, y), row + (begin - shift.x) * pixel, static_cast<size_t>(end - begin) * pixel);
    repeat(right, pixel, tile.at(end, y), tile.x.last + 1 - end);
  }
  return true;
}

// ---- Calls

Status servesCall(const WarpSpec& spec, WarpKind kind, const WarpMethod& method) {
  return require(spec.interpolation == method.interpolation && spec.kind == kind && spec.dataType == method.kind.type &&
                     spec.channels == method.kind.channels,
                 StatusSpecMismatch);
}
Status wholeSteps(const WarpCall& call, int element) {
  return require(call.srcStep % element == 0 && call.dstStep % element == 0, StatusStepError);
}
Status offsetInside(const WarpSpec& spec, Point at) {
  return require(at.x >= 0 && at.y >= 0 && at.x < spec.dstSize.width && at.y < spec.dstSize.height,
                 StatusOffsetOutOfRange);
}

// The part of the call's tile that lies in the destination.
WarpTile tileOf(const WarpCall& call, const WarpSpec& spec, int pixel) {
  const Point at = call.dstOffset;
  return {{static_cast<char*>(call.dst), call.dstStep},
          pixel,
          {at.x, at.x + std::min(call.dstSize.width, spec.dstSize.width - at.x) - 1},
          {at.y, at.y + std::min(call.dstSize.height, spec.dstSize.height - at.y) - 1}};
}
bool isCut(const WarpCall& call, const WarpSpec& spec) {
  return call.dstSize.width > spec.dstSize.width - call.dstOffset.x ||
         call.dstSize.height > spec.dstSize.height - call.dstOffset.y;
}

// A pixel of the border's colour. Integers round by the caller's mode, and take the nearer end of their range; NaN the
// lower one.
struct Colour {
  unsigned char bytes[4 * sizeof(double)] = {};

  Colour(const WarpSpec& spec, PixelKind kind) {
    withElement(kind.type, [&](auto element) {
      using T = decltype(element);
      for (int c = 0; c < kind.channels; ++c) {
        double value = spec.borderValue[c];
        if constexpr (std::is_floating_point_v<T>) {
          element = static_cast<T>(value);
        } else {
          using Limits = std::numeric_limits<T>;
          value = value > Limits::min() ? std::fmin(value, Limits::max()) : Limits::min();
          element = static_cast<T>(_mm_cvtsd_si32(_mm_set_sd(value)));
        }
        storeOne<T>(element, bytes + c * sizeof(T));
      }
    });
  }
};

void smoothEdges(const WarpTile& tile, const WarpSpec& spec, const WarpMethod& method, const void* record) {
  if (!spec.smoothEdge) return;
  const Columns shown(record, spec.outer.offset ? spec.outer : spec.inner);
  smoothEdges(tile, method.kind, spec.edge, &shown);
}

}  // namespace

Status warpAffine(const WarpCall& call, const WarpMethod& method, uint32_t identifier) {
  // Fixed: the identifier is looked at before all else.
  if (call.block && loadOne<uint32_t>(call.block) != identifier) return StatusSpecMismatch;
  if (Status s = pointers(call.src, call.dst, call.block, call.buffer)) return s;
  const auto [width, height] = call.dstSize;
  if ((width == 0 && height >= 0) || (width > 0 && height == 0)) return StatusWarnNoOperation;
  const WarpSpec spec = loadOne<WarpSpec>(call.block);
  if (Status s = firstError({servesCall(spec, WarpKind::Affine, method), sides(call.dstSize),
                             wholeSteps(call, method.kind.element()), offsetInside(spec, call.dstOffset),
                             spec.initStatus, warpBorder(spec.border)}))
    return s;

  const QuietScope scope;  // lanes behind a row's last pixel may hold anything
  const WarpTile tile = tileOf(call, spec, method.kind.size());
  const Colour colour(spec, method.kind);
  bool shown;
  if (spec.shifts) {
    shown = shiftTile(tile, spec, {static_cast<const char*>(call.src), call.srcStep}, &colour);
  } else {
    if (baseOf(spec.border) == BorderConstant) fillTile(tile, &colour);
    shown = method.affine(tile, spec, call, &colour);
    smoothEdges(tile, spec, method, call.block);
  }
  if (!shown && method.warns) return StatusWarnTileOutsideSource;
  return isCut(call, spec) ? StatusWarnSizeAdjusted : StatusOk;
}

Status warpPerspective(const WarpCall& call, const WarpMethod& method) {
  if (Status s = pointers(call.src, call.dst, call.block, call.buffer)) return s;
  const auto [width, height] = call.dstSize;
  if (width < 0 || height < 0) return StatusSizeError;
  if (width == 0 || height == 0) return StatusWarnNoOperation;
  const WarpSpec spec = loadOne<WarpSpec>(call.block);
  const WarpKind kind = spec.kind == WarpKind::Affine ? WarpKind::Affine : WarpKind::Perspective;
  if (Status s = firstError({servesCall(spec, kind, method), wholeSteps(call, method.kind.element()),
                             offsetInside(spec, call.dstOffset), spec.initStatus}))
    return s;
  if (kind == WarpKind::Affine) return warpAffine(call, method, WarpSpec::Plain);
  if (Status s = warpBorder(spec.border)) return s;

  const QuietScope scope;  // lanes behind a row's last pixel may hold anything, and lie on the horizon
  const WarpTile tile = tileOf(call, spec, method.kind.size());
  const Colour colour(spec, method.kind);
  if (baseOf(spec.border) == BorderConstant && !spec.keepsOutside) fillTile(tile, &colour);
  // The caller points at the first pixel of the source's region.
  WarpCall whole = call;
  whole.src = Image(static_cast<const char*>(call.src), call.srcStep).row(-static_cast<ptrdiff_t>(spec.srcRoi.y)) -
              static_cast<ptrdiff_t>(spec.srcRoi.x) * method.kind.size();
  const bool shown = method.perspective(tile, spec, whole, &colour);
  smoothEdges(tile, spec, method, call.block);
  if (!shown) return StatusWarnTileOutsideSource;
  return isCut(call, spec) ? StatusWarnSizeAdjusted : StatusOk;
}

}  // namespace ozri
