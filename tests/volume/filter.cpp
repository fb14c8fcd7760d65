/*
 * Checks a volume filter that sums integer taps times voxels and divides the sum by a whole
 * number. Filtered runs one setup twice in its constructor, once on a block and once on arrays of
 * plane pointers, and keeps the source and both results for the caller to read. The check function
 * recomputes each voxel in 64 bits and compares both results with it, while the later tests pin
 * down ties, saturation and the order of argument checks. The filter is given no border rule, so
 * the source has to hold whatever the taps reach.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "tests/rig/trapping.h"
#include "tests/volume/volumes.h"

namespace {

// The tap that lies over the voxel being computed. It may fall outside the kernel: one case uses x
// = 3 and z = -1 with a kernel of 3 x 1 x 1.
struct Anchor {
  int x, y, z;
};

// A region in the middle of a volume that goes exactly as far as the kernel reaches, filtered as a block and as planes.
struct Filtered {
  GuardedVolume<int16_t> src, block, planes;
  // Taps run against the coordinates, so result x reads source x to x + kernel.width - 1 whatever
  // the anchor is. An anchor outside the kernel puts the start outside the source: width 3 with
  // anchor 3 gives 3 - 1 - 3 = -1.
  int left, top, front;  // where the region begins

  Filtered(VolumeSize size, VolumeSize kernel, const int32_t* taps, Anchor anchor, int divisor, auto values)
      : src({size.width + kernel.width - 1, size.height + kernel.height - 1, size.depth + kernel.depth - 1},
            size.width == 15 ? 0 : 2),  // lines may lie back to back
        block(size, 1),
        planes(size, 3),
        left(kernel.width - 1 - anchor.x),
        top(kernel.height - 1 - anchor.y),
        front(kernel.depth - 1 - anchor.z) {
    src.fill(values);
    int32_t bufferSize = 0;
    EXPECT_EQ(ozrrFilterGetBufSize(size, kernel, 1, &bufferSize), StatusOk);
    GuardedBlock buffer(bufferSize);
    EXPECT_EQ(trapping([&] {
                return ozrrFilter_16s_C1V(src.at(left, top, front), src.lineStep(), src.planeStep(), block.at(0, 0, 0),
                                          block.lineStep(), block.planeStep(), size, taps, kernel, anchor.x, anchor.y,
                                          anchor.z, divisor, buffer.data());
              }),
              StatusOk);
    // Pointers to planes may be needed in front of the first one.
    std::vector<const int16_t*> from;
    std::vector<int16_t*> to;
    for (int z = 0; z < src.size.depth; ++z) from.push_back(src.at(left, top, z));
    for (int z = 0; z < size.depth; ++z) to.push_back(planes.at(0, 0, z));
    // The buffer still holds what the first call left in it, so the result must not depend on its
    // contents.
    EXPECT_EQ(ozrrFilter_16s_C1PV(from.data() + front, src.lineStep(), to.data(), planes.lineStep(), size, taps, kernel,
                                  anchor.x, anchor.y, anchor.z, divisor, buffer.data()),
              StatusOk);
  }
};

void check(VolumeSize size, VolumeSize kernel, int32_t (*tap)(int), Anchor anchor, int divisor) {
  std::vector<int32_t> taps(size_t(kernel.width) * kernel.height * kernel.depth);
  for (size_t i = 0; i < taps.size(); ++i) taps[i] = tap(static_cast<int>(i));
  const Filtered done(size, kernel, taps.data(), anchor, divisor, Values<int16_t>(size.width));
  for (int z = 0; z < size.depth; ++z)
    for (int y = 0; y < size.height; ++y)
      for (int x = 0; x < size.width; ++x) {
        // Taps of 40000 times 16-bit voxels exceed 32 bits after two products, so the sum needs
        // 64.
        int64_t sum = 0;
        const int32_t* at = taps.data();
        for (int k = 0; k < kernel.depth; ++k)
          for (int j = 0; j < kernel.height; ++j)
            for (int i = 0; i < kernel.width; ++i)
              sum += int64_t(*at++) * done.src.get(done.left + x + anchor.x - i, done.top + y + anchor.y - j,
                                                   done.front + z + anchor.z - k);
        // Ties go to the even neighbour in the default rounding mode, and clamping comes after
        // rounding.
        const double result = std::clamp(std::nearbyint(double(sum) / divisor), -32768., 32767.);
        ASSERT_EQ(done.block.get(x, y, z), result) << "at " << x << ' ' << y << ' ' << z << ", kernel " << kernel.width
                                                   << ", divisor " << divisor << ", width " << size.width;
        ASSERT_EQ(done.planes.get(x, y, z), result);
      }
}

TEST(VolumeFilterInMemory, SumsOverTheDivisor) {
  const auto one = [](int) { return 1; };
  const auto mixed = [](int i) { return i % 7 - 2; };
  // Odd taps do not fit into 16 bits, which rules out 16-bit multiplication for this kernel.
  const auto large = [](int i) { return i % 2 ? 40000 : -32768 + i; };
  for (int width : {1, 15, 16, 37}) {
    for (int divisor : {1, 2, 4, 27, -1}) {
      check({width, 3, 2}, {3, 3, 3}, one, {1, 1, 1}, divisor);
      check({width, 2, 2}, {4, 4, 4}, mixed, {0, 3, 2}, divisor);
      check({width, 2, 3}, {3, 1, 1}, mixed, {3, 0, -1}, divisor);
    }
    check({width, 2, 2}, {5, 5, 5}, mixed, {2, 2, 2}, 125);
    check({width, 2, 2}, {1, 1, 1}, one, {0, 0, 0}, 1);
    check({width, 2, 2}, {2, 2, 3}, large, {0, 0, 0}, 1 << 18);
    // This divisor has no positive counterpart in 32 bits, so its sign cannot be moved to the sum
    // by plain negation.
    check({width, 2, 2}, {2, 2, 3}, large, {0, 0, 0}, INT32_MIN);
  }
}

// Where the reciprocal of the divisor is used, halfway cases may go to odd numbers; in regions of any width.
TEST(VolumeFilterInMemory, HalfwayCases) {
  for (int width : {1, 20})
    for (VolumeSize kernel : {VolumeSize{3, 3, 3}, {3, 3, 4}, {3, 1, 1}}) {
      std::vector<int32_t> taps(size_t(kernel.width) * kernel.height * kernel.depth);
      // The other taps stay 0 and all voxels are 1, so each result is 75 / 30 = 2.5. Rounding to
      // even gives 2, but kernels three lines high are expected to give 3.
      taps[0] = 75;
      const Filtered done({width, 1, 1}, kernel, taps.data(), {0, 0, 0}, 30, [] { return int16_t(1); });
      EXPECT_EQ(done.block.get(width - 1, 0, 0), kernel.height == 3 ? 3 : 2);
    }
}

// Neither sums nor quotients wrap.
TEST(VolumeFilterInMemory, LargeSums) {
  struct Case {
    int tap, element, divisor, result;
  };
  // The second sum is 8 * 60000 * 32767, about 1.6e10. The last two are -2^31 and 2^31, which give
  // -32768 exactly and 32768, one too many for 16 bits.
  for (const Case& c : {Case{3640, 32767, 1, 32767},
                        {60000, 32767, 1, 32767},
                        {8192, -32768, 65536, -32768},
                        {-8192, -32768, 65536, 32767}}) {
    const std::vector<int32_t> taps(8, c.tap);
    const Filtered done({20, 1, 1}, {2, 2, 2}, taps.data(), {1, 1, 1}, c.divisor, [=] { return int16_t(c.element); });
    EXPECT_EQ(done.block.get(0, 0, 0), c.result) << c.tap << ' ' << c.divisor;
  }
  // The sum is 27 * 3640 * 32767 = 3220340760. Wrapped to 32 bits it would be negative and end at
  // -32768.
  const std::vector<int32_t> many(27, 3640);
  const Filtered done({20, 1, 1}, {3, 3, 3}, many.data(), {1, 1, 1}, 3, [] { return int16_t(32767); });
  EXPECT_EQ(done.block.get(0, 0, 0), 32767);
}

TEST(VolumeFilterInMemory, Checks) {
  const auto reported = [](VolumeSize size, VolumeSize kernel, int channels) {
    int32_t bytes = -1;
    const Status status = ozrrFilterGetBufSize(size, kernel, channels, &bytes);
    return status ? int32_t(status) : bytes;
  };
  EXPECT_EQ(reported({17, 1, 1}, {3, 2, 1}, 1), 4 * 16 * 2 + 32 * 4 + 64);
  EXPECT_EQ(reported({17, 0, 1}, {3, 2, 1}, 3), StatusSizeError);
  EXPECT_EQ(reported({17, 1, 1}, {3, 2, 1}, 3), StatusChannelCountError);
  EXPECT_EQ(reported({17, 1, 1}, {65536, 65536, 65536}, 1), StatusSizeOverflow);

  int16_t src = 5, dst = 9;
  char buffer[256];
  const int32_t tap = 1;
  const auto run = [&](const int32_t* taps, int width, int side, int divisor, void* buffer) {
    return ozrrFilter_16s_C1V(&src, 2, 2, &dst, 2, 2, {width, 1, 1}, taps, {1, side, 1}, 0, 0, 0, divisor, buffer);
  };
  // Several arguments are wrong at once, so the status shows which check comes first. Null taps
  // win over bad sizes, but a null buffer is reported only after sizes and divisor have passed.
  EXPECT_EQ(run(nullptr, 0, 0, 0, nullptr), StatusNullPointer);
  EXPECT_EQ(run(&tap, 0, 1, 1, nullptr), StatusSizeError);
  EXPECT_EQ(run(&tap, 1, 0, 1, nullptr), StatusSizeError);
  EXPECT_EQ(run(&tap, 1, 1, 0, nullptr), StatusSizeError);
  EXPECT_EQ(run(&tap, 1, 1, 1, nullptr), StatusNullPointer);
  EXPECT_EQ(dst, 9);
  EXPECT_EQ(run(&tap, 1, 1, 1, buffer), StatusOk);
  EXPECT_EQ(dst, 5);

  // The second of two source planes is null, and that must be noticed although the first one is
  // usable.
  const int16_t* planes[] = {&src, nullptr};
  int16_t* results[] = {&dst, &dst};
  EXPECT_EQ(ozrrFilter_16s_C1PV(planes, 2, results, 2, {1, 1, 2}, &tap, {1, 1, 1}, 0, 0, 0, 1, buffer),
            StatusNullPointer);
}

}  // namespace
