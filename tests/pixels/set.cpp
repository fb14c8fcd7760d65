/*
 * Checks filling with a constant, over whole images and under a mask, by treating it as a move
 * from a source whose pixels are all alike. The fill value is read out of that source, so the
 * shared check for moved pixels can predict every byte of the destination.
 */
#include "tests/pixels/moves.h"

namespace {

// The value comes as itself or as an array; either way it is the source's one pixel.
template <class T> void pass(const T* from, T& value) { std::memcpy(&value, from, sizeof value); }
// Chosen when the function takes an array. The pointer leads into the source image itself, which
// outlives the call.
template <class T> void pass(const T* from, const T*& value) { value = from; }

// Value is deduced from the function's signature, as T or const T*, and that picks the overload of
// pass. For C3C, first is 2: the value is read from the third channel, and the destination pointer
// also starts there, two elements into the pixel.
template <class T, class Value>
void checkSet(const char* name, Status (*set)(Value, T*, int32_t, RoiSize), int channels, int count, int first = 0) {
  check(name, {sizeof(T), interleaved(channels), interleaved(channels), count, first, false, true},
        [=](Moved& src, Moved& dst, RoiSize size, Bytes&) {
          Value value;
          pass(src.at<T>(first), value);
          return set(value, dst.at<T>(first), dst.step(), size);
        });
}

template <class T, class Value>
void checkMasked(const char* name, Status (*set)(Value, T*, int32_t, RoiSize, const uint8_t*, int32_t), int channels,
                 int count) {
  // Under the mask, pixels whose mask byte is 0 must keep their old bytes.
  check(name, {sizeof(T), interleaved(channels), interleaved(channels), count, 0, true, true},
        [=](Moved& src, Moved& dst, RoiSize size, Bytes& mask) {
          Value value;
          pass(src.at<T>(), value);
          return set(value, dst.at<T>(), dst.step(), size, IMAGE(mask));
        });
}

TEST(Set, FillsWhatItsNameSays) {
// The numbers are channels per pixel, channels written and, for a single one, its index. AC4
// writes 3 of 4, so a changed fourth channel fails.
#define SETS(type)                                        \
  checkSet(#type "_C1", ozriSet_##type##_C1R, 1, 1);      \
  checkSet(#type "_C3", ozriSet_##type##_C3R, 3, 3);      \
  checkSet(#type "_C4", ozriSet_##type##_C4R, 4, 4);      \
  checkSet(#type "_AC4", ozriSet_##type##_AC4R, 4, 3);    \
  checkSet(#type "_C3C", ozriSet_##type##_C3CR, 3, 1, 2); \
  checkSet(#type "_C4C", ozriSet_##type##_C4CR, 4, 1, 3); \
  checkMasked(#type "_C1M", ozriSet_##type##_C1MR, 1, 1); \
  checkMasked(#type "_C3M", ozriSet_##type##_C3MR, 3, 3); \
  checkMasked(#type "_C4M", ozriSet_##type##_C4MR, 4, 4); \
  checkMasked(#type "_AC4M", ozriSet_##type##_AC4MR, 4, 3);
  SETS(8u) SETS(16u) SETS(16s) SETS(32s) SETS(32f)
}

// Two wrong arguments at a time tell which check comes first.
TEST(Set, ChecksPointersBeforeSizes) {
  uint8_t b[4] = {};
  const RoiSize noWidth{0, 1}, noHeight{1, 0};
  EXPECT_EQ(ozriSet_8u_C1R(1, nullptr, 1, noWidth), StatusNullPointer);
  EXPECT_EQ(ozriSet_8u_C1R(1, b, 1, noHeight), StatusSizeError);
  EXPECT_EQ(ozriSet_8u_C3R(nullptr, b, 1, noWidth), StatusNullPointer);
  EXPECT_EQ(ozriSet_8u_AC4R(nullptr, b, 1, noWidth), StatusNullPointer);
  EXPECT_EQ(ozriSet_8u_C3CR(1, b, 1, noWidth), StatusSizeError);
  // The mask's pointer, too, is looked at before the size.
  EXPECT_EQ(ozriSet_8u_C1MR(1, b, 1, noWidth, nullptr, 1), StatusNullPointer);
  EXPECT_EQ(ozriSet_8u_C4MR(nullptr, b, 1, noWidth, b, 1), StatusNullPointer);
  EXPECT_EQ(ozriSet_8u_C4MR(b, b, 1, noWidth, b, 1), StatusSizeError);
}

}  // namespace
