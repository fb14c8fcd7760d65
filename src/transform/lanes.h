// Complex numbers whose parts fill a vector each: as many transforms as it has lanes run side by side, and no
// butterfly ever shuffles. V is a vector of floats, or one float.
#pragma once

#include <algorithm>
#include <type_traits>
#include <utility>

#include "core/registers.h"
#include "core/simd.h"
#include "core/sine.h"

namespace ozri {

#if HWY_TARGET <= HWY_AVX2
using Eight = hn::Vec<hn::FixedTag<float, 8>>;  // what would be two vectors elsewhere
#endif

template <class V> struct Complex { V re, im; };
using Root = Complex<float>;

template <class V> inline Complex<V> operator+(Complex<V> a, Complex<V> b) { return {a.re + b.re, a.im + b.im}; }
template <class V> inline Complex<V> operator-(Complex<V> a, Complex<V> b) { return {a.re - b.re, a.im - b.im}; }
template <class V> inline Complex<V> operator*(Complex<V> a, float factor) {
  const V all = inAllLanes<V>(factor);
  return {a.re * all, a.im * all};
}
template <class V> inline Complex<V> operator*(Complex<V> a, Complex<V> b) {
  return {a.re * b.re - a.im * b.im, a.re * b.im + a.im * b.re};
}
template <class V>
requires(!std::is_same_v<V, float>) inline Complex<V> operator*(Complex<V> a, Root root) {
  return a * Complex<V>{inAllLanes<V>(root.re), inAllLanes<V>(root.im)};
}
template <class V> inline Complex<V> conjugate(Complex<V> z) { return {z.re, inAllLanes<V>(0) - z.im}; }
// An inverse transform is the forward one with the parts of what it reads and writes exchanged.
template <class V> inline Complex<V> exchanged(Complex<V> z) { return {z.im, z.re}; }

// work(0), work(1) ... work(n - 1) with constants, so that all that they index stays in registers.
template <int n, class Work> inline void unrolled(Work work) {
  [&]<int... i>(std::integer_sequence<int, i...>) { (work(std::integral_constant<int, i>()), ...); }
  (std::make_integer_sequence<int, n>());
}

struct ExactRoot {
  double re, im;
  constexpr operator Root() const { return {static_cast<float>(re), static_cast<float>(im)}; }
};
// The place-th of `count` roots of 1, clockwise from 1.
constexpr ExactRoot exactRoot(int64_t place, int64_t count) {
  // Counted from the nearest quarter of the circle, so that what is the same comes out the same.
  const int64_t quarter = (8 * place + count) / (2 * count);
  const double angle = 6.283185307179586 * double(4 * place - quarter * count) / double(4 * count);
  const double c = cosine(angle), s = sine(angle);
  switch (quarter % 4) {
    case 0:
      return {c, -s};
    case 1:
      return {-s, -c};
    case 2:
      return {-c, s};
    default:
      return {s, c};
  }
}

// Larger prime factors have no butterfly: they are transformed by a convolution (transform/plan.h).
constexpr int largestRadix = 149;

// add(sums, begin, end) adds those of so many terms to n sums. Long ones come about by dozens: a single chain would
// round so often that flat images and single waves lose a digit.
template <int n, class V, class Add> inline void byDozens(int terms, Complex<V>* sums, Add add) {
  constexpr int dozen = 12;
  add(sums, 0, std::min(terms, dozen));
  for (int begin = dozen; begin < terms; begin += dozen) {
    Complex<V> more[n];
    unrolled<n>([&](int i) { more[i] = {inAllLanes<V>(0), inAllLanes<V>(0)}; });
    add(more, begin, std::min(terms, begin + dozen));
    unrolled<n>([&](int i) { sums[i] = sums[i] + more[i]; });
  }
}

// Results k to k + some - 1 of the transform below, and those opposite to them.
template <int some, class V>
inline void oddResults(Complex<V>* x, int r, const Root* roots, int k, Complex<V> first, const Complex<V>* sums,
                       const Complex<V>* differences) {
  Complex<V> all[2 * some], *const odd = all + some;  // the even parts of the results, and the odd ones
  int at[some];
  unrolled<some>([&](int i) { all[i] = first, odd[i] = {inAllLanes<V>(0), inAllLanes<V>(0)}, at[i] = k + i; });
  byDozens<2 * some>(r / 2, all, [&](Complex<V>* to, int begin, int end) {
    for (int n = begin; n < end; ++n)
      unrolled<some>([&](int i) {
        to[i] = to[i] + sums[n] * roots[at[i]].re;
        to[some + i] = to[some + i] + differences[n] * roots[at[i]].im;
        at[i] += k + i;
        if (at[i] >= r) at[i] -= r;
      });
  });
  unrolled<some>([&](int i) {
    x[k + i] = {all[i].re - odd[i].im, all[i].im + odd[i].re};
    x[r - k - i] = {all[i].re + odd[i].im, all[i].im - odd[i].re};
  });
}
// The transform of an odd number r of numbers, in place: from the sums and differences of opposite ones.
template <class V> [[gnu::noinline]] void oddButterfly(Complex<V>* x, int r, const Root* roots) {
  const int half = r / 2;
  Complex<V> sums[largestRadix / 2], differences[largestRadix / 2];
  const Complex<V> first = x[0];
  for (int n = 0; n < half; ++n) {
    sums[n] = x[n + 1] + x[r - 1 - n];
    differences[n] = x[n + 1] - x[r - 1 - n];
  }
  byDozens<1>(half, x, [&](Complex<V>* sum, int begin, int end) {
    for (int n = begin; n < end; ++n) *sum = *sum + sums[n];
  });
  int k = 1;
  for (; k < half; k += 2) oddResults<2>(x, r, roots, k, first, sums, differences);  // one alone waits for its sums
  if (k == half) oddResults<1>(x, r, roots, k, first, sums, differences);
}

// r is a constant, or 0 for an odd radix of which only the roots of 1 are known.
template <int r, class V> inline void butterfly(Complex<V>* x, int radix = r, const Root* roots = nullptr) {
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
    unrolled<half>([&](auto n) {
      sums[n] = x[n + 1] + x[r - 1 - n];
      differences[n] = x[n + 1] - x[r - 1 - n];
      x[0] = x[0] + sums[n];
    });
    unrolled<half>([&](auto row) {
      constexpr int k = row + 1;
      Complex<V> even = first + sums[0] * float(exactRoot(k, r).re), odd = differences[0] * float(exactRoot(k, r).im);
      unrolled<half - 1>([&](auto n) {
        constexpr ExactRoot root = exactRoot((n + 2) * k % r, r);
        even = even + sums[n + 1] * float(root.re);
        odd = odd + differences[n + 1] * float(root.im);
      });
      x[k] = {even.re - odd.im, even.im + odd.re};
      x[r - k] = {even.re + odd.im, even.im - odd.re};
    });
  }
}

}  // namespace ozri
