// Weighted sums of neighbours, several vectors of results at a time: what general filters, wavelets, convolution and
// deconvolution have in common. Here, how a row of results sums up the `count` elements from its own place on:
//
//   inSteps<Sums<float>::results>(n, [=](size_t x) {
//     Sums<float> sums;
//     for (int i = 0; i < count; ++i) sums.add(taps[i], row + x + i * apart);
//     sums.store(to + x);
//   });
//
// Neighbours may lie anywhere: in one row, one below the other, or in rows of even and odd elements. Each result adds
// its products in the order of the calls, so the order can be part of what a function promises.
//
// Keep the loop over a row in a function of its own, and `apart` a variable: where the compiler knows the distance, it
// keeps more neighbours in registers than there are.
#pragma once

#include <algorithm>

#include "core/image.h"
#include "core/simd.h"

namespace ozri {

// Along a row of n results, at least one step of them: fill(x) makes the `step` results from x on. The last step
// overlaps the one before, so results mustn't take the place of what they come from. Unlike alongRow, this holds the
// code of a long sum once.
template <size_t step, class Fill> inline void inSteps(size_t n, Fill fill) {
  for (size_t x = 0;; x = std::min(x + step, n - step)) {
    fill(x);
    if (x == n - step) return;
  }
}

// The rows of an image from its first one on, where windows lie within it.
template <class T> struct RowsFrom {
  Image<const T> image;
  const T* operator[](int i) const { return image.row(i); }
};

// The rows under a window, found once for a whole row of results; the last ones of a very tall window each time.
template <class T> class RowsUnder {
 public:
  template <class Window>
  RowsUnder(const Window& window, int height)
      : window(&window),
        find([](const void* window, int i) -> const T* { return (*static_cast<const Window*>(window))[i]; }) {
    for (int i = 0; i < height && i < kept; ++i) rows[i] = window[i];
  }
  const T* operator[](int i) const { return i < kept ? rows[i] : find(window, i); }

 private:
  static constexpr int kept = 32;
  const T* rows[kept];
  const void* window;
  const T* (*find)(const void* window, int i);
};

}  // namespace ozri

#define OZRI_WORDS "filter/linear.inc"
#include "core/eachwidth.inc"
