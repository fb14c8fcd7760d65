// One plain reference for functions that put pixels or their channels in another order: a rule says where each channel
// of the destination comes from, and every other byte of it stays.
#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <string>

#include "ozri.h"
#include "tests/rig/guarded.h"

// Bytes, whatever the elements are: a float that went through a float register would show.
using Bytes = GuardedImage<uint8_t>;

struct Place {
  int x, y, channel;
};
inline constexpr Place stays{0, 0, -1};

struct Reordering {
  std::string name;
  int element;   // bytes of an element
  int from, to;  // channels of the source and of the destination
  std::vector<int> widths, heights;
  // Where a channel of pixel (x, y) comes from, in a destination of a size.
  std::function<Place(int x, int y, int channel, RoiSize)> rule = {};
  // The size is that of the destination. In place, dst begins as the source.
  std::function<Status(Bytes& src, Bytes& dst, RoiSize)> call = {};
  bool inPlace = false;
  bool turned = false;  // the source is as wide as the destination is high
  int padding = 5;      // bytes between the rows, in half of the images
};

inline void check(const Reordering& r) {
  std::mt19937 random(1);
  auto draw = [&] { return static_cast<uint8_t>(random()); };
  for (int width : r.widths)
    for (int height : r.heights)
      for (auto [srcPadding, dstPadding] : {std::pair(0, 0), {r.padding, r.padding}, {0, r.padding}, {r.padding, 0}})
        for (auto guard : {GuardedBlock::Behind, GuardedBlock::Before}) {
          if (r.inPlace && srcPadding != dstPadding) continue;
          Bytes src(r.turned ? height : width, r.turned ? width : height, r.from * r.element, srcPadding, guard);
          Bytes dst(width, height, r.to * r.element, dstPadding, guard);
          Bytes expected(width, height, r.to * r.element, dstPadding);
          src.fill(draw);
          if (r.inPlace)
            dst.restore(src.bytes());
          else
            dst.fill(draw);
          expected.restore(dst.bytes());
          for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
              for (int c = 0; c < r.to; ++c) {
                const Place place = r.rule(x, y, c, {width, height});
                for (int b = 0; b < r.element && place.channel >= 0; ++b)
                  expected.set(x, y, c * r.element + b, src.get(place.x, place.y, place.channel * r.element + b));
              }
          ASSERT_EQ(r.call(src, dst, {width, height}), StatusOk) << r.name;
          ASSERT_EQ(dst.bytes(), expected.bytes()) << r.name << " " << width << "x" << height << " paddings "
                                                   << srcPadding << ", " << dstPadding << " guard " << guard;
        }
}

// An image of bytes as the arguments of a function that takes another type.
#define IMAGE_AS(T, image) reinterpret_cast<T*>((image).data()), (image).step
