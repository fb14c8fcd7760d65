// Argument checks. A function's list of checks reads in the order in which they decide:
//   if (Status s = firstError({pointers(src, dst), steps(srcStep, dstStep), sides(roiSize)})) return s;
// A check that reads through a pointer belongs behind the list that checks the pointer.
#pragma once

#include <initializer_list>

#include "ozri/types.h"

namespace ozri {

inline Status firstError(std::initializer_list<Status> checks) {
  for (Status s : checks)
    if (s != StatusOk) return s;
  return StatusOk;
}

constexpr Status require(bool holds, Status otherwise) { return holds ? StatusOk : otherwise; }

template <class... T> constexpr Status pointers(const T*... p) {
  return require(((p != nullptr) && ...), StatusNullPointer);
}

template <class... Step> constexpr Status steps(Step... step) { return require(((step > 0) && ...), StatusStepError); }

constexpr Status side(int32_t length) { return require(length > 0, StatusSizeError); }
constexpr Status sides(RoiSize size) { return require(size.width > 0 && size.height > 0, StatusSizeError); }

}  // namespace ozri
