#include <cmath>

#include "vmath/frame.h"

namespace ozri::wide {
namespace {

struct Atan2 {
  // Where neither the quotient nor anything else leaves the range of normal numbers.
  static Vec<float> bothWithin(Vec<float> y, Vec<float> x, float least) {
    const auto within = [=](Vec<float> v) { return hn::And(v < splat(0x1p123f), v >= splat(least)); };
    return hn::VecFromMask(Tag<float>(), hn::And(within(hn::Abs(y)), within(hn::Abs(x))));
  }

  // An angle of the first quadrant in that of the point.
  static Vec<float> placed(Vec<float> angle, Vec<float> y, Vec<float> x) {
    const Vec<float> sign = splat(-0.f), left = bits<float>(hn::ShiftRight<31>(bits<int32_t>(x)));
    return ((angle | (x & sign)) + (left & splat(3.141592741f))) | (y & sign);
  }

  static Status single(float y, float x, float& result) {
    result = std::isnan(y) ? y + y : std::isnan(x) ? x + x : static_cast<float>(std::atan2(double(y), double(x)));
    return StatusOk;
  }
};

struct Atan2Default : Atan2 {
  // Zeros are usual too, as they are what flat parts of an image give.
  static Vec<float> usual(Vec<float> y, Vec<float> x) {
    const auto within = [](Vec<float> v) {
      const Vec<float> size = hn::Abs(v);
      return hn::And(size < splat(0x1p123f), hn::Or(size >= splat(0x1p-125f), size == zero<float>()));
    };
    return hn::VecFromMask(Tag<float>(), hn::And(within(y), within(x)));
  }

  struct Parts {
    Vec<float> t, base, y, x;  // the angle in the first quadrant is atan t + base
  };
  static Parts begin(Vec<float> y, Vec<float> x) {
    // The smaller by the larger. For two zeros the quotient is 0 too.
    const Vec<float> height = hn::Abs(y), width = hn::Abs(x), divisor = hn::Max(width, splat(0x1p-126f));
    const Vec<float> flat = hn::VecFromMask(Tag<float>(), height < divisor);
    const Vec<float> quotient = hn::Min(height, width) / hn::Max(height, divisor);
    return {quotient ^ hn::AndNot(flat, splat(-0.f)), hn::AndNot(flat, splat(1.570796371f)), y, x};
  }
  static Vec<float> end(Parts e) {
    const Vec<float> t2 = e.t * e.t, t4 = t2 * t2;
    const Vec<float> even = polynomial(t4, 0.002718731761f, 0.04193450511f, 0.1061486304f, 0.1999192089f, 1.f);
    const Vec<float> odd = polynomial(t4, -0.01557307038f, -0.07444412261f, -0.1419752836f, -0.3333304226f);
    return placed(e.t * (even + t2 * odd) + e.base, e.y, e.x);
  }
};

// The same with an estimated quotient and a shorter polynomial.
struct Atan2Fast : Atan2Default {
  static Vec<float> usual(Vec<float> y, Vec<float> x) { return bothWithin(y, x, 0x1p-125f); }
  static Parts begin(Vec<float> y, Vec<float> x) {
    const Vec<float> height = hn::Abs(y), width = hn::Abs(x), divisor = hn::Max(height, width);
    const Vec<float> flat = hn::VecFromMask(Tag<float>(), height < width);
    const Vec<float> estimate = hn::ApproximateReciprocal(divisor);
    const Vec<float> quotient = hn::Min(height, width) * (estimate * (splat(2.f) - divisor * estimate));
    return {quotient ^ hn::AndNot(flat, splat(-0.f)), hn::AndNot(flat, splat(1.570796371f)), y, x};
  }
  static Vec<float> end(Parts e) {
    const Vec<float> t2 = e.t * e.t, t4 = t2 * t2;
    const Vec<float> even = polynomial(t4, 0.154571936f, 0.999775231f),
                     odd = polynomial(t4, -0.043525815f, -0.32550535f);
    return placed(e.t * (even + t2 * odd) + e.base, e.y, e.x);
  }
};

// The quotient and all constants have more digits than a float.
struct Atan2Accurate : Atan2 {
  static Vec<float> usual(Vec<float> y, Vec<float> x) { return bothWithin(y, x, 0x1p-124f); }

  // The angle in the first quadrant is atan(t + tRest) + base + baseRest.
  struct Parts {
    Vec<float> t, tRest, base, baseRest, y, x;
  };
  static Parts begin(Vec<float> y, Vec<float> x) {
    // The angle from the nearest of five directions, whose slopes are 0, 1/2, 1, 2 and infinite.
    const Vec<float> height = hn::Abs(y), width = hn::Abs(x);
    Vec<float> over = hn::Neg(width), under = height, base = splat(1.570796013f), baseRest = splat(3.139164165e-7f);
    const auto where = [&](auto nearer, float slope, float angle, float angleRest) {
      over = hn::IfThenElse(nearer, height - splat(slope) * width, over);
      under = hn::IfThenElse(nearer, width + splat(slope) * height, under);
      base = hn::IfThenElse(nearer, splat(angle), base);
      baseRest = hn::IfThenElse(nearer, splat(angleRest), baseRest);
    };
    where(height <= splat(2.6875f) * width, 2, 1.107149124f, -4.063513188e-07f);
    where(height < splat(1.75f) * width, 1, 0.7853980064f, 1.569582082e-07f);
    where(height < splat(0.7200000286f) * width, 0.5f, 0.463647604f, 5.0121578e-09f);
    where(height < splat(0.375f) * width, 0, 0, 0);

    const Pair<double> a = widen(over), b = widen(under), quotient = {a.low / b.low, a.high / b.high};
    const Vec<float> t = toFloat(quotient);
    const Pair<double> rounded = widen(t);
    return {t, toFloat({quotient.low - rounded.low, quotient.high - rounded.high}), base, baseRest, y, x};
  }
  static Vec<float> end(Parts e) {
    const Vec<float> t2 = e.t * e.t, t4 = t2 * t2;
    const Vec<float> more =
        t2 * (polynomial(t4, -0.139947146f, -0.333331466f) + t2 * polynomial(t4, 0.0849974826f, 0.199868128f));
    // On the left it is pi less the angle, and pi has a rest as well.
    const Vec<float> sign = splat(-0.f), left = bits<float>(hn::ShiftRight<31>(bits<int32_t>(e.x)));
    const Vec<float> rest = (left & splat(1.279515706e-6f)) + (e.baseRest + e.tRest) + e.t * more;
    const Vec<float> angle = e.base + (e.t + rest);
    return ((left & splat(3.141593933f)) + (angle | (e.x & sign))) | (e.y & sign);
  }
};

}  // namespace
}  // namespace ozri::wide

namespace ozri {

using namespace wide;

Status (*const atan2Variants_32f[])(const float*, const float*, float*, ptrdiff_t) = {
    vmath::ofTwo<Atan2Default>, vmath::ofTwo<Atan2Accurate>, vmath::ofTwo<Atan2Fast>};

Status computeAtan2_32f(const float* y, const float* x, float* dst, ptrdiff_t len) {
  return atan2Variants_32f[DefaultAccuracy](y, x, dst, len);
}

}  // namespace ozri
