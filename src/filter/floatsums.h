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

#include "border/neighbourhoods.h"
#include "core/image.h"
#include "core/simd.h"

namespace ozri {

namespace floatsums {

// What treats a row as vectors first, and as numbers what is left, is written once for both: V tells which.
template <class V, class T> inline V get(const T* p) {
  if constexpr (std::is_same_v<V, T>)
    return loadOne<T>(p);
  else
    return hn::LoadU(hn::DFromV<V>(), p);
}
template <class V, class T> inline void put(V v, T* p) {
  if constexpr (std::is_same_v<V, T>)
    storeOne<T>(v, p);
  else
    hn::StoreU(v, hn::DFromV<V>(), p);
}
template <class V, class T> inline V all(T value) {
  if constexpr (std::is_same_v<V, T>)
    return value;
  else
    return hn::Set(hn::DFromV<V>(), value);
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

// A rule tells how the elements under a window add up. It knows the sums of a row's first windows, those that follow
// from the sums as many columns to their left as a vector has lanes, and the few at the end of a row. `last` tells that
// no row follows in this part of the image. Its pace is how many windows it takes at a time: one, a vector of them, or
// any number, where none follows from another.
enum Pace { Single, Vectors, Free };

// The rule for most: one window follows from the other. `start` adds up a row's first one.
template <class T> struct OneByOne {
  static constexpr Pace pace = Single;
  int width;
  T (*start)(const T* row, int width);

  T first(Elements<T, T> s, bool) const { return start(s.p, width); }
  T next(T before, Elements<T, T> s, bool) const { return (before - s(-1)) + s(width - 1); }
  T tail(T before, Elements<T, T> s, int, int, bool last) const { return next(before, s, last); }
};

// Calls use(x, sums) with the sums of the windows along some rows. Each has to wait for the one before it in its row,
// so that several rows take little longer than one.
template <int rows, class Rule, class T, class Use>
inline void eachSum(Rule rule, const T* const* row, int width, bool last, Use use) {
  using Several = std::conditional_t<Rule::pace == Single, T, Vec<T>>;
  constexpr int step = sizeof(Several) / sizeof(T);
  int x = 0;
  if constexpr (Rule::pace == Free) {
    using Wide = wide::Vec<T>;
    for (constexpr int more = wide::lanes<T>; x + more <= width; x += more) {
      Wide sum[rows];
      for (int i = 0; i < rows; ++i) sum[i] = rule.first(Elements<Wide, T>{row[i] + x}, last);
      use(x, sum);
    }
  }
  T before[rows][step] = {};
  if (x + step <= width) {
    Several sum[rows];
    for (int i = 0; i < rows; ++i) sum[i] = rule.first(Elements<Several, T>{row[i] + x}, last);
    use(x, sum);
    for (x += step; x + step <= width; x += step) {
      for (int i = 0; i < rows; ++i) sum[i] = rule.next(sum[i], Elements<Several, T>{row[i] + x}, last);
      use(x, sum);
    }
    for (int i = 0; i < rows; ++i) put(sum[i], before[i]);
  }
  for (int k = 0; x < width; ++x, ++k) {
    T sum[rows];
    for (int i = 0; i < rows; ++i) {
      const Elements<T, T> s{row[i] + x};
      sum[i] = width < step ? rule.first(s, last) : rule.tail(before[i][k], s, width, x, last);
    }
    use(x, sum);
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

// The sum of all that it gets, which isn't finite as soon as one of them isn't.
template <class T> class Total {
 public:
  template <class V> void add(V sum) {
    if constexpr (std::is_same_v<V, T>) {
      one += sum;
    } else if constexpr (sizeof(V) == 16) {
      several = several + sum;
    } else {
      wide::eachHalf(sum, [this](Vec<T> half) { return several = several + half; });
    }
  }
  bool isFinite() const {
    T each[lanes<T>], total = one;
    store(several, each);
    for (T sum : each) total += sum;
    return std::isfinite(total);
  }

 private:
  Vec<T> several = zero<T>();
  T one = 0;
};

// For windows whose rows have no place to keep their sums in.
struct Nowhere {};

// Up to `rows` rows of results; returns how many. `state` holds the sums of all rows under the first windows but the
// last, `next` gets those for the row behind; it may be the same. `afresh` tells whether they have to start again.
//
// keptAt(k) is where the sums along the k-th row stay until it leaves. From Nowhere they are made again by then.
template <int rows, class T, class Rule, class RowAt, class ToAt, class KeptAt>
int sumRows(Rule rule, RowAt rowAt, RoiSize mask, int width, bool& afresh, bool last, T* state, T* next, ToAt toAt,
            KeptAt keptAt, T share) {
  constexpr bool keeps = !std::is_same_v<KeptAt, Nowhere>;
  const T* row[2 * rows];  // those that enter, then those that leave
  T* to[rows];
  for (int i = 0; i < rows; ++i) row[i] = rowAt(mask.height - 1 + i), row[rows + i] = rowAt(i), to[i] = toAt(i);

  Total<T> total[rows];
  const auto finish = [&]<class V>(int i, int x, V sum) {
    total[i].add(sum);
    put(sum * all<V>(share), to[i] + x);
  };
  if (mask.height == 1) {
    eachSum<rows>(rule, row, width, last, [&](int x, const auto& sums) {
      for (int i = 0; i < rows; ++i) finish(i, x, sums[i]);
    });
  } else {
    if (afresh) {
      eachPlace<T>(width, [=]<class V>(size_t i, V none) { put(none, state + i); });
      for (int k = 0; k + 1 < mask.height; ++k) {
        const T* const above = rowAt(k);
        eachSum<1>(rule, &above, width, false, [=]<class V>(int x, const V(&sum)[1]) {
          put(get<V>(state + x) + sum[0], state + x);
          if constexpr (keeps) put(sum[0], keptAt(k) + x);
        });
      }
    }
    if (last) {
      eachSum<1>(rule, row, width, true,
                 [&]<class V>(int x, const V(&sum)[1]) { finish(0, x, get<V>(state + x) + sum[0]); });
    } else if constexpr (keeps) {
      T *entering[rows], *leaving[rows];
      for (int i = 0; i < rows; ++i) entering[i] = keptAt(mask.height - 1 + i), leaving[i] = keptAt(i);
      eachSum<rows>(rule, row, width, false, [&]<class V>(int x, const V(&sums)[rows]) {
        V sum = get<V>(state + x);
        for (int i = 0; i < rows; ++i) {
          sum = sum + sums[i];
          finish(i, x, sum);
          put(sums[i], entering[i] + x);
          sum = sum - get<V>(leaving[i] + x);
        }
        put(sum, next + x);
      });
    } else {
      eachSum<2 * rows>(rule, row, width, false, [&]<class V>(int x, const V(&sums)[2 * rows]) {
        V sum = get<V>(state + x);
        for (int i = 0; i < rows; ++i) {
          sum = sum + sums[i];
          finish(i, x, sum);
          sum = sum - sums[rows + i];
        }
        put(sum, next + x);
      });
    }
  }

  for (int i = 0; i < rows; ++i) {
    afresh = !total[i].isFinite();
    if (!afresh) continue;
    plainRow<1>([=](int k) { return rowAt(i + k); }, mask, width, to[i], share);
    return i + 1;
  }
  return rows;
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
void sumPixelRow(RowAt rowAt, RoiSize mask, int width, bool& afresh, float* columns, float* to, float share) {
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
  constexpr uint32_t colours = (1 << Layout::written) - 1;
  afresh = (signBits(hn::VecFromMask(nothing == nothing)) & colours) != colours;
  if (afresh) plainRow<channels>(rowAt, mask, size_t(width) * channels, to, share);
}

// For images whose rows are there before they are needed: calls makeRows(up to how many, y, afresh, last) for all rows
// of results. It returns how many it made.
template <class MakeRows> void someRowsAtATime(int height, MakeRows makeRows) {
  constexpr int some = 4;
  bool afresh = true;
  for (int y = 0; y < height;)
    y += height - y > some ? makeRows(std::integral_constant<int, some>(), y, afresh, false)
                           : makeRows(std::integral_constant<int, 1>(), y, afresh, y + 1 == height);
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
    const bool mirrored = baseOf(border) == BorderMirror;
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

// Row after row of every part, for regions with a border that isn't there, or that results take the place of.
template <int channels, class MakeRows> struct InParts {
  Parts* parts;
  float* sums;
  MakeRows makeRows;

  void operator()(const auto& window, float* to, size_t) const {
    for (int i = 0; i < parts->count; ++i) {
      Part& part = parts->list[i];
      const int y = window.y - part.y;
      if (y < 0 || y >= part.height) continue;
      makeRows(
          std::integral_constant<int, 1>(), part, [&](int k) { return window[k] + ptrdiff_t(part.x) * channels; },
          [&](int) { return to + ptrdiff_t(part.x) * channels; }, floatsums::Nowhere(), part.afresh,
          y + 1 == part.height, sums ? sums + ptrdiff_t(part.place) * channels : nullptr);
    }
  }
};

// Calls makeRows(up to how many, part, rowAt, toAt, keptAt, afresh, last, sums) for all rows of all parts, with what
// sumRows() needs. It returns how many it made. `sums` are the part's own, to keep from row to row.
template <class Layout, class MakeRows>
void sumInParts(const Surroundings<float, Layout>& image, Image<float> dst, Room room, BorderType border,
                MakeRows makeRows) {
  constexpr int channels = Layout::channels;
  const Reach& reach = image.reach;
  const bool goOn = reach.height() > 1;  // from row to row
  const auto rowByRow = [=](const Surroundings<float, Layout>& some, Image<float> dst, Room room, Parts parts) {
    float* const sums = goOn ? room.take<float>(some.rowLength() + 3 * size_t(reach.width()) * channels) : nullptr;
    eachRow<float, Complete>(some, dst, room, InParts<channels, MakeRows>{&parts, sums, makeRows}, goOn);
  };
  const Parts parts(image.size, reach, border);
  if (image.src.first == dst.first) return rowByRow(image, dst, room, parts);

  // One after the other: most of the image is read where it lies.
  for (int i = 0; i < parts.count; ++i) {
    const Part& part = parts.list[i];
    const RoiSize size{part.width, part.height};
    const Surroundings<float, Layout> some = image.part(part.x, part.y, size);
    const Image<float> to(dst.row(part.y) + ptrdiff_t(part.x) * channels, dst.step);
    const size_t length = size_t(size.width + reach.width()) * channels;
    Room rest = room;
    float* const sums = rest.take<float>(length);
    float* const kept = rest.take<float>(channels == 1 && goOn ? length * reach.height() : 0);
    // Borders that are made up, and alpha that stays, are eachRow()'s work.
    if (!some.holdsSides() || !some.holdsRows() || Layout::written < channels || !sums || !kept) {
      rowByRow(some, to, room, Parts(size, reach, BorderInMemory));
      continue;
    }
    const Image<const float> from(some.src.row(-reach.top) - ptrdiff_t(reach.left) * channels, some.src.step);
    floatsums::someRowsAtATime(size.height, [&](auto rows, ptrdiff_t y, bool& afresh, bool last) {
      return makeRows(
          rows, part, [=](int k) { return from.row(y + k); }, [=](int k) { return to.row(y + k); },
          [=](int k) { return kept + (y + k) % reach.height() * length; }, afresh, last, sums);
    });
  }
}

}  // namespace ozri
