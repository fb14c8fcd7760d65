// Remaps: two maps tell where each pixel comes from.
#include "ozri/remap.h"

#include "core/checks.h"
#include "core/fpstate.h"
#include "warp/lanczos.h"
#include "warp/nearest.h"
#include "warp/rows.h"

namespace ozri {
namespace {

// Maps are of floats, or of doubles for 64f images.
template <class Number> struct RemapCall {
  const void* src;
  RoiSize srcSize;
  int32_t srcStep;
  Rect srcRoi;
  const Number* xMap;
  int32_t xMapStep;
  const Number* yMap;
  int32_t yMapStep;
  void* dst;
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

// Around the shown part, where edges are smooth: a point less than a pixel beyond it blends the pixel that was there
// into the nearest one of the source.
template <class N> struct Fringe {
  const void* src;
  ptrdiff_t srcStep;
  Shown shown;
  PixelKind kind;
  int written;    // channels
  bool oneByOne;  // Fixed: Lanczos weighs the pixels of 64f images one by one

  void operator()(N x, N y, void* dst) const {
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
    withElement(kind.type, [&](auto element) {
      using T = decltype(element);
      auto* pixel = static_cast<Pixel<T>*>(dst);
      const auto* edge = Image(static_cast<const Pixel<T>*>(src), srcStep).row(ay.nearest) +
                         static_cast<ptrdiff_t>(ax.nearest) * kind.channels;
      for (int c = 0; c < written; ++c) {
        const N e = static_cast<N>(edge[c][0]), old = static_cast<N>(pixel[c][0]);
        const N v = oneByOne ? e * ofSource + old * ofOld : e + (old - e) * ofOld;
        if constexpr (std::is_floating_point_v<T>)
          pixel[c].set(0, static_cast<T>(v));
        else
          pixel[c].set(0, static_cast<T>(_mm_cvtss_si32(_mm_set_ss(static_cast<float>(v)))));
      }
    });
  }
};

// The first three channels of n pixels that have four.
template <class T> void copyColours(const void* src, void* dst, int n) {
  for (int i = 0; i < n; ++i)
    std::memcpy(static_cast<Pixel<T, 4>*>(dst) + i, static_cast<const Pixel<T, 4>*>(src) + i, 3 * sizeof(T));
}

// Copies pixels that lie side by side, or their first channels, to those of a block that `which` has a bit for.
template <class T, int written> void spreadPixels(const char* from, char* to, int pixel, uint64_t which) {
  eachBit(which, [&](int i) {
    std::memcpy(to + i * pixel, from, written * sizeof(T));
    from += pixel;
  });
}

// Fills the pixels of a block that `which` has a bit for, all at once.
template <class N>
void fillSome(const Points<N>& block, uint64_t which, const Sampler<Points<N>>& sampler, const Fringe<N>& fringe,
              char* dst) {
  if (!which) return;
  alignas(16) char pixels[warpBlock * 4 * sizeof(N)];
  sampler(Points<N>(block, which), __builtin_popcountll(which), pixels);
  const auto spread = withElement(fringe.kind.type, [&](auto element) {
    using T = decltype(element);
    return fringe.written == 1 ? spreadPixels<T, 1> : fringe.written == 3 ? spreadPixels<T, 3> : spreadPixels<T, 4>;
  });
  spread(pixels, dst, fringe.kind.size(), which);
}

// A pixel more on each side.
template <class N> Area<N> around(const Area<N>& a) { return {a.x0 - 1, a.y0 - 1, a.x1 + 1, a.y1 + 1}; }

// What fillRows() does, for n points among which many show nothing: each sampler gets its points all at once. Tells
// whether they lie in more than two runs.
template <class N>
[[gnu::noinline]] bool fillBlock(const Points<N>& block, int n, bool smooth, const Fringe<N>& fringe,
                                 const Area<N>& whole, const Sampler<Points<N>>& sampler,
                                 const Sampler<Points<N>>& edge, char* dst) {
  const Area<N> inside = areaOf<N>(fringe.shown);
  const uint64_t inWhole = wide::pointsIn(whole, block, n);
  const uint64_t shown = &sampler == &edge ? inWhole : wide::pointsIn(inside, block, n);
  fillSome(block, inWhole, sampler, fringe, dst);
  fillSome(block, shown & ~inWhole, edge, fringe, dst);
  if (smooth)
    eachBit(wide::pointsIn(around(inside), block, n) & ~shown,
            [&](int i) { fringe(loadOne<N>(block.x + i), loadOne<N>(block.y + i), dst + i * fringe.kind.size()); });
  return __builtin_popcountll(inWhole ^ inWhole << 1) > 4;
}

// Fills the pixels whose points are shown. Those inside `whole` go to the sampler, the others to one for the edge.
template <class N>
[[gnu::noinline]] void fillRows(const RemapCall<N>& call, const Fringe<N>& fringe, const Area<N>& whole,
                                const Sampler<Points<N>>& sampler, const Sampler<Points<N>>& edge) {
  const Area<N> inside = areaOf<N>(fringe.shown);
  const bool smooth = call.interpolation < 0;
  const Area<N> touched = smooth ? around(inside) : inside;
  const int pixel = fringe.kind.size();
  const bool keepsAlpha = fringe.written < fringe.kind.channels;
  const auto copy = withElement(fringe.kind.type, [](auto element) { return copyColours<decltype(element)>; });

  int shortRuns = 0;  // in turn: a sampler's call takes as long as many points
  for (int j = 0; j < call.dstSize.height; ++j) {
    const N *x = Image(call.xMap, call.xMapStep).row(j), *y = Image(call.yMap, call.yMapStep).row(j);
    char* row = Image(static_cast<char*>(call.dst), call.dstStep).row(j);
    for (int i = 0; i < call.dstSize.width;) {
      const int left = call.dstSize.width - i, most = std::min(left, warpBlock);
      char* dst = row + static_cast<ptrdiff_t>(i) * pixel;
      if (shortRuns > 3) {
        if (!fillBlock<N>({x + i, y + i, most, left}, most, smooth, fringe, whole, sampler, edge, dst)) shortRuns = 0;
        i += most;
        continue;
      }
      int n = whole.run(x + i, y + i, most);  // asked first, as most points lie there
      const bool atEdge = n == 0;
      if (atEdge) {
        if (const int outside = touched.template run<false>(x + i, y + i, left)) {
          i += outside;
          continue;
        }
        n = inside.run(x + i, y + i, whole.template run<false>(x + i, y + i, most));
      }
      shortRuns = n < std::min(most, 16) ? shortRuns + 1 : 0;
      if (n == 0) {
        fringe(loadOne<N>(x + i), loadOne<N>(y + i), dst);
        ++i;
        continue;
      }
      const Points<N> points(x + i, y + i, n, left);
      const auto& fill = atEdge ? edge : sampler;
      if (keepsAlpha) {
        alignas(16) char run[warpBlock * 4 * sizeof(N)];
        fill(points, n, run);
        copy(run, dst, n);
      } else {
        fill(points, n, dst);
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
void remapBy(Interpolation method, const RemapCall<Number<T>>& call, const Fringe<Number<T>>& fringe) {
  using N = Number<T>;
  const SourceImage<T, channels> src = pixels<channels>(static_cast<const T*>(call.src), call.srcStep);
  const Shown& shown = fringe.shown;
  const Point last = shown.last, lastShown{shown.x1, shown.y1};
  const bool smooth = call.interpolation < 0;
  const Area<N> inside = areaOf<N>(shown);
  const auto fill = [&](const Sampler<Points<N>>& sampler) { fillRows(call, fringe, inside, sampler, sampler); };
  const auto fillWithEdge = [&](int taps, const Sampler<Points<N>>& sampler, const Sampler<Points<N>>& edge) {
    fillRows(call, fringe, wholeTaps(inside, last, taps), sampler, edge);
  };
  const auto blend = [&] { fill(MapLinear<T, channels, RowFirst>(src, last)); };
  const auto lagrange = [&] { fill(MapSixteen<T, channels, LagrangeFilter, InPairs>(src, last)); };

  if (method == InterpolationNearest) {
    fill(MapNearest<channels * sizeof(T), N>(asBytes<T, channels>(src), lastShown));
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

template <class N> using Remap = void (*)(Interpolation method, const RemapCall<N>& call, const Fringe<N>& fringe);

// Of pixels with an alpha, only the first three channels are `written`.
template <class N> Status remap(RemapCall<N> call, Remap<N> function, PixelKind kind, int written) {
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
  const bool oneByOne = sizeof(N) == 8 && simplest == InterpolationLanczos;
  function(simplest, call, {call.src, call.srcStep, shown, kind, written, oneByOne});
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

#define OZRI_REMAP(name, T, Layout)                                                                               \
  extern "C" Status name(const T* src, RoiSize srcSize, int32_t srcStep, Rect srcRoi, const Number<T>* xMap,      \
                         int32_t xMapStep, const Number<T>* yMap, int32_t yMapStep, T* dst, int32_t dstStep,      \
                         RoiSize dstRoiSize, Interpolation interpolation) {                                       \
    return remap<Number<T>>(                                                                                      \
        {src, srcSize, srcStep, srcRoi, xMap, xMapStep, yMap, yMapStep, dst, dstStep, dstRoiSize, interpolation}, \
        remapBy<T, Layout::channels>, pixelKind<T, Layout::channels>, Layout::written);                           \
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
