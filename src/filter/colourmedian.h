// The vector median: of the colours in a square the one whose distances to all others add up to the least.
#pragma once

#include <algorithm>
#include <limits>

#include "core/registers.h"
#include "core/simd.h"

namespace ozri {

// For any layout: colours arrive and leave as a plane for each channel. Two pixels lie in many windows together, so
// their distance is computed once, for all results at a time.
template <int side> struct ClosestColours {
  static constexpr size_t results = 16, columns = 24;  // whole vectors, with those behind the last result

  template <class Number>
  [[gnu::noinline]] static void choose(const Number (&colour)[side][3][columns + side - 1],
                                       Number (&winner)[3][results]) {
    // apart[d][j][l][x] lies between the pixel x in row j and the one d further right in row l.
    Number apart[side][side][side][columns];
    for (int d = 0; d < side; ++d)
      for (int j = 0; j < side; ++j)
        for (int l = 0; l < side; ++l)
          for (size_t x = 0; x < columns; x += lanes<Number>) {
            auto sum = zero<Number>();
            for (int c = 0; c < 3; ++c) sum = sum + hn::Abs(load(colour[j][c] + x) - load(colour[l][c] + x + d));
            store(sum, apart[d][j][l] + x);
          }

    for (size_t x = 0; x < results; x += lanes<Number>) {
      Vec<Number> least = splat(std::numeric_limits<Number>::max()), best[3];
      for (int c = 0; c < 3; ++c) best[c] = load(colour[0][c] + x);
      for (int j = 0; j < side; ++j)
        for (int i = 0; i < side; ++i) {
          auto sum = zero<Number>();
          for (int l = 0; l < side; ++l)
            for (int k = 0; k < side; ++k)
              sum = sum + load(k < i ? apart[i - k][l][j] + x + k : apart[k - i][j][l] + x + i);
          const auto closer = sum < least;
          least = hn::IfThenElse(closer, sum, least);
          for (int c = 0; c < 3; ++c) best[c] = hn::IfThenElse(closer, load(colour[j][c] + x + i), best[c]);
        }
      for (int c = 0; c < 3; ++c) store(best[c], winner[c] + x);
    }
  }
};

template <int side, int channels> struct ColourMedian : ClosestColours<side> {
  using ClosestColours<side>::results, ClosestColours<side>::columns;

  template <class T> OZRI_FLATTEN void operator()(const auto& window, T* to, size_t n) const {
    // Distances and their sums have to fit.
    using Number = std::conditional_t<std::is_same_v<T, uint8_t>, int16_t,
                                      std::conditional_t<std::is_same_v<T, int16_t>, int32_t, float>>;
    for (size_t pixels = n / channels, x = 0; x < pixels; x += results) {
      const size_t count = std::min(pixels - x, results);
      Number colour[side][3][columns + side - 1] = {};
      for (int row = 0; row < side; ++row) {
        const T* from = window[row] + x * channels;
        for (size_t i = 0; i < count + side - 1; ++i)
          for (int c = 0; c < 3; ++c) colour[row][c][i] = loadOne<T>(from + i * channels + c);
      }
      Number winner[3][results];
      this->choose(colour, winner);
      for (size_t i = 0; i < count; ++i)
        for (int c = 0; c < 3; ++c) storeOne<T>(static_cast<T>(winner[c][i]), to + (x + i) * channels + c);
    }
  }
};

}  // namespace ozri
