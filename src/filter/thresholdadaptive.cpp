// Pixels compared with the mean of the square around them, less a constant.
#include "ozri/thresholdadaptive.h"

#include <cmath>
#include <limits>

#include "core/checks.h"
#include "core/record.h"
#include "filter/sums.h"
#include "ozri/set.h"
#include "vmath/vmath.h"

namespace ozri::wide {
namespace {

// What becomes of a pixel above the threshold, and of the others.
struct Values {
  uint8_t above, rest;

  // From vectors that have all bits set where a pixel is above.
  template <class Lane> Sixteen<uint8_t> operator()(const Sixteen<Lane>& isAbove) const {
    return eachPart(recast<uint8_t>(narrowSixteen<int8_t>(isAbove)), [this](auto mask) {
      const hn::DFromV<decltype(mask)> d;
      return hn::IfVecThenElse(mask, hn::Set(d, above), hn::Set(d, rest));
    });
  }
};

// A pixel is above where area * pixel > sum - offset: all of them are integers.
template <class Sum> struct AboveMean {
  // Words are kept as integers: they are loaded as such, and that would wait if only a word had just been stored.
  using Number = std::conditional_t<sizeof(Sum) == 2, int32_t, Sum>;
  Number area, more = 0, less = 0;  // the offset is one of these, or - the other
  Values values;

  AboveMean(int side, float delta, Values values) : area(static_cast<Number>(double(side) * side)), values(values) {
    const float offset = std::ceil(static_cast<float>(area) * delta);
    (offset > 0 ? more : less) = static_cast<Number>(std::abs(offset));
  }

  void operator()(const Sixteen<Sum>& sums, const uint8_t* pixels, uint8_t* to) const {
    const auto weighted = eachPart(sums::of<Sum>(pixels), [this](auto p) { return p * splat<Sum>(area); });
    if constexpr (std::is_same_v<Sum, uint16_t>) {  // up to 256 pixels, whose sums leave no room for a sign
      Sixteen<int16_t> isAbove;
      for (size_t i = 0; i < isAbove.vectors; ++i) {
        const auto over = hn::SaturatedSub(hn::SaturatedAdd(weighted.part[i], splat<Sum>(more)),
                                           hn::SaturatedAdd(sums.part[i], splat<Sum>(less)));
        isAbove.part[i] = bits<int16_t>(hn::VecFromMask(over != zero<uint16_t>()));
      }
      storeSixteen(values(isAbove), to);
    } else {
      // Whole numbers stay on their side of 0 as floats.
      using Lane = std::conditional_t<std::is_same_v<Sum, double>, float, Sum>;
      const auto over = eachPart(weighted - sums, [this](auto v) { return v + splat<Sum>(more - less); });
      const auto isAbove = eachPart(Clamped<Sum, Lane>()(over), [](Vec<Lane> v) {
        return bits<hwy::MakeSigned<Lane>>(hn::VecFromMask(v > zero<Lane>()));
      });
      storeSixteen(values(isAbove), to);
    }
  }
};

// Compares with a mean whose weights are products of taps: first down the columns, then along the row.
struct AboveWeightedMean {
  const float* taps;
  int side;
  float* columns;
  float outside, delta;
  Values values;

  template <class Window> void operator()(const Window& window, uint8_t* to, size_t n) const {
    float* const at = columns + window.begin;
    alongRow<16>(
        window.end - window.begin,
        [&](size_t i) { return weighted(0, [&](int row) { return window[row] + window.begin + i; }); },
        [=](const Sixteen<float>& sum, size_t i) { storeSixteen(sum, at + i); });
    window.fillSides(columns, &outside);

    const uint8_t* const pixels = window[side / 2] + side / 2;
    alongRow<16>(
        n,
        [=, *this](size_t i) {
          const auto mean = weighted(-delta, [=, *this](int k) { return columns + i + k; });
          const auto p = sums::of<float>(pixels + i);
          Sixteen<int32_t> isAbove;
          for (size_t v = 0; v < p.vectors; ++v)
            isAbove.part[v] = bits<int32_t>(hn::VecFromMask(p.part[v] > mean.part[v]));
          return values(isAbove);
        },
        [=](const Sixteen<uint8_t>& result, size_t i) { storeSixteen(result, to + i); });
  }

 private:
  // start + taps[0] * elements from at(0) on + taps[1] * elements from at(1) on, and so on.
  template <class At> Sixteen<float> weighted(float start, At at) const {
    Sixteen<float> sum;
    for (auto& part : sum.part) part = splat(start);
    for (int k = 0; k < side; ++k)
      sum = sum + eachPart(sums::of<float>(at(k)), [tap = splat(taps[k])](Vec<float> p) { return p * tap; });
    return sum;
  }
};

// ---- The specification ----

// Weights for one side of the square; behind the header the taps.
struct Header {
  uint32_t identifier;
  int32_t dataType, channels, side;
  float sigma;
  uint32_t taps;  // their offset from the header
};
constexpr uint32_t gaussIdentifier = 0x4B61738E;

// Fixed: the block's first byte tells how far behind it the header begins.
char* place(void* block) {
  const int ahead = 8 - (reinterpret_cast<uintptr_t>(block) & 7);
  *static_cast<uint8_t*>(block) = static_cast<uint8_t>(ahead);
  return static_cast<char*>(block) + ahead;
}
const char* find(const ThresholdGaussSpec* spec) {
  return reinterpret_cast<const char*>(spec) + *reinterpret_cast<const uint8_t*>(spec);
}

// ---- Sizes ----

// Fixed: what is reported.
Status reportBuffer(RoiSize roi, int32_t side, int32_t* size) {
  // Doubles hold whatever can be reported, and don't overflow.
  auto whole = [](double bytes) { return std::ceil(bytes / 32) * 32; };
  const double width = roi.width, height = roi.height, reach = side / 2;
  double all = whole(side * (whole(width + 2 * reach) + 4) + (side + 1.) * whole(4 * width));
  if (side > width || side > height)
    all += whole((width + side - 1) * (height + side - 1));
  else
    all +=
        whole(3 * reach * (std::max(width, height) + 2 * reach)) + 2 * whole(width * reach) + 2 * whole(height * reach);
  if (all > 0x7FFFFFFE) return StatusSizeOverflow;
  *size = static_cast<int32_t>(all);
  return StatusOk;
}

Status square(RoiSize mask) {
  return require(mask.width == mask.height && mask.width > 0 && mask.width % 2 == 1, StatusMaskSizeError);
}
Status checkKind(RoiSize roi, RoiSize mask, DataType type, int channels) {
  return firstError({sides(roi), square(mask), require(type == DataType8u, StatusDataTypeError),
                     require(channels == 1, StatusChannelCountError)});
}

// ---- The functions ----

struct Images {
  const uint8_t* src;
  int srcStep;
  uint8_t* dst;
  int dstStep;
  RoiSize size;
};

// Where all pixels lie on one side of the threshold, there is nothing to add up.
bool isFlat(int side, float delta) { return delta > 255 || !(delta > -255) || side == 1; }
Status fill(const Images& images, float delta, Values values) {
  return ozriSet_8u_C1R(delta > 0 ? values.above : values.rest, images.dst, images.dstStep, images.size);
}

// What run(image, dst, room) gives.
template <class Run>
Status overSquares(const Images& images, int side, BorderType border, const uint8_t* outside, void* buffer, Run run) {
  int32_t size = 0;
  reportBuffer(images.size, side, &size);
  return run(
      Surroundings<uint8_t, C1>({images.src, images.srcStep}, images.size, reachOf({side, side}), border, outside),
      Image(images.dst, images.dstStep), Workspace(buffer, size));
}

Status thresholdBox(const Images& images, RoiSize mask, float delta, Values values, BorderType border, uint8_t outside,
                    void* buffer) {
  if (Status s = firstError(
          {pointers(images.src, images.dst, buffer), sides(images.size), square(mask), borderWord(border, false)}))
    return s;
  if (isFlat(mask.width, delta)) return fill(images, delta, values);
  const auto run = [&](const auto& image, Image<uint8_t> dst, const Room& room) {
    if (sumSquares<int16_t>(image, dst, room, AboveMean<int16_t>(mask.width, delta, values))) return StatusOk;
    return withSumsOf<uint8_t>(mask, [&]<class Column, class Sum>(Column, Sum) {
      return slideSums<Column, Sum>(image, dst, room, AboveMean<Sum>(mask.width, delta, values));
    });
  };
  return overSquares(images, mask.width, border, &outside, buffer, run);
}

Status thresholdGauss(const Images& images, float delta, Values values, BorderType border, uint8_t outside,
                      const ThresholdGaussSpec* spec, void* buffer) {
  if (Status s =
          firstError({pointers(images.src, images.dst, spec, buffer), sides(images.size), borderWord(border, false)}))
    return s;
  const auto header = loadOne<Header>(find(spec));
  if (header.identifier != gaussIdentifier || header.dataType != DataType8u || header.channels != 1 ||
      header.side % 2 != 1 || header.taps == 0)
    return StatusSpecMismatch;
  if (isFlat(header.side, delta)) return fill(images, delta, values);
  const auto run = [&](const auto& image, Image<uint8_t> dst, Room room) {
    const size_t length = image.rowLength() + 16;
    float* const columns = room.take<float>(length);
    if (!columns) return StatusNoMemory;
    std::fill_n(columns, length, 0.f);  // those behind the last pixel are compared too, and anything else might trap
    return eachRow<uint8_t, Missing>(image, dst, room,
                                     AboveWeightedMean{reinterpret_cast<const float*>(find(spec) + header.taps),
                                                       header.side, columns, float(outside), delta, values});
  };
  return overSquares(images, header.side, border, &outside, buffer, run);
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri;
using namespace ozri::wide;

extern "C" Status ozriThresholdAdaptiveBoxGetBufferSize(RoiSize roiSize, RoiSize maskSize, DataType dataType,
                                                        int32_t numChannels, int32_t* bufferSize) {
  if (Status s = firstError({pointers(bufferSize), checkKind(roiSize, maskSize, dataType, numChannels)})) return s;
  return reportBuffer(roiSize, maskSize.width, bufferSize);
}

extern "C" Status ozriThresholdAdaptiveGaussGetBufferSize(RoiSize roiSize, RoiSize maskSize, DataType dataType,
                                                          int32_t numChannels, int32_t* specSize, int32_t* bufferSize) {
  if (Status s = firstError({pointers(specSize, bufferSize), checkKind(roiSize, maskSize, dataType, numChannels)}))
    return s;
  if (Status s = reportBuffer(roiSize, maskSize.width, bufferSize)) return s;
  *specSize = 4 * maskSize.width + 8 + static_cast<int32_t>(sizeof(Header));
  return StatusOk;
}

extern "C" Status ozriThresholdAdaptiveGaussInit(RoiSize roiSize, RoiSize maskSize, DataType dataType,
                                                 int32_t numChannels, float sigma, ThresholdGaussSpec* spec) {
  if (Status s = firstError({pointers(spec), checkKind(roiSize, maskSize, dataType, numChannels)})) return s;
  const int side = maskSize.width;
  if (!(sigma > 0)) sigma = ((side - 1) * 0.5f - 1) * 0.3f + 0.8f;
  char* const record = place(spec);
  storeOne<Header>({gaussIdentifier, dataType, numChannels, side, sigma, sizeof(Header)}, record);

  float* const taps = reinterpret_cast<float*>(record + sizeof(Header));
  const float scale = std::max(sigma * (sigma + sigma), std::numeric_limits<float>::min());
  float sum = 0;
  for (int k = 0; k < side; ++k) {
    const float distance = static_cast<float>(k - side / 2);
    taps[k] = static_cast<float>(expOf(-(distance * distance) / scale));
    sum += taps[k];
  }
  const float share = 1 / sum;
  for (int k = 0; k < side; ++k) taps[k] *= share;
  return StatusOk;
}

extern "C" Status ozriThresholdAdaptiveBox_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
                                                  RoiSize roiSize, RoiSize maskSize, float delta, uint8_t valueGT,
                                                  uint8_t valueLE, BorderType borderType, uint8_t borderValue,
                                                  void* buffer) {
  return thresholdBox({src, srcStep, dst, dstStep, roiSize}, maskSize, delta, {valueGT, valueLE}, borderType,
                      borderValue, buffer);
}

extern "C" Status ozriThresholdAdaptiveBox_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, RoiSize roiSize,
                                                   RoiSize maskSize, float delta, uint8_t valueGT, uint8_t valueLE,
                                                   BorderType borderType, uint8_t borderValue, void* buffer) {
  return thresholdBox({srcDst, srcDstStep, srcDst, srcDstStep, roiSize}, maskSize, delta, {valueGT, valueLE},
                      borderType, borderValue, buffer);
}

extern "C" Status ozriThresholdAdaptiveGauss_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
                                                    RoiSize roiSize, float delta, uint8_t valueGT, uint8_t valueLE,
                                                    BorderType borderType, uint8_t borderValue,
                                                    const ThresholdGaussSpec* spec, void* buffer) {
  return thresholdGauss({src, srcStep, dst, dstStep, roiSize}, delta, {valueGT, valueLE}, borderType, borderValue, spec,
                        buffer);
}

extern "C" Status ozriThresholdAdaptiveGauss_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, RoiSize roiSize, float delta,
                                                     uint8_t valueGT, uint8_t valueLE, BorderType borderType,
                                                     uint8_t borderValue, const ThresholdGaussSpec* spec,
                                                     void* buffer) {
  return thresholdGauss({srcDst, srcDstStep, srcDst, srcDstStep, roiSize}, delta, {valueGT, valueLE}, borderType,
                        borderValue, spec, buffer);
}
