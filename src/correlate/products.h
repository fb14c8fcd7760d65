// Neighbours times taps, added up for many results at a time: the core of convolution by the direct road.
#pragma once

#include <algorithm>
#include <span>

#include "core/registers.h"
#include "core/simd.h"

namespace ozri::wide {

// What is multiplied has 32 bits: a float, or two words, since the processor adds up two products at once.
inline Vec<float> products(Vec<float> pixels, Vec<float> taps) { return pixels * taps; }
inline Vec<int32_t> products(Vec<int32_t> pixels, Vec<int32_t> taps) {
  return sumsOfProducts(bits<int16_t>(pixels), bits<int16_t>(taps));
}

// How many vectors it takes until the channels of pixels repeat.
constexpr int patternsOf(int channels) { return channels == 3 ? 3 : 1; }

// A neighbour by its distance in bytes, and the taps that it meets in the pixels side by side.
template <class T, int patterns> struct Term {
  ptrdiff_t at;
  T taps[patterns][lanes<T>];

  void set(ptrdiff_t distance, const T* tapOfChannel, int channels) {
    at = distance;
    for (size_t i = 0, c = 0; i < patterns * lanes<T>; ++i, c = c + 1 < size_t(channels) ? c + 1 : 0)
      taps[i / lanes<T>][i % lanes<T>] = tapOfChannel[c];
  }
};

template <int vectors, class T, int patterns>
inline void sumsAt(const T* pixels, std::span<const Term<T, patterns>> terms, T* to) {
  Vec<T> sums[vectors];
  for (auto& sum : sums) sum = zero<T>();
  for (const auto& term : terms) {
    const T* const neighbour = reinterpret_cast<const T*>(reinterpret_cast<const char*>(pixels) + term.at);
    Vec<T> taps[patterns];
    for (int i = 0; i < patterns; ++i) {
      Vec<T> tap = load(term.taps[i]);
      if constexpr (patterns > 1 && sizeof(void*) > 4) inRegister(tap);
      taps[i] = tap;
    }
    for (int i = 0; i < vectors; ++i) sums[i] = sums[i] + products(load(neighbour + i * lanes<T>), taps[i % patterns]);
  }
  for (int i = 0; i < vectors; ++i) store(sums[i], to + i * lanes<T>);
}

// How many sums there are at least.
template <class T, int patterns> constexpr size_t leastSums = size_t(patterns) * lanes<T>;

// n sums, each of its terms in turn. The last ones of a row may be worked out twice.
template <class T, int patterns>
[[gnu::noinline]] void sumUp(size_t n, const T* pixels, std::span<const Term<T, patterns>> terms, T* to) {
  constexpr size_t least = leastSums<T, patterns>;
  // As registers allow: there are eight in 32-bit code.
  constexpr bool few = sizeof(void*) == 4;
  constexpr int most = patterns == 3 ? (few ? 2 : 4) : (few ? 6 : 8);
  for (size_t x = 0; x < n;) {
    const size_t rest = n - x;
    const auto next = [&]<int times>(std::integral_constant<int, times>) {
      x = std::min(x, n - times * least);
      sumsAt<times * patterns>(pixels + x, terms, to + x);
      x += times * least;
    };
    if (n >= most * least && rest > 2 * least)
      next(std::integral_constant<int, most>());
    else if (n >= 2 * least && rest > least)
      next(std::integral_constant<int, 2>());
    else
      next(std::integral_constant<int, 1>());
  }
}

// Sums as floats, a vector of them.
inline Vec<float> floatsAt(const float* p) { return load(p); }
inline Vec<float> floatsAt(const int32_t* p) { return toFloat(load(p)); }
inline Vec<float> floatsAt(const double* p) { return toFloat(Pair<double>{load(p), load(p + lanes<double>)}); }

}  // namespace ozri::wide
