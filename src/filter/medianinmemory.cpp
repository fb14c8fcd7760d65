// Medians that find the pixels around their region in memory, and those of three images.
#include <algorithm>
#include <cmath>

#include "border/neighbourhoods.h"
#include "core/area.h"
#include "core/checks.h"
#include "core/record.h"
#include "filter/colourmedian.h"
#include "filter/floatmedian.h"
#include "filter/manymedian.h"
#include "filter/masks.h"
#include "filter/medians.h"
#include "ozri/median.h"
#include "pointwise/rows.h"

namespace ozri::wide {
namespace {

template <class Layout, class T, class Kernel>
void filter(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, Reach reach, Kernel kernel) {
  const Surroundings<T, Layout> image({src, srcStep}, size, reach, BorderInMemory, nullptr);
  eachWindow<T>(image, Image(dst, dstStep), Workspace(), kernel);
}

// ---- Crosses and colours ----

template <template <int side> class Median, class Layout, class T>
Status medianInSquare(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, MaskSize mask) {
  if (Status s = firstError({pointers(src, dst), sides(size), steps(srcStep, dstStep), checkMask(mask)})) return s;
  if (mask == Mask3x3)
    filter<Layout>(src, srcStep, dst, dstStep, size, reachOf({3, 3}), Median<3>{Layout::channels});
  else
    filter<Layout>(src, srcStep, dst, dstStep, size, reachOf({5, 5}), Median<5>{Layout::channels});
  return StatusOk;
}

// ---- Floats under any mask ----

// Numbers in the order of their floats, -0 before 0 and NaNs at the ends. They may lie at any address.
template <class T> struct __attribute__((packed)) Sorted {
  using Bits = hwy::MakeSigned<T>;
  Bits bits;

  explicit Sorted(T value) : bits(flipped(loadOne<Bits>(&value))) {}
  T value() const {
    const Bits word = flipped(bits);
    return loadOne<T>(&word);
  }
  bool operator<(const Sorted& other) const { return bits < other.bits; }

 private:
  static Bits flipped(Bits word) { return word < 0 ? word ^ std::numeric_limits<Bits>::max() : word; }
};

// Fixed: among floats NaNs keep their places in the window, and the others sort around them. Doubles sort with theirs.
template <class T> struct MedianWithNaN {
  RoiSize mask;
  int distance;
  Sorted<T>* keys;  // room for a window

  void operator()(const MovedRows<T>& rows, T* to, size_t n) const {
    for (size_t x = 0; x < n; ++x) storeOne<T>(ofWindow(rows, x), to + x);
  }

  // Doubles are in doubt where they are infinite, which may stand for NaN, or 0; floats wherever there is NaN or -0.
  static constexpr size_t atOnce = 2 * lanes<T>;
  static Vec<T> withoutNaN(Vec<T> v) {
    return hn::IfThenElse(hn::IsNaN(v), hn::CopySign(splat(std::numeric_limits<T>::infinity()), v), v);
  }
  bool settled(const MovedRows<T>& rows, const T* to) const {
    auto open = zero<T>() != zero<T>();
    for (size_t x = 0; x < atOnce; x += lanes<T>)
      open = hn::Or(open, hn::Or(load(to + x) == zero<T>(), hn::IsInf(load(to + x))));
    return (!leavesOutNaN && hn::AllFalse(Tag<T>(), open)) ||
           !holds(rows, mask.height, atOnce + (mask.width - 1) * distance, isRare<T>);
  }

 private:
  static constexpr bool leavesOutNaN = sizeof(T) == 4;

  T ofWindow(const MovedRows<T>& rows, size_t left) const {
    const int64_t centre = int64_t{mask.width} * mask.height / 2;
    int64_t i = 0, rank = centre;
    Sorted<T>* end = keys;
    for (int y = 0; y < mask.height; ++y)
      for (int x = 0; x < mask.width; ++x, ++i) {
        const T value = loadOne<T>(rows[y] + left + static_cast<ptrdiff_t>(x) * distance);
        if (!leavesOutNaN || !std::isnan(value))
          *end++ = Sorted<T>(value);
        else if (i < centre)
          --rank;
        else if (i == centre)
          return value;
      }
    std::nth_element(keys, keys + rank, end);
    return keys[rank].value();
  }
};

template <class Layout, class T>
Status median(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, RoiSize mask, Point anchor, void* buffer) {
  // Fixed: only doubles ask for a buffer that they may not need, and only floats for steps that hold what windows see.
  constexpr bool floats = std::is_same_v<T, float>;
  const int64_t row = (int64_t{size.width} + mask.width - 1) * Layout::channels * static_cast<int>(sizeof(T));
  if (Status s =
          firstError({pointers(src, dst), floats ? StatusOk : pointers(buffer), sides(size), steps(srcStep, dstStep),
                      oddSides(mask), anchorIn(mask, anchor), require(!floats || srcStep >= row, StatusStepError)}))
    return s;
  const Surroundings<T, Layout> image({src, srcStep}, size,
                                      {anchor.x, anchor.y, mask.width - 1 - anchor.x, mask.height - 1 - anchor.y},
                                      BorderInMemory, nullptr);
  const auto filter = [&](const auto& kernel, const Room& room = Workspace()) {
    eachWindow<T>(image, Image(dst, dstStep), room, kernel);
  };
  constexpr int apart = Layout::channels;
  if (withNetwork<T, apart>(mask, filter)) return StatusOk;
  if (!buffer) return StatusNullPointer;
  floatMedians<T>(MedianWithNaN<T>{mask, apart, static_cast<Sorted<T>*>(buffer)}, Workspace(), filter);
  return StatusOk;
}

Status bufferSize(RoiSize size, RoiSize mask, uint32_t channels, int32_t* bytes, int each, int more) {
  if (Status s = firstError({pointers(bytes), sides(size), oddSides(mask),
                             require(channels == 1 || channels == 3 || channels == 4, StatusChannelCountError)}))
    return s;
  return BlockSize().add(area(mask.width, mask.height), each).add(more).report(bytes);
}

struct MedianOfThree {
  Vec<uint8_t> operator()(Vec<uint8_t> a, Vec<uint8_t> b, Vec<uint8_t> c) const { return network::median(a, b, c); }
};

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

#define MEDIAN_SQUARE(name, T, Median, Layout)                                                                     \
  extern "C" Status name(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize, MaskSize mask) { \
    return medianInSquare<Median, Layout>(src, srcStep, dst, dstStep, roiSize, mask);                              \
  }
#define MEDIAN_CROSS(name, T)                   \
  MEDIAN_SQUARE(name##_C1R, T, CrossMedian, C1) \
  MEDIAN_SQUARE(name##_C3R, T, CrossMedian, C3) \
  MEDIAN_SQUARE(name##_AC4R, T, CrossMedian, AC4)
#define MEDIAN_COLOR(name, T)                    \
  MEDIAN_SQUARE(name##_C3R, T, ColourMedian, C3) \
  MEDIAN_SQUARE(name##_AC4R, T, ColourMedian, AC4)

MEDIAN_CROSS(ozriFilterMedianCross_8u, uint8_t)
MEDIAN_CROSS(ozriFilterMedianCross_16u, uint16_t)
MEDIAN_CROSS(ozriFilterMedianCross_16s, int16_t)
MEDIAN_COLOR(ozriFilterMedianColor_8u, uint8_t)
MEDIAN_COLOR(ozriFilterMedianColor_16s, int16_t)
MEDIAN_COLOR(ozriFilterMedianColor_32f, float)

extern "C" Status ozriFilterMedianWeightedCenter3x3_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst,
                                                           int32_t dstStep, RoiSize roiSize, int32_t weight) {
  if (Status s = firstError(
          {pointers(src, dst), sides(roiSize), steps(srcStep, dstStep), require(weight > 0, StatusWeightError)}))
    return s;
  auto with = [&](auto kernel) { filter<C1>(src, srcStep, dst, dstStep, roiSize, reachOf({3, 3}), kernel); };
  switch ((weight - 1) / 2) {
    case 0:
      with(WeightedCentreMedian<1>());
      break;
    case 1:
      with(WeightedCentreMedian<3>());
      break;
    case 2:
      with(WeightedCentreMedian<5>());
      break;
    case 3:
      with(WeightedCentreMedian<7>());
      break;
    default:  // the centre outweighs all others
      runRows(
          static_cast<size_t>(roiSize.width), roiSize.height,
          [](size_t n, uint8_t* to, const uint8_t* from) { std::memcpy(to, from, n); }, Image(dst, dstStep),
          Image(src, srcStep));
  }
  return weight % 2 ? StatusOk : StatusWarnEvenMedianWeight;
}

extern "C" Status ozriFilterMedianGetBufferSize_32f(RoiSize roiSize, RoiSize maskSize, uint32_t numChannels,
                                                    int32_t* bufferSize) {
  return ozri::wide::bufferSize(roiSize, maskSize, numChannels, bufferSize, 4, 0);
}
// Fixed: room for seventeen windows, though one does.
extern "C" Status ozriFilterMedianGetBufferSize_64f(RoiSize roiSize, RoiSize maskSize, uint32_t numChannels,
                                                    int32_t* bufferSize) {
  return ozri::wide::bufferSize(roiSize, maskSize, numChannels, bufferSize, 136, 136);
}

#define MEDIAN_OF_ANY(name, T, Layout)                                                                              \
  extern "C" Status name(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize, RoiSize maskSize, \
                         Point anchor, void* buffer) {                                                              \
    return median<Layout>(src, srcStep, dst, dstStep, roiSize, maskSize, anchor, buffer);                           \
  }

MEDIAN_OF_ANY(ozriFilterMedian_32f_C3R, float, C3)
MEDIAN_OF_ANY(ozriFilterMedian_32f_C4R, float, C4)
MEDIAN_OF_ANY(ozriFilterMedian_64f_C1R, double, C1)

extern "C" Status ozriMedian_8u_P3C1R(const uint8_t* const src[3], int32_t srcStep, uint8_t* dst, int32_t dstStep,
                                      RoiSize roiSize) {
  if (Status s = firstError({pointers(src, dst), sides(roiSize)})) return s;
  if (Status s = pointers(src[0], src[1], src[2])) return s;
  ozri::wide::forEach<C1>(roiSize, Image(dst, dstStep), MedianOfThree(), Image(src[0], srcStep), Image(src[1], srcStep),
                          Image(src[2], srcStep));
  return StatusOk;
}
