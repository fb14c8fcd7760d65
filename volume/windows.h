// Three-dimensional windows: rows of results, sixteen at a time, and the lines under their windows.
//
//   struct Filter {
//     Sixteen<float> operator()(const auto& window, auto elements) const {
//       Sixteen<float> sums = ...;
//       window.eachLine([&](const float* line, size_t tap) { ... elements(line + i) times tap number tap + i ... });
//       return sums;
//     }
//   };
#pragma once

#include "convert/rows.h"
#include "core/image.h"
#include "ozri/types.h"

namespace ozri {

// Where the windows of sixteen results begin: with the element under the first tap of the first one.
template <class Volume> struct Window {
  const Volume& volume;  // volume[z] is an image
  VolumeSize size;
  ptrdiff_t x, y, z;

  // Calls each(elements from the window's first column on, number of the tap over them) for every line of the kernel.
  template <class Each> void eachLine(Each each) const {
    size_t tap = 0;
    for (int k = 0; k < size.depth; ++k) {
      const auto plane = volume[z + k];
      for (int j = 0; j < size.height; ++j, tap += size.width) each(plane.row(y + j) + x, tap);
    }
  }
};

// A row of results. Kernels load elements by what they are given, so that nothing is read behind those of narrow
// volumes.
template <class Volume, class T, class Kernel>
[[gnu::noinline]] void fillRow(Window<Volume> window, T* to, size_t n, Kernel kernel) {
  if (n < 16) {
    const auto few = kernel(window, [n](const T* p) {
      T some[16] = {};
      std::memcpy(some, p, n * sizeof(T));
      return loadSixteen(some);
    });
    std::memcpy(to, &few, n * sizeof(T));
    return;
  }
  const ptrdiff_t first = window.x;
  for (size_t x = 0;; x = std::min(x + 16, n - 16)) {
    window.x = first + x;
    storeSixteen(kernel(window, [](const T* p) { return loadSixteen(p); }), to + x);
    if (x == n - 16) return;
  }
}

// A plane of results, the first of which has its window at `first`.
template <class Volume, class T, class Kernel>
void fillPlane(Window<Volume> first, Image<T> dst, RoiSize size, Kernel kernel) {
  for (int y = 0; y < size.height; ++y, ++first.y) fillRow(first, dst.row(y), size.width, kernel);
}

}  // namespace ozri
