// Where a value lies between the levels of a histogram or of a lookup table.
#pragma once

#include <algorithm>

#include "core/simd.h"

namespace ozri {

// The interval i from level i up to, but not including, level i + 1 that holds x, or -1. The levels never decrease; a
// NaN among them counts as reached. How often this halves them doesn't depend on x, and it has no branch: one would be
// guessed wrong half the time.
template <class Level> inline int intervalOf(Level x, const Level* levels, int levelCount) {
  const auto reached = [=](int i) { return !(loadOne<Level>(levels + i) > x); };
  int interval = 0, left = levelCount - 1;
  if (!(loadOne<Level>(levels) <= x) || !(x < loadOne<Level>(levels + left))) return -1;
  while (left > 1) {
    const int half = left / 2;
    interval += reached(interval + half) * half;
    left -= half;
  }
  return interval;
}

// The same for levels at even distances, finite ones, which tell it but for rounding. perUnit is how many of them there
// are to a distance of 1.
template <class Level> inline int intervalOfEven(Level x, const Level* levels, int levelCount, double perUnit) {
  const auto level = [=](int i) { return loadOne<Level>(levels + i); };
  if (!(level(0) <= x && x < level(levelCount - 1))) return -1;
  const int interval = std::min(static_cast<int>((static_cast<double>(x) - level(0)) * perUnit), levelCount - 2);
  // One step is enough for rounding. But levels closer than their type can tell are equal, many at a time, and so are
  // those beyond its range.
  if (x < level(interval)) return x >= level(interval - 1) ? interval - 1 : intervalOf(x, levels, levelCount);
  if (x >= level(interval + 1)) return x < level(interval + 2) ? interval + 1 : intervalOf(x, levels, levelCount);
  return interval;
}

}  // namespace ozri
