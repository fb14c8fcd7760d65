// Volumes next to unmapped memory: planes lie below each other in one guarded image.
#pragma once

#include "ozri.h"
#include "tests/rig/filters.h"
#include "tests/rig/guarded.h"

template <class T> struct GuardedVolume {
  GuardedVolume(VolumeSize size, int padding = 0, GuardedBlock::Side guard = GuardedBlock::Behind)
      : size(size), lines(size.width, size.height * size.depth, 1, padding, guard) {}

  template <class Values> GuardedVolume& fill(Values&& values) {
    lines.fill(values);
    return *this;
  }
  T get(int x, int y, int z) const { return lines.get(x, z * size.height + y); }

  int lineStep() const { return lines.step; }
  int planeStep() const { return lines.step * size.height; }
  T* at(int x, int y, int z) const { return lines.pixel(x, z * size.height + y); }

  const VolumeSize size;
  GuardedImage<T> lines;
};

// The cubics that volumes are interpolated with.
inline double cubic(Interpolation method, double distance) {
  // Any method not named here, such as InterpolationCubicSoft, gets the last filter.
  return method == InterpolationCubic     ? lagrange(distance)
         : method == InterpolationBSpline ? cubicFilter(1, 0, distance)
         : method == InterpolationCubicBC ? catmullRom(distance)
                                          : cubicFilter(0.5, 0.3, distance);
}
