// Lanczos with three lobes over 36 pixels, and what it and the Catmull-Rom cubic do at the image's edges.
#pragma once

#include <array>
#include <limits>

#include "core/registers.h"
#include "core/sine.h"
#include "vmath/vmath.h"
#include "warp/mapsamplers.h"

namespace ozri {

constexpr double pi = 3.141592653589793;

// The weights of six taps for every 1/100 of a pixel, between which they are straight lines. Six pixels are read as two
// vectors of four, since nothing behind them may be touched: the second begins with taps 2 and 3 once more. So weights
// 4 and 5 lie at its end, and where those of taps 2 and 3 would stand twice there is room for `scale`, which makes all
// add up to 1, and a 0.
struct LanczosTable {
  static constexpr int scale = 4;
  static constexpr int placeOf(int tap) { return tap < 4 ? tap : tap + 2; }
  alignas(32) float weights[102][8];
  constexpr LanczosTable() : weights() {
    for (int i = 0; i < 102; ++i) {
      double sum = 0;
      const auto sinc = [](double a) { return sine(a) / a; };
      for (int k = 0; k < 6; ++k) {
        const int distance = 200 + i - 100 * k;
        const double t = distance / 100.0;
        const bool isWhole = distance % 100 == 0;  // where all but one are exactly 0
        const double weight = isWhole ? distance == 0 : t < 3 ? sinc(pi * t) * sinc(pi * (t / 3)) : 0;
        weights[i][placeOf(k)] = static_cast<float>(weight);
        sum += weight;
      }
      weights[i][scale] = static_cast<float>(1 / sum);
    }
  }
};
inline constexpr LanczosTable lanczosTable;

// For points whose 36 taps all lie in the source.
template <class T, int channels> struct MapLanczos final : PointSampler<T, channels> {
  using PointSampler<T, channels>::PointSampler;

  void operator()(const Points<float>& points, int n, void* dst) const override {
    const auto [src, last] = this->source();
    Places<float> place;
    pointPlaces(points, n, {2, 2, pixelNudge}, {last.x - 5, last.y - 5}, src, place);
    // First the weights of all pixels, so that the processor can work on several pixels at once.
    struct Weights {
      alignas(32) float at[8];
    } across[warpBlock], down[warpBlock];
    const auto weigh = [n](const float* fractions, Weights* weights) {
      for (int i = 0; i < n; i += 4) {
        const Vec<float> place = load(fractions + i) * splat(100.f);
        const Vec<int32_t> entry = truncate(smaller(larger(place, zero<float>()), splat(100.f)));
        alignas(16) int32_t entries[4];
        alignas(16) float beyond[4];
        store(entry, entries);
        store(place - toFloat(entry), beyond);
        for (int j = 0; j < 4; ++j) {
          const float *a = lanczosTable.weights[entries[j]], *b = lanczosTable.weights[entries[j] + 1];
          for (size_t k = 0; k < 8; k += wide::lanes<float>) {
            const auto first = wide::load(a + k), next = wide::load(b + k);
            wide::store(first + wide::splat(beyond[j]) * (next - first), weights[i + j].at + k);
          }
        }
      }
    };
    weigh(place.right, across);
    weigh(place.down, down);
    const auto total = [](Vec<float> v) {
      const __m128 two = _mm_add_ps(v.raw, _mm_movehl_ps(v.raw, v.raw));
      return _mm_cvtss_f32(_mm_add_ss(two, _mm_shuffle_ps(two, two, 1)));
    };
    writePixels<T, channels>(n, static_cast<Pixel<T, channels>*>(dst), [&](int i) {
      const SourceImage<T, channels> taps(place.from(src.first)(i), src.step);
      const Weights &x = across[i], &y = down[i];
      const float scale = x.at[LanczosTable::scale] * y.at[LanczosTable::scale];
      const auto weight = [](const Weights& weights, int k) { return splat(weights.at[LanczosTable::placeOf(k)]); };
      if constexpr (channels == 1) {
        Vec<float> low = zero<float>(), high = zero<float>();
        for (int k = 0; k < 6; ++k) {
          const T* row = reinterpret_cast<const T*>(taps.row(k));
          const Vec<float> w = weight(y, k);
          low = low + w * loadAs<float>(row);
          high = high + w * loadAs<float>(row + 2);
          inFewRegisters(low, high);
        }
        const Vec<float> last = hn::ConcatUpperLower(Tag<float>(), load(x.at + 4), zero<float>());
        return splat(total(low * load(x.at) + high * last) * scale);
      } else {
        Vec<float> sum = zero<float>();
        for (int k = 0; k < 6; ++k) {
          const auto* row = taps.row(k);
          Vec<float> rowSum = zero<float>();
          for (int j = 0; j < 6; j += 2) {
            const auto [a, b] = neighbours(row + j);
            rowSum = rowSum + a * weight(x, j) + b * weight(x, j + 1);
            inFewRegisters(rowSum);
          }
          sum = sum + rowSum * weight(y, k);
        }
        return sum * splat(scale);
      }
    });
  }
};

// ---- Pixels at the image's edge, in double, whose taps beyond the edge repeat its last pixels

template <class T> inline T edgeResult(double v) {
  if constexpr (std::is_same_v<T, double>) return v;
  // Fixed: unlike inside, halves go up, and floats too small to be normal become 0.
  if constexpr (std::is_same_v<T, float>) return std::abs(v) < 0x1p-126 ? 0 : static_cast<float>(v);
  using Limits = std::numeric_limits<T>;
  const double up = std::min(std::max<double>(v, Limits::min()), 1.0 * Limits::max()) + 0.5;
  const int whole = static_cast<int>(up);
  return static_cast<T>(whole - (std::is_signed_v<T> && whole > up));
}

// What the taps of n points weigh, tap by tap: all first ones, and so on. Fixed: that some numbers round in the type of
// the maps.
template <class Number> void catmullRomAtEdge(const Number* fractions, int n, double* weights) {
  for (int i = 0; i < n; ++i) {
    const double t = fractions[i], square = fractions[i] * fractions[i];
    weights[i] = sizeof(Number) == 8 ? ((-0.5 * t) * t + t - 0.5) * t : ((-0.5 * t) * t - 0.5) * t + square;
    weights[n + i] = ((1.5 * t - 2.5) * t) * t + 1;
    weights[2 * n + i] = (((-1.5 * t) * t + (t + t)) + 0.5) * t;
    weights[3 * n + i] = ((t * t - t) * t) * 0.5;
  }
}
template <class Number> void lanczosAtEdge(const Number* fractions, int n, double* weights) {
  // Where maps are limited to the image, many points in turn come from one column or row: they share weights.
  Number distinct[warpBlock];
  int places[warpBlock], count = 1;
  distinct[0] = fractions[0];
  places[0] = 0;
  for (int i = 1; i < n; ++i) {
    if (fractions[i] != fractions[i - 1]) distinct[count++] = fractions[i];
    places[i] = count - 1;
  }
  const auto distance = [&](int k, int i) { return -2 - distinct[i] + static_cast<Number>(k); };
  // For each tap sin(a) / a, and the same for a third of the angle.
  alignas(32) double angles[12 * warpBlock], ratios[12 * warpBlock];
  for (int k = 0; k < 6; ++k)
    for (int i = 0; i < count; ++i) {
      angles[k * count + i] = pi * distance(k, i);
      angles[(k + 6) * count + i] = pi * (distance(k, i) / 3);
    }
  sinesOf(angles, ratios, 12 * count);
  for (int i = 0; i < 12 * count; ++i) {
    const bool isZero = angles[i] == 0;
    ratios[i] = (isZero ? 1 : ratios[i]) / (isZero ? 1 : angles[i]);
  }

  double sums[warpBlock] = {};
  for (int k = 0; k < 6; ++k)
    for (int i = 0; i < count; ++i) {
      const double weight = ratios[k * count + i] * ratios[(k + 6) * count + i];
      ratios[k * count + i] = std::abs(distance(k, i)) < 3 ? weight : 0;
      sums[i] += ratios[k * count + i];
    }
  for (int k = 0; k < 6; ++k)
    for (int i = 0; i < count; ++i) ratios[k * count + i] /= sums[i];
  for (int i = 0; i < n; ++i)
    for (int k = 0; k < 6; ++k) weights[k * n + i] = ratios[k * count + places[i]];
}

template <class T, int channels, int taps> class EdgePixels final : public PointSampler<T, channels> {
 public:
  // Weighs the taps around some fractions.
  using Weigh = void (*)(const Number<T>* fractions, int n, double* weights);
  EdgePixels(SourceImage<T, channels> src, Point last, Weigh weigh)
      : PointSampler<T, channels>(src, last), weigh(weigh) {}

  void operator()(const Points<Number<T>>& points, int n, void* to) const override {
    if (n <= 0) return;
    const auto [src, last] = this->source();
    const Axis across(weigh, points.x, n, last.x), down(weigh, points.y, n, last.y);
    using Sums = std::array<double, channels>;
    Sums rowSums[taps], sums[taps][warpBlock];
    for (int i = 0; i < n; ++i) {
      // Where maps are limited to the image, many points in turn lie in one column: they share what its rows add up to.
      const bool sameColumn = i > 0 && loadOne<Number<T>>(points.x + i) == loadOne<Number<T>>(points.x + i - 1);
      if (!sameColumn || down.pixels[own][i] != down.pixels[own][i - 1]) {
        int columns[taps];
        double weights[taps];
        for (int k = 0; k < taps; ++k) {
          columns[k] = across.pixels[k][i];
          weights[k] = across.weights[k * n + i];
        }
        for (int j = 0; j < taps; ++j) {
          if (j > 0 && down.pixels[j][i] == down.pixels[j - 1][i]) {  // beyond the edge rows repeat
            rowSums[j] = rowSums[j - 1];
            continue;
          }
          const auto* line = src.row(down.pixels[j][i]);
          Sums sum{};
          for (int k = 0; k < taps; ++k)
            for (int c = 0; c < channels; ++c) sum[c] += line[columns[k]][c] * weights[k];
          rowSums[j] = sum;
        }
      }
      for (int j = 0; j < taps; ++j) sums[j][i] = rowSums[j];
    }
    auto* dst = static_cast<Pixel<T, channels>*>(to);
    for (int i = 0; i < n; ++i)
      for (int c = 0; c < channels; ++c) {
        double sum = 0;
        for (int j = 0; j < taps; ++j) sum += sums[j][i][c] * down.weights[j * n + i];
        dst[i].set(c, edgeResult<T>(sum));
      }
  }

 private:
  static constexpr int own = taps / 2 - 1;  // the tap at a point's own pixel

  // The taps of some points along one axis: their pixels, and what they weigh.
  struct Axis {
    Axis(Weigh weigh, const Number<T>* points, int n, int last) {
      alignas(32) Number<T> fractions[warpBlock];
      const wide::AxisCells<Number<T>> cells{{0, 0, pixelNudge}, notAbove<Number<T>>(last)};
      for (int i = 0; i < n; i += static_cast<int>(wide::lanes<float>)) {
        const auto pixel = cells(points + i, fractions + i);
        for (int k = 0; k < taps; ++k) {
          const auto beside = pixel + wide::splat(k - own);
          wide::store(wide::smaller(wide::larger(beside, wide::zero<int32_t>()), wide::splat(last)), pixels[k] + i);
        }
      }
      weigh(fractions, n, weights);
    }

    alignas(32) int32_t pixels[taps][warpBlock];
    alignas(32) double weights[taps * warpBlock];
  };

  Weigh weigh;
};

}  // namespace ozri
