#include <gtest/gtest.h>

#include "ozri.h"
#include "tests/filter/masks.h"
#include "tests/rig/surrounded.h"
#include "tests/rig/trapping.h"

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

TEST(SumWindow, OfFloats){LAYOUTS(32f, , float, float)}

// Sums that need doubles, of an image narrower than vectors are.
TEST(SumWindow, TrapsNothing) {
  const auto sum = [](auto filter, auto pixel, DataType type, RoiSize mask, auto found) {
    int32_t bytes = 0;
    EXPECT_EQ(ozriSumWindowGetBufferSize({1, 1}, mask, type, 1, &bytes), StatusOk);
    std::vector<uint64_t> buffer(bytes / 8 + 1);
    EXPECT_EQ(trapping([&] {
                return filter(&pixel, sizeof pixel, &found, sizeof found, {1, 1}, mask, BorderReplicate, nullptr,
                              buffer.data());
              }),
              StatusOk);
    return found;
  };
  EXPECT_EQ(sum(ozriSumWindow_8u32s_C1R, uint8_t(200), DataType8u, {2100, 2000}, 0), 840000000);
  EXPECT_EQ(sum(ozriSumWindow_8u32s_C1R, uint8_t(200), DataType8u, {4000, 3000}, 0), INT32_MAX);
  EXPECT_EQ(sum(ozriSumWindow_16u32f_C1R, uint16_t(40000), DataType16u, {1, 20000}, 0.f), 8e8f);
  EXPECT_EQ(sum(ozriFilterBoxBorder_16u_C1R, uint16_t(40000), DataType16u, {1, 20000}, uint16_t(0)), 40000);
}

}  // namespace
