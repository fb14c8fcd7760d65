// Nearest neighbour.
#include "ozri/resize.h"
#include "resize/call.h"
#include "resize/copypixels.h"

namespace ozri {
namespace {

Status check(RoiSize src, RoiSize dst, const void* block) { return firstError({pointers(block), bothSizes(src, dst)}); }

// Expects arguments that check has accepted. Both axes are handled alike: a table that gives the
// source index for each destination index.
Status writeSpec(RoiSize src, RoiSize dst, ResizeSpec::Identifier identifier, void* block) {
  ResizeSpecWriter writer(
      block,
      {identifier, DataType32f, InterpolationNearest, 0, {src.width, dst.width, 0}, {src.height, dst.height, 0}});
  for (ResizeAxis* axis : {&writer.spec->axisY, &writer.spec->axisX}) {
    int32_t* index = writer.table<int32_t>(axis->indexTable, axis->dstSize);
    // From 6 to 3 the ratio is 2 and the centres fall on 1, 3 and 5, the borders between pixels.
    // The small subtraction makes them 0, 2 and 4 after truncation.
    const double ratio = static_cast<double>(axis->srcSize) / axis->dstSize;
    // A centre right between two pixels takes the lower one.
    for (int32_t i = 0; i < axis->dstSize; ++i) index[i] = static_cast<int32_t>((i + 0.5) * ratio - 0.0000000001);
  }
  return StatusOk;
}

// The specification is read after check has passed, since its tables drive all the copying.
template <int channels, class T> Status nearest(const ResizeCall<T>& call) {
  if (Status s = check(call, InterpolationNearest)) return s;
  const ResizeSpec& spec = call.spec();
  const Tile<T> tile = ozri::tile(call, channels);
  // Pixels are moved as blocks of bytes, without looking at their values, so element types of
  // equal size are treated alike.
  constexpr int bytes = channels * sizeof(T);
  copyPixels(asBytes<bytes>(tile.src), asBytes<bytes>(tile.dst), tile.x, tile.y,
             spec.table<int32_t>(spec.axisX.indexTable), spec.table<int32_t>(spec.axisY.indexTable));
  // Comes after the copying, so the tile is already written whatever status this returns.
  return sizeAdjusted(spec, call.dstSize);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// The tables hold positions and nothing that depends on the element type, so one function serves
// all four types.
extern "C" Status ozriResizeNearestInit_8u(RoiSize srcSize, RoiSize dstSize, void* spec) {
  if (Status s = check(srcSize, dstSize, spec)) return s;
  return writeSpec(srcSize, dstSize, ResizeSpec::Plain, spec);
}
OZRI_ALIAS(ozriResizeNearestInit_16u, ozriResizeNearestInit_8u)
OZRI_ALIAS(ozriResizeNearestInit_16s, ozriResizeNearestInit_8u)
OZRI_ALIAS(ozriResizeNearestInit_32f, ozriResizeNearestInit_8u)

extern "C" Status ozriResizeNearestInit_L(RoiSize srcSize, RoiSize dstSize, DataType dataType, void* spec) {
  // The data type is validated but not stored. What sets this specification apart from that of the
  // other initializers is the identifier Wide.
  if (Status s = firstError({check(srcSize, dstSize, spec), imageType(dataType), wideSizes(srcSize, dstSize)}))
    return s;
  return writeSpec(srcSize, dstSize, ResizeSpec::Wide, spec);
}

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
