// Values mapped by a straight line: with a factor and an addend of the caller's, or from the whole range of one type to
// that of another.
#include "ozri/scale.h"

#include <cmath>

#include "convert/bytetable.h"
#include "convert/rows.h"
#include "core/checks.h"
#include "ozri/convert.h"
#include "ozri/copy.h"

namespace ozri::wide {
namespace {

// ---- value * multiplier + addend ----

// The two roundings are apart, and all three are those of the thread's mode. NaN becomes the lowest integer.
template <class Src, class Dst, class Number> struct Line {
  // Each number is already spread over a whole vector, so its precision was settled when line()
  // cast it to Number.
  Vec<Number> multiplier, addend;
  // Sixteen elements are turned into Number, put through the line a vector at a time and turned
  // into Dst. With multiplier 2 and addend 1 the byte 200 gives 401, which Dst = int32_t can hold.
  Sixteen<Dst> operator()(const Sixteen<Src>& v) const {
    // Joining the product and the sum into one fused operation would round once instead of twice
    // and could change the last bit of a result.
    const auto results = eachPart(numbers<Number>(v), [this](Vec<Number> x) { return x * multiplier + addend; });
    if constexpr (std::is_floating_point_v<Dst>) {
      return numbers<Dst>(results);
    } else {
      using Rule = Rounded<Dst, ToEven>;
      return Rule{Rule::lowest, Rule::lowest}(results);
    }
  }
};

// Checks the arguments, picks float or double for the arithmetic and lets convertImage run the
// line over the rows. Large byte images may go through a table of the line's results instead.
template <class Src, class Dst>
Status line(const Src* src, int srcStep, double multiplier, double addend, Dst* dst, int dstStep, RoiSize size,
            AlgorithmHint hint) {
  // The first failing check decides: a null pointer is reported before a bad size, and a bad size
  // before a bad step.
  if (Status s = firstError({pointers(src, dst), sides(size), steps(srcStep, dstStep)})) return s;
  // The argument carries only a type: convert(float()) and convert(double()) make two versions of
  // the same code.
  auto convert = [&]<class Number>(Number) {
    // The caller's doubles are rounded to Number once, here, before a pixel is read. In float
    // arithmetic a multiplier of 0.1 is therefore the float nearest to it, or its neighbour under
    // another rounding mode.
    const Vec<Number> factor = splat(static_cast<Number>(multiplier)), offset = splat(static_cast<Number>(addend));
    // Only bytes to bytes qualify, since there are just 256 possible inputs. The pixels are
    // counted in 64 bits because an int can't hold, for example, 50000 * 50000.
    if constexpr (std::is_same_v<Src, uint8_t> && std::is_same_v<Dst, uint8_t>) {
      // A table pays off from about eight thousand pixels on.
      if (static_cast<int64_t>(size.width) * size.height >= 8000) {
        // The table is built from int32_t results, so a value beyond a byte, such as 200 * 2 =
        // 400, reaches it unclamped. If isRight() then turns the table down, control falls through
        // to the direct conversion below.
        const ByteTable table(Line<uint8_t, int32_t, Number>{factor, offset});
        if (table.isRight()) return convertImage<C1>(src, srcStep, dst, dstStep, size, table);
      }
    }
    // The path for all other type pairs, for small byte images, and for tables that were turned
    // down.
    convertImage<C1>(src, srcStep, dst, dstStep, size, Line<Src, Dst, Number>{factor, offset});
  };
  // Opened before convert runs, so that the casts of multiplier and addend lie within the scope as
  // well as the pixels.
  const QuietScope scope;
  // Double to double must not pass through float, which would drop digits whatever the hint. Other
  // pairs do so unless the hint asks for accuracy: the int32_t 16777217, for one, has no exact
  // float.
  const bool accurate = hint == HintAccurate || (std::is_same_v<Src, double> && std::is_same_v<Dst, double>);
  if (accurate)
    convert(double());
  else
    convert(float());
  return StatusOk;
}

// A line that changes nothing is a plain conversion, whose checks are then the ones that count.
bool changesNothing(double multiplier, double addend) {
  // The bounds are strict. The next double above 1 differs by exactly 2^-52 and so still counts as
  // a change, while the one just below 1 differs by 2^-53 and doesn't. NaN fails both comparisons
  // and goes on to line().
  return std::fabs(multiplier - 1) < 0x1p-52 && std::fabs(addend) < 0x1p-52;
}
// The images come as void pointers and take the element types of the conversion, so that a copy of
// unsigned bytes can serve signed ones. More is deduced from the conversion's signature alone:
// type_identity_t keeps the trailing arguments out of it, and a literal 0 simply converts to the
// parameter's type.
template <class S, class D, class... More>
Status plain(const void* src, int srcStep, void* dst, int dstStep, RoiSize size,
             Status (*conversion)(const S*, int32_t, D*, int32_t, RoiSize, More...),
             std::type_identity_t<More>... more) {
  // The status comes back unchanged, and the hint of the calling function has no part in this
  // path.
  return conversion(static_cast<const S*>(src), srcStep, static_cast<D*>(dst), dstStep, size, more...);
}

// ---- Whole ranges ----

// Integers down to bytes. Signed ones move up to the unsigned range.
template <class Src> struct RangeToBytes {
  // Divides by about 257 in integers, without widening and whatever the rounding mode. It may be
  // one off the nearest: the 16-bit value 128 gives (128 - 0 + 128) >> 8 = 1, though 128 / 257 is
  // just below a half.
  Sixteen<uint8_t> operator()(const Sixteen<Src>& v) const {
    using U = hwy::MakeUnsigned<Src>;
    // Leaves the top byte: 8 for 16-bit elements, 24 for 32-bit ones.
    constexpr int shift = 8 * (sizeof(Src) - 1);
    // top is the sign bit alone, and half is what makes the shift round instead of cutting off.
    const auto top = splat<U>(U(1) << (8 * sizeof(Src) - 1)), half = splat<U>(U(1) << (shift - 1));
    const auto high = eachPart(v, [&](Vec<Src> part) {
      auto u = bits<U>(part);
      // Flipping the sign bit adds half the range: -32768 becomes 0, 0 becomes 32768 and 32767
      // becomes 65535.
      if constexpr (std::is_signed_v<Src>) u = hn::Xor(u, top);
      // Taking u >> 8 away first makes room for half. For 65535 that is 65535 - 255 + 128 = 65408,
      // which shifts down to 255; without it the sum would wrap around in 16 bits. The result is
      // at most 255, so it reads the same as a signed number.
      return bits<std::make_signed_t<U>>(hn::ShiftRight<shift>(u - hn::ShiftRight<8>(u) + half));
    });
    return narrowSixteen<uint8_t>(high);
  }
};

// To the nearest of the exact result.
template <class Src> struct RangeToBytesExactly {
  // For 16-bit elements, whose shifted values a float holds exactly. No value lies halfway between
  // two bytes, because 257 is odd. roundByMode follows the thread, so toBytes has to set rounding
  // to nearest first.
  Sixteen<uint8_t> operator()(const Sixteen<Src>& v) const {
    // Signed values move up by half their range in 32 bits, where the sum can't overflow.
    const auto up = splat<int32_t>(std::is_signed_v<Src> ? 32768 : 0);
    return narrowSixteen<uint8_t>(
        eachPart(widenSixteen(v), [&](Vec<int32_t> x) { return roundByMode(toFloat(x + up) * splat(1 / 257.f)); }));
  }
};
// 32-bit values have more digits than a float and would overflow when moved up as integers, so the
// work is done in doubles.
template <> struct RangeToBytesExactly<int32_t> {
  Sixteen<uint8_t> operator()(const Sixteen<int32_t>& v) const {
    constexpr double scale = 255 / 4294967295.0;
    // The shift by 2^31 is applied after scaling, as about 127.5. The lowest integer thus gives 0
    // and the largest 255, while 0 lands just above 127.5 and becomes 128.
    const auto results =
        eachPart(numbers<double>(v), [](Vec<double> x) { return x * splat(scale) + splat(0x1p31 * scale); });
    return Rounded<uint8_t, ToEven>()(results);
  }
};

// A byte repeated: 255 becomes the largest value.
template <class Dst> struct BytesToRange {
  // Repeating a byte multiplies it by 257, or by 16843009 for 32 bits, so the result is exact and
  // needs no rounding: 0x12 becomes 0x1212 or 0x12121212.
  Sixteen<Dst> operator()(const Sixteen<uint8_t>& v) const {
    using U = hwy::MakeUnsigned<Dst>;
    const auto words = repeated<uint16_t>(v);
    // For signed types the flipped top bit moves the range down by half: 0 becomes the lowest
    // value and 255 the largest. Unsigned ones pass unchanged.
    const auto toSign = [](Vec<U> x) {
      return bits<Dst>(std::is_signed_v<Dst> ? hn::Xor(x, splat<U>(U(1) << (8 * sizeof(U) - 1))) : x);
    };
    // 32-bit elements take a second doubling, from words to double words. The sign is flipped only
    // after the last one, as a flipped bit would otherwise be repeated too.
    if constexpr (sizeof(Dst) == 2)
      return eachPart(words, toSign);
    else
      return eachPart(repeated<uint32_t>(words), toSign);
  }
};

struct FloatsToBytes {
  // The clamping bounds, then the line that takes low to 0 and high to 255. prepare fills all
  // four.
  Vec<float> low, high, scale, offset;

  // To be called where the thread rounds to nearest: it isn't inlined and works on memory, so that it stays there.
  [[gnu::noinline]] static void prepare(FloatsToBytes& rule, float low, float high) {
    // With low = -1 and high = 1 the scale is 127.5 and the offset 127.5, so 0 comes to 127.5,
    // which rounds to the even 128.
    const float scale = 255 / (high - low);
    rule = {splat(low), splat(high), splat(scale), splat(-(scale * low))};
  }
  Sixteen<uint8_t> operator()(const Sixteen<float>& v) const {
    // Clamping comes before scaling, so values outside the range, infinities included, end at 0 or
    // 255.
    return narrowSixteen<uint8_t>(
        eachPart(v, [&](Vec<float> x) { return roundByMode(hn::Max(hn::Min(x, high), low) * scale + offset); }));
  }
};
struct BytesToFloats {
  // slope is the step between neighbouring bytes. For a range from 10 to 520 it is 2, and the byte
  // 100 becomes 210.
  Vec<float> slope, low;
  Sixteen<float> operator()(const Sixteen<uint8_t>& v) const {
    return eachPart(numbers<float>(v), [&](Vec<float> x) { return x * slope + low; });
  }
};

// The hint chooses between the quick integer rule and the exact one. Both cover the whole range of
// Src.
template <class Layout, class Src>
Status toBytes(const Src* src, int srcStep, uint8_t* dst, int dstStep, RoiSize size, AlgorithmHint hint) {
  if (Status s = firstError({pointers(src, dst), sides(size), steps(srcStep, dstStep)})) return s;
  auto convert = [&](auto rule) { convertImage<Layout>(src, srcStep, dst, dstStep, size, rule); };
  // Any hint but HintAccurate ends here, and the thread's rounding mode is left alone because this
  // rule is pure integer arithmetic.
  if (hint != HintAccurate) return convert(RangeToBytes<Src>()), StatusOk;
  // Has to be open while the exact rule runs: its products, sums and final rounding follow the
  // thread's mode.
  const NearestScope scope;
  convert(RangeToBytesExactly<Src>());
  return StatusOk;
}

// Takes neither a hint nor a rounding scope, since BytesToRange has just one, exact result.
template <class Layout, class Dst>
Status fromBytes(const uint8_t* src, int srcStep, Dst* dst, int dstStep, RoiSize size) {
  if (Status s = firstError({pointers(src, dst), sides(size), steps(srcStep, dstStep)})) return s;
  convertImage<Layout>(src, srcStep, dst, dstStep, size, BytesToRange<Dst>());
  return StatusOk;
}

// Serves both directions: floats to bytes if Src is float, otherwise bytes to floats.
template <class Layout, class Src, class Dst>
Status floatRange(const Src* src, int srcStep, Dst* dst, int dstStep, RoiSize size, float low, float high) {
  const float width = high - low;
  // The range is judged before the pointers, so equal bounds give StatusScaleRangeError even for
  // null images.
  if (Status s = firstError(
          {require(!(width <= 0), StatusScaleRangeError), pointers(src, dst), sides(size), steps(srcStep, dstStep)}))
    return s;
  if constexpr (std::is_same_v<Src, float>) {
    // Must come before prepare, whose division rounds by the thread's mode, and last until the
    // pixels are done.
    const NearestScope scope;
    FloatsToBytes rule;
    FloatsToBytes::prepare(rule, low, high);
    convertImage<Layout>(src, srcStep, dst, dstStep, size, rule);
  } else {
    // No scope here: slope, products and sums round by the caller's mode.
    convertImage<Layout>(src, srcStep, dst, dstStep, size, BytesToFloats{splat(width / 255), splat(low)});
  }
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

// For pairs that have no plain conversion here: a multiplier of 1 and an addend of 0 go through
// line() as well.
#define SCALE_C_ALWAYS(name, Src, Dst)                                                                                 \
  extern "C" Status name(const Src* src, int32_t srcStep, double multiplier, double addend, Dst* dst, int32_t dstStep, \
                         RoiSize roiSize, AlgorithmHint hint) {                                                        \
    return line(src, srcStep, multiplier, addend, dst, dstStep, roiSize, hint);                                        \
  }
// Last comes the conversion for lines that change nothing, with what it takes behind the size.
#define SCALE_C(name, Src, Dst, ...)                                                                                   \
  extern "C" Status name(const Src* src, int32_t srcStep, double multiplier, double addend, Dst* dst, int32_t dstStep, \
                         RoiSize roiSize, AlgorithmHint hint) {                                                        \
    if (changesNothing(multiplier, addend)) return plain(src, srcStep, dst, dstStep, roiSize, __VA_ARGS__);            \
    return line(src, srcStep, multiplier, addend, dst, dstStep, roiSize, hint);                                        \
  }
// Passes one pointer and one step as both source and destination, so checks, shortcuts and results
// are those of the _C1R function of the same type.
#define SCALE_C_IN_PLACE(type, T)                                                                              \
  extern "C" Status ozriScaleC_##type##_C1IR(T* srcDst, int32_t srcDstStep, double multiplier, double addend,  \
                                             RoiSize roiSize, AlgorithmHint hint) {                            \
    return ozriScaleC_##type##_C1R(srcDst, srcDstStep, multiplier, addend, srcDst, srcDstStep, roiSize, hint); \
  }
#define SCALE(name, Dst, Layout)                                                                            \
  extern "C" Status name(const uint8_t* src, int32_t srcStep, Dst* dst, int32_t dstStep, RoiSize roiSize) { \
    return fromBytes<Layout>(src, srcStep, dst, dstStep, roiSize);                                          \
  }
#define SCALE_BY_HINT(name, Src, Layout)                                                                  \
  extern "C" Status name(const Src* src, int32_t srcStep, uint8_t* dst, int32_t dstStep, RoiSize roiSize, \
                         AlgorithmHint hint) {                                                            \
    return toBytes<Layout>(src, srcStep, dst, dstStep, roiSize, hint);                                    \
  }
// vMin and vMax bound the float side, whichever side that is.
#define SCALE_FLOATS(name, Src, Dst, Layout)                                                                      \
  extern "C" Status name(const Src* src, int32_t srcStep, Dst* dst, int32_t dstStep, RoiSize roiSize, float vMin, \
                         float vMax) {                                                                            \
    return floatRange<Layout>(src, srcStep, dst, dstStep, roiSize, vMin, vMax);                                   \
  }

// clang-format off
SCALE_C(ozriScaleC_8u_C1R, uint8_t, uint8_t, ozriCopy_8u_C1R)
SCALE_C(ozriScaleC_8u8s_C1R, uint8_t, int8_t, ozriConvert_8u8s_C1RSfs, RoundNearestEven, 0)
SCALE_C(ozriScaleC_8u16u_C1R, uint8_t, uint16_t, ozriConvert_8u16u_C1R)
SCALE_C(ozriScaleC_8u16s_C1R, uint8_t, int16_t, ozriConvert_8u16s_C1R)
SCALE_C(ozriScaleC_8u32s_C1R, uint8_t, int32_t, ozriConvert_8u32s_C1R)
SCALE_C(ozriScaleC_8u32f_C1R, uint8_t, float, ozriConvert_8u32f_C1R)
SCALE_C_ALWAYS(ozriScaleC_8u64f_C1R, uint8_t, double)
SCALE_C(ozriScaleC_8s8u_C1R, int8_t, uint8_t, ozriConvert_8s8u_C1Rs)
SCALE_C(ozriScaleC_8s_C1R, int8_t, int8_t, ozriCopy_8u_C1R)
SCALE_C(ozriScaleC_8s16u_C1R, int8_t, uint16_t, ozriConvert_8s16u_C1Rs)
SCALE_C(ozriScaleC_8s16s_C1R, int8_t, int16_t, ozriConvert_8s16s_C1R)
SCALE_C(ozriScaleC_8s32s_C1R, int8_t, int32_t, ozriConvert_8s32s_C1R)
SCALE_C(ozriScaleC_8s32f_C1R, int8_t, float, ozriConvert_8s32f_C1R)
SCALE_C_ALWAYS(ozriScaleC_8s64f_C1R, int8_t, double)
SCALE_C(ozriScaleC_16u8u_C1R, uint16_t, uint8_t, ozriConvert_16u8u_C1R)
SCALE_C(ozriScaleC_16u8s_C1R, uint16_t, int8_t, ozriConvert_16u8s_C1RSfs, RoundNearestEven, 0)
SCALE_C(ozriScaleC_16u_C1R, uint16_t, uint16_t, ozriCopy_16s_C1R)
SCALE_C(ozriScaleC_16u16s_C1R, uint16_t, int16_t, ozriConvert_16u16s_C1RSfs, RoundNearestEven, 0)
SCALE_C(ozriScaleC_16u32s_C1R, uint16_t, int32_t, ozriConvert_16u32s_C1R)
SCALE_C(ozriScaleC_16u32f_C1R, uint16_t, float, ozriConvert_16u32f_C1R)
SCALE_C_ALWAYS(ozriScaleC_16u64f_C1R, uint16_t, double)
SCALE_C(ozriScaleC_16s8u_C1R, int16_t, uint8_t, ozriConvert_16s8u_C1R)
SCALE_C(ozriScaleC_16s8s_C1R, int16_t, int8_t, ozriConvert_16s8s_C1RSfs, RoundNearestEven, 0)
SCALE_C(ozriScaleC_16s16u_C1R, int16_t, uint16_t, ozriConvert_16s16u_C1Rs)
SCALE_C(ozriScaleC_16s_C1R, int16_t, int16_t, ozriCopy_16s_C1R)
SCALE_C(ozriScaleC_16s32s_C1R, int16_t, int32_t, ozriConvert_16s32s_C1R)
SCALE_C(ozriScaleC_16s32f_C1R, int16_t, float, ozriConvert_16s32f_C1R)
SCALE_C_ALWAYS(ozriScaleC_16s64f_C1R, int16_t, double)
SCALE_C(ozriScaleC_32s8u_C1R, int32_t, uint8_t, ozriConvert_32s8u_C1R)
SCALE_C(ozriScaleC_32s8s_C1R, int32_t, int8_t, ozriConvert_32s8s_C1R)
SCALE_C(ozriScaleC_32s16u_C1R, int32_t, uint16_t, ozriConvert_32s16u_C1RSfs, RoundNearestEven, 0)
SCALE_C(ozriScaleC_32s16s_C1R, int32_t, int16_t, ozriConvert_32s16s_C1RSfs, RoundNearestEven, 0)
SCALE_C(ozriScaleC_32s_C1R, int32_t, int32_t, ozriCopy_32s_C1R)
SCALE_C(ozriScaleC_32s32f_C1R, int32_t, float, ozriConvert_32s32f_C1R)
SCALE_C_ALWAYS(ozriScaleC_32s64f_C1R, int32_t, double)
SCALE_C(ozriScaleC_32f8u_C1R, float, uint8_t, ozriConvert_32f8u_C1R, RoundNearestEven)
SCALE_C(ozriScaleC_32f8s_C1R, float, int8_t, ozriConvert_32f8s_C1R, RoundNearestEven)
SCALE_C(ozriScaleC_32f16u_C1R, float, uint16_t, ozriConvert_32f16u_C1R, RoundNearestEven)
SCALE_C(ozriScaleC_32f16s_C1R, float, int16_t, ozriConvert_32f16s_C1R, RoundNearestEven)
SCALE_C(ozriScaleC_32f32s_C1R, float, int32_t, ozriConvert_32f32s_C1RSfs, RoundNearestEven, 0)
SCALE_C(ozriScaleC_32f_C1R, float, float, ozriCopy_32f_C1R)
SCALE_C_ALWAYS(ozriScaleC_32f64f_C1R, float, double)
SCALE_C_ALWAYS(ozriScaleC_64f8u_C1R, double, uint8_t)
SCALE_C_ALWAYS(ozriScaleC_64f8s_C1R, double, int8_t)
SCALE_C_ALWAYS(ozriScaleC_64f16u_C1R, double, uint16_t)
SCALE_C_ALWAYS(ozriScaleC_64f16s_C1R, double, int16_t)
SCALE_C_ALWAYS(ozriScaleC_64f32s_C1R, double, int32_t)
SCALE_C_ALWAYS(ozriScaleC_64f32f_C1R, double, float)
SCALE_C_ALWAYS(ozriScaleC_64f_C1R, double, double)

SCALE_C_IN_PLACE(8u, uint8_t)
SCALE_C_IN_PLACE(8s, int8_t)
SCALE_C_IN_PLACE(16u, uint16_t)
SCALE_C_IN_PLACE(16s, int16_t)
SCALE_C_IN_PLACE(32s, int32_t)
SCALE_C_IN_PLACE(32f, float)
SCALE_C_IN_PLACE(64f, double)

SCALE_BY_HINT(ozriScale_16s8u_C1R, int16_t, C1)
SCALE_BY_HINT(ozriScale_16s8u_C3R, int16_t, C3)
SCALE_BY_HINT(ozriScale_16s8u_C4R, int16_t, C4)
SCALE_BY_HINT(ozriScale_16s8u_AC4R, int16_t, AC4)
SCALE_BY_HINT(ozriScale_16u8u_C1R, uint16_t, C1)
SCALE_BY_HINT(ozriScale_16u8u_C3R, uint16_t, C3)
SCALE_BY_HINT(ozriScale_16u8u_C4R, uint16_t, C4)
SCALE_BY_HINT(ozriScale_16u8u_AC4R, uint16_t, AC4)
SCALE_BY_HINT(ozriScale_32s8u_C1R, int32_t, C1)
SCALE_BY_HINT(ozriScale_32s8u_C3R, int32_t, C3)
SCALE_BY_HINT(ozriScale_32s8u_C4R, int32_t, C4)
SCALE_BY_HINT(ozriScale_32s8u_AC4R, int32_t, AC4)
SCALE(ozriScale_8u16s_C1R, int16_t, C1)
SCALE(ozriScale_8u16s_C3R, int16_t, C3)
SCALE(ozriScale_8u16s_C4R, int16_t, C4)
SCALE(ozriScale_8u16s_AC4R, int16_t, AC4)
SCALE(ozriScale_8u16u_C1R, uint16_t, C1)
SCALE(ozriScale_8u16u_C3R, uint16_t, C3)
SCALE(ozriScale_8u16u_C4R, uint16_t, C4)
SCALE(ozriScale_8u16u_AC4R, uint16_t, AC4)
SCALE(ozriScale_8u32s_C1R, int32_t, C1)
SCALE(ozriScale_8u32s_C3R, int32_t, C3)
SCALE(ozriScale_8u32s_C4R, int32_t, C4)
SCALE(ozriScale_8u32s_AC4R, int32_t, AC4)
SCALE_FLOATS(ozriScale_32f8u_C1R, float, uint8_t, C1)
SCALE_FLOATS(ozriScale_32f8u_C3R, float, uint8_t, C3)
SCALE_FLOATS(ozriScale_32f8u_C4R, float, uint8_t, C4)
SCALE_FLOATS(ozriScale_32f8u_AC4R, float, uint8_t, AC4)
SCALE_FLOATS(ozriScale_8u32f_C1R, uint8_t, float, C1)
SCALE_FLOATS(ozriScale_8u32f_C3R, uint8_t, float, C3)
SCALE_FLOATS(ozriScale_8u32f_C4R, uint8_t, float, C4)
SCALE_FLOATS(ozriScale_8u32f_AC4R, uint8_t, float, AC4)
// clang-format on
