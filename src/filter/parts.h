// The parts of a region in which sums of floats go on from row to row: its middle, whose windows stay inside, and its
// edges.
#pragma once

#include "border/borderword.h"
#include "border/surroundings.h"
#include "filter/floatsums.h"

namespace ozri {

struct Part {
  int x, y, width, height;
  int place;  // of its sums among those of all parts, in pixels
  floatsums::Progress<float> progress = {};
};

struct Parts {
  Part list[5];
  int count = 0;

  Parts(RoiSize size, Reach reach, BorderType border) {
    const int width = size.width, height = size.height;
    const bool isLarger = width > reach.width() && height > reach.height();
    if (!isLarger || allInMemory(border)) {
      add(0, 0, width, height, 0);
      return;
    }

    const auto madeUp = [=](BorderType side) { return !(border & side); };
    // A mirrored edge needs a line more, to have what it shows again, where masks reach beyond it only.
    const bool mirrored = baseOf(border) == BorderMirror;
    const int right = reach.right + (mirrored && madeUp(BorderInMemoryRight) && reach.width() == 2);
    const int below = reach.bottom + (mirrored && madeUp(BorderInMemoryBottom) && reach.height() == 2);
    add(reach.left, reach.top, width - right, height - below, 0);

    // Rows above and below are whole where they are made up. The sides take what is left.
    int top = 0, bottom = height;
    if (!madeUp(BorderInMemoryTop))
      add(reach.left, 0, width - reach.right, reach.top, 0);
    else
      add(0, 0, width, top = reach.top, 0);
    if (!madeUp(BorderInMemoryBottom))
      add(reach.left, height - reach.bottom, width - reach.right, height, 0);
    else
      add(0, bottom = height - below, width, height, 0);
    const int row = width + reach.width() - 1, edge = reach.left + reach.width() - 1;
    add(0, top, reach.left, bottom, row);
    add(width - right, top, width, bottom, row + edge);
  }

 private:
  void add(int left, int top, int right, int bottom, int place) {
    if (left < right && top < bottom) list[count++] = {left, top, right - left, bottom - top, place};
  }
};

}  // namespace ozri
