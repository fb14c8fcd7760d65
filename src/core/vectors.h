// Runs of elements or whole pixels, moved as raw bytes: only their size counts, any address will do, and no float
// changes on its way. Lengths count elements, which may have 1, 2, 3, 4, 6, 8, 12 or 16 bytes.
#pragma once

#include <cstddef>
#include <cstring>
#include <type_traits>

#include "core/firstbytes.h"
#include "core/image.h"
#include "core/simd.h"

namespace ozri {

// What only moves needs one function for each size of element, not for each type: raw(floats) are uint32_t.
template <class T> inline auto raw(T* elements) { return reinterpret_cast<hwy::MakeUnsigned<T>*>(elements); }
template <class T> inline auto raw(const T* elements) {
  return reinterpret_cast<const hwy::MakeUnsigned<T>*>(elements);
}

namespace vectors {

template <int size> void fill(const void* element, void* dst, size_t len);

// Source and destination may not overlap.
void copy(const void* src, void* dst, size_t bytes);

// All rows of an image at once: a call for each would take longer than a short row itself. Where fewer than all bytes
// of an element are written, its others stay, as an alpha channel does.
template <int size> void fill(const void* element, Image<uint8_t> dst, size_t len, int rows);
// src and dst may not overlap, here and below.
void copy(Image<const uint8_t> src, Image<uint8_t> dst, size_t bytes, int rows);
// The last element of a row becomes the first.
template <int size, int written = size> void flip(Image<const uint8_t> src, Image<uint8_t> dst, size_t len, int rows);
template <int size, int written = size> inline void flip(const void* src, void* dst, size_t len) {
  flip<size, written>({static_cast<const uint8_t*>(src), 0}, {static_cast<uint8_t*>(dst), 0}, len, 1);
}
// Two rows change places.
template <int size, int written = size> void exchange(Image<uint8_t> a, Image<uint8_t> b, size_t len, int rows);
// Each is turned around on its way: the first element of one and the last of the other, and so on.
template <int size, int written = size> void exchangeFlipped(Image<uint8_t> a, Image<uint8_t> b, size_t len, int rows);
template <int size, int written = size> inline void flipInPlace(Image<uint8_t> image, size_t len, int rows) {
  exchangeFlipped<size, written>(image, {image.first + (len - len / 2) * size, image.step}, len / 2, rows);
}

}  // namespace vectors

template <class T> inline void copyVector(const T* src, T* dst, size_t len) {
  // The memcpy of 32-bit Windows takes three times as long for short rows.
  if constexpr (sizeof(void*) == 4)
    vectors::copy(src, dst, len * sizeof(T));
  else
    std::memcpy(static_cast<void*>(dst), src, len * sizeof(T));
}

template <class T> inline void zeroVector(T* dst, size_t len) {
  std::memset(static_cast<void*>(dst), 0, len * sizeof(T));
}

// Copies past the cache, which pays off where both images together are larger than it (core/cache.h). Call
// finishStreaming before anything else may read the result.
void streamBytes(const void* src, void* dst, size_t len);
inline void finishStreaming() { _mm_sfence(); }

// An element repeated without end, as vectors from its start. Elements whose size three divides fill whole vectors
// every 48 bytes, so that the last vector of a row of them is number 2.
template <int size> class Repeated {
 public:
  explicit Repeated(const void* element) {
    const Vec<uint8_t> one{firstBytes<size>(element)};
    vectors[0] = hn::TableLookupBytes(one, byteVector<[](int i) { return i % size; }>());
    vectors[1] = hn::TableLookupBytes(one, byteVector<[](int i) { return (i + 16) % size; }>());
    vectors[2] = hn::TableLookupBytes(one, byteVector<[](int i) { return (i + 32) % size; }>());
  }
  Vec<uint8_t> at(int vector) const { return vectors[size % 3 ? 0 : vector % 3]; }

 private:
  Vec<uint8_t> vectors[3];
};

}  // namespace ozri
