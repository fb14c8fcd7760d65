/* Images with one bit for each pixel. They fill every byte from its lowest bit upwards, and all rows begin at the same
   bit of their first byte: bit offset modulo 8. */
#ifndef OZRI_BITS_H
#define OZRI_BITS_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Each bit as one of two values. */
OZRI_API OzriStatus ozriBinToGray_1u8u_C1R(const uint8_t* src, int32_t srcStep, int32_t srcBitOffset, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, uint8_t value0, uint8_t value1);
OZRI_API OzriStatus ozriBinToGray_1u16s_C1R(const uint8_t* src, int32_t srcStep, int32_t srcBitOffset, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int16_t value0, int16_t value1);
OZRI_API OzriStatus ozriBinToGray_1u16u_C1R(const uint8_t* src, int32_t srcStep, int32_t srcBitOffset, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, uint16_t value0, uint16_t value1);
OZRI_API OzriStatus ozriBinToGray_1u32f_C1R(const uint8_t* src, int32_t srcStep, int32_t srcBitOffset, float* dst,
    int32_t dstStep, OzriRoiSize roiSize, float value0, float value1);

/* 1 where a pixel lies above the threshold. Bits beside the region keep their values. */
OZRI_API OzriStatus ozriGrayToBin_8u1u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    int32_t dstBitOffset, OzriRoiSize roiSize, uint8_t threshold);
OZRI_API OzriStatus ozriGrayToBin_16s1u_C1R(const int16_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    int32_t dstBitOffset, OzriRoiSize roiSize, int16_t threshold);
OZRI_API OzriStatus ozriGrayToBin_16u1u_C1R(const uint16_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    int32_t dstBitOffset, OzriRoiSize roiSize, uint16_t threshold);
OZRI_API OzriStatus ozriGrayToBin_32f1u_C1R(const float* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    int32_t dstBitOffset, OzriRoiSize roiSize, float threshold);

#ifdef __cplusplus
}
#endif

#endif
