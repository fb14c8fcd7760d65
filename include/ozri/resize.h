/* Resizing. An initialisation prepares a specification for one source and one destination size, in memory whose size
   ozriResizeGetSize_... tells. The resize then fills the destination tile by tile, in any order and on any thread:

     ozriResizeGetSize_8u(srcSize, dstSize, InterpolationLinear, 0, &specSize, &initBufferSize);
     ozriResizeLinearInit_8u(srcSize, dstSize, spec);
     ozriResizeGetBufferSize_8u(spec, tileSize, channels, &bufferSize);      one buffer for each thread
     ozriResizeGetSrcOffset_8u(spec, tileOffset, &srcOffset);                where src must point for the tile
     ozriResizeLinear_8u_C1R(src, srcStep, tile, dstStep, tileOffset, tileSize, BorderReplicate, 0, spec, buffer);

   Pixels are areas here, so that both images begin and end together: pixel x of the source lands on
   (x + 0.5) * factor - 0.5, counted as warps and remaps do, for which pixels are points.

   Beyond the source's edges its last pixels repeat, or with BorderInMemory... the image goes on and is read there:
   ozriResizeGetBorderSize_... tells how far. borderValue is not used. Names that end in _L take specifications from
   initialisations that end so too. Integer results round as the calling thread's SSE unit is set to, but halves go up
   where weights are integers too (in linear resizes of 8-bit images, and in others prepared with HintFast), and to the
   even number where linear resizes and super-sampling make 16-bit images half as large either way. */
#ifndef OZRI_RESIZE_H
#define OZRI_RESIZE_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Each side has its own count, in pixels, because the pixels that a filter weighs need not lie
   evenly around a region: a linear sample at 1.25 takes pixels 1 and 2, and none to the left of 1.
   Read it as the margin that must be readable around the part of the source that a tile shows. */
typedef struct OzriBorderSize { int32_t borderLeft, borderTop, borderRight, borderBottom; } OzriBorderSize;
/* The macro takes the name without its Ozri prefix, as it does for ResizeFilterType near the end.
   No semicolon follows, so whatever it expands to has to be complete by itself. */
OZRI_SHORT_NAME(BorderSize)

/* The sizes in bytes of a specification and of the buffer that its initialisation needs, for images without
   antialiasing (0) or with it. interpolation is InterpolationNearest, InterpolationLinear (for sources of at least
   2 x 2 pixels), InterpolationCubicBC, InterpolationLanczos or InterpolationSuper (for smaller images only). */
OZRI_API OzriStatus ozriResizeGetSize_L(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriDataType dataType,
    OzriInterpolation interpolation, int32_t antialiasing, int32_t* specSize, int32_t* initBufferSize);
/* dstSize is the whole destination here, not a tile, and both sizes must be the ones that the
   initialisation gets afterwards, since a specification serves one pair of sizes. An image shown
   at two sizes needs two queries and two specifications. */
OZRI_API OzriStatus ozriResizeGetSize_16s(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriInterpolation interpolation,
    int32_t antialiasing, int32_t* specSize, int32_t* initBufferSize);
/* The caller provides both pieces of memory. The specification must stay as long as tiles are made
   from it; the other is handed to the initialisation alone. Of the initialisations, the cubic and
   Lanczos ones take it, as their last parameter, while the nearest and linear ones have no
   parameter for it. */
OZRI_API OzriStatus ozriResizeGetSize_16u(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriInterpolation interpolation,
    int32_t antialiasing, int32_t* specSize, int32_t* initBufferSize);
/* Ask again whenever the method changes, even for the same images: a linear filter weighs two
   pixels each way, a cubic four and Lanczos with three lobes six, so an answer for one method says
   nothing about the memory for another. */
OZRI_API OzriStatus ozriResizeGetSize_32f(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriInterpolation interpolation,
    int32_t antialiasing, int32_t* specSize, int32_t* initBufferSize);
/* Double images are resized by the linear functions, so InterpolationLinear is the value that
   leads on to ozriResizeLinearInit_64f. */
OZRI_API OzriStatus ozriResizeGetSize_64f(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriInterpolation interpolation,
    int32_t antialiasing, int32_t* specSize, int32_t* initBufferSize);
/* This goes with ozriResizeLinearInit_8u, ozriResizeCubicInit_8u and the others without _L. For a
   specification from an initialisation such as ozriResizeLinearInit_8u_L, ask ozriResizeGetSize_L
   with the data type of 8-bit images instead. */
OZRI_API OzriStatus ozriResizeGetSize_8u(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriInterpolation interpolation,
    int32_t antialiasing, int32_t* specSize, int32_t* initBufferSize);

/* The size in bytes of the buffer for a tile. */
OZRI_API OzriStatus ozriResizeGetBufferSize_16s(const void* spec, OzriRoiSize dstSize, uint32_t numChannels,
    int32_t* bufferSize);
/* From here on dstSize is the size of a tile, unlike in the size queries and initialisations.
   Where tiles differ, take the greatest answer: 1000 rows in tiles of 300 make three tiles of 300
   rows and one of 100, so two sizes are to be asked for. */
OZRI_API OzriStatus ozriResizeGetBufferSize_16u(const void* spec, OzriRoiSize dstSize, uint32_t numChannels,
    int32_t* bufferSize);
/* Call it after the initialisation. The method and the sizes of the images are not among the
   parameters, so they can come only from the specification, which must be filled by then. */
OZRI_API OzriStatus ozriResizeGetBufferSize_32f(const void* spec, OzriRoiSize dstSize, uint32_t numChannels,
    int32_t* bufferSize);
/* numChannels is that of the resize that will use the buffer: 3 for ozriResizeLinear_64f_C3R, 4
   for ozriResizeLinear_64f_C4R. The specification does not depend on it, as no initialisation asks
   for channels, so one specification serves all of these layouts. */
OZRI_API OzriStatus ozriResizeGetBufferSize_64f(const void* spec, OzriRoiSize dstSize, uint32_t numChannels,
    int32_t* bufferSize);
/* The resizes take the specification as const but the buffer as writable memory. That is why four
   threads can share one specification and still need four buffers: two tiles made at once in the
   same buffer would overwrite each other's intermediate values. */
OZRI_API OzriStatus ozriResizeGetBufferSize_8u(const void* spec, OzriRoiSize dstSize, uint32_t numChannels,
    int32_t* bufferSize);
/* There is no data type here, though ozriResizeGetSize_L asks for one: by now the specification
   has been made for a type. */
OZRI_API OzriStatus ozriResizeGetBufferSize_L(const void* spec, OzriRoiSize dstSize, uint32_t numChannels,
    int32_t* bufferSize);

/* How far around the source region a resize reads. */
OZRI_API OzriStatus ozriResizeGetBorderSize_16s(const void* spec, OzriBorderSize* borderSize);
/* The reach depends on the filter. Around a sample at 5.25 a linear filter takes pixels 5 and 6, a
   cubic 4 to 7, and Lanczos with three lobes 3 to 8. Ask the specification rather than keep a
   constant in the caller, which would go wrong when the method changes. */
OZRI_API OzriStatus ozriResizeGetBorderSize_16u(const void* spec, OzriBorderSize* borderSize);
OZRI_API OzriStatus ozriResizeGetBorderSize_32f(const void* spec, OzriBorderSize* borderSize);
/* Samples can lie outside the image when it grows. From 4 pixels to 8, the first result stands at
   0.5 / 2 - 0.5 = -0.25 and the last at 7.5 / 2 - 0.5 = 3.25, so linear filters ask for pixels -1
   and 4, one past either end. */
OZRI_API OzriStatus ozriResizeGetBorderSize_64f(const void* spec, OzriBorderSize* borderSize);
OZRI_API OzriStatus ozriResizeGetBorderSize_8u(const void* spec, OzriBorderSize* borderSize);
/* The margin matters with repeated edges too. Only the edges of the whole source repeat; a tile
   from the middle reads its neighbours' pixels, so a source that is loaded piece by piece must
   bring this many pixels along on each inner side. */
OZRI_API OzriStatus ozriResizeGetBorderSize_L(const void* spec, OzriBorderSize* borderSize);

/* The source pixel to which src must point for a tile. */
OZRI_API OzriStatus ozriResizeGetSrcOffset_16s(const void* spec, OzriPoint dstOffset, OzriPoint* srcOffset);
/* A tile may begin between two source pixels: from 3 pixels to 7, the tile at 2 begins at 2 * 3 /
   7 = 0.857. This gives a whole pixel to point at, and the resize is told dstOffset again so that
   it can find the fraction. An offset worked out by the caller may be rounded differently and
   shift the tile. */
OZRI_API OzriStatus ozriResizeGetSrcOffset_16u(const void* spec, OzriPoint dstOffset, OzriPoint* srcOffset);
OZRI_API OzriStatus ozriResizeGetSrcOffset_32f(const void* spec, OzriPoint dstOffset, OzriPoint* srcOffset);
/* The caller moves src itself, down by srcOffset.y rows and along by srcOffset.x pixels. A pixel
   is all of its channels, so for C3 data x = 5 means 15 values. */
OZRI_API OzriStatus ozriResizeGetSrcOffset_64f(const void* spec, OzriPoint dstOffset, OzriPoint* srcOffset);
/* dstOffset counts from the first pixel of the whole destination, and must be the very one that
   the resize gets. If the two differ, src points to one place while the weights are those of
   another. */
OZRI_API OzriStatus ozriResizeGetSrcOffset_8u(const void* spec, OzriPoint dstOffset, OzriPoint* srcOffset);
OZRI_API OzriStatus ozriResizeGetSrcOffset_L(const void* spec, OzriPoint dstOffset, OzriPoint* srcOffset);

/* The source region that a destination region shows. A resize reads as many pixels around it as
   ozriResizeGetBorderSize_... tells. */
OZRI_API OzriStatus ozriResizeGetSrcRoi_16s(const void* spec, OzriPoint dstRoiOffset, OzriRoiSize dstRoiSize,
    OzriPoint* srcRoiOffset, OzriRoiSize* srcRoiSize);
/* Regions map by their edges, as pixels are areas. From 4 pixels to 8, the destination pixels 2 to
   5 reach from edge 2 to edge 6, which is 1 to 3 in the source: offset 1 and size 2. */
OZRI_API OzriStatus ozriResizeGetSrcRoi_16u(const void* spec, OzriPoint dstRoiOffset, OzriRoiSize dstRoiSize,
    OzriPoint* srcRoiOffset, OzriRoiSize* srcRoiSize);
OZRI_API OzriStatus ozriResizeGetSrcRoi_32f(const void* spec, OzriPoint dstRoiOffset, OzriRoiSize dstRoiSize,
    OzriPoint* srcRoiOffset, OzriRoiSize* srcRoiSize);
/* The samples reach further than the region itself. In the case of 4 pixels made 8, destination
   pixel 2 stands at 2.5 / 2 - 0.5 = 0.75, so a linear filter also reads pixel 0, though the region
   begins at 1. */
OZRI_API OzriStatus ozriResizeGetSrcRoi_64f(const void* spec, OzriPoint dstRoiOffset, OzriRoiSize dstRoiSize,
    OzriPoint* srcRoiOffset, OzriRoiSize* srcRoiSize);
OZRI_API OzriStatus ozriResizeGetSrcRoi_8u(const void* spec, OzriPoint dstRoiOffset, OzriRoiSize dstRoiSize,
    OzriPoint* srcRoiOffset, OzriRoiSize* srcRoiSize);
/* Use this rather than ozriResizeGetSrcOffset_L to learn how much of the source to load or lock
   for a tile, since it gives the size as well as the place. Tiles side by side share source pixels
   once their margins are added, so these parts overlap. */
OZRI_API OzriStatus ozriResizeGetSrcRoi_L(const void* spec, OzriPoint dstRoiOffset, OzriRoiSize dstRoiSize,
    OzriPoint* srcRoiOffset, OzriRoiSize* srcRoiSize);

/* Nearest neighbour. */
OZRI_API OzriStatus ozriResizeNearestInit_L(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriDataType dataType,
    void* spec);
/* It needs no initBuffer: one source pixel is picked for each destination pixel, and there are no
   weights to work out. */
OZRI_API OzriStatus ozriResizeNearestInit_16s(OzriRoiSize srcSize, OzriRoiSize dstSize, void* spec);
OZRI_API OzriStatus ozriResizeNearestInit_16u(OzriRoiSize srcSize, OzriRoiSize dstSize, void* spec);
/* The pixel picked is the one nearest the middle of the destination pixel. From 6 pixels to 2 the
   middles stand at 0.5 * 3 - 0.5 = 1 and 1.5 * 3 - 0.5 = 4, so pixels 1 and 4 are shown and the
   other four are dropped. */
OZRI_API OzriStatus ozriResizeNearestInit_32f(OzriRoiSize srcSize, OzriRoiSize dstSize, void* spec);
OZRI_API OzriStatus ozriResizeNearestInit_8u(OzriRoiSize srcSize, OzriRoiSize dstSize, void* spec);
/* There is no border type, because the middle of a destination pixel cannot leave the source: the
   first stands above -0.5 and the last below the source's width - 0.5, whatever the ratio. A
   nearest pixel is therefore always at hand. */
OZRI_API OzriStatus ozriResizeNearest_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* The specification must come from ozriResizeNearestInit_L with the type of 16s data. Both kinds
   are passed as void pointers, so the compiler accepts one from ozriResizeNearestInit_16s here
   too, and keeping them apart is left to the caller. */
OZRI_API OzriStatus ozriResizeNearest_16s_C1R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeNearest_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeNearest_16s_C3R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeNearest_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeNearest_16s_C4R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* Values are taken over as they are, neither blended nor rounded. This is the method for masks and
   label images, where a value between labels 3 and 7 would mean nothing. */
OZRI_API OzriStatus ozriResizeNearest_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeNearest_16u_C1R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeNearest_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeNearest_16u_C3R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeNearest_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeNearest_16u_C4R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* As nothing is blended, a NaN or an infinity stays in the destination pixels that show its source
   pixel and does not spread to their neighbours, as it can with the weighing filters. */
OZRI_API OzriStatus ozriResizeNearest_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeNearest_32f_C1R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeNearest_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeNearest_32f_C3R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeNearest_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeNearest_32f_C4R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
/* dst points to the first pixel of the tile, not of the whole image; dstOffset only tells which
   part of the image the tile is. For the tile at (0, 256), dst is the start of row 256, or of a
   separate tile buffer, and dstOffset is (0, 256) in both cases. */
OZRI_API OzriStatus ozriResizeNearest_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeNearest_8u_C1R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeNearest_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeNearest_8u_C3R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeNearest_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);
OZRI_API OzriStatus ozriResizeNearest_8u_C4R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, const void* spec, void* buffer);

/* Linear. For 8u data the weights are integers, unless ozriResizeLinearInit_8u_L gets HintAccurate. */
OZRI_API OzriStatus ozriResizeLinearInit_8u_L(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriAlgorithmHint hint,
    void* spec);
/* The data type takes the place of the suffix. There is no hint, so where 8-bit images need finer
   weights, ozriResizeLinearInit_8u_L is the one to call. */
OZRI_API OzriStatus ozriResizeLinearInit_L(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriDataType dataType, void* spec);
/* A linear filter blends two pixels each way, which is why the source must have at least 2 x 2: a
   single row or column has no second pixel to blend with. */
OZRI_API OzriStatus ozriResizeLinearInit_16s(OzriRoiSize srcSize, OzriRoiSize dstSize, void* spec);
OZRI_API OzriStatus ozriResizeLinearInit_16u(OzriRoiSize srcSize, OzriRoiSize dstSize, void* spec);
OZRI_API OzriStatus ozriResizeLinearInit_32f(OzriRoiSize srcSize, OzriRoiSize dstSize, void* spec);
OZRI_API OzriStatus ozriResizeLinearInit_64f(OzriRoiSize srcSize, OzriRoiSize dstSize, void* spec);
/* With this one the weights are integers in any case. To get finer ones, change three calls
   together: the size from ozriResizeGetSize_L, the initialisation to ozriResizeLinearInit_8u_L
   with HintAccurate, and the resize to ozriResizeLinear_8u_C1R_L or its siblings. */
OZRI_API OzriStatus ozriResizeLinearInit_8u(OzriRoiSize srcSize, OzriRoiSize dstSize, void* spec);
/* The weights come from the place between two pixels. From 4 pixels to 8, destination pixel 1
   stands at 1.5 / 2 - 0.5 = 0.25, so it is three quarters of pixel 0 and one quarter of pixel 1:
   10 and 20 give 12.5, which becomes 12 when the SSE unit rounds to even, its default. */
OZRI_API OzriStatus ozriResizeLinear_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_16s_C1R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue, const void* spec,
    void* buffer);
/* The border type decides what the outermost results are when an image grows. At -0.25, with 20 as
   the first pixel and 40 in memory before it, repeating the edge gives 20, while reading on gives
   0.25 * 40 + 0.75 * 20 = 25. In the second case the memory around the source must hold real
   pixels. */
OZRI_API OzriStatus ozriResizeLinear_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_16s_C3R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_16s_C4R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue, const void* spec,
    void* buffer);
/* Half the size either way is a case of its own. Each result is the mean of 2 x 2 pixels, and
   halves go to the even number: 1, 2, 1, 2 give 1.5 and so 2, while 2, 3, 2, 3 give 2.5 and also
   2. */
OZRI_API OzriStatus ozriResizeLinear_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_16u_C1R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue, const void* spec,
    void* buffer);
/* Other ratios round as the calling thread's SSE unit is set to. Threads that share an image must
   therefore have the same rounding mode, or neighbouring tiles can differ by one and show a seam. */
OZRI_API OzriStatus ozriResizeLinear_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_16u_C3R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_16u_C4R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue, const void* spec,
    void* buffer);
/* Nothing is rounded to whole numbers here. The weights are not negative and add up to 1, so
   results stay between the least and the greatest of the pixels blended, apart from the last bits
   of single precision. */
OZRI_API OzriStatus ozriResizeLinear_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_32f_C1R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_32f_C3R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_32f_C4R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
/* A linear filter stays two pixels wide when the image shrinks. From 8 pixels to 2 the results
   stand at 0.5 * 4 - 0.5 = 1.5 and 5.5, so they blend pixels 1 and 2, and 5 and 6. The other four
   have no effect, and fine detail may alias. */
OZRI_API OzriStatus ozriResizeLinear_64f_C1R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const double* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_64f_C1R_L(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const double* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_64f_C3R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const double* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_64f_C3R_L(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const double* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_64f_C4R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const double* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_64f_C4R_L(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const double* borderValue, const void* spec,
    void* buffer);
/* Halves go up here, as the weights are integers: 2, 3, 2, 3 at half the size give 3, where the
   same values in a 16-bit image give 2. Do not compare results across types bit by bit. */
OZRI_API OzriStatus ozriResizeLinear_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);
/* The precision was settled by the hint when the specification was made. Nothing in this call
   chooses it, so fast and accurate results take two specifications. */
OZRI_API OzriStatus ozriResizeLinear_8u_C1R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_8u_C3R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLinear_8u_C4R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);

/* Cubic, by the filter with the parameters B and C: 0 and 0.5 interpolate, 1 and 0 smooth. Sources have at least four
   pixels either way. HintFast asks for integer weights. */
OZRI_API OzriStatus ozriResizeCubicInit_8u_L(OzriRoiSize srcSize, OzriRoiSize dstSize, float valueB, float valueC,
    OzriAlgorithmHint hint, void* spec, void* initBuffer);
/* B and C set the weights at whole distances: 1 - B / 3 for the pixel itself and B / 6 for either
   neighbour. With B = 0 these are 1 and 0, so a sample on a pixel gives that pixel back. With B =
   1 they are 2/3 and 1/6, so even a resize to the same size blurs. */
OZRI_API OzriStatus ozriResizeCubicInit_L(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriDataType dataType,
    float valueB, float valueC, void* spec, void* initBuffer);
/* The filter weighs four pixels each way, hence the least size of the source. initBuffer has the
   size that ozriResizeGetSize_16s gave for InterpolationCubicBC, and is no parameter of the
   resizes. */
OZRI_API OzriStatus ozriResizeCubicInit_16s(OzriRoiSize srcSize, OzriRoiSize dstSize, float valueB, float valueC,
    void* spec, void* initBuffer);
OZRI_API OzriStatus ozriResizeCubicInit_16u(OzriRoiSize srcSize, OzriRoiSize dstSize, float valueB, float valueC,
    void* spec, void* initBuffer);
/* Values between the two pairs trade sharpness for smoothness. B = C = 1/3, a common choice, gives
   a pixel 8/9 of its own weight and each neighbour 1/18, so it blurs slightly and overshoots less
   at edges than 0 and 0.5. */
OZRI_API OzriStatus ozriResizeCubicInit_32f(OzriRoiSize srcSize, OzriRoiSize dstSize, float valueB, float valueC,
    void* spec, void* initBuffer);
/* There is no hint here: integer weights are asked for with HintFast in ozriResizeCubicInit_8u_L,
   whose specification then goes to the resizes ending in _L. That choice also changes how halves
   are rounded. */
OZRI_API OzriStatus ozriResizeCubicInit_8u(OzriRoiSize srcSize, OzriRoiSize dstSize, float valueB, float valueC,
    void* spec, void* initBuffer);
/* Each result weighs 4 x 4 pixels. With B = 0 and C = 0.5, a sample halfway between two pixels
   gives these 9/16 each and the next ones on either side -1/16 each, which add up to 1. */
OZRI_API OzriStatus ozriResizeCubic_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeCubic_16s_C1R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeCubic_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeCubic_16s_C3R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeCubic_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeCubic_16s_C4R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue, const void* spec,
    void* buffer);
/* Weights can be negative, so a weighted sum can leave the range of its pixels. Halfway between
   the second and third of 1000, 0, 0, 0, with B = 0 and C = 0.5, it is -1000 / 16 = -62.5, which
   an unsigned type cannot hold. */
OZRI_API OzriStatus ozriResizeCubic_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeCubic_16u_C1R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeCubic_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeCubic_16u_C3R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeCubic_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeCubic_16u_C4R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue, const void* spec,
    void* buffer);
/* Floats can hold such overshoot: halfway between the second and third of 0, 1, 1, 1 the sum is
   9/16 + 9/16 - 1/16 = 1.0625. A caller who needs values from 0 to 1 must limit them afterwards. */
OZRI_API OzriStatus ozriResizeCubic_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeCubic_32f_C1R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeCubic_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeCubic_32f_C3R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeCubic_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeCubic_32f_C4R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
/* Overshoot matters most next to white: halfway between the second and third of 0, 255, 255, 255
   the sum is 270.9 with B = 0 and C = 0.5. With B = 1 and C = 0 no weight is negative, so sums
   stay in range, at the price of blur. */
OZRI_API OzriStatus ozriResizeCubic_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeCubic_8u_C1R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeCubic_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeCubic_8u_C3R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeCubic_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeCubic_8u_C4R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);

/* Lanczos, with 2 or 3 lobes. Sources have at least twice as many pixels either way. HintFast asks for integer
   weights. */
OZRI_API OzriStatus ozriResizeLanczosInit_8u_L(OzriRoiSize srcSize, OzriRoiSize dstSize, int32_t numLobes,
    OzriAlgorithmHint hint, void* spec, void* initBuffer);
/* The least size follows from numLobes: 2 lobes weigh four pixels each way and need a source of 4
   x 4, 3 lobes weigh six and need 6 x 6. Check small images before choosing three lobes. */
OZRI_API OzriStatus ozriResizeLanczosInit_L(OzriRoiSize srcSize, OzriRoiSize dstSize, OzriDataType dataType,
    int32_t numLobes, void* spec, void* initBuffer);
/* numLobes is fixed in the specification and is not passed to the resizes, so comparing two and
   three lobes takes two specifications. */
OZRI_API OzriStatus ozriResizeLanczosInit_16s(OzriRoiSize srcSize, OzriRoiSize dstSize, int32_t numLobes, void* spec,
    void* initBuffer);
OZRI_API OzriStatus ozriResizeLanczosInit_16u(OzriRoiSize srcSize, OzriRoiSize dstSize, int32_t numLobes, void* spec,
    void* initBuffer);
OZRI_API OzriStatus ozriResizeLanczosInit_32f(OzriRoiSize srcSize, OzriRoiSize dstSize, int32_t numLobes, void* spec,
    void* initBuffer);
/* As with cubic filters, the hint for integer weights belongs to the initialisation ending in _L,
   here ozriResizeLanczosInit_8u_L. */
OZRI_API OzriStatus ozriResizeLanczosInit_8u(OzriRoiSize srcSize, OzriRoiSize dstSize, int32_t numLobes, void* spec,
    void* initBuffer);
/* Three lobes weigh 6 x 6 = 36 pixels for a result and two lobes 4 x 4 = 16, so the third lobe
   costs more time and a wider margin in return for sharper detail. */
OZRI_API OzriStatus ozriResizeLanczos_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLanczos_16s_C1R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLanczos_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLanczos_16s_C3R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLanczos_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLanczos_16s_C4R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const int16_t* borderValue, const void* spec,
    void* buffer);
/* The lobes alternate in sign. Halfway between two pixels, three lobes weigh those at a distance
   of 1.5 with about -0.135 and those at 2.5 with about 0.024, so sums can overshoot beside hard
   edges, below 0 as well as above the maximum. */
OZRI_API OzriStatus ozriResizeLanczos_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLanczos_16u_C1R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLanczos_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLanczos_16u_C3R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLanczos_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLanczos_16u_C4R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint16_t* borderValue, const void* spec,
    void* buffer);
/* Overshoot can stay in float results and shows as faint ripples along edges, one more with three
   lobes than with two. Limit the values afterwards if what follows expects a fixed range. */
OZRI_API OzriStatus ozriResizeLanczos_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLanczos_32f_C1R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLanczos_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLanczos_32f_C3R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLanczos_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLanczos_32f_C4R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const float* borderValue, const void* spec,
    void* buffer);
/* Tiles work as in the linear resizes: src moved by ozriResizeGetSrcOffset_8u, dst at the tile's
   first pixel, and a buffer of this tile's size for each thread. The margin is wider, up to three
   pixels on a side with three lobes. */
OZRI_API OzriStatus ozriResizeLanczos_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);
/* borderValue stands in the list though it has no effect, so 0 will do, as in the example at the
   top. */
OZRI_API OzriStatus ozriResizeLanczos_8u_C1R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLanczos_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLanczos_8u_C3R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLanczos_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);
OZRI_API OzriStatus ozriResizeLanczos_8u_C4R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriBorderType borderType, const uint8_t* borderValue, const void* spec,
    void* buffer);

/* 8-bit images resized by the exact ratio of two sizes, with a windowed sinc of three lobes. The state holds the tables
   and the scratch memory, so it serves one call at a time. Its taps are whole parts of 512: where more than 100 pixels
   become one they are too coarse, and fine detail can be off by a tenth of the range. */
OZRI_ENUM(OzriResizeFilterType) { ResizeFilterHann = 0, ResizeFilterLanczos = 1 };
/* The filter types differ in the window that fades the sinc out. At a distance of 1.5 the sinc is
   -0.212; the Hann window halves it to -0.106, while the Lanczos window leaves -0.135. Hann
   therefore rings less at edges, and Lanczos is a little sharper. */
OZRI_SHORT_NAME(ResizeFilterType)

OZRI_API OzriStatus ozriResizeFilterGetSize_8u_C1R(OzriRoiSize srcRoiSize, OzriRoiSize dstRoiSize,
    OzriResizeFilterType filter, uint32_t* size);
/* Sizes and filter must be those given to ozriResizeFilterGetSize_8u_C1R, whose answer is the size
   of state. There is no separate initBuffer and no later scratch buffer: the one block holds
   everything, and it must stay until the last resize that uses it. */
OZRI_API OzriStatus ozriResizeFilterInit_8u_C1R(void* state, OzriRoiSize srcRoiSize, OzriRoiSize dstRoiSize,
    OzriResizeFilterType filter);
/* This makes the whole destination in one call: there is no offset for tiles and no border type.
   The sizes are given again and must match the initialisation, as the tables fit only that ratio.
   state is not const, so threads need one each. The coarse taps at strong reductions follow from
   the numbers: at 100 pixels to one, three lobes on either side span 600 pixels, which share 512
   parts, less than one part each on average. */
OZRI_API OzriStatus ozriResizeFilter_8u_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize, uint8_t* dst,
    int32_t dstStep, OzriRoiSize dstRoiSize, void* state);

#ifdef __cplusplus
}
#endif

#endif
