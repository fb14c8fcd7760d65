// The nearest neighbour of each pixel: whole source pixels copied, whatever their elements mean.
#pragma once

#include "core/image.h"
#include "core/simd.h"

namespace ozri {

template <int bytes>
void copyRow(const Pixel<char, bytes>* src, Pixel<char, bytes>* dst, Range x, const int32_t* columns) {
  for (int i = x.begin; i < x.end; ++i) dst[i] = src[columns[i]];
}

// Single bytes: eight at a time, where sixteen of the source hold them all.
inline void copyRow(const Pixel<char, 1>* src, Pixel<char, 1>* dst, Range x, const int32_t* columns) {
  int i = x.begin;
  for (; i + 8 <= x.end && columns[i + 7] - columns[i] < 16 && columns[i] + 15 <= columns[x.end - 1]; i += 8) {
    const Vec<int32_t> first = splat(columns[i]);
    const Vec<int16_t> offsets =
        narrow<int16_t>({hn::Sub(load(columns + i), first), hn::Sub(load(columns + i + 4), first)});
    const __m128i source = _mm_loadu_si128(reinterpret_cast<const __m128i*>(src + columns[i]));
    const __m128i eight = _mm_shuffle_epi8(source, narrow<uint8_t>({offsets, offsets}).raw);
    _mm_storel_epi64(reinterpret_cast<__m128i*>(dst + i), eight);
  }
  copyRow<1>(src, dst, {i, x.end}, columns);
}

// Position (i, j) of the rectangle gets the source pixel (columns[i], rows[j]).
template <int bytes>
void copyPixels(Image<const Pixel<char, bytes>> src, Image<Pixel<char, bytes>> dst, Range x, Range y,
                const int32_t* columns, const int32_t* rows) {
  for (int j = y.begin; j < y.end; ++j) {
    auto* row = dst.row(j);
    if (j > y.begin && rows[j] == rows[j - 1]) {
      std::memcpy(row + x.begin, dst.row(j - 1) + x.begin, x.length() * bytes);
    } else {
      copyRow(src.row(rows[j]), row, x, columns);
    }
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
