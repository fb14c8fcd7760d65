// A template held against every place of an image at which it lies wholly inside: sums of absolute differences.
#include "ozri/sad.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "core/checks.h"
#include "core/exports.h"
#include "core/image.h"
#include "core/overlap.h"
#include "core/simd.h"
#include "ozri/convolution.h"

namespace ozri::wide {
namespace {

// Sixteen places side by side: their words, and sums of those.
constexpr int vectors = 16 / lanes<uint16_t>;
struct Sums32 {
  Pair<uint32_t> part[vectors];

  void add(int i, Vec<uint16_t> words) {
    const auto wider = widen(words);
    part[i] = part[i] + Pair<uint32_t>{bits<uint32_t>(wider.low), bits<uint32_t>(wider.high)};
  }
  void store(uint32_t* to) const {
    for (const auto& sums : part) {
      storeHalves(sums.low, to, to + 8), storeHalves(sums.high, to + 4, to + 12);
      to += lanes<uint16_t>;
    }
  }
};

// Both differences, of which one stops at 0; those of signed words may take all 16 bits.
Vec<uint16_t> distance(Vec<uint16_t> a, Vec<uint16_t> b) {
  return hn::Or(hn::SaturatedSub(a, b), hn::SaturatedSub(b, a));
}
Vec<uint16_t> distance(Vec<int16_t> a, Vec<int16_t> b) { return bits<uint16_t>(hn::Max(a, b) - hn::Min(a, b)); }

// A row of the template against sixteen places of the image.
template <class T> void addRow(Sums32& sums, const T* src, const T* tpl, int width) {
  for (int x = 0; x < width; ++x) {
    const auto pixel = splat(loadOne<T>(tpl + x));
    for (int i = 0; i < vectors; ++i) sums.add(i, distance(load(src + x + i * lanes<T>), pixel));
  }
}
// Fewer than sixteen columns of bytes, whose differences add up in words.
void addRow(Sums32& sums, const uint8_t* src, const uint8_t* tpl, int width) {
  Vec<uint16_t> all[vectors];
  for (auto& words : all) words = zero<uint16_t>();
  for (int x = 0; x < width; ++x) {
    const auto pixel = splat<uint16_t>(loadOne<uint8_t>(tpl + x));
    for (int i = 0; i < vectors; ++i)
      all[i] = all[i] + distance(loadAs<uint16_t>(src + x + i * lanes<uint16_t>), pixel);
  }
  for (int i = 0; i < vectors; ++i) sums.add(i, all[i]);
}

// Divided by 2^shift, halves to even numbers, and clamped.
int32_t scaled(uint64_t sum, int shift) {
  if (shift > 62) return 0;
  if (shift > 0) sum = (sum + (uint64_t(1) << (shift - 1)) - 1 + (sum >> shift & 1)) >> shift;
  return static_cast<int32_t>(std::min<uint64_t>(sum, INT32_MAX));
}

template <class T> struct Matching {
  Image<const T> src, tpl;
  RoiSize size;  // of the template

  void operator()(int y, int results, int32_t* dst, int shift) const {
    if constexpr (std::is_same_v<T, uint8_t>)
      if (size.width >= 16) return inTurn<4>(y, results, dst, shift, &Matching::four);
    inTurn<16>(y, results, dst, shift, &Matching::sixteen);
  }

 private:
  // A function of its own, so that the sums stay in registers.
  [[gnu::noinline]] static void sumUp(Image<const T> src, Image<const T> tpl, RoiSize size, uint32_t* each) {
    Sums32 sums;
    for (auto& part : sums.part) part = {zero<uint32_t>(), zero<uint32_t>()};
    for (int j = 0; j < size.height; ++j) addRow(sums, src.row(j), tpl.row(j), size.width);
    sums.store(each);
  }
  // Sums for sixteen places: parts of the template whose sums fit into 32 bits go one by one.
  [[gnu::noinline]] void sixteen(int x, int y, uint64_t* sums) const {
    constexpr int most = 0x10000;
    std::fill_n(sums, 16, 0);
    for (int left = 0; left < size.width; left += most) {
      const int width = std::min(size.width - left, most), rows = most / width;
      for (int top = 0; top < size.height; top += rows) {
        uint32_t each[16];
        sumUp({src.row(y + top) + x + left, src.step}, {tpl.row(top) + left, tpl.step},
              {width, std::min(rows, size.height - top)}, each);
        for (int i = 0; i < 16; ++i) sums[i] += each[i];
      }
    }
  }
  // Sums of bytes for four places, under templates of at least sixteen columns: there is an instruction for eight
  // differences of a single place.
  void four(int x, int y, uint64_t* sums) const {
    ozri::Vec<uint64_t> halves[4];
    for (auto& sum : halves) sum = ozri::zero<uint64_t>();
    const auto addSixteen = [&](int column, auto counted) {
#pragma GCC unroll 4
      for (int j = 0; j < size.height; ++j) {
        const uint8_t* const under = src.row(y + j) + x + column;
        const auto pixels = counted(ozri::load(tpl.row(j) + column));
        for (int i = 0; i < 4; ++i)
          halves[i] = halves[i] + ozri::Vec<uint64_t>{_mm_sad_epu8(counted(ozri::load(under + i)).raw, pixels.raw)};
      }
    };
    int column = 0;
    for (; column + 16 <= size.width; column += 16) addSixteen(column, [](auto v) { return v; });
    if (column < size.width) {
      // The last ones, without those that have been counted.
      const auto isNew =
          hn::Iota(ozri::Tag<int8_t>(), 0) > ozri::splat(static_cast<int8_t>(15 - (size.width - column)));
      const auto rest = ozri::bits<uint8_t>(hn::VecFromMask(isNew));
      addSixteen(size.width - 16, [=](auto v) { return v & rest; });
    }
    for (int i = 0; i < 4; ++i) sums[i] = hn::GetLane(hn::SumOfLanes(ozri::Tag<uint64_t>(), halves[i]));
  }
  uint64_t single(int x, int y) const {
    uint64_t sum = 0;
    for (int j = 0; j < size.height; ++j)
      for (int i = 0; i < size.width; ++i)
        sum += std::abs(int(loadOne<T>(src.row(y + j) + x + i)) - loadOne<T>(tpl.row(j) + i));
    return sum;
  }

  // So many places at once, the last of them again where they don't come out even.
  template <int atOnce, class Sums> void inTurn(int y, int results, int32_t* dst, int shift, Sums sumsOf) const {
    if (results < atOnce) {
      for (int x = 0; x < results; ++x) storeOne<int32_t>(scaled(single(x, y), shift), dst + x);
      return;
    }
    for (int x = 0; x < results; x += atOnce) {
      const int at = std::min(x, results - atOnce);
      uint64_t sums[atOnce];
      (this->*sumsOf)(at, y, sums);
      for (int i = 0; i < atOnce; ++i) storeOne<int32_t>(scaled(sums[i], shift), dst + at + i);
    }
  }
};

// Floats, a vector of places at a time or a single one. Fixed: four sums take the columns in turn, and a fifth the last
// ones.
float distance(float a, float b) { return std::abs(a - b); }
template <class V> V distance(float a, V b) { return hn::Abs(inAllLanes<V>(a) - b); }

template <> struct Matching<float> {
  Image<const float> src, tpl;
  RoiSize size;

  template <class V> V at(int x, int y) const {
    V sums[5];
    std::fill_n(sums, 5, V{});
    for (int j = 0; j < size.height; ++j) {
      const float *pixels = tpl.row(j), *under = src.row(y + j) + x;
      int i = 0;
      for (; i + 4 <= size.width; i += 4)
        for (int k = 0; k < 4; ++k) sums[k] = sums[k] + distance(loadOne<float>(pixels + i + k), get<V>(under + i + k));
      for (; i < size.width; ++i) sums[4] = sums[4] + distance(loadOne<float>(pixels + i), get<V>(under + i));
    }
    return sums[4] + ((sums[0] + sums[2]) + (sums[1] + sums[3]));
  }

  void operator()(int y, int results, float* dst, int) const {
    const int some = results >= int(lanes<float>) ? lanes<float> : results >= 4 ? 4 : 1;
    for (int x = 0; x < results; x += some) {
      const int from = std::min(x, results - some);
      if (some == lanes<float>)
        store(at<Vec<float>>(from, y), dst + from);
      else if (some == 4)
        ozri::store(at<ozri::Vec<float>>(from, y), dst + from);
      else
        storeOne<float>(at<float>(from, y), dst + from);
    }
  }
};

Status checkAlgorithm(int32_t algType) { return require(algType == AlgShapeValid, StatusNotSupported); }

template <class T, class Result>
Status match(const T* src, int32_t srcStep, RoiSize srcSize, const T* tpl, int32_t tplStep, RoiSize tplSize,
             Result* dst, int32_t dstStep, int32_t algType, int32_t scaleFactor) {
  const bool whole = srcStep % int(sizeof(T)) == 0 && tplStep % int(sizeof(T)) == 0 && dstStep % 4 == 0;
  if (Status s = firstError({pointers(src, tpl, dst), steps(srcStep, tplStep, dstStep), require(whole, StatusStepError),
                             sides(srcSize), sides(tplSize), checkAlgorithm(algType)}))
    return s;
  const RoiSize size = {srcSize.width - tplSize.width + 1, srcSize.height - tplSize.height + 1};
  if (Status s = sides(size)) return s;
  const Occupied results(dst, dstStep, size);
  if (overlap(results, {src, srcStep, srcSize}) || overlap(results, {tpl, tplStep, tplSize})) return StatusNotSupported;
  if (scaleFactor < 0) return StatusBadArgument;
  const Matching<T> matching{{src, srcStep}, {tpl, tplStep}, tplSize};
  for (int y = 0; y < size.height; ++y) matching(y, size.width, Image(dst, dstStep).row(y), scaleFactor);
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

extern "C" Status ozriSADGetBufferSize(RoiSize srcSize, RoiSize tplSize, DataType dataType, int32_t channels,
                                       int32_t algType, int32_t* bufferSize) {
  const bool known =
      dataType == DataType8u || dataType == DataType16u || dataType == DataType16s || dataType == DataType32f;
  if (Status s = firstError({pointers(bufferSize), sides(srcSize), sides(tplSize), require(known, StatusDataTypeError),
                             require(channels == 1, StatusNotSupported), checkAlgorithm(algType)}))
    return s;
  *bufferSize = 0;
  return StatusOk;
}

#define OZRI_SAD(name, T)                                                                                      \
  extern "C" Status name(const T* src, int32_t srcStep, RoiSize srcSize, const T* tpl, int32_t tplStep,        \
                         RoiSize tplSize, int32_t* dst, int32_t dstStep, int32_t algType, int32_t scaleFactor, \
                         void*) {                                                                              \
    return match(src, srcStep, srcSize, tpl, tplStep, tplSize, dst, dstStep, algType, scaleFactor);            \
  }
OZRI_SAD(ozriSAD_8u32s_C1RSfs, uint8_t)
OZRI_SAD(ozriSAD_16u32s_C1RSfs, uint16_t)
OZRI_SAD(ozriSAD_16s32s_C1RSfs, int16_t)
extern "C" Status ozriSAD_32f_C1R(const float* src, int32_t srcStep, RoiSize srcSize, const float* tpl, int32_t tplStep,
                                  RoiSize tplSize, float* dst, int32_t dstStep, int32_t algType, void*) {
  return match(src, srcStep, srcSize, tpl, tplStep, tplSize, dst, dstStep, algType, 0);
}
