// Maps that bend: straight lines of a rectangle stay straight, and others become parabolas.
#pragma once

#include "warp/positions.h"

namespace ozri {

// From the destination to the source by coefficients. Fixed: running sums, as in all maps.
class BilinearMap {
 public:
  BilinearMap(const BilinearMatrix& m, int firstRow)
      : twist(both(m.x[0], m.y[0])),
        down(both(m.x[2], m.y[2])),
        across(twist * splat<double>(firstRow) + both(m.x[1], m.y[1])),
        begin(down * splat<double>(firstRow) + both(m.x[3], m.y[3])) {}

  using Row = AffineMap<false>::Row;
  Row from(int x) const { return {across * splat<double>(x) + begin, across}; }

  void nextRow() {
    across = across + twist;
    begin = begin + down;
  }

 private:
  Vec<double> twist, down, across, begin;
};

// From one quadrilateral to another, corner to corner, by way of the unit square.
//
// With e and f as the sides that leave the first corner, and g as what makes the quadrilateral more than a
// parallelogram, the point (u, w) of the square lies at the corner + e u + f w + g u w. That gives a quadratic equation
// for u, and one for w. Both have the same discriminant, and solved as below neither loses digits where sides are
// parallel, or nearly so. The quadrilateral has to be convex and to have an area.
class QuadMap {
 public:
  QuadMap(const Quad& from, const Quad& to, int firstRow) : terms(from, to), row(firstRow) {}

 private:
  // What changes with a point's distance from the corner, along x and y; and what doesn't.
  struct Terms {
    Vertex corner, u, w, bend;
    double area, twist;
    BilinearMatrix toSource;

    Terms(const Quad& from, const Quad& to) : corner(from.at[0]), toSource(bilinearOnto({0, 0, 1, 1}, to)) {
      const Vertex* p = from.at;
      const double sign = runsClockwise(from) ? 1 : -1;
      const Vertex e{p[1].x - p[0].x, p[1].y - p[0].y}, f{p[3].x - p[0].x, p[3].y - p[0].y};
      const Vertex g{p[2].x - p[1].x - f.x, p[2].y - p[1].y - f.y};
      u = {2 * sign * f.y, -2 * sign * f.x};
      w = {-2 * sign * e.y, 2 * sign * e.x};
      bend = {sign * g.y, -sign * g.x};
      area = sign * (e.x * f.y - e.y * f.x);
      twist = 2 * sign * (g.x * f.y - g.y * f.x);
    }
  };

 public:
  class Row {
   public:
    Row(const Terms& terms, int x, int y)
        : t(terms), x(_mm_set_pd(x + 1 - t.corner.x, x - t.corner.x)), y(_mm_set1_pd(y - t.corner.y)) {}

    void nextFour(Vec<double>* p) {
      nextTwo(p);
      nextTwo(p + 2);
    }

   private:
    void nextTwo(Vec<double>* p) {
      const auto c = [](double v) { return splat(v); };
      const auto along = [&](Vertex v) { return c(v.x) * x + c(v.y) * y; };
      const Vec<double> overU = along(t.u), overW = along(t.w), bend = along(t.bend), sum = c(t.area) + bend;
      const Vec<double> root{_mm_sqrt_pd(_mm_max_pd((sum * sum + overW * c(t.twist)).raw, _mm_setzero_pd()))};
      // A corner may lack a place in the square: NaN becomes 0.
      const auto inSquare = [](Vec<double> v) {
        return Vec<double>{_mm_min_pd(_mm_max_pd(v.raw, _mm_setzero_pd()), _mm_set1_pd(1))};
      };
      const Vec<double> u = inSquare(overU / (c(t.area) - bend + root)), w = inSquare(overW / (sum + root));
      const auto place = [&](const double* m) { return ((c(m[0]) * w + c(m[1])) * u + (c(m[2]) * w + c(m[3]))).raw; };
      const __m128d sourceX = place(t.toSource.x), sourceY = place(t.toSource.y);
      p[0] = Vec<double>{_mm_unpacklo_pd(sourceX, sourceY)};
      p[1] = Vec<double>{_mm_unpackhi_pd(sourceX, sourceY)};
      x = x + c(2);
    }

    Terms t;
    Vec<double> x, y;
  };
  Row from(int x) const { return {terms, x, row}; }
  void nextRow() { ++row; }

 private:
  Terms terms;
  int row;
};

}  // namespace ozri
