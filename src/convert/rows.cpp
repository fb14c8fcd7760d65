#include "convert/rows.h"

#include <algorithm>
#include <cstdlib>

#include "core/overlap.h"

namespace ozri {
namespace {

// Up to 128 bytes, in less time than a call takes: the first `part` of them and the last, which meet.
template <size_t part = 64> inline void copyShort(const char* from, char* to, size_t bytes) {
  if constexpr (part > 1)
    if (bytes < part) return copyShort<part / 2>(from, to, bytes);
  using Part = Pixel<char, part>;
  const Part first = loadOne<Part>(from), last = loadOne<Part>(from + bytes - part);
  storeOne<Part>(first, to), storeOne<Part>(last, to + bytes - part);
}

// Rows of fewer than sixteen elements, many at a time by way of memory where they lie back to back.
void convertNarrow(const Conversion& by, size_t n, Image<const char> src, Image<char> dst, int height) {
  constexpr size_t room = 256;
  char from[room * 8], to[room * 8];
  std::memset(from, 0, 16 * by.srcSize);
  const size_t together = by.keepsAlpha ? 3 : n;
  for (int y = 0, rows; y < height; y += rows) {
    rows = std::min(height - y, static_cast<int>(room / n));
    for (int i = 0; i < rows; ++i) copyShort(src.row(y + i), from + i * n * by.srcSize, n * by.srcSize);
    by.rows(by.rule, std::max<size_t>(n * rows, 16), {from, 0}, {to, 0}, 1);
    for (int i = 0; i < rows; ++i)
      for (size_t x = 0; x < n; x += together + 1)
        copyShort(to + (i * n + x) * by.dstSize, dst.row(y + i) + x * by.dstSize,
                  std::min(together, n - x) * by.dstSize);
  }
}

// Whether writing from left to right never reaches a source element that is still to be read, in any row: the distance
// between the two grows or shrinks evenly.
bool stayBehind(const Conversion& by, size_t n, Image<const char> src, Image<char> dst, int height) {
  const auto distance = [&](int y) {
    return static_cast<ptrdiff_t>(reinterpret_cast<uintptr_t>(dst.row(y)) - reinterpret_cast<uintptr_t>(src.row(y)));
  };
  const ptrdiff_t first = distance(0), last = distance(height - 1);
  return std::min(first, last) >= static_cast<ptrdiff_t>(n * by.srcSize) ||
         std::max(first, last) <= (by.dstSize <= by.srcSize ? 0 : -static_cast<ptrdiff_t>(n * by.dstSize));
}

}  // namespace

void convertRows(const Conversion& by, size_t n, Image<const char> src, Image<char> dst, int height) {
  if (n == 0) return;
  if (src.step == static_cast<ptrdiff_t>(n * by.srcSize) && dst.step == static_cast<ptrdiff_t>(n * by.dstSize)) {
    n *= static_cast<size_t>(height);
    height = 1;
  }
  if (n >= 16 && stayBehind(by, n, src, dst, height)) return by.rows(by.rule, n, src, dst, height);
  const auto occupied = [=](const auto& image, size_t size) {
    return Occupied(reinterpret_cast<uintptr_t>(image.first), image.step, n * size, height);
  };
  // In place with rows apart, no result lies on another row's source.
  const bool inPlace = src.first == dst.first && src.step == dst.step && by.dstSize <= by.srcSize &&
                       static_cast<size_t>(std::abs(src.step)) >= n * by.srcSize;
  if (n < 16 && (inPlace || !overlap(occupied(src, by.srcSize), occupied(dst, by.dstSize))))
    return convertNarrow(by, n, src, dst, height);
  for (int y = 0; y < height; ++y) {
    const Image<const char> from(src.row(y), by.srcSize);
    const Image<char> to(dst.row(y), by.dstSize);
    if (!stayBehind(by, n, from, to, 1)) {
      for (size_t i = 0; i < n; ++i)
        if (!by.keepsAlpha || i % 4 != 3) convertNarrow(by, 1, {from.row(i), 0}, {to.row(i), 0}, 1);
    } else if (n < 16) {
      convertNarrow(by, n, from, to, 1);
    } else {
      by.rows(by.rule, n, from, to, 1);
    }
  }
}

}  // namespace ozri
