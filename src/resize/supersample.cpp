/*
 * Shrinks images by taking area means, in two stages. writeSuperSpec stores one period of source
 * indices and coverage weights for either axis, and superSample gets them back as a SuperAxis
 * each. superSample then picks the cheapest arithmetic that fits the reduction and the pixel type,
 * from a plain copy to the floats that take whatever is left.
 */
#include "resize/supersample.h"

#include "core/tonearest.h"
#include "core/vectors.h"
#include "resize/halve.h"
#include "resize/superrows.h"

namespace ozri {
namespace {

// The tables of an axis: span entries for each of dstPeriod positions.
void writeSuperTables(int srcPeriod, int dstPeriod, int span, int32_t* index, float* weights) {
  if (srcPeriod == dstPeriod) {
    *index = 0;
    *weights = 1;
    return;
  }
  const double ratio = static_cast<double>(srcPeriod) / dstPeriod;
  double covered = 1;  // how much of its first pixel a position covers: what the one before left
  for (int i = 0; i < dstPeriod; ++i) {
    const int first = static_cast<int>(i * ratio);
    int k = 0;
    // Weights up to 1e-7 are rounding residue and become exactly 0, since CoveredPixels drops
    // entries by comparing with 0.
    const auto write = [&](int pixel, double weight) {
      *index++ = pixel;
      *weights++ = weight > 1e-7 ? static_cast<float>(weight) : 0;
      ++k;
    };
    write(first, covered);
    double left = ratio - covered;
    // The last entry is kept for the remainder, even a whole pixel. For 3:2 with a span of 2 the
    // weights are 1, 0.5 and then 0.5, 1: the second position has left = 1 and skips this loop.
    for (; k < span - 1 && left >= 1; --left) write(first + k, 1);
    // The last position may end right where the period does.
    if (first + k < srcPeriod) write(first + k, left);
    while (k < span) write(index[-1], 0);
    covered = 1 - left;
  }
}

}  // namespace

void writeSuperSpec(void* block, ResizeSpec::Identifier identifier, RoiSize src, RoiSize dst) {
  ResizeSpecWriter writer(block, ResizeSpec::of(identifier, DataType32f, InterpolationSuper, src, dst, 0));
  for (ResizeAxis* axis : writer.axes()) {
    const int64_t entries = static_cast<int64_t>(axis->dstFactor) * axis->superSpan();
    int32_t* index = writer.add<int32_t>(axis->indexTable, entries);
    float* weights = writer.add<float>(axis->weights, entries);
    roundingToNearest([&] { writeSuperTables(axis->srcFactor, axis->dstFactor, axis->superSpan(), index, weights); });
  }
}

template <class T> void superSample(const Tile<T>& tile, const SuperAxis& columns, const SuperAxis& rows) {
  // Rows that keep their length are all alike, however many channels they have.
  if (!columns.resized() && tile.channels > 1) {
    // Channels become columns: with 3 channels, x from 2 to 5 turns into 6 to 15. The call
    // recurses once, as it passes 1 channel.
    const int n = tile.channels;
    return superSample(Tile<T>{tile.src, tile.dst, {tile.x.begin * n, tile.x.end * n}, tile.y, 1, tile.buffer}, columns,
                       rows);
  }
  if (!columns.resized() && !rows.resized()) {
    for (int y = tile.y.begin; y < tile.y.end; ++y)
      copyVector(tile.src.row(y) + tile.x.begin, tile.dst.row(y) + tile.x.begin, tile.x.length());
    return;
  }
  // Must be read before the scope below switches to rounding to nearest, or the caller's mode
  // would be lost.
  const int roundingMode = _MM_GET_ROUNDING_MODE();
  const NearestScope scope;
  const auto halves = [](const SuperAxis& axis) { return axis.srcPeriod == 2 && axis.dstPeriod == 1; };
  if constexpr (sizeof(T) == 2)
    if (halves(columns) && halves(rows)) return halve(tile);
  if constexpr (sizeof(T) == 1)
    if (coversQuarters(columns) && coversQuarters(rows))
      return wide::superSampleQuarters(tile, columns, rows, roundingMode);
  superSampleFloats(tile, columns, rows, roundingMode);
}

template void superSample(const Tile<uint8_t>&, const SuperAxis&, const SuperAxis&);
template void superSample(const Tile<uint16_t>&, const SuperAxis&, const SuperAxis&);
template void superSample(const Tile<int16_t>&, const SuperAxis&, const SuperAxis&);
template void superSample(const Tile<float>&, const SuperAxis&, const SuperAxis&);

}  // namespace ozri
