/*
 * Times local binary patterns on images and descriptors of oriented gradients on a grid of
 * windows. The pattern cases follow the usual image sizes; the descriptor part uses one image
 * size, varies the spacing of the windows and prepares its state once for both spacings.
 */
#include <vector>

#include "bench/ratio.h"

using bench::ratio;

int main() {
  bench::Image<uint8_t> a(1, 0, 255), b(1, 0, 255);
  bench::Image<uint16_t> s;
  bench::Image<float> f;
  const BorderType edges = BorderReplicate;
  ratio("LBP 3x3 8u", 1,
        [&](RoiSize size) { ozriLBPImageMode3x3_8u_C1R(AT(a, size), AT(b, size), size, 0, edges, 0); });
  ratio("LBP 5x5 8u16u", 2,
        [&](RoiSize size) { ozriLBPImageMode5x5_8u16u_C1R(AT(a, size), AT(s, size), size, 0, edges, 0); });
  ratio("LBP 3x3 32f8u", 1,
        [&](RoiSize size) { ozriLBPImageMode3x3_32f8u_C1R(AT(f, size), AT(b, size), size, 0, edges, 0); });
  ratio("LBP correlation 8u", 1,
        [&](RoiSize size) { ozriLBPImageHorizCorr_8u_C1R(AT(a, size), AT(a, size), AT(b, size), size, 7, edges, 0); });

  // Windows of 64 x 128 at every so many pixels, next to a copy of their descriptors.
  const HogConfig config{1, 8, 16, 8, 9, 4, 0.2f, {64, 128}};
  std::vector<char> spec(1096), buffer(12 * 1920 * 1080);
  ozriHOGInit(&config, reinterpret_cast<HogSpec*>(spec.data()));
  for (int apart : {8, 32}) {
    if (!bench::begins("HOG 8u, 640x480, " + std::to_string(apart) + " apart")) continue;
    const RoiSize size{640, 480};
    std::vector<Point> windows;
    // Windows lie wholly inside the image: 8 apart gives 73 x 45 = 3285 of them, 32 apart 19 x 12
    // = 228.
    for (int y = 0; y + 128 <= size.height; y += apart)
      for (int x = 0; x + 64 <= size.width; x += apart) windows.push_back({x, y});
    // Blocks of 16 moved by 8 fit 7 times across and 15 times down a window. Each has 4 cells of 9
    // bins, so 7 * 15 * 36 = 3780 floats; this must change along with config.
    std::vector<float> descriptors(windows.size() * 3780);
    const bench::Times least = bench::besideCopy(descriptors.size() * 4, 20, 1, [&] {
      ozriHOG_8u32f_C1R(AT(a, size), size, windows.data(), static_cast<int32_t>(windows.size()), descriptors.data(),
                        reinterpret_cast<HogSpec*>(spec.data()), edges, 0, buffer.data());
    });
    std::printf("  %.2f\n", least.work / least.copy);
  }
}
