// Sums over pixels in a row or in a column, without borders.
#include "core/checks.h"
#include "filter/sums.h"
#include "ozri/sumwindow.h"

namespace ozri::wide {
namespace {

// Windows along a row, from the first pixel under the first of them.
template <class Sum, class T> void sumRow(const T* row, float* to, size_t n, int mask, int channels) {
  const size_t reach = static_cast<size_t>(mask) * channels;
  if (n >= 16)
    return sums::along<Sum>(row, n + reach - channels, mask, channels, n,
                            [=](const Sixteen<Sum>& sum, size_t i) { storeSixteen(numbers<float>(sum), to + i); });
  Sum totals[16 + 4] = {};
  for (size_t i = 0; i < reach; ++i) totals[i % channels] += loadOne<T>(row + i);
  sums::runOf<Sum, T>(channels)(row + reach, row, totals, n - channels);
  convertVector(totals, to, n);
}

// Windows down the columns, as many at a time as stay in the nearest cache.
template <class Sum, class T> void sumColumns(Image<const T> src, Image<float> dst, size_t n, int height, int mask) {
  constexpr size_t some = 512;
  for (size_t x = 0; x < n; x += some) {
    const size_t length = std::min(some, n - x);
    Sum totals[some] = {};
    for (int y = 0; y < mask; ++y)
      for (size_t i = 0; i < length; ++i) totals[i] += loadOne<T>(src.row(y) + x + i);
    for (ptrdiff_t y = 0;;) {
      convertVector(totals, dst.row(y) + x, length);
      const T *leaving = src.row(y) + x, *entering = src.row(y + mask) + x;
      if (++y == height) break;
      size_t i = 0;
      for (; i + 16 <= length; i += 16)
        storeSixteen(loadSixteen(totals + i) + sums::difference<Sum>(entering + i, leaving + i), totals + i);
      for (; i < length; ++i) totals[i] += Sum(loadOne<T>(entering + i)) - Sum(loadOne<T>(leaving + i));
    }
  }
}

enum Direction { Along, Down };

// Fixed: only some forms refuse an empty region, and these look at it at different times. The others do nothing.
template <Direction direction, class T, class Layout>
constexpr bool refusesEmpty = direction == Along ? std::is_same_v<T, uint16_t>
                                                 : Layout::channels == 3 && sizeof(T) == 2;

template <Direction direction, class T, class Layout>
Status sumLine(const T* src, int srcStep, float* dst, int dstStep, RoiSize size, int mask, int anchor) {
  constexpr bool sizeDecides = refusesEmpty<direction, T, Layout>;
  const Status given = pointers(src, dst), filled = sizeDecides ? sides(size) : StatusOk;
  if (Status s = firstError({direction == Down ? filled : given, given, filled, require(mask > 0, StatusMaskSizeError),
                             require(anchor >= 0 && anchor < mask, StatusAnchorError)}))
    return s;
  if (size.width <= 0 || size.height <= 0) return StatusOk;

  constexpr int channels = Layout::channels;
  const size_t n = static_cast<size_t>(size.width) * channels;
  const Image from(src, srcStep);
  const Image to(dst, dstStep);
  const auto run = [&]<class Sum>(Sum) {
    if constexpr (direction == Along)
      for (int y = 0; y < size.height; ++y)
        sumRow<Sum>(from.row(y) - ptrdiff_t(anchor) * channels, to.row(y), n, mask, channels);
    else
      sumColumns<Sum>(Image(from.row(-anchor), srcStep), to, n, size.height, mask);
  };
  // Longer ones may exceed 32 bits.
  if (mask <= 32768)
    run(int32_t());
  else
    run(double());
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri;
using namespace ozri::wide;

#define OZRI_SUM_LINE(name, direction, T, Layout)                                                        \
  extern "C" Status name(const T* src, int32_t srcStep, float* dst, int32_t dstStep, RoiSize dstRoiSize, \
                         int32_t maskSize, int32_t anchor) {                                             \
    return sumLine<direction, T, Layout>(src, srcStep, dst, dstStep, dstRoiSize, maskSize, anchor);      \
  }

OZRI_SUM_LINE(ozriSumWindowRow_16s32f_C1R, Along, int16_t, C1)
OZRI_SUM_LINE(ozriSumWindowRow_16s32f_C3R, Along, int16_t, C3)
OZRI_SUM_LINE(ozriSumWindowRow_16s32f_C4R, Along, int16_t, C4)
OZRI_SUM_LINE(ozriSumWindowRow_16u32f_C1R, Along, uint16_t, C1)
OZRI_SUM_LINE(ozriSumWindowRow_16u32f_C3R, Along, uint16_t, C3)
OZRI_SUM_LINE(ozriSumWindowRow_16u32f_C4R, Along, uint16_t, C4)
OZRI_SUM_LINE(ozriSumWindowRow_8u32f_C1R, Along, uint8_t, C1)
OZRI_SUM_LINE(ozriSumWindowRow_8u32f_C3R, Along, uint8_t, C3)
OZRI_SUM_LINE(ozriSumWindowRow_8u32f_C4R, Along, uint8_t, C4)
OZRI_SUM_LINE(ozriSumWindowColumn_16s32f_C1R, Down, int16_t, C1)
OZRI_SUM_LINE(ozriSumWindowColumn_16s32f_C3R, Down, int16_t, C3)
OZRI_SUM_LINE(ozriSumWindowColumn_16s32f_C4R, Down, int16_t, C4)
OZRI_SUM_LINE(ozriSumWindowColumn_16u32f_C1R, Down, uint16_t, C1)
OZRI_SUM_LINE(ozriSumWindowColumn_16u32f_C3R, Down, uint16_t, C3)
OZRI_SUM_LINE(ozriSumWindowColumn_16u32f_C4R, Down, uint16_t, C4)
OZRI_SUM_LINE(ozriSumWindowColumn_8u32f_C1R, Down, uint8_t, C1)
OZRI_SUM_LINE(ozriSumWindowColumn_8u32f_C3R, Down, uint8_t, C3)
OZRI_SUM_LINE(ozriSumWindowColumn_8u32f_C4R, Down, uint8_t, C4)
