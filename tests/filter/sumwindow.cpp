#include <gtest/gtest.h>

#include "ozri.h"
#include "tests/filter/masks.h"
#include "tests/rig/surrounded.h"

namespace {

template <class T, class Dst> struct Sum {
  const char* name;
  DataType type;
  int channels, written;
  Status (*filter)(const T*, int32_t, Dst*, int32_t, RoiSize, RoiSize, BorderType, const T*, void*);

  void check() const {
    forMasks([&](RoiSize size, RoiSize mask, BorderType border, unsigned seed) {
      const T value[] = {T(-3), 77, 200, 5};
      Surrounded<T> src(size, channels, Reaches::of(mask), border, value, seed % 3,
                        seed % 2 ? GuardedBlock::Behind : GuardedBlock::Before);
      src.fill(Values<T>(seed));
      GuardedImage<Dst> dst(size.width, size.height, channels, seed % 5),
          wanted(size.width, size.height, channels, seed % 5);
      wanted.restore(dst.bytes());
      for (int y = 0; y < size.height; ++y)
        for (int x = 0; x < size.width; ++x)
          for (int c = 0; c < written; ++c) wanted.set(x, y, c, Dst(sumAround(src, mask, x, y, c)));

      int32_t bytes = 0;
      ASSERT_EQ(ozriSumWindowGetBufferSize(size, mask, type, channels, &bytes), StatusOk);
      GuardedBlock buffer(bytes);
      ASSERT_EQ(filter(IMAGE(src), IMAGE(dst), size, mask, border, value, buffer.data()), StatusOk);
      ASSERT_TRUE(dst.bytes() == wanted.bytes()) << name << ' ' << describe(size, mask, border);
    });
  }
};

#define CHECK(type, to, T, Dst, layout, channels, written) \
  Sum<T, Dst>{#type " " #layout, DataType##type, channels, written, ozriSumWindow_##type##to##_##layout##R}.check();
#define LAYOUTS(type, to, T, Dst)   \
  CHECK(type, to, T, Dst, C1, 1, 1) \
  CHECK(type, to, T, Dst, C3, 3, 3) CHECK(type, to, T, Dst, C4, 4, 4) CHECK(type, to, T, Dst, AC4, 4, 3)

TEST(SumWindow, OfIntegers){LAYOUTS(8u, 32s, uint8_t, int32_t) LAYOUTS(16u, 32f, uint16_t, float)
                                LAYOUTS(16s, 32f, int16_t, float)}

TEST(SumWindow, OfFloats) {
  LAYOUTS(32f, , float, float)
}

}  // namespace
