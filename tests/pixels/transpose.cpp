#include "tests/pixels/reordered.h"

namespace {

template <class T> using Transpose = Status (*)(const T*, int32_t, T*, int32_t, RoiSize);
template <class T> using InPlace = Status (*)(T*, int32_t, RoiSize);

// Around the blocks in which pixels change places, and around whole tiles of them.
template <class T> void checkTranspose(const char* name, Transpose<T> transpose, InPlace<T> inPlace, int channels) {
  Reordering r{
      name, sizeof(T), channels, channels, {1, 2, 3, 7, 8, 17, 64, 67}, {1, 3, 4, 5, 6, 9, 15, 16, 18, 64, 65}};
  r.turned = true;
  r.rule = [](int x, int y, int c, RoiSize) { return Place{y, x, c}; };
  r.call = [=](Bytes& src, Bytes& dst, RoiSize size) {
    return transpose(IMAGE_AS(T, src), IMAGE_AS(T, dst), {size.height, size.width});
  };
  check(r);
  // Large images are cut into other parts. Those of bytes stand for all.
  const int large = sizeof(T) > 1 ? 1 : channels == 1 ? 1025 : 515;
  Reordering whole = r;
  whole.widths = whole.heights = {large};
  check(whole);
  // Rows a power of two apart go another way.
  Reordering apart = r;
  apart.widths = {67};
  apart.heights = {5, 65};
  apart.padding = 512 - 67 * channels * int(sizeof(T)) % 512;
  check(apart);

  r.name += " in place";
  r.inPlace = true;
  r.call = [=](Bytes&, Bytes& dst, RoiSize size) { return inPlace(IMAGE_AS(T, dst), size); };
  for (int side : {1, 2, 5, 8, 16, 33, 64, 67, 130, large}) {
    r.widths = r.heights = {side};
    check(r);
  }
}

TEST(Transpose, ExchangesRowsAndColumns) {
#define TRANSPOSE(type, layout, channels) \
  checkTranspose(#type #layout, ozriTranspose_##type##_##layout##R, ozriTranspose_##type##_##layout##IR, channels);
#define TRANSPOSES(type) TRANSPOSE(type, C1, 1) TRANSPOSE(type, C3, 3) TRANSPOSE(type, C4, 4)
  TRANSPOSES(8u) TRANSPOSES(16u) TRANSPOSES(16s) TRANSPOSES(32s) TRANSPOSES(32f)
}

// Two wrong arguments at a time tell which check comes first.
TEST(Transpose, ChecksInOrder) {
  uint8_t b[32] = {};
  const RoiSize noWidth{0, 1}, oblong{4, 5};
  EXPECT_EQ(ozriTranspose_8u_C1R(nullptr, 1, b, 1, noWidth), StatusNullPointer);
  EXPECT_EQ(ozriTranspose_8u_C1R(b, 1, b + 8, 1, noWidth), StatusSizeError);
  EXPECT_EQ(ozriTranspose_8u_C1IR(nullptr, 5, oblong), StatusNullPointer);
  EXPECT_EQ(ozriTranspose_8u_C1IR(b, 5, oblong), StatusSizeError);
  // The same image twice is transposed in place.
  EXPECT_EQ(ozriTranspose_8u_C1R(b, 5, b, 5, oblong), StatusSizeError);
  b[1] = 1;
  EXPECT_EQ(ozriTranspose_8u_C1R(b, 5, b, 5, {5, 5}), StatusOk);
  EXPECT_EQ(b[1], 0);
  EXPECT_EQ(b[5], 1);
}

}  // namespace
