/* Division. The first source divides the second, and in place the source divides the image. Integer results are divided
   by 2 to the power of scaleFactor, rounded, and clamped to their type.

   Where an element is divided by zero, the result is 0 for 0 (for floats a NaN), and otherwise the highest number or,
   for a negative element, the lowest (for floats an infinity); the function then returns StatusWarnDivByZero. */
#ifndef OZRI_DIVIDE_H
#define OZRI_DIVIDE_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Two images, halves rounded to even. In 16u images with alpha, a quotient less than 1/65536 from a half counts as
   one. */
OZRI_API OzriStatus ozriDiv_16s_AC4RSfs(const int16_t* divisor, int32_t divisorStep, const int16_t* dividend,
    int32_t dividendStep, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The _L functions take the same parameters in the same order as the one without the suffix, so a
   call compiles with either and only the name decides which one runs. */
OZRI_API OzriStatus ozriDiv_16s_AC4RSfs_L(const int16_t* divisor, int32_t divisorStep, const int16_t* dividend,
    int32_t dividendStep, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The quotient is scaled before it is rounded, and rounded once. With scaleFactor 0, 7 / 2 = 3.5
   gives 4, and 5 / 2 = 2.5 gives 2, the even neighbour. With scaleFactor 1, 13 / 5 = 2.6 becomes
   1.3 and gives 1; rounding 2.6 to 3 first would lead to 1.5 and so to 2. */
OZRI_API OzriStatus ozriDiv_16s_C1RSfs(const int16_t* divisor, int32_t divisorStep, const int16_t* dividend,
    int32_t dividendStep, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Signed division has one case that overflows even with scaleFactor 0: -32768 / -1 is 32768, which
   the clamp brings down to 32767. */
OZRI_API OzriStatus ozriDiv_16s_C1RSfs_L(const int16_t* divisor, int32_t divisorStep, const int16_t* dividend,
    int32_t dividendStep, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The rule for zero divisors holds for each channel by itself. A pixel (10, 0, -10) divided by (0,
   0, 0) becomes (32767, 0, -32768), and a zero in one channel leaves the quotients of the others
   as they are. */
OZRI_API OzriStatus ozriDiv_16s_C3RSfs(const int16_t* divisor, int32_t divisorStep, const int16_t* dividend,
    int32_t dividendStep, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_16s_C3RSfs_L(const int16_t* divisor, int32_t divisorStep, const int16_t* dividend,
    int32_t dividendStep, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The fourth channel is an element like the others here: it is divided, scaled and clamped, and a
   zero in it also brings the warning about division by zero. */
OZRI_API OzriStatus ozriDiv_16s_C4RSfs(const int16_t* divisor, int32_t divisorStep, const int16_t* dividend,
    int32_t dividendStep, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_16s_C4RSfs_L(const int16_t* divisor, int32_t divisorStep, const int16_t* dividend,
    int32_t dividendStep, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* For example 20001 / 40001 is 1/80002 above a half. That is less than 1/65536, so it is taken for
   a half and goes to the even neighbour 0, where the exact quotient would round to 1. */
OZRI_API OzriStatus ozriDiv_16u_AC4RSfs(const uint16_t* divisor, int32_t divisorStep, const uint16_t* dividend,
    int32_t dividendStep, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* With scaleFactor 0 the tolerance around a half matters only for divisors above 32768. A quotient
   that isn't a half lies at least 1 / (2 * divisor) from one, and for a divisor of 32768 that is
   just 1/65536. */
OZRI_API OzriStatus ozriDiv_16u_AC4RSfs_L(const uint16_t* divisor, int32_t divisorStep, const uint16_t* dividend,
    int32_t dividendStep, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Without alpha only a true half goes to the even neighbour, so 20001 / 40001 gives 1 here and 0
   in the AC4 function. Results of the two can therefore differ by one for the same numbers. */
OZRI_API OzriStatus ozriDiv_16u_C1RSfs(const uint16_t* divisor, int32_t divisorStep, const uint16_t* dividend,
    int32_t dividendStep, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_16u_C1RSfs_L(const uint16_t* divisor, int32_t divisorStep, const uint16_t* dividend,
    int32_t dividendStep, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* By the formula a negative scaleFactor multiplies, which keeps digits after the point: with -8, 1
   / 3 becomes 256 / 3 = 85.33 and gives 85. The clamp then comes into play, as 1000 / 3 would be
   85333 and gives 65535. With scaleFactor 0 an unsigned quotient is never above its dividend, so
   it needs no clamp unless the divisor is 0. */
OZRI_API OzriStatus ozriDiv_16u_C3RSfs(const uint16_t* divisor, int32_t divisorStep, const uint16_t* dividend,
    int32_t dividendStep, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_16u_C3RSfs_L(const uint16_t* divisor, int32_t divisorStep, const uint16_t* dividend,
    int32_t dividendStep, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_16u_C4RSfs(const uint16_t* divisor, int32_t divisorStep, const uint16_t* dividend,
    int32_t dividendStep, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_16u_C4RSfs_L(const uint16_t* divisor, int32_t divisorStep, const uint16_t* dividend,
    int32_t dividendStep, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_8u_AC4RSfs(const uint8_t* divisor, int32_t divisorStep, const uint8_t* dividend,
    int32_t dividendStep, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_8u_AC4RSfs_L(const uint8_t* divisor, int32_t divisorStep, const uint8_t* dividend,
    int32_t dividendStep, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Quotients of 8-bit images are small numbers, and with scaleFactor 0 most of their detail is
   rounded away: 200 / 150 = 1.33 gives 1. With scaleFactor -6 it is 85.33 and gives 85, to be read
   as 85 / 64 = 1.328. The price is range, as quotients above 255 / 64, about 3.98, are clamped. */
OZRI_API OzriStatus ozriDiv_8u_C1RSfs(const uint8_t* divisor, int32_t divisorStep, const uint8_t* dividend,
    int32_t dividendStep, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_8u_C1RSfs_L(const uint8_t* divisor, int32_t divisorStep, const uint8_t* dividend,
    int32_t dividendStep, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* A result can't tell whether its divisor was zero: 255 / 1 and 255 / 0 both give 255, and 0 / 5
   and 0 / 0 both give 0. The status covers the whole call and names no pixel, so a caller who must
   know the places has to look for zeros in the divisor. */
OZRI_API OzriStatus ozriDiv_8u_C3RSfs(const uint8_t* divisor, int32_t divisorStep, const uint8_t* dividend,
    int32_t dividendStep, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_8u_C3RSfs_L(const uint8_t* divisor, int32_t divisorStep, const uint8_t* dividend,
    int32_t dividendStep, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Where the fourth channel holds an opacity, it is divided too. Two opaque pixels with 255 give
   255 / 255 = 1 with scaleFactor 0, which is almost transparent. */
OZRI_API OzriStatus ozriDiv_8u_C4RSfs(const uint8_t* divisor, int32_t divisorStep, const uint8_t* dividend,
    int32_t dividendStep, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_8u_C4RSfs_L(const uint8_t* divisor, int32_t divisorStep, const uint8_t* dividend,
    int32_t dividendStep, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Float quotients are neither scaled nor clamped to a range, so there is no scaleFactor, and what
   exceeds the range of a float isn't held at its highest number. */
OZRI_API OzriStatus ozriDiv_32f_AC4R(const float* divisor, int32_t divisorStep, const float* dividend,
    int32_t dividendStep, float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDiv_32f_AC4R_L(const float* divisor, int32_t divisorStep, const float* dividend,
    int32_t dividendStep, float* dst, int32_t dstStep, OzriRoiSize roiSize);
/* 0 / 0 brings the same warning as 1 / 0, though the one gives a NaN and the other an infinity.
   The status alone doesn't tell which of them the image holds. */
OZRI_API OzriStatus ozriDiv_32f_C1R(const float* divisor, int32_t divisorStep, const float* dividend,
    int32_t dividendStep, float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDiv_32f_C1R_L(const float* divisor, int32_t divisorStep, const float* dividend,
    int32_t dividendStep, float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDiv_32f_C3R(const float* divisor, int32_t divisorStep, const float* dividend,
    int32_t dividendStep, float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDiv_32f_C3R_L(const float* divisor, int32_t divisorStep, const float* dividend,
    int32_t dividendStep, float* dst, int32_t dstStep, OzriRoiSize roiSize);
/* A fourth channel that is zero in both images turns into a NaN, and the call returns the warning
   even if the three colours have no zero divisor. */
OZRI_API OzriStatus ozriDiv_32f_C4R(const float* divisor, int32_t divisorStep, const float* dividend,
    int32_t dividendStep, float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDiv_32f_C4R_L(const float* divisor, int32_t divisorStep, const float* dividend,
    int32_t dividendStep, float* dst, int32_t dstStep, OzriRoiSize roiSize);

/* Two images, in place. */
OZRI_API OzriStatus ozriDiv_16s_AC4IRSfs(const int16_t* divisor, int32_t divisorStep, int16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* srcDst holds the dividend before the call and the quotient after it. The order is the same as
   with a separate destination: divisor first, then what is divided. */
OZRI_API OzriStatus ozriDiv_16s_AC4IRSfs_L(const int16_t* divisor, int32_t divisorStep, int16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_16s_C1IRSfs(const int16_t* divisor, int32_t divisorStep, int16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Rounding can't be undone by multiplying again: 100 / 8 = 12.5 is stored as 12, and 12 * 8 is 96.
   Keep a copy if the dividend is needed later. */
OZRI_API OzriStatus ozriDiv_16s_C1IRSfs_L(const int16_t* divisor, int32_t divisorStep, int16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_16s_C3IRSfs(const int16_t* divisor, int32_t divisorStep, int16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_16s_C3IRSfs_L(const int16_t* divisor, int32_t divisorStep, int16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_16s_C4IRSfs(const int16_t* divisor, int32_t divisorStep, int16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_16s_C4IRSfs_L(const int16_t* divisor, int32_t divisorStep, int16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_16u_AC4IRSfs(const uint16_t* divisor, int32_t divisorStep, uint16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_16u_AC4IRSfs_L(const uint16_t* divisor, int32_t divisorStep, uint16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Only the divisor is const, and it keeps its contents. If two images that can both be written are
   swapped by mistake, the call still compiles, divides the other way round and overwrites the
   wrong one. */
OZRI_API OzriStatus ozriDiv_16u_C1IRSfs(const uint16_t* divisor, int32_t divisorStep, uint16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_16u_C1IRSfs_L(const uint16_t* divisor, int32_t divisorStep, uint16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_16u_C3IRSfs(const uint16_t* divisor, int32_t divisorStep, uint16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_16u_C3IRSfs_L(const uint16_t* divisor, int32_t divisorStep, uint16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_16u_C4IRSfs(const uint16_t* divisor, int32_t divisorStep, uint16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_16u_C4IRSfs_L(const uint16_t* divisor, int32_t divisorStep, uint16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_8u_AC4IRSfs(const uint8_t* divisor, int32_t divisorStep, uint8_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_8u_AC4IRSfs_L(const uint8_t* divisor, int32_t divisorStep, uint8_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* When the warning about division by zero comes back, the image already holds quotients, with 0 or
   255 where the divisor was zero. Calling again doesn't repeat the division but divides the
   quotients: 100 by 5 gives 20 the first time and 4 the second. */
OZRI_API OzriStatus ozriDiv_8u_C1IRSfs(const uint8_t* divisor, int32_t divisorStep, uint8_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_8u_C1IRSfs_L(const uint8_t* divisor, int32_t divisorStep, uint8_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_8u_C3IRSfs(const uint8_t* divisor, int32_t divisorStep, uint8_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_8u_C3IRSfs_L(const uint8_t* divisor, int32_t divisorStep, uint8_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Scaling applies to the fourth channel as well. To bring it through unchanged, the divisor needs
   1 there and scaleFactor must be 0: with scaleFactor 1, 200 / 1 gives 100. */
OZRI_API OzriStatus ozriDiv_8u_C4IRSfs(const uint8_t* divisor, int32_t divisorStep, uint8_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_8u_C4IRSfs_L(const uint8_t* divisor, int32_t divisorStep, uint8_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* A NaN or an infinity that a zero divisor leaves in the image stays in later steps: dividing it
   by 2 gives a NaN or an infinity again, and this time without a zero in the divisor to warn of
   it. */
OZRI_API OzriStatus ozriDiv_32f_AC4IR(const float* divisor, int32_t divisorStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDiv_32f_AC4IR_L(const float* divisor, int32_t divisorStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDiv_32f_C1IR(const float* divisor, int32_t divisorStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDiv_32f_C1IR_L(const float* divisor, int32_t divisorStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDiv_32f_C3IR(const float* divisor, int32_t divisorStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDiv_32f_C3IR_L(const float* divisor, int32_t divisorStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDiv_32f_C4IR(const float* divisor, int32_t divisorStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDiv_32f_C4IR_L(const float* divisor, int32_t divisorStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);

/* Two images, rounded as roundMode tells. */
OZRI_API OzriStatus ozriDiv_Round_16s_AC4RSfs(const int16_t* divisor, int32_t divisorStep, const int16_t* dividend,
    int32_t dividendStep, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriRoundMode roundMode,
    int32_t scaleFactor);
/* roundMode acts on the scaled quotient, not on the plain one. 7 / 2 with scaleFactor 1 is 1.75: a
   mode that takes the nearest number gives 2, and one that cuts off gives 1. Note that roundMode
   stands before scaleFactor. */
OZRI_API OzriStatus ozriDiv_Round_16s_C1RSfs(const int16_t* divisor, int32_t divisorStep, const int16_t* dividend,
    int32_t dividendStep, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriRoundMode roundMode,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_Round_16s_C3RSfs(const int16_t* divisor, int32_t divisorStep, const int16_t* dividend,
    int32_t dividendStep, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriRoundMode roundMode,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_Round_16s_C4RSfs(const int16_t* divisor, int32_t divisorStep, const int16_t* dividend,
    int32_t dividendStep, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriRoundMode roundMode,
    int32_t scaleFactor);
/* Where the divisor is 0 there is nothing to round, and the results are the fixed ones: 0 for 0 /
   0, else 65535 for unsigned 16-bit elements, whatever the mode. */
OZRI_API OzriStatus ozriDiv_Round_16u_AC4RSfs(const uint16_t* divisor, int32_t divisorStep, const uint16_t* dividend,
    int32_t dividendStep, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriRoundMode roundMode,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_Round_16u_C1RSfs(const uint16_t* divisor, int32_t divisorStep, const uint16_t* dividend,
    int32_t dividendStep, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriRoundMode roundMode,
    int32_t scaleFactor);
/* The mode changes a result by one at most, but over a whole image that can shift the mean.
   Quotients of 0.5, 1.5, 2.5 and 3.5 have the sum 8; rounded to even they become 0, 2, 2 and 4,
   again 8, while halves rounded up make 10. */
OZRI_API OzriStatus ozriDiv_Round_16u_C3RSfs(const uint16_t* divisor, int32_t divisorStep, const uint16_t* dividend,
    int32_t dividendStep, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriRoundMode roundMode,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_Round_16u_C4RSfs(const uint16_t* divisor, int32_t divisorStep, const uint16_t* dividend,
    int32_t dividendStep, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriRoundMode roundMode,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_Round_8u_AC4RSfs(const uint8_t* divisor, int32_t divisorStep, const uint8_t* dividend,
    int32_t dividendStep, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriRoundMode roundMode,
    int32_t scaleFactor);
/* These functions exist for integer images only, since float quotients aren't rounded to whole
   numbers. They also have no _L form, and none takes a constant: to divide by a constant in a
   chosen mode, fill a divisor image with it. */
OZRI_API OzriStatus ozriDiv_Round_8u_C1RSfs(const uint8_t* divisor, int32_t divisorStep, const uint8_t* dividend,
    int32_t dividendStep, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriRoundMode roundMode,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_Round_8u_C3RSfs(const uint8_t* divisor, int32_t divisorStep, const uint8_t* dividend,
    int32_t dividendStep, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriRoundMode roundMode,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_Round_8u_C4RSfs(const uint8_t* divisor, int32_t divisorStep, const uint8_t* dividend,
    int32_t dividendStep, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriRoundMode roundMode,
    int32_t scaleFactor);
/* In place the parameters keep their order, with roundMode and scaleFactor at the end, and srcDst
   stands for both the dividend and the result. */
OZRI_API OzriStatus ozriDiv_Round_16s_AC4IRSfs(const int16_t* divisor, int32_t divisorStep, int16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_Round_16s_C1IRSfs(const int16_t* divisor, int32_t divisorStep, int16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_Round_16s_C3IRSfs(const int16_t* divisor, int32_t divisorStep, int16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_Round_16s_C4IRSfs(const int16_t* divisor, int32_t divisorStep, int16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_Round_16u_AC4IRSfs(const uint16_t* divisor, int32_t divisorStep, uint16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
/* Dividing in place several times rounds several times, and the mode acts at each step. With one
   that cuts off, 99 / 10 gives 9 and 9 / 10 gives 0, while 99 / 100 = 0.99 in a single step would
   be 1 if rounded to the nearest. */
OZRI_API OzriStatus ozriDiv_Round_16u_C1IRSfs(const uint16_t* divisor, int32_t divisorStep, uint16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_Round_16u_C3IRSfs(const uint16_t* divisor, int32_t divisorStep, uint16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_Round_16u_C4IRSfs(const uint16_t* divisor, int32_t divisorStep, uint16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_Round_8u_AC4IRSfs(const uint8_t* divisor, int32_t divisorStep, uint8_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_Round_8u_C1IRSfs(const uint8_t* divisor, int32_t divisorStep, uint8_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_Round_8u_C3IRSfs(const uint8_t* divisor, int32_t divisorStep, uint8_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
OZRI_API OzriStatus ozriDiv_Round_8u_C4IRSfs(const uint8_t* divisor, int32_t divisorStep, uint8_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);

/* An image and a constant: one value for each channel that is written. None of them may be 0. In 16-bit images a
   quotient that is a half, or less than 1/65536 from one, can round to either side. */
OZRI_API OzriStatus ozriDivC_16s_AC4RSfs(const int16_t* src, int32_t srcStep, const int16_t value[3], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Here the dividend comes first, unlike in the functions for two images. To get a / b, those are
   called with b, a and dst, and this one with a, b and dst. Changing a call from one kind to the
   other means swapping the two. */
OZRI_API OzriStatus ozriDivC_16s_AC4RSfs_L(const int16_t* src, int32_t srcStep, const int16_t value[3], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* With scaleFactor 0 only an even constant can hit the case that rounds to either side: a / b is a
   half only if b is even, and for constants up to 32768 in size other quotients are at least
   1/65536 from one. So 5 / 2 = 2.5 may give 2 or 3, but 5 / 3 gives 2. */
OZRI_API OzriStatus ozriDivC_16s_C1RSfs(const int16_t* src, int32_t srcStep, int16_t value, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_16s_C1RSfs_L(const int16_t* src, int32_t srcStep, int16_t value, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Dividing by an image filled with the same constants isn't sure to give the same numbers, since
   there halves go to the even neighbour. A comparison of the two must allow a difference of one. */
OZRI_API OzriStatus ozriDivC_16s_C3RSfs(const int16_t* src, int32_t srcStep, const int16_t value[3], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_16s_C3RSfs_L(const int16_t* src, int32_t srcStep, const int16_t value[3], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* An array parameter is passed as a pointer, so the 4 isn't enforced by the language. An array of
   three, enough for C3 and AC4, compiles here as well, but has no divisor for the fourth channel. */
OZRI_API OzriStatus ozriDivC_16s_C4RSfs(const int16_t* src, int32_t srcStep, const int16_t value[4], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_16s_C4RSfs_L(const int16_t* src, int32_t srcStep, const int16_t value[4], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Three values are enough because the fourth channel isn't written. In a separate destination it
   therefore keeps what was there before the call, and a new image needs its alpha from elsewhere. */
OZRI_API OzriStatus ozriDivC_16u_AC4RSfs(const uint16_t* src, int32_t srcStep, const uint16_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_16u_AC4RSfs_L(const uint16_t* src, int32_t srcStep, const uint16_t value[3],
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The constant is converted to uint16_t before the call: 65536 turns into 0, which isn't allowed,
   and -1 into 65535. Check the range before passing a wider integer. */
OZRI_API OzriStatus ozriDivC_16u_C1RSfs(const uint16_t* src, int32_t srcStep, uint16_t value, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_16u_C1RSfs_L(const uint16_t* src, int32_t srcStep, uint16_t value, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_16u_C3RSfs(const uint16_t* src, int32_t srcStep, const uint16_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_16u_C3RSfs_L(const uint16_t* src, int32_t srcStep, const uint16_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Above 32768 an odd constant can come close enough to a half as well: 20001 / 40001 is 1/80002
   from it and may give 0 or 1, even with scaleFactor 0. */
OZRI_API OzriStatus ozriDivC_16u_C4RSfs(const uint16_t* src, int32_t srcStep, const uint16_t value[4], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_16u_C4RSfs_L(const uint16_t* src, int32_t srcStep, const uint16_t value[4], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_8u_AC4RSfs(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_8u_AC4RSfs_L(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The constant is converted to uint8_t, so 256 turns into the forbidden 0 and 300 into 44 without
   an error at run time. For a divisor above 255, a power of two can be moved to scaleFactor:
   dividing by 300 is dividing by 75 with scaleFactor 2. */
OZRI_API OzriStatus ozriDivC_8u_C1RSfs(const uint8_t* src, int32_t srcStep, uint8_t value, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_8u_C1RSfs_L(const uint8_t* src, int32_t srcStep, uint8_t value, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Each channel has its own divisor, but scaleFactor is shared. For a pixel (200, 200, 200), the
   values (2, 3, 4) and scaleFactor -1, the scaled quotients are 200, 133.33 and 100, stored as
   200, 133 and 100. */
OZRI_API OzriStatus ozriDivC_8u_C3RSfs(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_8u_C3RSfs_L(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_8u_C4RSfs(const uint8_t* src, int32_t srcStep, const uint8_t value[4], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_8u_C4RSfs_L(const uint8_t* src, int32_t srcStep, const uint8_t value[4], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The ban on zero holds for floats too. The infinities and NaNs described for zero divisors are no
   promise for a constant, so test it before the call. */
OZRI_API OzriStatus ozriDivC_32f_AC4R(const float* src, int32_t srcStep, const float value[3], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDivC_32f_AC4R_L(const float* src, int32_t srcStep, const float value[3], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* What scaleFactor does for integers can be put into the constant here: dividing by 6 instead of 3
   also halves the result, as scaleFactor 1 would. A double passed as value is converted to float
   first, and a tiny one such as 1e-50 then becomes 0. */
OZRI_API OzriStatus ozriDivC_32f_C1R(const float* src, int32_t srcStep, float value, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDivC_32f_C1R_L(const float* src, int32_t srcStep, float value, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDivC_32f_C3R(const float* src, int32_t srcStep, const float value[3], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDivC_32f_C3R_L(const float* src, int32_t srcStep, const float value[3], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDivC_32f_C4R(const float* src, int32_t srcStep, const float value[4], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDivC_32f_C4R_L(const float* src, int32_t srcStep, const float value[4], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);

/* An image and a constant, in place. */
OZRI_API OzriStatus ozriDivC_16s_AC4IRSfs(const int16_t value[3], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* In place the constant comes first and the image after it, the same order of divisor and dividend
   as with two images, but the reverse of the functions with a separate destination. */
OZRI_API OzriStatus ozriDivC_16s_AC4IRSfs_L(const int16_t value[3], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* Negative constants are allowed for signed images and turn the sign of the result. Dividing by -1
   with scaleFactor 0 negates the image, except that -32768 becomes 32767 through the clamp. */
OZRI_API OzriStatus ozriDivC_16s_C1IRSfs(int16_t value, int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_16s_C1IRSfs_L(int16_t value, int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_16s_C3IRSfs(const int16_t value[3], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_16s_C3IRSfs_L(const int16_t value[3], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_16s_C4IRSfs(const int16_t value[4], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_16s_C4IRSfs_L(const int16_t value[4], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_16u_AC4IRSfs(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_16u_AC4IRSfs_L(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* Two calls in a row aren't the same as one with the product, since each rounds. 7 by 3 is 2.33
   and gives 2, and 2 by 3 is 0.67 and gives 1; 7 by 9 is 0.78 and gives 1 as well, but 4 by 3
   gives 1 and then 0, and 4 by 9 gives 0 at once. */
OZRI_API OzriStatus ozriDivC_16u_C1IRSfs(uint16_t value, uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_16u_C1IRSfs_L(uint16_t value, uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_16u_C3IRSfs(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_16u_C3IRSfs_L(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_16u_C4IRSfs(const uint16_t value[4], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_16u_C4IRSfs_L(const uint16_t value[4], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* As the fourth channel isn't written, an image divided in place keeps its alpha, which makes this
   the form for changing colours only. */
OZRI_API OzriStatus ozriDivC_8u_AC4IRSfs(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_8u_AC4IRSfs_L(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_8u_C1IRSfs(uint8_t value, uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_8u_C1IRSfs_L(uint8_t value, uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_8u_C3IRSfs(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_8u_C3IRSfs_L(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* A fourth value of 1 keeps the fourth channel only with scaleFactor 0, because the scale applies
   to it too: with scaleFactor -1, an alpha of 200 would be 400 and is clamped to 255. */
OZRI_API OzriStatus ozriDivC_8u_C4IRSfs(const uint8_t value[4], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriDivC_8u_C4IRSfs_L(const uint8_t value[4], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* value has three elements, one for each colour, and the alpha stays in the image as it is. */
OZRI_API OzriStatus ozriDivC_32f_AC4IR(const float value[3], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDivC_32f_AC4IR_L(const float value[3], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
/* A common use is bringing an image to the range from 0 to 1: dividing by 255 turns 51 into 0.2. A
   second call by mistake would divide the results once more, as nothing marks an image as done. */
OZRI_API OzriStatus ozriDivC_32f_C1IR(float value, float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDivC_32f_C1IR_L(float value, float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDivC_32f_C3IR(const float value[3], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDivC_32f_C3IR_L(const float value[3], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
/* All four values must be nonzero, also the one for a channel that should stay as it is. Use 1 for
   that, since dividing a float by 1 doesn't change it; a 0 isn't a way to skip a channel. */
OZRI_API OzriStatus ozriDivC_32f_C4IR(const float value[4], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriDivC_32f_C4IR_L(const float value[4], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);

#ifdef __cplusplus
}
#endif

#endif
