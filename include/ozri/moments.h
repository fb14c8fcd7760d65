/* Moments of images up to the third order, and what follows from them. A state holds the sums of one image, for one
   channel or three. */
#ifndef OZRI_MOMENTS_H
#define OZRI_MOMENTS_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Made in a block of yours by ozriMomentInit_64f. */
typedef struct OzriMomentState OzriMomentState;
OZRI_SHORT_NAME(MomentState)

OZRI_API OzriStatus ozriMomentGetStateSize_64f(OzriAlgorithmHint hint, int32_t* size);
OZRI_API OzriStatus ozriMomentInit_64f(OzriMomentState* state, OzriAlgorithmHint hint);

/* Fills the state anew. */
OZRI_API OzriStatus ozriMoments64f_16u_AC4R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize,
    OzriMomentState* state);
OZRI_API OzriStatus ozriMoments64f_16u_C1R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize,
    OzriMomentState* state);
OZRI_API OzriStatus ozriMoments64f_16u_C3R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize,
    OzriMomentState* state);
OZRI_API OzriStatus ozriMoments64f_32f_AC4R(const float* src, int32_t srcStep, OzriRoiSize roiSize,
    OzriMomentState* state);
OZRI_API OzriStatus ozriMoments64f_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize roiSize,
    OzriMomentState* state);
OZRI_API OzriStatus ozriMoments64f_32f_C3R(const float* src, int32_t srcStep, OzriRoiSize roiSize,
    OzriMomentState* state);
OZRI_API OzriStatus ozriMoments64f_8u_AC4R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize,
    OzriMomentState* state);
OZRI_API OzriStatus ozriMoments64f_8u_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize,
    OzriMomentState* state);
OZRI_API OzriStatus ozriMoments64f_8u_C3R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize,
    OzriMomentState* state);

/* Orders are powers of the column and of the row, together 3 at the most. roiOffset says where the region lay in its
   image. Normalised moments are divided by that of order 0 to the power of (orderX + orderY) / 2 + 1. */
OZRI_API OzriStatus ozriGetNormalizedSpatialMoment_64f(const OzriMomentState* state, int32_t orderX, int32_t orderY,
    int32_t channel, OzriPoint roiOffset, double* value);
OZRI_API OzriStatus ozriGetSpatialMoment_64f(const OzriMomentState* state, int32_t orderX, int32_t orderY,
    int32_t channel, OzriPoint roiOffset, double* value);

/* About the centre of mass. */
OZRI_API OzriStatus ozriGetCentralMoment_64f(const OzriMomentState* state, int32_t orderX, int32_t orderY,
    int32_t channel, double* value);
OZRI_API OzriStatus ozriGetNormalizedCentralMoment_64f(const OzriMomentState* state, int32_t orderX, int32_t orderY,
    int32_t channel, double* value);

/* Seven numbers that stay when the image is moved, scaled or turned. */
OZRI_API OzriStatus ozriGetHuMoments_64f(const OzriMomentState* state, int32_t channel, double* values);

#ifdef __cplusplus
}
#endif

#endif
