// Rectangles of one colour, and shifts by whole pixels: both only move bytes.
#pragma once

#include "warp/edges.h"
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

template <class T, int channels> void fillTile(const WarpTile<T, channels>& tile, const Pixel<T, channels>& colour) {
  repeat(&colour, sizeof colour, tile.dst.first, tile.x.count());
  for (int y = 1; y < tile.y.count(); ++y)
    std::memcpy(tile.dst.row(y), tile.dst.first, static_cast<size_t>(tile.x.count()) * sizeof colour);
}

// False where the tile shows nothing of the source, and the border leaves it as it is. Fixed: with any side in memory,
// replicated and constant borders leave what the source doesn't cover.
template <class T, int channels>
bool shiftTile(const WarpTile<T, channels>& tile, const WarpSpec& spec, SourceImage<T, channels> src,
               const Pixel<T, channels>& colour) {
  const Point shift = spec.shift;
  const Span columns = common({shift.x, shift.x + spec.srcSize.width - 1}, tile.x);
  const Span rows = common({shift.y, shift.y + spec.srcSize.height - 1}, tile.y);
  const bool covers = !columns.empty() && !rows.empty(), repeats = spec.border == BorderReplicate;
  if (!repeats && spec.border != BorderConstant) {
    for (int y = rows.first; covers && y <= rows.last; ++y)
      std::memcpy(tile.at(columns.first, y), src.row(y - shift.y) + (columns.first - shift.x),
                  static_cast<size_t>(columns.count()) * sizeof colour);
    return covers;
  }

  for (int y = tile.y.first; y <= tile.y.last; ++y) {
    const auto* row = src.row(std::clamp(y - shift.y, 0, spec.srcSize.height - 1));
    const bool shown = repeats || (y >= rows.first && y <= rows.last);
    // The columns before the source, those that show it, and those behind it.
    const int begin = std::clamp(shift.x, tile.x.first, tile.x.last + 1);
    const int end = std::clamp(shift.x + spec.srcSize.width, begin, tile.x.last + 1);
    const auto* left = repeats ? row : &colour;
    const auto* right = repeats ? row + (spec.srcSize.width - 1) : &colour;
    if (!shown) {
      repeat(&colour, sizeof colour, tile.at(tile.x.first, y), tile.x.count());
      continue;
    }
    repeat(left, sizeof colour, tile.at(tile.x.first, y), begin - tile.x.first);
    std::memcpy(tile.at(begin, y), row + (begin - shift.x), static_cast<size_t>(end - begin) * sizeof colour);
    repeat(right, sizeof colour, tile.at(end, y), tile.x.last + 1 - end);
  }
  return true;
}

}  // namespace ozri
