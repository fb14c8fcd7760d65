// Addition and subtraction of images and constants. A difference takes its second operand from the first's
// place: second source minus first, image minus constant.
#include "ozri/add.h"

#include <algorithm>

#include "core/checks.h"
#include "pointwise/exports.h"
#include "pointwise/rows.h"
#include "pointwise/scale.h"

namespace ozri::wide {
namespace {

// Results are clamped; exact() is for lanes wide enough to hold them.
struct Add {
  // For float vectors the overload without a template is the better match, so the saturating add
  // is asked for only with integers. Bytes of 200 and 100 give 255.
  template <class V> V operator()(V a, V b) const { return hn::SaturatedAdd(a, b); }
  Vec<float> operator()(Vec<float> a, Vec<float> b) const { return a + b; }
  template <class V> static V exact(V a, V b) { return a + b; }
};

// The operands are swapped on purpose: a is the first source or the constant, b the second source
// or the image, so 3 and 10 give 7. Callers must keep passing them in that order.
struct Sub {
  template <class V> V operator()(V a, V b) const { return hn::SaturatedSub(b, a); }
  Vec<float> operator()(Vec<float> a, Vec<float> b) const { return b - a; }
  template <class V> static V exact(V a, V b) { return b - a; }
};

// Half of the sum, for unsigned elements. The mean rounds halves up: take the odd ones of them back.
struct HalfOfSum {
  // AverageRound gives (a + b + 1) / 2 without overflow. The lowest bit of a ^ b is set if the sum
  // is odd, that is, if the mean was rounded up from a half; only then, and only if the mean is
  // odd, is 1 taken off. So halves go to the even neighbour: 2 and 3 give 3, then 2, while 2 and 5
  // give 4, which stays.
  template <class V> V operator()(V a, V b) const {
    const V mean = hn::AverageRound(a, b);
    return mean - ((a ^ b) & mean & inAllLanes<V>(1));
  }
};

// Adds or subtracts in lanes of twice the width and scales there, before anything is clamped. With
// bytes of 200 and 100 and a factor of 2 the sum 300 is divided by 4 and gives 75; had it been
// clamped to 255 first, the result would be 64.
template <class Rule, class T, class Scale> struct WithScale {
  Scale scale;
  Vec<T> operator()(Vec<T> a, Vec<T> b) const {
    const auto x = widen(a), y = widen(b);
    return narrow<T>({scale(Rule::exact(x.low, y.low)), scale(Rule::exact(x.high, y.high))});
  }
};

// Takes float images, as its Image<float> parameter is the closer match, and ignores the factor.
// Without it they would reach the template below, which picks integer lanes by the size of the
// element.
template <class Rule, class Layout, class... Operand>
void compute(RoiSize size, Image<float> dst, int, Operand... operands) {
  forEach<Layout>(size, dst, Rule(), operands...);
}

// A positive factor divides the result by 2 to that power, a negative one multiplies. Lane has
// twice the width of T, so that a sum or difference of any two elements fits: 510 at most for
// bytes, in 16 bits.
template <class Rule, class Layout, class T, class... Operand>
void compute(RoiSize size, Image<T> dst, int factor, Operand... operands) {
  using Lane = std::conditional_t<sizeof(T) == 1, int16_t, int32_t>;
  using Down = ScaleDown<Lane>;
  using Up = ScaleUp<T, Lane>;
  // Unsigned sums are special twice: their halves can be had without widening, and they reach
  // almost twice the range of T, which moves the limit for large factors below by one.
  constexpr bool canHalve = std::is_same_v<Rule, Add> && std::is_unsigned_v<T>;
  // Without scaling, the clamping forms of the rule do in the element's own width.
  if (factor == 0) {
    forEach<Layout>(size, dst, Rule(), operands...);
  } else if (factor < 0) {
    // Up is given the factor as it is, still negative.
    forEach<Layout>(size, dst, WithScale<Rule, T, Up>{Up(factor)}, operands...);
  } else {
    // The test is made at compile time, so HalfOfSum is never built for signed elements or
    // differences, for which it would be wrong. Factor 1 then goes the general way.
    if constexpr (canHalve)
      if (factor == 1) return void(forEach<Layout>(size, dst, HalfOfSum(), operands...));
    // Past this limit all results round to 0, so the sources aren't read. For bytes, the largest
    // sum 510 divided by 2^9 is just below 1 and still rounds to 1, but by 2^10 it is below a
    // half. The largest difference, 255, is below a half at 2^9 already. Hence 9 is the last
    // factor computed for unsigned sums and 8 for differences.
    if (factor > int(8 * sizeof(T)) + canHalve) return void(forEach<Layout>(size, dst, Always<T>{0}));
    forEach<Layout>(size, dst, WithScale<Rule, T, Down>{Down(factor)}, operands...);
  }
}

// The order shows only when several arguments are bad at once. With a null pointer and a bad
// width, three channels of uint16_t or uint8_t report the width, while one channel or AC4 reports
// the pointer. With a null pointer and a bad height, uint16_t reports the height and uint8_t the
// pointer.
template <class Layout, class T> Status check(const T* src1, const T* src2, const T* dst, RoiSize size) {
  // Fixed: which argument decides first, for each kind of image.
  if constexpr (Layout::channels == 1 || Layout::written < Layout::channels)
    return firstError({pointers(src1, src2, dst), sides(size)});
  else if constexpr (std::is_same_v<T, uint16_t>)
    return firstError({sides(size), pointers(src1, src2, dst)});
  else
    return firstError({side(size.width), pointers(src1, src2, dst), side(size.height)});
}

// The common body of the exported functions on two images. Those for floats have no factor and
// rely on the default of 0.
template <class Rule, class Layout, class T>
[[gnu::noinline]] Status twoImages(const T* src1, int src1Step, const T* src2, int src2Step, T* dst, int dstStep,
                                   RoiSize size, int factor = 0) {
  // Nothing may be computed before this check, as compute() has no status to return.
  if (Status s = check<Layout>(src1, src2, dst, size)) return s;
  compute<Rule, Layout>(size, Image(dst, dstStep), factor, Image(src1, src1Step), Image(src2, src2Step));
  return StatusOk;
}

// An image and one value for each channel. The image is the left operand of a difference.
template <class Rule, class Layout, class T>
[[gnu::noinline]] Status imageAndConstant(const T* src, int srcStep, const T* values, T* dst, int dstStep, RoiSize size,
                                          int factor = 0) {
  // Pointers come before the size here for all layouts, unlike in check(). The values are read
  // right below, so this has to stay first.
  if (Status s = firstError({pointers(src, values, dst), sides(size)})) return s;
  // Floats are added all the same: -0 + 0 is 0.
  const bool stays = std::is_integral_v<T> && src == dst && srcStep == dstStep && factor == 0 &&
                     std::all_of(values, values + Layout::written, [](T value) { return value == 0; });
  // Adding or subtracting zeros in place changes nothing. The steps must agree too: with the same
  // start but another step, rows still have to move. Only the channels that get written are looked
  // at, so for AC4 a fourth value neither matters nor is read here.
  if (stays) return StatusOk;
  // Whatever the image holds, sums of 1 and more are clamped: it isn't read.
  if constexpr (std::is_same_v<Rule, Add> && std::is_unsigned_v<T>)
    if (factor <= -int(8 * sizeof(T)) && std::find(values, values + Layout::written, 0) == values + Layout::written)
      return forEach<Layout>(size, Image(dst, dstStep), Always<T>{hwy::HighestValue<T>()}), StatusOk;
  // The constant goes first and the image second, which makes Sub yield image minus constant.
  // Unsigned sums with a factor of -8 or below for bytes still get here if one of the constants is
  // 0: a sample of 0 must then stay 0, whereas a sum of 1 would become 256 and be clamped to 255.
  compute<Rule, Layout>(size, Image(dst, dstStep), factor, Constant<Layout, T>(values), Image(src, srcStep));
  return StatusOk;
}

// In place, a float image with alpha gets whole pixels stored, alpha as it was: that takes half as long as to leave it
// out.
template <class Rule> struct ButAlpha {
  // b must be the old content of the destination, since its fourth lanes are stored back as the
  // new alpha. Vectors have to begin at a pixel for every fourth lane to be alpha.
  Vec<float> operator()(Vec<float> a, Vec<float> b) const {
    return hn::IfVecThenElse(everyFourth<float>(), b, Rule()(a, b));
  }
};

// dst is expected to be the image srcDst, which is why it isn't among the pointers checked. The
// layout is C4 although the callers export AC4, because alpha is written too, with its own value.
template <class Rule>
Status twoImagesInPlace(const float* src, int srcStep, const float* srcDst, int srcDstStep, float* dst, int dstStep,
                        RoiSize size) {
  if (Status s = firstError({pointers(src, srcDst), sides(size)})) return s;
  forEach<C4>(size, Image(dst, dstStep), ButAlpha<Rule>(), Image(src, srcStep), Image(srcDst, srcDstStep));
  return StatusOk;
}

// As above, with a constant in place of the first source.
template <class Rule>
Status constantInPlace(const float* srcDst, int srcDstStep, const float* values, float* dst, int dstStep,
                       RoiSize size) {
  if (Status s = firstError({pointers(srcDst, values), sides(size)})) return s;
  // The constant keeps the layout AC4, with values for the colours only. What its fourth lane
  // holds doesn't matter, as ButAlpha takes that lane from the image.
  forEach<C4>(size, Image(dst, dstStep), ButAlpha<Rule>(), Constant<AC4, float>(values), Image(srcDst, srcDstStep));
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

// The function is in parentheses because the preprocessor would otherwise split it at the comma
// between its template arguments. Entries that name two functions use the second one in place;
// these are the float ones with AC4, whose alpha is then stored back rather than left out.
OZRI_TWO_IMAGES_SFS(ozriAdd_8u_C1, uint8_t, (twoImages<Add, C1>))
OZRI_TWO_IMAGES_SFS(ozriAdd_8u_C3, uint8_t, (twoImages<Add, C3>))
OZRI_TWO_IMAGES_SFS(ozriAdd_8u_C4, uint8_t, (twoImages<Add, C4>))
OZRI_TWO_IMAGES_SFS(ozriAdd_8u_AC4, uint8_t, (twoImages<Add, AC4>))
OZRI_TWO_IMAGES_SFS(ozriAdd_16u_C1, uint16_t, (twoImages<Add, C1>))
OZRI_TWO_IMAGES_SFS(ozriAdd_16u_C3, uint16_t, (twoImages<Add, C3>))
OZRI_TWO_IMAGES_SFS(ozriAdd_16u_C4, uint16_t, (twoImages<Add, C4>))
OZRI_TWO_IMAGES_SFS(ozriAdd_16u_AC4, uint16_t, (twoImages<Add, AC4>))
OZRI_TWO_IMAGES_SFS(ozriAdd_16s_C1, int16_t, (twoImages<Add, C1>))
OZRI_TWO_IMAGES_SFS(ozriAdd_16s_C3, int16_t, (twoImages<Add, C3>))
OZRI_TWO_IMAGES_SFS(ozriAdd_16s_C4, int16_t, (twoImages<Add, C4>))
OZRI_TWO_IMAGES_SFS(ozriAdd_16s_AC4, int16_t, (twoImages<Add, AC4>))
OZRI_TWO_IMAGES(ozriAdd_32f_C1, float, (twoImages<Add, C1>))
OZRI_TWO_IMAGES(ozriAdd_32f_C3, float, (twoImages<Add, C3>))
OZRI_TWO_IMAGES(ozriAdd_32f_C4, float, (twoImages<Add, C4>))
OZRI_TWO_IMAGES_AS(ozriAdd_32f_AC4R, ozriAdd_32f_AC4IR, float, (twoImages<Add, AC4>), (twoImagesInPlace<Add>))

OZRI_TWO_IMAGES_SFS(ozriSub_8u_C1, uint8_t, (twoImages<Sub, C1>))
OZRI_TWO_IMAGES_SFS(ozriSub_8u_C3, uint8_t, (twoImages<Sub, C3>))
OZRI_TWO_IMAGES_SFS(ozriSub_8u_C4, uint8_t, (twoImages<Sub, C4>))
OZRI_TWO_IMAGES_SFS(ozriSub_8u_AC4, uint8_t, (twoImages<Sub, AC4>))
OZRI_TWO_IMAGES_SFS(ozriSub_16u_C1, uint16_t, (twoImages<Sub, C1>))
OZRI_TWO_IMAGES_SFS(ozriSub_16u_C3, uint16_t, (twoImages<Sub, C3>))
OZRI_TWO_IMAGES_SFS(ozriSub_16u_C4, uint16_t, (twoImages<Sub, C4>))
OZRI_TWO_IMAGES_SFS(ozriSub_16u_AC4, uint16_t, (twoImages<Sub, AC4>))
OZRI_TWO_IMAGES_SFS(ozriSub_16s_C1, int16_t, (twoImages<Sub, C1>))
OZRI_TWO_IMAGES_SFS(ozriSub_16s_C3, int16_t, (twoImages<Sub, C3>))
OZRI_TWO_IMAGES_SFS(ozriSub_16s_C4, int16_t, (twoImages<Sub, C4>))
OZRI_TWO_IMAGES_SFS(ozriSub_16s_AC4, int16_t, (twoImages<Sub, AC4>))
OZRI_TWO_IMAGES(ozriSub_32f_C1, float, (twoImages<Sub, C1>))
OZRI_TWO_IMAGES(ozriSub_32f_C3, float, (twoImages<Sub, C3>))
OZRI_TWO_IMAGES(ozriSub_32f_C4, float, (twoImages<Sub, C4>))
OZRI_TWO_IMAGES_AS(ozriSub_32f_AC4R, ozriSub_32f_AC4IR, float, (twoImages<Sub, AC4>), (twoImagesInPlace<Sub>))

OZRI_IMAGE_AND_VALUE_SFS(ozriAddC_8u_C1, uint8_t, (imageAndConstant<Add, C1>))
OZRI_IMAGE_AND_VALUES_SFS(ozriAddC_8u_C3, uint8_t, (imageAndConstant<Add, C3>))
OZRI_IMAGE_AND_VALUES_SFS(ozriAddC_8u_C4, uint8_t, (imageAndConstant<Add, C4>))
OZRI_IMAGE_AND_VALUES_SFS(ozriAddC_8u_AC4, uint8_t, (imageAndConstant<Add, AC4>))
OZRI_IMAGE_AND_VALUE_SFS(ozriAddC_16u_C1, uint16_t, (imageAndConstant<Add, C1>))
OZRI_IMAGE_AND_VALUES_SFS(ozriAddC_16u_C3, uint16_t, (imageAndConstant<Add, C3>))
OZRI_IMAGE_AND_VALUES_SFS(ozriAddC_16u_C4, uint16_t, (imageAndConstant<Add, C4>))
OZRI_IMAGE_AND_VALUES_SFS(ozriAddC_16u_AC4, uint16_t, (imageAndConstant<Add, AC4>))
OZRI_IMAGE_AND_VALUE_SFS(ozriAddC_16s_C1, int16_t, (imageAndConstant<Add, C1>))
OZRI_IMAGE_AND_VALUES_SFS(ozriAddC_16s_C3, int16_t, (imageAndConstant<Add, C3>))
OZRI_IMAGE_AND_VALUES_SFS(ozriAddC_16s_C4, int16_t, (imageAndConstant<Add, C4>))
OZRI_IMAGE_AND_VALUES_SFS(ozriAddC_16s_AC4, int16_t, (imageAndConstant<Add, AC4>))
OZRI_IMAGE_AND_VALUE(ozriAddC_32f_C1, float, (imageAndConstant<Add, C1>))
OZRI_IMAGE_AND_VALUES(ozriAddC_32f_C3, float, (imageAndConstant<Add, C3>))
OZRI_IMAGE_AND_VALUES(ozriAddC_32f_C4, float, (imageAndConstant<Add, C4>))
OZRI_WITH_CONSTANT(ozriAddC_32f_AC4R, ozriAddC_32f_AC4IR, float, const float*, value, (imageAndConstant<Add, AC4>),
                   (constantInPlace<Add>))

OZRI_IMAGE_AND_VALUE_SFS(ozriSubC_8u_C1, uint8_t, (imageAndConstant<Sub, C1>))
OZRI_IMAGE_AND_VALUES_SFS(ozriSubC_8u_C3, uint8_t, (imageAndConstant<Sub, C3>))
OZRI_IMAGE_AND_VALUES_SFS(ozriSubC_8u_C4, uint8_t, (imageAndConstant<Sub, C4>))
OZRI_IMAGE_AND_VALUES_SFS(ozriSubC_8u_AC4, uint8_t, (imageAndConstant<Sub, AC4>))
OZRI_IMAGE_AND_VALUE_SFS(ozriSubC_16u_C1, uint16_t, (imageAndConstant<Sub, C1>))
OZRI_IMAGE_AND_VALUES_SFS(ozriSubC_16u_C3, uint16_t, (imageAndConstant<Sub, C3>))
OZRI_IMAGE_AND_VALUES_SFS(ozriSubC_16u_C4, uint16_t, (imageAndConstant<Sub, C4>))
OZRI_IMAGE_AND_VALUES_SFS(ozriSubC_16u_AC4, uint16_t, (imageAndConstant<Sub, AC4>))
OZRI_IMAGE_AND_VALUE_SFS(ozriSubC_16s_C1, int16_t, (imageAndConstant<Sub, C1>))
OZRI_IMAGE_AND_VALUES_SFS(ozriSubC_16s_C3, int16_t, (imageAndConstant<Sub, C3>))
OZRI_IMAGE_AND_VALUES_SFS(ozriSubC_16s_C4, int16_t, (imageAndConstant<Sub, C4>))
OZRI_IMAGE_AND_VALUES_SFS(ozriSubC_16s_AC4, int16_t, (imageAndConstant<Sub, AC4>))
OZRI_IMAGE_AND_VALUE(ozriSubC_32f_C1, float, (imageAndConstant<Sub, C1>))
OZRI_IMAGE_AND_VALUES(ozriSubC_32f_C3, float, (imageAndConstant<Sub, C3>))
OZRI_IMAGE_AND_VALUES(ozriSubC_32f_C4, float, (imageAndConstant<Sub, C4>))
OZRI_WITH_CONSTANT(ozriSubC_32f_AC4R, ozriSubC_32f_AC4IR, float, const float*, value, (imageAndConstant<Sub, AC4>),
                   (constantInPlace<Sub>))
