// General filters with kernels of small taps, of large ones, and of floats.
#include <vector>

#include "bench/ratio.h"

namespace {

// Prepares one filter and times it at each size. The order is fixed: query the two sizes,
// allocate, let init build the state from the taps, then filter. T, type and the type inside init
// must agree, as must Tap and tapType, because the compiler cannot check the tags against the
// pointers.
template <class T, class Tap, class Init, class Filter>
void time(const char* name, int side, int channels, DataType type, DataType tapType, std::vector<Tap> taps, Init init,
          Filter filter) {
  // The buffer is made once, for the third entry of bench::sizes, and reused for the others, so
  // that entry has to be the largest.
  const RoiSize kernel{side, side}, largest = bench::sizes[2];
  int32_t specSize, bufferSize;
  ozriFilterBorderGetSize(kernel, largest, type, tapType, channels, &specSize, &bufferSize);
  std::vector<uint8_t> spec(specSize), buffer(bufferSize);
  auto* const prepared = reinterpret_cast<FilterBorderSpec*>(spec.data());
  init(taps.data(), kernel, prepared);
  bench::Image<T> src(channels), dst(channels);
  bench::ratio(name, sizeof(T) * channels, [&](RoiSize size) {
    filter(AT(src, size), AT(dst, size), size, BorderReplicate, nullptr, prepared, buffer.data());
  });
}

}  // namespace

int main() {
  // Returns an init function for integer taps. The settings are captured by value because the
  // returned lambda outlives these parameters. The divisors passed below equal the sums of the
  // taps, so flat areas keep their value.
  auto whole = [](DataType type, int channels, int divisor) {
    return [=](const int16_t* taps, RoiSize kernel, FilterBorderSpec* spec) {
      ozriFilterBorderInit_16s(taps, kernel, divisor, type, channels, RoundNearestEven, spec);
    };
  };
  // Float taps carry their own weight, so there is no divisor: nine taps of 0.1 scale a flat area
  // by 0.9, and 25 of them by 2.5.
  auto floats = [](DataType type, int channels) {
    return [=](const float* taps, RoiSize kernel, FilterBorderSpec* spec) {
      ozriFilterBorderInit_32f(taps, kernel, type, channels, RoundNearestEven, spec);
    };
  };
  // Already has the signature that time expects, as type and channel count are fixed; another 64f
  // case with more channels would need a factory like the two above.
  auto doubles = [](const double* taps, RoiSize kernel, FilterBorderSpec* spec) {
    ozriFilterBorderInit_64f(taps, kernel, DataType64f, 1, RoundNearestEven, spec);
  };
  const std::vector<int16_t> three(9, 1), five(25, 1);
  // The rows sum to 17, 66, 107, 66 and 17, in total 273, the divisor used with it. The kernel is
  // symmetric, so it gives the same result whether or not it is mirrored.
  const std::vector<int16_t> gauss = {1,  4, 7, 4,  1,  4,  16, 26, 16, 4, 7, 26, 41,
                                      26, 7, 4, 16, 26, 16, 4,  1,  4,  7, 4, 1};
  time<uint8_t>("8u C1 3x3, small taps", 3, 1, DataType8u, DataType16s, three, whole(DataType8u, 1, 9),
                ozriFilterBorder_8u_C1R);
  time<uint8_t>("8u C1 5x5, small taps", 5, 1, DataType8u, DataType16s, five, whole(DataType8u, 1, 25),
                ozriFilterBorder_8u_C1R);
  time<uint8_t>("8u C1 5x5, Gauss", 5, 1, DataType8u, DataType16s, gauss, whole(DataType8u, 1, 273),
                ozriFilterBorder_8u_C1R);
  time<uint8_t>("8u C3 3x3, small taps", 3, 3, DataType8u, DataType16s, three, whole(DataType8u, 3, 9),
                ozriFilterBorder_8u_C3R);
  time<uint8_t>("8u C1 3x3, floats", 3, 1, DataType8u, DataType32f, std::vector(9, .1f), floats(DataType8u, 1),
                ozriFilterBorder_8u_C1R);
  time<int16_t>("16s C1 3x3", 3, 1, DataType16s, DataType16s, three, whole(DataType16s, 1, 9),
                ozriFilterBorder_16s_C1R);
  time<int16_t>("16s C1 5x5, Gauss", 5, 1, DataType16s, DataType16s, gauss, whole(DataType16s, 1, 273),
                ozriFilterBorder_16s_C1R);
  time<uint16_t>("16u C1 5x5, Gauss", 5, 1, DataType16u, DataType16s, gauss, whole(DataType16u, 1, 273),
                 ozriFilterBorder_16u_C1R);
  time<float>("32f C1 3x3", 3, 1, DataType32f, DataType32f, std::vector(9, .1f), floats(DataType32f, 1),
              ozriFilterBorder_32f_C1R);
  time<float>("32f C1 5x5", 5, 1, DataType32f, DataType32f, std::vector(25, .1f), floats(DataType32f, 1),
              ozriFilterBorder_32f_C1R);
  time<float>("32f C3 3x3", 3, 3, DataType32f, DataType32f, std::vector(9, .1f), floats(DataType32f, 3),
              ozriFilterBorder_32f_C3R);
  // The literal .1 without a suffix makes a vector of doubles, which this init requires; .1f would
  // deduce floats and not compile.
  time<double>("64f C1 3x3", 3, 1, DataType64f, DataType64f, std::vector(9, .1), doubles, ozriFilterBorder_64f_C1R);
}
