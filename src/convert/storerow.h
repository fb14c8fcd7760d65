// Rows of floats that a kernel computes a vector at a time, stored as elements of an image: rounded, clamped, and with
// nothing written behind the row.
//
//   writeRow(length, dst.row(y), [=](size_t i) { return load(sums + i) * scale; });
//
// The words are in convert/storerow.inc, for vectors of both widths.
#pragma once

#include <algorithm>
#include <cstring>
#include <limits>

#include "core/simd.h"

#define OZRI_WORDS "convert/storerow.inc"
#include "core/eachwidth.inc"
