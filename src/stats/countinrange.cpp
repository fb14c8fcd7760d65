// How many elements of each channel lie between two bounds, the bounds included.
#include "ozri/countinrange.h"

#include "core/checks.h"
#include "pointwise/rows.h"
#include "stats/sums.h"

namespace ozri::wide {
namespace {

// One for an element in range. A float counts unless it is below the lower bound, so a bound that is NaN leaves that
// side open.
template <class Layout> struct BytesInRange : Elements<uint8_t, Layout::channels> {
  // Kept beside the vectors for ofZero, which looks at single channels. The arrays have to outlive
  // the sum.
  const uint8_t *low, *high;
  Constant<Layout, uint8_t> lower, upper;
  BytesInRange(const uint8_t* low, const uint8_t* high) : low(low), high(high), lower(low), upper(high) {}
  auto operator()(int vector, Vec<uint8_t> v) const {
    // With three channels a vector need not begin at the first: with 16 lanes, vector 1 begins at
    // element 16, which is channel 1. The bounds are taken from the same place in the cycle.
    const size_t first = vector * lanes<uint8_t>;
    // The larger of v and lower is v just when v >= lower, and likewise for upper: 200 passes a
    // lower bound of 100, as their maximum is 200.
    const auto inside = hn::And(hn::Max(v, lower.at(first)) == v, hn::Min(v, upper.at(first)) == v);
    return Elements<uint8_t, Layout::channels>::operator()(vector, hn::IfThenElseZero(inside, splat<uint8_t>(1)));
  }
  // What an element of 0 counts, in agreement with the operator above. No byte is below 0, so the
  // upper bound needs no look. The channel is tested first, as the bounds have no entry beyond
  // `given`.
  int64_t ofZero(int channel) const { return channel < Layout::given && low[channel] == 0; }
};
template <class Layout> struct FloatsInRange : PlainTerms {
  using Lane = int32_t;
  // A term is 0 or 1, so 2^30 of them still fit in a lane of 32 bits.
  static constexpr int parts = 1, safe = 1 << 30;
  const float *low, *high;
  Constant<Layout, float> lower, upper;
  FloatsInRange(const float* low, const float* high) : low(low), high(high), lower(low), upper(high) {}
  std::array<Vec<int32_t>, 1> operator()(int vector, Vec<float> v) const {
    const size_t first = vector * lanes<float>;
    // A lower bound of NaN makes the first comparison false and shuts nothing out. The second has
    // to hold, so an element that is NaN is not counted.
    const auto inside = hn::AndNot(v < lower.at(first), v <= upper.at(first));
    // A true lane has all its bits set; the 1 leaves one of them to add.
    return {hn::And(bits<int32_t>(hn::VecFromMask(inside)), splat<int32_t>(1))};
  }
  int64_t ofZero(int channel) const {
    // The same two comparisons for the value 0, written so that NaN gives the same answer. Unlike
    // with bytes, the upper bound may lie below 0.
    return channel < Layout::given && !(0 < loadOne<float>(low + channel)) && 0 <= loadOne<float>(high + channel);
  }
};

template <class Layout, class T>
Status countInRange(const T* src, int step, RoiSize size, int32_t* counts, const T* lower, const T* upper) {
  if (Status s = firstError({pointers(src, counts, lower, upper), steps(step), sides(size)})) return s;
  // One channel with its bounds reversed refuses the whole call before anything is counted. A NaN
  // passes, as it compares false.
  for (int c = 0; c < Layout::given; ++c)
    if (loadOne<T>(lower + c) > loadOne<T>(upper + c)) return StatusRangeError;
  using Terms = std::conditional_t<std::is_same_v<T, float>, FloatsInRange<Layout>, BytesInRange<Layout>>;
  const auto totals = sumOfTerms<Layout::channels>(size, Terms(lower, upper), Image(src, step));
  // Totals exist for all channels of the layout, but the caller's array is filled for the written
  // ones only.
  for (int c = 0; c < Layout::written; ++c) counts[c] = static_cast<int32_t>(totals[c]);
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

// One-channel images take their bounds as numbers, the others as arrays.
#define COUNT_IN_RANGE(name, T, Layout, Bound, lower, upper)                                                \
  extern "C" Status name(const T* src, int32_t srcStep, RoiSize roiSize, int32_t* counts, Bound lowerBound, \
                         Bound upperBound) {                                                                \
    return countInRange<Layout, T>(src, srcStep, roiSize, counts, lower, upper);                            \
  }
// The addresses are those of parameters, which live until the call returns, as long as the terms
// use them.
COUNT_IN_RANGE(ozriCountInRange_8u_C1R, uint8_t, C1, uint8_t, &lowerBound, &upperBound)
COUNT_IN_RANGE(ozriCountInRange_8u_C3R, uint8_t, C3, const uint8_t*, lowerBound, upperBound)
COUNT_IN_RANGE(ozriCountInRange_8u_AC4R, uint8_t, AC4, const uint8_t*, lowerBound, upperBound)
COUNT_IN_RANGE(ozriCountInRange_32f_C1R, float, C1, float, &lowerBound, &upperBound)
COUNT_IN_RANGE(ozriCountInRange_32f_C3R, float, C3, const float*, lowerBound, upperBound)
COUNT_IN_RANGE(ozriCountInRange_32f_AC4R, float, AC4, const float*, lowerBound, upperBound)
