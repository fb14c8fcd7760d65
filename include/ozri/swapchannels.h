/* The channels of every pixel in another order. dstOrder names, for each channel of the destination, the channel of the
   source that goes there; one may go to several. */
#ifndef OZRI_SWAPCHANNELS_H
#define OZRI_SWAPCHANNELS_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Channels in another order, within one layout. dst may be src. */
OZRI_API OzriStatus ozriSwapChannels_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder);
/* The order is read from the side of the destination: {1, 2, 0} turns (10, 20, 30) into (20, 30,
   10). Taken as the places the source channels go to, it would give (30, 10, 20), so a cyclic
   order is easily passed the wrong way round. */
OZRI_API OzriStatus ozriSwapChannels_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder);
OZRI_API OzriStatus ozriSwapChannels_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder);
/* Since dst may be src, a pixel has to be read whole before any of it is written. With {2, 1, 0},
   storing channel 0 first would overwrite the value that channel 2 still needs. */
OZRI_API OzriStatus ozriSwapChannels_32s_C3R(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder);
OZRI_API OzriStatus ozriSwapChannels_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder);
/* Channels count from 0, so 0 to 3 are the numbers of a four-channel source. {2, 1, 0, 3} swaps
   the first and third and keeps the fourth. */
OZRI_API OzriStatus ozriSwapChannels_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder);
OZRI_API OzriStatus ozriSwapChannels_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder);
OZRI_API OzriStatus ozriSwapChannels_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder);
OZRI_API OzriStatus ozriSwapChannels_32s_C4R(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder);
OZRI_API OzriStatus ozriSwapChannels_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder);
OZRI_API OzriStatus ozriSwapChannels_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder);
OZRI_API OzriStatus ozriSwapChannels_16u_AC4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder);
OZRI_API OzriStatus ozriSwapChannels_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder);
OZRI_API OzriStatus ozriSwapChannels_32s_AC4R(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder);
OZRI_API OzriStatus ozriSwapChannels_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder);

/* The same in place. */
OZRI_API OzriStatus ozriSwapChannels_8u_C3IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const int32_t* dstOrder);
/* A channel that the order does not name is gone afterwards, as there is no other copy: {0, 0, 0,
   3} leaves the first channel three times, and no second call brings the others back. */
OZRI_API OzriStatus ozriSwapChannels_8u_C4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const int32_t* dstOrder);

/* Three of four channels. */
OZRI_API OzriStatus ozriSwapChannels_8u_C4C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder);
/* dstOrder has three entries, but each may be 0 to 3, so the fourth channel can be picked too: {3,
   1, 0} turns (10, 20, 30, 40) into (40, 20, 10). The pixels of src and dst differ in size, so
   each image needs a step of its own. */
OZRI_API OzriStatus ozriSwapChannels_16u_C4C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder);
OZRI_API OzriStatus ozriSwapChannels_16s_C4C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder);
OZRI_API OzriStatus ozriSwapChannels_32s_C4C3R(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder);
OZRI_API OzriStatus ozriSwapChannels_32f_C4C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder);

/* Three channels into four. The number 3 stands for `value`, a higher one for what the destination holds. */
OZRI_API OzriStatus ozriSwapChannels_8u_C3C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder, uint8_t value);
/* With value 255, {2, 1, 0, 3} turns (10, 20, 30) into (30, 20, 10, 255). With {2, 1, 0, 4} the
   fourth channel keeps what dst had there, so dst must be filled before such a call. Here 3 never
   means a channel of the source, which has only 0 to 2. */
OZRI_API OzriStatus ozriSwapChannels_16u_C3C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder, uint16_t value);
OZRI_API OzriStatus ozriSwapChannels_16s_C3C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder, int16_t value);
OZRI_API OzriStatus ozriSwapChannels_32s_C3C4R(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder, int32_t value);
OZRI_API OzriStatus ozriSwapChannels_32f_C3C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int32_t* dstOrder, float value);

/* One channel into every channel. */
OZRI_API OzriStatus ozriDup_8u_C1C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* The fourth channel gets the grey value as well: 200 becomes (200, 200, 200, 200). Where it
   should be an opaque alpha, use ozriSwapChannels_8u_C3C4R or set it afterwards. */
OZRI_API OzriStatus ozriDup_8u_C1C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);

#ifdef __cplusplus
}
#endif

#endif
