// What both bilateral filters share: how large a buffer is for sure, Gaussian weights, and pixels as vectors of
// numbers, one for each channel.
#pragma once

#include <algorithm>
#include <array>
#include <cstring>

#include "convert/rows.h"
#include "core/image.h"
#include "core/record.h"
#include "core/simd.h"

namespace ozri::wide {

// The caller may have asked for a larger region than this one. reported(width, height) grows with the region, but
// begins anew where both sides exceed `limit`, so that the buffer of a larger one can be smaller.
template <class Reported> size_t sureRoom(RoiSize size, int limit, Reported reported) {
  const int64_t width = size.width, height = size.height, beyond = int64_t{limit} + 1;
  return static_cast<size_t>(
      std::min({reported(width, height).bytes(), reported(std::max(width, beyond), std::max(height, beyond)).bytes(),
                int64_t{INT32_MAX}}));
}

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
    const auto exponents = hn::PromoteTo(Tag<uint64_t>(), hn::LowerHalf(bits<uint32_t>(whole + splat(1023))));
    n = toDouble(whole).low, scale = bits<double>(hn::ShiftLeft<52>(exponents));
  }
  const V r = (x - n * splat(ln2)) - n * splat(rest);
  V power = splat(factors[degree]);
  for (int k = degree; k-- > 0;) power = power * r + splat(factors[k]);
  return power * scale;
}

// What a table holds for distances, which are whole and at most `largest`, but for whatever stands behind narrow rows.
// Processors that have an instruction for this take longer over it.
inline Vec<float> lookUp(const float* table, int largest, Vec<float> distance) {
  const auto index = truncate(smaller(distance, splat(static_cast<float>(largest))));
  return eachHalf(index, [table](auto four) {
    int32_t at[4];
    hn::StoreU(four, hn::DFromV<decltype(four)>(), at);
    return hn::Vec128<float>{_mm_setr_ps(table[at[0]], table[at[1]], table[at[2]], table[at[3]])};
  });
}

// As many pixels as a vector has lanes, one vector for each channel.
template <class Number, int channels> struct Colours {
  static constexpr size_t elements = lanes<Number> * channels;
  Vec<Number> channel[channels];

  static Colours at(const Number* p) {
    Colours all;
    if constexpr (channels == 1)
      all.channel[0] = load(p);
    else
      hn::LoadInterleaved3(Tag<Number>(), p, all.channel[0], all.channel[1], all.channel[2]);
    return all;
  }

  // From bytes, where there is no room for rows of numbers.
  static Colours at(const uint8_t* p) {
    Number some[elements];
    convertVector(p, some, elements);
    return at(some);
  }

  // How far the channels are apart, added up.
  Vec<Number> distance(const Colours& other) const {
    auto sum = hn::Abs(channel[0] - other.channel[0]);
    for (int c = 1; c < channels; ++c) sum = sum + hn::Abs(channel[c] - other.channel[c]);
    return sum;
  }

  Vec<Number> squaredDistance(const Colours& other) const {
    auto sum = zero<Number>();
    for (int c = 0; c < channels; ++c) {
      const auto difference = channel[c] - other.channel[c];
      sum = sum + difference * difference;
    }
    return sum;
  }

  // round makes integers from 0 to 255 of them where the image has bytes.
  template <class Round> void put(Number* to, Round) const {
    if constexpr (channels == 1)
      store(channel[0], to);
    else
      hn::StoreInterleaved3(channel[0], channel[1], channel[2], Tag<Number>(), to);
  }
  template <class Round> void put(uint8_t* to, Round round) const {
    auto all = round(channel[0]);
    for (int c = 1; c < channels; ++c) all = hn::Or(all, hn::ShiftLeftSame(round(channel[c]), 8 * c));
    constexpr int size = channels;
    uint8_t pixels[vectorSize];
    store(hn::TableLookupBytes(bits<uint8_t>(all),
                               byteVector<[](int i) { return i < 4 * size ? i / size * 4 + i % size : 15; }>()),
          pixels);
    for (size_t half = 0; half < vectorSize / 16; ++half)
      std::memcpy(to + 4 * size * half, pixels + 16 * half, 4 * size);
  }
};

}  // namespace ozri::wide
