/*
 * Kernels on packed spectra and complex images share three float images with room for four floats
 * a pixel. Narrower layouts use the start of that memory with a smaller step, or leave the rest of
 * each row unused.
 */
#include "bench/ratio.h"

int main() {
  const bench::Image<float> a(4), b(4), dst(4);
  auto complex = [](const bench::Image<float>& image) { return reinterpret_cast<Complex32f*>(image.data()); };
  auto product = [&](const char* name, int channels, auto multiply) {
    bench::ratio(name, 4 * channels, [&](RoiSize size) {
      // A quarter of the four-channel step for each channel: at width 64 the step is 1024 bytes,
      // giving 256 for one channel and 768 for three. The widths are multiples of 64, so this
      // loses nothing to rounding.
      const int32_t step = a.step(size) / 4 * channels;
      multiply(a.data(), step, b.data(), step, dst.data(), step, size);
    });
  };
  product("MulPack_32f_C1", 1, ozriMulPack_32f_C1R);
  product("MulPack_32f_C3", 3, ozriMulPack_32f_C3R);
  product("MulPack_32f_C4", 4, ozriMulPack_32f_C4R);
  product("MulPack_32f_AC4", 4, ozriMulPack_32f_AC4R);
  auto one = [&](const char* name, auto compute) {
    // A complex pixel is two floats, half of the four the step allows for.
    bench::ratio(name, 4,
                 [&](RoiSize size) { compute(complex(a), a.step(size) / 2, dst.data(), dst.step(size), size); });
  };
  one("Magnitude_32fc", ozriMagnitude_32fc32f_C1R);
  one("Phase_32fc", ozriPhase_32fc32f_C1R);
  bench::ratio("PolarToCart_32fc", 8, [&](RoiSize size) {
    ozriPolarToCart_32fc_C1R(a.data(), b.data(), a.step(size), size, complex(dst), dst.step(size));
  });
  // Has to outlive the call to `ratio` below, which runs the kernel before it returns.
  void* buffer = ozrMalloc(1 << 16);
  bench::ratio("MagnitudePack_32f", 4, [&](RoiSize size) {
    ozriMagnitudePack_32f_C1R(a.data(), a.step(size), dst.data(), dst.step(size), size, buffer);
  });
  bench::ratio("PackToCplxExtend", 8, [&](RoiSize size) {
    ozriPackToCplxExtend_32f32fc_C1R(a.data(), size, a.step(size), complex(dst), dst.step(size));
  });
  bench::ratio("CplxExtendToPack", 4, [&](RoiSize size) {
    ozriCplxExtendToPack_32fc32f_C1R(complex(a), a.step(size), size, dst.data(), dst.step(size));
  });
  ozrFree(buffer);
}
