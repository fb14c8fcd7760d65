// The Wiener filter: a pixel keeps of its distance from the mean around it the part by which the variance there exceeds
// the noise's.
#include "ozri/wiener.h"

#include <algorithm>
#include <limits>

#include "border/surroundings.h"
#include "convert/rows.h"
#include "convert/storerow.h"
#include "core/channels.h"
#include "core/checks.h"
#include "core/fpstate.h"
#include "core/record.h"
#include "filter/masks.h"

namespace ozri {
namespace {

// Rows of an image as floats, whatever its elements are.
struct FloatRows {
  Image<const char> image;
  size_t element;
  void (*convert)(const void* from, float* to, size_t n);

  template <class T>
  explicit FloatRows(Image<const T> src)
      : image(reinterpret_cast<const char*>(src.first), src.step),
        element(sizeof(T)),
        convert([](const void* from, float* to, size_t n) { convertVector(static_cast<const T*>(from), to, n); }) {}
  void read(int x, int y, float* to, size_t n) const { convert(image.row(y) + x * ptrdiff_t(element), to, n); }
};

// Some elements of a row: the means of the windows around them, and their variances times the number of pixels.
struct LocalStatistics {
  static constexpr int most = 256;
  float mean[most], variance[most];

  // rows begin at the leftmost element under the first window, number x. Sums are made anew for every row, so that one
  // element that isn't finite spoils only the windows that it is in.
  //
  // The squares of bright words and floats would leave no digits for how little these vary. So columns count from their
  // first element, and windows from that of their first column. Sums of bytes are exact without.
  template <bool relative>
  [[gnu::noinline]] void find(const FloatRows& rows, int x, int y, int n, RoiSize mask, int channels) {
    constexpr int step = wide::lanes<float>;
    const float height = static_cast<float>(mask.height), share = 1 / (static_cast<float>(mask.width) * height);
    float from[most] = {};
    std::fill_n(mean, most, 0.f), std::fill_n(variance, most, 0.f);
    for (int column = 0; column < mask.width; column += atOnce) {
      const int columns = std::min(mask.width - column, atOnce), used = n + (columns - 1) * channels;
      float first[length], sum[length], squares[length], row[length];
      std::fill_n(sum, used + step, 0.f), std::fill_n(squares, used + step, 0.f);
      const auto read = [&](int k, float* to) {
        rows.read(x + column * channels, y + k, to, static_cast<size_t>(used));
        std::fill_n(to + used, step, 0.f);
      };
      if (relative) read(0, first);
      if (relative && column == 0) std::copy_n(first, n, from);
      for (int k = relative; k < mask.height; ++k) {
        read(k, row);
        for (int i = 0; i < used; i += step) {
          auto value = wide::load(row + i);
          if constexpr (relative) value = value - wide::load(first + i);
          wide::store(wide::load(sum + i) + value, sum + i);
          wide::store(wide::load(squares + i) + value * value, squares + i);
        }
      }
      for (int i = 0; i < n; i += step) {
        auto total = wide::load(mean + i), spread = wide::load(variance + i);
        const auto start = wide::load(from + i);
        for (int at = i; at < i + columns * channels; at += channels) {
          const auto here = wide::load(sum + at);
          if constexpr (relative) {
            const auto apart = wide::load(first + at) - start, all = here + wide::splat(height) * apart;
            total = total + all, spread = spread + (wide::load(squares + at) + apart * (here + all));
          } else {
            total = total + here, spread = spread + wide::load(squares + at);
          }
        }
        wide::store(total, mean + i), wide::store(spread, variance + i);
      }
    }
    for (int i = 0; i < n; ++i) variance[i] -= mean[i] * mean[i] * share, mean[i] = from[i] + mean[i] * share;
  }

 private:
  static constexpr int atOnce = 17, length = most + atOnce * 4 + 8;
};

template <class T> class Wiener {
 public:
  // src points to the leftmost and topmost element under the windows.
  Wiener(AnyLayout layout, Image<const T> src, RoiSize size, RoiSize mask)
      : channels(layout.channels), written(layout.written), rows(src), size(size), mask(mask) {}

  // The mean of the variances, for each channel.
  void estimate(float* noise) const {
    double total[4] = {};
    each([&](const LocalStatistics& local, int, int, int n) {
      for (int c = 0; c < channels; ++c)
        for (int i = c; i < n; i += channels) total[c] += std::max(0.f, local.variance[i]);
    });
    for (int c = 0; c < written; ++c) noise[c] = static_cast<float>(total[c] / size.width / size.height);
  }

  void filter(Image<const T> centre, Image<T> dst, const float* noise) const {
    constexpr int most = LocalStatistics::most;
    float limits[most];  // alpha as the last colour: without noise it might divide 0 by 0
    for (int i = 0; i < most; ++i) limits[i] = noise[std::min(i % channels, written - 1)];
    each([&](const LocalStatistics& local, int y, int x, int n) {
      float from[most] = {};
      T result[most];
      convertVector(centre.row(y) + x, from, static_cast<size_t>(n));
      writeRow(static_cast<size_t>(n), result, [&](size_t i) {
        const auto mean = load(local.mean + i), limit = load(limits + i),
                   variance = larger(limit, load(local.variance + i));
        return mean + (variance - limit) / variance * (load(from + i) - mean);
      });
      if (written < channels)
        moveChannels<T, 4, 4, 3>(reinterpret_cast<const uint8_t*>(result), reinterpret_cast<uint8_t*>(dst.row(y) + x),
                                 static_cast<size_t>(n / channels));
      else
        std::memcpy(static_cast<void*>(dst.row(y) + x), result, n * sizeof(T));
    });
  }

 private:
  // take(statistics, row, first element, number of elements) for all of the image.
  template <class Take> void each(Take take) const {
    LocalStatistics local;
    const int pixels = channels == 1 ? 256 : 64;
    for (int y = 0; y < size.height; ++y)
      for (int x = 0; x < size.width; x += pixels) {
        const int n = std::min(size.width - x, pixels) * channels;
        local.find<(sizeof(T) > 1)>(rows, x * channels, y, n, mask, channels);
        take(local, y, x * channels, n);
      }
  }

  const int channels, written;
  const FloatRows rows;
  const RoiSize size, mask;
};

Status checkMask(RoiSize mask) { return require(mask.width > 1 && mask.height > 1, StatusMaskSizeError); }

// The square of the range of values; of floats that of the finite ones in the image, with all that its windows reach.
float squaredRange(Image<const uint8_t>, RoiSize, AnyLayout) { return 255.f * 255.f; }
float squaredRange(Image<const int16_t>, RoiSize, AnyLayout) { return 65535.f * 65535.f; }
float squaredRange(Image<const float> image, RoiSize size, AnyLayout layout) {
  constexpr float end = std::numeric_limits<float>::max();
  constexpr size_t step = wide::lanes<float>;
  const size_t n = size_t(size.width) * layout.channels;
  auto least = wide::splat(end), greatest = wide::splat(-end);
  const auto merge = [&](const float* p) {
    auto v = wide::load(p);
    if (layout.written < layout.channels) v = hn::Or(v, wide::everyFourth<float>());  // no number
    const auto counts = hn::IsFinite(v);
    least = smaller(least, hn::IfThenElse(counts, v, least));
    greatest = larger(greatest, hn::IfThenElse(counts, v, greatest));
  };
  for (int y = 0; y < size.height; ++y) {
    const float* const row = image.row(y);
    if (n < step) {
      float all[step];
      for (size_t i = 0; i < step; ++i) all[i] = loadOne<float>(row + i % n);
      merge(all);
      continue;
    }
    for (size_t x = 0; x + step < n; x += step) merge(row + x);
    merge(row + n - step);
  }
  const wide::Tag<float> all;
  const float range = hn::GetLane(hn::MaxOfLanes(all, greatest)) - hn::GetLane(hn::MinOfLanes(all, least));
  return range > 0 ? range * range : 0;
}

template <class T>
Status wiener(AnyLayout layout, const T* src, int srcStep, T* dst, int dstStep, RoiSize size, RoiSize mask,
              Point anchor, float* noise, void* buffer) {
  const auto [channels, written, given] = layout;
  if (Status s = firstError({pointers(src, dst, noise, buffer), sides(size), checkMask(mask), anchorIn(mask, anchor),
                             steps(srcStep, dstStep)}))
    return s;
  bool unknown = false;
  for (int c = 0; c < given; ++c) {
    if (!(noise[c] >= 0 && noise[c] < 1)) return StatusNoiseError;
    unknown |= noise[c] < 0x1p-23f;
  }

  const NearestScope nearest;
  const Image centre(src, srcStep);
  const Image first(
      centre.row(anchor.y + 1 - mask.height) + static_cast<ptrdiff_t>(anchor.x + 1 - mask.width) * channels, srcStep);
  const float range = squaredRange(first, {size.width + mask.width - 1, size.height + mask.height - 1}, layout);
  const float pixels = static_cast<float>(mask.width) * static_cast<float>(mask.height);
  const Wiener<T> windows(layout, first, size, mask);
  float level[4];  // in the unit of the statistics
  if (unknown) windows.estimate(level);
  bool negligible = false;
  for (int c = 0; c < given; ++c) {
    if (unknown)
      noise[c] = range > 0 ? level[c] / pixels / range : 0;
    else
      level[c] = noise[c] * range * pixels;
    level[c] = std::min(level[c], std::numeric_limits<float>::max());  // of infinity, no part would be left to take
    negligible |= level[c] < 0x1p-23f;
  }
  if (negligible) {
    using Copy = Clamped<T, T>;
    const auto copy = written < channels ? convertRows<true, T, T, Copy> : convertRows<false, T, T, Copy>;
    copy(size_t(size.width) * channels, size.height, centre, Image(dst, dstStep), Copy());
  } else {
    windows.filter(centre, Image(dst, dstStep), level);
  }
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// Fixed: room for four rows of floats, of which nothing is used.
extern "C" Status ozriFilterWienerGetBufferSize(RoiSize roiSize, RoiSize maskSize, int32_t numChannels,
                                                int32_t* bufferSize) {
  if (Status s = firstError({pointers(bufferSize), sides(roiSize),
                             require(numChannels == 1 || numChannels == 3 || numChannels == 4, StatusChannelCountError),
                             checkMask(maskSize)}))
    return s;
  const int64_t row = int64_t{roiSize.width} * numChannels + (numChannels == 1 ? maskSize.width : 0) + 6;
  return BlockSize().add(row / 4 * 4, 16).add(15).report(bufferSize);
}

#define WIENER(name, T, Layout)                                                                                     \
  extern "C" Status name(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize, RoiSize maskSize, \
                         Point anchor, float* noise, void* buffer) {                                                \
    return wiener(Layout(), src, srcStep, dst, dstStep, roiSize, maskSize, anchor, noise, buffer);                  \
  }
#define WIENER_TYPE(name, T) \
  WIENER(name##_C1R, T, C1)  \
  WIENER(name##_C3R, T, C3)  \
  WIENER(name##_C4R, T, C4)  \
  WIENER(name##_AC4R, T, AC4)

WIENER_TYPE(ozriFilterWiener_8u, uint8_t)
WIENER_TYPE(ozriFilterWiener_16s, int16_t)
WIENER_TYPE(ozriFilterWiener_32f, float)
