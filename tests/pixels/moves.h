// One plain reference for functions that move pixels: channels go from places in the source to places in the
// destination, everywhere or where a mask says so, and every other byte of the destination stays.
#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

#include "ozri.h"
#include "tests/rig/guarded.h"

// Bytes, whatever the elements are: a float that went through a float register would show.
using Bytes = GuardedImage<uint8_t>;

// Where an image keeps its channels: side by side in one image, or each in a plane of its own.
struct Kept {
  int images, channels;
};
inline constexpr Kept interleaved(int channels) { return {1, channels}; }
inline constexpr Kept planar(int channels) { return {channels, 1}; }

struct Move {
  int element;  // bytes of an element
  Kept from, to;
  int count;      // how many channels move
  int first = 0;  // the first of them, in images that have several
  bool masked = false;
  bool constant = false;  // the source's pixels are all alike
};

class Moved {
 public:
  Moved(Kept kept, int element, int width, int height, int padding, GuardedBlock::Side guard, unsigned seed)
      : kept(kept), element(element) {
    std::mt19937 random(seed);
    for (int i = 0; i < kept.images; ++i) {
      images.emplace_back(width, height, kept.channels * element, padding, guard);
      images.back().fill([&] { return static_cast<uint8_t>(random()); });
    }
  }
  Bytes& image(int channel = 0) { return images[kept.images > 1 ? channel : 0]; }
  // The byte of its pixel at which a channel begins.
  int place(int channel) const { return kept.images > 1 ? 0 : std::min(channel, kept.channels - 1) * element; }
  template <class T> T* at(int channel = 0) { return reinterpret_cast<T*>(image(channel).data() + place(channel)); }
  int step() { return images[0].step; }
  template <class T> std::vector<T*> planes() {
    std::vector<T*> all;
    for (Bytes& plane : images) all.push_back(reinterpret_cast<T*>(plane.data()));
    return all;
  }

  std::vector<Bytes> images;

 private:
  Kept kept;
  int element;
};

using Call = std::function<Status(Moved& src, Moved& dst, RoiSize, Bytes& mask)>;

inline void check(const std::string& name, Move move, Call call) {
  unsigned seed = 0;
  for (int width : {1, 2, 3, 5, 6, 7, 15, 16, 17, 31, 33, 48, 63, 64, 65, 97, 161})
    for (int padding : {0, 5})
      for (auto guard : {GuardedBlock::Behind, GuardedBlock::Before}) {
        const int height = 3;
        Moved src(move.from, move.element, width, height, padding, guard, ++seed);
        Moved dst(move.to, move.element, width, height, padding, guard, ++seed);
        Bytes mask(width, height, 1, padding, guard);
        // Runs of selected pixels, of others, and of both.
        std::mt19937 random(++seed);
        for (int y = 0; y < height; ++y)
          for (int x = 0; x < width; ++x) {
            const int kind = (x / 40 + y) % 3;
            mask.set(x, y, 0, kind == 0 ? 0 : kind == 1 ? 1 + random() % 255 : (random() & 1) * 128);
          }
        if (move.constant)
          for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
              for (int b = 0; b < src.image().channels; ++b) src.image().set(x, y, b, src.image().get(0, 0, b));

        Moved expected(move.to, move.element, width, height, padding, guard, 0);
        for (size_t i = 0; i < dst.images.size(); ++i) expected.images[i].restore(dst.images[i].bytes());
        for (int y = 0; y < height; ++y)
          for (int x = 0; x < width; ++x)
            for (int c = move.first; c < move.first + move.count; ++c)
              for (int b = 0; b < move.element; ++b)
                if (!move.masked || mask.get(x, y))
                  expected.image(c).set(x, y, expected.place(c) + b, src.image(c).get(x, y, src.place(c) + b));

        ASSERT_EQ(call(src, dst, {width, height}, mask), StatusOk) << name;
        for (size_t i = 0; i < dst.images.size(); ++i)
          ASSERT_EQ(dst.images[i].bytes(), expected.images[i].bytes())
              << name << " width " << width << " padding " << padding << " plane " << i;
      }
}
