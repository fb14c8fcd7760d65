/* Medians: filters that remove single odd pixels and keep edges. They take up to 180 KB of stack under masks wider than
   31 pixels or of more than 1000, and less than 100 KB under others. */
#ifndef OZRI_MEDIAN_H
#define OZRI_MEDIAN_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The size in bytes of the buffer for ozriFilterMedianBorder_...: AC4 images have four channels. */
OZRI_API OzriStatus ozriFilterMedianBorderGetBufferSize(OzriRoiSize roiSize, OzriRoiSize maskSize,
    OzriDataType dataType, int32_t numChannels, int32_t* bufferSize);

/* The median of the maskSize.width x maskSize.height elements around each one, both sides odd. Around the image its
   edge pixels repeat (BorderReplicate) or borderValue stands (BorderConstant); on the sides that flags such as
   BorderInMemoryTop name, or on all with BorderInMemory, the image goes on in memory. src may be dst in images of one
   channel. */
OZRI_API OzriStatus ozriFilterMedianBorder_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const int16_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMedianBorder_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, int16_t borderValue, void* buffer);
OZRI_API OzriStatus ozriFilterMedianBorder_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const int16_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMedianBorder_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const int16_t borderValue[4], void* buffer);
OZRI_API OzriStatus ozriFilterMedianBorder_16u_AC4R(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType,
    const uint16_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMedianBorder_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, uint16_t borderValue,
    void* buffer);
OZRI_API OzriStatus ozriFilterMedianBorder_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType,
    const uint16_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMedianBorder_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType,
    const uint16_t borderValue[4], void* buffer);
OZRI_API OzriStatus ozriFilterMedianBorder_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, float borderValue, void* buffer);
OZRI_API OzriStatus ozriFilterMedianBorder_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint8_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMedianBorder_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, uint8_t borderValue, void* buffer);
OZRI_API OzriStatus ozriFilterMedianBorder_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint8_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriFilterMedianBorder_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriBorderType borderType, const uint8_t borderValue[4], void* buffer);

/* All that follow read the pixels around the region from memory: as many as their masks reach beyond it. dst may not
   overlap what they read. */

/* The median of a cross: the elements up to one (Mask3x3) or two (Mask5x5) away along the row and the column. */
OZRI_API OzriStatus ozriFilterMedianCross_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize);
OZRI_API OzriStatus ozriFilterMedianCross_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize);
OZRI_API OzriStatus ozriFilterMedianCross_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize);
OZRI_API OzriStatus ozriFilterMedianCross_16u_AC4R(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriMaskSize maskSize);
OZRI_API OzriStatus ozriFilterMedianCross_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize);
OZRI_API OzriStatus ozriFilterMedianCross_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize);
OZRI_API OzriStatus ozriFilterMedianCross_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize);
OZRI_API OzriStatus ozriFilterMedianCross_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize);
OZRI_API OzriStatus ozriFilterMedianCross_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize);

/* One colour out of the square around each pixel: that with the least sum of distances to all others, where the
   distance of two colours is the sum of the differences of their channels. No new colours arise, as they do from
   medians of single channels. */
OZRI_API OzriStatus ozriFilterMedianColor_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize);
OZRI_API OzriStatus ozriFilterMedianColor_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize);
OZRI_API OzriStatus ozriFilterMedianColor_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize);
OZRI_API OzriStatus ozriFilterMedianColor_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize);
OZRI_API OzriStatus ozriFilterMedianColor_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize);
OZRI_API OzriStatus ozriFilterMedianColor_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize);

/* The median of a 3x3 square whose centre counts `weight` times. */
OZRI_API OzriStatus ozriFilterMedianWeightedCenter3x3_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t weight);

/* The median of the maskSize.width x maskSize.height elements under a mask of odd sides whose cell `anchor` lies on the
   pixel. The sizes of their buffers depend on the mask only. */
OZRI_API OzriStatus ozriFilterMedianGetBufferSize_32f(OzriRoiSize roiSize, OzriRoiSize maskSize, uint32_t numChannels,
    int32_t* bufferSize);
OZRI_API OzriStatus ozriFilterMedianGetBufferSize_64f(OzriRoiSize roiSize, OzriRoiSize maskSize, uint32_t numChannels,
    int32_t* bufferSize);
OZRI_API OzriStatus ozriFilterMedian_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriPoint anchor, void* buffer);
OZRI_API OzriStatus ozriFilterMedian_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriPoint anchor, void* buffer);
OZRI_API OzriStatus ozriFilterMedian_64f_C1R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriPoint anchor, void* buffer);

/* The median of three images, element by element. dst may be one of them. */
OZRI_API OzriStatus ozriMedian_8u_P3C1R(const uint8_t* const src[3], int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);

#ifdef __cplusplus
}
#endif

#endif
