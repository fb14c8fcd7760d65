/* Sums and means, one for each channel. Float images are added in doubles with HintAccurate, and with any other hint
   faster, in floats within each row. */
#ifndef OZRI_SUM_H
#define OZRI_SUM_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

OZRI_API Status ozriMean_16s_C1R(const int16_t* src, int32_t srcStep, RoiSize roiSize, double* result);
OZRI_API Status ozriMean_16s_C3R(const int16_t* src, int32_t srcStep, RoiSize roiSize, double* result);
OZRI_API Status ozriMean_16s_C4R(const int16_t* src, int32_t srcStep, RoiSize roiSize, double* result);
OZRI_API Status ozriMean_16u_C1R(const uint16_t* src, int32_t srcStep, RoiSize roiSize, double* result);
OZRI_API Status ozriMean_16u_C3R(const uint16_t* src, int32_t srcStep, RoiSize roiSize, double* result);
OZRI_API Status ozriMean_16u_C4R(const uint16_t* src, int32_t srcStep, RoiSize roiSize, double* result);
OZRI_API Status ozriMean_8u_C1R(const uint8_t* src, int32_t srcStep, RoiSize roiSize, double* result);
OZRI_API Status ozriMean_8u_C3R(const uint8_t* src, int32_t srcStep, RoiSize roiSize, double* result);
OZRI_API Status ozriMean_8u_C4R(const uint8_t* src, int32_t srcStep, RoiSize roiSize, double* result);
OZRI_API Status ozriSum_16s_C1R(const int16_t* src, int32_t srcStep, RoiSize roiSize, double* result);
OZRI_API Status ozriSum_16s_C3R(const int16_t* src, int32_t srcStep, RoiSize roiSize, double* result);
OZRI_API Status ozriSum_16s_C4R(const int16_t* src, int32_t srcStep, RoiSize roiSize, double* result);
OZRI_API Status ozriSum_16u_C1R(const uint16_t* src, int32_t srcStep, RoiSize roiSize, double* result);
OZRI_API Status ozriSum_16u_C3R(const uint16_t* src, int32_t srcStep, RoiSize roiSize, double* result);
OZRI_API Status ozriSum_16u_C4R(const uint16_t* src, int32_t srcStep, RoiSize roiSize, double* result);
OZRI_API Status ozriSum_8u_C1R(const uint8_t* src, int32_t srcStep, RoiSize roiSize, double* result);
OZRI_API Status ozriSum_8u_C3R(const uint8_t* src, int32_t srcStep, RoiSize roiSize, double* result);
OZRI_API Status ozriSum_8u_C4R(const uint8_t* src, int32_t srcStep, RoiSize roiSize, double* result);
OZRI_API Status ozriMean_32f_C1R(const float* src, int32_t srcStep, RoiSize roiSize, double* result, AlgorithmHint hint);
OZRI_API Status ozriMean_32f_C3R(const float* src, int32_t srcStep, RoiSize roiSize, double* result, AlgorithmHint hint);
OZRI_API Status ozriMean_32f_C4R(const float* src, int32_t srcStep, RoiSize roiSize, double* result, AlgorithmHint hint);
OZRI_API Status ozriSum_32f_C1R(const float* src, int32_t srcStep, RoiSize roiSize, double* result, AlgorithmHint hint);
OZRI_API Status ozriSum_32f_C3R(const float* src, int32_t srcStep, RoiSize roiSize, double* result, AlgorithmHint hint);
OZRI_API Status ozriSum_32f_C4R(const float* src, int32_t srcStep, RoiSize roiSize, double* result, AlgorithmHint hint);

#ifdef __cplusplus
}
#endif

#endif
