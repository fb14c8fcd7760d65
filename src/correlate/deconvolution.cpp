// Images restored that a known square kernel has blurred: in one step by way of spectra, or by the iteration of Lucy
// and Richardson. Channels are images of their own.
#include "ozri/deconvolution.h"

#include "convert/storerow.h"
#include "core/checks.h"
#include "core/fpstate.h"
#include "core/record.h"
#include "core/sizes.h"
#include "correlate/convolve.h"
#include "correlate/restore.h"
#include "ozri/filter.h"
#include "transform/fourier.h"
#include "transform/packed.h"

namespace ozri::wide {
namespace {

// Tables and planes behind a state, which is the caller's memory and may be written.
template <class T> T* inState(const void* state, int32_t offset) { return const_cast<T*>(inRecord<T>(state, offset)); }

// What every state begins with. Fixed: sizes that callers are told; they are larger than what is used.
struct RestoreState {
  // bySpectra and iterate compare this with their own kind before they use another field, so a
  // block prepared for one method is refused by the other with StatusSpecMismatch.
  enum Kind : int32_t { BySpectra = 1, Iterating = 2 };
  int32_t kind, channels;  // written last: a state whose preparation failed is none
  int32_t kernelSize;
  float threshold;
  int32_t sums;  // where the tables of KernelSums lie, one for each channel

  // The tables lie one after another, each of (kernelSize + 1) * (kernelSize + 1) doubles.
  // kernelSize and sums must be in the state before this is called, which is why both preparations
  // write them first.
  KernelSums sumsOf(int channel) const {
    return {inState<double>(this, sums) + channel * (kernelSize + 1) * (kernelSize + 1), kernelSize};
  }
};

// A channel of an image, and a plane.
template <int channels> void takeOut(Image<const float> src, int channel, RoiSize size, Image<float> plane) {
  // The caller passes a plane whose first element is already shifted by the margin, so x and y
  // count from the image's own corner in both.
  for (int y = 0; y < size.height; ++y)
    for (int x = 0; x < size.width; ++x) plane.row(y)[x] = loadOne<float>(src.row(y) + x * channels + channel);
}
// Values up to the threshold, and NaN, become 0.
template <int channels>
void putBack(Image<const float> plane, Image<float> dst, int channel, RoiSize size, float threshold) {
  for (int y = 0; y < size.height; ++y)
    for (int x = 0; x < size.width; ++x) {
      // The comparison is written so that NaN, for which it is false, takes the branch of 0;
      // turned round to <= it would let NaN through. Negative values beyond the threshold stay:
      // with 0.01, -0.5 is kept and 0.01 itself becomes 0.
      const float value = plane.row(y)[x];
      storeOne<float>(std::abs(value) > threshold ? value : 0, dst.row(y) + x * channels + channel);
    }
}

Status checkChannels(int32_t channels) { return require(channels == 1 || channels == 3, StatusChannelCountError); }
template <int channels> Status checkSteps(RoiSize size, int32_t srcStep, int32_t dstStep) {
  // In 64 bits, since 12 bytes times a width of 200 million no longer fit into 32.
  const int64_t row = int64_t(4 * channels) * size.width;
  return firstError({require(srcStep >= row && dstStep >= row, StatusStepError),
                     require(srcStep % 4 == 0 && dstStep % 4 == 0, StatusStepAlignError)});
}

// ---- By way of spectra ----

struct SpectraState : RestoreState {
  // The tile is a square of 1 << order elements a side; order 4 gives 16.
  int32_t order;
  int32_t fourier, work, inverses, tile;
  int side() const { return 1 << order; }
};

// The transform must hold the whole kernel: one of 5 needs order 3, as 1 << 2 is only 4. Orders
// above 30 pass here without being shifted, because 1 << 31 doesn't fit into an int; they are left
// to spectraSizes.
Status checkOrder(int32_t kernelSize, int32_t order) {
  return require(order >= 0 && (order > 30 || 1 << order >= kernelSize), StatusSizeError);
}

// Fixed: the size leaves room for complex transforms; real ones do the same with half of the work.
Status spectraSizes(int32_t order, ReportedSizes& sizes) {
  return imageSizes<PowersOfTwo>(order, order, false, FftNormInvByN, true, sizes);
}

// The tables that initSpectra lays out must fit into this sum, so a new table there has to be
// weighed against it. With order 3 and one channel, a spectrum counts 8 << 6 = 512 bytes and three
// of them 1536, while the inverses and the tile take 64 floats, 256 bytes, each.
Status spectraBytes(int32_t channels, int32_t kernelSize, int32_t order, int32_t* bytes) {
  ReportedSizes sizes;
  // Has to come before the shift by 2 * order below, since checkOrder lets orders above 30 by.
  if (Status s = spectraSizes(order, sizes)) return s;
  const int64_t taps = int64_t(kernelSize) * kernelSize, spectrum = roundUp<16>(int64_t(8) << 2 * order);
  return BlockSize()
      .add(sizes.spec + std::max(sizes.init, sizes.work))
      .add(roundUp<16>(4 * taps * channels))
      .add(3 * channels * spectrum)
      .add(112)
      .report(bytes);
}

// The number that undoes the kernel's at one place of the spectrum.
Complex32f inverseOf(Complex32f z, float threshold) {
  // Each part is judged by itself. 3 + 4i with threshold 0 has size 25 and gives 0.12 - 0.16i;
  // with threshold 3.5 the 3 is dropped, size is 16, and the result is -0.25i.
  if (threshold > std::abs(z.re)) z.re = 0;
  if (threshold > std::abs(z.im)) z.im = 0;
  // Where neither part exceeds the threshold, the factor 1 leaves that place of the image's
  // spectrum as it is instead of blowing it up. Because the comparison is strict, a number of 0
  // ends here even if the threshold is 0, and 0 / 0 isn't computed.
  if (!(std::abs(z.re) > threshold || std::abs(z.im) > threshold)) return {1, 0};
  const float size = z.re * z.re + z.im * z.im;
  return {z.re / size, -z.im / size};
}

// Checks come first, then the layout of the tables, then the transform, and last the inverse
// spectrum of each channel, which needs all of these.
template <int channels>
Status initSpectra(void* block, const float* kernel, int32_t kernelSize, int32_t order, float threshold) {
  if (Status s = firstError({pointers(kernel, block), side(kernelSize), require(!(threshold < 0), StatusBadArgument),
                             checkOrder(kernelSize, order)}))
    return s;
  ReportedSizes sizes;
  int32_t bytes;
  // The number of bytes isn't used. The call is there for its status, so that preparation fails
  // for the same sizes as the size query.
  if (Status s = firstError({spectraSizes(order, sizes), spectraBytes(channels, kernelSize, order, &bytes)})) return s;
  // The block may begin anywhere; bySpectra rounds its address up in the same way and so finds the
  // state again.
  auto* state = atBoundary64<SpectraState>(block);
  state->kernelSize = kernelSize, state->threshold = threshold, state->order = order;
  const int side = 1 << order;
  const int64_t area = int64_t(side) * side;
  // Each add notes the table's offset in the given field and returns its address, which inState
  // finds again later.
  RecordTables tables(state, sizeof *state, 16);
  tables.add<double>(state->sums, channels * int64_t(kernelSize + 1) * (kernelSize + 1));
  auto* inverses = tables.add<float>(state->inverses, channels * area);
  tables.add<float>(state->tile, area);
  char* work = tables.add<char>(state->work, sizes.work);
  char* fourier = tables.add<char>(state->fourier, 0);  // last: that of a real transform takes more than sizes.spec
  if (Status s = prepareFourier(fourier, FourierRecord::PowersReal, {side, side}, FftNormInvByN, sizes)) return s;
  const auto& record = *atBoundary64<FourierRecord>(fourier);

  const QuietScope quiet;  // vectors divide where nothing is known too
  for (int c = 0; c < channels; ++c, inverses += area) {
    state->sumsOf(c).fill(kernel + c, channels);
    std::fill_n(inverses, area, 0.0f);
    // The kernel goes into the upper left corner of a tile of zeros. With kernelSize 3 and side 8,
    // tap 5 is in row 1, column 2, and lands at 8 + 2 = 10. Taps up to the threshold are left out
    // here, though the sums above are given the whole kernel.
    for (int i = 0; i < kernelSize * kernelSize; ++i) {
      const float tap = loadOne<float>(kernel + i * channels + c);
      if (std::abs(tap) > threshold) inverses[int64_t(i / kernelSize) * side + i % kernelSize] = tap;
    }
    const Image<float> spectrum(inverses, side * sizeof(float));
    // Transformed in place: source and destination are the same table. The packed spectrum of a
    // real tile takes no more floats than the tile, so one area for each channel is enough.
    transformReal<C1, false>(record, {spectrum.first, spectrum.step}, spectrum, work);
    changeNumbers(spectrum, {side, side}, [=](Complex32f z) { return inverseOf(z, threshold); });
  }
  state->channels = channels, state->kind = RestoreState::BySpectra;
  return StatusOk;
}

// Each channel is placed in the tile with a margin, transformed, multiplied by the inverse
// spectrum and transformed back. Tile and work area belong to the state and are overwritten, so
// two calls must not use one state at the same time.
template <int channels>
Status bySpectra(const float* src, int32_t srcStep, float* dst, int32_t dstStep, RoiSize size, void* block) {
  if (Status s = pointers(src, dst, block)) return s;
  const auto& state = *atBoundary64<SpectraState>(block);
  if (state.kind != RestoreState::BySpectra || state.channels != channels) return StatusSpecMismatch;
  // The image and its margins, kernelSize - 1 in all, must fit into the tile. With side 16 and
  // kernelSize 5 an image may have 12 elements a side: 2 before it, 12, and 2 behind.
  const int side = state.side(), most = side - state.kernelSize + 1, before = state.kernelSize / 2;
  if (Status s = firstError({sides(size), require(size.width <= most && size.height <= most, StatusSizeError),
                             checkSteps<channels>(size, srcStep, dstStep)}))
    return s;
  const auto& record = *atBoundary64<FourierRecord>(inState<char>(&state, state.fourier));
  const Image<float> tile(inState<float>(&state, state.tile), side * sizeof(float));
  const Image<const float> result(tile.first, tile.step);
  void* work = inState<void>(&state, state.work);
  for (int c = 0; c < channels; ++c) {
    // Needed for each channel, as the tile still holds the result of the one before.
    std::fill_n(tile.first, int64_t(side) * side, 0.0f);
    // With kernelSize 5 the first pixel goes to (2, 2). A kernel whose only tap is its middle one,
    // also at (2, 2), shifts by two; its inverse shifts back, and the pixel comes out at (0, 0),
    // where putBack starts.
    takeOut<channels>({src, srcStep}, c, size, {tile.row(before) + before, tile.step});
    fadeOut(tile, size, state.sumsOf(c), state.threshold);
    transformReal<C1, false>(record, result, tile, work);
    const Image<const float> inverse(inState<float>(&state, state.inverses) + int64_t(c) * side * side, tile.step);
    // Tile and result are two views of the same memory, one to write and one to read, so this and
    // both transforms work in place.
    multiplySpectra<C1, false>(inverse, result, tile, {side, side});
    transformReal<C1, true>(record, result, tile, work);
    // The kernel began at the corner: so does the result.
    putBack<channels>(result, {dst, dstStep}, c, size, state.threshold);
  }
  return StatusOk;
}

// ---- Lucy and Richardson's iteration ----

struct IterationState : RestoreState {
  // The largest grid, margins included, and not the largest image: iterate takes images smaller
  // than this by kernelSize - 1.
  RoiSize most;
  int32_t kernels, turned;            // k * k taps for each channel, and the same turned round
  int32_t observed, estimate, ratio;  // planes of most + kernelSize elements, the grid kernelSize / 2 from the corner
  int rowLength() const { return most.width + kernelSize; }
};

// A kernel no larger than the grid leaves room for an image of at least one pixel.
Status checkIteration(int32_t kernelSize, RoiSize most) {
  return firstError(
      {side(kernelSize), sides(most), require(kernelSize <= most.width && kernelSize <= most.height, StatusSizeError)});
}

Status iterationBytes(int32_t channels, int32_t kernelSize, RoiSize most, int32_t* bytes) {
  int32_t spec, buffer;
  // The two sizes only enter the sum below; iterate filters with Convolution and sets up no such
  // filter.
  if (Status s = ozriFilterBorderGetSize({kernelSize, kernelSize}, most, DataType32f, DataType32f, 1, &spec, &buffer))
    return s;
  const int64_t taps = int64_t(kernelSize) * kernelSize;
  const int64_t length = int64_t(most.width) + kernelSize, rows = int64_t(most.height) + kernelSize;
  // Divides rather than multiplies, so the test itself can't overflow. 50000 elements in 50000
  // rows are refused, since INT32_MAX / 50000 is 42949. From here on the number of elements in a
  // plane fits into 32 bits.
  if (length > INT32_MAX / rows) return StatusSizeOverflow;
  const int64_t plane = roundUp<16>(4 * length * rows);
  return BlockSize()
      .add(buffer)
      .add(channels, 2 * int64_t(spec) + 8 * taps)
      .add(2 * roundUp<16>(4 * channels * taps))
      .add(channels == 1 ? 4 : 6, plane)
      .add(channels == 1 ? 144 : 176)
      .report(bytes);
}

template <int channels>
Status initIteration(void* block, const float* kernel, int32_t kernelSize, RoiSize most, float threshold) {
  if (Status s = firstError(
          {pointers(kernel, block), checkIteration(kernelSize, most), require(!(threshold < 0), StatusBadArgument)}))
    return s;
  int32_t bytes;
  // Must succeed before the tables are laid out: below, most.width + kernelSize is added in 32
  // bits, which holds only because this call refuses planes that are too large.
  if (Status s = iterationBytes(channels, kernelSize, most, &bytes)) return s;
  auto* state = atBoundary64<IterationState>(block);
  state->kernelSize = kernelSize, state->threshold = threshold, state->most = most;
  RecordTables tables(state, sizeof *state, 16);
  const int64_t taps = int64_t(kernelSize) * kernelSize;
  const int64_t area = int64_t(most.width + kernelSize) * (most.height + kernelSize);
  tables.add<double>(state->sums, channels * int64_t(kernelSize + 1) * (kernelSize + 1));
  float *own = tables.add<float>(state->kernels, channels * taps),
        *turned = tables.add<float>(state->turned, channels * taps);
  for (int32_t* plane : {&state->observed, &state->estimate, &state->ratio}) tables.add<float>(*plane, area);
  for (int c = 0; c < channels; ++c, own += taps, turned += taps) {
    state->sumsOf(c).fill(kernel + c, channels);
    // Taps of a channel are gathered from their places among the other channels. Counting from the
    // end turns the kernel by 180 degrees: with kernelSize 3, tap 1 (row 0, column 1) goes to 7
    // (row 2, column 1).
    for (int64_t i = 0; i < taps; ++i) own[i] = turned[taps - 1 - i] = loadOne<float>(kernel + i * channels + c);
  }
  state->channels = channels, state->kind = RestoreState::Iterating;
  return StatusOk;
}

// The observed image divided by the blurred estimate.
struct Ratio {
  // One distance serves all rows, because both planes have the same row length and the same
  // corner. The convolution hands over only the destination, which may start in the middle of a
  // row, so the observed pixel is found from there.
  ptrdiff_t toObserved;  // from the ratio of the same pixel
  float threshold;
  void operator()(size_t n, float* dst, const float* sums) const {
    const auto most = splat(threshold);
    const float* observed = dst + toObserved;
    writeRow(n, dst, [=](size_t i) {
      const Vec<float> blurred = load(sums + i);
      // An observed 6 over a blurred 4 gives 1.5. The division is done in all lanes, and those
      // whose blurred value doesn't exceed the threshold are then set to 0.
      return hn::IfThenElseZero(hn::Abs(blurred) > most, load(observed + i) / blurred);
    });
  }
};
// The estimate times its correction.
struct Correct {
  void operator()(size_t n, float* dst, const float* sums) const {
    const auto least = splat(1.1754943e-15f);
    writeRow(n, dst, [=](size_t i) {
      // The old estimate is read from the destination itself. That works because this filter reads
      // the ratio plane, not the estimate. An estimate that has once become 0 stays 0 in the
      // iterations that follow.
      const Vec<float> correction = load(sums + i), estimate = load(dst + i);
      return hn::IfThenElseZero(hn::And(hn::Abs(estimate) > least, hn::Abs(correction) > least), correction * estimate);
    });
  }
};

// Each round blurs the estimate, divides the observed image by it, filters that ratio with the
// turned kernel and multiplies the estimate by the outcome. The planes belong to the state and are
// overwritten, so two calls must not share it at the same time.
template <int channels>
Status iterate(const float* src, int32_t srcStep, float* dst, int32_t dstStep, RoiSize size, int32_t iterations,
               void* block) {
  if (Status s = pointers(src, dst, block)) return s;
  const auto& state = *atBoundary64<IterationState>(block);
  if (state.kind != RestoreState::Iterating || state.channels != channels) return StatusSpecMismatch;
  const int k = state.kernelSize, before = k / 2, behind = (k - 1) / 2, length = state.rowLength();
  const bool fits = size.width <= state.most.width - k + 1 && size.height <= state.most.height - k + 1;
  if (Status s = firstError({sides(size), require(fits, StatusSizeError), checkSteps<channels>(size, srcStep, dstStep),
                             require(iterations >= 1, StatusBadArgument)}))
    return s;

  // The grid is the image with its margins, and around is what a filter reads to fill the grid.
  // For an image of 96 and kernelSize 5 these are 100 and 104 elements a side.
  const RoiSize grid = {size.width + k - 1, size.height + k - 1}, around = {grid.width + k - 1, grid.height + k - 1};
  auto plane = [&](int32_t offset, int corner) {
    const Image<float> all(inState<float>(&state, offset), length * sizeof(float));
    return Image<float>(all.row(corner) + corner, all.step);
  };
  const Image<float> observed = plane(state.observed, before), estimate = plane(state.estimate, before);
  const Image<float> ratio = plane(state.ratio, before);
  // A filter from one plane to another. What surrounds the grid is 0.
  auto filter = [&](int32_t kernels, int channel, Image<float> from, Image<float> to, auto store) {
    // A result needs k elements in each direction, so the first one is asked for at (k - 1, k -
    // 1), where its rectangle begins at the corner of `from`.
    const float* kernel = inState<float>(&state, kernels) + int64_t(channel) * k * k;
    const Convolution<float, 1> convolution{pixels<1>(static_cast<const float*>(from.first), from.step),
                                            pixels<1>(kernel, k * sizeof(float)),
                                            around,
                                            {k, k}};
    convolution({k - 1, k - 1}, to, grid, store);
  };
  const QuietScope quiet;  // vectors divide where nothing is known too, and behind the rows
  for (int c = 0; c < channels; ++c) {
    // Both planes are read beyond the grid, where zeros are expected, and still hold what the last
    // channel or call left.
    for (int32_t offset : {state.estimate, state.ratio})
      std::fill_n(inState<float>(&state, offset), int64_t(length) * (state.most.height + k), 0.0f);
    takeOut<channels>({src, srcStep}, c, size, {observed.row(before) + before, observed.step});
    fadeOut(observed, size, state.sumsOf(c), state.threshold);
    // The iteration starts from the observed image, margins included.
    for (int y = 0; y < grid.height; ++y) std::copy_n(observed.row(y), grid.width, estimate.row(y));
    for (int i = 0; i < iterations; ++i) {
      // The blur, and the same the other way round.
      filter(state.kernels, c, plane(state.estimate, 0), ratio, Ratio{observed.first - ratio.first, state.threshold});
      // The blur reads from `before` elements ahead of a pixel to `behind` after it, and the way
      // back must mirror this. With k = 4 that is -2 to 1, then -1 to 2, so the source starts one
      // element later; for odd k the shift is 0. This one element is why planes are most +
      // kernelSize long and not one less.
      filter(state.turned, c, plane(state.ratio, before - behind), estimate, Correct());
    }
    // Unlike the result of bySpectra, this one lies where the image was put, so the margin is
    // skipped.
    putBack<channels>({estimate.row(before) + before, estimate.step}, {dst, dstStep}, c, size, state.threshold);
  }
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

extern "C" Status ozriDeconvFFTGetSize_32f(int32_t channels, int32_t kernelSize, int32_t fftOrder, int32_t* size) {
  // All checks are evaluated, and the first that failed gives the status; their order therefore
  // decides what a caller with several wrong arguments is told.
  if (Status s =
          firstError({pointers(size), side(kernelSize), checkChannels(channels), checkOrder(kernelSize, fftOrder)}))
    return s;
  return spectraBytes(channels, kernelSize, fftOrder, size);
}
extern "C" Status ozriDeconvLRGetSize_32f(int32_t channels, int32_t kernelSize, RoiSize maxRoi, int32_t* size) {
  if (Status s = firstError({pointers(size), checkIteration(kernelSize, maxRoi), checkChannels(channels)})) return s;
  return iterationBytes(channels, kernelSize, maxRoi, size);
}

// Gives ozriDeconvFFTInit_32f_C1R, ozriDeconvFFT_32f_C1R, ozriDeconvLRInit_32f_C1R and ozriDeconvLR_32f_C1R, and those
// of C3R.
#define OZRI_DECONVOLUTION(layout, channels)                                                                   \
  extern "C" Status ozriDeconvFFTInit_32f_##layout(void* state, const float* kernel, int32_t kernelSize,       \
                                                   int32_t fftOrder, float threshold) {                        \
    return initSpectra<channels>(state, kernel, kernelSize, fftOrder, threshold);                              \
  }                                                                                                            \
  extern "C" Status ozriDeconvFFT_32f_##layout(const float* src, int32_t srcStep, float* dst, int32_t dstStep, \
                                               RoiSize roiSize, void* state) {                                 \
    return bySpectra<channels>(src, srcStep, dst, dstStep, roiSize, state);                                    \
  }                                                                                                            \
  extern "C" Status ozriDeconvLRInit_32f_##layout(void* state, const float* kernel, int32_t kernelSize,        \
                                                  RoiSize maxRoi, float threshold) {                           \
    return initIteration<channels>(state, kernel, kernelSize, maxRoi, threshold);                              \
  }                                                                                                            \
  extern "C" Status ozriDeconvLR_32f_##layout(const float* src, int32_t srcStep, float* dst, int32_t dstStep,  \
                                              RoiSize roiSize, int32_t iterations, void* state) {              \
    return iterate<channels>(src, srcStep, dst, dstStep, roiSize, iterations, state);                          \
  }

// The layouts match the channel counts that checkChannels accepts. A state prepared by a C1R
// function is refused by those of C3R, and the other way round, as each compares the channels in
// the state with its own.
OZRI_DECONVOLUTION(C1R, 1)
OZRI_DECONVOLUTION(C3R, 3)
