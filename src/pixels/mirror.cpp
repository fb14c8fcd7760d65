// Images turned around. An image whose rows are taken from the last to the first is upside down, so that only the order
// within a row is left to do.
#include "ozri/mirror.h"

#include "core/cache.h"
#include "core/channels.h"
#include "core/checks.h"
#include "core/overlap.h"
#include "core/vectors.h"
#include "pixels/transpose.h"

namespace ozri {
namespace {

// Moves no pixels: the view starts at the last row and steps backwards. With 4 rows and a step of
// 100, row 0 is at byte 300 and row 1 at byte 200. The height must be at least 1.
template <class T> Image<T> upsideDown(Image<T> image, int height) { return {image.row(height - 1), -image.step}; }

// The diagonal axes fail here, so they have to be sorted out before, as mirrorAny does.
constexpr Status turnsRowsOrColumns(MirrorAxis axis) {
  return require(axis == MirrorHorizontalAxis || axis == MirrorVerticalAxis || axis == MirrorBothAxes,
                 StatusMirrorAxisError);
}

template <class Layout, class T> Status mirrorInPlace(T* srcDst, int step, RoiSize size, MirrorAxis axis) {
  if (Status s = firstError({pointers(srcDst), sides(size), turnsRowsOrColumns(axis)})) return s;
  constexpr int pixel = Layout::channels * sizeof(T), written = Layout::written * sizeof(T);
  const Image image(reinterpret_cast<uint8_t*>(srcDst), step), below = upsideDown(image, size.height);
  // With 5 rows there are 2 pairs, 0 with 4 and 1 with 3. Row 2 is its own partner and is left
  // over.
  const int pairs = size.height / 2;
  // Swapping the pairs is all there is to do; a middle row already lies where it belongs.
  if (axis == MirrorHorizontalAxis) {
    vectors::exchange<pixel, written>(image, below, size.width, pairs);
  } else if (axis == MirrorVerticalAxis) {
    vectors::flipInPlace<pixel, written>(image, size.width, size.height);
  } else {
    vectors::exchangeFlipped<pixel, written>(image, below, size.width, pairs);
    // The middle row has no partner but still has to be reversed. The height passed is 1 for an
    // odd number of rows and 0 for an even one, which leaves nothing to do.
    vectors::flipInPlace<pixel, written>({image.row(pairs), step}, size.width, size.height % 2);
  }
  return StatusOk;
}

template <class Layout, class T>
Status mirror(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, MirrorAxis axis) {
  // Written from the top, an image onto itself would lose its lower rows before they were read, so
  // this case swaps rows instead. The other function repeats the checks, so two null pointers are
  // handled there.
  if (src == dst && srcStep == dstStep) return mirrorInPlace<Layout>(dst, dstStep, size, axis);
  if (Status s = firstError({pointers(src, dst), sides(size), turnsRowsOrColumns(axis)})) return s;
  constexpr int channels = Layout::channels, written = Layout::written, pixel = channels * sizeof(T);
  // Rows are written from the top, whatever the axis: memory takes them faster than from the bottom.
  Image from(reinterpret_cast<const uint8_t*>(src), srcStep);
  const Image to(reinterpret_cast<uint8_t*>(dst), dstStep);
  // True for the horizontal axis and for both axes; the vertical one keeps the order of the rows.
  if (axis != MirrorVerticalAxis) from = upsideDown(from, size.height);
  const size_t width = size.width, rowBytes = width * pixel;
  if (axis != MirrorHorizontalAxis) {
    vectors::flip<pixel, written * sizeof(T)>(from, to, width, size.height);
  } else if constexpr (written < channels) {
    // Whole rows can't be copied here, because the channels that aren't written must keep their
    // value in dst.
    for (int y = 0; y < size.height; ++y) moveChannels<T, channels, channels, written>(from.row(y), to.row(y), width);
  } else if (worthStreaming(2 * rowBytes * size.height, 0x100000)) {
    // Only rowBytes of each row are written, so the padding up to the step stays untouched.
    for (int y = 0; y < size.height; ++y) streamBytes(from.row(y), to.row(y), rowBytes);
    finishStreaming();
  } else {
    vectors::copy(from, to, rowBytes, size.height);
  }
  return StatusOk;
}

// Rows become columns; size is that of dst.
template <class T>
Status mirrorDiagonal(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, MirrorAxis axis) {
  constexpr int element = sizeof(T);
  // The steps have to be whole numbers of elements: for float, 400 passes and 402 doesn't.
  if (Status s = firstError({pointers(src, dst), steps(srcStep, dstStep),
                             require(srcStep % element == 0 && dstStep % element == 0, StatusStepError), sides(size)}))
    return s;
  // The source has its sides exchanged: a dst 3 wide and 2 high reads a src 2 wide and 3 high.
  // Turning an image onto itself is therefore refused here.
  if (overlap({src, srcStep, {size.height, size.width}}, {dst, dstStep, size})) return StatusNotSupported;
  Image from(reinterpret_cast<const uint8_t*>(src), srcStep);
  Image to(reinterpret_cast<uint8_t*>(dst), dstStep);
  // Reversing the rows of both images makes the same transposition run along the other diagonal.
  // For a dst 3 wide and 2 high, its first pixel then comes from row 2, column 1 of src, which is
  // the last one.
  if (axis == MirrorAntiDiagonal) {
    from = upsideDown(from, size.width);
    to = upsideDown(to, size.height);
  }
  transposeImage<element>(from, to, {size.height, size.width});
  return StatusOk;
}

// Only the out-of-place functions with one channel come through here, so only they accept the
// diagonal axes.
template <class T> Status mirrorAny(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, MirrorAxis axis) {
  return axis == MirrorDiagonal || axis == MirrorAntiDiagonal ? mirrorDiagonal(src, srcStep, dst, dstStep, size, axis)
                                                              : mirror<C1>(src, srcStep, dst, dstStep, size, axis);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// Layout serves the in-place function alone; the other one gets its layout through the function
// argument, so the two must agree in each entry.
#define OZRI_MIRROR(name, T, function, Layout)                                                       \
  extern "C" Status name##R(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize, \
                            MirrorAxis axis) {                                                       \
    return function(raw(src), srcStep, raw(dst), dstStep, roiSize, axis);                            \
  }                                                                                                  \
  extern "C" Status name##IR(T* srcDst, int32_t srcDstStep, RoiSize roiSize, MirrorAxis axis) {      \
    return mirrorInPlace<Layout>(raw(srcDst), srcDstStep, roiSize, axis);                            \
  }

OZRI_MIRROR(ozriMirror_8u_C1, uint8_t, mirrorAny, C1)
OZRI_MIRROR(ozriMirror_16u_C1, uint16_t, mirrorAny, C1)
OZRI_MIRROR(ozriMirror_16s_C1, int16_t, mirrorAny, C1)
OZRI_MIRROR(ozriMirror_32s_C1, int32_t, mirrorAny, C1)
OZRI_MIRROR(ozriMirror_32f_C1, float, mirrorAny, C1)

OZRI_MIRROR(ozriMirror_8u_C3, uint8_t, mirror<C3>, C3)
OZRI_MIRROR(ozriMirror_16u_C3, uint16_t, mirror<C3>, C3)
OZRI_MIRROR(ozriMirror_16s_C3, int16_t, mirror<C3>, C3)
OZRI_MIRROR(ozriMirror_32s_C3, int32_t, mirror<C3>, C3)
OZRI_MIRROR(ozriMirror_32f_C3, float, mirror<C3>, C3)

OZRI_MIRROR(ozriMirror_8u_C4, uint8_t, mirror<C4>, C4)
OZRI_MIRROR(ozriMirror_16u_C4, uint16_t, mirror<C4>, C4)
OZRI_MIRROR(ozriMirror_16s_C4, int16_t, mirror<C4>, C4)
OZRI_MIRROR(ozriMirror_32s_C4, int32_t, mirror<C4>, C4)
OZRI_MIRROR(ozriMirror_32f_C4, float, mirror<C4>, C4)

OZRI_MIRROR(ozriMirror_8u_AC4, uint8_t, mirror<AC4>, AC4)
OZRI_MIRROR(ozriMirror_16u_AC4, uint16_t, mirror<AC4>, AC4)
OZRI_MIRROR(ozriMirror_16s_AC4, int16_t, mirror<AC4>, AC4)
OZRI_MIRROR(ozriMirror_32s_AC4, int32_t, mirror<AC4>, AC4)
OZRI_MIRROR(ozriMirror_32f_AC4, float, mirror<AC4>, AC4)
