// Maps: where in the source the pixels of the destination come from.
//
// A map walks through the destination row by row. from(x) begins at a column of the current row, and next() gives one
// pixel's position after the other, as a vector (x, y).
//
// Where four positions are cheaper than four times one, a row has nextFour() too.
//
// Fixed: positions are running sums along rows and from row to row, so where a walk begins shows in last bits.
#pragma once

#include "core/simd.h"
#include "warp/quads.h"

namespace ozri {

template <class Row> inline void nextFour(Row& positions, Vec<double>* p) {
  if constexpr (requires { positions.nextFour(p); }) {
    positions.nextFour(p);
  } else {
    for (int i = 0; i < 4; ++i) p[i] = positions.next();
  }
}

inline Vec<double> both(double x, double y) { return Vec<double>{_mm_set_pd(y, x)}; }

// Warps in double work out each row's beginning afresh.
template <bool afresh> class AffineMap {
 public:
  AffineMap(const Matrix& back, int firstRow)
      : across(both(back.c00, back.c10)),
        down(both(back.c01, back.c11)),
        shift(both(back.c02, back.c12)),
        row(firstRow),
        begin(rowTerm()) {}

  struct Row {
    Vec<double> at, step;
    Vec<double> next() {
      const Vec<double> now = at;
      at = at + step;
      return now;
    }
  };
  Row from(int x) const { return {across * splat<double>(x) + begin, across}; }

  void nextRow() {
    ++row;
    begin = afresh ? rowTerm() : begin + down;
  }

 private:
  Vec<double> rowTerm() const { return down * splat<double>(row) + shift; }
  Vec<double> across, down, shift;
  int row;
  Vec<double> begin;
};

class PerspectiveMap {
 public:
  PerspectiveMap(const Matrix& back, int firstRow)
      : across(both(back.c00, back.c10)),
        down(both(back.c01, back.c11)),
        begin(down * splat<double>(firstRow) + both(back.c02, back.c12)),
        divisorAcross(back.c20),
        divisorDown(back.c21),
        divisor(back.c21 * firstRow + back.c22) {}

  struct Row {
    Vec<double> at, step;
    double divisor, divisorStep;
    Vec<double> next() {
      const Vec<double> now = at * splat(1 / divisor);
      at = at + step;
      divisor += divisorStep;
      return now;
    }
    // Two of the four divisions at a time.
    void nextFour(Vec<double>* p) {
      for (int i = 0; i < 4; i += 2) {
        const double second = divisor + divisorStep;
        const __m128d r = _mm_div_pd(_mm_set1_pd(1), _mm_set_pd(second, divisor));
        p[i] = at * Vec<double>{_mm_unpacklo_pd(r, r)};
        at = at + step;
        p[i + 1] = at * Vec<double>{_mm_unpackhi_pd(r, r)};
        at = at + step;
        divisor = second + divisorStep;
      }
    }
  };
  Row from(int x) const {
    return {across * splat<double>(x) + begin, across, x * divisorAcross + divisor, divisorAcross};
  }

  void nextRow() {
    begin = begin + down;
    divisor += divisorDown;
  }

 private:
  Vec<double> across, down, begin;
  double divisorAcross, divisorDown, divisor;
};

}  // namespace ozri
