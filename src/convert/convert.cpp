// Images turned into another element type.
#include "ozri/convert.h"

#include <algorithm>
#include <cmath>

#include "convert/rows.h"
#include "core/checks.h"

namespace ozri::wide {
namespace {

// ---- Scaled by a power of two ----

// Floats hold what has up to 16 bits exactly, doubles what has 32.
template <class Src>
using NumberFor =
    std::conditional_t<std::is_same_v<Src, double> || (std::is_integral_v<Src> && sizeof(Src) == 4), double, float>;

// Two factors, each well inside the range of its type, scale exactly however large or small their product is.
template <class Src, class Rule> struct ByPowerOfTwo {
  using Number = NumberFor<Src>;
  // Their product is 2^-factor. For 5 the halves are 2 and 3, which gives 2^-2 and 2^-3; for -5
  // the division cuts towards zero and gives 2^2 and 2^3. The factor has to come from limited(),
  // or a half of it may lie outside the range of Number.
  Vec<Number> first, second;
  Rule rule;

  ByPowerOfTwo(int factor, Rule rule)
      : first(splat<Number>(std::ldexp(Number(1), -(factor / 2)))),
        second(splat<Number>(std::ldexp(Number(1), factor / 2 - factor))),
        rule(rule) {}
  auto operator()(const Sixteen<Src>& v) const {
    // The order from left to right matters: first * second alone may leave the range. With a
    // factor of 250 each is 2^-125, a normal float, while 2^-250 as a float is 0.
    return rule(eachPart(numbers<Number>(v), [this](Vec<Number> x) { return x * first * second; }));
  }
};

// Floats to 32 bits without a sign: the upper half of the range is converted as the lower one.
template <Rounding rounding> struct RoundedUnsigned {
  // What NaN is taken for: 0 ends as 0, and 2^32 ends as the highest value.
  float nan;
  Sixteen<uint32_t> operator()(const Sixteen<float>& v) const {
    return eachPart(v, [this](Vec<float> x) {
      // Only NaN differs from itself. It is replaced before Max, which then compares plain numbers
      // and turns negative ones into 0.
      x = hn::Max(hn::IfThenElse(x == x, x, splat(nan)), zero<float>());
      // All bits of a lane are set where x reaches the limit. So one mask can select what to
      // subtract, supply bit 31 and fill a whole result.
      auto from = [&](float limit) { return hn::VecFromMask(x >= splat(limit)); };
      const auto upper = from(0x1p31f);
      // whole() has no place for 2^31 and above, so that much is taken off first. Nothing is lost,
      // as floats from there on are multiples of 256: 3000000000 becomes 852516352.
      const auto result = bits<uint32_t>(whole<rounding>(x - hn::And(upper, splat(0x1p31f))));
      // The shifted mask puts 2^31 back, and 852516352 is 3000000000 again. From 2^32 on, infinity
      // included, whatever the conversion gave is covered by ones, which is the highest value.
      return hn::Or(result + hn::ShiftLeft<31>(bits<uint32_t>(upper)), bits<uint32_t>(from(0x1p32f)));
    });
  }
};

// The factor that counts: every type has limits beyond which only zeros stay what they are, or nothing is left.
template <class Src, class Dst> int limited(int factor, bool away) {
  // The halves are then at most 2^504 and at least 2^-511, both normal doubles.
  if constexpr (std::is_same_v<Src, double>) return std::clamp(factor, -1008, 1022);
  // At the lower limit even a 1 is too large for the signed result types: 2^15 is 32768, one above
  // the highest int16_t, and 2^31 is one above the highest int32_t. At 64 the largest source is
  // below 2^-32 and rounds to 0.
  if constexpr (std::is_integral_v<Src>) return std::clamp(factor, sizeof(Src) == 4 ? -31 : -15, 64);
  // Split in two this is 2^125 or 2^-125, still normal floats. The largest float, just below
  // 2^128, shrinks to about 2^-122 and so to 0.
  constexpr int all = 250;
  // The upper side is a mere cap here, without the jump that the other types make: at 127 the
  // largest float still rounds to 2.
  if constexpr (std::is_same_v<Dst, uint32_t>) return factor < -159 ? -all : std::min(factor, all);
  // These are jumps, not clamps, and they change results. At -128 the float 2^-126 would become 4,
  // but with -250 it is 2^124 and gives the highest value. At 127 the largest float would round to
  // 2, but with 250 it gives 0; only with halves away from zero does it keep its 2.
  return factor <= -128 ? -all : factor >= (away ? 150 : 127) ? all : factor;
}

// The rule for a type. Fixed: what it makes of NaN.
template <class Src, class Dst, Rounding rounding> auto roundedBy(int factor) {
  constexpr bool away = rounding == HalfAway;
  if constexpr (std::is_same_v<Dst, uint32_t>) {
    // Cutting off fractions gives 0 for factors up to 128 except 0 itself, and the highest value
    // above. Other roundings give 0 only below -159, where limited() makes its jump.
    const bool none = factor < -159 || (factor != 0 && factor <= 128 && rounding == Truncated);
    return RoundedUnsigned<rounding>{none ? 0 : 0x1p32f};
  } else {
    using Rule = Rounded<Dst, rounding>;
    constexpr float lowest = Rule::lowest, highest = Rule::highest;
    if constexpr (std::is_same_v<Src, double>) {
      // Doubles make no difference between NaN with and without a sign. An int16_t gets the
      // highest value in each mode; other types get it only when halves go away from zero and
      // there is a factor.
      const float nan = std::is_same_v<Dst, int16_t> || (away && factor != 0) ? highest : 0;
      return Rule{nan, nan};
    }
    // Truncated and ToEven end here, so the lines below are for HalfAway alone. Sources that are
    // integers come through here too, but they never produce NaN.
    if constexpr (!away) return Rule{0, lowest};
    if constexpr (std::is_same_v<Dst, int32_t>) return Rule{highest, lowest};
    if constexpr (std::is_same_v<Dst, uint16_t>) return Rule{lowest, lowest};
    // What remains is the 8 bit types and int16_t.
    return Rule{highest, highest};
  }
}

// The length counts elements, not pixels. Nothing is checked here, so callers have to do it.
template <class Src, class Dst>
void convertScaled(size_t length, int height, Image<const Src> src, Image<Dst> dst, RoundMode mode, int factor) {
  // Without a factor an integer has no fraction, so the mode makes no difference and clamping is
  // enough.
  if constexpr (std::is_integral_v<Src>)
    if (factor == 0) return convertRows<false>(length, height, src, dst, Clamped<Src, Dst>());
  // Declared before withRounding() opens a scope of its own, this one ends after it, when all rows
  // are done.
  const QuietScope scope;
  // The mode is looked at once, and the loops are compiled for each rounding. The type handed over
  // is the one calculated in, not Src: for 32 bit integers that is double, whose halves are
  // treated differently.
  withRounding<NumberFor<Src>>(mode, [&](auto rounding) {
    const auto rule = roundedBy<Src, Dst, rounding>(factor);
    // Floats without a factor skip both multiplications. Doubles don't have this shortcut; they
    // are multiplied by 1 twice.
    if constexpr (std::is_same_v<Src, float>)
      if (factor == 0) return convertRows<false>(length, height, src, dst, rule);
    convertRows<false>(length, height, src, dst,
                       ByPowerOfTwo<Src, decltype(rule)>(limited<Src, Dst>(factor, rounding == HalfAway), rule));
  });
}

// ---- Fixed: which checks there are, and their order ----

enum Checks {
  AnyStep,    // steps may be anything
  PlainStep,  // steps have to be positive
  WidthFirst  // and the width is looked at before the pointers
};

template <class Layout, Checks checks, class Src, class Dst>
Status check(const Src* src, int srcStep, const Dst* dst, int dstStep, RoiSize size) {
  // The product is formed in 64 bits, where it can't overflow: a width of 1000000000 with four
  // channels is 4000000000 and gives a size error. Zero and negative widths fail as well.
  const int64_t length = int64_t(size.width) * Layout::channels;  // as elements, a row may be too long
  const Status width = require(length > 0 && length <= INT32_MAX, StatusSizeError);
  // The width is listed twice, and its first place counts only for WidthFirst. With a null pointer
  // and a width of 0, those functions report the size, the others the pointer.
  return firstError({checks == WidthFirst ? width : StatusOk, pointers(src, dst), width, side(size.height),
                     checks == AnyStep ? StatusOk : steps(srcStep, dstStep)});
}

template <class Layout, Checks checks, class Src, class Dst>
Status clampedImage(const Src* src, int srcStep, Dst* dst, int dstStep, RoiSize size) {
  // Any status but StatusOk counts as true and is returned before a pixel is touched.
  if (Status s = check<Layout, checks>(src, srcStep, dst, dstStep, size)) return s;
  convertImage<Layout>(src, srcStep, dst, dstStep, size, Clamped<Src, Dst>());
  return StatusOk;
}

template <class Layout, class Dst>
Status roundedImage(const float* src, int srcStep, Dst* dst, int dstStep, RoiSize size, RoundMode mode) {
  if (Status s = check<Layout, PlainStep>(src, srcStep, dst, dstStep, size)) return s;
  const QuietScope scope;
  withRounding<float>(mode, [&](auto rounding) {
    Rounded<Dst, rounding> rule;
    // Here NaN becomes 0 whatever its sign, as roundedBy() has it for floats to uint16_t. Layouts
    // with a channel that isn't written keep the values that Rounded starts with.
    if (rounding == HalfAway && std::is_same_v<Dst, uint16_t> && Layout::written == Layout::channels)
      rule.positiveNaN = rule.negativeNaN = rule.lowest;
    convertImage<Layout>(src, srcStep, dst, dstStep, size, rule);
  });
  return StatusOk;
}

template <class Src, class Dst>
Status scaledImage(const Src* src, int srcStep, Dst* dst, int dstStep, RoiSize size, RoundMode mode, int factor) {
  // Steps aren't looked at, so zero and negative ones get through.
  if (Status s = check<C1, AnyStep>(src, srcStep, dst, dstStep, size)) return s;
  // With one channel the width is the number of elements, and the check has made sure that it is
  // positive before it becomes a size_t.
  convertScaled(size.width, size.height, Image(src, srcStep), Image(dst, dstStep), mode, factor);
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

namespace ozri {

template <class Dst> void convertVector(const float* src, Dst* dst, size_t len, int scaleFactor) {
  // There is a single row, so the steps of 0 are never used to reach another.
  wide::convertScaled(len, 1, Image(src, 0), Image(dst, 0), RoundNearestEven, scaleFactor);
}
// The template is defined in this file but declared in a header, so other files can link only to
// the types listed here. A new destination type needs a line of its own.
template void convertVector(const float*, uint8_t*, size_t, int);
template void convertVector(const float*, uint16_t*, size_t, int);
template void convertVector(const float*, int16_t*, size_t, int);

}  // namespace ozri

using namespace ozri::wide;

// Src and Dst are deduced from the pointers; only the layout and the checks are passed on. They
// decide which error a caller sees, so changing them for a name changes its behaviour.
#define CONVERT(name, Src, Dst, Layout, checks)                                                         \
  extern "C" Status name(const Src* src, int32_t srcStep, Dst* dst, int32_t dstStep, RoiSize roiSize) { \
    return clampedImage<Layout, checks>(src, srcStep, dst, dstStep, roiSize);                           \
  }
// There is no choice of checks, as roundedImage() uses PlainStep for all of these.
#define CONVERT_ROUNDED(name, Dst, Layout)                                                              \
  extern "C" Status name(const float* src, int32_t srcStep, Dst* dst, int32_t dstStep, RoiSize roiSize, \
                         RoundMode roundMode) {                                                         \
    return roundedImage<Layout>(src, srcStep, dst, dstStep, roiSize, roundMode);                        \
  }
// No layout either: scaledImage() takes images of one channel.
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
  // Both images have the same start, step and element size, so each result lands on the float it
  // came from, after that was read.
  return scaledImage(srcDst, srcDstStep, reinterpret_cast<uint32_t*>(srcDst), srcDstStep, roiSize, roundMode,
                     scaleFactor);
}
