// The cosine transform of 8x8 integers in 16-bit arithmetic, its inverse, and inverses that give smaller pictures.
//
// Columns are treated all at once, in sums that stop at the ends of 16 bits. That leaves the frequencies scaled by
// unequal factors, which the weights of the rows take back: rows are sums of products in 32 bits.
//
// Fixed: every bit of it, results beyond the usual range included.
#pragma once

#include <array>
#include <numbers>

#include "core/simd.h"

namespace ozri {

using Row = Vec<int16_t>;
struct Block {
  Row row[8];
};

// Sums, differences and products of eight columns at once.
template <class V> inline V plus(V a, V b) { return hn::SaturatedAdd(a, b); }
template <class V> inline V minus(V a, V b) { return hn::SaturatedSub(a, b); }
// a times a fraction of 65536, rounded down.
inline Row part(Row a, int fraction) { return hn::MulHigh(a, splat(static_cast<int16_t>(fraction))); }

// Numbers times tan(pi/16), tan(2 pi/16), tan(3 pi/16) and cos(4 pi/16). Fractions above a half don't fit 16 signed
// bits and come as what they lack to a whole.
inline Row tan1(Row a) { return part(a, 13036); }
inline Row tan2(Row a) { return part(a, 27146); }
inline Row tan3(Row a) { return plus(part(a, -21746), a); }
inline Row cos4(Row a) { return plus(a, part(a, -19195)); }

inline Block forwardColumns(const Block& x) {
  auto shifted = [](Row a) { return hn::ShiftLeft<3>(a); };
  auto odd = [](Row a) { return hn::Or(a, splat<int16_t>(1)); };  // half a unit on average, where it was rounded down
  const Row *const at = x.row, t0 = plus(at[0], at[7]), t1 = plus(at[1], at[6]), t2 = plus(at[2], at[5]);
  const Row t3 = plus(at[3], at[4]), d0 = minus(at[0], at[7]), d1 = minus(at[1], at[6]), d2 = minus(at[2], at[5]);
  const Row d3 = minus(at[3], at[4]);

  const Row a = minus(shifted(t1), shifted(t2)), b = plus(shifted(t1), shifted(t2));
  const Row c = shifted(minus(t0, t3)), e = shifted(plus(t0, t3));
  const Row p = odd(part(plus(hn::ShiftLeft<4>(d1), hn::ShiftLeft<4>(d2)), 23170));
  const Row q = part(minus(hn::ShiftLeft<4>(d1), hn::ShiftLeft<4>(d2)), 23170);
  const Row m1 = plus(shifted(d3), q), m2 = minus(shifted(d3), q), r1 = plus(shifted(d0), p);
  const Row r2 = minus(shifted(d0), p);
  return {plus(e, b),  odd(plus(tan1(m1), r1)), odd(plus(tan2(a), c)),  minus(r2, tan3(m2)),
          minus(e, b), plus(tan3(r2), m2),      odd(minus(tan2(c), a)), minus(tan1(r1), m1)};
}

// What odd frequencies add to the pixels of a column. Those at the other end get it with the other sign.
struct OddPart {
  Row outer, sum, difference, inner;  // the two between are sum + difference and sum - difference, times cos4
};
inline OddPart oddPart(Row x1, Row x3, Row x5, Row x7) {
  const Row sum1 = plus(tan1(x7), x1), difference1 = minus(tan1(x1), x7);
  const Row sum3 = plus(tan3(x5), x3), difference3 = minus(x5, tan3(x3));
  return {plus(sum1, sum3), minus(sum1, sum3), minus(difference1, difference3), plus(difference1, difference3)};
}

template <int shift> inline Block inverseColumns(const Block& z) {
  const Row* const x = z.row;
  const OddPart odd = oddPart(x[1], x[3], x[5], x[7]);
  const Row b1 = cos4(plus(odd.sum, odd.difference)), b2 = cos4(minus(odd.sum, odd.difference));
  const Row sum0 = plus(x[0], x[4]), difference0 = minus(x[0], x[4]);
  const Row sum2 = plus(tan2(x[6]), x[2]), difference2 = minus(tan2(x[2]), x[6]);
  const Row a0 = plus(sum0, sum2), a3 = minus(sum0, sum2), a1 = plus(difference0, difference2);
  const Row a2 = minus(difference0, difference2);
  auto down = [](Row a) { return hn::ShiftRight<shift>(a); };
  return {down(plus(a0, odd.outer)),  down(plus(a1, b1)),  down(plus(a2, b2)),  down(plus(a3, odd.inner)),
          down(minus(a3, odd.inner)), down(minus(a2, b2)), down(minus(a1, b1)), down(minus(a0, odd.outer))};
}

}  // namespace ozri

// ---- Rows, two of them side by side where there are such wide vectors ----
namespace ozri::wide {

using Rows = Vec<int16_t>;
constexpr int rowsAtOnce = vectorSize / sizeof(Row);

template <class V = Rows> inline V rowsFrom(const Block& block, int y) {
  if constexpr (std::is_same_v<V, Row>)
    return block.row[y];
  else
    return hn::Combine(hn::DFromV<V>(), block.row[y + 1], block.row[y]);
}
template <class V> inline void putRows(V rows, Block& block, int y) {
  if constexpr (std::is_same_v<V, Row>)
    block.row[y] = rows;
  else
    block.row[y] = hn::LowerHalf(rows), block.row[y + 1] = hn::UpperHalf(hn::Half<hn::DFromV<V>>(), rows);
}

// Element i of each row is that at rule(i).
template <auto rule> inline Rows ordered(Rows rows) {
  return hn::TableLookupBytes(rows, bits<int16_t>(byteVector<[](int i) { return 2 * rule(i / 2) + i % 2; }>()));
}

// What four pairs of numbers add to four sums of each row: the weights of the four steps in which rows are treated.
struct Weights {
  int16_t at[4][8][8];  // step, row

  template <int step, class V> Vec<int32_t> products(V pairs, int y) const {
    return sumsOfProducts(bits<int16_t>(pairs), load(at[step][y]));
  }
};

// What a frequency has in common with some pixels of a row, for one of the rows between the two passes.
constexpr int16_t rowWeight(int row, int frequency, int firstPixel, int pixels) {
  constexpr int takesBack[] = {4, 1, 2, 3, 4, 3, 2, 1};
  auto cosine = [](int sixteenths) { return __builtin_cos(sixteenths * std::numbers::pi / 16); };
  double sum = 0;
  for (int x = firstPixel; x < firstPixel + pixels; ++x) sum += cosine(frequency ? (2 * x + 1) * frequency : 4);
  const double weight = 32768 * cosine(takesBack[row]) * sum / pixels;
  return static_cast<int16_t>(weight < 0 ? weight - 0.5 : weight + 0.5);
}

// Even frequencies come from the sums of pixels at both ends, odd ones from their differences. Steps 0 and 1 make the
// lower four, from the outer and the inner pixels, steps 2 and 3 the others.
inline constexpr Weights forwardWeights = [] {
  Weights all{};
  for (int step = 0; step < 4; ++step)
    for (int row = 0; row < 8; ++row)
      for (int i = 0; i < 8; ++i) all.at[step][row][i] = rowWeight(row, step / 2 * 4 + i / 2, step % 2 * 2 + i % 2, 1);
  return all;
}();

inline void forwardRows(const Block& block, int16_t* dst) {
  for (int y = 0; y < 8; y += rowsAtOnce) {
    const Rows rows = rowsFrom(block, y), turned = ordered<[](int i) { return 7 - i; }>(rows);
    const auto sums = bits<int32_t>(plus(rows, turned)), differences = bits<int32_t>(minus(rows, turned));
    const auto both = interleaved<int64_t>(sums, differences).low;
    const auto outer = hn::Broadcast<0>(both), inner = hn::Broadcast<1>(both);
    constexpr const Weights& w = forwardWeights;
    const auto low = w.products<0>(outer, y) + w.products<1>(inner, y);
    const auto high = w.products<2>(outer, y) + w.products<3>(inner, y);
    auto rounded = [](Vec<int32_t> sum) { return hn::ShiftRight<20>(sum + splat(1 << 19)); };
    store(narrow<int16_t>({rounded(low), rounded(high)}), dst + 8 * y);
  }
}

// Means of so many pixels, from the frequencies below `corner` only. Steps 0 and 1 add up the even ones, 2 and 3 the
// odd ones, which count with the other sign at the other end of the row.
template <int corner, int pixels>
inline constexpr Weights inverseWeights = [] {
  Weights all{};
  for (int step = 0; step < 4; ++step)
    for (int row = 0; row < 8; ++row)
      for (int i = 0; i < 8; ++i) {
        const int frequency = step % 2 * 4 + i % 2 * 2 + step / 2, first = i / 2 * pixels;
        if (frequency < corner && first < 8) all.at[step][row][i] = rowWeight(row, frequency, first, pixels);
      }
  return all;
}();

// What is added before rows are shifted. That of row 0 rounds the columns too.
struct Rounding {
  int32_t at[8][4];
};
template <int shift, int pixels>
inline constexpr Rounding inverseRounding = [] {
  constexpr int each[] = {0, 2901, 2260, 1704, 1024, 455, 512, 373};
  Rounding all{};
  for (int i = 0; i < 32; ++i) all.at[i / 4][i % 4] = each[i / 4] << (shift - 11);
  for (int32_t& first : all.at[0]) first = 65536 + (pixels == 1 ? 0 : pixels == 2 ? 1024 : 1536);
  return all;
}();

// Rows of pixels, or of the means of so many, from the frequencies below `corner` in both directions.
template <int shift, int corner = 8, int pixels = 1> inline Block inverseRows(const int16_t* frequencies) {
  constexpr const Rounding& rounding = inverseRounding<shift, pixels>;
  Block block;
  for (int y = 0; y < corner; y += rowsAtOnce) {
    const auto row = bits<int32_t>(ordered<[](int i) { return i % 4 * 2 + i / 4; }>(load(frequencies + 8 * y)));
    constexpr const Weights& w = inverseWeights<corner, pixels>;
    const auto even = w.products<0>(hn::Broadcast<0>(row), y) + w.products<1>(hn::Broadcast<1>(row), y);
    const auto odd = w.products<2>(hn::Broadcast<2>(row), y) + w.products<3>(hn::Broadcast<3>(row), y);
    const auto level = even + load(rounding.at[y]), first = hn::ShiftRight<shift>(level + odd);
    if constexpr (pixels == 1) {
      const Rows parted = narrow<int16_t>({first, hn::ShiftRight<shift>(level - odd)});
      putRows(ordered<[](int i) { return i < 4 ? i : 11 - i; }>(parted), block, y);
    } else {
      putRows(narrow<int16_t>({first, first}), block, y);
    }
  }
  for (int y = corner; y < 8; ++y) block.row[y] = ozri::splat(static_cast<int16_t>(rounding.at[y][0] >> shift));
  return block;
}

}  // namespace ozri::wide

// ---- Whole transforms ----
namespace ozri {

inline void forward8x8(const Block& pixels, int16_t* dst) { wide::forwardRows(forwardColumns(pixels), dst); }

// The wide one has twice the range of results.
template <int corner = 8, bool isWide = false> inline Block inverse8x8(const int16_t* frequencies) {
  constexpr int rowShift = isWide ? 12 : 11, columnShift = isWide ? 5 : 6;
  return inverseColumns<columnShift>(wide::inverseRows<rowShift, corner>(frequencies));
}

// The means of 2x2 pixels: 4x4 of them, row after row.
inline void means4x4(const int16_t* frequencies, int16_t* dst) {
  const Block means = wide::inverseRows<12, 8, 2>(frequencies);
  const Row* const x = means.row;
  const OddPart odd = oddPart(x[1], x[3], x[5], x[7]);
  const Row q = plus(minus(tan2(x[2]), x[6]), plus(tan2(x[6]), x[2]));
  const Row outer = plus(cos4(plus(odd.sum, odd.difference)), odd.outer);
  const Row inner = plus(cos4(minus(odd.sum, odd.difference)), odd.inner);
  const Row level = plus(x[0], x[0]), a = plus(q, level), b = minus(level, q);
  auto store2 = [](Row first, Row second, int16_t* p) {
    store(hn::ShiftRight<6>(hn::ConcatLowerLower(Tag<int16_t>(), second, first)), p);
  };
  store2(plus(outer, a), plus(inner, b), dst);
  store2(minus(b, inner), minus(a, outer), dst + 8);
}

// The means of 4x4 pixels: 2x2 of them.
inline void means2x2(const int16_t* frequencies, int16_t* dst) {
  const Block means = wide::inverseRows<12, 8, 4>(frequencies);
  const Row* const x = means.row;
  const OddPart odd = oddPart(x[1], x[3], x[5], x[7]);
  const Row w = cos4(odd.sum), sum = plus(plus(odd.outer, odd.inner), plus(w, w));
  const Row level = plus(plus(x[0], x[0]), plus(x[0], x[0]));
  const auto upper = bits<int32_t>(hn::ShiftRight<7>(plus(level, sum)));
  const auto lower = bits<int32_t>(hn::ShiftRight<7>(minus(level, sum)));
  storeOne<int32_t>(hn::GetLane(upper), dst);
  storeOne<int32_t>(hn::GetLane(lower), dst + 2);
}

}  // namespace ozri
