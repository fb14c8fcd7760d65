// Images times a window, which is 1 in the middle and falls towards the edges. Every window is rows of weights: those
// of a separable one differ only by a factor, and elliptic ones are made for two rows at a time.
#include "ozri/window.h"

#include <cstring>

#include "core/checks.h"
#include "core/exports.h"
#include "core/record.h"
#include "core/sizes.h"
#include "pointwise/rows.h"
#include "vmath/frame.h"

namespace ozri::wide {
namespace {

void mirror(float* weights, int n) {
  for (int i = 0; i < n / 2; ++i) weights[n - 1 - i] = weights[i];
}

// The windows. line() gives the weights of a row or column of n pixels. An object is for the ellipse that fills an
// image of that width, and gives the weights of pixels by their distance from its middle; `outside` is that of the
// corners.
//
// Fixed: how the numbers come about, as that decides their last bits.
struct Bartlett {
  static void line(float* weights, int n) {
    const float slope = static_cast<float>(2.0 / (n - 1));
    // Four ramps in turns, which add up in single precision. What they leave, and all of a long line, does in double.
    const int pairs = n / 2, byFours = pairs <= 640 ? pairs / 4 * 4 : 0;
    float next[4] = {0, slope, 2 * slope, 3 * slope};
    for (int i = 0; i < byFours; ++i) {
      weights[i] = next[i % 4];
      next[i % 4] += 4 * slope;
    }
    double sum = next[0];
    for (int i = byFours; i < pairs; ++i, sum += slope) weights[i] = static_cast<float>(sum);
    if (n % 2) weights[n / 2] = 1;
    mirror(weights, n);
  }

  explicit Bartlett(int width) : scale(2.f / static_cast<float>(width)) {}
  Vec<float> operator()(Vec<float> distance) const { return splat(1.f) - distance * splat(scale); }
  static constexpr float outside = 0;
  float scale;
};

struct Hamming {
  static void line(float* weights, int n) {
    const double angles[2] = {6.283185307179586 / (n - 1), 12.566370614359172 / (n - 1)};
    double cosines[2];
    computeCos_64f(angles, cosines, 2);
    const double once = 2 * cosines[0], twice = 2 * cosines[1];
    // The next four cosines. Each follows from the two before it, or from those two and four places before.
    double a = 0.46, b = 0.46 * once - 0.46 * cosines[0], c = b * once - a, d = c * once - b;
    for (int i = 0; i < n / 2; ++i) {
      weights[i] = static_cast<float>(0.54 - a);
      const double next = c * twice - a;
      a = b, b = c, c = d, d = next;
    }
    if (n % 2) weights[n / 2] = 1;
    mirror(weights, n);
  }

  explicit Hamming(int width)
      : half(static_cast<float>(width) / 2), scale(static_cast<float>(6.283185307179586 / width)) {}
  Vec<float> operator()(Vec<float> distance) const {
    // The cosine of an angle up to pi is the sine of what it lacks to a quarter turn.
    const Vec<float> angle = (splat(half) - distance) * splat(scale), halfTurns = angle * splat(0.318309873f);
    const Vec<float> n = toFloat(truncate(halfTurns)) + splat(0.5f);
    const Vec<float> u =
        hn::Abs(reduced(angle, n, 3.140625f, 9.675025940e-04f, 1.509906724e-07f, 5.115907697e-12f, 1.078060506e-14f));
    const Vec<float> u2 = u * u;
    const Vec<float> p = polynomial(u2, 2.630033805e-06f, -1.982066460e-04f, 8.333215490e-03f, -1.666666567e-01f);
    const Vec<float> sine = p * (u2 * u) + u;
    const Vec<float> cosine = hn::IfThenElse(halfTurns > splat(0.5f), hn::Neg(sine), sine);
    return splat(0.54f) - splat(0.46f) * cosine;
  }
  static constexpr float outside = 0.0800000429f;
  float half, scale;
};

// Pixels times a factor of their row and the weights of their columns.
template <class T> struct Weighted {
  float factor;

  Vec<float> operator()(Vec<float> pixels, Vec<float> weights) const { return pixels * splat(factor) * weights; }
  Vec<uint16_t> operator()(Vec<uint16_t> pixels, const Several<float, 2>& weights) const {
    // No result exceeds its pixel, so it's enough to go by way of signed words.
    const auto all = rounded(widen(pixels), weights.part);
    const auto moved = narrow<int16_t>({all.low - splat(0x8000), all.high - splat(0x8000)});
    return bits<uint16_t>(hn::Xor(moved, splat<int16_t>(-0x8000)));
  }
  Vec<uint8_t> operator()(Vec<uint8_t> pixels, const Several<float, 4>& weights) const {
    const auto words = interleaved<uint16_t>(pixels, zero<uint8_t>());
    Pair<int32_t> low = widen(words.low), high = widen(words.high);
    if constexpr (vectorSize == 16)  // in fewer steps, though the masks of wide vectors would take too long to load
      low = {four<0>(pixels), four<4>(pixels)}, high = {four<8>(pixels), four<12>(pixels)};
    return narrow<uint8_t>(
        {narrow<int16_t>(rounded(low, weights.part)), narrow<int16_t>(rounded(high, weights.part + 2))});
  }

 private:
  template <int first> static Vec<int32_t> four(Vec<uint8_t> v) {
    return bits<int32_t>(hn::TableLookupBytes(v, byteVector<[](int i) { return i % 4 ? 255 : first + i / 4; }>()));
  }
  Pair<int32_t> rounded(Pair<int32_t> pixels, const Vec<float>* weights) const {
    return {roundByMode((*this)(toFloat(pixels.low), weights[0])),
            roundByMode((*this)(toFloat(pixels.high), weights[1]))};
  }
};

struct Buffer {
  Buffer(void* buffer, int width) : row(atBoundary64<float>(buffer)), column(row + roundUp<4>(width)) {}
  float *row, *column;  // as many weights as the image has columns and rows
};

template <class Window, class T> void separable(Image<const T> src, Image<T> dst, RoiSize size, Buffer buffer) {
  Window::line(buffer.row, size.width);
  Window::line(buffer.column, size.height);
  // Fixed: floats behind the last four of a row are multiplied in double precision.
  const int exact = std::is_same_v<T, float> ? size.width % 4 : 0, width = size.width - exact;
  for (int y = 0; y < size.height; ++y) {
    const float factor = buffer.column[y];
    if (width) forRow(width, dst.row(y), Weighted<T>{factor}, src.row(y), buffer.row);
    for (int x = width; x < size.width; ++x)
      storeOne<T>(static_cast<T>(double(loadOne<T>(src.row(y) + x)) * factor * buffer.row[x]), dst.row(y) + x);
  }
}

// Weights of the two rows that lie `up` from the middle.
template <class Window> void ellipseRow(Window window, RoiSize size, float up, float* weights) {
  const float a = static_cast<float>(size.width) / 2, b = static_cast<float>(size.height) / 2;
  const float perA = 1 / (a * a), perB = 1 / (b * b), stretch = (a / b) * (a / b);
  const Vec<float> inHeight = splat(up * up * perB), up2 = splat(up * up * stretch);
  constexpr int step = lanes<float>;
  for (int x = 0; x < size.width / 2; x += step) {
    const Vec<float> left = splat(a - static_cast<float>(x)) - hn::Iota(Tag<float>(), 0), left2 = left * left;
    const auto inside = left2 * splat(perA) + inHeight < splat(1.f);
    const Vec<float> some = hn::IfThenElse(inside, window(hn::Sqrt(left2 + up2)), splat(Window::outside));
    // In a very narrow image there isn't room for more weights than it has columns.
    if (x + step <= size.width)
      store(some, weights + x);
    else
      std::memcpy(weights + x, &some, (size.width - x) * sizeof(float));
  }
  mirror(weights, size.width);
}

template <class Window, class T> void elliptic(Image<const T> src, Image<T> dst, RoiSize size, Buffer buffer) {
  auto multiply = [=](int y) { forRow(size.width, dst.row(y), Weighted<T>{1}, src.row(y), buffer.row); };
  Window::line(buffer.column, size.height);
  for (int y = 0; y < size.height / 2; ++y) {
    ellipseRow(Window(size.width), size, static_cast<float>(size.height) / 2 - static_cast<float>(y), buffer.row);
    // Fixed: a middle row or column has the window of a line.
    if (size.width % 2) buffer.row[size.width / 2] = buffer.column[y];
    multiply(y);
    multiply(size.height - 1 - y);
  }
  if (size.height % 2 == 0) return;
  Window::line(buffer.row, size.width);
  multiply(size.height / 2);
}

template <auto apply, class T>
Status windowed(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize size, void* buffer) {
  if (Status s = firstError({pointers(src, dst, buffer), require(size.width >= 3 && size.height >= 3, StatusSizeError),
                             steps(srcStep, dstStep)}))
    return s;
  apply({src, srcStep}, {dst, dstStep}, size, Buffer(buffer, size.width));
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

#define OZRI_WINDOW(stem, T, shape)                                                                                  \
  extern "C" Status stem##R(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize, void* buffer) { \
    return windowed<OZRI_BARE shape, T>(src, srcStep, dst, dstStep, roiSize, buffer);                                \
  }                                                                                                                  \
  extern "C" Status stem##IR(T* srcDst, int32_t srcDstStep, RoiSize roiSize, void* buffer) {                         \
    return windowed<OZRI_BARE shape, T>(srcDst, srcDstStep, srcDst, srcDstStep, roiSize, buffer);                    \
  }

OZRI_WINDOW(ozriWinBartlettSep_8u_C1, uint8_t, (separable<Bartlett, uint8_t>))
OZRI_WINDOW(ozriWinBartlettSep_16u_C1, uint16_t, (separable<Bartlett, uint16_t>))
OZRI_WINDOW(ozriWinBartlettSep_32f_C1, float, (separable<Bartlett, float>))
OZRI_WINDOW(ozriWinBartlett_8u_C1, uint8_t, (elliptic<Bartlett, uint8_t>))
OZRI_WINDOW(ozriWinBartlett_16u_C1, uint16_t, (elliptic<Bartlett, uint16_t>))
OZRI_WINDOW(ozriWinBartlett_32f_C1, float, (elliptic<Bartlett, float>))
OZRI_WINDOW(ozriWinHammingSep_8u_C1, uint8_t, (separable<Hamming, uint8_t>))
OZRI_WINDOW(ozriWinHammingSep_16u_C1, uint16_t, (separable<Hamming, uint16_t>))
OZRI_WINDOW(ozriWinHammingSep_32f_C1, float, (separable<Hamming, float>))
OZRI_WINDOW(ozriWinHamming_8u_C1, uint8_t, (elliptic<Hamming, uint8_t>))
OZRI_WINDOW(ozriWinHamming_16u_C1, uint16_t, (elliptic<Hamming, uint16_t>))
OZRI_WINDOW(ozriWinHamming_32f_C1, float, (elliptic<Hamming, float>))

extern "C" Status ozriWinBartlettGetBufferSize(DataType dataType, RoiSize roiSize, int32_t* bufferSize) {
  const bool known = dataType == DataType8u || dataType == DataType16u || dataType == DataType32f;
  if (Status s = firstError({pointers(bufferSize), require(roiSize.width >= 3 && roiSize.height >= 3, StatusSizeError),
                             require(known, StatusDataTypeError)}))
    return s;
  return BlockSize().add(roiSize.width, 4).alignTo(16).add(roiSize.height, 4).alignTo(16).add(64).report(bufferSize);
}
OZRI_ALIAS(ozriWinBartlettSepGetBufferSize, ozriWinBartlettGetBufferSize)
OZRI_ALIAS(ozriWinHammingGetBufferSize, ozriWinBartlettGetBufferSize)
OZRI_ALIAS(ozriWinHammingSepGetBufferSize, ozriWinBartlettGetBufferSize)
