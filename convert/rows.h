// Rows of elements turned into another type, sixteen at a time: the one loop under all conversions, and under every
// function that works in a type of its own and stores another.
//
//   convertVector(values, dst.row(y), width, RoundNearestEven, 0);        floats to whatever integers dst holds
//
// A rule is a small type that turns Sixteen<Src> into Sixteen<Dst>. The destination may be the source, as long as its
// elements are no larger: a row of floats can become a row of bytes at its own start.
#pragma once

#include <cstring>
#include <limits>

#include "convert/round.h"
#include "core/image.h"
#include "core/simd.h"

namespace ozri {

// ---- Sixteen elements in order, as the vectors that hold them ----

template <class T> struct Sixteen {
  static constexpr size_t vectors = sizeof(T);
  Vec<T> part[vectors];
};

template <class T> inline Sixteen<T> loadSixteen(const T* p) {
  Sixteen<T> all;
  for (size_t i = 0; i < all.vectors; ++i) all.part[i] = load(p + i * lanes<T>);
  return all;
}
template <class T> inline void storeSixteen(const Sixteen<T>& all, T* p) {
  for (size_t i = 0; i < all.vectors; ++i) store(all.part[i], p + i * lanes<T>);
}

template <class From, class Function> inline auto eachPart(const Sixteen<From>& v, Function function) {
  Sixteen<hn::TFromV<decltype(function(v.part[0]))>> all;
  for (size_t i = 0; i < all.vectors; ++i) all.part[i] = function(v.part[i]);
  return all;
}

// To 32 bits, exactly.
inline Sixteen<int32_t> widenSixteen(const Sixteen<int32_t>& v) { return v; }
template <class T> inline Sixteen<int32_t> widenSixteen(const Sixteen<T>& v) {
  if constexpr (sizeof(T) == 2) {
    const auto a = widen(v.part[0]), b = widen(v.part[1]);
    return {a.low, a.high, b.low, b.high};
  } else {
    const auto half = widen(v.part[0]);
    using Half = std::conditional_t<std::is_signed_v<T>, int16_t, uint16_t>;  // zeros widen for less than signs
    return widenSixteen(Sixteen<Half>{bits<Half>(half.low), bits<Half>(half.high)});
  }
}

// And back, clamped.
template <class T> inline Sixteen<T> narrowSixteen(const Sixteen<int32_t>& v) {
  if constexpr (sizeof(T) == 4)
    return {bits<T>(v.part[0]), bits<T>(v.part[1]), bits<T>(v.part[2]), bits<T>(v.part[3])};
  else if constexpr (sizeof(T) == 2)
    return {narrow<T>({v.part[0], v.part[1]}), narrow<T>({v.part[2], v.part[3]})};
  else
    return {narrow<T>({narrow<int16_t>({v.part[0], v.part[1]}), narrow<int16_t>({v.part[2], v.part[3]})})};
}

// Four of them: a vector, or for doubles a pair.
template <class T> inline auto four(const Sixteen<T>& v, int i) {
  if constexpr (sizeof(T) == 8)
    return Pair<T>{v.part[2 * i], v.part[2 * i + 1]};
  else
    return v.part[i];
}

// As floats or doubles, to calculate with. What a float can't hold is rounded by the thread's mode.
template <class Number, class T> inline Sixteen<Number> numbers(const Sixteen<T>& v) {
  if constexpr (std::is_same_v<Number, T>) {
    return v;
  } else if constexpr (std::is_same_v<Number, float> && (std::is_same_v<T, double> || std::is_same_v<T, uint32_t>)) {
    const auto all = numbers<double>(v);
    return {toFloat(four(all, 0)), toFloat(four(all, 1)), toFloat(four(all, 2)), toFloat(four(all, 3))};
  } else if constexpr (std::is_same_v<Number, float>) {
    return eachPart(widenSixteen(v), [](Vec<int32_t> part) { return toFloat(part); });
  } else {
    Sixteen<double> all;
    auto put = [&](int i, Pair<double> pair) { all.part[2 * i] = pair.low, all.part[2 * i + 1] = pair.high; };
    if constexpr (std::is_same_v<T, float>) {
      for (int i = 0; i < 4; ++i) put(i, widen(v.part[i]));
    } else if constexpr (std::is_same_v<T, uint32_t>) {
      for (int i = 0; i < 4; ++i) {
        const auto moved = toDouble(bits<int32_t>(v.part[i] - splat(0x80000000u)));
        auto back = [](Vec<double> half) { return hn::Abs(half + splat(0x1p31)); };  // -0 where the mode is downwards
        put(i, {back(moved.low), back(moved.high)});
      }
    } else {
      const auto wide = widenSixteen(v);
      for (int i = 0; i < 4; ++i) put(i, toDouble(wide.part[i]));
    }
    return all;
  }
}

// ---- The loop ----

namespace rows16 {

template <bool keepsAlpha, class Dst> inline void put(Sixteen<Dst> result, Dst* dst) {
  if constexpr (keepsAlpha)
    for (size_t i = 0; i < result.vectors; ++i)
      result.part[i] = hn::IfVecThenElse(everyFourth<Dst>(), load(dst + i * lanes<Dst>), result.part[i]);
  storeSixteen(result, dst);
}

template <bool keepsAlpha, class Src, class Dst, class Rule> void few(const Src* src, Dst* dst, size_t n, Rule rule) {
  Src from[16] = {};
  Dst to[16];
  std::memcpy(from, src, n * sizeof(Src));
  storeSixteen(rule(loadSixteen(from)), to);
  for (size_t i = 0; i < n; i += keepsAlpha ? 4 : n) std::memcpy(dst + i, to + i, (keepsAlpha ? 3 : n) * sizeof(Dst));
}

// Writing from left to right never reaches a source element that is still to be read.
template <class Src, class Dst> bool staysBehind(const Src* src, const Dst* dst, size_t n) {
  const auto from = reinterpret_cast<uintptr_t>(src), to = reinterpret_cast<uintptr_t>(dst);
  return (to <= from && sizeof(Dst) <= sizeof(Src)) || to >= from + n * sizeof(Src) || from >= to + n * sizeof(Dst);
}

}  // namespace rows16

// The last sixteen may overlap those before them: computed first and stored last, they are right in place too. Where a
// destination lies across its source, one element follows the other and sees the results before it.
template <bool keepsAlpha = false, class Src, class Dst, class Rule>
inline void convertRow(const Src* src, Dst* dst, size_t n, Rule rule) {
  if (!rows16::staysBehind(src, dst, n)) {
    for (size_t i = 0; i < n; ++i)
      if (!keepsAlpha || i % 4 != 3) rows16::few<false>(src + i, dst + i, 1, rule);
    return;
  }
  if (n < 16) return rows16::few<keepsAlpha>(src, dst, n, rule);
  const Sixteen<Dst> last = rule(loadSixteen(src + n - 16));
  for (size_t i = 0; i + 16 < n; i += 16) rows16::put<keepsAlpha>(rule(loadSixteen(src + i)), dst + i);
  rows16::put<keepsAlpha>(last, dst + n - 16);
}

template <bool keepsAlpha, class Src, class Dst, class Rule>
[[gnu::noinline]] void convertRows(size_t length, int height, Image<const Src> src, Image<Dst> dst, Rule rule) {
  runRows(
      length, height, [rule](size_t n, Dst* to, const Src* from) { convertRow<keepsAlpha>(from, to, n, rule); }, dst,
      src);
}
template <class Layout, class Src, class Dst, class Rule>
inline void convertImage(const Src* src, ptrdiff_t srcStep, Dst* dst, ptrdiff_t dstStep, RoiSize size, Rule rule) {
  convertRows<(Layout::written < Layout::channels)>(static_cast<size_t>(size.width) * Layout::channels, size.height,
                                                    Image(src, srcStep), Image(dst, dstStep), rule);
}

// ---- Rules ----

// Integers clamped to the other type, or turned into numbers.
template <class Src, class Dst> struct Clamped {
  Sixteen<Dst> operator()(const Sixteen<Src>& v) const {
    if constexpr (std::is_floating_point_v<Dst>) {
      return numbers<Dst>(v);
    } else if constexpr (std::is_unsigned_v<Src> && sizeof(Dst) <= sizeof(Src)) {
      // Whatever exceeds the range gets there by an addition that saturates, and is signed from then on.
      using Signed = std::make_signed_t<Src>;
      const auto most = splat<Src>(std::numeric_limits<Dst>::max()), up = splat<Src>(~Src(0)) - most;
      const auto clamped = eachPart(v, [&](Vec<Src> x) {
        if constexpr (sizeof(Src) == 4)
          return bits<Signed>(hn::IfThenElse(x > most, most, x));
        else
          return bits<Signed>(hn::SaturatedAdd(x, up) - up);
      });
      if constexpr (sizeof(Dst) == sizeof(Src))
        return eachPart(clamped, [](Vec<Signed> x) { return bits<Dst>(x); });
      else if constexpr (sizeof(Src) == 2)
        return {narrow<Dst>({clamped.part[0], clamped.part[1]})};
      else
        return narrowSixteen<Dst>(clamped);
    } else if constexpr (std::is_signed_v<Src> && std::is_unsigned_v<Dst> && sizeof(Dst) >= sizeof(Src)) {
      using Signed = std::make_signed_t<Dst>;
      return eachPart(Clamped<Src, Signed>()(v), [](Vec<Signed> x) { return bits<Dst>(hn::Max(x, zero<Signed>())); });
    } else if constexpr (std::is_same_v<Src, Dst>) {
      return v;
    } else if constexpr (sizeof(Src) == 1 && sizeof(Dst) == 2) {
      const auto half = widen(v.part[0]);
      return {bits<Dst>(half.low), bits<Dst>(half.high)};
    } else if constexpr (sizeof(Src) == 2 && sizeof(Dst) == 1) {
      return {narrow<Dst>({v.part[0], v.part[1]})};
    } else {
      return narrowSixteen<Dst>(widenSixteen(v));
    }
  }
};

// Floats or doubles to integers, clamped. What NaN counts as depends on its sign, and differs from function to
// function.
template <class Dst, Rounding rounding> struct Rounded {
  static constexpr float lowest = -0x1p31f, highest = 0x1p31f;
  float positiveNaN = highest, negativeNaN = highest;

  template <class Number> [[gnu::always_inline]] Sixteen<Dst> operator()(const Sixteen<Number>& v) const {
    const Sixteen<int32_t> all{whole<rounding>(four(v, 0)), whole<rounding>(four(v, 1)), whole<rounding>(four(v, 2)),
                               whole<rounding>(four(v, 3))};
    if (mayBeOutOfRange(all)) return careful(four(v, 0), four(v, 1), four(v, 2), four(v, 3));
    if constexpr (std::is_same_v<Dst, uint16_t>) {
      // Nothing is so low any more that it couldn't move down with the whole range, to where words have a sign.
      const auto moved = eachPart(all, [](Vec<int32_t> x) { return x - splat(0x8000); });
      return eachPart(narrowSixteen<int16_t>(moved),
                      [](Vec<int16_t> x) { return bits<uint16_t>(hn::Xor(x, splat<int16_t>(-0x8000))); });
    }
    return narrowSixteen<Dst>(all);
  }

 private:
  // NaN, and what has no place in 32 bits, comes back as the lowest integer. To look for that afterwards takes less
  // than to clamp everything first.
  static bool mayBeOutOfRange(const Sixteen<int32_t>& v) {
    auto any = [](auto found) {
      return !hn::AllFalse(Tag<uint8_t>(), hn::MaskFromVec(bits<uint8_t>(hn::VecFromMask(found))));
    };
    if constexpr (sizeof(Dst) < 4) {
      const auto words = narrowSixteen<int16_t>(v);
      return any(hn::Min(words.part[0], words.part[1]) == splat<int16_t>(INT16_MIN));
    } else {
      auto lowest = [&](int i) { return v.part[i] == splat(INT32_MIN); };
      return any(hn::Or(hn::Or(lowest(0), lowest(1)), hn::Or(lowest(2), lowest(3))));
    }
  }

  template <class V> V withoutNaN(V x) const {
    using Number = hn::TFromV<V>;
    const auto isNegative = bits<Number>(hn::BroadcastSignBit(bits<hwy::MakeSigned<Number>>(x)));
    return hn::IfThenElse(x == x, x,
                          hn::IfVecThenElse(isNegative, splat<Number>(negativeNaN), splat<Number>(positiveNaN)));
  }
  // The lowest integer becomes the highest where that is meant.
  Vec<int32_t> nearest(Vec<float> x) const {
    x = withoutNaN(x);
    return hn::Xor(whole<rounding>(x), bits<int32_t>(hn::VecFromMask(x >= splat(highest))));
  }
  Vec<int32_t> nearest(Pair<double> x) const {
    auto clamp = [this](Vec<double> half) {
      return hn::Min(hn::Max(withoutNaN(half), splat<double>(INT32_MIN)), splat<double>(INT32_MAX));
    };
    return whole<rounding>(Pair<double>{clamp(x.low), clamp(x.high)});
  }
  // Four parts that travel in registers: as one object they would lie in memory on every path.
  template <class Four> [[gnu::noinline, gnu::cold]] Sixteen<Dst> careful(Four a, Four b, Four c, Four d) const {
    return narrowSixteen<Dst>({nearest(a), nearest(b), nearest(c), nearest(d)});
  }
};

// ---- Rows for others ----

// Integers to a type that holds them, or clamped to one that doesn't.
template <class Src, class Dst> inline void convertVector(const Src* src, Dst* dst, size_t len) {
  convertRow(src, dst, len, Clamped<Src, Dst>());
}

// Floats to integers: src / 2^scaleFactor, rounded by the mode and clamped. NaN is 0 or the lowest value, as its sign
// says, except where halfway cases go away from zero.
template <class Dst> void convertVector(const float* src, Dst* dst, size_t len, RoundMode roundMode, int scaleFactor);

}  // namespace ozri
