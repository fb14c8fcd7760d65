// The quality index of two images, channel by channel:
//
//   4 sxy m1 m2 / ((sxx + syy) (m1² + m2²))
//
// where m1 and m2 are the means, and sxy, sxx and syy sums of products of the pixels' distances from them. Fixed:
// rows are added up in floats, in this order.
#include "ozri/qualityindex.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "convert/rows.h"
#include "core/checks.h"
#include "core/record.h"
#include "stats/sums.h"

namespace ozri {
namespace {

// Elements as floats, less the means of their channels.
template <int channels> class Centre {
 public:
  explicit Centre(const std::array<double, channels>& means) {
    for (int v = 0; v < period; ++v) {
      float lane[4];
      for (int i = 0; i < 4; ++i) lane[i] = static_cast<float>(means[(4 * v + i) % channels]);
      off[v] = load(lane);
    }
  }
  // Elements number 16 * part and on of a row, which begin at p.
  template <class T> Sixteen<float> operator()(int part, const T* p) const {
    auto all = numbers<float>(loadSixteen(p));
    for (int i = 0; i < 4; ++i) all.part[i] = all.part[i] - off[(4 * part + i) % period];
    return all;
  }

 private:
  static constexpr int period = channels == 3 ? 3 : 1;
  Vec<float> off[period];
};

// Partial sums lie side by side like the channels of four pixels, in vectors number 0 and on. The pixels' sums are put
// together in pairs.
template <int channels, class Vectors> std::array<float, channels> sumOfFour(Vectors vector) {
  float pixel[4][channels];
  for (int v = 0; v < channels; ++v) store(vector(v), pixel[0] + 4 * v);
  std::array<float, channels> sums;
  for (int c = 0; c < channels; ++c) sums[c] = (pixel[1][c] + pixel[3][c]) + (pixel[0][c] + pixel[2][c]);
  return sums;
}

template <int channels> struct Sums { std::array<float, channels> xy{}, xx{}, yy{}; };

// Pixels needn't be taken apart for this: every element has partial sums of its own, products one for each place among
// sixteen pixels, and squares one for each place among eight.
template <int channels, class T>
void addRow(Sums<channels>& sums, const T* x, const T* y, int width, Centre<channels> centreX,
            Centre<channels> centreY) {
  constexpr int sixteen = 16 * channels;
  Vec<float> xy[4 * channels], xx[2 * channels], yy[2 * channels];
  for (auto& v : xy) v = zero<float>();
  for (auto& v : xx) v = zero<float>();
  for (auto& v : yy) v = zero<float>();
  for (; width >= 16; width -= 16, x += sixteen, y += sixteen)
#pragma GCC unroll 4
    for (int part = 0; part < channels; ++part) {
      const auto a = centreX(part, x + 16 * part), b = centreY(part, y + 16 * part);
#pragma GCC unroll 4
      for (int i = 0; i < 4; ++i) {
        const int v = 4 * part + i, half = v % (2 * channels);
        xy[v] = xy[v] + a.part[i] * b.part[i];
        xx[half] = xx[half] + a.part[i] * a.part[i];
        yy[half] = yy[half] + b.part[i] * b.part[i];
      }
    }

  // The remaining pixels come in runs of eight, four, two and one, each of which begins again at the first place.
  float a[sixteen], b[sixteen];
  if (width > 0) {
    auto centred = [width](const T* row, Centre<channels> centre, float* to) {
      const auto all = withZeros<sixteen>(row, static_cast<size_t>(width) * channels);
      for (int part = 0; part < channels; ++part) storeSixteen(centre(part, all.data() + 16 * part), to + 16 * part);
    };
    centred(x, centreX, a), centred(y, centreY, b);
    int done = 0;
    for (int run : {8, 4, 2, 1})
      if (width & run)
        for (int v = 0, left = run * channels; left > 0; ++v) {
          const int taken = std::min(left, 4);
          const auto p = firstOf(a + done, taken), q = firstOf(b + done, taken);
          xy[v] = xy[v] + p * q;
          if (run == 8) xx[v] = xx[v] + p * p, yy[v] = yy[v] + q * q;
          left -= taken, done += taken;
        }
  }

  const auto products = sumOfFour<channels>(
      [&xy](int v) { return (xy[v] + xy[v + channels]) + (xy[v + 2 * channels] + xy[v + 3 * channels]); });
  auto squaresX = sumOfFour<channels>([&xx](int v) { return xx[v] + xx[v + channels]; });
  auto squaresY = sumOfFour<channels>([&yy](int v) { return yy[v] + yy[v + channels]; });
  // Squares of fewer than eight pixels are added one by one.
  for (int i = (width & 8) * channels; i < width * channels; ++i) {
    squaresX[i % channels] += a[i] * a[i];
    squaresY[i % channels] += b[i] * b[i];
  }
  for (int c = 0; c < channels; ++c) {
    // What counts is the square of the row's norm: taking the root rounds once more.
    const float normX = std::sqrt(squaresX[c]), normY = std::sqrt(squaresY[c]);
    sums.xy[c] += products[c], sums.xx[c] += normX * normX, sums.yy[c] += normY * normY;
  }
}

// The sums live in registers: of the buffer nothing is used, but callers have to bring it.
template <class Layout, class T>
Status qualityIndex(const T* src1, int src1Step, const T* src2, int src2Step, RoiSize size, float* index,
                    const void* buffer) {
  if (Status s = firstError({pointers(src1, src2, index, buffer), sides(size), steps(src1Step, src2Step)})) return s;
  constexpr int channels = Layout::channels;
  const auto means1 = meansOf<channels>(src1, src1Step, size), means2 = meansOf<channels>(src2, src2Step, size);
  const Centre<channels> centre1(means1), centre2(means2);
  std::array<double, channels> xy{}, xx{}, yy{};
  inTiles<channels>(
      size, {mostInFloats, mostInFloats},
      [&](RoiSize tile, Image<const T> a, Image<const T> b) {
        Sums<channels> sums;
        for (int y = 0; y < tile.height; ++y) addRow(sums, a.row(y), b.row(y), tile.width, centre1, centre2);
        addTo(xy, sums.xy), addTo(xx, sums.xx), addTo(yy, sums.yy);
      },
      Image(src1, src1Step), Image(src2, src2Step));

  Status status = StatusOk;
  for (int c = 0; c < Layout::written; ++c) {
    const double m1 = means1[c], m2 = means2[c];
    const float squares = static_cast<float>(xx[c]) + static_cast<float>(yy[c]);
    const double divisor = squares * (m1 * m1 + m2 * m2);
    const double four = 4.0 * xy[c], dividend = channels == 1 ? m1 * m2 * four : four * m1 * m2;
    if (divisor >= 0x1p-23 && std::isfinite(divisor) && std::isfinite(dividend)) {
      storeOne<float>(static_cast<float>(dividend / divisor), index + c);
    } else {
      storeOne<uint32_t>(0xFFC00000, index + c);  // NaN
      status = StatusQualityIndexError;
    }
  }
  return status;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// Room for a row of each image as floats, and for one of integers with its channels apart. Fixed: the sizes.
extern "C" Status ozriQualityIndexGetBufferSize(DataType srcType, ChannelLayout channelLayout, RoiSize roiSize,
                                                int32_t* bufferSize) {
  const bool bytes = srcType == DataType8u, words = srcType == DataType16u, one = channelLayout == LayoutC1;
  if (Status s = firstError(
          {pointers(bufferSize), sides(roiSize), require(bytes || words || srcType == DataType32f, StatusDataTypeError),
           require(one || channelLayout == LayoutC3 || channelLayout == LayoutAC4, StatusChannelError)}))
    return s;
  const int floats = 2 * sizeof(float), integers = bytes ? 1 : words ? 2 : 0;
  const int64_t row = BlockSize().add(roiSize.width).alignTo(16).bytes();
  return BlockSize().add(row, one ? floats : 3 * (floats + integers)).add(64).report(bufferSize);
}

#define QUALITY_INDEX(name, T, Layout)                                                                      \
  extern "C" Status name(const T* src1, int32_t src1Step, const T* src2, int32_t src2Step, RoiSize roiSize, \
                         float* qualityIndex, void* buffer) {                                               \
    return ozri::qualityIndex<Layout>(src1, src1Step, src2, src2Step, roiSize, qualityIndex, buffer);       \
  }

QUALITY_INDEX(ozriQualityIndex_8u32f_C1R, uint8_t, C1)
QUALITY_INDEX(ozriQualityIndex_8u32f_C3R, uint8_t, C3)
QUALITY_INDEX(ozriQualityIndex_8u32f_AC4R, uint8_t, AC4)
QUALITY_INDEX(ozriQualityIndex_16u32f_C1R, uint16_t, C1)
QUALITY_INDEX(ozriQualityIndex_16u32f_C3R, uint16_t, C3)
QUALITY_INDEX(ozriQualityIndex_16u32f_AC4R, uint16_t, AC4)
QUALITY_INDEX(ozriQualityIndex_32f_C1R, float, C1)
QUALITY_INDEX(ozriQualityIndex_32f_C3R, float, C3)
QUALITY_INDEX(ozriQualityIndex_32f_AC4R, float, AC4)
