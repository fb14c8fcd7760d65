/* The largest and the smallest element under a rectangle, for each channel: dilation and erosion. The window of a pixel
   reaches (width - 1) / 2 columns to its left and width / 2 to its right, and likewise up and down: masks with an even
   side reach one further right or down. */
#ifndef OZRI_FILTERMINMAX_H
#define OZRI_FILTERMINMAX_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The size of the buffer, for dataType 8u, 16u, 16s or 32f and one, three or four channels (four for AC4). It suffices
   for every border. */
OZRI_API OzriStatus ozriFilterMaxBorderGetBufferSize(OzriRoiSize roiSize, OzriRoiSize maskSize, OzriDataType dataType,
    int32_t numChannels, int32_t* bufferSize);
OZRI_API OzriStatus ozriFilterMinBorderGetBufferSize(OzriRoiSize roiSize, OzriRoiSize maskSize, OzriDataType dataType,
    int32_t numChannels, int32_t* bufferSize);

/* What lies outside the region comes from borderType: BorderReplicate, BorderMirror or BorderConstant, together with
   the sides on which the image goes on in memory, or BorderInMemory alone. borderValue is read for BorderConstant only.
   A NaN hides what lies left of it in its row. Where it is the last of its row in the window, it hides the rows above
   too; so the result is NaN only if the window's last element is. src may be dst; otherwise they may not overlap. */
OZRI_API OzriStatus ozriFilterMaxBorder_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const int16_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMaxBorder_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, int16_t borderValue, void* buffer);
OZRI_API OzriStatus ozriFilterMaxBorder_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const int16_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMaxBorder_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const int16_t borderValue[4], void* buffer);
OZRI_API OzriStatus ozriFilterMaxBorder_16u_AC4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint16_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMaxBorder_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, uint16_t borderValue, void* buffer);
OZRI_API OzriStatus ozriFilterMaxBorder_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint16_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMaxBorder_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint16_t borderValue[4], void* buffer);
OZRI_API OzriStatus ozriFilterMaxBorder_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const float borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMaxBorder_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, float borderValue, void* buffer);
OZRI_API OzriStatus ozriFilterMaxBorder_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const float borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMaxBorder_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const float borderValue[4], void* buffer);
OZRI_API OzriStatus ozriFilterMaxBorder_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint8_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMaxBorder_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, uint8_t borderValue, void* buffer);
OZRI_API OzriStatus ozriFilterMaxBorder_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint8_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMaxBorder_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint8_t borderValue[4], void* buffer);
OZRI_API OzriStatus ozriFilterMinBorder_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const int16_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMinBorder_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, int16_t borderValue, void* buffer);
OZRI_API OzriStatus ozriFilterMinBorder_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const int16_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMinBorder_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const int16_t borderValue[4], void* buffer);
OZRI_API OzriStatus ozriFilterMinBorder_16u_AC4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint16_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMinBorder_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, uint16_t borderValue, void* buffer);
OZRI_API OzriStatus ozriFilterMinBorder_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint16_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMinBorder_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint16_t borderValue[4], void* buffer);
OZRI_API OzriStatus ozriFilterMinBorder_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const float borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMinBorder_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, float borderValue, void* buffer);
OZRI_API OzriStatus ozriFilterMinBorder_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const float borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMinBorder_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const float borderValue[4], void* buffer);
OZRI_API OzriStatus ozriFilterMinBorder_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint8_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMinBorder_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, uint8_t borderValue, void* buffer);
OZRI_API OzriStatus ozriFilterMinBorder_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint8_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMinBorder_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint8_t borderValue[4], void* buffer);

/* Over 3x3 pixels, without borders: the image has to go on in memory by one pixel on every side. src and dst may not
   overlap. */
OZRI_API OzriStatus ozriDilate3x3_64f_C1R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriErode3x3_64f_C1R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriRoiSize roiSize);

#ifdef __cplusplus
}
#endif

#endif
