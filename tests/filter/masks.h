// Regions, masks and border words on which filters over rectangles are tested: masks with odd and even sides, wider and
// taller than the region too, and every combination of sides in memory.
#pragma once

#include <sstream>
#include <string>

#include "ozri/types.h"
#include "tests/rig/surrounded.h"

template <class Work> void forMasks(Work work) {
  const RoiSize masks[] = {{1, 1}, {3, 3}, {2, 2}, {5, 5},   {3, 1},  {1, 3}, {1, 2},
                           {2, 1}, {4, 4}, {7, 6}, {15, 15}, {6, 24}, {40, 2}};
  const RoiSize sizes[] = {{1, 1}, {2, 3}, {5, 1}, {16, 7}, {17, 35}, {9, 40}, {43, 8}, {1301, 2}};
  const BorderType bases[] = {BorderReplicate, BorderMirror, BorderConstant};
  unsigned seed = 0;
  for (RoiSize mask : masks)
    for (RoiSize size : sizes)
      for (int i = 0; i < 5; ++i) {
        const int sides = ++seed * 7 % 16;
        work(size, mask, seed % 5 == 0 ? BorderInMemory : bases[seed % 3] | BorderType(sides << 4), seed);
      }
}

inline std::string describe(RoiSize size, RoiSize mask, BorderType border) {
  std::ostringstream text;
  text << size.width << 'x' << size.height << ", mask " << mask.width << 'x' << mask.height << ", border 0x" << std::hex
       << border;
  return text.str();
}

// The exact sum of a window, for one channel.
template <class T> double sumAround(const Surrounded<T>& image, RoiSize mask, int x, int y, int channel) {
  const Reaches reach = Reaches::of(mask);
  double sum = 0;
  for (int v = -reach.top; v <= reach.bottom; ++v)
    for (int u = -reach.left; u <= reach.right; ++u) sum += image.at(x + u, y + v, channel);
  return sum;
}
