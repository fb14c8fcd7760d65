// The mean of every 2x2 pixels of a 16-bit image, halves to even whatever the rounding mode.
#pragma once

#include "resize/engine.h"

namespace ozri {

// Both sides of the destination are exactly half the source's. T is uint16_t or int16_t.
template <class T> void halve(const Tile<T>& tile);

}  // namespace ozri
