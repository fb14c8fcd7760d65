// Affine volume warps: each voxel of the destination comes from where the map's inverse leads.
#include <cmath>

#include "core/tonearest.h"
#include "ozri/volumewarp.h"
#include "ozri/warpbilinear.h"
#include "volume/sample.h"
#include "warp/quads.h"

namespace ozri {
namespace {

struct Place {
  double x, y, z;
};
Place operator+(Place a, Place b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
Place operator*(Place a, double by) { return {a.x * by, a.y * by, a.z * by}; }

// Leads from (x, y, z) to right * x + down * y + inward * z + origin.
struct Affine {
  Place right, down, inward, origin;
};

// Fixed: a map that passes every axis on to the next is refused, though it has an inverse.
bool isMap(const double* coeffs) {
  const double *c0 = coeffs, *c1 = coeffs + 4, *c2 = coeffs + 8;
  constexpr double least = 1e-100;
  const auto parallel = [=](int i, int j) { return alike(c1[i] * c2[j], c1[j] * c2[i]); };
  return (std::abs(c0[0]) > least || std::abs(c1[1]) > least || std::abs(c2[2]) > least) &&
         !(parallel(1, 2) && parallel(0, 2) && parallel(0, 1));
}

// Fixed: every product in its order. A last bit decides whether a whole row of voxels is in the source or just outside.
bool invert(const double* coeffs, Affine& inverse) {
  const double c00 = coeffs[0], c01 = coeffs[1], c02 = coeffs[2], c03 = coeffs[3];
  const double c10 = coeffs[4], c11 = coeffs[5], c12 = coeffs[6], c13 = coeffs[7];
  const double c20 = coeffs[8], c21 = coeffs[9], c22 = coeffs[10], c23 = coeffs[11];
  const double m00 = c11 * c22 - c21 * c12, m01 = c22 * c10 - c12 * c20, m02 = c21 * c10 - c11 * c20;
  const double determinant = (c00 * m00 - c01 * m01) + c02 * m02;
  if (determinant > -1e-10 && determinant < 1e-10) return false;
  const double r = 1 / determinant;
  const double a = c12 * c23 - c22 * c13, b = c02 * c23 - c22 * c03, l = c02 * c13 - c12 * c03;
  inverse.right = {m00 * r, -m01 * r, m02 * r};
  inverse.down = {-(c22 * c01 - c21 * c02) * r, (c22 * c00 - c20 * c02) * r, -(c21 * c00 - c20 * c01) * r};
  inverse.inward = {(c12 * c01 - c11 * c02) * r, -(c12 * c00 - c02 * c10) * r, (c11 * c00 - c10 * c01) * r};
  inverse.origin = {
      -((c01 * a - c11 * b) + c21 * l) * r, ((c00 * a - c10 * b) + c20 * l) * r,
      -((c00 * (c11 * c23 - c21 * c13) - c10 * (c01 * c23 - c21 * c03)) + c20 * (c01 * c13 - c11 * c03)) * r};
  return true;
}

// Positions round to the nearest in every mode, as last bits decide whether the source's last voxels show. Voxels round
// by the caller's mode, so that one scope around the whole call won't do.
class ToNearest {
 public:
  template <class Find> auto operator()(const Find& find) const { return usual ? find() : roundingToNearest(find); }
  Place sum(Place a, Place b) const {
    return (*this)([=] { return a + b; });
  }

 private:
  bool usual = _MM_GET_ROUNDING_MODE() == _MM_ROUND_NEAREST;
};

// Positions a step apart. Fixed: each is the one before plus the step.
class Line {
 public:
  Line(Place first, Place step, ToNearest toNearest) : at(first), step(step), toNearest(toNearest) {}

  Positions<Pair<double>> next() {
    return toNearest([this]() -> Positions<Pair<double>> {
      return {four(at.x, step.x), four(at.y, step.y), four(at.z, step.z)};
    });
  }

 private:
  static Pair<double> four(double& v, double step) {
    const double v0 = v, v1 = v0 + step, v2 = v1 + step, v3 = v2 + step;
    v = v3 + step;
    return {Vec<double>{_mm_set_pd(v1, v0)}, Vec<double>{_mm_set_pd(v3, v2)}};
  }

  Place at, step;
  ToNearest toNearest;
};

// What the map does to the first plane.
struct PlaneMap {
  double coeffs[8];
  explicit PlaneMap(const double* c) : coeffs{0, c[0], c[1], c[3], 0, c[4], c[5], c[7]} {}
};

template <class T>
using ImageWarp = Status (*)(const T*, RoiSize, int32_t, Rect, T*, int32_t, Rect, const double*, Interpolation, void*);

// Volumes as Block or Planes. A source with one plane is an image, for which another function decides everything.
template <class T, class Source, class Target>
Status warp(ImageWarp<T> warpImage, Source src, VolumeSize srcSize, Cuboid srcRoi, Target dst, Cuboid dstRoi,
            const double* coeffs, Interpolation interpolation, void* buffer) {
  if (Status s = firstError({pointers(src.first, dst.first, coeffs), sides(srcSize), sides(srcRoi), sides(dstRoi)}))
    return s;
  if (Status s = firstError({require(isMap(coeffs), StatusBadCoefficients), volumeInterpolation(interpolation)}))
    return s;
  if (srcSize.depth == 1)
    return warpImage(src[0].first, inPlane(srcSize), static_cast<int32_t>(src.lineStep), inPlane(srcRoi), dst[0].first,
                     static_cast<int32_t>(dst.lineStep), inPlane(dstRoi), PlaneMap(coeffs).coeffs, interpolation,
                     buffer);
  const ToNearest toNearest;
  Affine back;
  const bool hasInverse = toNearest([&] { return invert(coeffs, back); });
  if (Status s = firstError({beginsWithin(srcRoi, srcSize), require(hasInverse, StatusBadCoefficients)})) return s;

  const Interpolation method = methodFor(interpolation, srcSize);
  const Ranges region = within(srcRoi, srcSize);
  const Range read = sampledPlanes(method, region.z);
  if (Status s =
          firstError({allThere(src.from(read.begin), read.length()), allThere(dst.from(dstRoi.z), dstRoi.depth)}))
    return s;
  // Fixed: the order of these sums, which isn't the same for nearest voxels of a block.
  constexpr bool isBlock = std::is_same_v<Source, Block<const T>>;
  Place right, plane;
  toNearest([&] {
    const Place down = back.down * dstRoi.y, inward = back.inward * dstRoi.z;
    right = back.right * dstRoi.x;
    plane = isBlock && method == InterpolationNearest ? (inward + back.origin) + down : (down + back.origin) + inward;
  });
  sampleBy<T, double>(method, src, srcSize, region, [&](const auto& fillRow) {
    for (int z = 0; z < dstRoi.depth; ++z, plane = toNearest.sum(plane, back.inward)) {
      const Image<T> image = dst[static_cast<ptrdiff_t>(dstRoi.z) + z];
      Place row = plane;
      for (int y = 0; y < dstRoi.height; ++y, row = toNearest.sum(row, back.down))
        fillRow(Line(toNearest.sum(row, right), back.right, toNearest),
                image.row(static_cast<ptrdiff_t>(dstRoi.y) + y) + dstRoi.x, dstRoi.width);
    }
  });
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

extern "C" Status ozrrWarpAffineGetBufSize(VolumeSize srcSize, Cuboid srcRoi, Cuboid dstRoi, const double* coeffs,
                                           int32_t numChannels, Interpolation interpolation, int32_t* bufferSize) {
  if (Status s = firstError({pointers(bufferSize, coeffs), sides(srcSize), sides(srcRoi), sides(dstRoi),
                             require(numChannels == 1, StatusChannelCountError), volumeInterpolation(interpolation)}))
    return s;
  if (srcSize.depth == 1)
    return ozriWarpBilinearGetBufferSize(inPlane(srcSize), inPlane(srcRoi), inPlane(dstRoi), WarpDirectionForward,
                                         PlaneMap(coeffs).coeffs, interpolation, bufferSize);
  *bufferSize = 0;
  return StatusOk;
}

#define OZRI_VOLUME_WARP(type, T)                                                                                   \
  extern "C" Status ozrrWarpAffine_##type##_C1V(const T* src, VolumeSize srcSize, int32_t srcLineStep,              \
                                                int32_t srcPlaneStep, Cuboid srcRoi, T* dst, int32_t dstLineStep,   \
                                                int32_t dstPlaneStep, Cuboid dstRoi, const double* coeffs,          \
                                                Interpolation interpolation, void* buffer) {                        \
    return warp<T>(ozriWarpBilinear_##type##_C1R, Block<const T>{src, srcLineStep, srcPlaneStep}, srcSize, srcRoi,  \
                   Block<T>{dst, dstLineStep, dstPlaneStep}, dstRoi, coeffs, interpolation, buffer);                \
  }                                                                                                                 \
  extern "C" Status ozrrWarpAffine_##type##_C1PV(const T* const* src, VolumeSize srcSize, int32_t srcStep,          \
                                                 Cuboid srcRoi, T* const* dst, int32_t dstStep, Cuboid dstRoi,      \
                                                 const double* coeffs, Interpolation interpolation, void* buffer) { \
    return warp<T>(ozriWarpBilinear_##type##_C1R, Planes<const T>{src, srcStep}, srcSize, srcRoi,                   \
                   Planes<T>{dst, dstStep}, dstRoi, coeffs, interpolation, buffer);                                 \
  }
OZRI_VOLUME_WARP(8u, uint8_t)
OZRI_VOLUME_WARP(16u, uint16_t)
OZRI_VOLUME_WARP(32f, float)
