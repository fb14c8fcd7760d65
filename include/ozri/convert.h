/* Images turned into another element type. Values beyond its range become its lowest or its highest. NaN becomes 0, the
   lowest or the highest, by type, rounding mode and function: test for it first where it matters.

   Images that overlap in part give what working element by element gives, from left to right and from the top down.

   Colours to grey: there is no such function. Take floats apart with ozriCopy_32f_C3P3R, and let ozriDotProdCol_32f_L2
   add up the three with a weight for each, row by row. */
#ifndef OZRI_CONVERT_H
#define OZRI_CONVERT_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Integers to anything that holds them, or clamped. Rs: negative values become 0, as in the other names. */
OZRI_API OzriStatus ozriConvert_16s16u_C1Rs(const int16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_16s32f_AC4R(const int16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Exact, since a float holds every integer up to 2 to the power of 24 in size. Values are not
   scaled: -32768 becomes -32768.0, not -1.0. */
OZRI_API OzriStatus ozriConvert_16s32f_C1R(const int16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* A row grows from 6 bytes a pixel to 12, so the destination needs a step of its own. */
OZRI_API OzriStatus ozriConvert_16s32f_C3R(const int16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_16s32f_C4R(const int16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_16s32s_AC4R(const int16_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* The value is kept, sign included: -5 stays -5 and nothing is clamped. */
OZRI_API OzriStatus ozriConvert_16s32s_C1R(const int16_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_16s32s_C3R(const int16_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_16s32s_C4R(const int16_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* A negative value becomes 0 and doesn't wrap as in a C cast: -1 gives 0, not 4294967295. */
OZRI_API OzriStatus ozriConvert_16s32u_C1Rs(const int16_t* src, int32_t srcStep, uint32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_16s8u_AC4R(const int16_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Clamped at both ends: -5 becomes 0 and 300 becomes 255, where a C cast would give 44. Negative
   values are lost here too, although the name has no Rs. */
OZRI_API OzriStatus ozriConvert_16s8u_C1R(const int16_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_16s8u_C3R(const int16_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_16s8u_C4R(const int16_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_16u32f_AC4R(const uint16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Every value up to 65535 has an exact float, so converting back gives the same image in any
   rounding mode. */
OZRI_API OzriStatus ozriConvert_16u32f_C1R(const uint16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_16u32f_C3R(const uint16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_16u32f_C4R(const uint16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_16u32s_AC4R(const uint16_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Bits are read as unsigned: 0x8000 becomes 32768 here, while ozriConvert_16s32s_C1R makes -32768
   of it. */
OZRI_API OzriStatus ozriConvert_16u32s_C1R(const uint16_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_16u32s_C3R(const uint16_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_16u32s_C4R(const uint16_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_16u32u_C1R(const uint16_t* src, int32_t srcStep, uint32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_16u8u_AC4R(const uint16_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Clamps and doesn't take the high byte: every value from 255 up becomes 255. An image that uses
   the full 16 bits has to be scaled down first, as this function takes no scale. */
OZRI_API OzriStatus ozriConvert_16u8u_C1R(const uint16_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_16u8u_C3R(const uint16_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_16u8u_C4R(const uint16_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Not exact for large values. A float has 24 significant bits, so 16777217 has no float of its own
   and becomes a neighbour. Near the top of the range, floats lie 128 apart. */
OZRI_API OzriStatus ozriConvert_32s32f_C1R(const int32_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* The upper half of the destination's range is never reached: results run from 0 to 2147483647. */
OZRI_API OzriStatus ozriConvert_32s32u_C1Rs(const int32_t* src, int32_t srcStep, uint32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_32s8s_AC4R(const int32_t* src, int32_t srcStep, int8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Clamps to -128 and 127: 200 becomes 127, where a C cast would usually give -56, and -300 becomes
   -128. */
OZRI_API OzriStatus ozriConvert_32s8s_C1R(const int32_t* src, int32_t srcStep, int8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_32s8s_C3R(const int32_t* src, int32_t srcStep, int8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_32s8s_C4R(const int32_t* src, int32_t srcStep, int8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_32s8u_AC4R(const int32_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Narrowing can be done in place, where dst starts at the address of src and has the same step.
   Working from left to right, element i is written at byte i, never ahead of the element being
   read at byte 4i. */
OZRI_API OzriStatus ozriConvert_32s8u_C1R(const int32_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_32s8u_C3R(const int32_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_32s8u_C4R(const int32_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* In the upper half of the range, floats lie 256 apart, so 4294967295 can't be kept and its
   nearest float is 4294967296. Going back to 32 bits then depends on clamping. */
OZRI_API OzriStatus ozriConvert_32u32f_C1R(const uint32_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* There is no function for several channels here, but channels that lie side by side and are
   treated alike can go through as one: pass three times the width for three channels. */
OZRI_API OzriStatus ozriConvert_8s16s_C1R(const int8_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Negative values become 0 and are not sign-extended: -1 gives 0, not 65535. */
OZRI_API OzriStatus ozriConvert_8s16u_C1Rs(const int8_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_8s32f_AC4R(const int8_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Exact for all 256 values, and unscaled: -128 becomes -128.0. */
OZRI_API OzriStatus ozriConvert_8s32f_C1R(const int8_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_8s32f_C3R(const int8_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_8s32f_C4R(const int8_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_8s32s_AC4R(const int8_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* The sign carries over into the wider type: the byte 0xFF is -1 and stays -1, where
   ozriConvert_8u32s_C1R makes 255 of it. */
OZRI_API OzriStatus ozriConvert_8s32s_C1R(const int8_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_8s32s_C3R(const int8_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_8s32s_C4R(const int8_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_8s32u_C1Rs(const int8_t* src, int32_t srcStep, uint32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Writes doubles, so a row takes eight times the bytes of its source. The values gain nothing over
   ozriConvert_8s32f_C1R, as a float already holds them exactly. */
OZRI_API OzriStatus ozriConvert_8s64f_C1R(const int8_t* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* All of -128 to -1 falls to 0, so half of the source's values become one. It is not a reading of
   the same bits, where -100 would give 156, nor a shift of the range by 128. */
OZRI_API OzriStatus ozriConvert_8s8u_C1Rs(const int8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_8u16s_AC4R(const uint8_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Nothing is clamped, as 255 fits. The signed result leaves room for differences, which run from
   -255 to 255. */
OZRI_API OzriStatus ozriConvert_8u16s_C1R(const uint8_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_8u16s_C3R(const uint8_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_8u16s_C4R(const uint8_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_8u16u_AC4R(const uint8_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Values are not stretched to the wider range: 255 stays 255 and doesn't become 65535, so an image
   viewed as full 16 bits looks almost black. */
OZRI_API OzriStatus ozriConvert_8u16u_C1R(const uint8_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_8u16u_C3R(const uint8_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_8u16u_C4R(const uint8_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_8u32f_AC4R(const uint8_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* White is 255.0, not 1.0. This can't be done in place: writing the first float covers the first
   four source bytes, and three of them have not been read yet. */
OZRI_API OzriStatus ozriConvert_8u32f_C1R(const uint8_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_8u32f_C3R(const uint8_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_8u32f_C4R(const uint8_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_8u32s_AC4R(const uint8_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Gives room for sums: 8421504 pixels of 255 still add up to less than the highest int32_t. */
OZRI_API OzriStatus ozriConvert_8u32s_C1R(const uint8_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_8u32s_C3R(const uint8_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriConvert_8u32s_C4R(const uint8_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);

/* Floats to integers. A roundMode other than the first two rounds halves away from zero. */
OZRI_API OzriStatus ozriConvert_32f16s_AC4R(const float* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode);
/* With a roundMode other than the first two, 2.5 becomes 3 and -2.5 becomes -3. Such a mode does
   not cut off the fraction. */
OZRI_API OzriStatus ozriConvert_32f16s_C1R(const float* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode);
/* Infinities count as values beyond the range: they become 32767 and -32768, as 40000 and -40000
   do. */
OZRI_API OzriStatus ozriConvert_32f16s_C3R(const float* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriConvert_32f16s_C4R(const float* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriConvert_32f16u_AC4R(const float* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode);
/* Anything below zero ends at 0: -0.4 by rounding, -3.7 by clamping. At the top, 70000 becomes
   65535. */
OZRI_API OzriStatus ozriConvert_32f16u_C1R(const float* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriConvert_32f16u_C3R(const float* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriConvert_32f16u_C4R(const float* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriConvert_32f8s_AC4R(const float* src, int32_t srcStep, int8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode);
/* Rounding can leave the range too: 127.6 rounds to 128, which doesn't fit, and gives 127. */
OZRI_API OzriStatus ozriConvert_32f8s_C1R(const float* src, int32_t srcStep, int8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriConvert_32f8s_C3R(const float* src, int32_t srcStep, int8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriConvert_32f8s_C4R(const float* src, int32_t srcStep, int8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriConvert_32f8u_AC4R(const float* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode);
/* Takes floats on the scale of 0 to 255. An image from 0 to 1 comes out as nothing but zeros and
   ones, so multiply it first. Whole numbers from ozriConvert_8u32f_C1R come back unchanged in any
   rounding mode. */
OZRI_API OzriStatus ozriConvert_32f8u_C1R(const float* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode);
/* To treat NaN pixels apart, compare the source with itself for equality by ozriCompare_32f_C3R
   before converting. Afterwards the NaNs can't be told from real zeros or extremes. */
OZRI_API OzriStatus ozriConvert_32f8u_C3R(const float* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode);
OZRI_API OzriStatus ozriConvert_32f8u_C4R(const float* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode);

/* The same, and integers to smaller ones, divided by 2 to the power of scaleFactor. */
OZRI_API OzriStatus ozriConvert_16s8s_C1RSfs(const int16_t* src, int32_t srcStep, int8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
/* With scaleFactor 0, everything above 32767 is clamped. With 1, the whole range fits: 65535 / 2
   is 32767.5, which gives 32767 whether it is rounded down, or up and clamped. */
OZRI_API OzriStatus ozriConvert_16u16s_C1RSfs(const uint16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
/* A scaleFactor of 9 brings the whole source range into the positive half of the result: 65535 /
   512 is just under 128 and gives 127. */
OZRI_API OzriStatus ozriConvert_16u8s_C1RSfs(const uint16_t* src, int32_t srcStep, int8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
/* The division comes before rounding and clamping, so large values can be brought into range:
   100000 with scaleFactor 2 gives 25000, not 32767. */
OZRI_API OzriStatus ozriConvert_32f16s_C1RSfs(const float* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
OZRI_API OzriStatus ozriConvert_32f16u_C1RSfs(const float* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
/* The highest int32_t has no float of its own. The largest float below 2 to the power of 31 is
   2147483520; the next, 2147483648, is already out of range and becomes 2147483647. */
OZRI_API OzriStatus ozriConvert_32f32s_C1RSfs(const float* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
/* Negative floats become 0. The largest float that fits is 4294967040; from 4294967296 on, the
   result is 4294967295. */
OZRI_API OzriStatus ozriConvert_32f32u_C1RSfs(const float* src, int32_t srcStep, uint32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
OZRI_API OzriStatus ozriConvert_32f8s_C1RSfs(const float* src, int32_t srcStep, int8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
/* By the formula a negative scaleFactor multiplies, which suits floats from 0 to 1: with -8, 0.5
   gives 128, and 1.0 gives 256, clamped to 255. */
OZRI_API OzriStatus ozriConvert_32f8u_C1RSfs(const float* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
/* A scaleFactor of 16 maps the full range onto the full range: -2147483648 gives -32768 exactly,
   and 2147483647 gives just under 32768 and so 32767. */
OZRI_API OzriStatus ozriConvert_32s16s_C1RSfs(const int32_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
/* Scaling doesn't save negative values: -65536 with scaleFactor 16 is -1, and becomes 0. As just
   the positive half counts, 15 is enough to fit it into 16 bits. */
OZRI_API OzriStatus ozriConvert_32s16u_C1RSfs(const int32_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
OZRI_API OzriStatus ozriConvert_32u16s_C1RSfs(const uint32_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
OZRI_API OzriStatus ozriConvert_32u16u_C1RSfs(const uint32_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
/* With scaleFactor 1, every odd value falls on a half, so roundMode decides for half of all values
   and shows in the mean of the image. */
OZRI_API OzriStatus ozriConvert_32u32s_C1RSfs(const uint32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
OZRI_API OzriStatus ozriConvert_32u8s_C1RSfs(const uint32_t* src, int32_t srcStep, int8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
/* Division with rounding is not a shift: 0x80FFFFFF with scaleFactor 24 is just under 129 and,
   rounded to the nearest, gives 129, where a shift would give 128. */
OZRI_API OzriStatus ozriConvert_32u8u_C1RSfs(const uint32_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
OZRI_API OzriStatus ozriConvert_64f16s_C1RSfs(const double* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
/* Going through float first can change the result. 2.4999999999 is below the half as a double and
   rounds to 2, but as a float it is 2.5, which can become 3. */
OZRI_API OzriStatus ozriConvert_64f16u_C1RSfs(const double* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
OZRI_API OzriStatus ozriConvert_64f8s_C1RSfs(const double* src, int32_t srcStep, int8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
/* Values far beyond what a float or an integer can hold are still clamped: 1e300 gives 255, and
   -1e300 gives 0. */
OZRI_API OzriStatus ozriConvert_64f8u_C1RSfs(const double* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);
/* Both types take a byte, but half the source's values are too high. With scaleFactor 0, 200
   becomes 127; with 1, it becomes 100, and 255 still ends at 127. */
OZRI_API OzriStatus ozriConvert_8u8s_C1RSfs(const uint8_t* src, int32_t srcStep, int8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoundMode roundMode, int32_t scaleFactor);

/* Each float becomes an unsigned integer in the same 32 bits. */
OZRI_API OzriStatus ozriConvert_32f32u_C1IRSfs(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    OzriRoundMode roundMode, int32_t scaleFactor);

#ifdef __cplusplus
}
#endif

#endif
