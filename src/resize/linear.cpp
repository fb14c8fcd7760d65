// Linear resizing: two taps either way. 8-bit images have weights and filtered rows in integers, unless the caller asks
// for accuracy; 64f images have both in double.
#include "core/simd.h"
#include "ozri/resize.h"
#include "resize/call.h"
#include "resize/fixedrows.h"
#include "resize/floatrows.h"
#include "resize/halve.h"
#include "resize/weights.h"

namespace ozri {
namespace {

// ---- Initialisation

template <class Weight> Status writeSpec(RoiSize src, RoiSize dst, ResizeSpec::Identifier identifier, void* block) {
  ResizeSpecWriter writer(block, ResizeSpec::of(identifier, workingType<Weight>, InterpolationLinear, src, dst, 1));
  for (ResizeAxis* axis : {&writer.spec->axisY, &writer.spec->axisX}) writer.taps<Weight>(*axis, 1, LinearWeight());
  if (std::is_integral_v<Weight>) writer.shuffles(dst.width, 2, writeShuffles);
  return StatusOk;
}

Status check(RoiSize src, RoiSize dst, const void* block) {
  return firstError({pointers(block), bothSizes(src, dst), atLeast(2, src)});
}

template <class Weight> Status initialise(RoiSize src, RoiSize dst, void* block) {
  if (Status s = check(src, dst, block)) return s;
  return writeSpec<Weight>(src, dst, ResizeSpec::Plain, block);
}

// ---- 8-bit images in integers: pixels at the edges

// They depend on two source pixels only, and round once. Filtered rows are in 1/16384 here.
template <int channels> void acrossFixedEdge(const uint8_t* row, Range x, Taps<int16_t> columns, int32_t* out) {
  for (int i = x.begin; i < x.end; ++i) {
    const uint8_t* left = row + static_cast<ptrdiff_t>(columns.clamp(columns.first(i))) * channels;
    const uint8_t* right = row + static_cast<ptrdiff_t>(columns.clamp(columns.last(i))) * channels;
    const int weight = left == right ? 0 : columns.weights[i];
    for (int channel = 0; channel < channels; ++channel)
      *out++ = left[channel] * (16384 - weight) + right[channel] * weight;
  }
}

void downFixedEdge(TapRows<int32_t>&& rows, const int16_t* weights, size_t length, uint8_t* dst) {
  const int32_t *upper = rows.next(), *lower = rows.next();
  const int weight = weights[1];
  for (size_t i = 0; i < length; ++i) {
    // Where the rows differ the columns don't, and both values are whole.
    const int32_t sum = upper == lower ? upper[i] : (upper[i] >> 14) * (16384 - weight) + (lower[i] >> 14) * weight;
    dst[i] = static_cast<uint8_t>((sum + ((sum >> 14) & 1) + 8192) >> 14);
  }
}

RowKernels<uint8_t, int32_t, int16_t> fixedEdgeRows(int channels) {
  return {channels == 1 ? acrossFixedEdge<1> : channels == 3 ? acrossFixedEdge<3> : acrossFixedEdge<4>, downFixedEdge};
}

// ---- 64f

template <int channels, bool edge> void acrossDouble(const double* row, Range x, Taps<double> columns, double* out) {
  for (int i = x.begin; i < x.end; ++i) {
    const int32_t index = columns.index[i];
    const double weight = columns.weights[i];
    const double* left = row + static_cast<ptrdiff_t>(edge ? columns.clamp(index) : index) * channels;
    const double* right = edge ? row + static_cast<ptrdiff_t>(columns.clamp(index + 1)) * channels : left + channels;
    for (int channel = 0; channel < channels; ++channel) {
      const double a = loadOne<double>(left + channel), b = loadOne<double>(right + channel);
      *out++ = edge && left == right ? a : a + (b - a) * weight;
    }
  }
}

void downDouble(TapRows<double>&& rows, const double* weights, size_t length, double* dst) {
  const double *upper = rows.next(), *lower = rows.next(), weight = weights[1];
  if (upper == lower) return void(std::memcpy(dst, upper, length * sizeof(double)));
  for (size_t i = 0; i < length; ++i) storeOne<double>(upper[i] + (lower[i] - upper[i]) * weight, dst + i);
}

template <bool edge> RowKernels<double, double, double> doubleRows(int channels) {
  return {channels == 1   ? acrossDouble<1, edge>
          : channels == 3 ? acrossDouble<3, edge>
                          : acrossDouble<4, edge>,
          downDouble};
}

// ---- The tile

template <int channels, class T> Status linear(const ResizeCall<T>& call, BorderType edges) {
  if (Status s = firstError({repeatedEdges(edges)})) return s;
  if (Status s = check(call, InterpolationLinear)) return s;
  const ResizeSpec& spec = call.spec();
  const Tile<T> tile = ozri::tile(call, channels);

  if constexpr (sizeof(T) == 8) {
    resizeTile(tile, columnTaps<double>(spec, 1, edges), rowTaps<double>(spec, 1, edges), doubleRows<false>(channels),
               doubleRows<true>(channels));
    return sizeAdjusted(spec, call.dstSize);
  } else {
    if constexpr (sizeof(T) == 1) {
      if (spec.workingType == DataType16s) {
        resizeTile(tile, columnTaps<int16_t>(spec, 1, edges), rowTaps<int16_t>(spec, 1, edges), fixedRows(channels, 2),
                   fixedEdgeRows(channels));
        return sizeAdjusted(spec, call.dstSize);
      }
    }
    if constexpr (sizeof(T) == 2) {
      if (spec.axisX.ratio() == 2 && spec.axisY.ratio() == 2) {
        halve(tile);
        return sizeAdjusted(spec, call.dstSize);
      }
    }
    resizeTile(tile, columnTaps<float>(spec, 1, edges), rowTaps<float>(spec, 1, edges), floatRows<T>(channels, 2, 2),
               floatEdgeRows<T>(channels, 2));
    return sizeAdjusted(spec, call.dstSize);
  }
}

}  // namespace
}  // namespace ozri

using namespace ozri;

extern "C" Status ozriResizeLinearInit_8u(RoiSize srcSize, RoiSize dstSize, void* spec) {
  return initialise<int16_t>(srcSize, dstSize, spec);
}
extern "C" Status ozriResizeLinearInit_32f(RoiSize srcSize, RoiSize dstSize, void* spec) {
  return initialise<float>(srcSize, dstSize, spec);
}
extern "C" Status ozriResizeLinearInit_64f(RoiSize srcSize, RoiSize dstSize, void* spec) {
  return initialise<double>(srcSize, dstSize, spec);
}
OZRI_ALIAS(ozriResizeLinearInit_16u, ozriResizeLinearInit_32f)
OZRI_ALIAS(ozriResizeLinearInit_16s, ozriResizeLinearInit_32f)

extern "C" Status ozriResizeLinearInit_8u_L(RoiSize srcSize, RoiSize dstSize, AlgorithmHint hint, void* spec) {
  if (Status s = firstError({check(srcSize, dstSize, spec), wideSizes(srcSize, dstSize)})) return s;
  return (hint == HintAccurate ? writeSpec<float> : writeSpec<int16_t>)(srcSize, dstSize, ResizeSpec::Wide, spec);
}

extern "C" Status ozriResizeLinearInit_L(RoiSize srcSize, RoiSize dstSize, DataType dataType, void* spec) {
  const Status type = dataType == DataType64f ? StatusOk : imageType(dataType);
  if (Status s = firstError({check(srcSize, dstSize, spec), type, wideSizes(srcSize, dstSize)})) return s;
  const auto write = dataType == DataType64f  ? writeSpec<double>
                     : dataType == DataType8u ? writeSpec<int16_t>
                                              : writeSpec<float>;
  return write(srcSize, dstSize, ResizeSpec::Wide, spec);
}

OZRI_RESIZE(ozriResizeLinear_8u_C1, uint8_t, linear<1>)
OZRI_RESIZE(ozriResizeLinear_8u_C3, uint8_t, linear<3>)
OZRI_RESIZE(ozriResizeLinear_8u_C4, uint8_t, linear<4>)
OZRI_RESIZE(ozriResizeLinear_16u_C1, uint16_t, linear<1>)
OZRI_RESIZE(ozriResizeLinear_16u_C3, uint16_t, linear<3>)
OZRI_RESIZE(ozriResizeLinear_16u_C4, uint16_t, linear<4>)
OZRI_RESIZE(ozriResizeLinear_16s_C1, int16_t, linear<1>)
OZRI_RESIZE(ozriResizeLinear_16s_C3, int16_t, linear<3>)
OZRI_RESIZE(ozriResizeLinear_16s_C4, int16_t, linear<4>)
OZRI_RESIZE(ozriResizeLinear_32f_C1, float, linear<1>)
OZRI_RESIZE(ozriResizeLinear_32f_C3, float, linear<3>)
OZRI_RESIZE(ozriResizeLinear_32f_C4, float, linear<4>)
OZRI_RESIZE(ozriResizeLinear_64f_C1, double, linear<1>)
OZRI_RESIZE(ozriResizeLinear_64f_C3, double, linear<3>)
OZRI_RESIZE(ozriResizeLinear_64f_C4, double, linear<4>)
