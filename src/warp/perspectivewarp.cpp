// Perspective warps with all interpolations.
#include "core/fpstate.h"
#include "ozri/warpaffine.h"
#include "ozri/warpperspective.h"
#include "warp/bilinear.h"
#include "warp/call.h"
#include "warp/cubic.h"
#include "warp/nearest.h"
#include "warp/positions.h"

namespace ozri {
namespace {

// The methods fill a tile from the source's first pixel on, and tell whether a border left it as it was.
struct PerspectiveNearest {
  // warpPerspective hands this to servesCall together with the record, so each method names the
  // interpolation it stands for.
  static constexpr Interpolation interpolation = InterpolationNearest;
  // The colour goes unused, as nearest pixels are copied and not blended with a border. It stays
  // in the signature because warpPerspective calls all methods alike.
  template <class T, int channels>
  static bool warp(const WarpTile& tile, const WarpSpec& spec, const void* record, SourceImage<T, channels> src,
                   const Pixel<T, channels>&) {
    return warpNearest<PerspectiveMap>(tile, spec, record, src, nearlyHalfPixel);
  }
};

// Takes the border's colour into its samplers, unlike the nearest method, and hands on what
// warpTile tells without changing it.
struct PerspectiveLinear {
  static constexpr Interpolation interpolation = InterpolationLinear;
  template <class T, int channels>
  static bool warp(const WarpTile& tile, const WarpSpec& spec, const void* record, SourceImage<T, channels> src,
                   const Pixel<T, channels>& colour) {
    // The size belongs to a src that begins at the source's first pixel, not at its region's.
    const LinearSamplers<T, channels, RowFirst, RowFirst> samplers(src, spec.srcSize, colour);
    return warpTile<PerspectiveMap>(tile, spec, record, samplers.all());
  }
};

// Works in two steps: warp sets the floating-point state and decides what is reported, and fill
// makes the samplers and runs the tile.
struct PerspectiveCubic {
  static constexpr Interpolation interpolation = InterpolationCubicBC;
  // Gives false only if fill does and the border lies in memory on all sides. fill has to stay on
  // the left of the ||: on the right it would be skipped, and no pixel written, whenever the
  // border isn't all in memory.
  template <class T, int channels>
  static bool warp(const WarpTile& tile, const WarpSpec& spec, const void* record, SourceImage<T, channels> src,
                   const Pixel<T, channels>& colour) {
    // Has to come before the call of fill, so that results too small for normal floats become zero
    // throughout its arithmetic.
    const FlushToZeroScope scope;
    // Fixed: transparent borders don't warn.
    return fill(tile, spec, record, src, colour) || !allInMemory(spec.border);
  }

 private:
  // Kept out of line, so its arithmetic stays behind a call made while the scope in warp is alive.
  template <class T, int channels>
  [[gnu::noinline]] static bool fill(const WarpTile& tile, const WarpSpec& spec, const void* record,
                                     SourceImage<T, channels> src, const Pixel<T, channels>& colour) {
    // The limits depend on the border as well as on the size. B and C come from the record, so one
    // instantiation serves all cubic filters of this kind.
    const CubicSamplers<T, channels> samplers(src, cubicLimits(spec.srcSize, spec.border), {spec.cubicB, spec.cubicC},
                                              colour);
    return warpTile<PerspectiveMap>(tile, spec, record, samplers.all());
  }
};

// The parameters of the exported warps, in their order. T has to agree with that of the call or
// the code won't compile, but nothing here checks that the affine function has the same number of
// channels.
template <class T> using Export = Status (*)(const T*, int32_t, T*, int32_t, Point, RoiSize, const void*, void*);

// Specifications of affine warps go to the affine function of the same kind.
template <class Method, int channels, class T> Status warpPerspective(const WarpCall<T>& call, Export<T> affine) {
  // The buffer is required even for perspective maps, though only the affine function is given it.
  if (Status s = pointers(call.src, call.dst, call.block, call.buffer)) return s;
  const auto [width, height] = call.dstSize;
  // Negative sides are looked for first: -1 by 0 is an error, not an empty tile.
  if (width < 0 || height < 0) return StatusSizeError;
  // An empty tile ends here, before the record is read, so a bad record goes unnoticed.
  if (width == 0 || height == 0) return StatusWarnNoOperation;
  // A copy of the record's head. The block itself is still passed on below, because the
  // initialisation builds the row tables there.
  const WarpSpec spec = loadOne<WarpSpec>(call.block);
  // A record of neither kind, such as the zeroed one a failed initialisation leaves, is checked as
  // a perspective one.
  const WarpKind kind = spec.kind == WarpKind::Affine ? WarpKind::Affine : WarpKind::Perspective;
  // The initialisation's own status comes last. A warning kept there, such as
  // StatusWarnTileOutsideSource, also ends the call with nothing written. StatusWarnSizeAdjusted
  // for a cut region is returned by the initialisation but not kept in the record, so such warps
  // go on.
  if (Status s = firstError({servesCall<T>(spec, kind, Method::interpolation, channels), wholeSteps(call),
                             offsetInside(spec, call.dstOffset), spec.initStatus}))
    return s;
  // Comes after the checks, so the record is already known to fit this interpolation, type and
  // number of channels. All arguments go on as the caller gave them.
  if (kind == WarpKind::Affine)
    return affine(call.src, call.srcStep, call.dst, call.dstStep, call.dstOffset, call.dstSize, call.block,
                  call.buffer);
  if (Status s = warpBorder(spec.border)) return s;

  const QuietScope scope;  // lanes behind a row's last pixel may hold anything, and lie on the horizon
  const WarpTile tile = tileOf<channels>(call, spec);
  const auto colour = borderColour<T, channels>(spec);
  // The background goes in first, and the warp then writes over it. Initialisation sets
  // keepsOutside when the caller gave a region: a cubic warp with a region may still have a
  // constant border, and then leaves the pixels around it alone.
  if (baseOf(spec.border) == BorderConstant && !spec.keepsOutside) fillTile(tile, &colour);
  // The caller points at the first pixel of the source's region.
  SourceImage<T, channels> src = pixels<channels>(call.src, call.srcStep);
  // Goes back to the first pixel of the whole source, from which positions count. For a region at
  // x = 10, y = 4 that is 4 rows up and 10 pixels to the left; without a region both are 0. The
  // cast makes the row number wide before it is negated.
  src.first = src.row(-static_cast<ptrdiff_t>(spec.srcRoi.y)) - spec.srcRoi.x;
  // Kept rather than returned at once, so that edges are smoothed even if the tile ends in a
  // warning.
  const bool shown = Method::warp(tile, spec, call.block, src, colour);
  // Has to follow the warp, which would otherwise write over the smoothed pixels.
  if (spec.smoothEdge) smoothEdges<T, channels>(tile, spec, call.block);
  // Takes precedence over the warning about the size. Both come after the work is done, so the
  // destination may have changed, unlike with the early returns above.
  if (!shown) return StatusWarnTileOutsideSource;
  return isCut(call, spec) ? StatusWarnSizeAdjusted : StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// A warp that turns out to be affine goes to the function of that name.
#define OZRI_PERSPECTIVE_WARP(name, affine, T, Method, channels)                                                   \
  extern "C" Status name(const T* src, int32_t srcStep, T* dst, int32_t dstStep, Point dstOffset, RoiSize dstSize, \
                         const void* spec, void* buffer) {                                                         \
    return warpPerspective<Method, channels>(                                                                      \
        WarpCall<T>{src, srcStep, dst, dstStep, dstOffset, dstSize, spec, buffer}, affine);                        \
  }

// clang-format off
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_8u_C1R, ozriWarpAffineNearest_8u_C1R, uint8_t, PerspectiveNearest, 1)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_8u_C3R, ozriWarpAffineNearest_8u_C3R, uint8_t, PerspectiveNearest, 3)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_8u_C4R, ozriWarpAffineNearest_8u_C4R, uint8_t, PerspectiveNearest, 4)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_16u_C1R, ozriWarpAffineNearest_16u_C1R, uint16_t, PerspectiveNearest, 1)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_16u_C3R, ozriWarpAffineNearest_16u_C3R, uint16_t, PerspectiveNearest, 3)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_16u_C4R, ozriWarpAffineNearest_16u_C4R, uint16_t, PerspectiveNearest, 4)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_16s_C1R, ozriWarpAffineNearest_16s_C1R, int16_t, PerspectiveNearest, 1)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_16s_C3R, ozriWarpAffineNearest_16s_C3R, int16_t, PerspectiveNearest, 3)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_16s_C4R, ozriWarpAffineNearest_16s_C4R, int16_t, PerspectiveNearest, 4)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_32f_C1R, ozriWarpAffineNearest_32f_C1R, float, PerspectiveNearest, 1)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_32f_C3R, ozriWarpAffineNearest_32f_C3R, float, PerspectiveNearest, 3)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveNearest_32f_C4R, ozriWarpAffineNearest_32f_C4R, float, PerspectiveNearest, 4)

OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_8u_C1R, ozriWarpAffineLinear_8u_C1R, uint8_t, PerspectiveLinear, 1)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_8u_C3R, ozriWarpAffineLinear_8u_C3R, uint8_t, PerspectiveLinear, 3)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_8u_C4R, ozriWarpAffineLinear_8u_C4R, uint8_t, PerspectiveLinear, 4)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_16u_C1R, ozriWarpAffineLinear_16u_C1R, uint16_t, PerspectiveLinear, 1)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_16u_C3R, ozriWarpAffineLinear_16u_C3R, uint16_t, PerspectiveLinear, 3)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_16u_C4R, ozriWarpAffineLinear_16u_C4R, uint16_t, PerspectiveLinear, 4)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_16s_C1R, ozriWarpAffineLinear_16s_C1R, int16_t, PerspectiveLinear, 1)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_16s_C3R, ozriWarpAffineLinear_16s_C3R, int16_t, PerspectiveLinear, 3)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_16s_C4R, ozriWarpAffineLinear_16s_C4R, int16_t, PerspectiveLinear, 4)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_32f_C1R, ozriWarpAffineLinear_32f_C1R, float, PerspectiveLinear, 1)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_32f_C3R, ozriWarpAffineLinear_32f_C3R, float, PerspectiveLinear, 3)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_32f_C4R, ozriWarpAffineLinear_32f_C4R, float, PerspectiveLinear, 4)

OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_8u_C1R, ozriWarpAffineCubic_8u_C1R, uint8_t, PerspectiveCubic, 1)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_8u_C3R, ozriWarpAffineCubic_8u_C3R, uint8_t, PerspectiveCubic, 3)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_8u_C4R, ozriWarpAffineCubic_8u_C4R, uint8_t, PerspectiveCubic, 4)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_16u_C1R, ozriWarpAffineCubic_16u_C1R, uint16_t, PerspectiveCubic, 1)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_16u_C3R, ozriWarpAffineCubic_16u_C3R, uint16_t, PerspectiveCubic, 3)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_16u_C4R, ozriWarpAffineCubic_16u_C4R, uint16_t, PerspectiveCubic, 4)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_16s_C1R, ozriWarpAffineCubic_16s_C1R, int16_t, PerspectiveCubic, 1)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_16s_C3R, ozriWarpAffineCubic_16s_C3R, int16_t, PerspectiveCubic, 3)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_16s_C4R, ozriWarpAffineCubic_16s_C4R, int16_t, PerspectiveCubic, 4)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_32f_C1R, ozriWarpAffineCubic_32f_C1R, float, PerspectiveCubic, 1)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_32f_C3R, ozriWarpAffineCubic_32f_C3R, float, PerspectiveCubic, 3)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveCubic_32f_C4R, ozriWarpAffineCubic_32f_C4R, float, PerspectiveCubic, 4)
// clang-format on
