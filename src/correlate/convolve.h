// Convolution by the direct road: each result is the sum of the image's pixels around it times the kernel's, turned
// round. All layouts and kernels go one way.
//
//   const Convolution<float, 1> convolution{image, kernel, imageSize, kernelSize};
//   convolution(from, dst, size, store);
//
// dst shows what lies from a place of the whole result on. store(n, dst, sums) makes n elements of their sums, behind
// which there is room to read another vector.
//
// Sums of integers are exact: correlate/convolveintegers.h. Floats are added in the order in which the image lies in
// memory. Where the kernel reaches beyond the image, terms are left out: zeros in their place would make NaN of
// infinite taps.
#pragma once

#include <cstring>

#include "core/image.h"
#include "correlate/products.h"
#include "filter/linear.h"

namespace ozri::wide {

template <class T, int channels> struct Convolution;

// A store for floats whose sums are the results.
struct AsTheyAre {
  void operator()(size_t n, float* dst, const float* sums) const {
    std::memcpy(static_cast<void*>(dst), sums, n * sizeof(float));
  }
};

// The taps of some rows of the kernel, in as many pieces as it takes. They come in the order of the pixels that they
// meet, the last one first; distances count from the pixel on which the end of the last row lies.
template <int channels> class TapsInPieces {
 public:
  TapsInPieces(Image<const Pixel<float, channels>> kernel, int width, ptrdiff_t imageStep)
      : kernel(kernel), width(width), imageStep(imageStep) {}

  void begin(int first, int last) {
    if (isWhole && first == firstRow && last == lastRow) return;
    firstRow = first, lastRow = row = last, column = width - 1;
    next();
    isWhole = !more();
  }
  bool more() const { return row >= firstRow; }
  void next() {
    for (count = 0; more() && count < most; ++count) {
      float tap[channels];
      for (int c = 0; c < channels; ++c) tap[c] = kernel.row(row)[column][c];
      terms[count].set((lastRow - row) * imageStep - column * ptrdiff_t(sizeof tap), tap, channels);
      if (--column < 0) column = width - 1, --row;
    }
  }

  // Fixed: each piece is added up by itself, so results depend on its length.
  static constexpr int most = channels == 3 ? 73 : 170;
  Term<float, patternsOf(channels)> terms[most];
  int count = 0;
  bool isWhole = false;  // a single piece holds all taps of the rows

 private:
  Image<const Pixel<float, channels>> kernel;
  int width;
  ptrdiff_t imageStep;
  int firstRow = 0, lastRow = 0, row = 0, column = 0;
};

template <int channels> struct Convolution<float, channels> {
  Image<const Pixel<float, channels>> image, kernel;
  RoiSize imageSize, kernelSize;

  template <class Store>
  [[gnu::noinline]] void operator()(Point from, Image<float> dst, RoiSize size, Store store) const {
    // Between the edges, every tap meets a pixel.
    int left = std::clamp(kernelSize.width - 1 - from.x, 0, size.width);
    int right = std::clamp(imageSize.width - from.x, left, size.width);
    if ((right - left) * channels < 24) left = right = size.width;  // Fixed: single() adds in one go

    TapsInPieces<channels> taps(kernel, kernelSize.width, image.step);
    Vec<float> wholeKernel[taps.most];
    bool inTwos = false;
    if constexpr (channels != 3) {
      inTwos = kernelSize.height > 1 && int64_t(kernelSize.width) * kernelSize.height <= taps.most &&
               size_t(right - left) * channels >= leastSumsOfTwoRows<float>;
      if (inTwos) taps.begin(0, kernelSize.height - 1);
      for (int i = 0; inTwos && i < taps.count; ++i) wholeKernel[i] = load(taps.terms[i].taps[0]);
    }
    bool isMade = false;  // between the edges, with the row above
    for (int y = 0; y < size.height; ++y) {
      const int firstRow = std::max(0, from.y + y - imageSize.height + 1);
      const int lastRow = std::min(kernelSize.height - 1, from.y + y);
      float* const row = dst.row(y);
      auto edge = [&](int x, int end) {
        for (; x < end; ++x) {
          float sums[channels + lanes<float>] = {};
          single(from.x + x, from.y + y, firstRow, lastRow, sums);
          store(channels, row + x * channels, sums);
        }
      };
      edge(0, left);
      const auto* pixels = reinterpret_cast<const float*>(image.row(from.y + y - lastRow) + from.x);
      const int end = right * channels;
      int x = isMade ? end : left * channels;
      isMade = false;
      if constexpr (channels != 3) {
        const bool isWhole = firstRow == 0 && lastRow == kernelSize.height - 1;
        if (inTwos && x < end && isWhole && y + 1 < size.height && from.y + y + 1 < imageSize.height) {
          const Image corner(pixels + x - (kernelSize.width - 1) * channels, image.step);
          sumTwoRows(size_t(end - x), corner, wholeKernel, kernelSize, row + x, dst.row(y + 1) + x, store);
          isMade = true, x = end;
        }
      }
      while (x < end) {
        // The last stretch isn't too short for sumUp().
        int n = end - x;
        if (n > stretch) n = std::min(stretch, n - least);
        sumStretch(taps, firstRow, lastRow, n, pixels + x, row + x, store);
        x += n;
      }
      edge(right, size.width);
    }
  }

 private:
  static constexpr int stretch = channels == 3 ? 480 : 512, least = leastSums<float, patternsOf(channels)>;

  // As sumUpTwoRows(), with a store.
  template <class Store>
  static void sumTwoRows(size_t n, Image<const float> pixels, const Vec<float>* taps, RoiSize kernel, float* first,
                         float* second, Store store) {
    if constexpr (std::is_same_v<Store, AsTheyAre>)
      return sumUpTwoRows<channels>(
          n, [=](int) { return pixels; }, 1, taps, kernel, first, second);
    float sums[2][stretch + leastSumsOfTwoRows<float>];
    for (size_t x = 0, some; x < n; x += some) {
      some = n - x < std::size(sums[0]) ? n - x : stretch;
      const Image from(pixels.first + x, pixels.step);
      sumUpTwoRows<channels>(
          some, [=](int) { return from; }, 1, taps, kernel, sums[0], sums[1]);
      store(some, first + x, sums[0]), store(some, second + x, sums[1]);
    }
  }

  template <class Store>
  static void sumStretch(TapsInPieces<channels>& taps, int firstRow, int lastRow, int n, const float* pixels,
                         float* dst, Store store) {
    taps.begin(firstRow, lastRow);
    if constexpr (std::is_same_v<Store, AsTheyAre>)
      if (taps.isWhole) return sumUp(n, pixels, taps.terms, taps.count, dst);
    float sums[stretch + lanes<float>];  // the last vector may reach beyond a row
    sumUp(n, pixels, taps.terms, taps.count, sums);
    while (taps.more()) {
      taps.next();
      float more[stretch];
      sumUp(n, pixels, taps.terms, taps.count, more);
      for (int i = 0; i < n; ++i) sums[i] += more[i];
    }
    store(n, dst, sums);
  }

  // One pixel of the result, wherever the kernel reaches.
  void single(int x, int y, int firstRow, int lastRow, float* to) const {
    const int first = std::max(0, x - imageSize.width + 1), last = std::min(kernelSize.width - 1, x);
    for (int c = 0; c < channels; ++c)
      for (int j = lastRow; j >= firstRow; --j)
        for (int i = last; i >= first; --i) to[c] += kernel.row(j)[i][c] * image.row(y - j)[x - i][c];
  }
};

}  // namespace ozri::wide
