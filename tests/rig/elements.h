// What plain rules need to know of elements and pixels.
#pragma once

#include <algorithm>
#include <cmath>
#include <limits>
#include <type_traits>

#include "ozri/types.h"

// How many elements a pixel has, and how many of them functions write.
struct Layout {
  int channels, written;
};
inline constexpr Layout layout_C1{1, 1}, layout_C3{3, 3}, layout_C4{4, 4}, layout_AC4{4, 3};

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
