// Super-sampling as callers see it: one specification for all element types, and a function for each.
#include "ozri/resizesuper.h"
#include "resize/call.h"
#include "resize/supersample.h"

namespace ozri {
namespace {

// The list evaluates every check before any result is looked at, so each must cope with a null
// block or empty sizes. `more` comes in already worked out by the caller.
Status initialise(RoiSize src, RoiSize dst, ResizeSpec::Identifier identifier, void* block, Status more = StatusOk) {
  if (Status s = firstError({pointers(block), bothSizes(src, dst), noneGrows(src, dst), more})) return s;
  // Reached only when all checks pass; after an error the caller's block is left as it was.
  writeSuperSpec(block, identifier, src, dst);
  return StatusOk;
}

template <int channels, class T> Status super(const ResizeCall<T>& call) {
  if (Status s = check(call, InterpolationSuper)) return s;
  const ResizeSpec& spec = call.spec();
  superSample(tile(call, channels), superAxis(spec, spec.axisX), superAxis(spec, spec.axisY));
  // Worked out after the tile has been written, so a status other than StatusOk from here doesn't
  // mean that the destination is untouched.
  return sizeAdjusted(spec, call.dstSize);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

extern "C" Status ozriResizeSuperInit_8u(RoiSize srcSize, RoiSize dstSize, void* spec) {
  return initialise(srcSize, dstSize, ResizeSpec::Plain, spec);
}
OZRI_SAME_FOR_OTHERS(ozriResizeSuperInit)
extern "C" Status ozriResizeSuperInit_L(RoiSize srcSize, RoiSize dstSize, DataType dataType, void* spec) {
  // dataType is only checked and doesn't reach the record. A side of 33554431 (0x1FFFFFF) still
  // passes wideSizes, 33554432 gives StatusSizeOverflow.
  return initialise(srcSize, dstSize, ResizeSpec::Wide, spec,
                    firstError({wideSizes(srcSize, dstSize), imageType(dataType)}));
}

// Only the channel count is given to super; T follows from the ResizeCall it receives.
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
