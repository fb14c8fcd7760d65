// The sizes and the specification of general filters.
#include "filter/spec.h"

#include <algorithm>
#include <cmath>

#include "core/area.h"
#include "core/checks.h"
#include "core/datatype.h"
#include "core/sizes.h"

namespace ozri {
namespace {

// ---- Sizes. Fixed: callers may keep them, so they come from these rules and not from what the filters use.

int64_t count(RoiSize size) { return area(size.width, size.height); }

// Images with an edge of pixels made up: the whole one, or strips along its sides.
int64_t edgeBytes(RoiSize kernel, RoiSize roi, DataType type, int channels) {
  // Widening to 64 bits before the addition matters: two large sides could overflow an int here,
  // and reportBoth can only refuse a size that arrives intact.
  const int64_t width = int64_t(roi.width) + kernel.width - 1, height = int64_t(roi.height) + kernel.height - 1;
  // A side of 1 needs no strip, sides of 2 and 3 both give 3, and a side of 5 gives 4 + 2 = 6.
  auto thickness = [](int64_t side) { return side == 1 ? 0 : side == 2 ? 3 : side - 1 + side / 2; };
  // A kernel at least as wide or as high as the region takes the whole enlarged image, otherwise
  // the larger of the two strips is enough. For 3x3 taps on 100x50 pixels that is the larger of
  // 102 * 3 = 306 and 3 * 52 = 156.
  const int64_t pixels = kernel.width >= roi.width || kernel.height >= roi.height
                             ? area(width, height)
                             : std::max(area(width, thickness(kernel.height)), area(thickness(kernel.width), height));
  // The 306 pixels above, as single bytes, become 320 + 32 = 352. The last 32 bytes remain even
  // where both strips are empty.
  return roundUp<32>(pixels * elementSize(type) * channels) + 32;
}

// Rows of sums and of taps.
int64_t rowBytes(RoiSize kernel, int64_t width, DataType type, DataType taps, int channels) {
  const int64_t n = count(kernel), columns = kernel.width, rows = kernel.height;
  int64_t bytes = 0;
  // Tested before any type, so two channels get no row storage whatever the taps are, and the
  // branches below see one, three or four channels.
  if (channels == 2) {
    bytes = 0;
  } else if (type == DataType32f) {
    // Whole-number taps on float images leave this at 0.
    if (taps == DataType32f) bytes = (channels == 1 ? 32 : 16) * n;
  } else if (taps == DataType32f) {
    if (type == DataType16s && channels == 1 && columns == 1)
      bytes = 4 * roundUp<4>(width + 4);
    else if (channels == 4)
      bytes = 16 * n + 64 * width;
    else
      bytes = 4 * roundUp<4>(4 * n + 2 * channels * width + 7) + 8 * roundUp<4>(channels * width);
  } else if (type == DataType16s) {
    // Both callers ask countsAsFloats first, so 16s images arrive here only with one channel and a
    // kernel at least three wide and two high.
    bytes = 4 * roundUp<4>(4 * n + width);
  } else if (columns == 1) {
    bytes = (80 * rows + 8 * roundUp<4>(width)) * channels;
  } else if (channels == 4) {
    bytes = 16 * (n + width);
  } else if (channels == 3) {
    bytes = 4 * roundUp<4>(4 * n + 3 * width);
  } else if (rows == 1) {
    bytes = 4 * roundUp<4>(4 * columns + width);
  } else {
    // One channel is left, with at least two columns and two rows. For 3x3 taps and a width of
    // 100: 4 * (4 * 8 * 3 + 104) = 800.
    bytes = 4 * (roundUp<2>(columns) * 8 * rows + roundUp<8>(width));
  }
  // Nothing stays nothing, without the extra 128 bytes. The 800 above become 832 + 128 = 960.
  return bytes == 0 ? 0 : roundUp<64>(bytes) + 128;
}

int64_t bytesFor64f(RoiSize kernel, int64_t width) {
  // Only single columns depend on the width. Callers that add 63 to it never meet the limit of 15;
  // ozriFilterGetBufSize_64f_C1R passes the width as it is and can.
  if (kernel.width == 1) return kernel.height <= 2 || width <= 15 ? 0 : int64_t(32) * kernel.height;
  // For 3x3 taps: (4 * 16 + 3 * 4) * 3 + 15 = 243.
  return area(roundUp<2>(int64_t(kernel.width) + 1) * 16 + int64_t(kernel.width) * 4, kernel.height) + 15;
}

// Images whose kernels of whole numbers count as kernels of floats: for their sizes, and for what else they may filter.
bool countsAsFloats(RoiSize kernel, DataType type, int channels) {
  // The size queries and ozriFilterBorderInit_16s must get the same answer here, since the latter
  // writes a second table where this holds. Two channels count as floats only for a single row or
  // column.
  if (type == DataType16s)
    return channels >= 3 || kernel.width == 1 || kernel.height == 1 || (channels == 1 && kernel.width < 3);
  return type == DataType16u;
}

Status reportBoth(int64_t spec, int64_t buffer, int32_t* specSize, int32_t* bufferSize) {
  constexpr int64_t most = 0x7FFFFFFF;
  // Both sizes are tested before either is written, so *specSize keeps its old value on overflow.
  if (spec > most || buffer > most) {
    *bufferSize = 0;  // Fixed: the one size that is written with an error
    return StatusSizeOverflow;
  }
  *specSize = static_cast<int32_t>(spec);
  *bufferSize = static_cast<int32_t>(buffer);
  return StatusOk;
}

// The 128 bytes hold the record, and the other 63 let it begin at a multiple of 64 wherever the
// caller's memory starts.
constexpr int64_t headerBytes = 128 + 63;

Status sizesFor64f(RoiSize kernel, RoiSize roi, DataType type, int channels, int32_t* specSize, int32_t* bufferSize) {
  // Every check in the list is evaluated before firstError chooses, so none may rely on another
  // having passed; their order decides which error is reported.
  if (Status s = firstError({require(type == DataType64f, StatusDataTypeError),
                             require(channels == 1, StatusChannelError), pointers(specSize, bufferSize)}))
    return s;
  return reportBoth(roundUp<64>(8 * count(kernel)) + headerBytes,
                    edgeBytes(kernel, roi, type, 1) + 63 + bytesFor64f(kernel, int64_t(roi.width) + 63), specSize,
                    bufferSize);
}

// ---- Checks

Status integerImage(DataType type) {
  return require(type == DataType8u || type == DataType16u || type == DataType16s, StatusDataTypeError);
}
Status anyImage(DataType type) { return type == DataType32f ? StatusOk : integerImage(type); }

Status upToFour(int channels) { return require(channels >= 1 && channels <= 4, StatusChannelError); }

// The flag shares a word with the mode, so it has to go before modes are compared or stored.
RoundMode plain(RoundMode mode) { return RoundMode(mode & ~RoundAccurateFlag); }
Status known(RoundMode mode) {
  return require(plain(mode) >= RoundTowardZero && plain(mode) <= RoundHalfAwayFromZero, StatusRoundModeError);
}

// ---- Specifications

template <class Tap> struct Written {
  // Refers into the caller's memory, so what is written outlives this object. It must stay
  // declared before tables, which is initialised with its address.
  FilterKernel& kernel;
  RecordTables tables;
  size_t count;

  Written(const Tap* taps, RoiSize size, DataType type, RoundMode rounding, FilterBorderSpec* spec)
      : kernel(*atBoundary64<FilterKernel>(spec)),
        tables(&kernel, sizeof(FilterKernel), 8),
        count(static_cast<size_t>(size.width) * size.height) {
    using Stored = std::conditional_t<std::is_same_v<Tap, double>, double, float>;
    // Has to come before the tables are added: it sets their places to 0, meaning absent, and
    // magnitude to 0, from which the loop below adds up. Divisor 1 and offset 0 hold until
    // changed.
    kernel = {FilterKernel::ofFilters, size, type, dataTypeOf<Tap>, plain(rounding), 1, 0, 0, 0, 0};
    Stored* to = tables.template add<Stored>(kernel.taps, count);
    // Signs are dropped and the divisor plays no part: taps 1, -2, 1 give a magnitude of 4.
    for (size_t i = 0; i < count; ++i) to[i] = taps[i], kernel.magnitude += std::abs(to[i]);
  }
};

}  // namespace

size_t filterBufferSize(const FilterKernel& kernel, RoiSize size, DataType type, int channels) {
  DataType taps = kernel.tapType;
  // The same terms as in sizesFor64f, which must change together with these.
  if (taps == DataType64f)
    return edgeBytes(kernel.size, size, type, 1) + 63 + bytesFor64f(kernel.size, size.width + 63);
  const bool other = taps == DataType16s && kernel.imageType != type;  // may have been asked for either way
  // The same replacement as in ozriFilterBorderGetSize, so that rowBytes takes the same branch for
  // both.
  if (countsAsFloats(kernel.size, type, channels)) taps = DataType32f;
  // Where the image type differs from the one the kernel was made for, the rows' share is left
  // out, as it depends on which type was asked for.
  return edgeBytes(kernel.size, size, type, channels) + 63 +
         (other ? 0 : rowBytes(kernel.size, size.width, type, taps, channels));
}

}  // namespace ozri

using namespace ozri;

extern "C" Status ozriFilterGetBufSize_64f_C1R(RoiSize kernelSize, int32_t roiWidth, int32_t* bufferSize) {
  if (Status s = firstError({pointers(bufferSize), sides(kernelSize), side(roiWidth)})) return s;
  return BlockSize().add(bytesFor64f(kernelSize, roiWidth)).report(bufferSize);
}

extern "C" Status ozriFilterBorderGetSize(RoiSize kernelSize, RoiSize dstRoiSize, DataType dataType,
                                          DataType kernelType, int32_t numChannels, int32_t* specSize,
                                          int32_t* bufferSize) {
  if (Status s = firstError({sides(kernelSize), sides(dstRoiSize)})) return s;
  // Must branch off before anyImage, which refuses 64f images.
  if (kernelType == DataType64f)
    return sizesFor64f(kernelSize, dstRoiSize, dataType, numChannels, specSize, bufferSize);
  if (Status s = firstError({anyImage(dataType),
                             require(kernelType == DataType16s || kernelType == DataType32f, StatusDataTypeError),
                             upToFour(numChannels), pointers(specSize, bufferSize)}))
    return s;
  if (countsAsFloats(kernelSize, dataType, numChannels)) kernelType = DataType32f;

  const bool floats = kernelType == DataType32f;
  const int64_t taps = count(kernelSize);
  // For 3x3 taps and one channel: 64 + 191 + 192 = 447 with whole numbers, and 64 + 191 + 192 +
  // 192 = 639 with floats.
  const int64_t spec = roundUp<64>(taps * (floats ? 4 : 2)) + headerBytes +
                       roundUp<64>(16 * area(roundUp<2>(kernelSize.width), kernelSize.height)) +
                       (floats && numChannels != 2 ? roundUp<64>(16 * taps) : 0);
  // For 3x3 whole-number taps on 100x50 pixels of 8u with one channel: 352 + 960 + 63 = 1375.
  const int64_t buffer = edgeBytes(kernelSize, dstRoiSize, dataType, numChannels) +
                         rowBytes(kernelSize, dstRoiSize.width, dataType, kernelType, numChannels) + 63;
  return reportBoth(spec, buffer, specSize, bufferSize);
}

extern "C" Status ozriFilterBorderInit_16s(const int16_t* kernel, RoiSize kernelSize, int32_t divisor,
                                           DataType dataType, int32_t numChannels, RoundMode roundMode,
                                           FilterBorderSpec* spec) {
  if (Status s = firstError({pointers(kernel, spec), sides(kernelSize), integerImage(dataType), upToFour(numChannels),
                             known(roundMode), require(divisor != 0, StatusDivisorZero)}))
    return s;
  Written written(kernel, kernelSize, dataType, roundMode, spec);
  written.kernel.divisor = divisor;
  const bool floats = countsAsFloats(kernelSize, dataType, numChannels);
  if (floats) {
    float* weights = written.tables.add<float>(written.kernel.weights, written.count);
    // The quotient is formed in double and rounded to float once, at the end.
    for (size_t i = 0; i < written.count; ++i) weights[i] = static_cast<float>(kernel[i] * (1.0 / divisor));
  }
  // By now the specification is complete, so the warning still leaves one that can be used.
  const bool accurate = dataType == DataType8u || (dataType == DataType16s && numChannels == 1 && !floats);
  return roundMode & RoundAccurateFlag && !accurate ? StatusWarnAccurateIgnored : StatusOk;
}

extern "C" Status ozriFilterBorderInit_32f(const float* kernel, RoiSize kernelSize, DataType dataType,
                                           int32_t numChannels, RoundMode roundMode, FilterBorderSpec* spec) {
  if (Status s = firstError(
          {pointers(kernel, spec), sides(kernelSize), anyImage(dataType), upToFour(numChannels), known(roundMode)}))
    return s;
  // The constructor does all the work in the caller's memory, so the object itself isn't kept.
  Written(kernel, kernelSize, dataType, roundMode, spec);
  return roundMode & RoundAccurateFlag ? StatusWarnAccurateIgnored : StatusOk;
}

extern "C" Status ozriFilterBorderInit_64f(const double* kernel, RoiSize kernelSize, DataType dataType,
                                           int32_t numChannels, RoundMode roundMode, FilterBorderSpec* spec) {
  // Since the mode is compared without its flag, RoundAccurateFlag is accepted here and dropped
  // without a warning.
  if (Status s =
          firstError({pointers(kernel, spec), sides(kernelSize), require(dataType == DataType64f, StatusDataTypeError),
                      require(numChannels == 1, StatusChannelError),
                      require(plain(roundMode) == RoundNearestEven, StatusRoundModeError)}))
    return s;
  Written(kernel, kernelSize, dataType, roundMode, spec);
  return StatusOk;
}

extern "C" Status ozriFilterBorderSetMode(AlgorithmHint, int32_t offset, FilterBorderSpec* spec) {
  if (Status s = pointers(spec)) return s;
  FilterKernel& kernel = *atBoundary64<FilterKernel>(spec);
  // An initialisation has to come first, and a later one sets the offset back to 0.
  if (Status s = kernel.isWritten()) return s;
  // An offset of 0 is accepted for every image type.
  if (offset != 0 && kernel.imageType != DataType8u && kernel.imageType != DataType16u) return StatusNotSupported;
  kernel.offset = offset;
  return StatusOk;
}
