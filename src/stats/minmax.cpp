// The smallest and the largest element of each channel, of an image or of its blocks, and where they lie.
#include "ozri/minmax.h"

#include <algorithm>
#include <array>
#include <limits>

#include "core/checks.h"
#include "core/image.h"
#include "core/simd.h"
#include "core/vectors.h"
#include "stats/sums.h"

namespace ozri {
namespace {

// What is held stays only where it is smaller, or larger: of equal floats, and beside NaN, the incoming one wins. No
// integer goes beyond `end`.
struct Minimum {
  template <class T> static constexpr T start = std::numeric_limits<T>::max();
  template <class T> static constexpr T end = std::numeric_limits<T>::lowest();
  template <class V> static V merge(V held, V incoming) { return smaller(held, incoming); }
  template <class T> static T mergeOne(T held, T incoming) { return held < incoming ? held : incoming; }
};
struct Maximum {
  template <class T> static constexpr T start = std::numeric_limits<T>::lowest();
  template <class T> static constexpr T end = std::numeric_limits<T>::max();
  template <class V> static V merge(V held, V incoming) { return larger(held, incoming); }
  template <class T> static T mergeOne(T held, T incoming) { return held > incoming ? held : incoming; }
};

// One extreme of each channel.
template <class Rule, class T, int channels> struct ChannelExtremes {
  std::array<T, channels> value;
  // Whether no integer can change those of the first `count` channels any more.
  bool settled(int count) const {
    return std::is_integral_v<T> &&
           std::all_of(value.begin(), value.begin() + count, [](T x) { return x == Rule::template end<T>; });
  }
};

// ---- Exact extremes: of integers, and of floats where NaN plays no part ----

// Vectors in turn whose lanes belong to one channel each. They begin with the first pixel.
template <class Rule, class T, int channels> class Held {
 public:
  using D = ExtremesTag<T>;
  static constexpr size_t lanes = hn::MaxLanes(D()), step = (channels == 3 ? 3 : 1) * lanes;

  explicit Held(const T* pixel) {
    const Repeated<channels * sizeof(T)> sixteen(pixel);
    for (size_t v = 0; v < vectors; ++v) {
      if constexpr (lanes * sizeof(T) == 16)
        vector[v] = hn::BitCast(D(), sixteen.at(v));
      else
        vector[v] = hn::BitCast(D(), hn::Combine(wide::Tag<uint8_t>(), sixteen.at(2 * v + 1), sixteen.at(2 * v)));
    }
  }
  void merge(const T* p) {
    for (size_t v = 0; v < vectors; ++v) vector[v] = Rule::merge(vector[v], hn::LoadU(D(), p + v * lanes));
  }
  void store(T* to) const {
    for (size_t v = 0; v < vectors; ++v) hn::StoreU(vector[v], D(), to + v * lanes);
  }
  std::array<T, channels> result() const {
    T all[step];
    store(all);
    // Integers by halves, which takes less. The order of floats would show in zeros with a sign.
    size_t n = step;
    if constexpr (std::is_integral_v<T>)
      for (; n > channels; n /= 2)
        for (size_t i = 0; i < n / 2; ++i) all[i] = Rule::mergeOne(all[i], all[i + n / 2]);
    std::array<T, channels> best;
    std::copy_n(all, channels, best.begin());
    for (size_t i = channels; i < n; ++i) best[i % channels] = Rule::mergeOne(best[i % channels], all[i]);
    return best;
  }
  // Whether merging the other would change nothing.
  bool covers(const Held& other) const {
    for (size_t v = 0; v < vectors; ++v)
      if (!hn::AllTrue(D(), Rule::merge(vector[v], other.vector[v]) == vector[v])) return false;
    return true;
  }

 private:
  static constexpr size_t vectors = step / lanes;
  hn::Vec<D> vector[vectors];
};

// Merges a row of n elements into each of what is held. Elements may count twice, so the last step may overlap the one
// before, and a short row is filled up with elements that are held already. With alongRow, which isn't unrolled, small
// images would take up to 40 % longer.
template <class T, class First, class... Others>
inline void takeRow(const T* row, size_t n, First& first, Others&... others) {
  constexpr size_t step = First::step;
  T filledUp[step];
  if (n < step) {
    first.store(filledUp);
    copyVector(row, filledUp, n);
    row = filledUp;
    n = step;
  }
#pragma GCC unroll 4
  for (size_t i = 0; i + step < n; i += step) first.merge(row + i), (others.merge(row + i), ...);
  first.merge(row + n - step), (others.merge(row + n - step), ...);
}

// Merges an image into the extremes known so far. What is held doesn't outlive the loops: the compiler would keep it in
// memory.
template <class T, int channels, class... Rules>
void takeRows(Image<const T> image, size_t length, int height, ChannelExtremes<Rules, T, channels>&... known) {
  [&](auto... held) {
    runRows(
        length, height, [&](size_t n, const T* row) { takeRow(row, n, held...); }, image);
    ((known.value = held.result()), ...);
  }(Held<Rules, T, channels>(known.value.data())...);
}

// ---- Extremes of float images, whose lanes decide what becomes of NaN and of zeros with a sign ----

template <class Rule, int channels> class FloatLanes {
 public:
  FloatLanes() { std::fill_n(held, turns, splat(Rule::template start<float>)); }

  void takeRow(const float* p, size_t n) {
#pragma GCC unroll 2
    for (; n >= 4 * turns; n -= 4 * turns, p += 4 * turns)
      for (size_t v = 0; v < turns; ++v) held[v] = Rule::merge(held[v], load(p + 4 * v));
    if (n == 0) return;
    if constexpr (channels == 1) {
      if (n & 4) held[0] = Rule::merge(held[0], load(p)), p += 4;
      if (n & 2) held[0] = Rule::merge(held[0], withStart(p, 2)), p += 2;
      if (n & 1) held[0] = Rule::merge(held[0], withStart(p, 1));
    } else {
      for (size_t v = 0; n > 0; ++v) {
        const size_t part = std::min<size_t>(n, 4);
        held[v] = Rule::merge(held[v], withStart(p, part));
        n -= part, p += part;
      }
    }
  }

  std::array<float, channels> result() const {
    auto merge = [](float a, float b) { return Rule::mergeOne(a, b); };
    float x[4], y[4], z[4];
    if constexpr (channels == 3) {
      store(held[0], x), store(held[1], y), store(held[2], z);
      return {merge(merge(x[3], z[1]), merge(y[2], x[0])), merge(merge(y[3], x[1]), merge(z[2], y[0])),
              merge(merge(z[3], y[1]), merge(x[2], z[0]))};
    } else {
      store(Rule::merge(held[0], held[1]), x);
      if constexpr (channels == 1)
        return {merge(merge(x[1], x[3]), merge(x[0], x[2]))};
      else
        return {x[0], x[1], x[2], x[3]};
    }
  }

 private:
  // The first n elements, filled up with what any other replaces.
  static Vec<float> withStart(const float* p, size_t n) {
    constexpr float start = Rule::template start<float>;
    static constexpr float behind[8] = {0, 0, 0, 0, start, start, start, start};
    return hn::Or(firstOf(p, n), load(behind + 4 - n));
  }

  // One and four channels take turns with two vectors; three channels fill three.
  static constexpr size_t turns = channels == 3 ? 3 : 2;
  Vec<float> held[turns];
};

// ---- Min, Max, MinMax ----

template <class T> void write(const T* results, int count, T* to) {
  std::memcpy(to, results, static_cast<size_t>(count) * sizeof(T));
}

// Of the first `written` channels.
template <int channels, class... Rules, class T, class... Result>
Status extremes(int written, const T* src, int step, RoiSize size, Result*... result) {
  if (Status s = firstError({pointers(src, result...), sides(size)})) return s;
  const Image image(src, step);
  const size_t length = static_cast<size_t>(size.width) * channels;
  if constexpr (std::is_same_v<T, float>) {
    [&](auto... held) {
      for (int y = 0; y < size.height; ++y) (held.takeRow(image.row(y), length), ...);
      (write(held.result().data(), written, result), ...);
    }(FloatLanes<Rules, channels>()...);
  } else {
    // Rows between two looks at whether any more of them can change anything.
    const int some = 1 + static_cast<int>(0x10000 / length);
    const auto pixel = loadOne<std::array<T, channels>>(src);
    [&](auto... known) {
      for (int y = 0, rows; y < size.height && !(known.settled(written) && ...); y += rows) {
        rows = std::min(some, size.height - y);
        takeRows(Image(image.row(y), step), length, rows, known...);
      }
      (write(known.value.data(), written, result), ...);
    }(ChannelExtremes<Rules, T, channels>{pixel}...);
  }
  return StatusOk;
}

// ---- MinIndx, MaxIndx ----

// The first place from the top and then from the left.
template <int channels, class Rule, class T>
Status extremesWithPlaces(int written, const T* src, int step, RoiSize size, T* value, int32_t* indexX,
                          int32_t* indexY) {
  if (Status s = firstError({pointers(src, value, indexX, indexY), sides(size)})) return s;
  const Image image(src, step);
  const size_t length = static_cast<size_t>(size.width) * channels;
  ChannelExtremes<Rule, T, channels> best{loadOne<std::array<T, channels>>(src)};
  std::array<int32_t, channels> row{};
  Held<Rule, T, channels> known(src);
  for (int y = 0; y < size.height && !best.settled(written); ++y) {
    auto held = known;
    takeRow(image.row(y), length, held);
    if (known.covers(held)) continue;
    const auto now = held.result();
    for (int c = 0; c < channels; ++c)
      if (now[c] != best.value[c]) best.value[c] = now[c], row[c] = y;
    known = Held<Rule, T, channels>(best.value.data());
  }
  for (int c = 0; c < written; ++c) {
    int32_t x = 0;
    auto at = [&](int32_t column) {
      return loadOne<T>(image.row(row[c]) + static_cast<size_t>(column) * channels + c);
    };
    while (x < size.width && at(x) != best.value[c]) ++x;
    storeOne<T>(best.value[c], value + c);
    indexX[c] = x < size.width ? x : 0;  // NaN equals nothing
    indexY[c] = row[c];
  }
  return StatusOk;
}

// ---- BlockMinMax ----

// Merges n floats of a row that begin at a column, in an order that shows with NaN and zeros: singly up to where an
// aligned row has a vector boundary, then in lanes, and singly again. Blocks of 16 x 16 have vectors from their first
// column.
template <class Rule> float mergePart(float held, const float* p, int column, int n, bool sixteen) {
  const int head = sixteen ? 0 : -column & 3, grain = sixteen ? 4 : 8;
  int i = 0;
  auto singly = [&](int end) {
    for (; i < end; ++i) held = Rule::mergeOne(held, loadOne<float>(p + i));
  };
  if (n >= head + grain) {
    singly(head);
    Vec<float> all = splat(held);
    for (const int end = n - (n - head) % grain; i < end; i += 4) all = Rule::merge(all, load(p + i));
    float lane[4];
    store(all, lane);
    held = Rule::mergeOne(Rule::mergeOne(lane[0], lane[2]), Rule::mergeOne(lane[1], lane[3]));
  }
  singly(n);
  return held;
}

// One extreme of each block, and of the whole image; the caller may want only one of the two.
template <class Rule, class T> class BlockExtremes {
 public:
  BlockExtremes(T* map, int step, T* global, T first) : map(map, step), global(global), most(first) {}

  // The j-th row of blocks.
  void add(int j, Image<const T> rows, RoiSize size, RoiSize block) {
    if (!map.first && !global) return;
    int i = 0;
    auto put = [&](T extreme) {
      if (map.first) storeOne<T>(extreme, map.row(j) + i++);
      most = Rule::mergeOne(most, extreme);
    };
    if constexpr (std::is_same_v<T, float>) {
      const bool sixteen = block.width == 16 && block.height == 16;
      for (int x = 0, n; x < size.width; x += n) {
        n = std::min(block.width, size.width - x);
        float held = loadOne<float>(rows.first + x);
        for (int y = 0; y < size.height; ++y) held = mergePart<Rule>(held, rows.row(y) + x, x, n, sixteen);
        put(held);
      }
    } else {
      // Down first, for many columns at a time, and then along.
      T columns[1024], held{};
      int missing = 0;  // columns of the block at hand
      for (int x = 0, n; x < size.width; x += n) {
        n = std::min<int>(std::size(columns), size.width - x);
        std::memcpy(columns, rows.first + x, n * sizeof(T));
        for (int y = 1; y < size.height; ++y) {
          const T* row = rows.row(y) + x;
#pragma GCC unroll 4
          for (int k = 0; k < n; ++k) columns[k] = Rule::mergeOne(columns[k], loadOne<T>(row + k));
        }
        for (int k = 0, some; k < n; k += some) {
          if (missing == 0) {
            held = columns[k];
            missing = std::min(block.width, size.width - x - k);
          }
          some = std::min(n - k, missing);
          missing -= some;
          for (int m = k; m < k + some; ++m) held = Rule::mergeOne(held, columns[m]);
          if (missing == 0) put(held);
        }
      }
    }
  }

  void writeGlobal() const {
    if (global) storeOne<T>(most, global);
  }

 private:
  Image<T> map;
  T* global;
  T most;
};

template <class T>
Status blockMinMax(const T* src, int srcStep, RoiSize size, T* minMap, int minStep, T* maxMap, int maxStep,
                   RoiSize block, T* globalMin, T* globalMax) {
  if (Status s = firstError({pointers(src), require(minMap || maxMap, StatusNullPointer), sides(size), sides(block)}))
    return s;
  const int64_t blocks = (int64_t(size.width) + block.width - 1) / block.width, bytes = sizeof(T);
  if (srcStep < size.width * bytes || (minMap && minStep < blocks * bytes) || (maxMap && maxStep < blocks * bytes))
    return StatusStepError;
  const Image image(src, srcStep);
  BlockExtremes<Minimum, T> smallest(minMap, minStep, globalMin, loadOne<T>(src));
  BlockExtremes<Maximum, T> largest(maxMap, maxStep, globalMax, loadOne<T>(src));
  for (int top = 0, j = 0, height; top < size.height; top += height, ++j) {
    height = std::min(block.height, size.height - top);
    const Image rows(image.row(top), srcStep);
    smallest.add(j, rows, {size.width, height}, block);
    largest.add(j, rows, {size.width, height}, block);
  }
  smallest.writeGlobal();
  largest.writeGlobal();
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

#define EXTREMES(type, T, Layout)                                                                                      \
  extern "C" Status ozriMin_##type##_##Layout##R(const T* src, int32_t srcStep, RoiSize roiSize, T* min) {             \
    return extremes<Layout::channels, Minimum>(Layout::written, src, srcStep, roiSize, min);                           \
  }                                                                                                                    \
  extern "C" Status ozriMax_##type##_##Layout##R(const T* src, int32_t srcStep, RoiSize roiSize, T* max) {             \
    return extremes<Layout::channels, Maximum>(Layout::written, src, srcStep, roiSize, max);                           \
  }                                                                                                                    \
  extern "C" Status ozriMinMax_##type##_##Layout##R(const T* src, int32_t srcStep, RoiSize roiSize, T* min, T* max) {  \
    return extremes<Layout::channels, Minimum, Maximum>(Layout::written, src, srcStep, roiSize, min, max);             \
  }                                                                                                                    \
  extern "C" Status ozriMinIndx_##type##_##Layout##R(const T* src, int32_t srcStep, RoiSize roiSize, T* min,           \
                                                     int32_t* indexX, int32_t* indexY) {                               \
    return extremesWithPlaces<Layout::channels, Minimum>(Layout::written, src, srcStep, roiSize, min, indexX, indexY); \
  }                                                                                                                    \
  extern "C" Status ozriMaxIndx_##type##_##Layout##R(const T* src, int32_t srcStep, RoiSize roiSize, T* max,           \
                                                     int32_t* indexX, int32_t* indexY) {                               \
    return extremesWithPlaces<Layout::channels, Maximum>(Layout::written, src, srcStep, roiSize, max, indexX, indexY); \
  }
EXTREMES(8u, uint8_t, C1)
EXTREMES(8u, uint8_t, C3)
EXTREMES(8u, uint8_t, C4)
EXTREMES(8u, uint8_t, AC4)
EXTREMES(16u, uint16_t, C1)
EXTREMES(16u, uint16_t, C3)
EXTREMES(16u, uint16_t, C4)
EXTREMES(16u, uint16_t, AC4)
EXTREMES(16s, int16_t, C1)
EXTREMES(16s, int16_t, C3)
EXTREMES(16s, int16_t, C4)
EXTREMES(16s, int16_t, AC4)
EXTREMES(32f, float, C1)
EXTREMES(32f, float, C3)
EXTREMES(32f, float, C4)
EXTREMES(32f, float, AC4)

#define BLOCK_MIN_MAX(name, T)                                                                                    \
  extern "C" Status name(const T* src, int32_t srcStep, RoiSize srcSize, T* minMap, int32_t minStep, T* maxMap,   \
                         int32_t maxStep, RoiSize blockSize, T* globalMin, T* globalMax) {                        \
    return blockMinMax(src, srcStep, srcSize, minMap, minStep, maxMap, maxStep, blockSize, globalMin, globalMax); \
  }
BLOCK_MIN_MAX(ozriBlockMinMax_8u_C1R, uint8_t)
BLOCK_MIN_MAX(ozriBlockMinMax_16u_C1R, uint16_t)
BLOCK_MIN_MAX(ozriBlockMinMax_16s_C1R, int16_t)
BLOCK_MIN_MAX(ozriBlockMinMax_32f_C1R, float)
