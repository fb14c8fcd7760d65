// Filters that hold a pixel against those around it: Laplace, high-pass and sharpening.
#include "ozri/laplace.h"

#include "core/checks.h"
#include "core/record.h"
#include "filter/call.h"
#include "filter/linear.h"
#include "filter/masks.h"
#include "filter/separable.h"

namespace ozri::wide {
namespace {

// Neighbours that all count the same. Fixed: floats are added from the top down.
template <class All> struct Total;
// Each i is at least 0, so all the weights are 1. Being a FixedWeights, it fits wherever weights
// are asked for, as in Column and weighRow, but it brings a sum of its own.
template <int... i> struct Total<std::integer_sequence<int, i...>> : FixedWeights<(i >= 0)...> {
  template <class Get> static auto sum(Get get) {
    // It starts from the first element and not from zero. The fold over the comma runs from left
    // to right, so three elements give (a + b) + c; another grouping would round floats
    // differently.
    auto all = get(Index<0>());
    ((i > 0 ? void(all = part(all + get(Index<i>()))) : void()), ...);
    return all;
  }
};
template <int n> using TotalOf = Total<std::make_integer_sequence<int, n>>;

struct Whole {
  template <class V> V operator()(V sum) const { return sum; }
};
struct Eighth {
  Vec<float> operator()(Vec<float> sum) const { return sum * splat(0.125f); }
  // To the nearest; halves go to the even neighbour.
  template <class V> V operator()(V sum) const {
    using T = hn::TFromV<V>;
    // The lowest bit of the quotient rounded down, which decides the halves. A sum of 12 (1.5) has
    // odd = 1 and gives (12 + 3 + 1) >> 3 = 2; 20 (2.5) has odd = 0 and gives 23 >> 3 = 2.
    // Negative sums work too, as the shift keeps the sign: -4 gives (-4 + 3 + 1) >> 3 = 0.
    const V odd = hn::And(hn::ShiftRight<3>(sum), splat<T>(1));
    return hn::ShiftRight<3>(sum + splat<T>(3) + odd);
  }
  template <class T> Pair<T> operator()(Pair<T> sums) const { return {(*this)(sums.low), (*this)(sums.high)}; }
};

// The middle `weight` times, less all that lies under the mask, and of that a part.
template <int side, int weight, class Part = Whole> struct Contrast {
  template <int channels, class T> OZRI_FLATTEN static void makeRow(const WindowRows<T>& window, T* to, size_t n) {
    const T* rows[side];
    window.find(side, rows);
    // The rows begin at the left edge of the window, so its centre lies side / 2 rows down and as
    // many pixels, not elements, to the right.
    const T* const middle = rows[side / 2] + side / 2 * channels;
    weighRow<TotalOf<side>, channels>(to, n, Column<TotalOf<side>, T>(rows), [=](Pair<SumOf<T>> sums, size_t x) {
      // The sums include the middle itself, so its net weight is one less than `weight`: with 9
      // over a 3x3 mask it counts 8 times against eight neighbours.
      return Part()(loadTimes<weight>(middle + x) - sums);
    });
  }
};

//  -1 -3 -4 -3 -1
//  -3  0  6  0 -3
//  -4  6 20  6 -4
//  -3  0  6  0 -3
//  -1 -3 -4 -3 -1
struct Laplace5 {
  // For integers: nine times the middle less the sum of nine pixels, of an image that (1, 2, 1) smooths both ways.
  // Smoothing along the row comes last, which leaves the least to do. Sums may wrap, results never do.
  template <int channels, class T> static void makeRow(const WindowRows<T>& window, T* to, size_t n) {
    using Sum = SumOf<T>;
    const T* rows[5];
    window.find(5, rows);
    // Blocks bound the array of contrasts on the stack, however long the row is.
    inBlocks<256>(n, [&](size_t x, size_t length) {
      Sum contrasts[256 + 2 * channels];
      // Smoothing reads the contrasts of a pixel and of the two after it, hence two pixels more
      // than there are results.
      makeContrasts<channels>(rows, x, contrasts, length + 2 * channels);
      inSteps<lanes<T>>(length, [from = &contrasts[0], row = to + x](size_t i) {
        const auto sums = FixedWeights<1, 2, 1>::sum([=](int k) -> Pair<Sum> {
          const Sum* const p = from + i + k * channels;
          return {load(p), load(p + lanes<Sum>)};
        });
        store(inRowOrder(narrow<T>(sums)), row + i);
      });
    });
  }

  // Fixed: each row on its own, then their sums from the top down.
  template <int channels> static void makeRow(const WindowRows<float>& window, float* to, size_t n) {
    const float *a = window[0], *b = window[1], *c = window[2], *d = window[3], *e = window[4];
    const auto row = []<int... weights>(FixedWeights<weights...>, const float* p) {
      return FixedWeights<weights...>::sum([=](int i) { return load(p + i * channels); });
    };
    // Weights of a flat area have to cancel: the edges sum to 12 each, the inner rows to 0 and the
    // middle to -24, so 0 is left. A change to one row needs its match in another, and in the
    // integer version.
    const FixedWeights<1, 3, 4, 3, 1> edge;  // each with the opposite sign
    const FixedWeights<3, 0, -6, 0, 3> inner;
    const FixedWeights<4, -6, -20, -6, 4> middle;
    alongRow<lanes<float>>(
        n,
        [=](size_t x) {
          // Negating first and then subtracting row by row undoes the opposite signs and keeps the
          // order of the additions, on which the rounding depends.
          const Vec<float> above = hn::Neg(row(edge, a + x)) - row(inner, b + x);
          return above - row(middle, c + x) - row(inner, d + x) - row(edge, e + x);
        },
        [=](Vec<float> sum, size_t x) { store(sum, to + x); });
  }

 private:
  template <int channels, class T>
  OZRI_FLATTEN static void makeContrasts(const T* const* rows, size_t x, SumOf<T>* to, size_t n) {
    // Only the vertical half of the smoothing. The zeros keep all five rows in place, so that both
    // columns are centred on the third.
    const Column<FixedWeights<0, 1, 2, 1, 0>, T> middle(rows, x);
    // (1, 3, 4, 3, 1) is (1, 2, 1) applied to a sum of three, so three such columns make up the
    // nine smoothed pixels. The one in their middle is a pixel further on, hence i + channels.
    // After smoothing along the row the centre weighs 9 * 4 - 4 * 4 = 20.
    weighRow<FixedWeights<1, 1, 1>, channels>(
        to, n, Column<FixedWeights<1, 3, 4, 3, 1>, T>(rows, x),
        [=](Pair<SumOf<T>> sums, size_t i) { return times<9>(middle(i + channels)) - sums; });
  }
};

template <class Filter, int channels> struct Kernel {
  template <class T> void operator()(const auto& window, T* to, size_t n) const {
    // For floats both versions in Laplace5 match, and overload resolution takes the more
    // specialised one, which keeps to its fixed order.
    Filter::template makeRow<channels>(window, to, n);
  }
};

struct Laplace {
  using Small = Contrast<3, 9>;
  using Large = Laplace5;
};
// It differs from Laplace only under the large mask, where the middle has a net weight of 24 and
// all others -1.
struct Hipass {
  using Small = Contrast<3, 9>;
  using Large = Contrast<5, 25>;
};
// The weights sum to 17 - 9 = 8, and an eighth of that leaves flat areas as they are: 10
// everywhere gives (170 - 90) / 8 = 10.
struct Sharpen {
  using Small = Contrast<3, 17, Eighth>;
};

BlockSize bufferSize(RoiSize size, MaskSize mask, int elementSize, int channels, bool isLaplace) {
  // In 64 bits, since adding a margin to the largest width would overflow an int.
  const int64_t width = size.width, height = size.height, side = mask == Mask3x3 ? 3 : 5;
  // An image larger than the mask both ways needs only strips along its longer side: 640x480 under
  // 3x3 takes (640 + 2) * 3 = 1926 pixels. Otherwise there is room for the whole image with its
  // margins.
  const int64_t pixels = width > side && height > side
                             ? (std::max(width, height) + side - 1) * (mask == Mask3x3 ? 3 : 6)
                             : (width + side - 1) * (height + side - 1);
  const bool twelveRows = mask == Mask5x5 && isLaplace;
  const BlockSize row =
      BlockSize().add(width + (twelveRows ? 0 : side - 1), channels * (elementSize == 1 ? 2 : 4)).alignTo(32);
  return BlockSize().add(pixels, channels * elementSize).alignTo(32).add(twelveRows ? 12 : 1, row.bytes()).add(32);
}

template <class Filter>
Status reportSize(RoiSize size, MaskSize mask, DataType srcType, DataType dstType, int channels, int32_t* bytes) {
  const bool known = srcType == DataType8u || srcType == DataType16s || srcType == DataType32f;
  // Fixed: what a filter never takes is refused before all else, and the large high-pass takes any types and channels.
  const bool isLaplace = std::is_same_v<Filter, Laplace>, lenient = std::is_same_v<Filter, Hipass> && mask == Mask5x5;
  const Status knownMask = checkMask(mask, hasLarge<Filter>);
  // The order decides which error a caller sees. With a null pointer and an unknown mask at once,
  // Laplace reports the pointer and the others the mask.
  if (Status s =
          firstError({isLaplace ? StatusOk : knownMask, pointers(bytes), sides(size), knownMask,
                      require(lenient || (known && srcType == dstType), StatusDataTypeError),
                      require(lenient || channels == 1 || channels == 3 || channels == 4, StatusChannelCountError)}))
    return s;
  // Only the destination type sets the size. Types that just the lenient case lets through count
  // as one byte.
  const bool wide = dstType == DataType16s || dstType == DataType32f;
  return bufferSize(size, mask, wide ? elementSize(dstType) : 1, channels, isLaplace).report(bytes);
}

template <class T>
Status filter(const FilterCall<T>& call, MaskSize mask, AnyLayout layout, bool hasLarge, bool isLaplace,
              const neighbourhoods::KernelAt& kernel) {
  // The value may be null unless some side really is filled with it.
  const bool needsValue = baseOf(call.border) == BorderConstant && !allInMemory(call.border);
  if (Status s = firstError({pointers(call.src, call.dst, call.buffer), sides(call.size), checkMask(mask, hasLarge),
                             borderWord(call.border, false), require(!needsValue || call.value, StatusNullPointer)}))
    return s;
  // The same function as behind the reported size, so a caller's buffer and its use here change
  // together.
  const Workspace room(call.buffer, bufferSize(call.size, mask, sizeof(T), layout.channels, isLaplace).bytes());
  return eachWindow<T>(call.around(sidesOf(mask), layout), call.results(), room, kernel, kernel);
}
template <class Filter, class Layout, class T> Status filter(const FilterCall<T>& call, MaskSize mask) {
  // The mask is still unchecked here; the call inside refuses unknown ones. Filter and channels
  // are fixed at compile time in the kernel, while the function above depends on T alone.
  return withMask<Filter>(mask, [&]<class Kind>(Kind) {
    const Kernel<Kind, Layout::channels> kernel;
    return filter(call, mask, Layout(), hasLarge<Filter>, std::is_same_v<Filter, Laplace>,
                  neighbourhoods::kernelAt<T, T>(kernel));
  });
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

#define OZRI_CONTRASTS_OF(stem, T, Filter)                                \
  OZRI_FILTER_C1(stem##_C1R, T, T, MaskSize, uint8_t, filter<Filter, C1>) \
  OZRI_FILTER(stem##_C3R, T, T, MaskSize, uint8_t, filter<Filter, C3>)    \
  OZRI_FILTER(stem##_C4R, T, T, MaskSize, uint8_t, filter<Filter, C4>)    \
  OZRI_FILTER(stem##_AC4R, T, T, MaskSize, uint8_t, filter<Filter, AC4>)
#define OZRI_CONTRASTS(stem, Filter)             \
  OZRI_CONTRASTS_OF(stem##_8u, uint8_t, Filter)  \
  OZRI_CONTRASTS_OF(stem##_16s, int16_t, Filter) \
  OZRI_CONTRASTS_OF(stem##_32f, float, Filter)
#define OZRI_CONTRAST_SIZE(name, Filter)                                                             \
  extern "C" Status name(RoiSize roiSize, MaskSize mask, DataType srcDataType, DataType dstDataType, \
                         int32_t numChannels, int32_t* bufferSize) {                                 \
    return reportSize<Filter>(roiSize, mask, srcDataType, dstDataType, numChannels, bufferSize);     \
  }

// ozriFilterLaplaceBorder gives ozriFilterLaplaceBorder_8u_C1R and so on.
OZRI_CONTRASTS(ozriFilterLaplaceBorder, Laplace)
OZRI_CONTRASTS(ozriFilterHipassBorder, Hipass)
OZRI_CONTRASTS(ozriFilterSharpenBorder, Sharpen)

OZRI_CONTRAST_SIZE(ozriFilterLaplaceBorderGetBufferSize, Laplace)
OZRI_CONTRAST_SIZE(ozriFilterHipassBorderGetBufferSize, Hipass)
OZRI_CONTRAST_SIZE(ozriFilterSharpenBorderGetBufferSize, Sharpen)
