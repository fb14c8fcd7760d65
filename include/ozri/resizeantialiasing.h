/* Resizing with antialiasing: where an axis shrinks, the filter widens as much, so that no source pixel is lost. Used
   like the other resizes of ozri/resize.h, whose queries take these specifications too: ozriResizeGetSize_... tells the
   sizes with antialiasing 1 and InterpolationLinear, InterpolationCubicBC or InterpolationLanczos. One specification
   serves all element types. Edges repeat their pixels; integers there are truncated, and rounded everywhere else. */
#ifndef OZRI_RESIZEANTIALIASING_H
#define OZRI_RESIZEANTIALIASING_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The filter is a triangle, a cubic with the parameters valueB and valueC, or a Lanczos filter with 2 or 3 lobes. */
OZRI_API Status ozriResizeAntialiasingLinearInit(RoiSize srcSize, RoiSize dstSize, void* spec, void* initBuf);
OZRI_API Status ozriResizeAntialiasingLinearInit_L(RoiSize srcSize, RoiSize dstSize, DataType dataType, void* spec,
    void* initBuf);
OZRI_API Status ozriResizeAntialiasingCubicInit(RoiSize srcSize, RoiSize dstSize, float valueB, float valueC,
    void* spec, void* initBuf);
OZRI_API Status ozriResizeAntialiasingCubicInit_L(RoiSize srcSize, RoiSize dstSize, DataType dataType, float valueB,
    float valueC, void* spec, void* initBuf);
OZRI_API Status ozriResizeAntialiasingLanczosInit(RoiSize srcSize, RoiSize dstSize, int32_t numLobes, void* spec,
    void* initBuf);
OZRI_API Status ozriResizeAntialiasingLanczosInit_L(RoiSize srcSize, RoiSize dstSize, DataType dataType,
    int32_t numLobes, void* spec, void* initBuf);

OZRI_API Status ozriResizeAntialiasing_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_16s_C1R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_16s_C3R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_16s_C4R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_16u_C1R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue,
    const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_16u_C3R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue,
    const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_16u_C4R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue,
    const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_32f_C1R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_32f_C3R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_32f_C4R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_8u_C1R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_8u_C3R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeAntialiasing_8u_C4R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);

#ifdef __cplusplus
}
#endif

#endif
