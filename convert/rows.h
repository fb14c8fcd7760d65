// Rows of elements turned into another type, sixteen at a time: the one loop under all conversions, and under every
// function that works in a type of its own and stores another.
//
// A rule is a small type that turns Sixteen<Src> into Sixteen<Dst>. The destination may be the source, as long as its
// elements are no larger: a row of floats can become a row of bytes at its own start.
#pragma once

#include <cstring>
#include <limits>

#include "core/fpstate.h"
#include "core/image.h"
#include "core/simd.h"

namespace ozri {

// Sixteen elements in order, as the vectors that hold them.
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

template <class From, class Function> inline auto eachPart(const Sixteen<From>& v, Function function) {
  Sixteen<hn::TFromV<decltype(function(v.part[0]))>> all;
  for (size_t i = 0; i < all.vectors; ++i) all.part[i] = function(v.part[i]);
  return all;
}
inline Sixteen<float> floatSixteen(const Sixteen<float>& v) { return v; }
template <class T> inline Sixteen<float> floatSixteen(const Sixteen<T>& v) {
  return eachPart(widenSixteen(v), [](Vec<int32_t> part) { return toFloat(part); });
}

// A rule for one element, made one for sixteen.
template <class Src, class Dst, class One> struct OneByOne {
  One one;
  Sixteen<Dst> operator()(const Sixteen<Src>& v) const {
    Src from[16];
    Dst to[16];
    storeSixteen(v, from);
    for (int i = 0; i < 16; ++i) to[i] = one(from[i]);
    return loadSixteen(to);
  }
};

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

template <class Layout, class Src, class Dst, class Rule>
[[gnu::noinline]] void convertRows(const Src* src, ptrdiff_t srcStep, Dst* dst, ptrdiff_t dstStep, RoiSize size,
                                   Rule rule) {
  constexpr bool keepsAlpha = Layout::written < Layout::channels;
  runRows(
      static_cast<size_t>(size.width) * Layout::channels, size.height,
      [rule](size_t n, Dst* to, const Src* from) { convertRow<keepsAlpha>(from, to, n, rule); }, Image(dst, dstStep),
      Image(src, srcStep));
}

// ---- Rules ----

// Integers clamped to the other type, and unsigned 32-bit ones as what they are.
template <class Src, class Dst> struct Clamped {
  Sixteen<Dst> operator()(const Sixteen<Src>& v) const {
    if constexpr (std::is_same_v<Dst, float>) {
      return floatSixteen(v);
    } else if constexpr (sizeof(Src) == 1 && sizeof(Dst) == 2) {
      const auto half = widen(v.part[0]);
      if constexpr (std::is_signed_v<Src> && std::is_unsigned_v<Dst>)
        return {bits<Dst>(hn::Max(half.low, zero<int16_t>())), bits<Dst>(hn::Max(half.high, zero<int16_t>()))};
      else
        return {bits<Dst>(half.low), bits<Dst>(half.high)};
    } else if constexpr (std::is_same_v<Src, uint16_t> && sizeof(Dst) == 1) {
      // Whatever exceeds the range gets there by an addition that saturates.
      const auto most = splat<uint16_t>(std::numeric_limits<Dst>::max()), up = splat<uint16_t>(0xFFFF) - most;
      auto clamp = [&](Vec<uint16_t> x) { return bits<int16_t>(hn::SaturatedAdd(x, up) - up); };
      return {narrow<Dst>({clamp(v.part[0]), clamp(v.part[1])})};
    } else if constexpr (sizeof(Src) == 2 && sizeof(Dst) == 1) {
      return {narrow<Dst>({v.part[0], v.part[1]})};
    } else if constexpr (std::is_signed_v<Src> && std::is_unsigned_v<Dst> && sizeof(Dst) == 4) {
      return narrowSixteen<Dst>(eachPart(widenSixteen(v), [](Vec<int32_t> x) { return hn::Max(x, zero<int32_t>()); }));
    } else {
      return narrowSixteen<Dst>(widenSixteen(v));
    }
  }
};

// What a float becomes where it isn't whole.
enum Rounding { Truncated, ToEven, HalfAway };
constexpr Rounding roundingOf(RoundMode mode) {
  return mode == RoundTowardZero ? Truncated : mode == RoundNearestEven ? ToEven : HalfAway;
}

// Floats to integers of 8 and 16 bits, clamped; NaN is the largest value. ToEven expects the control register to round
// so: withRounding sees to it.
template <class Dst, Rounding rounding, bool nanIsLowest = false> struct Rounded {
  Sixteen<Dst> operator()(const Sixteen<float>& v) const {
    const auto low = splat<float>(std::numeric_limits<Dst>::min()),
               high = splat<float>(std::numeric_limits<Dst>::max());
    return narrowSixteen<Dst>(eachPart(v, [&](Vec<float> x) {
      // What lies below the range, however far, is clamped when it is narrowed.
      if constexpr (rounding == ToEven) return roundByMode(hn::Min(x, high));
      if constexpr (rounding == Truncated) return truncate(hn::Min(x, high));
      x = nanIsLowest ? hn::Min(hn::Max(x, low), high) : hn::Max(hn::Min(x, high), low);
      const auto whole = truncate(x);
      const auto rest = x - toFloat(whole);
      auto where = [](auto mask) { return bits<int32_t>(hn::VecFromMask(mask)); };
      return whole - where(rest >= splat(0.5f)) + where(rest <= splat(-0.5f));
    }));
  }
};

// Calls work(rule) with the rule for a rounding mode, and the control register as the rule expects it. The work has to
// happen in a function of its own: the compiler may move arithmetic out of a scope, but not calls.
template <class Dst, bool nanIsLowest = false, class Work> void withRounding(RoundMode mode, Work work) {
  if (mode == RoundTowardZero) return work(Rounded<Dst, Truncated>());
  if (mode != RoundNearestEven) return work(Rounded<Dst, HalfAway, nanIsLowest>());
  const RoundingScope scope(RoundFieldNearest);
  work(Rounded<Dst, ToEven>());
}

}  // namespace ozri
