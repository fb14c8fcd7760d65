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
#include <cstring>

#include "border/surroundings.h"
#include "border/windowrows.h"
#include "core/channels.h"
#include "core/image.h"
#include "core/workspace.h"

namespace ozri {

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
        window(static_cast<const void*>(all.src.first) != dst.first && Rows::areInImage(image)
                   ? Rows::inImage(image, x, room)
                   : Rows::copied(image, x, staying, room)) {}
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
  using Rows = WindowRows<Work, sides, T, Layout>;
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
  Rows window;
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
