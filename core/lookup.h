// Elements looked up in tables.
#pragma once

#include <array>

#include "core/image.h"
#include "core/simd.h"

namespace ozri {

// Each element becomes the entry that it, or its bits under the mask, count off in the table of its channel.
template <class Layout, class Entry, class Index>
void lookUp(Image<const Index> src, Image<Entry> dst, RoiSize size, std::array<const Entry*, 4> tables, int mask) {
  constexpr int channels = Layout::channels;
  runRows(
      static_cast<size_t>(size.width) * channels, size.height,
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
