// Convolution by the direct road: each result is the sum of the image's pixels around it times the kernel's, turned
// round. All element types, layouts and kernels go one way: neighbours times taps, for many results at a time.
//
// Sums of integers are exact. Floats are added in the order in which the image lies in memory. Where the kernel reaches
// beyond the image, terms are left out: zeros in their place would make NaN of infinite taps.
#pragma once

#include <algorithm>
#include <cstdlib>

#include "convert/storerow.h"
#include "core/image.h"
#include "core/simd.h"

namespace ozri {

template <class T> constexpr bool isFloat = std::is_same_v<T, float>;
template <class T> using SumOf = std::conditional_t<isFloat<T>, float, int32_t>;

// Neighbours by their distance in bytes, and the taps that they meet. Integers go in pairs, as the processor adds up
// two products at once.
template <class T, int channels> struct Term {
  using Tap = std::conditional_t<isFloat<T>, float, int16_t>;
  static constexpr int neighbours = isFloat<T> ? 1 : 2;
  static constexpr int patterns = channels == 3 ? 3 : 1;  // vectors of sums until the channels repeat

  ptrdiff_t at[neighbours];
  Tap taps[patterns][lanes<Tap>];

  // Without taps so far, but with a place in memory for each neighbour.
  explicit Term(ptrdiff_t distance) : taps{} { std::fill_n(at, neighbours, distance); }
  Term() = default;
  void set(int neighbour, ptrdiff_t distance, const Pixel<T, channels>& tap) {
    at[neighbour] = distance;
    for (int i = 0; i < 4 * patterns; ++i)
      taps[i / 4][i % 4 * neighbours + neighbour] = static_cast<Tap>(tap[i % channels]);
  }
};

// The kernel's taps, in as many pieces as it takes: each has room for so many terms, and sums of integers stay below 32
// bits in it.
template <class T, int channels> class Taps {
 public:
  Taps(Image<const Pixel<T, channels>> kernel, int width, ptrdiff_t imageStep)
      : kernel(kernel), width(width), imageStep(imageStep) {}

  // The first piece of some rows of the kernel. The taps come in the order of the pixels that they meet, the last one
  // first; distances count from the pixel on which the end of the last row lies.
  void begin(int first, int last) {
    if (isWhole && first == firstRow && last == lastRow) return;
    firstRow = first, lastRow = row = last, column = width - 1;
    next();
    isWhole = !more();
  }
  bool more() const { return row >= firstRow; }
  void next() {
    int neighbour = 0;
    int64_t sizes[channels] = {};
    for (count = 0; more(); step()) {
      const Pixel<T, channels>& tap = kernel.row(row)[column];
      if constexpr (!isFloat<T>) {
        bool fits = true;
        for (int c = 0; c < channels; ++c) fits &= (sizes[c] += std::abs(int(tap[c]))) < 0x10000;
        if (!fits && count > 0) return;
      }
      const ptrdiff_t distance = (lastRow - row) * imageStep - column * ptrdiff_t(sizeof tap);
      if (neighbour == 0) {
        if (count == most) return;
        terms[count++] = OneTerm(distance);
      }
      terms[count - 1].set(neighbour, distance, tap);
      neighbour = (neighbour + 1) % OneTerm::neighbours;
    }
  }

  using OneTerm = Term<T, channels>;
  static constexpr int most = 4096 / sizeof(OneTerm);
  OneTerm terms[most];
  int count = 0;
  bool isWhole = false;  // a single piece holds all taps of the rows

 private:
  void step() {
    if (--column < 0) column = width - 1, --row;
  }

  Image<const Pixel<T, channels>> kernel;
  int width;
  ptrdiff_t imageStep;
  int firstRow = 0, lastRow = 0, row = 0, column = 0;
};

// Sums side by side: whole pixels in every layout.
template <class Sum> struct SideBySide {
  static constexpr int results = 24;
  Vec<Sum> part[6];
};

// Eight elements of each of two neighbours, in turns.
inline Pair<int16_t> inTurns(const int16_t* a, const int16_t* b) {
  const __m128i x = load(a).raw, y = load(b).raw;
  return {Vec<int16_t>{_mm_unpacklo_epi16(x, y)}, Vec<int16_t>{_mm_unpackhi_epi16(x, y)}};
}
inline Pair<int16_t> inTurns(const uint8_t* a, const uint8_t* b) {
  auto eight = [](const uint8_t* p) { return _mm_loadl_epi64(reinterpret_cast<const __m128i*>(p)); };
  return widen(Vec<uint8_t>{_mm_unpacklo_epi8(eight(a), eight(b))});
}

template <class T, int channels>
inline void addProducts(SideBySide<SumOf<T>>& sums, const T* pixel, const Term<T, channels>& term) {
  auto neighbour = [&](int i) { return reinterpret_cast<const T*>(reinterpret_cast<const char*>(pixel) + term.at[i]); };
  auto taps = [&](int part) { return load(term.taps[part % term.patterns]); };
  if constexpr (isFloat<T>) {
    for (int i = 0; i < 6; ++i) sums.part[i] = sums.part[i] + load(neighbour(0) + 4 * i) * taps(i);
  } else {
    for (int i = 0; i < 6; i += 2) {
      const auto both = inTurns(neighbour(0) + 4 * i, neighbour(1) + 4 * i);
      auto products = [&](Vec<int16_t> pixels, int part) {
        return Vec<int32_t>{_mm_madd_epi16(pixels.raw, taps(part).raw)};
      };
      sums.part[i] = sums.part[i] + products(both.low, i);
      sums.part[i + 1] = sums.part[i + 1] + products(both.high, i + 1);
    }
  }
}

// n sums of a piece's products, at least as many as lie side by side.
template <class T, int channels>
[[gnu::noinline]] void sumUp(size_t n, const T* pixels, const Term<T, channels>* terms, int count, SumOf<T>* to) {
  using Sums = SideBySide<SumOf<T>>;
  alongRow<Sums::results>(
      n,
      [=](size_t x) {
        Sums sums;
        for (auto& part : sums.part) part = zero<SumOf<T>>();
        for (int i = 0; i < count; ++i) addProducts(sums, pixels + x, terms[i]);
        return sums;
      },
      [=](const Sums& sums, size_t x) {
        for (int i = 0; i < 6; ++i) store(sums.part[i], to + x + 4 * i);
      });
}

// Four sums as floats.
inline Vec<float> floatsAt(const float* p) { return load(p); }
inline Vec<float> floatsAt(const int32_t* p) { return toFloat(load(p)); }
inline Vec<float> floatsAt(const double* p) { return toFloat(Pair<double>{load(p), load(p + 2)}); }

// A store for floats whose sums are the results.
struct AsTheyAre {
  template <class Value> void operator()(size_t n, float* dst, Value value) const { writeRow(n, dst, value); }
};

template <class T, int channels> struct Convolution {
  using Pixels = Image<const Pixel<T, channels>>;
  Pixels image, kernel;
  RoiSize imageSize, kernelSize;

  // dst shows what lies from a place of the whole result on. store(n, dst, value) stores n elements from their sums:
  // value(i) are four of them.
  template <class Store> [[gnu::noinline]] void operator()(Point from, Image<T> dst, RoiSize size, Store store) const {
    // Between the edges, every tap meets a pixel.
    int left = std::clamp(kernelSize.width - 1 - from.x, 0, size.width);
    int right = std::clamp(imageSize.width - from.x, left, size.width);
    if ((right - left) * channels < SideBySide<float>::results) left = right = size.width;

    Taps<T, channels> taps(kernel, kernelSize.width, image.step);
    for (int y = 0; y < size.height; ++y) {
      const int firstRow = std::max(0, from.y + y - imageSize.height + 1);
      const int lastRow = std::min(kernelSize.height - 1, from.y + y);
      T* const row = dst.row(y);
      auto edge = [&](int x, int end) {
        for (; x < end; ++x) {
          float sums[4] = {};
          single(from.x + x, from.y + y, firstRow, lastRow, sums);
          store(channels, row + x * channels, [&](size_t) { return load(sums); });
        }
      };
      edge(0, left);
      const auto* pixels = reinterpret_cast<const T*>(image.row(from.y + y - lastRow) + from.x);
      for (int x = left * channels; x < right * channels;) {
        // The last stretch isn't shorter than what lies side by side.
        int n = right * channels - x;
        if (n > stretch) n = std::min(stretch, n - 24);
        sumStretch(taps, firstRow, lastRow, n, pixels + x, row + x, store);
        x += n;
      }
      edge(right, size.width);
    }
  }

 private:
  static constexpr int stretch = 480;

  template <class Store>
  static void sumStretch(Taps<T, channels>& taps, int firstRow, int lastRow, int n, const T* pixels, T* dst,
                         Store store) {
    taps.begin(firstRow, lastRow);
    if constexpr (std::is_same_v<Store, AsTheyAre>)
      if (taps.isWhole) return sumUp(n, pixels, taps.terms, taps.count, dst);
    SumOf<T> sums[stretch + 4];  // the last four may reach beyond a row
    sumUp(n, pixels, taps.terms, taps.count, sums);
    if (!taps.more()) return store(n, dst, [&](size_t i) { return floatsAt(sums + i); });

    using Total = std::conditional_t<isFloat<T>, float, double>;
    Total totals[stretch + 4];
    std::copy_n(sums, n, totals);
    while (taps.more()) {
      taps.next();
      sumUp(n, pixels, taps.terms, taps.count, sums);
      for (int i = 0; i < n; ++i) totals[i] += sums[i];
    }
    store(n, dst, [&](size_t i) { return floatsAt(totals + i); });
  }

  // One pixel of the result, wherever the kernel reaches.
  void single(int x, int y, int firstRow, int lastRow, float* to) const {
    const int first = std::max(0, x - imageSize.width + 1), last = std::min(kernelSize.width - 1, x);
    for (int c = 0; c < channels; ++c) {
      using Total = std::conditional_t<isFloat<T>, float, int64_t>;
      Total sum = 0;
      for (int j = lastRow; j >= firstRow; --j)
        for (int i = last; i >= first; --i) sum += Total(kernel.row(j)[i][c]) * image.row(y - j)[x - i][c];
      to[c] = static_cast<float>(sum);
    }
  }
};

}  // namespace ozri
