/* Means over rectangles. The window of a pixel reaches (width - 1) / 2 columns to its left and width / 2 to its right,
   and likewise up and down: masks with an even side reach one further right or down.

   What lies outside the region comes from borderType: BorderReplicate, BorderMirror or BorderConstant, together with
   the sides on which the image goes on in memory, or BorderInMemory alone. borderValue has one element for each channel
   (three for AC4) and is read for BorderConstant only. The buffer is scratch memory, of the size that the query
   reports for the same region and mask; regions that are smaller can need more. src may equal dst. */
#ifndef OZRI_FILTERBOX_H
#define OZRI_FILTERBOX_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The buffer's size for an image of dataType 8u, 16s, 16u or 32f with one, three or four channels (four for AC4). */
OZRI_API OzriStatus ozriFilterBoxBorderGetBufferSize(OzriRoiSize roiSize, OzriRoiSize maskSize, OzriDataType dataType,
    int32_t numChannels, int32_t* bufferSize);

/* Integers are rounded to the nearest, halves up; those of 16s images with one and three channels away from zero. The
   sum is multiplied by the float next to 1 / area, which can bring a half just below it: a 10x23 mean of 1.5 gives 1.
   Large 16-bit means within some thousandths of a half can go to the wrong side. Float sums run along and down the
   image, so that their last bits depend on what lies left of and above a window, and below a bright area means can be
   off by some millionths of its brightness. Where an image is flat, they can drift by 3e-8 of their value with each
   column: 2e-4 in 8000 columns. NaN, infinities, and numbers beside which all others vanish, such as 1e20 for "no
   data", reach only the windows that hold them. Beside these, last bits can differ between images in place and
   apart. */
OZRI_API OzriStatus ozriFilterBoxBorder_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const int16_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterBoxBorder_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const int16_t borderValue[1], void* buffer);
OZRI_API OzriStatus ozriFilterBoxBorder_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const int16_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterBoxBorder_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const int16_t borderValue[4], void* buffer);
OZRI_API OzriStatus ozriFilterBoxBorder_16u_AC4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint16_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterBoxBorder_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint16_t borderValue[1], void* buffer);
OZRI_API OzriStatus ozriFilterBoxBorder_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint16_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterBoxBorder_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint16_t borderValue[4], void* buffer);
OZRI_API OzriStatus ozriFilterBoxBorder_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const float borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterBoxBorder_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const float borderValue[1], void* buffer);
OZRI_API OzriStatus ozriFilterBoxBorder_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const float borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterBoxBorder_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const float borderValue[4], void* buffer);
OZRI_API OzriStatus ozriFilterBoxBorder_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint8_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterBoxBorder_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint8_t borderValue[1], void* buffer);
OZRI_API OzriStatus ozriFilterBoxBorder_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint8_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterBoxBorder_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint8_t borderValue[4], void* buffer);

/* Without borders: the image has to go on in memory as far as the windows reach. The anchor is the pixel's place in its
   window, counted from the top left, and may lie outside. src and dst may not overlap. */
OZRI_API OzriStatus ozriFilterBox_64f_C1R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriPoint anchor);

#ifdef __cplusplus
}
#endif

#endif
