// The engine of all warps: maps and samplers as a sum. A map (positions.h) walks through the destination and tells
// where in the source each pixel comes from; a sampler makes pixels of positions, and knows nothing of the map.
//
// To add a map: a type with from(column) and nextRow(), and with a type Rows whose next() gives a position of several
// rows each. AffineMap is the example.
//
// To add a sampler: a type with sampler(positions, n, dst), which fills n pixels, at most warpBlock. bilinear.h is the
// example: cells.h makes cells of positions, pixels.h loads and stores. There are two of a kind: one for positions
// whose taps all lie in the source, and one for any, where an edge (edges.h) tells what lies beyond.
//
// To add a family: a method with the samplers `inner`, `repeatedEdge` and `constantEdge`, and a line for each name.
// nearest.cpp and linear.cpp are the examples; call.h has the checks and all that happens around the walk.
//
// Each row is a run of pixels in up to three pieces: some at the source's edge, those inside it, and the edge again.
// All of them share one walk, as positions are running sums.
#pragma once

#include "warp/cells.h"
#include "warp/spec.h"

namespace ozri {

template <class T, int channels> struct WarpTile {
  Image<Pixel<T, channels>> dst;  // its first pixel
  Span x, y;                      // its place in the destination
  Pixel<T, channels>* at(int column, int row) const { return dst.row(row - y.first) + (column - x.first); }
  WarpTile part(Span columns, Span rows) const { return {{at(columns.first, rows.first), dst.step}, columns, rows}; }
};

// Fills the columns that run(row) gives for some rows of the tile, and tells whether there were any.
template <class Map, class T, int channels, class Run, class Inner, class Edge, class Blocks>
bool warpRows(const WarpTile<T, channels>& tile, const Matrix& back, Span rows, Run run, const Columns& insides,
              const Inner& inner, const Edge& edge, Blocks& blocks) {
  bool any = false;
  rows = common(rows, tile.y);
  const auto shown = [&](int y) {
    const Span span = common(run(y), tile.x);
    any |= !span.empty();
    return span;
  };
  wide::eachBlock(Map(back, rows.first), rows, shown, blocks, [&](int x, int y, int n, const auto& positions) {
    const Span all{x, x + n - 1};
    Span inside = std::is_same_v<Inner, Edge> ? all : common(insides[y], all);
    if (inside.empty()) inside = {all.last + 1, all.last};
    const auto fill = [&](const auto& sampler, int from, int to) {
      if (from < to) sampler(positions.from(from - x), to - from, tile.at(from, y));
    };
    fill(edge, x, inside.first);
    fill(inner, inside.first, inside.last + 1);
    fill(edge, inside.last + 1, x + n);
  });
  return any;
}

// The same for the border of a specification, where false says that a border left the whole tile as it was. The method
// has the samplers `inner`, `repeatedEdge` and `constantEdge`, and these take what `blocks` makes of positions.
template <class Map, class T, int channels, class Method, class Blocks = wide::PositionBlocks>
bool warpTile(const WarpTile<T, channels>& tile, const WarpSpec& spec, const void* record, const Method& method,
              Blocks&& blocks = Blocks()) {
  const Columns inner(record, spec.inner), outer(record, spec.outer);
  const auto fill = [&](Span rows, auto run, const auto& edge) {
    return warpRows<Map>(tile, spec.back, rows, run, inner, method.inner, edge, blocks);
  };
  const auto inTable = [](const Columns& table) { return [&table](int y) { return table[y]; }; };
  const int base = baseOf(spec.border);
  if (allInMemory(spec.border) || (base == BorderTransparent && !spec.outer.offset))
    return fill(inner.rows, inTable(inner), method.repeatedEdge);
  if (base == BorderReplicate)
    return fill(
        tile.y, [&](int) { return tile.x; }, method.repeatedEdge);
  if (base == BorderTransparent) return fill(outer.rows, inTable(outer), method.repeatedEdge);
  fill(outer.rows, inTable(outer), method.constantEdge);
  return true;
}

}  // namespace ozri
