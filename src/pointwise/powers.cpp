// Absolute values, squares and square roots.
#include <algorithm>
#include <cmath>

#include "core/checks.h"
#include "core/fpstate.h"
#include "ozri/elementary.h"
#include "ozri/multiply.h"
#include "pointwise/bytes.h"
#include "pointwise/exports.h"
#include "pointwise/rows.h"

namespace ozri::wide {
namespace {

// The order of errors for the functions of this file: pointers, then the size, then the steps.
template <class T> Status check(const T* src, int srcStep, const T* dst, int dstStep, RoiSize size) {
  return firstError({pointers(src, dst), sides(size), steps(srcStep, dstStep)});
}

template <class Layout, class T, class Operation>
[[gnu::noinline]] Status apply(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, Operation& operation) {
  if (Status s = check(src, srcStep, dst, dstStep, size)) return s;
  // forEach returns the operation with what it noted, and the assignment hands that to the caller,
  // who asks for it afterwards. After an error the operation is as it was.
  operation = forEach<Layout>(size, Image(dst, dstStep), operation, Image(src, srcStep));
  return StatusOk;
}

struct Abs {
  Vec<float> operator()(Vec<float> x) const { return hn::Abs(x); }
  // The lowest number has no counterpart.
  Vec<int16_t> operator()(Vec<int16_t> x) const { return hn::Abs(hn::Max(x, splat<int16_t>(-0x7FFF))); }
};

template <class Layout, class T> Status abs(const T* src, int srcStep, T* dst, int dstStep, RoiSize size) {
  Abs operation;
  return apply<Layout>(src, srcStep, dst, dstStep, size, operation);
}

// The product of the image with itself: `multiply` is the function for its type and layout.
template <class Layout, auto multiply, class T, class... Factor>
Status sqr(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, Factor... factor) {
  // This comes before the checks of the multiplication, which don't look at the steps and report
  // errors in another order for some layouts.
  if (Status s = check(src, srcStep, dst, dstStep, size)) return s;
  // `factor` is one scale factor for integers and nothing for floats.
  return multiply(src, srcStep, src, srcStep, dst, dstStep, size, factor...);
}

// Keeps the lowest element, to tell whether any was negative. NaN is not.
template <class T> struct Lowest {
  // Starting from 0, a lane changes only when a negative element comes by.
  Vec<T> lowest = zero<T>();
  // The order of the arguments matters: where x is NaN, the minimum on x86 is the second one, so
  // the lane keeps what it had.
  void note(Vec<T> x) { lowest = hn::Min(x, lowest); }

  template <class Layout> Status status() const {
    // A layout that writes fewer channels than it has leaves the fourth alone, so a negative
    // number there must not lead to a warning: (1, 2, 3, -4) counts as having none. Its lanes are
    // set to 0 before the comparison.
    constexpr bool hasAlpha = Layout::written < Layout::channels;
    const Vec<T> colours = hasAlpha ? hn::AndNot(everyFourth<T>(), lowest) : lowest;
    return hn::AllFalse(Tag<T>(), colours < zero<T>()) ? StatusOk : StatusWarnSqrtOfNegative;
  }
};

// The call isn't const because it takes notes. The root of a negative number is NaN and is stored,
// with the warning as the status.
struct Sqrt : Lowest<float> {
  Vec<float> operator()(Vec<float> x) {
    note(x);
    return hn::Sqrt(x);
  }
};

// Roots of integers, times a power of two. The root of a negative number counts as 0.
template <class T, class Float> struct ScaledSqrt : Lowest<T> {
  Vec<Float> scale;
  // The scale is 2 to the power of -factor. Factors beyond 17 change nothing: roots of 16-bit
  // numbers are below 256 and become 0 long before, while the smallest root above 0, which is 1,
  // times 2 to the power of 17 exceeds every element type here. 256 times that still fits in 32
  // bits.
  explicit ScaledSqrt(int factor) : scale(splat(std::ldexp(Float(1), -std::clamp(factor, -17, 17)))) {}

  Vec<int32_t> scaledRoot(Vec<int32_t> x) const {
    if constexpr (std::is_same_v<Float, float>) {
      return roundByMode(hn::Sqrt(toFloat(x)) * scale);
    } else {
      // Going over float is exact, as numbers of 16 bits fit in its 24. Only the root and the
      // scaling need doubles.
      const Pair<double> wide = widen(toFloat(x));
      return roundByMode({hn::Sqrt(wide.low) * scale, hn::Sqrt(wide.high) * scale});
    }
  }
  template <class To, class From> Vec<To> scaledRoot(Pair<From> x) const {
    // Bytes pass here twice: widened to 16 bits, then by the overload below to 32. Words come with
    // 32 bits at once.
    return narrow<To>({scaledRoot(x.low), scaledRoot(x.high)});
  }
  Vec<int16_t> scaledRoot(Vec<int16_t> x) const { return scaledRoot<int16_t>(widen(x)); }

  Vec<T> operator()(Vec<T> x) {
    // Notes are taken of x itself, before negative numbers are raised to 0 and can't be told any
    // more.
    this->note(x);
    return scaledRoot<T>(widen(hn::Max(x, zero<T>())));
  }
};

template <class Layout> Status sqrt(const float* src, int srcStep, float* dst, int dstStep, RoiSize size) {
  const QuietScope scope;
  Sqrt operation;
  // An error comes before the warning, which makes sense only once the rows have been worked on.
  if (Status s = apply<Layout>(src, srcStep, dst, dstStep, size, operation)) return s;
  return operation.status<Layout>();
}

template <class Float, class Layout, class T>
[[gnu::noinline]] Status scaledSqrt(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, int factor) {
  // Must be there before the rows are worked on, because roundByMode goes by the rounding mode in
  // force.
  const NearestScope nearest;
  ScaledSqrt<T, Float> operation(factor);
  if (Status s = apply<Layout>(src, srcStep, dst, dstStep, size, operation)) return s;
  return operation.template status<Layout>();
}

// Bytes are never negative, so there is no warning to return. Floats do for every factor, as
// results end at 255, far below the 2048 mentioned below.
template <class Layout>
Status sqrt(const uint8_t* src, int srcStep, uint8_t* dst, int dstStep, RoiSize size, int factor) {
  if (Status s = check(src, srcStep, dst, dstStep, size)) return s;
  const NearestScope nearest;
  forEachByte<Layout>(size, Image(dst, dstStep), ScaledSqrt<uint8_t, float>(factor), Image(src, srcStep));
  return StatusOk;
}

template <class Layout, class T> Status sqrt(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, int factor) {
  // From 2048 on, a float cannot tell a half from its neighbours among the scaled roots.
  if (factor < -3) return scaledSqrt<double, Layout>(src, srcStep, dst, dstStep, size, factor);
  // With a factor of -3 the largest root, just under 256, becomes just under 2048, so floats still
  // do.
  return scaledSqrt<float, Layout>(src, srcStep, dst, dstStep, size, factor);
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

OZRI_ONE_IMAGE(ozriAbs_16s_C1, int16_t, (abs<C1>))
OZRI_ONE_IMAGE(ozriAbs_16s_C3, int16_t, (abs<C3>))
OZRI_ONE_IMAGE(ozriAbs_16s_C4, int16_t, (abs<C4>))
OZRI_ONE_IMAGE(ozriAbs_16s_AC4, int16_t, (abs<AC4>))
OZRI_ONE_IMAGE(ozriAbs_32f_C1, float, (abs<C1>))
OZRI_ONE_IMAGE(ozriAbs_32f_C3, float, (abs<C3>))
OZRI_ONE_IMAGE(ozriAbs_32f_C4, float, (abs<C4>))
OZRI_ONE_IMAGE(ozriAbs_32f_AC4, float, (abs<AC4>))

OZRI_ONE_IMAGE_SFS(ozriSqr_8u_C1, uint8_t, (sqr<C1, ozriMul_8u_C1RSfs>))
OZRI_ONE_IMAGE_SFS(ozriSqr_8u_C3, uint8_t, (sqr<C3, ozriMul_8u_C3RSfs>))
OZRI_ONE_IMAGE_SFS(ozriSqr_8u_C4, uint8_t, (sqr<C4, ozriMul_8u_C4RSfs>))
OZRI_ONE_IMAGE_SFS(ozriSqr_8u_AC4, uint8_t, (sqr<AC4, ozriMul_8u_AC4RSfs>))
OZRI_ONE_IMAGE_SFS(ozriSqr_16u_C1, uint16_t, (sqr<C1, ozriMul_16u_C1RSfs>))
OZRI_ONE_IMAGE_SFS(ozriSqr_16u_C3, uint16_t, (sqr<C3, ozriMul_16u_C3RSfs>))
OZRI_ONE_IMAGE_SFS(ozriSqr_16u_C4, uint16_t, (sqr<C4, ozriMul_16u_C4RSfs>))
OZRI_ONE_IMAGE_SFS(ozriSqr_16u_AC4, uint16_t, (sqr<AC4, ozriMul_16u_AC4RSfs>))
OZRI_ONE_IMAGE_SFS(ozriSqr_16s_C1, int16_t, (sqr<C1, ozriMul_16s_C1RSfs>))
OZRI_ONE_IMAGE_SFS(ozriSqr_16s_C3, int16_t, (sqr<C3, ozriMul_16s_C3RSfs>))
OZRI_ONE_IMAGE_SFS(ozriSqr_16s_C4, int16_t, (sqr<C4, ozriMul_16s_C4RSfs>))
OZRI_ONE_IMAGE_SFS(ozriSqr_16s_AC4, int16_t, (sqr<AC4, ozriMul_16s_AC4RSfs>))
OZRI_ONE_IMAGE(ozriSqr_32f_C1, float, (sqr<C1, ozriMul_32f_C1R>))
OZRI_ONE_IMAGE(ozriSqr_32f_C3, float, (sqr<C3, ozriMul_32f_C3R>))
OZRI_ONE_IMAGE(ozriSqr_32f_C4, float, (sqr<C4, ozriMul_32f_C4R>))
OZRI_ONE_IMAGE(ozriSqr_32f_AC4, float, (sqr<AC4, ozriMul_32f_AC4R>))

OZRI_ONE_IMAGE_SFS(ozriSqrt_8u_C1, uint8_t, (sqrt<C1>))
OZRI_ONE_IMAGE_SFS(ozriSqrt_8u_C3, uint8_t, (sqrt<C3>))
OZRI_ONE_IMAGE_SFS(ozriSqrt_8u_AC4, uint8_t, (sqrt<AC4>))
OZRI_ONE_IMAGE_SFS(ozriSqrt_16u_C1, uint16_t, (sqrt<C1>))
OZRI_ONE_IMAGE_SFS(ozriSqrt_16u_C3, uint16_t, (sqrt<C3>))
OZRI_ONE_IMAGE_SFS(ozriSqrt_16u_AC4, uint16_t, (sqrt<AC4>))
OZRI_ONE_IMAGE_SFS(ozriSqrt_16s_C1, int16_t, (sqrt<C1>))
OZRI_ONE_IMAGE_SFS(ozriSqrt_16s_C3, int16_t, (sqrt<C3>))
OZRI_ONE_IMAGE_SFS(ozriSqrt_16s_AC4, int16_t, (sqrt<AC4>))
OZRI_ONE_IMAGE(ozriSqrt_32f_C1, float, (sqrt<C1>))
OZRI_ONE_IMAGE(ozriSqrt_32f_C3, float, (sqrt<C3>))
OZRI_ONE_IMAGE(ozriSqrt_32f_AC4, float, (sqrt<AC4>))
extern "C" Status ozriSqrt_32f_C4IR(float* srcDst, int32_t srcDstStep, RoiSize roiSize) {
  // Image and target are one here. This one is written out instead of using the macro.
  return sqrt<C4>(srcDst, srcDstStep, srcDst, srcDstStep, roiSize);
}
