// Records that a function prepares in the caller's memory for later calls. They hold offsets from their own
// start in place of addresses, so that they have one size in every build and survive a move by whole
// multiples of 64 bytes.
#pragma once

#include <cstddef>
#include <cstdint>

#include "ozri/types.h"

namespace ozri {

// The placements. Each finds the record again from the pointer that the caller passes.
template <class T> inline T* atBoundary64(void* block) {  // the first 64-byte boundary in the block
  return reinterpret_cast<T*>((reinterpret_cast<uintptr_t>(block) + 63) & ~uintptr_t(63));
}
template <class T> inline const T* atBoundary64(const void* block) {
  return atBoundary64<const T>(const_cast<void*>(block));
}

// A size that grows by parts and never wraps.
class BlockSize {
 public:
  BlockSize& add(int64_t count, int64_t bytesEach = 1) {
    // Past the limit the sum stays there: counts and element sizes are below 2^32 and 2^16.
    if (total <= limit) total += count * bytesEach;
    return *this;
  }
  BlockSize& alignTo(int64_t boundary) {
    total = (total + boundary - 1) / boundary * boundary;
    return *this;
  }
  int64_t bytes() const { return total; }

  // Stores the size, or reports that it exceeds what a caller can be told.
  Status report(int32_t* size) const {
    if (total > limit) return StatusSizeOverflow;
    *size = static_cast<int32_t>(total);
    return StatusOk;
  }

 private:
  static constexpr int64_t limit = 0x7FFFFFFE;
  int64_t total = 0;
};

}  // namespace ozri
