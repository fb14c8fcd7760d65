/* One level of a wavelet transform: an image becomes four subbands of half its width and height, and comes back from
   them. The sizes passed are those of a subband.

   Each direction takes a low-pass and a high-pass filter. With taps h and anchor a, a filter gives the sum over k of
   h[k] s[p + a - k] at place p; going back, the subbands have zeros between their pixels. Ask for the sizes, prepare a
   specification in memory of your own, and use it for any number of images, from several threads if each has a buffer.

   Nothing is made up beyond the edges: the caller lays pixels there, as many as the filters reach. Forward these are
   max(len - anchor - 1) before the region and max(anchor - 1) behind it, over both filters. Going back, a subband has
   (len - anchor - 1) / 2 before and (anchor + 1) / 2 behind it, rounded down, each for the filter in that direction. */
#ifndef OZRI_WAVELET_H
#define OZRI_WAVELET_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

OZRI_API OzriStatus ozriWTFwdGetSize_32f(int32_t numChannels, int32_t lenLow, int32_t anchorLow, int32_t lenHigh,
    int32_t anchorHigh, int32_t* specSize, int32_t* bufferSize);
OZRI_API OzriStatus ozriWTInvGetSize_32f(int32_t numChannels, int32_t lenLow, int32_t anchorLow, int32_t lenHigh,
    int32_t anchorHigh, int32_t* specSize, int32_t* bufferSize);

OZRI_API OzriStatus ozriWTFwdInit_32f_C1R(void* spec, const float* tapsLow, int32_t lenLow, int32_t anchorLow,
    const float* tapsHigh, int32_t lenHigh, int32_t anchorHigh);
OZRI_API OzriStatus ozriWTFwdInit_32f_C3R(void* spec, const float* tapsLow, int32_t lenLow, int32_t anchorLow,
    const float* tapsHigh, int32_t lenHigh, int32_t anchorHigh);
OZRI_API OzriStatus ozriWTInvInit_32f_C1R(void* spec, const float* tapsLow, int32_t lenLow, int32_t anchorLow,
    const float* tapsHigh, int32_t lenHigh, int32_t anchorHigh);
OZRI_API OzriStatus ozriWTInvInit_32f_C3R(void* spec, const float* tapsLow, int32_t lenLow, int32_t anchorLow,
    const float* tapsHigh, int32_t lenHigh, int32_t anchorHigh);

/* detailX is high-pass down the columns and low-pass along the rows, detailY the other way round, detailXY both. */
OZRI_API OzriStatus ozriWTFwd_32f_C1R(const float* src, int32_t srcStep, float* approxDst, int32_t approxStep,
    float* detailXDst, int32_t detailXStep, float* detailYDst, int32_t detailYStep, float* detailXYDst,
    int32_t detailXYStep, OzriRoiSize roiSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWTFwd_32f_C3R(const float* src, int32_t srcStep, float* approxDst, int32_t approxStep,
    float* detailXDst, int32_t detailXStep, float* detailYDst, int32_t detailYStep, float* detailXYDst,
    int32_t detailXYStep, OzriRoiSize roiSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWTInv_32f_C1R(const float* approxSrc, int32_t approxStep, const float* detailXSrc,
    int32_t detailXStep, const float* detailYSrc, int32_t detailYStep, const float* detailXYSrc, int32_t detailXYStep,
    OzriRoiSize roiSize, float* dst, int32_t dstStep, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWTInv_32f_C3R(const float* approxSrc, int32_t approxStep, const float* detailXSrc,
    int32_t detailXStep, const float* detailYSrc, int32_t detailYStep, const float* detailXYSrc, int32_t detailXYStep,
    OzriRoiSize roiSize, float* dst, int32_t dstStep, const void* spec, void* buffer);

#ifdef __cplusplus
}
#endif

#endif
