// Images divided by images.
#include "pointwise/div.h"

#include "core/checks.h"
#include "ozri/divide.h"
#include "pointwise/exports.h"

namespace ozri::wide {
namespace {

// Divides the second image by the first, element by element. Floats are divided as they are, by
// QuotientOfFloats; integers are also divided by 2 to the power of a factor, rounded and clamped,
// by the functions of pointwise/div.h. The operation notes zero divisors while the rows are
// processed, and these notes become the status once the image is complete, so a zero divisor gives
// a warning and not a failure.
struct QuotientOfFloats : ZeroDivisors<float> {
  Vec<float> operator()(Vec<float> divisor, Vec<float> dividend) {
    const auto isZero = divisor == zero<float>();
    const auto quotient = dividend / divisor;
    // Vectors without a zero divisor leave here, which keeps the repair below out of the usual
    // path.
    if (hn::AllFalse(Tag<float>(), isZero)) [[likely]]
      return quotient;
    note(isZero);
    // The sign of a zero doesn't count. 0 / 0 gives a NaN that signals: it only keeps its bits where no float
    // operation handles it.
    const auto byZero = dividend / zero<float>();
    const auto undefined = bits<float>(splat<uint32_t>(0x7FBFFFFF));
    // byZero differs from itself only where it is NaN, so 0 / 0 and NaN / 0 take `undefined`.
    // Other dividends give an infinity with their own sign: 5 / -0 is positive, since byZero
    // divides by +0.
    return hn::IfThenElse(isZero, hn::IfThenElse(byZero == byZero, byZero, undefined), quotient);
  }
};

template <class Layout>
[[gnu::noinline]] Status div(const float* src1, int src1Step, const float* src2, int src2Step, float* dst, int dstStep,
                             RoiSize size) {
  if (Status s = firstError({pointers(src1, src2, dst), sides(size), steps(src1Step, src2Step, dstStep)})) return s;
  // Has to stand before the loop, which divides by zeros before it looks for them.
  const QuietScope quiet;
  // forEach hands back the operation with its notes. With AC4, status leaves out alpha, so a zero
  // there gives no warning.
  return forEach<Layout>(size, Image(dst, dstStep), QuotientOfFloats(), Image(src1, src1Step), Image(src2, src2Step))
      .template status<Layout>();
}

template <class Layout, class T>
[[gnu::noinline]] Status div(const T* src1, int src1Step, const T* src2, int src2Step, T* dst, int dstStep,
                             RoiSize size, int factor) {
  if (Status s = firstError({pointers(src1, src2, dst), sides(size), steps(src1Step, src2Step, dstStep)})) return s;
  // The quotient is src2 / (src1 * 2^factor), with halves to even: 10 / 4 gives 2, and with a
  // factor of 1 it is 1.25 and gives 1.
  return divide<Layout>(size, Image(dst, dstStep), factor, ToNearest(), Image(src1, src1Step), Image(src2, src2Step));
}

// These take any step.
template <class Layout>
[[gnu::noinline]] Status div(const uint16_t* src1, int src1Step, const uint16_t* src2, int src2Step, uint16_t* dst,
                             int dstStep, RoiSize size, int factor) {
  // For some layouts a wrong size is reported ahead of a null pointer; the others get to the size
  // at the end of the list.
  if (Status s = firstError({sizeComesFirst<Layout> ? sides(size) : StatusOk, pointers(src1, src2, dst), sides(size)}))
    return s;
  const Image divisor(src1, src1Step), dividend(src2, src2Step);
  // The two ways can differ by one. 32768 / 65535 is a little more than a half and gives 1 when
  // rounded once; to 15 bits it is exactly a half, which then goes to 0.
  if constexpr (std::is_same_v<Layout, AC4>)
    return divideRoundingTwice<AC4>(size, Image(dst, dstStep), factor, divisor, dividend);
  else
    return divide<Layout>(size, Image(dst, dstStep), factor, ToNearest(), divisor, dividend);
}

template <class Layout, class T>
Status divRound(const T* src1, int src1Step, const T* src2, int src2Step, T* dst, int dstStep, RoiSize size,
                RoundMode mode, int factor) {
  // Here 16u images have their steps checked too, unlike in div.
  if (Status s = firstError({pointers(src1, src2, dst), sides(size), steps(src1Step, src2Step, dstStep),
                             require(RoundTowardZero <= mode && mode <= RoundHalfAwayFromZero, StatusRoundModeError)}))
    return s;
  // Each way to round is a type of its own, so this is generic and builds a separate loop for
  // each.
  auto rounded = [&](auto round) {
    return divide<Layout>(size, Image(dst, dstStep), factor, round, Image(src1, src1Step), Image(src2, src2Step));
  };
  // Two modes share TowardZero, and its flag tells them apart. 5 / 2 gives 2 to even, 3 with
  // halves away from zero, and 2 toward zero.
  return mode == RoundNearestEven ? rounded(ToNearest()) : rounded(TowardZero{mode == RoundHalfAwayFromZero});
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

OZRI_TWO_IMAGES_SFS(ozriDiv_8u_C1, uint8_t, (div<C1>))
OZRI_TWO_IMAGES_SFS(ozriDiv_8u_C3, uint8_t, (div<C3>))
OZRI_TWO_IMAGES_SFS(ozriDiv_8u_C4, uint8_t, (div<C4>))
OZRI_TWO_IMAGES_SFS(ozriDiv_8u_AC4, uint8_t, (div<AC4>))
OZRI_TWO_IMAGES_SFS(ozriDiv_16u_C1, uint16_t, (div<C1>))
OZRI_TWO_IMAGES_SFS(ozriDiv_16u_C3, uint16_t, (div<C3>))
OZRI_TWO_IMAGES_SFS(ozriDiv_16u_C4, uint16_t, (div<C4>))
OZRI_TWO_IMAGES_SFS(ozriDiv_16u_AC4, uint16_t, (div<AC4>))
OZRI_TWO_IMAGES_SFS(ozriDiv_16s_C1, int16_t, (div<C1>))
OZRI_TWO_IMAGES_SFS(ozriDiv_16s_C3, int16_t, (div<C3>))
OZRI_TWO_IMAGES_SFS(ozriDiv_16s_C4, int16_t, (div<C4>))
OZRI_TWO_IMAGES_SFS(ozriDiv_16s_AC4, int16_t, (div<AC4>))
OZRI_TWO_IMAGES(ozriDiv_32f_C1, float, (div<C1>))
OZRI_TWO_IMAGES(ozriDiv_32f_C3, float, (div<C3>))
OZRI_TWO_IMAGES(ozriDiv_32f_C4, float, (div<C4>))
OZRI_TWO_IMAGES(ozriDiv_32f_AC4, float, (div<AC4>))

#define DIV_ROUND(stem, T, Layout)                                                                                  \
  extern "C" Status stem##RSfs(const T* src1, int32_t src1Step, const T* src2, int32_t src2Step, T* dst,            \
                               int32_t dstStep, RoiSize roiSize, RoundMode roundMode, int32_t scaleFactor) {        \
    return divRound<Layout>(src1, src1Step, src2, src2Step, dst, dstStep, roiSize, roundMode, scaleFactor);         \
  }                                                                                                                 \
  extern "C" Status stem##IRSfs(const T* src, int32_t srcStep, T* srcDst, int32_t srcDstStep, RoiSize roiSize,      \
                                RoundMode roundMode, int32_t scaleFactor) {                                         \
    return divRound<Layout>(src, srcStep, srcDst, srcDstStep, srcDst, srcDstStep, roiSize, roundMode, scaleFactor); \
  }

DIV_ROUND(ozriDiv_Round_8u_C1, uint8_t, C1)
DIV_ROUND(ozriDiv_Round_8u_C3, uint8_t, C3)
DIV_ROUND(ozriDiv_Round_8u_C4, uint8_t, C4)
DIV_ROUND(ozriDiv_Round_8u_AC4, uint8_t, AC4)
DIV_ROUND(ozriDiv_Round_16u_C1, uint16_t, C1)
DIV_ROUND(ozriDiv_Round_16u_C3, uint16_t, C3)
DIV_ROUND(ozriDiv_Round_16u_C4, uint16_t, C4)
DIV_ROUND(ozriDiv_Round_16u_AC4, uint16_t, AC4)
DIV_ROUND(ozriDiv_Round_16s_C1, int16_t, C1)
DIV_ROUND(ozriDiv_Round_16s_C3, int16_t, C3)
DIV_ROUND(ozriDiv_Round_16s_C4, int16_t, C4)
DIV_ROUND(ozriDiv_Round_16s_AC4, int16_t, AC4)
