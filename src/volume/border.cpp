// Volumes with a border around them, plane by plane.
#include "volume/border.h"

#include "ozri/volumefilter.h"

namespace ozri {
namespace {

// Where a volume lies in a larger one.
struct Placement {
  // The sizes of source and destination, in this order. The functions below fill the struct by
  // position, so the order of members matters.
  VolumeSize volume, whole;
  // The border before the volume along y, x and z. The one behind has no member: it is what the
  // whole leaves, such as whole.width - left - volume.width, and may be 0.
  int top, left, forward;

  bool beginsInside() const { return left >= 0 && top >= 0 && forward >= 0; }
  bool fits() const {
    // In 64 bits, as a border of 2147483647 and a side of 1 would overflow an int. Here they come
    // to 2147483648, more than any whole, and the volume does not fit.
    const auto fits = [](int64_t before, int side, int whole) { return before + side <= whole; };
    return fits(left, volume.width, whole.width) && fits(top, volume.height, whole.height) &&
           fits(forward, volume.depth, whole.depth);
  }
};

template <class T> Status steps(Block<T> volume) {
  return require(volume.lineStep > 0 && volume.planeStep >= volume.lineStep, StatusStepError);
}

// Elements of the same size share their code.
template <class T>
Status surround(BorderType border, const void* value, Block<const T> src, Block<T> dst, const Placement& place) {
  // All conditions are evaluated before one is picked, so fits() also meets sizes and borders that
  // are wrong. A null value is an error for the constant border only; replication passes one.
  if (Status s = firstError({pointers(src.first, dst.first), sides(place.volume), sides(place.whole), steps(src),
                             steps(dst), require(place.beginsInside(), StatusSizeError),
                             require(border != BorderConstant || value, StatusNullPointer),
                             require(place.fits(), StatusSizeError)}))
    return s;
  const Frame frame{inPlane(place.volume), inPlane(place.whole), place.top, place.left};
  // z counts planes of the destination, z - forward those of the source. With 4 planes placed 2
  // deep in 7, z from 0 to 6 gives -2 to 4: 0 to 3 are the volume's own, and copyPlane makes the
  // others from the border.
  for (int z = 0; z < place.whole.depth; ++z)
    copyPlane(border, static_cast<const T*>(value), src, place.volume.depth, z - place.forward, dst[z], frame);
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// The exported functions take the plane step before the line step, Block the other way round, so
// the two change places here.
#define OZRI_VOLUME_BORDERS(type, T)                                                                             \
  extern "C" Status ozrrCopyReplicateBorder_##type##_C1V_L(                                                      \
      const T* src, int32_t srcPlaneStep, int32_t srcLineStep, VolumeSize srcSize, T* dst, int32_t dstPlaneStep, \
      int32_t dstLineStep, VolumeSize dstSize, int32_t topBorderHeight, int32_t leftBorderWidth,                 \
      int32_t forwardBorderDepth) {                                                                              \
    return surround(BorderReplicate, nullptr, Block{raw(src), srcLineStep, srcPlaneStep},                        \
                    Block{raw(dst), dstLineStep, dstPlaneStep},                                                  \
                    {srcSize, dstSize, topBorderHeight, leftBorderWidth, forwardBorderDepth});                   \
  }                                                                                                              \
  extern "C" Status ozrrCopyConstBorder_##type##_C1V_L(                                                          \
      const T* src, int32_t srcPlaneStep, int32_t srcLineStep, VolumeSize srcSize, T* dst, int32_t dstPlaneStep, \
      int32_t dstLineStep, VolumeSize dstSize, int32_t topBorderHeight, int32_t leftBorderWidth,                 \
      int32_t forwardBorderDepth, const T* value) {                                                              \
    return surround(BorderConstant, value, Block{raw(src), srcLineStep, srcPlaneStep},                           \
                    Block{raw(dst), dstLineStep, dstPlaneStep},                                                  \
                    {srcSize, dstSize, topBorderHeight, leftBorderWidth, forwardBorderDepth});                   \
  }
OZRI_VOLUME_BORDERS(8u, uint8_t)
OZRI_VOLUME_BORDERS(16u, uint16_t)
OZRI_VOLUME_BORDERS(16s, int16_t)
OZRI_VOLUME_BORDERS(32f, float)
OZRI_VOLUME_BORDERS(64f, double)
