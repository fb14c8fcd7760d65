/*
 * Allocates images as single blocks whose rows are padded to a multiple of 64 bytes, and tells the
 * caller the distance between rows. The typed functions differ only in the size of a pixel and in
 * the allocator they give to imageBlock, which does the arithmetic and the checks. Blocks go back
 * through ozriFree.
 */
#include "ozri/memory.h"

#include "core/sizes.h"
#include "ozrcore.h"

namespace {

template <void* allocate(int32_t)> void* imageBlock(int32_t width, int32_t height, int64_t pixelBytes, int32_t* step) {
  if (!step) return nullptr;
  *step = 0;
  if (width <= 0 || height <= 0) return nullptr;
  // 100 pixels of 3 bytes take 300 bytes and are padded to 320. As the block itself begins at a
  // multiple of 64, so does each row. pixelBytes has 64 bits, so the product does too.
  const int64_t paddedRow = ozri::roundUp<64>(width * pixelBytes);
  if (paddedRow > INT32_MAX) return nullptr;
  *step = static_cast<int32_t>(paddedRow);
  // Both factors are below 2^31, so this can't overflow. If the total is too large for the
  // allocator, the result is null although step already holds the padded row.
  const int64_t total = paddedRow * height;
  return total > INT32_MAX ? nullptr : allocate(static_cast<int32_t>(total));
}

}  // namespace

// The size of a pixel is computed here, so AC4 and C4 of one type get equal blocks.
#define OZRI_MALLOC(name, T, channels)                                                          \
  extern "C" T* name(int32_t width, int32_t height, int32_t* step) {                            \
    return static_cast<T*>(imageBlock<ozrMalloc>(width, height, channels * sizeof(T), step));   \
  }                                                                                             \
  extern "C" T* name##_L(int32_t width, int32_t height, int32_t* step) {                        \
    return static_cast<T*>(imageBlock<ozrMalloc_L>(width, height, channels * sizeof(T), step)); \
  }

OZRI_MALLOC(ozriMalloc_16s_AC4, int16_t, 4)
OZRI_MALLOC(ozriMalloc_16s_C1, int16_t, 1)
OZRI_MALLOC(ozriMalloc_16s_C2, int16_t, 2)
OZRI_MALLOC(ozriMalloc_16s_C3, int16_t, 3)
OZRI_MALLOC(ozriMalloc_16s_C4, int16_t, 4)
OZRI_MALLOC(ozriMalloc_16u_AC4, uint16_t, 4)
OZRI_MALLOC(ozriMalloc_16u_C1, uint16_t, 1)
OZRI_MALLOC(ozriMalloc_16u_C2, uint16_t, 2)
OZRI_MALLOC(ozriMalloc_16u_C3, uint16_t, 3)
OZRI_MALLOC(ozriMalloc_16u_C4, uint16_t, 4)
OZRI_MALLOC(ozriMalloc_32f_AC4, float, 4)
OZRI_MALLOC(ozriMalloc_32f_C1, float, 1)
OZRI_MALLOC(ozriMalloc_32f_C2, float, 2)
OZRI_MALLOC(ozriMalloc_32f_C3, float, 3)
OZRI_MALLOC(ozriMalloc_32f_C4, float, 4)
OZRI_MALLOC(ozriMalloc_32fc_AC4, Complex32f, 4)
OZRI_MALLOC(ozriMalloc_32fc_C1, Complex32f, 1)
OZRI_MALLOC(ozriMalloc_32fc_C2, Complex32f, 2)
OZRI_MALLOC(ozriMalloc_32fc_C3, Complex32f, 3)
OZRI_MALLOC(ozriMalloc_32fc_C4, Complex32f, 4)
OZRI_MALLOC(ozriMalloc_32s_AC4, int32_t, 4)
OZRI_MALLOC(ozriMalloc_32s_C1, int32_t, 1)
OZRI_MALLOC(ozriMalloc_32s_C2, int32_t, 2)
OZRI_MALLOC(ozriMalloc_32s_C3, int32_t, 3)
OZRI_MALLOC(ozriMalloc_32s_C4, int32_t, 4)
OZRI_MALLOC(ozriMalloc_32sc_AC4, Complex32s, 4)
OZRI_MALLOC(ozriMalloc_32sc_C1, Complex32s, 1)
OZRI_MALLOC(ozriMalloc_32sc_C2, Complex32s, 2)
OZRI_MALLOC(ozriMalloc_32sc_C3, Complex32s, 3)
OZRI_MALLOC(ozriMalloc_32sc_C4, Complex32s, 4)
OZRI_MALLOC(ozriMalloc_8u_AC4, uint8_t, 4)
OZRI_MALLOC(ozriMalloc_8u_C1, uint8_t, 1)
OZRI_MALLOC(ozriMalloc_8u_C2, uint8_t, 2)
OZRI_MALLOC(ozriMalloc_8u_C3, uint8_t, 3)
OZRI_MALLOC(ozriMalloc_8u_C4, uint8_t, 4)

extern "C" void ozriFree(void* block) { ozrFree(block); }
