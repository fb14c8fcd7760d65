// Whether results would lie on what they come from.
#pragma once

#include <cstddef>
#include <cstdint>

#include "ozri/types.h"

namespace ozri {

// An image's bytes, with rows from low to high addresses.
struct Occupied {
  uint64_t first, step, rowBytes;
  int height;

  template <class T>
  Occupied(const T* first, int step, RoiSize size)
      : Occupied(reinterpret_cast<uintptr_t>(first), step, sizeof(T) * uint64_t(size.width), size.height) {}
  // Rows may also come from high to low ones.
  Occupied(uintptr_t firstRow, ptrdiff_t step, uint64_t rowBytes, int height)
      : first(step < 0 ? firstRow + uintptr_t(step) * uintptr_t(height - 1) : firstRow),
        step(step < 0 ? -uint64_t(step) : uint64_t(step)),
        rowBytes(rowBytes),
        height(height) {}

  uint64_t row(int y) const { return first + step * uint64_t(y); }
  uint64_t end() const { return row(height - 1) + rowBytes; }
};

// Whether they share a byte. They don't where they lie side by side in a larger image.
inline bool overlap(const Occupied& a, const Occupied& b) {
  if (a.end() <= b.first || b.end() <= a.first) return false;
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
