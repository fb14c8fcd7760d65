/*
 * Tests the functions that copy a volume into a larger one and fill the space around it, either
 * with the nearest voxel of the source or with a constant. check() works out each destination
 * voxel by itself and compares whole blocks of bytes, for five element types. The last test passes
 * several wrong arguments at once to fix which of them is reported.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "tests/volume/volumes.h"

namespace {

template <class T>
using Replicated = Status (*)(const T*, int32_t, int32_t, VolumeSize, T*, int32_t, int32_t, VolumeSize, int32_t,
                              int32_t, int32_t);
template <class T>
using Constant = Status (*)(const T*, int32_t, int32_t, VolumeSize, T*, int32_t, int32_t, VolumeSize, int32_t, int32_t,
                            int32_t, const T*);

// Elements are compared as integers: their bits count.
template <class T, class Bits> void check(Replicated<T> replicated, Constant<T> constant, Bits pattern) {
  static_assert(sizeof(T) == sizeof(Bits));
  T value;
  std::memcpy(&value, &pattern, sizeof value);
  struct Case {
    VolumeSize src;
    int left, top, forward;
    VolumeSize dst;
  };
  // The space on the far sides follows from the sizes: 4 x 1 x 1 with left 0, top 2 and forward 1
  // in 9 x 4 x 4 leaves 5 on the right, 1 below and 2 behind. The first case has no border at all.
  for (const Case& c : {Case{{5, 3, 2}, 0, 0, 0, {5, 3, 2}},
                        {{5, 3, 2}, 2, 1, 3, {7, 4, 5}},
                        {{4, 1, 1}, 0, 2, 1, {9, 4, 4}},
                        {{1, 2, 3}, 1, 0, 0, {3, 2, 5}}})
    for (bool isConstant : {false, true}) {
      GuardedVolume<Bits> src(c.src, 3), dst(c.dst, 5);
      src.fill(Values<Bits>(1));
      // Taken before the call, so bytes between the lines have to stay as they were.
      auto expected = dst.lines.bytes();
      for (int z = 0; z < c.dst.depth; ++z)
        for (int y = 0; y < c.dst.height; ++y)
          for (int x = 0; x < c.dst.width; ++x) {
            const auto inside = [](int k, int n) { return std::clamp(k, 0, n - 1); };
            // With left = 2, x = 0 is column -2 of the source and is clamped to 0. Where clamping
            // changes a coordinate, the voxel lies in the border.
            const int sx = inside(x - c.left, c.src.width), sy = inside(y - c.top, c.src.height),
                      sz = inside(z - c.forward, c.src.depth);
            const bool isOutside = sx != x - c.left || sy != y - c.top || sz != z - c.forward;
            const Bits element = isConstant && isOutside ? pattern : src.get(sx, sy, sz);
            std::memcpy(&expected[z * dst.planeStep() + y * dst.lineStep() + x * sizeof(T)], &element, sizeof element);
          }
      const auto from = reinterpret_cast<const T*>(src.at(0, 0, 0));
      const auto to = reinterpret_cast<T*>(dst.at(0, 0, 0));
      // The functions take top before left, while Case has left first.
      EXPECT_EQ(isConstant ? constant(from, src.planeStep(), src.lineStep(), c.src, to, dst.planeStep(), dst.lineStep(),
                                      c.dst, c.top, c.left, c.forward, &value)
                           : replicated(from, src.planeStep(), src.lineStep(), c.src, to, dst.planeStep(),
                                        dst.lineStep(), c.dst, c.top, c.left, c.forward),
                StatusOk);
      EXPECT_EQ(dst.lines.bytes(), expected) << sizeof(T) << " bytes, width " << c.dst.width << ", " << isConstant;
    }
}

TEST(VolumeBorder, SurroundsVolumes) {
  check<uint8_t, uint8_t>(ozrrCopyReplicateBorder_8u_C1V_L, ozrrCopyConstBorder_8u_C1V_L, 200);
  check<int16_t, uint16_t>(ozrrCopyReplicateBorder_16s_C1V_L, ozrrCopyConstBorder_16s_C1V_L, 0x8001);
  check<uint16_t, uint16_t>(ozrrCopyReplicateBorder_16u_C1V_L, ozrrCopyConstBorder_16u_C1V_L, 0xFFFF);
  check<float, uint32_t>(ozrrCopyReplicateBorder_32f_C1V_L, ozrrCopyConstBorder_32f_C1V_L, 0x7FA12345);
  check<double, uint64_t>(ozrrCopyReplicateBorder_64f_C1V_L, ozrrCopyConstBorder_64f_C1V_L, 0x7FF4123456789ABC);
}

// Each case breaks one rule more than the one behind it, so the first of them decides.
TEST(VolumeBorder, ChecksInOrder) {
  uint8_t src[8] = {}, dst[8], value = 1;
  // The destination stays at 2 x 1 x 1, so a source of width 2 fits with left = 0 and with nothing
  // else.
  const auto run = [&](const uint8_t* from, VolumeSize size, int planeStep, int lineStep, int left, uint8_t* value) {
    return ozrrCopyConstBorder_8u_C1V_L(from, planeStep, lineStep, size, dst, 2, 2, {2, 1, 1}, 0, left, 0, value);
  };
  EXPECT_EQ(run(nullptr, {0, 1, 1}, 1, 2, -1, nullptr), StatusNullPointer);
  EXPECT_EQ(run(src, {0, 1, 1}, 1, 2, -1, nullptr), StatusSizeError);
  EXPECT_EQ(run(src, {2, 1, 1}, 1, 2, -1, nullptr), StatusStepError);
  EXPECT_EQ(run(src, {2, 1, 1}, 0, 0, -1, nullptr), StatusStepError);
  EXPECT_EQ(run(src, {2, 1, 1}, 2, 2, -1, nullptr), StatusSizeError);
  // The pointer to the constant is checked after sizes and steps, unlike that to the source, but
  // before it is checked whether the source fits.
  EXPECT_EQ(run(src, {2, 1, 1}, 2, 2, 1, nullptr), StatusNullPointer);
  EXPECT_EQ(run(src, {2, 1, 1}, 2, 2, 1, &value), StatusSizeError);
  EXPECT_EQ(run(src, {2, 1, 1}, 2, 2, 0, &value), StatusOk);
  // INT32_MAX + 2 doesn't fit in 32 bits, so a wrapped sum would look like a small one that fits.
  EXPECT_EQ(run(src, {2, 1, 1}, 2, 2, INT32_MAX, &value), StatusSizeError);
}

}  // namespace
