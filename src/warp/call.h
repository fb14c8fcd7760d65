// What the exported affine and perspective warps share: their arguments, and what happens around the walk through the
// rows.
#pragma once

#include <limits>

#include "core/checks.h"
#include "core/datatype.h"
#include "core/fpstate.h"
#include "warp/fill.h"
#include "warp/smooth.h"

namespace ozri {

// A call fills one tile of the destination. dst points at the tile's first pixel.
template <class T> struct WarpCall {
  const T* src;
  int32_t srcStep;
  T* dst;
  int32_t dstStep;
  Point dstOffset;
  RoiSize dstSize;
  const void* block;
  void* buffer;
};

template <class T> Status servesCall(const WarpSpec& spec, WarpKind kind, Interpolation method, int channels) {
  return require(
      spec.interpolation == method && spec.kind == kind && spec.dataType == dataTypeOf<T> && spec.channels == channels,
      StatusSpecMismatch);
}
template <class T> Status wholeSteps(const WarpCall<T>& call) {
  constexpr int32_t element = sizeof(T);
  return require(call.srcStep % element == 0 && call.dstStep % element == 0, StatusStepError);
}
inline Status offsetInside(const WarpSpec& spec, Point at) {
  return require(at.x >= 0 && at.y >= 0 && at.x < spec.dstSize.width && at.y < spec.dstSize.height,
                 StatusOffsetOutOfRange);
}

// The part of the call's tile that lies in the destination.
template <int channels, class T> WarpTile tileOf(const WarpCall<T>& call, const WarpSpec& spec) {
  const Point at = call.dstOffset;
  return warpTileOf(pixels<channels>(call.dst, call.dstStep),
                    {at.x, at.x + std::min(call.dstSize.width, spec.dstSize.width - at.x) - 1},
                    {at.y, at.y + std::min(call.dstSize.height, spec.dstSize.height - at.y) - 1});
}
template <class T> bool isCut(const WarpCall<T>& call, const WarpSpec& spec) {
  return call.dstSize.width > spec.dstSize.width - call.dstOffset.x ||
         call.dstSize.height > spec.dstSize.height - call.dstOffset.y;
}

// Integers round by the caller's mode, and take the nearer end of their range; NaN the lower one.
template <class T, int channels> Pixel<T, channels> borderColour(const WarpSpec& spec) {
  Pixel<T, channels> colour;
  for (int c = 0; c < channels; ++c) {
    const double value = spec.borderValue[c];
    if constexpr (std::is_floating_point_v<T>) {
      colour.set(c, static_cast<T>(value));
    } else {
      using Limits = std::numeric_limits<T>;
      const double limited = value > Limits::min() ? std::fmin(value, Limits::max()) : Limits::min();
      colour.set(c, static_cast<T>(_mm_cvtsd_si32(_mm_set_sd(limited))));
    }
  }
  return colour;
}

// An affine warp. A method tells its interpolation, whether a call warns where it wrote no pixel of the source, and
// how to fill a tile: warp(tile, spec, call, colour), which tells whether there was one.
template <class Method, int channels, class T> Status warpAffine(const WarpCall<T>& call, uint32_t identifier) {
  // Fixed: the identifier is looked at before all else.
  if (call.block && loadOne<uint32_t>(call.block) != identifier) return StatusSpecMismatch;
  if (Status s = pointers(call.src, call.dst, call.block, call.buffer)) return s;
  const auto [width, height] = call.dstSize;
  if ((width == 0 && height >= 0) || (width > 0 && height == 0)) return StatusWarnNoOperation;
  const WarpSpec spec = loadOne<WarpSpec>(call.block);
  if (Status s =
          firstError({servesCall<T>(spec, WarpKind::Affine, Method::interpolation, channels), sides(call.dstSize),
                      wholeSteps(call), offsetInside(spec, call.dstOffset), spec.initStatus, warpBorder(spec.border)}))
    return s;

  const QuietScope scope;  // lanes behind a row's last pixel may hold anything
  const WarpTile tile = tileOf<channels>(call, spec);
  const auto colour = borderColour<T, channels>(spec);
  bool shown;
  if (spec.shifts) {
    shown = shiftTile(tile, spec, {reinterpret_cast<const char*>(call.src), call.srcStep}, &colour);
  } else {
    if (baseOf(spec.border) == BorderConstant) fillTile(tile, &colour);
    shown = Method::warp(tile, spec, call, colour);
    if (spec.smoothEdge) smoothEdges<T, channels>(tile, spec, call.block);
  }
  if (!shown && Method::template warns<T>) return StatusWarnTileOutsideSource;
  return isCut(call, spec) ? StatusWarnSizeAdjusted : StatusOk;
}

}  // namespace ozri

// One line for each name stem: ozriWarpAffineLinear_8u_C1 gives ozriWarpAffineLinear_8u_C1R and
// ozriWarpAffineLinear_8u_C1R_L. `function` gets a WarpCall and the identifier of the records that it takes.
#define OZRI_AFFINE_WARP(stem, T, function)                  \
  OZRI_AFFINE_WARP_AS(stem##R, WarpSpec::Plain, T, function) \
  OZRI_AFFINE_WARP_AS(stem##R_L, WarpSpec::Wide, T, function)
#define OZRI_AFFINE_WARP_AS(name, identifier, T, function)                                                         \
  extern "C" Status name(const T* src, int32_t srcStep, T* dst, int32_t dstStep, Point dstOffset, RoiSize dstSize, \
                         const void* spec, void* buffer) {                                                         \
    return function(WarpCall<T>{src, srcStep, dst, dstStep, dstOffset, dstSize, spec, buffer}, identifier);        \
  }
