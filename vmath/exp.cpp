#include <array>
#include <cmath>
#include <limits>

#include "vmath/frame.h"

namespace ozri::wide {
namespace {

// 2^(j/128) as a float, and what is missing from it as a part of it.
struct Power {
  float nearest, below, missing;
};
constexpr std::array<Power, 128> fractionalPowers = [] {
  std::array<Power, 128> powers{};
  long double power = 1;
  for (Power& p : powers) {
    p.nearest = p.below = static_cast<float>(power);
    if (p.below > power) p.below -= 0x1p-23f;
    p.missing = static_cast<float>((power - p.below) / p.below);
    power *= 1.005429901112802821365L;
  }
  return powers;
}();

// One member of 2^(j/128) for the lowest seven bits j of each lane. All four j of half a vector fit into one general
// register.
template <float Power::*member> ozri::Vec<float> fourPowers(ozri::Vec<int32_t> j) {
  const uint32_t all = _mm_cvtsi128_si32(_mm_shuffle_epi8(j.raw, _mm_set1_epi32(0x0C080400)));
  const auto power = [](uint32_t j) { return fractionalPowers[j & 255].*member; };
  return ozri::Vec<float>{_mm_setr_ps(power(all), power(all >> 8), power(all >> 16), power(all >> 24))};
}
template <float Power::*member> Vec<float> fractionalPower(Vec<int32_t> steps) {
  return eachHalf(steps & splat(127), fourPowers<member>);
}

// Results below the smallest normal number, in double precision, so that they are rounded once.
float subnormalExp(float x) {
  const double octaves = x * 1.4426950408889634, whole = std::nearbyint(octaves), f = octaves - whole;
  double power = 0.00015345812020122585;
  for (double c : {0.0013399931218481776, 0.009618488957047724, 0.05550328776967639, 0.24022646890634758,
                   0.6931472057372665, 1.0000000005541663})
    power = power * f + c;
  return static_cast<float>(std::ldexp(power, static_cast<int>(whole)));
}

// What all variants do outside the range where both results and scales are normal numbers.
template <class Variant> struct ExpRange {
  static Vec<float> usual(Vec<float> x) { return hn::VecFromMask(Tag<float>(), hn::Abs(x) < splat(87.3365478515625f)); }

  static std::array<vmath::Known<float>, 2> known(Vec<float> x) {
    constexpr float infinity = std::numeric_limits<float>::infinity();
    const auto high = x > splat(88.72283172607422f), low = x <= splat(Variant::vanishing);
    return {{{hn::VecFromMask(high), infinity, hn::VecFromMask(hn::And(high, x < splat(infinity))), StatusWarnOverflow},
             {hn::VecFromMask(low), 0, hn::VecFromMask(hn::And(low, x > splat(-infinity))), StatusWarnUnderflow}}};
  }
  static Status single(float x, float& result) {
    if (std::isnan(x)) {
      result = x + x;
      return StatusOk;
    }
    result = Variant::extreme(x);
    return x < 0 ? StatusWarnUnderflow : StatusOk;
  }
};

// Variant says how a result is made up of a factor and the bits of a power of two times another.
template <class Variant> struct ExpByTable : ExpRange<Variant> {
  // x = (128 * k + j) * ln 2 / 128 + r, so that e^x = 2^k * 2^(j/128) * e^r.
  struct Parts {
    Vec<float> r;
    Vec<int32_t> steps;  // 128 * k + j in the lower half
  };
  static Parts begin(Vec<float> x) {
    // The last place of the shifter is 1, so that adding it rounds.
    const Vec<float> shifter = splat(11534336.f), shifted = x * splat(184.6649627685547f) + shifter;
    return {reduced(x, shifted - shifter, 0.0054168701171875f, -1.6577690757912933e-6f), bits<int32_t>(shifted)};
  }
  static Vec<float> end(Parts e) { return Variant::factor(e) * bits<float>(Variant::scale(e)); }
  static Vec<int32_t> wholePower(Parts e) { return hn::ShiftLeft<16>(e.steps & splat(-128)); }

  static constexpr float vanishing = -103.27893829345703f;
  static float extreme(float x) {
    if (x < 0) return subnormalExp(x);
    // The scale may be too large for a float, so it comes in two parts.
    const Parts e = begin(splat(x));
    return hn::GetLane(Variant::factor(e) * splat(0x1p127f) * bits<float>(Variant::scale(e) - splat(127 << 23)));
  }
};

struct ExpDefault : ExpByTable<ExpDefault> {
  static Vec<float> factor(Parts e) { return polynomial(e.r, 0.5f, 1.f, 1.f); }
  static Vec<int32_t> scale(Parts e) {
    return bits<int32_t>(fractionalPower<&Power::nearest>(e.steps)) + wholePower(e);
  }
};

struct ExpAccurate : ExpByTable<ExpAccurate> {
  static Vec<float> factor(Parts e) {
    const Vec<float> more = e.r * e.r * splat(0.5f) + (fractionalPower<&Power::missing>(e.steps) + e.r);
    const Vec<float> power = fractionalPower<&Power::below>(e.steps);
    return more * power + power;
  }
  static Vec<int32_t> scale(Parts e) { return wholePower(e) + splat(127 << 23); }
};

// x = (n + f) * ln 2, and n goes straight into the exponent.
struct ExpFast : ExpRange<ExpFast> {
  struct Parts {
    Vec<float> f;
    Vec<int32_t> n;
  };
  static Parts begin(Vec<float> x) {
    const Vec<float> octaves = x * splat(1.442695022f), shifter = splat(12582912.f), shifted = octaves + shifter;
    return {octaves - (shifted - shifter), bits<int32_t>(shifted)};
  }
  static Vec<float> end(Parts e) {
    const Vec<float> power = polynomial(e.f, 0.0555040054f, 0.2420288622f, 0.6931782961f, 1.f);
    return bits<float>(bits<int32_t>(power) + hn::ShiftLeft<23>(e.n));
  }

  static constexpr float vanishing = -103.972084f;
  static float extreme(float x) {
    const float n = std::nearbyint(x * 1.442695022f);
    const float r = (x - n * 0.693145752f) - n * 1.428606765e-6f;
    float power = 0.008381112479f;
    for (float c : {0.04191752523f, 0.1666632593f, 0.4999887049f, 1.000000119f, 1.000000119f}) power = power * r + c;
    return std::ldexp(power, static_cast<int>(n));
  }
};

}  // namespace
}  // namespace ozri::wide

namespace ozri {

using namespace wide;

Status (*const expVariants_32f[])(const float*, float*, ptrdiff_t) = {vmath::ofOne<ExpDefault>,
                                                                      vmath::ofOne<ExpAccurate>, vmath::ofOne<ExpFast>};

Status computeExp_32f(const float* src, float* dst, ptrdiff_t len) {
  return expVariants_32f[DefaultAccuracy](src, dst, len);
}

}  // namespace ozri
