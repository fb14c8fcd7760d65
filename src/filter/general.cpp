// General filters of images of integers.
//
// Sums of whole numbers are exact, and round once. Small taps multiply bytes and words as they are, two at a time.
// Floats hold other sums as long as they stay small, and doubles all that are left.
#include <limits>
#include <optional>

#include "border/neighbourhoods.h"
#include "convert/rows.h"
#include "filter/linear.h"
#include "filter/spec.h"
#include "filter/tappairs.h"

namespace ozri::wide {
namespace {

// ---- Divisors

// A reciprocal takes a fraction of the time of a division. To give the same integers it is a little too large, so that
// quotients that are whole numbers or halves never fall short of them; all others are farther from those than that.
// Where halves go to even numbers they have to be exact, which only powers of two are, and odd divisors have none.
struct Divisor {
  double divisor = 1;
  double reciprocal = 0;   // or 0, where only a division will do
  bool fitsFloats = true;  // and so does every sum

  Divisor() = default;
  Divisor(int32_t divisor, Rounding rounding, double largestSum)
      : divisor(divisor), fitsFloats(std::max(largestSum, std::abs(this->divisor)) <= 0x1p23) {
    const bool isPower = divisor > 0 && (divisor & (divisor - 1)) == 0;
    const bool noHalves = rounding != ToEven || divisor % 2 != 0;
    if (largestSum <= (fitsFloats ? 0x1p19 : 0x1p45) && (isPower || noHalves))
      reciprocal = (isPower ? 1 : fitsFloats ? 1 + 0x1p-22 : 1 + 0x1p-50) / divisor;
  }
};

// Sums of 16 bits need no floats where they become bytes, without an offset: what is negative ends as 0 anyway. That
// takes half the time, and serves small divisors.
struct WordDivisor {
  static constexpr int most = 255;
  int16_t more = 0;
  uint16_t factor = 0;
  int shift = 0;

  // Where no halves go to even numbers: the upper half of a product with 2^(16 + shift) / divisor. That is rounded up,
  // by which no quotient of 15 bits changes.
  static WordDivisor byFactor(int divisor, Rounding rounding) {
    // 2^16 itself has no place: one less gives the same for sums that are one more.
    if (divisor == 1) return {1, 0xFFFF, 0};
    int shift = 0;
    while (2 << shift < divisor) ++shift;
    return {static_cast<int16_t>(rounding == Truncated ? 0 : divisor / 2),
            static_cast<uint16_t>(((0x10000 << shift) + divisor - 1) / divisor), shift};
  }
  // Where they do, and the divisor is a power of two: just less than half of it is added, and one more to odd
  // quotients.
  static WordDivisor byShift(int divisor) {
    int shift = 0;
    while (1 << shift < divisor) ++shift;
    return {static_cast<int16_t>(divisor / 2 - 1), 0, shift};
  }
};

// ---- Kernels, and which way each one takes

enum class Way {
  FloatTaps,
  // Whole numbers. Sums are those of floats or doubles,
  Floats,
  Doubles,
  // or of pairs of taps, divided as floats, as doubles, or as words.
  Pairs,
  PairsAsDoubles,
  PairsTimesFactor,
  PairsShifted
};

// What a row of results comes from.
template <class T> struct Kernel {
  static constexpr bool starts = std::is_same_v<T, uint16_t>;
  const float* taps;
  RoiSize size;
  ptrdiff_t apart;  // elements from one pixel to the next
  Rounding rounding;
  float offset;      // of results. The other way has it before they round:
  double start = 0;  // what sums begin with, where they do
  Way way = Way::FloatTaps;
  Divisor by;
  WordDivisor words;
  std::optional<TapPairs<T>> pairs;

  Kernel(const FilterKernel& given, const float* taps, int channels)
      : taps(taps),
        size(given.size),
        apart(channels),
        rounding(given.rounding == RoundTowardZero    ? Truncated
                 : given.rounding == RoundNearestEven ? ToEven
                                                      : HalfAway),
        // Nothing is left of an image at either end of this range, and the largest quotient plus this is an int32_t.
        offset(std::clamp(static_cast<float>(given.offset), -0x1p30f, 0x1.fffffep29f)) {}

  bool isThreeByThree() const { return size.width == 3 && size.height == 3; }

  // For taps of whole numbers, which have a divisor.
  void divideBy(int divisor, const FilterKernel& given) {
    constexpr bool isBytes = sizeof(T) == 1, isUnsignedWords = std::is_same_v<T, uint16_t>;
    // Fixed: 16u images have the offset before they round. Their results are less by half their range until they are
    // stored.
    if (isUnsignedWords) start = double(given.offset) * divisor, offset = -0x8000;
    constexpr double highest = std::is_signed_v<T> ? 0x8000 : std::numeric_limits<T>::max();
    by = {divisor, rounding, given.magnitude * highest + std::abs(start)};
    way = by.fitsFloats ? Way::Floats : Way::Doubles;

    // Sums of words have to fit into 32 bits. Among those that fit floats, unsigned ones take longer in few pairs.
    if (isBytes ? !by.fitsFloats : given.magnitude >= 0x10000) return;
    if (isUnsignedWords && by.fitsFloats && isThreeByThree()) return;
    if (!TapPairs<T>::mayServe(given.magnitude)) return;
    pairs.emplace(taps, size, apart);
    if (!pairs->serve()) return;
    way = by.fitsFloats ? Way::Pairs : Way::PairsAsDoubles;
    start += pairs->missing();

    if (!isBytes || !pairs->areOneGroup() || offset != 0 || divisor <= 0 || divisor > WordDivisor::most) return;
    if (rounding != ToEven || divisor % 2 != 0)
      way = Way::PairsTimesFactor, words = WordDivisor::byFactor(divisor, rounding);
    else if ((divisor & (divisor - 1)) == 0)
      way = Way::PairsShifted, words = WordDivisor::byShift(divisor);
  }
};

// ---- Sums, sixteen at a time, as elements of the image

// Whole numbers over a divisor. The offset comes last.
template <Rounding rounding, class T> struct OverDivisor {
  Divisor by;
  Vec<int32_t> offset;
  explicit OverDivisor(const Kernel<T>& kernel) : by(kernel.by), offset(splat(static_cast<int32_t>(kernel.offset))) {}

  template <class V> V scaled(V sum) const {
    using Number = hn::TFromV<V>;
    return by.reciprocal != 0 ? sum * splat(static_cast<Number>(by.reciprocal))
                              : sum / splat(static_cast<Number>(by.divisor));
  }
  Vec<int32_t> quotient(Vec<float> sum) const { return whole<rounding>(scaled(sum)) + offset; }
  Vec<int32_t> quotient(Pair<double> sum) const {
    const auto inRange = [this](Vec<double> v) { return hn::Min(hn::Max(scaled(v), splat(-0x1p30)), splat(0x1p30)); };
    return whole<rounding>(Pair<double>{inRange(sum.low), inRange(sum.high)}) + offset;
  }
  template <class Number> Sixteen<T> operator()(const Sixteen<Number>& sums) const {
    const auto all = eachFour<int32_t>(sums, [this](auto some) { return quotient(some); });
    if constexpr (std::is_same_v<T, uint16_t>)
      return eachPart(narrowSixteen<int16_t>(all), [](Vec<int16_t> v) { return raised(v); });
    else
      return narrowSixteen<T>(all);
  }
};

// Floats, which have the offset before they round.
template <Rounding rounding, class T> struct PlusOffset {
  Vec<float> offset;
  explicit PlusOffset(const Kernel<T>& kernel) : offset(splat(kernel.offset)) {}

  Sixteen<T> operator()(const Sixteen<float>& sums) const {
    return Rounded<T, rounding>()(eachPart(sums, [=, offset = offset](Vec<float> v) { return v + offset; }));
  }
};

// ---- Rows of results

// Adds a row of the kernel to sums, from the first pixel under it on.
inline void addRow(Sums<float, 16>& sums, const float* tap, int columns, const float* row, ptrdiff_t apart) {
  for (int c = 0; c < columns; ++c, row += apart) sums.add(tap[c], row);
}
inline void addRow(Sums<double, 16>& sums, const float* tap, int columns, const float* row, ptrdiff_t apart) {
  for (int c = 0; c < columns; ++c, row += apart) {
    const Vec<double> taps = splat<double>(tap[c]);
    for (size_t i = 0; i < sums.vectors / 2; ++i) {
      const auto all = widen(load(row + i * lanes<float>));
      sums.part[2 * i] = sums.part[2 * i] + taps * all.low;
      sums.part[2 * i + 1] = sums.part[2 * i + 1] + taps * all.high;
    }
  }
}

// Elements that become floats only here: the slow way where there is no room for rows of floats.
template <class Number, class T>
void addRow(Sums<Number, 16>& sums, const float* tap, int columns, const T* row, ptrdiff_t apart) {
  for (int c = 0; c < columns; ++c, row += apart) {
    float some[16];
    convertVector(row, some, 16);
    addRow(sums, tap + c, 1, some, 0);
  }
}

template <class Number, class Finish, class Work, class T>
void numbersRow(const RowsUnder<Work>& rows, const Kernel<T>& kernel, T* to, size_t n) {
  inSteps<16>(n, [&rows, taps = kernel.taps, size = kernel.size, apart = kernel.apart, start = kernel.start, to,
                  finish = Finish(kernel)](size_t x) {
    Sums<Number, 16> sums(static_cast<Number>(start));
    const float* tap = taps;
    for (int r = 0; r < size.height; ++r, tap += size.width) addRow(sums, tap, size.width, rows[r] + x, apart);
    Sixteen<Number> all;
    for (size_t i = 0; i < sums.vectors; ++i) all.part[i] = sums.part[i];
    storeSixteen(finish(all), to + x);
  });
}

// The same for kernels whose taps stay in registers.
template <class Finish, class T>
void threeByThreeRow(const RowsUnder<float>& rows, const Kernel<T>& kernel, T* to, size_t n) {
  Vec<float> taps[9];
  for (int i = 0; i < 9; ++i) taps[i] = splat(kernel.taps[i]);
  const Vec<float> start = splat(static_cast<float>(kernel.start));
  const float *const a = rows[0], *const b = rows[1], *const c = rows[2];
  const ptrdiff_t apart = kernel.apart;
  const Finish finish(kernel);
  inSteps<16>(n, [&](size_t x) {
    Sixteen<float> sums;
    for (auto& sum : sums.part) sum = start;
    const auto add = [&](int first, const float* row) {
      for (int i = 0; i < 3; ++i, row += apart) {
        Vec<float> tap = taps[first + i];
        inFewRegisters(tap);
        for (size_t v = 0; v < sums.vectors; ++v) {
          const Vec<float> product = tap * load(row + v * lanes<float>);
          sums.part[v] = kernel.starts || first + i > 0 ? sums.part[v] + product : product;
          inFewRegisters(sums.part[v]);
        }
      }
    };
    add(0, a + x), add(3, b + x), add(6, c + x);
    storeSixteen(finish(sums), to + x);
  });
}

template <class Finish, class T> void pairsRow(const RowsUnder<T>& rows, const Kernel<T>& kernel, T* to, size_t n) {
  kernel.pairs->sumUp(rows, Finish(kernel), to, n);
}

// ---- What pairs of taps add up to, over a divisor

template <Rounding rounding, class Number, class T> struct PairsOverDivisor {
  using Sums = std::conditional_t<sizeof(T) == 1, WideSums, PairSums<T>>;
  OverDivisor<rounding, T> over;
  Vec<Number> start;
  explicit PairsOverDivisor(const Kernel<T>& kernel) : over(kernel), start(splat(static_cast<Number>(kernel.start))) {}

  Vec<int32_t> quotient(Vec<int32_t> sums) const {
    if constexpr (std::is_same_v<Number, float>) {
      const auto all = toFloat(sums);
      return over.quotient(Kernel<T>::starts ? all + start : all);
    } else {
      const auto all = toDouble(sums);
      return over.quotient(Kernel<T>::starts ? all + start : all);
    }
  }
  Pair<int32_t> operator()(Pair<int32_t> sums) const { return {quotient(sums.low), quotient(sums.high)}; }
  Pair<int16_t> operator()(const WideSums& sums) const {
    return {narrow<int16_t>((*this)(sums.low)), narrow<int16_t>((*this)(sums.high))};
  }
};

struct WordsTimesFactor {
  using Sums = PairSums<uint8_t>;
  Vec<int16_t> more;
  Vec<uint16_t> factor;
  int shift;

  explicit WordsTimesFactor(const Kernel<uint8_t>& kernel)
      : more(splat(kernel.words.more)), factor(splat(kernel.words.factor)), shift(kernel.words.shift) {}
  Vec<int16_t> quotient(Vec<int16_t> sum) const {
    const auto positive = bits<uint16_t>(hn::Max(sum + more, zero<int16_t>()));
    return bits<int16_t>(hn::ShiftRightSame(hn::MulHigh(positive, factor), shift));
  }
  Pair<int16_t> operator()(Sums sums) const { return {quotient(sums.low), quotient(sums.high)}; }
};

struct WordsShifted {
  using Sums = PairSums<uint8_t>;
  Vec<int16_t> more;
  int shift;

  explicit WordsShifted(const Kernel<uint8_t>& kernel) : more(splat(kernel.words.more)), shift(kernel.words.shift) {}
  Vec<int16_t> quotient(Vec<int16_t> sum) const {
    const auto odd = hn::And(hn::ShiftRightSame(sum, shift), splat<int16_t>(1));
    return hn::ShiftRightSame(sum + more + odd, shift);
  }
  Pair<int16_t> operator()(Sums sums) const { return {quotient(sums.low), quotient(sums.high)}; }
};

// ---- Images

template <class Work, class T> using Row = void (*)(const RowsUnder<Work>&, const Kernel<T>&, T* to, size_t n);

// A row from neighbours as floats, or as they are. The loops over rows know both by their addresses, and are compiled
// once for all kernels.
template <class T> struct RowFunctions {
  Row<float, T> ofFloats = nullptr;
  Row<T, T> ofElements = nullptr;
  RowFunctions(Row<float, T> row, Row<T, T> slow = nullptr) : ofFloats(row), ofElements(slow) {}
  RowFunctions(Row<T, T> row) : ofElements(row) {}
};

template <class Number, class Finish, class T> RowFunctions<T> numbersRows() {
  return {numbersRow<Number, Finish, float, T>, numbersRow<Number, Finish, T, T>};
}
template <class Finish, class T> RowFunctions<T> floatsRow(const Kernel<T>& kernel) {
  return kernel.isThreeByThree() ? threeByThreeRow<Finish, T> : numbersRows<float, Finish, T>();
}
template <Rounding rounding, class T> RowFunctions<T> wholeRow(const Kernel<T>& kernel) {
  using Over = OverDivisor<rounding, T>;
  if (kernel.way == Way::Floats) return floatsRow<Over>(kernel);
  if (kernel.way == Way::Doubles) return numbersRows<double, Over, T>();
  if (kernel.way == Way::Pairs) return pairsRow<PairsOverDivisor<rounding, float, T>, T>;
  if constexpr (sizeof(T) == 1)
    return kernel.way == Way::PairsTimesFactor ? pairsRow<WordsTimesFactor, T> : pairsRow<WordsShifted, T>;
  else
    return pairsRow<PairsOverDivisor<rounding, double, T>, T>;
}
template <class T> RowFunctions<T> rowsOf(const Kernel<T>& kernel) {
  const Rounding rounding = kernel.rounding;
  if (kernel.way != Way::FloatTaps) return rounding == HalfAway ? wholeRow<HalfAway>(kernel) : wholeRow<ToEven>(kernel);
  return rounding == Truncated ? floatsRow<PlusOffset<Truncated, T>>(kernel)
         : rounding == ToEven  ? floatsRow<PlusOffset<ToEven, T>>(kernel)
                               : floatsRow<PlusOffset<HalfAway, T>>(kernel);
}

template <class Work, class T, int rowsAtOnce = 2> struct Filter {
  static constexpr int rows = rowsAtOnce;
  const Kernel<T>& kernel;
  Row<Work, T> row;

  auto oneRow() const { return Filter<Work, T, 1>{kernel, row}; }
  void operator()(const WindowRows<Work>& window, Image<T> to, size_t n) const {
    RowsUnder<Work> under(window, kernel.size.height + rows - 1);
    row(under, kernel, to.row(0), n);
    if constexpr (rows > 1) under.moveDown(kernel.size.height), row(under, kernel, to.row(1), n);
  }
  void operator()(const WindowRows<Work>& window, T* to, size_t n) const { (*this)(window, Image<T>(to, 0), n); }
};

template <class Layout, class T> Status filter(const FilterCall<T>& call, const FilterBorderSpec* spec) {
  if (Status s = checkFilter(call, spec)) return s;
  const FilterKernel& given = FilterKernel::of(spec);
  const bool isWhole = given.tapType == DataType16s && given.imageType == dataTypeOf<T>;
  const int64_t taps = isWhole || given.tapType == DataType32f ? given.taps : given.weights;
  if (taps == 0) return StatusSpecMismatch;

  const QuietScope quiet;  // sums may leave the range of integers
  // Whole numbers round only as quotients, by this mode: to the nearest, or toward zero.
  const ControlScope scope(0x6000, isWhole && given.rounding == RoundTowardZero ? 0x6000 : 0);
  Kernel<T> kernel(given, inRecord<float>(&given, taps), Layout::channels);
  if (isWhole) kernel.divideBy(given.divisor, given);
  const RowFunctions<T> rows = rowsOf(kernel);
  const auto image = call.template around<Layout>(given.size);
  const Workspace room = roomFor<Layout>(given, call);
  if (rows.ofFloats) {
    const Status s = eachWindow<float>(image, call.results(), room, Filter<float, T>{kernel, rows.ofFloats});
    if (s != StatusNoMemory || !rows.ofElements) return s;
  }
  return eachWindow<T>(image, call.results(), room, Filter<T, T>{kernel, rows.ofElements});
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

OZRI_FILTER_BORDER(ozriFilterBorder_8u_C1R, uint8_t, filter<C1>)
OZRI_FILTER_BORDER(ozriFilterBorder_8u_C3R, uint8_t, filter<C3>)
OZRI_FILTER_BORDER(ozriFilterBorder_8u_C4R, uint8_t, filter<C4>)
OZRI_FILTER_BORDER(ozriFilterBorder_16u_C1R, uint16_t, filter<C1>)
OZRI_FILTER_BORDER(ozriFilterBorder_16u_C3R, uint16_t, filter<C3>)
OZRI_FILTER_BORDER(ozriFilterBorder_16u_C4R, uint16_t, filter<C4>)
OZRI_FILTER_BORDER(ozriFilterBorder_16s_C1R, int16_t, filter<C1>)
OZRI_FILTER_BORDER(ozriFilterBorder_16s_C3R, int16_t, filter<C3>)
OZRI_FILTER_BORDER(ozriFilterBorder_16s_C4R, int16_t, filter<C4>)
