// What the two arithmetics of super-sampling share: floats (superfloats.cpp), and integers for the most common
// reductions (superquarters.cpp). Both add up the rows that a position covers, and then the pixels in the sum.
#pragma once

#include "core/simd.h"
#include "resize/supersample.h"

namespace ozri {

// The source pixels that a position covers. Only the first and the last may be covered in part.
struct CoveredPixels {
  CoveredPixels(const SuperAxis& axis, int position)
      : first(axis.first(position)), count(axis.span), weights(axis.weights + axis.entry(position)) {
    for (; *weights == 0; ++weights, ++first) --count;
    while (weights[count - 1] == 0) --count;  // these may not exist
  }
  int first, count;
  const float* weights;
};

// What turns the sum of all that a pixel covers into its mean.
inline float scaleOfSums(const SuperAxis& columns, const SuperAxis& rows, int channels) {
  const float down = static_cast<float>(rows.dstPeriod) / static_cast<float>(rows.srcPeriod);
  const float across = static_cast<float>(columns.dstPeriod) / static_cast<float>(columns.srcPeriod);
  const bool third = columns.srcPeriod == 3 && columns.dstPeriod == 1 && channels != 3;
  return third ? down / 3 : across * down;
}

// The first halves of both, or of their halves: pixels of two channels.
template <class V> [[gnu::always_inline]] inline V twoPixels(V a, V b) {
  const hn::DFromV<V> tag;
  const hn::Repartition<double, hn::DFromV<V>> pairs;
  return hn::BitCast(tag, hn::InterleaveLower(pairs, hn::BitCast(pairs, a), hn::BitCast(pairs, b)));
}

// Reductions such as 2:1, 3:2, 4:1 and 5:4 cover every pixel in whole quarters. Counted in those, sums of integers are
// exact, in floats as in integers.
inline bool coversQuarters(const SuperAxis& axis) {
  return (axis.dstPeriod == 1 || axis.dstPeriod == 2 || axis.dstPeriod == 4) && axis.span <= 8;
}

namespace wide {

// four(a) and, where vectors have two halves, four(b) behind it.
template <class Four>
[[gnu::always_inline]] inline Vec<float> eachFour(size_t a, [[maybe_unused]] size_t b, Four four) {
  if constexpr (vectorSize == 16)
    return four(a);
  else
    return hn::Combine(Tag<float>(), four(b), four(a));
}

// sums(a, b) gives, as floats, the results from a four on in the first half of a vector, and from b on in the second,
// if there is one: four elements, or with three channels a pixel and something beside it. Times the scale, they are
// means, and so never beyond the range of integers.
template <int channels, class T, class Sums> void writeMeans(size_t pixels, T* dst, float scale, Sums sums) {
  // Narrowing puts part j of the first halves and part j of the second ones in order.
  constexpr size_t parts = 4 / sizeof(T), fours = lanes<T> / 4;
  const Vec<float> scales = splat(scale);
  const auto vector = [=] [[gnu::always_inline]] (size_t first, size_t count) {
    const auto mean = [=] [[gnu::always_inline]] (size_t j) {
      return j < count ? sums(first + j, first + (j + parts < count ? j + parts : j)) * scales : scales;
    };
    const auto two = [=] [[gnu::always_inline]] (size_t j) {
      return Pair<int32_t>{roundByMode(mean(j)), roundByMode(mean(j + 1))};
    };
    Vec<T> all;
    if constexpr (sizeof(T) == 4)
      all = mean(0);
    else if constexpr (sizeof(T) == 2)
      all = narrow<T>(two(0));
    else
      all = narrow<T>({narrow<int16_t>(two(0)), narrow<int16_t>(two(2))});
    if constexpr (channels != 3 || sizeof(T) == 4) return all;
    // Three elements of every four.
    constexpr auto rule = [](int i) {
      const int size = sizeof(T), element = i / size;
      return (element / 3 * 4 + element % 3) * size % 16 + i % size;
    };
    return bits<T>(hn::TableLookupBytes(bits<uint8_t>(all), byteVector<rule>()));
  };
  constexpr size_t part = channels == 3 ? 3 : 4, each = fours * part;
  const size_t length = pixels * channels;
  size_t done = 0, i = 0;
  // What a store writes beyond its own pixels, the next ones replace.
  for (; done + lanes<T> <= length; done += each, i += fours)
    storeHalves(vector(i, fours), dst + done, dst + done + each / 2);
  for (; done < length; done += each, i += fours) {
    const size_t some = std::min(length - done, each);
    T last[lanes<T>];
    storeHalves(vector(i, (some + part - 1) / part), last, last + each / 2);
    std::memcpy(dst + done, last, some * sizeof(T));
  }
}

// The sum of the rows that a position covers, times rows.dstPeriod. Sum is float, or for bytes int16_t too; sums have
// room for whole vectors.
template <class T, class Sum>
void addQuarters(Image<const T> src, const SuperAxis& rows, int position, size_t length, Sum* sums);

// All of a tile that covers quarters along both axes.
void superSampleQuarters(const Tile<uint8_t>& tile, const SuperAxis& columns, const SuperAxis& rows);

}  // namespace wide

// All of any tile.
template <class T> void superSampleFloats(const Tile<T>& tile, const SuperAxis& columns, const SuperAxis& rows);

}  // namespace ozri
