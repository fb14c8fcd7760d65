/* Bilateral filters smooth an image and keep its edges: each pixel becomes the mean of those around it, weighted by how
   close they are in the image and in colour. Both weights are Gaussian, exp(-distance^2 / (2 variance)): variances are
   squares, of pixel values and of pixels, and a valueVariance of 0 keeps the image. dst may not overlap src. */
#ifndef OZRI_BILATERAL_H
#define OZRI_BILATERAL_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Made in a block of yours by an Init function. */
typedef struct OzriBilateralBorderSpec OzriBilateralBorderSpec;
OZRI_SHORT_NAME(BilateralBorderSpec)
typedef struct OzriBilateralKernelSpec OzriBilateralKernelSpec;
OZRI_SHORT_NAME(BilateralKernelSpec)

/* The kind of both families. */
OZRI_ENUM(OzriBilateralKind) { BilateralGaussian = 100 };
OZRI_SHORT_NAME(BilateralKind)

/* ---- In a disc: all pixels at most `radius` away. 8u and 32f images, of one or three channels ---- */

/* The sizes in bytes of the specification and of the work buffer, which then serves every smaller image too. distance
   is NormL1: colours are as far apart as the sum of the differences of their channels. */
OZRI_API OzriStatus ozriFilterBilateralBorderGetBufferSize(OzriBilateralKind kind, OzriRoiSize roiSize, int32_t radius,
    OzriDataType dataType, int32_t numChannels, OzriNormType distance, int32_t* specSize, int32_t* bufferSize);
OZRI_API OzriStatus ozriFilterBilateralBorderGetBufferSize_L(OzriBilateralKind kind, OzriRoiSize roiSize,
    int32_t radius, OzriDataType dataType, int32_t numChannels, OzriNormType distance, int32_t* specSize,
    int32_t* bufferSize);
OZRI_API OzriStatus ozriFilterBilateralBorderInit(OzriBilateralKind kind, OzriRoiSize roiSize, int32_t radius,
    OzriDataType dataType, int32_t numChannels, OzriNormType distance, float valueVariance, float spatialVariance,
    OzriBilateralBorderSpec* spec);
OZRI_API OzriStatus ozriFilterBilateralBorderInit_L(OzriBilateralKind kind, OzriRoiSize roiSize, int32_t radius,
    OzriDataType dataType, int32_t numChannels, OzriNormType distance, float valueVariance, float spatialVariance,
    OzriBilateralBorderSpec* spec);

/* borderType is BorderReplicate, BorderMirror or BorderConstant, with flags for the sides where the image goes on in
   memory, or BorderInMemory. borderValue is needed for BorderConstant only, and zeros stand for a null pointer. */
OZRI_API OzriStatus ozriFilterBilateralBorder_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriBorderType borderType, const float* borderValue, const OzriBilateralBorderSpec* spec,
    void* buffer);
OZRI_API OzriStatus ozriFilterBilateralBorder_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriBorderType borderType, const float borderValue[3], const OzriBilateralBorderSpec* spec,
    void* buffer);
OZRI_API OzriStatus ozriFilterBilateralBorder_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriBorderType borderType, const uint8_t* borderValue,
    const OzriBilateralBorderSpec* spec, void* buffer);
OZRI_API OzriStatus ozriFilterBilateralBorder_8u_C1R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriBorderType borderType, const uint8_t* borderValue,
    const OzriBilateralBorderSpec* spec, void* buffer);
OZRI_API OzriStatus ozriFilterBilateralBorder_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriBorderType borderType, const uint8_t borderValue[3],
    const OzriBilateralBorderSpec* spec, void* buffer);
OZRI_API OzriStatus ozriFilterBilateralBorder_8u_C3R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, OzriBorderType borderType, const uint8_t borderValue[3],
    const OzriBilateralBorderSpec* spec, void* buffer);

/* ---- In a square of kernelSize x kernelSize pixels, an odd number. 8u, 32f and 64f images ---- */

/* The same for these. Images of three channels may measure distances by NormL2 too. */
OZRI_API OzriStatus ozriFilterBilateralGetBufferSize_L(OzriBilateralKind kind, OzriRoiSize roiSize, int32_t kernelSize,
    OzriDataType dataType, int32_t numChannels, OzriNormType distance, int32_t* specSize, int32_t* bufferSize);
OZRI_API OzriStatus ozriFilterBilateralInit_L(OzriBilateralKind kind, OzriRoiSize roiSize, int32_t kernelSize,
    OzriDataType dataType, int32_t numChannels, OzriNormType distance, double valueVariance, double spatialVariance,
    OzriBilateralKernelSpec* spec);

/* Borders as above, but BorderConstant needs its value. */
OZRI_API OzriStatus ozriFilterBilateral_32f_C1R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriBorderType borderType, const float* borderValue, const OzriBilateralKernelSpec* spec,
    void* buffer);
OZRI_API OzriStatus ozriFilterBilateral_32f_C3R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriBorderType borderType, const float borderValue[3], const OzriBilateralKernelSpec* spec,
    void* buffer);
OZRI_API OzriStatus ozriFilterBilateral_64f_C1R_L(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriBorderType borderType, const double* borderValue, const OzriBilateralKernelSpec* spec,
    void* buffer);
OZRI_API OzriStatus ozriFilterBilateral_64f_C3R_L(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriBorderType borderType, const double borderValue[3], const OzriBilateralKernelSpec* spec,
    void* buffer);
OZRI_API OzriStatus ozriFilterBilateral_8u_C1R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriBorderType borderType, const uint8_t* borderValue, const OzriBilateralKernelSpec* spec,
    void* buffer);
OZRI_API OzriStatus ozriFilterBilateral_8u_C3R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriBorderType borderType, const uint8_t borderValue[3], const OzriBilateralKernelSpec* spec,
    void* buffer);

#ifdef __cplusplus
}
#endif

#endif
