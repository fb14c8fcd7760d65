// General filters of images of integers.
//
// Sums of whole numbers are exact, and round once. Floats hold them as long as they stay small, and doubles all others.
// Where even 16 bits do, bytes are multiplied and added as they are.
#include <limits>

#include "border/window.h"
#include "convert/rows.h"
#include "filter/linear.h"
#include "filter/spec.h"

namespace ozri::wide {
namespace {

// A reciprocal takes a fraction of the time of a division. To give the same integers it is a little too large, so that
// quotients that are whole numbers or halves never fall short of them; all others are farther from those than that.
// Where halves go to even numbers they have to be exact, which only powers of two are, and odd divisors have none.
struct Divisor {
  double divisor;
  float reciprocal = 0;  // or 0, where only a division will do

  Divisor(int32_t divisor, Rounding rounding, double largestSum) : divisor(divisor) {
    const bool isPower = divisor > 0 && (divisor & (divisor - 1)) == 0,
               noHalves = rounding != ToEven || divisor % 2 != 0;
    if (largestSum <= 0x1p19 && (isPower || noHalves))
      reciprocal = static_cast<float>((isPower ? 1 : 1 + 0x1p-22) / divisor);
  }
};

// What a row of results comes from.
struct Kernel {
  const float* taps;
  RoiSize size;
  ptrdiff_t apart;  // elements from one pixel to the next
  float offset;
  double start = 0;  // what sums begin with
  Divisor by{1, ToEven, 0};
  const TapPair* pairs = nullptr;
  int pairCount = 0;
};

// ---- Sums, sixteen at a time, as elements of the image

// Whole numbers over a divisor. The offset comes last.
template <Rounding rounding, class T> struct OverDivisor {
  Divisor by;
  Vec<int32_t> offset;
  explicit OverDivisor(const Kernel& kernel) : by(kernel.by), offset(splat(static_cast<int32_t>(kernel.offset))) {}

  Vec<int32_t> quotient(Vec<float> sum) const {
    return whole<rounding>(by.reciprocal != 0 ? sum * splat(by.reciprocal)
                                              : sum / splat(static_cast<float>(by.divisor))) +
           offset;
  }
  Vec<int32_t> quotient(Pair<double> sum) const {
    const Vec<double> divisor = splat<double>(by.divisor), most = splat(0x1p30);
    auto inRange = [&](Vec<double> v) { return hn::Min(hn::Max(v / divisor, hn::Neg(most)), most); };
    return whole<rounding>(Pair<double>{inRange(sum.low), inRange(sum.high)}) + offset;
  }
  template <class Number> Sixteen<T> operator()(const Sixteen<Number>& sums) const {
    return narrowSixteen<T>(eachFour<int32_t>(sums, [this](auto some) { return quotient(some); }));
  }
};

// Floats, which have the offset before they round.
template <Rounding rounding, class T> struct PlusOffset {
  Vec<float> offset;
  explicit PlusOffset(const Kernel& kernel) : offset(splat(kernel.offset)) {}

  Sixteen<T> operator()(const Sixteen<float>& sums) const {
    return Rounded<T, rounding>()(eachPart(sums, [=, offset = offset](Vec<float> v) { return v + offset; }));
  }
};

// ---- Rows of results

inline void add(Sums<float, 16>& sums, float tap, const float* row) { sums.add(tap, row); }
inline void add(Sums<double, 16>& sums, float tap, const float* row) {
  const Vec<double> taps = splat<double>(tap);
  for (size_t i = 0; i < sums.vectors / 2; ++i) {
    const auto all = widen(load(row + i * lanes<float>));
    sums.part[2 * i] = sums.part[2 * i] + taps * all.low;
    sums.part[2 * i + 1] = sums.part[2 * i + 1] + taps * all.high;
  }
}

template <class Number, class Finish, class T>
void numbersRow(const RowsUnder<float>& rows, const Kernel& kernel, T* to, size_t n) {
  inSteps<16>(n, [&rows, kernel, to, finish = Finish(kernel)](size_t x) {
    Sums<Number, 16> sums(static_cast<Number>(kernel.start));
    const float* tap = kernel.taps;
    for (int r = 0; r < kernel.size.height; ++r) {
      const float* row = rows[r] + x;
      for (int c = 0; c < kernel.size.width; ++c, row += kernel.apart) add(sums, *tap++, row);
    }
    Sixteen<Number> all;
    for (size_t i = 0; i < sums.vectors; ++i) all.part[i] = sums.part[i];
    storeSixteen(finish(all), to + x);
  });
}

// The same for kernels whose taps stay in registers.
template <class Finish, class T>
void threeByThreeRow(const RowsUnder<float>& rows, const Kernel& kernel, T* to, size_t n) {
  Vec<float> tap[9];
  for (int i = 0; i < 9; ++i) tap[i] = splat(kernel.taps[i]);
  const Vec<float> start = splat(static_cast<float>(kernel.start));
  inSteps<16>(n, [=, a = rows[0], b = rows[1], c = rows[2], apart = kernel.apart, finish = Finish(kernel)](size_t x) {
    Sixteen<float> all;
    for (size_t i = 0; i < all.vectors; ++i) {
      Vec<float> sum = start;
      auto add = [&](const Vec<float>* tap, const float* row) {
        for (int i = 0; i < 3; ++i) sum = sum + tap[i] * load(row + i * apart);
      };
      const size_t at = x + i * lanes<float>;
      add(tap, a + at), add(tap + 3, b + at), add(tap + 6, c + at);
      all.part[i] = sum;
    }
    storeSixteen(finish(all), to + x);
  });
}

// The same as OverDivisor for sums of 16 bits, which are widened with 16 zeros behind them.
template <Rounding rounding> struct WordsOverDivisor {
  Divisor by;
  Vec<int16_t> offset;
  explicit WordsOverDivisor(const Kernel& kernel) : by(kernel.by), offset(splat(static_cast<int16_t>(kernel.offset))) {}

  Vec<int32_t> quotient(Vec<int32_t> sum) const {
    const Vec<float> x = toFloat(sum);
    return whole<rounding>(by.reciprocal != 0 ? x * splat(by.reciprocal * 0x1p-16f)
                                              : x / splat(static_cast<float>(by.divisor) * 0x1p16f));
  }
  Vec<int16_t> operator()(Vec<int16_t> sums) const {
    const auto all = interleaved<int32_t>(zero<int16_t>(), sums);
    return hn::SaturatedAdd(narrow<int16_t>({quotient(all.low), quotient(all.high)}), offset);
  }
};

// Pairs of neighbours and their taps, for a row of results.
struct Neighbours {
  const uint8_t *first, *second;
  Vec<int8_t> taps;
  int16_t group;
};
struct AllNeighbours {
  Neighbours all[128];
  int count;

  AllNeighbours(const RowsUnder<uint8_t>& rows, const Kernel& kernel) : count(kernel.pairCount) {
    for (int i = 0; i < count; ++i) {
      const TapPair& pair = kernel.pairs[i];
      auto place = [&](TapPair::Place at) { return rows[at.row] + at.column * kernel.apart; };
      all[i] = {place(pair.place[0]), place(pair.place[1]), bits<int8_t>(splat(loadOne<int16_t>(pair.tap))),
                pair.group};
    }
  }
  const Neighbours* begin() const { return all; }
  const Neighbours* end() const { return all + count; }
};

// The sums of a group for a vector of results. Bytes of two neighbours take turns, so that one multiplication adds
// their products.
struct Words {
  Vec<int16_t> low = zero<int16_t>(), high = zero<int16_t>();
  void add(const Neighbours& pair, size_t x) {
    const auto both = interleaved<uint8_t>(load(pair.first + x), load(pair.second + x));
    low = low + sumsOfProducts(both.low, pair.taps);
    high = high + sumsOfProducts(both.high, pair.taps);
  }
};

// One group. Two vectors of results share the loads of taps and addresses.
template <class Finish, int vectors = 2>
void bytesRow(const RowsUnder<uint8_t>& rows, const Kernel& kernel, uint8_t* to, size_t n) {
  constexpr size_t some = lanes<uint8_t>;
  if constexpr (vectors > 1)
    if (n < vectors * some) return bytesRow<Finish, 1>(rows, kernel, to, n);
  const AllNeighbours neighbours(rows, kernel);
  inSteps<vectors * some>(n, [&neighbours, to, finish = Finish(kernel)](size_t x) {
    Words sums[vectors];
    for (const Neighbours& pair : neighbours)
      for (int i = 0; i < vectors; ++i) sums[i].add(pair, x + i * some);
    for (int i = 0; i < vectors; ++i)
      store(narrow<uint8_t>({finish(sums[i].low), finish(sums[i].high)}), to + x + i * some);
  });
}

template <class Finish> void groupsRow(const RowsUnder<uint8_t>& rows, const Kernel& kernel, uint8_t* to, size_t n) {
  const AllNeighbours neighbours(rows, kernel);
  inSteps<lanes<uint8_t>>(n, [&neighbours, to, finish = Finish(kernel)](size_t x) {
    Pair<int32_t> low{zero<int32_t>(), zero<int32_t>()}, high = low;
    for (const Neighbours* pair = neighbours.begin(); pair != neighbours.end();) {
      Words words;
      const int group = pair->group;
      do words.add(*pair++, x);
      while (pair != neighbours.end() && pair->group == group);
      const auto add = [](Pair<int32_t>& sums, Pair<int32_t> more) {
        sums = {sums.low + more.low, sums.high + more.high};
      };
      add(low, widen(words.low)), add(high, widen(words.high));
    }
    const auto finished = [&finish](Pair<int32_t> sums) {
      return narrow<int16_t>({finish.quotient(toFloat(sums.low)), finish.quotient(toFloat(sums.high))});
    };
    store(narrow<uint8_t>({finished(low), finished(high)}), to + x);
  });
}

// ---- Images

template <class Work, class T> struct Filter {
  Kernel kernel;
  void (*row)(const RowsUnder<Work>&, const Kernel&, T* to, size_t n);
  template <class Window> void operator()(const Window& window, T* to, size_t n) const {
    row(RowsUnder<Work>(window, kernel.size.height), kernel, to, n);
  }
};

template <class Layout, class T>
Status filter(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, BorderType border, const T* borderValue,
              const FilterBorderSpec* spec, void* buffer) {
  if (Status s = checkFilter(src, srcStep, dst, dstStep, size, border, borderValue, spec, buffer)) return s;
  constexpr DataType type = sizeof(T) == 1 ? DataType8u : std::is_signed_v<T> ? DataType16s : DataType16u;
  const FilterKernel& given = FilterKernel::of(spec);
  const bool isWhole = given.tapType == DataType16s && given.imageType == type;
  const int64_t floats = given.tapType == DataType32f ? given.taps : given.weights;
  if (!isWhole && floats == 0) return StatusSpecMismatch;

  const Surroundings<T, Layout> image({src, srcStep}, size, reachOf(given.size), border, borderValue);
  const Workspace room(buffer, filterBufferSize(given, size, type, Layout::channels));
  // Nothing is left of an image at either end of this range, and the largest quotient plus this still is an int32_t.
  const float offset = std::clamp(static_cast<float>(given.offset), -0x1p30f, 0x1.fffffep29f);
  Kernel kernel{given.table<float>(isWhole ? given.taps : floats), given.size, Layout::channels, offset};
  auto numbers = [&](auto row) { eachWindow<float>(image, Image(dst, dstStep), room, Filter<float, T>{kernel, row}); };

  const RoundingScope scope(RoundFieldNearest);  // for the quotients
  withRounding<float>(given.rounding, [&](auto mode) {
    constexpr Rounding rounding = mode;
    const bool three = given.size.width == 3 && given.size.height == 3;
    using Plus = PlusOffset<rounding, T>;
    if (!isWhole) return numbers(three ? threeByThreeRow<Plus, T> : numbersRow<float, Plus, T>);
    using Over = OverDivisor<rounding, T>;
    // Fixed: 16u images have the offset before they round.
    if (type == DataType16u) kernel.start = double(given.offset) * given.divisor, kernel.offset = 0;
    constexpr double highest = std::is_signed_v<T> ? 0x8000 : std::numeric_limits<T>::max();
    const double most = given.magnitude * highest + std::abs(kernel.start);
    kernel.by = {given.divisor, rounding, most};
    if constexpr (type == DataType8u)
      if (given.pairCount > 0) {
        kernel.pairs = given.table<TapPair>(given.pairs), kernel.pairCount = given.pairCount;
        const bool inWords = kernel.pairs[given.pairCount - 1].group == 0 && std::abs(offset) < 0x1p14f;
        return eachWindow<uint8_t>(
            image, Image(dst, dstStep), room,
            Filter<uint8_t, uint8_t>{kernel, inWords ? bytesRow<WordsOverDivisor<rounding>> : groupsRow<Over>});
      }
    if (std::max(most, std::abs(kernel.by.divisor)) <= 0x1p23)
      return numbers(three ? threeByThreeRow<Over, T> : numbersRow<float, Over, T>);
    numbers(numbersRow<double, Over, T>);
  });
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

#define OZRI_FILTER(stem, T, Layout)                                                                               \
  extern "C" Status stem##R(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize,               \
                            BorderType border, const T* borderValue, const FilterBorderSpec* spec, void* buffer) { \
    return filter<Layout>(src, srcStep, dst, dstStep, roiSize, border, borderValue, spec, buffer);                 \
  }
OZRI_FILTER(ozriFilterBorder_8u_C1, uint8_t, C1)
OZRI_FILTER(ozriFilterBorder_8u_C3, uint8_t, C3)
OZRI_FILTER(ozriFilterBorder_8u_C4, uint8_t, C4)
OZRI_FILTER(ozriFilterBorder_16u_C1, uint16_t, C1)
OZRI_FILTER(ozriFilterBorder_16u_C3, uint16_t, C3)
OZRI_FILTER(ozriFilterBorder_16u_C4, uint16_t, C4)
OZRI_FILTER(ozriFilterBorder_16s_C1, int16_t, C1)
OZRI_FILTER(ozriFilterBorder_16s_C3, int16_t, C3)
OZRI_FILTER(ozriFilterBorder_16s_C4, int16_t, C4)
