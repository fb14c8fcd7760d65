// General filters of images of integers.
//
// Sums of whole numbers are exact, and round once. Small taps multiply bytes and words as they are, two at a time.
// Floats hold other sums as long as they stay small, and doubles all that are left.
#include <limits>

#include "border/neighbourhoods.h"
#include "convert/rows.h"
#include "filter/linear.h"
#include "filter/spec.h"
#include "filter/tappairs.h"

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

// ---- What pairs of taps add up to, over a divisor

template <Rounding rounding, class T> struct SumsOverDivisor {
  using Sums = std::conditional_t<sizeof(T) == 1, WideSums, PairSums<T>>;
  OverDivisor<rounding, T> over;
  explicit SumsOverDivisor(const Kernel& kernel) : over(kernel) {}

  Pair<int32_t> operator()(Pair<int32_t> sums) const {
    return {over.quotient(toFloat(sums.low)), over.quotient(toFloat(sums.high))};
  }
  Pair<int16_t> operator()(const WideSums& sums) const {
    return {narrow<int16_t>((*this)(sums.low)), narrow<int16_t>((*this)(sums.high))};
  }
};

// Sums of 16 bits need no floats where they become bytes, without an offset: what is negative ends as 0 anyway. These
// two take half the time, and serve small divisors.
constexpr int mostInWords = 255;

// Where no halves go to even numbers: the upper half of a product with 2^(16 + shift) / divisor. That is rounded up, by
// which no quotient of 15 bits changes.
struct WordsTimesFactor {
  using Sums = PairSums<uint8_t>;
  Vec<int16_t> more;
  Vec<uint16_t> factor;
  int shift = 0;

  WordsTimesFactor(int divisor, Rounding rounding) {
    while (2 << shift < divisor) ++shift;
    // 2^16 itself has no place: one less gives the same for sums that are one more.
    more = splat(static_cast<int16_t>(divisor == 1 ? 1 : rounding == Truncated ? 0 : divisor / 2));
    factor = splat(static_cast<uint16_t>(divisor == 1 ? 0xFFFF : ((0x10000 << shift) + divisor - 1) / divisor));
  }
  Vec<int16_t> quotient(Vec<int16_t> sum) const {
    const auto positive = bits<uint16_t>(hn::Max(sum + more, zero<int16_t>()));
    return bits<int16_t>(hn::ShiftRightSame(hn::MulHigh(positive, factor), shift));
  }
  Pair<int16_t> operator()(Sums sums) const { return {quotient(sums.low), quotient(sums.high)}; }
};

// Where they do, and the divisor is a power of two: just less than half of it is added, and one more to odd quotients.
struct WordsShifted {
  using Sums = PairSums<uint8_t>;
  Vec<int16_t> more;
  int shift = 0;

  explicit WordsShifted(int divisor) : more(splat(static_cast<int16_t>(divisor / 2 - 1))) {
    while (1 << shift < divisor) ++shift;
  }
  Vec<int16_t> quotient(Vec<int16_t> sum) const {
    const auto odd = hn::And(hn::ShiftRightSame(sum, shift), splat<int16_t>(1));
    return hn::ShiftRightSame(sum + more + odd, shift);
  }
  Pair<int16_t> operator()(Sums sums) const { return {quotient(sums.low), quotient(sums.high)}; }
};

// ---- Images

template <class Work, class T> struct Filter {
  Kernel kernel;
  void (*row)(const RowsUnder<Work>&, const Kernel&, T* to, size_t n);
  template <class Window> void operator()(const Window& window, T* to, size_t n) const {
    row(RowsUnder<Work>(window, kernel.size.height), kernel, to, n);
  }
};

// Whatever makes results of the sums is behind a pointer too: the frame is compiled once for all of them.
template <class T> struct PairsFilter {
  const TapPairs<T>& pairs;
  int height;
  const void* finish;
  void (*row)(const PairsFilter&, const RowsUnder<T>&, T* to, size_t n);

  template <class Finish>
  PairsFilter(const TapPairs<T>& pairs, int height, const Finish& finish)
      : pairs(pairs), height(height), finish(&finish), row(makeRow<Finish>) {}

  template <class Window> void operator()(const Window& window, T* to, size_t n) const {
    row(*this, RowsUnder<T>(window, height), to, n);
  }

 private:
  template <class Finish> static void makeRow(const PairsFilter& filter, const RowsUnder<T>& rows, T* to, size_t n) {
    filter.pairs.sumUp(rows, *static_cast<const Finish*>(filter.finish), to, n);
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

  const NearestScope scope;  // for the quotients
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
    if (std::max(most, std::abs(kernel.by.divisor)) > 0x1p23) return numbers(numbersRow<double, Over, T>);
    if constexpr (type != DataType16u)
      if (const TapPairs<T> pairs(kernel.taps, given.size, Layout::channels); pairs.serve()) {
        const auto sums = [&](const auto& finish) {
          eachWindow<T>(image, Image(dst, dstStep), room, PairsFilter<T>(pairs, given.size.height, finish));
        };
        const int divisor = given.divisor;
        if constexpr (type == DataType8u)
          if (pairs.areOneGroup() && offset == 0 && divisor > 0 && divisor <= mostInWords) {
            if (rounding != ToEven || divisor % 2 != 0) return sums(WordsTimesFactor(divisor, rounding));
            if ((divisor & (divisor - 1)) == 0) return sums(WordsShifted(divisor));
          }
        return sums(SumsOverDivisor<rounding, T>(kernel));
      }
    numbers(three ? threeByThreeRow<Over, T> : numbersRow<float, Over, T>);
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
