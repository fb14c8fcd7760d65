#include <gtest/gtest.h>

#include "ozri.h"
#include "tests/rig/guarded.h"

namespace {

TEST(Otsu, FindsTheLevelBetweenClasses) {
  auto level = [](std::vector<uint8_t> values) {
    GuardedImage<uint8_t> image(37, 12, 1, 3);
    size_t i = 0;
    image.fill([&] { return values[i++ % values.size()]; });
    uint8_t found = 99;
    EXPECT_EQ(ozriComputeThreshold_Otsu_8u_C1R(IMAGE(image), {37, 12}, &found), StatusOk);
    return found;
  };
  EXPECT_EQ(level({200}), 0);
  EXPECT_EQ(level({10, 20, 200}), 20);
  EXPECT_EQ(level({255, 7, 255, 255, 255}), 7);
  EXPECT_EQ(level({0, 255}), 0);  // empty levels between the classes don't move it
  EXPECT_EQ(level({40, 44, 47, 60, 90, 93, 96, 99, 130}), 60);
}

// A level that comes more often than 32 bits count. Memory that nobody wrote to costs nothing.
TEST(Otsu, TakesLargeImages) {
  if (sizeof(size_t) == 4) GTEST_SKIP() << "Such an image doesn't fit.";
  const int width = 1 << 16, height = (1 << 15) + 1000;
  uint8_t* const image = static_cast<uint8_t*>(std::calloc(height, width));
  ASSERT_TRUE(image);
  std::memset(image, 60, 500 * width);
  std::memset(image + 500 * width, 255, 500 * width);
  uint8_t level = 99;
  EXPECT_EQ(ozriComputeThreshold_Otsu_8u_C1R(image, width, {width, height}, &level), StatusOk);
  EXPECT_EQ(level, 60);
  std::free(image);
}

TEST(Otsu, ChecksInOrder) {
  uint8_t image[4] = {}, level = 99;
  EXPECT_EQ(ozriComputeThreshold_Otsu_8u_C1R(image, 2, {0, 2}, nullptr), StatusNullPointer);
  EXPECT_EQ(ozriComputeThreshold_Otsu_8u_C1R(image, 1, {2, 0}, &level), StatusSizeError);
  EXPECT_EQ(ozriComputeThreshold_Otsu_8u_C1R(image, 1, {2, 2}, &level), StatusStepError);
  EXPECT_EQ(level, 99);
}

}  // namespace
