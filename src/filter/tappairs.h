// Kernels over images of bytes and of words, by the instruction that multiplies two elements by two taps and adds the
// products: exact, and at several times the speed of floats.
//
//   const TapPairs<T> pairs(taps, size, channels);                     once for an image, if pairs.serve()
//   pairs.sumUp(rows, finish, to, n);                                  for each row of results
//
// finish(sums) makes results of sums, whose type it names: PairSums<T>, or WideSums for bytes in several groups. They
// are in a type as wide as PairSums, and clamped to that of the image afterwards.
//
// Words are for taps that add up to less than 2^16, signs apart, or sums may pass 32 bits. Unsigned ones count from the
// middle of their range: their sums lack pairs.missing(), and their results have to be less by 2^15.
#pragma once

#include <algorithm>
#include <cstdlib>

#include "core/registers.h"
#include "core/simd.h"
#include "filter/linear.h"
#include "filter/separable.h"

namespace ozri::wide {

// For the even and the odd ones of a vector's results, or for its first part and the other. Products of bytes add up in
// 16 bits, those of words in 32.
template <class T> using SumOfTwo = hwy::MakeWide<hwy::MakeSigned<T>>;
template <class T> using PairSums = Pair<SumOfTwo<T>>;

// Unsigned words less by half their range, and back: instructions multiply and clamp words with a sign.
inline Vec<int16_t> lowered(Vec<uint16_t> v) { return bits<int16_t>(hn::Xor(v, splat<uint16_t>(0x8000))); }
inline Vec<uint16_t> raised(Vec<int16_t> v) { return hn::Xor(bits<uint16_t>(v), splat<uint16_t>(0x8000)); }

struct WideSums {
  Pair<int32_t> low, high;
  WideSums() = default;
  WideSums(Pair<int32_t> low, Pair<int32_t> high) : low(low), high(high) {}
  WideSums(PairSums<uint8_t> sums) : low(widen(sums.low)), high(widen(sums.high)) {}
};
inline WideSums operator+(const WideSums& a, const WideSums& b) { return {a.low + b.low, a.high + b.high}; }

template <class T> class TapPairs {
 public:
  TapPairs(const float* taps, RoiSize size, int channels)
      : sideBySide(channels == 1 && size.width > 1 && size.width % 2 != 0) {
    Place before{};
    int waiting = 0;  // the tap there, until it has company
    for (int row = 0; row < size.height && count <= most; ++row, taps += size.width)
      for (int column = 0; column < size.width; column += sideBySide ? 2 : 1) {
        const Place here{row, ptrdiff_t(column) * channels};
        int left = sideBySide && column > 0 ? int(taps[column - 1]) : 0, middle = int(taps[column]),
            right = sideBySide && column + 1 < size.width ? int(taps[column + 1]) : 0;
        while (left != 0 || middle != 0 || right != 0) {
          const int a = takePart(left), b = takePart(middle), c = takePart(right);
          total += b + (sideBySide ? c : 0);
          if (sideBySide)
            add(here, here, {b, c}, {a, b});
          else if (waiting != 0)
            add(before, here, {waiting, b}, {waiting, b}), waiting = 0;
          else
            before = here, waiting = b;
        }
      }
    if (waiting != 0) add(before, before, {waiting, 0}, {waiting, 0});
    endGroup();
  }

  // Whether that is worth trying with taps that add up to so much, signs apart.
  static bool mayServe(double magnitude) { return magnitude <= most / 3 * 2.0 * limit; }
  // Whether there is room for all taps, and groups are large enough to be faster than floats.
  bool serve() const { return count <= most && (areOneGroup() || 3 * groups <= added); }
  bool areOneGroup() const { return groups == 1; }

  int64_t missing() const { return isUnsignedWords ? 0x8000 * total : 0; }

  template <class Finish> void sumUp(const RowsUnder<T>& rows, const Finish& finish, T* to, size_t n) const {
    if (sideBySide)
      sumUpAs<true>(rows, finish, to, n);
    else
      sumUpAs<false>(rows, finish, to, n);
  }

 private:
  using Tap = hwy::MakeSigned<T>;
  static constexpr bool isUnsignedWords = std::is_same_v<T, uint16_t>;
  using Element = std::conditional_t<isUnsignedWords, int16_t, T>;  // as it is multiplied
  struct Place {
    int row;
    ptrdiff_t at;
  };
  struct Two {
    int first, second;
    Vec<Tap> inTurns() const {
      const Tap both[] = {static_cast<Tap>(first), static_cast<Tap>(second)};
      return bits<Tap>(splat(loadOne<SumOfTwo<T>>(both)));
    }
  };
  struct TapPair {
    Place first, second;
    Vec<Tap> even, odd;
    int left;  // how many there are from this one on in its group, whose products add up to what PairSums hold
  };

  static constexpr int most = 128;
  // So often a sum holds the highest element, either way.
  static constexpr int limit = sizeof(T) == 1 ? 128 : 65534;

  // In rows of one channel the pairs are there: even results come from them as they lie in memory, and odd ones from
  // the same pairs with each tap one place further on. That takes less where widths are odd. All others are made of two
  // vectors, and their results have the same taps.
  const bool sideBySide;
  TapPair all[most];
  int count = 0, begun = 0, groups = 0, added = 0;
  int64_t total = 0;  // of all taps
  int held[4] = {};   // by the last group: positive and negative taps of even results, and of odd ones

  // Two of these never exceed a sum. What is left of larger taps makes more pairs in the same place.
  static int takePart(int& tap) {
    const int part = std::clamp(tap, -limit / 2, limit / 2);
    tap -= part;
    return part;
  }
  static Vec<Element> elements(Vec<T> v) {
    if constexpr (isUnsignedWords)
      return lowered(v);
    else
      return v;
  }

  [[gnu::noinline]] void add(Place first, Place second, Two even, Two odd) {
    const auto above = [](Two taps) { return std::max(taps.first, 0) + std::max(taps.second, 0); };
    const auto below = [](Two taps) { return -std::min(taps.first, 0) - std::min(taps.second, 0); };
    const int more[] = {above(even), below(even), above(odd), below(odd)};
    if (!std::equal(held, held + 4, more, [](int a, int b) { return a + b <= limit; })) endGroup();
    for (int i = 0; i < 4; ++i) held[i] += more[i];
    ++added;
    put({first, second, even.inTurns(), odd.inTurns(), 0});
  }
  void put(const TapPair& pair) {
    if (count < most) all[count] = pair;
    ++count;
  }
  // Five or six pairs are added up at a time. Those that lack count nothing.
  void endGroup() {
    while (count == begun || (count - begun) % 5 > (count - begun) / 5) put({{}, {}, zero<Tap>(), zero<Tap>(), 0});
    for (int i = begun; i < std::min(count, most); ++i) all[i].left = count - i;
    begun = count;
    ++groups;
    std::fill_n(held, 4, 0);
  }

  struct Keep {
    template <class Sums> void operator()(const Sums& sums, size_t, Sums& kept) const { kept = sums; }
  };

  // Adds up some pairs for the results from x to end: use(sums, x, kept) gets the sums with those kept before.
  template <int some, bool sideBySide, class Sums, class Use>
  [[gnu::noinline]] static void addSome(const TapPair* pairs, const RowsUnder<T>& rows, size_t x, size_t end,
                                        Sums* kept, bool isFirst, const Use& given) {
    const Use use = given;  // which no store to the results can change
    const T *first[some], *second[some];
    for (int i = 0; i < some; ++i) {
      const auto find = [&rows](Place place) { return rows[place.row] + place.at; };
      first[i] = find(pairs[i].first), second[i] = sideBySide ? first[i] : find(pairs[i].second);
      // Or 32-bit code adds up the parts of these addresses for each vector.
      if constexpr (sizeof(void*) == 4) __asm__("" : "+r"(first[i]), "+r"(second[i]));
    }
    const auto products = [=](int i, size_t x) -> PairSums<T> {
      const TapPair& pair = pairs[i];
      if constexpr (sideBySide) {
        auto both = elements(load(first[i] + x));
        inFewRegisters(both);
        return {sumsOfProducts(both, pair.even), sumsOfProducts(both, pair.odd)};
      } else {
        auto a = elements(load(first[i] + x));
        // Whole, this would be loaded for each half of the results.
        auto b = elements(loadHalves(second[i] + x, second[i] + x + inHalf<T>));
        inFewRegisters(a, b);
        const auto both = interleaved<Element>(a, b);
        return {sumsOfProducts(both.low, pair.even), sumsOfProducts(both.high, pair.even)};
      }
    };
    for (const size_t last = end - lanes<T>;; x = std::min(x + lanes<T>, last), ++kept) {
      PairSums<T> sums = products(0, x);
      for (int i = 1; i < some; ++i) {
        inFewRegisters(sums.low, sums.high);
        sums = sums + products(i, x);
      }
      use(isFirst ? Sums(sums) : Sums(sums) + *kept, x, *kept);
      if (x == last) return;
    }
  }

  // Goes along the row in stretches, whose sums stay in the cache from one handful of pairs to the next.
  template <bool sideBySide, class Finish>
  void sumUpAs(const RowsUnder<T>& rows, const Finish& finish, T* to, size_t n) const {
    using Sums = typename Finish::Sums;
    constexpr size_t vectors = 64, stretch = vectors * lanes<T>;
    Sums kept[vectors];
    const auto finished = [finish, to](const Sums& sums, size_t x, Sums&) {
      PairSums<T> results = finish(sums);
      if (sideBySide) results = interleaved<SumOfTwo<T>>(results.low, results.high);
      if constexpr (isUnsignedWords)
        store(raised(narrow<int16_t>(results)), to + x);
      else
        store(narrow<T>(results), to + x);
    };
    for (size_t x = 0; x < n; x += stretch) {
      const size_t end = std::min(n, x + stretch), begin = std::min(x, end - lanes<T>);
      for (int i = 0, some; i < count; i += some) {
        some = all[i].left % 5 == 0 ? 5 : 6;
        const auto add = [&](const auto& use) {
          const auto pass = some == 5 ? addSome<5, sideBySide, Sums, std::remove_cvref_t<decltype(use)>>
                                      : addSome<6, sideBySide, Sums, std::remove_cvref_t<decltype(use)>>;
          pass(all + i, rows, begin, end, kept, i == 0, use);
        };
        if constexpr (sideBySide)
          if (i + some >= count) {
            add(finished);
            break;
          }
        add(Keep());
      }
      // Where two rows meet in each pair, what finishes is faster apart, and there is less of the rest.
      if constexpr (!sideBySide)
        inSteps<lanes<T>>(end - begin, [&](size_t i) {
          Sums& sums = kept[(i + lanes<T> - 1) / lanes<T>];
          finished(sums, begin + i, sums);
        });
    }
  }
};

}  // namespace ozri::wide
