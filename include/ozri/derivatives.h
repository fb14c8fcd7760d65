/* Derivatives: how much brighter an image with one channel is on one side of a pixel than on the other. "Vert" filters
   find vertical edges and "Horiz" ones horizontal edges. Results are sums of differences and keep their sign:

     SobelHoriz, ScharrHoriz, PrewittHoriz   below less above
     SobelVert, PrewittVert                  left less right
     SobelNegVert, ScharrVert                right less left
     RobertsDown, RobertsUp                  the pixel less the one at its upper left, or upper right
     SobelVertSecond, SobelHorizSecond       second derivatives, along the row and down the column

   Where an image changes by 1 a pixel, Sobel's first derivatives are 8, with Mask5x5 128, Scharr's 32 and Prewitt's 6.

   The Sobel filters take Mask3x3 and Mask5x5, the others Mask3x3 only. 16-bit results are clamped. borderType says what
   lies beyond the region (BorderReplicate, BorderMirror, BorderConstant with borderValue) and which sides of it are in
   memory. buffer has the size that the filter's query reports for the same region, mask and types. Where source and
   destination have one type, they may be the same image. */
#ifndef OZRI_DERIVATIVES_H
#define OZRI_DERIVATIVES_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The queries take the same region, mask, types and channel count as the filter call that will use
   the buffer. The filters here all end in C1R, so numChannels is 1. For an 8u16s filter the source
   type is 8u and the destination type 16s; for 16s and 32f ones both are the same. */
OZRI_API OzriStatus ozriFilterSobelVertBorderGetBufferSize(OzriRoiSize roiSize, OzriMaskSize maskSize,
    OzriDataType srcDataType, OzriDataType dstDataType, int32_t numChannels, int32_t* bufferSize);
OZRI_API OzriStatus ozriFilterSobelHorizBorderGetBufferSize(OzriRoiSize roiSize, OzriMaskSize maskSize,
    OzriDataType srcDataType, OzriDataType dstDataType, int32_t numChannels, int32_t* bufferSize);
/* Each direction has a query of its own, so ask the one named after the filter that will run, even
   where two filters differ only in sign. */
OZRI_API OzriStatus ozriFilterSobelNegVertBorderGetBufferSize(OzriRoiSize roiSize, OzriMaskSize maskSize,
    OzriDataType srcDataType, OzriDataType dstDataType, int32_t numChannels, int32_t* bufferSize);
/* The second derivatives come as 8u16s and 32f only, so these are the type pairs to ask for. */
OZRI_API OzriStatus ozriFilterSobelVertSecondBorderGetBufferSize(OzriRoiSize roiSize, OzriMaskSize maskSize,
    OzriDataType srcDataType, OzriDataType dstDataType, int32_t numChannels, int32_t* bufferSize);
OZRI_API OzriStatus ozriFilterSobelHorizSecondBorderGetBufferSize(OzriRoiSize roiSize, OzriMaskSize maskSize,
    OzriDataType srcDataType, OzriDataType dstDataType, int32_t numChannels, int32_t* bufferSize);
/* From here on Mask3x3 is the only mask to pass; Mask5x5 belongs to the Sobel queries above. */
OZRI_API OzriStatus ozriFilterScharrVertMaskBorderGetBufferSize(OzriRoiSize roiSize, OzriMaskSize maskSize,
    OzriDataType srcDataType, OzriDataType dstDataType, int32_t numChannels, int32_t* bufferSize);
OZRI_API OzriStatus ozriFilterScharrHorizMaskBorderGetBufferSize(OzriRoiSize roiSize, OzriMaskSize maskSize,
    OzriDataType srcDataType, OzriDataType dstDataType, int32_t numChannels, int32_t* bufferSize);
OZRI_API OzriStatus ozriFilterPrewittVertBorderGetBufferSize(OzriRoiSize roiSize, OzriMaskSize maskSize,
    OzriDataType srcDataType, OzriDataType dstDataType, int32_t numChannels, int32_t* bufferSize);
OZRI_API OzriStatus ozriFilterPrewittHorizBorderGetBufferSize(OzriRoiSize roiSize, OzriMaskSize maskSize,
    OzriDataType srcDataType, OzriDataType dstDataType, int32_t numChannels, int32_t* bufferSize);
/* Roberts differences need just two pixels, yet they too are asked for with Mask3x3. */
OZRI_API OzriStatus ozriFilterRobertsDownBorderGetBufferSize(OzriRoiSize roiSize, OzriMaskSize maskSize,
    OzriDataType srcDataType, OzriDataType dstDataType, int32_t numChannels, int32_t* bufferSize);
OZRI_API OzriStatus ozriFilterRobertsUpBorderGetBufferSize(OzriRoiSize roiSize, OzriMaskSize maskSize,
    OzriDataType srcDataType, OzriDataType dstDataType, int32_t numChannels, int32_t* bufferSize);

/* Left less right means that a picture growing brighter to the right gives negative numbers: 10,
   20, 30 along each row give -80 in the middle with Mask3x3. One side of that mask weighs 4 in
   all, so 8-bit pixels stay within -1020 and 1020 and never reach the clamp. */
OZRI_API OzriStatus ozriFilterSobelVertBorder_8u16s_C1R(const uint8_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, uint8_t borderValue,
    uint8_t* buffer);
/* Here the clamp matters. With Mask3x3, rows that darken by 4096 a pixel would give 8 * 4096 =
   32768, and 32767 is stored. */
OZRI_API OzriStatus ozriFilterSobelVertBorder_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, int16_t borderValue,
    uint8_t* buffer);
/* Results are not divided by the mask's weights: for the slope per pixel, divide by 8 with Mask3x3
   or by 128 with Mask5x5, and turn the sign. */
OZRI_API OzriStatus ozriFilterSobelVertBorder_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, float borderValue, uint8_t* buffer);
/* Positive where the picture grows brighter downwards: rows of 10, 20 and 30 give 80 in the middle
   one with Mask3x3. The source and result types differ, so the leave to work in place doesn't
   cover this variant or the other 8u16s ones. */
OZRI_API OzriStatus ozriFilterSobelHorizBorder_8u16s_C1R(const uint8_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, uint8_t borderValue,
    uint8_t* buffer);
/* Mask5x5 reaches the clamp at gentler slopes than Mask3x3: a rise of 256 a row already makes 128
   * 256 = 32768, stored as 32767. */
OZRI_API OzriStatus ozriFilterSobelHorizBorder_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, int16_t borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterSobelHorizBorder_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, float borderValue, uint8_t* buffer);
/* The SobelVert result with its sign turned: 10, 20, 30 along each row give 80. Paired with
   SobelHoriz it makes a gradient that points to the brighter side, with x to the right and y
   downwards; SobelVert would flip its x. */
OZRI_API OzriStatus ozriFilterSobelNegVertBorder_8u16s_C1R(const uint8_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, uint8_t borderValue,
    uint8_t* buffer);
/* At the rim the border type shapes the result. With BorderReplicate the pixel left of the first
   column equals the first one, so a ramp of 1 a pixel gives 4 there instead of 8 with Mask3x3. */
OZRI_API OzriStatus ozriFilterSobelNegVertBorder_32f_C1R(const float* src, int32_t srcStep, float* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, float borderValue,
    uint8_t* buffer);
/* An even ramp gives 0 inside the image, as its slope doesn't change; lines and the two sides of
   an edge stand out instead. */
OZRI_API OzriStatus ozriFilterSobelVertSecondBorder_8u16s_C1R(const uint8_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, uint8_t borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterSobelVertSecondBorder_32f_C1R(const float* src, int32_t srcStep, float* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, float borderValue,
    uint8_t* buffer);
/* Works down the columns, so it answers to horizontal lines, whereas SobelVertSecond answers to
   vertical ones. */
OZRI_API OzriStatus ozriFilterSobelHorizSecondBorder_8u16s_C1R(const uint8_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, uint8_t borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterSobelHorizSecondBorder_32f_C1R(const float* src, int32_t srcStep, float* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, float borderValue,
    uint8_t* buffer);
/* Right less left, the opposite of SobelVert and PrewittVert: 10, 20, 30 along each row give 320,
   where those give -80 and -60 with Mask3x3. Turn the sign when exchanging one filter for another. */
OZRI_API OzriStatus ozriFilterScharrVertMaskBorder_8u16s_C1R(const uint8_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, uint8_t borderValue,
    uint8_t* buffer);
/* Weights are larger than Sobel's at Mask3x3, so the clamp comes sooner: a rise of 1024 a pixel
   makes 32 * 1024 = 32768, stored as 32767. */
OZRI_API OzriStatus ozriFilterScharrVertMaskBorder_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, int16_t borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterScharrVertMaskBorder_32f_C1R(const float* src, int32_t srcStep, float* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, float borderValue,
    uint8_t* buffer);
/* Below less above, the same sign as SobelHoriz; only the vertical Scharr filter differs in sign
   from its Sobel namesake. */
OZRI_API OzriStatus ozriFilterScharrHorizMaskBorder_8u16s_C1R(const uint8_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, uint8_t borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterScharrHorizMaskBorder_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, int16_t borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterScharrHorizMaskBorder_32f_C1R(const float* src, int32_t srcStep, float* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, float borderValue,
    uint8_t* buffer);
/* The three rows count alike, so each side weighs 3 and 8-bit pixels give at most 3 * 255 = 765
   either way. */
OZRI_API OzriStatus ozriFilterPrewittVertBorder_8u16s_C1R(const uint8_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, uint8_t borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterPrewittVertBorder_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, int16_t borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterPrewittVertBorder_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, float borderValue, uint8_t* buffer);
/* With BorderConstant the rim can show an edge that the picture lacks: where all pixels are 100
   and borderValue is 0, the top row gives 3 * 100 = 300 away from the corners. */
OZRI_API OzriStatus ozriFilterPrewittHorizBorder_8u16s_C1R(const uint8_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, uint8_t borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterPrewittHorizBorder_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, int16_t borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterPrewittHorizBorder_32f_C1R(const float* src, int32_t srcStep, float* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, float borderValue,
    uint8_t* buffer);
/* One plain difference, from -255 to 255. With BorderReplicate the upper left pixel of the image
   gives 0, since its neighbour beyond the corner is a copy of itself. */
OZRI_API OzriStatus ozriFilterRobertsDownBorder_8u16s_C1R(const uint8_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, uint8_t borderValue,
    uint8_t* buffer);
/* A single difference can still leave the range: 20000 less -20000 is 40000, stored as 32767. */
OZRI_API OzriStatus ozriFilterRobertsDownBorder_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, int16_t borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterRobertsDownBorder_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, float borderValue, uint8_t* buffer);
/* Looks along the other diagonal. Where brightness grows by 1 a pixel both to the right and
   downwards, this gives 0 and RobertsDown gives 2, so edges of any direction need both. */
OZRI_API OzriStatus ozriFilterRobertsUpBorder_8u16s_C1R(const uint8_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, uint8_t borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterRobertsUpBorder_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, int16_t borderValue,
    uint8_t* buffer);
/* On a ramp of 1 a pixel to the right this gives -1 and RobertsDown 1, as the neighbour lies on
   the other side. */
OZRI_API OzriStatus ozriFilterRobertsUpBorder_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriBorderType borderType, float borderValue, uint8_t* buffer);

#ifdef __cplusplus
}
#endif

#endif
