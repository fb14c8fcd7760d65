// Sums of whole numbers under three-dimensional windows: exact, and rounded once.
#pragma once

#include <cmath>
#include <limits>

#include "core/registers.h"
#include "volume/windows.h"

namespace ozri::wide {

constexpr bool isPowerOfTwo(int32_t n) { return n > 0 && (n & (n - 1)) == 0; }

// What becomes of a sum: it's multiplied by a number, or divided by one, as floats or as doubles.
struct Scale {
  double number;
  bool divides, inFloats;

  // The exact quotient, rounded to the nearest integer, halfway cases to the even one. The reciprocal has to be exact
  // for those, and odd divisors have none; all other quotients of small sums are farther from a half than floats are
  // wrong.
  static Scale over(int32_t divisor, double largestSum) {
    if (isPowerOfTwo(divisor)) return {1. / divisor, false, largestSum <= 0x1p24};
    if (divisor % 2 != 0 && largestSum < 0x1p22) return {1. / divisor, false, true};
    return {double(divisor), true, largestSum <= 0x1p23 && std::abs(double(divisor)) <= 0x1p23};
  }

  template <class T, class Sum> Sixteen<T> of(const Sixteen<Sum>& sums) const {
    return inFloats ? as<T, float>(sums) : as<T, double>(sums);
  }

 private:
  template <class T, class Number, class Sum> Sixteen<T> as(const Sixteen<Sum>& sums) const {
    const auto by = splat(static_cast<Number>(number));
    const auto all = numbers<Number>(sums);
    const Rounded<T, ToEven> rounded;
    return rounded(divides ? eachPart(all, [=](auto x) { return x / by; })
                           : eachPart(all, [=](auto x) { return x * by; }));
  }
};

// What elements of type T can add up to under a kernel.
template <class T> struct SumsOf {
  double taps = 0, lowest = 0, highest = 0;

  void add(double tap) {
    const double ends[] = {tap * std::numeric_limits<T>::min(), tap * std::numeric_limits<T>::max()};
    taps += tap, lowest += std::min(ends[0], ends[1]), highest += std::max(ends[0], ends[1]);
  }
  double largest() const { return std::max(-lowest, highest); }
  bool fit32Bits() const { return lowest >= INT32_MIN && highest <= INT32_MAX; }
};

// Sums that fit into 32 bits. Two taps at a time: words are multiplied and added in pairs.
template <class T> struct WordSums {
  const int16_t* taps;
  int32_t start;
  Scale scale;

  // 16u elements are moved to the range of words, and `start` moves their sum back. On the way it may wrap.
  WordSums(const int16_t* taps, double sumOfTaps, Scale scale)
      : taps(taps), start(std::is_same_v<T, uint16_t> ? static_cast<int32_t>(sumOfTaps * 0x8000) : 0), scale(scale) {}

  template <class Window, class Elements> Sixteen<T> operator()(const Window& window, Elements elements) const {
    Sixteen<int32_t> sums;
    for (auto& part : sums.part) part = splat(start);
    window.eachLine([&, taps = taps, width = window.width()](const T* line, size_t tap) {
      int i = 0;
      for (; i + 1 < width; i += 2)
        add(sums, elements(line + i), elements(line + i + 1), loadOne<int32_t>(taps + tap + i));
      if (i < width) add(sums, elements(line + i), {}, loadOne<uint16_t>(taps + tap + i));
    });
    return scale.of<T>(inRowOrder(sums));
  }

 private:
  [[gnu::always_inline]] static void add(Sixteen<int32_t>& sums, const Sixteen<T>& first, const Sixteen<T>& second,
                                         int32_t twoTaps) {
    auto* sum = sums.part;
    const auto put = [&, both = bits<int16_t>(splat(twoTaps))](Vec<int16_t> pairs) {
      Vec<int32_t> more = *sum + sumsOfProducts(pairs, both);
      inFewRegisters(more);
      *sum++ = more;
    };
    if constexpr (sizeof(T) == 1) {
      const auto a = first.part[0], b = second.part[0];
      for (auto pairs : twiceAsWide<int16_t>(Sixteen<uint8_t>{hn::InterleaveLower(a, b)}).part) put(pairs);
      for (auto pairs :
           twiceAsWide<int16_t>(Sixteen<uint8_t>{hn::InterleaveUpper(hn::DFromV<decltype(a)>(), a, b)}).part)
        put(pairs);
    } else {
      const auto word = [](Vec<T> v) {
        if constexpr (std::is_signed_v<T>)
          return v;
        else
          return bits<int16_t>(hn::Xor(v, splat<T>(0x8000)));
      };
      for (size_t i = 0; i < first.vectors; ++i) {
        auto a = word(first.part[i]), b = word(second.part[i]);
        inFewRegisters(a, b);  // else each is loaded for both halves
        const auto pairs = interleaved<int16_t>(a, b);
        put(pairs.low), put(pairs.high);
      }
    }
  }

  // Words were paired within each half of a vector.
  static Sixteen<int32_t> inRowOrder(const Sixteen<int32_t>& sums) {
    if constexpr (vectorSize == 16 || sizeof(T) == 1) {
      return sums;
    } else {
      const auto [low, high] = wide::inRowOrder(Pair<int32_t>{sums.part[0], sums.part[1]});
      return {low, high};
    }
  }
};

// All others, in doubles. Those hold whatever sums don't end up far beyond the range of T.
template <class T, class Tap> struct LargeSums {
  const Tap* taps;
  Scale scale;

  template <class Window, class Elements> Sixteen<T> operator()(const Window& window, Elements elements) const {
    Sixteen<double> sums;
    for (auto& part : sums.part) part = zero<double>();
    window.eachLine([&, taps = taps, width = window.width()](const T* line, size_t tap) {
      for (int i = 0; i < width; ++i) {
        const Vec<double> by = splat<double>(loadOne<Tap>(taps + tap + i));
        const auto some = numbers<double>(elements(line + i));
        for (size_t v = 0; v < sums.vectors; ++v) sums.part[v] = sums.part[v] + some.part[v] * by;
      }
    });
    return scale.of<T>(sums);
  }
};

}  // namespace ozri::wide
