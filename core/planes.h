// Rows of pixels taken apart into planes, and put together from them. Three or four planes.
#pragma once

#include <algorithm>
#include <iterator>

#include "core/image.h"
#include "core/simd.h"
#include "core/vectors.h"

namespace ozri {

namespace planes {

template <class T> inline void split(const T* pixels, T* a, T* b, T* c) {
  Vec<T> v[3];
  hn::LoadInterleaved3(Tag<T>(), pixels, v[0], v[1], v[2]);
  store(v[0], a);
  store(v[1], b);
  store(v[2], c);
}
template <class T> inline void split(const T* pixels, T* a, T* b, T* c, T* d) {
  Vec<T> v[4];
  hn::LoadInterleaved4(Tag<T>(), pixels, v[0], v[1], v[2], v[3]);
  store(v[0], a);
  store(v[1], b);
  store(v[2], c);
  store(v[3], d);
}
template <class T> inline void merge(T* pixels, const T* a, const T* b, const T* c) {
  hn::StoreInterleaved3(load(a), load(b), load(c), Tag<T>(), pixels);
}
template <class T> inline void merge(T* pixels, const T* a, const T* b, const T* c, const T* d) {
  hn::StoreInterleaved4(load(a), load(b), load(c), load(d), Tag<T>(), pixels);
}

// vector(x) for each step of a row, the last of which ends with it; one(x) for each pixel of a row shorter than that.
template <class T, class Vector, class One> inline void steps(size_t len, Vector vector, One one) {
  if (len < lanes<T>) {
    for (size_t x = 0; x < len; ++x) one(x);
  } else {
    for (size_t x = 0; x + lanes<T> < len; x += lanes<T>) vector(x);
    vector(len - lanes<T>);
  }
}

}  // namespace planes

template <class T, int n, class... Plane> inline void splitRow(size_t len, const Pixel<T, n>* row, Plane*... plane) {
  const T* pixels = reinterpret_cast<const T*>(row);
  planes::steps<T>(
      len, [=](size_t x) { planes::split(pixels + n * x, plane + x...); },
      [=](size_t x) {
        const T* from = pixels + n * x;
        (std::memcpy(plane + x, from++, sizeof(T)), ...);
      });
}

template <class T, int n, class... Plane> inline void mergeRow(size_t len, Pixel<T, n>* row, const Plane*... plane) {
  T* pixels = reinterpret_cast<T*>(row);
  planes::steps<T>(
      len, [=](size_t x) { planes::merge(pixels + n * x, plane + x...); },
      [=](size_t x) {
        T* to = pixels + n * x;
        (std::memcpy(to++, plane + x, sizeof(T)), ...);
      });
}

// The same past the cache, by way of some pixels that stay in it.
template <class T, int n, class... Plane>
inline void streamMergedRow(size_t len, Pixel<T, n>* row, const Plane*... plane) {
  Pixel<T, n> some[4096 / sizeof *row];
  for (size_t x = 0; x < len; x += std::size(some)) {
    const size_t count = std::min(len - x, std::size(some));
    mergeRow(count, some, plane + x...);
    streamBytes(some, row + x, count * sizeof *row);
  }
}

}  // namespace ozri
