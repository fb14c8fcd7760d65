// What taps read, wherever they lie.
#pragma once

#include <algorithm>

#include "core/image.h"
#include "warp/cells.h"

namespace ozri {

template <class T, int channels> using SourceImage = Image<const Pixel<T, channels>>;

// Beyond its ends the image repeats its last pixels.
template <class T, int channels> struct RepeatedEdge {
  SourceImage<T, channels> src;
  Reach reach;
  const Pixel<T, channels>* operator()(int x, int y) const {
    return src.row(std::clamp(y, reach.y0, reach.y1)) + std::clamp(x, reach.x0, reach.x1);
  }
};

// Beyond its ends lies one colour.
template <class T, int channels> struct ConstantEdge {
  SourceImage<T, channels> src;
  Reach reach;
  Pixel<T, channels> colour;
  const Pixel<T, channels>* operator()(int x, int y) const {
    const bool there = x >= reach.x0 && x <= reach.x1 && y >= reach.y0 && y <= reach.y1;
    return there ? src.row(y) + x : &colour;
  }
};

}  // namespace ozri
