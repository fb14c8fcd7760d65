// Runs of elements or whole pixels, moved as raw bytes: only their size counts, any address will do, and no float
// changes on its way. Lengths count elements.
//
//   setVector(background, row, width);                                    T is Pixel<uint8_t, 3>, or uint8_t, ...
//   flipVector(src.row(y), dst.row(y), width);
//
// Elements may have 1, 2, 3, 4, 6, 8, 12 or 16 bytes.
#pragma once

#include <cstddef>
#include <cstring>
#include <type_traits>

namespace ozri {

namespace vectors {

template <int size> void fill(const void* element, void* dst, size_t len);
template <int size> void flip(const void* src, void* dst, size_t len);
template <int size> void flipInPlace(void* srcDst, size_t len);

}  // namespace vectors

template <class T> inline void copyVector(const T* src, T* dst, size_t len) {
  std::memcpy(static_cast<void*>(dst), src, len * sizeof(T));
}

template <class T> inline void zeroVector(T* dst, size_t len) {
  std::memset(static_cast<void*>(dst), 0, len * sizeof(T));
}

template <class T> inline void setVector(std::type_identity_t<T> value, T* dst, size_t len) {
  vectors::fill<sizeof(T)>(&value, dst, len);
}

// The last element becomes the first. src and dst may not overlap.
template <class T> inline void flipVector(const T* src, T* dst, size_t len) { vectors::flip<sizeof(T)>(src, dst, len); }
template <class T> inline void flipVectorInPlace(T* srcDst, size_t len) {
  vectors::flipInPlace<sizeof(T)>(srcDst, len);
}

}  // namespace ozri
