/*
 * Checks the geometry queries against numbers worked out by hand: where a map takes a rectangle,
 * which map takes a rectangle onto a quadrangle, what a rotation's coefficients are, and which
 * part of the source a tile needs. Corners stand for pixel positions, so a rectangle 4 wide spans
 * 0 to 3. Results are mostly compared exactly, as the inputs are chosen to come out even. Calls
 * with several wrong arguments pin down which of them is reported.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <vector>

#include "ozri.h"

namespace {

using Numbers = std::vector<double>;

// The quadrangle lists its corners as x, y pairs, going round from the top left of the rectangle;
// the bound is lowest x, lowest y, highest x, highest y.
struct Case {
  Rect srcRoi;
  Numbers coeffs;
  Status status;
  Numbers quad, bound;
};

TEST(WarpGeometry, MapsRectangles) {
  // The second row maps x to 10 - x, so 0 and 3 go to 10 and 7, which only the bound puts in
  // order. The last rectangle is one pixel wide and its image has no area: the status is an error,
  // yet both results must still be written.
  for (const Case& c : {
           Case{{0, 0, 4, 3}, {1, 0, 0, 0, 1, 0}, StatusOk, {0, 0, 3, 0, 3, 2, 0, 2}, {0, 0, 3, 2}},
           {{0, 0, 4, 3}, {-1, 0, 10, 0, 1, 0}, StatusOk, {10, 0, 7, 0, 7, 2, 10, 2}, {7, 0, 10, 2}},
           {{5, 1, 1, 3}, {1, 0, 0, 0, 1, 0}, StatusBadCoefficients, {5, 1, 5, 1, 5, 3, 5, 3}, {5, 1, 5, 3}},
       }) {
    Numbers quad(8), bound(4);
    EXPECT_EQ(ozriGetAffineQuad(c.srcRoi, quad.data(), c.coeffs.data()), c.status);
    EXPECT_EQ(ozriGetAffineBound_L(c.srcRoi, bound.data(), c.coeffs.data()), c.status);
    EXPECT_EQ(quad, c.quad);
    EXPECT_EQ(bound, c.bound);
  }
  // The divisor is 0.25x + 1, which is 2 at x = 4: corner (4, 2) goes to (2, 1), while (0, 2)
  // stays.
  const double coeffs[] = {1, 0, 0, 0, 1, 0, 0.25, 0, 1};
  Numbers quad(8), bound(4);
  ASSERT_EQ(ozriGetPerspectiveQuad({0, 0, 5, 3}, quad.data(), coeffs), StatusOk);
  ASSERT_EQ(ozriGetPerspectiveBound({0, 0, 5, 3}, bound.data(), coeffs), StatusOk);
  EXPECT_EQ(quad, (Numbers{0, 0, 2, 0, 2, 1, 0, 2}));
  EXPECT_EQ(bound, (Numbers{0, 0, 2, 2}));
}

TEST(WarpGeometry, FindsMapsOntoQuadrangles) {
  Numbers coeffs(6), nine(9);
  const double skewed[] = {0, 0, 4, 0, 5, 4, 0, 4}, parallel[] = {1, 1, 5, 2, 6, 6, 2, 5};
  // Three corners settle an affine map. Here they put the fourth at (1, 4), not at (0, 4), so the
  // call warns but still writes the map of the first three.
  EXPECT_EQ(ozriGetAffineTransform({0, 0, 3, 3}, skewed, coeffs.data()), StatusWarnNotParallelogram);
  EXPECT_EQ(coeffs, (Numbers{2, 0.5, 0, 0, 2, 0}));
  EXPECT_EQ(ozriGetAffineTransform({1, 2, 3, 3}, parallel, coeffs.data()), StatusOk);
  EXPECT_EQ(coeffs, (Numbers{2, 0.5, -2, 0.5, 2, -3.5}));
  // A coordinate that is no number brings the warning, not StatusBadQuad.
  const double unknown[] = {4, 1, 4, 6, NAN, 6, 9, 1};
  EXPECT_EQ(ozriGetAffineTransform({0, 0, 3, 3}, unknown, coeffs.data()), StatusWarnNotParallelogram);
  // Eight free coefficients reach all four corners, so taking the rectangle through the result
  // must give the quadrangle back.
  ASSERT_EQ(ozriGetPerspectiveTransform({2, 1, 4, 6}, skewed, nine.data()), StatusOk);
  double back[8];
  ASSERT_EQ(ozriGetPerspectiveQuad({2, 1, 4, 6}, back, nine.data()), StatusOk);
  for (int i = 0; i < 8; ++i) EXPECT_NEAR(back[i], skewed[i], 1e-14);

  const double crossed[] = {0, 0, 3, 2, 3, 0, 0, 2}, flat[] = {0, 0, 0, 0, 3, 2, 0, 2};
  // The rectangle is also too narrow, as the same one shows two lines on: the quadrangle is judged
  // before that, but after a negative origin.
  EXPECT_EQ(ozriGetAffineTransform({0, 0, 1, 3}, crossed, coeffs.data()), StatusBadQuad);
  EXPECT_EQ(ozriGetPerspectiveTransform({0, 0, 3, 3}, flat, nine.data()), StatusBadQuad);
  EXPECT_EQ(ozriGetAffineTransform({0, 0, 1, 3}, skewed, coeffs.data()), StatusRectTooSmall);
  EXPECT_EQ(ozriGetAffineTransform({0, -1, 1, 3}, crossed, coeffs.data()), StatusSizeError);
}

TEST(WarpGeometry, TurnsAboutACentre) {
  Numbers coeffs(6);
  for (double turns : {0., 3e9}) {  // whole ones change nothing
    const struct { double angle, cosine, sine; } quarters[] = {{0, 1, 0}, {90, 0, 1}, {180, -1, 0}, {-90, 0, -1}};
    for (const auto& q : quarters) {
      ASSERT_EQ(ozriGetRotateTransform(q.angle + 360 * turns, 7, 8, coeffs.data()), StatusOk);
      // Exact comparison: quarter turns must give 0 and 1 themselves, not the tiny remainder that
      // a cosine of a rounded pi / 2 leaves.
      EXPECT_EQ(coeffs, (Numbers{q.cosine, q.sine, 7, -q.sine, q.cosine, 8}));
    }
  }
  ASSERT_EQ(ozriGetRotateTransform_L(30, 0, 0, coeffs.data()), StatusOk);
  EXPECT_DOUBLE_EQ(coeffs[0], 0.8660254037844387);
  EXPECT_DOUBLE_EQ(coeffs[1], 0.5);
  double x, y;
  // The shift keeps the centre in place. A quarter turn takes (10, 5) to (5, -10), and adding (5,
  // 15) brings it back.
  ASSERT_EQ(ozriGetRotateShift(10, 5, 90, &x, &y), StatusOk);
  EXPECT_EQ(x, 5);
  EXPECT_EQ(y, 15);
  for (double angle : {INFINITY, NAN}) {
    // The null pointer shows that the angle is looked at first.
    EXPECT_EQ(ozriGetRotateTransform(angle, 0, 0, nullptr), StatusOffsetOutOfRange);
    EXPECT_EQ(ozriGetRotateShift_L(1, 1, angle, &x, &y), StatusOffsetOutOfRange);
  }
}

TEST(WarpGeometry, TellsWhatATileNeeds) {
  struct Tile {
    int32_t srcSide;
    Numbers coeffs;
    Point at;
    int32_t side;
    Rect needed;
  };
  const Numbers same{1, 0, 0, 0, 1, 0}, eighth{8, 0, 0, 0, 8, 0};
  // Under the identity, pixel 5 asks for columns 3 to 6. At the source's edge, or for a tile that
  // maps far beyond it, the rectangle still has four columns, moved to lie inside.
  for (const Tile& t : {Tile{100, same, {0, 0}, 10, {0, 0, 11, 11}},
                        {100, same, {5, 5}, 1, {3, 3, 4, 4}},
                        {100, same, {0, 0}, 1, {0, 0, 4, 4}},
                        {100, {1, 0, 1000, 0, 1, 0}, {0, 0}, 10, {96, 0, 4, 11}},
                        {100, eighth, {3, 3}, 1, {15, 15, 11, 11}},
                        {4, eighth, {0, 0}, 1, {0, 0, 4, 4}}}) {
    Rect needed{};
    ASSERT_EQ(ozriGetAffineSrcRoi({t.srcSide, t.srcSide}, t.coeffs.data(), WarpDirectionBackward, t.at,
                                  {t.side, t.side}, &needed),
              StatusOk);
    EXPECT_TRUE(needed.x == t.needed.x && needed.y == t.needed.y && needed.width == t.needed.width &&
                needed.height == t.needed.height)
        << needed.x << ", " << needed.y << ", " << needed.width << ", " << needed.height;
  }
  const Numbers none(6);
  Rect needed;
  const auto of = [&](RoiSize src, const Numbers& coeffs, int direction, Point at, RoiSize tile) {
    return ozriGetAffineSrcRoi_L(src, coeffs.data(), WarpDirection(direction), at, tile, &needed);
  };
  // Each call has several wrong arguments, and the next mends the one just reported: overflow,
  // offset, size, direction, then coefficients.
  EXPECT_EQ(of({9, 9}, same, 2, {-1, 0}, {0x2000000, 0}), StatusSizeOverflow);
  EXPECT_EQ(of({9, 9}, same, 2, {-1, 0}, {1, 0}), StatusOffsetOutOfRange);
  EXPECT_EQ(of({9, 9}, same, 2, {0, 0}, {1, 0}), StatusSizeError);
  EXPECT_EQ(of({9, 0}, same, 2, {0, 0}, {1, 1}), StatusSizeError);
  EXPECT_EQ(of({9, 9}, none, 2, {0, 0}, {1, 1}), StatusDirectionError);
  EXPECT_EQ(of({9, 9}, none, 0, {0, 0}, {1, 1}), StatusBadCoefficients);
  EXPECT_EQ(ozriGetAffineSrcRoi({9, 9}, none.data(), WarpDirectionForward, {0, 0}, {0x2000000, 0}, nullptr),
            StatusNullPointer);
}

}  // namespace
