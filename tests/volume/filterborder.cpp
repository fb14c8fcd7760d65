/*
 * Checks volume filters that supply missing voxels at the borders themselves, comparing every
 * result for equality. The shared check function walks through kernels, sizes and borders; for
 * each it asks for the sizes, lets a callback prepare the spec, runs the filter and compares each
 * voxel with a second callback that holds the rule. The rules differ in how they add: whole
 * numbers in 64 bits, floats in lanes, and doubles in two interleaved sums. The remaining tests
 * cover values that integers cannot hold, the reported sizes, and the order in which bad arguments
 * and unsuitable specs are refused.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <limits>

#include "tests/rig/elements.h"
#include "tests/volume/volumes.h"

namespace {

// Steps between planes come before steps between lines here. Both are int32_t, so a swapped pair
// would still compile.
template <class T>
using Function = Status (*)(const T*, int32_t, int32_t, T*, int32_t, int32_t, VolumeSize, BorderType, const T*,
                            const VolumeFilterSpec*, void*);

// Several volumes are smaller than some kernels. A 5 x 5 x 5 kernel on a single voxel needs border
// values on both sides of every axis at once.
constexpr VolumeSize sizes[] = {{1, 1, 1}, {3, 2, 4}, {15, 4, 1}, {3, 300, 1}, {16, 1, 2}, {45, 5, 6}};
// Only the kernel 13 wide is long enough to reach the eight-tap blocks in checkFloats. Without it
// that part of the rule would go untested.
constexpr VolumeSize kernels[] = {{1, 1, 1}, {3, 3, 3},  {2, 2, 2}, {4, 1, 3},
                                  {1, 5, 1}, {13, 2, 1}, {1, 1, 4}, {5, 5, 5}};

// Filters volumes of all sizes by all kernels with all borders. expected(element, kernelSize) is the rule for one
// result, where element(i, j, k) lies under tap (i, j, k).
template <class T, class Tap, class Init, class Expected>
void check(Function<T> function, DataType type, DataType tapType, Tap (*tap)(unsigned), Init init, Expected expected) {
  const T value = static_cast<T>(77);
  unsigned seed = 0;
  for (VolumeSize kernel : kernels)
    for (VolumeSize size : sizes)
      for (BorderType border : {BorderReplicate, BorderConstant, BorderInMemoryVolume}) {
        // The seed varies voxels, taps, line padding and the guarded side from run to run, yet
        // gives the same sequence each time, so a failure can be repeated.
        ++seed;
        // An even kernel reaches one voxel further back than forward: width 4 gives left = 2 and
        // covers x - 2 to x + 1.
        const int left = kernel.width / 2, top = kernel.height / 2, front = kernel.depth / 2;
        const bool inMemory = border == BorderInMemoryVolume;
        const auto guard = seed % 2 ? GuardedBlock::Behind : GuardedBlock::Before;
        // With the in-memory border the neighbours are real voxels, so the source grows by kernel
        // - 1 and the filter gets a pointer to the inside of it. For the other borders it is as
        // large as the result.
        const VolumeSize whole = inMemory ? VolumeSize{size.width + kernel.width - 1, size.height + kernel.height - 1,
                                                       size.depth + kernel.depth - 1}
                                          : size;
        GuardedVolume<T> src(whole, seed % 4, guard), dst(size, seed % 3, guard);
        src.fill(Values<T>(seed));
        std::vector<Tap> taps(size_t(kernel.width) * kernel.height * kernel.depth);
        for (size_t i = 0; i < taps.size(); ++i) taps[i] = tap(static_cast<unsigned>(i * 7 + seed));

        int32_t specSize = 0, bufferSize = 0;
        // The kernel goes first, then the volume. Both have the same type, so the compiler would
        // not notice an exchange.
        ASSERT_EQ(ozrrFilterBorderGetSize_L(kernel, size, type, tapType, 1, &specSize, &bufferSize), StatusOk);
        GuardedBlock specBlock(specSize), buffer(bufferSize);
        auto* const spec = reinterpret_cast<VolumeFilterSpec*>(specBlock.data());
        ASSERT_EQ(init(taps.data(), kernel, spec), StatusOk);
        ASSERT_EQ(function(inMemory ? src.at(left, top, front) : src.at(0, 0, 0), src.planeStep(), src.lineStep(),
                           dst.at(0, 0, 0), dst.planeStep(), dst.lineStep(), size, border, &value, spec, buffer.data()),
                  StatusOk);

        for (int z = 0; z < size.depth; ++z)
          for (int y = 0; y < size.height; ++y)
            for (int x = 0; x < size.width; ++x) {
              // Tap 0 meets the lowest coordinate, so this kernel is not mirrored. The parameters
              // are copies and may be changed freely.
              const auto element = [&](int i, int j, int k) {
                i += x, j += y, k += z;
                if (inMemory) return src.get(i, j, k);
                i -= left, j -= top, k -= front;
                const int a = std::clamp(i, 0, size.width - 1), b = std::clamp(j, 0, size.height - 1),
                          c = std::clamp(k, 0, size.depth - 1);
                // A coordinate that clamping has changed lay outside the volume. With left = 1,
                // tap 0 at x = 0 asks for -1, which becomes 0; the replicating border takes voxel
                // 0, and the constant one takes 77.
                return border == BorderConstant && (a != i || b != j || c != k) ? value : src.get(a, b, c);
              };
              ASSERT_EQ(dst.get(x, y, z), expected(element, taps.data(), kernel))
                  << "at " << x << ' ' << y << ' ' << z << " of " << size.width << 'x' << size.height << 'x'
                  << size.depth << ", kernel " << kernel.width << 'x' << kernel.height << 'x' << kernel.depth
                  << ", border " << border;
            }
      }
}

template <class T> void checkWhole(Function<T> function, DataType type, int16_t (*tap)(unsigned), int divisor) {
  check<T, int16_t>(
      function, type, DataType16s, tap,
      [=](const int16_t* taps, VolumeSize size, VolumeFilterSpec* spec) {
        return ozrrFilterBorderInit_16s_L(taps, size, divisor, type, 1, spec);
      },
      [=](auto element, const int16_t* taps, VolumeSize size) {
        int64_t sum = 0;
        for (int k = 0; k < size.depth; ++k)
          for (int j = 0; j < size.height; ++j)
            for (int i = 0; i < size.width; ++i) sum += int64_t(*taps++) * element(i, j, k);
        // Bytes are multiplied by the reciprocal and the other types are divided. The two can
        // differ in the last bit, which decides the result when the quotient is next to a half, so
        // the rule has to follow each type.
        return rounded<T>(type == DataType8u ? sum * (1. / divisor) : sum / double(divisor));
      });
}

TEST(VolumeFilter, WholeNumbersAreExact) {
  const auto small = [](unsigned i) { return int16_t(i % 9 - 3); };
  // The product is cut to its low 16 bits after the shift, which yields taps of both signs over
  // the whole range. An argument of 8 gives 2531, and 200 gives 63285, which turns into -2251.
  const auto large = [](unsigned i) { return int16_t(i * 40503u >> 7); };
  for (int divisor : {1, 6, -30, 8}) {
    checkWhole<uint8_t>(ozrrFilterBorder_8u_C1V_L, DataType8u, small, divisor);
    checkWhole<int16_t>(ozrrFilterBorder_16s_C1V_L, DataType16s, small, divisor);
    checkWhole<uint16_t>(ozrrFilterBorder_16u_C1V_L, DataType16u, small, divisor);
  }
  // Large taps make sums that 32 bits cannot hold. The first divisor brings them down towards the
  // range of the results, while 16 can leave them far outside, where they must saturate.
  for (int divisor : {98306, 16}) {
    checkWhole<uint8_t>(ozrrFilterBorder_8u_C1V_L, DataType8u, large, divisor);
    checkWhole<int16_t>(ozrrFilterBorder_16s_C1V_L, DataType16s, large, divisor);
    checkWhole<uint16_t>(ozrrFilterBorder_16u_C1V_L, DataType16u, large, divisor);
  }
}

// A line is added up product by product, except where eight taps or more follow the first one that has a number of 3
// above a multiple of 4.
template <class T> void checkFloats(Function<T> function, DataType type) {
  check<T, float>(
      function, type, DataType32f, [](unsigned i) { return float(i % 11) / 27 - .1f; },
      [=](const float* taps, VolumeSize size, VolumeFilterSpec* spec) {
        return ozrrFilterBorderInit_32f_L(taps, size, type, 1, spec);
      },
      [](auto element, const float* taps, VolumeSize size) {
        float sum = 0;
        // Number of the line's first tap within the whole kernel. Where the blocks begin depends
        // on it, so lines of one kernel can be split differently.
        int tap = 0;
        for (int k = 0; k < size.depth; ++k)
          for (int j = 0; j < size.height; ++j) {
            const auto product = [&](int i) { return taps[tap + i] * element(i, j, k); };
            int i = 0, start = 0;
            while ((tap + start) % 4 != 3) ++start;
            if (start + 8 <= size.width) {
              for (; i < start; ++i) sum += product(i);
              // The running sum enters lane 0 rather than being added afterwards. Float addition
              // is not associative, so another place for it could change the last bits.
              float a[4] = {sum}, b[4] = {};
              for (; i + 8 <= size.width; i += 8)
                for (int lane = 0; lane < 4; ++lane) a[lane] += product(i + lane), b[lane] += product(i + 4 + lane);
              for (int lane = 0; lane < 4; ++lane) a[lane] += b[lane];
              // Lanes 0 and 2 are paired first, then 1 and 3. Adding them from left to right could
              // round differently.
              sum = (a[0] + a[2]) + (a[1] + a[3]);
            }
            for (; i < size.width; ++i) sum += product(i);
            tap += size.width;
          }
        if constexpr (std::is_same_v<T, float>)
          return sum;
        else
          return rounded<T>(sum);
      });
}

template <class T, class Tap, class Init>
void checkDoubles(Function<T> function, DataType type, DataType tapType, Init init) {
  check<T, Tap>(
      function, type, tapType, [](unsigned i) { return Tap(i % 11) / 27 - Tap(.1); },
      [=](const Tap* taps, VolumeSize size, VolumeFilterSpec* spec) { return init(taps, size, type, 1, spec); },
      [](auto element, const Tap* taps, VolumeSize size) {
        double sum = 0;
        for (int k = 0; k < size.depth; ++k)
          for (int j = 0; j < size.height; ++j, taps += size.width) {
            // The product is rounded to the type of the taps before it joins a sum in double. With
            // float taps, multiplying in double would keep bits that the filter does not have.
            const auto product = [&](int i) { return taps[i] * static_cast<Tap>(element(i, j, k)); };
            // Products at odd places gather here and join the sum once per line. For width 5, sum
            // takes products 0 and 2, this takes 1 and 3, the two are joined, and product 4 comes
            // last.
            double seconds = 0;
            int i = 0;
            for (; i + 1 < size.width; i += 2) sum += product(i), seconds += product(i + 1);
            sum += seconds;
            if (i < size.width) sum += product(i);
          }
        if constexpr (std::is_same_v<T, double>)
          return sum;
        else
          return rounded<T>(sum);
      });
}

TEST(VolumeFilter, FloatsAddUpInTheirOrder) {
  // With float taps, bytes and floats are added up in float, but 16-bit elements in double.
  checkFloats<float>(ozrrFilterBorder_32f_C1V_L, DataType32f);
  checkFloats<uint8_t>(ozrrFilterBorder_8u_C1V_L, DataType8u);
  checkDoubles<int16_t, float>(ozrrFilterBorder_16s_C1V_L, DataType16s, DataType32f, ozrrFilterBorderInit_32f_L);
  checkDoubles<uint16_t, float>(ozrrFilterBorder_16u_C1V_L, DataType16u, DataType32f, ozrrFilterBorderInit_32f_L);
  checkDoubles<double, double>(ozrrFilterBorder_64f_C1V_L, DataType64f, DataType64f, ozrrFilterBorderInit_64f_L);
}

// One element, one tap.
template <class T> T weighed(Function<T> function, DataType type, T element, float tap) {
  // One float tap needs 52 + 4 = 56 bytes, in line with the sizes that the test of reported sizes
  // expects.
  char block[56], buffer[96];
  auto* const prepared = reinterpret_cast<VolumeFilterSpec*>(block);
  EXPECT_EQ(ozrrFilterBorderInit_32f_L(&tap, {1, 1, 1}, type, 1, prepared), StatusOk);
  // Starts at 1 so that an expected 0 proves a write.
  T result = 1;
  EXPECT_EQ(function(&element, 2, 2, &result, 2, 2, {1, 1, 1}, BorderReplicate, nullptr, prepared, buffer), StatusOk);
  return result;
}

TEST(VolumeFilter, WhatHasNoPlaceAmongIntegers) {
  const float nan = std::numeric_limits<float>::quiet_NaN(), infinity = std::numeric_limits<float>::infinity();
  // NaN becomes 0 whatever its sign, while infinities and large numbers go to the nearer end of
  // the range. In the last case 5 * 0.5 = 2.5 rounds to the even 2.
  EXPECT_EQ(weighed<uint8_t>(ozrrFilterBorder_8u_C1V_L, DataType8u, 1, nan), 0);
  EXPECT_EQ(weighed<int16_t>(ozrrFilterBorder_16s_C1V_L, DataType16s, 1, -nan), 0);
  EXPECT_EQ(weighed<uint16_t>(ozrrFilterBorder_16u_C1V_L, DataType16u, 1, nan), 0);
  EXPECT_EQ(weighed<int16_t>(ozrrFilterBorder_16s_C1V_L, DataType16s, 1, infinity), 32767);
  EXPECT_EQ(weighed<int16_t>(ozrrFilterBorder_16s_C1V_L, DataType16s, 1, -infinity), -32768);
  EXPECT_EQ(weighed<uint8_t>(ozrrFilterBorder_8u_C1V_L, DataType8u, 1, 1e30f), 255);
  EXPECT_EQ(weighed<uint8_t>(ozrrFilterBorder_8u_C1V_L, DataType8u, 5, .5f), 2);
}

TEST(VolumeFilter, ReportedSizes) {
  const auto reported = [](VolumeSize kernel, VolumeSize size, DataType type, DataType tapType, int channels = 1) {
    int32_t spec = -1, buffer = -1;
    const Status status = ozrrFilterBorderGetSize_L(kernel, size, type, tapType, channels, &spec, &buffer);
    // On failure the untouched spec size takes the second place, so the expected -1 also proves
    // that nothing was stored there.
    return status == StatusOk ? std::pair(spec, buffer) : std::pair(int32_t(status), spec);
  };
  using Sizes = std::pair<int32_t, int32_t>;
  // The spec takes 52 bytes plus the taps: 52 + 2 here, 52 + 27 * 4 = 160 for the next kernel, and
  // 52 + 4 * 2 = 60 for the third.
  EXPECT_EQ(reported({1, 1, 1}, {4, 4, 4}, DataType8u, DataType16s), Sizes(54, 96));
  EXPECT_EQ(reported({3, 3, 3}, {10, 10, 10}, DataType8u, DataType32f), Sizes(160, 1760));
  EXPECT_EQ(reported({2, 2, 1}, {5, 1, 4}, DataType16s, DataType16s), Sizes(60, 224));
  EXPECT_EQ(reported({1, 1, 1}, {1, 1, 1}, DataType64f, DataType64f), Sizes(60, 96));
  EXPECT_EQ(reported({1, 1, 1}, {1, 1, 1}, DataType64f, DataType32f), Sizes(StatusDataTypeError, -1));
  EXPECT_EQ(reported({1, 1, 1}, {1, 1, 1}, DataType16u, DataType16u), Sizes(StatusDataTypeError, -1));
  EXPECT_EQ(reported({1, 1, 1}, {1, 1, 1}, DataType8u, DataType16s, 3), Sizes(StatusChannelError, -1));
  EXPECT_EQ(reported({1, 0, 1}, {1, 1, 1}, DataType8u, DataType8u, 3), Sizes(StatusSizeError, -1));
  // 2048 * 1024 * 1024 is 2^31, one more than an int32_t can hold.
  EXPECT_EQ(reported({1, 1, 1}, {2048, 1024, 1024}, DataType8u, DataType16s), Sizes(StatusSizeOverflow, -1));
  EXPECT_EQ(reported({INT32_MAX, INT32_MAX, INT32_MAX}, {INT32_MAX, INT32_MAX, INT32_MAX}, DataType32f, DataType32f),
            Sizes(StatusSizeOverflow, -1));
}

TEST(VolumeFilter, ChecksInOrder) {
  const int16_t tap = 1;
  const float floatTap = 1;
  char block[56];
  auto* const spec = reinterpret_cast<VolumeFilterSpec*>(block);
  // Each of the next calls repairs the argument that was just reported and leaves the later ones
  // wrong, so the statuses spell out the order of the checks: pointer, size, type, channels,
  // divisor.
  EXPECT_EQ(ozrrFilterBorderInit_16s_L(nullptr, {0, 1, 1}, 0, DataType32f, 3, spec), StatusNullPointer);
  EXPECT_EQ(ozrrFilterBorderInit_16s_L(&tap, {0, 1, 1}, 0, DataType32f, 3, spec), StatusSizeError);
  EXPECT_EQ(ozrrFilterBorderInit_16s_L(&tap, {1, 1, 1}, 0, DataType32f, 3, spec), StatusDataTypeError);
  EXPECT_EQ(ozrrFilterBorderInit_16s_L(&tap, {1, 1, 1}, 0, DataType8u, 3, spec), StatusChannelError);
  EXPECT_EQ(ozrrFilterBorderInit_16s_L(&tap, {1, 1, 1}, 0, DataType8u, 1, spec), StatusDivisorZero);
  EXPECT_EQ(ozrrFilterBorderInit_32f_L(&floatTap, {1, 1, 1}, DataType64f, 1, spec), StatusDataTypeError);
  ASSERT_EQ(ozrrFilterBorderInit_16s_L(&tap, {1, 1, 1}, 1, DataType8u, 1, spec), StatusOk);

  uint8_t src = 5, dst = 9;
  char buffer[96];
  const auto run = [&](int step, int width, int border, void* buffer) {
    return ozrrFilterBorder_8u_C1V_L(&src, 1, 1, &dst, 1, step, {width, 1, 1}, BorderType(border), nullptr, spec,
                                     buffer);
  };
  // Unlike a wrong step, size or border, a null buffer is reported before everything else.
  EXPECT_EQ(run(0, 0, 3, nullptr), StatusNullPointer);
  EXPECT_EQ(run(0, 0, 3, buffer), StatusStepError);
  EXPECT_EQ(run(1, 0, 3, buffer), StatusSizeError);
  for (int border : {3, 0x10, 0xF0, 0x31F0}) EXPECT_EQ(run(1, 1, border, buffer), StatusBorderError);
  // A constant border needs the pointer to its value, which run leaves null. Replication works
  // without it.
  EXPECT_EQ(run(1, 1, BorderConstant, buffer), StatusNullPointer);
  EXPECT_EQ(dst, 9);
  EXPECT_EQ(run(1, 1, BorderReplicate, buffer), StatusOk);
  EXPECT_EQ(dst, 5);

  // Whole numbers serve the volumes that they were made for, floats all but 64f.
  int16_t word = 3;
  // The spec now holds 16-bit taps prepared for bytes, so volumes of 16-bit integers and floats
  // must both refuse it.
  EXPECT_EQ(ozrrFilterBorder_16s_C1V_L(&word, 2, 2, &word, 2, 2, {1, 1, 1}, BorderReplicate, nullptr, spec, buffer),
            StatusSpecMismatch);
  float number = 3;
  EXPECT_EQ(ozrrFilterBorder_32f_C1V_L(&number, 4, 4, &number, 4, 4, {1, 1, 1}, BorderReplicate, nullptr, spec, buffer),
            StatusSpecMismatch);
  // A spec with float taps is accepted for 16-bit volumes even though it was prepared for bytes.
  ASSERT_EQ(ozrrFilterBorderInit_32f_L(&floatTap, {1, 1, 1}, DataType8u, 1, spec), StatusOk);
  EXPECT_EQ(ozrrFilterBorder_16s_C1V_L(&word, 2, 2, &word, 2, 2, {1, 1, 1}, BorderReplicate, nullptr, spec, buffer),
            StatusOk);

  alignas(64) char other[1024];
  auto* const bilateral = reinterpret_cast<BilateralKernelSpec*>(other);
  ASSERT_EQ(ozriFilterBilateralInit_L(BilateralGaussian, {1, 1}, 3, DataType32f, 1, NormL1, 1, 1, bilateral), StatusOk);
  // A spec prepared by another filter has to be recognised and refused instead of being read as
  // taps.
  EXPECT_EQ(ozrrFilterBorder_32f_C1V_L(&number, 4, 4, &number, 4, 4, {1, 1, 1}, BorderReplicate, nullptr,
                                       reinterpret_cast<VolumeFilterSpec*>(other), buffer),
            StatusSpecMismatch);
}

}  // namespace
