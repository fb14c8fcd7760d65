// Regions, masks and border words on which filters over rectangles are tested: masks with odd and even sides, wider and
// taller than the region too, and every combination of sides in memory.
#pragma once

#include <gtest/gtest.h>

#include <sstream>
#include <string>
#include <vector>

#include "ozri/types.h"
#include "tests/rig/elements.h"
#include "tests/rig/surrounded.h"

// Calls the given work for 520 cases, five for each pair of mask and region size, with a border
// word and a seed, and MaskFilter::check uses this to compare a filter with a rule worked out
// pixel by pixel. As 7 and 16 share no factor, 16 seeds in a row give all 16 combinations of
// sides, which sit above the base from bit 4 up. Seed 1 gives sides 7 over BorderMirror, and every
// fifth seed gives plain BorderInMemory. Contents, padding and placement follow from the seed too,
// so a case can be repeated from its number.
template <class Work> void forMasks(Work work) {
  const RoiSize masks[] = {{1, 1}, {3, 3}, {2, 2}, {5, 5},   {3, 1},  {1, 3}, {1, 2},
                           {2, 1}, {4, 4}, {7, 6}, {15, 15}, {6, 24}, {40, 2}};
  const RoiSize sizes[] = {{1, 1}, {2, 3}, {5, 1}, {16, 7}, {17, 35}, {9, 40}, {43, 8}, {1301, 2}};
  const BorderType bases[] = {BorderReplicate, BorderMirror, BorderConstant};
  unsigned seed = 0;
  for (RoiSize mask : masks)
    for (RoiSize size : sizes)
      for (int i = 0; i < 5; ++i) {
        const int sides = ++seed * 7 % 16;
        work(size, mask, seed % 5 == 0 ? BorderInMemory : bases[seed % 3] | BorderType(sides << 4), seed);
      }
}

inline std::string describe(RoiSize size, RoiSize mask, BorderType border) {
  std::ostringstream text;
  text << size.width << 'x' << size.height << ", mask " << mask.width << 'x' << mask.height << ", border 0x" << std::hex
       << border;
  return text.str();
}

// The exact sum of a window, for one channel.
template <class T> double sumAround(const Surrounded<T>& image, RoiSize mask, int x, int y, int channel) {
  const Reaches reach = Reaches::of(mask);
  double sum = 0;
  for (int v = -reach.top; v <= reach.bottom; ++v)
    for (int u = -reach.left; u <= reach.right; ++u) sum += image.at(x + u, y + v, channel);
  return sum;
}

// The same with a weight for each pixel, row by row.
using Weights = std::vector<int>;
// The first weight belongs to the top left pixel of the window, so weights are not mirrored. There
// must be one for each pixel of the window, as the pointer runs on unchecked.
template <class T, class Weight>
double weightedSum(const Surrounded<T>& image, RoiSize mask, const std::vector<Weight>& weights, int x, int y,
                   int channel) {
  const Reaches reach = Reaches::of(mask);
  double sum = 0;
  const Weight* weight = weights.data();
  for (int v = -reach.top; v <= reach.bottom; ++v)
    for (int u = -reach.left; u <= reach.right; ++u) sum += *weight++ * double(image.at(x + u, y + v, channel));
  return sum;
}

// The weights of a column times those of a row.
inline Weights product(const Weights& down, const Weights& along) {
  Weights all;
  // {1, 2} down and {3, 4} along give 3, 4, 6, 8, the order in which weightedSum reads them.
  for (int d : down)
    for (int a : along) all.push_back(d * a);
  return all;
}

// Holds a filter against rule(image, mask, x, y, channel), and in place too if that is to work. values(seed) fills the
// image.
template <class T, class Dst> struct MaskFilter {
  std::string name;
  // Channels from written on take no result, and check demands that the filter leaves them as they
  // were.
  int channels, written;
  Status (*bufferSize)(RoiSize, RoiSize, DataType, int32_t, int32_t*);
  Status (*filter)(const T*, int32_t, Dst*, int32_t, RoiSize, RoiSize, BorderType, const T*, void*);

  template <class Rule> void check(bool inPlace, Rule rule) const {
    check(inPlace, rule, [](unsigned seed) { return Summable<T>(seed); });
  }
  template <class Rule, class Fill> void check(bool inPlace, Rule rule, Fill values) const {
    forMasks([&](RoiSize size, RoiSize mask, BorderType border, unsigned seed) {
      const T value[] = {T(-3), 77, 200, 5};
      Surrounded<T> src(size, channels, Reaches::of(mask), border, value, seed % 3,
                        seed % 2 ? GuardedBlock::Behind : GuardedBlock::Before);
      src.fill(values(seed));
      GuardedImage<Dst> dst(size.width, size.height, channels, seed % 5),
          wanted(size.width, size.height, channels, seed % 5);
      dst.fill(Values<Dst>(~seed));
      // Both images start with equal bytes, padding included, and only the written channels of the
      // region are then replaced by the rule. A stray write anywhere else in dst therefore shows
      // in the comparison of bytes.
      wanted.restore(dst.bytes());
      for (int y = 0; y < size.height; ++y)
        for (int x = 0; x < size.width; ++x)
          for (int c = 0; c < written; ++c) wanted.set(x, y, c, rule(src, mask, x, y, c));

      int32_t bytes = 0;
      // A failed assertion leaves only this lambda, so forMasks goes on with the next case.
      ASSERT_EQ(bufferSize(size, mask, typeOf<T>, channels, &bytes), StatusOk);
      const GuardedBlock buffer(bytes);
      ASSERT_EQ(filter(IMAGE(src), IMAGE(dst), size, mask, border, value, buffer.data()), StatusOk);
      ASSERT_TRUE(dst.bytes() == wanted.bytes()) << name << ' ' << describe(size, mask, border);

      if constexpr (std::is_same_v<T, Dst>) {
        if (!inPlace) return;
        Surrounded<T> image(size, channels, Reaches::of(mask), border, value, seed % 3);
        // The first run left src unchanged as input, so its bytes serve again for the run in
        // place.
        image.image.restore(src.image.bytes());
        ASSERT_EQ(filter(IMAGE(image), IMAGE(image), size, mask, border, value, buffer.data()), StatusOk);
        // From here on src is the expected image: results inside the region, and the old contents
        // around it and in unwritten channels, which a run in place must keep.
        for (int y = 0; y < size.height; ++y)
          for (int x = 0; x < size.width; ++x)
            for (int c = 0; c < written; ++c) src.set(x, y, c, wanted.get(x, y, c));
        ASSERT_TRUE(image.image.bytes() == src.image.bytes()) << name << " in place " << describe(size, mask, border);
      }
    });
  }
};
