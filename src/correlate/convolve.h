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
// memory. Where the kernel reaches beyond the image, terms are 0, or left out where zeros would make NaN of infinite
// taps.
#pragma once

#include <cmath>
#include <cstring>
#include <span>
#include <utility>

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

// The taps of a kernel in pieces, in the order of the pixels that they meet: the last one first. Distances count from
// the pixel on which the end of the last row lies.
template <int channels> class TapsInPieces {
 public:
  using OneTerm = Term<float, patternsOf(channels)>;
  // Fixed: each piece is added up by itself, so results depend on its length.
  static constexpr int most = channels == 3 ? 73 : 170;
  static constexpr int room = channels == 3 ? 4 * most : 2 * most;  // what the automatic choice takes this road for

  TapsInPieces(Image<const Pixel<float, channels>> kernel, RoiSize size, ptrdiff_t imageStep)
      : kernel(kernel), size(size), imageStep(imageStep), holdsAll(int64_t(size.width) * size.height <= room) {
    takeFrom(0);
  }
  bool isSingle() const { return int64_t(size.width) * size.height <= most; }
  // From the first piece on. There is nothing behind the last.
  void restart() {
    if (!holdsAll) takeFrom(0);
    used = 0;
  }
  std::span<const OneTerm> next() {
    if (used == count && !holdsAll) takeFrom(first + count);
    const int some = std::min(most, count - used);
    return {terms + std::exchange(used, used + some), size_t(some)};
  }

 private:
  void takeFrom(int64_t tap) {
    first = tap, count = used = 0;
    int row = int(tap / size.width), column = int(tap % size.width);
    for (; row < size.height && count < room; ++count) {
      const auto& pixel = kernel.row(size.height - 1 - row)[size.width - 1 - column];
      float taps[channels];
      for (int c = 0; c < channels; ++c) taps[c] = pixel[c];
      terms[count].set(row * imageStep + (column - size.width + 1) * ptrdiff_t(sizeof taps), taps, channels);
      if (++column == size.width) column = 0, ++row;
    }
  }

  OneTerm terms[room];
  const Image<const Pixel<float, channels>> kernel;
  const RoiSize size;
  const ptrdiff_t imageStep;
  const bool holdsAll;
  int64_t first = 0;  // of those in `terms`
  int count = 0, used = 0;
};

template <int channels> struct Convolution<float, channels> {
  Image<const Pixel<float, channels>> image, kernel;
  RoiSize imageSize, kernelSize;

  template <class Store> void operator()(Point from, Image<float> dst, RoiSize size, Store store) const {
    // Between the edges the whole kernel meets pixels.
    const auto innerOf = [](int from, int size, int image, int kernel) {
      const int begin = std::clamp(kernel - 1 - from, 0, size);
      return Range{begin, std::clamp(image - from, begin, size)};
    };
    const Range inner = innerOf(from.x, size.width, imageSize.width, kernelSize.width);
    Range rows = innerOf(from.y, size.height, imageSize.height, kernelSize.height);
    const int64_t withZeros =
        (int64_t(size.width) + kernelSize.width - 1) * (int64_t(size.height) + kernelSize.height - 1);
    const int length = int(inner.length());
    // Narrow middles are edge altogether, and so are images that fit into one block with the zeros around them.
    if (length < narrowest || (length < size.width && withZeros * channels <= room))
      rows.begin = rows.end = size.height;
    const auto part = [&](Range columns, Range rows, auto convolve) {
      if (columns.empty() || rows.empty()) return;
      (this->*convolve)({from.x + columns.begin, from.y + rows.begin},
                        {dst.row(rows.begin) + columns.begin * channels, dst.step},
                        {int(columns.length()), int(rows.length())}, store);
    };
    const auto edge = &Convolution::alongEdge<Store>;
    part({0, size.width}, {0, rows.begin}, edge);
    part({0, inner.begin}, rows, edge);
    part(inner, rows, &Convolution::betweenEdges<Store>);
    part({inner.end, size.width}, rows, edge);
    part({0, size.width}, {rows.end, size.height}, edge);
  }

 private:
  static constexpr int stretch = 480, least = leastSums<float, patternsOf(channels)>;
  static constexpr int narrowest = 24 / channels;  // whole vectors
  static constexpr int room = 8192;                // for a block at the edge

  template <class Store>
  [[gnu::noinline]] void betweenEdges(Point from, Image<float> dst, RoiSize size, Store store) const {
    const int end = size.width * channels;
    const Image corner(reinterpret_cast<const float*>(image.row(from.y - kernelSize.height + 1) + from.x), image.step);
    TapsInPieces<channels> taps(kernel, kernelSize, image.step);
    int y = 0;
    if constexpr (channels != 3)
      if (kernelSize.height > 1 && taps.isSingle() && size_t(end) >= leastSumsOfTwoRows<float>) {
        Vec<float> wholeKernel[taps.most];
        std::ranges::transform(taps.next(), wholeKernel, [](const auto& term) { return load(term.taps[0]); });
        for (; y + 2 <= size.height; y += 2)
          sumTwoRows(size_t(end), {corner.row(y) - (kernelSize.width - 1) * channels, corner.step}, wholeKernel,
                     kernelSize, dst.row(y), dst.row(y + 1), store);
      }
    for (; y < size.height; ++y)
      for (int x = 0, n; x < end; x += n) {
        n = end - x > stretch ? std::min(stretch, end - x - least) : end - x;
        sumStretch(taps, n, corner.row(y) + x, dst.row(y) + x, store);
      }
  }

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
  static void sumStretch(TapsInPieces<channels>& taps, int n, const float* pixels, float* dst, Store store) {
    taps.restart();
    if constexpr (std::is_same_v<Store, AsTheyAre>)
      if (taps.isSingle()) return sumUp(n, pixels, taps.next(), dst);
    float sums[stretch + lanes<float>];  // the last vector may reach beyond a row
    sumUp(n, pixels, taps.next(), sums);
    for (auto piece = taps.next(); !piece.empty(); piece = taps.next()) {
      float more[stretch];
      sumUp(n, pixels, piece, more);
      for (int i = 0; i < n; ++i) sums[i] += more[i];
    }
    store(n, dst, sums);
  }

  // Where the kernel reaches beyond the image, in blocks copied with zeros around them.
  template <class Store>
  [[gnu::noinline]] void alongEdge(Point from, Image<float> dst, RoiSize size, Store store) const {
    const int64_t moreColumns = kernelSize.width - 1, moreRows = kernelSize.height - 1;
    const int64_t mostColumns = std::clamp<int64_t>(room / 2 / channels / kernelSize.height - moreColumns, narrowest,
                                                    std::max(size.width, narrowest));
    const int64_t mostRows = room / (channels * (mostColumns + moreColumns)) - moreRows;
    // Copies don't pay for a column or two under a small kernel, nor for what is nearly all zeros. Nor do they under a
    // large kernel about as wide as the image, whose taps would take longer to prepare for each short row than to use.
    const int64_t taps = int64_t(kernelSize.width) * kernelSize.height;
    const int64_t met =
        int64_t(std::min(kernelSize.width, imageSize.width)) * std::min(kernelSize.height, imageSize.height);
    const bool isSmall = (taps + 3) * size.width <= 24, isSparse = taps > 16 * met;
    const bool isAsWide = imageSize.width - moreColumns < std::min(size.width, narrowest);
    const bool isShort = mostColumns * met < (channels == 4 ? 8 : 32) * taps;
    if (isSmall || isSparse || (taps > TapsInPieces<channels>::room && isAsWide && isShort) || mostRows < 1 ||
        !hasFiniteTaps())
      return oneByOne(from, dst, size, store);
    Pixel<float, channels> copy[room / channels];
    float sums[room + lanes<float>];
    for (int y = 0; y < size.height; y += int(mostRows))
      for (int x = 0; x < size.width; x += int(mostColumns)) {
        const RoiSize block = {int(mostColumns), std::min(int(mostRows), size.height - y)};
        const RoiSize shown = {int(block.width + moreColumns), int(block.height + moreRows)};
        const int left = from.x + x - int(moreColumns), top = from.y + y - int(moreRows);
        const int begin = std::clamp(-left, 0, shown.width),
                  end = std::clamp(imageSize.width - left, begin, shown.width);
        std::memset(static_cast<void*>(copy), 0, sizeof copy[0] * shown.width * shown.height);
        for (int row = std::max(0, -top); row < std::min(shown.height, imageSize.height - top); ++row)
          std::copy_n(image.row(top + row) + left + begin, end - begin, copy + row * shown.width + begin);
        const Image inner(sums, ptrdiff_t(sizeof(float)) * channels * block.width);
        Convolution{{copy, ptrdiff_t(sizeof copy[0]) * shown.width}, kernel, shown, kernelSize}.betweenEdges(
            {int(moreColumns), int(moreRows)}, inner, block, AsTheyAre());
        for (int row = 0; row < block.height; ++row)
          store(size_t(std::min(block.width, size.width - x)) * channels, dst.row(y + row) + x * channels,
                inner.row(row));
      }
  }
  bool hasFiniteTaps() const {
    for (int j = 0; j < kernelSize.height; ++j)
      for (int i = 0; i < kernelSize.width; ++i)
        for (int c = 0; c < channels; ++c)
          if (!std::isfinite(kernel.row(j)[i][c])) return false;
    return true;
  }

  // The same without the terms that lie outside: zeros would make NaN of infinite taps.
  template <class Store>
  [[gnu::noinline]] void oneByOne(Point from, Image<float> dst, RoiSize size, Store store) const {
    const bool isLarge = int64_t(kernelSize.width) * kernelSize.height > TapsInPieces<channels>::most;
    float sums[channels + lanes<float>] = {};
    for (int y = from.y; y < from.y + size.height; ++y) {
      const int firstRow = std::max(0, y - imageSize.height + 1), lastRow = std::min(kernelSize.height - 1, y);
      float* to = dst.row(y - from.y);
      for (int x = from.x; x < from.x + size.width; ++x, to += channels) {
        const int first = std::max(0, x - imageSize.width + 1), last = std::min(kernelSize.width - 1, x);
        for (int c = 0; c < channels; ++c) {
          float total = 0, sum = 0;
          for (int j = lastRow; j >= firstRow; --j) {
            const auto *taps = kernel.row(j), *pixels = image.row(y - j) + x;
            for (int i = last; i >= first; --i) {
              sum += taps[i][c] * pixels[-i][c];
              __asm__("" : "+x"(sum));  // vectors of products would take longer to begin than most kernels have taps
            }
            if (isLarge) total += sum, sum = 0;  // many terms in one go lose digits
          }
          sums[c] = total + sum;
        }
        store(channels, to, sums);
      }
    }
  }
};

}  // namespace ozri::wide
