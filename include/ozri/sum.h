/* Sums and means, one for each channel. Float images are added in doubles with HintAccurate, and with any other hint
   faster, in floats within each row. */
#ifndef OZRI_SUM_H
#define OZRI_SUM_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Adds up the pixels of a rectangle, channel by channel, and gives either the total or the mean
   over the pixels, as doubles whatever the type of the image. Data goes one way: from src, a row
   at a time with srcStep between rows, into result, which the caller owns. That array needs one,
   three or four places to match the layout; as a parameter it is a mere pointer, so the compiler
   does not check its length. Success or failure comes back as the status, apart from the numbers.
   Only the float versions take a hint. */
OZRI_API OzriStatus ozriMean_16s_C1R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, double* result);
OZRI_API OzriStatus ozriMean_16s_C3R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, double result[3]);
/* The fourth channel is treated as the other three are, so a picture with alpha gets the mean of
   its alpha in result[3]. */
OZRI_API OzriStatus ozriMean_16s_C4R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, double result[4]);
OZRI_API OzriStatus ozriMean_16u_C1R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, double* result);
OZRI_API OzriStatus ozriMean_16u_C3R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, double result[3]);
OZRI_API OzriStatus ozriMean_16u_C4R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, double result[4]);
OZRI_API OzriStatus ozriMean_8u_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, double* result);
OZRI_API OzriStatus ozriMean_8u_C3R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, double result[3]);
OZRI_API OzriStatus ozriMean_8u_C4R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, double result[4]);
OZRI_API OzriStatus ozriSum_16s_C1R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, double* result);
OZRI_API OzriStatus ozriSum_16s_C3R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, double result[3]);
OZRI_API OzriStatus ozriSum_16s_C4R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, double result[4]);
OZRI_API OzriStatus ozriSum_16u_C1R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, double* result);
OZRI_API OzriStatus ozriSum_16u_C3R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, double result[3]);
OZRI_API OzriStatus ozriSum_16u_C4R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, double result[4]);
/* A total soon leaves the range of 32 bits: 4096 x 4096 white pixels give 16777216 * 255 =
   4278190080. A double holds whole numbers exactly up to 2^53. */
OZRI_API OzriStatus ozriSum_8u_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, double* result);
OZRI_API OzriStatus ozriSum_8u_C3R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, double result[3]);
OZRI_API OzriStatus ozriSum_8u_C4R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, double result[4]);
OZRI_API OzriStatus ozriMean_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize roiSize, double* result,
    OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriMean_32f_C3R(const float* src, int32_t srcStep, OzriRoiSize roiSize, double result[3],
    OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriMean_32f_C4R(const float* src, int32_t srcStep, OzriRoiSize roiSize, double result[4],
    OzriAlgorithmHint hint);
/* The hint matters where a row mixes large and small values. In floats 16777216 + 1 is still
   16777216, so small elements can get lost next to a large subtotal, while doubles keep them. */
OZRI_API OzriStatus ozriSum_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize roiSize, double* result,
    OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriSum_32f_C3R(const float* src, int32_t srcStep, OzriRoiSize roiSize, double result[3],
    OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriSum_32f_C4R(const float* src, int32_t srcStep, OzriRoiSize roiSize, double result[4],
    OzriAlgorithmHint hint);

#ifdef __cplusplus
}
#endif

#endif
