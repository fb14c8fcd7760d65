// General filters of 64f images: with a specification and a border, and the one that takes its kernel as it comes.
//
// Fixed: every result, to the last bit. Rows of up to six taps are added up one after the other, product by product. Of
// wider ones, the last three, five or six columns wait until all rows have had the others.
#include "border/neighbourhoods.h"
#include "filter/linear.h"
#include "filter/spec.h"

namespace ozri::wide {
namespace {

struct Taps64f {
  const double* first;
  ptrdiff_t next;  // 1, or -1 for kernels that are turned by half a turn
  RoiSize size;
};

// One result, where there aren't enough for vectors.
struct Sum {
  static constexpr size_t results = 1;
  double sum;
  explicit Sum(double start) : sum(start) {}
  void add(double tap, const double* p) { sum += tap * loadOne<double>(p); }
  void store(double* to) const { storeOne<double>(sum, to); }
};

constexpr int waitingColumns(RoiSize kernel) {
  constexpr int of[] = {0, 5, 6, 3};  // by how many columns a number of fours leaves
  return kernel.width < 7 || kernel.height == 1 ? 0 : of[kernel.width % 4];
}

template <class Sums, class Rows> inline Sums sumUp(const Rows& rows, Taps64f taps, size_t x) {
  const int width = taps.size.width, waiting = waitingColumns(taps.size);
  Sums sums(width == 3 && taps.size.height == 3 ? 0. : -0.);  // shows in the sign of a result that is 0
  const double* tap = taps.first;
  ptrdiff_t apart = 1;
  // Where it knows the distance, the compiler keeps neighbours for the next taps, and 32-bit code lacks the registers.
  if constexpr (sizeof(void*) == 4) __asm__("" : "+r"(apart));
  for (int r = 0; r < taps.size.height; ++r, tap += waiting * taps.next) {
    const double* row = rows[r] + x;
    for (const double* const end = row + (width - waiting); row != end; row += apart, tap += taps.next)
      sums.add(*tap, row);
  }
  if (waiting == 0) return sums;
  tap = taps.first;
  for (int r = 0; r < taps.size.height; ++r, tap += width * taps.next)
    for (int i = 0; i < waiting; ++i) {
      const int swapped = waiting == 5 || i % 3 == 0 ? i : i % 3 == 1 ? i + 1 : i - 1;
      const int c = width - waiting + swapped;
      sums.add(tap[c * taps.next], rows[r] + x + c);
    }
  return sums;
}

template <class Sums, class Rows> void fillRow(const Rows& rows, Taps64f taps, double* to, size_t n) {
  inSteps<Sums::results>(n, [&rows, taps, to](size_t x) { sumUp<Sums>(rows, taps, x).store(to + x); });
}

// The same for kernels whose taps stay in registers.
template <class Rows> void fillThreeByThree(const Rows& rows, Taps64f taps, double* to, size_t n) {
  Vec<double> tap[9];
  for (int i = 0; i < 9; ++i) tap[i] = splat(taps.first[i * taps.next]);
  constexpr size_t step = 2 * lanes<double>;
  inSteps<step>(n, [=, a = rows[0], b = rows[1], c = rows[2]](size_t x) {
    Sums<double, step> sums(0);
    auto add = [&](const Vec<double>* tap, const double* row) {
      for (int i = 0; i < 3; ++i) sums.add(tap[i], row + x + i);
    };
    add(tap, a), add(tap + 3, b), add(tap + 6, c);
    sums.store(to + x);
  });
}

template <class Rows> void fill(const Rows& rows, Taps64f taps, double* to, size_t n) {
  const bool three = taps.size.width == 3 && taps.size.height == 3;
  n < Sums<double>::results ? fillRow<Sum>(rows, taps, to, n)
  : three                   ? fillThreeByThree(rows, taps, to, n)
                            : fillRow<Sums<double>>(rows, taps, to, n);
}

struct Filter {
  Taps64f taps;
  void operator()(const WindowRows<double>& window, double* to, size_t n) const {
    fill(RowsUnder<double>(window, taps.size.height), taps, to, n);
  }
};

// Two rows of results at a time share the pixels that they load.
struct ThreeByThree {
  static constexpr int rows = 2;
  Taps64f taps;

  void operator()(const WindowRows<double>& window, Image<double> to, size_t n) const {
    Vec<double> tap[9];
    for (int i = 0; i < 9; ++i) tap[i] = splat(taps.first[i]);
    const double* const pixels[] = {window[0], window[1], window[2], window[3]};
    sumUpThreeByThree<InTurn, 1>(n, pixels, tap, 0., to.row(0), to.row(1));
  }
  Filter oneRow() const { return {taps}; }
};

Status filter(const FilterCall<double>& call, const FilterBorderSpec* spec) {
  if (Status s = checkFilter(call, spec)) return s;
  const FilterKernel& kernel = FilterKernel::of(spec);
  if (kernel.tapType != DataType64f) return StatusSpecMismatch;
  const Taps64f taps{inRecord<double>(&kernel, kernel.taps), 1, kernel.size};
  const auto image = call.around<C1>(kernel.size);
  const Workspace room = roomFor<C1>(kernel, call);
  if (kernel.size.width == 3 && kernel.size.height == 3)
    return eachWindow<double>(image, call.results(), room, ThreeByThree{taps});
  return eachWindow<double>(image, call.results(), room, Filter{taps});
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

OZRI_FILTER_BORDER(ozriFilterBorder_64f_C1R, double, filter)

extern "C" Status ozriFilter_64f_C1R(const double* src, int32_t srcStep, double* dst, int32_t dstStep,
                                     RoiSize dstRoiSize, const double* kernel, RoiSize kernelSize, Point anchor,
                                     void* buffer) {
  auto holds = [](int step, int64_t width) { return require(step >= width * 8, StatusStepError); };
  if (Status s = firstError({pointers(src, dst, kernel), sides(dstRoiSize), sides(kernelSize),
                             holds(srcStep, int64_t(dstRoiSize.width) + kernelSize.width - 1),
                             holds(dstStep, dstRoiSize.width), pointers(buffer)}))
    return s;
  // Fixed: the anchor isn't looked at. It may lie outside the kernel.
  const Image<const double> image(src, srcStep);
  const double* const corner =
      image.row(ptrdiff_t(anchor.y) - kernelSize.height + 1) + (ptrdiff_t(anchor.x) - kernelSize.width + 1);
  const Taps64f turned{kernel + ptrdiff_t(kernelSize.width) * kernelSize.height - 1, -1, kernelSize};
  for (int y = 0; y < dstRoiSize.height; ++y)
    fill(RowsFrom<double>{{Image(corner, srcStep).row(y), srcStep}}, turned, Image(dst, dstStep).row(y),
         dstRoiSize.width);
  return StatusOk;
}
