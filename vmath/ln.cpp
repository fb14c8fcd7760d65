/*
 * Computes natural logarithms of float arrays, in three variants that differ in the length of
 * their polynomial and in how they add the multiple of ln 2. For up to 16 vectors at a time, begin
 * splits off the power of two and starts the polynomial, then end finishes it and adds k * ln 2.
 * If usual rejects an element of such a block, the whole block goes vector by vector through
 * mixed, which calls single for the rejected ones.
 */
#include <cmath>
#include <limits>

#include "vmath/frame.h"

namespace ozri::wide {
namespace {

struct Ln {
  // Positive normal numbers. The addition moves negative ones, infinity and NaN round to below them.
  static Vec<float> usual(Vec<float> x) {
    // The smallest normal number, 0x00800000, becomes 0x01000000 and passes the signed comparison,
    // while the largest subnormal one becomes 0x00FFFFFF and fails.
    const Vec<int32_t> moved = bits<int32_t>(x) + splat(0x00800000);
    return bits<float>(hn::VecFromMask(Tag<int32_t>(), moved > splat(0x00FFFFFF)));
  }

  // x = 2^k * (1 + f), with 1 + f between 2/3 and 4/3. ln(1 + f) = f + sum * f * f, and k comes times 2^23.
  struct Parts {
    Vec<float> f, k, sum;
  };
  template <class... Coefficient> static Parts reduce(Vec<float> x, Coefficient... highest) {
    // For x = 3, 0x40400000 - 0x3F2AAAAB = 0x01155555 is masked to 0x01000000, so k is 2. What
    // remains is 0x3F400000, or 0.75, and f is -0.25.
    const Vec<int32_t> k = (bits<int32_t>(x) - splat(0x3F2AAAAB)) & splat(-0x00800000);
    const Vec<float> f = bits<float>(bits<int32_t>(x) - k) - splat(1.f);
    return {f, toFloat(k), polynomial(f, highest...)};
  }
  template <class... Coefficient> static Vec<float> near1(Parts e, Coefficient... lowest) {
    ((e.sum = e.sum * e.f + splat(lowest)), ...);
    return e.f + e.sum * e.f * e.f;
  }

  static std::array<vmath::Known<float>, 2> known(Vec<float> x) {
    using Limits = std::numeric_limits<float>;
    const auto pole = hn::VecFromMask(x == zero<float>()), negative = hn::VecFromMask(x < zero<float>());
    return {{{pole, -Limits::infinity(), pole, StatusWarnPole},
             {negative, -Limits::quiet_NaN(), negative, StatusWarnOutOfDomain}}};
  }
  static Status single(float x, float& result) {
    // Infinity and NaN stay, and subnormal numbers are normal ones as a double.
    result = std::isfinite(x) ? static_cast<float>(std::log(static_cast<double>(x))) : x + x;
    return StatusOk;
  }
};

struct LnDefault : Ln {
  static Parts begin(Vec<float> x) { return reduce(x, -0.151772052f, 0.1696488112f, -0.1646245718f, 0.1982250363f); }
  static Vec<float> end(Parts e) {
    return near1(e, -0.2500466406f, 0.333365649f, -0.5f) + e.k * splat(0.6931471825f * 0x1p-23f);
  }
};

struct LnAccurate : Ln {
  static Parts begin(Vec<float> x) {
    return reduce(x, -0.1289168596f, 0.1398443729f, -0.1218426079f, 0.1400586963f, -0.1668048799f);
  }
  static Vec<float> end(Parts e) {
    // The high part of ln 2, added last, has only 15 significant bits, so that its product with k
    // is exact.
    return near1(e, 0.2001040578f, -0.2499979734f, 0.3333321512f, -0.5f) + e.k * splat(1.428606765e-6f * 0x1p-23f) +
           e.k * splat(0.693145751953125f * 0x1p-23f);
  }
};

struct LnFast : Ln {
  static Parts begin(Vec<float> x) { return reduce(x, 0.219883725f, -0.2674025893f); }
  static Vec<float> end(Parts e) { return near1(e, 0.3328962326f, -0.5f) + e.k * splat(0.6931471825f * 0x1p-23f); }
};

}  // namespace
}  // namespace ozri::wide

namespace ozri {

using namespace wide;

Status (*const lnVariants_32f[])(const float*, float*, ptrdiff_t) = {vmath::ofOne<LnDefault>, vmath::ofOne<LnAccurate>,
                                                                     vmath::ofOne<LnFast>};

Status computeLn_32f(const float* src, float* dst, ptrdiff_t len) {
  return lnVariants_32f[DefaultAccuracy](src, dst, len);
}

}  // namespace ozri
