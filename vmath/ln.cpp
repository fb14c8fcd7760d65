#include <cmath>
#include <limits>

#include "vmath/frame.h"

namespace ozri {
namespace {

struct Ln {
  // Positive normal numbers. The addition moves negative ones, infinity and NaN round to below them.
  static Vec<float> usual(Vec<float> x) {
    const Vec<int32_t> moved = bits<int32_t>(x) + splat(0x00800000);
    return bits<float>(hn::VecFromMask(Tag<int32_t>(), moved > splat(0x00FFFFFF)));
  }

  // x = 2^k * (1 + f), with 1 + f between 2/3 and 4/3.
  struct Parts {
    Vec<float> f, sum, octaves;
  };
  static Parts begin(Vec<float> x) {
    const Vec<int32_t> k = (bits<int32_t>(x) - splat(0x3F2AAAAB)) & splat(-0x00800000);  // times 2^23
    const Vec<float> f = bits<float>(bits<int32_t>(x) - k) - splat(1.f);
    return {f, polynomial(f, -0.151772052f, 0.1696488112f, -0.1646245718f, 0.1982250363f),
            toFloat(k) * splat(0.6931471824645996f * 0x1p-23f)};
  }
  static Vec<float> end(Parts e) {
    const Vec<float> f = e.f, p = ((e.sum * f + splat(-0.2500466406f)) * f + splat(0.333365649f)) * f + splat(-0.5f);
    return f + p * f * f + e.octaves;
  }

  static Status single(float x, float& result) {
    if (x == 0) {
      result = -std::numeric_limits<float>::infinity();
      return StatusWarnPole;
    }
    if (x < 0) {
      result = -std::numeric_limits<float>::quiet_NaN();
      return StatusWarnOutOfDomain;
    }
    // Infinity and NaN stay, and subnormal numbers are normal ones as a double.
    result = std::isfinite(x) ? static_cast<float>(std::log(static_cast<double>(x))) : x + x;
    return StatusOk;
  }
};

}  // namespace

Status computeLn_32f(const float* src, float* dst, ptrdiff_t len) { return vmath::compute<Ln>(dst, len, src); }

}  // namespace ozri
