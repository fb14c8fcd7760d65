/*
 * Laplace, high-pass and sharpening filters are timed against a copy of their destination, so the
 * second argument of `ratio` is channels times sample size: 3 for three bytes, 2 for 16 bits, 4
 * for a float. Sources and results are separate images, and one scratch buffer of 64 bytes a pixel
 * serves all the calls.
 */
#include "bench/ratio.h"

using bench::ratio;

int main() {
  bench::Image<uint8_t> bytes, byteResults, colours(3), colourResults(3), buffer(64);
  bench::Image<int16_t> words, wordResults;
  bench::Image<float> floats, floatResults;
  const uint8_t value[3] = {};
// The parameter `value` hides main's array of that name, so the three-channel call has to pass the
// array itself, where one-channel calls pass a plain 0.
#define CONTRAST(from, to, mask, value) AT(from, size), AT(to, size), size, mask, BorderReplicate, value, buffer.data()
  ratio("Laplace 8u C1 3x3", 1,
        [&](RoiSize size) { ozriFilterLaplaceBorder_8u_C1R(CONTRAST(bytes, byteResults, Mask3x3, 0)); });
  ratio("Laplace 8u C1 5x5", 1,
        [&](RoiSize size) { ozriFilterLaplaceBorder_8u_C1R(CONTRAST(bytes, byteResults, Mask5x5, 0)); });
  ratio("High-pass 8u C1 5x5", 1,
        [&](RoiSize size) { ozriFilterHipassBorder_8u_C1R(CONTRAST(bytes, byteResults, Mask5x5, 0)); });
  ratio("Sharpen 8u C3", 3,
        [&](RoiSize size) { ozriFilterSharpenBorder_8u_C3R(CONTRAST(colours, colourResults, Mask3x3, value)); });
  ratio("Laplace 16s C1 3x3", 2,
        [&](RoiSize size) { ozriFilterLaplaceBorder_16s_C1R(CONTRAST(words, wordResults, Mask3x3, 0)); });
  ratio("Laplace 32f C1 3x3", 4,
        [&](RoiSize size) { ozriFilterLaplaceBorder_32f_C1R(CONTRAST(floats, floatResults, Mask3x3, 0)); });
  ratio("Laplace 32f C1 5x5", 4,
        [&](RoiSize size) { ozriFilterLaplaceBorder_32f_C1R(CONTRAST(floats, floatResults, Mask5x5, 0)); });
}
