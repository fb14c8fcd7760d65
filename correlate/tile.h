// Tiles of an image, convolved or correlated with a kernel by way of their spectra.
//
//   TileSizes sizes;
//   if (Status s = sizes.ask(orderX, orderY, channels)) return s;      tiles of 2^orderX x 2^orderY pixels
//   Tile<C1> tile(orderX, orderY);
//   if (Status s = tile.prepare(sizes, buffer)) return s;              sizes.all() bytes from a 64-byte boundary on
//   tile.setKernel(kernel, kernelSize);
//   const Image<const float> result = tile.convolved(part of the image, its size);
//
// The tile goes round: what leaves it on one side comes in on the other. Zeros lie behind a part that is smaller.
#pragma once

#include <algorithm>

#include "convert/rows.h"
#include "core/checks.h"
#include "ozri/fft.h"
#include "transform/fourier.h"
#include "transform/packed.h"

namespace ozri {

struct TileSizes {
  int64_t spec, init, work, tile;  // in the order in which they lie in the buffer, the tile twice

  Status ask(int orderX, int orderY, int channels) {
    int32_t specSize, initSize, workSize;
    if (Status s = ozriFFTGetSize_R_32f(orderX, orderY, FftNormInvByN, HintNone, &specSize, &initSize, &workSize))
      return s;
    spec = roundedTo64(specSize), init = roundedTo64(initSize), work = roundedTo64(workSize);
    tile = int64_t(4 * channels) << (orderX + orderY);
    return StatusOk;
  }
  int64_t all() const { return spec + init + work + roundedTo64(2 * tile); }
};

template <class Layout> class Tile {
 public:
  Tile(int orderX, int orderY) : orderX(orderX), orderY(orderY), size{1 << orderX, 1 << orderY} {}

  Status prepare(const TileSizes& sizes, char* buffer) {
    spec = buffer, work = spec + sizes.spec + sizes.init;
    spectrum = reinterpret_cast<float*>(work + sizes.work), tile = spectrum + sizes.tile / sizeof(float);
    return ozriFFTInit_R_32f(orderX, orderY, FftNormInvByN, HintNone, spec, spec + sizes.spec);
  }

  template <class T> void setKernel(Image<const T> kernel, RoiSize kernelSize) const {
    fill(kernel, kernelSize, spectrum);
    transform<false>(spectrum);
  }
  template <class T> Image<const float> convolved(Image<const T> src, RoiSize srcSize) const {
    return filtered<false>(src, srcSize);
  }
  template <class T> Image<const float> correlated(Image<const T> src, RoiSize srcSize) const {
    return filtered<true>(src, srcSize);
  }

 private:
  template <bool conjugate, class T> Image<const float> filtered(Image<const T> src, RoiSize srcSize) const {
    fill(src, srcSize, tile);
    transform<false>(tile);
    multiplySpectra<Layout, conjugate>({tile, step()}, {spectrum, step()}, {tile, step()}, size);
    transform<true>(tile);
    return {tile, step()};
  }

  ptrdiff_t step() const { return ptrdiff_t(sizeof(float)) * Layout::channels * size.width; }

  template <class T> void fill(Image<const T> src, RoiSize srcSize, float* to) const {
    const size_t length = size_t(size.width) * Layout::channels, known = size_t(srcSize.width) * Layout::channels;
    for (int y = 0; y < srcSize.height; ++y, to += length) {
      convertVector(src.row(y), to, known);
      std::fill(to + known, to + length, 0.0f);
    }
    std::fill_n(to, (size.height - srcSize.height) * length, 0.0f);
  }
  template <bool inverse> void transform(float* data) const {
    transformReal<Layout, inverse>(*atBoundary64<FourierRecord>(spec), {data, step()}, {data, step()}, work);
  }

  int orderX, orderY;
  RoiSize size;
  char *spec, *work;
  float *spectrum, *tile;
};

}  // namespace ozri
