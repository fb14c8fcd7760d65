// Rows of pixels taken apart into planes, put together from them, or filled. Three or four planes.
#pragma once

#include <algorithm>
#include <iterator>

#include "core/image.h"
#include "core/registers.h"
#include "core/simd.h"
#include "core/vectors.h"

namespace ozri {

namespace planes {

// A channel's bytes out of one of the three vectors that hold pixels of three channels, and back.
template <int size, int vector, int channel> inline Vec<uint8_t> outOfPixels(Vec<uint8_t> pixels) {
  return hn::TableLookupBytesOr0(pixels, byteVector<[](int i) {
                                   const int at = (i / size * 3 + channel) * size + i % size - 16 * vector;
                                   return 0 <= at && at < 16 ? at : 0x80;
                                 }>());
}
template <int size, int vector, int channel> inline Vec<uint8_t> intoPixels(Vec<uint8_t> plane) {
  return hn::TableLookupBytesOr0(plane, byteVector<[](int i) {
                                   const int at = 16 * vector + i, element = at / size;
                                   return element % 3 == channel ? element / 3 * size + at % size : 0x80;
                                 }>());
}
// Three vectors into three where there are eight registers: each is used up before the next one is loaded, which the
// compiler wouldn't do with Highway's way.
template <class Move> inline void moveThree(const uint8_t* const (&from)[3], uint8_t* const (&to)[3], Move move) {
  Vec<uint8_t> results[3] = {zero<uint8_t>(), zero<uint8_t>(), zero<uint8_t>()};
  const auto use = [&]<int source>(std::integral_constant<int, source> number) {
    Vec<uint8_t> part = load(from[source]);
    inFewRegisters(part);
    results[0] = results[0] | move(part, number, std::integral_constant<int, 0>());
    results[1] = results[1] | move(part, number, std::integral_constant<int, 1>());
    results[2] = results[2] | move(part, number, std::integral_constant<int, 2>());
    inFewRegisters(results[0], results[1], results[2]);
  };
  use(std::integral_constant<int, 0>()), use(std::integral_constant<int, 1>()), use(std::integral_constant<int, 2>());
  for (int i = 0; i < 3; ++i) store(results[i], to[i]);
}
template <class D, class T = hn::TFromD<D>>
constexpr bool movesThree = sizeof(void*) == 4 && sizeof(T) < 4 && hn::MaxLanes(D()) * sizeof(T) == 16;
template <class T> inline auto* asBytes(T* p) {
  return reinterpret_cast<std::conditional_t<std::is_const_v<T>, const uint8_t, uint8_t>*>(p);
}

template <class D, class T> inline void split(D d, const T* pixels, T* a, T* b, T* c) {
  if constexpr (movesThree<D>) {
    const auto* from = asBytes(pixels);
    return moveThree({from, from + 16, from + 32}, {asBytes(a), asBytes(b), asBytes(c)},
                     [](Vec<uint8_t> part, auto vector, auto channel) {
                       return outOfPixels<sizeof(T), vector.value, channel.value>(part);
                     });
  }
  hn::Vec<D> v[3];
  hn::LoadInterleaved3(d, pixels, v[0], v[1], v[2]);
  hn::StoreU(v[0], d, a);
  hn::StoreU(v[1], d, b);
  hn::StoreU(v[2], d, c);
}
template <class D, class T> inline void split(D tag, const T* pixels, T* a, T* b, T* c, T* d) {
  hn::Vec<D> v[4];
  hn::LoadInterleaved4(tag, pixels, v[0], v[1], v[2], v[3]);
  hn::StoreU(v[0], tag, a);
  hn::StoreU(v[1], tag, b);
  hn::StoreU(v[2], tag, c);
  hn::StoreU(v[3], tag, d);
}
template <class D, class T> inline void merge(D d, T* pixels, const T* a, const T* b, const T* c) {
  if constexpr (movesThree<D>) {
    auto* to = asBytes(pixels);
    return moveThree({asBytes(a), asBytes(b), asBytes(c)}, {to, to + 16, to + 32},
                     [](Vec<uint8_t> part, auto channel, auto vector) {
                       return intoPixels<sizeof(T), vector.value, channel.value>(part);
                     });
  }
  hn::StoreInterleaved3(hn::LoadU(d, a), hn::LoadU(d, b), hn::LoadU(d, c), d, pixels);
}
template <class D, class T> inline void merge(D tag, T* pixels, const T* a, const T* b, const T* c, const T* d) {
  hn::StoreInterleaved4(hn::LoadU(tag, a), hn::LoadU(tag, b), hn::LoadU(tag, c), hn::LoadU(tag, d), tag, pixels);
}

// vector(tag of the vectors, x) for each step of a row, the last of which ends with it; one(x) for each pixel of a row
// shorter than that.
template <class T, class Vector, class One> inline void steps(size_t len, Vector vector, One one) {
  const auto along = [=](auto tag) {
    constexpr size_t step = hn::MaxLanes(tag);
    for (size_t x = 0; x + step < len; x += step) vector(tag, x);
    vector(tag, len - step);
  };
  if (len >= wide::lanes<T>)
    along(wide::Tag<T>());
  else if (len >= lanes<T>)
    along(Tag<T>());
  else
    for (size_t x = 0; x < len; ++x) one(x);
}

}  // namespace planes

template <class T, int n, class... Plane> inline void splitRow(size_t len, const Pixel<T, n>* row, Plane*... plane) {
  const T* pixels = reinterpret_cast<const T*>(row);
  planes::steps<T>(
      len, [=](auto tag, size_t x) { planes::split(tag, pixels + n * x, plane + x...); },
      [=](size_t x) {
        const T* from = pixels + n * x;
        (std::memcpy(plane + x, from++, sizeof(T)), ...);
      });
}

template <class T, int n, class... Plane> inline void mergeRow(size_t len, Pixel<T, n>* row, const Plane*... plane) {
  T* pixels = reinterpret_cast<T*>(row);
  planes::steps<T>(
      len, [=](auto tag, size_t x) { planes::merge(tag, pixels + n * x, plane + x...); },
      [=](size_t x) {
        T* to = pixels + n * x;
        (std::memcpy(to++, plane + x, sizeof(T)), ...);
      });
}

// One value for each of the first `count` channels of all pixels. Nothing else is written, so that threads may fill a
// channel each.
template <int count, class T, int n> inline void fillRow(size_t len, Pixel<T, n>* row, const T* values) {
  if constexpr (count == n) return vectors::fill<sizeof *row>(values, row, len);
  const auto some = loadOne<Pixel<T, count>>(values);
#pragma GCC unroll 8
  for (size_t x = 0; x < len; ++x) storeOne<Pixel<T, count>>(some, row + x);
}

// mergeRow past the cache, by way of some pixels that stay in it.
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
