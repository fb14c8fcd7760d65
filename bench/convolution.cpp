/*
 * Times two-dimensional convolution of bytes, 16-bit integers and floats with three kernel sizes.
 * time derives the source size and scratch buffer from each result size, and divided gives the
 * integer functions the same parameter list as the float one.
 */
#include <vector>

#include "bench/ratio.h"

// The valid shape, with as many results as the images of the other benchmarks have pixels.
int main() {
  for (int32_t k : {3, 9, 31}) {
    const RoiSize kernel = {k, k};
    auto time = [=](const char* type, auto one, DataType dataType, auto conv) {
      using T = decltype(one);
      // The second channel doubles the storage, as the source is larger than the result: 1950 x
      // 1110 elements for k = 31.
      const bench::Image<T> image(2), taps, dst;  // room for the border
      char name[64];
      std::snprintf(name, sizeof name, "Conv_%s_C1 %dx%d", type, k, k);
      std::vector<char> buffer;
      bench::ratio(name, sizeof(T), [&](RoiSize size) {
        // Each result needs k inputs a side, so 640 results with k = 9 take 648.
        const RoiSize all = {size.width + k - 1, size.height + k - 1};
        int32_t bytes;
        ozriConvGetBufferSize(all, kernel, dataType, 1, AlgShapeValid, &bytes);
        buffer.resize(bytes);
        // The source is read as one channel, so its step comes from dst; image.step would count
        // two.
        conv(image.data(), dst.step(all), all, taps.data(), taps.step(kernel), kernel, AT(dst, size), AlgShapeValid,
             buffer.data());
      });
    };
    auto divided = [=](auto conv) {
      return [=](auto src, int s, RoiSize n, auto ker, int t, RoiSize m, auto dst, int d, int alg, void* buffer) {
        // The divisor grows with the number of taps, as their sum does: 450 for k = 3.
        conv(src, s, n, ker, t, m, dst, d, 50 * k * k, alg, buffer);
      };
    };
    time("8u", uint8_t(), DataType8u, divided(ozriConv_8u_C1R));
    time("16s", int16_t(), DataType16s, divided(ozriConv_16s_C1R));
    time("32f", float(), DataType32f, ozriConv_32f_C1R);
  }
}
