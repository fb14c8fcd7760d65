// What both bilateral filters share: Gaussian weights, and pixels as vectors of numbers, one for each channel.
#pragma once

#include <algorithm>
#include <array>
#include <cstring>

#include "core/simd.h"

namespace ozri {

// e^x for 0 and below, as far as weights matter: beyond -80 it may be anything. Right to about the last place, whatever
// way the thread rounds, and the same in every build.
template <class V> inline V expOfNegative(V x) {
  using Number = hn::TFromV<V>;
  constexpr bool isFloat = sizeof(Number) == 4;
  constexpr int degree = isFloat ? 7 : 13;
  static constexpr auto factors = [] {  // 1 / k!
    std::array<Number, degree + 1> all{1};
    for (int k = 1; k <= degree; ++k) all[k] = all[k - 1] / k;
    return all;
  }();
  // x = n * ln 2 + r, where the first part of ln 2 has few enough digits for its product to be exact.
  constexpr Number ln2 = isFloat ? 0.693145752f : 0.693147180369123816490;
  constexpr Number rest = isFloat ? 1.42860677e-6f : 1.90821492927058770002e-10;
  const V octaves = x * splat(Number(1.44269504088896340736)) - splat(Number(0.5));
  V n, scale;
  if constexpr (isFloat) {
    const auto whole = truncate(octaves);
    n = toFloat(whole), scale = bits<float>(hn::ShiftLeft<23>(whole + splat(127)));
  } else {
    const auto whole = truncate(Pair<double>{octaves, octaves});
    const auto exponents = _mm_unpacklo_epi32(_mm_setzero_si128(), (whole + splat(1023)).raw);
    n = toDouble(whole).low, scale = V{_mm_castsi128_pd(_mm_slli_epi32(exponents, 20))};
  }
  const V r = (x - n * splat(ln2)) - n * splat(rest);
  V power = splat(factors[degree]);
  for (int k = degree; k-- > 0;) power = power * r + splat(factors[k]);
  return power * scale;
}

// As many pixels as a vector has lanes, one vector for each channel.
template <class Number, int channels> struct Colours {
  static constexpr size_t pixels = lanes<Number>;
  Vec<Number> channel[channels];

  static Colours at(const Number* p) {
    Colours all;
    if constexpr (channels == 1)
      all.channel[0] = load(p);
    else
      hn::LoadInterleaved3(Tag<Number>(), p, all.channel[0], all.channel[1], all.channel[2]);
    return all;
  }
  static Colours at(const uint8_t* p) {
    uint8_t bytes[16] = {};
    std::memcpy(bytes, p, 4 * channels);
    const auto all = load(bytes);
    Colours numbers;
    auto pick = [all]<int c>(std::integral_constant<int, c>) {
      return toFloat(bits<int32_t>(
          hn::TableLookupBytesOr0(all, byteVector<[](int i) { return i % 4 ? 0x80 : i / 4 * channels + c; }>())));
    };
    numbers.channel[0] = pick(std::integral_constant<int, 0>());
    if constexpr (channels == 3)
      numbers.channel[1] = pick(std::integral_constant<int, 1>()),
      numbers.channel[2] = pick(std::integral_constant<int, 2>());
    return numbers;
  }
  void put(Number* to) const {
    if constexpr (channels == 1)
      store(channel[0], to);
    else
      hn::StoreInterleaved3(channel[0], channel[1], channel[2], Tag<Number>(), to);
  }

  // Four pixels of bytes, from 0 to 255 as they come out of round.
  template <class Round> void put(uint8_t* to, Round round) const {
    auto all = round(channel[0]);
    for (int c = 1; c < channels; ++c) all = hn::Or(all, hn::ShiftLeftSame(round(channel[c]), 8 * c));
    constexpr int size = channels;
    const auto bytes = hn::TableLookupBytes(
        bits<uint8_t>(all), byteVector<[](int i) { return i < 4 * size ? i / size * 4 + i % size : 15; }>());
    std::memcpy(to, &bytes, 4 * size);
  }
};

// Calls compute(element) and put(result, element) for the pixels of a row, some at a time. The last ones overlap those
// before them.
template <class Result, int channels, class Compute, class Put>
inline void alongPixels(size_t elements, Compute compute, Put put) {
  const size_t pixels = elements / channels;
  for (size_t x = 0; x < pixels; x += Result::pixels) {
    const size_t at = std::min(x, pixels - Result::pixels) * channels;
    put(compute(at), at);
  }
}

}  // namespace ozri
