// Tiles of an image, convolved or correlated with a kernel by way of their spectra.
//
//   Tile<C1> tile(orderX, orderY);                                  2^orderX x 2^orderY pixels
//   if (Status s = tile.prepare(spec, init, work, kernel, pixels)) return s;
//   tile.fill(tile.kernel, kernel, kernelSize);
//   tile.transformKernel();
//   tile.fill(tile.pixels, image, imageSize, x, y);                 what begins at (x, y)
//   tile.convolve();                                                or correlate(): tile.pixels holds the result
//
// The tile goes round: what leaves it on one side comes in on the other.
#pragma once

#include <algorithm>

#include "convert/rows.h"
#include "ozri/fft.h"
#include "transform/fourier.h"
#include "transform/packed.h"

namespace ozri {

template <class Layout> class Tile {
 public:
  Tile(int orderX, int orderY)
      : size{1 << orderX, 1 << orderY},
        kernel(nullptr, ptrdiff_t(sizeof(float) * Layout::channels) << orderX),
        pixels(kernel),
        orderX(orderX),
        orderY(orderY) {}

  // The first three are as large as ozriFFTGetSize_R_32f says for FftNormInvByN, the others hold a tile each.
  Status prepare(char* spec, char* init, char* work, float* kernel, float* pixels) {
    this->spec = spec, this->work = work, this->kernel.first = kernel, this->pixels.first = pixels;
    return ozriFFTInit_R_32f(orderX, orderY, FftNormInvByN, HintNone, spec, init);
  }

  // A part of an image that begins at (left, top), with zeros around the image.
  template <class T>
  void fill(Image<float> to, Image<const T> src, RoiSize srcSize, int64_t left = 0, int64_t top = 0) const {
    constexpr int channels = Layout::channels;
    const int64_t begin = std::max<int64_t>(left, 0), end = std::min<int64_t>(left + size.width, srcSize.width);
    for (int y = 0; y < size.height; ++y) {
      float* const row = to.row(y);
      const bool isInside = top + y >= 0 && top + y < srcSize.height && begin < end;
      const int64_t first = isInside ? (begin - left) * channels : 0, last = isInside ? (end - left) * channels : 0;
      std::fill_n(row, first, 0.0f);
      if (isInside) convertVector(src.row(top + y) + begin * channels, row + first, size_t(last - first));
      std::fill(row + last, row + size.width * channels, 0.0f);
    }
  }

  void transformKernel() const { transform<false>(kernel); }
  void convolve() const { filter<false>(); }
  void correlate() const { filter<true>(); }

  const RoiSize size;
  Image<float> kernel, pixels;

 private:
  static Image<const float> readOnly(Image<float> image) { return {image.first, image.step}; }
  template <bool inverse> void transform(Image<float> data) const {
    transformReal<Layout, inverse>(*atBoundary64<FourierRecord>(spec), readOnly(data), data, work);
  }
  template <bool conjugate> void filter() const {
    transform<false>(pixels);
    multiplySpectra<Layout, conjugate>(readOnly(pixels), readOnly(kernel), pixels, size);
    transform<true>(pixels);
  }

  int orderX, orderY;
  char *spec = nullptr, *work = nullptr;
};

}  // namespace ozri
