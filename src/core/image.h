// Images as the exported functions receive them, and loops over their rows and along them.
#pragma once

#include <cstddef>
#include <cstdint>
#include <cstring>
#include <type_traits>

#include "ozri/types.h"

namespace ozri {

// A namespace of their own, so that calls with images find the functions of their own width alone (core/simd.h), not
// those beside the images as well.
namespace images {

// A pixel as its bytes. It may lie at any address and alias anything, unlike a T, for which the compiler
// assumes natural alignment as soon as it turns a loop into vectors.
template <class T, int n = 1> struct __attribute__((may_alias)) Pixel {
  unsigned char bytes[n * sizeof(T)];

  T operator[](int channel) const {
    T value;
    std::memcpy(&value, bytes + channel * sizeof(T), sizeof value);
    return value;
  }
  void set(int channel, T value) { std::memcpy(bytes + channel * sizeof(T), &value, sizeof value); }
};

// What a layout's name says: how many channels a pixel has, how many of them are written, and how many
// values a constant for it has.
struct C1 {
  static constexpr int channels = 1, written = 1, given = 1;
};
struct C3 {
  static constexpr int channels = 3, written = 3, given = 3;
};
struct C4 {
  static constexpr int channels = 4, written = 4, given = 4;
};
struct AC4 {
  static constexpr int channels = 4, written = 3, given = 3;
};

// Rows of elements or pixels. Steps are in bytes and may be anything: zero, negative, odd.
template <class T> struct Image {
  T* first;
  ptrdiff_t step;

  Image() = default;
  Image(T* first, ptrdiff_t step) : first(first), step(step) {}
  T* row(ptrdiff_t y) const {
    using Byte = std::conditional_t<std::is_const_v<T>, const char, char>;
    return reinterpret_cast<T*>(reinterpret_cast<Byte*>(first) + y * step);
  }
};

}  // namespace images
using namespace images;

// Elements as pixels with n channels.
template <int n, class T> inline Image<Pixel<T, n>> pixels(T* first, ptrdiff_t step) {
  return {reinterpret_cast<Pixel<T, n>*>(first), step};
}
template <int n, class T> inline Image<const Pixel<T, n>> pixels(const T* first, ptrdiff_t step) {
  return {reinterpret_cast<const Pixel<T, n>*>(first), step};
}

// Coordinates along an axis: begin is the first of them, end the one behind the last.
struct Range {
  int begin, end;
  bool empty() const { return begin >= end; }
  size_t length() const { return static_cast<size_t>(end - begin); }
};

// Calls kernel(length, row of each image) for every row from the top; for all rows at once where they lie
// back to back in every image, which is worth much on narrow ones. length counts elements of the images.
template <class Kernel, class... T> inline void runRows(size_t length, int height, Kernel kernel, Image<T>... images) {
  if (((images.step == static_cast<ptrdiff_t>(length * sizeof(T))) && ...)) {
    length *= static_cast<size_t>(height);
    height = 1;
  }
  for (int y = 0; y < height; ++y) kernel(length, images.row(y)...);
}

// Along a row of n results, at least one step of them: put(compute(i), i) for the `step` results from i on. The last
// step overlaps the one before. Computed first and stored last, it is right in place too.
//
// Pass by value what the two hold: what they refer to is loaded again after every store.
template <size_t step, class Compute, class Put> inline void alongRow(size_t n, Compute compute, Put put) {
  const auto last = compute(n - step);
  for (size_t i = 0; i + step < n; i += step) put(compute(i), i);
  put(last, n - step);
}

// A row in blocks of `most` elements, whose temporary rows fit on the stack: each(x, length). The last block overlaps
// the one before where it would be short: those of a row of 32 elements or more have at least 32 too.
template <size_t most, class Each> inline void inBlocks(size_t n, Each each) {
  for (size_t x = 0; x < n; x += most) {
    const size_t begin = n < x + 32 && x > 0 ? n - 32 : x;
    each(begin, n - begin < most ? n - begin : most);
  }
}

}  // namespace ozri
