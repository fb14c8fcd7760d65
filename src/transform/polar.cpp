// Magnitude and phase of complex images and of packed spectra, and the way back.
#include "ozri/polar.h"

#include <algorithm>
#include <cstring>

#include "core/checks.h"
#include "core/exports.h"
#include "core/record.h"
#include "core/registers.h"
#include "core/simd.h"
#include "transform/packed.h"
#include "vmath/vmath.h"

namespace ozri::wide {
namespace {

// work(i, src + i, dst + i) for a vector of numbers after the other. The last one is filled up with zeros.
template <class Src, class Dst, class Work> inline void byVectors(size_t length, const Src* src, Dst* dst, Work work) {
  constexpr size_t step = lanes<float>;
  size_t i = 0;
  for (; i + step <= length; i += step) work(i, src + i, dst + i);
  if (i == length) return;
  // work handles whole vectors, so a rest goes through these buffers: nothing behind the row is
  // read, and the copy back leaves what follows it in dst alone. With 8 lanes, 11 numbers take one
  // full vector and leave three for here, still with i = 8.
  Src from[step] = {};
  Dst to[step];
  std::memcpy(from, src + i, (length - i) * sizeof(Src));
  work(i, from, to);
  std::memcpy(dst + i, to, (length - i) * sizeof(Dst));
}

// From the order that splitComplex() gives to that of the row, and back.
inline Vec<float> reordered(Vec<float> v) { return bits<float>(inRowOrder(bits<int32_t>(v))); }

// Each lane is computed alone, so both parts can stay in the split order, and a single reordering
// of the result is enough.
struct Magnitude {
  void operator()(size_t length, const Complex32f* src, float* dst) const {
    byVectors(length, src, dst, [](size_t, const Complex32f* from, float* to) {
      const auto [re, im] = loadNumbers(from);
      store(reordered(hn::Sqrt(re * re + im * im)), to);
    });
  }
};

// Angles and their functions are computed for so many numbers of a row at once.
constexpr size_t piece = 512;
// 1200 numbers come as pieces of 512, 512 and 176. An empty row gives no call, so n is at least 1,
// on which fromPolar() relies.
template <class Work> void inPieces(size_t length, Work work) {
  for (size_t i = 0; i < length; i += piece) work(i, std::min(length - i, piece));
}

// computeAtan2_32f takes imaginary and real parts from separate arrays, so each piece is first
// split into two on the stack, 4 KB together. The angles then go straight to dst.
struct Phase {
  void operator()(size_t length, const Complex32f* src, float* dst) const {
    inPieces(length, [=](size_t first, size_t n) {
      float re[piece], im[piece];
      byVectors(n, src + first, re, [&](size_t i, const Complex32f* from, float* to) {
        const Pair<float> parts = loadNumbers(from);
        // byVectors() buffers only its own destination, re. The store to im + i writes a whole
        // vector even at the end of a piece, so piece has to stay a multiple of the lanes.
        store(reordered(parts.low), to), store(reordered(parts.high), im + i);
      });
      computeAtan2_32f(im, re, dst + first, n);
    });
  }
};

template <int channels, class Compute>
Status ofNumbers(const Complex32f* src, int32_t srcStep, float* dst, int32_t dstStep, RoiSize size) {
  if (Status s = firstError({pointers(src, dst), sides(size), steps(srcStep, dstStep)})) return s;
  // The computations treat each number alone, so 100 pixels of three channels are simply a row of
  // 300 numbers.
  runRows(size_t(size.width) * channels, size.height, Compute(), Image(src, srcStep), Image(dst, dstStep));
  return StatusOk;
}

template <int channels, class Compute>
Status ofPacked(const float* src, int32_t srcStep, float* dst, int32_t dstStep, RoiSize size, void* buffer) {
  if (Status s = firstError({pointers(src, dst, buffer), sides(size), steps(srcStep, dstStep)})) return s;
  using Spectrum = PackedSpectrum<channels>;
  const Spectrum spectrum{pixels<channels>(src, srcStep), size};
  // Moving up to the boundary uses some of the 64 bytes that bufferSize() adds.
  auto* row = atBoundary64<Complex32f>(buffer);
  for (int v = 0; v < size.height; ++v) {
    // Row v is unpacked to complex numbers over the full width, so the same Compute serves as for
    // complex images. The next row overwrites it.
    spectrum.row(v, reinterpret_cast<typename Spectrum::Numbers*>(row));
    Compute()(size_t(size.width) * channels, row, Image(dst, dstStep).row(v));
  }
  return StatusOk;
}

Status bufferSize(int32_t channels, RoiSize size, int32_t* bytes) {
  // Fixed: the height doesn't matter.
  if (Status s = firstError(
          {pointers(bytes), side(size.width), require(channels == 1 || channels == 3, StatusChannelCountError)}))
    return s;
  // One row at 8 bytes for each complex number: a width of 100 with three channels counts 2400
  // bytes, and 64 more for the boundary.
  return BlockSize().add(size.width, 8 * channels).add(64).report(bytes);
}

template <int channels>
Status fromPolar(const float* magnitude, const float* phase, int32_t srcStep, RoiSize size, Complex32f* dst,
                 int32_t dstStep) {
  if (Status s = firstError({pointers(magnitude, phase, dst), sides(size), steps(srcStep, dstStep)})) return s;
  auto compute = [](size_t length, const float* magnitude, const float* phase, Complex32f* dst) {
    inPieces(length, [=](size_t first, size_t n) {
      float cosine[piece], sine[piece];
      // Whole vectors of them are multiplied, and what the stack held before may trap.
      const size_t last = (n - 1) / lanes<float> * lanes<float>;
      // With 8 lanes and n = 20, last is 16: zeros go to 16 to 23, and the functions below then
      // overwrite 16 to 19. So the zeros must be stored first, and n must not be 0, or n - 1 would
      // wrap around.
      store(splat(0.0f), cosine + last), store(splat(0.0f), sine + last);
      computeCos_32f(phase + first, cosine, n);
      computeSin_32f(phase + first, sine, n);
      byVectors(n, magnitude + first, dst + first, [&](size_t i, const float* from, Complex32f* to) {
        // Of two NaN the first factor's stays. From registers, the compiler takes these first with and without AVX2.
        Vec<float> re = load(cosine + i), im = load(sine + i);
        inRegister(re), inRegister(im);
        const Vec<float> size = load(from);
        // The products are in the order of the row, and storeNumbers() takes the split one.
        storeNumbers({reordered(re * size), reordered(im * size)}, to);
      });
    });
  };
  runRows(size_t(size.width) * channels, size.height, compute, Image(magnitude, srcStep), Image(phase, srcStep),
          Image(dst, dstStep));
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

#define OZRI_OF_NUMBERS(name, function)                                                                          \
  extern "C" Status name(const Complex32f* src, int32_t srcStep, float* dst, int32_t dstStep, RoiSize roiSize) { \
    return OZRI_BARE function(src, srcStep, dst, dstStep, roiSize);                                              \
  }
#define OZRI_OF_PACKED(name, function)                                                                    \
  extern "C" Status name(const float* src, int32_t srcStep, float* dst, int32_t dstStep, RoiSize roiSize, \
                         void* buffer) {                                                                  \
    return OZRI_BARE function(src, srcStep, dst, dstStep, roiSize, buffer);                               \
  }
#define OZRI_FROM_POLAR(name, function)                                                                \
  extern "C" Status name(const float* magnitude, const float* phase, int32_t srcStep, RoiSize roiSize, \
                         Complex32f* dst, int32_t dstStep) {                                           \
    return OZRI_BARE function(magnitude, phase, srcStep, roiSize, dst, dstStep);                       \
  }

// The parentheses keep the comma between template arguments from splitting the macro's argument.
OZRI_OF_NUMBERS(ozriMagnitude_32fc32f_C1R, (ofNumbers<1, Magnitude>))
OZRI_OF_NUMBERS(ozriMagnitude_32fc32f_C3R, (ofNumbers<3, Magnitude>))
OZRI_OF_NUMBERS(ozriPhase_32fc32f_C1R, (ofNumbers<1, Phase>))
OZRI_OF_NUMBERS(ozriPhase_32fc32f_C3R, (ofNumbers<3, Phase>))
OZRI_OF_PACKED(ozriMagnitudePack_32f_C1R, (ofPacked<1, Magnitude>))
OZRI_OF_PACKED(ozriMagnitudePack_32f_C3R, (ofPacked<3, Magnitude>))
OZRI_OF_PACKED(ozriPhasePack_32f_C1R, (ofPacked<1, Phase>))
OZRI_OF_PACKED(ozriPhasePack_32f_C3R, (ofPacked<3, Phase>))
OZRI_FROM_POLAR(ozriPolarToCart_32fc_C1R, (fromPolar<1>))
OZRI_FROM_POLAR(ozriPolarToCart_32fc_C3R, (fromPolar<3>))

extern "C" Status ozriMagnitudePackGetBufferSize_32f(int32_t channels, RoiSize roiSize, int32_t* size) {
  return bufferSize(channels, roiSize, size);
}
// ofPacked() takes one row from the buffer for both; what Phase needs besides lies on the stack.
OZRI_ALIAS(ozriPhasePackGetBufferSize_32f, ozriMagnitudePackGetBufferSize_32f)
