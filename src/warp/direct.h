// What warps without a specification share: one call that gets whole images, and a region of each.
//
// Their maps give points in floats, and the samplers of remaps make pixels of these. A region of the source says which
// part of it is warped; around its edge, samplers read the pixels that follow in the image.
#pragma once

#include "core/checks.h"
#include "core/fpstate.h"
#include "warp/bilinearmaps.h"
#include "warp/mapsamplers.h"
#include "warp/nearest.h"
#include "warp/smooth.h"

namespace ozri {

struct DirectWarp {
  RoiSize srcSize;
  Rect srcRoi, dstRoi;
  Interpolation interpolation;

  Interpolation method() const { return static_cast<Interpolation>(interpolation & 0x7FFFFFFF); }
  bool smooth() const { return interpolation < 0; }
  // Small images are shown by simpler methods.
  Interpolation usedMethod() const {
    const int side = std::min(srcSize.width, srcSize.height);
    return side == 1                                    ? InterpolationNearest
           : side < 4 && method() == InterpolationCubic ? InterpolationLinear
                                                        : method();
  }

  Status regions() const {
    const auto inPlace = [](Rect r) { return r.x >= 0 && r.y >= 0 && r.width > 0 && r.height > 0; };
    return require(srcSize.width > 0 && srcSize.height > 0 && inPlace(srcRoi) && inPlace(dstRoi), StatusSizeError);
  }
  Status plainMethod() const {
    const bool known =
        method() == InterpolationNearest || method() == InterpolationLinear || method() == InterpolationCubic;
    return require(known, StatusInterpolationError);
  }
  Status regionBegins() const {
    return require(srcRoi.x < srcSize.width && srcRoi.y < srcSize.height, StatusWarnNoIntersection);
  }

  // What of its region the source has.
  Box shown() const {
    const Box roi = boxOf(srcRoi), image = wholeBox(srcSize);
    return {roi.x0, roi.y0, std::min(roi.x1, image.x1), std::min(roi.y1, image.y1)};
  }
  // The region of the destination, as far as coordinates go.
  Span columns() const { return along(dstRoi.x, dstRoi.width); }
  Span rows() const { return along(dstRoi.y, dstRoi.height); }
  Box target() const {
    const Span x = columns(), y = rows();
    return {1.0 * x.first, 1.0 * y.first, 1.0 * x.last, 1.0 * y.last};
  }

 private:
  static Span along(int32_t first, int64_t length) {
    return {first, static_cast<int32_t>(std::min<int64_t>(first + length, INT32_MAX) - 1)};
  }
};

// Pointers to the first pixels of both images.
template <class T> struct DirectImages {
  const T* src;
  int32_t srcStep;
  T* dst;
  int32_t dstStep;
};

// The pixels of the destination that a call fills: the same columns everywhere, or those in a table.
struct Covered {
  Span rows, columns;
  const void* table = nullptr;
  Span operator[](int row) const { return table ? Columns(table, {0, rows})[row] : columns; }
};

// The destination as a tile. Only where it begins counts.
template <int channels, class T> WarpTile wholeDestination(const DirectImages<T>& images) {
  return warpTileOf(pixels<channels>(images.dst, images.dstStep), {}, {});
}

template <class Map, class Blocks>
[[gnu::noinline]] void warpCovered(const Covered& covered, const Map& map, const Sampler<typename Blocks::Run>& sampler,
                                   const WarpTile& dst, Blocks& blocks) {
  wide::eachBlock(
      map, covered.rows, [&](int y) { return covered[y]; }, blocks,
      [&](int x, int y, int n, const auto& positions) { sampler(positions.from(0), n, dst.at(x, y)); });
}
template <class Map>
void warpCovered(const Covered& covered, const Map& map, const Sampler<PositionRun>& sampler, const WarpTile& dst) {
  wide::PositionBlocks blocks;
  warpCovered(covered, map, sampler, dst, blocks);
}

// ---- By way of points

// Points in the part of the source that a warp may show. Where all of them are known to lie there, only rounding errors
// are taken away; else pixels whose point lies outside stay as they are.
struct ShownPoints {
  Area<float> area;
  bool all;
};

// Hands positions to a sampler of points.
class ByPoints final : public Sampler<PositionRun> {
 public:
  ByPoints(const ShownPoints& shown, const Sampler<Points<float>>& sampler, int pixel)
      : shown(shown), sampler(sampler), pixel(pixel) {}

  void operator()(const PositionRun& positions, int n, void* dst) const override {
    alignas(32) float x[warpBlock], y[warpBlock];
    wide::toFloats(positions.x, n, x);
    wide::toFloats(positions.y, n, y);
    const Area<float> area = shown.area;
    const auto limit = [n](float* v, float lowest, float highest) {
      for (int i = 0; i < n; i += 4)
        store(Vec<float>{_mm_min_ps(_mm_max_ps(load(v + i).raw, _mm_set1_ps(lowest)), _mm_set1_ps(highest))}, v + i);
    };
    if (shown.all) {
      limit(x, area.x0, area.x1);
      limit(y, area.y0, area.y1);
    }
    for (int i = 0; i < n;) {
      if (!shown.all) i += area.run<false>(x + i, y + i, n - i);
      const int run = shown.all ? n : area.run(x + i, y + i, n - i);
      if (run) sampler(Points<float>(x + i, y + i, run, warpBlock - i), run, static_cast<char*>(dst) + i * pixel);
      i += run;
    }
  }

 private:
  ShownPoints shown;
  const Sampler<Points<float>>& sampler;
  int pixel;
};

template <class Map, class T, int channels>
void warpPoints(const DirectWarp& warp, const DirectImages<T>& images, const Covered& covered, bool allShown,
                const Map& map) {
  const Box box = allShown ? wholeBox(warp.srcSize) : warp.shown();
  const Point last{warp.srcSize.width - 1, warp.srcSize.height - 1};
  const Point lastShown{static_cast<int>(box.x1), static_cast<int>(box.y1)};
  const ShownPoints shown{{static_cast<float>(box.x0), static_cast<float>(box.y0), notAbove<float>(lastShown.x),
                           notAbove<float>(lastShown.y)},
                          allShown};
  const SourceImage<T, channels> src = pixels<channels>(images.src, images.srcStep);
  const WarpTile dst = wholeDestination<channels>(images);
  const auto by = [&](const Sampler<Points<float>>& sampler) {
    warpCovered(covered, map, ByPoints(shown, sampler, dst.pixel), dst);
  };
  const Interpolation method = warp.usedMethod();
  if (method == InterpolationNearest)
    by(MapNearest<channels * sizeof(T), float, Halves::ByMode>(asBytes<T, channels>(src), lastShown));
  else if (method == InterpolationLinear)
    by(MapLinearOf<T, channels>(src, lastShown));
  else
    by(MapCubicOf<T, channels>(src, last));
}

// Positions rounded to whole pixels by the caller's mode.
template <class Map> struct WholePixels : Map {
  struct Rows : Map::Rows {
    using Map::Rows::Rows;
    wide::PositionLanes next() {
      const wide::PositionLanes p = Map::Rows::next();
      const auto whole = wide::toDouble(wide::roundByMode({p.x, p.y}));
      return {whole.low, whole.high};
    }
  };
};

// From the destination to the source by coefficients.
template <class T, int channels>
void warpBack(const DirectWarp& warp, const DirectImages<T>& images, const Covered& covered, const BilinearMatrix& map,
              bool allShown) {
  const BilinearMap positions(map, covered.rows.first);
  if (allShown && warp.usedMethod() == InterpolationNearest) {
    // Fixed: only here the nearest pixel is found before positions become floats.
    wide::NearestBlocks blocks(asBytes<T, channels>(pixels<channels>(images.src, images.srcStep)), warp.srcSize, 0);
    warpCovered(covered, WholePixels<BilinearMap>{positions}, NearestPixels<channels * sizeof(T)>(),
                wholeDestination<channels>(images), blocks);
  } else {
    warpPoints<BilinearMap, T, channels>(warp, images, covered, allShown, positions);
  }
}

template <class T, int channels>
void smoothEdges(const DirectWarp& warp, const DirectImages<T>& images, const Quad& edge) {
  smoothEdges(wholeDestination<channels>(images).part(warp.columns(), warp.rows()), pixelKind<T, channels>, edge,
              nullptr);
}

}  // namespace ozri
