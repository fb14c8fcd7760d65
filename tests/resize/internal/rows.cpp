// Row kernels with more than six taps: the order in which they add, which antialiasing rests on.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "core/simd.h"
#include "resize/floatrows.h"
#include "tests/rig/elements.h"
#include "tests/rig/guarded.h"

using namespace ozri;

namespace {

using Floats = std::vector<float>;

// Nothing makes these weights add up to one, nor need they: the tests compare two ways of
// computing with the same weights.
Floats someWeights(int n, unsigned seed) {
  Values<float> values(seed);
  Floats weights(n);
  for (float& w : weights) w = values() / 1000;
  return weights;
}

// Products of one pixel's taps across, added up.
float addAcross(const Floats& p, int channels) {
  // Float addition isn't associative, so another grouping can change the last bits of a sum. One
  // channel needs at least eight taps, since its four sums start from p[0] to p[7]. With ten taps,
  // whole is 8.
  const int n = static_cast<int>(p.size()), whole = n / 4 * 4;
  float s[4] = {};
  if (channels == 1) {
    for (int j = 0; j < 4; ++j) s[j] = p[j] + p[4 + j];
    int k = 8;
    for (; k + 8 <= n; k += 8)
      for (int j = 0; j < 4; ++j) s[j] += p[k + j] + p[k + 4 + j];
    // Leftover taps go into the sum of their position modulo four: with ten taps, p[8] joins s[0]
    // and p[9] joins s[1].
    for (; k < n; ++k) s[k % 4] += p[k];
    return (s[0] + s[2]) + (s[1] + s[3]);
  }
  for (int k = 0; k < whole; k += 4) {
    if (channels == 3) {
      for (int j = 0; j < 4; ++j) s[j] += p[k + j];
    } else {
      s[0] += p[k] + p[k + 1];
      s[1] += p[k + 2] + p[k + 3];
    }
  }
  float sum = channels == 3 ? (s[1] + s[3]) + (s[0] + s[2]) : s[0] + s[1];
  // Unlike with one channel, leftovers come after the sums are joined, one at a time.
  for (int k = whole; k < n; ++k) sum += p[k];
  return sum;
}

template <class T> float addDown(const Floats& p) {
  const int n = static_cast<int>(p.size());
  float sum = 0;
  int k = 0;
  // Integers take the first four rows in pairs, then four at a time with the running sum added
  // between two pairs, then two at a time. So the count must be even and at least four: ten taps
  // go as 4, 4 and 2. Floats skip this and add row after row.
  if (!std::is_same_v<T, float>) {
    sum = (p[0] + p[1]) + (p[2] + p[3]);
    for (k = 4; k + 4 <= n; k += 4) sum = ((p[k] + p[k + 1]) + sum) + (p[k + 2] + p[k + 3]);
    for (; k < n; k += 2) sum = (p[k] + sum) + p[k + 1];
  }
  for (; k < n; ++k) sum += p[k];
  return sum;
}

template <class T> void checkRows(int channels, int taps) {
  const int width = 11, half = taps / 2;
  // The last of the 11 windows starts at pixel 10, so its last tap is the last pixel of the
  // source.
  GuardedImage<T> src(width + taps - 1, 1, channels);
  src.fill(Values<T>(taps));
  std::vector<int32_t> index(width);
  // An index names tap half - 1 of a window, not its first, so window i starts at pixel i.
  for (int i = 0; i < width; ++i) index[i] = i + half - 1;
  const Floats weights = someWeights(width * taps, channels);
  const FloatRows<T> rows = floatRows<T>(channels, taps, taps);

  GuardedImage<float> row(width, 1, channels);
  rows.across(src.data(), {0, width}, Taps<float>{index.data(), weights.data(), half, taps}, row.data());
  Floats products(taps);
  for (int i = 0; i < width; ++i)
    for (int c = 0; c < channels; ++c) {
      for (int k = 0; k < taps; ++k) products[k] = src.get(i + k, 0, c) * weights[i * taps + k];
      ASSERT_EQ(row.get(i, 0, c), addAcross(products, channels))
          << taps << " taps, " << channels << " channels, pixel " << i;
    }

  // A window that has turned: the first row lies in the middle of the ring.
  const int length = 300, first = taps + 3;
  // Room for 18 rows, the most taps tested. A row of 304 floats takes 1216 bytes, a multiple of
  // 16, so rows that far apart keep the array's alignment.
  alignas(16) static float memory[18 * 304];
  Values<float> values(taps);
  for (float& v : memory) v = values();
  const RowRing<float> ring{memory, 304, taps};
  const int32_t centre = first + half - 1;
  const Taps<float> down{&centre, weights.data(), half, taps};
  GuardedImage<T> dst(length, 1);
  rows.down(TapRows<float>(ring, down, 0), weights.data(), length, dst.data());
  for (int i = 0; i < length; ++i) {
    for (int k = 0; k < taps; ++k) products[k] = ring.place(first + k)[i] * weights[k];
    ASSERT_EQ(dst.get(i, 0), rounded<T>(addDown<T>(products))) << taps << " taps, element " << i;
  }
}

TEST(ResizeRows, AddManyTapsInTheirOrder) {
  for (int taps : {8, 10, 12, 14, 16, 18})
    for (int channels : {1, 3, 4}) {
      checkRows<uint8_t>(channels, taps);
      checkRows<uint16_t>(channels, taps);
      checkRows<int16_t>(channels, taps);
      checkRows<float>(channels, taps);
    }
}

// Rows of integers are filtered as floats, in parts: whatever the taps and however far apart, the whole row as floats
// gives the same.
template <class T> void checkParts(int channels, int taps, double ratio, bool reversed) {
  const int width = 1203, half = taps / 2;
  std::vector<int32_t> index(width);
  for (int i = 0; i < width; ++i) index[i] = static_cast<int32_t>(i * ratio) + half - 1;
  // The last tap lies at index.back() + half. This must come before the reversal, while the last
  // index is still the largest. For two taps and a ratio of 5, it is 6010 + 1 + 1 = 6012 pixels.
  const int pixels = index.back() + half + 1;
  if (reversed) std::reverse(index.begin(), index.end());
  GuardedImage<T> src(pixels, 1, channels);
  GuardedImage<float> floats(pixels, 1, channels);
  src.fill(Values<T>(taps));
  // The pointer moves on with each value asked for, so both images hold the same numbers in the
  // same order.
  floats.fill([next = src.data()]() mutable { return static_cast<float>(loadOne<T>(next++)); });
  const Floats weights = someWeights(width * taps, channels);
  const Taps<float> columns{index.data(), weights.data(), half, taps};
  GuardedImage<float> got(width, 1, channels), wanted(width, 1, channels);
  floatRows<T>(channels, taps, taps).across(src.data(), {0, width}, columns, got.data());
  floatRows<float>(channels, taps, taps).across(floats.data(), {0, width}, columns, wanted.data());
  EXPECT_EQ(got.bytes(), wanted.bytes()) << taps << " taps, " << channels << " channels, every " << ratio << " pixels";
}

TEST(ResizeRows, FilterIntegersAsFloats) {
  for (int channels : {1, 3, 4})
    for (int taps : {2, 4, 6, 10, 18, 800})
      for (double ratio : {0.3, 1.4, 5.0}) {
        checkParts<uint8_t>(channels, taps, ratio, false);
        checkParts<uint16_t>(channels, taps, ratio, true);
        checkParts<int16_t>(channels, taps, ratio, false);
      }
}

// Kernels that tell which rows they get: each filtered row is its source row's number.
int filtered = 0;
void acrossNumber(const float* row, Range, Taps<float>, float* out) {
  ++filtered;
  *out = *row;
}
void downNumbers(TapRows<float>&& rows, const float*, size_t length, float* dst) {
  // Each call of next() gives the row of the next tap, so the four elements written show which
  // rows the four taps got.
  for (size_t k = 0; k < length; ++k) dst[k] = *rows.next();
}

TEST(ResizeRing, FiltersEachRowOnce) {
  float src[50], buffer[64];
  for (int i = 0; i < 50; ++i) src[i] = static_cast<float>(i);
  // The count is of distinct rows among index - 1 to index + 2, clamped to 0 to 49. {5, 20, 21,
  // 40} needs rows 4 to 7, 19 to 23 and 39 to 42, which makes 13; {-1, 0, 48, 49} needs 0 to 2 and
  // 47 to 49, which makes 6.
  const struct {
    std::vector<int32_t> index;
    int filtered;
  } cases[] = {{{5, 5, 5}, 4},    {{5, 6, 7, 8}, 7}, {{5, 20, 21, 40}, 13},
               {{9, 8, 7, 6}, 7}, {{9, 9, 8, 8}, 5}, {{-1, 0, 48, 49}, 6}};
  for (const auto& c : cases) {
    const int height = static_cast<int>(c.index.size());
    GuardedImage<float> dst(4, height);
    const Tile<float> tile{{src, sizeof(float)}, {dst.data(), dst.step}, {0, 4}, {0, height}, 1, buffer};
    // The kernels ignore weights, so src can be passed for them.
    const Taps<float> rows{c.index.data(), src, 2, 4, 0, 49};
    filtered = 0;
    resizeRectangle(tile, tile.x, tile.y, rows, rows, RowKernels<float, float, float>{acrossNumber, downNumbers});
    EXPECT_EQ(filtered, c.filtered);
    for (int y = 0; y < height; ++y)
      for (int k = 0; k < 4; ++k)
        EXPECT_EQ(dst.get(k, y), std::clamp(c.index[y] - 1 + k, 0, 49)) << c.index[0] << " " << y;
  }
}

}  // namespace
