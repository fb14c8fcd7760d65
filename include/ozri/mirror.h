/* Images turned around: the order of their rows, of their columns, or both. Images of one channel can also be turned
   around a diagonal into another image that doesn't overlap: then roiSize is the size of dst, src is as wide as dst is
   high, and steps have to be positive multiples of the element size. */
#ifndef OZRI_MIRROR_H
#define OZRI_MIRROR_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Into another image. Where src and dst are the same image, as in place. */
OZRI_API OzriStatus ozriMirror_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMirrorAxis axis);
/* Steps count bytes, so around a diagonal both have to be multiples of 2 here. With a roiSize 640
   wide and 480 high, a row of dst takes 640 * 2 = 1280 bytes, while src is 480 wide and 640 high,
   with rows of 960 bytes. */
OZRI_API OzriStatus ozriMirror_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMirrorAxis axis);
/* Elements change places and nothing is calculated, so negative numbers come through as they are:
   with the order of columns turned, the row 1, -2, 3 becomes 3, -2, 1. */
OZRI_API OzriStatus ozriMirror_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMirrorAxis axis);
/* Around a diagonal, steps have to be multiples of 4. The size to pass is that of dst: for a src 3
   wide and 2 high, roiSize is 2 wide and 3 high. */
OZRI_API OzriStatus ozriMirror_32s_C1R(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMirrorAxis axis);
/* With three channels the rows, the columns or both can be turned, but not the diagonals, which
   are for one channel. A pixel moves as a whole: the row (1 2 3) (4 5 6) becomes (4 5 6) (1 2 3),
   not (6 5 4) (3 2 1). */
OZRI_API OzriStatus ozriMirror_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_32s_C3R(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMirrorAxis axis);
/* A pixel takes 3 * 4 = 12 bytes, so a row of 100 pixels takes 1200, and the steps can't be less
   than that if rows are not to overlap. */
OZRI_API OzriStatus ozriMirror_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_32s_C4R(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMirrorAxis axis);
/* The parameters are those of C4, so the compiler doesn't notice when one is called instead of the
   other. */
OZRI_API OzriStatus ozriMirror_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_16u_AC4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_32s_AC4R(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMirrorAxis axis);

/* In place. */
OZRI_API OzriStatus ozriMirror_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, OzriMirrorAxis axis);
/* The diagonals need another image that doesn't overlap, so they can't be had in place; the C1R
   functions are the ones for them. */
OZRI_API OzriStatus ozriMirror_16u_C1IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_16s_C1IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_32s_C1IR(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, OzriMirrorAxis axis);
/* Turning the order of five rows exchanges 0 with 4 and 1 with 3, while row 2 stays where it is. */
OZRI_API OzriStatus ozriMirror_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_8u_C3IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_16u_C3IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_16s_C3IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, OzriMirrorAxis axis);
/* The old order is gone afterwards, but nothing is lost: the same call with the same axis brings
   the image back. */
OZRI_API OzriStatus ozriMirror_32s_C3IR(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_32f_C3IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_8u_C4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_16u_C4IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_16s_C4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, OzriMirrorAxis axis);
/* With both orders turned, the pixel at column x and row y goes to column width - 1 - x and row
   height - 1 - y: in an image 4 wide and 3 high, the one at (0, 0) goes to (3, 2). */
OZRI_API OzriStatus ozriMirror_32s_C4IR(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_32f_C4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_8u_AC4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_16u_AC4IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_16s_AC4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_32s_AC4IR(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, OzriMirrorAxis axis);
OZRI_API OzriStatus ozriMirror_32f_AC4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, OzriMirrorAxis axis);

#ifdef __cplusplus
}
#endif

#endif
