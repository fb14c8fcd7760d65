/* Lookup tables: values between given levels become given values, by steps, straight lines or cubic curves; integers
   are rounded to the nearest, halves up. Values below the first level, and from the last one on, stay. Palettes map the
   low bits of a value to an entry of an array. */
#ifndef OZRI_LUT_H
#define OZRI_LUT_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Made in a block of yours by an Init function. */
typedef struct OzriLutSpec OzriLutSpec;
/* Remaps pixel values through tables in two separate ways. Level tables need set-up:
   ozriLUT_GetSize tells how large a block the caller must provide, an Init function fills it for
   one data type, interpolation and channel layout, and the ozriLUT image functions then read it
   through a const pointer, so one spec can serve many calls. Palettes need no spec; their
   functions take the arrays directly. The spec type is incomplete here, so sizeof cannot stand in
   for ozriLUT_GetSize. Results come back through pointers, as the return value is a status. */
OZRI_SHORT_NAME(LutSpec)

/* Interpolation is InterpolationNearest, InterpolationLinear or InterpolationCubicBC. Each of the one, three (also for
   LayoutAC4) or four channels has its own levels, which should increase. */
OZRI_API OzriStatus ozriLUT_GetSize(OzriInterpolation interpolation, OzriDataType dataType, OzriChannelLayout layout,
    OzriRoiSize roiSize, const int32_t* levelCounts, int32_t* size);
/* The block comes without its size, so it must have been sized by ozriLUT_GetSize for the 16s data
   type with the same interpolation, layout, roiSize and levelCounts. values and levels hold one
   pointer per channel, so even a single channel passes an array of one pointer. Levels may be
   negative, as the pixels are signed. */
OZRI_API OzriStatus ozriLUT_Init_16s(OzriInterpolation interpolation, OzriChannelLayout layout, OzriRoiSize roiSize,
    const int32_t* const values[], const int32_t* const levels[], const int32_t* levelCounts, OzriLutSpec* spec);
/* Levels are wider than the pixels for a reason: a pixel equal to the last level stays as it is,
   so mapping 65535 too takes a last level of 65536, which uint16_t could not hold. */
OZRI_API OzriStatus ozriLUT_Init_16u(OzriInterpolation interpolation, OzriChannelLayout layout, OzriRoiSize roiSize,
    const int32_t* const values[], const int32_t* const levels[], const int32_t* levelCounts, OzriLutSpec* spec);
/* Levels and values are floats here, and results are not rounded. The last level is still
   exclusive: with levels 0 and 1, a pixel of 1.0 keeps its value, so the last level must lie above
   the greatest pixel that is to change. */
OZRI_API OzriStatus ozriLUT_Init_32f(OzriInterpolation interpolation, OzriChannelLayout layout, OzriRoiSize roiSize,
    const float* const values[], const float* const levels[], const int32_t* levelCounts, OzriLutSpec* spec);
/* To map the full range, let the levels run from 0 to 256; ending at 255 would leave pixels of 255
   unchanged. Linear example: levels 0 and 4 with values 0 and 10 turn a pixel of 1 into 2.5,
   rounded to 3, while a pixel of 4 stays 4. The last value still matters, as the line's end. */
OZRI_API OzriStatus ozriLUT_Init_8u(OzriInterpolation interpolation, OzriChannelLayout layout, OzriRoiSize roiSize,
    const int32_t* const values[], const int32_t* const levels[], const int32_t* levelCounts, OzriLutSpec* spec);

/* Needs a spec made for LayoutAC4, which has levels for three channels and none for the fourth. */
OZRI_API OzriStatus ozriLUT_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const OzriLutSpec* spec);
/* The spec must come from ozriLUT_Init_16s for one channel. All specs share one C type, so the
   compiler cannot tell when one made for another data type or layout is passed. */
OZRI_API OzriStatus ozriLUT_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const OzriLutSpec* spec);
/* Unlike the AC4 form, the fourth channel is mapped too, by its own levels, so the spec needs four
   sets. */
OZRI_API OzriStatus ozriLUT_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_16u_AC4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const OzriLutSpec* spec);
/* The spec must come from ozriLUT_Init_32f, whose levels and values are floats, not from an
   integer Init. */
OZRI_API OzriStatus ozriLUT_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const OzriLutSpec* spec);
/* The in-place forms take the same specs as the forms with separate images, but overwrite their
   input, so a second call maps the results again. With linear levels 0 and 4 and values 0 and 10,
   a pixel of 1 becomes 3, then 7.5, rounded to 8. */
OZRI_API OzriStatus ozriLUT_16s_AC4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_16s_C1IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_16s_C3IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_16s_C4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_16u_AC4IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_16u_C1IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_16u_C3IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_16u_C4IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_32f_AC4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_32f_C3IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_32f_C4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_8u_AC4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_8u_C3IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, const OzriLutSpec* spec);
OZRI_API OzriStatus ozriLUT_8u_C4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, const OzriLutSpec* spec);

/* Palettes of 2 to the power of bitSize entries. Those of 24u images have three bytes to an entry. */
OZRI_API OzriStatus ozriLUTPalette_16u24u_C1R(const uint16_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* palette, int32_t bitSize);
/* Each entry is one whole uint32_t, so a pixel picks all four bytes at once. */
OZRI_API OzriStatus ozriLUTPalette_16u32u_C1R(const uint16_t* src, int32_t srcStep, uint32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint32_t* palette, int32_t bitSize);
/* Source and palette widths differ: bitSize counts bits of the 16-bit source, not of the 8-bit
   result. With bitSize 10 the palette has 1024 entries, and a pixel of 1029 picks entry 5. */
OZRI_API OzriStatus ozriLUTPalette_16u8u_C1R(const uint16_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* palette, int32_t bitSize);
OZRI_API OzriStatus ozriLUTPalette_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint16_t* palette, int32_t bitSize);
/* With bitSize 4 the palette has 16 entries, or 48 bytes. A pixel of 53 has low bits 5 and so
   takes bytes 15 to 17. Each source byte yields three, so a destination row needs room for three
   times as many bytes. */
OZRI_API OzriStatus ozriLUTPalette_8u24u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* palette, int32_t bitSize);
OZRI_API OzriStatus ozriLUTPalette_8u32u_C1R(const uint8_t* src, int32_t srcStep, uint32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint32_t* palette, int32_t bitSize);
/* A bitSize of 8 uses the whole pixel and needs 256 entries; a smaller one makes pixels that
   differ only in higher bits share an entry. */
OZRI_API OzriStatus ozriLUTPalette_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* palette, int32_t bitSize);
OZRI_API OzriStatus ozriLUTPalette_16u_AC4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint16_t* const palettes[], int32_t bitSize);
/* From here on palettes is an array of pointers, one array for each channel, instead of one flat
   array. The single bitSize holds for all of them, so they must be equally long. */
OZRI_API OzriStatus ozriLUTPalette_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint16_t* const palettes[], int32_t bitSize);
OZRI_API OzriStatus ozriLUTPalette_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint16_t* const palettes[], int32_t bitSize);
OZRI_API OzriStatus ozriLUTPalette_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* const palettes[], int32_t bitSize);
OZRI_API OzriStatus ozriLUTPalette_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* const palettes[], int32_t bitSize);
OZRI_API OzriStatus ozriLUTPalette_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* const palettes[], int32_t bitSize);

#ifdef __cplusplus
}
#endif

#endif
