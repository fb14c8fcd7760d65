// Prints what each function of a table makes of arbitrary images, as one number. Run on both variants of the library
// (core/simd.h) it has to print the same: results don't depend on the processor, down to the last bit.
//
// Arguments are made up from the types that a function asks for, so a line in the table is all that a new one needs.
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <limits>
#include <random>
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

// The arguments of one call, in turn. Whatever they point to is part of the result.
class Arguments {
 public:
  explicit Arguments(RoiSize size) : size(size) {}

  template <class T> T next() {
    const bool afterImage = hadImage;
    hadImage = std::is_pointer_v<T>;
    if constexpr (std::is_pointer_v<T>) {
      using E = std::remove_const_t<std::remove_pointer_t<T>>;
      using Element = std::conditional_t<std::is_void_v<E>, uint8_t, E>;
      auto& image = images.emplace_back(bytes);
      for (size_t i = 0; i + sizeof(Element) <= bytes; i += sizeof(Element)) {
        const Element element = arbitrary<Element>();
        std::memcpy(image.data() + i, &element, sizeof element);
      }
      return reinterpret_cast<T>(image.data());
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
    for (const auto& image : images)
      for (uint8_t byte : image) sum = (sum ^ byte) * 0x100000001B3;
    return sum;
  }

 private:
  RoiSize size;
  bool hadImage = false;
  std::vector<std::vector<uint8_t>> images;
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
  std::printf("%016llx %s\n", static_cast<unsigned long long>(sum), name);
}

// Functions that take more than arbitrary numbers.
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
  // clang-format on
}
