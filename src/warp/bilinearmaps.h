// Maps that bend: straight lines of a rectangle stay straight, and others become parabolas.
#pragma once

#include <algorithm>

#include "warp/positions.h"

namespace ozri {

// From the destination to the source by coefficients. Fixed: running sums, as in all maps.
class BilinearMap {
 public:
  BilinearMap(const BilinearMatrix& m, int firstRow) : x(m.x, firstRow), y(m.y, firstRow) {}

  using Row = wide::SteadyRow<2>;
  using Rows = wide::RunningSums<2>;
  Row from(int column) const { return {{x.from(column), y.from(column)}}; }
  void nextRow() {
    x.nextRow();
    y.nextRow();
  }

 private:
  struct Term {
    double twist, down, across, begin;

    Term(const double* c, int firstRow)
        : twist(c[0]), down(c[2]), across(twist * firstRow + c[1]), begin(down * firstRow + c[3]) {}
    Steady from(int column) const { return {across * column + begin, across}; }
    void nextRow() {
      across += twist;
      begin += down;
    }
  } x, y;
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

    Terms(Quad from, Quad to) {
      // Points in line with a side that the corner opposite continues would have no place.
      const int first = cornerToCountFrom(from);
      for (Quad* quad : {&from, &to}) std::rotate(quad->at, quad->at + first, quad->at + 4);
      corner = from.at[0];
      toSource = bilinearOnto({0, 0, 1, 1}, to);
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
  struct Row {
    const Terms* terms;
    double x, nextX, y;  // from the corner
  };
  class Rows {
   public:
    Rows() = default;
    explicit Rows(const Row* rows)
        : terms(rows->terms),
          x(wide::ofEach(rows, [](const Row& row) { return row.x; })),
          nextX(wide::ofEach(rows, [](const Row& row) { return row.nextX; })),
          y(wide::ofEach(rows, [](const Row& row) { return row.y; })) {}

    wide::PositionLanes next() {
      const Terms& t = *terms;
      const auto c = [](double v) { return wide::splat(v); };
      const auto along = [&](Vertex v) { return c(v.x) * x + c(v.y) * y; };
      const V overU = along(t.u), overW = along(t.w), bend = along(t.bend), sum = c(t.area) + bend;
      const V root = hn::Sqrt(wide::larger(sum * sum + overW * c(t.twist), c(0)));
      // A corner may lack a place in the square: NaN becomes 0.
      const auto inSquare = [&](V v) { return wide::smaller(wide::larger(v, c(0)), c(1)); };
      const V u = inSquare(overU / (c(t.area) - bend + root)), w = inSquare(overW / (sum + root));
      const auto place = [&](const double* m) { return (c(m[0]) * w + c(m[1])) * u + (c(m[2]) * w + c(m[3])); };
      const V after = x + c(2);
      x = nextX;
      nextX = after;
      return {place(t.toSource.x), place(t.toSource.y)};
    }

   private:
    using V = wide::Vec<double>;
    const Terms* terms;
    V x, nextX, y;
  };
  Row from(int x) const { return {&terms, x - terms.corner.x, x + 1 - terms.corner.x, row - terms.corner.y}; }
  void nextRow() { ++row; }

 private:
  Terms terms;
  int row;
};

}  // namespace ozri
