/* How many elements of each channel lie between two bounds, the bounds included. Counts go on modulo 2^32: as uint32_t
   they are right up to 4.29e9 pixels. */
#ifndef OZRI_COUNTINRANGE_H
#define OZRI_COUNTINRANGE_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

OZRI_API OzriStatus ozriCountInRange_32f_AC4R(const float* src, int32_t srcStep, OzriRoiSize roiSize,
    int32_t counts[3], const float lowerBound[3], const float upperBound[3]);
OZRI_API OzriStatus ozriCountInRange_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize roiSize, int32_t* counts,
    float lowerBound, float upperBound);
OZRI_API OzriStatus ozriCountInRange_32f_C3R(const float* src, int32_t srcStep, OzriRoiSize roiSize, int32_t counts[3],
    const float lowerBound[3], const float upperBound[3]);
OZRI_API OzriStatus ozriCountInRange_8u_AC4R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize,
    int32_t counts[3], const uint8_t lowerBound[3], const uint8_t upperBound[3]);
OZRI_API OzriStatus ozriCountInRange_8u_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, int32_t* counts,
    uint8_t lowerBound, uint8_t upperBound);
OZRI_API OzriStatus ozriCountInRange_8u_C3R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize,
    int32_t counts[3], const uint8_t lowerBound[3], const uint8_t upperBound[3]);

#ifdef __cplusplus
}
#endif

#endif
