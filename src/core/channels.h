// Some channels of pixels, moved between images of different layouts. src and dst point to the first of the channels
// that move; what lies between them in dst stays.
#pragma once

#include <algorithm>

#include "core/simd.h"

namespace ozri {

namespace channels {

// One load, one shuffle and one store for as many pixels as fit into 16 bytes, or into each half of a wide vector.
template <int size, int srcPixel, int dstPixel> struct Shuffled {
  static constexpr int pixels = 16 / std::max(srcPixel, dstPixel);
  static constexpr int from(int byte) {
    const int pixel = byte / dstPixel;
    return byte % dstPixel < size && pixel < pixels ? pixel * srcPixel + byte % dstPixel : 0x80;
  }
  static constexpr int keep(int byte) { return byte % dstPixel < size ? 0 : 0xFF; }

  template <class V> static V merged(V src, V order, V dst, V kept) {
    const V moved = hn::TableLookupBytesOr0(src, order);
    if constexpr (size == dstPixel) return moved;
    return hn::Or(moved, hn::And(dst, kept));
  }
  static void move(const uint8_t* src, uint8_t* dst) {
    store(merged(load(src), byteVector<from>(), load(dst), byteVector<keep>()), dst);
  }
  static void moveWide(const uint8_t* src, uint8_t* dst) {
    constexpr int srcHalf = pixels * srcPixel, dstHalf = pixels * dstPixel;
    const auto both = [](const uint8_t* p, int half) {
      return half == 16 ? wide::load(p) : wide::loadHalves(p, p + half);
    };
    const auto result =
        merged(both(src, srcHalf), wide::byteVector<from>(), both(dst, dstHalf), wide::byteVector<keep>());
    dstHalf == 16 ? wide::store(result, dst) : wide::storeHalves(result, dst, dst + dstHalf);
  }
};

// 32-bit code would take three words for what two moves do.
template <int size> inline void moveBytes(const uint8_t* src, uint8_t* dst) {
  if constexpr (sizeof(void*) == 4 && size == 12) {
    const __m128i first = _mm_loadl_epi64(reinterpret_cast<const __m128i*>(src));
    const auto last = loadOne<uint32_t>(src + 8);
    _mm_storel_epi64(reinterpret_cast<__m128i*>(dst), first);
    storeOne<uint32_t>(last, dst + 8);
  } else {
    std::memcpy(dst, src, size);
  }
}

}  // namespace channels

// `count` elements of every pixel, whose pixels have `from` and `to` of them. Single channels and wide elements go one
// by one, so that nothing else is written: threads may fill a channel each.
template <class T, int from, int to, int count> inline void moveChannels(const uint8_t* src, uint8_t* dst, size_t len) {
  constexpr int size = count * sizeof(T), srcPixel = from * sizeof(T), dstPixel = to * sizeof(T);
  if constexpr (count > 1 && sizeof(T) < 4) {
    using Step = channels::Shuffled<size, srcPixel, dstPixel>;
    constexpr int smaller = std::min(srcPixel, dstPixel);
    const auto along = [&](size_t bytes, auto move) {
      const size_t pixels = bytes / 16 * Step::pixels;
      if (len * smaller < bytes) return;
      size_t steps = (len * smaller - bytes) / (pixels * smaller) + 1;
      len -= steps * pixels;
#pragma GCC unroll 4
      for (; steps > 0; --steps, src += pixels * srcPixel, dst += pixels * dstPixel) move(src, dst);
    };
    if constexpr (wide::vectorSize == 32) along(32, Step::moveWide);
    along(16, Step::move);
  }
  if constexpr (srcPixel == 1) {
    for (; len >= sizeof(size_t); len -= sizeof(size_t), src += sizeof(size_t)) {
      size_t word = loadOne<size_t>(src);
      for (size_t i = 0; i < sizeof word; ++i, dst += dstPixel, word >>= 8) *dst = static_cast<uint8_t>(word);
      __asm__ volatile("" ::: "memory");  // as below
    }
  }
  const auto moveOne = [&](size_t x) {
    channels::moveBytes<size>(src + x * srcPixel, dst + x * dstPixel);
    // Without this the compiler loads vectors and takes them apart byte by byte.
    if constexpr (to > 1) __asm__ volatile("" ::: "memory");
  };
  // 32-bit code keeps too many addresses if the compiler makes these four out of one.
  if constexpr (count == 1 && to > 1)
    for (; len >= 4; len -= 4, src += 4 * srcPixel, dst += 4 * dstPixel) moveOne(0), moveOne(1), moveOne(2), moveOne(3);
#pragma GCC unroll 4
  for (size_t x = 0; x < len; ++x) moveOne(x);
}

}  // namespace ozri
