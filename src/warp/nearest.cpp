// Affine and perspective warps that take the nearest pixel.
#include "warp/nearest.h"

#include "ozri/warpaffine.h"
#include "ozri/warpperspective.h"
#include "warp/call.h"
#include "warp/positions.h"

namespace ozri {
namespace {

// Fills a tile with whole source pixels copied as plain bytes, and exports that for affine and
// perspective maps. The exported functions take their method from the table nearest, which holds
// one fill for each kind of map. A fill has blocks turn mapped positions into byte offsets and
// pixels copy from those offsets, while warpTile drives both. The runs that pixels reads refer
// back to blocks, so blocks must outlive the warp.
template <class Map, int bytes>
bool fill(const WarpTile& tile, const WarpSpec& spec, const WarpCall& call, const void*) {
  // What takes a half to the next pixel before the fraction is cut off. Fixed: in perspective warps, the number below a
  // half stays below.
  const double upwards = std::is_same_v<Map, PerspectiveMap> ? 0x1.FFFFFFFFFFFFFp-2 : 0.5;
  // With the lower value 0.49999999999999994 gives a sum just below 1 and takes pixel 0, where
  // adding 0.5 would round up to 1. Exactly 2.5 still goes to pixel 3. Replicated borders also
  // have positions limited before they become integers.
  wide::NearestBlocks blocks(call.source<char, bytes>(), spec.srcSize, upwards, baseOf(spec.border) == BorderReplicate);
  const NearestPixels<bytes> pixels;
  return warpTile<Map>(tile, spec, call.block, WarpSamplers<Sampler<wide::NearestBlocks::Run>>{pixels, pixels, pixels},
                       blocks);
}

// Fills depend on a pixel's size alone: three channels of uint16_t and of int16_t both use the one
// for 6 bytes.
template <class T, int channels>
constexpr WarpMethod nearest = {InterpolationNearest, pixelKind<T, channels>, false,
                                fill<AffineMap<false>, channels * sizeof(T)>,
                                fill<PerspectiveMap, channels * sizeof(T)>};

}  // namespace
}  // namespace ozri

using namespace ozri;

// Doubles are listed for affine maps only, as the initialisation of perspective warps refuses
// them.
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
