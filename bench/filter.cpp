// General filters with kernels of small taps, of large ones, and of floats.
#include <vector>

#include "bench/ratio.h"

namespace {

template <class T, class Tap, class Init, class Filter>
void time(const char* name, int side, int channels, DataType type, DataType tapType, Tap tap, Init init,
          Filter filter) {
  const std::vector<Tap> taps(side * side, tap);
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
  auto whole = [](DataType type, int channels, int divisor) {
    return [=](const int16_t* taps, RoiSize kernel, FilterBorderSpec* spec) {
      ozriFilterBorderInit_16s(taps, kernel, divisor, type, channels, RoundNearestEven, spec);
    };
  };
  auto floats = [](DataType type, int channels) {
    return [=](const float* taps, RoiSize kernel, FilterBorderSpec* spec) {
      ozriFilterBorderInit_32f(taps, kernel, type, channels, RoundNearestEven, spec);
    };
  };
  auto doubles = [](const double* taps, RoiSize kernel, FilterBorderSpec* spec) {
    ozriFilterBorderInit_64f(taps, kernel, DataType64f, 1, RoundNearestEven, spec);
  };
  const int16_t one = 1, large = 50;
  time<uint8_t>("8u C1 3x3, small taps", 3, 1, DataType8u, DataType16s, one, whole(DataType8u, 1, 9),
                ozriFilterBorder_8u_C1R);
  time<uint8_t>("8u C1 5x5, small taps", 5, 1, DataType8u, DataType16s, one, whole(DataType8u, 1, 25),
                ozriFilterBorder_8u_C1R);
  time<uint8_t>("8u C1 5x5, large taps", 5, 1, DataType8u, DataType16s, large, whole(DataType8u, 1, 1250),
                ozriFilterBorder_8u_C1R);
  time<uint8_t>("8u C3 3x3, small taps", 3, 3, DataType8u, DataType16s, one, whole(DataType8u, 3, 9),
                ozriFilterBorder_8u_C3R);
  time<uint8_t>("8u C1 3x3, floats", 3, 1, DataType8u, DataType32f, .1f, floats(DataType8u, 1),
                ozriFilterBorder_8u_C1R);
  time<int16_t>("16s C1 3x3", 3, 1, DataType16s, DataType16s, one, whole(DataType16s, 1, 9), ozriFilterBorder_16s_C1R);
  time<float>("32f C1 3x3", 3, 1, DataType32f, DataType32f, .1f, floats(DataType32f, 1), ozriFilterBorder_32f_C1R);
  time<float>("32f C1 5x5", 5, 1, DataType32f, DataType32f, .1f, floats(DataType32f, 1), ozriFilterBorder_32f_C1R);
  time<float>("32f C3 3x3", 3, 3, DataType32f, DataType32f, .1f, floats(DataType32f, 3), ozriFilterBorder_32f_C3R);
  time<double>("64f C1 3x3", 3, 1, DataType64f, DataType64f, .1, doubles, ozriFilterBorder_64f_C1R);
}
