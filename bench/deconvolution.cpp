/*
 * Times iterative and Fourier-based deconvolution of float images against a copy of the same size.
 * Both parts query the state size, allocate, initialise and then run, and just the run is
 * measured. The iterative part reports the cost of one further step, the other that of a whole
 * call.
 */
#include <vector>

#include "bench/ratio.h"

int main() {
  const bench::Image<float> src(1, 1.f, 100.f), dst;
  for (int32_t k : {3, 9}) {
    // The taps sum to 1, so the blur they describe keeps the brightness.
    const std::vector<float> kernel(k * k, 1.f / (k * k));
    std::vector<char> state;
    char name[64];
    std::snprintf(name, sizeof name, "DeconvLR, one step more %dx%d", k, k);
    if (!bench::begins(name)) continue;
    for (RoiSize size : bench::sizes) {
      const size_t bytes = size_t(4) * size.width * size.height;
      // The state is prepared for the image plus the kernel's overhang: 1920 with k = 9 gives
      // 1928.
      const RoiSize most = {size.width + k - 1, size.height + k - 1};
      int32_t stateSize;
      ozriDeconvLRGetSize_32f(1, k, most, &stateSize);
      state.resize(stateSize);
      ozriDeconvLRInit_32f_C1R(state.data(), kernel.data(), k, most, 1e-6f);
      auto steps = [&](int count) {
        const auto least = bench::besideCopy(
            bytes, 15, 1, [&] { ozriDeconvLR_32f_C1R(AT(src, size), AT(dst, size), size, count, state.data()); });
        return least.work / least.copy;
      };
      // The difference cancels the fixed cost: with 4 for setup and 10 per step, (64 - 14) / 5 =
      // 10.
      std::printf("  %4dx%-4d %6.2f", size.width, size.height, steps(6) / 5 - steps(1) / 5);
    }
    std::printf("\n");
  }
  for (int32_t order : {10, 11}) {
    // Image and overhang together fill the transform: order 10 gives 1024 - 9 + 1 = 1016.
    const int32_t k = 9, side = (1 << order) - k + 1;
    if (!bench::begins("DeconvFFT")) continue;
    std::vector<float> kernel(k * k, 0.001f);
    // The other 80 taps sum to 0.08, so the kernel's spectrum stays at 0.92 or more in magnitude
    // and the division has no near-zero divisors.
    kernel[0] = 1;
    int32_t stateSize;
    ozriDeconvFFTGetSize_32f(1, k, order, &stateSize);
    std::vector<char> state(stateSize);
    ozriDeconvFFTInit_32f_C1R(state.data(), kernel.data(), k, order, 1e-6f);
    const RoiSize size = {std::min(side, 1920), std::min(side, 1080)};
    const auto least = bench::besideCopy(size_t(4) * size.width * size.height, 15, 1, [&] {
      ozriDeconvFFT_32f_C1R(AT(src, size), AT(dst, size), size, state.data());
    });
    std::printf("  %4dx%-4d %6.2f\n", size.width, size.height, least.work / least.copy);
  }
}
