// Noise added in place. A sample's noise depends on the seed and on the number of samples before it, not on the layout.
#include "ozri/noise.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "core/checks.h"
#include "core/image.h"
#include "core/simd.h"

namespace ozri::wide {
namespace {

// The sum of two sequences, by subtraction with borrow and by multiplication. Only the first depends on the seed.
class RandomNumbers {
 public:
  explicit RandomNumbers(uint32_t seed) : last(seed), second(next(last)), third(next(second)) {}

  int32_t operator()() {
    const uint32_t difference = second - third + borrow;
    borrow = -(difference >> 31);
    third = second;
    second = last;
    last = difference - (borrow & 18);
    // Two steps at a time, in turns, as each has to wait for the multiplication before it.
    const uint32_t product = odd;
    odd = even;
    even = product * 475559465 + 924302730;
    return static_cast<int32_t>(last + product);
  }
  uint32_t seed() const { return last; }

 private:
  static constexpr uint32_t next(uint32_t x) { return x * 69069 + 1013904243; }

  uint32_t last, second, third, borrow = ~0u;  // 0 or minus 1
  uint32_t odd = next(1131199209), even = next(odd);
};

int roundByMode(double x) { return _mm_cvtsd_si32(_mm_set_sd(x)); }
int truncate(double x) { return static_cast<int>(x); }

// Between two values, each as likely as the others. A call gives the next sample's noise.
template <class T, int toInteger(double)> class Uniform {
 public:
  Uniform(uint32_t seed, T low, T high, uint64_t)
      : random(seed), scale((high - low) * 2.3283064365387e-10), middle((high + low) * 0.5) {}

  auto operator()() {
    const double x = random() * scale + middle;
    if constexpr (std::is_integral_v<T>)
      return toInteger(x);
    else
      return static_cast<float>(x);
  }
  uint32_t seed() const { return random.seed(); }

 private:
  RandomNumbers random;
  double scale, middle;
};

// The natural logarithm of positive, normal numbers, to 15 digits. The platforms' differ, and so would the noise.
Vec<double> logarithm(Vec<double> x) {
  // x = m * 2^k, with m between the roots of 1/2 and 2. k comes from the exponent, which counts from -1023 on.
  const Vec<uint64_t> v = bits<uint64_t>(x), exponent = hn::ShiftRight<52>(v + splat<uint64_t>(0x95F619980C433));
  const Vec<double> m = bits<double>(v - hn::ShiftLeft<52>(exponent) + bits<uint64_t>(splat(1.)));
  const Vec<double> k = bits<double>(exponent | bits<uint64_t>(splat(0x1p52))) - splat(0x1p52 + 1023);
  // ln(m) = 2 * (t + t^3 / 3 + t^5 / 5 + ...)
  const Vec<double> t = (m - splat(1.)) / (m + splat(1.)), square = t * t;
  Vec<double> rest = zero<double>();
#pragma GCC unroll 9
  for (int n = 19; n > 1; n -= 2) rest = (rest + splat(1. / n)) * square;
  const Vec<double> twice = t + t;
  return k * splat(0.693147180369123816490) + (twice + (twice * rest + k * splat(1.90821492927058770002e-10)));
}

// Distributed normally. A point in the unit circle gives two samples' noise; many are worked out at a time, but no more
// than so many samples need.
template <class T> class Gauss {
 public:
  Gauss(uint32_t seed, T mean, T deviation, uint64_t samples)
      : random(seed), mean(mean), deviation(deviation), missing((samples + 1) / 2) {}

  auto operator()() {
    if (next == 2 * most) draw();
    const double x = noise[next % 2][next / 2];
    ++next;
    if constexpr (std::is_integral_v<T>)
      return truncate(x);
    else
      return static_cast<float>(x);
  }
  uint32_t seed() const { return random.seed(); }

 private:
  void draw() {
    double squares[most];
    std::fill_n(squares, most, 0.5);
    const size_t points = std::min<uint64_t>(missing, most);
    for (size_t i = 0; i < points;) {
      const double a = random() * 4.656612873077e-10, b = random() * 4.656612873077e-10, square = a * a + b * b;
      noise[0][i] = a, noise[1][i] = b, squares[i] = square;
      i += square < 1 && square != 0;  // faster than a branch that nothing foretells
    }
    missing -= points;
    next = 0;
    for (size_t i = 0; i < points; i += lanes<double>) {
      const auto square = load(squares + i);
      const auto factor = hn::Sqrt(logarithm(square) * splat(-2.) / square);
      for (double* row : {noise[0] + i, noise[1] + i}) store(load(row) * splat(deviation) * factor + splat(mean), row);
    }
  }

  static constexpr size_t most = 64;
  RandomNumbers random;
  double mean, deviation, noise[2][most] = {};
  size_t next = 2 * most;
  uint64_t missing;  // points
};

template <class T, class N> T sum(T sample, N noise) {
  if constexpr (std::is_integral_v<T>)
    return static_cast<T>(
        std::clamp<int>(sample + noise, std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
  else
    return sample + noise;
}

template <class Layout, class Noise, class T>
Status add(T* srcDst, int step, RoiSize size, T first, T second, uint32_t* seed) {
  Noise noise(*seed, first, second, uint64_t(size.width) * size.height * Layout::written);
  for (int y = 0; y < size.height; ++y) {
    T* pixel = Image(srcDst, step).row(y);
    for (int x = 0; x < size.width; ++x, pixel += Layout::channels)
      for (int c = 0; c < Layout::written; ++c) storeOne<T>(sum(loadOne<T>(pixel + c), noise()), pixel + c);
  }
  *seed = noise.seed();
  return StatusOk;
}

// Images whose channels are all written are wider images of one channel.
template <class Layout> using Flat = std::conditional_t<Layout::written == Layout::channels, C1, Layout>;

// Fixed: where the image is widened, its width is looked at before the pointers.
template <class Layout, class T> Status check(const T* srcDst, int step, RoiSize& size, const uint32_t* seed) {
  if constexpr (Layout::channels != Flat<Layout>::channels) {
    const int64_t width = int64_t(size.width) * Layout::channels;
    size.width = static_cast<int>(width);
    if (width < 1 || width != size.width) return StatusSizeError;
  }
  return firstError({pointers(srcDst, seed), sides(size), steps(step)});
}

template <class Layout, class T> Status addUniform(T* srcDst, int step, RoiSize size, T low, T high, uint32_t* seed) {
  if (Status s = check<Layout>(srcDst, step, size, seed)) return s;
  // A single column has a rounding of its own.
  if (Layout::channels == 1 && size.width == 1)
    return add<C1, Uniform<T, truncate>>(srcDst, step, size, low, high, seed);
  return add<Flat<Layout>, Uniform<T, roundByMode>>(srcDst, step, size, low, high, seed);
}

template <class Layout, class T> Status addGauss(T* srcDst, int step, RoiSize size, T mean, T stdDev, uint32_t* seed) {
  if (Status s = check<Layout>(srcDst, step, size, seed)) return s;
  return add<Flat<Layout>, Gauss<T>>(srcDst, step, size, mean, stdDev, seed);
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

#define NOISE(name, T, function)                                                                              \
  extern "C" Status name(T* srcDst, int32_t srcDstStep, RoiSize roiSize, T first, T second, uint32_t* seed) { \
    return function(srcDst, srcDstStep, roiSize, first, second, seed);                                        \
  }
// clang-format off
NOISE(ozriAddRandUniform_8u_C1IR, uint8_t, addUniform<C1>)
NOISE(ozriAddRandUniform_8u_C3IR, uint8_t, addUniform<C3>)
NOISE(ozriAddRandUniform_8u_C4IR, uint8_t, addUniform<C4>)
NOISE(ozriAddRandUniform_8u_AC4IR, uint8_t, addUniform<AC4>)
NOISE(ozriAddRandUniform_16u_C1IR, uint16_t, addUniform<C1>)
NOISE(ozriAddRandUniform_16u_C3IR, uint16_t, addUniform<C3>)
NOISE(ozriAddRandUniform_16u_C4IR, uint16_t, addUniform<C4>)
NOISE(ozriAddRandUniform_16u_AC4IR, uint16_t, addUniform<AC4>)
NOISE(ozriAddRandUniform_16s_C1IR, int16_t, addUniform<C1>)
NOISE(ozriAddRandUniform_16s_C3IR, int16_t, addUniform<C3>)
NOISE(ozriAddRandUniform_16s_C4IR, int16_t, addUniform<C4>)
NOISE(ozriAddRandUniform_16s_AC4IR, int16_t, addUniform<AC4>)
NOISE(ozriAddRandUniform_32f_C1IR, float, addUniform<C1>)
NOISE(ozriAddRandUniform_32f_C3IR, float, addUniform<C3>)
NOISE(ozriAddRandUniform_32f_C4IR, float, addUniform<C4>)
NOISE(ozriAddRandUniform_32f_AC4IR, float, addUniform<AC4>)

NOISE(ozriAddRandGauss_8u_C1IR, uint8_t, addGauss<C1>)
NOISE(ozriAddRandGauss_8u_C3IR, uint8_t, addGauss<C3>)
NOISE(ozriAddRandGauss_8u_C4IR, uint8_t, addGauss<C4>)
NOISE(ozriAddRandGauss_8u_AC4IR, uint8_t, addGauss<AC4>)
NOISE(ozriAddRandGauss_16u_C1IR, uint16_t, addGauss<C1>)
NOISE(ozriAddRandGauss_16u_C3IR, uint16_t, addGauss<C3>)
NOISE(ozriAddRandGauss_16u_C4IR, uint16_t, addGauss<C4>)
NOISE(ozriAddRandGauss_16u_AC4IR, uint16_t, addGauss<AC4>)
NOISE(ozriAddRandGauss_16s_C1IR, int16_t, addGauss<C1>)
NOISE(ozriAddRandGauss_16s_C3IR, int16_t, addGauss<C3>)
NOISE(ozriAddRandGauss_16s_C4IR, int16_t, addGauss<C4>)
NOISE(ozriAddRandGauss_16s_AC4IR, int16_t, addGauss<AC4>)
NOISE(ozriAddRandGauss_32f_C1IR, float, addGauss<C1>)
NOISE(ozriAddRandGauss_32f_C3IR, float, addGauss<C3>)
NOISE(ozriAddRandGauss_32f_C4IR, float, addGauss<C4>)
NOISE(ozriAddRandGauss_32f_AC4IR, float, addGauss<AC4>)
