// Samplers for points from maps, which all lie in the source, or in the part of it that the sampler was made for.
#pragma once

#include "warp/bilinear.h"
#include "warp/cubic.h"
#include "warp/maps.h"

namespace ozri {

template <class T, int channels> struct PointSampler : Sampler<Points<Number<T>>> {
  // `last`: the last pixel that taps may reach.
  PointSampler(SourceImage<T, channels> src, Point last) : all{src, last} {}

 protected:
  struct Source {
    SourceImage<T, channels> src;
    Point last;
  };
  Source source() const { return all; }  // by value: what lies in memory is loaded again after every store

 private:
  Source all;
};

// Halves go up, or where the caller's rounding mode takes them: to even numbers, if it is the usual one.
enum class Halves { Up, ByMode };

namespace wide {

template <Halves halves> inline Vec<int32_t> nearest(const float* p) {
  return halves == Halves::ByMode ? roundByMode(load(p)) : truncate(load(p) + splat(0.5f));
}
template <Halves halves> inline Vec<int32_t> nearest(const double* p) {
  static_assert(halves == Halves::Up);
  return truncate({load(p) + splat(0.5), load(p + lanes<double>) + splat(0.5)});
}

// Where the nearest pixels lie, for coordinates and steps of 16 bits.
template <int pixel, Halves halves, class Number>
inline void placeNearest(const Points<Number>& points, int n, ptrdiff_t step, int32_t* offsets) {
  const auto units = bits<int16_t>(splat(static_cast<int32_t>(static_cast<uint32_t>(step) << 16 | pixel)));
  const Number *x = points.x, *y = points.y;  // what lies in memory is loaded again after every store
  for (int i = 0; i < n; i += static_cast<int>(lanes<float>))
    store(sumsOfProducts(bits<int16_t>(nearest<halves>(x + i) | hn::ShiftLeft<16>(nearest<halves>(y + i))), units),
          offsets + i);
}

}  // namespace wide

template <int bytes, class Number, Halves halves = Halves::Up> class MapNearest final : public Sampler<Points<Number>> {
 public:
  // `last`: the last pixel that points may reach.
  MapNearest(SourceImage<char, bytes> src, Point last) : src(src), last(last) {}

  void operator()(const Points<Number>& points, int n, void* to) const override {
    auto* dst = static_cast<Pixel<char, bytes>*>(to);
    const SourceImage<char, bytes> src = this->src;
    if (last.x <= INT16_MAX && last.y <= INT16_MAX && src.step == static_cast<int16_t>(src.step)) {
      alignas(32) int32_t offsets[warpBlock];
      wide::placeNearest<bytes, halves>(points, n, src.step, offsets);
      gatherPixels(src.first, offsets, n, dst);
      return;
    }
    const auto whole = [](Number v) {
      if constexpr (halves == Halves::ByMode) return _mm_cvtss_si32(_mm_set_ss(v));
      return static_cast<int>(v + Number(0.5));
    };
    for (int i = 0; i < n; ++i) {
      // Large numbers have no place for the half, and may round up.
      const int x = std::min(whole(loadOne<Number>(points.x + i)), last.x);
      const int y = std::min(whole(loadOne<Number>(points.y + i)), last.y);
      dst[i] = src.row(y)[x];
    }
  }

 private:
  SourceImage<char, bytes> src;
  Point last;
};

// Linear, with the square ending at `last` at most.
template <class T, int channels, class Order> struct MapLinear final : PointSampler<T, channels> {
  using PointSampler<T, channels>::PointSampler;

  void operator()(const Points<Number<T>>& points, int n, void* dst) const override {
    const auto [src, last] = this->source();
    Places<Number<T>> place;
    pointPlaces(points, n, {0, 0}, {last.x - 1, last.y - 1}, src, place);
    blendSquares<Order>(n, static_cast<Pixel<T, channels>*>(dst), place, place.from(src.first), place.from(src.row(1)));
  }
};

// One channel of 16u or 32f: both pixels are weighted. Fixed: that the last bits differ from a blend's, and from those
// of weights that go down first.
template <bool downFirst = false, class T>
inline void weighSquares(SourceImage<T, 1> src, const Places<float>& place, int n, Pixel<T, 1>* dst) {
  alignas(16) float values[warpBlock];
  for (int i = 0; i < n; i += 4) {
    const Vec<float> right = load(place.right + i), down = load(place.down + i), one = splat(1.0f);
    const auto row = [&](int below) {
      return gatherPairs<T>([i, at = place.from(src.row(below))](int k) { return at(i + k); });
    };
    const auto mix = [=](Vec<float> a, Vec<float> b, Vec<float> of) { return a * (one - of) + b * of; };
    const auto above = row(0), below = row(1);
    store(downFirst ? mix(mix(above.left, below.left, down), mix(above.right, below.right, down), right)
                    : mix(mix(above.left, above.right, right), mix(below.left, below.right, right), down),
          values + i);
  }
  writeRow(n, reinterpret_cast<T*>(dst), [&](size_t i) { return load(values + i); });
}
template <class T> struct MapLinearWeighted final : PointSampler<T, 1> {
  using PointSampler<T, 1>::PointSampler;

  void operator()(const Points<float>& points, int n, void* dst) const override {
    const auto [src, last] = this->source();
    Places<float> place;
    pointPlaces(points, n, {0, 0}, {last.x - 1, last.y - 1}, src, place);
    weighSquares(src, place, n, static_cast<Pixel<T, 1>*>(dst));
  }
};

// ---- 8-bit images in integers

namespace wide {

inline Vec<int32_t> weightsOf(const float* fractions) { return roundByMode(load(fractions) * splat(16384.f)); }
inline Vec<int32_t> weightsOf(const double* fractions) {
  const auto some = [=](size_t i) { return load(fractions + i) * splat(16384.0); };
  return roundByMode({some(0), some(lanes<double>)});
}

// Both weights of an axis side by side, in 1/16384.
struct WeightPairs {
  alignas(32) int32_t at[warpBlock];

  template <class Number> WeightPairs(int n, const Number* fractions) {
    for (int i = 0; i < n; i += static_cast<int>(lanes<int32_t>)) {
      const Vec<int32_t> w = weightsOf(fractions + i);
      store((splat(16384) - w) | hn::ShiftLeft<16>(w), at + i);
    }
  }
};

}  // namespace wide

// Rows with both pixels of each channel in turn become sums, and these one result. It is in 1/2^20 before the last bits
// are cut off.
template <int rounding, class V> inline auto weighPairs(V above, V below, V right, V down) {
  const hn::Repartition<int32_t, hn::DFromV<V>> d;
  const auto sum = [](V a, V b) { return hn::VFromD<decltype(d)>{native::multiplyAdd(a.raw, b.raw)}; };
  const auto top = hn::ShiftRight<8>(sum(above, right)), bottom = hn::ShiftRight<8>(sum(below, right));
  const V rows = hn::BitCast(hn::DFromV<V>(), top | hn::ShiftLeft<16>(bottom));
  return hn::ShiftRight<20>(sum(rows, down) + hn::Set(d, rounding));
}

namespace wide {

template <int rounding>
inline void weighByteSquares(int n, int32_t* values, const ByteSquares& squares, const WeightPairs& right,
                             const WeightPairs& down) {
  for (int i = 0; i < n; i += static_cast<int>(lanes<int32_t>)) {
    const Pair<int16_t> rows = pairsOf(load(squares.at + i));
    store(
        weighPairs<rounding>(rows.low, rows.high, bits<int16_t>(load(right.at + i)), bits<int16_t>(load(down.at + i))),
        values + i);
  }
}

}  // namespace wide

// Stores up to warpBlock pixels with several channels, which compute(i) gives in lanes.
template <int channels, class Compute>
inline void writeBytePixels(int n, Pixel<uint8_t, channels>* dst, Compute compute) {
  alignas(16) uint8_t values[channels * warpBlock + 16];
  for (int i = 0; i < n; ++i) {
    const __m128i pixel = compute(i).raw;
    storeOne<int32_t>(_mm_cvtsi128_si32(_mm_packus_epi16(_mm_packs_epi32(pixel, pixel), _mm_setzero_si128())),
                      values + channels * i);
  }
  std::memcpy(dst, values, static_cast<size_t>(n) * channels);
}

// Takes two pixels, which begin at these bytes, apart into words: both of each channel side by side.
template <int channels, int first, int second> inline __m128i neighboursInTurn() {
  return byteVector<[](int i) {
           const int channel = i / 4;
           return i % 2 || channel >= channels ? 128 : channel + (i / 2 % 2 ? second : first);
         }>()
      .raw;
}

template <int channels, int rounding, class Number>
inline void blendBytes(SourceImage<uint8_t, channels> src, const Places<Number>& place, int n,
                       Pixel<uint8_t, channels>* dst) {
  const wide::WeightPairs right(n, place.right), down(n, place.down);
  const auto upper = place.from(src.first), lower = place.from(src.row(1));
  if constexpr (channels == 1) {
    alignas(32) int32_t values[warpBlock];
    wide::weighByteSquares<rounding>(n, values, {n, upper, lower}, right, down);
    wide::writeRow(n, dst->bytes, [&](size_t i) { return wide::load(values + i); });
  } else {
    // Eight bytes hold both pixels: for three channels, four from the first and four up to the second's end.
    constexpr int second = channels == 3 ? 2 : 4;
    const __m128i inTurn = neighboursInTurn<channels, 0, channels + 4 - second>();
    const auto both = [&](const Pixel<uint8_t, channels>* pixel) {
      const __m128i pair = _mm_unpacklo_epi32(_mm_cvtsi32_si128(loadOne<int32_t>(pixel)),
                                              _mm_cvtsi32_si128(loadOne<int32_t>(pixel->bytes + second)));
      return Vec<int16_t>{_mm_shuffle_epi8(pair, inTurn)};
    };
    writeBytePixels(n, dst, [&](int i) {
      const auto weights = [i](const wide::WeightPairs& pairs) { return bits<int16_t>(splat(pairs.at[i])); };
      return weighPairs<rounding>(both(upper(i)), both(lower(i)), weights(right), weights(down));
    });
  }
}

// Fixed: the little that is added in the end makes results round down, but for rounding errors.
template <int channels> struct MapLinearBytes final : PointSampler<uint8_t, channels> {
  using PointSampler<uint8_t, channels>::PointSampler;

  void operator()(const Points<float>& points, int n, void* dst) const override {
    const auto [src, last] = this->source();
    Places<float> place;
    pointPlaces(points, n, {0, 0}, {last.x - 1, last.y - 1}, src, place);
    blendBytes<channels, 33>(src, place, n, static_cast<Pixel<uint8_t, channels>*>(dst));
  }
};

// The Lagrange cubic through four pixels at 0, 1, 2 and 3, in 1/16384 for every 1/512 of a pixel. Fixed: each weight
// rounds by itself, so that some sums are off by one.
struct LagrangeTable {
  int16_t weights[1537][4];
  constexpr LagrangeTable() : weights() {
    const auto rounded = [](int64_t n, int64_t by) {
      return static_cast<int16_t>((n >= 0 ? n + by / 2 : n - by / 2) / by);
    };
    for (int64_t q = 0; q <= 1536; ++q) {
      weights[q][0] = weights[1536 - q][3] = rounded(-(q - 512) * (q - 1024) * (q - 1536), 49152);
      weights[q][1] = weights[1536 - q][2] = rounded(q * (q - 1024) * (q - 1536), 16384);
    }
  }
};
inline constexpr LagrangeTable lagrangeTable;

namespace wide {

// Of a block of pixels, the weights along one axis.
class LagrangeWords {
 public:
  LagrangeWords(const float* fractions, int n) {
    for (int i = 0; i < n; i += static_cast<int>(lanes<float>)) {
      alignas(32) int32_t entries[lanes<float>];
      const Vec<float> place = load(fractions + i) * splat(512.f);
      store(roundByMode(smaller(larger(place, zero<float>()), splat(1536.f))), entries);
      for (size_t j = 0; j < lanes<float>; ++j)
        std::memcpy(weights + i + j, lagrangeTable.weights[entries[j]], sizeof *weights);
    }
  }

  // Those of pixel i alone, in all lanes: the first two, and the others.
  ozri::Pair<int16_t> of(int i) const {
    const auto two = [&](int k) {
      return ozri::bits<int16_t>(ozri::splat(loadOne<int32_t>(reinterpret_cast<const int32_t*>(weights + i) + k)));
    };
    return {two(0), two(1)};
  }
  // Those of the pixels from i on, one in each lane.
  Pair<int16_t> operator()(int i) const {
    const auto two = [&](int k) { return bits<float>(loadHalves(weights + i + k, weights + i + k + 4)).raw; };
    return {bits<int16_t>(Vec<float>{native::evenOnes(two(0), two(2))}),
            bits<int16_t>(Vec<float>{native::oddOnes(two(0), two(2))})};
  }

 private:
  alignas(32) int64_t weights[warpBlock];
};

}  // namespace wide

// The sums of four rows, each of whose four neighbours row(k) gives as two pairs. Weights come in pairs, too.
template <class Pairs, class Row> inline auto weighLagrange(const Pairs& across, const Pairs& down, Row row) {
  using V = decltype(across.low);
  const hn::Repartition<int32_t, hn::DFromV<V>> d;
  const auto weigh = [](V low, V high, const Pairs& by) {
    return hn::VFromD<decltype(d)>{native::multiplyAdd(low.raw, by.low.raw)} +
           hn::VFromD<decltype(d)>{native::multiplyAdd(high.raw, by.high.raw)};
  };
  const auto sum = [&](int k) {
    const Pairs taps = row(k);
    return hn::ShiftRight<8>(weigh(taps.low, taps.high, across));
  };
  const auto two = [&](int k) {
    return hn::BitCast(hn::DFromV<V>(), (sum(k) & hn::Set(d, 0xFFFF)) | hn::ShiftLeft<16>(sum(k + 1)));
  };
  return hn::ShiftRight<20>(weigh(two(0), two(2), down) + hn::Set(d, 1 << 19));
}

template <int channels> struct MapCubicBytes final : PointSampler<uint8_t, channels> {
  using PointSampler<uint8_t, channels>::PointSampler;

  void operator()(const Points<float>& points, int n, void* to) const override {
    auto* dst = static_cast<Pixel<uint8_t, channels>*>(to);
    const auto [src, last] = this->source();
    Places<float> place;
    pointPlaces(points, n, {1, 0}, {last.x - 3, last.y - 3}, src, place);
    const wide::LagrangeWords across(place.right, n), down(place.down, n);
    const auto corner = place.from(src.first);
    const auto row = [&](int i, int k) { return SourceImage<uint8_t, channels>(corner(i), src.step).row(k)->bytes; };
    if constexpr (channels == 1) {
      alignas(32) int32_t values[warpBlock];
      for (int i = 0; i < n; i += static_cast<int>(wide::lanes<int32_t>)) {
        const auto taps = [&](int k) {
          return wide::pairsOf(wide::gather([&](int j) { return loadOne<int32_t>(row(i + j, k)); }));
        };
        wide::store(weighLagrange(across(i), down(i), taps), values + i);
      }
      wide::writeRow(n, dst->bytes, [&](size_t i) { return wide::load(values + i); });
    } else {
      const __m128i first = neighboursInTurn<channels, 0, channels>();
      const __m128i others = neighboursInTurn<channels, 2 * channels, 3 * channels>();
      writeBytePixels(n, dst, [&](int i) {
        return weighLagrange(across.of(i), down.of(i), [&](int k) {
          const __m128i taps = firstBytes<4 * channels>(row(i, k));
          return Pair<int16_t>{Vec<int16_t>{_mm_shuffle_epi8(taps, first)},
                               Vec<int16_t>{_mm_shuffle_epi8(taps, others)}};
        });
      });
    }
  }
};

// ---- Cubics in the type of the maps

// Two products, and the two others. Fixed: which belong together.
struct InPairs {
  template <class V> static V across(const V* v, const V* w) {
    return (v[0] * w[0] + v[1] * w[1]) + (v[2] * w[2] + v[3] * w[3]);
  }
  template <class V> static V down(const V* v, const V* w) {
    return (v[0] * w[0] + v[2] * w[2]) + (v[1] * w[1] + v[3] * w[3]);
  }
};
// The same polynomials as in lagrangeTable, at -1, 0, 1 and 2.
struct LagrangeFilter {
  template <class V> FilterWeights<V> operator()(V f) const {
    const auto c = [](double v) { return inAllLanes<V>(v); };
    const V square = f * f, half = c(0.5) * f, sixth = c(1.0 / 6) * f;
    return {(c(0.5) - sixth) * square - c(1.0 / 3) * f, (half - c(1)) * (square - c(1)), f + half * (f - square),
            (square - c(1)) * sixth};
  }
};
// Fixed: 32f images have their weights from powers, unless edges are smooth.
struct LagrangePowers {
  template <class V> FilterWeights<V> operator()(V f) const {
    const auto c = [](double v) { return inAllLanes<V>(v); };
    const V square = f * f, cube = f * square;
    const auto sum = [&](double k3, double k2, double k1, double k0) {
      return (c(k3) * cube + c(k2) * square) + (c(k1) * f + c(k0));
    };
    return {sum(-1.0 / 6, 0.5, -1.0 / 3, 0), sum(0.5, -1, -0.5, 1), sum(-0.5, 0.5, 1, 0), sum(1.0 / 6, 0, -1.0 / 6, 0)};
  }
};

struct OuterFirst {
  template <class V> static V across(const V* values, const V* weights) { return FirstToLast::across(values, weights); }
  template <class V> static V down(const V* v, const V* w) {
    return v[3] * w[3] + v[0] * w[0] + v[1] * w[1] + v[2] * w[2];
  }
};
struct CatmullRomFilter {
  template <class V> FilterWeights<V> operator()(V t) const {
    const auto c = [](double v) { return inAllLanes<V>(v); };
    const V half = c(0.5) * t, h = (t - c(1)) * half, square3 = t * t * c(3);
    return {hn::Neg((t - c(1)) * h), (square3 - c(5) * t) * half + c(1), half * (c(4) * t - square3 + c(1)), t * h};
  }
};

// What is a rounding error below a pixel counts as that pixel.
constexpr double pixelNudge = 1e-7;

template <class T, int channels, class Filter, class Sum> class MapSixteen final : public PointSampler<T, channels> {
 public:
  MapSixteen(SourceImage<T, channels> src, Point last, double nudge = 0)
      : PointSampler<T, channels>(src, last), nudge(nudge) {}

  void operator()(const Points<Number<T>>& points, int n, void* dst) const override {
    const auto [src, last] = this->source();
    Places<Number<T>> place;
    pointPlaces(points, n, {1, 1, nudge}, {last.x - 3, last.y - 3}, src, place);
    weighSixteen<Sum>(n, static_cast<Pixel<T, channels>*>(dst), place, src, Filter());
  }

 private:
  double nudge;
};

// The samplers of each type where no edges are smooth.
template <class T, int channels>
using MapLinearOf =
    std::conditional_t<sizeof(T) == 1, MapLinearBytes<channels>,
                       std::conditional_t<channels == 1, MapLinearWeighted<T>, MapLinear<T, channels, RowFirst>>>;
template <class T, int channels>
using MapCubicOf = std::conditional_t<
    sizeof(T) == 1, MapCubicBytes<channels>,
    MapSixteen<T, channels, std::conditional_t<std::is_same_v<T, float>, LagrangePowers, LagrangeFilter>, InPairs>>;

}  // namespace ozri
