// How often each of the 256 values comes in an image of bytes.
#pragma once

#include "core/image.h"

namespace ozri {

// counts[c][v] tells it for value v in channel c.
//
// Neighbouring pixels count in tables of their own: equal values in turn would wait for one another.
template <int channels> void countBytes(const uint8_t* src, ptrdiff_t step, RoiSize size, int32_t (*counts)[256]) {
  constexpr int tables = channels == 1 ? 4 : 2;
  int32_t table[tables][channels][256] = {};
  runRows(
      static_cast<size_t>(size.width) * channels, size.height,
      [&table](size_t n, const uint8_t* row) {
        size_t i = 0;
        for (; i + tables * channels <= n; i += tables * channels)
          for (int t = 0; t < tables; ++t)
            for (int c = 0; c < channels; ++c) ++table[t][c][row[i + t * channels + c]];
        for (; i < n; ++i) ++table[0][i % channels][row[i]];
      },
      Image(src, step));
  for (int c = 0; c < channels; ++c)
    for (int v = 0; v < 256; ++v) {
      counts[c][v] = 0;
      for (int t = 0; t < tables; ++t) counts[c][v] += table[t][c][v];
    }
}

}  // namespace ozri
