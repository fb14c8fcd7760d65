/* Volumes of one channel in other sizes. A volume is one block of memory (names that end in V: a pointer to its first
   voxel, and the distances in bytes from row to row and from plane to plane), or an array of pointers to its planes
   (PV), which share one step from row to row. The row step comes first, unlike in ozrrFilterBorder.

   Along each axis a source position s becomes s * factor + shift. Voxels are areas here: the centre of voxel x is
   x + 0.5, and lands on (x + 0.5) * factor + shift - 0.5 as warps and remaps count, for which voxels are points. The
   voxels of dstRoi whose centres lie in what becomes of srcRoi are written, and no others; src and dst always are the
   whole volumes. What is written may depend on all voxels of the source, also outside srcRoi; beyond the source its
   outermost voxels are repeated.

   interpolation is InterpolationNearest, InterpolationLinear, or one of four cubics: InterpolationCubic (through four
   voxels), InterpolationBSpline (smooth, blurs a little), InterpolationCubicBC (here always Catmull-Rom: B = 0,
   C = 0.5) or InterpolationCubicSoft (B = 0.5, C = 0.3). They need sides of at least three voxels; shorter ones are
   interpolated linearly. */
#ifndef OZRI_VOLUMERESIZE_H
#define OZRI_VOLUMERESIZE_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* What srcRoi becomes, if there is nothing to limit it: a destination of x + width by y + height by z + depth voxels
   shows all of it. The part at negative positions is left out. */
OZRI_API OzriStatus ozrrGetResizeCuboid(OzriCuboid srcRoi, OzriCuboid* dstRoi, double xFactor, double yFactor,
    double zFactor, double xShift, double yShift, double zShift, OzriInterpolation interpolation);

/* The size in bytes of the buffer for a resize into dstRoi. It depends on the interpolation, but not on the type of the
   voxels; channels is 1. */
OZRI_API OzriStatus ozrrResizeGetBufSize(OzriCuboid srcRoi, OzriCuboid dstRoi, int32_t numChannels,
    OzriInterpolation interpolation, int32_t* bufferSize);

OZRI_API OzriStatus ozrrResize_8u_C1V(const uint8_t* src, OzriVolumeSize srcSize, int32_t srcLineStep,
    int32_t srcPlaneStep, OzriCuboid srcRoi, uint8_t* dst, int32_t dstLineStep, int32_t dstPlaneStep,
    OzriCuboid dstRoi, double xFactor, double yFactor, double zFactor, double xShift, double yShift, double zShift,
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozrrResize_8u_C1PV(const uint8_t* const src[], OzriVolumeSize srcSize, int32_t srcLineStep,
    OzriCuboid srcRoi, uint8_t* const dst[], int32_t dstLineStep, OzriCuboid dstRoi, double xFactor, double yFactor,
    double zFactor, double xShift, double yShift, double zShift, OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozrrResize_16u_C1V(const uint16_t* src, OzriVolumeSize srcSize, int32_t srcLineStep,
    int32_t srcPlaneStep, OzriCuboid srcRoi, uint16_t* dst, int32_t dstLineStep, int32_t dstPlaneStep,
    OzriCuboid dstRoi, double xFactor, double yFactor, double zFactor, double xShift, double yShift, double zShift,
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozrrResize_16u_C1PV(const uint16_t* const src[], OzriVolumeSize srcSize, int32_t srcLineStep,
    OzriCuboid srcRoi, uint16_t* const dst[], int32_t dstLineStep, OzriCuboid dstRoi, double xFactor, double yFactor,
    double zFactor, double xShift, double yShift, double zShift, OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozrrResize_32f_C1V(const float* src, OzriVolumeSize srcSize, int32_t srcLineStep,
    int32_t srcPlaneStep, OzriCuboid srcRoi, float* dst, int32_t dstLineStep, int32_t dstPlaneStep, OzriCuboid dstRoi,
    double xFactor, double yFactor, double zFactor, double xShift, double yShift, double zShift,
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozrrResize_32f_C1PV(const float* const src[], OzriVolumeSize srcSize, int32_t srcLineStep,
    OzriCuboid srcRoi, float* const dst[], int32_t dstLineStep, OzriCuboid dstRoi, double xFactor, double yFactor,
    double zFactor, double xShift, double yShift, double zShift, OzriInterpolation interpolation, void* buffer);

#ifdef __cplusplus
}
#endif

#endif
