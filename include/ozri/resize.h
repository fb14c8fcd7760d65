/* Resizing. An initialisation prepares a specification for one source and one destination size, in memory whose size
   ozriResizeGetSize_... tells. The resize then fills the destination tile by tile, in any order and on any thread:

     ozriResizeGetSrcOffset_8u(spec, dstOffset, &srcOffset);       where src must point for the tile at dstOffset
     ozriResizeGetBufferSize_8u(spec, dstSize, channels, &size);   one buffer for each thread
     ozriResizeLinear_8u_C1R(src, srcStep, dst, dstStep, dstOffset, dstSize, BorderReplicate, 0, spec, buffer);

   Beyond the source's edges its last pixels repeat, or with BorderInMemory... the image goes on and is read there:
   ozriResizeGetBorderSize_... tells how far. borderValue is not used. Names that end in _L take specifications from
   initialisations that end so too. Integer results round as the calling thread's SSE unit is set to. */
#ifndef OZRI_RESIZE_H
#define OZRI_RESIZE_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

typedef struct BorderSize { int32_t borderLeft, borderTop, borderRight, borderBottom; } BorderSize;

/* The sizes in bytes of a specification and of the buffer that its initialisation needs, for images without
   antialiasing (0) or with it. */
OZRI_API Status ozriResizeGetSize_L(RoiSize srcSize, RoiSize dstSize, DataType dataType,
    Interpolation interpolation, int32_t antialiasing, int32_t* specSize, int32_t* initBufSize);
OZRI_API Status ozriResizeGetSize_16s(RoiSize srcSize, RoiSize dstSize, Interpolation interpolation,
    int32_t antialiasing, int32_t* specSize, int32_t* initBufSize);
OZRI_API Status ozriResizeGetSize_16u(RoiSize srcSize, RoiSize dstSize, Interpolation interpolation,
    int32_t antialiasing, int32_t* specSize, int32_t* initBufSize);
OZRI_API Status ozriResizeGetSize_32f(RoiSize srcSize, RoiSize dstSize, Interpolation interpolation,
    int32_t antialiasing, int32_t* specSize, int32_t* initBufSize);
OZRI_API Status ozriResizeGetSize_64f(RoiSize srcSize, RoiSize dstSize, Interpolation interpolation,
    int32_t antialiasing, int32_t* specSize, int32_t* initBufSize);
OZRI_API Status ozriResizeGetSize_8u(RoiSize srcSize, RoiSize dstSize, Interpolation interpolation,
    int32_t antialiasing, int32_t* specSize, int32_t* initBufSize);

/* The size in bytes of the buffer for a tile. */
OZRI_API Status ozriResizeGetBufferSize_16s(const void* spec, RoiSize dstSize, uint32_t numChannels,
    int32_t* bufSize);
OZRI_API Status ozriResizeGetBufferSize_16u(const void* spec, RoiSize dstSize, uint32_t numChannels,
    int32_t* bufSize);
OZRI_API Status ozriResizeGetBufferSize_32f(const void* spec, RoiSize dstSize, uint32_t numChannels,
    int32_t* bufSize);
OZRI_API Status ozriResizeGetBufferSize_64f(const void* spec, RoiSize dstSize, uint32_t numChannels,
    int32_t* bufSize);
OZRI_API Status ozriResizeGetBufferSize_8u(const void* spec, RoiSize dstSize, uint32_t numChannels, int32_t* bufSize);
OZRI_API Status ozriResizeGetBufferSize_L(const void* spec, RoiSize dstSize, uint32_t numChannels, int32_t* bufSize);

/* How far around the source region a resize reads. */
OZRI_API Status ozriResizeGetBorderSize_16s(const void* spec, BorderSize* borderSize);
OZRI_API Status ozriResizeGetBorderSize_16u(const void* spec, BorderSize* borderSize);
OZRI_API Status ozriResizeGetBorderSize_32f(const void* spec, BorderSize* borderSize);
OZRI_API Status ozriResizeGetBorderSize_64f(const void* spec, BorderSize* borderSize);
OZRI_API Status ozriResizeGetBorderSize_8u(const void* spec, BorderSize* borderSize);
OZRI_API Status ozriResizeGetBorderSize_L(const void* spec, BorderSize* borderSize);

/* The source pixel to which src must point for a tile. */
OZRI_API Status ozriResizeGetSrcOffset_16s(const void* spec, Point dstOffset, Point* srcOffset);
OZRI_API Status ozriResizeGetSrcOffset_16u(const void* spec, Point dstOffset, Point* srcOffset);
OZRI_API Status ozriResizeGetSrcOffset_32f(const void* spec, Point dstOffset, Point* srcOffset);
OZRI_API Status ozriResizeGetSrcOffset_64f(const void* spec, Point dstOffset, Point* srcOffset);
OZRI_API Status ozriResizeGetSrcOffset_8u(const void* spec, Point dstOffset, Point* srcOffset);
OZRI_API Status ozriResizeGetSrcOffset_L(const void* spec, Point dstOffset, Point* srcOffset);

/* The source region that a destination region shows. */
OZRI_API Status ozriResizeGetSrcRoi_16s(const void* spec, Point dstRoiOffset, RoiSize dstRoiSize,
    Point* srcRoiOffset, RoiSize* srcRoiSize);
OZRI_API Status ozriResizeGetSrcRoi_16u(const void* spec, Point dstRoiOffset, RoiSize dstRoiSize,
    Point* srcRoiOffset, RoiSize* srcRoiSize);
OZRI_API Status ozriResizeGetSrcRoi_32f(const void* spec, Point dstRoiOffset, RoiSize dstRoiSize,
    Point* srcRoiOffset, RoiSize* srcRoiSize);
OZRI_API Status ozriResizeGetSrcRoi_64f(const void* spec, Point dstRoiOffset, RoiSize dstRoiSize,
    Point* srcRoiOffset, RoiSize* srcRoiSize);
OZRI_API Status ozriResizeGetSrcRoi_8u(const void* spec, Point dstRoiOffset, RoiSize dstRoiSize,
    Point* srcRoiOffset, RoiSize* srcRoiSize);
OZRI_API Status ozriResizeGetSrcRoi_L(const void* spec, Point dstRoiOffset, RoiSize dstRoiSize, Point* srcRoiOffset,
    RoiSize* srcRoiSize);

/* Nearest neighbour. */
OZRI_API Status ozriResizeNearestInit_L(RoiSize srcSize, RoiSize dstSize, DataType dataType, void* spec);
OZRI_API Status ozriResizeNearestInit_16s(RoiSize srcSize, RoiSize dstSize, void* spec);
OZRI_API Status ozriResizeNearestInit_16u(RoiSize srcSize, RoiSize dstSize, void* spec);
OZRI_API Status ozriResizeNearestInit_32f(RoiSize srcSize, RoiSize dstSize, void* spec);
OZRI_API Status ozriResizeNearestInit_8u(RoiSize srcSize, RoiSize dstSize, void* spec);
OZRI_API Status ozriResizeNearest_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_16s_C1R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_16s_C3R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_16s_C4R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_16u_C1R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_16u_C3R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_16u_C4R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_32f_C1R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_32f_C3R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_32f_C4R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_8u_C1R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_8u_C3R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);
OZRI_API Status ozriResizeNearest_8u_C4R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, const void* spec, void* buffer);

/* Linear. For 8u data the weights are integers, unless ozriResizeLinearInit_8u_L gets HintAccurate. */
OZRI_API Status ozriResizeLinearInit_8u_L(RoiSize srcSize, RoiSize dstSize, AlgorithmHint hint, void* spec);
OZRI_API Status ozriResizeLinearInit_L(RoiSize srcSize, RoiSize dstSize, DataType dataType, void* spec);
OZRI_API Status ozriResizeLinearInit_16s(RoiSize srcSize, RoiSize dstSize, void* spec);
OZRI_API Status ozriResizeLinearInit_16u(RoiSize srcSize, RoiSize dstSize, void* spec);
OZRI_API Status ozriResizeLinearInit_32f(RoiSize srcSize, RoiSize dstSize, void* spec);
OZRI_API Status ozriResizeLinearInit_64f(RoiSize srcSize, RoiSize dstSize, void* spec);
OZRI_API Status ozriResizeLinearInit_8u(RoiSize srcSize, RoiSize dstSize, void* spec);
OZRI_API Status ozriResizeLinear_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_16s_C1R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_16s_C3R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_16s_C4R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_16u_C1R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_16u_C3R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_16u_C4R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_32f_C1R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_32f_C3R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_32f_C4R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_64f_C1R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const double* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_64f_C1R_L(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const double* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_64f_C3R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const double* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_64f_C3R_L(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const double* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_64f_C4R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const double* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_64f_C4R_L(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const double* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_8u_C1R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_8u_C3R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLinear_8u_C4R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);

/* Cubic, by the filter with the parameters B and C: 0 and 0.5 interpolate, 1 and 0 smooth. Sources have at least four
   pixels either way. HintFast asks for integer weights. */
OZRI_API Status ozriResizeCubicInit_8u_L(RoiSize srcSize, RoiSize dstSize, float valueB, float valueC,
    AlgorithmHint hint, void* spec, void* initBuf);
OZRI_API Status ozriResizeCubicInit_L(RoiSize srcSize, RoiSize dstSize, DataType dataType, float valueB,
    float valueC, void* spec, void* initBuf);
OZRI_API Status ozriResizeCubicInit_16s(RoiSize srcSize, RoiSize dstSize, float valueB, float valueC, void* spec,
    void* initBuf);
OZRI_API Status ozriResizeCubicInit_16u(RoiSize srcSize, RoiSize dstSize, float valueB, float valueC, void* spec,
    void* initBuf);
OZRI_API Status ozriResizeCubicInit_32f(RoiSize srcSize, RoiSize dstSize, float valueB, float valueC, void* spec,
    void* initBuf);
OZRI_API Status ozriResizeCubicInit_8u(RoiSize srcSize, RoiSize dstSize, float valueB, float valueC, void* spec,
    void* initBuf);
OZRI_API Status ozriResizeCubic_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_16s_C1R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_16s_C3R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_16s_C4R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_16u_C1R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_16u_C3R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_16u_C4R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_32f_C1R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_32f_C3R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_32f_C4R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_8u_C1R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_8u_C3R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeCubic_8u_C4R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);

/* Lanczos, with 2 or 3 lobes. Sources have at least twice as many pixels either way. */
OZRI_API Status ozriResizeLanczosInit_8u_L(RoiSize srcSize, RoiSize dstSize, int32_t numLobes, AlgorithmHint hint,
    void* spec, void* initBuf);
OZRI_API Status ozriResizeLanczosInit_L(RoiSize srcSize, RoiSize dstSize, DataType dataType, int32_t numLobes,
    void* spec, void* initBuf);
OZRI_API Status ozriResizeLanczosInit_16s(RoiSize srcSize, RoiSize dstSize, int32_t numLobes, void* spec,
    void* initBuf);
OZRI_API Status ozriResizeLanczosInit_16u(RoiSize srcSize, RoiSize dstSize, int32_t numLobes, void* spec,
    void* initBuf);
OZRI_API Status ozriResizeLanczosInit_32f(RoiSize srcSize, RoiSize dstSize, int32_t numLobes, void* spec,
    void* initBuf);
OZRI_API Status ozriResizeLanczosInit_8u(RoiSize srcSize, RoiSize dstSize, int32_t numLobes, void* spec,
    void* initBuf);
OZRI_API Status ozriResizeLanczos_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_16s_C1R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_16s_C3R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_16s_C4R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const int16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_16u_C1R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_16u_C3R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_16u_C4R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint16_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_32f_C1R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_32f_C3R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_32f_C4R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const float* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_8u_C1R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_8u_C3R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);
OZRI_API Status ozriResizeLanczos_8u_C4R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    Point dstOffset, RoiSize dstSize, BorderType border, const uint8_t* borderValue, const void* spec, void* buffer);

/* 8-bit images resized by the exact ratio of two sizes, with a windowed sinc of three lobes. The state holds the tables
   and the scratch memory, so it serves one call at a time. */
OZRI_ENUM(ResizeFilterType) { ResizeFilterHann = 0, ResizeFilterLanczos = 1 };

OZRI_API Status ozriResizeFilterGetSize_8u_C1R(RoiSize srcRoiSize, RoiSize dstRoiSize, ResizeFilterType filter,
    uint32_t* size);
OZRI_API Status ozriResizeFilterInit_8u_C1R(void* state, RoiSize srcRoiSize, RoiSize dstRoiSize,
    ResizeFilterType filter);
OZRI_API Status ozriResizeFilter_8u_C1R(const uint8_t* src, int32_t srcStep, RoiSize srcRoiSize, uint8_t* dst,
    int32_t dstStep, RoiSize dstRoiSize, void* state);

#ifdef __cplusplus
}
#endif

#endif
