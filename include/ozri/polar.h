/* Magnitude and phase of complex images and of packed spectra, and complex images from both. Phases are in radians,
   from -pi to pi. */
#ifndef OZRI_POLAR_H
#define OZRI_POLAR_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Complex images. Magnitudes are exact roots of sums of squares in single precision, which may overflow or vanish. */
OZRI_API OzriStatus ozriMagnitude_32fc32f_C1R(const OzriComplex32f* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMagnitude_32fc32f_C3R(const OzriComplex32f* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriPhase_32fc32f_C1R(const OzriComplex32f* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriPhase_32fc32f_C3R(const OzriComplex32f* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);

/* Packed spectra, as ozri/dft.h describes them. The result covers the whole spectrum, which is as large as the image,
   with frequency 0 as its first pixel and not in the middle. It may not overlap the source. */
OZRI_API OzriStatus ozriMagnitudePack_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriMagnitudePack_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriPhasePack_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriPhasePack_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriMagnitudePackGetBufferSize_32f(int32_t numChannels, OzriRoiSize roiSize, int32_t* bufferSize);
OZRI_API OzriStatus ozriPhasePackGetBufferSize_32f(int32_t numChannels, OzriRoiSize roiSize, int32_t* bufferSize);

/* Back to complex numbers, from phases of any size, though those beyond 10000 take far longer. One step holds for both
   sources. */
OZRI_API OzriStatus ozriPolarToCart_32fc_C1R(const float* magnitude, const float* phase, int32_t srcStep,
    OzriRoiSize roiSize, OzriComplex32f* dst, int32_t dstStep);
OZRI_API OzriStatus ozriPolarToCart_32fc_C3R(const float* magnitude, const float* phase, int32_t srcStep,
    OzriRoiSize roiSize, OzriComplex32f* dst, int32_t dstStep);

#ifdef __cplusplus
}
#endif

#endif
