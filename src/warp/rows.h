// The engine of warps: maps and samplers as a sum. A map (positions.h) walks through the destination and tells where in
// the source each pixel comes from; a sampler makes pixels of positions, and knows nothing of the map.
//
// Warps with a specification come this way, but for two kinds of affine maps:
// - Shifts by whole pixels are copied, unless a cubic filter blurs them (call.cpp).
// - Maps that keep the axes are resizes with an offset, in linear warps of 16-bit and 32f images, and in large tiles of
//   cubic warps that don't shrink much, unless they are of 64f images (separable.h).
// Warps without a specification have a walk of their own over maps of the same kind, and mostly make pixels as remaps
// do (direct.h).
//
// To add a map: a type with from(column) and nextRow(). from() gives a Row, which is the current row from that column
// on. A type Rows is made of several of these, and its next() gives the next position of each. AffineMap is the
// example.
//
// To add a sampler: a Sampler that makes pixels of positions. bilinear.h is the example: cells.h makes cells of
// positions, pixels.h loads and stores. There are two of a kind: one for positions whose taps all lie in the source,
// and one for any, where an edge (edges.h) tells what lies beyond.
//
// To add a family: a WarpMethod (call.h) whose functions call warpTile() with three samplers, and a line for each name.
// nearest.cpp and linear.cpp are the examples; call.cpp has the checks and all that happens around the walk.
//
// Each row is a run of pixels in up to three pieces: some at the source's edge, those inside it, and the edge again.
// All of them share one walk, as positions are running sums.
#pragma once

#include "core/datatype.h"
#include "warp/cells.h"
#include "warp/spec.h"

namespace ozri {

// What pixels hold, for code that learns it from a call. Samplers are made for it.
struct PixelKind {
  DataType type;
  int channels;
  // In bytes.
  int element() const {
    return withElement(type, [](auto element) { return static_cast<int>(sizeof element); });
  }
  int size() const { return channels * element(); }
};
template <class T, int channels> constexpr PixelKind pixelKind = {dataTypeOf<T>, channels};

// The walk only knows how large pixels are.
struct WarpTile {
  Image<char> dst;  // its first pixel
  int pixel;        // its size in bytes
  Span x, y;        // its place in the destination
  template <class P = char> P* at(int column, int row) const {
    return reinterpret_cast<P*>(dst.row(row - y.first) + static_cast<ptrdiff_t>(column - x.first) * pixel);
  }
  WarpTile part(Span columns, Span rows) const {
    return {{at(columns.first, rows.first), dst.step}, pixel, columns, rows};
  }
};

// Fills what a tile shows of the source. False says that a border left the whole tile as it was. Samplers take what
// `blocks` makes of positions.
template <class Map, class AnySampler, class Blocks>
[[gnu::noinline]] bool warpTile(const WarpTile& tile, const WarpSpec& spec, const void* record,
                                const WarpSamplers<AnySampler>& samplers, Blocks& blocks) {
  const Columns inner(record, spec.inner), outer(record, spec.outer);
  const int base = baseOf(spec.border);
  const bool innerAlone = allInMemory(spec.border) || (base == BorderTransparent && !spec.outer.offset);
  const bool everywhere = !innerAlone && base == BorderReplicate, colours = !innerAlone && base == BorderConstant;
  const Columns& shown = innerAlone ? inner : outer;
  const auto& edge = colours ? samplers.constantEdge : samplers.repeatedEdge;

  bool any = colours;
  const Span rows = everywhere ? tile.y : common(shown.rows, tile.y);
  const auto columns = [&](int y) {
    const Span span = everywhere ? tile.x : common(shown[y], tile.x);
    any |= !span.empty();
    return span;
  };
  wide::eachBlock(Map(spec.back, rows.first), rows, columns, blocks, [&](int x, int y, int n, const auto& positions) {
    const Span all{x, x + n - 1};
    // Nearest pixels have one sampler for all positions.
    Span inside = &samplers.inner == &edge ? all : common(inner[y], all);
    if (inside.empty()) inside = {all.last + 1, all.last};
    const auto fill = [&](const auto& sampler, int from, int to) {
      if (from < to) sampler(positions.from(from - x), to - from, tile.at(from, y));
    };
    fill(edge, x, inside.first);
    fill(samplers.inner, inside.first, inside.last + 1);
    fill(edge, inside.last + 1, x + n);
  });
  return any;
}
template <class Map>
bool warpTile(const WarpTile& tile, const WarpSpec& spec, const void* record,
              const WarpSamplers<Sampler<PositionRun>>& samplers) {
  wide::PositionBlocks blocks;
  return warpTile<Map>(tile, spec, record, samplers, blocks);
}

}  // namespace ozri
