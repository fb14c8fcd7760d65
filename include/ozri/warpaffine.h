/* Affine warps: turned, scaled, sheared and shifted images. See warp.h for how the calls belong together.

   coeffs hold two rows of three: x' = c0 x + c1 y + c2 and y' = c3 x + c4 y + c5, from the source to the destination
   (WarpDirectionForward) or the way back. Shifts by whole pixels are copied. */
#ifndef OZRI_WARPAFFINE_H
#define OZRI_WARPAFFINE_H

#include "ozri/warp.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The sizes in bytes of a specification, and of the buffer that a cubic initialisation needs. interpolation is
   InterpolationNearest, InterpolationLinear or InterpolationCubicBC. A warning says that the source maps to nowhere in
   the destination. */
OZRI_API OzriStatus ozriWarpAffineGetSize(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriDataType dataType,
    const double coeffs[6], OzriInterpolation interpolation, OzriWarpDirection direction, OzriBorderType borderType,
    int32_t* specSize, int32_t* initBufferSize);
/* The extra int32_t sits between borderType and specSize, so a call with the plain form's
   arguments is one short and doesn't compile. The image sizes and both results have the same types
   as in the plain form. dstSize is the size of the whole destination, the same that the
   initialisation gets, and not that of a tile. The query doesn't ask for valueB and valueC, so one
   answer for InterpolationCubicBC has to do for every pair of them. */
OZRI_API OzriStatus ozriWarpAffineGetSize_L(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriDataType dataType,
    const double coeffs[6], OzriInterpolation interpolation, OzriWarpDirection direction, OzriBorderType borderType,
    int32_t unused, int32_t* specSize, int32_t* initBufferSize);

/* Nearest neighbour: pixels are copied as they are. */
OZRI_API OzriStatus ozriWarpAffineNearestInit(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriDataType dataType,
    const double coeffs[6], OzriWarpDirection direction, int32_t numChannels, OzriBorderType borderType,
    const double* borderValue, int32_t smoothEdge, void* spec);
/* The arguments match those of the plain form one for one, and spec is a bare pointer in both, so
   the compiler accepts a specification from the wrong family. Callers have to keep the pairs
   together themselves. There is no initBuffer here: the second size from the query only matters to
   the cubic initialisations. */
OZRI_API OzriStatus ozriWarpAffineNearestInit_L(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriDataType dataType,
    const double coeffs[6], OzriWarpDirection direction, int32_t numChannels, OzriBorderType borderType,
    const double* borderValue, int32_t smoothEdge, void* spec);
/* dst is the tile's own first pixel, while dstOffset says where that pixel lies in the whole
   destination; the two have to agree. For a tile at (64, 32) in an 8u image of one channel with a
   step of 512, dst is the image's start plus 32 * 512 + 64 = 16448 bytes, and dstOffset is (64,
   32). */
OZRI_API OzriStatus ozriWarpAffineNearest_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* The map is applied to whole destination positions, which is why tiles join without seams. With
   forward coeffs 1, 0, 5, 0, 1, -3, the first pixel of a tile at (64, 32) shows source pixel (64 -
   5, 32 + 3) = (59, 35), whichever tile is done first. */
OZRI_API OzriStatus ozriWarpAffineNearest_8u_C1R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* A pixel is three elements here, so a tile 64 pixels wide takes 192 bytes of each row; dstOffset
   and dstSize still count pixels. The specification has to be initialised with numChannels 3, and
   borderValue then needs three numbers. */
OZRI_API OzriStatus ozriWarpAffineNearest_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineNearest_8u_C3R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* With numChannels 4 the initialisation takes four border values, the fourth channel's included.
   An array of three, left over from a C3 caller, would be read past its end. */
OZRI_API OzriStatus ozriWarpAffineNearest_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineNearest_8u_C4R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* The element type appears both in this name and in the dataType given to the query and the
   initialisation. As spec is a const void*, nothing at compile time ties them together, so a
   change of pixel type has to be made in all three places. */
OZRI_API OzriStatus ozriWarpAffineNearest_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineNearest_16u_C1R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* Nearest neighbour suits pixels that are labels or indices: no value turns up inside the picture
   that the source doesn't hold. A linear warp would put a 2 between labels 1 and 3. */
OZRI_API OzriStatus ozriWarpAffineNearest_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineNearest_16u_C3R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineNearest_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineNearest_16u_C4R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* A quarter turn loses nothing, as every position stays whole. For a source of 100 x 80, the
   forward coeffs 0, -1, 79, 1, 0, 0 take source pixel (0, 79) to (0, 0) and (99, 0) to (79, 99),
   so the destination is 80 x 100. The shift is 79 and not 80, because pixels are points. */
OZRI_API OzriStatus ozriWarpAffineNearest_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineNearest_16s_C1R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineNearest_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* Border values are doubles for every pixel type, so signed ones such as -1 can be given as they
   are. They are part of the initialisation, and another fill value therefore means another
   initialisation, not another argument here. */
OZRI_API OzriStatus ozriWarpAffineNearest_16s_C3R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineNearest_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineNearest_16s_C4R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* Since values are copied and not computed, a NaN that marks a missing sample stays confined to
   the pixels that show it. The linear and cubic warps spread it to each result in which it has a
   weight. */
OZRI_API OzriStatus ozriWarpAffineNearest_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineNearest_32f_C1R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineNearest_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineNearest_32f_C3R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* With BorderTransparent or BorderInMemory, pixels that the source doesn't cover keep what the
   tile's memory held before. A tile that is put together in scratch memory and copied out later
   has to be loaded with the destination's old pixels first. */
OZRI_API OzriStatus ozriWarpAffineNearest_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineNearest_32f_C4R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* The buffer's size belongs to one tile size. A destination 1000 pixels wide in tiles of 256 has
   three full ones and a last one of 1000 - 768 = 232, and the query should be made for each of
   these shapes. */
OZRI_API OzriStatus ozriWarpAffineNearest_64f_C1R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineNearest_64f_C1R_L(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineNearest_64f_C3R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineNearest_64f_C3R_L(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineNearest_64f_C4R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineNearest_64f_C4R_L(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);

/* Linear: the four pixels around a position, blended. */
OZRI_API OzriStatus ozriWarpAffineLinearInit(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriDataType dataType,
    const double coeffs[6], OzriWarpDirection direction, int32_t numChannels, OzriBorderType borderType,
    const double* borderValue, int32_t smoothEdge, void* spec);
/* coeffs is only a pointer to the compiler, so the six doubles have to lie one after the other;
   from a double m[2][3] pass &m[0][0]. A forward map has to be turned round to find what a
   destination pixel shows, which is possible only where c0 * c4 - c1 * c3 isn't 0. The coeffs 1,
   2, 0, 2, 4, 0 give 4 - 4 = 0 and squash the image into a line. */
OZRI_API OzriStatus ozriWarpAffineLinearInit_L(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriDataType dataType,
    const double coeffs[6], OzriWarpDirection direction, int32_t numChannels, OzriBorderType borderType,
    const double* borderValue, int32_t smoothEdge, void* spec);
/* The weights come from the fractions of the source position. At (2.25, 5.5), pixels (2, 5) and
   (2, 6) count 0.75 * 0.5 = 0.375 each, and (3, 5) and (3, 6) count 0.25 * 0.5 = 0.125 each, which
   adds up to 1. A blend therefore never leaves the range of the four pixels. */
OZRI_API OzriStatus ozriWarpAffineLinear_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_8u_C1R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* Scaling by 2 with no shift takes the last pixel of a row of 100, number 99, to 198. Destination
   column 199 shows position 99.5, beyond the last pixel, so the border decides what it gets. Shift
   the map by half a pixel on both sides if pixels are to count as areas. */
OZRI_API OzriStatus ozriWarpAffineLinear_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_8u_C3R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* The same four weights apply to a whole pixel, as the position is shared by its channels. Where
   colours aren't multiplied by their opacity beforehand, the colour of fully transparent pixels
   bleeds into their neighbours. */
OZRI_API OzriStatus ozriWarpAffineLinear_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_8u_C4R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* A mirrored row of width w needs c0 = -1 and c2 = w - 1. With w = 8, pixel 0 goes to 7 and pixel
   7 to 0; a shift of 8 would leave column 0 without a source pixel. */
OZRI_API OzriStatus ozriWarpAffineLinear_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_16u_C1R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_16u_C3R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_16u_C4R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* The same coeffs mean opposite things in the two directions. With 2, 0, 10, 0, 2, 20,
   WarpDirectionForward sends source pixel (3, 4) to (16, 28), whereas the way back lets
   destination pixel (3, 4) show source position (16, 28). The first enlarges the image, the second
   shrinks it. */
OZRI_API OzriStatus ozriWarpAffineLinear_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_16s_C1R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_16s_C3R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_16s_C4R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* Four pixels are read however much the image shrinks. At a quarter of the size, neighbouring
   results lie four source pixels apart and much of the source counts for nothing, so fine patterns
   alias unless the source is smoothed first. */
OZRI_API OzriStatus ozriWarpAffineLinear_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_32f_C1R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_32f_C3R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_32f_C4R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* spec is const here and so can be shared by tiles that run at the same time, while buffer is
   written to and can't. Tiles on different threads also mustn't overlap in the destination. */
OZRI_API OzriStatus ozriWarpAffineLinear_64f_C1R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_64f_C1R_L(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_64f_C3R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_64f_C3R_L(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_64f_C4R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineLinear_64f_C4R_L(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);

/* Cubic filters with two parameters over sixteen pixels: valueB and valueC are 0 and 0.5 for Catmull-Rom, 1 and 0 for a
   B-spline, 1/3 and 1/3 for the one between. */
OZRI_API OzriStatus ozriWarpAffineCubicInit(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriDataType dataType,
    const double coeffs[6], OzriWarpDirection direction, int32_t numChannels, double valueB, double valueC,
    OzriBorderType borderType, const double* borderValue, int32_t smoothEdge, void* spec, void* initBuffer);
/* valueB and valueC are both doubles side by side, so swapped ones compile: 0 and 0.5 for
   Catmull-Rom would become 0.5 and 0, a filter that blurs. They stand before borderType, where the
   other initialisations have nothing. initBuffer needs the second size from the query made with
   InterpolationCubicBC; the warps take no such pointer, only their own buffer. */
OZRI_API OzriStatus ozriWarpAffineCubicInit_L(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriDataType dataType,
    const double coeffs[6], OzriWarpDirection direction, int32_t numChannels, double valueB, double valueC,
    OzriBorderType borderType, const double* borderValue, int32_t smoothEdge, void* spec, void* initBuffer);
/* Along each axis four weights are computed, and their products weigh the sixteen pixels. Halfway
   between two pixels, Catmull-Rom has -1/16, 9/16, 9/16 and -1/16. A row of 0, 200, 200, 0 thus
   gives 225, more than any of its pixels, and 0, 255, 255, 0 gives a sum of about 287, beyond what
   8 bits hold. */
OZRI_API OzriStatus ozriWarpAffineCubic_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_8u_C1R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* For BorderInMemory, src still points to pixel (0, 0) of the source, and the extra pixels lie
   around it. A source of 100 x 80 needs 102 x 82 pixels in memory, with src one row and three
   elements after their beginning. */
OZRI_API OzriStatus ozriWarpAffineCubic_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_8u_C3R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_8u_C4R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* On a pixel's exact position, the weights of that pixel and its two neighbours are 1 - B/3, B/6
   and B/6. Catmull-Rom thus returns the pixel itself, but a B-spline gives 2/3 of it and 1/6 of
   each neighbour, and so blurs even where nothing is scaled or turned. */
OZRI_API OzriStatus ozriWarpAffineCubic_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_16u_C1R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_16u_C3R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_16u_C4R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* Negative weights can also push a result below its pixels: halfway along 80, 0, 0, 80,
   Catmull-Rom gives -10. Signed elements can hold that, unsigned ones can't. */
OZRI_API OzriStatus ozriWarpAffineCubic_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_16s_C1R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_16s_C3R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_16s_C4R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* Code that relies on values between 0 and 1 after a cubic warp has to limit them itself or choose
   a filter without negative weights, such as the B-spline: halfway along 0, 1, 1, 0, Catmull-Rom
   gives 1.125. */
OZRI_API OzriStatus ozriWarpAffineCubic_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_32f_C1R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_32f_C3R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_32f_C4R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_64f_C1R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_64f_C1R_L(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_64f_C3R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_64f_C3R_L(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriWarpAffineCubic_64f_C4R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* A specification for this call comes from ozriWarpAffineCubicInit_L with the 64f data type and
   four channels. Nothing in the signature shows it, as source, destination and specification are
   plain pointers. */
OZRI_API OzriStatus ozriWarpAffineCubic_64f_C4R_L(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);

#ifdef __cplusplus
}
#endif

#endif
