/*
 * Times statistics and table lookups on images: sums, extremes, norms, quality indices,
 * histograms, moments and lookup tables. Each ratio call gets a lambda that runs one function on
 * the size it is handed, and the numbers it computes are not looked at. The histogram, moment and
 * table objects live in block one after the other, so an initialisation has to stand right before
 * the measurements that use it.
 */
#include <vector>

#include "bench/ratio.h"

using bench::ratio;

int main() {
  bench::Image<uint8_t> a(1, 0, 255), b, a3(3, 0, 255), b3(3);
  std::vector<char> block(200000), buffer(1 << 20);
  int32_t bins[256];

  bench::Image<float> f, g;
  double sums[4];
  uint8_t low, high;
  float value, value2;
  int32_t x, y;
  ratio("Sum 8u C1", 1, [&](RoiSize size) { ozriSum_8u_C1R(AT(a, size), size, sums); });
  ratio("Sum 8u C3", 3, [&](RoiSize size) { ozriSum_8u_C3R(AT(a3, size), size, sums); });
  ratio("Sum 32f C1", 4, [&](RoiSize size) { ozriSum_32f_C1R(AT(f, size), size, sums, HintFast); });
  ratio("MinMax 8u C1", 1, [&](RoiSize size) { ozriMinMax_8u_C1R(AT(a, size), size, &low, &high); });
  ratio("MinMax 32f C1", 4, [&](RoiSize size) { ozriMinMax_32f_C1R(AT(f, size), size, &value, &value2); });
  ratio("BlockMinMax 8u, 16 x 16", 1, [&](RoiSize size) {
    // b holds two small images, the minima first and the maxima 68 rows later. With one byte per
    // block, a row of 128 covers 2048 pixels and 68 rows cover 1088, the largest size these two
    // can take.
    ozriBlockMinMax_8u_C1R(AT(a, size), size, b.data(), 128, b.data() + 128 * 68, 128, {16, 16}, &low, &high);
  });
  ratio("MinIndx 32f C1", 4, [&](RoiSize size) { ozriMinIndx_32f_C1R(AT(f, size), size, &value, &x, &y); });

  ratio("Norm L1 8u C1", 1, [&](RoiSize size) { ozriNorm_L1_8u_C1R(AT(a, size), size, sums); });
  ratio("NormDiff L1 8u C1", 1, [&](RoiSize size) { ozriNormDiff_L1_8u_C1R(AT(a, size), AT(b, size), size, sums); });
  ratio("NormDiff L2 8u C1", 1, [&](RoiSize size) { ozriNormDiff_L2_8u_C1R(AT(a, size), AT(b, size), size, sums); });
  ratio("Norm Inf 8u C1", 1, [&](RoiSize size) { ozriNorm_Inf_8u_C1R(AT(a, size), size, sums); });
  ratio("Norm L2 32f C1, accurate", 4,
        [&](RoiSize size) { ozriNorm_L2_32f_C1R(AT(f, size), size, sums, HintAccurate); });
  ratio("NormRel L2 32f C1", 4,
        [&](RoiSize size) { ozriNormRel_L2_32f_C1R(AT(f, size), AT(g, size), size, sums, HintFast); });

  float index[3];
  ratio("QualityIndex 8u C1", 1,
        [&](RoiSize size) { ozriQualityIndex_8u32f_C1R(AT(a, size), AT(b, size), size, index, buffer.data()); });
  ratio("QualityIndex 8u C3", 3,
        [&](RoiSize size) { ozriQualityIndex_8u32f_C3R(AT(a3, size), AT(b3, size), size, index, buffer.data()); });
  ratio("QualityIndex 32f C1", 4,
        [&](RoiSize size) { ozriQualityIndex_32f_C1R(AT(f, size), AT(g, size), size, index, buffer.data()); });

  auto* histogram = reinterpret_cast<HistogramSpec*>(block.data());
  const float lower = 0, upper = 256, hundred = 100;
  // 257 levels bound 256 bins, as many as bins holds. From 0 to 256 each bin is one wide, so every
  // 8 bit value has its own.
  const int32_t levels = 257;
  ozriHistogramUniformInit(DataType8u, &lower, &upper, &levels, 1, histogram);
  ratio("Histogram 8u C1", 1,
        [&](RoiSize size) { ozriHistogram_8u_C1R(AT(a, size), size, bins, histogram, buffer.data()); });

  // Replaces the 8 bit histogram in block. The same 256 bins now span 0 to 100, each 100 / 256 =
  // 0.39 wide.
  ozriHistogramUniformInit(DataType32f, &lower, &hundred, &levels, 1, histogram);
  ratio("Histogram 32f C1", 4,
        [&](RoiSize size) { ozriHistogram_32f_C1R(AT(f, size), size, bins, histogram, nullptr); });

  auto* moments = reinterpret_cast<MomentState*>(block.data());
  ozriMomentInit_64f(moments, HintNone);
  ratio("Moments 8u C1", 1, [&](RoiSize size) { ozriMoments64f_8u_C1R(AT(a, size), size, moments); });
  ratio("Moments 8u C3", 3, [&](RoiSize size) { ozriMoments64f_8u_C3R(AT(a3, size), size, moments); });

  ratio("Moments 32f C1", 4, [&](RoiSize size) { ozriMoments64f_32f_C1R(AT(f, size), size, moments); });

  auto* lut = reinterpret_cast<LutSpec*>(block.data());
  // Linear interpolation between the levels turns 50 into 255 - 245 * 50 / 100 = 132.5 before
  // rounding. The last level is 256 so that 255 still lies inside.
  const int32_t at[] = {0, 100, 256}, become[] = {255, 10, 0}, counts[] = {3, 3, 3};
  const int32_t *levelsOf[] = {at, at, at}, *valuesOf[] = {become, become, become};
  ozriLUT_Init_8u(InterpolationLinear, LayoutC1, {1, 1}, valuesOf, levelsOf, counts, lut);
  ratio("LUT 8u C1", 1, [&](RoiSize size) { ozriLUT_8u_C1R(AT(a, size), AT(b, size), size, lut); });
  // The palette is whatever earlier calls left in buffer, as only the time matters; indices of 8
  // bits reach 256 entries.
  const auto* palette = reinterpret_cast<const uint8_t*>(buffer.data());
  ratio("LUTPalette 8u C1", 1,
        [&](RoiSize size) { ozriLUTPalette_8u_C1R(AT(a, size), AT(b, size), size, palette, 8); });
  // The table in block was laid out for one channel, so it is built anew for three.
  ozriLUT_Init_8u(InterpolationLinear, LayoutC3, {1, 1}, valuesOf, levelsOf, counts, lut);
  ratio("LUT 8u C3", 3, [&](RoiSize size) { ozriLUT_8u_C3R(AT(a3, size), AT(b3, size), size, lut); });
}
