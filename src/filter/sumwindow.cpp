// Sums over rectangles of images.
#include "ozri/sumwindow.h"

#include "filter/boxes.h"
#include "filter/sums.h"

namespace ozri::wide {
namespace {

// As they are: floats round them once, integers clamp them.
struct Plain {
  template <class Sum> void operator()(const Sixteen<Sum>& sums, float* to) const {
    storeSixteen(numbers<float>(sums), to);
  }
  template <class Sum> void operator()(const Sixteen<Sum>& sums, int32_t* to) const {
    if constexpr (std::is_same_v<Sum, double>)
      storeSixteen(Rounded<int32_t, ToEven>()(sums), to);
    else
      storeSixteen(widenSixteen(sums), to);
  }
};

template <class T, class To> Status sumWindow(const FilterCall<T, To>& call, RoiSize mask, AnyLayout layout) {
  const Workspace room = boxRoom(call, mask, layout.channels);
  const auto image = call.around(mask, layout);
  if constexpr (std::is_same_v<T, uint8_t>)
    if (sumSquares<uint16_t>(image, call.results(), room, Plain())) return StatusOk;
  return withSumsOf<T>(mask, [&]<class Column, class Sum>(Column, Sum) {
    return slideSums<Column, Sum>(image, call.results(), room, Plain());
  });
}
template <class Layout, class T, class To> Status sumWindow(const FilterCall<T, To>& call, RoiSize mask) {
  if (Status s = checkBox<Layout>(call, mask)) return s;
  return sumWindow(call, mask, Layout());
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri;
using namespace ozri::wide;

#define OZRI_SUM_WINDOW(name, T, To, Layout) OZRI_FILTER(name, T, To, RoiSize, void, sumWindow<Layout>)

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
