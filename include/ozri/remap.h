/* Remaps: for each pixel of the destination, two maps tell the place in the source that it shows. Pixel (x, y) of the
   source stands at the point (x, y), counted from src, which is the first pixel of the whole image; srcRoi only limits
   which points are shown. What points elsewhere would show stays as it was, and so does what a map has no number for.

   interpolation is InterpolationNearest, InterpolationLinear, InterpolationCubic (through four pixels each way),
   InterpolationCubicBC (Catmull-Rom) or InterpolationLanczos (three lobes). Images too small for a method are shown by
   a simpler one. With InterpolationSmoothEdge beside it, points less than a pixel away from srcRoi blend its edge into
   what was there. 8-bit linear results are rounded down.

   To repeat the image's last pixels where a map leaves it, limit its coordinates to the image. */
#ifndef OZRI_REMAP_H
#define OZRI_REMAP_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

OZRI_API OzriStatus ozriRemap_8u_C1R(const uint8_t* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    const float* xMap, int32_t xMapStep, const float* yMap, int32_t yMapStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozriRemap_8u_C3R(const uint8_t* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    const float* xMap, int32_t xMapStep, const float* yMap, int32_t yMapStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozriRemap_8u_C4R(const uint8_t* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    const float* xMap, int32_t xMapStep, const float* yMap, int32_t yMapStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozriRemap_8u_AC4R(const uint8_t* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    const float* xMap, int32_t xMapStep, const float* yMap, int32_t yMapStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozriRemap_16u_C1R(const uint16_t* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    const float* xMap, int32_t xMapStep, const float* yMap, int32_t yMapStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozriRemap_16u_C3R(const uint16_t* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    const float* xMap, int32_t xMapStep, const float* yMap, int32_t yMapStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozriRemap_16u_C4R(const uint16_t* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    const float* xMap, int32_t xMapStep, const float* yMap, int32_t yMapStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozriRemap_16u_AC4R(const uint16_t* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    const float* xMap, int32_t xMapStep, const float* yMap, int32_t yMapStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozriRemap_16s_C1R(const int16_t* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    const float* xMap, int32_t xMapStep, const float* yMap, int32_t yMapStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozriRemap_16s_C3R(const int16_t* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    const float* xMap, int32_t xMapStep, const float* yMap, int32_t yMapStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozriRemap_16s_C4R(const int16_t* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    const float* xMap, int32_t xMapStep, const float* yMap, int32_t yMapStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozriRemap_16s_AC4R(const int16_t* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    const float* xMap, int32_t xMapStep, const float* yMap, int32_t yMapStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozriRemap_32f_C1R(const float* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    const float* xMap, int32_t xMapStep, const float* yMap, int32_t yMapStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozriRemap_32f_C3R(const float* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    const float* xMap, int32_t xMapStep, const float* yMap, int32_t yMapStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozriRemap_32f_C4R(const float* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    const float* xMap, int32_t xMapStep, const float* yMap, int32_t yMapStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozriRemap_32f_AC4R(const float* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    const float* xMap, int32_t xMapStep, const float* yMap, int32_t yMapStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozriRemap_64f_C1R(const double* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    const double* xMap, int32_t xMapStep, const double* yMap, int32_t yMapStep, double* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozriRemap_64f_C3R(const double* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    const double* xMap, int32_t xMapStep, const double* yMap, int32_t yMapStep, double* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozriRemap_64f_C4R(const double* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    const double* xMap, int32_t xMapStep, const double* yMap, int32_t yMapStep, double* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, OzriInterpolation interpolation);
OZRI_API OzriStatus ozriRemap_64f_AC4R(const double* src, OzriRoiSize srcSize, int32_t srcStep, OzriRect srcRoi,
    const double* xMap, int32_t xMapStep, const double* yMap, int32_t yMapStep, double* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, OzriInterpolation interpolation);

#ifdef __cplusplus
}
#endif

#endif
