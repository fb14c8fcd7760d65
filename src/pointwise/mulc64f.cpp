// Images multiplied by constants with a fraction.
#include <xmmintrin.h>

#include "convert/round.h"
#include "core/checks.h"
#include "ozri/multiply.h"
#include "pointwise/bytes.h"
#include "pointwise/rows.h"

namespace ozri::wide {
namespace {

// Products of doubles, each rounded to a float.
inline Vec<float> products(Pair<double> x, const Vec<double>* values) {
  // The first vector of constants belongs to the lower half of x, the second to the upper one.
  // Multiplying in double means that the constant isn't rounded to a float beforehand.
  return toFloat(Pair<double>{x.low * values[0], x.high * values[1]});
}

struct MulFloats {
  Vec<float> operator()(Vec<float> x, const Several<double, 2>& values) const {
    return products(widen(x), values.part);
  }
};

// Elements are widened to 32 bits, multiplied four at a time and narrowed back in the same order.
// `round` turns floats into integers.
template <class T, class Round> struct MulIntegers {
  Round round;

  Vec<int32_t> four(Vec<int32_t> x, const Vec<double>* values) const {
    // The integer is rounded from the float and not from the double: a product just below 2.5 that
    // becomes 2.5 as a float is rounded like 2.5.
    Vec<float> product = products(toDouble(x), values);
    // NaN gives 0. It is converted to the lowest integer, which does so by itself in unsigned types.
    if (std::is_signed_v<T>) product = hn::IfThenElseZero(product == product, product);
    // Without this limit, a product beyond the range of int32_t would be converted to the lowest
    // integer and end up at the wrong end. The product stands second because minps returns its
    // second operand where one is NaN; the other way round NaN would become the highest value.
    return round(hn::Min(splat<float>(hwy::HighestValue<T>()), product));
  }
  template <class To, class V> Vec<To> eight(V x, const Vec<double>* values) const {
    const auto wide = widen(x);
    // Each call of four uses up two vectors of doubles, hence the step of 2 here and of 4 for
    // bytes below.
    return narrow<To>({four(wide.low, values), four(wide.high, values + 2)});
  }
  template <size_t n> Vec<T> operator()(Vec<T> x, const Several<double, n>& values) const {
    if constexpr (sizeof(T) == 1) {
      const auto wide = widen(x);
      // Bytes take the way over 16 bits. Clamping twice does no harm: -70000 becomes -32768, then
      // 0.
      return narrow<T>({eight<int16_t>(wide.low, values.part), eight<int16_t>(wide.high, values.part + 4)});
    } else {
      return eight<T>(x, values.part);
    }
  }
};

// Float results aren't rounded to integers, so the mode goes unused.
template <class Layout>
void multiply(RoiSize size, Image<float> dst, Image<const float> src, Constant<Layout, double> values, RoundMode) {
  forEach<Layout>(size, dst, MulFloats(), src, values);
}

template <class Layout, class T>
void multiply(RoiSize size, Image<T> dst, Image<const T> src, Constant<Layout, double> values, RoundMode mode) {
  auto rounded = [&](auto round) {
    const MulIntegers<T, decltype(round)> operation{round};
    // With one channel the result depends on the byte's value alone, of which there are 256, so
    // larger images can take the way by bytes. The area is computed in 64 bits because the product
    // of two sides may not fit in an int.
    if constexpr (sizeof(T) == 1 && Layout::channels == 1)
      if (static_cast<int64_t>(size.width) * size.height >= 1024)
        return forEachByte<Layout>(size, dst, operation, src, values);
    forEach<Layout>(size, dst, operation, src, values);
  };
  const bool toEven = mode == RoundNearestEven;
  // The last two ways count on a thread that rounds to nearest, so another setting leads to
  // NearestInAnyThread. Rounding toward zero goes its own way whatever the setting.
  if (mode != RoundTowardZero && _MM_GET_ROUNDING_MODE() != _MM_ROUND_NEAREST)
    rounded(NearestInAnyThread{splat<int32_t>(toEven)});
  else if (toEven)
    rounded(ToNearest());
  else
    rounded(TowardZero{mode != RoundTowardZero});
}

template <class Layout, class T>
Status multiply(const T* src, int srcStep, const double* values, T* dst, int dstStep, RoiSize size, RoundMode mode) {
  if (Status s = firstError({pointers(src, values, dst), sides(size)})) return s;
  // Layout is deduced from the constant, and Image<float> picks the overload without rounding.
  multiply(size, Image(dst, dstStep), Image(src, srcStep), Constant<Layout, double>(values), mode);
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

// Defines the function with separate images and the one in place, which passes the same image as
// source and target. The constant comes as a pointer even for one channel, and the hint is
// ignored.
#define MULTIPLY(stem, T, Layout)                                                                                \
  extern "C" Status stem##R(const T* src, int32_t srcStep, const double* value, T* dst, int32_t dstStep,         \
                            RoiSize roiSize, AlgorithmHint, RoundMode roundMode) {                               \
    return multiply<Layout>(src, srcStep, value, dst, dstStep, roiSize, roundMode);                              \
  }                                                                                                              \
  extern "C" Status stem##IR(T* srcDst, int32_t srcDstStep, const double* value, RoiSize roiSize, AlgorithmHint, \
                             RoundMode roundMode) {                                                              \
    return multiply<Layout>(srcDst, srcDstStep, value, srcDst, srcDstStep, roiSize, roundMode);                  \
  }

MULTIPLY(ozriMulC64f_8u_C1, uint8_t, C1)
MULTIPLY(ozriMulC64f_8u_C3, uint8_t, C3)
MULTIPLY(ozriMulC64f_8u_C4, uint8_t, C4)
MULTIPLY(ozriMulC64f_16u_C1, uint16_t, C1)
MULTIPLY(ozriMulC64f_16u_C3, uint16_t, C3)
MULTIPLY(ozriMulC64f_16u_C4, uint16_t, C4)
MULTIPLY(ozriMulC64f_16s_C1, int16_t, C1)
MULTIPLY(ozriMulC64f_16s_C3, int16_t, C3)
MULTIPLY(ozriMulC64f_16s_C4, int16_t, C4)
MULTIPLY(ozriMulC64f_32f_C1, float, C1)
MULTIPLY(ozriMulC64f_32f_C3, float, C3)
MULTIPLY(ozriMulC64f_32f_C4, float, C4)
