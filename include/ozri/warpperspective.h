/* Perspective warps: a plane seen from elsewhere. See warp.h for how the calls belong together; specifications of
   affine warps will do too.

   coeffs hold three rows of three: x' = (c0 x + c1 y + c2) / (c6 x + c7 y + c8), y' = (c3 x + c4 y + c5) / (...), from
   the source to the destination (WarpDirectionForward) or the way back. srcRoi is the region of the source to show, or
   ozriWarpGetRectInfinite() for all of it. With a region, src points at its first pixel, and what it doesn't cover
   stays as it was, whichever the border is.

   Coefficients that show the image as a line are refused, and so are those whose horizon, where the divisor is 0, runs
   through both images. With BorderReplicate, where every pixel has to show something, it can't run through the
   destination at all, but for the last row and column: what lies beyond it there shows the wrong edge of the source. */
#ifndef OZRI_WARPPERSPECTIVE_H
#define OZRI_WARPPERSPECTIVE_H

#include "ozri/warp.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The sizes in bytes of a specification, and of the buffer that a cubic initialisation needs. interpolation is
   InterpolationNearest, InterpolationLinear or InterpolationCubicBC. A warning says that the source maps to nowhere in
   the destination. */
OZRI_API OzriStatus ozriWarpPerspectiveGetSize(OzriRoiSize srcSize, OzriRect srcRoi, OzriRoiSize dstSize,
    OzriDataType dataType, const double coeffs[9], OzriInterpolation interpolation, OzriWarpDirection direction,
    OzriBorderType borderType, int32_t* specSize, int32_t* initBufferSize);

/* Nearest neighbour: pixels are copied as they are. */
OZRI_API OzriStatus ozriWarpPerspectiveNearestInit(OzriRoiSize srcSize, OzriRect srcRoi, OzriRoiSize dstSize,
    OzriDataType dataType, const double coeffs[9], OzriWarpDirection direction, int32_t numChannels,
    OzriBorderType borderType, const double* borderValue, int32_t smoothEdge, void* spec);
OZRI_API OzriStatus ozriWarpPerspectiveNearest_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveNearest_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveNearest_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveNearest_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveNearest_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveNearest_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveNearest_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveNearest_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveNearest_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveNearest_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveNearest_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveNearest_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);

/* Linear: the four pixels around a position, blended. */
OZRI_API OzriStatus ozriWarpPerspectiveLinearInit(OzriRoiSize srcSize, OzriRect srcRoi, OzriRoiSize dstSize,
    OzriDataType dataType, const double coeffs[9], OzriWarpDirection direction, int32_t numChannels,
    OzriBorderType borderType, const double* borderValue, int32_t smoothEdge, void* spec);
OZRI_API OzriStatus ozriWarpPerspectiveLinear_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveLinear_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveLinear_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveLinear_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveLinear_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveLinear_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveLinear_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveLinear_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveLinear_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveLinear_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveLinear_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveLinear_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);

/* Cubic filters with two parameters over sixteen pixels, as for affine warps. */
OZRI_API OzriStatus ozriWarpPerspectiveCubicInit(OzriRoiSize srcSize, OzriRect srcRoi, OzriRoiSize dstSize,
    OzriDataType dataType, const double coeffs[9], OzriWarpDirection direction, int32_t numChannels, double valueB,
    double valueC, OzriBorderType borderType, const double* borderValue, int32_t smoothEdge, void* spec,
    void* initBuffer);
OZRI_API OzriStatus ozriWarpPerspectiveCubic_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveCubic_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveCubic_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveCubic_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveCubic_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveCubic_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveCubic_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveCubic_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveCubic_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveCubic_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveCubic_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpPerspectiveCubic_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);

#ifdef __cplusplus
}
#endif

#endif
