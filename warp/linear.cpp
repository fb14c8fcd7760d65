// Affine warps that blend the four pixels around a position.
#include "ozri/warpaffine.h"
#include "warp/bilinear.h"
#include "warp/call.h"
#include "warp/positions.h"

namespace ozri {
namespace {

// Fixed: the orders of the blend, which show in last bits.
template <class T, int channels>
constexpr bool inLanes = (channels > 1 && (sizeof(T) == 1 || std::is_same_v<T, int16_t>)) ||
                         (channels == 4 && sizeof(T) < 8);
// One channel blends with PixelFirst, three or four with PixelLast, whatever the channel type. The
// inner sampler and the repeated edge share this choice, so both blend in the same order.
template <int channels> using Order = std::conditional_t<channels == 1, PixelFirst, PixelLast>;
// Here the type counts too: uint16_t takes PixelFirst with three channels but RowFirst with four,
// int16_t takes RowFirst with both, and double stays with PixelFirst throughout.
template <class T, int channels> using ConstantOrder = std::conditional_t<inLanes<T, channels>, RowFirst, PixelFirst>;

// The order of these members matters, as warp() fills them by position.
template <class T, int channels> struct Samplers {
  Bilinear<T, channels, Order<channels>> inner;
  BilinearEdge<T, channels, Order<channels>, RepeatedEdge<T, channels>> repeatedEdge;
  BilinearEdge<T, channels, ConstantOrder<T, channels>, ConstantEdge<T, channels>> constantEdge;
};

// Holds no state: warpAffine takes it as a template argument and gets everything through its
// static members.
struct AffineLinear {
  static constexpr Interpolation interpolation = InterpolationLinear;
  // Fixed: not for all types.
  template <class T> static constexpr bool warns = sizeof(T) == 2 || sizeof(T) == 4;

  template <class T, int channels>
  static bool warp(const WarpTile<T, channels>& tile, const WarpSpec& spec, const WarpCall<T>& call,
                   const Pixel<T, channels>& colour) {
    const SourceImage<T, channels> src = pixels<channels>(call.src, call.srcStep);
    // Both ends are inclusive, so a width of 640 gives x1 = 639. Unlike in cubicReach, sides in
    // memory don't widen this.
    const Reach reach{0, 0, spec.srcSize.width - 1, spec.srcSize.height - 1};
    const Samplers<T, channels> samplers{{src, reach}, {{src, reach}}, {{src, reach, colour}}};
    // The channel type's size picks the map: only double gets AffineMap<true>, and the number of
    // channels has no say.
    return warpTile<AffineMap<sizeof(T) == 8>>(tile, spec, call.block, samplers);
  }
};

// The channel count comes first so that linear<3> can be named alone, while T follows from the
// call.
template <int channels, class T> Status linear(const WarpCall<T>& call, uint32_t identifier) {
  return warpAffine<AffineLinear, channels>(call, identifier);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// Suffix, type and channel count have to agree in each entry: 16s_C3 goes with int16_t and
// linear<3>.
OZRI_AFFINE_WARP(ozriWarpAffineLinear_8u_C1, uint8_t, linear<1>)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_8u_C3, uint8_t, linear<3>)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_8u_C4, uint8_t, linear<4>)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_16u_C1, uint16_t, linear<1>)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_16u_C3, uint16_t, linear<3>)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_16u_C4, uint16_t, linear<4>)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_16s_C1, int16_t, linear<1>)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_16s_C3, int16_t, linear<3>)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_16s_C4, int16_t, linear<4>)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_32f_C1, float, linear<1>)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_32f_C3, float, linear<3>)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_32f_C4, float, linear<4>)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_64f_C1, double, linear<1>)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_64f_C3, double, linear<3>)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_64f_C4, double, linear<4>)
