// Sums over pixels in a row or in a column, without borders.
#include "core/checks.h"
#include "filter/sums.h"
#include "ozri/sumwindow.h"

namespace ozri::wide {
namespace {

// Windows along a row, from the first pixel under the first of them.
template <class Sum, class T> [[gnu::noinline]] void sumRow(const T* row, float* to, size_t n, int mask, int channels) {
  const size_t reach = static_cast<size_t>(mask) * channels;
  // The last window begins at element n - channels, so n + reach - channels elements may be read:
  // for 10 windows of 5 pixels with 3 channels, 30 + 15 - 3 = 42.
  if (n >= 16)
    return sums::along<Sum>(row, n + reach - channels, mask, channels, n,
                            [=](const Sixteen<Sum>& sum, size_t i) { storeSixteen(numbers<float>(sum), to + i); });
  Sum totals[16 + 4];
  // The first window is added up whole, and n - channels steps lead on from it. With mask 5 and 3
  // channels, totals[3] is totals[0] + row[15] - row[0].
  sums::runOf<Sum, T>(channels)(row + reach, row, true, totals, n - channels);
  convertVector(totals, to, n);
}

// Windows down some columns, up to as many as stay in the nearest cache.
constexpr size_t most = 512;
// Each column keeps a running sum, so a row of results takes as long for any mask. Row 0 of src is
// the top one under the first window, and n must not exceed `most`.
template <class Sum, class T>
[[gnu::noinline]] void sumColumns(Image<const T> src, Image<float> dst, size_t n, int height, int mask) {
  T few[2][16] = {};  // of columns, where vectors would reach beyond the image
  // slide() reads the entering and the leaving row in one call, so each needs its own buffer.
  // Behind element n both stay 0, and so do the sums.
  const auto row = [&](int i, ptrdiff_t y) -> const T* {
    if (n >= 16) return src.row(y);
    std::memcpy(few[i], src.row(y), n * sizeof(T));
    return few[i];
  };
  Sum totals[most] = {};
  const size_t length = std::max<size_t>(n, 16);
  for (int y = 0; y < mask; ++y) sums::slide<Sum, T>(row(0, y), nullptr, totals, length);
  for (ptrdiff_t y = 0;;) {
    convertVector(totals, dst.row(y), n);
    // Leaving before the next step keeps row height - 2 + mask the last one read, the lowest under
    // the last window.
    if (++y == height) return;
    sums::slide(row(0, y - 1 + mask), row(1, y - 1), totals, length);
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
  // Where several arguments are wrong, this order matters: down columns the size comes before the
  // pointers, along rows behind them.
  if (Status s = firstError({direction == Down ? filled : given, given, filled, require(mask > 0, StatusMaskSizeError),
                             require(anchor >= 0 && anchor < mask, StatusAnchorError)}))
    return s;
  // What follows needs at least one pixel: sumRow() takes channels from an unsigned n, and
  // sumColumns() writes a row before it looks at height.
  if (size.width <= 0 || size.height <= 0) return StatusOk;

  constexpr int channels = Layout::channels;
  const size_t n = static_cast<size_t>(size.width) * channels;
  const Image from(src, srcStep);
  const Image to(dst, dstStep);
  // The argument only carries the type of the sums. 32768 * 65535 = 2147450880 still fits int32_t,
  // but one more such element doesn't. Doubles hold these longer sums exactly, so only floats
  // round them.
  const auto run = [&]<class Sum>(Sum) {
    if constexpr (direction == Along)
      for (int y = 0; y < size.height; ++y)
        sumRow<Sum>(from.row(y) - ptrdiff_t(anchor) * channels, to.row(y), n, mask, channels);
    else
      inBlocks<most>(n, [&](size_t x, size_t some) {
        // Result y covers rows y - anchor to y - anchor + mask - 1, so the caller's image must go
        // on beyond the region.
        sumColumns<Sum>(Image(from.row(-anchor) + x, srcStep), Image(to.first + x, dstStep), some, size.height, mask);
      });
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

// Nothing checks the name against the types beside it, so both have to be changed together.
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
