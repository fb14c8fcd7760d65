#include <algorithm>
#include <array>
#include <limits>

#include "vmath/expofnegative.h"
#include "vmath/frame.h"

namespace ozri::wide {
namespace {

// 2^(j/128).
constexpr std::array<float, 128> fractionalPowers = [] {
  std::array<float, 128> powers{};
  long double power = 1;
  for (float& p : powers) {
    p = static_cast<float>(power);
    power *= 1.005429901112802821365L;
  }
  return powers;
}();

// The power for the lowest seven bits j of each lane. All four j of half a vector fit into one general register.
ozri::Vec<float> fourPowers(ozri::Vec<int32_t> j) {
  const uint32_t all = _mm_cvtsi128_si32(_mm_shuffle_epi8(j.raw, _mm_set1_epi32(0x0C080400)));
  const auto power = [](uint32_t j) { return fractionalPowers[j & 255]; };
  return ozri::Vec<float>{_mm_setr_ps(power(all), power(all >> 8), power(all >> 16), power(all >> 24))};
}

// e^x / 2^-149 for results below the smallest normal number, which are whole ones then.
Vec<double> subnormalExp(Vec<double> x) {
  // The last place of the shifter is 1, so that adding it rounds.
  const Vec<double> shifter = splat(0x1.8p52), octaves = x * splat(1.4426950408889634), shifted = octaves + shifter;
  const Vec<double> power =
      polynomial(octaves - (shifted - shifter), 0.00015345812020122585, 0.0013399931218481776, 0.009618488957047724,
                 0.05550328776967639, 0.24022646890634758, 0.6931472057372665, 1.0000000005541663);
  return power * bits<double>(hn::ShiftLeft<52>(bits<int64_t>(shifted) + splat<int64_t>(1023 + 149)));
}

struct Exp {
  // The range where both results and scales are normal numbers.
  static Vec<float> usual(Vec<float> x) { return hn::VecFromMask(Tag<float>(), hn::Abs(x) < splat(87.3365478515625f)); }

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
  static Vec<float> end(Parts e, Vec<float>) { return factor(e) * bits<float>(scale(e)); }
  static Vec<float> factor(Parts e) { return polynomial(e.r, 0.5f, 1.f, 1.f); }
  static Vec<int32_t> scale(Parts e) {
    return bits<int32_t>(eachHalf(e.steps & splat(127), fourPowers)) + hn::ShiftLeft<16>(e.steps & splat(-128));
  }

  static std::array<vmath::Known, 2> known(Vec<float> x) {
    constexpr float infinity = std::numeric_limits<float>::infinity();
    const auto high = x > splat(88.72283172607422f), low = x <= splat(-87.3365478515625f);
    // Of the low ones only the lowest give 0, but all are reported.
    return {{{hn::VecFromMask(high), infinity, hn::VecFromMask(hn::And(high, x < splat(infinity))), StatusWarnOverflow},
             {hn::VecFromMask(x <= splat(-103.27893829345703f)), 0, hn::VecFromMask(hn::And(low, x > splat(-infinity))),
              StatusWarnUnderflow}}};
  }
  static Vec<float> others(Vec<float> x) {
    const Pair<double> wide = widen(x);
    const Vec<float> small = bits<float>(roundByMode({subnormalExp(wide.low), subnormalExp(wide.high)}));
    // The scale may be too large for a float, but half of it isn't.
    const Parts e = begin(hn::Max(x, zero<float>()));
    const Vec<float> large = factor(e) * bits<float>(scale(e) - splat(1 << 23)) * splat(2.f);
    return hn::IfThenElse(x < zero<float>(), small, large);
  }
};

}  // namespace
}  // namespace ozri::wide

namespace ozri {

using namespace wide;

Status computeExp_32f(const float* src, float* dst, ptrdiff_t len) { return vmath::compute<Exp>(dst, len, src); }

double expOf(double x) {
  if (x > 0) return 1 / expOf(std::max(-x, -708.));
  return x < -708 ? 0 : hn::GetLane(expOfNegative(wide::splat(x)));
}

}  // namespace ozri
