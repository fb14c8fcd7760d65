/*
 * Checks local binary patterns and their correlation against direct loops over each pixel's
 * neighbourhood. checkPatterns compares the neighbours with the centre and lets bitOf place the
 * outcome; checkCorrelation counts differing bits in two 5x5 windows, the second shifted sideways.
 * Both expect replicated edges whatever the low four bits of the border word: they replace those
 * bits for the source but pass the word unchanged to the function.
 */
#include <gtest/gtest.h>

#include "ozri.h"
#include "tests/rig/surrounded.h"
#include "tests/rig/traced.h"

namespace {

struct Offset {
  int dy, dx;
};
// Neighbours clockwise from the one above to the left.
const std::vector<Offset> ring3{{-1, -1}, {-1, 0}, {-1, 1}, {0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}},
    ring5{{-1, -1}, {-2, 0}, {-1, 1}, {0, 2}, {1, 1}, {2, 0}, {1, -1}, {0, -2}},
    wideRing{{-1, -2}, {-1, -1}, {-2, -1}, {-2, 0}, {-2, 1}, {-1, 1}, {-1, 2}, {0, 2},
             {1, 2},   {1, 1},   {2, 1},   {2, 0},  {2, -1}, {1, -1}, {1, -2}, {0, -2}};

int bitOf(int neighbour, int count, int mode) {
  // All four numberings are worked out and mode picks one: neighbour 2 of 8 goes to bit 6, 2, 5 or
  // 3. Neighbour 0 is singled out because count - 0 would be one past the last bit.
  const int bits[] = {neighbour ? count - neighbour : 0, neighbour, count - 1 - neighbour, (neighbour + 1) % count};
  return bits[mode];
}

template <class T, class Code, class Function> void checkPatterns(const std::vector<Offset>& ring, Function function) {
  std::mt19937 random(5);
  // The ring is told by its address, so ring3 itself has to be passed; a copy would count as
  // reaching 2.
  const int n = int(ring.size()), reach = &ring == &ring3 ? 1 : 2;
  for (RoiSize size : {RoiSize{1, 1}, {3, 2}, {16, 3}, {18, 5}, {41, 4}})
    for (int mode : {0, 1, 2, 3})
      for (int word : {0, 6, 0x10, 0xA3, 0x50, 0xF0}) {
        Surrounded<T> src(size, 1, {reach, reach, reach, reach}, BorderType((word & 0xF0) | BorderReplicate), nullptr,
                          3);
        // Four values make ties common, and a tie sets the bit. Among floats about one in sixteen
        // is NaN, which compares false as neighbour or centre and clears the bit; for integer
        // types quiet_NaN() is just 0.
        src.fill([&] { return random() % 16 ? T(random() % 4) : std::numeric_limits<T>::quiet_NaN(); });
        GuardedImage<Code> dst(size.width, size.height, 1, 1);
        ASSERT_EQ(function(src.data(), src.step, IMAGE(dst), size, mode + 4, BorderType(word), -1), StatusOk);
        for (int y = 0; y < size.height; ++y)
          for (int x = 0; x < size.width; ++x) {
            int code = 0;
            for (int i = 0; i < n; ++i)
              code |= (src.at(x + ring[i].dx, y + ring[i].dy) >= src.at(x, y)) << bitOf(i, n, mode);
            ASSERT_EQ(dst.get(x, y), code) << x << ", " << y << ", mode " << mode << ", border " << word;
          }
      }
}

TEST(LBPImage, HasABitForEachNeighbour) {
  TRACED(checkPatterns<uint8_t, uint8_t>(ring3, ozriLBPImageMode3x3_8u_C1R));
  TRACED(checkPatterns<float, uint8_t>(ring3, ozriLBPImageMode3x3_32f8u_C1R));
  TRACED(checkPatterns<uint8_t, uint8_t>(ring5, ozriLBPImageMode5x5_8u_C1R));
  TRACED(checkPatterns<float, uint8_t>(ring5, ozriLBPImageMode5x5_32f8u_C1R));
  TRACED(checkPatterns<uint8_t, uint16_t>(wideRing, ozriLBPImageMode5x5_8u16u_C1R));
  TRACED(checkPatterns<float, uint16_t>(wideRing, ozriLBPImageMode5x5_32f16u_C1R));
}

// Each image clamps its own columns.
template <class T, class Function> void checkCorrelation(Function function) {
  std::mt19937 random(5);
  for (RoiSize size : {RoiSize{1, 1}, {3, 2}, {17, 5}, {40, 7}, {300, 3}})
    for (int shift : {0, 1, -3, 4, 15, -400, 400})
      for (int word : {0, 6, 0x10, 0xA3, 0x50, 0xF0}) {
        const BorderType border = BorderType((word & 0xF0) | BorderReplicate);
        // A shift counts for no more than the width: with 3 columns 400 becomes 3, and the window
        // of x = 0 still covers columns 1 to 5 of b.
        const int far = std::clamp(shift, -size.width, size.width);
        Surrounded<T> a(size, 1, {2, 2, 2, 2}, border, nullptr, 1);
        // The shifted window reaches further on one side, so the rim grows there: a far of -3
        // needs 2 + 3 = 5 columns on the left.
        Surrounded<T> b(size, 1, {2 + std::max(-far, 0), 2, 2 + std::max(far, 0), 2}, border, nullptr, 3);
        a.fill([&] { return T(random()); }), b.fill([&] { return T(random()); });
        GuardedImage<T> dst(size.width, size.height, 1, 1);
        ASSERT_EQ(function(a.data(), a.step, b.data(), b.step, IMAGE(dst), size, shift, BorderType(word), -1),
                  StatusOk);
        for (int y = 0; y < size.height; ++y)
          for (int x = 0; x < size.width; ++x) {
            // 25 pixels of 8 bits differ in at most 200, which fits the uint8_t of dst.
            int bits = 0;
            for (int dy = -2; dy <= 2; ++dy)
              for (int dx = -2; dx <= 2; ++dx)
                bits += __builtin_popcount(a.at(x + dx, y + dy) ^ b.at(x + dx + far, y + dy));
            ASSERT_EQ(dst.get(x, y), bits) << x << ", " << y << ", shifted by " << shift << ", border " << word;
          }
      }
}

TEST(LBPImageHorizCorr, CountsBitsThatDiffer) {
  TRACED(checkCorrelation<uint8_t>(ozriLBPImageHorizCorr_8u_C1R));
  TRACED(checkCorrelation<uint16_t>(ozriLBPImageHorizCorr_16u_C1R));
}

}  // namespace
