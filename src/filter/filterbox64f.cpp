// Means over rectangles of doubles, without borders.
#include "core/checks.h"
#include "filter/floatsums.h"
#include "ozri/filterbox.h"

namespace ozri {
namespace {

using namespace floatsums;

// Fixed: in which order the elements of a row add up, and that its last row goes its own way. n is the window's width.
struct Three {
  static constexpr Pace pace = Free;
  auto first(auto s, bool) const { return (s(0) + s(1)) + s(2); }
  auto next(auto, auto s, bool last) const { return first(s, last); }
  auto tail(auto, auto s, int, int, bool last) const { return first(s, last); }
};
struct Five {
  static constexpr Pace pace = Free;
  auto first(auto s, bool) const { return ((s(0) + s(1)) + (s(2) + s(3))) + s(4); }
  auto next(auto, auto s, bool last) const { return first(s, last); }
  auto tail(auto, auto s, int, int, bool last) const { return first(s, last); }
};
struct Wide {
  static constexpr Pace pace = Vectors;
  int n;

  // Pairs, with an element before them or behind them, or one at each end.
  auto first(auto s, bool last) const {
    const bool alone = n % 2 == 1 || !last;
    auto sum = alone ? s(0) : s(0) + s(1);
    int k = alone ? 1 : 2;
    for (; k + (n % 2 == 1 && !last ? 3 : 1) < n; k += 2) sum = sum + (s(k) + s(k + 1));
    for (; k < n; ++k) sum = sum + s(k);
    return sum;
  }
  // Where a vector holds two columns, sums follow from the ones two to their left.
  auto next(auto before, auto s, bool last) const {
    const auto gone = s(-2) + s(-1);
    return last ? (before - gone) + (s(n - 2) + s(n - 1)) : ((before + s(n - 2)) - gone) + s(n - 1);
  }
  auto tail(auto before, auto s, int, int, bool last) const { return next(before, s, last); }
};

double sumOfFirst(const double* row, int n) {
  const auto s = [=](int k) { return loadOne<double>(row + k); };
  if (n == 1) return 0. + s(0);
  const int blocks = (n - 2) / 8;
  double sum = s(0);
  if (blocks > 0) {
    double even = 0, odd = 0;
    for (int k = 0; k < 8 * blocks; k += 8) {
      sum += s(k + 1);
      even = (((even + s(k + 2)) + s(k + 4)) + s(k + 6)) + s(k + 8);
      odd = ((odd + s(k + 3)) + s(k + 5)) + s(k + 7);
    }
    sum = (sum + even) + odd;
  }
  for (int k = n - 2; k > 8 * blocks; --k) sum += s(k);
  return sum + s(n - 1);
}

// The results from some row on. Sums wait in the place of the results that come next.
template <class Rule> struct NextRows {
  Rule rule;
  Image<const double> from;
  Image<double> to;
  RoiSize mask;
  int width;
  double share;
  bool last;  // no row follows

  int maskHeight() const { return mask.height; }
  int endOfStrangers(int first, int end) const {
    const auto row = [=, this](int k) { return from.row(k); };
    return floatsums::endOfStrangers<C1>(RowAt<double>(row), first, end, width + mask.width - 1);
  }

  void byItself() const {
    const auto row = [=, this](int k) { return from.row(k); };
    sumAfresh<C1>(RowAt<double>(row), mask, width, to.first, share);
  }

  template <int rows> Sizes<Vec<double>> goOn(bool afresh) const {
    const double* row[2 * rows];  // those that enter, then those that leave
    for (int i = 0; i < rows; ++i) row[i] = from.row(mask.height - 1 + i), row[rows + i] = from.row(i);
    if (mask.height == 1) return sumAlong<rows>(rule, row, width, last, to, share);
    const auto any = [=, this](int k) { return from.row(k); };
    if (afresh) start(rule, RowAt<double>(any), mask.height - 1, width, to.first);
    if constexpr (rows == 1)
      if (last) return addLast(rule, row[0], width, to.first, to.first, share);
    return addTwice<rows>(rule, row, width, to.first, to.row(rows), to, share);
  }
};

template <class Rule> void filter(Rule rule, Image<const double> src, Image<double> dst, RoiSize size, RoiSize mask) {
  const double share = 1 / (double(mask.width) * mask.height);
  constexpr int some = sizeof(void*) == 8 ? 4 : 2;  // 32-bit builds have half the registers
  allRows<double, some>(size.height, [=](int y, bool last) {
    return NextRows<Rule>{rule, {src.row(y), src.step}, {dst.row(y), dst.step}, mask, size.width, share, last};
  });
}

}  // namespace
}  // namespace ozri

using namespace ozri;

extern "C" Status ozriFilterBox_64f_C1R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
                                        RoiSize roiSize, RoiSize maskSize, Point anchor) {
  const int64_t columns = int64_t(roiSize.width) + maskSize.width - 1;
  if (Status s =
          firstError({pointers(src, dst), sides(roiSize), sides(maskSize),
                      require(srcStep >= 8 * columns && dstStep >= 8 * int64_t(roiSize.width), StatusStepError)}))
    return s;
  const Image from(Image(src, srcStep).row(-ptrdiff_t(anchor.y)) - anchor.x, srcStep);
  const Image to(dst, dstStep);
  if (maskSize.width <= 2 || maskSize.height == 1)
    filter(Sliding<double>{maskSize.width, sumOfFirst}, from, to, roiSize, maskSize);
  else if (maskSize.width == 3)
    filter(Three(), from, to, roiSize, maskSize);
  else if (maskSize.width == 5)
    filter(Five(), from, to, roiSize, maskSize);
  else
    filter(Wide{maskSize.width}, from, to, roiSize, maskSize);
  return StatusOk;
}
