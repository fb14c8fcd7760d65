#include "core/vectors.h"

#include <utility>

#include "core/simd.h"

namespace ozri::vectors {
namespace {

using Bytes = Vec<uint8_t>;

// As many whole elements as fit into a vector, and the bytes they take.
template <int size> constexpr int group = 16 / size;
template <int size> constexpr int groupBytes = group<size>* size;

// Turns the elements around that fill the front of a vector, or its back (then the source has them at its back,
// too). A lane that gets nothing becomes 0.
template <int size, bool atBack> Bytes turned(Bytes v) {
  alignas(16) static constexpr auto lanesFrom = [] {
    struct {
      uint8_t lane[16];
    } from{};
    constexpr int unused = 16 - groupBytes<size>;
    for (uint8_t& lane : from.lane) lane = 0x80;
    for (int i = 0; i < groupBytes<size>; ++i) {
      const int element = group<size> - 1 - i / size;
      // What stands at one end of the row comes from the other, so the unused bytes change sides.
      from.lane[i + (atBack ? unused : 0)] = static_cast<uint8_t>(element * size + i % size + (atBack ? 0 : unused));
    }
    return from;
  }();
  return hn::TableLookupBytesOr0(v, load(lanesFrom.lane));
}

// The bytes of a vector that groups at its front, or at its back, leave alone.
template <int size, bool atBack> Bytes unused(Bytes v) {
  alignas(16) static constexpr auto kept = [] {
    struct {
      uint8_t lane[16];
    } mask{};
    for (int i = groupBytes<size>; i < 16; ++i) mask.lane[atBack ? 15 - i : i] = 0xFF;
    return mask;
  }();
  return hn::And(v, load(kept.lane));
}

template <int size> void flipOneByOne(const uint8_t* srcEnd, uint8_t* dst, size_t len) {
  for (; len > 0; --len, dst += size) std::memcpy(dst, srcEnd -= size, size);
}

}  // namespace

template <int size> void fill(const void* element, void* dst, size_t len) {
  if constexpr (size == 1) {
    std::memset(dst, *static_cast<const uint8_t*>(element), len);
  } else {
    auto* to = static_cast<uint8_t*>(dst);
    for (; len > 0; --len, to += size) std::memcpy(to, element, size);
  }
}

// A store writes a whole vector, whose last bytes the next one overwrites; the last elements go one by one.
template <int size> void flip(const void* src, void* dst, size_t len) {
  const uint8_t* end = static_cast<const uint8_t*>(src) + len * size;
  auto* to = static_cast<uint8_t*>(dst);
  for (; len * size >= 16; len -= group<size>, end -= groupBytes<size>, to += groupBytes<size>)
    store(turned<size, false>(load(end - 16)), to);
  flipOneByOne<size>(end, to, len);
}

template <int size> void flipInPlace(void* srcDst, size_t len) {
  auto* front = static_cast<uint8_t*>(srcDst);
  uint8_t* back = front + len * size;
  for (; back - front >= 32; front += groupBytes<size>, back -= groupBytes<size>) {
    const Bytes first = load(front), last = load(back - 16);
    store(hn::Or(turned<size, false>(last), unused<size, false>(first)), front);
    store(hn::Or(turned<size, true>(first), unused<size, true>(last)), back - 16);
  }
  uint8_t rest[32];
  const size_t left = static_cast<size_t>(back - front);
  std::memcpy(rest, front, left);
  flipOneByOne<size>(rest + left, front, left / size);
}

#define OZRI_VECTORS_OF(size)                           \
  template void fill<size>(const void*, void*, size_t); \
  template void flip<size>(const void*, void*, size_t); \
  template void flipInPlace<size>(void*, size_t);
OZRI_VECTORS_OF(1)
OZRI_VECTORS_OF(2)
OZRI_VECTORS_OF(3)
OZRI_VECTORS_OF(4)
OZRI_VECTORS_OF(6)
OZRI_VECTORS_OF(8)
OZRI_VECTORS_OF(12)
OZRI_VECTORS_OF(16)

}  // namespace ozri::vectors
