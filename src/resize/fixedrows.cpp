/*
 * Resizes 8-bit rows of one, three or four channels with two, four or six taps, in whole numbers.
 * The kernels across turn source bytes into 16-bit values in 1/64; the kernels down weight those
 * rows, round once more and narrow to bytes. Weights count 16384 as one, so 6 + 14 binary digits
 * must be taken off at the end. fixedRows and fixedEdgeRows pick a pair of kernels; the edge ones
 * clamp each tap, while the others read their taps unchecked and so need columns whose taps all
 * lie in the source.
 */
#include "resize/fixedrows.h"

#include "core/firstbytes.h"
#include "core/simd.h"

namespace ozri {
namespace {

// ---- Across, two taps

inline int16_t between(int a, int b, int weight) {
  // The weight has 14 binary digits; adding 128 and shifting by 8 leaves 6, rounded. With a = 10,
  // b = 20 and weight 4096 the sum is 204800, and the result 800 is 12.5 in 1/64.
  return static_cast<int16_t>((a * (16384 - weight) + b * weight + 128) >> 8);
}

// The same for eight pairs of neighbouring bytes: 64 a + ((b - a) weight + 128 >> 8). One instruction multiplies
// 128 (b - a) by the weight, adds a half and shifts.
inline Vec<int16_t> between(Vec<uint8_t> pairs, Vec<int16_t> weight) {
  // Doubling the slope gives at most 128 * 255 = 32640, which still fits 16 bits. For 10, 20 and
  // 4096 the slope is 640 and the product 160, which with the start of 640 makes 800, as in the
  // scalar form. The two must agree to the bit, since both serve one row.
  const auto slope = sumsOfProducts(pairs, bits<int8_t>(splat<int16_t>(0x40C0)));  // 64 b - 64 a
  const auto start = sumsOfProducts(pairs, bits<int8_t>(splat<int16_t>(0x0040)));
  return start + hn::MulFixedPoint15(slope + slope, weight);
}

void acrossOne(const uint8_t* row, Range x, Taps<int16_t> columns, int16_t* out) {
  const int32_t* index = columns.index;
  const int16_t* weights = columns.weights;
  // From here on out, like index and weights, is counted by the position in the whole destination.
  out -= x.begin;
  int i = x.begin;
  // A vector writes eight values, which a shorter row has no room for.
  if (x.length() < 8) {
    for (; i < x.end; ++i) out[i] = between(row[index[i]], row[index[i] + 1], weights[i]);
    return;
  }
  const auto eight = [&](int i) {
    const auto two = [&](int k) { return loadOne<int16_t>(row + index[i + k]); };
    const Vec<int16_t> pairs{_mm_setr_epi16(two(0), two(1), two(2), two(3), two(4), two(5), two(6), two(7))};
    store(between(bits<uint8_t>(pairs), load(weights + i)), out + i);
  };
  if (columns.shuffles) {
    // The shuffles hold for groups that begin at a multiple of eight. From 5 on, this call writes
    // 5 to 12 and the loop goes on at 8, writing 8 to 12 again with the same values.
    eight(i);
    i = (i + 7) & ~7;
    // A load reaches 15 bytes past the first index of its block, but the last byte sure to exist
    // is the second tap of the last position, at its index + 1. Blocks are given up from the end
    // until theirs reaches no further; the loop after them takes these positions pair by pair.
    int end = i + ((x.end - i) & ~7);  // up to there sixteen bytes may be read
    while (end > i && index[end - 8] + 14 > index[x.end - 1]) end -= 8;
#pragma GCC unroll 2
    for (; i < end; i += 8) {
      const Vec<uint8_t> pairs = hn::TableLookupBytes(load(row + index[i]), load(columns.shuffles + 2 * i));
      store(between(pairs, load(weights + i)), out + i);
    }
  }
  // The comparison is strict, so that one to eight positions are left for the last call, which
  // ends exactly at x.end. For 0 to 20 the calls start at 0, 8 and 12.
  for (; i + 8 < x.end; i += 8) eight(i);
  eight(x.end - 8);
}

// With three channels, two pixels at a time read two bytes of the next one, and write two values that it replaces.
template <int channels> void acrossMany(const uint8_t* row, Range x, Taps<int16_t> columns, int16_t* out) {
  constexpr int c = channels;
  const int32_t* index = columns.index;
  const int16_t* weights = columns.weights;
  out -= static_cast<ptrdiff_t>(x.begin) * c;
  const auto pixel = [&](int i) { return row + static_cast<ptrdiff_t>(index[i]) * c; };
  const auto one = [&](int i) {
    for (int k = 0; k < c; ++k) out[i * c + k] = between(pixel(i)[k], pixel(i)[c + k], weights[i]);
  };
  const auto two = [&](int i) {
    const __m128i taps = _mm_unpacklo_epi64(firstBytes<8>(pixel(i)), firstBytes<8>(pixel(i + 1)));
    // Puts the left and the right byte of each channel side by side, as between() takes them.
    const __m128i together = c == 3 ? _mm_setr_epi8(0, 3, 1, 4, 2, 5, 8, 11, 9, 12, 10, 13, 0, 0, 0, 0)
                                    : _mm_setr_epi8(0, 4, 1, 5, 2, 6, 3, 7, 8, 12, 9, 13, 10, 14, 11, 15);
    // Repeats each pixel's one weight for all its channels.
    const __m128i each = c == 3 ? _mm_setr_epi8(0, 1, 0, 1, 0, 1, 2, 3, 2, 3, 2, 3, 0, 0, 0, 0)
                                : _mm_setr_epi8(0, 1, 0, 1, 0, 1, 0, 1, 2, 3, 2, 3, 2, 3, 2, 3);
    store(between(Vec<uint8_t>{_mm_shuffle_epi8(taps, together)},
                  Vec<int16_t>{_mm_shuffle_epi8(firstBytes<4>(weights + i), each)}),
          out + i * c);
  };
  // Four channels fill the eight bytes read and the eight values written exactly, so they need no
  // margin. withNext() looks at the first and last index, so x must not be empty.
  const Range safe = c == 3 ? columns.withNext(x) : x;
  int i = x.begin;
  // Where indices decrease, the positions at the rightmost source pixel come first, so exact
  // pixels may be needed at this end too.
  for (; i < safe.begin; ++i) one(i);
#pragma GCC unroll 4
  for (; i + 2 <= safe.end; i += 2) two(i);
  for (; i < x.end; ++i) one(i);
}

// ---- Across, four and six taps

inline int16_t sixtyFourths(int sum) { return static_cast<int16_t>((sum + 128) >> 8); }
inline void storeSixtyFourths(Vec<int32_t> sums, int16_t* out) {
  const Vec<int32_t> four = hn::ShiftRight<8>(sums + splat(128));
  hn::StoreU(hn::LowerHalf(narrow<int16_t>({four, four})), hn::Half<Tag<int16_t>>(), out);
}

template <int taps> void acrossOneWeighted(const uint8_t* row, Range x, Taps<int16_t> columns, int16_t* out) {
  // index names the last tap of the first half; after this shift row + index is the first tap.
  // With six taps and index 10 they are 8 to 13.
  row -= taps / 2 - 1;
  const int32_t* index = columns.index + x.begin;
  const int16_t* weights = columns.weightsOf(x.begin);
  const size_t n = x.length();
  // The first four taps of two pixels; the last two of four.
  const auto firstFour = [&](size_t i) {
    const auto four = [&](size_t k) { return firstBytes<4>(row + index[k]); };
    const auto weightsOf = [&](size_t k) { return firstBytes<8>(weights + k * taps); };
    return sumsOfProducts(widen(Vec<uint8_t>{_mm_unpacklo_epi32(four(i), four(i + 1))}).low,
                          Vec<int16_t>{_mm_unpacklo_epi64(weightsOf(i), weightsOf(i + 1))});
  };
  // Two products make a whole sum here, so four pixels fit one vector, in the same order as the
  // horizontal additions below leave the first four taps.
  const auto lastTwo = [&](size_t i) {
    const auto two = [&](size_t k) { return loadOne<int16_t>(row + index[k] + 4); };
    const auto weightsOf = [&](size_t k) { return loadOne<int32_t>(weights + k * taps + 4); };
    return sumsOfProducts(
        widen(Vec<uint8_t>{_mm_setr_epi16(two(i), two(i + 1), two(i + 2), two(i + 3), 0, 0, 0, 0)}).low,
        Vec<int16_t>{_mm_setr_epi32(weightsOf(i), weightsOf(i + 1), weightsOf(i + 2), weightsOf(i + 3))});
  };
  size_t i = 0;
  for (; i + 4 <= n; i += 4) {
    // firstFour() gives two partial sums for each of two pixels; adding neighbours leaves one sum
    // for each of four.
    Vec<int32_t> sum{_mm_hadd_epi32(firstFour(i).raw, firstFour(i + 2).raw)};
    if constexpr (taps == 6) sum = sum + lastTwo(i);
    storeSixtyFourths(sum, out + i);
  }
  for (; i < n; ++i) {
    int sum = 0;
    for (int k = 0; k < taps; ++k) sum += row[index[i] + k] * weights[i * taps + k];
    out[i] = sixtyFourths(sum);
  }
}

template <int taps, int channels>
void acrossManyWeighted(const uint8_t* row, Range x, Taps<int16_t> columns, int16_t* out) {
  row -= (taps / 2 - 1) * channels;
  out -= static_cast<ptrdiff_t>(x.begin) * channels;
  const auto pixel = [&](int i) { return row + static_cast<ptrdiff_t>(columns.index[i]) * channels; };
  // With three channels this reads two bytes of the next pixel, and writes a value that it replaces.
  const auto asFour = [&](int i) {
    const int16_t* weights = columns.weightsOf(i);
    // An index of -1 makes the shuffle write 0, so bytes are widened to 16 bits while they are
    // paired by channel.
    constexpr char o = -1;
    const __m128i together = channels == 3 ? _mm_setr_epi8(0, o, 3, o, 1, o, 4, o, 2, o, 5, o, o, o, o, o)
                                           : _mm_setr_epi8(0, o, 4, o, 1, o, 5, o, 2, o, 6, o, 3, o, 7, o);
    Vec<int32_t> sum = zero<int32_t>();
    for (int k = 0; k < taps; k += 2) {
      const Vec<int16_t> pairs{_mm_shuffle_epi8(firstBytes<8>(pixel(i) + k * channels), together)};
      sum = sum + sumsOfProducts(pairs, bits<int16_t>(splat(loadOne<int32_t>(weights + k))));
    }
    storeSixtyFourths(sum, out + i * channels);
  };
  const auto exact = [&](int i) {
    for (int channel = 0; channel < channels; ++channel) {
      int sum = 0;
      for (int k = 0; k < taps; ++k) sum += pixel(i)[k * channels + channel] * columns.weightsOf(i)[k];
      out[i * channels + channel] = sixtyFourths(sum);
    }
  };
  // The spare value written for pixel i lands in pixel i + 1, which therefore must still be to
  // come: withNext() leaves out the last position for this.
  const Range safe = channels == 3 ? columns.withNext(x) : x;
  int i = x.begin;
  for (; i < safe.begin; ++i) exact(i);
  for (; i < safe.end; ++i) asFour(i);
  for (; i < x.end; ++i) exact(i);
}

// ---- At the edges

template <int taps, int channels> void acrossEdge(const uint8_t* row, Range x, Taps<int16_t> columns, int16_t* out) {
  for (int i = x.begin; i < x.end; ++i) {
    const int16_t* weights = columns.weightsOf(i);
    for (int channel = 0; channel < channels; ++channel) {
      int sum = 0;
      // Each tap is clamped by itself, so the end pixel gathers the weights of those beyond it.
      // With four taps, index 0 and lowest 0, the taps at -1, 0, 1, 2 read 0, 0, 1, 2.
      for (int k = 0; k < taps; ++k)
        sum += row[static_cast<ptrdiff_t>(columns.clamp(columns.first(i) + k)) * channels + channel] * weights[k];
      *out++ = sixtyFourths(sum);
    }
  }
}

}  // namespace
}  // namespace ozri

// ---- Down

namespace ozri::wide {
namespace {

// Two rows under their weights: the products of each pair of elements, added up.
struct TwoRows {
  const int16_t *upper, *lower;
  Vec<int16_t> weights;

  Pair<int32_t> operator()(size_t i) const {
    const auto both = interleaved<int16_t>(load(upper + i), load(lower + i));
    return {sumsOfProducts(both.low, weights), sumsOfProducts(both.high, weights)};
  }
};
inline TwoRows nextTwo(TapRows<int16_t>& rows, int upperWeight, int lowerWeight) {
  const int16_t *upper = rows.next(), *lower = rows.next();
  // The upper weight sits in the low half, as the upper element comes first in each pair. Without
  // the mask a negative upper weight would fill the lower one's bits with ones.
  return {upper, lower, bits<int16_t>(splat<int32_t>((upperWeight & 0xFFFF) | lowerWeight << 16))};
}

// Weights times filtered rows have 20 binary digits behind the point.
template <class Sum> inline void writeBytes(size_t length, uint8_t* dst, Sum sum) {
  constexpr size_t each = lanes<int16_t>;
  const auto some = [=](size_t i) {
    // Adds a half before the shift. Two rows of 800, weighted to one in all, give 13107200; with
    // 524288 added and 20 digits gone that is 13. Negative weights may lead outside 0 to 255,
    // which the narrowing to bytes clamps.
    const Pair<int32_t> all = sum(i) + splat(1 << 19);
    return narrow<int16_t>({hn::ShiftRight<20>(all.low), hn::ShiftRight<20>(all.high)});
  };
  const auto two = [=](size_t i) { store(inRowOrder(narrow<uint8_t>({some(i), some(i + each)})), dst + i); };
  size_t i = 0;
  for (; i + 2 * each <= length; i += 2 * each) two(i);
  if (i == length) return;
  // Ends exactly at length, as nothing behind the destination row may be written. With eight
  // elements a vector and a length of 20, the calls start at 0 and 4.
  if (i > 0) return two(length - 2 * each);  // some of these once more
  // Reached just by rows shorter than two vectors. Reading a whole vector is covered by the room
  // behind filtered rows; the copy stops at length.
  for (; i < length; i += each) {
    const Vec<int16_t> last = some(i);
    const Vec<uint8_t> result = inRowOrder(narrow<uint8_t>({last, last}));
    std::memcpy(dst + i, &result, std::min(length - i, each));
  }
}

void downTwo(TapRows<int16_t>&& rows, const int16_t* weights, size_t length, uint8_t* dst) {
  // Of two taps the second alone is sure to have a weight, so the first gets what is left of
  // 16384.
  writeBytes(length, dst, nextTwo(rows, 16384 - weights[1], weights[1]));
}

template <int taps> void downWeighted(TapRows<int16_t>&& rows, const int16_t* w, size_t length, uint8_t* dst) {
  // next() hands out the rows from the topmost down, so the pairs must be fetched in the order of
  // their weights.
  const TwoRows a = nextTwo(rows, w[0], w[1]), b = nextTwo(rows, w[2], w[3]);
  if constexpr (taps == 4) {
    writeBytes(length, dst, [=](size_t i) { return a(i) + b(i); });
  } else {
    const TwoRows c = nextTwo(rows, w[4], w[5]);
    writeBytes(length, dst, [=](size_t i) { return a(i) + b(i) + c(i); });
  }
}

}  // namespace
}  // namespace ozri::wide

namespace ozri {
namespace {

template <int channels> FixedRows rows(int taps) {
  if constexpr (channels == 1)
    return taps == 2   ? FixedRows{acrossOne, wide::downTwo}
           : taps == 4 ? FixedRows{acrossOneWeighted<4>, wide::downWeighted<4>}
                       : FixedRows{acrossOneWeighted<6>, wide::downWeighted<6>};
  else
    return taps == 2   ? FixedRows{acrossMany<channels>, wide::downTwo}
           : taps == 4 ? FixedRows{acrossManyWeighted<4, channels>, wide::downWeighted<4>}
                       : FixedRows{acrossManyWeighted<6, channels>, wide::downWeighted<6>};
}

// Meant for four or six taps: any number but four gets the kernels for six, which read six weights
// a position.
template <int channels> FixedRows edgeRows(int taps) {
  return taps == 4 ? FixedRows{acrossEdge<4, channels>, wide::downWeighted<4>}
                   : FixedRows{acrossEdge<6, channels>, wide::downWeighted<6>};
}

}  // namespace

FixedRows fixedRows(int channels, int taps) {
  return channels == 1 ? rows<1>(taps) : channels == 3 ? rows<3>(taps) : rows<4>(taps);
}

FixedRows fixedEdgeRows(int channels, int taps) {
  return channels == 1 ? edgeRows<1>(taps) : channels == 3 ? edgeRows<3>(taps) : edgeRows<4>(taps);
}

// Needs room for 2 n bytes. After false the table is incomplete and must not be given to Taps.
bool writeShuffles(const int32_t* index, int n, uint8_t* shuffles) {
  for (int i = 0; i < n; ++i) {
    // Counted from the first index of the group of eight, where acrossOne loads its sixteen bytes.
    // The right tap is one further, so 14 is the limit: indices in steps of two just fit, 0 to 14,
    // while steps of three fail at the sixth position with 15.
    const int32_t left = index[i] - index[i & ~7];
    if (left > 14) return false;
    *shuffles++ = static_cast<uint8_t>(left);
    *shuffles++ = static_cast<uint8_t>(left + 1);
  }
  return true;
}

}  // namespace ozri
