// Affine warps: every type, layout and border against the plain rule, whole and in tiles.
#include "ozri.h"
#include "tests/rig/elements.h"
#include "tests/warp/reference.h"

using namespace warps;

namespace {

// Bits in 0xF0 say which sides lie in memory, and they can be joined with the border for the other
// sides.
constexpr BorderType borders[] = {BorderReplicate,
                                  BorderConstant,
                                  BorderTransparent,
                                  BorderInMemory,
                                  BorderInMemory | BorderReplicate,
                                  BorderInMemory | BorderConstant,
                                  BorderInMemory | BorderTransparent};

// Positions along the first ones are exact.
const Map maps[] = {
    affine(0.5, 0, 3, 0.25, 1, -2),   affine(-1, 0, 18, 0, 0.5, 0),
    affine(0, 1, -1.5, -0.75, 0, 14), affine(0.25, 0, -1, 0, 0.25, 1.5),
    affine(2, 0, -3, 0, 1.5, 0.5),    affine(1, 0, 0.5, 0, 1, 0),
    turned(15, 1, {14, 9}, {9.5, 7}), turned(-100, 0.6, {20, 9}, {9, 6.3}),
    turned(33, 3.7, {9, 12}, {0, 1}), affine(0x1p-7, 0x1p-6, 4, -0x1p-5, 0x1p-3, 4),
    affine(40, 1, -300, 3, 50, -200), affine(1, 0, 2, 0, 1, -3),
};

// One value for each channel, of which a single channel uses the 20.
constexpr double colours[] = {20, 50, 80, 110};

// Prepares the specification for a method. The cubic has a call of its own because it also takes
// the two parameters of its filter, 0 and 0.5 for Catmull-Rom, and a buffer. With
// WarpDirectionBackward the map leads from destination pixels to source positions.
template <class T>
Status initialise(const Method& method, const Case<T>& c, const GuardedBlock& spec, const GuardedBlock& buffer) {
  const RoiSize dst{c.dst.width, c.dst.height};
  const int channels = c.dst.channels;
  const auto init = method.interpolation == InterpolationNearest ? ozriWarpAffineNearestInit : ozriWarpAffineLinearInit;
  if (method.interpolation == InterpolationCubicBC)
    return ozriWarpAffineCubicInit(c.size, dst, typeOf<T>, c.map.c, WarpDirectionBackward, channels, 0, 0.5,
                                   c.border.type, colours, 0, spec.data(), buffer.data());
  return init(c.size, dst, typeOf<T>, c.map.c, WarpDirectionBackward, channels, c.border.type, colours, 0, spec.data());
}

// Asks for the sizes, allocates exactly those, initialises, and only then compares the warp with
// the rule. The blocks are guarded, so a size that is too small shows as soon as something goes
// beyond it.
template <class T>
void check(const Method& method, int channels, typename Case<T>::Warp warp, double tolerance, RoiSize src, RoiSize dst,
           RoiSize tile, const Map& map, BorderType border) {
  Case<T> c(src, dst, channels, map, {border, method.interpolation == InterpolationCubicBC});
  int32_t specSize, bufSize;
  // The query and the initialisation each run in a rounding mode of their own, so neither the
  // sizes nor the status may depend on the mode.
  const Status sized = inMode(someMode(), [&] {
    return ozriWarpAffineGetSize(src, dst, typeOf<T>, map.c, method.interpolation, WarpDirectionBackward, border,
                                 &specSize, &bufSize);
  });
  const GuardedBlock spec(specSize), buffer(bufSize);
  const Status status = inMode(someMode(), [&] { return initialise(method, c, spec, buffer); });
  // With a side in memory, the query looks at other regions.
  ASSERT_TRUE(status == sized || (border & 0xF0)) << status << " " << sized;
  // Other statuses end the check here, as there is no usable specification to warp with.
  if (status == StatusOk) c.check(method, warp, spec.data(), tile, tolerance);
}

// Runs one function through all maps and borders, first small images whole and in tiles, then
// sizes and maps chosen for particular paths.
template <class T> void checkAll(const Method& method, int channels, typename Case<T>::Warp warp, double tolerance) {
  // Seeding here makes the rounding modes of a form the same in each run, whatever ran before it.
  modes.seed(channels * sizeof(T));
  // 39 isn't a multiple of 7, nor 21 of 5, so tiles of 7 by 5 don't cover the destination evenly.
  // The twelve maps, seven borders and two tilings make 168 checks.
  const RoiSize src{19, 15}, dst{39, 21};
  for (const Map& map : maps)
    for (BorderType border : borders)
      for (RoiSize tile : {dst, RoiSize{7, 5}}) {
        check<T>(method, channels, warp, tolerance, src, dst, tile, map, border);
        // A failed ASSERT leaves only check itself, so without this one fault would be reported
        // again for each remaining combination.
        if (testing::Test::HasFailure()) return;
      }
  // Large enough for the roads that maps take which keep the axes.
  for (const Map& map : {affine(0.5, 0, -7, 0, -0.75, 41), affine(-1.25, 0, 50, 0, 1, 0.25)})
    for (BorderType border : borders)
      check<T>(method, channels, warp, tolerance, {47, 43}, {60, 59}, {60, 59}, map, border);
  // Rows of several blocks, out of a source whose steps may leave 16 bits.
  for (BorderType border : {BorderReplicate, BorderTransparent})
    check<T>(method, channels, warp, tolerance, {2500, 9}, {500, 4}, {500, 4},
             affine(5.0625, 0.5, -9, 0x1p-6, 0.75, 0.01), border);
  // Only rounding decides whether this map shows a column of the source, or nothing.
  for (BorderType border : borders)
    check<T>(method, channels, warp, tolerance, {2, 5}, {4, 60}, {4, 60}, affine(1. / 3, 0, -1, 0, 0x1p-4, 0), border);
}

}  // namespace

// The braces end the trace with the form, so a failure names only the function it belongs to.
#define FORM(T, method, channels, function, tolerance)  \
  {                                                     \
    SCOPED_TRACE(#function);                            \
    checkAll<T>(method, channels, function, tolerance); \
  }
// Five element types with 1, 3 and 4 channels each. The tolerance goes with the type: 1e-4 for
// integers, 1e-5 for float and 1e-12 for double.
#define ALL_FORMS(name, method)                   \
  FORM(uint8_t, method, 1, name##_8u_C1R, 1e-4)   \
  FORM(uint8_t, method, 3, name##_8u_C3R, 1e-4)   \
  FORM(uint8_t, method, 4, name##_8u_C4R, 1e-4)   \
  FORM(uint16_t, method, 1, name##_16u_C1R, 1e-4) \
  FORM(uint16_t, method, 3, name##_16u_C3R, 1e-4) \
  FORM(uint16_t, method, 4, name##_16u_C4R, 1e-4) \
  FORM(int16_t, method, 1, name##_16s_C1R, 1e-4)  \
  FORM(int16_t, method, 3, name##_16s_C3R, 1e-4)  \
  FORM(int16_t, method, 4, name##_16s_C4R, 1e-4)  \
  FORM(float, method, 1, name##_32f_C1R, 1e-5)    \
  FORM(float, method, 3, name##_32f_C3R, 1e-5)    \
  FORM(float, method, 4, name##_32f_C4R, 1e-5)    \
  FORM(double, method, 1, name##_64f_C1R, 1e-12)  \
  FORM(double, method, 3, name##_64f_C3R, 1e-12)  \
  FORM(double, method, 4, name##_64f_C4R, 1e-12)

TEST(WarpAffine, Nearest) { ALL_FORMS(ozriWarpAffineNearest, nearest); }
TEST(WarpAffine, Linear) { ALL_FORMS(ozriWarpAffineLinear, linear); }
TEST(WarpAffine, Cubic) { ALL_FORMS(ozriWarpAffineCubic, cubic); }

// Any sides may be in memory, and nothing is read beyond them, however small the source.
TEST(WarpAffine, SidesInMemory) {
  modes.seed(1);
  // Goes through the 14 combinations of four sides that are neither empty nor complete, from 0x10
  // to 0xE0.
  for (int sides = 0x10; sides < 0xF0; sides += 0x10)
    for (BorderType base : {BorderReplicate, BorderConstant, BorderTransparent})
      for (RoiSize src : {RoiSize{2, 3}, RoiSize{5, 4}, RoiSize{17, 12}, RoiSize{47, 43}})
        for (const Map& map : {maps[0], maps[1], maps[5], maps[7]}) {
          const BorderType border = base | static_cast<BorderType>(sides);
          const RoiSize dst{50, 46};
          check<uint8_t>(nearest, 1, ozriWarpAffineNearest_8u_C1R, 1e-4, src, dst, dst, map, border);
          check<float>(linear, 3, ozriWarpAffineLinear_32f_C3R, 1e-4, src, dst, dst, map, border);
          check<uint8_t>(cubic, 1, ozriWarpAffineCubic_8u_C1R, 1e-4, src, dst, dst, map, border);
          check<float>(cubic, 1, ozriWarpAffineCubic_32f_C1R, 1e-4, src, dst, dst, map, border);
          if (HasFailure()) return;
        }
}

// Most calls have more than one fault, and the status tells which is found first. Faults that are
// fixed from one call to the next spell out the order of the checks.
TEST(WarpAffine, FirstWrongArgumentDecides) {
  const RoiSize size{8, 6};
  // flat has determinant 1 * 4 - 2 * 2 = 0, and that of tiny is only 1e-18.
  const double map[] = {0.5, 0.25, 0, -0.25, 0.5, 1}, flat[] = {1, 2, 0, 2, 4, 0}, tiny[] = {1e-9, 0, 0, 0, 1e-9, 0};
  // The first has an infinite shift. The second is finite, but a product in its inverse such as
  // 1e300 * 1e300 is beyond the range of double.
  const double endless[] = {1, 0, HUGE_VAL, 0, 1, 0}, withoutWayBack[] = {1, 0, 1e300, 0, 1e300, 0};
  GuardedBlock spec(5000), block(5000);
  // Enumerations come as int so that values outside them can be passed.
  const auto init = [&](RoiSize src, RoiSize dst, DataType type, const double* coeffs, int direction, int channels,
                        int border, const double* colour, int smooth, void* to) {
    return ozriWarpAffineLinearInit(src, dst, type, coeffs, static_cast<WarpDirection>(direction), channels,
                                    static_cast<BorderType>(border), colour, smooth, to);
  };
  void* to = spec.data();
  // The order that follows is border, pointers, sizes, data type, direction, coefficients,
  // colours, channel count, smooth edges, too small a source, and last too large a destination.
  EXPECT_EQ(init(size, size, DataType8u, map, 0, 1, 0x106, colours, 0, nullptr), StatusBorderError);
  EXPECT_EQ(init(size, size, DataType8u, map, 0, 1, BorderMirror, colours, 0, to), StatusBorderError);
  EXPECT_EQ(init({0, 6}, size, DataType8u, nullptr, 0, 1, 6, colours, 0, to), StatusNullPointer);
  EXPECT_EQ(init(size, {8, 0}, DataType(2), map, 0, 1, 6, colours, 0, to), StatusSizeError);
  EXPECT_EQ(init(size, size, DataType(2), map, 2, 1, 6, colours, 0, to), StatusDataTypeError);
  EXPECT_EQ(init(size, size, DataType8u, flat, 2, 1, 6, colours, 0, to), StatusDirectionError);
  // The colours are null as well, which must not be noticed before the coefficients.
  for (const double* bad : {flat, tiny, endless, withoutWayBack})
    EXPECT_EQ(init(size, size, DataType8u, bad, 0, 1, 6, nullptr, 0, to), StatusBadCoefficients);
  EXPECT_EQ(init(size, size, DataType8u, map, 0, 2, 6, nullptr, 0, to), StatusNullPointer);
  EXPECT_EQ(init(size, size, DataType8u, map, 0, 2, 6, colours, 1, to), StatusChannelCountError);
  // A source one pixel wide is itself an error, as the next call shows, but smoothing with this
  // border is refused before that.
  EXPECT_EQ(init({1, 6}, size, DataType8u, map, 0, 1, 6, colours, 1, to), StatusNotSupported);
  EXPECT_EQ(init({1, 6}, {0x2000000, 1}, DataType8u, map, 0, 1, 6, colours, 0, to), StatusSizeError);
  EXPECT_EQ(init(size, {0x2000000, 1}, DataType8u, map, 0, 1, 6, colours, 0, to), StatusSizeOverflow);
  // The block still has its initial 0xA5 everywhere, so a refused initialisation writes nothing.
  // This must stand before the successful call below, whose specification the rest of the test
  // uses.
  for (size_t i = 0; i < spec.size; ++i) ASSERT_EQ(spec.data()[i], 0xA5);
  ASSERT_EQ(init(size, size, DataType16u, map, 0, 1, 6, colours, 0, to), StatusOk);

  const GuardedImage<uint16_t> src(8, 6), dst(8, 6);
  const std::vector<unsigned char> before = dst.bytes();
  const auto warp = [&](const void* from, int srcStep, Point at, RoiSize tile, const void* with) {
    return ozriWarpAffineLinear_16u_C1R(static_cast<const uint16_t*>(from), srcStep, dst.data(), 16, at, tile, with,
                                        to);
  };
  // The specification was made by the other interface, and that is found even before the null
  // pointers.
  EXPECT_EQ(ozriWarpAffineLinear_16u_C1R_L(nullptr, 0, nullptr, 0, {}, size, to, to), StatusSpecMismatch);
  EXPECT_EQ(warp(nullptr, 15, {}, {0, 6}, to), StatusNullPointer);
  // The step of 15 is too small for 8 pixels of 2 bytes, but an empty tile returns before steps
  // are looked at. A negative side, in the next call, counts as an error even if the other side is
  // 0.
  EXPECT_EQ(warp(src.data(), 15, {}, {0, 6}, to), StatusWarnNoOperation);
  EXPECT_EQ(warp(src.data(), 15, {}, {0, -6}, to), StatusSizeError);
  EXPECT_EQ(warp(src.data(), 15, {-1, 0}, size, to), StatusStepError);
  EXPECT_EQ(warp(src.data(), 16, {0, 6}, size, to), StatusOffsetOutOfRange);
  // Signed and unsigned 16 bit pixels are equally large, yet a specification for one is refused by
  // the other.
  EXPECT_EQ(ozriWarpAffineLinear_16s_C1R(reinterpret_cast<int16_t*>(src.data()), 15,
                                         reinterpret_cast<int16_t*>(dst.data()), 16, {}, {-1, 2}, to, to),
            StatusSpecMismatch);
  // Has to come before the next call, which is the first to write: its tile at (7, 1) is cut to 1
  // by 5 pixels and warped with a warning.
  EXPECT_EQ(dst.bytes(), before);
  EXPECT_EQ(warp(src.data(), 16, {7, 1}, size, to), StatusWarnSizeAdjusted);

  int32_t bytes;
  EXPECT_EQ(ozriWarpGetBufferSize_L(to, size, &bytes), StatusSpecMismatch);
  // An empty tile is a warning, but the size is still set, to 0. A tile wider than the destination
  // is cut and gets a size too.
  EXPECT_EQ(ozriWarpGetBufferSize(to, {0, 5}, &bytes), StatusWarnNoOperation);
  EXPECT_EQ(bytes, 0);
  EXPECT_EQ(ozriWarpGetBufferSize(to, {9, 5}, &bytes), StatusWarnSizeAdjusted);
  EXPECT_EQ(bytes, 128);
}

// A tile beside the warped source: some forms tell, others don't.
TEST(WarpAffine, TilesBesideTheSource) {
  const RoiSize src{4, 4}, dst{40, 8};
  // x' = x + 0.5y takes the 4 by 4 source no further than x = 4.5, while the tile starts at column
  // 30.
  const double map[] = {1, 0.5, 0, 0, 1, 0};
  std::vector<char> spec(5000), buffer(1000);
  GuardedImage<float> from(4, 4), to(40, 8);
  const auto warp = [&](BorderType border, auto init, auto warp) {
    init(src, dst, DataType32f, map, WarpDirectionForward, 1, border, colours, 0, spec.data());
    return warp(IMAGE(from), IMAGE(to), Point{30, 0}, RoiSize{10, 8}, spec.data(), buffer.data());
  };
  for (BorderType open : {BorderTransparent, BorderInMemory}) {
    EXPECT_EQ(warp(open, ozriWarpAffineLinearInit, ozriWarpAffineLinear_32f_C1R), StatusWarnTileOutsideSource);
    EXPECT_EQ(warp(open, ozriWarpAffineNearestInit, ozriWarpAffineNearest_32f_C1R), StatusOk);
  }
  EXPECT_EQ(warp(BorderConstant, ozriWarpAffineLinearInit, ozriWarpAffineLinear_32f_C1R), StatusOk);
  // The destination pointer stands for the tile's own first pixel, so column 9 is the last of the
  // tile's ten. It has the first of colours.
  EXPECT_EQ(to.get(9, 3), 20);
}

// Pixels right beside a slanted edge take as much of a flat image as the edge comes close to them: along rows beside
// steep edges, along columns beside others. Close to corners that holds for one pixel at most, which may be given.
template <class T>
void checkSmoothEdges(T colour, T old, const double (&map)[6], typename Case<T>::Warp warp, Point sure = {-1, -1}) {
  const RoiSize src{10, 10}, dst{30, 20};
  std::vector<char> spec(5000), buffer(1000);
  GuardedImage<T> from(10, 10), to(30, 20);
  from.fill([=] { return colour; });
  to.fill([=] { return old; });
  // The border is transparent, so pixels wholly outside keep the old value and those beside an
  // edge mix both.
  ASSERT_EQ(ozriWarpAffineLinearInit(src, dst, typeOf<T>, map, WarpDirectionForward, 1, BorderTransparent, nullptr, 1,
                                     spec.data()),
            StatusOk);
  ASSERT_EQ(warp(IMAGE(from), IMAGE(to), {0, 0}, dst, spec.data(), buffer.data()), StatusOk);
  double quad[8];
  ASSERT_EQ(ozriGetAffineQuad({0, 0, 10, 10}, quad, map), StatusOk);
  for (int y = 0; y < 20; ++y)
    for (int x = 0; x < 30; ++x) {
      double beyond = 0;  // how far the pixel lies outside
      bool atCorner = false;
      for (int i = 0; i < 8; i += 2) {
        // The remainders lead from the last corner back to the first: for i = 6 the edge ends at
        // quad[0] and quad[1].
        const double dx = quad[(i + 2) % 8] - quad[i], dy = quad[(i + 3) % 8] - quad[i + 1];
        // The cross product divided by the longer extent of the edge is the distance along a row
        // for steep edges and along a column for others. An edge with dx = 9 and dy = 0 and a
        // pixel half a line above it give 4.5 / 9 = 0.5. Outside is positive for maps with a
        // positive determinant, like those below; a mirroring map would turn the sign.
        beyond = std::max(beyond, ((x - quad[i]) * dy - (y - quad[i + 1]) * dx) / std::max(std::abs(dx), std::abs(dy)));
        // The default for sure, (-1, -1), matches no pixel of the loop, so by default each pixel
        // within 2 of a corner is left out.
        atCorner |= std::hypot(x - quad[i], y - quad[i + 1]) < 2 && (x != sure.x || y != sure.y);
      }
      // On an edge, or exactly one pixel from it, rounding alone decides whether a pixel counts as
      // inside, blended or outside.
      if (atCorner || (beyond > 0 && beyond < 1e-9) || std::abs(beyond - 1) < 1e-9) continue;
      // Inside, beyond has stayed 0 and the pixel has the full colour. A quarter beyond the edge,
      // 200 over 0 becomes 150. The tolerance of 0.5001 allows for rounding to whole numbers.
      const double part = std::min(beyond, 1.0);
      EXPECT_NEAR(to.get(x, y), colour * (1 - part) + old * part, 0.5001) << x << ", " << y;
    }
}
TEST(WarpAffine, SmoothEdges) {
  checkSmoothEdges<uint8_t>(200, 0, {1, 0.3, 5, 0, 1, 12}, ozriWarpAffineLinear_8u_C1R);
  checkSmoothEdges<int16_t>(-200, -31, {1.1, 0.3, 5, 0.4, 1.2, 2}, ozriWarpAffineLinear_16s_C1R);
  // Two sides end a quarter below this pixel, which changes only once.
  checkSmoothEdges<uint8_t>(200, 0, {1, 0.5, 5, -0.25, 0.25, 3.5}, ozriWarpAffineLinear_8u_C1R, {14, 1});
}

// The order of the additions shows in the last bits of floats, and is the same in every build.
TEST(WarpAffine, LinearBlendsInAFixedOrder) {
  const double map[] = {1, 0.125, 0.3, 0, 1, 0.6};
  // Warps a single pixel as a tile of its own and computes it again with the given order of
  // additions. EXPECT_EQ allows no tolerance, so each step below has to be done in the same order
  // and precision as in the library.
  const auto all = [&](int channels, auto warp, int x, int y, auto blend) {
    GuardedImage<float> src(5, 5, channels), dst(5, 5, channels);
    src.fill([random = std::mt19937(3)]() mutable { return static_cast<float>(random()) * 1e-9f; });
    std::vector<char> spec(5000), buffer(1000);
    const double none[4] = {0.7, 0.7, 0.7, 0.7};
    ASSERT_EQ(ozriWarpAffineLinearInit({5, 5}, {5, 5}, DataType32f, map, WarpDirectionBackward, channels,
                                       BorderConstant, none, 0, spec.data()),
              StatusOk);
    ASSERT_EQ(warp(IMAGE(src), dst.pixel(x, y), dst.step, Point{x, y}, RoiSize{1, 1}, spec.data(), buffer.data()),
              StatusOk);
    const double px = x + (0.125 * y + 0.3), py = y + 0.6;
    const int i = static_cast<int>(px), j = static_cast<int>(py);
    const float right = static_cast<float>(px - i), down = static_cast<float>(py - j);
    for (int c = 0; c < channels; ++c) {
      // Neighbours beyond the fifth column or line have the border's 0.7. Positions start at 0.3
      // and 0.6, so none is missing at the left or the top.
      const auto tap = [&](int a, int b) { return a < 5 && b < 5 ? src.get(a, b, c) : 0.7f; };
      // The upper pair is blended completely, but of the lower pair only the left pixel p and the
      // product for its right neighbour are prepared, since blend decides how they are added.
      const float top = tap(i, j) + (tap(i + 1, j) - tap(i, j)) * right, p = tap(i, j + 1);
      EXPECT_EQ(dst.get(x, y, c), top + down * blend(top, p, (tap(i + 1, j + 1) - p) * right)) << channels << " " << c;
    }
  };
  // All three are p + m - top on paper and differ only in which two are added first.
  const auto pixelFirst = [](float top, float p, float m) { return (p - top) + m; };
  const auto rowFirst = [](float top, float p, float m) { return (p + m) - top; };
  const auto pixelLast = [](float top, float p, float m) { return (m - top) + p; };
  // Up to 3 all four neighbours are in the source: x = 3 and y = 3 lead to (3.675, 3.6), whose
  // neighbours are at most 4.
  for (int x = 0; x < 4; ++x)
    for (int y = 0; y < 4; ++y) {
      all(1, ozriWarpAffineLinear_32f_C1R, x, y, pixelFirst);
      all(3, ozriWarpAffineLinear_32f_C3R, x, y, pixelLast);
      all(4, ozriWarpAffineLinear_32f_C4R, x, y, pixelLast);
    }
  // In the last line the lower neighbours come from the border, and there three and four channels
  // add in other orders than inside.
  for (int x = 0; x < 5; ++x) {
    all(1, ozriWarpAffineLinear_32f_C1R, x, 4, pixelFirst);
    all(3, ozriWarpAffineLinear_32f_C3R, x, 4, pixelFirst);
    all(4, ozriWarpAffineLinear_32f_C4R, x, 4, rowFirst);
  }
}

// A pixel that comes from a whole position has no fraction, not even -0, which would show beside others.
TEST(WarpAffine, MirroredZerosAreTheSameInEveryBuild) {
  // Destination column 3 comes from source column 0, where the first line is -0 throughout.
  const double map[] = {-1, 0, 3, 0, 1, 0};
  std::vector<float> src(16, -1), dst(16);
  std::fill_n(src.begin(), 4, -0.0f);
  std::vector<char> spec(5000), buffer(1000);
  ASSERT_EQ(ozriWarpAffineLinearInit({4, 4}, {4, 4}, DataType32f, map, WarpDirectionBackward, 1, BorderReplicate,
                                     nullptr, 0, spec.data()),
            StatusOk);
  ASSERT_EQ(ozriWarpAffineLinear_32f_C1R(src.data(), 16, dst.data(), 16, {0, 0}, {4, 4}, spec.data(), buffer.data()),
            StatusOk);
  EXPECT_EQ(dst[3], 0);
  // The neighbours' difference, -0 - -0, is +0. Times a fraction of +0 it stays +0, and added to
  // -0 it gives +0. A fraction of -0 would keep the sign.
  EXPECT_FALSE(std::signbit(dst[3]));
}

// The same where the specification is made in another rounding mode.
TEST(WarpAffine, WholePositionsHaveNoSign) {
  const double map[] = {1.5, 0, 0, 0, 1.5, 0};
  std::vector<float> src(16, -1), dst(16);
  // Its right neighbour is -1. The difference of -1 times a fraction of +0 is -0, and so the sum
  // keeps its sign. A fraction of -0 would make it +0.
  src[0] = -0.0f;
  std::vector<char> spec(5000), buffer(1000);
  // When rounding down, the difference of equal numbers is -0 instead of +0, which could get into
  // the specification. The warp itself runs in the usual mode.
  const Status status = inMode(_MM_ROUND_DOWN, [&] {
    return ozriWarpAffineLinearInit({4, 4}, {4, 4}, DataType32f, map, WarpDirectionBackward, 1, BorderReplicate,
                                    nullptr, 0, spec.data());
  });
  ASSERT_EQ(status, StatusOk);
  ASSERT_EQ(ozriWarpAffineLinear_32f_C1R(src.data(), 16, dst.data(), 16, {0, 0}, {4, 4}, spec.data(), buffer.data()),
            StatusOk);
  EXPECT_EQ(dst[0], 0);
  EXPECT_TRUE(std::signbit(dst[0]));
}
