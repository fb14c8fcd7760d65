// Rows of sums, which are floats, stored as elements of an image.
#pragma once

#include <limits>

#include "core/simd.h"
#include "resize/engine.h"

namespace ozri {

// How sums become integers: roundByMode or truncate.
using ToInteger = Vec<int32_t> (*)(Vec<float>);

template <class T, ToInteger toInteger> inline Vec<int32_t> inRange(Vec<float> v) {
  // Beyond the range of int32_t all values become the least. The order of the operands lets NaN pass, as that.
  return toInteger(Vec<float>{_mm_min_ps(_mm_set1_ps(std::numeric_limits<T>::max()), v.raw)});
}

template <class T, ToInteger toInteger, class Value> inline Vec<T> convert(Value value, size_t i) {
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
  for (; i + lanes<T> <= length; i += lanes<T>) store(convert<T, toInteger>(value, i), dst + i);
  for (; i < length; i += 4) {
    const Vec<float> four = value(i);
    const Vec<T> some = convert<T, toInteger>([=](size_t) { return four; }, 0);
    std::memcpy(dst + i, &some, std::min<size_t>(length - i, 4) * sizeof(T));
  }
}

// The next filtered row, from element `start` on, and its weight.
struct Weighted {
  const float* row;
  Vec<float> weight;
  Weighted(Window<float>& rows, const float*& weights, size_t start = 0)
      : row(rows.next() + start), weight(splat(*weights++)) {}
  Vec<float> operator()(size_t i) const { return hn::Mul(load(row + i), weight); }
};

// Any number of filtered rows: sum(sums, rows, weights, start, n) adds up n elements of each from `start` on.
template <ToInteger toInteger = roundByMode, class T, class Sum>
void downInParts(Window<float> rows, const float* weights, size_t length, T* dst, Sum sum) {
  alignas(16) float sums[256];
  for (size_t start = 0; start < length; start += 256) {
    const size_t n = std::min<size_t>(length - start, 256);
    sum(sums, rows, weights, start, n);
    writeRow<toInteger>(n, dst + start, [&](size_t i) { return load(sums + i); });
  }
}

// A sum for downInParts that adds row after row to 0, four at a time while there are as many.
inline void addInTurn(float* sums, Window<float> rows, const float* weights, size_t start, size_t n) {
  std::fill_n(sums, (n + 3) & ~size_t(3), 0.0f);
  for (int left = rows.taps(); left > 0; left -= 4) {
    const Weighted a(rows, weights, start), b(rows, weights, start);
    const auto two = [&](size_t i) { return hn::Add(hn::Add(load(sums + i), a(i)), b(i)); };
    if (left == 2) {
      for (size_t i = 0; i < n; i += 4) store(two(i), sums + i);
    } else {
      const Weighted c(rows, weights, start), d(rows, weights, start);
      for (size_t i = 0; i < n; i += 4) store(hn::Add(hn::Add(two(i), c(i)), d(i)), sums + i);
    }
  }
}

}  // namespace ozri
