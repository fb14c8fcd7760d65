/* General linear filters: every pixel becomes the sum of the pixels around it, each times a tap of a kernel that you
   give.

     ozriFilterBorderGetSize(kernelSize, roiSize, DataType8u, DataType16s, 1, &specSize, &bufferSize);
     ozriFilterBorderInit_16s(taps, kernelSize, 16, DataType8u, 1, RoundNearestEven, spec);        once for a kernel
     ozriFilterBorder_8u_C1R(src, srcStep, dst, dstStep, roiSize, BorderReplicate, 0, spec, buffer);

   The kernel lies over the image as it stands, its first tap on the top left pixel, with its centre on the pixel that
   is computed; an even side has one tap more to the right or below. Kernels of whole numbers have a divisor: sums are
   exact, and round once. What lies outside the region is made up by the border type or, on the sides that it calls in
   memory, read; borderValue is a pixel, and needed for BorderConstant only. Source and destination mustn't overlap.

   A specification serves any number of calls and threads, each with a buffer of its own. A copy of it works where it
   begins as far behind a multiple of 64 bytes as the original. What no Init function here has written gives
   StatusSpecMismatch. One for other images either does too, or filters these rightly. */
#ifndef OZRI_FILTER_H
#define OZRI_FILTER_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Made in a block of yours by an Init function. */
typedef struct OzriFilterBorderSpec OzriFilterBorderSpec;
OZRI_SHORT_NAME(FilterBorderSpec)

/* The sizes in bytes of a specification, and of the buffer for regions of this very size: those of another shape may
   need more, even where they are smaller. */
OZRI_API OzriStatus ozriFilterBorderGetSize(OzriRoiSize kernelSize, OzriRoiSize dstRoiSize, OzriDataType dataType,
    OzriDataType kernelType, int32_t numChannels, int32_t* specSize, int32_t* bufferSize);

/* Kernels of whole numbers for 8-bit and 16-bit images, of floats for those and 32f, of doubles for 64f images, which
   take RoundNearestEven. A kernel has kernelSize.width x kernelSize.height taps, row by row. RoundAccurateFlag beside
   the mode (in C++ with a cast) changes nothing; most kernels and images give StatusWarnAccurateIgnored for it. */
OZRI_API OzriStatus ozriFilterBorderInit_16s(const int16_t* kernel, OzriRoiSize kernelSize, int32_t divisor,
    OzriDataType dataType, int32_t numChannels, OzriRoundMode roundMode, OzriFilterBorderSpec* spec);
OZRI_API OzriStatus ozriFilterBorderInit_32f(const float* kernel, OzriRoiSize kernelSize, OzriDataType dataType,
    int32_t numChannels, OzriRoundMode roundMode, OzriFilterBorderSpec* spec);
OZRI_API OzriStatus ozriFilterBorderInit_64f(const double* kernel, OzriRoiSize kernelSize, OzriDataType dataType,
    int32_t numChannels, OzriRoundMode roundMode, OzriFilterBorderSpec* spec);

/* Adds an offset to every result from now on; only 8u and 16u images can have one. Whole-number kernels for 8u images
   round first and add then, all others add first. */
OZRI_API OzriStatus ozriFilterBorderSetMode(OzriAlgorithmHint hint, int32_t offset, OzriFilterBorderSpec* spec);

OZRI_API OzriStatus ozriFilterBorder_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriBorderType borderType, const uint8_t* borderValue, const OzriFilterBorderSpec* spec,
    void* buffer);
OZRI_API OzriStatus ozriFilterBorder_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriBorderType borderType, const uint8_t* borderValue, const OzriFilterBorderSpec* spec,
    void* buffer);
OZRI_API OzriStatus ozriFilterBorder_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriBorderType borderType, const uint8_t* borderValue, const OzriFilterBorderSpec* spec,
    void* buffer);
OZRI_API OzriStatus ozriFilterBorder_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriBorderType borderType, const uint16_t* borderValue, const OzriFilterBorderSpec* spec,
    void* buffer);
OZRI_API OzriStatus ozriFilterBorder_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriBorderType borderType, const uint16_t* borderValue, const OzriFilterBorderSpec* spec,
    void* buffer);
OZRI_API OzriStatus ozriFilterBorder_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriBorderType borderType, const uint16_t* borderValue, const OzriFilterBorderSpec* spec,
    void* buffer);
OZRI_API OzriStatus ozriFilterBorder_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriBorderType borderType, const int16_t* borderValue, const OzriFilterBorderSpec* spec,
    void* buffer);
OZRI_API OzriStatus ozriFilterBorder_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriBorderType borderType, const int16_t* borderValue, const OzriFilterBorderSpec* spec,
    void* buffer);
OZRI_API OzriStatus ozriFilterBorder_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriBorderType borderType, const int16_t* borderValue, const OzriFilterBorderSpec* spec,
    void* buffer);
OZRI_API OzriStatus ozriFilterBorder_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriBorderType borderType, const float* borderValue, const OzriFilterBorderSpec* spec,
    void* buffer);
OZRI_API OzriStatus ozriFilterBorder_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriBorderType borderType, const float* borderValue, const OzriFilterBorderSpec* spec,
    void* buffer);
OZRI_API OzriStatus ozriFilterBorder_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriBorderType borderType, const float* borderValue, const OzriFilterBorderSpec* spec,
    void* buffer);
OZRI_API OzriStatus ozriFilterBorder_64f_C1R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriBorderType borderType, const double* borderValue, const OzriFilterBorderSpec* spec,
    void* buffer);

/* A filter without a specification or a border. It turns the kernel by half a turn, as a convolution does, and the tap
   at anchor lies on the pixel that is computed. All pixels that the kernel reaches have to be in memory. The buffer is
   needed even where its size is 0. */
OZRI_API OzriStatus ozriFilterGetBufSize_64f_C1R(OzriRoiSize kernelSize, int32_t roiWidth, int32_t* bufferSize);
OZRI_API OzriStatus ozriFilter_64f_C1R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, const double* kernel, OzriRoiSize kernelSize, OzriPoint anchor, void* buffer);

#ifdef __cplusplus
}
#endif

#endif
