/*
 * Hands out memory aligned to 64 bytes, takes it back, and reports the size of the largest cache,
 * which it keeps after the first answer. Blocks from both allocation functions have to return
 * through ozrFree, because on Windows plain free doesn't fit _aligned_malloc.
 */
#include "ozrcore.h"

#include <cpuid.h>

#include <algorithm>
#include <atomic>
#include <cstdlib>
#if defined(_WIN32)
#include <malloc.h>
#endif

#include "ozrcore/caches.h"

extern "C" void* ozrMalloc(int32_t size) {
  if (size <= 0) return nullptr;
#if defined(_WIN32)
  return _aligned_malloc(static_cast<size_t>(size), 64);
#else
  void* block = nullptr;
  return posix_memalign(&block, 64, static_cast<size_t>(size)) == 0 ? block : nullptr;
#endif
}

extern "C" void* ozrMalloc_L(int32_t size) { return ozrMalloc(size); }

extern "C" void ozrFree(void* block) {
#if defined(_WIN32)
  _aligned_free(block);
#else
  free(block);
#endif
}

extern "C" Status ozrGetMaxCacheSizeB(int32_t* size) {
  if (!size) return StatusNullPointer;
  // In a virtual machine the questions to the processor cost more than a small copy, so one call asks for all.
  static std::atomic<int32_t> known{-1};
  int32_t bytes = known.load(std::memory_order_relaxed);
  // -1 means that nobody has asked yet, while 0 records that nothing was found, so a failure isn't
  // looked up again either. The number stands alone, so relaxed order is enough.
  if (bytes < 0) {
    const int64_t found = ozrcore::largestCacheSize([](uint32_t leaf, uint32_t subleaf) {
      ozrcore::CpuidWords w;
      __cpuid_count(leaf, subleaf, w.eax, w.ebx, w.ecx, w.edx);
      return w;
    });
    bytes = static_cast<int32_t>(std::min<int64_t>(found, INT32_MAX));
    known.store(bytes, std::memory_order_relaxed);
  }
  if (bytes == 0) return StatusNotSupported;
  *size = bytes;
  return StatusOk;
}
