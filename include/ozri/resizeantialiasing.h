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
OZRI_API OzriStatus ozriResizeAntialiasingLinearInit(OzriRoiSize srcSize, OzriRoiSize dstSize, void* spec,
    void* initBuffer);
/* The triangle reaches one pixel to each side of its centre, and shrinking widens that by the
   ratio: from 1000 to 250 columns the ratio is 4, so about 8 source columns feed each destination
   column. An axis that keeps its size or grows stays at about 2. srcSize and dstSize have the same
   type, so swapping them compiles without a warning. */
OZRI_API OzriStatus ozriResizeAntialiasingLinearInit_L(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriDataType dataType,
    void* spec, void* initBuffer);
/* valueB and valueC choose the shape within one family of cubics: 0 and 0.5 give Catmull-Rom, 1/3
   and 1/3 Mitchell-Netravali, 1 and 0 the smooth B-spline. Both are floats side by side, so the
   compiler does not notice an exchange. The cubic reaches two pixels to each side, hence about 16
   source pixels along an axis that shrinks to a quarter. */
OZRI_API OzriStatus ozriResizeAntialiasingCubicInit(OzriRoiSize srcSize, OzriRoiSize dstSize, float valueB,
    float valueC, void* spec, void* initBuffer);
/* dataType stands before the two filter parameters here, not at the end. */
OZRI_API OzriStatus ozriResizeAntialiasingCubicInit_L(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriDataType dataType,
    float valueB, float valueC, void* spec, void* initBuffer);
/* numLobes is also the reach to each side: 2 lobes take about 4 source pixels along an axis that
   keeps its size and 3 take about 6, and at half the size these become 8 and 12. More lobes keep
   more detail but cost more work and ring more at sharp edges. */
OZRI_API OzriStatus ozriResizeAntialiasingLanczosInit(OzriRoiSize srcSize, OzriRoiSize dstSize, int32_t numLobes,
    void* spec, void* initBuffer);
/* The filter is settled at this stage: the resizing functions below have no parameter for its
   kind, lobes or cubic values, and see them only through spec. Another filter or other image sizes
   need another initialization. */
OZRI_API OzriStatus ozriResizeAntialiasingLanczosInit_L(OzriRoiSize srcSize, OzriRoiSize dstSize,
    OzriDataType dataType, int32_t numLobes, void* spec, void* initBuffer);

/* spec has to be initialized first, as it is only read here, while buffer is written to. Calls
   running at the same time can therefore share one spec, but each needs a buffer of its own. */
OZRI_API OzriStatus ozriResizeAntialiasing_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue, const void* spec,
    void* buffer);
/* Unlike the initializers, this _L form takes the same parameters as the plain one. */
OZRI_API OzriStatus ozriResizeAntialiasing_16s_C1R_L(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue,
    const void* spec, void* buffer);
/* The parameters equal those of the C1R form, so the compiler cannot tell a wrong channel count;
   only the name says that a pixel has three values. */
OZRI_API OzriStatus ozriResizeAntialiasing_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeAntialiasing_16s_C3R_L(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue,
    const void* spec, void* buffer);
/* With signed pixels, truncation and rounding part in both directions: -2.7 becomes -2 when
   truncated towards zero and -3 when rounded. */
OZRI_API OzriStatus ozriResizeAntialiasing_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeAntialiasing_16s_C4R_L(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue,
    const void* spec, void* buffer);
/* dstOffset and dstSize describe the part of the destination to be made, whereas spec holds the
   sizes of the whole images. A destination of 250 x 200 made in four strips has dstSize 250 x 50
   and dstOffset.y 0, 50, 100 and 150. */
OZRI_API OzriStatus ozriResizeAntialiasing_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeAntialiasing_16u_C1R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeAntialiasing_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeAntialiasing_16u_C3R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeAntialiasing_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue,
    const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeAntialiasing_16u_C4R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue,
    const void* spec, void* buffer);
/* Lanczos filters, and cubics with valueC above 0, have negative weights, so a sum near a sharp
   edge can leave the range of the source pixels. A float can hold such values, for example
   slightly below 0 or above 1. */
OZRI_API OzriStatus ozriResizeAntialiasing_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeAntialiasing_32f_C1R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeAntialiasing_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeAntialiasing_32f_C3R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeAntialiasing_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeAntialiasing_32f_C4R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
/* For a sum of 99.7, truncation gives 99 and rounding 100, so an even area can differ by one level
   between the edge and the inside. */
OZRI_API OzriStatus ozriResizeAntialiasing_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeAntialiasing_8u_C1R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeAntialiasing_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeAntialiasing_8u_C3R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeAntialiasing_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);
/* A pixel has four values here, so a row of 640 pixels takes at least 2560 bytes. */
OZRI_API OzriStatus ozriResizeAntialiasing_8u_C4R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);

#ifdef __cplusplus
}
#endif

#endif
