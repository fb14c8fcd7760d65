// Sums over the windows of float images. They go on along and down the image and take their rounding with them.
//
// Fixed: the order of all additions, and that sums start afresh in some parts of a region: in its middle, whose windows
// stay inside, and along its edges.
//
// NaN and infinities would go on as well. Rows where sums stop being numbers are added up by themselves, and where the
// strangers have left the windows sums start afresh.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstring>

#include "core/image.h"
#include "core/simd.h"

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

// Finds rows by their numbers, for code that needn't know how.
template <class T> class RowAt {
 public:
  template <class Find>
  explicit RowAt(const Find& find)
      : find(&find), call([](const void* find, int k) { return (*static_cast<const Find*>(find))(k); }) {}
  const T* operator()(int k) const { return call(find, k); }

 private:
  const void* find;
  const T* (*call)(const void* find, int k);
};

// Rows of results as they come, each the same share of its sum.
template <int rows, class T> class Results {
 public:
  Results(Image<T> to, T share) : share(share) {
    for (int i = 0; i < rows; ++i) row[i] = to.row(i);
  }

  template <class V> void take(int i, int x, V sum) { put(sum * inAllLanes<V>(share), row[i] + x); }

  // Gets all sums, or for rows that follow from each other the last ones: what isn't a number stays.
  template <class V> void check(V sum) {
    if constexpr (std::is_same_v<V, T>)
      one += sum;
    else if constexpr (sizeof(V) == 16)
      several = several + sum;
    else
      wide::eachHalf(sum, [this](Vec<T> half) { return several = several + half; });
  }

  // How many rows hold nothing but numbers, from the first on. As a rule the total tells; it may exceed the range where
  // no result does.
  int finite(int width) const {
    T each[lanes<T>], total = one;
    store(several, each);
    for (T sum : each) total += sum;
    for (int i = 0; i < rows && !std::isfinite(total); ++i)
      for (int x = 0; x < width; ++x)
        if (!std::isfinite(loadOne<T>(row[i] + x))) return i;
    return rows;
  }

 private:
  T* row[rows];
  T share;
  Vec<T> several = zero<T>();  // the total in as many parts as a vector has, and that of sums that came alone
  T one = 0;
};

// The ways from row to row. `sums` are those of all rows under the next windows but the last, which enters with them.
// Each returns how many rows of results hold nothing but numbers.

// Masks one row high keep nothing.
template <int rows, class Rule, class T>
[[gnu::noinline]] int sumAlong(Rule rule, const T* const* row, int width, bool last, Image<T> to, T share) {
  Results<rows, T> results(to, share);
  eachSum<rows>(rule, row, width, last, [&](int x, const auto& sum) {
    for (int i = 0; i < rows; ++i) results.take(i, x, sum[i]), results.check(sum[i]);
  });
  return results.finite(width);
}

// The last row of a part.
template <class Rule, class T>
[[gnu::noinline]] int addLast(Rule rule, const T* row, int width, const T* sums, T* to, T share) {
  Results<1, T> results({to, 0}, share);
  eachSum<1>(rule, &row, width, true, [&]<class V>(int x, const V(&along)[1]) {
    const V sum = get<V>(sums + x) + along[0];
    results.take(0, x, sum);
    results.check(sum);
  });
  return results.finite(width);
}

// Sums along a row are made again when it leaves. `row` has those that enter, then those that leave.
template <int rows, class Rule, class T>
[[gnu::noinline]] int addTwice(Rule rule, const T* const* row, int width, const T* sums, T* next, Image<T> to,
                               T share) {
  Results<rows, T> results(to, share);
  eachSum<2 * rows>(rule, row, width, false, [&]<class V>(int x, const V(&along)[2 * rows]) {
    V sum = get<V>(sums + x);
    for (int i = 0; i < rows; ++i) {
      sum = sum + along[i];
      results.take(i, x, sum);
      sum = sum - along[rows + i];
    }
    results.check(sum);
    put(sum, next + x);
  });
  return results.finite(width);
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
[[gnu::noinline]] int addOnce(Rule rule, const T* const* row, int width, T* sums, Waiting<T> waiting, Image<T> to,
                              T share) {
  Results<rows, T> results(to, share);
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
    results.check(sum);
    put(sum, sums + x);
  });
  return results.finite(width);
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

// A row of results by itself, and whether it holds nothing but numbers. Nothing is taken off again, so that strangers,
// and numbers beside which all others vanish, reach only the windows that hold them: each window is the end of one
// stretch of columns as wide as itself, and the beginning of the next.
template <class Layout, class T>
[[gnu::noinline]] bool sumAfresh(RowAt<T> row, RoiSize mask, int width, T* to, T share) {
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

  bool finite = true;
  for (size_t i = 0; i < size_t(width) * channels; ++i) {
    const T result = loadOne<T>(to + i) * share;
    storeOne<T>(result, to + i);
    finite &= std::isfinite(result) || i % channels >= Layout::written;
  }
  return finite;
}

// How far the sums of a part of an image have come.
enum Progress { Afresh, GoingOn, AmongStrangers };

// Makes up to `rows` rows of results, and returns how many. `sums` have two ways to do so: goOn<rows>(afresh) returns
// how many rows hold nothing but numbers, and byItself(i) whether the i-th row does.
template <int rows, class Sums> int makeRows(const Sums& sums, Progress& progress) {
  if (progress == AmongStrangers && !sums.byItself(0)) return 1;
  const int finite = sums.template goOn<rows>(progress != GoingOn);
  progress = finite == rows ? GoingOn : AmongStrangers;
  if (progress == GoingOn) return rows;
  sums.byItself(finite);
  return finite + 1;
}

// All rows of a part whose rows are there before they are needed: from(y, last) has the sums for those from y on.
template <int some, class From> void allRows(int height, From from) {
  Progress progress = Afresh;
  for (int y = 0; y < height;)
    y += height - y > some ? makeRows<some>(from(y, false), progress) : makeRows<1>(from(y, y + 1 == height), progress);
}

}  // namespace floatsums

}  // namespace ozri
