/*
 * Tests the Otsu threshold of byte images: the level it picks, an image with more pixels of one
 * level than a signed 32-bit count holds, and the order of its error checks. The result is the
 * highest level of the darker class.
 */
#include <gtest/gtest.h>

#include "ozri.h"
#include "tests/rig/guarded.h"

#ifdef __linux__
#include <sys/mman.h>
#endif

namespace {

TEST(Otsu, FindsTheLevelBetweenClasses) {
  auto level = [](std::vector<uint8_t> values) {
    GuardedImage<uint8_t> image(37, 12, 1, 3);
    size_t i = 0;
    // Repeats the values over the 444 pixels, so their order hardly matters and their shares
    // decide.
    image.fill([&] { return values[i++ % values.size()]; });
    uint8_t found = 99;
    EXPECT_EQ(ozriComputeThreshold_Otsu_8u_C1R(IMAGE(image), {37, 12}, &found), StatusOk);
    return found;
  };
  EXPECT_EQ(level({200}), 0);
  // Splitting after 20 leaves means of 15 and 200, and 2/9 * 185^2 = 7606 beats 2/9 * 100^2 = 2222
  // for a split after 10.
  EXPECT_EQ(level({10, 20, 200}), 20);
  EXPECT_EQ(level({255, 7, 255, 255, 255}), 7);
  EXPECT_EQ(level({0, 255}), 0);  // empty levels between the classes don't move it
  EXPECT_EQ(level({40, 44, 47, 60, 90, 93, 96, 99, 130}), 60);
  // Classes that overlap.
  EXPECT_EQ(level({52, 65, 73, 113, 76, 136, 54, 74,  86, 74,  101, 83,  109, 78,  156, 66, 77, 69, 128,
                   76, 58, 81, 56,  82, 95,  76, 170, 68, 195, 60,  128, 107, 106, 140, 76, 50, 75}),
            101);
}

// A level that comes more often than 32 bits count. Large pages that nobody wrote to are one and the same, which stays
// in the cache.
#ifdef __linux__
TEST(Otsu, TakesLargeImages) {
  if (sizeof(size_t) == 4) GTEST_SKIP() << "Such an image doesn't fit.";
  // All but two of the rows stay zero: 32768 * 65536 = 2^31 pixels, one more than a signed 32-bit
  // integer holds.
  const int width = 1 << 16, height = (1 << 15) + 2;
  const size_t size = size_t(width) * height;
  void* const memory = mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0);
  ASSERT_NE(memory, MAP_FAILED);
  // This is only advice to the kernel, so its result isn't checked.
  madvise(memory, size, MADV_HUGEPAGE);
  uint8_t* const image = static_cast<uint8_t*>(memory);
  std::memset(image, 60, width);
  std::memset(image + width, 255, width);
  uint8_t level = 99;
  EXPECT_EQ(ozriComputeThreshold_Otsu_8u_C1R(image, width, {width, height}, &level), StatusOk);
  // Per row of pixels, a split after 60 weighs about 255^2 = 65025, one after 0 about 2 * 157.5^2
  // = 49613.
  EXPECT_EQ(level, 60);
  munmap(memory, size);
}
#endif

TEST(Otsu, ChecksInOrder) {
  uint8_t image[4] = {}, level = 99;
  // The null pointer comes before the empty size, and the size before the step. The level keeps
  // its 99 throughout.
  EXPECT_EQ(ozriComputeThreshold_Otsu_8u_C1R(image, 2, {0, 2}, nullptr), StatusNullPointer);
  EXPECT_EQ(ozriComputeThreshold_Otsu_8u_C1R(image, 1, {2, 0}, &level), StatusSizeError);
  EXPECT_EQ(ozriComputeThreshold_Otsu_8u_C1R(image, 1, {2, 2}, &level), StatusStepError);
  EXPECT_EQ(level, 99);
}

}  // namespace
