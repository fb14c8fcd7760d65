// What the exported functions of all methods share: their arguments, the order in which they check them, and their
// names.
#pragma once

#include "border/borderword.h"
#include "core/checks.h"
#include "core/exports.h"
#include "resize/engine.h"
#include "resize/spec.h"

namespace ozri {

// The arguments of a call that fills one tile of the destination. src points at the source position that the query
// for offsets tells for dstOffset, dst at the tile's first pixel.
template <class T> struct ResizeCall {
  const T* src;
  int32_t srcStep;
  T* dst;
  int32_t dstStep;
  Point dstOffset;
  RoiSize dstSize;
  const void* block;
  void* buffer;
  ResizeSpec::Identifier identifier;

  const ResizeSpec& spec() const { return ResizeSpec::in(block); }
};

// Whether weights of this type serve images of T. Those of DataType16s serve 8-bit ones only.
template <class T> bool serves(DataType workingType) {
  if constexpr (sizeof(T) == 8) return workingType == DataType64f;
  return workingType != DataType64f && (sizeof(T) == 1 || workingType != DataType16s);
}

// Edges repeat their pixels; sides may be in memory.
inline Status repeatedEdges(BorderType border) {
  const bool accepted = (border & ~0xFF) == 0 && (border == BorderInMemory || baseOf(border) == BorderReplicate);
  return require(accepted, StatusBorderError);
}

inline Status offsetInside(const ResizeSpec& spec, Point at) {
  return require(at.x >= 0 && at.y >= 0 && at.x < spec.axisX.dstSize && at.y < spec.axisY.dstSize,
                 StatusOffsetOutOfRange);
}

// A tile that merely reaches past the destination's edge is no reason to warn.
inline Status sizeAdjusted(const ResizeSpec& spec, RoiSize tile) {
  const bool larger = tile.width > spec.axisX.dstSize || tile.height > spec.axisY.dstSize;
  return larger ? StatusWarnSizeAdjusted : StatusOk;
}

// In place of a method: records with antialiasing, whichever their method is.
constexpr Interpolation withAntialiasing{};

template <class T> Status check(const ResizeCall<T>& call, Interpolation method) {
  if (Status s = firstError({pointers(call.src, call.dst, call.block, call.buffer), notEmpty(call.dstSize)})) return s;
  const ResizeSpec& spec = call.spec();
  const bool served = serves<T>(spec.workingType);
  // Fixed: a wrong type of weights shows first of all, or last. Records with antialiasing never have one.
  const bool early = (call.identifier == ResizeSpec::Wide || sizeof(T) == 8) && method != withAntialiasing;
  const int32_t element = sizeof(T);
  return firstError({
      require(spec.identifier == call.identifier && (served || !early), StatusSpecMismatch),
      sides(call.dstSize),
      require(call.srcStep % element == 0 && call.dstStep % element == 0, StatusStepError),
      offsetInside(spec, call.dstOffset),
      require((spec.antialias != 0) == (method == withAntialiasing), StatusNotSupported),
      require((spec.antialias || spec.method == method) && served, StatusSpecMismatch),
  });
}

// The whole image whose pixel `at` has its first element at p.
template <class T> Image<T> wholeImage(T* p, int32_t step, Point at, int channels) {
  Image<T> image(p - static_cast<ptrdiff_t>(at.x) * channels, step);
  image.first = image.row(-static_cast<ptrdiff_t>(at.y));
  return image;
}

// The part of the call's tile that lies in the destination.
template <class T> Tile<T> tile(const ResizeCall<T>& call, int channels) {
  const ResizeSpec& spec = call.spec();
  const Point at = call.dstOffset, from = spec.origin(at);
  return {wholeImage(call.src, call.srcStep, from, channels),
          wholeImage(call.dst, call.dstStep, at, channels),
          spec.axisX.positions(at.x, call.dstSize.width),
          spec.axisY.positions(at.y, call.dstSize.height),
          channels,
          call.buffer};
}

// The taps of an axis, open at the ends where the border says that the image goes on in memory.
template <class Weight>
Taps<Weight> taps(const ResizeSpec& spec, const ResizeAxis& axis, int each, bool lowInMemory, bool highInMemory) {
  return {inRecord<int32_t>(&spec, axis.indexTable),
          inRecord<Weight>(&spec, axis.weights),
          axis.halfLength,
          each,
          lowInMemory ? INT_MIN : 0,
          highInMemory ? INT_MAX : axis.srcSize - 1,
          axis.shuffles ? inRecord<uint8_t>(&spec, axis.shuffles) : nullptr};
}
template <class Weight> Taps<Weight> columnTaps(const ResizeSpec& spec, int each, BorderType border) {
  return taps<Weight>(spec, spec.axisX, each, border & BorderInMemoryLeft, border & BorderInMemoryRight);
}
template <class Weight> Taps<Weight> rowTaps(const ResizeSpec& spec, int each, BorderType border) {
  return taps<Weight>(spec, spec.axisY, each, border & BorderInMemoryTop, border & BorderInMemoryBottom);
}

}  // namespace ozri

// For initialisations and queries that are the same for images of all types but 64f.
#define OZRI_SAME_FOR_OTHERS(stem)  \
  OZRI_ALIAS(stem##_16u, stem##_8u) \
  OZRI_ALIAS(stem##_16s, stem##_8u) \
  OZRI_ALIAS(stem##_32f, stem##_8u)

// One line for each name stem: ozriResizeLinear_8u_C1 gives ozriResizeLinear_8u_C1R and ozriResizeLinear_8u_C1R_L.
// `function` gets a ResizeCall and the border.
#define OZRI_RESIZE(stem, T, function)                    \
  OZRI_RESIZE_AS(stem##R, ResizeSpec::Plain, T, function) \
  OZRI_RESIZE_AS(stem##R_L, ResizeSpec::Wide, T, function)
#define OZRI_RESIZE_AS(name, identifier, T, function)                                                                 \
  extern "C" Status name(const T* src, int32_t srcStep, T* dst, int32_t dstStep, Point dstOffset, RoiSize dstSize,    \
                         BorderType border, const T*, const void* spec, void* buffer) {                               \
    return function(ResizeCall<T>{src, srcStep, dst, dstStep, dstOffset, dstSize, spec, buffer, identifier}, border); \
  }

// The same for methods that never read beyond the source, and have no border.
#define OZRI_RESIZE_WITHIN(stem, T, function)                    \
  OZRI_RESIZE_WITHIN_AS(stem##R, ResizeSpec::Plain, T, function) \
  OZRI_RESIZE_WITHIN_AS(stem##R_L, ResizeSpec::Wide, T, function)
#define OZRI_RESIZE_WITHIN_AS(name, identifier, T, function)                                                       \
  extern "C" Status name(const T* src, int32_t srcStep, T* dst, int32_t dstStep, Point dstOffset, RoiSize dstSize, \
                         const void* spec, void* buffer) {                                                         \
    return function(ResizeCall<T>{src, srcStep, dst, dstStep, dstOffset, dstSize, spec, buffer, identifier});      \
  }
