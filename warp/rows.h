// The engine of all warps: maps and samplers as a sum. A map (positions.h) walks through the destination and tells
// where in the source each pixel comes from; a sampler makes pixels of positions, and knows nothing of the map.
//
// To add a map: a type whose next() gives the position of one pixel after the other, as a vector (x, y). Those with a
// specification also have from(column) and nextRow(), which warpRows calls; others may hand rows to a sampler as they
// like.
//
// To add a sampler: a type with sampler(positions, n, dst), which takes exactly n positions and fills n pixels, at most
// warpBlock. bilinear.h is the example: cells.h makes cells of positions, pixels.h loads and stores. There are two of a
// kind: one for positions whose taps all lie in the source, and one for any, where an edge (edges.h) tells what lies
// beyond.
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

template <class Sampler, class Row, class P>
inline void inBlocks(const Sampler& sampler, Row& positions, int64_t n, P* dst) {
  for (; n > 0; n -= warpBlock, dst += warpBlock)
    sampler(positions, static_cast<int>(std::min<int64_t>(n, warpBlock)), dst);
}

// Fills the columns that run(row) gives for some rows of the tile, and tells whether there were any.
template <class Map, class T, int channels, class Run, class Inner, class Edge>
bool warpRows(const WarpTile<T, channels>& tile, const Matrix& back, Span rows, Run run, const Columns& insides,
              const Inner& inner, const Edge& edge) {
  bool any = false;
  rows = common(rows, tile.y);
  Map map(back, rows.first);
  for (int y = rows.first; y <= rows.last; ++y, map.nextRow()) {
    const Span all = common(run(y), tile.x);
    if (all.empty()) continue;
    any = true;
    Span inside = common(insides[y], all);
    if (inside.empty()) inside = {all.last + 1, all.last};
    auto positions = map.from(all.first);
    inBlocks(edge, positions, inside.first - all.first, tile.at(all.first, y));
    inBlocks(inner, positions, inside.count(), tile.at(inside.first, y));
    inBlocks(edge, positions, all.last - inside.last, tile.at(inside.last + 1, y));
  }
  return any;
}

// The same for the border of a specification, where false says that a border left the whole tile as it was. The method
// has the samplers `inner`, `repeatedEdge` and `constantEdge`.
template <class Map, class T, int channels, class Method>
bool warpTile(const WarpTile<T, channels>& tile, const WarpSpec& spec, const void* record, const Method& method) {
  const Columns inner(record, spec.inner), outer(record, spec.outer);
  const auto fill = [&](Span rows, auto run, const auto& edge) {
    return warpRows<Map>(tile, spec.back, rows, run, inner, method.inner, edge);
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
