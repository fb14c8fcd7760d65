// Packed spectra: where they keep their numbers, and their products.
#pragma once

#include <algorithm>

#include "core/image.h"
#include "core/simd.h"
#include "core/vectors.h"

namespace ozri::wide {

// Complex numbers side by side as their real and their imaginary parts, in the order of splitComplex(), and back.
inline Pair<float> loadNumbers(const void* p) {
  const auto* const floats = static_cast<const float*>(p);
  return splitComplex({load(floats), load(floats + lanes<float>)});
}
inline void storeNumbers(Pair<float> parts, void* p) {
  const auto [first, second] = joinComplex(parts);
  auto* const floats = static_cast<float*>(p);
  store(first, floats), store(second, floats + lanes<float>);
}

}  // namespace ozri::wide

namespace ozri {

// a times b, or times the conjugate of b. dst may be either of them.
template <class Layout, bool conjugate>
void multiplySpectra(Image<const float> a, Image<const float> b, Image<float> dst, RoiSize size);

// The rows of a column whose spectrum is that of real numbers: real(y) where a number has one row, pair(y) where it has
// this and the next.
template <class Real, class Pair> void alongRealColumn(int height, Real real, Pair pair) {
  real(0);
  int y = 1;
  for (; y < height - 1; y += 2) pair(y);
  if (y < height) real(y);
}

// Each number of a spectrum with one channel becomes what f makes of it. Real ones stay real.
template <class F> void changeNumbers(Image<float> packed, RoiSize size, F f) {
  auto change = [=](float& re, float& im) {
    const Complex32f z = f(Complex32f{re, im});
    re = z.re, im = z.im;
  };
  auto realColumn = [=](int x) {
    alongRealColumn(
        size.height,
        [=](int y) {
          packed.row(y)[x] = f(Complex32f{packed.row(y)[x], 0}).re;
        },
        [=](int y) { change(packed.row(y)[x], packed.row(y + 1)[x]); });
  };
  realColumn(0);
  if (size.width % 2 == 0) realColumn(size.width - 1);
  for (int y = 0; y < size.height; ++y)
    for (int x = 1; x < size.width - 1; x += 2) change(packed.row(y)[x], packed.row(y)[x + 1]);
}

// The conjugates of n numbers, backwards from `end`; where there is a `copy`, it gets the numbers themselves. They are
// moved as doubles, whose sign is that of the imaginary part.
[[gnu::always_inline]] inline void mirrorNumbers(const double* from, int n, double* end, double* copy = nullptr) {
  constexpr int step = wide::lanes<double>;
  const auto vector = [=](int i) {
    const auto numbers = wide::load(from + i);
    if (copy) wide::store(numbers, copy + i);
    wide::store(hn::Reverse(wide::Tag<double>(), numbers) ^ wide::splat(-0.0), end - i - step);
  };
  if (n < step) {
    for (int i = 0; i < n; ++i) {
      const auto number = loadOne<uint64_t>(from + i);
      if (copy) storeOne<uint64_t>(number, copy + i);
      storeOne<uint64_t>(number ^ uint64_t(1) << 63, end - i - 1);
    }
    return;
  }
  int i = 0;
  for (; i + 2 * step <= n; i += 2 * step) vector(i), vector(i + step);
  if (i + step < n) vector(i);
  vector(n - step);
}

template <int channels> struct PackedSpectrum {
  using Parts = Pixel<float, channels>;
  using Numbers = Pixel<Complex32f, channels>;

  Image<const Parts> packed;
  RoiSize size;

  // Row v of the whole spectrum. What isn't kept is the conjugate of its mirror image.
  void row(int v, Numbers* to) const {
    realColumns(v, to);
    const Parts *own = packed.row(v), *opposite = packed.row(v ? size.height - v : 0);
    const int pairs = (size.width - 1) / 2;
    if constexpr (channels == 1) {  // numbers are moved as doubles
      copyVector(reinterpret_cast<const double*>(own + 1), reinterpret_cast<double*>(to + 1), pairs);
      mirrorNumbers(reinterpret_cast<const double*>(opposite + 1), pairs, reinterpret_cast<double*>(to + size.width));
    } else {
      for (int u = 1; u <= pairs; ++u) to[u] = joined(own[2 * u - 1], own[2 * u]);
      for (int u = pairs; u > 0; --u) to[size.width - u] = joined(opposite[2 * u - 1], opposite[2 * u], true);
    }
  }

  // The first column and that of half the width are spectra of real columns, packed from top to bottom.
  void realColumns(int v, Numbers* to) const {
    realColumn(v, 0, to[0]);
    if (size.width % 2 == 0) realColumn(v, size.width - 1, to[size.width / 2]);
  }

 private:
  void realColumn(int v, int x, Numbers& to) const {
    const int frequency = std::min(v, size.height - v);
    if (frequency == 0 || 2 * frequency == size.height)
      to = joined(packed.row(frequency ? size.height - 1 : 0)[x], Parts{});
    else
      to = joined(packed.row(2 * frequency - 1)[x], packed.row(2 * frequency)[x], v > frequency);
  }

  static Numbers joined(const Parts& re, const Parts& im, bool conjugate = false) {
    Numbers all;
    for (int c = 0; c < channels; ++c) all.set(c, {re[c], conjugate ? -im[c] : im[c]});
    return all;
  }
};

}  // namespace ozri
