// Channels of pixels in another order, and one channel in the place of several.
#include "ozri/swapchannels.h"

#include <algorithm>
#include <bit>

#include "core/checks.h"
#include "core/image.h"
#include "core/simd.h"
#include "core/vectors.h"
#include "pixels/planes.h"

namespace ozri {
namespace {

// Pixels whose channels come from where `order` says: a number below `from` is a channel of the source, 3 is the value
// if the source has only three, and with 4 a channel stays as it is.
template <class T, int from, int to> class Reordered {
 public:
  // Builds the tables with which put() makes a vector of destination pixels at once. For uint8_t
  // from three channels to four with the order {2, 1, 0, 3}, byte 4 begins pixel 1 and takes
  // source byte 1 * 3 + 2 = 5, while byte 7 takes the value.
  Reordered(const int (&order)[to], T value) : value(value) {
    uint8_t shuffled[16], filled[16] = {}, kept[16] = {};
    for (int i = 0; i < 16; ++i) {
      const int pixel = i / dstPixel, channel = order[i % dstPixel / size], byte = i % size;
      // TableLookupBytesOr0 makes zero of an index with the top bit set, so bytes of the value and
      // bytes to be kept can be put in with a plain OR.
      shuffled[i] = 0x80;
      // Happens only with three channels in the destination, as four fill the vector exactly.
      // Three channels of uint8_t give groups of 5 pixels, and byte 15 is the next pixel's first.
      // When src is dst, that byte has to be written back unchanged, or the next pixel would be
      // spoilt before the loop for single pixels reads it.
      if (pixel >= group)
        shuffled[i] = static_cast<uint8_t>(i);  // in place, the next pixel begins here
      else if (channel < from)
        shuffled[i] = static_cast<uint8_t>(pixel * srcPixel + channel * size + byte);
      else if (channel == 3)
        std::memcpy(filled + i, reinterpret_cast<const char*>(&value) + byte, 1);
      else
        kept[i] = 0xFF;
    }
    // The tables serve whole vectors; the order is copied too, for the pixels handled singly.
    // onlyAlphaStays holds if the first 4 in the order is its last entry, as in {2, 1, 0, 4} but
    // not in {4, 1, 0, 4}.
    shuffle = load(shuffled);
    fill = load(filled);
    keep = load(kept);
    std::copy(order, order + to, this->order);
    onlyAlphaStays = to == 4 && std::find(order, order + to, 4) == order + 3;
  }

  bool keepsAny() const { return std::find(order, order + to, 4) != order + to; }

  // src may be dst. No load waits for the store before it, which may have written the byte where the load begins.
  template <bool keeps> void row(const uint8_t* src, uint8_t* dst, size_t len) const {
    constexpr int smaller = std::min(srcPixel, dstPixel);
    // Both rows must have room for a full vector. `steps` leaves out the vector written after the
    // loop, and the test against 32 keeps the unsigned subtraction from wrapping. For 20 pixels of
    // 3 bytes, steps is 28 / 15 + 1 = 2: three vectors cover 15 pixels, the last load ends at byte
    // 46 of 60, and 5 pixels are left for the loop below.
    if (len * smaller >= 16) {
      size_t steps = len * smaller < 32 ? 0 : (len * smaller - 32) / (group * smaller) + 1;
      len -= steps * group;
      Vec<uint8_t> next = load(src);
#pragma GCC unroll 4
      for (; steps > 0; --steps, dst += group * dstPixel) {
        const auto now = next;
        next = load(src += group * srcPixel);
        put<keeps>(now, dst);
      }
      put<keeps>(next, dst);
      src += group * srcPixel;
      dst += group * dstPixel;
      len -= group;
    }
    for (; len > 0; --len, src += srcPixel, dst += dstPixel) {
      // The pixel is copied out before any of it is written, so that src may be dst. A source of
      // four channels overwrites the last entry and one of three leaves the value there, which
      // gives a 3 in the order its two meanings.
      T channels[4] = {0, 0, 0, value};
      std::memcpy(channels, src, srcPixel);
      for (int i = 0; i < to; ++i)
        if (order[i] < 4) std::memcpy(dst + i * size, channels + order[i], size);
    }
  }

 private:
  static constexpr int size = sizeof(T), srcPixel = from * size, dstPixel = to * size;
  static constexpr int group = 16 / std::max(srcPixel, dstPixel);  // the pixels that fit into a vector

  template <bool keeps> void put(Vec<uint8_t> src, uint8_t* dst) const {
    auto result = hn::TableLookupBytesOr0(src, shuffle);
    if constexpr (from < to) result = hn::Or(result, fill);
    // With 32-bit channels a vector is one pixel. If just its fourth channel stays, storeColours
    // takes the place of loading dst and blending it in.
    if (keeps && dstPixel == 16 && onlyAlphaStays) return storeColours(result, dst);
    if constexpr (keeps) result = hn::Or(result, hn::And(load(dst), keep));
    store(result, dst);
  }

  Vec<uint8_t> shuffle, fill, keep;
  int order[to];
  bool onlyAlphaStays;
  T value;
};

template <class From, class To, class T>
Status swapChannels(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, const int32_t* dstOrder,
                    T value = T(0)) {
  constexpr int from = From::channels, to = To::channels;
  // Where the source has fewer channels than dst, any number from 0 up is allowed, and those above
  // 4 count as 4: 7 leaves the channel as it is. Elsewhere the number must be below From::given. A
  // negative one fails either way, as -1 becomes 4294967295 when unsigned.
  constexpr uint32_t highest = from < to ? INT32_MAX : From::given - 1;
  int order[to];
  // Channels from To::given on have no entry in dstOrder and keep this 4, so they stay as they are
  // in dst.
  std::fill(order, order + to, 4);
  for (int i = 0; i < To::given; ++i) {
    if (static_cast<uint32_t>(dstOrder[i]) > highest) return StatusChannelOrderError;
    order[i] = std::min(dstOrder[i], 4);
  }
  const Reordered<T, from, to> reordered(order, value);
  // `keeps` is a template argument so that the choice is made once for the image, and rows without
  // kept channels never load dst.
  auto swapRows = [&]<bool keeps>(std::bool_constant<keeps>) {
    runRows(
        size.width, size.height,
        [=](size_t len, auto* from, auto* to) { reordered.template row<keeps>(from->bytes, to->bytes, len); },
        pixels<from>(src, srcStep), pixels<to>(dst, dstStep));
  };
  if (reordered.keepsAny())
    swapRows(std::true_type());
  else
    swapRows(std::false_type());
  return StatusOk;
}

constexpr Status movingSteps(int src, int dst) { return require(src != 0 && dst != 0, StatusStepError); }

// The sequence of checks decides which error is reported when several apply: with a step of 0 and
// a null dstOrder it is the step here, but the pointer in orderBeforeSteps.
Status stepsBeforeOrder(const void* src, int srcStep, const void* dst, int dstStep, RoiSize size,
                        const int32_t* dstOrder) {
  return firstError({pointers(src, dst), movingSteps(srcStep, dstStep), sides(size), pointers(dstOrder)});
}
Status orderBeforeSteps(const void* src, int srcStep, const void* dst, int dstStep, RoiSize size,
                        const int32_t* dstOrder) {
  return firstError({pointers(src, dst, dstOrder), sides(size), movingSteps(srcStep, dstStep)});
}

template <int channels> Status duplicate(const uint8_t* src, int srcStep, uint8_t* dst, int dstStep, RoiSize size) {
  if (Status s = firstError({pointers(src, dst), sides(size)})) return s;
  runRows(
      size.width, size.height,
      [](size_t len, auto* to, const uint8_t* from) {
        // The same row serves as each plane. There must be as many planes as dst has channels,
        // since mergeRow writes one channel for each.
        if constexpr (channels == 3)
          mergeRow(len, to, from, from, from);
        else
          mergeRow(len, to, from, from, from, from);
      },
      pixels<channels>(dst, dstStep), Image(src, srcStep));
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// `check` has to come first, as swapChannels reads dstOrder without testing it for null.
#define OZRI_SWAP(name, T, From, To, check)                                                       \
  extern "C" Status name(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize, \
                         const int32_t* dstOrder) {                                               \
    if (Status s = check(src, srcStep, dst, dstStep, roiSize, dstOrder)) return s;                \
    return swapChannels<From, To>(raw(src), srcStep, raw(dst), dstStep, roiSize, dstOrder);       \
  }
// The value must have the type that raw() gives the pixels, because swapChannels deduces one T
// from both. bit_cast changes the type and not the bits: 1.0f goes on as 0x3F800000.
#define OZRI_SWAP_WITH_VALUE(name, T)                                                             \
  extern "C" Status name(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize, \
                         const int32_t* dstOrder, T value) {                                      \
    if (Status s = orderBeforeSteps(src, srcStep, dst, dstStep, roiSize, dstOrder)) return s;     \
    return swapChannels<C3, C4>(raw(src), srcStep, raw(dst), dstStep, roiSize, dstOrder,          \
                                std::bit_cast<hwy::MakeUnsigned<T>>(value));                      \
  }

// An image that is swapped onto itself has one step.
extern "C" Status ozriSwapChannels_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
                                          RoiSize roiSize, const int32_t* dstOrder) {
  if (Status s = orderBeforeSteps(src, srcStep, dst, dstStep, roiSize, dstOrder)) return s;
  return swapChannels<C3, C3>(src, src == dst ? dstStep : srcStep, dst, dstStep, roiSize, dstOrder);
}
OZRI_SWAP(ozriSwapChannels_16u_C3R, uint16_t, C3, C3, stepsBeforeOrder)
OZRI_SWAP(ozriSwapChannels_16s_C3R, int16_t, C3, C3, stepsBeforeOrder)
OZRI_SWAP(ozriSwapChannels_32s_C3R, int32_t, C3, C3, stepsBeforeOrder)
OZRI_SWAP(ozriSwapChannels_32f_C3R, float, C3, C3, stepsBeforeOrder)

OZRI_SWAP(ozriSwapChannels_8u_C4R, uint8_t, C4, C4, stepsBeforeOrder)
OZRI_SWAP(ozriSwapChannels_16u_C4R, uint16_t, C4, C4, stepsBeforeOrder)
OZRI_SWAP(ozriSwapChannels_16s_C4R, int16_t, C4, C4, stepsBeforeOrder)
OZRI_SWAP(ozriSwapChannels_32s_C4R, int32_t, C4, C4, stepsBeforeOrder)
OZRI_SWAP(ozriSwapChannels_32f_C4R, float, C4, C4, stepsBeforeOrder)

OZRI_SWAP(ozriSwapChannels_8u_AC4R, uint8_t, AC4, AC4, stepsBeforeOrder)
OZRI_SWAP(ozriSwapChannels_16u_AC4R, uint16_t, AC4, AC4, stepsBeforeOrder)
OZRI_SWAP(ozriSwapChannels_16s_AC4R, int16_t, AC4, AC4, stepsBeforeOrder)
OZRI_SWAP(ozriSwapChannels_32s_AC4R, int32_t, AC4, AC4, stepsBeforeOrder)
OZRI_SWAP(ozriSwapChannels_32f_AC4R, float, AC4, AC4, stepsBeforeOrder)

OZRI_SWAP(ozriSwapChannels_8u_C4C3R, uint8_t, C4, C3, orderBeforeSteps)
OZRI_SWAP(ozriSwapChannels_16u_C4C3R, uint16_t, C4, C3, orderBeforeSteps)
OZRI_SWAP(ozriSwapChannels_16s_C4C3R, int16_t, C4, C3, orderBeforeSteps)
OZRI_SWAP(ozriSwapChannels_32s_C4C3R, int32_t, C4, C3, orderBeforeSteps)
OZRI_SWAP(ozriSwapChannels_32f_C4C3R, float, C4, C3, orderBeforeSteps)

OZRI_SWAP_WITH_VALUE(ozriSwapChannels_8u_C3C4R, uint8_t)
OZRI_SWAP_WITH_VALUE(ozriSwapChannels_16u_C3C4R, uint16_t)
OZRI_SWAP_WITH_VALUE(ozriSwapChannels_16s_C3C4R, int16_t)
OZRI_SWAP_WITH_VALUE(ozriSwapChannels_32s_C3C4R, int32_t)
OZRI_SWAP_WITH_VALUE(ozriSwapChannels_32f_C3C4R, float)

extern "C" Status ozriSwapChannels_8u_C3IR(uint8_t* srcDst, int32_t srcDstStep, RoiSize roiSize,
                                           const int32_t* dstOrder) {
  if (Status s = stepsBeforeOrder(srcDst, srcDstStep, srcDst, srcDstStep, roiSize, dstOrder)) return s;
  return swapChannels<C3, C3>(srcDst, srcDstStep, srcDst, srcDstStep, roiSize, dstOrder);
}
extern "C" Status ozriSwapChannels_8u_C4IR(uint8_t* srcDst, int32_t srcDstStep, RoiSize roiSize,
                                           const int32_t* dstOrder) {
  // A third sequence of checks, unlike either helper's: both pointers, then the step, then the
  // size. With a step of 0 and a null dstOrder this reports the pointer, where the C3 form in
  // place reports the step.
  if (Status s = firstError({pointers(srcDst, dstOrder), movingSteps(srcDstStep, srcDstStep), sides(roiSize)}))
    return s;
  return swapChannels<C4, C4>(srcDst, srcDstStep, srcDst, srcDstStep, roiSize, dstOrder);
}

extern "C" Status ozriDup_8u_C1C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
                                   RoiSize roiSize) {
  return duplicate<3>(src, srcStep, dst, dstStep, roiSize);
}
extern "C" Status ozriDup_8u_C1C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
                                   RoiSize roiSize) {
  // The fourth channel is written like the others: a source byte of 7 becomes 7, 7, 7, 7.
  return duplicate<4>(src, srcStep, dst, dstStep, roiSize);
}
