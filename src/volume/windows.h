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

namespace ozri::wide {

// Where the windows of sixteen results begin: with the element under the first tap of the first one. The usual numbers
// of columns are known when a kernel is compiled, 0 stands for all others.
template <class Volume, int columns = 0> struct Window {
  const Volume& volume;  // volume[z] is an image
  VolumeSize size;
  ptrdiff_t x, y, z;

  int width() const { return columns ? columns : size.width; }

  // Calls each(elements from the window's first column on, number of the tap over them) for every line of the kernel.
  template <class Each> void eachLine(Each each) const {
    size_t tap = 0;
    for (int k = 0; k < size.depth; ++k) {
      const auto plane = volume[z + k];
      auto line = plane.row(y) + x;
      for (int j = 0; j < size.height; ++j, tap += width()) {
        each(line, tap);
        line = Image(line, plane.step).row(1);
      }
    }
  }
};

// A row of at least sixteen results.
template <int columns, class Volume, class T, class Kernel>
[[gnu::noinline]] void fillRow(const Window<Volume>& first, T* to, size_t n, Kernel kernel) {
  Window<Volume, columns> window{first.volume, first.size, first.x, first.y, first.z};
  for (size_t x = 0;; x = std::min(x + 16, n - 16)) {
    window.x = first.x + x;
    storeSixteen(kernel(window, [](const T* p) { return loadSixteen(p); }), to + x);
    if (x == n - 16) return;
  }
}

// A shorter one, for which nothing may be read behind the elements that it needs.
template <class Volume, class T, class Kernel>
[[gnu::noinline]] void fillShortRow(const Window<Volume>& window, T* to, size_t n, Kernel kernel) {
  const auto results = kernel(window, [n](const T* p) {
    T some[16] = {};
    std::memcpy(some, p, n * sizeof(T));
    return loadSixteen(some);
  });
  std::memcpy(to, &results, n * sizeof(T));
}

// Many of those. Where the lines under their windows lie back to back, a long row holds them all, which has results
// between them that nobody wants. That is quicker than to leave most of sixteen lanes empty.
template <class Volume, class T, class Kernel>
void fillShortRows(Window<Volume> first, Image<T> dst, RoiSize size, Kernel kernel) {
  constexpr int most = 1024;
  const int line = size.width + first.size.width - 1, rows = std::min(size.height, most / line);
  const int results = (rows - 1) * line + size.width;
  if (results < 16 || first.volume[first.z].step != line * ptrdiff_t(sizeof(T))) {
    for (int y = 0; y < size.height; ++y, ++first.y) fillShortRow(first, dst.row(y), size.width, kernel);
    return;
  }
  const ptrdiff_t top = first.y;
  for (int y = 0;; y = std::min(y + rows, size.height - rows)) {
    T all[most];
    first.y = top + y;
    fillRow<0>(first, all, results, kernel);
    for (int j = 0; j < rows; ++j) std::memcpy(dst.row(y + j), all + j * line, size.width * sizeof(T));
    if (y == size.height - rows) return;
  }
}

// A plane of results, the first of which has its window at `first`.
template <class Volume, class T, class Kernel>
void fillPlane(Window<Volume> first, Image<T> dst, RoiSize size, Kernel kernel) {
  if (size.width < 16) return fillShortRows(first, dst, size, kernel);
  const int columns = first.size.width;
  const auto fill = columns == 3   ? fillRow<3, Volume, T, Kernel>
                    : columns == 5 ? fillRow<5, Volume, T, Kernel>
                                   : fillRow<0, Volume, T, Kernel>;
  for (int y = 0; y < size.height; ++y, ++first.y) fill(first, dst.row(y), size.width, kernel);
}

}  // namespace ozri::wide
