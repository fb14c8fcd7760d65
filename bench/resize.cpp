// Resizing, in milliseconds and as a multiple of a copy of the destination's bytes.
#include "bench/ratio.h"

namespace {

template <class T>
using Resize = Status (*)(const T*, int32_t, T*, int32_t, Point, RoiSize, BorderType, const T*, const void*, void*);

char* block(int32_t size) { return static_cast<char*>(ozrMalloc(size)); }

template <class T, class Init>
void time(const char* name, int channels, Interpolation method, Init init, Resize<T> resize) {
  std::printf("%-22s", name);
  for (auto [from, to] : {std::pair<RoiSize, RoiSize>{{1920, 1080}, {1280, 720}}, {{640, 480}, {1920, 1440}}}) {
    int32_t specSize, initSize, bufferSize;
    ozriResizeGetSize_8u(from, to, method, 0, &specSize, &initSize);
    char *spec = block(specSize), *initBuffer = block(initSize);
    if (init(from, to, spec, initBuffer) != StatusOk) std::abort();
    ozriResizeGetBufferSize_8u(spec, to, channels, &bufferSize);
    char* buffer = block(bufferSize);

    const int32_t pixel = channels * sizeof(T), bytes = to.width * to.height * pixel;
    T* src = reinterpret_cast<T*>(block(from.width * from.height * pixel));
    T* dst = reinterpret_cast<T*>(block(bytes));
    for (int i = 0; i < from.width * from.height * channels; ++i) src[i] = static_cast<T>(i * 7919 % 251);
    char* copy = block(bytes);
    std::memset(copy, 1, bytes);
    double work = 1, copied = 1;
    for (int round = 0; round < 60; ++round) {
      work = std::min(
          work, bench::seconds([&] {
            resize(src, from.width * pixel, dst, to.width * pixel, {0, 0}, to, BorderReplicate, nullptr, spec, buffer);
          }));
      copied = std::min(copied, bench::seconds([&] {
                          std::memcpy(copy, dst, bytes);
                          __asm__ volatile("" ::"r"(copy) : "memory");
                        }));
    }
    std::printf("  %4dx%-4d to %4dx%-4d %6.2f ms %6.1f", from.width, from.height, to.width, to.height, work * 1e3,
                work / copied);
    for (void* used : {static_cast<void*>(spec), static_cast<void*>(initBuffer), static_cast<void*>(buffer),
                       static_cast<void*>(src), static_cast<void*>(dst), static_cast<void*>(copy)})
      ozrFree(used);
  }
  std::printf("\n");
}

}  // namespace

int main() {
#define TIME(method, name, type, T, layout, init)                                            \
  time<T>(                                                                                   \
      #method " " #type " " #layout, #layout[1] - '0', Interpolation##name,                  \
      [](RoiSize src, RoiSize dst, void* spec, void* buffer) { return (void)buffer, init; }, \
      ozriResize##method##_##type##_##layout##R);
#define LINEAR(type, T, layout) TIME(Linear, Linear, type, T, layout, ozriResizeLinearInit_##type(src, dst, spec))
#define CUBIC(type, T, layout) \
  TIME(Cubic, CubicBC, type, T, layout, ozriResizeCubicInit_##type(src, dst, 0, 0.5f, spec, buffer))
#define LANCZOS(type, T, layout) \
  TIME(Lanczos, Lanczos, type, T, layout, ozriResizeLanczosInit_##type(src, dst, 3, spec, buffer))
#define ALL(METHOD)         \
  METHOD(8u, uint8_t, C1)   \
  METHOD(8u, uint8_t, C3)   \
  METHOD(8u, uint8_t, C4)   \
  METHOD(16u, uint16_t, C1) \
  METHOD(16u, uint16_t, C3) \
  METHOD(32f, float, C1)    \
  METHOD(32f, float, C3)    \
  METHOD(32f, float, C4)
  ALL(LINEAR)
  ALL(CUBIC)
  ALL(LANCZOS)
}
