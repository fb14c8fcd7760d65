// Images made smaller by simple fractions: groups of pixels give fewer, each of which has taps of its own.
#include "ozri/decimate.h"

#include <algorithm>
#include <utility>

#include "core/checks.h"
#include "core/image.h"
#include "pixels/transpose.h"
#include "pointwise/rows.h"

namespace ozri::wide {
namespace {

// Weights of 1/256, from a pixel of the group on, or before it.
struct PixelWeights {
  int first;
  int16_t tap[10];
};
struct Fraction {
  int from, to;  // how many pixels a group has, and how many it gives
  PixelWeights taps[7];
};
constexpr Fraction fractions[] = {
    {2, 1, {{-4, {2, -6, -15, 33, 114, 114, 33, -15, -6, 2}}}},
    {5,
     3,
     {{-4, {1, -2, -18, 49, 151, 92, -10, -9, 2}},
      {-2, {2, -9, -10, 92, 151, 49, -18, -2, 1}},
      {0, {1, -16, 13, 130, 130, 13, -16, 1}}}},
    {3, 2, {{-3, {2, -18, 27, 163, 102, -16, -5, 1}}, {-2, {1, -5, -16, 102, 163, 27, -18, 2}}}},
    {10,
     7,
     {{-3, {3, -17, 25, 171, 94, -20, -1, 1}},
      {-2, {1, -5, -15, 119, 160, 7, -13, 2}},
      {0, {2, -21, 46, 180, 70, -22, 1}},
      {1, {2, -9, -6, 141, 141, -6, -9, 2}},
      {3, {1, -22, 70, 180, 46, -21, 2}},
      {4, {2, -13, 7, 160, 119, -15, -5, 1}},
      {5, {1, -1, -20, 94, 171, 25, -17, 3}}}},
    {4,
     3,
     {{-3, {2, -15, 22, 187, 81, -23, 2}},
      {-2, {1, -4, -14, 145, 145, -14, -4, 1}},
      {0, {2, -23, 81, 187, 22, -15, 2}}}}};

int tapsIn(const PixelWeights& taps) {
  int count = 10;
  while (taps.tap[count - 1] == 0) --count;
  return count;
}

// Calls make(taps, the first pixel's place, the result's place) for all results along a side of so many pixels.
template <class Make> void eachResult(const Fraction& fraction, int length, Make make) {
  for (int group = 0; group < length / fraction.from; ++group)
    for (int i = 0; i < fraction.to; ++i)
      make(fraction.taps[i], group * fraction.from + fraction.taps[i].first, group * fraction.to + i);
}

// One row from up to ten.
struct WeightedRows {
  Vec<int16_t> pairs[5];  // of taps

  explicit WeightedRows(const PixelWeights& taps) {
    for (int i = 0; i < 5; ++i) {
      int32_t pair;
      std::memcpy(&pair, taps.tap + 2 * i, sizeof pair);
      pairs[i] = bits<int16_t>(splat(pair));
    }
  }
  template <class... Row> Vec<uint8_t> operator()(Row... rows) const {
    const Vec<uint8_t> row[] = {rows...};
    Vec<int32_t> sum[4];
    for (auto& four : sum) four = splat(128);
    for (int i = 0; i < 5; ++i) {
      const auto a = widen(row[2 * i]), b = widen(row[2 * i + 1]);
      const auto low = interleaved<int16_t>(a.low, b.low), high = interleaved<int16_t>(a.high, b.high);
      const Vec<int16_t> both[] = {low.low, low.high, high.low, high.high};
      for (int k = 0; k < 4; ++k) sum[k] = sum[k] + sumsOfProducts(both[k], pairs[i]);
    }
    for (auto& four : sum) four = hn::ShiftRight<8>(four);
    return narrow<uint8_t>({narrow<int16_t>({sum[0], sum[1]}), narrow<int16_t>({sum[2], sum[3]})});
  }
};

void decimateColumns(Image<const uint8_t> src, Image<uint8_t> dst, RoiSize size, const Fraction& fraction) {
  eachResult(fraction, size.height, [&](const PixelWeights& taps, int from, int to) {
    // A tap of 0 reads the last row again.
    const int last = from + tapsIn(taps) - 1;
    auto row = [&](int i) { return src.row(std::min(from + i, last)); };
    forRow(size.width, dst.row(to), WeightedRows(taps), row(0), row(1), row(2), row(3), row(4), row(5), row(6), row(7),
           row(8), row(9));
  });
}

// Turned round, rows are columns: some groups of some rows at a time.
void decimateRows(Image<const uint8_t> src, Image<uint8_t> dst, RoiSize size, const Fraction& fraction) {
  constexpr int rows = 128, columns = 60, pieces = 32;
  const auto& [from, to, taps] = fraction;
  // Few rows are cut into pieces, which lie below each other then: long ones, and as many at the end for the rest. In
  // place, results would reach pieces that are still to be read.
  if (const int groups = size.width / from; size.height < pieces && groups >= pieces && src.first != dst.first) {
    for (int y = 0; y < size.height; ++y)
      for (const auto& [first, length] : {std::pair(0, groups / pieces), {groups - pieces, 1}})
        decimateRows({src.row(y) + first * from, length * from}, {dst.row(y) + first * to, length * to},
                     {length * from, pieces}, fraction);
    return;
  }
  const int before = -taps[0].first, behind = taps[to - 1].first + tapsIn(taps[to - 1]) - from;
  uint8_t turned[(columns + 8) * rows], results[columns * rows];
  for (int y = 0, height; y < size.height; y += height) {
    height = std::min(size.height - y, rows);
    for (int group = 0; group < size.width / from; group += columns / from) {
      const int groups = std::min(size.width / from - group, columns / from);
      transposeImage<1>({src.row(y) + group * from - before, src.step}, {turned, rows},
                        {before + groups * from + behind, height});
      // Results come sixteen at a time anyway.
      decimateColumns({turned + before * rows, rows}, {results, rows}, {std::max(height, 16), groups * from}, fraction);
      transposeImage<1>({results, rows}, {dst.row(y) + group * to, dst.step}, {height, groups * to});
    }
  }
}

Status decimate(const uint8_t* src, int srcStep, RoiSize size, uint8_t* dst, int dstStep, DecimateFraction fraction,
                decltype(decimateRows) along) {
  if (Status s = firstError(
          {pointers(src, dst), steps(srcStep, dstStep), sides(size),
           require(fraction >= DecimateHalf && fraction <= DecimateThreeQuarters, StatusDecimateFractionError)}))
    return s;
  along(Image(src, srcStep), Image(dst, dstStep), size, fractions[fraction]);
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

extern "C" Status ozriDecimateFilterColumn_8u_C1R(const uint8_t* src, int32_t srcStep, RoiSize srcRoiSize, uint8_t* dst,
                                                  int32_t dstStep, DecimateFraction fraction) {
  return decimate(src, srcStep, srcRoiSize, dst, dstStep, fraction, decimateColumns);
}
extern "C" Status ozriDecimateFilterRow_8u_C1R(const uint8_t* src, int32_t srcStep, RoiSize srcRoiSize, uint8_t* dst,
                                               int32_t dstStep, DecimateFraction fraction) {
  return decimate(src, srcStep, srcRoiSize, dst, dstStep, fraction, decimateRows);
}
