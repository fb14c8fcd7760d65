// Neighbours times taps, added up for many results at a time: the core of convolution by the direct road.
#pragma once

#include <algorithm>

#include "core/image.h"
#include "core/simd.h"
#include "filter/linear.h"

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
inline void sumsAt(const T* pixels, const Term<T, patterns>* terms, int count, T* to) {
  Vec<T> sums[vectors];
  for (auto& sum : sums) sum = zero<T>();
  for (const auto* end = terms + count; terms < end; ++terms) {
    const T* const neighbour = reinterpret_cast<const T*>(reinterpret_cast<const char*>(pixels) + terms->at);
    for (int i = 0; i < vectors; ++i)
      sums[i] = sums[i] + products(load(neighbour + i * lanes<T>), load(terms->taps[i % patterns]));
  }
  for (int i = 0; i < vectors; ++i) store(sums[i], to + i * lanes<T>);
}

// How many sums there are at least.
template <class T, int patterns> constexpr size_t leastSums = patterns* lanes<T>;

// n sums, each of its terms in turn. The last ones of a row may be worked out twice.
template <class T, int patterns>
[[gnu::noinline]] void sumUp(size_t n, const T* pixels, const Term<T, patterns>* terms, int count, T* to) {
  constexpr size_t least = leastSums<T, patterns>;
  constexpr int most = patterns == 3 ? 2 : 8;
  for (size_t x = 0; x < n;) {
    const size_t rest = n - x;
    const auto next = [&]<int times>(std::integral_constant<int, times>) {
      x = std::min(x, n - times * least);
      sumsAt<times * patterns>(pixels + x, terms, count, to + x);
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

// The same for two rows of results, under a whole kernel: both use a pixel once it is loaded. The first result comes
// from the rectangle that begins at pixels.first, and taps are in the order of the pixels that they meet.
constexpr size_t leastSumsOfTwoRows = 5 * lanes<float>;
struct InTurn {
  template <int columns, class Sums, class Product> static Sums add(Sums sums, Product product) {
    return sums + product(0) + product(1) + product(2);
  }
};
template <int channels>
[[gnu::noinline]] void sumUpTwoRows(size_t n, Image<const float> pixels, const Vec<float>* taps, RoiSize kernel,
                                    float* first, float* second) {
  if (kernel.width == 3 && kernel.height == 3) {
    const float* const rows[] = {pixels.row(0), pixels.row(1), pixels.row(2), pixels.row(3)};
    return sumUpThreeByThree<InTurn, channels>(n, rows, taps, 0.f, first, second);
  }
  constexpr size_t some = leastSumsOfTwoRows, vectors = some / lanes<float>;
  inSteps<some>(n, [=](size_t x) {
    Vec<float> upper[vectors], lower[vectors];
    for (size_t i = 0; i < vectors; ++i) upper[i] = lower[i] = zero<float>();
    const auto addRow = [=](Vec<float>* sums, int row, const Vec<float>* taps) {
      const float* from = pixels.row(row) + x;
      for (const auto* const end = taps + kernel.width; taps != end; ++taps, from += channels)
        for (size_t i = 0; i < vectors; ++i) sums[i] = sums[i] + load(from + i * lanes<float>) * *taps;
    };
    addRow(upper, 0, taps);
    const Vec<float>* tap = taps + kernel.width;
    for (int row = 1; row < kernel.height; ++row) {
      const float* from = pixels.row(row) + x;
      for (const auto* const end = tap + kernel.width; tap != end; ++tap, from += channels) {
        const Vec<float> ofUpper = tap[0], ofLower = tap[-kernel.width];
        for (size_t i = 0; i < vectors; ++i) {
          Vec<float> pixel = load(from + i * lanes<float>);
          __asm__("" : "+x"(pixel.raw));  // or the compiler loads it twice
          upper[i] = upper[i] + pixel * ofUpper, lower[i] = lower[i] + pixel * ofLower;
        }
      }
    }
    addRow(lower, kernel.height, tap - kernel.width);
    for (size_t i = 0; i < vectors; ++i) {
      store(upper[i], first + x + i * lanes<float>);
      store(lower[i], second + x + i * lanes<float>);
    }
  });
}

// Sums as floats, a vector of them.
inline Vec<float> floatsAt(const float* p) { return load(p); }
inline Vec<float> floatsAt(const int32_t* p) { return toFloat(load(p)); }
inline Vec<float> floatsAt(const double* p) { return toFloat(Pair<double>{load(p), load(p + lanes<double>)}); }

}  // namespace ozri::wide
