/*
 * Warps a tile by reading the source at positions that a walk supplies block by block. The walk
 * hands doubles to ByPoints, which turns them into floats, limits them or drops those outside the
 * shown area, and passes the rest to a nearest, linear or cubic sampler. Backward bilinear warps
 * take the same path, except that nearest pixels of a wholly shown source are found from the
 * doubles.
 */
#include "warp/direct.h"

#include "warp/mapsamplers.h"
#include "warp/smooth.h"

namespace ozri {
namespace {

// Positions rounded to whole pixels by the caller's mode.
template <class Map> struct WholePixels : Map {
  struct Rows : Map::Rows {
    using Map::Rows::Rows;
    // This hides the map's next() rather than overriding it, so it takes effect only through this
    // type. One rounding serves both axes: x goes in the low half, y in the high one.
    wide::PositionLanes next() {
      const wide::PositionLanes p = Map::Rows::next();
      const auto whole = wide::toDouble(wide::roundByMode({p.x, p.y}));
      return {whole.low, whole.high};
    }
  };
};

}  // namespace

void ByPoints::operator()(const PositionRun& positions, int n, void* dst) const {
  alignas(32) float x[warpBlock], y[warpBlock];
  const Area<float> area = shown.area;
  if (shown.all) {
    // Limiting follows the conversion, so a position that became too large as a float is pulled
    // back too.
    wide::toFloats(positions.x, n, x, [=](auto v) { return wide::limited(area.x0, area.x1, v); });
    wide::toFloats(positions.y, n, y, [=](auto v) { return wide::limited(area.y0, area.y1, v); });
  } else {
    // The caller's mode might take those at the source's end out of it.
    roundingToNearest([&] {
      wide::toFloats(positions.x, n, x);
      wide::toFloats(positions.y, n, y);
    });
  }
  // If only points 2 to 4 of 8 are inside, the first pass skips 2 and samples 3, and the second
  // skips the last 3 and samples none. Skipped pixels of the destination stay as they were.
  for (int i = 0; i < n;) {
    if (!shown.all) i += area.run<false>(x + i, y + i, n - i);
    const int run = shown.all ? n : area.run(x + i, y + i, n - i);
    if (run) sampler(Points<float>(x + i, y + i, run, warpBlock - i), run, static_cast<char*>(dst) + i * pixel);
    i += run;
  }
}

void warpPoints(const DirectWarp& warp, const DirectImages& images, bool allShown, const WarpWalk& walk) {
  const Box box = allShown ? wholeBox(warp.srcSize) : warp.shown();
  const Point last{warp.srcSize.width - 1, warp.srcSize.height - 1};
  const Point lastShown{static_cast<int>(box.x1), static_cast<int>(box.y1)};
  // Not every integer above 2^24 is a float: 16777219 rounds to 16777220, beyond the last pixel,
  // hence notAbove for the far corner.
  const ShownPoints shown{{static_cast<float>(box.x0), static_cast<float>(box.y0), notAbove<float>(lastShown.x),
                           notAbove<float>(lastShown.y)},
                          allShown};
  const auto by = [&](const Sampler<Points<float>>& sampler) { walk(ByPoints(shown, sampler, images.kind.size())); };
  images.withPixel([&]<class T, int channels>(Pixel<T, channels>) {
    const SourceImage<T, channels> src = images.source<T, channels>();
    const Interpolation method = warp.usedMethod();
    if (method == InterpolationNearest)
      by(MapNearest<channels * sizeof(T), float, Halves::ByMode>(asBytes<T, channels>(src), lastShown));
    else if (method == InterpolationLinear)
      by(MapLinearOf<T, channels>(src, lastShown));
    else
      by(MapCubicOf<T, channels>(src, last));
  });
}

void warpBack(const DirectWarp& warp, const DirectImages& images, const Covered& covered, const BilinearMatrix& map,
              bool allShown) {
  const BilinearMap positions(map, covered.rows.first);
  // As a float, 3.49999999999 becomes 3.5, which rounds to 4 instead of 3.
  if (!allShown || warp.usedMethod() != InterpolationNearest)
    return warpPoints(warp, images, allShown, WarpWalkThrough(covered, positions, images));
  // Fixed: only here the nearest pixel is found before positions become floats.
  images.withPixel([&]<class T, int channels>(Pixel<T, channels>) {
    constexpr int bytes = channels * sizeof(T);
    wide::NearestBlocks blocks(images.source<char, bytes>(), warp.srcSize, 0);
    warpCovered(covered, WholePixels<BilinearMap>{positions}, NearestPixels<bytes>(), images.tile(), blocks);
  });
}

void smoothEdges(const DirectWarp& warp, const DirectImages& images, const Quad& edge) {
  smoothEdges(images.tile().part(warp.columns(), warp.rows()), images.kind, edge, nullptr);
}

}  // namespace ozri
