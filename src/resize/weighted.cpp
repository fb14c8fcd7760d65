// Cubic and Lanczos resizing: four or six taps either way. The two differ in their weights alone (weights.h).
#include "core/fpstate.h"
#include "ozri/resize.h"
#include "resize/call.h"
#include "resize/fixedrows.h"
#include "resize/floatrows.h"
#include "resize/weights.h"

namespace ozri {
namespace {

// ---- Initialisation

template <class Weigh> [[gnu::noinline]] void writeFloats(ResizeSpecWriter writer, const Weigh& weigh) {
  // The weights go straight into the block, in floats for both axes.
  for (ResizeAxis* axis : writer.axes()) writer.taps<float>(*axis, weigh.taps(), weigh);
}

// False where a filter is too steep for 16-bit weights or filtered rows.
template <class Weigh> [[gnu::noinline]] bool writeIntegers(ResizeSpecWriter writer, const Weigh& weigh) {
  // Shared by all positions of both axes: one weight or sum out of range rules out integers for
  // the whole specification. A NaN does too, because its comparisons are false.
  bool fits = true;
  for (ResizeAxis* axis : writer.axes()) {
    const bool down = axis == &writer.spec->axisY;
    writer.taps<int16_t>(*axis, weigh.taps(), [&](double fraction, int16_t* weights) {
      float exact[6], sum = 0;
      weigh(fraction, exact, true);
      for (int k = 0; k < weigh.taps(); ++k) {
        // In units of 1/16384 a weight of 2 would be 32768, one more than int16_t holds. Once
        // something has failed, zeros are written instead of converting values that may not fit;
        // the table is given up anyway.
        fits = fits && std::fabs(exact[k]) < 2;
        sum += std::fabs(exact[k]);
        weights[k] = fits ? inIntegers(exact[k]) : 0;
      }
      // The sum of magnitudes bounds how far a filter can amplify its input, and the vertical one
      // is allowed more. CubicWeights(0, 0.5) halfway between two pixels gives -0.0625, 0.5625,
      // 0.5625 and -0.0625, a sum of 1.25, which passes either test.
      fits = fits && (down ? sum <= 3 : sum < 2);
    });
  }
  return fits;
}

// Writes the specification for either filter. `integers` only asks for 16-bit weights; the filter
// itself decides whether it gets them, and the working type in the block tells weighted() which
// tables it will find.
template <class Weigh>
Status writeSpec(RoiSize src, RoiSize dst, ResizeSpec::Identifier identifier, const Weigh& weigh, bool integers,
                 void* block) {
  const FlushToZeroScope scope;
  // Each call starts a specification at the beginning of the same block, so a second one replaces
  // the first.
  const auto writer = [&](DataType workingType) {
    return ResizeSpecWriter(block, ResizeSpec::of(identifier, workingType, Weigh::method, src, dst, weigh.taps() / 2));
  };
  // The order matters: integers are tried first, and if they don't fit, the floats overwrite what
  // that attempt left behind. Without the request the integer attempt is skipped altogether.
  if (!integers || !writeIntegers(writer(DataType16s), weigh)) writeFloats(writer(DataType32f), weigh);
  return StatusOk;
}

// ---- Tiles

template <int channels, Interpolation method, class T> Status weighted(const ResizeCall<T>& call, BorderType edges) {
  // The common path of all the resizing functions below. Edges and call are checked before the
  // specification is used; then the tile is resized with the tables that the specification holds,
  // in the arithmetic of its working type.
  if (Status s = repeatedEdges(edges)) return s;
  if (Status s = check(call, method)) return s;
  const ResizeSpec& spec = call.spec();
  const Tile<T> tile = ozri::tile(call, channels);
  // writeSpec stored half the number of taps, so 3 here means the 6 taps of three lobes. Both axes
  // have the same number.
  const int taps = 2 * spec.axisX.halfLength;
  const QuietScope scope;  // steep filters leave the range of integers
  // Only bytes have an integer path, and only when the specification was written with 16-bit
  // weights. Reading its tables as floats would misinterpret them, so this branch has to return
  // before the float path.
  if constexpr (sizeof(T) == 1)
    if (spec.workingType == DataType16s) {
      resizeTile(tile, columnTaps<int16_t>(spec, taps, edges), rowTaps<int16_t>(spec, taps, edges),
                 fixedRows(channels, taps), fixedEdgeRows(channels, taps));
      return sizeAdjusted(spec, call.dstSize);
    }
  // Reached by every other pixel type, and by bytes whose specification holds floats.
  resizeTile(tile, columnTaps<float>(spec, taps, edges), rowTaps<float>(spec, taps, edges),
             floatRows<T>(channels, taps, taps), floatEdgeRows<T>(channels, taps));
  return sizeAdjusted(spec, call.dstSize);
}

// These two fix the method, so that the table at the end names just the channels and T follows
// from the call.
template <int channels, class T> Status cubic(const ResizeCall<T>& call, BorderType edges) {
  return weighted<channels, InterpolationCubicBC>(call, edges);
}
template <int channels, class T> Status lanczos(const ResizeCall<T>& call, BorderType edges) {
  return weighted<channels, InterpolationLanczos>(call, edges);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// The checks come before anything is written to spec. All of them are evaluated, whichever fails,
// since they are elements of one list. Four taps need a source of at least 4 pixels. This form has
// no hint and so asks for floats.
extern "C" Status ozriResizeCubicInit_8u(RoiSize srcSize, RoiSize dstSize, float valueB, float valueC, void* spec,
                                         void* initBuf) {
  if (Status s = firstError({pointers(spec, initBuf), bothSizes(srcSize, dstSize), atLeast(4, srcSize)})) return s;
  return writeSpec(srcSize, dstSize, ResizeSpec::Plain, CubicWeights(valueB, valueC), false, spec);
}
OZRI_SAME_FOR_OTHERS(ozriResizeCubicInit)

extern "C" Status ozriResizeCubicInit_8u_L(RoiSize srcSize, RoiSize dstSize, float valueB, float valueC,
                                           AlgorithmHint hint, void* spec, void* initBuf) {
  // HintFast is the one hint that asks for 16-bit weights, and a filter too steep for them still
  // gets floats. Any other hint gives floats directly.
  if (Status s = firstError(
          {pointers(spec, initBuf), bothSizes(srcSize, dstSize), atLeast(4, srcSize), wideSizes(srcSize, dstSize)}))
    return s;
  return writeSpec(srcSize, dstSize, ResizeSpec::Wide, CubicWeights(valueB, valueC), hint == HintFast, spec);
}

// dataType is checked but doesn't shape the specification: the weights are floats for each type.
extern "C" Status ozriResizeCubicInit_L(RoiSize srcSize, RoiSize dstSize, DataType dataType, float valueB, float valueC,
                                        void* spec, void* initBuf) {
  if (Status s = firstError({pointers(spec, initBuf), bothSizes(srcSize, dstSize), atLeast(4, srcSize),
                             imageType(dataType), wideSizes(srcSize, dstSize)}))
    return s;
  return writeSpec(srcSize, dstSize, ResizeSpec::Wide, CubicWeights(valueB, valueC), false, spec);
}

extern "C" Status ozriResizeLanczosInit_8u(RoiSize srcSize, RoiSize dstSize, int32_t numLobes, void* spec,
                                           void* initBuf) {
  // The source must hold all taps: 4 pixels for two lobes, 6 for three.
  if (Status s = firstError(
          {pointers(spec, initBuf), bothSizes(srcSize, dstSize), lobes(numLobes), atLeast(2 * numLobes, srcSize)}))
    return s;
  return writeSpec(srcSize, dstSize, ResizeSpec::Plain, LanczosWeights(numLobes), false, spec);
}
OZRI_SAME_FOR_OTHERS(ozriResizeLanczosInit)

extern "C" Status ozriResizeLanczosInit_8u_L(RoiSize srcSize, RoiSize dstSize, int32_t numLobes, AlgorithmHint hint,
                                             void* spec, void* initBuf) {
  // As for the cubic filter, HintFast asks for 16-bit weights and the rest get floats.
  if (Status s = firstError({pointers(spec, initBuf), bothSizes(srcSize, dstSize), lobes(numLobes),
                             atLeast(2 * numLobes, srcSize), wideSizes(srcSize, dstSize)}))
    return s;
  return writeSpec(srcSize, dstSize, ResizeSpec::Wide, LanczosWeights(numLobes), hint == HintFast, spec);
}

// Like its cubic counterpart, this writes float weights whatever the type, which is only checked.
extern "C" Status ozriResizeLanczosInit_L(RoiSize srcSize, RoiSize dstSize, DataType dataType, int32_t numLobes,
                                          void* spec, void* initBuf) {
  if (Status s = firstError({pointers(spec, initBuf), bothSizes(srcSize, dstSize), lobes(numLobes), imageType(dataType),
                             atLeast(2 * numLobes, srcSize), wideSizes(srcSize, dstSize)}))
    return s;
  return writeSpec(srcSize, dstSize, ResizeSpec::Wide, LanczosWeights(numLobes), false, spec);
}

// The name, the pixel type and the channels of a line must agree, as the type and the channels
// decide how the rows are read. Whether bytes go through integers or floats isn't settled here but
// by the specification at run time.
OZRI_RESIZE(ozriResizeCubic_8u_C1, uint8_t, cubic<1>)
OZRI_RESIZE(ozriResizeCubic_8u_C3, uint8_t, cubic<3>)
OZRI_RESIZE(ozriResizeCubic_8u_C4, uint8_t, cubic<4>)
OZRI_RESIZE(ozriResizeCubic_16u_C1, uint16_t, cubic<1>)
OZRI_RESIZE(ozriResizeCubic_16u_C3, uint16_t, cubic<3>)
OZRI_RESIZE(ozriResizeCubic_16u_C4, uint16_t, cubic<4>)
OZRI_RESIZE(ozriResizeCubic_16s_C1, int16_t, cubic<1>)
OZRI_RESIZE(ozriResizeCubic_16s_C3, int16_t, cubic<3>)
OZRI_RESIZE(ozriResizeCubic_16s_C4, int16_t, cubic<4>)
OZRI_RESIZE(ozriResizeCubic_32f_C1, float, cubic<1>)
OZRI_RESIZE(ozriResizeCubic_32f_C3, float, cubic<3>)
OZRI_RESIZE(ozriResizeCubic_32f_C4, float, cubic<4>)
OZRI_RESIZE(ozriResizeLanczos_8u_C1, uint8_t, lanczos<1>)
OZRI_RESIZE(ozriResizeLanczos_8u_C3, uint8_t, lanczos<3>)
OZRI_RESIZE(ozriResizeLanczos_8u_C4, uint8_t, lanczos<4>)
OZRI_RESIZE(ozriResizeLanczos_16u_C1, uint16_t, lanczos<1>)
OZRI_RESIZE(ozriResizeLanczos_16u_C3, uint16_t, lanczos<3>)
OZRI_RESIZE(ozriResizeLanczos_16u_C4, uint16_t, lanczos<4>)
OZRI_RESIZE(ozriResizeLanczos_16s_C1, int16_t, lanczos<1>)
OZRI_RESIZE(ozriResizeLanczos_16s_C3, int16_t, lanczos<3>)
OZRI_RESIZE(ozriResizeLanczos_16s_C4, int16_t, lanczos<4>)
OZRI_RESIZE(ozriResizeLanczos_32f_C1, float, lanczos<1>)
OZRI_RESIZE(ozriResizeLanczos_32f_C3, float, lanczos<3>)
OZRI_RESIZE(ozriResizeLanczos_32f_C4, float, lanczos<4>)
