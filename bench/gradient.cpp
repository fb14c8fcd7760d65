/*
 * Sobel filters with one output are timed first, then kernels that also write derivatives or
 * angles. Each lambda runs at the sizes `ratio` steps through, on images allocated once for the
 * largest of them.
 */
#include "bench/ratio.h"

using bench::ratio;

int main() {
  bench::Image<uint8_t> bytes, colours(3), buffer(64);
  bench::Image<int16_t> words, across, down, lengths;
  bench::Image<float> floats, floatLengths, angles;
  const uint8_t value[3] = {};
// Expands inside a lambda, since it takes `size` from the parameter there and the scratch `buffer`
// from main.
#define SOBEL(from, to, mask, norm) AT(from, size), AT(to, size), size, mask, norm, BorderReplicate, 0, buffer.data()
  ratio("Length 8u16s 3x3", 2,
        [&](RoiSize size) { ozriFilterSobel_8u16s_C1R(SOBEL(bytes, lengths, Mask3x3, NormL2)); });
  ratio("Length 8u16s 3x3, L1", 2,
        [&](RoiSize size) { ozriFilterSobel_8u16s_C1R(SOBEL(bytes, lengths, Mask3x3, NormL1)); });
  ratio("Length 8u16s 5x5", 2,
        [&](RoiSize size) { ozriFilterSobel_8u16s_C1R(SOBEL(bytes, lengths, Mask5x5, NormL2)); });
  ratio("Length 16s32f 3x3", 4,
        [&](RoiSize size) { ozriFilterSobel_16s32f_C1R(SOBEL(words, floatLengths, Mask3x3, NormL2)); });
  ratio("Length 32f 3x3", 4,
        [&](RoiSize size) { ozriFilterSobel_32f_C1R(SOBEL(floats, floatLengths, Mask3x3, NormL2)); });
  ratio("All four, 8u16s C1 3x3", 2, [&](RoiSize size) {
    // Writes three 16-bit images and one of floats, 10 bytes a pixel, while the copy moves 2: the
    // ratio is against a single plane.
    ozriGradientVectorSobel_8u16s_C1R(AT(bytes, size), AT(across, size), AT(down, size), AT(lengths, size),
                                      AT(angles, size), size, Mask3x3, NormL2, BorderReplicate, 0, buffer.data());
  });
  ratio("Both derivatives, 8u16s C3", 2, [&](RoiSize size) {
    // The null pointers with steps of 0 stand where the call above passes lengths and angles.
    ozriGradientVectorSobel_8u16s_C3C1R(AT(colours, size), AT(across, size), AT(down, size), nullptr, 0, nullptr, 0,
                                        size, Mask3x3, NormL2, BorderReplicate, value, buffer.data());
  });
}
