// Derivatives of images with one channel: how much one side of a pixel is brighter than the other.
#include "ozri/derivatives.h"

#include "core/checks.h"
#include "core/record.h"
#include "filter/call.h"
#include "filter/masks.h"
#include "filter/separable.h"

namespace ozri::wide {
namespace {

// Fixed: vertical edges are the left side less the right one, but for Scharr and SobelNeg; horizontal ones are always
// the lower side less the upper one.
struct SobelVert {
  using Small = Separable<FixedWeights<1, 2, 1>, FixedWeights<1, 0, -1>>;
  using Large = Separable<FixedWeights<1, 4, 6, 4, 1>, FixedWeights<1, 2, 0, -2, -1>>;
};
// The first weights go down the columns and the second along the row. So rows of 0, 0 and 10 from
// the top give 10 in each column, then 10 * (1 + 2 + 1) = 40: positive where the lower side is
// brighter.
struct SobelHoriz {
  using Small = Separable<FixedWeights<-1, 0, 1>, FixedWeights<1, 2, 1>>;
  using Large = Separable<FixedWeights<-1, -2, 0, 2, 1>, FixedWeights<1, 4, 6, 4, 1>>;
};
// These are the weights of SobelVert with the sign turned, so a brighter right side gives positive
// results.
struct SobelNegVert {
  static constexpr bool lacksWords = true;
  using Small = Separable<FixedWeights<1, 2, 1>, FixedWeights<-1, 0, 1>>;
  using Large = Separable<FixedWeights<1, 4, 6, 4, 1>, FixedWeights<-1, -2, 0, 2, 1>>;
};
struct SobelVertSecond {
  static constexpr bool lacksWords = true;
  using Small = Separable<FixedWeights<1, 2, 1>, FixedWeights<1, -2, 1>>;
  using Large = Separable<FixedWeights<1, 4, 6, 4, 1>, FixedWeights<1, 0, -2, 0, 1>>;
};
struct SobelHorizSecond {
  static constexpr bool lacksWords = true;
  using Small = Separable<FixedWeights<1, -2, 1>, FixedWeights<1, 2, 1>>;
  using Large = Separable<FixedWeights<1, 0, -2, 0, 1>, FixedWeights<1, 4, 6, 4, 1>>;
};
struct ScharrVert {
  using Small = Separable<FixedWeights<3, 10, 3>, FixedWeights<-1, 0, 1>>;
};
struct ScharrHoriz {
  using Small = Separable<FixedWeights<-1, 0, 1>, FixedWeights<3, 10, 3>>;
};
struct PrewittVert {
  using Small = Separable<FixedWeights<1, 1, 1>, FixedWeights<1, 0, -1>>;
};
struct PrewittHoriz {
  using Small = Separable<FixedWeights<-1, 0, 1>, FixedWeights<1, 1, 1>>;
};

// A pixel less its neighbour in the row above, which lies `left` or right of it.
template <bool left> struct Diagonal {
  // The window starts one column left of the results' pixels and one row above them. Result x
  // therefore takes column x + 1 of the second row, less column x or x + 2 of the first.
  template <class T, class To> void operator()(const WindowRows<T>& window, To* to, size_t n) const {
    const T* rows[2];
    window.find(2, rows);
    const T *above = rows[0] + (left ? 0 : 2), *pixel = rows[1] + 1;
    const auto difference = [=](size_t x) {
      if constexpr (std::is_same_v<To, float>)
        return loadPair(pixel + x) - loadPair(above + x);
      else
        return weighTwo<1, -1>(load(pixel + x), load(above + x));
    };
    using Sum = decltype(difference(0));
    alongRow<2 * lanes<hn::TFromV<decltype(Sum::low)>>>(n, difference,
                                                        [=](Sum result, size_t x) { storeResults(result, to + x); });
  }
};
struct RobertsDown {
  using Small = Diagonal<true>;
};
struct RobertsUp {
  using Small = Diagonal<false>;
};

// Derivatives of words take 32 bits, but hardly any image has elements so large: until one comes, 16 do, in two thirds
// of the time. Wide vectors gain nothing by that.
template <class Kernel> struct OfWords : Kernel {
  // The kernel passed in is dropped and the base made anew, so only kernels without state may come
  // here. This constructor also lets OfWords(kind, &flag) deduce Kernel; a specialization needs
  // one with the same parameters.
  OfWords(Kernel, bool*) {}
};
template <class Down, class Along>
requires(vectorSize == 16) struct OfWords<Separable<Down, Along>> {
  // Belongs to the caller, since the call operator is const and has to remember across rows. Once
  // true it stays so for the rest of the image.
  bool* hasLarge;
  OfWords(Separable<Down, Along>, bool* hasLarge) : hasLarge(hasLarge) {}

  // Relies on windows coming from the top down: the first checks all its rows but the last, and
  // sumSmall checks the last row of each window, so together they cover every row. A row of n
  // results takes in n + Along::count - 1 elements.
  void operator()(const auto& window, int16_t* to, size_t n) const {
    // Of later windows only the last row is new.
    for (int i = 0; window.y == 0 && i < Down::count - 1; ++i)
      *hasLarge |= isOutside(extremesOf(window[i], n + Along::count - 1));
    // The short sums are written before it is known whether they fit. If the last row turns out
    // too large, the next line writes the same n results again with the wide kernel.
    if (!*hasLarge) *hasLarge = sumSmall(window, to, n);
    if (*hasLarge) Separable<Down, Along>()(window, to, n);
  }

 private:
  struct Extremes {
    // Starting from zero rather than from the first element does no harm, as zero lies within the
    // limits anyway.
    Vec<int16_t> least = zero<int16_t>(), most = least;
    void add(Vec<int16_t> v) { least = hn::Min(least, v), most = hn::Max(most, v); }
  };
  static Extremes extremesOf(const int16_t* row, size_t n) {
    Extremes all;
    alongRow<lanes<int16_t>>(
        n, [=](size_t x) { return load(row + x); }, [&](Vec<int16_t> v, size_t) { all.add(v); });
    return all;
  }
  // Whether any of them is too large for sums of 16 bits.
  static bool isOutside(const Extremes& all) {
    // For 1 2 1 and 1 0 -1 the magnitudes add up to 4 and 2, so elements up to 32767 / 8 = 4095
    // give at most 32760. Both ends are compared, as -32768 has no positive counterpart in 16
    // bits.
    constexpr int16_t limit = 32767 / (Down::size * Along::size);
    const auto tooLow = (all.least < splat<int16_t>(-limit)), tooHigh = (all.most > splat(limit));
    return !hn::AllFalse(Tag<int16_t>(), hn::Or(tooLow, tooHigh));
  }

  // Returns whether that was wrong, as far as the last row tells.
  OZRI_FLATTEN static bool sumSmall(const auto& window, int16_t* to, size_t n) {
    const int16_t* rows[Down::count];
    window.find(Down::count, rows);
    Extremes all;
    // Gathers extremes as it sums, so whatever column enters a result has been checked too,
    // without another pass over the row.
    const auto column = [&](size_t x) {
      const auto row = [&rows, x](int i) -> Pair<int16_t> {
        return {load(rows[i] + x), load(rows[i] + x + lanes<int16_t>)};
      };
      const auto last = row(Down::count - 1);
      all.add(last.low), all.add(last.high);
      return Down::sum(row);
    };
    // The sums are passed on as they are, in 16 bits; only the check of the extremes tells whether
    // they can be used.
    weighRow<Along, 1>(to, n, column, [](auto sums, size_t) { return sums; });
    return isOutside(all);
  }
};

// Only the presence of the member counts, not its value: setting it to false would still refuse
// words.
template <class Filter> constexpr bool lacksWords = requires { Filter::lacksWords; };

// Counted in 64 bits, since the products may exceed an int. Words of 640x480 under 3x3 need 642 *
// 3 * 2 = 3852 bytes, rounded up to 3872, and 32 more; then two rows of 2560 and strips of 4480:
// 13504 in all. Bytes need the first part only.
BlockSize bufferSize(RoiSize size, MaskSize mask, int elementSize) {
  const int reach = mask == Mask5x5 ? 2 : 1, rows = mask == Mask5x5 ? 7 : 3;
  const int64_t width = size.width, height = size.height;
  BlockSize bytes;
  bytes.add((std::max(width, height) + 2 * reach) * rows, elementSize).alignTo(32).add(32);
  if (elementSize > 1) {
    const BlockSize row = BlockSize().add(width, 4).alignTo(32);
    const BlockSize strips = BlockSize().add(2 * (width + height) * reach, elementSize).alignTo(32);
    bytes.add(2 * reach * row.bytes()).add(strips.bytes());
  }
  return bytes;
}

// The order of checks decides which error is reported: a 5x5 mask for a filter without a large
// kernel gives StatusMaskSizeError even if `size` is null.
template <class Filter>
Status reportSize(RoiSize roiSize, MaskSize mask, DataType srcType, DataType dstType, int channels, int32_t* size) {
  // Fixed: what a filter never takes is refused before all else.
  if (Status s = firstError({require(mask == Mask3x3 || hasLarge<Filter>, StatusMaskSizeError),
                             require(srcType != DataType16s || !lacksWords<Filter>, StatusDataTypeError)}))
    return s;
  // Differences have a sign, so bytes give words; the only other pairs are words to words and
  // floats to floats.
  const bool toWords = dstType == DataType16s && (srcType == DataType8u || srcType == DataType16s);
  const bool floats = dstType == DataType32f && srcType == DataType32f;
  if (Status s =
          firstError({pointers(size), sides(roiSize), checkMask(mask), require(toWords || floats, StatusDataTypeError),
                      require(channels == 1, StatusChannelCountError)}))
    return s;
  return bufferSize(roiSize, mask, elementSize(srcType)).report(size);
}

// Depends on the element types alone and takes the kernel through KernelAt, so all filters of one
// pair of types share this code.
template <class T, class To>
Status derive(const FilterCall<T, To>& call, MaskSize mask, bool hasLarge, const neighbourhoods::KernelAt& kernel) {
  if (Status s = firstError({pointers(call.src, call.dst, call.buffer), sides(call.size), aligned<T>(call.srcStep),
                             aligned<To>(call.dstStep), checkMask(mask, hasLarge), borderWord(call.border)}))
    return s;
  // The same function tells callers how much to allocate, so both must be given the same mask and
  // element size, that of the source.
  const Workspace room(call.buffer, bufferSize(call.size, mask, sizeof(T)).bytes());
  return eachWindow<T>(call.around(sidesOf(mask), C1()), call.results(), room, kernel, kernel);
}
template <class Filter, class T, class To> Status derive(const FilterCall<T, To>& call, MaskSize mask) {
  return withMask<Filter>(mask, [&]<class Kind>(Kind kind) {
    const auto run = [&](const auto& kernel) {
      return derive(call, mask, hasLarge<Filter>, neighbourhoods::kernelAt<T, To>(kernel));
    };
    // Made anew for each call, so one image with large elements does not slow down the next. It
    // has to outlive the run, as the kernel keeps a pointer to it.
    bool seenLarge = false;
    if constexpr (std::is_same_v<T, int16_t>)
      return run(OfWords(kind, &seenLarge));
    else
      return run(kind);
  });
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

#define OZRI_DERIVATIVE(name, T, To, Filter) OZRI_FILTER_C1(name, T, To, MaskSize, uint8_t, derive<Filter>)
// One function serves all types of a filter, which come as arguments; that is why reportSize has
// to check them while running.
#define OZRI_DERIVATIVE_SIZE(name, Filter)                                                           \
  extern "C" Status name(RoiSize roiSize, MaskSize mask, DataType srcDataType, DataType dstDataType, \
                         int32_t numChannels, int32_t* bufferSize) {                                 \
    return reportSize<Filter>(roiSize, mask, srcDataType, dstDataType, numChannels, bufferSize);     \
  }

// ozriFilterSobelVertBorder gives ozriFilterSobelVertBorder_8u16s_C1R and so on.
#define OZRI_DERIVATIVES(stem, Filter)                        \
  OZRI_DERIVATIVE(stem##_8u16s_C1R, uint8_t, int16_t, Filter) \
  OZRI_DERIVATIVE(stem##_32f_C1R, float, float, Filter)
// Only for filters without lacksWords; otherwise the size query would refuse words that the filter
// itself accepts.
#define OZRI_DERIVATIVES_AND_WORDS(stem, Filter) \
  OZRI_DERIVATIVES(stem, Filter)                 \
  OZRI_DERIVATIVE(stem##_16s_C1R, int16_t, int16_t, Filter)

OZRI_DERIVATIVES_AND_WORDS(ozriFilterSobelVertBorder, SobelVert)
OZRI_DERIVATIVES_AND_WORDS(ozriFilterSobelHorizBorder, SobelHoriz)
OZRI_DERIVATIVES(ozriFilterSobelNegVertBorder, SobelNegVert)
OZRI_DERIVATIVES(ozriFilterSobelVertSecondBorder, SobelVertSecond)
OZRI_DERIVATIVES(ozriFilterSobelHorizSecondBorder, SobelHorizSecond)
OZRI_DERIVATIVES_AND_WORDS(ozriFilterScharrVertMaskBorder, ScharrVert)
OZRI_DERIVATIVES_AND_WORDS(ozriFilterScharrHorizMaskBorder, ScharrHoriz)
OZRI_DERIVATIVES_AND_WORDS(ozriFilterPrewittVertBorder, PrewittVert)
OZRI_DERIVATIVES_AND_WORDS(ozriFilterPrewittHorizBorder, PrewittHoriz)
OZRI_DERIVATIVES_AND_WORDS(ozriFilterRobertsDownBorder, RobertsDown)
OZRI_DERIVATIVES_AND_WORDS(ozriFilterRobertsUpBorder, RobertsUp)

OZRI_DERIVATIVE_SIZE(ozriFilterSobelVertBorderGetBufferSize, SobelVert)
OZRI_DERIVATIVE_SIZE(ozriFilterSobelHorizBorderGetBufferSize, SobelHoriz)
OZRI_DERIVATIVE_SIZE(ozriFilterSobelNegVertBorderGetBufferSize, SobelNegVert)
OZRI_DERIVATIVE_SIZE(ozriFilterSobelVertSecondBorderGetBufferSize, SobelVertSecond)
OZRI_DERIVATIVE_SIZE(ozriFilterSobelHorizSecondBorderGetBufferSize, SobelHorizSecond)
OZRI_DERIVATIVE_SIZE(ozriFilterScharrVertMaskBorderGetBufferSize, ScharrVert)
OZRI_DERIVATIVE_SIZE(ozriFilterScharrHorizMaskBorderGetBufferSize, ScharrHoriz)
OZRI_DERIVATIVE_SIZE(ozriFilterPrewittVertBorderGetBufferSize, PrewittVert)
OZRI_DERIVATIVE_SIZE(ozriFilterPrewittHorizBorderGetBufferSize, PrewittHoriz)
OZRI_DERIVATIVE_SIZE(ozriFilterRobertsDownBorderGetBufferSize, RobertsDown)
OZRI_DERIVATIVE_SIZE(ozriFilterRobertsUpBorderGetBufferSize, RobertsUp)
