// The size of the largest cache, read from what the CPUID instruction says.
#pragma once

#include <algorithm>
#include <cstdint>

namespace ozrcore {

struct CpuidWords {
  uint32_t eax, ebx, ecx, edx;
};

// One answer of leaf 4 (or of its twin 0x8000001D) describes one cache; type 0 ends the list.
inline bool describesCache(CpuidWords w) { return (w.eax & 31) != 0; }
inline int64_t describedSize(CpuidWords w) {
  const int64_t ways = (w.ebx >> 22) + 1, partitions = ((w.ebx >> 12) & 1023) + 1, line = (w.ebx & 4095) + 1;
  return ways * partitions * line * (int64_t(w.ecx) + 1);
}

// Leaf 2 names caches by descriptor bytes. The size is (code >> 4) << ((code & 15) + 18), largest first.
struct CacheDescriptor {
  uint8_t descriptor, code;
};
inline constexpr CacheDescriptor cacheDescriptorTable[] = {
    {0xEC, 0xC3}, {0xEB, 0x93}, {0x4D, 0x16}, {0xEA, 0x34}, {0x4C, 0x34}, {0xE4, 0x15}, {0xDE, 0x15}, {0x4B, 0x15},
    {0x47, 0x15}, {0x4E, 0x33}, {0x4A, 0x33}, {0xE3, 0x14}, {0xDD, 0x14}, {0xD8, 0x14}, {0x49, 0x14}, {0x29, 0x14},
    {0x46, 0x14}, {0x48, 0x32}, {0xE2, 0x13}, {0xDC, 0x13}, {0xD7, 0x13}, {0xD2, 0x13}, {0x25, 0x13}, {0x7D, 0x13},
    {0x85, 0x13}, {0x45, 0x13}, {0xD6, 0x12}, {0xD1, 0x12}, {0x23, 0x12}, {0x87, 0x12}, {0x7C, 0x12}, {0x78, 0x12},
    {0x84, 0x12}, {0x44, 0x12}, {0xD0, 0x11}, {0x22, 0x11}, {0x7B, 0x11}, {0x80, 0x11}, {0x86, 0x11}, {0x3E, 0x11},
    {0x7F, 0x11}, {0x83, 0x11}, {0x43, 0x11}};

// The largest cache that leaf 2 names, or 0. The low byte of eax counts how often the leaf has to be asked;
// bit 31 of a word says that it holds no descriptors.
inline int64_t sizeByDescriptors(CpuidWords w) {
  if ((w.eax & 255) != 1) return 0;
  const uint32_t words[] = {w.eax & ~255u, w.ebx, w.ecx, w.edx};
  for (CacheDescriptor entry : cacheDescriptorTable)
    for (uint32_t word : words)
      for (int shift = 0; !(word >> 31) && shift < 32; shift += 8)
        if (((word >> shift) & 255) == entry.descriptor) return int64_t(entry.code >> 4) << ((entry.code & 15) + 18);
  return 0;
}

// cpuid(leaf, subleaf) gives the words. Processors of the last fifteen years answer one of the first two
// leaves; the descriptors serve older ones. 0 where nothing is known.
template <class Cpuid> int64_t largestCacheSize(Cpuid cpuid) {
  const uint32_t highest = cpuid(0, 0).eax, highestExtended = cpuid(0x80000000u, 0).eax;
  int64_t largest = 0;
  auto askList = [&](uint32_t leaf) {
    for (uint32_t i = 0; i < 16; ++i) {
      const CpuidWords words = cpuid(leaf, i);
      if (!describesCache(words)) break;
      largest = std::max(largest, describedSize(words));
    }
  };
  if (highest >= 4) askList(4);
  if (largest == 0 && highestExtended >= 0x8000001Du && highestExtended < 0x80010000u) askList(0x8000001Du);
  if (largest == 0 && highest >= 2) largest = sizeByDescriptors(cpuid(2, 0));
  return largest;
}

}  // namespace ozrcore
