// Strangers among floats: NaN, infinities, and numbers beside which all others vanish, such as the 1e20 that often
// stands for "no data". Sums that go on along and down an image would carry them, or what was lost beside them, into
// windows that hold none.
//
// What strangers are, kindsIn() says. It reads all rows under a window, which would take long: so it is asked only
// where Sizes tell that sums have become much larger or smaller than they were.
#pragma once

#include <algorithm>
#include <bit>
#include <limits>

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

// What the numbers of some rows are like.
struct Kinds {
  bool strangers = false;  // some are infinities, NaN, or numbers beside which all others vanish
  uint32_t varied = 0;     // a bit for each channel whose numbers aren't all of about the same size
};

// Numbers beside which all others vanish leave a gap. Counted in powers of 16, three are missing in floats between them
// and the next smaller number, and ten in doubles. Zeros count as 1, or as the least number where that is smaller. One
// or two that happen to be small make no strangers of all others.
template <class Layout, class T>
[[gnu::noinline]] Kinds kindsIn(RowAt<T> row, int first, int end, int width, RoiSize mask) {
  using Bits = std::conditional_t<sizeof(T) == 4, uint32_t, uint64_t>;
  constexpr int channels = Layout::channels, missing = sizeof(T) == 4 ? 3 : 10, powerOfOne = 31, notNumbers = 63;
  const size_t n = (size_t(width) + mask.width - 1) * channels;
  const auto power = [](const T* p) {
    const int exponent = (loadOne<Bits>(p) << 1) >> std::numeric_limits<T>::digits;
    return sizeof(T) == 4 ? exponent >> 2 : std::clamp(exponent - (1023 - 127), 0, 255) >> 2;
  };
  const auto areFewBelow = [&](int c, int limit) {
    int64_t others = std::min<int64_t>(3, int64_t(mask.width) * mask.height / 2);
    for (int k = first; k < end; ++k) {
      const T* const from = row(k);
      for (size_t i = c; i < n && others > 0; i += channels) others -= power(from + i) < limit;
    }
    return others > 0;
  };

  bool seen[channels][notNumbers + 1] = {};
  for (int k = first; k < end; ++k) {
    const T* const from = row(k);
    for (size_t i = 0; i < n; i += channels)
      for (int c = 0; c < channels; ++c) seen[c][power(from + i + c)] = true;
  }
  Kinds kinds;
  for (int c = 0; c < Layout::written; ++c) {
    const bool* const has = seen[c];
    int before = notNumbers;
    if (has[0]) before = static_cast<int>(std::find(has + 1, has + powerOfOne, true) - has);
    for (int power = 1; power <= notNumbers; ++power) {
      if (!has[power]) continue;
      if (power > before) kinds.varied |= 1 << c;
      if (power == notNumbers || (power > before + missing && !areFewBelow(c, power))) kinds.strangers = true;
      before = power;
    }
  }
  return kinds;
}

// How large a number is: the upper 16 bits of a float or a double without their sign. The larger the number the larger
// they are, and largest for NaN. These are integers, since comparing NaN may trap.
constexpr int upper = 0x7FFF;
template <class T> constexpr int doubled = sizeof(T) == 4 ? 1 << 7 : 1 << 4;  // what twice the number adds to them

// How large the least and the largest numbers are, for each lane. What lies below the upper bits stays 0.
template <class V> struct SizesInLanes {
  using T = hn::TFromV<V>;
  using D = hn::Repartition<int16_t, hn::DFromV<V>>;
  using Size = hn::Vec<D>;
  static Size all(int size) {
    const hn::RebindToUnsigned<hn::DFromV<V>> whole;
    return hn::BitCast(D(), hn::Set(whole, static_cast<hn::TFromD<decltype(whole)>>(size) << (8 * sizeof(T) - 16)));
  }

  void add(V v) {
    const Size size = hn::And(hn::BitCast(D(), v), all(upper));
    least = hn::Min(least, size), most = hn::Max(most, size);
  }
  // All bits of `lanes` are set in those that don't count.
  void ignore(V lanes) {
    const Size ignored = hn::BitCast(D(), lanes);
    least = hn::AndNot(ignored, least), most = hn::AndNot(ignored, most);
  }
  Size least = all(upper), most = all(0);
};

// The same for rows, in as many lanes as are whole pixels in every layout.
template <class T> struct Sizes {
  using Lanes = SizesInLanes<wide::Vec<T>>;
  Lanes of[3];
  int channels = 1;

  Sizes() = default;
  Sizes(Lanes a, Lanes b, Lanes c, int channels) : of{a, b, c}, channels(channels) {}
  static Lanes repeated(SizesInLanes<Vec<T>> some) {
    if constexpr (std::is_same_v<Vec<T>, wide::Vec<T>>) {
      return some;
    } else {
      const hn::DFromV<Size> whole;
      return {hn::Combine(whole, some.least, some.least), hn::Combine(whole, some.most, some.most)};
    }
  }

  // Of all lanes of a channel from now on, so that it makes no difference how many a vector has.
  void add(const Sizes& more) {
    channels = more.channels;
    InOrder least(of, &Lanes::least), most(of, &Lanes::most);
    const InOrder lower(more.of, &Lanes::least), higher(more.of, &Lanes::most);
    for (int c = 0; c < channels; ++c) {
      Bits low = least.at[c], high = most.at[c];
      for (int k = c; k < InOrder::all; k += channels)
        low = std::min(low, lower.at[k]), high = std::max(high, higher.at[k]);
      for (int k = c; k < InOrder::all; k += channels) least.at[k] = low, most.at[k] = high;
    }
    least.store(of, &Lanes::least), most.store(of, &Lanes::most);
  }

  // Whether others are 16 times smaller or larger than all of these, or not even numbers.
  bool areFarFrom(const Sizes& others) const {
    return any([&](int i) {
      const Lanes &now = others.of[i], &before = of[i];
      return hn::Or(hn::Or(now.most > times<4>(before.most), before.least > times<4>(now.least)), now.most > finite());
    });
  }
  bool areNumbers() const {
    return !any([&](int i) { return of[i].most > finite(); });
  }
  // Whether the largest are so much larger than the least that strangers among them can do harm: 256 times.
  bool areFarApart() const {
    return any([&](int i) { return of[i].most > times<8>(of[i].least); });
  }
  // Makes no difference any more how small others get in some channels, of which each has a bit.
  void forgetLeast(uint32_t which) {
    InOrder least(of, &Lanes::least);
    for (int k = 0; k < InOrder::all; ++k)
      if (which >> k % channels & 1) least.at[k] = 0;
    least.store(of, &Lanes::least);
  }

 private:
  using Size = Lanes::Size;
  using Whole = hn::RebindToUnsigned<hn::DFromV<wide::Vec<T>>>;
  using Bits = hn::TFromD<Whole>;
  struct InOrder {
    static constexpr int all = 3 * wide::lanes<T>;
    Bits at[all];
    InOrder(const Lanes (&of)[3], Size Lanes::*which) {
      for (int i = 0; i < 3; ++i) hn::StoreU(hn::BitCast(Whole(), of[i].*which), Whole(), at + i * wide::lanes<T>);
    }
    void store(Lanes (&of)[3], Size Lanes::*which) const {
      for (int i = 0; i < 3; ++i)
        of[i].*which = hn::BitCast(hn::DFromV<Size>(), hn::LoadU(Whole(), at + i * wide::lanes<T>));
    }
  };
  static Size finite() { return Lanes::all(upper - doubled<T>); }
  template <int power> static Size times(Size size) { return hn::SaturatedAdd(size, Lanes::all(power * doubled<T>)); }
  template <class Test> static bool any(Test test) {
    return !hn::AllFalse(hn::DFromV<Size>(), hn::Or(hn::Or(test(0), test(1)), test(2)));
  }
};

}  // namespace ozri::floatsums
