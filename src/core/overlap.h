// Whether results would lie on what they come from.
#pragma once

#include <cstdint>

#include "ozri/types.h"

namespace ozri {

// An image's bytes, with rows from low to high addresses.
struct Occupied {
  uintptr_t first;
  uint64_t step, rowBytes;
  int height;

  template <class T>
  Occupied(const T* first, int step, RoiSize size)
      : first(reinterpret_cast<uintptr_t>(first)),
        step(uint64_t(step)),
        rowBytes(sizeof(T) * uint64_t(size.width)),
        height(size.height) {}
  uint64_t row(int y) const { return first + step * uint64_t(y); }
};

// Whether they share a byte. They don't where they lie side by side in a larger image.
inline bool overlap(const Occupied& a, const Occupied& b) {
  for (int i = 0, j = 0; i < a.height && j < b.height;) {
    if (a.row(i) + a.rowBytes <= b.row(j))
      ++i;
    else if (b.row(j) + b.rowBytes <= a.row(i))
      ++j;
    else
      return true;
  }
  return false;
}

}  // namespace ozri
