// The DataType that stands for an element type, and back.
#pragma once

#include <cstdint>
#include <type_traits>

#include "ozri/types.h"

namespace ozri {

template <class T>
constexpr DataType dataTypeOf = std::is_same_v<T, uint8_t>    ? DataType8u
                                : std::is_same_v<T, uint16_t> ? DataType16u
                                : std::is_same_v<T, int16_t>  ? DataType16s
                                : std::is_same_v<T, float>    ? DataType32f
                                                              : DataType64f;

// Calls use() with an element of the type.
template <class Use> auto withElement(DataType type, Use use) {
  return type == DataType8u    ? use(uint8_t())
         : type == DataType16u ? use(uint16_t())
         : type == DataType16s ? use(int16_t())
         : type == DataType32f ? use(float())
                               : use(double());
}

}  // namespace ozri
