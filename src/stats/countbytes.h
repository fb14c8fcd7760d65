// How often each of the 256 values comes in an image of bytes.
#pragma once

#include <bit>

#include "core/image.h"
#include "core/simd.h"

namespace ozri {

// For large images: each pair of neighbours is one entry of a table, which halves the number of stores. Where a byte of
// the table comes round to 0, its 256 pairs go to the counts.
inline void countPairs(const uint8_t* src, ptrdiff_t step, RoiSize size, uint32_t* counts) {
  uint8_t pairs[256][256] = {};
  std::memset(counts, 0, 256 * sizeof *counts);
  const auto countWord = [counts, ofPair = pairs[0]](uint64_t word) {
#pragma GCC unroll 4
    for (int i = 0; i < 64; i += 16) {
      const uint16_t pair = word >> i;
      if (++ofPair[pair] == 0) counts[pair & 255] += 256, counts[pair >> 8] += 256;
    }
  };
  runRows(
      size.width, size.height,
      [=](size_t n, const uint8_t* row) {
        size_t x = 0;
        for (; x + 16 <= n; x += 16) {
          const auto a = loadOne<uint64_t>(row + x), b = loadOne<uint64_t>(row + x + 8);
          // In flat areas each pair would wait for the one before.
          if (a == b && a == std::rotr(a, 8))
            counts[a & 255] += 16;
          else
            countWord(a), countWord(b);
        }
        for (; x < n; ++x) ++counts[row[x]];
      },
      Image(src, step));
  uint16_t firsts[256] = {};
  for (int second = 0; second < 256; ++second) {
    uint16_t seconds = 0;
    for (int first = 0; first < 256; ++first) seconds += pairs[second][first], firsts[first] += pairs[second][first];
    counts[second] += seconds;
  }
  for (int v = 0; v < 256; ++v) counts[v] += firsts[v];
}

// counts[c][v] tells it for value v in channel c.
//
// Neighbouring pixels count in tables of their own: equal values in turn would wait for one another.
template <int channels> void countBytes(const uint8_t* src, ptrdiff_t step, RoiSize size, uint32_t (*counts)[256]) {
  if (channels == 1 && int64_t{size.width} * size.height >= 65536) return countPairs(src, step, size, counts[0]);
  constexpr int tables = channels == 1 ? 4 : 2;
  uint32_t table[tables][channels][256] = {};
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
