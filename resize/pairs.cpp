/*
 * Resizes rows in which four bytes, Y0 U Y1 V, describe two pixels that share their chroma. For
 * output pair k the lumas use positions 2k and 2k + 1 of the column table, and both chromas use
 * position k of the same table, counted in pairs. pairsInside finds the pairs whose taps all lie
 * within the source; those suit pairRows, and the others need the clamping of pairEdgeRows. The
 * functions across leave floats, which the ones for down turn into bytes. nearestPairs stands
 * apart and copies bytes without filtering.
 */
#include "resize/pairs.h"

#include "resize/filteredrows.h"
#include "resize/floatrows.h"

namespace ozri {
namespace {

// ---- Across. The four lanes of a pair are Y0, U, Y1 and V.

template <int bytes> __m128i bytesAt(const uint8_t* p) {
  // Reads exactly the given number of bytes and leaves the rest zero, so nothing behind the last
  // tap is touched.
  uint64_t low = 0, high = 0;
  std::memcpy(&low, p, std::min(bytes, 8));
  if constexpr (bytes > 8) std::memcpy(&high, p + 8, bytes - 8);
  return _mm_set_epi64x(static_cast<int64_t>(high), static_cast<int64_t>(low));
}

// Two or four taps in a row: those of both pixels, which lie two bytes apart, and those of the pair, four apart.
template <int taps> class TapsInARow {
 public:
  TapsInARow(const uint8_t* first, const uint8_t* second, const uint8_t* pair)
      : luma(_mm_unpacklo_epi64(bytesAt<2 * taps>(first), bytesAt<2 * taps>(second))),
        chroma(bytesAt<4 * taps>(pair)) {}

  // Puts tap k of Y0, U, Y1 and V into one vector of floats. For k = 1 that takes bytes 2 and 10
  // of luma and bytes 5 and 7 of chroma. Each shuffle leaves zeros in the lanes of the other, so
  // that an OR can join them.
  template <int k> Vec<float> tap() const {
    constexpr int none = -1, rest = int(0x80808000);
    const __m128i y = _mm_shuffle_epi8(luma, _mm_setr_epi32(rest + 2 * k, none, rest + 8 + 2 * k, none));
    const __m128i uv = _mm_shuffle_epi8(chroma, _mm_setr_epi32(none, rest + 1 + 4 * k, none, rest + 3 + 4 * k));
    return toFloat(Vec<int32_t>{_mm_or_si128(y, uv)});
  }

 private:
  __m128i luma, chroma;
};

// Does no clamping, so all taps of the pairs in x must lie inside the source. The output starts at
// out for pair x.begin, not at an offset for it.
template <int taps> void across(const uint8_t* row, Range x, Taps<float> columns, float* out) {
  for (int k = x.begin; k < x.end; ++k, out += 4) {
    const uint8_t *first = row + 2 * ptrdiff_t(columns.first(2 * k)),
                  *second = row + 2 * ptrdiff_t(columns.first(2 * k + 1)),
                  *pair = row + 4 * ptrdiff_t(columns.first(k));
    const float *a = columns.weightsOf(2 * k), *b = columns.weightsOf(2 * k + 1), *c = columns.weightsOf(k);
    if constexpr (taps == 2) {
      const TapsInARow<2> all(first, second, pair);
      // Two taps need just the second weight. In this form equal taps give exactly their own
      // value.
      const Vec<float> left = all.tap<0>(), weight{_mm_setr_ps(a[1], c[1], b[1], c[1])};
      store(left + (all.tap<1>() - left) * weight, out);
    } else {
      const TapsInARow<4> all(first, second, pair);
      // One row of weights per lane, in the order Y0, U, Y1, V. The transposition turns them into
      // one vector per tap, which is what the products need.
      __m128 w0 = _mm_loadu_ps(a), w1 = _mm_loadu_ps(c), w2 = _mm_loadu_ps(b), w3 = w1;
      _MM_TRANSPOSE4_PS(w0, w1, w2, w3);
      Vec<float> before = all.tap<0>() * Vec<float>{w0} + all.tap<1>() * Vec<float>{w1};
      Vec<float> behind = all.tap<2>() * Vec<float>{w2} + all.tap<3>() * Vec<float>{w3};
      if constexpr (taps == 6) {
        // Taps 4 and 5 lie four pixels, or 8 bytes, further on for luma and four pairs, or 16
        // bytes, further on for chroma.
        const TapsInARow<2> last(first + 8, second + 8, pair + 16);
        before = before + last.tap<0>() * Vec<float>{_mm_setr_ps(a[4], c[4], b[4], c[4])};
        behind = behind + last.tap<1>() * Vec<float>{_mm_setr_ps(a[5], c[5], b[5], c[5])};
      }
      store(before + behind, out);
    }
  }
}

// Taps beyond the source read its last pixel, and its last whole pair.
template <int taps> void acrossEdge(const uint8_t* row, Range x, Taps<float> columns, float* out) {
  // The bounds of the table are in pixels; chroma needs them in pairs.
  const int lowestPair = columns.lowest / 2, highestPair = lastPair(columns);
  // The positions passed to sample may lie outside the source; each sampler clamps them itself, so
  // the weights stay as they are.
  const auto sum = [&](int position, auto sample) {
    const float* weights = columns.weightsOf(position);
    const int first = columns.first(position);
    if constexpr (taps == 2) {
      const float a = sample(first);
      return a + (sample(first + 1) - a) * weights[1];
    }
    float sum = 0;
    for (int k = 0; k < taps; ++k) sum += sample(first + k) * weights[k];
    return sum;
  };
  const auto luma = [&](int pixel) -> float { return row[2 * ptrdiff_t(columns.clamp(pixel))]; };
  const auto chroma = [&](int byte) {
    return [=](int pair) -> float { return row[4 * ptrdiff_t(std::clamp(pair, lowestPair, highestPair)) + byte]; };
  };
  for (int k = x.begin; k < x.end; ++k) {
    *out++ = sum(2 * k, luma);
    *out++ = sum(k, chroma(1));
    *out++ = sum(2 * k + 1, luma);
    *out++ = sum(k, chroma(3));
  }
}

// ---- Down, where halves go up

Vec<int32_t> halvesUp(Vec<float> v) {
  // Done in double, because near 200 a float could not hold the tiny excess over 0.5. So 2.5
  // becomes 3.0000001 and is cut to 3, and a sum such as 0.49999997 goes up as well.
  const Pair<double> wide = widen(v);
  const Vec<double> half = splat(0.5000001);
  return truncate(Pair<double>{wide.low + half, wide.high + half});
}

void downTwo(TapRows<float>&& rows, const float* weights, size_t length, uint8_t* dst) {
  const float *upper = rows.next(), *lower = rows.next();
  writeRow<halvesUp>(length, dst, [=, weight = splat(weights[1])](size_t i) {
    return load(upper + i) + (load(lower + i) - load(upper + i)) * weight;
  });
}
// For four or six rows: addInTurn takes four at a time and then a remaining two.
void downMany(TapRows<float>&& rows, const float* weights, size_t length, uint8_t* dst) {
  downInParts<halvesUp>(rows, weights, length, dst, addInTurn);
}

}  // namespace

PairRows pairRows(int taps) {
  return {taps == 2 ? across<2> : taps == 4 ? across<4> : across<6>, floatRows<uint8_t>(4, taps, taps).down};
}

// The parameter halvesUp changes just the rounding on the way down; the horizontal part is the
// same either way.
PairRows pairEdgeRows(int taps, bool halvesUp) {
  return {taps == 2   ? acrossEdge<2>
          : taps == 4 ? acrossEdge<4>
                      : acrossEdge<6>,
          !halvesUp   ? floatRows<uint8_t>(4, taps, taps).down
          : taps == 2 ? downTwo
                      : downMany};
}

// Counts the positions with taps outside and drops that many pairs at each end, which relies on
// such positions lying at the ends. Pixel counts are used as pair counts, so more may be dropped
// than necessary: three pixels outside on the left drop three pairs, though they belong to two.
Range pairsInside(const Taps<float>& columns, Range pairs) {
  const auto count = [](Range positions, auto isOutside) {
    int n = 0;
    for (int i = positions.begin; i < positions.end; ++i) n += isOutside(i);
    return n;
  };
  const int lowestPair = columns.lowest / 2, highestPair = lastPair(columns);
  const Range pixels{2 * pairs.begin, 2 * pairs.end};
  const int left = std::max(count(pixels, [&](int i) { return columns.first(i) < columns.lowest; }),
                            count(pairs, [&](int i) { return columns.first(i) < lowestPair; }));
  const int right = std::max(count(pixels, [&](int i) { return columns.last(i) > columns.highest; }),
                             count(pairs, [&](int i) { return columns.last(i) > highestPair; }));
  // Where both ends overlap the result is empty, not reversed: pairs 0 to 4 with 3 dropped on each
  // side give {3, 3}.
  const int begin = std::min(pairs.begin + left, pairs.end);
  return {begin, std::max(pairs.end - right, begin)};
}

// Here dst is the start of the whole row, and pair k is written at byte 4k.
void nearestPairs(const uint8_t* src, int32_t srcWidth, const int32_t* pixel, const int32_t* pair, Range pairs,
                  uint8_t* dst) {
  // The last whole pair: a width of 7 gives 2, so the chroma for the odd pixel 6 comes from pixels
  // 4 and 5.
  const int32_t last = srcWidth / 2 - 1;
  for (int k = pairs.begin; k < pairs.end; ++k) {
    const uint8_t* chroma = src + 4 * static_cast<ptrdiff_t>(std::min(pair[k], last));
    uint8_t* to = dst + 4 * static_cast<ptrdiff_t>(k);
    to[0] = src[2 * static_cast<ptrdiff_t>(pixel[2 * k])];
    to[1] = chroma[1];
    to[2] = src[2 * static_cast<ptrdiff_t>(pixel[2 * k + 1])];
    to[3] = chroma[3];
  }
}

}  // namespace ozri
