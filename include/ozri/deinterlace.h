/* Frames of interlaced video: even rows stay, and odd ones are made anew from both fields. */
#ifndef OZRI_DEINTERLACE_H
#define OZRI_DEINTERLACE_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Both sizes are the image's, whose height is even and at least 8. Where the odd rows vary by less than the threshold,
   a new pixel stays between those above and below it. */
OZRI_API OzriStatus ozriDeinterlaceFilterCAVT_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst,
    int32_t dstStep, uint16_t threshold, OzriRoiSize roiSize);

#ifdef __cplusplus
}
#endif

#endif
