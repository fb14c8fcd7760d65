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
#include "core/area.h"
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
    const auto inside = [](int64_t at, int32_t length) { return std::clamp<int64_t>(at, 0, length); };
    const int begin = int(inside(-left, size.width)), end = int(inside(srcSize.width - left, size.width));
    const int first = int(inside(-top, size.height)), last = int(inside(srcSize.height - top, size.height));
    if (end - begin < size.width || last - first < size.height)
      std::fill_n(pixels.first, area(size.width, size.height) * channels, 0.0f);
    if (begin < end && first < last)
      wide::convertImage<C1>(src.row(top + first) + (left + begin) * channels, src.step,
                             pixels.row(first) + begin * channels, pixels.step,
                             {(end - begin) * channels, last - first}, wide::Clamped<T, float>());
  }

  // What the tile holds becomes the kernel.
  void takeKernel(Filter filter) const;
  void filter() const;

  // Behind the tables there is room for two doubles for each column, free between the calls: null for very wide tiles.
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
