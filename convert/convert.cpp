// Images turned into another element type.
#include "ozri/convert.h"

#include <algorithm>
#include <cmath>

#include "convert/rows.h"
#include "core/checks.h"
#include "core/exports.h"

namespace ozri {
namespace {

// ---- Scaled by a power of two: one element at a time, in numbers that hold every result exactly ----

template <class Dst> Dst clamped(double x) {
  // The limits of a Dst of up to 32 bits are exact in a double, and infinities end at them. NaN
  // would pass through the clamp into a cast without a defined result, so ScaledDouble deals with
  // it before.
  return static_cast<Dst>(std::clamp<double>(x, std::numeric_limits<Dst>::min(), std::numeric_limits<Dst>::max()));
}

// An integer divided by 2^factor: the magnitude is rounded, and gets its sign back.
template <class Src, class Dst> struct ScaledInteger {
  Rounding rounding;
  // Above 0 it divides, below 0 it multiplies: -2 turns 3 into 12.
  int factor;

  Dst operator()(Src value) const {
    // In 64 bits even the lowest int32_t can change its sign, and every uint32_t fits.
    const int64_t v = value, magnitude = v < 0 ? -v : v;
    int64_t result;
    if (factor <= 0) {
      // A non-zero value times 2^32 or more is beyond every Dst, so an extreme of int64_t stands
      // for it until the clamp below. Down to a factor of -31 the product stays under 2^63 and
      // can't overflow. Zero is sorted out first, as it stays zero whatever the factor.
      result = v == 0 || factor == 0 ? v : factor < -31 ? (v < 0 ? INT64_MIN : INT64_MAX) : v * (int64_t(1) << -factor);
    } else if (factor > 33) {
      // Magnitudes are below 2^32, so less than a quarter is left, which is 0 in every rounding
      // mode. This also keeps the shifts below smaller than the width of the type.
      result = 0;
    } else {
      const int64_t half = int64_t(1) << (factor - 1), odd = (magnitude >> factor) & 1;
      // What is added before the shift decides the halves. For 5 / 2, adding nothing gives 2,
      // adding half (1) gives 6 >> 1 = 3, and to even half - 1 + odd is 0 and gives 2. 7 / 2 has
      // the odd quotient 3, so 1 is added and 8 >> 1 = 4.
      const int64_t up = rounding == Truncated ? 0 : rounding == ToEven ? half - 1 + odd : half;
      result = (magnitude + up) >> factor;
      // Shifting the negative number itself would round down: -5 >> 1 is -3, where truncation has
      // to give -2.
      if (v < 0) result = -result;
    }
    // The clamp has to follow the rounding, which can step over a limit: 511 / 2 away from zero is
    // 256, and becomes 255 in a uint8_t.
    return static_cast<Dst>(
        std::clamp<int64_t>(result, std::numeric_limits<Dst>::min(), std::numeric_limits<Dst>::max()));
  }
};

// x must not be NaN, which would fail both comparisons and reach the cast to int64_t. The callers
// deal with it first.
template <class Dst> Dst rounded(double x, Rounding rounding) {
  constexpr double low = std::numeric_limits<Dst>::min(), high = std::numeric_limits<Dst>::max();
  // The limits are integers, so a number strictly between them can at most be rounded onto one, as
  // 254.7 is to 255. Nothing needs clamping afterwards, and the cast below stays in range, since
  // infinities end here too.
  if (x >= high) return std::numeric_limits<Dst>::max();
  if (x <= low) return std::numeric_limits<Dst>::min();
  int64_t whole = static_cast<int64_t>(x);
  const double rest = std::fabs(x - static_cast<double>(whole));
  // 2.5 leaves a whole of 2 and a rest of 0.5: it stays 2 to even and becomes 3 away from zero,
  // while 3.5 becomes 4 both ways. The remainder of a negative odd number is -1, hence the
  // comparison with 0 and not with 1.
  const bool away =
      rounding == HalfAway ? rest >= 0.5 : rounding == ToEven && (rest > 0.5 || (rest == 0.5 && whole % 2 != 0));
  // The sign is taken from x, since -0.7 is cut to a whole of 0, which has none.
  if (away) whole += x < 0 ? -1 : 1;
  return static_cast<Dst>(whole);
}

// A float has room enough in a double to be scaled exactly. What becomes of NaN differs from type to type and from mode
// to mode.
template <class Dst> struct ScaledFloat {
  Rounding rounding;
  // Kept unclamped beside the scale, because the special cases below depend on it.
  int factor;
  double scale;
  // Finite floats other than 0 have magnitudes from 2^-149 to just below 2^128, so at 400 the
  // result is long settled. The limit keeps the scale finite and above 0: an infinite one would
  // turn 0 into NaN, and a scale of 0 would do so to infinity.
  ScaledFloat(Rounding rounding, int factor)
      : rounding(rounding), factor(factor), scale(std::ldexp(1.0, -std::clamp(factor, -400, 400))) {}

  Dst operator()(float x) const {
    constexpr Dst lowest = std::numeric_limits<Dst>::min(), highest = std::numeric_limits<Dst>::max();
    if constexpr (std::is_same_v<Dst, uint32_t>) {
      // The sign of NaN plays no part for uint32_t. When truncating, a factor of 1 gives 0, but 0
      // and 129 give the highest value; -160 gives 0 in every mode.
      if (x != x) return factor < -159 || (factor != 0 && factor <= 128 && rounding == Truncated) ? 0 : highest;
      // Any positive number counts as too large here, even where the product would fit: 2^-149
      // times 2^160 is only 2048, yet becomes the highest value.
      if (factor < -159) return x > 0 ? highest : 0;
    } else {
      if (x != x) {
        const bool negative = std::signbit(x);
        // For unsigned types the lowest value is 0 as well, so the sign matters to signed ones
        // only.
        if (rounding != HalfAway) return negative ? lowest : 0;
        if (std::is_same_v<Dst, int32_t>) return negative ? lowest : highest;
        // With halves away from zero, uint8_t, int8_t and int16_t are left to get the highest
        // value.
        return std::is_same_v<Dst, uint16_t> ? 0 : highest;
      }
      // The largest floats divided by 2^127 still lie between 1 and 2, and rounded() would make 1
      // or 2 of them; here they become 0. Infinities go on and are clamped.
      if (rounding != HalfAway && factor >= 127 && std::isfinite(x)) return 0;
    }
    // A float times this power of two is exact in a double, so the only rounding is the one in
    // rounded().
    return rounded<Dst>(x * scale, rounding);
  }
};

// Doubles that end in halves are moved away from zero by half a unit and cut off, which turns the number just below a
// half into 1.
template <class Dst> struct ScaledDouble {
  Rounding rounding;
  int factor;
  double scale;
  // The limits keep the scale a normal number, from 2^-1022 to 2^1008, so that multiplying by it
  // turns neither 0 nor infinity into NaN after the test for NaN is over.
  ScaledDouble(Rounding rounding, int factor)
      : rounding(rounding), factor(factor), scale(std::ldexp(1.0, -std::clamp(factor, -1008, 1022))) {}

  Dst operator()(double x) const {
    if (x != x) {
      // The sign of NaN doesn't count. int16_t gets 32767 in every case, the other types their
      // highest value only with halves away from zero and a factor other than 0.
      const bool highest = std::is_same_v<Dst, int16_t> || (rounding == HalfAway && factor != 0);
      return highest ? std::numeric_limits<Dst>::max() : 0;
    }
    // This may overflow to infinity, which both ways below clamp.
    x *= scale;
    // -2.5 becomes -3.0 and stays -3. With the thread rounding to nearest, 0.49999999999999994 +
    // 0.5 is 1.0, so the result is 1; rounded() would give 0 for HalfAway and can't take the place
    // of this branch.
    return rounding == HalfAway ? clamped<Dst>(std::trunc(x + std::copysign(0.5, x))) : rounded<Dst>(x, rounding);
  }
};

// ---- Frames: which checks, in which order ----

enum Frame {
  AnyStep,    // steps may be anything
  PlainStep,  // steps have to be positive
  WidthFirst  // and the width is looked at before the pointers: these were once wider images of one channel
};

template <Frame frame, class Src, class Dst>
Status check(const Src* src, int srcStep, const Dst* dst, int dstStep, RoiSize size) {
  // Entries that a frame doesn't use are StatusOk, so one list serves all three. The order of the
  // entries is what tells the frames apart when several arguments are bad.
  return firstError({frame == WidthFirst ? side(size.width) : StatusOk, pointers(src, dst), sides(size),
                     frame == AnyStep ? StatusOk : steps(srcStep, dstStep)});
}

template <class Layout, Frame frame, class Src, class Dst>
Status clampedImage(const Src* src, int srcStep, Dst* dst, int dstStep, RoiSize size) {
  // No pixel is touched before the checks have passed. The condition relies on StatusOk being
  // zero.
  if (Status s = check<frame>(src, srcStep, dst, dstStep, size)) return s;
  // A double holds every 32-bit integer exactly, so uint32_t to float is rounded just once, in the
  // last cast.
  if constexpr (std::is_same_v<Src, uint32_t> || std::is_same_v<Dst, double>) {
    auto one = [](Src v) { return static_cast<Dst>(static_cast<double>(v)); };
    convertRows<Layout>(src, srcStep, dst, dstStep, size, OneByOne<Src, Dst, decltype(one)>{one});
  } else {
    // Saturates where Dst is narrower or unsigned: an int16_t of 300 becomes 255 in a uint8_t, and
    // -5 becomes 0.
    convertRows<Layout>(src, srcStep, dst, dstStep, size, Clamped<Src, Dst>());
  }
  return StatusOk;
}

template <class Layout, class Dst>
Status roundedImage(const float* src, int srcStep, Dst* dst, int dstStep, RoiSize size, RoundMode mode) {
  if (Status s = check<PlainStep>(src, srcStep, dst, dstStep, size)) return s;
  // True only for uint16_t in layouts that write all their channels, so the same NaN may be
  // treated differently in AC4.
  constexpr bool nanIsLowest = std::is_same_v<Dst, uint16_t> && Layout::written == Layout::channels;
  // A rounding mode that is set for the work lasts only while the lambda runs, so the whole
  // conversion has to happen inside it.
  withRounding<Dst, nanIsLowest>(mode, [&](auto rule) { convertRows<Layout>(src, srcStep, dst, dstStep, size, rule); });
  return StatusOk;
}

// The source type alone picks the arithmetic: float and double have structs of their own, and
// everything else counts as an integer of up to 32 bits. Steps are not checked.
template <class Src, class Dst>
Status scaledImage(const Src* src, int srcStep, Dst* dst, int dstStep, RoiSize size, RoundMode mode, int factor) {
  if (Status s = check<AnyStep>(src, srcStep, dst, dstStep, size)) return s;
  using One =
      std::conditional_t<std::is_same_v<Src, float>, ScaledFloat<Dst>,
                         std::conditional_t<std::is_same_v<Src, double>, ScaledDouble<Dst>, ScaledInteger<Src, Dst>>>;
  // The rule is built once for the image, so the power of two is calculated once and not for each
  // pixel.
  convertRows<C1>(src, srcStep, dst, dstStep, size, OneByOne<Src, Dst, One>{One{roundingOf(mode), factor}});
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// C linkage allows no overloads, so each combination of types and layout needs a name of its own.
// Layout and frame are fixed at compile time.
#define CONVERT(name, Src, Dst, Layout, frame)                                                          \
  extern "C" Status name(const Src* src, int32_t srcStep, Dst* dst, int32_t dstStep, RoiSize roiSize) { \
    return clampedImage<Layout, frame>(src, srcStep, dst, dstStep, roiSize);                            \
  }
// The source is float and the steps have to be positive, whatever the layout.
#define CONVERT_ROUNDED(name, Dst, Layout)                                                              \
  extern "C" Status name(const float* src, int32_t srcStep, Dst* dst, int32_t dstStep, RoiSize roiSize, \
                         RoundMode roundMode) {                                                         \
    return roundedImage<Layout>(src, srcStep, dst, dstStep, roiSize, roundMode);                        \
  }
// One channel only, as scaledImage has C1 built in.
#define CONVERT_SCALED(name, Src, Dst)                                                                \
  extern "C" Status name(const Src* src, int32_t srcStep, Dst* dst, int32_t dstStep, RoiSize roiSize, \
                         RoundMode roundMode, int32_t scaleFactor) {                                  \
    return scaledImage(src, srcStep, dst, dstStep, roiSize, roundMode, scaleFactor);                  \
  }

// clang-format off
CONVERT(ozriConvert_8u16u_C1R, uint8_t, uint16_t, C1, PlainStep)
CONVERT(ozriConvert_8u16u_C3R, uint8_t, uint16_t, C3, WidthFirst)
CONVERT(ozriConvert_8u16u_C4R, uint8_t, uint16_t, C4, WidthFirst)
CONVERT(ozriConvert_8u16u_AC4R, uint8_t, uint16_t, AC4, PlainStep)
CONVERT(ozriConvert_8u16s_C1R, uint8_t, int16_t, C1, PlainStep)
CONVERT(ozriConvert_8u16s_C3R, uint8_t, int16_t, C3, WidthFirst)
CONVERT(ozriConvert_8u16s_C4R, uint8_t, int16_t, C4, WidthFirst)
CONVERT(ozriConvert_8u16s_AC4R, uint8_t, int16_t, AC4, PlainStep)
CONVERT(ozriConvert_8u32s_C1R, uint8_t, int32_t, C1, PlainStep)
CONVERT(ozriConvert_8u32s_C3R, uint8_t, int32_t, C3, WidthFirst)
CONVERT(ozriConvert_8u32s_C4R, uint8_t, int32_t, C4, WidthFirst)
CONVERT(ozriConvert_8u32s_AC4R, uint8_t, int32_t, AC4, PlainStep)
CONVERT(ozriConvert_8u32f_C1R, uint8_t, float, C1, PlainStep)
CONVERT(ozriConvert_8u32f_C3R, uint8_t, float, C3, WidthFirst)
CONVERT(ozriConvert_8u32f_C4R, uint8_t, float, C4, WidthFirst)
CONVERT(ozriConvert_8u32f_AC4R, uint8_t, float, AC4, PlainStep)
CONVERT(ozriConvert_8s8u_C1Rs, int8_t, uint8_t, C1, AnyStep)
CONVERT(ozriConvert_8s16u_C1Rs, int8_t, uint16_t, C1, AnyStep)
CONVERT(ozriConvert_8s16s_C1R, int8_t, int16_t, C1, AnyStep)
CONVERT(ozriConvert_8s32u_C1Rs, int8_t, uint32_t, C1, AnyStep)
CONVERT(ozriConvert_8s32s_C1R, int8_t, int32_t, C1, PlainStep)
CONVERT(ozriConvert_8s32s_C3R, int8_t, int32_t, C3, PlainStep)
CONVERT(ozriConvert_8s32s_C4R, int8_t, int32_t, C4, PlainStep)
CONVERT(ozriConvert_8s32s_AC4R, int8_t, int32_t, AC4, PlainStep)
CONVERT(ozriConvert_8s32f_C1R, int8_t, float, C1, PlainStep)
CONVERT(ozriConvert_8s32f_C3R, int8_t, float, C3, PlainStep)
CONVERT(ozriConvert_8s32f_C4R, int8_t, float, C4, PlainStep)
CONVERT(ozriConvert_8s32f_AC4R, int8_t, float, AC4, PlainStep)
CONVERT(ozriConvert_8s64f_C1R, int8_t, double, C1, PlainStep)
CONVERT(ozriConvert_16u8u_C1R, uint16_t, uint8_t, C1, PlainStep)
CONVERT(ozriConvert_16u8u_C3R, uint16_t, uint8_t, C3, PlainStep)
CONVERT(ozriConvert_16u8u_C4R, uint16_t, uint8_t, C4, PlainStep)
CONVERT(ozriConvert_16u8u_AC4R, uint16_t, uint8_t, AC4, PlainStep)
CONVERT(ozriConvert_16u32u_C1R, uint16_t, uint32_t, C1, AnyStep)
CONVERT(ozriConvert_16u32s_C1R, uint16_t, int32_t, C1, AnyStep)
CONVERT(ozriConvert_16u32s_C3R, uint16_t, int32_t, C3, AnyStep)
CONVERT(ozriConvert_16u32s_C4R, uint16_t, int32_t, C4, AnyStep)
CONVERT(ozriConvert_16u32s_AC4R, uint16_t, int32_t, AC4, AnyStep)
CONVERT(ozriConvert_16u32f_C1R, uint16_t, float, C1, PlainStep)
CONVERT(ozriConvert_16u32f_C3R, uint16_t, float, C3, PlainStep)
CONVERT(ozriConvert_16u32f_C4R, uint16_t, float, C4, PlainStep)
CONVERT(ozriConvert_16u32f_AC4R, uint16_t, float, AC4, PlainStep)
CONVERT(ozriConvert_16s8u_C1R, int16_t, uint8_t, C1, PlainStep)
CONVERT(ozriConvert_16s8u_C3R, int16_t, uint8_t, C3, WidthFirst)
CONVERT(ozriConvert_16s8u_C4R, int16_t, uint8_t, C4, WidthFirst)
CONVERT(ozriConvert_16s8u_AC4R, int16_t, uint8_t, AC4, PlainStep)
CONVERT(ozriConvert_16s16u_C1Rs, int16_t, uint16_t, C1, AnyStep)
CONVERT(ozriConvert_16s32u_C1Rs, int16_t, uint32_t, C1, AnyStep)
CONVERT(ozriConvert_16s32s_C1R, int16_t, int32_t, C1, AnyStep)
CONVERT(ozriConvert_16s32s_C3R, int16_t, int32_t, C3, AnyStep)
CONVERT(ozriConvert_16s32s_C4R, int16_t, int32_t, C4, AnyStep)
CONVERT(ozriConvert_16s32s_AC4R, int16_t, int32_t, AC4, AnyStep)
CONVERT(ozriConvert_16s32f_C1R, int16_t, float, C1, PlainStep)
CONVERT(ozriConvert_16s32f_C3R, int16_t, float, C3, PlainStep)
CONVERT(ozriConvert_16s32f_C4R, int16_t, float, C4, PlainStep)
CONVERT(ozriConvert_16s32f_AC4R, int16_t, float, AC4, PlainStep)
CONVERT(ozriConvert_32u32f_C1R, uint32_t, float, C1, AnyStep)
CONVERT(ozriConvert_32s8u_C1R, int32_t, uint8_t, C1, PlainStep)
CONVERT(ozriConvert_32s8u_C3R, int32_t, uint8_t, C3, PlainStep)
CONVERT(ozriConvert_32s8u_C4R, int32_t, uint8_t, C4, PlainStep)
CONVERT(ozriConvert_32s8u_AC4R, int32_t, uint8_t, AC4, PlainStep)
CONVERT(ozriConvert_32s8s_C1R, int32_t, int8_t, C1, PlainStep)
CONVERT(ozriConvert_32s8s_C3R, int32_t, int8_t, C3, PlainStep)
CONVERT(ozriConvert_32s8s_C4R, int32_t, int8_t, C4, PlainStep)
CONVERT(ozriConvert_32s8s_AC4R, int32_t, int8_t, AC4, PlainStep)
CONVERT(ozriConvert_32s32u_C1Rs, int32_t, uint32_t, C1, AnyStep)
CONVERT(ozriConvert_32s32f_C1R, int32_t, float, C1, AnyStep)

CONVERT_ROUNDED(ozriConvert_32f8u_C1R, uint8_t, C1)
CONVERT_ROUNDED(ozriConvert_32f8u_C3R, uint8_t, C3)
CONVERT_ROUNDED(ozriConvert_32f8u_C4R, uint8_t, C4)
CONVERT_ROUNDED(ozriConvert_32f8u_AC4R, uint8_t, AC4)
CONVERT_ROUNDED(ozriConvert_32f8s_C1R, int8_t, C1)
CONVERT_ROUNDED(ozriConvert_32f8s_C3R, int8_t, C3)
CONVERT_ROUNDED(ozriConvert_32f8s_C4R, int8_t, C4)
CONVERT_ROUNDED(ozriConvert_32f8s_AC4R, int8_t, AC4)
CONVERT_ROUNDED(ozriConvert_32f16u_C1R, uint16_t, C1)
CONVERT_ROUNDED(ozriConvert_32f16u_C3R, uint16_t, C3)
CONVERT_ROUNDED(ozriConvert_32f16u_C4R, uint16_t, C4)
CONVERT_ROUNDED(ozriConvert_32f16u_AC4R, uint16_t, AC4)
CONVERT_ROUNDED(ozriConvert_32f16s_C1R, int16_t, C1)
CONVERT_ROUNDED(ozriConvert_32f16s_C3R, int16_t, C3)
CONVERT_ROUNDED(ozriConvert_32f16s_C4R, int16_t, C4)
CONVERT_ROUNDED(ozriConvert_32f16s_AC4R, int16_t, AC4)

CONVERT_SCALED(ozriConvert_8u8s_C1RSfs, uint8_t, int8_t)
CONVERT_SCALED(ozriConvert_16u8s_C1RSfs, uint16_t, int8_t)
CONVERT_SCALED(ozriConvert_16u16s_C1RSfs, uint16_t, int16_t)
CONVERT_SCALED(ozriConvert_16s8s_C1RSfs, int16_t, int8_t)
CONVERT_SCALED(ozriConvert_32u8u_C1RSfs, uint32_t, uint8_t)
CONVERT_SCALED(ozriConvert_32u8s_C1RSfs, uint32_t, int8_t)
CONVERT_SCALED(ozriConvert_32u16u_C1RSfs, uint32_t, uint16_t)
CONVERT_SCALED(ozriConvert_32u16s_C1RSfs, uint32_t, int16_t)
CONVERT_SCALED(ozriConvert_32u32s_C1RSfs, uint32_t, int32_t)
CONVERT_SCALED(ozriConvert_32s16u_C1RSfs, int32_t, uint16_t)
CONVERT_SCALED(ozriConvert_32s16s_C1RSfs, int32_t, int16_t)
CONVERT_SCALED(ozriConvert_32f8u_C1RSfs, float, uint8_t)
CONVERT_SCALED(ozriConvert_32f8s_C1RSfs, float, int8_t)
CONVERT_SCALED(ozriConvert_32f16u_C1RSfs, float, uint16_t)
CONVERT_SCALED(ozriConvert_32f16s_C1RSfs, float, int16_t)
CONVERT_SCALED(ozriConvert_32f32u_C1RSfs, float, uint32_t)
CONVERT_SCALED(ozriConvert_32f32s_C1RSfs, float, int32_t)
CONVERT_SCALED(ozriConvert_64f8u_C1RSfs, double, uint8_t)
CONVERT_SCALED(ozriConvert_64f8s_C1RSfs, double, int8_t)
CONVERT_SCALED(ozriConvert_64f16u_C1RSfs, double, uint16_t)
CONVERT_SCALED(ozriConvert_64f16s_C1RSfs, double, int16_t)
// clang-format on

// Each float becomes its result in the same 32 bits.
extern "C" Status ozriConvert_32f32u_C1IRSfs(float* srcDst, int32_t srcDstStep, RoiSize roiSize, RoundMode roundMode,
                                             int32_t scaleFactor) {
  // Source and destination share pointer and step. As both types take four bytes, a result covers
  // the very element it came from and no other.
  return scaledImage(srcDst, srcDstStep, reinterpret_cast<uint32_t*>(srcDst), srcDstStep, roiSize, roundMode,
                     scaleFactor);
}
