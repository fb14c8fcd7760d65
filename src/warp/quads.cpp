/*
 * Carries the corners of boxes through maps, judges the quadrilaterals that come out, and finds
 * the maps between the two. Nothing keeps state: each function works from its arguments. Shape
 * tests rest on the turns at the corners, cross products of neighbouring sides. The functions that
 * fit a map divide by a box's sides or by such a turn without looking, so shapes have to be
 * checked before, or results after. The fit in quadspec.cpp does both: shapes first, then isFinite
 * and isSingular on the maps.
 */
#include "warp/quads.h"

#include <algorithm>
#include <cmath>

namespace ozri {

template <class Map> static Quad corners(Box box, Map map) {
  return {{map(box.x0, box.y0), map(box.x1, box.y0), map(box.x1, box.y1), map(box.x0, box.y1)}};
}

Quad mapAffine(const Matrix& m, Box box) {
  return corners(box, [&](double x, double y) {
    return Vertex{m.c00 * x + m.c01 * y + m.c02, m.c10 * x + m.c11 * y + m.c12};
  });
}

Quad mapBilinear(const BilinearMatrix& m, Box box) {
  return corners(box, [&](double x, double y) {
    return Vertex{(m.x[0] * y + m.x[1]) * x + (m.x[2] * y + m.x[3]), (m.y[0] * y + m.y[1]) * x + (m.y[2] * y + m.y[3])};
  });
}

Vertex mapPerspectivePixel(const Matrix& m, Vertex v) {
  // The constant comes before the y term, unlike in mapPerspective. Equal on paper, the two round
  // differently, so neither can stand in for the other.
  const double divisor = m.c20 * v.x + m.c22 + m.c21 * v.y;
  return {(m.c00 * v.x + m.c02 + m.c01 * v.y) / divisor, (m.c10 * v.x + m.c12 + m.c11 * v.y) / divisor};
}
Quad mapPerspectivePixels(const Matrix& m, Box box) {
  return corners(box, [&](double x, double y) { return mapPerspectivePixel(m, {x, y}); });
}

Quad mapPerspective(const Matrix& m, Box box) {
  return corners(box, [&](double x, double y) {
    const double divisor = m.c20 * x + m.c21 * y + m.c22;
    return Vertex{(m.c00 * x + m.c01 * y + m.c02) / divisor, (m.c10 * x + m.c11 * y + m.c12) / divisor};
  });
}

// Reads points[0] before the loop, so count has to be at least 1.
Bounds boundsOf(const Vertex* points, int count) {
  const auto less = [](double a, double b) { return a < b ? a : b; };
  const auto more = [](double a, double b) { return a > b ? a : b; };
  Bounds all{points[0], points[0]};
  for (int i = 1; i < count; ++i) {
    all.lowest = {less(all.lowest.x, points[i].x), less(all.lowest.y, points[i].y)};
    all.highest = {more(all.highest.x, points[i].x), more(all.highest.y, points[i].y)};
  }
  return all;
}

bool holds(Box box, const Quad& quad) {
  const Bounds all = boundsOf(quad.at, 4);
  return all.lowest.x >= box.x0 && all.lowest.y >= box.y0 && all.highest.x <= box.x1 && all.highest.y <= box.y1;
}
// Not the opposite of holds: a quadrilateral partly inside is neither held nor missed. As bounds
// are compared, a tilted one that passes a corner of the box closely may not count as a miss.
bool misses(Box box, const Quad& quad) {
  const Bounds all = boundsOf(quad.at, 4);
  return all.lowest.x > box.x1 || all.lowest.y > box.y1 || box.x0 > all.highest.x || box.y0 > all.highest.y;
}

// The cross product of the two sides that meet at corner 3: positive where they turn clockwise.
static double turnAtLast(const Vertex* q) {
  return (q[3].x - q[2].x) * (q[0].y - q[3].y) - (q[0].x - q[3].x) * (q[3].y - q[2].y);
}

// One corner is enough where the quadrilateral is convex, provided corner 3 has an angle: on a
// straight line its turn is 0 and the answer false. For (0,0), (1,0), (1,1), (0,1) the turn is
// (-1)(-1) - 0 * 0 = 1, clockwise.
bool runsClockwise(const Quad& quad) { return turnAtLast(quad.at) > 0; }

// At all corners, the last one first.
struct Turns {
  // Entry i belongs to corner (i + 3) % 4, so i ^ 2 is the entry of the opposite corner.
  double at[4];
  explicit Turns(const Vertex* q)
      : at{turnAtLast(q), (q[0].x - q[3].x) * (q[1].y - q[0].y) - (q[0].y - q[3].y) * (q[1].x - q[0].x),
           (q[1].x - q[0].x) * (q[2].y - q[1].y) - (q[1].y - q[0].y) * (q[2].x - q[1].x),
           (q[2].x - q[1].x) * (q[3].y - q[2].y) - (q[3].x - q[2].x) * (q[2].y - q[1].y)} {}
  template <class Holds> int count(Holds holds) const { return static_cast<int>(std::count_if(at, at + 4, holds)); }
};

Shape shapeOf(const Quad& quad) {
  const Turns turns(quad.at);
  if (turns.count([](double turn) { return turn == 0; })) return Shape::Flat;
  // All four positive or none leaves 0. A dent gives 1 or 3, sides that cross give 2.
  return turns.count([](double turn) { return turn > 0; }) % 4 ? Shape::NotConvex : Shape::Convex;
}

// A turn of 0 is not positive. A triangle with a fourth corner on one side thus counts 3 when
// clockwise and is refused, but 0 when counter-clockwise, and passes.
bool isConvexOrFlat(const Quad& quad) {
  const Turns turns(quad.at);
  return !turns.count([](double turn) { return std::isnan(turn); }) &&
         turns.count([](double turn) { return turn > 0; }) % 4 == 0;
}
bool hasArea(const Quad& quad) {
  return Turns(quad.at).count([](double turn) { return turn != 0; });
}

int cornerToCountFrom(const Quad& quad) {
  const Turns turns(quad.at);
  // With corner 3 on a straight line, entry 0 is tiny beside entry 2, and the result is (2 + 3) %
  // 4 = 1. Where both are 0 the strict comparison fails and the search goes on.
  for (int i = 0; i < 4; ++i)
    if (std::abs(turns.at[i]) < 1e-6 * std::abs(turns.at[i ^ 2])) return ((i ^ 2) + 3) % 4;
  return 0;
}

// The difference is measured against u, so a u near 0 needs its own limit for v. The order counts:
// 0 and 1e-11 are alike, 1e-11 and 0 are not.
bool alike(double u, double v) { return std::abs(u) <= 1e-200 ? std::abs(v) <= 1e-10 : std::abs((u - v) / u) <= 1e-10; }
bool flattens(const Matrix& m) { return alike(m.c00 * m.c11, m.c01 * m.c10); }
bool isSingular(const Matrix& m) {
  double determinant = 0, digits = 0;
  for (double term : {m.c00 * m.c11 * m.c22, m.c01 * m.c12 * m.c20, m.c02 * m.c10 * m.c21, -m.c02 * m.c11 * m.c20,
                      -m.c01 * m.c10 * m.c22, -m.c00 * m.c12 * m.c21}) {
    determinant += term;
    digits += std::abs(term);
  }
  // Measured against the size of the terms, so a multiple of the map gets the same answer. NaN
  // compares false, so isFinite has to be asked too.
  return std::abs(determinant) < 1e-14 * digits;
}

bool isFinite(const double* numbers, int count) {
  for (int i = 0; i < count; ++i)
    if (!std::isfinite(numbers[i])) return false;
  return true;
}

bool invertAffine(const Matrix& m, Matrix& inverse) {
  const double determinant = m.c00 * m.c11 - m.c01 * m.c10;
  // This limit is absolute: a map that shrinks both ways by 1e-8 has determinant 1e-16 and is
  // refused.
  if (std::abs(determinant) < 0x1p-52) return false;
  inverse = {m.c11 / determinant,  -m.c01 / determinant, (m.c01 * m.c12 - m.c11 * m.c02) / determinant,
             -m.c10 / determinant, m.c00 / determinant,  (m.c10 * m.c02 - m.c00 * m.c12) / determinant};
  return true;
}

Matrix adjugate(const Matrix& m) {
  return {m.c11 * m.c22 - m.c21 * m.c12, m.c21 * m.c02 - m.c01 * m.c22, m.c01 * m.c12 - m.c11 * m.c02,
          m.c20 * m.c12 - m.c10 * m.c22, m.c00 * m.c22 - m.c20 * m.c02, m.c10 * m.c02 - m.c00 * m.c12,
          m.c10 * m.c21 - m.c20 * m.c11, m.c20 * m.c01 - m.c00 * m.c21, m.c00 * m.c11 - m.c10 * m.c01};
}

Matrix affineOnto(Box box, const Quad& quad) {
  const Vertex* q = quad.at;
  const double across = 1 / (box.x1 - box.x0), down = 1 / (box.y1 - box.y0);
  // The last row stays 0, c22 too; mapPerspective would divide by 0 with it.
  Matrix m;
  m.c00 = (q[1].x - q[0].x) * across;
  m.c01 = (q[2].x - q[1].x) * down;
  m.c10 = (q[1].y - q[0].y) * across;
  m.c11 = (q[2].y - q[1].y) * down;
  m.c02 = q[0].x - m.c00 * box.x0 - m.c01 * box.y0;
  m.c12 = q[0].y - m.c10 * box.x0 - m.c11 * box.y0;
  return m;
}

Matrix affineFrom(const Quad& quad, Box box) {
  const Vertex* q = quad.at;
  // The divisor is the turn at corner 1, which therefore needs an angle.
  const double r = 1 / ((q[1].x - q[0].x) * (q[2].y - q[1].y) - (q[2].x - q[1].x) * (q[1].y - q[0].y));
  const double across = (box.x1 - box.x0) * r, down = (box.y1 - box.y0) * r;
  Matrix m;
  m.c00 = (q[2].y - q[1].y) * across;
  m.c01 = -((q[2].x - q[1].x) * across);
  m.c10 = -((q[1].y - q[0].y) * down);
  m.c11 = (q[1].x - q[0].x) * down;
  m.c02 = box.x0 - m.c00 * q[0].x - m.c01 * q[0].y;
  m.c12 = box.y0 - m.c10 * q[0].x - m.c11 * q[0].y;
  return m;
}

Matrix perspectiveOnto(Box box, const Quad& quad) {
  const Vertex *q = quad.at, p0 = q[0], p1 = q[1], p2 = q[2], p3 = q[3];
  // Both sums are 0 for a parallelogram; then g and h are 0 and the map is affine.
  const double sumX = (p2.x - p1.x) + (p0.x - p3.x), sumY = (p2.y - p1.y) + (p0.y - p3.y);
  // Corner 2 needs an angle here. From the unit square onto (0,0), (4,0), (2,2), (0,2), sumX is -2
  // and r is -1/4, so g = 0 and h = 1. Corner (1,1) then gets divisor 2 and lands on (4/2, 4/2).
  const double r = 1 / ((p3.x - p2.x) * (p2.y - p1.y) - (p2.x - p1.x) * (p3.y - p2.y));
  const double g = ((p3.y - p2.y) * sumX - (p3.x - p2.x) * sumY) * r;
  const double h = ((p2.y - p1.y) * sumX - (p2.x - p1.x) * sumY) * r;
  const double across = 1 / (box.x1 - box.x0), down = 1 / (box.y1 - box.y0);
  Matrix m;
  m.c00 = ((p1.x - p0.x) + g * p1.x) * across;
  m.c10 = ((p1.y - p0.y) + g * p1.y) * across;
  m.c01 = (h * p3.x - (p0.x - p3.x)) * down;
  m.c11 = (h * p3.y - (p0.y - p3.y)) * down;
  m.c20 = g * across;
  m.c21 = h * down;
  m.c02 = p0.x - m.c00 * box.x0 - m.c01 * box.y0;
  m.c12 = p0.y - m.c10 * box.x0 - m.c11 * box.y0;
  // Makes the divisor 1 at the box's first corner, so c02 and c12 can aim at p0 directly.
  m.c22 = 1 - m.c20 * box.x0 - m.c21 * box.y0;
  return m;
}

BilinearMatrix bilinearOnto(Box box, const Quad& quad) {
  const Vertex* p = quad.at;
  const double scale = 1 / ((box.x1 - box.x0) * (box.y1 - box.y0));
  const auto fit = [&](double p0, double p1, double p2, double p3, double* c) {
    const double top = p1 - p0, right = p2 - p1, bottom = p3 - p2, left = p0 - p3;
    // 0 where opposite sides cancel, as in a parallelogram; isAffine looks at this coefficient.
    c[0] = -(bottom + top) * scale;
    c[1] = (top * box.y1 + bottom * box.y0) * scale;
    c[2] = (-left * box.x1 - right * box.x0) * scale;
    c[3] = (-c[1] - c[0] * box.y0) * box.x0 + (p0 - c[2] * box.y0);
  };
  BilinearMatrix m;
  fit(p[0].x, p[1].x, p[2].x, p[3].x, m.x);
  fit(p[0].y, p[1].y, p[2].y, p[3].y, m.y);
  return m;
}

}  // namespace ozri
