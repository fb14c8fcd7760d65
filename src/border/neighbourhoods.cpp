#include "border/neighbourhoods.h"

#include <algorithm>
#include <cstring>

#include "core/channels.h"

namespace ozri::neighbourhoods {
namespace {

// From so many bytes on, copying a row takes longer than treating its ends apart.
constexpr int longRow = 1536;

// Some columns of the results, from x on.
class Strip {
 public:
  Strip(const Extent& all, const RowSource& source, const Results& results, const KernelAt& kernel, int x, int width,
        ptrdiff_t staying, Room& room)
      : results(results),
        kernel(kernel),
        pixel(source.channels * results.element),
        dst(results.image.first + x * pixel, results.image.step),
        width(width),
        elements(size_t(std::max(width, all.least)) * source.channels),
        centre(all.reach),
        inPlace(source.image.first == results.image.first),
        window(rowsUnder(all.part(x, 0, {width, all.size.height}), source, x, staying, inPlace, room)),
        needsAside(width < leastPixels || results.keepsAlpha),
        aside(width < leastPixels && kernel.rows == 1 ? few
              : needsAside ? room.takeBytes(uint64_t{elements} * kernel.rows * results.element, results.element)
                           : nullptr),
        restoresAlpha(width >= leastPixels && results.keepsAlpha && !aside && inPlace && !source.convert) {}
  Strip(const Strip&) = delete;

  // Whether there was room for everything.
  bool fits() const { return window.fits() && (aside || restoresAlpha || !needsAside); }

  // As many rows as the kernel makes at once.
  void make(ptrdiff_t y) {
    window.moveTo(y, kernel.rows);
    if (aside) {
      const ptrdiff_t step = elements * results.element;
      kernel.make(kernel.kernel, window, aside, step, elements);
      for (int i = 0; i < kernel.rows; ++i) store(aside + i * step, dst.row(y + i));
    } else {
      kernel.make(kernel.kernel, window, dst.row(y), dst.step, elements);
      for (int i = 0; restoresAlpha && i < kernel.rows; ++i)
        move<1>(window.row(centre.top + i) + centre.left * pixel + 3 * results.element,
                dst.row(y + i) + 3 * results.element);
    }
  }

 private:
  static WindowBytes rowsUnder(const Extent& extent, RowSource source, int x, ptrdiff_t staying, bool inPlace,
                               Room& room) {
    source.image.first += ptrdiff_t(x) * source.channels * source.imageElement;
    return !inPlace && WindowBytes::areInImage(extent, source) ? WindowBytes::inImage(extent, source, x, room)
                                                               : WindowBytes::copied(extent, source, x, staying, room);
  }

  void store(const char* row, char* to) const {
    if (results.keepsAlpha)
      move<3>(row, to);
    else
      std::copy_n(row, width * pixel, to);
  }

  // Some channels of four.
  template <int channels> [[gnu::noinline]] void move(const char* src, char* dst) const {
    const auto* from = reinterpret_cast<const uint8_t*>(src);
    auto* const to = reinterpret_cast<uint8_t*>(dst);
    if (results.element == 1)
      moveChannels<uint8_t, 4, 4, channels>(from, to, width);
    else if (results.element == 2)
      moveChannels<uint16_t, 4, 4, channels>(from, to, width);
    else
      moveChannels<float, 4, 4, channels>(from, to, width);
  }

  const Results& results;
  const KernelAt kernel;
  const ptrdiff_t pixel;
  const Image<char> dst;
  const int width;
  const size_t elements;
  alignas(8) char few[leastPixels * 4 * sizeof(double)];
  const Reach centre;  // of a window
  const bool inPlace;
  WindowBytes window;
  const bool needsAside;
  char* const aside;         // where results go before dst gets them
  const bool restoresAlpha;  // from the rows under the windows, where there is no room aside
};

}  // namespace

Status eachWindow(const Extent& extent, const RowSource& source, const Results& results, const Room& room,
                  const KernelAt& several, const KernelAt& oneRow) {
  const ptrdiff_t width = extent.size.width, height = extent.size.height;
  const bool inPlace = source.image.first == results.image.first;
  const auto strip = [&](const KernelAt& kernel, int x, int columns, Room& rest) {
    return Strip(extent, source, results, kernel, x, columns, extent.reach.height() + kernel.rows - 1, rest);
  };
  const auto eachRows = [height](int rows, auto make) {  // the last ones may be made again
    for (ptrdiff_t y = 0; y < height; y += rows) make(std::min(y, height - rows));
  };
  const auto wholeStrip = [&](const KernelAt& kernel, int x, int columns, Room rest) {
    Strip all = strip(kernel, x, columns, rest);
    if (!all.fits()) return StatusNoMemory;
    eachRows(kernel.rows, [&](ptrdiff_t y) { all.make(y); });
    return StatusOk;
  };
  const auto withMore = [&](const KernelAt& kernel, int x, int columns) {
    return withMoreStack(room, [&](const Room& more) { return wholeStrip(kernel, x, columns, more); });
  };

  // In place all columns have to be done together: results of some would change what others see. Then there may be too
  // little room for more rows than one window has.
  const bool hasSeveral = height >= several.rows;
  if (inPlace) {
    const auto all = [&](const KernelAt& kernel) {
      return wholeStrip(kernel, 0, width, room) == StatusOk ? StatusOk : withMore(kernel, 0, width);
    };
    return hasSeveral && all(several) == StatusOk ? StatusOk : all(oneRow);
  }
  const KernelAt& kernel = hasSeveral ? several : oneRow;

  // In wide images only the ends of rows are copied to get their sides, unless those lie in memory too.
  const ptrdiff_t end = std::max<ptrdiff_t>({leastPixels, extent.reach.left, extent.reach.right});
  const ptrdiff_t middle = width - 2 * end;
  if (!source.convert && !extent.holdsSides() && middle >= end &&
      middle * source.channels * source.element >= longRow) {
    Room rest = room;
    Strip left = strip(kernel, 0, end, rest), inner = strip(kernel, end, middle, rest),
          right = strip(kernel, end + middle, end, rest);
    if (left.fits() && inner.fits() && right.fits()) {
      eachRows(kernel.rows, [&](ptrdiff_t y) { left.make(y), inner.make(y), right.make(y); });
      return StatusOk;
    }
  }

  // Otherwise all columns, or one half after the other where there isn't room for that, as long as fewer take less. The
  // last one stays with the one before it where an even mask mirrors that.
  const int least = std::max(extent.least, extent.columns.mirrored && extent.reach.left < extent.reach.right ? 2 : 1);
  const auto columns = [&](auto& some, int x, int number) -> Status {
    if (wholeStrip(kernel, x, number, room) == StatusOk) return StatusOk;
    if (number <= least) return withMore(kernel, x, number) == StatusOk ? StatusOk : withMore(oneRow, x, number);
    const Status s = some(some, x, number / 2);
    return s == StatusOk ? some(some, x + number / 2, number - number / 2) : s;
  };
  return columns(columns, 0, width);
}

Status eachRow(const Extent& extent, const RowSource& source, const Results& results, const Room& room,
               const KernelAt& kernel, bool looksBack) {
  const auto make = [&](Room rest) {
    Strip all(extent, source, results, kernel, 0, extent.size.width, extent.reach.height() + looksBack, rest);
    if (!all.fits()) return StatusNoMemory;
    for (ptrdiff_t y = 0; y < extent.size.height; ++y) all.make(y);
    return StatusOk;
  };
  return make(room) == StatusOk ? StatusOk : withMoreStack(room, make);
}

}  // namespace ozri::neighbourhoods
