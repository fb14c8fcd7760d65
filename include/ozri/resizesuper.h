/* Super-sampling: every pixel of a smaller image is the mean of the source area that it covers. Used like the other
   resizes of ozri/resize.h, whose queries take these specifications too; there is no border, since nothing beyond the
   source is read. One specification serves all element types. Neither side of the destination may be larger than the
   source's. Where both heights share no factor, the buffer is huge, and tiles of some rows do with little: from
   12000 x 9000 to 8001 x 6001 pixels with three channels, 864 MB at once, and 2 MB for tiles of 16 rows. Means of floats
   drift where a great many pixels become one: by up to 0.03 % where 20000 rows do. */
#ifndef OZRI_RESIZESUPER_H
#define OZRI_RESIZESUPER_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

OZRI_API OzriStatus ozriResizeSuperInit_16s(OzriRoiSize srcSize, OzriRoiSize dstSize, void* spec);
OZRI_API OzriStatus ozriResizeSuperInit_16u(OzriRoiSize srcSize, OzriRoiSize dstSize, void* spec);
OZRI_API OzriStatus ozriResizeSuperInit_32f(OzriRoiSize srcSize, OzriRoiSize dstSize, void* spec);
OZRI_API OzriStatus ozriResizeSuperInit_8u(OzriRoiSize srcSize, OzriRoiSize dstSize, void* spec);
OZRI_API OzriStatus ozriResizeSuperInit_L(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriDataType dataType, void* spec);

OZRI_API OzriStatus ozriResizeSuper_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_16s_C1R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_16s_C3R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_16s_C4R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_16u_C1R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_16u_C3R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_16u_C4R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_32f_C1R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_32f_C3R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_32f_C4R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_8u_C1R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_8u_C3R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeSuper_8u_C4R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);

#ifdef __cplusplus
}
#endif

#endif
