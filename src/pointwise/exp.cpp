// e to the power of each element.
#include <algorithm>
#include <cmath>

#include "core/checks.h"
#include "core/fpstate.h"
#include "ozri/elementary.h"
#include "pointwise/exports.h"
#include "pointwise/rows.h"
#include "vmath/vmath.h"

namespace ozri::wide {
namespace {

// Of all integers, at most twelve in a row give a result between 0 and the highest: a table of sixteen holds them, and
// a 0 before them and the highest number behind.
template <class T> struct ExpTable {
  Vec<T> first;
  Vec<uint8_t> low, high;  // the results' bytes

  [[gnu::noinline]] explicit ExpTable(int factor) {
    factor = std::clamp(factor, -100000, 100000);  // beyond, all of T gives one result
    // The last number below the row, as far as T has it: at the ends of its range the table goes on to fit.
    const double below = std::floor(factor * 0.6931471805599453) - 2;
    const int start = static_cast<int>(std::clamp<double>(below, hwy::LowestValue<T>(), hwy::HighestValue<T>()));
    // e^start / 2^factor. Neither power needs to fit a double: the first part of ln 2 has few enough digits for its
    // product with a factor to be exact.
    double power = expOf(start - factor * 0.693147180369123816490 - factor * 1.90821492927058770002e-10);
    uint8_t bytes[2][16];
    for (int i = 0; i < 16; ++i, power *= 2.718281828459045) {
      // Halves go up. The only one is e^0 / 2: no other result comes closer to one than 3e-7.
      const int result = static_cast<int>(std::min<double>(power + 0.50000001, hwy::HighestValue<T>()));
      bytes[0][i] = result & 0xFF;
      bytes[1][i] = result >> 8;
    }
    first = splat(static_cast<T>(start));
    low = loadTable(bytes[0]);
    high = loadTable(bytes[1]);
  }

  Vec<T> operator()(Vec<T> x) const {
    const Vec<T> index = smaller(larger(hn::SaturatedSub(x, first), zero<T>()), splat<T>(15));
    if constexpr (sizeof(T) == 1) {
      return hn::TableLookupBytes(low, index);
    } else {
      // Each lane's index stands in its low byte. A byte of 0x80 or more looks up a 0.
      const Vec<int16_t> lane = bits<int16_t>(index);
      return bits<T>(hn::TableLookupBytesOr0(low, bits<uint8_t>(lane | splat<int16_t>(-0x8000))) |
                     hn::TableLookupBytesOr0(high, bits<uint8_t>(hn::ShiftLeft<8>(lane) | splat<int16_t>(0x80))));
    }
  }
};

template <class Layout, class T> Status exp(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, int factor) {
  if (Status s = firstError({pointers(src, dst), sides(size), steps(srcStep, dstStep)})) return s;
  const NearestScope nearest;
  forEach<Layout>(size, Image(dst, dstStep), ExpTable<T>(factor), Image(src, srcStep));
  return StatusOk;
}

template <class Layout> Status exp(const float* src, int srcStep, float* dst, int dstStep, RoiSize size) {
  if (Status s = firstError({pointers(src, dst), sides(size), steps(srcStep, dstStep)})) return s;
  Status last = StatusOk;
  auto row = [&](size_t n, const float* src, float* dst) {
    if (Status s = computeExp_32f(src, dst, static_cast<ptrdiff_t>(n))) last = s;
  };
  runRows(static_cast<size_t>(size.width) * Layout::channels, size.height, row, Image(src, srcStep),
          Image(dst, dstStep));
  return last;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

OZRI_ONE_IMAGE_SFS(ozriExp_8u_C1, uint8_t, (exp<C1>))
OZRI_ONE_IMAGE_SFS(ozriExp_8u_C3, uint8_t, (exp<C3>))
OZRI_ONE_IMAGE_SFS(ozriExp_16u_C1, uint16_t, (exp<C1>))
OZRI_ONE_IMAGE_SFS(ozriExp_16u_C3, uint16_t, (exp<C3>))
OZRI_ONE_IMAGE_SFS(ozriExp_16s_C1, int16_t, (exp<C1>))
OZRI_ONE_IMAGE_SFS(ozriExp_16s_C3, int16_t, (exp<C3>))
OZRI_ONE_IMAGE(ozriExp_32f_C1, float, (exp<C1>))
OZRI_ONE_IMAGE(ozriExp_32f_C3, float, (exp<C3>))
