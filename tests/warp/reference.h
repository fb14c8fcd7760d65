// Warps compared with a plain rule: each destination pixel is taken back to the source and worked out in double there.
// The source has no more around it than its border promises, and specifications and buffers lie next to memory that
// nobody may touch.
#pragma once

#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <vector>

#include "ozri.h"
#include "tests/rig/guarded.h"

namespace warps {

struct Vertex {
  double x, y;
};

// From the destination to the source: nine coefficients, of which affine maps use six.
struct Map {
  double c[9];
  Vertex operator()(double x, double y) const {
    const double d = c[6] * x + c[7] * y + c[8];
    return {(c[0] * x + c[1] * y + c[2]) / d, (c[3] * x + c[4] * y + c[5]) / d};
  }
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

struct Border {
  BorderType type;
  int base() const { return type & 15; }
  bool all() const { return (type & 0xF0) == 0xF0; }
};

template <class T> class Case {
 public:
  using Warp = OzriStatus (*)(const T*, int32_t, T*, int32_t, Point, RoiSize, const void*, void*);

  Case(RoiSize srcSize, RoiSize dstSize, int channels, Map map, BorderType border)
      : src(srcSize.width + 2 * margin(border), srcSize.height + 2 * margin(border), channels, sizeof(T)),
        size(srcSize),
        dst(dstSize.width, dstSize.height, channels, 2 * sizeof(T)),
        map(map),
        border{border},
        around(margin(border)) {
    src.fill(Values<T>(1));
    dst.fill(Values<T>(2));
  }

  // Where all sides are in memory there is one pixel more on each.
  static int margin(BorderType border) { return (border & 0xF0) == 0xF0; }

  // The specification comes from the caller, as the initialisations differ.
  void check(const Method& method, Warp warp, const void* spec, RoiSize tile, double tolerance = 1e-4) {
    const std::vector<unsigned char> before = dst.bytes();
    GuardedImage<T> old(dst.width, dst.height, dst.channels, 2 * sizeof(T));
    old.restore(before);
    const T* first = reinterpret_cast<const T*>(reinterpret_cast<const char*>(src.data()) + around * src.step) +
                     around * src.channels;
    for (int y = 0; y < dst.height; y += tile.height)
      for (int x = 0; x < dst.width; x += tile.width) {
        const RoiSize part{std::min(tile.width, dst.width - x), std::min(tile.height, dst.height - y)};
        int32_t bytes;
        ASSERT_EQ(ozriWarpGetBufferSize(spec, part, &bytes), StatusOk);
        const GuardedBlock buffer(bytes);
        T* to = reinterpret_cast<T*>(reinterpret_cast<char*>(dst.data()) + y * dst.step) + x * dst.channels;
        const Status status = warp(first, src.step, to, dst.step, {x, y}, part, spec, buffer.data());
        ASSERT_TRUE(status == StatusOk || status == StatusWarnTileOutsideSource) << status;
      }
    int wrong = 0;
    for (int y = 0; y < dst.height && wrong < 5; ++y)
      for (int x = 0; x < dst.width && wrong < 5; ++x)
        for (int c = 0; c < dst.channels; ++c) wrong += !matches(method, old, x, y, c, tolerance);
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

 private:
  bool matches(const Method& method, const GuardedImage<T>& old, int x, int y, int c, double tolerance) const {
    const Vertex p = map(x, y);
    const double w = size.width - 1, h = size.height - 1;
    // How far inside the source, or a region around it by `more`, the position lies.
    const auto depth = [&](double more) {
      return std::min(std::min(p.x + more, w + more - p.x), std::min(p.y + more, h + more - p.y));
    };
    const double noise = 1e-9;
    const bool constant = border.base() == BorderConstant, replicate = border.base() == BorderReplicate;
    const Tap tap = [&](int i, int j) -> double {
      const bool there = i >= -around && i <= w + around && j >= -around && j <= h + around;
      if (constant && !border.all() && !there && method.interpolation != InterpolationNearest) return colour(c);
      return src.get(std::clamp(i, -around, size.width - 1 + around) + around,
                     std::clamp(j, -around, size.height - 1 + around) + around, c);
    };
    // Right at the end either will do, as the map is exact one way only.
    const double in = border.all() || !replicate ? depth(constant && !border.all() ? method.reach : 0) : 1;
    // Shifts by whole pixels leave what they don't cover where a side is in memory.
    const bool leaves = !constant || (map.shifts() && border.type != BorderConstant);
    const double sampled = method.sample(p.x, p.y, tap), outside = leaves ? old.get(x, y, c) : colour(c);
    const T got = dst.get(x, y, c);
    const auto equals = [&](double wanted) {
      if constexpr (std::is_floating_point_v<T>) return std::abs(got - wanted) <= tolerance * 255;
      const double limited = std::clamp<double>(wanted, std::numeric_limits<T>::min(), std::numeric_limits<T>::max());
      return std::abs(got - limited) <= 0.5 + tolerance * 255;
    };
    if ((in > -noise && equals(sampled)) || (in < noise && equals(outside))) return true;
    const auto nearHalf = [&](double v) {
      const double d = std::abs(v - std::floor(v) - 0.5);
      return d < noise && d != 0;
    };
    if (method.interpolation == InterpolationNearest && (nearHalf(p.x) || nearHalf(p.y))) return true;
    const double wanted = in > 0 ? sampled : outside;
    ADD_FAILURE() << "pixel " << x << ", " << y << ", " << c << " from " << p.x << ", " << p.y << ": " << +got
                  << " in place of " << wanted << ", border " << std::hex << border.type;
    return false;
  }

  const int around;
};

}  // namespace warps
