/*
 * Holds a family of derivative filters to sums of weights times pixels that are worked out
 * plainly. A table pairs the functions of a filter with its weights; compare() fills an image,
 * computes the expected results, asks for the buffer size, runs the filter and compares pixel by
 * pixel. The main test takes this through masks, borders, sizes and kinds of numbers. Two further
 * tests pin down the reported buffer sizes and the order in which wrong arguments are noticed.
 */
#include <gtest/gtest.h>

#include <random>
#include <vector>

#include "ozri.h"
#include "tests/filter/masks.h"

namespace {

template <class T, class To>
using Filter = Status (*)(const T*, int32_t, To*, int32_t, RoiSize, MaskSize, BorderType, T, uint8_t*);
using Query = Status (*)(RoiSize, MaskSize, DataType, DataType, int32_t, int32_t*);

// One filter with its weights. words is null where no version for 16-bit sources is tested, and
// large is empty where no 5x5 mask is; the main test skips these.
struct Case {
  const char* name;
  Query size;
  Filter<uint8_t, int16_t> bytes;
  Filter<int16_t, int16_t> words;
  Filter<float, float> floats;
  Weights small, large;
};

// The macros expand to the leading fields of Case in their order, so a change to the struct has to
// be made here too. The null pointer takes the place of words.
#define BOTH(stem) #stem, ozriFilter##stem##BorderGetBufferSize, ozriFilter##stem##Border_8u16s_C1R
#define FILTERS(stem) BOTH(stem), ozriFilter##stem##Border_16s_C1R, ozriFilter##stem##Border_32f_C1R
#define FILTERS_BUT_WORDS(stem) BOTH(stem), nullptr, ozriFilter##stem##Border_32f_C1R

const Case cases[] = {
    {FILTERS(SobelVert), product({1, 2, 1}, {1, 0, -1}), product({1, 4, 6, 4, 1}, {1, 2, 0, -2, -1})},
    {FILTERS(SobelHoriz), product({-1, 0, 1}, {1, 2, 1}), product({-1, -2, 0, 2, 1}, {1, 4, 6, 4, 1})},
    {FILTERS_BUT_WORDS(SobelNegVert), product({1, 2, 1}, {-1, 0, 1}), product({1, 4, 6, 4, 1}, {-1, -2, 0, 2, 1})},
    {FILTERS_BUT_WORDS(SobelVertSecond), product({1, 2, 1}, {1, -2, 1}), product({1, 4, 6, 4, 1}, {1, 0, -2, 0, 1})},
    {FILTERS_BUT_WORDS(SobelHorizSecond), product({1, -2, 1}, {1, 2, 1}), product({1, 0, -2, 0, 1}, {1, 4, 6, 4, 1})},
    {FILTERS(ScharrVertMask), product({3, 10, 3}, {-1, 0, 1}), {}},
    {FILTERS(ScharrHorizMask), product({-1, 0, 1}, {3, 10, 3}), {}},
    {FILTERS(PrewittVert), product({1, 1, 1}, {1, 0, -1}), {}},
    {FILTERS(PrewittHoriz), product({-1, 0, 1}, {1, 1, 1}), {}},
    {FILTERS(RobertsDown), {-1, 0, 0, 0, 1, 0, 0, 0, 0}, {}},
    {FILTERS(RobertsUp), {0, 0, -1, 0, 1, 0, 0, 0, 0}, {}},
};

// The last two mix their sides: two are read from memory while the others are mirrored or
// constant.
constexpr BorderType borders[] = {BorderReplicate,
                                  BorderMirror,
                                  BorderConstant,
                                  BorderInMemory,
                                  BorderMirror | BorderInMemoryTop | BorderInMemoryRight,
                                  BorderConstant | BorderInMemoryLeft | BorderInMemoryBottom};
// 1060 by 3 has 3180 pixels, enough for the 1999th number of LateLarge to turn up; 45 by 7 has
// just 315.
constexpr RoiSize sizes[] = {{1, 1}, {2, 9}, {15, 2}, {16, 3}, {45, 7}, {1060, 3}};

// Small words, and a large one in the second row of wide images.
struct LateLarge {
  std::mt19937 random;
  int count = 0;
  // Gives numbers from 0 to 300, but 32767 at call 1999, 3998 and so on.
  int16_t operator()() { return static_cast<int16_t>(++count % 1999 == 0 ? 32767 : random() % 301); }
};

// Words whose sums down a column just fit into words, or don't.
struct Medium {
  std::mt19937 random;
  // Gives -7000 to 7000. The cast to int comes before the subtraction because the generator's
  // numbers are unsigned. Column weights 1 2 1 reach at most 4 * 7000 = 28000, which fits into a
  // word; 3 10 3 can reach 16 * 7000 = 112000, which does not.
  int16_t operator()() { return static_cast<int16_t>(int(random() % 14001) - 7000); }
};

// A failing ASSERT ends just this function, so the caller has to look for failures itself. With
// inPlace set, T and To must be the same type, since the results go into src.
template <class T, class To, class Values>
void compare(const Case& c, Filter<T, To> filter, MaskSize mask, const Weights& weights, BorderType border,
             RoiSize size, bool inPlace, Values values) {
  SCOPED_TRACE(testing::Message() << c.name << ' ' << mask << " type " << typeOf<T> << " border " << border << " size "
                                  << size.width << 'x' << size.height << " in place " << inPlace);
  const int side = mask == Mask5x5 ? 5 : 3, odd = sizeof(T) == 1 && size.height % 2 ? 1 : 0;
  const T value = 77;
  Surrounded<T> src(size, 1, Reaches::of({side, side}), border, &value, odd);
  src.fill(values);

  // The expected values are worked out before the filter runs, because in place it overwrites the
  // pixels they come from.
  std::vector<To> expected;
  for (int y = 0; y < size.height; ++y)
    for (int x = 0; x < size.width; ++x)
      expected.push_back(clamped<To>(weightedSum(src, {side, side}, weights, x, y, 0)));

  int32_t bufferSize;
  ASSERT_EQ(c.size(size, mask, typeOf<T>, typeOf<To>, 1, &bufferSize), StatusOk);
  // The block has just the reported size, so the filter has to get by with what the query
  // promised.
  const GuardedBlock buffer(bufferSize);
  const GuardedImage<To> apart(size.width, size.height);
  To* const dst = inPlace ? reinterpret_cast<To*>(src.data()) : apart.data();
  const int step = inPlace ? src.step : apart.step;
  ASSERT_EQ(filter(src.data(), src.step, dst, step, size, mask, border, value, buffer.data()), StatusOk);
  // step counts bytes, so the row offset is divided by the size of a result to index dst; i runs
  // through expected in the order it was filled.
  for (int y = 0, i = 0; y < size.height; ++y)
    for (int x = 0; x < size.width; ++x, ++i)
      ASSERT_EQ(dst[ptrdiff_t(y) * step / ptrdiff_t(sizeof(To)) + x], expected[i]) << x << ' ' << y;
}

TEST(Derivatives, EqualWeightedSums) {
  for (const Case& c : cases)
    for (MaskSize mask : {Mask3x3, Mask5x5}) {
      const Weights& weights = mask == Mask3x3 ? c.small : c.large;
      if (weights.empty()) continue;
      for (BorderType border : borders)
        for (RoiSize size : sizes) {
          // Bytes are not tried in place, as their results are words and take twice the room.
          compare(c, c.bytes, mask, weights, border, size, false, Values<uint8_t>(size.width));
          for (bool inPlace : {false, true}) {
            if (c.words) {
              compare(c, c.words, mask, weights, border, size, inPlace, Values<int16_t>(size.width));
              // The generators are made anew for each call, so the runs apart and in place see the
              // same numbers.
              compare(c, c.words, mask, weights, border, size, inPlace, LateLarge());
              compare(c, c.words, mask, weights, border, size, inPlace, Medium());
            }
            // The comparison is exact, so these have to be floats whose weighted sums do not
            // depend on rounding.
            compare(c, c.floats, mask, weights, border, size, inPlace, Summable<float>(size.width));
          }
          // Stops at the first size that fails instead of repeating the failure for the rest of
          // the table.
          if (HasFatalFailure()) return;
        }
    }
}

TEST(Derivatives, ReportedSizes) {
  const struct {
    RoiSize size;
    MaskSize mask;
    DataType src, dst;
    int32_t bytes;
  } known[] = {
      {{100, 50}, Mask3x3, DataType8u, DataType16s, 352},   {{100, 50}, Mask5x5, DataType8u, DataType16s, 768},
      {{100, 50}, Mask3x3, DataType16s, DataType16s, 2112}, {{100, 50}, Mask5x5, DataType16s, DataType16s, 4384},
      {{100, 50}, Mask3x3, DataType32f, DataType32f, 3328}, {{100, 50}, Mask5x5, DataType32f, DataType32f, 7008},
      {{1, 1}, Mask3x3, DataType8u, DataType16s, 64},       {{1, 1}, Mask5x5, DataType32f, DataType32f, 352}};
  for (const auto& k : known) {
    int32_t bytes = 0;
    EXPECT_EQ(ozriFilterSobelVertBorderGetBufferSize(k.size, k.mask, k.src, k.dst, 1, &bytes), StatusOk);
    EXPECT_EQ(bytes, k.bytes);
  }
  // The failing calls below must leave bytes alone: the 7 has to survive to the last check.
  int32_t bytes = 7;
  // A row of 1 << 28 floats takes 2^30 bytes, so two rows already exceed a signed 32-bit size.
  const RoiSize huge = {1 << 28, 1 << 28}, some = {9, 9};
#define SIZE(stem, ...) ozriFilter##stem##BorderGetBufferSize(__VA_ARGS__)
  EXPECT_EQ(SIZE(SobelVert, huge, Mask5x5, DataType32f, DataType32f, 1, &bytes), StatusSizeOverflow);
  // The 3 channels are wrong as well, so this shows the types to be checked before the channels.
  EXPECT_EQ(SIZE(SobelVert, some, Mask5x5, DataType16s, DataType32f, 3, &bytes), StatusDataTypeError);
  EXPECT_EQ(SIZE(SobelVert, some, Mask5x5, DataType8u, DataType16s, 3, &bytes), StatusChannelCountError);
  // The pointer for the size is null here and in the next call, yet the mask or the type is what
  // gets reported, so those checks come first.
  EXPECT_EQ(SIZE(PrewittVert, some, Mask5x5, DataType8u, DataType16s, 1, nullptr), StatusMaskSizeError);
  EXPECT_EQ(SIZE(SobelNegVert, some, Mask3x3, DataType16s, DataType16s, 1, nullptr), StatusDataTypeError);
  EXPECT_EQ(bytes, 7);
}

// Two faults at a time: the earlier check decides.
TEST(Derivatives, ArgumentChecks) {
  int16_t dst[9] = {};
  const int16_t src[9] = {};
  uint8_t buffer[4096];
  const RoiSize size = {3, 3}, none = {0, 3};
  const MaskSize wrong = MaskSize(44);
  // Mask5x5 is wrong for this filter, though SobelVert takes it, and a step of 7 bytes is no whole
  // number of words. The calls below show the order: pointers, size, steps, mask, border.
  auto scharr = ozriFilterScharrVertMaskBorder_16s_C1R;
  EXPECT_EQ(scharr(src, 6, dst, 6, none, Mask3x3, BorderReplicate, 0, nullptr), StatusNullPointer);
  EXPECT_EQ(scharr(src, 6, dst, 7, none, Mask3x3, BorderReplicate, 0, buffer), StatusSizeError);
  EXPECT_EQ(scharr(src, 6, dst, 7, size, Mask5x5, BorderReplicate, 0, buffer), StatusStepAlignError);
  EXPECT_EQ(scharr(src, 6, dst, 6, size, Mask5x5, BorderType(0x10), 0, buffer), StatusMaskSizeError);
  // For a filter that takes both masks, a number that is neither is refused.
  EXPECT_EQ(ozriFilterSobelVertBorder_16s_C1R(src, 6, dst, 6, size, wrong, BorderReplicate, 0, buffer),
            StatusMaskSizeError);
  for (int border : {0x10, 0x104, 7, -1})
    EXPECT_EQ(scharr(src, 6, dst, 6, size, Mask3x3, BorderType(border), 0, buffer), StatusBorderError) << border;
}

}  // namespace
