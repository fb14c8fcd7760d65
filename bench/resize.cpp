// Resizing, in milliseconds and as a multiple of a copy of the destination's bytes.
#include "bench/resizing.h"

namespace {

// One case shrinks both axes by 3/2, the other enlarges them by 3.
constexpr RoiSize cases[][2] = {{{1920, 1080}, {1280, 720}}, {{640, 480}, {1920, 1440}}};

// resize(src, srcStep, dst, dstStep) of images of T.
template <class T, class Resize> void time(RoiSize from, RoiSize to, int channels, Resize resize) {
  // Both images are filled before timing starts, so their first use of memory is not measured.
  const bench::Pixels<T> src(from, channels), dst(to, channels);
  // One call a round is enough at these sizes; the least of 60 rounds is kept.
  const bench::Times least =
      bench::besideCopy(dst.bytes, 60, 1, [&] { resize(src.first, src.step, dst.first, dst.step); });
  std::printf("  %4dx%-4d to %4dx%-4d %6.2f ms %6.1f", from.width, from.height, to.width, to.height, least.work * 1e3,
              least.work / least.copy);
}

// init(src, dst, spec, buffer) and resize(src, srcStep, dst, dstStep, dstSize, spec, buffer).
template <class T, class Init, class Resize>
void time(const char* name, int channels, Interpolation method, Init init, Resize resize) {
  // `begins` has already printed the name when it returns true, so the newline after the loop must
  // not be reached for a kernel that was not chosen.
  if (!bench::begins(name)) return;
  for (const auto& [from, to] : cases) {
    // Made anew for each case, since the specification depends on both sizes, and outside the
    // timed lambda, so that its cost is left out.
    bench::Prepared prepared(from, to, channels, method, 0, init);
    // `to = to` makes an ordinary variable of the structured binding, which not every compiler
    // lets a lambda capture by reference.
    time<T>(from, to, channels, [&, to = to](const T* src, int32_t srcStep, T* dst, int32_t dstStep) {
      resize(src, srcStep, dst, dstStep, to, prepared.spec.data(), prepared.buffer.data());
    });
  }
  std::printf("\n");
}

// This filter keeps all it needs in one state block, so it has its own size query and init instead
// of `Prepared`.
void timeFilter() {
  if (!bench::begins("Filter 8u C1")) return;
  for (const auto& [from, to] : cases) {
    uint32_t size;
    ozriResizeFilterGetSize_8u_C1R(from, to, ResizeFilterLanczos, &size);
    // The lambda refers to this memory, which lives until the timing of the case is over.
    std::vector<char> state(size);
    ozriResizeFilterInit_8u_C1R(state.data(), from, to, ResizeFilterLanczos);
    time<uint8_t>(from, to, 1,
                  [&, from = from, to = to](const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep) {
                    ozriResizeFilter_8u_C1R(src, srcStep, from, dst, dstStep, to, state.data());
                  });
  }
  std::printf("\n");
}

// There is no init here: the method goes into every call, and whatever the kernel works out from
// the sizes counts as its time.
void timeYCbCr422(const char* name, Interpolation method) {
  if (!bench::begins(name)) return;
  for (const auto& [from, to] : cases) {
    const Rect all{0, 0, from.width, from.height};
    int32_t size;
    ozriResizeYCbCr422GetBufSize(all, to, method, &size);
    std::vector<char> buffer(size);
    // Two channels stand for the 2 bytes a pixel of packed 4:2:2.
    time<uint8_t>(from, to, 2,
                  [&, from = from, to = to](const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep) {
                    ozriResizeYCbCr422_8u_C2R(src, from, srcStep, all, dst, dstStep, to, method, buffer.data());
                  });
  }
  std::printf("\n");
}

}  // namespace

int main() {
// `#layout[1] - '0'` reads the channel count from the name: "C3" gives '3' - '0' = 3. The comma
// operator discards `buffer`, which some inits do not use, and returns the status of `init`.
#define TIME(method, name, type, T, layout, init, ...)                                                                 \
  time<T>(                                                                                                             \
      #method " " #type " " #layout, #layout[1] - '0', Interpolation##name,                                            \
      [](RoiSize src, RoiSize dst, void* spec, void* buffer) { return (void)buffer, init; },                           \
      [](const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize size, const void* spec, void* buffer) {       \
        ozriResize##method##_##type##_##layout##R(src, srcStep, dst, dstStep, {0, 0}, size, __VA_ARGS__ spec, buffer); \
      });
#define NEAREST(type, T, layout) TIME(Nearest, Nearest, type, T, layout, ozriResizeNearestInit_##type(src, dst, spec))
// The empty last argument leaves a comma at the end of `__VA_ARGS__`, which separates `nullptr`
// from `spec`. Nearest passes nothing there, so no stray comma appears.
#define LINEAR(type, T, layout) \
  TIME(Linear, Linear, type, T, layout, ozriResizeLinearInit_##type(src, dst, spec), BorderReplicate, nullptr, )
// The function says Cubic and the enumerator CubicBC, hence two names. B = 0 and C = 0.5 make it a
// Catmull-Rom spline.
#define CUBIC(type, T, layout)                                                                                        \
  TIME(Cubic, CubicBC, type, T, layout, ozriResizeCubicInit_##type(src, dst, 0, 0.5f, spec, buffer), BorderReplicate, \
       nullptr, )
#define LANCZOS(type, T, layout)                                                                                    \
  TIME(Lanczos, Lanczos, type, T, layout, ozriResizeLanczosInit_##type(src, dst, 3, spec, buffer), BorderReplicate, \
       nullptr, )
// Takes the name of a macro and applies it to each type and layout, so every method is timed on
// the same eight.
#define ALL(METHOD)         \
  METHOD(8u, uint8_t, C1)   \
  METHOD(8u, uint8_t, C3)   \
  METHOD(8u, uint8_t, C4)   \
  METHOD(16u, uint16_t, C1) \
  METHOD(16u, uint16_t, C3) \
  METHOD(32f, float, C1)    \
  METHOD(32f, float, C3)    \
  METHOD(32f, float, C4)
  ALL(NEAREST)
  ALL(LINEAR)
  ALL(CUBIC)
  ALL(LANCZOS)
  timeFilter();
  timeYCbCr422("YCbCr422 Nearest", InterpolationNearest);
  timeYCbCr422("YCbCr422 Linear", InterpolationLinear);
  timeYCbCr422("YCbCr422 Cubic", InterpolationCubic);
  timeYCbCr422("YCbCr422 Lanczos", InterpolationLanczos);
}
