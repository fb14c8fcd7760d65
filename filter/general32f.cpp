// General filters of 32f images. Fixed: every result, to the last bit. It depends on the order in which products are
// added, which goes by the layout, the number of columns, and where the region's edges lie.
#include "border/window.h"
#include "core/checks.h"
#include "filter/linear.h"
#include "filter/spec.h"

namespace ozri::wide {
namespace {

// ---- The order within a row of the kernel: p(i) is the product of its tap number i, d what was added up before.

struct OrderC1 {
  template <int columns, class Product> static Vec<float> add(Vec<float> d, Product p) {
    auto four = [=] { return (p(0) + p(3)) + (p(1) + p(2)); };
    if constexpr (columns == 1) return d + p(0);
    if constexpr (columns == 2) return d + p(0) + p(1);
    if constexpr (columns == 3) return d + p(0) + (p(1) + p(2));
    if constexpr (columns == 4) return d + four();
    if constexpr (columns == 5) return d + p(4) + four();
    if constexpr (columns == 6) return d + (four() + p(4) + p(5));
    if constexpr (columns == 7) return d + p(6) + (four() + p(4) + p(5));
    if constexpr (columns == 8) return four() + p(4) + p(5) + (d + p(7) + p(6));
  }
};

struct OrderC3 {
  template <int columns, class Product> static Vec<float> add(Vec<float> d, Product p) {
    auto four = [=] { return d + p(0) + p(3) + (p(1) + p(2)); };
    if constexpr (columns == 1) return d + p(0);
    if constexpr (columns == 2) return d + p(0) + p(1);
    if constexpr (columns == 3) return d + p(0) + (p(1) + p(2));
    if constexpr (columns == 4) return four();
    if constexpr (columns == 5) return d + p(0) + p(4) + p(3) + (p(1) + p(2));
    if constexpr (columns == 6) return four() + p(4) + p(5);
    if constexpr (columns == 7) return four() + p(4) + p(5) + p(6);
    if constexpr (columns == 8) return four() + p(4) + p(5) + (p(6) + p(7));
  }
};

// The last pixel of an odd number: the products of a row come together first.
struct OrderC3Last {
  template <int columns, class Product> static Vec<float> add(Vec<float> d, Product p) {
    return d + OrderC3::add<columns>(splat(-0.f), p);
  }
};

struct OrderC4 {
  template <int columns, class Product> static Vec<float> add(Vec<float> d, Product p) {
    auto four = [=] { return p(0) + p(1) + (p(2) + p(3)); };
    if constexpr (columns == 1) return d + p(0);
    if constexpr (columns == 2) return d + p(0) + p(1);
    if constexpr (columns == 3) return d + p(0) + p(1) + p(2);
    if constexpr (columns == 4) return d + p(0) + p(1) + (p(2) + p(3));
    if constexpr (columns == 5) return d + four() + p(4);
    if constexpr (columns == 6) return d + four() + (p(4) + p(5));
    if constexpr (columns == 7) return d + four() + p(6) + (p(4) + p(5));
    if constexpr (columns == 8) return four() + d + p(7) + p(6) + (p(4) + p(5));
  }
};

// ---- Sums under the windows

struct Taps {
  const float* first;
  RoiSize size;
  ptrdiff_t apart;  // elements from one pixel to the next
};
using Rows = RowsUnder<float>;

template <class Order, int columns>
inline void add(Sums<float>& sums, const float* taps, const float* row, ptrdiff_t apart) {
  Vec<float> tap[columns];
  for (int i = 0; i < columns; ++i) tap[i] = splat(taps[i]);
  for (size_t v = 0; v < sums.vectors; ++v)
    sums.part[v] = Order::template add<columns>(
        sums.part[v], [&, at = row + v * lanes<float>](int i) { return tap[i] * load(at + i * apart); });
}

// Up to seven columns.
template <class Order, int columns> struct Narrow {
  Sums<float> operator()(const Rows& rows, const Taps& taps, size_t x) const {
    Sums<float> sums;
    for (int r = 0; r < taps.size.height; ++r)
      add<Order, columns>(sums, taps.first + r * columns, rows[r] + x, taps.apart);
    return sums;
  }
};

// More: eight at a time through all rows of the kernel, then through all rows again the last ones.
template <class Order> struct Wide {
  Sums<float> operator()(const Rows& rows, const Taps& taps, size_t x) const {
    static constexpr void (*last[])(Sums<float>&, const float*, const float*, ptrdiff_t) = {
        nullptr,       add<Order, 1>, add<Order, 2>, add<Order, 3>,
        add<Order, 4>, add<Order, 5>, add<Order, 6>, add<Order, 7>};
    Sums<float> sums;
    const ptrdiff_t width = taps.size.width, rest = width % 8;
    for (int r = 0; r < taps.size.height; ++r)
      for (ptrdiff_t c = 0; c < width - rest; c += 8)
        add<Order, 8>(sums, taps.first + r * width + c, rows[r] + x + c * taps.apart, taps.apart);
    for (int r = 0; r < taps.size.height && rest > 0; ++r)
      last[rest](sums, taps.first + (r + 1) * width - rest, rows[r] + x + (width - rest) * taps.apart, taps.apart);
    return sums;
  }
};

// For parts of the region that are hardly wider than the kernel. From 0 on, one product after the other; where they
// come in pairs, the second ones of a row together.
template <bool inPairs> struct OneByOne {
  using Few = Sums<float, lanes<float>>;
  Few operator()(const Rows& rows, const Taps& taps, size_t x) const {
    Few sums(0);
    const float* tap = taps.first;
    for (int r = 0; r < taps.size.height; ++r, tap += taps.size.width) {
      const float* const row = rows[r] + x;
      int c = 0;
      if (inPairs && taps.size.width > 1) {
        Few seconds(0);
        for (; c + 1 < taps.size.width; c += 2) {
          sums.add(tap[c], row + c * taps.apart);
          seconds.add(tap[c + 1], row + (c + 1) * taps.apart);
        }
        sums.add(seconds);
      }
      for (; c < taps.size.width; ++c) sums.add(tap[c], row + c * taps.apart);
    }
    return sums;
  }
};

// ---- Rows of results

struct Row {
  const Rows& rows;
  const Taps& taps;
  float* to;
  size_t n;
  ptrdiff_t last;  // where in it the last pixel begins, if the part has an odd number of columns
};

template <class Sum> void fill(const Row& row) {
  using Block = decltype(Sum()(row.rows, row.taps, 0));
  inSteps<Block::results>(
      row.n, [&rows = row.rows, taps = row.taps, to = row.to](size_t x) { Sum()(rows, taps, x).store(to + x); });
}

// All products at once are few enough to keep their taps in registers.
template <class Order> void fillThreeByThree(const Row& row) {
  Vec<float> tap[9];
  for (int i = 0; i < 9; ++i) tap[i] = splat(row.taps.first[i]);
  inSteps<lanes<float>>(
      row.n, [=, a = row.rows[0], b = row.rows[1], c = row.rows[2], to = row.to, apart = row.taps.apart](size_t x) {
        auto add = [=](Vec<float> sum, const Vec<float>* tap, const float* row) {
          return Order::template add<3>(sum, [=](int i) { return tap[i] * load(row + x + i * apart); });
        };
        store(add(add(add(splat(-0.f), tap, a), tap + 3, b), tap + 6, c), to + x);
      });
}

template <class Sum> void fillLastPixel(const Row& row) {
  if (row.last < 0 || size_t(row.last) >= row.n) return;
  const size_t x = std::min<size_t>(row.last, row.n - Sums<float>::results);
  float results[Sums<float>::results];
  Sum()(row.rows, row.taps, x).store(results);
  std::memcpy(row.to + row.last, results + (row.last - x), 3 * sizeof(float));
}

// Entry `columns` is for so many, and entry 0 for eight or more.
template <class Order>
constexpr void (*filled[])(const Row&) = {fill<Wide<Order>>,      fill<Narrow<Order, 1>>, fill<Narrow<Order, 2>>,
                                          fill<Narrow<Order, 3>>, fill<Narrow<Order, 4>>, fill<Narrow<Order, 5>>,
                                          fill<Narrow<Order, 6>>, fill<Narrow<Order, 7>>};
constexpr void (*lastPixelFilled[])(const Row&) = {
    fillLastPixel<Wide<OrderC3Last>>,      fillLastPixel<Narrow<OrderC3Last, 1>>, fillLastPixel<Narrow<OrderC3Last, 2>>,
    fillLastPixel<Narrow<OrderC3Last, 3>>, fillLastPixel<Narrow<OrderC3Last, 4>>, fillLastPixel<Narrow<OrderC3Last, 5>>,
    fillLastPixel<Narrow<OrderC3Last, 6>>, fillLastPixel<Narrow<OrderC3Last, 7>>};

// ---- The parts of a region

template <class Layout> struct Filter {
  using Order =
      std::conditional_t<Layout::channels == 1, OrderC1, std::conditional_t<Layout::channels == 3, OrderC3, OrderC4>>;
  Surroundings<float, Layout> image;
  Image<float> dst;
  Taps taps;
  Room room;

  struct Part {
    Taps taps;
    int width;
    bool isWide;

    void operator()(const auto& window, float* to, size_t n) const {
      constexpr int channels = Layout::channels;
      const RoiSize kernel = taps.size;
      const Rows rows(window, kernel.height);
      if (!isWide) {  // one or two columns, as a rule: no more than a vector of results at a time
        constexpr size_t step = lanes<float>;
        const size_t needed = (width * channels + step - 1) / step * step;
        return fill<OneByOne<channels != 4>>({rows, taps, to, std::min(n, needed), 0});
      }
      const Row row{rows, taps, to, n, width % 2 ? ptrdiff_t(width - 1 - window.x) * channels : -1};
      const int columns = kernel.width < 8 ? kernel.width : 0;
      kernel.width == 3 && kernel.height == 3 ? fillThreeByThree<Order>(row) : filled<Order>[columns](row);
      if (channels == 3) lastPixelFilled[columns](row);
    }
  };

  void operator()(Range x, Range y) const {
    if (x.empty() || y.empty()) return;
    const int width = x.end - x.begin, more = Layout::channels == 1 ? 8 : 0;
    eachWindow<float>(image.part(x.begin, y.begin, {width, y.end - y.begin}),
                      Image(dst.row(y.begin) + ptrdiff_t(x.begin) * Layout::channels, dst.step), room,
                      Part{taps, width, width > int64_t(taps.size.width) + more});
  }
};

// Fixed: the pixels whose windows leave the region are parts of their own, unless the kernel is as large as the region.
// Only the whole width above and below them is wide, so the columns at the sides are added up as narrow parts are.
template <class Layout> void filter(const Filter<Layout>& part, RoiSize size, BorderType border) {
  const RoiSize kernel = part.taps.size;
  Range x{0, size.width}, y{0, size.height};
  if (kernel.width < size.width && kernel.height < size.height) {
    // Beyond a side in memory the image goes on. Two columns mirror the last but one, and so take two results with
    // them.
    auto beyond = [=](int side) { return side == 2 && (border & 15) == BorderMirror ? 2 : side / 2; };
    if (!(border & BorderInMemoryTop)) y.begin = (kernel.height - 1) / 2;
    if (!(border & BorderInMemoryBottom)) y.end -= beyond(kernel.height);
    if (!(border & BorderInMemoryLeft)) x.begin = (kernel.width - 1) / 2;
    if (!(border & BorderInMemoryRight)) x.end -= beyond(kernel.width);
  }
  part({0, size.width}, {0, y.begin});
  part({0, size.width}, {y.end, size.height});
  part({0, x.begin}, y);
  part({x.end, size.width}, y);
  part(x, y);
}

template <class Layout>
Status filter(const float* src, int srcStep, float* dst, int dstStep, RoiSize size, BorderType border,
              const float* borderValue, const FilterBorderSpec* spec, void* buffer) {
  if (Status s = checkFilter(src, srcStep, dst, dstStep, size, border, borderValue, spec, buffer)) return s;
  const FilterKernel& kernel = FilterKernel::of(spec);
  const int64_t taps = kernel.weights ? kernel.weights : kernel.tapType == DataType32f ? kernel.taps : 0;
  if (taps == 0) return StatusSpecMismatch;
  const Workspace room(buffer, filterBufferSize(kernel, size, DataType32f, Layout::channels));
  filter<Layout>({{{src, srcStep}, size, reachOf(kernel.size), border, borderValue},
                  {dst, dstStep},
                  {kernel.table<float>(taps), kernel.size, Layout::channels},
                  room},
                 size, border);
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

#define OZRI_FILTER(stem, Layout)                                                                                      \
  extern "C" Status stem##R(const float* src, int32_t srcStep, float* dst, int32_t dstStep, RoiSize roiSize,           \
                            BorderType border, const float* borderValue, const FilterBorderSpec* spec, void* buffer) { \
    return filter<Layout>(src, srcStep, dst, dstStep, roiSize, border, borderValue, spec, buffer);                     \
  }
OZRI_FILTER(ozriFilterBorder_32f_C1, C1)
OZRI_FILTER(ozriFilterBorder_32f_C3, C3)
OZRI_FILTER(ozriFilterBorder_32f_C4, C4)
