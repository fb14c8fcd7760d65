// Strangers among floats: NaN, infinities, and the largest numbers where all others vanish beside them, such as the
// 1e20 that often stands for "no data". Sums that go on along and down an image would carry them, or what was lost
// beside them, into windows that hold none.
//
// Where an image has numbers of all sizes, only those from 2^40 on are strangers, or from 2^50 in doubles: a resize
// leaves marks for "no data" in all sizes too.
//
// To look at all numbers takes long. So Sizes tell how large sums are, and only where some have become much larger than
// others endOfStrangers() looks for the reason.
#pragma once

#include <algorithm>
#include <bit>

#include "core/image.h"
#include "core/simd.h"

namespace ozri::floatsums {

// Finds rows by their numbers, for code that needn't know how.
template <class T> class RowAt {
 public:
  template <class Find>
  explicit RowAt(const Find& find)
      : find(&find), call([](const void* find, int k) { return (*static_cast<const Find*>(find))(k); }) {}
  const T* operator()(int k) const { return call(find, k); }

 private:
  const void* find;
  const T* (*call)(const void* find, int k);
};

// The size of a number: its upper 16 bits without the sign. The larger the number the larger they are, and largest for
// NaN. These are integers, since comparing NaN may trap.
constexpr int anySize = 0x7FFF;
template <class T> constexpr int doubled = sizeof(T) == 4 ? 1 << 7 : 1 << 4;  // what twice the number adds to its size
// The largest size of sums that can go on: one less than numbers have, since sums out of range end at the largest
// number where they are rounded towards zero.
template <class T> constexpr int finite = anySize - doubled<T> - 1;
template <class T> inline int sizeOf(T value) {
  using Bits = std::conditional_t<sizeof(T) == 4, uint32_t, uint64_t>;
  return static_cast<int>(std::bit_cast<Bits>(value) >> (8 * sizeof(T) - 16)) & anySize;
}

// The row behind the last one with strangers, or `first` if there are none. Numbers vanish beside others that are 2^12
// times larger, or 2^40 times in doubles. What is at least a quarter of the largest number counts as large as that, and
// zeros count as 4096, so that white on black is no stranger.
template <class Layout, class T> [[gnu::noinline]] int endOfStrangers(RowAt<T> row, int first, int end, int columns) {
  constexpr int channels = Layout::channels, vanishing = (sizeof(T) == 4 ? 12 : 40) * doubled<T>;
  const int strange = sizeOf(T(sizeof(T) == 4 ? 0x1p40 : 0x1p50));
  const size_t n = size_t(columns) * channels;
  int largest[channels] = {};
  for (int k = first; k < end; ++k) {
    const T* const from = row(k);
    for (size_t i = 0; i < n; i += channels)
      for (int c = 0; c < channels; ++c) largest[c] = std::max(largest[c], sizeOf(loadOne<T>(from + i + c)));
  }

  const auto endIn = [=](int c) {
    const bool areStrange = largest[c] >= strange, zerosCount = largest[c] > sizeOf(T(4096)) + vanishing;
    const int large = std::min(largest[c], strange) - 2 * doubled<T>;
    const int visible = areStrange ? large : largest[c] - vanishing;
    bool others = areStrange;
    int last = first;
    for (int k = first; k < end; ++k) {
      const T* const from = row(k);
      for (size_t i = c; i < n; i += channels) {
        const int size = sizeOf(loadOne<T>(from + i));
        if (size >= large)
          last = k + 1;
        else if (size >= visible)
          return first;
        else
          others |= size > 0 || zerosCount;
      }
    }
    return others ? last : first;
  };
  int last = first;
  for (int c = 0; c < Layout::written; ++c) last = std::max(last, endIn(c));
  return last;
}

// How large the least and the largest of some sums are, for each lane of vectors. What lies below their sizes is 0.
template <class V> struct Sizes {
  using T = hn::TFromV<V>;
  using D = hn::Repartition<int16_t, hn::DFromV<V>>;
  using Size = hn::Vec<D>;
  static Size all(int size) {
    const hn::RebindToUnsigned<hn::DFromV<V>> whole;
    return hn::BitCast(D(), hn::Set(whole, static_cast<hn::TFromD<decltype(whole)>>(size) << (8 * sizeof(T) - 16)));
  }
  template <int power> static Size times(Size size) { return hn::SaturatedAdd(size, all(power * doubled<T>)); }

  Size least = all(anySize), most = all(0);

  void add(V sum) {
    const Size size = hn::And(hn::BitCast(D(), sum), all(anySize));
    least = hn::Min(least, size), most = hn::Max(most, size);
  }
  void add(const Sizes& more) { least = hn::Min(least, more.least), most = hn::Max(most, more.most); }
  bool areWithin(Size limit) const { return hn::AllFalse(D(), most > limit); }

  template <int bytes> Sizes turned() const {
    return {hn::CombineShiftRightBytes<bytes>(D(), least, least), hn::CombineShiftRightBytes<bytes>(D(), most, most)};
  }
};

// The same for all lanes together.
template <class T> Sizes<Vec<T>> together(const Sizes<wide::Vec<T>>& lanes) {
  Sizes<Vec<T>> all;
  wide::eachHalf(lanes.least, [&](auto half) { return all.least = hn::Min(all.least, half); });
  wide::eachHalf(lanes.most, [&](auto half) { return all.most = hn::Max(all.most, half); });
  all.add(all.template turned<8>());
  if constexpr (sizeof(T) == 4) all.add(all.template turned<4>());
  return all;
}

}  // namespace ozri::floatsums
