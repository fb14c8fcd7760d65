/*
 * Tests the histogram calls against bins written out by hand or counted by a plain loop. The
 * helpers ask for the sizes of the record and the work buffer, allocate both and run init, leaving
 * its status in the record for the test to judge. The record then goes to a counting call of the
 * same pixel type and channel count, since a mismatch is refused. Bins are half-open: a pixel
 * equal to the lower level counts, one equal to the upper does not.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

#include "ozri.h"
#include "tests/rig/guarded.h"
#include "tests/rig/trapping.h"

namespace {

// A record in exactly the size that the query reports.
struct Record {
  GuardedBlock block, buffer;
  Status made = StatusOk;
  HistogramSpec* spec() const { return reinterpret_cast<HistogramSpec*>(block.data()); }

  // The query is given a 9 by 9 region, yet the same buffer later serves regions up to 301 by 260,
  // so the tests rely on its size not growing with the region.
  static int32_t size(DataType type, const std::vector<int32_t>& counts, bool ofBuffer) {
    int32_t specSize = -1, bufferSize = -1;
    EXPECT_EQ(ozriHistogramGetBufferSize(type, {9, 9}, counts.data(), int(counts.size()), 1, &specSize, &bufferSize),
              StatusOk);
    return ofBuffer ? bufferSize : specSize;
  }
  Record(DataType type, const std::vector<int32_t>& counts)
      : block(size(type, counts, false)), buffer(size(type, counts, true)) {}
};

Record withLevels(DataType type, const std::vector<std::vector<float>>& levels) {
  std::vector<int32_t> counts;
  std::vector<const float*> pointers;
  for (auto& channel : levels) counts.push_back(int32_t(channel.size())), pointers.push_back(channel.data());
  Record record(type, counts);
  // A failed init is not asserted here, because ChecksInItsOrder wants to see StatusRangeError in
  // made. The pointer array ends with this function, so later calls have to get by with what init
  // put into the block.
  record.made = trapping(
      [&] { return ozriHistogramInit(type, pointers.data(), counts.data(), int(levels.size()), record.spec()); });
  return record;
}

Record uniform(DataType type, float lower, float upper, int32_t levels) {
  Record record(type, {levels});
  record.made = trapping([&] { return ozriHistogramUniformInit(type, &lower, &upper, &levels, 1, record.spec()); });
  return record;
}

TEST(Histogram, StoresTheLevelsThatItCompares) {
  auto levelsOf = [](const Record& record, int count) {
    std::vector<float> levels(count);
    float* const pointers[] = {levels.data()};
    EXPECT_EQ(ozriHistogramGetLevels(record.spec(), pointers), StatusOk);
    return levels;
  };
  using Levels = std::vector<float>;
  // An integer pixel reaches a level exactly when it reaches that level rounded up, so -1.5 is
  // stored as -1, 0.5 as 1 and 255.2 as 256.
  EXPECT_EQ(levelsOf(withLevels(DataType8u, {{-1.5f, 0.5f, 1, 255.2f}}), 4), (Levels{-1, 1, 1, 256}));
  EXPECT_EQ(levelsOf(withLevels(DataType32f, {{-1.5f, 0.5f}}), 2), (Levels{-1.5f, 0.5f}));
  // Even levels are cut towards zero instead: the distance is 444.5 / 3 = 148.17, so -53.25,
  // 94.92, 243.08 and 391.25 become -53, 94, 243 and 391.
  EXPECT_EQ(levelsOf(uniform(DataType16s, -53.25f, 391.25f, 4), 4), (Levels{-53, 94, 243, 391}));
  EXPECT_EQ(levelsOf(uniform(DataType32f, 0, 1, 4), 4), (Levels{0, 1 / 3.f, 2 / 3.f, 1}));
  EXPECT_EQ(uniform(DataType8u, 0, 256, 257).made, StatusOk);
  EXPECT_EQ(uniform(DataType8u, 0, 256, 258).made, StatusWarnSizeAdjusted);
}

// Against a count by the plain rule, for small regions and for those that use the tables.
template <class T, class Function> void check(DataType type, int channels, Function function) {
  const std::vector<std::vector<float>> levels{{-40, 3, 3.5f, 60, 200, 30000}, {0, 128, 256}, {-1, 0, 1}, {5, 90}};
  Record record = withLevels(type, {levels.begin(), levels.begin() + channels});
  ASSERT_EQ(record.made, StatusOk);
  for (RoiSize size : {RoiSize{13, 7}, RoiSize{41, 30}}) {
    GuardedImage<T> image(size.width, size.height, channels, 3);
    image.fill(Values<T>(size.width));
    std::vector<std::vector<int32_t>> bins, wanted;
    std::vector<int32_t*> pointers;
    for (int c = 0; c < channels; ++c) {
      // Starting at 99 shows whether the call overwrites old counts or adds to them.
      bins.emplace_back(levels[c].size() - 1, 99);
      wanted.emplace_back(levels[c].size() - 1, 0);
      for (int y = 0; y < size.height; ++y)
        for (int x = 0; x < size.width; ++x)
          for (size_t i = 0; i + 1 < levels[c].size(); ++i)
            wanted[c][i] += image.get(x, y, c) >= levels[c][i] && image.get(x, y, c) < levels[c][i + 1];
    }
    for (auto& channel : bins) pointers.push_back(channel.data());
    // One-channel calls take the bins directly, the others an array with a pointer for each
    // channel.
    if constexpr (std::is_invocable_v<Function, T*, int, RoiSize, int32_t*, HistogramSpec*, void*>)
      ASSERT_EQ(function(IMAGE(image), size, pointers[0], record.spec(), record.buffer.data()), StatusOk);
    else
      ASSERT_EQ(function(IMAGE(image), size, pointers.data(), record.spec(), record.buffer.data()), StatusOk);
    EXPECT_EQ(bins, wanted) << channels << " channels, type " << type;
  }
}

TEST(Histogram, CountsWhatLiesBetweenLevels) {
  check<uint8_t>(DataType8u, 1, ozriHistogram_8u_C1R);
  check<uint8_t>(DataType8u, 3, ozriHistogram_8u_C3R);
  check<uint8_t>(DataType8u, 4, ozriHistogram_8u_C4R);
  check<uint16_t>(DataType16u, 1, ozriHistogram_16u_C1R);
  check<uint16_t>(DataType16u, 3, ozriHistogram_16u_C3R);
  check<int16_t>(DataType16s, 1, ozriHistogram_16s_C1R);
  check<int16_t>(DataType16s, 4, ozriHistogram_16s_C4R);
  check<float>(DataType32f, 1, ozriHistogram_32f_C1R);
  check<float>(DataType32f, 3, ozriHistogram_32f_C3R);
}

// With more equal pairs of neighbours than a byte counts, flat rows, and rows that don't end with a whole vector.
TEST(Histogram, CountsBytesOfLargeImages) {
  const RoiSize size{301, 260};
  GuardedImage<uint8_t> image(size.width, size.height, 1, 3);
  const Record record = uniform(DataType8u, 0, 256, 257);
  std::vector<int32_t> bins(256), wanted(256);
  for (int i = 0; i < size.width * size.height; ++i) {
    // The first 9999 pixels make 33 flat rows of 301 and 66 pixels of the next. After that, each
    // fifth pixel runs through the byte values and the rest stay below 7: 10000 gives 10000 % 256
    // = 16, 10001 gives 10001 % 7 = 5.
    const uint8_t value = i < 9999 ? 200 : i % 5 ? i % 7 : i % 256;
    image.set(i % size.width, i / size.width, 0, value), ++wanted[value];
  }
  ASSERT_EQ(ozriHistogram_8u_C1R(IMAGE(image), size, bins.data(), record.spec(), record.buffer.data()), StatusOk);
  EXPECT_EQ(bins, wanted);
}

// Each level begins a bin of its own, however even distances round.
TEST(Histogram, CountsByEvenLevelsAsTheyAreStored) {
  const float infinity = std::numeric_limits<float>::infinity();
  std::vector<float> levels(101);
  float* const pointers[] = {levels.data()};
  std::vector<int32_t> bins(100);
  // Between the last two there are but three floats.
  for (auto [lower, upper] : {std::pair{-0.3f, 1.f}, {-1e38f, 3e38f}, {-infinity, infinity}, {1000, 1000.00024f}}) {
    const Record record = uniform(DataType32f, lower, upper, 101);
    ASSERT_EQ(ozriHistogramGetLevels(record.spec(), pointers), StatusOk);
    ASSERT_EQ(ozriHistogram_32f_C1R(levels.data(), 404, {101, 1}, bins.data(), record.spec(), nullptr), StatusOk);
    // The levels themselves are the pixels. Of a run of equal levels only the last begins a bin
    // with any width, and it takes the whole run, while the bins before it stay 0. The level that
    // closes bin 99 is not counted. With infinite bounds only the statuses are checked.
    for (int i = 0; i < 100 && upper < infinity; ++i)
      EXPECT_EQ(bins[i], levels[i] < levels[i + 1] ? std::count(levels.begin(), levels.end(), levels[i]) : 0) << i;
  }
  // Between an infinite level and a finite one there are none that could be told apart.
  const float image32[] = {-5, 5, 11};
  ASSERT_EQ(
      ozriHistogram_32f_C1R(image32, 12, {3, 1}, bins.data(), uniform(DataType32f, -infinity, 10, 4).spec(), nullptr),
      StatusOk);
  EXPECT_EQ(std::vector<int32_t>(bins.begin(), bins.begin() + 3), (std::vector<int32_t>{0, 0, 2}));
  const Record record = uniform(DataType16s, -53.25f, 391.25f, 4);
  const int16_t image[] = {93, 94, 242, 243, 391, 32767};
  bins.resize(3);
  ASSERT_EQ(ozriHistogram_16s_C1R(image, 12, {6, 1}, bins.data(), record.spec(), record.buffer.data()), StatusOk);
  // The stored levels -53, 94, 243 and 391 decide: 93 goes to the first bin, 94 and 242 to the
  // second, 243 to the third, 391 and 32767 to none. By the uncut 94.92, 94 would go to the first.
  EXPECT_EQ(bins, (std::vector<int32_t>{1, 2, 1}));
  // All but the first are as large as integers get.
  const Record far = uniform(DataType16s, 0, 1e30f, 200001);
  bins.resize(200000);
  ASSERT_EQ(ozriHistogram_16s_C1R(image, 12, {6, 1}, bins.data(), far.spec(), far.buffer.data()), StatusOk);
  EXPECT_EQ(bins[0], 6);
}

// Between levels that rounding made one there is nothing, not even a division for callers who trap those by zero.
TEST(Histogram, CountsNothingBetweenEqualLevels) {
  const uint16_t image[] = {0, 0, 0, 1, 1, 1};
  int32_t bins[] = {9, 9, 9};
  int32_t* const pointers[] = {bins, bins + 1, bins + 2};
  // Rounded up, both levels are 1. The pixels of value 1 equal that level and still must not be
  // counted.
  const std::vector<float> levels{0.25f, 0.5f};
  const Record record = withLevels(DataType16u, {levels, levels, levels});
  EXPECT_EQ(trapping([&] {
              return ozriHistogram_16u_C3R(image, 12, {2, 1}, pointers, record.spec(), record.buffer.data());
            }),
            StatusOk);
  EXPECT_EQ(std::vector<int32_t>(bins, bins + 3), std::vector<int32_t>(3));
}

TEST(Histogram, ChecksInItsOrder) {
  const int32_t counts[] = {2, 1}, huge[] = {INT32_MAX, INT32_MAX, 2};
  int32_t specSize = -1, bufferSize = -1;
  EXPECT_EQ(ozriHistogramGetBufferSize(DataType8u, {1, 1}, counts, 2, 0, &specSize, &bufferSize),
            StatusChannelCountError);
  EXPECT_EQ(ozriHistogramGetBufferSize(DataType8u, {1, 1}, huge, 3, 0, &specSize, &bufferSize), StatusSizeOverflow);
  EXPECT_EQ(specSize, -1);
  // Unlike the overflow, this error comes after the sizes were written, so outputs can change
  // although the call fails.
  EXPECT_EQ(ozriHistogramGetBufferSize(DataType64f, {1, 1}, counts, 1, 0, &specSize, &bufferSize), StatusDataTypeError);
  EXPECT_EQ(specSize, 72);
  EXPECT_EQ(bufferSize, 0);
  // Levels that are equal as given are refused, whereas 0.25 and 0.5 above, which only rounding
  // makes equal, give a usable record.
  EXPECT_EQ(withLevels(DataType8u, {{5, 5}}).made, StatusRangeError);
  EXPECT_EQ(uniform(DataType8u, 5, 5, 2).made, StatusRangeError);

  Record record = withLevels(DataType8u, {{0, 256}});
  uint8_t image[12] = {};
  int32_t bin[3];
  int32_t* const bins[] = {bin, bin + 1, bin + 2};
  // The null buffer is reported before the step of 0, and in the next call the width of 0 comes
  // before that step too.
  EXPECT_EQ(ozriHistogram_8u_C1R(image, 0, {1, 1}, bin, record.spec(), nullptr), StatusNullPointer);
  EXPECT_EQ(ozriHistogram_8u_C1R(image, 0, {0, 1}, bin, record.spec(), image), StatusSizeError);
  // Four pixels of three bytes need 12, so 11 fails on the step before the one-channel record is
  // refused.
  EXPECT_EQ(ozriHistogram_8u_C3R(image, 11, {4, 1}, bins, record.spec(), image), StatusStepError);
  // Fewer channels than the image has, or levels of another kind.
  EXPECT_EQ(ozriHistogram_8u_C3R(image, 12, {4, 1}, bins, record.spec(), image), StatusBadArgument);
  EXPECT_EQ(ozriHistogram_32f_C1R(reinterpret_cast<float*>(image), 12, {1, 1}, bin, record.spec(), nullptr),
            StatusBadArgument);
}

}  // namespace
