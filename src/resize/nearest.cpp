// Nearest neighbour.
#include "ozri/resize.h"
#include "resize/call.h"
#include "resize/copypixels.h"

namespace ozri {
namespace {

// The caller works out its additional checks beforehand and passes the result as more; the block
// is written only if that is StatusOk as well.
Status initialise(RoiSize src, RoiSize dst, ResizeSpec::Identifier identifier, void* block, Status more = StatusOk) {
  if (Status s = firstError({pointers(block), bothSizes(src, dst), more})) return s;
  // Nearest neighbour has no weights, so the working type is a mere label and the last argument, 1
  // for linear, is 0. What counts is the two index tables.
  ResizeSpecWriter(block, ResizeSpec::of(identifier, DataType32f, InterpolationNearest, src, dst, 0)).nearest();
  return StatusOk;
}

template <int channels, class T> Status nearest(const ResizeCall<T>& call) {
  if (Status s = check(call, InterpolationNearest)) return s;
  const ResizeSpec& spec = call.spec();
  const Tile<T> tile = ozri::tile(call, channels);
  // Pixels are copied unchanged, so just their size matters: three channels of 16 bits and any
  // other pixel of 6 bytes take the same path.
  constexpr int bytes = channels * sizeof(T);
  // The index tables are found through positions stored in the record itself.
  copyPixels(asBytes<bytes>(tile.src), asBytes<bytes>(tile.dst), tile.x, tile.y,
             inRecord<int32_t>(&spec, spec.axisX.indexTable), inRecord<int32_t>(&spec, spec.axisY.indexTable));
  return sizeAdjusted(spec, call.dstSize);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// The record does not depend on the pixel type, so no type is passed on.
extern "C" Status ozriResizeNearestInit_8u(RoiSize srcSize, RoiSize dstSize, void* spec) {
  return initialise(srcSize, dstSize, ResizeSpec::Plain, spec);
}
OZRI_SAME_FOR_OTHERS(ozriResizeNearestInit)
extern "C" Status ozriResizeNearestInit_L(RoiSize srcSize, RoiSize dstSize, DataType dataType, void* spec) {
  // Unlike linear resizing, this makes no exception for 64f.
  return initialise(srcSize, dstSize, ResizeSpec::Wide, spec,
                    firstError({imageType(dataType), wideSizes(srcSize, dstSize)}));
}

// There is no border type to pass, since no taps reach beyond the source.
OZRI_RESIZE_WITHIN(ozriResizeNearest_8u_C1, uint8_t, nearest<1>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_8u_C3, uint8_t, nearest<3>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_8u_C4, uint8_t, nearest<4>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_16u_C1, uint16_t, nearest<1>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_16u_C3, uint16_t, nearest<3>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_16u_C4, uint16_t, nearest<4>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_16s_C1, int16_t, nearest<1>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_16s_C3, int16_t, nearest<3>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_16s_C4, int16_t, nearest<4>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_32f_C1, float, nearest<1>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_32f_C3, float, nearest<3>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_32f_C4, float, nearest<4>)
