/*
 * Filters rows of 4:2:2 images across into floats, four lanes to a pair in the order Y0, U, Y1, V,
 * and chooses the matching kernels for the way down. Luma and chroma are gathered from different
 * places in the row, because pair k reads its pixels at positions 2k and 2k + 1 of the column
 * table and its chroma at position k. The inner kernels load whole groups of bytes without looking
 * at limits, so they may run only on the range that pairsInside() returns; the edge kernels clamp
 * each tap instead. Two taps can take a quicker path if writePairShuffles() has succeeded. Nearest
 * neighbours are copied directly, without floats.
 */
#include "resize/pairs.h"

#include "convert/rows.h"
#include "core/firstbytes.h"
#include "resize/filteredrows.h"
#include "resize/floatrows.h"

namespace ozri::wide {
namespace {

// ---- Across. The four lanes of a pair are Y0, U, Y1 and V.

// A vector from the sixteen bytes that make(k) gives for each pair it holds, from pair k on. There may be one too few:
// then the last one counts twice.
template <class T, class Make> inline Vec<T> eachPair(int k, [[maybe_unused]] int last, Make make) {
  // The lower half holds pair k. Repeating the last pair keeps index and weights from being read
  // past the range; the upper half of the result is then surplus.
  if constexpr (vectorSize == 16)
    return make(k);
  else
    return hn::Combine(Tag<T>(), make(std::min(k + 1, last)), make(k));
}

// Two or four taps in a row: those of both pixels, which lie two bytes apart, and those of the pair, four apart. Two of
// them lie behind one another in each half, four are mixed byte by byte.
template <int taps> class TapsInARow {
 public:
  TapsInARow(int k, int last, auto first, auto second, auto pair)
      : all(eachPair<uint8_t>(k, last, [=](int k) {
          // For two taps, bytes 0 to 3 belong to the first pixel, 4 to 7 to the second and 8 to 15
          // to the pair. For four taps, luma fills the even bytes and chroma the odd ones, since
          // the two never collide there.
          if constexpr (taps == 2) {
            const __m128i luma = _mm_unpacklo_epi32(firstBytes<4>(first(k)), firstBytes<4>(second(k)));
            return ozri::Vec<uint8_t>{_mm_unpacklo_epi64(luma, firstBytes<8>(pair(k)))};
          } else {
            const __m128i luma = _mm_unpacklo_epi64(firstBytes<8>(first(k)), firstBytes<8>(second(k)));
            const __m128i odd = _mm_set1_epi16(-0x100);
            return ozri::Vec<uint8_t>{
                _mm_or_si128(_mm_andnot_si128(odd, luma), _mm_and_si128(odd, ozri::load(pair(k)).raw))};
          }
        })) {}

  // Puts tap k of the four elements into the low bytes of four 32-bit lanes and zeroes the rest.
  // With two taps and k = 1 the lanes take bytes 2, 13, 6 and 15; with four taps they take 2, 5,
  // 10 and 7.
  template <int k> Vec<float> tap() const {
    const auto spread = byteVector<[](int i) {
      const int lumaAt = i / 8 * 2 * taps + 2 * k, chromaAt = (taps == 2 ? 8 : 0) + 1 + i / 8 * 2 + 4 * k;
      return i % 4 ? 0x80 : i % 8 ? chromaAt : lumaAt;
    }>();
    return toFloat(bits<int32_t>(hn::TableLookupBytes(all, spread)));
  }

 private:
  Vec<uint8_t> all;
};

// The first byte that two taps of pair k read.
inline ptrdiff_t firstByte(const int32_t* index, int k) {
  // That is either the luma of the first pixel or the U of the pair: indices 10 and 5 give min(20,
  // 21) = 20.
  return std::min(2 * ptrdiff_t(index[2 * k]), 4 * ptrdiff_t(index[k]) + 1);
}

void acrossTwo(const uint8_t* row, Range x, Taps<float> columns, float* out) {
  constexpr int each = lanes<float> / 4;
  const int32_t* index = columns.index;
  const float* weights = columns.weights;
  const int last = x.end - 1;
  // From here on pair k is stored at out + 4k, so pairs can be computed in any order, or twice.
  out -= 4 * ptrdiff_t(x.begin);
  const auto blend = [=](Vec<float> left, Vec<float> right, int k) {
    // The luma weights of positions 2k and 2k + 1 alternate with the chroma weight of position k,
    // to match the lanes.
    const auto weight = eachPair<float>(k, last, [=](int k) {
      const __m128 luma = _mm_castsi128_ps(firstBytes<8>(weights + 2 * ptrdiff_t(k)));
      return ozri::Vec<float>{_mm_unpacklo_ps(luma, _mm_set1_ps(weights[k]))};
    });
    store(left + (right - left) * weight, out + 4 * ptrdiff_t(k));
  };
  const auto some = [=](int k) {
    const TapsInARow<2> all(
        k, last, [=](int k) { return row + 2 * ptrdiff_t(index[2 * k]); },
        [=](int k) { return row + 2 * ptrdiff_t(index[2 * k + 1]); },
        [=](int k) { return row + 4 * ptrdiff_t(index[k]); });
    blend(all.template tap<0>(), all.template tap<1>(), k);
  };
  int k = x.begin;
  if (columns.shuffles) {
    // The shuffles are stored for two pairs from an even one on, so an odd start is handled on its
    // own first.
    if (k % 2) some(k++);
    // A load may end where the chroma taps of the last pair end, at 4 * index[last] + 8. With
    // index[last] = 9 that is byte 44, so a load may start at 28 at the latest. As end does not
    // exceed last, pair k + 1 is in range as well.
    int end = last;  // up to there sixteen bytes may be read
    while (end > k && firstByte(index, end - 1) + 8 > 4 * ptrdiff_t(index[last])) --end;
    for (; k < end; k += 2) {
      const auto bytes = ozri::load(row + firstByte(index, k)), order = ozri::load(columns.shuffles + 8 * ptrdiff_t(k));
      // The lower eight bytes are the first taps of two pairs and the upper eight the second taps,
      // so the halves of the converted vectors are blended with one another.
      const Sixteen<float> taps = numbers<float>(Sixteen<uint8_t>{hn::TableLookupBytes(bytes, order)});
      constexpr int half = taps.vectors / 2;
      for (int i = 0; i < half; ++i) blend(taps.part[i], taps.part[half + i], k + i);
    }
  }
  for (; k + each <= x.end; k += each) some(k);
  // The rest is done by a full vector that ends at x.end and computes some pairs again with the
  // same result. If the range is shorter than a vector, it starts at x.begin and stores a surplus.
  if (k < x.end) some(std::max(x.end - each, x.begin));
}

template <int taps> void across(const uint8_t* row, Range x, Taps<float> columns, float* out) {
  const int32_t* index = columns.index;
  const float* weights = columns.weights;
  // The index names the tap left of the centre, so the first one lies taps / 2 - 1 elements
  // earlier. For six taps that is 4 bytes back for luma and, with the second step, 8 bytes for
  // chroma.
  row -= 2 * (taps / 2 - 1);
  const uint8_t* pairs = row - 2 * (taps / 2 - 1);
  const auto first = [=](int k) { return row + 2 * ptrdiff_t(index[2 * k]); };
  const auto second = [=](int k) { return row + 2 * ptrdiff_t(index[2 * k + 1]); };
  const auto pair = [=](int k) { return pairs + 4 * ptrdiff_t(index[k]); };
  const int last = x.end - 1;
  // Whole vectors are stored even if just one pair is left, so the output needs room for that.
  for (int k = x.begin; k < x.end; k += lanes<float> / 4, out += lanes<float>) {
    // The weights of four taps from tap t on, for both pixels and the pair: in turns, as the lanes of the results are.
    const auto four = [=](int t) {
      // Position p has its weights from p * taps on. For four taps and pair 5, the second pixel is
      // position 11 with weights 44 to 47, and the chroma is position 5 with weights 20 to 23.
      const auto of = [=](int each, int pixel) {
        return eachPair<float>(k, last,
                               [=](int k) { return ozri::load(weights + (ptrdiff_t(each) * k + pixel) * taps + t); });
      };
      const auto one = interleaved<double>(of(2, 0), of(1, 0)), other = interleaved<double>(of(2, 1), of(1, 0));
      return std::pair(interleaved<float>(one.low, other.low), interleaved<float>(one.high, other.high));
    };
    const TapsInARow<4> all(k, last, first, second, pair);
    const auto [w0, w2] = four(0);
    auto before = all.template tap<0>() * w0.low + all.template tap<1>() * w0.high;
    auto behind = all.template tap<2>() * w2.low + all.template tap<3>() * w2.high;
    // Taps 4 and 5 lie four pixels, or 8 bytes, further for luma and four pairs, or 16 bytes, for
    // chroma. Their weights come from four(2), which loads weights 2 to 5 and so stays within the
    // six of a position. The order of the additions affects the rounding of the sums.
    if constexpr (taps == 6) {
      const TapsInARow<2> more(
          k, last, [=](int k) { return first(k) + 8; }, [=](int k) { return second(k) + 8; },
          [=](int k) { return pair(k) + 16; });
      const auto w4 = four(2).second;
      before = before + more.template tap<0>() * w4.low;
      behind = behind + more.template tap<1>() * w4.high;
    }
    store(before + behind, out);
  }
}

// Taps beyond the source read its last pixel, and its last whole pair.
template <int taps> void acrossEdge(const uint8_t* row, Range x, Taps<float> columns, float* out) {
  const int lowestPair = columns.lowest / 2, highestPair = lastPair(columns);
  // The form for two taps is the same as in acrossTwo(), so that both round alike.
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
    // Chroma is limited to whole pairs. If the highest pixel is 6, the last pair is (6 - 1) >> 1 =
    // 2, although luma may still read pixel 6.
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

Vec<int32_t> halvesUp(Vec<float> v) { return truncate(widen(v) + splat(0.5000001)); }

}  // namespace
}  // namespace ozri::wide

namespace ozri {

PairRows pairRows(int taps) {
  return {taps == 2 ? wide::acrossTwo : taps == 4 ? wide::across<4> : wide::across<6>, floatDown<uint8_t>(taps, taps)};
}

// The flag changes the rounding on the way down only; the kernels across are the same either way.
PairRows pairEdgeRows(int taps, bool halvesUp) {
  return {taps == 2   ? wide::acrossEdge<2>
          : taps == 4 ? wide::acrossEdge<4>
                      : wide::acrossEdge<6>,
          !halvesUp   ? floatDown<uint8_t>(taps, taps)
          : taps == 2 ? wide::downTwo<wide::halvesUp, uint8_t>
                      : wide::downInTurn<wide::halvesUp, uint8_t>};
}

Range pairsInside(const Taps<float>& columns, Range pairs) {
  const auto count = [](Range positions, auto isOutside) {
    int n = 0;
    for (int i = positions.begin; i < positions.end; ++i) n += isOutside(i);
    return n;
  };
  const int lowestPair = columns.lowest / 2, highestPair = lastPair(columns);
  const Range pixels{2 * pairs.begin, 2 * pairs.end};
  // The larger of the two counts becomes the margin in pairs. With three pixels and one pair
  // outside, three pairs go to the edge kernels, although pixels 0 to 2 touch just two. The margin
  // decides which kernel, and so which rounding, a pair gets.
  const int left = std::max(count(pixels, [&](int i) { return columns.first(i) < columns.lowest; }),
                            count(pairs, [&](int i) { return columns.first(i) < lowestPair; }));
  const int right = std::max(count(pixels, [&](int i) { return columns.last(i) > columns.highest; }),
                             count(pairs, [&](int i) { return columns.last(i) > highestPair; }));
  // Margins that meet leave an empty range: for pairs 0 to 4, margins of 3 and 2 give {3, 3}.
  const int begin = std::min(pairs.begin + left, pairs.end);
  return {begin, std::max(pairs.end - right, begin)};
}

// Offsets count from firstByte(), where acrossTwo() starts its load. With index[j] = 2j, the V of
// the second pair is at byte 11 and its second tap at 15, which just fits. With 3j they are at 15
// and 19, so the result is false; the table is then partly written and must not be used. An odd
// last pair gets no entry.
bool writePairShuffles(const int32_t* index, int pairs, uint8_t* shuffles) {
  for (int k = 0; k + 2 <= pairs; k += 2, shuffles += 16)
    for (int lane = 0; lane < 8; ++lane) {
      const int at = k + lane / 4, isChroma = lane % 2;
      const ptrdiff_t byte =
          isChroma ? 4 * ptrdiff_t(index[at]) + lane % 4 : 2 * ptrdiff_t(index[2 * at + lane / 2 % 2]);
      const ptrdiff_t left = byte - wide::firstByte(index, k), right = left + (isChroma ? 4 : 2);
      if (right > 15) return false;
      shuffles[lane] = static_cast<uint8_t>(left);
      shuffles[lane + 8] = static_cast<uint8_t>(right);
    }
  return true;
}

void nearestPairs(const uint8_t* src, int32_t srcWidth, const int32_t* pixel, const int32_t* pair, Range pairs,
                  uint8_t* dst) {
  // A source 7 pixels wide has 3 whole pairs, so the last one is 2. The width has to be at least
  // 2.
  const int32_t last = srcWidth / 2 - 1;
#pragma GCC unroll 4
  for (int k = pairs.begin; k < pairs.end; ++k) {
    const auto luma = [&](int i) { return uint32_t{src[2 * static_cast<ptrdiff_t>(pixel[i])]}; };
    // The mask keeps bytes 1 and 3, U and V; the two luma values then fill bytes 0 and 2.
    const uint32_t chroma = loadOne<uint32_t>(src + 4 * static_cast<ptrdiff_t>(std::min(pair[k], last))) & 0xFF00FF00;
    storeOne<uint32_t>(chroma | luma(2 * k) | luma(2 * k + 1) << 16, dst + 4 * static_cast<ptrdiff_t>(k));
  }
}

}  // namespace ozri
