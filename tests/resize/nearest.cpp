/*
 * Checks nearest-neighbour resizing by computing in exact integers which source pixel each
 * destination pixel must equal. Each check prepares a specification, resizes tile by tile into one
 * image and compares the pixels after the last tile. The element type and channels come from the
 * function under test, while the specification is made by the 8u functions for all of them.
 */
#include <numeric>

#include "tests/resize/tiles.h"

namespace {

// Whole pixels, whose bits arrive unchanged. A centre between two pixels takes the lower one.
template <class T> struct Nearest {
  int channels;
  Status (*resize)(const T*, int32_t, T*, int32_t, Point, RoiSize, const void*, void*);

  void check(RoiSize srcSize, RoiSize dstSize, RoiSize tile) const {
    int32_t specSize, initSize;
    ASSERT_EQ(roundingAnyhow([&] {
                return ozriResizeGetSize_8u(srcSize, dstSize, InterpolationNearest, 0, &specSize, &initSize);
              }),
              StatusOk);
    const GuardedBlock spec(specSize);
    ASSERT_EQ(roundingAnyhow([&] { return ozriResizeNearestInit_8u(srcSize, dstSize, spec.data()); }), StatusOk);
    const Source<T> src(srcSize, channels, BorderReplicate, {}, GuardedBlock::Behind);
    const GuardedImage<T> dst(dstSize.width, dstSize.height, channels, 2 * sizeof(T));
    // These functions take no border arguments, so this adapter accepts and drops them to fit what
    // resizeTile calls.
    const auto within = [this](const T* src, int32_t srcStep, T* dst, int32_t dstStep, Point at, RoiSize size,
                               BorderType, const T*, const void* spec,
                               void* buffer) { return resize(src, srcStep, dst, dstStep, at, size, spec, buffer); };
    forTiles(dstSize, tile, [&](Rect t) { resizeTile(within, plain, spec.data(), src, BorderReplicate, dst, t); });
    // The centre lies at (2i + 1) * src / (2 * dst), counted from the left edge of the source.
    // Subtracting 1 moves a centre that falls exactly between two pixels to the lower one: from 40
    // to 20, position 0 gives 39 / 40 = 0, where 40 / 40 would give 1. The result stays within 0
    // to src - 1.
    const auto source = [](int i, int src, int dst) { return (int64_t(2 * i + 1) * src - 1) / (2 * dst); };
    for (int y = 0; y < dstSize.height; ++y)
      for (int x = 0; x < dstSize.width; ++x)
        for (int c = 0; c < channels; ++c)
          ASSERT_EQ(dst.get(x, y, c),
                    src.get(source(x, srcSize.width, dstSize.width), source(y, srcSize.height, dstSize.height), c));
  }
};

TEST(Resize, NearestCopiesPixels) {
  // The first tile is larger than any destination below, the second cuts most of them into
  // several.
  for (RoiSize tile : {RoiSize{50, 50}, RoiSize{7, 3}})
    for (auto [src, dst] : {std::pair<RoiSize, RoiSize>{{40, 12}, {20, 4}},
                            {{9, 7}, {31, 20}},
                            {{1, 30}, {3, 17}},
                            {{16, 1}, {11, 1}},
                            {{4, 3}, {28, 9}}}) {
      Nearest<uint8_t>{1, ozriResizeNearest_8u_C1R}.check(src, dst, tile);
      Nearest<uint8_t>{3, ozriResizeNearest_8u_C3R}.check(src, dst, tile);
      Nearest<uint8_t>{4, ozriResizeNearest_8u_C4R}.check(src, dst, tile);
      Nearest<uint16_t>{1, ozriResizeNearest_16u_C1R}.check(src, dst, tile);
      Nearest<int16_t>{3, ozriResizeNearest_16s_C3R}.check(src, dst, tile);
      Nearest<float>{3, ozriResizeNearest_32f_C3R}.check(src, dst, tile);
      Nearest<float>{4, ozriResizeNearest_32f_C4R}.check(src, dst, tile);
    }
}

}  // namespace
