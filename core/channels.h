// Some channels of pixels, moved between images of different layouts. src and dst point to the first of the channels
// that move; what lies between them in dst stays.
#pragma once

#include <algorithm>

#include "core/simd.h"

namespace ozri {

namespace channels {

// One load, one shuffle and one store for as many pixels as fit into a vector.
template <int size, int srcPixel, int dstPixel> struct Shuffled {
  static constexpr int pixels = 16 / std::max(srcPixel, dstPixel);

  static Vec<uint8_t> move(const uint8_t* src, const uint8_t* dst) {
    const auto moved = hn::TableLookupBytesOr0(load(src), byteVector<[](int i) {
                                                 const int pixel = i / dstPixel, byte = i % dstPixel;
                                                 return byte < size && pixel < pixels ? pixel * srcPixel + byte : 0x80;
                                               }>());
    if constexpr (size == dstPixel) return moved;
    return hn::Or(moved, hn::And(load(dst), byteVector<[](int i) { return i % dstPixel < size ? 0 : 0xFF; }>()));
  }
};

}  // namespace channels

// `count` elements of every pixel, whose pixels have `from` and `to` of them. Single channels and wide elements go one
// by one, so that nothing else is written: threads may fill a channel each.
template <class T, int from, int to, int count> inline void moveChannels(const uint8_t* src, uint8_t* dst, size_t len) {
  constexpr int size = count * sizeof(T), srcPixel = from * sizeof(T), dstPixel = to * sizeof(T);
  if constexpr (count > 1 && sizeof(T) < 4) {
    using Step = channels::Shuffled<size, srcPixel, dstPixel>;
    for (; len * std::min(srcPixel, dstPixel) >= 16; len -= Step::pixels) {
      store(Step::move(src, dst), dst);
      src += Step::pixels * srcPixel;
      dst += Step::pixels * dstPixel;
    }
  }
  if constexpr (srcPixel == 1) {
    for (; len >= sizeof(size_t); len -= sizeof(size_t), src += sizeof(size_t)) {
      size_t word = loadOne<size_t>(src);
      for (size_t i = 0; i < sizeof word; ++i, dst += dstPixel, word >>= 8) *dst = static_cast<uint8_t>(word);
      __asm__ volatile("" ::: "memory");  // as below
    }
  }
#pragma GCC unroll 4
  for (size_t x = 0; x < len; ++x) {
    std::memcpy(dst + x * dstPixel, src + x * srcPixel, size);
    // Without this the compiler loads vectors and takes them apart byte by byte.
    if constexpr (to > 1) __asm__ volatile("" ::: "memory");
  }
}

}  // namespace ozri
