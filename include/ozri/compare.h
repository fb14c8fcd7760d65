/* Masks: one byte for each pixel, 0xFF where the relation holds in all its channels and 0 elsewhere. The first image,
   and an image next to a constant, stand on the left of the relation. NaN stands in no relation to anything. */
#ifndef OZRI_COMPARE_H
#define OZRI_COMPARE_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Two images. */
OZRI_API OzriStatus ozriCompare_16s_AC4R(const int16_t* src1, int32_t src1Step, const int16_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
/* The type decides how the bits are read: 0xFFFF is -1 here and less than 0, while the 16u
   functions take it as 65535, greater than 0. */
OZRI_API OzriStatus ozriCompare_16s_C1R(const int16_t* src1, int32_t src1Step, const int16_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
/* One mask byte answers for three channels, so a mask can't be inverted to get the opposite
   relation. For "less", (1, 2, 3) against (2, 3, 3) gives 0 because of the third channel, yet
   "greater or equal" gives 0 as well, because of the first two. */
OZRI_API OzriStatus ozriCompare_16s_C3R(const int16_t* src1, int32_t src1Step, const int16_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
/* The fourth channel counts like the others: pixels that differ in it alone are not equal. */
OZRI_API OzriStatus ozriCompare_16s_C4R(const int16_t* src1, int32_t src1Step, const int16_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
OZRI_API OzriStatus ozriCompare_16u_AC4R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
/* A row of w pixels takes 2w bytes in each source but w bytes in the mask, so dstStep can't simply
   be taken over from the sources. */
OZRI_API OzriStatus ozriCompare_16u_C1R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
OZRI_API OzriStatus ozriCompare_16u_C3R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
OZRI_API OzriStatus ozriCompare_16u_C4R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
OZRI_API OzriStatus ozriCompare_32f_AC4R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
/* Comparing an image with itself for equality gives 0 exactly where a pixel is NaN. That is a way
   to find the NaNs before a conversion to integers. */
OZRI_API OzriStatus ozriCompare_32f_C1R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
/* One NaN among the three channels is enough to turn the whole pixel's mask to 0, whatever the
   operation. */
OZRI_API OzriStatus ozriCompare_32f_C3R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
OZRI_API OzriStatus ozriCompare_32f_C4R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
OZRI_API OzriStatus ozriCompare_8u_AC4R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
/* The mask can go straight into ozriCopy_8u_C1MR and its like, which copy where the mask is not
   zero. */
OZRI_API OzriStatus ozriCompare_8u_C1R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
OZRI_API OzriStatus ozriCompare_8u_C3R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
OZRI_API OzriStatus ozriCompare_8u_C4R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);

/* An image and a constant: one value for each channel. */
OZRI_API OzriStatus ozriCompareC_16s_AC4R(const int16_t* src, int32_t srcStep, const int16_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
/* The constant is the right-hand side: "greater" with value 100 marks a pixel of 150. To ask
   whether the constant is greater than the pixel, take the opposite relation, not other arguments. */
OZRI_API OzriStatus ozriCompareC_16s_C1R(const int16_t* src, int32_t srcStep, int16_t value, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
/* In a parameter list, value[3] is a plain pointer, and the compiler doesn't have to check its
   length. The caller must supply three readable elements. */
OZRI_API OzriStatus ozriCompareC_16s_C3R(const int16_t* src, int32_t srcStep, const int16_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
/* Needs four values, the last for the fourth channel. An array made for the C3R or AC4R function
   is one element too short. */
OZRI_API OzriStatus ozriCompareC_16s_C4R(const int16_t* src, int32_t srcStep, const int16_t value[4], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
/* Pixels have four channels but the constant has three values, so the fourth channel has nothing
   to be compared with. */
OZRI_API OzriStatus ozriCompareC_16u_AC4R(const uint16_t* src, int32_t srcStep, const uint16_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
/* The argument is converted to uint16_t before the call, without clamping: -1 arrives as 65535,
   and 70000 as 4464. */
OZRI_API OzriStatus ozriCompareC_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t value, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
OZRI_API OzriStatus ozriCompareC_16u_C3R(const uint16_t* src, int32_t srcStep, const uint16_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
OZRI_API OzriStatus ozriCompareC_16u_C4R(const uint16_t* src, int32_t srcStep, const uint16_t value[4], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
OZRI_API OzriStatus ozriCompareC_32f_AC4R(const float* src, int32_t srcStep, const float value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
/* A double constant is rounded to float on the way in, so 0.1 does match pixels that were stored
   as 0.1f. */
OZRI_API OzriStatus ozriCompareC_32f_C1R(const float* src, int32_t srcStep, float value, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriCmpOp operation);
/* A NaN in any of the three values makes the mask 0 for the whole image. */
OZRI_API OzriStatus ozriCompareC_32f_C3R(const float* src, int32_t srcStep, const float value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
OZRI_API OzriStatus ozriCompareC_32f_C4R(const float* src, int32_t srcStep, const float value[4], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
OZRI_API OzriStatus ozriCompareC_8u_AC4R(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
/* Limits outside the byte range wrap at the call. "Less than 256" turns into "less than 0", which
   holds for no pixel, instead of holding for all. */
OZRI_API OzriStatus ozriCompareC_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t value, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
OZRI_API OzriStatus ozriCompareC_8u_C3R(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);
OZRI_API OzriStatus ozriCompareC_8u_C4R(const uint8_t* src, int32_t srcStep, const uint8_t value[4], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriCmpOp operation);

/* Channels are equal where they differ by `tolerance` at most. An infinity doesn't equal itself. */
OZRI_API OzriStatus ozriCompareEqualEps_32f_AC4R(const float* src1, int32_t src1Step, const float* src2,
    int32_t src2Step, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, float tolerance);
/* The limit itself still counts as equal: with a tolerance of 0.5, 1.0 equals 1.5. Two equal
   infinities fail since their difference is NaN. */
OZRI_API OzriStatus ozriCompareEqualEps_32f_C1R(const float* src1, int32_t src1Step, const float* src2,
    int32_t src2Step, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, float tolerance);
/* The tolerance applies to each channel alone, not to the distance between colours. With 0.1, (0,
   0, 0) equals (0.1, 0.1, 0.1), though these lie about 0.17 apart. */
OZRI_API OzriStatus ozriCompareEqualEps_32f_C3R(const float* src1, int32_t src1Step, const float* src2,
    int32_t src2Step, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, float tolerance);
OZRI_API OzriStatus ozriCompareEqualEps_32f_C4R(const float* src1, int32_t src1Step, const float* src2,
    int32_t src2Step, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, float tolerance);
OZRI_API OzriStatus ozriCompareEqualEpsC_32f_AC4R(const float* src, int32_t srcStep, const float value[3],
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, float tolerance);
/* Works as a range test in one call: value 10 with tolerance 2 marks pixels from 8 to 12, both
   ends included. With a negative tolerance nothing is equal, as no difference is below 0. */
OZRI_API OzriStatus ozriCompareEqualEpsC_32f_C1R(const float* src, int32_t srcStep, float value, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, float tolerance);
/* Picks out the pixels near one colour. There are three centres but a single tolerance, so
   channels that need different widths take separate calls on single channels. */
OZRI_API OzriStatus ozriCompareEqualEpsC_32f_C3R(const float* src, int32_t srcStep, const float value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, float tolerance);
OZRI_API OzriStatus ozriCompareEqualEpsC_32f_C4R(const float* src, int32_t srcStep, const float value[4], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, float tolerance);

#ifdef __cplusplus
}
#endif

#endif
