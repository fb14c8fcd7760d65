#include <cmath>

#include "vmath/frame.h"

namespace ozri::wide {
namespace {

struct Atan2 {
  // Usual is where neither the quotient nor anything else leaves the range of normal numbers. Zeros are usual too, as
  // they are what flat parts of an image give.
  static Vec<float> usual(Vec<float> y, Vec<float> x) {
    const auto within = [](Vec<float> v) {
      const Vec<float> size = hn::Abs(v);
      return hn::And(size < splat(0x1p123f), hn::Or(size >= splat(0x1p-125f), size == zero<float>()));
    };
    return hn::VecFromMask(Tag<float>(), hn::And(within(y), within(x)));
  }

  struct Parts {
    Vec<float> t, base;  // the angle in the first quadrant is atan t + base
  };
  static Parts begin(Vec<float> y, Vec<float> x) {
    // The smaller by the larger. For two zeros the quotient is 0 too.
    const Vec<float> height = hn::Abs(y), width = hn::Abs(x), divisor = hn::Max(width, splat(0x1p-126f));
    const Vec<float> flat = hn::VecFromMask(Tag<float>(), height < divisor);
    const Vec<float> quotient = hn::Min(height, width) / hn::Max(height, divisor);
    return {quotient ^ hn::AndNot(flat, splat(-0.f)), hn::AndNot(flat, splat(1.570796371f))};
  }
  static Vec<float> end(Parts e, Vec<float> y, Vec<float> x) {
    const Vec<float> t2 = e.t * e.t, t4 = t2 * t2;
    const Vec<float> even = polynomial(t4, 0.002718731761f, 0.04193450511f, 0.1061486304f, 0.1999192089f, 1.f);
    const Vec<float> odd = polynomial(t4, -0.01557307038f, -0.07444412261f, -0.1419752836f, -0.3333304226f);
    const Vec<float> first = e.t * (even + t2 * odd) + e.base;
    // In the quadrant of the point.
    const Vec<float> sign = splat(-0.f), left = bits<float>(hn::ShiftRight<31>(bits<int32_t>(x)));
    return ((first | (x & sign)) + (left & splat(3.141592741f))) | (y & sign);
  }

  // To twelve digits, and NaN for what isn't finite.
  static Vec<double> nearly(Vec<double> y, Vec<double> x) {
    const Vec<double> height = hn::Abs(y), width = hn::Abs(x);
    // Two zeros are usual, and come here only with others beside them: their quotient mustn't be NaN.
    const Vec<double> small = hn::Min(height, width), large = hn::Max(hn::Max(height, width), splat(0x1p-149));
    // Angles near 45 degrees are counted from there.
    const auto diagonal = small > large * splat(0.41421356237309503);
    const Vec<double> t =
        hn::IfThenElse(diagonal, small - large, small) / hn::IfThenElse(diagonal, small + large, large);
    const Vec<double> t2 = t * t, t4 = t2 * t2;
    const Vec<double> even = polynomial(t4, 0.030660553362531054, 0.07563671793605889, 0.11110384726094209,
                                        0.19999999604639704, 0.9999999999999732);
    const Vec<double> odd =
        polynomial(t4, -0.05874383915697975, -0.09078387777920731, -0.14285690410969262, -0.3333333333080158);
    const Vec<double> flat = t * (even + t2 * odd) + hn::IfThenElseZero(diagonal, splat(0.7853981633974483));
    const Vec<double> first = hn::IfThenElse(height > width, splat(1.5707963267948966) - flat, flat);
    const Vec<double> upper = hn::IfThenElse(x < zero<double>(), splat(3.141592653589793) - first, first);
    return (upper + ((x - x) + (y - y))) | (y & splat(-0.));
  }
  static Vec<float> others(Vec<float> y, Vec<float> x) {
    const Pair<double> y64 = widen(y), x64 = widen(x);
    const Pair<double> angles{nearly(y64.low, x64.low), nearly(y64.high, x64.high)};
    const auto times = [=](double factor) { return toFloat(angles * Pair<double>{splat(factor), splat(factor)}); };
    const Vec<float> from = times(1 - 0x1p-40), to = times(1 + 0x1p-40);
    const Vec<float> decided = hn::VecFromMask(from == to);
    if (vmath::allSet(decided)) return from;
    // What is left are infinities, and the few angles that come too close to the middle between two floats.
    float ys[lanes<float>], xs[lanes<float>], results[lanes<float>];
    store(y, ys), store(x, xs), store(from, results);
    for (size_t i = 0; i < lanes<float>; ++i)
      if (!(signBits(decided) >> i & 1)) results[i] = static_cast<float>(std::atan2(double(ys[i]), double(xs[i])));
    return load(results);
  }
};

}  // namespace
}  // namespace ozri::wide

namespace ozri {

using namespace wide;

Status computeAtan2_32f(const float* y, const float* x, float* dst, ptrdiff_t len) {
  return vmath::compute<Atan2>(dst, len, y, x);
}

}  // namespace ozri
