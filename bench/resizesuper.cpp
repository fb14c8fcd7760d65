// Super-sampling reads every source pixel once: times are multiples of a copy of the source's bytes. Beside them, a
// linear resize to the same size.
#include "bench/resizing.h"

namespace {

// Whole factors of 2, 3 and 4 stand beside fractional ones: 1.5, 1.6, and 3.84 across by 3.6 down
// for 500x300.
constexpr RoiSize cases[][2] = {{{1920, 1080}, {1280, 720}}, {{1920, 1080}, {960, 540}}, {{1920, 1080}, {640, 360}},
                                {{1920, 1080}, {480, 270}},  {{1920, 1080}, {500, 300}}, {{640, 480}, {320, 240}},
                                {{640, 480}, {400, 300}}};

template <class T, class SuperInit, class Super, class LinearInit, class Linear>
void time(const char* name, int channels, SuperInit superInit, Super super, LinearInit linearInit, Linear linear) {
  if (!bench::begins(name)) return;
  // Ends the line that `begins` opened, because each case prints a full line of its own.
  std::printf("\n");
  for (const auto& [from, to] : cases) {
    const bench::Pixels<T> src(from, channels), dst(to, channels);
    // resize(src, srcStep, dst, dstStep, dstOffset, ..., spec, buffer), with what stands between.
    const auto time = [&, from = from, to = to](Interpolation method, auto init, auto resize, auto... between) {
      // `Prepared` passes four arguments to an init, but those used here take three, so the
      // wrapper drops the buffer. The specification and buffer are built outside the timed part.
      bench::Prepared prepared(from, to, channels, method, 0,
                               [&](RoiSize src, RoiSize dst, void* spec, void*) { return init(src, dst, spec); });
      return bench::besideCopy(src.bytes, 60, 1, [&] {
        // `between` expands to nothing for super-sampling and to the border mode and its null
        // value for linear, which is how one call fits both signatures.
        resize(src.first, src.step, dst.first, dst.step, {0, 0}, to, between..., prepared.spec.data(),
               prepared.buffer.data());
      });
    };
    const bench::Times supersampled = time(InterpolationSuper, superInit, super);
    // Also measured against the source's bytes, so the two numbers of copies on a line can be
    // compared directly.
    const bench::Times linearly = time(InterpolationLinear, linearInit, linear, BorderReplicate, nullptr);
    std::printf("  %4dx%-4d to %4dx%-4d %6.2f ms, %5.1f copies; linear %6.2f ms, %5.1f copies\n", from.width,
                from.height, to.width, to.height, supersampled.work * 1e3, supersampled.work / supersampled.copy,
                linearly.work * 1e3, linearly.work / linearly.copy);
  }
}

}  // namespace

int main() {
// `channels` serves as a number and as part of the function names: 3 gives ozriResizeSuper_8u_C3R.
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
