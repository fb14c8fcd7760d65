// Weighted sums of neighbours, several vectors of results at a time: what general filters, wavelets, convolution and
// deconvolution have in common. Here, how a row of results sums up the `count` elements from its own place on:
//
//   inSteps<Sums<float>::results>(n, [=](size_t x) {
//     Sums<float> sums;
//     for (int i = 0; i < count; ++i) sums.add(taps[i], row + x + i * apart);
//     sums.store(to + x);
//   });
//
// Neighbours may lie anywhere: in one row, one below the other, or in rows of even and odd elements. Each result adds
// its products in the order of the calls, so the order can be part of what a function promises.
//
// Keep the loop over a row in a function of its own, and `apart` a variable: where the compiler knows the distance, it
// keeps more neighbours in registers than there are.
#pragma once

#include <algorithm>

#include "core/image.h"
#include "core/registers.h"
#include "core/simd.h"

namespace ozri {

// Along a row of n results, at least one step of them: fill(x) makes the `step` results from x on. The last step
// overlaps the one before, so results mustn't take the place of what they come from. Unlike alongRow, this holds the
// code of a long sum once.
template <size_t step, class Fill> inline void inSteps(size_t n, Fill fill) {
  for (size_t x = 0;; x = std::min(x + step, n - step)) {
    fill(x);
    if (x == n - step) return;
  }
}

// The rows of an image from its first one on, where windows lie within it.
template <class T> struct RowsFrom {
  Image<const T> image;
  const T* operator[](int i) const { return image.row(i); }
  void find(int n, const T** to) const {
    for (int i = 0; i < n; ++i) to[i] = image.row(i);
  }
};

// The rows under a window, found once for a whole row of results; the last ones of a very tall window each time.
template <class T> class RowsUnder {
 public:
  template <class Window>
  RowsUnder(const Window& window, int height)
      : window(&window),
        find([](const void* window, int i) -> const T* { return (*static_cast<const Window*>(window))[i]; }) {
    window.find(std::min(height, kept), rows);
  }
  const T* operator[](int i) const { return i < kept ? rows[i] : find(window, top + i); }

  // To the window below, of the same height: the first one has to hold a row more.
  void moveDown(int height) {
    for (int i = 0; i < std::min(height, kept); ++i) rows[i] = (*this)[i + 1];
    ++top;
  }

 private:
  static constexpr int kept = 32;
  const T* rows[kept];
  const void* window;
  const T* (*find)(const void* window, int i);
  int top = 0;
};

namespace wide {

// n results side by side, as many as fit into four registers.
template <class T, size_t n = 4 * lanes<T>> struct Sums {
  static constexpr size_t results = n, vectors = n / lanes<T>;
  Vec<T> part[vectors];

  // From -0 on, since that changes no sum: 0 would take its sign from a single product of -0.
  explicit Sums(T start = T(-0.0)) {
    for (auto& v : part) v = splat(start);
  }

  // The first result gets the element at p times the tap, the next one the element behind it, and so on.
  void add(T tap, const T* p) { add(splat(tap), p); }
  void add(Vec<T> taps, const T* p) {
    for (size_t i = 0; i < vectors; ++i) part[i] = part[i] + taps * load(p + i * lanes<T>);
  }
  void add(const Sums& other) {
    for (size_t i = 0; i < vectors; ++i) part[i] = part[i] + other.part[i];
  }
  void store(T* to) const {
    for (size_t i = 0; i < vectors; ++i) hn::StoreU(part[i], Tag<T>(), to + i * lanes<T>);
  }
};

// A vector in each of some rows, which lie below each other.
template <class T, int rows> struct Stack {
  Vec<T> row[rows];

  static Stack all(T value) {
    Stack stack;
    for (auto& v : stack.row) v = splat(value);
    return stack;
  }
  Stack operator+(const Stack& other) const {
    Stack sum;
    for (int i = 0; i < rows; ++i) sum.row[i] = row[i] + other.row[i];
    return sum;
  }
};

// Pixels times a tap for each row of results. The taps lie `apart` from each other.
template <int rows, class T> inline Stack<T, rows> timesTaps(const T* pixels, const Vec<T>* taps, ptrdiff_t apart) {
  Vec<T> pixel = load(pixels);
  if constexpr (rows > 1) inRegister(pixel);
  Stack<T, rows> stack;
  for (int i = 0; i < rows; ++i) stack.row[i] = pixel * taps[i * apart];
  return stack;
}

// The usual order of the products in a row of three: one after the other.
struct InTurn {
  template <int columns, class Sums, class Product> static Sums add(Sums sums, Product product) {
    return sums + product(0) + product(1) + product(2);
  }
};

// Two rows of n results under a kernel of three by three taps, all of which stay in registers. The four rows of pixels
// begin under the kernel's first column. Order::add<3>(sums, product) adds the products number 0 to 2 of a row.
template <class Order, int apart, class T>
void sumUpThreeByThree(size_t n, const T* const* pixels, const Vec<T>* taps, T start, T* first, T* second) {
  Vec<T> tap[9];
  std::copy_n(taps, 9, tap);
  inSteps<lanes<T>>(n, [&, a = pixels[0], b = pixels[1], c = pixels[2], d = pixels[3]](size_t x) {
    const auto add = [&]<int rows>(const Stack<T, rows>& sums, const T* row, const Vec<T>* tap) {
      return Order::template add<3>(sums, [&](int i) { return timesTaps<rows>(row + x + i * apart, tap + i, -3); });
    };
    const auto none = Stack<T, 1>::all(start);
    auto upper = add(none, a, tap);
    inFewRegisters(upper.row[0]);
    auto both = add(Stack<T, 2>{{upper.row[0], none.row[0]}}, b, tap + 3);
    inFewRegisters(both.row[0], both.row[1]);
    both = add(both, c, tap + 6);
    store(both.row[0], first + x);
    inFewRegisters(both.row[1]);
    store(add(Stack<T, 1>{{both.row[1]}}, d, tap + 6).row[0], second + x);
  });
}

// What sumUpTwoRows() does, so many vectors at a time. Kernels of a known width need no loop over columns; 0 stands for
// any width. Not to be adapted to its callers: then 32-bit code keeps a pointer in memory, and takes an eighth longer.
template <size_t vectors, int columns = 0, class T, class Plane>
[[gnu::noipa]] void sumUpTwoRowsBy(size_t n, Plane plane, int depth, const Vec<T>* taps, RoiSize kernel,
                                   ptrdiff_t apart, T* first, T* second) {
  __asm__("" : "+r"(apart));  // or the compiler finds out which number it is, and takes up to 1.6 times as long
  if (columns) kernel.width = columns;
  inSteps<vectors * lanes<T>>(n, [=](size_t x) {
    Vec<T> upper[vectors], lower[vectors];
    for (size_t i = 0; i < vectors; ++i) upper[i] = lower[i] = zero<T>();
    const auto keep = [](auto&... v) {  // which costs time where there is a loop over columns
      if constexpr (columns > 0) inFewRegisters(v...);
    };
    const auto add = [=](Vec<T>& sum, Vec<T> pixels, Vec<T> taps) {
      sum = sum + pixels * taps;
      keep(sum);
    };
    const auto addRow = [=](Vec<T>* sums, const T* from, const Vec<T>* taps) {
      for (const auto* const end = taps + kernel.width; taps != end; ++taps, from += apart) {
        Vec<T> tap = *taps;
        keep(tap);
        for (size_t i = 0; i < vectors; ++i) add(sums[i], load(from + i * lanes<T>), tap);
      }
    };
    const Vec<T>* tap = taps;
    for (int z = 0; z < depth; ++z) {
      const Image<const T> pixels = plane(z);
      addRow(upper, pixels.row(0) + x, tap);
      tap += kernel.width;
      for (int row = 1; row < kernel.height; ++row) {
        const T* from = pixels.row(row) + x;
        for (const auto* const end = tap + kernel.width; tap != end; ++tap, from += apart) {
          Vec<T> ofUpper = tap[0], ofLower = tap[-kernel.width];
          keep(ofUpper, ofLower);
          for (size_t i = 0; i < vectors; ++i) {
            Vec<T> pixel = load(from + i * lanes<T>);
            inRegister(pixel);
            add(upper[i], pixel, ofUpper), add(lower[i], pixel, ofLower);
          }
        }
      }
      addRow(lower, pixels.row(kernel.height) + x, tap - kernel.width);
    }
    for (size_t i = 0; i < vectors; ++i) {
      store(upper[i], first + x + i * lanes<T>);
      store(lower[i], second + x + i * lanes<T>);
    }
  });
}

template <class T> constexpr size_t leastSumsOfTwoRows = 4 * lanes<T>;

// Two rows of so many results or more, under any kernel: each pixel is loaded once for both. Products are added in the
// order of the taps, from 0 on. The first result comes from the rectangle that begins where the image plane(0) does,
// and under a kernel of three dimensions, from one in each plane(0) to plane(depth - 1).
template <int apart, class T, class Plane>
void sumUpTwoRows(size_t n, Plane plane, int depth, const Vec<T>* taps, RoiSize kernel, T* first, T* second) {
  if (kernel.width == 3 && kernel.height == 3 && depth == 1) {
    const Image<const T> pixels = plane(0);
    const T* const rows[] = {pixels.row(0), pixels.row(1), pixels.row(2), pixels.row(3)};
    return sumUpThreeByThree<InTurn, apart>(n, rows, taps, T(0), first, second);
  }
  if constexpr (sizeof(void*) == 4) {  // and eight registers
    if (kernel.width == 3) return sumUpTwoRowsBy<2, 3>(n, plane, depth, taps, kernel, apart, first, second);
    if (kernel.width == 5) return sumUpTwoRowsBy<2, 5>(n, plane, depth, taps, kernel, apart, first, second);
    return sumUpTwoRowsBy<2>(n, plane, depth, taps, kernel, apart, first, second);
  }
  sumUpTwoRowsBy<4>(n, plane, depth, taps, kernel, apart, first, second);
}

}  // namespace wide
}  // namespace ozri
