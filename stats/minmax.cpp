// The smallest and the largest element of each channel, of an image or of its blocks, and where they lie.
#include "ozri/minmax.h"

#include <algorithm>
#include <array>
#include <limits>

#include "core/checks.h"
#include "core/image.h"
#include "core/simd.h"

namespace ozri {
namespace {

// What is held stays only where it is smaller, or larger: of equal floats, and beside NaN, the incoming one wins.
struct Smallest {
  template <class T> static constexpr T start = std::numeric_limits<T>::max();
  template <class V> static V merge(V held, V incoming) { return hn::Min(held, incoming); }
  template <class T> static T mergeOne(T held, T incoming) { return held < incoming ? held : incoming; }
};
struct Largest {
  // lowest() and not min(), which for floats is the smallest positive normal number and would beat
  // every negative pixel.
  template <class T> static constexpr T start = std::numeric_limits<T>::lowest();
  template <class V> static V merge(V held, V incoming) { return hn::Max(held, incoming); }
  template <class T> static T mergeOne(T held, T incoming) { return held > incoming ? held : incoming; }
};

// ---- Exact extremes: of integers, and of floats where NaN plays no part ----

// Vectors in turn whose lanes belong to one channel each. They begin with the first pixel.
template <class Rule, class T, int channels> class Held {
 public:
  // A step must hold whole pixels and whole vectors. One and four channels fit a single vector;
  // three need three vectors, so with 16 lanes a step is 48 elements, or 16 pixels.
  static constexpr size_t step = (channels == 3 ? 3 : 1) * lanes<T>;

  // Repeats the first pixel through all lanes, so that element i belongs to channel i % channels
  // and no artificial start value can reach the result. The image must have at least one pixel.
  explicit Held(const T* pixel) {
    T all[step];
    for (size_t i = 0; i < step; ++i) all[i] = loadOne<T>(pixel + i % channels);
    for (size_t v = 0; v < vectors; ++v) vector[v] = load(all + v * lanes<T>);
  }
  // `p` has to point at the first channel of a pixel, or lanes would mix channels.
  void merge(const T* p) {
    for (size_t v = 0; v < vectors; ++v) vector[v] = Rule::merge(vector[v], load(p + v * lanes<T>));
  }
  // Folds the lanes back into one value per channel: the first pixel's lanes start, and each later
  // lane i merges into channel i % channels.
  std::array<T, channels> result() const {
    T all[step];
    for (size_t v = 0; v < vectors; ++v) store(vector[v], all + v * lanes<T>);
    std::array<T, channels> best;
    std::copy_n(all, channels, best.begin());
    for (size_t i = channels; i < step; ++i) best[i % channels] = Rule::mergeOne(best[i % channels], all[i]);
    return best;
  }
  // Compares lane by lane, not by final result. A lane may have changed although the extreme of
  // its channel did not, and a NaN lane makes even equal bits count as different.
  bool operator==(const Held& other) const {
    for (size_t v = 0; v < vectors; ++v)
      if (!hn::AllTrue(Tag<T>(), vector[v] == other.vector[v])) return false;
    return true;
  }

 private:
  static constexpr size_t vectors = step / lanes<T>;
  Vec<T> vector[vectors];
};

// Merges a row of n elements. Elements may count twice, so the last step may overlap the one before.
template <class T, class First, class... More>
inline void mergeRow(const T* row, size_t n, First& held, More&... more) {
  // `n` counts elements and is a positive multiple of the channels. A row shorter than a step is
  // repeated until it fills one: 5 elements become 0 1 2 3 4 0 1 and so on. Channels stay in their
  // lanes because the repeat is a whole number of pixels.
  constexpr size_t step = First::step;
  T padded[step];
  if (n < step) {
    for (size_t i = 0; i < step; ++i) padded[i] = loadOne<T>(row + i % n);
    row = padded;
    n = step;
  }
#pragma GCC unroll 4
  // The comparison is strict, so that the line after the loop has a full step left to do. With 40
  // elements and a step of 16, the loop merges at 0 and 16, and the last step begins at 24, still
  // on a pixel's first channel.
  for (size_t i = 0; i + step < n; i += step) held.merge(row + i), (more.merge(row + i), ...);
  held.merge(row + n - step), (more.merge(row + n - step), ...);
}

// ---- Extremes of float images, whose lanes decide what becomes of NaN and of zeros with a sign ----

template <class Rule> Vec<float> firstOf(const float* p, size_t n) {
  // Lanes beyond the n elements hold the rule's start value, which does not displace a finite
  // element.
  float lane[4] = {Rule::template start<float>, Rule::template start<float>, Rule::template start<float>,
                   Rule::template start<float>};
  // Copies n elements rather than loading four, which at the end of a row would read past it.
  std::memcpy(lane, p, n * sizeof(float));
  return load(lane);
}

// Merges in a fixed order of lanes and rows. Since a merge of equal values or with NaN returns the
// incoming one, another order could give a zero of the other sign or another answer beside NaN.
template <class Rule, int channels>
std::array<float, channels> extremesOfFloats(const float* src, ptrdiff_t step, RoiSize size) {
  // One and four channels take turns with two vectors; three channels fill three.
  constexpr size_t turns = channels == 3 ? 3 : 2;
  Vec<float> held[turns];
  for (auto& v : held) v = splat(Rule::template start<float>);
  for (int y = 0; y < size.height; ++y) {
    const float* p = Image(src, step).row(y);
    size_t left = static_cast<size_t>(size.width) * channels;
    // Whole turns first: 8 elements for one and four channels, 12 for three. Each vector thus sees
    // the same channels in the same lanes on every row.
    for (; left >= 4 * turns; left -= 4 * turns, p += 4 * turns)
      for (size_t v = 0; v < turns; ++v) held[v] = Rule::merge(held[v], load(p + 4 * v));
    if constexpr (channels == 1) {
      // At most 7 elements are left, and all go to the first vector: a row of 15 is merged as 8,
      // 4, 2 and 1.
      for (size_t part : {4, 2, 1})
        if (left >= part) held[0] = Rule::merge(held[0], firstOf<Rule>(p, part)), left -= part, p += part;
    } else {
      // The rest starts again at the first vector, as a turn does, so lanes keep their channels.
      // Five pixels of three channels are 15 elements: one turn of 12, then 3 in the first vector.
      // Fewer than a full turn is left, so `v` stays below `turns`.
      for (size_t v = 0; left > 0; ++v) {
        const size_t part = std::min<size_t>(left, 4);
        held[v] = Rule::merge(held[v], firstOf<Rule>(p, part));
        left -= part, p += part;
      }
    }
  }
  auto merge = [](float a, float b) { return Rule::mergeOne(a, b); };
  float x[4], y[4], z[4];
  // With two vectors, `z` repeats `y` and is not read.
  store(held[0], x), store(held[1], y), store(held[turns - 1], z);
  if constexpr (channels == 3) {
    // The three vectors hold elements 0 to 11 of a turn, so channel 0 sits at 0, 3, 6 and 9: x[0],
    // x[3], y[2] and z[1]. The nesting of the merges is part of the result for zeros and NaN.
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

// ---- Min, Max, MinMax ----

template <class T, class Results> void write(const Results& results, int count, T* to) {
  // The results hold every channel of a pixel, but `count` may be smaller, and the caller's array
  // then gets just the leading ones.
  std::memcpy(to, results.data(), static_cast<size_t>(count) * sizeof(T));
}

// Rules and result pointers pair up in order, as Smallest with min and Largest with max. Integers
// need one pass for all rules; floats take one pass for each rule, because each keeps its own
// order of merging.
template <class Layout, class... Rules, class T, class... Result>
Status extremes(const T* src, int step, RoiSize size, Result*... result) {
  // This has to come first: building Held reads the first pixel at once.
  if (Status s = firstError({pointers(src, result...), sides(size)})) return s;
  constexpr int channels = Layout::channels;
  if constexpr (std::is_same_v<T, float>) {
    (write(extremesOfFloats<Rules, channels>(src, step, size), Layout::written, result), ...);
  } else {
    [&](auto... held) {
      runRows(
          static_cast<size_t>(size.width) * channels, size.height,
          [&](size_t n, const T* row) { mergeRow(row, n, held...); }, Image(src, step));
      (write(held.result(), Layout::written, result), ...);
    }(Held<Rules, T, channels>(src)...);
  }
  return StatusOk;
}

// ---- MinIndx, MaxIndx ----

// The first place from the top and then from the left.
template <class Layout, class Rule, class T>
Status extremesWithPlaces(const T* src, int step, RoiSize size, T* value, int32_t* indexX, int32_t* indexY) {
  if (Status s = firstError({pointers(src, value, indexX, indexY), sides(size)})) return s;
  constexpr int channels = Layout::channels;
  const Image image(src, step);
  // The first pixel gives both the starting extremes and their place, row 0, so an image whose
  // later pixels are no better needs no update.
  Held<Rule, T, channels> held(src);
  auto best = held.result();
  std::array<int32_t, channels> row{};
  for (int y = 0; y < size.height; ++y) {
    const auto before = held;
    mergeRow(image.row(y), static_cast<size_t>(size.width) * channels, held);
    // A row that changed no lane cannot hold a new extreme, which spares folding the lanes for it.
    if (held == before) continue;
    const auto now = held.result();
    // The row is noted when a channel's value changes, so a tie keeps the upper row: row minima of
    // 7, 3 and 3 give row 1.
    for (int c = 0; c < channels; ++c)
      if (now[c] != best[c]) best[c] = now[c], row[c] = y;
  }
  for (int c = 0; c < Layout::written; ++c) {
    int32_t x = 0;
    // The passes above tell the row alone. The column is searched for afterwards, from the left,
    // so the first of equal elements is the one reported.
    auto at = [&](int32_t column) {
      return loadOne<T>(image.row(row[c]) + static_cast<size_t>(column) * channels + c);
    };
    while (x < size.width && at(x) != best[c]) ++x;
    storeOne<T>(best[c], value + c);
    indexX[c] = x < size.width ? x : 0;  // NaN equals nothing
    indexY[c] = row[c];
  }
  return StatusOk;
}

// ---- BlockMinMax ----

// Merges part of a row that begins at a column, in an order that shows with floats only: singly up to where an aligned
// row has a vector boundary, then in lanes, and singly again. Blocks of 16 x 16 have vectors from their first column.
template <class Rule, class T> T mergePart(T held, const T* p, int column, int n, bool sixteen) {
  // Floats go through lanes in groups of 8 elements, even where a vector is narrower, unless the
  // block is 16 x 16. What doesn't fill a group is merged singly.
  constexpr int wide = lanes<T>, unit = std::is_same_v<T, float> ? 8 : wide;
  // The outer remainder turns a full vector into 0: with 4 lanes, column 6 needs 2 single elements
  // and column 8 none.
  const int head = sixteen ? 0 : (wide - column % wide) % wide;
  const int grain = sixteen ? wide : unit;
  int i = 0;
  auto singly = [&](int end) {
    for (; i < end; ++i) held = Rule::mergeOne(held, loadOne<T>(p + i));
  };
  // Parts too short for the head and one group skip the lanes altogether. With 4 float lanes,
  // column 6 and n = 21, elements 0 and 1 go singly, 2 to 17 in lanes, and 18 to 20 singly.
  if (n >= head + grain) {
    singly(head);
    // The value so far fills all lanes, so that folding them needs no separate merge with the
    // head.
    Vec<T> all = splat(held);
    for (const int end = n - (n - head) % grain; i < end; i += wide) all = Rule::merge(all, load(p + i));
    T lane[wide];
    store(all, lane);
    // Folds the upper half onto the lower: of 4 lanes, 2 onto 0 and 3 onto 1, then 1 onto 0.
    for (int half = wide / 2; half > 0; half /= 2)
      for (int l = 0; l < half; ++l) lane[l] = Rule::mergeOne(lane[l], lane[l + half]);
    held = lane[0];
  }
  singly(n);
  return held;
}

// Writes one extreme per block, and the extreme of those as the global one. Without a map it does
// nothing, not even for `global`, which the caller then finds by itself.
template <class Rule, class T>
void mapBlocks(const T* src, int srcStep, RoiSize size, T* map, int mapStep, RoiSize block, T* global) {
  if (!map) return;
  const Image image(src, srcStep);
  const bool sixteen = block.width == 16 && block.height == 16;
  T most = loadOne<T>(src);
  // Steps are cut to what is left, so `top` and `left` end exactly at the image's sides and can't
  // overflow with huge blocks. A width of 10 in blocks of 4 gives columns 0, 4 and 8, the last
  // block 2 wide.
  for (int top = 0, j = 0; top < size.height; top += std::min(block.height, size.height - top), ++j)
    for (int left = 0, i = 0; left < size.width; left += std::min(block.width, size.width - left), ++i) {
      const int width = std::min(block.width, size.width - left),
                bottom = top + std::min(block.height, size.height - top);
      // Starts from the block's own first element, which the loop merges once more without
      // changing the extreme.
      T held = loadOne<T>(image.row(top) + left);
      for (int y = top; y < bottom; ++y) held = mergePart<Rule>(held, image.row(y) + left, left, width, sixteen);
      storeOne<T>(held, Image(map, mapStep).row(j) + i);
      most = Rule::mergeOne(most, held);
    }
  if (global) storeOne<T>(most, global);
}

template <class T>
Status blockMinMax(const T* src, int srcStep, RoiSize size, T* minMap, int minStep, T* maxMap, int maxStep,
                   RoiSize block, T* globalMin, T* globalMax) {
  if (Status s = firstError({pointers(src), require(minMap || maxMap, StatusNullPointer), sides(size), sides(block)}))
    return s;
  // Rounds up, since a partial block has an entry too: 10 columns in blocks of 4 make (10 + 3) / 4
  // = 3. The sum and the byte counts below are 64-bit, so large sides don't overflow. Division
  // relies on the check of `block` above.
  const int64_t blocks = (int64_t(size.width) + block.width - 1) / block.width, bytes = sizeof(T);
  if (srcStep < size.width * bytes || (minMap && minStep < blocks * bytes) || (maxMap && maxStep < blocks * bytes))
    return StatusStepError;
  // An extreme of the whole image without a map of its own is found like any other.
  if (globalMin && !minMap) extremes<C1, Smallest>(src, srcStep, size, globalMin);
  if (globalMax && !maxMap) extremes<C1, Largest>(src, srcStep, size, globalMax);
  mapBlocks<Smallest>(src, srcStep, size, minMap, minStep, block, globalMin);
  mapBlocks<Largest>(src, srcStep, size, maxMap, maxStep, block, globalMax);
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// `type` only goes into the function names, while T and Layout pick the templates: 8u, uint8_t and
// C1 give ozriMin_8u_C1R and its four companions.
#define MIN_AND_MAX(type, T, Layout)                                                                                  \
  extern "C" Status ozriMin_##type##_##Layout##R(const T* src, int32_t srcStep, RoiSize roiSize, T* min) {            \
    return extremes<Layout, Smallest>(src, srcStep, roiSize, min);                                                    \
  }                                                                                                                   \
  extern "C" Status ozriMax_##type##_##Layout##R(const T* src, int32_t srcStep, RoiSize roiSize, T* max) {            \
    return extremes<Layout, Largest>(src, srcStep, roiSize, max);                                                     \
  }                                                                                                                   \
  extern "C" Status ozriMinMax_##type##_##Layout##R(const T* src, int32_t srcStep, RoiSize roiSize, T* min, T* max) { \
    return extremes<Layout, Smallest, Largest>(src, srcStep, roiSize, min, max);                                      \
  }                                                                                                                   \
  extern "C" Status ozriMinIndx_##type##_##Layout##R(const T* src, int32_t srcStep, RoiSize roiSize, T* min,          \
                                                     int32_t* indexX, int32_t* indexY) {                              \
    return extremesWithPlaces<Layout, Smallest>(src, srcStep, roiSize, min, indexX, indexY);                          \
  }                                                                                                                   \
  extern "C" Status ozriMaxIndx_##type##_##Layout##R(const T* src, int32_t srcStep, RoiSize roiSize, T* max,          \
                                                     int32_t* indexX, int32_t* indexY) {                              \
    return extremesWithPlaces<Layout, Largest>(src, srcStep, roiSize, max, indexX, indexY);                           \
  }
MIN_AND_MAX(8u, uint8_t, C1)
MIN_AND_MAX(8u, uint8_t, C3)
MIN_AND_MAX(8u, uint8_t, C4)
MIN_AND_MAX(8u, uint8_t, AC4)
MIN_AND_MAX(16u, uint16_t, C1)
MIN_AND_MAX(16u, uint16_t, C3)
MIN_AND_MAX(16u, uint16_t, C4)
MIN_AND_MAX(16u, uint16_t, AC4)
MIN_AND_MAX(16s, int16_t, C1)
MIN_AND_MAX(16s, int16_t, C3)
MIN_AND_MAX(16s, int16_t, C4)
MIN_AND_MAX(16s, int16_t, AC4)
MIN_AND_MAX(32f, float, C1)
MIN_AND_MAX(32f, float, C3)
MIN_AND_MAX(32f, float, C4)
MIN_AND_MAX(32f, float, AC4)

#define BLOCK_MIN_MAX(type, T)                                                                                    \
  extern "C" Status ozriBlockMinMax_##type##_C1R(const T* src, int32_t srcStep, RoiSize srcSize, T* minMap,       \
                                                 int32_t minStep, T* maxMap, int32_t maxStep, RoiSize blockSize,  \
                                                 T* globalMin, T* globalMax) {                                    \
    return blockMinMax(src, srcStep, srcSize, minMap, minStep, maxMap, maxStep, blockSize, globalMin, globalMax); \
  }
BLOCK_MIN_MAX(8u, uint8_t)
BLOCK_MIN_MAX(16u, uint16_t)
BLOCK_MIN_MAX(16s, int16_t)
BLOCK_MIN_MAX(32f, float)
