/*
 * Times Sobel, Scharr and Roberts filters on bytes, 16-bit integers and floats, with replicated
 * borders. The cases differ in function, images and mask size; the rest of the argument list comes
 * from one macro.
 */
#include "bench/ratio.h"

using bench::ratio;

int main() {
  // The scratch buffer is an image of 64 byte channels, so it offers 64 bytes per pixel. All cases
  // share it.
  bench::Image<uint8_t> bytes, buffer(64);
  bench::Image<int16_t> words, wordResults;
  bench::Image<float> floats, floatResults;
// Takes size and buffer from the surrounding scope, so it has to be used inside a lambda that has
// a parameter named size.
#define DERIVATIVE(from, to, mask) AT(from, size), AT(to, size), size, mask, BorderReplicate, 0, buffer.data()
  ratio("Sobel 8u16s 3x3", 2,
        [&](RoiSize size) { ozriFilterSobelVertBorder_8u16s_C1R(DERIVATIVE(bytes, wordResults, Mask3x3)); });
  ratio("Sobel 8u16s 5x5", 2,
        [&](RoiSize size) { ozriFilterSobelVertBorder_8u16s_C1R(DERIVATIVE(bytes, wordResults, Mask5x5)); });
  ratio("Scharr 8u16s 3x3, horizontal", 2,
        [&](RoiSize size) { ozriFilterScharrHorizMaskBorder_8u16s_C1R(DERIVATIVE(bytes, wordResults, Mask3x3)); });
  ratio("Roberts 8u16s", 2,
        [&](RoiSize size) { ozriFilterRobertsDownBorder_8u16s_C1R(DERIVATIVE(bytes, wordResults, Mask3x3)); });
  ratio("Sobel 16s 3x3", 2,
        [&](RoiSize size) { ozriFilterSobelVertBorder_16s_C1R(DERIVATIVE(words, wordResults, Mask3x3)); });
  ratio("Sobel 32f 3x3", 4,
        [&](RoiSize size) { ozriFilterSobelVertBorder_32f_C1R(DERIVATIVE(floats, floatResults, Mask3x3)); });
  ratio("Sobel 32f 5x5", 4,
        [&](RoiSize size) { ozriFilterSobelVertBorder_32f_C1R(DERIVATIVE(floats, floatResults, Mask5x5)); });
}
