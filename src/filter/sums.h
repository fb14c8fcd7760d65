// Sums over the windows of integer images, exact for masks of any size. Down the image each column's sum takes in the
// element that enters and gives away the one that leaves; along a row the sum of the window does the same with columns.
//
// A finish is a small type that turns sixteen sums into results: finish(sums, to). For images of bytes it may also get
// the pixels in the middle of the windows: finish(sums, pixels, to).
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

// totals[i + channels] = totals[i] + entering[i] - leaving[i]. The first ones are sums of all that lies between the
// two.
template <int channels, class Sum, class T>
[[gnu::noinline]] void run(const T* entering, const T* leaving, bool isFirst, Sum* totals, size_t n) {
  if (isFirst) {
    Sum sum[channels] = {};
    const auto add = [&sum](const T* p) {
      for (int c = 0; c < channels; ++c) sum[c] += loadOne<T>(p + c);
    };
    if (entering - leaving > 32 * channels)
      for (const T* p = leaving; p < entering; p += channels) add(p);
    else
      for (const T* p = leaving; p < entering; p += channels) {
        __asm__("" : "+r"(p));  // or the compiler uses vectors, which take longer for so few
        add(p);
      }
    std::copy_n(sum, channels, totals);
  }
  size_t i = 0;
  if constexpr (sizeof(Sum) <= 4) {
    constexpr int half = 16 / sizeof(Sum);
    ozri::Vec<Sum> before = ozri::splat(totals[0]);
    if constexpr (channels > 1) {
      Sum first[half];
      for (int lane = 0; lane < half; ++lane) first[lane] = totals[lane % channels];
      before = ozri::load(first);
    }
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
#pragma GCC unroll 1
  for (; i < n; ++i) totals[i + channels] = totals[i] + (Sum(loadOne<T>(entering + i)) - Sum(loadOne<T>(leaving + i)));
}
template <class Sum, class T> auto runOf(int channels) {
  return channels == 1 ? run<1, Sum, T> : channels == 3 ? run<3, Sum, T> : run<4, Sum, T>;
}

// Calls put(sums, i) for n windows that are so many columns wide, each added up by itself.
template <int width, class Sum, class T, class Put>
inline void alongFew(const T* columns, int channels, size_t n, Put put) {
  alongRow<16>(
      n,
      [columns, apart = ptrdiff_t(channels)](size_t i) {
        Sixteen<Sum> sum = of<Sum>(columns + i);
        for (int k = 1; k < width; ++k) sum = sum + of<Sum>(columns + i + k * apart);
        return sum;
      },
      put);
}

// The same for any width, from `columns` or the elements of a row of which `readable` are there. Wide windows go on
// from each other, in blocks that stay in the nearest cache.
template <class Sum, class T, class Put>
inline void along(const T* columns, size_t readable, int width, int channels, size_t n, Put put) {
  if constexpr (sizeof(Sum) <= 4) {
    if (width == 1) return alongFew<1, Sum>(columns, channels, n, put);
    if (width == 3) return alongFew<3, Sum>(columns, channels, n, put);
    if (width == 5) return alongFew<5, Sum>(columns, channels, n, put);
  }
  constexpr size_t block = 512;
  const auto run = runOf<Sum, T>(channels);
  const size_t reach = static_cast<size_t>(width) * channels;
  Sum totals[4 + 2 * block + 16];
  for (size_t begin = 0, some; begin < n; begin += some) {
    some = n - begin < 2 * block ? n - begin : block;  // never just a few at the end
    run(columns + begin + reach, columns + begin, begin == 0, totals,
        std::min((some + 15) & ~size_t(15), readable - reach - begin));
    alongRow<16>(
        some, [&](size_t i) { return loadSixteen(totals + i); },
        [=](const Sixteen<Sum>& sum, size_t i) { put(sum, begin + i); });
    std::copy_n(totals + some, 4, totals);  // for up to so many channels
  }
}

// The windows of a row, and how many elements of columns are there behind those under them.
struct Windows {
  int width, channels, behind;
};

// Sixteen results. `pixels` are those in the middle of the windows, for images of bytes.
template <class Sum, class Dst, class Finish>
inline void finishSixteen(const Finish& finish, const Sixteen<Sum>& sums, const uint8_t* pixels, Dst* to) {
  if constexpr (requires { finish(sums, pixels, to); })
    finish(sums, pixels, to);
  else
    finish(sums, to);
}

// A row of results from columns.
template <class Sum, class Column, class Dst, class Finish>
[[gnu::noinline]] OZRI_FLATTEN void finishAlong(const Windows& windows, const Column* columns, const uint8_t* pixels,
                                                Dst* to, size_t n, const Finish& given) {
  const auto& [width, channels, behind] = windows;
  along<Sum>(
      columns, n + (width - 1) * channels + behind, width, channels, n,
      [=, finish = given](const Sixteen<Sum>& sums, size_t i) { finishSixteen(finish, sums, pixels + i, to + i); });
}

// Adds a row to the columns, and takes off the one that leaves, if any.
template <class Column, class T>
[[gnu::noinline]] void slide(const T* entering, const T* leaving, Column* columns, size_t n) {
  const auto add = [=](auto change) {
    alongRow<16>(
        n, [=](size_t i) { return loadSixteen(columns + i) + change(i); },
        [=](const Sixteen<Column>& sum, size_t i) { storeSixteen(sum, columns + i); });
  };
  if (leaving)
    add([=](size_t i) { return difference<Column>(entering + i, leaving + i); });
  else
    add([=](size_t i) { return of<Column>(entering + i); });
}

}  // namespace sums

// What eachRow() calls. A column may need less room than a window does. The finish isn't copied for each row: parts of
// it that were just stored could only be loaded again after a while.
template <class Column, class Sum, class Finish> struct SlidingSums {
  sums::Windows windows;
  int height;
  Column* columns;  // for a whole row, and `ahead` more
  const Column* outside;
  const Finish* finish;

  template <class T, class Dst> void operator()(const WindowRows<T>& window, Dst* to, size_t n) const {
    const size_t begin = window.begin, inMemory = window.end - begin;
    Column* const at = columns + begin;
    if (window.y == 0) {
      std::fill_n(at, inMemory, Column(0));
      for (int row = 0; row < height; ++row) sums::slide<Column, T>(window[row] + begin, nullptr, at, inMemory);
    } else {
      sums::slide(window[height - 1] + begin, window[-1] + begin, at, inMemory);
    }
    window.fillSides(columns, outside);
    const uint8_t* pixels = nullptr;
    if constexpr (sizeof(T) == 1) pixels = window[(height - 1) / 2] + (windows.width - 1) / 2 * windows.channels;
    sums::finishAlong<Sum>(windows, columns, pixels, to, n, *finish);
  }
};

// The same for masks one row high, whose columns are the rows: nothing stays from row to row.
template <class Sum, class Finish> struct SumsAlong {
  sums::Windows windows;
  const Finish* finish;

  template <class Column, class Dst> void operator()(const WindowRows<Column>& window, Dst* to, size_t n) const {
    sums::finishAlong<Sum>(windows, window[0], nullptr, to, n, *finish);
  }
};

// Sums over small squares of bytes with one channel, for eight rows of results at once. What lies side by side is added
// once for all windows on it, and no column has to wait in memory.
template <int side, class Sum, class Finish, int rowsAtOnce = 8> struct SumsOfSquares {
  static constexpr int rows = rowsAtOnce;
  const Finish* finish;

  auto oneRow() const { return SumsOfSquares<side, Sum, Finish, 1>{finish}; }

  template <class Dst> OZRI_FLATTEN void operator()(const WindowRows<uint8_t>& window, Image<Dst> to, size_t n) const {
    const uint8_t* from[side + rows - 1];
    window.find(side + rows - 1, from);
    const Finish finish = *this->finish;
    for (size_t next = 0; next < n; next += lanes<uint8_t>) {
      const size_t x = std::min(next, n - lanes<uint8_t>);
      const auto put = [&](const Pair<Sum>& sums, int y) {
        const auto putSixteen = [&](const Sixteen<Sum>& some, size_t i) {
          sums::finishSixteen(finish, some, from[y + side / 2] + side / 2 + x + i, to.row(y) + x + i);
        };
        const auto [low, high] = inRowOrder(interleaved<Sum>(sums.low, sums.high));
        if constexpr (vectorSize == 16)
          putSixteen({low, high}, 0);
        else
          putSixteen({low}, 0), putSixteen({high}, 16);
      };
      Pair<Sum> across[side + rows - 1];
      const auto enter = [&](int i) { across[i] = sumsAcross(from[i] + x); };
      for (int i = 0; i < side - 1; ++i) enter(i);
#pragma GCC unroll 4
      for (int y = 0; y < rows; y += 2) {  // two windows below each other share all rows but one
        enter(y + side - 1);
        Pair<Sum> shared = across[y + 1];
        for (int i = 2; i < side; ++i) shared = shared + across[y + i];
        put(across[y] + shared, y);
        if constexpr (rows > 1) {
          enter(y + side);
          put(shared + across[y + side], y + 1);
        }
      }
    }
  }
  template <class Dst> void operator()(const WindowRows<uint8_t>& window, Dst* to, size_t n) const {
    (*this)(window, Image<Dst>(to, 0), n);
  }

 private:
  // Of `side` pixels in a row: those that begin at even places, and at odd ones.
  static Pair<Sum> sumsAcross(const uint8_t* p) {
    const auto ofTwo = [p](int i) { return bits<Sum>(sumsOfProducts(load(p + i), splat<int8_t>(1))); };
    Vec<Sum> shared = ofTwo(1);
    for (int i = 3; i < side; i += 2) shared = shared + ofTwo(i);
    const auto first = bits<uint16_t>(load(p)), last = bits<uint16_t>(load(p + side - 1));
    return {shared + bits<Sum>(hn::ShiftRight<8>(hn::ShiftLeft<8>(first))),
            shared + bits<Sum>(hn::ShiftRight<8>(last))};
  }
};

// In less time than slideSums() takes, but only for masks of 3x3 and 5x5 pixels, one channel, and images high enough.
// Whether it was done.
template <class Sum, class Dst, class Finish>
bool sumSquares(const AnySurroundings<uint8_t>& image, Image<Dst> dst, const Room& room, const Finish& finish) {
  const RoiSize mask = image.reach.mask();
  const auto sum = [&]<int side>(SumsOfSquares<side, Sum, Finish> squares) {
    if (mask.width != side || mask.height != side || image.channels > 1 || image.size.height < squares.rows)
      return false;
    return eachWindow<uint8_t>(image, dst, room, squares) == StatusOk;
  };
  return sum(SumsOfSquares<3, Sum, Finish>{&finish}) || sum(SumsOfSquares<5, Sum, Finish>{&finish});
}

template <class Column, class Sum, class T, class Dst, class Finish>
Status slideSums(const AnySurroundings<T>& image, Image<Dst> dst, Room room, const Finish& finish) {
  const RoiSize mask = image.reach.mask();
  if constexpr (std::is_integral_v<Column>)  // as those of few rows are
    if (mask.height == 1)
      return eachWindow<Column>(image, dst, room, SumsAlong<Sum, Finish>{{mask.width, image.channels, 0}, &finish});
  Column outside[4];
  for (int c = 0; c < 4; ++c) outside[c] = static_cast<Column>(Column(mask.height) * image.outside[c]);
  Column* const columns = room.take<Column>(image.rowLength() + sums::ahead);
  if (!columns) return StatusNoMemory;
  const sums::Windows windows{mask.width, image.channels, sums::ahead};
  return eachRow<T, Missing>(image, dst, room,
                             SlidingSums<Column, Sum, Finish>{windows, mask.height, columns, outside, &finish});
}

// Calls work(Column(), Sum()) with the types that hold the sums of T exactly.
template <class T, class Work> auto withSumsOf(RoiSize mask, Work work) {
  constexpr int most = 1 << (30 - 8 * sizeof(T));
  const int64_t area = int64_t(mask.width) * mask.height;
  if constexpr (sizeof(T) == 1)
    if (area <= 256) return work(uint16_t(), uint16_t());
  if (area <= most) return work(int32_t(), int32_t());
  const QuietScope quiet;  // sums behind the last pixel may be any doubles, and become floats or integers too
  if (mask.height <= most) return work(int32_t(), double());
  return work(double(), double());
}

}  // namespace ozri::wide
