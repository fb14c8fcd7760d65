// What the exported affine and perspective warps share: their arguments, and what happens around the walk through the
// rows.
#pragma once

#include "warp/rows.h"

namespace ozri {

// A call fills one tile of the destination. dst points at the tile's first pixel.
struct WarpCall {
  const void* src;
  int32_t srcStep;
  void* dst;
  int32_t dstStep;
  Point dstOffset;
  RoiSize dstSize;
  const void* block;
  void* buffer;

  template <class T, int channels> Image<const Pixel<T, channels>> source() const {
    return pixels<channels>(static_cast<const T*>(src), srcStep);
  }
};

// Fills what a tile shows of the source. `colour` is a pixel of the border. False says that nothing was written.
using FillTile = bool (*)(const WarpTile& tile, const WarpSpec& spec, const WarpCall& call, const void* colour);

// How an interpolation warps one kind of image.
struct WarpMethod {
  Interpolation interpolation;
  PixelKind kind;
  bool warns;  // affine warps that wrote nothing
  FillTile affine, perspective;
};

// `identifier` is that of the records that the function takes.
Status warpAffine(const WarpCall& call, const WarpMethod& method, uint32_t identifier);
// Records of affine warps go to the affine function of the same kind.
Status warpPerspective(const WarpCall& call, const WarpMethod& method);

}  // namespace ozri

// One line for each name stem: ozriWarpAffineLinear_8u_C1 gives ozriWarpAffineLinear_8u_C1R and
// ozriWarpAffineLinear_8u_C1R_L. `method<T, channels>` is a WarpMethod.
#define OZRI_AFFINE_WARP(stem, T, channels, method)                         \
  OZRI_WARP(stem##R, T, warpAffine, (method<T, channels>), WarpSpec::Plain) \
  OZRI_WARP(stem##R_L, T, warpAffine, (method<T, channels>), WarpSpec::Large)
#define OZRI_PERSPECTIVE_WARP(stem, T, channels, method) OZRI_WARP(stem##R, T, warpPerspective, (method<T, channels>))
#define OZRI_WARP(name, T, function, ...)                                                                          \
  extern "C" Status name(const T* src, int32_t srcStep, T* dst, int32_t dstStep, Point dstOffset, RoiSize dstSize, \
                         const void* spec, void* buffer) {                                                         \
    return function({src, srcStep, dst, dstStep, dstOffset, dstSize, spec, buffer}, __VA_ARGS__);                  \
  }
