// Affine and perspective warps that take the nearest pixel.
#include "warp/nearest.h"

#include "ozri/warpaffine.h"
#include "ozri/warpperspective.h"
#include "warp/call.h"
#include "warp/positions.h"

namespace ozri {
namespace {

template <class Map, int bytes>
bool fill(const WarpTile& tile, const WarpSpec& spec, const WarpCall& call, const void*) {
  constexpr bool perspective = std::is_same_v<Map, PerspectiveMap>;
  return warpNearest<Map>(tile, spec, call.block, call.source<char, bytes>(), perspective ? nearlyHalfPixel : half);
}

template <class T, int channels>
constexpr WarpMethod nearest = {InterpolationNearest, pixelKind<T, channels>, false,
                                fill<AffineMap<false>, channels * sizeof(T)>,
                                fill<PerspectiveMap, channels * sizeof(T)>};

}  // namespace
}  // namespace ozri

using namespace ozri;

OZRI_AFFINE_WARP(ozriWarpAffineNearest_8u_C1, uint8_t, 1, nearest)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_8u_C3, uint8_t, 3, nearest)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_8u_C4, uint8_t, 4, nearest)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_16u_C1, uint16_t, 1, nearest)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_16u_C3, uint16_t, 3, nearest)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_16u_C4, uint16_t, 4, nearest)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_16s_C1, int16_t, 1, nearest)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_16s_C3, int16_t, 3, nearest)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_16s_C4, int16_t, 4, nearest)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_32f_C1, float, 1, nearest)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_32f_C3, float, 3, nearest)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_32f_C4, float, 4, nearest)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_64f_C1, double, 1, nearest)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_64f_C3, double, 3, nearest)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_64f_C4, double, 4, nearest)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_8u_C1, uint8_t, 1, nearest)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_8u_C3, uint8_t, 3, nearest)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_8u_C4, uint8_t, 4, nearest)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_16u_C1, uint16_t, 1, nearest)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_16u_C3, uint16_t, 3, nearest)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_16u_C4, uint16_t, 4, nearest)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_16s_C1, int16_t, 1, nearest)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_16s_C3, int16_t, 3, nearest)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_16s_C4, int16_t, 4, nearest)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_32f_C1, float, 1, nearest)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_32f_C3, float, 3, nearest)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_32f_C4, float, 4, nearest)
