#include "core/vectors.h"

namespace ozri {
namespace {

using Bytes = Vec<uint8_t>;

// As many whole elements as fit into a vector, and the bytes they take.
template <int size> constexpr int group = 16 / size;
template <int size> constexpr int groupBytes = group<size>* size;

// Turns around the elements at one end of a vector and puts them at the other. Bytes between them become 0.
template <int size> Bytes turnedToFront(Bytes v) {
  return hn::TableLookupBytesOr0(v, byteVector<[](int i) {
                                   const int element = 15 - i / size * size - (size - 1);
                                   return i < groupBytes<size> ? element + i % size : 0x80;
                                 }>());
}
template <int size> Bytes turnedToBack(Bytes v) {
  return hn::TableLookupBytesOr0(v, byteVector<[](int i) {
                                   const int element = (15 - i) / size * size;
                                   return element < groupBytes<size> ? element + size - 1 - (15 - i) % size : 0x80;
                                 }>());
}
template <int size> Bytes behindGroup(Bytes v) {
  return hn::And(v, byteVector<[](int i) { return i < groupBytes<size> ? 0 : 0xFF; }>());
}
template <int size> Bytes beforeGroup(Bytes v) {
  return hn::And(v, byteVector<[](int i) { return i < 16 - groupBytes<size> ? 0xFF : 0; }>());
}

template <int size> void flipOneByOne(const uint8_t* srcEnd, uint8_t* dst, size_t len) {
  for (; len > 0; --len, dst += size) std::memcpy(dst, srcEnd -= size, size);
}

// Processors store one word again and again faster than any loop over vectors does, once they are under way.
void repeatWord(uint32_t word, void* dst, size_t words) {
  __asm__ volatile("rep stosl" : "+D"(dst), "+c"(words) : "a"(word) : "memory");
}
constexpr size_t worthRepeating = 4096;

}  // namespace

namespace vectors {

template <int size> void fill(const void* element, void* dst, size_t len) {
  auto* to = static_cast<uint8_t*>(dst);
  size_t bytes = len * size;
  if constexpr (size == 1) {
    std::memset(dst, *static_cast<const uint8_t*>(element), len);
  } else if (bytes < 16) {
    for (; len > 0; --len, to += size) std::memcpy(to, element, size);
  } else {
    const Repeated<size> pattern(element);
    const Bytes first = pattern.at(0), second = pattern.at(1), third = pattern.at(2);
    uint8_t* const last = to + bytes - 16;
    // True for grey in any layout, too.
    const bool oneWord = _mm_movemask_epi8(_mm_cmpeq_epi32(first.raw, _mm_shuffle_epi32(first.raw, 0x39))) == 0xFFFF;
    if (oneWord && bytes >= worthRepeating) {
      repeatWord(static_cast<uint32_t>(_mm_cvtsi128_si32(first.raw)), to, bytes / 4);
    } else {
      for (; bytes > 48; bytes -= 48, to += 48) {
        store(first, to);
        store(second, to + 16);
        store(third, to + 32);
      }
      if (bytes > 16) store(first, to);
      if (bytes > 32) store(second, to + 16);
    }
    store(third, last);
  }
}

// A store writes a whole vector, whose last bytes the next one overwrites; the last elements go one by one.
template <int size> void flip(const void* src, void* dst, size_t len) {
  const uint8_t* end = static_cast<const uint8_t*>(src) + len * size;
  auto* to = static_cast<uint8_t*>(dst);
  for (; len * size >= 16; len -= group<size>, end -= groupBytes<size>, to += groupBytes<size>)
    store(turnedToFront<size>(load(end - 16)), to);
  flipOneByOne<size>(end, to, len);
}

template <int size> void flipInPlace(void* srcDst, size_t len) {
  auto* front = static_cast<uint8_t*>(srcDst);
  uint8_t* back = front + len * size;
  for (; back - front >= 32; front += groupBytes<size>, back -= groupBytes<size>) {
    const Bytes first = load(front), last = load(back - 16);
    store(hn::Or(turnedToFront<size>(last), behindGroup<size>(first)), front);
    store(hn::Or(turnedToBack<size>(first), beforeGroup<size>(last)), back - 16);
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

}  // namespace vectors

void streamBytes(const void* src, void* dst, size_t len) {
  auto* from = static_cast<const uint8_t*>(src);
  auto* to = static_cast<uint8_t*>(dst);
  // Streaming stores need aligned addresses.
  const size_t ahead = -reinterpret_cast<uintptr_t>(to) & 15;
  if (len >= 64 + ahead) {
    std::memcpy(to, from, 16);
    for (from += ahead, to += ahead, len -= ahead; len >= 64; from += 64, to += 64, len -= 64)
      for (int i = 0; i < 64; i += 16) hn::Stream(load(from + i), Tag<uint8_t>(), to + i);
  }
  std::memcpy(to, from, len);
}

}  // namespace ozri
