// Neighbourhoods: for every row of results the rows under its windows. A kernel never learns where the image ends, what
// lies beyond, or whether its results take the image's place.
//
// Most kernels get complete rows. Under a mask three pixels wide, result x comes from the pixels x, x + 1 and x + 2:
//
//   struct Total {                                                   the sum of three pixels that lie below each other
//     void operator()(const auto& window, int16_t* to, size_t n) const {
//       const int16_t *a = window[0], *b = window[1], *c = window[2];
//       alongRow<lanes<int16_t>>(
//           n, [=](size_t x) { return load(a + x) + load(b + x) + load(c + x); },
//           [=](Vec<int16_t> sum, size_t x) { store(sum, to + x); });
//     }
//   };
//   const Surroundings<uint8_t, C1> image({src, srcStep}, roiSize, reachOf({1, 3}), border, &value);
//   eachWindow<int16_t>(image, Image(dst, dstStep), Workspace(buffer, reportedSize), Total());
//
// The type that eachWindow names is the one in which rows arrive: here, bytes become words on their way. Where there is
// little room it goes through some columns at a time, so kernels keep nothing from row to row.
//
// Sums and extremes are faster the other way round: what lies below each other is combined first, the sides are added
// to that, and the window's width comes last. These rows are always whole, and window[-1] is the one that has just
// left:
//
//   Workspace room(buffer, reportedSize);
//   T* made = room.take<T>(image.rowLength());
//   eachRow<T, Missing>(image, Image(dst, dstStep), room, [=](const auto& window, T* to, size_t n) {
//     const T *a = window[0] + window.begin, *b = window[1] + window.begin;
//     T* at = made + window.begin;
//     alongRow<lanes<T>>(
//         window.end - window.begin, [=](size_t i) { return larger(load(a + i), load(b + i)); },
//         [=](Vec<T> v, size_t i) { store(v, at + i); });
//     window.fillSides(made, value);                      where the border is constant, the same made of the constant
//     ... results 0 to n - 1 from made ...
//   });
//
// A kernel with several images of results gets no dst: eachWindow<T>(image, room, kernel) calls kernel(window, n),
// which writes the first window.width pixels of each itself.
//
// A kernel for eachWindow() may make several rows at once, if it has both of these:
//
//   static constexpr int rows = 4;                                   it gets an Image of so many, for as many windows
//   auto oneRow() const;                                             a kernel for few rows or pixels, and for results
//                                                                    that take the image's place
//
// What a kernel may rely on:
// - n counts elements, in whole pixels, and at least `leastPixels` of them, however narrow the image is; so does
//   end - begin. No kernel needs a tail.
// - The pixels in the middle of all n windows are there to be read, with or without sides.
// - It may write all n results, alpha too: dst gets what belongs there.
// - window.x and window.y are the place of its first result.
// - Rows may lie at any address and `to` too: load and store, loadOne and storeOne, no plain access to elements.
// It is passed by value: what it keeps from row to row lies behind its pointers.
//
// dst may be the image itself, with the same step. Then the room has to hold the rows of a window and two more.
#pragma once

#include <algorithm>
#include <limits>

#include "border/border.h"
#include "convert/rows.h"
#include "core/channels.h"
#include "core/checks.h"
#include "core/image.h"
#include "core/simd.h"
#include "core/workspace.h"

namespace ozri {

// As many as the widest vector of this build has bytes.
constexpr int leastPixels = HWY_MAX_BYTES >= 32 ? 32 : 16;

// How far a window goes beyond its pixel. Regions and masks may be as large as ints are: what is beyond them isn't one.
struct Reach {
  ptrdiff_t left, top, right, bottom;
  ptrdiff_t width() const { return left + 1 + right; }
  ptrdiff_t height() const { return top + 1 + bottom; }
  RoiSize mask() const { return {static_cast<int32_t>(width()), static_cast<int32_t>(height())}; }
};

// Of a mask around its middle; one with an even side goes further right or down.
constexpr Reach reachOf(RoiSize mask) {
  return {(mask.width - 1) / 2, (mask.height - 1) / 2, mask.width / 2, mask.height / 2};
}

// Border words that functions accept: a base type with any sides in memory, or all four of them alone.
constexpr Status borderWord(BorderType border, bool mirrorsToo = true) {
  const int base = border & 15;
  const bool known = base == BorderReplicate || base == BorderConstant || (base == BorderMirror && mirrorsToo);
  return require(border == BorderInMemory || (border >= 0 && border < 256 && known), StatusBorderError);
}

// The coordinates along an axis that lie in memory, and which of them stands for one that doesn't.
struct Axis {
  ptrdiff_t begin, end;
  bool mirrored;
  bool holds(ptrdiff_t k) const { return k >= begin && k < end; }
  ptrdiff_t inside(ptrdiff_t k) const {
    return mirrored ? begin + Mirror::inside(k - begin, end - begin) : std::clamp(k, begin, end - 1);
  }
};

// A region and all that its windows reach, as its border word says.
template <class T, class Layout> struct Surroundings {
  static constexpr int channels = Layout::channels;

  Image<const T> src;  // the region's first pixel
  RoiSize size;
  Reach reach;
  Axis columns, rows;
  bool constant;
  T outside[channels] = {};
  int least = leastPixels;  // how many pixels a kernel makes, however narrow the image is: 1 if it minds the width

  // value has an element for each channel that the layout gives, and is read for constant borders only.
  Surroundings(Image<const T> src, RoiSize size, Reach reach, BorderType border, const T* value)
      : src(src),
        size(size),
        reach(reach),
        columns{border & BorderInMemoryLeft ? -reach.left : 0,
                size.width + (border & BorderInMemoryRight ? reach.right : 0), (border & 15) == BorderMirror},
        rows{border & BorderInMemoryTop ? -reach.top : 0,
             size.height + (border & BorderInMemoryBottom ? reach.bottom : 0), columns.mirrored},
        constant((border & 15) == BorderConstant && (border & BorderInMemory) != BorderInMemory) {
    if (constant) std::memcpy(outside, value, Layout::given * sizeof(T));
  }

  // A smaller region in the same surroundings. It has to hold the columns that its own sides mirror.
  Surroundings part(int x, int y, RoiSize smaller) const {
    Surroundings all = *this;
    all.src.first = src.row(y) + ptrdiff_t(x) * channels;
    all.size = smaller;
    all.columns.begin -= x, all.columns.end -= x;
    all.rows.begin -= y, all.rows.end -= y;
    return all;
  }

  // Whether all that windows reach to their sides lies in memory, and all above and below.
  bool holdsSides() const { return columns.begin <= -reach.left && columns.end >= size.width + reach.right; }
  bool holdsRows() const { return rows.begin <= -reach.top && rows.end >= size.height + reach.bottom; }

  // The elements of a complete row, with what kernels read and write behind it where the image is narrow.
  size_t rowLength() const { return size_t(std::max(size.width, least) + reach.width() - 1) * channels; }
};

// ---- The rows under the windows ----

// Rows in slots that are used in turn, the first on the stack and the others in the buffer. Or the rows of an image.
class Ring {
 public:
  Ring(char* first, ptrdiff_t step) : first(first), step(step) {}

  // Row k enters first. Kernels read on behind the rows of narrow images: there lies the next one, or free memory.
  Ring(Room& room, ptrdiff_t k, ptrdiff_t slots, size_t element, ptrdiff_t rowBytes, ptrdiff_t behind)
      : slots(slots), zero(k), first(room.stack.first(element)), step(rowBytes) {
    inFirst = std::max<ptrdiff_t>(0, (room.stack.end - first - behind) / step);
    char* const second = room.buffer.first(element);
    fits = slots <= inFirst || room.buffer.end - second >= (slots - inFirst) * step + behind;
    if (inFirst > 0) room.stack.begin = first + std::min(inFirst, slots) * step + behind;
    if (slots > inFirst) {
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

template <class Work, Sides sides, class T, class Layout> class Window {
 public:
  // `staying` rows can be looked at. Where they are read early, results may take their place.
  Window(const Surroundings<T, Layout>& image, int x, ptrdiff_t staying, bool readEarly, Room& room)
      : x(x), width(image.size.width), image(image), ring(nullptr, 0) {
    const Reach& reach = image.reach;
    const ptrdiff_t first = std::max(image.columns.begin, -reach.left);
    const ptrdiff_t last = std::min(image.columns.end, image.size.width + reach.right);
    begin = size_t(first + reach.left) * channels;
    inMemory = size_t(last - first) * channels;
    end = begin + std::max<size_t>(inMemory, image.least * channels);

    for (int c = 0; c < channels; ++c) outside[c] = static_cast<Work>(image.outside[c]);
    if (image.constant && !image.holdsRows()) {
      constantRow = room.take<Work>(image.rowLength());
      hasConstant = constantRow != nullptr;
      for (size_t i = 0; hasConstant && i < image.rowLength(); i += channels) copyPixel(outside, constantRow + i);
    }
    if constexpr (std::is_same_v<Work, T>) {
      const size_t needed = sides == Complete ? image.rowLength() : end - begin;
      if (!readEarly && inMemory == needed && image.size.width >= image.least) {
        const T* const corner = image.src.first - reach.left * channels;
        ring = Ring(const_cast<char*>(reinterpret_cast<const char*>(corner)), image.src.step);
        return;
      }
    }
    next = std::max(image.rows.begin, -reach.top);
    behind = std::min(image.rows.end, image.size.height + reach.bottom);
    const size_t row = size_t(image.size.width + reach.width() - 1) * channels;
    ring = Ring(room, next, std::min(staying, behind - next), sizeof(Work), row * sizeof(Work),
                (image.rowLength() - row) * sizeof(Work));
  }

  // Whether there was room for everything.
  bool fits() const { return ring.fits && hasConstant; }

  // Row i under the windows, from the first column of the first one.
  [[gnu::always_inline]] const Work* operator[](int i) const {
    const ptrdiff_t k = y - image.reach.top + i;
    return image.rows.holds(k) ? reinterpret_cast<const Work*>(ring.row(k)) : outsideRow(k);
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

  template <class V> static void copyPixel(const V* from, V* to) {
    storeOne<Pixel<V, channels>>(loadOne<Pixel<V, channels>>(from), to);
  }

  [[gnu::noinline]] const Work* outsideRow(ptrdiff_t k) const {
    return image.constant ? constantRow : reinterpret_cast<const Work*>(ring.row(image.rows.inside(k)));
  }

  void enter(ptrdiff_t k) {
    const T* const from = image.src.row(k) + (ptrdiff_t(begin) - image.reach.left * channels);
    Work* const row = reinterpret_cast<Work*>(ring.enter(k));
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
  Ring ring;
  Work* constantRow = nullptr;
  bool hasConstant = true;  // where it is needed
  Work outside[channels] = {};
};

// ---- The loops ----

namespace neighbourhoods {

// From so many bytes on, copying a row takes longer than treating its ends apart.
constexpr int longRow = 1536;

// Kernels are functions of their own: merged into the loop over rows, they would get fewer registers.
template <class Kernel, class Rows, class To>
[[gnu::noinline]] void makeRow(Kernel kernel, const Rows& window, To to, size_t n) {
  kernel(window, to, n);
}

// Buffers are made for regions and masks of usual shapes: a single column under a mask a thousand pixels wide or high
// may need more.
template <class Make> [[gnu::noinline]] void withMoreStack(Room room, Make make) {
  alignas(64) char more[1 << 18];
  room.stack = {more, more + sizeof more};
  make(room);
}

// How many rows a kernel makes at once.
template <class Kernel> constexpr int rowsOf = 1;
template <class Kernel>
requires requires(Kernel kernel) { kernel.oneRow(); }
constexpr int rowsOf<Kernel> = Kernel::rows;

// Stands for images that a kernel writes itself.
struct Elsewhere {};

// Some columns of the results, from x on.
template <class Work, Sides sides, class T, class Layout, class To> class Strip {
 public:
  Strip(const Surroundings<T, Layout>& all, int x, int width, ptrdiff_t staying, Image<To> dst, Room& room)
      : image(all.part(x, 0, {width, all.size.height})),
        dst(dst.first + ptrdiff_t(x) * channels, dst.step),
        pixels(std::max(width, all.least)),
        aside(width < leastPixels ? few
              : keepsAlpha        ? room.take<To>(pixels * channels)
                                  : nullptr),
        window(image, x, staying, static_cast<const void*>(all.src.first) == dst.first, room) {}
  Strip(const Strip&) = delete;

  // Whether there was room for everything.
  bool fits() const { return window.fits() && (aside || !keepsAlpha); }

  // As many rows as the kernel makes at once. By reference: whoever reads a fresh copy waits for it, in every row.
  template <class Kernel> void make(ptrdiff_t y, const Kernel& kernel) {
    if constexpr (rowsOf<Kernel> == 1) {
      makeOne(y, kernel);
    } else if (aside) {
      for (int i = 0; i < Kernel::rows; ++i) makeOne(y + i, kernel.oneRow());
    } else {
      window.moveTo(y, Kernel::rows);
      makeRow(kernel, window, Image(dst.row(y), dst.step), pixels * channels);
    }
  }

 private:
  static constexpr int channels = Layout::channels;
  static constexpr bool keepsAlpha = Layout::written < channels;

  template <class Kernel> void makeOne(ptrdiff_t y, const Kernel& kernel) {
    window.moveTo(y, 1);
    To* const to = dst.row(y);
    makeRow(kernel, window, aside ? aside : to, pixels * channels);
    if constexpr (keepsAlpha)
      moveChannels<To, 4, 4, 3>(reinterpret_cast<const uint8_t*>(aside), reinterpret_cast<uint8_t*>(to),
                                image.size.width);
    else if (aside && !std::is_same_v<To, Elsewhere>)
      std::memcpy(static_cast<void*>(to), aside, image.size.width * channels * sizeof(To));
  }

  const Surroundings<T, Layout> image;
  const Image<To> dst;
  const size_t pixels;
  To few[leastPixels * channels];
  To* const aside;  // where results go before dst gets them
  Window<Work, sides, T, Layout> window;
};

}  // namespace neighbourhoods

// Complete rows, for kernels that keep nothing from row to row.
template <class Work, class T, class Layout, class To, class Kernel>
void eachWindow(const Surroundings<T, Layout>& image, Image<To> dst, const Room& room, Kernel kernel) {
  using Strip = neighbourhoods::Strip<Work, Complete, T, Layout, To>;
  constexpr int rows = neighbourhoods::rowsOf<Kernel>;
  const ptrdiff_t width = image.size.width, height = image.size.height, staying = image.reach.height() + rows - 1;
  const bool inPlace = static_cast<const void*>(image.src.first) == dst.first;
  if constexpr (rows > 1)
    if (inPlace || height < rows) return eachWindow<Work>(image, dst, room, kernel.oneRow());
  const auto eachRows = [height](auto make) {  // the last ones may be made again
    for (ptrdiff_t y = 0; y < height; y += rows) make(std::min(y, height - rows));
  };
  const ptrdiff_t pixel = Layout::channels * sizeof(Work);

  // In wide images only the ends of rows are copied to get their sides, unless those lie in memory too.
  const ptrdiff_t end = std::max<ptrdiff_t>({leastPixels, image.reach.left, image.reach.right});
  const ptrdiff_t middle = width - 2 * end;
  if (std::is_same_v<Work, T> && !image.holdsSides() && middle >= end && middle * pixel >= neighbourhoods::longRow &&
      !inPlace) {
    Room rest = room;
    Strip left(image, 0, end, staying, dst, rest), inner(image, end, middle, staying, dst, rest),
        right(image, end + middle, end, staying, dst, rest);
    if (left.fits() && inner.fits() && right.fits()) {
      eachRows([&](int y) { left.make(y, kernel), inner.make(y, kernel), right.make(y, kernel); });
      return;
    }
  }

  // Otherwise all columns, or one half after the other where there isn't room for that, down to single ones. The last
  // one stays with the one before it where an even mask mirrors that.
  const int least = image.columns.mirrored && image.reach.left < image.reach.right ? 2 : 1;
  const auto columns = [&](auto& some, int x, int number) -> void {
    const auto make = [&](Room rest) {
      Strip strip(image, x, number, staying, dst, rest);
      if (!strip.fits()) return false;
      eachRows([&](int y) { strip.make(y, kernel); });
      return true;
    };
    if (make(room)) return;
    if (number <= least) return neighbourhoods::withMoreStack(room, make);
    some(some, x, number / 2);
    some(some, x + number / 2, number - number / 2);
  };
  columns(columns, 0, width);
}

template <class Work, class T, class Layout, class Kernel>
void eachWindow(const Surroundings<T, Layout>& image, const Room& room, Kernel kernel) {
  neighbourhoods::Elsewhere none;
  eachWindow<Work>(image, Image(&none, 0), room,
                   [=](const auto& window, neighbourhoods::Elsewhere*, size_t n) { kernel(window, n); });
}

// Whole rows from the top, and the one that has just left the window, for kernels that go on from row to row. Those
// that never look at that one can do without its room.
template <class Work, Sides sides, class T, class Layout, class To, class Kernel>
void eachRow(const Surroundings<T, Layout>& image, Image<To> dst, Room room, Kernel kernel, bool looksBack = true) {
  const auto make = [&](Room rest) {
    neighbourhoods::Strip<Work, sides, T, Layout, To> strip(image, 0, image.size.width,
                                                            image.reach.height() + looksBack, dst, rest);
    if (!strip.fits()) return false;
    for (int y = 0; y < image.size.height; ++y) strip.make(y, kernel);
    return true;
  };
  if (!make(room)) neighbourhoods::withMoreStack(room, make);
}

}  // namespace ozri
