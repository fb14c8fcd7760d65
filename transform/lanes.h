// Complex numbers whose parts fill a vector each: as many transforms as it has lanes run side by side, and no
// butterfly ever shuffles. V is a vector of floats, or one float.
#pragma once

#include <array>
#include <type_traits>

#include "core/simd.h"

namespace ozri {

template <class V> struct Complex { V re, im; };
using Root = Complex<float>;

template <class V> inline V inAllLanes(float value) {
  if constexpr (std::is_same_v<V, float>)
    return value;
  else
    return hn::Set(hn::DFromV<V>(), value);
}

template <class V> inline Complex<V> operator+(Complex<V> a, Complex<V> b) { return {a.re + b.re, a.im + b.im}; }
template <class V> inline Complex<V> operator-(Complex<V> a, Complex<V> b) { return {a.re - b.re, a.im - b.im}; }
template <class V> inline Complex<V> operator*(Complex<V> a, float factor) {
  const V all = inAllLanes<V>(factor);
  return {a.re * all, a.im * all};
}
template <class V> inline Complex<V> operator*(Complex<V> a, Root root) {
  const V re = inAllLanes<V>(root.re), im = inAllLanes<V>(root.im);
  return {a.re * re - a.im * im, a.re * im + a.im * re};
}
// -i times z
template <class V> inline Complex<V> turned(Complex<V> z) { return {z.im, inAllLanes<V>(0) - z.re}; }
// An inverse transform is the forward one with the parts of what it reads and writes exchanged.
template <class V> inline Complex<V> exchanged(Complex<V> z) { return {z.im, z.re}; }

// The r-th roots of 1, from 1 clockwise.
template <int r>
inline constexpr std::array<Root, r> rootsOfOne = [] {
  std::array<Root, r> roots{};
  for (int i = 0; i < r; ++i) {
    const double angle = 6.283185307179586 * i / r;
    roots[i] = {static_cast<float>(__builtin_cos(angle)), static_cast<float>(-__builtin_sin(angle))};
  }
  return roots;
}();

// The transform of r numbers, in place. An odd r takes the sums and differences of opposite numbers.
template <class V> inline void oddButterfly(Complex<V>* x, int r, const Root* roots) {
  constexpr int most = 74;
  const int half = r / 2;
  Complex<V> sums[most], differences[most];
  const Complex<V> first = x[0];
  for (int n = 0; n < half; ++n) {
    sums[n] = x[n + 1] + x[r - 1 - n];
    differences[n] = x[n + 1] - x[r - 1 - n];
    x[0] = x[0] + sums[n];
  }
  for (int k = 1; k <= half; ++k) {
    Complex<V> even = first, odd = {inAllLanes<V>(0), inAllLanes<V>(0)};
    for (int n = 0, at = k; n < half; ++n) {
      even = even + sums[n] * roots[at].re;
      odd = odd + differences[n] * roots[at].im;
      at += k;
      if (at >= r) at -= r;
    }
    x[k] = {even.re - odd.im, even.im + odd.re};
    x[r - k] = {even.re + odd.im, even.im - odd.re};
  }
}

// r is a constant, or 0 for an odd radix of which only the roots of 1 are known.
template <int r, class V> HWY_INLINE void butterfly(Complex<V>* x, int radix = r, const Root* roots = nullptr) {
  if constexpr (r == 0) {
    oddButterfly(x, radix, roots);
  } else if constexpr (r == 2) {
    const auto a = x[0], b = x[1];
    x[0] = a + b, x[1] = a - b;
  } else if constexpr (r == 4) {
    const auto a = x[0] + x[2], b = x[0] - x[2], c = x[1] + x[3], d = x[1] - x[3];
    x[0] = a + c, x[2] = a - c;
    x[1] = {b.re + d.im, b.im - d.re};
    x[3] = {b.re - d.im, b.im + d.re};
  } else if constexpr (r == 8) {
    Complex<V> even[4] = {x[0], x[2], x[4], x[6]}, odd[4] = {x[1], x[3], x[5], x[7]};
    butterfly<4>(even);
    butterfly<4>(odd);
    const float diagonal = 0.70710678f;
    odd[1] = Complex<V>{odd[1].re + odd[1].im, odd[1].im - odd[1].re} * diagonal;
    odd[3] = Complex<V>{odd[3].im - odd[3].re, odd[3].im + odd[3].re} * diagonal;
    x[0] = even[0] + odd[0], x[4] = even[0] - odd[0];
    x[1] = even[1] + odd[1], x[5] = even[1] - odd[1];
    x[2] = {even[2].re + odd[2].im, even[2].im - odd[2].re};
    x[6] = {even[2].re - odd[2].im, even[2].im + odd[2].re};
    x[3] = {even[3].re + odd[3].re, even[3].im - odd[3].im};
    x[7] = {even[3].re - odd[3].re, even[3].im + odd[3].im};
  } else if constexpr (r > 1) {
    constexpr int half = r / 2;
    Complex<V> sums[half], differences[half];
    const Complex<V> first = x[0];
#pragma GCC unroll 8
    for (int n = 0; n < half; ++n) {
      sums[n] = x[n + 1] + x[r - 1 - n];
      differences[n] = x[n + 1] - x[r - 1 - n];
      x[0] = x[0] + sums[n];
    }
#pragma GCC unroll 8
    for (int k = 1; k <= half; ++k) {
      Complex<V> even = first + sums[0] * rootsOfOne<r>[k].re, odd = differences[0] * rootsOfOne<r>[k].im;
#pragma GCC unroll 8
      for (int n = 1; n < half; ++n) {
        even = even + sums[n] * rootsOfOne<r>[(n + 1) * k % r].re;
        odd = odd + differences[n] * rootsOfOne<r>[(n + 1) * k % r].im;
      }
      x[k] = {even.re - odd.im, even.im + odd.re};
      x[r - k] = {even.re + odd.im, even.im - odd.re};
    }
  }
}

}  // namespace ozri
