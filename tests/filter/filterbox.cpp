#include <gtest/gtest.h>

#include "ozri.h"
#include "tests/filter/masks.h"

namespace {

template <class T> struct Box {
  const char* name;
  DataType type;
  int channels, written;
  Status (*filter)(const T*, int32_t, T*, int32_t, RoiSize, RoiSize, BorderType, const T*, void*);

  T mean(double sum, RoiSize mask) const {
    const float share = 1.f / (mask.width * mask.height);
    if (std::is_same_v<T, int16_t> && channels == 4)
      return T(int(float(sum + 32768. * mask.width * mask.height) * share + 0.5f) - 32768);
    const float mean = float(sum) * share;
    if (std::is_same_v<T, float>) return mean;
    return T(mean + (std::is_signed_v<T> && mean < 0 ? -0.5f : 0.5f));
  }

  void check() const {
    forMasks([&](RoiSize size, RoiSize mask, BorderType border, unsigned seed) {
      const T value[] = {T(-3), 77, 200, 5};
      Surrounded<T> src(size, channels, Reaches::of(mask), border, value, seed % 3,
                        seed % 2 ? GuardedBlock::Behind : GuardedBlock::Before);
      src.fill(Values<T>(seed));
      GuardedImage<T> dst(size.width, size.height, channels, seed % 5),
          wanted(size.width, size.height, channels, seed % 5);
      dst.fill(Values<T>(~seed));
      wanted.restore(dst.bytes());
      for (int y = 0; y < size.height; ++y)
        for (int x = 0; x < size.width; ++x)
          for (int c = 0; c < written; ++c) wanted.set(x, y, c, mean(sumAround(src, mask, x, y, c), mask));

      int32_t bytes = 0;
      ASSERT_EQ(ozriFilterBoxBorderGetBufferSize(size, mask, type, channels, &bytes), StatusOk);
      GuardedBlock buffer(bytes);
      ASSERT_EQ(filter(IMAGE(src), IMAGE(dst), size, mask, border, value, buffer.data()), StatusOk);
      ASSERT_TRUE(dst.bytes() == wanted.bytes()) << name << ' ' << describe(size, mask, border);

      Surrounded<T> inPlace(size, channels, Reaches::of(mask), border, value, seed % 3);
      inPlace.image.restore(src.image.bytes());
      ASSERT_EQ(filter(IMAGE(inPlace), IMAGE(inPlace), size, mask, border, value, buffer.data()), StatusOk);
      for (int y = 0; y < size.height; ++y)
        for (int x = 0; x < size.width; ++x)
          for (int c = 0; c < written; ++c) src.set(x, y, c, wanted.get(x, y, c));
      ASSERT_TRUE(inPlace.image.bytes() == src.image.bytes()) << name << " in place " << describe(size, mask, border);
    });
  }
};

#define CHECK(type, T, layout, channels, written) \
  Box<T>{#type " " #layout, DataType##type, channels, written, ozriFilterBoxBorder_##type##_##layout##R}.check();
#define LAYOUTS(type, T) \
  CHECK(type, T, C1, 1, 1) CHECK(type, T, C3, 3, 3) CHECK(type, T, C4, 4, 4) CHECK(type, T, AC4, 4, 3)

TEST(FilterBox, MeansOfFloats){LAYOUTS(32f, float)} TEST(FilterBox, MeansOfBytes){
    LAYOUTS(8u, uint8_t)} TEST(FilterBox, MeansOfUnsignedWords){LAYOUTS(16u, uint16_t)} TEST(FilterBox,
                                                                                             MeansOfSignedWords) {
  LAYOUTS(16s, int16_t)
}

}  // namespace
