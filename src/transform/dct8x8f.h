// The cosine transform of 8x8 floats and its inverse: a pass along the rows and one down the columns, each of them on
// four lines at a time, and a table of factors for what the passes leave unscaled.
//
// Fixed: every result has the operations below, in the grouping given.
#pragma once

#include <array>
#include <numbers>

#include "core/simd.h"
#include "core/sine.h"

namespace ozri::wide {

// Eight numbers of each of four or eight lines. The lanes are the lines.
struct Eights {
  Vec<float> at[8];
};

// The rows of a block from p on, and back.
inline Eights loadRows(const float* p) {
  Eights lines;
  for (int half : {0, 4}) {
    Vec<float>* const four = lines.at + half;
    for (int i = 0; i < 4; ++i) four[i] = loadHalves(p + half + 8 * i, p + half + 8 * i + 32);
    transpose4(four[0], four[1], four[2], four[3]);
  }
  return lines;
}
inline void storeRows(Eights lines, float* p) {
  for (int half : {0, 4}) {
    Vec<float>* const four = lines.at + half;
    transpose4(four[0], four[1], four[2], four[3]);
    for (int i = 0; i < 4; ++i) storeHalves(four[i], p + half + 8 * i, p + half + 8 * i + 32);
  }
}
// Its columns. Halves, because that is how storeRows() wrote them: larger loads would wait for it.
inline Eights loadColumns(const float* p) {
  Eights lines;
  for (int i = 0; i < 8; ++i) lines.at[i] = loadHalves(p + 8 * i, p + 8 * i + 4);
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
inline constexpr double sinEighth = sine(std::numbers::pi / 8), cosEighth = cosine(std::numbers::pi / 8);
inline constexpr Factors8x8 forwardFactors = factors8x8([] {
  constexpr double sqrt2 = std::numbers::sqrt2, level = 1 / (2 * sqrt2);
  std::array<double, 8> each = {level, 0, sinEighth / sqrt2, 0, level, 0, cosEighth / sqrt2, 0};
  for (int k = 1; k < 8; k += 2) each[k] = 1 / (8 * sqrt2 * sinEighth * cosine(k * std::numbers::pi / 16));
  return each;
}());
inline constexpr Factors8x8 inverseFactors = factors8x8([] {
  constexpr double level = 1 / (2 * std::numbers::sqrt2);
  std::array<double, 8> each = {level, 0, cosEighth / 2, 0, level, 0, sinEighth / 2, 0};
  for (int k = 1; k < 8; k += 2) each[k] = cosEighth * cosine(k * std::numbers::pi / 16);
  return each;
}());

inline Eights forwardPass(const Eights& x) {
  const auto s16 = x.at[6] + x.at[1], d16 = x.at[1] - x.at[6], s25 = x.at[5] + x.at[2], d25 = x.at[2] - x.at[5];
  const auto s07 = x.at[7] + x.at[0], d07 = x.at[0] - x.at[7], s34 = x.at[3] + x.at[4], d34 = x.at[3] - x.at[4];

  const auto a = s16 - s25, b = s25 + s16, c = s07 - s34, d = s34 + s07, e = (a + c) * splat(0.70710677f);
  const auto t10 = d34 + d25, t11 = d25 + d16, t12 = d16 + d07, tangent = splat(0.41421357f);
  const auto z = tangent * t10 + t12, w = t10 - t12 * tangent;
  const auto p = t11 * splat(0.76536685f), q = d07 * splat(1.0823922f), r = p + q, s = q - p;
  return {b + d, z + r, e + c, s - w, d - b, w + s, c - e, r - z};
}

// scaled(v, k) applies the factors of frequency k, if the pass has any.
template <class Scaled> inline Eights inversePass(const Eights& y, Scaled scaled) {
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
  for (size_t y = 0; y < 8; y += lanes<float>) storeRows(forwardPass(loadRows(src + 8 * y)), between + 8 * y);
  for (size_t x = 0; x < 8; x += lanes<float>) {
    const Eights lines = forwardPass(loadColumns(between + x));
    for (int i = 0; i < 8; ++i) store(lines.at[i] * load(forwardFactors.at + 8 * i + x), dst + 8 * i + x);
  }
}

inline void inverseFloats(const float* src, float* dst) {
  float between[64];
  for (size_t y = 0; y < 8; y += lanes<float>) {
    // A row's factors are a column's too.
    auto scaled = [=](Vec<float> v, int k) { return v * load(inverseFactors.at + 8 * k + y); };
    storeRows(inversePass(loadRows(src + 8 * y), scaled), between + 8 * y);
  }
  for (size_t x = 0; x < 8; x += lanes<float>) {
    const Eights lines = inversePass(loadColumns(between + x), [](Vec<float> v, int) { return v; });
    for (int i = 0; i < 8; ++i) store(lines.at[i], dst + 8 * i + x);
  }
}

}  // namespace ozri::wide
