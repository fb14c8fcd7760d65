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

// Element i of the result is that at rule(i).
template <auto rule> inline Row ordered(Row row) {
  return hn::TableLookupBytes(row, bits<int16_t>(byteVector<[](int i) { return 2 * rule(i / 2) + i % 2; }>()));
}

// Sums, differences and products of eight columns at once.
inline Row plus(Row a, Row b) { return hn::SaturatedAdd(a, b); }
inline Row minus(Row a, Row b) { return hn::SaturatedSub(a, b); }
// a times a fraction of 65536, rounded down.
inline Row part(Row a, int fraction) { return hn::MulHigh(a, splat(static_cast<int16_t>(fraction))); }

// Numbers times tan(pi/16), tan(2 pi/16), tan(3 pi/16) and cos(4 pi/16). Fractions above a half don't fit 16 signed
// bits and come as what they lack to a whole.
inline Row tan1(Row a) { return part(a, 13036); }
inline Row tan2(Row a) { return part(a, 27146); }
inline Row tan3(Row a) { return plus(part(a, -21746), a); }
inline Row cos4(Row a) { return plus(a, part(a, -19195)); }

// For four results of a row, what each of eight numbers adds to them. The numbers go in pairs, the first two of which
// make up the even part and the others the odd one.
struct RowWeights {
  int16_t pair[4][8];
};
struct EvenAndOdd {
  Vec<int32_t> even, odd;
};
template <int pair> inline Vec<int32_t> products(Row numbers, const RowWeights& weights) {
  const auto everywhere = hn::Broadcast<pair>(bits<int32_t>(numbers));
  return Vec<int32_t>{_mm_madd_epi16(everywhere.raw, load(weights.pair[pair]).raw)};
}
inline EvenAndOdd weighted(Row numbers, const RowWeights& weights) {
  return {products<0>(numbers, weights) + products<1>(numbers, weights),
          products<2>(numbers, weights) + products<3>(numbers, weights)};
}

// What a frequency has in common with some pixels of a row, for one of the rows between the two passes.
constexpr int16_t rowWeight(int row, int frequency, int firstPixel, int pixels) {
  constexpr int takesBack[] = {4, 1, 2, 3, 4, 3, 2, 1};
  auto cosine = [](int sixteenths) { return __builtin_cos(sixteenths * std::numbers::pi / 16); };
  double sum = 0;
  for (int x = firstPixel; x < firstPixel + pixels; ++x) sum += cosine(frequency ? (2 * x + 1) * frequency : 4);
  const double weight = 32768 * cosine(takesBack[row]) * sum / pixels;
  return static_cast<int16_t>(weight < 0 ? weight - 0.5 : weight + 0.5);
}

// Forward: four even and four odd frequencies from sums and differences of the pixels at both ends.
inline constexpr std::array<RowWeights, 8> forwardWeights = [] {
  std::array<RowWeights, 8> all{};
  for (int row = 0; row < 8; ++row)
    for (int i = 0; i < 32; ++i) {
      const int pair = i / 8, result = i / 2 % 4, odd = pair / 2;
      all[row].pair[pair][i % 8] = rowWeight(row, 2 * result + odd, pair % 2 * 2 + i % 2, 1);
    }
  return all;
}();

// Inverse: means of so many pixels, from the frequencies below `corner` only.
template <int corner, int pixels>
inline constexpr std::array<RowWeights, 8> inverseWeights = [] {
  std::array<RowWeights, 8> all{};
  for (int row = 0; row < 8; ++row)
    for (int i = 0; i < 32; ++i) {
      const int pair = i / 8, result = i / 2 % 4, frequency = pair % 2 * 4 + i % 2 * 2 + pair / 2;
      if (frequency < corner && result * pixels < 8)
        all[row].pair[pair][i % 8] = rowWeight(row, frequency, result * pixels, pixels);
    }
  return all;
}();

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

inline Block forward8x8(const Block& pixels) {
  Block block = forwardColumns(pixels);
  for (int y = 0; y < 8; ++y) {
    const Row row = block.row[y], turned = ordered<[](int i) { return 7 - i; }>(row);
    const Row ends = hn::ConcatLowerLower(Tag<int16_t>(), minus(row, turned), plus(row, turned));
    const EvenAndOdd sums = weighted(ends, forwardWeights[y]);
    auto rounded = [](Vec<int32_t> sum) { return hn::ShiftRight<20>(sum + splat(1 << 19)); };
    const Row parted = narrow<int16_t>({rounded(sums.even), rounded(sums.odd)});
    block.row[y] = ordered<[](int i) { return i / 2 + i % 2 * 4; }>(parted);
  }
  return block;
}

// What rounds the rows of an inverse that shifts them by 11. That of row 0 rounds the columns too.
inline constexpr int32_t inverseRounding[] = {65536, 2901, 2260, 1704, 1024, 455, 512, 373};

// The frequencies of a row as weighted() takes them.
inline Row evenFirst(Row row) {
  return ordered<[](int i) { return i % 4 * 2 + i / 4; }>(row);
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

// The inverse from the frequencies below `corner` in both directions. The wide one has twice the range of results.
template <int corner = 8, bool wide = false> inline Block inverse8x8(const Block& frequencies) {
  constexpr int shift = wide ? 12 : 11;
  Block block;
  for (int y = 0; y < 8; ++y) {
    const int32_t rounding = y > 0 && wide ? 2 * inverseRounding[y] : inverseRounding[y];
    if (y >= corner) {
      block.row[y] = splat(static_cast<int16_t>(rounding >> shift));
      continue;
    }
    const EvenAndOdd sums = weighted(evenFirst(frequencies.row[y]), inverseWeights<corner, 1>[y]);
    const auto even = sums.even + splat(rounding);
    const Row parted =
        narrow<int16_t>({hn::ShiftRight<shift>(even + sums.odd), hn::ShiftRight<shift>(even - sums.odd)});
    block.row[y] = ordered<[](int i) { return i < 4 ? i : 11 - i; }>(parted);
  }
  constexpr int columnShift = wide ? 5 : 6;
  return inverseColumns<columnShift>(block);
}

// A row of means of so many pixels, in the lowest lanes.
template <int pixels> inline Row meansOfRow(const Block& frequencies, int y) {
  const EvenAndOdd sums = weighted(evenFirst(frequencies.row[y]), inverseWeights<8, pixels>[y]);
  const int32_t rounding = y ? 2 * inverseRounding[y] : inverseRounding[0] + (pixels == 2 ? 1024 : 1536);
  const auto means = hn::ShiftRight<12>(sums.even + sums.odd + splat(rounding));
  return narrow<int16_t>({means, means});
}

// The means of 2x2 pixels: 4x4 of them, row after row.
inline void means4x4(const Block& frequencies, int16_t* dst) {
  auto row = [&](int y) { return meansOfRow<2>(frequencies, y); };
  const Row x0 = row(0), x2 = row(2), x6 = row(6);
  const OddPart odd = oddPart(row(1), row(3), row(5), row(7));
  const Row q = plus(minus(tan2(x2), x6), plus(tan2(x6), x2));
  const Row outer = plus(cos4(plus(odd.sum, odd.difference)), odd.outer);
  const Row inner = plus(cos4(minus(odd.sum, odd.difference)), odd.inner);
  const Row level = plus(x0, x0), a = plus(q, level), b = minus(level, q);
  auto store2 = [](Row first, Row second, int16_t* p) {
    store(hn::ShiftRight<6>(hn::ConcatLowerLower(Tag<int16_t>(), second, first)), p);
  };
  store2(plus(outer, a), plus(inner, b), dst);
  store2(minus(b, inner), minus(a, outer), dst + 8);
}

// The means of 4x4 pixels: 2x2 of them.
inline void means2x2(const Block& frequencies, int16_t* dst) {
  auto row = [&](int y) { return meansOfRow<4>(frequencies, y); };
  const Row x0 = row(0);
  const OddPart odd = oddPart(row(1), row(3), row(5), row(7));
  const Row w = cos4(odd.sum), sum = plus(plus(odd.outer, odd.inner), plus(w, w));
  const Row level = plus(plus(x0, x0), plus(x0, x0));
  const auto upper = bits<int32_t>(hn::ShiftRight<7>(plus(level, sum)));
  const auto lower = bits<int32_t>(hn::ShiftRight<7>(minus(level, sum)));
  storeOne<int32_t>(hn::GetLane(upper), dst);
  storeOne<int32_t>(hn::GetLane(lower), dst + 2);
}

}  // namespace ozri
