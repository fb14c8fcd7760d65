// Affine maps that keep the axes: every column has one source column, and every row one source row, so that they are
// resizes with an offset. Linear warps of 16-bit and 32f images take this road, and cubic ones that don't shrink much,
// unless they are of 64f images.
#pragma once

#include "warp/spec.h"

namespace ozri {

// Fixed: which road a warp takes shows in last bits.
bool isSeparable(DataType type, const Matrix& forward, Interpolation method);

// Writes the tables behind the last one of a record, if the source leaves any room for the taps.
void writeSeparable(WarpSpec& spec, const Matrix& forward, char* record, int64_t end);

// Fixed: what queries report for the tables, and for the buffer that a cubic initialisation gets.
struct SeparableSizes {
  int64_t tables = 0, buffer = 64;
};
SeparableSizes separableSizes(RoiSize src, RoiSize dst, const Matrix& forward, Interpolation method, BorderType border);

}  // namespace ozri
