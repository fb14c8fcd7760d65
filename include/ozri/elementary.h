/* Functions of one element: absolute value, square, square root, exponential and natural logarithm. Integer results
   are divided by 2 to the power of scaleFactor and clamped to their type; halves are rounded to even, and up by
   ozriExp. Elements that a function isn't defined for get a result too, and the warning tells of them. */
#ifndef OZRI_ELEMENTARY_H
#define OZRI_ELEMENTARY_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The magnitude. That of the lowest 16s number is clamped. */
OZRI_API OzriStatus ozriAbs_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* -5 gives 5, but -32768 gives 32767, since 32768 doesn't fit the type. The result is then one
   less than the true magnitude. */
OZRI_API OzriStatus ozriAbs_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAbs_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAbs_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAbs_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* The range of floats is the same on both sides of zero, so nothing has to be clamped here, unlike
   in the 16s forms. */
OZRI_API OzriStatus ozriAbs_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAbs_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAbs_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* The in-place forms have one image and one step: the result replaces the element, and its sign
   can't be recovered afterwards. Use the forms with a separate dst where the source is still
   needed. */
OZRI_API OzriStatus ozriAbs_16s_AC4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAbs_16s_C1IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAbs_16s_C3IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAbs_16s_C4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAbs_32f_AC4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAbs_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAbs_32f_C3IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAbs_32f_C4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);

/* The square. */
OZRI_API OzriStatus ozriSqr_16s_AC4RSfs(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* 300 squared is 90000: scaleFactor 0 clamps it to 32767, and 2 gives 90000 / 4 = 22500. The
   largest square, that of -32768, is 2^30, so 15 still clamps it by one, from 32768 to 32767, and
   16 is the first factor that fits every element. */
OZRI_API OzriStatus ozriSqr_16s_C1RSfs(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqr_16s_C3RSfs(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqr_16s_C4RSfs(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqr_16u_AC4RSfs(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* With scaleFactor 16 nothing is clamped: 65535 squared is 4294836225, which gives 65534. The
   price is at the low end, where elements up to 181 give 0, since 181 * 181 = 32761 is less than
   half of 65536. */
OZRI_API OzriStatus ozriSqr_16u_C1RSfs(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqr_16u_C3RSfs(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqr_16u_C4RSfs(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqr_8u_AC4RSfs(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* With scaleFactor 0 elements from 16 up are clamped to 255, since 16 * 16 = 256. With 8 the whole
   range fits, as 255 * 255 = 65025 gives 254. Halves go to the even neighbour: 3 with scaleFactor
   1 is 9 / 2 = 4.5 and gives 4. */
OZRI_API OzriStatus ozriSqr_8u_C1RSfs(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqr_8u_C3RSfs(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqr_8u_C4RSfs(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqr_16s_AC4IRSfs(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The scaled square overwrites the element, so a second call squares the scaled value: 10 with
   scaleFactor 1 becomes 50, then 1250. */
OZRI_API OzriStatus ozriSqr_16s_C1IRSfs(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqr_16s_C3IRSfs(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqr_16s_C4IRSfs(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqr_16u_AC4IRSfs(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriSqr_16u_C1IRSfs(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqr_16u_C3IRSfs(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqr_16u_C4IRSfs(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqr_8u_AC4IRSfs(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqr_8u_C1IRSfs(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqr_8u_C3IRSfs(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqr_8u_C4IRSfs(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqr_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Floats take no scaleFactor and aren't clamped to a largest finite number: the square of an
   element beyond about 1.8e19 in size doesn't fit a float and becomes infinity. */
OZRI_API OzriStatus ozriSqr_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSqr_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSqr_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSqr_32f_AC4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSqr_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSqr_32f_C3IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSqr_32f_C4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);

/* The square root. A negative element gives 0, or NaN among floats, and StatusWarnSqrtOfNegative. */
OZRI_API OzriStatus ozriSqrt_16s_AC4RSfs(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* -4 gives 0, just as 0 itself does, so only the status tells that a negative element was there,
   and not which one it was. At scaleFactor 0 the largest result is 181, from 32767, so clamping
   plays no part. */
OZRI_API OzriStatus ozriSqrt_16s_C1RSfs(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqrt_16s_C3RSfs(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqrt_16u_AC4RSfs(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* Unsigned elements can't be negative, so there is no cause for StatusWarnSqrtOfNegative. The
   largest result at scaleFactor 0 is 256, as the root of 65535 is about 255.998. */
OZRI_API OzriStatus ozriSqrt_16u_C1RSfs(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqrt_16u_C3RSfs(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqrt_8u_AC4RSfs(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* Roots of 8u elements reach only 16, so much of the type goes unused at scaleFactor 0. By the
   formula a negative factor multiplies: with -4 an element of 200 gives 14.142 * 16 = 226.27, so
   226 instead of 14. Halves go to even: with 1 the elements 9 and 25 give 1.5 and 2.5, and both
   become 2. */
OZRI_API OzriStatus ozriSqrt_8u_C1RSfs(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqrt_8u_C3RSfs(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqrt_16s_AC4IRSfs(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
/* In place a negative element is replaced by 0, so the value that caused the warning is gone once
   the call returns. */
OZRI_API OzriStatus ozriSqrt_16s_C1IRSfs(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqrt_16s_C3IRSfs(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqrt_16u_AC4IRSfs(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriSqrt_16u_C1IRSfs(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriSqrt_16u_C3IRSfs(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriSqrt_8u_AC4IRSfs(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqrt_8u_C1IRSfs(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqrt_8u_C3IRSfs(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSqrt_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* A negative element leaves NaN in dst, which spreads through later arithmetic, whereas the
   integer forms leave a plain 0. */
OZRI_API OzriStatus ozriSqrt_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSqrt_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSqrt_32f_AC4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSqrt_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSqrt_32f_C3IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
/* Of the square roots only this one takes four channels without setting alpha apart. To keep the
   source, copy the image first and work on the copy. */
OZRI_API OzriStatus ozriSqrt_32f_C4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);

/* e to the power of the element. Floats that leave the range give StatusWarnOverflow or StatusWarnUnderflow:
   whichever the last of them calls for. */
OZRI_API OzriStatus ozriExp_16s_C1RSfs(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriExp_16s_C3RSfs(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* One step more fits than in 16s: 11 gives 59874, and 12 is clamped to 65535. */
OZRI_API OzriStatus ozriExp_16u_C1RSfs(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriExp_16u_C3RSfs(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* At scaleFactor 0 an element of 5 gives 148 and 6 is clamped to 255; with 1 the 6 gives 403.43 /
   2, so 202. The way of rounding halves shows only for an element of 0 with scaleFactor 1: 1 / 2
   goes up to 1, where rounding to even would give 0. */
OZRI_API OzriStatus ozriExp_8u_C1RSfs(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriExp_8u_C3RSfs(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* The forms for exponentials and logarithms come with one or three channels only; there are none
   for four channels, with or without alpha. */
OZRI_API OzriStatus ozriExp_16s_C1IRSfs(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriExp_16s_C3IRSfs(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriExp_16u_C1IRSfs(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriExp_16u_C3IRSfs(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriExp_8u_C1IRSfs(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriExp_8u_C3IRSfs(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The range ends near 88.7, where e to that power passes the largest float. One status stands for
   the whole image: if 100 is followed by -200 as the last element out of range, the call reports
   StatusWarnUnderflow, and the overflow shows only as a value in dst. */
OZRI_API OzriStatus ozriExp_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriExp_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriExp_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriExp_32f_C3IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);

/* The natural logarithm. Zero gives the lowest number of its type, minus infinity among floats, and
   StatusWarnLogOfZero; a negative element gives the lowest number, or NaN, and StatusWarnLogOfNegative. Of integers the
   first such element decides, of floats the last in the first row that has one. */
OZRI_API OzriStatus ozriLn_16s_C1RSfs(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriLn_16s_C3RSfs(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* The lowest 16u number is 0, which is also the logarithm of 1, so elements of 0 and 1 look the
   same in dst and only the status tells that a zero was there. StatusWarnLogOfNegative can't arise
   from unsigned elements. */
OZRI_API OzriStatus ozriLn_16u_C1RSfs(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriLn_16u_C3RSfs(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* The logarithm of 255 is about 5.54, so scaleFactor 0 leaves only the results 0 to 6. A negative
   factor spreads them, by the formula: with -5 they are multiplied by 32, so 2 gives 22 and 255
   gives 177. */
OZRI_API OzriStatus ozriLn_8u_C1RSfs(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriLn_8u_C3RSfs(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* In place, elements of zero or below are overwritten with -32768. Running the call again on the
   same image would then meet negative elements. */
OZRI_API OzriStatus ozriLn_16s_C1IRSfs(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriLn_16s_C3IRSfs(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriLn_16u_C1IRSfs(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriLn_16u_C3IRSfs(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriLn_8u_C1IRSfs(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriLn_8u_C3IRSfs(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The search for the status goes by rows here: if the first row holds 1, 0, -1 and the second
   holds 0, the first row decides, and its last such element, -1, gives StatusWarnLogOfNegative.
   Integers holding the same values would report the zero. */
OZRI_API OzriStatus ozriLn_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriLn_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep, OzriRoiSize roiSize);
/* Minus infinity and NaN replace the elements in place, so the two cases can still be told apart
   in the image afterwards. */
OZRI_API OzriStatus ozriLn_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriLn_32f_C3IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);

#ifdef __cplusplus
}
#endif

#endif
