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

template <class Map, class Sampler, class P, class Blocks = wide::PositionBlocks>
void warpCovered(const Covered& covered, const Map& map, const Sampler& sampler, Image<P> dst,
                 Blocks&& blocks = Blocks()) {
  wide::eachBlock(
      map, covered.rows, [&](int y) { return covered[y]; }, blocks,
      [&](int x, int y, int n, const auto& positions) { sampler(positions.from(0), n, dst.row(y) + x); });
}

// ---- By way of points

// A map as samplers of points see it, so that these are compiled once for all maps.
struct PointUser {
  // x and y are where n pixels of a row come from. Up to the next multiple of a vector, others follow.
  virtual void use(int column, int row, int n, float* x, float* y) const = 0;
};
struct PointRows {
  virtual void each(const Covered& covered, const PointUser& user) const = 0;
};

template <class Map> class PointsOf final : public PointRows {
 public:
  explicit PointsOf(const Map& map) : map(map) {}

  void each(const Covered& covered, const PointUser& user) const override {
    const auto columns = [&](int row) { return covered[row]; };
    wide::PositionBlocks blocks;
    wide::eachBlock(map, covered.rows, columns, blocks,
                    [&](int column, int row, int n, const PositionBlock& positions) {
                      alignas(32) float x[warpBlock], y[warpBlock];
                      wide::toFloats(positions.x, n, x);
                      wide::toFloats(positions.y, n, y);
                      user.use(column, row, n, x, y);
                    });
  }

 private:
  Map map;
};

// Points in the part of the source that a warp may show. Where all of them are known to lie there, only rounding errors
// are taken away; else pixels whose point lies outside stay as they are.
struct ShownPoints {
  Area<float> area;
  bool all;
};

template <class Sampler, class P> struct PointSampler final : PointUser {
  ShownPoints shown;
  const Sampler& sampler;
  Image<P> dst;

  PointSampler(const ShownPoints& shown, const Sampler& sampler, Image<P> dst)
      : shown(shown), sampler(sampler), dst(dst) {}

  void use(int column, int row, int n, float* x, float* y) const override {
    const Area<float> area = shown.area;
    const auto limit = [n](float* v, float lowest, float highest) {
      for (int i = 0; i < n; i += 4)
        store(Vec<float>{_mm_min_ps(_mm_max_ps(load(v + i).raw, _mm_set1_ps(lowest)), _mm_set1_ps(highest))}, v + i);
    };
    if (shown.all) {
      limit(x, area.x0, area.x1);
      limit(y, area.y0, area.y1);
    }
    P* to = dst.row(row) + column;
    for (int i = 0; i < n;) {
      if (!shown.all) i += area.run<false>(x + i, y + i, n - i);
      const int run = shown.all ? n : area.run(x + i, y + i, n - i);
      if (run) sampler(Points<float>(x + i, y + i, run, warpBlock - i), run, to + i);
      i += run;
    }
  }
};
template <class Sampler, class P>
void samplePoints(const Covered& covered, const PointRows& points, const ShownPoints& shown, const Sampler& sampler,
                  Image<P> dst) {
  points.each(covered, PointSampler<Sampler, P>(shown, sampler, dst));
}

// Whole pixels of any type.
template <class T, int channels> SourceImage<char, sizeof(Pixel<T, channels>)> asBytes(SourceImage<T, channels> src) {
  return {reinterpret_cast<const Pixel<char, sizeof(Pixel<T, channels>)>*>(src.first), src.step};
}
template <class T, int channels> Image<Pixel<char, channels * sizeof(T)>> asBytes(Image<Pixel<T, channels>> dst) {
  return {reinterpret_cast<Pixel<char, channels * sizeof(T)>*>(dst.first), dst.step};
}

template <class T, int channels>
__attribute__((noinline)) void warpPoints(const DirectWarp& warp, const DirectImages<T>& images, const Covered& covered,
                                          bool allShown, const PointRows& points) {
  const Box box = allShown ? wholeBox(warp.srcSize) : warp.shown();
  const Point last{warp.srcSize.width - 1, warp.srcSize.height - 1};
  const Point lastShown{static_cast<int>(box.x1), static_cast<int>(box.y1)};
  const ShownPoints shown{{static_cast<float>(box.x0), static_cast<float>(box.y0), notAbove<float>(lastShown.x),
                           notAbove<float>(lastShown.y)},
                          allShown};
  const SourceImage<T, channels> src = pixels<channels>(images.src, images.srcStep);
  const auto dst = pixels<channels>(images.dst, images.dstStep);
  const Interpolation method = warp.usedMethod();
  if (method == InterpolationNearest) {
    const MapNearest<channels * sizeof(T), float, Halves::ByMode> nearest(asBytes<T, channels>(src), lastShown);
    samplePoints(covered, points, shown, nearest, asBytes<T, channels>(dst));
  } else if (method == InterpolationLinear) {
    samplePoints(covered, points, shown, MapLinearOf<T, channels>{src, lastShown}, dst);
  } else {
    samplePoints(covered, points, shown, MapCubicOf<T, channels>{src, last}, dst);
  }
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
    constexpr int bytes = channels * sizeof(T);
    warpCovered(covered, WholePixels<BilinearMap>{positions}, NearestPixels<bytes>(),
                asBytes<T, channels>(pixels<channels>(images.dst, images.dstStep)),
                wide::NearestBlocks<bytes>(asBytes<T, channels>(pixels<channels>(images.src, images.srcStep)),
                                           warp.srcSize, 0));
  } else {
    PointsOf<BilinearMap> points(positions);
    warpPoints<T, channels>(warp, images, covered, allShown, points);
  }
}

template <class T, int channels>
void smoothEdges(const DirectWarp& warp, const DirectImages<T>& images, const Quad& edge) {
  const Span columns = warp.columns(), rows = warp.rows();
  const auto dst = pixels<channels>(images.dst, images.dstStep);
  smoothEdges(WarpTile<T, channels>{{dst.row(rows.first) + columns.first, dst.step}, columns, rows}, edge, nullptr);
}

}  // namespace ozri
