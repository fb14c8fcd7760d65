// Affine warps that take the nearest pixel.
#include "warp/nearest.h"

#include "ozri/warpaffine.h"
#include "warp/call.h"
#include "warp/positions.h"

namespace ozri {
namespace {

struct AffineNearest {
  static constexpr Interpolation interpolation = InterpolationNearest;
  template <class T> static constexpr bool warns = false;

  template <class T, int channels>
  static bool warp(const WarpTile& tile, const WarpSpec& spec, const WarpCall<T>& call, const Pixel<T, channels>&) {
    return warpNearest<AffineMap<false>>(tile, spec, call.block, pixels<channels>(call.src, call.srcStep), half);
  }
};

template <int channels, class T> Status nearest(const WarpCall<T>& call, uint32_t identifier) {
  return warpAffine<AffineNearest, channels>(call, identifier);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

OZRI_AFFINE_WARP(ozriWarpAffineNearest_8u_C1, uint8_t, nearest<1>)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_8u_C3, uint8_t, nearest<3>)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_8u_C4, uint8_t, nearest<4>)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_16u_C1, uint16_t, nearest<1>)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_16u_C3, uint16_t, nearest<3>)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_16u_C4, uint16_t, nearest<4>)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_16s_C1, int16_t, nearest<1>)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_16s_C3, int16_t, nearest<3>)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_16s_C4, int16_t, nearest<4>)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_32f_C1, float, nearest<1>)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_32f_C3, float, nearest<3>)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_32f_C4, float, nearest<4>)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_64f_C1, double, nearest<1>)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_64f_C3, double, nearest<3>)
OZRI_AFFINE_WARP(ozriWarpAffineNearest_64f_C4, double, nearest<4>)
