#include <array>
#include <bit>
#include <cmath>

#include "vmath/frame.h"
#include "vmath/turns.h"

namespace ozri {
namespace {

// A value with more digits than a float holds.
struct Sum {
  float value, rest;
};

// The sines of a quarter turn in 64 steps.
constexpr std::array<Sum, 65> sines = [] {
  std::array<Sum, 65> all{};
  long double c = 1, s = 0;
  for (int j = 0; j < 64; ++j) {
    const float value = static_cast<float>(s);
    all[j] = {value, static_cast<float>(s - value)};
    const long double stepCos = 0.9996988186962042201157656L, stepSin = 0.02454122852291228803173453L;
    const long double next = c * stepCos - s * stepSin;
    s = s * stepCos + c * stepSin;
    c = next;
  }
  all[64] = {1, 0};
  return all;
}();

// The sine of j 256ths of a turn.
Sum sineOfStep(int j) {
  const Sum s = sines[j & 64 ? 64 - (j & 63) : j & 63];
  return j & 128 ? Sum{-s.value, -s.rest} : s;
}

// The sine of a positive angle and `steps` 256ths of a turn. The angle may be so large that floats have no digits left
// behind whole turns.
float sineOfLarge(float angle, int steps) {
  const uint32_t pattern = std::bit_cast<uint32_t>(angle);
  const auto fraction = turnFraction<2>((pattern & 0x7FFFFF) | 0x800000, static_cast<int>(pattern >> 23) - 150);
  const uint64_t turn = uint64_t(fraction[0]) << 32 | fraction[1];
  const float first = static_cast<int>(turn >> 41) * 0x1p-23f;
  const float second = static_cast<int>(turn >> 18 & 0x7FFFFF) * 0x1p-46f;
  const float third = static_cast<int>(turn & 0x3FFFF) * 0x1p-64f;

  // The distance from the nearest 256th, t: in turns, then in radians. 2 pi comes in two parts, of which the higher has
  // few enough digits for an exact product with half of the distance's.
  const float shifter = 49152, shifted = first + shifter, distance = first - (shifted - shifter);
  const int t = static_cast<int>(std::bit_cast<uint32_t>(shifted)) + steps;
  const float away = distance + second, awayRest = third + (second + (distance - away));
  const float high = std::bit_cast<float>(std::bit_cast<uint32_t>(away) & 0xFFFFF000), low = away - high;
  const float twoPi = 6.283185482f, twoPiHigh = 6.283203125f, twoPiLow = -1.781781975e-5f;
  const float scaled = twoPiHigh * high;
  const float scaledRest = (twoPiHigh * low + high * twoPiLow) + (awayRest * twoPi + low * twoPiLow);
  const float b = scaledRest + scaled, bRest = scaledRest + (scaled - b);

  // sin(t + b) = sin t + b cos t + sin t (cos b - 1) + cos t (sin b - b). The cosine of t comes as a power of two, by
  // which products are exact, and what is left.
  const Sum sinT = sineOfStep(t), cosT = sineOfStep(t + 64);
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

// An element without a sine: NaN, which an infinity is the reason to report.
template <class T> Status notFinite(T x, T& result) {
  result = x - x;
  return std::isinf(x) ? StatusWarnOutOfDomain : StatusOk;
}

// The multiple of pi that is nearest to an angle, and the sign that the sine changes there.
struct HalfTurns {
  Vec<float> n, sign;

  explicit HalfTurns(Vec<float> angle) {
    // The last place of the shifter is 1: adding it rounds, and leaves n in the lowest bits.
    const Vec<float> shifter = splat(12582912.f), shifted = angle * splat(0.3183098733f) + shifter;
    n = shifted - shifter;
    sign = bits<float>(hn::ShiftLeft<31>(bits<int32_t>(shifted)));
  }
};

Vec<float> signOf(Vec<float> x) { return x & splat(-0.f); }

struct Sine {
  static Vec<float> usual(Vec<float> x) { return hn::VecFromMask(Tag<float>(), hn::Abs(x) <= splat(10000.f)); }

  struct Parts {
    Vec<float> r, sign;
  };
  static Parts begin(Vec<float> x) {
    const Vec<float> a = hn::Abs(x);
    const HalfTurns turns(a);
    // Products with the first three parts of pi are exact.
    const Vec<float> n = turns.n;
    const Vec<float> r = a - n * splat(3.140625f) - n * splat(0.0009675025940f) - n * splat(1.509906724e-7f) -
                         n * splat(5.126688137e-12f);
    return {r, turns.sign ^ signOf(x)};
  }
  static Vec<float> end(Parts e) {
    const Vec<float> r2 = e.r * e.r;
    const Vec<float> p = polynomial(r2, 2.605780537e-6f, -0.0001980960224f, 0.008333062753f, -0.1666665971f);
    return (e.r + r2 * p * e.r) ^ e.sign;
  }

  static Status single(float x, float& result) {
    if (!std::isfinite(x)) return notFinite(x, result);
    result = std::copysign(1.f, x) * sineOfLarge(std::abs(x), 0);
    return StatusOk;
  }
};

// The same with the reduction and the polynomial in double precision.
struct SineAccurate : Sine {
  struct Parts {
    Vec<float> a, n, sign;  // the sine of a - n * pi
  };
  static Parts begin(Vec<float> x) {
    const Vec<float> a = hn::Abs(x);
    const HalfTurns turns(a);
    return {a, turns.n, turns.sign ^ signOf(x)};
  }
  static Vec<float> end(Parts e) {
    const auto sine = [](Vec<double> a, Vec<double> n) {
      const Vec<double> r = a - n * splat(3.1415926535846666) - n * splat(5.126688303189038e-12), r2 = r * r;
      const Vec<double> p =
          polynomial(r2, 2.605780638722852e-6, -0.00019809602902257352, 0.00833306624608569, -0.1666665955042783);
      return r + r2 * p * r;
    };
    const Pair<double> a = widen(e.a), n = widen(e.n);
    return toFloat({sine(a.low, n.low), sine(a.high, n.high)}) ^ e.sign;
  }
};

// The sine a quarter turn on.
struct CosineAccurate : SineAccurate {
  static Parts begin(Vec<float> x) {
    const Vec<float> a = hn::Abs(x);
    const HalfTurns turns(a + splat(1.570796371f));
    return {a, turns.n - splat(0.5f), turns.sign};
  }
  static Status single(float x, float& result) {
    if (!std::isfinite(x)) return notFinite(x, result);
    result = sineOfLarge(std::abs(x), 64);
    return StatusOk;
  }
};

struct Cosine {
  static Vec<double> quarterTurnFrom(Vec<double> x) { return splat(1.5707963267948966) - hn::Abs(x); }

  static Vec<double> usual(Vec<double> x) {
    return hn::VecFromMask(Tag<double>(), hn::Abs(quarterTurnFrom(x)) <= splat(0x1p23));
  }

  // cos x = sin r, or its opposite.
  struct Parts {
    Vec<double> r, sign, tiny;
  };
  static Parts begin(Vec<double> x) {
    const Vec<double> turned = quarterTurnFrom(x);
    const Vec<double> shifter = splat(0x1.8p52), shifted = turned * splat(0.3183098861837907) + shifter;
    const Vec<double> u = splat(0.5) - (shifted - shifter);
    const Vec<double> r = u * splat(3.141592502593994) - hn::Abs(x) + u * splat(1.5099578831723193e-7) +
                          u * splat(1.078060505991553e-14) + u * splat(6.564007085747001e-22);
    // The polynomial falls short of 1 there.
    const Vec<double> tiny = hn::VecFromMask(Tag<double>(), turned == splat(1.5707963267948966));
    return {r, bits<double>(hn::ShiftLeft<63>(bits<int64_t>(shifted))), tiny};
  }
  static Vec<double> end(Parts e) {
    const Vec<double> r2 = e.r * e.r;
    const Vec<double> p =
        polynomial(r2, -7.37280909726507e-13, 1.6048055576979365e-10, -2.505187912674299e-8, 2.755731658449074e-6,
                   -0.00019841269824944275, 0.00833333333328519, -0.16666666666666183);
    return hn::IfVecThenElse(e.tiny, splat(1.0), (e.r + p * (r2 * e.r)) ^ e.sign);
  }

  static Status single(double x, double& result) {
    if (!std::isfinite(x)) return notFinite(x, result);
    const uint64_t pattern = std::bit_cast<uint64_t>(std::abs(x)), one = uint64_t(1) << 52;
    const auto fraction = turnFraction<4>((pattern & (one - 1)) | one, static_cast<int>(pattern >> 52) - 1075);
    // A quarter turn on, what is left to the nearest half turn.
    const uint32_t turned = fraction[0] + 0x40000000, odd = (turned + 0x40000000) & 0x80000000;
    const int64_t first = static_cast<int64_t>(uint64_t(turned - odd) << 32 | fraction[1]);
    const uint64_t second = uint64_t(fraction[2]) << 32 | fraction[3];
    const double r =
        (static_cast<double>(first) + static_cast<double>(second) * 0x1p-64) * (6.283185307179586 * 0x1p-64);
    result = hn::GetLane(end({splat(r), splat(odd ? -0.0 : 0.0), zero<double>()}));
    return StatusOk;
  }
};

}  // namespace

Status computeSin_32f(const float* src, float* dst, ptrdiff_t len) { return vmath::compute<Sine>(dst, len, src); }

Status computeSinAccurate_32f(const float* src, float* dst, ptrdiff_t len) {
  return vmath::compute<SineAccurate>(dst, len, src);
}

Status computeCosAccurate_32f(const float* src, float* dst, ptrdiff_t len) {
  return vmath::compute<CosineAccurate>(dst, len, src);
}

Status computeCos_64f(const double* src, double* dst, ptrdiff_t len) { return vmath::compute<Cosine>(dst, len, src); }

}  // namespace ozri
