// The cubic sampler: the sixteen pixels around a position under a filter with two parameters.
#pragma once

#include "warp/edges.h"
#include "warp/pixels.h"
#include "warp/spec.h"

namespace ozri {

// The weights of four taps, for several pixels in lanes.
template <class V> struct FilterWeights { V at[4]; };
template <class V> inline V inEach(double value) { return hn::Set(hn::DFromV<V>(), static_cast<hn::TFromV<V>>(value)); }

// The weights of the four taps around a fraction. Fixed: the order of all operations; fractions so small that their
// square or cube would hardly be a number count as 0 there.
template <class Number> class CubicFilter {
 public:
  CubicFilter(double b, double c)
      : side(static_cast<Number>(1.0 / 6 * b)),
        sideSlope(static_cast<Number>(0.5 * b + c)),
        outerSquare(static_cast<Number>(0.5 * b + c + c)),
        outerCube(static_cast<Number>(-1.0 / 6 * b - c)),
        centre(static_cast<Number>(-1.0 / 3 * b + 1)),
        innerSquare(static_cast<Number>(b - 3 + b + c)),
        innerCube(static_cast<Number>(-1.5 * b + 2 - c)),
        nearSquare(static_cast<Number>(2.5 * b - 3 + c + c)),
        farSquare(static_cast<Number>(c)) {}

  template <class V> FilterWeights<V> operator()(V fraction) const {
    const auto from = [&](double least, V v) { return hn::IfThenElseZero(hn::Abs(fraction) > inEach<V>(least), v); };
    constexpr bool wide = sizeof(Number) == 8;
    const V t = from(wide ? 1e-32 : 1e-16, fraction), square = fraction * fraction;
    const V t2 = from(wide ? 1e-16 : 1e-8, square), t3 = from(wide ? 2.1544e-11 : 4.6416e-6, square * fraction);
    const V outer = inEach<V>(outerCube) * t3, inner = inEach<V>(innerCube) * t3;
    return {inEach<V>(side) - t * inEach<V>(sideSlope) + inEach<V>(outerSquare) * t2 + outer,
            inEach<V>(innerSquare) * t2 + inEach<V>(centre) + inner,
            t * inEach<V>(sideSlope) + inEach<V>(side) - inEach<V>(nearSquare) * t2 - inner,
            hn::Neg(outer) - inEach<V>(farSquare) * t2};
  }

 private:
  Number side, sideSlope, outerSquare, outerCube, centre, innerSquare, innerCube, nearSquare, farSquare;
};

namespace wide {

// The weights of a block of pixels, tap by tap.
template <class Number> struct TapWeights {
  alignas(32) Number at[4][warpBlock];

  // By value: what lies in memory is loaded again after every store.
  template <class Filter> TapWeights(Filter filter, const Number* fractions, int n) {
    for (int i = 0; i < n; i += static_cast<int>(lanes<Number>)) {
      const auto weights = filter(load(fractions + i));
      for (int k = 0; k < 4; ++k) store(weights.at[k], at[k] + i);
    }
  }
};

}  // namespace wide

// Weighted from the first to the last. Fixed: in that order.
struct InTurn {
  template <class V> static V across(const V* values, const V* weights) {
    return values[0] * weights[0] + values[1] * weights[1] + values[2] * weights[2] + values[3] * weights[3];
  }
  template <class V> static V down(const V* rows, const V* weights) { return across(rows, weights); }
};

// Four runs of four pixels with one channel: at[k] has pixel k of each run.
template <class T> struct FourRuns { Vec<float> at[4]; };
template <class T> inline FourRuns<T> gatherFour(const Pixel<T, 1>* const* runs) {
  __m128 v[4];
  for (int k = 0; k < 4; ++k) v[k] = fourFloats<T>(loadBytes<T, 4 * sizeof(T)>(runs[k])).raw;
  _MM_TRANSPOSE4_PS(v[0], v[1], v[2], v[3]);
  return {Vec<float>{v[0]}, Vec<float>{v[1]}, Vec<float>{v[2]}, Vec<float>{v[3]}};
}

namespace wide {

// 8-bit pixels with one channel are copied first, so that the rest is arithmetic along rows.
template <class Sum, class Corner, class Filter>
inline void weighBytes(int n, float* values, const Fractions<float>& cell, Corner corner, ptrdiff_t step,
                       const Filter& filter) {
  alignas(32) int32_t runs[4][warpBlock];
  for (int i = 0; i < n; i += 4) {
    const Pixel<uint8_t, 1>* first[4];
    for (int k = 0; k < 4; ++k) first[k] = corner(i + k);
    for (int k = 0; k < 4; ++k) {
      const auto run = [&](int j) { return loadOne<int32_t>(SourceImage<uint8_t, 1>(first[j], step).row(k)); };
      // Each number by itself would take longer to store.
      _mm_store_si128(reinterpret_cast<__m128i*>(runs[k] + i), _mm_set_epi32(run(3), run(2), run(1), run(0)));
    }
  }
  const TapWeights<float> across(filter, cell.right, n), down(filter, cell.down, n);
  for (int i = 0; i < n; i += static_cast<int>(lanes<float>)) {
    const auto weights = [i](const TapWeights<float>& taps) {
      return FilterWeights<Vec<float>>{
          {load(taps.at[0] + i), load(taps.at[1] + i), load(taps.at[2] + i), load(taps.at[3] + i)}};
    };
    const auto columns = weights(across), rows = weights(down);
    Vec<float> sums[4];
    for (int k = 0; k < 4; ++k) sums[k] = Sum::across(bytesOf(load(runs[k] + i)).at, columns.at);
    store(Sum::down(sums, rows.at), values + i);
  }
}

}  // namespace wide

// Pixels made of sixteen, whose first lies at corner(i). The filter gives weights for the fractions of cells, and Sum
// the order in which pixels and then rows add up.
template <class Sum, class T, int channels, class Corner, class Filter>
inline void weighSixteen(int n, Pixel<T, channels>* dst, const Fractions<Number<T>>& cell, Corner corner,
                         ptrdiff_t step, const Filter& filter) {
  if (n <= 0) return;
  if constexpr (channels == 1 && sizeof(T) < 8) {
    alignas(32) float values[warpBlock];
    if constexpr (sizeof(T) == 1) {
      wide::weighBytes<Sum>(n, values, cell, corner, step, filter);
    } else {
      for (int i = 0; i < n; i += 4) {
        const Pixel<T, 1>* runs[4];
        for (int k = 0; k < 4; ++k) runs[k] = corner(i + k);
        const auto across = filter(load(cell.right + i)), down = filter(load(cell.down + i));
        Vec<float> sums[4];
        for (Vec<float>& sum : sums) {
          sum = Sum::across(gatherFour<T>(runs).at, across.at);
          for (auto*& run : runs) run = SourceImage<T, 1>(run, step).row(1);
        }
        store(Sum::down(sums, down.at), values + i);
      }
    }
    wide::writeRow(n, reinterpret_cast<T*>(dst), [&](size_t i) { return wide::load(values + i); });
  } else {
    const wide::TapWeights<Number<T>> across(filter, cell.right, n), down(filter, cell.down, n);
    writePixels<T, channels>(n, dst, [&](int i) {
      const SourceImage<T, channels> taps(corner(i), step);
      PixelLanes<T> weights[4], downward[4], sums[4];
      for (int k = 0; k < 4; ++k) weights[k] = inAllLanes<T>(across.at[k][i]);
      for (int k = 0; k < 4; ++k) downward[k] = inAllLanes<T>(down.at[k][i]);
      for (int k = 0; k < 4; ++k) {
        const auto* run = taps.row(k);
        const auto [a, b] = neighbours(run);
        const auto [c, d] = neighbours(run + 2);
        const PixelLanes<T> values[4] = {a, b, c, d};
        sums[k] = Sum::across(values, weights);
      }
      return Sum::down(sums, downward);
    });
  }
}

// For positions with all taps in the source.
template <class T, int channels> class Bicubic {
 public:
  Bicubic(SourceImage<T, channels> src, Reach reach, const CubicFilter<Number<T>>& filter)
      : src(src), cells(src.step, {reach.x0 + 1, reach.y0 + 1}, {reach.x1 - 2, reach.y1 - 2}), filter(filter) {}

  void operator()(const PositionRun& positions, int n, Pixel<T, channels>* dst) const {
    // What lies in memory is loaded again after every store: hence the copy.
    const CubicFilter<Number<T>> filter = this->filter;
    Places<Number<T>> place;
    cells(positions, n, place);
    weighSixteen<InTurn>(n, dst, place, place.from(src.row(-1) - 1), src.step, filter);
  }

 private:
  SourceImage<T, channels> src;
  wide::InnerCells<sizeof(Pixel<T, channels>)> cells;
  CubicFilter<Number<T>> filter;
};

// For any position: the edge tells what lies beyond the source.
template <class T, int channels, class Edge> struct BicubicEdge {
  Edge tap;
  CubicFilter<Number<T>> filter;

  void operator()(const PositionRun& positions, int n, Pixel<T, channels>* dst) const {
    Cells<Number<T>> cell;
    wide::AnyCells()(positions, n, cell);
    const wide::TapWeights<Number<T>> across(filter, cell.right, n), down(filter, cell.down, n);
    writePixels<T, channels>(n, dst, [&](int i) {
      PixelLanes<T> weights[4], downward[4], sums[4];
      for (int k = 0; k < 4; ++k) weights[k] = inAllLanes<T>(across.at[k][i]);
      for (int k = 0; k < 4; ++k) downward[k] = inAllLanes<T>(down.at[k][i]);
      for (int k = 0; k < 4; ++k) {
        PixelLanes<T> values[4];
        for (int j = 0; j < 4; ++j) values[j] = lanesOf(tap(cell.x[i] - 1 + j, cell.y[i] - 1 + k));
        sums[k] = InTurn::across(values, weights);
      }
      return InTurn::down(sums, downward);
    });
  }
};

// The pixels that taps may read: sides in memory have one more.
inline Reach cubicReach(RoiSize src, BorderType border) {
  // Fixed: on the left and at the top only where all sides are in memory, or where the border is transparent.
  const bool each = allInMemory(border) || baseOf(border) == BorderTransparent;
  return {each && border & BorderInMemoryLeft ? -1 : 0, each && border & BorderInMemoryTop ? -1 : 0,
          border & BorderInMemoryRight ? src.width : src.width - 1,
          border & BorderInMemoryBottom ? src.height : src.height - 1};
}

template <class T, int channels> struct CubicSamplers {
  Bicubic<T, channels> inner;
  BicubicEdge<T, channels, RepeatedEdge<T, channels>> repeatedEdge;
  BicubicEdge<T, channels, ConstantEdge<T, channels>> constantEdge;

  CubicSamplers(SourceImage<T, channels> src, Reach reach, const CubicFilter<Number<T>>& filter,
                const Pixel<T, channels>& colour)
      : inner(src, reach, filter), repeatedEdge{{src, reach}, filter}, constantEdge{{src, reach, colour}, filter} {}
};

}  // namespace ozri
