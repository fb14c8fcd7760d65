// Medians of many integers, from histograms that follow the window instead of being counted afresh.
#pragma once

#include <algorithm>
#include <cstring>
#include <limits>

#include "border/neighbourhoods.h"
#include "core/registers.h"
#include "core/simd.h"

namespace ozri {

// A count for each level of bytes, cumulative within groups of sixteen, so that an element changes one vector and
// comparisons find the median.
template <class Count> struct ByteHistogram {
  static constexpr int vectors = sizeof(Count);
  struct alignas(16) Counts {
    Count at[16];
  };
  Counts before, levels[16];  // how many elements lie in the groups before each, and up to each level of a group

  static ByteHistogram* take(Room& room, uint64_t n) {
    return reinterpret_cast<ByteHistogram*>(room.take<Counts>(n * (sizeof(ByteHistogram) / sizeof(Counts))));
  }
  void add(size_t value) {
    change(before, from((value >> 4) + 1));
    change(levels[value >> 4], from(value & 15));
  }
  void replace(size_t old, size_t value) {
    // All loads come first: what was just stored is slow to read in another width.
    const Steps moved = from((value >> 4) + 1) - from((old >> 4) + 1), less = Steps() - from(old & 15),
                more = from(value & 15);
    change(before, moved);
    change(levels[old >> 4], less);
    change(levels[value >> 4], more);
  }

 private:
  struct Steps {
    Vec<Count> part[vectors];

    Steps() { std::fill_n(part, vectors, zero<Count>()); }
    Steps operator-(const Steps& b) const {
      Steps difference;
      for (int i = 0; i < vectors; ++i) difference.part[i] = part[i] - b.part[i];
      return difference;
    }
  };
  // Ones from level i on.
  static Steps from(size_t i) {
    static constexpr struct Table {
      Count at[32];
      constexpr Table() : at() {
        for (int i = 16; i < 32; ++i) at[i] = 1;
      }
    } table;
    Steps steps;
    for (int k = 0; k < vectors; ++k) steps.part[k] = load(table.at + 16 - i + k * lanes<Count>);
    return steps;
  }
  static void change(Counts& counts, const Steps& by) {
    for (int k = 0; k < vectors; ++k) {
      Count* const some = counts.at + k * lanes<Count>;
      store(load(some) + by.part[k], some);
    }
  }
};

// For bytes: every column of elements has a histogram of its own, to which a new row of results adds one element and
// from which it takes one; the window's is the sum of its columns'. Masks of up to 255 rows and 65535 elements can do
// with counts of one byte, which makes them twice as fast.
//
// The rows have to come from the top to the bottom of a stripe of the image.
template <int distance, class ColumnCount> class ColumnHistograms {
 public:
  using ByteHistogram = ozri::ByteHistogram<ColumnCount>;

  // It takes a histogram for each element of a row.
  ColumnHistograms(RoiSize mask, ByteHistogram* columns)
      : mask(mask), middle(mask.width * mask.height / 2), columns(columns) {}

  static constexpr bool serve(RoiSize mask) {
    constexpr bool small = sizeof(ColumnCount) == 1;
    return mask.height <= (small ? 255 : INT16_MAX) && int64_t{mask.width} * mask.height <= (small ? 65535 : INT32_MAX);
  }

  // Only for results that count: what lies behind a row may change before it leaves.
  void operator()(const auto& window, uint8_t* to) {
    const size_t n = window.width, all = (n + mask.width - 1) * distance;
    ByteHistogram* const columns = this->columns;  // which no store of bytes can change
    if (empty) {
      std::memset(static_cast<void*>(columns), 0, all * sizeof *columns);
      for (int i = 0; i < mask.height; ++i) {
        const uint8_t* const row = window[i];
        for (size_t x = 0; x < all; ++x) columns[x].add(row[x]);
      }
      empty = false;
    } else {
      const uint8_t *left = window[-1], *entered = window[mask.height - 1];
      for (size_t x = 0; x < all; ++x) columns[x].replace(left[x], entered[x]);
    }
    for (int channel = 0; channel < distance; ++channel)
      if constexpr (sizeof(ColumnCount) == 2)
        medians<int32_t>(columns + channel, to + channel, n);
      else if (mask.width * mask.height <= 255)
        medians<int8_t>(columns + channel, to + channel, n);
      else
        medians<int16_t>(columns + channel, to + channel, n);
  }

 private:
  using Counts = typename ByteHistogram::Counts;

  // Sixteen counts added up over columns. Those of many elements wrap, but never the difference from half of them.
  template <class Sum> struct Sums {
    static constexpr int vectors = sizeof(Sum);
    Vec<Sum> part[vectors];

    Sums() { std::fill_n(part, vectors, zero<Sum>()); }
    // What a window gains that takes in one column and leaves another.
    Sums(const Counts& enters, const Counts& leaves) {
      for (int k = 0; k < ByteHistogram::vectors; ++k) {
        const auto more = load(enters.at + k * lanes<ColumnCount>), less = load(leaves.at + k * lanes<ColumnCount>);
        if constexpr (sizeof(Sum) == sizeof(ColumnCount)) {
          part[k] = bits<Sum>(more - less);
        } else {
          // Two counts side by side: one instruction multiplies them by 1 and -1 and adds the products.
          using Factor = std::conditional_t<sizeof(Sum) == 2, uint8_t, int16_t>;
          const auto signs = bits<hwy::MakeSigned<ColumnCount>>(splat<Sum>(-std::numeric_limits<ColumnCount>::max()));
          const auto pairs = interleaved<Factor>(more, less);
          part[2 * k] = sumsOfProducts(pairs.low, signs), part[2 * k + 1] = sumsOfProducts(pairs.high, signs);
        }
      }
    }
    Sums operator+(const Counts& counts) const {
      Sums sum;
      for (int k = 0; k < ByteHistogram::vectors; ++k) {
        const auto some = load(counts.at + k * lanes<ColumnCount>);
        if constexpr (sizeof(Sum) == sizeof(ColumnCount)) {
          sum.part[k] = part[k] + bits<Sum>(some);
        } else {
          auto low = part[2 * k] + widen(some).low;
          inFewRegisters(low);
          sum.part[2 * k] = low, sum.part[2 * k + 1] = part[2 * k + 1] + widen(some).high;
        }
      }
      return sum;
    }
    Sums operator+(const Sums& b) const {
      Sums sum;
      for (int i = 0; i < vectors; ++i) sum.part[i] = part[i] + b.part[i];
      return sum;
    }
    // A bit for each that is above a limit.
    uint32_t above(Vec<Sum> limit) const {
      const auto left = [=, this](int i) { return limit - part[i]; };
      if constexpr (vectors == 1)
        return signBits(left(0));
      else if constexpr (vectors == 2)
        return signBits(narrow<int8_t>({left(0), left(1)}));
      else
        return signBits(narrow<int8_t>({narrow<int16_t>({left(0), left(1)}), narrow<int16_t>({left(2), left(3)})}));
    }
    Sum operator[](int i) const {
      Sum all[16];
      for (int k = 0; k < vectors; ++k) store(part[k], all + k * 16 / vectors);
      return all[i];
    }
    Vec<Sum> last() const {
      constexpr auto last = [](int i) { return 16 - vectors + i % vectors; };
      return hn::TableLookupBytes(part[vectors - 1], bits<Sum>(byteVector<last>()));
    }
  };

  // Two groups of levels that follow the window.
  template <class Sum> struct Groups {
    int first, missing;  // how many elements those before them lack to half of all
    Sums<Sum> low, high;

    // A bit for each of their levels from the median on.
    uint32_t fromMedian() const {
      if (missing < 0) return 0;
      const auto limit = splat(static_cast<Sum>(missing));
      return low.above(limit) | high.above(limit - low.last()) << 16;
    }
    void slide(const ByteHistogram& leaves, const ByteHistogram& enters) {
      low = low + Sums<Sum>(enters.levels[first], leaves.levels[first]);
      high = high + Sums<Sum>(enters.levels[first + 1], leaves.levels[first + 1]);
      missing -= enters.before.at[first] - leaves.before.at[first];
    }
  };

  // The group that holds the median, and the nearer one of those beside it.
  template <class Sum> [[gnu::noinline]] Groups<Sum> groupsAround(const ByteHistogram* column) const {
    const auto sum = [&](auto countsOf) {
      Sums<Sum> all;
      for (int i = 0; i < mask.width; ++i) all = all + countsOf(column[i * distance]);
      return all;
    };
    const auto before = sum([](auto& of) -> auto& { return of.before; });
    const auto missing = [&](int i) { return static_cast<Sum>(middle - before[i]); };
    const int here = __builtin_ctz(before.above(splat(static_cast<Sum>(middle))) | 1 << 16) - 1;
    const bool nearNext = here < 15 && -missing(here + 1) <= missing(here);
    const int first = std::clamp(nearNext ? here : here - 1, 0, 14);
    return {first, missing(first), sum([=](auto& of) -> auto& { return of.levels[first]; }),
            sum([=](auto& of) -> auto& { return of.levels[first + 1]; })};
  }

  // The medians of every distance-th element. Few of them lie beyond the two groups around the last one that did.
  template <class Sum> void medians(const ByteHistogram* column, uint8_t* to, size_t n) const {
    const int width = mask.width;
    auto groups = groupsAround<Sum>(column);
    for (size_t x = 0;; ++x, column += distance) {
      uint32_t found = groups.fromMedian();
      if (!found) groups = groupsAround<Sum>(column), found = groups.fromMedian();
      to[x * distance] = static_cast<uint8_t>(16 * groups.first + __builtin_ctz(found));
      if (x + 1 == n) return;
      groups.slide(*column, column[width * distance]);
    }
  }

  RoiSize mask;
  int middle;
  bool empty = true;
  ByteHistogram* columns;
};

// For any mask, and for rows in any order: one histogram, which takes in a column and gives one away from result to
// result. Each of its counts has to hold as many elements as the mask.
template <class T, class Count> class SlidingHistogram {
 public:
  SlidingHistogram(RoiSize mask, int distance, Room& room)
      : mask(mask), distance(distance), inGroup(room.take<Count>(groups)), ofLevel(room.take<Count>(groups * groups)) {}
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
      place.before += (level < place.level) * by;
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
