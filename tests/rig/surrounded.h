// A region of an image for functions that look at neighbours. On the sides that its border word calls in memory the
// image goes on, exactly as far as a mask reaches; what lies beyond is what the word makes up.
#pragma once

#include <algorithm>

#include "ozri/types.h"
#include "tests/rig/guarded.h"

// How far a mask reaches from its pixel. Those with an even side reach one further right or down.
struct Reaches {
  int left, top, right, bottom;
  static Reaches of(RoiSize mask) {
    return {(mask.width - 1) / 2, (mask.height - 1) / 2, mask.width / 2, mask.height / 2};
  }
};

template <class T> class Surrounded {
 public:
  // value has one element for each channel, and may be null where the word takes none.
  Surrounded(RoiSize size, int channels, Reaches reach, BorderType border, const T* value, int padding = 0,
             GuardedBlock::Side guard = GuardedBlock::Behind)
      : size(size),
        border(border),
        value(value),
        left(border & BorderInMemoryLeft ? reach.left : 0),
        top(border & BorderInMemoryTop ? reach.top : 0),
        image(left + size.width + (border & BorderInMemoryRight ? reach.right : 0),
              top + size.height + (border & BorderInMemoryBottom ? reach.bottom : 0), channels, padding, guard),
        step(image.step) {}

  template <class Values> Surrounded& fill(Values values) {
    image.fill(values);
    return *this;
  }

  // The region's first pixel.
  T* data() const { return pixel(0, 0); }
  T* pixel(int x, int y) const { return image.pixel(x + left, y + top); }

  // The element at any coordinates, counted from the region's first pixel.
  T at(int x, int y, int channel = 0) const {
    x += left, y += top;
    const int column = inside(x, image.width), row = inside(y, image.height);
    return column < 0 || row < 0 ? value[channel] : image.get(column, row, channel);
  }
  void set(int x, int y, int channel, T to) { image.set(x + left, y + top, channel, to); }

  const RoiSize size;
  const BorderType border;
  const T* const value;
  const int left, top;
  GuardedImage<T> image;  // the region with what is in memory around it
  const int step;

 private:
  // The coordinate that stands for k, step by step; none where a constant does.
  int inside(int k, int n) const {
    if ((border & 15) == BorderConstant) return k < 0 || k >= n ? -1 : k;
    if ((border & 15) != BorderMirror) return std::clamp(k, 0, n - 1);
    while (k < 0 || k >= n) k = n == 1 ? 0 : k < 0 ? -k : 2 * (n - 1) - k;
    return k;
  }
};
