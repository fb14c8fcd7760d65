// What plain rules need to know of element types.
#pragma once

#include <algorithm>
#include <cmath>
#include <limits>
#include <type_traits>

#include "ozri/types.h"

template <class T>
constexpr DataType typeOf = std::is_same_v<T, uint8_t>    ? DataType8u
                            : std::is_same_v<T, uint16_t> ? DataType16u
                            : std::is_same_v<T, int16_t>  ? DataType16s
                            : std::is_same_v<T, float>    ? DataType32f
                                                          : DataType64f;

// Integers stop at the ends of their range.
template <class T> double limited(double v) {
  if (std::is_floating_point_v<T>) return v;
  return std::clamp<double>(v, std::numeric_limits<T>::min(), std::numeric_limits<T>::max());
}
template <class T> T clamped(double v) { return static_cast<T>(limited<T>(v)); }

// Integers are rounded besides, halves to even.
template <class T> T rounded(double v) { return clamped<T>(std::is_integral_v<T> ? std::nearbyint(v) : v); }
