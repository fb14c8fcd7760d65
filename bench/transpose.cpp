#include "bench/ratio.h"

using bench::ratio;

namespace {

template <class T> void transpose(const char* name, int channels, Status (*function)(const T*, int, T*, int, RoiSize)) {
  bench::Image<T> src(channels);
  // Its rows are longer than they would be upright, as each begins on a boundary.
  bench::Image<T> dst(channels + 1);
  const int pixel = channels * static_cast<int>(sizeof(T));
  ratio(name, pixel,
        [&](RoiSize size) { function(AT(src, size), dst.data(), (size.height * pixel + 63) & -64, size); });
}

}  // namespace

int main() {
#define TRANSPOSE(form, channels) transpose("Transpose " #form, channels, ozriTranspose_##form##R)
  TRANSPOSE(8u_C1, 1);
  TRANSPOSE(8u_C3, 3);
  TRANSPOSE(8u_C4, 4);
  TRANSPOSE(16u_C1, 1);
  TRANSPOSE(16u_C3, 3);
  TRANSPOSE(16u_C4, 4);
  TRANSPOSE(32f_C1, 1);
  TRANSPOSE(32f_C3, 3);
  TRANSPOSE(32f_C4, 4);
  bench::Image<uint8_t> a, a3(3);
  auto square = [](RoiSize size) { return RoiSize{size.height, size.height}; };
  // The time for a part of the image, next to a copy of the whole.
  ratio("Transpose 8u_C1I", 1, [&](RoiSize size) { ozriTranspose_8u_C1IR(AT(a, size), square(size)); });
  ratio("Transpose 8u_C3I", 3, [&](RoiSize size) { ozriTranspose_8u_C3IR(AT(a3, size), square(size)); });
}
