/*
 * Checks the Laplace, high-pass and sharpening filters against weighted sums worked out pixel by
 * pixel. Each table entry joins a family's size query and its functions for three element types
 * and four channel layouts with the weights they should apply; compare() asks for the buffer size,
 * filters a generated source and checks each channel of the result. Further tests cover an
 * infinite pixel, exact buffer sizes and the order of the argument checks.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <vector>

#include "ozri.h"
#include "tests/filter/masks.h"
#include "tests/rig/elements.h"

namespace {

using Query = Status (*)(RoiSize, MaskSize, DataType, DataType, int32_t, int32_t*);

// The index into this array also selects the function: 0 is Filters::one, and any other layout is
// others[layout - 1]. The order must therefore match the one in FILTERS.
constexpr Layout layouts[] = {layout_C1, layout_C3, layout_C4, layout_AC4};

template <class T>
using ByValue = Status (*)(const T*, int32_t, T*, int32_t, RoiSize, MaskSize, BorderType, T, uint8_t*);
template <class T>
using ByPointer = Status (*)(const T*, int32_t, T*, int32_t, RoiSize, MaskSize, BorderType, const T*, uint8_t*);

template <class T> struct Filters {
  ByValue<T> one;
  ByPointer<T> others[3];
};
#define FILTERS(stem, type)                                                                 \
  {                                                                                         \
    stem##_##type##_C1R, { stem##_##type##_C3R, stem##_##type##_C4R, stem##_##type##_AC4R } \
  }

struct Case {
  const char* name;
  Query size;
  Filters<uint8_t> bytes;
  Filters<int16_t> words;
  Filters<float> floats;
  MaskSize mask;
  Weights weights;
  // Factor applied to the weighted sum before it is rounded to the element type.
  double part;
};
#define FAMILY(stem) #stem, stem##GetBufferSize, FILTERS(stem, 8u), FILTERS(stem, 16s), FILTERS(stem, 32f)

// The middle of the square has index side * side / 2, which is 4 for 3x3 and 12 for 5x5; the other
// weights are -1.
Weights contrast(int side, int middle) {
  Weights all(side * side, -1);
  all[side * side / 2] = middle;
  return all;
}

// The Laplace and high-pass weights add up to 0, so flat areas become 0. For sharpening they add
// up to 16 - 8 = 8, and the factor 0.125 brings that to 1, so flat areas keep their value.
const Case cases[] = {
    {FAMILY(ozriFilterLaplaceBorder), Mask3x3, contrast(3, 8), 1},
    {FAMILY(ozriFilterLaplaceBorder),
     Mask5x5,
     {-1, -3, -4, -3, -1, -3, 0, 6, 0, -3, -4, 6, 20, 6, -4, -3, 0, 6, 0, -3, -1, -3, -4, -3, -1},
     1},
    {FAMILY(ozriFilterHipassBorder), Mask3x3, contrast(3, 8), 1},
    {FAMILY(ozriFilterHipassBorder), Mask5x5, contrast(5, 24), 1},
    {FAMILY(ozriFilterSharpenBorder), Mask3x3, contrast(3, 16), 0.125},
};

template <class T> void compare(const Case& c, const Filters<T>& filters, int layout, BorderType border, RoiSize size) {
  SCOPED_TRACE(testing::Message() << c.name << ' ' << c.mask << " type " << typeOf<T> << " layout " << layout
                                  << " border " << border << " size " << size.width << 'x' << size.height);
  const auto [channels, written] = layouts[layout];
  const int side = c.mask == Mask5x5 ? 5 : 3;
  const T value[4] = {T(3), T(200), T(99), T(17)};
  Surrounded<T> src(size, channels, Reaches::of({side, side}), border, value, 1);
  src.fill(Values<T>(size.width));
  const GuardedImage<T> dst(size.width, size.height, channels, 3);
  // The value expected in channels the filter must not write, with each byte 0xA5. It is set
  // bytewise so that it suits any T; as a float it is an ordinary number, not NaN, and can be
  // compared with ==.
  T alpha;
  std::memset(&alpha, 0xA5, sizeof alpha);

  int32_t bufferSize;
  ASSERT_EQ(c.size(size, c.mask, typeOf<T>, typeOf<T>, channels, &bufferSize), StatusOk);
  const GuardedBlock buffer(bufferSize);
  ASSERT_EQ(layout == 0 ? filters.one(src.data(), src.step, IMAGE(dst), size, c.mask, border, value[0], buffer.data())
                        : filters.others[layout - 1](src.data(), src.step, IMAGE(dst), size, c.mask, border, value,
                                                     buffer.data()),
            StatusOk);
  for (int y = 0; y < size.height; ++y)
    for (int x = 0; x < size.width; ++x)
      for (int channel = 0; channel < channels; ++channel) {
        const double sum = weightedSum(src, {side, side}, c.weights, x, y, channel);
        // The sum is scaled first and rounded once. Channels from written onwards must still hold
        // the fill bytes.
        ASSERT_EQ(dst.get(x, y, channel), channel < written ? rounded<T>(sum * c.part) : alpha)
            << x << ' ' << y << ' ' << channel;
      }
}

TEST(Laplace, EqualsWeightedSums) {
  for (const Case& c : cases)
    for (int layout = 0; layout < 4; ++layout)
      for (BorderType border : {BorderReplicate, BorderConstant, BorderInMemory, BorderConstant | BorderInMemoryLeft})
        for (RoiSize size : {RoiSize{1, 1}, {3, 4}, {17, 6}, {400, 3}}) {
          compare(c, c.bytes, layout, border, size);
          compare(c, c.words, layout, border, size);
          compare(c, c.floats, layout, border, size);
          // Stops at the first failing combination, as an ASSERT inside compare() only ends that
          // call.
          if (HasFatalFailure()) return;
        }
}

// A pixel's effect ends with the mask.
TEST(Laplace, OneInfinityStaysWhereItIs) {
  const GuardedImage<float> src(9, 12), dst(9, 12);
  std::fill_n(src.data(), 9 * 12, 5.f);
  src.data()[3 * 9 + 4] = INFINITY;
  uint8_t buffer[4096];
  ASSERT_EQ(ozriFilterHipassBorder_32f_C1R(IMAGE(src), IMAGE(dst), {9, 12}, Mask5x5, BorderReplicate, 0, buffer),
            StatusOk);
  for (int x = 0; x < 9; ++x) EXPECT_EQ(dst.get(x, 6), 0) << x;
}

TEST(Laplace, ReportedSizes) {
  const struct {
    Query query;
    RoiSize size;
    MaskSize mask;
    DataType type;
    int channels, bytes;
  } known[] = {{ozriFilterLaplaceBorderGetBufferSize, {100, 50}, Mask3x3, DataType8u, 1, 576},
               {ozriFilterLaplaceBorderGetBufferSize, {100, 50}, Mask5x5, DataType8u, 1, 3360},
               {ozriFilterLaplaceBorderGetBufferSize, {100, 50}, Mask3x3, DataType32f, 3, 4960},
               {ozriFilterSharpenBorderGetBufferSize, {3, 3}, Mask3x3, DataType8u, 1, 96},
               {ozriFilterLaplaceBorderGetBufferSize, {1, 1}, Mask5x5, DataType32f, 1, 544},
               {ozriFilterHipassBorderGetBufferSize, {100, 50}, Mask5x5, DataType8u, 1, 896},
               {ozriFilterHipassBorderGetBufferSize, {100, 50}, Mask5x5, DataType32f, 3, 8768},
               {ozriFilterHipassBorderGetBufferSize, {6, 6}, Mask5x5, DataType8u, 1, 128}};
  for (const auto& k : known) {
    int32_t bytes = 0;
    EXPECT_EQ(k.query(k.size, k.mask, k.type, k.type, k.channels, &bytes), StatusOk);
    EXPECT_EQ(bytes, k.bytes);
  }
  int32_t bytes = 7;
  auto laplace = ozriFilterLaplaceBorderGetBufferSize, hipass = ozriFilterHipassBorderGetBufferSize;
  EXPECT_EQ(laplace({9, 9}, Mask3x3, DataType16s, DataType32f, 2, &bytes), StatusDataTypeError);
  EXPECT_EQ(laplace({9, 9}, Mask3x3, DataType16s, DataType16s, 2, &bytes), StatusChannelCountError);
  // One row would need 2^30 pixels of 16 bytes, far more than an int32_t can count.
  EXPECT_EQ(laplace({1 << 30, 9}, Mask3x3, DataType32f, DataType32f, 4, &bytes), StatusSizeOverflow);
  EXPECT_EQ(hipass({0, 9}, Mask5x5, DataType8u, DataType8u, 1, &bytes), StatusSizeError);
  EXPECT_EQ(hipass({9, 9}, MaskSize(44), DataType8u, DataType8u, 1, nullptr), StatusMaskSizeError);
  EXPECT_EQ(bytes, 7);
  // The high-pass query accepts a type pair and a channel count of the kind the Laplace query
  // refuses above. It comes after the check of bytes because a successful query may overwrite the
  // 7.
  EXPECT_EQ(hipass({9, 9}, Mask5x5, DataType16u, DataType8u, 2, &bytes), StatusOk);
}

// Two faults at a time: the earlier check decides.
TEST(Laplace, ArgumentChecks) {
  uint8_t src[27] = {}, dst[27], buffer[4096];
  // The border value is null in each of these calls, which matters only once the other checks have
  // passed, in the BorderConstant call below.
  auto sharpen = [&](RoiSize size, MaskSize mask, int border, uint8_t* buffer) {
    return ozriFilterSharpenBorder_8u_C3R(src, 9, dst, 9, size, mask, BorderType(border), nullptr, buffer);
  };
  EXPECT_EQ(sharpen({0, 3}, Mask3x3, BorderReplicate, nullptr), StatusNullPointer);
  EXPECT_EQ(sharpen({0, 3}, Mask5x5, BorderReplicate, buffer), StatusSizeError);
  EXPECT_EQ(sharpen({3, 3}, Mask5x5, BorderMirror, buffer), StatusMaskSizeError);
  for (int border : {0x10, 0x33, 3, 0xF3, 0x101, 0x106})
    EXPECT_EQ(sharpen({3, 3}, Mask3x3, border, buffer), StatusBorderError) << border;
  EXPECT_EQ(sharpen({3, 3}, Mask3x3, BorderConstant, buffer), StatusNullPointer);
  // src + 12 is the middle pixel of the 3x3 image, one row of 9 bytes plus one pixel of 3, so its
  // neighbours exist in memory. This border type needs no border value, and the null pointer is
  // accepted.
  EXPECT_EQ(ozriFilterSharpenBorder_8u_C3R(src + 12, 9, dst, 9, {1, 1}, Mask3x3, BorderType(0xF6), nullptr, buffer),
            StatusOk);
}

}  // namespace
