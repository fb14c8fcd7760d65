// Images whose outermost pixels repeat, but for the sides on which they go on in memory: all that local binary patterns
// know of borders.
#pragma once

#include <algorithm>

#include "core/image.h"

namespace ozri {

// The coordinates along one axis that may be read, without end where the image goes on. Others stand for the nearest.
struct Readable {
  int64_t first, last;
  Readable(int32_t size, bool before, bool behind)
      : first(before ? -(int64_t(1) << 40) : 0), last(behind ? int64_t(1) << 40 : size - 1) {}
  ptrdiff_t nearest(int64_t k) const { return static_cast<ptrdiff_t>(std::clamp(k, first, last)); }
};

struct ReadableArea {
  Readable columns, rows;
  ReadableArea(RoiSize size, BorderType border)
      : columns(size.width, border & BorderInMemoryLeft, border & BorderInMemoryRight),
        rows(size.height, border & BorderInMemoryTop, border & BorderInMemoryBottom) {}
};

// The rows from y - reach to y + reach, each from the first column of the region on.
template <class T, int reach> struct RowsAround {
  const T* row[2 * reach + 1];
  RowsAround(Image<const T> image, int y, Readable rows) {
    for (int dy = -reach; dy <= reach; ++dy) row[dy + reach] = image.row(rows.nearest(y + dy));
  }
  // Those under windows, from the middle of the first one on.
  explicit RowsAround(const auto& window) {
    for (int k = 0; k <= 2 * reach; ++k) row[k] = window[k] + reach;
  }
  const T* operator[](int dy) const { return row[dy + reach]; }
};

}  // namespace ozri
