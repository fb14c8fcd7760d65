// What lies outside an image: the rules that lead a coordinate back into it, and images copied with a border around
// them.
//
//   ptrdiff_t x = Mirror::inside(-2, width);                           the column that stands for the one at -2
//   copyWithBorder(BorderConstant, &value, Image(src, srcStep), Image(dst, dstStep),
//                  {.image = {16, 16}, .whole = {18, 18}, .top = 1, .left = 1});
#pragma once

#include <cstdint>

#include "core/image.h"

namespace ozri {

// inside(k, n) is the one of the coordinates 0 to n - 1 that stands for k.

// 0 0 0 | 0 1 2 3 | 3 3 3
struct Replicate {
  static constexpr ptrdiff_t inside(ptrdiff_t k, ptrdiff_t n) { return k < 0 ? 0 : k < n ? k : n - 1; }
};

// 3 2 1 | 0 1 2 3 | 2 1 0, without the edges a second time, and back again where the border is wider than the image.
struct Mirror {
  static constexpr ptrdiff_t inside(ptrdiff_t k, ptrdiff_t n) {
    const size_t side = n, distance = k < 0 ? size_t{0} - k : k;
    if (distance < side) return distance;
    if (side == 1) return 0;
    const size_t period = 2 * side - 2, rest = distance % period;
    return rest < side ? rest : period - rest;
  }
};

// 1 2 3 | 0 1 2 3 | 0 1 2
struct Wrap {
  static constexpr ptrdiff_t inside(ptrdiff_t k, ptrdiff_t n) { return k % n < 0 ? k % n + n : k % n; }
};

// Where an image lies in a larger one.
struct Frame {
  RoiSize image, whole;
  int32_t top, left;
};

namespace border {

template <int size>
void copy(BorderType type, const void* value, Image<const uint8_t> src, Image<uint8_t> dst, const Frame& frame);

}  // namespace border

// Copies an image into a frame and fills what lies around it: type is BorderReplicate, or BorderConstant with the
// element at value. Elements move as their bytes, and steps may be anything.
template <class T>
inline void copyWithBorder(BorderType type, const T* value, Image<const T> src, Image<T> dst, const Frame& frame) {
  border::copy<sizeof(T)>(type, value, {reinterpret_cast<const uint8_t*>(src.first), src.step},
                          {reinterpret_cast<uint8_t*>(dst.first), dst.step}, frame);
}

}  // namespace ozri
