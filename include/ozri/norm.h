/* Norms, one for each channel: of an image, of the difference of two images, and of that difference relative to the
   second image. Inf is the largest magnitude, L1 the sum of all magnitudes, L2 the root of the sum of their squares.
   Float images are added in doubles with HintAccurate, and with any other hint faster, in floats. A NaN can hide any
   other value from Inf.

   A channel of zeros in the second image has no relative norm: it gives infinity, or NaN where the first image is zero
   too, and the call StatusWarnDivByZero. */
#ifndef OZRI_NORM_H
#define OZRI_NORM_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The sign is dropped before comparing: pixels of -7, 3 and 5 give 7. The magnitude of -32768 is
   32768, which an int16_t can't hold but the double result can. */
OZRI_API OzriStatus ozriNorm_Inf_16s_C1R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, double* value);
/* C treats value[3] as a plain pointer and doesn't check the length. The caller has to provide
   room for three doubles, which come in the order of the channels. */
OZRI_API OzriStatus ozriNorm_Inf_16s_C3R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, double value[3]);
/* The norms have no form that leaves out alpha. The fourth channel gets its own value, which a
   caller without use for it can ignore, but the room for it must be there. */
OZRI_API OzriStatus ozriNorm_Inf_16s_C4R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, double value[4]);
/* Unsigned pixels are their own magnitude, so this is the brightest value in the image, 65535 at
   most. */
OZRI_API OzriStatus ozriNorm_Inf_16u_C1R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNorm_Inf_16u_C3R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNorm_Inf_16u_C4R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, double value[4]);
/* No hint is taken because finding a maximum adds nothing up and so has no rounding to trade for
   speed. The change from float to double is exact. */
OZRI_API OzriStatus ozriNorm_Inf_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNorm_Inf_32f_C3R(const float* src, int32_t srcStep, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNorm_Inf_32f_C4R(const float* src, int32_t srcStep, OzriRoiSize roiSize, double value[4]);
OZRI_API OzriStatus ozriNorm_Inf_8u_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNorm_Inf_8u_C3R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNorm_Inf_8u_C4R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, double value[4]);
/* Magnitudes are added, not the pixels themselves, so -3 and 3 give 6 and don't cancel out. */
OZRI_API OzriStatus ozriNorm_L1_16s_C1R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNorm_L1_16s_C3R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNorm_L1_16s_C4R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, double value[4]);
/* The sum is too large for 32 bits even with images of moderate size: 65537 pixels of 65535 fill
   an unsigned 32 bit integer exactly, and one more overflows it. A double holds whole numbers
   exactly up to 2 to the power of 53. */
OZRI_API OzriStatus ozriNorm_L1_16u_C1R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNorm_L1_16u_C3R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNorm_L1_16u_C4R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, double value[4]);
/* The sum isn't divided by the number of pixels, so it grows with the region: 10 by 10 pixels of 5
   give 500. Divide by the pixel count to get the mean of an unsigned image. */
OZRI_API OzriStatus ozriNorm_L1_8u_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNorm_L1_8u_C3R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNorm_L1_8u_C4R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, double value[4]);
/* Pixels of 3 and -4 give the root of 9 + 16, which is 5. For the same two pixels Inf is 4 and L1
   is 7; Inf is at most L2, and L2 at most L1. The square of -32768 is 2 to the power of 30, so two
   of them are already too much for a signed 32 bit sum. */
OZRI_API OzriStatus ozriNorm_L2_16s_C1R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNorm_L2_16s_C3R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNorm_L2_16s_C4R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, double value[4]);
/* A single square can reach 4294836225, which just fits an unsigned 32 bit integer, so a sum of
   squares needs a wider type from the second pixel on. */
OZRI_API OzriStatus ozriNorm_L2_16u_C1R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNorm_L2_16u_C3R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNorm_L2_16u_C4R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, double value[4]);
/* Even with 8 bits the squares outgrow 32 bits: 66051 pixels of 255 still fit an unsigned sum, one
   more doesn't. That is hardly more than an image of 256 by 256. */
OZRI_API OzriStatus ozriNorm_L2_8u_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNorm_L2_8u_C3R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNorm_L2_8u_C4R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, double value[4]);
/* The hint decides how much of a long sum survives. A float has 24 bits of precision, so adding 1
   to 16777216 leaves it as it is, while a double still counts it. That value is a double with
   either choice doesn't bring lost digits back. */
OZRI_API OzriStatus ozriNorm_L1_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize roiSize, double* value,
    OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriNorm_L1_32f_C3R(const float* src, int32_t srcStep, OzriRoiSize roiSize, double value[3],
    OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriNorm_L1_32f_C4R(const float* src, int32_t srcStep, OzriRoiSize roiSize, double value[4],
    OzriAlgorithmHint hint);
/* Squaring doubles the exponent, so the hint affects the range here as well as the precision. A
   pixel of 1e20 has the square 1e40, which is beyond the largest float, about 3.4e38, but no
   trouble for a double. */
OZRI_API OzriStatus ozriNorm_L2_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize roiSize, double* value,
    OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriNorm_L2_32f_C3R(const float* src, int32_t srcStep, OzriRoiSize roiSize, double value[3],
    OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriNorm_L2_32f_C4R(const float* src, int32_t srcStep, OzriRoiSize roiSize, double value[4],
    OzriAlgorithmHint hint);
/* The difference of two int16_t can need 17 bits: 32767 and -32768 are 65535 apart. Swapping the
   two images changes nothing, as the sign is dropped. */
OZRI_API OzriStatus ozriNormDiff_Inf_16s_C1R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNormDiff_Inf_16s_C3R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNormDiff_Inf_16s_C4R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[4]);
/* The difference is meant as a signed number before its magnitude is taken: 3 and 5 are 2 apart,
   not the 65534 that subtracting in uint16_t would give. */
OZRI_API OzriStatus ozriNormDiff_Inf_16u_C1R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNormDiff_Inf_16u_C3R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNormDiff_Inf_16u_C4R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[4]);
/* Two infinities of the same sign have the difference NaN, not 0, so equal images can fail to give
   0 when they hold infinities. */
OZRI_API OzriStatus ozriNormDiff_Inf_32f_C1R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNormDiff_Inf_32f_C3R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNormDiff_Inf_32f_C4R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double value[4]);
/* A result of 0 means that the two images are equal in the region, which makes this a simple test
   for equality. A result of 1 means that no pixel is off by more than one step. */
OZRI_API OzriStatus ozriNormDiff_Inf_8u_C1R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNormDiff_Inf_8u_C3R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNormDiff_Inf_8u_C4R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[4]);
/* Divided by the number of pixels this is the mean absolute error. A single pixel can add up to
   65535, twice what it can add to the plain norm of an int16_t image. */
OZRI_API OzriStatus ozriNormDiff_L1_16s_C1R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNormDiff_L1_16s_C3R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNormDiff_L1_16s_C4R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[4]);
OZRI_API OzriStatus ozriNormDiff_L1_16u_C1R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNormDiff_L1_16u_C3R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNormDiff_L1_16u_C4R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[4]);
/* Take 10 and 20 in the first image, 13 and 16 in the second. The differences are -3 and 4, so L1
   gives 7, L2 gives 5 and Inf gives 4. */
OZRI_API OzriStatus ozriNormDiff_L1_8u_C1R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNormDiff_L1_8u_C3R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNormDiff_L1_8u_C4R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[4]);
/* The square of this value divided by the number of pixels is the mean squared error. Differences
   of 3 and 4 give 5, and 25 / 2 is an error of 12.5. */
OZRI_API OzriStatus ozriNormDiff_L2_16s_C1R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNormDiff_L2_16s_C3R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNormDiff_L2_16s_C4R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[4]);
OZRI_API OzriStatus ozriNormDiff_L2_16u_C1R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNormDiff_L2_16u_C3R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNormDiff_L2_16u_C4R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[4]);
/* Squaring gives large errors more weight: one pixel off by 10 gives 10, just as a hundred pixels
   off by 1 do, while L1 gives 10 for the first and 100 for the second. */
OZRI_API OzriStatus ozriNormDiff_L2_8u_C1R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNormDiff_L2_8u_C3R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNormDiff_L2_8u_C4R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[4]);
/* The order of the images matters here, unlike with NormDiff, because the second is the one
   divided by. With 10 and 20 against 13 and 16 the result is 4 / 16 = 0.25; with the images
   swapped it is 4 / 20 = 0.2. */
OZRI_API OzriStatus ozriNormRel_Inf_16s_C1R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double* value);
/* One status stands for the three channels, so the warning doesn't tell which of them is zero in
   the second image. Look at the values for that: an infinity or NaN in one channel says nothing
   against the other two. */
OZRI_API OzriStatus ozriNormRel_Inf_16s_C3R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNormRel_Inf_16s_C4R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[4]);
/* The two maxima are found apart and may come from different pixels. With 1 and 100 against 5 and
   100 the result is 4 / 100 = 0.04, not the 4 / 5 of the first pixel. */
OZRI_API OzriStatus ozriNormRel_Inf_16u_C1R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNormRel_Inf_16u_C3R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNormRel_Inf_16u_C4R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[4]);
/* With floats a NaN in value can also come from a NaN in the images, so the status is the better
   sign of a zero channel. */
OZRI_API OzriStatus ozriNormRel_Inf_32f_C1R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNormRel_Inf_32f_C3R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNormRel_Inf_32f_C4R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double value[4]);
/* The result isn't limited to 1: 100 against 1 gives 99. Two black images are equal but give NaN,
   so a comparison with 0 or with a tolerance fails for them. */
OZRI_API OzriStatus ozriNormRel_Inf_8u_C1R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNormRel_Inf_8u_C3R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNormRel_Inf_8u_C4R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[4]);
/* Both sums grow with the region, so their ratio can be compared between images of different size.
   With 10 and 20 against 13 and 16 it is 7 / 29, about 0.24, and stays so when the pixels are
   repeated. */
OZRI_API OzriStatus ozriNormRel_L1_16s_C1R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNormRel_L1_16s_C3R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNormRel_L1_16s_C4R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[4]);
OZRI_API OzriStatus ozriNormRel_L1_16u_C1R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNormRel_L1_16u_C3R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNormRel_L1_16u_C4R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[4]);
/* This is a ratio of two sums, not the mean of the ratios of single pixels. Zero pixels in the
   second image do no harm as long as the channel has one that isn't zero. */
OZRI_API OzriStatus ozriNormRel_L1_8u_C1R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNormRel_L1_8u_C3R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNormRel_L1_8u_C4R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    OzriRoiSize roiSize, double value[4]);
/* With 10 and 20 against 13 and 16 this is 5 divided by the root of 169 + 256, about 0.24. The
   number of pixels cancels out, so it is also the root of the mean squared error relative to the
   root mean square of the second image. */
OZRI_API OzriStatus ozriNormRel_L2_16s_C1R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNormRel_L2_16s_C3R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNormRel_L2_16s_C4R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[4]);
OZRI_API OzriStatus ozriNormRel_L2_16u_C1R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNormRel_L2_16u_C3R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNormRel_L2_16u_C4R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, double value[4]);
/* Scaling both images by the same factor leaves the result as it is. Taken as noise relative to
   signal, a value of 0.01 is a ratio of 40 dB. */
OZRI_API OzriStatus ozriNormRel_L2_8u_C1R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    OzriRoiSize roiSize, double* value);
OZRI_API OzriStatus ozriNormRel_L2_8u_C3R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    OzriRoiSize roiSize, double value[3]);
OZRI_API OzriStatus ozriNormRel_L2_8u_C4R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    OzriRoiSize roiSize, double value[4]);
/* Small differences over a large image are where the hint counts most: once a float sum has
   reached 16777216, adding 0.5 no longer changes it. */
OZRI_API OzriStatus ozriNormDiff_L1_32f_C1R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double* value, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriNormDiff_L1_32f_C3R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double value[3], OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriNormDiff_L1_32f_C4R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double value[4], OzriAlgorithmHint hint);
/* Squaring makes small differences smaller still: 1e-30 becomes 1e-60, which is 0 as a float but
   not as a double. HintAccurate is the choice when such differences matter. */
OZRI_API OzriStatus ozriNormDiff_L2_32f_C1R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double* value, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriNormDiff_L2_32f_C3R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double value[3], OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriNormDiff_L2_32f_C4R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double value[4], OzriAlgorithmHint hint);
/* One hint covers the whole call, both the difference and the norm of the second image that it is
   divided by. */
OZRI_API OzriStatus ozriNormRel_L1_32f_C1R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double* value, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriNormRel_L1_32f_C3R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double value[3], OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriNormRel_L1_32f_C4R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double value[4], OzriAlgorithmHint hint);
/* The result is a ratio, but the sums behind it have the range of squares. Pixels near 1e20 or
   1e-30 therefore call for HintAccurate even when the ratio itself is an ordinary number. */
OZRI_API OzriStatus ozriNormRel_L2_32f_C1R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double* value, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriNormRel_L2_32f_C3R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double value[3], OzriAlgorithmHint hint);
/* The hint comes after value, which has to have room for four doubles, the fourth channel being
   measured like the others. */
OZRI_API OzriStatus ozriNormRel_L2_32f_C4R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, double value[4], OzriAlgorithmHint hint);

#ifdef __cplusplus
}
#endif

#endif
