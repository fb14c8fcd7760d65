/*
 * Mirroring is timed about different axes, first from one image to another and then in place. The
 * in-place rows work on what earlier rows left in `b`, `b3`, `b4` and `g4`, and each call turns
 * the image over again.
 */
#include "bench/ratio.h"

using bench::ratio;

int main() {
  bench::Image<uint8_t> a, b, a3(3), b3(3), a4(4), b4(4);
  bench::Image<uint16_t> s3(3), t3(3), t4(4);
  bench::Image<float> f, g, f4(4), g4(4);

// One token gives both label and function: 8u_C1 with VerticalAxis prints "Mirror 8u_C1
// VerticalAxis" and calls ozriMirror_8u_C1R with MirrorVerticalAxis.
#define MIRROR(form, bytes, src, dst, axis) \
  ratio("Mirror " #form " " #axis, bytes,   \
        [&](RoiSize size) { ozriMirror_##form##R(AT(src, size), AT(dst, size), size, Mirror##axis); })
#define MIRROR_IN_PLACE(form, bytes, image, axis) \
  ratio("Mirror " #form "I " #axis, bytes,        \
        [&](RoiSize size) { ozriMirror_##form##IR(AT(image, size), size, Mirror##axis); })
  MIRROR(8u_C1, 1, a, b, HorizontalAxis);
  MIRROR(8u_C1, 1, a, b, VerticalAxis);
  MIRROR(8u_C1, 1, a, b, BothAxes);
  MIRROR(8u_C3, 3, a3, b3, VerticalAxis);
  MIRROR(8u_AC4, 4, a4, b4, VerticalAxis);
  // Bytes are channels times sample size, here 3 x 2 = 6.
  MIRROR(16u_C3, 6, s3, t3, VerticalAxis);
  MIRROR(32f_C1, 4, f, g, VerticalAxis);
  MIRROR(32f_C4, 16, f4, g4, VerticalAxis);
  MIRROR_IN_PLACE(8u_C1, 1, b, HorizontalAxis);
  MIRROR_IN_PLACE(8u_C1, 1, b, VerticalAxis);
  MIRROR_IN_PLACE(8u_C3, 3, b3, BothAxes);
  MIRROR_IN_PLACE(8u_AC4, 4, b4, HorizontalAxis);
  MIRROR_IN_PLACE(8u_AC4, 4, b4, VerticalAxis);
  MIRROR_IN_PLACE(16u_AC4, 8, t4, VerticalAxis);
  MIRROR_IN_PLACE(32f_AC4, 16, g4, VerticalAxis);
}
