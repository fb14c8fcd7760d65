// Volumes sampled between their voxels: what remaps and warps have in common. Positions come four at a time, a lane for
// each. Those in the region go to a sampler, which makes floats of them; what others would show stays.
//
//   sampleBy<T, float>(method, src, srcSize, within(srcRoi, srcSize), [&](const auto& fillRow) {
//     fillRow(positions, dst[z].row(y), width);  // positions.next() gives the next four
//   });
//
// Fixed: the order of all sums, and that nothing makes the weights of a cubic add up to 1.
#pragma once

#include <array>

#include "convert/storerow.h"
#include "resize/weights.h"
#include "volume/volume.h"
#include "warp/bilinear.h"
#include "warp/maps.h"

namespace ozri {

// Numbers are Vec<float>, or Pair<double> for positions that are sums.
template <class Numbers> struct Positions { Numbers x, y, z; };

inline Vec<float> asFloats(Vec<float> v) { return v; }
inline Vec<float> asFloats(Pair<double> v) { return toFloat(v); }

// Where positions are sampled: from the first voxel of a region to its last, both inclusive.
template <class Number> class VolumeBounds {
 public:
  explicit VolumeBounds(Ranges region) : x(region.x), y(region.y), z(region.z) {}

  // Which of four positions lie there, in a bit each. NaN lies nowhere.
  uint32_t holds(const Positions<Vec<Number>>& p) const {
    return signBits(hn::VecFromMask(hn::And(hn::And(x.holds(p.x), y.holds(p.y)), z.holds(p.z))));
  }
  uint32_t holds(const Positions<Pair<Number>>& p) const {
    return holds(Positions<Vec<Number>>{p.x.low, p.y.low, p.z.low}) |
           holds(Positions<Vec<Number>>{p.x.high, p.y.high, p.z.high}) << lanes<Number>;
  }

  // Moves the others there, where they can be sampled like the rest.
  template <class Numbers> void hold(Positions<Numbers>& p) const { p = {x.hold(p.x), y.hold(p.y), z.hold(p.z)}; }

 private:
  struct Axis {
    Vec<Number> first, last;

    explicit Axis(Range range) : first(splat(notBelow(range.begin))), last(splat(notAbove<Number>(range.end - 1))) {}
    static Number notBelow(int v) {
      const Number n = static_cast<Number>(v);
      return static_cast<double>(n) < v ? std::nextafter(n, Number(0x1p31)) : n;
    }
    auto holds(Vec<Number> v) const { return hn::And(v >= first, v <= last); }
    Vec<Number> hold(Vec<Number> v) const { return larger(smaller(v, last), first); }
    Pair<Number> hold(Pair<Number> v) const { return {hold(v.low), hold(v.high)}; }
  };
  Axis x, y, z;
};

// Four voxels along an axis, and how far beyond them the positions are.
struct Corners {
  alignas(16) int32_t at[4];
  Vec<float> beyond;

  // The fraction is that of the position as a float, so that it can be 1.
  template <class Numbers> Corners(Numbers p, Vec<int32_t> voxels) : beyond(asFloats(p) - toFloat(voxels)) {
    store(voxels, at);
  }
};

// Floats as elements, the first four of a vector.
template <class T> inline Vec<T> fourElements(Vec<float> v) {
  return fromFloats<T, roundByMode>([=](size_t) { return v; }, 0);
}

template <class T, class Source> class NearestVoxel {
 public:
  NearestVoxel(Source src, Ranges) : src(src) {}

  template <class Numbers> Vec<T> operator()(const Positions<Numbers>& p) const {
    alignas(16) int32_t x[4], y[4], z[4];
    store(roundByMode(p.x), x);
    store(roundByMode(p.y), y);
    store(roundByMode(p.z), z);
    using Bits = std::conditional_t<sizeof(T) == 4, int32_t, T>;
    const auto voxel = [&](int k) { return loadOne<Bits>(src[z[k]].row(y[k]) + x[k]); };
    // Smaller elements are put together outside vectors, which takes fewer steps.
    const Bits a = voxel(0), b = voxel(1), c = voxel(2), d = voxel(3);
    if constexpr (sizeof(T) == 4)
      return bits<T>(Vec<int32_t>{_mm_setr_epi32(a, b, c, d)});
    else if constexpr (sizeof(T) == 2)
      return bits<T>(splat(a | uint64_t(b) << 16 | uint64_t(c) << 32 | uint64_t(d) << 48));
    else
      return bits<T>(splat(a | uint32_t(b) << 8 | uint32_t(c) << 16 | uint32_t(d) << 24));
  }

 private:
  Source src;
};

// Blends the eight voxels around a position: along lines, then between these, then between planes. At the region's end
// they lie before it.
template <class T, class Source> class LinearVoxels {
 public:
  LinearVoxels(Source src, Ranges region)
      : src(src),
        behind(src.from(region.z.end > 1)),
        lastX(lastCorner(region.x)),
        lastY(lastCorner(region.y)),
        lastZ(lastCorner(region.z)),
        nextX(region.x.end > 1),
        nextLine(region.y.end > 1 ? src.lineStep : 0) {}

  template <class Numbers> Vec<T> operator()(const Positions<Numbers>& p) const {
    const Corners x = corners(p.x, lastX), y = corners(p.y, lastY), z = corners(p.z, lastZ);
    const auto blend = [](Vec<float> a, Vec<float> b, Vec<float> f) { return (splat(1.0f) - f) * a + f * b; };
    const auto plane = [&](const Source& planes) {
      const auto corner = [&](int k) { return planes[z.at[k]].row(y.at[k]) + x.at[k]; };
      const Lines lines = gather({corner(0), corner(1), corner(2), corner(3)});
      return blend(blend(lines.upper.left, lines.upper.right, x.beyond),
                   blend(lines.lower.left, lines.lower.right, x.beyond), y.beyond);
    };
    return fourElements<T>(blend(plane(src), plane(behind), z.beyond));
  }

 private:
  struct Lines {
    Neighbours<T, 1> upper, lower;
  };

  static Vec<int32_t> lastCorner(Range range) { return splat(std::max(range.end - 2, 0)); }
  template <class Numbers> static Corners corners(Numbers p, Vec<int32_t> last) {
    return {p, smaller(truncate(p), last)};
  }

  Lines gather(const std::array<const T*, 4>& corners) const {
    const auto above = [&](int k) { return corners[k]; };
    const auto below = [&](int k) { return Image(corners[k], nextLine).row(1); };
    if constexpr (sizeof(T) == 1) {
      const __m128i pairs = gatherBytePairs(above, below);
      const auto left = widen(Vec<uint16_t>{_mm_and_si128(pairs, _mm_set1_epi16(0xFF))});
      const auto right = widen(Vec<uint16_t>{_mm_srli_epi16(pairs, 8)});
      return {{toFloat(left.low), toFloat(right.low)}, {toFloat(left.high), toFloat(right.high)}};
    } else {
      Lines lines{gatherPairs<T>(above), gatherPairs<T>(below)};
      if (!nextX) lines = {{lines.upper.left, lines.upper.left}, {lines.lower.left, lines.lower.left}};
      return lines;
    }
  }

  // Where the region is the first voxel alone, the next one may be infinite, and isn't looked at.
  Source src, behind;  // from the first plane on, and from the next
  Vec<int32_t> lastX, lastY, lastZ;
  bool nextX;
  ptrdiff_t nextLine;
};

// A cubic at every 1/100 of a voxel, up to the distance 2, and how much more the next of these values is.
struct CubicSamples {
  struct Sample {
    float value = 0, more = 0;
  } at[202];

  template <class Kernel> constexpr explicit CubicSamples(Kernel kernel) : at() {
    for (int i = 0; i < 202; ++i) at[i].value = i < 200 ? rounded(kernel(static_cast<float>(i / 100.0))) : 0;
    for (int i = 0; i < 201; ++i) at[i].more = at[i + 1].value - at[i].value;
  }

 private:
  // Fixed: to eight decimals.
  static constexpr float rounded(double v) {
    return static_cast<float>(static_cast<double>(static_cast<int64_t>(v * 1e8 + (v < 0 ? -0.5 : 0.5))) / 1e8);
  }
};

inline constexpr CubicSamples lagrangeSamples(lagrange);
inline constexpr CubicSamples splineSamples([](double d) { return cubic(1, 0, d); });
inline constexpr CubicSamples catmullRomSamples([](double d) { return cubic(0, 0.5, d); });
inline constexpr CubicSamples softSamples([](double d) { return cubic(0.5, 0.3, d); });

constexpr const CubicSamples& samplesOf(Interpolation method) {
  return method == InterpolationCubic     ? lagrangeSamples
         : method == InterpolationBSpline ? splineSamples
         : method == InterpolationCubicBC ? catmullRomSamples
                                          : softSamples;
}

// Weighs the 64 voxels around a position. Where taps would leave the region, its last voxel stands for them, and at the
// other end the first one of the volume.
//
// Fixed: sums are made in another order there, and halves round up instead of to even.
template <class T> class CubicVoxels {
 public:
  CubicVoxels(Volume<const T> src, VolumeSize size, Ranges region, const CubicSamples& samples)
      : src(src),
        lastLoad(size.width - 4),
        last{region.x.end - 1, region.y.end - 1, region.z.end - 1},
        samples(samples.at) {}

  template <class Numbers> Vec<T> operator()(const Positions<Numbers>& p) const {
    const Corners corners[] = {{p.x, truncate(p.x)}, {p.y, truncate(p.y)}, {p.z, truncate(p.z)}};
    Lookup lookups[3][4];
    Vec<int32_t> whole = splat(-1);  // all bits where no tap is missing
    for (int i = 0; i < 3; ++i) {
      alignas(16) float beyond[4];  // in very large volumes rounding may take it anywhere
      store(smaller(larger(corners[i].beyond, zero<float>()), splat(1.0f)), beyond);
      for (int k = 0; k < 4; ++k) lookups[i][k] = Lookup(beyond[k]);
      const Vec<int32_t> corner = load(corners[i].at);
      whole = hn::And(whole, hn::VecFromMask(hn::And(corner > zero<int32_t>(), corner < splat(last[i] - 1))));
    }
    const uint32_t wholeOnes = signBits(bits<float>(whole));
    Vec<float> planes[4];
    for (int k = 0; k < 4; ++k) {
      const int corner[] = {corners[0].at[k], corners[1].at[k], corners[2].at[k]};
      const Vec<float> w[] = {weights(lookups[0][k]), weights(lookups[1][k]), weights(lookups[2][k])};
      planes[k] = wholeOnes >> k & 1 ? weighed<false>(corner, w) : weighed<true>(corner, w);
    }
    transpose4(planes[0], planes[1], planes[2], planes[3]);
    const Vec<float> sum = (planes[0] + planes[2]) + (planes[1] + planes[3]);
    if (wholeOnes == 15) return fourElements<T>(sum);
    Vec<float> atEdge = planes[0] + planes[1] + planes[2] + planes[3];
    if constexpr (std::is_integral_v<T>) atEdge = toFloat(truncate(widen(atEdge) + splat(0.5000001)));
    return fourElements<T>(hn::IfThenElse(hn::MaskFromVec(bits<float>(whole)), sum, atEdge));
  }

 private:
  // Where the weights of four taps lie between the samples, from the tap before a position on. Found for several
  // positions before the first is used: indices from memory cost less than those taken out of a vector.
  struct Lookup {
    alignas(16) uint32_t sample[4];
    Vec<float> beyond;
    Lookup() = default;
    explicit Lookup(float fraction) {
      const Vec<float> places = hn::Abs(Vec<float>{_mm_set_ps(2, 1, 0, -1)} - splat(fraction)) * splat(100.0f);
      const Vec<int32_t> whole = truncate(places);
      store(bits<uint32_t>(whole), sample);
      beyond = places - toFloat(whole);
    }
  };
  Vec<float> weights(const Lookup& at) const {
    const auto two = [&](int k) {
      return bits<float>(Vec<int64_t>{
          _mm_set_epi64x(loadOne<int64_t>(samples + at.sample[k + 1]), loadOne<int64_t>(samples + at.sample[k]))});
    };
    const auto [value, more] = splitComplex({two(0), two(2)});
    return value + at.beyond * more;
  }

  // The sum of the elements of each vector.
  template <bool atEdge> static Vec<float> sums(Vec<float> (&v)[4]) {
    if constexpr (atEdge) {
      transpose4(v[0], v[1], v[2], v[3]);
      return v[0] + v[1] + v[2] + v[3];
    } else {
      const auto inPairs = [](Vec<float> a, Vec<float> b) {
        const auto [even, odd] = splitComplex({a, b});
        return even + odd;
      };
      return inPairs(inPairs(v[0], v[1]), inPairs(v[2], v[3]));
    }
  }

  struct Indices {
    int at[4];
  };
  template <bool atEdge> static Indices indices(int corner, int last) {
    if (!atEdge) return {corner - 1, corner, corner + 1, corner + 2};
    if (corner == 0) return {0, 0, 1, 2};
    return {corner - 1, corner, std::min(corner, last - 1) + 1, std::min(corner, last - 2) + 2};
  }

  // What each of the four planes adds.
  template <bool atEdge> Vec<float> weighed(const int (&corner)[3], const Vec<float> (&weights)[3]) const {
    const Indices x = indices<atEdge>(corner[0], last[0]), y = indices<atEdge>(corner[1], last[1]),
                  z = indices<atEdge>(corner[2], last[2]);
    // Four voxels of a line that hold all its taps, and the bytes of these among them.
    const int first = atEdge ? std::min(x.at[0], lastLoad) : x.at[0];
    const auto from = [&](int k) { return (x.at[k] - first) * 0x04040404 + 0x03020100; };
    const Vec<int32_t> order{_mm_set_epi32(from(3), from(2), from(1), from(0))};
    Vec<float> planes[4];
    for (int k = 0; k < 4; ++k) {
      const Image<const T> image = src[z.at[k]];
      Vec<float> lines[4];
      for (int j = 0; j < 4; ++j) {
        Vec<float> line = fourFloats<T>(loadBytes<T, 4 * sizeof(T)>(image.row(y.at[j]) + first));
        if (atEdge) line = bits<float>(hn::TableLookupBytes(bits<int32_t>(line), order));
        lines[j] = line * weights[0];
      }
      planes[k] = sums<atEdge>(lines) * weights[1];
    }
    return sums<atEdge>(planes) * weights[2];
  }

  Volume<const T> src;
  int lastLoad;  // where four voxels of a line begin
  int last[3];
  const CubicSamples::Sample* samples;
};

// Small volumes are sampled by simpler methods.
inline Interpolation methodFor(Interpolation method, VolumeSize size) {
  const int side = std::min({size.width, size.height, size.depth});
  if (side < 4 && method >= InterpolationCubic) method = InterpolationLinear;
  return side < 2 ? InterpolationNearest : method;
}

// The planes that are read for positions in a region, some of which may lie outside it.
inline Range sampledPlanes(Interpolation method, Range region) {
  if (method == InterpolationNearest) return region;
  if (method == InterpolationLinear) return {std::min(region.begin, std::max(region.end - 2, 0)), region.end};
  // At the volume's beginning a cubic takes its first three voxels, even where the region ends before them.
  return {std::max(region.begin - 1, 0), region.begin == 0 ? std::max(region.end, 3) : region.end};
}

// Calls fillAll(fillRow), as above.
template <class T, class Number, class Source, class FillAll>
void sampleBy(Interpolation method, Source src, VolumeSize size, Ranges region, const FillAll& fillAll) {
  const auto with = [&](const auto& sampler) {
    fillAll([&sampler, bounds = VolumeBounds<Number>(region)](auto positions, T* dst, ptrdiff_t n) {
      for (ptrdiff_t i = 0; i < n; i += 4) {
        auto four = positions.next();
        const uint32_t inside = bounds.holds(four) & (n - i < 4 ? (1u << (n - i)) - 1 : 15);
        if (!inside) continue;
        if (inside != 15) bounds.hold(four);
        const Vec<T> elements = sampler(four);
        if (inside == 15) {
          std::memcpy(dst + i, &elements, 4 * sizeof(T));
          continue;
        }
        T each[lanes<T>];
        store(elements, each);
        for (int k = 0; k < 4; ++k)
          if (inside >> k & 1) storeOne<T>(each[k], dst + i + k);
      }
    });
  };
  if (method == InterpolationNearest)
    with(NearestVoxel<T, Source>(src, region));
  else if (method == InterpolationLinear)
    with(LinearVoxels<T, Source>(src, region));
  else
    with(CubicVoxels<T>(src, size, region, samplesOf(method)));
}

}  // namespace ozri
