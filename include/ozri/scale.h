/* Values mapped by a straight line. Images that overlap in part give what working element by element gives, from left
   to right and from the top down. */
#ifndef OZRI_SCALE_H
#define OZRI_SCALE_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* value * multiplier + addend, rounded by the thread's rounding mode and clamped to the other type: in doubles with
   HintAccurate and from 64f to 64f, else in floats. NaN becomes the lowest integer. dst may be src where its elements
   are no larger.
   But for 64f, a multiplier of 1 and an addend of 0 make it the same as Convert or Copy, with NaN and overlapping
   images too. */
OZRI_API OzriStatus ozriScaleC_16s16u_C1R(const int16_t* src, int32_t srcStep, double multiplier, double addend,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* Here dst may not be src, since a float takes four bytes and an int16_t two. A float holds
   integers up to 16777216 exactly, so the source value itself loses nothing even when the work is
   done in floats. */
OZRI_API OzriStatus ozriScaleC_16s32f_C1R(const int16_t* src, int32_t srcStep, double multiplier, double addend,
    float* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* Products above 16777216 need HintAccurate to come out exact: 32767 * 1001 is 32799767, an odd
   number that no float can hold, as floats lie 2 apart there. */
OZRI_API OzriStatus ozriScaleC_16s32s_C1R(const int16_t* src, int32_t srcStep, double multiplier, double addend,
    int32_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* The double destination does not make the arithmetic double: without HintAccurate the result is
   worked out in floats and is good to about seven digits only, then stored in the wider type. */
OZRI_API OzriStatus ozriScaleC_16s64f_C1R(const int16_t* src, int32_t srcStep, double multiplier, double addend,
    double* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* With a multiplier of 1.0 / 256 and an addend of 0, -32768 becomes -128. 32767 becomes 127.996,
   which rounds to 128 and is clamped to 127. */
OZRI_API OzriStatus ozriScaleC_16s8s_C1R(const int16_t* src, int32_t srcStep, double multiplier, double addend,
    int8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* Negative results are clamped to 0, so signed data needs an addend to keep its lower half. With
   1.0 / 256 and 128, -32768 gives 0, 0 gives 128, and 32767 gives 255.996, which rounds to 256 and
   is clamped to 255. */
OZRI_API OzriStatus ozriScaleC_16s8u_C1R(const int16_t* src, int32_t srcStep, double multiplier, double addend,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* Negating with a multiplier of -1 is not quite reversible: -32768 gives 32768, which is clamped
   to 32767, the same result as for -32767. */
OZRI_API OzriStatus ozriScaleC_16s_C1R(const int16_t* src, int32_t srcStep, double multiplier, double addend,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* A multiplier of 1 and an addend of -32768 move the whole range across without clamping: 0
   becomes -32768 and 65535 becomes 32767. With an addend of 0, values from 32768 up all end at
   32767. */
OZRI_API OzriStatus ozriScaleC_16u16s_C1R(const uint16_t* src, int32_t srcStep, double multiplier, double addend,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScaleC_16u32f_C1R(const uint16_t* src, int32_t srcStep, double multiplier, double addend,
    float* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* The product can leave the range of int32_t: 65535 * 32768 is 2147450880 and still fits, while
   65535 * 32769 is 2147516415 and is clamped to 2147483647. */
OZRI_API OzriStatus ozriScaleC_16u32s_C1R(const uint16_t* src, int32_t srcStep, double multiplier, double addend,
    int32_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* As with the other sources that are not 64f, the hint decides the precision here, not the type of
   dst. */
OZRI_API OzriStatus ozriScaleC_16u64f_C1R(const uint16_t* src, int32_t srcStep, double multiplier, double addend,
    double* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* To map the whole source range, use 1.0 / 256 and -128: 0 gives -128, 32768 gives 0, and 65535
   gives 127.996, which rounds to 128 and is clamped to 127. */
OZRI_API OzriStatus ozriScaleC_16u8s_C1R(const uint16_t* src, int32_t srcStep, double multiplier, double addend,
    int8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* A multiplier of 1.0 / 257 takes 65535 to 255 when rounding to nearest. The rounding mode
   matters: 1.0 / 257 is not exact in binary, so a mode that rounds down may turn a result just
   below 255 into 254. */
OZRI_API OzriStatus ozriScaleC_16u8u_C1R(const uint16_t* src, int32_t srcStep, double multiplier, double addend,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* A multiplier of -1 and an addend of 65535 invert the image: 0 becomes 65535 and 65535 becomes 0.
   These numbers are all exact in floats, so the hint makes no difference to them. */
OZRI_API OzriStatus ozriScaleC_16u_C1R(const uint16_t* src, int32_t srcStep, double multiplier, double addend,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* A result of 40000 is clamped to 32767, and NaN gives -32768. In the output, neither can be told
   from a pixel that really had that value. */
OZRI_API OzriStatus ozriScaleC_32f16s_C1R(const float* src, int32_t srcStep, double multiplier, double addend,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* NaN gives 0 here, the lowest uint16_t, and so looks like black. */
OZRI_API OzriStatus ozriScaleC_32f16u_C1R(const float* src, int32_t srcStep, double multiplier, double addend,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* The upper limit, 2147483647, is not a float; the next one up is 2147483648. A result of that
   size is clamped back to 2147483647, while NaN gives -2147483648. */
OZRI_API OzriStatus ozriScaleC_32f32s_C1R(const float* src, int32_t srcStep, double multiplier, double addend,
    int32_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* Without HintAccurate the result has to fit a float before it is widened: 1e30 * 1e10 is 1e40,
   past the float limit of about 3.4e38, though a double could hold it. */
OZRI_API OzriStatus ozriScaleC_32f64f_C1R(const float* src, int32_t srcStep, double multiplier, double addend,
    double* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* Halves follow the thread's rounding mode: 5 * 0.5 is 2.5, which becomes 2 when rounding to
   nearest even and 3 when rounding up. Threads with different modes can therefore give different
   tiles of one image. */
OZRI_API OzriStatus ozriScaleC_32f8s_C1R(const float* src, int32_t srcStep, double multiplier, double addend,
    int8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* For pixels from 0 to 1 use a multiplier of 255: 1 gives 255, 0.5 gives 127.5 and so 128 when
   rounding to nearest even, and 1.2 gives 306, clamped to 255. */
OZRI_API OzriStatus ozriScaleC_32f8u_C1R(const float* src, int32_t srcStep, double multiplier, double addend,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* No rounding to integers takes place here. HintAccurate helps most where the product and the
   addend nearly cancel, as the error of a float product would then be a large part of what
   remains. */
OZRI_API OzriStatus ozriScaleC_32f_C1R(const float* src, int32_t srcStep, double multiplier, double addend, float* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* Large sources need HintAccurate even for a small result. With a multiplier of 1 and an addend of
   -16777216, 16777217 gives 1 in doubles, but in floats the source is first rounded to 16777216
   and gives 0. */
OZRI_API OzriStatus ozriScaleC_32s16s_C1R(const int32_t* src, int32_t srcStep, double multiplier, double addend,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScaleC_32s16u_C1R(const int32_t* src, int32_t srcStep, double multiplier, double addend,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* Even with HintAccurate the result is stored as a float of 24 significant bits, so large integers
   keep only about their first seven digits. */
OZRI_API OzriStatus ozriScaleC_32s32f_C1R(const int32_t* src, int32_t srcStep, double multiplier, double addend,
    float* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* Only doubles hold each int32_t exactly: 2147483647 * 2 is 4294967294 with HintAccurate, while
   floats rounding to nearest give 4294967296. */
OZRI_API OzriStatus ozriScaleC_32s64f_C1R(const int32_t* src, int32_t srcStep, double multiplier, double addend,
    double* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* A multiplier of 1.0 / 16777216 maps the full range: -2147483648 gives -128, and 2147483647 gives
   just under 128, which rounds to 128 and is clamped to 127. */
OZRI_API OzriStatus ozriScaleC_32s8s_C1R(const int32_t* src, int32_t srcStep, double multiplier, double addend,
    int8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScaleC_32s8u_C1R(const int32_t* src, int32_t srcStep, double multiplier, double addend,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* Even a small shift needs HintAccurate for large values: 100000001 with a multiplier of 1 and an
   addend of 1 is 100000002 in doubles. In floats, which lie 8 apart there, it comes out as
   100000000. */
OZRI_API OzriStatus ozriScaleC_32s_C1R(const int32_t* src, int32_t srcStep, double multiplier, double addend,
    int32_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* A double source does not imply double arithmetic: without HintAccurate this too is worked out in
   floats. Only the version from 64f to 64f uses doubles whatever the hint. */
OZRI_API OzriStatus ozriScaleC_64f16s_C1R(const double* src, int32_t srcStep, double multiplier, double addend,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScaleC_64f16u_C1R(const double* src, int32_t srcStep, double multiplier, double addend,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* With HintAccurate only the result has to fit a float, not the source: 1e300 with a multiplier of
   1e-300 gives 1, though 1e300 itself is far beyond the float range. */
OZRI_API OzriStatus ozriScaleC_64f32f_C1R(const double* src, int32_t srcStep, double multiplier, double addend,
    float* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* A double holds each int32_t exactly and a float does not, so results above 16777216 need
   HintAccurate to be right to the last unit. */
OZRI_API OzriStatus ozriScaleC_64f32s_C1R(const double* src, int32_t srcStep, double multiplier, double addend,
    int32_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScaleC_64f8s_C1R(const double* src, int32_t srcStep, double multiplier, double addend,
    int8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScaleC_64f8u_C1R(const double* src, int32_t srcStep, double multiplier, double addend,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* The hint does not change the precision here, since the work is done in doubles either way. */
OZRI_API OzriStatus ozriScaleC_64f_C1R(const double* src, int32_t srcStep, double multiplier, double addend,
    double* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* A multiplier of 256 keeps -128 at -32768, just inside the range; with 257 it would be -32896 and
   be clamped. */
OZRI_API OzriStatus ozriScaleC_8s16s_C1R(const int8_t* src, int32_t srcStep, double multiplier, double addend,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* Sources below zero are clamped to 0 unless the addend lifts them: with a multiplier of 1 and an
   addend of 128, -128 gives 0 and 127 gives 255. */
OZRI_API OzriStatus ozriScaleC_8s16u_C1R(const int8_t* src, int32_t srcStep, double multiplier, double addend,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScaleC_8s32f_C1R(const int8_t* src, int32_t srcStep, double multiplier, double addend,
    float* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScaleC_8s32s_C1R(const int8_t* src, int32_t srcStep, double multiplier, double addend,
    int32_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScaleC_8s64f_C1R(const int8_t* src, int32_t srcStep, double multiplier, double addend,
    double* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* A multiplier of 1 and an addend of 128 turn signed bytes into unsigned ones without clamping:
   -128 gives 0 and 127 gives 255. With an addend of 0 the negative half would all become 0. */
OZRI_API OzriStatus ozriScaleC_8s8u_C1R(const int8_t* src, int32_t srcStep, double multiplier, double addend,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScaleC_8s_C1R(const int8_t* src, int32_t srcStep, double multiplier, double addend,
    int8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScaleC_8u16s_C1R(const uint8_t* src, int32_t srcStep, double multiplier, double addend,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* A multiplier of 257 fills the range exactly: 255 * 257 is 65535. With 256 white would stop at
   65280. */
OZRI_API OzriStatus ozriScaleC_8u16u_C1R(const uint8_t* src, int32_t srcStep, double multiplier, double addend,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScaleC_8u32f_C1R(const uint8_t* src, int32_t srcStep, double multiplier, double addend,
    float* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* The multiplier is itself subject to float precision: 16843009 is odd and above 16777216, so no
   float holds it, and results built on it need HintAccurate. */
OZRI_API OzriStatus ozriScaleC_8u32s_C1R(const uint8_t* src, int32_t srcStep, double multiplier, double addend,
    int32_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScaleC_8u64f_C1R(const uint8_t* src, int32_t srcStep, double multiplier, double addend,
    double* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScaleC_8u8s_C1R(const uint8_t* src, int32_t srcStep, double multiplier, double addend,
    int8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* An example of both clamps, with a multiplier of 1.5 and an addend of -20: 10 gives -5 and so 0,
   100 gives 130, and 200 gives 280 and so 255. */
OZRI_API OzriStatus ozriScaleC_8u_C1R(const uint8_t* src, int32_t srcStep, double multiplier, double addend,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* The versions that end in C1IR read and write the same image, so the source values are gone
   afterwards. Rounding and clamping cannot be undone by a second call: 5 * 0.5 becomes 2 when
   rounding to nearest even, and doubling that gives 4. */
OZRI_API OzriStatus ozriScaleC_16s_C1IR(int16_t* srcDst, int32_t srcDstStep, double multiplier, double addend,
    OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScaleC_16u_C1IR(uint16_t* srcDst, int32_t srcDstStep, double multiplier, double addend,
    OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScaleC_32f_C1IR(float* srcDst, int32_t srcDstStep, double multiplier, double addend,
    OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScaleC_32s_C1IR(int32_t* srcDst, int32_t srcDstStep, double multiplier, double addend,
    OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScaleC_64f_C1IR(double* srcDst, int32_t srcDstStep, double multiplier, double addend,
    OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScaleC_8s_C1IR(int8_t* srcDst, int32_t srcDstStep, double multiplier, double addend,
    OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScaleC_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, double multiplier, double addend,
    OzriRoiSize roiSize, OzriAlgorithmHint hint);

/* The whole range of one type onto that of another. HintAccurate gives the nearest result for every value. */
OZRI_API OzriStatus ozriScale_16s8u_AC4R(const int16_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* The line is (value + 32768) / 257: -32768 gives 0, 32767 gives 255, and 0 gives 127.502 and so
   128. As 257 is odd, no value falls exactly on a half. */
OZRI_API OzriStatus ozriScale_16s8u_C1R(const int16_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScale_16s8u_C3R(const int16_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScale_16s8u_C4R(const int16_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScale_16u8u_AC4R(const uint16_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* The line is value / 257, not a shift by 8 bits: 128 gives 0.498 and so 0, but 129 gives 0.502
   and so 1, where a shift would still give 0. */
OZRI_API OzriStatus ozriScale_16u8u_C1R(const uint16_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScale_16u8u_C3R(const uint16_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScale_16u8u_C4R(const uint16_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScale_32s8u_AC4R(const int32_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriAlgorithmHint hint);
/* The line is (value + 2147483648) / 16843009, so 0 lies a trace above 127.5 and its nearest
   result is 128. Values so close to a half are where HintAccurate counts. */
OZRI_API OzriStatus ozriScale_32s8u_C1R(const int32_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScale_32s8u_C3R(const int32_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScale_32s8u_C4R(const int32_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriAlgorithmHint hint);
OZRI_API OzriStatus ozriScale_8u16s_AC4R(const uint8_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* No hint is needed: the line is value * 257 - 32768, which is a whole number for each byte. 0
   gives -32768, 128 gives 128 and 255 gives 32767. */
OZRI_API OzriStatus ozriScale_8u16s_C1R(const uint8_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriScale_8u16s_C3R(const uint8_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriScale_8u16s_C4R(const uint8_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriScale_8u16u_AC4R(const uint8_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* The result is value * 257, which repeats the byte in both halves: 0x80 becomes 0x8080, and 255
   becomes 65535. */
OZRI_API OzriStatus ozriScale_8u16u_C1R(const uint8_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriScale_8u16u_C3R(const uint8_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriScale_8u16u_C4R(const uint8_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriScale_8u32s_AC4R(const uint8_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* The result is value * 16843009 - 2147483648, again a whole number: 0 gives -2147483648, 128
   gives 8421504 and 255 gives 2147483647. */
OZRI_API OzriStatus ozriScale_8u32s_C1R(const uint8_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriScale_8u32s_C3R(const uint8_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriScale_8u32s_C4R(const uint8_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);

/* Bytes onto the floats from vMin to vMax, and back. */
OZRI_API OzriStatus ozriScale_32f8u_AC4R(const float* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, float vMin, float vMax);
/* vMin goes to 0 and vMax to 255. From 0 to 1, a pixel of 0.2 gives 51. The two have to differ, as
   the line divides by their distance. */
OZRI_API OzriStatus ozriScale_32f8u_C1R(const float* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, float vMin, float vMax);
/* One vMin and one vMax serve all channels; channels with ranges of their own have to be scaled
   one by one. */
OZRI_API OzriStatus ozriScale_32f8u_C3R(const float* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, float vMin, float vMax);
OZRI_API OzriStatus ozriScale_32f8u_C4R(const float* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, float vMin, float vMax);
OZRI_API OzriStatus ozriScale_8u32f_AC4R(const uint8_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, float vMin, float vMax);
/* The result is vMin + value * (vMax - vMin) / 255: from -1 to 1, a byte of 51 gives -0.6. Going
   back with ozriScale_32f8u needs the same vMin and vMax. */
OZRI_API OzriStatus ozriScale_8u32f_C1R(const uint8_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, float vMin, float vMax);
OZRI_API OzriStatus ozriScale_8u32f_C3R(const uint8_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, float vMin, float vMax);
OZRI_API OzriStatus ozriScale_8u32f_C4R(const uint8_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, float vMin, float vMax);

#ifdef __cplusplus
}
#endif

#endif
