// The sizes of work buffers, for all warps that have a specification.
#include "core/sizes.h"

#include "core/record.h"
#include "ozri/warp.h"
#include "warp/spec.h"

namespace ozri {
namespace {

// The two refused identifiers belong to the other family of functions. Any other one passes here,
// and the record's kind then decides what is counted.
Status reportSize(const void* block, RoiSize tile, int32_t* size, WarpSpec::Identifier refused,
                  WarpSpec::Identifier alsoRefused) {
  if (Status s = pointers(size, block)) return s;
  const WarpSpec spec = loadOne<WarpSpec>(block);
  if (Status s = firstError({require(spec.identifier != refused && spec.identifier != alsoRefused, StatusSpecMismatch),
                             require(tile.width >= 0 && tile.height >= 0, StatusSizeError)}))
    return s;
  // An empty tile is no error: its size is 0, and the warning comes before the kind of warp is
  // looked at.
  if (tile.width == 0 || tile.height == 0) {
    *size = 0;
    return StatusWarnNoOperation;
  }

  BlockSize bytes;
  if (spec.kind == WarpKind::Perspective) {
    // Height plays no part, and columns beyond the destination add nothing: a tile 500 wide over a
    // destination 300 wide counts 8 * 300 = 2400 bytes.
    bytes.add(roundUp32(8 * static_cast<int64_t>(std::min(tile.width, spec.dstSize.width))), 16).add(128);
  } else if (spec.kind != WarpKind::Affine) {
    return StatusSpecMismatch;
  } else if (!spec.separable) {
    bytes.add(128);
  } else {
    const int64_t rows = spec.interpolation == InterpolationCubicBC ? 4 : 2;
    bytes.add(128 + roundUp32(4 * static_cast<int64_t>(tile.height)) + roundUp32(4 * static_cast<int64_t>(tile.width)));
    // The tile's sides count uncapped here. With 10 columns and 3 channels a row takes 4 * 10 * 3
    // = 120 bytes before rounding.
    bytes.add(rows, roundUp32(4 * static_cast<int64_t>(tile.width) * spec.channels));
  }
  if (Status s = bytes.report(size)) return s;
  const bool larger = tile.width > spec.dstSize.width || tile.height > spec.dstSize.height;
  return larger ? StatusWarnSizeAdjusted : StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

extern "C" Status ozriWarpGetBufferSize(const void* spec, RoiSize dstSize, int32_t* bufferSize) {
  return reportSize(spec, dstSize, bufferSize, WarpSpec::Large, WarpSpec::LargePerspectiveQuad);
}
extern "C" Status ozriWarpGetBufferSize_L(const void* spec, RoiSize dstSize, int32_t* bufferSize) {
  return reportSize(spec, dstSize, bufferSize, WarpSpec::Plain, WarpSpec::PerspectiveQuad);
}

// Corner plus side is 0x3FFFFFFF, so the sum still fits 32 bits.
extern "C" Rect ozriWarpGetRectInfinite(void) { return {-0x40000000, -0x40000000, 0x7FFFFFFF, 0x7FFFFFFF}; }
