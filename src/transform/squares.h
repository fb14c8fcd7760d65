// Columns of images whose rows lie a multiple of 4096 bytes apart, or of 2048 for cosine transforms: others gain
// nothing.
//
// All numbers of such a column compete for a few places of the cache, and a single cache line in each row takes far
// longer to write than several side by side. So blocks, which are what a batch of columns has in a row, change places
// first: in each square of 8 rows and 8 blocks, rows become columns. Then every batch finds its numbers in groups of 8
// neighbours.
//
//   a0 b0 c0 ...        a0 a1 a2 ...
//   a1 b1 c1 ...   ->   b0 b1 b2 ...
//   a2 b2 c2 ...        c0 c1 c2 ...
#pragma once

#include "transform/lines.h"

namespace ozri {

// Units of columns in squares. They take the places of numbers in the column, in place of bytes.
template <class Unit> struct InSquares : Unit {
  using V = typename Unit::V;
  InSquares(Lines all, int i, int last) : Unit(all, i, last), squares(all.squares) {}

  V one(ptrdiff_t n) const { return Unit::one(squares.place(n)); }
  void putOne(ptrdiff_t n, V v) const { Unit::putOne(squares.place(n), v); }
  Complex<V> two(ptrdiff_t n) const { return Unit::two(squares.place(n)); }
  void putTwo(ptrdiff_t n, Complex<V> z) const { Unit::putTwo(squares.place(n), z); }

  Squares squares;
};

template <class B> constexpr bool isInSquares = false;
template <class Unit, int n> constexpr bool isInSquares<Batch<InSquares<Unit>, n>> = true;

// Exchanges the rows and columns of a square of side x side blocks. Both may be the same.
template <int block> void turnSquare(const char* from, ptrdiff_t fromStep, char* to, ptrdiff_t toStep, int side) {
  constexpr int vectors = block / vectorSize;
  using Vectors = Vec<float>[vectors];
  auto read = [=](int x, int y, Vectors& v) {
    const auto* const at = reinterpret_cast<const float*>(from + y * fromStep + x * block);
    unrolled<vectors>([&](int i) { v[i] = load(at + i * lanes<float>); });
  };
  auto write = [=](int x, int y, const Vectors& v) {
    auto* const at = reinterpret_cast<float*>(to + y * toStep + x * block);
    unrolled<vectors>([&](int i) { store(v[i], at + i * lanes<float>); });
  };
  for (int y = 0; y < side; ++y)
    for (int x = y; x < side; ++x) {
      Vectors a, b;
      read(x, y, a), read(y, x, b);
      write(y, x, a), write(x, y, b);
    }
}

// Calls transform(batch, columns) for batches of columns, which are transformed in place in `to`, and returns how many
// columns that were. The last few don't fill a square, nor do any where the height is odd.
template <class Layout, class Transform>
int inSquares(Lines from, Lines to, int height, int count, Transform transform) {
  int done = 0;
  if constexpr (Layout::written == Layout::channels) {  // others have a channel that must stay where it is
    constexpr int block = Layout::channels == 3 ? 48 : 64;
    const int columns = static_cast<int>(block / to.line);
    for (int bits = 3; bits > 0; --bits) {
      const int side = 1 << bits;
      for (; height % side == 0 && count - done >= side * columns; done += side * columns) {
        char *const src = from[done], *const dst = to[done];
        for (int y = 0; y < height; y += side)
          turnSquare<block>(src + y * from.number, from.number, dst + y * to.number, to.number, side);
        for (int i = 0; i < side; ++i) {
          Lines batch(dst + i * to.number, to.line, 1, to.sample);
          batch.squares = {bits, block, side * (to.number - block)};
          transform(batch, columns);
        }
        for (int y = 0; y < height; y += side)
          turnSquare<block>(dst + y * to.number, to.number, dst + y * to.number, to.number, side);
      }
    }
  }
  return done;
}

}  // namespace ozri
