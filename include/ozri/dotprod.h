/* Dot products. */
#ifndef OZRI_DOTPROD_H
#define OZRI_DOTPROD_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Products of two images, added up for each channel but alpha. Steps may be negative. */
OZRI_API OzriStatus ozriDotProd_16s64f_AC4R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double result[3]);
/* The single sum goes to *result. A product here is at most 2^30 in size, from -32768 times
   itself, and a double holds every whole number up to 2^53, so the total of up to 2^23 elements
   fits without rounding. */
OZRI_API OzriStatus ozriDotProd_16s64f_C1R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double* result);
/* C takes result[3] as a plain pointer, so the size isn't enforced: the caller must provide room
   for three doubles, one for each channel. */
OZRI_API OzriStatus ozriDotProd_16s64f_C3R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double result[3]);
/* The fourth channel is summed like the others, so result needs four doubles. An array made for
   the three sums of the AC4R form is too short. */
OZRI_API OzriStatus ozriDotProd_16s64f_C4R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double result[4]);
OZRI_API OzriStatus ozriDotProd_16u64f_AC4R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double result[3]);
/* The largest product is 65535 * 65535 = 4294836225, just under 2^32, so a double can hold the
   total of 2^21 elements exactly. */
OZRI_API OzriStatus ozriDotProd_16u64f_C1R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double* result);
OZRI_API OzriStatus ozriDotProd_16u64f_C3R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double result[3]);
OZRI_API OzriStatus ozriDotProd_16u64f_C4R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double result[4]);
OZRI_API OzriStatus ozriDotProd_32s64f_AC4R(const int32_t* src1, int32_t src1Step, const int32_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double result[3]);
/* One product can reach 2^62, beyond the 2^53 up to which a double holds every whole number, so
   even a single element may come out rounded: 134217729 squared is 2^54 + 2^28 + 1, and its last 1
   is lost. */
OZRI_API OzriStatus ozriDotProd_32s64f_C1R(const int32_t* src1, int32_t src1Step, const int32_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double* result);
OZRI_API OzriStatus ozriDotProd_32s64f_C3R(const int32_t* src1, int32_t src1Step, const int32_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double result[3]);
OZRI_API OzriStatus ozriDotProd_32s64f_C4R(const int32_t* src1, int32_t src1Step, const int32_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double result[4]);
OZRI_API OzriStatus ozriDotProd_32u64f_AC4R(const uint32_t* src1, int32_t src1Step, const uint32_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double result[3]);
OZRI_API OzriStatus ozriDotProd_32u64f_C1R(const uint32_t* src1, int32_t src1Step, const uint32_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double* result);
OZRI_API OzriStatus ozriDotProd_32u64f_C3R(const uint32_t* src1, int32_t src1Step, const uint32_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double result[3]);
OZRI_API OzriStatus ozriDotProd_32u64f_C4R(const uint32_t* src1, int32_t src1Step, const uint32_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double result[4]);
OZRI_API OzriStatus ozriDotProd_8u64f_AC4R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double result[3]);
/* With the elements 1, 2, 3 and 4, 5, 6 the result is 4 + 10 + 18 = 32. */
OZRI_API OzriStatus ozriDotProd_8u64f_C1R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    OzriRoiSize roiSize, double* result);
OZRI_API OzriStatus ozriDotProd_8u64f_C3R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    OzriRoiSize roiSize, double result[3]);
OZRI_API OzriStatus ozriDotProd_8u64f_C4R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    OzriRoiSize roiSize, double result[4]);
OZRI_API OzriStatus ozriDotProd_32f64f_AC4R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double result[3], OzriAlgorithmHint hint);
/* Only the float forms take a hint. The product of two floats fits a double exactly, but adding
   can round, so the order of adding may show in the last digits. A NaN in either image makes the
   sum NaN. */
OZRI_API OzriStatus ozriDotProd_32f64f_C1R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double* result, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriDotProd_32f64f_C3R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double result[3], OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriDotProd_32f64f_C4R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double result[4], OzriAlgorithmHint hint);

/* The sum of `length` rows of `width` elements, each multiplied by its value. */
OZRI_API OzriStatus ozriDotProdCol_32f_L2(const float* const rows[], const float* values, int32_t length, float* dst,
    int32_t width);
/* Element i of dst is the sum over k of rows[k][i] * values[k], so rows and values both need
   length entries, and each row needs width elements. With values 0.5 and 2 and the rows {4, 6} and
   {1, 3}, dst becomes {4, 9}. */
OZRI_API OzriStatus ozriDotProdCol_64f_L2(const double* const rows[], const double* values, int32_t length,
    double* dst, int32_t width);

#ifdef __cplusplus
}
#endif

#endif
