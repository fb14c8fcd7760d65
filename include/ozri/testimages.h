/* Images to test others with, drawn into any part of an image. Colour images get the same value in every channel but
   alpha. */
#ifndef OZRI_TESTIMAGES_H
#define OZRI_TESTIMAGES_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Where the values of a ramp grow: along the rows, from row to row, or with the product of both. Any other axis draws
   nothing. */
OZRI_ENUM(OzriRampAxis) { RampHorizontal = 0, RampVertical = 1, RampBoth = 2 };
OZRI_SHORT_NAME(RampAxis)

/* offset + slope * x, y or x * y, in the range of the type. */
OZRI_API OzriStatus ozriImageRamp_8u_C1R(uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, float offset, float slope,
    OzriRampAxis axis);
OZRI_API OzriStatus ozriImageRamp_8u_C3R(uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, float offset, float slope,
    OzriRampAxis axis);
OZRI_API OzriStatus ozriImageRamp_8u_C4R(uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, float offset, float slope,
    OzriRampAxis axis);
OZRI_API OzriStatus ozriImageRamp_8u_AC4R(uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, float offset,
    float slope, OzriRampAxis axis);
OZRI_API OzriStatus ozriImageRamp_16u_C1R(uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, float offset,
    float slope, OzriRampAxis axis);
OZRI_API OzriStatus ozriImageRamp_16u_C3R(uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, float offset,
    float slope, OzriRampAxis axis);
OZRI_API OzriStatus ozriImageRamp_16u_C4R(uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, float offset,
    float slope, OzriRampAxis axis);
OZRI_API OzriStatus ozriImageRamp_16u_AC4R(uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, float offset,
    float slope, OzriRampAxis axis);
OZRI_API OzriStatus ozriImageRamp_16s_C1R(int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, float offset,
    float slope, OzriRampAxis axis);
OZRI_API OzriStatus ozriImageRamp_16s_C3R(int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, float offset,
    float slope, OzriRampAxis axis);
OZRI_API OzriStatus ozriImageRamp_16s_C4R(int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, float offset,
    float slope, OzriRampAxis axis);
OZRI_API OzriStatus ozriImageRamp_16s_AC4R(int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, float offset,
    float slope, OzriRampAxis axis);
OZRI_API OzriStatus ozriImageRamp_32f_C1R(float* dst, int32_t dstStep, OzriRoiSize roiSize, float offset, float slope,
    OzriRampAxis axis);
OZRI_API OzriStatus ozriImageRamp_32f_C3R(float* dst, int32_t dstStep, OzriRoiSize roiSize, float offset, float slope,
    OzriRampAxis axis);
OZRI_API OzriStatus ozriImageRamp_32f_C4R(float* dst, int32_t dstStep, OzriRoiSize roiSize, float offset, float slope,
    OzriRampAxis axis);
OZRI_API OzriStatus ozriImageRamp_32f_AC4R(float* dst, int32_t dstStep, OzriRoiSize roiSize, float offset, float slope,
    OzriRampAxis axis);

/* Rings around the centre that lie the closer the further out they are: what a filter or a resize does to each spatial
   frequency, all in one picture. Values fill the range of the type, but for half of it in 16s and 0 to 1 in 32f. */
OZRI_API OzriStatus ozriImageJaehne_8u_C1R(uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriImageJaehne_8u_C3R(uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriImageJaehne_8u_C4R(uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriImageJaehne_8u_AC4R(uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriImageJaehne_16u_C1R(uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriImageJaehne_16u_C3R(uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriImageJaehne_16u_C4R(uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriImageJaehne_16u_AC4R(uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriImageJaehne_16s_C1R(int16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriImageJaehne_16s_C3R(int16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriImageJaehne_16s_C4R(int16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriImageJaehne_16s_AC4R(int16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriImageJaehne_32f_C1R(float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriImageJaehne_32f_C3R(float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriImageJaehne_32f_C4R(float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriImageJaehne_32f_AC4R(float* dst, int32_t dstStep, OzriRoiSize roiSize);

#ifdef __cplusplus
}
#endif

#endif
