// The arguments that filters share, and the exported functions of those that get an image, a mask and a border. Each
// family checks them in an order of its own.
#pragma once

#include "border/neighbourhoods.h"
#include "core/image.h"
#include "core/workspace.h"

namespace ozri {

template <class T> struct FilterSource {
  const T* src;
  int32_t srcStep;
  RoiSize size;
  BorderType border;
  const T* value;  // of a constant border
  void* buffer;

  template <class Layout> Surroundings<T, Layout> around(RoiSize mask) const {
    return {{src, srcStep}, size, reachOf(mask), border, value};
  }
  AnySurroundings<T> around(RoiSize mask, AnyLayout layout) const {
    return {layout, {src, srcStep}, size, reachOf(mask), border, value};
  }
};

template <class T, class To = T> struct FilterCall : FilterSource<T> {
  To* dst;
  int32_t dstStep;

  Image<To> results() const { return {dst, dstStep}; }
};

}  // namespace ozri

// The last argument is a function that gets a FilterCall and the mask. One-channel images take the value of a constant
// border as a number, others an array.
#define OZRI_FILTER_C1(name, T, To, Mask, Buffer, ...) \
  OZRI_FILTER_AS(name, T, To, Mask, T, &borderValue, Buffer, __VA_ARGS__)
#define OZRI_FILTER(name, T, To, Mask, Buffer, ...) \
  OZRI_FILTER_AS(name, T, To, Mask, const T*, borderValue, Buffer, __VA_ARGS__)
#define OZRI_FILTER_AS(name, T, To, Mask, Value, values, Buffer, ...)                                           \
  extern "C" Status name(const T* src, int32_t srcStep, To* dst, int32_t dstStep, RoiSize roiSize, Mask mask,   \
                         BorderType border, Value borderValue, Buffer* buffer) {                                \
    return __VA_ARGS__(FilterCall<T, To>{{src, srcStep, roiSize, border, values, buffer}, dst, dstStep}, mask); \
  }
