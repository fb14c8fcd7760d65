// Volumes with a border around them, plane by plane.
#include "volume/border.h"

#include "ozri/volumefilter.h"

namespace ozri {
namespace {

// Where a volume lies in a larger one.
struct Place {
  VolumeSize volume, whole;
  int top, left, forward;

  bool beginsInside() const { return left >= 0 && top >= 0 && forward >= 0; }
  bool fits() const {
    const auto fits = [](int64_t before, int side, int whole) { return before + side <= whole; };
    return fits(left, volume.width, whole.width) && fits(top, volume.height, whole.height) &&
           fits(forward, volume.depth, whole.depth);
  }
};

Status steps(int planeStep, int lineStep) { return require(lineStep > 0 && planeStep >= lineStep, StatusStepError); }

// Elements of the same size share their code.
template <class T>
Status surround(BorderType border, const T* value, const T* src, int srcPlaneStep, int srcLineStep, T* dst,
                int dstPlaneStep, int dstLineStep, const Place& place) {
  if (Status s = firstError(
          {pointers(src, dst), sides(place.volume), sides(place.whole), steps(srcPlaneStep, srcLineStep),
           steps(dstPlaneStep, dstLineStep), require(place.beginsInside(), StatusSizeError),
           require(border != BorderConstant || value, StatusNullPointer), require(place.fits(), StatusSizeError)}))
    return s;
  const Block<const T> from{src, srcLineStep, srcPlaneStep};
  const Block<T> to{dst, dstLineStep, dstPlaneStep};
  const Frame frame{
      {place.volume.width, place.volume.height}, {place.whole.width, place.whole.height}, place.top, place.left};
  for (int z = 0; z < place.whole.depth; ++z)
    copyPlane(border, value, from, place.volume.depth, z - place.forward, to[z], frame);
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

#define OZRI_REPLICATED(stem, T)                                                                                      \
  extern "C" Status stem##V_L(const T* src, int32_t srcPlaneStep, int32_t srcLineStep, VolumeSize srcSize, T* dst,    \
                              int32_t dstPlaneStep, int32_t dstLineStep, VolumeSize dstSize, int32_t topBorderHeight, \
                              int32_t leftBorderWidth, int32_t forwardBorderDepth) {                                  \
    return surround(BorderReplicate, raw(src), raw(src), srcPlaneStep, srcLineStep, raw(dst), dstPlaneStep,           \
                    dstLineStep, {srcSize, dstSize, topBorderHeight, leftBorderWidth, forwardBorderDepth});           \
  }
OZRI_REPLICATED(ozrrCopyReplicateBorder_8u_C1, uint8_t)
OZRI_REPLICATED(ozrrCopyReplicateBorder_16u_C1, uint16_t)
OZRI_REPLICATED(ozrrCopyReplicateBorder_16s_C1, int16_t)
OZRI_REPLICATED(ozrrCopyReplicateBorder_32f_C1, float)
OZRI_REPLICATED(ozrrCopyReplicateBorder_64f_C1, double)

#define OZRI_CONSTANT(stem, T)                                                                                        \
  extern "C" Status stem##V_L(const T* src, int32_t srcPlaneStep, int32_t srcLineStep, VolumeSize srcSize, T* dst,    \
                              int32_t dstPlaneStep, int32_t dstLineStep, VolumeSize dstSize, int32_t topBorderHeight, \
                              int32_t leftBorderWidth, int32_t forwardBorderDepth, const T* value) {                  \
    return surround(BorderConstant, raw(value), raw(src), srcPlaneStep, srcLineStep, raw(dst), dstPlaneStep,          \
                    dstLineStep, {srcSize, dstSize, topBorderHeight, leftBorderWidth, forwardBorderDepth});           \
  }
OZRI_CONSTANT(ozrrCopyConstBorder_8u_C1, uint8_t)
OZRI_CONSTANT(ozrrCopyConstBorder_16u_C1, uint16_t)
OZRI_CONSTANT(ozrrCopyConstBorder_16s_C1, int16_t)
OZRI_CONSTANT(ozrrCopyConstBorder_32f_C1, float)
OZRI_CONSTANT(ozrrCopyConstBorder_64f_C1, double)
