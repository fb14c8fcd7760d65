// Warps that keep the axes, as calls do them: the rows of resizing, with tables of their own.
#pragma once

#include "resize/floatrows.h"
#include "warp/call.h"

namespace ozri {

inline Range toRange(Span span) { return {span.first, span.last + 1}; }

// Positions whose taps all lie in the source are those between the others at both ends: cells rise or fall.
inline Range wholeTaps(const Taps<float>& taps, Span covered) {
  Range whole = toRange(covered);
  const auto leaves = [&](int i) { return taps.first(i) < taps.lowest || taps.last(i) > taps.highest; };
  while (!whole.empty() && leaves(whole.begin)) ++whole.begin;
  while (!whole.empty() && leaves(whole.end - 1)) --whole.end;
  return whole;
}

template <class T, int channels> struct SeparableWarp {
  Taps<float> columns, rows;
  Tile<T> tile;

  SeparableWarp(const WarpTile& warped, const WarpSpec& spec, const WarpCall& call)
      : columns(taps(call.block, spec.axisX, spec.interpolation, spec.srcSize.width)),
        rows(taps(call.block, spec.axisY, spec.interpolation, spec.srcSize.height)),
        tile{{static_cast<const T*>(call.src), call.srcStep}, {nullptr, call.dstStep}, {}, {}, channels, call.buffer} {
    // Resizing counts from the destination's first pixel, which may lie outside the caller's memory.
    T* first = reinterpret_cast<T*>(warped.dst.first) - static_cast<ptrdiff_t>(warped.x.first) * channels;
    tile.dst.first = Image(first, call.dstStep).row(-static_cast<ptrdiff_t>(warped.y.first));
  }

  // Pixels whose taps all lie in the source.
  void resize(Range x, Range y) const {
    const int each = 2 * columns.halfLength;
    resizeRectangle(tile, x, y, columns, rows, floatRows<T>(channels, each, each));
  }

 private:
  static Taps<float> taps(const void* record, const WarpAxis& axis, Interpolation method, int srcLength) {
    const bool cubic = method == InterpolationCubicBC;
    const int each = cubic ? 4 : 1;
    const char* tables = static_cast<const char*>(record);
    // Positions count from the destination's first pixel too.
    return {reinterpret_cast<const int32_t*>(tables + axis.index) - axis.covered.first,
            reinterpret_cast<const float*>(tables + axis.weights) - static_cast<ptrdiff_t>(axis.covered.first) * each,
            cubic ? 2 : 1,
            each,
            cubic ? INT_MIN : 0,
            cubic ? INT_MAX : srcLength - 1};
  }
};

}  // namespace ozri
