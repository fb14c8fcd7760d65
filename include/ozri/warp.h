/* What all warps with a specification share. An initialisation prepares it for one map and one pair of image sizes, in
   memory whose size a query tells. The warp then fills the destination tile by tile, in any order and on any thread:

     ozriWarpAffineGetSize(srcSize, dstSize, DataType8u, coeffs, InterpolationLinear, WarpDirectionForward,
                           BorderConstant, &specSize, &initBufferSize);
     ozriWarpAffineLinearInit(srcSize, dstSize, DataType8u, coeffs, WarpDirectionForward, 1, BorderConstant, &grey, 0,
                              spec);
     ozriWarpGetBufferSize(spec, tileSize, &bufferSize);                     one buffer for each thread
     ozriWarpAffineLinear_8u_C1R(src, srcStep, tile, dstStep, tileOffset, tileSize, spec, buffer);

   The size of the buffer comes out of the specification, so ask for it after the initialisation. Sources are at least
   2 x 2 pixels large.

   Pixel (x, y) stands at the point (x, y), without half a pixel in between. A specification stays where it was
   initialised, and names that end in _L take those from initialisations that end so too. An initialisation
   that fails may clear what was there.

   Borders: BorderReplicate repeats the source's last pixels, BorderConstant blends into borderValue (one number for
   each channel) and fills the rest with it. BorderTransparent leaves alone what the source doesn't cover, and so does
   BorderInMemory, with which cubic warps read one pixel beyond each side of the source; the others never read any.
   Single sides (BorderInMemoryTop, ...) go beside BorderTransparent alone. smoothEdge, for these two borders, blends
   the pixels along slanted edges into what was there. */
#ifndef OZRI_WARP_H
#define OZRI_WARP_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The size in bytes of the buffer for a tile. */
OZRI_API OzriStatus ozriWarpGetBufferSize(const void* spec, OzriRoiSize dstSize, int32_t* bufferSize);
OZRI_API OzriStatus ozriWarpGetBufferSize_L(const void* spec, OzriRoiSize dstSize, int32_t* bufferSize);

/* As the source region of a perspective warp: the whole image. */
OZRI_API OzriRect ozriWarpGetRectInfinite(void);

#ifdef __cplusplus
}
#endif

#endif
