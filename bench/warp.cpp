// Warps next to a copy of the destination: an image turned by 15 degrees about its centre, as an affine map and as one
// with a little perspective. The border is constant unless the name says otherwise.
#include <cmath>
#include <vector>

#include "bench/ratio.h"

namespace {

using bench::Image;

// The offsets keep the centre in place: x goes to c * x + d * y + (x - c * x - d * y) = x. That
// holds for the first six numbers alone. With the last three, the divisor rises from 1 in the left
// column to almost 1.05 in the right one.
struct Turned {
  double coeffs[9];  // the last three for perspective warps alone
  explicit Turned(RoiSize s) {
    const double angle = 15 * 3.14159265358979 / 180, c = std::cos(angle), d = std::sin(angle);
    const double x = (s.width - 1) / 2.0, y = (s.height - 1) / 2.0;
    const double all[] = {c, d, x - c * x - d * y, -d, c, y + d * x - c * y, 0.05 / s.width, 0, 1};
    std::copy(all, all + 9, coeffs);
  }
};

// The initialisers are told the element type through this value, so it has to agree with T. A type
// without a line of its own would count as 8u.
template <class T> constexpr DataType typeOf = DataType8u;
template <> constexpr DataType typeOf<uint16_t> = DataType16u;
template <> constexpr DataType typeOf<float> = DataType32f;
template <> constexpr DataType typeOf<double> = DataType64f;

constexpr double grey[] = {50, 50, 50, 50};
constexpr WarpDirection forward = WarpDirectionForward;

// initialise(size, type, coefficients, channels, border, spec) for one kind of warp. No specification here is larger
// than twice its rows.
template <class T, class Initialise, class Warp>
void turned(const char* name, int channels, BorderType border, Initialise initialise, Warp warp) {
  const Image<T> src(channels), dst(channels);
  // Starts with a width of 0, so the first call prepares, and later calls with the same width go
  // straight to the warp. Height isn't compared, so two sizes need different widths.
  RoiSize ready{};
  std::vector<char> spec, buffer;
  bench::ratio(name, channels * sizeof(T), [&](RoiSize s) {
    if (s.width != ready.width) {
      // Grows with the rows alone: 1080 of them get 1000 + 32 * 1080 = 35560 bytes.
      spec.resize(1000 + 32 * s.height);
      initialise(s, typeOf<T>, Turned(s).coeffs, channels, border, spec.data());
      int32_t bytes;
      // Reads the finished specification, so it has to follow initialise.
      ozriWarpGetBufferSize(spec.data(), s, &bytes);
      buffer.resize(bytes);
      ready = s;
    }
    // Offset 0, 0 and the full size: the destination is done as a single tile.
    warp(AT(src, s), AT(dst, s), Point{0, 0}, s, spec.data(), buffer.data());
  });
}

// The same map as images of coordinates, which may be limited to the image.
template <class T, class Map = float, class Remap>
void remapped(const char* name, int channels, Interpolation method, Remap remap, bool limited = false) {
  const Image<T> src(channels), dst(channels);
  // One pair of coordinates per destination pixel, however many channels it has.
  const Image<Map> x, y;
  RoiSize ready{};
  bench::ratio(name, channels * sizeof(T), [&](RoiSize s) {
    if (s.width != ready.width) {
      const Turned map(s);
      for (int j = 0; j < s.height; ++j)
        for (int i = 0; i < s.width; ++i) {
          // step is in bytes and the index in elements, hence the division. Counting j * s.width
          // instead would ignore any padding at the ends of rows.
          const size_t at = static_cast<size_t>(j) * x.step(s) / sizeof(Map) + i;
          // The matrix gives the source position that destination pixel i, j reads. In a 100 x 100
          // image pixel 0, 0 gets px = 49.5 * (1 - 0.966 - 0.259), about -11.1, which limited
          // turns into 0.
          const double px = map.coeffs[0] * i + map.coeffs[1] * j + map.coeffs[2];
          const double py = map.coeffs[3] * i + map.coeffs[4] * j + map.coeffs[5];
          x.data()[at] = static_cast<Map>(limited ? std::clamp(px, 0.0, s.width - 1.0) : px);
          y.data()[at] = static_cast<Map>(limited ? std::clamp(py, 0.0, s.height - 1.0) : py);
        }
      ready = s;
    }
    remap(src.data(), s, src.step(s), {0, 0, s.width, s.height}, AT(x, s), AT(y, s), AT(dst, s), s, method);
  });
}

// Without a specification: the image onto a quadrilateral within it, forward, and the same with an affine map.
template <class T, class Warp> void bent(const char* name, int channels, double bend, Interpolation method, Warp warp) {
  const Image<T> src(channels), dst(channels);
  std::vector<char> buffer(100000);
  bench::ratio(name, channels * sizeof(T), [&](RoiSize s) {
    const Rect all{0, 0, s.width, s.height};
    // The corners in order around the image. With w = h = 100 and a bend of 0.1 they are (0, 0),
    // (100, 10), (90, 100) and (10, 90). Its upper and lower sides aren't parallel, so no affine
    // map will do. A bend of 0 gives the rectangle itself.
    const double w = s.width - 1, h = s.height - 1,
                 quad[] = {0, 0, w, bend * h, (1 - bend) * w, h, bend * w, (1 - bend) * h};
    // Four for x and four for y, worked out in every call, so their time counts too.
    double coeffs[8];
    ozriGetBilinearTransform(all, quad, coeffs);
    warp(src.data(), s, src.step(s), all, dst.data(), dst.step(s), all, coeffs, method, buffer.data());
  });
}

// Fills the last parameter of the cubic initialisers, which all share it.
char unused[64];

// Brings initialisers with different parameters to the one signature that turned calls. An
// optional argument slips in between the two sizes, and as nothing separates __VA_ARGS__ from s,
// it has to bring its own comma, as WHOLE does.
#define INITIALISE(name, ...)                                                                       \
  [](RoiSize s, DataType type, const double* coeffs, int channels, BorderType border, void* spec) { \
    return name(s, __VA_ARGS__ s, type, coeffs, forward, channels, border, grey, 0, spec);          \
  }
#define INITIALISE_CUBIC(name, ...)                                                                        \
  [](RoiSize s, DataType type, const double* coeffs, int channels, BorderType border, void* spec) {        \
    return name(s, __VA_ARGS__ s, type, coeffs, forward, channels, 0, 0.5, border, grey, 0, spec, unused); \
  }
#define WHOLE ozriWarpGetRectInfinite(),

// BENCH_WITH pastes init and the method together, so each name here has to end just like the
// ozriWarp function it goes with.
const auto initAffineNearest = INITIALISE(ozriWarpAffineNearestInit);
const auto initAffineLinear = INITIALISE(ozriWarpAffineLinearInit);
const auto initAffineCubic = INITIALISE_CUBIC(ozriWarpAffineCubicInit);
const auto initPerspectiveNearest = INITIALISE(ozriWarpPerspectiveNearestInit, WHOLE);
const auto initPerspectiveLinear = INITIALISE(ozriWarpPerspectiveLinearInit, WHOLE);
const auto initPerspectiveCubic = INITIALISE_CUBIC(ozriWarpPerspectiveCubicInit, WHOLE);

}  // namespace

// The generic lambda passes on whatever turned gives it, so the pasted function needs no type
// spelt out. T and channels have to match form.
#define BENCH_WITH(border, note, method, form, T, channels)         \
  turned<T>(#method " " #form note, channels, border, init##method, \
            [](auto... a) { return ozriWarp##method##_##form##R(a...); })
#define BENCH(method, form, T, channels) BENCH_WITH(BorderConstant, "", method, form, T, channels)

int main() {
  BENCH(AffineNearest, 8u_C1, uint8_t, 1);
  BENCH(AffineNearest, 8u_C3, uint8_t, 3);
  BENCH(PerspectiveNearest, 8u_C1, uint8_t, 1);
  BENCH(AffineLinear, 8u_C1, uint8_t, 1);
  BENCH(AffineLinear, 8u_C3, uint8_t, 3);
  BENCH_WITH(BorderReplicate, ", replicated", AffineLinear, 8u_C1, uint8_t, 1);
  BENCH_WITH(BorderReplicate, ", replicated", AffineLinear, 8u_C3, uint8_t, 3);
  BENCH(AffineLinear, 16u_C1, uint16_t, 1);
  BENCH(AffineLinear, 32f_C1, float, 1);
  BENCH(AffineLinear, 64f_C1, double, 1);
  BENCH(PerspectiveLinear, 8u_C1, uint8_t, 1);
  BENCH(AffineCubic, 8u_C1, uint8_t, 1);
  BENCH(AffineCubic, 8u_C3, uint8_t, 3);
  BENCH(AffineCubic, 32f_C1, float, 1);
  BENCH(PerspectiveCubic, 8u_C1, uint8_t, 1);
  bent<uint8_t>("Bilinear 8u_C1, nearest", 1, 0.1, InterpolationNearest, ozriWarpBilinear_8u_C1R);
  bent<uint8_t>("Bilinear 8u_C1, linear", 1, 0.1, InterpolationLinear, ozriWarpBilinear_8u_C1R);
  bent<uint8_t>("Bilinear 8u_C3, linear", 3, 0.1, InterpolationLinear, ozriWarpBilinear_8u_C3R);
  // With a bend of 0 the quadrilateral is the image's own rectangle, so the coefficient of the
  // product x * y vanishes.
  bent<uint8_t>("Bilinear 8u_C1, affine, linear", 1, 0, InterpolationLinear, ozriWarpBilinear_8u_C1R);
  bent<uint8_t>("BilinearBack 8u_C1, linear", 1, 0.1, InterpolationLinear, ozriWarpBilinearBack_8u_C1R);
  remapped<uint8_t>("Remap 8u_C1, nearest", 1, InterpolationNearest, ozriRemap_8u_C1R);
  remapped<uint8_t>("Remap 8u_C1, linear", 1, InterpolationLinear, ozriRemap_8u_C1R);
  remapped<uint8_t>("Remap 8u_C1, cubic", 1, InterpolationCubic, ozriRemap_8u_C1R);
  remapped<uint8_t>("Remap 8u_C1, Catmull-Rom", 1, InterpolationCubicBC, ozriRemap_8u_C1R);
  remapped<uint8_t>("Remap 8u_C1, Lanczos", 1, InterpolationLanczos, ozriRemap_8u_C1R);
  // Limited coordinates stay within 0 to width - 1 and 0 to height - 1. Next to the unlimited run
  // this shows what positions outside the image cost.
  remapped<uint8_t>("Remap 8u_C1, Catmull-Rom, limited", 1, InterpolationCubicBC, ozriRemap_8u_C1R, true);
  remapped<uint8_t>("Remap 8u_C1, Lanczos, limited", 1, InterpolationLanczos, ozriRemap_8u_C1R, true);
  remapped<uint8_t>("Remap 8u_C3, cubic", 3, InterpolationCubic, ozriRemap_8u_C3R);
  remapped<float>("Remap 32f_C1, cubic", 1, InterpolationCubic, ozriRemap_32f_C1R);
  remapped<double, double>("Remap 64f_C1, Lanczos", 1, InterpolationLanczos, ozriRemap_64f_C1R);
}
