// Super-sampling: every pixel of a smaller image is the mean of the source area that it covers.
#pragma once

#include "resize/engine.h"
#include "resize/spec.h"

namespace ozri {

// What the positions along one axis cover. That repeats after as many pixels as both sizes have without their common
// factors, so tables for one period serve the whole axis.
struct SuperAxis {
  int srcPeriod, dstPeriod;
  int span;              // table entries for each position: source pixels in a row, from the first that it covers
  const int32_t* index;  // where they lie in the period
  const float* weights;  // how much of each is covered; 0 where the last pixel repeats to fill the table

  bool resized() const { return srcPeriod != dstPeriod; }
  int start(int position) const { return position / dstPeriod * srcPeriod; }  // of the period, in the source
  int entry(int position) const { return position % dstPeriod * span; }
  int first(int position) const { return start(position) + index[entry(position)]; }
  int last(int position) const { return start(position) + index[entry(position) + span - 1]; }
};

inline Status noneGrows(RoiSize src, RoiSize dst) {
  return require(src.width >= dst.width && src.height >= dst.height, StatusSizeError);
}

// A whole specification, and an axis of it.
void writeSuperSpec(void* block, ResizeSpec::Identifier identifier, RoiSize src, RoiSize dst);
inline SuperAxis superAxis(const ResizeSpec& spec, const ResizeAxis& axis) {
  return {axis.srcFactor, axis.dstFactor, axis.superSpan(), inRecord<int32_t>(&spec, axis.indexTable),
          inRecord<float>(&spec, axis.weights)};
}

// T is uint8_t, uint16_t, int16_t or float. Neither axis grows.
template <class T> void superSample(const Tile<T>& tile, const SuperAxis& columns, const SuperAxis& rows);

}  // namespace ozri
