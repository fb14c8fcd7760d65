// Super-sampling reads every source pixel once: times are multiples of a copy of the source's bytes. Beside them, a
// linear resize to the same size.
#include "bench/ratio.h"

namespace {

constexpr RoiSize cases[][2] = {{{1920, 1080}, {1280, 720}}, {{1920, 1080}, {960, 540}}, {{1920, 1080}, {640, 360}},
                                {{1920, 1080}, {480, 270}},  {{1920, 1080}, {500, 300}}, {{640, 480}, {320, 240}},
                                {{640, 480}, {400, 300}}};

char* block(int32_t size) { return static_cast<char*>(ozrMalloc(size)); }

// init(src, dst, spec), and resize(srcStep, dstStep, dstSize, spec, buffer). Returns the least time of many.
template <class Init, class Resize>
double least(RoiSize from, RoiSize to, int channels, Interpolation method, Init init, Resize resize) {
  int32_t specSize, initSize, bufferSize;
  ozriResizeGetSize_8u(from, to, method, 0, &specSize, &initSize);
  char* spec = block(specSize);
  if (init(from, to, spec) != StatusOk) std::abort();
  ozriResizeGetBufferSize_8u(spec, to, channels, &bufferSize);
  char* buffer = block(bufferSize);
  double time = 1;
  for (int round = 0; round < 60; ++round) time = std::min(time, bench::seconds([&] { resize(to, spec, buffer); }));
  ozrFree(spec);
  ozrFree(buffer);
  return time;
}

template <class T, class SuperInit, class Super, class LinearInit, class Linear>
void time(const char* name, int channels, SuperInit superInit, Super super, LinearInit linearInit, Linear linear) {
  std::printf("%s\n", name);
  for (const auto& [from, to] : cases) {
    const int32_t pixel = channels * sizeof(T), srcStep = from.width * pixel, dstStep = to.width * pixel;
    const int32_t bytes = srcStep * from.height;
    char *src = block(bytes), *dst = block(bytes);
    for (int32_t i = 0; i < bytes / pixel * channels; ++i) reinterpret_cast<T*>(src)[i] = static_cast<T>(i % 251);
    double copied = 1;
    for (int round = 0; round < 60; ++round)
      copied = std::min(copied, bench::seconds([&] {
                          std::memcpy(dst, src, bytes);
                          __asm__ volatile("" ::"r"(dst) : "memory");
                        }));
    const T* s = reinterpret_cast<const T*>(src);
    T* d = reinterpret_cast<T*>(dst);
    const double supersampled =
        least(from, to, channels, InterpolationSuper, superInit, [&](RoiSize size, const void* spec, void* buffer) {
          super(s, srcStep, d, dstStep, Point{0, 0}, size, spec, buffer);
        });
    const double linearly =
        least(from, to, channels, InterpolationLinear, linearInit, [&](RoiSize size, const void* spec, void* buffer) {
          linear(s, srcStep, d, dstStep, Point{0, 0}, size, BorderReplicate, nullptr, spec, buffer);
        });
    std::printf("  %4dx%-4d to %4dx%-4d %6.2f ms, %5.1f copies; linear %6.2f ms, %5.1f copies\n", from.width,
                from.height, to.width, to.height, supersampled * 1e3, supersampled / copied, linearly * 1e3,
                linearly / copied);
    ozrFree(src);
    ozrFree(dst);
  }
}

}  // namespace

int main() {
#define TIME(type, T, channels)                                                                                \
  time<T>(#type " C" #channels, channels, ozriResizeSuperInit_##type, ozriResizeSuper_##type##_C##channels##R, \
          ozriResizeLinearInit_##type, ozriResizeLinear_##type##_C##channels##R);
  TIME(8u, uint8_t, 1)
  TIME(8u, uint8_t, 3)
  TIME(8u, uint8_t, 4)
  TIME(16u, uint16_t, 1)
  TIME(16u, uint16_t, 3)
  TIME(32f, float, 1)
  TIME(32f, float, 3)
  TIME(32f, float, 4)
}
