// Rows of floats that a kernel computes four at a time, stored as elements of an image: rounded, clamped, and with
// nothing written behind the row.
//
//   writeRow(length, dst.row(y), [=](size_t i) { return load(sums + i) * scale; });
#pragma once

#include <algorithm>
#include <cstring>
#include <limits>

#include "core/simd.h"

namespace ozri {

// How floats become integers: roundByMode or truncate.
using ToInteger = Vec<int32_t> (*)(Vec<float>);

template <class T, ToInteger toInteger> inline Vec<int32_t> inRange(Vec<float> v) {
  // Beyond the range of int32_t all values become the least. The order of the operands lets NaN pass, as that.
  return toInteger(Vec<float>{_mm_min_ps(_mm_set1_ps(std::numeric_limits<T>::max()), v.raw)});
}

template <class T, ToInteger toInteger, class Value> inline Vec<T> fromFloats(Value value, size_t i) {
  const auto four = [&](size_t i) { return inRange<T, toInteger>(value(i)); };
  if constexpr (sizeof(T) == 4)
    return value(i);
  else if constexpr (sizeof(T) == 2)
    return narrow<T>({four(i), four(i + 4)});
  else
    return narrow<T>({narrow<int16_t>({four(i), four(i + 4)}), narrow<int16_t>({four(i + 8), four(i + 12)})});
}

// dst[i] from value(i), which gives the floats from element i on.
template <ToInteger toInteger = roundByMode, class T, class Value>
inline void writeRow(size_t length, T* dst, Value value) {
  size_t i = 0;
  for (; i + lanes<T> <= length; i += lanes<T>) store(fromFloats<T, toInteger>(value, i), dst + i);
  for (; i < length; i += 4) {
    const Vec<float> four = value(i);
    const Vec<T> some = fromFloats<T, toInteger>([=](size_t) { return four; }, 0);
    std::memcpy(dst + i, &some, std::min<size_t>(length - i, 4) * sizeof(T));
  }
}

}  // namespace ozri
