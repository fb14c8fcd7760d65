/* Resizing of 8-bit images in 4:2:2: two pixels side by side share their chroma, in four bytes Y0 U Y1 V. Widths and
   horizontal offsets are even; an odd width leaves out its last pixel, with a warning. */
#ifndef OZRI_RESIZEYUV422_H
#define OZRI_RESIZEYUV422_H

#include "ozri/resize.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Tile by tile, used like the resizes of ozri/resize.h. interpolation is InterpolationNearest or
   InterpolationLinear. */
OZRI_API OzriStatus ozriResizeYUV422GetSize(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriInterpolation interpolation,
    uint32_t antialiasing, int32_t* specSize, int32_t* initBufferSize);
OZRI_API OzriStatus ozriResizeYUV422GetBufSize(const void* spec, OzriRoiSize dstSize, uint32_t* bufferSize);
OZRI_API OzriStatus ozriResizeYUV422GetBorderSize(const void* spec, OzriBorderSize* borderSize);
OZRI_API OzriStatus ozriResizeYUV422GetSrcOffset(const void* spec, OzriPoint dstOffset, OzriPoint* srcOffset);
OZRI_API OzriStatus ozriResizeYUV422GetSrcRoi(const void* spec, OzriPoint dstRoiOffset, OzriRoiSize dstRoiSize,
    OzriPoint* srcRoiOffset, OzriRoiSize* srcRoiSize);

OZRI_API OzriStatus ozriResizeYUV422NearestInit(OzriRoiSize srcSize, OzriRoiSize dstSize, void* spec);
OZRI_API OzriStatus ozriResizeYUV422Nearest_8u_C2R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);

/* For sources of at least 4 x 2 pixels. borderType is BorderReplicate or BorderInMemory; borderValue is not used. */
OZRI_API OzriStatus ozriResizeYUV422LinearInit(OzriRoiSize srcSize, OzriRoiSize dstSize, void* spec);
OZRI_API OzriStatus ozriResizeYUV422Linear_8u_C2R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);

/* In one call without a specification: srcRoi, a rectangle of the image at src, becomes the whole destination. Where it
   reaches past the image on the right or at the bottom it is cut first. interpolation is InterpolationNearest,
   InterpolationLinear, InterpolationCubic (through four pixels), InterpolationCubicBC (Catmull-Rom) or
   InterpolationLanczos (3 lobes). Odd widths and offsets give StatusWarnOddSize. */
OZRI_API OzriStatus ozriResizeYCbCr422GetBufSize(OzriRect srcRoi, OzriRoiSize dstRoiSize,
    OzriInterpolation interpolation, int32_t* bufferSize);
OZRI_API OzriStatus ozriResizeYCbCr422_8u_C2R(const uint8_t* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, OzriInterpolation interpolation,
    void* buffer);

#ifdef __cplusplus
}
#endif

#endif
