/* Sums over windows. Those of integer images are exact for masks of any size; as floats they are rounded once. */
#ifndef OZRI_SUMWINDOW_H
#define OZRI_SUMWINDOW_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Over rectangles, with the windows, borders and buffer of ozriFilterBoxBorder (filterbox.h); the query is the same
   too, and takes the type of the source. src and dst may not overlap. 32s results end at 2147483647. Sums of floats run
   along and down the image, as those of boxes do, and are as far off below bright areas. */
OZRI_API OzriStatus ozriSumWindowGetBufferSize(OzriRoiSize roiSize, OzriRoiSize maskSize, OzriDataType dataType,
    int32_t numChannels, int32_t* bufferSize);
/* The buffer comes from the caller. Ask ozriSumWindowGetBufferSize for its size first, with the
   same roiSize and maskSize and with the type of src, here 16s and not 32f. It is passed as
   writable memory, so calls that run at the same time should not share one. */
OZRI_API OzriStatus ozriSumWindow_16s32f_AC4R(const int16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const int16_t borderValue[3], void* buffer);
/* Even with one channel borderValue is an array, of one element, and not a plain number; pass the
   address of a variable. */
OZRI_API OzriStatus ozriSumWindow_16s32f_C1R(const int16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const int16_t borderValue[1], void* buffer);
/* Floats hold every whole number up to 16777216. With elements of at most 32768 in size, sums over
   up to 512 pixels therefore come out exact, such as those of a 22 x 22 mask (484); from 23 x 23
   (529) on, a large sum may be rounded. */
OZRI_API OzriStatus ozriSumWindow_16s32f_C3R(const int16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const int16_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriSumWindow_16s32f_C4R(const int16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const int16_t borderValue[4], void* buffer);
OZRI_API OzriStatus ozriSumWindow_16u32f_AC4R(const uint16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint16_t borderValue[3], void* buffer);
/* Exact in floats up to 256 pixels, as 256 * 65535 = 16776960 is still below 16777216. One white
   pixel more gives 16842495, which lies between two floats and is stored as 16842496. */
OZRI_API OzriStatus ozriSumWindow_16u32f_C1R(const uint16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint16_t borderValue[1], void* buffer);
OZRI_API OzriStatus ozriSumWindow_16u32f_C3R(const uint16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint16_t borderValue[3], void* buffer);
/* All four channels are summed here, so borderValue needs a fourth element, where the AC4 version
   takes three. */
OZRI_API OzriStatus ozriSumWindow_16u32f_C4R(const uint16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint16_t borderValue[4], void* buffer);
OZRI_API OzriStatus ozriSumWindow_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const float borderValue[3], void* buffer);
/* A running sum adds what enters the window and takes away what leaves it, so whatever a large
   value rounded off does not come back. In floats 1e8 + 1 is 1e8, and taking 1e8 away again leaves
   0 instead of 1. The integer versions do not have this error. */
OZRI_API OzriStatus ozriSumWindow_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const float borderValue[1], void* buffer);
OZRI_API OzriStatus ozriSumWindow_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const float borderValue[3], void* buffer);
OZRI_API OzriStatus ozriSumWindow_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const float borderValue[4], void* buffer);
OZRI_API OzriStatus ozriSumWindow_8u32s_AC4R(const uint8_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint8_t borderValue[3], void* buffer);
/* The upper end is reached only by very large masks: 8421504 white pixels give 2147483520, which
   still fits, and one more would pass 2147483647. A mask of 2901 x 2901 stays below that whatever
   the image holds. No lower end is needed, as sums of 8u are never negative. */
OZRI_API OzriStatus ozriSumWindow_8u32s_C1R(const uint8_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint8_t borderValue[1], void* buffer);
OZRI_API OzriStatus ozriSumWindow_8u32s_C3R(const uint8_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint8_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriSumWindow_8u32s_C4R(const uint8_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint8_t borderValue[4], void* buffer);

/* Over maskSize pixels of a row, or of a column. The anchor is the pixel's place among them, from 0 to maskSize - 1.
   There are no borders: the image has to go on in memory as far as the windows reach. */
OZRI_API OzriStatus ozriSumWindowColumn_16s32f_C1R(const int16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, int32_t maskSize, int32_t anchor);
/* Point src at the pixel that belongs to the first one of dst, not at the start of its window.
   Rows from -anchor to height - 1 + maskSize - 1 - anchor are read: for 10 rows, maskSize 5 and
   anchor 2 these are rows -2 to 11, so 14 rows must exist. */
OZRI_API OzriStatus ozriSumWindowColumn_16s32f_C3R(const int16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, int32_t maskSize, int32_t anchor);
OZRI_API OzriStatus ozriSumWindowColumn_16s32f_C4R(const int16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, int32_t maskSize, int32_t anchor);
OZRI_API OzriStatus ozriSumWindowColumn_16u32f_C1R(const uint16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, int32_t maskSize, int32_t anchor);
OZRI_API OzriStatus ozriSumWindowColumn_16u32f_C3R(const uint16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, int32_t maskSize, int32_t anchor);
OZRI_API OzriStatus ozriSumWindowColumn_16u32f_C4R(const uint16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, int32_t maskSize, int32_t anchor);
/* The results are floats here, not 32s as for the rectangles. They are exact for up to 65793
   pixels, since 65793 * 255 = 16777215. */
OZRI_API OzriStatus ozriSumWindowColumn_8u32f_C1R(const uint8_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, int32_t maskSize, int32_t anchor);
OZRI_API OzriStatus ozriSumWindowColumn_8u32f_C3R(const uint8_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, int32_t maskSize, int32_t anchor);
OZRI_API OzriStatus ozriSumWindowColumn_8u32f_C4R(const uint8_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, int32_t maskSize, int32_t anchor);
OZRI_API OzriStatus ozriSumWindowRow_16s32f_C1R(const int16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, int32_t maskSize, int32_t anchor);
/* maskSize and anchor count pixels, not elements. With three channels and maskSize 3 a window
   spans nine elements, and each channel gets the sum of its own three. */
OZRI_API OzriStatus ozriSumWindowRow_16s32f_C3R(const int16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, int32_t maskSize, int32_t anchor);
OZRI_API OzriStatus ozriSumWindowRow_16s32f_C4R(const int16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, int32_t maskSize, int32_t anchor);
/* In a row 1 2 3 4 5 with maskSize 3, the pixel of value 3 becomes 1 + 2 + 3 = 6 with anchor 2, 2
   + 3 + 4 = 9 with anchor 1, and 3 + 4 + 5 = 12 with anchor 0. A larger anchor thus reaches
   further to the left. */
OZRI_API OzriStatus ozriSumWindowRow_16u32f_C1R(const uint16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, int32_t maskSize, int32_t anchor);
OZRI_API OzriStatus ozriSumWindowRow_16u32f_C3R(const uint16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, int32_t maskSize, int32_t anchor);
OZRI_API OzriStatus ozriSumWindowRow_16u32f_C4R(const uint16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, int32_t maskSize, int32_t anchor);
OZRI_API OzriStatus ozriSumWindowRow_8u32f_C1R(const uint8_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, int32_t maskSize, int32_t anchor);
OZRI_API OzriStatus ozriSumWindowRow_8u32f_C3R(const uint8_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, int32_t maskSize, int32_t anchor);
OZRI_API OzriStatus ozriSumWindowRow_8u32f_C4R(const uint8_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize dstRoiSize, int32_t maskSize, int32_t anchor);

#ifdef __cplusplus
}
#endif

#endif
