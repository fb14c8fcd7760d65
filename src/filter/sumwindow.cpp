// Sums over rectangles of images.
#include "ozri/sumwindow.h"

#include "filter/boxes.h"
#include "filter/sums.h"

namespace ozri::wide {
namespace {

// As they are: floats round them once, integers clamp them.
struct Plain {
  template <class Sum, class T> void operator()(const Sixteen<Sum>& sums, const T*, float* to) const {
    storeSixteen(numbers<float>(sums), to);
  }
  template <class Sum, class T> void operator()(const Sixteen<Sum>& sums, const T*, int32_t* to) const {
    if constexpr (std::is_same_v<Sum, double>)
      storeSixteen(Rounded<int32_t, ToEven>()(sums), to);
    else
      storeSixteen(widenSixteen(sums), to);
  }
};

template <class T, class Layout, class Dst>
Status sumWindow(const T* src, int srcStep, Dst* dst, int dstStep, RoiSize size, RoiSize mask, BorderType border,
                 const T* value, void* buffer) {
  if (Status s = checkBox<T, Layout>(src, srcStep, dst, dstStep, size, mask, border, value, buffer)) return s;
  const Surroundings<T, Layout> image({src, srcStep}, size, reachOf(mask), border, value);
  const Workspace room(buffer, static_cast<size_t>(boxBufferSize<T>(size, mask, Layout::channels)));
  withSumsOf<T>(mask, [&]<class Column, class Sum>(Column, Sum) {
    slideSums<Column, Sum>(image, Image(dst, dstStep), room, Plain());
  });
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri;
using namespace ozri::wide;

#define OZRI_SUM_WINDOW(name, T, Dst, Layout)                                                                         \
  extern "C" Status name(const T* src, int32_t srcStep, Dst* dst, int32_t dstStep, RoiSize roiSize, RoiSize maskSize, \
                         BorderType borderType, const T* borderValue, void* buffer) {                                 \
    return sumWindow<T, Layout>(src, srcStep, dst, dstStep, roiSize, maskSize, borderType, borderValue, buffer);      \
  }

OZRI_SUM_WINDOW(ozriSumWindow_16s32f_AC4R, int16_t, float, AC4)
OZRI_SUM_WINDOW(ozriSumWindow_16s32f_C1R, int16_t, float, C1)
OZRI_SUM_WINDOW(ozriSumWindow_16s32f_C3R, int16_t, float, C3)
OZRI_SUM_WINDOW(ozriSumWindow_16s32f_C4R, int16_t, float, C4)
OZRI_SUM_WINDOW(ozriSumWindow_16u32f_AC4R, uint16_t, float, AC4)
OZRI_SUM_WINDOW(ozriSumWindow_16u32f_C1R, uint16_t, float, C1)
OZRI_SUM_WINDOW(ozriSumWindow_16u32f_C3R, uint16_t, float, C3)
OZRI_SUM_WINDOW(ozriSumWindow_16u32f_C4R, uint16_t, float, C4)
OZRI_SUM_WINDOW(ozriSumWindow_8u32s_AC4R, uint8_t, int32_t, AC4)
OZRI_SUM_WINDOW(ozriSumWindow_8u32s_C1R, uint8_t, int32_t, C1)
OZRI_SUM_WINDOW(ozriSumWindow_8u32s_C3R, uint8_t, int32_t, C3)
OZRI_SUM_WINDOW(ozriSumWindow_8u32s_C4R, uint8_t, int32_t, C4)
