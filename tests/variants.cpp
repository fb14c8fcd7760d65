// Prints what each function of a table makes of arbitrary images, as one number. Run on both variants of the library
// (core/simd.h) it has to print the same: results don't depend on the processor, down to the last bit.
//
// Arguments are made up from the types that a function asks for, so a line in the table is all that a new one needs.
// Functions that need a specification, and those for volumes, are called by hand.
#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <limits>
#include <list>
#include <random>
#include <span>
#include <tuple>
#include <type_traits>
#include <vector>

#include "ozri.h"

namespace {

std::mt19937 randomBits;

// Rows of the widest pixels of the largest size, and what lies behind them.
constexpr int widest = 75, highest = 4, step = widest * 4 * 8 + 8;  // whole elements: two NaN give either one
constexpr size_t bytes = (highest + 1) * step;

template <class T> T arbitrary() {
  const uint32_t bits = randomBits();
  if constexpr (!std::is_floating_point_v<T>) return static_cast<T>(bits >> bits % 3 * 7);
  using Limits = std::numeric_limits<T>;
  constexpr T unusual[] = {0, -T(0), Limits::infinity(), -Limits::infinity(), Limits::max(), Limits::denorm_min()};
  if (bits % 16 == 0) return unusual[bits / 16 % 6];
  return static_cast<T>(static_cast<int32_t>(bits)) / (bits % 2 ? T(0x1p24) : T(0x1p30));
}

uint64_t sumOf(std::span<const uint8_t> all, uint64_t sum) {
  for (uint8_t byte : all) sum = (sum ^ byte) * 0x100000001B3;
  return sum;
}

void print(uint64_t sum, const char* name) { std::printf("%016llx %s\n", static_cast<unsigned long long>(sum), name); }

// The arguments of one call, in turn. Whatever they point to is part of the result.
class Arguments {
 public:
  explicit Arguments(RoiSize size) : size(size) {}

  template <class T> T next() {
    const bool afterImage = hadImage;
    hadImage = std::is_pointer_v<T>;
    if constexpr (std::is_pointer_v<T>) {
      using E = std::remove_const_t<std::remove_pointer_t<T>>;
      using Number = std::conditional_t<std::is_same_v<E, OzriComplex32f>, float, E>;
      using Element = std::conditional_t<std::is_void_v<E>, uint8_t, Number>;
      uint8_t* image = images.emplace_back().bytes;
      for (size_t i = 0; i + sizeof(Element) <= bytes; i += sizeof(Element)) {
        const Element element = arbitrary<Element>();
        std::memcpy(image + i, &element, sizeof element);
      }
      return reinterpret_cast<T>(image);
    } else if constexpr (std::is_same_v<T, RoiSize>) {
      return size;
    } else if constexpr (std::is_enum_v<T>) {
      return static_cast<T>(randomBits() % 5);
    } else if constexpr (std::is_same_v<T, int32_t>) {
      return afterImage ? step : static_cast<int32_t>(randomBits() % 7) - 3;  // a scale factor
    } else {
      return arbitrary<T>();
    }
  }

  uint64_t sum() const {
    uint64_t sum = 0;
    for (const Memory& image : images) sum = sumOf(image.bytes, sum);
    return sum;
  }

 private:
  RoiSize size;
  bool hadImage = false;
  // What lies in a work buffer begins at a boundary, so where the buffer lies would show in the sum.
  struct alignas(64) Memory {
    uint8_t bytes[::bytes];
  };
  std::list<Memory> images;
};

template <class... T> void run(const char* name, OzriStatus (*function)(T...)) {
  randomBits.seed(1);
  uint64_t sum = 0;
  for (int width = 1; width <= widest; ++width) {
    Arguments arguments({width, width % highest + 1});
    std::tuple<T...> all{arguments.next<T>()...};
    sum = sum * 31 + static_cast<uint32_t>(std::apply(function, all));
    sum = sum * 31 + arguments.sum();
  }
  print(sum, name);
}

// ---- By hand: work(n, from, to) is called for sides n of 8 to 47, and tells its status. `from` holds numbers like
// those of images, `to` is the result.

std::vector<uint8_t> spec(1 << 18), buffer(1 << 22);

template <class T, class Work> void runOn(const char* name, Work work) {
  randomBits.seed(1);
  std::vector<uint8_t> from(1 << 18), to(150000);
  for (size_t i = 0; i < from.size(); i += sizeof(T)) {
    const T element = static_cast<T>(static_cast<T>(randomBits() % 50000) / T(sizeof(T) == 1 ? 1 : 7));
    std::memcpy(from.data() + i, &element, sizeof element);
  }
  uint64_t sum = 0;
  for (int n = 8; n < 48; ++n) {
    std::fill(to.begin(), to.end(), 0);
    const OzriStatus status = work(n, reinterpret_cast<const T*>(from.data()), reinterpret_cast<T*>(to.data()));
    if (status < StatusOk) std::abort();  // a call that fails shows nothing
    sum = sumOf(to, sum * 31 + static_cast<uint32_t>(status));
  }
  print(sum, name);
}

// Volumes have n x 12 x 9 voxels, and three maps or 4 x 3 coefficients turn and enlarge them a little.
constexpr int lines = 12, planes = 9;

template <class T, class Resize, class Remap, class Warp>
void runVolumes(const char* resizeName, Resize resize, const char* remapName, Remap remap, const char* warpName,
                Warp warp) {
  constexpr int step = 64 * sizeof(T), planeStep = 24 * step;
  for (OzriInterpolation method :
       {InterpolationNearest, InterpolationLinear, InterpolationCubic, InterpolationCubicBC, InterpolationBSpline}) {
    runOn<T>(resizeName, [=](int n, const T* src, T* dst) {
      const double factor = n % 2 ? 1.3 : 0.7;
      return resize(src, {n, lines, planes}, step, planeStep, {0, 0, 0, n, lines, planes}, dst, step, planeStep,
                    {0, 0, 0, 60, 20, 12}, factor, 1.5, 1.2, 0.3, 0, 0, method, buffer.data());
    });
    runOn<T>(remapName, [=](int n, const T* src, T* dst) {
      static float maps[3][planes][lines][64];
      for (int z = 0; z < planes; ++z)
        for (int y = 0; y < lines; ++y)
          for (int x = 0; x < n; ++x) {
            maps[0][z][y][x] = 0.9f * x + 0.2f * y - 0.5f;
            maps[1][z][y][x] = 0.8f * y + 0.1f * z;
            maps[2][z][y][x] = 0.9f * z + 0.07f * x - 0.1f;
          }
      return remap(src, {n, lines, planes}, step, planeStep, {0, 0, 0, n, lines, planes}, **maps[0], **maps[1],
                   **maps[2], 64 * 4, lines * 64 * 4, dst, step, planeStep, {n, lines, planes}, method);
    });
    runOn<T>(warpName, [=](int n, const T* src, T* dst) {
      const double coeffs[] = {1.1, 0.2, 0.1, -0.5, -0.1, 1.2, 0.1, 0.3, 0.05, -0.1, 1.3, -0.2};
      return warp(src, {n, lines, planes}, step, planeStep, {0, 0, 0, n, lines, planes}, dst, step, planeStep,
                  {0, 0, 0, n, 20, 12}, coeffs, method, buffer.data());
    });
  }
}

template <class T, class Tap, class Init, class Filter> void runFilter(const char* name, Init init, Filter filter) {
  runOn<T>(name, [=](int n, const T* src, T* dst) {
    const OzriVolumeSize kernel{n % 10 + 1, n % 3 + 1, n % 4 + 1};
    std::vector<Tap> taps(kernel.width * kernel.height * kernel.depth);
    for (Tap& tap : taps) tap = static_cast<Tap>(randomBits() % 2000) / static_cast<Tap>(n % 2 ? 7 : 100);
    auto* const prepared = reinterpret_cast<OzriVolumeFilterSpec*>(spec.data());
    init(taps.data(), kernel, prepared);
    constexpr int step = 64 * sizeof(T), planeStep = 24 * step;
    return filter(src, planeStep, step, dst, planeStep, step, {n, lines, planes}, BorderReplicate, nullptr, prepared,
                  buffer.data());
  });
}

void runYuv() {
  using U = uint8_t;
  const auto smaller = [](int n) { return OzriRoiSize{2 * n & ~1, n & ~1}; };
  const auto yuv420 = [=](const char* name, OzriRoiSize src, auto init, auto resize) {
    runOn<U>(name, [=](int n, const U* from, U* to) {
      init(src, smaller(n));
      return resize(from, src.width, from + 20000, src.width, to, 128, to + 20000, 128, OzriPoint{0, 0}, smaller(n));
    });
  };
  for (OzriRoiSize src : {OzriRoiSize{96, 48}, OzriRoiSize{144, 96}, OzriRoiSize{200, 98}}) {
    yuv420(
        "ozriResizeYUV420Super_8u_P2R", src,
        [](auto src, auto dst) { ozriResizeYUV420SuperInit(src, dst, spec.data()); },
        [](auto... all) { return ozriResizeYUV420Super_8u_P2R(all..., spec.data(), buffer.data()); });
    for (int lobes : {2, 3})
      yuv420(
          "ozriResizeYUV420Lanczos_8u_P2R", src,
          [=](auto src, auto dst) { ozriResizeYUV420LanczosInit(src, dst, lobes, spec.data(), buffer.data()); },
          [](auto... all) {
            return ozriResizeYUV420Lanczos_8u_P2R(all..., BorderReplicate, nullptr, spec.data(), buffer.data());
          });
    runOn<U>("ozriResizeYUV422Linear_8u_C2R", [=](int n, const U* from, U* to) {
      ozriResizeYUV422LinearInit(src, smaller(n), spec.data());
      return ozriResizeYUV422Linear_8u_C2R(from, 2 * src.width, to, 256, {0, 0}, smaller(n), BorderReplicate, nullptr,
                                           spec.data(), buffer.data());
    });
    for (OzriInterpolation method :
         {InterpolationLinear, InterpolationCubic, InterpolationCubicBC, InterpolationLanczos})
      runOn<U>("ozriResizeYCbCr422_8u_C2R", [=](int n, const U* from, U* to) {
        return ozriResizeYCbCr422_8u_C2R(from, src, 2 * src.width, {2, 1, src.width - 2, src.height - 1}, to, 256,
                                         smaller(n), method, buffer.data());
      });
  }
}

template <class T, class Hog> void runHog(const char* name, Hog hog) {
  runOn<T>(name, [=](int n, const T* src, T* dst) {
    const OzriHogConfig config{0, 4 + n % 5, 8 + n % 5 * 2, 4 + n % 5, 9, 4, 0.2f, {24 + n % 5 * 6, 16 + n % 5 * 4}};
    auto* const prepared = reinterpret_cast<OzriHogSpec*>(spec.data());
    ozriHOGInit(&config, prepared);
    const OzriPoint at[] = {{0, 0}, {4 + n % 5, 0}, {3, 2}};
    return hog(src, 128 * sizeof(T), {n + 50, n + 34}, at, 3, reinterpret_cast<float*>(dst), prepared, BorderMirror, 0,
               buffer.data());
  });
}

// A turned image, by way of maps: sines make both the transform and the weights.
void runTurn() {
  runOn<double>("ozriGetRotateTransform, ozriRemap_64f_C1R", [](int n, const double* src, double* dst) {
    constexpr int side = 48, step = side * sizeof(double);
    static double maps[2][side][side];
    double coeffs[6];
    ozriGetRotateTransform(7 * n, 20, 30, coeffs);
    for (int y = 0; y < side; ++y)
      for (int x = 0; x < side; ++x)
        for (int i = 0; i < 2; ++i) maps[i][y][x] = coeffs[3 * i] * x + coeffs[3 * i + 1] * y + coeffs[3 * i + 2];
    return ozriRemap_64f_C1R(src, {side, side}, step, {0, 0, side, side}, *maps[0], step, *maps[1], step, dst, step,
                             {side, side}, InterpolationLanczos);
  });
}

// Functions that take more than arbitrary numbers.
template <auto median, int side, class T>
OzriStatus medians(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize size) {
  char buffer[1 << 16];
  return median(src, srcStep, dst, dstStep, size, {side, side}, BorderReplicate, {}, buffer);
}
template <auto filter, OzriDataType type, int channels, class T>
OzriStatus bilateral(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize size) {
  char buffer[1 << 16], block[1 << 13];
  auto* spec = reinterpret_cast<OzriBilateralBorderSpec*>(block);
  ozriFilterBilateralBorderInit(BilateralGaussian, size, 3, type, channels, NormL1, 900, 9, spec);
  return filter(src, srcStep, dst, dstStep, size, BorderReplicate, nullptr, spec, buffer);
}
constexpr RoiSize kernelSize = {3, 2};
template <auto conv, class T, class... Divisor>
OzriStatus convolve(const T* src, int32_t srcStep, RoiSize size, const T* kernel, int32_t kernelStep, T* dst,
                    int32_t dstStep) {
  char buffer[4096];
  return conv(src, srcStep, size, kernel, kernelStep, kernelSize, dst, dstStep, Divisor(1000)...,
              AlgDirect | AlgShapeFull, buffer);
}
template <auto sad, class T, class To, class... Scale>
OzriStatus differences(const T* src, int32_t srcStep, RoiSize size, const T* tpl, int32_t tplStep, To* dst,
                       int32_t dstStep) {
  return sad(src, srcStep, size, tpl, tplStep, kernelSize, dst, dstStep, AlgShapeValid, Scale(1)..., nullptr);
}
template <auto filter, class T, class To>
OzriStatus overWindows(const T* src, int32_t srcStep, RoiSize size, To* dst, int32_t dstStep) {
  char buffer[1 << 15];
  const T outside[4] = {};
  return filter(src, srcStep, dst, dstStep, size, {5, 3}, BorderMirror, outside, buffer);
}
OzriStatus thresholdAdaptive(const uint8_t* src, int32_t srcStep, RoiSize size, uint8_t* dst, int32_t dstStep) {
  char buffer[1 << 15];
  return ozriThresholdAdaptiveBox_8u_C1R(src, srcStep, dst, dstStep, size, {3, 3}, 5, 255, 0, BorderReplicate, 0,
                                         buffer);
}

}  // namespace

#define RUN(name) run(#name, name);
#define RUN_VOLUMES(type, T)                                                                    \
  runVolumes<T>("ozrrResize_" #type "_C1V", ozrrResize_##type##_C1V, "ozrrRemap_" #type "_C1V", \
                ozrrRemap_##type##_C1V, "ozrrWarpAffine_" #type "_C1V", ozrrWarpAffine_##type##_C1V);
#define RUN_FILTER(type, T, tapType, Tap, ...)                                               \
  runFilter<T, Tap>(                                                                         \
      "ozrrFilterBorder_" #type "_C1V_L, " #tapType,                                         \
      [](const Tap* taps, OzriVolumeSize size, OzriVolumeFilterSpec* spec) {                 \
        ozrrFilterBorderInit_##tapType##_L(taps, size, __VA_ARGS__ DataType##type, 1, spec); \
      },                                                                                     \
      ozrrFilterBorder_##type##_C1V_L);
#define RUN_LAYOUTS(stem, ending) RUN(stem##_C1##ending) RUN(stem##_C3##ending) RUN(stem##_AC4##ending)
#define RUN_INTEGERS(stem, ending) \
  RUN_LAYOUTS(stem##_8u, ending) RUN_LAYOUTS(stem##_16u, ending) RUN_LAYOUTS(stem##_16s, ending)

int main() {
  // clang-format off
  RUN_INTEGERS(ozriAdd, RSfs) RUN_INTEGERS(ozriAddC, RSfs) RUN_LAYOUTS(ozriAdd_32f, R)
  RUN_INTEGERS(ozriSub, RSfs) RUN_INTEGERS(ozriSubC, RSfs) RUN_LAYOUTS(ozriSub_32f, R)
  RUN_INTEGERS(ozriMul, RSfs) RUN_INTEGERS(ozriMulC, RSfs) RUN_LAYOUTS(ozriMul_32f, R)
  RUN_INTEGERS(ozriDiv, RSfs) RUN_INTEGERS(ozriDivC, RSfs) RUN_LAYOUTS(ozriDiv_32f, R)
  RUN_LAYOUTS(ozriDivC_32f, R) RUN_LAYOUTS(ozriDiv_Round_16s, RSfs) RUN_LAYOUTS(ozriMulScale_8u, R)
  RUN(ozriMulC64f_8u_C3R) RUN(ozriMulC64f_16s_C1R) RUN(ozriMulC64f_32f_C4R)
  RUN_INTEGERS(ozriSqrt, RSfs) RUN_LAYOUTS(ozriSqrt_32f, R) RUN_LAYOUTS(ozriAbs_16s, R)
  RUN(ozriExp_8u_C1RSfs) RUN(ozriExp_16u_C3RSfs) RUN(ozriExp_16s_C1RSfs) RUN(ozriExp_32f_C1R)
  RUN(ozriLn_8u_C1RSfs) RUN(ozriLn_16u_C3RSfs) RUN(ozriLn_16s_C1RSfs) RUN(ozriLn_32f_C1R)
  RUN_LAYOUTS(ozriCompare_8u, R) RUN_LAYOUTS(ozriCompare_16s, R) RUN_LAYOUTS(ozriCompare_32f, R)
  RUN_LAYOUTS(ozriThreshold_GTVal_8u, R) RUN_LAYOUTS(ozriThreshold_LTVal_32f, R) RUN_LAYOUTS(ozriAndC_8u, R)
  RUN_LAYOUTS(ozriConvert_8u32f, R) RUN_LAYOUTS(ozriConvert_32f8u, R) RUN_LAYOUTS(ozriConvert_32f16s, R)
  RUN_LAYOUTS(ozriConvert_16u8u, R) RUN(ozriConvert_8s32f_C1R) RUN(ozriConvert_8s64f_C1R)
  RUN(ozriConvert_16u16s_C1RSfs) RUN(ozriConvert_32u8u_C1RSfs) RUN(ozriConvert_32f32u_C1RSfs)
  RUN(ozriConvert_64f8u_C1RSfs) RUN(ozriConvert_64f16s_C1RSfs) RUN_LAYOUTS(ozriScale_16s8u, R)
  RUN(ozriScaleC_8u_C1R) RUN(ozriScaleC_16u32f_C1R) RUN(ozriScaleC_64f32s_C1R) RUN(ozriScaleC_32f64f_C1R)
  RUN(ozriAlphaPremul_8u_AC4R) RUN(ozriAlphaPremul_16u_AC4R)
  run("ozriFilterMedianBorder_8u_C1R 3x3", medians<ozriFilterMedianBorder_8u_C1R, 3, uint8_t>);
  run("ozriFilterMedianBorder_8u_C3R 5x5", medians<ozriFilterMedianBorder_8u_C3R, 5, uint8_t>);
  run("ozriFilterMedianBorder_8u_C1R 9x9", medians<ozriFilterMedianBorder_8u_C1R, 9, uint8_t>);
  run("ozriFilterMedianBorder_16u_C3R 7x7", medians<ozriFilterMedianBorder_16u_C3R, 7, uint16_t>);
  run("ozriFilterBilateralBorder_8u_C1R", bilateral<ozriFilterBilateralBorder_8u_C1R, DataType8u, 1, uint8_t>);
  run("ozriFilterBilateralBorder_8u_C3R", bilateral<ozriFilterBilateralBorder_8u_C3R, DataType8u, 3, uint8_t>);
  run("ozriConv_8u_C1R", convolve<ozriConv_8u_C1R, uint8_t, int32_t>);
  run("ozriConv_16s_C3R", convolve<ozriConv_16s_C3R, int16_t, int32_t>);
  run("ozriConv_32f_C1R", convolve<ozriConv_32f_C1R, float>);
  run("ozriConv_32f_C3R", convolve<ozriConv_32f_C3R, float>);
  run("ozriSAD_8u32s_C1RSfs", differences<ozriSAD_8u32s_C1RSfs, uint8_t, int32_t, int32_t>);
  run("ozriSAD_16s32s_C1RSfs", differences<ozriSAD_16s32s_C1RSfs, int16_t, int32_t, int32_t>);
  run("ozriSAD_32f_C1R", differences<ozriSAD_32f_C1R, float, float>);
  run("ozriFilterBoxBorder_8u_C1R", overWindows<ozriFilterBoxBorder_8u_C1R, uint8_t, uint8_t>);
  run("ozriFilterBoxBorder_16s_C3R", overWindows<ozriFilterBoxBorder_16s_C3R, int16_t, int16_t>);
  run("ozriFilterBoxBorder_32f_C1R", overWindows<ozriFilterBoxBorder_32f_C1R, float, float>);
  run("ozriSumWindow_8u32s_C3R", overWindows<ozriSumWindow_8u32s_C3R, uint8_t, int32_t>);
  run("ozriSumWindow_16u32f_C1R", overWindows<ozriSumWindow_16u32f_C1R, uint16_t, float>);
  run("ozriFilterMaxBorder_8u_C3R", overWindows<ozriFilterMaxBorder_8u_C3R, uint8_t, uint8_t>);
  run("ozriFilterMinBorder_32f_C3R", overWindows<ozriFilterMinBorder_32f_C3R, float, float>);
  run("ozriThresholdAdaptiveBox_8u_C1R", thresholdAdaptive);
  RUN(ozriLBPImageMode3x3_8u_C1R) RUN(ozriLBPImageMode3x3_32f8u_C1R) RUN(ozriLBPImageMode5x5_8u_C1R)
  RUN(ozriLBPImageMode5x5_32f8u_C1R) RUN(ozriLBPImageMode5x5_8u16u_C1R) RUN(ozriLBPImageMode5x5_32f16u_C1R)
  RUN(ozriLBPImageHorizCorr_8u_C1R) RUN(ozriLBPImageHorizCorr_16u_C1R)
  RUN_VOLUMES(8u, uint8_t) RUN_VOLUMES(16u, uint16_t) RUN_VOLUMES(32f, float)
  RUN_FILTER(8u, uint8_t, 16s, int16_t, 100,) RUN_FILTER(16u, uint16_t, 16s, int16_t, 99,)
  RUN_FILTER(16s, int16_t, 16s, int16_t, 64,) RUN_FILTER(8u, uint8_t, 32f, float) RUN_FILTER(16u, uint16_t, 32f, float)
  RUN_FILTER(16s, int16_t, 32f, float) RUN_FILTER(32f, float, 32f, float) RUN_FILTER(64f, double, 64f, double)
  runYuv();
  runTurn();
  runHog<uint8_t>("ozriHOG_8u32f_C1R", ozriHOG_8u32f_C1R);
  runHog<float>("ozriHOG_32f_C1R", ozriHOG_32f_C1R);
  RUN(ozriMagnitude_32fc32f_C1R) RUN(ozriPhase_32fc32f_C3R) RUN(ozriPolarToCart_32fc_C1R) RUN(ozriMulPack_32f_C1R)
  RUN(ozriMagnitudePack_32f_C3R) RUN(ozriWinBartlett_32f_C1R) RUN(ozriWinHamming_8u_C1R) RUN(ozriWinHammingSep_16u_C1R)
  RUN(ozriDCT8x8Fwd_16s_C1) RUN(ozriDCT8x8Inv_16s_C1) RUN(ozriDCT8x8Fwd_32f_C1) RUN(ozriDCT8x8Inv_32f_C1)
  // clang-format on
}
