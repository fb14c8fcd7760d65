// Volumes in other sizes. Each source plane that is needed becomes a plane of the destination's width and height, in a
// ring of as many as there are taps; each plane of the destination combines those in the ring, as resize/engine.h does
// with rows.
#include <cmath>

#include "core/area.h"
#include "core/fpstate.h"
#include "core/sizes.h"
#include "core/vectors.h"
#include "ozri/volumeresize.h"
#include "resize/copypixels.h"
#include "resize/taptables.h"
#include "volume/resizemethods.h"
#include "volume/volume.h"

namespace ozri {
namespace {

// ---- Where results lie

// A source position s becomes s * factor + shift.
struct Axis {
  // Both count in voxels: with factor 2 and shift 1, position 3 becomes 7. Others divide by
  // factor, so Scaling::check() has to come first.
  double factor, shift;

  // The positions within limits whose centres lie in what becomes of the source's, or right at its ends. NaN covers
  // nothing: fmax and fmin take the limits then.
  Range covered(Range source, Range limits) const {
    // Limiting comes before the conversion, so that the number fits an int32_t. With factor 0.5,
    // shift 0 and wide limits, the source {1, 5} has its ends at 0.5 and 2.5. They become
    // 0.9999999999 and 3.0000000001, hence {0, 3}: the centres 0.5 and 2.5 lie right at the ends
    // and count.
    const auto place = [&](int at) { return std::fmin(std::fmax(at * factor + shift, limits.begin), limits.end); };
    return {static_cast<int32_t>(place(source.begin) + 0.4999999999),
            static_cast<int32_t>(place(source.end) + 0.5000000001)};
  }
};

struct Scaling {
  Axis x, y, z;

  Status check() const {  // NaN is an error too
    return require(x.factor > 0 && y.factor > 0 && z.factor > 0, StatusResizeFactorError);
  }
  // One empty axis is enough for the warning. A NaN shift passes check() and ends here, since both
  // ends of its range become the lower limit.
  Status covered(const Ranges& source, const Ranges& limits, Ranges& to) const {
    to = {x.covered(source.x, limits.x), y.covered(source.y, limits.y), z.covered(source.z, limits.z)};
    return require(!to.x.empty() && !to.y.empty() && !to.z.empty(), StatusWarnNoOperation);
  }
};

// For cuboids with no volume to cut them: resize() isn't told the destination's size, and
// ozrrGetResizeCuboid knows no volume at all.
constexpr VolumeSize endless{INT32_MAX, INT32_MAX, INT32_MAX};

// ---- The volume

template <class T> struct Call {
  Volume<const T> src;
  // The size of the whole source. Indices and taps are limited by it and not by the source cuboid,
  // so voxels around the cuboid may be read.
  VolumeSize size;
  Volume<T> dst;
  // Counted from the destination's origin, unlike the z of result(), which counts from to.z.begin.
  Ranges to;
  Scaling scaling;
  Interpolation method;
  // May begin at any address. Those who use it go to the next boundary of 64 bytes, for which
  // ozrrResizeGetBufSize adds 64.
  void* buffer;

  // What is written. Positions in it count from its first voxel.
  VolumeSize resultSize() const { return {to.x.end - to.x.begin, to.y.end - to.y.begin, to.z.end - to.z.begin}; }
  // For planes that are there: ask hasResult() first, since this does arithmetic on the plane's
  // pointer.
  Image<T> result(int z) const {
    Image<T> plane = dst[to.z.begin + z];
    plane.first = plane.row(to.y.begin) + to.x.begin;
    return plane;
  }
  // Planes of a volume may be missing as long as nobody needs them.
  bool hasResult(int z) const { return dst[to.z.begin + z].first; }
};

// Makes a table of source indices for each axis, then picks voxels plane by plane. Nothing is
// blended, so values are only copied.
template <class T> Status nearest(const Call<T>& call) {
  const VolumeSize size = call.resultSize();
  RecordTables tables(atBoundary64<char>(call.buffer), 0, 64);
  const auto along = [&](Axis axis, Range to, int side) {
    const int n = to.end - to.begin;
    int32_t* index = tables.add<int32_t>(n);
    // The way back from destination to source. With factor 2 and shift 0, the centres 0.5, 1.5,
    // 2.5 and 3.5 come from 0.25, 0.75, 1.25 and 1.75, so the indices are 0, 0, 1, 1. With factor
    // 0.5 the centre 0.5 comes from 1.0, and the small subtraction makes that voxel 0.
    const double scale = 1 / axis.factor, shift = -axis.shift / axis.factor;
    // A centre right between two voxels takes the lower one.
    for (int i = 0; i < n; ++i)
      index[i] = static_cast<int32_t>(std::fmin(std::fmax((to.begin + i + 0.5) * scale + shift - 1e-10, 0), side - 1));
    return index;
  };
  const int32_t* columns = along(call.scaling.x, call.to.x, call.size.width);
  const int32_t* rows = along(call.scaling.y, call.to.y, call.size.height);
  const int32_t* planes = along(call.scaling.z, call.to.z, call.size.depth);
  // All planes are checked before the first is written, so a missing one leaves the destination as
  // it was.
  for (int z = 0; z < size.depth; ++z)
    if (!call.src[planes[z]].first || !call.hasResult(z)) return StatusNullPointer;

  for (int z = 0; z < size.depth; ++z) {
    const Image<T> to = call.result(z);
    // The indices never fall as z grows, so equal ones are neighbours. With a z factor of 3 two of
    // three planes are plain copies of the result before them, which must be finished by then.
    if (z > 0 && planes[z] == planes[z - 1]) {
      const auto copy = [](size_t n, const T* from, T* to) { copyVector(from, to, n); };
      runRows(size.width, size.height, copy, call.result(z - 1), to);
    } else {
      // Only the size of an element matters here, not its type. columns and rows hold positions in
      // the whole source, while the ranges count from the first voxel written.
      copyPixels(asBytes<sizeof(T)>(call.src[planes[z]]), asBytes<sizeof(T)>(to), {0, size.width}, {0, size.height},
                 columns, rows);
    }
  }
  return StatusOk;
}

// Source planes become planes of the destination's width and height.
template <class T, class Weight> class PlaneResizer {
 public:
  // Taps are copied, but their tables and the buffer stay the caller's and must outlive this
  // object.
  PlaneResizer(const Taps<Weight>& columns, const Taps<Weight>& rows, VolumeSize size, void* buffer)
      : columns(columns), rows(rows), all{0, size.width}, height(size.height), buffer(buffer) {}

  // The rectangle whose taps all lie within the source goes through the fast kernels; edge then
  // does the rest, row by row.
  template <class Out, class Work, class Edge>
  void operator()(Image<const T> src, Image<Out> dst, RowKernels<T, Work, Weight, Out> kernels, Edge edge) const {
    resizeRectangle({src, dst, all, {0, height}, 1, buffer}, x, y, columns, rows, kernels);
    forEdges([&](Range part, int j) { edge(src, columns, rows, part, j, dst.row(j)); });
  }

  // each(x, y) for the parts of rows that have taps beyond the source.
  template <class Each> void forEdges(Each each) const {
    // Rows outside y are edges as a whole, the others only at their two ends. With width 10,
    // height 6, x {1, 9} and y {1, 5}, rows 0 and 5 come whole and rows 1 to 4 as {0, 1} and {9,
    // 10}. A part may be empty, which each has to bear.
    for (int j = 0; j < height; ++j) {
      if (j >= y.begin && j < y.end) {
        each(Range{0, x.begin}, j);
        each(Range{x.end, all.end}, j);
      } else {
        each(all, j);
      }
    }
  }

 private:
  Taps<Weight> columns, rows;
  Range all;
  int height;
  void* buffer;
  // These are computed from columns, rows, all and height, so they must stay declared behind them:
  // members are initialised in the order of their declaration.
  Range x = columns.inside(all), y = rows.inside({0, height});
};

template <class Weight> struct AllTaps { Taps<Weight> columns, rows, planes; };
template <class Method, class T> auto makeAllTaps(const Call<T>& call, RecordTables& tables) {
  using Weight = typename Method::Weight;
  const auto along = [&](Axis axis, Range to, int side) {
    // The additional 0.5 makes whole numbers the centres of voxels. With factor 2 and shift 0,
    // destination position 1 has its centre at 1.5 * 0.5 - 0.5 = 0.25, a quarter of the way from
    // voxel 0 to voxel 1. Apart from rounding, covered positions stay between -0.5 and side - 0.5.
    const double scale = 1 / axis.factor, shift = -axis.shift / axis.factor - 0.5;
    const auto centre = [=](int i) {
      return std::fmin(std::fmax((to.begin + i + 0.5) * scale + shift, -1), side);  // rounding errors may be large
    };
    return makeTaps<Weight>(tables, to.end - to.begin, 0, side - 1, Method::taps, centre,
                            Method::weights(call.method, side));
  };
  AllTaps<Weight> all{along(call.scaling.x, call.to.x, call.size.width),
                      along(call.scaling.y, call.to.y, call.size.height),
                      along(call.scaling.z, call.to.z, call.size.depth)};
  // Columns use shuffles only if writeShuffles succeeds; the table takes its room in the buffer
  // either way. This has to happen before PlaneResizer copies the taps.
  if constexpr (std::is_integral_v<Weight>) {
    const int width = call.resultSize().width;
    uint8_t* shuffles = tables.add<uint8_t>(2 * int64_t(width));
    if (writeShuffles(all.columns.index, width, shuffles)) all.columns.shuffles = shuffles;
  }
  return all;
}

// A function of its own, since the compiler may move arithmetic out of a scope that sets the control register.
template <class Method, class T> [[gnu::noinline]] Status filtered(const Call<T>& call) {
  using Work = typename Method::Work;
  using Weight = typename Method::Weight;
  constexpr int taps = Method::taps;
  const VolumeSize size = call.resultSize();
  char* const buffer = atBoundary64<char>(call.buffer);
  RecordTables tables(buffer, 0, 64);
  const auto [columns, rows, planes] = makeAllTaps<Method>(call, tables);
  // Taps may lie beyond the volume, and clamp turns them into planes that exist. As in nearest(),
  // this happens before anything is written.
  for (int z = 0; z < size.depth; ++z) {
    if (!call.hasResult(z)) return StatusNullPointer;
    for (int source = planes.first(z); source <= planes.last(z); ++source)
      if (!call.src[planes.clamp(source)].first) return StatusNullPointer;
  }

  // Counted in elements of Work, not bytes. Each row has room behind it, so rows in the ring lie
  // further apart than the result is wide.
  const size_t stride = withRoom<Work>(size.width), planeLength = stride * size.height;
  const RowRing<Work> ring{tables.add<Work>(int64_t(planeLength) * taps), planeLength, taps};
  // The same memory seen as rows instead of planes, so that the room behind each row is cleared
  // and not just that behind each plane. With 2 taps and height 100 that makes 200 rows.
  RowRing<Work>{ring.first, stride, taps * size.height}.clearRoom();
  // The rest of the buffer serves as scratch space for planes. bytes() must be asked after the
  // last add(), or the scratch space would overlap tables or ring.
  const PlaneResizer<T, Weight> resizePlane(columns, rows, size, buffer + tables.bytes());
  // Puts a resized source plane in its place in the ring. source isn't clamped here, so it must be
  // the number of a plane that exists.
  const auto filter = [&](int source) {
    resizePlane(call.src[source], Image<Work>(ring.place(source), stride * sizeof(Work)), Method::toPlane(),
                Method::edgeOfPlane);
  };
  // Makes result plane z from the ring, which must hold all source planes of its taps by now.
  const auto combine = [&](int z) {
    const Image<T> to = call.result(z);
    const TapRows<Work> all(ring, planes, z);
    const Weight* weights = planes.weightsOf(z);
    // from points into the ring's first plane and serves only to tell the offset. That offset is
    // the same in each plane of the ring, so it moves the pointers of all taps to the same row.
    const auto blend = [&](size_t length, const Work* from, T* dst) {
      Method::blend(all.from(from - ring.first), weights, length, dst);
    };
    runRows(size.width, size.height, blend, Image<const Work>(ring.first, stride * sizeof(Work)), to);
    // Such methods have their own blend for edges. It must come after runRows, which has written
    // the whole plane, edges included.
    if constexpr (Method::blendsEdgesApart) {
      // A copy, because next() moves on and all should stay as it is.
      TapRows<Work> next = all;
      const Work* from[taps];
      for (const Work*& plane : from) plane = next.next();
      resizePlane.forEdges([&](Range part, int j) {
        for (int i = part.begin; i < part.end; ++i)
          storeOne<T>(Method::blendEdge(from, weights, j * stride + i), to.row(j) + i);
      });
    }
  };
  if constexpr (taps == 2) {
    // Before the first source plane and behind the last one there is nothing to blend.
    const Range z = planes.inside({0, size.depth});
    // For planes with a tap outside, both taps mean the same source plane. With depth 5, taps -1
    // and 0 give plane 0, and taps 4 and 5 give plane 4. It is resized right into the result,
    // without the ring.
    const auto alone = [&](Range part) {
      for (int k = part.begin; k < part.end; ++k)
        resizePlane(call.src[planes.clamp(planes.first(k))], call.result(k), Method::toResult(), Method::edgeOfResult);
    };
    alone({0, z.begin});
    moveTaps(planes, z, filter, combine);
    alone({z.end, size.depth});
  } else {
    // With more taps, planes near the ends still blend several source planes, so all of them go
    // through the ring.
    moveTaps(planes, {0, size.depth}, filter, combine);
  }
  return StatusOk;
}

template <class T>
Status resize(Volume<const T> src, VolumeSize size, Cuboid from, Volume<T> dst, Cuboid to, const Scaling& scaling,
              Interpolation method, void* buffer) {
  if (Status s = firstError({pointers(src.first, dst.first, buffer), sides(size), sides(from), sides(to),
                             scaling.check(), volumeInterpolation(method), beginsWithin(from, size)}))
    return s;
  Ranges covered;
  // The warning for an empty result ends the call as an error does, with nothing written.
  if (Status s = scaling.covered(within(from, size), within(to, endless), covered)) return s;
  const Call<T> call{src, size, dst, covered, scaling, method, buffer};
  // Comes before the limit on sizes, since it has no taps that reach beyond the source.
  if (method == InterpolationNearest) return nearest(call);
  // The other taps lie up to three voxels beyond the source, and all need a number.
  if (std::max({size.width, size.height, size.depth}) > INT32_MAX - 3) return StatusSizeOverflow;
  if (method == InterpolationLinear) return filtered<Linear<T>>(call);
  // Lasts until the function returns, so it covers the whole cubic filter. Linear has returned by
  // now and runs without it.
  const FlushToZeroScope scope;
  return filtered<Cubic<T>>(call);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// V takes volumes in one block, PV arrays of plane pointers, in which planes that aren't needed
// may be null. The caller passes three factors, then three shifts; Scaling pairs them by axis.
#define OZRI_VOLUME_RESIZE(name, T)                                                                                    \
  extern "C" Status name##V(const T* src, VolumeSize srcSize, int32_t srcLineStep, int32_t srcPlaneStep,               \
                            Cuboid srcRoi, T* dst, int32_t dstLineStep, int32_t dstPlaneStep, Cuboid dstRoi,           \
                            double xFactor, double yFactor, double zFactor, double xShift, double yShift,              \
                            double zShift, Interpolation interpolation, void* buffer) {                                \
    const Scaling scaling{{xFactor, xShift}, {yFactor, yShift}, {zFactor, zShift}};                                    \
    return resize<T>(Block<const T>{src, srcLineStep, srcPlaneStep}, srcSize, srcRoi,                                  \
                     Block<T>{dst, dstLineStep, dstPlaneStep}, dstRoi, scaling, interpolation, buffer);                \
  }                                                                                                                    \
  extern "C" Status name##PV(const T* const src[], VolumeSize srcSize, int32_t srcLineStep, Cuboid srcRoi,             \
                             T* const dst[], int32_t dstLineStep, Cuboid dstRoi, double xFactor, double yFactor,       \
                             double zFactor, double xShift, double yShift, double zShift, Interpolation interpolation, \
                             void* buffer) {                                                                           \
    const Scaling scaling{{xFactor, xShift}, {yFactor, yShift}, {zFactor, zShift}};                                    \
    return resize<T>(Planes<const T>{src, srcLineStep}, srcSize, srcRoi, Planes<T>{dst, dstLineStep}, dstRoi, scaling, \
                     interpolation, buffer);                                                                           \
  }
OZRI_VOLUME_RESIZE(ozrrResize_8u_C1, uint8_t)
OZRI_VOLUME_RESIZE(ozrrResize_16u_C1, uint16_t)
OZRI_VOLUME_RESIZE(ozrrResize_32f_C1, float)

extern "C" Status ozrrGetResizeCuboid(Cuboid srcRoi, Cuboid* dstRoi, double xFactor, double yFactor, double zFactor,
                                      double xShift, double yShift, double zShift, Interpolation interpolation) {
  const Scaling scaling{{xFactor, xShift}, {yFactor, yShift}, {zFactor, zShift}};
  if (Status s = firstError({pointers(dstRoi), sides(srcRoi), scaling.check(), volumeInterpolation(interpolation)}))
    return s;
  // Positions below 0 are cut off. A source from 0 to 10 with factor 2 and shift -4 would cover -4
  // to 16, and the result is 0 to 16. The interpolation is checked but doesn't change the cuboid.
  constexpr Range all{0, INT32_MAX};
  Ranges covered;
  // On an error or the warning *dstRoi isn't written.
  if (Status s = scaling.covered(within(srcRoi, endless), {all, all, all}, covered)) return s;
  const auto [x, y, z] = covered;
  *dstRoi = {x.begin, y.begin, z.begin, int(x.length()), int(y.length()), int(z.length())};
  return StatusOk;
}

extern "C" Status ozrrResizeGetBufSize(Cuboid srcRoi, Cuboid dstRoi, int32_t channels, Interpolation interpolation,
                                       int32_t* bufferSize) {
  if (Status s = firstError({pointers(bufferSize), sides(srcRoi), sides(dstRoi),
                             require(channels == 1, StatusChannelCountError), volumeInterpolation(interpolation)}))
    return s;
  // 64 bits, because the products below can exceed 32 bits even for sides that fit.
  const int64_t width = dstRoi.width, height = dstRoi.height, depth = dstRoi.depth;
  BlockSize size;
  // An index of four bytes per position along each axis, in steps of 16 indices or 64 bytes: width
  // 100 takes 112 of them, 448 bytes. The last 64 bytes are for moving the buffer's start to a
  // boundary.
  size.add(roundUp<16>(width) + roundUp<16>(height) + roundUp<16>(depth), 4).add(64);
  if (interpolation != InterpolationNearest) {
    // As many planes as the ring holds, one per tap. They must agree with the taps of Linear and
    // Cubic.
    const int planes = interpolation == InterpolationLinear ? 2 : 4;
    // First tables along the axes, then the ring at four bytes an element. For linear, width 100
    // and height 50 need 50 * 128 * 8 = 51200 bytes of ring.
    size.add(roundUp<64>(width) + roundUp<64>(height) + roundUp<64>(depth), 4)
        .add(area(height, roundUp<64>(width)), 4 * planes);
  }
  // Fixed: more than the rows and tables behind this need.
  const auto room = [](int64_t n, int64_t more) { return (n + more) & ~int64_t(63); };
  // room() rounds down after adding: 2 * 100 + 127 = 327 becomes 320, which is 200 rounded up to
  // 256 and another 64. The sums count elements of four bytes.
  if (interpolation == InterpolationLinear)
    size.add(room(2 * width, 127) + room(8 * (width + height), 127), 4);
  else if (interpolation != InterpolationNearest)
    size.add(
        room(128 * (width + height), 255) + 2 * room(4 * width, 255) + room(4 * height, 255) + room(4 * depth, 255), 4);
  return size.report(bufferSize);
}
