// Pixels as vectors of floats, a lane for each channel; those of 64f images as doubles. Loads never touch memory behind
// what they name.
#pragma once

#include "convert/storerow.h"
#include "core/firstbytes.h"
#include "core/image.h"
#include "warp/cells.h"

namespace ozri {

template <class T> using Number = std::conditional_t<std::is_same_v<T, double>, double, float>;
template <class T, int channels>
using PixelLanes =
    std::conditional_t<!std::is_same_v<T, double>, Vec<float>, std::conditional_t<channels == 1, double, Pair<double>>>;

template <class T, int channels> inline PixelLanes<T, channels> inAllChannels(Number<T> value) {
  if constexpr (sizeof(T) < 8)
    return splat(value);
  else if constexpr (channels == 1)
    return value;
  else
    return {splat(value), splat(value)};
}

// The first four elements of a vector as floats.
template <class T> inline Vec<float> fourFloats(Vec<T> v) {
  if constexpr (std::is_same_v<T, float>)
    return v;
  else if constexpr (sizeof(T) == 1)
    return toFloat(widen(Vec<uint16_t>{widen(v).low.raw}).low);
  else
    return toFloat(widen(v).low);
}

// `bytes` bytes from any address as the beginning of a vector.
template <class T, int bytes> inline Vec<T> loadBytes(const void* p) {
  return bits<T>(Vec<uint8_t>{firstBytes<bytes>(p)});
}

template <class T, int channels> inline PixelLanes<T, channels> lanesOf(const Pixel<T, channels>* pixel) {
  const T* at = reinterpret_cast<const T*>(pixel);
  if constexpr (sizeof(T) < 8)
    return fourFloats<T>(loadBytes<T, sizeof *pixel>(pixel));
  else if constexpr (channels == 1)
    return loadOne<double>(at);
  else
    return {load(at), loadBytes<T, sizeof *pixel - 16>(at + 2)};
}

// A pixel and the one to its right.
template <class T, int channels> struct Neighbours { PixelLanes<T, channels> left, right; };
template <class T, int channels> inline Neighbours<T, channels> neighbours(const Pixel<T, channels>* pixel) {
  if constexpr (sizeof(T) == 8 || channels != 3) {
    return {lanesOf(pixel), lanesOf(pixel + 1)};
  } else {
    // Four elements from the pixel's beginning, and four up to the end of the next one's.
    const auto* from = reinterpret_cast<const Pixel<T, 4>*>(pixel);
    const auto* to = reinterpret_cast<const Pixel<T, 4>*>(pixel->bytes + 2 * sizeof(T));
    const __m128 right = lanesOf(to).raw;
    return {lanesOf(from), Vec<float>{_mm_shuffle_ps(right, right, _MM_SHUFFLE(3, 3, 2, 1))}};
  }
}

namespace wide {

// Four neighbours for each of several pixels in lanes: the first ones in at[0].
struct FourTaps {
  Vec<float> at[4];
};
// The four bytes in each lane.
inline FourTaps bytesOf(Vec<int32_t> v) {
  const auto tap = [v](Vec<uint8_t> from) { return toFloat(bits<int32_t>(hn::TableLookupBytes(v, from))); };
  return {{tap(byteVector<[](int i) { return i % 4 ? 128 : i; }>()),
           tap(byteVector<[](int i) { return i % 4 ? 128 : i + 1; }>()),
           tap(byteVector<[](int i) { return i % 4 ? 128 : i + 2; }>()),
           tap(byteVector<[](int i) { return i % 4 ? 128 : i + 3; }>())}};
}

// The same bytes as numbers of 16 bits: the first two, and the others.
inline Pair<int16_t> pairsOf(Vec<int32_t> v) {
  const auto two = [v](Vec<uint8_t> from) { return bits<int16_t>(hn::TableLookupBytes(v, from)); };
  return {two(byteVector<[](int i) { return i % 2 ? 128 : i / 4 * 4 + i % 4 / 2; }>()),
          two(byteVector<[](int i) { return i % 2 ? 128 : i / 4 * 4 + i % 4 / 2 + 2; }>())};
}

}  // namespace wide

// Stores a row of up to warpBlock pixels: compute(i) gives the lanes of pixel i.
template <class T, int channels, class Compute>
inline void writePixels(int n, Pixel<T, channels>* dst, Compute compute) {
  T* elements = reinterpret_cast<T*>(dst);
  if constexpr (sizeof(T) == 8) {
    for (int i = 0; i < n; ++i) {
      const PixelLanes<T, channels> pixel = compute(i);
      if constexpr (channels == 1) {
        std::memcpy(dst + i, &pixel, sizeof pixel);
      } else {  // not at once, as that would go by way of the stack
        store(pixel.low, elements + channels * i);
        std::memcpy(elements + channels * i + 2, &pixel.high, sizeof *dst - 16);
      }
    }
  } else if constexpr (channels == 4) {
    writeRow(4 * static_cast<size_t>(n), elements, [&](size_t i) { return compute(static_cast<int>(i / 4)); });
  } else {
    alignas(16) float values[warpBlock * channels + 4];
    for (int i = 0; i < n; ++i) store(compute(i), values + i * channels);
    writeRow(static_cast<size_t>(n) * channels, elements, [&](size_t i) { return load(values + i); });
  }
}

}  // namespace ozri
