// Bitwise operations and shifts of integer images.
#include "ozri/logic.h"

#include <algorithm>
#include <utility>

#include "core/checks.h"
#include "pointwise/exports.h"
#include "pointwise/rows.h"

namespace ozri::wide {
namespace {

// These three rules work on bits alone, so signed and unsigned elements need no separate versions.
// 0x0C and 0x0A give 0x08 here, 0x0E with Or and 0x06 with Xor.
struct And {
  template <class V> V operator()(V a, V b) const { return a & b; }
};
// With a constant, 0 leaves a channel as it is and a value with all bits set fills it with ones.
struct Or {
  template <class V> V operator()(V a, V b) const { return a | b; }
};
// Applying the same second operand twice brings back the first: 0x0C ^ 0x0A is 0x06, and 0x06 ^
// 0x0A is 0x0C again.
struct Xor {
  template <class V> V operator()(V a, V b) const { return a ^ b; }
};

// Serves the exports out of place and in place alike, the latter with src2 and dst as one image.
// All three rules are symmetric, so it makes no difference to the result which source is the one
// overwritten.
template <class Rule, class Layout, class T>
[[gnu::noinline]] Status twoImages(const T* src1, int src1Step, const T* src2, int src2Step, T* dst, int dstStep,
                                   RoiSize size) {
  // Steps stand before sizes in this list, as in the other functions of this file, whereas the
  // minimum and maximum functions check sizes first.
  if (Status s = firstError({pointers(src1, src2, dst), steps(src1Step, src2Step, dstStep), sides(size)})) return s;
  forEach<Layout>(size, Image(dst, dstStep), Rule(), Image(src1, src1Step), Image(src2, src2Step));
  return StatusOk;
}

// The values have the element type of the image. For one channel the export passes the address of
// its own by-value parameter, which lives only until the call returns; otherwise it is the
// caller's array.
template <class Rule, class Layout, class T>
[[gnu::noinline]] Status imageAndConstant(const T* src, int srcStep, const T* values, T* dst, int dstStep,
                                          RoiSize size) {
  // values is checked along with the images, which matters for the layouts whose callers pass an
  // array.
  if (Status s = firstError({pointers(src, values, dst), steps(srcStep, dstStep), sides(size)})) return s;
  // The constant takes the place of a second image, so the rules need no version of their own for
  // it. With And on three channels, {0xFF, 0x00, 0x0F} keeps the first, clears the second and
  // keeps the low four bits of the third.
  forEach<Layout>(size, Image(dst, dstStep), Rule(), Image(src, srcStep), Constant<Layout, T>(values));
  return StatusOk;
}

// Turns 0x0F into 0xF0 in a byte; a second pass restores the image.
struct Not {
  template <class V> V operator()(V x) const { return hn::Not(x); }
};

// The element type is fixed to bytes, so only the layout is a template parameter.
template <class Layout> Status invert(const uint8_t* src, int srcStep, uint8_t* dst, int dstStep, RoiSize size) {
  if (Status s = firstError({pointers(src, dst), steps(srcStep, dstStep), sides(size)})) return s;
  forEach<Layout>(size, Image(dst, dstStep), Not(), Image(src, srcStep));
  return StatusOk;
}

// Unsigned elements are filled up with zeros, signed ones on the left with their sign.
struct Left {
  // Bits pushed out at the top are lost, not saturated: the byte 0x81 shifted by 1 gives 0x02.
  template <class V> static V shift(V x, int count) { return hn::ShiftLeftSame(x, count); }
};
struct Right {
  // The lane type of V decides what comes in at the top, and so T in the export does. The bits
  // 0xFFF8 shifted by 1 give 0x7FFC as uint16_t, but as int16_t they are -8 and give -4. Negative
  // numbers round down: -3 gives -2.
  template <class V> static V shift(V x, int count) { return hn::ShiftRightSame(x, count); }
};

// The direction is settled at compile time, while the count is known only at run time and so is a
// member.
template <class Direction> struct Shift {
  int count;
  template <class V> V operator()(V x) const { return Direction::shift(x, count); }
};

// There is no shift with a count for each lane: this takes each channel from the vector shifted by its count.
template <class Direction> struct ShiftChannels {
  // Room for the largest layout. Only as many entries are read as masks are passed to the
  // operator.
  int counts[4];
  // Expects one mask for each count, in channel order, since the position in the pack is what
  // pairs them.
  template <class V, class... Mask> V operator()(V x, Mask... channel) const {
    int i = 0;
    // The masks do not overlap, so OR merely gathers the lanes, and a lane that no mask selects
    // stays 0. The comma fold runs from left to right, which keeps i in step with the masks.
    // Shifting 8, 8, 8 left by {1, 2, 3} adds 16, 0, 0, then 0, 32, 0, then 0, 0, 64.
    V result = inAllLanes<V>(0);
    ((result = result | (Direction::shift(x, counts[i++]) & channel)), ...);
    return result;
  }
};

// Makes the mask that ShiftChannels needs for one channel; channel must be from 0 to 3.
template <class Layout, class T> Constant<Layout, T> only(int channel) {
  T mask[4] = {};
  // -1 converts to all bits set in signed and unsigned types alike: 0xFF for a byte.
  mask[channel] = static_cast<T>(-1);
  // The array ends with this call, so the result must not refer to it later.
  return Constant<Layout, T>(mask);
}

// Counts are uint32_t whatever the element type is. Equal counts take a plain shift of whole
// vectors; only differing ones pay for a shift and a mask per channel.
template <class Direction, class Layout, class T>
[[gnu::noinline]] Status shift(const T* src, int srcStep, const uint32_t* counts, T* dst, int dstStep, RoiSize size) {
  if (Status s = firstError({pointers(src, counts, dst), steps(srcStep, dstStep), sides(size)})) return s;
  // The braces set all four counts to 0, so entries beyond Layout::given are defined too.
  ShiftChannels<Direction> each{};
  bool same = true;
  // The caller's array must hold at least Layout::given counts.
  for (int c = 0; c < Layout::given; ++c) {
    // All counts from the element's width on do the same.
    each.counts[c] = static_cast<int>(std::min<uint32_t>(loadOne<uint32_t>(counts + c), 8 * sizeof(T)));
    // Compares the limited counts, not the given ones: for bytes, 9 and 200 both become 8 and pass
    // as equal. Channel 0 is compared with itself, so a single count always ends up in the simple
    // branch.
    same &= each.counts[c] == each.counts[0];
  }
  if (same) {
    forEach<Layout>(size, Image(dst, dstStep), Shift<Direction>{each.counts[0]}, Image(src, srcStep));
  } else {
    // Turns the number of channels into a parameter pack, as forEach takes its sources as separate
    // arguments. With three given channels the pack is 0, 1, 2, and the lambda is called on the
    // spot.
    [&]<int... channel>(std::integer_sequence<int, channel...>) {
      // The image comes first and the masks follow in channel order, matching x and channel... in
      // the operator of ShiftChannels.
      forEach<Layout>(size, Image(dst, dstStep), each, Image(src, srcStep), only<Layout, T>(channel)...);
    }
    (std::make_integer_sequence<int, Layout::given>());
  }
  // No count is an error: 0 copies the image, and large ones have been limited above.
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

// The general macros for a constant give it the type of the elements; a count is uint32_t for
// every T, hence this one. &value is the address of the parameter that the expansion declares.
#define SHIFT(stem, T, function) OZRI_PLAIN_WITH_CONSTANT(stem##R, stem##IR, T, uint32_t, &value, function, function)
// Here value is already a pointer to the counts, so it is passed on as it is.
#define SHIFT_CHANNELS(stem, T, function) \
  OZRI_PLAIN_WITH_CONSTANT(stem##R, stem##IR, T, const uint32_t*, value, function, function)

// One-channel exports take their constant or count by value, the others through a pointer, so the
// macro has to fit the layout. The brackets keep the comma in the template arguments from
// splitting the macro's. Not exists for bytes only, and int16_t only for right shifts, where the
// sign changes the result.
OZRI_PLAIN_TWO_IMAGES(ozriAnd_8u_C1, uint8_t, (twoImages<And, C1>))
OZRI_PLAIN_TWO_IMAGES(ozriAnd_8u_C3, uint8_t, (twoImages<And, C3>))
OZRI_PLAIN_TWO_IMAGES(ozriAnd_8u_C4, uint8_t, (twoImages<And, C4>))
OZRI_PLAIN_TWO_IMAGES(ozriAnd_8u_AC4, uint8_t, (twoImages<And, AC4>))
OZRI_PLAIN_TWO_IMAGES(ozriAnd_16u_C1, uint16_t, (twoImages<And, C1>))
OZRI_PLAIN_TWO_IMAGES(ozriAnd_16u_C3, uint16_t, (twoImages<And, C3>))
OZRI_PLAIN_TWO_IMAGES(ozriAnd_16u_C4, uint16_t, (twoImages<And, C4>))
OZRI_PLAIN_TWO_IMAGES(ozriAnd_16u_AC4, uint16_t, (twoImages<And, AC4>))
OZRI_PLAIN_TWO_IMAGES(ozriAnd_32s_C1, int32_t, (twoImages<And, C1>))
OZRI_PLAIN_TWO_IMAGES(ozriAnd_32s_C3, int32_t, (twoImages<And, C3>))
OZRI_PLAIN_TWO_IMAGES(ozriAnd_32s_C4, int32_t, (twoImages<And, C4>))
OZRI_PLAIN_TWO_IMAGES(ozriAnd_32s_AC4, int32_t, (twoImages<And, AC4>))

OZRI_PLAIN_TWO_IMAGES(ozriOr_8u_C1, uint8_t, (twoImages<Or, C1>))
OZRI_PLAIN_TWO_IMAGES(ozriOr_8u_C3, uint8_t, (twoImages<Or, C3>))
OZRI_PLAIN_TWO_IMAGES(ozriOr_8u_C4, uint8_t, (twoImages<Or, C4>))
OZRI_PLAIN_TWO_IMAGES(ozriOr_8u_AC4, uint8_t, (twoImages<Or, AC4>))
OZRI_PLAIN_TWO_IMAGES(ozriOr_16u_C1, uint16_t, (twoImages<Or, C1>))
OZRI_PLAIN_TWO_IMAGES(ozriOr_16u_C3, uint16_t, (twoImages<Or, C3>))
OZRI_PLAIN_TWO_IMAGES(ozriOr_16u_C4, uint16_t, (twoImages<Or, C4>))
OZRI_PLAIN_TWO_IMAGES(ozriOr_16u_AC4, uint16_t, (twoImages<Or, AC4>))
OZRI_PLAIN_TWO_IMAGES(ozriOr_32s_C1, int32_t, (twoImages<Or, C1>))
OZRI_PLAIN_TWO_IMAGES(ozriOr_32s_C3, int32_t, (twoImages<Or, C3>))
OZRI_PLAIN_TWO_IMAGES(ozriOr_32s_C4, int32_t, (twoImages<Or, C4>))
OZRI_PLAIN_TWO_IMAGES(ozriOr_32s_AC4, int32_t, (twoImages<Or, AC4>))

OZRI_PLAIN_TWO_IMAGES(ozriXor_8u_C1, uint8_t, (twoImages<Xor, C1>))
OZRI_PLAIN_TWO_IMAGES(ozriXor_8u_C3, uint8_t, (twoImages<Xor, C3>))
OZRI_PLAIN_TWO_IMAGES(ozriXor_8u_C4, uint8_t, (twoImages<Xor, C4>))
OZRI_PLAIN_TWO_IMAGES(ozriXor_8u_AC4, uint8_t, (twoImages<Xor, AC4>))
OZRI_PLAIN_TWO_IMAGES(ozriXor_16u_C1, uint16_t, (twoImages<Xor, C1>))
OZRI_PLAIN_TWO_IMAGES(ozriXor_16u_C3, uint16_t, (twoImages<Xor, C3>))
OZRI_PLAIN_TWO_IMAGES(ozriXor_16u_C4, uint16_t, (twoImages<Xor, C4>))
OZRI_PLAIN_TWO_IMAGES(ozriXor_16u_AC4, uint16_t, (twoImages<Xor, AC4>))
OZRI_PLAIN_TWO_IMAGES(ozriXor_32s_C1, int32_t, (twoImages<Xor, C1>))
OZRI_PLAIN_TWO_IMAGES(ozriXor_32s_C3, int32_t, (twoImages<Xor, C3>))
OZRI_PLAIN_TWO_IMAGES(ozriXor_32s_C4, int32_t, (twoImages<Xor, C4>))
OZRI_PLAIN_TWO_IMAGES(ozriXor_32s_AC4, int32_t, (twoImages<Xor, AC4>))

OZRI_PLAIN_IMAGE_AND_VALUE(ozriAndC_8u_C1, uint8_t, (imageAndConstant<And, C1>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriAndC_8u_C3, uint8_t, (imageAndConstant<And, C3>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriAndC_8u_C4, uint8_t, (imageAndConstant<And, C4>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriAndC_8u_AC4, uint8_t, (imageAndConstant<And, AC4>))
OZRI_PLAIN_IMAGE_AND_VALUE(ozriAndC_16u_C1, uint16_t, (imageAndConstant<And, C1>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriAndC_16u_C3, uint16_t, (imageAndConstant<And, C3>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriAndC_16u_C4, uint16_t, (imageAndConstant<And, C4>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriAndC_16u_AC4, uint16_t, (imageAndConstant<And, AC4>))
OZRI_PLAIN_IMAGE_AND_VALUE(ozriAndC_32s_C1, int32_t, (imageAndConstant<And, C1>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriAndC_32s_C3, int32_t, (imageAndConstant<And, C3>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriAndC_32s_C4, int32_t, (imageAndConstant<And, C4>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriAndC_32s_AC4, int32_t, (imageAndConstant<And, AC4>))

OZRI_PLAIN_IMAGE_AND_VALUE(ozriOrC_8u_C1, uint8_t, (imageAndConstant<Or, C1>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriOrC_8u_C3, uint8_t, (imageAndConstant<Or, C3>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriOrC_8u_C4, uint8_t, (imageAndConstant<Or, C4>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriOrC_8u_AC4, uint8_t, (imageAndConstant<Or, AC4>))
OZRI_PLAIN_IMAGE_AND_VALUE(ozriOrC_16u_C1, uint16_t, (imageAndConstant<Or, C1>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriOrC_16u_C3, uint16_t, (imageAndConstant<Or, C3>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriOrC_16u_C4, uint16_t, (imageAndConstant<Or, C4>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriOrC_16u_AC4, uint16_t, (imageAndConstant<Or, AC4>))
OZRI_PLAIN_IMAGE_AND_VALUE(ozriOrC_32s_C1, int32_t, (imageAndConstant<Or, C1>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriOrC_32s_C3, int32_t, (imageAndConstant<Or, C3>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriOrC_32s_C4, int32_t, (imageAndConstant<Or, C4>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriOrC_32s_AC4, int32_t, (imageAndConstant<Or, AC4>))

OZRI_PLAIN_IMAGE_AND_VALUE(ozriXorC_8u_C1, uint8_t, (imageAndConstant<Xor, C1>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriXorC_8u_C3, uint8_t, (imageAndConstant<Xor, C3>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriXorC_8u_C4, uint8_t, (imageAndConstant<Xor, C4>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriXorC_8u_AC4, uint8_t, (imageAndConstant<Xor, AC4>))
OZRI_PLAIN_IMAGE_AND_VALUE(ozriXorC_16u_C1, uint16_t, (imageAndConstant<Xor, C1>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriXorC_16u_C3, uint16_t, (imageAndConstant<Xor, C3>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriXorC_16u_C4, uint16_t, (imageAndConstant<Xor, C4>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriXorC_16u_AC4, uint16_t, (imageAndConstant<Xor, AC4>))
OZRI_PLAIN_IMAGE_AND_VALUE(ozriXorC_32s_C1, int32_t, (imageAndConstant<Xor, C1>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriXorC_32s_C3, int32_t, (imageAndConstant<Xor, C3>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriXorC_32s_C4, int32_t, (imageAndConstant<Xor, C4>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriXorC_32s_AC4, int32_t, (imageAndConstant<Xor, AC4>))

OZRI_ONE_IMAGE(ozriNot_8u_C1, uint8_t, (invert<C1>))
OZRI_ONE_IMAGE(ozriNot_8u_C3, uint8_t, (invert<C3>))
OZRI_ONE_IMAGE(ozriNot_8u_C4, uint8_t, (invert<C4>))
OZRI_ONE_IMAGE(ozriNot_8u_AC4, uint8_t, (invert<AC4>))

SHIFT(ozriLShiftC_8u_C1, uint8_t, (shift<Left, C1>))
SHIFT_CHANNELS(ozriLShiftC_8u_C3, uint8_t, (shift<Left, C3>))
SHIFT_CHANNELS(ozriLShiftC_8u_C4, uint8_t, (shift<Left, C4>))
SHIFT_CHANNELS(ozriLShiftC_8u_AC4, uint8_t, (shift<Left, AC4>))
SHIFT(ozriLShiftC_16u_C1, uint16_t, (shift<Left, C1>))
SHIFT_CHANNELS(ozriLShiftC_16u_C3, uint16_t, (shift<Left, C3>))
SHIFT_CHANNELS(ozriLShiftC_16u_C4, uint16_t, (shift<Left, C4>))
SHIFT_CHANNELS(ozriLShiftC_16u_AC4, uint16_t, (shift<Left, AC4>))
SHIFT(ozriLShiftC_32s_C1, int32_t, (shift<Left, C1>))
SHIFT_CHANNELS(ozriLShiftC_32s_C3, int32_t, (shift<Left, C3>))
SHIFT_CHANNELS(ozriLShiftC_32s_C4, int32_t, (shift<Left, C4>))
SHIFT_CHANNELS(ozriLShiftC_32s_AC4, int32_t, (shift<Left, AC4>))

SHIFT(ozriRShiftC_8u_C1, uint8_t, (shift<Right, C1>))
SHIFT_CHANNELS(ozriRShiftC_8u_C3, uint8_t, (shift<Right, C3>))
SHIFT_CHANNELS(ozriRShiftC_8u_C4, uint8_t, (shift<Right, C4>))
SHIFT_CHANNELS(ozriRShiftC_8u_AC4, uint8_t, (shift<Right, AC4>))
SHIFT(ozriRShiftC_16u_C1, uint16_t, (shift<Right, C1>))
SHIFT_CHANNELS(ozriRShiftC_16u_C3, uint16_t, (shift<Right, C3>))
SHIFT_CHANNELS(ozriRShiftC_16u_C4, uint16_t, (shift<Right, C4>))
SHIFT_CHANNELS(ozriRShiftC_16u_AC4, uint16_t, (shift<Right, AC4>))
SHIFT(ozriRShiftC_16s_C1, int16_t, (shift<Right, C1>))
SHIFT_CHANNELS(ozriRShiftC_16s_C3, int16_t, (shift<Right, C3>))
SHIFT_CHANNELS(ozriRShiftC_16s_C4, int16_t, (shift<Right, C4>))
SHIFT_CHANNELS(ozriRShiftC_16s_AC4, int16_t, (shift<Right, AC4>))
SHIFT(ozriRShiftC_32s_C1, int32_t, (shift<Right, C1>))
SHIFT_CHANNELS(ozriRShiftC_32s_C3, int32_t, (shift<Right, C3>))
SHIFT_CHANNELS(ozriRShiftC_32s_C4, int32_t, (shift<Right, C4>))
SHIFT_CHANNELS(ozriRShiftC_32s_AC4, int32_t, (shift<Right, AC4>))
