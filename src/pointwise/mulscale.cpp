// Products in which the highest number of the type counts as 1: divided by it, and rounded down.
#include "core/checks.h"
#include "ozri/multiply.h"
#include "pointwise/exports.h"
#include "pointwise/rows.h"

namespace ozri::wide {
namespace {

// Has calls for unsigned bytes and words only. Neither result can exceed the type, since the
// product is at most the square of the highest number.
struct MulScale {
  // For every product of two bytes, x / 255 is (x + 1) * 257 / 65536.
  Vec<uint8_t> operator()(Vec<uint8_t> a, Vec<uint8_t> b) const {
    const auto product = widen(a) * widen(b);
    auto scaled = [](Vec<int16_t> x) {
      // x + 1 is at most 65026, which fits in 16 bits only without a sign, hence the unsigned
      // view. 254 gives 255 * 257 = 65535 and so 0; 255 gives 256 * 257 = 65792 and so 1; 65025
      // gives 255.
      return bits<int16_t>(hn::MulHigh(bits<uint16_t>(x + splat<int16_t>(1)), splat<uint16_t>(257)));
    };
    return narrow<uint8_t>({scaled(product.low), scaled(product.high)});
  }
  // Of words it is the product's upper half, and 1 more where both halves add up to 65535 or more.
  Vec<uint16_t> operator()(Vec<uint16_t> a, Vec<uint16_t> b) const {
    const auto low = a * b, high = hn::MulHigh(a, b);
    // The product is high * 65536 + low, which is high * 65535 + (high + low). That rest holds
    // 65535 at most once, as high never exceeds 65534. The mask is -1, so subtracting it adds 1.
    // For 65535 * 65535, high is 65534 and low is 1: they add up to 65535, and the result is
    // 65535.
    return high - hn::VecFromMask(hn::SaturatedAdd(low, high) == splat<uint16_t>(0xFFFF));
  }
};

template <class Layout, class T>
[[gnu::noinline]] Status twoImages(const T* src1, int src1Step, const T* src2, int src2Step, T* dst, int dstStep,
                                   RoiSize size) {
  // Where the size comes first, both sides are checked ahead of the pointers, unlike in mul.cpp,
  // where it is the width alone. Steps are checked here, too, before the size of the other
  // layouts.
  if (Status s = firstError({sizeComesFirst<Layout> ? sides(size) : StatusOk, pointers(src1, src2, dst),
                             steps(src1Step, src2Step, dstStep), sides(size)}))
    return s;
  forEach<Layout>(size, Image(dst, dstStep), MulScale(), Image(src1, src1Step), Image(src2, src2Step));
  return StatusOk;
}

template <class Layout, class T>
[[gnu::noinline]] Status imageAndConstant(const T* src, int srcStep, const T* values, T* dst, int dstStep,
                                          RoiSize size) {
  // Here the order is the same for every layout: pointers, steps, size.
  if (Status s = firstError({pointers(src, values, dst), steps(srcStep, dstStep), sides(size)})) return s;
  forEach<Layout>(size, Image(dst, dstStep), MulScale(), Image(src, srcStep), Constant<Layout, T>(values));
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

// These take no scale factor, as the division is fixed by the type.
OZRI_PLAIN_TWO_IMAGES(ozriMulScale_8u_C1, uint8_t, (twoImages<C1>))
OZRI_PLAIN_TWO_IMAGES(ozriMulScale_8u_C3, uint8_t, (twoImages<C3>))
OZRI_PLAIN_TWO_IMAGES(ozriMulScale_8u_C4, uint8_t, (twoImages<C4>))
OZRI_PLAIN_TWO_IMAGES(ozriMulScale_8u_AC4, uint8_t, (twoImages<AC4>))
OZRI_PLAIN_TWO_IMAGES(ozriMulScale_16u_C1, uint16_t, (twoImages<C1>))
OZRI_PLAIN_TWO_IMAGES(ozriMulScale_16u_C3, uint16_t, (twoImages<C3>))
OZRI_PLAIN_TWO_IMAGES(ozriMulScale_16u_C4, uint16_t, (twoImages<C4>))
OZRI_PLAIN_TWO_IMAGES(ozriMulScale_16u_AC4, uint16_t, (twoImages<AC4>))

OZRI_PLAIN_IMAGE_AND_VALUE(ozriMulCScale_8u_C1, uint8_t, (imageAndConstant<C1>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriMulCScale_8u_C3, uint8_t, (imageAndConstant<C3>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriMulCScale_8u_C4, uint8_t, (imageAndConstant<C4>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriMulCScale_8u_AC4, uint8_t, (imageAndConstant<AC4>))
OZRI_PLAIN_IMAGE_AND_VALUE(ozriMulCScale_16u_C1, uint16_t, (imageAndConstant<C1>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriMulCScale_16u_C3, uint16_t, (imageAndConstant<C3>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriMulCScale_16u_C4, uint16_t, (imageAndConstant<C4>))
OZRI_PLAIN_IMAGE_AND_VALUES(ozriMulCScale_16u_AC4, uint16_t, (imageAndConstant<AC4>))
