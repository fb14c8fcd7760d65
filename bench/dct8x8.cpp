/*
 * Times 8x8 cosine transforms, forward and inverse, over as many blocks as fit an image. blocks
 * walks the image and gives each block its pixel position and its offset in packed storage.
 * Transforms between packed blocks use the offset alone, through close, while those that read or
 * write pixels use the position on that side.
 */
#include "bench/ratio.h"

namespace {

// Images as blocks: each has 64 elements without gaps.
template <class Block> void blocks(RoiSize size, Block block) {
  // i grows by 64 per block in the order of the walk, so packed blocks follow each other without
  // gaps. A remainder below 8 is skipped: a height of 100 gives 12 rows of blocks and leaves 4
  // lines.
  for (int y = 0, i = 0; y + 8 <= size.height; y += 8)
    for (int x = 0; x + 8 <= size.width; x += 8, i += 64) block(x, y, i);
}

}  // namespace

int main() {
  const bench::Image<float> floats, floatsTo;
  const bench::Image<int16_t> words, wordsTo;
  const bench::Image<uint8_t> bytes;
  auto close = [](const char* name, const auto& src, const auto& dst, auto transform) {
    // Plain pointers can be copied into the lambda; the images they point into outlive the call.
    const auto* from = src.data();
    auto* to = dst.data();
    bench::ratio(name, sizeof *from,
                 [=](RoiSize size) { blocks(size, [=](int, int, int i) { transform(from + i, to + i); }); });
  };
  close("DCT8x8Fwd_32f", floats, floatsTo, ozriDCT8x8Fwd_32f_C1);
  close("DCT8x8Inv_32f", floats, floatsTo, ozriDCT8x8Inv_32f_C1);
  close("DCT8x8Fwd_16s", words, wordsTo, ozriDCT8x8Fwd_16s_C1);
  close("DCT8x8Inv_16s", words, wordsTo, ozriDCT8x8Inv_16s_C1);
  close("DCT8x8Inv_4x4_16s", words, wordsTo, ozriDCT8x8Inv_4x4_16s_C1);
  close("DCT8x8To4x4Inv_16s", words, wordsTo, ozriDCT8x8To4x4Inv_16s_C1);
  bench::ratio("DCT8x8Fwd_8u16s", 2, [&](RoiSize size) {
    const int32_t step = bytes.step(size);
    const uint8_t* from = bytes.data();
    int16_t* to = wordsTo.data();
    // The step counts bytes, which for this type are also elements, so y * step + x finds the
    // block's first pixel.
    blocks(size, [=](int x, int y, int i) { ozriDCT8x8Fwd_8u16s_C1R(from + y * step + x, step, to + i); });
  });
  bench::ratio("DCT8x8Inv_16s8u", 1, [&](RoiSize size) {
    const int32_t step = bytes.step(size);
    // This overwrites the pixels that the forward case above reads, so swapping the two would
    // change its input.
    uint8_t* to = bytes.data();
    const int16_t* from = words.data();
    blocks(size, [=](int x, int y, int i) { ozriDCT8x8Inv_16s8u_C1R(from + i, to + y * step + x, step); });
  });
}
