// Memory for the length of a call: a little on the stack, which is all that small images need, then the caller's
// buffer.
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

namespace ozri {

class Room {
 public:
  struct Block {
    char *begin, *end;
    size_t size() const { return end - begin; }
    // Where elements of this size can begin.
    char* first(size_t element) const { return begin + (-reinterpret_cast<uintptr_t>(begin) & (element - 1)); }
  };

  // n elements, or null where neither block holds them.
  template <class T> T* take(size_t n) { return reinterpret_cast<T*>(takeBytes(n * sizeof(T), sizeof(T))); }
  char* takeBytes(size_t bytes, size_t element) {
    for (Block* block : {&stack, &buffer}) {
      char* const first = block->first(element);
      if (ptrdiff_t(bytes) > block->end - first) continue;
      block->begin = first + bytes;
      return first;
    }
    return nullptr;
  }

  Block stack, buffer;
};

class Workspace : public Room {
 public:
  // A buffer of the size that the caller was told, or none.
  explicit Workspace(void* buffer = nullptr, size_t size = 0) {
    this->stack = {own, own + sizeof own};
    this->buffer = {static_cast<char*>(buffer), static_cast<char*>(buffer) + size};
  }
  Workspace(const Workspace&) = delete;

 private:
  alignas(64) char own[4096];
};

}  // namespace ozri
