// Medians of many integers, from histograms that follow the window instead of being counted afresh.
#pragma once

#include <algorithm>
#include <limits>

#include "border/window.h"
#include "core/simd.h"

namespace ozri {

// For bytes and masks of up to 255 rows and 32767 elements: every column of elements has a histogram of its own, to
// which a new row of results adds one element and from which it takes one; the window's is the sum of its columns'. All
// are cumulative within groups of sixteen levels, so that an element changes one vector, and a comparison finds the
// median.
//
// The rows have to come from the top to the bottom of a stripe of the image.
template <int distance> class ColumnHistograms {
 public:
  static constexpr int pixels = distance == 1 ? 128 : leastPixels, widest = distance == 1 ? 63 : 23;

  explicit ColumnHistograms(RoiSize mask) : mask(mask), middle(mask.width * mask.height / 2) {}

  static constexpr bool serves(RoiSize mask) { return mask.width <= widest && mask.height <= 255; }

  void operator()(const auto& window, uint8_t* to, size_t n) {
    const size_t all = n + (mask.width - 1) * distance;
    if (empty) {
      for (int i = 0; i < mask.height; ++i)
        for (size_t x = 0; x < all; ++x) columns[x].add(window[i][x]);
      empty = false;
    } else {
      const uint8_t *left = window[-1], *entered = window[mask.height - 1];
      for (size_t x = 0; x < all; ++x) columns[x].replace(left[x], entered[x]);
    }
    for (int channel = 0; channel < distance; ++channel)
      firstGroup[channel] = medians(columns + channel, to + channel, n / distance, firstGroup[channel]);
  }

 private:
  // Ones from level i on.
  static Vec<uint8_t> from(size_t i) {
    static constexpr struct Steps {
      uint8_t at[32];
      constexpr Steps() : at() {
        for (int i = 16; i < 32; ++i) at[i] = 1;
      }
    } steps;
    return load(steps.at + 16 - i);
  }

  struct Column {
    alignas(16) uint8_t before[16] = {}, levels[16][16] = {};  // how many elements lie in the groups before each

    static void change(uint8_t* counts, Vec<uint8_t> by) { store(load(counts) + by, counts); }
    void add(size_t value) {
      change(before, from((value >> 4) + 1));
      change(levels[value >> 4], from(value & 15));
    }
    void replace(size_t old, size_t value) {
      change(before, from((value >> 4) + 1) - from((old >> 4) + 1));
      change(levels[old >> 4], zero<uint8_t>() - from(old & 15));
      change(levels[value >> 4], from(value & 15));
    }
  };

  // The window's elements in one group, and how many lie in those before it.
  struct Group {
    int before = 0;
    Vec<int16_t> low = zero<int16_t>(), high = zero<int16_t>();

    Group(const Column* column, int width, size_t group) {
      for (int i = 0; i < width; ++i, column += distance) {
        const auto levels = widen(load(column->levels[group]));
        low = low + levels.low, high = high + levels.high, before += column->before[group];
      }
    }
    void slide(const Column& leaves, const Column& enters, size_t group) {
      const auto less = widen(load(leaves.levels[group])), more = widen(load(enters.levels[group]));
      low = low + (more.low - less.low), high = high + (more.high - less.high);
      before += enters.before[group] - leaves.before[group];
    }
    // The level of the element with so many before it, or 16 if it lies in a later group.
    int levelOf(int rank) const {
      const auto limit = splat(static_cast<int16_t>(rank - before));
      const auto above = _mm_packs_epi16(_mm_cmpgt_epi16(low.raw, limit.raw), _mm_cmpgt_epi16(high.raw, limit.raw));
      return __builtin_ctz(_mm_movemask_epi8(above) | 0x10000);
    }
  };

  // The medians of every distance-th element. Most lie in the group of the one before, also at the beginning of a row.
  size_t medians(const Column* column, uint8_t* to, size_t n, size_t group) const {
    size_t first = group;
    Group window(column, mask.width, group);
    for (size_t x = 0;; ++x, column += distance) {
      int level = window.levelOf(middle);
      while (window.before > middle || level == 16) {
        group += window.before > middle ? -1 : 1;
        window = Group(column, mask.width, group);
        level = window.levelOf(middle);
      }
      to[x * distance] = static_cast<uint8_t>(16 * group + level);
      if (x == 0) first = group;
      if (x + 1 == n) return first;
      window.slide(*column, column[mask.width * distance], group);
    }
  }

  RoiSize mask;
  int middle;
  bool empty = true;
  size_t firstGroup[distance] = {};
  Column columns[(pixels + widest - 1) * distance];
};

// For any mask, and for rows in any order: one histogram, which takes in a column and gives one away from result to
// result. The caller brings room for its counts, each of which has to hold as many elements as the mask.
template <class T, class Count> class SlidingHistogram {
 public:
  SlidingHistogram(RoiSize mask, int distance, Room& room)
      : mask(mask), distance(distance), inGroup(room.take<Count>(groups)), ofLevel(room.take<Count>(groups * groups)) {}

  // Whether there was room for everything.
  bool fits() const { return inGroup && ofLevel; }

  void operator()(const auto& window, T* to, size_t n) const {
    for (size_t channel = 0; channel < static_cast<size_t>(distance); ++channel) {
      std::fill_n(inGroup, groups, 0), std::fill_n(ofLevel, groups * groups, 0);
      Place median;
      for (int k = 0; k + 1 < mask.width; ++k) count(window, channel + k * distance, 1, median);
      for (size_t x = channel; x < n; x += distance) {
        count(window, x + (mask.width - 1) * distance, 1, median);
        find(median);
        storeOne<T>(static_cast<T>(median.level + lowest), to + x);
        count(window, x, -1, median);
      }
    }
  }

 private:
  static constexpr int groups = sizeof(T) == 1 ? 16 : 256, lowest = std::numeric_limits<T>::min();

  // A level, and how many elements lie below it.
  struct Place {
    int level = 0;
    int64_t before = 0;
  };

  void count(const auto& window, size_t x, int by, Place& place) const {
    for (int i = 0; i < mask.height; ++i) {
      const int level = loadOne<T>(window[i] + x) - lowest;
      inGroup[level / groups] += by, ofLevel[level] += by;
      place.before += level < place.level ? by : 0;
    }
  }
  // From the last median to the next, over whole groups where they are in between.
  void find(Place& place) const {
    const int64_t rank = int64_t{mask.width} * mask.height / 2;
    auto [level, before] = place;
    while (before > rank)
      if (level % groups == 0 && before - inGroup[level / groups - 1] > rank)
        before -= inGroup[level / groups - 1], level -= groups;
      else
        before -= ofLevel[--level];
    while (before + ofLevel[level] <= rank)
      if (level % groups == 0 && before + inGroup[level / groups] <= rank)
        before += inGroup[level / groups], level += groups;
      else
        before += ofLevel[level++];
    place = {level, before};
  }

  RoiSize mask;
  int distance;
  Count *inGroup, *ofLevel;
};

}  // namespace ozri
