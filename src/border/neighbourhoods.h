// Neighbourhoods: for every row of results the rows under its windows. A kernel never learns where the image ends, what
// lies beyond, or whether its results take the image's place.
//
// Most kernels get complete rows. Under a mask three pixels wide, result x comes from the pixels x, x + 1 and x + 2:
//
//   struct Total {                                                   the sum of three pixels that lie below each other
//     void operator()(const WindowRows<int16_t>& window, int16_t* to, size_t n) const {
//       const int16_t *a = window[0], *b = window[1], *c = window[2];
//       alongRow<lanes<int16_t>>(
//           n, [=](size_t x) { return load(a + x) + load(b + x) + load(c + x); },
//           [=](Vec<int16_t> sum, size_t x) { store(sum, to + x); });
//     }
//   };
//   const Surroundings<uint8_t, C1> image({src, srcStep}, roiSize, reachOf({1, 3}), border, &value);
//   return eachWindow<int16_t>(image, Image(dst, dstStep), Workspace(buffer, reportedSize), Total());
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
//   return eachRow<T, Missing>(image, Image(dst, dstStep), room, [=](const auto& window, T* to, size_t n) {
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
// dst may be the image itself, with the same step. The loops need room for the rows of a window and two more; where dst
// is apart, eachWindow() does with a column of each. What is missing comes from the stack. Where that isn't enough
// either they give StatusNoMemory, and eachRow() has written nothing.
#pragma once

#include "border/surroundings.h"
#include "border/windowrows.h"
#include "convert/rows.h"
#include "core/image.h"
#include "core/workspace.h"

namespace ozri {

namespace neighbourhoods {

// A kernel as the loops know it: by its address, so that they stand in the library once.
struct KernelAt {
  const void* kernel;
  void (*make)(const void* kernel, const WindowBytes& window, char* to, ptrdiff_t step, size_t n);
  int rows;  // how many it makes at once
};

template <class Kernel> constexpr int rowsAtOnce = 1;
template <class Kernel>
requires requires(Kernel kernel) { kernel.oneRow(); }
constexpr int rowsAtOnce<Kernel> = Kernel::rows;

template <class Work, class To, class Kernel> KernelAt kernelAt(const Kernel& kernel) {
  const auto make = [](const void* at, const WindowBytes& window, char* to, ptrdiff_t step, size_t n) {
    Kernel kernel = *static_cast<const Kernel*>(at);  // which no store to the results can change
    if constexpr (std::is_void_v<To>)
      kernel(WindowRows<Work>(window), n);
    else if constexpr (rowsAtOnce<Kernel> > 1)
      kernel(WindowRows<Work>(window), Image(reinterpret_cast<To*>(to), step), n);
    else
      kernel(WindowRows<Work>(window), reinterpret_cast<To*>(to), n);
  };
  return {&kernel, make, rowsAtOnce<Kernel>};
}

// Where results go.
struct Results {
  Image<char> image;  // none where a kernel writes them itself
  int element;        // its size
  bool keepsAlpha;
};

Status eachWindow(const Extent& extent, const RowSource& source, const Results& results, const Room& room,
                  const KernelAt& kernel, const KernelAt& oneRow);
Status eachRow(const Extent& extent, const RowSource& source, const Results& results, const Room& room,
               const KernelAt& kernel, bool looksBack);

// What loop(source) gives for the rows of an image as a kernel wants to have them.
template <class Work, class T, class Loop> auto withRows(const AnySurroundings<T>& image, Sides sides, Loop loop) {
  RowSource source{{reinterpret_cast<const char*>(image.src.first), image.src.step},
                   image.outside,
                   image.channels,
                   sizeof(T),
                   sizeof(Work),
                   nullptr,
                   sides};
  if constexpr (std::is_same_v<Work, T>) {
    return loop(source);
  } else {
    Work outside[4];
    for (int c = 0; c < 4; ++c) outside[c] = static_cast<Work>(image.outside[c]);
    source.outside = outside;
    source.convert = [](const void* from, void* to, size_t n) {
      convertVector(static_cast<const T*>(from), static_cast<Work*>(to), n);
    };
    return loop(source);
  }
}

template <class To> Results resultsIn(Image<To> dst, bool keepsAlpha) {
  return {{reinterpret_cast<char*>(dst.first), dst.step}, sizeof(To), keepsAlpha};
}

}  // namespace neighbourhoods

// Complete rows, for kernels that keep nothing from row to row. This one gets them by their address: one that may make
// several rows, and one for single rows.
template <class Work, class T, class To>
[[nodiscard, gnu::noinline]] Status eachWindow(const AnySurroundings<T>& image, Image<To> dst, const Room& room,
                                               const neighbourhoods::KernelAt& kernel,
                                               const neighbourhoods::KernelAt& oneRow) {
  using namespace neighbourhoods;
  return withRows<Work>(image, Complete, [&](const RowSource& source) {
    return eachWindow(image, source, resultsIn(dst, image.keepsAlpha), room, kernel, oneRow);
  });
}
template <class Work, class T, class To, class Kernel>
[[nodiscard]] Status eachWindow(const AnySurroundings<T>& image, Image<To> dst, const Room& room,
                                const Kernel& kernel) {
  using namespace neighbourhoods;
  const KernelAt at = kernelAt<Work, To>(kernel);
  if constexpr (requires { kernel.oneRow(); }) {
    const auto oneRow = kernel.oneRow();
    return eachWindow<Work>(image, dst, room, at, kernelAt<Work, To>(oneRow));
  } else {
    return eachWindow<Work>(image, dst, room, at, at);
  }
}

template <class Work, class T, class Kernel>
[[nodiscard]] Status eachWindow(const AnySurroundings<T>& image, const Room& room, const Kernel& kernel) {
  using namespace neighbourhoods;
  return withRows<Work>(image, Complete, [&](const RowSource& source) {
    const KernelAt at = kernelAt<Work, void>(kernel);
    return eachWindow(image, source, {{nullptr, 0}, 0, false}, room, at, at);
  });
}

// Whole rows from the top, and the one that has just left the window, for kernels that go on from row to row. Those
// that never look at that one can do without its room.
template <class Work, Sides sides, class T, class To, class Kernel>
[[nodiscard]] Status eachRow(const AnySurroundings<T>& image, Image<To> dst, const Room& room, const Kernel& kernel,
                             bool looksBack = true) {
  using namespace neighbourhoods;
  return withRows<Work>(image, sides, [&](const RowSource& source) {
    return eachRow(image, source, resultsIn(dst, image.keepsAlpha), room, kernelAt<Work, To>(kernel), looksBack);
  });
}

}  // namespace ozri
