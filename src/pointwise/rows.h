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
#include <utility>

#include "core/firstbytes.h"
#include "core/image.h"
#include "core/registers.h"
#include "core/simd.h"

namespace ozri {

// An operand whose type only the operation knows. Constants are one by their address, and a step of 0.
using AnyImage = Image<const uint8_t>;

// An operation on rows of elements, known by its address, so that the order of the work is compiled once for all.
struct RowWork {
  static constexpr int mostOperands = 10;
  static constexpr size_t memory = 4096;  // for short rows side by side

  void (*rows)(void* operation, size_t n, int height, Image<uint8_t> dst, const AnyImage* operands);
  size_t shortest;              // it takes rows of so many elements or more
  bool keepsAlpha;              // leaves each fourth element of dst as it was
  size_t dstSize;               // of an element, in bytes
  int operands;                 // how many
  uint8_t sizes[mostOperands];  // bytes in each that belong to an element of dst: 0 in constants
};

// Rows that are too short for the work.
void workOnShortRows(const RowWork& work, void* operation, size_t n, int height, Image<uint8_t> dst,
                     const AnyImage* operands);

// n elements in each row of dst. Inline, because in a small image a tenth of the time would go into reading `work`.
inline void workOnRows(const RowWork& work, void* operation, size_t n, int height, Image<uint8_t> dst,
                       const AnyImage* operands) {
  bool backToBack = dst.step == static_cast<ptrdiff_t>(n * work.dstSize);
  for (int i = 0; i < work.operands; ++i) backToBack &= operands[i].step == static_cast<ptrdiff_t>(n * work.sizes[i]);
  if (backToBack) {
    n *= static_cast<size_t>(height);
    height = 1;
  }
  if (n < work.shortest)
    workOnShortRows(work, operation, n, height, dst, operands);
  else
    work.rows(operation, n, height, dst, operands);
}

}  // namespace ozri

#define OZRI_WORDS "pointwise/rows.inc"
#include "core/eachwidth.inc"
