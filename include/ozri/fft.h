/* Fourier transforms of images whose sides are powers of two: 2^orderX by 2^orderY. ozri/dft.h has those of any size,
   which are as fast and explain more. Neither family takes specifications of the other.

   Ask for the sizes, prepare a specification in memory of your own, and use it for any number of images of that size,
   from several threads if each has a buffer. It can't be moved. */
#ifndef OZRI_FFT_H
#define OZRI_FFT_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The sizes in bytes of the specification, of the buffer that only its preparation needs, and of the buffer for the
   transforms. The hint changes nothing. */
OZRI_API OzriStatus ozriFFTGetSize_C_32fc(int32_t orderX, int32_t orderY, OzriFftNorm norm, OzriAlgorithmHint hint,
    int32_t* specSize, int32_t* initBufferSize, int32_t* bufferSize);
OZRI_API OzriStatus ozriFFTGetSize_R_32f(int32_t orderX, int32_t orderY, OzriFftNorm norm, OzriAlgorithmHint hint,
    int32_t* specSize, int32_t* initBufferSize, int32_t* bufferSize);

/* initBuffer may be null where its size is 0. */
OZRI_API OzriStatus ozriFFTInit_C_32fc(int32_t orderX, int32_t orderY, OzriFftNorm norm, OzriAlgorithmHint hint,
    void* spec, void* initBuffer);
OZRI_API OzriStatus ozriFFTInit_R_32f(int32_t orderX, int32_t orderY, OzriFftNorm norm, OzriAlgorithmHint hint,
    void* spec, void* initBuffer);

/* Complex images. */
OZRI_API OzriStatus ozriFFTFwd_CToC_32fc_C1IR(OzriComplex32f* srcDst, int32_t srcDstStep, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriFFTFwd_CToC_32fc_C1R(const OzriComplex32f* src, int32_t srcStep, OzriComplex32f* dst,
    int32_t dstStep, const void* spec, void* buffer);
OZRI_API OzriStatus ozriFFTInv_CToC_32fc_C1IR(OzriComplex32f* srcDst, int32_t srcDstStep, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriFFTInv_CToC_32fc_C1R(const OzriComplex32f* src, int32_t srcStep, OzriComplex32f* dst,
    int32_t dstStep, const void* spec, void* buffer);

/* Real images to packed spectra. */
OZRI_API OzriStatus ozriFFTFwd_RToPack_32f_AC4IR(float* srcDst, int32_t srcDstStep, const void* spec, void* buffer);
OZRI_API OzriStatus ozriFFTFwd_RToPack_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriFFTFwd_RToPack_32f_C1IR(float* srcDst, int32_t srcDstStep, const void* spec, void* buffer);
OZRI_API OzriStatus ozriFFTFwd_RToPack_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriFFTFwd_RToPack_32f_C3IR(float* srcDst, int32_t srcDstStep, const void* spec, void* buffer);
OZRI_API OzriStatus ozriFFTFwd_RToPack_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriFFTFwd_RToPack_32f_C4IR(float* srcDst, int32_t srcDstStep, const void* spec, void* buffer);
OZRI_API OzriStatus ozriFFTFwd_RToPack_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);

/* Packed spectra to real images. */
OZRI_API OzriStatus ozriFFTInv_PackToR_32f_AC4IR(float* srcDst, int32_t srcDstStep, const void* spec, void* buffer);
OZRI_API OzriStatus ozriFFTInv_PackToR_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriFFTInv_PackToR_32f_C1IR(float* srcDst, int32_t srcDstStep, const void* spec, void* buffer);
OZRI_API OzriStatus ozriFFTInv_PackToR_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriFFTInv_PackToR_32f_C3IR(float* srcDst, int32_t srcDstStep, const void* spec, void* buffer);
OZRI_API OzriStatus ozriFFTInv_PackToR_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriFFTInv_PackToR_32f_C4IR(float* srcDst, int32_t srcDstStep, const void* spec, void* buffer);
OZRI_API OzriStatus ozriFFTInv_PackToR_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);

#ifdef __cplusplus
}
#endif

#endif
