// The vector median: of the colours in a square the one whose distances to all others add up to the least.
#pragma once

#include <algorithm>
#include <limits>

#include "convert/rows.h"
#include "core/simd.h"
#include "pixels/planes.h"

namespace ozri::wide {

// Some results at a time, whose colours arrive and leave as a plane for each channel. Two pixels lie in many windows
// together, so their distance is computed once.
template <int side, class Number> struct ClosestColours {
  static constexpr size_t results = 16, seen = results + side - 1;
  static constexpr size_t columns = (seen + lanes<Number> - 1) / lanes<Number> * lanes<Number>;  // whole vectors
  template <class T> struct Planes { T of[side][3][columns + side - 1]; };

  [[gnu::noinline]] static void choose(const Planes<Number>& colour, Number (&winner)[3][results]) {
    // apart[d][j][l][x] lies between the pixel x in row j and the one d further right in row l.
    Number apart[side][side][side][columns];
    for (int d = 0; d < side; ++d)
      for (int j = 0; j < side; ++j)
        for (int l = 0; l < side; ++l)
          for (size_t x = 0; x < columns; x += lanes<Number>) {
            auto sum = zero<Number>();
            for (int c = 0; c < 3; ++c) sum = sum + hn::Abs(load(colour.of[j][c] + x) - load(colour.of[l][c] + x + d));
            store(sum, apart[d][j][l] + x);
          }

    for (size_t x = 0; x < results; x += lanes<Number>) {
      Vec<Number> least = splat(std::numeric_limits<Number>::max()), best[3];
      for (int c = 0; c < 3; ++c) best[c] = load(colour.of[0][c] + x);
      for (int j = 0; j < side; ++j)
        for (int i = 0; i < side; ++i) {
          auto sum = zero<Number>();
          for (int l = 0; l < side; ++l)
            for (int k = 0; k < side; ++k)
              sum = sum + load(k < i ? apart[i - k][l][j] + x + k : apart[k - i][j][l] + x + i);
          const auto closer = sum < least;
          least = hn::IfThenElse(closer, sum, least);
          for (int c = 0; c < 3; ++c) best[c] = hn::IfThenElse(closer, load(colour.of[j][c] + x + i), best[c]);
        }
      for (int c = 0; c < 3; ++c) store(best[c], winner[c] + x);
    }
  }
};

template <int side> struct ColourMedian {
  int channels;

  template <class T> void operator()(const auto& window, T* to, size_t n) const {
    // Distances and their sums have to fit.
    using Number = std::conditional_t<std::is_same_v<T, uint8_t>, int16_t,
                                      std::conditional_t<std::is_same_v<T, int16_t>, int32_t, float>>;
    using Closest = ClosestColours<side, Number>;
    constexpr size_t results = Closest::results, seen = Closest::seen;
    typename Closest::template Planes<T> colours = {};
    typename Closest::template Planes<Number> numbers;
    Number winner[3][results];
    T alpha[seen] = {}, chosen[3][results];
    for (size_t pixels = n / channels, next = 0; next < pixels; next += results) {
      const size_t x = std::min(next, pixels - results) * channels;
      for (int row = 0; row < side; ++row) {
        auto& plane = colours.of[row];
        if (channels == 3)
          splitRow(seen, reinterpret_cast<const Pixel<T, 3>*>(window[row] + x), plane[0], plane[1], plane[2]);
        else
          splitRow(seen, reinterpret_cast<const Pixel<T, 4>*>(window[row] + x), plane[0], plane[1], plane[2], alpha);
      }
      convert(colours.of[0][0], numbers.of[0][0], sizeof colours / sizeof(T));
      Closest::choose(numbers, winner);
      convert(winner[0], chosen[0], 3 * results);
      if (channels == 3)
        mergeRow(results, reinterpret_cast<Pixel<T, 3>*>(to + x), chosen[0], chosen[1], chosen[2]);
      else
        mergeRow(results, reinterpret_cast<Pixel<T, 4>*>(to + x), chosen[0], chosen[1], chosen[2], alpha);
    }
  }

 private:
  template <class From, class To> static void convert(const From* from, To* to, size_t n) {
    if constexpr (std::is_same_v<From, To>)
      std::copy_n(from, n, to);
    else
      convertVector(from, to, n);
  }
};

}  // namespace ozri::wide
