// Packed spectra of real images: their products, and their conversion from and to whole spectra.
#include "transform/packed.h"

#include "core/checks.h"
#include "ozri/packed.h"
#include "pointwise/exports.h"
#include "transform/lines.h"

namespace ozri {
namespace {

// a times b, or times its conjugate.
template <bool conjugate, class V> Complex<V> product(Complex<V> a, Complex<V> b) {
  // The sign of b.im is turned within the formula: 1 + 2i times the conjugate of 3 + 4i gives 3 +
  // 8 = 11 and 2 * 3 - 1 * 4 = 2, where the plain product is -5 + 10i.
  if (conjugate) return {a.re * b.re + a.im * b.im, a.im * b.re - a.re * b.im};
  return a * b;
}

// Pairs of samples that make up a number, `apart` bytes from one to the next.
template <bool conjugate, class Unit> void multiplyPairs(Lines a, Lines b, Lines dst, int count, ptrdiff_t apart = 0) {
  const Unit from1(a, 0, 0), from2(b, 0, 0), to(dst, 0, 0);
  // Loops as short as this one take half as long again at some addresses.
#pragma GCC unroll 4
  for (ptrdiff_t at = 0; count > 0; --count, at += apart)
    to.putTwo(at, product<conjugate>(from1.two(at), from2.two(at)));
}
// The same for numbers side by side, whole vectors of them.
constexpr int numbersAtOnce = wide::lanes<float>;
// count has to be a multiple of numbersAtOnce, as each step stores whole vectors and would
// otherwise run past the last number. A count of 0 does nothing.
template <bool conjugate> void multiplyNumbers(const float* a, const float* b, float* dst, int count) {
  using V = wide::Vec<float>;
#pragma GCC unroll 2
  // i counts floats, two to a number: with four lanes a step takes 8 floats, which are 4 numbers.
  for (int i = 0; i < 2 * count; i += 2 * numbersAtOnce) {
    // The order of the lanes is that of splitComplex(). The product works lane by lane, so any
    // order will do as long as a and b share it and storeNumbers() undoes it.
    const auto [aRe, aIm] = wide::loadNumbers(a + i);
    const auto [bRe, bIm] = wide::loadNumbers(b + i);
    const Complex<V> both = product<conjugate>(Complex<V>{aRe, aIm}, Complex<V>{bRe, bIm});
    wide::storeNumbers({both.re, both.im}, dst + i);
  }
}
// Needs no conjugate flag: numbers without an imaginary part are their own conjugates.
template <class Unit> void multiplyReal(Lines a, Lines b, Lines dst) {
  Unit(dst, 0, 0).putOne(0, Unit(a, 0, 0).one(0) * Unit(b, 0, 0).one(0));
}

}  // namespace

template <class Layout, bool conjugate>
void multiplySpectra(Image<const float> a, Image<const float> b, Image<float> dst, RoiSize size) {
  // Steps between pixels follow Layout::channels, while the unit handles Layout::written of them,
  // so the two may differ.
  constexpr ptrdiff_t channels = Layout::channels, pixel = channels * sizeof(float);
  using Unit = std::conditional_t<Layout::channels == 1, OneLine, ChannelsOfLine<Layout::written>>;
  // Lines that begin at a pixel and go on to the right, or down.
  auto right = [](auto image, int x, int y) { return Lines(image.row(y) + x * channels, 0, 0, pixel); };
  // The sample step is a whole row here, so two(0) takes the real part from row y and the
  // imaginary part from row y + 1.
  auto down = [](auto image, int x, int y) { return Lines(image.row(y) + x * channels, 0, 0, image.step); };

  // For a height of 6, row 0 is real, rows 1 and 2 and rows 3 and 4 are pairs, and row 5 is real
  // again. With 5 rows the last real one is missing.
  auto realColumn = [=](int x) {
    alongRealColumn(
        size.height, [=](int y) { multiplyReal<Unit>(down(a, x, y), down(b, x, y), down(dst, x, y)); },
        [=](int y) { multiplyPairs<conjugate, Unit>(down(a, x, y), down(b, x, y), down(dst, x, y), 1); });
  };
  realColumn(0);
  // An odd width has no such column. For a width of 1 this also keeps column 0 from being
  // multiplied twice when dst is a source.
  if (size.width % 2 == 0) realColumn(size.width - 1);

  // A width of 640 leaves 319 pairs between the real columns. With four lanes, 316 of them go
  // through whole vectors and 3 are left for the loop of single pairs, which begins at x = 633.
  const int pairs = (size.width - 1) / 2, whole = Layout::channels == 1 ? pairs - pairs % numbersAtOnce : 0;
  for (int y = 0; y < size.height; ++y) {
    if constexpr (Layout::channels == 1) multiplyNumbers<conjugate>(a.row(y) + 1, b.row(y) + 1, dst.row(y) + 1, whole);
    const int x = 1 + 2 * whole;
    multiplyPairs<conjugate, Unit>(right(a, x, y), right(b, x, y), right(dst, x, y), pairs - whole, 2 * pixel);
  }
}

// The header only declares the template, so callers elsewhere link to these instances. Another
// layout needs its own line below.
#define OZRI_LAYOUT(layout)                                                                                    \
  template void multiplySpectra<layout, false>(Image<const float>, Image<const float>, Image<float>, RoiSize); \
  template void multiplySpectra<layout, true>(Image<const float>, Image<const float>, Image<float>, RoiSize);
OZRI_LAYOUT(C1)
OZRI_LAYOUT(C3)
OZRI_LAYOUT(C4)
OZRI_LAYOUT(AC4)
#undef OZRI_LAYOUT

namespace {

// Each pair is read before it is written, so the result may be one of the sources.
template <class Layout, bool conjugate>
Status multiply(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step, float* dst, int32_t dstStep,
                RoiSize size) {
  if (Status s = firstError({pointers(src1, src2, dst), steps(src1Step, src2Step, dstStep), sides(size)})) return s;
  multiplySpectra<Layout, conjugate>({src1, src1Step}, {src2, src2Step}, {dst, dstStep}, size);
  return StatusOk;
}

// Reads columns 0 to width / 2, and of the real columns just rows 0 to height / 2. The rest of src
// has no influence on the result, since the symmetry of a real image's spectrum implies it.
template <int channels> Status pack(const Complex32f* src, int32_t srcStep, RoiSize size, float* dst, int32_t dstStep) {
  if (Status s = firstError({pointers(src, dst), sides(size), steps(srcStep, dstStep)})) return s;
  const auto from = pixels<channels>(src, srcStep);
  const auto to = pixels<channels>(dst, dstStep);
  auto put = [](const Pixel<Complex32f, channels>& number, auto& re, auto& im) {
    for (int c = 0; c < channels; ++c) re.set(c, number[c].re), im.set(c, number[c].im);
  };
  // Column u of src goes to column x of dst. Packed row y holds frequency (y + 1) / 2: rows 1 and
  // 2 come from row 1 of src, rows 3 and 4 from row 2, and the last row of 6 from row 3.
  auto realColumn = [&](int u, int x) {
    Pixel<float, channels> none;  // the imaginary parts of real numbers
    alongRealColumn(
        size.height, [&](int y) { put(from.row((y + 1) / 2)[u], to.row(y)[x], none); },
        [&](int y) { put(from.row((y + 1) / 2)[u], to.row(y)[x], to.row(y + 1)[x]); });
  };
  realColumn(0, 0);
  // For a width of 8, number 4 goes to the last float, 7.
  if (size.width % 2 == 0) realColumn(size.width / 2, size.width - 1);
  // Number u belongs at floats 2u - 1 and 2u. With one channel these lie in the same order on both
  // sides, so a row moves as one run of 8-byte values, shifted by one float.
  for (int y = 0; y < size.height; ++y)
    if constexpr (channels == 1)
      copyVector(reinterpret_cast<const double*>(from.row(y) + 1), reinterpret_cast<double*>(to.row(y) + 1),
                 (size.width - 1) / 2);
    else
      for (int u = 1; u <= (size.width - 1) / 2; ++u) put(from.row(y)[u], to.row(y)[2 * u - 1], to.row(y)[2 * u]);
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// The parentheses keep the comma between the template arguments from splitting the macro's
// argument.
OZRI_PLAIN_TWO_IMAGES(ozriMulPack_32f_C1, float, (multiply<C1, false>))
OZRI_PLAIN_TWO_IMAGES(ozriMulPack_32f_C3, float, (multiply<C3, false>))
OZRI_PLAIN_TWO_IMAGES(ozriMulPack_32f_C4, float, (multiply<C4, false>))
OZRI_PLAIN_TWO_IMAGES(ozriMulPack_32f_AC4, float, (multiply<AC4, false>))
OZRI_PLAIN_TWO_IMAGES(ozriMulPackConj_32f_C1, float, (multiply<C1, true>))
OZRI_PLAIN_TWO_IMAGES(ozriMulPackConj_32f_C3, float, (multiply<C3, true>))
OZRI_PLAIN_TWO_IMAGES(ozriMulPackConj_32f_C4, float, (multiply<C4, true>))
OZRI_PLAIN_TWO_IMAGES(ozriMulPackConj_32f_AC4, float, (multiply<AC4, true>))

extern "C" Status ozriCplxExtendToPack_32fc32f_C1R(const Complex32f* src, int32_t srcStep, RoiSize roiSize, float* dst,
                                                   int32_t dstStep) {
  return pack<1>(src, srcStep, roiSize, dst, dstStep);
}
extern "C" Status ozriCplxExtendToPack_32fc32f_C3R(const Complex32f* src, int32_t srcStep, RoiSize roiSize, float* dst,
                                                   int32_t dstStep) {
  return pack<3>(src, srcStep, roiSize, dst, dstStep);
}
// Each packed row is read for two rows of dst: its own left part and the mirrored right part of
// the opposite row. A row of dst is therefore complete only once both have had their turn.
// Opposite rows are written before their packed ones are read, so dst must not overlap src.
extern "C" Status ozriPackToCplxExtend_32f32fc_C1R(const float* src, RoiSize roiSize, int32_t srcStep, Complex32f* dst,
                                                   int32_t dstStep) {
  if (Status s = firstError({pointers(src, dst), sides(roiSize), steps(srcStep, dstStep)})) return s;
  const PackedSpectrum<1> spectrum{pixels<1>(src, srcStep), roiSize};
  const auto to = pixels<1>(dst, dstStep);
  for (int v = 0; v < roiSize.height; ++v) {
    // Row 0 is its own opposite, and so is the middle row of an even height. Of 4 rows, 1 and 3
    // fill each other's right parts.
    auto *const row = to.row(v), *const opposite = to.row(v ? roiSize.height - v : 0);
    spectrum.realColumns(v, row);
    // For a width of 8, numbers 1 to 3 are copied to places 1 to 3 of this row, and their
    // conjugates go to 7, 6 and 5 of the opposite one. Places 0 and 4 come from realColumns().
    mirrorNumbers(reinterpret_cast<const double*>(spectrum.packed.row(v) + 1), (roiSize.width - 1) / 2,
                  reinterpret_cast<double*>(opposite + roiSize.width), reinterpret_cast<double*>(row + 1));
  }
  return StatusOk;
}
