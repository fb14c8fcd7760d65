// The engine of all separable resizing. Each source row that a rectangle needs is filtered across once, into a ring of
// as many rows as there are taps down; each destination row combines the rows in the ring.
//
// To add a method:
//   1. An initialisation writes its record with ResizeSpecWriter (spec.h): index tables and weights for both axes.
//   2. RowKernels do its arithmetic: `across` filters one source row, `down` combines the filtered ones. Those for any
//      number of taps with float weights stand in floatrows.h, those for 8-bit images with 16-bit weights in
//      fixedrows.h.
//   3. The tile function takes Taps from the record and calls resizeTile with two pairs of kernels: for pixels whose
//      taps all lie in the source, and for those at its edges. weighted.cpp is the example.
//   4. call.h checks arguments, and gives the exported functions a line each.
//
// All positions count from the first pixel of the whole source or destination, so that one set of tables serves every
// tile. Warps that keep the axes bring tables of their own, which may decrease, and call resizeRectangle.
#pragma once

#include <algorithm>
#include <climits>
#include <cstring>
#include <type_traits>

#include "core/fpstate.h"
#include "core/image.h"
#include "core/record.h"

namespace ozri {

// Where the taps of each destination position lie along one axis, and what they weigh.
template <class Weight> struct Taps {
  const int32_t* index;   // the source position of the last tap of the first half
  const Weight* weights;  // `each` for every position
  int halfLength;         // half the number of taps
  int each;               // one for every tap, or of two taps that of the second alone

  // Taps beyond these source positions read the pixel there instead. Where the image goes on in memory there is no end.
  int lowest = INT_MIN, highest = INT_MAX;

  // May be there for two taps in 8-bit images of one channel, where sixteen bytes hold those of any eight positions
  // from a multiple of eight on: which bytes they are, pair by pair. In 4:2:2 they serve two pairs of pixels (pairs.h).
  const uint8_t* shuffles = nullptr;

  int first(int position) const { return index[position] - halfLength + 1; }
  int last(int position) const { return index[position] + halfLength; }
  int clamp(int source) const { return std::clamp(source, lowest, highest); }

  // [k] is the weight of tap k. Of two taps only the second may have one: [1].
  const Weight* weightsOf(int position) const {
    return weights + (static_cast<ptrdiff_t>(position) + 1) * each - 2 * halfLength;
  }

  // The positions whose taps all lie between the ends.
  Range inside(Range all) const {
    while (!all.empty() && first(all.begin) < lowest) ++all.begin;
    while (!all.empty() && last(all.end - 1) > highest) --all.end;
    return all;
  }

  // Without the positions whose last tap is the rightmost of all: behind the taps of the others lies another pixel that
  // may be read, and none of them is the last to be written.
  Range withNext(Range all) const {
    const int32_t last = std::max(index[all.begin], index[all.end - 1]);
    --all.end;
    while (!all.empty() && index[all.begin] == last) ++all.begin;
    while (!all.empty() && index[all.end - 1] == last) --all.end;
    return all;
  }
};

// A filtered row's place is its source row modulo the number of taps, so rows under one window never collide.
template <class Work> struct RowRing {
  Work* first;
  size_t rowLength;
  int rows;

  Work* place(int source) const {
    const int remainder = source % rows;
    return first + (remainder < 0 ? remainder + rows : remainder) * rowLength;
  }

  // What lies behind rows of floats is computed with as well: what the buffer held before may trap.
  void clearRoom() const {
    if (std::is_integral_v<Work>) return;
    for (int i = 1; i <= rows; ++i) std::memset(first + i * rowLength - 32 / sizeof(Work), 0, 32);
  }
};

// The filtered rows under the taps of one destination row: next() gives them from the topmost tap on.
template <class Work> class TapRows {
 public:
  template <class Weight>
  TapRows(RowRing<Work> ring, const Taps<Weight>& rows, int position)
      : ring(ring),
        source(rows.first(position)),
        lowest(rows.lowest),
        highest(rows.highest),
        at(ring.place(rows.clamp(source))) {}

  int taps() const { return ring.rows; }

  // The same rows, from a later element on.
  TapRows from(size_t element) const {
    TapRows rows = *this;
    rows.ring.first += element;
    rows.at += element;
    return rows;
  }

  // Without branches: wrongly predicted, they would take as long as a short row.
  const Work* next() {
    const Work *const row = at, *const after = at + ring.rowLength;
    const Work* const inRing = after == ring.first + ring.rows * ring.rowLength ? ring.first : after;
    at = source >= lowest && source < highest ? inRing : at;
    ++source;
    return row;
  }

 private:
  RowRing<Work> ring;
  int source, lowest, highest;
  const Work* at;
};

// How one method makes elements of Out from elements of T, with filtered rows of Work. Filtered rows have room for a
// whole number of 32-byte blocks: `down` may read that far, but everything else is exactly as long as it must be.
template <class T, class Work, class Weight, class Out = T> struct RowKernels {
  // row: the source row's first pixel. out: the pixel for x.begin.
  void (*across)(const T* row, Range x, Taps<Weight> columns, Work* out);
  void (*down)(TapRows<Work>&& rows, const Weight* weights, size_t length, Out* dst);
};

template <class T, class Out = T> struct Tile {
  Image<const T> src;  // at the first pixel of the whole source, wherever the caller's own pointer is
  Image<Out> dst;      // likewise
  Range x, y;          // what to fill
  int channels;
  void* buffer;  // as large as the query for buffer sizes says
};

// filter(source) for each source position under the taps that isn't held from the position before, and then
// combine(position).
template <class Weight, class Filter, class Combine>
void moveTaps(const Taps<Weight>& taps, Range positions, Filter filter, Combine combine) {
  Range held{0, 0};
  for (int i = positions.begin; i < positions.end; ++i) {
    const Range wanted{taps.clamp(taps.first(i)), taps.clamp(taps.last(i)) + 1};
    for (int source = wanted.begin; source < wanted.end; ++source)
      if (source < held.begin || source >= held.end) filter(source);
    held = wanted;
    combine(i);
  }
}

// The length of a filtered row with its room behind.
template <class Work> constexpr size_t withRoom(size_t length) {
  constexpr size_t block = 32 / sizeof(Work);
  return (length + block - 1) / block * block;
}

template <class T, class Out, class Work, class Weight>
void resizeRectangle(const Tile<T, Out>& tile, Range x, Range y, const Taps<Weight>& columns, const Taps<Weight>& rows,
                     RowKernels<T, Work, Weight, Out> kernels) {
  if (x.empty() || y.empty()) return;
  const size_t length = x.length() * tile.channels;
  const RowRing<Work> ring{atBoundary64<Work>(tile.buffer), withRoom<Work>(length), 2 * rows.halfLength};
  ring.clearRoom();
  // Floats follow the caller's rounding mode. For integers, the kernels were chosen by it (bymode.h).
  const ControlScope scope(std::is_integral_v<Out> ? 0x6000 : 0, 0);
  moveTaps(
      rows, y, [&](int source) { kernels.across(tile.src.row(source), x, columns, ring.place(source)); },
      [&](int i) {
        kernels.down(TapRows<Work>(ring, rows, i), rows.weightsOf(i), length,
                     tile.dst.row(i) + static_cast<ptrdiff_t>(x.begin) * tile.channels);
      });
}

// `inner` works on the columns x and the rows y of the tile, `edge` on the frame around them.
template <class T, class Work, class EdgeWork, class Weight>
void resizeAround(const Tile<T>& tile, Range x, Range y, const Taps<Weight>& columns, const Taps<Weight>& rows,
                  RowKernels<T, Work, Weight> inner, RowKernels<T, EdgeWork, Weight> edge) {
  resizeRectangle(tile, tile.x, {tile.y.begin, y.begin}, columns, rows, edge);
  resizeRectangle(tile, {tile.x.begin, x.begin}, y, columns, rows, edge);
  resizeRectangle(tile, x, y, columns, rows, inner);
  resizeRectangle(tile, {x.end, tile.x.end}, y, columns, rows, edge);
  resizeRectangle(tile, tile.x, {y.end, tile.y.end}, columns, rows, edge);
}

// `inner` works on the pixels whose taps all lie in the source.
template <class T, class Work, class EdgeWork, class Weight>
void resizeTile(const Tile<T>& tile, const Taps<Weight>& columns, const Taps<Weight>& rows,
                RowKernels<T, Work, Weight> inner, RowKernels<T, EdgeWork, Weight> edge) {
  resizeAround(tile, columns.inside(tile.x), rows.inside(tile.y), columns, rows, inner, edge);
}

}  // namespace ozri
