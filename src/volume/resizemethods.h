// How volumes are interpolated when they are resized: kernels for rows, and rules for the single voxels that have taps
// beyond the source. resize.cpp uses them as follows.
//
//   toPlane, edgeOfPlane      a source plane in the destination's width and height, as elements of Work
//   blend, blendEdge          such planes become one of the destination
//   toResult, edgeOfResult    a source plane becomes one of the destination by itself
//
// Fixed: at the edges sums are added up and rounded in ways of their own, which shows in the last bit.
#pragma once

#include <algorithm>
#include <limits>
#include <utility>

#include "resize/filteredrows.h"
#include "resize/fixedrows.h"
#include "resize/floatrows.h"
#include "resize/weights.h"

// Filtered rows and planes added up element by element. Halves go up.
namespace ozri::wide {

inline Vec<int32_t> halfUp(Vec<float> v) { return truncate(v + splat(0.5000001f)); }

// Where two planes are blended and where two rows are, the last bits differ.
template <class T> void blendTwo(TapRows<float>&& planes, const float* weights, size_t length, T* dst) {
  const float *front = planes.next(), *back = planes.next();
  writeRow<halfUp>(length, dst, [=, weight = splat(weights[1]), rest = splat(1 - weights[1])](size_t i) {
    return load(front + i) * rest + load(back + i) * weight;
  });
}
template <class T> void blendFour(TapRows<float>&& planes, const float* weights, size_t length, T* dst) {
  WeightedRows next(planes, weights);
  const WeightedRow a = next(), b = next(), c = next(), d = next();
  writeRow<halfUp>(length, dst, [=](size_t i) { return (a(i) + b(i)) + (c(i) + d(i)); });
}

// Rows of integers: a + ((b - a) weight + 8192 >> 14). One instruction multiplies 2 (b - a) by the weight, adds a half
// and shifts.
inline void downToWords(TapRows<int16_t>&& rows, const int16_t* weights, size_t length, int16_t* out) {
  const int16_t *upper = rows.next(), *lower = rows.next();
  const auto some = [=, weight = splat(weights[1])](size_t i) {
    const Vec<int16_t> a = load(upper + i), slope = load(lower + i) - a;
    return a + hn::MulFixedPoint15(slope + slope, weight);
  };
  size_t i = 0;
  for (; i + lanes<int16_t> <= length; i += lanes<int16_t>) store(some(i), out + i);
  if (i == length) return;
  if (i > 0) return store(some(length - lanes<int16_t>), out + length - lanes<int16_t>);  // some of these once more
  const Vec<int16_t> last = some(i);
  std::memcpy(out + i, &last, (length - i) * sizeof(int16_t));
}

}  // namespace ozri::wide

namespace ozri {

// What is added to single voxels at the edges has more digits.
template <class T> inline T fromEdge(float v) {
  if constexpr (std::is_same_v<T, float>) return v;
  return static_cast<T>(std::clamp<double>(v + 0.5000001, 0, std::numeric_limits<T>::max()));
}

// ---- Linear

// Two samples decide at the edges: neighbours in a row that is repeated, or else in a column.
template <class T, class Weight, class Out, class Between>
inline void linearEdge(Image<const T> src, const Taps<Weight>& columns, const Taps<Weight>& rows, Range x, int y,
                       Out* out, Between between) {
  const int first = rows.clamp(rows.first(y)), last = rows.clamp(rows.last(y));
  const T *upper = src.row(first), *lower = src.row(last);
  const Weight weight = rows.weightsOf(y)[1];
  for (int i = x.begin; i < x.end; ++i) {
    const int left = columns.clamp(columns.first(i)), right = columns.clamp(columns.last(i));
    const T a = loadOne<T>(upper + left);
    storeOne<Out>(first == last ? between(a, loadOne<T>(upper + right), columns.weightsOf(i)[1])
                                : between(a, loadOne<T>(lower + left), weight),
                  out + i);
  }
}

template <class T> struct Linear {
  using Work = float;
  using Weight = float;
  static constexpr int taps = 2;
  static constexpr bool blendsEdgesApart = !std::is_same_v<T, float>;

  static auto weights(Interpolation, int /*side*/) { return LinearWeight(); }

  static RowKernels<T, float, float, float> toPlane() {
    return {floatRows<T>(1, taps, taps).across, floatDown<float>(taps, taps)};
  }
  static void edgeOfPlane(Image<const T> src, const Taps<float>& columns, const Taps<float>& rows, Range x, int y,
                          float* out) {
    linearEdge(src, columns, rows, x, y, out, mean);
  }

  static void blend(TapRows<float>&& planes, const float* weights, size_t length, T* dst) {
    wide::blendTwo(std::move(planes), weights, length, dst);
  }
  static T blendEdge(const float* const* planes, const float* weights, size_t i) {
    return fromEdge<T>(mean(planes[0][i], planes[1][i], weights[1]));
  }

  static RowKernels<T, float, float> toResult() {
    return {floatRows<T>(1, taps, taps).across, wide::downTwo<wide::halfUp, T>};
  }
  static void edgeOfResult(Image<const T> src, const Taps<float>& columns, const Taps<float>& rows, Range x, int y,
                           T* out) {
    linearEdge(src, columns, rows, x, y, out,
               [](float a, float b, float weight) { return fromEdge<T>(a + (b - a) * weight); });
  }

 private:
  static float mean(float a, float b, float weight) { return (1 - weight) * a + weight * b; }
};

// Bytes in integers: weights in 1/16384, and planes in 1/64, but whole numbers at the edges.
template <> struct Linear<uint8_t> {
  using Work = int16_t;
  using Weight = int16_t;
  static constexpr int taps = 2;
  static constexpr bool blendsEdgesApart = false;

  static auto weights(Interpolation, int /*side*/) { return LinearWeight(); }

  static RowKernels<uint8_t, int16_t, int16_t, int16_t> toPlane() {
    return {fixedRows(1, taps).across, wide::downToWords};
  }
  static void edgeOfPlane(Image<const uint8_t> src, const Taps<int16_t>& columns, const Taps<int16_t>& rows, Range x,
                          int y, int16_t* out) {
    linearEdge(src, columns, rows, x, y, out, [](int a, int b, int weight) { return 64 * mean(a, b, weight); });
  }

  static void blend(TapRows<int16_t>&& planes, const int16_t* weights, size_t length, uint8_t* dst) {
    fixedRows(1, taps).down(std::move(planes), weights, length, dst);
  }

  static FixedRows toResult() { return fixedRows(1, taps); }
  static void edgeOfResult(Image<const uint8_t> src, const Taps<int16_t>& columns, const Taps<int16_t>& rows, Range x,
                           int y, uint8_t* out) {
    linearEdge(src, columns, rows, x, y, out, mean);
  }

 private:
  static int mean(int a, int b, int weight) { return (a * (16384 - weight) + b * weight + 8192) >> 14; }
};

// ---- Cubic

// Four taps of which those that read the same sample are one, with the sum of their weights.
struct JoinedTaps {
  JoinedTaps(const Taps<float>& taps, int position) : first(taps.clamp(taps.first(position))) {
    const float* all = taps.weightsOf(position);
    weights[0] = all[0];
    for (int k = 1, source = taps.first(position) + 1; k < 4; ++k, ++source)
      if (source > taps.lowest && source <= taps.highest)
        weights[count++] = all[k];
      else
        weights[count - 1] += all[k];
  }
  // sample(source) is a float or a vector of them.
  template <class Sample> auto sum(Sample sample) const {
    using Value = decltype(sample(first));
    const auto tap = [&](int k) {
      if constexpr (std::is_same_v<Value, float>)
        return weights[k] * sample(first + k);
      else
        return splat(weights[k]) * sample(first + k);
    };
    Value sum = tap(0);
    for (int k = 1; k < count; ++k) sum = sum + tap(k);
    return sum;
  }

 private:
  int first, count = 1;
  float weights[4];
};

template <class T> struct Cubic {
  using Work = float;
  using Weight = float;
  static constexpr int taps = 4;
  static constexpr bool blendsEdgesApart = true;

  static auto weights(Interpolation method, int side) {
    return [=](double fraction, float* weights) {
      if (side < 3) {  // too short for a cubic: linear along this side
        weights[0] = weights[3] = 0;
        weights[2] = static_cast<float>(fraction);
        weights[1] = 1 - weights[2];
      } else if (method == InterpolationCubic) {
        LagrangeWeights()(fraction, weights);
      } else {
        const CubicWeights weigh = method == InterpolationBSpline   ? CubicWeights(1, 0)
                                   : method == InterpolationCubicBC ? CubicWeights(0, 0.5f)
                                                                    : CubicWeights(0.5f, 0.3f);
        weigh(fraction, weights);
      }
    };
  }

  static RowKernels<T, float, float, float> toPlane() {
    return {floatRows<T>(1, taps, taps).across, floatDown<float>(taps, taps)};
  }
  static void edgeOfPlane(Image<const T> src, const Taps<float>& columns, const Taps<float>& rows, Range x, int y,
                          float* out) {
    const JoinedTaps down(rows, y);
    const auto one = [&](int i) {
      const JoinedTaps across(columns, i);
      out[i] = down.sum([&](int row) {
        const T* samples = src.row(row);
        return across.sum([=](int column) { return static_cast<float>(loadOne<T>(samples + column)); });
      });
    };
    const Range inner = columns.inside(x);
    int i = x.begin;
    for (; i < inner.begin; ++i) one(i);
    for (; i + 4 <= inner.end; i += 4) {
      const Vec<float> four = down.sum([&](int row) {
        const auto products = [&](int k) {
          return load(columns.weightsOf(k)) * loadAs<float>(src.row(row) + columns.first(k));
        };
        Vec<float> a = products(i), b = products(i + 1), c = products(i + 2), d = products(i + 3);
        transpose4(a, b, c, d);
        return a + b + c + d;
      });
      store(four, out + i);
    }
    for (; i < x.end; ++i) one(i);
  }

  static void blend(TapRows<float>&& planes, const float* weights, size_t length, T* dst) {
    wide::blendFour(std::move(planes), weights, length, dst);
  }
  static T blendEdge(const float* const* planes, const float* weights, size_t i) {
    return fromEdge<T>(planes[0][i] * weights[0] + planes[1][i] * weights[1] + planes[2][i] * weights[2] +
                       planes[3][i] * weights[3]);
  }
};

}  // namespace ozri
