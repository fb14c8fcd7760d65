// Medians under larger masks, of elements with too many levels to have a count for each. Every lane keeps an interval
// that holds the median of its window, counts the elements from its middle on, and goes on with one half. Mostly the
// median is found to be the least of those counted long before the interval has shrunk to one value.
#pragma once

#include <algorithm>
#include <limits>

#include "core/image.h"
#include "core/registers.h"
#include "core/simd.h"

namespace ozri::wide {

// A mask may hold 127 bytes, or 32767 elements of 16 bits. Where the centre of a window is NaN, so is the result; other
// NaNs count as low.
class HalvingMedian {
 public:
  HalvingMedian(RoiSize mask, int distance) : mask(mask), distance(distance) {}

  template <class T> OZRI_FLATTEN void operator()(const auto& window, T* to, size_t n) const {
    const size_t second = std::min(n, 2 * lanes<T>) - lanes<T>, step = second + lanes<T>;
    for (size_t next = 0; next < n; next += step) {
      const size_t x = std::min(next, n - step);
      const Two<Vec<T>> found = medians<T>(window, x, second);
      store(found.part[0], to + x), store(found.part[1], to + x + second);
    }
  }

 private:
  // Two vectors of windows at a time, since short loops take long to leave. In short rows of bytes they overlap.
  template <class V> struct Two { V part[2]; };

  template <class T> Two<Vec<T>> medians(const auto& window, size_t x, size_t second) const {
    using Number = hn::TFromV<decltype(number(Vec<T>()))>;
    using Count = hwy::MakeSigned<T>;
    Vec<T> least[2], greatest[2];
    for (int i : {0, 1}) least[i] = splat(most<T>), greatest[i] = splat(lowest<T>);
    eachElement<T>(window, x, second,
                   [&](int i, Vec<T> v) { least[i] = smaller(v, least[i]), greatest[i] = larger(v, greatest[i]); });
    // Counts are negative, as the sums of comparisons are.
    const auto wanted = splat(static_cast<Count>(-(mask.width * mask.height / 2 + 1)));

    Vec<Number> low[2], high[2];
    for (int i : {0, 1}) low[i] = number(least[i]), high[i] = number(greatest[i]);
    for (int round = 1; !hn::AllFalse(Tag<Number>(), hn::Or(high[0] > low[0], high[1] > low[1])); ++round) {
      Vec<Number> middle[2];
      Vec<T> pivot[2];
      Vec<Count> count[2] = {zero<Count>(), zero<Count>()};
      for (int i : {0, 1}) {
        middle[i] = hn::Or(low[i], high[i]) - hn::ShiftRight<1>(hn::Xor(low[i], high[i]));  // rounded up
        pivot[i] = value<T>(middle[i]);
      }
      eachElement<T>(window, x, second, [&](int i, Vec<T> v) { count[i] = count[i] + from(pivot[i], v); });
      for (int i : {0, 1}) {
        const auto open = high[i] > low[i], fewer = hn::RebindMask(Tag<Number>(), count[i] > wanted),
                   met = hn::RebindMask(Tag<Number>(), count[i] == wanted);
        low[i] = hn::IfThenElse(hn::AndNot(fewer, open), middle[i], low[i]);
        high[i] = hn::IfThenElse(met, low[i], hn::IfThenElse(fewer, middle[i] - splat<Number>(1), high[i]));
      }
      // Among equal elements no pivot meets the gap. Then the interval often has but one value that occurs.
      if (round % 6 == 0) {
        const Vec<T> bottom[2] = {value<T>(low[0]), value<T>(low[1])}, top[2] = {value<T>(high[0]), value<T>(high[1])};
        for (int i : {0, 1}) least[i] = top[i], greatest[i] = bottom[i];
        eachElement<T>(window, x, second, [&](int i, Vec<T> v) {
          least[i] = hn::IfThenElse(bottom[i] > v, least[i], smaller(v, least[i]));
          greatest[i] = hn::IfThenElse(v > top[i], greatest[i], larger(v, greatest[i]));
        });
        for (int i : {0, 1}) low[i] = number(least[i]), high[i] = number(greatest[i]);
      }
    }

    const Vec<T> first[2] = {value<T>(low[0]), value<T>(low[1])};
    Two<Vec<T>> result;
    for (int i : {0, 1}) {
      const Vec<T> centre = load(window[mask.height / 2] + x + mask.width / 2 * distance + i * second);
      result.part[i] = hn::IfThenElse(centre == centre, splat(most<T>), centre);
    }
    eachElement<T>(window, x, second, [&](int i, Vec<T> v) {
      const auto counted = hn::IfVecThenElse(bits<T>(from(first[i], v)), v, splat(most<T>));
      result.part[i] = smaller(counted, result.part[i]);
    });
    return result;
  }

  // -1 where v is no less than the pivot.
  template <class V> static auto from(V pivot, V v) {
    using T = hn::TFromV<V>;
    if constexpr (std::is_same_v<T, uint16_t>)
      return bits<int16_t>(hn::VecFromMask(hn::SaturatedSub(pivot, v) == zero<T>()));
    else if constexpr (std::is_integral_v<T>)
      return bits<hwy::MakeSigned<T>>(hn::VecFromMask(larger(v, pivot) == v));
    else
      return bits<int32_t>(hn::VecFromMask(v >= pivot));
  }

  template <class T, class Take> void eachElement(const auto& window, size_t x, size_t second, Take take) const {
    for (int i = 0; i < mask.height; ++i) {
      const T* p = window[i] + x;
      for (int k = 0; k < mask.width; ++k, p += distance) take(0, load(p)), take(1, load(p + second));
    }
  }

  // Floats as numbers that are one apart where no other float lies between, and back.
  template <class V> static auto number(V v) {
    if constexpr (std::is_same_v<V, Vec<float>>)
      return flipped(bits<int32_t>(v));
    else
      return v;
  }
  template <class T, class V> static Vec<T> value(V number) {
    if constexpr (std::is_same_v<T, float>)
      return bits<float>(flipped(number));
    else
      return number;
  }
  static Vec<int32_t> flipped(Vec<int32_t> v) {
    return hn::Xor(v, hn::And(hn::BroadcastSignBit(v), splat<int32_t>(INT32_MAX)));
  }

  template <class T>
  static constexpr T most = std::is_same_v<T, float> ? std::numeric_limits<T>::infinity()
                                                     : std::numeric_limits<T>::max();
  template <class T> static constexpr T lowest = std::is_same_v<T, float> ? -most<T> : std::numeric_limits<T>::min();

  RoiSize mask;
  int distance;
};

}  // namespace ozri::wide
