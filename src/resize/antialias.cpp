// Resizing with antialiasing: where an axis shrinks, the filter widens as much, so that every source pixel counts. One
// specification serves all element types.
#include <cmath>

#include "ozri/resizeantialiasing.h"
#include "resize/call.h"
#include "resize/filteredrows.h"
#include "resize/floatrows.h"
#include "resize/weights.h"

namespace ozri {
namespace {

// A sum of floats, however many: `atOnce` by themselves.
class LongSum {
 public:
  // Terms gather in `part`, and each full group moves into the double, so that rounding errors do
  // not grow with the length of the sum. With `atOnce` 4, ten terms move twice, and two stay in
  // `part`.
  void add(float term, int atOnce) {
    part += term;
    if (++terms < atOnce) return;
    whole += part;
    part = 0;
    terms = 0;
  }
  // Counts the unfinished group too and changes nothing, so it may be read at any time.
  float value() const { return static_cast<float>(whole + part); }

 private:
  double whole = 0;
  float part = 0;
  int terms = 0;
};

// ---- Initialisation

// Filters, by the distance from their centre: 0 from `reach` on.
struct Triangle {
  static constexpr Interpolation method = InterpolationLinear;
  static constexpr int reach = 1;
  // Needs d >= 0: callers take the absolute value first.
  float operator()(float d) const { return d < 1 ? 1 - d : 0; }
};

struct Cubic {
  static constexpr Interpolation method = InterpolationCubicBC;
  static constexpr int reach = 2;
  float b, c;
  float operator()(float d) const { return static_cast<float>(cubic(b, c, d)); }
};

struct Lanczos {
  static constexpr Interpolation method = InterpolationCubicBC;  // Fixed: its records say so
  // Set for each object, unlike in the other filters, as the caller chooses the lobes. writeSpec
  // reads it the same way.
  int reach;
  float operator()(float d) const {
    constexpr float pi = 3.14159265f;
    if (d >= static_cast<float>(reach)) return 0;
    // The window is a wider sinc that falls to 0 at `reach`; any reach but 2 gets the one for
    // three lobes. At d = 1.5 and reach 2 this gives about -0.212 * 0.300 = -0.064.
    return sinc(d * pi) * (reach == 2 ? sinc(d * (pi / 2)) : sinc(d / 3 * pi));
  }
  // The limit at 0 is 1; dividing there would give NaN.
  static float sinc(float x) { return x == 0 ? 1 : static_cast<float>(std::sin(static_cast<double>(x)) / x); }
};

// Fills `block` with the record that later resize calls read: sizes, tap positions and float
// weights for both axes. Float weights serve 8-bit, 16-bit and float images alike.
template <class Filter>
Status writeSpec(RoiSize src, RoiSize dst, ResizeSpec::Identifier identifier, const Filter& filter, void* block) {
  return roundingToNearest([&] {
    // Turns distances in source pixels into the filter's own units. An axis that grows keeps 1, so
    // its filter is not narrowed.
    const auto scale = [](const ResizeAxis& axis) {
      return std::min(1.0, static_cast<double>(axis.dstSize) / axis.srcSize);
    };
    // Half the taps, rounded up so that the widened filter fits. Triangle from 100 to 40 pixels: 1
    // * 2.5 gives 3, so six taps.
    const auto axis = [&](int32_t src, int32_t dst) {
      const double wider = std::max(1.0, static_cast<double>(src) / dst);
      return ResizeAxis(src, dst, static_cast<int>(std::ceil(filter.reach * wider)));
    };
    ResizeSpecWriter writer(
        block, {identifier, DataType32f, Filter::method, 1, axis(src.width, dst.width), axis(src.height, dst.height)});
    for (ResizeAxis* axis : writer.axes()) {
      const int half = axis->halfLength;
      writer.taps<float>(*axis, 2 * half, [&, scale = scale(*axis)](double fraction, float* weights) {
        // Distance of the first tap from the centre, in source pixels. With half 3 and fraction
        // 0.25 the taps lie at -2.25, -1.25 and so on to 2.75.
        float distance = static_cast<float>(1 - half - fraction);
        LongSum sum;
        const int atOnce = wide::termsAtOnce(2 * half);
        for (int k = 0; k < 2 * half; ++k, ++distance) {
          // With scale 0.4, the tap at -2.25 is 0.9 from the centre, where Triangle gives 0.1, and
          // its weight is 0.04. The factor `scale` makes up for the greater number of taps.
          weights[k] = static_cast<float>(filter(std::fabs(static_cast<float>(distance * scale))) * scale);
          sum.add(weights[k], atOnce);
        }
        // A filter sampled at whole steps rarely adds up to exactly 1. Without this division flat
        // areas would change their brightness with the fraction.
        for (int k = 0; k < 2 * half; ++k) weights[k] /= sum.value();
      });
    }
    return StatusOk;
  });
}

Status check(RoiSize src, RoiSize dst, const void* block, const void* initBuf) {
  return firstError({pointers(block, initBuf), bothSizes(src, dst)});
}

// ---- Pixels at the edges

// They use the weights of both ends of the filter, even of two taps, and integers are truncated.
template <int channels, class T> void acrossEdge(const T* row, Range x, Taps<float> columns, float* out) {
  const int taps = 2 * columns.halfLength, atOnce = wide::termsAtOnce(taps);
  // Takes positions of the destination, but writes relative to x.begin, where `out` starts.
  const auto clamped = [&](int begin, int end) {
    for (int i = begin; i < end; ++i) {
      const float* weights = columns.weightsOf(i);
      LongSum sums[channels];
      for (int k = 0; k < taps; ++k) {
        // Taps beyond the image repeat its edge pixel: six taps from column -2 read 0, 0, 0, 1, 2,
        // 3. A side in memory has no such limit, and its real neighbours are read.
        const T* pixel = row + static_cast<ptrdiff_t>(columns.clamp(columns.first(i) + k)) * channels;
        for (int c = 0; c < channels; ++c) sums[c].add(static_cast<float>(loadOne<T>(pixel + c)) * weights[k], atOnce);
      }
      for (int c = 0; c < channels; ++c) out[static_cast<ptrdiff_t>(i - x.begin) * channels + c] = sums[c].value();
    }
  };
  // With two taps the inner range is empty and lies at x.end, so the first call below does the
  // whole row and the last one nothing.
  const Range inside = taps == 2 ? Range{x.end, x.end} : columns.inside(x);
  clamped(x.begin, inside.begin);
  if (!inside.empty())
    floatRows<T>(channels, taps, taps)
        .across(row, inside, columns, out + static_cast<ptrdiff_t>(inside.begin - x.begin) * channels);
  clamped(inside.end, x.end);
}

// ---- The tile

template <int channels, class T> Status antialiasing(const ResizeCall<T>& call, BorderType edges) {
  if (Status s = repeatedEdges(edges)) return s;
  if (Status s = check(call, withAntialiasing)) return s;
  const ResizeSpec& spec = call.spec();
  const int across = 2 * spec.axisX.halfLength, down = 2 * spec.axisY.halfLength;
  // Must come before the scope below, which would hide the caller's rounding mode from this
  // choice.
  const FloatRows<T> inner = floatRows<T>(channels, across, down);  // for the caller's mode
  const NearestScope scope;                                         // in others long sums drift, of floats too
  // Both axes count together: 6 + 10 taps still take the first variant, 6 + 12 the second.
  const auto downEdge = across + down <= 16 ? wide::downInTurn<wide::truncateNearly<T, true>, T>
                                            : wide::downInTurn<wide::truncateNearly<T, false>, T>;
  resizeTile(tile(call, channels), columnTaps<float>(spec, across, edges), rowTaps<float>(spec, down, edges), inner,
             FloatRows<T>{acrossEdge<channels, T>, downEdge});
  // The pixels inside the destination are written by now; the warning only tells that the tile was
  // larger.
  return sizeAdjusted(spec, call.dstSize);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

extern "C" Status ozriResizeAntialiasingLinearInit(RoiSize srcSize, RoiSize dstSize, void* spec, void* initBuf) {
  if (Status s = check(srcSize, dstSize, spec, initBuf)) return s;
  return writeSpec(srcSize, dstSize, ResizeSpec::Plain, Triangle(), spec);
}
// The data type is checked but not recorded, as the weights are the same for all types.
extern "C" Status ozriResizeAntialiasingLinearInit_L(RoiSize srcSize, RoiSize dstSize, DataType dataType, void* spec,
                                                     void* initBuf) {
  if (Status s = firstError({check(srcSize, dstSize, spec, initBuf), imageType(dataType), wideSizes(srcSize, dstSize)}))
    return s;
  return writeSpec(srcSize, dstSize, ResizeSpec::Wide, Triangle(), spec);
}

extern "C" Status ozriResizeAntialiasingCubicInit(RoiSize srcSize, RoiSize dstSize, float valueB, float valueC,
                                                  void* spec, void* initBuf) {
  if (Status s = check(srcSize, dstSize, spec, initBuf)) return s;
  return writeSpec(srcSize, dstSize, ResizeSpec::Plain, Cubic{valueB, valueC}, spec);
}
extern "C" Status ozriResizeAntialiasingCubicInit_L(RoiSize srcSize, RoiSize dstSize, DataType dataType, float valueB,
                                                    float valueC, void* spec, void* initBuf) {
  if (Status s = firstError({check(srcSize, dstSize, spec, initBuf), imageType(dataType), wideSizes(srcSize, dstSize)}))
    return s;
  return writeSpec(srcSize, dstSize, ResizeSpec::Wide, Cubic{valueB, valueC}, spec);
}

extern "C" Status ozriResizeAntialiasingLanczosInit(RoiSize srcSize, RoiSize dstSize, int32_t numLobes, void* spec,
                                                    void* initBuf) {
  if (Status s = firstError({check(srcSize, dstSize, spec, initBuf), lobes(numLobes)})) return s;
  return writeSpec(srcSize, dstSize, ResizeSpec::Plain, Lanczos{numLobes}, spec);
}
extern "C" Status ozriResizeAntialiasingLanczosInit_L(RoiSize srcSize, RoiSize dstSize, DataType dataType,
                                                      int32_t numLobes, void* spec, void* initBuf) {
  if (Status s = firstError(
          {check(srcSize, dstSize, spec, initBuf), lobes(numLobes), imageType(dataType), wideSizes(srcSize, dstSize)}))
    return s;
  return writeSpec(srcSize, dstSize, ResizeSpec::Wide, Lanczos{numLobes}, spec);
}

// Each line defines two functions, for Plain and Wide records. T follows from the ResizeCall, and
// the filter from the record's weights, so no filter is named here.
OZRI_RESIZE(ozriResizeAntialiasing_8u_C1, uint8_t, antialiasing<1>)
OZRI_RESIZE(ozriResizeAntialiasing_8u_C3, uint8_t, antialiasing<3>)
OZRI_RESIZE(ozriResizeAntialiasing_8u_C4, uint8_t, antialiasing<4>)
OZRI_RESIZE(ozriResizeAntialiasing_16u_C1, uint16_t, antialiasing<1>)
OZRI_RESIZE(ozriResizeAntialiasing_16u_C3, uint16_t, antialiasing<3>)
OZRI_RESIZE(ozriResizeAntialiasing_16u_C4, uint16_t, antialiasing<4>)
OZRI_RESIZE(ozriResizeAntialiasing_16s_C1, int16_t, antialiasing<1>)
OZRI_RESIZE(ozriResizeAntialiasing_16s_C3, int16_t, antialiasing<3>)
OZRI_RESIZE(ozriResizeAntialiasing_16s_C4, int16_t, antialiasing<4>)
OZRI_RESIZE(ozriResizeAntialiasing_32f_C1, float, antialiasing<1>)
OZRI_RESIZE(ozriResizeAntialiasing_32f_C3, float, antialiasing<3>)
OZRI_RESIZE(ozriResizeAntialiasing_32f_C4, float, antialiasing<4>)
