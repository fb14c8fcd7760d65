// Thresholds: every element next to a constant of its channel, and replaced where the comparison holds.
#include "ozri/threshold.h"

#include "core/checks.h"
#include "core/exports.h"
#include "pointwise/rows.h"

namespace ozri::wide {
namespace {

// The way the comparisons are written decides what becomes of NaN and of zeros with a sign.
struct ClampGreater {  // x < t ? x : t
  // With a threshold of 100, 150 becomes 100 and 40 stays. A comparison with NaN is false, so an
  // element that is NaN becomes the threshold, and a threshold that is NaN takes the place of
  // every element. Of two zeros with different signs the threshold's is stored, as neither is
  // smaller.
  template <class V> V operator()(V x, V t) const { return smaller(x, t); }
};
// The counterpart, which raises what lies below the threshold. It needs a comparison of its own:
// exchanging the arguments of the other one would return x instead of t for NaN and for equal
// zeros.
struct ClampLess {  // x > t ? x : t
  // With a threshold of 10, 3 becomes 10 and 200 stays. NaN becomes the threshold here, too, so
  // both clamps rid an image of NaN as long as the threshold is a number.
  template <class V> V operator()(V x, V t) const { return larger(x, t); }
};
// Unlike in ClampGreater, what is stored is independent of the threshold and may lie on either
// side of it: with a threshold of 100 and a value of 255, 101 becomes 255, while 100 stays.
struct ReplaceGreater {
  // NaN isn't greater than anything, so it stays in the image, where ClampGreater would replace it
  // by the threshold. With a threshold of NaN nothing is replaced.
  template <class V> V operator()(V x, V t, V value) const { return hn::IfThenElse(x > t, value, x); }
};
// Two calls that differ only in what they do with NaN. For vectors of floats the compiler prefers
// the one that isn't a template; the integer types get the template.
struct ReplaceLess {
  // An element equal to the threshold stays: with a threshold of 50 and a value of 0, 49 becomes 0
  // and 50 is kept.
  template <class V> V operator()(V x, V t, V value) const { return hn::IfThenElse(x < t, value, x); }
  // Written the other way round, so that NaN, for which x >= t is false, is replaced by the value.
  // With x < t it would stay. For all other numbers both forms agree, including zeros with
  // different signs, which count as equal and keep x. A threshold of NaN replaces every element.
  // This isn't symmetric to ReplaceGreater, which keeps NaN, so the two must not be brought into
  // one form.
  Vec<float> operator()(Vec<float> x, Vec<float> t, Vec<float> value) const { return hn::IfThenElse(x >= t, x, value); }
};
// Both comparisons look at the original element, so a value just put in isn't compared again. With
// thresholds 50 and 200 and a valueLT of 220, 30 becomes 220 and stays so, though 220 is above the
// upper threshold. Two passes over the image, one for each threshold, could give something else.
struct ReplaceOutside {
  // The parameters must stand in the order in which replaceOutside passes its arrays; all have the
  // same type, so the compiler wouldn't notice an exchange. For floats the inner call picks the
  // overload of ReplaceLess made for them: NaN isn't above thresholdGT, then fails x >=
  // thresholdLT, and becomes valueLT.
  template <class V> V operator()(V x, V thresholdLT, V valueLT, V thresholdGT, V valueGT) const {
    return hn::IfThenElse(x > thresholdGT, valueGT, ReplaceLess()(x, thresholdLT, valueLT));
  }
};

// Takes any number of arrays of constants, so that the functions with one, two and four of them
// share the same order of errors.
template <class T, class... Constants>
Status check(const T* src, int srcStep, const T* dst, int dstStep, RoiSize size, const Constants*... constants) {
  // Pointers to constants come last: if one of them is null and the size is wrong as well, the
  // size is reported. Functions for one channel take their constants by value and pass the address
  // of the parameter, so for them this last check can't fail.
  return firstError({pointers(src, dst), sides(size), steps(srcStep, dstStep), pointers(constants...)});
}

// constants: one array for each argument of the rule behind the element.
template <class Rule, class Layout, class T, class... Constants>
[[gnu::noinline]] Status apply(const T* src, int srcStep, T* dst, int dstStep, RoiSize size,
                               const Constants*... constants) {
  // Nothing is read or written before this, neither pixels nor constants.
  if (Status s = check(src, srcStep, dst, dstStep, size, constants...)) return s;
  // The arrays expand in the order given, behind the element, so their number must be that of the
  // rule's remaining parameters: one for the clamps, two for the replacements, four for
  // ReplaceOutside. The rules have no members, so what forEach returns isn't needed. For the
  // functions in place, src and dst are the same image, which forEach allows.
  forEach<Layout>(size, Image(dst, dstStep), Rule(), Image(src, srcStep), Constant<Layout, T>(constants)...);
  return StatusOk;
}

// Chooses the rule at run time. The functions with GT or LT in their names go to apply directly
// with the same rules, so both ways give the same pixels.
template <class Layout, class T>
Status clampBy(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, const T* threshold, CmpOp op) {
  // The operation says which elements are changed, not which are kept: CmpGreater lowers those
  // above the threshold to it.
  if (op == CmpGreater) return apply<ClampGreater, Layout>(src, srcStep, dst, dstStep, size, threshold);
  // Other operations, such as a comparison for equality, fall through to the error below and leave
  // dst untouched.
  if (op == CmpLess) return apply<ClampLess, Layout>(src, srcStep, dst, dstStep, size, threshold);
  // Fixed: here it is reported after all else.
  return firstError({check(src, srcStep, dst, dstStep, size, threshold), StatusNotSupported});
}

// Like clampBy, but with a value of its own for the elements replaced, and with another order of
// errors.
template <class Layout, class T>
Status replaceBy(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, const T* threshold, const T* value,
                 CmpOp op) {
  // Fixed: an operation that there isn't is reported before all else.
  if (op == CmpGreater) return apply<ReplaceGreater, Layout>(src, srcStep, dst, dstStep, size, threshold, value);
  // The choice is made before any check, and apply then does the checking for both operations.
  if (op == CmpLess) return apply<ReplaceLess, Layout>(src, srcStep, dst, dstStep, size, threshold, value);
  // With an unknown operation and a null src, the answer here is StatusNotSupported, while clampBy
  // reports the pointer.
  return StatusNotSupported;
}

// Replaces below one threshold and above another in a single pass, after making sure that the two
// are in order for each channel.
template <class Layout, class T>
[[gnu::noinline]] Status replaceOutside(const T* src, int srcStep, T* dst, int dstStep, RoiSize size,
                                        const T* thresholdLT, const T* valueLT, const T* thresholdGT,
                                        const T* valueGT) {
  // apply would check all this again, but the loop below reads the thresholds before that, so null
  // pointers must be found here. It also means that a wrong size or step is reported ahead of
  // wrong thresholds.
  if (Status s = check(src, srcStep, dst, dstStep, size, thresholdLT, valueLT, thresholdGT, valueGT)) return s;
  // One pair out of order in any channel is enough for the error, and dst isn't touched then. With
  // 100 as the lower and 50 as the upper threshold, 70 would be both too low and too high. Equal
  // thresholds pass: with 100 for both, only 100 itself is kept. A threshold of NaN passes as
  // well, since the comparison is false.
  for (int c = 0; c < Layout::given; ++c)
    if (loadOne<T>(thresholdGT + c) < loadOne<T>(thresholdLT + c)) return StatusThresholdOrderError;
  // From here on no element can meet both conditions as long as the thresholds are numbers, so it
  // doesn't matter which one ReplaceOutside tests first.
  return apply<ReplaceOutside, Layout>(src, srcStep, dst, dstStep, size, thresholdLT, valueLT, thresholdGT, valueGT);
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

// The two placements of a function. `arguments` are declared behind the size, and passed to the function as the
// macro's last arguments say.
#define THRESHOLD(stem, T, arguments, function, ...)                                                 \
  extern "C" Status stem##R(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize, \
                            OZRI_BARE arguments) {                                                   \
    return OZRI_BARE function(src, srcStep, dst, dstStep, roiSize, __VA_ARGS__);                     \
  }                                                                                                  \
  extern "C" Status stem##IR(T* srcDst, int32_t srcDstStep, RoiSize roiSize, OZRI_BARE arguments) {  \
    return OZRI_BARE function(srcDst, srcDstStep, srcDst, srcDstStep, roiSize, __VA_ARGS__);         \
  }

// clang-format off
THRESHOLD(ozriThreshold_8u_C1, uint8_t, (uint8_t threshold, CmpOp cmpOp), (clampBy<C1>), &threshold, cmpOp)
THRESHOLD(ozriThreshold_8u_C3, uint8_t, (const uint8_t* threshold, CmpOp cmpOp), (clampBy<C3>), threshold, cmpOp)
THRESHOLD(ozriThreshold_8u_AC4, uint8_t, (const uint8_t* threshold, CmpOp cmpOp), (clampBy<AC4>), threshold, cmpOp)
THRESHOLD(ozriThreshold_16u_C1, uint16_t, (uint16_t threshold, CmpOp cmpOp), (clampBy<C1>), &threshold, cmpOp)
THRESHOLD(ozriThreshold_16u_C3, uint16_t, (const uint16_t* threshold, CmpOp cmpOp), (clampBy<C3>), threshold, cmpOp)
THRESHOLD(ozriThreshold_16u_AC4, uint16_t, (const uint16_t* threshold, CmpOp cmpOp), (clampBy<AC4>), threshold, cmpOp)
THRESHOLD(ozriThreshold_16s_C1, int16_t, (int16_t threshold, CmpOp cmpOp), (clampBy<C1>), &threshold, cmpOp)
THRESHOLD(ozriThreshold_16s_C3, int16_t, (const int16_t* threshold, CmpOp cmpOp), (clampBy<C3>), threshold, cmpOp)
THRESHOLD(ozriThreshold_16s_AC4, int16_t, (const int16_t* threshold, CmpOp cmpOp), (clampBy<AC4>), threshold, cmpOp)
THRESHOLD(ozriThreshold_32f_C1, float, (float threshold, CmpOp cmpOp), (clampBy<C1>), &threshold, cmpOp)
THRESHOLD(ozriThreshold_32f_C3, float, (const float* threshold, CmpOp cmpOp), (clampBy<C3>), threshold, cmpOp)
THRESHOLD(ozriThreshold_32f_AC4, float, (const float* threshold, CmpOp cmpOp), (clampBy<AC4>), threshold, cmpOp)

THRESHOLD(ozriThreshold_GT_8u_C1, uint8_t, (uint8_t threshold), (apply<ClampGreater, C1>), &threshold)
THRESHOLD(ozriThreshold_GT_8u_C3, uint8_t, (const uint8_t* threshold), (apply<ClampGreater, C3>), threshold)
THRESHOLD(ozriThreshold_GT_8u_AC4, uint8_t, (const uint8_t* threshold), (apply<ClampGreater, AC4>), threshold)
THRESHOLD(ozriThreshold_GT_16u_C1, uint16_t, (uint16_t threshold), (apply<ClampGreater, C1>), &threshold)
THRESHOLD(ozriThreshold_GT_16u_C3, uint16_t, (const uint16_t* threshold), (apply<ClampGreater, C3>), threshold)
THRESHOLD(ozriThreshold_GT_16u_AC4, uint16_t, (const uint16_t* threshold), (apply<ClampGreater, AC4>), threshold)
THRESHOLD(ozriThreshold_GT_16s_C1, int16_t, (int16_t threshold), (apply<ClampGreater, C1>), &threshold)
THRESHOLD(ozriThreshold_GT_16s_C3, int16_t, (const int16_t* threshold), (apply<ClampGreater, C3>), threshold)
THRESHOLD(ozriThreshold_GT_16s_AC4, int16_t, (const int16_t* threshold), (apply<ClampGreater, AC4>), threshold)
THRESHOLD(ozriThreshold_GT_32f_C1, float, (float threshold), (apply<ClampGreater, C1>), &threshold)
THRESHOLD(ozriThreshold_GT_32f_C3, float, (const float* threshold), (apply<ClampGreater, C3>), threshold)
THRESHOLD(ozriThreshold_GT_32f_AC4, float, (const float* threshold), (apply<ClampGreater, AC4>), threshold)

THRESHOLD(ozriThreshold_LT_8u_C1, uint8_t, (uint8_t threshold), (apply<ClampLess, C1>), &threshold)
THRESHOLD(ozriThreshold_LT_8u_C3, uint8_t, (const uint8_t* threshold), (apply<ClampLess, C3>), threshold)
THRESHOLD(ozriThreshold_LT_8u_AC4, uint8_t, (const uint8_t* threshold), (apply<ClampLess, AC4>), threshold)
THRESHOLD(ozriThreshold_LT_16u_C1, uint16_t, (uint16_t threshold), (apply<ClampLess, C1>), &threshold)
THRESHOLD(ozriThreshold_LT_16u_C3, uint16_t, (const uint16_t* threshold), (apply<ClampLess, C3>), threshold)
THRESHOLD(ozriThreshold_LT_16u_AC4, uint16_t, (const uint16_t* threshold), (apply<ClampLess, AC4>), threshold)
THRESHOLD(ozriThreshold_LT_16s_C1, int16_t, (int16_t threshold), (apply<ClampLess, C1>), &threshold)
THRESHOLD(ozriThreshold_LT_16s_C3, int16_t, (const int16_t* threshold), (apply<ClampLess, C3>), threshold)
THRESHOLD(ozriThreshold_LT_16s_AC4, int16_t, (const int16_t* threshold), (apply<ClampLess, AC4>), threshold)
THRESHOLD(ozriThreshold_LT_32f_C1, float, (float threshold), (apply<ClampLess, C1>), &threshold)
THRESHOLD(ozriThreshold_LT_32f_C3, float, (const float* threshold), (apply<ClampLess, C3>), threshold)
THRESHOLD(ozriThreshold_LT_32f_AC4, float, (const float* threshold), (apply<ClampLess, AC4>), threshold)

THRESHOLD(ozriThreshold_Val_8u_C1, uint8_t, (uint8_t threshold, uint8_t value, CmpOp cmpOp), (replaceBy<C1>), &threshold, &value, cmpOp)
THRESHOLD(ozriThreshold_Val_8u_C3, uint8_t, (const uint8_t* threshold, const uint8_t* value, CmpOp cmpOp), (replaceBy<C3>), threshold, value, cmpOp)
THRESHOLD(ozriThreshold_Val_8u_AC4, uint8_t, (const uint8_t* threshold, const uint8_t* value, CmpOp cmpOp), (replaceBy<AC4>), threshold, value, cmpOp)
THRESHOLD(ozriThreshold_Val_16u_C1, uint16_t, (uint16_t threshold, uint16_t value, CmpOp cmpOp), (replaceBy<C1>), &threshold, &value, cmpOp)
THRESHOLD(ozriThreshold_Val_16u_C3, uint16_t, (const uint16_t* threshold, const uint16_t* value, CmpOp cmpOp), (replaceBy<C3>), threshold, value, cmpOp)
THRESHOLD(ozriThreshold_Val_16u_AC4, uint16_t, (const uint16_t* threshold, const uint16_t* value, CmpOp cmpOp), (replaceBy<AC4>), threshold, value, cmpOp)
THRESHOLD(ozriThreshold_Val_16s_C1, int16_t, (int16_t threshold, int16_t value, CmpOp cmpOp), (replaceBy<C1>), &threshold, &value, cmpOp)
THRESHOLD(ozriThreshold_Val_16s_C3, int16_t, (const int16_t* threshold, const int16_t* value, CmpOp cmpOp), (replaceBy<C3>), threshold, value, cmpOp)
THRESHOLD(ozriThreshold_Val_16s_AC4, int16_t, (const int16_t* threshold, const int16_t* value, CmpOp cmpOp), (replaceBy<AC4>), threshold, value, cmpOp)
THRESHOLD(ozriThreshold_Val_32f_C1, float, (float threshold, float value, CmpOp cmpOp), (replaceBy<C1>), &threshold, &value, cmpOp)
THRESHOLD(ozriThreshold_Val_32f_C3, float, (const float* threshold, const float* value, CmpOp cmpOp), (replaceBy<C3>), threshold, value, cmpOp)
THRESHOLD(ozriThreshold_Val_32f_AC4, float, (const float* threshold, const float* value, CmpOp cmpOp), (replaceBy<AC4>), threshold, value, cmpOp)

THRESHOLD(ozriThreshold_GTVal_8u_C1, uint8_t, (uint8_t threshold, uint8_t value), (apply<ReplaceGreater, C1>), &threshold, &value)
THRESHOLD(ozriThreshold_GTVal_8u_C3, uint8_t, (const uint8_t* threshold, const uint8_t* value), (apply<ReplaceGreater, C3>), threshold, value)
THRESHOLD(ozriThreshold_GTVal_8u_C4, uint8_t, (const uint8_t* threshold, const uint8_t* value), (apply<ReplaceGreater, C4>), threshold, value)
THRESHOLD(ozriThreshold_GTVal_8u_AC4, uint8_t, (const uint8_t* threshold, const uint8_t* value), (apply<ReplaceGreater, AC4>), threshold, value)
THRESHOLD(ozriThreshold_GTVal_16u_C1, uint16_t, (uint16_t threshold, uint16_t value), (apply<ReplaceGreater, C1>), &threshold, &value)
THRESHOLD(ozriThreshold_GTVal_16u_C3, uint16_t, (const uint16_t* threshold, const uint16_t* value), (apply<ReplaceGreater, C3>), threshold, value)
THRESHOLD(ozriThreshold_GTVal_16u_C4, uint16_t, (const uint16_t* threshold, const uint16_t* value), (apply<ReplaceGreater, C4>), threshold, value)
THRESHOLD(ozriThreshold_GTVal_16u_AC4, uint16_t, (const uint16_t* threshold, const uint16_t* value), (apply<ReplaceGreater, AC4>), threshold, value)
THRESHOLD(ozriThreshold_GTVal_16s_C1, int16_t, (int16_t threshold, int16_t value), (apply<ReplaceGreater, C1>), &threshold, &value)
THRESHOLD(ozriThreshold_GTVal_16s_C3, int16_t, (const int16_t* threshold, const int16_t* value), (apply<ReplaceGreater, C3>), threshold, value)
THRESHOLD(ozriThreshold_GTVal_16s_C4, int16_t, (const int16_t* threshold, const int16_t* value), (apply<ReplaceGreater, C4>), threshold, value)
THRESHOLD(ozriThreshold_GTVal_16s_AC4, int16_t, (const int16_t* threshold, const int16_t* value), (apply<ReplaceGreater, AC4>), threshold, value)
THRESHOLD(ozriThreshold_GTVal_32f_C1, float, (float threshold, float value), (apply<ReplaceGreater, C1>), &threshold, &value)
THRESHOLD(ozriThreshold_GTVal_32f_C3, float, (const float* threshold, const float* value), (apply<ReplaceGreater, C3>), threshold, value)
THRESHOLD(ozriThreshold_GTVal_32f_C4, float, (const float* threshold, const float* value), (apply<ReplaceGreater, C4>), threshold, value)
THRESHOLD(ozriThreshold_GTVal_32f_AC4, float, (const float* threshold, const float* value), (apply<ReplaceGreater, AC4>), threshold, value)

THRESHOLD(ozriThreshold_LTVal_8u_C1, uint8_t, (uint8_t threshold, uint8_t value), (apply<ReplaceLess, C1>), &threshold, &value)
THRESHOLD(ozriThreshold_LTVal_8u_C3, uint8_t, (const uint8_t* threshold, const uint8_t* value), (apply<ReplaceLess, C3>), threshold, value)
THRESHOLD(ozriThreshold_LTVal_8u_C4, uint8_t, (const uint8_t* threshold, const uint8_t* value), (apply<ReplaceLess, C4>), threshold, value)
THRESHOLD(ozriThreshold_LTVal_8u_AC4, uint8_t, (const uint8_t* threshold, const uint8_t* value), (apply<ReplaceLess, AC4>), threshold, value)
THRESHOLD(ozriThreshold_LTVal_16u_C1, uint16_t, (uint16_t threshold, uint16_t value), (apply<ReplaceLess, C1>), &threshold, &value)
THRESHOLD(ozriThreshold_LTVal_16u_C3, uint16_t, (const uint16_t* threshold, const uint16_t* value), (apply<ReplaceLess, C3>), threshold, value)
THRESHOLD(ozriThreshold_LTVal_16u_C4, uint16_t, (const uint16_t* threshold, const uint16_t* value), (apply<ReplaceLess, C4>), threshold, value)
THRESHOLD(ozriThreshold_LTVal_16u_AC4, uint16_t, (const uint16_t* threshold, const uint16_t* value), (apply<ReplaceLess, AC4>), threshold, value)
THRESHOLD(ozriThreshold_LTVal_16s_C1, int16_t, (int16_t threshold, int16_t value), (apply<ReplaceLess, C1>), &threshold, &value)
THRESHOLD(ozriThreshold_LTVal_16s_C3, int16_t, (const int16_t* threshold, const int16_t* value), (apply<ReplaceLess, C3>), threshold, value)
THRESHOLD(ozriThreshold_LTVal_16s_C4, int16_t, (const int16_t* threshold, const int16_t* value), (apply<ReplaceLess, C4>), threshold, value)
THRESHOLD(ozriThreshold_LTVal_16s_AC4, int16_t, (const int16_t* threshold, const int16_t* value), (apply<ReplaceLess, AC4>), threshold, value)
THRESHOLD(ozriThreshold_LTVal_32f_C1, float, (float threshold, float value), (apply<ReplaceLess, C1>), &threshold, &value)
THRESHOLD(ozriThreshold_LTVal_32f_C3, float, (const float* threshold, const float* value), (apply<ReplaceLess, C3>), threshold, value)
THRESHOLD(ozriThreshold_LTVal_32f_C4, float, (const float* threshold, const float* value), (apply<ReplaceLess, C4>), threshold, value)
THRESHOLD(ozriThreshold_LTVal_32f_AC4, float, (const float* threshold, const float* value), (apply<ReplaceLess, AC4>), threshold, value)

THRESHOLD(ozriThreshold_LTValGTVal_8u_C1, uint8_t, (uint8_t thresholdLT, uint8_t valueLT, uint8_t thresholdGT, uint8_t valueGT), (replaceOutside<C1>), &thresholdLT, &valueLT, &thresholdGT, &valueGT)
THRESHOLD(ozriThreshold_LTValGTVal_8u_C3, uint8_t, (const uint8_t* thresholdLT, const uint8_t* valueLT, const uint8_t* thresholdGT, const uint8_t* valueGT), (replaceOutside<C3>), thresholdLT, valueLT, thresholdGT, valueGT)
THRESHOLD(ozriThreshold_LTValGTVal_8u_AC4, uint8_t, (const uint8_t* thresholdLT, const uint8_t* valueLT, const uint8_t* thresholdGT, const uint8_t* valueGT), (replaceOutside<AC4>), thresholdLT, valueLT, thresholdGT, valueGT)
THRESHOLD(ozriThreshold_LTValGTVal_16u_C1, uint16_t, (uint16_t thresholdLT, uint16_t valueLT, uint16_t thresholdGT, uint16_t valueGT), (replaceOutside<C1>), &thresholdLT, &valueLT, &thresholdGT, &valueGT)
THRESHOLD(ozriThreshold_LTValGTVal_16u_C3, uint16_t, (const uint16_t* thresholdLT, const uint16_t* valueLT, const uint16_t* thresholdGT, const uint16_t* valueGT), (replaceOutside<C3>), thresholdLT, valueLT, thresholdGT, valueGT)
THRESHOLD(ozriThreshold_LTValGTVal_16u_AC4, uint16_t, (const uint16_t* thresholdLT, const uint16_t* valueLT, const uint16_t* thresholdGT, const uint16_t* valueGT), (replaceOutside<AC4>), thresholdLT, valueLT, thresholdGT, valueGT)
THRESHOLD(ozriThreshold_LTValGTVal_16s_C1, int16_t, (int16_t thresholdLT, int16_t valueLT, int16_t thresholdGT, int16_t valueGT), (replaceOutside<C1>), &thresholdLT, &valueLT, &thresholdGT, &valueGT)
THRESHOLD(ozriThreshold_LTValGTVal_16s_C3, int16_t, (const int16_t* thresholdLT, const int16_t* valueLT, const int16_t* thresholdGT, const int16_t* valueGT), (replaceOutside<C3>), thresholdLT, valueLT, thresholdGT, valueGT)
THRESHOLD(ozriThreshold_LTValGTVal_16s_AC4, int16_t, (const int16_t* thresholdLT, const int16_t* valueLT, const int16_t* thresholdGT, const int16_t* valueGT), (replaceOutside<AC4>), thresholdLT, valueLT, thresholdGT, valueGT)
THRESHOLD(ozriThreshold_LTValGTVal_32f_C1, float, (float thresholdLT, float valueLT, float thresholdGT, float valueGT), (replaceOutside<C1>), &thresholdLT, &valueLT, &thresholdGT, &valueGT)
THRESHOLD(ozriThreshold_LTValGTVal_32f_C3, float, (const float* thresholdLT, const float* valueLT, const float* thresholdGT, const float* valueGT), (replaceOutside<C3>), thresholdLT, valueLT, thresholdGT, valueGT)
THRESHOLD(ozriThreshold_LTValGTVal_32f_AC4, float, (const float* thresholdLT, const float* valueLT, const float* thresholdGT, const float* valueGT), (replaceOutside<AC4>), thresholdLT, valueLT, thresholdGT, valueGT)
// clang-format on
