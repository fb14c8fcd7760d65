// A picture turned, in perspective, and through maps.
#include <cmath>
#include <vector>

#include "examples/rows.h"

namespace {

// Bends a picture in four ways: turned, in perspective, from one quadrangle onto another, and
// through maps of coordinates. The first two keep a specification, so their order is fixed: ask
// for its size, prepare it, ask it for the buffer's size, then warp. They reuse the same vectors,
// which is fine because each is done before the next begins. The quadrangle warp needs only a
// buffer, and the maps need neither. This colour, in the order red, green, blue, surrounds the
// picture in the first two.
const double blue[3] = {30, 40, 70};

}  // namespace

void drawWarps(Sheet& sheet, Picture original) {
  const Point start{0, 0};
  int32_t specSize, initSize, bufferSize;

  // By 30 degrees about the middle.
  Picture turned(tile.width, tile.height);
  double shiftX, shiftY, turn[6];
  // A turn alone goes about the upper left corner. The shifts bring the middle, (100, 75), back to
  // its place.
  MUST(ozriGetRotateShift(tile.width / 2, tile.height / 2, 30, &shiftX, &shiftY));
  MUST(ozriGetRotateTransform(30, shiftX, shiftY, turn));
  MUST(ozriWarpAffineGetSize(tile, tile, DataType8u, turn, InterpolationCubicBC, WarpDirectionForward, BorderConstant,
                             &specSize, &initSize));
  std::vector<char> spec(specSize), init(initSize);
  MUST(ozriWarpAffineCubicInit(tile, tile, DataType8u, turn, WarpDirectionForward, 3, 0, 0.5, BorderConstant, blue, 0,
                               spec.data(), init.data()));
  MUST(ozriWarpGetBufferSize(spec.data(), tile, &bufferSize));
  std::vector<char> buffer(bufferSize);
  MUST(ozriWarpAffineCubic_8u_C3R(OF(original), OF(turned), start, tile, spec.data(), buffer.data()));
  sheet.add("WarpAffineCubic", turned);

  // Onto a wall that leads away to the right.
  Picture wall(tile.width, tile.height);
  // Corners as x and y, clockwise from the upper left. The left side is 140 high and the right one
  // 60, which makes the right look further away.
  const double corners[8] = {10, 5, 180, 45, 180, 105, 10, 145};
  double away[9];
  const Rect all{0, 0, tile.width, tile.height};
  MUST(ozriGetPerspectiveTransform(all, corners, away));
  const Rect whole = ozriWarpGetRectInfinite();  // of the source, and the colour around it
  MUST(ozriWarpPerspectiveGetSize(tile, whole, tile, DataType8u, away, InterpolationLinear, WarpDirectionForward,
                                  BorderConstant, &specSize, &initSize));
  // Linear preparation takes no second block of memory, so init isn't resized here.
  spec.resize(specSize);
  MUST(ozriWarpPerspectiveLinearInit(tile, whole, tile, DataType8u, away, WarpDirectionForward, 3, BorderConstant, blue,
                                     0, spec.data()));
  // Asked again because the specification is a new one, and the buffer of the last warp may not
  // suffice.
  MUST(ozriWarpGetBufferSize(spec.data(), tile, &bufferSize));
  buffer.resize(bufferSize);
  MUST(ozriWarpPerspectiveLinear_8u_C3R(OF(original), OF(wall), start, tile, spec.data(), buffer.data()));
  sheet.add("WarpPerspectiveLinear", wall);

  // From one quadrangle onto another: only corners and straight sides stay what they are.
  Picture sail(tile.width, tile.height);
  // The corners are the centres of the outermost pixels, so they end at 199 and 149 rather than at
  // the sides' lengths.
  const double right = tile.width - 1, low = tile.height - 1, frame[8] = {0, 0, right, 0, right, low, 0, low};
  const double bent[8] = {10, 20, 120, 5, 185, 140, 30, 110};
  MUST(ozriWarpBilinearQuadGetBufferSize(tile, all, frame, all, bent, InterpolationLinear, &bufferSize));
  buffer.resize(bufferSize);
  MUST(ozriWarpBilinearQuad_8u_C3R(original.data(), tile, original.step(), all, frame, OF(sail), all, bent,
                                   InterpolationLinear, buffer.data()));
  sheet.add("WarpBilinearQuad", sail);

  // Through maps that turn the middle further than the rest.
  std::vector<float> mapX(static_cast<size_t>(tile.width) * tile.height), mapY(mapX.size());
  for (int y = 0, i = 0; y < tile.height; ++y)
    for (int x = 0; x < tile.width; ++x, ++i) {
      const float dx = x - tile.width / 2.f, dy = y - tile.height / 2.f;
      // The angle is 3 radians in the middle, about 1.1 at a distance of 45 pixels and next to
      // nothing in the corners, so the whirl fades without an edge.
      const float angle = 3 * std::exp(-(dx * dx + dy * dy) / 2000), c = std::cos(angle), s = std::sin(angle);
      // A plain rotation of the offset: the distance from the middle stays the same and only the
      // direction changes.
      mapX[i] = tile.width / 2.f + c * dx - s * dy;
      mapY[i] = tile.height / 2.f + s * dx + c * dy;
    }
  const int32_t mapStep = tile.width * static_cast<int32_t>(sizeof(float));
  Picture whirl(tile.width, tile.height);
  MUST(ozriRemap_8u_C3R(original.data(), tile, original.step(), all, mapX.data(), mapStep, mapY.data(), mapStep,
                        OF(whirl), tile, InterpolationLanczos));
  sheet.add("Remap", whirl);
}
