#include <cmath>
#include <limits>

#include "vmath/frame.h"

namespace ozri::wide {
namespace {

struct Ln {
  // Positive normal numbers. The addition moves negative ones, infinity and NaN round to below them.
  static Vec<float> usual(Vec<float> x) {
    const Vec<int32_t> moved = bits<int32_t>(x) + splat(0x00800000);
    return bits<float>(hn::VecFromMask(Tag<int32_t>(), moved > splat(0x00FFFFFF)));
  }

  // x = 2^k * (1 + f), with 1 + f between 2/3 and 4/3. ln(1 + f) = f + sum * f * f, and k comes times 2^23.
  struct Parts {
    Vec<float> f, k, sum;
  };
  static Parts begin(Vec<float> x) {
    const Vec<int32_t> k = (bits<int32_t>(x) - splat(0x3F2AAAAB)) & splat(-0x00800000);
    const Vec<float> f = bits<float>(bits<int32_t>(x) - k) - splat(1.f);
    return {f, toFloat(k), polynomial(f, -0.151772052f, 0.1696488112f, -0.1646245718f, 0.1982250363f)};
  }
  static Vec<float> end(Parts e, Vec<float>) {
    const Vec<float> sum = ((e.sum * e.f + splat(-0.2500466406f)) * e.f + splat(0.333365649f)) * e.f + splat(-0.5f);
    return e.f + sum * e.f * e.f + e.k * splat(0.6931471825f * 0x1p-23f);
  }

  static std::array<vmath::Known, 3> known(Vec<float> x) {
    using Limits = std::numeric_limits<float>;
    const auto pole = hn::VecFromMask(x == zero<float>()), negative = hn::VecFromMask(x < zero<float>());
    return {{{pole, -Limits::infinity(), pole, StatusWarnPole},
             {negative, -Limits::quiet_NaN(), negative, StatusWarnOutOfDomain},
             {hn::VecFromMask(x == splat(Limits::infinity())), Limits::infinity(), zero<float>(), StatusOk}}};
  }
  // A subnormal number is a whole one times 2^-149. For all of them these digits are enough to find the nearest float.
  static Vec<float> others(Vec<float> x) {
    const Parts e = begin(toFloat(bits<int32_t>(x)));
    const auto logarithm = [](Vec<double> f, Vec<double> k) {
      const Vec<double> s = f / (f + splat(2.)), s2 = s * s;
      const Vec<double> sum = polynomial(s2, 1. / 13, 1. / 11, 1. / 9, 1. / 7, 1. / 5, 1. / 3, 1.);
      return splat(2.) * s * sum + (k * splat(0x1p-23) - splat(149.)) * splat(0.6931471805599453);
    };
    const Pair<double> f = widen(e.f), k = widen(e.k);
    return toFloat({logarithm(f.low, k.low), logarithm(f.high, k.high)});
  }
};

}  // namespace
}  // namespace ozri::wide

namespace ozri {

using namespace wide;

Status computeLn_32f(const float* src, float* dst, ptrdiff_t len) { return vmath::compute<Ln>(dst, len, src); }

}  // namespace ozri
