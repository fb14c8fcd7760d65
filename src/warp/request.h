// What all initialisations get, and the checks that they share with their size queries.
#pragma once

#include <cmath>

#include "warp/spec.h"

namespace ozri {

struct WarpRequest {
  RoiSize src, dst;
  DataType type;
  Interpolation method;
  BorderType border;

  bool cubic() const { return method == InterpolationCubicBC; }
};

inline Status sidesFrom2(RoiSize src) { return require(src.width != 1 && src.height != 1, StatusSizeError); }
inline Status notTooLarge(RoiSize size) {
  return require(std::max(size.width, size.height) <= 0x1FFFFFF, StatusSizeOverflow);
}
inline Status knownType(DataType type) {
  const bool known =
      type == DataType8u || type == DataType16u || type == DataType16s || type == DataType32f || type == DataType64f;
  return require(known, StatusDataTypeError);
}
inline Status knownMethod(Interpolation method) {
  const bool known = method == InterpolationNearest || method == InterpolationLinear || method == InterpolationCubicBC;
  return require(known, StatusInterpolationError);
}
inline Status knownDirection(WarpDirection direction) {
  return require(direction == WarpDirectionForward || direction == WarpDirectionBackward, StatusDirectionError);
}

// Parts of the source.
struct Regions {
  Box inner;  // around positions in it all taps are there
  bool hasOuter;
  Box outer;  // around positions outside it no tap is
};

// What only initialisations get.
struct WarpOptions {
  int32_t channels;
  const double* borderValue;
  int32_t smoothEdge;
  double cubicB = 0, cubicC = 0;
  const void* buffer = "";  // of cubic initialisations, which need none

  Status channelsAndEdge(BorderType border) const {
    const int base = baseOf(border);
    return firstError(
        {require(channels == 1 || channels == 3 || channels == 4, StatusChannelCountError),
         require(!smoothEdge || (base != BorderConstant && base != BorderReplicate), StatusNotSupported)});
  }
  Status check(BorderType border) const {
    return firstError({baseOf(border) == BorderConstant ? pointers(borderValue) : StatusOk, channelsAndEdge(border),
                       pointers(buffer)});
  }
};

// A record with all that a caller said. What remains to be filled in depends on the map.
inline WarpSpec specOf(const WarpRequest& warp, const WarpOptions& options) {
  WarpSpec spec;
  spec.dataType = warp.type;
  spec.channels = options.channels;
  spec.interpolation = warp.method;
  spec.border = warp.border;
  spec.srcSize = warp.src;
  spec.dstSize = warp.dst;
  spec.srcRoi = {0, 0, warp.src.width, warp.src.height};
  if (baseOf(warp.border) == BorderConstant)
    std::memcpy(spec.borderValue, options.borderValue, options.channels * sizeof(double));
  spec.cubicB = options.cubicB;
  spec.cubicC = options.cubicC;
  spec.smoothEdge = options.smoothEdge;
  return spec;
}

}  // namespace ozri
