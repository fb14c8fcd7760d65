// What the two arithmetics of super-sampling share: floats (superfloats.cpp), and integers for the most common
// reductions (superquarters.cpp). Both add up the rows that a position covers, and then the pixels in the sum.
#pragma once

#include <algorithm>
#include <type_traits>

#include "core/simd.h"
#include "resize/bymode.h"
#include "resize/supersample.h"

namespace ozri {

// The source pixels that a position covers. Only the first and the last may be covered in part.
struct CoveredPixels {
  CoveredPixels(const SuperAxis& axis, int position)
      : first(axis.first(position)), count(axis.span), weights(axis.weights + axis.entry(position)) {
    for (; *weights == 0; ++weights, ++first) --count;
    while (weights[count - 1] == 0) --count;  // these may not exist
  }
  int first, count;
  const float* weights;
};

// Turns the sums of all that pixels cover into their means. Those that become integers are ready to be rounded to the
// nearest. The sums count pixels in so many parts.
template <class T> class MeansOfSums {
 public:
  MeansOfSums(const SuperAxis& columns, const SuperAxis& rows, int channels, int parts, int roundingMode)
      : mode(roundingMode),
        doubt(static_cast<float>(8 + std::min(columns.span, 64) + std::min(rows.span, 64)) * 0x1p-25f) {
    const float down = static_cast<float>(rows.dstPeriod) / static_cast<float>(rows.srcPeriod);
    const float across = static_cast<float>(columns.dstPeriod) / static_cast<float>(columns.srcPeriod);
    const bool third = columns.srcPeriod == 3 && columns.dstPeriod == 1 && channels != 3;
    scale = (third ? down / 3 : across * down) / static_cast<float>(parts);
  }

  template <class V> [[gnu::always_inline]] V operator()(V sums) const {
    const V means = sums * inAllLanes<V>(scale);
    if constexpr (std::is_integral_v<T>) return forMode<T>(mode, means, doubt);
    return means;
  }

 private:
  int mode;
  float scale, doubt;
};

// Reductions such as 2:1, 3:2, 4:1 and 5:4 cover every pixel in whole quarters. Counted in those, sums of integers are
// exact, in floats as in integers.
inline bool coversQuarters(const SuperAxis& axis) {
  return (axis.dstPeriod == 1 || axis.dstPeriod == 2 || axis.dstPeriod == 4) && axis.span <= 8;
}

namespace wide {

// The sum of the rows that a position covers, times rows.dstPeriod. Sum is float, or for bytes int16_t too; sums have
// room for whole vectors.
template <class T, class Sum>
void addQuarters(Image<const T> src, const SuperAxis& rows, int position, size_t length, Sum* sums);

// All of a tile that covers quarters along both axes.
void superSampleQuarters(const Tile<uint8_t>& tile, const SuperAxis& columns, const SuperAxis& rows, int roundingMode);

}  // namespace wide

// All of any tile.
template <class T>
void superSampleFloats(const Tile<T>& tile, const SuperAxis& columns, const SuperAxis& rows, int roundingMode);

}  // namespace ozri
