// Rows of elements turned into another type, sixteen at a time: the one loop under all conversions, and under every
// function that works in a type of its own and stores another.
//
//   convertVector(values, dst.row(y), width, 0);                          floats to whatever integers dst holds
//
// A rule is a small type that turns Sixteen<Src> into Sixteen<Dst>. The destination may be the source, as long as its
// elements are no larger: a row of floats can become a row of bytes at its own start.
#pragma once

#include <cstring>
#include <limits>

#include "convert/round.h"
#include "core/image.h"
#include "core/simd.h"

namespace ozri {

// A rule, and the loop for it. The height comes last, as six arguments have registers: an image that comes by way of
// the stack would be waited for.
struct Conversion {
  void (*rows)(const void* rule, size_t length, Image<const char> src, Image<char> dst, int height);
  const void* rule;
  size_t srcSize, dstSize;  // of an element, in bytes
  bool keepsAlpha;          // every fourth element of dst stays as it is
};

// Where a destination lies across its source, one element follows the other and sees the results before it.
void convertRows(const Conversion& by, size_t length, Image<const char> src, Image<char> dst, int height);

}  // namespace ozri

#define OZRI_WORDS "convert/rows.inc"
#include "core/eachwidth.inc"

namespace ozri {

// Integers to a type that holds them, or clamped to one that doesn't.
template <class Src, class Dst> inline void convertVector(const Src* src, Dst* dst, size_t len) {
  wide::convertRow(src, dst, len, wide::Clamped<Src, Dst>());
}

// Floats to integers of 8 or 16 bits: src / 2^scaleFactor to the nearest, halves to the even one, and clamped. NaN is 0
// or the lowest value, as its sign says.
template <class Dst> void convertVector(const float* src, Dst* dst, size_t len, int scaleFactor);

}  // namespace ozri
