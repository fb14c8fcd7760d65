// Sums over images. Over integers they are exact: sums of the elements themselves, or of whatever terms an operation
// makes of them. Those over floats are at the end.
//
// Terms is a small type that turns a vector of each image into `parts` vectors of wider lanes, of which lane l of part
// p holds the term of element l * parts + p. They add up in those lanes `safe` times before they are spread into 64
// bits. The engine also tells which of three vectors in turn it has, so that terms may depend on the channel. Rows are
// filled up with zeros, whose term is asked for, and taken off again.
#pragma once

#include <algorithm>
#include <array>
#include <cstring>

#include "core/firstbytes.h"
#include "core/image.h"
#include "core/simd.h"

namespace ozri {

// The first n elements, filled up with zeros.
template <size_t room, class T> std::array<T, room> withZeros(const T* p, size_t n) {
  std::array<T, room> all{};
  std::memcpy(all.data(), p, n * sizeof(T));
  return all;
}

// The same as a vector, made in registers: the processor waits several times as long for what is put together in
// memory. A word from the front comes first, and then what the last word has beyond it.
template <class D, class T> hn::Vec<D> firstOf(D tag, const T* p, size_t n) {
  if constexpr (hn::MaxLanes(D()) * sizeof(T) == 32) {
    const hn::Half<D> half;
    const size_t some = std::min(n, hn::MaxLanes(half));
    return hn::Combine(tag, firstOf(half, p + some, n - some), firstOf(half, p, some));
  } else {
    const int bytes = static_cast<int>(n * sizeof(T));
    const char *const first = reinterpret_cast<const char*>(p), *const end = first + bytes;
    const auto beyond = [=](int both) { return _mm_cvtsi32_si128(8 * (both - bytes)); };
    const auto all = [=] {
      if (bytes >= 8)
        return _mm_unpacklo_epi64(firstBytes<8>(first), _mm_srl_epi64(firstBytes<8>(end - 8), beyond(16)));
      if (bytes >= 4) return _mm_unpacklo_epi32(firstBytes<4>(first), _mm_srl_epi32(firstBytes<4>(end - 4), beyond(8)));
      if (bytes >= 2) return _mm_unpacklo_epi16(firstBytes<2>(first), _mm_srl_epi16(firstBytes<2>(end - 2), beyond(4)));
      return bytes == 1 ? firstBytes<1>(first) : _mm_setzero_si128();
    }();
    return hn::BitCast(tag, Vec<uint8_t>{all});
  }
}
inline Vec<float> firstOf(const float* p, size_t n) { return firstOf(Tag<float>(), p, n); }

namespace wide {

// Adds lanes to the totals of their channels: lane l of part p of a vector belongs to its element l * parts + p.
template <int channels, class Lane, size_t vectors, size_t parts>
[[gnu::noinline]] void addLanes(const Lane (&sums)[vectors][parts][lanes<Lane>],
                                std::array<int64_t, channels>& totals) {
  auto all = totals;
#pragma GCC unroll 3
  for (size_t v = 0; v < vectors; ++v)
#pragma GCC unroll 4
    for (size_t p = 0; p < parts; ++p)
#pragma GCC unroll 16
      for (size_t l = 0; l < lanes<Lane>; ++l)
        all[((v * lanes<Lane> + l) * parts + p) % channels] += static_cast<int64_t>(sums[v][p][l]);
  totals = all;
}

template <int channels, class Terms, class First, class... T>
std::array<int64_t, channels> sumOfTerms(RoiSize size, Terms terms, Image<const First> first, Image<const T>... rest) {
  static constexpr int period = channels == 3 ? 3 : 1, parts = Terms::parts;
  constexpr size_t step = period * lanes<First>;
  using Lane = typename Terms::Lane;

  std::array<int64_t, channels> totals{};
  int64_t zeros = 0;  // pixels
  struct Sums {
    Vec<Lane> vector[period][parts];
  } sums;
  int used = 0;
  const auto clear = [&used](Sums& sums) {
    for (auto& vector : sums.vector)
      for (auto& part : vector) part = zero<Lane>();
    used = 0;
  };
  const auto spread = [&totals, clear](Sums& sums) {
    Lane all[period][parts][lanes<Lane>];
    for (int v = 0; v < period; ++v)
      for (int p = 0; p < parts; ++p) store(sums.vector[v][p], all[v][p]);
    addLanes<channels>(all, totals);
    clear(sums);
  };
  clear(sums);
  runRows(
      static_cast<size_t>(size.width) * channels, size.height,
      [&](size_t n, const First* row, const T*... more) {
        Sums own = sums;  // a copy, which stays in registers
        const auto add = [&own, terms](auto take, const First* a, const T*... b) {
          for (int v = 0; v < period; ++v) {
            const auto made = terms(v, take(a + v * lanes<First>), take(b + v * lanes<First>)...);
            for (int p = 0; p < parts; ++p) own.vector[v][p] = own.vector[v][p] + made[p];
          }
        };
        const auto whole = [](const auto* p) { return load(p); };
        size_t i = 0;
        while (i + step <= n) {
          const int blocks = static_cast<int>(std::min<size_t>((n - i) / step, Terms::safe - used));
#pragma GCC unroll 4
          for (int b = 0; b < blocks; ++b, i += step) add(whole, row + i, (more + i)...);
          used += blocks;
          if (used == Terms::safe) spread(own);
        }
        if (i < n) {
          const size_t left = n - i;
          if constexpr (channels != 3)
            add([left](const auto* p) { return firstOf(Tag<First>(), p, left); }, row + i, (more + i)...);
          else  // these are too many for registers
            add(whole, withZeros<step>(row + i, left).data(), withZeros<step>(more + i, left).data()...);
          zeros += (step - left) / channels;
          if (++used == Terms::safe) spread(own);
        }
        sums = own;
      },
      first, rest...);
  spread(sums);
  // What filled up the rows counts for nothing.
  for (int c = 0; c < channels; ++c) totals[c] -= zeros * terms.ofZero(c);
  return totals;
}

struct PlainTerms {
  static int64_t ofZero(int) { return 0; }
};

// The elements themselves.
template <class T, int channels> struct Elements;

template <int channels> struct Elements<uint8_t, channels> : PlainTerms {
  using Lane = uint16_t;
  static constexpr int parts = 2, safe = 256;
  std::array<Vec<Lane>, 2> operator()(int, Vec<uint8_t> v) const {
    const auto pairs = bits<Lane>(v);
    return {pairs & splat<Lane>(255), hn::ShiftRight<8>(pairs)};
  }
};
template <> struct Elements<uint8_t, 1> : PlainTerms {
  using Lane = uint64_t;
  static constexpr int parts = 1, safe = 1 << 30;
  std::array<Vec<Lane>, 1> operator()(int, Vec<uint8_t> v) const { return {hn::SumsOf8(v)}; }
};
template <int channels> struct Elements<uint16_t, channels> : PlainTerms {
  using Lane = uint32_t;
  static constexpr int parts = 2, safe = 65536;
  std::array<Vec<Lane>, 2> operator()(int, Vec<uint16_t> v) const {
    const auto pairs = bits<Lane>(v);
    return {pairs & splat<Lane>(65535), hn::ShiftRight<16>(pairs)};
  }
};
template <int channels> struct Elements<int16_t, channels> : PlainTerms {
  using Lane = int32_t;
  static constexpr int parts = 2, safe = 65535;
  std::array<Vec<Lane>, 2> operator()(int, Vec<int16_t> v) const {
    const auto pairs = bits<Lane>(v);
    return {hn::ShiftRight<16>(hn::ShiftLeft<16>(pairs)), hn::ShiftRight<16>(pairs)};
  }
};

// Products of two images, or of one with itself.
template <class T, int channels> struct Products;

// Two at a time, as 64 bits hold them.
template <int channels> struct Products<uint16_t, channels> : PlainTerms {
  using Lane = uint64_t;
  static constexpr int parts = 4, safe = 1 << 30;
  std::array<Vec<Lane>, 4> operator()(int, Vec<uint16_t> a, Vec<uint16_t> b) const {
    const auto even = [](Vec<uint16_t> v) { return bits<uint32_t>(v) & splat<uint32_t>(65535); };
    const auto odd = [](Vec<uint16_t> v) { return hn::ShiftRight<16>(bits<uint32_t>(v)); };
    const auto upper = [](Vec<uint32_t> v) { return bits<uint32_t>(hn::ShiftRight<32>(bits<uint64_t>(v))); };
    return {hn::MulEven(even(a), even(b)), hn::MulEven(odd(a), odd(b)), hn::MulEven(upper(even(a)), upper(even(b))),
            hn::MulEven(upper(odd(a)), upper(odd(b)))};
  }
};
template <int channels> struct Products<uint8_t, channels> : PlainTerms {
  using Lane = uint32_t;
  static constexpr int parts = 4, safe = 65536;
  std::array<Vec<Lane>, 4> operator()(int, Vec<uint8_t> a, Vec<uint8_t> b) const {
    const auto even = [](Vec<uint8_t> v) { return bits<uint16_t>(v) & splat<uint16_t>(255); };
    const auto odd = [](Vec<uint8_t> v) { return hn::ShiftRight<8>(bits<uint16_t>(v)); };
    const auto evens = bits<Lane>(even(a) * even(b)), odds = bits<Lane>(odd(a) * odd(b));
    const auto low = splat<Lane>(65535);
    return {evens & low, odds & low, hn::ShiftRight<16>(evens), hn::ShiftRight<16>(odds)};
  }
};
template <> struct Products<uint8_t, 1> : PlainTerms {
  using Lane = int32_t;
  static constexpr int parts = 1, safe = 8192;  // four products at a time
  std::array<Vec<Lane>, 1> operator()(int, Vec<uint8_t> a, Vec<uint8_t> b) const {
    const auto even = [](Vec<uint8_t> v) { return bits<int16_t>(v) & splat<int16_t>(255); };
    const auto odd = [](Vec<uint8_t> v) { return bits<int16_t>(hn::ShiftRight<8>(bits<uint16_t>(v))); };
    return {sumsOfProducts(even(a), even(b)) + sumsOfProducts(odd(a), odd(b))};
  }
};

}  // namespace wide

// The vectors in which extremes are looked for. Of floats, zeros with a sign and NaN make the order count: they keep 16
// bytes.
template <class T> using ExtremesTag = std::conditional_t<std::is_integral_v<T>, wide::Tag<T>, Tag<T>>;

// ---- Sums of floats ----

// Numbers are lost beside sums that are much larger. What adds up in floats therefore goes on in doubles after so many
// pixels.
constexpr int mostInFloats = 65536;

template <size_t n, class T> void addTo(std::array<double, n>& sums, const std::array<T, n>& more) {
  for (size_t i = 0; i < n; ++i) sums[i] += more[i];
}

// each(size, tile of each image) for tiles of at most so many columns and rows.
template <int channels, class Each, class... T>
void inTiles(RoiSize size, RoiSize most, Each each, Image<T>... images) {
  for (int y = 0, rows; y < size.height; y += rows) {
    rows = std::min(most.height, size.height - y);
    for (int x = 0, columns; x < size.width; x += columns) {
      columns = std::min(most.width, size.width - x);
      each(RoiSize{columns, rows}, Image(images.row(y) + static_cast<size_t>(x) * channels, images.step)...);
    }
  }
}

// A sum in doubles of what value makes of each float. Two running sums take even and odd columns, and two more start in
// each row for the upper half of every four.
template <class Value> double sumFourWays(const float* src, ptrdiff_t step, RoiSize size, Value value) {
  double even = 0, odd = 0;
  for (int y = 0; y < size.height; ++y) {
    const float* row = Image(src, step).row(y);
    auto at = [=](int i) { return static_cast<double>(value(loadOne<float>(row + i))); };
    double third = 0, fourth = 0;
    const int w = size.width, whole = w & ~3;
    for (int i = 0; i < whole; i += 4) even += at(i), odd += at(i + 1), third += at(i + 2), fourth += at(i + 3);
    if (whole > 0) odd += fourth, even += third;
    if (w & 2) even += at(whole), odd += at(whole + 1);
    if (w & 1) even += at(w - 1);
  }
  return odd + even;
}

// The sums of any image as doubles, one for each channel. Of floats, HintAccurate adds in doubles; any other hint adds
// each row in floats, and the rows in doubles. Fixed: the orders of all additions.
template <int channels, class T>
std::array<double, channels> sumsOf(const T* src, ptrdiff_t step, RoiSize size, AlgorithmHint hint = HintNone);

// Its means. One sum is divided by the number of pixels, several are multiplied by its reciprocal.
template <int channels, class T>
std::array<double, channels> meansOf(const T* src, ptrdiff_t step, RoiSize size, AlgorithmHint hint = HintNone) {
  auto sums = sumsOf<channels>(src, step, size, hint);
  const double pixels = static_cast<double>(int64_t(size.width) * size.height), reciprocal = 1 / pixels;
  for (double& sum : sums) sum = channels == 1 ? sum / pixels : sum * reciprocal;
  return sums;
}

}  // namespace ozri
