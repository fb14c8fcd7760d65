/* Cosine transforms of images of any size, and back. The scaling is orthonormal: an image of ones has the coefficient
   sqrt(width * height) in front and no other, and the inverse transform gives the image back.

   Ask for the sizes, prepare a specification in memory of your own, and use it for any number of images of that size,
   from several threads if each has a buffer. It can't be moved. Forward and inverse transforms have specifications of
   their own. Channels are transformed one by one; of AC4 the fourth is not written. src and dst may be the same image.
   As for Fourier transforms, rows had better not lie 4096 bytes or a multiple apart.
   ozri/dct8x8.h has single blocks of 8x8. */
#ifndef OZRI_DCT_H
#define OZRI_DCT_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The sizes in bytes of the specification, of the buffer that only its preparation needs, and of the buffer for the
   transforms. */
OZRI_API OzriStatus ozriDCTFwdGetSize_32f(OzriRoiSize roiSize, int32_t* specSize, int32_t* initBufferSize,
    int32_t* bufferSize);
OZRI_API OzriStatus ozriDCTInvGetSize_32f(OzriRoiSize roiSize, int32_t* specSize, int32_t* initBufferSize,
    int32_t* bufferSize);

/* initBuffer may be null where its size is 0. */
OZRI_API OzriStatus ozriDCTFwdInit_32f(void* spec, OzriRoiSize roiSize, void* initBuffer);
OZRI_API OzriStatus ozriDCTInvInit_32f(void* spec, OzriRoiSize roiSize, void* initBuffer);

OZRI_API OzriStatus ozriDCTFwd_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriDCTFwd_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriDCTFwd_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriDCTFwd_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);

OZRI_API OzriStatus ozriDCTInv_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriDCTInv_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriDCTInv_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriDCTInv_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);

#ifdef __cplusplus
}
#endif

#endif
