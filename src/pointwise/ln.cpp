// The natural logarithm of each element.
#include <algorithm>
#include <cmath>

#include "core/checks.h"
#include "core/fpstate.h"
#include "ozri/elementary.h"
#include "pointwise/bytes.h"
#include "pointwise/exports.h"
#include "pointwise/rows.h"
#include "vmath/vmath.h"

namespace ozri::wide {
namespace {

// ln(x) / 2^factor in single precision. Fixed: the order of its operations. Where many digits are asked for, the last
// one may differ from the exact logarithm's.
template <class T> struct ScaledLn {
  Vec<float> scale, octave;  // 1 / 2^factor and ln(2) / 2^factor
  // Beyond these factors all results are 0, or the highest number but for that of 1.
  explicit ScaledLn(int factor)
      : scale(splat(std::ldexp(1.f, -std::clamp(factor, -17, 5)))), octave(scale * splat(0.693147182f)) {}

  Vec<int32_t> logarithm(Vec<int32_t> x) const {
    // x = m * 2^k, with m between the roots of 1/2 and 2.
    const Vec<int32_t> v = bits<int32_t>(toFloat(x));
    const Vec<int32_t> k = hn::ShiftRight<23>(v - splat(0x3F3504F2));
    const Vec<float> m = bits<float>(v - hn::ShiftLeft<23>(k)), one = splat(1.f);
    const Vec<float> t = (m - one) / (m + one), s = t * t;
    const Vec<float> p =
        (((splat(0.23762456f) * s + splat(0.28525382f)) * s + splat(0.40000597f)) * s + splat(0.66666663f)) * s +
        splat(2.f);
    return roundByMode(p * (t * scale) + toFloat(k) * octave);
  }
  template <class To, class From> Vec<To> logarithm(Pair<From> x) const {
    return narrow<To>({logarithm(x.low), logarithm(x.high)});
  }
  Vec<int16_t> logarithm(Vec<int16_t> x) const { return logarithm<int16_t>(widen(x)); }

  // 0 comes out below every logarithm, and so as the lowest unsigned number.
  Vec<T> operator()(Vec<T> x) const {
    const Vec<T> result = logarithm<T>(widen(x));
    if constexpr (std::is_signed_v<T>)
      return hn::IfThenElse(x > zero<T>(), result, splat(hwy::LowestValue<T>()));
    else
      return result;
  }
};

// What is reported of an image of integers: its first element without a logarithm decides.
template <class T> Status firstWithoutLogarithm(size_t n, int height, Image<const T> image) {
  for (int y = 0; y < height; ++y) {
    const T* row = image.row(y);
    size_t i = 0;
    while (i + lanes<T> <= n && hn::AllTrue(Tag<T>(), load(row + i) > zero<T>())) i += lanes<T>;
    for (; i < n; ++i) {
      const T x = loadOne<T>(row + i);
      if (x <= 0) return x == 0 ? StatusWarnLogOfZero : StatusWarnLogOfNegative;
    }
  }
  return StatusOk;
}

template <class Layout, class T> Status ln(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, int factor) {
  if (Status s = firstError({pointers(src, dst), sides(size), steps(srcStep, dstStep)})) return s;
  const size_t n = static_cast<size_t>(size.width) * Layout::channels;
  const Status found = firstWithoutLogarithm(n, size.height, Image(src, srcStep));
  const NearestScope nearest;
  if constexpr (sizeof(T) == 1)
    forEachByte<Layout>(size, Image(dst, dstStep), ScaledLn<T>(factor), Image(src, srcStep));
  else
    forEach<Layout>(size, Image(dst, dstStep), ScaledLn<T>(factor), Image(src, srcStep));
  return found;
}

// Of floats, the last element without a logarithm decides in the first row that has one.
template <class Layout> Status ln(const float* src, int srcStep, float* dst, int dstStep, RoiSize size) {
  if (Status s = firstError({pointers(src, dst), sides(size), steps(srcStep, dstStep)})) return s;
  const ptrdiff_t n = static_cast<ptrdiff_t>(size.width) * Layout::channels;
  Status first = StatusOk;
  for (int y = 0; y < size.height; ++y) {
    const Status s = computeLn_32f(Image(src, srcStep).row(y), Image(dst, dstStep).row(y), n);
    if (first == StatusOk && s != StatusOk) first = s == StatusWarnPole ? StatusWarnLogOfZero : StatusWarnLogOfNegative;
  }
  return first;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

OZRI_ONE_IMAGE_SFS(ozriLn_8u_C1, uint8_t, (ln<C1>))
OZRI_ONE_IMAGE_SFS(ozriLn_8u_C3, uint8_t, (ln<C3>))
OZRI_ONE_IMAGE_SFS(ozriLn_16u_C1, uint16_t, (ln<C1>))
OZRI_ONE_IMAGE_SFS(ozriLn_16u_C3, uint16_t, (ln<C3>))
OZRI_ONE_IMAGE_SFS(ozriLn_16s_C1, int16_t, (ln<C1>))
OZRI_ONE_IMAGE_SFS(ozriLn_16s_C3, int16_t, (ln<C3>))
OZRI_ONE_IMAGE(ozriLn_32f_C1, float, (ln<C1>))
OZRI_ONE_IMAGE(ozriLn_32f_C3, float, (ln<C3>))
