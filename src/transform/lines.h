// Rows and columns of images as lines for a Walk. All that depends on how images lie in memory is here.
#pragma once

#include <algorithm>

#include "core/image.h"
#include "transform/lanes.h"

namespace ozri {

// Where a column keeps its numbers while the image is in squares (transform/squares.h).
struct Squares {
  ptrdiff_t place(ptrdiff_t n) const { return n * block + (n >> bits) * more; }

  int bits;
  ptrdiff_t block, more;
};

// Rows or columns: where the first begins, and how many bytes lie between lines, between the numbers of a line, and
// between two samples side by side in a row.
struct Lines {
  Lines(const void* first, ptrdiff_t line, ptrdiff_t number, ptrdiff_t sample)
      : first(static_cast<char*>(const_cast<void*>(first))), line(line), number(number), sample(sample) {}

  char* operator[](int i) const { return first + i * line; }
  // From another line or another sample on.
  Lines fromLine(int i) const { return {(*this)[i], line, number, sample}; }
  Lines shifted(ptrdiff_t bytes) const { return {first + bytes, line, number, sample}; }

  char* first;
  ptrdiff_t line, number, sample;
  Squares squares = {};
};

// Rows so many bytes apart compete for a few places of the cache, and so do the numbers of a column.
inline bool isCrowded(ptrdiff_t rowStep) { return rowStep % 4096 == 0; }

// Two floats, and zeros behind them. As a double, 32-bit builds would take them through the stack.
inline __m128 loadTwo(const char* p) { return _mm_castsi128_ps(_mm_loadl_epi64(reinterpret_cast<const __m128i*>(p))); }

// Units: lines as a vector. one(at) are the samples `at` bytes behind the start of each line, two(at) those and the
// next ones in the same row. Units are made for the lines from i on; where there are no more, the last one fills the
// lanes.

// A single channel of a single line.
struct OneLine {
  using V = float;
  static constexpr int lines = 1;
  OneLine(Lines all, int i, int last) : line(all[std::min(i, last)]), next(all.sample) {}

  V one(ptrdiff_t at) const { return loadOne<float>(line + at); }
  void putOne(ptrdiff_t at, V v) const { storeOne<float>(v, line + at); }
  Complex<V> two(ptrdiff_t at) const { return {one(at), one(at + next)}; }
  void putTwo(ptrdiff_t at, Complex<V> z) const { putOne(at, z.re), putOne(at + next, z.im); }

  char* line;
  ptrdiff_t next;
};

struct FourLines {
  using V = Vec<float>;
  static constexpr int lines = 4;
  FourLines(Lines all, int i, int last)
      : line{all[std::min(i, last)], all[std::min(i + 1, last)], all[std::min(i + 2, last)],
             all[std::min(i + 3, last)]} {}

  V one(ptrdiff_t at) const {
    auto float0 = [&](int i) { return _mm_set_ss(loadOne<float>(line[i] + at)); };
    return V{_mm_movelh_ps(_mm_unpacklo_ps(float0(0), float0(1)), _mm_unpacklo_ps(float0(2), float0(3)))};
  }
  void putOne(ptrdiff_t at, V v) const {
    const __m128i all = bits<uint32_t>(v).raw;
    storeOne<int32_t>(_mm_cvtsi128_si32(all), line[0] + at);
    storeOne<int32_t>(_mm_cvtsi128_si32(_mm_shuffle_epi32(all, 1)), line[1] + at);
    storeOne<int32_t>(_mm_cvtsi128_si32(_mm_shuffle_epi32(all, 2)), line[2] + at);
    storeOne<int32_t>(_mm_cvtsi128_si32(_mm_shuffle_epi32(all, 3)), line[3] + at);
  }
  Complex<V> two(ptrdiff_t at) const {
    auto both = [&](int i, int j) {
      return _mm_loadh_pi(loadTwo(line[i] + at), reinterpret_cast<const __m64*>(line[j] + at));
    };
    const __m128 a = both(0, 1), b = both(2, 3);
    return {V{_mm_shuffle_ps(a, b, 0x88)}, V{_mm_shuffle_ps(a, b, 0xDD)}};
  }
  void putTwo(ptrdiff_t at, Complex<V> z) const {
    const __m128 a = _mm_unpacklo_ps(z.re.raw, z.im.raw), b = _mm_unpackhi_ps(z.re.raw, z.im.raw);
    _mm_storel_pi(reinterpret_cast<__m64*>(line[0] + at), a);
    _mm_storeh_pi(reinterpret_cast<__m64*>(line[1] + at), a);
    _mm_storel_pi(reinterpret_cast<__m64*>(line[2] + at), b);
    _mm_storeh_pi(reinterpret_cast<__m64*>(line[3] + at), b);
  }

  char* line[4];
};

// Four lines side by side.
struct FourColumns {
  using V = Vec<float>;
  static constexpr int lines = 4;
  FourColumns(Lines all, int i, int) : first(all[i]) {}

  V one(ptrdiff_t at) const { return load(reinterpret_cast<float*>(first + at)); }
  void putOne(ptrdiff_t at, V v) const { store(v, reinterpret_cast<float*>(first + at)); }
  Complex<V> two(ptrdiff_t at) const {
    const __m128 a = one(at).raw, b = one(at + 16).raw;
    return {V{_mm_shuffle_ps(a, b, 0x88)}, V{_mm_shuffle_ps(a, b, 0xDD)}};
  }
  void putTwo(ptrdiff_t at, Complex<V> z) const {
    putOne(at, V{_mm_unpacklo_ps(z.re.raw, z.im.raw)});
    putOne(at + 16, V{_mm_unpackhi_ps(z.re.raw, z.im.raw)});
  }

  char* first;
};

// Three or four channels of one line of pixels.
template <int channels> struct ChannelsOfLine {
  using V = Vec<float>;
  static constexpr int lines = 1;
  ChannelsOfLine(Lines all, int i, int last) : line(all[std::min(i, last)]), next(all.sample) {}

  V one(ptrdiff_t at) const {
    if constexpr (channels == 4) return load(reinterpret_cast<float*>(line + at));
    return V{_mm_movelh_ps(loadTwo(line + at), _mm_set_ss(loadOne<float>(line + at + 8)))};
  }
  void putOne(ptrdiff_t at, V v) const {
    if constexpr (channels == 4)
      store(v, reinterpret_cast<float*>(line + at));
    else
      storeColours(v, line + at);
  }
  Complex<V> two(ptrdiff_t at) const { return {one(at), one(at + next)}; }
  void putTwo(ptrdiff_t at, Complex<V> z) const { putOne(at, z.re), putOne(at + next, z.im); }

  char* line;
  ptrdiff_t next;
};

// One or two units that go together: in one vector where there are such long ones, else as two parts.
template <class Unit, int n> struct Batch {
  using V = typename Unit::V;
  static constexpr int parts = n, lines = n * Unit::lines;
  Batch(Lines all, int i, int last) : units{Unit(all, i, last), Unit(all, i + (n - 1) * Unit::lines, last)} {}

  const Unit& unit(int part) const { return units[n == 1 ? 0 : part]; }
  V one(ptrdiff_t at, int part) const { return unit(part).one(at); }
  void putOne(ptrdiff_t at, int part, V v) const { unit(part).putOne(at, v); }
  Complex<V> two(ptrdiff_t at, int part) const { return unit(part).two(at); }
  void putTwo(ptrdiff_t at, int part, Complex<V> z) const { unit(part).putTwo(at, z); }

  Unit units[2];  // a single one stands there twice
};

// Batches that hold a pointer to each line: rows, and the last few columns.
template <class B> constexpr bool isOfRows = false;
template <int n> constexpr bool isOfRows<Batch<FourLines, n>> = true;
template <int n> constexpr bool isOfRows<Batch<OneLine, n>> = true;

#if HWY_TARGET <= HWY_AVX2
template <class Unit>
requires std::is_same_v<typename Unit::V, Vec<float>>
struct Batch<Unit, 2> {
  using V = Eight;
  static constexpr int parts = 1, lines = 2 * Unit::lines;
  Batch(Lines all, int i, int last) : low(all, i, last), high(all, i + Unit::lines, last) {}

  static V join(Vec<float> low, Vec<float> high) { return hn::Combine(hn::FixedTag<float, 8>(), high, low); }
  static Vec<float> lowHalf(V v) { return hn::LowerHalf(v); }
  static Vec<float> highHalf(V v) { return hn::UpperHalf(Tag<float>(), v); }

  V one(ptrdiff_t at, int) const { return join(low.one(at), high.one(at)); }
  void putOne(ptrdiff_t at, int, V v) const { low.putOne(at, lowHalf(v)), high.putOne(at, highHalf(v)); }
  Complex<V> two(ptrdiff_t at, int) const {
    const auto a = low.two(at), b = high.two(at);
    return {join(a.re, b.re), join(a.im, b.im)};
  }
  void putTwo(ptrdiff_t at, int, Complex<V> z) const {
    low.putTwo(at, {lowHalf(z.re), lowHalf(z.im)}), high.putTwo(at, {highHalf(z.re), highHalf(z.im)});
  }

  // Two complex numbers side by side in each row, which is faster than one after the other.
  void four(ptrdiff_t at, Complex<V>& a, Complex<V>& b) const requires isOfRows<Batch> {
    auto rows = [&](int i) { return join(load(floats(low.line[i] + at)), load(floats(high.line[i] + at))).raw; };
    const __m256 row0 = rows(0), row1 = rows(1), row2 = rows(2), row3 = rows(3);
    auto number = [](__m256 x, __m256 y) {
      return Complex<V>{V{_mm256_shuffle_ps(x, y, 0x88)}, V{_mm256_shuffle_ps(x, y, 0xDD)}};
    };
    a = number(lowPairs(row0, row1), lowPairs(row2, row3));
    b = number(highPairs(row0, row1), highPairs(row2, row3));
  }
  void putFour(ptrdiff_t at, Complex<V> a, Complex<V> b) const requires isOfRows<Batch> {
    auto putRows = [&](int i, __m256 v) {
      store(lowHalf(V{v}), floats(low.line[i] + at)), store(highHalf(V{v}), floats(high.line[i] + at));
    };
    const __m256 a01 = _mm256_unpacklo_ps(a.re.raw, a.im.raw), a23 = _mm256_unpackhi_ps(a.re.raw, a.im.raw);
    const __m256 b01 = _mm256_unpacklo_ps(b.re.raw, b.im.raw), b23 = _mm256_unpackhi_ps(b.re.raw, b.im.raw);
    putRows(0, lowPairs(a01, b01)), putRows(1, highPairs(a01, b01));
    putRows(2, lowPairs(a23, b23)), putRows(3, highPairs(a23, b23));
  }

  Unit low, high;

 private:
  static float* floats(char* p) { return reinterpret_cast<float*>(p); }
  static __m256 lowPairs(__m256 a, __m256 b) {
    return _mm256_castpd_ps(_mm256_unpacklo_pd(_mm256_castps_pd(a), _mm256_castps_pd(b)));
  }
  static __m256 highPairs(__m256 a, __m256 b) {
    return _mm256_castpd_ps(_mm256_unpackhi_pd(_mm256_castps_pd(a), _mm256_castps_pd(b)));
  }
};
#endif

// Batches that also have four() and putFour().
template <class B> constexpr bool hasFours = requires(B batch, Complex<typename B::V> z) { batch.four(0, z, z); };

}  // namespace ozri
