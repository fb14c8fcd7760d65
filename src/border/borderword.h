// What a border type says: the base that stands for pixels outside the image, and the sides where the image goes on in
// memory.
#pragma once

#include "core/checks.h"
#include "ozri/types.h"

namespace ozri {

constexpr int baseOf(BorderType border) { return border & 15; }
constexpr bool allInMemory(BorderType border) { return (border & BorderInMemory) == BorderInMemory; }

// Most functions accept a base with any sides in memory, or all four sides alone.
constexpr Status borderWord(BorderType border, bool mirrorsToo = true) {
  const int base = baseOf(border);
  const bool known = base == BorderReplicate || base == BorderConstant || (base == BorderMirror && mirrorsToo);
  return require(border == BorderInMemory || (border >= 0 && border < 256 && known), StatusBorderError);
}

constexpr Status constantHasValue(BorderType border, const void* value) {
  return require(baseOf(border) != BorderConstant || value, StatusNullPointer);
}

}  // namespace ozri
