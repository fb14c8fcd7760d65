#include "vmath/frame.h"
#include "vmath/turns.h"

namespace ozri::wide {
namespace {

// The sines of angles from 0 to 2^17, each with so many quarters of a turn added, right to little more than half a unit
// in the last place.
[[gnu::always_inline]] inline Vec<double> sineOfSum(Vec<double> angle, int quarters) {
  const auto c = [](double v) { return splat(v); };
  // The distance r from the nearest 64th of a turn, t.
  const Vec<double> shifted = angle * c(10.185916357881302) + c(0x1.8p52), n = shifted - c(0x1.8p52);
  const Vec<double> partly = angle - n * c(0.09817477042088285), r = partly - n * c(3.798187816439979e-12);
  const Vec<double> rest = ((partly - r) - n * c(3.798187816439979e-12)) - n * c(1.2639164054974691e-22);
  int64_t places[lanes<double>];
  store(bits<int64_t>(shifted), places);
  // The table has both parts of a sine side by side.
  const auto sineOfSteps = [&](int more) {
    const auto entry = [&](size_t lane) {
      const int t = 4 * loadOne<int32_t>(places + lane % lanes<double>) + more;  // in 256ths
      return &stepSines<double>[t & 255].value;
    };
    const auto parts = interleaved<double>(loadHalves(entry(0), entry(2)), loadHalves(entry(1), entry(3)));
    return Sum<Vec<double>>{parts.low, parts.high};
  };
  const Sum<Vec<double>> sinT = sineOfSteps(64 * quarters), cosT = sineOfSteps(64 * quarters + 64);

  // sin(t + r) = sin t + r cos t + sin t (cos r - 1) + cos t (sin r - r). The cosine of t comes as a power of two, by
  // which products are exact, and what is left.
  const Vec<double> power =
      bits<double>((bits<uint64_t>(cosT.value) + splat(uint64_t(1) << 51)) & splat(~uint64_t(0) << 52));
  const Vec<double> cosRest = (cosT.value - power) + cosT.rest, r2 = r * r;
  const Vec<double> sinMore =
      (((c(2.7557319223985893e-6) * r2 - c(1. / 5040)) * r2 + c(1. / 120)) * r2 - c(1. / 6)) * r2 * r;
  const Vec<double> cosMore = (((c(2.48015873015873e-5) * r2 - c(1. / 720)) * r2 + c(1. / 24)) * r2 - c(0.5)) * r2;
  const Vec<double> near = sinT.value + power * r, result = cosRest * r + near;
  return result + ((((sinMore * (cosRest + power) + cosMore * sinT.value) + (cosRest * r + (near - result))) +
                    (rest * ((cosRest + power) - r * sinT.value) + sinT.rest)) +
                   (power * r + (sinT.value - near)));
}
Vec<double> sineOf(Vec<double> angle) {
  const Vec<double> size = hn::Abs(angle);
  return sineOfSum(size, 0) ^ (angle ^ size);
}

void eachSine(const double* angles, double* sines, int n) {
  for (int i = 0; i < n; i += static_cast<int>(lanes<double>)) store(sineOf(load(angles + i)), sines + i);
}

// The cosine is sin r, or its opposite. pi comes in parts.
double cosineByPolynomial(double angle) {
  const Vec<double> x = splat(angle), shifter = splat(0x1.8p52);
  const Vec<double> shifted = (splat(1.5707963267948966) - x) * splat(0.3183098861837907) + shifter;
  const Vec<double> n = splat(0.5) - (shifted - shifter);
  const Vec<double> r = n * splat(3.141592502593994) - x + n * splat(1.5099578831723193e-7) +
                        n * splat(1.078060505991553e-14) + n * splat(6.564007085747001e-22);
  const Vec<double> r2 = r * r;
  const Vec<double> p =
      polynomial(r2, -7.37280909726507e-13, 1.6048055576979365e-10, -2.505187912674299e-8, 2.755731658449074e-6,
                 -0.00019841269824944275, 0.00833333333328519, -0.16666666666666183);
  return hn::GetLane((r + p * (r2 * r)) ^ bits<double>(hn::ShiftLeft<63>(bits<int64_t>(shifted))));
}

}  // namespace
}  // namespace ozri::wide

namespace ozri {

using namespace wide;

double sineOf(double angle) { return hn::GetLane(wide::sineOf(wide::splat(angle))); }
double cosineOf(double angle) { return hn::GetLane(sineOfSum(hn::Abs(wide::splat(angle)), 1)); }
void sinesOf(const double* angles, double* sines, int n) { eachSine(angles, sines, n); }

void computeCos_64f(const double* src, double* dst, ptrdiff_t len) {
  const vmath::MathScope scope;
  for (ptrdiff_t i = 0; i < len; ++i) dst[i] = cosineByPolynomial(src[i]);
}

}  // namespace ozri
