// Linear, cubic and Lanczos resizing against their rules, written down pixel by pixel.
#include <cmath>
#include <numeric>
#include <string>

#include "resize/weights.h"
#include "tests/resize/tiles.h"
#include "tests/rig/elements.h"

using namespace ozri;

namespace {

// Maps destination positions to source positions along one direction, with pixel centres at
// halves. Half of the taps lie at or below the centre and half above, so taps must be even. From 9
// to 31 pixels, position 0 has its centre at 0.5 * 9 / 31 - 0.5, about -0.355: the floor is -1,
// the fraction about 0.645, and the first of four taps is at -2. Positions beyond the source are
// kept as they are, not clamped.
struct Axis {
  Axis(int src, int dst, int taps) : src(src), dst(dst), taps(taps) {
    const int common = std::gcd(src, dst);
    const double ratio = double(src / common) / (dst / common);
    for (int i = 0; i < dst; ++i) {
      const double centre = (i + 0.5) * ratio - 0.5;
      first.push_back(int(std::floor(centre)) - taps / 2 + 1);
      fraction.push_back(centre - std::floor(centre));
    }
  }

  int src, dst, taps;
  std::vector<int> first;  // the source position of the first tap
  std::vector<double> fraction;
};

// The positions of a tile whose taps all lie in the source, or in memory beyond it.
struct Inside {
  // Shrinks the range from both ends, which suffices because first never decreases along the axis.
  // A side in memory isn't shrunk, so its pixels count as inside. For 9 to 31 pixels with two taps
  // and neither side in memory, a full row keeps positions 2 to 28. When no position qualifies,
  // begin equals end and has() is false throughout.
  Inside(const Axis& axis, int start, int length, bool lowInMemory, bool highInMemory)
      : begin(start), end(start + length) {
    while (begin < end && axis.first[begin] < 0 && !lowInMemory) ++begin;
    while (begin < end && axis.first[end - 1] + axis.taps > axis.src && !highInMemory) --end;
  }
  bool has(int i) const { return i >= begin && i < end; }
  int begin, end;
};

// What the rules need to know to choose an order of adding. Both flags depend on the tile and not
// on the image alone, so the same pixel may have other flags when the tiles are cut differently.
struct Pixel {
  int i, j, channels;
  bool edge;  // some taps lie beyond the source
  // Also true for pixels behind the inside range, so rules must look at edge first. If positions 2
  // to 28 are inside, these are 27, of which the last three, 26 to 28, are the rest.
  bool rest;  // among the last pixels of a row within the edges, those that don't fill a group of four
};

const RoiSize sizes[][2] = {{{9, 7}, {31, 20}},  {{40, 23}, {27, 11}}, {{70, 30}, {20, 30}}, {{2, 2}, {5, 3}},
                            {{24, 12}, {12, 6}}, {{6, 8}, {42, 40}},   {{15, 8}, {12, 6}}};
const BorderType borders[] = {BorderReplicate, BorderInMemory,
                              BorderReplicate | BorderInMemoryTop | BorderInMemoryRight,
                              BorderReplicate | BorderInMemoryBottom | BorderInMemoryLeft};

template <class T>
using Function = Status (*)(const T*, int32_t, T*, int32_t, Point, RoiSize, BorderType, const T*, const void*, void*);

// init(src, dst) prepares a specification. rule(x, y, pixel, sample) gives one channel of a pixel, where sample(i, j)
// reads the source under tap i across and tap j down.
template <class T, class Init, class Rule>
void check(const std::string& name, int channels, Function<T> resize, const ResizeQueries& query, int taps, Init init,
           Rule rule, bool steady = true) {
  for (const auto& [srcSize, dstSize] : sizes) {
    // Sources smaller than the filter are left out, so the 2x2 one takes part with two taps only.
    if (std::min(srcSize.width, srcSize.height) < taps) continue;
    const Axis x(srcSize.width, dstSize.width, taps), y(srcSize.height, dstSize.height, taps);
    const GuardedBlock spec = init(srcSize, dstSize);
    BorderSize reach;
    // How far taps may reach beyond the source comes from the specification, so init has to run
    // before a source is made.
    ASSERT_EQ(query.borderSize(spec.data(), &reach), StatusOk);
    for (BorderType border : borders) {
      for (RoiSize tile : {dstSize, RoiSize{7, 5}, RoiSize{13, 1}}) {
        // Guards go before the images for the 7x5 tiles and behind them for the others, as no
        // destination in the table is 5 high. So overruns are looked for on both sides.
        const GuardedBlock::Side guard = tile.height == 5 ? GuardedBlock::Before : GuardedBlock::Behind;
        const Source<T> src(srcSize, channels, border, reach, guard);
        const GuardedImage<T> dst(dstSize.width, dstSize.height, channels, 3 * sizeof(T), guard);
        GuardedImage<T> wanted(dstSize.width, dstSize.height, channels, 3 * sizeof(T));
        forTiles(dstSize, tile, [&](Rect t) {
          resizeTile(resize, query, spec.data(), src, border, dst, t, steady);
          // The ranges are those of the tile, not of the whole destination, because the rest of a
          // row is counted from the tile's own inside pixels.
          const Inside insideX(x, t.x, t.width, border & BorderInMemoryLeft, border & BorderInMemoryRight);
          const Inside insideY(y, t.y, t.height, border & BorderInMemoryTop, border & BorderInMemoryBottom);
          for (int j = t.y; j < t.y + t.height; ++j)
            for (int i = t.x; i < t.x + t.width; ++i)
              for (int c = 0; c < channels; ++c) {
                const Pixel pixel{i, j, channels, !insideX.has(i) || !insideY.has(j),
                                  i >= insideX.end - (insideX.end - insideX.begin) % 4};
                // The sample may lie outside the source; src.get() answers for it according to the
                // border that src was made with.
                const auto sample = [&](int a, int b) { return src.get(x.first[i] + a, y.first[j] + b, c); };
                wanted.set(i, j, c, rule(x, y, pixel, sample));
              }
        });
        // Compared once all tiles are written, so a tile that spoils the pixels of an earlier one
        // is noticed too.
        ASSERT_EQ(dst.bytes(), wanted.bytes()) << name << ", " << srcSize.width << "x" << srcSize.height << " to "
                                               << dstSize.width << "x" << dstSize.height << ", border " << std::hex
                                               << border << ", tiles " << std::dec << tile.width << "x" << tile.height;
      }
    }
  }
}

// ---- Linear

template <class T> struct Linear {
  // Blends across in both rows first and then down, without rounding in between. The order and the
  // form a + (b - a) * f matter, since results must agree to the last bit. Doubles are computed as
  // doubles, the other types as floats.
  template <class Sample> T operator()(const Axis& x, const Axis& y, const Pixel& p, Sample sample) const {
    using Real = std::conditional_t<sizeof(T) == 8, double, float>;
    const auto between = [](Real a, Real b, Real f) { return a + (b - a) * f; };
    const Real fx = Real(x.fraction[p.i]), fy = Real(y.fraction[p.j]);
    const Real value = between(between(sample(0, 0), sample(1, 0), fx), between(sample(0, 1), sample(1, 1), fx), fy);
    if constexpr (sizeof(T) == 8)
      return value;
    else
      return rounded<T>(value);
  }
};

// At the edges, where a pixel depends on two samples only, it rounds once.
struct LinearInIntegers {
  template <class Sample> uint8_t operator()(const Axis& x, const Axis& y, const Pixel& p, Sample sample) const {
    // Fractions become 14-bit integers. The 1e-7 keeps a product that falls just short of a whole
    // number from being cut to the one below.
    const int fx = int(x.fraction[p.i] * 16384 + 1e-7), fy = int(y.fraction[p.j] * 16384 + 1e-7);
    const auto across = [&](int j) { return sample(0, j) * (16384 - fx) + sample(1, j) * fx; };
    // Rounding happens twice here. A sum across has 14 fractional bits, of which 6 stay after the
    // shift by 8; the weights down add 14 again, so the last shift is by 20 and 1 << 19 is one
    // half.
    if (!p.edge) return (((across(0) + 128) >> 8) * (16384 - fy) + ((across(1) + 128) >> 8) * fy + (1 << 19)) >> 20;
    // Without an intermediate rounding the products reach 255 * 2^28, more than 32 bits hold,
    // hence the 64-bit integers.
    const int64_t sum = (int64_t(across(0)) * (16384 - fy) + int64_t(across(1)) * fy) >> 14;
    // A half goes up, and above an odd whole number the step comes 1/16384 earlier: 3 + 8191/16384
    // gives 4, but 2 + 8191/16384 gives 2.
    return (sum + ((sum >> 14) & 1) + 8192) >> 14;
  }
};

// ---- Cubic and Lanczos

using Weights = std::vector<float>;

// The products across, added up.
float across(const Weights& p, const Pixel& pixel, bool wholeElements) {
  // The grouping follows the kernel that handles the pixel, because float sums depend on it. Edges
  // are asked about first, since rest can be true there as well. Only sizes of four and six are
  // handled: anything but four is read as six. wholeElements, true for 8-bit and 16-bit types,
  // matters just for edge pixels with four taps and four channels.
  const bool one = pixel.channels == 1;
  if (p.size() == 4) {
    if (pixel.edge && pixel.channels == 4 && wholeElements) return ((p[0] + p[1]) + p[2]) + p[3];
    if (pixel.edge) return ((p[0] + p[3]) + p[1]) + p[2];
    if (!one) return (p[1] + p[2]) + (p[0] + p[3]);
    return pixel.rest ? (p[0] + p[2]) + (p[1] + p[3]) : (p[0] + p[1]) + (p[2] + p[3]);
  }
  if (pixel.edge && one) return ((((p[0] + p[5]) + p[1]) + p[4]) + p[2]) + p[3];
  if (pixel.edge) return ((((p[0] + p[1]) + p[2]) + p[3]) + p[4]) + p[5];
  if (!one) return ((p[0] + p[1]) + (p[2] + p[3])) + (p[4] + p[5]);
  const float first = p[0] + p[4], second = p[1] + p[5];
  return pixel.rest ? (first + p[2]) + (second + p[3]) : (first + second) + (p[2] + p[3]);
}

// Edge pixels add row after row, the others in pairs. Neither channels nor the rest of a row play
// a part here, unlike across.
float down(const Weights& p, const Pixel& pixel) {
  if (pixel.edge) {
    float sum = p[0];
    for (size_t k = 1; k < p.size(); ++k) sum += p[k];
    return sum;
  }
  const float four = (p[0] + p[1]) + (p[2] + p[3]);
  return p.size() == 4 ? four : four + (p[4] + p[5]);
}

template <class T, class Weigh> struct Weighted {
  Weigh weigh;

  // Each row is summed across before its weight down is applied, and stays a float until the
  // single rounding at the end. Taking the count from x alone is enough, as check() gives both
  // axes the same taps.
  template <class Sample> T operator()(const Axis& x, const Axis& y, const Pixel& pixel, Sample sample) const {
    const int taps = x.taps;
    Weights wx(taps), wy(taps), rows(taps), products(taps);
    weigh(x.fraction[pixel.i], wx.data());
    weigh(y.fraction[pixel.j], wy.data());
    for (int b = 0; b < taps; ++b) {
      for (int a = 0; a < taps; ++a) products[a] = static_cast<float>(sample(a, b)) * wx[a];
      rows[b] = across(products, pixel, sizeof(T) < 4) * wy[b];
    }
    return rounded<T>(down(rows, pixel));
  }
};

// In integers, edges are no different.
template <class Weigh> struct WeightedInIntegers {
  Weigh weigh;

  // The same fixed point as in LinearInIntegers: 14 bits of weight across, 8 dropped with rounding
  // by 128, 14 bits down, and a last shift by 20. The argument true asks for weights meant for
  // integers.
  template <class Sample> uint8_t operator()(const Axis& x, const Axis& y, const Pixel& pixel, Sample sample) const {
    const int taps = x.taps;
    Weights wx(taps), wy(taps);
    weigh(x.fraction[pixel.i], wx.data(), true);
    weigh(y.fraction[pixel.j], wy.data(), true);
    const auto integer = [](float weight) { return int(weight * 16384.0 + 1e-7); };
    int sum = 1 << 19;
    for (int b = 0; b < taps; ++b) {
      int row = 128;
      for (int a = 0; a < taps; ++a) row += sample(a, b) * integer(wx[a]);
      sum += (row >> 8) * integer(wy[b]);
    }
    // Negative weights can take the sum below 0 or above 255, so it is clamped before it becomes a
    // byte.
    return std::clamp(sum >> 20, 0, 255);
  }
};

// Returns a function that makes a specification for a pair of sizes, as check() wants it. Failures
// are reported by EXPECT because ASSERT can't be used in a function that returns a value.
template <class Query, class Init> auto prepare(Query getSize, Interpolation method, Init init) {
  return [=](RoiSize src, RoiSize dst) {
    int32_t specSize, initSize;
    EXPECT_EQ(roundingAnyhow([&] { return getSize(src, dst, method, 0, &specSize, &initSize); }), StatusOk);
    GuardedBlock spec(specSize);
    // Exists during init only: the resizing calls get the specification without it.
    const GuardedBlock initBuf(initSize);
    // Linear inits take no work buffer, so the number of arguments init accepts decides how it is
    // called.
    if constexpr (std::is_invocable_v<Init, RoiSize, RoiSize, void*, void*>)
      EXPECT_EQ(roundingAnyhow([&] { return init(src, dst, spec.data(), initBuf.data()); }), StatusOk);
    else
      EXPECT_EQ(roundingAnyhow([&] { return init(src, dst, spec.data()); }), StatusOk);
    return spec;
  };
}

TEST(Resize, LinearAgreesWithItsRule) {
#define CHECK_LINEAR(type, T, query, rule)                                                                 \
  {                                                                                                        \
    const auto init = prepare(ozriResizeGetSize_##type, InterpolationLinear, ozriResizeLinearInit_##type); \
    check<T>("Linear " #type " C1", 1, ozriResizeLinear_##type##_C1R, query, 2, init, rule);               \
    check<T>("Linear " #type " C3", 3, ozriResizeLinear_##type##_C3R, query, 2, init, rule);               \
    check<T>("Linear " #type " C4", 4, ozriResizeLinear_##type##_C4R, query, 2, init, rule);               \
  }
  // For 8-bit elements the ordinary functions follow the integer rule; the accurate ones further
  // down are held to the float rule instead.
  CHECK_LINEAR(8u, uint8_t, plain, LinearInIntegers())
  CHECK_LINEAR(16u, uint16_t, plain, Linear<uint16_t>())
  CHECK_LINEAR(16s, int16_t, plain, Linear<int16_t>())
  CHECK_LINEAR(32f, float, plain, Linear<float>())
  CHECK_LINEAR(64f, double, of64f, Linear<double>())

  const auto accurate = prepare(ozriResizeGetSize_8u, InterpolationLinear, [](RoiSize src, RoiSize dst, void* spec) {
    return ozriResizeLinearInit_8u_L(src, dst, HintAccurate, spec);
  });
  check<uint8_t>("Linear 8u C1, accurate", 1, ozriResizeLinear_8u_C1R_L, wide, 2, accurate, Linear<uint8_t>());
  check<uint8_t>("Linear 8u C3, accurate", 3, ozriResizeLinear_8u_C3R_L, wide, 2, accurate, Linear<uint8_t>());
}

// Three layouts of one method and type.
#define CHECK_LAYOUTS(method, type, suffix, ...)                                                     \
  check(#method " " #type " C1" #suffix, 1, ozriResize##method##_##type##_C1R##suffix, __VA_ARGS__); \
  check(#method " " #type " C3" #suffix, 3, ozriResize##method##_##type##_C3R##suffix, __VA_ARGS__); \
  check(#method " " #type " C4" #suffix, 4, ozriResize##method##_##type##_C4R##suffix, __VA_ARGS__);

TEST(Resize, CubicAgreesWithItsRule) {
  for (const auto& [b, c] : {std::pair<float, float>{0, 0.5f}, {1 / 3.0f, 1 / 3.0f}}) {
    const CubicWeights weigh(b, c);
    // One specification, made by the 8u functions, serves all four element types.
    const auto init =
        prepare(ozriResizeGetSize_8u, InterpolationCubicBC, [=](auto src, auto dst, void* spec, void* buffer) {
          return ozriResizeCubicInit_8u(src, dst, b, c, spec, buffer);
        });
    CHECK_LAYOUTS(Cubic, 8u, , plain, 4, init, (Weighted<uint8_t, CubicWeights>{weigh}))
    CHECK_LAYOUTS(Cubic, 16u, , plain, 4, init, (Weighted<uint16_t, CubicWeights>{weigh}))
    CHECK_LAYOUTS(Cubic, 16s, , plain, 4, init, (Weighted<int16_t, CubicWeights>{weigh}))
    CHECK_LAYOUTS(Cubic, 32f, , plain, 4, init, (Weighted<float, CubicWeights>{weigh}))
    const auto fast =
        prepare(ozriResizeGetSize_8u, InterpolationCubicBC, [=](auto src, auto dst, void* spec, void* buffer) {
          // With HintFast, 8-bit images are held to the integer rule, though the same filter is
          // used.
          return ozriResizeCubicInit_8u_L(src, dst, b, c, HintFast, spec, buffer);
        });
    CHECK_LAYOUTS(Cubic, 8u, _L, wide, 4, fast, WeightedInIntegers<CubicWeights>{weigh})
  }
}

// A filter that 16-bit weights can't hold works with floats, whose huge sums end at the nearer end of the range.
TEST(Resize, CubicTakesAnyParameters) {
  // HintFast is asked for, yet the rule expected is the one in floats. The last argument, steady,
  // is false for 1e9 alone.
  for (float c : {4.0f, 1e9f}) {
    const auto fast =
        prepare(ozriResizeGetSize_8u, InterpolationCubicBC, [=](auto src, auto dst, void* spec, void* buffer) {
          return ozriResizeCubicInit_8u_L(src, dst, 0, c, HintFast, spec, buffer);
        });
    CHECK_LAYOUTS(Cubic, 8u, _L, wide, 4, fast, (Weighted<uint8_t, CubicWeights>{CubicWeights(0, c)}), c < 1e9)
  }
}

// Two lobes make four taps and three make six, the two sizes that across() can add up.
TEST(Resize, LanczosAgreesWithItsRule) {
  for (int lobes : {2, 3}) {
    const LanczosWeights weigh(lobes);
    const auto init =
        prepare(ozriResizeGetSize_8u, InterpolationLanczos, [=](auto src, auto dst, void* spec, void* buffer) {
          return ozriResizeLanczosInit_8u(src, dst, lobes, spec, buffer);
        });
    CHECK_LAYOUTS(Lanczos, 8u, , plain, 2 * lobes, init, (Weighted<uint8_t, LanczosWeights>{weigh}))
    CHECK_LAYOUTS(Lanczos, 16u, , plain, 2 * lobes, init, (Weighted<uint16_t, LanczosWeights>{weigh}))
    CHECK_LAYOUTS(Lanczos, 16s, , plain, 2 * lobes, init, (Weighted<int16_t, LanczosWeights>{weigh}))
    CHECK_LAYOUTS(Lanczos, 32f, , plain, 2 * lobes, init, (Weighted<float, LanczosWeights>{weigh}))
    const auto fast =
        prepare(ozriResizeGetSize_8u, InterpolationLanczos, [=](auto src, auto dst, void* spec, void* buffer) {
          return ozriResizeLanczosInit_8u_L(src, dst, lobes, HintFast, spec, buffer);
        });
    CHECK_LAYOUTS(Lanczos, 8u, _L, wide, 2 * lobes, fast, WeightedInIntegers<LanczosWeights>{weigh})
  }
}

// Where the caller has results rounded up or down, they are next to each other, and flat images stay flat.
TEST(Resize, RoundsAsTheCallerDoes) {
  // The same image is resized three times with one specification, and just the rounding mode
  // differs. The buffer is reused from call to call.
  const RoiSize srcSize{23, 17}, dstSize{31, 9};
  const GuardedBlock spec =
      prepare(ozriResizeGetSize_8u, InterpolationLanczos, [](auto src, auto dst, void* spec, void* buffer) {
        return ozriResizeLanczosInit_8u(src, dst, 3, spec, buffer);
      })(srcSize, dstSize);
  int32_t bytes;
  ASSERT_EQ(ozriResizeGetBufferSize_16s(spec.data(), dstSize, 1, &bytes), StatusOk);
  const GuardedBlock buffer(bytes);
  GuardedImage<int16_t> src(srcSize.width, srcSize.height), down(dstSize.width, dstSize.height),
      up(dstSize.width, dstSize.height), cut(dstSize.width, dstSize.height);
  const auto resize = [&](unsigned rounding, const GuardedImage<int16_t>& dst) {
    const Status status = inMode(rounding, [&] {
      return ozriResizeLanczos_16s_C1R(IMAGE(src), IMAGE(dst), {0, 0}, dstSize, BorderReplicate, nullptr, spec.data(),
                                       buffer.data());
    });
    ASSERT_EQ(status, StatusOk);
  };
  // Zero stands for random pixels rather than a flat image. The other two values are the ends of
  // the 16-bit range, where an overshoot of the filter would show.
  for (int flat : {32767, -32768, 0}) {
    src.fill([random = Values<int16_t>(1), flat]() mutable { return flat ? int16_t(flat) : random(); });
    resize(_MM_ROUND_DOWN, down);
    resize(_MM_ROUND_UP, up);
    resize(_MM_ROUND_TOWARD_ZERO, cut);
    int between = 0;
    for (int y = 0; y < dstSize.height; ++y)
      for (int x = 0; x < dstSize.width; ++x) {
        const int low = down.get(x, y), high = up.get(x, y);
        ASSERT_TRUE(!flat || low == flat) << low;
        ASSERT_TRUE(high == low || (!flat && high == low + 1)) << low << " and " << high << " at " << x << ", " << y;
        // Cutting goes towards zero: a result of -2.5 gives -3 down, -2 up and -2 cut, so below
        // zero it equals the one rounded up.
        ASSERT_EQ(cut.get(x, y), low < 0 ? high : low);
        between += high - low;
      }
    // Of the 279 pixels, more than 100 must differ between down and up for random input, which
    // proves that the mode took effect. Flat input must give none.
    ASSERT_EQ(between > 100, !flat);
  }
}

// Even near white, where floats have few digits left for fractions.
TEST(Resize, LinearRoundsAnEighthAsTheCallerDoes) {
  // From 2 to 8 pixels the ratio is 1/4, so columns 2 to 5 have the fractions 1/8, 3/8, 5/8 and
  // 7/8.
  const GuardedBlock spec = prepare(
      ozriResizeGetSize_16u, InterpolationLinear,
      [](auto src, auto dst, void* spec, void*) { return ozriResizeLinearInit_16u(src, dst, spec); })({2, 2}, {8, 8});
  const uint16_t src[] = {65534, 65535, 65534, 65535};
  for (unsigned rounding : {_MM_ROUND_DOWN, _MM_ROUND_UP}) {
    uint16_t dst[64];
    std::vector<char> buffer(5000);
    ASSERT_EQ(inMode(rounding,
                     [&] {
                       return ozriResizeLinear_16u_C1R(src, 4, dst, 16, {0, 0}, {8, 8}, BorderReplicate, nullptr,
                                                       spec.data(), buffer.data());
                     }),
              StatusOk);
    // In row 4 both source rows are alike, so the values are 65534.125 to 65534.875, none of them
    // whole. Columns 0, 1, 6 and 7 are left out because their centres lie beyond those of the
    // source pixels.
    for (int x = 2; x < 6; ++x) EXPECT_EQ(dst[4 * 8 + x], rounding == _MM_ROUND_UP ? 65535 : 65534) << x;
  }
}

}  // namespace
