// Super-sampling in floats. For each row of results, the source rows that it covers are added up under their weights;
// in the row of sums, the pixels that each result covers are added up under theirs. Fixed: the order of all additions.
#include "convert/rows.h"
#include "convert/storerow.h"
#include "resize/superrows.h"

// ---- Down: rows under their weights, added up

namespace ozri::wide {
namespace {

// Adds up `count` rows, to what the sums hold or to nothing. They have room for a whole number of sixteens.
template <class T>
void addRows(Image<const T> rows, const float* weights, int count, bool toNothing, size_t length, float* sums) {
  const auto addSixteen = [=](Image<const T> rows, float* sums) {
    const auto row = [&] [[gnu::always_inline]] (int k) { return numbers<float>(loadSixteen(rows.row(k))); };
    const auto weighted = [&] [[gnu::always_inline]] (int k) {
      return eachPart(row(k), [weight = splat(weights[k])](Vec<float> part) { return part * weight; });
    };
    Sixteen<float> sum = weighted(0);
    const auto add = [&] [[gnu::always_inline]] (const Sixteen<float>& more) {
      for (size_t j = 0; j < sum.vectors; ++j) sum.part[j] = sum.part[j] + more.part[j];
    };
    if (!toNothing)
      add(loadSixteen(sums));
    else if (!std::is_integral_v<T>)
      add({});  // -0 becomes 0
    if (count > 1) {
      for (int k = 1; k < count - 1; ++k) add(row(k));
      add(weighted(count - 1));
    }
    storeSixteen(sum, sums);
  };
  size_t i = 0;
  for (; i + 16 <= length; i += 16) addSixteen(Image<const T>(rows.first + i, rows.step), sums + i);
  if (i < length) {
    T some[16][16] = {};
    for (int k = 0; k < count; ++k) std::memcpy(some[k], rows.row(k) + i, (length - i) * sizeof(T));
    addSixteen(Image<const T>(some[0], sizeof some[0]), sums + i);
  }
}

// Adds up `some` of the rows that a position covers. src begins at the first column wanted.
template <class T> void addSome(Image<const T> src, const CoveredPixels& rows, Range some, size_t length, float* sums) {
  // A few rows at a time: many at once would each take turns in the cache.
  for (int k = some.begin; k < some.end; k += 16)
    addRows(Image<const T>(src.row(rows.first + k), src.step), rows.weights + k, std::min(some.end - k, 16),
            k == some.begin, length, sums);
}

// Adds up more than `atOnce` rows: so many by themselves, and then their sums.
template <class T>
void addInGroups(Image<const T> src, const CoveredPixels& rows, int atOnce, size_t length, float* sums) {
  constexpr size_t columns = 2048;  // at a time: the caller's buffer has no room for totals
  for (size_t i = 0; i < length; i += columns) {
    const size_t n = std::min(length - i, columns);
    double totals[columns];
    std::fill_n(totals, n, 0.0);
    for (int k = 0; k < rows.count; k += atOnce) {
      addSome(Image<const T>(src.first + i, src.step), rows, {k, std::min(k + atOnce, rows.count)}, n, sums + i);
      for (size_t j = 0; j < n; ++j) totals[j] += sums[i + j];
    }
    for (size_t j = 0; j < n; ++j) sums[i + j] = static_cast<float>(totals[j]);
  }
}

// Adds up all rows that a position covers. Long sums drift: of integers, as many are added at once as have exact sums,
// but for rows that are covered in part. Fixed: floats are added one after the other, however many.
template <class T> void addUp(Image<const T> src, const CoveredPixels& rows, size_t length, float* sums) {
  if constexpr (std::is_integral_v<T>) {
    constexpr int atOnce = 1 << (24 - 8 * sizeof(T));
    if (rows.count > atOnce) return addInGroups(src, rows, atOnce, length, sums);
  }
  addSome(src, rows, {0, rows.count}, length, sums);
}

}  // namespace
}  // namespace ozri::wide

namespace ozri {
namespace {

// ---- Across: how much each pixel counts

// What a pixel that a position covers in part adds to its sum: the pixel times `factor`, and with `andItself` the pixel
// as well. So a pixel less a third of itself is told from two thirds of it, which differ in the last bit.
struct Weight {
  float factor;
  bool andItself = false;
};

// Fixed: whole periods of common ratios have weights of their own, from which the tables differ in the last bit.
struct CommonRatio {
  int srcPeriod, dstPeriod;
  bool threeChannels;  // holds for these too
  // With four channels, a pixel between two positions is multiplied by one share alone, and the other position gets
  // what remains of it. Bit n stands for the share n / dstPeriod.
  unsigned multiplied;

  Weight weight(float covered, int channels) const {
    if (covered == 0 || covered == 1) return {covered};
    const int n = static_cast<int>(covered * static_cast<float>(dstPeriod) + 0.5f);
    if (channels != 4 || (multiplied >> n & 1)) return {share(n)};
    return {-share(dstPeriod - n), true};
  }

 private:
  float share(int n) const {
    if (dstPeriod == 3) return n == 1 ? 0.3333333f : 0.6666666f;
    return static_cast<float>(n) / static_cast<float>(dstPeriod);
  }
};
constexpr CommonRatio commonRatios[] = {{4, 3, true, 0b110},   {5, 3, true, 0b010},       {7, 3, true, 0b010},
                                        {8, 3, false, 0b100},  {5, 4, true, 0b0110},      {9, 4, false, 0b0110},
                                        {6, 5, true, 0b00110}, {10, 7, false, 0b1001100}, {9, 8, true, 0b00011110}};

const CommonRatio* commonRatio(const SuperAxis& axis, int channels) {
  for (const CommonRatio& r : commonRatios)
    if (r.srcPeriod == axis.srcPeriod && r.dstPeriod == axis.dstPeriod && (r.threeChannels || channels != 3)) return &r;
  return nullptr;
}

// Positions that follow one another, ready for any number of rows. Each covers pixels in a row, only the first and the
// last two of them in part. Most images have room in one strip: rows in parts are slower to read.
struct Strip {
  static constexpr int most = 1536;
  struct Weights {
    float factor[most];
    int32_t andItself[most];  // all bits or none

    void set(int i, Weight weight) {
      factor[i] = weight.factor;
      andItself[i] = -weight.andItself;
    }
  };

  Strip(const SuperAxis& columns, Range x, Range tile, int channels, const CommonRatio* common)
      : span(columns.span), length((columns.last(x.end - 1) - columns.first(x.begin) + 1) * channels) {
    const int count = static_cast<int>(x.length());
    int period = columns.start(x.begin) - columns.first(x.begin), at = x.begin % columns.dstPeriod;
    for (int i = 0; i < count; ++i, ++at) {
      if (at == columns.dstPeriod) {
        at = 0;
        period += columns.srcPeriod;
      }
      const int32_t* index = columns.index + static_cast<ptrdiff_t>(at) * span;
      const float* covered = columns.weights + static_cast<ptrdiff_t>(at) * span;
      const int begin = x.begin + i - at;  // of the period
      const bool own = common && begin >= tile.begin && begin + columns.dstPeriod <= tile.end;
      const auto weight = [=](float covered) { return own ? common->weight(covered, channels) : Weight{covered}; };
      ofFirst.set(i, weight(covered[0]));
      ofLastButOne.set(i, weight(covered[span - 2]));
      ofLast.set(i, weight(covered[span - 1]));

      first[i] = (period + index[0]) * channels;
      last[i] = own && covered[span - 1] == 0 ? length : (period + index[span - 1]) * channels;
    }
    // All go through four positions at a time.
    for (int i = count; i % 4 != 0; ++i) {
      first[i] = last[i] = 0;
      for (Weights* weights : {&ofFirst, &ofLastButOne, &ofLast}) weights->set(i, {0});
    }
  }

  int span;
  int length;  // of the sums below the strip, in elements; a pixel of zeros follows

  // Pixels of each position, as elements of the sums. The last one may only fill the table, without weight. Fixed:
  // where it is infinite that gives no number, except in whole periods of common ratios. Integers take whatever pixel
  // follows.
  int32_t first[most], last[most];
  Weights ofFirst, ofLastButOne, ofLast;
};

// ---- Across: pixels under their weights, added up

// Long sums drift: of integers, so many pixels are added up by themselves, and then their sums. Fixed: floats are added
// one after the other, however many.
constexpr int pixelsAtOnce = 64;

// Writes the means of `count` positions, from the strip's position i on. They come in whole fours of positions, with an
// element more behind them.
template <class T>
using Across = void (*)(const float* sums, const Strip& strip, int i, int count, MeansOfSums<T> means, T* dst);

// Four elements. What a mean of white pixels has too much by rounding is cut off.
template <class T> [[gnu::always_inline]] inline void putMeans(Vec<float> means, T* dst) {
  if constexpr (std::is_same_v<T, float>) {
    store(means, dst);
  } else {
    const Vec<int32_t> whole = roundByMode(means);
    if constexpr (sizeof(T) == 2) {
      const Vec<T> words = narrow<T>({whole, whole});
      std::memcpy(dst, &words, 4 * sizeof(T));
    } else {
      const Vec<int16_t> words = narrow<int16_t>({whole, whole});
      const Vec<T> bytes = narrow<T>({words, words});
      std::memcpy(dst, &bytes, 4 * sizeof(T));
    }
  }
}

// One channel, four positions at a time; span 0 is any number. Products are added in the order of the pixels, or from
// the last one back, with eights before them.
template <int span, class T, bool inOrder = false>
void acrossOne(const float* sums, const Strip& strip, int i, int count, MeansOfSums<T> means, T* dst) {
  const int all = span ? span : strip.span;
  for (const int end = i + count; i < end; i += 4, dst += 4) {
    // Of up to eight pixels, from pixel k on.
    const auto products = [&] [[gnu::always_inline]] (int k, int count, Vec<float>* p) {
      for (int j = 0; j < count; j += 4) {
        const auto row = [&](int lane) { return load(sums + strip.first[i + lane] + k + j); };
        p[j] = row(0), p[j + 1] = row(1), p[j + 2] = row(2), p[j + 3] = row(3);
        transpose4(p[j], p[j + 1], p[j + 2], p[j + 3]);
      }
      const auto holds = [=] [[gnu::always_inline]] (int pixel) { return pixel >= k && pixel < k + 8; };
      if (std::is_same_v<T, float> && holds(all - 1)) {
        const auto at = [&](int i) { return sums[strip.last[i]]; };
        p[all - 1 - k] = Vec<float>{_mm_setr_ps(at(i), at(i + 1), at(i + 2), at(i + 3))};
      }
      const auto weigh = [&] [[gnu::always_inline]] (int pixel, const auto& weights) {
        if (holds(pixel)) p[pixel - k] = p[pixel - k] * load(weights.factor + i);
      };
      weigh(0, strip.ofFirst);
      if (all > 2) weigh(all - 2, strip.ofLastButOne);
      weigh(all - 1, strip.ofLast);
    };
    Vec<float> p[8], sum;
    if constexpr (inOrder) {
      products(0, span, p);
      sum = p[0];
      for (int j = 1; j < span; ++j) sum = sum + p[j];
    } else {
      int k = 0;
      const auto eightsBefore = [&] [[gnu::always_inline]] (int end) {
        Vec<float> a = zero<float>(), b = a, c = a;
        for (; k + 8 <= end; k += 8) {
          products(k, 8, p);
          a = a + p[0];
          b = b + p[1] + p[3] + p[5] + p[7];
          c = c + p[2] + p[4] + p[6];
        }
        return a + b + c;
      };
      if constexpr (std::is_same_v<T, float>) {
        sum = eightsBefore(all);
      } else {
        Pair<double> total{zero<double>(), zero<double>()};
        while (k + 8 <= all) total = total + widen(eightsBefore(std::min(all, k + pixelsAtOnce)));
        sum = toFloat(total);
      }
      products(k, all - k, p);
      for (int j = all - k - 1; j >= 0; --j) sum = sum + p[j];
    }
    putMeans(means(sum), dst);
  }
}

// Several channels, four positions after one another. `remains`: whether some weights count a pixel and itself.
template <int span, int channels, class T, bool remains = false>
void acrossMany(const float* sums, const Strip& strip, int i, int count, MeansOfSums<T> means, T* dst) {
  const int beforeLast = ((span ? span : strip.span) - 2) * channels;
  for (const int end = i + count; i < end; i += 4, dst += 4 * channels) {
    const auto position = [&]<int k>() {
      const auto weighted = [&] [[gnu::always_inline]] (int32_t at, const Strip::Weights& weights) {
        const Vec<float> pixel = load(sums + at);
        const Vec<float> product = pixel * hn::Broadcast<k>(load(weights.factor + i));
        if constexpr (!remains) return product;
        return hn::And(pixel, bits<float>(splat(weights.andItself[i + k]))) + product;
      };
      const int32_t first = strip.first[i + k], lastButOne = first + beforeLast;
      Vec<float> sum = weighted(first, strip.ofFirst);
      if constexpr (span != 2) {
        int32_t at = first + channels;
        if constexpr (span == 0 && std::is_integral_v<T>) {
          constexpr int part = pixelsAtOnce * channels;
          Pair<double> total = widen(sum);
          for (; at + part < lastButOne; at += part) {
            Vec<float> pixels = load(sums + at);
            for (int i = channels; i < part; i += channels) pixels = pixels + load(sums + at + i);
            total = total + widen(pixels);
          }
          sum = toFloat(total);
        }
        for (; at < lastButOne; at += channels) sum = sum + load(sums + at);
        if (lastButOne > first) sum = sum + weighted(lastButOne, strip.ofLastButOne);
      }
      sum = sum + weighted(std::is_same_v<T, float> ? strip.last[i + k] : lastButOne + channels, strip.ofLast);
      return means(sum);
    };
    const Vec<float> a = position.template operator()<0>(), b = position.template operator()<1>(),
                     c = position.template operator()<2>(), d = position.template operator()<3>();
    putMeans(a, dst);
    putMeans(b, dst + channels);
    putMeans(c, dst + 2 * channels);
    putMeans(d, dst + 3 * channels);
  }
}

template <class T> Across<T> acrossOne(int span, bool rowsResized) {
  return span == 2   ? acrossOne<2, T, true>
         : span == 3 ? rowsResized ? acrossOne<3, T, true> : acrossOne<3, T>
         : span == 4 ? rowsResized ? acrossOne<4, T, true> : acrossOne<4, T>
         : span == 5 ? acrossOne<5, T>
                     : acrossOne<0, T>;
}
template <int channels, class T> Across<T> acrossMany(int span) {
  return span == 2   ? acrossMany<2, channels, T>
         : span == 3 ? acrossMany<3, channels, T>
         : span == 4 ? acrossMany<4, channels, T>
         : span == 5 ? acrossMany<5, channels, T>
                     : acrossMany<0, channels, T>;
}

template <int two, class T> Across<T> acrossAny(int channels, int span, bool rowsResized, bool common) {
  return channels == 1   ? acrossOne<T>(span, rowsResized)
         : channels == 2 ? acrossMany<two, T>(span)
         : channels == 3 ? acrossMany<3, T>(span)
         : common        ? acrossMany<0, 4, T, true>
                         : acrossMany<4, T>(span);
}

}  // namespace

// ---- The tile

template <class T>
void superSampleFloats(const Tile<T>& tile, const SuperAxis& columns, const SuperAxis& rows, int roundingMode) {
  constexpr bool ofIntegers = std::is_integral_v<T>;
  const int channels = tile.channels;
  const bool quarters = ofIntegers && coversQuarters(rows);
  const MeansOfSums<T> means(columns, rows, channels, quarters ? rows.dstPeriod : 1, roundingMode);
  float* const sums = atBoundary64<float>(tile.buffer);

  // For each row of results, adds up the sums below the columns x, and then calls write(dst).
  const auto eachRow = [&](Range x, size_t length, auto write) {
    const Image<const T> src(tile.src.first + static_cast<ptrdiff_t>(columns.first(x.begin)) * channels, tile.src.step);
    store(zero<float>(), sums + length);
    for (int y = tile.y.begin; y < tile.y.end; ++y) {
      if constexpr (ofIntegers)
        if (quarters) wide::addQuarters(src, rows, y, length, sums);
      if (!quarters) wide::addUp(src, CoveredPixels(rows, y), length, sums);
      write(tile.dst.row(y) + static_cast<ptrdiff_t>(x.begin) * channels);
    }
  };
  if (!columns.resized()) {
    const size_t length = tile.x.length() * channels;
    return eachRow(tile.x, length, [=](T* dst) {
      wide::writeRow(length, dst, [=](size_t i) {
        if constexpr (ofIntegers)
          return wide::roundByMode(means(wide::load(sums + i)));
        else
          return means(wide::load(sums + i));
      });
    });
  }

  const CommonRatio* common = rows.resized() ? commonRatio(columns, channels) : nullptr;
  constexpr int two = sizeof(T) == 1 ? 2 : 4;  // only the chroma of images in 4:2:0 has two channels
  const auto across = acrossAny<two, T>(channels, columns.span, rows.resized(), common);
  for (Range x{tile.x.begin, 0}; x.begin < tile.x.end; x.begin = x.end) {
    x.end = std::min(x.begin + Strip::most, tile.x.end);
    const Strip strip(columns, x, tile.x, channels, common);
    const int count = static_cast<int>(x.length()), most = (count - 1) & -4;
    eachRow(x, strip.length, [&](T* dst) {
      T last[4 * 4 + 1];  // the last positions by way of memory, as more than they need is written
      across(sums, strip, 0, most, means, dst);
      across(sums, strip, most, count - most, means, last);
      std::memcpy(dst + most * channels, last, (count - most) * channels * sizeof(T));
    });
  }
}

template void superSampleFloats(const Tile<uint8_t>&, const SuperAxis&, const SuperAxis&, int);
template void superSampleFloats(const Tile<uint16_t>&, const SuperAxis&, const SuperAxis&, int);
template void superSampleFloats(const Tile<int16_t>&, const SuperAxis&, const SuperAxis&, int);
template void superSampleFloats(const Tile<float>&, const SuperAxis&, const SuperAxis&, int);

}  // namespace ozri
