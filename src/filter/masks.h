// Checks of masks, and what filters with masks of 3x3 and 5x5 pixels have in common: such a filter is a type with a
// kernel for each, Small, and Large where there is one.
#pragma once

#include "core/checks.h"
#include "core/sizes.h"
#include "ozri/types.h"

namespace ozri {

template <class Filter> constexpr bool hasLarge = requires { typename Filter::Large; };

constexpr Status checkMask(MaskSize mask, bool hasLarge = true) {
  return require(mask == Mask3x3 || (mask == Mask5x5 && hasLarge), StatusMaskSizeError);
}
constexpr RoiSize sidesOf(MaskSize mask) { return mask == Mask5x5 ? RoiSize{5, 5} : RoiSize{3, 3}; }

// What work(kernel) returns.
template <class Filter, class Work> inline auto withMask(MaskSize mask, Work work) {
  if constexpr (hasLarge<Filter>)
    if (mask == Mask5x5) return work(typename Filter::Large());
  return work(typename Filter::Small());
}

// Masks of any sides; those with odd ones have a pixel in their middle, others name one of theirs.
constexpr Status maskSides(RoiSize mask) { return require(mask.width > 0 && mask.height > 0, StatusMaskSizeError); }
constexpr Status oddSides(RoiSize mask) {
  return require(mask.width > 0 && mask.height > 0 && mask.width % 2 == 1 && mask.height % 2 == 1, StatusMaskSizeError);
}
constexpr Status anchorIn(RoiSize mask, Point anchor) {
  return require(anchor.x >= 0 && anchor.x < mask.width && anchor.y >= 0 && anchor.y < mask.height, StatusAnchorError);
}

template <class T> constexpr Status aligned(int step) {
  return require(step % static_cast<int>(sizeof(T)) == 0, StatusStepAlignError);
}

}  // namespace ozri
