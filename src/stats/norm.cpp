// Norms of an image, of the difference of two, and of the difference relative to the second image.
#include "ozri/norm.h"

#include <algorithm>
#include <array>
#include <cfloat>
#include <cmath>
#include <limits>

#include "core/checks.h"
#include "core/fpstate.h"
#include "core/image.h"
#include "core/simd.h"
#include "stats/sums.h"

namespace ozri {
namespace {

enum Norm { Inf, L1, L2 };

template <int channels> using Values = std::array<double, channels>;

// ---- What a norm is made of: |a| of one image, |a - b| of two ----

// The type that holds every magnitude: the unsigned one, as |-32768| and 32767 - -32768 have no signed form.
template <class T>
using MagnitudeOf =
    typename std::conditional_t<std::is_same_v<T, float>, std::type_identity<T>, std::make_unsigned<T>>::type;

template <class V> auto distance(V a, V b) {
  using T = hn::TFromV<V>;
  if constexpr (std::is_same_v<T, float>)
    return hn::Abs(a - b);
  else if constexpr (std::is_signed_v<T>)
    return hn::BitCast(hn::RebindToUnsigned<hn::DFromV<V>>(), hn::Max(a, b) - hn::Min(a, b));
  else
    return hn::Or(hn::SaturatedSub(a, b), hn::SaturatedSub(b, a));
}
template <class V> auto distance(V a) {
  using T = hn::TFromV<V>;
  if constexpr (std::is_unsigned_v<T>)
    return a;
  else if constexpr (std::is_same_v<T, float>)
    return hn::Abs(a);
  else
    return distance(a, hn::Zero(hn::DFromV<V>()));
}

// ---- Largest magnitudes ----

// What is held stays only where it is larger, so a NaN gives way to what follows it.
template <int channels, class T> struct LargestMagnitudes {
  using M = MagnitudeOf<T>;
  using D = ExtremesTag<M>;
  static constexpr size_t lanes = hn::MaxLanes(D()), vectors = channels == 3 ? 3 : 1, step = vectors * lanes;
  hn::Vec<D> held[vectors];
  LargestMagnitudes() {
    for (auto& v : held) v = hn::Zero(D());
  }
  template <class Take, class... Src> void merge(Take take, const Src*... p) {
    for (size_t v = 0; v < vectors; ++v) held[v] = larger(held[v], distance(take(p + v * lanes)...));
  }
  // Whether no element can change anything any more.
  bool settled() const {
    if constexpr (std::is_same_v<T, float>) return false;
    const auto most = hn::Set(D(), std::numeric_limits<M>::max());
    return std::all_of(held, held + vectors, [=](auto v) { return hn::AllTrue(D(), v == most); });
  }
  // Inlined, it would make the compiler keep what is held in memory all along.
  [[gnu::noinline]] Values<channels> result() const {
    M all[step];
    for (size_t v = 0; v < vectors; ++v) hn::StoreU(held[v], D(), all + v * lanes);
    for (size_t i = channels; i < step; ++i)
      all[i % channels] = all[i % channels] > all[i] ? all[i % channels] : all[i];
    Values<channels> result;
    std::copy_n(all, channels, result.begin());
    return result;
  }
};

template <int channels, class T, class... Src> Values<channels> largestMagnitudes(RoiSize size, Image<Src>... images) {
  constexpr size_t step = LargestMagnitudes<channels, T>::step;
  const size_t length = static_cast<size_t>(size.width) * channels;
  const int some = 1 + static_cast<int>(0x10000 / length);  // rows between two looks at whether more are needed
  LargestMagnitudes<channels, T> all;
  for (int y = 0, rows; y < size.height && !all.settled(); y += rows) {
    rows = std::min(some, size.height - y);
    runRows(
        length, rows,
        [&](size_t n, const Src*... row) {
          auto own = all;  // a copy, which stays in registers
          const ExtremesTag<T> tag;
          const auto whole = [=](const T* p) { return hn::LoadU(tag, p); };
          size_t i = 0;
#pragma GCC unroll 4
          for (; i + step <= n; i += step) own.merge(whole, (row + i)...);
          const size_t left = n - i;
          if (left > 0 && channels != 3)
            own.merge([=](const T* p) { return firstOf(tag, p, left); }, (row + i)...);
          else if (left > 0)
            own.merge(whole, withZeros<step>(row + i, left).data()...);
          all = own;
        },
        Image(images.row(y), images.step)...);
  }
  return all.result();
}

}  // namespace
}  // namespace ozri

namespace ozri::wide {
namespace {

// ---- Exact sums over integers ----

template <class T, int channels> struct Magnitudes : Elements<MagnitudeOf<T>, channels> {
  template <class... V> auto operator()(int vector, V... v) const {
    return Elements<MagnitudeOf<T>, channels>::operator()(vector, distance(v...));
  }
};

template <class T, int channels> struct Squares : Products<MagnitudeOf<T>, channels> {
  template <class... V> auto operator()(int vector, V... v) const {
    const auto magnitudes = distance(v...);
    return Products<MagnitudeOf<T>, channels>::operator()(vector, magnitudes, magnitudes);
  }
};

}  // namespace
}  // namespace ozri::wide

namespace ozri {
namespace {

// ---- Sums over floats. Fixed: their order ----

// In floats: partial sums run through a tile and take every fourth column each. Four channels have one sum each.
template <Norm norm, int channels> struct SumInFloats {
  static constexpr size_t vectors = channels == 4 ? 1 : channels;
  Vec<float> sums[vectors];
  SumInFloats() {
    for (auto& v : sums) v = zero<float>();
  }
  void add(size_t v, Vec<float> distance) { sums[v] = sums[v] + (norm == L2 ? distance * distance : distance); }

  Values<channels> result() const {
    float partial[4 * vectors];
    for (size_t v = 0; v < vectors; ++v) store(sums[v], partial + 4 * v);
    Values<channels> result;
    for (int c = 0; c < channels; ++c) {
      auto p = [&](int column) { return partial[column * channels + c]; };
      if constexpr (channels == 1)
        result[c] = (p(0) + p(1)) + (p(2) + p(3));
      else if constexpr (channels == 3)
        result[c] = (p(1) + p(3)) + (p(0) + p(2));
      else
        result[c] = p(0);
    }
    return result;
  }
};

// visit(v, vector of each image) for the v-th of the vectors above. What remains of a row begins again at the first
// one, two pixels and then a single one.
template <int channels, class Visit, class... Src> void inFours(RoiSize size, Visit visit, Image<Src>... images) {
  constexpr size_t vectors = SumInFloats<L1, channels>::vectors;
  for (int y = 0; y < size.height; ++y) {
    int x = 0;
    auto at = [&](auto image, size_t v) { return image.row(y) + static_cast<size_t>(x) * channels + 4 * v; };
#pragma GCC unroll 2
    for (const int whole = vectors * 4 / channels; x + whole <= size.width; x += whole)
      for (size_t v = 0; v < vectors; ++v) visit(v, load(at(images, v))...);
    const auto some = [&]<int pixels>() __attribute__((always_inline)) {
      constexpr size_t n = pixels * channels;
      if (x + pixels > size.width) return;
      visit(0, firstOf(at(images, 0), std::min<size_t>(n, 4))...);
      if constexpr (n > 4) visit(1, firstOf(at(images, 1), n - 4)...);
      x += pixels;
    };
    if constexpr (channels < 4) some.template operator()<2>(), some.template operator()<1>();
  }
}

// The sums of what add(sums, v, vector of each image) adds up.
template <Norm norm, int channels, size_t count, class Add, class... Src>
std::array<Values<channels>, count> sumsInFloats(RoiSize size, Add add, Image<Src>... images) {
  std::array<Values<channels>, count> all{};
  const int width = std::min(size.width, mostInFloats);
  inTiles<channels>(
      size, {width, mostInFloats / width},
      [&](RoiSize tile, auto... part) {
        SumInFloats<norm, channels> sums[count];
        inFours<channels>(
            tile, [&](size_t v, auto... x) { add(sums, v, x...); }, part...);
#pragma GCC unroll 2  // or the sums lie in memory all along
        for (size_t i = 0; i < count; ++i) addTo(all[i], sums[i].result());
      },
      images...);
  return all;
}

template <Norm norm> double term(float a) { return norm == L1 ? std::fabs(a) : double(a) * a; }
template <Norm norm> double term(float a, float b) {
  const double difference = double(a) - b;
  return norm == L1 ? std::fabs(a - b) : difference * difference;
}

// visit(column in turn, channel, element of each image) for every element: columns take 0 and 1 in turn, or all 0.
template <int turns, int channels, class Visit, class... Src>
void oneByOne(RoiSize size, Visit visit, Image<Src>... images) {
  for (int y = 0; y < size.height; ++y) {
    auto pixel = [&](int turn, int x) {
      for (int c = 0; c < channels; ++c)
        visit(turn, c, loadOne<float>(images.row(y) + static_cast<size_t>(x) * channels + c)...);
    };
    int x = 0;
    for (; x + turns <= size.width; x += turns)
      for (int turn = 0; turn < turns; ++turn) pixel(turn, x + turn);
    if (x < size.width) pixel(0, x);
  }
}

// In doubles: one sum, or one for even and one for odd columns.
template <Norm norm, int turns, int channels, class... Src>
Values<channels> sumInDoubles(RoiSize size, Image<Src>... images) {
  Values<channels> sums[2] = {};
  oneByOne<turns, channels>(
      size, [&](int turn, int c, auto... x) { sums[turn][c] += term<norm>(x...); }, images...);
  for (int c = 0; c < channels; ++c) sums[0][c] = sums[1][c] + sums[0][c];
  return sums[0];
}

// The sums of the difference and of the second image. Each addition waits for the one before, so two sums at a time
// take no longer than one.
template <Norm norm, int channels>
std::array<Values<channels>, 2> relativeSums(RoiSize size, AlgorithmHint hint, Image<const float> first,
                                             Image<const float> second) {
  if (hint == HintAccurate) {
    std::array<Values<channels>, 2> sums{};
    oneByOne<1, channels>(
        size,
        [&](int, int c, float a, float b) {
          sums[0][c] += term<norm>(a, b);
          sums[1][c] += term<norm>(b);
        },
        first, second);
    return sums;
  }
  return sumsInFloats<norm, channels, 2>(
      size,
      [](auto& sums, size_t v, Vec<float> a, Vec<float> b) {
        sums[0].add(v, distance(a, b));
        sums[1].add(v, distance(b));
      },
      first, second);
}

// ---- The norms ----

// 63 bits hold the squares of 2^31 - 1 words, so larger images go in parts. Inlined, this would slow down the others.
template <int channels, class Terms, class... T>
[[gnu::noinline]] Values<channels> sumInParts(RoiSize size, Terms terms, Image<T>... images) {
  Values<channels> sums{};
  inTiles<channels>(
      size, {size.width, INT32_MAX / size.width},
      [&](RoiSize tile, auto... part) { addTo(sums, wide::sumOfTerms<channels>(tile, terms, part...)); }, images...);
  return sums;
}

// What is left to do for an L2 norm is its root.
template <Norm norm, int channels, class T, class... More>
Values<channels> total(RoiSize size, AlgorithmHint hint, Image<const T> image, Image<More>... more) {
  if constexpr (norm == Inf) {
    return largestMagnitudes<channels, T>(size, image, more...);
  } else if constexpr (std::is_same_v<T, float>) {
    constexpr bool difference = sizeof...(more) == 1;
    if (hint != HintAccurate)
      return sumsInFloats<norm, channels, 1>(
          size, [](auto& sums, size_t v, auto... x) { sums[0].add(v, distance(x...)); }, image, more...)[0];
    if constexpr (channels == 1 && norm == L1 && !difference)
      return {sumFourWays(image.first, image.step, size, [](float v) { return std::fabs(v); })};
    constexpr int turns = channels == 1 && difference != (norm == L2) ? 2 : 1;
    return sumInDoubles<norm, turns, channels>(size, image, more...);
  } else if constexpr (norm == L1 && std::is_unsigned_v<T> && sizeof...(more) == 0) {
    return sumsOf<channels>(image.first, image.step, size);
  } else {
    using Terms = std::conditional_t<norm == L1, wide::Magnitudes<T, channels>, wide::Squares<T, channels>>;
    if (sizeof(T) == 2 && int64_t{size.width} * size.height > INT32_MAX)
      return sumInParts<channels>(size, Terms(), image, more...);
    const auto exact = wide::sumOfTerms<channels>(size, Terms(), image, more...);
    Values<channels> result;
    std::copy(exact.begin(), exact.end(), result.begin());
    return result;
  }
}

template <size_t channels> std::array<double, channels> roots(std::array<double, channels> squares) {
  for (double& value : squares) value = std::sqrt(value);
  return squares;
}

template <Norm norm, int channels, class T, class... More>
Values<channels> measure(RoiSize size, AlgorithmHint hint, Image<const T> image, Image<More>... more) {
  // Bytes are squared in strips, and the strips' norms are put together like elements.
  constexpr int strip = 32768;
  if constexpr (norm == L2 && sizeof(T) == 1)
    if (size.width > strip) {
      Values<channels> squares{};
      inTiles<channels>(
          size, {strip, size.height},
          [&](RoiSize part, auto... images) {
            auto norms = measure<norm, channels>(part, hint, images...);
            for (double& value : norms) value *= value;
            addTo(squares, norms);
          },
          image, more...);
      return roots(squares);
    }
  const auto result = total<norm, channels>(size, hint, image, more...);
  return norm == L2 ? roots(result) : result;
}

// Images of 16u elements have their steps looked at before their size.
template <class T, class... Step> Status measures(RoiSize size, Step... step) {
  return std::is_same_v<T, uint16_t> ? firstError({steps(step...), sides(size)})
                                     : firstError({sides(size), steps(step...)});
}

template <Norm norm, int channels, class T>
Status normOf(const T* src, int srcStep, RoiSize size, double* value, AlgorithmHint hint = HintNone) {
  if constexpr (norm == L1 && std::is_same_v<T, uint16_t>)
    if (Status s = steps(srcStep)) return s;
  if (Status s = firstError({pointers(src, value), measures<T>(size, srcStep)})) return s;
  const auto result = measure<norm, channels>(size, hint, Image(src, srcStep));
  std::memcpy(value, result.data(), sizeof result);
  return StatusOk;
}

template <Norm norm, int channels, class T>
Status normOfDifference(const T* src1, int src1Step, const T* src2, int src2Step, RoiSize size, double* value,
                        AlgorithmHint hint = HintNone) {
  if (Status s = firstError({pointers(src1, src2, value), measures<T>(size, src1Step, src2Step)})) return s;
  const auto result = measure<norm, channels>(size, hint, Image(src1, src1Step), Image(src2, src2Step));
  std::memcpy(value, result.data(), sizeof result);
  return StatusOk;
}

template <Norm norm, int channels, class T>
Status relativeNorm(const T* src1, int src1Step, const T* src2, int src2Step, RoiSize size, double* value,
                    AlgorithmHint hint = HintNone) {
  if (Status s = firstError({pointers(src1, src2, value), measures<T>(size, src1Step, src2Step)})) return s;
  const QuietScope scope;
  const Image first(src1, src1Step), second(src2, src2Step);
  constexpr bool floats = std::is_same_v<T, float>;
  // Fixed: some L2 forms take one root of the quotient, and the others a quotient of roots: their last bits differ.
  const bool oneRoot =
      norm == L2 && (channels == 1 || std::is_same_v<T, uint16_t> || (floats && channels == 4 && hint != HintAccurate));
  const auto [numerator, divisor] = [&]() -> std::array<Values<channels>, 2> {
    if constexpr (floats && norm != Inf) {
      const auto sums = relativeSums<norm, channels>(size, hint, first, second);
      if (norm == L1 || oneRoot) return sums;
      return {roots(sums[0]), roots(sums[1])};
    } else {
      auto of = [&](auto... images) {
        return oneRoot ? total<norm, channels>(size, hint, images...) : measure<norm, channels>(size, hint, images...);
      };
      return {of(first, second), of(second)};
    }
  }();
  Status status = StatusOk;
  for (int c = 0; c < channels; ++c) {
    double quotient = numerator[c] / divisor[c];
    if (oneRoot) quotient = std::sqrt(quotient);
    // NaN divides like a number only here.
    const bool divides = divisor[c] >= DBL_MIN || (norm == Inf && channels == 1 && std::isnan(divisor[c]));
    if (!divides) {
      constexpr double infinity = std::numeric_limits<double>::infinity();
      quotient = numerator[c] < DBL_MIN ? std::copysign(std::numeric_limits<double>::quiet_NaN(), -1.0) : infinity;
      status = StatusWarnDivByZero;
    }
    storeOne<double>(quotient, value + c);
  }
  return status;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

#define NORMS(norm, type, T, channels, ...)                                                                            \
  extern "C" Status ozriNorm_##norm##_##type##_C##channels##R(const T* src, int32_t srcStep, RoiSize roiSize,          \
                                                              double* value __VA_OPT__(, AlgorithmHint) __VA_ARGS__) { \
    return normOf<norm, channels>(src, srcStep, roiSize, value __VA_OPT__(, ) __VA_ARGS__);                            \
  }                                                                                                                    \
  extern "C" Status ozriNormDiff_##norm##_##type##_C##channels##R(                                                     \
      const T* src1, int32_t src1Step, const T* src2, int32_t src2Step, RoiSize roiSize,                               \
      double* value __VA_OPT__(, AlgorithmHint) __VA_ARGS__) {                                                         \
    return normOfDifference<norm, channels>(src1, src1Step, src2, src2Step, roiSize,                                   \
                                            value __VA_OPT__(, ) __VA_ARGS__);                                         \
  }                                                                                                                    \
  extern "C" Status ozriNormRel_##norm##_##type##_C##channels##R(                                                      \
      const T* src1, int32_t src1Step, const T* src2, int32_t src2Step, RoiSize roiSize,                               \
      double* value __VA_OPT__(, AlgorithmHint) __VA_ARGS__) {                                                         \
    return relativeNorm<norm, channels>(src1, src1Step, src2, src2Step, roiSize, value __VA_OPT__(, ) __VA_ARGS__);    \
  }
// Only sums of floats take a hint.
#define ALL_NORMS(type, T, channels, ...) \
  NORMS(Inf, type, T, channels) NORMS(L1, type, T, channels, __VA_ARGS__) NORMS(L2, type, T, channels, __VA_ARGS__)
ALL_NORMS(8u, uint8_t, 1)
ALL_NORMS(8u, uint8_t, 3)
ALL_NORMS(8u, uint8_t, 4)
ALL_NORMS(16u, uint16_t, 1)
ALL_NORMS(16u, uint16_t, 3)
ALL_NORMS(16u, uint16_t, 4)
ALL_NORMS(16s, int16_t, 1)
ALL_NORMS(16s, int16_t, 3)
ALL_NORMS(16s, int16_t, 4)
ALL_NORMS(32f, float, 1, hint)
ALL_NORMS(32f, float, 3, hint)
ALL_NORMS(32f, float, 4, hint)
