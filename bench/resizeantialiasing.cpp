// Resizing with antialiasing: milliseconds, the multiple of a copy of the destination's bytes, and picoseconds for each
// product of a sample and a weight. The filters widen as an axis shrinks, so only the last can be compared between
// methods; plain cubic resizing shows what it should be.
#include <cmath>

#include "bench/resizing.h"

namespace {

// Shrinks by 3/2 and by 3, then enlarges by 3, where antialiasing does not widen the filter.
constexpr RoiSize cases[][2] = {{{1920, 1080}, {1280, 720}}, {{1920, 1080}, {640, 360}}, {{640, 480}, {1920, 1440}}};

struct Method {
  const char* name;
  Interpolation interpolation;
  // `reach` is how many source samples the filter extends to each side when it is not widened; it
  // must match what `init` sets up, or the picoseconds are wrong.
  int antialiasing, reach;
  Status (*init)(RoiSize src, RoiSize dst, void* spec, void* buffer);

  // Counts products for one channel. Shrinking 1920x1080 to 640x360 with antialiased cubic gives
  // ceil(2 x 3) = 6 a side, 12 taps on both axes, and 640 x (1080 x 12 + 360 x 12) = 11059200
  // products.
  double products(RoiSize src, RoiSize dst) const {
    const auto taps = [&](int src, int dst) {
      return 2 * (antialiasing && src > dst ? std::ceil(reach * static_cast<double>(src) / dst) : reach);
    };
    // Every source row is filtered across once.
    return static_cast<double>(dst.width) *
           (src.height * taps(src.width, dst.width) + dst.height * taps(src.height, dst.height));
  }
};

// With antialiasing off the taps stay at 4 even when shrinking. The lambda captures nothing, so it
// converts to the plain function pointer that `init` holds.
constexpr Method cubic{"cubic, plain", InterpolationCubicBC, 0, 2,
                       [](RoiSize src, RoiSize dst, void* spec, void* buffer) {
                         return ozriResizeCubicInit_8u(src, dst, 0, 0.5f, spec, buffer);
                       }};
constexpr Method antialiasing[] = {
    {"linear", InterpolationLinear, 1, 1, ozriResizeAntialiasingLinearInit},
    {"cubic", InterpolationCubicBC, 1, 2,
     [](RoiSize src, RoiSize dst, void* spec, void* buffer) {
       return ozriResizeAntialiasingCubicInit(src, dst, 0, 0.5f, spec, buffer);
     }},
    {"Lanczos", InterpolationLanczos, 1, 3,
     [](RoiSize src, RoiSize dst, void* spec, void* buffer) {
       return ozriResizeAntialiasingLanczosInit(src, dst, 3, spec, buffer);
     }},
};

// Plain and antialiasing functions take the same arguments, so one body times both.
template <class T, class Resize> void time(const std::string& name, int channels, const Method& method, Resize resize) {
  // The method is part of the name, so a word such as "Lanczos" picks out single rows.
  if (!bench::begins(name + " " + method.name)) return;
  for (const auto& [from, to] : cases) {
    const bench::Pixels<T> src(from, channels), dst(to, channels);
    bench::Prepared prepared(from, to, channels, method.interpolation, method.antialiasing, method.init);
    const bench::Times least = bench::besideCopy(dst.bytes, 30, 1, [&, to = to] {
      resize(src.first, src.step, dst.first, dst.step, {0, 0}, to, BorderReplicate, nullptr, prepared.spec.data(),
             prepared.buffer.data());
    });
    // Seconds times 1e12 are picoseconds, then shared among channels and products: 1 ms over the
    // 11059200 products above is about 90 ps.
    std::printf("  %4d to %-4d %6.2f ms %6.1f %5.0f ps", from.width, to.width, least.work * 1e3,
                least.work / least.copy, least.work * 1e12 / channels / method.products(from, to));
  }
  std::printf("\n");
}

}  // namespace

int main() {
// The plain cubic row comes first as the yardstick for the three below it.
#define TIME(type, T, layout)                                                                \
  time<T>(#type " " #layout, #layout[1] - '0', cubic, ozriResizeCubic_##type##_##layout##R); \
  for (const Method& method : antialiasing)                                                  \
    time<T>(#type " " #layout, #layout[1] - '0', method, ozriResizeAntialiasing_##type##_##layout##R);
  TIME(8u, uint8_t, C1)
  TIME(8u, uint8_t, C3)
  TIME(8u, uint8_t, C4)
  TIME(16u, uint16_t, C1)
  TIME(16u, uint16_t, C3)
  TIME(32f, float, C1)
  TIME(32f, float, C3)
}
