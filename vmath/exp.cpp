#include <array>
#include <cmath>
#include <limits>

#include "vmath/frame.h"

namespace ozri {
namespace {

// 2^(j/128), each rounded once.
constexpr std::array<float, 128> fractionalPowers = [] {
  std::array<float, 128> powers{};
  long double power = 1;
  for (float& p : powers) {
    p = static_cast<float>(power);
    power *= 1.005429901112802821365L;
  }
  return powers;
}();

struct Exp {
  // Where neither the result nor the scale leaves the range of normal numbers.
  static Vec<float> usual(Vec<float> x) { return hn::VecFromMask(Tag<float>(), hn::Abs(x) < splat(87.3365478515625f)); }

  // x = (128 * k + j) * ln 2 / 128 + r, so that e^x = e^r * 2^k * 2^(j/128).
  struct Parts {
    Vec<float> r;
    Vec<int32_t> steps;  // 128 * k + j in the lower half

    Vec<float> power() const { return polynomial(r, 0.5f, 1.f, 1.f); }  // e^r
    // The bits of 2^k * 2^(j/128).
    Vec<int32_t> scale() const { return fractionalPower(steps) + hn::ShiftLeft<16>(steps & splat(-128)); }
  };
  static Parts begin(Vec<float> x) {
    // The last place of the shifter is 1, so that adding it rounds.
    const Vec<float> shifter = splat(11534336.f), shifted = x * splat(184.6649627685547f) + shifter;
    const Vec<float> n = shifted - shifter;
    return {x - n * splat(0.0054168701171875f) - n * splat(-1.6577690757912933e-6f), bits<int32_t>(shifted)};
  }
  static Vec<float> end(Parts e) { return e.power() * bits<float>(e.scale()); }

  // 2^(j/128) for the lowest seven bits j of each lane. All four fit into one general register.
  static Vec<int32_t> fractionalPower(Vec<int32_t> steps) {
    const Vec<int32_t> j = steps & splat(127);
    const uint32_t all = _mm_cvtsi128_si32(_mm_shuffle_epi8(j.raw, _mm_set1_epi32(0x0C080400)));
    const auto power = [](uint32_t j) { return fractionalPowers[j & 255]; };
    return bits<int32_t>(Vec<float>{_mm_setr_ps(power(all), power(all >> 8), power(all >> 16), power(all >> 24))});
  }

  static Status single(float x, float& result) {
    constexpr float infinity = std::numeric_limits<float>::infinity();
    if (std::isnan(x)) {
      result = x + x;
    } else if (x >= 88.72283935546875f) {
      result = infinity;
      if (x != infinity) return StatusWarnOverflow;
    } else if (x > 0) {
      // The scale may be too large for a float, so it comes in two parts.
      const Parts e = begin(splat(x));
      const Vec<float> lower = bits<float>(e.scale() - splat(127 << 23));
      result = hn::GetLane(e.power() * splat(0x1p127f) * lower);
    } else if (x > -103.27893829345703f) {
      result = subnormal(x);
      return StatusWarnUnderflow;
    } else {
      result = 0;
      if (x != -infinity) return StatusWarnUnderflow;
    }
    return StatusOk;
  }

  // In double precision, so that the result is rounded once.
  static float subnormal(float x) {
    const double octaves = x * 1.4426950408889634, whole = std::nearbyint(octaves), f = octaves - whole;
    double power = 0.00015345812020122585;
    for (double c : {0.0013399931218481776, 0.009618488957047724, 0.05550328776967639, 0.24022646890634758,
                     0.6931472057372665, 1.0000000005541663})
      power = power * f + c;
    return static_cast<float>(std::ldexp(power, static_cast<int>(whole)));
  }
};

}  // namespace

Status computeExp_32f(const float* src, float* dst, ptrdiff_t len) { return vmath::compute<Exp>(dst, len, src); }

}  // namespace ozri
