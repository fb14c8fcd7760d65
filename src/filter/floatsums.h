// Sums over the windows of float images. They go on along and down the image and take their rounding with them.
//
// Fixed: the order of all additions, and that sums start afresh in some parts of a region: in its middle, whose windows
// stay inside, and along its edges.
//
// What is lost beside strangers would go on as well: rows that hold some are added up by themselves, and where these
// have left the windows sums start afresh.
#pragma once

#include <algorithm>
#include <cstring>

#include "core/image.h"
#include "core/simd.h"
#include "filter/strangers.h"

namespace ozri {

namespace floatsums {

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
template <class T> struct Sliding {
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
[[gnu::always_inline]] inline void eachSum(Rule rule, const T* const* someRows, int width, bool last, Use use) {
  const T* row[rows];
  std::copy_n(someRows, rows, row);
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

// ---- Rows of results ----

// Rows of results as they come, each the same share of its sum.
template <int rows, class T> class ResultRows {
 public:
  ResultRows(Image<T> to, T share) : share(share) {
    for (int i = 0; i < rows; ++i) row[i] = to.row(i);
  }

  template <class V> void take(int i, int x, V sum) {
    put(sum * inAllLanes<V>(share), row[i] + x);
    if constexpr (std::is_same_v<V, wide::Vec<T>>)
      some.add(sum);
    else if constexpr (std::is_same_v<V, T>)
      some.add(wide::splat(sum));
    else
      some.add(hn::Combine(hn::DFromV<wide::Vec<T>>(), sum, sum));
  }

  Sizes<Vec<T>> sizes() const { return together<T>(some); }

 private:
  T* row[rows];
  T share;
  Sizes<wide::Vec<T>> some;
};

// The ways from row to row. `sums` are those of all rows under the next windows but the last, which enters with them.
// Each returns how large the sums were.

// Masks one row high keep nothing.
template <int rows, class Rule, class T>
[[gnu::noinline]] Sizes<Vec<T>> sumAlong(Rule rule, const T* const* row, int width, bool last, Image<T> to, T share) {
  ResultRows<rows, T> results(to, share);
  eachSum<rows>(rule, row, width, last, [&](int x, const auto& sum) {
    for (int i = 0; i < rows; ++i) results.take(i, x, sum[i]);
  });
  return results.sizes();
}

// The last row of a part.
template <class Rule, class T>
[[gnu::noinline]] Sizes<Vec<T>> addLast(Rule rule, const T* row, int width, const T* sums, T* to, T share) {
  ResultRows<1, T> results({to, 0}, share);
  eachSum<1>(rule, &row, width, true,
             [&]<class V>(int x, const V(&along)[1]) { results.take(0, x, get<V>(sums + x) + along[0]); });
  return results.sizes();
}

// Sums along a row are made again when it leaves. `row` has those that enter, then those that leave.
template <int rows, class Rule, class T>
[[gnu::noinline]] Sizes<Vec<T>> addTwice(Rule rule, const T* const* row, int width, const T* sums, T* next, Image<T> to,
                                         T share) {
  ResultRows<rows, T> results(to, share);
  eachSum<2 * rows>(rule, row, width, false, [&]<class V>(int x, const V(&along)[2 * rows]) {
    V sum = get<V>(sums + x);
    for (int i = 0; i < rows; ++i) {
      sum = sum + along[i];
      results.take(i, x, sum);
      sum = sum - along[rows + i];
    }
    put(sum, next + x);
  });
  return results.sizes();
}

// Where there is room, they wait until the row leaves: each in the place of the one that left before it.
template <class T> struct Waiting {
  T* first;
  size_t length;
  int slots;
  ptrdiff_t y;  // the first row under the next windows
  T* operator()(int k) const { return first + (y + k) % slots * length; }
};
template <int rows, class Rule, class T>
[[gnu::noinline]] Sizes<Vec<T>> addOnce(Rule rule, const T* const* row, int width, T* sums, Waiting<T> waiting,
                                        Image<T> to, T share) {
  ResultRows<rows, T> results(to, share);
  T* place[rows + 1];  // that the row before has left, for each
  for (int i = 0; i <= rows; ++i) place[i] = waiting(waiting.slots - 1 + i);
  eachSum<rows>(rule, row, width, false, [&]<class V>(int x, const V(&along)[rows]) {
    V sum = get<V>(sums + x);
    for (int i = 0; i < rows; ++i) {
      sum = sum + along[i];
      results.take(i, x, sum);
      put(along[i], place[i] + x);
      sum = sum - get<V>(place[i + 1] + x);
    }
    put(sum, sums + x);
  });
  return results.sizes();
}

// The sums from which the others go on. Those along the rows wait, if there is room.
template <class Rule, class T>
[[gnu::noinline]] void start(Rule rule, RowAt<T> row, int count, int width, T* sums,
                             const Waiting<T>* waiting = nullptr) {
  std::memset(sums, 0, width * sizeof(T));
  for (int k = 0; k < count; ++k) {
    const T* const from = row(k);
    T* const place = waiting ? (*waiting)(k) : nullptr;
    eachSum<1>(rule, &from, width, false, [=]<class V>(int x, const V(&along)[1]) {
      put(get<V>(sums + x) + along[0], sums + x);
      if (place) put(along[0], place + x);
    });
  }
}

// A row of results by itself. Nothing is taken off again, so that strangers reach only the windows that hold them: each
// window is the end of one stretch of columns as wide as itself, and the beginning of the next.
template <class Layout, class T>
[[gnu::noinline]] void sumAfresh(RowAt<T> row, RoiSize mask, int width, T* to, T share) {
  constexpr int channels = Layout::channels, some = 1024 / channels;
  T columns[some * channels], sum[channels] = {};
  const auto addUp = [&](ptrdiff_t first, ptrdiff_t end) {
    const size_t n = (end - first) * channels;
    std::fill_n(columns, n, T(0));
    for (int k = 0; k < mask.height; ++k) {
      const T* const from = row(k) + first * channels;
      for (size_t i = 0; i < n; ++i) columns[i] += loadOne<T>(from + i);
    }
  };
  const ptrdiff_t stretch = mask.width, all = width + stretch - 1;
  ptrdiff_t left = 0;  // of a stretch

  // The ends of stretches, from the right.
  for (ptrdiff_t end = (width - 1) / stretch * stretch + stretch, first; end > 0; end = first) {
    addUp(first = std::max<ptrdiff_t>(end - some, 0), end);
    for (ptrdiff_t x = end; x-- > first; --left) {
      if (left == 0) left = stretch, std::fill_n(sum, channels, T(0));
      for (int c = 0; c < channels; ++c) {
        sum[c] += columns[(x - first) * channels + c];
        if (x < width) storeOne<T>(sum[c], to + x * channels + c);
      }
    }
  }
  // Their beginnings, for all windows but those that are whole stretches.
  for (ptrdiff_t first = stretch, end; first < all; first = end) {
    addUp(first, end = std::min(first + some, all));
    for (ptrdiff_t x = first; x < end; ++x) {
      if (left == 0) left = stretch, std::fill_n(sum, channels, T(0));
      --left;
      for (int c = 0; c < channels; ++c) {
        sum[c] += columns[(x - first) * channels + c];
        T* const result = to + (x + 1 - stretch) * channels + c;
        if (left > 0) storeOne<T>(loadOne<T>(result) + sum[c], result);
      }
    }
  }

  for (size_t i = 0; i < size_t(width) * channels; ++i) storeOne<T>(loadOne<T>(to + i) * share, to + i);
}

// ---- From row to row ----

// How far the sums of a part of an image have come.
template <class T> struct Progress {
  using Sums = Sizes<Vec<T>>;
  bool goesOn = false;
  int apart = 0;                             // how many more rows are added up by themselves
  Sums before;                               // all that went on
  typename Sums::Size usual = Sums::all(0);  // there were no strangers among sums that differ as much as these

  typename Sums::Size limit() const { return hn::Max(usual, Sums::template times<8>(before.least)); }

  // Whether sums are so much alike that strangers among them would do no harm: as nearly always.
  bool areAlike(const Sums& now) {
    before.add(now);
    return now.areWithin(Sums::all(finite<T>)) && before.areWithin(limit());
  }

  // Sums that differ are usual, but only in their own channel: another may hold nothing but strangers so far.
  void allow() { usual = hn::IfThenElse(before.most > limit(), Sums::template times<4>(before.most), usual); }
};

// Makes up to `rows` rows of results, and returns how many. `sums` have two ways to do so: goOn<rows>(afresh) takes the
// sums of the rows before on and tells how large they are, and byItself() makes a single row.
template <int rows, class Sums, class T> int makeRows(const Sums& sums, Progress<T>& progress) {
  if (progress.apart > 0) {
    --progress.apart;
    sums.byItself();
    return 1;
  }
  const int first = progress.goesOn ? -1 : 0;  // what has just left the windows can have left something behind
  const auto now = sums.template goOn<rows>(!progress.goesOn);
  progress.goesOn = true;
  if (progress.areAlike(now)) return rows;

  const int end = sums.endOfStrangers(first, rows - 1 + sums.maskHeight());
  const bool areNumbers = now.areWithin(now.all(finite<T>));
  if (end == first && areNumbers) {
    progress.allow();
    return rows;
  }
  progress = {};
  progress.apart = areNumbers ? end : std::max(end, 1);  // sums can leave the range without strangers
  return makeRows<rows>(sums, progress);
}

// All rows of a part whose rows are there before they are needed: from(y, last) has the sums for those from y on.
template <class T, int some, class From> void allRows(int height, From from) {
  Progress<T> progress;
  for (int y = 0; y < height;)
    y += height - y > some ? makeRows<some>(from(y, false), progress) : makeRows<1>(from(y, y + 1 == height), progress);
}

}  // namespace floatsums

}  // namespace ozri
