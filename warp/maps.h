// Points from maps: a remap reads where each pixel comes from. Runs of points inside the source go to a sampler,
// warpBlock at a time; maps hold floats, or doubles for 64f images.
#pragma once

#include <cmath>

#include "warp/cells.h"

namespace ozri {

// A run of points. Up to the next multiple of four, others may follow, which can be any.
template <class Number> class Points {
 public:
  // `left` is how many the maps have from here on.
  Points(const Number* xs, const Number* ys, int n, int left) : x(xs), y(ys) {
    if (sizeof(Number) == 4 && (n + 3) / 4 * 4 <= left) return;
    std::memcpy(copiedX, xs, n * sizeof(Number));
    std::memcpy(copiedY, ys, n * sizeof(Number));
    std::fill_n(copiedX + n, 3, Number(0));
    std::fill_n(copiedY + n, 3, Number(0));
    x = copiedX;
    y = copiedY;
  }
  Points(const Points&) = delete;

  const Number *x, *y;  // at any address

 private:
  Number copiedX[warpBlock + 4], copiedY[warpBlock + 4];
};

// Points from the first corner to the second, both inclusive. NaN is in no area.
template <class Number> struct Area {
  Number x0, y0, x1, y1;

  bool holds(Number x, Number y) const { return x >= x0 && y >= y0 && x <= x1 && y <= y1; }

  // How many points from the first on lie inside, or how many outside.
  template <bool in = true> int run(const Number* x, const Number* y, int most) const {
    int n = 0;
    if constexpr (sizeof(Number) == 4) {
      for (; n + 4 <= most; n += 4) {
        const __m128 px = load(x + n).raw, py = load(y + n).raw;
        const __m128 inX = _mm_and_ps(_mm_cmpge_ps(px, _mm_set1_ps(x0)), _mm_cmple_ps(px, _mm_set1_ps(x1)));
        const __m128 inY = _mm_and_ps(_mm_cmpge_ps(py, _mm_set1_ps(y0)), _mm_cmple_ps(py, _mm_set1_ps(y1)));
        const int others = _mm_movemask_ps(_mm_and_ps(inX, inY)) ^ (in ? 15 : 0);
        if (others) return n + __builtin_ctz(others);
      }
    }
    while (n < most && holds(loadOne<Number>(x + n), loadOne<Number>(y + n)) == in) ++n;
    return n;
  }
};

// The highest number of a type that isn't above an integer: large ones have no place in a float.
template <class Number> Number notAbove(int v) {
  const Number n = static_cast<Number>(v);
  return static_cast<double>(n) > v ? std::nextafter(n, Number(0)) : n;
}

// How points become cells. A square begins `before` pixels left of a point, and stays inside the image. Its fraction
// counts from pixel number `origin` of the square. `nudge` takes what is a rounding error below a pixel to that pixel.
struct CellRule {
  int before, origin;
  double nudge = 0;
};

template <class Number>
inline void axisCells(const Number* points, int n, CellRule rule, int highest, int32_t* cells, Number* fractions) {
  const Number most = notAbove<Number>(highest), before = rule.before, origin = rule.origin;
  const Number nudge = static_cast<Number>(rule.nudge);
  if constexpr (sizeof(Number) == 4) {
    for (int i = 0; i < n; i += 4) {
      const __m128 p = load(points + i).raw;
      const __m128 whole = _mm_cvtepi32_ps(_mm_cvttps_epi32(_mm_add_ps(p, _mm_set1_ps(nudge))));
      const __m128 cell =
          _mm_max_ps(_mm_min_ps(_mm_sub_ps(whole, _mm_set1_ps(before)), _mm_set1_ps(most)), _mm_setzero_ps());
      store(Vec<int32_t>{_mm_cvttps_epi32(cell)}, cells + i);
      store(Vec<float>{_mm_sub_ps(p, _mm_add_ps(cell, _mm_set1_ps(origin)))}, fractions + i);
    }
  } else {
    for (int i = 0; i < (n + 3) / 4 * 4; ++i) {
      const Number point = loadOne<Number>(points + i);
      const Number cell = std::fmax(std::fmin(std::trunc(point + nudge) - before, most), 0);
      cells[i] = static_cast<int32_t>(cell);
      fractions[i] = point - (cell + origin);
    }
  }
}

template <class Number>
inline void pointCells(const Points<Number>& points, int n, CellRule rule, Point highest, Cells<Number>& cells) {
  axisCells(points.x, n, rule, highest.x, cells.x, cells.right);
  axisCells(points.y, n, rule, highest.y, cells.y, cells.down);
}

}  // namespace ozri
