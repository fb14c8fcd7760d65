// What the sizes are made of that callers are told. Many count whole blocks of 32.
#pragma once

#include <cstdint>

#include "ozri/types.h"

namespace ozri {

constexpr int64_t roundUp32(int64_t n) { return (n + 31) & ~int64_t(31); }

// In bytes, for the types that images, volumes and kernels have.
constexpr int elementSize(DataType type) {
  return type == DataType64f ? 8 : type == DataType32f ? 4 : type == DataType8u ? 1 : 2;
}

}  // namespace ozri
