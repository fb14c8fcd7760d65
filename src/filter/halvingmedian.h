// Medians of floats under masks too large for sorted lists, and where there is NaN or -0. Every lane keeps an interval
// that holds the median of its window, counts the elements from its middle on, and goes on with one half. Mostly the
// median is found to be the least of those counted long before the interval has shrunk to one value.
#pragma once

#include <algorithm>
#include <array>
#include <limits>

#include "core/image.h"
#include "core/registers.h"
#include "core/simd.h"
#include "filter/floatmedian.h"

namespace ozri::wide {

// Where the centre of a window is NaN, so is the result; other NaNs count as low.
class HalvingMedian {
 public:
  static constexpr size_t atOnce = 2 * lanes<float>;
  RoiSize mask;
  int distance;

  HalvingMedian(RoiSize mask, int distance) : mask(mask), distance(distance) {}

  OZRI_FLATTEN void operator()(const MovedRows<float>& rows, float* to, size_t n) const {
    for (size_t next = 0; next < n; next += atOnce) {
      const size_t x = std::min(next, n - atOnce);
      const auto found = medians(rows, x, {half(), half()});
      for (int i : {0, 1}) put(found[i], rows, x + i * step, to);
    }
  }

  // Among lists NaN counts as -infinity. A result of that may stand for the least number, and 0 for -0.
  static Vec<float> withoutNaN(Vec<float> v, bool) { return larger(v, splat(-infinity)); }
  bool settled(const MovedRows<float>& rows, float* to) const {
    auto lowest = zero<float>() != zero<float>(), zeros = lowest;
    for (size_t x = 0; x < atOnce; x += step) {
      const Floats median = load(to + x);
      lowest = hn::Or(lowest, median == splat(-infinity)), zeros = hn::Or(zeros, median == zero<float>());
      put(median, rows, x, to);
    }
    const Tag<float> tag;
    if (!hn::AllFalse(tag, lowest)) return false;
    return hn::AllFalse(tag, zeros) ||
           !holds(rows, mask.height, atOnce + (mask.width - 1) * distance, isMinusZero<float>);
  }

 protected:
  using Floats = Vec<float>;
  using Numbers = Vec<int32_t>;
  static constexpr size_t step = lanes<float>;
  static constexpr float infinity = std::numeric_limits<float>::infinity();

  // How many elements there are from the median on. All counts are negative, as the sums of comparisons are.
  Numbers half() const { return splat(-(mask.width * mask.height / 2 + 1)); }

  void put(Floats median, const MovedRows<float>& rows, size_t x, float* to) const {
    const Floats centre = load(rows[mask.height / 2] + x + mask.width / 2 * distance);
    store(hn::IfThenElse(hn::IsNaN(centre), centre, median), to + x);
  }

  // The least of so many of the largest elements. Two vectors of windows at a time, since short loops take long to
  // leave.
  std::array<Floats, 2> medians(const MovedRows<float>& window, size_t x, std::array<Numbers, 2> wanted) const {
    Floats least[2], greatest[2];
    for (int i : {0, 1}) least[i] = splat(infinity), greatest[i] = splat(-infinity);
    eachElement(window, x,
                [&](int i, Floats v) { least[i] = smaller(v, least[i]), greatest[i] = larger(v, greatest[i]); });
    Numbers low[2], high[2];
    for (int i : {0, 1}) low[i] = number(least[i]), high[i] = number(greatest[i]);
    for (int round = 1; !hn::AllFalse(Tag<int32_t>(), hn::Or(high[0] > low[0], high[1] > low[1])); ++round) {
      Numbers middle[2], count[2] = {zero<int32_t>(), zero<int32_t>()};
      Floats pivot[2];
      for (int i : {0, 1}) {
        middle[i] = hn::Or(low[i], high[i]) - hn::ShiftRight<1>(hn::Xor(low[i], high[i]));  // rounded up
        pivot[i] = value(middle[i]);
      }
      eachElement(window, x, [&](int i, Floats v) { count[i] = count[i] + counted(v >= pivot[i]); });
      for (int i : {0, 1}) {
        const auto open = high[i] > low[i], fewer = hn::And(open, count[i] > wanted[i]), met = count[i] == wanted[i];
        low[i] = hn::IfThenElse(hn::AndNot(fewer, open), middle[i], low[i]);
        high[i] = hn::IfThenElse(met, low[i], hn::IfThenElse(fewer, middle[i] - splat(1), high[i]));
      }
      // Among equal elements no pivot meets the gap. Then the interval often has but one value that occurs.
      if (round % 6 == 0) {
        const Floats bottom[2] = {value(low[0]), value(low[1])}, top[2] = {value(high[0]), value(high[1])};
        for (int i : {0, 1}) least[i] = top[i], greatest[i] = bottom[i];
        eachElement(window, x, [&](int i, Floats v) {
          least[i] = hn::IfThenElse(bottom[i] > v, least[i], smaller(v, least[i]));
          greatest[i] = hn::IfThenElse(v > top[i], greatest[i], larger(v, greatest[i]));
        });
        for (int i : {0, 1}) low[i] = number(least[i]), high[i] = number(greatest[i]);
      }
    }

    const Floats first[2] = {value(low[0]), value(low[1])};
    std::array result{splat(infinity), splat(infinity)};
    eachElement(window, x, [&](int i, Floats v) {
      result[i] = smaller(hn::IfThenElse(v >= first[i], v, splat(infinity)), result[i]);
    });
    return result;
  }

  // -1 where something holds.
  static Numbers counted(auto holds) { return bits<int32_t>(hn::VecFromMask(holds)); }

  void eachElement(const MovedRows<float>& window, size_t x, auto take) const {
    fromElement(0, window, x, [=](const float* p) { take(0, load(p)), take(1, load(p + step)); });
  }
  // take(where an element lies), from number `first` on.
  void fromElement(int first, const MovedRows<float>& window, size_t x, auto take) const {
    int k = first % mask.width;
    for (int i = first / mask.width; i < mask.height; ++i, k = 0) {
      const float* p = window[i] + x + k * distance;
      for (; k < mask.width; ++k, p += distance) take(p);
    }
  }

  // Floats as numbers that are one apart where no other float lies between, and back.
  static Numbers number(Floats v) { return flipped(bits<int32_t>(v)); }
  static Floats value(Numbers v) { return bits<float>(flipped(v)); }
  static Numbers flipped(Numbers v) { return hn::Xor(v, hn::And(hn::BroadcastSignBit(v), splat<int32_t>(INT32_MAX))); }
};

}  // namespace ozri::wide
