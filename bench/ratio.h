// Times a kernel next to a copy of as many bytes, in turns and in the same run. Only such a ratio means anything on a
// shared machine: the least time of many short runs is what the machine can do.
#pragma once

#include <algorithm>
#include <chrono>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <random>
#include <string>

#include "ozrcore.h"
#include "ozri.h"

namespace bench {

inline constexpr RoiSize sizes[] = {{64, 64}, {640, 480}, {1920, 1080}};

// Room for the largest size, with rows on 64-byte boundaries, as the library's allocators lay them out.
template <class T> class Image {
 public:
  explicit Image(int channels = 1, T lowest = T(0), T highest = T(100)) : channels(channels) {
    int32_t most = 0;
    for (RoiSize s : sizes) most = std::max(most, step(s) * s.height);
    first = static_cast<T*>(ozrMalloc(most));
    std::mt19937 random(7);
    std::uniform_real_distribution<double> values(static_cast<double>(lowest), static_cast<double>(highest));
    for (size_t i = 0; i < most / sizeof(T); ++i) first[i] = static_cast<T>(values(random));
  }
  ~Image() { ozrFree(first); }
  Image(const Image&) = delete;

  T* data() const { return first; }
  int32_t step(RoiSize s) const { return (s.width * channels * static_cast<int32_t>(sizeof(T)) + 63) & -64; }

 private:
  int channels;
  T* first;
};

// The arguments of an image of a given size.
#define AT(image, size) (image).data(), (image).step(size)

template <class Work> double seconds(Work work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

// A word on the command line chooses the kernels whose names hold it. The C library hands it to what runs before main()
// as well, so that no benchmark has to.
inline const char* word = nullptr;
[[gnu::constructor]] static void keepWord([[maybe_unused]] int count, [[maybe_unused]] char** words) {
#ifdef _WIN32
  words = __argv;
#endif
  word = words[1];
}

// Begins the line of a kernel. False where others are chosen.
inline bool begins(const std::string& name) {
  const bool chosen = !word || name.find(word) != name.npos;
  if (chosen) std::printf("%-32s", name.c_str());
  return chosen;
}

// The least time of `work` and of a copy of so many bytes, each done `calls` times in every round.
struct Times {
  double work = 1e9, copy = 1e9;
};
template <class Work> Times besideCopy(size_t bytes, int rounds, int calls, Work work) {
  char* from = static_cast<char*>(ozrMalloc(static_cast<int32_t>(bytes)));
  char* to = static_cast<char*>(ozrMalloc(static_cast<int32_t>(bytes)));
  std::memset(from, 1, bytes);
  std::memset(to, 2, bytes);
  Times least;
  for (int round = 0; round < rounds; ++round) {
    least.copy = std::min(least.copy, seconds([&] {
                            for (int i = 0; i < calls; ++i) {
                              std::memcpy(to, from, bytes);
                              __asm__ volatile("" ::"r"(to) : "memory");
                            }
                          }));
    least.work = std::min(least.work, seconds([&] {
                            for (int i = 0; i < calls; ++i) work();
                          }));
  }
  ozrFree(from);
  ozrFree(to);
  return least;
}

// kernel(size) works on an image of that size; copyBytes is how many bytes of a pixel the copy moves, as a rule those
// of the destination.
template <class Kernel> void ratio(const std::string& name, double copyBytes, Kernel kernel) {
  if (!begins(name)) return;
  for (RoiSize size : sizes) {
    const size_t bytes = static_cast<size_t>(copyBytes * size.width * size.height);
    const Times least = besideCopy(bytes, 150, static_cast<int>(1 + 400000 / bytes), [&] { kernel(size); });
    std::printf("  %4dx%-4d %6.2f", size.width, size.height, least.work / least.copy);
  }
  std::printf("\n");
}

}  // namespace bench
