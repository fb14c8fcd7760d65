// Linear resizing: two taps either way. 8-bit images have weights and filtered rows in integers, unless the caller asks
// for accuracy; 64f images have both in double.
#include "core/simd.h"
#include "core/vectors.h"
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
  // The record is marked with the working type of its weights, and linear() later picks its
  // kernels by that mark. Weights and mark therefore have to come from the same Weight.
  ResizeSpecWriter writer(block, ResizeSpec::of(identifier, workingType<Weight>, InterpolationLinear, src, dst, 1));
  for (ResizeAxis* axis : writer.axes()) writer.taps<Weight>(*axis, 1, LinearWeight());
  // The shuffles are an extra for integer weights; float and double records go without them.
  if (std::is_integral_v<Weight>) writer.shuffles(dst.width, 2, writeShuffles);
  return StatusOk;
}

Status check(RoiSize src, RoiSize dst, const void* block) {
  // Two taps need two source pixels to read, hence the minimum of 2.
  return firstError({pointers(block), bothSizes(src, dst), atLeast(2, src)});
}

// The block is written once the checks have passed, so a call that fails here leaves it untouched.
template <class Weight> Status initialise(RoiSize src, RoiSize dst, void* block) {
  if (Status s = check(src, dst, block)) return s;
  return writeSpec<Weight>(src, dst, ResizeSpec::Plain, block);
}

// ---- 64f

template <int channels> void acrossDouble(const double* row, Range x, Taps<double> columns, double* out) {
  // The output is packed: the first value written belongs to x.begin, not to column 0. The index
  // counts pixels, so it is multiplied by the channels, in ptrdiff_t to keep the product out of
  // int. One weight per column is enough, that of the right tap: 10 and 20 with weight 0.25 give
  // 10 + 10 * 0.25 = 12.5.
  for (int i = x.begin; i < x.end; ++i) {
    const double* left = row + static_cast<ptrdiff_t>(columns.index[i]) * channels;
    for (int channel = 0; channel < channels; ++channel, ++left) {
      const double a = loadOne<double>(left), b = loadOne<double>(left + channels);
      *out++ = a + (b - a) * columns.weights[i];
    }
  }
}

// The two calls of next() hand out the upper row and then the lower one, so their order matters.
// The difference form needs the lower row's weight alone, weights[1]; weights[0] is not read.
void downDouble(TapRows<double>&& rows, const double* weights, size_t length, double* dst) {
  const double *upper = rows.next(), *lower = rows.next(), weight = weights[1];
  for (size_t i = 0; i < length; ++i) storeOne<double>(upper[i] + (lower[i] - upper[i]) * weight, dst + i);
}

// ---- Pixels at the edges

// In integers halves go up. Above an odd value, what lacks 1/16384 of a half does so too.
template <class T, class Weight> T blended(T a, T b, Weight weight) {
  // Weights are in units of 1/16384. For 1 and 2 with weight 8192 the sum is 24576, and (24576 + 1
  // + 8192) >> 14 is 2. A sum of 24575 also gives 2, since its whole part 1 is odd and adds the
  // missing unit. Above the even 2, 40960 goes up to 3 but 40959 stays at 2.
  if constexpr (std::is_integral_v<Weight>) {
    const int sum = a * (16384 - weight) + b * weight;
    return static_cast<T>((sum + ((sum >> 14) & 1) + 8192) >> 14);
  } else {
    // Converting a first makes the subtraction run in Weight. Two equal finite values come out
    // unchanged, as their difference is 0.
    const Weight first = a, result = first + (b - first) * weight;
    // Integer pixels are rounded here; floating-point pixels are returned as they were computed.
    if constexpr (std::is_integral_v<T>)
      return static_cast<T>(hn::GetLane(roundByMode(splat(result))));
    else
      return result;
  }
}

// Along one axis or both, the two taps read the same pixel here. So no more than two pixels count, and a single one
// stays as it is, even if it is infinite.
template <int channels, class T, class Weight>
void fillEdge(const Tile<T>& tile, Range x, Range y, const Taps<Weight>& columns, const Taps<Weight>& rows) {
  // Pixel numbers become element offsets in ptrdiff_t, so that wide rows with several channels do
  // not overflow an int.
  const auto at = [](auto* row, int pixel) { return row + static_cast<ptrdiff_t>(pixel) * channels; };
  for (int j = y.begin; j < y.end; ++j) {
    const int upper = rows.clamp(rows.first(j)), lower = rows.clamp(rows.last(j));
    T* to = at(tile.dst.row(j), x.begin);
    // With one source row for both taps, the result no longer depends on j, so the row above is
    // copied. This relies on that row having been filled by this same call, which is why the first
    // row of the range is computed.
    if (upper == lower && j > y.begin) {
      copyVector(at(tile.dst.row(j - 1), x.begin), to, x.length() * channels);
      continue;
    }
    for (int i = x.begin; i < x.end; ++i) {
      const int left = columns.clamp(columns.first(i)), right = columns.clamp(columns.last(i));
      const T *a = at(tile.src.row(upper), left), *b = at(tile.src.row(lower), right);
      // One blend serves both directions. If the rows coincide, a and b are the left and right
      // pixel of one row and the column weight applies. Otherwise the columns coincide, a and b
      // lie in two rows, and the row weight applies. In a corner a and b are the same pixel:
      // integers blend to themselves, while floating point skips the blend, because infinity minus
      // infinity would be NaN.
      const Weight weight = upper == lower ? columns.weights[i] : rows.weights[j];
      for (int channel = 0; channel < channels; ++channel, ++a, ++b, ++to)
        storeOne<T>(
            std::is_floating_point_v<T> && a == b ? loadOne<T>(a) : blended(loadOne<T>(a), loadOne<T>(b), weight), to);
    }
  }
}

// ---- The tile

template <int channels, class T, class Work, class Weight>
Status resize(const ResizeCall<T>& call, BorderType edges, RowKernels<T, Work, Weight> kernels) {
  // The kernels handle the rectangle whose taps need no clamping. The four calls after them fill
  // the frame: top and bottom over the full width of the tile, left and right just beside the
  // inner rows, so that the corners are done once.
  const ResizeSpec& spec = call.spec();
  const Tile<T> tile = ozri::tile(call, channels);
  const auto columns = columnTaps<Weight>(spec, 1, edges), rows = rowTaps<Weight>(spec, 1, edges);
  const Range x = columns.inside(tile.x), y = rows.inside(tile.y);
  resizeRectangle(tile, x, y, columns, rows, kernels);
  fillEdge<channels>(tile, tile.x, {tile.y.begin, y.begin}, columns, rows);
  fillEdge<channels>(tile, {tile.x.begin, x.begin}, y, columns, rows);
  fillEdge<channels>(tile, {x.end, tile.x.end}, y, columns, rows);
  fillEdge<channels>(tile, tile.x, {y.end, tile.y.end}, columns, rows);
  return sizeAdjusted(spec, call.dstSize);
}

// The record is read after check() has accepted the call. Then the type and the record choose the
// path: double has its own kernels, 8-bit pixels follow the working type stored at initialisation,
// and the rest goes through float rows.
template <int channels, class T> Status linear(const ResizeCall<T>& call, BorderType edges) {
  if (Status s = repeatedEdges(edges)) return s;
  if (Status s = check(call, InterpolationLinear)) return s;
  const ResizeSpec& spec = call.spec();
  if constexpr (sizeof(T) == 8) {
    return resize<channels>(call, edges, RowKernels<T, T, T>{acrossDouble<channels>, downDouble});
  } else {
    if constexpr (sizeof(T) == 1)
      if (spec.workingType == DataType16s) return resize<channels>(call, edges, fixedRows(channels, 2));
    // At a ratio of exactly 2 both ways, the blend is the mean of 2x2 pixels. That needs neither
    // tables nor a frame, so the border type has no further effect here.
    if constexpr (sizeof(T) == 2)
      if (spec.axisX.ratio() == 2 && spec.axisY.ratio() == 2) {
        halve(ozri::tile(call, channels));
        return sizeAdjusted(spec, call.dstSize);
      }
    // 8-bit images arrive here too if their record was initialised with float weights.
    return resize<channels>(call, edges, floatRows<T>(channels, 2, 2));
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
// 16-bit images share the float records, so one initialiser does for these types.
OZRI_ALIAS(ozriResizeLinearInit_16u, ozriResizeLinearInit_32f)
OZRI_ALIAS(ozriResizeLinearInit_16s, ozriResizeLinearInit_32f)

extern "C" Status ozriResizeLinearInit_8u_L(RoiSize srcSize, RoiSize dstSize, AlgorithmHint hint, void* spec) {
  if (Status s = firstError({check(srcSize, dstSize, spec), wideSizes(srcSize, dstSize)})) return s;
  // HintAccurate selects float weights; whichever other hint is passed gets the integer ones. The
  // identifier Wide keeps these records apart from those of the plain functions.
  return (hint == HintAccurate ? writeSpec<float> : writeSpec<int16_t>)(srcSize, dstSize, ResizeSpec::Wide, spec);
}

extern "C" Status ozriResizeLinearInit_L(RoiSize srcSize, RoiSize dstSize, DataType dataType, void* spec) {
  // 64f is let through before imageType() is asked, because linear resizing supports it in
  // addition to the types accepted there.
  const Status type = dataType == DataType64f ? StatusOk : imageType(dataType);
  if (Status s = firstError({check(srcSize, dstSize, spec), type, wideSizes(srcSize, dstSize)})) return s;
  // The choice has to match what linear() expects for the pixel type: double for 64f, integers for
  // 8u, float for the others.
  const auto write = dataType == DataType64f  ? writeSpec<double>
                     : dataType == DataType8u ? writeSpec<int16_t>
                                              : writeSpec<float>;
  return write(srcSize, dstSize, ResizeSpec::Wide, spec);
}

// The channel count is a template argument, so the inner loops over channels have a fixed length.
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
