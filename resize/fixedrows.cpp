/*
 * Scales rows of bytes by blending two neighbours in each direction, in 16-bit integers rather
 * than floats. A row first goes through acrossOne or acrossMany, which leave 64 times the blended
 * value in an int16_t; downTwo then mixes two such rows. Weights are in 1/16384, so the final sums
 * carry 6 + 14 = 20 fraction bits, which writeRow rounds away. fixedRows picks the functions by
 * the number of channels.
 */
#include "resize/fixedrows.h"

#include "core/simd.h"

namespace ozri {
namespace {

// ---- Across, two taps

inline int16_t between(int a, int b, int weight) {
  // With a = 10, b = 20 and weight 4096, a quarter, this gives (122880 + 81920 + 128) >> 8 = 800,
  // which is 64 times 12.5.
  return static_cast<int16_t>((a * (16384 - weight) + b * weight + 128) >> 8);
}

// The same for eight at a time: 64 a + ((b - a) weight + 128 >> 8), whose second half is what one instruction does to
// 128 (b - a).
inline Vec<int16_t> between(Vec<int16_t> a, Vec<int16_t> b, Vec<int16_t> weight) {
  // The difference of two bytes times 128 is at most 32640 in size and so still fits int16_t; one
  // more bit of shift would overflow.
  const Vec<int16_t> slope{_mm_mulhrs_epi16(hn::ShiftLeft<7>(hn::Sub(b, a)).raw, weight.raw)};
  return hn::Add(hn::ShiftLeft<6>(a), slope);
}

void acrossOne(const uint8_t* row, Range x, Taps<int16_t> columns, int16_t* out) {
  const int32_t* index = columns.index + x.begin;
  const int16_t* weights = columns.weights + x.begin;
  const size_t n = x.length();
  // The furthest byte that the taps themselves need. The larger index can be at either end, so a
  // table that runs backwards works too.
  const int32_t last = std::max(index[0], index[n - 1]) + 1;
  const auto eight = [&](size_t i) {
    const int32_t first = index[i];
    Vec<int16_t> a, b;
    // The first test keeps the 16-byte load within the bytes the taps reach. In the second, a
    // negative distance becomes a huge unsigned number and fails; at most 14 leaves room for the
    // right tap at 15.
    if (first + 15 <= last && static_cast<uint32_t>(index[i + 7] - first) < 15) {
      // All taps lie in 16 bytes: shuffle them out, each with a zero byte behind it.
      const __m128i taps = _mm_loadu_si128(reinterpret_cast<const __m128i*>(row + first));
      const Vec<int32_t> start = splat(first);
      const Vec<int16_t> offsets =
          narrow<int16_t>({hn::Sub(load(index + i), start), hn::Sub(load(index + i + 4), start)});
      // A selector with its top bit set yields zero. Offset 5 becomes the bytes 05 80, which fetch
      // byte 5 and a zero; adding 1 makes 06 80 for the right tap.
      const Vec<int16_t> left = hn::Or(offsets, splat<int16_t>(-0x8000)), right = hn::Add(left, splat<int16_t>(1));
      a = Vec<int16_t>{_mm_shuffle_epi8(taps, left.raw)};
      b = Vec<int16_t>{_mm_shuffle_epi8(taps, right.raw)};
    } else {
      // Both taps in one read: the left one lands in the low byte, the right one in the high byte.
      const auto two = [&](int k) { return loadOne<int16_t>(row + index[i + k]); };
      const Vec<uint16_t> taps{_mm_setr_epi16(two(0), two(1), two(2), two(3), two(4), two(5), two(6), two(7))};
      a = bits<int16_t>(hn::And(taps, splat<uint16_t>(0xFF)));
      b = bits<int16_t>(hn::ShiftRight<8>(taps));
    }
    store(between(a, b, load(weights + i)), out + i);
  };
  if (n < 8) {
    for (size_t i = 0; i < n; ++i) out[i] = between(row[index[i]], row[index[i] + 1], weights[i]);
    return;
  }
  // The last eight always end at n, and may overlap those before: n = 20 runs at 0, 8 and 12. That
  // needs n >= 8, hence the separate loop above.
  for (size_t i = 0; i + 8 < n; i += 8) eight(i);
  eight(n - 8);
}

template <int channels> void acrossMany(const uint8_t* row, Range x, Taps<int16_t> columns, int16_t* out) {
  constexpr int c = channels;
  const int32_t* index = columns.index + x.begin;
  const int16_t* weights = columns.weights + x.begin;
  const size_t n = x.length();
  const int32_t last = std::max(index[0], index[n - 1]);
  const auto one = [&](size_t i) {
    const uint8_t* taps = row + static_cast<ptrdiff_t>(index[i]) * c;
    for (int k = 0; k < c; ++k) out[i * c + k] = between(taps[k], taps[c + k], weights[i]);
  };
  // Two pixels at a time. With three channels that reads two bytes too many, and writes two values that the next
  // pixel replaces.
  const auto two = [&](size_t i) {
    const auto taps = [&](size_t k) {
      return _mm_loadl_epi64(reinterpret_cast<const __m128i*>(row + static_cast<ptrdiff_t>(index[k]) * c));
    };
    const __m128i both = _mm_unpacklo_epi64(taps(i), taps(i + 1)),
                  weight = _mm_cvtsi32_si128(loadOne<int32_t>(weights + i));
    constexpr char o = -1;
    const __m128i left = c == 3 ? _mm_setr_epi8(0, o, 1, o, 2, o, 8, o, 9, o, 10, o, o, o, o, o)
                                : _mm_setr_epi8(0, o, 1, o, 2, o, 3, o, 8, o, 9, o, 10, o, 11, o);
    const __m128i right = c == 3 ? _mm_setr_epi8(3, o, 4, o, 5, o, 11, o, 12, o, 13, o, o, o, o, o)
                                 : _mm_setr_epi8(4, o, 5, o, 6, o, 7, o, 12, o, 13, o, 14, o, 15, o);
    // Repeats the first weight for every channel of the first pixel and the second weight for
    // those of the second.
    const __m128i each = c == 3 ? _mm_setr_epi8(0, 1, 0, 1, 0, 1, 2, 3, 2, 3, 2, 3, o, o, o, o)
                                : _mm_setr_epi8(0, 1, 0, 1, 0, 1, 0, 1, 2, 3, 2, 3, 2, 3, 2, 3);
    store(between(Vec<int16_t>{_mm_shuffle_epi8(both, left)}, Vec<int16_t>{_mm_shuffle_epi8(both, right)},
                  Vec<int16_t>{_mm_shuffle_epi8(weight, each)}),
          out + i * c);
  };
  size_t i = 0;
  // Stops while at least one pixel is left, so the surplus values of a three-channel pair land on
  // a pixel still to be written, not behind the row.
  for (; i + 2 < n; i += 2) {
    // Eight bytes are exactly two pixels of four channels. With three they reach into a third
    // pixel, which is sure to exist when the index lies below the largest one.
    if (c == 4 || (index[i] < last && index[i + 1] < last)) {
      two(i);
    } else {
      one(i);
      one(i + 1);
    }
  }
  for (; i < n; ++i) one(i);
}

// ---- Down

// Two rows under their weights: the products of each pair of elements, added up.
struct TwoRows {
  const int16_t *upper, *lower;
  Vec<int16_t> weights;
  // The members are initialized in the order of their declaration, so the first row taken is the
  // upper one. Its weight goes to the low half of each 32-bit lane, matching the unpacking below,
  // where the upper element comes first.
  TwoRows(Window<int16_t>& rows, int upperWeight, int lowerWeight)
      : upper(rows.next()),
        lower(rows.next()),
        weights(bits<int16_t>(splat<int32_t>((upperWeight & 0xFFFF) | lowerWeight << 16))) {}

  Pair<int32_t> operator()(size_t i) const {
    const __m128i a = load(upper + i).raw, b = load(lower + i).raw;
    return {Vec<int32_t>{_mm_madd_epi16(_mm_unpacklo_epi16(a, b), weights.raw)},
            Vec<int32_t>{_mm_madd_epi16(_mm_unpackhi_epi16(a, b), weights.raw)}};
  }
};

template <class Sum> inline void writeRow(size_t length, uint8_t* dst, Sum sum) {
  const auto eight = [=](size_t i) {
    const Pair<int32_t> all = sum(i);
    // Half of 1 << 20, so halves go up: two elements of 800 sum to 13107200, and (13107200 +
    // 524288) >> 20 is 13.
    const Vec<int32_t> half = splat(1 << 19);
    return narrow<int16_t>({hn::ShiftRight<20>(hn::Add(all.low, half)), hn::ShiftRight<20>(hn::Add(all.high, half))});
  };
  size_t i = 0;
  for (; i + 16 <= length; i += 16) store(narrow<uint8_t>({eight(i), eight(i + 8)}), dst + i);
  // The sums still load sixteen elements of each row here, so the rows must be readable up to the
  // next multiple of 16. Just the remaining bytes are written to dst.
  if (i < length) {
    const Vec<uint8_t> some = narrow<uint8_t>({eight(i), eight(i + 8)});
    std::memcpy(dst + i, &some, length - i);
  }
}

// The upper weight is derived from the lower one, so the two add up to exactly 16384 and equal
// rows keep their value.
void downTwo(Window<int16_t> rows, const int16_t* weights, size_t length, uint8_t* dst) {
  writeRow(length, dst, TwoRows(rows, 16384 - weights[1], weights[1]));
}

}  // namespace

FixedRows fixedRows(int channels, int) {
  return {channels == 1 ? acrossOne : channels == 3 ? acrossMany<3> : acrossMany<4>, downTwo};
}

}  // namespace ozri
