#include "resize/superrows.h"

namespace ozri::wide {
namespace {

int quarters(const SuperAxis& axis, float covered) {
  return static_cast<int>(covered * static_cast<float>(axis.dstPeriod));
}

// ---- Down

template <class T> constexpr bool bytes = sizeof(T) == 1;

// `count` rows in pairs; one that is left over stands beside itself, without weight. The sums begin with `start`.
template <int pairs, class T, class Sum>
void addRows(Image<const T> rows, const Vec<int16_t>* weights, int count, int start, size_t length, Sum* sums) {
  using Wide = std::conditional_t<bytes<T>, int16_t, int32_t>;
  const auto addVector = [=] [[gnu::always_inline]] (Image<const T> rows, Sum * sums) {
    const auto row = [=](int k) {
      const Vec<T> elements = load(rows.row(k));
      return std::is_same_v<T, uint16_t> ? hn::Xor(elements, splat<T>(T(0x8000))) : elements;
    };
    // Elements of two rows side by side, under weights that alternate likewise.
    Pair<Wide> sum{splat(static_cast<Wide>(start)), splat(static_cast<Wide>(start))};
    for (int k = 0; k < pairs; ++k) {
      const Vec<T> a = row(2 * k), b = row(std::min(2 * k + 1, count - 1));
      const auto both = interleaved<std::conditional_t<bytes<T>, uint8_t, int16_t>>(a, b);
      const auto weight = bits<std::conditional_t<bytes<T>, int8_t, int16_t>>(weights[k]);
      sum = sum + Pair<Wide>{sumsOfProducts(both.low, weight), sumsOfProducts(both.high, weight)};
    }
    // The first halves of all vectors come before the second ones.
    const auto put = [=](int k, Vec<Sum> low, Vec<Sum> high) {
      const auto [first, second] = inRowOrder(Pair<Sum>{low, high});
      Sum* const to = sums + k * lanes<Sum>;
      store(first, to), store(second, to + (vectorSize == 16 ? lanes<Sum> : lanes<T> / 2));
    };
    if constexpr (std::is_same_v<Sum, int16_t>) {
      put(0, sum.low, sum.high);
    } else if constexpr (bytes<T>) {
      const Pair<int32_t> a = widen(sum.low), b = widen(sum.high);
      put(0, toFloat(a.low), toFloat(a.high));
      put(vectorSize == 16 ? 2 : 1, toFloat(b.low), toFloat(b.high));
    } else {
      put(0, toFloat(sum.low), toFloat(sum.high));
    }
  };
  size_t i = 0;
#pragma GCC unroll 2
  for (; i + lanes<T> <= length; i += lanes<T>) addVector(Image<const T>(rows.first + i, rows.step), sums + i);
  if (i < length) {
    T some[8][lanes<T>] = {};
    for (int k = 0; k < count; ++k) std::memcpy(some[k], rows.row(k) + i, (length - i) * sizeof(T));
    addVector(Image<const T>(some[0], sizeof some[0]), sums + i);
  }
}

// ---- Across

// The first halves of both, or of their halves: pixels of two channels.
template <class V> [[gnu::always_inline]] inline V twoPixels(V a, V b) {
  const hn::DFromV<V> tag;
  const hn::Repartition<double, hn::DFromV<V>> pairs;
  return hn::BitCast(tag, hn::InterleaveLower(pairs, hn::BitCast(pairs, a), hn::BitCast(pairs, b)));
}

// Four positions, after which all is the same again. Each covers up to `pairs` pairs of pixels.
template <int channels, int pairs> struct FourPositions {
  // As many positions as their pixels allow share a load of eight sums, where a shuffle gathers the pairs of each
  // element. Otherwise every position has loads of its own, for all its channels.
  static constexpr bool share = channels == 1 || (channels == 2 && pairs == 1);
  static constexpr int together = share ? 4 / (channels * pairs) : 1;
  static constexpr int positions = channels <= 2 ? 4 / channels : 1;  // that make four elements

  FourPositions(const SuperAxis& columns, int begin) : step(4 * columns.srcPeriod / columns.dstPeriod * channels) {
    for (int i = 0; i < 4; ++i) {
      first[i] = (columns.first(begin + i) - columns.first(begin)) * channels;
      const int vector = i / together, from = first[i] - first[vector * together];
      for (int k = 0; k < std::min(columns.span, 2 * pairs); ++k) {
        const auto weight = static_cast<int16_t>(quarters(columns, columns.weights[columns.entry(begin + i) + k]));
        if (!share) {
          for (int j = 0; j < 8; j += 2) weights[i][k / 2][j + k % 2] = weight;
          continue;
        }
        for (int channel = 0; channel < channels; ++channel) {
          const int lane = (i % together * channels + channel) * 2 * pairs + k;
          weights[vector][0][lane] = weight;
          for (int byte = 0; byte < 2; ++byte)
            pixels[vector][2 * lane + byte] = static_cast<uint8_t>(2 * (from + k * channels + channel) + byte);
        }
      }
    }
  }

  // The sums of four results in each half of a vector: of the fours a and b behind number `begin`, a multiple of four.
  // Their positions have the same place among these four.
  [[gnu::always_inline]] Vec<int32_t> fours(const int16_t* sums, size_t begin, size_t a, size_t b) const {
    constexpr size_t count = 4 / positions;
    const int16_t* const first =
        sums + static_cast<ptrdiff_t>(begin / count) * step + static_cast<ptrdiff_t>(a / count) * step;
    const ptrdiff_t second = static_cast<ptrdiff_t>(b / count - a / count) * step;
    const size_t i = a % count * positions;
    if constexpr (!share) {
      const auto one = pixel(first, second, i);
      if constexpr (channels == 2) return twoPixels(one, pixel(first, second, i + 1));
      return one;
    } else {
      const auto some = [=, this] [[gnu::always_inline]] (size_t vector) {
        const int16_t* at = first + this->first[vector * together];
        const auto gathered =
            hn::TableLookupBytes(loadHalves(at, at + second), bits<int16_t>(loadTable(pixels[vector])));
        return sumsOfProducts(gathered, loadTable(weights[vector][0]));
      };
      const auto inPairs = [] [[gnu::always_inline]] (Vec<int32_t> a, Vec<int32_t> b) {
        const Pair<float> parts = splitComplex({bits<float>(a), bits<float>(b)});
        return bits<int32_t>(parts.low) + bits<int32_t>(parts.high);
      };
      if constexpr (pairs == 1) return some(i / together);
      if constexpr (pairs == 2) return inPairs(some(0), some(1));
      if constexpr (pairs == 4) return inPairs(inPairs(some(0), some(1)), inPairs(some(2), some(3)));
    }
  }

 private:
  // All channels of position i.
  [[gnu::always_inline]] Vec<int32_t> pixel(const int16_t* sums, ptrdiff_t second, size_t i) const {
    const auto neighbours = byteVector<[](int i) { return 2 * (i / 4 + i / 2 % 2 * channels) + i % 2; }>();
    const auto two = [=, this] [[gnu::always_inline]] (int k) {
      const int16_t* at = sums + first[i] + 2 * k * channels;
      return sumsOfProducts(hn::TableLookupBytes(loadHalves(at, at + second), bits<int16_t>(neighbours)),
                            loadTable(weights[i][k]));
    };
    Vec<int32_t> sum = two(0);
    for (int k = 1; k < pairs; ++k) sum = sum + two(k);
    return sum;
  }

  int step;  // from four positions to the next four, in sums
  int first[4];
  alignas(16) uint8_t pixels[4][16] = {};
  alignas(16) int16_t weights[4][4][8] = {};
};

// ---- The tile

// A row of results.
template <int channels, int pairs>
void writeMeans(const FourPositions<channels, pairs>& positions, const int16_t* sums, MeansOfSums<uint8_t> means,
                size_t pixels, uint8_t* dst) {
  // Fours of results: four elements, or with three channels a pixel and something beside it.
  constexpr size_t fours = lanes<uint8_t> / 4, part = channels == 3 ? 3 : 4, each = fours * part;
  const auto vector = [=, p = &positions] [[gnu::always_inline]] (size_t begin, size_t count) {
    // Narrowing puts part j of the first halves and part j of the second ones in order.
    const auto mean = [=] [[gnu::always_inline]] (size_t j) {
      if (j >= count) return zero<int32_t>();
      return roundByMode(means(toFloat(p->fours(sums, begin, j, j + 4 < count ? j + 4 : j))));
    };
    const Vec<uint8_t> all =
        narrow<uint8_t>({narrow<int16_t>({mean(0), mean(1)}), narrow<int16_t>({mean(2), mean(3)})});
    if constexpr (channels != 3) return all;
    return hn::TableLookupBytes(all, byteVector<[](int i) { return (i / 3 * 4 + i % 3) % 16; }>());
  };
  const size_t length = pixels * channels;
  size_t done = 0, i = 0;
  // What a store writes beyond its own pixels, the next ones replace.
  for (; done + lanes<uint8_t> <= length; done += each, i += fours)
    storeHalves(vector(i, fours), dst + done, dst + done + each / 2);
  for (; done < length; done += each, i += fours) {
    const size_t some = std::min(length - done, each);
    uint8_t last[lanes<uint8_t>];
    storeHalves(vector(i, (some + part - 1) / part), last, last + each / 2);
    std::memcpy(dst + done, last, some);
  }
}

template <int channels, int pairs>
void fillTile(const Tile<uint8_t>& tile, const SuperAxis& columns, const SuperAxis& rows, int roundingMode) {
  const MeansOfSums<uint8_t> means(columns, rows, channels, columns.dstPeriod * rows.dstPeriod, roundingMode);
  int16_t* const sums = atBoundary64<int16_t>(tile.buffer);
  const int start = columns.first(tile.x.begin);
  const size_t length = static_cast<size_t>(columns.last(tile.x.end - 1) - start + 1) * channels;
  const Image<const uint8_t> src(tile.src.first + static_cast<ptrdiff_t>(start) * channels, tile.src.step);
  const FourPositions<channels, pairs> positions(columns, tile.x.begin);
  for (int y = tile.y.begin; y < tile.y.end; ++y) {
    addQuarters(src, rows, y, length, sums);
    // Up to three positions beyond the last are worked out too. The buffer is made for floats: it ends behind their
    // sums.
    writeMeans(positions, sums, means, tile.x.length(),
               tile.dst.row(y) + static_cast<ptrdiff_t>(tile.x.begin) * channels);
  }
}

template <int channels>
void fillTile(const Tile<uint8_t>& tile, const SuperAxis& columns, const SuperAxis& rows, int roundingMode) {
  const auto fill = columns.span <= 2   ? fillTile<channels, 1>
                    : columns.span <= 4 ? fillTile<channels, 2>
                                        : fillTile<channels, 4>;
  fill(tile, columns, rows, roundingMode);
}

}  // namespace

template <class T, class Sum>
void addQuarters(Image<const T> src, const SuperAxis& rows, int position, size_t length, Sum* sums) {
  const CoveredPixels covered(rows, position);
  Vec<int16_t> weights[4];
  for (int k = 0; k < covered.count; k += 2) {
    const int first = quarters(rows, covered.weights[k]);
    const int second = k + 1 < covered.count ? quarters(rows, covered.weights[k + 1]) : 0;
    weights[k / 2] =
        bytes<T> ? splat(static_cast<int16_t>(first + second * 0x100)) : bits<int16_t>(splat(first + second * 0x10000));
  }
  // Unsigned elements are moved to the signed range; all their weights together make up the period.
  const int start = std::is_same_v<T, uint16_t> ? 0x8000 * rows.srcPeriod : 0;
  constexpr decltype(&addRows<1, T, Sum>) add[] = {addRows<1, T, Sum>, addRows<2, T, Sum>, addRows<3, T, Sum>,
                                                   addRows<4, T, Sum>};
  add[(covered.count - 1) / 2](Image<const T>(src.row(covered.first), src.step), weights, covered.count, start, length,
                               sums);
}

template void addQuarters(Image<const uint8_t>, const SuperAxis&, int, size_t, float*);
template void addQuarters(Image<const uint16_t>, const SuperAxis&, int, size_t, float*);
template void addQuarters(Image<const int16_t>, const SuperAxis&, int, size_t, float*);

void superSampleQuarters(const Tile<uint8_t>& tile, const SuperAxis& columns, const SuperAxis& rows, int roundingMode) {
  const auto fill = tile.channels == 1   ? fillTile<1>
                    : tile.channels == 2 ? fillTile<2>
                    : tile.channels == 3 ? fillTile<3>
                                         : fillTile<4>;
  fill(tile, columns, rows, roundingMode);
}

}  // namespace ozri::wide
