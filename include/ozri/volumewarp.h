/* Volumes remapped and warped. A position in a volume counts from its first voxel, which is what src points to; srcRoi
   only limits which positions are shown, its last voxels included. What others would show stays as it was.

   A volume is a block of memory (V), with a step from line to line and one from plane to plane (in this order, unlike
   in ozrrFilterBorder), or planes of their own (PV), with one pointer each and the same step for all. Steps are in
   bytes.

   interpolation is InterpolationNearest, InterpolationLinear, InterpolationCubic (through four voxels each way),
   InterpolationCubicBC (Catmull-Rom), or one of two that smooth: InterpolationBSpline and InterpolationCubicSoft (the
   cubic with B = 0.5 and C = 0.3). A volume with a side below 4 is sampled linearly instead of by a cubic, one with a
   side of 1 by its nearest voxels. Where a cubic would look beyond the far ends of srcRoi, its last voxels repeat; but
   before voxel 1 of the volume it looks at voxels 0 to 2 in any case.

   A source with a single plane is an image: ozriRemap and ozriWarpBilinear do the work on the first planes, with their
   statuses, and without the two cubics that smooth. */
#ifndef OZRI_VOLUMEWARP_H
#define OZRI_VOLUMEWARP_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Three maps, of the size of the destination, hold the position that each voxel shows. */
OZRI_API OzriStatus ozrrRemap_8u_C1V(const uint8_t* src, OzriVolumeSize srcSize, int32_t srcLineStep,
    int32_t srcPlaneStep, OzriCuboid srcRoi, const float* xMap, const float* yMap, const float* zMap,
    int32_t mapLineStep, int32_t mapPlaneStep, uint8_t* dst, int32_t dstLineStep, int32_t dstPlaneStep,
    OzriVolumeSize dstSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozrrRemap_16u_C1V(const uint16_t* src, OzriVolumeSize srcSize, int32_t srcLineStep,
    int32_t srcPlaneStep, OzriCuboid srcRoi, const float* xMap, const float* yMap, const float* zMap,
    int32_t mapLineStep, int32_t mapPlaneStep, uint16_t* dst, int32_t dstLineStep, int32_t dstPlaneStep,
    OzriVolumeSize dstSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozrrRemap_32f_C1V(const float* src, OzriVolumeSize srcSize, int32_t srcLineStep,
    int32_t srcPlaneStep, OzriCuboid srcRoi, const float* xMap, const float* yMap, const float* zMap,
    int32_t mapLineStep, int32_t mapPlaneStep, float* dst, int32_t dstLineStep, int32_t dstPlaneStep,
    OzriVolumeSize dstSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozrrRemap_8u_C1PV(const uint8_t* const* src, OzriVolumeSize srcSize, int32_t srcStep,
    OzriCuboid srcRoi, const float* const* xMap, const float* const* yMap, const float* const* zMap, int32_t mapStep,
    uint8_t* const* dst, int32_t dstStep, OzriVolumeSize dstSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozrrRemap_16u_C1PV(const uint16_t* const* src, OzriVolumeSize srcSize, int32_t srcStep,
    OzriCuboid srcRoi, const float* const* xMap, const float* const* yMap, const float* const* zMap, int32_t mapStep,
    uint16_t* const* dst, int32_t dstStep, OzriVolumeSize dstSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozrrRemap_32f_C1PV(const float* const* src, OzriVolumeSize srcSize, int32_t srcStep,
    OzriCuboid srcRoi, const float* const* xMap, const float* const* yMap, const float* const* zMap, int32_t mapStep,
    float* const* dst, int32_t dstStep, OzriVolumeSize dstSize, OzriInterpolation interpolation);

/* coeffs hold three rows of four, which lead from a position in the source to one in the destination:
   x' = c0 x + c1 y + c2 z + c3, and so on. dst points to the first voxel of the whole destination, of which dstRoi is
   written. A map whose c0, c5 and c10 are all 0, such as one that passes every axis on to the next, is refused.

   Only a source with a single plane needs the buffer, whose size in bytes is 0 for others. */
OZRI_API OzriStatus ozrrWarpAffineGetBufSize(OzriVolumeSize srcSize, OzriCuboid srcRoi, OzriCuboid dstRoi,
    const double coeffs[12], int32_t numChannels, OzriInterpolation interpolation, int32_t* bufferSize);
OZRI_API OzriStatus ozrrWarpAffine_8u_C1V(const uint8_t* src, OzriVolumeSize srcSize, int32_t srcLineStep,
    int32_t srcPlaneStep, OzriCuboid srcRoi, uint8_t* dst, int32_t dstLineStep, int32_t dstPlaneStep,
    OzriCuboid dstRoi, const double coeffs[12], OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozrrWarpAffine_16u_C1V(const uint16_t* src, OzriVolumeSize srcSize, int32_t srcLineStep,
    int32_t srcPlaneStep, OzriCuboid srcRoi, uint16_t* dst, int32_t dstLineStep, int32_t dstPlaneStep,
    OzriCuboid dstRoi, const double coeffs[12], OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozrrWarpAffine_32f_C1V(const float* src, OzriVolumeSize srcSize, int32_t srcLineStep,
    int32_t srcPlaneStep, OzriCuboid srcRoi, float* dst, int32_t dstLineStep, int32_t dstPlaneStep, OzriCuboid dstRoi,
    const double coeffs[12], OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozrrWarpAffine_8u_C1PV(const uint8_t* const* src, OzriVolumeSize srcSize, int32_t srcStep,
    OzriCuboid srcRoi, uint8_t* const* dst, int32_t dstStep, OzriCuboid dstRoi, const double coeffs[12],
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozrrWarpAffine_16u_C1PV(const uint16_t* const* src, OzriVolumeSize srcSize, int32_t srcStep,
    OzriCuboid srcRoi, uint16_t* const* dst, int32_t dstStep, OzriCuboid dstRoi, const double coeffs[12],
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozrrWarpAffine_32f_C1PV(const float* const* src, OzriVolumeSize srcSize, int32_t srcStep,
    OzriCuboid srcRoi, float* const* dst, int32_t dstStep, OzriCuboid dstRoi, const double coeffs[12],
    OzriInterpolation interpolation, void* buffer);

#ifdef __cplusplus
}
#endif

#endif
