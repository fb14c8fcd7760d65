// Pixels that an 8-bit mask selects: where its byte isn't zero, a pixel comes from a row or is a constant.
#pragma once

#include <utility>

#include "core/simd.h"
#include "core/vectors.h"

namespace ozri {

// Where the new pixels come from. at() gives the vector that begins at a byte of the row, which is the n-th vector of
// a run of whole pixels.
struct PixelRow {
  const uint8_t* first;
  Vec<uint8_t> at(size_t byte, int) const { return load(first + byte); }
  const uint8_t* pixel(size_t byte) const { return first + byte; }
};

template <int size> struct SamePixel {
  uint8_t value[size] = {};
  Repeated<size> repeated;
  // A value may lack the channels that stay as they are.
  SamePixel(const void* given, int bytes) : repeated((std::memcpy(value, given, bytes), value)) {}
  Vec<uint8_t> at(size_t, int n) const { return repeated.at(n); }
  const uint8_t* pixel(size_t) const { return value; }
};

namespace masked {

// For byte i of vector v: the pixel of `size` bytes that it belongs to, and whether it stays, as a mask.
template <int size, int v> constexpr int pixelOf(int i) { return (16 * v + i) / size; }
template <int size, int v, int written> constexpr int kept(int i) { return (16 * v + i) % size < written ? 0 : 0xFF; }

// Sixteen pixels of `size` bytes, of which the first `written` change, fill `size` vectors.
template <int size, int written, class Source, int... n>
inline void blend(Vec<uint8_t> unselected, Source source, size_t byte, uint8_t* dst, std::integer_sequence<int, n...>) {
  auto one = [&]<int v>(std::integral_constant<int, v>) {
    Vec<uint8_t> keep = unselected;
    if constexpr (size > 1) keep = hn::TableLookupBytes(keep, byteVector<pixelOf<size, v>>());
    if constexpr (written < size) keep = hn::Or(keep, byteVector<kept<size, v, written>>());
    uint8_t* to = dst + byte + 16 * v;
    store(hn::IfVecThenElse(keep, load(to), source.at(byte + 16 * v, v)), to);
  };
  (one(std::integral_constant<int, n>()), ...);
}

template <int size, class Source, int... n>
inline void replace(Source source, size_t byte, uint8_t* dst, std::integer_sequence<int, n...>) {
  (store(source.at(byte + 16 * n, n), dst + byte + 16 * n), ...);
}

inline bool all(Vec<uint8_t> lanes) { return _mm_movemask_epi8(lanes.raw) == 0xFFFF; }
inline bool none(Vec<uint8_t> lanes) { return _mm_movemask_epi8(lanes.raw) == 0; }

// 16 * groups pixels from `first` on. Masks mostly select regions, so that whole groups are alike.
template <int size, int written, int groups, class Source>
inline void put(Source source, size_t first, uint8_t* dst, const uint8_t* mask) {
  constexpr std::make_integer_sequence<int, size> vectors;
  Vec<uint8_t> unselected[groups], common = splat<uint8_t>(0xFF);
  for (int g = 0; g < groups; ++g) {
    unselected[g] = hn::VecFromMask(hn::Eq(load(mask + first + 16 * g), zero<uint8_t>()));
    common = hn::And(common, unselected[g]);
  }
  if (all(common)) return;
  for (int g = 0; g < groups; ++g) {
    const size_t byte = (first + 16 * g) * size;
    // Single bytes blend as fast as one finds out that they needn't.
    if (size > 1 && written == size && none(unselected[g]))
      replace<size>(source, byte, dst, vectors);
    else
      blend<size, written>(unselected[g], source, byte, dst, vectors);
  }
}

}  // namespace masked

template <int size, int written, class Source>
inline void putSelected(Source source, uint8_t* dst, const uint8_t* mask, size_t len) {
  constexpr int groups = size == 1 ? 4 : 1;
  size_t x = 0;
#pragma GCC unroll 2
  for (; x + 16 * groups <= len; x += 16 * groups) masked::put<size, written, groups>(source, x, dst, mask);
  if (groups > 1)
    for (; x + 16 <= len; x += 16) masked::put<size, written, 1>(source, x, dst, mask);
  // What a group has done it may do again, so the last one ends with the row.
  if (x < len && len >= 16) return masked::put<size, written, 1>(source, len - 16, dst, mask);
  for (; x < len; ++x)
    if (mask[x]) std::memcpy(dst + x * size, source.pixel(x * size), written);
}

}  // namespace ozri
