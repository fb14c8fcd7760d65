// The DataType that stands for an element type.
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

}  // namespace ozri
