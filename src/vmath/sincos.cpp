#include <bit>
#include <cmath>

#include "vmath/frame.h"
#include "vmath/turns.h"

namespace ozri::wide {
namespace {

// The sine of a positive angle and `steps` 256ths of a turn. The angle may be so large that floats have no digits left
// behind whole turns.
float sineOfLarge(float angle, int steps) {
  const uint32_t pattern = std::bit_cast<uint32_t>(angle);
  const auto fraction = turnFraction<2>((pattern & 0x7FFFFF) | 0x800000, static_cast<int>(pattern >> 23) - 150);
  const uint64_t turn = uint64_t(fraction[0]) << 32 | fraction[1];
  const float first = static_cast<int>(turn >> 41) * 0x1p-23f;
  const float second = static_cast<int>(turn >> 18 & 0x7FFFFF) * 0x1p-46f;
  const float third = static_cast<int>(turn & 0x3FFFF) * 0x1p-64f;

  // The distance b from the nearest 256th, t.
  const float shifter = 49152, shifted = first + shifter, distance = first - (shifted - shifter);
  const int t = static_cast<int>(std::bit_cast<uint32_t>(shifted)) + steps;
  const float away = distance + second;
  const auto [b, bRest] = radians<float>({away, third + (second + (distance - away))});

  // sin(t + b) = sin t + b cos t + sin t (cos b - 1) + cos t (sin b - b). The cosine of t comes as a power of two, by
  // which products are exact, and what is left.
  const Sum<float> sinT = sineOfStep<float>(t), cosT = sineOfStep<float>(t + 64);
  const float power = std::bit_cast<float>((std::bit_cast<uint32_t>(cosT.value) + 0x004AFB0D) & 0xFF800000);
  const float cosRest = (cosT.value - power) + cosT.rest;
  const float byPower = b * power, byRest = b * cosRest;
  const float near = sinT.value + byPower, result = near + byRest;
  const float lost = (byPower + (sinT.value - near)) + (byRest + (near - result));
  const float b2 = b * b;
  const float sinMore = (-0.1666666716f + 0.008333291858f * b2) * b2 * b;
  const float cosMore = b2 * (-0.5f + 0.04166649282f * b2);
  const float slope = (cosRest + power) - b * sinT.value;
  return result + (((sinT.rest + bRest * slope) + sinT.value * cosMore) + (lost + sinMore * slope));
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

  static Status single(float x, float& result) {
    result = std::isfinite(x) ? std::copysign(1.f, x) * sineOfLarge(std::abs(x), 0) : x - x;
    return std::isinf(x) ? StatusWarnOutOfDomain : StatusOk;
  }
};

struct CosineOf {
  // Near 0 the polynomials fall short of 1.
  static Vec<float> usual(Vec<float> x) {
    const Vec<float> a = hn::Abs(x);
    return hn::VecFromMask(Tag<float>(), hn::And(a <= splat(10000.f), a >= splat(0x1p-24f)));
  }
  static Turned turn(Vec<float> x) { return turned(hn::Abs(x), hn::Abs(x) + splat(1.570796371f), 1); }
  static Vec<float> highTerms(Vec<float> r, Vec<float> r2, Vec<float> p) { return p * (r2 * r); }

  static Status single(float x, float& result) {
    const float a = std::abs(x);
    result = a < 1 ? 1 : std::isfinite(x) ? sineOfLarge(a, 64) : x - x;
    return std::isinf(x) ? StatusWarnOutOfDomain : StatusOk;
  }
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
