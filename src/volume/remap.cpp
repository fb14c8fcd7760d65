// Volume remaps: three maps tell where each voxel comes from.
#include "ozri/remap.h"

#include "core/fpstate.h"
#include "ozri/volumewarp.h"
#include "volume/sample.h"

namespace ozri {
namespace {

// The positions of a row, from its three maps.
class MapRow {
 public:
  // Each pointer must have left floats ahead of it. next() moves the pointers and lowers left, so
  // a MapRow serves one pass over one row.
  MapRow(const float* x, const float* y, const float* z, size_t left) : x(x), y(y), z(z), left(left) {}

  // Gives up to four positions a call: a row of 10 comes as 4, 4 and 2. The lanes behind the end
  // hold 0, and with nothing left it reads no map at all.
  Positions<Vec<float>> next() {
    const size_t n = std::min<size_t>(left, 4);
    left -= n;
    return {four(x, n), four(y, n), four(z, n)};
  }

 private:
  // The pointer comes by reference, so a full step also moves the caller's map. A shorter step
  // leaves it alone, as only the end of the row has one.
  static Vec<float> four(const float*& map, size_t n) {
    if (n == 4) {
      map += 4;
      return load(map - 4);
    }
    // The last one to three floats go through an array of zeros, because a full load could read
    // beyond the end of the map. Two floats a and b become {a, b, 0, 0}.
    float some[4] = {};
    std::memcpy(some, map, n * sizeof(float));
    return load(some);
  }

  const float *x, *y, *z;
  size_t left;
};

template <class T>
using ImageRemap = Status (*)(const T*, RoiSize, int32_t, Rect, const float*, int32_t, const float*, int32_t, T*,
                              int32_t, RoiSize, Interpolation);

// Volumes as Block or Planes. A source with one plane is an image, for which another function decides everything.
template <class T, class Source, class Map, class Target>
Status remap(ImageRemap<T> remapImage, Source src, VolumeSize srcSize, Cuboid srcRoi, Map xMap, Map yMap, Map zMap,
             Target dst, VolumeSize dstSize, Interpolation interpolation) {
  // With Planes, first is the array of plane pointers. The planes themselves are looked at further
  // down, once it is clear which ones are needed.
  if (Status s = firstError({pointers(src.first, dst.first, xMap.first, yMap.first, zMap.first), sides(srcSize),
                             sides(srcRoi), sides(dstSize), volumeInterpolation(interpolation)}))
    return s;
  // zMap had to be there for the check above, but from here on nothing reads it.
  if (srcSize.depth == 1) {
    const auto step = [](auto volume) { return static_cast<int32_t>(volume.lineStep); };
    return remapImage(src[0].first, inPlane(srcSize), step(src), inPlane(srcRoi), xMap[0].first, step(xMap),
                      yMap[0].first, step(yMap), dst[0].first, step(dst), inPlane(dstSize), interpolation);
  }
  if (Status s = beginsWithin(srcRoi, srcSize)) return s;
  const Ranges region = within(srcRoi, srcSize);
  const Interpolation method = methodFor(interpolation, srcSize);
  // Only the source planes that the method samples for this region have to be there. If read is
  // {2, 6}, four planes are checked, beginning with plane 2.
  const Range read = sampledPlanes(method, region.z);
  if (Status s =
          firstError({allThere(src.from(read.begin), read.length()), allThere(xMap, dstSize.depth),
                      allThere(yMap, dstSize.depth), allThere(zMap, dstSize.depth), allThere(dst, dstSize.depth)}))
    return s;
  const QuietScope quiet;  // maps may hold NaN
  // The loop over planes lies within the callback, so the row function is chosen once per call and
  // not for each row.
  sampleBy<T, float>(method, src, srcSize, region, [&](const auto& fillRow) {
    const auto fill = [&](size_t n, const float* x, const float* y, const float* z, T* to) {
      // n goes in twice: MapRow needs it to stop reading the maps in time, fillRow to stop
      // writing.
      fillRow(MapRow(x, y, z, n), to, n);
    };
    for (int z = 0; z < dstSize.depth; ++z)
      runRows(dstSize.width, dstSize.height, fill, xMap[z], yMap[z], zMap[z], dst[z]);
  });
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// Makes two functions per type: V for volumes in one block with a step between planes, PV for
// arrays of plane pointers. All three maps share their steps. The image function for sources of
// one plane has the same type in its name.
#define OZRI_VOLUME_REMAP(type, T)                                                                                     \
  extern "C" Status ozrrRemap_##type##_C1V(                                                                            \
      const T* src, VolumeSize srcSize, int32_t srcLineStep, int32_t srcPlaneStep, Cuboid srcRoi, const float* xMap,   \
      const float* yMap, const float* zMap, int32_t mapLineStep, int32_t mapPlaneStep, T* dst, int32_t dstLineStep,    \
      int32_t dstPlaneStep, VolumeSize dstSize, Interpolation interpolation) {                                         \
    const auto map = [=](const float* first) { return Block<const float>{first, mapLineStep, mapPlaneStep}; };         \
    return remap<T>(ozriRemap_##type##_C1R, Block<const T>{src, srcLineStep, srcPlaneStep}, srcSize, srcRoi,           \
                    map(xMap), map(yMap), map(zMap), Block<T>{dst, dstLineStep, dstPlaneStep}, dstSize,                \
                    interpolation);                                                                                    \
  }                                                                                                                    \
  extern "C" Status ozrrRemap_##type##_C1PV(const T* const* src, VolumeSize srcSize, int32_t srcStep, Cuboid srcRoi,   \
                                            const float* const* xMap, const float* const* yMap,                        \
                                            const float* const* zMap, int32_t mapStep, T* const* dst, int32_t dstStep, \
                                            VolumeSize dstSize, Interpolation interpolation) {                         \
    const auto map = [=](const float* const* first) { return Planes<const float>{first, mapStep}; };                   \
    return remap<T>(ozriRemap_##type##_C1R, Planes<const T>{src, srcStep}, srcSize, srcRoi, map(xMap), map(yMap),      \
                    map(zMap), Planes<T>{dst, dstStep}, dstSize, interpolation);                                       \
  }
OZRI_VOLUME_REMAP(8u, uint8_t)
OZRI_VOLUME_REMAP(16u, uint16_t)
OZRI_VOLUME_REMAP(32f, float)
