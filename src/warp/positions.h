// Maps: where in the source the pixels of the destination come from.
//
// A map goes through the destination row by row: from(x) is the current row from that column on, as its type Row. Its
// type Rows takes some of these together: next() gives the next position of each, with the rows in the lanes of two
// vectors.
//
// Fixed: positions are running sums along rows and from row to row, so where a walk begins shows in last bits. Each sum
// has to wait for the one before; that is why rows go together.
#pragma once

#include "core/simd.h"
#include "warp/quads.h"
#include "warp/spans.h"

namespace ozri {

// Work goes on in blocks of so many pixels, and so many rows.
constexpr int warpBlock = 64, rowsTogether = 4;

// Where pixels of a row come from. Behind the last one, a vector of bytes more can be read, and means nothing.
struct PositionRun {
  const double *x, *y;
};

// Makes pixels of where they come from, at most warpBlock of them. Walks through images know a sampler by its address,
// so that they are compiled once.
template <class Positions> struct Sampler {
  virtual void operator()(const Positions& positions, int n, void* dst) const = 0;
};

// What a warp needs: for positions whose taps all lie in the source, and for any, where its last pixels repeat or a
// colour follows.
template <class AnySampler> struct WarpSamplers { const AnySampler &inner, &repeatedEdge, &constantEdge; };

struct PositionBlock {
  alignas(32) double x[warpBlock + 16] = {}, y[warpBlock + 16] = {};
  PositionRun from(int i) const { return {x + i, y + i}; }
};

// A number that grows by the same step from column to column, and what becomes of it from row to row.
struct Steady {
  double at, step;
};
template <bool afresh = false> class SteadyRows {
 public:
  SteadyRows(double across, double down, double shift, int firstRow)
      : across(across), down(down), shift(shift), row(firstRow), begin(down * row + shift) {}

  Steady from(int column) const { return {across * column + begin, across}; }
  // Warps in double work out each row's beginning afresh.
  void next() {
    ++row;
    begin = afresh ? down * row + shift : begin + down;
  }

 private:
  double across, down, shift;
  int row;
  double begin;
};

namespace wide {

struct PositionLanes {
  Vec<double> x, y;
};

// One number of each row.
template <class Row, class Number> inline Vec<double> ofEach(const Row* rows, Number number) {
  double all[lanes<double>];
  for (size_t i = 0; i < lanes<double>; ++i) all[i] = number(rows[i]);
  return load(all);
}

// A row whose positions are (x, y), or (x / divisor, y / divisor).
template <int numbers> struct SteadyRow { Steady at[numbers]; };

template <int numbers> class RunningSums {
 public:
  RunningSums() = default;
  explicit RunningSums(const SteadyRow<numbers>* rows) {
    for (int k = 0; k < numbers; ++k) {
      now[k] = ofEach(rows, [=](const SteadyRow<numbers>& row) { return row.at[k].at; });
      step[k] = ofEach(rows, [=](const SteadyRow<numbers>& row) { return row.at[k].step; });
    }
  }

  PositionLanes next() {
    PositionLanes p{now[0], now[1]};
    if constexpr (numbers == 3) {
      const Vec<double> r = splat(1.0) / now[2];
      p = {p.x * r, p.y * r};
    }
    for (int k = 0; k < numbers; ++k) now[k] = now[k] + step[k];
    return p;
  }

 private:
  Vec<double> now[numbers], step[numbers];
};

// Vectors with a row in each lane become four numbers side by side for each row.
template <class To> [[gnu::always_inline]] inline void storeByRow(const Vec<double>* four, To to) {
  const Pair<double> first = interleaved<double>(four[0], four[1]), second = interleaved<double>(four[2], four[3]);
  const Pair<double> even = inRowOrder(Pair<double>{first.low, second.low});
  const Pair<double> odd = inRowOrder(Pair<double>{first.high, second.high});
  if constexpr (lanes<double> == 2) {
    store(even.low, to(0)), store(even.high, to(0) + 2);
    store(odd.low, to(1)), store(odd.high, to(1) + 2);
  } else {
    store(even.low, to(0)), store(even.high, to(2));
    store(odd.low, to(1)), store(odd.high, to(3));
  }
}

// What samplers get of rows that go together: positions. The nearest ones have their own (nearest.h).
class PositionBlocks {
 public:
  using Run = PositionRun;
  // x and y hold four positions from column i on, for as many rows from `row` on as vectors have lanes.
  [[gnu::always_inline]] void put(int row, int i, const Vec<double>* x, const Vec<double>* y) {
    storeByRow(x, [&](int k) { return blocks[row + k].x + i; });
    storeByRow(y, [&](int k) { return blocks[row + k].y + i; });
  }
  const PositionBlock& ofRow(int row) const { return blocks[row]; }

 private:
  PositionBlock blocks[rowsTogether];
};

// Calls use(x, y, n, blocks.ofRow()) for all rows, in blocks of n pixels of which (x, y) is the first. span(y) tells
// the columns of a row. The map stands at the first row.
template <class Map, class SpanOf, class Blocks, class Use>
[[gnu::always_inline]] inline void eachBlock(Map map, Span rows, SpanOf span, Blocks& blocks, Use use) {
  constexpr int together = rowsTogether, some = static_cast<int>(lanes<double>);
  for (int64_t y = rows.first; y <= rows.last; y += together) {
    Span spans[together];
    typename Map::Row starts[together];
    typename Map::Rows walks[together / some];
    int64_t longest = 0;
    for (int k = 0; k < together; ++k) {
      starts[k] = starts[0];  // as lanes behind the last row go along
      if (y + k > rows.last) continue;
      spans[k] = span(static_cast<int>(y) + k);
      starts[k] = map.from(spans[k].first);
      longest = std::max(longest, spans[k].count());
      map.nextRow();
    }
    for (int k = 0; k < together; k += some) walks[k / some] = typename Map::Rows(starts + k);
    for (int64_t first = 0; first < longest; first += warpBlock) {
      const int most = static_cast<int>(std::min<int64_t>(longest - first, warpBlock));
      for (int i = 0; i < most; i += 4) {
#pragma GCC unroll 2
        for (int k = 0; k < together; k += some) {
          Vec<double> x[4], y[4];
          for (int j = 0; j < 4; ++j) {
            const PositionLanes next = walks[k / some].next();
            x[j] = next.x;
            y[j] = next.y;
          }
          blocks.put(k, i, x, y);
        }
      }
      for (int k = 0; k < together; ++k) {
        const int n = static_cast<int>(std::min<int64_t>(spans[k].count() - first, warpBlock));
        if (n <= 0) continue;
        use(static_cast<int>(spans[k].first + first), static_cast<int>(y) + k, n, blocks.ofRow(k));
      }
    }
  }
}

}  // namespace wide

template <bool afresh> class AffineMap {
 public:
  AffineMap(const Matrix& back, int firstRow)
      : x(back.c00, back.c01, back.c02, firstRow), y(back.c10, back.c11, back.c12, firstRow) {}

  using Row = wide::SteadyRow<2>;
  using Rows = wide::RunningSums<2>;
  Row from(int column) const { return {{x.from(column), y.from(column)}}; }
  void nextRow() {
    x.next();
    y.next();
  }

 private:
  SteadyRows<afresh> x, y;
};

class PerspectiveMap {
 public:
  PerspectiveMap(const Matrix& back, int firstRow)
      : x(back.c00, back.c01, back.c02, firstRow),
        y(back.c10, back.c11, back.c12, firstRow),
        divisor(back.c20, back.c21, back.c22, firstRow) {}

  using Row = wide::SteadyRow<3>;
  using Rows = wide::RunningSums<3>;
  Row from(int column) const { return {{x.from(column), y.from(column), divisor.from(column)}}; }
  void nextRow() {
    x.next();
    y.next();
    divisor.next();
  }

 private:
  SteadyRows<> x, y, divisor;
};

}  // namespace ozri
