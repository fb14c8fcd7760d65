// What the initialisations of general filters leave of a kernel.
#pragma once

#include "core/checks.h"
#include "core/datatype.h"
#include "core/record.h"
#include "filter/call.h"
#include "ozri/filter.h"

namespace ozri {

struct FilterKernel {
  static constexpr uint32_t ofFilters = 0x746C6966;

  uint32_t identifier;  // ofFilters
  RoiSize size;
  DataType imageType;  // what it was made for
  DataType tapType;    // as the caller gave them: those of DataType16s have a divisor
  RoundMode rounding;
  int32_t divisor, offset;
  double magnitude;  // of all taps together, which tells how large a sum can grow

  // Where the tables begin, in bytes from the start of the record; 0 for those that it doesn't have. Taps lie in the
  // order of the kernel.
  int64_t taps;     // doubles for 64f images, otherwise floats
  int64_t weights;  // floats: taps over the divisor, for images of another type than the kernel was made for

  static const FilterKernel& of(const FilterBorderSpec* spec) {
    return *atBoundary64<FilterKernel>(static_cast<const void*>(spec));
  }
  Status isWritten() const { return require(identifier == ofFilters, StatusSpecMismatch); }
};

// The checks of all filters that take a specification.
template <class T> Status checkFilter(const FilterCall<T>& call, const FilterBorderSpec* spec) {
  if (Status s = firstError(
          {pointers(call.src, call.dst, spec, call.buffer), constantHasValue(call.border, call.value), sides(call.size),
           // Fixed: channels don't count. Images one row high may have any step.
           require(call.srcStep > 0 && call.dstStep >= int64_t(call.size.width) * int(sizeof(T)), StatusStepError),
           borderWord(call.border)}))
    return s;
  return FilterKernel::of(spec).isWritten();
}

// The buffer, as large as callers have it for a region of this size.
size_t filterBufferSize(const FilterKernel& kernel, RoiSize size, DataType type, int channels);
template <class Layout, class T> Workspace roomFor(const FilterKernel& kernel, const FilterCall<T>& call) {
  return Workspace(call.buffer, filterBufferSize(kernel, call.size, dataTypeOf<T>, Layout::channels));
}

// Exports a function that gets a FilterCall and the specification.
#define OZRI_FILTER_BORDER(name, T, ...)                                                                             \
  extern "C" Status name(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize, BorderType border, \
                         const T* borderValue, const FilterBorderSpec* spec, void* buffer) {                         \
    return __VA_ARGS__(FilterCall<T>{{src, srcStep, roiSize, border, borderValue, buffer}, dst, dstStep}, spec);     \
  }

}  // namespace ozri
