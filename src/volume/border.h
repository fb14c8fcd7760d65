// The planes of a volume with a border around them.
#pragma once

#include "border/border.h"
#include "core/vectors.h"
#include "volume/volume.h"

namespace ozri {

// Plane z goes into a frame. Planes in front of the volume and behind it are as its border says: replicated ones, or
// nothing but the constant at value.
template <class T>
void copyPlane(BorderType border, const T* value, Block<const T> src, int depth, int z, Image<T> dst,
               const Frame& frame) {
  if (border == BorderConstant && (z < 0 || z >= depth)) {
    for (int y = 0; y < frame.whole.height; ++y) vectors::fill<sizeof(T)>(value, dst.row(y), frame.whole.width);
    return;
  }
  const Image<const T> plane = src[std::clamp(z, 0, depth - 1)];
  copyWithBorder(border, value, plane, dst, frame);
}

}  // namespace ozri
