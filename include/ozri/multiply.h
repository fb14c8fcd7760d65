/* Multiplication. Integer results are divided by 2 to the power of scaleFactor, halves rounded to even, and clamped to
   their type. */
#ifndef OZRI_MULTIPLY_H
#define OZRI_MULTIPLY_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Two images. */
OZRI_API OzriStatus ozriMul_16s_AC4RSfs(const int16_t* src1, int32_t src1Step, const int16_t* src2, int32_t src2Step,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Takes the same parameters as the function without _L, so a call can be changed from one to the
   other by its name alone. The type of the pointers tells them apart no more than it tells AC4
   from C4. */
OZRI_API OzriStatus ozriMul_16s_AC4RSfs_L(const int16_t* src1, int32_t src1Step, const int16_t* src2, int32_t src2Step,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Products of two 16-bit signed numbers reach from -32768 * 32767 = -1073709056 to -32768 * -32768
   = 1073741824, which fits 32 bits. With scaleFactor 15 the highest becomes 32768 and is clamped
   to 32767; with 16 it becomes 16384 and needs no clamping. */
OZRI_API OzriStatus ozriMul_16s_C1RSfs(const int16_t* src1, int32_t src1Step, const int16_t* src2, int32_t src2Step,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_16s_C1RSfs_L(const int16_t* src1, int32_t src1Step, const int16_t* src2, int32_t src2Step,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Halves go to the even neighbour on both sides of zero. With scaleFactor 1, the products 5 and 7
   become 2.5 and 3.5 and are written as 2 and 4; -5 and -7 are written as -2 and -4. A plain shift
   to the right would give 2, 3, -3 and -4. */
OZRI_API OzriStatus ozriMul_16s_C3RSfs(const int16_t* src1, int32_t src1Step, const int16_t* src2, int32_t src2Step,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_16s_C3RSfs_L(const int16_t* src1, int32_t src1Step, const int16_t* src2, int32_t src2Step,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The fourth channel is multiplied like the others. Where it holds something that has to stay,
   such as opacity, AC4 is the one to call, since it writes three channels. */
OZRI_API OzriStatus ozriMul_16s_C4RSfs(const int16_t* src1, int32_t src1Step, const int16_t* src2, int32_t src2Step,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_16s_C4RSfs_L(const int16_t* src1, int32_t src1Step, const int16_t* src2, int32_t src2Step,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The fourth element of a pixel in dst is not written, so it keeps what was there before the call.
   A dst that is new memory has to get its fourth channel from somewhere else. */
OZRI_API OzriStatus ozriMul_16u_AC4RSfs(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_16u_AC4RSfs_L(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The highest product, 65535 * 65535 = 4294836225, is more than a signed 32-bit number can hold,
   though it fits an unsigned one. Any change to how products are held has to leave room for it
   before the division by 2 to the power of scaleFactor. */
OZRI_API OzriStatus ozriMul_16u_C1RSfs(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_16u_C1RSfs_L(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* With scaleFactor 16 two full values don't give a full value: 4294836225 / 65536 is a little over
   65534 and is written as 65534. Where 65535 times 65535 has to stay 65535, ozriMulScale_16u_C3R
   is the one that counts the highest number as 1. */
OZRI_API OzriStatus ozriMul_16u_C3RSfs(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_16u_C3RSfs_L(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* One scaleFactor serves all four channels. If the channels of src2 have different ranges, it has
   to suit the one with the largest products, or that channel is clamped to 65535. */
OZRI_API OzriStatus ozriMul_16u_C4RSfs(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_16u_C4RSfs_L(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* A pixel is four bytes wide in all three images although three channels are written, so a row of
   100 pixels takes 400 bytes, as in C4. */
OZRI_API OzriStatus ozriMul_8u_AC4RSfs(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_8u_AC4RSfs_L(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* With scaleFactor 0 nothing is divided, and products over 255 are clamped: 16 * 15 = 240 stays,
   16 * 16 = 256 becomes 255. With scaleFactor 8 the highest product, 255 * 255 = 65025, becomes
   254.004 and is written as 254, so nothing is clamped. */
OZRI_API OzriStatus ozriMul_8u_C1RSfs(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_8u_C1RSfs_L(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The three steps are independent, so the images may have rows of different lengths in memory, but
   one roiSize holds for all of them: each has to have at least that many columns and rows. */
OZRI_API OzriStatus ozriMul_8u_C3RSfs(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_8u_C3RSfs_L(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* C1, C3 and C4 have the same parameters, and only the name tells how many elements make up a
   pixel. For a roiSize 100 wide, C4 works on 400 elements of each row, where C3 would work on 300
   and C1 on 100. */
OZRI_API OzriStatus ozriMul_8u_C4RSfs(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_8u_C4RSfs_L(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* There is no scaleFactor, as scaling and clamping are for integer results. A product can go over
   1 even if the images are meant to lie between 0 and 1 and one value lies a little above: 1.5 * 1
   is written as 1.5. */
OZRI_API OzriStatus ozriMul_32f_AC4R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMul_32f_AC4R_L(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
/* The result is a float like its factors, so it is rounded to 24 significant bits. A product too
   large for the type becomes infinity under the usual rules for floats, where the integer
   functions would stop at the highest number. */
OZRI_API OzriStatus ozriMul_32f_C1R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMul_32f_C1R_L(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMul_32f_C3R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMul_32f_C3R_L(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
/* Each channel is multiplied by the same channel of the other image. To multiply colours by their
   own opacity, src2 has to hold the opacity in each of its colour channels first. */
OZRI_API OzriStatus ozriMul_32f_C4R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMul_32f_C4R_L(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);

/* Two images, in place. */
OZRI_API OzriStatus ozriMul_16s_AC4IRSfs(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* srcDst is both a factor and the result, in three of its four channels. The fourth is not
   written, so here it keeps its own old value, where the functions with a dst keep the old value
   of dst. */
OZRI_API OzriStatus ozriMul_16s_AC4IRSfs_L(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* The image that isn't changed comes first, the one that is overwritten second. Both pointers have
   the same element type, so exchanging them still compiles if src isn't const, and the wrong image
   is then overwritten. */
OZRI_API OzriStatus ozriMul_16s_C1IRSfs(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_16s_C1IRSfs_L(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_16s_C3IRSfs(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_16s_C3IRSfs_L(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* Calling this again multiplies again, as the old values are gone: with src 3 and scaleFactor 0, a
   10 becomes 30 and then 90. Keep a copy, or use the C4RSfs form, if the first image is needed
   later. */
OZRI_API OzriStatus ozriMul_16s_C4IRSfs(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_16s_C4IRSfs_L(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_16u_AC4IRSfs(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_16u_AC4IRSfs_L(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* Clamping is done at the end of each call, so a chain of calls can lose what a single one would
   keep. A 40000 times 2 with scaleFactor 0 is clamped to 65535, and halving it afterwards gives
   32768; times 2 with scaleFactor 1 it stays 40000. */
OZRI_API OzriStatus ozriMul_16u_C1IRSfs(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_16u_C1IRSfs_L(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_16u_C3IRSfs(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_16u_C3IRSfs_L(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_16u_C4IRSfs(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_16u_C4IRSfs_L(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* Where src is 0, the three written channels become 0 with every scaleFactor, and the fourth
   stays. So a src of 0 and 1 with scaleFactor 0 works as a mask on the colours: 200 * 1 is 200,
   200 * 0 is 0. */
OZRI_API OzriStatus ozriMul_8u_AC4IRSfs(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_8u_AC4IRSfs_L(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* A mask of 0 and 255 doesn't work the same way: with scaleFactor 8, 200 * 255 / 256 is 199.2 and
   is written as 199. ozriMulScale_8u_C1IR leaves the 200 as it is. */
OZRI_API OzriStatus ozriMul_8u_C1IRSfs(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_8u_C1IRSfs_L(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_8u_C3IRSfs(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_8u_C3IRSfs_L(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_8u_C4IRSfs(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMul_8u_C4IRSfs_L(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* Without a scaleFactor the parameters end with roiSize. A factor for the whole image has to be in
   src already, or be applied by a second call to ozriMulC_32f_AC4IR. */
OZRI_API OzriStatus ozriMul_32f_AC4IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMul_32f_AC4IR_L(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* Under the usual rules for floats a 0 in src doesn't always clear srcDst: 0 times infinity, or
   times a NaN, is NaN. As a mask it needs an image of finite numbers. */
OZRI_API OzriStatus ozriMul_32f_C1IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMul_32f_C1IR_L(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMul_32f_C3IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMul_32f_C3IR_L(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMul_32f_C4IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMul_32f_C4IR_L(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);

/* An image and a constant: one value for each channel that is written. */
OZRI_API OzriStatus ozriMulC_16s_AC4RSfs(const int16_t* src, int32_t srcStep, const int16_t value[3], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* value holds three numbers for pixels of four elements, one for each channel that is written;
   there is none for the fourth, which isn't. */
OZRI_API OzriStatus ozriMulC_16s_AC4RSfs_L(const int16_t* src, int32_t srcStep, const int16_t value[3], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* With one channel the constant is passed as a number, not as a pointer. With the scaleFactor it
   makes a fraction: 3 and scaleFactor 2 multiply by 3 / 4, so 10 becomes 7.5 and is written as 8,
   while 6 becomes 4.5 and is written as 4, both halves going to the even number. */
OZRI_API OzriStatus ozriMulC_16s_C1RSfs(const int16_t* src, int32_t srcStep, int16_t value, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_16s_C1RSfs_L(const int16_t* src, int32_t srcStep, int16_t value, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The channels have their own constants but share the scaleFactor. With the values 1, 2, 4 and
   scaleFactor 1, a pixel (5 5 5) becomes 2.5, 5 and 10 and is written as (2 5 10). */
OZRI_API OzriStatus ozriMulC_16s_C3RSfs(const int16_t* src, int32_t srcStep, const int16_t value[3], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_16s_C3RSfs_L(const int16_t* src, int32_t srcStep, const int16_t value[3], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* An array parameter is a pointer in C, so the 4 is not enforced by the compiler. An array of
   three numbers that served for C3 or AC4 is too short here, and a number past its end would be
   read for the fourth channel. */
OZRI_API OzriStatus ozriMulC_16s_C4RSfs(const int16_t* src, int32_t srcStep, const int16_t value[4], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_16s_C4RSfs_L(const int16_t* src, int32_t srcStep, const int16_t value[4], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* To leave one of the three channels as it is, give it 2 to the power of scaleFactor: with
   scaleFactor 4 that is 16, and 1000 * 16 / 16 is 1000. The highest such power in this type is
   32768, for scaleFactor 15. */
OZRI_API OzriStatus ozriMulC_16u_AC4RSfs(const uint16_t* src, int32_t srcStep, const uint16_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_16u_AC4RSfs_L(const uint16_t* src, int32_t srcStep, const uint16_t value[3],
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* A larger scaleFactor comes closer to a fraction. For 0.3, the constant 19661 with scaleFactor 16
   multiplies by 0.300003: 1000 becomes 19661000 / 65536 = 300.003 and is written as 300. */
OZRI_API OzriStatus ozriMulC_16u_C1RSfs(const uint16_t* src, int32_t srcStep, uint16_t value, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_16u_C1RSfs_L(const uint16_t* src, int32_t srcStep, uint16_t value, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_16u_C3RSfs(const uint16_t* src, int32_t srcStep, const uint16_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_16u_C3RSfs_L(const uint16_t* src, int32_t srcStep, const uint16_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The fourth channel has a constant of its own. If it has to stay, that constant has to be 2 to
   the power of scaleFactor; a 0 left there would clear the channel, not leave it out. */
OZRI_API OzriStatus ozriMulC_16u_C4RSfs(const uint16_t* src, int32_t srcStep, const uint16_t value[4], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_16u_C4RSfs_L(const uint16_t* src, int32_t srcStep, const uint16_t value[4], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* In this type 2 to the power of scaleFactor fits a constant only up to 128, with scaleFactor 7.
   With scaleFactor 8 no constant leaves a channel unchanged: even 255 makes 255 * 255 / 256 =
   254.004, written as 254. */
OZRI_API OzriStatus ozriMulC_8u_AC4RSfs(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_8u_AC4RSfs_L(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The constant is converted to the type before the call, without an error: 300 arrives as 300 -
   256 = 44, and 0.5 as 0. Factors over 255 or with a fraction need ozriMulC64f_8u_C1R, or a
   scaleFactor that brings them into the range. */
OZRI_API OzriStatus ozriMulC_8u_C1RSfs(const uint8_t* src, int32_t srcStep, uint8_t value, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_8u_C1RSfs_L(const uint8_t* src, int32_t srcStep, uint8_t value, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* With the values 77, 128, 255 and scaleFactor 8, a pixel (100 100 100) becomes 30.08, 50 and 99.6
   and is written as (30 50 100). */
OZRI_API OzriStatus ozriMulC_8u_C3RSfs(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_8u_C3RSfs_L(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_8u_C4RSfs(const uint8_t* src, int32_t srcStep, const uint8_t value[4], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_8u_C4RSfs_L(const uint8_t* src, int32_t srcStep, const uint8_t value[4], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The constants are floats and need no scaleFactor: 0.5 halves, 1 leaves a channel's finite
   numbers as they are. Three are given, and the fourth channel of dst isn't written. */
OZRI_API OzriStatus ozriMulC_32f_AC4R(const float* src, int32_t srcStep, const float value[3], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulC_32f_AC4R_L(const float* src, int32_t srcStep, const float value[3], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* Here the constant is a float passed by value, whereas ozriMulC64f_32f_C1R takes a pointer to a
   double. The two can't be exchanged by changing the name alone. */
OZRI_API OzriStatus ozriMulC_32f_C1R(const float* src, int32_t srcStep, float value, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulC_32f_C1R_L(const float* src, int32_t srcStep, float value, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulC_32f_C3R(const float* src, int32_t srcStep, const float value[3], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulC_32f_C3R_L(const float* src, int32_t srcStep, const float value[3], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* All four channels are written, so a fourth value of 1 is needed to carry the fourth channel of
   src over to dst. AC4 with the same image would leave there what dst had before. */
OZRI_API OzriStatus ozriMulC_32f_C4R(const float* src, int32_t srcStep, const float value[4], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulC_32f_C4R_L(const float* src, int32_t srcStep, const float value[4], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);

/* An image and a constant, in place. */
OZRI_API OzriStatus ozriMulC_16s_AC4IRSfs(const int16_t value[3], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* In place the constant comes first, before the image; in the functions with a dst it stands
   between src and dst. */
OZRI_API OzriStatus ozriMulC_16s_AC4IRSfs_L(const int16_t value[3], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* A negative constant turns the sign, and one number doesn't fit then: -32768 * -1 = 32768 is
   clamped to 32767 with scaleFactor 0. A second call with -1 gives -32767, so the image is not
   quite back to its start. */
OZRI_API OzriStatus ozriMulC_16s_C1IRSfs(int16_t value, int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_16s_C1IRSfs_L(int16_t value, int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_16s_C3IRSfs(const int16_t value[3], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_16s_C3IRSfs_L(const int16_t value[3], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* All four numbers of a pixel are overwritten. The constants have to be in the order in which the
   channels lie in memory, as nothing else tells which is which. */
OZRI_API OzriStatus ozriMulC_16s_C4IRSfs(const int16_t value[4], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_16s_C4IRSfs_L(const int16_t value[4], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_16u_AC4IRSfs(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_16u_AC4IRSfs_L(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* The constant is converted to 16 bits without a sign: 70000 arrives as 70000 - 65536 = 4464, and
   -1 as 65535. */
OZRI_API OzriStatus ozriMulC_16u_C1IRSfs(uint16_t value, uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_16u_C1IRSfs_L(uint16_t value, uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_16u_C3IRSfs(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_16u_C3IRSfs_L(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_16u_C4IRSfs(const uint16_t value[4], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_16u_C4IRSfs_L(const uint16_t value[4], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* A constant of 0 clears its channel, and the fourth channel stays. So 0, 1, 0 with scaleFactor 0
   leaves of the colours only the second: (10 20 30 40) becomes (0 20 0 40). */
OZRI_API OzriStatus ozriMulC_8u_AC4IRSfs(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_8u_AC4IRSfs_L(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* What is clamped or rounded away doesn't come back. 200 times 2 with scaleFactor 0 becomes 255,
   and 1 with scaleFactor 1 then makes 127.5, written as 128, not 200. */
OZRI_API OzriStatus ozriMulC_8u_C1IRSfs(uint8_t value, uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_8u_C1IRSfs_L(uint8_t value, uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_8u_C3IRSfs(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_8u_C3IRSfs_L(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_8u_C4IRSfs(const uint8_t value[4], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriMulC_8u_C4IRSfs_L(const uint8_t value[4], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* Only three constants are read, one for each channel written, so the same array as for C3 will
   do, though pixels here are four floats apart. */
OZRI_API OzriStatus ozriMulC_32f_AC4IR(const float value[3], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulC_32f_AC4IR_L(const float value[3], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
/* No step of this rounds to whole numbers, so a chain of calls loses little more than the last
   bits: 200 times 2 and then times 0.5 is 200 again, where bytes would have been clamped. */
OZRI_API OzriStatus ozriMulC_32f_C1IR(float value, float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulC_32f_C1IR_L(float value, float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulC_32f_C3IR(const float value[3], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulC_32f_C3IR_L(const float value[3], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulC_32f_C4IR(const float value[4], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulC_32f_C4IR_L(const float value[4], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);

/* Products in which the highest number of the type counts as 1. They are rounded down. */
OZRI_API OzriStatus ozriMulScale_16u_AC4R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* The product is divided by 65535, not by 65536, so 65535 times any number gives that number back.
   32768 * 32768 / 65535 is 16384.25 and is written as 16384. The result is never more than the
   smaller factor, so nothing has to be clamped. */
OZRI_API OzriStatus ozriMulScale_16u_C1R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulScale_16u_C3R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulScale_16u_C4R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* The divisor follows from the type, here 255, so there is no scaleFactor to pass. Three channels
   are written, each from the same channel of both images. */
OZRI_API OzriStatus ozriMulScale_8u_AC4R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* Rounding down shows where Mul would go to the nearest number: 200 * 200 / 255 is 156.86 and is
   written as 156, not 157. A change to rounding would alter such pixels by 1. */
OZRI_API OzriStatus ozriMulScale_8u_C1R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulScale_8u_C3R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* The fourth channels are multiplied by each other as well, so two opacities of 128 give 128 * 128
   / 255 = 64.25, written as 64. */
OZRI_API OzriStatus ozriMulScale_8u_C4R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulScale_16u_AC4IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* Since results are rounded down, repeated calls darken an image unless src is 65535: a 1 becomes
   0 with each lower src, as 1 * 65534 / 65535 is less than 1. */
OZRI_API OzriStatus ozriMulScale_16u_C1IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulScale_16u_C3IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulScale_16u_C4IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulScale_8u_AC4IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* With src 0 or 255 this works as a mask: 0 clears the pixel, and 255 leaves it unchanged, as 200
   * 255 / 255 is 200. Values between them weaken it: 200 * 100 / 255 is 78.4, written as 78. */
OZRI_API OzriStatus ozriMulScale_8u_C1IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulScale_8u_C3IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulScale_8u_C4IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* The constant is a part of 65535 for each of the three channels written: 65535 leaves a channel
   as it is, 0 clears it. */
OZRI_API OzriStatus ozriMulCScale_16u_AC4R(const uint16_t* src, int32_t srcStep, const uint16_t value[3],
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* For a half there is no exact constant, as 65535 is odd. With 32768, a pixel of 65535 becomes
   32768 and one of 1000 becomes 500.008, written as 500; with 32767 the 1000 becomes 499.99 and is
   written as 499. */
OZRI_API OzriStatus ozriMulCScale_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t value, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulCScale_16u_C3R(const uint16_t* src, int32_t srcStep, const uint16_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulCScale_16u_C4R(const uint16_t* src, int32_t srcStep, const uint16_t value[4], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulCScale_8u_AC4R(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* Not the same scale as ozriMulC_8u_C1RSfs: there 128 with scaleFactor 8 is exactly a half, here
   128 is 128 / 255, a little more. A 255 becomes 128 in both, but there by rounding 127.5 up to
   the even number. */
OZRI_API OzriStatus ozriMulCScale_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t value, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulCScale_8u_C3R(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* The fourth constant has to be 255 if the fourth channel is to be copied unchanged. A 1 there,
   which would do with MulC and scaleFactor 0, leaves 0 of each number below 255. */
OZRI_API OzriStatus ozriMulCScale_8u_C4R(const uint8_t* src, int32_t srcStep, const uint8_t value[4], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulCScale_16u_AC4IR(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* The constant can only weaken the image or leave it, as it is at most 65535, which counts as 1.
   To make an image brighter, use MulC with a scaleFactor or MulC64f. */
OZRI_API OzriStatus ozriMulCScale_16u_C1IR(uint16_t value, uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulCScale_16u_C3IR(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulCScale_16u_C4IR(const uint16_t value[4], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulCScale_8u_AC4IR(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* Two calls may give less than one with the product of both constants, as each rounds down: 3
   times 128 / 255 is 1.5, written as 1, and the next call makes 0.5 of it, written as 0. */
OZRI_API OzriStatus ozriMulCScale_8u_C1IR(uint8_t value, uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulCScale_8u_C3IR(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulCScale_8u_C4IR(const uint8_t value[4], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);

/* An image and a constant with a fraction, one value for each channel. The product is a float, rounded as the calling
   thread rounds; roundMode tells how it becomes an integer. A mode that isn't one of RoundMode's counts as
   RoundHalfAwayFromZero. The hint is not used. */
OZRI_API OzriStatus ozriMulC64f_16s_C1R(const int16_t* src, int32_t srcStep, const double* value, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint, OzriRoundMode roundMode);
/* There is no scaleFactor, as the constants hold the fraction themselves. Halves can differ from
   MulC: 5 * 0.5 = 2.5 becomes 3 with RoundHalfAwayFromZero and -2.5 becomes -3, where MulC with
   value 1 and scaleFactor 1 writes 2 and -2. */
OZRI_API OzriStatus ozriMulC64f_16s_C3R(const int16_t* src, int32_t srcStep, const double value[3], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriMulC64f_16s_C4R(const int16_t* src, int32_t srcStep, const double value[4], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint, OzriRoundMode roundMode);
/* Even with one channel the constant is passed by a pointer to a double, unlike in MulC, so a
   plain number has to be put in a variable first. */
OZRI_API OzriStatus ozriMulC64f_16u_C1R(const uint16_t* src, int32_t srcStep, const double* value, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriMulC64f_16u_C3R(const uint16_t* src, int32_t srcStep, const double value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint, OzriRoundMode roundMode);
/* The constants are doubles, but the product is kept as a float, with 24 significant bits. Every
   16-bit number fits that exactly; a product with a fraction such as 65535 * 0.1 is rounded once
   to a float and then again by roundMode. */
OZRI_API OzriStatus ozriMulC64f_16u_C4R(const uint16_t* src, int32_t srcStep, const double value[4], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint, OzriRoundMode roundMode);
/* The result stays a float, so there is no step to an integer for roundMode to act on. The
   rounding that does take place is that of the product, which follows the mode of the calling
   thread. */
OZRI_API OzriStatus ozriMulC64f_32f_C1R(const float* src, int32_t srcStep, const double* value, float* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriMulC64f_32f_C3R(const float* src, int32_t srcStep, const double value[3], float* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriMulC64f_32f_C4R(const float* src, int32_t srcStep, const double value[4], float* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint, OzriRoundMode roundMode);
/* The rounding of the thread comes before roundMode, so it can decide on numbers close to a half:
   a product just below 2.5 may become 2.5 as a float, and RoundHalfAwayFromZero then makes 3 of
   it. */
OZRI_API OzriStatus ozriMulC64f_8u_C1R(const uint8_t* src, int32_t srcStep, const double* value, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriMulC64f_8u_C3R(const uint8_t* src, int32_t srcStep, const double value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriMulC64f_8u_C4R(const uint8_t* src, int32_t srcStep, const double value[4], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint, OzriRoundMode roundMode);
/* The image and its step come first here and the constant after them, the other way round from the
   in-place functions of MulC. */
OZRI_API OzriStatus ozriMulC64f_16s_C1IR(int16_t* srcDst, int32_t srcDstStep, const double* value, OzriRoiSize roiSize,
    OzriAlgorithmHint hint, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriMulC64f_16s_C3IR(int16_t* srcDst, int32_t srcDstStep, const double value[3],
    OzriRoiSize roiSize, OzriAlgorithmHint hint, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriMulC64f_16s_C4IR(int16_t* srcDst, int32_t srcDstStep, const double value[4],
    OzriRoiSize roiSize, OzriAlgorithmHint hint, OzriRoundMode roundMode);
/* The mode has to be passed each time, and a number that isn't a mode is not refused but counts as
   RoundHalfAwayFromZero. A wrong cast shows up only in the pixels, not in the status. */
OZRI_API OzriStatus ozriMulC64f_16u_C1IR(uint16_t* srcDst, int32_t srcDstStep, const double* value,
    OzriRoiSize roiSize, OzriAlgorithmHint hint, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriMulC64f_16u_C3IR(uint16_t* srcDst, int32_t srcDstStep, const double value[3],
    OzriRoiSize roiSize, OzriAlgorithmHint hint, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriMulC64f_16u_C4IR(uint16_t* srcDst, int32_t srcDstStep, const double value[4],
    OzriRoiSize roiSize, OzriAlgorithmHint hint, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriMulC64f_32f_C1IR(float* srcDst, int32_t srcDstStep, const double* value, OzriRoiSize roiSize,
    OzriAlgorithmHint hint, OzriRoundMode roundMode);
/* The numbers in value are read as doubles, 8 bytes each. An array of floats made for
   ozriMulC_32f_C3IR has to be converted, not cast, or its bytes would be taken for other numbers. */
OZRI_API OzriStatus ozriMulC64f_32f_C3IR(float* srcDst, int32_t srcDstStep, const double value[3], OzriRoiSize roiSize,
    OzriAlgorithmHint hint, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriMulC64f_32f_C4IR(float* srcDst, int32_t srcDstStep, const double value[4], OzriRoiSize roiSize,
    OzriAlgorithmHint hint, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriMulC64f_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, const double* value, OzriRoiSize roiSize,
    OzriAlgorithmHint hint, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriMulC64f_8u_C3IR(uint8_t* srcDst, int32_t srcDstStep, const double value[3],
    OzriRoiSize roiSize, OzriAlgorithmHint hint, OzriRoundMode roundMode);
/* All four channels are overwritten, so a fourth constant of 1 keeps the fourth channel: a number
   from 0 to 255 times 1 is exact as a float and has nothing to round. Unlike in MulCScale, it is 1
   and not 255 that leaves a channel unchanged. */
OZRI_API OzriStatus ozriMulC64f_8u_C4IR(uint8_t* srcDst, int32_t srcDstStep, const double value[4],
    OzriRoiSize roiSize, OzriAlgorithmHint hint, OzriRoundMode roundMode);

#ifdef __cplusplus
}
#endif

#endif
