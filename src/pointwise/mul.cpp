// Multiplication of images and constants.
#include <algorithm>

#include "core/checks.h"
#include "ozri/multiply.h"
#include "pointwise/exports.h"
#include "pointwise/rows.h"
#include "pointwise/scale.h"

namespace ozri::wide {
namespace {

// Exact products, in lanes that hold them whole. Those of unsigned elements need every bit.
inline Pair<int16_t> products(Vec<uint8_t> a, Vec<uint8_t> b) { return widen(a) * widen(b); }

// For 16-bit elements the 32-bit product is put together from its two halves: 300 * 300 = 90000 is
// 0x15F90, low 0x5F90 and high 1. MulHigh goes by the sign of V. Products of unsigned words fill
// all 32 bits, so 65535 * 65535 stands in an int32_t lane as a negative number; the scaling behind
// must read it as unsigned, as ScaleDownFull does.
template <class V> inline Pair<int32_t> products(V a, V b) {
  const V low = a * b, high = hn::MulHigh(a, b);
  return {bits<int32_t>(hn::InterleaveLower(low, high)),
          bits<int32_t>(hn::InterleaveUpper(hn::DFromV<V>(), low, high))};
}

// Serves as the whole operation where the factor is 0, and as the first step of ScaledUp.
struct Clamped {
  Vec<float> operator()(Vec<float> a, Vec<float> b) const { return a * b; }
  // Products from 32768 on count as negative there: without the sign they are still above 255. 32768 itself, which has
  // no counterpart, is no product of two bytes.
  Vec<uint8_t> operator()(Vec<uint8_t> a, Vec<uint8_t> b) const {
    // 200 * 200 = 40000 stands in its lane as -25536. Narrowed like that it would become 0; its
    // absolute value, 25536, becomes 255 as it should. The largest product, 65025, stands as -511
    // and still ends up above 255.
    const auto exact = products(a, b);
    return narrow<uint8_t>({hn::Abs(exact.low), hn::Abs(exact.high)});
  }
  // -32768 * -32768 is 2 to the power of 30, which the 32-bit lane holds, so that clamping happens
  // in the narrowing alone.
  Vec<int16_t> operator()(Vec<int16_t> a, Vec<int16_t> b) const { return narrow<int16_t>(products(a, b)); }
  // All bits set, unless the product's upper half is 0.
  Vec<uint16_t> operator()(Vec<uint16_t> a, Vec<uint16_t> b) const {
    // 200 * 300 = 60000 has an upper half of 0 and stays. 300 * 300 = 90000 has 1 there, and the
    // mask turns the lower half into 65535.
    return hn::Or(a * b, hn::VecFromMask(hn::MulHigh(a, b) != zero<uint16_t>()));
  }
};

// Factors above 0 scale the exact product.
template <class T, class Scale> struct ScaledDown {
  Scale scale;
  Vec<T> operator()(Vec<T> a, Vec<T> b) const {
    // The product must be exact up to here: were it clamped first, 200 * 200 with a factor of 4
    // would give 16 instead of 2500, clamped to 255.
    const auto exact = products(a, b);
    return narrow<T>({scale(exact.low), scale(exact.high)});
  }
};

// The quick way for bytes and factors from 1 to 15: a multiplication that divides by 2 to the power of 15 and rounds
// halves up. Operands shifted by 15 bits less the factor make that the division asked for. Where the result's lowest
// bit ended up 1 by rounding a half, the product's lower 16 bits are 0x4000.
struct ScaledDownBytes {
  Vec<int16_t> a, b;
  // The two shifts add up to 15 - factor: 3 and 7 for a factor of 5, 0 and 3 for 12. Neither
  // exceeds 7, because 255 << 7 = 32640 is the most that a signed lane takes. A factor of 0 would
  // need 8.
  explicit ScaledDownBytes(int factor)
      : a(splat<int16_t>(1 << std::max(0, 8 - factor))), b(splat<int16_t>(1 << std::min(7, 15 - factor))) {}

  static Vec<int16_t> scaled(Vec<int16_t> x, Vec<int16_t> y) {
    // The mask is -1 where it holds, so adding it takes the 1 back. With a factor of 1, 1 * 1
    // becomes 128 * 128 = 0x4000, is rounded up to 1 and corrected to 0. 3 * 1 becomes 0xC000, and
    // its 2 is even already and stays.
    return hn::MulFixedPoint15(x, y) + bits<int16_t>(hn::VecFromMask(x * y == splat<int16_t>(0x4000)));
  }
  Vec<uint8_t> operator()(Vec<uint8_t> first, Vec<uint8_t> second) const {
    const auto x = widen(first), y = widen(second);
    return narrow<uint8_t>({scaled(x.low * a, y.low * b), scaled(x.high * a, y.high * b)});
  }
};

// Factors below 0 may scale the clamped one, which grows.
template <class T, class Scale> struct ScaledUp {
  Scale scale;
  Vec<T> operator()(Vec<T> a, Vec<T> b) const {
    // Clamping before the shift loses nothing, as a value at the limit only moves further out: 20
    // * 20 is clamped to 255, doubled to 510 and narrowed to 255 again.
    const auto clamped = widen(Clamped()(a, b));
    return narrow<T>({scale(clamped.low), scale(clamped.high)});
  }
};

// Floats have no scale factor, so the argument goes unused. Overload resolution prefers this
// function for Image<float>.
template <class Layout, class... Operand> void multiply(RoiSize size, Image<float> dst, int, Operand... operands) {
  forEach<Layout>(size, dst, Clamped(), operands...);
}

template <class Layout, class T, class... Operand>
void multiply(RoiSize size, Image<T> dst, int factor, Operand... operands) {
  using Lane = std::conditional_t<sizeof(T) == 1, int16_t, int32_t>;
  using Down = std::conditional_t<std::is_signed_v<T>, ScaleDown<Lane>, ScaleDownFull<Lane>>;
  using Up = ScaleUp<T, Lane>;
  if (factor == 0) {
    forEach<Layout>(size, dst, Clamped(), operands...);
  } else if (factor < 0) {
    forEach<Layout>(size, dst, ScaledUp<T, Up>{Up(factor)}, operands...);
  } else {
    if constexpr (sizeof(T) == 1)
      if (factor < 16) return void(forEach<Layout>(size, dst, ScaledDownBytes(factor), operands...));
    // Beyond these limits the largest product rounds to 0. Bytes: 65025 / 65536 still gives 1, but
    // half of that is below a half. Signed words: 2 to the power of 30 gives 1 with a factor of
    // 30, and with 31 exactly a half, which goes to the even 0.
    if (factor > int(16 * sizeof(T)) - 2 * std::is_signed_v<T>) return void(forEach<Layout>(size, dst, Always<T>{0}));
    // Of the byte factors only 16 gets here.
    forEach<Layout>(size, dst, ScaledDown<T, Down>{Down(factor)}, operands...);
  }
}

template <class Layout, class T>
[[gnu::noinline]] Status twoImages(const T* src1, int src1Step, const T* src2, int src2Step, T* dst, int dstStep,
                                   RoiSize size, int factor = 0) {
  // The order in the list decides which error is reported when several apply. Some layouts put the
  // width before the pointers; the others have StatusOk in its place.
  if (Status s =
          firstError({sizeComesFirst<Layout> ? side(size.width) : StatusOk, pointers(src1, src2, dst), sides(size)}))
    return s;
  multiply<Layout>(size, Image(dst, dstStep), factor, Image(src1, src1Step), Image(src2, src2Step));
  return StatusOk;
}

template <class Layout, class T>
[[gnu::noinline]] Status imageAndConstant(const T* src, int srcStep, const T* values, T* dst, int dstStep, RoiSize size,
                                          int factor = 0) {
  // The constants are checked along with the images, before Constant is made from their address.
  if (Status s = firstError({pointers(src, values, dst), sides(size)})) return s;
  multiply<Layout>(size, Image(dst, dstStep), factor, Image(src, srcStep), Constant<Layout, T>(values));
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

// The functions defined here are also template arguments of sqr in powers.cpp, so their names and
// parameters must fit there.
OZRI_TWO_IMAGES_SFS(ozriMul_8u_C1, uint8_t, (twoImages<C1>))
OZRI_TWO_IMAGES_SFS(ozriMul_8u_C3, uint8_t, (twoImages<C3>))
OZRI_TWO_IMAGES_SFS(ozriMul_8u_C4, uint8_t, (twoImages<C4>))
OZRI_TWO_IMAGES_SFS(ozriMul_8u_AC4, uint8_t, (twoImages<AC4>))
OZRI_TWO_IMAGES_SFS(ozriMul_16u_C1, uint16_t, (twoImages<C1>))
OZRI_TWO_IMAGES_SFS(ozriMul_16u_C3, uint16_t, (twoImages<C3>))
OZRI_TWO_IMAGES_SFS(ozriMul_16u_C4, uint16_t, (twoImages<C4>))
OZRI_TWO_IMAGES_SFS(ozriMul_16u_AC4, uint16_t, (twoImages<AC4>))
OZRI_TWO_IMAGES_SFS(ozriMul_16s_C1, int16_t, (twoImages<C1>))
OZRI_TWO_IMAGES_SFS(ozriMul_16s_C3, int16_t, (twoImages<C3>))
OZRI_TWO_IMAGES_SFS(ozriMul_16s_C4, int16_t, (twoImages<C4>))
OZRI_TWO_IMAGES_SFS(ozriMul_16s_AC4, int16_t, (twoImages<AC4>))
OZRI_TWO_IMAGES(ozriMul_32f_C1, float, (twoImages<C1>))
OZRI_TWO_IMAGES(ozriMul_32f_C3, float, (twoImages<C3>))
OZRI_TWO_IMAGES(ozriMul_32f_C4, float, (twoImages<C4>))
OZRI_TWO_IMAGES(ozriMul_32f_AC4, float, (twoImages<AC4>))

OZRI_IMAGE_AND_VALUE_SFS(ozriMulC_8u_C1, uint8_t, (imageAndConstant<C1>))
OZRI_IMAGE_AND_VALUES_SFS(ozriMulC_8u_C3, uint8_t, (imageAndConstant<C3>))
OZRI_IMAGE_AND_VALUES_SFS(ozriMulC_8u_C4, uint8_t, (imageAndConstant<C4>))
OZRI_IMAGE_AND_VALUES_SFS(ozriMulC_8u_AC4, uint8_t, (imageAndConstant<AC4>))
OZRI_IMAGE_AND_VALUE_SFS(ozriMulC_16u_C1, uint16_t, (imageAndConstant<C1>))
OZRI_IMAGE_AND_VALUES_SFS(ozriMulC_16u_C3, uint16_t, (imageAndConstant<C3>))
OZRI_IMAGE_AND_VALUES_SFS(ozriMulC_16u_C4, uint16_t, (imageAndConstant<C4>))
OZRI_IMAGE_AND_VALUES_SFS(ozriMulC_16u_AC4, uint16_t, (imageAndConstant<AC4>))
OZRI_IMAGE_AND_VALUE_SFS(ozriMulC_16s_C1, int16_t, (imageAndConstant<C1>))
OZRI_IMAGE_AND_VALUES_SFS(ozriMulC_16s_C3, int16_t, (imageAndConstant<C3>))
OZRI_IMAGE_AND_VALUES_SFS(ozriMulC_16s_C4, int16_t, (imageAndConstant<C4>))
OZRI_IMAGE_AND_VALUES_SFS(ozriMulC_16s_AC4, int16_t, (imageAndConstant<AC4>))
OZRI_IMAGE_AND_VALUE(ozriMulC_32f_C1, float, (imageAndConstant<C1>))
OZRI_IMAGE_AND_VALUES(ozriMulC_32f_C3, float, (imageAndConstant<C3>))
OZRI_IMAGE_AND_VALUES(ozriMulC_32f_C4, float, (imageAndConstant<C4>))
OZRI_IMAGE_AND_VALUES(ozriMulC_32f_AC4, float, (imageAndConstant<AC4>))
