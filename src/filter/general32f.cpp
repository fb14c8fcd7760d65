// General filters of 32f images. Fixed: every result, to the last bit. It depends on the order in which products are
// added, which goes by the layout, the number of columns, and where the region's edges lie.
#include <array>

#include "border/neighbourhoods.h"
#include "core/checks.h"
#include "filter/linear.h"
#include "filter/spec.h"

namespace ozri::wide {
namespace {

// ---- The order within a row of the kernel: p(i) is the product of its tap number i, d what was added up before.

struct OrderC1 {
  static constexpr int apart = 1;  // elements from one pixel to the next
  template <int columns, class V, class Product> static V add(V d, Product p) {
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
  static constexpr int apart = 3;
  template <int columns, class V, class Product> static V add(V d, Product p) {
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

struct OrderC4 {
  static constexpr int apart = 4;
  template <int columns, class V, class Product> static V add(V d, Product p) {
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
//
// A row of results gets the products of one row of the kernel after the other, whose taps stay in registers meanwhile.
// Two rows of results at a time share the pixels that they load.

struct Taps32f {
  const float* first;
  RoiSize size;
};

// What was added up so far, and where the sums go. That may be the same place.
struct RowOfSums {
  const float* from;
  float* to;
};

// Adds some columns of a row of the kernel. A second row of results meets the row of the kernel above: `width` taps
// before.
template <class Order, int columns, int rows>
void add(size_t n, const float* pixels, const float* taps, int width, const RowOfSums* results) {
  Vec<float> tap[rows * columns];
  RowOfSums row[rows];
  for (int i = 0; i < rows; ++i) {
    row[i] = results[i];
    for (int k = 0; k < columns; ++k) tap[i * columns + k] = splat(taps[k - i * width]);
  }
  alongRow<lanes<float>>(
      n,
      [&](size_t x) {
        Stack<float, rows> sums;
        for (int i = 0; i < rows; ++i) sums.row[i] = load(row[i].from + x);
        return Order::template add<columns>(
            sums, [&](int i) { return timesTaps<rows>(pixels + x + i * Order::apart, tap + i, columns); });
      },
      [&](const Stack<float, rows>& sums, size_t x) {
        for (int i = 0; i < rows; ++i) store(sums.row[i], row[i].to + x);
      });
}

// By their number of columns. With more of them there aren't registers for the taps of two rows.
template <class Order>
constexpr void (*adders[])(size_t, const float*, const float*, int, const RowOfSums*) = {
    nullptr,          add<Order, 1, 1>, add<Order, 2, 1>, add<Order, 3, 1>, add<Order, 4, 1>,
    add<Order, 5, 1>, add<Order, 6, 1>, add<Order, 7, 1>, add<Order, 8, 1>};
template <class Order>
constexpr void (*addersToTwo[])(size_t, const float*, const float*, int, const RowOfSums*) = {
    nullptr,          add<Order, 1, 2>, add<Order, 2, 2>, add<Order, 3, 2>,
    add<Order, 4, 2>, add<Order, 5, 2>, add<Order, 6, 2>};

// Fills one or two rows with n results. Kernels are added up eight columns at a time through all of their rows, then
// through all rows again the last columns.
template <class Order>
void fill(const RowsUnder<float>& rows, const Taps32f& taps, Image<float> to, int height, size_t n) {
  const auto [width, kernelHeight] = taps.size;
  if (width == 3 && kernelHeight == 3 && height == 2) {
    Vec<float> tap[9];
    for (int i = 0; i < 9; ++i) tap[i] = splat(taps.first[i]);
    const float* const pixels[] = {rows[0], rows[1], rows[2], rows[3]};
    return sumUpThreeByThree<Order, Order::apart>(n, pixels, tap, -0.f, to.row(0), to.row(1));
  }
  constexpr size_t most = 960;  // rows 4 KB apart would hinder each other in the cache
  alignas(64) static constexpr auto none = [] {
    std::array<float, most> sums{};
    sums.fill(-0.f);
    return sums;
  }();
  inBlocks<most>(n, [&](size_t begin, size_t n) {
    alignas(64) float sums[2][most];
    auto addColumns = [&](int row, int column, int columns) {
      const float* const pixels = rows[row] + begin + column * Order::apart;
      const float* const tap = taps.first + row * width + column;
      RowOfSums results[2];
      const int first = std::max(0, row - kernelHeight + 1), last = std::min(row, height - 1);
      for (int i = first; i <= last; ++i) {
        const bool isFirst = row == i && column == 0;
        const bool isLast = row == i + kernelHeight - 1 && column + columns == width;
        results[i] = {isFirst ? none.data() : sums[i], isLast ? to.row(i) + begin : sums[i]};
      }
      if (first < last && columns < int(std::size(addersToTwo<Order>)))
        addersToTwo<Order>[columns](n, pixels, tap, width, results);
      else
        for (int i = first; i <= last; ++i) adders<Order>[columns](n, pixels, tap - i * width, width, results + i);
    };
    const int rest = width % 8, pixelRows = kernelHeight + height - 1;
    for (int row = 0; row < pixelRows; ++row)
      for (int column = 0; column < width - rest; column += 8) addColumns(row, column, 8);
    for (int row = 0; row < pixelRows && rest > 0; ++row) addColumns(row, width - rest, rest);
  });
}

// The last pixel of an odd number, in C3: the products of a row of the kernel come together first. Columns take turns
// as in fill().
template <int columns> Stack<float, 1> productsTogether(const float* pixels, const float* taps) {
  return OrderC3::add<columns>(Stack<float, 1>::all(-0.f),
                               [=](int i) { return Stack<float, 1>{{splat(taps[i]) * load(pixels + i * 3)}}; });
}
void fillLast(const RowsUnder<float>& rows, int y, const Taps32f& taps, size_t x, float* to) {
  constexpr Stack<float, 1> (*of[])(const float*, const float*) = {nullptr,
                                                                   productsTogether<1>,
                                                                   productsTogether<2>,
                                                                   productsTogether<3>,
                                                                   productsTogether<4>,
                                                                   productsTogether<5>,
                                                                   productsTogether<6>,
                                                                   productsTogether<7>,
                                                                   productsTogether<8>};
  const auto [width, height] = taps.size;
  auto sum = Stack<float, 1>::all(-0.f);
  const auto addColumns = [&](int row, int column, int columns) {
    sum = sum + of[columns](rows[y + row] + x + column * 3, taps.first + row * width + column);
  };
  const int rest = width % 8;
  for (int row = 0; row < height; ++row)
    for (int column = 0; column < width - rest; column += 8) addColumns(row, column, 8);
  for (int row = 0; row < height && rest > 0; ++row) addColumns(row, width - rest, rest);
  store(sum.row[0], to);
}

// For parts of the region that are hardly wider than the kernel. From 0 on, one product after the other; where they
// come in pairs, the second ones of a row together.
template <bool inPairs> struct OneByOne {
  using Few = Sums<float, lanes<float>>;
  Few operator()(const auto& rows, const Taps32f& taps, ptrdiff_t apart, size_t x) const {
    Few sums(0);
    const float* tap = taps.first;
    for (int r = 0; r < taps.size.height; ++r, tap += taps.size.width) {
      const float* const row = rows[r] + x;
      int c = 0;
      if (inPairs && taps.size.width > 1) {
        Few seconds(0);
        for (; c + 1 < taps.size.width; c += 2) {
          sums.add(tap[c], row + c * apart);
          seconds.add(tap[c + 1], row + (c + 1) * apart);
        }
        sums.add(seconds);
      }
      for (; c < taps.size.width; ++c) sums.add(tap[c], row + c * apart);
    }
    return sums;
  }
};

// ---- The parts of a region

template <int channels> struct NarrowPart {
  Taps32f taps;
  int width;

  void operator()(const WindowRows<float>& window, float* to, size_t n) const {
    // One or two columns, as a rule: no more than a vector of results at a time.
    constexpr size_t step = lanes<float>;
    const size_t needed = (width * channels + step - 1) / step * step;
    const RowsUnder<float> rows(window, taps.size.height);
    inSteps<step>(std::min(n, needed), [&rows, taps = taps, to](size_t x) {
      OneByOne<channels != 4>()(rows, taps, channels, x).store(to + x);
    });
  }
};

template <int channels> struct WidePart {
  using Order = std::conditional_t<channels == 1, OrderC1, std::conditional_t<channels == 3, OrderC3, OrderC4>>;
  static constexpr int rows = 2;
  Taps32f taps;
  int width;

  void operator()(const WindowRows<float>& window, Image<float> to, size_t n) const {
    fillRows(RowsUnder<float>(window, taps.size.height + 1), window.x, to, 2, n);
  }
  auto oneRow() const {
    return [part = *this](const WindowRows<float>& window, float* to, size_t n) {
      part.fillRows(RowsUnder<float>(window, part.taps.size.height), window.x, {to, 0}, 1, n);
    };
  }

  // One or two rows from column x on.
  void fillRows(const RowsUnder<float>& rows, ptrdiff_t x, Image<float> to, int height, size_t n) const {
    fill<Order>(rows, taps, to, height, n);
    const ptrdiff_t last = (width - 1 - x) * channels;
    if (channels != 3 || width % 2 == 0 || last < 0 || size_t(last) >= n) return;
    const size_t first = std::min<size_t>(last, n - lanes<float>);
    for (int i = 0; i < height; ++i) {
      float results[lanes<float>];
      fillLast(rows, i, taps, first, results);
      std::memcpy(to.row(i) + last, results + (last - first), 3 * sizeof(float));
    }
  }
};

template <class Layout> struct Filter {
  static constexpr int channels = Layout::channels;
  Surroundings<float, Layout> image;
  Image<float> dst;
  Taps32f taps;
  Room room;

  Status fillPart(Range x, Range y) const {
    if (x.empty() || y.empty()) return StatusOk;
    const int width = x.end - x.begin, height = y.end - y.begin, more = channels == 1 ? 8 : 0;
    const auto part = image.part(x.begin, y.begin, {width, height});
    const Image to(dst.row(y.begin) + ptrdiff_t(x.begin) * channels, dst.step);
    if (width <= int64_t(taps.size.width) + more)
      return eachWindow<float>(part, to, room, NarrowPart<channels>{taps, width});
    const WidePart<channels> wide{taps, width};
    if (!part.holdsSides() || !part.holdsRows() || width * channels < int(lanes<float>) || image.src.first == dst.first)
      return eachWindow<float>(part, to, room, wide);

    // The middle of a region lies in memory with all that its windows reach.
    const Reach& reach = image.reach;
    RowsFrom<float> window{{part.src.row(-reach.top) - ptrdiff_t(reach.left) * channels, part.src.step}};
    for (int y = 0, rows; y < height; y += rows, window.image.first = window.image.row(rows)) {
      rows = std::min(2, height - y);
      wide.fillRows(RowsUnder<float>(window, taps.size.height + rows - 1), 0, {to.row(y), to.step}, rows,
                    size_t(width) * channels);
    }
    return StatusOk;
  }

  // The same for columns at a side, between rows that lie in memory. They are too few for vectors, which hold results
  // that lie below each other instead: the columns under their windows are laid down as rows.
  Status fillSide(Range x, Range y) const {
    if (x.empty()) return StatusOk;
    constexpr int most = 64;
    const Reach& reach = image.reach;
    const int length = most + reach.height() - 1, columns = int(x.length()) + reach.width() - 1;
    Room rest = room;
    float* const rows = rest.take<float>(size_t(columns) * channels * length);
    if (!rows) return fillPart(x, y);
    struct {
      const float* first;
      const float* operator[](int i) const { return first + i; }
    } const window{rows};
    for (int height; !y.empty(); y.begin += height) {
      height = std::min(most, y.end - y.begin);
      for (int k = 0; k < columns * channels; ++k) {
        const int column = x.begin - reach.left + k / channels, channel = k % channels;
        const bool isOutside = image.constant && !image.columns.holds(column);
        const float* const pixel =
            image.src.row(y.begin - reach.top) + ptrdiff_t(image.columns.inside(column)) * channels + channel;
        const Image from = isOutside ? Image(image.outside + channel, 0) : Image(pixel, image.src.step);
        float* const row = rows + k * length;
        const int made = height + reach.height() - 1;
#pragma GCC unroll 4
        for (int i = 0; i < made; ++i) row[i] = loadOne<float>(from.row(i));
        for (int i = made; i < std::min<int>(made + lanes<float>, length); ++i)
          row[i] = 0;  // the last vector is read whole
      }
      for (int k = 0; k < int(x.length()) * channels; ++k)
        for (int i = 0; i < height; i += lanes<float>) {
          float results[lanes<float>];
          OneByOne<channels != 4>()(window, taps, channels * length, k * length + i).store(results);
          for (int j = 0; j < std::min<int>(lanes<float>, height - i); ++j)
            storeOne<float>(results[j], dst.row(y.begin + i + j) + ptrdiff_t(x.begin) * channels + k);
        }
    }
    return StatusOk;
  }
};

// Fixed: the pixels whose windows leave the region are parts of their own, unless the kernel is as large as the region.
// Only the whole width above and below them is wide, so the columns at the sides are added up as narrow parts are.
template <class Layout> Status fillParts(const Filter<Layout>& filter, BorderType border) {
  const RoiSize size = filter.image.size, kernel = filter.taps.size;
  Range x{0, size.width}, y{0, size.height};
  if (kernel.width < size.width && kernel.height < size.height) {
    // Beyond a side in memory the image goes on. Two taps mirror the last pixel but one, and so take two results with
    // them.
    const bool mirrored = baseOf(border) == BorderMirror;
    const auto behind = [=](int taps) { return taps == 2 && mirrored ? 2 : taps / 2; };
    if (!(border & BorderInMemoryTop)) y.begin = (kernel.height - 1) / 2;
    if (!(border & BorderInMemoryBottom)) y.end -= behind(kernel.height);
    if (!(border & BorderInMemoryLeft)) x.begin = (kernel.width - 1) / 2;
    if (!(border & BorderInMemoryRight)) x.end -= behind(kernel.width);
  }
  const Range left{0, x.begin}, right{x.end, size.width}, above{0, y.begin}, below{y.end, size.height};
  return firstError({filter.fillPart({0, size.width}, above), filter.fillPart({0, size.width}, below),
                     filter.fillSide(left, y), filter.fillSide(right, y), filter.fillPart(x, y)});
}

template <class Layout> Status filter(const FilterCall<float>& call, const FilterBorderSpec* spec) {
  if (Status s = checkFilter(call, spec)) return s;
  const FilterKernel& kernel = FilterKernel::of(spec);
  const int64_t taps = kernel.weights ? kernel.weights : kernel.tapType == DataType32f ? kernel.taps : 0;
  if (taps == 0) return StatusSpecMismatch;
  const Workspace room = roomFor<Layout>(kernel, call);
  return fillParts(
      Filter<Layout>{
          call.around<Layout>(kernel.size), call.results(), {inRecord<float>(&kernel, taps), kernel.size}, room},
      call.border);
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

OZRI_FILTER_BORDER(ozriFilterBorder_32f_C1R, float, filter<C1>)
OZRI_FILTER_BORDER(ozriFilterBorder_32f_C3R, float, filter<C3>)
OZRI_FILTER_BORDER(ozriFilterBorder_32f_C4R, float, filter<C4>)
