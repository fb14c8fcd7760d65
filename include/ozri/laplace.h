/* A pixel held against those around it, each channel on its own.

     Laplace   8 times the pixel less its 8 neighbours: 0 on flat ground, negative where they are brighter; with Mask5x5
               weighted by rows of -1 -3 -4 -3 -1, -3 0 6 0 -3, -4 6 20 6 -4 and the first two again
     Hipass    the same with Mask3x3; with Mask5x5 24 times the pixel less its 24 neighbours
     Sharpen   the pixel with an eighth of Laplace's result added to it; Mask3x3 only

   Integers are clamped, so that bytes keep the positive side only. borderType says what lies beyond the region
   (BorderReplicate, or BorderConstant with borderValue) and which sides of it are in memory. buffer has the size that
   the filter's query reports for the same region and mask, one element type and the pixels' channels, 4 for AC4. */
#ifndef OZRI_LAPLACE_H
#define OZRI_LAPLACE_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The size comes back through bufferSize, as the return value is the status. Source and result
   each have a type here, and the filters below use the same one for both: a call for an AC4 image
   of bytes names the byte type twice and 4 channels. */
OZRI_API OzriStatus ozriFilterLaplaceBorderGetBufferSize(OzriRoiSize roiSize, OzriMaskSize maskSize,
    OzriDataType srcDataType, OzriDataType dstDataType, int32_t numChannels, int32_t* bufferSize);
/* The clamp works at both ends of a byte. With Mask3x3, a pixel of 100 among neighbours of 90
   gives 800 - 720 = 80; among neighbours of 50 it gives 400, stored as 255. A pixel of 90 among
   neighbours of 100 gives -80, stored as 0. */
OZRI_API OzriStatus ozriFilterLaplaceBorder_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, uint8_t borderValue, uint8_t* buffer);
/* BorderConstant puts an edge even around a flat image. With Mask3x3 and a borderValue of 0, a
   pixel of 100 beside the border has three neighbours outside and gives 800 - 500 = 300, clamped
   to 255, where BorderReplicate gives 0. */
OZRI_API OzriStatus ozriFilterLaplaceBorder_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const uint8_t borderValue[3],
    uint8_t* buffer);
/* The fourth channel is filtered like the others and needs a borderValue of its own. If it is 255
   throughout, it comes out as 2040 - 2040 = 0 inside the image, so an opaque image doesn't stay
   opaque. */
OZRI_API OzriStatus ozriFilterLaplaceBorder_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const uint8_t borderValue[4],
    uint8_t* buffer);
/* An array parameter is a pointer in C, so the compiler accepts an array of any length: only the
   number in brackets tells that AC4 takes three border values where C4 takes four. */
OZRI_API OzriStatus ozriFilterLaplaceBorder_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const uint8_t borderValue[3],
    uint8_t* buffer);
/* Signed elements keep the negative side: 90 among neighbours of 100 gives -80. With Mask3x3 the
   clamp begins where a pixel is 4096 above the mean of its neighbours, as 8 * 4095 = 32760 still
   fits and 8 * 4096 = 32768 doesn't. */
OZRI_API OzriStatus ozriFilterLaplaceBorder_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, int16_t borderValue, uint8_t* buffer);
OZRI_API OzriStatus ozriFilterLaplaceBorder_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const int16_t borderValue[3],
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterLaplaceBorder_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const int16_t borderValue[4],
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterLaplaceBorder_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType,
    const int16_t borderValue[3], uint8_t* buffer);
/* With Mask5x5 a single 1 among zeros becomes 20, with 6 beside, above and below it, 0 at its
   diagonals and -4 two pixels away along the row or column. The weights add up to 0, which is why
   flat ground gives 0 with this mask too. */
OZRI_API OzriStatus ozriFilterLaplaceBorder_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, float borderValue, uint8_t* buffer);
OZRI_API OzriStatus ozriFilterLaplaceBorder_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const float borderValue[3], uint8_t* buffer);
OZRI_API OzriStatus ozriFilterLaplaceBorder_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const float borderValue[4], uint8_t* buffer);
OZRI_API OzriStatus ozriFilterLaplaceBorder_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const float borderValue[3], uint8_t* buffer);

/* Ask this query and not Laplace's, even for Mask3x3 where both filters give the same result: a
   buffer is sized by the query of the filter that uses it. */
OZRI_API OzriStatus ozriFilterHipassBorderGetBufferSize(OzriRoiSize roiSize, OzriMaskSize maskSize,
    OzriDataType srcDataType, OzriDataType dstDataType, int32_t numChannels, int32_t* bufferSize);
/* Mask5x5 is where this differs from Laplace: a pixel of 100 among 24 neighbours of 95 gives 24 *
   5 = 120 here and 20 * 5 = 100 there. A pixel 11 above all its neighbours gives 264, stored as
   255. */
OZRI_API OzriStatus ozriFilterHipassBorder_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, uint8_t borderValue, uint8_t* buffer);
OZRI_API OzriStatus ozriFilterHipassBorder_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const uint8_t borderValue[3],
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterHipassBorder_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const uint8_t borderValue[4],
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterHipassBorder_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const uint8_t borderValue[3],
    uint8_t* buffer);
/* With Mask5x5 the range is soon used up: a pixel 1365 above all its neighbours gives 32760, one
   1366 above gives 32784 and is stored as 32767. As far below them, the results are -32760 and,
   clamped, -32768. */
OZRI_API OzriStatus ozriFilterHipassBorder_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, int16_t borderValue, uint8_t* buffer);
OZRI_API OzriStatus ozriFilterHipassBorder_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const int16_t borderValue[3],
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterHipassBorder_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const int16_t borderValue[4],
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterHipassBorder_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const int16_t borderValue[3],
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterHipassBorder_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, float borderValue, uint8_t* buffer);
OZRI_API OzriStatus ozriFilterHipassBorder_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const float borderValue[3], uint8_t* buffer);
OZRI_API OzriStatus ozriFilterHipassBorder_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const float borderValue[4], uint8_t* buffer);
OZRI_API OzriStatus ozriFilterHipassBorder_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const float borderValue[3], uint8_t* buffer);

OZRI_API OzriStatus ozriFilterSharpenBorderGetBufferSize(OzriRoiSize roiSize, OzriMaskSize maskSize,
    OzriDataType srcDataType, OzriDataType dstDataType, int32_t numChannels, int32_t* bufferSize);
/* An eighth of Laplace's result is the pixel less the mean of its neighbours, so the sum is twice
   the pixel less that mean. 100 among neighbours of 90 becomes 110; 240 among 200 becomes 280,
   stored as 255; 10 among 50 becomes -30, stored as 0. */
OZRI_API OzriStatus ozriFilterSharpenBorder_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, uint8_t borderValue, uint8_t* buffer);
OZRI_API OzriStatus ozriFilterSharpenBorder_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const uint8_t borderValue[3],
    uint8_t* buffer);
/* A flat fourth channel keeps its value here, but the border can alter it: beside the border, 128
   with a borderValue of 0 becomes 128 + 3 * 128 / 8 = 176. */
OZRI_API OzriStatus ozriFilterSharpenBorder_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const uint8_t borderValue[4],
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterSharpenBorder_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const uint8_t borderValue[3],
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterSharpenBorder_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, int16_t borderValue, uint8_t* buffer);
OZRI_API OzriStatus ozriFilterSharpenBorder_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const int16_t borderValue[3],
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterSharpenBorder_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const int16_t borderValue[4],
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterSharpenBorder_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType,
    const int16_t borderValue[3], uint8_t* buffer);
/* A pixel of 1 among neighbours of 0.5 becomes 1.5 and stays so: an image that runs from 0 to 1
   may leave that range. */
OZRI_API OzriStatus ozriFilterSharpenBorder_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, float borderValue, uint8_t* buffer);
OZRI_API OzriStatus ozriFilterSharpenBorder_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const float borderValue[3], uint8_t* buffer);
OZRI_API OzriStatus ozriFilterSharpenBorder_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const float borderValue[4], uint8_t* buffer);
OZRI_API OzriStatus ozriFilterSharpenBorder_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, const float borderValue[3], uint8_t* buffer);

#ifdef __cplusplus
}
#endif

#endif
