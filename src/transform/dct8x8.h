// The cosine transform of 8x8 integers in 16-bit arithmetic, its inverse, and inverses that give smaller pictures.
//
// Columns are treated all at once, in sums that stop at the ends of 16 bits. That leaves the frequencies scaled by
// unequal factors, which the weights of the rows take back: rows are sums of products in 32 bits.
//
// Fixed: every bit of it, results beyond the usual range included.
#pragma once

#include <numbers>

#include "core/simd.h"
#include "core/sine.h"
#include "transform/lanes.h"

namespace ozri {

using Row = Vec<int16_t>;
struct Rows8x8 {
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

// Sums and differences of a row and the one at the same distance from the other end: times 8, those of rows 1 and 2
// times 16 where another factor follows.
struct Opposites {
  Row sum0plus3, sum0minus3, sum1, sum2, difference0, difference1, difference2, difference3;
};
inline Opposites oppositesOf(const Rows8x8& x) {
  auto times8 = [](Row a) { return hn::ShiftLeft<3>(a); };
  auto times16 = [](Row a) { return hn::ShiftLeft<4>(a); };
  const Row *const at = x.row, sum0 = plus(at[0], at[7]), sum3 = plus(at[3], at[4]);
  return {times8(plus(sum0, sum3)),     times8(minus(sum0, sum3)),   times8(plus(at[1], at[6])),
          times8(plus(at[2], at[5])),   times8(minus(at[0], at[7])), times16(minus(at[1], at[6])),
          times16(minus(at[2], at[5])), times8(minus(at[3], at[4]))};
}
// The same from bytes, of which no sum is too large. Each vector holds two opposite rows, pixel by pixel in turns.
inline Opposites oppositesOf(const Vec<uint8_t> (&rows)[4]) {
  auto weighted = [&](int i, int first, int last) {
    return sumsOfProducts(rows[i], bits<int8_t>(splat(static_cast<int16_t>(last * 256 + first))));
  };
  const Row sum0 = weighted(0, 8, 8), sum3 = weighted(3, 8, 8);
  return {sum0 + sum3,        sum0 - sum3,          weighted(1, 8, 8),    weighted(2, 8, 8),
          weighted(0, 8, -8), weighted(1, 16, -16), weighted(2, 16, -16), weighted(3, 8, -8)};
}

inline Rows8x8 forwardColumns(const Opposites& x) {
  auto odd = [](Row a) { return hn::Or(a, splat<int16_t>(1)); };  // half a unit on average, where it was rounded down
  Rows8x8 y;
  const Row a = minus(x.sum1, x.sum2), b = plus(x.sum1, x.sum2), c = x.sum0minus3, e = x.sum0plus3;
  y.row[0] = plus(e, b), y.row[4] = minus(e, b);
  y.row[2] = odd(plus(tan2(a), c)), y.row[6] = odd(minus(tan2(c), a));

  const Row p = odd(part(plus(x.difference1, x.difference2), 23170));
  const Row q = part(minus(x.difference1, x.difference2), 23170);
  const Row m1 = plus(x.difference3, q), m2 = minus(x.difference3, q), r1 = plus(x.difference0, p);
  const Row r2 = minus(x.difference0, p);
  y.row[1] = odd(plus(tan1(m1), r1)), y.row[7] = minus(tan1(r1), m1);
  y.row[3] = minus(r2, tan3(m2)), y.row[5] = plus(tan3(r2), m2);
  return y;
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

template <int shift> inline Rows8x8 inverseColumns(const Rows8x8& z) {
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

using RowVector = Vec<int16_t>;
constexpr int rowsAtOnce = vectorSize / sizeof(Row);

template <class V = RowVector> inline V joined(Row first, [[maybe_unused]] Row second) {
  if constexpr (std::is_same_v<V, Row>)
    return first;
  else
    return hn::Combine(hn::DFromV<V>(), second, first);
}
template <class V> inline void putRows(V rows, Rows8x8& block, int y) {
  if constexpr (std::is_same_v<V, Row>)
    block.row[y] = rows;
  else
    block.row[y] = hn::LowerHalf(rows), block.row[y + 1] = hn::UpperHalf(hn::Half<hn::DFromV<V>>(), rows);
}

// Element i of each row is that at rule(i).
template <auto rule> inline RowVector ordered(RowVector rows) {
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
  auto ofSixteenths = [](int n) { return cosine(n * std::numbers::pi / 16); };
  double sum = 0;
  for (int x = firstPixel; x < firstPixel + pixels; ++x) sum += ofSixteenths(frequency ? (2 * x + 1) * frequency : 4);
  const double weight = 32768 * ofSixteenths(takesBack[row]) * sum / pixels;
  return static_cast<int16_t>(weight < 0 ? weight - 0.5 : weight + 0.5);
}

// Rows in the order in which their columns are done: the processor looks only so far ahead for others to work on.
constexpr int forwardOrder[] = {0, 4, 2, 6, 1, 7, 3, 5};

// Even frequencies come from the sums of pixels at both ends, odd ones from their differences. Steps 0 and 1 make the
// lower four, steps 2 and 3 the others: each from two sums or differences, and then from the other two.
inline constexpr Weights forwardWeights = [] {
  Weights all{};
  for (int step = 0; step < 4; ++step)
    for (int n = 0; n < 8; ++n)
      for (int i = 0; i < 8; ++i)
        all.at[step][n][i] = rowWeight(forwardOrder[n], step / 2 * 4 + i / 2, (i / 4 + step) % 2 * 2 + i % 2, 1);
  return all;
}();

// n and the like number rows in that order.
inline void forwardRows(const Rows8x8& block, int16_t* dst) {
  auto rowsFrom = [&](int n) {
    return bits<int64_t>(joined(block.row[forwardOrder[n]], block.row[forwardOrder[n + rowsAtOnce - 1]]));
  };
  auto transform = [=](Vec<int32_t> pairs, int n) {
    constexpr const Weights& w = forwardWeights;
    const auto others = hn::Shuffle1032(pairs);
    const auto low = w.products<0>(pairs, n) + w.products<1>(others, n);
    const auto high = w.products<2>(pairs, n) + w.products<3>(others, n);
    auto rounded = [](Vec<int32_t> sum) { return hn::ShiftRight<20>(sum + splat(1 << 19)); };
    storeHalves(narrow<int16_t>({rounded(low), rounded(high)}), dst + 8 * forwardOrder[n],
                dst + 8 * forwardOrder[n + rowsAtOnce - 1]);
  };
  unrolled<4 / rowsAtOnce>([&](auto pair) {
    constexpr int first = pair * 2 * rowsAtOnce, second = first + rowsAtOnce;
    const auto halves = interleaved<int16_t>(rowsFrom(first), rowsFrom(second));
    const RowVector turned = ordered<[](int i) { return i / 4 * 4 + 3 - i % 4; }>(halves.high);
    const auto sums = bits<int32_t>(plus(halves.low, turned)), differences = bits<int32_t>(minus(halves.low, turned));
    const auto pairs = interleaved<int32_t>(sums, differences);
    transform(pairs.low, first), transform(pairs.high, second);
  });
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
template <int shift, int corner = 8, int pixels = 1> inline Rows8x8 inverseRows(const int16_t* frequencies) {
  constexpr const Rounding& rounding = inverseRounding<shift, pixels>;
  constexpr const Weights& w = inverseWeights<corner, pixels>;
  Rows8x8 block;
  // All rows take each step together: the processor looks only so far ahead for operations that needn't wait.
  constexpr int vectors = 8 / rowsAtOnce;
  Vec<int32_t> row[vectors], level[vectors], odd[vectors];
  auto each = [](auto step) { unrolled<vectors>([=](int i) { step(i, i * rowsAtOnce); }); };
  each([&](int i, int y) {
    row[i] = bits<int32_t>(ordered<[](int i) { return i % 4 * 2 + i / 4; }>(load(frequencies + 8 * y)));
  });
  each([&](int i, int y) {
    level[i] =
        load(rounding.at[y]) + w.products<0>(hn::Broadcast<0>(row[i]), y) + w.products<1>(hn::Broadcast<1>(row[i]), y);
    odd[i] = w.products<2>(hn::Broadcast<2>(row[i]), y) + w.products<3>(hn::Broadcast<3>(row[i]), y);
  });
  each([&](int i, int y) {
    const auto first = hn::ShiftRight<shift>(level[i] + odd[i]);
    if constexpr (pixels == 1) {
      const RowVector parted = narrow<int16_t>({first, hn::ShiftRight<shift>(level[i] - odd[i])});
      putRows(ordered<[](int i) { return i < 4 ? i : 11 - i; }>(parted), block, y);
    } else {
      putRows(narrow<int16_t>({first, first}), block, y);
    }
  });
  for (int y = corner; y < 8; ++y) block.row[y] = ozri::splat(static_cast<int16_t>(rounding.at[y][0] >> shift));
  return block;
}

}  // namespace ozri::wide

// ---- Whole transforms ----
namespace ozri {

[[gnu::always_inline]] inline void forward8x8(const Opposites& pixels, int16_t* dst) {
  wide::forwardRows(forwardColumns(pixels), dst);
}

// The wide one has twice the range of results.
template <int corner = 8, bool isWide = false> inline Rows8x8 inverse8x8(const int16_t* frequencies) {
  constexpr int rowShift = isWide ? 12 : 11, columnShift = isWide ? 5 : 6;
  return inverseColumns<columnShift>(wide::inverseRows<rowShift, corner>(frequencies));
}

// The means of 2x2 pixels: 4x4 of them, row after row.
inline void means4x4(const int16_t* frequencies, int16_t* dst) {
  const Rows8x8 means = wide::inverseRows<12, 8, 2>(frequencies);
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
  const Rows8x8 means = wide::inverseRows<12, 8, 4>(frequencies);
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
