// The largest or the smallest element under a rectangle: what lies below each other first, then along the row.
//
// An extreme picks from two vectors, as Largest does; where neither is the greater, the second. So a NaN hides what
// comes before it, and the order counts as soon as there is one: along each row, then from row to row.
#pragma once

#include <algorithm>
#include <cmath>

#include "border/neighbourhoods.h"
#include "core/image.h"
#include "core/simd.h"
#include "filter/linear.h"
#include "filter/squares.h"

namespace ozri::wide {

struct Largest {
  template <class V> static V pick(V a, V b) { return larger(a, b); }
};
struct Smallest {
  template <class V> static V pick(V a, V b) { return smaller(a, b); }
};

namespace extremes {

// Two to five rows.
template <class T> struct Few {
  const T* row[5];
  int count;
};

// to[i] from the i-th elements of all, which may lie anywhere from `to` on.
template <class Extreme, int count, class T> inline void combine(const Few<T>& from, T* to, size_t n) {
  alongRow<lanes<T>>(
      n,
      [=](size_t i) {
        Vec<T> v = load(from.row[0] + i);
        for (int k = 1; k < count; ++k) v = Extreme::pick(v, load(from.row[k] + i));
        return v;
      },
      [=](Vec<T> v, size_t i) { store(v, to + i); });
}
template <class Extreme, class T> inline void combine(const Few<T>& from, T* to, size_t n) {
  if (from.count == 2) return combine<Extreme, 2>(from, to, n);
  if (from.count == 3) return combine<Extreme, 3>(from, to, n);
  if (from.count == 4) return combine<Extreme, 4>(from, to, n);
  combine<Extreme, 5>(from, to, n);
}

// n results from the elements of a row that lie `apart`, one after the other, and behind what rows above have made.
template <class Extreme, class T>
void alongInOrder(const T* row, T* to, size_t n, int width, size_t apart, const T* above = nullptr) {
  alongRow<lanes<T>>(
      n,
      [=](size_t i) {
        Vec<T> v = load(row + i);
#pragma GCC unroll 4
        for (int k = 1; k < width; ++k) v = Extreme::pick(v, load(row + i + k * apart));
        return above ? Extreme::pick(load(above + i), v) : v;
      },
      [=](Vec<T> v, size_t i) { store(v, to + i); });
}

// The same for windows of any width, one element at a time: each window is the end of one stretch as wide as itself,
// and the beginning of the next.
template <class Extreme, class T> void alongStretches(const T* row, T* to, size_t n, size_t stretch, size_t apart) {
  const auto all = [](const T* p) { return splat(loadOne<T>(p)); };
  for (size_t first = 0; first < n; first += stretch)
    for (size_t begin = first; begin < first + apart; ++begin) {
      const size_t last = begin + stretch - apart;
      Vec<T> found = all(row + last);
      for (size_t i = last + apart; i > begin;) {
        found = Extreme::pick(all(row + (i -= apart)), found);
        if (i < n) storeOne<T>(hn::GetLane(found), to + i);
      }
      found = all(row + last);
      for (size_t i = begin + apart; i < n && i <= last; i += apart) {
        found = Extreme::pick(found, all(row + i + stretch - apart));
        storeOne<T>(hn::GetLane(Extreme::pick(all(to + i), found)), to + i);
      }
    }
}

// The same in groups: of four elements, of four such groups, and so on, until a few of them cover a window.
template <class Extreme, class T> void along(const T* row, T* to, size_t n, int width, size_t apart) {
  constexpr size_t most = 16384 / sizeof(T);
  const size_t reach = (width - 1) * apart, block = (most - std::min(most, reach)) / 2;
  if (width == 1) return alongInOrder<Extreme>(row, to, n, width, apart);
  if (block < most / 8) return alongStretches<Extreme>(row, to, n, reach + apart, apart);
  T groups[most];
  for (size_t begin = 0, some; begin < n; begin += some) {
    some = n - begin < 2 * block ? n - begin : block;  // never just a few at the end
    const T* from = row + begin;
    size_t length = some + reach, group = apart;
    for (; 4 * group < reach + apart; group *= 4, from = groups)
      combine<Extreme, 4>(Few<T>{{from, from + group, from + 2 * group, from + 3 * group}, 4}, groups,
                          length -= 3 * group);
    Few<T> last{{from}, 1};
    for (size_t at = group; at + group < reach + apart; at += group) last.row[last.count++] = from + at;
    last.row[last.count++] = from + reach + apart - group;
    combine<Extreme>(last, to + begin, some);
  }
}

inline bool holdsNaN(const float* p, size_t n) {
  if (n < lanes<float>) return std::any_of(p, p + n, [](float v) { return v != v; });
  Vec<float> found = zero<float>();
  for (size_t i = 0; i < n; i += lanes<float>) {
    const Vec<float> v = load(p + std::min(i, n - lanes<float>));
    found = hn::Or(found, hn::VecFromMask(hn::IsNaN(v)));
  }
  return !hn::AllFalse(Tag<float>(), hn::MaskFromVec(found));
}
template <class T> constexpr bool holdsNaN(const T*, size_t) { return false; }

}  // namespace extremes

// Masks one row high.
template <class Extreme, class T> struct ExtremesAlong {
  int width, apart;

  void operator()(const WindowRows<T>& window, T* to, size_t n) const {
    using namespace extremes;
    const T* const row = window[0];
    if (holdsNaN(row, n + size_t(width - 1) * apart))
      alongInOrder<Extreme>(row, to, n, width, apart);
    else
      along<Extreme>(row, to, n, width, apart);
  }
};

// All others. A few rows combine directly; under tall masks they do so in blocks of as many as the mask has: a window
// covers the end of one block and the beginning of the next.
template <class Extreme, class T> struct Extremes {
  // What goes on from row to row.
  struct Progress {
    int lastNaN = -1;        // the last row of results whose windows hold one
    int firstBlock = 0;      // where blocks begin
    bool keepsRows = false;  // whether `kept` has rows in place of ends of blocks
  };

  RoiSize mask;
  int apart;
  const T* outside;
  T* made;
  size_t pixels;  // how much of a row lies in memory: behind them may be anything
  size_t length;  // the same, and at least a vector: all that counts, however narrow the image is
  Progress* progress;
  T* beginning = nullptr;  // of a block
  T* kept = nullptr;       // the block before it, from each of its rows on; null where there are no blocks

  void operator()(const WindowRows<T>& window, T* to, size_t n) const {
    n = std::min(n, length);
    if (std::is_floating_point_v<T> && seesNaN(window)) return inOrder(window, to, n);
    if (progress->keepsRows) progress->keepsRows = false, progress->firstBlock = window.y;
    combineColumns(window, made + window.begin, length);
    window.fillSides(made, outside);
    extremes::along<Extreme>(made, to, n, mask.width, apart);
  }

 private:
  // The rows under a window, from the top.
  void combineRows(auto row, T* to, size_t n) const {
    extremes::Few<T> rows{{row(0)}, 1};
    for (int i = 1; i < mask.height; ++i) {
      rows.row[rows.count++] = row(i);
      if (rows.count < 5 && i < mask.height - 1) continue;
      extremes::combine<Extreme>(rows, to, n);
      rows = {{to}, 1};
    }
  }

  void combineColumns(const WindowRows<T>& window, T* to, size_t n) const {
    const auto row = [&](int k) { return window[k] + window.begin; };
    const int last = mask.height - 1, k = (window.y - progress->firstBlock) % mask.height;
    if (!kept) {
      combineRows(row, to, n);
    } else if (k == 0) {
      std::copy_n(row(last), n, kept + last * length);
      for (int i = last; i > 0; --i)
        extremes::combine<Extreme, 2>({{row(i - 1), kept + i * length}, 2}, kept + (i - 1) * length, n);
      std::copy_n(kept, n, to);
    } else {
      const T *before = k == 1 ? row(last) : beginning, *latest = row(last), *end = kept + k * length;
      alongRow<lanes<T>>(
          n, [=](size_t i) { return Extreme::pick(load(before + i), load(latest + i)); },
          [=, beginning = beginning](Vec<T> v, size_t i) {
            store(v, beginning + i);
            store(Extreme::pick(load(end + i), v), to + i);
          });
    }
  }

  bool seesNaN(const WindowRows<T>& window) const {
    const int last = mask.height - 1;
    for (int k = window.y == 0 ? 0 : last; k <= last; ++k)
      if (extremes::holdsNaN(window[k] + window.begin, pixels)) progress->lastNaN = window.y + k;
    return progress->lastNaN >= window.y;
  }

  // Along each row first, which is the same for all windows above it.
  void inOrder(const WindowRows<T>& window, T* to, size_t n) const {
    const auto alongTo = [&](int k, T* to, const T* above) {
      std::copy_n(window[k] + window.begin, length, made + window.begin);
      window.fillSides(made, outside);
      extremes::alongInOrder<Extreme>(made, to, n, mask.width, apart, above);
    };
    if (!kept) {
      for (int k = 0; k < mask.height; ++k) alongTo(k, to, k ? to : nullptr);
      return;
    }
    const auto row = [&](int k) { return kept + (window.y + k) % mask.height * length; };
    for (int k = progress->keepsRows ? mask.height - 1 : 0; k < mask.height; ++k) alongTo(k, row(k), nullptr);
    progress->keepsRows = true;
    combineRows(row, to, n);
  }
};

// Squares of 3x3 or 5x5 integers.
template <class Extreme, int side> struct ExtremeOfSquare {
  auto down(auto row) const {
    auto v = row(0);
    for (int i = 1; i < side; ++i) v = Extreme::pick(v, row(i));
    return Combined<decltype(v), 1>{{v}};
  }
  auto along(const auto& at) const {
    const auto v = Extreme::pick(Extreme::pick(at(0, number<0>), at(0, number<1>)), at(0, number<2>));
    if constexpr (side == 3)
      return v;
    else
      return Extreme::pick(Extreme::pick(v, at(0, number<3>)), at(0, number<4>));
  }
};

template <class Extreme, class T, class Layout>
Status extremesOfRows(const Surroundings<T, Layout>& image, Image<T> dst, Room room) {
  const RoiSize mask = image.reach.mask();
  if (mask.height == 1) return eachWindow<T>(image, dst, room, ExtremesAlong<Extreme, T>{mask.width, Layout::channels});
  if constexpr (!std::is_floating_point_v<T>) {
    constexpr int apart = Layout::channels;
    const int side = mask.width == mask.height ? mask.width : 0;
    if (side == 3) return eachWindow<T>(image, dst, room, Square<ExtremeOfSquare<Extreme, 3>, 3, apart, 2>());
    if (side == 5) return eachWindow<T>(image, dst, room, Square<ExtremeOfSquare<Extreme, 5>, 5, apart, 2>());
  }
  typename Extremes<Extreme, T>::Progress progress;
  if constexpr (std::is_floating_point_v<T>)
    if (image.constant && std::any_of(image.outside, image.outside + Layout::given, [](T v) { return v != v; }))
      progress.lastNaN = image.size.height;  // always
  const size_t made = image.rowLength(), pixels = size_t(image.columns.end - image.columns.begin) * Layout::channels;
  const size_t length = std::max(pixels, lanes<T>);
  Extremes<Extreme, T> kernel{mask, Layout::channels, image.outside, room.take<T>(made), pixels, length, &progress};
  if (!kernel.made) return StatusNoMemory;
  if (image.size.width < leastPixels) std::fill_n(kernel.made, made, T(0));  // floats behind its end could trap
  const auto run = [&](const auto& kernel, const Room& room) {
    return eachRow<T, Missing>(image, dst, room, kernel, false);
  };
  if (mask.height > 5 && image.size.height > 1) {
    auto inBlocks = kernel;
    Room rest = room;
    inBlocks.beginning = rest.take<T>(length);
    inBlocks.kept = rest.take<T>(uint64_t{length} * mask.height);
    if (inBlocks.kept && run(inBlocks, rest) == StatusOk) return StatusOk;
  }
  return run(kernel, room);
}

template <class Extreme, class T, class Layout>
Status findExtremes(const Surroundings<T, Layout>& image, Image<T> dst, Room room) {
  const Status s = extremesOfRows<Extreme>(image, dst, room);
  if (s != StatusNoMemory) return s;
  const Reach& reach = image.reach;
  const RoiSize size = image.size;
  const bool inPlace = image.src.first == dst.first;
  if (inPlace && reach.width() <= size.width) {
    // Under a mask two rows high, the constant row below the image has room only once all rows but the last are done.
    if (reach.top > 0 || size.height == 1) return s;
    const int last = size.height - 1;
    const Status others = extremesOfRows<Extreme>(image.part(0, 0, {size.width, last}), dst, room);
    if (others != StatusOk) return others;
    return extremesOfRows<Extreme>(image.part(0, last, {size.width, 1}), Image(dst.row(last), dst.step), room);
  }

  // Under a mask so wide that its rows have no room the image is but a few pixels wide: one window after the other.
  const auto eachElement = [&](auto work) {
    for (int y = 0; y < size.height; ++y)
      for (int x = 0; x < size.width; ++x)
        for (int c = 0; c < Layout::written; ++c) work(x, y, c);
  };
  const size_t length = size_t(size.width) * Layout::channels;
  const Image<T> results = inPlace ? Image(room.take<T>(uint64_t{length} * size.height), length * sizeof(T)) : dst;
  if (!results.first) return s;
  const auto pick = [](T a, T b) { return hn::GetLane(Extreme::pick(splat(a), splat(b))); };
  eachElement([&](int x, int y, int c) {
    const auto alongRow = [&](ptrdiff_t row) {
      T found = loadOne<T>(image.at(x - reach.left, row) + c);
      for (ptrdiff_t k = x - reach.left + 1; k <= x + reach.right; ++k)
        found = pick(found, loadOne<T>(image.at(k, row) + c));
      return found;
    };
    T found = alongRow(y - reach.top);
    for (ptrdiff_t row = y - reach.top + 1; row <= y + reach.bottom; ++row) found = pick(found, alongRow(row));
    storeOne<T>(found, results.row(y) + x * Layout::channels + c);
  });
  if (inPlace)
    eachElement([&](int x, int y, int c) {
      const ptrdiff_t i = x * Layout::channels + c;
      storeOne<T>(loadOne<T>(results.row(y) + i), dst.row(y) + i);
    });
  return StatusOk;
}

}  // namespace ozri::wide
