/* Cosine transforms of 8x8 blocks. Coefficients lie in 64 elements row after row: that of vertical frequency v and
   horizontal frequency u at 8 v + u. The scaling is orthonormal: a block of ones has the coefficient 8 in front and no
   other, and the inverse transform gives the block back. Whatever lies at a step is an image; everything else is
   64 elements without gaps. Blocks may lie at any address. */
#ifndef OZRI_DCT8X8_H
#define OZRI_DCT8X8_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Floats. */
OZRI_API OzriStatus ozriDCT8x8Fwd_32f_C1(const float src[64], float dst[64]);
OZRI_API OzriStatus ozriDCT8x8Fwd_32f_C1I(float srcDst[64]);
OZRI_API OzriStatus ozriDCT8x8Inv_32f_C1(const float src[64], float dst[64]);
OZRI_API OzriStatus ozriDCT8x8Inv_32f_C1I(float srcDst[64]);

/* Integers, for pixels from -256 to 255: coefficients are right to the nearest integer or one beside it. Others may
   overflow inside. LS adds addVal to each pixel first, as -128 for unsigned pictures. */
OZRI_API OzriStatus ozriDCT8x8Fwd_16s_C1(const int16_t src[64], int16_t dst[64]);
OZRI_API OzriStatus ozriDCT8x8Fwd_16s_C1I(int16_t srcDst[64]);
OZRI_API OzriStatus ozriDCT8x8Fwd_16s_C1R(const int16_t* src, int32_t srcStep, int16_t dst[64]);
OZRI_API OzriStatus ozriDCT8x8Fwd_8u16s_C1R(const uint8_t* src, int32_t srcStep, int16_t dst[64]);
OZRI_API OzriStatus ozriDCT8x8FwdLS_8u16s_C1R(const uint8_t* src, int32_t srcStep, int16_t dst[64], int16_t addVal);

/* Back. Results are clamped: 16s ones to -512 and 511, those of A10 to -1024 and 1023, and 8u ones to 0 and 255. LSClip
   adds levelShift first, as 128 for unsigned pictures, and clamps to clipLow and clipHigh. */
OZRI_API OzriStatus ozriDCT8x8Inv_16s_C1(const int16_t src[64], int16_t dst[64]);
OZRI_API OzriStatus ozriDCT8x8Inv_16s_C1I(int16_t srcDst[64]);
OZRI_API OzriStatus ozriDCT8x8Inv_16s_C1R(const int16_t src[64], int16_t* dst, int32_t dstStep);
OZRI_API OzriStatus ozriDCT8x8Inv_16s8u_C1R(const int16_t src[64], uint8_t* dst, int32_t dstStep);
OZRI_API OzriStatus ozriDCT8x8InvLSClip_16s8u_C1R(const int16_t src[64], uint8_t* dst, int32_t dstStep,
    int16_t levelShift, uint8_t clipLow, uint8_t clipHigh);
OZRI_API OzriStatus ozriDCT8x8Inv_A10_16s_C1(const int16_t src[64], int16_t dst[64]);
OZRI_API OzriStatus ozriDCT8x8Inv_A10_16s_C1I(int16_t srcDst[64]);

/* Back from the 2x2 or 4x4 lowest frequencies, as if the others were 0. */
OZRI_API OzriStatus ozriDCT8x8Inv_2x2_16s_C1(const int16_t src[64], int16_t dst[64]);
OZRI_API OzriStatus ozriDCT8x8Inv_2x2_16s_C1I(int16_t srcDst[64]);
OZRI_API OzriStatus ozriDCT8x8Inv_4x4_16s_C1(const int16_t src[64], int16_t dst[64]);
OZRI_API OzriStatus ozriDCT8x8Inv_4x4_16s_C1I(int16_t srcDst[64]);

/* A smaller picture of the block: the means of 2x2 or of 4x4 pixels, row after row. In place they replace the first
   coefficients, and the others stay. */
OZRI_API OzriStatus ozriDCT8x8To4x4Inv_16s_C1(const int16_t src[64], int16_t dst[16]);
OZRI_API OzriStatus ozriDCT8x8To4x4Inv_16s_C1I(int16_t srcDst[64]);
OZRI_API OzriStatus ozriDCT8x8To2x2Inv_16s_C1(const int16_t src[64], int16_t dst[4]);
OZRI_API OzriStatus ozriDCT8x8To2x2Inv_16s_C1I(int16_t srcDst[64]);

#ifdef __cplusplus
}
#endif

#endif
