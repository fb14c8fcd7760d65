// Weighted sums of neighbours, several vectors of results at a time: what general filters, wavelets, convolution and
// deconvolution have in common. Here, how a row of results sums up the `count` elements from its own place on:
//
//   alongRow<Sums<float>::results>(n,
//       [=](size_t x) {
//         Sums<float> sums;
//         for (int i = 0; i < count; ++i) sums.add(taps[i], row + x + i * apart);
//         return sums;
//       },
//       [=](const Sums<float>& sums, size_t x) { sums.store(to + x); });
//
// Neighbours may lie anywhere: in one row, one below the other, or in rows of even and odd elements. Each result adds
// its products in the order of the calls, so the order can be part of what a function promises.
//
// Keep the loop over a row in a function of its own, and `apart` a variable: where the compiler knows the distance, it
// keeps more neighbours in registers than there are.
#pragma once

#include "core/image.h"
#include "core/simd.h"

namespace ozri {

// n results side by side, as many as fit into four registers.
template <class T, size_t n = 4 * lanes<T>> struct Sums {
  static constexpr size_t results = n, vectors = n / lanes<T>;
  Vec<T> part[vectors];

  // From -0 on, since that changes no sum: 0 would take its sign from a single product of -0.
  explicit Sums(T start = T(-0.0)) {
    for (auto& v : part) v = splat(start);
  }

  // The first result gets the element at p times the tap, the next one the element behind it, and so on.
  void add(T tap, const T* p) {
    const Vec<T> taps = splat(tap);
    for (size_t i = 0; i < vectors; ++i) part[i] = part[i] + taps * load(p + i * lanes<T>);
  }
  void store(T* to) const {
    for (size_t i = 0; i < vectors; ++i) ozri::store(part[i], to + i * lanes<T>);
  }
};

}  // namespace ozri
