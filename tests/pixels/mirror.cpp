/*
 * Compares mirroring with a plain per-pixel rule, for several element types and channel layouts.
 * Each rule maps a destination pixel back to its source, and the shared check runs the function
 * and compares all bytes of the image. Diagonal axes have their own helper because they exchange
 * width and height. The remaining tests cover what the rule can't: overlapping regions, the order
 * in which arguments are refused, and unusual steps.
 */
#include <algorithm>

#include "tests/pixels/reordered.h"

namespace {

template <class T> using Mirror = Status (*)(const T*, int32_t, T*, int32_t, RoiSize, MirrorAxis);
template <class T> using InPlace = Status (*)(T*, int32_t, RoiSize, MirrorAxis);

// Odd and even numbers of pixels, on either side of a vector, and rows that don't fit into a buffer.
const std::vector<int> widths{1, 2, 3, 5, 6, 7, 11, 15, 16, 17, 33, 50, 301};

// Runs each axis twice with the same rule, first into a second image and then in place. Channels
// from written on must keep their bytes: AC4 passes 4 channels but 3 written, so its fourth stays.
template <class T> void checkMirror(const char* name, Mirror<T> mirror, InPlace<T> inPlace, int channels, int written) {
  for (MirrorAxis axis : {MirrorHorizontalAxis, MirrorVerticalAxis, MirrorBothAxes}) {
    Reordering r{name + std::string(" axis ") + std::to_string(axis), sizeof(T), channels, channels, widths, {1, 2, 5}};
    // The horizontal axis reverses the rows and the vertical one the columns. In an image 5 wide,
    // column 0 then comes from column 4, and column 2 from itself.
    r.rule = [=](int x, int y, int c, RoiSize size) {
      if (c >= written) return stays;
      return Place{axis == MirrorHorizontalAxis ? x : size.width - 1 - x,
                   axis == MirrorVerticalAxis ? y : size.height - 1 - y, c};
    };
    r.call = [=](Bytes& src, Bytes& dst, RoiSize size) {
      return mirror(IMAGE_AS(T, src), IMAGE_AS(T, dst), size, axis);
    };
    check(r);
    r.name += " in place";
    // From here on dst begins as a copy of src. The rule still reads src, which the function isn't
    // given, so the reference sees the pixels as they were before the call.
    r.inPlace = true;
    r.call = [=](Bytes&, Bytes& dst, RoiSize size) { return inPlace(IMAGE_AS(T, dst), size, axis); };
    check(r);
  }
}

TEST(Mirror, TurnsRowsAndColumnsAround) {
#define MIRROR(type, layout, channels, written) \
  checkMirror(#type #layout, ozriMirror_##type##_##layout##R, ozriMirror_##type##_##layout##IR, channels, written);
#define MIRRORS(type)    \
  MIRROR(type, C1, 1, 1) \
  MIRROR(type, C3, 3, 3) \
  MIRROR(type, C4, 4, 4) \
  MIRROR(type, AC4, 4, 3)
  MIRRORS(8u) MIRRORS(16u) MIRRORS(16s) MIRRORS(32s) MIRRORS(32f)
}

template <class T> void checkDiagonals(const char* name, Mirror<T> mirror) {
  for (MirrorAxis axis : {MirrorDiagonal, MirrorAntiDiagonal}) {
    Reordering r{name, sizeof(T), 1, 1, {1, 2, 17, 70}, {1, 3, 16, 65}};
    r.turned = true;
    // Keeps steps a multiple of every element size used here. The default padding of 5 would give
    // 16-bit rows an odd step, which the diagonals refuse with StatusStepError.
    r.padding = 4;
    // For a destination 2 wide and 3 high the source is 3 wide and 2 high. The antidiagonal then
    // takes pixel (0, 0) from (2, 1), the source's last one.
    r.rule = [=](int x, int y, int c, RoiSize size) {
      return axis == MirrorDiagonal ? Place{y, x, c} : Place{size.height - 1 - y, size.width - 1 - x, c};
    };
    r.call = [=](Bytes& src, Bytes& dst, RoiSize size) {
      // The size goes through unchanged: for the diagonals it is the destination's, whereas
      // ozriTranspose takes the source's.
      return mirror(IMAGE_AS(T, src), IMAGE_AS(T, dst), size, axis);
    };
    check(r);
  }
}

TEST(Mirror, TurnsAroundDiagonals) {
  checkDiagonals("8u", ozriMirror_8u_C1R);
  checkDiagonals("16u", ozriMirror_16u_C1R);
  checkDiagonals("16s", ozriMirror_16s_C1R);
  checkDiagonals("32s", ozriMirror_32s_C1R);
  checkDiagonals("32f", ozriMirror_32f_C1R);
}

// Regions of one buffer may lie side by side, between each other's rows, or cross without a corner of one in the other.
TEST(Mirror, RefusesDiagonalsOfImagesThatShareAByte) {
  std::mt19937 random(5);
  auto draw = [&](int lowest, int highest) { return std::uniform_int_distribution<int>(lowest, highest)(random); };
  int shared = 0;
  for (int i = 0; i < 4000; ++i) {
    // Large enough for each draw: the last byte that can be touched is 300 + 8 * 30 + 8 = 548.
    uint8_t buffer[600];
    const RoiSize size{draw(1, 9), draw(1, 9)};
    // Every other round uses equal steps, with which two regions can lie between each other's rows
    // all the way down.
    const int srcStep = draw(1, 30), dstStep = i % 2 ? srcStep : draw(1, 30);
    const int src = draw(0, 300), dst = draw(0, 300);
    std::vector<int> owners(sizeof buffer);
    // Marks the source's bytes with 1 and the destination's with 2, so a byte of both holds 3. The
    // source has width and height exchanged.
    for (int y = 0; y < size.width; ++y)
      for (int x = 0; x < size.height; ++x) owners[src + y * srcStep + x] |= 1;
    for (int y = 0; y < size.height; ++y)
      for (int x = 0; x < size.width; ++x) owners[dst + y * dstStep + x] |= 2;
    const bool shares = std::count(owners.begin(), owners.end(), 3) > 0;
    shared += shares;
    ASSERT_EQ(ozriMirror_8u_C1R(buffer + src, srcStep, buffer + dst, dstStep, size, MirrorDiagonal),
              shares ? StatusNotSupported : StatusOk)
        << "src " << src << " step " << srcStep << " dst " << dst << " step " << dstStep << " size " << size.width
        << "x" << size.height;
  }
  // Both outcomes have to be common among the 4000 rounds, or the comparison above would prove
  // little about one of them.
  EXPECT_GT(shared, 500);
  EXPECT_LT(shared, 3500);
}

// Two wrong arguments at a time tell which check comes first.
TEST(Mirror, ChecksInOrder) {
  int32_t b[8] = {};
  auto* s = reinterpret_cast<uint16_t*>(b);
  const auto none = MirrorAxis(9);
  const RoiSize noWidth{0, 1}, one{1, 1};
  EXPECT_EQ(ozriMirror_32s_C1R(nullptr, 4, b, 4, noWidth, none), StatusNullPointer);
  EXPECT_EQ(ozriMirror_32s_C1R(b, 4, b + 4, 4, noWidth, none), StatusSizeError);
  EXPECT_EQ(ozriMirror_32s_C1R(b, 4, b + 4, 4, one, none), StatusMirrorAxisError);
  EXPECT_EQ(ozriMirror_32s_C1R(nullptr, 4, nullptr, 4, noWidth, none), StatusNullPointer);
  EXPECT_EQ(ozriMirror_32s_C1R(b, 4, b, 4, one, none), StatusMirrorAxisError);
  // A step of 3 is no multiple of a 16-bit element, yet the size is what gets reported: this axis
  // doesn't refuse the step.
  EXPECT_EQ(ozriMirror_16u_C1R(s, 3, s + 4, 3, noWidth, MirrorVerticalAxis), StatusSizeError);

  EXPECT_EQ(ozriMirror_16u_C1R(nullptr, 3, s, 4, noWidth, MirrorDiagonal), StatusNullPointer);
  EXPECT_EQ(ozriMirror_16u_C1R(s, 3, s + 4, 4, noWidth, MirrorDiagonal), StatusStepError);
  EXPECT_EQ(ozriMirror_16u_C1R(s, 4, s + 4, -4, noWidth, MirrorDiagonal), StatusStepError);
  // Source and destination are the same here, but the empty size is reported first. The next line
  // has a valid size and gets as far as the overlap.
  EXPECT_EQ(ozriMirror_16u_C1R(s, 4, s, 4, noWidth, MirrorDiagonal), StatusSizeError);
  EXPECT_EQ(ozriMirror_16u_C1R(s, 4, s, 4, one, MirrorAntiDiagonal), StatusNotSupported);

  // Only images of one channel turn around a diagonal, and only into another image.
  EXPECT_EQ(ozriMirror_32s_C4R(b, 4, b + 4, 4, one, MirrorDiagonal), StatusMirrorAxisError);
  EXPECT_EQ(ozriMirror_32s_C1IR(b, 4, one, MirrorDiagonal), StatusMirrorAxisError);
  EXPECT_EQ(ozriMirror_32s_C1IR(b, 4, noWidth, none), StatusSizeError);
}

// Only the diagonals check steps: images may stand on their heads.
TEST(Mirror, TakesAnyStep) {
  const uint8_t image[] = {1, 2, 3, 4, 5, 6};
  uint8_t result[6];
  // Starts at the last row and steps backwards, so the source is seen upside down. Mirroring the
  // rows puts them back in the order of the array.
  ASSERT_EQ(ozriMirror_8u_C1R(image + 4, -2, result, 2, {2, 3}, MirrorHorizontalAxis), StatusOk);
  EXPECT_EQ(std::memcmp(result, image, 6), 0);
  // With a step of 0 every source row is the first one, 1 2. Each arrives reversed as 2 1, written
  // from the last row upwards.
  ASSERT_EQ(ozriMirror_8u_C1R(image, 0, result + 4, -2, {2, 3}, MirrorBothAxes), StatusOk);
  EXPECT_EQ(std::memcmp(result, "\2\1\2\1\2\1", 6), 0);
}

}  // namespace
