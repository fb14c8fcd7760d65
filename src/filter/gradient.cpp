// Gradients: both derivatives of an image, their length and their angle. Of pixels with three channels, the one that
// changes most counts.
#include "ozri/gradient.h"

#include "core/checks.h"
#include "core/record.h"
#include "core/vectors.h"
#include "filter/call.h"
#include "filter/masks.h"
#include "filter/separable.h"
#include "vmath/vmath.h"

namespace ozri::wide {
namespace {

// Across is the derivative along the row, Down the one down the column.
template <class Smooth, class Across, class Down> struct Operator {};

// Fixed: across is the left side less the right one, but for Scharr.
struct Prewitt {
  using Small = Operator<FixedWeights<1, 1, 1>, FixedWeights<1, 0, -1>, FixedWeights<-1, 0, 1>>;
};
// Across is the right side less the left one here, the reverse of Prewitt and Sobel: a step up by
// 1 towards the right gives 3 + 10 + 3 = 16, not -16. There is no Large, so this operator exists
// for 3x3 masks alone.
struct Scharr {
  using Small = Operator<FixedWeights<3, 10, 3>, FixedWeights<-1, 0, 1>, FixedWeights<-1, 0, 1>>;
};
// On a ramp that rises by 1 per column, Small gives (0 - 2) * 4 = -8 across, and Large gives (0 +
// 2 - 6 - 4) * 16 = -128. From 8u pixels, Large reaches at most 16 * 3 * 255 = 12240 either way,
// which 16 bits hold.
struct Sobel {
  using Small = Operator<FixedWeights<1, 2, 1>, FixedWeights<1, 0, -1>, FixedWeights<-1, 0, 1>>;
  using Large = Operator<FixedWeights<1, 4, 6, 4, 1>, FixedWeights<1, 2, 0, -2, -1>, FixedWeights<-1, -2, 0, 2, 1>>;
};

// ---- Rows of derivatives ----

// The lengths of a row of gradients.
void sumRow(const int16_t* across, const int16_t* down, int16_t* to, size_t n) {
  // The sum stays in 16 bits. That is enough because 16s derivatives come from 8u pixels: even the
  // 5x5 Sobel gives no more than 2 * 12240 = 24480. Larger weights would need a new look at this
  // bound.
  alongRow<lanes<int16_t>>(
      n, [=](size_t i) { return hn::Abs(load(across + i)) + hn::Abs(load(down + i)); },
      [=](Vec<int16_t> v, size_t i) { store(v, to + i); });
}
void sumRow(const float* across, const float* down, float* to, size_t n) {
  alongRow<lanes<float>>(
      n, [=](size_t i) { return hn::Abs(load(across + i)) + hn::Abs(load(down + i)); },
      [=](Vec<float> v, size_t i) { store(v, to + i); });
}

// Serves float vectors. For 16s the overload below is taken, since the products there need 32
// bits.
template <class V> V squared(V across, V down) { return across * across + down * down; }
// Interleaving puts across and down of a pixel next to each other, so that adding neighbouring
// products gives across * across + down * down in one 32-bit element. The bound is 2 * 12240 *
// 12240 = 299635200, well within the range.
Pair<int32_t> squared(Vec<int16_t> across, Vec<int16_t> down) {
  const auto both = interleaved<int16_t>(across, down);
  return {sumsOfProducts(both.low, both.low), sumsOfProducts(both.high, both.high)};
}

// The nearest integer to a root: the one below it, and one more where the square lies above that of the middle between
// them. Exact, and the same in all rounding modes.
Vec<int32_t> nearestRoot(Vec<int32_t> square) {
  // A large square is rounded on its way to float, so this can come out as the integer just above
  // the exact root. That does no harm: the root is then so close to this integer that it is the
  // nearest one, and the comparison below adds nothing.
  const Vec<int32_t> below = truncate(hn::Sqrt(toFloat(square)));
  // Both factors have 15 bits.
  const Vec<int32_t> middle = sumsOfProducts(bits<int16_t>(below), bits<int16_t>(below + splat(1)));
  // The middle between r and r + 1 has the square r * (r + 1) + 1/4, so for integers it is enough
  // to compare with r * (r + 1). With r = 2 that is 6: a square of 6 stays at 2, and 7 becomes 3.
  // A true mask is -1 as a number, hence the subtraction.
  return below - hn::VecFromMask(square > middle);
}

void rootRow(const int16_t* across, const int16_t* down, int16_t* to, size_t n) {
  alongRow<lanes<int16_t>>(
      n,
      [=](size_t i) {
        const Pair<int32_t> squares = squared(load(across + i), load(down + i));
        // Roots are at most 17310 by the bound on the squares, so narrowing to 16 bits loses
        // nothing.
        return narrow<int16_t>(Pair<int32_t>{nearestRoot(squares.low), nearestRoot(squares.high)});
      },
      [=](Vec<int16_t> v, size_t i) { store(v, to + i); });
}
void rootRow(const float* across, const float* down, float* to, size_t n) {
  alongRow<lanes<float>>(
      n, [=](size_t i) { return hn::Sqrt(squared(load(across + i), load(down + i))); },
      [=](Vec<float> v, size_t i) { store(v, to + i); });
}

// Down goes first, as the y of atan2. The sign of across therefore turns the angle: where an image
// gets brighter only towards the right, Prewitt and Sobel give an angle half a turn away from that
// of Scharr.
void angleRow(const float* across, const float* down, float* to, size_t n) { computeAtan2_32f(down, across, to, n); }
void angleRow(const int16_t* across, const int16_t* down, float* to, size_t n) {
  // The arc tangent takes floats, so the derivatives are converted first, in blocks that fit the
  // two arrays on the stack. Every 16-bit integer is exact as a float.
  inBlocks<256>(n, [=](size_t x, size_t length) {
    float x32[256], y32[256];
    convertVector(across + x, x32, length);
    convertVector(down + x, y32, length);
    computeAtan2_32f(y32, x32, to + x, length);
  });
}

// Whether elements of one channel are larger than those of another, for elements of the derivatives' type.
Vec<float> isLarger(Vec<float> a, Vec<float> b) { return hn::VecFromMask(a > b); }
Vec<int16_t> isLarger(Pair<int32_t> a, Pair<int32_t> b) {
  // Narrowing keeps -1 and 0 as they are, so the result is again a full mask, now one for 16-bit
  // elements.
  return narrow<int16_t>(Pair<int32_t>{hn::VecFromMask(a.low > b.low), hn::VecFromMask(a.high > b.high)});
}

template <class V> V choose(Vec<float> mask, V yes, V no) { return hn::IfVecThenElse(mask, yes, no); }
Pair<int32_t> choose(Vec<int16_t> mask, Pair<int32_t> yes, Pair<int32_t> no) {
  // The squares have twice the width of the mask. Widening keeps the sign, so -1 becomes a 32-bit
  // -1 and all bits of an element are chosen alike.
  const Pair<int32_t> wide = widen(mask);
  return {hn::IfVecThenElse(wide.low, yes.low, no.low), hn::IfVecThenElse(wide.high, yes.high, no.high)};
}

// From the derivatives of three channels those of the one with the longest gradient; the first of them where several
// have the same length. Fixed: lengths are compared as they are rounded, and none is NaN but the first.
template <class To> void strongestRow(const To* across3, const To* down3, To* across, To* down, size_t n) {
  // Carries both vectors from the function that computes to the one that stores.
  struct Gradient {
    Vec<To> across, down;
  };
  alongRow<lanes<To>>(
      n,
      [=](size_t i) {
        Vec<To> a[3], d[3];
        hn::LoadInterleaved3(Tag<To>(), across3 + 3 * i, a[0], a[1], a[2]);
        hn::LoadInterleaved3(Tag<To>(), down3 + 3 * i, d[0], d[1], d[2]);
        Gradient best{a[0], d[0]};
        auto most = squared(a[0], d[0]);
        // The comparison is strict, so on equal lengths the earlier channel stays. Comparing with
        // NaN is false: a NaN in the first channel is kept, and one in a later channel is never
        // chosen.
        for (int c : {1, 2}) {
          const auto square = squared(a[c], d[c]);
          const Vec<To> larger = isLarger(square, most);
          best = {hn::IfVecThenElse(larger, a[c], best.across), hn::IfVecThenElse(larger, d[c], best.down)};
          // Must follow the choice of best. With squares 1, 9 and 4, the third channel would
          // otherwise be compared with 1 and replace the second.
          most = choose(larger, square, most);
        }
        return best;
      },
      [=](const Gradient& v, size_t i) {
        store(v.across, across + i);
        store(v.down, down + i);
      });
}

// ---- The kernel ----

constexpr size_t most = 256;  // pixels at a time

// Images of results, each of which may be missing.
template <class To> struct GradientImages {
  // An image whose first is null isn't wanted. The norm matters only to length.
  Image<To> across, down, length;
  Image<float> angle;
  NormType norm;
};

// Calls make(to) with the place of n results in a row, of which `count` belong to the image.
template <class T, class Make> void put(T* row, size_t n, size_t count, Make make) {
  // Whenever count is less than n, n must not exceed leastPixels. With n = 8 and count = 5, say,
  // eight results are made here and five copied, so that nothing is written behind the end of the
  // row.
  T few[leastPixels];  // only rows of narrower images end before their results
  make(count < n ? few : row);
  if (count < n) copyVector(few, row, count);
}

// Makes both derivatives of n pixels from number x on, of the rows under their windows.
template <class T, class To> using Derive = void (*)(const T* const* rows, To* across, To* down, size_t x, size_t n);

// Each derivative is separable: the columns are weighed first, then the sums along the row.
// Smoothing always runs at right angles to the derivative. Rows are counted in elements, hence the
// factor channels for both x and n.
template <class Smooth, class Across, class Down, int channels, class T, class To>
OZRI_FLATTEN void derive(const T* const* rows, To* across, To* down, size_t x, size_t n) {
  const auto asTheyAre = [](auto sums, size_t) { return sums; };
  weighRow<Across, channels>(across, n * channels, Column<Smooth, T>(rows, x * channels), asTheyAre);
  weighRow<Smooth, channels>(down, n * channels, Column<Down, T>(rows, x * channels), asTheyAre);
}

template <int channels, class T, class To> struct Gradient {
  // Only a reference, so the images' descriptions must outlive the kernel.
  const GradientImages<To>& results;
  Derive<T, To> derive;
  int side;  // of the mask

  OZRI_FLATTEN void operator()(const WindowRows<T>& window, size_t elements) const {
    // Room for the largest mask, which has five rows.
    const T* rows[5];
    window.find(side, rows);
    inBlocks<most>(elements / channels, [&](size_t x, size_t n) {
      // A window can ask for more results than the image has pixels left in the row; count is what
      // really belongs to it.
      const size_t count = std::min<size_t>(n, window.width - x);
      const auto place = [&](const auto& image) { return image.row(window.y) + window.x + x; };
      // Derivatives that the caller wants to have are made where they belong.
      To some[2][most];
      // Writing directly needs both a wanted image and a block without surplus results. Otherwise
      // the derivatives go to the stack, since length and angle are made from them even if the
      // caller doesn't want them.
      const auto placeOr = [&](const Image<To>& image, To* own) {
        return image.first && count == n ? place(image) : own;
      };
      To *const across = placeOr(results.across, some[0]), *const down = placeOr(results.down, some[1]);
      if constexpr (channels == 1) {
        derive(rows, across, down, x, n);
      } else {
        // Derivatives of all three channels, still interleaved. Only those of the strongest
        // channel go on to the results.
        To across3[3 * most], down3[3 * most];
        derive(rows, across3, down3, x, n);
        strongestRow(across3, down3, across, down, n);
      }
      // With surplus results, placeOr() has chosen the stack for both derivatives, so the part
      // that belongs to the image still has to be copied.
      if (count < n) {
        if (results.across.first) copyVector(across, place(results.across), count);
        if (results.down.first) copyVector(down, place(results.down), count);
      }
      if (results.length.first)
        put(place(results.length), n, count,
            [&](To* to) { results.norm == NormL1 ? sumRow(across, down, to, n) : rootRow(across, down, to, n); });
      if (results.angle.first) put(place(results.angle), n, count, [&](float* to) { angleRow(across, down, to, n); });
    });
  }
};

// ---- Sizes and checks ----

BlockSize bufferSize(RoiSize size, MaskSize mask, int elementSize, int channels) {
  // Anything but Mask3x3 counts as 5x5, so the mask has to be checked before. 64-bit numbers keep
  // the products below from overflowing.
  const int64_t side = mask == Mask3x3 ? 3 : 5, shorter = std::min(size.width, size.height);
  // For 3x3, a shorter side of 3 gives 3 + 2 = 5 rows, and one of 4 or more gives 3 + 1 - 1 = 3.
  // For 5x5, a side of 7 gives 11 rows and one of 8 or more gives 6.
  const int64_t rows = shorter < (mask == Mask3x3 ? 4 : 8) ? shorter + side - 1 : side + side / 2 - 1;
  const int64_t columns = std::max(size.width, size.height) + side - 1;
  return BlockSize().add(rows * columns, channels * elementSize).add(size.width, elementSize == 1 ? 4 : 8);
}

template <class T> Status checkStep(int step) { return firstError({steps(step), aligned<T>(step)}); }

template <int channels, class T, class To>
Status gradient(const FilterSource<T>& call, const Gradient<channels, T, To>& kernel, MaskSize mask, bool hasLarge) {
  const GradientImages<To>& to = kernel.results;
  const auto checkResult = [](const auto& image) {
    // The element type comes from the image itself, so angle is checked as float and the others as
    // To. The step of a missing image isn't looked at.
    return image.first ? checkStep<std::remove_cvref_t<decltype(*image.first)>>(image.step) : StatusOk;
  };
  // All checks are evaluated, and the first error in this order is returned. Changing the order
  // changes the status that callers see when several arguments are wrong.
  if (Status s =
          firstError({borderWord(call.border), pointers(call.src), checkStep<T>(call.srcStep), pointers(call.buffer),
                      checkResult(to.across), checkResult(to.down), checkResult(to.length),
                      require(!to.length.first || to.norm == NormL1 || to.norm == NormL2, StatusBadArgument),
                      checkResult(to.angle), sides(call.size), pointers(call.value), checkMask(mask, hasLarge)}))
    return s;
  // Uses the same formula as ozriGradientVectorGetBufferSize, which tells callers how much to
  // allocate. The two must stay in step.
  const Workspace room(call.buffer, bufferSize(call.size, mask, sizeof(T), channels).bytes());
  using Layout = std::conditional_t<channels == 1, C1, C3>;
  return eachWindow<T>(call.around(sidesOf(mask), Layout()), room, kernel);
}
template <class Filter, class Layout, class T, class To>
Status gradient(const FilterSource<T>& call, const GradientImages<To>& to, MaskSize mask) {
  // The lambda gets its weights from the type of the Operator it is called with. The mask hasn't
  // been checked by then; the inner gradient() does that before it touches any pixels.
  return withMask<Filter>(mask, [&]<class Smooth, class Across, class Down>(Operator<Smooth, Across, Down>) {
    constexpr int channels = Layout::channels;
    const Gradient<channels, T, To> kernel{to, derive<Smooth, Across, Down, channels, T, To>, Smooth::count};
    return gradient(call, kernel, mask, hasLarge<Filter>);
  });
}

template <class T, class To> Status sobel(const FilterCall<T, To>& call, MaskSize mask, NormType norm) {
  // These checks come before those of gradient() to settle which error is reported first. Unlike
  // there, the result can't be left out, and the norm is checked in any case.
  if (Status s =
          firstError({pointers(call.src, call.dst, call.buffer), sides(call.size), aligned<T>(call.srcStep),
                      aligned<To>(call.dstStep), checkMask(mask),
                      require(norm == NormL1 || norm == NormL2, StatusBadArgument), borderWord(call.border, false)}))
    return s;
  // The result is the length alone. Without images for them, the derivatives stay in blocks on the
  // stack.
  return gradient<Sobel, C1, T, To>(call, {{nullptr, 0}, {nullptr, 0}, call.results(), {nullptr, 0}, norm}, mask);
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

extern "C" Status ozriGradientVectorGetBufferSize(RoiSize roiSize, MaskSize mask, DataType dataType,
                                                  int32_t numChannels, int32_t* size) {
  const bool known =
      dataType == DataType8u || dataType == DataType16u || dataType == DataType16s || dataType == DataType32f;
  if (Status s = firstError({pointers(size), sides(roiSize), checkMask(mask), require(known, StatusDataTypeError),
                             require(numChannels == 1 || numChannels == 3, StatusChannelCountError)}))
    return s;
  return bufferSize(roiSize, mask, elementSize(dataType), numChannels).report(size);
}

extern "C" Status ozriFilterSobelGetBufferSize(RoiSize roiSize, MaskSize mask, NormType normType, DataType srcDataType,
                                               DataType dstDataType, int32_t numChannels, int32_t* size) {
  const bool words = dstDataType == DataType16s && srcDataType == DataType8u;
  const bool floats = dstDataType == DataType32f &&
                      (srcDataType == DataType16s || srcDataType == DataType16u || srcDataType == DataType32f);
  // Pairs of types are checked here, since the function called below sees only the source type. It
  // also checks the size and the pointer, so errors in those are reported last.
  if (Status s = firstError({checkMask(mask), require(normType == NormL1 || normType == NormL2, StatusBadArgument),
                             require(words || floats, StatusDataTypeError),
                             require(numChannels == 1, StatusChannelCountError)}))
    return s;
  return ozriGradientVectorGetBufferSize(roiSize, mask, srcDataType, numChannels, size);
}

// The parameter value is & where the border value comes as a single number, and empty where it is
// already a pointer to the channels' values.
#define OZRI_GRADIENT(name, T, To, Value, value, Filter, Layout)                                                       \
  extern "C" Status name(const T* src, int32_t srcStep, To* gx, int32_t gxStep, To* gy, int32_t gyStep, To* magnitude, \
                         int32_t magnitudeStep, float* angle, int32_t angleStep, RoiSize roiSize, MaskSize mask,       \
                         NormType normType, BorderType border, Value borderValue, uint8_t* buffer) {                   \
    return gradient<Filter, Layout, T, To>(                                                                            \
        {src, srcStep, roiSize, border, value borderValue, buffer},                                                    \
        {{gx, gxStep}, {gy, gyStep}, {magnitude, magnitudeStep}, {angle, angleStep}, normType}, mask);                 \
  }
#define OZRI_GRADIENTS_OF(stem, T, To, Filter)       \
  OZRI_GRADIENT(stem##_C1R, T, To, T, &, Filter, C1) \
  OZRI_GRADIENT(stem##_C3C1R, T, To, const T*, , Filter, C3)
// Each stem gives eight functions: four pairs of types, with one or three channels. Only 8u
// sources have 16s results, which the integer code above relies on.
#define OZRI_GRADIENTS(stem, Filter)                        \
  OZRI_GRADIENTS_OF(stem##_8u16s, uint8_t, int16_t, Filter) \
  OZRI_GRADIENTS_OF(stem##_16s32f, int16_t, float, Filter)  \
  OZRI_GRADIENTS_OF(stem##_16u32f, uint16_t, float, Filter) \
  OZRI_GRADIENTS_OF(stem##_32f, float, float, Filter)

// ozriGradientVectorSobel gives ozriGradientVectorSobel_8u16s_C1R, ozriGradientVectorSobel_8u16s_C3C1R and so on.
OZRI_GRADIENTS(ozriGradientVectorPrewitt, Prewitt)
OZRI_GRADIENTS(ozriGradientVectorScharr, Scharr)
OZRI_GRADIENTS(ozriGradientVectorSobel, Sobel)

#define OZRI_SOBEL(name, T, To)                                                                                     \
  extern "C" Status name(const T* src, int32_t srcStep, To* dst, int32_t dstStep, RoiSize roiSize, MaskSize mask,   \
                         NormType normType, BorderType borderType, T borderValue, uint8_t* buffer) {                \
    return sobel<T, To>({{src, srcStep, roiSize, borderType, &borderValue, buffer}, dst, dstStep}, mask, normType); \
  }

OZRI_SOBEL(ozriFilterSobel_8u16s_C1R, uint8_t, int16_t)
OZRI_SOBEL(ozriFilterSobel_16s32f_C1R, int16_t, float)
OZRI_SOBEL(ozriFilterSobel_16u32f_C1R, uint16_t, float)
OZRI_SOBEL(ozriFilterSobel_32f_C1R, float, float)
