// Draws a sheet of small pictures, each made by functions of the library from one picture:
//   sheet SHEET.png [PICTURE.png]
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <vector>

#include "examples/rows.h"

// Turns one picture into a sheet of small labelled variants of it. main reads or draws the
// picture, fitted cuts and scales it to one tile, and a table of functions then fills the sheet
// row by row. Each function gets its own copy of the picture, so it may change it freely. A row
// has to be started before its function runs, because Sheet::add appends to the last row. Library
// calls go through MUST, which ends here: a status below StatusOk prints the text of the call and
// exits with 1, while one above it passes.
void must(Status status, const char* call) {
  if (status >= StatusOk) return;
  std::fprintf(stderr, "status %d of %s\n", static_cast<int>(status), call);
  std::exit(1);
}

namespace {

// A resize asks for the sizes of its specification and buffers, prepares the specification, and fills the destination.
Picture resized(Picture& from, RoiSize size, Interpolation method, bool antialiasing = false) {
  Picture to(size.width, size.height);
  int32_t specSize, initSize, bufferSize;
  // Antialiasing goes with InterpolationLinear alone: the switch below prepares no other method
  // for it, yet the flag also decides which function runs in the end.
  MUST(ozriResizeGetSize_8u(from.size, size, method, antialiasing, &specSize, &initSize));
  std::vector<char> spec(specSize), init(initSize);
  switch (method) {
    case InterpolationNearest:
      MUST(ozriResizeNearestInit_8u(from.size, size, spec.data()));
      break;
    case InterpolationSuper:
      MUST(ozriResizeSuperInit_8u(from.size, size, spec.data()));
      break;
    case InterpolationLinear:
      if (antialiasing)
        MUST(ozriResizeAntialiasingLinearInit(from.size, size, spec.data(), init.data()));
      else
        MUST(ozriResizeLinearInit_8u(from.size, size, spec.data()));
      break;
    case InterpolationLanczos:
      MUST(ozriResizeLanczosInit_8u(from.size, size, 3, spec.data(), init.data()));
      break;
    // Any method not named above is prepared as a cubic, in step with the last choice of function
    // further down.
    default:
      MUST(ozriResizeCubicInit_8u(from.size, size, 0, 0.5f, spec.data(), init.data()));
  }
  // This size is read from the specification, so it can be asked for only after the switch has
  // prepared that.
  MUST(ozriResizeGetBufferSize_8u(spec.data(), size, 3, &bufferSize));
  std::vector<char> buffer(bufferSize);
  const Point all{0, 0};
  // These two functions take no border arguments, so one function pointer can't serve them and the
  // other four.
  if (method == InterpolationNearest || method == InterpolationSuper) {
    auto* resize = method == InterpolationNearest ? ozriResizeNearest_8u_C3R : ozriResizeSuper_8u_C3R;
    MUST(resize(OF(from), OF(to), all, size, spec.data(), buffer.data()));
  } else {
    auto* resize = antialiasing                     ? ozriResizeAntialiasing_8u_C3R
                   : method == InterpolationLinear  ? ozriResizeLinear_8u_C3R
                   : method == InterpolationLanczos ? ozriResizeLanczos_8u_C3R
                                                    : ozriResizeCubic_8u_C3R;
    // The border repeats the edge pixels and needs no colour, hence the nullptr.
    MUST(resize(OF(from), OF(to), all, size, BorderReplicate, nullptr, spec.data(), buffer.data()));
  }
  return to;
}

// A picture for those who bring none: rings in green, between a ramp to the right in red and one down in blue.
Picture drawn() {
  // These have room for three channels, but red, green and blue serve as single planes: with a
  // step of one byte per pixel only the first third of each is used.
  Picture red(tile.width, tile.height), green = red, blue = red, picture = red;
  const int32_t step = tile.width;
  // The ramp climbs 255 / 200 = 1.275 a column, so the last column, 199, comes to about 254.
  MUST(ozriImageRamp_8u_C1R(red.data(), step, tile, 0, 255.f / tile.width, RampHorizontal));
  // Rings grow narrower outwards: these are the innermost of a large image, and not quite in the middle.
  const RoiSize large{4 * tile.width, 4 * tile.height};
  std::vector<uint8_t> rings(static_cast<size_t>(large.width) * large.height);
  MUST(ozriImageJaehne_8u_C1R(rings.data(), large.width, large));
  // The cut-out starts at row 8 * 150 / 5 = 240 and column 5 * 200 / 3 = 333 of the 800 by 600
  // image. Its middle, (400, 300), therefore lands at (67, 60) in the tile. Rows are divided
  // before they are multiplied by the width, which keeps the offset at the start of a row.
  const uint8_t* from = rings.data() + 8 * tile.height / 5 * large.width + 5 * tile.width / 3;
  MUST(ozriCopy_8u_C1R(from, large.width, green.data(), step, tile));
  // Starts at 255 and loses 1.7 a row, so that blue fades downwards to about 2.
  MUST(ozriImageRamp_8u_C1R(blue.data(), step, tile, 255, -255.f / tile.height, RampVertical));
  const uint8_t* const planes[] = {red.data(), green.data(), blue.data()};
  MUST(ozriCopy_8u_P3C3R(planes, step, OF(picture), tile));
  return picture;
}

// The middle of a picture in the proportions of a tile, in the size of one.
Picture fitted(Picture& from) {
  // The width follows from the height and is capped at what there is; the height then follows from
  // that width. A picture of 1920 by 1080 gives 1440 by 1080, one of 600 by 900 gives 600 by 450.
  // The 2 keeps a very flat or narrow picture from rounding to a side of 0, and the outer min
  // keeps the cut inside the picture.
  const int width = std::min(from.size.width, std::max(2, from.size.height * tile.width / tile.height));
  const int height = std::min(from.size.height, std::max(2, width * tile.height / tile.width));
  Picture middle(width, height);
  MUST(ozriCopy_8u_C3R(from.at((from.size.width - width) / 2, (from.size.height - height) / 2), from.step(), OF(middle),
                       middle.size));
  return resized(middle, tile, InterpolationLinear, true);
}

void drawMovement(Sheet& sheet, Picture original) {
  sheet.add("the picture", original);
  // One destination serves several calls: add takes its picture by value, so what is already on
  // the sheet doesn't change when this is overwritten.
  Picture picture = original;
  MUST(ozriMirror_8u_C3R(OF(original), OF(picture), tile, MirrorBothAxes));
  sheet.add("Mirror", picture);
  // With this order no channel keeps its place.
  const int32_t order[] = {2, 0, 1};
  MUST(ozriSwapChannels_8u_C3R(OF(original), OF(picture), tile, order));
  sheet.add("SwapChannels", picture);
  // Width and height change places, so this needs a picture of its own with another step; the size
  // passed below is still that of the source.
  Picture turned(tile.height, tile.width);
  MUST(ozriTranspose_8u_C3R(OF(original), OF(turned), tile));
  sheet.add("Transpose", turned);
  const int side = 30;
  // Only the inner 140 by 90 pixels are read. The 30 on each side are made up by the border
  // functions, and 30 + 140 + 30 fills the tile's 200 again.
  const RoiSize inner{tile.width - 2 * side, tile.height - 2 * side};
  MUST(ozriCopyMirrorBorder_8u_C3R(original.at(side, side), original.step(), inner, OF(picture), tile, side, side));
  sheet.add("CopyMirrorBorder", picture);
  MUST(ozriCopyReplicateBorder_8u_C3R(original.at(side, side), original.step(), inner, OF(picture), tile, side, side));
  sheet.add("CopyReplicateBorder", picture);
}

void drawTestImages(Sheet& sheet, Picture original) {
  Picture picture = original;
  // A fixed start instead of the time, and both noise calls are handed this same variable.
  uint32_t seed = 1;
  MUST(ozriImageJaehne_8u_C3R(OF(picture), tile));
  sheet.add("ImageJaehne", picture);
  MUST(ozriImageRamp_8u_C3R(OF(picture), tile, 0, 0.01f, RampBoth));
  sheet.add("ImageRamp", picture);
  // Noise is added in place, so the picture has to be fresh each time or the effects would pile
  // up.
  picture = original;
  MUST(ozriAddRandUniform_8u_C3IR(OF(picture), tile, 0, 120, &seed));
  sheet.add("AddRandUniform", picture);
  picture = original;
  MUST(ozriAddRandGauss_8u_C3IR(OF(picture), tile, 0, 40, &seed));
  sheet.add("AddRandGauss", picture);

  // To floats and back, with a curve in between that brightens what is dark.
  std::vector<float> values(original.pixels.size());
  // Steps count bytes, not values: 600 values of 4 bytes make 2400.
  const int32_t step = original.step() * static_cast<int32_t>(sizeof(float));
  // The range from 0 to 1 matters, as the square root maps it onto itself: black and white stay,
  // while 64 becomes 0.25, then 0.5, and comes back as 128.
  MUST(ozriScale_8u32f_C3R(OF(original), values.data(), step, tile, 0, 1));
  MUST(ozriSqrt_32f_C3IR(values.data(), step, tile));
  MUST(ozriScale_32f8u_C3R(values.data(), step, OF(picture), tile, 0, 1));
  sheet.add("Scale, Sqrt in 32f", picture);
}

void drawArithmetic(Sheet& sheet, Picture original) {
  Picture picture = original, mirrored = original;
  MUST(ozriMirror_8u_C3IR(OF(mirrored), tile, MirrorVerticalAxis));
  // The last argument is a power of two to divide by. With 1, the sum of 200 and 100 becomes 150
  // instead of running past 255.
  MUST(ozriAdd_8u_C3RSfs(OF(original), OF(mirrored), OF(picture), tile, 1));
  sheet.add("Add, halved", picture);
  MUST(ozriSub_8u_C3RSfs(OF(original), OF(mirrored), OF(picture), tile, 0));
  sheet.add("Sub", picture);
  // Dividing by 2^8 brings the largest product, 255 * 255 = 65025, back to 254.
  MUST(ozriMul_8u_C3RSfs(OF(original), OF(mirrored), OF(picture), tile, 8));
  sheet.add("Mul", picture);
  // Keeps the two highest bits, which leaves four levels for each channel: 200 becomes 192.
  const uint8_t bits[3] = {0xC0, 0xC0, 0xC0};
  MUST(ozriAndC_8u_C3R(OF(original), bits, OF(picture), tile));
  sheet.add("AndC", picture);
  // Where the picture is brighter than its mirror image it shows, elsewhere the mirror image does.
  std::vector<uint8_t> mask(static_cast<size_t>(tile.width) * tile.height);
  MUST(ozriCompare_8u_C3R(OF(original), OF(mirrored), mask.data(), tile.width, tile, CmpGreaterEq));
  // The masked copy leaves pixels alone where the mask is 0, so the mirror image has to be there
  // first.
  picture = mirrored;
  MUST(ozriCopy_8u_C3MR(OF(original), OF(picture), tile, mask.data(), tile.width));
  sheet.add("Compare, masked Copy", picture);
  // Each channel is judged by itself: below 128 it becomes 0, above it 255, and exactly 128 stays.
  const uint8_t middle[3] = {128, 128, 128}, dark[3] = {0, 0, 0}, light[3] = {255, 255, 255};
  MUST(ozriThreshold_LTValGTVal_8u_C3R(OF(original), OF(picture), tile, middle, dark, middle, light));
  sheet.add("Threshold", picture);
}

// Bars of red, green and blue, each as high as its bin is full. Peaks are cut off, or one would press all others down.
Picture histogramOf(Picture& original) {
  constexpr int count = 16;
  // The upper bound lies outside the last bin, so it takes 256 to count the value 255. Every bin
  // is 16 values wide.
  const float lower[3] = {0, 0, 0}, upper[3] = {256, 256, 256};
  // Levels are the edges of bins, one more than there are bins.
  const int32_t levels[3] = {count + 1, count + 1, count + 1};
  int32_t specSize, bufferSize;
  MUST(ozriHistogramGetBufferSize(DataType8u, tile, levels, 3, 1, &specSize, &bufferSize));
  std::vector<int32_t> block(specSize / 4), red(count), green(count), blue(count);
  std::vector<char> buffer(bufferSize);
  auto* spec = reinterpret_cast<HistogramSpec*>(block.data());
  MUST(ozriHistogramUniformInit(DataType8u, lower, upper, levels, 3, spec));
  int32_t* const bins[3] = {red.data(), green.data(), blue.data()};
  MUST(ozriHistogram_8u_C3R(OF(original), tile, bins, spec, buffer.data()));

  // The pixels start at 0, so the background is black and only the bars need drawing.
  Picture bars(tile.width, tile.height);
  // A bin has 200 / 16 = 12 columns, 4 for each colour. The mean is what a bin would hold if all
  // were equally full: 30000 / 16 = 1875.
  const int third = tile.width / count / 3, mean = tile.width * tile.height / count;
  for (int c = 0; c < 3; ++c) {
    for (int i = 0; i < count; ++i) {
      // Four times the mean reaches the top: 7500 pixels or more give a bar of 150 rows, 1875 give
      // 37.
      const int height = std::min(bins[c][i], 4 * mean) * tile.height / (4 * mean);
      // Multiplying before dividing spreads the rounding over the width. The last blue bar starts
      // at 187 + 8 = 195 and ends at 198, inside the picture.
      const int x = i * tile.width / count + c * third;
      // A height of 0 would point at row 150, below the last one. Adding c to the address picks
      // the channel that is set; the other two keep their values.
      if (height > 0) MUST(ozriSet_8u_C3CR(255, bars.at(x, tile.height - height) + c, bars.step(), {third, height}));
    }
  }
  return bars;
}

void drawStatistics(Sheet& sheet, Picture original) {
  sheet.add("Histogram", histogramOf(original));
  Picture picture = original, rings = original;
  MUST(ozriImageJaehne_8u_C3R(OF(rings), tile));
  // The rings have an opacity of 100 / 255, so about 39 percent of them shows over 61 percent of
  // the picture.
  MUST(ozriAlphaCompC_8u_C3R(OF(rings), 100, OF(original), 255, OF(picture), tile, AlphaOver));
  sheet.add("AlphaCompC, over", picture);

  // The smallest and the largest value of every block, back in the size of the picture.
  const RoiSize block{8, 8}, blocks{(tile.width + 7) / 8, (tile.height + 7) / 8};
  std::vector<uint8_t> grey(static_cast<size_t>(tile.width) * tile.height),
      map(static_cast<size_t>(blocks.width) * blocks.height);
  // Starting one byte in makes the copy of the first channel take green.
  MUST(ozriCopy_8u_C3C1R(original.data() + 1, original.step(), grey.data(), tile.width, tile));
  // One of the two maps is declined with nullptr and a step of 0; the other is what gets drawn.
  MUST(ozriBlockMinMax_8u_C1R(grey.data(), tile.width, tile, nullptr, 0, map.data(), blocks.width, block, nullptr,
                              nullptr));
  Picture small(blocks.width, blocks.height);
  MUST(ozriDup_8u_C1C3R(map.data(), blocks.width, OF(small), blocks));
  sheet.add("BlockMinMax", resized(small, tile, InterpolationNearest));

  // A curve through four levels makes dark and light values change places.
  const int32_t levels[] = {0, 85, 170, 256}, values[] = {255, 60, 200, 0}, counts[] = {4, 4, 4};
  const int32_t *levelsOf[] = {levels, levels, levels}, *valuesOf[] = {values, values, values};
  int32_t specSize;
  MUST(ozriLUT_GetSize(InterpolationCubicBC, DataType8u, LayoutC3, tile, counts, &specSize));
  std::vector<char> spec(specSize);
  auto* lut = reinterpret_cast<LutSpec*>(spec.data());
  MUST(ozriLUT_Init_8u(InterpolationCubicBC, LayoutC3, tile, valuesOf, levelsOf, counts, lut));
  MUST(ozriLUT_8u_C3R(OF(original), OF(picture), tile, lut));
  sheet.add("LUT, cubic", picture);
}

void drawResizes(Sheet& sheet, Picture original) {
  // Sides round down to 25 by 18, so the enlargement is 8 times across and slightly more down.
  const RoiSize eighth{tile.width / 8, tile.height / 8};
  Picture part(eighth.width, eighth.height);
  MUST(ozriCopy_8u_C3R(original.at(tile.width / 2, tile.height / 2), original.step(), OF(part), eighth));
  sheet.add("ResizeNearest, 8 times", resized(part, tile, InterpolationNearest));
  sheet.add("ResizeLinear", resized(part, tile, InterpolationLinear));
  sheet.add("ResizeCubic", resized(part, tile, InterpolationCubicBC));
  sheet.add("ResizeLanczos", resized(part, tile, InterpolationLanczos));
  // A quarter of the size, with its pixels enlarged.
  const RoiSize quarter{tile.width / 4, tile.height / 4};
  Picture small = resized(original, quarter, InterpolationSuper);
  sheet.add("ResizeSuper, a quarter", resized(small, tile, InterpolationNearest));
  small = resized(original, quarter, InterpolationLinear, true);
  sheet.add("ResizeAntialiasing", resized(small, tile, InterpolationNearest));
}

}  // namespace

int main(int argc, char** argv) {
  // The first argument is the file to write, the second, if given, the one to read.
  if (argc < 2) {
    std::fprintf(stderr, "sheet SHEET.png [PICTURE.png]\n");
    return 2;
  }
  Picture given = argc > 2 ? readPng(argv[2]) : drawn();
  const Picture original = fitted(given);
  const struct {
    const char* title;
    void (*draw)(Sheet& sheet, Picture original);
  } rows[] = {{"Pixels in other places", drawMovement},
              {"Test images, noise, other types", drawTestImages},
              {"Arithmetic", drawArithmetic},
              {"Statistics, blending, tables", drawStatistics},
              {"Other sizes", drawResizes},
              {"Filters", drawFilters},
              {"Edges and shapes", drawEdges},
              {"Warps", drawWarps},
              {"Transforms and matching", drawTransforms}};
  Sheet sheet(tile);
  for (const auto& row : rows) {
    sheet.startRow(row.title);
    row.draw(sheet, original);
  }
  // writePng takes a reference that isn't const, so the result needs a name.
  Picture all = sheet.draw();
  writePng(all, argv[1]);
}
