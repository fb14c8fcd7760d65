/* Thresholds that come from the image itself. */
#ifndef OZRI_THRESHOLDADAPTIVE_H
#define OZRI_THRESHOLDADAPTIVE_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The level that splits an image best into dark pixels, up to and including it, and bright ones (Otsu's method);
   ozriCompareC_8u_C1R with CmpGreater makes that a mask. An image of one value gives 0. */
OZRI_API OzriStatus ozriComputeThreshold_Otsu_8u_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize,
    uint8_t* threshold);

/* Adaptive thresholds: a pixel above the mean of the square around it, less delta, becomes valueGT, any other valueLE.
   With a delta above the noise, flat areas such as paper become valueGT; with 0, noise decides. The square's side is
   odd. What lies outside the region comes from borderType: BorderReplicate or BorderConstant, together with the sides
   on which the image goes on in memory, or BorderInMemory alone. The buffer has the size that the query reports for the
   same region and mask. */

/* All pixels of the square count the same. */
OZRI_API OzriStatus ozriThresholdAdaptiveBoxGetBufferSize(OzriRoiSize roiSize, OzriRoiSize maskSize,
    OzriDataType dataType, int32_t numChannels, int32_t* bufferSize);
OZRI_API OzriStatus ozriThresholdAdaptiveBox_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    OzriRoiSize maskSize, float delta, uint8_t valueGT, uint8_t valueLE, OzriBorderType borderType,
    uint8_t borderValue, void* buffer);
OZRI_API OzriStatus ozriThresholdAdaptiveBox_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, OzriRoiSize maskSize, float delta, uint8_t valueGT, uint8_t valueLE,
    OzriBorderType borderType, uint8_t borderValue, void* buffer);

/* Those in its middle count more, by a Gauss curve. Ask for the sizes, and let Init fill a specification, which then
   serves regions of any size. A sigma of 0 or less stands for one that fits the mask, 0.15 side + 0.35. */
typedef struct OzriThresholdGaussSpec OzriThresholdGaussSpec;
OZRI_SHORT_NAME(ThresholdGaussSpec)
OZRI_API OzriStatus ozriThresholdAdaptiveGaussGetBufferSize(OzriRoiSize roiSize, OzriRoiSize maskSize,
    OzriDataType dataType, int32_t numChannels, int32_t* specSize, int32_t* bufferSize);
OZRI_API OzriStatus ozriThresholdAdaptiveGaussInit(OzriRoiSize roiSize, OzriRoiSize maskSize, OzriDataType dataType,
    int32_t numChannels, float sigma, OzriThresholdGaussSpec* spec);
OZRI_API OzriStatus ozriThresholdAdaptiveGauss_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    float delta, uint8_t valueGT, uint8_t valueLE, OzriBorderType borderType, uint8_t borderValue,
    const OzriThresholdGaussSpec* spec, void* buffer);
OZRI_API OzriStatus ozriThresholdAdaptiveGauss_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, float delta, uint8_t valueGT, uint8_t valueLE, OzriBorderType borderType,
    uint8_t borderValue, const OzriThresholdGaussSpec* spec, void* buffer);

#ifdef __cplusplus
}
#endif

#endif
