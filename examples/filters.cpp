// Pictures of functions that look at neighbours. All of them ask for the size of a work buffer first.
#include <vector>

#include "examples/rows.h"

namespace {

const uint8_t* const noValue = nullptr;  // for constant borders only

// Works on its own copy, since the parameter is passed by value and the noise goes in place. The
// seed starts at 1 on each call and doesn't carry over from earlier ones.
Picture noisy(Picture picture) {
  uint32_t seed = 1;
  MUST(ozriAddRandGauss_8u_C3IR(OF(picture), tile, 0, 30, &seed));
  return picture;
}

// A grey picture, from the values of a plane.
Picture grey(const std::vector<uint8_t>& plane) {
  // The plane has no padding: its step is tile.width bytes, so it must hold tile.width *
  // tile.height values.
  Picture picture(tile.width, tile.height);
  MUST(ozriDup_8u_C1C3R(plane.data(), tile.width, OF(picture), tile));
  return picture;
}
// Starting one byte into the first pixel makes the copy pick up channel 1 of every pixel instead
// of channel 0. The plane comes back without padding, as grey() expects it.
std::vector<uint8_t> greenOf(Picture& picture) {
  std::vector<uint8_t> plane(static_cast<size_t>(tile.width) * tile.height);
  MUST(ozriCopy_8u_C3C1R(picture.data() + 1, picture.step(), plane.data(), tile.width, tile));
  return plane;
}

}  // namespace

// Each filter goes through the same round: ask for the size, fit the buffer, filter into picture,
// add it to the sheet. picture is overwritten every time, while spoilt stays as the common source.
void drawFilters(Sheet& sheet, Picture original) {
  Picture picture = original, spoilt = noisy(original);
  sheet.add("with noise", spoilt);
  int32_t size, specSize;

  const RoiSize five{5, 5};
  MUST(ozriFilterBoxBorderGetBufferSize(tile, five, DataType8u, 3, &size));
  std::vector<uint8_t> buffer(size);
  MUST(ozriFilterBoxBorder_8u_C3R(OF(spoilt), OF(picture), tile, five, BorderReplicate, noValue, buffer.data()));
  sheet.add("FilterBox", picture);

  MUST(ozriFilterMedianBorderGetBufferSize(tile, five, DataType8u, 3, &size));
  // resize may move the storage, so buffer.data() is taken afresh in every call and never kept.
  buffer.resize(size);
  MUST(ozriFilterMedianBorder_8u_C3R(OF(spoilt), OF(picture), tile, five, BorderReplicate, noValue, buffer.data()));
  sheet.add("FilterMedian", picture);

  // Two sizes come back: one for the spec, which Init fills and the filter then reads, and one for
  // scratch memory. Init must get the same tile, type, channels and other settings as this call,
  // or the sizes don't hold.
  MUST(ozriFilterBilateralBorderGetBufferSize(BilateralGaussian, tile, 4, DataType8u, 3, NormL1, &specSize, &size));
  std::vector<char> block(specSize);
  buffer.resize(size);
  // Points into block, so it is valid only until block is resized for the relief's spec below.
  auto* bilateral = reinterpret_cast<BilateralBorderSpec*>(block.data());
  MUST(ozriFilterBilateralBorderInit(BilateralGaussian, tile, 4, DataType8u, 3, NormL1, 10000, 9, bilateral));
  MUST(ozriFilterBilateralBorder_8u_C3R(OF(spoilt), OF(picture), tile, BorderReplicate, noValue, bilateral,
                                        buffer.data()));
  sheet.add("FilterBilateral", picture);

  MUST(ozriFilterWienerGetBufferSize(tile, five, 3, &size));
  buffer.resize(size);
  // It reads two pixels more on every side.
  Picture framed(tile.width + 4, tile.height + 4);
  // The picture lands at (2, 2), and the 4 extra columns and rows leave 2 on each side. With the
  // anchor in the middle of the 5 x 5 mask, the last pixel reaches column tile.width + 3, which is
  // the last one of framed.
  MUST(ozriCopyReplicateBorder_8u_C3R(OF(spoilt), tile, OF(framed), framed.size, 2, 2));
  float noise[3] = {0.01f, 0.01f, 0.01f};
  MUST(ozriFilterWiener_8u_C3R(framed.at(2, 2), framed.step(), OF(picture), tile, five, {2, 2}, noise, buffer.data()));
  sheet.add("FilterWiener", picture);

  // A kernel of one's own: light from the upper left.
  const int16_t relief[9] = {-2, -1, 0, -1, 1, 1, 0, 1, 2};
  // The relief's taps add up to 1 and the divisor is 1, so even areas keep their value: 100 all
  // around gives 100 again. Only differences between neighbours show.
  MUST(ozriFilterBorderGetSize({3, 3}, tile, DataType8u, DataType16s, 3, &specSize, &size));
  block.resize(specSize);
  buffer.resize(size);
  auto* kernel = reinterpret_cast<FilterBorderSpec*>(block.data());
  MUST(ozriFilterBorderInit_16s(relief, {3, 3}, 1, DataType8u, 3, RoundNearestEven, kernel));
  MUST(ozriFilterBorder_8u_C3R(OF(original), OF(picture), tile, BorderReplicate, noValue, kernel, buffer.data()));
  sheet.add("Filter, a relief", picture);
}

// Here the source is the picture without noise. The first three filters work on all channels; the
// later ones yield a single plane, which grey() turns back into a picture for the sheet.
void drawEdges(Sheet& sheet, Picture original) {
  Picture picture = original;
  int32_t size;
  const RoiSize seven{7, 7};
  MUST(ozriFilterMaxBorderGetBufferSize(tile, seven, DataType8u, 3, &size));
  std::vector<uint8_t> buffer(size);
  MUST(ozriFilterMaxBorder_8u_C3R(OF(original), OF(picture), tile, seven, BorderReplicate, noValue, buffer.data()));
  sheet.add("FilterMax", picture);

  MUST(ozriFilterSharpenBorderGetBufferSize(tile, Mask3x3, DataType8u, DataType8u, 3, &size));
  buffer.resize(size);
  MUST(ozriFilterSharpenBorder_8u_C3R(OF(original), OF(picture), tile, Mask3x3, BorderReplicate, noValue,
                                      buffer.data()));
  sheet.add("FilterSharpen", picture);

  MUST(ozriFilterLaplaceBorderGetBufferSize(tile, Mask3x3, DataType8u, DataType8u, 3, &size));
  buffer.resize(size);
  MUST(ozriFilterLaplaceBorder_8u_C3R(OF(original), OF(picture), tile, Mask3x3, BorderReplicate, noValue,
                                      buffer.data()));
  sheet.add("FilterLaplace", picture);

  // How much the picture changes.
  std::vector<int16_t> slope(static_cast<size_t>(tile.width) * tile.height);
  // Each of the three steps that write to plane replaces it as a whole, so only its size matters
  // here.
  std::vector<uint8_t> plane = greenOf(original);
  const uint8_t black[3] = {};
  MUST(ozriGradientVectorGetBufferSize(tile, Mask3x3, DataType8u, 3, &size));
  buffer.resize(size);
  // Steps count bytes, hence 2 * tile.width for 16-bit elements. Of the outputs only slope is
  // given memory; the others are null with step 0.
  MUST(ozriGradientVectorSobel_8u16s_C3C1R(OF(original), nullptr, 0, nullptr, 0, slope.data(), 2 * tile.width, nullptr,
                                           0, tile, Mask3x3, NormL2, BorderReplicate, black, buffer.data()));
  // grey() takes 8-bit values, so the slopes have to be narrowed first.
  MUST(ozriConvert_16s8u_C1R(slope.data(), 2 * tile.width, plane.data(), tile.width, tile));
  sheet.add("GradientVectorSobel", grey(plane));

  // A separate plane, because the next two functions both read green and write to plane.
  const std::vector<uint8_t> green = greenOf(original);
  const RoiSize mask{15, 15};
  MUST(ozriThresholdAdaptiveBoxGetBufferSize(tile, mask, DataType8u, 1, &size));
  buffer.resize(size);
  MUST(ozriThresholdAdaptiveBox_8u_C1R(green.data(), tile.width, plane.data(), tile.width, tile, mask, 2, 255, 0,
                                       BorderReplicate, 0, buffer.data()));
  sheet.add("ThresholdAdaptiveBox", grey(plane));

  // This one takes no work buffer, so no size is asked for.
  MUST(ozriLBPImageMode3x3_8u_C1R(green.data(), tile.width, plane.data(), tile.width, tile, 1, BorderReplicate, 0));
  sheet.add("LBPImageMode3x3", grey(plane));
}
