/* Warps that bend an image: straight lines across or down it stay straight, and others become curves. They need no
   specification. All pointers are those of pixel (0, 0) of whole images; the regions say which part of the source is
   warped, and which part of the destination may be written. Pixels that show nothing of it stay as they are.

   Coefficients are two rows of four: x' = c0 x y + c1 x + c2 y + c3, and y' with the others. ozriGetBilinearTransform
   finds those that take a rectangle onto a quadrangle. Pixel (x, y) stands at the point (x, y).

   The methods are InterpolationNearest, InterpolationLinear and InterpolationCubic; small images are shown by simpler
   ones. Around the edges of its region, the source is read as far as the image goes. 8-bit linear results are rounded
   down, but to the nearest where c0 and c4 are 0. */
#ifndef OZRI_WARPBILINEAR_H
#define OZRI_WARPBILINEAR_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The size in bytes of the buffer for a warp with these very arguments. */
OZRI_API OzriStatus ozriWarpBilinearGetBufferSize(OzriRoiSize srcSize, OzriRect srcRoi, OzriRect dstRoi,
    OzriWarpDirection direction, const double coeffs[8], OzriInterpolation interpolation, int32_t* bufferSize);

/* The coefficients take the source to the destination. The region has to be at least 2 x 2 pixels large, and has to
   stay convex. With InterpolationSmoothEdge beside the method, slanted edges are blended into what was there. Where c0
   and c4 are 0, InterpolationCubicBC is a method too, and gives Catmull-Rom cubics. */
OZRI_API OzriStatus ozriWarpBilinear_8u_C1R(const uint8_t* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    uint8_t* dst, int32_t dstStep, OzriRect dstRoi, const double coeffs[8], OzriInterpolation interpolation,
    void* buffer);
OZRI_API OzriStatus ozriWarpBilinear_8u_C3R(const uint8_t* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    uint8_t* dst, int32_t dstStep, OzriRect dstRoi, const double coeffs[8], OzriInterpolation interpolation,
    void* buffer);
OZRI_API OzriStatus ozriWarpBilinear_8u_C4R(const uint8_t* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    uint8_t* dst, int32_t dstStep, OzriRect dstRoi, const double coeffs[8], OzriInterpolation interpolation,
    void* buffer);
OZRI_API OzriStatus ozriWarpBilinear_16u_C1R(const uint16_t* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, uint16_t* dst, int32_t dstStep, OzriRect dstRoi, const double coeffs[8],
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozriWarpBilinear_16u_C3R(const uint16_t* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, uint16_t* dst, int32_t dstStep, OzriRect dstRoi, const double coeffs[8],
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozriWarpBilinear_16u_C4R(const uint16_t* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, uint16_t* dst, int32_t dstStep, OzriRect dstRoi, const double coeffs[8],
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozriWarpBilinear_32f_C1R(const float* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    float* dst, int32_t dstStep, OzriRect dstRoi, const double coeffs[8], OzriInterpolation interpolation,
    void* buffer);
OZRI_API OzriStatus ozriWarpBilinear_32f_C3R(const float* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    float* dst, int32_t dstStep, OzriRect dstRoi, const double coeffs[8], OzriInterpolation interpolation,
    void* buffer);
OZRI_API OzriStatus ozriWarpBilinear_32f_C4R(const float* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    float* dst, int32_t dstStep, OzriRect dstRoi, const double coeffs[8], OzriInterpolation interpolation,
    void* buffer);

/* The coefficients take the destination to the source. */
OZRI_API OzriStatus ozriWarpBilinearBack_8u_C1R(const uint8_t* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, uint8_t* dst, int32_t dstStep, OzriRect dstRoi, const double coeffs[8],
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozriWarpBilinearBack_8u_C3R(const uint8_t* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, uint8_t* dst, int32_t dstStep, OzriRect dstRoi, const double coeffs[8],
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozriWarpBilinearBack_8u_C4R(const uint8_t* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, uint8_t* dst, int32_t dstStep, OzriRect dstRoi, const double coeffs[8],
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozriWarpBilinearBack_16u_C1R(const uint16_t* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, uint16_t* dst, int32_t dstStep, OzriRect dstRoi, const double coeffs[8],
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozriWarpBilinearBack_16u_C3R(const uint16_t* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, uint16_t* dst, int32_t dstStep, OzriRect dstRoi, const double coeffs[8],
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozriWarpBilinearBack_16u_C4R(const uint16_t* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, uint16_t* dst, int32_t dstStep, OzriRect dstRoi, const double coeffs[8],
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozriWarpBilinearBack_32f_C1R(const float* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, float* dst, int32_t dstStep, OzriRect dstRoi, const double coeffs[8],
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozriWarpBilinearBack_32f_C3R(const float* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, float* dst, int32_t dstStep, OzriRect dstRoi, const double coeffs[8],
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozriWarpBilinearBack_32f_C4R(const float* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, float* dst, int32_t dstStep, OzriRect dstRoi, const double coeffs[8],
    OzriInterpolation interpolation, void* buffer);

/* From one quadrangle to another, corner to corner: four points each, x and y in turn. Both have to be convex, and may
   run either way round. InterpolationSmoothEdge works where the source quadrangle lies in the source's region. */
OZRI_API OzriStatus ozriWarpBilinearQuadGetBufferSize(OzriRoiSize srcSize, OzriRect srcRoi, const double srcQuad[8],
    OzriRect dstRoi, const double dstQuad[8], OzriInterpolation interpolation, int32_t* bufferSize);
OZRI_API OzriStatus ozriWarpBilinearQuad_8u_C1R(const uint8_t* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, const double srcQuad[8], uint8_t* dst, int32_t dstStep, OzriRect dstRoi, const double dstQuad[8],
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozriWarpBilinearQuad_8u_C3R(const uint8_t* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, const double srcQuad[8], uint8_t* dst, int32_t dstStep, OzriRect dstRoi, const double dstQuad[8],
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozriWarpBilinearQuad_8u_C4R(const uint8_t* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, const double srcQuad[8], uint8_t* dst, int32_t dstStep, OzriRect dstRoi, const double dstQuad[8],
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozriWarpBilinearQuad_16u_C1R(const uint16_t* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, const double srcQuad[8], uint16_t* dst, int32_t dstStep, OzriRect dstRoi, const double dstQuad[8],
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozriWarpBilinearQuad_16u_C3R(const uint16_t* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, const double srcQuad[8], uint16_t* dst, int32_t dstStep, OzriRect dstRoi, const double dstQuad[8],
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozriWarpBilinearQuad_16u_C4R(const uint16_t* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, const double srcQuad[8], uint16_t* dst, int32_t dstStep, OzriRect dstRoi, const double dstQuad[8],
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozriWarpBilinearQuad_32f_C1R(const float* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, const double srcQuad[8], float* dst, int32_t dstStep, OzriRect dstRoi, const double dstQuad[8],
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozriWarpBilinearQuad_32f_C3R(const float* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, const double srcQuad[8], float* dst, int32_t dstStep, OzriRect dstRoi, const double dstQuad[8],
    OzriInterpolation interpolation, void* buffer);
OZRI_API OzriStatus ozriWarpBilinearQuad_32f_C4R(const float* src, OzriRoiSize srcSize, int32_t srcStep,
    OzriRect srcRoi, const double srcQuad[8], float* dst, int32_t dstStep, OzriRect dstRoi, const double dstQuad[8],
    OzriInterpolation interpolation, void* buffer);

#ifdef __cplusplus
}
#endif

#endif
