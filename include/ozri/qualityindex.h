/* The quality index of two images, one for each channel that counts: 1 where they are the same, 0 where they have
   nothing in common, and -1 where one is the other turned around its mean.

   A channel has no index where both images are nearly constant, or both means nearly 0: it gives NaN, and the call
   StatusQualityIndexError. The other channels have theirs all the same. */
#ifndef OZRI_QUALITYINDEX_H
#define OZRI_QUALITYINDEX_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The size in bytes of the buffer for images of this type, layout and width. */
OZRI_API OzriStatus ozriQualityIndexGetBufferSize(OzriDataType dataType, OzriChannelLayout layout, OzriRoiSize roiSize,
    int32_t* bufferSize);

OZRI_API OzriStatus ozriQualityIndex_16u32f_AC4R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, float qualityIndex[3], void* buffer);
OZRI_API OzriStatus ozriQualityIndex_16u32f_C1R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, float* qualityIndex, void* buffer);
OZRI_API OzriStatus ozriQualityIndex_16u32f_C3R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, float qualityIndex[3], void* buffer);
OZRI_API OzriStatus ozriQualityIndex_32f_AC4R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, float qualityIndex[3], void* buffer);
OZRI_API OzriStatus ozriQualityIndex_32f_C1R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, float* qualityIndex, void* buffer);
OZRI_API OzriStatus ozriQualityIndex_32f_C3R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    OzriRoiSize roiSize, float qualityIndex[3], void* buffer);
OZRI_API OzriStatus ozriQualityIndex_8u32f_AC4R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, float qualityIndex[3], void* buffer);
OZRI_API OzriStatus ozriQualityIndex_8u32f_C1R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, float* qualityIndex, void* buffer);
OZRI_API OzriStatus ozriQualityIndex_8u32f_C3R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2,
    int32_t src2Step, OzriRoiSize roiSize, float qualityIndex[3], void* buffer);

#ifdef __cplusplus
}
#endif

#endif
