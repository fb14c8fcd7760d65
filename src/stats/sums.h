// Exact sums over integer images: of the elements themselves, or of whatever terms an operation makes of them.
//
// Terms is a small type that turns a vector of each image into `parts` vectors of wider lanes, of which lane l of part
// p holds the term of element l * parts + p. They add up in those lanes `safe` times before they are spread into 64
// bits. The engine also tells which of three vectors in turn it has, so that terms may depend on the channel. Rows are
// filled up with zeros, whose term is asked for, and taken off again.
#pragma once

#include <algorithm>
#include <array>
#include <cstring>

#include "core/image.h"
#include "core/simd.h"

namespace ozri {

// The first n elements, filled up with zeros.
template <size_t room, class T> std::array<T, room> withZeros(const T* p, size_t n) {
  std::array<T, room> all{};
  std::memcpy(all.data(), p, n * sizeof(T));
  return all;
}

}  // namespace ozri

#define OZRI_WORDS "stats/sums.inc"
#include "core/eachwidth.inc"

namespace ozri {

// The vectors in which extremes are looked for. Of floats, zeros with a sign and NaN make the order count: they keep 16
// bytes.
template <class T> using ExtremesTag = std::conditional_t<std::is_integral_v<T>, wide::Tag<T>, Tag<T>>;

// A sum in doubles of what value makes of each float. Two running sums take even and odd columns, and two more start in
// each row for the upper half of every four.
template <class Value> double sumFourWays(const float* src, ptrdiff_t step, RoiSize size, Value value) {
  double even = 0, odd = 0;
  for (int y = 0; y < size.height; ++y) {
    const float* row = Image(src, step).row(y);
    auto at = [=](int i) { return static_cast<double>(value(loadOne<float>(row + i))); };
    double third = 0, fourth = 0;
    const int w = size.width, whole = w & ~3;
    for (int i = 0; i < whole; i += 4) even += at(i), odd += at(i + 1), third += at(i + 2), fourth += at(i + 3);
    if (whole > 0) odd += fourth, even += third;
    if (w & 2) even += at(whole), odd += at(whole + 1);
    if (w & 1) even += at(w - 1);
  }
  return odd + even;
}

// The same as a vector.
inline Vec<float> firstOf(const float* p, size_t n) { return load(withZeros<4>(p, n).data()); }

// Sums of float images, one for each channel. HintAccurate adds in doubles; any other hint adds each row in floats, and
// the rows in doubles. Fixed: the orders of all additions.
template <int channels>
std::array<double, channels> sumOfFloats(const float* src, ptrdiff_t step, RoiSize size, AlgorithmHint hint);

// The sums of any image as doubles, and its means. One sum is divided by the number of pixels, several are multiplied
// by its reciprocal.
template <int channels, class T>
std::array<double, channels> sumsOf(const T* src, ptrdiff_t step, RoiSize size, AlgorithmHint hint = HintNone) {
  if constexpr (std::is_same_v<T, float>) {
    return sumOfFloats<channels>(src, step, size, hint);
  } else {
    const auto exact = wide::sumOfTerms<channels>(size, wide::Elements<T, channels>(), Image(src, step));
    std::array<double, channels> sums;
    std::copy(exact.begin(), exact.end(), sums.begin());
    return sums;
  }
}
template <int channels, class T>
std::array<double, channels> meansOf(const T* src, ptrdiff_t step, RoiSize size, AlgorithmHint hint = HintNone) {
  auto sums = sumsOf<channels>(src, step, size, hint);
  const double pixels = static_cast<double>(int64_t(size.width) * size.height), reciprocal = 1 / pixels;
  for (double& sum : sums) sum = channels == 1 ? sum / pixels : sum * reciprocal;
  return sums;
}

}  // namespace ozri
