/*
 * Tests the look-up calls by mapping small images and comparing them with values worked out from
 * the curve. A record asks for its size, allocates the block and runs init in its constructor;
 * mapped then checks the init status and maps one row. With rising levels, inputs from the first
 * level up to but not including the last are mapped, and others come out unchanged. Further tests
 * cover sizes, separate channels, palettes and the order in which bad arguments are reported.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

#include "ozri.h"
#include "tests/rig/guarded.h"
#include "tests/rig/trapping.h"

namespace {

template <class V> struct Channel { std::vector<V> levels, values; };
using Integers = std::vector<Channel<int32_t>>;
using Floats = std::vector<Channel<float>>;

// A record in exactly the size that the query reports.
struct Record {
  GuardedBlock block;
  Status made = StatusOk;
  LutSpec* spec() const { return reinterpret_cast<LutSpec*>(block.data()); }

  // Only levels are counted, so a channel needs at least as many values as levels.
  template <class V> static std::vector<int32_t> countsOf(const std::vector<Channel<V>>& channels) {
    std::vector<int32_t> counts;
    for (auto& c : channels) counts.push_back(int32_t(c.levels.size()));
    return counts;
  }
  static int32_t size(Interpolation i, DataType type, ChannelLayout layout, const std::vector<int32_t>& counts) {
    int32_t bytes = -1;
    EXPECT_EQ(ozriLUT_GetSize(i, type, layout, {1, 1}, counts.data(), &bytes), StatusOk);
    return bytes;
  }
  // The block must have its size before init writes to it, so the initializer list asks for the
  // size and the body does the rest.
  template <class V, class Init>
  Record(Interpolation i, DataType type, ChannelLayout layout, const std::vector<Channel<V>>& channels, Init init)
      : block(size(i, type, layout, countsOf(channels))) {
    std::vector<const V*> values, levels;
    for (auto& c : channels) values.push_back(c.values.data()), levels.push_back(c.levels.data());
    const std::vector<int32_t> counts = countsOf(channels);
    made = trapping([&] { return init(i, layout, {1, 1}, values.data(), levels.data(), counts.data(), spec()); });
  }
};

template <class T, class Map> std::vector<T> mapped(const Record& record, std::vector<T> values, Map map) {
  // The 99 shows pixels that the call left out. Steps of 1000 bytes merely have to cover the
  // single row.
  std::vector<T> result(values.size(), T(99));
  EXPECT_EQ(record.made, StatusOk);
  EXPECT_EQ(map(values.data(), 1000, result.data(), 1000, {int(values.size()), 1}, record.spec()), StatusOk);
  return result;
}

TEST(LUT, ReportsTheSizesThatCallersKnow) {
  struct Case {
    Interpolation interpolation;
    DataType type;
    ChannelLayout layout;
    std::vector<int32_t> counts;
    int32_t size;
  };
  // These are exact byte counts, so a change to the layout of the record shows here even where
  // mapping still works. LayoutAC4 takes three counts, as alpha has no table.
  for (const Case& c : {Case{InterpolationCubicBC, DataType8u, LayoutC3, {5, 5, 5}, 952},
                        {InterpolationNearest, DataType16u, LayoutC1, {5}, 0x20000 + 40 + 184},
                        {InterpolationCubicBC, DataType32f, LayoutC3, {4, 4, 3}, 376},
                        {InterpolationCubicBC, DataType32f, LayoutC1, {5}, 344},
                        {InterpolationNearest, DataType32f, LayoutAC4, {4, 4, 3}, 184 + 128}})
    EXPECT_EQ(Record::size(c.interpolation, c.type, c.layout, c.counts), c.size);
}

TEST(LUT, MapsIntegersAsTheCurveSays) {
  struct Case {
    Interpolation interpolation;
    Channel<int32_t> channel;
    std::vector<uint8_t> from, to;
  };
  // On lines, 21 gives 200 - 200 / 20 = 190. The parabola is x * x / 10, so 7 gives 4.9, which is
  // rounded to 5.
  const Channel<int32_t> lines{{10, 20, 40}, {100, 200, 0}}, parabola{{0, 10, 20, 30}, {0, 10, 40, 90}};
  // These are x * x * x. 343 does not fit a byte, yet 6 has to give 216, so values must enter the
  // curve before they are clamped.
  const Channel<int32_t> cubes{{0, 2, 4, 5, 7}, {0, 8, 64, 125, 343}};
  // InterpolationNearest takes the value of the level below, not of the closest one: 19 gives 100
  // although 20 is nearer. With levels 50, 10, 100 the bytes from 10 to 99 give 2, as the interval
  // from 50 to 10 is empty.
  for (const Case& c :
       {Case{InterpolationNearest, {{10, 20}, {100, 200}}, {9, 10, 19, 20, 255}, {9, 100, 100, 20, 255}},
        {InterpolationNearest, {{-5, 300}, {7, 9}}, {0, 255}, {7, 7}},
        {InterpolationNearest, {{50, 10, 100}, {1, 2, 3}}, {9, 10, 60, 99, 100}, {9, 2, 2, 2, 100}},
        {InterpolationLinear, lines, {9, 10, 11, 19, 20, 21, 30, 39, 40}, {9, 100, 110, 190, 200, 190, 100, 10, 40}},
        {InterpolationLinear, {{-10, 1}, {0, 110}}, {0, 1, 2}, {100, 1, 2}},
        {InterpolationLinear, {{300, 400}, {1, 2}}, {0, 255}, {0, 255}},
        {InterpolationCubicBC, parabola, {7, 13, 24, 29, 30}, {5, 17, 58, 84, 30}},
        {InterpolationCubicBC, cubes, {1, 2, 3, 4, 5, 6}, {1, 8, 27, 64, 125, 216}},
        // Too few levels for a cubic, and levels that have none.
        {InterpolationCubicBC, lines, {11, 21}, {110, 190}},
        {InterpolationCubicBC, {{0, 10, 10, 20}, {0, 10, 10, 20}}, {5, 15}, {5, 15}}})
    EXPECT_EQ(mapped(Record(c.interpolation, DataType8u, LayoutC1, Integers{c.channel}, ozriLUT_Init_8u), c.from,
                     ozriLUT_8u_C1R),
              c.to);
  // Values beyond 16 bits are clamped to -32768 and 32767. The last level ends the range, so 100
  // itself passes unchanged.
  const Record record(InterpolationNearest, DataType16s, LayoutC1, Integers{{{-100, 0, 100}, {-40000, 40000, 0}}},
                      ozriLUT_Init_16s);
  EXPECT_EQ(mapped<int16_t>(record, {-32768, -101, -100, -1, 0, 99, 100, 32767}, ozriLUT_16s_C1R),
            (std::vector<int16_t>{-32768, -101, -32768, -32768, 32767, 32767, 100, 32767}));
}

TEST(LUT, MapsFloatsAsTheCurveSays) {
  const float nan = std::numeric_limits<float>::quiet_NaN();
  // The curve is x * x with no level at 4, so there a line gives (9 + 25) / 2 = 17 and the cubic
  // 16.
  const Floats curve{{{0, 1, 2, 3, 5}, {0, 1, 4, 9, 25}}};
  auto map = [&](Interpolation i, std::vector<float> values) {
    return mapped(Record(i, DataType32f, LayoutC1, curve, ozriLUT_Init_32f), values, ozriLUT_32f_C1R);
  };
  EXPECT_EQ(map(InterpolationNearest, {-1, 0.5f, 3, 4.9f, 5}), (std::vector<float>{-1, 0, 9, 9, 5}));
  EXPECT_EQ(map(InterpolationLinear, {-1, 0.5f, 2.5f, 4, 5}), (std::vector<float>{-1, 0.5f, 6.5f, 17, 5}));
  const std::vector<float> cubic = map(InterpolationCubicBC, {0.5f, 1.5f, 2.5f, 4, nan});
  for (int i = 0; i < 4; ++i) EXPECT_FLOAT_EQ(cubic[i], std::vector<float>({0.25f, 2.25f, 6.25f, 16})[i]);
  EXPECT_TRUE(std::isnan(cubic[4]));
  const Record cubes(InterpolationCubicBC, DataType32f, LayoutC1, Floats{{{0, 1, 2, 3, 5}, {0, 1, 8, 27, 125}}},
                     ozriLUT_Init_32f);
  const std::vector<float> between = mapped<float>(cubes, {0.5f, 1.5f, 2.5f, 4}, ozriLUT_32f_C1R);
  for (int i = 0; i < 4; ++i) EXPECT_FLOAT_EQ(between[i], std::vector<float>({0.125f, 3.375f, 15.625f, 64})[i]);
  // Levels that repeat have no cubic but lines.
  const Record repeated(InterpolationCubicBC, DataType32f, LayoutC1, Floats{{{0, 1, 1, 3}, {0, 10, 10, 20}}},
                        ozriLUT_Init_32f);
  EXPECT_EQ(mapped<float>(repeated, {0.5f, 2}, ozriLUT_32f_C1R), (std::vector<float>{5, 15}));
  // Infinite levels hold all that is smaller or larger.
  const float infinity = std::numeric_limits<float>::infinity();
  for (Interpolation i : {InterpolationLinear, InterpolationCubicBC}) {
    // For -5 the usual share of the way, (-5 + infinity) / infinity, would be NaN, so the stretch
    // next to an infinite level cannot be worked out in the ordinary way.
    const Record clamp(i, DataType32f, LayoutC1, Floats{{{-infinity, 0, 1, infinity}, {0, 0, 1, 1}}}, ozriLUT_Init_32f);
    EXPECT_EQ(mapped<float>(clamp, {-infinity, -5, 0.25f, 7}, ozriLUT_32f_C1R), (std::vector<float>{0, 0, 0.25f, 1}));
  }
}

// Where levels decrease, what a small image finds by searching them differs from the table of larger ones.
TEST(LUT, HasTwoAnswersForDecreasingLevels) {
  // The search for six pixels treats 10 and 49 as lying below the first level, 50, and gives 50
  // and 99 the value of level 10. The last value, 70000, is not used.
  const Record record(InterpolationNearest, DataType16u, LayoutC1, Integers{{{50, 10, 100}, {1, 2, 70000}}},
                      ozriLUT_Init_16u);
  EXPECT_EQ(mapped<uint16_t>(record, {9, 10, 49, 50, 99, 100}, ozriLUT_16u_C1R),
            (std::vector<uint16_t>{9, 10, 49, 2, 2, 100}));
  // 4097 pixels are enough for the table, which has 2 for the same 10 that the search left alone.
  // Should the size from which the table is used move above that, this test fails.
  std::vector<uint16_t> image(4097, 10);
  ASSERT_EQ(ozriLUT_16u_C1IR(image.data(), 8194, {4097, 1}, record.spec()), StatusOk);
  EXPECT_EQ(image, std::vector<uint16_t>(4097, 2));
}

// Each channel has its own table, alpha none, and a record serves its own layout and type only.
TEST(LUT, KeepsChannelsApart) {
  // The levels 0 to 256 take in every byte, so channel c gives c + 1 whatever the pixel is.
  const Integers channels{{{0, 256}, {1, 0}}, {{0, 256}, {2, 0}}, {{0, 256}, {3, 0}}};
  const Record record(InterpolationNearest, DataType8u, LayoutAC4, channels, ozriLUT_Init_8u);
  GuardedImage<uint8_t> image(5, 2, 4, 3), dst(5, 2, 4, 5);
  image.fill([] { return uint8_t(50); });
  dst.fill([] { return uint8_t(60); });
  ASSERT_EQ(ozriLUT_8u_AC4R(IMAGE(image), IMAGE(dst), {5, 2}, record.spec()), StatusOk);
  ASSERT_EQ(ozriLUT_8u_AC4IR(IMAGE(image), {5, 2}, record.spec()), StatusOk);
  for (int c = 0; c < 4; ++c) {
    // The alpha of dst stays 60: it is neither mapped nor copied from the source, where it is 50.
    EXPECT_EQ(dst.get(4, 1, c), c < 3 ? c + 1 : 60);
    EXPECT_EQ(image.get(4, 1, c), c < 3 ? c + 1 : 50);
  }
  // Three channels of levels are not enough, the layout has to match too. In the next call the
  // step of 0 is reported first.
  EXPECT_EQ(ozriLUT_8u_C3IR(IMAGE(image), {5, 2}, record.spec()), StatusBadArgument);
  EXPECT_EQ(ozriLUT_8u_C3IR(image.data(), 0, {0, 2}, record.spec()), StatusStepError);
}

TEST(LUT, ChecksInItsOrderAndWritesNothingBefore) {
  const int32_t counts[] = {1, 2}, huge[] = {INT32_MAX};
  int32_t size;
  const RoiSize none{0, 0}, one{1, 1};
  EXPECT_EQ(ozriLUT_GetSize(InterpolationCubic, DataType8u, LayoutC1, one, nullptr, nullptr), StatusInterpolationError);
  EXPECT_EQ(ozriLUT_GetSize(InterpolationLinear, DataType8u, LayoutC1, none, counts, nullptr), StatusNullPointer);
  // The type is wrong as well, but the count of 1 is reported first; counts + 1 points to the 2
  // and lets the next call get as far as the type.
  EXPECT_EQ(ozriLUT_GetSize(InterpolationLinear, DataType64f, LayoutC1, one, counts, &size), StatusLutLevelsError);
  EXPECT_EQ(ozriLUT_GetSize(InterpolationLinear, DataType64f, LayoutC1, one, counts + 1, &size), StatusDataTypeError);
  EXPECT_EQ(ozriLUT_GetSize(InterpolationLinear, DataType32f, LayoutC1, one, huge, &size), StatusSizeOverflow);

  Record record(InterpolationNearest, DataType8u, LayoutC1, Integers{{{0, 256}, {7, 0}}}, ozriLUT_Init_8u);
  const int32_t* const arrays[] = {counts};
  EXPECT_EQ(ozriLUT_Init_8u(InterpolationNearest, LayoutC1, none, nullptr, nullptr, nullptr, nullptr), StatusSizeError);
  EXPECT_EQ(ozriLUT_Init_8u(InterpolationNearest, ChannelLayout(2), one, arrays, arrays, counts, record.spec()),
            StatusChannelError);
  EXPECT_EQ(ozriLUT_Init_8u(InterpolationNearest, LayoutC1, one, arrays, arrays, counts, record.spec()),
            StatusLutLevelsError);
  // The failed inits that were given this record must have left it as it was, so bytes still map
  // to 7.
  EXPECT_EQ(mapped<uint8_t>(record, {1, 2}, ozriLUT_8u_C1R), (std::vector<uint8_t>{7, 7}));
}

TEST(LUTPalette, TakesTheLowBits) {
  // Two bits count: 0xFFFF & 3 = 3 takes the last triple and 0x102 & 3 = 2 the third.
  const uint16_t indexes[] = {0, 1, 0xFFFF, 0x102};
  const uint8_t palette[] = {11, 12, 13, 21, 22, 23, 31, 32, 33, 41, 42, 43};
  GuardedImage<uint8_t> dst(4, 1, 3);
  ASSERT_EQ(ozriLUTPalette_16u24u_C1R(indexes, 8, IMAGE(dst), {4, 1}, palette, 2), StatusOk);
  const uint8_t wanted[] = {11, 12, 13, 21, 22, 23, 41, 42, 43, 31, 32, 33};
  EXPECT_EQ(dst.bytes(), std::vector<uint8_t>(wanted, wanted + 12));

  const uint8_t image[] = {1, 1, 1, 1, 0, 0, 0, 0};
  // Each pointer begins one byte further on, so index 1 finds 12, 13 and 21. Alpha is not looked
  // up: index 0 would give it 21, not 0xA5.
  const uint8_t* palettes[] = {palette, palette + 1, palette + 2, palette + 3};
  GuardedImage<uint8_t> pixels(2, 1, 4);
  ASSERT_EQ(ozriLUTPalette_8u_AC4R(image, 8, IMAGE(pixels), {2, 1}, palettes, 1), StatusOk);
  EXPECT_EQ(pixels.bytes(), (std::vector<uint8_t>{12, 13, 21, 0xA5, 11, 12, 13, 0xA5}));

  // Nine bits are more than a byte has, and that is reported before the short step of 7.
  EXPECT_EQ(ozriLUTPalette_8u_C1R(image, 8, pixels.data(), 7, {8, 1}, palette, 9), StatusOffsetOutOfRange);
  EXPECT_EQ(ozriLUTPalette_8u_C1R(image, 8, pixels.data(), 7, {8, 1}, palette, 8), StatusStepError);
  palettes[1] = nullptr;
  EXPECT_EQ(ozriLUTPalette_8u_C3R(image, 8, pixels.data(), 8, {0, 1}, palettes, 1), StatusSizeError);
  EXPECT_EQ(ozriLUTPalette_8u_C3R(image, 8, pixels.data(), 8, {2, 1}, palettes, 0), StatusNullPointer);
}

}  // namespace
