/*
 * Supplies the rows under a window that moves down an image, either straight from the image or as
 * copies with their sides filled in. Copies go into slots used in turn, and moving the window down
 * makes further rows enter. The bytes per pixel select the routines that copy and fill from a
 * table. Setup draws on one Room in order, first the row for constant borders, then the slots, so
 * fits() has to be asked before the window moves.
 */
#include "border/windowrows.h"

#include <algorithm>
#include <cstring>

#include "core/vectors.h"

namespace ozri {

RowSlots::RowSlots(Room& room, ptrdiff_t k, ptrdiff_t slots, size_t element, int64_t rowBytes, int64_t behind)
    : slots(slots), zero(k), first(room.stack.first(element)), step(rowBytes) {
  // Whole rows that the stack holds with `behind` bytes after them: 1000 bytes, rows of 300 and 64
  // behind give 936 / 300 = 3. Too small a stack gives 0, not a negative count.
  inFirst = std::max<int64_t>(0, (room.stack.end - first - behind) / rowBytes);
  char* const second = room.buffer.first(element);
  fits = slots <= inFirst || room.buffer.end - second >= (slots - inFirst) * rowBytes + behind;
  const auto clear = [&](char* rows, ptrdiff_t count) {
    if (fits && behind > 0) std::memset(rows, 0, count * step + behind);
  };
  if (inFirst > 0) {
    clear(first, std::min(inFirst, slots));
    room.stack.begin = first + std::min(inFirst, slots) * step + behind;
  }
  if (fits && slots > inFirst) {
    clear(second, slots - inFirst);
    // Set back so that row() can add slot * step in both places: with 3 rows on the stack, slot 3
    // lands on second.
    others = second - inFirst * step;
    room.buffer.begin = second + (slots - inFirst) * step;
  }
}

template <int bytes> struct WindowBytes::Moves {
  // Pixels `from` to `to` of a row, two at a time: as a rule there are no more, and the compiler would call a function
  // to fill a plain loop.
  static void repeat(const char* pixel, char* row, ptrdiff_t from, ptrdiff_t to) {
    using Bytes = Pixel<char, bytes>;
    const auto same = loadOne<Bytes>(pixel);
    const auto put = [=](ptrdiff_t i) { storeOne<Bytes>(same, row + i * bytes); };
    // An odd count stores the last pixel twice instead of running past it: 0 to 3 stores 0, 1, 2,
    // 2.
    for (ptrdiff_t i = from; i < to; i += 2) put(i), put(std::min(i + 1, to - 1));
  }

  static void fillSides(const WindowBytes& window, char* row, const char* outside) {
    const Extent& extent = window.extent;
    const ptrdiff_t first = window.first, last = window.last, whole = window.whole;
    if (extent.constant || !extent.columns.mirrored) {
      repeat(extent.constant ? outside : row + first * bytes, row, 0, first);
      repeat(extent.constant ? outside : row + (last - 1) * bytes, row, last, whole);
      return;
    }
    // inside() takes columns of the image, while places in the row start `left` pixels earlier.
    // The pixels come from this same row, so its middle must be filled first.
    const auto mirror = [=, left = extent.reach.left, columns = extent.columns](ptrdiff_t from, ptrdiff_t to) {
      for (ptrdiff_t i = from; i < to; ++i)
        std::memcpy(row + i * bytes, row + (columns.inside(i - left) + left) * bytes, bytes);
    };
    mirror(0, first), mirror(last, whole);
  }

  // The next row.
  static void enter(WindowBytes& window) {
    const RowSource& source = window.source;
    // Rows must enter in order: with 4 slots from row 0 on, row 8 overwrites row 4.
    char* const row = window.slots.enter(window.next++);
    char* const to = row + window.first * bytes;
    if (source.convert)
      source.convert(window.from, to, (window.last - window.first) * source.channels);
    else
      copyVector(window.from, to, (window.last - window.first) * bytes);
    if (source.sides == Complete) fillSides(window, row, static_cast<const char*>(source.outside));
    window.from += source.image.step;
  }
};

// Indexed by bytes per pixel: 3 channels of 2 bytes use entry 6. Sizes not listed keep null
// pointers.
template <int... bytes> constexpr WindowBytes::MovesOfPixels WindowBytes::movesOf() {
  MovesOfPixels all{};
  ((all[bytes] = {Moves<bytes>::repeat, Moves<bytes>::fillSides, Moves<bytes>::enter}), ...);
  return all;
}
constexpr WindowBytes::MovesOfPixels WindowBytes::moves = movesOf<1, 2, 3, 4, 6, 8, 12, 16, 24, 32>();

WindowBytes::WindowBytes(const Extent& extent, const RowSource& source, int x, Room& room)
    : extent(extent), x(x), source(source), enter(moves[source.channels * source.element].enter), slots(nullptr, 0) {
  // With a reach of 2 to the left, columns.begin = 0 gives 2 pixels to fill, and -5 gives none,
  // since memory holds more than the window reads.
  first = std::max(extent.columns.begin, -extent.reach.left) + extent.reach.left;
  last = std::min(extent.columns.end, extent.size.width + extent.reach.right) + extent.reach.left;
  whole = extent.size.width + extent.reach.width() - 1;
  begin = first * source.channels;
  end = std::max(last, first + extent.least) * source.channels;

  if (extent.constant && !extent.holdsRows()) {
    const uint64_t pixel = source.channels * source.element;
    constantRow = room.takeBytes(extent.rowPixels() * pixel, source.element);
    hasConstant = constantRow != nullptr;
    if (hasConstant) moves[pixel].repeat(static_cast<const char*>(source.outside), constantRow, 0, extent.rowPixels());
  }
}

WindowBytes WindowBytes::inImage(const Extent& extent, const RowSource& source, int x, Room& room) {
  WindowBytes rows(extent, source, x, room);
  // Row k of these slots is image row k, begun `left` pixels early. next and behind stay 0, so
  // moveTo() copies nothing.
  rows.slots = {source.image.first - extent.reach.left * source.channels * source.element, source.image.step};
  return rows;
}

WindowBytes WindowBytes::copied(const Extent& extent, const RowSource& source, int x, ptrdiff_t staying, Room& room) {
  WindowBytes rows(extent, source, x, room);
  rows.next = std::max(extent.rows.begin, -extent.reach.top);
  rows.behind = std::min(extent.rows.end, extent.size.height + extent.reach.bottom);
  const ptrdiff_t inImage = (rows.first - extent.reach.left) * source.channels * source.imageElement;
  const int64_t pixel = source.channels * source.element;
  rows.from = source.image.row(rows.next) + inImage;
  rows.slots = RowSlots(room, rows.next, std::min(staying, rows.behind - rows.next), source.element, rows.whole * pixel,
                        (int64_t(extent.rowPixels()) - rows.whole) * pixel);
  return rows;
}

const char* WindowBytes::outsideRow(ptrdiff_t k) const {
  return extent.constant ? constantRow : slots.row(extent.rows.inside(k));
}

}  // namespace ozri
