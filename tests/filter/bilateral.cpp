/*
 * Holds two families of bilateral filters, one over discs and one over squares, against a weighted
 * mean computed in doubles. check follows the order a caller needs: query both sizes, initialise a
 * specification, then filter with it and a work buffer; Rule gives each expected pixel. The
 * families share tests through templates and differ in their specification type and in how they
 * are told the window's size. The other tests cover smaller regions, extreme values, exact sizes
 * and the order in which arguments are refused.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <vector>

#include "ozri.h"
#include "tests/rig/elements.h"
#include "tests/rig/surrounded.h"
#include "tests/rig/traced.h"
#include "tests/rig/trapping.h"

namespace {

// What a family does with a window: which pixels count, and what they weigh.
struct Rule {
  // Pixels on the rim of a disc count too, so radius 1 takes 5 pixels and radius 2 takes 13.
  int radius;
  bool disc;
  // How channel differences combine: for 1, 2 and 3, NormL1 gives (1 + 2 + 3)^2 = 36 and NormL2
  // gives 14. With one channel the two agree.
  NormType distance;
  double valueVariance, spatialVariance;

  // Weighted mean of one channel. The weight comes from all channels together, so those of a pixel
  // share it. Both variances must be above 0, or the centre divides 0 by 0; then it weighs exp(0)
  // = 1, which keeps the final divisor from 0 however sharp the edge.
  template <class T> double operator()(const Surrounded<T>& src, int x, int y, int channel) const {
    double sum = 0, weights = 0;
    for (int j = -radius; j <= radius; ++j)
      for (int i = -radius; i <= radius; ++i) {
        if (disc && i * i + j * j > radius * radius) continue;
        double apart = 0, squares = 0;
        for (int c = 0; c < src.image.channels; ++c) {
          const double difference = double(src.at(x + i, y + j, c)) - src.at(x, y, c);
          apart += std::abs(difference), squares += difference * difference;
        }
        const double exponent = (distance == NormL1 ? apart * apart : squares) / (2 * valueVariance);
        // Pixels too different in value are dropped: beyond an exponent of 25 for discs, where
        // exp(-25) is about 1.4e-11, and of 35 for squares, about 6.3e-16, which is negligible
        // beside the 1e-11 allowed for doubles. The spatial exponent has no part in this cut.
        const double weight =
            exponent > (disc ? 25 : 35) ? 0 : std::exp(-exponent - (i * i + j * j) / (2 * spatialVariance));
        sum += weight * src.at(x + i, y + j, channel), weights += weight;
      }
    return sum / weights;
  }
};

// Widths around the vectors' length, all borders, and exactly the blocks that the queries ask for.
template <class T, class Spec> void check(int channels, bool disc, auto query, auto init, auto filter) {
  const T value[3] = {T(9), T(200), T(90)};
  const int borders[] = {1, 3, 6, 0xF0, 0x51, 0xA3, 0x16};
  int seed = 0;
  for (int radius : {1, 2, 3, 8, 40})
    for (RoiSize size : {RoiSize{1, 1}, {2, 9}, {1, 20}, {5, 5}, {17, 4}, {33, 12}, {70, 7}}) {
      if (radius == 40 && size.width != 17) continue;  // which takes long
      // There are seven sizes and seven borders, so seed alone would give a size the same border
      // at each radius; adding radius shifts the pairing. seed also picks the variance, the guard,
      // the distance and the pixels, so a case put in the middle changes those after it.
      const BorderType border = BorderType(borders[(++seed + radius) % 7]);
      // NormL2 goes only to squares with three channels; CheckInTheirOrder shows it refused for
      // discs and for a single channel.
      const NormType distance = channels == 3 && !disc && seed % 2 ? NormL2 : NormL1;
      const double variances[] = {20, 900, 40000};
      const Rule rule{radius, disc, distance, variances[seed % 3], 0.7 * radius};
      Surrounded<T> src(size, channels, {radius, radius, radius, radius}, border, value, 0,
                        seed % 2 ? GuardedBlock::Behind : GuardedBlock::Before);
      // At 40000 three channels at full distance reach (3 * 255)^2 / 80000 = 7.3, below both cuts,
      // so bytes keep their full range. For 20 and 900 they are squeezed into 60 to 187, where
      // more neighbours keep a weight.
      const bool far = rule.valueVariance > 1000;  // where all distances count
      src.fill([=, values = Values<uint8_t>(seed)]() mutable { return T(far ? values() : values() / 2 + 60); });
      // Discs are described by their radius and squares by their full side: radius 40 is passed as
      // 40 or as 81.
      const int side = disc ? radius : 2 * radius + 1;
      int32_t specBytes = 0, bytes = 0;
      ASSERT_EQ(query(BilateralGaussian, size, side, typeOf<T>, channels, distance, &specBytes, &bytes), StatusOk);
      const GuardedBlock block(specBytes), buffer(bytes);
      auto* spec = reinterpret_cast<Spec*>(block.data());
      ASSERT_EQ(init(BilateralGaussian, size, side, typeOf<T>, channels, distance, rule.valueVariance,
                     rule.spatialVariance, spec),
                StatusOk);
      GuardedImage<T> dst(size.width, size.height, channels, 1);
      ASSERT_EQ(filter(src.data(), src.step, IMAGE(dst), size, src.border, value, spec, buffer.data()), StatusOk);
      for (int y = 0; y < size.height; ++y)
        for (int x = 0; x < size.width; ++x)
          for (int c = 0; c < channels; ++c) {
            const double expected = rule(src, x, y, c);
            // Bytes are allowed half a step for rounding to a whole number, plus a trace for the
            // arithmetic before it.
            ASSERT_NEAR(dst.get(x, y, c), expected,
                        sizeof(T) == 1   ? 0.501
                        : sizeof(T) == 4 ? 2e-3
                                         : 1e-11)
                << x << ' ' << y << ' ' << c << " of " << size.width << 'x' << size.height << ", radius " << radius
                << ", border " << border;
          }
    }
}

// The specification type, the query and the initialisation belong together. The true has to go
// with them, as it tells check to pass a radius and Rule to leave out the corners.
#define DISC(T, channels, name)                                                                \
  TRACED(check<T, BilateralBorderSpec>(channels, true, ozriFilterBilateralBorderGetBufferSize, \
                                       ozriFilterBilateralBorderInit, ozriFilterBilateralBorder_##name))
#define SQUARE(T, channels, name)                                                                                      \
  TRACED(check<T, BilateralKernelSpec>(channels, false, ozriFilterBilateralGetBufferSize_L, ozriFilterBilateralInit_L, \
                                       ozriFilterBilateral_##name))

TEST(FilterBilateralBorder, WeighsTheDisc) {
  DISC(uint8_t, 1, 8u_C1R);
  DISC(uint8_t, 3, 8u_C3R_L);
  DISC(float, 1, 32f_C1R);
  DISC(float, 3, 32f_C3R);
}

TEST(FilterBilateral, WeighsTheSquare) {
  SQUARE(uint8_t, 1, 8u_C1R_L);
  SQUARE(uint8_t, 3, 8u_C3R_L);
  SQUARE(float, 1, 32f_C1R_L);
  SQUARE(float, 3, 32f_C3R_L);
  SQUARE(double, 1, 64f_C1R_L);
  SQUARE(double, 3, 64f_C3R_L);
}

// Buffers are asked for once, for the largest region. Narrow ones would be told a larger size.
TEST(Bilaterals, FilterSmallerRegionsInTheSameBuffer) {
  const RoiSize whole{640, 480};
  const GuardedImage<uint8_t> src(640, 480);
  GuardedImage<uint8_t> dst(640, 480);
  int32_t specBytes, bytes;
  // Query and initialisation get whole, the filter gets size. Two of the wider-than-one regions
  // are no wider than the window of 5, and another has fewer rows than it. src needs no pixels,
  // since results are not compared.
  for (RoiSize size : {RoiSize{5, 480}, {4, 480}, {640, 3}, {1, 1}}) {
    ASSERT_EQ(
        ozriFilterBilateralGetBufferSize_L(BilateralGaussian, whole, 5, DataType8u, 1, NormL1, &specBytes, &bytes),
        StatusOk);
    EXPECT_EQ(bytes, 3967);
    const GuardedBlock block(specBytes), buffer(bytes);
    auto* spec = reinterpret_cast<BilateralKernelSpec*>(block.data());
    ASSERT_EQ(ozriFilterBilateralInit_L(BilateralGaussian, whole, 5, DataType8u, 1, NormL1, 9, 9, spec), StatusOk);
    EXPECT_EQ(ozriFilterBilateral_8u_C1R_L(IMAGE(src), IMAGE(dst), size, BorderMirror, nullptr, spec, buffer.data()),
              StatusOk);
  }
}

// The buffer holds what a wide window sees of a high column as bytes, but not as the floats that they become.
template <class Spec> void checkHighColumn(int side, auto query, auto init, auto filterBytes, auto filterFloats) {
  const RoiSize size{1, 200};
  GuardedImage<uint8_t> bytes(1, 200, 3), smooth(1, 200, 3);
  GuardedImage<float> floats(1, 200, 3), expected(1, 200, 3);
  bytes.fill(Values<uint8_t>(1));
  for (int i = 0; i < 600; ++i) floats.set(0, i / 3, i % 3, bytes.get(0, i / 3, i % 3));
  // type is only a tag for typeOf. A failed ASSERT_EQ leaves just this lambda, so the comparison
  // at the end still runs.
  const auto filter = [&](auto type, auto function, auto& src, auto& dst) {
    int32_t specBytes = 0, bufferBytes = 0;
    query(BilateralGaussian, size, side, typeOf<decltype(type)>, 3, NormL1, &specBytes, &bufferBytes);
    const GuardedBlock block(specBytes), buffer(bufferBytes);
    auto* spec = reinterpret_cast<Spec*>(block.data());
    init(BilateralGaussian, size, side, typeOf<decltype(type)>, 3, NormL1, 9000, 2000, spec);
    ASSERT_EQ(function(IMAGE(src), IMAGE(dst), size, BorderReplicate, nullptr, spec, buffer.data()), StatusOk);
  };
  filter(uint8_t(), filterBytes, bytes, smooth);
  filter(float(), filterFloats, floats, expected);
  // The float result serves as the reference, so bytes may differ from it by their rounding and
  // little more.
  for (int i = 0; i < 600; ++i) EXPECT_NEAR(smooth.get(0, i / 3, i % 3), expected.get(0, i / 3, i % 3), 0.51);
}

TEST(Bilaterals, SmoothHighColumnsUnderWideWindows) {
  // 75 is a radius and 151 = 2 * 75 + 1 a side, so both windows reach 75 rows up and down.
  checkHighColumn<BilateralBorderSpec>(75, ozriFilterBilateralBorderGetBufferSize, ozriFilterBilateralBorderInit,
                                       ozriFilterBilateralBorder_8u_C3R, ozriFilterBilateralBorder_32f_C3R);
  checkHighColumn<BilateralKernelSpec>(151, ozriFilterBilateralGetBufferSize_L, ozriFilterBilateralInit_L,
                                       ozriFilterBilateral_8u_C3R_L, ozriFilterBilateral_32f_C3R_L);
}

TEST(Bilaterals, KeepImagesWhoseVarianceIsZero) {
  GuardedImage<uint8_t> src(20, 5), dst(20, 5);
  src.fill(Values<uint8_t>(5));
  std::vector<char> block(10000), buffer(10000);
  // A spatial variance of 0 leaves weight to the centre alone, whatever the value variance, so the
  // output must equal the input byte for byte. Both specifications lie in the same block:
  // initialising the square ends the disc's.
  for (double value : {0., 100.}) {
    auto* disc = reinterpret_cast<BilateralBorderSpec*>(block.data());
    ozriFilterBilateralBorderInit(BilateralGaussian, {20, 5}, 3, DataType8u, 1, NormL1, float(value), 0, disc);
    ozriFilterBilateralBorder_8u_C1R(IMAGE(src), IMAGE(dst), {20, 5}, BorderReplicate, nullptr, disc, buffer.data());
    EXPECT_EQ(dst.bytes(), src.bytes());
    auto* square = reinterpret_cast<BilateralKernelSpec*>(block.data());
    ozriFilterBilateralInit_L(BilateralGaussian, {20, 5}, 3, DataType8u, 1, NormL1, value, 0, square);
    ozriFilterBilateral_8u_C1R_L(IMAGE(src), IMAGE(dst), {20, 5}, BorderReplicate, nullptr, square, buffer.data());
    EXPECT_EQ(dst.bytes(), src.bytes());
  }
}

TEST(FilterBilateral, MindsDistancesAndWeightsThatAreNearlyNothing) {
  std::vector<char> block(1000), buffer(1000);
  auto* spec = reinterpret_cast<BilateralKernelSpec*>(block.data());
  auto filter = [&](std::vector<float> row, double valueVariance, double spatialVariance) {
    const RoiSize size{int(row.size()), 1};
    std::vector<float> result(row.size());
    ozriFilterBilateralInit_L(BilateralGaussian, size, 3, DataType32f, 1, NormL1, valueVariance, spatialVariance, spec);
    EXPECT_EQ(ozriFilterBilateral_32f_C1R_L(row.data(), 16, result.data(), 16, size, BorderReplicate, nullptr, spec,
                                            buffer.data()),
              StatusOk);
    return result;
  };
  // With a value variance of 0 only equal pixels may count, yet squares of such differences are
  // tiny in floats: 2^-134 is subnormal and 2^-200 becomes 0. The huge spatial variance gives
  // neighbours nearly full weight, so one wrongly taken for equal would change the row.
  const std::vector<float> faint{0, 0x1p-67f, 0x1p-65f, -0x1p-100f};
  EXPECT_EQ(filter(faint, 0, 1e30), faint);
  // The right neighbour has a value exponent of 1e38 / 2e38 = 0.5 and a spatial one of 170 / 2 =
  // 85. Its weight, about 7.4e-38, is still a normal float and must not be dropped as 0, because
  // the other pixels in the window add nothing to the sum.
  EXPECT_NEAR(filter({0, 1e19f}, 1e38, 1 / 170.)[0] / 1e19, std::exp(-85.5), 1e-4 * std::exp(-85.5));
}

// Sharp edges have exponents that no integer holds, and a variance of 0 divides by it.
TEST(Bilaterals, TrapNothing) {
  // At a variance of 1 the step to 1e9 has the exponent 1e18 / 2 = 5e17. Initialisation runs
  // inside trapping too, since it is handed the variance of 0 first.
  const float image[] = {0, 1e9f, 3};
  float result[3];
  std::vector<char> block(1000), buffer(1000);
  const RoiSize size{3, 1};
  for (float variance : {0.f, 1.f}) {
    EXPECT_EQ(trapping([&] {
                auto* disc = reinterpret_cast<BilateralBorderSpec*>(block.data());
                ozriFilterBilateralBorderInit(BilateralGaussian, size, 1, DataType32f, 1, NormL1, variance, variance,
                                              disc);
                return ozriFilterBilateralBorder_32f_C1R(image, 12, result, 12, size, BorderReplicate, nullptr, disc,
                                                         buffer.data());
              }),
              StatusOk);
    EXPECT_EQ(trapping([&] {
                auto* square = reinterpret_cast<BilateralKernelSpec*>(block.data());
                ozriFilterBilateralInit_L(BilateralGaussian, size, 3, DataType32f, 1, NormL1, variance, variance,
                                          square);
                return ozriFilterBilateral_32f_C1R_L(image, 12, result, 12, size, BorderReplicate, nullptr, square,
                                                     buffer.data());
              }),
              StatusOk);
  }
}

TEST(Bilaterals, ReportTheirSizes) {
  struct Case {
    RoiSize size;
    int side;
    DataType type;
    int channels, spec, buffer;
  };
  int32_t spec, buffer;
  // The numbers are exact because check allocates whatever the queries answer and would not notice
  // a change. side is a radius in this table and a full side in the next.
  for (const Case& c : {Case{{2, 2}, 1, DataType8u, 1, 1068, 32},
                        {{3, 3}, 1, DataType8u, 1, 1068, 160},
                        {{640, 480}, 2, DataType32f, 3, 56, 100128},
                        {{640, 4}, 2, DataType8u, 1, 1076, 5152},
                        {{3, 3}, 3, DataType32f, 1, 160, 352}}) {
    ASSERT_EQ(ozriFilterBilateralBorderGetBufferSize(BilateralGaussian, c.size, c.side, c.type, c.channels, NormL1,
                                                     &spec, &buffer),
              StatusOk);
    EXPECT_EQ(spec, c.spec);
    EXPECT_EQ(buffer, c.buffer) << c.size.width;
  }
  for (const Case& c : {Case{{640, 480}, 5, DataType32f, 3, 255, 46463},
                        {{10, 10}, 11, DataType64f, 1, 1151, 3327},
                        {{100, 50}, 7, DataType64f, 3, 575, 23039},
                        {{2, 2}, 1, DataType8u, 1, 191, 127}}) {
    ASSERT_EQ(ozriFilterBilateralGetBufferSize_L(BilateralGaussian, c.size, c.side, c.type, c.channels, NormL1, &spec,
                                                 &buffer),
              StatusOk);
    EXPECT_EQ(spec, c.spec);
    EXPECT_EQ(buffer, c.buffer) << c.size.width;
  }
  const RoiSize huge{INT32_MAX, INT32_MAX};
  // A radius of 20000 overflows even for a 9x9 region, while the huge region does so with a radius
  // of 1.
  EXPECT_EQ(
      ozriFilterBilateralBorderGetBufferSize(BilateralGaussian, {9, 9}, 20000, DataType8u, 1, NormL1, &spec, &buffer),
      StatusSizeOverflow);
  EXPECT_EQ(ozriFilterBilateralBorderGetBufferSize(BilateralGaussian, huge, 1, DataType8u, 1, NormL1, &spec, &buffer),
            StatusSizeOverflow);
  // An overflow resets the size to 0; the last case above had left 127.
  EXPECT_EQ(buffer, 0);
  EXPECT_EQ(ozriFilterBilateralGetBufferSize_L(BilateralGaussian, huge, 3, DataType8u, 1, NormL1, &spec, &buffer),
            StatusSizeOverflow);
}

// Two wrong arguments at a time tell which check comes first.
TEST(Bilaterals, CheckInTheirOrder) {
  int32_t spec, buffer;
  const RoiSize one{1, 1}, none{0, 1};
  const BilateralKind other = BilateralKind(99);
  auto disc = ozriFilterBilateralBorderGetBufferSize;
  // Discs check pointers, then the region, the radius, kind and norm, type, and channels. Each
  // call mends the argument just refused and keeps later ones wrong.
  EXPECT_EQ(disc(other, none, 0, DataType16u, 2, NormL2, &spec, nullptr), StatusNullPointer);
  EXPECT_EQ(disc(other, none, 0, DataType16u, 2, NormL2, &spec, &buffer), StatusSizeError);
  EXPECT_EQ(disc(other, one, 0, DataType16u, 2, NormL2, &spec, &buffer), StatusMaskSizeError);
  EXPECT_EQ(disc(BilateralGaussian, one, 1, DataType16u, 2, NormL2, &spec, &buffer), StatusNotSupported);
  EXPECT_EQ(disc(BilateralGaussian, one, 1, DataType16u, 2, NormL1, &spec, &buffer), StatusDataTypeError);
  EXPECT_EQ(disc(BilateralGaussian, one, 1, DataType8u, 2, NormL1, &spec, &buffer), StatusChannelCountError);
  auto square = ozriFilterBilateralGetBufferSize_L;
  // Squares begin with the kind and look at pointers late: null ones are not reported until kind,
  // side and norm are right. The last call gets that far because NormL2 is allowed with three
  // channels.
  EXPECT_EQ(square(other, none, 2, DataType16u, 2, NormL2, nullptr, nullptr), StatusNotSupported);
  EXPECT_EQ(square(BilateralGaussian, none, 2, DataType16u, 2, NormL2, nullptr, nullptr), StatusMaskSizeError);
  EXPECT_EQ(square(BilateralGaussian, one, 1, DataType8u, 1, NormL2, nullptr, nullptr), StatusNotSupported);
  EXPECT_EQ(square(BilateralGaussian, one, 1, DataType8u, 3, NormL2, nullptr, nullptr), StatusNullPointer);

  std::vector<char> block(5000), work(5000);
  uint8_t image[16] = {}, result[16];
  auto* specOfDisc = reinterpret_cast<BilateralBorderSpec*>(block.data());
  // Made for three channels, so 8u_C1R must refuse it, but only once the border is valid: the
  // border check comes first. The C3R call then accepts the same specification, and a constant
  // border without a value.
  ASSERT_EQ(ozriFilterBilateralBorderInit_L(BilateralGaussian, one, 1, DataType8u, 3, NormL1, 9, 9, specOfDisc),
            StatusOk);
  for (int border : {0x10, 0x100, -1, 7})
    EXPECT_EQ(ozriFilterBilateralBorder_8u_C1R(image, 4, result, 4, one, BorderType(border), nullptr, specOfDisc,
                                               work.data()),
              StatusBorderError);
  EXPECT_EQ(ozriFilterBilateralBorder_8u_C1R(image, 4, result, 4, one, BorderMirror, nullptr, specOfDisc, work.data()),
            StatusSpecMismatch);
  EXPECT_EQ(
      ozriFilterBilateralBorder_8u_C3R(image, 4, result, 4, one, BorderConstant, nullptr, specOfDisc, work.data()),
      StatusOk);

  // Reuses the block, so specOfDisc may not be used from here on.
  auto* specOfSquare = reinterpret_cast<BilateralKernelSpec*>(block.data());
  ASSERT_EQ(ozriFilterBilateralInit_L(BilateralGaussian, one, 3, DataType8u, 1, NormL1, 9, 9, specOfSquare), StatusOk);
  auto filter = [&](RoiSize size, int srcStep, int dstStep, int border) {
    return ozriFilterBilateral_8u_C1R_L(image, srcStep, result, dstStep, size, BorderType(border), nullptr,
                                        specOfSquare, work.data());
  };
  // Border 6 needs a value, and the null one is refused even before the empty region. Border 7 is
  // invalid but is not reported until size and steps are right.
  EXPECT_EQ(filter(none, 0, 0, 6), StatusNullPointer);
  EXPECT_EQ(filter(none, 0, 0, 7), StatusSizeError);
  // A row takes 4 bytes, so a result step of 3 is too short, whereas the source step of 1 still
  // passes in the calls below.
  EXPECT_EQ(filter({4, 1}, 1, 3, 7), StatusStepError);
  EXPECT_EQ(filter({4, 1}, 1, 4, 7), StatusBorderError);
  EXPECT_EQ(filter({4, 1}, 1, 4, 1), StatusOk);
  std::fill(block.begin(), block.end(), 0);
  for (size_t i = 0; i < block.size(); i += 4) block[i] = 1;  // no specification, though each word could be in one
  EXPECT_EQ(filter({4, 1}, 1, 4, 1), StatusSpecMismatch);
}

}  // namespace
