// Maxima and minima over rectangles.
#include "ozri/filterminmax.h"

#include <cmath>

#include "core/checks.h"
#include "core/exports.h"
#include "core/sizes.h"
#include "filter/call.h"
#include "filter/extremes.h"
#include "filter/masks.h"

namespace ozri::wide {
namespace {

// In doubles, which hold whatever can be reported and don't overflow.
//
// Fixed: this sum.
double bufferSize(RoiSize roi, RoiSize mask, int pixelBytes, bool isFloat) {
  // Rounds up to a multiple of 32 bytes: 100 becomes 128, and 0 stays 0.
  auto aligned = [](double bytes) { return std::ceil(bytes / 32) * 32; };
  const double width = roi.width, columns = width + mask.width - 1, rows = double(roi.height) + mask.height - 1;
  // Both halves are integer divisions, so masks 4 and 5 wide both give 2. A side of 1 gives 0, and
  // its edge below then counts nothing.
  const double right = mask.width / 2, below = mask.height / 2;
  const double bottomEdge = below > 0 ? (below + mask.height - 1) * columns : 0;
  const double rightEdge = right > 0 ? (right + mask.width - 1) * rows : 0;
  // The larger edge strip is enough only if the mask is smaller than the region in both
  // directions; otherwise the whole region with its surroundings is counted. For 10x10 pixels of
  // one byte and a 3x3 mask, both strips are (1 + 2) * 12 = 36, so the sum is 64 + 3 * 32 + 32 +
  // 32 = 224.
  const bool isSmaller = mask.width < roi.width && mask.height < roi.height;
  return aligned((isSmaller ? std::max(bottomEdge, rightEdge) : columns * rows) * pixelBytes) +
         aligned(width * pixelBytes) * mask.height + aligned(double(mask.width) * pixelBytes) + 32 + (isFloat ? 64 : 0);
}

template <class Extreme, class Layout, class T> Status filterExtreme(const FilterCall<T>& call, RoiSize mask) {
  if (Status s = firstError({pointers(call.src, call.dst, call.buffer), sides(call.size), maskSides(mask),
                             borderWord(call.border), constantHasValue(call.border, call.value)}))
    return s;
  // This has to be the same formula, with the same pixel size, as in the exported size query: the
  // caller's buffer carries no length, and the workspace is taken to be this long.
  const double bytes = bufferSize(call.size, mask, Layout::channels * sizeof(T), std::is_same_v<T, float>);
  return findExtremes<Extreme>(call.template around<Layout>(mask), call.results(),
                               Workspace(call.buffer, static_cast<size_t>(bytes)));
}

// Three rows of three, some columns at a time.
template <class Extreme> struct Extreme3x3 {
  // Nine values take two passes of three: first down the columns into `made`, then along it at
  // three offsets. Result x therefore needs columns x to x + 2 of the window's rows, and a piece
  // needs two more columns than it has results.
  void operator()(const auto& window, double* to, size_t n) const {
    using extremes::combine, extremes::Few;
    // Pieces are 256 long until fewer than 512 results are left, which go in one piece: 600 splits
    // into 256 and 344. So no short piece follows a full one, and the longest, 511, needs 513 of
    // the 514 places.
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
  // In 64 bits, as eight times a large width would overflow an int. Source rows need two more
  // doubles than the results: for width 10, at least 96 bytes against 80.
  const int64_t row = 8 * int64_t(size.width);
  if (Status s = firstError({pointers(src, dst), steps(srcStep, dstStep), sides(size),
                             require(srcStep >= row + 16 && dstStep >= row, StatusStepTooSmall)}))
    return s;
  return eachWindow<double>(Surroundings<double, C1>({src, srcStep}, size, reachOf({3, 3}), BorderInMemory, nullptr),
                            Image(dst, dstStep), Workspace(), Extreme3x3<Extreme>());
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri;
using namespace ozri::wide;

extern "C" Status ozriFilterMaxBorderGetBufferSize(RoiSize roiSize, RoiSize maskSize, DataType dataType,
                                                   int32_t numChannels, int32_t* bufferSize) {
  const bool known =
      dataType == DataType8u || dataType == DataType16u || dataType == DataType16s || dataType == DataType32f;
  if (Status s = firstError({pointers(bufferSize), sides(roiSize), maskSides(maskSize),
                             require(numChannels == 1 || numChannels == 3 || numChannels == 4, StatusChannelCountError),
                             require(known, StatusDataTypeError)}))
    return s;
  // Qualified because the parameter of the same name hides the function.
  const double size =
      ozri::wide::bufferSize(roiSize, maskSize, numChannels * elementSize(dataType), dataType == DataType32f);
  // Has to be tested while still a double, since converting one out of range is undefined. Sizes
  // are multiples of 32, so the largest reported is 0x7FFFFFE0. On any error `*bufferSize` stays
  // as it was.
  if (size > 0x7FFFFFFE) return StatusSizeOverflow;
  *bufferSize = static_cast<int32_t>(size);
  return StatusOk;
}
// The size doesn't depend on which extreme is sought, so one function serves both.
OZRI_ALIAS(ozriFilterMinBorderGetBufferSize, ozriFilterMaxBorderGetBufferSize)

#define OZRI_EXTREMES_OF(stem, T, Extreme)                                    \
  OZRI_FILTER_C1(stem##_C1R, T, T, RoiSize, void, filterExtreme<Extreme, C1>) \
  OZRI_FILTER(stem##_C3R, T, T, RoiSize, void, filterExtreme<Extreme, C3>)    \
  OZRI_FILTER(stem##_C4R, T, T, RoiSize, void, filterExtreme<Extreme, C4>)    \
  OZRI_FILTER(stem##_AC4R, T, T, RoiSize, void, filterExtreme<Extreme, AC4>)
#define OZRI_EXTREMES(stem, Extreme)              \
  OZRI_EXTREMES_OF(stem##_8u, uint8_t, Extreme)   \
  OZRI_EXTREMES_OF(stem##_16u, uint16_t, Extreme) \
  OZRI_EXTREMES_OF(stem##_16s, int16_t, Extreme)  \
  OZRI_EXTREMES_OF(stem##_32f, float, Extreme)

// ozriFilterMaxBorder gives ozriFilterMaxBorder_8u_C1R and so on.
OZRI_EXTREMES(ozriFilterMaxBorder, Largest)
OZRI_EXTREMES(ozriFilterMinBorder, Smallest)

#define OZRI_EXTREME_3X3(name, Extreme)                                                                       \
  extern "C" Status name(const double* src, int32_t srcStep, double* dst, int32_t dstStep, RoiSize roiSize) { \
    return filterExtreme3x3<Extreme>(src, srcStep, dst, dstStep, roiSize);                                    \
  }

OZRI_EXTREME_3X3(ozriDilate3x3_64f_C1R, Largest)
OZRI_EXTREME_3X3(ozriErode3x3_64f_C1R, Smallest)
