#include "resize/floatrows.h"

#include <array>

#include "convert/rows.h"
#include "core/firstbytes.h"

namespace ozri {
namespace {

// n samples as floats, and 0 in the other lanes. Nothing else is read.
template <int n, class T> inline Vec<float> samples(const T* p) {
  const __m128i v = firstBytes<n * sizeof(T)>(p);
  if constexpr (sizeof(T) == 4) return Vec<float>{_mm_castsi128_ps(v)};
  if constexpr (sizeof(T) == 2) return toFloat(widen(Vec<T>{v}).low);
  if constexpr (sizeof(T) == 1) {
    const __m128i apart = _mm_setr_epi32(int(0x80808000), int(0x80808001), int(0x80808002), int(0x80808003));
    return toFloat(Vec<int32_t>{_mm_shuffle_epi8(v, apart)});
  }
}

template <int lane> inline Vec<float> every(Vec<float> v) {
  return Vec<float>{_mm_castsi128_ps(_mm_shuffle_epi32(_mm_castps_si128(v.raw), lane * 0x55))};
}
template <int order> inline Vec<float> pick(Vec<float> a, Vec<float> b) {
  return Vec<float>{_mm_shuffle_ps(a.raw, b.raw, order)};
}

inline Vec<float> between(Vec<float> a, Vec<float> b, Vec<float> weight) { return a + (b - a) * weight; }

// ---- Across, one channel

// The two taps of four pixels, apart.
struct Neighbours {
  Vec<float> left, right;
};

template <class T> inline Neighbours neighbours(const T* row, const int32_t* index) {
  if constexpr (sizeof(T) == 4) {
    const auto two = [&](int i) {
      const auto* const next = reinterpret_cast<const __m64*>(row + index[i + 1]);
      return Vec<float>{_mm_loadh_pi(samples<2>(row + index[i]).raw, next)};
    };
    const Vec<float> a = two(0), b = two(2);
    return {pick<0x88>(a, b), pick<0xDD>(a, b)};
  } else {
    using Two = std::conditional_t<sizeof(T) == 1, uint16_t, uint32_t>;
    const auto two = [&](int i) { return static_cast<int32_t>(loadOne<Two>(row + index[i])); };
    const Vec<int32_t> all{_mm_setr_epi32(two(0), two(1), two(2), two(3))};
    if constexpr (sizeof(T) == 1)
      return {toFloat(hn::And(all, splat(0xFF))), toFloat(hn::ShiftRight<8>(all))};
    else if constexpr (std::is_signed_v<T>)
      return {toFloat(hn::ShiftRight<16>(hn::ShiftLeft<16>(all))), toFloat(hn::ShiftRight<16>(all))};
    else
      return {toFloat(hn::And(all, splat(0xFFFF))), toFloat(bits<int32_t>(hn::ShiftRight<16>(bits<uint32_t>(all))))};
  }
}

template <class T> void acrossTwo(const T* row, Range x, Taps<float> columns, float* out) {
  const int32_t* index = columns.index + x.begin;
  const float* weights = columns.weightsOf(x.begin) + 1;  // those of the second taps
  const size_t n = x.length(), each = columns.each;
  const auto fourWeights = [=](size_t i) {
    return each == 1 ? load(weights + i) : pick<0xDD>(load(weights + 2 * i - 1), load(weights + 2 * i + 3));
  };
  size_t i = 0;
#pragma GCC unroll 2
  for (; i + 4 <= n; i += 4) {
    const Neighbours taps = neighbours(row, index + i);
    store(between(taps.left, taps.right, fourWeights(i)), out + i);
  }
  for (; i < n; ++i) {
    const float a = loadOne<T>(row + index[i]), b = loadOne<T>(row + index[i] + 1);
    out[i] = a + (b - a) * weights[i * each];
  }
}

// Products of one pixel's taps, those of the first four and every further group of four added up lane by lane.
template <int taps, class T> inline Vec<float> products(const T* first, const float* weights, int count) {
  if constexpr (taps != 0) count = taps;
  const auto four = [&](int k) { return samples<4>(first + k) * load(weights + k); };
  const auto eight = [&](int k) { return four(k) + four(k + 4); };
  const auto two = [&](int k) { return samples<2>(first + k) * samples<2>(weights + k); };
  if constexpr (taps == 4) return four(0);
  if constexpr (taps == 6) return four(0) + two(4);
  Vec<float> sum = eight(0);
  int k = 8;
  for (; k + 8 <= count; k += 8) sum = sum + eight(k);
  if (k + 4 <= count) {
    sum = sum + four(k);
    k += 4;
  }
  return k < count ? sum + two(k) : sum;
}

// (0 + 2) + (1 + 3) of each vector's lanes, or with neighbours (0 + 1) + (2 + 3).
template <bool nextToEachOther> inline Vec<float> sums(Vec<float> a, Vec<float> b, Vec<float> c, Vec<float> d) {
  if constexpr (nextToEachOther) {
    const Vec<float> ab = pick<0x88>(a, b) + pick<0xDD>(a, b), cd = pick<0x88>(c, d) + pick<0xDD>(c, d);
    return pick<0x88>(ab, cd) + pick<0xDD>(ab, cd);
  } else {
    const Vec<float> ab = pick<0x44>(a, b) + pick<0xEE>(a, b), cd = pick<0x44>(c, d) + pick<0xEE>(c, d);
    return pick<0x88>(ab, cd) + pick<0xDD>(ab, cd);
  }
}

// taps 0: any number from eight on; the same as constants only save time. Fixed: with four and six, the last pixels of
// a row, up to three, add their products in another order. Where `steady`, they don't, so that a pixel is the same in
// any tile.
template <int taps, bool steady, class T> void acrossOne(const T* row, Range x, Taps<float> columns, float* out) {
  const int count = taps ? taps : 2 * columns.halfLength;
  const int32_t* index = columns.index + x.begin;
  const float* weights = columns.weights + static_cast<ptrdiff_t>(x.begin) * count;
  row -= count / 2 - 1;
  const size_t n = x.length();
  const auto pixel = [&](size_t i) { return products<taps>(row + index[i], weights + i * count, count); };
  size_t i = 0;
  constexpr bool nextToEachOther = taps == 4 || taps == 6, inTheEndToo = steady && nextToEachOther;
  // Shorter loops take up to a fifth more time where they come to lie badly.
#pragma GCC unroll 4
  for (; i + 4 <= n; i += 4) store(sums<nextToEachOther>(pixel(i), pixel(i + 1), pixel(i + 2), pixel(i + 3)), out + i);
  for (; i < n; ++i) {
    const Vec<float> sum = pixel(i);
    out[i] = hn::GetLane(sums<inTheEndToo>(sum, sum, sum, sum));
  }
}

// ---- Across, several channels

// One pixel: `lanesRead` is 4 where a sample more than the pixel has may be read.
template <int taps, int channels, int lanesRead, class T>
inline Vec<float> pixelOf(const T* first, const float* weights, int count) {
  const auto sample = [&](int k) { return samples<lanesRead>(first + k * channels); };
  if constexpr (taps == 2) return between(sample(0), sample(1), splat(weights[1]));

  const auto one = [&](int k) { return sample(k) * splat(weights[k]); };
  struct Four {
    Vec<float> p0, p1, p2, p3;
  };
  const auto four = [&](int k) {
    const Vec<float> w = load(weights + k);
    return Four{sample(k) * every<0>(w), sample(k + 1) * every<1>(w), sample(k + 2) * every<2>(w),
                sample(k + 3) * every<3>(w)};
  };
  if constexpr (taps == 4) {
    const Four p = four(0);
    return (p.p1 + p.p2) + (p.p0 + p.p3);
  } else if constexpr (taps == 6) {
    const Four p = four(0);
    return ((p.p0 + p.p1) + (p.p2 + p.p3)) + (one(4) + one(5));
  } else {
    Four sum{zero<float>(), zero<float>(), zero<float>(), zero<float>()};
    int k = 0;
    for (; k + 4 <= count; k += 4) {
      const Four p = four(k);
      if constexpr (channels == 3) {
        sum = {sum.p0 + p.p0, sum.p1 + p.p1, sum.p2 + p.p2, sum.p3 + p.p3};
      } else {
        sum.p0 = sum.p0 + (p.p0 + p.p1);
        sum.p1 = sum.p1 + (p.p2 + p.p3);
      }
    }
    Vec<float> all = channels == 3 ? (sum.p1 + sum.p3) + (sum.p0 + sum.p2) : sum.p0 + sum.p1;
    if (k < count) all = all + one(k) + one(k + 1);
    return all;
  }
}

// Two pixels of two channels, added up in the same order.
template <int taps> inline Vec<float> twoPixelsOf(const float* first, const float* second, const float* weights) {
  const auto product = [=]<int k>() {
    constexpr int even = k & ~1, from = even < 4 ? 0 : taps - 4;  // four weights that are there, with these two
    constexpr int twice = even == from ? 0x50 : 0xFA, half = k == even ? 0x44 : 0xEE;
    const auto two = [](const float* pixel, const float* weights) {
      const Vec<float> w = load(weights + from);
      return load(pixel + 2 * even) * pick<twice>(w, w);
    };
    return pick<half>(two(first, weights), two(second, weights + taps));
  };
  const auto sum = [=]<int j, int k>() { return product.template operator()<j>() + product.template operator()<k>(); };
  if constexpr (taps == 4) return sum.template operator()<1, 2>() + sum.template operator()<0, 3>();
  return (sum.template operator()<0, 1>() + sum.template operator()<2, 3>()) + sum.template operator()<4, 5>();
}

template <int taps, int channels, class T> void acrossMany(const T* row, Range x, Taps<float> columns, float* out) {
  const int count = taps ? taps : 2 * columns.halfLength;
  row -= static_cast<ptrdiff_t>(count / 2 - 1) * channels;
  out -= static_cast<ptrdiff_t>(x.begin) * channels;
  const auto pixel = [&](int i) { return row + static_cast<ptrdiff_t>(columns.index[i]) * channels; };
  const auto exact = [&](int i) {
    const Vec<float> sum = pixelOf<taps, channels, channels>(pixel(i), columns.weightsOf(i), count);
    std::memcpy(out + static_cast<ptrdiff_t>(i) * channels, &sum, channels * sizeof(float));
  };
  int i = x.begin;
  if constexpr (channels == 2 && (taps == 4 || taps == 6) && std::is_same_v<T, float>) {
    for (; i + 2 <= x.end; i += 2)
      store(twoPixelsOf<taps>(pixel(i), pixel(i + 1), columns.weightsOf(i)), out + 2 * static_cast<ptrdiff_t>(i));
    if (i < x.end) exact(i);
    return;
  }
  // Fewer channels as four: the other samples belong to the next pixel, which replaces what they become.
  const Range safe = channels < 4 ? columns.withNext(x) : x;
  for (; i < safe.begin; ++i) exact(i);
  const auto asFour = [&](int i) {
    store(pixelOf<taps, channels, 4>(pixel(i), columns.weightsOf(i), count),
          out + static_cast<ptrdiff_t>(i) * channels);
  };
  if constexpr (taps == 2 || taps == 4 || taps == 6)  // the time of such short loops depends on where they come to lie
#pragma GCC unroll 4
    for (; i < safe.end; ++i) asFour(i);
  for (; i < safe.end; ++i) asFour(i);
  for (; i < x.end; ++i) exact(i);
}

// ---- Across, all forms

// A function of its own because that can be worth much time in the loop around it.
template <int taps, int channels, bool steady, class T>
[[gnu::noinline]] void acrossDirectly(const T* row, Range x, Taps<float> columns, float* out) {
  if constexpr (channels != 1)
    acrossMany<taps, channels>(row, x, columns, out);
  else if constexpr (taps == 2)
    acrossTwo(row, x, columns, out);
  else
    acrossOne<taps, steady>(row, x, columns, out);
}

// Integers that several pixels share become floats once, a part of the row at a time.
template <int taps, int channels, class T, bool steady = false>
void acrossInParts(const T* row, Range x, Taps<float> columns, float* out) {
  if constexpr (std::is_same_v<T, float>) return acrossDirectly<taps, channels, steady>(row, x, columns, out);
  constexpr int room = 2048, most = room / channels;
  constexpr float enough = taps == 2 ? 4 : 1.5f;  // how many taps must share a sample for this to pay
  alignas(16) float floats[room];
  const int taken = 2 * columns.halfLength;
  // The order of additions can depend on a pixel's place in a group of four, so no part ends within one.
  for (int length = (x.end - x.begin + 3) & ~3; !x.empty();) {
    const Range part{x.begin, std::min(x.begin + length, x.end)};
    const auto [low, high] = std::minmax(columns.index[part.begin], columns.index[part.end - 1]);
    const int first = low - columns.halfLength + 1, pixels = high - low + taken;
    if (pixels > most && length > 4) {
      length = (length / 2 + 3) & ~3;
      continue;
    }
    if (pixels > most || pixels * enough > static_cast<float>(taken) * part.length()) {
      constexpr int form = taps <= 6 ? taps : 0;  // filters with more rarely come here
      return acrossDirectly<form, channels, steady>(row, x, columns, out);
    }
    const T* from = row + static_cast<ptrdiff_t>(first) * channels;
    convertVector(from, floats, static_cast<size_t>(pixels) * channels);
    acrossDirectly<taps, channels, steady>(floats - static_cast<ptrdiff_t>(first) * channels, part, columns, out);
    out += part.length() * channels;
    x.begin = part.end;
  }
}

// ---- At the edges

// The order in which the products across are added.
template <int taps, int channels, class T> constexpr auto edgeOrder() {
  if constexpr (taps == 6)
    return channels == 1 ? std::array{0, 5, 1, 4, 2, 3} : std::array{0, 1, 2, 3, 4, 5};
  else
    return channels == 4 && sizeof(T) < 4 ? std::array{0, 1, 2, 3} : std::array{0, 3, 1, 2};
}

template <int taps, int channels, class T> void acrossEdge(const T* row, Range x, Taps<float> columns, float* out) {
  for (int i = x.begin; i < x.end; ++i) {
    const T* tap[taps];
    for (int k = 0; k < taps; ++k)
      tap[k] = row + static_cast<ptrdiff_t>(columns.clamp(columns.first(i) + k)) * channels;
    const float* weights = columns.weightsOf(i);
    for (int channel = 0; channel < channels; ++channel) {
      const auto sample = [&](int k) { return static_cast<float>(loadOne<T>(tap[k] + channel)); };
      constexpr auto order = edgeOrder<taps, channels, T>();
      float sum = sample(order[0]) * weights[order[0]];
      for (int k = 1; k < taps; ++k) sum += sample(order[k]) * weights[order[k]];
      *out++ = sum;
    }
  }
}

// ---- The choice

template <int channels, class T> auto across(int taps) {
  if constexpr (channels == 1) switch (taps) {
      case 8:
        return acrossInParts<8, 1, T>;
      case 10:
        return acrossInParts<10, 1, T>;
      case 12:
        return acrossInParts<12, 1, T>;
      case 14:
        return acrossInParts<14, 1, T>;
    }
  return taps == 2   ? acrossInParts<2, channels, T>
         : taps == 4 ? acrossInParts<4, channels, T>
         : taps == 6 ? acrossInParts<6, channels, T>
                     : acrossInParts<0, channels, T>;
}

template <int channels, class T> auto acrossEdge(int taps) {
  return taps == 4 ? acrossEdge<4, channels, T> : acrossEdge<6, channels, T>;
}

}  // namespace

// Only bytes come in pixels of two channels.
template <class T> constexpr int twoIfBytes = sizeof(T) == 1 ? 2 : 4;

template <class T> FloatRows<T> floatRows(int channels, int tapsAcross, int tapsDown) {
  return {channels == 1   ? across<1, T>(tapsAcross)
          : channels == 2 ? across<twoIfBytes<T>, T>(tapsAcross)
          : channels == 3 ? across<3, T>(tapsAcross)
                          : across<4, T>(tapsAcross),
          floatDown<T>(tapsAcross, tapsDown)};
}

FloatRows<uint8_t> steadyRows(int taps) {
  return {taps == 4 ? acrossInParts<4, 1, uint8_t, true> : acrossInParts<6, 1, uint8_t, true>,
          floatDown<uint8_t>(taps, taps)};
}

template <class T> FloatRows<T> floatEdgeRows(int channels, int taps) {
  return {channels == 1   ? acrossEdge<1, T>(taps)
          : channels == 2 ? acrossEdge<twoIfBytes<T>, T>(taps)
          : channels == 3 ? acrossEdge<3, T>(taps)
                          : acrossEdge<4, T>(taps),
          floatEdgeDown<T>(taps)};
}

template FloatRows<uint8_t> floatRows<uint8_t>(int, int, int);
template FloatRows<uint16_t> floatRows<uint16_t>(int, int, int);
template FloatRows<int16_t> floatRows<int16_t>(int, int, int);
template FloatRows<float> floatRows<float>(int, int, int);
template FloatRows<uint8_t> floatEdgeRows<uint8_t>(int, int);
template FloatRows<uint16_t> floatEdgeRows<uint16_t>(int, int);
template FloatRows<int16_t> floatEdgeRows<int16_t>(int, int);
template FloatRows<float> floatEdgeRows<float>(int, int);

}  // namespace ozri
