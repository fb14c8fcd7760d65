// What warps without a specification share: one call that gets whole images, and a region of each.
//
// Their maps give points in floats, and the samplers of remaps make pixels of these. A region of the source says which
// part of it is warped; around its edge, samplers read the pixels that follow in the image.
#pragma once

#include "core/checks.h"
#include "core/fpstate.h"
#include "warp/bilinearmaps.h"
#include "warp/maps.h"
#include "warp/nearest.h"
#include "warp/rows.h"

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
  // The region of the destination, as far as images go: none has a pixel INT32_MAX, and a region from there on is
  // empty.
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

// Pointers to the first pixels of both images, which are of 8u, 16u or 32f.
struct DirectImages {
  const void* src;
  int32_t srcStep;
  void* dst;
  int32_t dstStep;
  PixelKind kind;

  // The destination as a tile. Only where it begins counts.
  WarpTile tile() const { return {{static_cast<char*>(dst), dstStep}, kind.size(), {}, {}}; }
  template <class T, int channels> SourceImage<T, channels> source() const {
    return pixels<channels>(static_cast<const T*>(src), srcStep);
  }

  // Calls use() with a pixel of the kind.
  template <class Use> void withPixel(Use use) const {
    const auto of = [&](auto element) {
      using T = decltype(element);
      kind.channels == 1 ? use(Pixel<T, 1>()) : kind.channels == 3 ? use(Pixel<T, 3>()) : use(Pixel<T, 4>());
    };
    kind.type == DataType8u ? of(uint8_t()) : kind.type == DataType16u ? of(uint16_t()) : of(float());
  }
};

// The pixels of the destination that a call fills: the same columns everywhere, or those in a table.
struct Covered {
  Span rows, columns;
  const void* table = nullptr;
  bool isRectangle() const { return !columns.empty(); }
  Span operator[](int row) const { return isRectangle() ? columns : Columns(table, {0, rows})[row]; }
};

template <class Map, class Blocks>
[[gnu::noinline]] void warpCovered(const Covered& covered, const Map& map, const Sampler<typename Blocks::Run>& sampler,
                                   const WarpTile& dst, Blocks& blocks) {
  wide::eachBlock(
      map, covered.rows, [&](int y) { return covered[y]; }, blocks,
      [&](int x, int y, int n, const auto& positions) { sampler(positions.from(0), n, dst.at(x, y)); });
}

// Hands the positions of all covered pixels to a sampler, whatever the map.
struct WarpWalk {
  virtual void operator()(const Sampler<PositionRun>& sampler) const = 0;
};
template <class Map> class WarpWalkThrough final : public WarpWalk {
 public:
  WarpWalkThrough(const Covered& covered, const Map& map, const DirectImages& images)
      : covered(covered), map(map), dst(images.tile()) {}

  void operator()(const Sampler<PositionRun>& sampler) const override {
    wide::PositionBlocks blocks;
    warpCovered(covered, map, sampler, dst, blocks);
  }

 private:
  const Covered& covered;
  Map map;
  WarpTile dst;
};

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
  void operator()(const PositionRun& positions, int n, void* dst) const override;

 private:
  ShownPoints shown;
  const Sampler<Points<float>>& sampler;
  int pixel;
};

// Warps by way of points, with the samplers of remaps.
void warpPoints(const DirectWarp& warp, const DirectImages& images, bool allShown, const WarpWalk& walk);

// From the destination to the source by coefficients.
void warpBack(const DirectWarp& warp, const DirectImages& images, const Covered& covered, const BilinearMatrix& map,
              bool allShown);

// After a warp that showed the whole source.
void smoothEdges(const DirectWarp& warp, const DirectImages& images, const Quad& edge);

}  // namespace ozri
