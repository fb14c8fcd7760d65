#include <gtest/gtest.h>

#include <cmath>

#include "ozri.h"
#include "tests/filter/masks.h"

namespace {

// Numbers that leave something behind when they are rounded.
template <class T> auto fractions(unsigned seed) {
  return [random = std::mt19937(seed)]() mutable { return T(std::uniform_real_distribution<double>(-9, 9)(random)); };
}

// The sums along row y of an image without borders, in the order that is promised.
std::vector<double> alongDoubles(const Surrounded<double>& image, int y, RoiSize size, RoiSize mask, bool last) {
  const int n = mask.width;
  std::vector<double> sums;
  for (int x = 0; x < size.width; ++x) {
    auto s = [&](int k) { return image.at(x + k, y); };
    const bool oneByOne = n <= 2 || mask.height == 1, wide = !oneByOne && n != 3 && n != 5;
    if (n == 3 && !oneByOne) {
      sums.push_back((s(0) + s(1)) + s(2));
    } else if (n == 5 && !oneByOne) {
      sums.push_back(((s(0) + s(1)) + (s(2) + s(3))) + s(4));
    } else if (wide && x >= 2) {
      sums.push_back(last ? (sums[x - 2] - (s(-2) + s(-1))) + (s(n - 2) + s(n - 1))
                          : ((sums[x - 2] + s(n - 2)) - (s(-2) + s(-1))) + s(n - 1));
    } else if (oneByOne && x >= 1) {
      sums.push_back((sums[x - 1] - s(-1)) + s(n - 1));
    } else if (oneByOne) {
      double a = n > 1 ? s(0) : 0, even = 0, odd = 0;
      const int blocks = n > 2 ? (n - 2) / 8 : 0;
      for (int b = 0; b < blocks; ++b) {
        a += s(8 * b + 1);
        for (int k : {2, 4, 6, 8}) even += s(8 * b + k);
        for (int k : {3, 5, 7}) odd += s(8 * b + k);
      }
      a = (a + even) + odd;
      for (int k = n - 2; k > 8 * blocks; --k) a += s(k);
      sums.push_back(a + s(n - 1));
    } else {
      // Pairs; the first element alone except in the last row of even masks, and the last ones alone except there.
      double sum = s(0);
      int k = 1;
      if (last && n % 2 == 0) sum += s(k++);
      const int end = last ? n : n % 2 ? n - 2 : n - 1;
      for (; k < end; k += 2) sum += s(k) + s(k + 1);
      for (; k < n; ++k) sum += s(k);
      sums.push_back(sum);
    }
  }
  return sums;
}

TEST(FilterBox64f, AddsInThePromisedOrder) {
  unsigned seed = 0;
  for (RoiSize mask : {RoiSize{1, 1},
                       {1, 3},
                       {2, 2},
                       {3, 3},
                       {3, 7},
                       {4, 4},
                       {5, 2},
                       {6, 3},
                       {7, 5},
                       {12, 2},
                       {15, 4},
                       {9, 1},
                       {10, 1},
                       {17, 1},
                       {30, 1}})
    for (RoiSize size : {RoiSize{1, 1}, {2, 3}, {5, 4}, {17, 9}, {40, 2}}) {
      const Point anchor{int(++seed % mask.width), int(seed % mask.height)};
      // at() counts from the first window here.
      Surrounded<double> src(size, 1, {0, 0, mask.width - 1, mask.height - 1}, BorderInMemory, nullptr, seed % 9);
      src.fill(fractions<double>(seed));
      GuardedImage<double> dst(size.width, size.height, 1, seed % 4), wanted(size.width, size.height, 1, seed % 4);
      const double share = 1. / (mask.width * mask.height);
      std::vector<double> sum(size.width);
      for (int y = 0; y < size.height; ++y) {
        auto row = [&](int k) { return alongDoubles(src, y + k, size, mask, y + k == size.height + mask.height - 2); };
        if (y == 0)
          for (int k = 0; k + 1 < mask.height; ++k)
            for (int x = 0; x < size.width; ++x) sum[x] += row(k)[x];
        const auto entering = row(mask.height - 1), leaving = row(0);
        for (int x = 0; x < size.width; ++x) {
          const double all = mask.height == 1 ? entering[x] : sum[x] + entering[x];
          wanted.set(x, y, 0, all * share);
          sum[x] = all - leaving[x];
        }
      }
      const double* first = src.data();
      first = reinterpret_cast<const double*>(reinterpret_cast<const char*>(first) + anchor.y * ptrdiff_t(src.step)) +
              anchor.x;
      ASSERT_EQ(ozriFilterBox_64f_C1R(first, src.step, IMAGE(dst), size, mask, anchor), StatusOk);
      ASSERT_TRUE(dst.bytes() == wanted.bytes()) << describe(size, mask, BorderInMemory);
    }
}

}  // namespace
