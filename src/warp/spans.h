// Which pixels of each row lie in a quadrilateral: the rows of warped images.
#pragma once

#include <algorithm>
#include <cstdint>

#include "warp/quads.h"

namespace ozri {

// Columns of a row, or rows, both ends included; none where the last lies before the first.
struct Span {
  int32_t first = 0, last = -1;
  bool empty() const { return first > last; }
  int64_t count() const { return static_cast<int64_t>(last) - first + 1; }
};
inline Span common(Span a, Span b) { return {std::max(a.first, b.first), std::min(a.last, b.last)}; }

// A convex polygon that clipping may give more corners: one for each side of the rectangle.
struct Polygon {
  static constexpr int capacity = 12;
  int count;
  Vertex at[capacity];

  explicit Polygon(const Quad& quad) : count(4), at{quad.at[0], quad.at[1], quad.at[2], quad.at[3]} {}
};

// Cut to the box. No corners are left where nothing is.
void clip(Polygon& polygon, Box box);

// The rows of a polygon that hold a pixel, or none. `columns` takes a Span for each of them, at any address; it may be
// null.
Span rowsOf(const Polygon& polygon, bool clockwise, void* columns);

// The same for a quadrilateral cut to the rectangle of a destination.
Span rowsWithin(const Quad& quad, Box dst, void* columns);
inline Span rowsWithin(const Quad& quad, RoiSize dst, void* columns) {
  return rowsWithin(quad, wholeBox(dst), columns);
}

}  // namespace ozri
