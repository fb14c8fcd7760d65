// The level that splits an image into a dark and a bright class.
#include <algorithm>

#include "core/checks.h"
#include "ozri/thresholdadaptive.h"
#include "stats/countbytes.h"

namespace ozri {
namespace {

// The first level with the greatest variance between the pixels up to it and those above.
uint8_t levelBetweenClasses(const double (&counts)[256]) {
  constexpr double least = 0x1p-23;  // classes with a smaller share of the pixels don't count
  double pixels = 0, mean = 0;
  for (int v = 0; v < 256; ++v) pixels += counts[v], mean += (v + 0.5) * counts[v];
  const double share = 1 / pixels;
  mean *= share;

  uint8_t level = 0;
  double below = 0, meanBelow = 0, greatest = 0;
  for (int v = 0; v < 256; ++v) {
    const double here = counts[v] * share;
    below += here;
    const double above = 1 - below;
    if (std::min(below, above) < least || std::max(below, above) > 1 - least) continue;
    meanBelow += here * (v + 0.5);
    const double apart = above * meanBelow - (mean - meanBelow) * below;
    const double variance = apart * apart / (above * below);
    if (variance > greatest) greatest = variance, level = static_cast<uint8_t>(v);
  }
  return level;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

extern "C" Status ozriComputeThreshold_Otsu_8u_C1R(const uint8_t* src, int32_t srcStep, RoiSize roiSize,
                                                   uint8_t* threshold) {
  if (Status s =
          firstError({pointers(src, threshold), sides(roiSize), require(srcStep >= roiSize.width, StatusStepError)}))
    return s;
  // As many rows at a time as 32 bits can count.
  const int most = INT32_MAX / roiSize.width;
  double counts[256] = {};
  for (int64_t y = 0; y < roiSize.height; y += most) {
    const int rows = static_cast<int>(std::min<int64_t>(most, roiSize.height - y));
    uint32_t some[1][256];
    countBytes<1>(Image(src, srcStep).row(y), srcStep, {roiSize.width, rows}, some);
    for (int v = 0; v < 256; ++v) counts[v] += some[0][v];
  }
  *threshold = levelBetweenClasses(counts);
  return StatusOk;
}
