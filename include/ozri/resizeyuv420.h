/* Resizing of 8-bit images in YUV420: a plane of luma, and one of U and V in turn, with half as many pixels either way.
   All sizes and offsets are those of the luma plane. They are even; what odd sizes have too much is left out, with
   StatusWarnSizeAdjusted. Used like the resizes of ozri/resize.h:

     ozriResizeYUV420GetSize(srcSize, dstSize, InterpolationLanczos, 0, &specSize, &initBufferSize);
     ozriResizeYUV420LanczosInit(srcSize, dstSize, 3, spec, initBuffer);
     ozriResizeYUV420GetBufferSize(spec, tileSize, &bufferSize);             one buffer for each thread
     ozriResizeYUV420GetSrcOffset(spec, tileOffset, &srcOffset);          where srcY must point; srcUV at half of it */
#ifndef OZRI_RESIZEYUV420_H
#define OZRI_RESIZEYUV420_H

#include "ozri/resize.h"

#ifdef __cplusplus
extern "C" {
#endif

/* interpolation is InterpolationLanczos or InterpolationSuper. */
OZRI_API OzriStatus ozriResizeYUV420GetSize(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriInterpolation interpolation,
    uint32_t antialiasing, int32_t* specSize, int32_t* initBufferSize);
OZRI_API OzriStatus ozriResizeYUV420GetBufferSize(const void* spec, OzriRoiSize dstSize, uint32_t* bufferSize);
OZRI_API OzriStatus ozriResizeYUV420GetBorderSize(const void* spec, OzriBorderSize* borderSize);
OZRI_API OzriStatus ozriResizeYUV420GetSrcOffset(const void* spec, OzriPoint dstOffset, OzriPoint* srcOffset);
OZRI_API OzriStatus ozriResizeYUV420GetSrcRoi(const void* spec, OzriPoint dstRoiOffset, OzriRoiSize dstRoiSize,
    OzriPoint* srcRoiOffset, OzriRoiSize* srcRoiSize);

/* A Lanczos filter of 2 or 3 lobes, for sources of at least 8 or 12 pixels a side. borderType is BorderReplicate or
   BorderInMemory, for which both planes go on by as many of their own pixels as GetBorderSize tells; borderValue is not
   used. */
OZRI_API OzriStatus ozriResizeYUV420LanczosInit(OzriRoiSize srcSize, OzriRoiSize dstSize, uint32_t numLobes,
    void* spec, void* initBuffer);
OZRI_API OzriStatus ozriResizeYUV420Lanczos_8u_P2R(const uint8_t* srcY, int32_t srcYStep, const uint8_t* srcUV,
    int32_t srcUVStep, uint8_t* dstY, int32_t dstYStep, uint8_t* dstUV, int32_t dstUVStep, OzriPoint dstOffset,
    OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec, void* buffer);

/* The mean of the source area that a pixel covers: for smaller images only. */
OZRI_API OzriStatus ozriResizeYUV420SuperInit(OzriRoiSize srcSize, OzriRoiSize dstSize, void* spec);
OZRI_API OzriStatus ozriResizeYUV420Super_8u_P2R(const uint8_t* srcY, int32_t srcYStep, const uint8_t* srcUV,
    int32_t srcUVStep, uint8_t* dstY, int32_t dstYStep, uint8_t* dstUV, int32_t dstUVStep, OzriPoint dstOffset,
    OzriRoiSize dstSize, const void* spec, void* buffer);

#ifdef __cplusplus
}
#endif

#endif
