// Filtered rows, weighted and added up to rows of the destination.
#pragma once

#include <algorithm>

#include "convert/storerow.h"
#include "resize/bymode.h"
#include "resize/engine.h"

namespace ozri::wide {

// A filtered row times its weight. As a vector the weight would be copied through memory with whatever holds it.
struct WeightedRow {
  const float* row;
  float weight;
  Vec<float> operator()(size_t i) const { return load(row + i) * splat(weight); }
};

// The filtered rows from element `start` on, each under its weight: every call gives the next one.
class WeightedRows {
 public:
  WeightedRows(TapRows<float>& rows, const float* weights, size_t start = 0)
      : rows(rows), weight(weights), start(start) {}
  WeightedRow operator()() { return {rows.next() + start, *weight++}; }

 private:
  TapRows<float>& rows;
  const float* weight;
  size_t start;
};

// writeRow, with several vectors of floats a turn: the time of shorter loops depends on where they come to lie.
template <class T, class Value> inline void writeUnrolled(size_t length, T* dst, Value value) {
  size_t done = 0;
  if constexpr (std::is_same_v<T, float>)
#pragma GCC unroll 4
    for (; done + lanes<float> <= length; done += lanes<float>) store(value(done), dst + done);
  writeRow(length - done, dst + done, [=](size_t i) { return value(done + i); });
}

// Two filtered rows, blended. Where both taps read the same one it stays as it is, even if that is infinite. Rows of
// integers give values within their range, which need no clamping.
template <ToInteger toInteger = roundByMode, class T>
void downTwo(TapRows<float>&& rows, const float* weights, size_t length, T* dst) {
  const float *upper = rows.next(), *lower = rows.next();
  const auto result = [](Vec<float> v) {
    if constexpr (std::is_same_v<T, float>)
      return v;
    else
      return toInteger(v);
  };
  if (upper == lower) return writeRow(length, dst, [=](size_t i) { return result(load(upper + i)); });
  writeUnrolled(length, dst, [=, weight = splat(weights[1])](size_t i) {
    return result(load(upper + i) + (load(lower + i) - load(upper + i)) * weight);
  });
}

// Any number of filtered rows: sum(sums, rows, weights, start, n) adds up n elements of each from `start` on.
template <ToInteger toInteger = roundByMode, class T, class Sum>
void downInParts(TapRows<float> rows, const float* weights, size_t length, T* dst, Sum sum) {
  alignas(32) float sums[256];
  for (size_t start = 0; start < length; start += 256) {
    const size_t n = std::min<size_t>(length - start, 256);
    sum(sums, rows, weights, start, n);
    writeRow<toInteger>(n, dst + start, [&](size_t i) { return load(sums + i); });
  }
}

// Fractions cut off, whatever mode the caller has set.
template <class T, bool fewTaps> Vec<int32_t> truncateNearly(Vec<float> sum) {
  return truncate(sum + hn::CopySignToAbs(doubtOf<T>(sum, fewTaps ? 0x1p-21f : 0x1p-18f), sum));
}

// Long sums of floats drift: so many terms are added up by themselves, and then their sums. Fixed: up to 1024 terms are
// one sum.
constexpr int termsAtOnce(int terms) { return terms <= 1024 ? 1024 : 64; }

// A sum for downInParts that adds row after row to 0, four at a time while there are as many.
inline void addInTurn(float* sums, TapRows<float> rows, const float* weights, size_t start, size_t n) {
  WeightedRows next(rows, weights, start);
  const auto addSome = [&](int count, float* sums) {
    std::fill_n(sums, (n + 7) & ~size_t(7), 0.0f);
    for (int left = count; left > 0; left -= 4) {
      const WeightedRow a = next(), b = next();
      const auto two = [&](size_t i) { return load(sums + i) + a(i) + b(i); };
      if (left == 2) {
        for (size_t i = 0; i < n; i += lanes<float>) store(two(i), sums + i);
      } else {
        const WeightedRow c = next(), d = next();
        for (size_t i = 0; i < n; i += lanes<float>) store(two(i) + c(i) + d(i), sums + i);
      }
    }
  };
  const int atOnce = termsAtOnce(rows.taps());
  addSome(std::min(rows.taps(), atOnce), sums);
  for (int left = rows.taps() - atOnce; left > 0; left -= atOnce) {
    alignas(32) float more[256];
    addSome(std::min(left, atOnce), more);
    for (size_t i = 0; i < n; i += lanes<float>) store(load(sums + i) + load(more + i), sums + i);
  }
}

template <ToInteger toInteger, class T>
void downInTurn(TapRows<float>&& rows, const float* weights, size_t length, T* dst) {
  downInParts<toInteger>(rows, weights, length, dst, addInTurn);
}

}  // namespace ozri::wide
