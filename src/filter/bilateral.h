// What both bilateral filters share: how large a buffer is for sure, Gaussian weights, and pixels as vectors of
// numbers, one for each channel.
#pragma once

#include <algorithm>
#include <cstring>

#include "convert/rows.h"
#include "core/image.h"
#include "core/record.h"
#include "core/simd.h"
#include "vmath/expofnegative.h"

namespace ozri::wide {

// The caller may have asked for a larger region than this one. reported(width, height) grows with the region, but
// begins anew where both sides exceed `limit`, so that the buffer of a larger one can be smaller.
template <class Reported> size_t sureRoom(RoiSize size, int limit, Reported reported) {
  const int64_t width = size.width, height = size.height, beyond = int64_t{limit} + 1;
  return static_cast<size_t>(
      std::min({reported(width, height).bytes(), reported(std::max(width, beyond), std::max(height, beyond)).bytes(),
                int64_t{INT32_MAX}}));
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
