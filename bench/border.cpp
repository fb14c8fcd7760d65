/*
 * Times copies that surround an image with a replicated, mirrored, constant or wrapped border. The
 * cases in main fix the outer size and shrink the source to fit, whereas smallRegions fixes the
 * source, adds the border around it and prints nanoseconds per call.
 */
#include "bench/ratio.h"

using bench::ratio;

namespace {

// A 640x480 frame with a border of 8 leaves a source of 624x464. The frame must exceed twice the
// border, or nothing is left.
constexpr RoiSize within(RoiSize frame, int border) { return {frame.width - 2 * border, frame.height - 2 * border}; }

// Filters build borders of a few pixels around small regions and narrow strips, several times in each call.
template <class T, class Copy> void smallRegions(const char* name, Copy copy) {
  bench::Image<T> a, b;
  for (RoiSize region : {RoiSize{2, 64}, {16, 16}, {64, 64}}) {
    if (!bench::begins(name)) return;
    for (int border : {1, 2, 3}) {
      const RoiSize frame{region.width + 2 * border, region.height + 2 * border};
      double best = 1e9;
      // The least of many rounds discards those that other work on the machine slowed down, and
      // 100 calls a round make the interval long enough for the clock.
      for (int round = 0; round < 1000; ++round)
        best = std::min(best, bench::seconds([&] {
                          for (int i = 0; i < 100; ++i) copy(AT(a, frame), region, AT(b, frame), frame, border, border);
                        }));
      // best is in seconds for 100 calls, so nanoseconds per call are best * 1e9 / 100: 2e-6 s
      // prints as 20 ns.
      std::printf("  %2dx%d+%d %5.0f ns", region.width, region.height, border, best * 1e7);
    }
    std::printf("\n");
  }
}

}  // namespace

int main() {
  bench::Image<uint8_t> a, b, a3(3), b3(3), a4(4), b4(4);
  bench::Image<float> f, g;
// Relies on a variable named size at the place of use, so it works inside the lambdas. The source
// step comes from the whole frame, not from the smaller region.
#define FRAMED(from, to, border) AT(from, size), within(size, border), AT(to, size), size, border, border
  ratio("Replicate 8u C1, 8 a side", 1, [&](RoiSize size) { ozriCopyReplicateBorder_8u_C1R(FRAMED(a, b, 8)); });
  ratio("Mirror 8u C1, 3 a side", 1, [&](RoiSize size) { ozriCopyMirrorBorder_8u_C1R(FRAMED(a, b, 3)); });
  ratio("Constant 8u C1, 20 a side", 1, [&](RoiSize size) { ozriCopyConstBorder_8u_C1R(FRAMED(a, b, 20), 7); });
  ratio("Mirror 8u C3, 3 a side", 3, [&](RoiSize size) { ozriCopyMirrorBorder_8u_C3R(FRAMED(a3, b3, 3)); });
  ratio("Replicate 8u AC4, 3 a side", 4, [&](RoiSize size) { ozriCopyReplicateBorder_8u_AC4R(FRAMED(a4, b4, 3)); });
  ratio("Mirror 32f C1, 8 a side", 4, [&](RoiSize size) { ozriCopyMirrorBorder_32f_C1R(FRAMED(f, g, 8)); });
  ratio("Wrap 32f C1, 8 a side", 4, [&](RoiSize size) { ozriCopyWrapBorder_32f_C1R(FRAMED(f, g, 8)); });
  smallRegions<uint8_t>("Replicate 8u C1", ozriCopyReplicateBorder_8u_C1R);
  smallRegions<float>("Mirror 32f C1", ozriCopyMirrorBorder_32f_C1R);
}
