// Lanczos with three lobes over 36 pixels, and what it and the Catmull-Rom cubic do at the image's edges.
#pragma once

#include <limits>

#include "core/registers.h"
#include "vmath/vmath.h"
#include "warp/mapsamplers.h"

namespace ozri {

constexpr double pi = 3.141592653589793;

// The weights of six taps for every 1/100 of a pixel, between which they are straight lines: the first four, and then
// the last four with others in place of those that come twice: `scale`, which makes all add up to 1, and 0.
struct LanczosTable {
  static constexpr int scale = 4;
  alignas(16) float weights[102][8];
  constexpr LanczosTable() : weights() {
    for (int i = 0; i < 102; ++i) {
      double sum = 0;
      const auto sinc = [](double a) { return __builtin_sin(a) / a; };
      for (int k = 0; k < 6; ++k) {
        const int distance = 200 + i - 100 * k;
        const double t = distance / 100.0;
        const bool isWhole = distance % 100 == 0;  // where all but one are exactly 0
        const double weight = isWhole ? distance == 0 : t < 3 ? sinc(pi * t) * sinc(pi * (t / 3)) : 0;
        weights[i][k < 4 ? k : k + 2] = static_cast<float>(weight);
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
    const auto [source, last] = this->source();
    const SourceImage<T, channels> src = source;
    Places<float> place;
    pointPlaces(points, n, {2, 2, pixelNudge}, {last.x - 5, last.y - 5}, src, place);
    // First the weights of all pixels, so that the processor can work on several pixels at once.
    struct Weights {
      alignas(16) float at[8];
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
          const Vec<float> more = splat(beyond[j]);
          store(load(a) + more * (load(b) - load(a)), weights[i + j].at);
          store(load(a + 4) + more * (load(b + 4) - load(a + 4)), weights[i + j].at + 4);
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
      const auto weight = [](const Weights& weights, int k) { return splat(weights.at[k < 4 ? k : k + 2]); };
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
  if (!(v >= Limits::min())) return v < 0 ? Limits::min() : 0;
  return v > Limits::max() ? Limits::max() : static_cast<T>(std::floor(v + 0.5));
}

// A number's type is that of the maps, in which some products round.
template <class Number> void catmullRomAtEdge(Number fraction, double* weights) {
  const double t = fraction;
  const double first = sizeof(Number) == 8 ? ((-0.5 * t) * t + t - 0.5) * t
                                           : ((-0.5 * t) * t - 0.5) * t + static_cast<double>(fraction * fraction);
  weights[0] = first;
  weights[1] = ((1.5 * t - 2.5) * t) * t + 1;
  weights[2] = (((-1.5 * t) * t + (t + t)) + 0.5) * t;
  weights[3] = ((t * t - t) * t) * 0.5;
}
template <class Number> void lanczosAtEdge(Number fraction, double* weights) {
  // For each tap sin(a) / a, and the same for a third of the angle, which rounds in the type of the distance.
  Number distance[6] = {-2 - fraction};
  for (int k = 1; k < 6; ++k) distance[k] = distance[k - 1] + 1;
  alignas(32) double angles[12], ratios[12];
  for (int k = 0; k < 6; ++k) {
    angles[k] = pi * distance[k];
    angles[k + 6] = pi * (distance[k] / 3);
  }
  sinesOf(angles, ratios, 12);
  for (int k = 0; k < 12; k += 2) {
    const Vec<double> angle = load(angles + k);
    store(hn::IfThenElse(angle == zero<double>(), splat(1.0), load(ratios + k) / angle), ratios + k);
  }

  double sum = 0;
  for (int k = 0; k < 6; ++k) {
    weights[k] = distance[k] > -3 && distance[k] < 3 ? ratios[k] * ratios[k + 6] : 0;
    sum += weights[k];
  }
  for (int k = 0; k < 6; ++k) weights[k] /= sum;
}

template <class T, int channels> class EdgePixels final : public PointSampler<T, channels> {
 public:
  // Weighs four or six taps around a fraction.
  using Weigh = void (*)(Number<T> fraction, double* weights);
  EdgePixels(SourceImage<T, channels> src, Point last, int taps, Weigh weigh)
      : PointSampler<T, channels>(src, last), taps(taps), weigh(weigh) {}

  void operator()(const Points<Number<T>>& points, int n, void* to) const override {
    const auto [src, last] = this->source();
    auto* dst = static_cast<Pixel<T, channels>*>(to);
    Axis across(taps, last.x, weigh), down(taps, last.y, weigh);
    for (int i = 0; i < n; ++i) {
      across.move(loadOne<Number<T>>(points.x + i));
      down.move(loadOne<Number<T>>(points.y + i));
      double sums[channels] = {}, rowSums[channels] = {};
      for (int j = down.begin, row = -1; j < down.end; ++j) {
        if (row != down.pixels[j]) {  // beyond the edge rows repeat
          row = down.pixels[j];
          const auto* line = src.row(row);
          for (double& sum : rowSums) sum = 0;
          for (int k = across.begin; k < across.end; ++k) {
            const auto& pixel = line[across.pixels[k]];
            for (int c = 0; c < channels; ++c) rowSums[c] += pixel[c] * across.weights[k];
          }
        }
        for (int c = 0; c < channels; ++c) sums[c] += rowSums[c] * down.weights[j];
      }
      for (int c = 0; c < channels; ++c) dst[i].set(c, edgeResult<T>(sums[c]));
    }
  }

 private:
  static constexpr int most = 6;
  // The taps of a point along one axis.
  struct Axis {
    int taps, last;
    Weigh weigh;
    int at = -1;
    Number<T> fraction = -1;
    int begin, end;  // of those that count
    int pixels[most];
    double weights[most];

    Axis(int taps, int last, Weigh weigh) : taps(taps), last(last), weigh(weigh) {}

    // Where maps are limited to the image, many pixels in turn come from one column or row: they share taps and
    // weights.
    void move(Number<T> to) {
      const int pixel = std::min(static_cast<int>(to + static_cast<Number<T>>(pixelNudge)), last);
      if (pixel != at)
        for (int i = 0; i < most; ++i) pixels[i] = std::clamp(pixel - (taps / 2 - 1) + i, 0, last);
      at = pixel;
      const Number<T> beyond = to - static_cast<Number<T>>(pixel);
      if (beyond == fraction) return;
      fraction = beyond;
      weigh(beyond, weights);
      begin = 0;
      end = taps;
      // Where a point lies on a pixel, a cubic needs no other. Only integers surely add nothing when they weigh
      // nothing.
      if (!std::is_integral_v<T>) return;
      while (weights[begin] == 0) ++begin;
      while (weights[end - 1] == 0) --end;
    }
  };

  int taps;
  Weigh weigh;
};

}  // namespace ozri
