// Rectangles of one colour, and shifts by whole pixels: both only move bytes.
#pragma once

#include "warp/rows.h"

namespace ozri {

// n copies of a pixel of any size.
inline void repeat(const void* pixel, size_t bytes, void* dst, int64_t n) {
  if (n <= 0) return;
  char* to = static_cast<char*>(dst);
  std::memmove(to, pixel, bytes);
  const size_t all = bytes * static_cast<size_t>(n);
  for (size_t done = bytes; done < all; done += std::min(done, all - done))
    std::memcpy(to + done, to, std::min(done, all - done));
}

inline void fillTile(const WarpTile& tile, const void* colour) {
  repeat(colour, tile.pixel, tile.dst.first, tile.x.count());
  for (int y = 1; y < tile.y.count(); ++y)
    std::memcpy(tile.dst.row(y), tile.dst.first, static_cast<size_t>(tile.x.count()) * tile.pixel);
}

// False where the tile shows nothing of the source, and the border leaves it as it is. Fixed: with any side in memory,
// replicated and constant borders leave what the source doesn't cover.
inline bool shiftTile(const WarpTile& tile, const WarpSpec& spec, Image<const char> src, const void* colour) {
  const Point shift = spec.shift;
  const ptrdiff_t pixel = tile.pixel;
  const Span columns = common({shift.x, shift.x + spec.srcSize.width - 1}, tile.x);
  const Span rows = common({shift.y, shift.y + spec.srcSize.height - 1}, tile.y);
  const bool covers = !columns.empty() && !rows.empty(), repeats = spec.border == BorderReplicate;
  if (!repeats && spec.border != BorderConstant) {
    for (int y = rows.first; covers && y <= rows.last; ++y)
      std::memcpy(tile.at(columns.first, y), src.row(y - shift.y) + (columns.first - shift.x) * pixel,
                  static_cast<size_t>(columns.count()) * pixel);
    return covers;
  }

  for (int y = tile.y.first; y <= tile.y.last; ++y) {
    const char* row = src.row(std::clamp(y - shift.y, 0, spec.srcSize.height - 1));
    const bool shown = repeats || (y >= rows.first && y <= rows.last);
    // The columns before the source, those that show it, and those behind it.
    const int begin = std::clamp(shift.x, tile.x.first, tile.x.last + 1);
    const int end = std::clamp(shift.x + spec.srcSize.width, begin, tile.x.last + 1);
    const void* left = repeats ? row : colour;
    const void* right = repeats ? row + (spec.srcSize.width - 1) * pixel : colour;
    if (!shown) {
      repeat(colour, pixel, tile.at(tile.x.first, y), tile.x.count());
      continue;
    }
    repeat(left, pixel, tile.at(tile.x.first, y), begin - tile.x.first);
    std::memcpy(tile.at(begin, y), row + (begin - shift.x) * pixel, static_cast<size_t>(end - begin) * pixel);
    repeat(right, pixel, tile.at(end, y), tile.x.last + 1 - end);
  }
  return true;
}

}  // namespace ozri
