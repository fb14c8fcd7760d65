// The rows under a window that moves down an image.
#pragma once

#include <algorithm>
#include <cstring>
#include <limits>

#include "border/surroundings.h"
#include "convert/rows.h"
#include "core/workspace.h"

namespace ozri {

// Rows in slots that are used in turn, the first on the stack and the others in the buffer. Or the rows of an image.
class RowSlots {
 public:
  RowSlots(char* first, ptrdiff_t step) : first(first), step(step) {}

  // Row k enters first. Kernels read on behind the rows of narrow images: there lies the next one, or zeros, since
  // floats that happened to lie there could trap.
  RowSlots(Room& room, ptrdiff_t k, ptrdiff_t slots, size_t element, ptrdiff_t rowBytes, ptrdiff_t behind)
      : slots(slots), zero(k), first(room.stack.first(element)), step(rowBytes) {
    inFirst = std::max<ptrdiff_t>(0, (room.stack.end - first - behind) / step);
    char* const second = room.buffer.first(element);
    fits = slots <= inFirst || room.buffer.end - second >= (slots - inFirst) * step + behind;
    const auto clear = [&](char* rows, ptrdiff_t count) {
      if (fits && behind > 0) std::memset(rows, 0, count * step + behind);
    };
    if (inFirst > 0) {
      clear(first, std::min(inFirst, slots));
      room.stack.begin = first + std::min(inFirst, slots) * step + behind;
    }
    if (slots > inFirst) {
      clear(second, slots - inFirst);
      others = second - inFirst * step;
      room.buffer.begin = second + (slots - inFirst) * step;
    }
  }

  char* row(ptrdiff_t k) const {
    ptrdiff_t slot = k - zero;
    if (slot >= slots) slot -= slots;
    return (slot < inFirst ? first : others) + slot * step;
  }
  // Row k takes the place of the oldest.
  char* enter(ptrdiff_t k) {
    if (k - zero >= 2 * slots) zero += slots;
    return row(k);
  }

  bool fits = true;

 private:
  ptrdiff_t slots = std::numeric_limits<ptrdiff_t>::max(), inFirst = slots, zero = 0;
  char *first, *others = nullptr;
  ptrdiff_t step;
};

// Whether rows have their sides when a kernel gets them.
enum Sides { Missing, Complete };

template <class Work, Sides sides, class T, class Layout> class WindowRows {
 public:
  // The image's own rows, where they hold all that kernels read.
  static bool areInImage(const Surroundings<T, Layout>& image) {
    return std::is_same_v<Work, T> && image.size.width >= image.least && (sides == Missing || image.holdsSides());
  }
  static WindowRows inImage(const Surroundings<T, Layout>& image, int x, Room& room) {
    const T* const corner = image.src.first - image.reach.left * channels;
    return {image, x, room, [&](WindowRows&) {
              return RowSlots(const_cast<char*>(reinterpret_cast<const char*>(corner)), image.src.step);
            }};
  }

  // Copies, of which `staying` can be looked at. They are made early, so that results may take the place of the image.
  static WindowRows copied(const Surroundings<T, Layout>& image, int x, ptrdiff_t staying, Room& room) {
    return {image, x, room, [&](WindowRows& rows) {
              rows.next = std::max(image.rows.begin, -image.reach.top);
              rows.behind = std::min(image.rows.end, image.size.height + image.reach.bottom);
              const size_t row = size_t(image.size.width + image.reach.width() - 1) * channels;
              return RowSlots(room, rows.next, std::min(staying, rows.behind - rows.next), sizeof(Work),
                              row * sizeof(Work), (image.rowLength() - row) * sizeof(Work));
            }};
  }

  // Whether there was room for everything.
  bool fits() const { return slots.fits && hasConstant; }

  // Row i under the windows, from the first column of the first one.
  [[gnu::always_inline]] const Work* operator[](int i) const {
    const ptrdiff_t k = y - image.reach.top + i;
    return image.rows.holds(k) ? reinterpret_cast<const Work*>(slots.row(k)) : outsideRow(k);
  }

  // Adds its sides to a row that is there from begin to end. For constant borders, `outside` is the pixel beyond.
  template <class V> void fillSides(V* row, const V* outside) const {
    const ptrdiff_t left = image.reach.left, whole = image.size.width + image.reach.width() - 1;
    const ptrdiff_t first = begin / channels, last = (begin + inMemory) / channels;
    if (image.columns.mirrored && !image.constant) {
      const auto fill = [=, columns = image.columns](ptrdiff_t from, ptrdiff_t to) {
        for (ptrdiff_t i = from; i < to; ++i)
          copyPixel(row + (columns.inside(i - left) + left) * channels, row + i * channels);
      };
      fill(0, first), fill(last, whole);
    } else {
      // Two at a time: as a rule there are no more, and the compiler would call a function to fill a plain loop.
      const auto repeat = [row](const V* pixel, ptrdiff_t from, ptrdiff_t to) {
        const auto same = loadOne<Pixel<V, channels>>(pixel);
        const auto put = [=](ptrdiff_t i) { storeOne<Pixel<V, channels>>(same, row + i * channels); };
        for (ptrdiff_t i = from; i < to; i += 2) put(i), put(std::min(i + 1, to - 1));
      };
      repeat(image.constant ? outside : row + begin, 0, first);
      repeat(image.constant ? outside : row + begin + inMemory - channels, last, whole);
    }
  }

  // On to the next rows of results.
  void moveTo(ptrdiff_t row, int rows) {
    y = row;
    for (const ptrdiff_t last = std::min(behind, y + image.reach.bottom + rows); next < last; ++next) enter(next);
  }

  ptrdiff_t x, y = 0;  // the place of the first result
  const int width;     // how many pixels count
  size_t begin, end;   // the part of a row that is there before its sides are filled

 private:
  static constexpr int channels = Layout::channels;

  template <class MakeSlots>
  WindowRows(const Surroundings<T, Layout>& image, int x, Room& room, MakeSlots makeSlots)
      : x(x), width(image.size.width), image(image), slots(nullptr, 0) {
    const ptrdiff_t first = std::max(image.columns.begin, -image.reach.left);
    const ptrdiff_t last = std::min(image.columns.end, image.size.width + image.reach.right);
    begin = size_t(first + image.reach.left) * channels;
    inMemory = size_t(last - first) * channels;
    end = begin + std::max<size_t>(inMemory, image.least * channels);

    for (int c = 0; c < channels; ++c) outside[c] = static_cast<Work>(image.outside[c]);
    if (image.constant && !image.holdsRows()) {
      constantRow = room.take<Work>(image.rowLength());
      hasConstant = constantRow != nullptr;
      for (size_t i = 0; hasConstant && i < image.rowLength(); i += channels) copyPixel(outside, constantRow + i);
    }
    slots = makeSlots(*this);
  }

  template <class V> static void copyPixel(const V* from, V* to) {
    storeOne<Pixel<V, channels>>(loadOne<Pixel<V, channels>>(from), to);
  }

  [[gnu::noinline]] const Work* outsideRow(ptrdiff_t k) const {
    return image.constant ? constantRow : reinterpret_cast<const Work*>(slots.row(image.rows.inside(k)));
  }

  void enter(ptrdiff_t k) {
    const T* const from = image.src.row(k) + (ptrdiff_t(begin) - image.reach.left * channels);
    Work* const row = reinterpret_cast<Work*>(slots.enter(k));
    Work* const to = row + begin;
    if constexpr (!std::is_same_v<Work, T>)
      convertVector(from, to, inMemory);
    else
      std::memcpy(to, from, inMemory * sizeof(T));
    if constexpr (sides == Complete) fillSides(row, outside);
  }

  const Surroundings<T, Layout>& image;
  size_t inMemory;                 // elements from begin on
  ptrdiff_t next = 0, behind = 0;  // the row to enter next, and the one behind the last
  RowSlots slots;
  Work* constantRow = nullptr;
  bool hasConstant = true;  // where it is needed
  Work outside[channels] = {};
};

}  // namespace ozri
