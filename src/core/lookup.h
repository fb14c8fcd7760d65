// Elements looked up in tables.
#pragma once

#include <array>

#include "core/image.h"
#include "core/simd.h"

namespace ozri {

// Rows of a vector's length at least, whose bytes all become entries of one table with 256 of them.
void lookUpBytes(size_t length, int height, Image<const uint8_t> src, Image<uint8_t> dst, const uint8_t* entries);

// Each element becomes the entry that it, or its bits under the mask, count off in the table of its channel. length
// counts the elements of a row.
template <class Layout, class Entry, class Index>
void lookUp(size_t length, int height, Image<const Index> src, Image<Entry> dst, std::array<const Entry*, 4> tables,
            int mask) {
  constexpr int channels = Layout::channels;
  // In vectors of 16 bytes that would take as long as one by one.
  if constexpr (wide::vectorSize == 32 && channels == 1 && sizeof(Entry) == 1 && sizeof(Index) == 1)
    if (length >= 32 && (mask & 255) == 255)
      return lookUpBytes(length, height, src, Image(dst.first->bytes, dst.step), tables[0]->bytes);
  runRows(
      length, height,
      [=](size_t n, Entry* to, const Index* from) {
        const auto entry = [=](size_t i, int c) -> const Entry& { return tables[c][loadOne<Index>(from + i) & mask]; };
        size_t i = 0;
        if constexpr (sizeof(Entry) == 1 && Layout::written == channels) {
          // Single bytes would wait for one another to be stored: four at a time, in steps of whole pixels.
          for (; i + 12 <= n; i += 12)
            for (int word = 0; word < 12; word += 4) {
              uint32_t four = 0;
              for (int b = 0; b < 4; ++b)
                four |= uint32_t(entry(i + word + b, (word + b) % channels).bytes[0]) << (8 * b);
              storeOne<uint32_t>(four, to + i + word);
            }
        }
        for (; i < n; i += channels)
          for (int c = 0; c < Layout::written; ++c) to[i + c] = entry(i + c, c);
      },
      dst, src);
}

}  // namespace ozri
