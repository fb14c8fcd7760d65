#include "resize/supersample.h"

#include "core/vectors.h"
#include "resize/halve.h"
#include "resize/storerow.h"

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

namespace {

// ---- Down: rows under their weights, added up

// Sixteen elements as floats.
struct Sixteen {
  Vec<float> at[4];
};
template <class T> inline Sixteen sixteen(const T* p) {
  if constexpr (sizeof(T) == 4) {
    return {load(p), load(p + 4), load(p + 8), load(p + 12)};
  } else if constexpr (sizeof(T) == 2) {
    const Pair<int32_t> a = widen(load(p)), b = widen(load(p + 8));
    return {toFloat(a.low), toFloat(a.high), toFloat(b.low), toFloat(b.high)};
  } else {
    const Pair<int16_t> all = widen(load(p));
    const Pair<int32_t> a = widen(bits<uint16_t>(all.low)), b = widen(bits<uint16_t>(all.high));
    return {toFloat(a.low), toFloat(a.high), toFloat(b.low), toFloat(b.high)};
  }
}

// Adds `count` rows to the sums, which have room for a whole number of sixteens.
template <class T>
void addRows(Image<const T> rows, const float* weights, int count, bool toNothing, size_t length, float* sums) {
  const auto add = [&](size_t i, auto elements) {
    Sixteen sum;
    for (int j = 0; j < 4; ++j) sum.at[j] = toNothing ? zero<float>() : load(sums + i + 4 * j);
    for (int k = 0; k < count; ++k) {
      const Sixteen row = elements(rows.row(k) + i);
      const Vec<float> weight = splat(weights[k]);
      for (int j = 0; j < 4; ++j) sum.at[j] = hn::Add(sum.at[j], hn::Mul(row.at[j], weight));
    }
    for (int j = 0; j < 4; ++j) store(sum.at[j], sums + i + 4 * j);
  };
  size_t i = 0;
  for (; i + 16 <= length; i += 16) add(i, sixteen<T>);
  if (i < length)
    add(i, [&](const T* p) {
      T some[16] = {};
      std::memcpy(some, p, (length - i) * sizeof(T));
      return sixteen(some);
    });
}

// src begins at the tile's first column.
template <class T> void addUp(Image<const T> src, const SuperAxis& rows, int position, size_t length, float* sums) {
  const float* weights = rows.weights + rows.entry(position);
  Range covered{0, rows.span};
  while (weights[covered.begin] == 0) ++covered.begin;
  while (weights[covered.end - 1] == 0) --covered.end;  // these rows may not exist
  const Image<const T> first(src.row(rows.first(position)), src.step);
  // A few rows at a time: many at once would each take turns in the cache.
  for (int k = covered.begin; k < covered.end; k += 16)
    addRows(Image<const T>(first.row(k), src.step), weights + k, std::min(covered.end - k, 16), k == covered.begin,
            length, sums);
}

// ---- Across: pixels under their weights, added up

// Positions that follow one another. Their entries count pixels from a common start.
struct Positions {
  int count, span;
  const int32_t* index;
  const float* weights;

  Positions from(int i, int length) const {
    const ptrdiff_t entry = static_cast<ptrdiff_t>(i) * span;
    return {length, span, index + entry, weights + entry};
  }
};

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
  // -c stands for 1 - c.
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

// Whole periods: short ones several times over, so that there is always a row of positions to work on.
class WholePeriods {
 public:
  WholePeriods(const SuperAxis& axis, const CommonRatio* common, int channels, int width)
      : positions{axis.dstPeriod, axis.span, axis.index, axis.weights} {
    const int entries = axis.dstPeriod * axis.span;
    if (axis.dstPeriod > most / 4 || axis.span > most / 4 || entries > most / 4) return;
    int times = std::min(most / entries, std::min(width, 64) / axis.dstPeriod);
    if (times > 4) times &= ~3;
    for (int i = 0; i < times * entries; ++i) {
      const float covered = axis.weights[i % entries];
      index[i] = axis.index[i % entries] + i / entries * axis.srcPeriod;
      weights[i] = common ? common->weight(covered, channels) : covered;
    }
    positions = {times * axis.dstPeriod, axis.span, index, weights};
  }
  WholePeriods(const WholePeriods&) = delete;

  Positions positions;

 private:
  static constexpr int most = 256;
  int32_t index[most];
  float weights[most];
};

// What entries without weight do to infinite pixels: where there are any, they count like all others and give NaN,
// except in whole periods of common ratios.
enum class Fillers { None, Count, Skip };

// Four positions of one channel.
template <Fillers fillers> class FourPositions {
 public:
  FourPositions(const float* row, const Positions& p, int i) {
    for (int lane = 0; lane < 4; ++lane) {
      const ptrdiff_t entry = static_cast<ptrdiff_t>(std::min(i + lane, p.count - 1)) * p.span;
      pixels[lane] = row + p.index[entry];
      weights[lane] = p.weights + entry;
    }
  }

  // The products of entries k and k + 1.
  Pair<float> two(int k) const {
    const Pair<float> weight = two(weights, k);
    Pair<float> pixel = two(pixels, k);
    if constexpr (fillers != Fillers::None) {
      const auto filler = hn::Eq(weight.high, zero<float>());
      pixel.high = fillers == Fillers::Skip ? hn::IfThenZeroElse(filler, pixel.high)
                                            : hn::IfThenElse(filler, pixel.low, pixel.high);
    }
    return {hn::Mul(pixel.low, weight.low), hn::Mul(pixel.high, weight.high)};
  }

 private:
  static Pair<float> two(const float* const* from, int k) {
    const auto half = [&](int lane) {
      return _mm_castpd_ps(_mm_setr_pd(loadOne<double>(from[lane] + k), loadOne<double>(from[lane + 1] + k)));
    };
    const __m128 a = half(0), b = half(2);
    return {Vec<float>{_mm_shuffle_ps(a, b, 0x88)}, Vec<float>{_mm_shuffle_ps(a, b, 0xDD)}};
  }

  const float *pixels[4], *weights[4];
};

// The order in which products are added is part of the results. span 0: any number from two on.
template <int span, Fillers fillers> Vec<float> sum(const FourPositions<fillers>& p, int count) {
  if constexpr (span != 0) {
    const Pair<float> first = p.two(0);
    const Vec<float> two = hn::Add(first.low, first.high);
    if constexpr (span == 2) return two;
    if constexpr (span == 3) return hn::Add(two, p.two(1).high);
    const Pair<float> second = p.two(2);
    return hn::Add(hn::Add(two, second.low), second.high);
  } else {
    Vec<float> a = zero<float>(), b = a, c = a;
    int k = 0;
    for (; k + 8 <= count; k += 8) {
      const Pair<float> p0 = p.two(k), p2 = p.two(k + 2), p4 = p.two(k + 4), p6 = p.two(k + 6);
      a = hn::Add(a, p0.low);
      b = hn::Add(hn::Add(hn::Add(hn::Add(b, p0.high), p2.high), p4.high), p6.high);
      c = hn::Add(hn::Add(hn::Add(c, p2.low), p4.low), p6.low);
    }
    Vec<float> all = hn::Add(hn::Add(a, b), c);
    int last = count - 1;
    if ((last - k) % 2 == 0) all = hn::Add(all, p.two(last-- - 1).high);
    for (; last > k; last -= 2) {
      const Pair<float> two = p.two(last - 1);
      all = hn::Add(hn::Add(all, two.high), two.low);
    }
    return all;
  }
}

template <int span, Fillers fillers> void acrossOne(const float* row, const Positions& p, float* out) {
  for (int i = 0; i < p.count; i += 4) store(sum<span>(FourPositions<fillers>(row, p, i), p.span), out + i);
}

// Three channels are worked on as four: what becomes of the fourth is replaced by the next pixel.
template <int channels, Fillers fillers> void acrossMany(const float* row, const Positions& p, float* out) {
  const int32_t* index = p.index;
  const float* weights = p.weights;
  for (int i = 0; i < p.count; ++i, out += channels) {
    Vec<float> sum = zero<float>();
    for (int k = 0; k < p.span; ++k) {
      const float weight = *weights++;
      const Vec<float> pixel = load(row + static_cast<ptrdiff_t>(*index++) * channels);
      Vec<float> product = hn::Mul(pixel, splat(weight));
      if constexpr (fillers == Fillers::Skip) {
        if (weight == 0) continue;
        if (weight < 0) product = hn::Add(pixel, product);
      }
      sum = hn::Add(sum, product);
    }
    store(sum, out);
  }
}

using Across = void (*)(const float* row, const Positions& p, float* out);

template <int channels> Across across(const SuperAxis& columns, bool bothResized, bool common) {
  if constexpr (channels == 1) {
    const auto order = [&]<Fillers fillers>() {
      const int span = bothResized ? columns.span : 0;
      return span == 2   ? acrossOne<2, fillers>
             : span == 3 ? acrossOne<3, fillers>
             : span == 4 ? acrossOne<4, fillers>
                         : acrossOne<0, fillers>;
    };
    if (columns.srcPeriod % columns.dstPeriod < 2) return order.template operator()<Fillers::None>();
    return common ? order.template operator()<Fillers::Skip>() : order.template operator()<Fillers::Count>();
  } else {
    return common ? acrossMany<channels, Fillers::Skip> : acrossMany<channels, Fillers::Count>;
  }
}

// ---- The tile

template <int channels, class T>
void superSampleTile(const Tile<T>& tile, const SuperAxis& columns, const SuperAxis& rows) {
  const Range x = tile.x;
  const int period = columns.dstPeriod, firstColumn = columns.first(x.begin);
  const size_t length = static_cast<size_t>(columns.last(x.end - 1) - firstColumn + 1) * channels;
  const Image<const T> src(tile.src.first + static_cast<ptrdiff_t>(firstColumn) * channels, tile.src.step);
  float* sums = atBoundary64<float>(tile.buffer);

  // What turns sums of covered areas into means.
  const float down = static_cast<float>(rows.dstPeriod) / static_cast<float>(rows.srcPeriod);
  const float across = static_cast<float>(period) / static_cast<float>(columns.srcPeriod);
  const bool third = columns.srcPeriod == 3 && period == 1 && channels != 3;
  const Vec<float> scale = splat(third ? down / 3 : across * down);

  const CommonRatio* common = rows.resized() ? commonRatio(columns, channels) : nullptr;
  const WholePeriods whole(columns, common, channels, static_cast<int>(x.length()));
  const Positions single{period, columns.span, columns.index, columns.weights};
  const Across acrossWhole = ozri::across<channels>(columns, rows.resized(), common);
  const Across acrossSingle = ozri::across<channels>(columns, rows.resized(), false);

  for (int y = tile.y.begin; y < tile.y.end; ++y) {
    addUp(src, rows, y, length, sums);
    T* dst = tile.dst.row(y) + static_cast<ptrdiff_t>(x.begin) * channels;
    if (!columns.resized()) {
      writeRow(length, dst, [=](size_t i) { return hn::Mul(load(sums + i), scale); });
      continue;
    }
    // Positions of one period, or of several whole ones, that begin with position i of the tile's row.
    const auto write = [&](int i, Across kernel, const Positions& p) {
      constexpr int most = 64;
      alignas(16) float means[most * channels + 4];
      const float* row = sums + static_cast<ptrdiff_t>(columns.start(i) - firstColumn) * channels;
      for (int k = 0; k < p.count; k += most) {
        const int n = std::min(p.count - k, most);
        kernel(row, p.from(k, n), means);
        writeRow(static_cast<size_t>(n) * channels, dst, [&](size_t j) { return hn::Mul(load(means + j), scale); });
        dst += n * channels;
      }
      return i + p.count;
    };
    int i = x.begin;
    if (i % period != 0) i = write(i, acrossSingle, single.from(i % period, std::min(period - i % period, x.end - i)));
    while (x.end - i >= period)
      i = write(i, acrossWhole,
                whole.positions.from(0, std::min(whole.positions.count, (x.end - i) / period * period)));
    if (i < x.end) write(i, acrossSingle, single.from(0, x.end - i));
  }
}

}  // namespace

template <class T> void superSample(const Tile<T>& tile, const SuperAxis& columns, const SuperAxis& rows) {
  const auto halves = [](const SuperAxis& axis) { return axis.srcPeriod == 2 && axis.dstPeriod == 1; };
  if constexpr (sizeof(T) == 2)
    if (halves(columns) && halves(rows)) return halve(tile);
  if (!columns.resized() && !rows.resized()) {
    const ptrdiff_t first = static_cast<ptrdiff_t>(tile.x.begin) * tile.channels;
    for (int y = tile.y.begin; y < tile.y.end; ++y)
      copyVector(tile.src.row(y) + first, tile.dst.row(y) + first, tile.x.length() * tile.channels);
    return;
  }
  const auto work = tile.channels == 1   ? superSampleTile<1, T>
                    : tile.channels == 3 ? superSampleTile<3, T>
                                         : superSampleTile<4, T>;
  work(tile, columns, rows);
}

template void superSample<uint8_t>(const Tile<uint8_t>&, const SuperAxis&, const SuperAxis&);
template void superSample<uint16_t>(const Tile<uint16_t>&, const SuperAxis&, const SuperAxis&);
template void superSample<int16_t>(const Tile<int16_t>&, const SuperAxis&, const SuperAxis&);
template void superSample<float>(const Tile<float>&, const SuperAxis&, const SuperAxis&);

}  // namespace ozri
