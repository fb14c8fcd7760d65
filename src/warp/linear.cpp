// Affine and perspective warps that blend the four pixels around a position.
#include "ozri/warpaffine.h"
#include "ozri/warpperspective.h"
#include "warp/bilinear.h"
#include "warp/call.h"
#include "warp/positions.h"
#include "warp/separablewarp.h"

namespace ozri {
namespace {

// Fixed: the orders of the blend, which show in last bits.
template <class T, int channels>
constexpr bool inLanes = (channels > 1 && (sizeof(T) == 1 || std::is_same_v<T, int16_t>)) ||
                         (channels == 4 && sizeof(T) < 8);
// Used by affine warps only; perspective ones take RowFirst for any number of channels.
template <int channels> using Order = std::conditional_t<channels == 1, PixelFirst, PixelLast>;
// Three channels of uint8_t or int16_t give RowFirst, three of uint16_t or float PixelFirst. Four
// channels give RowFirst except for double, and one channel always gives PixelFirst.
template <class T, int channels> using ConstantOrder = std::conditional_t<inLanes<T, channels>, RowFirst, PixelFirst>;

// ---- Maps that keep the axes

// A pixel at the edge of a constant border, where one or both taps along an axis are its colour. Fixed: the order of
// operations, which isn't the same on all sides. `before` says that the pixel lies before the rows inside the source.
template <class T, int channels> struct SeparableEdge {
  using V = Vec<float>;
  SourceImage<T, channels> src;
  // References to the taps of a SeparableWarp, which must outlive this object.
  const Taps<float>&columns, &rows;
  Pixel<T, channels> colour;

  // Takes a column and a row of the destination. At least one tap must lie outside the source: if
  // all four were there, the first branch would still blend in the border as the right one.
  V operator()(int x, int y, bool before) const {
    const int column = columns.index[x], row = rows.index[y];
    const V border = lanesOf(&colour), right = splat(columns.weights[x]), down = splat(rows.weights[y]);
    const auto tap = [&](int i, int j) { return lanesOf(src.row(j) + i); };
    const auto less = [](V weight) { return splat(1.0f) - weight; };
    // `column` and `row` are those of the first tap, and the second follows at + 1. So where the
    // first is out on the left or above, the one that is there has index 0.
    const bool leftOut = column < columns.lowest, rightOut = column >= columns.highest;
    const bool upperOut = row < rows.lowest, lowerOut = row >= rows.highest;
    // Both rows are there, so one column is the border. With border 10, upper 20, lower 40, down
    // 0.5 and right 0.25, the column blends to 30; the result is 10 + 20 * 0.25 = 15 if the left
    // tap is out, and 30 - 20 * 0.25 = 25 if the right one is.
    if (!upperOut && !lowerOut) {
      const int i = leftOut ? 0 : column;
      const V upper = tap(i, row), more = (tap(i, row + 1) - upper) * down;
      return leftOut ? border + ((more - border) + upper) * right : (upper + more) + (border - (upper + more)) * right;
    }
    // The row that is there: its blend, and how much that differs from the border.
    const int j = upperOut ? 0 : row;
    const V first = leftOut ? border : tap(column, j), second = rightOut ? border : tap(column + 1, j);
    const V more = (second - first) * right, blend = first + more;
    // How far the blend lies from the border. With the left tap out, `first` is the border itself,
    // so `more` already is that difference, without another rounding.
    const V above = leftOut ? more : (more - border) + first;
    // Both forms have the same value but for rounding. With border 10, blend 30, down 0.25 and the
    // upper row out, they give 10 + 20 * 0.25 and 30 - 20 * 0.75, both 15. `before` only chooses
    // the form; which row is missing decides the weight.
    return before ? border + above * (upperOut ? down : less(down))
                  : blend + (border - blend) * (upperOut ? less(down) : down);
  }
};

// Splits the tile's visible part in two: SeparableWarp::resize does the rectangle whose taps all
// lie in the source, and SeparableEdge the pixels around it.
template <class T, int channels>
void separable(const WarpTile& tile, const WarpSpec& spec, const WarpCall& call, const Pixel<T, channels>& colour) {
  const SeparableWarp<T, channels> warp(tile, spec, call);
  Span x = common(tile.x, spec.axisX.covered), y = common(tile.y, spec.axisY.covered);
  if (spec.border != BorderReplicate) {
    // Without replication, only pixels that the block's table lists may be written. The outer
    // table is used if there is one, else the inner.
    const Columns shown(call.block, spec.outer.offset ? spec.outer : spec.inner);
    x = common(x, shown[shown.rows.first]);  // all rows are the same
    y = common(y, shown.rows);
  }
  if (x.empty() || y.empty()) return;
  const Range wholeX = wholeTaps(warp.columns, spec.axisX.covered), wholeY = wholeTaps(warp.rows, spec.axisY.covered);
  // A Span ends with its last pixel, a Range one behind it, hence the + 1. With columns 0 to 9
  // shown and whole taps in [2, 8), the inner range is [2, 8), and 0, 1, 8 and 9 are left for the
  // edge.
  const Range innerX{std::max(x.first, wholeX.begin), std::min(x.last + 1, wholeX.end)};
  const Range innerY{std::max(y.first, wholeY.begin), std::min(y.last + 1, wholeY.end)};
  warp.resize(innerX, innerY);

  const SeparableEdge<T, channels> edge{call.source<T, channels>(), warp.columns, warp.rows, colour};
  // Writes the columns from `from` up to but not including `to`, at most warpBlock at a time. An
  // empty stretch writes nothing, so callers needn't test for one.
  const auto fill = [&](int row, int from, int to) {
    for (; from < to; from += warpBlock)
      writePixels<T, channels>(std::min(to - from, warpBlock), tile.at<Pixel<T, channels>>(from, row),
                               [&](int i) { return edge(from + i, row, row < wholeY.begin || wholeY.empty()); });
  };
  for (int row = y.first; row <= y.last; ++row) {
    // A row without inner pixels goes to the edge as a whole; any other only left and right of
    // what resize() has written.
    const bool inside = row >= innerY.begin && row < innerY.end && !innerX.empty();
    fill(row, x.first, inside ? innerX.begin : x.last + 1);
    if (inside) fill(row, innerX.end, x.last + 1);
  }
}

// `border` must point to a pixel of this very type and number of channels, as the cast takes it on
// trust.
template <class T, int channels>
bool affine(const WarpTile& tile, const WarpSpec& spec, const WarpCall& call, const void* border) {
  const auto& colour = *static_cast<const Pixel<T, channels>*>(border);
  // For 8-bit and double pixels, maps that keep the axes take the general way below as well.
  if constexpr (sizeof(T) == 2 || sizeof(T) == 4) {
    if (spec.separable) {
      separable(tile, spec, call, colour);
      // Also true where separable() found nothing to write; the general way returns what warpTile
      // says.
      return true;
    }
  }
  const LinearSamplers<T, channels, Order<channels>, ConstantOrder<T, channels>> samplers(call.source<T, channels>(),
                                                                                          spec.srcSize, colour);
  // The map's flag is set for double pixels only.
  return warpTile<AffineMap<sizeof(T) == 8>>(tile, spec, call.block, samplers.all());
}

// Unlike affine(), this has no shortcut for maps that keep the axes.
template <class T, int channels>
bool perspective(const WarpTile& tile, const WarpSpec& spec, const WarpCall& call, const void* border) {
  const LinearSamplers<T, channels, RowFirst, RowFirst> samplers(call.source<T, channels>(), spec.srcSize,
                                                                 *static_cast<const Pixel<T, channels>*>(border));
  return warpTile<PerspectiveMap>(tile, spec, call.block, samplers.all());
}

// The condition on the size is the one that guards the separable branch in affine(), so a change
// to one concerns the other. For double the perspective entry is null.
template <class T, int channels>
constexpr WarpMethod linear = {InterpolationLinear, pixelKind<T, channels>,
                               sizeof(T) == 2 || sizeof(T) == 4,  // Fixed: not for all types
                               affine<T, channels>, sizeof(T) < 8 ? perspective<T, channels> : nullptr};

}  // namespace
}  // namespace ozri

using namespace ozri;

// Double pixels have names for affine warps only, in line with the null that `linear` holds for
// them.
OZRI_AFFINE_WARP(ozriWarpAffineLinear_8u_C1, uint8_t, 1, linear)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_8u_C3, uint8_t, 3, linear)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_8u_C4, uint8_t, 4, linear)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_16u_C1, uint16_t, 1, linear)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_16u_C3, uint16_t, 3, linear)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_16u_C4, uint16_t, 4, linear)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_16s_C1, int16_t, 1, linear)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_16s_C3, int16_t, 3, linear)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_16s_C4, int16_t, 4, linear)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_32f_C1, float, 1, linear)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_32f_C3, float, 3, linear)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_32f_C4, float, 4, linear)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_64f_C1, double, 1, linear)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_64f_C3, double, 3, linear)
OZRI_AFFINE_WARP(ozriWarpAffineLinear_64f_C4, double, 4, linear)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_8u_C1, uint8_t, 1, linear)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_8u_C3, uint8_t, 3, linear)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_8u_C4, uint8_t, 4, linear)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_16u_C1, uint16_t, 1, linear)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_16u_C3, uint16_t, 3, linear)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_16u_C4, uint16_t, 4, linear)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_16s_C1, int16_t, 1, linear)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_16s_C3, int16_t, 3, linear)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_16s_C4, int16_t, 4, linear)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_32f_C1, float, 1, linear)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_32f_C3, float, 3, linear)
OZRI_PERSPECTIVE_WARP(ozriWarpPerspectiveLinear_32f_C4, float, 4, linear)
