/* How well a template fits an image, at every place where it can lie.

   The best place is where ozriMaxIndx_32f_C1R finds the largest correlation, or ozriMinIndx_32f_C1R the least distance.
   Images have one channel: ozriCopy_8u_C3C1R takes one out of three.

   algType is a sum of AlgType's codes. AlgShapeValid gives a result for each place at which the template lies wholly
   inside the image, the first for both their top left corners together: srcRoiSize - tplSize + 1 either way.
   AlgShapeSame gives one for each pixel of the image, which has the template's middle on it, its pixel
   (width / 2, height / 2), and AlgShapeFull one for each place where the two overlap: srcRoiSize + tplSize - 1. It is
   what a sum without a shape means. Beyond the image there are zeros. Templates may not be larger than the image. The
   buffer has the size that GetBufferSize tells for the same sizes and algType. */
#ifndef OZRI_MATCHING_H
#define OZRI_MATCHING_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The sum of template times image. With AlgNormStandard it is divided by both their norms, so that 1 is the best that
   can be; with AlgNormCoefficient both first lose their means, and the result is the correlation coefficient. Where the
   image is black, or flat for coefficients, the result is 0. 8-bit results are divided by 2 to the power of
   scaleFactor: -7 makes 128 of a coefficient of 1.
   Scale 32f images of tiny numbers up first: where template or image vary by less than 0.001 in all (the root of the
   summed squares around their mean), coefficients can come out too small, or as 0. */
OZRI_API OzriStatus ozriCrossCorrNormGetBufferSize(OzriRoiSize srcRoiSize, OzriRoiSize tplSize, int32_t algType,
    int32_t* bufferSize);
OZRI_API OzriStatus ozriCrossCorrNorm_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    const float* tpl, int32_t tplStep, OzriRoiSize tplSize, float* dst, int32_t dstStep, int32_t algType, void* buffer);
OZRI_API OzriStatus ozriCrossCorrNorm_16u32f_C1R(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    const uint16_t* tpl, int32_t tplStep, OzriRoiSize tplSize, float* dst, int32_t dstStep, int32_t algType,
    void* buffer);
OZRI_API OzriStatus ozriCrossCorrNorm_8u32f_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    const uint8_t* tpl, int32_t tplStep, OzriRoiSize tplSize, float* dst, int32_t dstStep, int32_t algType,
    void* buffer);
OZRI_API OzriStatus ozriCrossCorrNorm_8u_C1RSfs(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    const uint8_t* tpl, int32_t tplStep, OzriRoiSize tplSize, uint8_t* dst, int32_t dstStep, int32_t scaleFactor,
    int32_t algType, void* buffer);

/* The sum of the squares of their differences; with AlgNormStandard divided by both their norms. There is no
   AlgNormCoefficient. A template on its own place may come out as slightly less than 0. */
OZRI_API OzriStatus ozriSqrDistanceNormGetBufferSize(OzriRoiSize srcRoiSize, OzriRoiSize tplSize, int32_t algType,
    int32_t* bufferSize);
OZRI_API OzriStatus ozriSqrDistanceNorm_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    const float* tpl, int32_t tplStep, OzriRoiSize tplSize, float* dst, int32_t dstStep, int32_t algType, void* buffer);
OZRI_API OzriStatus ozriSqrDistanceNorm_16u32f_C1R(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    const uint16_t* tpl, int32_t tplStep, OzriRoiSize tplSize, float* dst, int32_t dstStep, int32_t algType,
    void* buffer);
OZRI_API OzriStatus ozriSqrDistanceNorm_8u32f_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    const uint8_t* tpl, int32_t tplStep, OzriRoiSize tplSize, float* dst, int32_t dstStep, int32_t algType,
    void* buffer);
OZRI_API OzriStatus ozriSqrDistanceNorm_8u_C1RSfs(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    const uint8_t* tpl, int32_t tplStep, OzriRoiSize tplSize, uint8_t* dst, int32_t dstStep, int32_t scaleFactor,
    int32_t algType, void* buffer);

#ifdef __cplusplus
}
#endif

#endif
