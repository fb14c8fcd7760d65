#include "convert/rows.h"

#include <algorithm>
#include <cstdlib>

#include "core/overlap.h"
#include "core/vectors.h"

namespace ozri {
namespace {

void copyRows(Image<const char> src, Image<char> dst, size_t bytes, int rows) {
  vectors::copy({reinterpret_cast<const uint8_t*>(src.first), src.step},
                {reinterpret_cast<uint8_t*>(dst.first), dst.step}, bytes, rows);
}

// Rows of fewer than sixteen elements, many at a time by way of memory where they lie back to back.
void convertNarrow(const Conversion& by, size_t n, Image<const char> src, Image<char> dst, int height) {
  constexpr size_t room = 256;
  char from[room * 8], to[room * 8];
  std::memset(from, 0, 16 * by.srcSize);
  const size_t together = by.keepsAlpha ? 3 : n;
  for (int y = 0, rows; y < height; y += rows) {
    rows = std::min(height - y, static_cast<int>(room / n));
    copyRows({src.row(y), src.step}, {from, static_cast<ptrdiff_t>(n * by.srcSize)}, n * by.srcSize, rows);
    by.rows(by.rule, std::max<size_t>(n * rows, 16), {from, 0}, {to, 0}, 1);
    for (size_t x = 0; x < n; x += together + 1)
      copyRows({to + x * by.dstSize, static_cast<ptrdiff_t>(n * by.dstSize)}, {dst.row(y) + x * by.dstSize, dst.step},
               std::min(together, n - x) * by.dstSize, rows);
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

// Rows that are short, or where some lies across its source. A function of its own, so that others needn't save the
// registers that this one takes.
[[gnu::noinline]] void convertCarefully(const Conversion& by, size_t n, Image<const char> src, Image<char> dst,
                                        int height) {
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

}  // namespace

void convertRows(const Conversion& by, size_t n, Image<const char> src, Image<char> dst, int height) {
  if (n == 0) return;
  if (src.step == static_cast<ptrdiff_t>(n * by.srcSize) && dst.step == static_cast<ptrdiff_t>(n * by.dstSize)) {
    n *= static_cast<size_t>(height);
    height = 1;
  }
  if (n >= 16 && stayBehind(by, n, src, dst, height))
    by.rows(by.rule, n, src, dst, height);
  else
    convertCarefully(by, n, src, dst, height);
}

}  // namespace ozri
