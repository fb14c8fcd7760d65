/* Moments of images up to the third order, and what follows from them. A state holds the sums of one image, for one
   channel or three. */
#ifndef OZRI_MOMENTS_H
#define OZRI_MOMENTS_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Made in a block of yours by ozriMomentInit_64f. */
typedef struct MomentState MomentState;

OZRI_API Status ozriMomentGetStateSize_64f(AlgorithmHint hint, int32_t* size);
OZRI_API Status ozriMomentInit_64f(MomentState* state, AlgorithmHint hint);

/* Fills the state anew. */
OZRI_API Status ozriMoments64f_16u_AC4R(const uint16_t* src, int32_t srcStep, RoiSize roiSize, MomentState* state);
OZRI_API Status ozriMoments64f_16u_C1R(const uint16_t* src, int32_t srcStep, RoiSize roiSize, MomentState* state);
OZRI_API Status ozriMoments64f_16u_C3R(const uint16_t* src, int32_t srcStep, RoiSize roiSize, MomentState* state);
OZRI_API Status ozriMoments64f_32f_AC4R(const float* src, int32_t srcStep, RoiSize roiSize, MomentState* state);
OZRI_API Status ozriMoments64f_32f_C1R(const float* src, int32_t srcStep, RoiSize roiSize, MomentState* state);
OZRI_API Status ozriMoments64f_32f_C3R(const float* src, int32_t srcStep, RoiSize roiSize, MomentState* state);
OZRI_API Status ozriMoments64f_8u_AC4R(const uint8_t* src, int32_t srcStep, RoiSize roiSize, MomentState* state);
OZRI_API Status ozriMoments64f_8u_C1R(const uint8_t* src, int32_t srcStep, RoiSize roiSize, MomentState* state);
OZRI_API Status ozriMoments64f_8u_C3R(const uint8_t* src, int32_t srcStep, RoiSize roiSize, MomentState* state);

/* Orders are powers of the column and of the row, together 3 at the most. roiOffset says where the region lay in its
   image. */
OZRI_API Status ozriGetNormalizedSpatialMoment_64f(const MomentState* state, int32_t orderX, int32_t orderY,
    int32_t channel, Point roiOffset, double* value);
OZRI_API Status ozriGetSpatialMoment_64f(const MomentState* state, int32_t orderX, int32_t orderY, int32_t channel,
    Point roiOffset, double* value);

/* About the centre of mass. */
OZRI_API Status ozriGetCentralMoment_64f(const MomentState* state, int32_t orderX, int32_t orderY, int32_t channel,
    double* value);
OZRI_API Status ozriGetNormalizedCentralMoment_64f(const MomentState* state, int32_t orderX, int32_t orderY,
    int32_t channel, double* value);

/* Seven numbers that stay when the image is moved, scaled or turned. */
OZRI_API Status ozriGetHuMoments_64f(const MomentState* state, int32_t channel, double* values);

#ifdef __cplusplus
}
#endif

#endif
