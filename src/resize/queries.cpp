// What callers ask before a resize: how large the blocks are that they provide, and which part of the source a tile
// needs. Reported sizes are promises: they stay as they are even where the library needs less.
#include "core/sizes.h"
#include "ozri/resize.h"
#include "resize/call.h"

namespace ozri {
namespace {

// ---- The specification, and the buffer of its initialisation

struct SpecSizes {
  // Unless this is StatusOk, the sizes mean nothing. The default for init serves the methods whose
  // formula names no second size.
  Status status;
  int64_t spec = 0, init = 64;
};

// Counts the entries for dstFactor destination pixels, superSpan() for each. The cast comes first
// so that the product is formed in 64 bits.
int64_t superEntries(int32_t src, int32_t dst) {
  const ResizeAxis axis(src, dst, 0);
  return static_cast<int64_t>(axis.dstFactor) * axis.superSpan();
}

SpecSizes specSizes(RoiSize src, RoiSize dst, DataType dataType, Interpolation method, bool antialias) {
  // Everything is figured in 64 bits; whether a size fits the caller's 32 bits is settled in
  // getSize(). A destination of 64x32 has 96 positions.
  const int64_t w = dst.width, h = dst.height, positions = roundUp32(w) + roundUp32(h);
  const int taps = method == InterpolationLinear ? 2 : method == InterpolationCubicBC ? 4 : 6;

  // For 64f, antialiasing is refused rather than ignored. A position takes 12 bytes, 4 for the
  // index and 8 for a double weight, so 64x32 needs 12 * 96 + 256 = 1408.
  if (dataType == DataType64f) {
    if (antialias || method != InterpolationLinear) return {StatusNotSupported};
    return {atLeast(2, src), 12 * positions + 256};
  }
  // The switch is on the number, so that 0 can be a case. Methods without a case go on to the
  // formulas for taps below.
  switch (static_cast<int32_t>(method)) {
    case InterpolationNearest:
      return {StatusOk, 4 * positions + 260};
    case InterpolationSuper: {
      // This method only shrinks: neither side of the destination may exceed the source's.
      if (src.width < w || src.height < h) return {StatusSizeError};
      const int64_t x = superEntries(src.width, dst.width), y = superEntries(src.height, dst.height);
      return {StatusOk, 4 * (x + roundUp32(x) + y + roundUp32(y)) + 260};
    }
    case 0:
      return {StatusNotSupported};
  }
  // Methods with six taps ask for no more than four source pixels.
  const Status status = atLeast(std::min(taps, 4), src);
  if (antialias) {
    const auto weights = [=](int32_t src, int64_t dst) {
      // Enlarging needs the plain number of taps, while shrinking widens the filter with the
      // ratio. From 300 to 100 with two taps the ratio is 3, so each position has room for 2 *
      // ceil(6) = 12 weights, 4800 bytes in total.
      const double ratio = static_cast<double>(src) / dst;
      return roundUp32(4 * dst * (ratio <= 1 ? taps : 2 * static_cast<int64_t>(std::ceil(taps * ratio))));
    };
    // This part is added only for two taps and a width that does not shrink; the height plays no
    // role in it.
    const int64_t fractions = taps == 2 && src.width <= w ? roundUp32(4 * w) : 0;
    return {status, 4 * positions + weights(src.width, dst.width) + weights(src.height, dst.height) + fractions + 260,
            8 * positions + 64};
  }
  // Index and weight take 4 bytes each, so 64x32 gives 8 * 96 + 260 = 1028. The size is the same
  // whether the record gets integer or float weights.
  if (taps == 2) return {status, 8 * positions + 260};
  // For four taps and 64 positions this is 4 * (256 + 96) = 1408 bytes.
  const auto weights = [=](int64_t dst) { return 4 * roundUp32(taps * dst + 32 * (taps - 1)); };
  return {status, 4 * positions + weights(w) + weights(h) + 260, 4 * positions + 64};
}

Status getSize(RoiSize src, RoiSize dst, DataType dataType, Interpolation method, int32_t antialias, int32_t* specSize,
               int32_t* initBufferSize, bool wide = false) {
  if (Status s = firstError({pointers(specSize, initBufferSize), bothSizes(src, dst), resizeMethod(method)})) return s;
  if (wide) {
    // The data type is judged for the wide functions only, as the others pass a fixed one. 64f is
    // accepted there for linear resizing alone.
    const bool fits = imageType(dataType) == StatusOk || (dataType == DataType64f && method == InterpolationLinear);
    if (Status s = firstError({require(fits, StatusDataTypeError), wideSizes(src, dst)})) return s;
  }
  // The ratio and its ceiling are figured in double, so the caller's rounding mode must not change
  // the reported size.
  const SpecSizes sizes = roundingToNearest([&] { return specSizes(src, dst, dataType, method, antialias != 0); });
  if (sizes.status) return sizes.status;
  int32_t spec, init;
  // Both sizes go to locals first, so the caller's variables are set together or not at all.
  if (Status s = firstError({BlockSize().add(sizes.spec).report(&spec), BlockSize().add(sizes.init).report(&init)}))
    return s;
  *specSize = spec;
  *initBufferSize = init;
  // These two methods have no antialiasing. The sizes are valid all the same, and the status is a
  // warning.
  const bool ignored = antialias != 0 && (method == InterpolationNearest || method == InterpolationSuper);
  return ignored ? StatusWarnAntialiasIgnored : StatusOk;
}

// ---- The buffer of a resize

int64_t bufferSize(const ResizeSpec& spec, RoiSize tile, int channels) {
  const ResizeAxis &x = spec.axisX, &y = spec.axisY;
  // A tile larger than the destination needs no more room than the destination does.
  const int64_t w = std::min(tile.width, x.dstSize), h = std::min(tile.height, y.dstSize);
  const int64_t base = roundUp32(4 * h) + roundUp32(4 * w) + 64, row = roundUp32(4 * w * channels);
  if (spec.workingType == DataType64f)
    return 4 * (roundUp32(h) + roundUp32(w)) + 8 * channels * roundUp32(2 * w + 32) + 64;
  if (spec.method == InterpolationNearest) return base;
  if (spec.method == InterpolationSuper) {
    // Figured in float, which can fall short of the columns that a very wide tile covers.
    const float estimate =
        static_cast<float>(x.srcFactor) * static_cast<float>(w) / static_cast<float>(x.dstFactor) + 3;
    // The product is formed in 64 bits. With factors 5 and 2 and a width of 10, this gives 25 + 3
    // = 28. Float holds whole numbers exactly only up to 16777216, so the larger of both figures
    // is taken, but no more than the source has columns.
    const int64_t exact = x.srcFactor * w / x.dstFactor + 3;
    const int64_t columns = std::min<int64_t>(x.srcSize, std::max(static_cast<int64_t>(estimate), exact));
    // Rows are kept for at most dstFactor destination rows, or for the tile if it is lower.
    const int64_t rows = std::min(tile.height, y.dstFactor);
    return base + 4 * (rows + roundUp32(columns) * rows * channels) + 64;
  }
  // The filter down has 2 * halfLength taps, and there is one row of floats for each: two rows for
  // linear resizing.
  int64_t size = base + 2 * y.halfLength * row;
  if (spec.antialias) {
    size += row + roundUp32(8 * y.halfLength + 4);
    // Room for separate weights at positions whose taps leave the source, 2 * halfLength floats
    // each. Both edges are measured on the whole destination rather than the tile, so the size
    // does not depend on where the tile lies.
    for (const ResizeAxis* axis : {&x, &y}) {
      const Range all{0, axis->dstSize};
      const int64_t low = taps<float>(spec, *axis, 1, false, true).inside(all).begin;
      const int64_t high = all.end - taps<float>(spec, *axis, 1, true, false).inside(all).end;
      size += roundUp32(8 * axis->halfLength * low) + roundUp32(8 * axis->halfLength * high);
    }
  }
  return size;
}

// ---- Queries that read a specification

// The functions for 64f take records with double weights only; the others leave that to the resize.
Status check(const ResizeSpec& spec, ResizeSpec::Identifier identifier, bool is64f) {
  return require(spec.identifier == identifier && (!is64f || spec.workingType == DataType64f), StatusSpecMismatch);
}

Status getBufferSize(const void* block, RoiSize tile, uint32_t channels, int32_t* size,
                     ResizeSpec::Identifier identifier, bool is64f = false) {
  // The pointers are checked before the record is looked at, and the record before its fields are
  // used.
  if (Status s = firstError({pointers(block, size), notEmpty(tile)})) return s;
  const ResizeSpec& spec = ResizeSpec::in(block);
  if (Status s =
          firstError({check(spec, identifier, is64f),
                      require(channels == 1 || channels == 3 || channels == 4, StatusChannelCountError), sides(tile)}))
    return s;
  // The estimate in float depends on the rounding mode, so it is fixed here too.
  const int64_t bytes = roundingToNearest([&] { return bufferSize(spec, tile, channels); });
  // If the size cannot be reported, the plain functions hand back 0, while the wide ones leave the
  // value as report() left it.
  if (Status s = BlockSize().add(bytes).report(size)) {
    if (identifier == ResizeSpec::Plain) *size = 0;
    return s;
  }
  // The size has been stored by now, so it stands even if this status is not StatusOk.
  return sizeAdjusted(spec, tile);
}

// Both ends of an axis get the same width, since the taps reach equally far to either side of the
// centre.
Status getBorderSize(const void* block, BorderSize* size, ResizeSpec::Identifier identifier, bool is64f = false) {
  if (Status s = pointers(block, size)) return s;
  const ResizeSpec& spec = ResizeSpec::in(block);
  if (Status s = check(spec, identifier, is64f)) return s;
  *size = {spec.axisX.halfLength, spec.axisY.halfLength, spec.axisX.halfLength, spec.axisY.halfLength};
  return StatusOk;
}

Status getSrcOffset(const void* block, Point dstOffset, Point* srcOffset, ResizeSpec::Identifier identifier,
                    bool is64f = false) {
  if (Status s = pointers(block, srcOffset)) return s;
  const ResizeSpec& spec = ResizeSpec::in(block);
  // The offset has to be inside the destination before its origin in the source is worked out.
  if (Status s = firstError({check(spec, identifier, is64f), offsetInside(spec, dstOffset)})) return s;
  *srcOffset = spec.origin(dstOffset);
  return StatusOk;
}

Status getSrcRoi(const void* block, Point dstOffset, RoiSize dstSize, Point* srcOffset, RoiSize* srcSize,
                 ResizeSpec::Identifier identifier, bool is64f = false) {
  if (Status s = firstError({pointers(block, srcOffset, srcSize), sides(dstSize)})) return s;
  const ResizeSpec& spec = ResizeSpec::in(block);
  if (Status s = firstError({check(spec, identifier, is64f), offsetInside(spec, dstOffset)})) return s;
  const Point from = spec.origin(dstOffset);
  // The source positions of the centres from the first to the last: the taps beyond are the border.
  const auto length = [&](const ResizeAxis& axis, int32_t offset, int32_t length, int32_t from) {
    const int32_t last = axis.positions(offset, length).end - 1;
    // A tile that reaches the last destination pixel takes the source up to its end, even beyond
    // the last centre. The super method is excepted and goes by lastCentre() throughout.
    const bool whole = last == axis.dstSize - 1 && spec.method != InterpolationSuper;
    const int32_t end = whole ? axis.srcSize : spec.lastCentre(axis, last) + 1;
    // If the tile starts at source pixel 10 and its last centre is at 19, the end is 20 and the
    // length 10. The length is at least 1, so the region is never empty.
    return std::max(end - from, 1);
  };
  *srcOffset = from;
  *srcSize = {length(spec.axisX, dstOffset.x, dstSize.width, from.x),
              length(spec.axisY, dstOffset.y, dstSize.height, from.y)};
  return sizeAdjusted(spec, dstSize);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// Without the wide flag, the data type matters only in being 64f or not, so the sizes for 8u hold
// for the other types as well.
extern "C" Status ozriResizeGetSize_8u(RoiSize srcSize, RoiSize dstSize, Interpolation interpolation,
                                       int32_t antialiasing, int32_t* specSize, int32_t* initBufferSize) {
  return getSize(srcSize, dstSize, DataType8u, interpolation, antialiasing, specSize, initBufferSize);
}
extern "C" Status ozriResizeGetSize_64f(RoiSize srcSize, RoiSize dstSize, Interpolation interpolation,
                                        int32_t antialiasing, int32_t* specSize, int32_t* initBufferSize) {
  return getSize(srcSize, dstSize, DataType64f, interpolation, antialiasing, specSize, initBufferSize);
}
// The wide flag adds the checks of data type and size; the formulas are the same as for the plain
// functions.
extern "C" Status ozriResizeGetSize_L(RoiSize srcSize, RoiSize dstSize, DataType dataType, Interpolation interpolation,
                                      int32_t antialiasing, int32_t* specSize, int32_t* initBufferSize) {
  return getSize(srcSize, dstSize, dataType, interpolation, antialiasing, specSize, initBufferSize, true);
}
OZRI_SAME_FOR_OTHERS(ozriResizeGetSize)

// For images of all types but 64f, for 64f, and for large ones.
#define OZRI_SPEC_QUERY(stem, function, parameters, ...)                                             \
  extern "C" Status stem##_8u parameters { return function(__VA_ARGS__, ResizeSpec::Plain); }        \
  extern "C" Status stem##_64f parameters { return function(__VA_ARGS__, ResizeSpec::Plain, true); } \
  extern "C" Status stem##_L parameters { return function(__VA_ARGS__, ResizeSpec::Wide); }          \
  OZRI_SAME_FOR_OTHERS(stem)

OZRI_SPEC_QUERY(ozriResizeGetBufferSize, getBufferSize,
                (const void* spec, RoiSize dstSize, uint32_t numChannels, int32_t* bufferSize), spec, dstSize,
                numChannels, bufferSize)
OZRI_SPEC_QUERY(ozriResizeGetBorderSize, getBorderSize, (const void* spec, BorderSize* borderSize), spec, borderSize)
OZRI_SPEC_QUERY(ozriResizeGetSrcOffset, getSrcOffset, (const void* spec, Point dstOffset, Point* srcOffset), spec,
                dstOffset, srcOffset)
OZRI_SPEC_QUERY(ozriResizeGetSrcRoi, getSrcRoi,
                (const void* spec, Point dstRoiOffset, RoiSize dstRoiSize, Point* srcRoiOffset, RoiSize* srcRoiSize),
                spec, dstRoiOffset, dstRoiSize, srcRoiOffset, srcRoiSize)
