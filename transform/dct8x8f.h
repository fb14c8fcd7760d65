// The cosine transform of 8x8 floats and its inverse: a pass along the rows and one down the columns, each of them on
// four lines at a time, and a table of factors for what the passes leave unscaled.
//
// Fixed: every result has the operations below, in the grouping given.
#pragma once

#include <array>
#include <numbers>

#include "core/simd.h"

namespace ozri {

// Eight numbers of each of four lines. The lanes are the lines.
struct FourEights {
  Vec<float> at[8];
};

// Rows become lanes: four rows of eight floats from p on, and back.
inline void turn(const Vec<float>* from, Vec<float>* to) {
  const __m128 a = _mm_unpacklo_ps(from[0].raw, from[1].raw), b = _mm_unpacklo_ps(from[2].raw, from[3].raw);
  const __m128 c = _mm_unpackhi_ps(from[0].raw, from[1].raw), d = _mm_unpackhi_ps(from[2].raw, from[3].raw);
  to[0] = Vec<float>{_mm_movelh_ps(a, b)}, to[1] = Vec<float>{_mm_movehl_ps(b, a)};
  to[2] = Vec<float>{_mm_movelh_ps(c, d)}, to[3] = Vec<float>{_mm_movehl_ps(d, c)};
}
inline FourEights loadRows(const float* p) {
  FourEights lines;
  for (int half : {0, 4}) {
    const Vec<float> rows[4] = {load(p + half), load(p + half + 8), load(p + half + 16), load(p + half + 24)};
    turn(rows, lines.at + half);
  }
  return lines;
}
inline void storeRows(const FourEights& lines, float* p) {
  for (int half : {0, 4}) {
    Vec<float> rows[4];
    turn(lines.at + half, rows);
    for (int i = 0; i < 4; ++i) store(rows[i], p + half + 8 * i);
  }
}
inline FourEights loadColumns(const float* p) {
  FourEights lines;
  for (int i = 0; i < 8; ++i) lines.at[i] = load(p + 8 * i);
  return lines;
}

// The factors of both directions are products of one number for each row and each column.
struct Factors8x8 {
  float at[64];
};
constexpr Factors8x8 factors8x8(std::array<double, 8> each) {
  Factors8x8 all{};
  for (int i = 0; i < 64; ++i) all.at[i] = static_cast<float>(each[i / 8] * each[i % 8]);
  return all;
}
inline constexpr double sinEighth = __builtin_sin(std::numbers::pi / 8),
                        cosEighth = __builtin_cos(std::numbers::pi / 8);
inline constexpr Factors8x8 forwardFactors = factors8x8([] {
  constexpr double sqrt2 = std::numbers::sqrt2, level = 1 / (2 * sqrt2);
  std::array<double, 8> each = {level, 0, sinEighth / sqrt2, 0, level, 0, cosEighth / sqrt2, 0};
  for (int k = 1; k < 8; k += 2) each[k] = 1 / (8 * sqrt2 * sinEighth * __builtin_cos(k * std::numbers::pi / 16));
  return each;
}());
inline constexpr Factors8x8 inverseFactors = factors8x8([] {
  constexpr double level = 1 / (2 * std::numbers::sqrt2);
  std::array<double, 8> each = {level, 0, cosEighth / 2, 0, level, 0, sinEighth / 2, 0};
  for (int k = 1; k < 8; k += 2) each[k] = cosEighth * __builtin_cos(k * std::numbers::pi / 16);
  return each;
}());

inline FourEights forwardPass(const FourEights& x) {
  const auto s16 = x.at[6] + x.at[1], d16 = x.at[1] - x.at[6], s25 = x.at[5] + x.at[2], d25 = x.at[2] - x.at[5];
  const auto s07 = x.at[7] + x.at[0], d07 = x.at[0] - x.at[7], s34 = x.at[3] + x.at[4], d34 = x.at[3] - x.at[4];

  const auto a = s16 - s25, b = s25 + s16, c = s07 - s34, d = s34 + s07, e = (a + c) * splat(0.70710677f);
  const auto t10 = d34 + d25, t11 = d25 + d16, t12 = d16 + d07, tangent = splat(0.41421357f);
  const auto z = tangent * t10 + t12, w = t10 - t12 * tangent;
  const auto p = t11 * splat(0.76536685f), q = d07 * splat(1.0823922f), r = p + q, s = q - p;
  return {b + d, z + r, e + c, s - w, d - b, w + s, c - e, r - z};
}

// scaled(v, k) applies the factors of frequency k, if the pass has any.
template <class Scaled> inline FourEights inversePass(const FourEights& y, Scaled scaled) {
  const auto y1 = scaled(y.at[1], 1), y2 = scaled(y.at[2], 2), y3 = scaled(y.at[3], 3), y5 = scaled(y.at[5], 5);
  const auto y6 = scaled(y.at[6], 6), y7 = scaled(y.at[7], 7);
  const auto p = scaled(y.at[0] + y.at[4], 0), q = scaled(y.at[0] - y.at[4], 0);

  const auto a = y3 - y5, b = y5 + y3, c = y7 + y1, d = y1 - y7, e = b + c, f = c - b, tangent = splat(0.41421357f);
  const auto g = tangent * a + d, h = d * tangent - a, e5 = e * splat(0.5411961f), i = g - e5;
  const auto j = f * splat(0.76536685f) - i, k = y6 + y2, l = y2 - y6, o = l * splat(1.4142135f) - k;
  const auto m = k + p, n = p - k, hj = h - j, oq = o + q, qo = q - o;
  return {e5 + m, i + oq, j + qo, hj + n, n - hj, qo - j, oq - i, m - e5};
}

// dst may be src.
inline void forwardFloats(const float* src, float* dst) {
  float between[64];
  for (int y : {0, 4}) storeRows(forwardPass(loadRows(src + 8 * y)), between + 8 * y);
  for (int x : {0, 4}) {
    const FourEights lines = forwardPass(loadColumns(between + x));
    for (int i = 0; i < 8; ++i) store(lines.at[i] * load(forwardFactors.at + 8 * i + x), dst + 8 * i + x);
  }
}

inline void inverseFloats(const float* src, float* dst) {
  float between[64];
  for (int y : {0, 4}) {
    // A row's factors are a column's too.
    auto scaled = [=](Vec<float> v, int k) { return v * load(inverseFactors.at + 8 * k + y); };
    storeRows(inversePass(loadRows(src + 8 * y), scaled), between + 8 * y);
  }
  for (int x : {0, 4}) {
    const FourEights lines = inversePass(loadColumns(between + x), [](Vec<float> v, int) { return v; });
    for (int i = 0; i < 8; ++i) store(lines.at[i], dst + 8 * i + x);
  }
}

}  // namespace ozri
