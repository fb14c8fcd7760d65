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

#ifdef __cplusplus
}
#endif

#endif
