// What the sizes are made of that callers are told. Many count whole blocks of 32.
#pragma once

#include <cstdint>

#include "ozri/types.h"

namespace ozri {

// To whole multiples of n, a power of two: roundUp<64>(bytes).
template <int64_t n> constexpr int64_t roundUp(int64_t size) { return (size + n - 1) & -n; }
constexpr int64_t roundUp32(int64_t size) { return roundUp<32>(size); }

// In bytes, for the types that images, volumes and kernels have.
constexpr int elementSize(DataType type) {
  return type == DataType64f ? 8 : type == DataType32f ? 4 : type == DataType8u ? 1 : 2;
}

}  // namespace ozri
