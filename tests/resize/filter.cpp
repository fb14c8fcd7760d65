/*
 * Holds the 8-bit resize filter against a windowed sinc worked out in doubles, and pins exact
 * results where a tolerance would hide a change. `prepare` asks for the size of a state and
 * initializes it, and the resize calls then take that state together with the sizes. `weight` and
 * `resample` form the reference for one axis; nesting one `resample` in another covers both.
 */
#include <cmath>
#include <functional>

#include "tests/resize/tiles.h"

namespace {

// Uses EXPECT because ASSERT can't return from a function with a result. The block has exactly the
// size asked for, so an init that writes past it runs into the guard.
GuardedBlock prepare(RoiSize src, RoiSize dst, ResizeFilterType type) {
  uint32_t size = 0;
  EXPECT_EQ(roundingAnyhow([&] { return ozriResizeFilterGetSize_8u_C1R(src, dst, type, &size); }), StatusOk);
  GuardedBlock state(size);
  EXPECT_EQ(roundingAnyhow([&] { return ozriResizeFilterInit_8u_C1R(state.data(), src, dst, type); }), StatusOk);
  return state;
}

using Row = std::vector<uint8_t>;

// Resizes a single row with its height left at 1, so only the horizontal filter acts. The step
// merely has to exceed the longest row.
Row resizeRow(Row row, int width, ResizeFilterType type) {
  const RoiSize src{int(row.size()), 1}, dst{width, 1};
  Row result(width);
  const GuardedBlock state = prepare(src, dst, type);
  EXPECT_EQ(ozriResizeFilter_8u_C1R(row.data(), 1 << 14, src, result.data(), 1 << 14, dst, state.data()), StatusOk);
  return result;
}

// A sinc that reaches three samples of the smaller image, under its window, in real numbers.
double weight(double x, ResizeFilterType type) {
  const double pi = 3.14159265358979;
  if (std::fabs(x) >= 3) return 0;
  // Avoids 0 / 0 at the centre, where the limit is 1.
  if (std::fabs(x) < 1e-9) return 1;
  // Both windows fall from 1 at the centre to 0 at 3, but differently: at 1.5 Hann gives 0.5 and
  // Lanczos about 0.64.
  const double window =
      type == ResizeFilterHann ? 0.5 * (std::cos(pi * x / 3) + 1) : std::sin(pi * x / 3) / (pi * x / 3);
  return std::sin(pi * x) / (pi * x) * window;
}

// Gives pixel i of one axis. Equal sizes copy the sample; otherwise the filter widens with the
// ratio when shrinking and keeps its width when enlarging.
double resample(int i, int src, int dst, ResizeFilterType type, const std::function<double(int)>& sample) {
  if (src == dst) return sample(i);
  const double ratio = double(src) / dst, scale = std::max(ratio, 1.0), centre = (i + 0.5) * ratio - 0.5;
  double sum = 0, weights = 0;
  // The conversion to int cuts towards zero, so the extra sample on each side is needed: -3.25
  // becomes -3, then -4. Surplus samples have weight 0.
  for (int k = int(centre - 3 * scale) - 1; k <= centre + 3 * scale + 1; ++k) {
    const double w = weight((k - centre) / scale, type);
    weights += w;
    // Samples beyond the ends repeat the outermost one.
    sum += w * sample(std::clamp(k, 0, src - 1));
  }
  return std::clamp(sum / weights, 0.0, 255.0);
}

TEST(ResizeFilter, ComesCloseToTheFilterInRealNumbers) {
  const std::pair<int, int> ratios[] = {{12, 24}, {30, 20}, {16, 9},  {35, 12}, {13, 17},
                                        {20, 20}, {45, 9},  {21, 20}, {1, 3},   {24, 1}};
  for (ResizeFilterType type : {ResizeFilterHann, ResizeFilterLanczos})
    for (auto [srcWidth, dstWidth] : ratios)
      for (auto [srcHeight, dstHeight] : ratios) {
        const RoiSize srcSize{srcWidth, srcHeight}, dstSize{dstWidth, dstHeight};
        // Different paddings make both steps differ from the widths and from each other.
        GuardedImage<uint8_t> src(srcWidth, srcHeight, 1, 1), dst(dstWidth, dstHeight, 1, 2);
        int n = 0;
        // Values stay between 8 and 248, and the phase runs on from row to row, so that neither
        // axis is constant.
        src.fill([&] { return uint8_t(128 + 120 * std::sin(n++ * 0.7)); });
        const GuardedBlock state = prepare(srcSize, dstSize, type);
        ASSERT_EQ(ozriResizeFilter_8u_C1R(src.data(), src.step, srcSize, dst.data(), dst.step, dstSize, state.data()),
                  StatusOk);
        for (int y = 0; y < dstHeight; ++y)
          for (int x = 0; x < dstWidth; ++x) {
            // The inner call filters a column vertically, the outer one filters these results
            // horizontally, without rounding in between.
            const auto column = [&](int i) {
              return resample(y, srcHeight, dstHeight, type, [&](int j) { return src.get(i, j); });
            };
            ASSERT_NEAR(dst.get(x, y), resample(x, srcWidth, dstWidth, type, column), 4)
                << srcWidth << "x" << srcHeight << " to " << dstWidth << "x" << dstHeight << " at " << x << ", " << y;
          }
      }
}

// The ratio is just above 2/3. Steps of exactly 2/3 would be about 0.67 samples off at the end of
// the row, far more than the tolerance of 2 allows for this wave.
TEST(ResizeFilter, HoldsItsCourseInLongRows) {
  Row row(6000);
  for (int i = 0; i < 6000; ++i) row[i] = uint8_t(128 + 100 * std::sin(i * 0.7));
  for (ResizeFilterType type : {ResizeFilterHann, ResizeFilterLanczos}) {
    const Row result = resizeRow(row, 8999, type);
    for (int x = 0; x < 8999; ++x)
      ASSERT_NEAR(result[x], resample(x, 6000, 8999, type, [&](int i) { return row[i]; }), 2) << x;
  }
}

// Some ratios have coarser taps in the whole blocks of a row, and finer ones behind them.
TEST(ResizeFilter, HasTheTapsOfItsRatio) {
  Row bar(18), impulse(30), dot(18);
  std::fill_n(bar.begin() + 4, 10, 255);
  impulse[20] = dot[4] = 255;
  Row row = resizeRow(bar, 12, ResizeFilterHann);
  // The bar lies symmetrically in its row, yet 82 faces 83: the taps differ along the row, and
  // these numbers hold that fast.
  EXPECT_EQ(row, (Row{1, 0, 82, 255, 253, 255, 255, 253, 255, 83, 0, 1}));
  row = resizeRow(bar, 12, ResizeFilterLanczos);
  EXPECT_EQ(row, (Row{4, 0, 83, 255, 251, 255, 255, 251, 255, 83, 0, 4}));
  row = resizeRow(impulse, 21, ResizeFilterHann);
  // Sample 20 lands at 20.5 * 0.7 - 0.5 = 13.85, hence the peak at pixel 14.
  EXPECT_EQ(Row(row.begin() + 13, row.begin() + 17), (Row{25, 169, 0, 2}));
  row = resizeRow(impulse, 21, ResizeFilterLanczos);
  EXPECT_EQ(Row(row.begin() + 13, row.begin() + 17), (Row{27, 172, 0, 4}));
  row = resizeRow(dot, 36, ResizeFilterHann);
  // Doubled, sample 4 lies midway between pixels 8 and 9, which share the peak equally.
  EXPECT_EQ(Row(row.begin() + 2, row.begin() + 14), (Row{0, 0, 4, 0, 0, 66, 226, 226, 66, 0, 0, 4}));
}

TEST(ResizeFilter, ChecksArguments) {
  const RoiSize hundred{100, 100}, twice{200, 200}, none{0, 1};
  const auto lanczos = ResizeFilterLanczos;
  uint32_t size = 0;
  const std::tuple<RoiSize, RoiSize, uint32_t> sizes[] = {
      {hundred, twice, 59768}, {{640, 480}, {320, 240}, 629944}, {{3, 3}, {3, 3}, 1688}};
  for (const auto& [src, dst, wanted] : sizes) {
    EXPECT_EQ(ozriResizeFilterGetSize_8u_C1R(src, dst, lanczos, &size), StatusOk);
    EXPECT_EQ(size, wanted);
  }
  // An empty size is reported before an unknown filter, and that before the null pointer.
  EXPECT_EQ(ozriResizeFilterGetSize_8u_C1R(none, twice, ResizeFilterType(2), nullptr), StatusSizeError);
  EXPECT_EQ(ozriResizeFilterGetSize_8u_C1R(hundred, twice, ResizeFilterType(2), nullptr), StatusNotSupported);
  const RoiSize large{1 << 20, 1 << 20}, largest{INT32_MAX, INT32_MAX};
  for (const auto& [src, dst] : {std::pair(large, large), {largest, largest}, {{800000000, 1}, {2, 1}}})
    EXPECT_EQ(ozriResizeFilterGetSize_8u_C1R(src, dst, lanczos, &size), StatusSizeOverflow) << src.width;

  GuardedBlock state = prepare({4, 4}, {4, 8}, lanczos);
  uint8_t src[64] = {}, dst[64];
  const auto resize = [&](int srcStep, RoiSize srcSize, int dstStep, RoiSize dstSize) {
    return ozriResizeFilter_8u_C1R(src, srcStep, srcSize, dst, dstStep, dstSize, state.data());
  };
  // The checks alternate: source step, source size, destination step, destination size.
  EXPECT_EQ(resize(0, none, 0, none), StatusStepError);
  EXPECT_EQ(resize(4, none, 0, none), StatusSizeError);
  EXPECT_EQ(resize(4, {4, 4}, 0, none), StatusStepError);
  EXPECT_EQ(resize(4, {4, 4}, 4, {4, 9}), StatusSizeError);
  // A state also serves smaller images than it was made for, here with both sizes halved.
  EXPECT_EQ(resize(4, {2, 2}, 4, {2, 4}), StatusOk);
  // A state that was wiped is recognized, and before the sizes are compared with it.
  std::memset(state.data(), 0, state.size);
  EXPECT_EQ(resize(4, {4, 4}, 4, {4, 9}), StatusSpecMismatch);
  ASSERT_EQ(ozriResizeFilterInit_8u_C1R(state.data(), {4, 4}, {4, 4}, lanczos), StatusOk);
  // A narrower destination is refused while the source keeps its full width.
  EXPECT_EQ(resize(4, {4, 4}, 4, {3, 4}), StatusSizeError);
}

}  // namespace
