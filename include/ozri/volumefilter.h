/* Volumes with a border, and linear filters of volumes: every element becomes the sum of those around it, each times a
   tap of a kernel that you give.

   A volume is a block of memory: its first element, a step from plane to plane and one from line to line, both in
   bytes. Mind their order: borders and ozrrFilterBorder take the plane step first, ozrrFilter the line step. */
#ifndef OZRI_VOLUMEFILTER_H
#define OZRI_VOLUMEFILTER_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* A volume is copied into a larger one, as many lines, elements and planes from its beginning as the three borders say,
   and the rest of that is filled: with the nearest element of the volume, or with the constant at value. The two
   mustn't overlap. */
OZRI_API OzriStatus ozrrCopyReplicateBorder_8u_C1V_L(const uint8_t* src, int32_t srcPlaneStep, int32_t srcLineStep,
    OzriVolumeSize srcSize, uint8_t* dst, int32_t dstPlaneStep, int32_t dstLineStep, OzriVolumeSize dstSize,
    int32_t topBorderHeight, int32_t leftBorderWidth, int32_t forwardBorderDepth);
OZRI_API OzriStatus ozrrCopyReplicateBorder_16u_C1V_L(const uint16_t* src, int32_t srcPlaneStep, int32_t srcLineStep,
    OzriVolumeSize srcSize, uint16_t* dst, int32_t dstPlaneStep, int32_t dstLineStep, OzriVolumeSize dstSize,
    int32_t topBorderHeight, int32_t leftBorderWidth, int32_t forwardBorderDepth);
OZRI_API OzriStatus ozrrCopyReplicateBorder_16s_C1V_L(const int16_t* src, int32_t srcPlaneStep, int32_t srcLineStep,
    OzriVolumeSize srcSize, int16_t* dst, int32_t dstPlaneStep, int32_t dstLineStep, OzriVolumeSize dstSize,
    int32_t topBorderHeight, int32_t leftBorderWidth, int32_t forwardBorderDepth);
OZRI_API OzriStatus ozrrCopyReplicateBorder_32f_C1V_L(const float* src, int32_t srcPlaneStep, int32_t srcLineStep,
    OzriVolumeSize srcSize, float* dst, int32_t dstPlaneStep, int32_t dstLineStep, OzriVolumeSize dstSize,
    int32_t topBorderHeight, int32_t leftBorderWidth, int32_t forwardBorderDepth);
OZRI_API OzriStatus ozrrCopyReplicateBorder_64f_C1V_L(const double* src, int32_t srcPlaneStep, int32_t srcLineStep,
    OzriVolumeSize srcSize, double* dst, int32_t dstPlaneStep, int32_t dstLineStep, OzriVolumeSize dstSize,
    int32_t topBorderHeight, int32_t leftBorderWidth, int32_t forwardBorderDepth);
OZRI_API OzriStatus ozrrCopyConstBorder_8u_C1V_L(const uint8_t* src, int32_t srcPlaneStep, int32_t srcLineStep,
    OzriVolumeSize srcSize, uint8_t* dst, int32_t dstPlaneStep, int32_t dstLineStep, OzriVolumeSize dstSize,
    int32_t topBorderHeight, int32_t leftBorderWidth, int32_t forwardBorderDepth, const uint8_t* value);
OZRI_API OzriStatus ozrrCopyConstBorder_16u_C1V_L(const uint16_t* src, int32_t srcPlaneStep, int32_t srcLineStep,
    OzriVolumeSize srcSize, uint16_t* dst, int32_t dstPlaneStep, int32_t dstLineStep, OzriVolumeSize dstSize,
    int32_t topBorderHeight, int32_t leftBorderWidth, int32_t forwardBorderDepth, const uint16_t* value);
OZRI_API OzriStatus ozrrCopyConstBorder_16s_C1V_L(const int16_t* src, int32_t srcPlaneStep, int32_t srcLineStep,
    OzriVolumeSize srcSize, int16_t* dst, int32_t dstPlaneStep, int32_t dstLineStep, OzriVolumeSize dstSize,
    int32_t topBorderHeight, int32_t leftBorderWidth, int32_t forwardBorderDepth, const int16_t* value);
OZRI_API OzriStatus ozrrCopyConstBorder_32f_C1V_L(const float* src, int32_t srcPlaneStep, int32_t srcLineStep,
    OzriVolumeSize srcSize, float* dst, int32_t dstPlaneStep, int32_t dstLineStep, OzriVolumeSize dstSize,
    int32_t topBorderHeight, int32_t leftBorderWidth, int32_t forwardBorderDepth, const float* value);
OZRI_API OzriStatus ozrrCopyConstBorder_64f_C1V_L(const double* src, int32_t srcPlaneStep, int32_t srcLineStep,
    OzriVolumeSize srcSize, double* dst, int32_t dstPlaneStep, int32_t dstLineStep, OzriVolumeSize dstSize,
    int32_t topBorderHeight, int32_t leftBorderWidth, int32_t forwardBorderDepth, const double* value);

/* Filters with a border.

     ozrrFilterBorderGetSize_L(kernelSize, size, DataType16s, DataType32f, 1, &specSize, &bufferSize);
     ozrrFilterBorderInit_32f_L(taps, kernelSize, DataType16s, 1, spec);                           once for a kernel
     ozrrFilterBorder_16s_C1V_L(src, srcPlaneStep, srcLineStep, dst, dstPlaneStep, dstLineStep, size,
                                BorderReplicate, 0, spec, buffer);

   A kernel has its taps line by line and plane by plane. It lies over the volume as it stands, with its centre on the
   element that is computed; an even side reaches one element further to the left, up or to the front. Results are
   rounded to the nearest integer, halfway cases to the even one.

   The border is BorderReplicate, BorderConstant with the element at value, or BorderInMemoryVolume: then all that the
   kernel reaches around the region has to be in memory. Source and destination mustn't overlap.

   A specification serves any number of calls and threads, each with a buffer of its own. */
typedef struct OzriVolumeFilterSpec OzriVolumeFilterSpec;
OZRI_SHORT_NAME(VolumeFilterSpec)

/* The sizes in bytes of a specification, and of the buffer for regions of this very size: those of another shape may
   need more, even where they are smaller. */
OZRI_API OzriStatus ozrrFilterBorderGetSize_L(OzriVolumeSize kernelSize, OzriVolumeSize dstSize, OzriDataType dataType,
    OzriDataType kernelType, int32_t numChannels, int32_t* specSize, int32_t* bufferSize);

/* Kernels of whole numbers have a divisor, and serve the one type of volume that they are made for: 8u, 16u or 16s.
   Those of floats serve all types but 64f, which takes doubles. */
OZRI_API OzriStatus ozrrFilterBorderInit_16s_L(const int16_t* kernel, OzriVolumeSize kernelSize, int32_t divisor,
    OzriDataType dataType, int32_t numChannels, OzriVolumeFilterSpec* spec);
OZRI_API OzriStatus ozrrFilterBorderInit_32f_L(const float* kernel, OzriVolumeSize kernelSize, OzriDataType dataType,
    int32_t numChannels, OzriVolumeFilterSpec* spec);
OZRI_API OzriStatus ozrrFilterBorderInit_64f_L(const double* kernel, OzriVolumeSize kernelSize, OzriDataType dataType,
    int32_t numChannels, OzriVolumeFilterSpec* spec);

OZRI_API OzriStatus ozrrFilterBorder_8u_C1V_L(const uint8_t* src, int32_t srcPlaneStep, int32_t srcLineStep,
    uint8_t* dst, int32_t dstPlaneStep, int32_t dstLineStep, OzriVolumeSize size, OzriBorderType borderType,
    const uint8_t* value, const OzriVolumeFilterSpec* spec, void* buffer);
OZRI_API OzriStatus ozrrFilterBorder_16u_C1V_L(const uint16_t* src, int32_t srcPlaneStep, int32_t srcLineStep,
    uint16_t* dst, int32_t dstPlaneStep, int32_t dstLineStep, OzriVolumeSize size, OzriBorderType borderType,
    const uint16_t* value, const OzriVolumeFilterSpec* spec, void* buffer);
OZRI_API OzriStatus ozrrFilterBorder_16s_C1V_L(const int16_t* src, int32_t srcPlaneStep, int32_t srcLineStep,
    int16_t* dst, int32_t dstPlaneStep, int32_t dstLineStep, OzriVolumeSize size, OzriBorderType borderType,
    const int16_t* value, const OzriVolumeFilterSpec* spec, void* buffer);
OZRI_API OzriStatus ozrrFilterBorder_32f_C1V_L(const float* src, int32_t srcPlaneStep, int32_t srcLineStep, float* dst,
    int32_t dstPlaneStep, int32_t dstLineStep, OzriVolumeSize size, OzriBorderType borderType, const float* value,
    const OzriVolumeFilterSpec* spec, void* buffer);
OZRI_API OzriStatus ozrrFilterBorder_64f_C1V_L(const double* src, int32_t srcPlaneStep, int32_t srcLineStep,
    double* dst, int32_t dstPlaneStep, int32_t dstLineStep, OzriVolumeSize size, OzriBorderType borderType,
    const double* value, const OzriVolumeFilterSpec* spec, void* buffer);

/* A filter without a specification or a border, for kernels of any whole numbers. It turns the kernel by half a turn,
   as a convolution does, and the tap at the anchor lies on the element that is computed; the anchor may lie outside.
   All elements that the kernel reaches have to be in memory: in the form for arrays of planes, also the pointers to
   planes in front of the first. The sum over the divisor is rounded to the nearest integer. Halfway cases go to the
   even one where the divisor is a power of two, and otherwise either way. */
OZRI_API OzriStatus ozrrFilterGetBufSize(OzriVolumeSize size, OzriVolumeSize kernelSize, int32_t numChannels,
    int32_t* bufferSize);
OZRI_API OzriStatus ozrrFilter_16s_C1V(const int16_t* src, int32_t srcLineStep, int32_t srcPlaneStep, int16_t* dst,
    int32_t dstLineStep, int32_t dstPlaneStep, OzriVolumeSize size, const int32_t* kernel, OzriVolumeSize kernelSize,
    int32_t anchorX, int32_t anchorY, int32_t anchorZ, int32_t divisor, void* buffer);
OZRI_API OzriStatus ozrrFilter_16s_C1PV(const int16_t* const* src, int32_t srcLineStep, int16_t* const* dst,
    int32_t dstLineStep, OzriVolumeSize size, const int32_t* kernel, OzriVolumeSize kernelSize, int32_t anchorX,
    int32_t anchorY, int32_t anchorZ, int32_t divisor, void* buffer);

#ifdef __cplusplus
}
#endif

#endif
