// Row kernels for 8-bit images in integers: weights in 1/16384, filtered rows in 1/64, both passes rounding halves up.
#pragma once

#include "resize/engine.h"

namespace ozri {

using FixedRows = RowKernels<uint8_t, int16_t, int16_t>;

// For pixels whose taps all lie in the source: two, four or six taps either way.
FixedRows fixedRows(int channels, int taps);

// For four or six taps, beyond the source's ends too.
FixedRows fixedEdgeRows(int channels, int taps);

// Writes Taps::shuffles for n positions with two taps, where they are possible.
bool writeShuffles(const int32_t* index, int n, uint8_t* shuffles);

}  // namespace ozri
