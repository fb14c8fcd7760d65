// Sums over the windows of integer images, exact for masks of any size. Down the image each column's sum takes in the
// element that enters and gives away the one that leaves; along a row the sum of the window does the same with columns.
//
// A finish is a small type that turns sixteen sums into results; it also gets the pixels on which their windows are
// centred.
#pragma once

#include <algorithm>

#include "border/neighbourhoods.h"
#include "convert/rows.h"
#include "core/fpstate.h"
#include "core/image.h"
#include "core/registers.h"

namespace ozri::wide {

template <class T> [[gnu::always_inline]] inline Sixteen<T> operator+(Sixteen<T> a, const Sixteen<T>& b) {
  for (size_t i = 0; i < a.vectors; ++i) a.part[i] = a.part[i] + b.part[i];
  return a;
}
template <class T> [[gnu::always_inline]] inline Sixteen<T> operator-(Sixteen<T> a, const Sixteen<T>& b) {
  for (size_t i = 0; i < a.vectors; ++i) a.part[i] = a.part[i] - b.part[i];
  return a;
}

namespace sums {

// How many elements behind a row of columns have to be there: all vectors of a block, and a pixel.
constexpr int ahead = 16 + 4;

template <class Sum, class T> [[gnu::always_inline]] inline Sixteen<Sum> of(const T* p) {
  return Clamped<T, Sum>()(loadSixteen(p));
}

// a - b, one by one.
template <class Sum, class T> [[gnu::always_inline]] inline Sixteen<Sum> difference(const T* a, const T* b) {
  if constexpr (std::is_same_v<T, uint8_t> && sizeof(Sum) == 2 && vectorSize == 16) {
    // Two bytes side by side: one instruction multiplies them by 1 and -1 and adds the products.
    const __m128i first = ozri::load(a).raw, second = ozri::load(b).raw, signs = _mm_set1_epi16(-0x00FF);
    const auto less = [=](__m128i pairs) { return ozri::Vec<Sum>{_mm_maddubs_epi16(pairs, signs)}; };
    return {less(_mm_unpacklo_epi8(first, second)), less(_mm_unpackhi_epi8(first, second))};
  } else {
    return of<Sum>(a) - of<Sum>(b);
  }
}

// Every lane with all those before it in its half of the vector that belong to the same channel.
template <int channels, class V> inline V upToHere(V v) {
  constexpr int n = 16 / sizeof(hn::TFromV<V>);
  const hn::DFromV<V> d;
  if constexpr (channels < n) v = v + hn::ShiftLeftLanes<channels>(d, v);
  if constexpr (2 * channels < n) v = v + hn::ShiftLeftLanes<2 * channels>(d, v);
  if constexpr (4 * channels < n) v = v + hn::ShiftLeftLanes<4 * channels>(d, v);
  return v;
}
// The last pixel of each half, for all lanes of the next one.
template <int channels, class V> inline V lastPixel(V v) {
  constexpr int size = sizeof(hn::TFromV<V>);
  constexpr auto from = [](int i) { return 16 - channels * size + i % (channels * size); };
  const auto pick = [=](auto table) {
    return hn::BitCast(hn::DFromV<V>(), hn::TableLookupBytes(hn::BitCast(hn::DFromV<decltype(table)>(), v), table));
  };
  if constexpr (sizeof(V) == 16)
    return pick(ozri::byteVector<from>());
  else
    return pick(byteVector<from>());
}

// totals[i + channels] = totals[i] + entering[i] - leaving[i]
template <int channels, class Sum, class T>
inline void run(const T* entering, const T* leaving, Sum* totals, size_t n) {
  size_t i = 0;
  if constexpr (sizeof(Sum) <= 4) {
    constexpr int half = 16 / sizeof(Sum);
    Sum first[half];
    for (int lane = 0; lane < half; ++lane) first[lane] = totals[lane % channels];
    ozri::Vec<Sum> before = ozri::load(first);
    // Little has to wait for the half before: an addition, and a shuffle where channels fall out of step.
    const auto next = [&](ozri::Vec<Sum> last) {
      const ozri::Vec<Sum> now = before;
      before = (half % channels ? lastPixel<channels>(before) : before) + last;
      return now;
    };
    for (; i + 16 <= n; i += 16) {
      const Sixteen<Sum> change = difference<Sum>(entering + i, leaving + i);
      for (size_t v = 0; v < change.vectors; ++v) {
        const Vec<Sum> here = upToHere<channels>(change.part[v]);
        store(here + eachHalf(lastPixel<channels>(here), next), totals + i + channels + v * change.each);
      }
    }
  }
  for (; i < n; ++i) totals[i + channels] = totals[i] + (Sum(loadOne<T>(entering + i)) - Sum(loadOne<T>(leaving + i)));
}

// Calls put(sums, i) for n windows of as many columns.
template <int width, int channels, class Sum, class T, class Put>
inline void alongFew(const T* columns, size_t n, Put put) {
  alongRow<16>(
      n,
      [=](size_t i) {
        Sixteen<Sum> sum = of<Sum>(columns + i);
        for (int k = 1; k < width; ++k) sum = sum + of<Sum>(columns + i + k * channels);
        return sum;
      },
      put);
}

// The same for any width, from `columns` or the elements of a row of which `readable` are there. Wide windows go on
// from each other, in blocks that stay in the nearest cache.
template <int channels, class Sum, class T, class Put>
inline void along(const T* columns, size_t readable, int width, size_t n, Put put) {
  if constexpr (sizeof(Sum) <= 4) {
    if (width == 1) return alongFew<1, channels, Sum>(columns, n, put);
    if (width == 3) return alongFew<3, channels, Sum>(columns, n, put);
    if (width == 5) return alongFew<5, channels, Sum>(columns, n, put);
  }
  constexpr size_t block = 512;
  const size_t reach = static_cast<size_t>(width) * channels;
  Sum totals[channels + 2 * block + 16];
  std::fill_n(totals, channels, Sum(0));
  for (size_t i = 0; i < reach; ++i) totals[i % channels] += loadOne<T>(columns + i);
  for (size_t begin = 0, some; begin < n; begin += some) {
    some = n - begin < 2 * block ? n - begin : block;  // never just a few at the end
    run<channels>(columns + begin + reach, columns + begin, totals,
                  std::min((some + 15) & ~size_t(15), readable - reach - begin));
    alongRow<16>(
        some, [&](size_t i) { return loadSixteen(totals + i); },
        [=](const Sixteen<Sum>& sum, size_t i) { put(sum, begin + i); });
    std::copy_n(totals + some, channels, totals);
  }
}

// A row of results from columns or elements, of which so many are there `behind` those under the windows.
template <int channels, class Sum, int behind, class T, class Pixel, class Dst, class Finish>
[[gnu::noinline]] OZRI_FLATTEN void finishAlong(const T* columns, int width, const Pixel* pixels, Dst* to, size_t n,
                                                Finish finish) {
  along<channels, Sum>(columns, n + (width - 1) * channels + behind, width, n,
                       [=](const Sixteen<Sum>& sum, size_t i) { finish(sum, pixels + i, to + i); });
}

}  // namespace sums

// What eachRow() calls. A column may need less room than a window does.
template <class Column, class Sum, int channels, class Finish> struct SlidingSums {
  RoiSize mask;
  Column* columns;  // for a whole row, and `ahead` more
  const Column* outside;
  Finish finish;

  template <class Window, class Dst>
  [[gnu::always_inline]] void operator()(const Window& window, Dst* to, size_t n) const {
    const size_t begin = window.begin, inMemory = window.end - begin;
    Column* const at = columns + begin;
    if (window.y == 0) {
      std::fill_n(at, inMemory, Column(0));
      for (int row = 0; row < mask.height; ++row) slide<false>(window[row] + begin, window[row] + begin, at, inMemory);
    } else {
      slide<true>(window[mask.height - 1] + begin, window[-1] + begin, at, inMemory);
    }
    window.fillSides(columns, outside);
    const auto* const centres = window[(mask.height - 1) / 2] + (mask.width - 1) / 2 * channels;
    sums::finishAlong<channels, Sum, sums::ahead>(columns, mask.width, centres, to, n, finish);
  }

 private:
  template <bool leaves, class T> static void slide(const T* entering, const T* leaving, Column* columns, size_t n) {
    using namespace sums;
    alongRow<16>(
        n,
        [=](size_t i) {
          return loadSixteen(columns + i) +
                 (leaves ? difference<Column>(entering + i, leaving + i) : of<Column>(entering + i));
        },
        [=](const Sixteen<Column>& sum, size_t i) { storeSixteen(sum, columns + i); });
  }
};

// The same for masks one row high: nothing stays from row to row.
template <class Sum, int channels, class Finish> struct SumsAlong {
  RoiSize mask;
  Finish finish;

  template <class Window, class Dst>
  [[gnu::always_inline]] void operator()(const Window& window, Dst* to, size_t n) const {
    const auto* const row = window[0];
    sums::finishAlong<channels, Sum, 0>(row, mask.width, row + (mask.width - 1) / 2 * channels, to, n, finish);
  }
};

template <class Column, class Sum, class T, class Layout, class Dst, class Finish>
void slideSums(const Surroundings<T, Layout>& image, Image<Dst> dst, Room room, Finish finish) {
  constexpr int channels = Layout::channels;
  const RoiSize mask = image.reach.mask();
  if (mask.height == 1) return eachWindow<T>(image, dst, room, SumsAlong<Sum, channels, Finish>{mask, finish});
  Column outside[channels];
  for (int c = 0; c < channels; ++c) outside[c] = static_cast<Column>(Column(mask.height) * image.outside[c]);
  Column* const columns = room.take<Column>(image.rowLength() + sums::ahead);
  eachRow<T, Missing>(image, dst, room, SlidingSums<Column, Sum, channels, Finish>{mask, columns, outside, finish});
}

// Calls work(Column(), Sum()) with the types that hold the sums of T exactly.
template <class T, class Work> void withSumsOf(RoiSize mask, Work work) {
  constexpr int most = 1 << (30 - 8 * sizeof(T));
  const int64_t area = int64_t(mask.width) * mask.height;
  if constexpr (sizeof(T) == 1)
    if (area <= 256) return work(uint16_t(), uint16_t());
  if (area <= most) return work(int32_t(), int32_t());
  const QuietScope quiet;       // sums behind the last pixel may be any doubles, and become floats or integers too
  if constexpr (sizeof(T) > 1)  // bytes come here from masks of millions of pixels only, which needn't be fast
    if (mask.height <= most) return work(int32_t(), double());
  work(double(), double());
}

}  // namespace ozri::wide
