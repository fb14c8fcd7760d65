// Images with one bit for each pixel, turned into others and back, 16 pixels at a time.
#include "ozri/bits.h"

#include <bit>

#include "core/checks.h"
#include "core/image.h"
#include "core/simd.h"

namespace ozri {
namespace {

// Only the bytes that hold pixels are read.
uint32_t takeBits(const uint8_t* src, int first, int count) {
  uint32_t bits = 0;
  // The lowest bit of a byte is its first pixel. With first = 3 and count = 5 one byte is read,
  // and 0x28 becomes 5: pixels 0 and 2 are set. With first at most 7 and count at most 16, three
  // bytes suffice. Bits above count may belong to later pixels, so callers must ignore them.
  for (int i = 0; i * 8 < first + count; ++i) bits |= static_cast<uint32_t>(src[i]) << i * 8;
  return bits >> first;
}

// Values come as the unsigned integers that have their bits.
template <class T> void putGray(uint32_t bits, T* dst, Vec<T> value0, Vec<T> value1) {
  // One bit for each lane, in the order of the pixels. The last is negative because bit 15 is the
  // sign of an int16_t.
  static constexpr int16_t places[16] = {1,     2,     4,     8,     16,     32,     64,     128,
                                         0x100, 0x200, 0x400, 0x800, 0x1000, 0x2000, 0x4000, -0x8000};
  const auto isSet = [all = splat(static_cast<int16_t>(bits))](const int16_t* places) {
    return hn::VecFromMask(Tag<int16_t>(), hn::TestBit(all, load(places)));
  };
  const Pair<int16_t> set = {isSet(places), isSet(places + 8)};
  // The blend needs lanes that are all ones or all zeros. The parameter `bits` hides the function
  // of that name, hence the namespace.
  const auto put = [&](auto mask, T* dst) { store(hn::IfVecThenElse(ozri::bits<T>(mask), value1, value0), dst); };
  if constexpr (sizeof(T) == 1) {
    put(narrow<int8_t>(set), dst);
  } else if constexpr (sizeof(T) == 2) {
    put(set.low, dst);
    put(set.high, dst + 8);
  } else {
    // Widening signed lanes repeats the sign, so -1 stays all ones in 32 bits; unsigned lanes
    // would leave the upper half zero.
    const Pair<int32_t> low = widen(set.low), high = widen(set.high);
    put(low.low, dst);
    put(low.high, dst + 4);
    put(high.low, dst + 8);
    put(high.high, dst + 12);
  }
}

template <class T>
Status toGray(const uint8_t* src, int srcStep, int bitOffset, T* dst, int dstStep, RoiSize size, T value0, T value1) {
  if (Status s = firstError(
          {pointers(src, dst), sides(size), steps(srcStep, dstStep), require(bitOffset >= 0, StatusSizeError)}))
    return s;
  // Only the position within the first byte counts: an offset of 11 acts as 3.
  const int first = bitOffset & 7;
  const Vec<T> zeros = splat(value0), ones = splat(value1);
  for (int y = 0; y < size.height; ++y) {
    const uint8_t* from = Image(src, srcStep).row(y);
    T* to = Image(dst, dstStep).row(y);
    int64_t x = 0;  // the widest rows end where an int would wrap
    for (; x + 16 <= size.width; x += 16) putGray(takeBits(from + x / 8, first, 16), to + x, zeros, ones);
    if (const int rest = static_cast<int>(size.width - x)) {
      // putGray() stores 16 values whatever the rest, so they go here first and nothing behind the
      // row is overwritten. A width of 35 leaves 3 to copy.
      T last[16];
      putGray(takeBits(from + x / 8, first, rest), last, zeros, ones);
      std::memcpy(to + x, last, rest * sizeof(T));
    }
  }
  return StatusOk;
}

// A bit for each of 16 pixels.
template <class T> uint32_t above(const T* src, Vec<T> threshold) {
  using Mask = hwy::MakeSigned<T>;
  // The comparison is strict: a pixel equal to the threshold gives 0, as does a float that is NaN.
  // The masks are taken as signed, so that -1 is still -1 after narrowing.
  const auto isAbove = [&](int i) { return bits<Mask>(hn::VecFromMask(Tag<T>(), load(src + i) > threshold)); };
  Vec<int8_t> all;
  if constexpr (sizeof(T) == 1)
    all = isAbove(0);
  else if constexpr (sizeof(T) == 2)
    all = narrow<int8_t>({isAbove(0), isAbove(8)});
  else
    all = narrow<int8_t>({narrow<int16_t>({isAbove(0), isAbove(4)}), narrow<int16_t>({isAbove(8), isAbove(12)})});
  // Takes the top bit of each byte, with pixel 0 in bit 0, so nothing above bit 15 is set.
  return _mm_movemask_epi8(all.raw);
}

template <class T>
Status toBits(const T* src, int srcStep, uint8_t* dst, int dstStep, int bitOffset, RoiSize size, T threshold) {
  if (Status s = firstError(
          {pointers(src, dst), sides(size), steps(srcStep, dstStep), require(bitOffset >= 0, StatusSizeError)}))
    return s;
  const Vec<T> limit = splat(threshold);
  for (int y = 0; y < size.height; ++y) {
    const T* from = Image(src, srcStep).row(y);
    uint8_t* to = Image(dst, dstStep).row(y);
    // Bits wait until they fill a byte. The first ones stand before the region.
    int waiting = bitOffset & 7;
    // Keeps what the first byte holds before the region, since that byte is stored whole later.
    // For waiting = 0 the mask is 0 and nothing is kept.
    uint32_t bits = *to & ((1u << waiting) - 1);
    int64_t x = 0;  // the widest rows end where an int would wrap
    for (; x + 16 <= size.width; x += 16) {
      // At most 7 + 16 = 23 bits are in use. With 3 waiting there are 19: 16 are stored, and 3
      // remain after the shift, so waiting does not change in this loop.
      bits |= above(from + x, limit) << waiting;
      storeOne<uint16_t>(static_cast<uint16_t>(bits), to);
      to += 2;
      bits >>= 16;
    }
    if (const int rest = static_cast<int>(size.width - x)) {
      T last[16] = {};
      std::memcpy(last, from + x, rest * sizeof(T));
      // The zeros that pad `last` exceed a negative threshold, so bits beyond the rest must be
      // masked off, or they would spill into pixels behind the region.
      bits |= (above(last, limit) & ((1u << rest) - 1)) << waiting;
      // With 3 waiting and a rest of 7, one byte goes out and 2 bits remain.
      for (waiting += rest; waiting >= 8; waiting -= 8, bits >>= 8) *to++ = static_cast<uint8_t>(bits);
    }
    // The last byte is shared with what follows the region, whose bits are put back from the
    // destination. When nothing waits, the byte is not touched, as it may lie behind the row.
    if (waiting) *to = static_cast<uint8_t>(bits | (*to & ~0u << waiting));
  }
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// Pixels are only chosen here, not calculated with, so each type passes as the unsigned integer of
// its size, and int16_t and uint16_t share one toGray(). The way back compares, and there the type
// itself must be kept.
#define BIN_TO_GRAY(name, T)                                                                                 \
  extern "C" Status name(const uint8_t* src, int32_t srcStep, int32_t srcBitOffset, T* dst, int32_t dstStep, \
                         RoiSize roiSize, T value0, T value1) {                                              \
    using Bits = hwy::MakeUnsigned<T>;                                                                       \
    return toGray(src, srcStep, srcBitOffset, reinterpret_cast<Bits*>(dst), dstStep, roiSize,                \
                  std::bit_cast<Bits>(value0), std::bit_cast<Bits>(value1));                                 \
  }
BIN_TO_GRAY(ozriBinToGray_1u8u_C1R, uint8_t)
BIN_TO_GRAY(ozriBinToGray_1u16s_C1R, int16_t)
BIN_TO_GRAY(ozriBinToGray_1u16u_C1R, uint16_t)
BIN_TO_GRAY(ozriBinToGray_1u32f_C1R, float)

#define GRAY_TO_BIN(name, T)                                                                                 \
  extern "C" Status name(const T* src, int32_t srcStep, uint8_t* dst, int32_t dstStep, int32_t dstBitOffset, \
                         RoiSize roiSize, T threshold) {                                                     \
    return toBits(src, srcStep, dst, dstStep, dstBitOffset, roiSize, threshold);                             \
  }
GRAY_TO_BIN(ozriGrayToBin_8u1u_C1R, uint8_t)
GRAY_TO_BIN(ozriGrayToBin_16s1u_C1R, int16_t)
GRAY_TO_BIN(ozriGrayToBin_16u1u_C1R, uint16_t)
GRAY_TO_BIN(ozriGrayToBin_32f1u_C1R, float)
