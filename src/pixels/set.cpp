// Images filled with a constant: whole, where a mask says so, or in some of their channels.
#include "ozri/set.h"

#include "core/checks.h"
#include "core/exports.h"
#include "core/image.h"
#include "pixels/masked.h"
#include "pixels/planes.h"

namespace ozri {
namespace {

// The first `count` channels from dst on.
template <int channels, int count = channels, class T> Status set(const T* value, T* dst, int dstStep, RoiSize size) {
  // Both pointers and the size are checked before a pixel is touched, so a call that fails here
  // leaves the image as it was.
  if (Status s = firstError({pointers(dst, value), sides(size)})) return s;
  // With all channels written, the pixel is handed on as a pattern of bytes: three channels of
  // uint16_t make 6. Otherwise fillRow steps by whole pixels of `channels` but stores only `count`
  // values in each. So set<3, 1> with a dst that points at an image's second channel fills that
  // channel and leaves the two others alone.
  if constexpr (count == channels)
    vectors::fill<channels * sizeof(T)>(value, {reinterpret_cast<uint8_t*>(dst), dstStep}, size.width, size.height);
  else
    runRows(
        size.width, size.height, [=](size_t len, auto* to) { fillRow<count>(len, to, value); },
        pixels<channels>(dst, dstStep));
  return StatusOk;
}

// Layout says both how far apart the pixels lie (channels) and how many of their channels may
// change (written).
template <class Layout, class T>
Status setSelected(const T* value, T* dst, int dstStep, RoiSize size, const uint8_t* mask, int maskStep) {
  // The mask is required: a null one is an error and doesn't mean that the whole image is filled.
  if (Status s = firstError({pointers(dst, mask, value), sides(size)})) return s;
  // In bytes, not channels: a layout of four channels with three written gives 6 for uint16_t, in
  // pixels of 8 bytes.
  constexpr int written = Layout::written * sizeof(T);
  // Prepared once, ahead of the rows, since the value is the same for all of them.
  const SamePixel<Layout::channels * sizeof(T)> pixel(value, written);
  // Rows reach the lambda in the order of the images listed after it, dst first and then the mask,
  // so its parameters and that list must be changed together.
  runRows(
      size.width, size.height,
      [=](size_t len, auto* to, const uint8_t* selected) {
        // The first size is that of the whole pixel, unwritten channels included; `written` limits
        // what is stored in it.
        putSelected<sizeof *to, written>(pixel, to->bytes, selected, len);
      },
      pixels<Layout::channels>(dst, dstStep), Image(mask, maskStep));
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// One-channel forms take the value, the others an array (OZRI_SET_EACH).
#define OZRI_SET_AS(name, Value, values, T, function)                             \
  extern "C" Status name(Value value, T* dst, int32_t dstStep, RoiSize roiSize) { \
    return OZRI_BARE function(raw(values), raw(dst), dstStep, roiSize);           \
  }
// The address is that of the wrapper's own parameter, which lasts until the call returns and is
// never null.
#define OZRI_SET(name, T, function) OZRI_SET_AS(name, T, &value, T, function)
#define OZRI_SET_EACH(name, T, function) OZRI_SET_AS(name, const T*, value, T, function)

#define OZRI_SET_SELECTED_AS(name, Value, values, T, function)                                       \
  extern "C" Status name(Value value, T* dst, int32_t dstStep, RoiSize roiSize, const uint8_t* mask, \
                         int32_t maskStep) {                                                         \
    return OZRI_BARE function(raw(values), raw(dst), dstStep, roiSize, mask, maskStep);              \
  }
#define OZRI_SET_SELECTED(name, T, function) OZRI_SET_SELECTED_AS(name, T, &value, T, function)
#define OZRI_SET_EACH_SELECTED(name, T, function) OZRI_SET_SELECTED_AS(name, const T*, value, T, function)

// The parentheses keep the comma in arguments such as (set<3, 1>) from splitting them in two for
// the preprocessor. Forms with a count of 1 take a plain value. Those with set<4, 3> need just
// three values in the array, as fillRow loads `count` of them.
OZRI_SET(ozriSet_8u_C1R, uint8_t, (set<1>))
OZRI_SET(ozriSet_16u_C1R, uint16_t, (set<1>))
OZRI_SET(ozriSet_16s_C1R, int16_t, (set<1>))
OZRI_SET(ozriSet_32s_C1R, int32_t, (set<1>))
OZRI_SET(ozriSet_32f_C1R, float, (set<1>))

OZRI_SET(ozriSet_8u_C3CR, uint8_t, (set<3, 1>))
OZRI_SET(ozriSet_16u_C3CR, uint16_t, (set<3, 1>))
OZRI_SET(ozriSet_16s_C3CR, int16_t, (set<3, 1>))
OZRI_SET(ozriSet_32s_C3CR, int32_t, (set<3, 1>))
OZRI_SET(ozriSet_32f_C3CR, float, (set<3, 1>))

OZRI_SET(ozriSet_8u_C4CR, uint8_t, (set<4, 1>))
OZRI_SET(ozriSet_16u_C4CR, uint16_t, (set<4, 1>))
OZRI_SET(ozriSet_16s_C4CR, int16_t, (set<4, 1>))
OZRI_SET(ozriSet_32s_C4CR, int32_t, (set<4, 1>))
OZRI_SET(ozriSet_32f_C4CR, float, (set<4, 1>))

OZRI_SET_EACH(ozriSet_8u_C3R, uint8_t, (set<3>))
OZRI_SET_EACH(ozriSet_16u_C3R, uint16_t, (set<3>))
OZRI_SET_EACH(ozriSet_16s_C3R, int16_t, (set<3>))
OZRI_SET_EACH(ozriSet_32s_C3R, int32_t, (set<3>))
OZRI_SET_EACH(ozriSet_32f_C3R, float, (set<3>))

OZRI_SET_EACH(ozriSet_8u_C4R, uint8_t, (set<4>))
OZRI_SET_EACH(ozriSet_16u_C4R, uint16_t, (set<4>))
OZRI_SET_EACH(ozriSet_16s_C4R, int16_t, (set<4>))
OZRI_SET_EACH(ozriSet_32s_C4R, int32_t, (set<4>))
OZRI_SET_EACH(ozriSet_32f_C4R, float, (set<4>))

OZRI_SET_EACH(ozriSet_8u_AC4R, uint8_t, (set<4, 3>))
OZRI_SET_EACH(ozriSet_16u_AC4R, uint16_t, (set<4, 3>))
OZRI_SET_EACH(ozriSet_16s_AC4R, int16_t, (set<4, 3>))
OZRI_SET_EACH(ozriSet_32s_AC4R, int32_t, (set<4, 3>))
OZRI_SET_EACH(ozriSet_32f_AC4R, float, (set<4, 3>))

OZRI_SET_SELECTED(ozriSet_8u_C1MR, uint8_t, (setSelected<C1>))
OZRI_SET_SELECTED(ozriSet_16u_C1MR, uint16_t, (setSelected<C1>))
OZRI_SET_SELECTED(ozriSet_16s_C1MR, int16_t, (setSelected<C1>))
OZRI_SET_SELECTED(ozriSet_32s_C1MR, int32_t, (setSelected<C1>))
OZRI_SET_SELECTED(ozriSet_32f_C1MR, float, (setSelected<C1>))

OZRI_SET_EACH_SELECTED(ozriSet_8u_C3MR, uint8_t, (setSelected<C3>))
OZRI_SET_EACH_SELECTED(ozriSet_16u_C3MR, uint16_t, (setSelected<C3>))
OZRI_SET_EACH_SELECTED(ozriSet_16s_C3MR, int16_t, (setSelected<C3>))
OZRI_SET_EACH_SELECTED(ozriSet_32s_C3MR, int32_t, (setSelected<C3>))
OZRI_SET_EACH_SELECTED(ozriSet_32f_C3MR, float, (setSelected<C3>))

OZRI_SET_EACH_SELECTED(ozriSet_8u_C4MR, uint8_t, (setSelected<C4>))
OZRI_SET_EACH_SELECTED(ozriSet_16u_C4MR, uint16_t, (setSelected<C4>))
OZRI_SET_EACH_SELECTED(ozriSet_16s_C4MR, int16_t, (setSelected<C4>))
OZRI_SET_EACH_SELECTED(ozriSet_32s_C4MR, int32_t, (setSelected<C4>))
OZRI_SET_EACH_SELECTED(ozriSet_32f_C4MR, float, (setSelected<C4>))

OZRI_SET_EACH_SELECTED(ozriSet_8u_AC4MR, uint8_t, (setSelected<AC4>))
OZRI_SET_EACH_SELECTED(ozriSet_16u_AC4MR, uint16_t, (setSelected<AC4>))
OZRI_SET_EACH_SELECTED(ozriSet_16s_AC4MR, int16_t, (setSelected<AC4>))
OZRI_SET_EACH_SELECTED(ozriSet_32s_AC4MR, int32_t, (setSelected<AC4>))
OZRI_SET_EACH_SELECTED(ozriSet_32f_AC4MR, float, (setSelected<AC4>))
