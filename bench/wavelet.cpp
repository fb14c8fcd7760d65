/*
 * Times one level of a wavelet transform and its inverse on floats, for one and for three
 * channels. The forward transform splits image into four bands, a to d, and the inverse reads the
 * bands and writes to image. Each has a specification of its own, while both work in the same
 * buffer.
 */
#include <vector>

#include "bench/ratio.h"

// Filters of 9 and 7 taps, as pictures are compressed with.
int main() {
  // Both filters are symmetric, and their anchors, 4 and 3, are the middle taps. low adds up to
  // about 1 and high to about 0, so high answers a flat picture with almost nothing.
  const float low[9] = {0.027f, -0.017f, -0.078f, 0.267f, 0.603f, 0.267f, -0.078f, -0.017f, 0.027f};
  const float high[7] = {0.091f, -0.058f, -0.591f, 1.115f, -0.591f, -0.058f, 0.091f};
  for (int channels : {1, 3}) {
    const bench::Image<float> image(channels), a(channels), b(channels), c(channels), d(channels);
    int32_t specSize, bufferSize;
    ozriWTFwdGetSize_32f(channels, 9, 4, 7, 3, &specSize, &bufferSize);
    std::vector<char> spec(specSize), back(2 * specSize), buffer(bufferSize);
    (channels == 1 ? ozriWTFwdInit_32f_C1R : ozriWTFwdInit_32f_C3R)(spec.data(), low, 9, 4, high, 7, 3);
    (channels == 1 ? ozriWTInvInit_32f_C1R : ozriWTInvInit_32f_C3R)(back.data(), low, 9, 4, high, 7, 3);
    // The border lies in the image: a few pixels less are transformed.
    auto inner = [=](const bench::Image<float>& from, int32_t step) { return from.data() + 4 * (step / 4 + channels); };
    // A band pixel stands for two of the image each way, so a width of 640 gives 316 and uses 632.
    // That leaves 4 pixels at either side, as far as 9 taps reach from their middle.
    auto half = [](RoiSize size) { return RoiSize{size.width / 2 - 4, size.height / 2 - 4}; };
    bench::ratio(channels == 1 ? "WTFwd_32f_C1" : "WTFwd_32f_C3", 4 * channels, [&](RoiSize size) {
      const int32_t step = image.step(size), to = a.step(half(size));
      (channels == 1 ? ozriWTFwd_32f_C1R : ozriWTFwd_32f_C3R)(inner(image, step), step, a.data(), to, b.data(), to,
                                                              c.data(), to, d.data(), to, half(size), spec.data(),
                                                              buffer.data());
    });
    bench::ratio(channels == 1 ? "WTInv_32f_C1" : "WTInv_32f_C3", 4 * channels, [&](RoiSize size) {
      // The bands are width / 2 - 4 wide and begin 4 pixels in, so the 8 added here leave 8 pixels
      // after them.
      const int32_t to = image.step(size), step = a.step({size.width / 2 + 8, size.height});
      (channels == 1 ? ozriWTInv_32f_C1R : ozriWTInv_32f_C3R)(inner(a, step), step, inner(b, step), step,
                                                              inner(c, step), step, inner(d, step), step, half(size),
                                                              image.data(), to, back.data(), buffer.data());
    });
  }
}
