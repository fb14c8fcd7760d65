/*
 * Checks the copying functions for five pixel types: whole images, single channels, pixels chosen
 * by a mask, and planes split or merged. Small adapters wrap each typed function in a lambda and
 * describe its layouts to the shared check() of moves.h, while macros spell out the function
 * names. Separate tests cover unusual steps, the order of the argument checks, and two threads
 * that write neighbouring channels.
 */
#include <thread>

#include "tests/pixels/moves.h"

namespace {

// Aliases are transparent to template deduction, so the adapters below find T from the function
// they are given and the macros needn't name it.
template <class T> using Copy = Status (*)(const T*, int32_t, T*, int32_t, RoiSize);
template <class T> using Masked = Status (*)(const T*, int32_t, T*, int32_t, RoiSize, const uint8_t*, int32_t);
template <class T> using Split = Status (*)(const T*, int32_t, T* const*, int32_t, RoiSize);
template <class T> using Merge = Status (*)(const T* const*, int32_t, T*, int32_t, RoiSize);

// Where single channels move, the last of them does: behind it a row may end.
template <class T> void checkCopy(const char* name, Copy<T> copy, int from, int to, int count) {
  // C1R gives 0, C3C1R and C1C3R give 2, and C4CR gives 3. Copies of several channels begin at
  // channel 0.
  const int first = count == 1 ? std::max(from, to) - 1 : 0;
  check(name, {sizeof(T), interleaved(from), interleaved(to), count, first},
        [=](Moved& src, Moved& dst, RoiSize size, Bytes&) {
          return copy(src.at<T>(first), src.step(), dst.at<T>(first), dst.step(), size);
        });
}

template <class T> void checkMasked(const char* name, Masked<T> copy, int channels, int count) {
  check(name, {sizeof(T), interleaved(channels), interleaved(channels), count, 0, true},
        [=](Moved& src, Moved& dst, RoiSize size, Bytes& mask) {
          // IMAGE supplies two arguments, the pointer and the step of the mask.
          return copy(src.at<T>(), src.step(), dst.at<T>(), dst.step(), size, IMAGE(mask));
        });
}

// Takes both directions at once with the layouts exchanged. T is deduced from both functions, so
// they must agree on the pixel type.
template <class T> void checkPlanes(const char* name, Split<T> split, Merge<T> merge, int channels) {
  check(name, {sizeof(T), interleaved(channels), planar(channels), channels},
        [=](Moved& src, Moved& dst, RoiSize size, Bytes&) {
          return split(src.at<T>(), src.step(), dst.planes<T>().data(), dst.step(), size);
        });
  check(name, {sizeof(T), planar(channels), interleaved(channels), channels},
        [=](Moved& src, Moved& dst, RoiSize size, Bytes&) {
          return merge(src.planes<T>().data(), src.step(), dst.at<T>(), dst.step(), size);
        });
}

#define FOR_TYPES(M) M(8u) M(16u) M(16s) M(32s) M(32f)

TEST(Copy, MovesWhatItsNameSays) {
#define CHECK(type, form, from, to, count) checkCopy(#type "_" #form, ozriCopy_##type##_##form, from, to, count);
// The numbers are the channels in the source, those in the destination and how many of them move.
// AC4R has 4, 4 and 3 because alpha stays behind.
#define COPIES(type)           \
  CHECK(type, C1R, 1, 1, 1)    \
  CHECK(type, C1R_L, 1, 1, 1)  \
  CHECK(type, C3R, 3, 3, 3)    \
  CHECK(type, C3R_L, 3, 3, 3)  \
  CHECK(type, C4R, 4, 4, 4)    \
  CHECK(type, C4R_L, 4, 4, 4)  \
  CHECK(type, AC4R, 4, 4, 3)   \
  CHECK(type, AC4R_L, 4, 4, 3) \
  CHECK(type, C3C1R, 3, 1, 1)  \
  CHECK(type, C4C1R, 4, 1, 1)  \
  CHECK(type, C1C3R, 1, 3, 1)  \
  CHECK(type, C1C4R, 1, 4, 1)  \
  CHECK(type, C3CR, 3, 3, 1)   \
  CHECK(type, C4CR, 4, 4, 1)   \
  CHECK(type, AC4C3R, 4, 3, 3) \
  CHECK(type, C3AC4R, 3, 4, 3)
  FOR_TYPES(COPIES)
}

TEST(Copy, MovesWhatTheMaskSelects) {
#define MASKED(type)                                       \
  checkMasked(#type "_C1M", ozriCopy_##type##_C1MR, 1, 1); \
  checkMasked(#type "_C3M", ozriCopy_##type##_C3MR, 3, 3); \
  checkMasked(#type "_C4M", ozriCopy_##type##_C4MR, 4, 4); \
  checkMasked(#type "_AC4M", ozriCopy_##type##_AC4MR, 4, 3);
  FOR_TYPES(MASKED)
}

TEST(Copy, MovesIntoPlanesAndBack) {
#define SPLIT_AND_MERGE(type)                                                   \
  checkPlanes(#type "_3", ozriCopy_##type##_C3P3R, ozriCopy_##type##_P3C3R, 3); \
  checkPlanes(#type "_4", ozriCopy_##type##_C4P4R, ozriCopy_##type##_P4C4R, 4);
  FOR_TYPES(SPLIT_AND_MERGE)
}

TEST(Copy, MovesTheSamePastTheCache) {
  // The flags may change how the bytes travel but not the result, so one check serves all three
  // values.
  for (int flags : {0, int(CopyNonTemporal), 3})
    check("managed", {1, interleaved(1), interleaved(1), 1}, [=](Moved& src, Moved& dst, RoiSize size, Bytes&) {
      return ozriCopyManaged_8u_C1R(IMAGE(src.image()), IMAGE(dst.image()), size, flags);
    });
}

// Nothing checks steps: one row may become every row, and images may stand on their heads.
TEST(Copy, TakesAnyStep) {
  const uint8_t image[] = {1, 2, 3, 4, 5, 6};
  uint8_t turned[6], repeated[6];
  // Starts at the last row and steps back by 2 bytes, which reads 5 6, then 3 4, then 1 2.
  ASSERT_EQ(ozriCopy_8u_C1R(image + 4, -2, turned, 2, {2, 3}), StatusOk);
  EXPECT_EQ(std::memcmp(turned, "\5\6\3\4\1\2", 6), 0);
  ASSERT_EQ(ozriCopy_8u_C1R(image, 0, repeated, 2, {2, 3}), StatusOk);
  EXPECT_EQ(std::memcmp(repeated, "\1\2\1\2\1\2", 6), 0);
}

// Two wrong arguments at a time tell which check comes first.
TEST(Copy, ChecksPointersBeforeSizes) {
  uint8_t b[4] = {};
  // The first two planes are valid, so the null pointer is found only if the whole list is
  // examined.
  uint8_t* planes[] = {b, b, nullptr};
  const RoiSize noWidth{0, 1}, noHeight{1, 0};
  EXPECT_EQ(ozriCopy_8u_C1R(nullptr, 1, b, 1, noWidth), StatusNullPointer);
  EXPECT_EQ(ozriCopy_8u_C1R(b, 1, b, 1, noWidth), StatusSizeError);
  // The product of these two is positive, 4,900,000,000, so a check of the area's sign alone would
  // let them pass.
  EXPECT_EQ(ozriCopy_8u_C1R(b, 1, b, 1, {-70000, -70000}), StatusSizeError);
  EXPECT_EQ(ozriCopy_8u_C4C1R(b, 1, nullptr, 1, noHeight), StatusNullPointer);
  EXPECT_EQ(ozriCopy_8u_C4C1R(b, 1, b, 1, noHeight), StatusSizeError);
  EXPECT_EQ(ozriCopy_8u_C1MR(b, 1, b, 1, noWidth, nullptr, 1), StatusNullPointer);
  EXPECT_EQ(ozriCopy_8u_C1MR(b, 1, b, 1, noHeight, b, 1), StatusSizeError);
  EXPECT_EQ(ozriCopy_8u_C3P3R(b, 1, planes, 1, noWidth), StatusNullPointer);
  EXPECT_EQ(ozriCopy_8u_P3C3R(nullptr, 1, b, 1, noWidth), StatusNullPointer);
  // With the list complete, the width of 0 is what remains to be reported.
  planes[2] = b;
  EXPECT_EQ(ozriCopy_8u_P3C3R(planes, 1, b, 1, noWidth), StatusSizeError);
}

// A function that wrote back what it had read of the other channel would undo what the other thread writes.
TEST(Copy, LetsThreadsFillAChannelEach) {
  constexpr int width = 997;
  std::vector<uint8_t> image(width * 3);
  // Each thread has its own values and found, and shares just the image, of which it touches one
  // byte in three.
  auto fill = [&](int channel) {
    std::vector<uint8_t> values(width), found(width);
    for (int round = 0; round < 20000; ++round) {
      // The cast wraps after 255, but successive rounds still differ by one, so a byte left over
      // from the round before shows up.
      std::fill(values.begin(), values.end(), static_cast<uint8_t>(round));
      ozriCopy_8u_C1C3R(values.data(), width, image.data() + channel, width * 3, {width, 1});
      ozriCopy_8u_C3C1R(image.data() + channel, width * 3, found.data(), width, {width, 1});
      if (found != values) return false;
    }
    return true;
  };
  bool other = false;
  std::thread thread([&] { other = fill(1); });
  EXPECT_TRUE(fill(0));
  // The join has to come before other is read, since the thread writes it.
  thread.join();
  EXPECT_TRUE(other);
}

}  // namespace
