/*
 * Times the reordering of channels between and within images, and the copying of one channel into
 * three or four.
 */
#include "bench/ratio.h"

using bench::ratio;

int main() {
  bench::Image<uint8_t> a, a3(3), b3(3), a4(4), b4(4);
  bench::Image<uint16_t> s3(3), t3(3), s4(4), t4(4);
  bench::Image<float> f3(3), g3(3), f4(4), g4(4);
  // reversed swaps the first and third channels. Its 3 names no channel of a three-channel source,
  // so the fourth is filled with 7, while the 4 in kept leaves the destination's fourth channel as
  // it was.
  const int32_t reversed[] = {2, 1, 0, 3}, kept[] = {2, 1, 0, 4};

// form is pasted into both the label and the function's name, so bytes and the images have to
// agree with it: 8u_C4C3 writes 3 bytes per pixel.
#define SWAP(form, bytes, src, dst)   \
  ratio("SwapChannels " #form, bytes, \
        [&](RoiSize size) { ozriSwapChannels_##form##R(AT(src, size), AT(dst, size), size, reversed); })
  SWAP(8u_C3, 3, a3, b3);
  SWAP(8u_C4, 4, a4, b4);
  SWAP(8u_AC4, 4, a4, b4);
  SWAP(8u_C4C3, 3, a4, b3);
  SWAP(16u_C3, 6, s3, t3);
  SWAP(16u_C4, 8, s4, t4);
  SWAP(32f_C3, 12, f3, g3);
  SWAP(32f_C4, 16, f4, g4);
  ratio("SwapChannels 8u_C3C4, filled", 4,
        [&](RoiSize size) { ozriSwapChannels_8u_C3C4R(AT(a3, size), AT(b4, size), size, reversed, 7); });
  ratio("SwapChannels 8u_C3C4, kept", 4,
        [&](RoiSize size) { ozriSwapChannels_8u_C3C4R(AT(a3, size), AT(b4, size), size, kept, 7); });
  ratio("SwapChannels 8u_C3I", 3, [&](RoiSize size) { ozriSwapChannels_8u_C3IR(AT(b3, size), size, reversed); });
  ratio("SwapChannels 8u_C4I", 4, [&](RoiSize size) { ozriSwapChannels_8u_C4IR(AT(b4, size), size, reversed); });
  ratio("Dup 8u_C1C3", 3, [&](RoiSize size) { ozriDup_8u_C1C3R(AT(a, size), AT(b3, size), size); });
  ratio("Dup 8u_C1C4", 4, [&](RoiSize size) { ozriDup_8u_C1C4R(AT(a, size), AT(b4, size), size); });
}
