// Positions as cells: the pixel at or before a position, and how far beyond it that lies. They know nothing of the
// image's type, and samplers nothing of the map.
#pragma once

#include <algorithm>
#include <functional>

#include "core/image.h"
#include "core/simd.h"
#include "warp/positions.h"

namespace ozri {

// The first and the last pixels that taps may read: sides may go on in memory.
struct TapLimits {
  int x0, y0, x1, y1;
};

// How far beyond its cell a position lies. Number is float, or double for 64f images.
template <class Number> struct Fractions { alignas(32) Number right[warpBlock], down[warpBlock]; };

template <class Number> struct Cells : Fractions<Number> { alignas(32) int32_t x[warpBlock], y[warpBlock]; };

// Cells inside an image, each given by where its pixel lies: in bytes from the image's first.
template <class Number> struct Places : Fractions<Number> {
  alignas(32) int64_t offset[warpBlock];

  // at(i) is the pixel of cell i, when `first` is that of cell (0, 0).
  template <class P> auto from(P* first) const {
    return [offset = offset, first](int i) { return Image<P>(first, static_cast<ptrdiff_t>(offset[i])).row(1); };
  }
};

// Asks for the pixels that come next in a row if it goes on as these n do: from sources larger than the cache, each
// block would have to wait for them. Single bytes come too many at once to be worth it. Offsets are `stride` numbers
// apart. Always inlined: calls of what only asks for memory seem to do nothing, and may be left out.
template <int stride = 1, class P, class Offset>
[[gnu::always_inline]] inline void fetchNext(const P* first, const Offset* offsets, int n) {
  if (sizeof(P) == 1 || n <= 0) return;
  const auto on = reinterpret_cast<uintptr_t>(first) + static_cast<uintptr_t>(offsets[(n - 1) * stride] - offsets[0]);
  for (int i = 0; i < n; i += 4)
    __builtin_prefetch(reinterpret_cast<const void*>(on + static_cast<uintptr_t>(offsets[i * stride])));
}

// Copies pixels of a source, whatever their elements mean, to a row.
template <int stride = 1, int bytes, class Offset>
inline void gatherPixels(const Pixel<char, bytes>* source, const Offset* offsets, int n, Pixel<char, bytes>* dst) {
  fetchNext<stride>(source, offsets, n);
  const char* const first = reinterpret_cast<const char*>(source);
  int i = 0;
  // Three bytes are stored as four, of which the next pixel replaces the last.
  constexpr bool next = bytes == 3;
  const auto copy = [&](int k) {
    const char* from = first + offsets[k * stride];
    if constexpr (next)
      storeOne<uint32_t>(loadOne<uint16_t>(from) | loadOne<uint8_t>(from + 2) << 16, dst + k);
    else
      std::memcpy(dst + k, from, bytes);
  };
  for (; i + 4 + next <= n; i += 4)
    for (int k = i; k < i + 4; ++k) copy(k);
  for (; i < n; ++i) std::memcpy(dst + i, first + offsets[i * stride], bytes);
}

namespace wide {

inline void storeFractions(Pair<double> v, double* to) {
  store(v.low, to);
  store(v.high, to + lanes<double>);
}
inline void storeFractions(Pair<double> v, float* to) { store(toFloat(v), to); }
template <class Change = std::identity>
inline void toFloats(const double* from, int n, float* to, Change change = Change()) {
  for (int i = 0; i < n; i += static_cast<int>(lanes<float>))
    store(change(toFloat({load(from + i), load(from + i + lanes<double>)})), to + i);
}

// The order of the operands gives NaN the lowest place.
template <class Number> inline Vec<Number> limited(Number lowest, Number highest, Vec<Number> p) {
  return smaller(larger(p, splat(lowest)), splat(highest));
}

// The whole part of numbers from 0 to 2^31.
inline Vec<double> wholePart(Vec<double> v) {
#if HWY_TARGET < HWY_SSSE3  // newer targets have smaller numbers
  return hn::Floor(v);
#else
  return Vec<double>{_mm_cvtepi32_pd(_mm_cvttpd_epi32(v.raw))};
#endif
}

// Where pixels lie whose column and row are whole numbers. `step` and `pixel` are in bytes.
inline Vec<int64_t> offsetsOf(Vec<double> column, Vec<double> row, double step, double pixel) {
  const Vec<double> shift = splat(0x1.8p52);  // added to an integer, this leaves it in the lowest bits
  return bits<int64_t>(row * splat(step) + (column * splat(pixel) + shift)) - bits<int64_t>(shift);
}

// For positions whose taps are known to lie in the source, but for rounding errors: cells stay between two.
template <int pixel> class InnerCells {
 public:
  // `last` may come out lower than `first` where rounding errors alone lead here.
  InnerCells(ptrdiff_t step, Point first, Point last)
      : step(static_cast<double>(step)),
        x{1.0 * first.x, 1.0 * std::max(first.x, last.x)},
        y{1.0 * first.y, 1.0 * std::max(first.y, last.y)} {}

  template <class Number>
  [[gnu::always_inline]] void operator()(const PositionRun& positions, int n, Places<Number>& places) const {
    constexpr int half = static_cast<int>(lanes<double>);
    const Axis x = this->x, y = this->y;
    for (int i = 0; i < n; i += 2 * half) {
      Pair<double> right, down;
      const auto part = [&](int i, Vec<double>& right, Vec<double>& down) {
        const Vec<double> px = load(positions.x + i), py = load(positions.y + i);
        const Vec<double> column = wholePart(limited(x.first, x.last, px));
        const Vec<double> row = wholePart(limited(y.first, y.last, py));
        store(offsetsOf(column, row, step, pixel), places.offset + i);
        right = px - column;
        down = py - row;
      };
      part(i, right.low, down.low);
      part(i + half, right.high, down.high);
      storeFractions(right, places.right + i);
      storeFractions(down, places.down + i);
    }
    for (int i = n; i % 8; ++i) places.offset[i] = places.offset[n - 1];  // pixels are read in groups
  }

 private:
  struct Axis {
    double first, last;
  };
  double step;
  Axis x, y;
};

// For any position. Those too far away for an integer stay as far away as it gets.
struct AnyCells {
  template <class Number>
  [[gnu::noinline]] void operator()(const PositionRun& positions, int n, Cells<Number>& cells) const {
    const auto axis = [n](const double* positions, int32_t* cells, Number* fractions) {
      for (int i = 0; i < n; i += static_cast<int>(lanes<float>)) {
        const auto near = [=](size_t k) { return limited(-0x1p30, 0x1p30, load(positions + i + k)); };
        const Pair<double> p{near(0), near(lanes<double>)}, cut = toDouble(truncate(p));
        const auto below = [](Vec<double> whole, Vec<double> p) {
          return whole - hn::IfThenElseZero(whole > p, splat(1.0));
        };
        const Vec<int32_t> cell = truncate({below(cut.low, p.low), below(cut.high, p.high)});
        const Pair<double> whole = toDouble(cell);
        store(cell, cells + i);
        storeFractions({p.low - whole.low, p.high - whole.high}, fractions + i);
      }
    };
    axis(positions.x, cells.x, cells.right);
    axis(positions.y, cells.y, cells.down);
  }
};

}  // namespace wide

}  // namespace ozri
