// What processors of several generations answer, and the size that follows.
#include "ozrcore/caches.h"

#include <gtest/gtest.h>

#include <map>

#include "ozrcore.h"

namespace {

using Leaves = std::map<std::pair<uint32_t, uint32_t>, ozrcore::CpuidWords>;

int64_t sizeOn(const Leaves& leaves) {
  return ozrcore::largestCacheSize([&](uint32_t leaf, uint32_t subleaf) {
    auto found = leaves.find({leaf, subleaf});
    return found == leaves.end() ? ozrcore::CpuidWords{} : found->second;
  });
}

// 16 ways of 1024 sets of 64 bytes, and a small one before it.
const ozrcore::CpuidWords small{0x21, 7u << 22 | 63, 63, 0}, large{0x43, 15u << 22 | 63, 1023, 0};

TEST(Caches, AskTheLeafThatTheProcessorHas) {
  EXPECT_EQ(sizeOn({{{0, 0}, {13, 0, 0, 0}}, {{4, 0}, small}, {{4, 1}, large}}), 1 << 20);
  EXPECT_EQ(sizeOn({{{0, 0}, {13, 0, 0, 0}},
                    {{0x80000000u, 0}, {0x8000001Eu, 0, 0, 0}},
                    {{0x8000001Du, 0}, small},
                    {{0x8000001Du, 1}, large}}),
            1 << 20);
  // Descriptors only: the table's order decides; a word with its top bit set holds none.
  EXPECT_EQ(sizeOn({{{0, 0}, {2, 0, 0, 0}}, {{2, 0}, {0x00004301, 0x4D, 0, 0}}}), 16 << 20);
  EXPECT_EQ(sizeOn({{{0, 0}, {2, 0, 0, 0}}, {{2, 0}, {0x00004301, 0x8000004Du, 0, 0}}}), 512 << 10);
  EXPECT_EQ(sizeOn({{{0, 0}, {2, 0, 0, 0}}, {{2, 0}, {0x00004302, 0x4D, 0, 0}}}), 0);
  EXPECT_EQ(sizeOn({{{0, 0}, {1, 0, 0, 0}}}), 0);
}

TEST(Core, GivesAlignedBlocksAndACacheSize) {
  void* block = ozrMalloc(100);
  EXPECT_EQ(reinterpret_cast<uintptr_t>(block) % 64, 0u);
  ozrFree(block);
  ozrFree(nullptr);
  EXPECT_EQ(ozrMalloc(-1), nullptr);
  int32_t size = -1;
  if (ozrGetMaxCacheSizeB(&size) == StatusOk)
    EXPECT_GE(size, 32 << 10);
  else
    EXPECT_EQ(size, -1);
}

}  // namespace
