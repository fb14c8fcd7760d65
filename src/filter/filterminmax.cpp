// Maxima and minima over rectangles.
#include "ozri/filterminmax.h"

#include <cmath>

#include "core/checks.h"
#include "core/exports.h"
#include "filter/extremes.h"
#include "filter/masks.h"

namespace ozri::wide {
namespace {

// In doubles, which hold whatever can be reported and don't overflow.
//
// Fixed: this sum.
double bufferSize(RoiSize roi, RoiSize mask, int pixelBytes, bool isFloat) {
  auto aligned = [](double bytes) { return std::ceil(bytes / 32) * 32; };
  const double width = roi.width, columns = width + mask.width - 1, rows = double(roi.height) + mask.height - 1;
  const double right = mask.width / 2, below = mask.height / 2;
  const double bottomEdge = below > 0 ? (below + mask.height - 1) * columns : 0;
  const double rightEdge = right > 0 ? (right + mask.width - 1) * rows : 0;
  const bool isSmaller = mask.width < roi.width && mask.height < roi.height;
  return aligned((isSmaller ? std::max(bottomEdge, rightEdge) : columns * rows) * pixelBytes) +
         aligned(width * pixelBytes) * mask.height + aligned(double(mask.width) * pixelBytes) + 32 + (isFloat ? 64 : 0);
}

template <class Extreme, class Layout, class T>
Status filterExtreme(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, RoiSize mask, BorderType border,
                     const T* value, void* buffer) {
  if (Status s = firstError({pointers(src, dst, buffer), sides(size), maskSides(mask), borderWord(border),
                             constantHasValue(border, value)}))
    return s;
  const double bytes = bufferSize(size, mask, Layout::channels * sizeof(T), std::is_same_v<T, float>);
  findExtremes<Extreme>(Surroundings<T, Layout>({src, srcStep}, size, reachOf(mask), border, value),
                        Image(dst, dstStep), Workspace(buffer, static_cast<size_t>(bytes)));
  return StatusOk;
}

// Three rows of three, some columns at a time.
template <class Extreme> struct Extreme3x3 {
  void operator()(const auto& window, double* to, size_t n) const {
    using extremes::combine, extremes::Few;
    constexpr size_t some = 256;
    double made[2 * some + 2];
    for (size_t x = 0, length; x < n; x += length) {
      length = n - x < 2 * some ? n - x : some;
      combine<Extreme, 3>(Few<double>{{window[0] + x, window[1] + x, window[2] + x}, 3}, made, length + 2);
      combine<Extreme, 3>(Few<double>{{made, made + 1, made + 2}, 3}, to + x, length);
    }
  }
};

template <class Extreme>
Status filterExtreme3x3(const double* src, int srcStep, double* dst, int dstStep, RoiSize size) {
  const int64_t row = 8 * int64_t(size.width);
  if (Status s = firstError({pointers(src, dst), steps(srcStep, dstStep), sides(size),
                             require(srcStep >= row + 16 && dstStep >= row, StatusStepTooSmall)}))
    return s;
  eachWindow<double>(Surroundings<double, C1>({src, srcStep}, size, reachOf({3, 3}), BorderInMemory, nullptr),
                     Image(dst, dstStep), Workspace(), Extreme3x3<Extreme>());
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri;
using namespace ozri::wide;

extern "C" Status ozriFilterMaxBorderGetBufferSize(RoiSize roiSize, RoiSize maskSize, DataType dataType,
                                                   int32_t numChannels, int32_t* bufferSize) {
  if (Status s =
          firstError({pointers(bufferSize), sides(roiSize), maskSides(maskSize),
                      require(numChannels == 1 || numChannels == 3 || numChannels == 4, StatusChannelCountError)}))
    return s;
  const int element = dataType == DataType8u                               ? 1
                      : dataType == DataType16u || dataType == DataType16s ? 2
                      : dataType == DataType32f                            ? 4
                                                                           : 0;
  if (element == 0) return StatusDataTypeError;
  const double size = ozri::wide::bufferSize(roiSize, maskSize, numChannels * element, dataType == DataType32f);
  if (size > 0x7FFFFFFE) return StatusSizeOverflow;
  *bufferSize = static_cast<int32_t>(size);
  return StatusOk;
}
OZRI_ALIAS(ozriFilterMinBorderGetBufferSize, ozriFilterMaxBorderGetBufferSize)

// One-channel images take the value of a constant border as a number, the others an array.
#define OZRI_EXTREME_AS(name, T, Layout, Extreme, Value, values)                                                       \
  extern "C" Status name##R(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize, RoiSize maskSize, \
                            BorderType borderType, Value borderValue, void* buffer) {                                  \
    return filterExtreme<Extreme, Layout>(src, srcStep, dst, dstStep, roiSize, maskSize, borderType, values, buffer);  \
  }
#define OZRI_EXTREME_C1(stem, T, Extreme) OZRI_EXTREME_AS(stem, T, C1, Extreme, T, &borderValue)
#define OZRI_EXTREME(stem, T, Layout, Extreme) OZRI_EXTREME_AS(stem, T, Layout, Extreme, const T*, borderValue)

OZRI_EXTREME_C1(ozriFilterMaxBorder_8u_C1, uint8_t, Largest)
OZRI_EXTREME(ozriFilterMaxBorder_8u_C3, uint8_t, C3, Largest)
OZRI_EXTREME(ozriFilterMaxBorder_8u_C4, uint8_t, C4, Largest)
OZRI_EXTREME(ozriFilterMaxBorder_8u_AC4, uint8_t, AC4, Largest)
OZRI_EXTREME_C1(ozriFilterMaxBorder_16u_C1, uint16_t, Largest)
OZRI_EXTREME(ozriFilterMaxBorder_16u_C3, uint16_t, C3, Largest)
OZRI_EXTREME(ozriFilterMaxBorder_16u_C4, uint16_t, C4, Largest)
OZRI_EXTREME(ozriFilterMaxBorder_16u_AC4, uint16_t, AC4, Largest)
OZRI_EXTREME_C1(ozriFilterMaxBorder_16s_C1, int16_t, Largest)
OZRI_EXTREME(ozriFilterMaxBorder_16s_C3, int16_t, C3, Largest)
OZRI_EXTREME(ozriFilterMaxBorder_16s_C4, int16_t, C4, Largest)
OZRI_EXTREME(ozriFilterMaxBorder_16s_AC4, int16_t, AC4, Largest)
OZRI_EXTREME_C1(ozriFilterMaxBorder_32f_C1, float, Largest)
OZRI_EXTREME(ozriFilterMaxBorder_32f_C3, float, C3, Largest)
OZRI_EXTREME(ozriFilterMaxBorder_32f_C4, float, C4, Largest)
OZRI_EXTREME(ozriFilterMaxBorder_32f_AC4, float, AC4, Largest)
OZRI_EXTREME_C1(ozriFilterMinBorder_8u_C1, uint8_t, Smallest)
OZRI_EXTREME(ozriFilterMinBorder_8u_C3, uint8_t, C3, Smallest)
OZRI_EXTREME(ozriFilterMinBorder_8u_C4, uint8_t, C4, Smallest)
OZRI_EXTREME(ozriFilterMinBorder_8u_AC4, uint8_t, AC4, Smallest)
OZRI_EXTREME_C1(ozriFilterMinBorder_16u_C1, uint16_t, Smallest)
OZRI_EXTREME(ozriFilterMinBorder_16u_C3, uint16_t, C3, Smallest)
OZRI_EXTREME(ozriFilterMinBorder_16u_C4, uint16_t, C4, Smallest)
OZRI_EXTREME(ozriFilterMinBorder_16u_AC4, uint16_t, AC4, Smallest)
OZRI_EXTREME_C1(ozriFilterMinBorder_16s_C1, int16_t, Smallest)
OZRI_EXTREME(ozriFilterMinBorder_16s_C3, int16_t, C3, Smallest)
OZRI_EXTREME(ozriFilterMinBorder_16s_C4, int16_t, C4, Smallest)
OZRI_EXTREME(ozriFilterMinBorder_16s_AC4, int16_t, AC4, Smallest)
OZRI_EXTREME_C1(ozriFilterMinBorder_32f_C1, float, Smallest)
OZRI_EXTREME(ozriFilterMinBorder_32f_C3, float, C3, Smallest)
OZRI_EXTREME(ozriFilterMinBorder_32f_C4, float, C4, Smallest)
OZRI_EXTREME(ozriFilterMinBorder_32f_AC4, float, AC4, Smallest)

#define OZRI_EXTREME_3X3(name, Extreme)                                                                       \
  extern "C" Status name(const double* src, int32_t srcStep, double* dst, int32_t dstStep, RoiSize roiSize) { \
    return filterExtreme3x3<Extreme>(src, srcStep, dst, dstStep, roiSize);                                    \
  }

OZRI_EXTREME_3X3(ozriDilate3x3_64f_C1R, Largest)
OZRI_EXTREME_3X3(ozriErode3x3_64f_C1R, Smallest)
