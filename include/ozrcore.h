/* ozrcore: aligned blocks of memory, and the size of the processor's largest cache. */
#ifndef OZRCORE_H
#define OZRCORE_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* A block of at least size bytes that begins on a 64-byte boundary, or null. */
OZRI_API void* ozrMalloc(int32_t size);
OZRI_API void* ozrMalloc_L(int32_t size);

/* Releases such a block; null is ignored. */
OZRI_API void ozrFree(void* block);

/* Stores the size in bytes of the largest processor cache. Where it can't tell, it returns StatusNotSupported
   and stores nothing. */
OZRI_API OzriStatus ozrGetMaxCacheSizeB(int32_t* size);

#ifdef __cplusplus
}
#endif

#endif
