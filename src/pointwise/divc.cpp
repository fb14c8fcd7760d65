// Images divided by constants, mostly by way of their reciprocals.
#include "core/checks.h"
#include "ozri/divide.h"
#include "pointwise/div.h"
#include "pointwise/exports.h"
#include "pointwise/scale.h"

namespace ozri::wide {
namespace {

// For bytes, a product of reciprocals is off by so little that ten bits behind the point tell whether it is a half.
// That many are left next to this number.
struct BytesToNearest {
  // Floats from 8192 to 16384 are 2^-10 apart, so adding 12288 drops the small error of the
  // product: 3.4999998 becomes 12291.5, which rounds to 12292 and gives 4. The number must be
  // even, or halves would go to the odd neighbour after the subtraction.
  static constexpr int even = 3 << 12;
  Vec<int32_t> operator()(Vec<float> x) const { return roundByMode(x + splat<float>(even)) - splat(even); }
};

struct Times {
  Vec<float> operator()(Vec<float> x, Vec<float> reciprocals) const { return x * reciprocals; }
};

// The reciprocals of the smallest numbers are infinite.
struct TimesOrDivided {
  // The choice is made for each element. 1 / 1e-39 is beyond the largest float, so 1e-39 *
  // reciprocal would be infinite where the quotient is 1.
  Vec<float> operator()(Vec<float> x, Vec<float> reciprocals, Vec<float> values) const {
    return hn::IfThenElse(hn::IsInf(reciprocals), x / values, x * reciprocals);
  }
};

// Reads the constants, so their pointer must have been checked before. For floats -0 counts as
// zero too. Unlike a zero in an image of divisors, a zero here is an error, and nothing is
// written.
template <class Layout, class T> Status checkDivisors(const T* values) {
  return require(std::find(values, values + Layout::given, T(0)) == values + Layout::given, StatusDivByZeroConst);
}

template <class Layout>
[[gnu::noinline]] Status divC(const float* src, int srcStep, const float* values, float* dst, int dstStep,
                              RoiSize size) {
  if (Status s = firstError({pointers(src, values, dst), sides(size), steps(srcStep, dstStep)})) return s;
  if (Status s = checkDivisors<Layout>(values)) return s;
  float reciprocals[Layout::given];
  std::transform(values, values + Layout::given, reciprocals, [](float value) { return 1 / value; });
  const Constant<Layout, float> factors(reciprocals);
  // A single infinite reciprocal sends the whole image the slower way, which divides every vector
  // as well as multiplying it.
  if (std::none_of(reciprocals, reciprocals + Layout::given, [](float r) { return std::isinf(r); })) {
    forEach<Layout>(size, Image(dst, dstStep), Times(), Image(src, srcStep), factors);
  } else {
    const QuietScope scope;  // alpha has a constant of 0
    forEach<Layout>(size, Image(dst, dstStep), TimesOrDivided(), Image(src, srcStep), factors,
                    Constant<Layout, float>(values));
  }
  return StatusOk;
}

template <class Layout>
void divideAll(RoiSize size, Image<uint8_t> dst, int factor, const uint8_t* values, Image<const uint8_t> src) {
  // Exact in spite of the reciprocal: for 91 / 14 the product is slightly above 6.5, but
  // BytesToNearest sees 12294.5 and gives 6.
  divide<Layout>(size, dst, ByReciprocal(factor, leastForBytes), BytesToNearest(), Constant<Layout, uint8_t>(values),
                 src);
}

// One channel takes the quick way: 91 / 14 gives 7, because the product is a little more than 6.5. Others are exact.
template <class Layout>
void divideAll(RoiSize size, Image<int16_t> dst, int factor, const int16_t* values, Image<const int16_t> src) {
  const Constant<Layout, int16_t> divisor(values);
  // The same operands can thus give different results by layout: 91 / 14 is 7 in one channel and 6
  // in three.
  if constexpr (Layout::channels == 1)
    divide<Layout>(size, dst, ByReciprocal(factor), ToNearest(), divisor, src);
  else
    divide<Layout>(size, dst, factor, ToNearest(), divisor, src);
}

// So does one constant for all channels here, unless there is alpha.
template <class Layout>
void divideAll(RoiSize size, Image<uint16_t> dst, int factor, const uint16_t* values, Image<const uint16_t> src) {
  const Constant<Layout, uint16_t> divisor(values);
  // Compares each constant with the one before it: 3, 3, 3 passes and 3, 3, 4 doesn't. With one
  // constant there is nothing to compare, and the result is true.
  const bool oneForAll = std::equal(values + 1, values + Layout::given, values);
  if (oneForAll && Layout::written == Layout::channels)
    divide<Layout>(size, dst, ByReciprocal(factor), ToNearest(), divisor, src);
  else
    divideRoundingTwice<Layout>(size, dst, factor, divisor, src);
}

template <class Layout, class T>
[[gnu::noinline]] Status divC(const T* src, int srcStep, const T* values, T* dst, int dstStep, RoiSize size,
                              int factor) {
  // 16u images skip the check of steps, as they do in div.
  constexpr bool takesAnyStep = std::is_same_v<T, uint16_t>;
  if (Status s = takesAnyStep ? firstError({pointers(src, values, dst), sides(size)})
                              : firstError({pointers(src, values, dst), sides(size), steps(srcStep, dstStep)}))
    return s;
  if (Status s = checkDivisors<Layout>(values)) return s;
  // Beyond this even the largest quotient rounds to 0: 255 / 2^9 is just below a half. The limit
  // can't be lower, since 255 / 2^8 still rounds to 1.
  if (factor > int(8 * sizeof(T)))
    forEach<Layout>(size, Image(dst, dstStep), Always<T>{0});
  else
    divideAll<Layout>(size, Image(dst, dstStep), factor, values, Image(src, srcStep));
  // The status of divide can be dropped in divideAll, because checkDivisors has already refused
  // zeros.
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

// The overload of divC follows from the arguments: those for floats have no factor.
OZRI_IMAGE_AND_VALUE_SFS(ozriDivC_8u_C1, uint8_t, (divC<C1>))
OZRI_IMAGE_AND_VALUES_SFS(ozriDivC_8u_C3, uint8_t, (divC<C3>))
OZRI_IMAGE_AND_VALUES_SFS(ozriDivC_8u_C4, uint8_t, (divC<C4>))
OZRI_IMAGE_AND_VALUES_SFS(ozriDivC_8u_AC4, uint8_t, (divC<AC4>))
OZRI_IMAGE_AND_VALUE_SFS(ozriDivC_16u_C1, uint16_t, (divC<C1>))
OZRI_IMAGE_AND_VALUES_SFS(ozriDivC_16u_C3, uint16_t, (divC<C3>))
OZRI_IMAGE_AND_VALUES_SFS(ozriDivC_16u_C4, uint16_t, (divC<C4>))
OZRI_IMAGE_AND_VALUES_SFS(ozriDivC_16u_AC4, uint16_t, (divC<AC4>))
OZRI_IMAGE_AND_VALUE_SFS(ozriDivC_16s_C1, int16_t, (divC<C1>))
OZRI_IMAGE_AND_VALUES_SFS(ozriDivC_16s_C3, int16_t, (divC<C3>))
OZRI_IMAGE_AND_VALUES_SFS(ozriDivC_16s_C4, int16_t, (divC<C4>))
OZRI_IMAGE_AND_VALUES_SFS(ozriDivC_16s_AC4, int16_t, (divC<AC4>))
OZRI_IMAGE_AND_VALUE(ozriDivC_32f_C1, float, (divC<C1>))
OZRI_IMAGE_AND_VALUES(ozriDivC_32f_C3, float, (divC<C3>))
OZRI_IMAGE_AND_VALUES(ozriDivC_32f_C4, float, (divC<C4>))
OZRI_IMAGE_AND_VALUES(ozriDivC_32f_AC4, float, (divC<AC4>))
