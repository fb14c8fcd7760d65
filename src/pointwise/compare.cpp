// Masks from comparing two images, or an image with a constant.
#include "ozri/compare.h"

#include "core/checks.h"
#include "pointwise/rows.h"

namespace ozri::wide {
namespace {

// Writes a mask with one byte per pixel: all bits set where a relation holds in each channel that
// counts, 0 elsewhere. An exported function calls compare or compareWith, which check the
// arguments and call mark, which turns a CmpOp or an epsilon into a relation and runs Mask over
// the images. Mask makes a byte per element with results, then wholePixels joins the channels of a
// pixel. The relations are types, so the choice between them is made once per image.
struct Less {
  template <class V> auto operator()(V a, V b) const { return a < b; }
};
// For integers, the smaller of both is a exactly when a <= b. Floats take the second overload,
// preferred because it isn't a template, which is false where either side is NaN.
struct LessEq {
  template <class V> auto operator()(V a, V b) const { return smaller(a, b) == a; }
  auto operator()(Vec<float> a, Vec<float> b) const { return a <= b; }
};
struct Equal {
  template <class V> auto operator()(V a, V b) const { return a == b; }
};
// A difference of exactly eps still holds. NaN on either side fails, and so do two infinities of
// the same sign, whose difference is NaN.
struct EqualWithin {
  Vec<float> eps;
  auto operator()(Vec<float> a, Vec<float> b) const { return hn::Abs(a - b) <= eps; }
};

// Results as bytes, as many as fill a vector, with all bits set where the relation holds.
template <class Relation, class T> inline Vec<int8_t> results(Relation holds, const Vec<T>* a, const Vec<T>* b) {
  using Lane = hwy::MakeSigned<T>;
  // Each element becomes 0 or -1 in a signed type as wide as T. Both fit into narrower signed
  // types, so narrowing to bytes keeps them whole.
  auto at = [&](int i) { return bits<Lane>(hn::VecFromMask(Tag<T>(), holds(a[i], b[i]))); };
  if constexpr (sizeof(T) == 1)
    return at(0);
  else if constexpr (sizeof(T) == 2)
    return narrow<int8_t>({at(0), at(1)});
  else
    return narrow<int8_t>({narrow<int16_t>({at(0), at(1)}), narrow<int16_t>({at(2), at(3)})});
}

// A mask byte for each pixel whose channels all hold. `held` has the results of a vector of them, in their order; where
// vectors have two halves, each half has those of its own sixteen pixels.
inline Vec<uint8_t> wholePixels(C1, const Vec<int8_t>* held, Vec<int8_t>) { return bits<uint8_t>(held[0]); }

// Takes a vector's bytes to the pixels that begin there.
template <int vector> inline Vec<int8_t> gatherPixels(Vec<int8_t> v) {
  // Byte `pixel` of the result is byte 3 * pixel of the three vectors together, or 0 if that one
  // stands in another vector. Vector 0 serves pixels 0 to 5, vector 1 pixels 6 to 10, vector 2
  // pixels 11 to 15: pixel 6 begins at byte 18, which is byte 2 of vector 1. No pixel is served
  // twice, so the three results can be joined with |.
  return hn::TableLookupBytesOr0(v, bits<int8_t>(byteVector<[](int pixel) {
                                   const int at = 3 * pixel - 16 * vector;
                                   return 0 <= at && at < 16 ? at : -1;
                                 }>()));
}

inline Vec<uint8_t> wholePixels(C3, const Vec<int8_t>* held, Vec<int8_t>) {
  // Every byte and the two behind it, which may stand in the next vector.
  auto withNext = [](Vec<int8_t> v, Vec<int8_t> next) {
    const Tag<int8_t> d;
    // Byte i meets bytes i + 1 and i + 2. Pixel 5 begins at byte 15, so its other channels are
    // bytes 0 and 1 of the next vector.
    return v & hn::CombineShiftRightBytes<1>(d, next, v) & hn::CombineShiftRightBytes<2>(d, next, v);
  };
  // Zeros can follow the last vector, because its last pixel begins at byte 13 and ends at byte
  // 15.
  return bits<uint8_t>(gatherPixels<0>(withNext(held[0], held[1])) | gatherPixels<1>(withNext(held[1], held[2])) |
                       gatherPixels<2>(withNext(held[2], zero<int8_t>())));
}

// alpha: the elements that hold whatever they are.
inline Vec<uint8_t> wholePixels(C4, const Vec<int8_t>* held, Vec<int8_t> alpha) {
  // A pixel is 32 bits here and equals -1 only if all four bytes are set. FF FF FF 00 fails by
  // itself, but passes once alpha has set the fourth byte.
  auto at = [&](int i) { return bits<int32_t>(hn::VecFromMask(bits<int32_t>(held[i] | alpha) == splat(-1))); };
  return bits<uint8_t>(narrow<int8_t>({narrow<int16_t>({at(0), at(1)}), narrow<int16_t>({at(2), at(3)})}));
}

template <class Layout, class Relation> struct Mask {
  Relation holds;
  Vec<int8_t> alpha;

  template <class T, size_t n> Vec<uint8_t> operator()(const Several<T, n>& a, const Several<T, n>& b) const {
    Vec<int8_t> held[Layout::channels];
    // Each round makes one vector of bytes from sizeof(T) vectors of elements: for floats in three
    // channels, i = 2 reads parts 8 to 11.
    for (int i = 0; i < Layout::channels; ++i)
      held[i] = results<Relation, T>(holds, a.part + i * sizeof(T), b.part + i * sizeof(T));
    return wholePixels(Layout(), held, alpha);
  }
  // Bytes of one channel are a vector each.
  Vec<uint8_t> operator()(Vec<uint8_t> a, Vec<uint8_t> b) const {
    return bits<uint8_t>(results<Relation, uint8_t>(holds, &a, &b));
  }
};

template <class Layout, class Relation, class A, class B>
Status mark(RoiSize size, Image<uint8_t> mask, Relation holds, A a, B b) {
  using Whole = std::conditional_t<std::is_same_v<Layout, AC4>, C4, Layout>;
  // Mask sees AC4 as C4, for which wholePixels has an overload, so only the alpha passed here
  // keeps the fourth channel from counting.
  const bool hasAlpha = Layout::written < Layout::channels;
  forEachPixel<Layout>(size, mask, Mask<Whole, Relation>{holds, hasAlpha ? everyFourth<int8_t>() : zero<int8_t>()}, a,
                       b);
  return StatusOk;
}

template <class Layout, class A, class B> Status mark(RoiSize size, Image<uint8_t> mask, CmpOp op, A a, B b) {
  switch (op) {
    case CmpLess:
      return mark<Layout>(size, mask, Less(), a, b);
    case CmpLessEq:
      return mark<Layout>(size, mask, LessEq(), a, b);
    case CmpEq:
      return mark<Layout>(size, mask, Equal(), a, b);
    // Swaps the operands instead of negating a < b: with a NaN the result has to be false, and a
    // negation would make it true.
    case CmpGreaterEq:
      return mark<Layout>(size, mask, LessEq(), b, a);
    case CmpGreater:
      return mark<Layout>(size, mask, Less(), b, a);
  }
  // Reached when a caller in C passes a number that is none of the operators. The mask stays
  // untouched.
  return StatusBadArgument;
}

template <class Layout, class A, class B> Status mark(RoiSize size, Image<uint8_t> mask, float eps, A a, B b) {
  if (eps < 0) return StatusEpsilonError;
  return mark<Layout>(size, mask, EqualWithin{splat(eps)}, a, b);
}

// criterion: which relation has to hold, or by how much the channels may differ.
template <class Layout, class T, class Criterion>
Status compare(const T* src1, int src1Step, const T* src2, int src2Step, uint8_t* dst, int dstStep, RoiSize size,
               Criterion criterion) {
  // A wrong criterion is found only later, in mark, once all of these arguments have passed.
  if (Status s = firstError({pointers(src1, src2, dst), steps(src1Step, src2Step, dstStep), sides(size)})) return s;
  return mark<Layout>(size, Image(dst, dstStep), criterion, Image(src1, src1Step), Image(src2, src2Step));
}

template <class Layout, class T, class Criterion>
Status compareWith(const T* values, const T* src, int srcStep, uint8_t* dst, int dstStep, RoiSize size,
                   Criterion criterion) {
  if (Status s = firstError({pointers(values, src, dst), steps(srcStep, dstStep), sides(size)})) return s;
  // The image is the left operand, so CmpLess marks pixels that are below the constants.
  return mark<Layout>(size, Image(dst, dstStep), criterion, Image(src, srcStep), Constant<Layout, T>(values));
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

#define COMPARE(name, T, Layout, Criterion)                                                              \
  extern "C" Status name(const T* src1, int32_t src1Step, const T* src2, int32_t src2Step, uint8_t* dst, \
                         int32_t dstStep, RoiSize roiSize, Criterion criterion) {                        \
    return compare<Layout>(src1, src1Step, src2, src2Step, dst, dstStep, roiSize, criterion);            \
  }
#define COMPARE_WITH(name, T, Value, values, Layout, Criterion)                                                      \
  extern "C" Status name(const T* src, int32_t srcStep, Value value, uint8_t* dst, int32_t dstStep, RoiSize roiSize, \
                         Criterion criterion) {                                                                      \
    return compareWith<Layout>(values, src, srcStep, dst, dstStep, roiSize, criterion);                              \
  }
// The parameter lives until the function returns, so its address lets a single constant go the
// same way as an array.
#define COMPARE_VALUE(name, T, Layout, Criterion) COMPARE_WITH(name, T, T, &value, Layout, Criterion)
#define COMPARE_VALUES(name, T, Layout, Criterion) COMPARE_WITH(name, T, const T*, value, Layout, Criterion)

COMPARE(ozriCompare_8u_C1R, uint8_t, C1, CmpOp)
COMPARE(ozriCompare_8u_C3R, uint8_t, C3, CmpOp)
COMPARE(ozriCompare_8u_C4R, uint8_t, C4, CmpOp)
COMPARE(ozriCompare_8u_AC4R, uint8_t, AC4, CmpOp)
COMPARE(ozriCompare_16u_C1R, uint16_t, C1, CmpOp)
COMPARE(ozriCompare_16u_C3R, uint16_t, C3, CmpOp)
COMPARE(ozriCompare_16u_C4R, uint16_t, C4, CmpOp)
COMPARE(ozriCompare_16u_AC4R, uint16_t, AC4, CmpOp)
COMPARE(ozriCompare_16s_C1R, int16_t, C1, CmpOp)
COMPARE(ozriCompare_16s_C3R, int16_t, C3, CmpOp)
COMPARE(ozriCompare_16s_C4R, int16_t, C4, CmpOp)
COMPARE(ozriCompare_16s_AC4R, int16_t, AC4, CmpOp)
COMPARE(ozriCompare_32f_C1R, float, C1, CmpOp)
COMPARE(ozriCompare_32f_C3R, float, C3, CmpOp)
COMPARE(ozriCompare_32f_C4R, float, C4, CmpOp)
COMPARE(ozriCompare_32f_AC4R, float, AC4, CmpOp)

COMPARE_VALUE(ozriCompareC_8u_C1R, uint8_t, C1, CmpOp)
COMPARE_VALUES(ozriCompareC_8u_C3R, uint8_t, C3, CmpOp)
COMPARE_VALUES(ozriCompareC_8u_C4R, uint8_t, C4, CmpOp)
COMPARE_VALUES(ozriCompareC_8u_AC4R, uint8_t, AC4, CmpOp)
COMPARE_VALUE(ozriCompareC_16u_C1R, uint16_t, C1, CmpOp)
COMPARE_VALUES(ozriCompareC_16u_C3R, uint16_t, C3, CmpOp)
COMPARE_VALUES(ozriCompareC_16u_C4R, uint16_t, C4, CmpOp)
COMPARE_VALUES(ozriCompareC_16u_AC4R, uint16_t, AC4, CmpOp)
COMPARE_VALUE(ozriCompareC_16s_C1R, int16_t, C1, CmpOp)
COMPARE_VALUES(ozriCompareC_16s_C3R, int16_t, C3, CmpOp)
COMPARE_VALUES(ozriCompareC_16s_C4R, int16_t, C4, CmpOp)
COMPARE_VALUES(ozriCompareC_16s_AC4R, int16_t, AC4, CmpOp)
COMPARE_VALUE(ozriCompareC_32f_C1R, float, C1, CmpOp)
COMPARE_VALUES(ozriCompareC_32f_C3R, float, C3, CmpOp)
COMPARE_VALUES(ozriCompareC_32f_C4R, float, C4, CmpOp)
COMPARE_VALUES(ozriCompareC_32f_AC4R, float, AC4, CmpOp)

COMPARE(ozriCompareEqualEps_32f_C1R, float, C1, float)
COMPARE(ozriCompareEqualEps_32f_C3R, float, C3, float)
COMPARE(ozriCompareEqualEps_32f_C4R, float, C4, float)
COMPARE(ozriCompareEqualEps_32f_AC4R, float, AC4, float)
COMPARE_VALUE(ozriCompareEqualEpsC_32f_C1R, float, C1, float)
COMPARE_VALUES(ozriCompareEqualEpsC_32f_C3R, float, C3, float)
COMPARE_VALUES(ozriCompareEqualEpsC_32f_C4R, float, C4, float)
COMPARE_VALUES(ozriCompareEqualEpsC_32f_AC4R, float, AC4, float)
