/*
 * Tests the templates that hand windows of neighbouring pixels, borders included, to a function
 * that works on rows. The functions here are simple sums in wrapping arithmetic, so a neighbour
 * read from the wrong place shows in the result. For each case the sums are first worked out pixel
 * by pixel, then made through eachWindow or eachRow with a buffer of the least size, and compared.
 * In place the source is overwritten, so the expected sums have to be ready before the call.
 */
#include "border/neighbourhoods.h"

#include <gtest/gtest.h>

#include <vector>

#include "tests/rig/surrounded.h"

using namespace ozri;

namespace {

// Every neighbour counts differently, so that none can take another's place. Results wrap.
uint32_t weight(int row, int column) { return 1 + 7u * row * row + 3u * column; }

// Keeps four binary places, so 2.25 counts as 36. The way through int64_t makes negative values
// wrap, where a negative float cast straight to uint32_t would be undefined.
template <class T> uint32_t whole(T value) { return static_cast<uint32_t>(static_cast<int64_t>(value * 16)); }

// Works out one row of results. window[i] is the i-th row under the mask, and since n counts
// elements, not pixels, the next column is Layout::channels elements away. Even an image one pixel
// wide has to arrive here as at least leastPixels pixels.
template <class Work, class Layout> struct Weighted {
  RoiSize mask;
  template <class To> void operator()(const auto& window, To* to, size_t n) const {
    ASSERT_EQ(n % Layout::channels, 0u);
    ASSERT_GE(n, size_t(leastPixels * Layout::channels));
    for (size_t x = 0; x < n; ++x) {
      uint32_t sum = 0;
      for (int i = 0; i < mask.height; ++i)
        for (int j = 0; j < mask.width; ++j)
          sum += weight(i, j) * whole(loadOne<Work>(window[i] + x + j * Layout::channels));
      storeOne<To>(static_cast<To>(sum), to + x);
    }
  }
};

// Makes three rows per call from a window of mask.height + 2 rows, where the mask for row y begins
// at window[y]. It goes through oneRow(), so a row gets the same sums whether it comes alone or
// with others.
template <class Work, class Layout> struct SeveralRows {
  static constexpr int rows = 3;
  RoiSize mask;
  auto oneRow() const { return Weighted<Work, Layout>{mask}; }
  template <class To> void operator()(const auto& window, Image<To> to, size_t n) const {
    for (int y = 0; y < rows; ++y) {
      std::vector<const Work*> under;
      for (int i = 0; i < mask.height; ++i) under.push_back(window[y + i]);
      oneRow()(under, to.row(y), n);
    }
  }
};

// Sums of the mask's rows that slide down, which then get their sides. The pixel itself counts twice.
template <class T, class Layout> struct Sliding {
  RoiSize mask;
  // Sums per column and channel, kept from one row to the next, so the rows have to come in order
  // from the top.
  uint32_t* made;
  const uint32_t* outside;
  template <class To> void operator()(const auto& window, To* to, size_t n) const {
    ASSERT_GE(window.end - window.begin, size_t(leastPixels * Layout::channels));
    for (size_t i = window.begin; i < window.end; ++i) {
      // The first row adds up the whole mask; later ones take off the row that has just left,
      // window[-1], and add the last one. The row that left must still hold source pixels, in
      // place as well.
      uint32_t sum = window.y == 0 ? 0 : made[i] - whole(loadOne<T>(window[-1] + i));
      for (int row = window.y == 0 ? 0 : mask.height - 1; row < mask.height; ++row)
        sum += whole(loadOne<T>(window[row] + i));
      made[i] = sum;
    }
    // The loop covers only the elements from begin to end; those beside them must be filled before
    // the sums across are taken.
    window.fillSides(made, outside);
    // An even mask has its centre before the middle: 4 columns give column 1, 16 rows give row 7.
    const T* const centres = window[(mask.height - 1) / 2] + (mask.width - 1) / 2 * Layout::channels;
    for (size_t x = 0; x < n; ++x) {
      uint32_t sum = 0;
      for (int j = 0; j < mask.width; ++j) sum += made[x + j * Layout::channels];
      sum += whole(loadOne<T>(centres + x));
      storeOne<To>(static_cast<To>(sum), to + x);
    }
  }
};

enum Way { Windows, RowsOfWindows, CombinedRows, WholeRows };

// What families are told to provide, at the least: the whole image with its borders where the mask isn't smaller, and
// in place otherwise the rows of a window and two more.
size_t bufferSize(RoiSize size, RoiSize mask, size_t pixel) {
  // A 3 by 3 mask on 33 by 11 pixels gets 35 * 5 pixels; on 2 by 3 pixels it isn't smaller than
  // the image, which gets all of its 4 * 5.
  const bool small = mask.width < size.width && mask.height < size.height;
  return pixel * (size.width + mask.width - 1) * (small ? mask.height + 2 : size.height + mask.height - 1);
}

template <class T, class Layout, class Work, class To>
void compare(RoiSize size, RoiSize mask, BorderType border, Way way, bool inPlace, unsigned seed) {
  constexpr int channels = Layout::channels, written = Layout::written;
  SCOPED_TRACE(testing::Message() << size.width << 'x' << size.height << " mask " << mask.width << 'x' << mask.height
                                  << " border " << std::hex << border << " way " << way << " in place " << inPlace);
  const T value[4] = {T(3), T(5), T(7), T(0)};
  const int odd = seed % 3;
  const auto side = seed % 2 ? GuardedBlock::Behind : GuardedBlock::Before;
  Surrounded<T> src(size, channels, Reaches::of(mask), border, value, odd, side);
  src.fill(Values<T>(seed));
  GuardedImage<To> apart(size.width, size.height, channels, seed % 2, side);
  const std::vector<unsigned char> before = apart.bytes();
  const bool isWeighted = way == Windows || way == RowsOfWindows;

  std::vector<uint32_t> expected;
  for (int y = 0; y < size.height; ++y)
    for (int x = 0; x < size.width; ++x)
      for (int c = 0; c < written; ++c) {
        // Sliding counts the pixel itself twice, so its sum starts with it and weighs the
        // neighbours by 1.
        uint32_t sum = isWeighted ? 0 : whole(src.at(x, y, c));
        for (int i = 0; i < mask.height; ++i)
          for (int j = 0; j < mask.width; ++j)
            sum += (isWeighted ? weight(i, j) : 1) *
                   whole(src.at(x + j - (mask.width - 1) / 2, y + i - (mask.height - 1) / 2, c));
        expected.push_back(sum);
      }
  const T alpha = src.at(0, 0, channels - 1);

  // Enough for rows as they are: if they become floats, for some columns at a time.
  const GuardedBlock buffer(bufferSize(size, mask, channels * (isWeighted ? sizeof(T) : sizeof(Work))), side);
  Workspace room(buffer.data(), buffer.size);
  const Surroundings<T, Layout> image({src.data(), src.step}, size, reachOf(mask), border, value);
  const Image<To> dst = inPlace ? Image(reinterpret_cast<To*>(src.data()), src.step) : Image(apart.data(), apart.step);
  std::vector<uint32_t> made(image.rowLength());
  uint32_t outside[4];
  // The sum of a column that lies wholly outside: three rows of 5 give 3 * 80 = 240.
  for (int c = 0; c < channels; ++c) outside[c] = mask.height * whole(image.outside[c]);
  const Status status =
      way == Windows         ? eachWindow<Work>(image, dst, room, Weighted<Work, Layout>{mask})
      : way == RowsOfWindows ? eachWindow<Work>(image, dst, room, SeveralRows<Work, Layout>{mask})
      : way == CombinedRows
          ? eachRow<Work, Missing>(image, dst, room, Sliding<Work, Layout>{mask, made.data(), outside})
          : eachRow<Work, Complete>(image, dst, room, Sliding<Work, Layout>{mask, made.data(), outside});
  ASSERT_EQ(status, StatusOk);

  size_t i = 0;
  for (int y = 0; y < size.height; ++y)
    for (int x = 0; x < size.width; ++x)
      for (int c = 0; c < written; ++c, ++i)
        ASSERT_EQ(loadOne<To>(dst.row(y) + x * channels + c), static_cast<To>(expected[i]))
            << x << ' ' << y << ' ' << c;
  if (written < channels) {
    if (inPlace)
      ASSERT_EQ(loadOne<T>(src.data() + 3), alpha);
    else
      ASSERT_EQ(std::memcmp(apart.data() + 3, before.data() + 3 * sizeof(To), sizeof(To)), 0);
  }
}

template <class T, class Layout, class Work, class To> void compareAll(unsigned seed) {
  const BorderType borders[] = {BorderReplicate,
                                BorderMirror,
                                BorderConstant,
                                BorderInMemory,
                                BorderType(0xF3),
                                BorderReplicate | BorderInMemoryTop,
                                BorderMirror | BorderInMemoryLeft | BorderInMemoryBottom,
                                BorderConstant | BorderInMemoryRight | BorderInMemoryTop};
  const RoiSize masks[] = {{3, 3}, {2, 2}, {4, 1}, {1, 7}, {17, 16}};
  const RoiSize sizes[] = {{1, 1}, {2, 3}, {15, 4}, {17, 1}, {33, 11}, {700, 6}};
  for (RoiSize mask : masks)
    for (RoiSize size : sizes)
      for (BorderType border : borders)
        for (Way way : {Windows, RowsOfWindows, CombinedRows, WholeRows})
          for (bool inPlace : {false, true}) {
            // Results of another type, such as uint32_t from bytes, have no room in the source.
            if (inPlace && !std::is_same_v<T, To>) continue;
            compare<T, Layout, Work, To>(size, mask, border, way, inPlace, ++seed);
            // A failed ASSERT in compare leaves only compare, so the loops have to look for it
            // themselves.
            if (testing::Test::HasFatalFailure()) return;
          }
}

TEST(Neighbourhoods, OneChannelInPlaceToo) { compareAll<int16_t, C1, int16_t, int16_t>(1); }
TEST(Neighbourhoods, BytesAsFloats) { compareAll<uint8_t, C1, float, uint32_t>(2); }
TEST(Neighbourhoods, WholePixels) { compareAll<uint8_t, C3, uint8_t, uint8_t>(3); }
TEST(Neighbourhoods, AlphaStays) { compareAll<uint8_t, AC4, uint8_t, uint8_t>(4); }

// The buffer ends with the last pixel under a mask, and rows of floats need four times as much.
TEST(Neighbourhoods, FewPixelsUnderHugeMasks) {
  for (Way way : {Windows, WholeRows}) {
    compare<uint8_t, C3, uint8_t, uint8_t>({3, 1}, {3001, 1}, BorderReplicate, way, false, 1);
    // The 3002 rows of one pixel take 3002 bytes for windows, but 12008 for whole rows, which are
    // sized for floats.
    compare<uint8_t, C1, float, uint32_t>({1, 2}, {1, 3001}, BorderMirror, way, false, 3);
  }
}

}  // namespace
