/*
 * Runs the general filters on random images and compares each pixel with a plain rule written out
 * here. A Kernel goes through sizesOf() and an initialise() overload into a Prepared, whose
 * specification and buffer compare() hands to the filter; the rule then reads the same source
 * through its border. The library needs that order: sizes, initialisation, optionally the offset,
 * then filtering. Whole-number kernels must match exactly and random float kernels on integers
 * within one, while 32f and 64f images must match to the bit, so sum32f() and sum64f() repeat the
 * order of additions. The last tests pin reported sizes, statuses and which check comes first.
 */
#include <gtest/gtest.h>

#include <cfenv>
#include <cmath>
#include <cstring>
#include <memory>
#include <vector>

#include "core/image.h"
#include "ozri.h"
#include "tests/filter/masks.h"
#include "tests/rig/trapping.h"

using ozri::Range;

namespace {

// ---- A filter, its kernel, and blocks of exactly the reported sizes next to unmapped pages

template <class T>
using Function = Status (*)(const T*, int32_t, T*, int32_t, RoiSize, BorderType, const T*, const FilterBorderSpec*,
                            void*);
// Runs parallel to the arrays of three filters: the same index picks a function and its channel
// count.
constexpr int channelsOf[] = {1, 3, 4};  // the three forms of each filter

// The taps lie row by row. The divisor counts for whole taps only, as the other initialisations
// take none. The offset isn't part of the initialisation but is set afterwards.
template <class Tap> struct Kernel {
  RoiSize size;
  std::vector<Tap> taps;
  int divisor = 1;
  RoundMode mode = RoundNearestEven;
  int offset = 0;
  Tap at(int row, int column) const { return taps[row * size.width + column]; }
};

// The type of the taps selects the overload, which lets Prepared and compare() be written once for
// all three kinds of kernel.
Status initialise(const Kernel<int16_t>& k, DataType type, int channels, FilterBorderSpec* spec) {
  return ozriFilterBorderInit_16s(k.taps.data(), k.size, k.divisor, type, channels, k.mode, spec);
}
Status initialise(const Kernel<float>& k, DataType type, int channels, FilterBorderSpec* spec) {
  return ozriFilterBorderInit_32f(k.taps.data(), k.size, type, channels, k.mode, spec);
}
Status initialise(const Kernel<double>& k, DataType type, int channels, FilterBorderSpec* spec) {
  return ozriFilterBorderInit_64f(k.taps.data(), k.size, type, channels, k.mode, spec);
}

// The sizes start at -1, so one that the library left unwritten can't be taken for a reported
// zero.
struct Sizes {
  int32_t spec = -1, buffer = -1;
};
// The type of the image comes before that of the taps; both are of the same enumeration, so the
// compiler won't notice a swap.
Sizes sizesOf(RoiSize kernel, RoiSize roi, DataType type, DataType taps, int channels) {
  Sizes sizes;
  EXPECT_EQ(ozriFilterBorderGetSize(kernel, roi, type, taps, channels, &sizes.spec, &sizes.buffer), StatusOk);
  return sizes;
}

// Owns a specification and a buffer of exactly the reported sizes, which live as long as this
// object. The last argument of the constructor only carries the type of the image, since template
// arguments of a constructor can't be written out.
template <class Tap> struct Prepared {
  template <class T>
  Prepared(const Kernel<Tap>& kernel, RoiSize roi, int channels, T)
      : sizes(sizesOf(kernel.size, roi, typeOf<T>, typeOf<Tap>, channels)), block(sizes.spec), buffer(sizes.buffer) {
    EXPECT_EQ(initialise(kernel, typeOf<T>, channels, spec()), StatusOk);
    // An offset of zero leaves the call out. That matters for signed words, where the library
    // answers it with StatusNotSupported, so their kernels must keep the offset at zero.
    if (kernel.offset != 0) ozriFilterBorderSetMode(HintNone, kernel.offset, spec());
  }
  FilterBorderSpec* spec() const { return reinterpret_cast<FilterBorderSpec*>(block.data()); }

  // The sizes must be declared before the blocks: members are initialised in the order of
  // declaration, and the blocks are allocated from them.
  Sizes sizes;
  GuardedBlock block, buffer;
};

// Filters an image and compares it with expected(image, x, y, channel).
template <class T, class Tap, class Expected>
void compare(Function<T> filter, int channels, const Kernel<Tap>& kernel, RoiSize roi, BorderType border, int padding,
             unsigned seed, Expected expected, int tolerance = 0) {
  // The channels have different values, so a border filled from the wrong channel shows.
  const T value[4] = {7, 200, 31, 99};
  // The seed also picks the side of the guard: odd ones put it before the image, even ones behind
  // it.
  Surrounded<T> src(roi, channels, Reaches::of(kernel.size), border, value, padding,
                    seed % 2 ? GuardedBlock::Before : GuardedBlock::Behind);
  src.fill(Values<T>(seed));
  GuardedImage<T> dst(roi.width, roi.height, channels, padding);
  const Prepared<Tap> prepared(kernel, roi, channels, T());
  ASSERT_EQ(trapping([&] {
              return filter(src.data(), src.step, IMAGE(dst), roi, border, value, prepared.spec(),
                            prepared.buffer.data());
            }),
            StatusOk);
  for (int y = 0; y < roi.height; ++y)
    for (int x = 0; x < roi.width; ++x)
      for (int c = 0; c < channels; ++c) {
        // The rule sees the source with its border, so it needs no cases for the edges of the
        // region.
        const T got = dst.get(x, y, c), want = expected(src, x, y, c);
        // Bits, where the order of additions counts.
        ASSERT_TRUE(tolerance == 0 ? std::memcmp(&got, &want, sizeof got) == 0 : std::abs(got - want) <= tolerance)
            << double(got) << " for " << double(want) << " at " << x << ' ' << y << ' ' << c << ", region " << roi.width
            << 'x' << roi.height << ", " << channels << " channels, kernel " << kernel.size.width << 'x'
            << kernel.size.height << " over " << kernel.divisor << ", border " << std::hex << border << ", mode "
            << kernel.mode << ", seed " << std::dec << seed;
      }
}

// The first four treat all sides alike. The others read some sides from memory and make up the
// rest by their rule, so opposite sides of one image can differ.
constexpr BorderType borders[] = {
    BorderReplicate,
    BorderMirror,
    BorderConstant,
    BorderInMemory,
    BorderMirror | BorderInMemoryTop | BorderInMemoryLeft,
    BorderConstant | BorderInMemoryRight,
    BorderReplicate | BorderInMemoryBottom | BorderInMemoryRight,
};
// Even sizes have no centre: the anchor is (size - 1) / 2, so a width of 4 reaches 1 to the left
// and 2 to the right. The height of 40 exceeds all regions of the random tests on integers, which
// have at most nine rows.
constexpr RoiSize kernelSizes[] = {{1, 1}, {3, 3}, {5, 5},  {2, 2},  {1, 7}, {9, 1},
                                   {4, 3}, {7, 2}, {3, 40}, {16, 5}, {13, 3}};

// ---- Whole numbers

double rounded(double v, RoundMode mode) {
  // The modes differ at halves: 2.5 gives 2, 2 and 3 in the order written here, and 3.5 gives 3, 4
  // and 4. nearbyint() follows the rounding mode of the thread, which must be the default for
  // this.
  return mode == RoundTowardZero ? std::trunc(v) : mode == RoundNearestEven ? std::nearbyint(v) : std::round(v);
}

// The lambda keeps a reference, so the kernel must outlive it.
template <class T> auto wholeRule(const Kernel<int16_t>& kernel) {
  return [&kernel](const Surrounded<T>& src, int x, int y, int c) {
    const double quotient = weightedSum(src, kernel.size, kernel.taps, x, y, c) / kernel.divisor;
    // Bytes are rounded before the offset is added, wider types after it. With truncation, a
    // quotient of -0.5 and an offset of 1 that makes 0 + 1 = 1 for bytes, but 0.5 and so 0 for
    // words.
    return clamped<T>(sizeof(T) == 1 ? rounded(quotient, kernel.mode) + kernel.offset
                                     : rounded(quotient + kernel.offset, kernel.mode));
  };
}

template <class T> void wholeKernels(const Function<T> (&filters)[3]) {
  std::mt19937 random(sizeof(T));
  // Gives 0 to n - 1.
  auto below = [&](int n) { return static_cast<int>(random() % n); };
  for (int i = 0; i < 3000; ++i) {
    Kernel<int16_t> kernel{kernelSizes[below(std::size(kernelSizes))], {}};
    // The largest magnitude yields taps from -32767 to 32767, which all fit into int16_t.
    const int magnitude = (const int[]){1, 9, 60, 32767}[below(4)];
    for (int n = kernel.size.width * kernel.size.height; n > 0; --n)
      kernel.taps.push_back(static_cast<int16_t>(below(2 * magnitude + 1) - magnitude));
    // Powers of two, small odd numbers, a negative one and two beyond 16 bits.
    kernel.divisor = (const int[]){1, 2, 64, 3, 25, 49, 10, -6, 1 << 20, 1000003}[below(10)];
    kernel.mode = RoundMode(below(3));
    // Signed words refuse an offset. One of 70000 lies above both unsigned ranges, so results that
    // aren't pulled down by a negative quotient end at the maximum.
    if (!std::is_signed_v<T>) kernel.offset = (const int[]){0, 1, -3, 100, 70000}[below(5)];
    const int which = below(3);
    compare<T>(filters[which], channelsOf[which], kernel, {1 + below(40), 1 + below(9)},
               borders[below(std::size(borders))], below(2), i, wholeRule<T>(kernel));
    // A fatal assertion only leaves compare(), so the loop has to stop itself; otherwise each
    // later case could add its own failure.
    if (testing::Test::HasFatalFailure()) return;
  }
}

TEST(GeneralFilters, WholeNumbersAreExact) {
  wholeKernels<uint8_t>({ozriFilterBorder_8u_C1R, ozriFilterBorder_8u_C3R, ozriFilterBorder_8u_C4R});
  wholeKernels<uint16_t>({ozriFilterBorder_16u_C1R, ozriFilterBorder_16u_C3R, ozriFilterBorder_16u_C4R});
  wholeKernels<int16_t>({ozriFilterBorder_16s_C1R, ozriFilterBorder_16s_C3R, ozriFilterBorder_16s_C4R});
}

// ---- Floats

template <class T> auto floatRule(const Kernel<float>& kernel) {
  return [&kernel](const Surrounded<T>& src, int x, int y, int c) {
    // Here the offset is added before rounding for bytes too, unlike in wholeRule().
    return clamped<T>(rounded(weightedSum(src, kernel.size, kernel.taps, x, y, c) + kernel.offset, kernel.mode));
  };
}

template <class T> void floatKernels(const Function<T> (&filters)[3]) {
  std::mt19937 random(sizeof(T));
  for (int i = 0; i < 600; ++i) {
    Kernel<float> kernel{kernelSizes[random() % std::size(kernelSizes)], {}};
    const int count = kernel.size.width * kernel.size.height;
    // A byte of 255 times a tap near 1e8 is about 2.5e10, far above the 2^31 - 1 of a 32-bit
    // integer.
    const float scale = i % 10 ? 1.f : 1e8f;  // sums beyond all integers end like others
    // Before scaling, the taps run from -1 to 3 over the count and average 1 over the count, so
    // they add up to about one and results stay near the brightness of the source instead of all
    // ending at a limit.
    for (int n = count; n > 0; --n) kernel.taps.push_back((int(random() % 2001) - 500) / 500.f / count * scale);
    kernel.mode = RoundMode(random() % 3);
    if (!std::is_signed_v<T>) kernel.offset = int(random() % 3) * 50;
    const int which = i % 3;
    // The last argument allows a difference of one, because sums of floats depend on the order of
    // additions, which floatRule() doesn't follow.
    compare<T>(filters[which], channelsOf[which], kernel, {1 + int(random() % 40), 1 + int(random() % 9)},
               borders[random() % std::size(borders)], i % 2, i, floatRule<T>(kernel), 1);
    if (testing::Test::HasFatalFailure()) return;
  }
}

TEST(GeneralFilters, FloatsOnIntegers) {
  floatKernels<uint8_t>({ozriFilterBorder_8u_C1R, ozriFilterBorder_8u_C3R, ozriFilterBorder_8u_C4R});
  floatKernels<uint16_t>({ozriFilterBorder_16u_C1R, ozriFilterBorder_16u_C3R, ozriFilterBorder_16u_C4R});
  floatKernels<int16_t>({ozriFilterBorder_16s_C1R, ozriFilterBorder_16s_C3R, ozriFilterBorder_16s_C4R});
}

// Rows of floats take four times the room of the bytes that they come from: the buffer holds a column or two at a time.
TEST(GeneralFilters, TallKernelsOnNarrowImages) {
  const struct {
    RoiSize kernel, roi;
    BorderType border;
  } cases[] = {
      {{1, 331}, {3, 337}, BorderReplicate | BorderInMemoryBottom},
      {{6, 103}, {9, 106}, BorderReplicate | BorderInMemoryBottom | BorderInMemoryLeft},
      {{2, 400}, {3, 402}, BorderMirror},
  };
  for (const auto& c : cases) {
    Kernel<float> kernel{c.kernel, {}};
    // Every seventh tap is 1/64, the rest are zero. Bytes times 1/64 add up exactly in a float in
    // any order: the tallest kernel has 115 such taps, and 115 * 255 = 29325 needs far fewer than
    // 24 bits. So the comparison can do without a tolerance.
    for (int i = 0; i < c.kernel.width * c.kernel.height; ++i) kernel.taps.push_back(i % 7 == 0 ? 0x1p-6f : 0);
    compare<uint8_t>(ozriFilterBorder_8u_C4R, 4, kernel, c.roi, c.border, 0, 1, floatRule<uint8_t>(kernel));
  }
}

// Prepared for words, the buffer has no room for the floats of a single column.
TEST(GeneralFilters, LargeKernelsPreparedForOtherImages) {
  const RoiSize roi{1, 200};
  Kernel<int16_t> kernel{{201, 201}, {}};
  // The taps 0, 1, 2 repeat 13467 times and add up to 40401 = 201 * 201, the divisor below, so the
  // kernel as a whole has a weight of one.
  for (int i = 0; i < 201 * 201; ++i) kernel.taps.push_back(static_cast<int16_t>(i % 3));
  kernel.divisor = 201 * 201;
  // The type given here is int16_t, while the filter below works on bytes; compare() would prepare
  // for the type that it filters.
  const Prepared<int16_t> prepared(kernel, roi, 3, int16_t());
  Surrounded<uint8_t> src(roi, 3, Reaches::of(kernel.size), BorderReplicate, nullptr, 0);
  src.fill(Values<uint8_t>(1));
  GuardedImage<uint8_t> dst(1, 200, 3);
  ASSERT_EQ(ozriFilterBorder_8u_C3R(src.data(), src.step, IMAGE(dst), roi, BorderReplicate, nullptr, prepared.spec(),
                                    prepared.buffer.data()),
            StatusOk);
  // Each expected pixel takes 40401 products, so three rows have to do. Their remainders by 3 are
  // 0, 2 and 1, which covers each channel once.
  for (int y : {0, 77, 199}) EXPECT_NEAR(dst.get(0, y, y % 3), wholeRule<uint8_t>(kernel)(src, 0, y, y % 3), 1);
}

// ---- 32f images: the order of additions, as a table of sums

using Products = const float*;

// The products of a row of the kernel alone, and added to what the rows before it gave.
float rowSum(int channels, int columns, Products p) {
  // Float addition isn't associative: (1 + 1e8) - 1e8 is 0, but 1 + (1e8 - 1e8) is 1. So each pair
  // of brackets here is part of the expected result. Both sums read four products whatever the
  // number of columns, which is why callers must pass a full array.
  const float outer = (p[0] + p[3]) + (p[1] + p[2]), inner = (p[0] + p[1]) + (p[2] + p[3]);
  switch (columns) {
    case 1:
      return p[0];
    case 2:
      return p[0] + p[1];
    case 3:
      return channels == 4 ? (p[0] + p[1]) + p[2] : p[0] + (p[1] + p[2]);
    case 4:
      return channels == 4 ? inner : outer;
    case 5:
      // Five columns are the one case here where three channels differ from one.
      return channels == 4 ? inner + p[4] : channels == 3 ? ((p[0] + p[4]) + p[3]) + (p[1] + p[2]) : outer + p[4];
    case 6:
      return channels == 4 ? inner + (p[4] + p[5]) : (outer + p[4]) + p[5];
    case 7:
      return channels == 4 ? (inner + p[6]) + (p[4] + p[5]) : ((outer + p[4]) + p[5]) + p[6];
    default:
      return channels == 4 ? ((inner + p[7]) + p[6]) + (p[4] + p[5]) : ((outer + p[4]) + p[5]) + (p[6] + p[7]);
  }
}

float rowAdded(float d, int channels, int columns, Products p) {
  const float outer = (p[0] + p[3]) + (p[1] + p[2]), inner = (p[0] + p[1]) + (p[2] + p[3]);
  // d is the sum of the rows so far, and its place within the brackets depends on the width. One
  // to three columns aren't listed and go on to the end of the function.
  if (channels == 1) switch (columns) {
      case 4:
        return d + outer;
      case 5:
        return (d + p[4]) + outer;
      case 6:
        return d + ((outer + p[4]) + p[5]);
      case 7:
        return (d + p[6]) + ((outer + p[4]) + p[5]);
      case 8:
        return ((outer + p[4]) + p[5]) + ((d + p[7]) + p[6]);
    }
  // One and two columns go on to the end as well, and so do all widths with three channels.
  if (channels == 4) switch (columns) {
      case 3:
        return ((d + p[0]) + p[1]) + p[2];
      case 4:
        return ((d + p[0]) + p[1]) + (p[2] + p[3]);
      case 5:
        return (d + inner) + p[4];
      case 6:
        return (d + inner) + (p[4] + p[5]);
      case 7:
        return ((d + inner) + p[6]) + (p[4] + p[5]);
      case 8:
        return (((inner + d) + p[7]) + p[6]) + (p[4] + p[5]);
    }
  // The same sum, with d beside the first product.
  float first[8];
  // Copies all eight, since rowSum() may read beyond the columns in use. For three columns and one
  // channel the result is (d + p[0]) + (p[1] + p[2]).
  std::copy(p, p + 8, first);
  first[0] = d + p[0];
  return rowSum(channels, columns, first);
}

// The part of the region in which a pixel lies decides how it's summed up.
float sum32f(const Kernel<float>& kernel, const Surrounded<float>& src, int x, int y, int c) {
  const int kw = kernel.size.width, kh = kernel.size.height, width = src.size.width, height = src.size.height;
  const int channels = src.image.channels, ax = (kw - 1) / 2, ay = (kh - 1) / 2;
  // The product of the tap in row r and column i with the pixel under it, when the anchor lies on
  // (x, y).
  auto p = [&](int r, int i) { return kernel.at(r, i) * src.at(x - ax + i, y - ay + r, c); };
  // How many pixels at the right or lower edge count as border: 1 for a side of 3, 2 for one of 4.
  // A side of 2 reaches only 1 further, but counts as 2 with a mirrored border.
  auto beyond = [&](int side) {
    return side == 2 && (src.border & 15) == BorderMirror ? 2 : side - 1 - (side - 1) / 2;
  };

  // A row is one part unless the kernel is smaller than the region both ways and the row lies
  // clear of the borders above and below.
  Range part{0, width};
  const bool above = !(src.border & BorderInMemoryTop) && y < ay;
  const bool below = !(src.border & BorderInMemoryBottom) && y >= height - beyond(kh);
  if (kw < width && kh < height && !above && !below) {
    // A side in memory has no part of its own. For a width of 20, a kernel 5 wide and no side in
    // memory, the parts are 0 to 2, 2 to 18 and 18 to 20.
    const int left = src.border & BorderInMemoryLeft ? 0 : ax;
    const int right = src.border & BorderInMemoryRight ? width : width - beyond(kw);
    part = x < left ? Range{0, left} : x >= right ? Range{right, width} : Range{left, right};
  }

  const int length = part.end - part.begin;
  // Short parts go column by column instead of through the table. In a part of 16 pixels with a
  // kernel 5 wide, one channel uses the table because 16 exceeds 5 + 8; the edges of two pixels
  // come here.
  if (length <= kw + (channels == 1 ? 8 : 0)) {
    float sum = 0;
    for (int r = 0; r < kh; ++r) {
      // Unless there are four channels, the odd columns of a row gather apart. Five columns give
      // sum + p0 + p2, then + (p1 + p3), then + p4; four give sum + p0 + p2 + (p1 + p3). With four
      // channels the products are added from left to right.
      float odd = 0;
      for (int i = 0; i < kw; ++i) {
        const bool aside = channels != 4 && i % 2 == 1;
        const bool isLast = channels != 4 && kw % 2 == 1 && kw > 1 && i == kw - 1;
        if (isLast) sum += odd, odd = 0;
        (aside ? odd : sum) += p(r, i);
      }
      if (channels != 4 && kw % 2 == 0) sum += odd;
    }
    return sum;
  }
  // With three channels and a part of odd length, the last pixel sums each row by itself before
  // adding it to the total.
  const bool alone = channels == 3 && length % 2 == 1 && x == part.end - 1;
  float sum = 0;
  // The first group isn't added to the zero in sum, because 0 + -0 is 0 and would lose the sign of
  // a negative zero.
  bool isFirst = true;
  auto add = [&](int r, int from, int columns) {
    // Unused places must be zero, as rowSum() and rowAdded() read them even for narrow groups.
    float products[8] = {};
    for (int i = 0; i < columns; ++i) products[i] = p(r, from + i);
    sum = isFirst ? rowSum(channels, columns, products)
          : alone ? sum + rowSum(channels, columns, products)
                  : rowAdded(sum, channels, columns, products);
    isFirst = false;
  };
  // All full groups of eight columns come first, row by row, and the remaining columns follow in a
  // second pass over the rows. A kernel 19 wide takes columns 0 to 15 of every row, then 16 to 18
  // of every row.
  for (int r = 0; r < kh; ++r)
    for (int i = 0; i + 8 <= kw; i += 8) add(r, i, 8);
  for (int r = 0; r < kh && kw % 8 != 0; ++r) add(r, kw / 8 * 8, kw % 8);
  return sum;
}

TEST(GeneralFilters, FloatsAddUpInTheirOrder) {
  const Function<float> filters[] = {ozriFilterBorder_32f_C1R, ozriFilterBorder_32f_C3R, ozriFilterBorder_32f_C4R};
  std::mt19937 random(1);
  for (int i = 0; i < 4000; ++i) {
    // Every fourth kernel may be up to 20 wide, which gives more than one group of eight; the
    // others end at 9.
    Kernel<float> kernel{{1 + int(random() % (i % 4 ? 9 : 20)), 1 + int(random() % 4)}, {}};
    for (int n = kernel.size.width * kernel.size.height; n > 0; --n)
      kernel.taps.push_back((int(random() % 20001) - 10000) / 3333.f);
    const int which = i % 3;
    RoiSize roi = {1 + int(random() % 45), 1 + int(random() % 7)};
    // Multiplies the width when i is an odd multiple of 50 and the height otherwise, so up to 1350
    // columns or 210 rows.
    if (i % 50 == 0) (i % 100 ? roi.width : roi.height) *= 30;  // more than is done in one go
    compare<float>(filters[which], channelsOf[which], kernel, roi, borders[random() % std::size(borders)], i % 2, i,
                   [&](const auto& src, int x, int y, int c) { return sum32f(kernel, src, x, y, c); });
    if (HasFatalFailure()) return;
  }
}

// ---- 64f images

// p(row, column) are the products under the window.
template <class Product> double sum64f(RoiSize kernel, Product p) {
  const int kw = kernel.width, kh = kernel.height;
  // The number of columns at the right that wait for a second pass. What remains for the first is
  // a multiple of four: widths of 7, 9 and 10 leave 4 columns, 11 leaves 8. Narrow kernels and
  // those of a single row are summed in one pass.
  const int later = kw < 7 || kh == 1 ? 0 : kw % 4 == 0 ? 0 : kw % 4 == 1 ? 5 : kw % 4 == 2 ? 6 : 3;
  // Adding to zero turns a first product of -0 into 0, which happens for 3x3 alone. Other kernels
  // start from the product itself and keep its sign.
  double sum = kw == 3 && kh == 3 ? 0. + p(0, 0) : p(0, 0);
  for (int r = 0; r < kh; ++r)
    for (int c = r == 0 ? 1 : 0; c < kw - later; ++c) sum += p(r, c);
  // Five waiting columns go from left to right. Three or six go in threes with the last two
  // swapped: a width of 7 takes columns 4, 6, 5 of each row. Without waiting columns nothing
  // happens here.
  for (int r = 0; r < kh; ++r) {
    if (later == 5)
      for (int c = kw - 5; c < kw; ++c) sum += p(r, c);
    else
      for (int c = kw - later; c < kw; c += 3) sum += p(r, c), sum += p(r, c + 2), sum += p(r, c + 1);
  }
  return sum;
}

TEST(GeneralFilters, DoublesAddUpInTheirOrder) {
  std::mt19937 random(2);
  for (int i = 0; i < 1500; ++i) {
    Kernel<double> kernel{{1 + int(random() % 12), 1 + int(random() % 5)}, {}};
    const int kw = kernel.size.width, kh = kernel.size.height;
    for (int n = kw * kh; n > 0; --n) kernel.taps.push_back((int(random() % 20001) - 10000) / 3333.);
    const RoiSize roi = {1 + int(random() % 30), 1 + int(random() % 7)};
    compare<double>(ozriFilterBorder_64f_C1R, 1, kernel, roi, borders[random() % std::size(borders)], i % 2, i,
                    [&](const auto& src, int x, int y, int) {
                      // sum64f() knows only places under the window; this lambda puts the anchor
                      // on the pixel and reads through the border.
                      return sum64f(kernel.size, [&](int r, int c) {
                        return kernel.at(r, c) * src.at(x - (kw - 1) / 2 + c, y - (kh - 1) / 2 + r);
                      });
                    });
    if (HasFatalFailure()) return;

    // Without a border the kernel is turned, and reaches exactly the image here.
    const Point anchor = {int(random() % (kw + 2)) - 1, int(random() % (kh + 2)) - 1};
    // The source is larger than the region by the kernel less one, both ways, so all windows fit
    // in it with nothing to spare.
    GuardedImage<double> src(roi.width + kw - 1, roi.height + kh - 1, 1, i % 2, GuardedBlock::Side(i / 2 % 2)),
        dst(roi.width, roi.height, 1, i % 2);
    src.fill(Values<double>(i));
    // Moving the first pixel against the anchor makes the window of (0, 0) begin at the corner of
    // the source for any anchor, even those one place outside the kernel. At a width of 3, anchors
    // of 0, 2 and 3 start at columns 2, 0 and -1.
    const double* first = src.pixel(kw - 1 - anchor.x, kh - 1 - anchor.y);
    // The filter refuses a null buffer, as ArgumentChecks shows, so it gets the address of one
    // byte.
    uint8_t unused;
    ASSERT_EQ(ozriFilter_64f_C1R(first, src.step, IMAGE(dst), roi, kernel.taps.data(), kernel.size, anchor, &unused),
              StatusOk);
    for (int y = 0; y < roi.height; ++y)
      for (int x = 0; x < roi.width; ++x) {
        // The kernel is turned by 180 degrees, but the products are still added in the order of
        // the window, from its upper left.
        const double want = sum64f(
            kernel.size, [&](int r, int c) { return kernel.at(kh - 1 - r, kw - 1 - c) * src.get(x + c, y + r); });
        ASSERT_EQ(dst.get(x, y), want) << x << ' ' << y << ", region " << roi.width << 'x' << roi.height << ", kernel "
                                       << kw << 'x' << kh;
      }
  }
}

// ---- Sizes and statuses

TEST(GeneralFilters, ReportedSizes) {
  const struct {
    RoiSize kernel, roi;
    DataType image, taps;
    int channels, spec, buffer;
  } cases[] = {
      {{3, 3}, {640, 480}, DataType8u, DataType16s, 1, 447, 5119},
      {{5, 5}, {10, 3}, DataType32f, DataType32f, 3, 1279, 1855},
      {{2, 2}, {10, 10}, DataType16s, DataType16s, 1, 383, 639},
      {{3, 3}, {20, 20}, DataType64f, DataType64f, 1, 319, 882},
  };
  for (const auto& c : cases) {
    const Sizes sizes = sizesOf(c.kernel, c.roi, c.image, c.taps, c.channels);
    EXPECT_EQ(sizes.spec, c.spec);
    EXPECT_EQ(sizes.buffer, c.buffer);
  }
  // For a kernel of 1x3 the width alone decides: 15 needs no buffer, 16 needs 96 bytes.
  const struct {
    RoiSize kernel;
    int width, size;
  } buffers[] = {{{1, 2}, 100, 0}, {{1, 3}, 15, 0}, {{1, 3}, 16, 96}, {{3, 3}, 100, 243}};
  for (const auto& c : buffers) {
    // Starts at -1, so an expected 0 proves that the size was written.
    int32_t size = -1;
    EXPECT_EQ(ozriFilterGetBufSize_64f_C1R(c.kernel, c.width, &size), StatusOk);
    EXPECT_EQ(size, c.size);
  }

  int32_t spec = -1, buffer = -1;
  for (DataType taps : {DataType32f, DataType64f}) {
    const DataType image = taps == DataType32f ? DataType16u : DataType64f;
    // 30000 * 30000 taps are 9e8, or 3.6e9 bytes as floats and twice that as doubles, more than an
    // int32_t holds. The size of the specification then stays untouched, while that of the buffer
    // becomes 0.
    EXPECT_EQ(ozriFilterBorderGetSize({30000, 30000}, {60000, 60000}, image, taps, 1, &spec, &buffer),
              StatusSizeOverflow);
    EXPECT_EQ(spec, -1);
    EXPECT_EQ(buffer, 0);
  }
}

TEST(GeneralFilters, Specifications) {
  const int16_t whole[9] = {1, 1, 1, 1, 1, 1, 1, 1, 1};
  const float floats[9] = {};
  const double doubles[9] = {};
  GuardedBlock block(2000);
  auto* spec = reinterpret_cast<FilterBorderSpec*>(block.data());
  constexpr RoiSize size = {3, 3}, none = {0, 3};
  constexpr auto accurate = RoundMode(RoundNearestEven | RoundAccurateFlag), unknown = RoundMode(3);

  // Up to the missing divisor, each call corrects the first mistake of the one before and keeps
  // the second, which shows the order of checks: pointers, kernel size, type, channels, rounding
  // mode, divisor.
  EXPECT_EQ(ozriFilterBorderInit_16s(nullptr, none, 1, DataType8u, 1, RoundNearestEven, spec), StatusNullPointer);
  EXPECT_EQ(ozriFilterBorderInit_16s(whole, none, 1, DataType32f, 1, RoundNearestEven, spec), StatusSizeError);
  EXPECT_EQ(ozriFilterBorderInit_16s(whole, size, 1, DataType32f, 5, RoundNearestEven, spec), StatusDataTypeError);
  EXPECT_EQ(ozriFilterBorderInit_16s(whole, size, 1, DataType8u, 5, unknown, spec), StatusChannelError);
  EXPECT_EQ(ozriFilterBorderInit_16s(whole, size, 0, DataType8u, 1, unknown, spec), StatusRoundModeError);
  EXPECT_EQ(ozriFilterBorderInit_16s(whole, size, 0, DataType8u, 1, accurate, spec), StatusDivisorZero);
  EXPECT_EQ(ozriFilterBorderInit_16s(whole, size, 9, DataType8u, 3, accurate, spec), StatusOk);
  EXPECT_EQ(ozriFilterBorderInit_16s(whole, size, 9, DataType16s, 1, accurate, spec), StatusOk);
  // The accurate flag is only a warning where it has no effect, here for three channels of words
  // and for a kernel one column wide. The block still gets its specification, which the next calls
  // rely on.
  EXPECT_EQ(ozriFilterBorderInit_16s(whole, size, 9, DataType16s, 3, accurate, spec), StatusWarnAccurateIgnored);
  EXPECT_EQ(ozriFilterBorderInit_16s(whole, {1, 3}, 9, DataType16s, 1, accurate, spec), StatusWarnAccurateIgnored);
  EXPECT_EQ(ozriFilterBorderSetMode(HintNone, 5, spec), StatusNotSupported);
  EXPECT_EQ(ozriFilterBorderInit_32f(floats, size, DataType64f, 1, RoundNearestEven, spec), StatusDataTypeError);
  EXPECT_EQ(ozriFilterBorderInit_32f(floats, size, DataType8u, 1, accurate, spec), StatusWarnAccurateIgnored);
  EXPECT_EQ(ozriFilterBorderInit_64f(doubles, size, DataType64f, 1, RoundTowardZero, spec), StatusRoundModeError);
  EXPECT_EQ(ozriFilterBorderInit_64f(doubles, size, DataType64f, 1, accurate, spec), StatusOk);
  EXPECT_EQ(ozriFilterBorderSetMode(HintNone, 0, spec), StatusOk);

  // Filters take what has taps for them: floats made for other integers too.
  uint8_t bytes[16] = {}, bytesOut[16], buffer[2000];
  uint16_t words[16] = {}, wordsOut[16];
  float numbers[16] = {}, numbersOut[16];
  // Takes spec by reference, so it tests whatever the block holds at each call, and later the copy
  // that spec is pointed to.
  auto statuses = [&] {
    const RoiSize roi = {4, 4};
    return std::vector<Status>{
        ozriFilterBorder_8u_C1R(bytes, 4, bytesOut, 4, roi, BorderReplicate, nullptr, spec, buffer),
        ozriFilterBorder_16u_C1R(words, 8, wordsOut, 8, roi, BorderReplicate, nullptr, spec, buffer),
        ozriFilterBorder_32f_C1R(numbers, 16, numbersOut, 16, roi, BorderReplicate, nullptr, spec, buffer)};
  };
  constexpr Status no = StatusSpecMismatch;
  // The block still holds the specification for doubles, which none of the three filters accepts.
  EXPECT_EQ(statuses(), (std::vector{no, no, no}));
  std::memset(spec, 0, 200);  // which no initialisation wrote
  EXPECT_EQ(statuses(), (std::vector{no, no, no}));
  EXPECT_EQ(ozriFilterBorderSetMode(HintNone, 0, spec), no);
  // Another filter's specification in the same block must be recognised as foreign.
  ozriFilterBilateralBorderInit(BilateralGaussian, {4, 4}, 2, DataType8u, 1, NormL1, 1, 1,
                                reinterpret_cast<BilateralBorderSpec*>(spec));
  EXPECT_EQ(statuses(), (std::vector{no, no, no}));
  ozriFilterBorderInit_16s(whole, size, 9, DataType8u, 1, RoundNearestEven, spec);
  // Whole taps prepared for bytes serve bytes alone; prepared for unsigned words, as next, they
  // serve all three.
  EXPECT_EQ(statuses(), (std::vector{StatusOk, no, no}));
  ozriFilterBorderInit_16s(whole, size, 9, DataType16u, 1, RoundNearestEven, spec);
  EXPECT_EQ(statuses(), (std::vector{StatusOk, StatusOk, StatusOk}));
  ozriFilterBorderInit_32f(floats, size, DataType8u, 1, RoundNearestEven, spec);
  EXPECT_EQ(statuses(), (std::vector{StatusOk, StatusOk, StatusOk}));
  // So do copies that begin as far behind a multiple of 64 bytes.
  alignas(64) uint8_t elsewhere[2064];
  void* const copy = elsewhere + reinterpret_cast<uintptr_t>(spec) % 64;
  spec = static_cast<FilterBorderSpec*>(std::memcpy(copy, spec, 2000));
  EXPECT_EQ(statuses(), (std::vector{StatusOk, StatusOk, StatusOk}));
}

TEST(GeneralFilters, ArgumentChecks) {
  const int16_t one = 1;
  std::vector<uint8_t> block(1000), buffer(1000);
  auto* const spec = reinterpret_cast<FilterBorderSpec*>(block.data());
  // Prepared for one channel, yet used with the filter for three: the last call of status()
  // expects that to work.
  ozriFilterBorderInit_16s(&one, {1, 1}, 1, DataType8u, 1, RoundNearestEven, spec);
  uint8_t src[12] = {}, dst[12], value = 0;
  auto status = [&](const uint8_t* from, int srcStep, int dstStep, RoiSize size, int border, const uint8_t* value) {
    return ozriFilterBorder_8u_C3R(from, srcStep, dst, dstStep, size, BorderType(border), value, spec, buffer.data());
  };
  // Each line has at least one mistake that a later check would report, up to the border: null
  // pointers come first, then the size, the steps and the border.
  EXPECT_EQ(status(nullptr, 12, 12, {0, 1}, 1, nullptr), StatusNullPointer);
  // The low bits ask for a border value, so the missing one is reported before the size and before
  // the unknown bit 0x100, which the call with a value below reaches.
  EXPECT_EQ(status(src, 12, 12, {0, 1}, 0x106, nullptr), StatusNullPointer);
  EXPECT_EQ(status(src, 0, 12, {0, 1}, 1, nullptr), StatusSizeError);
  EXPECT_EQ(status(src, 0, 12, {4, 1}, 0, nullptr), StatusStepError);
  EXPECT_EQ(status(src, 12, 3, {4, 1}, 1, nullptr), StatusStepError);
  EXPECT_EQ(status(src, 12, 12, {4, 1}, 0x10, nullptr), StatusBorderError);
  EXPECT_EQ(status(src, 12, 12, {4, 1}, 0x106, &value), StatusBorderError);
  EXPECT_EQ(status(src, 12, 4, {4, 1}, 0xF0, nullptr), StatusOk);  // less than a row, which one row may have

  const double tap = 1, image[4] = {};
  double result[4];
  auto status64f = [&](const double* from, RoiSize size, int srcStep, void* buffer) {
    return ozriFilter_64f_C1R(from, srcStep, result, 32, size, &tap, {1, 1}, {0, 0}, buffer);
  };
  EXPECT_EQ(status64f(nullptr, {0, 1}, 32, nullptr), StatusNullPointer);
  EXPECT_EQ(status64f(image, {0, 1}, 31, nullptr), StatusSizeError);
  EXPECT_EQ(status64f(image, {4, 1}, 31, nullptr), StatusStepError);
  // The buffer was null in the calls above as well, so its check comes after those of size and
  // step.
  EXPECT_EQ(status64f(image, {4, 1}, 32, nullptr), StatusNullPointer);
}

}  // namespace
