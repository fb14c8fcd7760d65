#include "core/vectors.h"

namespace ozri {
namespace {

using Bytes = Vec<uint8_t>;

// As many whole elements as fit into a vector, and the bytes they take.
template <int size> constexpr int group = 16 / size;
template <int size> constexpr int groupBytes = group<size>* size;

// Elements that don't fill a vector lie at one of its ends.
enum End { Front, Back };

// The elements at one end of a vector, turned around and put at its front.
template <int size, End end> Bytes turned(Bytes v) {
  if constexpr (size == 16) return v;
  return hn::TableLookupBytesOr0(v, byteVector<[](int i) {
                                   const int element = group<size> - 1 - i / size;
                                   const int start = end == Front ? 0 : 16 - groupBytes<size>;
                                   return element < 0 ? 0x80 : start + element * size + i % size;
                                 }>());
}

// What is shorter than a vector goes element by element. So do pixels with an alpha of 32 bits, so that another thread
// may write it: smaller ones would take several times as long.
template <int size, int written> constexpr bool goesByVectors(size_t len) {
  return !(written < size && size == 16) && len * size >= 16;
}

template <int bytes> void swap(uint8_t* a, uint8_t* b) {
  if constexpr (bytes > 8) {  // of which the compiler would write copies to the stack
    const __m128i first = firstBytes<8>(a), second = firstBytes<8>(b);
    swap<bytes - 8>(a + 8, b + 8);
    _mm_storel_epi64(reinterpret_cast<__m128i*>(a), second);
    _mm_storel_epi64(reinterpret_cast<__m128i*>(b), first);
  } else {
    const auto first = loadOne<Pixel<uint8_t, bytes>>(a);
    std::memcpy(a, b, bytes);
    storeOne<Pixel<uint8_t, bytes>>(first, b);
  }
}

// What isn't written of an element stays as it was.
template <int size, int written> Bytes merged(Bytes v, Bytes before) {
  if constexpr (written == size) return v;
  return hn::IfVecThenElse(byteVector<[](int i) { return i % size < written ? 0 : 0xFF; }>(), before, v);
}

// The elements at a vector's front, and nothing behind them.
template <int size> void storeGroup(Bytes v, uint8_t* dst) {
  if constexpr (groupBytes<size> == 16) return store(v, dst);
  constexpr int rest = groupBytes<size> - 8;
  _mm_storel_epi64(reinterpret_cast<__m128i*>(dst), v.raw);
  _mm_storel_epi64(reinterpret_cast<__m128i*>(dst + rest), _mm_srli_si128(v.raw, rest));
}

// Processors copy words, and store one again and again, faster than any loop over vectors does, once they are under
// way.
void copyWords(const void* src, void* dst, size_t words) {
  __asm__ volatile("rep movsl" : "+S"(src), "+D"(dst), "+c"(words) : : "memory");
}
void repeatWord(uint32_t word, void* dst, size_t words) {
  __asm__ volatile("rep stosl" : "+D"(dst), "+c"(words) : "a"(word) : "memory");
}
constexpr size_t worthRepeating = 4096, worthCopying = 1536;

// Rows of `part` bytes to twice as many: the first of each and the last, which may overlap.
template <int part> void copyParts(Image<const uint8_t> src, Image<uint8_t> dst, size_t bytes, int rows) {
  using Part = Pixel<uint8_t, part>;
  for (; rows > 0; --rows, src.first += src.step, dst.first += dst.step) {
    const Part first = loadOne<Part>(src.first), last = loadOne<Part>(src.first + bytes - part);
    storeOne<Part>(first, dst.first), storeOne<Part>(last, dst.first + bytes - part);
  }
}
// The same for n vectors.
template <int n> void copyRows(Image<const uint8_t> src, Image<uint8_t> dst, size_t bytes, int rows) {
  for (; rows > 0; --rows, src.first += src.step, dst.first += dst.step) {
    Bytes first[n], last[n];
    for (int i = 0; i < n; ++i) first[i] = load(src.first + 16 * i), last[i] = load(src.first + bytes - 16 * (i + 1));
    for (int i = 0; i < n; ++i) store(first[i], dst.first + 16 * i), store(last[i], dst.first + bytes - 16 * (i + 1));
  }
}

// A store writes a whole vector, whose last bytes the next one overwrites. The last group may overlap the one before.
template <int size, int written>
[[gnu::always_inline]] inline void flipRow(const uint8_t* from, uint8_t* to, size_t len) {
  constexpr int step = groupBytes<size>;
  uint8_t* const last = to + len * size - step;
  const uint8_t* end = from + len * size - 16;
#pragma GCC unroll 4
  for (; to < last; to += step, end -= step) store(merged<size, written>(turned<size, Back>(load(end)), load(to)), to);
  storeGroup<size>(merged<size, written>(turned<size, Front>(load(from)), load(last + step - 16)), last);
}

// The last group is taken before any other has changed.
template <int size, int written> [[gnu::always_inline]] inline void exchangeRow(uint8_t* a, uint8_t* b, size_t len) {
  uint8_t *const lastOfA = a + len * size - 16, *const lastOfB = b + len * size - 16;
  const Bytes lastA = load(lastOfA), lastB = load(lastOfB);
#pragma GCC unroll 4
  for (; a < lastOfA; a += 16, b += 16) {
    const Bytes x = load(a), y = load(b);
    store(merged<size, written>(y, x), a);
    store(merged<size, written>(x, y), b);
  }
  store(merged<size, written>(lastB, lastA), lastOfA);
  store(merged<size, written>(lastA, lastB), lastOfB);
}

// Here a group's store touches nothing that a later one loads: the processor would wait for it.
template <int size, int written>
[[gnu::always_inline]] inline void exchangeFlippedRow(uint8_t* a, uint8_t* b, size_t len) {
  constexpr int step = groupBytes<size>;
  uint8_t* const last = a + len * size - step;
  uint8_t* end = b + len * size - 16;
  const Bytes lastOfA = load(last + step - 16), firstOfB = load(b);
#pragma GCC unroll 4
  for (; a < last; a += step, end -= step) {
    const Bytes x = load(a), y = load(end);
    storeGroup<size>(merged<size, written>(turned<size, Back>(y), x), a);
    storeGroup<size>(merged<size, written>(turned<size, Front>(x), y), end + 16 - step);
  }
  storeGroup<size>(merged<size, written>(turned<size, Front>(firstOfB), lastOfA), last);
  storeGroup<size>(merged<size, written>(turned<size, Back>(lastOfA), firstOfB), b);
}

}  // namespace

namespace vectors {

void copy(const void* src, void* dst, size_t bytes) {
  if (bytes < 16) return void(std::memcpy(dst, src, bytes));
  auto* from = static_cast<const uint8_t*>(src);
  auto* to = static_cast<uint8_t*>(dst);
  const Bytes last = load(from + bytes - 16);
  uint8_t* const lastTo = to + bytes - 16;
  if (bytes >= worthCopying) {
    copyWords(src, dst, bytes / 4);
  } else {
    for (; bytes > 64; bytes -= 64, from += 64, to += 64) {
      const Bytes some[] = {load(from), load(from + 16), load(from + 32), load(from + 48)};
      for (int i = 0; i < 4; ++i) store(some[i], to + 16 * i);
    }
    for (; bytes > 16; bytes -= 16, from += 16, to += 16) store(load(from), to);
  }
  store(last, lastTo);
}

void copy(Image<const uint8_t> src, Image<uint8_t> dst, size_t bytes, int rows) {
  if (bytes == 0 || bytes > 128) {
    for (int y = 0; y < rows; ++y) copyVector(src.row(y), dst.row(y), bytes);
  } else if (bytes < 2) {
    copyParts<1>(src, dst, bytes, rows);
  } else if (bytes < 4) {
    copyParts<2>(src, dst, bytes, rows);
  } else if (bytes < 8) {
    copyParts<4>(src, dst, bytes, rows);
  } else if (bytes < 16) {
    copyParts<8>(src, dst, bytes, rows);
  } else if (bytes <= 32) {
    copyRows<1>(src, dst, bytes, rows);
  } else if (bytes <= 64) {
    copyRows<2>(src, dst, bytes, rows);
  } else {
    copyRows<4>(src, dst, bytes, rows);
  }
}

template <int size> void fill(const void* element, void* dst, size_t len) {
  auto* to = static_cast<uint8_t*>(dst);
  size_t bytes = len * size;
  // The memset of 32-bit Windows takes up to five times as long.
  if constexpr (size == 1 && sizeof(void*) == 8) {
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

template <int size> void fill(const void* element, Image<uint8_t> dst, size_t len, int rows) {
  const size_t bytes = len * size;
  if (dst.step == static_cast<ptrdiff_t>(bytes)) return fill<size>(element, dst.first, len * static_cast<size_t>(rows));
  if (bytes < 16 || bytes > 128) {
    for (int y = 0; y < rows; ++y) fill<size>(element, dst.row(y), len);
  } else {
    uint8_t row[128];
    fill<size>(element, row, len);
    copy({row, 0}, dst, bytes, rows);
  }
}

template <int size, int written> void flip(Image<const uint8_t> src, Image<uint8_t> dst, size_t len, int rows) {
  // An image without gaps whose rows change their order too is one long row.
  if (const auto bytes = static_cast<ptrdiff_t>(len * size); src.step == -bytes && dst.step == bytes) {
    src.first = src.row(rows - 1);
    len *= static_cast<size_t>(rows);
    rows = 1;
  }
  if (!goesByVectors<size, written>(len)) {
    for (int y = 0; y < rows; ++y)
      for (size_t i = 0; i < len; ++i) std::memcpy(dst.row(y) + i * size, src.row(y) + (len - 1 - i) * size, written);
    return;
  }
  for (int y = 0; y < rows; ++y) flipRow<size, written>(src.row(y), dst.row(y), len);
}

template <int size, int written> void exchange(Image<uint8_t> a, Image<uint8_t> b, size_t len, int rows) {
  if constexpr (size > 1 && written == size) return exchange<1, 1>(a, b, len * size, rows);
  if (!goesByVectors<size, written>(len)) {
    for (int y = 0; y < rows; ++y)
      for (size_t i = 0; i < len; ++i) swap<written>(a.row(y) + i * size, b.row(y) + i * size);
    return;
  }
  for (int y = 0; y < rows; ++y) exchangeRow<size, written>(a.row(y), b.row(y), len);
}

template <int size, int written> void exchangeFlipped(Image<uint8_t> a, Image<uint8_t> b, size_t len, int rows) {
  if (!goesByVectors<size, written>(len)) {
    for (int y = 0; y < rows; ++y)
      for (size_t i = 0; i < len; ++i) swap<written>(a.row(y) + i * size, b.row(y) + (len - 1 - i) * size);
    return;
  }
  for (int y = 0; y < rows; ++y) exchangeFlippedRow<size, written>(a.row(y), b.row(y), len);
}

#define OZRI_MOVES_OF(size, written)                                                    \
  template void flip<size, written>(Image<const uint8_t>, Image<uint8_t>, size_t, int); \
  template void exchange<size, written>(Image<uint8_t>, Image<uint8_t>, size_t, int);   \
  template void exchangeFlipped<size, written>(Image<uint8_t>, Image<uint8_t>, size_t, int);
#define OZRI_VECTORS_OF(size)                                         \
  template void fill<size>(const void*, void*, size_t);               \
  template void fill<size>(const void*, Image<uint8_t>, size_t, int); \
  OZRI_MOVES_OF(size, size)
OZRI_VECTORS_OF(1)
OZRI_VECTORS_OF(2)
OZRI_VECTORS_OF(3)
OZRI_VECTORS_OF(4)
OZRI_VECTORS_OF(6)
OZRI_VECTORS_OF(8)
OZRI_VECTORS_OF(12)
OZRI_VECTORS_OF(16)
OZRI_MOVES_OF(4, 3)
OZRI_MOVES_OF(8, 6)
OZRI_MOVES_OF(16, 12)

}  // namespace vectors

void streamBytes(const void* src, void* dst, size_t len) {
  auto* from = static_cast<const uint8_t*>(src);
  auto* to = static_cast<uint8_t*>(dst);
  // Only whole lines of the cache: one that is also written in the ordinary way costs many times as much, and short
  // rows have too many of those.
  if (len >= 1024) {
    const size_t ahead = -reinterpret_cast<uintptr_t>(to) & 63;
    std::memcpy(to, from, ahead);
    for (from += ahead, to += ahead, len -= ahead; len >= 64; from += 64, to += 64, len -= 64)
      for (int i = 0; i < 64; i += 16) hn::Stream(load(from + i), Tag<uint8_t>(), to + i);
  }
  std::memcpy(to, from, len);
}

}  // namespace ozri
