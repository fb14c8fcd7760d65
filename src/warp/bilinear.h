// The linear sampler: the four pixels around a position, blended.
#pragma once

#include "warp/edges.h"
#include "warp/pixels.h"

namespace ozri {

// The last step of a blend moves from the upper row's value towards the lower row's, which is p + m: a pixel, and what
// its neighbour adds to it. Fixed: the order in which that is done, for each kind of image.
struct PixelFirst {
  template <class V> V operator()(V top, V p, V m, V down) const { return top + down * ((p - top) + m); }
};
struct RowFirst {
  template <class V> V operator()(V top, V p, V m, V down) const { return top + down * ((p + m) - top); }
};
struct PixelLast {
  template <class V> V operator()(V top, V p, V m, V down) const { return top + down * ((m - top) + p); }
};

// Two rows under a position: their left pixels, and what the right ones have more.
template <class V> struct Square { V upper, upperMore, lower, lowerMore; };
template <class Order, class V> inline V blend(const Square<V>& s, V right, V down) {
  return Order()(s.upper + s.upperMore * right, s.lower, s.lowerMore * right, down);
}
template <class V> inline Square<V> square(V p00, V p01, V p10, V p11) { return {p00, p01 - p00, p10, p11 - p10}; }

// Four pixels of one channel and the ones to their right, a lane for each: pixel(k) tells where they lie.
template <class T, class At> inline Neighbours<T, 1> gatherPairs(At pixel) {
  if constexpr (std::is_same_v<T, float>) {
    const auto two = [&](int k) {
      return _mm_castsi128_ps(_mm_set_epi64x(loadOne<int64_t>(pixel(k + 1)), loadOne<int64_t>(pixel(k))));
    };
    const __m128 low = two(0), high = two(2);
    return {Vec<float>{_mm_shuffle_ps(low, high, 0x88)}, Vec<float>{_mm_shuffle_ps(low, high, 0xDD)}};
  } else {
    const auto one = [&](int k) { return loadOne<int32_t>(pixel(k)); };
    const __m128i pairs = _mm_set_epi32(one(3), one(2), one(1), one(0)), left = _mm_slli_epi32(pairs, 16);
    if constexpr (std::is_signed_v<T>)
      return {toFloat(Vec<int32_t>{_mm_srai_epi32(left, 16)}), toFloat(Vec<int32_t>{_mm_srai_epi32(pairs, 16)})};
    else
      return {toFloat(Vec<int32_t>{_mm_srli_epi32(left, 16)}), toFloat(Vec<int32_t>{_mm_srli_epi32(pairs, 16)})};
  }
}

// Pairs of bytes as 16-bit words, of four pixels in an upper row and then of four in a lower one.
template <class Upper, class Lower> inline __m128i gatherBytePairs(Upper upper, Lower lower) {
  const auto pair = [](const void* p) { return static_cast<int16_t>(loadOne<uint16_t>(p)); };
  __m128i pairs = _mm_cvtsi32_si128(loadOne<uint16_t>(upper(0)));
  pairs = _mm_insert_epi16(pairs, pair(upper(1)), 1);
  pairs = _mm_insert_epi16(pairs, pair(upper(2)), 2);
  pairs = _mm_insert_epi16(pairs, pair(upper(3)), 3);
  pairs = _mm_insert_epi16(pairs, pair(lower(0)), 4);
  pairs = _mm_insert_epi16(pairs, pair(lower(1)), 5);
  pairs = _mm_insert_epi16(pairs, pair(lower(2)), 6);
  return _mm_insert_epi16(pairs, pair(lower(3)), 7);
}

namespace wide {

// 8-bit pixels with three channels, and the ones to their right: each side's elements lie one behind the other, so that
// the rest is arithmetic along rows.
struct ThreeBytePairs {
  alignas(32) uint8_t left[3 * warpBlock + 1], right[3 * warpBlock + 1];

  void copy(const Pixel<uint8_t, 3>* from, int i) {
    // Four bytes from the beginning of a pair, and four up to its end.
    storeOne<uint32_t>(loadOne<uint32_t>(from), left + 3 * i);
    storeOne<uint32_t>(loadOne<uint32_t>(from->bytes + 2) >> 8, right + 3 * i);
  }
};

// Vector k of a row in which each lane of `v` stands three times.
template <int k> inline Vec<float> eachThrice(Vec<float> v) {
  struct Lanes {
    int32_t at[lanes<float>];
  };
  alignas(32) static constexpr Lanes from = [] {
    Lanes all{};
    for (int j = 0; j < static_cast<int>(lanes<float>); ++j) all.at[j] = (k * static_cast<int>(lanes<float>) + j) / 3;
    return all;
  }();
  return hn::TableLookupLanes(v, hn::SetTableIndices(Tag<float>(), from.at));
}

template <class Order, class Upper, class Lower>
inline void blendThreeBytes(int n, Pixel<uint8_t, 3>* dst, const Fractions<float>& cell, Upper upper, Lower lower) {
  ThreeBytePairs above, below;
  for (int i = 0; i < n; ++i) {
    above.copy(upper(i), i);
    below.copy(lower(i), i);
  }
  alignas(32) float values[3 * warpBlock];
  for (int i = 0; i < n; i += lanes<float>) {
    const Vec<float> right = load(cell.right + i), down = load(cell.down + i);
    const auto part = [&](size_t at, Vec<float> right, Vec<float> down) {
      const auto tap = [=](const uint8_t* row) { return loadAs<float>(row + at); };
      store(blend<Order>(square(tap(above.left), tap(above.right), tap(below.left), tap(below.right)), right, down),
            values + at);
    };
    part(3 * i, eachThrice<0>(right), eachThrice<0>(down));
    part(3 * i + lanes<float>, eachThrice<1>(right), eachThrice<1>(down));
    part(3 * i + 2 * lanes<float>, eachThrice<2>(right), eachThrice<2>(down));
  }
  writeRow(3 * static_cast<size_t>(n), dst->bytes, [&](size_t i) { return load(values + i); });
}

// The squares of 8-bit pixels with one channel: the upper pair of bytes, and then the lower one.
struct ByteSquares {
  alignas(32) int32_t at[warpBlock];

  template <class Upper, class Lower> ByteSquares(int n, Upper upper, Lower lower) {
#pragma GCC unroll 4
    for (int i = 0; i < n; ++i)
      at[i] = static_cast<int>(loadOne<uint16_t>(upper(i)) | static_cast<uint32_t>(loadOne<uint16_t>(lower(i))) << 16);
  }
};

template <class Order>
inline void blendByteSquares(int n, float* values, const Fractions<float>& cell, const ByteSquares& squares) {
  for (int i = 0; i < n; i += static_cast<int>(lanes<float>)) {
    const FourTaps taps = bytesOf(load(squares.at + i));
    const auto four = square(taps.at[0], taps.at[1], taps.at[2], taps.at[3]);
    store(blend<Order>(four, load(cell.right + i), load(cell.down + i)), values + i);
  }
}

template <class Order, class Upper, class Lower>
inline void blendDoubles(int n, double* dst, const Fractions<double>& cell, Upper upper, Lower lower) {
  constexpr int some = static_cast<int>(lanes<double>);
  alignas(32) double values[warpBlock];
  for (int i = 0; i < n; i += some) {
    // The left pixels of each pair, and the right ones.
    const auto pairs = [i](auto row) {
      const auto at = [&](int k) { return reinterpret_cast<const double*>(row(i + k % some)); };
      return interleaved<double>(loadHalves(at(0), at(2)), loadHalves(at(1), at(3)));
    };
    const Pair<double> above = pairs(upper), below = pairs(lower);
    store(blend<Order>(square(above.low, above.high, below.low, below.high), load(cell.right + i), load(cell.down + i)),
          values + i);
  }
  std::memcpy(dst, values, static_cast<size_t>(n) * sizeof *dst);
}

}  // namespace wide

// Pixels blended from the squares whose left pixels lie at upper(i) and lower(i).
template <class Order, class T, int channels, class Upper, class Lower>
[[gnu::always_inline]] inline void blendSquares(int n, Pixel<T, channels>* dst, const Fractions<Number<T>>& cell,
                                                Upper upper, Lower lower) {
  if constexpr (channels == 1 && sizeof(T) < 8) {
    alignas(32) float values[warpBlock];
    if constexpr (sizeof(T) == 1) {
      wide::blendByteSquares<Order>(n, values, cell, {n, upper, lower});
    } else {
      for (int i = 0; i < n; i += 4) {
        const auto pairs = [=](auto row) { return gatherPairs<T>([=](int k) { return row(i + k); }); };
        const Neighbours<T, 1> above = pairs(upper), below = pairs(lower);
        store(blend<Order>(square(above.left, above.right, below.left, below.right), load(cell.right + i),
                           load(cell.down + i)),
              values + i);
      }
    }
    wide::writeRow(n, reinterpret_cast<T*>(dst), [&](size_t i) { return wide::load(values + i); });
  } else if constexpr (channels == 1) {
    wide::blendDoubles<Order>(n, reinterpret_cast<double*>(dst), cell, upper, lower);
  } else if constexpr (channels == 3 && sizeof(T) == 1) {
    wide::blendThreeBytes<Order>(n, dst, cell, upper, lower);
  } else {
    writePixels<T, channels>(n, dst, [&](int i) {
      const auto [p00, p01] = neighbours(upper(i));
      const auto [p10, p11] = neighbours(lower(i));
      return blend<Order>(square(p00, p01, p10, p11), inAllChannels<T, channels>(cell.right[i]),
                          inAllChannels<T, channels>(cell.down[i]));
    });
  }
}

// For positions inside the source.
template <class T, int channels, class Order> class Bilinear final : public Sampler<PositionRun> {
 public:
  Bilinear(SourceImage<T, channels> src, TapLimits limits)
      : src(src), cells(src.step, {limits.x0, limits.y0}, {limits.x1 - 1, limits.y1 - 1}) {}

  void operator()(const PositionRun& positions, int n, void* dst) const override {
    Places<Number<T>> place;
    cells(positions, n, place);
    fetchNext(src.first, place.offset, n);
    blendSquares<Order>(n, static_cast<Pixel<T, channels>*>(dst), place, place.from(src.first), place.from(src.row(1)));
  }

 private:
  SourceImage<T, channels> src;
  wide::InnerCells<sizeof(Pixel<T, channels>)> cells;
};

// For any position in an image of integers whose last pixels repeat. Beyond its sides a square ends there, with all the
// weight on the last pixel, which is exact for integers; above and below it holds the last row twice.
template <class T, int channels, class Order> class BilinearRepeated final : public Sampler<PositionRun> {
 public:
  explicit BilinearRepeated(const LimitedSource<T, channels>& source) : source(source) {}

  void operator()(const PositionRun& positions, int n, void* dst) const override {
    const auto [src, limits] = source;
    Cells<float> cell;
    wide::AnyCells()(positions, n, cell);
    const Pixel<T, channels>*upper[warpBlock], *lower[warpBlock];
    for (int i = 0; i < n; ++i) {
      const int x = cell.x[i], y = cell.y[i], left = std::clamp(x, limits.x0, limits.x1 - 1);
      cell.right[i] = x < limits.x0 ? 0 : x >= limits.x1 ? 1 : cell.right[i];
      upper[i] = src.row(std::clamp(y, limits.y0, limits.y1)) + left;
      lower[i] = src.row(std::clamp(y + 1, limits.y0, limits.y1)) + left;
    }
    for (int i = n; i % 4; ++i) {  // pixels are read in groups
      upper[i] = upper[n - 1];
      lower[i] = lower[n - 1];
    }
    blendSquares<Order>(
        n, static_cast<Pixel<T, channels>*>(dst), cell, [&](int i) { return upper[i]; },
        [&](int i) { return lower[i]; });
  }

 private:
  LimitedSource<T, channels> source;
};

// For any position: the edge tells what lies beyond the source.
template <class T, int channels, class Order> class BilinearEdge final : public Sampler<PositionRun> {
 public:
  explicit BilinearEdge(const Edge<T, channels>& edge) : edge(edge) {}

  void operator()(const PositionRun& positions, int n, void* dst) const override {
    Cells<Number<T>> cell;
    wide::AnyCells()(positions, n, cell);
    writePixels<T, channels>(n, static_cast<Pixel<T, channels>*>(dst), [&](int i) {
      const int x = cell.x[i];
      const auto upper = edge.row(cell.y[i]), lower = edge.row(cell.y[i] + 1);
      return blend<Order>(square(lanesOf(upper(x)), lanesOf(upper(x + 1)), lanesOf(lower(x)), lanesOf(lower(x + 1))),
                          inAllChannels<T, channels>(cell.right[i]), inAllChannels<T, channels>(cell.down[i]));
    });
  }

 private:
  Edge<T, channels> edge;
};

template <class T, int channels, class Order, class ConstantOrder> class LinearSamplers {
 public:
  LinearSamplers(SourceImage<T, channels> src, RoiSize size, const Pixel<T, channels>& colour)
      : LinearSamplers(src, TapLimits{0, 0, size.width - 1, size.height - 1}, colour) {}

  WarpSamplers<Sampler<PositionRun>> all() const { return {inner, repeatedEdge, constantEdge}; }

 private:
  using RepeatedEdge =
      std::conditional_t<std::is_integral_v<T>, BilinearRepeated<T, channels, Order>, BilinearEdge<T, channels, Order>>;

  LinearSamplers(SourceImage<T, channels> src, TapLimits limits, const Pixel<T, channels>& colour)
      : inner(src, limits), repeatedEdge({src, limits}), constantEdge({src, limits, colour}) {}

  Bilinear<T, channels, Order> inner;
  RepeatedEdge repeatedEdge;
  BilinearEdge<T, channels, ConstantOrder> constantEdge;
};

}  // namespace ozri
