/* Fourier transforms of images of any size.

   Ask for the sizes, prepare a specification in memory of your own, and use it for any number of images of that size,
   from several threads if each has a buffer. It can't be moved. Sides with prime factors above 50 take two to four
   times as long as others, a few of them up to ten times. Images whose rows lie 4096 bytes or a multiple apart take up
   to half as long again: leave 64 bytes more between them.

   The forward transform of f has the value sum over x and y of f(x, y) exp(-2 pi i (ux / width + vy / height)) in
   column u of row v; the inverse one has the other sign. The normalisation tells which of them divides by the number of
   pixels: with FftNormNone an image comes back as many times as large.

   The spectrum of a real image is half redundant, and packed into an image of the same size. Columns 2k-1 and 2k hold
   the real and imaginary parts of column k of the spectrum, for 0 < k < width / 2. Column 0, which comes first, and
   column width / 2, which comes last where the width is even, are spectra of real columns: down the rows they hold the
   real part of row 0, the real and imaginary parts of rows 1, 2 ..., and the real part of row height / 2 where the
   height is even. The rest follows from F(-u, -v) being the conjugate of F(u, v). Channels are transformed one by one;
   of AC4 the fourth is neither read nor written. */
#ifndef OZRI_DFT_H
#define OZRI_DFT_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The sizes in bytes of the specification, of the buffer that only its preparation needs, and of the buffer for the
   transforms. The hint changes nothing. */
OZRI_API OzriStatus ozriDFTGetSize_C_32fc(OzriRoiSize roiSize, OzriFftNorm norm, OzriAlgorithmHint hint,
    int32_t* specSize, int32_t* initBufferSize, int32_t* bufferSize);
OZRI_API OzriStatus ozriDFTGetSize_R_32f(OzriRoiSize roiSize, OzriFftNorm norm, OzriAlgorithmHint hint,
    int32_t* specSize, int32_t* initBufferSize, int32_t* bufferSize);

/* initBuffer may be null where its size is 0. */
OZRI_API OzriStatus ozriDFTInit_C_32fc(OzriRoiSize roiSize, OzriFftNorm norm, OzriAlgorithmHint hint, void* spec,
    void* initBuffer);
OZRI_API OzriStatus ozriDFTInit_R_32f(OzriRoiSize roiSize, OzriFftNorm norm, OzriAlgorithmHint hint, void* spec,
    void* initBuffer);

/* Complex images. */
OZRI_API OzriStatus ozriDFTFwd_CToC_32fc_C1IR(OzriComplex32f* srcDst, int32_t srcDstStep, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriDFTFwd_CToC_32fc_C1R(const OzriComplex32f* src, int32_t srcStep, OzriComplex32f* dst,
    int32_t dstStep, const void* spec, void* buffer);
OZRI_API OzriStatus ozriDFTInv_CToC_32fc_C1IR(OzriComplex32f* srcDst, int32_t srcDstStep, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriDFTInv_CToC_32fc_C1R(const OzriComplex32f* src, int32_t srcStep, OzriComplex32f* dst,
    int32_t dstStep, const void* spec, void* buffer);

/* Real images to packed spectra. */
OZRI_API OzriStatus ozriDFTFwd_RToPack_32f_AC4IR(float* srcDst, int32_t srcDstStep, const void* spec, void* buffer);
OZRI_API OzriStatus ozriDFTFwd_RToPack_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriDFTFwd_RToPack_32f_C1IR(float* srcDst, int32_t srcDstStep, const void* spec, void* buffer);
OZRI_API OzriStatus ozriDFTFwd_RToPack_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriDFTFwd_RToPack_32f_C3IR(float* srcDst, int32_t srcDstStep, const void* spec, void* buffer);
OZRI_API OzriStatus ozriDFTFwd_RToPack_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriDFTFwd_RToPack_32f_C4IR(float* srcDst, int32_t srcDstStep, const void* spec, void* buffer);
OZRI_API OzriStatus ozriDFTFwd_RToPack_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);

/* Packed spectra to real images. */
OZRI_API OzriStatus ozriDFTInv_PackToR_32f_AC4IR(float* srcDst, int32_t srcDstStep, const void* spec, void* buffer);
OZRI_API OzriStatus ozriDFTInv_PackToR_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriDFTInv_PackToR_32f_C1IR(float* srcDst, int32_t srcDstStep, const void* spec, void* buffer);
OZRI_API OzriStatus ozriDFTInv_PackToR_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriDFTInv_PackToR_32f_C3IR(float* srcDst, int32_t srcDstStep, const void* spec, void* buffer);
OZRI_API OzriStatus ozriDFTInv_PackToR_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriDFTInv_PackToR_32f_C4IR(float* srcDst, int32_t srcDstStep, const void* spec, void* buffer);
OZRI_API OzriStatus ozriDFTInv_PackToR_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    const void* spec, void* buffer);

#ifdef __cplusplus
}
#endif

#endif
