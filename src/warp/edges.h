// What taps read, wherever they lie.
#pragma once

#include <algorithm>

#include "core/image.h"
#include "warp/cells.h"

namespace ozri {

template <class T, int channels> using SourceImage = Image<const Pixel<T, channels>>;

// A source, as far as taps may read it.
template <class T, int channels> struct LimitedSource {
  SourceImage<T, channels> src;
  TapLimits limits;
};

template <class T, int channels> class Edge {
 public:
  using P = Pixel<T, channels>;

  // Beyond its ends the image repeats its last pixels.
  Edge(SourceImage<T, channels> src, TapLimits limits) : src(src), limits(limits), repeats(true), colour() {}
  // Beyond them lies one colour.
  Edge(SourceImage<T, channels> src, TapLimits limits, const P& colour)
      : src(src), limits(limits), repeats(false), colour(colour) {}

  // Tells the pixels of a row.
  auto row(int y) const {
    const int line = std::clamp(y, limits.y0, limits.y1);
    return [this, first = src.row(line), isThere = line == y](int x) {
      const int column = std::clamp(x, limits.x0, limits.x1);
      return repeats || (isThere && column == x) ? first + column : &colour;
    };
  }

 private:
  SourceImage<T, channels> src;
  TapLimits limits;
  bool repeats;
  P colour;
};

}  // namespace ozri
