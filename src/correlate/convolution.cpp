// The convolution of two images: directly, or in tiles by way of their spectra.
#include "ozri/convolution.h"

#include "convert/storerow.h"
#include "core/checks.h"
#include "core/fpstate.h"
#include "core/tonearest.h"
#include "correlate/convolvebytes.h"
#include "correlate/convolveintegers.h"
#include "correlate/tile.h"
#include "filter/tappairs.h"
#include "ozri/fft.h"
#include "ozri/filter.h"
#include "transform/reported.h"

namespace ozri::wide {
namespace {

// Fixed: from which areas on spectra are used.
struct Limits {
  // Areas in pixels, each inclusive. Under AlgAuto the kernel and the result must both reach
  // theirs before spectra are used; one large side alone isn't enough.
  int64_t wholeResult, validKernel, validResult;
  static constexpr int64_t wholeKernel = 121;
};
// Float takes these general values; bytes and words have their own below. The order is that of the
// members: whole result, valid kernel, valid result.
template <class T> constexpr Limits limitsOf = {2961, 225, 144};
template <> constexpr Limits limitsOf<int16_t> = {4425, 400, 144};
template <> constexpr Limits limitsOf<uint8_t> = {4897, 361, 121};

// How spectra cover one axis of the result: tiles of 2^order give `step` results each.
struct Tiling {
  // Steps are shorter than tiles by kernel - 1, since that many places at a tile's start lack part
  // of the kernel. Where one tile serves for all, step is the whole result, so that the loop over
  // tiles runs once.
  int order, step;
};

// What makePlan() decides once from sizes and algorithm. The buffer query and the convolution both
// build it, with the same limits, so a buffer that was asked for fits the road taken later.
struct ConvPlan {
  enum Road { Whole, WholeBySpectra, Valid, ValidLargeKernel, ValidBySpectra };

  // Says which of the caller's pointers belongs to `image`. It has to change along with the two
  // sizes, or pixels would be read with the other image's dimensions.
  bool exchanged;  // the second image is the one that the other moves across
  RoiSize image, kernel, result;
  Road road;
  bool oneTile;  // by way of spectra: it holds the whole result
  Tiling x, y;

  bool isWhole() const { return road == Whole || road == WholeBySpectra; }
  bool bySpectra() const { return road == WholeBySpectra || road == ValidBySpectra; }
};

// In full, unlike area(), which stops at 2^31.
int64_t pixelsOf(RoiSize size) { return int64_t(size.width) * size.height; }

// Without `single`, a tile is at least twice the kernel, and up to 256 it doubles once more if the
// result is longer than it. A kernel of 20 for 500 results: 64 is the first power of 2 from 40 on,
// then 128, with steps of 128 - 20 + 1 = 109, so five tiles.
Tiling tiles(int kernel, int result, bool single) {
  int order = 1;
  while ((int64_t(1) << order) < (single ? int64_t(result) : 2 * int64_t(kernel))) ++order;
  if (single) return {order, result};
  if (order <= 7 && 1 << order < result) ++order;
  return {order, static_cast<int>((int64_t(1) << order) - kernel + 1)};
}

// The two parts of the algorithm word that count. The others may hold anything.
Status checkAlgorithm(int32_t algType) { return require((algType & 0xFF) <= AlgFft, StatusAlgTypeError); }
// Unlike the algorithm, which may be any value up to AlgFft, the shape has to match one of two
// exactly.
Status checkShape(int32_t algType) {
  const int32_t shape = algType & 0xFF0000;
  return require(shape == AlgShapeFull || shape == AlgShapeValid, StatusAlgTypeError);
}

// The valid shape needs one image to hold the other. With 10x5 and 4x8 neither does: the second is
// higher and becomes the image, the width is 4 - 9 = -5, and the answer is StatusSizeError. For
// 8x8 and 3x3 the result is 6x6 if valid, 10x10 if whole.
Status makePlan(RoiSize a, RoiSize b, int32_t algType, const Limits& limits, ConvPlan& plan) {
  const int32_t algorithm = algType & 0xFF;
  const bool isWhole = (algType & 0xFF0000) == AlgShapeFull;
  plan.exchanged = b.width > a.width || (!isWhole && b.height > a.height);
  plan.image = plan.exchanged ? b : a, plan.kernel = plan.exchanged ? a : b;
  const int64_t sign = isWhole ? 1 : -1;
  const int64_t width = plan.image.width + sign * (plan.kernel.width - 1);
  const int64_t height = plan.image.height + sign * (plan.kernel.height - 1);
  if (width <= 0 || height <= 0) return StatusSizeError;
  if (width > INT32_MAX || height > INT32_MAX) return StatusSizeOverflow;
  plan.result = {static_cast<int32_t>(width), static_cast<int32_t>(height)};

  // Both sides fit 31 bits by now, so their product fits 64.
  const int64_t results = width * height, taps = pixelsOf(plan.kernel);
  // For whole results this is the area of the narrower image, even if it has more pixels than the
  // other: the exchange for direct sums comes only after the road is chosen.
  const bool isLarge = taps >= (isWhole ? limits.wholeKernel : limits.validKernel);
  const bool isWide = results >= (isWhole ? limits.wholeResult : limits.validResult);
  // AlgFft takes spectra at any size. Bytes under AlgAuto take them for valid results from, say, a
  // 19x19 kernel (361 taps) and an 11x11 result (121) on.
  if (algorithm == AlgFft || (algorithm == AlgAuto && isLarge && isWide))
    plan.road = isWhole ? ConvPlan::WholeBySpectra : ConvPlan::ValidBySpectra;
  else
    plan.road = isWhole                           ? ConvPlan::Whole
                : algorithm == AlgAuto && isLarge ? ConvPlan::ValidLargeKernel
                                                  : ConvPlan::Valid;
  // Direct sums take as long as the kernel has pixels: it had better be the smaller image.
  if (plan.road == ConvPlan::Whole && taps > pixelsOf(plan.image)) {
    // Only whole results allow this, as their size is the same either way. For 6x10 and 5x100 the
    // first is the image at first, being wider; 500 taps against 60 pixels exchange them, and the
    // result stays 10x109.
    std::swap(plan.image, plan.kernel);
    plan.exchanged = !plan.exchanged;
  }
  // An image of 64x64 with a kernel of 25x25 goes in one tile: 4096 is not above 7 * 625 = 4375.
  // The result is 88x88, so the tile is 128x128.
  plan.oneTile = isWhole && pixelsOf(plan.image) <= 7.0 * taps;  // 7 times the largest area passes 64 bits
  plan.x = tiles(plan.kernel.width, plan.result.width, plan.oneTile);
  plan.y = tiles(plan.kernel.height, plan.result.height, plan.oneTile);
  return StatusOk;
}

// Fixed: callers are told what the direct road would need for sums, or a filter. It needs nothing.
Status directSize(const ConvPlan& plan, DataType type, int channels, int64_t& bytes) {
  // One row of sums of 4 bytes: 100 pixels of 3 channels take 1200 bytes, rounded up to 1216.
  const int64_t row = roundUp<64>(int64_t(4 * channels) * plan.result.width);
  const int64_t taps = std::min<int64_t>(pixelsOf(plan.kernel), INT32_MAX);  // more don't fit anyway
  // Whole results count as several channels do here, whatever their channels: a row of sums, or
  // nothing for floats.
  const bool isOneChannel = channels == 1 && !plan.isWhole(), isFloat = type == DataType32f;
  bytes = isFloat ? 0 : row;
  if (!isOneChannel) return StatusOk;
  if (type == DataType8u && plan.road == ConvPlan::Valid) bytes = int64_t(4) * plan.result.width + 16 * taps;
  // Past this line are only words with road Valid and floats with either direct road. Their sizes
  // include those of a filter with the kernel as its mask.
  if (type == DataType8u || (type == DataType16s && plan.road == ConvPlan::ValidLargeKernel)) return StatusOk;
  int32_t spec, buffer;
  if (Status s = ozriFilterBorderGetSize(plan.kernel, plan.result, type, DataType32f, 1, &spec, &buffer)) return s;
  const int64_t rest = plan.road == ConvPlan::Valid ? roundUp<64>(4 * taps) : row * plan.result.height;
  bytes = int64_t(spec) + buffer + rest + int64_t(4) * plan.kernel.width;
  return StatusOk;
}

// ---- How sums become results ----

struct Divided {
  float scale;
  // A sum of 5 with divisor 2 gives 3 if this is set, else 2.
  bool halvesUp;  // else to even numbers

  // n counts elements, not pixels, so callers multiply by the channels first.
  template <class T, class Sum> void operator()(size_t n, T* dst, const Sum* sums) const {
    const auto factor = splat(scale);
    if (halvesUp)
      writeRow<truncate>(n, dst, [=](size_t i) { return floatsAt(sums + i) * factor + splat(0.5f); });
    else if constexpr (std::is_same_v<Sum, int32_t>)  // which stay far enough from the end of their range
      writeRow(n, dst, [=](size_t i) { return roundByMode(floatsAt(sums + i) * factor); });
    else
      writeRow(n, dst, [=](size_t i) { return floatsAt(sums + i) * factor; });
  }
};

// The same for the sums of TapPairs.
struct PairsDivided {
  using Sums = PairSums<int16_t>;
  float scale;
  Sums operator()(Sums sums) const {
    return {roundByMode(toFloat(sums.low) * splat(scale)), roundByMode(toFloat(sums.high) * splat(scale))};
  }
};

// ---- Small kernels of integers within the image ----

// Bytes and words have a faster way each. False where it doesn't serve, and nothing happened.
bool convolveSmall(const ConvPlan& plan, Image<const uint8_t> image, Image<const uint8_t> kernel, Image<uint8_t> dst,
                   float scale) {
  // pairs.take() decides whether this kernel serves and prepares it, so it has to come before
  // fillRow(). Row y of the image is the top row under the kernel for result row y, as only valid
  // results come here.
  BytePairs pairs;
  if (plan.result.width < pairs.leastResults || !pairs.take(kernel, plan.kernel, image.step)) return false;
  for (int y = 0; y < plan.result.height; ++y)
    pairs.fillRow(plan.result.width, image.row(y), dst.row(y),
                  [=](Vec<int32_t> sums) { return roundByMode(toFloat(sums) * splat(scale)); });
  return true;
}
bool convolveSmall(const ConvPlan& plan, Image<const int16_t> image, Image<const int16_t> kernel, Image<int16_t> dst,
                   float scale) {
  // Also the size of the array below, so the count is checked before anything is written to it.
  constexpr int most = 25;
  const int64_t count = pixelsOf(plan.kernel);
  if (count > most || plan.kernel.width % 2 == 0 || size_t(plan.result.width) < lanes<int16_t> ||
      image.first == dst.first)
    return false;
  // Filled from the end, which turns the kernel round by 180 degrees: taps 1 2 3 in a row become 3
  // 2 1. The pairs can then go along the image in its own order.
  float turned[most], *tap = turned + count;
  int magnitude = 0;
  for (int j = 0; j < plan.kernel.height; ++j)
    for (int i = 0; i < plan.kernel.width; ++i) {
      const int value = loadOne<int16_t>(kernel.row(j) + i);
      *--tap = static_cast<float>(value);
      magnitude += std::abs(value);
    }
  // A pixel's magnitude is at most 32768. Taps that add up to 65535 give at most 2147450880, just
  // within int32_t; 65536 would give 2^31, one too many.
  if (magnitude >= 1 << 16) return false;  // sums might pass 32 bits
  const TapPairs<int16_t> pairs(turned, plan.kernel, 1);
  for (int y = 0; y < plan.result.height; ++y) {
    const RowsFrom<int16_t> window{{image.row(y), image.step}};
    pairs.sumUp(RowsUnder<int16_t>(window, plan.kernel.height), PairsDivided{scale}, dst.row(y), plan.result.width);
  }
  return true;
}

// ---- Spectra ----

// The parts of the buffer, in the order in which they lie in it.
struct SpectraSizes {
  // Both in bytes. `transform` holds three blocks of the FFT, each rounded up to 64; `tile` is one
  // tile of floats, for 3 channels and orders 7 and 7 12 << 14 = 196608.
  int64_t transform, tile;

  Status ask(const ConvPlan& plan, int channels) {
    int32_t specSize, initSize, workSize;
    if (Status s =
            ozriFFTGetSize_R_32f(plan.x.order, plan.y.order, FftNormInvByN, HintNone, &specSize, &initSize, &workSize))
      return s;
    transform = roundUp<64>(specSize) + roundUp<64>(initSize) + roundUp<64>(workSize);
    tile = int64_t(4 * channels) << (plan.x.order + plan.y.order);
    return StatusOk;
  }
  // Two tiles lie one behind the other, as bySpectra() hands them to prepare().
  int64_t all() const { return transform + roundUp<64>(2 * tile); }
};

// The kernel is transformed once, then each tile of the image is filled, filtered and stored.
// Neighbouring tiles overlap by kernel - 1 pixels, because the first results of each are mixed
// with what wraps around from its end.
template <class T, class Store>
[[gnu::noinline]] Status bySpectra(const ConvPlan& plan, int channels, Image<const T> image, Image<const T> kernel,
                                   Image<T> dst, Store store, void* buffer) {
  SpectraSizes sizes;
  if (Status s = sizes.ask(plan, channels)) return s;
  // Moves up by as much as 63 bytes, for which ozriConvGetBufferSize() adds 64.
  char* const work = atBoundary64<char>(buffer);
  auto* const tiles = reinterpret_cast<float*>(work + sizes.transform);
  SpectralTile tile(plan.x.order, plan.y.order, channels);
  tile.prepare(work, sizes.transform, tiles, tiles + sizes.tile / sizeof(float));
  // The kernel goes through the same tile as the image does later, so its spectrum must be taken
  // before the first fill() with pixels.
  tile.fill(kernel, plan.kernel);
  tile.takeKernel(tile.Convolve);

  // Results are right from where the whole kernel lies in the tile. One that holds them all has zeros to go round.
  const int left = plan.oneTile ? 0 : plan.kernel.width - 1, top = plan.oneTile ? 0 : plan.kernel.height - 1;
  // Whole results begin before the image does. With a kernel 20 wide and several tiles, the first
  // starts at column -19 and has result 0 in its column 19; with steps of 109 the second starts at
  // 90. Valid results need no such shift: result x begins at column x of the image.
  const int before = plan.isWhole() ? left : 0, above = plan.isWhole() ? top : 0;
  for (int64_t y = 0; y < plan.result.height; y += plan.y.step)
    for (int64_t x = 0; x < plan.result.width; x += plan.x.step) {
      tile.fill(image, plan.image, x - before, y - above);
      tile.filter();
      // The last tile is cut to what remains: of 500 results in steps of 109, the fifth starts at
      // 436 and stores 64.
      const int64_t columns = std::min<int64_t>(plan.x.step, plan.result.width - x);
      const int64_t rows = std::min<int64_t>(plan.y.step, plan.result.height - y);
      for (int64_t i = 0; i < rows; ++i) {
        const float* sums = tile.pixels.row(top + i) + left * channels;
        store(size_t(columns) * channels, dst.row(y + i) + x * channels, sums);
      }
    }
  return StatusOk;
}

// ---- Checks ----

template <class Layout, class T>
Status convolve(const T* src1, int32_t src1Step, RoiSize src1Size, const T* src2, int32_t src2Step, RoiSize src2Size,
                T* dst, int32_t dstStep, int32_t divisor, int32_t algType, void* buffer) {
  // The whole list is evaluated before firstError() sees it, so no entry may rely on an earlier
  // one having passed. The buffer is asked for on every road, even those that don't touch it.
  if (Status s = firstError({pointers(src1, src2, dst), sides(src1Size), sides(src2Size),
                             steps(src1Step, src2Step, dstStep), pointers(buffer),
                             require(divisor != 0, StatusDivisorZero), checkAlgorithm(algType), checkShape(algType)}))
    return s;
  ConvPlan plan;
  if (Status s = makePlan(src1Size, src2Size, algType, limitsOf<T>, plan)) return s;
  // Fixed: the only results whose step is compared with their width.
  if (Layout::channels == 1 && sizeof(T) > 1 && plan.road == ConvPlan::Valid &&
      dstStep < int64_t(sizeof(T)) * plan.result.width)
    return StatusStepError;
  const Image<const T> first(src1, src1Step), second(src2, src2Step);
  const Image<const T> image = plan.exchanged ? second : first, kernel = plan.exchanged ? first : second;
  const Image<T> results(dst, dstStep);
  // The reciprocal is taken once, before `scope` below exists, and therefore sets its own
  // rounding. Floats have no use for the divisor.
  const auto store = [&] {
    if constexpr (std::is_same_v<T, float>) return AsTheyAre();
    // Fixed: how halves are rounded, for narrow images of bytes too.
    else
      return Divided{
          roundingToNearest([=] { return 1.0f / static_cast<float>(divisor); }),
          std::is_same_v<T, uint8_t> && plan.road == ConvPlan::Whole && std::max(src1Size.width, src2Size.width) < 4};
  }();
  // Sums may leave the range of integers, and behind a tile may lie anything: neither traps.
  struct IntegerScope : QuietScope, NearestScope {};
  // Has to live until the return, as every road below rounds or adds under it.
  const std::conditional_t<std::is_same_v<T, float>, NearestScope, IntegerScope> scope;
  constexpr int channels = Layout::channels;
  // From the most special road to the general one: a convolveSmall() that declines has written
  // nothing, and the direct sums take over. It gets only the scale, since halves go up only for
  // whole results, which never reach it.
  if (plan.bySpectra()) return bySpectra(plan, channels, image, kernel, results, store, buffer);
  if constexpr (channels == 1 && !std::is_same_v<T, float>)
    if (!plan.isWhole() && convolveSmall(plan, image, kernel, results, store.scale)) return StatusOk;
  const Convolution<T, channels> direct{pixels<channels>(image.first, image.step),
                                        pixels<channels>(kernel.first, kernel.step), plan.image, plan.kernel};
  // The place in the whole result where dst begins. For a 3x3 kernel on 8x8 pixels, valid results
  // are the 6x6 from (2, 2) on out of 10x10.
  direct(plan.isWhole() ? Point{0, 0} : Point{plan.kernel.width - 1, plan.kernel.height - 1}, results, plan.result,
         store);
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

// After a bad size, algorithm or channel count *bufferSize is left as it was; after a bad shape or
// data type, or sizes that don't go together, it is 0.
extern "C" Status ozriConvGetBufferSize(RoiSize src1Size, RoiSize src2Size, DataType dataType, int32_t channels,
                                        int32_t algType, int32_t* bufferSize) {
  if (Status s = firstError({pointers(bufferSize), sides(src1Size), sides(src2Size), checkAlgorithm(algType),
                             require(channels == 1 || channels == 3 || channels == 4, StatusChannelCountError)}))
    return s;
  *bufferSize = 0;
  const bool known = dataType == DataType8u || dataType == DataType16s || dataType == DataType32f;
  if (Status s = firstError({checkShape(algType), require(known, StatusDataTypeError)})) return s;
  const Limits& limits = dataType == DataType8u    ? limitsOf<uint8_t>
                         : dataType == DataType16s ? limitsOf<int16_t>
                                                   : limitsOf<float>;
  ConvPlan plan;
  if (Status s = makePlan(src1Size, src2Size, algType, limits, plan)) return s;
  int64_t bytes;
  if (plan.bySpectra()) {
    SpectraSizes sizes;
    if (Status s = sizes.ask(plan, channels)) return s;
    bytes = sizes.all();
  } else if (Status s = directSize(plan, dataType, channels, bytes)) {
    return s;
  }
  // Added on the direct roads as well, where no boundary is looked for.
  return BlockSize().add(bytes).add(64).report(bufferSize);
}

#define OZRI_CONVOLUTION(name, T, Layout)                                                                             \
  extern "C" Status name(const T* src1, int32_t src1Step, RoiSize src1Size, const T* src2, int32_t src2Step,          \
                         RoiSize src2Size, T* dst, int32_t dstStep, int32_t divisor, int32_t algType, void* buffer) { \
    return convolve<Layout>(src1, src1Step, src1Size, src2, src2Step, src2Size, dst, dstStep, divisor, algType,       \
                            buffer);                                                                                  \
  }
// Floats aren't divided: the 1 only passes the check for zero.
#define OZRI_CONVOLUTION_32F(name, Layout)                                                                           \
  extern "C" Status name(const float* src1, int32_t src1Step, RoiSize src1Size, const float* src2, int32_t src2Step, \
                         RoiSize src2Size, float* dst, int32_t dstStep, int32_t algType, void* buffer) {             \
    return convolve<Layout>(src1, src1Step, src1Size, src2, src2Step, src2Size, dst, dstStep, 1, algType, buffer);   \
  }

OZRI_CONVOLUTION(ozriConv_8u_C1R, uint8_t, C1)
OZRI_CONVOLUTION(ozriConv_8u_C3R, uint8_t, C3)
OZRI_CONVOLUTION(ozriConv_8u_C4R, uint8_t, C4)
OZRI_CONVOLUTION(ozriConv_16s_C1R, int16_t, C1)
OZRI_CONVOLUTION(ozriConv_16s_C3R, int16_t, C3)
OZRI_CONVOLUTION(ozriConv_16s_C4R, int16_t, C4)
OZRI_CONVOLUTION_32F(ozriConv_32f_C1R, C1)
OZRI_CONVOLUTION_32F(ozriConv_32f_C3R, C3)
OZRI_CONVOLUTION_32F(ozriConv_32f_C4R, C4)
