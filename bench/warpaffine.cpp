// Affine warps, next to a copy of the destination: an image turned by 15 degrees about its centre.
#include <cmath>
#include <vector>

#include "bench/ratio.h"

namespace {

// Two rows of three. The offsets hold the centre: for 101 x 101 pixels it is 50, 50, and c * 50 +
// d * 50 + (50 - c * 50 - d * 50) = 50.
struct Turned {
  double coeffs[6];
  explicit Turned(RoiSize s) {
    const double angle = 15 * 3.14159265358979 / 180, c = std::cos(angle), d = std::sin(angle);
    const double x = (s.width - 1) / 2.0, y = (s.height - 1) / 2.0;
    const double all[] = {c, d, x - c * x - d * y, -d, c, y + d * x - c * y};
    std::copy(all, all + 6, coeffs);
  }
};

template <class T, class Warp>
void turned(const char* name, DataType type, int channels, Interpolation method, BorderType border, Warp warp) {
  const bench::Image<T> src(channels), dst(channels);
  const double grey[] = {50, 50, 50, 50};
  // A width of 0 makes the first call prepare; calls for the same width then only warp. Height
  // isn't compared, so two sizes need different widths.
  RoiSize ready{};
  std::vector<char> spec, buffer;
  bench::ratio(name, channels * sizeof(T), [&](RoiSize s) {
    if (s.width != ready.width) {
      const Turned map(s);
      int32_t bytes, initBytes;
      // Both sizes are asked for with the type, method and border that the initialisation below
      // uses, so these must stay the same in both places.
      ozriWarpAffineGetSize(s, s, type, map.coeffs, method, WarpDirectionForward, border, &bytes, &initBytes);
      spec.resize(bytes);
      // buffer serves twice: first as scratch for the cubic initialiser, then with a new size for
      // the warps.
      buffer.resize(initBytes);
      // Whatever is neither nearest nor linear is initialised as cubic, InterpolationCubicBC among
      // them.
      if (method == InterpolationNearest)
        ozriWarpAffineNearestInit(s, s, type, map.coeffs, WarpDirectionForward, channels, border, grey, 0, spec.data());
      else if (method == InterpolationLinear)
        ozriWarpAffineLinearInit(s, s, type, map.coeffs, WarpDirectionForward, channels, border, grey, 0, spec.data());
      else
        ozriWarpAffineCubicInit(s, s, type, map.coeffs, WarpDirectionForward, channels, 0, 0.5, border, grey, 0,
                                spec.data(), buffer.data());
      // Asks the finished specification, so it comes after the initialisation. bytes held the
      // specification's size until here and is used anew.
      ozriWarpGetBufferSize(spec.data(), s, &bytes);
      buffer.resize(bytes);
      ready = s;
    }
    warp(AT(src, s), AT(dst, s), Point{0, 0}, s, spec.data(), buffer.data());
  });
}

}  // namespace

// method picks the warp function and interpolation the initialiser, so the two have to agree, and
// so do T, type, channels and suffix. border comes without its prefix: Constant is the last word
// of the label and becomes BorderConstant in the call.
#define BENCH(method, interpolation, suffix, T, type, channels, border)                     \
  turned<T>(#method "_" #suffix " " #border, type, channels, interpolation, Border##border, \
            [](auto... a) { return ozriWarpAffine##method##_##suffix##R(a...); })

int main() {
  BENCH(Nearest, InterpolationNearest, 8u_C1, uint8_t, DataType8u, 1, Transparent);
  BENCH(Nearest, InterpolationNearest, 8u_C1, uint8_t, DataType8u, 1, Constant);
  BENCH(Nearest, InterpolationNearest, 8u_C1, uint8_t, DataType8u, 1, Replicate);
  BENCH(Nearest, InterpolationNearest, 8u_C3, uint8_t, DataType8u, 3, Constant);
  BENCH(Linear, InterpolationLinear, 8u_C1, uint8_t, DataType8u, 1, Transparent);
  BENCH(Linear, InterpolationLinear, 8u_C1, uint8_t, DataType8u, 1, Constant);
  BENCH(Linear, InterpolationLinear, 8u_C1, uint8_t, DataType8u, 1, Replicate);
  BENCH(Linear, InterpolationLinear, 8u_C3, uint8_t, DataType8u, 3, Constant);
  BENCH(Linear, InterpolationLinear, 8u_C3, uint8_t, DataType8u, 3, Replicate);
  BENCH(Linear, InterpolationLinear, 16u_C1, uint16_t, DataType16u, 1, Constant);
  BENCH(Linear, InterpolationLinear, 32f_C1, float, DataType32f, 1, Constant);
  BENCH(Cubic, InterpolationCubicBC, 8u_C1, uint8_t, DataType8u, 1, Transparent);
  BENCH(Cubic, InterpolationCubicBC, 8u_C1, uint8_t, DataType8u, 1, Constant);
  BENCH(Cubic, InterpolationCubicBC, 8u_C1, uint8_t, DataType8u, 1, Replicate);
  BENCH(Cubic, InterpolationCubicBC, 8u_C3, uint8_t, DataType8u, 3, Constant);
  BENCH(Cubic, InterpolationCubicBC, 32f_C1, float, DataType32f, 1, Constant);
}
