// Warps compared with a plain rule: each destination pixel is taken back to the source and worked out in double there.
// The source has no more around it than its border promises, or than a tile of an affine warp is said to need, and
// specifications and buffers lie next to memory that nobody may touch. Queries, initialisations and warps run in
// rounding modes of their own.
#pragma once

#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <random>
#include <vector>

#include "ozri.h"
#include "tests/rig/elements.h"
#include "tests/rig/filters.h"
#include "tests/rig/guarded.h"
#include "tests/rig/rounding.h"
#include "tests/rig/trapping.h"

namespace warps {

struct Vertex {
  double x, y;
};

// The usual rounding mode, or now and then another. Tables of cases seed it, so that each gives the same ones alone.
inline std::mt19937 modes;
inline uint32_t someMode() { return modes() % 2 ? _MM_ROUND_NEAREST : static_cast<uint32_t>(modes() % 4) << 13; }

// From the destination to the source: nine coefficients, of which affine maps use six.
struct Map {
  double c[9];
  Vertex operator()(double x, double y) const {
    const double d = c[6] * x + c[7] * y + c[8];
    return {(c[0] * x + c[1] * y + c[2]) / d, (c[3] * x + c[4] * y + c[5]) / d};
  }
  bool isAffine() const { return c[6] == 0 && c[7] == 0; }  // and has exact positions, if its coefficients are
  bool shifts() const {
    return c[0] == 1 && c[1] == 0 && c[3] == 0 && c[4] == 1 && c[2] == std::floor(c[2]) && c[5] == std::floor(c[5]);
  }
};
inline Map affine(double a, double b, double c, double d, double e, double f) { return {{a, b, c, d, e, f, 0, 0, 1}}; }
inline Map turned(double degrees, double zoom, Vertex from, Vertex to) {
  const double angle = degrees * 3.14159265358979323846 / 180;
  const double c = std::cos(angle) / zoom, s = std::sin(angle) / zoom;
  return affine(c, s, to.x - c * from.x - s * from.y, -s, c, to.y + s * from.x - c * from.y);
}

// How a method samples, at a position, an image without end: tap(x, y).
using Tap = std::function<double(int, int)>;
struct Method {
  Interpolation interpolation;
  double reach;  // how far beyond the source a constant border blends into it
  std::function<double(double, double, const Tap&)> sample;
};

inline const Method nearest{InterpolationNearest, 0.5, [](double x, double y, const Tap& tap) {
                              return tap(static_cast<int>(std::floor(x + 0.5)), static_cast<int>(std::floor(y + 0.5)));
                            }};

inline const Method linear{InterpolationLinear, 1, [](double x, double y, const Tap& tap) {
                             const double i = std::floor(x), j = std::floor(y);
                             const auto row = [&](int dy) {
                               const int c = static_cast<int>(i), r = static_cast<int>(j) + dy;
                               return tap(c, r) * (1 - (x - i)) + (x > i ? tap(c + 1, r) * (x - i) : 0);
                             };
                             return row(0) * (1 - (y - j)) + (y > j ? row(1) * (y - j) : 0);
                           }};

// With B = 0 and C = 0.5.
inline double sampleCubic(double x, double y, const Tap& tap) {
  const int i = static_cast<int>(std::floor(x)) - 1, j = static_cast<int>(std::floor(y)) - 1;
  double across[4], down[4], sum = 0;
  for (int k = 0; k < 4; ++k) {
    across[k] = catmullRom(x - i - k);
    down[k] = catmullRom(y - j - k);
  }
  for (int r = 0; r < 4; ++r)
    for (int c = 0; c < 4; ++c)
      if (const double w = across[c] * down[r]; w != 0) sum += w * tap(i + c, j + r);
  return sum;
}
inline const Method cubic{InterpolationCubicBC, 2, sampleCubic};

struct Border {
  BorderType type;
  bool cubic;  // others read nothing beyond the source
  int base() const { return type & 15; }
  bool all() const { return (type & 0xF0) == 0xF0; }
  // One more pixel on the sides where the image goes on in memory.
  int left() const { return cubic && type & BorderInMemoryLeft; }
  int top() const { return cubic && type & BorderInMemoryTop; }
  int right() const { return cubic && type & BorderInMemoryRight; }
  int bottom() const { return cubic && type & BorderInMemoryBottom; }
};

template <class T> class Case {
 public:
  using Warp = OzriStatus (*)(const T*, int32_t, T*, int32_t, Point, RoiSize, const void*, void*);

  Case(RoiSize srcSize, RoiSize dstSize, int channels, Map map, Border border, Rect shown = {})
      : src(srcSize.width + border.left() + border.right(), srcSize.height + border.top() + border.bottom(), channels,
            sizeof(T)),
        size(srcSize),
        dst(dstSize.width, dstSize.height, channels, 2 * sizeof(T)),
        map(map),
        border(border),
        region(shown.width ? shown : Rect{0, 0, srcSize.width, srcSize.height}) {
    src.fill(Summable<T>(1));
    dst.fill(Values<T>(2));
  }

  // The specification comes from the caller, as the initialisations differ.
  void check(const Method& method, Warp warp, const void* spec, RoiSize tile, double tolerance = 1e-4) {
    const std::vector<unsigned char> before = dst.bytes();
    GuardedImage<T> old(dst.width, dst.height, dst.channels, 2 * sizeof(T));
    old.restore(before);
    const uint32_t mode = someMode();
    for (int y = 0; y < dst.height; y += tile.height)
      for (int x = 0; x < dst.width; x += tile.width) {
        const RoiSize part{std::min(tile.width, dst.width - x), std::min(tile.height, dst.height - y)};
        const Rect needed = neededFor({x, y}, part);
        const GuardedImage<T> from = copied(needed, x % 2 ? GuardedBlock::Before : GuardedBlock::Behind);
        const T* first = from.pixel(region.x - needed.x, region.y - needed.y);
        int32_t bytes;
        ASSERT_EQ(ozriWarpGetBufferSize(spec, part, &bytes), StatusOk);
        const GuardedBlock buffer(bytes);
        const Status status = inMode(mode, [&] {
          return trapping([&] {
            return warp(first, from.step, dst.pixel(x, y), dst.step, {x, y}, part, spec, buffer.data());
          });
        });
        ASSERT_TRUE(status == StatusOk || status == StatusWarnTileOutsideSource) << status;
      }
    int wrong = 0;
    for (int y = 0; y < dst.height && wrong < 5; ++y)
      for (int x = 0; x < dst.width && wrong < 5; ++x)
        for (int c = 0; c < dst.channels; ++c)
          wrong += !matches(method, old, x, y, c, tolerance, mode == _MM_ROUND_NEAREST);
    // What lies between the rows stays.
    const std::vector<unsigned char> after = dst.bytes();
    for (int y = 0; y + 1 < dst.height; ++y)
      for (size_t i = dst.step - 2 * sizeof(T); i < static_cast<size_t>(dst.step); ++i)
        ASSERT_EQ(before[y * dst.step + i], after[y * dst.step + i]);
  }

  static constexpr double colour(int channel) { return 20 + 30 * channel; }

  GuardedImage<T> src;
  const RoiSize size;
  GuardedImage<T> dst;
  const Map map;
  const Border border;
  const Rect region;  // of the source, to which the caller points

 private:
  // The part of the source that a tile needs; for perspective maps all of it.
  Rect neededFor(Point at, RoiSize tile) const {
    const int x0 = -border.left(), y0 = -border.top(), x1 = x0 + src.width, y1 = y0 + src.height;
    if (!map.isAffine()) return {x0, y0, src.width, src.height};
    Rect r{};
    EXPECT_EQ(ozriGetAffineSrcRoi(size, map.c, WarpDirectionBackward, at, tile, &r), StatusOk);
    if (!border.cubic) return r;
    const int left = std::max(r.x - 1, x0), top = std::max(r.y - 1, y0);
    return {left, top, std::min(r.x + r.width + 1, x1) - left, std::min(r.y + r.height + 1, y1) - top};
  }
  GuardedImage<T> copied(Rect part, GuardedBlock::Side guard) const {
    GuardedImage<T> copy(part.width, part.height, src.channels, sizeof(T), guard);
    for (int y = 0; y < part.height; ++y)
      std::memcpy(copy.pixel(0, y), src.pixel(border.left() + part.x, border.top() + part.y + y),
                  part.width * src.channels * sizeof(T));
    return copy;
  }

  bool matches(const Method& method, const GuardedImage<T>& old, int x, int y, int c, double tolerance,
               bool toNearest) const {
    // Near the horizon positions are farther away than an integer reaches.
    const auto inReach = [](double v) { return std::clamp(v, -1e6, 1e6); };
    const Vertex from = map(x, y), p{inReach(from.x), inReach(from.y)};
    // How far inside the source, or a region around it by `more`, the position lies.
    const auto depth = [&](double more) {
      const double x = p.x - region.x, y = p.y - region.y;
      return std::min(std::min(x + more, region.width - 1 + more - x),
                      std::min(y + more, region.height - 1 + more - y));
    };
    const double noise = 1e-9;
    const bool constant = border.base() == BorderConstant, replicate = border.base() == BorderReplicate;
    // Cubic warps read pixels beyond the source; on the left and at the top only where all sides have them, or where
    // the border is transparent.
    const bool each = border.all() || border.base() == BorderTransparent;
    const int x0 = each ? -border.left() : 0, x1 = size.width - 1 + border.right();
    const int y0 = each ? -border.top() : 0, y1 = size.height - 1 + border.bottom();
    const Tap tap = [&](int i, int j) -> double {
      const bool there = i >= x0 && i <= x1 && j >= y0 && j <= y1;
      if (constant && !border.all() && !there && method.interpolation != InterpolationNearest) return colour(c);
      return src.get(std::clamp(i, x0, x1) + border.left(), std::clamp(j, y0, y1) + border.top(), c);
    };
    // Shifts by whole pixels leave what they don't cover where a side is in memory.
    const bool copied = map.shifts() && border.type != BorderConstant && border.type != BorderReplicate;
    const bool leaves = !constant || copied;
    // Right at the end either will do, as the map is exact one way only.
    const double in =
        replicate && !copied && !border.all() ? 1 : depth(constant && !copied && !border.all() ? method.reach : 0);
    const double sampled = method.sample(p.x, p.y, tap), outside = leaves ? old.get(x, y, c) : colour(c);
    const T got = dst.get(x, y, c);
    const auto equals = [&](double wanted) {
      if constexpr (std::is_floating_point_v<T>) return std::abs(got - wanted) <= tolerance * 255;
      return std::abs(got - limited<T>(wanted)) <= (toNearest ? 0.5 : 1) + tolerance * 255;
    };
    if ((in > -noise && equals(sampled)) || (in < noise && equals(outside))) return true;
    const auto nearHalf = [&](double v) {
      const double d = std::abs(v - std::floor(v) - 0.5);
      return d < noise && (d != 0 || !map.isAffine() || !toNearest);
    };
    if (method.interpolation == InterpolationNearest && (nearHalf(p.x) || nearHalf(p.y))) return true;
    const double wanted = in > 0 ? sampled : outside;
    ADD_FAILURE() << "pixel " << x << ", " << y << ", " << c << " from " << p.x << ", " << p.y << ": " << +got
                  << " in place of " << wanted << ", border " << std::hex << border.type;
    return false;
  }
};

}  // namespace warps
