// Tiles of an image, convolved or correlated with a kernel by way of their spectra.
//
//   SpectralTile tile(orderX, orderY, channels);               2^orderX x 2^orderY pixels
//   tile.prepare(work, workBytes, kernel, pixels);
//   tile.fill(kernel, kernelSize);
//   tile.takeKernel(tile.Convolve);                            or Correlate
//   tile.fill(image, imageSize, x, y);                         what begins at (x, y)
//   tile.filter();                                             tile.pixels holds the result
//
// The tile goes round: what leaves it on one side comes in on the other, with its sign changed on the left and right.
#pragma once

#include <algorithm>

#include "convert/rows.h"
#include "core/image.h"

namespace ozri {

class SpectralTile {
 public:
  enum Filter { Convolve, Correlate };

  SpectralTile(int orderX, int orderY, int channels)
      : size{1 << orderX, 1 << orderY},
        pixels(nullptr, ptrdiff_t(sizeof(float) * channels) << orderX),
        channels(channels) {}

  // work is as large as the three sizes of ozriFFTGetSize_R_32f together, on a 64-byte boundary as the kernel is. The
  // other two hold a tile each.
  void prepare(char* work, int64_t workBytes, float* kernel, float* pixels);

  // A part of an image that begins at (left, top), with zeros around the image.
  template <class T> void fill(Image<const T> src, RoiSize srcSize, int64_t left = 0, int64_t top = 0) const {
    const int64_t begin = std::max<int64_t>(left, 0), end = std::min<int64_t>(left + size.width, srcSize.width);
    for (int y = 0; y < size.height; ++y) {
      float* const row = pixels.row(y);
      const bool isInside = top + y >= 0 && top + y < srcSize.height && begin < end;
      const int64_t first = isInside ? (begin - left) * channels : 0, last = isInside ? (end - left) * channels : 0;
      std::fill_n(row, first, 0.0f);
      if (isInside) convertVector(src.row(top + y) + begin * channels, row + first, size_t(last - first));
      std::fill(row + last, row + size.width * channels, 0.0f);
    }
  }

  // What the tile holds becomes the kernel.
  void takeKernel(Filter filter) const;
  void filter() const;

  // Behind the tables there is room for two doubles for each column, free between the calls: null for very wide tiles,
  // which have to be prepared again if the whole of `work` was used.
  char* freeRoom() const { return roomBytes >= int64_t(16) * size.width ? room : nullptr; }

  const RoiSize size;
  Image<float> pixels;

 private:
  struct Plans;
  int half() const { return size.width / 2; }
  template <bool inverse> void transformColumns() const;
  template <class Work> void eachRows(Work work) const;
  template <bool isSingle, class Work> void eachRows(Work work) const;

  const int channels;
  float* kernel = nullptr;
  Plans* plans = nullptr;
  char* room = nullptr;
  int64_t roomBytes = 0;
};

}  // namespace ozri
