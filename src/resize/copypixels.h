// The nearest neighbour of each pixel: whole source pixels copied, whatever their elements mean.
#pragma once

#include "core/image.h"
#include "core/simd.h"
#include "core/vectors.h"

namespace ozri {

// Single bytes can go eight at a time where sixteen of the source hold them all: up to the position this tells.
template <int bytes> int endOfEights(Range x, const int32_t* columns) {
  int i = x.begin;
  if (bytes == 1)
    while (i + 8 <= x.end && columns[i + 7] - columns[i] < 16 && columns[i] + 15 <= columns[x.end - 1]) i += 8;
  return i;
}

// The sixteen pixels of the source begin at `first`.
inline void copyEight(const Pixel<char, 1>* src, Pixel<char, 1>* dst, const int32_t* columns, int first) {
  const Vec<int32_t> begin = splat(first);
  const Vec<int16_t> offsets = narrow<int16_t>({load(columns) - begin, load(columns + 4) - begin});
  const Vec<uint8_t> source = load(reinterpret_cast<const uint8_t*>(src + first));
  const Vec<uint8_t> eight = hn::TableLookupBytes(source, narrow<uint8_t>({offsets, offsets}));
  hn::StoreU(hn::LowerHalf(eight), hn::Half<Tag<uint8_t>>(), reinterpret_cast<uint8_t*>(dst));
}

// Position (i, j) of the rectangle gets the source pixel (columns[i], rows[j]).
template <int bytes>
void copyPixels(Image<const Pixel<char, bytes>> src, Image<Pixel<char, bytes>> dst, Range x, Range y,
                const int32_t* columns, const int32_t* rows) {
  const int eights = endOfEights<bytes>(x, columns);
  for (int j = y.begin; j < y.end; ++j) {
    auto* const to = dst.row(j);
    if (j > y.begin && rows[j] == rows[j - 1]) {
      copyVector(dst.row(j - 1) + x.begin, to + x.begin, x.length());
      continue;
    }
    const auto* const from = src.row(rows[j]);
    int i = x.begin;
    if constexpr (bytes == 1) {
#pragma GCC unroll 4
      for (; i < eights; i += 8) copyEight(from, to + i, columns + i, columns[i]);
      const int last = columns[x.end - 1] - 15;  // from here on sixteen hold all others
      if (last >= columns[x.begin])
        for (; i + 8 <= x.end && columns[i] >= last; i += 8) copyEight(from, to + i, columns + i, last);
    }
#pragma GCC unroll 4
    for (; i < x.end; ++i) to[i] = from[columns[i]];
  }
}

// One piece of code for all elements of a size.
template <int bytes, class T> Image<Pixel<char, bytes>> asBytes(Image<T> image) {
  return {reinterpret_cast<Pixel<char, bytes>*>(image.first), image.step};
}
template <int bytes, class T> Image<const Pixel<char, bytes>> asBytes(Image<const T> image) {
  return {reinterpret_cast<const Pixel<char, bytes>*>(image.first), image.step};
}

}  // namespace ozri
