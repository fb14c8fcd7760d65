// The integer results of the Sfs functions: the exact result divided by 2 to the power of the scale factor, halves
// to even, clamped to the element type. Exact results of 8-bit operands stand in 16-bit lanes, those of 16-bit
// operands in 32-bit lanes. Any 32-bit scale factor is legal.
#pragma once

#include <algorithm>

#include "core/simd.h"

namespace ozri::wide {

// For factors that make all results the same: the sources aren't read.
template <class T> struct Always {
  T result;
  Vec<T> operator()() const { return splat(result); }
};

// Factors above 0. |x| may be up to a quarter of the lane's range.
template <class Lane> struct ScaleDown {
  int shift;
  // Beyond the limit every result is 0, as it is there.
  explicit ScaleDown(int factor) : shift(std::min<int>(factor, 8 * sizeof(Lane) - 1)) {}

  Vec<Lane> operator()(Vec<Lane> x) const {
    const auto belowHalf = splat<Lane>((Lane(1) << (shift - 1)) - 1);
    const auto odd = hn::ShiftRightSame(x, shift) & splat<Lane>(1);
    return hn::ShiftRightSame(x + belowHalf + odd, shift);
  }
};

// Factors above 0, for numbers from 0 on that need every bit of their lane: a rounding sum would not fit.
template <class Lane> struct ScaleDownFull {
  using Word = hwy::MakeUnsigned<Lane>;
  int half;    // where the half of the result's last place ends up
  Word below;  // what lies below that half
  explicit ScaleDownFull(int factor) {
    half = std::min<int>(factor, 8 * sizeof(Lane) + 1) - 1;
    below = static_cast<Word>((uint64_t(1) << half) - 1);
  }

  // Up, if the half is there and either something below it or an odd result.
  Vec<Lane> operator()(Vec<Lane> x) const {
    const auto v = bits<Word>(x), halves = hn::ShiftRightSame(v, half);
    const auto exact = hn::VecFromMask((v & splat(below)) == zero<Word>());
    const auto up = hn::AndNot(hn::AndNot(hn::ShiftRight<1>(halves), exact), splat<Word>(1));
    return bits<Lane>(hn::ShiftRight<1>(halves + up));
  }
};

// Factors below 0, for results of type T.
template <class T, class Lane> struct ScaleUp {
  int first, second;
  // A clamped value moves up by at most one bit less than T has without leaving its lane; whatever isn't 0 by
  // then is out of range after one bit more.
  explicit ScaleUp(int factor) {
    constexpr int most = 8 * sizeof(T) - 1;
    const int shift = factor < -most - 1 ? most + 1 : -factor;
    first = std::min(shift, most);
    second = shift - first;
  }

  static Vec<Lane> clamp(Vec<Lane> x) {
    return hn::Min(hn::Max(x, splat<Lane>(hwy::LowestValue<T>())), splat<Lane>(hwy::HighestValue<T>()));
  }
  Vec<Lane> operator()(Vec<Lane> x) const {
    return hn::ShiftLeftSame(clamp(hn::ShiftLeftSame(clamp(x), first)), second);
  }
};

}  // namespace ozri::wide
