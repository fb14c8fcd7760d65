// Remaps: two maps tell where each pixel comes from.
#include "ozri/remap.h"

#include "core/checks.h"
#include "core/fpstate.h"
#include "warp/lanczos.h"
#include "warp/nearest.h"

namespace ozri {
namespace {

template <class T> struct RemapCall {
  const T* src;
  RoiSize srcSize;
  int32_t srcStep;
  Rect srcRoi;
  const Number<T>* xMap;
  int32_t xMapStep;
  const Number<T>* yMap;
  int32_t yMapStep;
  T* dst;
  int32_t dstStep;
  RoiSize dstSize;
  Interpolation interpolation;
};

// The part of the source that points may show, and the last pixel of the whole image.
struct Shown {
  int x0, y0, x1, y1;
  Point last;
};

template <class N> Area<N> areaOf(const Shown& shown) {
  return {static_cast<N>(shown.x0), static_cast<N>(shown.y0), notAbove<N>(shown.x1), notAbove<N>(shown.y1)};
}

// A point less than a pixel beyond the shown part blends the pixel that was there into the nearest one of the source.
// Fixed: Lanczos weighs the pixels of 64f images one by one.
template <class T, int channels>
void blendFringe(const SourceImage<T, channels>& src, const Shown& shown, Number<T> x, Number<T> y, bool oneByOne,
                 int written, Pixel<T, channels>& dst) {
  using N = Number<T>;
  struct Axis {
    int nearest;
    N distance;  // 1 inside
    bool outside;
    // In double, as floats have no place for all pixels of large images.
    Axis(double v, int first, int last) : nearest(first), distance(static_cast<N>(first - v)), outside(true) {
      if (v > last) {
        nearest = last;
        distance = static_cast<N>(v - last);
      } else if (v >= first) {
        nearest = static_cast<int>(v);
        distance = 1;
        outside = false;
      }
    }
  };
  const Axis ax(x, shown.x0, shown.x1), ay(y, shown.y0, shown.y1);
  const bool corner = ax.outside && ay.outside;
  const N ofSource = corner ? (1 - ax.distance) * (1 - ay.distance) : 1 - ax.distance * ay.distance;
  const N ofOld = corner ? 1 - ofSource : ax.distance * ay.distance;
  const auto& edge = src.row(ay.nearest)[ax.nearest];
  for (int c = 0; c < written; ++c) {
    const N e = edge[c], old = dst[c];
    const N v = oneByOne ? e * ofSource + old * ofOld : e + (old - e) * ofOld;
    if constexpr (std::is_floating_point_v<T>)
      dst.set(c, v);
    else
      dst.set(c, static_cast<T>(_mm_cvtss_si32(_mm_set_ss(v))));
  }
}

// Fills the pixels whose points are shown. Those inside `whole` go to the sampler, the others to one for the edge. Of
// pixels with an alpha only the first three channels are `written`.
template <class T, int channels, class AnySampler>
[[gnu::noinline]] void fillRows(const RemapCall<T>& call, const SourceImage<T, channels>& src, const Shown& shown,
                                int written, const Area<Number<T>>& whole, const AnySampler& sampler,
                                const AnySampler& edge) {
  using N = Number<T>;
  using P = Pixel<T, channels>;
  const Area<N> inside = areaOf<N>(shown);
  const Area<N> fringe{inside.x0 - 1, inside.y0 - 1, inside.x1 + 1, inside.y1 + 1};
  const Area<N> touched = call.interpolation < 0 ? fringe : inside;
  const bool oneByOne = sizeof(T) == 8 && (call.interpolation & 0x7FFFFFFF) == InterpolationLanczos;

  for (int j = 0; j < call.dstSize.height; ++j) {
    const N *x = Image(call.xMap, call.xMapStep).row(j), *y = Image(call.yMap, call.yMapStep).row(j);
    P* dst = pixels<channels>(call.dst, call.dstStep).row(j);
    for (int i = 0; i < call.dstSize.width;) {
      i += touched.template run<false>(x + i, y + i, call.dstSize.width - i);
      const int left = call.dstSize.width - i, most = std::min(left, warpBlock);
      if (left == 0) break;
      int n = whole.run(x + i, y + i, most);
      const bool atEdge = n == 0;
      if (atEdge) n = std::min(inside.run(x + i, y + i, most), whole.template run<false>(x + i, y + i, most));
      if (n == 0) {
        blendFringe<T, channels>(src, shown, loadOne<N>(x + i), loadOne<N>(y + i), oneByOne, written, dst[i]);
        ++i;
        continue;
      }
      const Points<N> points(x + i, y + i, n, left);
      const auto& fill = atEdge ? edge : sampler;
      if (written == channels) {
        fill(points, n, dst + i);
      } else {
        P run[warpBlock];
        fill(points, n, run);
        for (int k = 0; k < n; ++k) std::memcpy(dst + i + k, run + k, 3 * sizeof(T));
      }
      i += n;
    }
  }
}

// The points from which `taps` pixels each way all lie in the image. A nudge decides which pixel a point belongs to.
template <class N> Area<N> wholeTaps(const Area<N>& inside, Point last, int taps) {
  const auto from = [](int pixel) {
    const N nudge = static_cast<N>(pixelNudge), v = static_cast<N>(pixel);
    N least = v - nudge;
    while (least + nudge >= v) least = std::nextafter(least, N(0));
    while (least + nudge < v) least = std::nextafter(least, v + 1);
    return least;
  };
  const auto below = [&](int pixel) { return std::nextafter(from(pixel), N(0)); };
  const int before = taps / 2 - 1;
  return {std::max(inside.x0, from(before)), std::max(inside.y0, from(before)),
          std::min(inside.x1, below(last.x - before)), std::min(inside.y1, below(last.y - before))};
}

template <class T, int channels>
void remapBy(Interpolation method, const RemapCall<T>& call, const Shown& shown, int written) {
  using N = Number<T>;
  const SourceImage<T, channels> src = pixels<channels>(call.src, call.srcStep);
  const Point last = shown.last, lastShown{shown.x1, shown.y1};
  const bool smooth = call.interpolation < 0;
  const Area<N> inside = areaOf<N>(shown);
  const auto fill = [&](const Sampler<Points<N>>& sampler) {
    fillRows<T, channels>(call, src, shown, written, inside, sampler, sampler);
  };
  const auto fillWithEdge = [&](int taps, const Sampler<Points<N>>& sampler, const Sampler<Points<N>>& edge) {
    fillRows<T, channels>(call, src, shown, written, wholeTaps(inside, last, taps), sampler, edge);
  };
  const auto blend = [&] { fill(MapLinear<T, channels, RowFirst>(src, last)); };
  const auto lagrange = [&] { fill(MapSixteen<T, channels, LagrangeFilter, InPairs>(src, last)); };

  if (method == InterpolationNearest) {
    const MapNearest<channels * sizeof(T), N> nearest(asBytes<T, channels>(src), lastShown);
    fillRows<T, channels>(call, src, shown, written, inside, nearest, nearest);  // which is too fast for a call each
  } else if (method == InterpolationLinear) {
    // Fixed: smooth edges change what happens inside too, and where a square at the end lies.
    if constexpr (std::is_same_v<T, int16_t> || sizeof(T) == 8)
      blend();
    else
      smooth ? blend() : fill(MapLinearOf<T, channels>(src, lastShown));
  } else if (method == InterpolationCubic) {
    smooth ? lagrange() : fill(MapCubicOf<T, channels>(src, last));
  } else if (method == InterpolationCubicBC) {
    fillWithEdge(4, MapSixteen<T, channels, CatmullRomFilter, OuterFirst>(src, last, pixelNudge),
                 EdgePixels<T, channels, 4>(src, last, catmullRomAtEdge<N>));
  } else {
    const EdgePixels<T, channels, 6> exact(src, last, lanczosAtEdge<N>);
    if constexpr (sizeof(T) == 8)
      fill(exact);
    else
      fillWithEdge(6, MapLanczos<T, channels>(src, last), exact);
  }
}

// Small images are shown by simpler methods.
Interpolation methodFor(Interpolation method, RoiSize size) {
  const int side = std::min(size.width, size.height);
  if (side < 6 && method == InterpolationLanczos) method = InterpolationCubic;
  if (side < 4 && (method == InterpolationCubic || method == InterpolationCubicBC)) method = InterpolationLinear;
  return side == 1 ? InterpolationNearest : method;
}

template <class L, class T> Status remap(RemapCall<T> call) {
  const auto method = static_cast<Interpolation>(call.interpolation & 0x7FFFFFFF);
  const bool known = method == InterpolationNearest || method == InterpolationLinear || method == InterpolationCubic ||
                     method == InterpolationCubicBC || method == InterpolationLanczos;
  const Rect r = call.srcRoi;
  const RoiSize size = call.srcSize;
  if (Status s = firstError({pointers(call.src, call.dst, call.xMap, call.yMap), sides(size),
                             require(r.x >= 0 && r.y >= 0 && r.width > 0 && r.height > 0, StatusSizeError),
                             sides(call.dstSize), require(known, StatusInterpolationError),
                             steps(call.srcStep, call.dstStep, call.xMapStep, call.yMapStep),
                             require(r.x < size.width && r.y < size.height, StatusWarnNoIntersection)}))
    return s;
  const Interpolation simplest = methodFor(method, size);
  const int smooth = call.interpolation & InterpolationSmoothEdge;
  call.interpolation = static_cast<Interpolation>(simplest | smooth);
  const QuietScope scope;  // lanes behind a run's last pixel may hold anything
  const Shown shown{r.x,
                    r.y,
                    r.x + std::min(size.width - r.x, r.width) - 1,
                    r.y + std::min(size.height - r.y, r.height) - 1,
                    {size.width - 1, size.height - 1}};
  remapBy<T, L::channels>(simplest, call, shown, L::written);
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

#define OZRI_REMAP(name, T, Layout)                                                                                \
  extern "C" Status name(const T* src, RoiSize srcSize, int32_t srcStep, Rect srcRoi, const Number<T>* xMap,       \
                         int32_t xMapStep, const Number<T>* yMap, int32_t yMapStep, T* dst, int32_t dstStep,       \
                         RoiSize dstRoiSize, Interpolation interpolation) {                                        \
    return remap<Layout>(RemapCall<T>{src, srcSize, srcStep, srcRoi, xMap, xMapStep, yMap, yMapStep, dst, dstStep, \
                                      dstRoiSize, interpolation});                                                 \
  }

OZRI_REMAP(ozriRemap_8u_C1R, uint8_t, C1)
OZRI_REMAP(ozriRemap_8u_C3R, uint8_t, C3)
OZRI_REMAP(ozriRemap_8u_C4R, uint8_t, C4)
OZRI_REMAP(ozriRemap_8u_AC4R, uint8_t, AC4)
OZRI_REMAP(ozriRemap_16u_C1R, uint16_t, C1)
OZRI_REMAP(ozriRemap_16u_C3R, uint16_t, C3)
OZRI_REMAP(ozriRemap_16u_C4R, uint16_t, C4)
OZRI_REMAP(ozriRemap_16u_AC4R, uint16_t, AC4)
OZRI_REMAP(ozriRemap_16s_C1R, int16_t, C1)
OZRI_REMAP(ozriRemap_16s_C3R, int16_t, C3)
OZRI_REMAP(ozriRemap_16s_C4R, int16_t, C4)
OZRI_REMAP(ozriRemap_16s_AC4R, int16_t, AC4)
OZRI_REMAP(ozriRemap_32f_C1R, float, C1)
OZRI_REMAP(ozriRemap_32f_C3R, float, C3)
OZRI_REMAP(ozriRemap_32f_C4R, float, C4)
OZRI_REMAP(ozriRemap_32f_AC4R, float, AC4)
OZRI_REMAP(ozriRemap_64f_C1R, double, C1)
OZRI_REMAP(ozriRemap_64f_C3R, double, C3)
OZRI_REMAP(ozriRemap_64f_C4R, double, C4)
OZRI_REMAP(ozriRemap_64f_AC4R, double, AC4)
