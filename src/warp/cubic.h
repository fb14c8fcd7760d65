// The cubic sampler: the sixteen pixels around a position under a filter with two parameters.
#pragma once

#include "core/registers.h"
#include "warp/edges.h"
#include "warp/pixels.h"
#include "warp/spec.h"

namespace ozri {

// The weights of four taps, for several pixels in lanes.
template <class V> struct FilterWeights { V at[4]; };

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

  template <class V> [[gnu::always_inline]] FilterWeights<V> operator()(V fraction) const {
    constexpr bool isDouble = sizeof(Number) == 8;
    const auto above = [=](double least, V v) {
      return hn::IfThenElseZero(hn::Abs(fraction) > inAllLanes<V>(least), v);
    };
    const V t = above(isDouble ? 1e-32 : 1e-16, fraction), square = fraction * fraction;
    const V t2 = above(isDouble ? 1e-16 : 1e-8, square),
            t3 = above(isDouble ? 2.1544e-11 : 4.6416e-6, square * fraction);
    const V outer = inAllLanes<V>(outerCube) * t3, inner = inAllLanes<V>(innerCube) * t3;
    return {inAllLanes<V>(side) - t * inAllLanes<V>(sideSlope) + inAllLanes<V>(outerSquare) * t2 + outer,
            inAllLanes<V>(innerSquare) * t2 + inAllLanes<V>(centre) + inner,
            t * inAllLanes<V>(sideSlope) + inAllLanes<V>(side) - inAllLanes<V>(nearSquare) * t2 - inner,
            hn::Neg(outer) - inAllLanes<V>(farSquare) * t2};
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
struct FirstToLast {
  template <class V> static V across(const V* values, const V* weights) {
    return values[0] * weights[0] + values[1] * weights[1] + values[2] * weights[2] + values[3] * weights[3];
  }
  template <class V> static V down(const V* rows, const V* weights) { return across(rows, weights); }
};

namespace wide {

// A vector whose elements four(i) gives, four at a time.
template <class Four> inline auto inFours(Four four) {
  if constexpr (vectorSize == 16) {
    return four(0);
  } else {
    const auto low = four(0), high = four(4);
    return hn::Combine(Tag<hn::TFromV<decltype(low)>>(), high, low);
  }
}

// The numbers one(i).
template <class One> inline Vec<int32_t> gather(One one) {
  return inFours([&](int i) { return ozri::Vec<int32_t>{_mm_set_epi32(one(i + 3), one(i + 2), one(i + 1), one(i))}; });
}

// Runs of four pixels with one channel, which begin at at(i): tap k of each run in at[k].
template <class T, class At> inline FourTaps gatherRuns(At at) {
  if constexpr (sizeof(T) == 1) {
    return bytesOf(gather([&](int i) { return loadOne<int32_t>(at(i)); }));
  } else {
    const auto runs = [&](int k) {
      return inFours([&](int i) { return ozri::loadAs<float>(reinterpret_cast<const T*>(at(i + k))); });
    };
    FourTaps v{{runs(0), runs(1), runs(2), runs(3)}};
    transpose4(v.at[0], v.at[1], v.at[2], v.at[3]);
    return v;
  }
}

// Pixels with one channel, in lanes. The sums of each row are stored at once: else the compiler would convert all
// sixteen taps first, for which there are too few registers.
template <class Sum, class T, class Filter>
inline void weighRuns(int n, float* values, const Places<float>& cell, SourceImage<T, 1> taps, Filter filter) {
  const char* rows[4];
  for (int k = 0; k < 4; ++k) rows[k] = reinterpret_cast<const char*>(taps.row(k));
  alignas(32) float sums[4][warpBlock];
  for (int i = 0; i < n; i += static_cast<int>(lanes<float>)) {
    const auto weights = filter(load(cell.right + i));
    ptrdiff_t places[lanes<float>];  // what lies in memory is loaded again after every store
    for (size_t j = 0; j < lanes<float>; ++j) places[j] = static_cast<ptrdiff_t>(cell.offset[i + j]);
    for (int k = 0; k < 4; ++k) {
      const FourTaps run = gatherRuns<T>([&](int j) { return rows[k] + places[j]; });
      store(Sum::across(run.at, weights.at), sums[k] + i);
    }
  }
  for (int i = 0; i < n; i += static_cast<int>(lanes<float>)) {
    const auto weights = filter(load(cell.down + i));
    const Vec<float> all[4] = {load(sums[0] + i), load(sums[1] + i), load(sums[2] + i), load(sums[3] + i)};
    store(Sum::down(all, weights.at), values + i);
  }
}

}  // namespace wide

// Pixels made of sixteen, which begin at the cells' places in `taps`. The filter gives weights for the fractions of
// cells, and Sum the order in which pixels and then rows add up.
template <class Sum, class T, int channels, class Filter>
inline void weighSixteen(int n, Pixel<T, channels>* dst, const Places<Number<T>>& cell, SourceImage<T, channels> taps,
                         Filter filter) {
  if (n <= 0) return;
  if constexpr (channels == 1 && sizeof(T) < 8) {
    alignas(32) float values[warpBlock];
    wide::weighRuns<Sum>(n, values, cell, taps, filter);
    wide::writeRow(n, reinterpret_cast<T*>(dst), [&](size_t i) { return wide::load(values + i); });
  } else {
    const wide::TapWeights<Number<T>> across(filter, cell.right, n), down(filter, cell.down, n);
    const auto corner = cell.from(taps.first);
    writePixels<T, channels>(n, dst, [&](int i) {
      const SourceImage<T, channels> square(corner(i), taps.step);
      PixelLanes<T, channels> weights[4], downward[4], sums[4];
      for (int k = 0; k < 4; ++k) weights[k] = inAllChannels<T, channels>(across.at[k][i]);
      for (int k = 0; k < 4; ++k) downward[k] = inAllChannels<T, channels>(down.at[k][i]);
      for (int k = 0; k < 4; ++k) {
        const auto* run = square.row(k);
        const auto [a, b] = neighbours(run);
        const auto [c, d] = neighbours(run + 2);
        const PixelLanes<T, channels> values[4] = {a, b, c, d};
        sums[k] = Sum::across(values, weights);
        if constexpr (sizeof(T) < 8) inFewRegisters(sums[k]);
      }
      return Sum::down(sums, downward);
    });
  }
}

// For positions with all taps in the source.
template <class T, int channels> class Bicubic final : public Sampler<PositionRun> {
 public:
  Bicubic(SourceImage<T, channels> src, TapLimits limits, const CubicFilter<Number<T>>& filter)
      : src(src), cells(src.step, {limits.x0 + 1, limits.y0 + 1}, {limits.x1 - 2, limits.y1 - 2}), filter(filter) {}

  void operator()(const PositionRun& positions, int n, void* dst) const override {
    // What lies in memory is loaded again after every store: hence the copy.
    const CubicFilter<Number<T>> filter = this->filter;
    Places<Number<T>> place;
    cells(positions, n, place);
    weighSixteen<FirstToLast>(n, static_cast<Pixel<T, channels>*>(dst), place, {src.row(-1) - 1, src.step}, filter);
  }

 private:
  SourceImage<T, channels> src;
  wide::InnerCells<sizeof(Pixel<T, channels>)> cells;
  CubicFilter<Number<T>> filter;
};

// For any position: the edge tells what lies beyond the source.
template <class T, int channels> class BicubicEdge final : public Sampler<PositionRun> {
 public:
  BicubicEdge(const Edge<T, channels>& edge, const CubicFilter<Number<T>>& filter) : edge(edge), filter(filter) {}

  void operator()(const PositionRun& positions, int n, void* dst) const override {
    Cells<Number<T>> cell;
    wide::AnyCells()(positions, n, cell);
    const wide::TapWeights<Number<T>> across(filter, cell.right, n), down(filter, cell.down, n);
    writePixels<T, channels>(n, static_cast<Pixel<T, channels>*>(dst), [&](int i) {
      PixelLanes<T, channels> weights[4], downward[4], sums[4];
      for (int k = 0; k < 4; ++k) weights[k] = inAllChannels<T, channels>(across.at[k][i]);
      for (int k = 0; k < 4; ++k) downward[k] = inAllChannels<T, channels>(down.at[k][i]);
      for (int k = 0; k < 4; ++k) {
        PixelLanes<T, channels> values[4];
        const auto row = edge.row(cell.y[i] - 1 + k);
        for (int j = 0; j < 4; ++j) values[j] = lanesOf(row(cell.x[i] - 1 + j));
        sums[k] = FirstToLast::across(values, weights);
      }
      return FirstToLast::down(sums, downward);
    });
  }

 private:
  Edge<T, channels> edge;
  CubicFilter<Number<T>> filter;
};

// For any position in an image of one channel whose last pixels repeat. The taps come to lie side by side, as if all
// were inside: so pixels go in lanes.
template <class T> class BicubicRepeated final : public Sampler<PositionRun> {
 public:
  BicubicRepeated(const LimitedSource<T, 1>& source, const CubicFilter<float>& filter)
      : source(source), filter(filter) {}

  void operator()(const PositionRun& positions, int n, void* dst) const override {
    Cells<float> cell;
    wide::AnyCells()(positions, n, cell);
    Places<float> place;
    static_cast<Fractions<float>&>(place) = cell;
    T taps[4][4 * warpBlock];
    const auto [src, limits] = source;
    for (int i = 0; i < n; ++i) {
      const auto column = [&, x = cell.x[i] - 1](int j) { return std::clamp(x + j, limits.x0, limits.x1); };
      const int y = cell.y[i] - 1, first = column(0), several = column(3) - first;
      for (int k = 0; k < 4; ++k) {
        const T* row = reinterpret_cast<const T*>(src.row(std::clamp(y + k, limits.y0, limits.y1)));
        T* to = taps[k] + 4 * i;
        if (several == 0)
          std::fill_n(to, 4, loadOne<T>(row + first));
        else if (several == 3)
          std::memcpy(to, row + first, 4 * sizeof(T));
        else
          for (int j = 0; j < 4; ++j) to[j] = loadOne<T>(row + column(j));
      }
    }
    for (int i = 0; i < (n + 7) / 8 * 8; ++i) place.offset[i] = std::min(i, n - 1) * int64_t{4 * sizeof(T)};
    weighSixteen<FirstToLast>(n, static_cast<Pixel<T, 1>*>(dst), place,
                              {reinterpret_cast<const Pixel<T, 1>*>(taps[0]), sizeof taps[0]}, filter);
  }

 private:
  LimitedSource<T, 1> source;
  CubicFilter<float> filter;
};

// The pixels that taps may read: sides in memory have one more.
inline TapLimits cubicLimits(RoiSize src, BorderType border) {
  // Fixed: on the left and at the top only where all sides are in memory, or where the border is transparent.
  const bool each = allInMemory(border) || baseOf(border) == BorderTransparent;
  return {each && border & BorderInMemoryLeft ? -1 : 0, each && border & BorderInMemoryTop ? -1 : 0,
          border & BorderInMemoryRight ? src.width : src.width - 1,
          border & BorderInMemoryBottom ? src.height : src.height - 1};
}

template <class T, int channels> class CubicSamplers {
 public:
  CubicSamplers(SourceImage<T, channels> src, TapLimits limits, const CubicFilter<Number<T>>& filter,
                const Pixel<T, channels>& colour)
      : inner(src, limits, filter), repeatedEdge({src, limits}, filter), constantEdge({src, limits, colour}, filter) {}

  WarpSamplers<Sampler<PositionRun>> all() const { return {inner, repeatedEdge, constantEdge}; }

 private:
  using RepeatedEdge = std::conditional_t<channels == 1 && sizeof(T) < 8, BicubicRepeated<T>, BicubicEdge<T, channels>>;

  Bicubic<T, channels> inner;
  RepeatedEdge repeatedEdge;
  BicubicEdge<T, channels> constantEdge;
};

}  // namespace ozri
