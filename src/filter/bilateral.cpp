// The bilateral filter in a square.
#include "filter/bilateral.h"

#include <algorithm>

#include "border/neighbourhoods.h"
#include "convert/round.h"
#include "core/area.h"
#include "core/checks.h"
#include "core/fpstate.h"
#include "core/record.h"
#include "core/registers.h"
#include "core/sizes.h"
#include "filter/linear.h"
#include "ozri/bilateral.h"
#include "vmath/vmath.h"

namespace ozri::wide {
namespace {

// At the first 64-byte boundary of its block, with the weights of places behind it.
struct alignas(64) Spec {
  // Init stores this mark, and the filter refuses a block without it before it uses any other
  // field.
  static constexpr uint32_t ofBilaterals = 0x616C6962;

  uint32_t identifier;  // ofBilaterals
  DataType dataType;
  int32_t channels, distance, side;
  double valueVariance, spatialVariance;

  // The weights start right behind the record, side * side of them, row by row. They are double
  // for DataType64f and float otherwise; Init and the filter must agree on that.
  template <class Number> Number* weights() { return reinterpret_cast<Number*>(this + 1); }
  template <class Number> const Number* weights() const { return reinterpret_cast<const Number*>(this + 1); }
};
// Keeps the weights on a 64-byte boundary too, and the size that is reported for the block in step
// with the layout.
static_assert(sizeof(Spec) == 64);

template <class V> inline V weightOf(V exponent) {
  using Number = hn::TFromV<V>;
  // e to the power of -exponent, cut to exactly 0 above 35, where it would be below 1e-15.
  return hn::IfThenZeroElse(exponent > splat(Number(35)), expOfNegative(zero<Number>() - exponent));
}

// weigh(colour, centre) gives the weights of colours, whose mean takes the centre's place.
template <class Number, int channels, class Weigh> struct SquareMean {
  using SomeColours = Colours<Number, channels>;
  // Not owned: these point into the caller's block, in the order in which mean walks the window.
  const Number* placeWeights;
  int side;
  Weigh weigh;

  template <class Work, class T> OZRI_FLATTEN void operator()(const WindowRows<Work>& window, T* to, size_t n) const {
    const RowsUnder<Work> rows(window, side);
    // x counts channel values, not pixels, so neighbours in a row are `channels` apart.
    inSteps<SomeColours::elements>(
        n, [self = *this, &rows, to](size_t x) { self.mean(rows, x).put(to + x, NearestInAnyThread{splat(1)}); });
  }

 private:
  // Fixed: the order in which products are made and added, row by row.
  template <class Work> SomeColours mean(const RowsUnder<Work>& rows, size_t x) const {
    // Rows start at the left edge of the window. With side 5 and three channels, the centre lies 2
    // * 3 = 6 values further on.
    const auto centre = SomeColours::at(rows[side / 2] + x + side / 2 * channels);
    auto total = zero<Number>();
    SomeColours sum;
    for (auto& channel : sum.channel) channel = zero<Number>();
    const Number* ofPlace = placeWeights;
    for (int i = 0; i < side; ++i) {
      const Work* p = rows[i] + x;
      for (int k = 0; k < side; ++k, p += channels) {
        const auto colour = SomeColours::at(p);
        const auto place = splat(*ofPlace++);
        const auto weight = weigh(colour, centre);
        for (int c = 0; c < channels; ++c) sum.channel[c] = sum.channel[c] + (colour.channel[c] * weight) * place;
        // Every channel shares one weight, so a single total serves them all.
        total = total + place * weight;
      }
    }
    // The centre itself has a weight of about 1 for both place and value, which keeps the total
    // away from 0 for finite pixels.
    for (auto& channel : sum.channel) channel = channel / total;
    return sum;
  }
};

// ---- Sizes ----

// Fixed: a strip of three radii if the region is larger than the window in both directions, or all of it with a border.
BlockSize bufferSize(int64_t width, int64_t height, int64_t side, int pixelBytes) {
  const int64_t r = side / 2;
  BlockSize total;
  // A 640 x 480 region with side 5 takes 6 * 644 = 3864 pixels; a 5 x 100 one is not larger than
  // the window in both directions and takes 9 * 104 = 936.
  if (std::min(width, height) > side)
    total.add(area(3 * r, std::max(width, height) + 2 * r), pixelBytes);
  else
    total.add(area(width + 2 * r, height + 2 * r), pixelBytes);
  // For 3864 bytes this gives 3872, 3904, 3904 and at last 3967. Callers allocate by this result,
  // so each step counts.
  return total.alignTo(32).add(32).alignTo(64).add(63);
}

// An odd side gives the window a middle pixel, with side / 2 neighbours on either side of it.
Status checkWindow(int side) { return require(side > 0 && side % 2 == 1, StatusMaskSizeError); }
Status checkKind(BilateralKind kind) { return require(kind == BilateralGaussian, StatusNotSupported); }
// L2 is accepted for three channels only. As firstError takes these in order, a wrong type is
// reported before a wrong channel count or norm.
Status checkImage(DataType type, int channels, NormType distance) {
  return firstError({require(type == DataType8u || type == DataType32f || type == DataType64f, StatusDataTypeError),
                     require(channels == 1 || channels == 3, StatusChannelCountError),
                     require(distance == NormL1 || (distance == NormL2 && channels == 3), StatusNotSupported)});
}

// ---- Functions ----

// Where a variance is 0, or makes no sense, only what is no distance away has a weight.
template <class Number> void setWeights(Spec* spec) {
  Number* weight = spec->weights<Number>();
  const double variance = spec->spatialVariance + spec->spatialVariance;
  const auto weightAt = [variance](double squares) -> Number {
    // Written as a negation so that NaN ends here too, along with 0 and negative variances.
    if (!(variance > 0)) return squares == 0;
    // With a spatial variance of 4, the place two down and two right has -8 / 8 = -1, and so a
    // weight of about 0.37.
    const auto exponent = static_cast<Number>(-squares / variance);
    return exponent > -80 ? hn::GetLane(expOfNegative(splat(exponent))) : static_cast<Number>(expOf(exponent));
  };
  const int radius = spec->side / 2;
  // From the top left, row by row: mean reads the weights in this very order without computing an
  // index.
  for (int y = -radius; y <= radius; ++y)
    for (int x = -radius; x <= radius; ++x) *weight++ = weightAt(double(x) * x + double(y) * y);
}

template <class Layout, class T>
Status filter(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, BorderType border, const T* value,
              const void* block, void* buffer) {
  using Number = std::conditional_t<std::is_same_v<T, double>, double, float>;
  constexpr int channels = Layout::channels, pixelBytes = channels * sizeof(T);
  constexpr DataType type = sizeof(T) == 1 ? DataType8u : sizeof(T) == 4 ? DataType32f : DataType64f;
  // The product is made in 64 bits, as a wide row of large pixels may exceed an int. Pointers are
  // checked here, before the block is read.
  if (Status s = firstError({pointers(src, dst, block, buffer), constantHasValue(border, value), sides(size),
                             require(srcStep > 0 && dstStep >= int64_t{size.width} * pixelBytes, StatusStepError),
                             borderWord(border)}))
    return s;
  // Finds the record by the same rounding as Init. A block copied elsewhere works only if its
  // address keeps the same remainder by 64.
  const Spec* spec = atBoundary64<Spec>(block);
  if (spec->identifier != Spec::ofBilaterals || spec->dataType != type || spec->channels != channels)
    return StatusSpecMismatch;

  const QuietScope quiet;  // exponents of weights that don't count leave the range of integers
  const int side = spec->side;
  const Surroundings<T, Layout> image({src, srcStep}, size, reachOf({side, side}), border, value);
  const Workspace room(buffer, sureRoom(size, side, [=](int64_t width, int64_t height) {
                         return bufferSize(width, height, side, pixelBytes);
                       }));
  // Takes the weighing as a type of its own, so each choice below gets its own copy of the inner
  // loop instead of a branch for every pixel.
  const auto smooth = [&](auto weigh) {
    const SquareMean<Number, channels, decltype(weigh)> mean{spec->weights<Number>(), side, weigh};
    const Status s = eachWindow<Number>(image, Image(dst, dstStep), room, mean);
    // Bytes are tried as windows of floats first. If there is no memory for those, the whole
    // region is done again from windows of bytes, which are then converted at each load.
    if constexpr (type == DataType8u)
      if (s == StatusNoMemory) return eachWindow<T>(image, Image(dst, dstStep), room, mean);
    return s;
  };
  using SomeColours = Colours<Number, channels>;
  const auto variance = static_cast<Number>(spec->valueVariance);
  // Also catches NaN, and a positive double so small that it becomes 0 as a float. Only colours
  // equal to the centre count then, and no division by 0 arises.
  if (!(variance + variance > 0)) {
    return smooth([](const SomeColours& a, const SomeColours& b) {
      return hn::IfThenElseZero(a.distance(b) == zero<Number>(), splat(Number(1)));
    });
  }
  const auto divisor = splat(variance + variance);
  const bool squares = spec->distance == NormL2;
  if constexpr (type == DataType8u) {
    if (!squares) {
      // Bytes have few distances: each gets its weight once.
      float weights[256 * channels];
      // Distances reach 255 for one channel and 765 for three, so 256 or 768 entries cover them,
      // in whole vectors. With a variance of 50, distance 10 gets exp(-100 / 100), about 0.37.
      for (size_t i = 0; i < std::size(weights); i += lanes<float>) {
        const auto distance = hn::Iota(Tag<float>(), static_cast<float>(i));
        store(weightOf(distance * distance / divisor), weights + i);
      }
      // The table lives on this stack frame, which is enough because smooth finishes its work
      // before it returns.
      return smooth([table = &weights[0]](const SomeColours& a, const SomeColours& b) {
        return lookUp(table, 255 * channels, a.distance(b));
      });
    }
  }
  // Differences of 3, 4 and 0 give 7 * 7 = 49 in L1 but 9 + 16 = 25 in L2, where the squared
  // distance is used directly and no root is needed.
  return smooth([divisor, squares](const SomeColours& a, const SomeColours& b) {
    const auto distance = a.distance(b);
    return weightOf((squares ? a.squaredDistance(b) : distance * distance) / divisor);
  });
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

extern "C" Status ozriFilterBilateralGetBufferSize_L(BilateralKind kind, RoiSize roiSize, int32_t kernelSize,
                                                     DataType dataType, int32_t numChannels, NormType distance,
                                                     int32_t* specSize, int32_t* bufferSize) {
  if (Status s = firstError({checkKind(kind), checkWindow(kernelSize), sides(roiSize),
                             checkImage(dataType, numChannels, distance), pointers(specSize, bufferSize)}))
    return s;
  *bufferSize = 0;
  // If this fails, specSize has not been written yet.
  if (Status s = wide::bufferSize(roiSize.width, roiSize.height, kernelSize, numChannels * elementSize(dataType))
                     .report(bufferSize, INT32_MAX))
    return s;
  *specSize = 0;
  // Side 5 with floats: 100 bytes become 128, and 127 more for the record and for reaching a
  // boundary make 255. With doubles it is 256 + 127 = 383.
  return BlockSize()
      .add(area(kernelSize, kernelSize), dataType == DataType64f ? 8 : 4)
      .alignTo(64)
      .add(sizeof(Spec) + 63)
      .report(specSize, INT32_MAX);
}

extern "C" Status ozriFilterBilateralInit_L(BilateralKind kind, RoiSize roiSize, int32_t kernelSize, DataType dataType,
                                            int32_t numChannels, NormType distance, double valueVariance,
                                            double spatialVariance, BilateralKernelSpec* spec) {
  // Everything is checked before the first write, so a failed call leaves the block as it was. The
  // region is only checked, not stored; the filter gets its own.
  if (Status s = firstError({pointers(spec), sides(roiSize), checkWindow(kernelSize), checkKind(kind),
                             checkImage(dataType, numChannels, distance)}))
    return s;
  Spec* record = atBoundary64<Spec>(static_cast<void*>(spec));
  *record = {Spec::ofBilaterals, dataType, numChannels, distance, kernelSize, valueVariance, spatialVariance};
  // The same choice of number as in filter, which reads the weights back without converting them.
  if (dataType == DataType64f)
    setWeights<double>(record);
  else
    setWeights<float>(record);
  return StatusOk;
}

#define BILATERAL(name, T, Layout)                                                                                     \
  extern "C" Status name(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize,                      \
                         BorderType borderType, const T* borderValue, const BilateralKernelSpec* spec, void* buffer) { \
    return filter<Layout>(src, srcStep, dst, dstStep, roiSize, borderType, borderValue, spec, buffer);                 \
  }

// The element type and channels of the function called must be those given to Init; otherwise it
// returns StatusSpecMismatch.
BILATERAL(ozriFilterBilateral_8u_C1R_L, uint8_t, C1)
BILATERAL(ozriFilterBilateral_8u_C3R_L, uint8_t, C3)
BILATERAL(ozriFilterBilateral_32f_C1R_L, float, C1)
BILATERAL(ozriFilterBilateral_32f_C3R_L, float, C3)
BILATERAL(ozriFilterBilateral_64f_C1R_L, double, C1)
BILATERAL(ozriFilterBilateral_64f_C3R_L, double, C3)
