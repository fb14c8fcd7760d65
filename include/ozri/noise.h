/* Noise, added in place to every channel but alpha. The same seed gives the same noise; the one that is written back
   gives fresh noise to the next call. */
#ifndef OZRI_NOISE_H
#define OZRI_NOISE_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Any value from low to high is as likely as the others; among integers, low and high come half as often. */
OZRI_API OzriStatus ozriAddRandUniform_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, uint8_t low,
    uint8_t high, uint32_t* seed);
/* One low and one high serve the three channels together, as plain values and not as arrays. For a
   different range in a channel the channels have to be split first and passed through the C1 form. */
OZRI_API OzriStatus ozriAddRandUniform_8u_C3IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, uint8_t low,
    uint8_t high, uint32_t* seed);
OZRI_API OzriStatus ozriAddRandUniform_8u_C4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, uint8_t low,
    uint8_t high, uint32_t* seed);
/* The parameters are the same as those of the C4 form, so the compiler can't tell when one is
   called in place of the other. What differs is the fourth channel, which is alpha here and keeps
   its values. */
OZRI_API OzriStatus ozriAddRandUniform_8u_AC4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, uint8_t low,
    uint8_t high, uint32_t* seed);
/* C linkage rules out overloading, so the pixel type and the channel layout have to be part of the
   name. The bounds have the type of the pixels: being unsigned they can't describe noise that
   darkens, and a -5 passed here turns into 65531 without an error. */
OZRI_API OzriStatus ozriAddRandUniform_16u_C1IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    uint16_t low, uint16_t high, uint32_t* seed);
OZRI_API OzriStatus ozriAddRandUniform_16u_C3IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    uint16_t low, uint16_t high, uint32_t* seed);
OZRI_API OzriStatus ozriAddRandUniform_16u_C4IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    uint16_t low, uint16_t high, uint32_t* seed);
OZRI_API OzriStatus ozriAddRandUniform_16u_AC4IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    uint16_t low, uint16_t high, uint32_t* seed);
/* Signed bounds allow noise around zero, such as low -10 and high 10. The half share of the ends
   is what rounding an evenly spread value to the nearest integer gives: for low 0 and high 4, the
   values 1, 2 and 3 have a chance of 1/4 each, 0 and 4 of 1/8 each. */
OZRI_API OzriStatus ozriAddRandUniform_16s_C1IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int16_t low,
    int16_t high, uint32_t* seed);
OZRI_API OzriStatus ozriAddRandUniform_16s_C3IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int16_t low,
    int16_t high, uint32_t* seed);
OZRI_API OzriStatus ozriAddRandUniform_16s_C4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int16_t low,
    int16_t high, uint32_t* seed);
OZRI_API OzriStatus ozriAddRandUniform_16s_AC4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int16_t low,
    int16_t high, uint32_t* seed);
/* Float noise isn't brought to whole numbers, so the ends of the range have no half share here,
   and a range narrower than 1, such as -0.01 to 0.01, is useful. */
OZRI_API OzriStatus ozriAddRandUniform_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, float low,
    float high, uint32_t* seed);
OZRI_API OzriStatus ozriAddRandUniform_32f_C3IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, float low,
    float high, uint32_t* seed);
OZRI_API OzriStatus ozriAddRandUniform_32f_C4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, float low,
    float high, uint32_t* seed);
OZRI_API OzriStatus ozriAddRandUniform_32f_AC4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, float low,
    float high, uint32_t* seed);

/* Normally distributed. For integers the noise loses its fraction: a stdDev of 1 gives 0.68. */
OZRI_API OzriStatus ozriAddRandGauss_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, uint8_t mean,
    uint8_t stdDev, uint32_t* seed);
/* The 0.68 comes from cutting towards zero. With mean 0 and stdDev 1, about 68 percent of the
   draws lie between -1 and 1 and become 0, 27 percent become 1 or -1, and 4 percent 2 or -2. The
   mean square is then about 0.47, and its root 0.68. The loss matters less as stdDev grows. */
OZRI_API OzriStatus ozriAddRandGauss_8u_C3IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, uint8_t mean,
    uint8_t stdDev, uint32_t* seed);
OZRI_API OzriStatus ozriAddRandGauss_8u_C4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, uint8_t mean,
    uint8_t stdDev, uint32_t* seed);
OZRI_API OzriStatus ozriAddRandGauss_8u_AC4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, uint8_t mean,
    uint8_t stdDev, uint32_t* seed);
/* The seed is both read and written, so calls that share one depend on their order, and threads
   need a seed of their own. To repeat a result, set the seed back to its first value before the
   call. */
OZRI_API OzriStatus ozriAddRandGauss_16u_C1IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, uint16_t mean,
    uint16_t stdDev, uint32_t* seed);
OZRI_API OzriStatus ozriAddRandGauss_16u_C3IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, uint16_t mean,
    uint16_t stdDev, uint32_t* seed);
OZRI_API OzriStatus ozriAddRandGauss_16u_C4IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, uint16_t mean,
    uint16_t stdDev, uint32_t* seed);
OZRI_API OzriStatus ozriAddRandGauss_16u_AC4IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    uint16_t mean, uint16_t stdDev, uint32_t* seed);
/* Mean is signed here and can shift the image down as well as up. With the unsigned types it can't
   be less than 0. */
OZRI_API OzriStatus ozriAddRandGauss_16s_C1IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int16_t mean,
    int16_t stdDev, uint32_t* seed);
OZRI_API OzriStatus ozriAddRandGauss_16s_C3IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int16_t mean,
    int16_t stdDev, uint32_t* seed);
OZRI_API OzriStatus ozriAddRandGauss_16s_C4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int16_t mean,
    int16_t stdDev, uint32_t* seed);
OZRI_API OzriStatus ozriAddRandGauss_16s_AC4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int16_t mean,
    int16_t stdDev, uint32_t* seed);
/* The fraction is kept for floats, so the spread of the noise follows stdDev without the loss that
   integers have, and values below 1 work for both mean and stdDev. */
OZRI_API OzriStatus ozriAddRandGauss_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, float mean,
    float stdDev, uint32_t* seed);
OZRI_API OzriStatus ozriAddRandGauss_32f_C3IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, float mean,
    float stdDev, uint32_t* seed);
OZRI_API OzriStatus ozriAddRandGauss_32f_C4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, float mean,
    float stdDev, uint32_t* seed);
OZRI_API OzriStatus ozriAddRandGauss_32f_AC4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, float mean,
    float stdDev, uint32_t* seed);

#ifdef __cplusplus
}
#endif

#endif
