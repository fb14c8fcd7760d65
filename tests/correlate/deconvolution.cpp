// Deconvolution: images blurred and restored, and Lucy and Richardson's iteration against its formulas.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "ozri.h"
#include "tests/rig/guarded.h"
#include "tests/rig/trapping.h"

namespace {

using Plane = std::vector<double>;

// A square kernel whose taps lie row by row. over() sums rows i0 to i1 and columns j0 to j1, ends
// excluded, so an empty range gives 0. taps must hold size * size values, as at() indexes without
// a bounds check.
struct Kernel {
  int size;
  std::vector<float> taps;
  double at(int i, int j) const { return taps[i * size + j]; }
  double over(int i0, int i1, int j0, int j1) const {
    double sum = 0;
    for (int i = i0; i < i1; ++i)
      for (int j = j0; j < j1; ++j) sum += at(i, j);
    return sum;
  }
};
// The taps of each kernel add up to 1, so blurring keeps the brightness. Sizes 1 to 4 bring odd
// and even ones: k / 2 and (k - 1) / 2 are equal for odd sizes, but 2 and 1 for size 4, so a
// mix-up of the two shows there.
const Kernel kernels[] = {{1, {1}},
                          {2, {0.7f, 0.1f, 0.1f, 0.1f}},
                          {3, {0, 0, 0, 0.2f, 0.3f, 0.5f, 0, 0, 0}},  // to one side
                          {4, {0, 0.1f, 0, 0, 0, 0.3f, 0.2f, 0, 0.1f, 0.1f, 0.1f, 0, 0, 0, 0.1f, 0}}};

// The image with its fading edges, cell by cell.
Plane withEdges(const Plane& image, int w, int h, const Kernel& kernel) {
  // The grid has b cells before the image and a cells after it, with a + b = k - 1. Pixel (x, y)
  // therefore sits at (x + b, y + b), and iterated() cuts the image out again by the same b.
  const int k = kernel.size, a = (k - 1) / 2, b = k / 2, width = w + k - 1;
  Plane grid(size_t(width) * (h + k - 1));
  for (int Y = 0; Y < h + k - 1; ++Y)
    for (int X = 0; X < width; ++X) {
      // Clamping finds the nearest pixel of the image, so a cell in a corner of the grid fades
      // from the corner pixel.
      const int x = std::clamp(X - b, 0, w - 1), y = std::clamp(Y - b, 0, h - 1);
      // These ranges are cut short only near the borders. With k = 3 and w = 9, x = 0 gives
      // columns 1 to 3, x = 4 gives 0 to 3 and x = 8 gives 0 to 2, ends excluded.
      const int c0 = std::max(0, b - x), c1 = std::min(k, w + a - x), r0 = std::max(0, b - y),
                r1 = std::min(k, h + a - y);
      const bool top = Y < b, bottom = Y >= b + h, left = X < b, right = X >= b + w;
      double value = image[size_t(y) * w + x];
      // Cells on the image keep their value exactly. A kernel of size 1 has a = b = 0, so its grid
      // is the image itself.
      if (top || bottom || left || right) {
        // Rows and columns of the kernel: those that are left here, and those that lie on the image.
        const int i0 = top ? k - 1 - Y : bottom ? 0 : r0, i1 = top ? k : bottom ? a - (Y - b - h) : r1;
        // The farther a cell lies from the image, the fewer columns count. With k = 4, X = 0 takes
        // column 3 alone and X = 1 takes columns 2 and 3; on the right there is one cell, which
        // takes column 0.
        const int j0 = left ? k - 1 - X : right ? 0 : k - c1, j1 = left ? k : right ? a - (X - b - w) : k - c0;
        const int I0 = top ? a : bottom ? 0 : r0, I1 = top ? k : bottom ? a + 1 : r1;
        // The divisor's range depends on the side, not on the distance from the image: columns
        // from a on at the left, columns up to and including a at the right. That is what makes
        // the values fade outwards.
        const int J0 = left ? a : right ? 0 : c0, J1 = left ? k : right ? a + 1 : c1;
        // For the taps 0.2, 0.3, 0.5 in the middle row, the cell left of the image gets 0.5 / (0.3
        // + 0.5) = 0.625 of its pixel and the one to the right 0.2 / (0.2 + 0.3) = 0.4. A divisor
        // of 0 is replaced by 1, or NaN or infinity would spread through the later steps.
        const double all = kernel.over(I0, I1, J0, J1);
        value = kernel.over(i0, i1, j0, j1) * value / (all == 0 ? 1 : all);
      }
      grid[size_t(Y) * width + X] = value;
    }
  return grid;
}

// Whatever lies outside the grid is 0.
Plane filtered(const Plane& grid, int width, int height, const Kernel& kernel, bool adjoint) {
  // Without adjoint this is a convolution, with it the transposed operation: if cell p takes tap t
  // from cell q in one, q takes t from p in the other. For k = 2, a is 0, so one reads x and x - 1
  // and the other x and x + 1.
  const int k = kernel.size, a = (k - 1) / 2;
  Plane result(grid.size());
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x)
      for (int i = 0; i < k; ++i)
        for (int j = 0; j < k; ++j) {
          const int u = adjoint ? x - a + j : x + a - j, v = adjoint ? y - a + i : y + a - i;
          if (u >= 0 && v >= 0 && u < width && v < height)
            result[size_t(y) * width + x] += kernel.at(i, j) * grid[size_t(v) * width + u];
        }
  return result;
}

// Starting from the observed grid itself, each round blurs the estimate, divides the observation
// by that, filters the ratio with the adjoint and multiplies the estimate by the result. The edges
// take part in every round and are dropped at the end.
Plane iterated(const Plane& image, int w, int h, const Kernel& kernel, int iterations) {
  const int width = w + kernel.size - 1, height = h + kernel.size - 1, b = kernel.size / 2;
  const Plane observed = withEdges(image, w, h, kernel);
  Plane estimate = observed, result;
  for (; iterations > 0; --iterations) {
    Plane ratio = filtered(estimate, width, height, kernel, false);
    // A blurred estimate of 0 gives the ratio 0 instead of 0 / 0, so black regions stay black.
    for (size_t i = 0; i < ratio.size(); ++i) ratio[i] = ratio[i] ? observed[i] / ratio[i] : 0;
    ratio = filtered(ratio, width, height, kernel, true);
    // The estimate may change only now, when the whole ratio is done, as both filters read
    // neighbouring cells.
    for (size_t i = 0; i < ratio.size(); ++i) estimate[i] *= ratio[i];
  }
  for (int y = 0; y < h; ++y)
    for (int x = 0; x < w; ++x) result.push_back(estimate[size_t(b + y) * width + b + x]);
  return result;
}

// Each channel has the kernel's taps in other places, and other sums.
Kernel ofChannel(Kernel kernel, int channel) {
  // The remainder keeps the rotation inside the taps: a kernel of size 1 has one tap, and channel
  // 2 turns it by 0.
  std::rotate(kernel.taps.begin(), kernel.taps.begin() + channel % kernel.taps.size(), kernel.taps.end());
  // Channel 1 makes {0.7, 0.1, 0.1, 0.1} into {0.2, 0.2, 0.2, 1.4}. The factor drops out of the
  // iteration, where the ratio is divided by it and the adjoint multiplies by it again.
  for (float& tap : kernel.taps) tap *= 1 + channel;
  return kernel;
}
// Their kernels side by side.
std::vector<float> interleaved(const Kernel& kernel, int channels) {
  std::vector<float> all(kernel.taps.size() * channels);
  // Tap 0 of every channel comes first, then tap 1 of every channel, and so on, like the channels
  // of pixels.
  for (size_t i = 0; i < all.size(); ++i) all[i] = ofChannel(kernel, i % channels).taps[i / channels];
  return all;
}

TEST(Deconvolution, Iteration) {
  for (int channels : {1, 3})
    for (const Kernel& kernel : kernels)
      for (RoiSize size : {RoiSize{1, 1}, {5, 1}, {1, 4}, {9, 7}, {40, 6}, {560, 3}}) {
        SCOPED_TRACE(testing::Message() << channels << " " << kernel.size << " " << size.width << "x" << size.height);
        const int k = kernel.size;
        // The state is set up for the grid with its edges, not for the image: 560 columns and k =
        // 4 need 563. Some images here are smaller than the kernel.
        const RoiSize most = {std::max(k, size.width + k - 1), std::max(k, size.height + k - 1)};
        int32_t bytes;
        ASSERT_EQ(ozriDeconvLRGetSize_32f(channels, k, most, &bytes), StatusOk);
        GuardedBlock state(bytes);
        const auto taps = interleaved(kernel, channels);
        ASSERT_EQ((channels == 1 ? ozriDeconvLRInit_32f_C1R : ozriDeconvLRInit_32f_C3R)(state.data(), taps.data(), k,
                                                                                        most, 0),
                  StatusOk);
        GuardedImage<float> src(size.width, size.height, channels, 4), dst(size.width, size.height, channels, 8);
        Summable<float> values(1);
        // Pixels of at least 10 keep the expected values from turning negative, which the relative
        // tolerance below relies on.
        src.fill([&] { return 10 + std::abs(values()); });
        ASSERT_EQ((channels == 1 ? ozriDeconvLR_32f_C1R : ozriDeconvLR_32f_C3R)(IMAGE(src), IMAGE(dst), size, 3,
                                                                                state.data()),
                  StatusOk);
        for (int c = 0; c < channels; ++c) {
          Plane image;
          for (int i = 0; i < size.width * size.height; ++i)
            image.push_back(src.get(i % size.width, i / size.width, c));
          // The number of rounds must equal the 3 passed to the call above, and the kernel must be
          // the channel's own, turned and scaled as interleaved() packed it.
          const Plane expected = iterated(image, size.width, size.height, ofChannel(kernel, c), 3);
          for (int i = 0; i < size.width * size.height; ++i)
            ASSERT_NEAR(dst.get(i % size.width, i / size.width, c), expected[i], expected[i] * 1e-5 + 1e-5) << i;
        }
      }
}

// The mean error, away from the edges.
double errorOf(const GuardedImage<float>& image, const GuardedImage<float>& original) {
  // Eight pixels on each side are left out, because the blur in the test below repeats the border
  // pixels while the restoration assumes fading edges. Images must be larger than 16 both ways;
  // 50x40 leaves 34x24 pixels.
  double sum = 0;
  for (int y = 8; y < image.height - 8; ++y)
    for (int x = 8; x < image.width - 8; ++x) sum += std::abs(image.get(x, y) - original.get(x, y));
  return sum / (image.width - 16) / (image.height - 16);
}

TEST(Deconvolution, RestoresWhatWasBlurred) {
  const RoiSize size = {50, 40};
  GuardedImage<float> original(size.width, size.height), blurred(size.width, size.height), dst(size.width, size.height);
  // Tiles of 5x7 pixels, 80 apart in brightness, give the blur sharp steps to wash out, and the
  // slope along x makes tiles of a kind differ. Values run from 20 to 149.
  for (int y = 0; y < size.height; ++y)
    for (int x = 0; x < size.width; ++x) original.set(x, y, 0, (x / 5 + y / 7) % 2 * 80.f + 20 + x);
  for (const Kernel& kernel : kernels) {
    SCOPED_TRACE(kernel.size);
    const int k = kernel.size;
    // The anchor is the tap that falls on the pixel itself. The iteration is fed (k - 1) / 2 and
    // the spectra k / 2, so for even kernels the two need different blurred images.
    auto blur = [&](int anchor) {
      for (int y = 0; y < size.height; ++y)
        for (int x = 0; x < size.width; ++x) {
          double sum = 0;
          for (int i = 0; i < k; ++i)
            for (int j = 0; j < k; ++j)
              sum += kernel.at(i, j) * original.get(std::clamp(x + anchor - j, 0, size.width - 1),
                                                    std::clamp(y + anchor - i, 0, size.height - 1));
          blurred.set(x, y, 0, float(sum));
        }
    };
    int32_t bytes;
    blur((k - 1) / 2);
    // Taken from the first blur and used as the yardstick for both methods. For k = 1 it is 0,
    // hence the fixed bounds of 1e-3 below.
    const double before = errorOf(blurred, original);
    const RoiSize most = {size.width + k - 1, size.height + k - 1};
    ASSERT_EQ(ozriDeconvLRGetSize_32f(1, k, most, &bytes), StatusOk);
    GuardedBlock iteration(bytes);
    ASSERT_EQ(ozriDeconvLRInit_32f_C1R(iteration.data(), kernel.taps.data(), k, most, 1e-6f), StatusOk);
    ASSERT_EQ(ozriDeconvLR_32f_C1R(IMAGE(blurred), IMAGE(dst), size, 60, iteration.data()), StatusOk);
    EXPECT_LT(errorOf(dst, original), k == 1 ? 1e-3 : before / 3);

    if (k == 4) continue;  // its spectrum comes too close to 0
    blur(k / 2);
    // Order 6 means a side of 64, which must hold the image and its edges: 50 + 3 - 1 = 52 for the
    // largest kernel that gets here.
    ASSERT_EQ(ozriDeconvFFTGetSize_32f(1, k, 6, &bytes), StatusOk);
    GuardedBlock spectra(bytes);
    ASSERT_EQ(ozriDeconvFFTInit_32f_C1R(spectra.data(), kernel.taps.data(), k, 6, 1e-6f), StatusOk);
    ASSERT_EQ(ozriDeconvFFT_32f_C1R(IMAGE(blurred), IMAGE(dst), size, spectra.data()), StatusOk);
    EXPECT_LT(errorOf(dst, original), before / 3 + 1e-3);
  }
}

// By spectra, kernels of a single tap move the image with its fading edges.
TEST(Deconvolution, SpectraOfEveryOrder) {
  for (int channels : {1, 3})
    for (int order = 0; order <= 8; ++order)
      for (int k : {1, 2, 3, std::min(1 << order, 16)}) {
        // The largest image that fits beside its edges. For k = 16 and order 4 that is a single
        // pixel, for order 8 it is 241x241.
        const int side = 1 << order, most = side - k + 1;
        if (k > side) continue;
        SCOPED_TRACE(testing::Message() << channels << " " << order << " " << k);
        int32_t bytes;
        ASSERT_EQ(ozriDeconvFFTGetSize_32f(channels, k, order, &bytes), StatusOk);
        GuardedBlock state(bytes);
        Kernel kernel{k, std::vector<float>(k * k)};
        // A single tap has a spectrum of equal magnitude at all frequencies, so nothing is lost in
        // dividing by it. For k = 3 it is the middle one, for k = 2 the first of the second row.
        kernel.taps[k * k / 2] = 2;
        const auto taps = interleaved(kernel, channels);
        ASSERT_EQ((channels == 1 ? ozriDeconvFFTInit_32f_C1R : ozriDeconvFFTInit_32f_C3R)(state.data(), taps.data(), k,
                                                                                          order, 0.01f),
                  StatusOk);
        GuardedImage<float> src(most, most, channels), dst(most, most, channels);
        src.fill(Summable<float>(1));
        ASSERT_EQ((channels == 1 ? ozriDeconvFFT_32f_C1R : ozriDeconvFFT_32f_C3R)(IMAGE(src), IMAGE(dst), {most, most},
                                                                                  state.data()),
                  StatusOk);
        for (int c = 0; c < channels; ++c) {
          Plane image;
          for (int i = 0; i < most * most; ++i) image.push_back(src.get(i % most, i / most, c));
          const Kernel own = ofChannel(kernel, c);
          const Plane grid = withEdges(image, most, most, own);
          // ofChannel() has moved the tap, and as the others are 0 the largest one is it.
          const int tap = std::max_element(own.taps.begin(), own.taps.end()) - own.taps.begin();
          for (int y = 0; y < most; ++y)
            for (int x = 0; x < most; ++x)
              ASSERT_NEAR(dst.get(x, y, c), grid[(y + tap / k) * side + x + tap % k] / own.taps[tap], 1e-3)
                  << x << " " << y << " " << c;
        }
      }
}

// Black places, and rows that end within a vector.
TEST(Deconvolution, TrapsNothing) {
  constexpr RoiSize size = {13, 9}, most = {15, 11};
  const std::vector<float> kernel(9, 1 / 9.f);
  GuardedImage<float> src(size.width, size.height), dst(size.width, size.height);
  int count = 0;
  // Pixels 1 to 29 and 50 to 79 are black, among others. The first two rows are wholly so, which
  // gives places where the blurred estimate is 0 and the division must be avoided.
  src.fill([&] { return ++count % 50 < 30 ? 0.f : float(count); });
  int32_t bytes;
  ozriDeconvLRGetSize_32f(1, 3, most, &bytes);
  GuardedBlock iteration(bytes);
  ozriDeconvLRInit_32f_C1R(iteration.data(), kernel.data(), 3, most, 1e-6f);
  EXPECT_EQ(trapping([&] { return ozriDeconvLR_32f_C1R(IMAGE(src), IMAGE(dst), size, 3, iteration.data()); }),
            StatusOk);
  ozriDeconvFFTGetSize_32f(1, 3, 4, &bytes);
  GuardedBlock spectra(bytes);
  EXPECT_EQ(trapping([&] { return ozriDeconvFFTInit_32f_C1R(spectra.data(), kernel.data(), 3, 4, 0.1f); }), StatusOk);
}

TEST(Deconvolution, BadArguments) {
  // The failing calls below must leave this 7 untouched. Several are wrong in two ways at once and
  // so fix the order of the checks: a kernel of size 0 is reported before a channel count of 2,
  // but that count before a kernel larger than the side.
  int32_t bytes = 7;
  EXPECT_EQ(ozriDeconvFFTGetSize_32f(2, 0, 4, &bytes), StatusSizeError);
  EXPECT_EQ(ozriDeconvFFTGetSize_32f(2, 17, 4, &bytes), StatusChannelCountError);
  EXPECT_EQ(ozriDeconvFFTGetSize_32f(1, 17, 4, &bytes), StatusSizeError);
  EXPECT_EQ(ozriDeconvFFTGetSize_32f(1, 1, -1, &bytes), StatusSizeError);
  EXPECT_EQ(ozriDeconvFFTGetSize_32f(1, 1, 31, &bytes), StatusFftOrderError);
  // A side of 2^14 has 2^28 cells, or 2^30 bytes of floats, so two such planes already exceed an
  // int32_t.
  EXPECT_EQ(ozriDeconvFFTGetSize_32f(1, 1, 14, &bytes), StatusSizeOverflow);
  EXPECT_EQ(ozriDeconvLRGetSize_32f(4, 5, {5, 4}, &bytes), StatusSizeError);
  EXPECT_EQ(ozriDeconvLRGetSize_32f(4, 5, {5, 5}, &bytes), StatusChannelCountError);
  EXPECT_EQ(ozriDeconvLRGetSize_32f(1, 1, {0x7FFFFFFF, 0x7FFFFFFF}, &bytes), StatusSizeOverflow);
  EXPECT_EQ(bytes, 7);

  std::vector<char> iteration(100000), spectra(100000);
  float image[64] = {}, kernel[9] = {1};
  EXPECT_EQ(ozriDeconvLRInit_32f_C1R(iteration.data(), kernel, 3, {8, 2}, -1), StatusSizeError);
  EXPECT_EQ(ozriDeconvLRInit_32f_C1R(iteration.data(), kernel, 3, {8, 8}, -1), StatusBadArgument);
  // Negative zero counts as zero, not as a negative number. This call also sets up the state that
  // the calls of restore() need: a grid of 8 with k = 3, so images of up to 6 pixels.
  EXPECT_EQ(ozriDeconvLRInit_32f_C1R(iteration.data(), kernel, 3, {8, 8}, -0.f), StatusOk);
  // Here the negative number is reported before the kernel that is too large for a side of 2; in
  // the iteration's setup above the size comes first.
  EXPECT_EQ(ozriDeconvFFTInit_32f_C1R(spectra.data(), kernel, 3, 1, -1), StatusBadArgument);
  EXPECT_EQ(ozriDeconvFFTInit_32f_C1R(spectra.data(), kernel, 3, 1, 0), StatusSizeError);
  EXPECT_EQ(ozriDeconvFFTInit_32f_C1R(spectra.data(), kernel, 3, 3, 0), StatusOk);
  // The trailing arguments are the iteration count and the state for one method, and the state
  // alone for the other.
  auto restore = [&](auto by, int width, int step, auto... rest) {
    return by(image, step, image, 32, RoiSize{width, 1}, rest...);
  };
  // A state of the wrong method or channel count is reported even though the width, step and count
  // are 0 as well.
  EXPECT_EQ(restore(ozriDeconvLR_32f_C1R, 0, 0, 0, spectra.data()), StatusSpecMismatch);
  EXPECT_EQ(restore(ozriDeconvLR_32f_C3R, 0, 0, 0, iteration.data()), StatusSpecMismatch);
  EXPECT_EQ(restore(ozriDeconvLR_32f_C1R, 7, 0, 0, iteration.data()), StatusSizeError);
  // Six floats take 24 bytes: 22 is too short, 26 is long enough but no multiple of 4, and 24
  // passes, so that the iteration count of 0 is found at last.
  EXPECT_EQ(restore(ozriDeconvLR_32f_C1R, 6, 22, 0, iteration.data()), StatusStepError);
  EXPECT_EQ(restore(ozriDeconvLR_32f_C1R, 6, 26, 0, iteration.data()), StatusStepAlignError);
  EXPECT_EQ(restore(ozriDeconvLR_32f_C1R, 6, 24, 0, iteration.data()), StatusBadArgument);
  EXPECT_EQ(restore(ozriDeconvFFT_32f_C1R, 0, 0, iteration.data()), StatusSpecMismatch);
  EXPECT_EQ(restore(ozriDeconvFFT_32f_C1R, 7, 0, spectra.data()), StatusSizeError);
  EXPECT_EQ(restore(ozriDeconvFFT_32f_C1R, 6, 20, spectra.data()), StatusStepError);
}

}  // namespace
