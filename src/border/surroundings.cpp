/*
 * Turns a border type into the ranges of coordinates that lie in memory, counted from a region's
 * first pixel, and shifts them for parts.
 */
#include "border/surroundings.h"

namespace ozri {

// The rows take columns.mirrored, so columns has to stay declared before rows.
Extent::Extent(RoiSize size, Reach reach, BorderType border)
    : size(size),
      reach(reach),
      columns{border & BorderInMemoryLeft ? -reach.left : 0,
              size.width + (border & BorderInMemoryRight ? reach.right : 0), baseOf(border) == BorderMirror},
      rows{border & BorderInMemoryTop ? -reach.top : 0,
           size.height + (border & BorderInMemoryBottom ? reach.bottom : 0), columns.mirrored},
      constant(baseOf(border) == BorderConstant && !allInMemory(border)) {}

Extent Extent::part(int x, int y, RoiSize smaller) const {
  Extent all = *this;
  all.size = smaller;
  // For a part at x = 40, columns 0 to 99 become -40 to 59, so its left side finds real pixels.
  all.columns.begin -= x, all.columns.end -= x;
  all.rows.begin -= y, all.rows.end -= y;
  return all;
}

}  // namespace ozri
