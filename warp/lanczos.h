// Lanczos with three lobes over 36 pixels, and what it and the Catmull-Rom cubic do at the image's edges.
#pragma once

#include <limits>

#include "vmath/vmath.h"
#include "warp/mapsamplers.h"

namespace ozri {

// A third rounds in the type of the distance.
template <class Number> constexpr double lanczosAt(Number t) {
  constexpr double pi = 3.141592653589793;
  const auto sine = [](double a) { return std::is_constant_evaluated() ? __builtin_sin(a) : sineOf(a); };
  const auto sinc = [=](double a) { return a == 0 ? 1 : sine(a) / a; };
  return t > -3 && t < 3 ? sinc(pi * t) * sinc(pi * (t / 3)) : 0;
}

// The weights of six taps for every 1/100 of a pixel, between which they are straight lines: the first four, and then
// the last four with 0 for those that come twice.
struct LanczosTable {
  alignas(16) float weights[102][8];
  float scales[102];  // what makes them add up to 1
  constexpr LanczosTable() : weights(), scales() {
    for (int i = 0; i < 102; ++i) {
      double sum = 0;
      for (int k = 0; k < 6; ++k) {
        const int distance = 200 + i - 100 * k;  // whole ones are exactly 0
        const double weight = distance % 100 ? lanczosAt(distance / 100.0) : distance == 0;
        weights[i][k < 4 ? k : k + 2] = static_cast<float>(weight);
        sum += weight;
      }
      scales[i] = static_cast<float>(1 / sum);
    }
  }
};
inline constexpr LanczosTable lanczosTable;

// For points whose 36 taps all lie in the source.
template <class T, int channels> struct MapLanczos {
  SourceImage<T, channels> src;
  Point last;

  void operator()(const Points<float>& points, int n, Pixel<T, channels>* dst) const {
    const SourceImage<T, channels> src = this->src;
    Places<float> place;
    pointPlaces(points, n, {2, 2, pixelNudge}, {last.x - 5, last.y - 5}, src, place);
    struct Weights {
      Vec<float> low, high;
      float scale;
      explicit Weights(float fraction) {
        const float place = fraction * 100;
        const int i = std::clamp(static_cast<int>(place), 0, 100);
        const float *a = lanczosTable.weights[i], *b = lanczosTable.weights[i + 1];
        const float beyond = place - static_cast<float>(i);
        const Vec<float> more = splat(beyond);
        scale = lanczosTable.scales[i] + beyond * (lanczosTable.scales[i + 1] - lanczosTable.scales[i]);
        low = load(a) + more * (load(b) - load(a));
        high = load(a + 4) + more * (load(b + 4) - load(a + 4));
      }
    };
    const auto total = [](Vec<float> v) {
      const __m128 two = _mm_add_ps(v.raw, _mm_movehl_ps(v.raw, v.raw));
      return _mm_cvtss_f32(_mm_add_ss(two, _mm_shuffle_ps(two, two, 1)));
    };
    writePixels<T, channels>(n, dst, [&](int i) {
      const SourceImage<T, channels> taps(place.from(src.first)(i), src.step);
      const Weights x(place.right[i]), y(place.down[i]);
      const float scale = x.scale * y.scale;
      alignas(16) float down[8], across[8];
      store(y.low, down);
      store(y.high, down + 4);
      const auto weight = [](const float* weights, int k) { return splat(weights[k < 4 ? k : k + 2]); };
      if constexpr (channels == 1) {
        Vec<float> low = zero<float>(), high = zero<float>();
        for (int k = 0; k < 6; ++k) {
          const auto* row = taps.row(k);
          const Vec<float> w = weight(down, k);
          const Vec<T> first = loadBytes<T, 4 * sizeof(T)>(row), second = loadBytes<T, 4 * sizeof(T)>(row + 2);
          low = low + w * fourFloats<T>(first);
          high = high + w * fourFloats<T>(second);
        }
        return splat(total(low * x.low + high * x.high) * scale);
      } else {
        store(x.low, across);
        store(x.high, across + 4);
        Vec<float> sum = zero<float>();
        for (int k = 0; k < 6; ++k) {
          const auto* row = taps.row(k);
          Vec<float> rowSum = zero<float>();
          for (int j = 0; j < 6; j += 2) {
            const auto [a, b] = neighbours(row + j);
            rowSum = rowSum + a * weight(across, j) + b * weight(across, j + 1);
          }
          sum = sum + rowSum * weight(down, k);
        }
        return sum * splat(scale);
      }
    });
  }
};

// ---- One pixel at the image's edge, in double, whose taps beyond the edge repeat its last pixels

template <class T> inline T edgeResult(double v) {
  if constexpr (std::is_same_v<T, double>) return v;
  // Fixed: unlike inside, halves go up, and floats too small to be normal become 0.
  if constexpr (std::is_same_v<T, float>) return std::abs(v) < 0x1p-126 ? 0 : static_cast<float>(v);
  using Limits = std::numeric_limits<T>;
  if (!(v >= Limits::min())) return v < 0 ? Limits::min() : 0;
  return v > Limits::max() ? Limits::max() : static_cast<T>(std::floor(v + 0.5));
}

template <int taps> struct EdgeWeights { double at[taps]; };

// A number's type is that of the maps, in which some products round.
template <class Number> inline EdgeWeights<4> catmullRomAtEdge(Number fraction) {
  const double t = fraction;
  const double first = sizeof(Number) == 8 ? ((-0.5 * t) * t + t - 0.5) * t
                                           : ((-0.5 * t) * t - 0.5) * t + static_cast<double>(fraction * fraction);
  return {{first, ((1.5 * t - 2.5) * t) * t + 1, (((-1.5 * t) * t + (t + t)) + 0.5) * t, ((t * t - t) * t) * 0.5}};
}
template <class Number> inline EdgeWeights<6> lanczosAtEdge(Number fraction) {
  EdgeWeights<6> w;
  double sum = 0;
  Number t = -2 - fraction;
  for (double& weight : w.at) {
    weight = lanczosAt(t);
    sum += weight;
    t += 1;
  }
  for (double& weight : w.at) weight /= sum;
  return w;
}

template <class T, int channels, int taps> struct EdgePixel {
  SourceImage<T, channels> src;
  Point last;
  EdgeWeights<taps> (*weigh)(Number<T>);

  Pixel<T, channels> operator()(Number<T> x, Number<T> y) const {
    const auto pixelOf = [](Number<T> v, int last) {
      return std::min(static_cast<int>(v + static_cast<Number<T>>(pixelNudge)), last);
    };
    const int column = pixelOf(x, last.x), row = pixelOf(y, last.y);
    const EdgeWeights<taps> across = weigh(x - static_cast<Number<T>>(column));
    const EdgeWeights<taps> down = weigh(y - static_cast<Number<T>>(row));
    constexpr int before = taps / 2 - 1;
    double sums[channels] = {};
    for (int j = 0; j < taps; ++j) {
      const auto* line = src.row(std::clamp(row - before + j, 0, last.y));
      double rowSums[channels] = {};
      for (int i = 0; i < taps; ++i) {
        const auto& pixel = line[std::clamp(column - before + i, 0, last.x)];
        for (int c = 0; c < channels; ++c) rowSums[c] += pixel[c] * across.at[i];
      }
      for (int c = 0; c < channels; ++c) sums[c] += rowSums[c] * down.at[j];
    }
    Pixel<T, channels> result;
    for (int c = 0; c < channels; ++c) result.set(c, edgeResult<T>(sums[c]));
    return result;
  }
};

}  // namespace ozri
