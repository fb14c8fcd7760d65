// Images with a border: row after row, the image's pixels and what stands beside them. A row above or below the image
// is built from the one that stands for it.
#include "border/border.h"

#include <algorithm>

#include "core/channels.h"
#include "core/checks.h"
#include "core/exports.h"
#include "core/vectors.h"

namespace ozri {
namespace {

using Bytes = Vec<uint8_t>;

// The same pixel everywhere outside the image.
struct Constant {
  const uint8_t* value;
  static constexpr int32_t inside(int32_t k, int32_t) { return k; }
};

// Rows of filters' borders are so short that a call costs more than the copy, and begin at odd addresses, where the
// processor's own copy is slow.
void copyBytes(const uint8_t* src, uint8_t* dst, size_t len) {
  auto ends = [=]<class Word>(Word) {
    const Word first = loadOne<Word>(src), last = loadOne<Word>(src + len - sizeof(Word));
    storeOne<Word>(first, dst);
    storeOne<Word>(last, dst + len - sizeof(Word));
  };
  if (len < 2) return void(*dst = *src);
  if (len < 4) return ends(uint16_t());
  if (len < 8) return ends(uint32_t());
  if (len < 16) return ends(uint64_t());
  const Bytes last = load(src + len - 16);
  uint8_t* const lastDst = dst + len - 16;
  if (len >= 256) {
    store(load(src), dst);
    const size_t ahead = -reinterpret_cast<uintptr_t>(dst) & 15;
    for (src += ahead, dst += ahead, len -= ahead; len >= 64; src += 64, dst += 64, len -= 64) {
      const Bytes a = load(src), b = load(src + 16), c = load(src + 32), d = load(src + 48);
      store(a, dst);
      store(b, dst + 16);
      store(c, dst + 32);
      store(d, dst + 48);
    }
  }
  for (; len > 16; src += 16, dst += 16, len -= 16) store(load(src), dst);
  store(last, lastDst);
}

// Runs of pixels of T, of whose channels the first `written` change.
template <class T, int channels, int written> struct Pixels {
  static constexpr int size = channels * sizeof(T);
  using Written = Pixel<T, written>;

  static void copy(const uint8_t* src, uint8_t* dst, size_t len) {
    if constexpr (written == channels)
      copyBytes(src, dst, len * size);
    else
      moveChannels<T, channels, channels, written>(src, dst, len);
  }
  static void set(const uint8_t* value, uint8_t* dst, size_t len) {
    if constexpr (written == channels && size <= 16)
      if (len > few) return vectors::fill<size>(value, dst, len);
    const auto pixel = loadOne<Written>(value);
    for (; len > 0; --len, dst += size) storeOne<Written>(pixel, dst);
  }
  static void flip(const uint8_t* src, uint8_t* dst, size_t len) {
    if constexpr (size <= 16)
      if (len > few) return vectors::flip<size>(src, dst, len);
    for (src += len * size; len > 0; --len, dst += size) storeOne<Written>(loadOne<Written>(src -= size), dst);
  }
  static constexpr size_t few = 8;
};

// A row repeats itself every `period` pixels: carries it on for len pixels from `end` on, or from `begin` back.
template <class Px> void repeatRight(size_t period, uint8_t* end, size_t len) {
  while (len > 0) {
    const size_t some = std::min(period, len);
    Px::copy(end - period * Px::size, end, some);
    end += some * Px::size;
    len -= some;
    period *= 2;
  }
}
template <class Px> void repeatLeft(size_t period, uint8_t* begin, size_t len) {
  while (len > 0) {
    const size_t some = std::min(period, len);
    begin -= some * Px::size;
    Px::copy(begin + period * Px::size, begin, some);
    len -= some;
    period *= 2;
  }
}

// What stands beside a row of the image, whose `width` pixels are at src and, already, at dst.
struct Sides {
  size_t left, width, right;
};

template <class Px> void fillSides(Constant around, const uint8_t*, uint8_t* dst, Sides n) {
  Px::set(around.value, dst - n.left * Px::size, n.left);
  Px::set(around.value, dst + n.width * Px::size, n.right);
}

template <class Px> void fillSides(Replicate, const uint8_t* src, uint8_t* dst, Sides n) {
  Px::set(src, dst - n.left * Px::size, n.left);
  Px::set(src + (n.width - 1) * Px::size, dst + n.width * Px::size, n.right);
}

template <class Px> void fillSides(Mirror, const uint8_t* src, uint8_t* dst, Sides n) {
  const size_t turn = n.width - 1, left = std::min(n.left, turn), right = std::min(n.right, turn);
  uint8_t *const begin = dst - left * Px::size, *const end = dst + n.width * Px::size;
  Px::flip(src + Px::size, begin, left);
  Px::flip(src + (turn - right) * Px::size, end, right);
  const size_t period = std::max<size_t>(2 * turn, 1);
  repeatLeft<Px>(period, begin, n.left - left);
  repeatRight<Px>(period, end + right * Px::size, n.right - right);
}

template <class Px> void fillSides(Wrap, const uint8_t*, uint8_t* dst, Sides n) {
  repeatLeft<Px>(n.width, dst, n.left);
  repeatRight<Px>(n.width, dst + n.width * Px::size, n.right);
}

template <class Px, class Outside>
void build(Outside outside, Image<const uint8_t> src, Image<uint8_t> dst, const Frame& frame) {
  const size_t left = frame.left, width = frame.image.width;
  const Sides sides{left, width, frame.whole.width - left - width};
  for (int y = 0; y < frame.whole.height; ++y) {
    const int row = Outside::inside(y - frame.top, frame.image.height);
    uint8_t* const to = dst.row(y);
    if constexpr (std::is_same_v<Outside, Constant>) {
      if (row < 0 || row >= frame.image.height) {
        Px::set(outside.value, to, frame.whole.width);
        continue;
      }
    }
    const uint8_t* const from = src.row(row);
    uint8_t* const middle = to + left * Px::size;
    if (from != middle) Px::copy(from, middle, width);
    fillSides<Px>(outside, from, middle, sides);
  }
}

}  // namespace

namespace border {

template <int size>
void copy(BorderType type, const void* value, Image<const uint8_t> src, Image<uint8_t> dst, const Frame& frame) {
  using Px = Pixels<uint8_t, size, size>;
  switch (type & 15) {
    case BorderMirror:
      return build<Px>(Mirror(), src, dst, frame);
    case BorderConstant:
      return build<Px>(Constant{static_cast<const uint8_t*>(value)}, src, dst, frame);
    default:
      return build<Px>(Replicate(), src, dst, frame);
  }
}

#define OZRI_BORDERS_OF(size) \
  template void copy<size>(BorderType, const void*, Image<const uint8_t>, Image<uint8_t>, const Frame&);
OZRI_BORDERS_OF(1)
OZRI_BORDERS_OF(2)
OZRI_BORDERS_OF(3)
OZRI_BORDERS_OF(4)
OZRI_BORDERS_OF(6)
OZRI_BORDERS_OF(8)
OZRI_BORDERS_OF(12)
OZRI_BORDERS_OF(16)
OZRI_BORDERS_OF(24)

}  // namespace border
}  // namespace ozri
