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
// With floats top = p = 2^24 and m = 1, p + m rounds back to 2^24 and the difference is 0, where
// the other two orders give 1.
struct RowFirst {
  template <class V> V operator()(V top, V p, V m, V down) const { return top + down * ((p + m) - top); }
};
struct PixelLast {
  template <class V> V operator()(V top, V p, V m, V down) const { return top + down * ((m - top) + p); }
};

// The first digit of a corner is its row, the second its column. For 10, 20 above 30, 50 with
// right = 0.5 and down = 0.25, the upper row gives 15, the lower one 30 + 10, and the result is 15
// + 0.25 * 25 = 21.25.
template <class Order, class V> inline V blend(V p00, V p01, V p10, V p11, V right, V down) {
  return Order()(p00 + (p01 - p00) * right, p10, (p11 - p10) * right, down);
}

// Four pixels of one channel and their neighbours to the right, each in a lane.
template <class T> inline Neighbours<T> gather(const Pixel<T, 1>* const* at) {
  if constexpr (std::is_same_v<T, float>) {
    // Both neighbours come in one load of eight bytes, so the pixel to the right must be readable
    // too. The shuffles then collect the even lanes, which are the left pixels, and the odd ones.
    const auto two = [&](int k) {
      return _mm_castsi128_ps(_mm_set_epi64x(loadOne<int64_t>(at[k + 1]), loadOne<int64_t>(at[k])));
    };
    const __m128 low = two(0), high = two(2);
    return {Vec<float>{_mm_shuffle_ps(low, high, 0x88)}, Vec<float>{_mm_shuffle_ps(low, high, 0xDD)}};
  } else {
    using Both = std::conditional_t<sizeof(T) == 1, uint16_t, int32_t>;
    const auto one = [&](int k) { return static_cast<int32_t>(loadOne<Both>(at[k])); };
    const __m128i pairs = _mm_set_epi32(one(3), one(2), one(1), one(0));
    constexpr int width = 8 * sizeof(T);
    // The left pixel is in the low bits. Each is pushed to the top of its lane and brought back
    // down, which clears the other and extends the sign if there is one. For bytes 200 and 50 the
    // pair is 0x32C8: shifts by 24 and 24 leave 200, by 16 and 24 leave 50.
    __m128i left = _mm_slli_epi32(pairs, 32 - width), right = _mm_slli_epi32(pairs, 32 - 2 * width);
    if constexpr (std::is_signed_v<T>) {
      left = _mm_srai_epi32(left, 32 - width);
      right = _mm_srai_epi32(right, 32 - width);
    } else {
      left = _mm_srli_epi32(left, 32 - width);
      right = _mm_srli_epi32(right, 32 - width);
    }
    return {toFloat(Vec<int32_t>{left}), toFloat(Vec<int32_t>{right})};
  }
}

// For positions inside the source.
template <class T, int channels, class Order> class Bilinear {
 public:
  // The bounds for cells end one short of the last column and row, because a cell also reads x + 1
  // and y + 1. With five columns x1 is 4, and the bound is 3.
  Bilinear(SourceImage<T, channels> src, Reach reach)
      : src(src), cells(reach.x0, reach.y0, reach.x1 - 1, reach.y1 - 1) {}

  template <class Row> void operator()(Row& positions, int n, Pixel<T, channels>* dst) const {
    Cells<Number<T>> cell;
    cells(positions, n, cell);
    if constexpr (channels == 1 && sizeof(T) < 8) {
      writeRow(n, reinterpret_cast<T*>(dst), [&](size_t i) {
        const Pixel<T, 1>*upper[4], *lower[4];
        for (size_t k = 0; k < 4; ++k) {
          upper[k] = src.row(cell.y[i + k]) + cell.x[i + k];
          // An image that begins at the upper pixel has the pixel below it at the start of its row
          // 1.
          lower[k] = SourceImage<T, 1>(upper[k], src.step).row(1);
        }
        const auto [p00, p01] = gather<T>(upper);
        const auto [p10, p11] = gather<T>(lower);
        return blend<Order>(p00, p01, p10, p11, load(cell.right + i), load(cell.down + i));
      });
    } else {
      // Here the lanes hold the channels of one pixel, so its two weights are repeated in all of
      // them.
      writePixels<T, channels>(n, dst, [&](int i) {
        const auto* upper = src.row(cell.y[i]) + cell.x[i];
        const auto [p00, p01] = neighbours(upper);
        const auto [p10, p11] = neighbours(SourceImage<T, channels>(upper, src.step).row(1));
        return blend<Order>(p00, p01, p10, p11, inAllLanes<T>(cell.right[i]), inAllLanes<T>(cell.down[i]));
      });
    }
  }

 private:
  SourceImage<T, channels> src;
  InnerCells cells;
};

// For any position: the edge tells what lies beyond the source.
template <class T, int channels, class Order, class Edge> struct BilinearEdge {
  Edge tap;

  template <class Row> void operator()(Row& positions, int n, Pixel<T, channels>* dst) const {
    Cells<Number<T>> cell;
    AnyCells()(positions, n, cell);
    writePixels<T, channels>(n, dst, [&](int i) {
      const int x = cell.x[i], y = cell.y[i];
      // The four pixels are fetched one by one, since some may lie outside while others do not:
      // with five columns, x = 4 is the last inside and x + 1 is already beyond.
      return blend<Order>(lanesOf(tap(x, y)), lanesOf(tap(x + 1, y)), lanesOf(tap(x, y + 1)),
                          lanesOf(tap(x + 1, y + 1)), inAllLanes<T>(cell.right[i]), inAllLanes<T>(cell.down[i]));
    });
  }
};

// Order serves the inner sampler and the repeated edge, ConstantOrder just the constant one, so
// the rounding of the latter can be chosen separately.
template <class T, int channels, class Order, class ConstantOrder> struct LinearSamplers {
  Bilinear<T, channels, Order> inner;
  BilinearEdge<T, channels, Order, RepeatedEdge<T, channels>> repeatedEdge;
  BilinearEdge<T, channels, ConstantOrder, ConstantEdge<T, channels>> constantEdge;

  // Reach includes its last column and row: a size of 640 by 480 becomes 0, 0, 639, 479, and all
  // three samplers are built from that same reach.
  LinearSamplers(SourceImage<T, channels> src, RoiSize size, const Pixel<T, channels>& colour)
      : LinearSamplers(src, Reach{0, 0, size.width - 1, size.height - 1}, colour) {}

 private:
  LinearSamplers(SourceImage<T, channels> src, Reach reach, const Pixel<T, channels>& colour)
      : inner(src, reach), repeatedEdge{{src, reach}}, constantEdge{{src, reach, colour}} {}
};

}  // namespace ozri
