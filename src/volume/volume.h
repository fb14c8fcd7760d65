// Volumes as the exported functions receive them, and the checks that most of them share.
//
// A volume is one block of memory (names that end in V) or an array of pointers to its planes (PV). Either way
// volume[z] is its plane z, an image like any other, and volume.from(z) the volume that begins there, so that one
// template serves both:
//
//   template <class Source, class Target> void copy(Source src, Target dst, VolumeSize size) {
//     for (int z = 0; z < size.depth; ++z)
//       for (int y = 0; y < size.height; ++y) copyVector(src[z].row(y), dst[z].row(y), size.width);
//   }
#pragma once

#include <algorithm>

#include "core/checks.h"
#include "core/image.h"

namespace ozri {

// Steps are in bytes and may be anything. Families differ in which of the two comes first.
template <class T> struct Block {
  T* first;
  ptrdiff_t lineStep, planeStep;

  Image<T> operator[](ptrdiff_t z) const { return {Image(first, planeStep).row(z), lineStep}; }
  Block from(ptrdiff_t z) const { return {(*this)[z].first, lineStep, planeStep}; }
};

template <class T> struct Planes {
  T* const* first;
  ptrdiff_t lineStep;

  Image<T> operator[](ptrdiff_t z) const { return {first[z], lineStep}; }
  Planes from(ptrdiff_t z) const { return {first + z, lineStep}; }
};

// Either of them, for code that works on whole planes and so needn't be there for each.
template <class T> class Volume {
 public:
  const void* first;

  Volume(Block<T> volume) : first(volume.first), block(volume), planes{} {}
  Volume(Planes<T> volume) : first(volume.first), block{}, planes(volume) {}

  Image<T> operator[](ptrdiff_t z) const { return planes.first ? planes[z] : block[z]; }

 private:
  Block<T> block;
  Planes<T> planes;
};

// Whether none of `count` planes is missing, where a volume is made of them.
template <class T> Status allThere(const Planes<T>& volume, ptrdiff_t count) {
  return require(std::find(volume.first, volume.first + count, nullptr) == volume.first + count, StatusNullPointer);
}
template <class T> constexpr Status allThere(const Block<T>&, ptrdiff_t) { return StatusOk; }

constexpr Status sides(VolumeSize size) {
  return require(size.width > 0 && size.height > 0 && size.depth > 0, StatusSizeError);
}

// A region of a volume may reach beyond it, but not begin before it.
inline Status sides(Cuboid region) {
  return firstError({require(region.x >= 0 && region.y >= 0 && region.z >= 0, StatusSizeError),
                     sides(VolumeSize{region.width, region.height, region.depth})});
}

constexpr Status beginsWithin(Cuboid region, VolumeSize volume) {
  return require(region.x < volume.width && region.y < volume.height && region.z < volume.depth,
                 StatusWarnNoVolumeIntersection);
}

// The part of such a region that lies in the volume.
struct Ranges {
  Range x, y, z;
};
constexpr Ranges within(Cuboid region, VolumeSize volume) {
  constexpr auto part = [](int begin, int length, int side) {
    return Range{begin, begin + std::min(length, side - begin)};
  };
  return {part(region.x, region.width, volume.width), part(region.y, region.height, volume.height),
          part(region.z, region.depth, volume.depth)};
}

// What they are in each plane.
constexpr RoiSize inPlane(VolumeSize size) { return {size.width, size.height}; }
constexpr Rect inPlane(Cuboid region) { return {region.x, region.y, region.width, region.height}; }

// What volumes are resized, remapped and warped with. InterpolationCubicBC stands for one cubic, Catmull-Rom's.
constexpr Status volumeInterpolation(Interpolation method) {
  return require(method == InterpolationNearest || method == InterpolationLinear ||
                     (method >= InterpolationCubic && method <= InterpolationCubicSoft),
                 StatusInterpolationError);
}

}  // namespace ozri
