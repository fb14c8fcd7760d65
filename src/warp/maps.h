// Points from maps: a remap reads where each pixel comes from. Runs of points inside the source go to a sampler,
// warpBlock at a time; maps hold floats, or doubles for 64f images.
#pragma once

#include <cmath>

#include "warp/cells.h"

namespace ozri {

// Calls use(i) for each bit i that is set.
template <class Use> inline void eachBit(uint64_t bits, Use use) {
  for (; bits; bits &= bits - 1) use(__builtin_ctzll(bits));
}

namespace wide {

// The lanes of each set of eight, and then others.
struct LaneSets {
  int32_t at[256][8];
  constexpr LaneSets() : at() {
    for (int set = 0; set < 256; ++set)
      for (int lane = 0, n = 0; lane < 8; ++lane)
        if (set >> lane & 1) at[set][n++] = lane;
  }
};
inline constexpr LaneSets laneSets;

// Copies the numbers that `which` has a bit for side by side. Behind them up to a vector more is written. Highway's way
// takes the bits from memory, and remaps would take up to three times as long.
template <class T> inline void packSome(const T* from, uint64_t which, T* to) {
  for (; which; which >>= 8, from += 8) {
    const auto set = static_cast<uint8_t>(which);
    store(hn::TableLookupLanes(load(from), hn::SetTableIndices(Tag<T>(), laneSets.at[set])), to);
    to += __builtin_popcount(set);
  }
}

}  // namespace wide

// A run of points. Up to the next multiple of a vector, others may follow, which can be any.
template <class Number> class Points {
 public:
  // `left` is how many the maps have from here on.
  Points(const Number* xs, const Number* ys, int n, int left) : x(xs), y(ys) {
    if (sizeof(Number) == 4 && (n + some - 1) / some * some <= left) return;
    std::memcpy(copiedX, xs, n * sizeof(Number));
    std::memcpy(copiedY, ys, n * sizeof(Number));
    useCopies(n);
  }
  // Only those of a run that `which` has a bit for.
  Points(const Points& run, uint64_t which) {
    if constexpr (wide::lanes<Number> == 8) {
      wide::packSome(run.x, which, copiedX);
      wide::packSome(run.y, which, copiedY);
    } else {
      eachBit(which, [&, n = 0](int i) mutable {
        copiedX[n] = loadOne<Number>(run.x + i);
        copiedY[n++] = loadOne<Number>(run.y + i);
      });
    }
    useCopies(__builtin_popcountll(which));
  }
  Points(const Points&) = delete;

  const Number *x, *y;  // at any address

 private:
  static constexpr int some = wide::lanes<float>;

  void useCopies(int n) {
    std::fill_n(copiedX + n, some - 1, Number(0));
    std::fill_n(copiedY + n, some - 1, Number(0));
    x = copiedX;
    y = copiedY;
  }

  Number copiedX[warpBlock + some], copiedY[warpBlock + some];
};

namespace wide {

// An area next to vectors of points: a bit for each that lies inside.
template <class Number> struct AreaLanes {
  Vec<Number> x0, y0, x1, y1;

  template <class Area>
  explicit AreaLanes(const Area& a) : x0(splat(a.x0)), y0(splat(a.y0)), x1(splat(a.x1)), y1(splat(a.y1)) {}
  uint32_t which(const Number* x, const Number* y) const {
    const Vec<Number> px = load(x), py = load(y);
    const auto inside = hn::And(hn::And(px >= x0, px <= x1), hn::And(py >= y0, py <= y1));
    return signBits(hn::VecFromMask(Tag<Number>(), inside));
  }
};

// How many points from the first on lie in an area, or how many outside; whole vectors alone, so that one more may.
template <bool in, class Area, class Number>
inline int runOfVectors(const Area& area, const Number* x, const Number* y, int most) {
  constexpr int some = static_cast<int>(lanes<Number>);
  const AreaLanes<Number> inside(area);
  int n = 0;
  for (; n + some <= most; n += some) {
    const uint32_t others = inside.which(x + n, y + n) ^ (in ? (1u << some) - 1 : 0);
    if (others) return n + __builtin_ctz(others);
  }
  return n;
}

// Which of n points lie in an area, as bits.
template <class Area, class Number> inline uint64_t pointsIn(const Area& area, const Points<Number>& points, int n) {
  const AreaLanes<Number> inside(area);
  uint64_t all = 0;
  for (int i = 0; i < n; i += static_cast<int>(lanes<Number>))
    all |= uint64_t(inside.which(points.x + i, points.y + i)) << i;
  return all & ~uint64_t(0) >> (64 - n);
}

}  // namespace wide

// Points from the first corner to the second, both inclusive. NaN is in no area.
template <class Number> struct Area {
  Number x0, y0, x1, y1;

  bool holds(Number x, Number y) const { return x >= x0 && y >= y0 && x <= x1 && y <= y1; }

  // How many points from the first on lie inside, or how many outside.
  template <bool in = true> int run(const Number* x, const Number* y, int most) const {
    int n = wide::runOfVectors<in>(*this, x, y, most);
    while (n < most && holds(loadOne<Number>(x + n), loadOne<Number>(y + n)) == in) ++n;
    return n;
  }
};

// The highest number of a type that isn't above an integer: large ones have no place in a float.
template <class Number> Number notAbove(int v) {
  const Number n = static_cast<Number>(v);
  return static_cast<double>(n) > v ? std::nextafter(n, Number(0)) : n;
}

// How points become cells. A square begins `before` pixels left of a point, and stays inside the image. Its fraction
// counts from pixel number `origin` of the square. `nudge` takes what is a rounding error below a pixel to that pixel.
struct CellRule {
  int before, origin;
  double nudge = 0;
};

namespace wide {

// One axis of some points: their cells, and the fractions.
template <class Number> struct AxisCells {
  CellRule rule;
  Number highest;

  Vec<Number> cells(const Number* points, Number* fractions) const {
    const auto all = [](auto v) { return splat(static_cast<Number>(v)); };
    const Vec<Number> p = load(points), nudged = p + all(rule.nudge);
    Vec<Number> whole;
    if constexpr (sizeof(Number) == 4)
      whole = toFloat(truncate(nudged));
    else
      whole = wholePart(nudged);
    const Vec<Number> cell = larger(smaller(whole - all(rule.before), all(highest)), zero<Number>());
    store(p - (cell + all(rule.origin)), fractions);
    return cell;
  }
  Vec<int32_t> operator()(const float* points, float* fractions) const { return truncate(cells(points, fractions)); }
  Vec<int32_t> operator()(const double* points, double* fractions) const {
    constexpr size_t half = lanes<double>;
    return truncate({cells(points, fractions), cells(points + half, fractions + half)});
  }
};

inline Pair<int64_t> widenInOrder(Vec<int32_t> v) {
  if constexpr (vectorSize == 16) {
    return interleaved<int64_t>(v, hn::ShiftRight<31>(v));
  } else {
    const Tag<int64_t> d;
    return {hn::PromoteTo(d, hn::LowerHalf(v)), hn::PromoteTo(d, hn::UpperHalf(hn::Half<Tag<int32_t>>(), v))};
  }
}

// For images so wide or high that floats have no place for some of their pixels.
[[gnu::noinline]] inline void placeFar(const Points<float>& points, int n, CellRule rule, Point highest, ptrdiff_t step,
                                       int pixel, Places<float>& places) {
  const auto cell = [rule](float point, int highest, float& fraction) {
    const int whole = static_cast<int>(point + static_cast<float>(rule.nudge));
    const int cell = std::clamp(whole - rule.before, 0, highest);
    fraction = static_cast<float>(static_cast<double>(point) - cell - rule.origin);
    return cell;
  };
  for (int i = 0; i < n; ++i) {
    const int64_t column = cell(loadOne<float>(points.x + i), highest.x, places.right[i]);
    places.offset[i] = cell(loadOne<float>(points.y + i), highest.y, places.down[i]) * int64_t(step) + column * pixel;
  }
  for (int i = n; i % 8; ++i) {  // pixels are read in groups
    places.offset[i] = places.offset[n - 1];
    places.right[i] = places.down[i] = 0;
  }
}

template <class Number>
inline void placePoints(const Points<Number>& points, int n, CellRule rule, Point highest, ptrdiff_t step, int pixel,
                        Places<Number>& places) {
  if constexpr (sizeof(Number) == 4)
    if (std::max(highest.x, highest.y) >= 1 << 24) return placeFar(points, n, rule, highest, step, pixel, places);
  const AxisCells<Number> x{rule, notAbove<Number>(highest.x)}, y{rule, notAbove<Number>(highest.y)};
  // In most images coordinates and steps have 16 bits: then one instruction tells where several pixels lie.
  const bool isSmall = highest.x <= INT16_MAX && highest.y <= INT16_MAX && step == static_cast<int16_t>(step);
  const auto units = bits<int16_t>(splat(static_cast<int32_t>(static_cast<uint32_t>(step) << 16 | pixel)));
  const Number *atX = points.x, *atY = points.y;  // what lies in memory is loaded again after every store
  for (int i = 0; i < n; i += static_cast<int>(lanes<float>)) {
    const Vec<int32_t> column = x(atX + i, places.right + i), row = y(atY + i, places.down + i);
    Pair<int64_t> offsets;
    if (isSmall) {
      const Vec<int32_t> all = sumsOfProducts(bits<int16_t>(column | hn::ShiftLeft<16>(row)), units);
      offsets = widenInOrder(all);
    } else {
      const Pair<double> columns = toDouble(column), rows = toDouble(row);
      const auto offset = [=](Vec<double> column, Vec<double> row) { return offsetsOf(column, row, step, pixel); };
      offsets = {offset(columns.low, rows.low), offset(columns.high, rows.high)};
    }
    store(offsets.low, places.offset + i);
    store(offsets.high, places.offset + i + lanes<double>);
  }
}

}  // namespace wide

// Where the cells of points lie in an image.
template <class Number, class P>
inline void pointPlaces(const Points<Number>& points, int n, CellRule rule, Point highest, const Image<P>& src,
                        Places<Number>& places) {
  wide::placePoints(points, n, rule, highest, src.step, sizeof(P), places);
}

}  // namespace ozri
