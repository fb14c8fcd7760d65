// Sums over the windows of float images. They go on along and down the image and take their rounding with them.
//
// Fixed: the order of all additions, and that sums start afresh in some parts of a region: in its middle, whose windows
// stay inside, and along its edges.
//
// NaN and infinities would go on as well. Rows where sums stop being numbers are added up window by window, and the
// next row starts afresh.
#pragma once

#include <algorithm>
#include <cmath>

#include "border/window.h"
#include "core/image.h"
#include "core/simd.h"

namespace ozri {

namespace floatsums {

// What treats a row as vectors first, and as numbers what is left, is written once for both: V tells which.
template <class V, class T> inline V get(const T* p) {
  if constexpr (std::is_same_v<V, T>)
    return loadOne<T>(p);
  else
    return load(p);
}
template <class V, class T> inline void put(V v, T* p) {
  if constexpr (std::is_same_v<V, T>)
    storeOne<T>(v, p);
  else
    store(v, p);
}
template <class V, class T> inline V all(T value) {
  if constexpr (std::is_same_v<V, T>)
    return value;
  else
    return splat(value);
}
template <class T, class Each> inline void eachPlace(size_t n, Each each) {
  size_t i = 0;
  for (; i + lanes<T> <= n; i += lanes<T>) each(i, zero<T>());
  for (; i < n; ++i) each(i, T(0));
}

// The elements of a row from p on, as seen by one window or by several side by side.
template <class V, class T> struct Elements {
  const T* p;
  V operator()(int k) const { return get<V>(p + k); }
};

// Calls use(x, a, b) with the sums of the windows along two rows, of which the second is about to leave.
//
// A rule knows the sums of a row's first windows, those that follow from the sums as many columns to their left as a
// vector has lanes, and the few at the end of a row. `last` tells that no row follows in this part of the image.
template <class Rule, class T, class Use>
inline void eachSum(Rule rule, const T* row, const T* leaving, int width, bool last, Use use) {
  constexpr int step = lanes<T>;
  using Several = Elements<Vec<T>, T>;
  using One = Elements<T, T>;
  if (width < step) {
    for (int x = 0; x < width; ++x) use(x, rule.first(One{row + x}, last), rule.first(One{leaving + x}, false));
    return;
  }
  Vec<T> a = rule.first(Several{row}, last), b = rule.first(Several{leaving}, false);
  use(0, a, b);
  int x = step;
  for (; x + step <= width; x += step) {
    a = rule.next(a, Several{row + x}, last), b = rule.next(b, Several{leaving + x}, false);
    use(x, a, b);
  }
  if (x == width) return;
  T before[2][step];
  store(a, before[0]), store(b, before[1]);
  for (int i = 0; i < step - 1 && x < width; ++x, ++i)
    use(x, rule.tail(before[0][i], One{row + x}, width, x, last),
        rule.tail(before[1][i], One{leaving + x}, width, x, false));
}

// The rule for most: one window follows from the other. `start` adds up a row's first one.
template <class T> struct OneByOne {
  int width;
  T (*start)(const T* row, int width);
};
template <class T, class Use>
inline void eachSum(OneByOne<T> mask, const T* row, const T* leaving, int width, bool, Use use) {
  T a = mask.start(row, mask.width), b = mask.start(leaving, mask.width);
  const auto next = [=](T sum, const T* p) { return (sum - loadOne<T>(p)) + loadOne<T>(p + mask.width); };
  for (int x = 0; x < width; ++x, a = next(a, row + x - 1), b = next(b, leaving + x - 1)) {
    use(x, a, b);
    if (x + 1 == width) return;
  }
}

// Windows added up each for itself.
template <int channels, class T, class RowAt> void plainRow(RowAt rowAt, RoiSize mask, size_t n, T* to, T share) {
  eachPlace<T>(n, [&]<class V>(size_t i, V sum) {
    for (int k = 0; k < mask.height; ++k)
      for (int x = 0; x < mask.width; ++x) sum = sum + get<V>(rowAt(k) + i + x * channels);
    put(sum * all<V>(share), to + i);
  });
}

// One row of results. `state` holds the sums of all rows under the windows but the last, `next` gets those for the row
// below; it may be the same. False where they have to start afresh there.
template <class T, class Rule, class RowAt>
bool sumRow(Rule rule, RowAt rowAt, RoiSize mask, int width, bool afresh, bool last, T* state, T* next, T* to,
            T share) {
  const T *const entering = rowAt(mask.height - 1), *const leaving = rowAt(0);
  Vec<T> several = zero<T>();
  T one = 0;
  const auto finish = [&]<class V>(int x, V sum) {
    put(sum * all<V>(share), to + x);
    if constexpr (std::is_same_v<V, T>)
      one += sum;
    else
      several = several + sum;
  };
  if (mask.height == 1) {
    eachSum(rule, entering, leaving, width, last, [&](int x, auto a, auto) { finish(x, a); });
  } else {
    if (afresh) {
      eachPlace<T>(width, [=]<class V>(size_t i, V none) { put(none, state + i); });
      for (int k = 0; k + 1 < mask.height; ++k)
        eachSum(rule, rowAt(k), rowAt(k), width, false,
                [=]<class V>(int x, V a, V) { put(get<V>(state + x) + a, state + x); });
    }
    eachSum(rule, entering, leaving, width, last, [&]<class V>(int x, V a, V b) {
      const V sum = get<V>(state + x) + a;
      put(sum - b, next + x);
      finish(x, sum);
    });
  }
  T each[lanes<T>];
  store(several, each);
  for (T sum : each) one += sum;
  if (std::isfinite(one)) return true;
  plainRow<1>(rowAt, mask, width, to, share);
  return false;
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

// One row of results. Here each column has its sum, in `columns`, and a window follows from the one before it.
template <class Layout, class RowAt>
bool sumPixelRow(RowAt rowAt, RoiSize mask, int width, bool afresh, float* columns, float* to, float share) {
  constexpr int channels = Layout::channels;
  const float* sums = columns;
  if (mask.height == 1) {
    sums = rowAt(0);
  } else {
    const size_t n = size_t(width + mask.width - 1) * channels;
    if (afresh) std::fill_n(columns, n, 0.f);
    for (int k = afresh ? 0 : mask.height - 1; k < mask.height; ++k) {
      const float *row = rowAt(k), *gone = afresh ? nullptr : rowAt(-1);
      eachPlace<float>(n, [=]<class V>(size_t i, V) {
        const V more = get<V>(row + i);
        put((gone ? more - get<V>(gone + i) : more) + get<V>(columns + i), columns + i);
      });
    }
  }

  const auto column = [=](int x) { return loadPixel<channels>(sums + ptrdiff_t(x) * channels); };
  const int eights = mask.width / 8 * 8;
  Vec<float> sum = zero<float>(), odd = sum, even = sum;
  for (int x = 0; x < eights; x += 8) {
    sum = sum + column(x);
    odd = (((odd + column(x + 1)) + column(x + 3)) + column(x + 5)) + column(x + 7);
    even = ((even + column(x + 2)) + column(x + 4)) + column(x + 6);
  }
  sum = (sum + odd) + even;
  for (int x = mask.width; x-- > eights;) sum = sum + column(x);
  for (int x = 0;;) {
    storePixel<channels>(sum * splat(share), to + ptrdiff_t(x) * channels);
    if (++x == width) break;
    sum = sum + (column(x + mask.width - 1) - column(x - 1));
  }

  // All columns have been in this last sum.
  const Vec<float> nothing = sum - sum;
  if ((_mm_movemask_ps((nothing == nothing).raw) & ((1 << Layout::written) - 1)) == (1 << Layout::written) - 1)
    return true;
  plainRow<channels>(rowAt, mask, size_t(width) * channels, to, share);
  return false;
}

}  // namespace floatsums

// ---- Parts of a region ----

// In which sums go on from row to row.
struct Part {
  int x, y, width, height;
  int place;           // of its sums among those of all parts, in pixels
  bool afresh = true;  // they have to start again
};

struct Parts {
  Part list[5];
  int count = 0;

  Parts(RoiSize size, Reach reach, BorderType border) {
    const int width = size.width, height = size.height;
    const bool isLarger = width > reach.width() && height > reach.height();
    if (!isLarger || (border & BorderInMemory) == BorderInMemory) {
      add(0, 0, width, height, 0);
      return;
    }

    const auto madeUp = [=](BorderType side) { return !(border & side); };
    // A mirrored edge needs a line more, to have what it shows again, where masks reach beyond it only.
    const bool mirrored = (border & 15) == BorderMirror;
    const int right = reach.right + (mirrored && madeUp(BorderInMemoryRight) && reach.width() == 2);
    const int below = reach.bottom + (mirrored && madeUp(BorderInMemoryBottom) && reach.height() == 2);
    add(reach.left, reach.top, width - right, height - below, 0);

    // Rows above and below are whole where they are made up. The sides take what is left.
    int top = 0, bottom = height;
    if (!madeUp(BorderInMemoryTop))
      add(reach.left, 0, width - reach.right, reach.top, 0);
    else
      add(0, 0, width, top = reach.top, 0);
    if (!madeUp(BorderInMemoryBottom))
      add(reach.left, height - reach.bottom, width - reach.right, height, 0);
    else
      add(0, bottom = height - below, width, height, 0);
    const int row = width + reach.width() - 1, edge = reach.left + reach.width() - 1;
    add(0, top, reach.left, bottom, row);
    add(width - right, top, width, bottom, row + edge);
  }

 private:
  void add(int left, int top, int right, int bottom, int place) {
    if (left < right && top < bottom) list[count++] = {left, top, right - left, bottom - top, place};
  }
};

// Calls makeRow(rowAt, part, last, sums, to) for every row of every part: rowAt(k) is the k-th row under the part's
// windows from the first of them on, k = -1 the one that has left; sums are the part's own, to keep from row to row.
template <int channels, class MakeRow> struct InParts {
  Parts* parts;
  float* sums;
  MakeRow makeRow;

  void operator()(const auto& window, float* to, size_t) const {
    for (int i = 0; i < parts->count; ++i) {
      Part& part = parts->list[i];
      const int y = window.y - part.y;
      if (y < 0 || y >= part.height) continue;
      const auto rowAt = [&](int k) { return window[k] + ptrdiff_t(part.x) * channels; };
      float* const own = sums ? sums + ptrdiff_t(part.place) * channels : nullptr;
      part.afresh = !makeRow(rowAt, part, y + 1 == part.height, own, to + ptrdiff_t(part.x) * channels);
    }
  }
};

template <class Layout, class MakeRow>
void sumInParts(const Surroundings<float, Layout>& image, Image<float> dst, Room room, BorderType border,
                MakeRow makeRow) {
  constexpr int channels = Layout::channels;
  const auto run = [=](const Surroundings<float, Layout>& image, Image<float> dst, Room room, Parts parts) {
    const bool goesOn = image.reach.height() > 1;  // from row to row
    float* const sums =
        goesOn ? room.take<float>(image.rowLength() + 3 * size_t(image.reach.width()) * channels) : nullptr;
    eachRow<float, Complete>(image, dst, room, InParts<channels, MakeRow>{&parts, sums, makeRow}, goesOn);
  };
  const Parts parts(image.size, image.reach, border);
  if (image.src.first == dst.first) return run(image, dst, room, parts);
  // One after the other: most of the image is read where it lies.
  for (int i = 0; i < parts.count; ++i) {
    const Part& part = parts.list[i];
    const RoiSize size{part.width, part.height};
    run(image.part(part.x, part.y, size), Image(dst.row(part.y) + ptrdiff_t(part.x) * channels, dst.step), room,
        Parts(size, image.reach, BorderInMemory));
  }
}

}  // namespace ozri
