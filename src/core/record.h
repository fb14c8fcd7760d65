// Records that a function prepares in the caller's memory for later calls. They hold offsets from their own
// start in place of addresses, so that they have one size in every build and survive a move by whole
// multiples of 64 bytes.
#pragma once

#include <cstddef>
#include <cstdint>

#include "ozri/types.h"

namespace ozri {

// The usual place of a record: the first 64-byte boundary in the caller's block. Others lie at the pointer itself,
// where the caller aligned it or not. Either way it is found again from the pointer that the caller passes.
template <class T> inline T* atBoundary64(void* block) {
  return reinterpret_cast<T*>((reinterpret_cast<uintptr_t>(block) + 63) & ~uintptr_t(63));
}
template <class T> inline const T* atBoundary64(const void* block) {
  return atBoundary64<const T>(const_cast<void*>(block));
}

// Work buffers begin at the first 16-byte boundary.
inline char* atBoundary16(void* buffer) {
  return reinterpret_cast<char*>((reinterpret_cast<uintptr_t>(buffer) + 15) & ~uintptr_t(15));
}

// A size that grows by parts and never wraps.
class BlockSize {
 public:
  BlockSize& add(int64_t count, int64_t bytesEach = 1) {
    // Far past what can be reported the sum stays there: counts and element sizes are below 2^32 and 2^16.
    if (total <= INT64_MAX / 4) total += count * bytesEach;
    return *this;
  }
  BlockSize& alignTo(int64_t boundary) {
    total = (total + boundary - 1) / boundary * boundary;
    return *this;
  }
  int64_t bytes() const { return total; }

  // Stores the size, or reports that it exceeds what a caller can be told.
  Status report(int32_t* size, int64_t most = limit) const {
    if (total > most) return StatusSizeOverflow;
    *size = static_cast<int32_t>(total);
    return StatusOk;
  }

 private:
  static constexpr int64_t limit = 0x7FFFFFFE;
  int64_t total = 0;
};

// What lies so many bytes behind the beginning of a record.
template <class T> inline const T* inRecord(const void* record, int64_t offset) {
  return reinterpret_cast<const T*>(static_cast<const char*>(record) + offset);
}

// Hands out room for the tables behind a record's header, and tells by offsets where they begin.
class RecordTables {
 public:
  RecordTables(void* record, size_t headerBytes, int boundary)
      : record(static_cast<char*>(record)), end(headerBytes), boundary(boundary) {}

  template <class T, class Offset> T* add(Offset& offset, int64_t count) {
    end = (end + boundary - 1) / boundary * boundary;
    offset = static_cast<Offset>(end);
    end += count * sizeof(T);
    return reinterpret_cast<T*>(record + offset);
  }
  // For a table that nobody looks up again.
  template <class T> T* add(int64_t count) {
    int64_t offset;
    return add<T>(offset, count);
  }
  int64_t bytes() const { return end; }

 private:
  char* record;
  int64_t end;
  int boundary;
};

}  // namespace ozri
