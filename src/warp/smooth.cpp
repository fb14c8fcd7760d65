#include "warp/smooth.h"

#include <cmath>

namespace ozri {
namespace {

// Blends an element with another.
using Blend = void (*)(void* element, double weight, const void* other, double otherWeight);
template <class T> void blendOfTwo(void* element, double weight, const void* other, double otherWeight) {
  const double v = loadOne<T>(element) * weight + loadOne<T>(other) * otherWeight;
  storeOne<T>(static_cast<T>(std::is_floating_point_v<T> ? v : v > 0 ? v + 0.5 : v - 0.5), element);
}

}  // namespace

void smoothEdges(const WarpTile& tile, PixelKind kind, const Quad& edge, const Columns* shown) {
  const Blend blend = withElement(kind.type, [](auto element) -> Blend { return blendOfTwo<decltype(element)>; });
  Polygon polygon(edge);
  clip(polygon, {1.0 * tile.x.first, 1.0 * tile.y.first, 1.0 * tile.x.last, 1.0 * tile.y.last});
  if (polygon.count < 3) return;
  const bool clockwise = runsClockwise(edge);

  const auto holds = [](Span span, int at) { return at >= span.first && at <= span.last; };
  const auto isShown = [&](Point p) { return holds((*shown)[p.y], p.x); };
  const auto same = [](Point a, Point b) { return a.x == b.x && a.y == b.y; };
  // The pixels at both ends of a side. The next side leaves them alone.
  struct Ends {
    Point first{-1000, -1000}, last{-1000, -1000};
  } before, now;

  for (int i = 0; i < polygon.count; ++i) {
    const Vertex a = polygon.at[i], b = polygon.at[(i + 1) % polygon.count];
    const double dx = b.x - a.x, dy = b.y - a.y;
    // Sides that run along an axis have no stairs, and corners on the horizon no place.
    if (!(std::abs(dx) > 1e-10 && std::abs(dy) > 1e-10)) continue;
    before = now;

    // Steep sides are followed row by row, others column by column: `along` one axis, crossing the other.
    const bool steep = std::abs(dy) > std::abs(dx);
    const double along = steep ? a.y : a.x, alongEnd = steep ? b.y : b.x, start = steep ? a.x : a.y;
    const double slope = steep ? dx / dy : dy / dx;
    const bool outsideAhead = steep ? clockwise == (dy > 0) : clockwise != (dx > 0);
    // Quadrangles with corners next to infinity may still lie anywhere.
    const Span all = steep ? tile.y : tile.x;
    const double first = std::ceil(std::fmax(std::fmin(along, alongEnd), all.first));
    const double last = std::floor(std::fmin(std::fmax(along, alongEnd), all.last));
    for (double at = first; at <= last; ++at) {
      const double crossing = (at - along) * slope + start;
      const double ahead = std::ceil(crossing), behind = std::floor(crossing);
      const double outside = outsideAhead ? ahead : behind, inside = outsideAhead ? behind : ahead;
      const auto pixel = [&](double across) {
        const int k = static_cast<int>(at), c = static_cast<int>(across);
        return steep ? Point{c, k} : Point{k, c};
      };
      const Point out = pixel(outside), in = pixel(inside);
      const auto inTile = [&](Point p) { return holds(tile.x, p.x) && holds(tile.y, p.y); };
      if (crossing == inside || !inTile(out) || !inTile(in)) continue;
      if (shown) {
        if (!isShown(in) || isShown(out)) continue;
        if (at == first) now.first = out;
        if (at == last) now.last = out;
        if ((at == first || at == last) && (same(out, before.first) || same(out, before.last))) continue;
      }
      const double weightOut = std::abs(crossing - outside), weightIn = std::abs(crossing - inside);
      char *to = tile.at(out.x, out.y), *from = tile.at(in.x, in.y);
      for (int c = 0; c < tile.pixel; c += kind.element()) blend(to + c, weightOut, from + c, weightIn);
    }
  }
}

}  // namespace ozri
