// Memory for the length of a call: a little on the stack, which is all that small images need, then the caller's
// buffer. Where that isn't enough, withMoreStack() finds some more: callers' threads may have as little as 256 KB.
//
//   Workspace room(buffer, reportedSize);
//   float* row = room.take<float>(width);
//   filterRows(image, room);
//
// A function that takes its Room by value, as filterRows(image, Room room), leaves free again what it took.
#pragma once

#include <cstddef>
#include <cstdint>
#include <initializer_list>

#include "ozri/types.h"

namespace ozri {

class Room {
 public:
  struct Block {
    char *begin, *end;
    size_t size() const { return end - begin; }
    // Where elements of this size can begin.
    char* first(size_t element) const { return begin + (-reinterpret_cast<uintptr_t>(begin) & (element - 1)); }
  };

  // n elements, or null where neither block holds them. Sizes are larger than addresses in 32-bit code, where they
  // would wrap and seem to fit.
  template <class T> T* take(uint64_t n) { return reinterpret_cast<T*>(takeBytes(n * sizeof(T), sizeof(T))); }
  char* takeBytes(uint64_t bytes, size_t element) {
    for (Block* block : {&stack, &buffer}) {
      char* const first = block->first(element);
      if (int64_t(bytes) > block->end - first) continue;
      block->begin = first + bytes;
      return first;
    }
    return nullptr;
  }

  Block stack, buffer;
  size_t spare;  // how much more stack there may be
};

// What work(room) gives with another block of stack, of so many bytes.
template <class Work> [[gnu::noinline]] auto withStack(size_t bytes, Room room, Work work) {
  char* const block = static_cast<char*>(__builtin_alloca_with_align(bytes, 512));
  room.stack = {block, block + bytes}, room.spare -= bytes;
  return work(room);
}

// The same with as much as it takes until there is room enough.
template <class Work> Status withMoreStack(const Room& room, Work work) {
  for (int share : {8, 4, 2, 1})
    if (const Status s = withStack(room.spare / share, room, work); s != StatusNoMemory) return s;
  return StatusNoMemory;
}

class Workspace : public Room {
 public:
  // A buffer of the size that the caller was told, or none.
  explicit Workspace(void* buffer = nullptr, size_t size = 0) {
    this->stack = {own, own + sizeof own};
    this->buffer = {static_cast<char*>(buffer), static_cast<char*>(buffer) + size};
    this->spare = 80 << 10;
  }
  Workspace(const Workspace&) = delete;

 private:
  alignas(64) char own[4096];
};

}  // namespace ozri
