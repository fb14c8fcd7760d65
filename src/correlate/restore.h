// What lies around a blurred image: its own edges, fading as the blur's kernel does. Both deconvolutions need it.
#pragma once

#include <algorithm>
#include <cmath>

#include "core/image.h"
#include "core/simd.h"

namespace ozri {

// Sums of a square kernel over any of its parts, from a table of (size + 1)^2 sums from the first row and column on.
struct KernelSums {
  double* table;
  int size;

  // Elements of a row lie `apart` from each other, and rows follow at once.
  void fill(const float* kernel, int apart) const {
    std::fill_n(table, size + 1, 0.0);
    for (int i = 0; i < size; ++i) {
      const double* above = table + i * (size + 1);
      double* row = table + (i + 1) * (size + 1);
      double sum = row[0] = 0;
      for (int j = 0; j < size; ++j) {
        sum += loadOne<float>(kernel + (i * size + j) * apart);
        row[j + 1] = above[j + 1] + sum;
      }
    }
  }
  float over(Range rows, Range columns) const {
    if (rows.empty() || columns.empty()) return 0;
    const double *first = table + rows.begin * (size + 1), *last = table + rows.end * (size + 1);
    return static_cast<float>((last[columns.end] - first[columns.end]) - (last[columns.begin] - first[columns.begin]));
  }
};

// For a row or column of the grid: the image's nearest one, and the parts of the kernel whose sums tell how much of it
// is left there, and how much of the kernel lies on the image.
struct Fading {
  int pixel;
  Range left, all;

  // Fixed: columns are weighed with the kernel's mirrored ones, rows aren't.
  Fading(int place, int size, int kernel, bool mirrored) {
    const int before = kernel / 2, behind = (kernel - 1) / 2, x = place - before;
    if (x < 0) {
      pixel = 0, left = {kernel - 1 - place, kernel}, all = {behind, kernel};
    } else if (x >= size) {
      pixel = size - 1, left = {0, behind - (x - size)}, all = {0, behind + 1};
    } else {
      pixel = x, left = all = {std::max(0, before - x), std::min(kernel, size + behind - x)};
      if (mirrored) left = {kernel - all.end, kernel - all.begin};
    }
  }
};

// The grid is a kernel's size less one larger than the image, which lies in it already, size / 2 from its corner.
inline void fadeOut(Image<float> grid, RoiSize image, const KernelSums& sums, float threshold) {
  const int size = sums.size, before = size / 2;
  for (int y = 0; y < image.height + size - 1; ++y) {
    const Fading row(y, image.height, size, false);
    const bool inside = y >= before && y < before + image.height;
    auto fill = [&](int x, int end) {
      for (; x < end; ++x) {
        const Fading column(x, image.width, size, true);
        const float all = sums.over(row.all, column.all);
        const float edge = grid.row(before + row.pixel)[before + column.pixel];
        grid.row(y)[x] = sums.over(row.left, column.left) * edge / (std::abs(all) < threshold || all == 0 ? 1 : all);
      }
    };
    if (inside) fill(0, before);
    fill(inside ? before + image.width : 0, image.width + size - 1);
  }
}

}  // namespace ozri
