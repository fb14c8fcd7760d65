/*
 * Turns a failed cache query into a size of 0.
 */
#include "core/cache.h"

#include "ozrcore.h"

size_t ozri::largestCache() {
  int32_t size;
  return ozrGetMaxCacheSizeB(&size) == StatusOk ? static_cast<size_t>(size) : 0;
}
