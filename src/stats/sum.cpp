// Sums and means of images, one for each channel.
#include "ozri/sum.h"

#include "core/checks.h"
#include "core/image.h"
#include "stats/sums.h"

namespace ozri {
namespace {

// Pixels at even columns go straight to the running sums, those at odd columns to a second set
// that starts at zero in each row and joins at its end. In a row of 5 the running sums take pixels
// 0 and 2, then the total of 1 and 3, then pixel 4. Another order would round differently.
std::array<double, 3> accurateSum3(const float* src, ptrdiff_t step, RoiSize size) {
  std::array<double, 3> sums{};
  for (int y = 0; y < size.height; ++y) {
    const float* row = Image(src, step).row(y);
    auto add = [row](std::array<double, 3>& to, int x) {
      for (int c = 0; c < 3; ++c) to[c] += loadOne<float>(row + static_cast<size_t>(x) * 3 + c);
    };
    std::array<double, 3> odd{};
    for (int x = 0; x + 2 <= size.width; x += 2) add(sums, x), add(odd, x + 1);
    if (size.width >= 2)
      for (int c = 0; c < 3; ++c) sums[c] += odd[c];
    if (size.width & 1) add(sums, size.width - 1);
  }
  return sums;
}

// A pixel fills one vector of four floats, so a channel keeps its lane from the first row to the
// last. Widened, the four lanes take two vectors of doubles.
std::array<double, 4> accurateSum4(const float* src, ptrdiff_t step, RoiSize size) {
  Pair<double> sums{zero<double>(), zero<double>()};
  for (int y = 0; y < size.height; ++y) {
    const float* row = Image(src, step).row(y);
    for (int x = 0; x < size.width; ++x, row += 4) sums = sums + widen(load(row));
  }
  std::array<double, 4> all;
  store(sums.low, all.data()), store(sums.high, all.data() + 2);
  return all;
}

// Each row in floats, and the rows in doubles.
template <int channels> std::array<double, channels> sumTile(const float* src, ptrdiff_t step, RoiSize size);

// Four vectors take sixteen columns in turn. They are put together at the end of each row, and
// only then does the row reach the total in doubles.
template <> std::array<double, 1> sumTile<1>(const float* src, ptrdiff_t step, RoiSize size) {
  double total = 0;
  for (int y = 0; y < size.height; ++y) {
    const float* p = Image(src, step).row(y);
    size_t left = static_cast<size_t>(size.width);
    Vec<float> a = zero<float>(), b = a, c = a, d = a;
    for (; left >= 16; left -= 16, p += 16)
      a = a + load(p), b = b + load(p + 4), c = c + load(p + 8), d = d + load(p + 12);
    // Fewer than sixteen are left, so each of these runs occurs at most once. With 23 columns, a
    // to d take 0 to 15, c takes 16 to 19, d takes 20 and 21, and c takes 22.
    if (left >= 8) a = a + load(p), b = b + load(p + 4), left -= 8, p += 8;
    if (left >= 4) c = c + load(p), left -= 4, p += 4;
    if (left >= 2) d = d + firstOf(p, 2), left -= 2, p += 2;
    if (left >= 1) c = c + firstOf(p, 1);
    float s[4];
    store((a + b) + (c + d), s);
    // A pair of lanes is added in float before the total takes it in double. Adding the lanes to
    // the total one by one would round differently.
    total += s[0] + s[2];
    total += s[1] + s[3];
  }
  return {total};
}

// Four pixels fill three vectors: x, y and z hold the channels 0120, 1201 and 2012.
template <> std::array<double, 3> sumTile<3>(const float* src, ptrdiff_t step, RoiSize size) {
  std::array<double, 3> totals{};
  for (int row = 0; row < size.height; ++row) {
    const float* p = Image(src, step).row(row);
    size_t left = static_cast<size_t>(size.width) * 3;
    Vec<float> sums[3] = {zero<float>(), zero<float>(), zero<float>()};
    for (; left >= 12; left -= 12, p += 12)
      for (int v = 0; v < 3; ++v) sums[v] = sums[v] + load(p + 4 * v);
    // At most three pixels are left, that is 9 floats, so v stays below 3. Two pixels put four
    // floats into sums[0] and two into sums[1], in the lanes where whole blocks have the same
    // channels.
    for (int v = 0; left > 0; ++v) {
      const size_t taken = std::min<size_t>(left, 4);
      sums[v] = sums[v] + firstOf(p, taken);
      left -= taken, p += taken;
    }
    float x[4], y[4], z[4];
    store(sums[0], x), store(sums[1], y), store(sums[2], z);
    // Channel 0 lies at x[0], x[3], y[2] and z[1], which come from pixels 0 to 3 of a block. In
    // all three channels pixels 1 and 3 make one pair, and 0 and 2 the other.
    totals[0] += (x[3] + z[1]) + (y[2] + x[0]);
    totals[1] += (y[3] + x[1]) + (z[2] + y[0]);
    totals[2] += (z[3] + y[1]) + (x[2] + z[0]);
  }
  return totals;
}

template <> std::array<double, 4> sumTile<4>(const float* src, ptrdiff_t step, RoiSize size) {
  std::array<double, 4> totals{};
  for (int y = 0; y < size.height; ++y) {
    const float* p = Image(src, step).row(y);
    Vec<float> even = zero<float>(), odd = even;
    int x = 0;
    for (; x + 2 <= size.width; x += 2, p += 8) even = even + load(p), odd = odd + load(p + 4);
    // With an odd width the last pixel joins the even ones. It has four floats, so a full load
    // stays within the row.
    if (x < size.width) even = even + load(p);
    float row[4];
    store(even + odd, row);
    for (int c = 0; c < 4; ++c) totals[c] += row[c];
  }
  return totals;
}

// Tiles are limited in width but not in height, since sumTile starts its float sums anew in each
// row. A width of 100000 gives tiles of 65536 and 34464 columns.
template <int channels> std::array<double, channels> fastSum(const float* src, ptrdiff_t step, RoiSize size) {
  std::array<double, channels> sums{};
  inTiles<channels>(
      size, {mostInFloats, size.height},
      [&](RoiSize tile, Image<const float> part) { addTo(sums, sumTile<channels>(part.first, part.step, tile)); },
      Image(src, step));
  return sums;
}

}  // namespace

template <int channels, class T>
std::array<double, channels> sumsOf(const T* src, ptrdiff_t step, RoiSize size, [[maybe_unused]] AlgorithmHint hint) {
  // Integers are summed exactly in 64 bits and converted once at the end, so the hint makes no
  // difference to them.
  if constexpr (std::is_integral_v<T>) {
    const auto exact = wide::sumOfTerms<channels>(size, wide::Elements<T, channels>(), Image(src, step));
    std::array<double, channels> sums;
    std::copy(exact.begin(), exact.end(), sums.begin());
    return sums;
  } else if (hint != HintAccurate) {
    return fastSum<channels>(src, step, size);
  } else if constexpr (channels == 1) {
    return {sumFourWays(src, step, size, [](float v) { return v; })};
  } else if constexpr (channels == 3) {
    return accurateSum3(src, step, size);
  } else {
    return accurateSum4(src, step, size);
  }
}
// The header declares sumsOf without a body, so callers elsewhere link to the instances made here.
// Another element type or number of channels needs another instance.
#define OZRI_SUMS_OF(T)                                                                  \
  template std::array<double, 1> sumsOf<1>(const T*, ptrdiff_t, RoiSize, AlgorithmHint); \
  template std::array<double, 3> sumsOf<3>(const T*, ptrdiff_t, RoiSize, AlgorithmHint); \
  template std::array<double, 4> sumsOf<4>(const T*, ptrdiff_t, RoiSize, AlgorithmHint);
OZRI_SUMS_OF(uint8_t)
OZRI_SUMS_OF(uint16_t)
OZRI_SUMS_OF(int16_t)
OZRI_SUMS_OF(float)

namespace {

template <int channels, class T>
Status sum(const T* src, int step, RoiSize size, double* result, AlgorithmHint hint = HintNone) {
  if (Status s = firstError({pointers(src, result), sides(size)})) return s;
  const auto sums = sumsOf<channels>(src, step, size, hint);
  // Copied as bytes, so result needn't be aligned for doubles. It gets one for each channel, and
  // nothing if a check has failed.
  std::memcpy(result, sums.data(), sizeof sums);
  return StatusOk;
}

template <int channels, class T>
Status mean(const T* src, int step, RoiSize size, double* result, AlgorithmHint hint = HintNone) {
  if (Status s = firstError({pointers(src, result), sides(size)})) return s;
  const auto means = meansOf<channels>(src, step, size, hint);
  std::memcpy(result, means.data(), sizeof means);
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// The optional last argument names the hint, which becomes a parameter and is passed on. Without
// it the default of the function, HintNone, applies.
#define SUM(name, T, function, ...)                                                \
  extern "C" Status name(const T* src, int32_t srcStep, RoiSize roiSize,           \
                         double* result __VA_OPT__(, AlgorithmHint) __VA_ARGS__) { \
    return function(src, srcStep, roiSize, result __VA_OPT__(, ) __VA_ARGS__);     \
  }
SUM(ozriSum_8u_C1R, uint8_t, ozri::sum<1>)
SUM(ozriSum_8u_C3R, uint8_t, ozri::sum<3>)
SUM(ozriSum_8u_C4R, uint8_t, ozri::sum<4>)
SUM(ozriSum_16u_C1R, uint16_t, ozri::sum<1>)
SUM(ozriSum_16u_C3R, uint16_t, ozri::sum<3>)
SUM(ozriSum_16u_C4R, uint16_t, ozri::sum<4>)
SUM(ozriSum_16s_C1R, int16_t, ozri::sum<1>)
SUM(ozriSum_16s_C3R, int16_t, ozri::sum<3>)
SUM(ozriSum_16s_C4R, int16_t, ozri::sum<4>)
SUM(ozriSum_32f_C1R, float, ozri::sum<1>, hint)
SUM(ozriSum_32f_C3R, float, ozri::sum<3>, hint)
SUM(ozriSum_32f_C4R, float, ozri::sum<4>, hint)

SUM(ozriMean_8u_C1R, uint8_t, ozri::mean<1>)
SUM(ozriMean_8u_C3R, uint8_t, ozri::mean<3>)
SUM(ozriMean_8u_C4R, uint8_t, ozri::mean<4>)
SUM(ozriMean_16u_C1R, uint16_t, ozri::mean<1>)
SUM(ozriMean_16u_C3R, uint16_t, ozri::mean<3>)
SUM(ozriMean_16u_C4R, uint16_t, ozri::mean<4>)
SUM(ozriMean_16s_C1R, int16_t, ozri::mean<1>)
SUM(ozriMean_16s_C3R, int16_t, ozri::mean<3>)
SUM(ozriMean_16s_C4R, int16_t, ozri::mean<4>)
SUM(ozriMean_32f_C1R, float, ozri::mean<1>, hint)
SUM(ozriMean_32f_C3R, float, ozri::mean<3>, hint)
SUM(ozriMean_32f_C4R, float, ozri::mean<4>, hint)
