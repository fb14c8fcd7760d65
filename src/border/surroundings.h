// A region of an image with all that the windows around its pixels reach.
#pragma once

#include <algorithm>
#include <cstring>

#include "border/border.h"
#include "border/borderword.h"
#include "core/image.h"
#include "core/simd.h"

namespace ozri {

// As many as the widest vector of this build has bytes.
constexpr int leastPixels = wide::vectorSize;

// How far a window goes beyond its pixel. Regions and masks may be as large as ints are: what is beyond them isn't one.
struct Reach {
  ptrdiff_t left, top, right, bottom;
  ptrdiff_t width() const { return left + 1 + right; }
  ptrdiff_t height() const { return top + 1 + bottom; }
  RoiSize mask() const { return {static_cast<int32_t>(width()), static_cast<int32_t>(height())}; }
};

// Of a mask around its middle; one with an even side goes further right or down.
constexpr Reach reachOf(RoiSize mask) {
  return {(mask.width - 1) / 2, (mask.height - 1) / 2, mask.width / 2, mask.height / 2};
}

// The coordinates along an axis that lie in memory, and which of them stands for one that doesn't.
struct AxisInMemory {
  ptrdiff_t begin, end;
  bool mirrored;
  bool holds(ptrdiff_t k) const { return k >= begin && k < end; }
  ptrdiff_t inside(ptrdiff_t k) const {
    return mirrored ? begin + Mirror::inside(k - begin, end - begin) : std::clamp(k, begin, end - 1);
  }
};

// A region and how far its windows reach into the image around it, whatever elements that has.
struct Extent {
  RoiSize size;
  Reach reach;
  AxisInMemory columns, rows;
  bool constant;
  int least = leastPixels;  // how many pixels a kernel makes, however narrow the image is: 1 if it minds the width

  Extent(RoiSize size, Reach reach, BorderType border);

  // A smaller region in the same surroundings. It has to hold the columns that its own sides mirror.
  Extent part(int x, int y, RoiSize smaller) const;

  // Whether all that windows reach to their sides lies in memory, and all above and below.
  bool holdsSides() const { return columns.begin <= -reach.left && columns.end >= size.width + reach.right; }
  bool holdsRows() const { return rows.begin <= -reach.top && rows.end >= size.height + reach.bottom; }

  // The pixels of a complete row, with what kernels read and write behind it where the image is narrow.
  size_t rowPixels() const { return size_t(std::max(size.width, least) + reach.width() - 1); }
};

// One of the layouts of core/image.h, for code that learns at run time which.
struct AnyLayout {
  int channels, written, given;
  template <class Layout>
  constexpr AnyLayout(Layout) : channels(Layout::channels), written(Layout::written), given(Layout::given) {}
};

// The same with its pixels, and the one that stands for all outside where the border is constant. This is what loops
// know, so that they are compiled once for all layouts.
template <class T> struct AnySurroundings : Extent {
  Image<const T> src;  // the region's first pixel
  int channels;
  bool keepsAlpha;  // results do, that is
  T outside[4] = {};

  // value has an element for each channel that the layout gives, and is read for constant borders only.
  AnySurroundings(AnyLayout layout, Image<const T> src, RoiSize size, Reach reach, BorderType border, const T* value)
      : Extent(size, reach, border), src(src), channels(layout.channels), keepsAlpha(layout.written < layout.channels) {
    for (int c = 0; constant && c < layout.given; ++c) outside[c] = loadOne<T>(value + c);
  }

  size_t rowLength() const { return rowPixels() * channels; }

  // The pixel that stands at a place inside or outside.
  const T* at(ptrdiff_t x, ptrdiff_t y) const {
    if (constant && !(columns.holds(x) && rows.holds(y))) return outside;
    return src.row(rows.inside(y)) + columns.inside(x) * channels;
  }
};

template <class T, class Layout> struct Surroundings : AnySurroundings<T> {
  Surroundings(Image<const T> src, RoiSize size, Reach reach, BorderType border, const T* value)
      : AnySurroundings<T>(Layout(), src, size, reach, border, value) {}

  Surroundings part(int x, int y, RoiSize smaller) const {
    Surroundings all = *this;
    static_cast<Extent&>(all) = Extent::part(x, y, smaller);
    all.src.first = this->src.row(y) + ptrdiff_t(x) * Layout::channels;
    return all;
  }
};

}  // namespace ozri
