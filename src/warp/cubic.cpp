// Affine warps with a cubic filter over sixteen pixels.
#include "warp/cubic.h"

#include "core/fpstate.h"
#include "ozri/warpaffine.h"
#include "warp/call.h"
#include "warp/positions.h"
#include "warp/separablewarp.h"

namespace ozri {
namespace {

struct AffineCubic {
  static constexpr Interpolation interpolation = InterpolationCubicBC;
  template <class T> static constexpr bool warns = true;

  template <class T, int channels>
  static bool warp(const WarpTile& tile, const WarpSpec& spec, const WarpCall<T>& call,
                   const Pixel<T, channels>& colour) {
    const FlushToZeroScope scope;
    if constexpr (sizeof(T) < 8) {
      const Span x = common(tile.x, spec.axisX.covered), y = common(tile.y, spec.axisY.covered);
      if (spec.separable && x.count() > least && y.count() > least) {
        SeparableWarp<T, channels>(tile, spec, call).resize(toRange(x), toRange(y));
        const auto around = [&](Span columns, Span rows) {
          if (!rows.empty()) general(tile.part(columns, rows), spec, call, colour);
        };
        // Fixed: the strips beside the inner part take a column of it each.
        around(tile.x, {tile.y.first, y.first - 1});
        if (x.first > tile.x.first) around({tile.x.first, x.first}, y);
        if (x.last < tile.x.last) around({x.last, tile.x.last}, y);
        around(tile.x, {y.last + 1, tile.y.last});
        return true;
      }
    }
    return general(tile, spec, call, colour);
  }

 private:
  // Fixed: tiles of no more rows or columns than this go pixel by pixel.
  static constexpr int least = 32;

  template <class T, int channels>
  [[gnu::noinline]] static bool general(const WarpTile& tile, const WarpSpec& spec, const WarpCall<T>& call,
                                        const Pixel<T, channels>& colour) {
    const CubicSamplers<T, channels> samplers(pixels<channels>(call.src, call.srcStep),
                                              cubicLimits(spec.srcSize, spec.border), {spec.cubicB, spec.cubicC},
                                              colour);
    return warpTile<AffineMap<sizeof(T) == 8>>(tile, spec, call.block, samplers.all());
  }
};

template <int channels, class T> Status cubic(const WarpCall<T>& call, uint32_t identifier) {
  return warpAffine<AffineCubic, channels>(call, identifier);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

OZRI_AFFINE_WARP(ozriWarpAffineCubic_8u_C1, uint8_t, cubic<1>)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_8u_C3, uint8_t, cubic<3>)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_8u_C4, uint8_t, cubic<4>)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_16u_C1, uint16_t, cubic<1>)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_16u_C3, uint16_t, cubic<3>)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_16u_C4, uint16_t, cubic<4>)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_16s_C1, int16_t, cubic<1>)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_16s_C3, int16_t, cubic<3>)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_16s_C4, int16_t, cubic<4>)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_32f_C1, float, cubic<1>)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_32f_C3, float, cubic<3>)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_32f_C4, float, cubic<4>)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_64f_C1, double, cubic<1>)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_64f_C3, double, cubic<3>)
OZRI_AFFINE_WARP(ozriWarpAffineCubic_64f_C4, double, cubic<4>)
