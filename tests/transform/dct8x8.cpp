// 8x8 cosine transforms: floats against the sums that define them, integers to the last bit against their steps, one
// number after the other.
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <numbers>

#include "ozri.h"
#include "tests/rig/guarded.h"

namespace {

using Numbers = std::array<double, 64>;
using Words = std::array<int16_t, 64>;

// Rows or columns times the cosines, by definition.
Numbers transformed(const Numbers& from, bool inverse) {
  // The factor 0.5, or sqrt(0.125) for frequency 0, makes the matrix orthonormal, so the inverse
  // can use the same cosines with the roles of position and frequency exchanged.
  auto cosine = [](int frequency, int x) {
    return (frequency ? 0.5 : std::sqrt(0.125)) * std::cos(std::numbers::pi * (2 * x + 1) * frequency / 16);
  };
  Numbers to{};
  for (int v = 0; v < 8; ++v)
    for (int u = 0; u < 8; ++u)
      for (int i = 0; i < 64; ++i)
        to[8 * v + u] +=
            from[i] * (inverse ? cosine(i / 8, v) * cosine(i % 8, u) : cosine(v, i / 8) * cosine(u, i % 8));
  return to;
}

TEST(DCT8x8, FloatsKeepToTheDefinition) {
  Summable<float> values(1);
  for (int round = 0; round < 20; ++round) {
    GuardedBlock src(256), dst(256 + round % 5);  // results at any address
    for (int i = 0; i < 64; ++i) reinterpret_cast<float*>(src.data())[i] = values();
    for (bool inverse : {false, true}) {
      const auto* from = reinterpret_cast<const float*>(src.data());
      auto* to = reinterpret_cast<float*>(dst.data());
      ASSERT_EQ((inverse ? ozriDCT8x8Inv_32f_C1 : ozriDCT8x8Fwd_32f_C1)(from, to), StatusOk);
      Numbers exact;
      // The input is widened to double first, so the reference adds no float rounding of its own.
      std::copy(from, from + 64, exact.begin());
      exact = transformed(exact, inverse);
      float results[64], inPlace[64];
      // The results are copied bytewise into an aligned array, because dst may begin at an address
      // that does not suit a float.
      std::memcpy(results, to, 256);
      std::memcpy(inPlace, from, 256);
      for (int i = 0; i < 64; ++i) ASSERT_NEAR(results[i], exact[i], 1e-3) << i;
      ASSERT_EQ((inverse ? ozriDCT8x8Inv_32f_C1I : ozriDCT8x8Fwd_32f_C1I)(inPlace), StatusOk);
      // Comparing bytes is stricter than comparing numbers: even a zero of the other sign would
      // fail.
      ASSERT_EQ(std::memcmp(inPlace, results, 256), 0);
    }
  }
}

// The steps of the integer transforms. Sums of 16 bits stop at both ends, sums of 32 bits wrap.
int16_t clamped(int64_t v) { return static_cast<int16_t>(std::clamp<int64_t>(v, -32768, 32767)); }
// The constructor is implicit and clamps, so each operator that returns a plain integer saturates
// by itself: 30000 + 10000 gives 32767. The order of operations is therefore part of the result
// and must not be rearranged.
struct Word {
  int16_t v;
  Word(int64_t v) : v(clamped(v)) {}
  friend Word operator+(Word a, Word b) { return a.v + b.v; }
  friend Word operator-(Word a, Word b) { return a.v - b.v; }
  // The product is shifted, not divided, so it rounds down: -1 * 13036 >> 16 is -1, not 0.
  // Fractions of one half or more do not fit 16 signed bits and are written less 65536, with the
  // operand added again: x * -21746 + x is about 0.668 * x.
  friend Word operator*(Word a, int fraction) { return int64_t(a.v) * fraction >> 16; }  // of 65536
  // Unlike the sums, this shift drops the high bits instead of clamping: 5000 << 3 is 40000, which
  // becomes -25536.
  Word operator<<(int n) const { return static_cast<int16_t>(v * (1 << n)); }
  Word operator|(int bit) const { return v | bit; }
  Word operator>>(int n) const { return v >> n; }
};

// Coefficient rows k and 8 - k share a class, and with it a scale. The result is in units of 1 /
// 32768: row 0 with the cosine of pi / 4 gives 32768 * 0.5 = 16384.
int weight(int row, double cosine) {
  static const int classes[] = {4, 1, 2, 3, 4, 3, 2, 1};
  return int(std::lround(32768 * std::cos(classes[row] * std::numbers::pi / 16) * cosine));
}
// Frequency 0 yields the cosine of pi / 4 at each position, which puts the smaller factor of the
// constant coefficient into the table itself.
double cosineOf(int frequency, int x) {
  return std::cos(std::numbers::pi * (frequency ? (2 * x + 1) * frequency : 4) / 16);
}
int32_t wrapped(int64_t sum) { return static_cast<int32_t>(sum); }

// Columns go first, in saturating 16-bit steps, and rows second, in 32-bit sums. A block of tens
// shows the scale: the columns leave 640 in row 0, and the row sum 4 * 16384 * 1280 + 524288,
// shifted by 20, gives 80, eight times the mean.
Words forward(const Words& pixels) {
  Words between, result;
  for (int c = 0; c < 8; ++c) {
    const auto x = [&](int y) { return Word(pixels[8 * y + c]); };
    const Word t0 = x(0) + x(7), t1 = x(1) + x(6), t2 = x(2) + x(5), t3 = x(3) + x(4);
    const Word d0 = x(0) - x(7), d1 = x(1) - x(6), d2 = x(2) - x(5), d3 = x(3) - x(4);
    // The sums are scaled by 8 before the multiplications, to keep fraction bits. A sum of 4096 or
    // more wraps here.
    const Word a = (t1 << 3) - (t2 << 3), b = (t1 << 3) + (t2 << 3), cc = (t0 - t3) << 3, e = (t0 + t3) << 3;
    // The shift is one larger than for the neighbours because the fraction 23170 / 65536 is about
    // 0.354: 16 * 0.354 is 8 * 0.707. The product binds tighter than the |, so the lowest bit is
    // set after multiplying.
    const Word p = ((d1 << 4) + (d2 << 4)) * 23170 | 1, q = ((d1 << 4) - (d2 << 4)) * 23170;
    const Word m1 = (d3 << 3) + q, m2 = (d3 << 3) - q, r1 = (d0 << 3) + p, r2 = (d0 << 3) - p;
    // The entries stand in the order of their frequencies. Setting the lowest bit leaves traces
    // even in a flat column: eight tens give 640, 1, 1, -1, 0, -1, 1, 0.
    const Word y[8] = {e + b, (m1 * 13036 + r1) | 1,   (a * 27146 + cc) | 1, r2 - (m2 * -21746 + m2),
                       e - b, (r2 * -21746 + r2) + m2, (cc * 27146 - a) | 1, r1 * 13036 - m1};
    for (int k = 0; k < 8; ++k) between[8 * k + c] = y[k].v;
  }
  for (int k = 0; k < 8; ++k)
    for (int j = 0; j < 8; ++j) {
      // This is half of 1 << 20, so the shift at the end rounds to the nearest number.
      int64_t sum = 524288;
      for (int i = 0; i < 4; ++i) {
        // Cosines of even frequency are symmetric about the middle of the row and those of odd
        // frequency change sign, so four products of mirrored pairs do for eight. The pairs
        // themselves saturate at 16 bits.
        const Word left = between[8 * k + i], right = between[8 * k + 7 - i];
        sum += weight(k, cosineOf(j, i)) * int64_t((j % 2 ? left - right : left + right).v);
      }
      result[8 * k + j] = static_cast<int16_t>(wrapped(sum) >> 20);
    }
  return result;
}

// One start value for the sum of each coefficient row, added before the shift. The first also
// rounds the final shift: 65536 >> 11 is 32, half of 64.
const int32_t rounding[] = {65536, 2901, 2260, 1704, 1024, 455, 512, 373};

// A row of means of n pixels, as the rows of all inverse transforms.
Word mean(const Words& f, int row, int place, int n, int shift, int64_t round) {
  for (int m = 0; m < 8; ++m) {
    double cosine = 0;
    for (int x = place * n; x < (place + 1) * n; ++x) cosine += cosineOf(m, x) / n;
    round += weight(row, cosine) * int64_t(f[8 * row + m]);
  }
  return wrapped(round) >> shift;
}

struct Odd {
  Word b0, u, v, b3;
};
// The part of the column step that depends on odd rows only. Both inverse() and smaller() go on
// from these four numbers.
Odd odd(Word x1, Word x3, Word x5, Word x7) {
  const Word tp17 = x7 * 13036 + x1, tm17 = x1 * 13036 - x7, tp35 = (x5 * -21746 + x5) + x3;
  const Word tm35 = x5 - (x3 * -21746 + x3);
  return {tp17 + tp35, tp17 - tp35, tm17 - tm35, tm17 + tm35};
}

// Rows are done first here, through mean(), and columns second. The wide form shifts by 12 and 5
// instead of 11 and 6: the same 17 bits in all, but with one more bit of room in between.
Words inverse(const Words& f, bool wide = false) {
  Words result;
  for (int c = 0; c < 8; ++c) {
    // Start values double with the larger shift so that their effect stays the same. Row 0 is the
    // exception: 65536 >> 12 is 16, which is half of the smaller final divisor 32.
    const auto x = [&](int k) { return mean(f, k, c, 1, wide ? 12 : 11, k && wide ? 2 * rounding[k] : rounding[k]); };
    const auto [b0, u, v, b3] = odd(x(1), x(3), x(5), x(7));
    // Adding s to s * -19195 multiplies by 46341 / 65536, about 0.707.
    const Word s = u + v, d = u - v, b1 = s + s * -19195, b2 = d + d * -19195;
    const Word tp04 = x(0) + x(4), tm04 = x(0) - x(4), tp26 = x(6) * 27146 + x(2), tm26 = x(2) * 27146 - x(6);
    const Word a0 = tp04 + tp26, a3 = tp04 - tp26, a1 = tm04 + tm26, a2 = tm04 - tm26;
    const Word y[8] = {a0 + b0, a1 + b1, a2 + b2, a3 + b3, a3 - b3, a2 - b2, a1 - b1, a0 - b0};
    for (int k = 0; k < 8; ++k) result[8 * k + c] = (y[k] >> (wide ? 5 : 6)).v;
  }
  return result;
}

// The first coefficients replaced by means of 2x2 or 4x4 pixels.
Words smaller(Words f, int n) {
  // The results overwrite numbers that later columns still read, so the means are taken from a
  // copy.
  const Words all = f;
  const int side = 8 / n;
  for (int c = 0; c < side; ++c) {
    // After the shift row 0 carries a rounding of 16. It is added twice or four times below, which
    // makes 32 or 64, half of the final divisor.
    const auto x = [&](int k) { return mean(all, k, c, n, 12, k ? 2 * rounding[k] : n == 2 ? 66560 : 67072); };
    const auto [b0, u, v, b3] = odd(x(1), x(3), x(5), x(7));
    if (n == 2) {
      // Adding two neighbouring results of the full column cancels x(4), which is why it is not
      // used. What remains is twice x(0), q and the sums of the odd part, still to be halved by
      // the final shift.
      const Word q = (x(2) * 27146 - x(6)) + (x(6) * 27146 + x(2)), s = u + v, d = u - v, level = x(0) + x(0);
      const Word p = (s + s * -19195) + b0, r = (d * -19195 + d) + b3, a = q + level, b = level - q;
      const Word g[] = {p + a, r + b, b - r, a - p};
      for (int k = 0; k < 4; ++k) f[4 * k + c] = (g[k] >> 6).v;
    } else {
      // Over four neighbours x(2) and x(6) cancel too, and u is left with about 2 * 0.707.
      const Word w = u + u * -19195, s = (b0 + b3) + (w + w), level = (x(0) + x(0)) + (x(0) + x(0));
      f[c] = ((level + s) >> 7).v, f[2 + c] = ((level - s) >> 7).v;
    }
  }
  return f;
}

Words corner(Words f, int side) {
  for (int i = 0; i < 64; ++i)
    if (i / 8 >= side || i % 8 >= side) f[i] = 0;
  return f;
}

TEST(DCT8x8, IntegersKeepToTheirSteps) {
  std::mt19937 random(2);
  Values<int16_t> extreme(3);
  for (int round = 0; round < 800; ++round) {
    Words block;
    // The range grows from 2 to 32768 within sixteen rounds, so small and large coefficients are
    // both met; the first of the sixteen takes its numbers from extreme instead.
    const int range = 1 << (round % 16);
    for (auto& v : block) v = round % 16 ? static_cast<int16_t>(int(random() % range) - range / 2) : extreme();
    GuardedBlock srcBlock(128 + round % 2), dstBlock(128 + round % 3);
    auto *src = reinterpret_cast<int16_t*>(srcBlock.data()), *dst = reinterpret_cast<int16_t*>(dstBlock.data());
    // An ASSERT in here leaves the lambda only, and the test goes on with the next transform.
    // written is the number of results; what follows them in dst has to remain zero.
    auto compare = [&](auto transform, auto inPlace, const Words& expected, size_t written = 64) {
      Words result;
      std::memcpy(src, block.data(), 128);
      std::memset(dst, 0, 128);
      ASSERT_EQ(transform(src, dst), StatusOk);
      std::memcpy(result.data(), dst, 128);
      ASSERT_TRUE(std::equal(result.begin(), result.begin() + written, expected.begin())) << round;
      ASSERT_TRUE(std::all_of(result.begin() + written, result.end(), [](int v) { return v == 0; }));
      // The source is refilled at each call because this step overwrites it. It is compared in
      // full, including the coefficients past the written results.
      ASSERT_EQ(inPlace(src), StatusOk);
      ASSERT_EQ(std::memcmp(src, expected.data(), 128), 0) << round;
    };
    compare(ozriDCT8x8Fwd_16s_C1, ozriDCT8x8Fwd_16s_C1I, forward(block));
    compare(ozriDCT8x8Inv_16s_C1, ozriDCT8x8Inv_16s_C1I, inverse(block));
    compare(ozriDCT8x8Inv_A10_16s_C1, ozriDCT8x8Inv_A10_16s_C1I, inverse(block, true));
    // The transform gets the whole block, while the expected result comes from one cleared outside
    // the corner: the other coefficients must have no influence.
    compare(ozriDCT8x8Inv_4x4_16s_C1, ozriDCT8x8Inv_4x4_16s_C1I, inverse(corner(block, 4)));
    compare(ozriDCT8x8Inv_2x2_16s_C1, ozriDCT8x8Inv_2x2_16s_C1I, inverse(corner(block, 2)));
    compare(ozriDCT8x8To4x4Inv_16s_C1, ozriDCT8x8To4x4Inv_16s_C1I, smaller(block, 2), 16);
    compare(ozriDCT8x8To2x2Inv_16s_C1, ozriDCT8x8To2x2Inv_16s_C1I, smaller(block, 4), 4);
  }
}

// Blocks that are images on one side.
TEST(DCT8x8, ImagesAtAnyStep) {
  GuardedImage<uint8_t> bytes(8, 8, 1, 3), results8(8, 8, 1, 5);
  GuardedImage<int16_t> words(8, 8, 1, 3), results16(8, 8, 1, 1);
  bytes.fill(Values<uint8_t>(4));
  words.fill(Values<int16_t>(5));
  Words close8, close16, shifted, expected, result;
  for (int i = 0; i < 64; ++i) {
    close8[i] = bytes.get(i % 8, i / 8), close16[i] = words.get(i % 8, i / 8);
    // The level is added with saturation before the transform: a byte of 200 gives 32900, which
    // becomes 32767.
    shifted[i] = clamped(close8[i] + 32700);
  }

  EXPECT_EQ(ozriDCT8x8Fwd_16s_C1R(IMAGE(words), result.data()), StatusOk);
  EXPECT_EQ(result, forward(close16));
  EXPECT_EQ(ozriDCT8x8Fwd_8u16s_C1R(IMAGE(bytes), result.data()), StatusOk);
  EXPECT_EQ(result, forward(close8));
  EXPECT_EQ(ozriDCT8x8FwdLS_8u16s_C1R(IMAGE(bytes), result.data(), 32700), StatusOk);
  EXPECT_EQ(result, forward(shifted));

  for (int round = 0; round < 2; ++round) {
    // The first round takes arbitrary words for coefficients, the second those of a real picture.
    const Words coefficients = round ? forward(close8) : close16;
    expected = inverse(coefficients);
    // One byte is remembered and compared after the three inverse calls, to notice a store that is
    // wider than the eight pixels of a line.
    const auto between = results8.bytes()[8];
    EXPECT_EQ(ozriDCT8x8Inv_16s_C1R(coefficients.data(), IMAGE(results16)), StatusOk);
    for (int i = 0; i < 64; ++i) EXPECT_EQ(results16.get(i % 8, i / 8), expected[i]);
    EXPECT_EQ(ozriDCT8x8Inv_16s8u_C1R(coefficients.data(), IMAGE(results8)), StatusOk);
    for (int i = 0; i < 64; ++i) EXPECT_EQ(results8.get(i % 8, i / 8), std::clamp<int>(expected[i], 0, 255));
    EXPECT_EQ(ozriDCT8x8InvLSClip_16s8u_C1R(coefficients.data(), IMAGE(results8), -50, 10, 150), StatusOk);
    // The level is added first and the bounds are applied to the sum.
    for (int i = 0; i < 64; ++i) EXPECT_EQ(results8.get(i % 8, i / 8), std::clamp(expected[i] - 50, 10, 150));
    EXPECT_EQ(results8.bytes()[8], between);
  }

  // Traced through inverse(): 16384 * 8 + 65536 is 196608, which gives 96 after the shift by 11
  // and 1 after the shift by 6.
  const Words level = {8};  // 1 everywhere
  // 1 + 32767 no longer fits 16 bits and must end at the upper bound, not wrap to a negative
  // number.
  EXPECT_EQ(ozriDCT8x8InvLSClip_16s8u_C1R(level.data(), IMAGE(results8), 32767, 0, 255), StatusOk);
  EXPECT_EQ(results8.get(0, 0), 255);
  // With the bounds exchanged the upper one wins, as it does when it is applied last: 1 is raised
  // to 200 and then lowered to 100.
  EXPECT_EQ(ozriDCT8x8InvLSClip_16s8u_C1R(level.data(), IMAGE(results8), 0, 200, 100), StatusOk);
  EXPECT_EQ(results8.get(0, 0), 100);
}

TEST(DCT8x8, BadArguments) {
  int16_t words[64] = {};
  uint8_t bytes[64] = {};
  float floats[64] = {};
  EXPECT_EQ(ozriDCT8x8Fwd_32f_C1(nullptr, floats), StatusNullPointer);
  EXPECT_EQ(ozriDCT8x8To2x2Inv_16s_C1(words, nullptr), StatusNullPointer);
  EXPECT_EQ(ozriDCT8x8Fwd_16s_C1I(nullptr), StatusNullPointer);
  // The null pointer is reported before the zero step.
  EXPECT_EQ(ozriDCT8x8Fwd_8u16s_C1R(nullptr, 0, words), StatusNullPointer);
  EXPECT_EQ(ozriDCT8x8FwdLS_8u16s_C1R(bytes, 0, words, 1), StatusStepError);
  EXPECT_EQ(ozriDCT8x8Inv_16s8u_C1R(words, nullptr, 0), StatusNullPointer);
  EXPECT_EQ(ozriDCT8x8InvLSClip_16s8u_C1R(words, bytes, -8, 0, 0, 255), StatusStepError);
}

}  // namespace
