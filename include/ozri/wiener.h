/* The Wiener filter takes noise out of an image: the less a pixel's neighbourhood varies beyond the noise, the closer
   the pixel comes to its mean. */
#ifndef OZRI_WIENER_H
#define OZRI_WIENER_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The size in bytes of the buffer. AC4 images have four channels. */
OZRI_API OzriStatus ozriFilterWienerGetBufferSize(OzriRoiSize roiSize, OzriRoiSize maskSize, int32_t numChannels,
    int32_t* bufferSize);

/* The variance and the mean are those of maskSize.width x maskSize.height pixels, both sides from 2 on, of which
   anchor.x columns lie right of the pixel and anchor.y rows below it, the others left and above: all are read from
   memory, and dst may not overlap them. noise has the noise's variance for each channel (three of AC4), as a part of
   the square of the range of values: 255 for 8u, 65535 for 16s, and for 32f that of all finite values read. If one of
   them is 0, the noise of all is estimated and stored there. */
OZRI_API OzriStatus ozriFilterWiener_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriPoint anchor, float noise[3], void* buffer);
OZRI_API OzriStatus ozriFilterWiener_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriPoint anchor, float* noise, void* buffer);
OZRI_API OzriStatus ozriFilterWiener_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriPoint anchor, float noise[3], void* buffer);
OZRI_API OzriStatus ozriFilterWiener_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriPoint anchor, float noise[4], void* buffer);
OZRI_API OzriStatus ozriFilterWiener_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriPoint anchor, float noise[3], void* buffer);
OZRI_API OzriStatus ozriFilterWiener_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriPoint anchor, float* noise, void* buffer);
OZRI_API OzriStatus ozriFilterWiener_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriPoint anchor, float noise[3], void* buffer);
OZRI_API OzriStatus ozriFilterWiener_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriPoint anchor, float noise[4], void* buffer);
OZRI_API OzriStatus ozriFilterWiener_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriPoint anchor, float noise[3], void* buffer);
OZRI_API OzriStatus ozriFilterWiener_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriPoint anchor, float* noise, void* buffer);
OZRI_API OzriStatus ozriFilterWiener_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriPoint anchor, float noise[3], void* buffer);
OZRI_API OzriStatus ozriFilterWiener_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, OzriPoint anchor, float noise[4], void* buffer);

#ifdef __cplusplus
}
#endif

#endif
