// Images to test others with. A row is worked out as floats, one for each pixel, which then become elements of all
// channels.
#include "ozri/testimages.h"

#include <algorithm>
#include <limits>

#include "convert/rows.h"
#include "core/channels.h"
#include "core/checks.h"
#include "core/image.h"
#include "core/vectors.h"
#include "pixels/planes.h"
#include "vmath/vmath.h"

namespace ozri::wide {
namespace {

// Rows are worked out in parts of this length.
constexpr int partLength = 256;

// Copies pixels between rows of the same layout. Channels the layout doesn't write keep what dst
// held.
template <class Layout, class T> void copyWritten(const T* src, T* dst, int width) {
  constexpr int channels = Layout::channels;
  // If all channels are written, the row is one run of elements and needs no shuffling.
  if constexpr (Layout::written == channels)
    copyVector(src, dst, static_cast<size_t>(width) * channels);
  else
    moveChannels<T, channels, channels, Layout::written>(reinterpret_cast<const uint8_t*>(src),
                                                         reinterpret_cast<uint8_t*>(dst), width);
}

// Each value into every channel that is written, of several.
template <class Layout, class T> void spread(const T* values, T* dst, int width) {
  // width may be at most partLength, because the last branch has a buffer of that many pixels.
  if constexpr (Layout::channels == 3) {
    mergeRow(width, reinterpret_cast<Pixel<T, 3>*>(dst), values, values, values);
  } else if constexpr (Layout::written == 4) {
    mergeRow(width, reinterpret_cast<Pixel<T, 4>*>(dst), values, values, values, values);
  } else {
    // Full pixels are built aside and only their written channels copied over, so the remaining
    // channel in dst survives.
    T pixels[4 * partLength];
    spread<C4>(values, pixels, width);
    copyWritten<AC4>(pixels, dst, width);
  }
}

// One row. work(x, elements, n) works out an element for each of the n pixels from x on.
template <class Layout, class T, class Work> void draw(T* row, int width, Work work) {
  // Holds one part of a row before it is spread. Images of one channel skip it and let work write
  // into the row.
  T elements[partLength];
  // n is set inside the loop and is also its stride: a width of 600 goes as 256, 256 and 88.
  for (int x = 0, n; x < width; x += n) {
    n = std::min(width - x, partLength);
    T* const part = row + static_cast<ptrdiff_t>(x) * Layout::channels;
    work(x, Layout::channels == 1 ? part : elements, n);
    if constexpr (Layout::channels > 1) spread<Layout>(elements, part, n);
  }
}

// Values that grow along a row round by the caller's mode, all others halfway cases away from zero. NaN is 0.
template <class T> struct RampValues {
  // Set by ramp for horizontal ramps whose slope isn't 0.
  bool byMode;
  Sixteen<T> operator()(const Sixteen<float>& v) const {
    return narrowSixteen<T>(eachPart(v, [this](Vec<float> x) {
      const auto lowest = splat<float>(std::numeric_limits<T>::min()),
                 highest = splat<float>(std::numeric_limits<T>::max());
      // x == x fails only for NaN. Clamping comes before rounding, so for bytes at most 255 + 0.5
      // is cut back to 255.
      x = hn::IfThenElseZero(x == x, hn::Max(hn::Min(x, highest), lowest));
      // Adding a half with the sign of x and cutting off takes 2.5 to 3 and -2.5 to -3; by mode,
      // rounding to nearest even would give 2 and -2.
      return byMode ? roundByMode(x) : truncate(x + hn::CopySign(splat(0.5f), x));
    }));
  }
};
template <> struct RampValues<float> {
  // Unused by floats, which pass through unclamped, but it lets ramp build the rule alike for
  // every type.
  bool byMode;
  Sixteen<float> operator()(const Sixteen<float>& v) const { return v; }
};

// The first row into all others: several at a time where rows lie back to back.
template <class Layout, class T> void repeatFirstRow(Image<T> image, RoiSize size) {
  // Row 0 must be complete before this is called.
  const ptrdiff_t rowBytes = static_cast<ptrdiff_t>(sizeof(T) * Layout::channels) * size.width;
  // Rows with gaps between them go singly, as a longer copy would write into the gaps. Otherwise a
  // copy takes about 32 KB: rows of 1000 bytes go up to 33 at a time.
  const int most = image.step == rowBytes ? static_cast<int>(1 + 32768 / rowBytes) : 1;
  for (int y = 1, rows; y < size.height; y += rows) {
    // Only the y rows above are filled, so a copy can't take more than y. Ten short rows are done
    // in copies of 1, 2, 4 and 2.
    rows = std::min({y, most, size.height - y});
    copyWritten<Layout>(image.row(0), image.row(y), size.width * rows);
  }
}

// A pixel is offset + slope times x, y or x * y, depending on the axis.
template <class Layout, class T> Status ramp(T* dst, int step, RoiSize size, float offset, float slope, RampAxis axis) {
  if (Status s = firstError({pointers(dst), steps(step), sides(size)})) return s;
  // An unknown axis counts as success and leaves the image as it was.
  if (axis != RampHorizontal && axis != RampVertical && axis != RampBoth) return StatusOk;
  const RampValues<T> rule{axis == RampHorizontal && slope != 0};
  const auto work = [=](int from, float factor, T* elements, int n) {
    float values[partLength];
    // Each value comes from its own index instead of the previous value, so rounding errors don't
    // add up along the row.
    for (int i = 0; i < n; ++i) values[i] = static_cast<float>(from + i) * factor * slope + offset;
    convertRow(values, elements, n, rule);
  };
  const Image image(dst, step);
  T column[partLength];
  for (int y = 0; y < size.height; ++y) {
    T* row = image.row(y);
    if (axis == RampVertical) {
      // The column is worked out for 256 rows at a time, and y % partLength finds the row's value
      // in it.
      if (y % partLength == 0) work(y, 1, column, std::min(size.height - y, partLength));
      T pixel[4];
      std::fill_n(pixel, 4, column[y % partLength]);
      fillRow<Layout::written>(size.width, pixels<Layout::channels>(row, 0).first, pixel);
    } else if (axis == RampHorizontal && y > 0) {
      // The first pass drew row 0; the second copies it to all the others and ends the loop.
      return repeatFirstRow<Layout>(image, size), StatusOk;
    } else {
      // With RampBoth the row number multiplies the slope, so row 0 holds the offset throughout.
      const float factor = axis == RampHorizontal ? 1 : static_cast<float>(y);
      draw<Layout>(row, size.width, [=](int x, T* elements, int n) { work(x, factor, elements, n); });
    }
  }
  return StatusOk;
}

// A sine's place in the range of a type.
template <class T> constexpr float amplitude = (std::numeric_limits<T>::max() + 1) / 2;
// Floats swing by 0.5 about 0.5, from 0 to 1. Bytes have 128 for both, and int16_t swings by 16384
// about 0.
template <> constexpr float amplitude<float> = 0.5f;
template <class T> constexpr float middle = std::is_same_v<T, int16_t> ? 0 : amplitude<T>;

// A quarter of the image is worked out, and mirrored.
template <class Layout, class T> Status jaehne(T* dst, int step, RoiSize size) {
  if (Status s = firstError({pointers(dst), steps(step), sides(size)})) return s;
  constexpr int pixel = Layout::channels * sizeof(T);
  // An odd middle column or row belongs to the part worked out: a width of 5 gives left = 3 and
  // right = 2.
  const int right = size.width / 2, bottom = size.height / 2, left = size.width - right;
  const Image image(dst, step);
  const float centreX = static_cast<float>(size.width - 1) * 0.5f, centreY = static_cast<float>(size.height - 1) * 0.5f;
  const float twoHeights = 2 * static_cast<float>(size.height);
  float values[partLength];
  for (int y = 0; y < size.height - bottom; ++y) {
    T* row = image.row(y);
    const float dy = static_cast<float>(y) - centreY;
    draw<Layout>(row, left, [=, &values](int x, T* elements, int n) {
      for (int i = 0; i < n; ++i) {
        const float dx = static_cast<float>(x + i) - centreX;
        // The angle grows with the squared distance from the centre. Where that square equals the
        // height, it is half of pi and the sine peaks.
        values[i] = (dx * dx + dy * dy) * 3.14159274f / twoHeights;
      }
      computeSin_32f(values, values, n);
      for (int i = 0; i < n; ++i) values[i] = values[i] * amplitude<T> + middle<T>;
      if constexpr (std::is_same_v<T, float>)
        copyVector(values, elements, n);
      else
        convertVector(values, elements, n, 0);
    });
    // In a row of 5, pixels 3 and 4 mirror 1 and 0. This has to precede the copy below, which
    // takes the whole row.
    vectors::flip<pixel, Layout::written * sizeof(T)>(row, row + static_cast<ptrdiff_t>(left) * Layout::channels,
                                                      right);
    // The middle row of an odd height has no counterpart and isn't copied.
    if (y < bottom) copyWritten<Layout>(row, image.row(size.height - 1 - y), size.width);
  }
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

#define RAMP(name, T, Layout)                                                                                  \
  extern "C" Status name(T* dst, int32_t dstStep, RoiSize roiSize, float offset, float slope, RampAxis axis) { \
    return ramp<Layout>(dst, dstStep, roiSize, offset, slope, axis);                                           \
  }
#define JAEHNE(name, T, Layout) \
  extern "C" Status name(T* dst, int32_t dstStep, RoiSize roiSize) { return jaehne<Layout>(dst, dstStep, roiSize); }

RAMP(ozriImageRamp_8u_C1R, uint8_t, C1)
RAMP(ozriImageRamp_8u_C3R, uint8_t, C3)
RAMP(ozriImageRamp_8u_C4R, uint8_t, C4)
RAMP(ozriImageRamp_8u_AC4R, uint8_t, AC4)
RAMP(ozriImageRamp_16u_C1R, uint16_t, C1)
RAMP(ozriImageRamp_16u_C3R, uint16_t, C3)
RAMP(ozriImageRamp_16u_C4R, uint16_t, C4)
RAMP(ozriImageRamp_16u_AC4R, uint16_t, AC4)
RAMP(ozriImageRamp_16s_C1R, int16_t, C1)
RAMP(ozriImageRamp_16s_C3R, int16_t, C3)
RAMP(ozriImageRamp_16s_C4R, int16_t, C4)
RAMP(ozriImageRamp_16s_AC4R, int16_t, AC4)
RAMP(ozriImageRamp_32f_C1R, float, C1)
RAMP(ozriImageRamp_32f_C3R, float, C3)
RAMP(ozriImageRamp_32f_C4R, float, C4)
RAMP(ozriImageRamp_32f_AC4R, float, AC4)

JAEHNE(ozriImageJaehne_8u_C1R, uint8_t, C1)
JAEHNE(ozriImageJaehne_8u_C3R, uint8_t, C3)
JAEHNE(ozriImageJaehne_8u_C4R, uint8_t, C4)
JAEHNE(ozriImageJaehne_8u_AC4R, uint8_t, AC4)
JAEHNE(ozriImageJaehne_16u_C1R, uint16_t, C1)
JAEHNE(ozriImageJaehne_16u_C3R, uint16_t, C3)
JAEHNE(ozriImageJaehne_16u_C4R, uint16_t, C4)
JAEHNE(ozriImageJaehne_16u_AC4R, uint16_t, AC4)
JAEHNE(ozriImageJaehne_16s_C1R, int16_t, C1)
JAEHNE(ozriImageJaehne_16s_C3R, int16_t, C3)
JAEHNE(ozriImageJaehne_16s_C4R, int16_t, C4)
JAEHNE(ozriImageJaehne_16s_AC4R, int16_t, AC4)
JAEHNE(ozriImageJaehne_32f_C1R, float, C1)
JAEHNE(ozriImageJaehne_32f_C3R, float, C3)
JAEHNE(ozriImageJaehne_32f_C4R, float, C4)
JAEHNE(ozriImageJaehne_32f_AC4R, float, AC4)
