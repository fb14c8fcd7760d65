// Whether a large write goes past the cache, so that it doesn't push out what the caller works on. The answer
// never changes a result. Asking the processor is slow in virtual machines: a call that writes less than its
// threshold must not.
#pragma once

#include <cstddef>
#include <cstdint>

namespace ozri {

// The size in bytes of the processor's largest cache, or 0 where it can't tell.
size_t largestCache();

// True where bytes pass both the family's threshold and the largest cache.
inline bool worthStreaming(size_t bytes, size_t threshold) {
  if (bytes <= threshold) return false;
  const size_t cache = largestCache();
  return cache != 0 && bytes >= cache;
}

}  // namespace ozri
