// One level of a wavelet transform with filters of any length, forward and back. Even and odd pixels lie apart while
// rows are filtered, and so do the taps that meet them: whatever is summed up lies at equal distances.
#include "ozri/wavelet.h"

#include <algorithm>

#include "core/checks.h"
#include "core/record.h"
#include "core/sizes.h"
#include "filter/linear.h"

namespace ozri::wide {
namespace {

// The result at place p is the sum of taps[k] * source[p + anchor - k].
struct Filter {
  // Tap 0 meets the place furthest ahead, p + anchor, and the last tap the one furthest back. With
  // length 4 and anchor 1 that is from p - 2 to p + 1.
  int32_t length, anchor;
  int before() const { return length - anchor - 1; }  // how many places it reaches back
};

// Every second tap of a filter, the last one first: that meets the first neighbour, `first` places from p.
struct HalfFilter {
  // Points into the caller's record, which may lie at any address, so taps are read with
  // loadOne().
  const float* at;
  int count, first;
};

// Fixed: callers recognise records by these numbers.
constexpr int32_t forwardIdentifier(int channels) { return channels == 1 ? 48 : 50; }
// They differ from the forward ones although the layout is the same, so that a record prepared for
// one direction is refused by the other.
constexpr int32_t inverseIdentifier(int channels) { return channels == 1 ? 49 : 51; }

// The taps follow directly behind this header, first those of `low`, then those of `high`. Wavelet
// and init() both find them by its size, so a new field moves them for both.
struct WaveletRecord {
  int32_t identifier;  // written last
  Filter low, high;
};

// A record with its taps behind it: of each filter those with even indices, then the others. It may lie at any address.
class Wavelet {
 public:
  // The header is copied, but the taps stay where they are, so the record must outlive this
  // object. Nothing is checked yet: isValid() has to succeed before half() is used.
  explicit Wavelet(const void* spec)
      : record(loadOne<WaveletRecord>(spec)),
        taps(reinterpret_cast<const float*>(static_cast<const WaveletRecord*>(spec) + 1)) {}

  bool isValid(int identifier) const {
    // The same limits as in checkFilters(), tested again on what the record holds, because half()
    // computes counts and offsets from these numbers.
    auto isFilter = [](Filter f) { return f.length >= 2 && f.anchor >= 0 && f.anchor < f.length; };
    return record.identifier == identifier && isFilter(record.low) && isFilter(record.high);
  }

  const Filter& filter(bool high) const { return high ? record.high : record.low; }
  HalfFilter half(bool high, int odd) const {
    const Filter& f = filter(high);
    // The first tap stored has index odd + 2 * (count - 1), and the anchor less that index is its
    // neighbour's distance from p. With length 5 and anchor 2, the even half has taps 4, 2, 0 and
    // begins at -2; the odd half has taps 3, 1 and begins at -1.
    const int evens = (f.length + 1) / 2, count = odd ? f.length / 2 : evens;
    return {taps + (high ? record.low.length : 0) + (odd ? evens : 0), count, f.anchor - odd - 2 * (count - 1)};
  }

 private:
  WaveletRecord record;
  const float* taps;
};

// Writes the order that Wavelet::half() reads: for length 5 the taps 4, 2, 0, 3, 1, for length 4
// the taps 2, 0, 3, 1. `to` is moved on by `length` places, so that the next filter can follow.
void writeTaps(const float* taps, int length, float*& to) {
  for (int last : {(length - 1) / 2 * 2, length / 2 * 2 - 1})
    for (int k = last; k >= 0; k -= 2) storeOne<float>(loadOne<float>(taps + k), to++);
}

// Neighbours that lie `apart` bytes from each other, and their taps.
struct Stretch {
  // The first neighbour of result 0. Whoever fills this in has already added taps.first, since
  // sumUpBy() uses just the taps and their count.
  const float* from;
  ptrdiff_t apart;
  HalfFilter taps;
};

// to[x] = the sum of both stretches from x on, as many of them at a time as Some holds.
template <class Some> [[gnu::noinline]] void sumUpBy(size_t n, const Stretch& a, const Stretch& b, float* to) {
  // Tap k meets the float that lies k * apart bytes behind from + x. The distance is in bytes
  // because it is an image step when filtering down columns, and the size of a pixel along rows.
  auto along = [](const Stretch& s, size_t x, Some& sums) {
    const char* neighbour = reinterpret_cast<const char*>(s.from + x);
    for (int k = 0; k < s.taps.count; ++k, neighbour += s.apart)
      sums.add(loadOne<float>(s.taps.at + k), reinterpret_cast<const float*>(neighbour));
  };
  alongRow<Some::results>(
      n,
      [=](size_t x) {
        // Both stretches go into the same sums, the first one completely before the second.
        // Floating-point sums depend on that order.
        Some sums;
        along(a, x, sums), along(b, x, sums);
        return sums;
      },
      [=](const Some& sums, size_t x) { sums.store(to + x); });
}
// Stands in for Sums where a row is shorter than a vector, and so offers the same members.
// Starting from -0 keeps the sign of a sum whose products are all -0, which +0 would lose.
struct OneSum {
  static constexpr size_t results = 1;
  float sum = -0.f;  // as Sums do

  void add(float tap, const float* p) { sum += tap * loadOne<float>(p); }
  void store(float* to) const { storeOne<float>(sum, to); }
};
// n counts floats, not pixels: channels are filtered side by side without being told apart. `to`
// must not overlap the neighbours, since results are stored while later ones have yet to be read.
void sumUp(size_t n, const Stretch& a, const Stretch& b, float* to) {
  using Vector = Sums<float, lanes<float>>;
  using Eight = Sums<float, 8 * lanes<float>>;
  // Takes the widest kind that the row can fill. The widest needs room for two of its blocks, the
  // next two for one, and OneSum is left with rows shorter than a vector.
  const auto sumUpRow = n >= 2 * Eight::results     ? sumUpBy<Eight>
                        : n >= Sums<float>::results ? sumUpBy<Sums<float>>
                        : n >= Vector::results      ? sumUpBy<Vector>
                                                    : sumUpBy<OneSum>;
  sumUpRow(n, a, b, to);
}

// So many columns of the subbands go at a time.
constexpr int block = 256;

// ---- Forward ----

// What of the image a transform needs beyond its region.
struct Border {
  // Result x lies at place 2x of the image, so the last of a block is at 2 * columns - 2 and
  // reaches anchor - 1 pixels beyond the block. With 4 columns and anchor 2 it reads up to place
  // 8, one past 0 to 7. If both anchors are 0, `after` is -1, as the last pixel isn't needed.
  int before, after;
  explicit Border(const Wavelet& w)
      : before(std::max(w.filter(false).before(), w.filter(true).before())),
        after(std::max(w.filter(false).anchor, w.filter(true).anchor) - 1) {}
};

// subbands are told apart by the filter down the columns, and then by that along the rows.
template <int channels>
void forward(const Wavelet& wavelet, Image<const float> src, const Image<float> (&subbands)[2][2], RoiSize size,
             float* buffer) {
  // The filters reach outside the region, to rows and pixels before its start and past its end.
  // The caller must have that border readable around src, because no place is clamped or mirrored
  // here.
  const Border border(wavelet);
  for (int left = 0; left < size.width; left += block) {
    // A width of 300 goes as blocks of 256 and 44 columns. Each block filters its own border
    // pixels, so neighbouring blocks share nothing in the buffer.
    const int columns = std::min(size.width - left, block), pixels = 2 * columns + border.before + border.after;
    // The buffer holds the filtered row, then its even pixels, then its odd ones: twice `pixels`
    // altogether. ozriWTFwdGetSize_32f counts on this.
    float *const filtered = buffer, *const even = filtered + pixels * channels;
    float* const odd = even + (pixels + 1) / 2 * channels;
    for (int y = 0; y < size.height; ++y)
      for (bool highDown : {false, true}) {
        // Taps of one half are two places apart, hence twice the step. The row begins
        // border.before pixels to the left of the block, which makes that the pixel number 0 of
        // `filtered`.
        auto down = [&](int half) {
          const HalfFilter taps = wavelet.half(highDown, half);
          return Stretch{src.row(2 * y + taps.first) + (2 * left - border.before) * channels, 2 * src.step, taps};
        };
        sumUp(size_t(pixels) * channels, down(0), down(1), filtered);
        // Even and odd are counted from the start of `filtered`, not of the image; where
        // border.before is odd, they are the other way round in the image.
        for (int x = 0; x < pixels / 2; ++x)
          for (int c = 0; c < channels; ++c) {
            even[x * channels + c] = filtered[2 * x * channels + c];
            odd[x * channels + c] = filtered[(2 * x + 1) * channels + c];
          }
        // With an odd number of pixels the loop above leaves out the last one, which has an even
        // index.
        if (pixels % 2) std::copy_n(filtered + (pixels - 1) * channels, channels, even + pixels / 2 * channels);

        for (bool highAlong : {false, true}) {
          auto along = [&](int half) {
            const HalfFilter taps = wavelet.half(highAlong, half);
            // Not negative, as border.before is the furthest that either filter reaches back. Its
            // parity tells which array holds all neighbours of this half, and from one result to
            // the next they move on by one pixel there. With length 5 and anchor 2 for both
            // filters, the halves begin at 0 and 1, so at the start of `even` and of `odd`.
            const int first = taps.first + border.before;
            return Stretch{(first % 2 ? odd : even) + first / 2 * channels, channels * sizeof(float), taps};
          };
          sumUp(size_t(columns) * channels, along(0), along(1), subbands[highDown][highAlong].row(y) + left * channels);
        }
      }
  }
}

// ---- Back ----

// The taps that meet something at an even or odd place of the result: between the subband's pixels lie zeros.
struct Met {
  // At place 2m + odd of the result, tap k meets place 2m + odd + anchor - k, which holds a pixel
  // just where it is even. That decides which half is taken.
  HalfFilter taps;
  int first;  // the first of the neighbours, in pixels of the subband
  // `first` is computed from `taps`, which must stay declared before it. The sum divided here is
  // even, so negative ones are halved exactly. With length 5, anchor 2 and odd = 1, taps 3 and 1
  // meet pixels m and m + 1; with odd = 0, taps 4, 2 and 0 meet m - 1, m and m + 1.
  Met(const Wavelet& wavelet, bool high, int odd)
      : taps(wavelet.half(high, (wavelet.filter(high).anchor + odd) % 2)), first((taps.first + odd) / 2) {}
};

// For each row of the result, the subbands are first summed up down the columns, which gives one
// row for each filter along the rows. Those two are then filtered along and added. `size` is that
// of a subband, so the result has twice its width and height, and subbands need a readable border
// as the image does in forward().
template <int channels>
void inverse(const Wavelet& wavelet, const Image<const float> (&subbands)[2][2], Image<float> dst, RoiSize size,
             float* buffer) {
  for (int left = 0; left < size.width; left += block) {
    const int columns = std::min(size.width - left, block);
    for (int y = 0; y < 2 * size.height; ++y) {
      Stretch along[2][2];
      float* to = buffer;
      for (bool highAlong : {false, true}) {
        const Filter& filter = wavelet.filter(highAlong);
        // The subband pixels that the even and odd results of this block need together. With
        // length 5 and anchor 2 that is one more on either side, so 258 for 256 columns.
        const int before = filter.before() / 2, pixels = columns + before + (filter.anchor + 1) / 2;
        // The parity of the result's row picks the taps. Their neighbours are in adjacent rows of
        // the subband, so the step isn't doubled as it is in forward().
        auto down = [&](bool highDown) {
          const Met met(wavelet, highDown, y % 2);
          const Image<const float>& from = subbands[highDown][highAlong];
          return Stretch{from.row(y / 2 + met.first) + (left - before) * channels, from.step, met.taps};
        };
        sumUp(size_t(pixels) * channels, down(false), down(true), to);
        for (int odd : {0, 1}) {
          const Met met(wavelet, highAlong, odd);
          // The filtered row begins `before` pixels to the left of the block, which is added back
          // here. The same row serves even and odd results with different taps.
          along[odd][highAlong] = {to + (before + met.first) * channels, channels * sizeof(float), met.taps};
        }
        // The stretches above still point to this row, so the second filter has to write behind
        // it.
        to += pixels * channels;
      }
      // Has room for `block` columns, the most that a pass of the outer loop takes.
      float results[2][block * channels];
      for (int odd : {0, 1}) sumUp(size_t(columns) * channels, along[odd][0], along[odd][1], results[odd]);
      // This calls the function pixels(); the count of that name ended with the loop above. The
      // offset is in whole pixels, two for each column.
      auto* const row = pixels<channels>(dst.first, dst.step).row(y) + 2 * left;
      for (int x = 0; x < columns; ++x)
        for (int odd : {0, 1})
          for (int c = 0; c < channels; ++c) row[2 * x + odd].set(c, results[odd][x * channels + c]);
    }
  }
}

// ---- Sizes, records and checks ----

// Fixed: with one channel, missing images are reported before a wrong specification.
template <int channels>
Status forwardImage(const float* src, int32_t srcStep, float* approx, int32_t approxStep, float* detailX,
                    int32_t detailXStep, float* detailY, int32_t detailYStep, float* detailXY, int32_t detailXYStep,
                    RoiSize size, const void* spec, void* buffer) {
  // These come first because the record is read right below, before the other checks are made.
  if (Status s = pointers(spec, buffer)) return s;
  const Wavelet wavelet(spec);
  const Status images = pointers(src, approx, detailX, detailY, detailXY);
  // The whole list is evaluated before firstError() sees it, so no check may rely on an earlier
  // one having passed. Its order decides which error is reported when several apply.
  if (Status s = firstError({channels == 1 ? images : StatusOk,
                             require(wavelet.isValid(forwardIdentifier(channels)), StatusSpecMismatch), images,
                             sides(size), steps(srcStep, approxStep, detailXStep, detailYStep, detailXYStep)}))
    return s;
  // The first index is the filter down the columns: detailX is high down and low along, detailY
  // the reverse. Moving the buffer to its boundary takes up to 15 bytes, for which the size
  // queries add 16.
  forward<channels>(
      wavelet, {src, srcStep},
      {{{approx, approxStep}, {detailY, detailYStep}}, {{detailX, detailXStep}, {detailXY, detailXYStep}}}, size,
      reinterpret_cast<float*>(atBoundary16(buffer)));
  return StatusOk;
}

template <int channels>
Status inverseImage(const float* approx, int32_t approxStep, const float* detailX, int32_t detailXStep,
                    const float* detailY, int32_t detailYStep, const float* detailXY, int32_t detailXYStep,
                    RoiSize size, float* dst, int32_t dstStep, const void* spec, void* buffer) {
  if (Status s = pointers(spec, buffer)) return s;
  const Wavelet wavelet(spec);
  // Unlike forwardImage(), this reports a wrong specification before missing images for both
  // channel counts.
  if (Status s = firstError({require(wavelet.isValid(inverseIdentifier(channels)), StatusSpecMismatch),
                             pointers(approx, detailX, detailY, detailXY, dst), sides(size),
                             steps(approxStep, detailXStep, detailYStep, detailXYStep, dstStep)}))
    return s;
  // Subbands are arranged as in forwardImage(), so that each one meets the filters that made it.
  // The two places must change together.
  inverse<channels>(
      wavelet, {{{approx, approxStep}, {detailY, detailYStep}}, {{detailX, detailXStep}, {detailXY, detailXYStep}}},
      {dst, dstStep}, size, reinterpret_cast<float*>(atBoundary16(buffer)));
  return StatusOk;
}

// Lengths are tested before anchors: a filter of length 1 with anchor 5 gives StatusSizeError, not
// StatusAnchorError.
Status checkFilters(Filter low, Filter high) {
  auto inside = [](Filter f) { return f.anchor >= 0 && f.anchor < f.length; };
  return firstError({require(low.length >= 2 && high.length >= 2, StatusSizeError),
                     require(inside(low) && inside(high), StatusAnchorError)});
}

Status init(int identifier, void* spec, const float* tapsLow, Filter low, const float* tapsHigh, Filter high) {
  if (Status s = firstError({pointers(spec, tapsLow, tapsHigh), checkFilters(low, high)})) return s;
  auto* taps = reinterpret_cast<float*>(static_cast<WaveletRecord*>(spec) + 1);
  // writeTaps() moves `taps` on, so the high filter lands low.length floats further, where half()
  // looks for it.
  writeTaps(tapsLow, low.length, taps);
  writeTaps(tapsHigh, high.length, taps);
  storeOne<WaveletRecord>({identifier, low, high}, spec);
  return StatusOk;
}

// Callers are told more than is used.
Status report(int64_t specBytes, int64_t bufferBytes, int32_t* specSize, int32_t* bufferSize) {
  // Both sizes are kept here until neither has failed, so that an error leaves the caller's
  // variables as they were.
  int32_t spec, buffer;
  if (Status s = firstError({BlockSize().add(specBytes).report(&spec), BlockSize().add(bufferBytes).report(&buffer)}))
    return s;
  *specSize = spec, *bufferSize = buffer;
  return StatusOk;
}

// Both queries answer wrong arguments in the same order: pointers, channels, lengths, anchors.
Status checkQuery(int32_t channels, Filter low, Filter high, const int32_t* specSize, const int32_t* bufferSize) {
  return firstError({pointers(specSize, bufferSize), require(channels == 1 || channels == 3, StatusChannelCountError),
                     checkFilters(low, high)});
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

extern "C" Status ozriWTFwdGetSize_32f(int32_t channels, int32_t lenLow, int32_t anchorLow, int32_t lenHigh,
                                       int32_t anchorHigh, int32_t* specSize, int32_t* bufferSize) {
  const Filter low{lenLow, anchorLow}, high{lenHigh, anchorHigh};
  if (Status s = checkQuery(channels, low, high, specSize, bufferSize)) return s;
  // For one channel and length 5 this gives 32 + 48 + 16 + 80 + 16 = 192 bytes, though the taps
  // themselves take 20. The argument is 64 bits wide so that long filters don't overflow the
  // products.
  auto ofTaps = [=](int64_t n) {
    return (channels == 1 ? roundUp<16>(4 * n) + 16 * ((n + 1) / 2) : roundUp<16>(12 * n)) + 16 + 16 * n + 16;
  };
  // The same count as `pixels` in forward() for a full block; 512 is 2 * block and must change
  // with it. With length 5 and anchor 2 for both filters and one channel, it is 515 pixels or 2060
  // bytes, and the buffer 2060 + 2080 + 16 = 4156.
  const int64_t pixels = int64_t(std::max(low.before(), high.before())) + std::max(anchorLow, anchorHigh) - 1 + 512;
  const int64_t row = pixels * 4 * channels;
  return report(ofTaps(lenLow) + ofTaps(lenHigh) + 112, row + roundUp<32>(row) + 16, specSize, bufferSize);
}
extern "C" Status ozriWTInvGetSize_32f(int32_t channels, int32_t lenLow, int32_t anchorLow, int32_t lenHigh,
                                       int32_t anchorHigh, int32_t* specSize, int32_t* bufferSize) {
  const Filter low{lenLow, anchorLow}, high{lenHigh, anchorHigh};
  if (Status s = checkQuery(channels, low, high, specSize, bufferSize)) return s;
  auto ofTaps = [=](int64_t n) {
    const int64_t evens = (n + 1) / 2, odds = n / 2;
    const int64_t row = channels == 1 ? 32 * evens + roundUp<16>(4 * n) + 16
                                      : roundUp<16>(4 * n) + roundUp<16>(4 * evens) + roundUp<16>(4 * odds) + 32;
    return row + 16 * evens + 16 + 16 * odds + 16;
  };
  // The bytes of one filtered row in inverse() for a full block, where 256 is `block`. With length
  // 5, anchor 2 and one channel that is 4 * 258 = 1032. The rows of both filters lie in the buffer
  // at once, so both are added.
  auto row = [=](Filter f) { return 4 * channels * (int64_t(256) + f.before() / 2 + (f.anchor + 1) / 2); };
  return report(ofTaps(lenLow) + ofTaps(lenHigh) + 176, roundUp<32>(row(low)) + row(high) + 16, specSize, bufferSize);
}

// Gives ozriWTFwdInit_32f_C1R, ozriWTInvInit_32f_C1R, ozriWTFwd_32f_C1R and ozriWTInv_32f_C1R, and those of C3R.
#define OZRI_WAVELET(layout, channels)                                                                              \
  extern "C" Status ozriWTFwdInit_32f_##layout(void* spec, const float* tapsLow, int32_t lenLow, int32_t anchorLow, \
                                               const float* tapsHigh, int32_t lenHigh, int32_t anchorHigh) {        \
    return init(forwardIdentifier(channels), spec, tapsLow, {lenLow, anchorLow}, tapsHigh, {lenHigh, anchorHigh});  \
  }                                                                                                                 \
  extern "C" Status ozriWTInvInit_32f_##layout(void* spec, const float* tapsLow, int32_t lenLow, int32_t anchorLow, \
                                               const float* tapsHigh, int32_t lenHigh, int32_t anchorHigh) {        \
    return init(inverseIdentifier(channels), spec, tapsLow, {lenLow, anchorLow}, tapsHigh, {lenHigh, anchorHigh});  \
  }                                                                                                                 \
  extern "C" Status ozriWTFwd_32f_##layout(const float* src, int32_t srcStep, float* approxDst, int32_t approxStep, \
                                           float* detailXDst, int32_t detailXStep, float* detailYDst,               \
                                           int32_t detailYStep, float* detailXYDst, int32_t detailXYStep,           \
                                           RoiSize roiSize, const void* spec, void* buffer) {                       \
    return forwardImage<channels>(src, srcStep, approxDst, approxStep, detailXDst, detailXStep, detailYDst,         \
                                  detailYStep, detailXYDst, detailXYStep, roiSize, spec, buffer);                   \
  }                                                                                                                 \
  extern "C" Status ozriWTInv_32f_##layout(const float* approxSrc, int32_t approxStep, const float* detailXSrc,     \
                                           int32_t detailXStep, const float* detailYSrc, int32_t detailYStep,       \
                                           const float* detailXYSrc, int32_t detailXYStep, RoiSize roiSize,         \
                                           float* dst, int32_t dstStep, const void* spec, void* buffer) {           \
    return inverseImage<channels>(approxSrc, approxStep, detailXSrc, detailXStep, detailYSrc, detailYStep,          \
                                  detailXYSrc, detailXYStep, roiSize, dst, dstStep, spec, buffer);                  \
  }

// Another channel count would need identifiers of its own, as those functions give everything but
// 1 the numbers of three channels, and checkQuery() would have to admit it.
OZRI_WAVELET(C1R, 1)
OZRI_WAVELET(C3R, 3)
