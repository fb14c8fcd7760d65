#include <limits>

#include "vmath/frame.h"
#include "vmath/turns.h"

namespace ozri::wide {
namespace {

// Fractions of a turn, which come in two parts, in radians. So does 2 pi, of which the higher part has few enough
// digits for an exact product with half of a fraction's.
Pair<float> radians(Vec<float> turns, Vec<float> rest) {
  const Vec<float> twoPi = splat(6.283185307f), twoPiHigh = splat(6.283203125f), twoPiLow = splat(-1.781781975e-5f);
  const Vec<float> high = bits<float>(bits<int32_t>(turns) & splat(-0x1000)), low = turns - high;
  const Vec<float> product = twoPiHigh * high;
  const Vec<float> more = (twoPiHigh * low + high * twoPiLow) + (rest * twoPi + low * twoPiLow), value = more + product;
  return {value, more + (product - value)};
}

// The digits of 1 / (2 pi), 32 bits a word; the first word stands before the point.
constexpr uint32_t turnsPerRadian[] = {0x00000000, 0x28BE60DB, 0x9391054A, 0x7F09D5F4,
                                       0x7D4D3770, 0x36D8A566, 0x4F10E410, 0x7F9458EA};

// What the last places of floats are as fractions of a turn: 64 bits and 32 more, for those from 2^13 on.
constexpr auto placesInTurns = [] {
  std::array<std::array<uint64_t, 2>, 256 - (127 + 13)> all{};
  for (int i = 0; i < static_cast<int>(all.size()); ++i) {
    const int firstBit = 32 + i + 13 - 23;
    const auto digits = [&](int word) {
      const uint32_t* from = turnsPerRadian + firstBit / 32 + word;
      return (uint64_t(from[0]) << 32 | from[1]) << firstBit % 32 >> 32;
    };
    all[i] = {digits(0) << 32 | digits(1), digits(2)};
  }
  return all;
}();

// The sine of each 256th of a turn and its cosine, each in two parts.
constexpr auto sinesOfSteps = [] {
  std::array<std::array<float, 4>, 256> all{};
  for (int i = 0; i < 256; ++i) {
    const Sum<float> sine = stepSines<float>[i], cosine = stepSines<float>[(i + 64) % 256];
    all[i] = {sine.value, sine.rest, cosine.value, cosine.rest};
  }
  return all;
}();

// The sines of `steps` 256ths of a turn and positive angles, which may be so large that floats have no digits left
// behind whole turns.
Vec<float> sinesOfLarge(Vec<float> angles, uint32_t steps) {
  constexpr int n = lanes<float>;
  const auto rows = [](const auto& table, const uint32_t* at, int lane) {
    return loadHalves(table[at[lane]].data(), table[at[(lane + 4) % n]].data());
  };
  // What is behind whole turns: all digits times the place of the last. Every half has 64 bits for two lanes.
  const Vec<uint32_t> pattern = bits<uint32_t>(angles);
  uint32_t exponents[n];
  store(hn::ShiftRight<23>(pattern) - splat(127u + 13), exponents);
  const auto behind = [&](Vec<uint64_t> digits, int lane) {
    const auto times = [&](Vec<uint64_t> v) { return hn::MulEven(bits<uint32_t>(digits), bits<uint32_t>(v)); };
    const auto [place, more] =
        interleaved<uint64_t>(rows(placesInTurns, exponents, lane), rows(placesInTurns, exponents, lane + 1));
    return bits<float>(times(place) + hn::ShiftLeft<32>(times(hn::ShiftRight<32>(place))) +
                       hn::ShiftRight<32>(times(more)));
  };
  const auto digits = interleaved<uint64_t>((pattern & splat(0x7FFFFFu)) | splat(0x800000u), zero<uint32_t>());
  const Pair<float> words = splitComplex({behind(digits.low, 0), behind(digits.high, 2)});
  const Vec<uint32_t> low = bits<uint32_t>(words.low), high = bits<uint32_t>(words.high);
  // The same in three parts.
  const auto part = [](Vec<uint32_t> v, float place) { return toFloat(bits<int32_t>(v)) * splat(place); };
  const Vec<float> first = part(hn::ShiftRight<9>(high), 0x1p-23f);
  const Vec<float> second = part((hn::ShiftLeft<14>(high) | hn::ShiftRight<18>(low)) & splat(0x7FFFFFu), 0x1p-46f);
  const Vec<float> third = part(low & splat(0x3FFFFu), 0x1p-64f);

  // The distance b from the nearest 256th, t.
  const Vec<float> shifter = splat(49152.f), shifted = first + shifter, distance = first - (shifted - shifter);
  const Vec<float> away = distance + second;
  const auto [b, bRest] = radians(away, third + (second + (distance - away)));
  uint32_t t[n];
  store((bits<uint32_t>(shifted) + splat(steps)) & splat(255u), t);
  Vec<float> sinT = rows(sinesOfSteps, t, 0), sinRest = rows(sinesOfSteps, t, 1);
  Vec<float> cosT = rows(sinesOfSteps, t, 2), cosRest = rows(sinesOfSteps, t, 3);
  transpose4(sinT, sinRest, cosT, cosRest);

  // sin(t + b) = sin t + b cos t + sin t (cos b - 1) + cos t (sin b - b). The cosine of t comes as a power of two, by
  // which products are exact, and what is left.
  const Vec<float> power = bits<float>((bits<int32_t>(cosT) + splat(0x004AFB0D)) & splat(-0x00800000));
  cosRest = (cosT - power) + cosRest;
  const Vec<float> byPower = b * power, byRest = b * cosRest;
  const Vec<float> near = sinT + byPower, result = near + byRest;
  const Vec<float> lost = (byPower + (sinT - near)) + (byRest + (near - result));
  const Vec<float> b2 = b * b;
  const Vec<float> sinMore = (splat(-0.1666666716f) + splat(0.008333291858f) * b2) * b2 * b;
  const Vec<float> cosMore = b2 * (splat(-0.5f) + splat(0.04166649282f) * b2);
  const Vec<float> slope = (cosRest + power) - b * sinT;
  return result + (((sinRest + bRest * slope) + sinT * cosMore) + (lost + sinMore * slope));
}

// The same with the signs given, for angles of any sign. Only the large ones count.
Vec<float> sinesOfOthers(Vec<float> x, uint32_t steps, Vec<float> sign) {
  return sinesOfLarge(hn::Max(hn::Abs(x), splat(10000.f)), steps) ^ sign;
}
// Sines and cosines of infinities are NaN.
vmath::Known infinite(Vec<float> x) {
  const Vec<float> where = hn::VecFromMask(hn::Abs(x) == splat(std::numeric_limits<float>::infinity()));
  return {where, -std::numeric_limits<float>::quiet_NaN(), where, StatusWarnOutOfDomain};
}

// Sine and cosine of x are, but for the sign, the sine of a - n * pi.
struct Turned {
  Vec<float> a, n, sign;
};
Turned turned(Vec<float> a, Vec<float> angle, float quarterTurns) {
  // The last place of the shifter is 1: adding it rounds, and leaves the number of half turns in the lowest bits.
  const Vec<float> shifter = splat(12582912.f), shifted = angle * splat(0.3183098733f) + shifter;
  return {a, shifted - shifter - splat(quarterTurns / 2), bits<float>(hn::ShiftLeft<31>(bits<int32_t>(shifted)))};
}

struct SineOf {
  static Vec<float> usual(Vec<float> x) { return hn::VecFromMask(Tag<float>(), hn::Abs(x) <= splat(10000.f)); }
  static Turned turn(Vec<float> x) {
    Turned t = turned(hn::Abs(x), hn::Abs(x), 0);
    t.sign = t.sign ^ (x & splat(-0.f));
    return t;
  }
  static Vec<float> highTerms(Vec<float> r, Vec<float> r2, Vec<float> p) { return r2 * p * r; }

  static std::array<vmath::Known, 1> known(Vec<float> x) { return {infinite(x)}; }
  static Vec<float> others(Vec<float> x) { return sinesOfOthers(x, 0, x & splat(-0.f)); }
};

struct CosineOf {
  // Near 0 the polynomials fall short of 1.
  static Vec<float> usual(Vec<float> x) {
    const Vec<float> a = hn::Abs(x);
    return hn::VecFromMask(Tag<float>(), hn::And(a <= splat(10000.f), a >= splat(0x1p-24f)));
  }
  static Turned turn(Vec<float> x) { return turned(hn::Abs(x), hn::Abs(x) + splat(1.570796371f), 1); }
  static Vec<float> highTerms(Vec<float> r, Vec<float> r2, Vec<float> p) { return p * (r2 * r); }

  static std::array<vmath::Known, 2> known(Vec<float> x) {
    return {{{hn::VecFromMask(hn::Abs(x) < splat(0x1p-24f)), 1, zero<float>(), StatusOk}, infinite(x)}};
  }
  static Vec<float> others(Vec<float> x) { return sinesOfOthers(x, 64, zero<float>()); }
};

template <class Of> struct ByPolynomial : Of {
  struct Parts {
    Vec<float> r, sign;
  };
  static Parts begin(Vec<float> x) {
    const Turned t = Of::turn(x);
    return {reduced(t.a, t.n, 3.140625f, 0.000967502594f, 1.509906724e-7f, 5.126688137e-12f), t.sign};
  }
  static Vec<float> end(Parts e, Vec<float>) {
    const Vec<float> r2 = e.r * e.r;
    const Vec<float> p = polynomial(r2, 2.605780537e-6f, -0.0001980960224f, 0.008333062753f, -0.1666665971f);
    return (e.r + Of::highTerms(e.r, r2, p)) ^ e.sign;
  }
};

}  // namespace
}  // namespace ozri::wide

namespace ozri {

using namespace wide;

Status computeSin_32f(const float* src, float* dst, ptrdiff_t len) {
  return vmath::compute<ByPolynomial<SineOf>>(dst, len, src);
}
Status computeCos_32f(const float* src, float* dst, ptrdiff_t len) {
  return vmath::compute<ByPolynomial<CosineOf>>(dst, len, src);
}

}  // namespace ozri
