// Cosine transforms of short lines, a line in each lane: fixed formulas for 1, 2, 4 and 8 numbers, and sums with a
// table of cosines for other lengths to 35.
//
// Fixed: every result has the operations below, in the grouping given.
#pragma once

#include "transform/lanes.h"

namespace ozri {

// Takes cosine transforms in place: a line's numbers are x[0], x[1] and so on, with the same
// position of several lines in one V. The functions for 2, 4 and 8 numbers have their scaling in
// their factors, so that forward and inverse undo each other but for rounding. The sums leave
// scaling to the caller and need a table of 4 * length cosines, which CosineSum walks round. Both
// kinds use symmetry: even coefficients depend on sums of mirrored numbers, odd ones on
// differences. The length given to the sums must not exceed this constant, which sizes their local
// arrays.
constexpr int longestSum = 35;

// A factor for all lanes.
template <class V> struct Factor {
  explicit Factor(float f) : all(inAllLanes<V>(f)) {}
  friend V operator*(Factor f, V v) { return f.all * v; }
  V all;
};

// Its own inverse, as the factor is the root of one half: 3 and 1 become 2.83 and 1.41, and these
// 3 and 1 again.
template <class V> void forwardCosine2(V* x) {
  const Factor<V> g(0.70710677f);
  const V a = g * x[0], b = g * x[1];
  x[0] = a + b, x[1] = a - b;
}

template <class V> void forwardCosine4(V* x) {
  const Factor<V> half(0.5f), a(0.6532815f), b(0.27059805f);
  const V s0 = x[3] + x[0], s1 = x[2] + x[1], d0 = x[0] - x[3], d1 = x[1] - x[2];
  x[0] = half * (s0 + s1), x[2] = half * (s0 - s1);
  x[1] = a * d0 + b * d1, x[3] = b * d0 - a * d1;
}
template <class V> void inverseCosine4(V* x) {
  const Factor<V> half(0.5f), a(0.6532815f), b(0.27059805f);
  const V even = half * (x[2] + x[0]), odd = a * x[1] + b * x[3];
  const V evenInside = half * (x[0] - x[2]), oddInside = b * x[1] - a * x[3];
  x[0] = even + odd, x[3] = even - odd;
  x[1] = evenInside + oddInside, x[2] = evenInside - oddInside;
}

template <class V> struct Eighths {
  const Factor<V> r{0.35355338f}, a{0.46193975f}, b{0.19134171f}, root2{1.4142135f};
  // Weights of odd coefficients, divided by root2: k1 * root2 = 0.4904 is that of x[0] - x[7] in
  // x[1], while x[1] - x[6] gets k1 + k7 = 0.4157 there without a further product.
  const Factor<V> k1{0.34675997f}, k3{0.2939689f}, k5{0.19642374f}, k7{0.068974845f};
};
template <class V> void forwardCosine8(V* x) {
  const Eighths<V> f;
  const V s07 = x[0] + x[7], s16 = x[6] + x[1], s34 = x[3] + x[4], s25 = x[5] + x[2];
  const V d25 = x[2] - x[5], d16 = x[1] - x[6], d34 = x[3] - x[4], d07 = x[0] - x[7];
  const V a = s07 - s34, b = s07 + s34, c = s16 - s25, d = s16 + s25;
  const V t1 = d25 + d16, t2 = d16 - d25, outer = f.root2 * d07, inner = f.root2 * d34;
  x[0] = f.r * (b + d), x[4] = f.r * (b - d);
  x[2] = f.a * a + f.b * c, x[6] = f.b * a - f.a * c;
  x[1] = f.k1 * (outer + t1) + f.k7 * (inner + t2), x[7] = f.k7 * (outer + t1) - f.k1 * (inner + t2);
  x[5] = f.k5 * (outer - t1) + f.k3 * (inner - t2), x[3] = f.k3 * (outer - t1) - f.k5 * (inner - t2);
}
template <class V> void inverseCosine8(V* x) {
  const Eighths<V> f;
  const V a = f.k7 * x[1] - f.k1 * x[7], b = f.k3 * x[5] - f.k5 * x[3];
  const V l = f.k1 * x[1] + f.k7 * x[7], m = f.k5 * x[5] + f.k3 * x[3];
  const V p = f.root2 * (a + b), o = f.root2 * (l + m), u = (l - m) + (a - b), v = (l - m) - (a - b);
  const V t = f.a * x[2] + f.b * x[6], g = f.b * x[2] - f.a * x[6], r = f.r * (x[4] + x[0]), e = f.r * (x[0] - x[4]);
  x[0] = o + (r + t), x[7] = (r + t) - o;
  x[1] = u + (e + g), x[6] = (e + g) - u;
  x[2] = v + (e - g), x[5] = (e - g) - v;
  x[3] = p + (r - t), x[4] = (r - t) - p;
}

// Sums with every so manieth of the 4 n cosines of a circle, for the numbers first, first + step ... below end.
template <class V> class CosineSum {
 public:
  CosineSum(const float* cosines, int length, int at, int step)
      : cosines(cosines), circle(4 * length), at(at), step(step) {}

  V add(V sum, V number) {
    sum = sum + Factor<V>(cosines[at]) * number;
    at += step;
    // One subtraction is enough, as both callers start inside the circle and step by less than
    // half of it. For length 7 and k = 6 the places are 6, 18 and 30 - 28 = 2.
    if (at >= circle) at -= circle;
    return sum;
  }

 private:
  const float* cosines;
  int circle, at, step;
};

// Without their scaling.
template <class V> void forwardCosineSums(V* x, int length, const float* cosines) {
  const int half = length / 2;
  const bool odd = length % 2;
  const V none = inAllLanes<V>(0), middle = odd ? x[half] : none;
  V sums[longestSum / 2], differences[longestSum / 2];
  for (int n = 0; n < half; ++n) {
    sums[n] = x[n] + x[length - 1 - n];
    differences[n] = x[n] - x[length - 1 - n];
  }
  V first = middle, second = none;
  if (odd) {
    for (int n = 0; n + 1 < half; n += 2) first = first + sums[n], second = second + sums[n + 1];
    first = first + second;
    if (half % 2) first = first + sums[half - 1];
  } else {
    for (int n = 0; n < half; ++n) first = first + sums[n];
  }
  x[0] = first;
  for (int k = 1; k < length; ++k) {
    const V* terms = k % 2 ? differences : sums;
    // The middle number of an odd length meets the cosine of k quarter turns: 0 for odd k, -1 for
    // k = 2 or 6, 1 for k = 4 or 8.
    V sum = k % 2 || !odd ? none : k % 4 ? none - middle : middle;
    CosineSum<V> next(cosines, length, k, 2 * k);
    for (int n = 0; n < half; ++n) sum = next.add(sum, terms[n]);
    x[k] = sum;
  }
}

// Coefficient 0 counts once, like the others. To undo the forward sums, it must first be
// multiplied by 1 / length and the rest by 2 / length.
template <class V> void inverseCosineSums(V* x, int length, const float* cosines) {
  const int half = length / 2;
  const V none = inAllLanes<V>(0);
  // A copy, since x is overwritten from both ends while later turns still need the coefficients.
  V u[longestSum];
  for (int k = 0; k < length; ++k) u[k] = x[k];
  for (int i = 0; i < half; ++i) {
    const int step = 2 * i + 1;
    CosineSum<V> odd(cosines, length, step, 2 * step), even(cosines, length, 2 * step, 2 * step);
    V a = u[0], b = none;
    for (int k = 1; k < length; k += 2) b = odd.add(b, u[k]);
    for (int k = 2; k < length; k += 2) a = even.add(a, u[k]);
    x[i] = a + b, x[length - 1 - i] = a - b;
  }
  if (length % 2 == 0) return;
  // In the middle the cosines are 1, 0, -1 and 0.
  V sums[4] = {none, none, none, none};
  // Only even k count here, with alternating signs. For length 13, whole is 8: k = 0, 2, 4, 6 go
  // to the four sums, 8 and 10 form the pair after them, and 12 is left for plus.
  const int whole = (length + 1) / 8 * 8;
  for (int k = 0; k < whole; k += 2) sums[k / 2 % 4] = sums[k / 2 % 4] + u[k];
  V plus = sums[0] + sums[2], minus = sums[1] + sums[3];
  int k = whole;
  if ((length + 1) / 4 > whole / 4) plus = plus + u[k], minus = minus + u[k + 2], k += 4;
  if (k < length) plus = plus + u[k];
  x[half] = plus - minus;
}

}  // namespace ozri
