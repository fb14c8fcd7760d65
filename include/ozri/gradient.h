/* Gradients: how an image changes along its rows (gx) and down its columns (gy), by how much (magnitude), and in which
   direction (angle, in radians from -pi to pi). gx is the left side less the right one, but for Scharr, where it is the
   right side less the left one; gy is always the lower side less the upper one, and the angle follows their signs.
   Where an image changes by 1 a pixel, Sobel's gradient is 8 long, with Mask5x5 128, Scharr's 32 and Prewitt's 6.

   Images that aren't wanted are null; their steps don't count. normType tells how long a gradient is: the root of the
   sum of squares (NormL2) or the sum of both sides (NormL1). Floats are squared as floats: the root is infinite from
   about 1.8e19 on. Sources with three channels (C3C1) give the gradient of the one that changes most, by its sum of
   squares whatever normType says. Prewitt and Scharr take Mask3x3 only, Sobel takes Mask5x5 too.

   borderType says what lies beyond the region (BorderReplicate, BorderMirror, or BorderConstant with borderValue, which
   sources with three channels always need) and which sides of it are in memory. buffer has the size that the query
   reports for the same region, mask, source type and channels. Results may overlap neither the source nor each
   other. */
#ifndef OZRI_GRADIENT_H
#define OZRI_GRADIENT_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

OZRI_API OzriStatus ozriGradientVectorGetBufferSize(OzriRoiSize roiSize, OzriMaskSize maskSize, OzriDataType dataType,
    int32_t numChannels, int32_t* bufferSize);
OZRI_API OzriStatus ozriGradientVectorPrewitt_8u16s_C1R(const uint8_t* src, int32_t srcStep, int16_t* gx,
    int32_t gxStep, int16_t* gy, int32_t gyStep, int16_t* magnitude, int32_t magnitudeStep, float* angle,
    int32_t angleStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType,
    uint8_t borderValue, uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorPrewitt_8u16s_C3C1R(const uint8_t* src, int32_t srcStep, int16_t* gx,
    int32_t gxStep, int16_t* gy, int32_t gyStep, int16_t* magnitude, int32_t magnitudeStep, float* angle,
    int32_t angleStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType,
    const uint8_t borderValue[3], uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorPrewitt_16s32f_C1R(const int16_t* src, int32_t srcStep, float* gx,
    int32_t gxStep, float* gy, int32_t gyStep, float* magnitude, int32_t magnitudeStep, float* angle,
    int32_t angleStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType,
    int16_t borderValue, uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorPrewitt_16s32f_C3C1R(const int16_t* src, int32_t srcStep, float* gx,
    int32_t gxStep, float* gy, int32_t gyStep, float* magnitude, int32_t magnitudeStep, float* angle,
    int32_t angleStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType,
    const int16_t borderValue[3], uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorPrewitt_16u32f_C1R(const uint16_t* src, int32_t srcStep, float* gx,
    int32_t gxStep, float* gy, int32_t gyStep, float* magnitude, int32_t magnitudeStep, float* angle,
    int32_t angleStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType,
    uint16_t borderValue, uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorPrewitt_16u32f_C3C1R(const uint16_t* src, int32_t srcStep, float* gx,
    int32_t gxStep, float* gy, int32_t gyStep, float* magnitude, int32_t magnitudeStep, float* angle,
    int32_t angleStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType,
    const uint16_t borderValue[3], uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorPrewitt_32f_C1R(const float* src, int32_t srcStep, float* gx, int32_t gxStep,
    float* gy, int32_t gyStep, float* magnitude, int32_t magnitudeStep, float* angle, int32_t angleStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType, float borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorPrewitt_32f_C3C1R(const float* src, int32_t srcStep, float* gx, int32_t gxStep,
    float* gy, int32_t gyStep, float* magnitude, int32_t magnitudeStep, float* angle, int32_t angleStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType,
    const float borderValue[3], uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorScharr_8u16s_C1R(const uint8_t* src, int32_t srcStep, int16_t* gx,
    int32_t gxStep, int16_t* gy, int32_t gyStep, int16_t* magnitude, int32_t magnitudeStep, float* angle,
    int32_t angleStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType,
    uint8_t borderValue, uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorScharr_8u16s_C3C1R(const uint8_t* src, int32_t srcStep, int16_t* gx,
    int32_t gxStep, int16_t* gy, int32_t gyStep, int16_t* magnitude, int32_t magnitudeStep, float* angle,
    int32_t angleStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType,
    const uint8_t borderValue[3], uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorScharr_16s32f_C1R(const int16_t* src, int32_t srcStep, float* gx, int32_t gxStep,
    float* gy, int32_t gyStep, float* magnitude, int32_t magnitudeStep, float* angle, int32_t angleStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType, int16_t borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorScharr_16s32f_C3C1R(const int16_t* src, int32_t srcStep, float* gx,
    int32_t gxStep, float* gy, int32_t gyStep, float* magnitude, int32_t magnitudeStep, float* angle,
    int32_t angleStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType,
    const int16_t borderValue[3], uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorScharr_16u32f_C1R(const uint16_t* src, int32_t srcStep, float* gx,
    int32_t gxStep, float* gy, int32_t gyStep, float* magnitude, int32_t magnitudeStep, float* angle,
    int32_t angleStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType,
    uint16_t borderValue, uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorScharr_16u32f_C3C1R(const uint16_t* src, int32_t srcStep, float* gx,
    int32_t gxStep, float* gy, int32_t gyStep, float* magnitude, int32_t magnitudeStep, float* angle,
    int32_t angleStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType,
    const uint16_t borderValue[3], uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorScharr_32f_C1R(const float* src, int32_t srcStep, float* gx, int32_t gxStep,
    float* gy, int32_t gyStep, float* magnitude, int32_t magnitudeStep, float* angle, int32_t angleStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType, float borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorScharr_32f_C3C1R(const float* src, int32_t srcStep, float* gx, int32_t gxStep,
    float* gy, int32_t gyStep, float* magnitude, int32_t magnitudeStep, float* angle, int32_t angleStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType,
    const float borderValue[3], uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorSobel_8u16s_C1R(const uint8_t* src, int32_t srcStep, int16_t* gx, int32_t gxStep,
    int16_t* gy, int32_t gyStep, int16_t* magnitude, int32_t magnitudeStep, float* angle, int32_t angleStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType, uint8_t borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorSobel_8u16s_C3C1R(const uint8_t* src, int32_t srcStep, int16_t* gx,
    int32_t gxStep, int16_t* gy, int32_t gyStep, int16_t* magnitude, int32_t magnitudeStep, float* angle,
    int32_t angleStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType,
    const uint8_t borderValue[3], uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorSobel_16s32f_C1R(const int16_t* src, int32_t srcStep, float* gx, int32_t gxStep,
    float* gy, int32_t gyStep, float* magnitude, int32_t magnitudeStep, float* angle, int32_t angleStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType, int16_t borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorSobel_16s32f_C3C1R(const int16_t* src, int32_t srcStep, float* gx,
    int32_t gxStep, float* gy, int32_t gyStep, float* magnitude, int32_t magnitudeStep, float* angle,
    int32_t angleStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType,
    const int16_t borderValue[3], uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorSobel_16u32f_C1R(const uint16_t* src, int32_t srcStep, float* gx, int32_t gxStep,
    float* gy, int32_t gyStep, float* magnitude, int32_t magnitudeStep, float* angle, int32_t angleStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType, uint16_t borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorSobel_16u32f_C3C1R(const uint16_t* src, int32_t srcStep, float* gx,
    int32_t gxStep, float* gy, int32_t gyStep, float* magnitude, int32_t magnitudeStep, float* angle,
    int32_t angleStep, OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType,
    const uint16_t borderValue[3], uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorSobel_32f_C1R(const float* src, int32_t srcStep, float* gx, int32_t gxStep,
    float* gy, int32_t gyStep, float* magnitude, int32_t magnitudeStep, float* angle, int32_t angleStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType, float borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriGradientVectorSobel_32f_C3C1R(const float* src, int32_t srcStep, float* gx, int32_t gxStep,
    float* gy, int32_t gyStep, float* magnitude, int32_t magnitudeStep, float* angle, int32_t angleStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType,
    const float borderValue[3], uint8_t* buffer);

/* The magnitude of Sobel's gradient alone. There is no BorderMirror. */
OZRI_API OzriStatus ozriFilterSobelGetBufferSize(OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType,
    OzriDataType srcDataType, OzriDataType dstDataType, int32_t numChannels, int32_t* bufferSize);
OZRI_API OzriStatus ozriFilterSobel_8u16s_C1R(const uint8_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType, uint8_t borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterSobel_16s32f_C1R(const int16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType, int16_t borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterSobel_16u32f_C1R(const uint16_t* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType, uint16_t borderValue,
    uint8_t* buffer);
OZRI_API OzriStatus ozriFilterSobel_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriMaskSize maskSize, OzriNormType normType, OzriBorderType borderType, float borderValue,
    uint8_t* buffer);

#ifdef __cplusplus
}
#endif

#endif
