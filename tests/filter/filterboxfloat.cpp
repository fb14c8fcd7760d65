/*
 * Checks box filters for floats and doubles down to the last bit, and how they cope with huge
 * numbers, infinity and NaN. alongDoubles() and alongFloats() add along one row in a fixed order;
 * the totals then go from row to row by adding the row that enters and subtracting the one that
 * leaves. sumAll() cuts a region into parts, and sumPart() starts new sums in each. As
 * floating-point addition rounds, grouping and cutting are part of the expected result. The later
 * tests plant extreme numbers and look at the windows with and without them.
 */
#include <gtest/gtest.h>

#include <cfloat>
#include <cmath>

#include "ozri.h"
#include "tests/filter/masks.h"
#include "tests/rig/rounding.h"

namespace {

// Numbers that leave something behind when they are rounded.
template <class T> auto fractions(unsigned seed) {
  // mutable lets the lambda advance its own generator. The number is drawn as a double and then
  // rounded to T.
  return [random = std::mt19937(seed)]() mutable { return T(std::uniform_real_distribution<double>(-9, 9)(random)); };
}

// The sums along row y of an image without borders, in the order that is promised.
std::vector<double> alongDoubles(const Surrounded<double>& image, int y, RoiSize size, RoiSize mask, bool last) {
  // Window x covers s(0) to s(n - 1); s(-1) and s(-2) belong to windows before it. The brackets
  // below must stay as they are, since another grouping can change the last bits.
  const int n = mask.width;
  std::vector<double> sums;
  for (int x = 0; x < size.width; ++x) {
    auto s = [&](int k) { return image.at(x + k, y); };
    // There are three ways: widths 3 and 5 are added anew for each window, widths up to 2 and
    // masks of one row move on by one element, and the rest move on by two.
    const bool oneByOne = n <= 2 || mask.height == 1, wide = !oneByOne && n != 3 && n != 5;
    if (n == 3 && !oneByOne) {
      sums.push_back((s(0) + s(1)) + s(2));
    } else if (n == 5 && !oneByOne) {
      sums.push_back(((s(0) + s(1)) + (s(2) + s(3))) + s(4));
    } else if (wide && x >= 2) {
      // Goes on from the window two to the left, so even and odd x form separate chains. The last
      // row subtracts before it adds, the others add s(n - 2) first.
      sums.push_back(last ? (sums[x - 2] - (s(-2) + s(-1))) + (s(n - 2) + s(n - 1))
                          : ((sums[x - 2] + s(n - 2)) - (s(-2) + s(-1))) + s(n - 1));
    } else if (oneByOne && x >= 1) {
      sums.push_back((sums[x - 1] - s(-1)) + s(n - 1));
    } else if (oneByOne) {
      // The first window of a chain. For n = 17 there is one block: a takes s(0) and s(1), even
      // takes 2, 4, 6, 8 and odd 3, 5, 7; then 15 down to 9 are added singly and s(16) last. For n
      // = 1 just the final s(0) remains.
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
      // For n = 6 this adds s(0), the pairs 1-2 and 3-4, then s(5); in the last row s(0), s(1),
      // then the pairs 2-3 and 4-5.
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
      // Braces are evaluated from left to right, so seed is raised before the second remainder
      // uses it.
      const Point anchor{int(++seed % mask.width), int(seed % mask.height)};
      // at() counts from the first window here.
      Surrounded<double> src(size, 1, {0, 0, mask.width - 1, mask.height - 1}, BorderInMemory, nullptr, seed % 9);
      src.fill(fractions<double>(seed));
      GuardedImage<double> dst(size.width, size.height, 1, seed % 4), wanted(size.width, size.height, 1, seed % 4);
      const double share = 1. / (mask.width * mask.height);
      std::vector<double> sum(size.width);
      for (int y = 0; y < size.height; ++y) {
        // The flag marks the last row that is read: with 4 rows of results and a mask 3 high, that
        // is row 5.
        auto row = [&](int k) { return alongDoubles(src, y + k, size, mask, y + k == size.height + mask.height - 2); };
        if (y == 0)
          for (int k = 0; k + 1 < mask.height; ++k)
            for (int x = 0; x < size.width; ++x) sum[x] += row(k)[x];
        // Between results, sum holds the rows that two neighbouring windows share. The entering
        // row completes the window, and the leaving one is taken off after the result is set. The
        // rounding errors this leaves in sum belong to the expected result.
        const auto entering = row(mask.height - 1), leaving = row(0);
        for (int x = 0; x < size.width; ++x) {
          const double all = mask.height == 1 ? entering[x] : sum[x] + entering[x];
          wanted.set(x, y, 0, all * share);
          sum[x] = all - leaving[x];
        }
      }
      ASSERT_EQ(ozriFilterBox_64f_C1R(src.pixel(anchor.x, anchor.y), src.step, IMAGE(dst), size, mask, anchor),
                StatusOk);
      // Comparing bytes makes a difference in the last bit a failure.
      ASSERT_TRUE(dst.bytes() == wanted.bytes()) << describe(size, mask, BorderInMemory);
    }
}

// ---- Floats with borders ----

using Floats = Surrounded<float>;

// The sums along row y from x on, for `width` windows of one channel: the classes of widths, and their exceptions in
// the last row and at the end of it.
std::vector<float> alongFloats(const Floats& image, int x0, int y, RoiSize part, RoiSize mask, bool isMean, bool last) {
  // x0 and y name the first element of the first window, not its anchor. fours is n rounded down
  // to a multiple of 4.
  const int n = mask.width, fours = n / 4 * 4, rest = n % 4, width = part.width;
  // If one of these conditions fails, the sums move on by one element at a time; otherwise the
  // width of the mask picks the grouping.
  const bool classes = isMean && width > 4 && part.height > 1 && mask.height > 1 && n > 1;
  std::vector<float> sums;
  for (int x = 0; x < width; ++x) {
    auto s = [&](int k) { return image.at(x0 + x + k, y); };
    auto P = [&](int k) { return s(k) + s(k + 1); };
    auto Q = [&](int k) { return P(k) + P(k + 2); };
    auto fromFours = [&](int end) {
      float sum = 0;
      for (int k = 0; k < end; k += 4) sum = k ? sum + Q(k) : Q(0);
      return sum;
    };
    // tail marks the windows after the last full four. In a part 23 wide these are 20, 21 and 22,
    // with 22 both single and third; in one 25 wide it is 24, single but not third; in one 22 wide
    // there is no single.
    const bool tail = x >= width / 4 * 4, single = tail && x == width - 1 && width % 2 == 1;
    const bool third = single && width % 4 == 3;
    if (!classes) {
      // With n = 1 there is nothing to carry on, so the window is read afresh.
      if (x > 0 && n > 1) {
        sums.push_back((sums[x - 1] - s(-1)) + s(n - 1));
        continue;
      }
      float sum = s(0);
      int k = 1;
      // From 13 elements on, eight lanes follow the first four elements, whose sum starts lane 0.
      // For n = 17 the lanes take 4 to 11, are joined in the order written, and 12 to 16 follow
      // singly.
      if (n >= 13) {
        for (; k < 4; ++k) sum += s(k);
        float lane[8] = {sum};
        for (; k + 7 <= n - 2; k += 8)
          for (int i = 0; i < 8; ++i) lane[i] += s(k + i);
        sum = ((lane[0] + lane[4]) + (lane[2] + lane[6])) + ((lane[1] + lane[5]) + (lane[3] + lane[7]));
      }
      for (; k < n; ++k) sum += s(k);
      sums.push_back(sum);
    } else if (n == 3) {
      // Widths 3, 5 and 7 carry nothing over from other windows; the place of the window and the
      // last row change just the grouping.
      sums.push_back(last && tail ? (s(1) + s(2)) + s(0) : (s(0) + s(1)) + s(2));
    } else if (n == 5) {
      sums.push_back(single ? Q(0) + s(4) : P(0) + (P(2) + s(4)));
    } else if (n == 7) {
      sums.push_back(x < 4            ? Q(0) + (P(4) + s(6))
                     : last && single ? ((P(0) + s(2)) + s(3)) + (s(4) + P(5))
                                      : ((P(0) + s(2)) + s(3)) + (P(4) + s(6)));
    } else if (rest == 0) {
      // From the fifth window on, a sum goes on from the one four to the left, which makes four
      // chains: Q(-4) leaves and four elements enter.
      sums.push_back(x < 4 ? fromFours(n) : (sums[x - 4] - Q(-4)) + Q(n - 4));
    } else if (rest == 1) {
      // U holds the four elements that enter: for n = 9 it is (s(5) + s(8)) + (s(6) + s(7)).
      const float U = (s(fours - 3) + s(fours)) + P(fours - 2);
      const float sum = x < 4  ? last ? (fromFours(fours - 4) + s(fours - 4)) + U : fromFours(fours) + s(fours)
                         : last ? (sums[x - 4] - Q(-4)) + U
                               : ((sums[x - 4] - Q(-4)) + (s(fours - 3) + P(fours - 2))) + s(fours);
      // Taking s(fours) off and adding it again must not be simplified away: both operations
      // round, so the last bits can change.
      sums.push_back(third && !last ? (sum - s(fours)) + s(fours) : sum);
    } else if (rest == 2) {
      // For n = 2, fours is 0, and going from window x - 4 to x adds P(-2), takes off Q(-4) and
      // adds P(0): the two elements between the windows come in and go out again.
      const float sum = x < 4 ? fromFours(fours) + P(fours) : ((sums[x - 4] + P(fours - 2)) - Q(-4)) + P(fours);
      sums.push_back(third ? (sum - P(fours)) + P(fours) : sum);
    } else {
      // Of the four elements that enter, s(fours - 1) goes into Y and the other three form G; for
      // n = 11 these are 7, and 8 to 10.
      const float G = P(fours) + s(fours + 2);
      if (x < 4) {
        sums.push_back((fromFours(fours) + s(fours + 2)) + P(fours));
        continue;
      }
      const float Y = (sums[x - 4] + s(fours - 1)) - Q(-4);
      // Full fours add the last three in two steps, most of the tail adds them at once as G. In a
      // window that is third, G goes in and out once more for the sake of its rounding.
      if (!tail)
        sums.push_back((Y + s(fours + 2)) + P(fours));
      else if (!single)
        sums.push_back(Y + G);
      else if (last)
        sums.push_back(((third ? (Y + G) - G : Y) + s(fours + 2)) + P(fours));
      else
        sums.push_back(third ? ((Y + G) - G) + G : Y + G);
    }
  }
  return sums;
}

// One part of a region, whose sums go on from row to row.
void sumPart(const Floats& image, int left, int top, int right, int bottom, RoiSize mask, bool isMean,
             GuardedImage<float>& wanted) {
  const Reaches reach = Reaches::of(mask);
  const RoiSize part{right - left, bottom - top};
  // A part can be empty, for instance the left one when the mask is 1 wide and has no reach to the
  // left.
  if (part.width <= 0 || part.height <= 0) return;
  const int channels = image.image.channels;
  if (channels == 1) {
    const float share = isMean ? 1 / (float(mask.width) * float(mask.height)) : 1;
    std::vector<float> sum(part.width);
    for (int y = top; y < bottom; ++y) {
      // k counts from the top row of the window. The last row is that of this part, not of the
      // image.
      auto row = [&](int k) {
        return alongFloats(image, left - reach.left, y - reach.top + k, part, mask, isMean,
                           k + 1 == mask.height && y + 1 == bottom);
      };
      if (y == top)
        for (int k = 0; k + 1 < mask.height; ++k) {
          const auto more = row(k);
          for (int x = 0; x < part.width; ++x) sum[x] += more[x];
        }
      const auto entering = row(mask.height - 1), leaving = row(0);
      for (int x = 0; x < part.width; ++x) {
        const float all = mask.height == 1 ? entering[x] : sum[x] + entering[x];
        wanted.set(left + x, y, 0, all * share);
        sum[x] = all - leaving[x];
      }
    }
    return;
  }
  const float share = isMean ? 1 / float(mask.width * mask.height) : 1;
  // More channels use another scheme: column keeps one sum down the mask for each column, and the
  // window slides along these. 22 windows of width 3 need 24 columns.
  const int columns = part.width + mask.width - 1, eights = mask.width / 8 * 8;
  for (int c = 0; c < wanted.channels; ++c) {
    auto at = [&](int x, int y) { return image.at(left - reach.left + x, y - reach.top, c); };
    std::vector<float> column(columns);
    for (int y = top; y < bottom; ++y) {
      // Below the top row of the part, the difference between the entering and the leaving element
      // is formed first and then added to the old sum.
      for (int x = 0; x < columns; ++x)
        if (mask.height == 1)
          column[x] = at(x, y);
        else if (y == top)
          for (int k = 0; k < mask.height; ++k) column[x] += at(x, y + k);
        else
          column[x] = (at(x, y + mask.height - 1) - at(x, y - 1)) + column[x];
      float sums[3] = {};  // column 0 of every eight; the other odd ones; the other even ones
      // For a mask 11 wide, column 0, columns 1, 3, 5, 7 and columns 2, 4, 6 are added apart, and
      // 10, 9, 8 follow from the right. Below a width of 8 the three sums stay 0.
      for (int x = 0; x < eights; ++x) sums[x % 8 == 0 ? 0 : x % 2 ? 1 : 2] += column[x];
      float sum = (sums[0] + sums[1]) + sums[2];
      for (int x = mask.width - 1; x >= eights; --x) sum += column[x];
      for (int x = 0; x < part.width; ++x) {
        wanted.set(left + x, y, c, sum * share);
        // After the last window, column[x + mask.width] would lie one past the end.
        if (x + 1 < part.width) sum += column[x + mask.width] - column[x];
      }
    }
  }
}

// The middle first, then the edges above, below, left and right: later ones count.
void sumAll(const Floats& image, RoiSize mask, bool isMean, GuardedImage<float>& wanted) {
  const int w = image.size.width, h = image.size.height, border = image.border;
  const Reaches r = Reaches::of(mask);
  const bool top = border & BorderInMemoryTop, bottom = border & BorderInMemoryBottom;
  const bool left = border & BorderInMemoryLeft, right = border & BorderInMemoryRight;
  auto part = [&](int x0, int y0, int x1, int y1) { sumPart(image, x0, y0, x1, y1, mask, isMean, wanted); };
  // With four sides in memory, or an image no larger than the mask one way, there is a single part
  // and no sum starts anew inside it.
  if ((top && bottom && left && right) || w <= mask.width || h <= mask.height) return part(0, 0, w, h);
  const bool mirrored = (border & 15) == BorderMirror;
  // A mask two wide reaches at most one column to the right, yet with a mirrored border the right
  // part takes two. The same goes for the rows below.
  const int wide = mirrored && mask.width == 2 && !right ? 2 : r.right;
  const int high = mirrored && mask.height == 2 && !bottom ? 2 : r.bottom;
  part(r.left, r.top, w - wide, h - high);
  // Corners belong to the rows above and below where those have a made-up border. Where they lie
  // in memory the corners are left to the sides, which then start at row 0 or go on to h.
  top ? part(r.left, 0, w - r.right, r.top) : part(0, 0, w, r.top);
  bottom ? part(r.left, h - r.bottom, w - r.right, h) : part(0, h - high, w, h);
  const int begin = top ? 0 : r.top, end = bottom ? h : h - high;
  part(0, begin, r.left, end);
  part(w - wide, begin, w, end);
}

TEST(FilterBox32f, AddsInThePromisedOrder) {
  unsigned seed = 0;
  for (int width = 1; width <= 17; ++width)
    for (int height : {1, 2, 3, 6})
      for (RoiSize size : {RoiSize{3, 9}, {22, 7}, {23, 9}, {24, 8}, {25, 12}, {61, 3}})
        for (int channels : {1, 3, 4})
          for (bool isMean : {true, false}) {
            const RoiSize mask{width, height};
            if (width == 1 && height == 1) continue;
            const float value[] = {0.1f, -7.3f, 5.9f, 1e-3f};
            const BorderType bases[] = {BorderReplicate, BorderMirror, BorderConstant};
            ++seed;
            // seed goes through the three kinds of border, and since 7 and 16 share no factor,
            // through the 16 sets of sides in memory. 48 steps in a row bring up the 48
            // combinations.
            const BorderType border = bases[seed % 3] | BorderType((seed * 7 % 16) << 4);
            Floats src(size, channels, Reaches::of(mask), border, value);
            src.fill(fractions<float>(seed));
            // 15 is a multiple of 3, which is why the border picked above is the replicated one
            // here.
            if (seed % 15 == 0)  // white on black, with replicated borders
              src.fill([random = std::mt19937(seed)]() mutable { return random() % 4 ? 0 : 65535.1f; });
            GuardedImage<float> dst(size.width, size.height, channels), wanted(size.width, size.height, channels);
            sumAll(src, mask, isMean, wanted);
            const bool keepsAlpha = channels == 4 && seed / 6 % 2;
            // Takes over what dst holds before the call, so the filter has to leave the fourth
            // channel alone.
            for (int y = 0; keepsAlpha && y < size.height; ++y)
              for (int x = 0; x < size.width; ++x) wanted.set(x, y, 3, dst.get(x, y, 3));
            int32_t bytes = 0;
            ASSERT_EQ(ozriFilterBoxBorderGetBufferSize(size, mask, DataType32f, channels, &bytes), StatusOk);
            GuardedBlock buffer(bytes);
            const auto filter = channels == 1   ? isMean ? ozriFilterBoxBorder_32f_C1R : ozriSumWindow_32f_C1R
                                : channels == 3 ? isMean ? ozriFilterBoxBorder_32f_C3R : ozriSumWindow_32f_C3R
                                : keepsAlpha    ? isMean ? ozriFilterBoxBorder_32f_AC4R : ozriSumWindow_32f_AC4R
                                : isMean        ? ozriFilterBoxBorder_32f_C4R
                                                : ozriSumWindow_32f_C4R;
            ASSERT_EQ(filter(IMAGE(src), IMAGE(dst), size, mask, border, value, buffer.data()), StatusOk);
            ASSERT_TRUE(dst.bytes() == wanted.bytes())
                << channels << (isMean ? " channels, mean " : " channels, sum ") << describe(size, mask, border);
            if (!isMean || keepsAlpha) continue;
            // Overwrites src, so it has to be the last use of it; wanted was worked out before.
            ASSERT_EQ(filter(IMAGE(src), IMAGE(src), size, mask, border, value, buffer.data()), StatusOk);
            for (int y = 0; y < size.height; ++y)
              for (int x = 0; x < size.width; ++x)
                for (int c = 0; c < channels; ++c)
                  ASSERT_EQ(src.at(x, y, c), wanted.get(x, y, c)) << "in place " << describe(size, mask, border);
          }
}

// Numbers that stand for "no data", beside which all others vanish, reach the windows that hold them, and no others.
TEST(FilterBoxFloats, KeepStrangersToTheirWindows) {
  // As a float, 2e38 + 1 is 2e38, so a sum that takes the mark in and off again has lost the ones
  // beside it; the last windows must still give 3. In the last case 2e38 + 2e38 is beyond FLT_MAX,
  // and rounding toward zero stops there instead of at infinity.
  const struct {
    float src[7], sums[7];
    unsigned rounding;
  } cases[] = {
      {{1, 2e38f, 1, 1, 1, 1, 1}, {2e38f, 2e38f, 2e38f, 3, 3, 3, 3}, _MM_ROUND_NEAREST},
      {{1, 2e38f, 9e36f, 1, 1, 1, 1}, {2e38f, 2.09e38f, 2.09e38f, 9e36f, 3, 3, 3}, _MM_ROUND_NEAREST},
      {{1, 9e14f, 6e12f, 1, 1, 1, 1}, {9e14f, 9.06e14f, 9.06e14f, 6e12f, 3, 3, 3}, _MM_ROUND_NEAREST},
      {{1, 2e38f, 2e38f, 1, 1, 1, 1}, {2e38f, FLT_MAX, FLT_MAX, 2e38f, 3, 3, 3}, _MM_ROUND_TOWARD_ZERO},
  };
  float buffer[200];
  for (const auto& [src, wanted, rounding] : cases) {
    float sums[7];
    // In C++17 a lambda cannot capture a structured binding by name, hence src = src.
    const Status status = inMode(rounding, [&, src = src] {
      return ozriSumWindow_32f_C1R(src, 28, sums, 28, {7, 1}, {3, 1}, BorderReplicate, nullptr, buffer);
    });
    ASSERT_EQ(status, StatusOk);
    for (int x = 0; x < 7; ++x) EXPECT_FLOAT_EQ(sums[x], wanted[x]) << src[2] << ' ' << x;
  }

  // Nothing else at first in one channel, while another changes.
  const float pixels[6][3] = {{1e10f, 0}, {1e10f, 0}, {1e10f, 1}, {1, 1}, {1, 1}, {1, 1}};
  float sums[6][3];
  // The window holds a row and the one below, with the last row repeated. At y = 3 the 1e10 is
  // gone and the first channel must give 2, while the second changes already at y = 1.
  ASSERT_EQ(ozriSumWindow_32f_C3R(pixels[0], 12, sums[0], 12, {1, 6}, {1, 2}, BorderReplicate, nullptr, buffer),
            StatusOk);
  for (int y = 0; y < 6; ++y) EXPECT_EQ(sums[y][0], pixels[y][0] + pixels[std::min(y + 1, 5)][0]) << y;

  // Beside 1e20 a 1 is lost in a double, but 1e9 is not. The third window lacks the mark and must
  // come to beside + 2 exactly.
  for (const auto& [mark, beside] : {std::pair(1e308, 1.), {1e20, 1e9}}) {
    const double wide[] = {1, mark, beside, 1, 1};
    double means[3];
    ASSERT_EQ(ozriFilterBox_64f_C1R(wide, 40, means, 24, {3, 1}, {3, 1}, {0, 0}), StatusOk);
    EXPECT_EQ(std::vector(means, means + 3),
              std::vector({(mark + beside) * (1 / 3.), (mark + beside) * (1 / 3.), (beside + 2) * (1 / 3.)}));
  }
}

TEST(FilterBox32f, KeepsStrangersToTheirWindows) {
  const RoiSize size{60, 40};
  // A single pixel, scattered pixels, blocks of 9 by 7, and the whole image except a diamond
  // around (30, 27).
  bool (*const shapes[])(int, int) = {
      [](int x, int y) { return x == 20 && y == 12; },
      [](int x, int y) { return (x * 7 + y * 11) % 97 == 0; },
      [](int x, int y) { return (x / 9 + y / 7) % 3 == 0; },
      [](int x, int y) { return y < 12 || std::abs(x - 30) + std::abs(y - 27) > 14; },
  };
  unsigned seed = 0;
  for (RoiSize mask : {RoiSize{3, 3}, {15, 9}, {1, 4}, {6, 1}, {1100, 2}})
    for (int channels : {1, 3, 4})
      for (float mark : {-3.4028235e38f, 1e10f, 1e20f, 9.96921e36f, -9999.f, NAN, INFINITY}) {
        Floats src(size, channels, Reaches::of(mask), BorderReplicate, nullptr);
        src.fill([random = std::mt19937(++seed)]() mutable { return 500 + random() % 65536 / 8.f; });
        for (int y = 0; y < 24 && seed % 3 == 0; ++y)  // an ocean
          for (int x = 0; x < size.width; ++x)
            for (int c = 0; c < channels; ++c) src.set(x, y, c, 0);
        // Channels 1 and 3 stay without marks, so a mark that spreads from one channel to another
        // is noticed.
        for (int y = 0; y < size.height; ++y)
          for (int x = 0; x < size.width; ++x)
            for (int c = 0; c < channels; c += 2)  // in some channels only
              if (shapes[seed % 4](x, y)) src.set(x, y, c, mark);
        GuardedImage<float> dst(size.width, size.height, channels);
        std::vector<uint8_t> buffer(1 << 20);
        const auto filter = channels == 1   ? ozriFilterBoxBorder_32f_C1R
                            : channels == 3 ? ozriFilterBoxBorder_32f_C3R
                                            : ozriFilterBoxBorder_32f_C4R;
        ASSERT_EQ(filter(IMAGE(src), IMAGE(dst), size, mask, BorderReplicate, nullptr, buffer.data()), StatusOk);
        for (int y = 0; y < size.height; ++y)
          for (int x = 0; x < size.width; ++x)
            for (int c = 0; c < channels; ++c) {
              const double sum = sumAround(src, mask, x, y, c), mean = sum / (mask.width * mask.height);
              const float found = dst.get(x, y, c);
              // Comparisons with NaN are false, so NaN goes to the second branch along with sums
              // beyond the range of floats. There the result must not look like an ordinary
              // number: even FLT_MAX shared among the 2200 pixels of the largest mask is about
              // 1.5e35.
              if (std::abs(sum) < 3.4e38)
                ASSERT_NEAR(found, mean, 0.2 + std::abs(mean) * 1e-4)
                    << mark << " in shape " << seed % 4 << ", " << x << ',' << y << ',' << c << ' '
                    << describe(size, mask, BorderReplicate);
              else
                ASSERT_FALSE(std::abs(found) < 1e34) << mark << ' ' << x << ',' << y << ',' << c;
            }
      }
}

TEST(FilterBox64f, KeepsNaNToItsWindows) {
  const RoiSize size{50, 30}, mask{7, 5};
  // 56 by 34 is 50 + 7 - 1 by 30 + 5 - 1, as windows anchored at 0, 0 reach right and down.
  GuardedImage<double> src(56, 34), dst(size.width, size.height);
  // A running sum that has taken in a NaN stays NaN after subtracting it, so plain sliding would
  // spread it. Here it may reach just the windows from x 14 to 20 and y 8 to 12.
  src.fill(Summable<double>(6)).set(20, 12, 0, NAN);
  ASSERT_EQ(ozriFilterBox_64f_C1R(IMAGE(src), IMAGE(dst), size, mask, {0, 0}), StatusOk);
  for (int y = 0; y < size.height; ++y)
    for (int x = 0; x < size.width; ++x) {
      double sum = 0;
      for (int i = 0; i < 35; ++i) sum += src.get(x + i % 7, y + i / 7);
      if (std::isnan(sum))
        ASSERT_TRUE(std::isnan(dst.get(x, y))) << x << ',' << y;
      else
        ASSERT_NEAR(dst.get(x, y), sum / 35, 1e-9) << x << ',' << y;
    }
}

}  // namespace
