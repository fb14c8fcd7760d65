/*
 * Averages the source pixels under each output pixel with integer weights, for scales at which
 * every coverage is a whole number of parts of 1 / dstPeriod. addQuarters adds up the rows that
 * one output row covers, and FourPositions holds the shuffles and weights to add up columns of
 * those sums. fillTile joins the two for bytes: for each output row it refills one buffer of sums,
 * then writeMeans scales what the columns yield. For 16-bit elements, addQuarters delivers its
 * sums as floats.
 */
#include "resize/superrows.h"

namespace ozri {
namespace {

// The product must be a whole number, since the cast drops any fraction: a coverage of 0.75 with a
// period of 4 gives 3.
int quarters(const SuperAxis& axis, float covered) {
  return static_cast<int>(covered * static_cast<float>(axis.dstPeriod));
}

// ---- Down

template <class T> constexpr bool bytes = sizeof(T) == 1;

// Elements of two rows side by side, under weights that alternate likewise.
template <class T> HWY_INLINE __m128i weighted(__m128i pairs, __m128i weights) {
  // The order of the operands matters for bytes: the instruction takes the first as unsigned, the
  // second as signed.
  return bytes<T> ? _mm_maddubs_epi16(pairs, weights) : _mm_madd_epi16(pairs, weights);
}
template <class T> HWY_INLINE __m128i add(__m128i a, __m128i b) {
  return bytes<T> ? _mm_add_epi16(a, b) : _mm_add_epi32(a, b);
}

// `count` rows in pairs; one that is left over stands beside itself, without weight. The sums begin with `start`.
template <int pairs, class T, class Sum>
void addRows(Image<const T> rows, const Vec<int16_t>* weights, int count, int start, size_t length, Sum* sums) {
  const auto addVector = [=](Image<const T> rows, Sum * sums) __attribute__((always_inline)) {
    const auto row = [=](int k) {
      const __m128i elements = load(rows.row(k)).raw;
      // Flipping the top bit subtracts 32768, as the multiplication takes signed elements: 65535
      // becomes 32767. The start value of the sums puts this back.
      return std::is_same_v<T, uint16_t> ? _mm_xor_si128(elements, _mm_set1_epi16(-0x8000)) : elements;
    };
    // Set as 32-bit lanes, although bytes are summed in 16-bit ones; that agrees because the start
    // is 0 for bytes.
    __m128i low = _mm_set1_epi32(start), high = low;
    for (int k = 0; k < pairs; ++k) {
      const __m128i a = row(2 * k), b = row(std::min(2 * k + 1, count - 1)), weight = weights[k].raw;
      low = add<T>(low, weighted<T>(bytes<T> ? _mm_unpacklo_epi8(a, b) : _mm_unpacklo_epi16(a, b), weight));
      high = add<T>(high, weighted<T>(bytes<T> ? _mm_unpackhi_epi8(a, b) : _mm_unpackhi_epi16(a, b), weight));
    }
    if constexpr (std::is_same_v<Sum, int16_t>) {
      store(Vec<int16_t>{low}, sums);
      store(Vec<int16_t>{high}, sums + 8);
    } else if constexpr (bytes<T>) {
      const Pair<int32_t> a = widen(Vec<int16_t>{low}), b = widen(Vec<int16_t>{high});
      store(toFloat(a.low), sums);
      store(toFloat(a.high), sums + 4);
      store(toFloat(b.low), sums + 8);
      store(toFloat(b.high), sums + 12);
    } else {
      store(toFloat(Vec<int32_t>{low}), sums);
      store(toFloat(Vec<int32_t>{high}), sums + 4);
    }
  };
  size_t i = 0;
  for (; i + lanes<T> <= length; i += lanes<T>) addVector(Image<const T>(rows.first + i, rows.step), sums + i);
  // The rest is copied to a zeroed block, so the source is not read beyond its length. The sums
  // are still stored as whole vectors, so their buffer needs room up to the next multiple of
  // lanes<T>. The block has 8 rows, the most that four pairs can hold.
  if (i < length) {
    T some[8][lanes<T>] = {};
    for (int k = 0; k < count; ++k) std::memcpy(some[k], rows.row(k) + i, (length - i) * sizeof(T));
    addVector(Image<const T>(some[0], sizeof some[0]), sums + i);
  }
}

// ---- Across

// Four positions, after which all is the same again.
template <int channels> struct FourPositions {
  // With periods 5 and 4 and three channels, four outputs cover 4 * 5 / 4 = 5 source pixels, so
  // the step is 15 sums.
  FourPositions(const SuperAxis& columns, int begin) : step(4 * columns.srcPeriod / columns.dstPeriod * channels) {
    // How many positions share one vector of eight sums: four with 2 pixels each, two with up to
    // 4, or one with up to 8.
    const int span = columns.span, together = span <= 2 ? 4 : span <= 4 ? 2 : 1;
    for (int i = 0; i < 4; ++i) {
      first[i] = (columns.first(begin + i) - columns.first(begin)) * channels;
      for (int k = 0; k < span; ++k) {
        const auto weight = static_cast<int16_t>(quarters(columns, columns.weights[columns.entry(begin + i) + k]));
        if (channels == 1) {
          // With a span of 3 two positions share a vector: pixel 1 of position 3 goes to vector 1,
          // lane 1 * 4 + 1 = 5. Lanes that stay unused keep weight 0 and add nothing.
          const int vector = i / together, lane = i % together * (8 / together) + k;
          weights[vector][0][lane] = weight;
          for (int byte = 0; byte < 2; ++byte)
            pixels[vector][2 * lane + byte] =
                static_cast<uint8_t>(2 * (first[i] - first[vector * together] + k) + byte);
        } else {
          // Pixels k and k + 1 alternate through the vector, so each channel finds its two weights
          // side by side.
          for (int j = 0; j < 8; j += 2) weights[i][k / 2][j + k % 2] = weight;
        }
      }
    }
  }

  // All four, of one channel. As many as their pixels allow share a load of eight sums.
  template <int together> HWY_INLINE Vec<int32_t> four(const int16_t* sums) const {
    const auto some = [&](int i) __attribute__((always_inline)) {
      const auto all = hn::TableLookupBytes(load(sums + first[i * together]), load(pixels[i]));
      return _mm_madd_epi16(all.raw, load(weights[i][0]).raw);
    };
    if constexpr (together == 4) return Vec<int32_t>{some(0)};
    if constexpr (together == 2) return Vec<int32_t>{_mm_hadd_epi32(some(0), some(1))};
    // Each vector holds four partial sums of a single position here, so two rounds of horizontal
    // addition are needed to get one total per position.
    return Vec<int32_t>{_mm_hadd_epi32(_mm_hadd_epi32(some(0), some(1)), _mm_hadd_epi32(some(2), some(3)))};
  }
  // All channels of position i, pixels in pairs.
  template <int count> HWY_INLINE Vec<int32_t> pixel(const int16_t* sums, size_t i) const {
    // Places each channel of one pixel beside the same channel of the next: with three channels
    // the sums are picked in the order 0, 3, 1, 4, 2, 5. Lanes beyond the channel count hold
    // values of no use.
    const auto pairs = byteVector<[](int i) { return 2 * (i / 4 + i / 2 % 2 * channels) + i % 2; }>();
    const auto two = [&](int k) __attribute__((always_inline)) {
      const auto pixels = hn::TableLookupBytes(load(sums + first[i] + 2 * k * channels), pairs);
      return _mm_madd_epi16(pixels.raw, load(weights[i][k]).raw);
    };
    __m128i sum = two(0);
    for (int k = 1; k < count; ++k) sum = _mm_add_epi32(sum, two(k));
    return Vec<int32_t>{sum};
  }

  int step;  // from one four to the next, in sums
  // Offsets in sums, relative to the first position of the four.
  int first[4];
  alignas(16) uint8_t pixels[4][16] = {};
  alignas(16) int16_t weights[4][4][8] = {};
};

// ---- The tile

template <int channels> void fillTile(const Tile<uint8_t>& tile, const SuperAxis& columns, const SuperAxis& rows) {
  // Both directions multiplied their weights by dstPeriod, so the scale divides by both periods.
  const Vec<float> scale =
      splat(scaleOfSums(columns, rows, channels) / static_cast<float>(columns.dstPeriod * rows.dstPeriod));
  int16_t* sums = atBoundary64<int16_t>(tile.buffer);
  // The first source column the tile needs. The source is shifted to it, so sums[0] belongs to
  // this column, as do the offsets in FourPositions.
  const int start = columns.first(tile.x.begin);
  const size_t length = static_cast<size_t>(columns.last(tile.x.end - 1) - start + 1) * channels;
  const Image<const uint8_t> src(tile.src.first + static_cast<ptrdiff_t>(start) * channels, tile.src.step);
  const FourPositions<channels> prepared(columns, tile.x.begin);
  // The lambdas below capture by value; through a pointer they do not copy the tables.
  const auto* p = &prepared;
  const ptrdiff_t step = p->step;

  // The sums are overwritten for each output row, so across must read them before the next round.
  const auto fill = [&](auto across) {
    for (int y = tile.y.begin; y < tile.y.end; ++y) {
      addQuarters(src, rows, y, length, sums);
      writeMeans<channels>(tile.x.length(), tile.dst.row(y) + static_cast<ptrdiff_t>(tile.x.begin) * channels, scale,
                           across);
    }
  };
  if constexpr (channels == 1) {
    // Up to three positions beyond the last are worked out too. The buffer is made for floats: it ends behind their
    // sums.
    const auto fours = [&]<int together>() {
      fill([=](size_t i, size_t j) __attribute__((always_inline)) {
        return toFloat(p->template four<together>(sums + static_cast<ptrdiff_t>(4 * i + j) * step));
      });
    };
    // The limits must match those in the constructor of FourPositions, which laid out its vectors
    // for the same number of positions together.
    columns.span <= 2   ? fours.template operator()<4>()
    : columns.span <= 4 ? fours.template operator()<2>()
                        : fours.template operator()<1>();
  } else {
    const auto pixels = [&]<int pairs>() {
      fill([=](size_t i, size_t j) __attribute__((always_inline)) {
        // Pixel k is position k % 4 of the four numbered k / 4: pixel 6 is position 2, one step
        // further on.
        const auto pixel = [=](size_t k) __attribute__((always_inline)) {
          return p->template pixel<pairs>(sums + static_cast<ptrdiff_t>(k / 4) * step, k % 4);
        };
        if constexpr (channels == 2) return toFloat(twoPixels(pixel(8 * i + 2 * j), pixel(8 * i + 2 * j + 1)));
        return toFloat(pixel(4 * i + j));
      });
    };
    // A span of 5 or 6 also runs through four pairs; the weights of the surplus ones are zero.
    columns.span <= 2   ? pixels.template operator()<1>()
    : columns.span <= 4 ? pixels.template operator()<2>()
                        : pixels.template operator()<4>();
  }
}

}  // namespace

// Sums the source rows under output row `position`, each multiplied by its coverage in whole
// parts. It handles one to eight covered rows, as pairs with up to four weight vectors.
template <class T, class Sum>
void addQuarters(Image<const T> src, const SuperAxis& rows, int position, size_t length, Sum* sums) {
  const CoveredPixels covered(rows, position);
  Vec<int16_t> weights[4];
  for (int k = 0; k < covered.count; k += 2) {
    const int first = quarters(rows, covered.weights[k]);
    const int second = k + 1 < covered.count ? quarters(rows, covered.weights[k + 1]) : 0;
    // The first weight goes to the low half and the second to the high half: 4 and 3 make
    // 0x00030004. For bytes the packing below shrinks this to alternating bytes 4 and 3.
    const Vec<int32_t> both = splat(first + second * 0x10000);
    weights[k / 2] = bytes<T> ? Vec<int16_t>{_mm_packs_epi16(both.raw, both.raw)} : bits<int16_t>(both);
  }
  // Unsigned elements are moved to the signed range; all their weights together make up the period.
  const int start = std::is_same_v<T, uint16_t> ? 0x8000 * rows.srcPeriod : 0;
  // Chosen by the number of pairs: 1 or 2 rows take the first entry, 7 or 8 the last.
  constexpr decltype(&addRows<1, T, Sum>) add[] = {addRows<1, T, Sum>, addRows<2, T, Sum>, addRows<3, T, Sum>,
                                                   addRows<4, T, Sum>};
  add[(covered.count - 1) / 2](Image<const T>(src.row(covered.first), src.step), weights, covered.count, start, length,
                               sums);
}

// The template is defined in this source file, so instances used elsewhere must be listed. The one
// with int16_t sums arises from its use in fillTile.
template void addQuarters(Image<const uint8_t>, const SuperAxis&, int, size_t, float*);
template void addQuarters(Image<const uint16_t>, const SuperAxis&, int, size_t, float*);
template void addQuarters(Image<const int16_t>, const SuperAxis&, int, size_t, float*);

void superSampleQuarters(const Tile<uint8_t>& tile, const SuperAxis& columns, const SuperAxis& rows) {
  const auto fill = tile.channels == 1   ? fillTile<1>
                    : tile.channels == 2 ? fillTile<2>
                    : tile.channels == 3 ? fillTile<3>
                                         : fillTile<4>;
  fill(tile, columns, rows);
}

}  // namespace ozri
