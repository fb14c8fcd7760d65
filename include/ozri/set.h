/* Images filled with a constant: one value for each channel that is written. */
#ifndef OZRI_SET_H
#define OZRI_SET_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Whole pixels. */
OZRI_API OzriStatus ozriSet_8u_C1R(uint8_t value, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSet_16u_C1R(uint16_t value, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSet_16s_C1R(int16_t value, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSet_32s_C1R(int32_t value, int32_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSet_32f_C1R(float value, float* dst, int32_t dstStep, OzriRoiSize roiSize);
/* The 3 in value[3] is not checked by the compiler, as an array parameter is only a pointer in C
   and C++. The caller has to supply three elements, in the order in which the channels lie in
   memory. */
OZRI_API OzriStatus ozriSet_8u_C3R(const uint8_t value[3], uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSet_16u_C3R(const uint16_t value[3], uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSet_16s_C3R(const int16_t value[3], int16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSet_32s_C3R(const int32_t value[3], int32_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSet_32f_C3R(const float value[3], float* dst, int32_t dstStep, OzriRoiSize roiSize);
/* value needs four elements, and the fourth channel is overwritten with value[3]. To keep that
   channel, use the AC4R version, which takes only three. */
OZRI_API OzriStatus ozriSet_8u_C4R(const uint8_t value[4], uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSet_16u_C4R(const uint16_t value[4], uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSet_16s_C4R(const int16_t value[4], int16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSet_32s_C4R(const int32_t value[4], int32_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSet_32f_C4R(const float value[4], float* dst, int32_t dstStep, OzriRoiSize roiSize);

/* The three colours of pixels whose fourth channel stays as it is. */
OZRI_API OzriStatus ozriSet_8u_AC4R(const uint8_t value[3], uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* The pixels are four elements wide though value has three: setting {1, 2, 3} on a pixel {9, 9, 9,
   7} leaves {1, 2, 3, 7}. */
OZRI_API OzriStatus ozriSet_16u_AC4R(const uint16_t value[3], uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSet_16s_AC4R(const int16_t value[3], int16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSet_32s_AC4R(const int32_t value[3], int32_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSet_32f_AC4R(const float value[3], float* dst, int32_t dstStep, OzriRoiSize roiSize);

/* One channel: dst points to it in the first pixel. Others are not touched: threads may fill one each. */
OZRI_API OzriStatus ozriSet_8u_C3CR(uint8_t value, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* For the second channel pass the image's address plus one element. The elements written in a row
   are then dst[0], dst[3], dst[6] and so on, counted from that pointer. */
OZRI_API OzriStatus ozriSet_16u_C3CR(uint16_t value, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSet_16s_C3CR(int16_t value, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSet_32s_C3CR(int32_t value, int32_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSet_32f_C3CR(float value, float* dst, int32_t dstStep, OzriRoiSize roiSize);
/* The step from pixel to pixel is four elements here and three in C3CR. Both have the same
   parameters, so the compiler does not notice when the wrong one is called. */
OZRI_API OzriStatus ozriSet_8u_C4CR(uint8_t value, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* With dst at the fourth element this fills just the channel that AC4R leaves alone; the two calls
   one after the other do the same as one C4R call. */
OZRI_API OzriStatus ozriSet_16u_C4CR(uint16_t value, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSet_16s_C4CR(int16_t value, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSet_32s_C4CR(int32_t value, int32_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSet_32f_C4CR(float value, float* dst, int32_t dstStep, OzriRoiSize roiSize);

/* Only where the mask is not zero. Other pixels are written back as they were, whatever their size: nobody else may
   change them meanwhile. */
OZRI_API OzriStatus ozriSet_8u_C1MR(uint8_t value, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    const uint8_t* mask, int32_t maskStep);
/* The mask has one byte for a pixel, whatever the type of dst, and a step of its own. It is a
   switch and not a weight: with a value of 7 and a mask of {0, 1, 255}, {10, 20, 30} becomes {10,
   7, 7}. */
OZRI_API OzriStatus ozriSet_16u_C1MR(uint16_t value, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    const uint8_t* mask, int32_t maskStep);
/* Two threads may not fill one area through opposite masks, even though they set different pixels:
   each also writes back what it read of the other's pixels and could undo its work. Give them
   separate areas instead. */
OZRI_API OzriStatus ozriSet_16s_C1MR(int16_t value, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriSet_32s_C1MR(int32_t value, int32_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriSet_32f_C1MR(float value, float* dst, int32_t dstStep, OzriRoiSize roiSize,
    const uint8_t* mask, int32_t maskStep);
/* One mask byte decides for all three channels of a pixel, so the mask is as wide as the image in
   pixels, not in elements. */
OZRI_API OzriStatus ozriSet_8u_C3MR(const uint8_t value[3], uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriSet_16u_C3MR(const uint16_t value[3], uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriSet_16s_C3MR(const int16_t value[3], int16_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriSet_32s_C3MR(const int32_t value[3], int32_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriSet_32f_C3MR(const float value[3], float* dst, int32_t dstStep, OzriRoiSize roiSize,
    const uint8_t* mask, int32_t maskStep);
/* Where the mask is set, the fourth channel is replaced by value[3] as well. */
OZRI_API OzriStatus ozriSet_8u_C4MR(const uint8_t value[4], uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriSet_16u_C4MR(const uint16_t value[4], uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriSet_16s_C4MR(const int16_t value[4], int16_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriSet_32s_C4MR(const int32_t value[4], int32_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriSet_32f_C4MR(const float value[4], float* dst, int32_t dstStep, OzriRoiSize roiSize,
    const uint8_t* mask, int32_t maskStep);
/* The fourth channel keeps its value on both sides of the mask. Where the mask is zero the whole
   pixel is written back, that channel included, so another thread may not fill it at the same
   time. */
OZRI_API OzriStatus ozriSet_8u_AC4MR(const uint8_t value[3], uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriSet_16u_AC4MR(const uint16_t value[3], uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriSet_16s_AC4MR(const int16_t value[3], int16_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriSet_32s_AC4MR(const int32_t value[3], int32_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    const uint8_t* mask, int32_t maskStep);
/* The mask stays uint8_t for float images too; a mask made of floats has to be converted first. */
OZRI_API OzriStatus ozriSet_32f_AC4MR(const float value[3], float* dst, int32_t dstStep, OzriRoiSize roiSize,
    const uint8_t* mask, int32_t maskStep);

#ifdef __cplusplus
}
#endif

#endif
