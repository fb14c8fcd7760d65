// Affine and perspective warps with a cubic filter over sixteen pixels.
#include "warp/cubic.h"

#include "core/fpstate.h"
#include "ozri/warpaffine.h"
#include "ozri/warpperspective.h"
#include "warp/call.h"
#include "warp/positions.h"
#include "warp/separablewarp.h"

namespace ozri {
namespace {

// Pixel by pixel.
template <class Map, class T, int channels>
[[gnu::noinline]] bool general(const WarpTile& tile, const WarpSpec& spec, const WarpCall& call, const void* border) {
  // The taps of a cell run from one pixel before it to two after it. A source 100 pixels wide with
  // no side in memory has limits 0 to 99, so the inner sampler keeps to cells 1 to 97. The border
  // pixel is dereferenced whatever the border type, so the pointer must not be null.
  const CubicSamplers<T, channels> samplers(call.source<T, channels>(), cubicLimits(spec.srcSize, spec.border),
                                            {spec.cubicB, spec.cubicC},
                                            *static_cast<const Pixel<T, channels>*>(border));
  return warpTile<Map>(tile, spec, call.block, samplers.all());
}

// Where the map is separable, the covered part of the tile is resized first, and up to four strips
// around it then go through fill. The result is true whatever the strips report, since the inner
// part has been written by then.
template <class T, int channels>
bool affine(const WarpTile& tile, const WarpSpec& spec, const WarpCall& call, const void* border) {
  const FlushToZeroScope scope;
  constexpr FillTile fill = general<AffineMap<sizeof(T) == 8>, T, channels>;
  constexpr int least = 32;  // Fixed: tiles of no more rows or columns than this go pixel by pixel
  if constexpr (sizeof(T) < 8) {
    // The counts compared below are those of the covered part within this tile: with 100 columns
    // of which 32 are covered, the whole tile still goes pixel by pixel.
    const Span x = common(tile.x, spec.axisX.covered), y = common(tile.y, spec.axisY.covered);
    if (spec.separable && x.count() > least && y.count() > least) {
      SeparableWarp<T, channels>(tile, spec, call).resize(toRange(x), toRange(y));
      const auto around = [&](Span columns, Span rows) {
        if (!rows.empty()) fill(tile.part(columns, rows), spec, call, border);
      };
      // Fixed: the strips beside the inner part take a column of it each.
      around(tile.x, {tile.y.first, y.first - 1});
      // With tile columns 0 to 99 and covered ones 10 to 89, the side strips are 0 to 10 and 89 to
      // 99. They write columns 10 and 89 a second time, so they must come after the resize.
      if (x.first > tile.x.first) around({tile.x.first, x.first}, y);
      if (x.last < tile.x.last) around({x.last, tile.x.last}, y);
      around(tile.x, {y.last + 1, tile.y.last});
      return true;
    }
  }
  return fill(tile, spec, call, border);
}

// The warp must stay the left operand: on the right it would be skipped for every border that is
// not wholly in memory. Only with all sides in memory can a tile that wrote nothing give false.
template <class T, int channels>
bool perspective(const WarpTile& tile, const WarpSpec& spec, const WarpCall& call, const void* border) {
  const FlushToZeroScope scope;
  // Fixed: transparent borders don't warn.
  return general<PerspectiveMap, T, channels>(tile, spec, call, border) || !allInMemory(spec.border);
}

// 64f images have no perspective function, and accordingly no perspective line below.
template <class T, int channels>
constexpr WarpMethod cubic = {InterpolationCubicBC, pixelKind<T, channels>, true, affine<T, channels>,
                              sizeof(T) < 8 ? perspective<T, channels> : nullptr};

}  // namespace
}  // namespace ozri

using namespace ozri;

// The channel count does not show in the signature, so a stem ending in C3 with a 1 after it would
// still compile.
OZRI_AFFINE_WARP(ozriWarpAffineCubic_8u_C1, uint8_t, 1, cubic)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_8u_C3, uint8_t, 3, cubic)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_8u_C4, uint8_t, 4, cubic)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_16u_C1, uint16_t, 1, cubic)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_16u_C3, uint16_t, 3, cubic)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_16u_C4, uint16_t, 4, cubic)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_16s_C1, int16_t, 1, cubic)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_16s_C3, int16_t, 3, cubic)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_16s_C4, int16_t, 4, cubic)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_32f_C1, float, 1, cubic)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_32f_C3, float, 3, cubic)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_32f_C4, float, 4, cubic)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_64f_C1, double, 1, cubic)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_64f_C3, double, 3, cubic)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_64f_C4, double, 4, cubic)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_8u_C1, uint8_t, 1, cubic)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_8u_C3, uint8_t, 3, cubic)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_8u_C4, uint8_t, 4, cubic)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_16u_C1, uint16_t, 1, cubic)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_16u_C3, uint16_t, 3, cubic)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_16u_C4, uint16_t, 4, cubic)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_16s_C1, int16_t, 1, cubic)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_16s_C3, int16_t, 3, cubic)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_16s_C4, int16_t, 4, cubic)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_32f_C1, float, 1, cubic)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_32f_C3, float, 3, cubic)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_32f_C4, float, 4, cubic)
