#include "resize/supersample.h"

#include "core/vectors.h"
#include "resize/halve.h"
#include "resize/superrows.h"

namespace ozri {

void writeSuperTables(int srcPeriod, int dstPeriod, int span, int32_t* index, float* weights) {
  if (srcPeriod == dstPeriod) {
    *index = 0;
    *weights = 1;
    return;
  }
  const double ratio = static_cast<double>(srcPeriod) / dstPeriod;
  double covered = 1;  // how much of its first pixel a position covers: what the one before left
  for (int i = 0; i < dstPeriod; ++i) {
    const int first = static_cast<int>(i * ratio);
    int k = 0;
    const auto write = [&](int pixel, double weight) {
      *index++ = pixel;
      *weights++ = weight > 1e-7 ? static_cast<float>(weight) : 0;
      ++k;
    };
    write(first, covered);
    double left = ratio - covered;
    for (; k < span - 1 && left >= 1; --left) write(first + k, 1);
    // The last position may end right where the period does.
    if (first + k < srcPeriod) write(first + k, left);
    while (k < span) write(index[-1], 0);
    covered = 1 - left;
  }
}

void writeSuperSpec(void* block, const ResizeSpec& header) {
  ResizeSpecWriter writer(block, header);
  for (ResizeAxis* axis : {&writer.spec->axisY, &writer.spec->axisX}) {
    const int64_t entries = static_cast<int64_t>(axis->dstFactor) * axis->superSpan();
    int32_t* index = writer.table<int32_t>(axis->indexTable, entries);
    float* weights = writer.table<float>(axis->weights, entries);
    writeSuperTables(axis->srcFactor, axis->dstFactor, axis->superSpan(), index, weights);
  }
}

namespace {

// ---- Down: rows under their weights, added up

// Sixteen elements as floats.
struct Sixteen {
  Vec<float> at[4];
};
template <class T> HWY_INLINE Sixteen sixteen(const T* p) {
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
    const auto weighted = [&](int k) __attribute__((always_inline)) {
      Sixteen row = sixteen(rows.row(k));
      const Vec<float> weight = splat(weights[k]);
      for (auto& four : row.at) four = hn::Mul(four, weight);
      return row;
    };
    Sixteen sum = weighted(0);
    const auto add = [&](const Sixteen& row) __attribute__((always_inline)) {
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

// ---- Across: pixels under their weights, added up

// Common ratios have weights of their own for whole periods, from which the tables differ in the last bit.
struct CommonRatio {
  int srcPeriod, dstPeriod;
  bool threeChannels;
  // With four channels, a pixel between two positions is multiplied by one share alone, and the other position gets
  // what remains. Bit n stands for the share n / dstPeriod.
  unsigned multiplied;

  float share(int n) const {
    if (dstPeriod == 3) return n == 1 ? 0.3333333f : 0.6666666f;
    return static_cast<float>(n) / static_cast<float>(dstPeriod);
  }
  // What remains beside a share c is written as -c: the pixel counts less c times itself, which differs in the last bit
  // from 1 - c times the pixel.
  float weight(float covered, int channels) const {
    if (covered == 0 || covered == 1) return covered;
    const int n = static_cast<int>(covered * static_cast<float>(dstPeriod) + 0.5f);
    return channels != 4 || (multiplied >> n & 1) ? share(n) : -share(dstPeriod - n);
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

// Positions that follow one another, ready for any number of rows. Most images have room in one strip: rows in parts
// are slower to read.
template <int channels, class T> struct Strip {
  static constexpr int most = 1536;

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
      const int before = x.begin + i - at;
      const bool own = common && before >= tile.begin && before + columns.dstPeriod <= tile.end;
      const auto weight = [=](float covered) { return own ? common->weight(covered, channels) : covered; };
      weights[0][i] = weight(covered[0]);
      weights[1][i] = weight(covered[span - 2]);
      weights[2][i] = weight(covered[span - 1]);
      first[i] = (period + index[0]) * channels;
      if (std::is_integral_v<T>)
        last[i] = first[i] + (span - 1) * channels;
      else
        last[i] = own && covered[span - 1] == 0 ? length : (period + index[span - 1]) * channels;
    }
    for (int i = count; i % 4 != 0; ++i) {
      first[i] = last[i] = 0;
      for (auto& w : weights) w[i] = 0;
    }
  }

  int span;
  int length;  // of the sums below the strip, in elements; a pixel of zeros follows

  // A position covers pixels in a row, only the first and the last two of them in part. The last one may be there to
  // fill the tables, with no weight. If it is infinite, that gives no number, except in whole periods of common ratios.
  int32_t first[most], last[most];  // elements of the sums
  float weights[3][most];
};

// Four positions of one channel. Fixed: products are added in the order of the pixels, or from
// the last one back, with eights before them. span 0 is any number.
template <int span, class T> HWY_INLINE Vec<float> fourAcross(const float* sums, const Strip<1, T>& strip, size_t i) {
  const int all = span ? span : strip.span;
  const auto weighted = [&](Vec<float> pixels, int weight) { return hn::Mul(pixels, load(strip.weights[weight] + i)); };
  // The products of up to eight pixels from pixel k on.
  const auto products = [&](int k, int count, Vec<float>* p) __attribute__((always_inline)) {
    for (int j = 0; j < count; j += 4) {
      const auto row = [&](int lane) { return load(sums + strip.first[i + lane] + k + j).raw; };
      __m128 v0 = row(0), v1 = row(1), v2 = row(2), v3 = row(3);
      _MM_TRANSPOSE4_PS(v0, v1, v2, v3);
      p[j] = Vec<float>{v0};
      p[j + 1] = Vec<float>{v1};
      p[j + 2] = Vec<float>{v2};
      p[j + 3] = Vec<float>{v3};
    }
    const int last = all - 1 - k;
    if (last >= 0 && last < 8) {
      const auto at = [&](size_t i) { return sums[strip.last[i]]; };
      if (!std::is_integral_v<T>) p[last] = Vec<float>{_mm_setr_ps(at(i), at(i + 1), at(i + 2), at(i + 3))};
      p[last] = weighted(p[last], 2);
    }
    if (last + k > 1 && last > 0 && last <= 8) p[last - 1] = weighted(p[last - 1], 1);
    if (k == 0) p[0] = weighted(p[0], 0);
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

// All channels of one position.
template <int span, bool shares, int channels, class T>
HWY_INLINE Vec<float> pixelAcross(const float* sums, const Strip<channels, T>& strip, size_t i) {
  const auto weighted = [&](int32_t at, int which) __attribute__((always_inline)) {
    const Vec<float> pixel = load(sums + at), weight = splat(strip.weights[which][i]);
    const Vec<float> product = hn::Mul(pixel, weight);
    if constexpr (!shares) return product;
    const auto remains = hn::Lt(weight, zero<float>());  // beside a share: see CommonRatio::weight
    return hn::Add(hn::IfThenElseZero(remains, pixel), product);
  };
  const int32_t first = strip.first[i];
  Vec<float> sum = weighted(first, 0);
  if constexpr (span != 2) {
    const int32_t beforeLast = first + ((span ? span : strip.span) - 2) * channels;
    for (int32_t at = first + channels; at < beforeLast; at += channels) sum = hn::Add(sum, load(sums + at));
    if (beforeLast > first) sum = hn::Add(sum, weighted(beforeLast, 1));
  }
  return hn::Add(sum, weighted(strip.last[i], 2));
}

// ---- The tile

template <int channels, class T>
void superSampleTile(const Tile<T>& tile, const SuperAxis& columns, const SuperAxis& rows) {
  const bool quarters = std::is_integral_v<T> && coversQuarters(rows);
  const Vec<float> scale = splat(scaleOfSums(columns, rows, channels) / (quarters ? rows.dstPeriod : 1));
  const CommonRatio* common = rows.resized() ? commonRatio(columns, channels) : nullptr;

  float* sums = atBoundary64<float>(tile.buffer);
  const auto fill = [&](Range x, size_t length, auto across) {
    const Image<const T> src(tile.src.first + static_cast<ptrdiff_t>(columns.first(x.begin)) * channels, tile.src.step);
    store(zero<float>(), sums + length);
    for (int y = tile.y.begin; y < tile.y.end; ++y) {
      if constexpr (std::is_integral_v<T>)
        if (quarters) addQuarters(src, rows, y, length, sums);
      if (!quarters) addUp(src, CoveredPixels(rows, y), length, sums);
      writeMeans<channels>(x.length(), tile.dst.row(y) + static_cast<ptrdiff_t>(x.begin) * channels, scale, across);
    }
  };
  if (!columns.resized())
    return fill(tile.x, tile.x.length() * channels,
                [=](size_t i, size_t j) { return load(sums + lanes<T> * i + 4 * j); });

  for (Range x{tile.x.begin, 0}; x.begin < tile.x.end; x.begin = x.end) {
    x.end = std::min(x.begin + Strip<channels, T>::most, tile.x.end);
    const Strip<channels, T> strip(columns, x, tile.x, common);
    const auto* s = &strip;
    const auto across = [&]<int span, bool shares = false>() {
      fill(
          x, strip.length, [=](size_t i, size_t j) __attribute__((always_inline)) {
            const size_t four = lanes<T> / 4 * i + j;
            if constexpr (channels == 1)
              return fourAcross<span>(sums, *s, 4 * four);
            else if constexpr (channels == 2)
              return twoPixels(pixelAcross<span, false>(sums, *s, 2 * four),
                               pixelAcross<span, false>(sums, *s, 2 * four + 1));
            else
              return pixelAcross<span, shares>(sums, *s, four);
          });
    };
    if (channels == 4 && common)
      across.template operator()<0, true>();
    else if (columns.span == 2)
      across.template operator()<2>();
    else if (columns.span == 3 && rows.resized())
      across.template operator()<3>();
    else if (columns.span == 4 && rows.resized())
      across.template operator()<4>();
    else if (columns.span == 5)
      across.template operator()<5>();
    else
      across.template operator()<0>();
  }
}

}  // namespace

template <class T> void superSample(const Tile<T>& tile, const SuperAxis& columns, const SuperAxis& rows) {
  if (!columns.resized() && tile.channels > 1) {
    const int n = tile.channels;
    return superSample(Tile<T>{tile.src, tile.dst, {tile.x.begin * n, tile.x.end * n}, tile.y, 1, tile.buffer}, columns,
                       rows);
  }
  if (!columns.resized() && !rows.resized()) {
    for (int y = tile.y.begin; y < tile.y.end; ++y)
      copyVector(tile.src.row(y) + tile.x.begin, tile.dst.row(y) + tile.x.begin, tile.x.length());
    return;
  }
  const auto halves = [](const SuperAxis& axis) { return axis.srcPeriod == 2 && axis.dstPeriod == 1; };
  if constexpr (sizeof(T) == 2)
    if (halves(columns) && halves(rows)) return halve(tile);
  if constexpr (sizeof(T) == 1)
    if (coversQuarters(columns) && coversQuarters(rows)) return superSampleQuarters(tile, columns, rows);
  const auto work = tile.channels == 1 ? superSampleTile<1, T>
                                       : tile.channels == 2 ? superSampleTile < sizeof(T) == 1 ? 2 : 4,
             T >
      : tile.channels == 3 ? superSampleTile<3, T>
                           : superSampleTile<4, T>;
  work(tile, columns, rows);
}

template void superSample<uint8_t>(const Tile<uint8_t>&, const SuperAxis&, const SuperAxis&);
template void superSample<uint16_t>(const Tile<uint16_t>&, const SuperAxis&, const SuperAxis&);
template void superSample<int16_t>(const Tile<int16_t>&, const SuperAxis&, const SuperAxis&);
template void superSample<float>(const Tile<float>&, const SuperAxis&, const SuperAxis&);

}  // namespace ozri
