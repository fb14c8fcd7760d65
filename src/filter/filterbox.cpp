// Means over rectangles of integer images.
#include "ozri/filterbox.h"

#include "core/exports.h"
#include "filter/boxes.h"
#include "filter/squares.h"
#include "filter/sums.h"
#include "ozri/sumwindow.h"

namespace ozri::wide {
namespace {

// Fixed: a mean is the product with the float next to 1 / area, and halves go up; only for 16s images of one and three
// channels they go away from zero. The others count from the lowest value, which costs floats some digits.
template <class T, bool moved> struct Mean {
  double area;
  float share;

  explicit Mean(RoiSize mask) : area(double(mask.width) * mask.height), share(1 / static_cast<float>(area)) {}

  template <class Sum> void operator()(Sixteen<Sum> sums, T* to) const {
    if constexpr (moved)
      sums = eachPart(sums, [up = splat(static_cast<Sum>(area * 32768))](Vec<Sum> v) { return v + up; });
    const auto whole = eachPart(numbers<float>(sums), [share = splat(share)](Vec<float> sum) {
      const Vec<float> mean = sum * share, half = splat(0.5f);
      const auto rounded = truncate(mean + (std::is_signed_v<T> && !moved ? hn::CopySignToAbs(half, mean) : half));
      return moved ? rounded - splat(32768) : rounded;
    });
    storeSixteen(narrowSixteen<T>(whole), to);
  }
};

// The same for small areas with an odd number of pixels: no mean is a half, and integers suffice.
struct OddMean {
  int shift, factor, half;

  explicit OddMean(RoiSize mask) : OddMean(mask.width * mask.height) {}
  explicit OddMean(int area)
      : shift(31 - __builtin_clz(area)), factor(((65536 << shift) + area - 1) / area), half(area / 2) {}
  static bool serves(RoiSize mask) {
    const int64_t area = int64_t(mask.width) * mask.height;
    if (area % 2 == 0 || area == 1 || area > 255) return false;
    const OddMean mean(mask);
    return (mean.factor * area - (65536 << mean.shift)) * area <= 256 << mean.shift;
  }

  void operator()(const Sixteen<uint16_t>& sums, uint8_t* to) const {
    const auto means = eachPart(sums, [this](Vec<uint16_t> sum) {
      const auto product = hn::MulHigh(sum + splat<uint16_t>(half), splat<uint16_t>(factor));
      return bits<int16_t>(hn::ShiftRightSame(product, shift));
    });
    storeSixteen(narrowSixteen<uint8_t>(means), to);
  }
};

// Means of 3x3 integers, in 16 bits. None is a half, so that they are (sum + 4) / 9.
inline Vec<uint16_t> ninth(Vec<uint16_t> v) { return hn::MulHigh(v, splat<uint16_t>(65536 / 9 + 1)); }

// Sums of words are kept as far as 16 bits hold them, and beside them those of their upper 11 bits.
template <class T> struct MeanOfNine {
  static constexpr uint16_t lowest = std::is_signed_v<T> ? 0x8000 : 0;

  auto down(auto at) const {
    const auto word = [&at](int i) { return hn::Xor(bits<uint16_t>(at(i)), splat(lowest)); };
    const auto a = word(0), b = word(1), c = word(2);
    return Combined<Vec<uint16_t>, 2>{{a + b + c, hn::ShiftRight<5>(a) + hn::ShiftRight<5>(b) + hn::ShiftRight<5>(c)}};
  }
  Vec<T> along(const auto& at) const {
    const auto most = ninth(at(1, number<0>) + at(1, number<1>) + at(1, number<2>));  // of the mean / 32
    const auto sum = at(0, number<0>) + at(0, number<1>) + splat<uint16_t>(4) + at(0, number<2>);
    const auto mean = hn::ShiftLeft<5>(most) + ninth(sum - most * splat<uint16_t>(9 * 32));
    return bits<T>(hn::Xor(mean, splat(lowest)));
  }
};

// Bytes with one channel: those at even places have their sums apart from those at odd ones.
template <> struct MeanOfNine<uint8_t> {
  auto down(auto at) const {
    const auto middle = sumsOfProducts(at(1), splat<int8_t>(1));  // of the two that both sums have
    const auto first = bits<uint16_t>(at(0)), last = bits<uint16_t>(at(2));
    // Where registers are few, a mask would be loaded each time.
    const auto even =
        sizeof(void*) == 4 ? hn::ShiftRight<8>(hn::ShiftLeft<8>(first)) : hn::And(first, splat<uint16_t>(0xFF));
    return Combined<Vec<int16_t>, 2>{{middle + bits<int16_t>(even), middle + bits<int16_t>(hn::ShiftRight<8>(last))}};
  }
  Vec<uint8_t> along(const auto& at) const {
    // Rounded products with 1 / 9, counted in 1 / 32768.
    const auto mean = [&at](int i) {
      return hn::MulFixedPoint15(at(i, number<0>) + at(i, number<1>) + at(i, number<2>), splat<int16_t>(32768 / 9 + 1));
    };
    return bits<uint8_t>(hn::Or(mean(0), hn::ShiftLeft<8>(mean(1))));
  }
};

template <class T> Status filterBox(FilterCall<T> call, RoiSize mask, AnyLayout layout) {
  const bool inPlace = call.src == call.dst;
  if (inPlace) call.srcStep = call.dstStep;
  const auto image = call.around(mask, layout);
  const Image to = call.results();
  const Workspace room = boxRoom(call, mask, layout.channels);
  if (mask.width == 3 && mask.height == 3 && !inPlace && !image.keepsAlpha) {
    // Each vector of eight rows is combined from fewer loads, of which there are many where registers are few.
    constexpr int rows = sizeof(void*) == 4 ? 8 : 4;
    if (layout.channels == 1) {
      using One = std::integral_constant<int, 1>;
      return eachWindow<T>(image, to, room, RowsOfSquares<MeanOfNine<T>, 3, rows, One>());
    }
    if constexpr (sizeof(T) > 1)
      return eachWindow<T>(image, to, room, RowsOfSquares<MeanOfNine<T>, 3, rows>{layout.channels});
  }
  if constexpr (sizeof(T) == 1)
    if (OddMean::serves(mask)) {
      const OddMean mean(mask);
      return sumSquares<uint16_t>(image, to, room, mean) ? StatusOk
                                                         : slideSums<uint16_t, uint16_t>(image, to, room, mean);
    }
  return withSumsOf<T>(mask, [&]<class Column, class Sum>(Column, Sum) {
    if constexpr (std::is_signed_v<T>)
      if (layout.channels == 4) return slideSums<Column, Sum>(image, to, room, Mean<T, true>(mask));
    return slideSums<Column, Sum>(image, to, room, Mean<T, false>(mask));
  });
}
template <class Layout, class T> Status filterBox(const FilterCall<T>& call, RoiSize mask) {
  if (Status s = checkBox<Layout>(call, mask)) return s;
  return filterBox(call, mask, Layout());
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri;
using namespace ozri::wide;

extern "C" Status ozriFilterBoxBorderGetBufferSize(RoiSize roiSize, RoiSize maskSize, DataType dataType,
                                                   int32_t numChannels, int32_t* bufferSize) {
  if (Status s = firstError({pointers(bufferSize), sides(roiSize), maskSides(maskSize)})) return s;
  double size;
  switch (dataType) {
    case DataType8u:
      size = boxBufferSize<uint8_t>(roiSize, maskSize, numChannels);
      break;
    case DataType16u:
    case DataType16s:
      size = boxBufferSize<uint16_t>(roiSize, maskSize, numChannels);
      break;
    case DataType32f:
      size = boxBufferSize<float>(roiSize, maskSize, numChannels);
      break;
    default:
      return StatusDataTypeError;
  }
  if (numChannels != 1 && numChannels != 3 && numChannels != 4) return StatusChannelCountError;
  if (size > 0x7FFFFFFF) return StatusSizeOverflow;
  *bufferSize = static_cast<int32_t>(size);
  return StatusOk;
}
OZRI_ALIAS(ozriSumWindowGetBufferSize, ozriFilterBoxBorderGetBufferSize)

#define OZRI_FILTER_BOX(name, T, Layout) OZRI_FILTER(name, T, T, RoiSize, void, filterBox<Layout>)

OZRI_FILTER_BOX(ozriFilterBoxBorder_16s_AC4R, int16_t, AC4)
OZRI_FILTER_BOX(ozriFilterBoxBorder_16s_C1R, int16_t, C1)
OZRI_FILTER_BOX(ozriFilterBoxBorder_16s_C3R, int16_t, C3)
OZRI_FILTER_BOX(ozriFilterBoxBorder_16s_C4R, int16_t, C4)
OZRI_FILTER_BOX(ozriFilterBoxBorder_16u_AC4R, uint16_t, AC4)
OZRI_FILTER_BOX(ozriFilterBoxBorder_16u_C1R, uint16_t, C1)
OZRI_FILTER_BOX(ozriFilterBoxBorder_16u_C3R, uint16_t, C3)
OZRI_FILTER_BOX(ozriFilterBoxBorder_16u_C4R, uint16_t, C4)
OZRI_FILTER_BOX(ozriFilterBoxBorder_8u_AC4R, uint8_t, AC4)
OZRI_FILTER_BOX(ozriFilterBoxBorder_8u_C1R, uint8_t, C1)
OZRI_FILTER_BOX(ozriFilterBoxBorder_8u_C3R, uint8_t, C3)
OZRI_FILTER_BOX(ozriFilterBoxBorder_8u_C4R, uint8_t, C4)
