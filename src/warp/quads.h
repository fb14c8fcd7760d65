// Quadrilaterals, and the maps that carry rectangles onto them. Pixel (x, y) stands at the point (x, y), and a
// rectangle's corners are the centres of its corner pixels.
//
// Fixed: the order of all sums here. Last bits decide whether a pixel belongs to a warped image.
#pragma once

#include <cstring>

#include "ozri/types.h"

namespace ozri {

struct Vertex {
  double x, y;
};

// Corners in turn. Those of a rectangle run from the top left one to the right.
struct Quad {
  Vertex at[4];
};

struct Bounds {
  Vertex lowest, highest;
};

// Inclusive, with the centres of the corner pixels as corners.
struct Box {
  double x0, y0, x1, y1;
};
inline Box wholeBox(RoiSize size) { return {0, 0, size.width - 1.0, size.height - 1.0}; }
inline Box boxOf(Rect r) { return {1.0 * r.x, 1.0 * r.y, 1.0 * r.x + r.width - 1, 1.0 * r.y + r.height - 1}; }
inline Quad cornersOf(Box b) { return {{{b.x0, b.y0}, {b.x1, b.y0}, {b.x1, b.y1}, {b.x0, b.y1}}}; }
inline Box widened(Box box, double by) { return {box.x0 - by, box.y0 - by, box.x1 + by, box.y1 + by}; }

// The coefficients of a map, row by row. Affine maps use the first two rows alone.
struct Matrix {
  double c00 = 0, c01 = 0, c02 = 0, c10 = 0, c11 = 0, c12 = 0, c20 = 0, c21 = 0, c22 = 0;

  // Callers' arrays may lie at any address.
  static Matrix affine(const double* six) { return read(six, 6); }
  static Matrix perspective(const double* nine) { return read(nine, 9); }

 private:
  static Matrix read(const double* coefficients, size_t count) {
    Matrix m;
    std::memcpy(static_cast<void*>(&m), coefficients, count * sizeof(double));
    return m;
  }
};

// The coefficients of x * y, x, y and 1, for either coordinate.
struct BilinearMatrix {
  double x[4], y[4];

  static BilinearMatrix read(const double* eight) {
    BilinearMatrix m;
    std::memcpy(&m, eight, sizeof m);
    return m;
  }
  bool isAffine() const { return x[0] == 0 && y[0] == 0; }
  Matrix affine() const { return {x[1], x[2], x[3], y[1], y[2], y[3]}; }
};

Quad mapAffine(const Matrix& map, Box box);
Quad mapBilinear(const BilinearMatrix& map, Box box);
// The last bits differ between boxes whose corners a caller gave as integers, and those that were worked out.
Vertex mapPerspectivePixel(const Matrix& map, Vertex v);
Quad mapPerspectivePixels(const Matrix& map, Box box);
Quad mapPerspective(const Matrix& map, Box box);

Bounds boundsOf(const Vertex* points, int count);
bool holds(Box box, const Quad& quad);
bool misses(Box box, const Quad& quad);

// Whether the corners run clockwise on the image, whose y points down.
bool runsClockwise(const Quad& quad);

enum class Shape {
  Convex,
  NotConvex,  // or crossing itself
  Flat        // three corners in a row on one line, or two in one place
};
Shape shapeOf(const Quad& quad);

// What bilinear maps and quadrilaterals of warps take: flat ones too. Fixed: three corners on one line pass where the
// corners run counter-clockwise.
bool isConvexOrFlat(const Quad& quad);
bool hasArea(const Quad& quad);
// The first; but where the sides go on in a straight line at some corner, as in a triangle, the one opposite.
int cornerToCountFrom(const Quad& quad);

// Whether two products are the same number, as far as the digits of their factors tell.
bool alike(double u, double v);
// Whether the 2 x 2 part of a map flattens the image.
bool flattens(const Matrix& map);
// The same for a whole perspective map: it shows the image as a line, or as a point.
bool isSingular(const Matrix& map);
bool isFinite(const double* numbers, int count);

// False, with nothing written, where the determinant is too small.
bool invertAffine(const Matrix& map, Matrix& inverse);
// The inverse as a perspective map, which any multiple of it is.
Matrix adjugate(const Matrix& m);

// The maps of a rectangle onto a quadrilateral. The affine one carries its first three corners.
Matrix affineOnto(Box box, const Quad& quad);
Matrix perspectiveOnto(Box box, const Quad& quad);
BilinearMatrix bilinearOnto(Box box, const Quad& quad);
// The way back. The perspective one is the adjugate of perspectiveOnto.
Matrix affineFrom(const Quad& quad, Box box);

}  // namespace ozri
