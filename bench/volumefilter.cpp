// Filters of volumes: kernels of whole numbers and of floats, with a border and without.
#include <vector>

#include "bench/ratio.h"

namespace {

// The last size has to be the largest: withBorder asks for its one buffer with it, and Volume
// holds exactly that many elements.
constexpr VolumeSize sizes[] = {{64, 64, 64}, {192, 192, 192}};

// Packed elements for the largest cube. A smaller cube uses the front of the same memory, with
// steps worked out from its own size.
template <class T> class Volume {
 public:
  Volume() : elements(size_t(192) * 192 * 192) {
    // The multiplier scatters the bits and the mask keeps 0 to 127, which each T used here can
    // hold. Element 1 gives 2654435761 >> 8 = 10368889, whose low seven bits are 121.
    for (size_t i = 0; i < elements.size(); ++i) elements[i] = static_cast<T>(i * 2654435761u >> 8 & 127);
  }
  T* data() { return elements.data(); }

 private:
  std::vector<T> elements;
};

// Prints the time of work divided by that of a copy of as many bytes, once per size. Steps are in
// bytes and without padding: 64 elements of int16_t make rows of 128 and planes of 8192.
template <class T, class Work> void ratio(const char* name, Work work) {
  if (!bench::begins(name)) return;
  for (VolumeSize size : sizes) {
    const size_t bytes = sizeof(T) * size.width * size.height * size.depth;
    const int lineStep = size.width * int(sizeof(T)), planeStep = lineStep * size.height;
    const bench::Times least =
        bench::besideCopy(bytes, size.width == 64 ? 60 : 8, 1, [&] { work(size, planeStep, lineStep); });
    std::printf("  %3d^3 %7.2f", size.width, least.work / least.copy);
  }
  std::printf("\n");
}

template <class T, class Tap, class Init, class Filter>
void withBorder(const char* name, int side, DataType type, DataType tapType, Tap tap, Init init, Filter filter) {
  const VolumeSize kernel{side, side, side};
  // All taps are equal, side cubed of them: 27 for a side of 3. The specification is made from
  // them once, ahead of the timing, so that the filter alone is measured.
  const std::vector<Tap> taps(size_t(side) * side * side, tap);
  int32_t specSize, bufferSize;
  ozrrFilterBorderGetSize_L(kernel, sizes[1], type, tapType, 1, &specSize, &bufferSize);
  std::vector<uint8_t> spec(specSize), buffer(bufferSize);
  auto* const prepared = reinterpret_cast<VolumeFilterSpec*>(spec.data());
  init(taps.data(), kernel, prepared);
  Volume<T> src, dst;
  ratio<T>(name, [&](VolumeSize size, int planeStep, int lineStep) {
    // Plane steps come before line steps here but after them in ozrrFilter_16s_C1V. Both are int,
    // so a swap would compile.
    filter(src.data(), planeStep, lineStep, dst.data(), planeStep, lineStep, size, BorderReplicate, nullptr, prepared,
           buffer.data());
  });
}

void inMemory(const char* name, int side, int divisor) {
  const std::vector<int32_t> taps(size_t(side) * side * side, 1);
  std::vector<uint8_t> buffer(1 << 20);
  Volume<int16_t> src, dst;
  ratio<int16_t>(name, [&](VolumeSize size, int planeStep, int lineStep) {
    // Without a border only whole neighbourhoods count: 64 voxels and a side of 3 leave 62. The
    // anchors at side - 1 go with a src pointer that isn't moved inwards.
    const VolumeSize inner{size.width - side + 1, size.height - side + 1, size.depth - side + 1};
    ozrrFilter_16s_C1V(src.data(), lineStep, planeStep, dst.data(), lineStep, planeStep, inner, taps.data(),
                       {side, side, side}, side - 1, side - 1, side - 1, divisor, buffer.data());
  });
}

}  // namespace

int main() {
  const auto whole = [](DataType type, int divisor) {
    // Copies type and divisor, since the returned lambda outlives this call.
    return [=](const int16_t* taps, VolumeSize kernel, VolumeFilterSpec* spec) {
      ozrrFilterBorderInit_16s_L(taps, kernel, divisor, type, 1, spec);
    };
  };
  const auto floats = [](DataType type) {
    return [=](const float* taps, VolumeSize kernel, VolumeFilterSpec* spec) {
      ozrrFilterBorderInit_32f_L(taps, kernel, type, 1, spec);
    };
  };
  const auto doubles = [](const double* taps, VolumeSize kernel, VolumeFilterSpec* spec) {
    ozrrFilterBorderInit_64f_L(taps, kernel, DataType64f, 1, spec);
  };
  const int16_t one = 1, large = 5000;
  withBorder<uint8_t>("8u 3x3x3", 3, DataType8u, DataType16s, one, whole(DataType8u, 27), ozrrFilterBorder_8u_C1V_L);
  withBorder<int16_t>("16s 3x3x3", 3, DataType16s, DataType16s, one, whole(DataType16s, 27),
                      ozrrFilterBorder_16s_C1V_L);
  withBorder<int16_t>("16s 5x5x5", 5, DataType16s, DataType16s, one, whole(DataType16s, 125),
                      ozrrFilterBorder_16s_C1V_L);
  // The divisor is the sum of the taps, 27 * 5000 = 135000, so the mean comes out as with taps of
  // 1 and a divisor of 27.
  withBorder<int16_t>("16s 3x3x3, large taps", 3, DataType16s, DataType16s, large, whole(DataType16s, 135000),
                      ozrrFilterBorder_16s_C1V_L);
  // Taps of floats have no divisor and add up to roughly 1: 27 * .03 = 0.81, and below 125 * .01 =
  // 1.25 and 729 * .001 = 0.729.
  withBorder<uint8_t>("8u 3x3x3, floats", 3, DataType8u, DataType32f, .03f, floats(DataType8u),
                      ozrrFilterBorder_8u_C1V_L);
  withBorder<int16_t>("16s 3x3x3, floats", 3, DataType16s, DataType32f, .03f, floats(DataType16s),
                      ozrrFilterBorder_16s_C1V_L);
  withBorder<float>("32f 3x3x3", 3, DataType32f, DataType32f, .03f, floats(DataType32f), ozrrFilterBorder_32f_C1V_L);
  withBorder<float>("32f 5x5x5", 5, DataType32f, DataType32f, .01f, floats(DataType32f), ozrrFilterBorder_32f_C1V_L);
  withBorder<float>("32f 9x9x9", 9, DataType32f, DataType32f, .001f, floats(DataType32f), ozrrFilterBorder_32f_C1V_L);
  withBorder<double>("64f 3x3x3", 3, DataType64f, DataType64f, .03, doubles, ozrrFilterBorder_64f_C1V_L);
  inMemory("16s 3x3x3 in memory", 3, 27);
  inMemory("16s 5x5x5 in memory", 5, 125);
}
