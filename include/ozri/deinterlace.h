/* Frames of interlaced video: even rows stay, and odd ones are made anew from both fields. */
#ifndef OZRI_DEINTERLACE_H
#define OZRI_DEINTERLACE_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Both sizes are the image's, whose height is even and at least 8. Where an odd pixel is less than an eighth of the
   threshold away from the mean of the nearest ones in the odd rows above and below, the new one stays between its
   neighbours in the even rows. */
OZRI_API OzriStatus ozriDeinterlaceFilterCAVT_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst,
    int32_t dstStep, uint16_t threshold, OzriRoiSize roiSize);

#ifdef __cplusplus
}
#endif

#endif
