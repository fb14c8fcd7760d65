#include "warp/spans.h"

#include <cmath>
#include <cstdlib>
#include <limits>
#include <utility>

#include "core/simd.h"

namespace ozri {
namespace {

using Coordinate = double Vertex::*;

// Keeps what lies on the inner side of a line across one axis: above its limit, or below it. `extreme` is how far the
// polygon reaches on the other side.
template <Coordinate axis, bool above> void cut(Polygon& polygon, double extreme, double limit) {
  const auto inside = [=](double v) { return above ? v - limit : limit - v; };  // positive inside
  if (inside(extreme) >= 0) return;

  constexpr Coordinate other = axis == &Vertex::x ? &Vertex::y : &Vertex::x;
  const Polygon whole = polygon;
  polygon.count = 0;
  const auto emit = [&](Vertex v) {
    if (polygon.count < Polygon::capacity) polygon.at[polygon.count++] = v;
  };
  for (int i = 0; i < whole.count; ++i) {
    const Vertex from = whole.at[i], to = whole.at[(i + 1) % whole.count];
    const double a = inside(from.*axis), b = inside(to.*axis);
    if (a <= 0 && b < 0) continue;
    if (b != 0 && !(a >= 0 && b >= 0)) {
      Vertex crossing;
      crossing.*axis = limit;
      crossing.*other = (limit - from.*axis) * (to.*other - from.*other) / (to.*axis - from.*axis) + from.*other;
      emit(crossing);
      if (b < 0) continue;
    }
    emit(to);
  }
}

// Within two steps of the last bit.
bool nearlySame(double a, double b) {
  const int64_t distance =
      static_cast<int64_t>(static_cast<uint64_t>(loadOne<int64_t>(&a)) - static_cast<uint64_t>(loadOne<int64_t>(&b)));
  return distance >= -2 && distance <= 2;
}

// A corner between two that lie on one side of the box belongs there too.
template <Coordinate axis> void snap(Vertex before, Vertex& v, Vertex after, double low, double high) {
  constexpr Coordinate other = axis == &Vertex::x ? &Vertex::y : &Vertex::x;
  const double side = before.*axis;
  const bool belongs =
      side == after.*axis && (side == low || side == high) && (v.*other == before.*other || v.*other == after.*other);
  if (belongs && nearlySame(side, v.*axis)) v.*axis = side;
}

// One side of a polygon, followed from its top: forward through the corners, or backward.
struct Chain {
  int end, direction;
  Vertex start;
  double slope = 0;
};

}  // namespace

void clip(Polygon& polygon, Box box) {
  const Bounds all = boundsOf(polygon.at, polygon.count);
  if (box.y0 > all.highest.y || all.lowest.y > box.y1 || box.x0 > all.highest.x || all.lowest.x > box.x1) {
    polygon.count = 0;
    return;
  }
  if (all.highest.y <= box.y1 && all.lowest.y >= box.y0 && all.highest.x <= box.x1 && all.lowest.x >= box.x0) return;

  cut<&Vertex::y, true>(polygon, all.lowest.y, box.y0);
  cut<&Vertex::y, false>(polygon, all.highest.y, box.y1);
  cut<&Vertex::x, true>(polygon, all.lowest.x, box.x0);
  cut<&Vertex::x, false>(polygon, all.highest.x, box.x1);

  const int count = polygon.count;
  Vertex* at = polygon.at;
  // Crossings with sides whose ends are far away have few right digits, or none.
  for (int i = 0; i < count; ++i) at[i] = {std::clamp(at[i].x, box.x0, box.x1), std::clamp(at[i].y, box.y0, box.y1)};
  for (int i = 1; i < count; ++i) {
    snap<&Vertex::x>(at[i - 1], at[i], at[(i + 1) % count], box.x0, box.x1);
    snap<&Vertex::y>(at[i - 1], at[i], at[(i + 1) % count], box.y0, box.y1);
  }
  if (count == 0) return;
  polygon.count = 1;
  for (int i = 1; i < count; ++i) {
    const Vertex last = at[polygon.count - 1];
    if (at[i].x != last.x || at[i].y != last.y) at[polygon.count++] = at[i];
  }
}

Span rowsOf(const Polygon& polygon, bool clockwise, void* columns) {
  const int count = polygon.count;
  const Vertex* at = polygon.at;
  if (count == 0) return {};
  for (int i = 0; i < count; ++i)
    if (!(std::abs(at[i].x) <= INT32_MAX && std::abs(at[i].y) <= INT32_MAX)) return {};  // nor what isn't a number
  const Bounds all = boundsOf(at, count);
  if (std::floor(all.highest.x) < std::ceil(all.lowest.x)) return {};
  const Span rows{static_cast<int32_t>(std::ceil(all.lowest.y)), static_cast<int32_t>(std::floor(all.highest.y))};
  if (rows.empty()) return {};
  if (!columns) return rows;

  int32_t row = rows.first;
  const auto put = [&](double left, double right) {
    storeOne<Span>({static_cast<int32_t>(left), static_cast<int32_t>(right)},
                   static_cast<Span*>(columns) + (row++ - rows.first));
  };
  if (count == 1) {
    put(std::floor(at[0].x), std::floor(at[0].x));
    return rows;
  }

  int top = 0;
  for (int i = 1; i < count; ++i)
    if (at[i].y < at[top].y) top = i;
  Chain forward{top, 1, {}}, backward{top, count - 1, {}};
  // To the next side that is not level. False where that leads to the other chain.
  const auto advance = [&](Chain& chain, const Chain& other) {
    int from = chain.end, to = (from + chain.direction) % count;
    while (at[to].y - at[from].y == 0) {
      if (to == other.end) return false;
      from = to;
      to = (to + chain.direction) % count;
    }
    // A side next to level may rise too little for its slope to be a number. An infinite one, times no rows at all,
    // would lead anywhere.
    constexpr double steepest = std::numeric_limits<double>::max();
    const double slope = (at[to].x - at[from].x) / (at[to].y - at[from].y);
    chain = {to, chain.direction, at[from], std::clamp(slope, -steepest, steepest)};
    return true;
  };
  for (int turns = 0; turns < count; ++turns) {
    // The chain whose side ends first goes on, or both.
    if (at[forward.end].y >= at[backward.end].y) {
      if (!advance(backward, forward)) break;
      if (backward.start.y >= at[forward.end].y && !advance(forward, backward)) break;
    } else if (!advance(forward, backward)) {
      break;
    }
    const double end = std::floor(std::fmin(at[forward.end].y, at[backward.end].y));
    while (row <= end && row <= rows.last) {
      double left = (row - forward.start.y) * forward.slope + forward.start.x;
      double right = (row - backward.start.y) * backward.slope + backward.start.x;
      if (clockwise) std::swap(left, right);
      // Ends that only rounding took off a pixel's centre keep that pixel.
      double first = std::ceil(left), last = std::floor(right);
      if (left + 1 - first < 1e-13) --first;
      if (1 - right + last < 1e-13) ++last;
      put(first, last);
    }
    if (forward.end == backward.end) break;
  }
  // All sides may be level.
  if (row == rows.first) put(std::ceil(std::fmin(at[0].x, at[1].x)), std::floor(std::fmax(at[0].x, at[1].x)));
  while (row <= rows.last) put(0, -1);
  return rows;
}

Span rowsWithin(const Quad& quad, Box dst, void* columns) {
  if (!isFinite(&quad.at[0].x, 8)) return {};
  Polygon polygon(quad);
  clip(polygon, dst);
  return rowsOf(polygon, runsClockwise(quad), columns);
}

}  // namespace ozri
