// Lookup tables and palettes. Integer images go through a table with an entry for every value, built once by the Init
// functions whatever the interpolation; with float images each value looks for its levels.
#include "ozri/lut.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

#include "core/checks.h"
#include "core/exports.h"
#include "core/fpstate.h"
#include "core/image.h"
#include "core/lookup.h"
#include "core/record.h"
#include "core/simd.h"
#include "core/sizes.h"
#include "core/vectors.h"
#include "stats/levels.h"

namespace ozri {
namespace {

enum Curve { Steps, Lines, Cubics };

// The record: a header, and from the first 64-byte boundary behind it the tables of integer images, or the levels,
// values and coefficients of float ones. Offsets count from the start of the data.
struct Header {
  int32_t identifier, curve;
  uint32_t data;  // where the data begins, from the record's start
  int32_t levelCount[4];
  uint32_t values[4], levels[4], coefficients[4];
  // Whether somewhere, in some channel, levels decrease, or lie further apart than floats reach.
  int32_t decreasing, far;
  int32_t reserved[9];
};
static_assert(sizeof(Header) == 120);

// A float channel has for each interval a slope, or the factors of t, t^2 and t^3.
struct Cubic {
  double linear, quadratic, cubic;
};

// Tells for which images a record is.
template <class T> constexpr int identifierOf(ChannelLayout l) {
  const int type = std::is_same_v<T, float> ? 3 : sizeof(T) == 1 ? 0 : std::is_signed_v<T> ? 2 : 1;
  const int layout = l == LayoutC1 ? 0 : l == LayoutC3 ? 1 : l == LayoutC4 ? 2 : 3;
  return 0x1234567 + 4 * type + layout;
}

int curveOf(Interpolation i) {
  return i == InterpolationNearest ? Steps : i == InterpolationLinear ? Lines : i == InterpolationCubicBC ? Cubics : -1;
}
// Channels that have levels, or 0 for a layout that doesn't exist.
int channelsOf(ChannelLayout l) {
  return l == LayoutC1 ? 1 : l == LayoutC3 || l == LayoutAC4 ? 3 : l == LayoutC4 ? 4 : 0;
}

// A cubic goes through four neighbouring levels; where a channel has fewer, all channels have straight lines.
bool enoughForCubics(const int32_t* levelCounts, int channels) {
  return std::all_of(levelCounts, levelCounts + channels, [](int n) { return n >= 4; });
}

// ---- Curves between the levels ----

// The first of the four levels for the interval behind level k.
int windowOf(int k, int levelCount) { return std::clamp(k - 1, 0, levelCount - 4); }

// The cubic through four points, as a function of the distance from the second one. Integers subtract in Difference
// without overflow, floats as floats.
template <class Difference, class V> Cubic cubicThrough(const V* x, const V* y) {
  auto difference = [](V a, V b) {
    return static_cast<double>(static_cast<Difference>(a) - static_cast<Difference>(b));
  };
  const double d0 = difference(x[0], x[1]), d2 = difference(x[2], x[1]), d3 = difference(x[3], x[1]);
  const double e0 = difference(y[0], y[1]), e2 = difference(y[2], y[1]), e3 = difference(y[3], y[1]);
  const double s0 = d0 * d0, s2 = d2 * d2, s3 = d3 * d3, c0 = s0 * d0, c2 = s2 * d2, c3 = s3 * d3;
  const double m1 = s2 * c0 - s0 * c2, m2 = s0 * c3 - s3 * c0, m3 = s3 * c2 - s2 * c3;
  const double j = 1 / (m1 * d3 + (m2 * d2 + m3 * d0));
  const double p1 = d0 * c2 - c0 * d2, p2 = d2 * c3 - d3 * c2, p3 = c0 * d3 - c3 * d0;
  const double n1 = s0 * d2 - s2 * d0, n2 = s2 * d3 - s3 * d2, n3 = s3 * d0 - s0 * d3;
  return {(m1 * e3 + (m2 * e2 + m3 * e0)) * j, (p3 * e2 + (p1 * e3 + p2 * e0)) * j,
          (n1 * e3 + (n3 * e2 + n2 * e0)) * j};
}
bool isFinite(const Cubic& c) {
  return std::isfinite(c.linear) && std::isfinite(c.quadratic) && std::isfinite(c.cubic);
}

// ---- Tables for integer images ----

template <class T> T saturated(double x) {
  return static_cast<T>(std::clamp<double>(x, std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
}

// One channel's table, beginning with the lowest value. Values below the first level, and from the last one on, stay.
template <class T> void fillTable(T* table, Curve curve, const int32_t* values, const int32_t* levels, int levelCount) {
  constexpr int64_t lowest = std::numeric_limits<T>::min(), end = int64_t(std::numeric_limits<T>::max()) + 1;
  auto fill = [=](int64_t from, int64_t to, auto result) {
    for (int64_t x = std::max(from, lowest); x < std::min(to, end); ++x) table[x - lowest] = result(x);
  };
  auto itself = [](int64_t x) { return static_cast<T>(x); };
  fill(lowest, levels[0], itself);
  for (int k = 0; k + 1 < levelCount; ++k) {
    const int64_t from = levels[k], to = levels[k + 1];
    // Where there is only the level itself, its value holds, whatever rounding would make of it.
    if (curve == Steps || (from >= lowest && std::min(to, end) - from == 1)) {
      fill(from, to, [v = saturated<T>(values[k])](int64_t) { return v; });
      continue;
    }
    if (from >= to) continue;
    // Rounding adds a half to the value at the interval's start; it is part of the grouping that decides the entries.
    if (curve == Cubics) {
      const int w = windowOf(k, levelCount);
      const Cubic c = cubicThrough<int64_t>(levels + w, values + w);
      const double start = values[w + 1] + 0.5;
      if (isFinite(c)) {  // levels that repeat have no cubic
        fill(from, to, [=, origin = int64_t(levels[w + 1])](int64_t x) {
          const double t = static_cast<double>(x - origin), square = t * t;
          return saturated<T>(std::floor((c.cubic * square + c.linear) * t + (square * c.quadratic + start)));
        });
        continue;
      }
    }
    const double slope = static_cast<double>(int64_t(values[k + 1]) - values[k]) / static_cast<double>(to - from);
    const double offset = (values[k] + 0.5) - levels[k] * slope;
    fill(from, to, [=](int64_t x) { return saturated<T>(std::floor(static_cast<double>(x) * slope + offset)); });
  }
  fill(levels[levelCount - 1], end, itself);
}

// ---- Initialisation ----

template <class V>
Status checkDescription(ChannelLayout layout, RoiSize size, const V* const* values, const V* const* levels,
                        const int32_t* levelCounts, const void* spec, bool oneChannelAtATime) {
  if (Status s = firstError({sides(size), pointers(values, levels, levelCounts, spec),
                             require(channelsOf(layout) > 0, StatusChannelError)}))
    return s;
  const int channels = channelsOf(layout);
  auto enoughLevels = [&](int c) { return require(levelCounts[c] >= 2, StatusLutLevelsError); };
  for (int c = 0; c < channels; ++c) {
    if (Status s = pointers(values[c], levels[c])) return s;
    if (oneChannelAtATime)
      if (Status s = enoughLevels(c)) return s;
  }
  for (int c = 0; c < channels; ++c)
    if (Status s = enoughLevels(c)) return s;
  return StatusOk;
}

Header startOf(LutSpec* spec, int identifier, int curve) {
  Header header{};
  header.identifier = identifier;
  header.curve = curve;
  char* record = reinterpret_cast<char*>(spec);
  header.data = static_cast<uint32_t>(atBoundary64<char>(record + sizeof header) - record);
  return header;
}

// Copies the levels of all channels and their values into the record.
template <class V>
void keepLevels(Header& header, RecordTables& tables, const V* const* values, const V* const* levels,
                const int32_t* levelCounts, int channels) {
  for (int c = 0; c < channels; ++c) {
    const int32_t n = header.levelCount[c] = levelCounts[c];
    copyVector(values[c], tables.add<V>(header.values[c], n), n);
    copyVector(levels[c], tables.add<V>(header.levels[c], n), n);
  }
}

// Whether test(level, next level) holds for some two levels in turn.
template <class V, class Test>
bool anywhere(const V* const* levels, const int32_t* levelCounts, int channels, Test test) {
  for (int c = 0; c < channels; ++c)
    for (int i = 0; i + 1 < levelCounts[c]; ++i)
      if (test(levels[c][i], levels[c][i + 1])) return true;
  return false;
}
template <class V> bool decrease(V level, V next) { return !(level <= next); }  // or aren't numbers

// All checks come before the first write: a record that was good stays so.
template <class T>
Status init(Interpolation interpolation, ChannelLayout layout, RoiSize size, const int32_t* const* values,
            const int32_t* const* levels, const int32_t* levelCounts, LutSpec* spec) {
  int curve = curveOf(interpolation);
  if (curve < 0) return StatusInterpolationError;
  const bool oneChannelAtATime = curve == Steps && sizeof(T) == 2 && layout != LayoutC1;
  if (Status s = checkDescription(layout, size, values, levels, levelCounts, spec, oneChannelAtATime)) return s;
  const int channels = channelsOf(layout);
  if (curve == Cubics && !enoughForCubics(levelCounts, channels)) curve = Lines;
  Header header = startOf(spec, identifierOf<T>(layout), curve);
  char* data = reinterpret_cast<char*>(spec) + header.data;
  T* table = reinterpret_cast<T*>(data);
  const QuietScope scope;  // levels that repeat have no cubic, which a division by 0 tells
  constexpr int entries = 1 << (8 * sizeof(T));
  for (int c = 0; c < channels; ++c) fillTable(table + c * entries, Curve(curve), values[c], levels[c], levelCounts[c]);
  // Small images search the levels of steps in one or three channels of 16 bits. What they find differs from the table
  // where levels decrease; elsewhere the table serves them too.
  if (sizeof(T) == 2 && curve == Steps && (layout == LayoutC1 || layout == LayoutC3) &&
      anywhere(levels, levelCounts, channels, decrease<int32_t>)) {
    header.decreasing = true;
    RecordTables tables(data, channels * entries * sizeof(T), 4);
    keepLevels(header, tables, values, levels, levelCounts, channels);
  }
  std::memcpy(static_cast<void*>(spec), &header, sizeof header);
  return StatusOk;
}

Status initFloats(Interpolation interpolation, ChannelLayout layout, RoiSize size, const float* const* values,
                  const float* const* levels, const int32_t* levelCounts, LutSpec* spec) {
  int curve = curveOf(interpolation);
  if (curve < 0) return StatusInterpolationError;
  if (Status s =
          checkDescription(layout, size, values, levels, levelCounts, spec, curve != Cubics && layout != LayoutC1))
    return s;
  const int channels = channelsOf(layout);
  if (curve == Cubics && !enoughForCubics(levelCounts, channels)) curve = Lines;
  Header header = startOf(spec, identifierOf<float>(layout), curve);
  char* data = reinterpret_cast<char*>(spec) + header.data;
  const QuietScope scope;  // levels may repeat, and be infinite
  header.decreasing = anywhere(levels, levelCounts, channels, decrease<float>);
  header.far = anywhere(levels, levelCounts, channels, [](float a, float b) { return !std::isfinite(b - a); });
  RecordTables tables(data, 0, 4);
  keepLevels(header, tables, values, levels, levelCounts, channels);
  RecordTables coefficients(data, roundUp<64>(tables.bytes()), 8);
  for (int c = 0; c < channels && curve != Steps; ++c) {
    const float *v = values[c], *l = levels[c];
    const int intervals = levelCounts[c] - 1;
    const auto slope = [=](int k) -> double {
      const float width = l[k + 1] - l[k];
      return width != 0 ? (v[k + 1] - v[k]) / width : 0;
    };
    if (curve == Lines) {
      double* slopes = coefficients.add<double>(header.coefficients[c], intervals);
      for (int k = 0; k < intervals; ++k) slopes[k] = slope(k);
    } else {
      Cubic* cubics = coefficients.add<Cubic>(header.coefficients[c], intervals);
      for (int k = 0; k < intervals; ++k) {
        const int w = windowOf(k, levelCounts[c]);
        const Cubic cubic = cubicThrough<float>(l + w, v + w);
        // Levels that repeat have no cubic: a line then, with NaN to tell it.
        cubics[k] = isFinite(cubic) ? cubic : Cubic{slope(k), 0, NAN};
      }
    }
  }
  std::memcpy(static_cast<void*>(spec), &header, sizeof header);
  return StatusOk;
}

// ---- Mapping ----

// A channel's levels, and what becomes of the values between them. V is float, or int32_t for steps in integers. Where
// levels decrease, intervals overlap: a float belongs to the first that holds it, an integer to the one that halving
// ends at. Behind a far level the distance may be infinite; the slope is 0 there.
template <class V, bool far> struct Levels {
  const V *levels, *values;
  const char* coefficients;
  int levelCount, curve;
  bool decreasing;

  V operator()(V x) const {
    const int k = interval(x);
    if (k < 0) return x;
    if constexpr (std::is_same_v<V, float>) {
      const auto line = [&](double slope) {
        const float distance = x - level(k);
        return far && !std::isfinite(distance) ? value(k) : static_cast<float>(distance * slope + value(k));
      };
      if (curve == Lines) return line(loadOne<double>(coefficients + k * sizeof(double)));
      if (curve == Cubics) {
        const Cubic c = loadOne<Cubic>(coefficients + k * sizeof(Cubic));
        if (std::isnan(c.cubic)) return line(c.linear);
        const int origin = windowOf(k, levelCount) + 1;
        const double d = x - level(origin), square = d * d;
        return static_cast<float>((c.cubic * square + c.linear) * d + (value(origin) + c.quadratic * square));
      }
    }
    return value(k);
  }

 private:
  V level(int i) const { return loadOne<V>(levels + i); }
  V value(int i) const { return loadOne<V>(values + i); }

  int interval(V x) const {
    if (!decreasing) return intervalOf(x, levels, levelCount);
    if constexpr (std::is_same_v<V, float>) {
      for (int k = 0; k + 1 < levelCount; ++k)
        if (level(k) <= x && x < level(k + 1)) return k;
      return -1;
    }
    int k = 0, left = levelCount - 1;
    if (x < level(0) || x >= level(left)) return -1;
    while (left > 1) {
      const int half = left / 2;
      if (x >= level(k + half)) {
        k += half;
        left -= half;
      } else {
        left = half;
      }
    }
    return k;
  }
};

template <class Layout, class V, bool far = false, class T>
[[gnu::noinline]] void mapByLevels(Image<const T> src, Image<T> dst, RoiSize size, const Header& header,
                                   const char* data) {
  std::array<Levels<V, far>, Layout::written> channels;
  for (int c = 0; c < Layout::written; ++c)
    channels[c] = {reinterpret_cast<const V*>(data + header.levels[c]),
                   reinterpret_cast<const V*>(data + header.values[c]),
                   data + header.coefficients[c],
                   header.levelCount[c],
                   header.curve,
                   header.decreasing != 0};
  runRows(
      static_cast<size_t>(size.width) * Layout::channels, size.height,
      [=](size_t n, T* to, const T* from) {
        for (size_t i = 0; i < n; i += Layout::channels)
          for (int c = 0; c < Layout::written; ++c) {
            const V result = channels[c](loadOne<T>(from + i + c));
            if constexpr (std::is_same_v<T, V>)
              storeOne<T>(result, to + i + c);
            else
              storeOne<T>(saturated<T>(result), to + i + c);
          }
      },
      dst, src);
}

template <class Layout>
constexpr ChannelLayout layoutOf = Layout::channels == 1   ? LayoutC1
                                   : Layout::channels == 3 ? LayoutC3
                                   : Layout::written == 4  ? LayoutC4
                                                           : LayoutAC4;

template <class Layout, class T>
Status map(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, const LutSpec* spec) {
  if (Status s = firstError({pointers(src, dst, spec), steps(srcStep, dstStep), sides(size)})) return s;
  const Header header = loadOne<Header>(spec);
  if (header.identifier != identifierOf<T>(layoutOf<Layout>)) return StatusBadArgument;
  const char* data = reinterpret_cast<const char*>(spec) + header.data;
  const Image from(src, srcStep);
  const Image to(dst, dstStep);
  if constexpr (std::is_same_v<T, float>) {
    if (header.far)
      mapByLevels<Layout, float, true>(from, to, size, header, data);
    else
      mapByLevels<Layout, float>(from, to, size, header, data);
  } else if (header.decreasing && int64_t(size.width) * size.height <= 4096) {
    mapByLevels<Layout, int32_t>(from, to, size, header, data);
  } else {
    using Entry = Pixel<T>;
    std::array<const Entry*, 4> tables{};
    for (int c = 0; c < Layout::written; ++c)
      tables[c] = reinterpret_cast<const Entry*>(data) + c * (1 << (8 * sizeof(T))) - std::numeric_limits<T>::min();
    lookUp<Layout>(static_cast<size_t>(size.width) * Layout::channels, size.height, from,
                   Image(reinterpret_cast<Entry*>(dst), dstStep), tables, -1);
  }
  return StatusOk;
}

// ---- Palettes ----

// Entry is what a palette gives for an index: a number, or three bytes.
template <class Layout, class Entry, class Index, class Palette>
Status mapPalettes(const Index* src, int srcStep, void* dst, int dstStep, RoiSize size, const Palette* const* palettes,
                   int bitSize) {
  constexpr int channels = Layout::channels;
  if (Status s = firstError({pointers(src, dst, palettes), sides(size)})) return s;
  for (int c = 0; c < Layout::given; ++c)
    if (!palettes[c]) return StatusNullPointer;
  const int64_t pixels = int64_t(size.width) * channels;
  if (Status s = firstError(
          {require(bitSize >= 1 && bitSize <= int(8 * sizeof(Index)), StatusOffsetOutOfRange),
           require(srcStep >= pixels * int(sizeof(Index)) && dstStep >= pixels * int(sizeof(Entry)), StatusStepError)}))
    return s;
  std::array<const Entry*, 4> entries{};
  for (int c = 0; c < Layout::given; ++c) entries[c] = reinterpret_cast<const Entry*>(palettes[c]);
  lookUp<Layout>(static_cast<size_t>(pixels), size.height, Image(src, srcStep),
                 Image(static_cast<Entry*>(dst), dstStep), entries, (1 << bitSize) - 1);
  return StatusOk;
}

template <class Entry, class Index, class Palette>
Status mapPalette(const Index* src, int srcStep, void* dst, int dstStep, RoiSize size, const Palette* palette,
                  int bitSize) {
  return mapPalettes<C1, Entry>(src, srcStep, dst, dstStep, size, palette ? &palette : nullptr, bitSize);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

extern "C" Status ozriLUT_GetSize(Interpolation interpolation, DataType dataType, ChannelLayout layout, RoiSize roiSize,
                                  const int32_t* levelCounts, int32_t* size) {
  const int curve = curveOf(interpolation), channels = channelsOf(layout);
  if (Status s = firstError({require(curve >= 0, StatusInterpolationError), pointers(levelCounts, size), sides(roiSize),
                             require(channels > 0, StatusChannelError)}))
    return s;
  int64_t levels = 0;
  for (int c = 0; c < channels; ++c) {
    if (levelCounts[c] < 2) return StatusLutLevelsError;
    levels += levelCounts[c];
  }
  // 64 bytes for the way to the boundary where the data begins.
  BlockSize bytes;
  bytes.add(64);
  switch (dataType) {
    case DataType8u:
      bytes.add(channels, 256);
      break;
    case DataType16u:
    case DataType16s:
      bytes.add(channels, 0x20000);
      // Room that steps in one or three channels have always had.
      if (curve == Steps && layout == LayoutC1) bytes.add(levels, 8);
      if (curve == Steps && layout == LayoutC3) bytes.add(roundUp<64>(8 * levels));
      break;
    case DataType32f:
      bytes.add(curve == Steps && layout == LayoutC1 ? 8 * levels : roundUp<64>(8 * levels));
      if (curve != Steps)
        bytes.add(levels - channels, curve == Cubics && enoughForCubics(levelCounts, channels) ? 24 : 8);
      break;
    default:
      return StatusDataTypeError;
  }
  return bytes.add(sizeof(Header)).report(size);
}

#define LUT_INIT(name, V, function)                                                                                  \
  extern "C" Status name(Interpolation interpolation, ChannelLayout layout, RoiSize roiSize, const V* const* values, \
                         const V* const* levels, const int32_t* levelCounts, LutSpec* spec) {                        \
    return function(interpolation, layout, roiSize, values, levels, levelCounts, spec);                              \
  }
LUT_INIT(ozriLUT_Init_8u, int32_t, init<uint8_t>)
LUT_INIT(ozriLUT_Init_16u, int32_t, init<uint16_t>)
LUT_INIT(ozriLUT_Init_16s, int32_t, init<int16_t>)
LUT_INIT(ozriLUT_Init_32f, float, initFloats)

#define LUT(stem, T, Layout)                                                                         \
  extern "C" Status stem##R(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize, \
                            const LutSpec* spec) {                                                   \
    return map<Layout>(src, srcStep, dst, dstStep, roiSize, spec);                                   \
  }                                                                                                  \
  extern "C" Status stem##IR(T* srcDst, int32_t srcDstStep, RoiSize roiSize, const LutSpec* spec) {  \
    return map<Layout, T>(srcDst, srcDstStep, srcDst, srcDstStep, roiSize, spec);                    \
  }
LUT(ozriLUT_8u_C1, uint8_t, C1)
LUT(ozriLUT_8u_C3, uint8_t, C3)
LUT(ozriLUT_8u_C4, uint8_t, C4)
LUT(ozriLUT_8u_AC4, uint8_t, AC4)
LUT(ozriLUT_16u_C1, uint16_t, C1)
LUT(ozriLUT_16u_C3, uint16_t, C3)
LUT(ozriLUT_16u_C4, uint16_t, C4)
LUT(ozriLUT_16u_AC4, uint16_t, AC4)
LUT(ozriLUT_16s_C1, int16_t, C1)
LUT(ozriLUT_16s_C3, int16_t, C3)
LUT(ozriLUT_16s_C4, int16_t, C4)
LUT(ozriLUT_16s_AC4, int16_t, AC4)
LUT(ozriLUT_32f_C1, float, C1)
LUT(ozriLUT_32f_C3, float, C3)
LUT(ozriLUT_32f_C4, float, C4)
LUT(ozriLUT_32f_AC4, float, AC4)

#define PALETTE(name, Index, T, Palettes, function)                                                   \
  extern "C" Status name(const Index* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize, \
                         Palettes palettes, int32_t bitSize) {                                        \
    return OZRI_BARE function(src, srcStep, dst, dstStep, roiSize, palettes, bitSize);                \
  }
// clang-format off
using ThreeBytes = Pixel<uint8_t, 3>;
PALETTE(ozriLUTPalette_8u_C1R, uint8_t, uint8_t, const uint8_t*, (mapPalette<Pixel<uint8_t>>))
PALETTE(ozriLUTPalette_8u24u_C1R, uint8_t, uint8_t, const uint8_t*, (mapPalette<ThreeBytes>))
PALETTE(ozriLUTPalette_8u32u_C1R, uint8_t, uint32_t, const uint32_t*, (mapPalette<Pixel<uint32_t>>))
PALETTE(ozriLUTPalette_8u_C3R, uint8_t, uint8_t, const uint8_t* const*, (mapPalettes<C3, Pixel<uint8_t>>))
PALETTE(ozriLUTPalette_8u_C4R, uint8_t, uint8_t, const uint8_t* const*, (mapPalettes<C4, Pixel<uint8_t>>))
PALETTE(ozriLUTPalette_8u_AC4R, uint8_t, uint8_t, const uint8_t* const*, (mapPalettes<AC4, Pixel<uint8_t>>))
PALETTE(ozriLUTPalette_16u8u_C1R, uint16_t, uint8_t, const uint8_t*, (mapPalette<Pixel<uint8_t>>))
PALETTE(ozriLUTPalette_16u_C1R, uint16_t, uint16_t, const uint16_t*, (mapPalette<Pixel<uint16_t>>))
PALETTE(ozriLUTPalette_16u24u_C1R, uint16_t, uint8_t, const uint8_t*, (mapPalette<ThreeBytes>))
PALETTE(ozriLUTPalette_16u32u_C1R, uint16_t, uint32_t, const uint32_t*, (mapPalette<Pixel<uint32_t>>))
PALETTE(ozriLUTPalette_16u_C3R, uint16_t, uint16_t, const uint16_t* const*, (mapPalettes<C3, Pixel<uint16_t>>))
PALETTE(ozriLUTPalette_16u_C4R, uint16_t, uint16_t, const uint16_t* const*, (mapPalettes<C4, Pixel<uint16_t>>))
PALETTE(ozriLUTPalette_16u_AC4R, uint16_t, uint16_t, const uint16_t* const*, (mapPalettes<AC4, Pixel<uint16_t>>))
// clang-format on
