/* A template held against every place of an image at which it lies wholly inside: the result at (x, y) is the sum of
   the absolute differences between the template and the pixels from (x, y) on. There are as many places as the image is
   larger than the template, and one more in each direction; a template larger than the image gives StatusSizeError.

   algType has to be AlgShapeValid. The result may not lie on the image or the template. */
#ifndef OZRI_SAD_H
#define OZRI_SAD_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Always 0: the buffer is not used, and may be null. */
OZRI_API OzriStatus ozriSADGetBufferSize(OzriRoiSize srcSize, OzriRoiSize tplSize, OzriDataType dataType,
    int32_t numChannels, int32_t algType, int32_t* bufferSize);

/* Integer sums are divided by 2 to the power of scaleFactor, which may not be negative, halves rounded to even, and
   clamped. */
OZRI_API OzriStatus ozriSAD_16s32s_C1RSfs(const int16_t* src, int32_t srcStep, OzriRoiSize srcSize, const int16_t* tpl,
    int32_t tplStep, OzriRoiSize tplSize, int32_t* dst, int32_t dstStep, int32_t algType, int32_t scaleFactor,
    void* buffer);
OZRI_API OzriStatus ozriSAD_16u32s_C1RSfs(const uint16_t* src, int32_t srcStep, OzriRoiSize srcSize,
    const uint16_t* tpl, int32_t tplStep, OzriRoiSize tplSize, int32_t* dst, int32_t dstStep, int32_t algType,
    int32_t scaleFactor, void* buffer);
OZRI_API OzriStatus ozriSAD_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize srcSize, const float* tpl,
    int32_t tplStep, OzriRoiSize tplSize, float* dst, int32_t dstStep, int32_t algType, void* buffer);
OZRI_API OzriStatus ozriSAD_8u32s_C1RSfs(const uint8_t* src, int32_t srcStep, OzriRoiSize srcSize, const uint8_t* tpl,
    int32_t tplStep, OzriRoiSize tplSize, int32_t* dst, int32_t dstStep, int32_t algType, int32_t scaleFactor,
    void* buffer);

#ifdef __cplusplus
}
#endif

#endif
