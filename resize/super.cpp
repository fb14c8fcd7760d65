// Super-sampling as callers see it: one specification for all element types, and a function for each.
#include "ozri/resizesuper.h"
#include "resize/call.h"
#include "resize/supersample.h"

namespace ozri {
namespace {

// Relies on check having been called first; it reports StatusOk in any case.
Status writeSpec(RoiSize src, RoiSize dst, ResizeSpec::Identifier identifier, void* block) {
  writeSuperSpec(
      block, {identifier, DataType32f, InterpolationSuper, 0, {src.width, dst.width, 0}, {src.height, dst.height, 0}});
  return StatusOk;
}

// Besides the usual checks, neither side may grow: 100 to 100 passes, while 100 to 101 is a
// StatusSizeError.
Status check(RoiSize src, RoiSize dst, const void* block) {
  return firstError({pointers(block), bothSizes(src, dst),
                     require(src.width >= dst.width && src.height >= dst.height, StatusSizeError)});
}

// Both axes come from the checked specification, while the tile comes from the call, so one
// specification can serve many tiles.
template <int channels, class T> Status super(const ResizeCall<T>& call) {
  if (Status s = check(call, InterpolationSuper)) return s;
  const ResizeSpec& spec = call.spec();
  superSample(tile(call, channels), superAxis(spec, spec.axisX), superAxis(spec, spec.axisY));
  // Determined after the sampling, when the tile has already been written.
  return sizeAdjusted(spec, call.dstSize);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// The block does not record an element type of the caller's, which is why the other types can
// share this function.
extern "C" Status ozriResizeSuperInit_8u(RoiSize srcSize, RoiSize dstSize, void* spec) {
  if (Status s = check(srcSize, dstSize, spec)) return s;
  return writeSpec(srcSize, dstSize, ResizeSpec::Plain, spec);
}
OZRI_ALIAS(ozriResizeSuperInit_16u, ozriResizeSuperInit_8u)
OZRI_ALIAS(ozriResizeSuperInit_16s, ozriResizeSuperInit_8u)
OZRI_ALIAS(ozriResizeSuperInit_32f, ozriResizeSuperInit_8u)

extern "C" Status ozriResizeSuperInit_L(RoiSize srcSize, RoiSize dstSize, DataType dataType, void* spec) {
  // The data type is checked here and then dropped; writeSpec receives the sizes and the
  // identifier Wide.
  if (Status s = firstError({check(srcSize, dstSize, spec), wideSizes(srcSize, dstSize), imageType(dataType)}))
    return s;
  return writeSpec(srcSize, dstSize, ResizeSpec::Wide, spec);
}

// Each line binds an exported function to one instance of super, with the channel count fixed at
// compile time.
OZRI_RESIZE_WITHIN(ozriResizeSuper_8u_C1, uint8_t, super<1>)
OZRI_RESIZE_WITHIN(ozriResizeSuper_8u_C3, uint8_t, super<3>)
OZRI_RESIZE_WITHIN(ozriResizeSuper_8u_C4, uint8_t, super<4>)
OZRI_RESIZE_WITHIN(ozriResizeSuper_16u_C1, uint16_t, super<1>)
OZRI_RESIZE_WITHIN(ozriResizeSuper_16u_C3, uint16_t, super<3>)
OZRI_RESIZE_WITHIN(ozriResizeSuper_16u_C4, uint16_t, super<4>)
OZRI_RESIZE_WITHIN(ozriResizeSuper_16s_C1, int16_t, super<1>)
OZRI_RESIZE_WITHIN(ozriResizeSuper_16s_C3, int16_t, super<3>)
OZRI_RESIZE_WITHIN(ozriResizeSuper_16s_C4, int16_t, super<4>)
OZRI_RESIZE_WITHIN(ozriResizeSuper_32f_C1, float, super<1>)
OZRI_RESIZE_WITHIN(ozriResizeSuper_32f_C3, float, super<3>)
OZRI_RESIZE_WITHIN(ozriResizeSuper_32f_C4, float, super<4>)
