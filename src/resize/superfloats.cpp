// Super-sampling in floats. For each row of results, the source rows that it covers are added up under their weights;
// in the row of sums, the pixels that each result covers are added up under theirs. Fixed: the order of all additions.
#include "resize/superrows.h"

namespace ozri {
namespace {

// ---- Down: rows under their weights, added up

// Sixteen elements as floats.
struct Sixteen {
  Vec<float> at[4];
};
template <class T> [[gnu::always_inline]] inline Sixteen sixteen(const T* p) {
  if constexpr (sizeof(T) == 4) {
    return {load(p), load(p + 4), load(p + 8), load(p + 12)};
  } else if constexpr (sizeof(T) == 2) {
    const Pair<int32_t> a = widen(load(p)), b = widen(load(p + 8));
    return {toFloat(a.low), toFloat(a.high), toFloat(b.low), toFloat(b.high)};
  } else {
    const auto four = [all = load(p)]<int first>() {
      const auto spread = byteVector<[](int i) { return i % 4 ? 0x80 : first + i / 4; }>();
      return toFloat(bits<int32_t>(hn::TableLookupBytes(all, spread)));
    };
    return {four.template operator()<0>(), four.template operator()<4>(), four.template operator()<8>(),
            four.template operator()<12>()};
  }
}

// Adds up `count` rows, to what the sums hold or to nothing. They have room for a whole number of sixteens.
template <class T>
void addRows(Image<const T> rows, const float* weights, int count, bool toNothing, size_t length, float* sums) {
  const auto addSixteen = [=](Image<const T> rows, float* sums) {
    const auto weighted = [&] [[gnu::always_inline]] (int k) {
      Sixteen row = sixteen(rows.row(k));
      const Vec<float> weight = splat(weights[k]);
      for (auto& four : row.at) four = hn::Mul(four, weight);
      return row;
    };
    Sixteen sum = weighted(0);
    const auto add = [&] [[gnu::always_inline]] (const Sixteen& row) {
      for (int j = 0; j < 4; ++j) sum.at[j] = hn::Add(sum.at[j], row.at[j]);
    };
    if (!toNothing)
      add(sixteen<float>(sums));
    else if (!std::is_integral_v<T>)
      add({zero<float>(), zero<float>(), zero<float>(), zero<float>()});  // -0 becomes 0
    for (int k = 1; k < count - 1; ++k) add(sixteen(rows.row(k)));
    if (count > 1) add(weighted(count - 1));
    for (int j = 0; j < 4; ++j) store(sum.at[j], sums + 4 * j);
  };
  size_t i = 0;
  for (; i + 16 <= length; i += 16) addSixteen(Image<const T>(rows.first + i, rows.step), sums + i);
  if (i < length) {
    T some[16][16] = {};
    for (int k = 0; k < count; ++k) std::memcpy(some[k], rows.row(k) + i, (length - i) * sizeof(T));
    addSixteen(Image<const T>(some[0], sizeof some[0]), sums + i);
  }
}

// src begins at the first column wanted.
template <class T> void addUp(Image<const T> src, const CoveredPixels& rows, size_t length, float* sums) {
  // A few rows at a time: many at once would each take turns in the cache.
  for (int k = 0; k < rows.count; k += 16)
    addRows(Image<const T>(src.row(rows.first + k), src.step), rows.weights + k, std::min(rows.count - k, 16), k == 0,
            length, sums);
}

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
template <int channels, class T> struct Strip {
  static constexpr int most = 1536;
  struct Weights {
    float factor[most];
    int32_t andItself[most];  // all bits or none

    void set(int i, Weight weight) {
      factor[i] = weight.factor;
      andItself[i] = -weight.andItself;
    }
  };

  Strip(const SuperAxis& columns, Range x, Range tile, const CommonRatio* common)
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
      // The last one may only fill the table, without weight. Fixed: where it is infinite that gives no number, except
      // in whole periods of common ratios.
      if (std::is_integral_v<T>)
        last[i] = first[i] + (span - 1) * channels;
      else
        last[i] = own && covered[span - 1] == 0 ? length : (period + index[span - 1]) * channels;
    }
    // Single channels go through four positions at a time.
    for (int i = count; i % 4 != 0; ++i) {
      first[i] = last[i] = 0;
      for (Weights* weights : {&ofFirst, &ofLastButOne, &ofLast}) weights->set(i, {0});
    }
  }

  int span;
  int length;                       // of the sums below the strip, in elements; a pixel of zeros follows
  int32_t first[most], last[most];  // pixels of each position, as elements of the sums
  Weights ofFirst, ofLastButOne, ofLast;
};

// ---- Across: pixels under their weights, added up

// Four positions of one channel; span 0 is any number. Products are added in the order of the pixels, or from the last
// one back, with eights before them.
template <int span, class T>
[[gnu::always_inline]] inline Vec<float> fourAcross(const float* sums, const Strip<1, T>& strip, size_t i) {
  const int all = span ? span : strip.span;
  // Of up to eight pixels, from pixel k on.
  const auto products = [&] [[gnu::always_inline]] (int k, int count, Vec<float>* p) {
    for (int j = 0; j < count; j += 4) {
      const auto row = [&](int lane) { return load(sums + strip.first[i + lane] + k + j); };
      p[j] = row(0), p[j + 1] = row(1), p[j + 2] = row(2), p[j + 3] = row(3);
      transpose4(p[j], p[j + 1], p[j + 2], p[j + 3]);
    }
    const auto holds = [=] [[gnu::always_inline]] (int pixel) { return pixel >= k && pixel < k + 8; };
    if (!std::is_integral_v<T> && holds(all - 1)) {
      const auto at = [&](size_t i) { return sums[strip.last[i]]; };
      p[all - 1 - k] = Vec<float>{_mm_setr_ps(at(i), at(i + 1), at(i + 2), at(i + 3))};
    }
    const auto weigh = [&] [[gnu::always_inline]] (int pixel, const auto& weights) {
      if (holds(pixel)) p[pixel - k] = hn::Mul(p[pixel - k], load(weights.factor + i));
    };
    weigh(0, strip.ofFirst);
    if (all > 2) weigh(all - 2, strip.ofLastButOne);
    weigh(all - 1, strip.ofLast);
  };
  Vec<float> p[8];
  if constexpr (span >= 2 && span <= 4) {
    products(0, span, p);
    Vec<float> sum = p[0];
    for (int j = 1; j < span; ++j) sum = hn::Add(sum, p[j]);
    return sum;
  } else {
    Vec<float> a = zero<float>(), b = a, c = a;
    int k = 0;
    for (; k + 8 <= all; k += 8) {
      products(k, 8, p);
      a = hn::Add(a, p[0]);
      b = hn::Add(hn::Add(hn::Add(hn::Add(b, p[1]), p[3]), p[5]), p[7]);
      c = hn::Add(hn::Add(hn::Add(c, p[2]), p[4]), p[6]);
    }
    Vec<float> sum = hn::Add(hn::Add(a, b), c);
    products(k, all - k, p);
    for (int j = all - k - 1; j >= 0; --j) sum = hn::Add(sum, p[j]);
    return sum;
  }
}

// All channels of one position. `remains`: whether some weights count a pixel and itself.
template <int span, bool remains, int channels, class T>
[[gnu::always_inline]] inline Vec<float> pixelAcross(const float* sums, const Strip<channels, T>& strip, size_t i) {
  const auto weighted = [&] [[gnu::always_inline]] (int32_t at, const auto& weights) {
    const Vec<float> pixel = load(sums + at), product = hn::Mul(pixel, splat(weights.factor[i]));
    if constexpr (!remains) return product;
    return hn::Add(hn::And(pixel, bits<float>(splat(weights.andItself[i]))), product);
  };
  const int32_t first = strip.first[i], lastButOne = first + ((span ? span : strip.span) - 2) * channels;
  Vec<float> sum = weighted(first, strip.ofFirst);
  if constexpr (span != 2) {
    for (int32_t at = first + channels; at < lastButOne; at += channels) sum = hn::Add(sum, load(sums + at));
    if (lastButOne > first) sum = hn::Add(sum, weighted(lastButOne, strip.ofLastButOne));
  }
  return hn::Add(sum, weighted(strip.last[i], strip.ofLast));
}

// Four results, or as much of them as a pixel holds: those of positions 4 * i, 2 * i or i on.
template <int span, bool remains, int channels, class T>
[[gnu::always_inline]] inline Vec<float> across(const float* sums, const Strip<channels, T>& strip, size_t i) {
  if constexpr (channels == 1)
    return fourAcross<span>(sums, strip, 4 * i);
  else if constexpr (channels == 2)
    return twoPixels(pixelAcross<span, false>(sums, strip, 2 * i), pixelAcross<span, false>(sums, strip, 2 * i + 1));
  else
    return pixelAcross<span, remains>(sums, strip, i);
}

// Calls fill<span, remains>(): loops know the usual spans, and 0 stands for any.
template <class Fill> void withSpan(int span, bool rowsResized, bool remains, Fill fill) {
  if (remains) return fill.template operator()<0, true>();
  if (span == 2) return fill.template operator()<2, false>();
  if (span == 3 && rowsResized) return fill.template operator()<3, false>();
  if (span == 4 && rowsResized) return fill.template operator()<4, false>();
  if (span == 5) return fill.template operator()<5, false>();
  fill.template operator()<0, false>();
}

// ---- The tile

template <int channels, class T> void fillTile(const Tile<T>& tile, const SuperAxis& columns, const SuperAxis& rows) {
  const bool quarters = std::is_integral_v<T> && coversQuarters(rows);
  const float scale = scaleOfSums(columns, rows, channels) / static_cast<float>(quarters ? rows.dstPeriod : 1);
  float* const sums = atBoundary64<float>(tile.buffer);

  // across(i) makes four i of the results from the sums.
  const auto fill = [&](Range x, size_t length, auto across) {
    const Image<const T> src(tile.src.first + static_cast<ptrdiff_t>(columns.first(x.begin)) * channels, tile.src.step);
    store(zero<float>(), sums + length);
    for (int y = tile.y.begin; y < tile.y.end; ++y) {
      if constexpr (std::is_integral_v<T>)
        if (quarters) wide::addQuarters(src, rows, y, length, sums);
      if (!quarters) addUp(src, CoveredPixels(rows, y), length, sums);
      wide::writeMeans<channels>(
          x.length(), tile.dst.row(y) + static_cast<ptrdiff_t>(x.begin) * channels, scale,
          [=] [[gnu::always_inline]] (size_t a, size_t b) { return wide::eachFour(a, b, across); });
    }
  };
  if (!columns.resized()) return fill(tile.x, tile.x.length() * channels, [=](size_t i) { return load(sums + 4 * i); });

  const CommonRatio* common = rows.resized() ? commonRatio(columns, channels) : nullptr;
  for (Range x{tile.x.begin, 0}; x.begin < tile.x.end; x.begin = x.end) {
    x.end = std::min(x.begin + Strip<channels, T>::most, tile.x.end);
    const Strip<channels, T> strip(columns, x, tile.x, common);
    withSpan(columns.span, rows.resized(), channels == 4 && common, [&, s = &strip]<int span, bool remains>() {
      fill(x, strip.length, [=] [[gnu::always_inline]] (size_t i) { return across<span, remains>(sums, *s, i); });
    });
  }
}

}  // namespace

template <class T> void superSampleFloats(const Tile<T>& tile, const SuperAxis& columns, const SuperAxis& rows) {
  switch (tile.channels) {
    case 1:
      return fillTile<1>(tile, columns, rows);
    case 2:  // the chroma of images in 4:2:0
      if constexpr (sizeof(T) == 1) return fillTile<2>(tile, columns, rows);
      return;
    case 3:
      return fillTile<3>(tile, columns, rows);
    default:
      return fillTile<4>(tile, columns, rows);
  }
}

template void superSampleFloats(const Tile<uint8_t>&, const SuperAxis&, const SuperAxis&);
template void superSampleFloats(const Tile<uint16_t>&, const SuperAxis&, const SuperAxis&);
template void superSampleFloats(const Tile<int16_t>&, const SuperAxis&, const SuperAxis&);
template void superSampleFloats(const Tile<float>&, const SuperAxis&, const SuperAxis&);

}  // namespace ozri
