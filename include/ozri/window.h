/* Images times a window, which is 1 in the middle of the region and falls towards its edges: in a straight line to 0
   (Bartlett), or as a cosine to 0.08 (Hamming). Sides are at least 3. Integers are rounded by the thread's mode. */
#ifndef OZRI_WINDOW_H
#define OZRI_WINDOW_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The size in bytes of the buffer, the same for all windows and types. */
OZRI_API OzriStatus ozriWinBartlettGetBufferSize(OzriDataType dataType, OzriRoiSize roiSize, int32_t* bufferSize);
OZRI_API OzriStatus ozriWinBartlettSepGetBufferSize(OzriDataType dataType, OzriRoiSize roiSize, int32_t* bufferSize);
OZRI_API OzriStatus ozriWinHammingGetBufferSize(OzriDataType dataType, OzriRoiSize roiSize, int32_t* bufferSize);
OZRI_API OzriStatus ozriWinHammingSepGetBufferSize(OzriDataType dataType, OzriRoiSize roiSize, int32_t* bufferSize);

/* Separable windows: the product of one along the rows and one down the columns. */
OZRI_API OzriStatus ozriWinBartlettSep_16u_C1IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    void* buffer);
OZRI_API OzriStatus ozriWinBartlettSep_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriWinBartlettSep_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriWinBartlettSep_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriWinBartlettSep_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriWinBartlettSep_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriWinHammingSep_16u_C1IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriWinHammingSep_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriWinHammingSep_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriWinHammingSep_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriWinHammingSep_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriWinHammingSep_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, void* buffer);

/* Elliptic windows: they fall with the distance from the middle, and have reached their lowest value on the ellipse
   that fits into the region. Where a side is odd, the middle row or column has the window of a line of that length,
   which is a little higher than its neighbours. */
OZRI_API OzriStatus ozriWinBartlett_16u_C1IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriWinBartlett_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriWinBartlett_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriWinBartlett_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriWinBartlett_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriWinBartlett_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriWinHamming_16u_C1IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriWinHamming_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriWinHamming_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriWinHamming_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriWinHamming_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, void* buffer);
OZRI_API OzriStatus ozriWinHamming_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, void* buffer);

#ifdef __cplusplus
}
#endif

#endif
