/* The smaller or the larger of two images, element by element. Of two floats the second image's stays where they are
   equal or one is NaN; in place, that is the image worked on. */
#ifndef OZRI_EVERY_H
#define OZRI_EVERY_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Each result is one of the two elements, so nothing is rounded or clamped and no scaleFactor is
   needed. For integers the order of the two sources makes no difference: 7 and 9 give 9 either
   way. */
OZRI_API OzriStatus ozriMaxEvery_16u_C1R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* The order of the sources matters for floats. With NaN in src1 and 3 in src2 the result is 3;
   swapped, it is NaN. Zeros of different sign count as equal, so +0 in src1 and -0 in src2 give
   -0. */
OZRI_API OzriStatus ozriMaxEvery_32f_C1R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMaxEvery_8u_C1R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMinEvery_16u_C1R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* Ties and NaN follow the same rule as in the maximum, so where src1 is NaN and src2 is 5 both
   functions give 5, and the NaN shows in neither result. */
OZRI_API OzriStatus ozriMinEvery_32f_C1R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMinEvery_8u_C1R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* srcDst is both the second image and the place of the result, while src is only read. The 16s
   forms exist in place only, so a caller that needs both sources afterwards has to copy one first. */
OZRI_API OzriStatus ozriMaxEvery_16s_AC4IR(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* Calling this once for each of several images gathers their maximum in srcDst. It must hold valid
   elements before the first call: a copy of the first image, or -32768 throughout, which any
   element equals or exceeds. */
OZRI_API OzriStatus ozriMaxEvery_16s_C1IR(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMaxEvery_16s_C3IR(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMaxEvery_16s_C4IR(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMaxEvery_16u_AC4IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* A running maximum can start from an image of zeros, since no unsigned element is smaller. */
OZRI_API OzriStatus ozriMaxEvery_16u_C1IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMaxEvery_16u_C3IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMaxEvery_16u_C4IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMaxEvery_32f_AC4IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* A NaN in src leaves srcDst as it was, but a NaN already in srcDst stays there through every
   later call. For a running maximum, NaNs in the first image therefore stick if srcDst starts as
   its copy, and are passed over if srcDst starts at minus infinity. */
OZRI_API OzriStatus ozriMaxEvery_32f_C1IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMaxEvery_32f_C3IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMaxEvery_32f_C4IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMaxEvery_8u_AC4IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMaxEvery_8u_C1IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMaxEvery_8u_C3IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMaxEvery_8u_C4IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMinEvery_16s_AC4IR(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* A running minimum needs the opposite start: 32767 throughout, or a copy of the first image.
   Starting from zeros would hide every positive element. */
OZRI_API OzriStatus ozriMinEvery_16s_C1IR(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMinEvery_16s_C3IR(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMinEvery_16s_C4IR(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMinEvery_16u_AC4IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* Here the neutral start is 65535; an image of zeros would stay zero whatever src holds. */
OZRI_API OzriStatus ozriMinEvery_16u_C1IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMinEvery_16u_C3IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMinEvery_16u_C4IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMinEvery_32f_AC4IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* Starting from plus infinity, an element that is NaN in every src remains infinity, which marks
   the places that never got a number. */
OZRI_API OzriStatus ozriMinEvery_32f_C1IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMinEvery_32f_C3IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMinEvery_32f_C4IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMinEvery_8u_AC4IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* The neutral start for 8u is 255. Using the maximum and the minimum together takes two
   accumulators, as each call overwrites its srcDst. */
OZRI_API OzriStatus ozriMinEvery_8u_C1IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMinEvery_8u_C3IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMinEvery_8u_C4IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);

#ifdef __cplusplus
}
#endif

#endif
