// Resizes an image tile by tile as callers do, where every byte too many shows: the source has no more around it than
// its border promises, and each call gets exactly the buffer that the query reported. Queries, initialisations and now
// and then calls come in a rounding mode of their own.
#pragma once

#include <gtest/gtest.h>

#include <algorithm>

#include "ozri.h"
#include "tests/rig/guarded.h"
#include "tests/rig/rounding.h"
#include "tests/rig/trapping.h"

// An image that goes on in memory on the sides that the border names, by as many pixels as the resize may read.
template <class T> class Source {
 public:
  Source(RoiSize size, int channels, BorderType border, BorderSize reach, GuardedBlock::Side guard)
      : size(size),
        left(border & BorderInMemoryLeft ? reach.borderLeft : 0),
        top(border & BorderInMemoryTop ? reach.borderTop : 0),
        right(border & BorderInMemoryRight ? reach.borderRight : 0),
        bottom(border & BorderInMemoryBottom ? reach.borderBottom : 0),
        memory(left + size.width + right, top + size.height + bottom, channels, sizeof(T), guard) {
    memory.fill(Summable<T>(size.width * 31 + size.height));
  }

  // Beyond the sides where the image ends its last pixels repeat.
  T get(int x, int y, int channel) const {
    return memory.get(std::clamp(x, -left, size.width - 1 + right) + left,
                      std::clamp(y, -top, size.height - 1 + bottom) + top, channel);
  }
  const T* pixel(Point at) const { return memory.pixel(at.x + left, at.y + top); }
  int step() const { return memory.step; }

  const RoiSize size;

 private:
  const int left, top, right, bottom;
  GuardedImage<T> memory;
};

// The queries that belong to a function.
struct ResizeQueries {
  decltype(&ozriResizeGetBufferSize_8u) bufferSize;
  decltype(&ozriResizeGetSrcOffset_8u) srcOffset;
  decltype(&ozriResizeGetBorderSize_8u) borderSize;
};
inline constexpr ResizeQueries plain{ozriResizeGetBufferSize_8u, ozriResizeGetSrcOffset_8u, ozriResizeGetBorderSize_8u};
inline constexpr ResizeQueries wide{ozriResizeGetBufferSize_L, ozriResizeGetSrcOffset_L, ozriResizeGetBorderSize_L};
inline constexpr ResizeQueries of64f{ozriResizeGetBufferSize_64f, ozriResizeGetSrcOffset_64f,
                                     ozriResizeGetBorderSize_64f};

// Elements of an image are what they were, or next to it.
template <class T> void expectNearly(const GuardedImage<T>& image, const std::vector<unsigned char>& before) {
  for (int y = 0; y < image.height; ++y)
    for (int i = 0; i < image.width * image.channels; ++i) {
      T was;
      std::memcpy(&was, before.data() + y * image.step + i * sizeof(T), sizeof was);
      ASSERT_NEAR(image.get(0, y, i), was, 1) << "element " << i << " of row " << y << " in another rounding mode";
    }
}

// What call() returns. Now and then it fills the images in another rounding mode first.
template <class Call, class... T> Status inAnotherModeToo(Call call, const GuardedImage<T>&... images) {
  static unsigned calls = 0;
  if (++calls % 4 != 0) return call();
  EXPECT_GE(roundingAnyhow(call), StatusOk);
  const auto compare = [&](const auto&... before) {
    const Status status = call();
    (expectNearly(images, before), ...);
    return status;
  };
  return compare(images.bytes()...);
}

// Calls fill(tile) for every tile of the destination; the last ones of a row or column may be smaller.
template <class Fill> void forTiles(RoiSize dst, RoiSize tile, Fill fill) {
  for (int y = 0; y < dst.height; y += tile.height)
    for (int x = 0; x < dst.width; x += tile.width)
      fill(Rect{x, y, std::min(tile.width, dst.width - x), std::min(tile.height, dst.height - y)});
}

// resize has the arguments of the exported functions. `steady`: its sums are about the same in any rounding mode.
template <class T, class Resize>
void resizeTile(Resize resize, const ResizeQueries& query, const void* spec, const Source<T>& src, BorderType border,
                const GuardedImage<T>& dst, Rect tile, bool steady = true) {
  const RoiSize size{tile.width, tile.height};
  const Point offset{tile.x, tile.y};
  Point from;
  int32_t bytes;
  ASSERT_EQ(roundingAnyhow([&] { return query.srcOffset(spec, offset, &from); }), StatusOk);
  ASSERT_EQ(roundingAnyhow([&] { return query.bufferSize(spec, size, dst.channels, &bytes); }), StatusOk);
  const GuardedBlock buffer(bytes);
  fillSignalling(buffer.data(), bytes);
  const auto call = [&] {
    return trapping([&] {
      return resize(src.pixel(from), src.step(), dst.pixel(tile.x, tile.y), dst.step, offset, size, border, nullptr,
                    spec, buffer.data());
    });
  };
  ASSERT_EQ(steady ? inAnotherModeToo(call, dst) : call(), StatusOk);
}
