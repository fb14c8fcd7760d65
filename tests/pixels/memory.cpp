/*
 * Checks that the version's text is built from its numbers, and that image allocation returns
 * aligned blocks with padded steps, or null for sizes it can't serve.
 */
#include <gtest/gtest.h>

#include <cstring>
#include <string>

#include "ozri.h"

namespace {

TEST(Version, TextsMatchNumbers) {
  const LibraryVersion* v = ozriGetLibVersion();
  EXPECT_EQ(v, ozriGetLibVersion());
  EXPECT_EQ(std::to_string(v->major) + "." + std::to_string(v->minor) + "." + std::to_string(v->majorBuild) + " (r" +
                std::to_string(v->build) + ")",
            v->version);
  EXPECT_EQ(std::string(v->buildDate).find("  "), std::string::npos);
}

TEST(Malloc, PadsRowsTo64Bytes) {
  struct Case {
    int32_t width, height, step;
    bool block;
  };
  // At three bytes a pixel, 21 pixels take 63 bytes and fit a step of 64, while 22 take 66 and
  // need 128. INT32_MAX / 3 pixels take 2147483646 bytes, which padding would push past INT32_MAX.
  for (Case c : {Case{21, 2, 64, true},
                 {22, 2, 128, true},
                 {0, 5, 0, false},
                 {5, -1, 0, false},
                 // Too much in all: the step stays. A row that can't be padded within 31 bits leaves 0.
                 {65536, 32768, 196608, false},
                 {INT32_MAX / 3, 1, 0, false},
                 {INT32_MAX, INT32_MAX, 0, false}}) {
    // No case expects -7, so a step left unwritten shows.
    int32_t step = -7;
    uint8_t* image = ozriMalloc_8u_C3(c.width, c.height, &step);
    EXPECT_EQ(step, c.step) << c.width << "x" << c.height;
    EXPECT_EQ(image != nullptr, c.block);
    if (image) {
      EXPECT_EQ(reinterpret_cast<uintptr_t>(image) % 64, 0u);
      std::memset(image, 1, static_cast<size_t>(step) * c.height);
    }
    ozriFree(image);
  }
  EXPECT_EQ(ozriMalloc_32fc_C4_L(3, 3, nullptr), nullptr);
}

}  // namespace
