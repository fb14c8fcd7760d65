// The row driver of every function whose result at an element depends on that element alone: arithmetic,
// comparison, logic, composition, thresholds.
//
// An operation is a small type whose call takes one vector from each operand and returns the vector to store:
//
//   struct Add { template <class V> V operator()(V a, V b) const { return hn::SaturatedAdd(a, b); } };
//   forEach<C3>(roiSize, Image(dst, dstStep), Add(), Image(a, aStep), Constant<C3, uint8_t>(values));
//
// Where an operand's elements are wider than the result's, or a result stands for a whole pixel (forEachPixel), the
// operation gets as many vectors of it as belong to one of the result, as Several<T, n>. An operation that takes
// note of something, such as a division by zero, does so in its own members; forEach returns it. dst may be one of
// the operands.
//
// Where vectors have two halves (core/simd.h), each half of a result is computed from that half of the operands alone.
#pragma once

#include <algorithm>
#include <cstring>

#include "core/image.h"
#include "core/registers.h"
#include "core/simd.h"

#define OZRI_WORDS "pointwise/rows.inc"
#include "core/eachwidth.inc"
