/*
 * Checks functions that reorder, replace or duplicate channels. An order lists, for each
 * destination channel, the source channel it comes from, and the helper turns that list into a
 * rule for the shared reference. Forms with and without a fill value go through the same helper by
 * way of an adapter. Working in place, the order of argument checks and the copying of one channel
 * into several are tested separately.
 */
#include "tests/pixels/reordered.h"

namespace {

const std::vector<int> widths{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 16, 17, 33, 64};

// What a channel of the result comes from: a channel of the source, the value, or itself.
constexpr int theValue = 3, itself = 4;

// Checks one function with several orders. The call always receives a value, even for forms that
// have no use for one.
template <class T, class Call>
void checkSwap(const std::string& name, int from, int to, std::vector<std::vector<int32_t>> orders, Call call) {
  for (const auto& order : orders) {
    Reordering r{name, sizeof(T), from, to, widths, {1, 3}};
    // Puts the order into the name, so that a failure tells which one it was.
    for (int32_t channel : order) r.name += " " + std::to_string(channel);
    // The value is a pixel's first element, so that the reference finds it in the source.
    r.rule = [=](int x, int y, int c, RoiSize) {
      // AC4 orders have three entries, so the fourth channel falls to itself and stays. An entry
      // below from is a source channel, which makes 3 a channel when from is 4 and the value when
      // it is 3. From three channels, {4, 2, 3, 5} keeps channel 0, takes channel 1 from source
      // channel 2, fills channel 2 with the value and keeps channel 3.
      const int channel = c < int(order.size()) ? order[c] : itself;
      return channel < from ? Place{x, y, channel} : channel == theValue ? Place{0, 0, 0} : stays;
    };
    r.call = [=](Bytes& src, Bytes& dst, RoiSize size) {
      T value;
      // Has to be the element at Place{0, 0, 0}, where the rule looks for the value.
      std::memcpy(&value, src.data(), sizeof value);
      return call(IMAGE_AS(T, src), IMAGE_AS(T, dst), size, order.data(), value);
    };
    check(r);
  }
}

template <class T> using Swap = Status (*)(const T*, int32_t, T*, int32_t, RoiSize, const int32_t*);
// Gives a function without a value the signature checkSwap calls, and drops the value on the way.
template <class T> auto withoutValue(Swap<T> swap) {
  return [=](const T* src, int srcStep, T* dst, int dstStep, RoiSize size, const int32_t* order, T) {
    return swap(src, srcStep, dst, dstStep, size, order);
  };
}

TEST(SwapChannels, MovesEachChannelWhereTheOrderSays) {
#define SWAPS(type, T)                                                                                         \
  checkSwap<T>(#type "_C3", 3, 3, {{2, 1, 0}, {1, 1, 2}}, withoutValue(ozriSwapChannels_##type##_C3R));        \
  checkSwap<T>(#type "_C4", 4, 4, {{3, 2, 1, 0}, {0, 3, 3, 1}}, withoutValue(ozriSwapChannels_##type##_C4R));  \
  checkSwap<T>(#type "_AC4", 4, 4, {{2, 0, 1}, {0, 0, 0}}, withoutValue(ozriSwapChannels_##type##_AC4R));      \
  checkSwap<T>(#type "_C4C3", 4, 3, {{3, 1, 0}, {2, 2, 1}}, withoutValue(ozriSwapChannels_##type##_C4C3R));    \
  checkSwap<T>(#type "_C3C4", 3, 4, {{2, 1, 0, 3}, {0, 1, 2, 1000}, {3, 3, 0, 1}, {4, 2, 3, 5}, {1, 0, 2, 2}}, \
               ozriSwapChannels_##type##_C3C4R);
  SWAPS(8u, uint8_t)
  SWAPS(16u, uint16_t)
  SWAPS(16s, int16_t)
  SWAPS(32s, int32_t)
  SWAPS(32f, float)
}

TEST(SwapChannels, WorksInPlace) {
  // Forms with three channels use the first three entries. With four, source channel 0 is written
  // twice and channel 3 is lost, so a swap that overwrites a channel before reading it shows.
  const int32_t order[] = {2, 0, 1, 0};
  auto checkInPlace = [&](int element, int channels, std::function<Status(Bytes&, RoiSize)> swap) {
    Reordering r{"in place", element, channels, channels, widths, {1, 3}};
    r.inPlace = true;
    r.rule = [&](int x, int y, int c, RoiSize) { return Place{x, y, order[c]}; };
    r.call = [&](Bytes&, Bytes& dst, RoiSize size) { return swap(dst, size); };
    check(r);
  };
// The variable arguments are the image as the function wants it: once for the in-place forms,
// twice for those that take a source and a destination.
#define IN_PLACE(element, channels, swap, ...) \
  checkInPlace(element, channels, [&](Bytes& image, RoiSize size) { return swap(__VA_ARGS__, size, order); });
  IN_PLACE(1, 3, ozriSwapChannels_8u_C3IR, IMAGE(image))
  IN_PLACE(1, 4, ozriSwapChannels_8u_C4IR, IMAGE(image))
  IN_PLACE(2, 3, ozriSwapChannels_16u_C3R, IMAGE_AS(uint16_t, image), IMAGE_AS(uint16_t, image))
  IN_PLACE(4, 3, ozriSwapChannels_32s_C3R, IMAGE_AS(int32_t, image), IMAGE_AS(int32_t, image))
  IN_PLACE(4, 4, ozriSwapChannels_32s_C4R, IMAGE_AS(int32_t, image), IMAGE_AS(int32_t, image))
  // The same image twice has one step, whatever is said of the other.
  uint8_t image[] = {1, 2, 3, 4, 5, 6};
  const int32_t reversed[] = {2, 1, 0};
  // The second row is read 3 bytes on and not 100, so the destination's step counts for both.
  ASSERT_EQ(ozriSwapChannels_8u_C3R(image, 100, image, 3, {1, 2}, reversed), StatusOk);
  EXPECT_EQ(std::memcmp(image, "\3\2\1\6\5\4", 6), 0);
}

TEST(SwapChannels, ChecksInOrder) {
  uint8_t b[16] = {}, d[16] = {};
  const int32_t order[] = {0, 1, 2, 0}, negative[] = {0, 1, -1, 0}, three[] = {0, 1, 3, 0}, four[] = {0, 1, 4, 0};
  const RoiSize one{1, 1}, noWidth{0, 1};
  EXPECT_EQ(ozriSwapChannels_8u_C4R(b, 0, nullptr, 4, noWidth, nullptr), StatusNullPointer);
  EXPECT_EQ(ozriSwapChannels_8u_C4R(b, 0, d, 4, noWidth, nullptr), StatusStepError);
  EXPECT_EQ(ozriSwapChannels_8u_C4R(b, 4, d, 4, noWidth, nullptr), StatusSizeError);
  EXPECT_EQ(ozriSwapChannels_8u_C4R(b, 4, d, 4, one, nullptr), StatusNullPointer);
  // 3 is the last channel of a C4 source and allowed. AC4 and C3 refuse the same order below,
  // since they accept only 0 to 2.
  EXPECT_EQ(ozriSwapChannels_8u_C4R(b, 4, d, 4, one, three), StatusOk);
  EXPECT_EQ(ozriSwapChannels_8u_C4R(b, 4, d, 4, one, four), StatusChannelOrderError);
  EXPECT_EQ(ozriSwapChannels_8u_AC4R(b, 4, d, 4, one, three), StatusChannelOrderError);
  EXPECT_EQ(ozriSwapChannels_8u_C3IR(b, 0, noWidth, nullptr), StatusStepError);
  EXPECT_EQ(ozriSwapChannels_8u_C3IR(b, 3, one, three), StatusChannelOrderError);

  // Some forms look at the order's pointer first and at steps last.
  EXPECT_EQ(ozriSwapChannels_8u_C3R(b, 0, d, 3, noWidth, nullptr), StatusNullPointer);
  EXPECT_EQ(ozriSwapChannels_8u_C3R(b, 0, d, 3, noWidth, order), StatusSizeError);
  EXPECT_EQ(ozriSwapChannels_8u_C3R(b, 0, d, 3, one, negative), StatusStepError);
  // A negative step passes where 0 did not, and the bad order is what gets reported.
  EXPECT_EQ(ozriSwapChannels_8u_C3R(b, 3, d, -3, one, negative), StatusChannelOrderError);
  EXPECT_EQ(ozriSwapChannels_8u_C4C3R(b, 0, d, 3, noWidth, order), StatusSizeError);
  EXPECT_EQ(ozriSwapChannels_8u_C4C3R(b, 4, d, 3, one, four), StatusChannelOrderError);
  EXPECT_EQ(ozriSwapChannels_8u_C3C4R(b, 3, d, 0, noWidth, nullptr, 7), StatusNullPointer);
  EXPECT_EQ(ozriSwapChannels_8u_C3C4R(b, 3, d, 0, one, negative, 7), StatusStepError);
  // Values above 3 are fine for this form, as the order with 1000 showed, but negative ones are
  // refused.
  EXPECT_EQ(ozriSwapChannels_8u_C3C4R(b, 3, d, 4, one, negative, 7), StatusChannelOrderError);
  // Unlike C3IR above, which reports the step first, this form looks at the order's pointer before
  // the step.
  EXPECT_EQ(ozriSwapChannels_8u_C4IR(b, 0, noWidth, nullptr), StatusNullPointer);
  EXPECT_EQ(ozriSwapChannels_8u_C4IR(b, 0, noWidth, order), StatusStepError);
}

// The source has a single channel, and the rule ignores which destination channel is asked for.
TEST(Dup, WritesOneChannelIntoAll) {
  for (int channels : {3, 4}) {
    Reordering r{"Dup", 1, 1, channels, widths, {1, 3}};
    r.rule = [](int x, int y, int, RoiSize) { return Place{x, y, 0}; };
    r.call = [=](Bytes& src, Bytes& dst, RoiSize size) {
      return (channels == 3 ? ozriDup_8u_C1C3R : ozriDup_8u_C1C4R)(IMAGE(src), IMAGE(dst), size);
    };
    check(r);
  }
  uint8_t b[4] = {};
  EXPECT_EQ(ozriDup_8u_C1C3R(b, 0, nullptr, 0, {0, 1}), StatusNullPointer);
  // Both steps are 0 as well, but the size is what gets reported.
  EXPECT_EQ(ozriDup_8u_C1C4R(b, 0, b, 0, {0, 1}), StatusSizeError);
}

}  // namespace
