// Means over rectangles of floats, and sums of them.
#include <algorithm>
#include <cstring>

#include "border/neighbourhoods.h"
#include "convert/rows.h"
#include "filter/boxes.h"
#include "filter/floatsums.h"
#include "filter/parts.h"
#include "ozri/filterbox.h"
#include "ozri/sumwindow.h"

namespace ozri {
namespace {

using namespace floatsums;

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

// ---- Pixels with several channels ----

template <int channels> inline Vec<float> loadPixel(const float* p) {
  if constexpr (channels == 4) return load(p);
  return Vec<float>{_mm_movelh_ps(_mm_castsi128_ps(_mm_loadl_epi64(reinterpret_cast<const __m128i*>(p))),
                                  _mm_set_ss(loadOne<float>(p + 2)))};
}
template <int channels> inline void storePixel(Vec<float> v, float* p) {
  if constexpr (channels == 4)
    store(v, p);
  else
    storeColours(v, p);
}

// Adds a row to the sums of columns, and takes off the one that leaves, if any.
void slideDown(const float* entering, const float* leaving, float* sums, size_t n) {
  const auto slide = [=]<class V>(size_t i, V) {
    const V more = get<V>(entering + i);
    put((leaving ? more - get<V>(leaving + i) : more) + get<V>(sums + i), sums + i);
  };
  size_t i = 0;
  for (; i + wide::lanes<float> <= n; i += wide::lanes<float>) slide(i, wide::zero<float>());
  for (; i < n; ++i) slide(i, 0.f);
}

// A row of results from the sums of its columns, each window from the one before it. Returns how large they are.
template <class Layout>
Sizes<Vec<float>> slideAlong(const float* columns, int mask, int width, float* to, float share) {
  constexpr int channels = Layout::channels;
  const auto column = [=](int x) { return loadPixel<channels>(columns + ptrdiff_t(x) * channels); };
  const int eights = mask / 8 * 8;
  Vec<float> sum = zero<float>(), odd = sum, even = sum;
  for (int x = 0; x < eights; x += 8) {
    sum = sum + column(x);
    odd = (((odd + column(x + 1)) + column(x + 3)) + column(x + 5)) + column(x + 7);
    even = ((even + column(x + 2)) + column(x + 4)) + column(x + 6);
  }
  sum = (sum + odd) + even;
  for (int x = mask; x-- > eights;) sum = sum + column(x);
  Sizes<Vec<float>> sizes;
  const auto result = [&](int x) {
    sizes.add(sum);
    storePixel<channels>(sum * splat(share), to + ptrdiff_t(x) * channels);
  };
  result(0);
#pragma GCC unroll 2
  for (int x = 1; x < width; ++x) {
    sum = sum + (column(x + mask - 1) - column(x - 1));
    result(x);
  }
  if constexpr (Layout::written < channels) {
    const auto alpha = hn::BitCast(hn::DFromV<decltype(sizes.most)>(), everyFourth<float>());
    sizes.most = hn::AndNot(alpha, sizes.most);
  }
  return sizes;
}

// ---- Rows of results ----

// What becomes of the sums under a mask.
struct Box {
  RoiSize mask;
  bool isMean;
  float share;
};

// Calls work(rule) for a part of an image.
template <class Work> Sizes<Vec<float>> withRule(const Part& part, const Box& box, Work work) {
  const int width = box.mask.width, n = width / 4 * 4;
  if (width == 1) return work(One());
  if (!box.isMean || part.width <= 4 || part.height == 1) return work(Sliding<float>{width, sumOfFirst});
  if (width == 3) return work(Three());
  if (width == 5) return work(Five());
  if (width == 7) return work(Seven());
  if (width % 4 == 0) return work(Fours<0>{n});
  if (width % 4 == 1) return work(Fours<1>{n});
  if (width % 4 == 2) return work(Fours<2>{n});
  return work(Fours<3>{n});
}

// The next results of a part: row(k) finds the k-th row under their windows. `sums` are the part's own, to keep from
// row to row. Where results may take the place of the image, there is no room for more.
template <class Layout, bool hasRoom, class Row> struct NextRows {
  const Box& box;
  const Part& part;
  Row row;
  Image<float> to;
  float* sums;
  Waiting<float> waiting;
  bool last;  // no row follows in this part
  const int width = part.width;

  int maskHeight() const { return box.mask.height; }
  int endOfStrangers(int first, int end) const {
    return floatsums::endOfStrangers<Layout>(RowAt<float>(row), first, end, width + box.mask.width - 1);
  }

  void byItself() const { sumAfresh<Layout>(RowAt<float>(row), box.mask, width, to.first, box.share); }

  template <int rows> Sizes<Vec<float>> goOn(bool afresh) const requires(Layout::channels > 1) {
    const int height = box.mask.height;
    const size_t n = size_t(width + box.mask.width - 1) * Layout::channels;
    if (height > 1) {
      if (afresh) std::fill_n(sums, n, 0.f);
      for (int k = afresh ? 0 : height - 1; k < height; ++k) slideDown(row(k), afresh ? nullptr : row(-1), sums, n);
    }
    return slideAlong<Layout>(height > 1 ? sums : row(0), box.mask.width, width, to.row(0), box.share);
  }

  template <int rows> Sizes<Vec<float>> goOn(bool afresh) const requires(Layout::channels == 1) {
    const int height = box.mask.height;
    const float* rowsNow[2 * rows];  // those that enter, then those that leave
    for (int i = 0; i < rows; ++i) rowsNow[i] = row(height - 1 + i), rowsNow[rows + i] = row(i);
    if (height == 1)
      return sumAlong<rows>(Sliding<float>{box.mask.width, sumOfFirst}, rowsNow, width, last, to, box.share);
    return withRule(part, box, [&](auto rule) {
      if (afresh) start(rule, RowAt<float>(row), height - 1, width, sums, hasRoom ? &waiting : nullptr);
      if constexpr (rows == 1)
        if (last) return addLast(rule, rowsNow[0], width, sums, to.first, box.share);
      if constexpr (hasRoom && rows > 1)  // single ones come last, and nothing has to wait any more
        return addOnce<rows>(rule, rowsNow, width, sums, waiting, to, box.share);
      else
        return addTwice<rows>(rule, rowsNow, width, sums, sums, to, box.share);
    });
  }
};

// Row after row of every part, for regions with a border that isn't there, or that results take the place of.
template <class Layout> struct InParts {
  const Box& box;
  Parts& parts;
  float* sums;

  void operator()(const auto& window, float* to, size_t) const {
    for (int i = 0; i < parts.count; ++i) {
      Part& part = parts.list[i];
      const int y = window.y - part.y;
      if (y < 0 || y >= part.height) continue;
      const ptrdiff_t x = ptrdiff_t(part.x) * Layout::channels;
      const auto row = [&](int k) { return window[k] + x; };
      float* const own = sums ? sums + ptrdiff_t(part.place) * Layout::channels : nullptr;
      makeRows<1>(NextRows<Layout, false, decltype(row)>{box, part, row, {to + x, 0}, own, {}, y + 1 == part.height},
                  part.progress);
    }
  }
};

template <class Layout>
Status rowByRow(const Surroundings<float, Layout>& image, Image<float> dst, Room room, const Box& box, Parts parts) {
  const bool goOn = box.mask.height > 1;
  const size_t length = image.rowLength() + 3 * size_t(box.mask.width) * Layout::channels;
  float* const sums = goOn ? room.take<float>(length) : nullptr;
  if (goOn && !sums) return StatusNoMemory;
  return eachRow<float, Complete>(image, dst, room, InParts<Layout>{box, parts, sums}, true);
}

// The rows that the windows of a part see, with sides that are made up: a copy, or nothing without room for one.
template <class Layout> Image<const float> copyWithSides(const Surroundings<float, Layout>& image, Room& room) {
  constexpr int channels = Layout::channels;
  const Reach& reach = image.reach;
  const ptrdiff_t left = -reach.left, right = image.size.width + reach.right, height = image.size.height + reach.bottom;
  const ptrdiff_t first = std::max(image.columns.begin, left), end = std::min(image.columns.end, right);
  const size_t length = (right - left) * channels;
  float* const copy = room.take<float>(length * (height + reach.top));
  if (!copy) return {nullptr, 0};
  float* row = copy - left * channels;  // its pixel 0
  for (ptrdiff_t y = -reach.top; y < height; ++y, row += length) {
    const float* const from = image.src.row(y);
    const auto outside = [&](ptrdiff_t x) {
      const float* const pixel = image.constant ? image.outside : from + image.columns.inside(x) * channels;
      std::memcpy(row + x * channels, pixel, channels * sizeof *pixel);
    };
    for (ptrdiff_t x = left; x < first; ++x) outside(x);
    for (ptrdiff_t i = first * channels; i < end * channels; ++i) row[i] = loadOne<float>(from + i);
    for (ptrdiff_t x = end; x < right; ++x) outside(x);
  }
  return {copy, ptrdiff_t(length * sizeof *copy)};
}

// A part of an image. Most is read where it lies.
template <class Layout>
Status sumPart(const Surroundings<float, Layout>& image, Image<float> dst, Room room, const Box& box) {
  constexpr int channels = Layout::channels;
  const Reach& reach = image.reach;
  const size_t length = size_t(image.size.width + box.mask.width) * channels;
  Room rest = room;
  float* const sums = rest.take<float>(length);
  float* const kept = rest.take<float>(channels == 1 && box.mask.height > 1 ? length * box.mask.height : 0);
  Image<const float> from(nullptr, 0);
  if (sums && kept && image.holdsRows() && Layout::written == channels)
    from = image.holdsSides() ? Image(image.src.row(-reach.top) - ptrdiff_t(reach.left) * channels, image.src.step)
                              : copyWithSides(image, rest);
  // Borders above and below, and alpha that stays, are eachRow()'s work.
  if (!from.first) return rowByRow(image, dst, room, box, Parts(image.size, reach, BorderInMemory));
  const Part part{0, 0, image.size.width, image.size.height, 0};
  allRows<float, channels == 1 ? 4 : 1>(image.size.height, [&](ptrdiff_t y, bool last) {
    const auto row = [=](int k) { return from.row(y + k); };
    return NextRows<Layout, true, decltype(row)>{
        box, part, row, {dst.row(y), dst.step}, sums, {kept, length, box.mask.height, y}, last};
  });
  return StatusOk;
}

// ---- The functions ----

template <class Layout> Status filterFloats(FilterCall<float> call, RoiSize mask, bool isMean) {
  if (Status s = checkBox<Layout>(call, mask)) return s;
  const bool inPlace = call.src == call.dst;
  if (inPlace) call.srcStep = call.dstStep;
  if (mask.width == 1 && mask.height == 1) {
    convertImage<Layout>(call.src, call.srcStep, call.dst, call.dstStep, call.size, Clamped<float, float>());
    return StatusOk;
  }
  const float area = Layout::channels == 1 ? float(mask.width) * float(mask.height)
                                           : static_cast<float>(double(mask.width) * mask.height);
  const Box box{mask, isMean, isMean ? 1 / area : 1};
  const auto image = call.around<Layout>(mask);
  const Image to = call.results();
  const Workspace room = boxRoom(call, mask, Layout::channels);
  const Parts parts(call.size, image.reach, call.border);
  if (inPlace) return rowByRow(image, to, room, box, parts);
  for (int i = 0; i < parts.count; ++i) {
    const Part& part = parts.list[i];
    if (Status s = sumPart(image.part(part.x, part.y, {part.width, part.height}),
                           {to.row(part.y) + ptrdiff_t(part.x) * Layout::channels, to.step}, room, box))
      return s;
  }
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

#define OZRI_FILTER_FLOATS(name, Layout, isMean) \
  OZRI_FILTER(name, float, float, RoiSize, void, \
              [](const auto& call, RoiSize mask) { return filterFloats<Layout>(call, mask, isMean); })

OZRI_FILTER_FLOATS(ozriFilterBoxBorder_32f_AC4R, AC4, true)
OZRI_FILTER_FLOATS(ozriFilterBoxBorder_32f_C1R, C1, true)
OZRI_FILTER_FLOATS(ozriFilterBoxBorder_32f_C3R, C3, true)
OZRI_FILTER_FLOATS(ozriFilterBoxBorder_32f_C4R, C4, true)
OZRI_FILTER_FLOATS(ozriSumWindow_32f_AC4R, AC4, false)
OZRI_FILTER_FLOATS(ozriSumWindow_32f_C1R, C1, false)
OZRI_FILTER_FLOATS(ozriSumWindow_32f_C3R, C3, false)
OZRI_FILTER_FLOATS(ozriSumWindow_32f_C4R, C4, false)
