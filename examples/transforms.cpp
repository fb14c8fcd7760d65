// What spectra, wavelets and windows look like, and a blurred picture restored.
#include <algorithm>
#include <cmath>
#include <vector>

#include "examples/rows.h"

namespace {

// Shows the green channel of a picture as a spectrum, as wavelet bands, under a window, blurred
// and restored, and as a map of likeness. drawTransforms gets the floats once from floatsOf, hands
// them to every step, and grey makes pictures of the results. These planes have the size of a tile
// with rows back to back, so one step in bytes, 200 * 4 = 800, and one count of pixels serve them
// all. Each library function is first asked for the size of its memory, and those with a
// specification or state have it prepared before they run.
constexpr int32_t floatStep = tile.width * static_cast<int32_t>(sizeof(float));
constexpr size_t pixels = static_cast<size_t>(tile.width) * tile.height;

std::vector<float> floatsOf(Picture& picture) {
  std::vector<uint8_t> green(pixels);
  std::vector<float> values(pixels);
  // The offset of one byte selects green; values keep their range from 0 to 255.
  MUST(ozriCopy_8u_C3C1R(picture.data() + 1, picture.step(), green.data(), tile.width, tile));
  MUST(ozriConvert_8u32f_C1R(green.data(), tile.width, values.data(), floatStep, tile));
  return values;
}

Picture grey(const std::vector<float>& values) {
  std::vector<uint8_t> plane(pixels);
  Picture picture(tile.width, tile.height);
  MUST(ozriConvert_32f8u_C1R(values.data(), floatStep, plane.data(), tile.width, tile, RoundNearestEven));
  MUST(ozriDup_8u_C1C3R(plane.data(), tile.width, OF(picture), tile));
  return picture;
}

// The logarithm of how strong each frequency is, the lowest in the upper left corner.
Picture spectrumOf(const std::vector<float>& values) {
  int32_t specSize, initSize, bufferSize, magnitudeSize;
  MUST(ozriDFTGetSize_R_32f(tile, FftNormBySqrtN, HintNone, &specSize, &initSize, &bufferSize));
  MUST(ozriMagnitudePackGetBufferSize_32f(1, tile, &magnitudeSize));
  // The transform and the magnitude run one after the other and share a buffer, so it has the
  // larger of both sizes.
  std::vector<char> spec(specSize), init(initSize), buffer(std::max(bufferSize, magnitudeSize));
  // The spectrum of real values is symmetric, which is why it fits, packed, into as many floats as
  // there are pixels.
  std::vector<float> packed(pixels), strength(pixels);
  MUST(ozriDFTInit_R_32f(tile, FftNormBySqrtN, HintNone, spec.data(), init.data()));
  MUST(ozriDFTFwd_RToPack_32f_C1R(values.data(), floatStep, packed.data(), floatStep, spec.data(), buffer.data()));
  MUST(ozriMagnitudePack_32f_C1R(packed.data(), floatStep, strength.data(), floatStep, tile, buffer.data()));
  // Adding 1 keeps the logarithm of 0 away. A strength of 1 becomes 21 and one of 1000 becomes
  // 207, so weak frequencies show beside strong ones.
  for (float& v : strength) v = 30 * std::log(1 + v);
  return grey(strength);
}

// Four pictures of half the size: the means of neighbours, and their differences each way.
Picture waveletOf(const std::vector<float>& values) {
  // One filter gives the mean of two neighbours, the other half their difference: 5 and 3 give 4
  // and, but for the sign, 1.
  const float low[2] = {0.5f, 0.5f}, high[2] = {0.5f, -0.5f};
  int32_t specSize, bufferSize;
  MUST(ozriWTFwdGetSize_32f(1, 2, 1, 2, 1, &specSize, &bufferSize));
  std::vector<char> spec(specSize), buffer(bufferSize);
  MUST(ozriWTFwdInit_32f_C1R(spec.data(), low, 2, 1, high, 2, 1));
  std::vector<float> bands(pixels);
  const RoiSize half{tile.width / 2, tile.height / 2};
  // The four bands are quadrants of one plane, starting at 0, 100, 15000 and 15100. All use the
  // step of the whole plane, so the result is already laid out as a picture.
  float *upper = bands.data(), *lower = upper + half.height * tile.width;
  MUST(ozriWTFwd_32f_C1R(values.data(), floatStep, upper, floatStep, upper + half.width, floatStep, lower, floatStep,
                         lower + half.width, floatStep, half, spec.data(), buffer.data()));
  // Differences may be negative, so outside the upper left quadrant 0 is moved to middle grey and
  // the rest made four times stronger: -10 becomes 88. The means stay as they are.
  for (int y = 0; y < tile.height; ++y)
    for (int x = 0; x < tile.width; ++x)
      if (x >= half.width || y >= half.height) bands[y * tile.width + x] = 128 + 4 * bands[y * tile.width + x];
  return grey(bands);
}

}  // namespace

void drawTransforms(Sheet& sheet, Picture original) {
  const std::vector<float> values = floatsOf(original);
  sheet.add("DFT, MagnitudePack", spectrumOf(values));
  sheet.add("WTFwd", waveletOf(values));

  Picture picture = original;
  int32_t size;
  MUST(ozriWinHammingGetBufferSize(DataType32f, tile, &size));
  std::vector<char> buffer(size);
  std::vector<float> result(pixels);
  MUST(ozriWinHamming_32f_C1R(values.data(), floatStep, result.data(), floatStep, tile, buffer.data()));
  sheet.add("WinHamming", grey(result));

  // A blur along the rows, and what brings the picture back.
  constexpr int side = 9;
  float smear[side * side] = {};
  // Only the middle row, 4, is filled. Its nine weights add up to 1, which keeps the brightness.
  std::fill_n(smear + side * (side / 2), side, 1.f / side);
  // Where the kernel lies wholly inside the picture there are 192 by 142 results.
  const RoiSize inner{tile.width - side + 1, tile.height - side + 1}, kernel{side, side};
  MUST(ozriConvGetBufferSize(tile, kernel, DataType32f, 1, AlgShapeValid, &size));
  buffer.resize(size);
  // Both start as zeros, so the 8 columns and 8 rows that get no result stay black.
  std::vector<float> blurred(pixels), restored(pixels);
  MUST(ozriConv_32f_C1R(values.data(), floatStep, tile, smear, side * 4, kernel, blurred.data(), floatStep,
                        AlgShapeValid, buffer.data()));
  sheet.add("Conv", grey(blurred));
  MUST(ozriDeconvLRGetSize_32f(1, side, tile, &size));
  std::vector<char> state(size);
  // The kernel has to be the one that blurred, or the iterations would undo something else.
  MUST(ozriDeconvLRInit_32f_C1R(state.data(), smear, side, tile, 1e-4f));
  // Restricted to inner, as blurred holds no results beyond it.
  MUST(ozriDeconvLR_32f_C1R(blurred.data(), floatStep, restored.data(), floatStep, inner, 30, state.data()));
  sheet.add("DeconvLR", grey(restored));

  // How like its middle the picture is in each place.
  const RoiSize part{24, 24};
  // Row 63, column 88. The pattern is a view into values rather than a copy, so it keeps the step
  // of the whole picture.
  const float* middle = values.data() + (tile.height - part.height) / 2 * tile.width + (tile.width - part.width) / 2;
  // One number carries both choices. The shape gives a result for each pixel, which is what
  // likeness has room for.
  const int32_t method = AlgNormCoefficient + AlgShapeSame;
  MUST(ozriCrossCorrNormGetBufferSize(tile, part, method, &size));
  buffer.resize(size);
  std::vector<float> likeness(pixels);
  MUST(ozriCrossCorrNorm_32f_C1R(values.data(), floatStep, tile, middle, floatStep, part, likeness.data(), floatStep,
                                 method, buffer.data()));
  // The coefficient is 1 for a perfect match, which becomes white.
  for (float& v : likeness) v *= 255;
  sheet.add("CrossCorrNorm", grey(likeness));
}
