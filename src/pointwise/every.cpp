// The smaller or the larger of two images, element by element.
#include "ozri/every.h"

#include "core/checks.h"
#include "pointwise/rows.h"

namespace ozri::wide {
namespace {

// Of two floats the second stays where they are equal or one is NaN.
struct Smaller {
  // For floats the order of the operands shows: a comes from src1 and b from src2, so 1.5 and NaN
  // give NaN, while NaN and 1.5 give 1.5.
  template <class V> V operator()(V a, V b) const { return smaller(a, b); }
};
// It has the same form as Smaller and no state either, so it can stand in as Rule with no change
// to the function below.
struct Larger {
  template <class V> V operator()(V a, V b) const { return larger(a, b); }
};

// Callers name Rule and Layout, and T follows from the pointers, so both sources and the
// destination share one element type. ozriMinEvery_8u_C1R and ozriMinEvery_8u_C1IR meet in the
// same instance.
template <class Rule, class Layout, class T>
[[gnu::noinline]] Status every(const T* src1, int src1Step, const T* src2, int src2Step, T* dst, int dstStep,
                               RoiSize size) {
  // A nonzero status returns here, before anything is written to dst.
  if (Status s = firstError({pointers(src1, src2, dst), sides(size), steps(src1Step, src2Step, dstStep)})) return s;
  // src1 has to stay ahead of src2, as their order is that of a and b in the rule.
  forEach<Layout>(size, Image(dst, dstStep), Rule(), Image(src1, src1Step), Image(src2, src2Step));
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

#define EVERY(name, T, Rule)                                                                                        \
  extern "C" Status name(const T* src1, int32_t src1Step, const T* src2, int32_t src2Step, T* dst, int32_t dstStep, \
                         RoiSize roiSize) {                                                                         \
    return every<Rule, C1>(src1, src1Step, src2, src2Step, dst, dstStep, roiSize);                                  \
  }
// srcDst goes in twice, as second source and as destination: with Smaller, 7 in src and 9 in
// srcDst leave 7 in srcDst. A float NaN in src leaves the element of srcDst as it was.
#define EVERY_IN_PLACE(name, T, Rule, Layout)                                                             \
  extern "C" Status name(const T* src, int32_t srcStep, T* srcDst, int32_t srcDstStep, RoiSize roiSize) { \
    return every<Rule, Layout>(src, srcStep, srcDst, srcDstStep, srcDst, srcDstStep, roiSize);            \
  }

// Out of place there are only one-channel images, and none of int16_t; in place, four element
// types come in four layouts each. The compiler does not notice a rule or layout that disagrees
// with the name beside it.
EVERY(ozriMinEvery_8u_C1R, uint8_t, Smaller)
EVERY(ozriMinEvery_16u_C1R, uint16_t, Smaller)
EVERY(ozriMinEvery_32f_C1R, float, Smaller)
EVERY_IN_PLACE(ozriMinEvery_8u_C1IR, uint8_t, Smaller, C1)
EVERY_IN_PLACE(ozriMinEvery_8u_C3IR, uint8_t, Smaller, C3)
EVERY_IN_PLACE(ozriMinEvery_8u_C4IR, uint8_t, Smaller, C4)
EVERY_IN_PLACE(ozriMinEvery_8u_AC4IR, uint8_t, Smaller, AC4)
EVERY_IN_PLACE(ozriMinEvery_16u_C1IR, uint16_t, Smaller, C1)
EVERY_IN_PLACE(ozriMinEvery_16u_C3IR, uint16_t, Smaller, C3)
EVERY_IN_PLACE(ozriMinEvery_16u_C4IR, uint16_t, Smaller, C4)
EVERY_IN_PLACE(ozriMinEvery_16u_AC4IR, uint16_t, Smaller, AC4)
EVERY_IN_PLACE(ozriMinEvery_16s_C1IR, int16_t, Smaller, C1)
EVERY_IN_PLACE(ozriMinEvery_16s_C3IR, int16_t, Smaller, C3)
EVERY_IN_PLACE(ozriMinEvery_16s_C4IR, int16_t, Smaller, C4)
EVERY_IN_PLACE(ozriMinEvery_16s_AC4IR, int16_t, Smaller, AC4)
EVERY_IN_PLACE(ozriMinEvery_32f_C1IR, float, Smaller, C1)
EVERY_IN_PLACE(ozriMinEvery_32f_C3IR, float, Smaller, C3)
EVERY_IN_PLACE(ozriMinEvery_32f_C4IR, float, Smaller, C4)
EVERY_IN_PLACE(ozriMinEvery_32f_AC4IR, float, Smaller, AC4)

EVERY(ozriMaxEvery_8u_C1R, uint8_t, Larger)
EVERY(ozriMaxEvery_16u_C1R, uint16_t, Larger)
EVERY(ozriMaxEvery_32f_C1R, float, Larger)
EVERY_IN_PLACE(ozriMaxEvery_8u_C1IR, uint8_t, Larger, C1)
EVERY_IN_PLACE(ozriMaxEvery_8u_C3IR, uint8_t, Larger, C3)
EVERY_IN_PLACE(ozriMaxEvery_8u_C4IR, uint8_t, Larger, C4)
EVERY_IN_PLACE(ozriMaxEvery_8u_AC4IR, uint8_t, Larger, AC4)
EVERY_IN_PLACE(ozriMaxEvery_16u_C1IR, uint16_t, Larger, C1)
EVERY_IN_PLACE(ozriMaxEvery_16u_C3IR, uint16_t, Larger, C3)
EVERY_IN_PLACE(ozriMaxEvery_16u_C4IR, uint16_t, Larger, C4)
EVERY_IN_PLACE(ozriMaxEvery_16u_AC4IR, uint16_t, Larger, AC4)
EVERY_IN_PLACE(ozriMaxEvery_16s_C1IR, int16_t, Larger, C1)
EVERY_IN_PLACE(ozriMaxEvery_16s_C3IR, int16_t, Larger, C3)
EVERY_IN_PLACE(ozriMaxEvery_16s_C4IR, int16_t, Larger, C4)
EVERY_IN_PLACE(ozriMaxEvery_16s_AC4IR, int16_t, Larger, AC4)
EVERY_IN_PLACE(ozriMaxEvery_32f_C1IR, float, Larger, C1)
EVERY_IN_PLACE(ozriMaxEvery_32f_C3IR, float, Larger, C3)
EVERY_IN_PLACE(ozriMaxEvery_32f_C4IR, float, Larger, C4)
EVERY_IN_PLACE(ozriMaxEvery_32f_AC4IR, float, Larger, AC4)
