// Means over rectangles of floats, and sums of them.
#include "convert/rows.h"
#include "filter/boxes.h"
#include "filter/floatsums.h"
#include "ozri/filterbox.h"
#include "ozri/sumwindow.h"

namespace ozri {
namespace {

using floatsums::Pace;
using enum Pace;

// ---- Rows of one channel ----

// How the elements under a window add up, by its width.
//
// Fixed: the order of all additions. It differs in the last row of a part of the image and at the end of a row, and
// some columns there add and take off the same again, which changes last bits.

inline bool isAlone(int x, int width) { return x + 1 == width && width % 2 == 1; }
inline bool isThird(int x, int width) { return x + 1 == width && width % 4 == 3; }

struct One {
  static constexpr Pace pace = Free;
  auto first(auto s, bool) const { return s(0); }
  auto next(auto, auto s, bool) const { return s(0); }
  auto tail(auto, auto s, int, int, bool) const { return s(0); }
};

struct Three {
  static constexpr Pace pace = Free;
  auto first(auto s, bool) const { return (s(0) + s(1)) + s(2); }
  auto next(auto, auto s, bool last) const { return first(s, last); }
  auto tail(auto, auto s, int, int, bool last) const { return last ? (s(1) + s(2)) + s(0) : first(s, last); }
};

struct Five {
  static constexpr Pace pace = Free;
  auto first(auto s, bool) const { return (s(0) + s(1)) + ((s(2) + s(3)) + s(4)); }
  auto next(auto, auto s, bool last) const { return first(s, last); }
  auto tail(auto, auto s, int width, int x, bool last) const {
    return isAlone(x, width) ? ((s(0) + s(1)) + (s(2) + s(3))) + s(4) : first(s, last);
  }
};

struct Seven {
  static constexpr Pace pace = Vectors;
  auto first(auto s, bool) const { return ((s(0) + s(1)) + (s(2) + s(3))) + ((s(4) + s(5)) + s(6)); }
  auto next(auto, auto s, bool) const { return (((s(0) + s(1)) + s(2)) + s(3)) + ((s(4) + s(5)) + s(6)); }
  auto tail(auto before, auto s, int width, int x, bool last) const {
    return last && isAlone(x, width) ? (((s(0) + s(1)) + s(2)) + s(3)) + (s(4) + (s(5) + s(6))) : next(before, s, last);
  }
};

// All others in fours, with `rest` elements behind the first n. A sum follows from the one four columns to its left.
template <int rest> struct Fours {
  static constexpr Pace pace = Vectors;
  int n;

  static auto two(auto s, int k) { return s(k) + s(k + 1); }
  static auto four(auto s, int k) { return two(s, k) + two(s, k + 2); }

  auto first(auto s, bool last) const {
    const bool apart = rest == 1 && last;
    auto sum = n == 0 ? two(s, 0) : four(s, 0);
    if (n == 0) return sum;
    for (int k = 4; k < (apart ? n - 4 : n); k += 4) sum = sum + four(s, k);
    if constexpr (rest == 1) return last ? (sum + s(n - 4)) + ((s(n - 3) + s(n)) + two(s, n - 2)) : sum + s(n);
    if constexpr (rest == 2) return sum + two(s, n);
    if constexpr (rest == 3) return (sum + s(n + 2)) + two(s, n);
    return sum;
  }

  auto next(auto before, auto s, bool last) const {
    const auto gone = four(s, -4);
    if constexpr (rest == 0) return (before - gone) + four(s, n - 4);
    if constexpr (rest == 1)
      return last ? (before - gone) + ((s(n - 3) + s(n)) + two(s, n - 2))
                  : ((before - gone) + (s(n - 3) + two(s, n - 2))) + s(n);
    if constexpr (rest == 2) return ((before + two(s, n - 2)) - gone) + two(s, n);
    if constexpr (rest == 3) return (((before + s(n - 1)) - gone) + s(n + 2)) + two(s, n);
  }

  float tail(float before, auto s, int width, int x, bool last) const {
    if constexpr (rest == 3) {
      const float others = (before + s(n - 1)) - four(s, -4), end = two(s, n) + s(n + 2);
      const float again = isThird(x, width) ? (others + end) - end : others;
      return last && isAlone(x, width) ? (again + s(n + 2)) + two(s, n) : again + end;
    }
    const float sum = next(before, s, last);
    if (rest == 0 || !isThird(x, width) || (rest == 1 && last)) return sum;
    const float end = rest == 1 ? s(n) : two(s, n);
    return (sum - end) + end;
  }
};

// Fixed: the order for rows that begin at a multiple of 16 bytes holds for all.
float sumOfFirst(const float* row, int n) {
  const auto s = [=](int k) { return loadOne<float>(row + k); };
  float sum = s(0);
  int k = 1;
  if (n >= 13) {
    for (; k < 4; ++k) sum += s(k);
    float lane[8] = {sum};
    for (; k + 8 < n; k += 8)
      for (int i = 0; i < 8; ++i) lane[i] += s(k + i);
    sum = ((lane[0] + lane[4]) + (lane[2] + lane[6])) + ((lane[1] + lane[5]) + (lane[3] + lane[7]));
  }
  for (; k < n; ++k) sum += s(k);
  return sum;
}

// Calls work(rule) for a part of an image.
template <class Work> auto withRule(const Part& part, RoiSize mask, bool isMean, Work work) {
  const int width = mask.width, n = width / 4 * 4;
  if (width == 1) return work(One());
  if (!isMean || part.width <= 4 || part.height == 1 || mask.height == 1)
    return work(floatsums::OneByOne<float>{width, sumOfFirst});
  if (width == 3) return work(Three());
  if (width == 5) return work(Five());
  if (width == 7) return work(Seven());
  if (width % 4 == 0) return work(Fours<0>{n});
  if (width % 4 == 1) return work(Fours<1>{n});
  if (width % 4 == 2) return work(Fours<2>{n});
  return work(Fours<3>{n});
}

// ---- The functions ----

template <class Layout>
Status filterFloats(const float* src, int srcStep, float* dst, int dstStep, RoiSize size, RoiSize mask,
                    BorderType border, const float* value, void* buffer, bool isMean) {
  if (Status s = checkBox<float, Layout>(src, srcStep, dst, dstStep, size, mask, border, value, buffer)) return s;
  if (src == dst) srcStep = dstStep;
  if (mask.width == 1 && mask.height == 1) {
    convertImage<Layout>(src, srcStep, dst, dstStep, size, Clamped<float, float>());
    return StatusOk;
  }
  const Surroundings<float, Layout> image({src, srcStep}, size, reachOf(mask), border, value);
  const Workspace room(buffer, static_cast<size_t>(boxBufferSize<float>(size, mask, Layout::channels)));
  const float area = Layout::channels == 1 ? float(mask.width) * float(mask.height)
                                           : static_cast<float>(double(mask.width) * mask.height);
  const float share = isMean ? 1 / area : 1;
  sumInParts(
      image, Image(dst, dstStep), room, border,
      [=](auto rows, const Part& part, auto rowAt, auto toAt, auto keptAt, bool& afresh, bool last, float* sums) {
        if constexpr (Layout::channels > 1) {
          floatsums::sumPixelRow<Layout>(rowAt, mask, part.width, afresh, sums, toAt(0), share);
          return 1;
        } else {
          return withRule(part, mask, isMean, [&](auto rule) {
            return floatsums::sumRows<rows>(rule, rowAt, mask, part.width, afresh, last, sums, sums, toAt, keptAt,
                                            share);
          });
        }
      });
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

#define OZRI_FILTER_FLOATS(name, Layout, isMean)                                                                \
  extern "C" Status name(const float* src, int32_t srcStep, float* dst, int32_t dstStep, RoiSize roiSize,       \
                         RoiSize maskSize, BorderType borderType, const float* borderValue, void* buffer) {     \
    return filterFloats<Layout>(src, srcStep, dst, dstStep, roiSize, maskSize, borderType, borderValue, buffer, \
                                isMean);                                                                        \
  }

OZRI_FILTER_FLOATS(ozriFilterBoxBorder_32f_AC4R, AC4, true)
OZRI_FILTER_FLOATS(ozriFilterBoxBorder_32f_C1R, C1, true)
OZRI_FILTER_FLOATS(ozriFilterBoxBorder_32f_C3R, C3, true)
OZRI_FILTER_FLOATS(ozriFilterBoxBorder_32f_C4R, C4, true)
OZRI_FILTER_FLOATS(ozriSumWindow_32f_AC4R, AC4, false)
OZRI_FILTER_FLOATS(ozriSumWindow_32f_C1R, C1, false)
OZRI_FILTER_FLOATS(ozriSumWindow_32f_C3R, C3, false)
OZRI_FILTER_FLOATS(ozriSumWindow_32f_C4R, C4, false)
