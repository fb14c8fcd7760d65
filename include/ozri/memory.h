/* Blocks of memory for images, with rows that begin on 64-byte boundaries. */
#ifndef OZRI_MEMORY_H
#define OZRI_MEMORY_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* A block of less than 2^31 bytes for width x height pixels, or null. The distance from row to row in bytes is stored
   in step. */
OZRI_API int16_t* ozriMalloc_16s_AC4(int32_t width, int32_t height, int32_t* step);
/* C has no overloading, so the type of the elements and the number of channels stand in the name,
   and the caller picks the function that fits both. Width and height count pixels, but step counts
   bytes. To go down a row, add step to a byte pointer and cast back: added to an int16_t pointer
   it would go twice as far. */
OZRI_API int16_t* ozriMalloc_16s_C1(int32_t width, int32_t height, int32_t* step);
OZRI_API int16_t* ozriMalloc_16s_C2(int32_t width, int32_t height, int32_t* step);
/* A pixel takes 6 bytes here, and step need not be a multiple of that. Ten pixels fill 60 bytes,
   yet the next row cannot begin before byte 64. So rows cannot be counted in whole pixels, nor the
   image walked as one run of width * height pixels. */
OZRI_API int16_t* ozriMalloc_16s_C3(int32_t width, int32_t height, int32_t* step);
OZRI_API int16_t* ozriMalloc_16s_C4(int32_t width, int32_t height, int32_t* step);
/* The returned type is that of C4, as an AC4 image has four channels too. The difference shows in
   what is called on the block later: ozriMin_16u_AC4R gives three results, ozriMin_16u_C4R four. */
OZRI_API uint16_t* ozriMalloc_16u_AC4(int32_t width, int32_t height, int32_t* step);
OZRI_API uint16_t* ozriMalloc_16u_C1(int32_t width, int32_t height, int32_t* step);
OZRI_API uint16_t* ozriMalloc_16u_C2(int32_t width, int32_t height, int32_t* step);
OZRI_API uint16_t* ozriMalloc_16u_C3(int32_t width, int32_t height, int32_t* step);
OZRI_API uint16_t* ozriMalloc_16u_C4(int32_t width, int32_t height, int32_t* step);
OZRI_API float* ozriMalloc_32f_AC4(int32_t width, int32_t height, int32_t* step);
OZRI_API float* ozriMalloc_32f_C1(int32_t width, int32_t height, int32_t* step);
OZRI_API float* ozriMalloc_32f_C2(int32_t width, int32_t height, int32_t* step);
OZRI_API float* ozriMalloc_32f_C3(int32_t width, int32_t height, int32_t* step);
/* The limit on the block is met soonest by wide pixels. Here one takes 16 bytes, so 16384 x 8192
   pixels would need exactly 2^31 bytes, one more than is allowed, and the result is null. */
OZRI_API float* ozriMalloc_32f_C4(int32_t width, int32_t height, int32_t* step);
OZRI_API OzriComplex32f* ozriMalloc_32fc_AC4(int32_t width, int32_t height, int32_t* step);
OZRI_API OzriComplex32f* ozriMalloc_32fc_C1(int32_t width, int32_t height, int32_t* step);
OZRI_API OzriComplex32f* ozriMalloc_32fc_C2(int32_t width, int32_t height, int32_t* step);
/* The pointer counts complex elements, not their parts: pixel x of a row begins at element 3 * x. */
OZRI_API OzriComplex32f* ozriMalloc_32fc_C3(int32_t width, int32_t height, int32_t* step);
OZRI_API OzriComplex32f* ozriMalloc_32fc_C4(int32_t width, int32_t height, int32_t* step);
OZRI_API int32_t* ozriMalloc_32s_AC4(int32_t width, int32_t height, int32_t* step);
OZRI_API int32_t* ozriMalloc_32s_C1(int32_t width, int32_t height, int32_t* step);
OZRI_API int32_t* ozriMalloc_32s_C2(int32_t width, int32_t height, int32_t* step);
OZRI_API int32_t* ozriMalloc_32s_C3(int32_t width, int32_t height, int32_t* step);
OZRI_API int32_t* ozriMalloc_32s_C4(int32_t width, int32_t height, int32_t* step);
OZRI_API OzriComplex32s* ozriMalloc_32sc_AC4(int32_t width, int32_t height, int32_t* step);
OZRI_API OzriComplex32s* ozriMalloc_32sc_C1(int32_t width, int32_t height, int32_t* step);
OZRI_API OzriComplex32s* ozriMalloc_32sc_C2(int32_t width, int32_t height, int32_t* step);
OZRI_API OzriComplex32s* ozriMalloc_32sc_C3(int32_t width, int32_t height, int32_t* step);
OZRI_API OzriComplex32s* ozriMalloc_32sc_C4(int32_t width, int32_t height, int32_t* step);
OZRI_API uint8_t* ozriMalloc_8u_AC4(int32_t width, int32_t height, int32_t* step);
/* Filters such as ozriFilterMedianCross_8u_C1R read beyond their region. For Mask5x5 that is two
   pixels on all sides, so ask for width + 4 and height + 4, and pass them the address of row 2,
   column 2: block + 2 * step + 2. */
OZRI_API uint8_t* ozriMalloc_8u_C1(int32_t width, int32_t height, int32_t* step);
OZRI_API uint8_t* ozriMalloc_8u_C2(int32_t width, int32_t height, int32_t* step);
/* A row of 100 pixels has 300 bytes, so step is at least 320, and the bytes between are no pixels.
   Hand step on as srcStep or dstStep instead of computing 3 * width, or the rows would slant. */
OZRI_API uint8_t* ozriMalloc_8u_C3(int32_t width, int32_t height, int32_t* step);
OZRI_API uint8_t* ozriMalloc_8u_C4(int32_t width, int32_t height, int32_t* step);

/* From here on the functions match those above one for one in element type, channels and
   parameters. Step is an int32_t here too, so the result can go to the same image functions. */
OZRI_API int16_t* ozriMalloc_16s_AC4_L(int32_t width, int32_t height, int32_t* step);
OZRI_API int16_t* ozriMalloc_16s_C1_L(int32_t width, int32_t height, int32_t* step);
OZRI_API int16_t* ozriMalloc_16s_C2_L(int32_t width, int32_t height, int32_t* step);
OZRI_API int16_t* ozriMalloc_16s_C3_L(int32_t width, int32_t height, int32_t* step);
OZRI_API int16_t* ozriMalloc_16s_C4_L(int32_t width, int32_t height, int32_t* step);
OZRI_API uint16_t* ozriMalloc_16u_AC4_L(int32_t width, int32_t height, int32_t* step);
OZRI_API uint16_t* ozriMalloc_16u_C1_L(int32_t width, int32_t height, int32_t* step);
OZRI_API uint16_t* ozriMalloc_16u_C2_L(int32_t width, int32_t height, int32_t* step);
OZRI_API uint16_t* ozriMalloc_16u_C3_L(int32_t width, int32_t height, int32_t* step);
OZRI_API uint16_t* ozriMalloc_16u_C4_L(int32_t width, int32_t height, int32_t* step);
OZRI_API float* ozriMalloc_32f_AC4_L(int32_t width, int32_t height, int32_t* step);
OZRI_API float* ozriMalloc_32f_C1_L(int32_t width, int32_t height, int32_t* step);
OZRI_API float* ozriMalloc_32f_C2_L(int32_t width, int32_t height, int32_t* step);
OZRI_API float* ozriMalloc_32f_C3_L(int32_t width, int32_t height, int32_t* step);
/* Test the pointer before step is used: after null there is no block that step could describe. */
OZRI_API float* ozriMalloc_32f_C4_L(int32_t width, int32_t height, int32_t* step);
OZRI_API OzriComplex32f* ozriMalloc_32fc_AC4_L(int32_t width, int32_t height, int32_t* step);
OZRI_API OzriComplex32f* ozriMalloc_32fc_C1_L(int32_t width, int32_t height, int32_t* step);
OZRI_API OzriComplex32f* ozriMalloc_32fc_C2_L(int32_t width, int32_t height, int32_t* step);
OZRI_API OzriComplex32f* ozriMalloc_32fc_C3_L(int32_t width, int32_t height, int32_t* step);
OZRI_API OzriComplex32f* ozriMalloc_32fc_C4_L(int32_t width, int32_t height, int32_t* step);
OZRI_API int32_t* ozriMalloc_32s_AC4_L(int32_t width, int32_t height, int32_t* step);
OZRI_API int32_t* ozriMalloc_32s_C1_L(int32_t width, int32_t height, int32_t* step);
OZRI_API int32_t* ozriMalloc_32s_C2_L(int32_t width, int32_t height, int32_t* step);
OZRI_API int32_t* ozriMalloc_32s_C3_L(int32_t width, int32_t height, int32_t* step);
OZRI_API int32_t* ozriMalloc_32s_C4_L(int32_t width, int32_t height, int32_t* step);
OZRI_API OzriComplex32s* ozriMalloc_32sc_AC4_L(int32_t width, int32_t height, int32_t* step);
OZRI_API OzriComplex32s* ozriMalloc_32sc_C1_L(int32_t width, int32_t height, int32_t* step);
OZRI_API OzriComplex32s* ozriMalloc_32sc_C2_L(int32_t width, int32_t height, int32_t* step);
OZRI_API OzriComplex32s* ozriMalloc_32sc_C3_L(int32_t width, int32_t height, int32_t* step);
OZRI_API OzriComplex32s* ozriMalloc_32sc_C4_L(int32_t width, int32_t height, int32_t* step);
OZRI_API uint8_t* ozriMalloc_8u_AC4_L(int32_t width, int32_t height, int32_t* step);
OZRI_API uint8_t* ozriMalloc_8u_C1_L(int32_t width, int32_t height, int32_t* step);
OZRI_API uint8_t* ozriMalloc_8u_C2_L(int32_t width, int32_t height, int32_t* step);
OZRI_API uint8_t* ozriMalloc_8u_C3_L(int32_t width, int32_t height, int32_t* step);
/* Keep the pointer as it was returned. One that was moved to a region inside the image still
   serves the image functions, but ozriFree needs the start of the block. */
OZRI_API uint8_t* ozriMalloc_8u_C4_L(int32_t width, int32_t height, int32_t* step);

/* Releases such a block; null is ignored. */
OZRI_API void ozriFree(void* block);

#ifdef __cplusplus
}
#endif

#endif
