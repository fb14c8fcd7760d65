/*
 * Tests the exported functions that copy an image into a frame and fill the border around it. The
 * central check works out the frame byte by byte with a plain coordinate rule, calls the function
 * from a separate image and in place, and compares the bytes. The macros paste one word into both
 * the rule's name and the function's, so the two stay matched. The last tests cover refused
 * arguments: which status wins when several are wrong, and images that don't fit their frame.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "ozri.h"
#include "tests/rig/elements.h"
#include "tests/rig/guarded.h"

namespace {

// Images as bytes: a pixel's are its channels.
using Bytes = GuardedImage<uint8_t>;

// The coordinate of an image's n that stands for k, step by step; none where a constant does.
int Const(int k, int n) { return k < 0 || k >= n ? -1 : k; }
int Replicate(int k, int n) { return std::clamp(k, 0, n - 1); }
// Reflects about the edge pixels without repeating them, as often as a border wider than the image
// needs: for n = 3, -5 becomes 5, then 4 - 5 = -1, then 1. A single pixel needs its own case,
// since k would otherwise swap between 1 and -1 forever.
int Mirror(int k, int n) {
  while (k < 0 || k >= n) k = n == 1 ? 0 : k < 0 ? -k : 2 * (n - 1) - k;
  return k;
}
// Adds n first because % keeps the sign of a negative number: for n = 3, -1 becomes 2, while -1 %
// 3 would stay -1.
int Wrap(int k, int n) {
  while (k < 0) k += n;
  return k % n;
}

struct Side {
  int before, image, behind;
  int all() const { return before + image + behind; }
};

// Frames narrower and wider than their image, in place and not. Constants come last, as the function takes them.
template <class T, class... Value>
void check(const char* name, Layout layout, int (*rule)(int, int),
           Status (*out)(const T*, int32_t, RoiSize, T*, int32_t, RoiSize, int32_t, int32_t, Value...),
           Status (*in)(T*, int32_t, RoiSize, RoiSize, int32_t, int32_t, Value...), const T* constant = nullptr,
           std::type_identity_t<Value>... value) {
  const int size = layout.channels * sizeof(T), written = layout.written * sizeof(T);
  unsigned seed = 0;
  for (Side x : {Side{0, 1, 0},
                 {3, 1, 2},
                 {1, 2, 1},
                 {5, 2, 4},
                 {2, 4, 0},
                 {0, 5, 3},
                 {1, 16, 1},
                 {3, 17, 2},
                 {8, 21, 8},
                 {0, 16, 1},
                 {9, 20, 30},
                 {45, 18, 100},
                 {1, 300, 3}})
    for (Side y : {Side{0, 3, 0}, {1, 1, 2}, {2, 3, 1}, {7, 2, 0}, {0, 4, 9}})
      for (bool inPlace : {false, true}) {
        // The seed counts the cases, and its remainders pick guard and padding. As 2, 3 and 5
        // share no factor, each guard meets each padding both in place and not. The increment has
        // to come first, since the padding and the fills use the new seed.
        const auto guard = ++seed % 3 ? GuardedBlock::Behind : GuardedBlock::Before;
        const int padding = seed % 5;
        Bytes src(x.image, y.image, size, padding, guard), dst(x.all(), y.all(), size, padding, guard),
            wanted(x.all(), y.all(), size, padding, guard);
        src.fill(Values<uint8_t>(seed));
        dst.fill(Values<uint8_t>(~seed));
        T* const image = reinterpret_cast<T*>(dst.data() + y.before * dst.step + x.before * size);
        if (inPlace)
          for (int row = 0; row < y.image; ++row)
            std::memcpy(reinterpret_cast<char*>(image) + row * dst.step, src.data() + row * src.step, x.image * size);
        // Starts from what the frame holds now, so a byte that isn't set below, such as a kept
        // fourth channel, has to come through the call unchanged. In place, this must follow the
        // copying of the image.
        wanted.restore(dst.bytes());
        for (int r = 0; r < y.all(); ++r)
          for (int c = 0; c < x.all(); ++c) {
            // Only Const gives -1, so the constant is read just for that rule and may stay null
            // for the others.
            const int row = rule(r - y.before, y.image), column = rule(c - x.before, x.image);
            const bool outside = row < 0 || column < 0;
            for (int b = 0; b < written; ++b)
              wanted.set(c, r, b, outside ? reinterpret_cast<const uint8_t*>(constant)[b] : src.get(column, row, b));
          }

        const RoiSize imageSize{x.image, y.image}, frame{x.all(), y.all()};
        ASSERT_EQ(inPlace ? in(image, dst.step, imageSize, frame, y.before, x.before, value...)
                          : out(reinterpret_cast<const T*>(src.data()), src.step, imageSize,
                                reinterpret_cast<T*>(dst.data()), dst.step, frame, y.before, x.before, value...),
                  StatusOk);
        ASSERT_EQ(dst.bytes(), wanted.bytes())
            << name << (inPlace ? " in place" : "") << ", columns " << x.before << '|' << x.image << '|' << x.behind
            << ", rows " << y.before << '|' << y.image << '|' << y.behind;
      }
}

#define FOR_TYPES(M, ...) \
  M(8u, __VA_ARGS__) M(16u, __VA_ARGS__) M(16s, __VA_ARGS__) M(32s, __VA_ARGS__) M(32f, __VA_ARGS__)
#define CHECK(type, kind, layout, ...)                                                                   \
  check(#kind " " #type " " #layout, layout_##layout, kind, ozriCopy##kind##Border_##type##_##layout##R, \
        ozriCopy##kind##Border_##type##_##layout##IR_L __VA_OPT__(, ) __VA_ARGS__);

TEST(Border, ReplicatesTheEdges){FOR_TYPES(CHECK, Replicate, C1) FOR_TYPES(CHECK, Replicate, C3)
                                     FOR_TYPES(CHECK, Replicate, C4) FOR_TYPES(CHECK, Replicate, AC4)}

TEST(Border, MirrorsTheImage){FOR_TYPES(CHECK, Mirror, C1) FOR_TYPES(CHECK, Mirror, C3) FOR_TYPES(CHECK, Mirror, C4)}

TEST(Border, WrapsTheImage){CHECK(32s, Wrap, C1) CHECK(32f, Wrap, C1)}

TEST(Border, TakesAConstant){
// Minus zero is there for the floats: the comparison is by bytes, so losing its sign would show.
// C1 takes its constant by value, the other layouts take a pointer to the array.
#define CONSTANTS(type, T)                      \
  {                                             \
    const T values[] = {T(-0.0), 1, 77, T(-5)}; \
    CHECK(type, Const, C1, values, values[0])   \
    CHECK(type, Const, C3, values, values)      \
    CHECK(type, Const, C4, values, values)      \
    CHECK(type, Const, AC4, values, values)     \
  }
    CONSTANTS(8u, uint8_t) CONSTANTS(16u, uint16_t) CONSTANTS(16s, int16_t) CONSTANTS(32s, int32_t)
        CONSTANTS(32f, float)}

// Two wrong arguments at a time tell which check comes first.
TEST(Border, ChecksInTheOrderOfTheForm) {
  uint8_t a[4] = {}, b[4] = {};
  int32_t s[4] = {}, t[4] = {};
  const RoiSize one{1, 1}, none{0, 1};
  EXPECT_EQ(ozriCopyReplicateBorder_8u_C1R(nullptr, 0, one, b, 1, one, 0, 0), StatusNullPointer);
  EXPECT_EQ(ozriCopyReplicateBorder_8u_C1R(a, 0, none, b, 1, one, 0, 0), StatusStepError);
  EXPECT_EQ(ozriCopyMirrorBorder_8u_C3IR(nullptr, 0, one, one, 0, 0), StatusNullPointer);
  EXPECT_EQ(ozriCopyMirrorBorder_8u_C3IR(a, 0, none, one, 0, 0), StatusStepError);
  // With an empty image and no constant, the form with two images reports the size, the in-place
  // form the null pointer.
  EXPECT_EQ(ozriCopyConstBorder_8u_C3R(a, 1, none, b, 1, one, 0, 0, nullptr), StatusSizeError);
  EXPECT_EQ(ozriCopyConstBorder_8u_C3R(a, 1, one, b, 1, one, 0, 0, nullptr), StatusNullPointer);
  EXPECT_EQ(ozriCopyConstBorder_8u_C3IR_L(a, 1, none, one, 0, 0, nullptr), StatusNullPointer);

  // One image as both works in place, where the source's step plays no part. Only the wrapped border looks at it.
  EXPECT_EQ(ozriCopyReplicateBorder_8u_C1R(nullptr, 0, one, nullptr, 1, one, 0, 0), StatusNullPointer);
  b[3] = 9;
  // The shared address is where the image lies, so the frame begins one row of 2 and one column
  // earlier, at b. The 9 in b[3] then spreads to the other three bytes, which sum to 27.
  EXPECT_EQ(ozriCopyReplicateBorder_8u_C1R(b + 3, 0, one, b + 3, 2, {2, 2}, 1, 1), StatusOk);
  EXPECT_EQ(b[0] + b[1] + b[2], 27);
  EXPECT_EQ(ozriCopyWrapBorder_32s_C1R(s, 0, one, s, 4, one, 0, 0), StatusStepError);
  t[3] = 9;
  EXPECT_EQ(ozriCopyWrapBorder_32s_C1R(t + 3, 4, one, t + 3, 8, {2, 2}, 1, 1), StatusOk);
  EXPECT_EQ(t[0] + t[1] + t[2], 27);
}

// Sums that don't fit into an int would let borders in that reach far outside the frame.
TEST(Border, RefusesImagesThatReachOutOfTheFrame) {
  uint8_t image[16] = {}, frame[16] = {};
  const int32_t most = INT32_MAX;
  // The first three reach out by a single row or column, such as 2 + 3 = 5 columns in a frame of
  // 4. With INT32_MAX, 4 + 2147483647 wrapped to 32 bits would be -2147483645 and pass for less
  // than 4. The last three have an empty frame or an empty image.
  const struct {
    RoiSize image, frame;
    int top, left;
  } cases[] = {{{4, 4}, {4, 3}, 0, 0},    {{3, 4}, {4, 4}, 0, 2},       {{4, 3}, {4, 4}, 2, 0},
               {{1, 1}, {4, 4}, -1, 0},   {{1, 1}, {4, 4}, 0, -1},      {{4, 4}, {4, 4}, 0, most},
               {{4, 4}, {4, 4}, most, 0}, {{most, 1}, {4, 4}, 0, most}, {{1, 1}, {0, 4}, 0, 0},
               {{1, 1}, {4, 0}, 0, 0},    {{1, 0}, {4, 4}, 0, 0}};
  for (const auto& c : cases) {
    EXPECT_EQ(ozriCopyReplicateBorder_8u_C1R(image, 4, c.image, frame, 4, c.frame, c.top, c.left), StatusSizeError);
    EXPECT_EQ(ozriCopyMirrorBorder_8u_C1IR(image, 4, c.image, c.frame, c.top, c.left), StatusSizeError);
    EXPECT_EQ(ozriCopyConstBorder_8u_C1R(image, 4, c.image, frame, 4, c.frame, c.top, c.left, 1), StatusSizeError);
  }
}

}  // namespace
